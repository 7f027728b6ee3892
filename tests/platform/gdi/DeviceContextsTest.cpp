/*
 * Checks the clip region, coordinate mapping, window binding and handle handling of device
 * contexts through the public drawing calls. Most cases draw on a small in-memory Canvas and read
 * pixels or return codes back. The window case instead binds a context to a Screen, a surface that
 * records the areas it is told about, and then moves the binding while the handle stays in use.
 * The last two cases turn to handles: dead or foreign ones must fail without effect, and threads
 * that create and delete objects at the same time must neither mix them up nor leave them behind.
 */
#include <gtest/gtest.h>

#include <thread>

#include "Canvas.h"
#include "platform/gdi/DeviceContext.h"

using namespace platform;
using namespace platform::test;

TEST(DeviceContextsTest, TheClipBoxTellsThreeKindsApart)
{
    Canvas canvas(10, 10);
    RECT box;
    EXPECT_EQ(GetClipBox(canvas.dc, &box), SIMPLEREGION);
    SetViewportOrgEx(canvas.dc, 2, 0, nullptr);
    // The clip is stored in device coordinates: with the origin at 2, logical 0 to 4 covers device
    // columns 2 to 6, yet GetClipBox reports it as 0 to 4 again.
    EXPECT_EQ(IntersectClipRect(canvas.dc, 0, 0, 4, 4), SIMPLEREGION);
    GetClipBox(canvas.dc, &box);
    EXPECT_EQ(box.left, 0);
    EXPECT_EQ(box.right, 4);
    int saved = SaveDC(canvas.dc);
    EXPECT_EQ(ExcludeClipRect(canvas.dc, 1, 1, 2, 2), COMPLEXREGION);
    EXPECT_EQ(IntersectClipRect(canvas.dc, 5, 5, 6, 6), NULLREGION);
    EXPECT_EQ(GetClipBox(canvas.dc, &box), NULLREGION);
    SetTextColor(canvas.dc, Red);
    // A second level on top of the first. Restoring to the saved level has to drop both, which is
    // why the same number is refused the second time.
    SaveDC(canvas.dc);
    EXPECT_TRUE(RestoreDC(canvas.dc, saved));
    EXPECT_EQ(GetClipBox(canvas.dc, &box), SIMPLEREGION);
    EXPECT_EQ(GetTextColor(canvas.dc), 0u);
    EXPECT_FALSE(RestoreDC(canvas.dc, saved));
    EXPECT_EQ(SelectClipRgn(canvas.dc, nullptr), SIMPLEREGION);
    GetClipBox(canvas.dc, &box);
    // Without a clip the box is the whole bitmap, and device column 0 is logical -2 under an
    // origin of 2.
    EXPECT_EQ(box.left, -2);
}

TEST(DeviceContextsTest, MapsBothWays)
{
    Canvas canvas(100, 100);
    SetMapMode(canvas.dc, MM_ANISOTROPIC);
    SetWindowExtEx(canvas.dc, 200, 100, nullptr);
    SetViewportExtEx(canvas.dc, 100, -100, nullptr);
    SetWindowOrgEx(canvas.dc, 10, 0, nullptr);
    SetViewportOrgEx(canvas.dc, 0, 99, nullptr);
    POINT point{50, 30};
    LPtoDP(canvas.dc, &point, 1);
    // x is (50 - 10) * 100 / 200 + 0 = 20, and y is 30 * -100 / 100 + 99 = 69, so y runs upwards
    // here.
    EXPECT_EQ(point.x, 20);
    EXPECT_EQ(point.y, 69);
    DPtoLP(canvas.dc, &point, 1);
    EXPECT_EQ(point.x, 50);
    EXPECT_EQ(point.y, 30);
    SetPixel(canvas.dc, 50, 30, Red);
    EXPECT_EQ(canvas.At(20, 69), 0xFF0000u);
}

namespace
{

// A 10 x 10 surface that keeps the reported areas. The base class draws through a raw pointer into
// the vector, so the vector must not be resized after construction.
struct Screen : Surface {
    Screen()
    {
        pixels.resize(100);
        bits = pixels.data();
        stride = width = height = 10;
    }
    void Changed(const RECT& area) override { changes.push_back(area); }

    std::vector<std::uint32_t> pixels;
    std::vector<RECT> changes;
};

}

