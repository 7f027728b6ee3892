/*
 * Paints small scenes into a memory bitmap, lets TurnLightForPaper work on them in place, and
 * checks single pixels. Whether a ground turns white depends on the window colour in SystemInfo,
 * which the tests set to play dark and light themes. Each scene covers the whole bitmap again, so
 * none depends on the one before.
 */
#include "drawing/PaperPicture.h"

#include <gtest/gtest.h>

#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"

// Lists in dark themes; but photographs stay as they are, however dark, and so do windows that are dark in light ones.
TEST(PaperPictureTest, OnlyGroundsOfThemesTurnWhite)
{
    // The ground painted below is 32, not 37: it needs to be only near the theme's colour.
    CZynValueScope theme(SystemInfo().m_clrBarWindow, RGB(37, 37, 37));
    const CRect all(0, 0, 64, 64);
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    CBitmap bitmap;
    bitmap.Attach(CZynGdiPainter::CreateDIB32(all.Size()));
    CBitmap* old = dc.SelectObject(&bitmap);

    dc.FillSolidRect(all, RGB(32, 32, 32));
    dc.FillSolidRect(10, 10, 20, 5, RGB(230, 230, 230));
    TurnLightForPaper(&dc, all);
    EXPECT_EQ(dc.GetPixel(50, 50), RGB(255, 255, 255));
    EXPECT_LT(GetRValue(dc.GetPixel(15, 12)), 50);

    // Five greys, 32 to 38 and 67, share the width about equally, so no single one dominates. The
    // pixel checked at x = 50 is in a stripe of 67, the lightest.
    for (int x = 0; x < all.right; x += 2) // the days of a plan, beside a table
        dc.FillSolidRect(x, 0, 2, all.bottom, x % 10 ? RGB(30 + x % 10, 30 + x % 10, 30 + x % 10) : RGB(67, 67, 67));
    TurnLightForPaper(&dc, all);
    EXPECT_GT(GetRValue(dc.GetPixel(50, 50)), 200);

    const auto isKept = [&](COLORREF ground) {
        dc.FillSolidRect(all, ground);
        TurnLightForPaper(&dc, all);
        return dc.GetPixel(50, 50) == ground;
    };
    EXPECT_TRUE(isKept(RGB(0, 0, 0))) << "a night sky";
    SystemInfo().m_clrBarWindow = RGB(255, 255, 255);
    EXPECT_TRUE(isKept(RGB(128, 128, 128)));
    EXPECT_TRUE(isKept(RGB(255, 255, 208))) << "a note";
    // A light theme with a grey ground: the ground turns white, but the dark text has to stay
    // dark.
    SystemInfo().m_clrBarWindow = RGB(217, 217, 217);
    dc.FillSolidRect(all, RGB(217, 217, 217));
    dc.FillSolidRect(10, 10, 20, 5, RGB(20, 20, 20));
    TurnLightForPaper(&dc, all);
    EXPECT_EQ(dc.GetPixel(50, 50), RGB(255, 255, 255));
    EXPECT_LT(GetRValue(dc.GetPixel(15, 12)), 50);
    SystemInfo().m_clrBarWindow = RGB(37, 37, 37);

    // Every row has its own colour, as in a photograph, so there is no ground to find, even in a
    // dark theme.
    for (int y = 0; y < all.bottom; ++y)
        dc.FillSolidRect(0, y, all.right, 1, RGB(y, y, 2 * y));
    TurnLightForPaper(&dc, all);
    EXPECT_EQ(dc.GetPixel(5, 20), RGB(20, 20, 40));
    // The bitmap is destroyed before dc, being declared after it, and GDI can't delete a bitmap
    // that is still selected.
    dc.SelectObject(old);
}

TEST(PaperPictureTest, PhotographsInADarkListStayAsTheyAre)
{
    CZynValueScope theme(SystemInfo().m_clrBarWindow, RGB(37, 37, 37));
    // One photograph lies on the plain ground, the other within the chosen item.
    const CRect all(0, 0, 300, 200), photograph(20, 40, 80, 85), chosen(100, 30, 180, 130), inside(110, 40, 170, 90);
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    CBitmap bitmap;
    bitmap.Attach(CZynGdiPainter::CreateDIB32(all.Size()));
    CBitmap* old = dc.SelectObject(&bitmap);
    const auto colorAt = [](int x, int y) { return RGB((x * 7 + y * 3) % 90, (x * y) % 120, (y * 5) % 80); };
    dc.FillSolidRect(all, RGB(32, 32, 32));
    dc.FillSolidRect(chosen, RGB(40, 60, 90));
    // Some pixels in the photographs have exactly the colour of the ground. The checked ones
    // don't: (23, 47), for example, is RGB(32, 1, 75).
    for (const CRect& rect : {photograph, inside})
        for (int y = rect.top; y < rect.bottom; ++y)
            for (int x = rect.left; x < rect.right; ++x)
                dc.SetPixel(x, y, x % 20 == 0 && y % 10 == 0 ? RGB(32, 32, 32) : colorAt(x, y));
    for (int y = 0; y < 30; ++y) // a header that shades off
        dc.FillSolidRect(200, y, 100, 1, RGB(30 + y, 30 + y, 35 + y));
    TurnLightForPaper(&dc, all);
    for (const CRect& rect : {photograph, inside}) {
        EXPECT_EQ(dc.GetPixel(rect.left + 3, rect.top + 7), colorAt(rect.left + 3, rect.top + 7));
        EXPECT_EQ(dc.GetPixel(rect.right - 1, rect.bottom - 1), colorAt(rect.right - 1, rect.bottom - 1));
    }
    EXPECT_EQ(dc.GetPixel(5, 5), RGB(255, 255, 255));
    // Below the photograph, the chosen item's own ground has to turn light (its blue was 90), and
    // so does the header, whose blue was 45 in row 10.
    EXPECT_GT(GetBValue(dc.GetPixel(105, 120)), 150);
    EXPECT_GT(GetBValue(dc.GetPixel(250, 10)), 150);
    dc.SelectObject(old);
}
