/*
 * Checks the fonts, colors and scaling that the shared CZynSystemInfo object and the helpers of
 * CZynCommonTools derive from the system. The tests set the answers of a simulated platform and
 * then look at the result. SystemInfo() keeps what it has read, so a changed answer takes effect
 * after UpdateSysColors or ResetAccentColors has been called. Scaling depends on the given window
 * or, for CWnd::wndTop, on the innermost open DPI context.
 */
#include <gtest/gtest.h>

#include "core/ZynCommonTools.h"

namespace
{

LONG HeightOf(CFont* pFont)
{
    LOGFONT lf{};
    pFont->GetLogFont(&lf);
    return lf.lfHeight;
}

}

TEST(ZynSystemInfoTest, FontsGrowFromTheRegularOne)
{
    CZynSystemInfo& info = SystemInfo();
    // A negative height measures the characters without the internal leading. The text height
    // below covers the full line and must therefore be more than 11.
    EXPECT_EQ(HeightOf(&info.m_fontRegular), -11);
    EXPECT_EQ(HeightOf(&info.m_fontSmall), -8);
    EXPECT_EQ(HeightOf(&info.m_fontLarge), -19);
    EXPECT_EQ(HeightOf(&info.m_fontMedium), -16);
    EXPECT_EQ(HeightOf(&info.m_fontLight), -39);
    EXPECT_EQ(HeightOf(&info.m_fontEnlarged), -13);
    EXPECT_GT(info.m_nTextHeight, 11);
    EXPECT_GT(info.m_nLargeTextHeight, info.m_nTextHeight);
}

TEST(ZynSystemInfoTest, ScaleOfAResolution)
{
    platform::AnswersScope scope;
    platform::Answers().perMonitorDpi = true;
    struct {
        // Small deviations count as unscaled: 105 / 96 is about 1.09 and still gives 1.0, while
        // 120 / 96 gives 1.25.
        int nDpi;
        double dScale;
    } const cases[] = {{96, 1.0}, {100, 1.0}, {105, 1.0}, {120, 1.25}, {144, 1.5}};
    for (auto& test : cases)
        EXPECT_EQ(CZynDpiMetrics(test.nDpi).m_dScale, test.dScale) << test.nDpi;
    EXPECT_EQ(CZynDpiMetrics(192).m_sizeSmallIcon, CSize(32, 32));
}

TEST(ZynSystemInfoTest, FollowsTheSystemsColors)
{
    platform::AnswersScope scope;
    CZynSystemInfo& info = SystemInfo();
    platform::Answers().colors[COLOR_BTNFACE] = RGB(10, 20, 30);
    platform::Answers().colors[COLOR_BTNHIGHLIGHT] = RGB(20, 40, 31);
    info.UpdateSysColors();
    LOGBRUSH light{};
    info.m_brLight.GetLogBrush(&light);
    // The light brush is the mean of face and highlight for each channel, rounded down: 30 and 31
    // give 30.
    EXPECT_EQ(light.lbColor, RGB(15, 30, 30));
    EXPECT_EQ(info.m_clrBarFace, RGB(10, 20, 30));
    EXPECT_FALSE(info.IsHighContrastMode());
    platform::Answers().highContrast = true;
    info.UpdateSysColors();
    EXPECT_TRUE(info.m_bHighContrast && !info.m_bHighContrastLight);
    // The info object is shared with the other tests, so it has to read the colors again once the
    // answers are back to their defaults.
    platform::Answers() = {};
    info.UpdateSysColors();
}