TEST(DeviceContextsTest, AWindowsDrawingStaysInItsPart)
{
    auto screen = std::make_shared<Screen>();
    HWND window = reinterpret_cast<HWND>(0x51);
    // The region counts from the window's own corner: 4 x 4 pixels less the one at the top left
    // leaves 15.
    HDC dc = CreateWindowDC({screen, {3, 2}, Region(RECT{0, 0, 4, 4}) - Region(RECT{0, 0, 1, 1}), window});
    EXPECT_EQ(WindowFromDC(dc), window);
    RECT all{-50, -50, 50, 50};
    FillRect(dc, &all, HBRUSH(GetStockObject(WHITE_BRUSH)));
    EXPECT_EQ(std::ranges::count(screen->pixels, 0xFFFFFFu), 15);
    // Index 24 is column 4 of row 2, which is the window's pixel (1, 0) when its corner lies at
    // (3, 2).
    EXPECT_EQ(screen->pixels[24], 0xFFFFFFu);
    int told = 0;
    for (const RECT& change : screen->changes)
        told += (change.right - change.left) * (change.bottom - change.top);
    EXPECT_EQ(told, 15) << "the screen hears of what was drawn, not of what lies between";
    EXPECT_EQ(GetPixel(dc, 1, 1), White);
    // The window moves while somebody holds its device context.
    RebindWindowDC(dc, {screen, {0, 0}, Region(RECT{0, 0, 1, 1}), window});
    // The handle is the same, but the visible part has shrunk to one pixel, so (1, 1) now lies
    // outside it.
    EXPECT_EQ(GetPixel(dc, 1, 1), CLR_INVALID);
    SetPixel(dc, 0, 0, Red);
    EXPECT_EQ(screen->pixels[0], 0xFF0000u);
    DestroyWindowDC(dc);
    EXPECT_EQ(SetPixel(dc, 0, 0, White), CLR_INVALID);
}

TEST(DeviceContextsTest, DeadAndForeignHandlesFailQuietly)
{
    HPEN pen = CreatePen(PS_SOLID, 1, Red);
    Canvas canvas(4, 1);
    SelectObject(canvas.dc, pen);
    DeleteObject(pen);
    EXPECT_FALSE(DeleteObject(pen));
    EXPECT_FALSE(SelectObject(canvas.dc, pen));
    EXPECT_EQ(GetObjectType(pen), 0u);
    MoveToEx(canvas.dc, 0, 0, nullptr);
    LineTo(canvas.dc, 2, 0);
    EXPECT_EQ(canvas.Text(), "RR../"); // what is selected lives on
    HDC dead = CreateCompatibleDC(nullptr);
    DeleteDC(dead);
    RECT rect{0, 0, 4, 1};
    // No handle, a deleted context, a bitmap passed off as a context, and a number that was not
    // handed out.
    for (HDC dc : {HDC(), dead, reinterpret_cast<HDC>(canvas.bitmap), reinterpret_cast<HDC>(0x12345678)}) {
        EXPECT_FALSE(FillRect(dc, &rect, HBRUSH(GetStockObject(WHITE_BRUSH))));
        EXPECT_FALSE(BitBlt(dc, 0, 0, 4, 1, canvas.dc, 0, 0, SRCCOPY));
        EXPECT_FALSE(BitBlt(canvas.dc, 0, 0, 4, 1, dc, 0, 0, SRCCOPY));
        EXPECT_EQ(GetClipBox(dc, &rect), int(ERROR));
        EXPECT_FALSE(Rectangle(dc, 0, 0, 2, 2));
    }
    // Deleting a stock object reports success and changes nothing; the pen is still a pen
    // afterwards.
    EXPECT_TRUE(DeleteObject(GetStockObject(BLACK_PEN)));
    EXPECT_EQ(GetObjectType(GetStockObject(BLACK_PEN)), DWORD(OBJ_PEN));
}

TEST(DeviceContextsTest, ThreadsDrawSideBySide)
{
    size_t before = GdiObjects().Count();
    std::vector<std::thread> threads;
    std::atomic<int> wrong = 0;
    for (int number = 0; number < 4; ++number)
        threads.emplace_back([&, number] {
            for (int i = 0; i < 300; ++i) {
                Canvas canvas(8, 8);
                COLORREF color = RGB(number, i, 1);
                // Declared after the canvas and therefore destroyed before it, while the context
                // still exists.
                Selected brush(canvas.dc, CreateSolidBrush(color));
                PatBlt(canvas.dc, 0, 0, 8, 8, PATCOPY);
                wrong += GetPixel(canvas.dc, 7, 7) != color;
            }
        });
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_EQ(wrong, 0);
    // The threads make 1200 canvases and as many brushes, so even one object left behind per round
    // would go far beyond the margin of four.
    EXPECT_LE(GdiObjects().Count(), before + 4); // stock objects may have come
}
