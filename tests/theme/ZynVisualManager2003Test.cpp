/*
 * Draws single operations of the 2003 look into small bitmaps and reads pixels back to check
 * gradients, highlights, clipping and the flat look. Canvas is the bitmap and Theme is the look on
 * a pretended desktop scheme. A Theme writes into the shared SystemInfo when constructed and
 * refreshes it when destroyed, so its lifetime decides which colours a test sees. Tests that
 * install a class through SetManagerClass or change the platform's answers have to undo that
 * themselves.
 */
#include <gtest/gtest.h>

#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "menus/ZynMenuBar.h"
#include "menus/ZynPopupMenuBar.h"
#include "support/Support.h"
#include "theme/ZynVisualManager2003.h"

namespace
{

class Canvas
{
public:
    Canvas(int width, int height) : m_size(width, height)
    {
        m_dc.CreateCompatibleDC(nullptr);
        m_bitmap.Attach(CZynGdiPainter::CreateDIB32(m_size));
        m_old = m_dc.SelectObject(&m_bitmap);
        m_dc.FillSolidRect(0, 0, width, height, Untouched);
    }
    // Members are destroyed in reverse order, the bitmap before the DC, so it has to be deselected
    // first.
    ~Canvas() { m_dc.SelectObject(m_old); }

    static constexpr COLORREF Untouched = RGB(255, 0, 255);

    CDC* DC() { return &m_dc; }
    CRect Rect() const { return CRect(CPoint(0, 0), m_size); }
    COLORREF At(int x, int y) { return m_dc.GetPixel(x, y); }
    // Compares pixel by pixel over this canvas's size, so the other one must be of the same size.
    // The parameter is not const because At is not.
    bool operator==(Canvas& other)
    {
        for (int i = 0; i < m_size.cx * m_size.cy; i++)
            if (At(i % m_size.cx, i / m_size.cx) != other.At(i % m_size.cx, i / m_size.cx))
                return false;
        return true;
    }

private:
    CSize m_size;
    CDC m_dc;
    CBitmap m_bitmap;
    CBitmap* m_old;
};

// On a desktop with the given scheme.
class Theme : public CZynVisualManager2003
{
public:
    // SetupColors is called here because a base constructor cannot reach the overrides below, and
    // m_desktop is set only once the base is complete.
    explicit Theme(int scheme = -1) : CZynVisualManager2003(TRUE), m_desktop(scheme) { SetupColors(); }
    // A scheme leaves its own colours in SystemInfo; this brings back the system's.
    ~Theme() override { SystemInfo().UpdateSysColors(); }

    int GetStandardWindowsTheme() override { return m_desktop; }
    // On a standard scheme the base colour comes from the system's menu highlight instead of the
    // real desktop's theme.
    COLORREF GetBaseThemeColor() override
    {
        return m_bStandardScheme ? ::GetSysColor(COLOR_MENUHILIGHT) : CZynVisualManager2003::GetBaseThemeColor();
    }

