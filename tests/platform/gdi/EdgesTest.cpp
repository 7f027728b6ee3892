/*
 * Draws the decorations of controls on tiny canvases and compares single pixels: raised and sunken
 * edges, the focus rectangle, and icons in their plain, one-coloured and disabled states. Expected
 * edge colours come from GetSysColor at run time, so the tests do not depend on a colour scheme.
 * Canvases are reused between steps, and some checks rely on what the step before has left there.
 */
#include <gtest/gtest.h>

#include "Canvas.h"
#include "platform/gdi/DeviceContext.h"
#include "platform/platform.h"

using namespace platform;
using namespace platform::test;

TEST(EdgesTest, LinesOfARaisedEdge)
{
    Canvas canvas(5, -5);
    RECT rect{0, 0, 5, 5};
    EXPECT_TRUE(DrawEdge(canvas.dc, &rect, EDGE_RAISED, BF_RECT | BF_ADJUST | BF_MIDDLE));
    EXPECT_EQ(rect.left, 2);
    EXPECT_EQ(rect.bottom, 3);
    auto color = [](int index) { return ToPixel(GetSysColor(index)); };
    // From the top left corner inwards: outer light line, inner light line, the filled middle,
    // then the inner and the outer dark line. Each edge is two pixels wide, which is why the
    // adjusted rectangle runs from 2 to 3.
    const std::uint32_t diagonal[] = {color(COLOR_3DLIGHT), color(COLOR_3DHILIGHT), color(COLOR_3DFACE),
                                      color(COLOR_3DSHADOW), color(COLOR_3DDKSHADOW)};
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(canvas.At(i, i), diagonal[i]) << i;
    EXPECT_EQ(canvas.At(4, 0), color(COLOR_3DDKSHADOW)); // right and bottom own the corners
    EXPECT_EQ(canvas.At(0, 4), color(COLOR_3DDKSHADOW));

    // Only the sides that are asked for.
    canvas.Fill(0);
    // The first call has shrunk the rectangle, so it is set anew.
    rect = {0, 0, 5, 5};
    DrawEdge(canvas.dc, &rect, BDR_SUNKENOUTER, BF_TOP | BF_ADJUST);
    EXPECT_EQ(canvas.At(0, 1), 0U);
    EXPECT_EQ(rect.top, 1);
    EXPECT_EQ(rect.left, 0);
}

TEST(EdgesTest, AFocusRectangleDrawnTwiceIsGone)
{
    Canvas canvas(20, 10);
    // 200 different values, so that a pixel restored from a neighbour or with a lost top byte
    // would be noticed.
    for (std::uint32_t i = 0; i < 200; ++i)
        canvas.bits[i] = i * 0x01234567;
    std::vector<std::uint32_t> before(canvas.bits, canvas.bits + 200);
    RECT rect{1, 1, 19, 9};
    DrawFocusRect(canvas.dc, &rect);
    EXPECT_NE(before, std::vector<std::uint32_t>(canvas.bits, canvas.bits + 200));
    DrawFocusRect(canvas.dc, &rect);
    EXPECT_EQ(before, std::vector<std::uint32_t>(canvas.bits, canvas.bits + 200));
}

TEST(EdgesTest, StatesOfPictures)
{
    const std::uint32_t pixels[] = {0xFFFF0000, 0};
    HICON icon = CreateIconFromPixels(pixels, 2, 1);
    Canvas canvas(2, -1);
    canvas.Fill(0xFFFFFF);
    DrawStateW(canvas.dc, nullptr, nullptr, LPARAM(icon), 0, 0, 0, 0, 0, DST_ICON);
    EXPECT_EQ(canvas.Text(), "R#/");
    HBRUSH brush = CreateSolidBrush(Blue);
    // With DSS_MONO the brush gives the colour and the icon only its shape.
    DrawStateW(canvas.dc, brush, nullptr, LPARAM(icon), 0, 0, 0, 0, 0, DST_ICON | DSS_MONO);
    EXPECT_EQ(canvas.Text(), "B#/");
    DrawStateW(canvas.dc, nullptr, nullptr, LPARAM(icon), 0, 0, 0, 0, 0, DST_ICON | DSS_DISABLED);
    // The canvas was not cleared, so this pixel was blue before the call; the hole beside it has
    // to stay white.
    std::uint32_t dull = canvas.At(0, 0);
    EXPECT_EQ(canvas.At(1, 0) & 0xFFFFFF, 0xFFFFFFU);
    EXPECT_NE(dull, 0x0000FFU);
    DeleteObject(brush);
    DestroyIcon(icon);
    EXPECT_FALSE(DrawStateW(canvas.dc, nullptr, nullptr, LPARAM(icon), 0, 0, 0, 0, 0, DST_ICON));
}