TEST(ZynSystemInfoTest, TheAccentColorIsReadOnce)
{
    platform::AnswersScope scope;
    CZynSystemInfo& info = SystemInfo();
    platform::Answers().accent = RGB(200, 30, 40);
    platform::Answers().accentOnTitleBars = true;
    info.ResetAccentColors();
    EXPECT_EQ(info.GetSystemAccentColor(), RGB(200, 30, 40));
    platform::Answers().accent = RGB(0, 0, 200);
    // The platform already answers with blue, but the color read first stays until the next reset.
    EXPECT_EQ(info.GetSystemAccentColor(), RGB(200, 30, 40));
    int nGlow = 0;
    EXPECT_EQ(info.GetCaptionTextColor(TRUE, FALSE, nGlow, FALSE), RGB(255, 255, 255));
    // COLORREF(-1) means that there is no accent color for the caption. Here the first argument is
    // FALSE; below it is TRUE, but the accent is switched off for title bars.
    EXPECT_EQ(info.GetCaptionAccentColor(FALSE, FALSE), COLORREF(-1));
    platform::Answers().accentOnTitleBars = false;
    info.ResetAccentColors();
    EXPECT_EQ(info.GetCaptionAccentColor(TRUE, FALSE), COLORREF(-1));
}

TEST(ZynSystemInfoTest, SizesFollowTheWindowBeingDrawn)
{
    using T = CZynCommonTools;
    EXPECT_EQ(T::ScaleByDpi(7, nullptr), 7);
    // 7 * 144 / 96 is 10.5, which rounds away from zero for both signs. A base of 0 leaves the
    // value unscaled instead of dividing by it.
    EXPECT_EQ(T::ScaleByDpiRatio(7, 96, 144), 11);
    EXPECT_EQ(T::ScaleByDpiRatio(-7, 96, 144), -11);
    EXPECT_EQ(T::ScaleByDpiRatio(10, 0, 144), 10);
    // A point is 1/72 inch, so 9 points at 96 DPI are 12 pixels.
    EXPECT_EQ(T::PointsToPixels(9), 12);
    EXPECT_EQ(T::PointsToPixels(-9), -12);
    EXPECT_EQ(T::PixelsToPoints(12), 9);

    // Being static, the handle can be read by the lambda without a capture, and it may be assigned
    // after both windows exist.
    static HWND hwndHigh;
    platform::AnswersScope scope;
    platform::Answers().perMonitorDpi = true;
    platform::Answers().windowDpi = [](HWND hwnd) { return hwnd == hwndHigh ? 192U : 96U; };
    CString strClass = SystemInfo().RegisterWindowClass(u"Test");
    EXPECT_EQ(SystemInfo().RegisterWindowClass(u"Test"), strClass);
    CWnd wndLow, wndHigh;
    ASSERT_TRUE(wndLow.CreateEx(0, strClass, u"", WS_POPUP, 0, 0, 10, 10, nullptr, nullptr));
    ASSERT_TRUE(wndHigh.CreateEx(0, strClass, u"", WS_POPUP, 0, 0, 10, 10, nullptr, nullptr));
    hwndHigh = wndHigh.m_hWnd;
    EXPECT_EQ(T::ScaleByDpi(7, &wndHigh), 14);
    // With TRUE the rectangle grows around its center: the width goes from 11 to 22, and the left
    // edge moves from 10 to 4.
    EXPECT_EQ(T::ScaleRectByDpi(CRect(10, 10, 21, 21), &wndHigh, TRUE), CRect(4, 4, 26, 26));
    EXPECT_EQ(T::ScaleByDpi(7, &CWnd::wndTop), 7);
    {
        CZynDpiContextScope outer(&wndHigh);
        EXPECT_EQ(T::ScaleByDpi(7, &CWnd::wndTop), 14);
        {
            CZynDpiContextScope inner(&wndLow);
            EXPECT_EQ(T::ScaleByDpi(7, &CWnd::wndTop), 7);
            // The outer window is not on top of the stack while the inner scope is open, so
            // popping it is refused and the nesting stays intact.
            EXPECT_FALSE(SystemInfo().PopDpiContext(wndHigh.m_hWnd));
        }
        EXPECT_EQ(T::GetDpiContextHwnd(), wndHigh.m_hWnd);
    }
    EXPECT_EQ(T::GetDpiContextHwnd(), nullptr);
    platform::Answers().perMonitorDpi = false;
    // Without per-monitor DPI the window's own 192 is ignored.
    EXPECT_EQ(T::ScaleByDpi(7, &wndHigh), 7);
}