    using CZynVisualManager2003::m_brHighlight;
    using CZynVisualManager2003::m_clrHotDark;
    using CZynVisualManager2003::m_clrToolbarDark;
    using CZynVisualManager2003::m_clrToolbarLight;

private:
    int m_desktop;
};

int Light(COLORREF color)
{
    return CZynGdiPainter::ColorBrightness(color);
}

TEST(ZynVisualManager2003Test, ToolbarsDarkenDownwardsAndMenuBarsAcross)
{
    for (int scheme : {-1, 1, 2, 3}) {
        Theme theme(scheme);
        Canvas canvas(200, 40);
        CZynToolBar toolbar;
        toolbar.SetBarStyle(CBRS_ALIGN_TOP);
        theme.DrawBarBackground(canvas.DC(), &toolbar, canvas.Rect(), canvas.Rect(), FALSE);
        // The light colour holds down to row 9 at least, and the darkening is measured from row 12
        // to row 39.
        EXPECT_EQ(theme.m_clrToolbarLight, canvas.At(5, 0)) << scheme;
        EXPECT_EQ(theme.m_clrToolbarLight, canvas.At(150, 9)) << scheme;
        EXPECT_GT(Light(canvas.At(5, 12)), Light(canvas.At(5, 39))) << scheme;

        CZynMenuBar menuBar;
        menuBar.SetBarStyle(CBRS_ALIGN_TOP);
        theme.DrawBarBackground(canvas.DC(), &menuBar, canvas.Rect(), canvas.Rect(), FALSE);
        // The menu bar runs the other way: one colour from top to bottom, lighter towards the
        // right.
        EXPECT_EQ(canvas.At(5, 0), canvas.At(5, 39)) << scheme;
        EXPECT_LT(Light(canvas.At(0, 20)), Light(canvas.At(199, 20))) << scheme;
    }
}

TEST(ZynVisualManager2003Test, HotMenuItemsArePlain)
{
    CZynPopupMenuBar menu;
    CZynToolbarMenuButton item;
    item.m_pWndParent = &menu;
    for (int scheme : {-1, 1}) {
        Theme theme(scheme);
        Canvas canvas(20, 20);
        theme.FillHighlightArea(canvas.DC(), canvas.Rect(), &theme.m_brHighlight, &item);
        // Scheme 1 has a highlight colour of its own, while -1, no scheme, uses the dark hot
        // colour. Equal pixels in rows 0 and 19 rule out a gradient.
        COLORREF expected = scheme == 1 ? theme.GetMenuItemHighlightColor() : theme.m_clrHotDark;
        EXPECT_EQ(expected, canvas.At(3, 0)) << scheme;
        EXPECT_EQ(expected, canvas.At(3, 19)) << scheme;
    }
    item.m_pWndParent = nullptr;
}

TEST(ZynVisualManager2003Test, ADerivedThemeCanLeaveTheSchemesOut)
{
    // The temporary Theme is gone at the end of this statement, so its colours are cleared away
    // before the schemes are switched off.
    EXPECT_NE(COLORREF(-1), Theme(2).GetMenuItemHighlightColor());
    CZynValueScope<BOOL> schemes(CZynVisualManager2003::m_bStandardSchemes, FALSE);
    Theme theme(2);
    EXPECT_EQ(COLORREF(-1), theme.GetMenuItemHighlightColor());
    EXPECT_EQ(::GetSysColor(COLOR_BTNFACE), theme.GetThemeBarFaceColor());
}

TEST(ZynVisualManager2003Test, TheNextThemeFindsTheSystemsColours)
{
    const COLORREF face = SystemInfo().m_clrBarFace;
    {
        Theme theme(1);
        EXPECT_NE(face, SystemInfo().m_clrBarFace);
    }
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManager2003));
    // Stands for leftovers of a theme that did not clean up, and must be gone once the next theme
    // has been made.
    SystemInfo().m_clrBarFace = RGB(1, 2, 3); // as a scheme leaves it
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManagerXP));
    CZynVisualManager::GetInstance();
    EXPECT_EQ(face, SystemInfo().m_clrBarFace);
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST(ZynVisualManager2003Test, DarkerColours)
{
    Theme theme;
    // White becomes the button face. Red falls from 255 to 242, about 5%, while a grey of 100
    // falls to 84, or 16%.
    EXPECT_EQ(SystemInfo().m_clrBtnFace, theme.GetDarkerColor(RGB(255, 255, 255)));
    EXPECT_EQ(RGB(242, 0, 0), theme.GetDarkerColor(RGB(255, 0, 0))) << "pure colours stay brilliant";
    EXPECT_EQ(RGB(84, 84, 84), theme.GetDarkerColor(RGB(100, 100, 100)));
}

TEST(ZynVisualManager2003Test, HighContrastAndDialogsHaveTheFlatLook)
{
    CZynToolBar bar;
    bar.SetBarStyle(CBRS_ALIGN_TOP);
    // Paints the same three parts in the same order with both looks and compares the results. The
    // bar is captured by reference and the Theme made anew, so a change of flags or contrast takes
    // effect at the next call.
    auto isFlat = [&bar] {
        Theme theme;
        CZynVisualManagerXP flat(TRUE);
        Canvas shaded(60, 30), plain(60, 30);
        for (auto [look, canvas] : {std::pair<CZynVisualManager*, Canvas*>(&theme, &shaded), {&flat, &plain}}) {
            look->DrawBarBackground(canvas->DC(), &bar, canvas->Rect(), canvas->Rect(), FALSE);
            look->DrawBarGripper(canvas->DC(), CRect(2, 2, 12, 28), TRUE, &bar);
            look->DrawSeparator(canvas->DC(), &bar, CRect(30, 2, 40, 28), TRUE);
        }
        return shaded == plain;
    };
    EXPECT_FALSE(isFlat());
    bar.m_bInDialog = TRUE;
    bar.m_bVisualManagerStyle = FALSE;
    EXPECT_TRUE(isFlat());
    // The dialog flag is cleared first, so that the next flat result does not come from it.
    bar.m_bInDialog = FALSE;
    platform::AnswersScope answers;
    platform::Answers().highContrast = true;
    SystemInfo().UpdateSysColors();
    EXPECT_TRUE(isFlat());
    platform::Answers().highContrast = false;
    SystemInfo().UpdateSysColors();
}

TEST(ZynVisualManager2003Test, TheCustomizeButtonStaysInsideItsClip)
{
    Theme theme;
    Canvas canvas(40, 40);
    // The button spans columns 10 to 23, of which 15 to 23 are left to paint.
    canvas.DC()->ExcludeClipRect(CRect(0, 0, 15, 40)); // a toolbar's buttons, while its border is painted
    theme.DrawCustomizeButton(canvas.DC(), CRect(10, 5, 24, 35), TRUE, 0, TRUE, TRUE);
    // GetPixel returns CLR_INVALID outside the clip, so the clip must go before column 14 can be
    // read.
    canvas.DC()->SelectClipRgn(nullptr);
    EXPECT_EQ(Canvas::Untouched, canvas.At(14, 20));
    EXPECT_NE(Canvas::Untouched, canvas.At(16, 20));
    EXPECT_EQ(Canvas::Untouched, canvas.At(17, 5)) << "cut out at the top";
    EXPECT_EQ(Canvas::Untouched, canvas.At(25, 20));
}

}
