#include "drawing/PaperPicture.h"

#include <gtest/gtest.h>

#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"

// Lists in dark themes; but photographs stay as they are, however dark, and so do windows that are dark in light ones.
TEST(PaperPictureTest, OnlyGroundsOfDarkThemesTurnWhite)
{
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

    const auto isKept = [&](COLORREF ground) {
        dc.FillSolidRect(all, ground);
        TurnLightForPaper(&dc, all);
        return dc.GetPixel(50, 50) == ground;
    };
    EXPECT_TRUE(isKept(RGB(0, 0, 0))) << "a night sky";
    SystemInfo().m_clrBarWindow = RGB(255, 255, 255);
    EXPECT_TRUE(isKept(RGB(128, 128, 128)));
    SystemInfo().m_clrBarWindow = RGB(37, 37, 37);

    for (int y = 0; y < all.bottom; ++y)
        dc.FillSolidRect(0, y, all.right, 1, RGB(y, y, 2 * y));
    TurnLightForPaper(&dc, all);
    EXPECT_EQ(dc.GetPixel(5, 20), RGB(20, 20, 40));
    dc.SelectObject(old);
}
