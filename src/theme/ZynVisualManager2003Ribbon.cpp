// The ribbon in the 2003 look.

#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonCaptionMDITab.h"
#include "ribbon/ZynRibbonContextCaption.h"
#include "ribbon/ZynRibbonPanel.h"
#include "ribbon/ZynRibbonStatusBarPane.h"
#include "ribbon/ZynRibbonTab.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager2003.h"

using namespace theme;
using Painter = CZynGdiPainter;

// Paints the ribbon's tabs, captions, separators and progress bars with plain fills, fades and
// lines, from the colours that the 2003 theme keeps in its members and in SystemInfo(). At few
// colours the XP version of the same method takes over, except that a buttons group then gets no
// frame and a progress bar goes through DrawThemedProgressBar first whatever the colours. The
// painting methods with a COLORREF result return the colour for text on the painted ground, or
// None when they have none to give. The methods share nothing but the theme's colours and need no
// order among themselves.
COLORREF CZynVisualManager2003::DrawRibbonCategoryTab(CDC* dc, CZynRibbonTab* tab, BOOL active)
{
    if (IsLowColor())
        return CZynVisualManagerXP::DrawRibbonCategoryTab(dc, tab, active);
    const CZynSystemInfo& info = SystemInfo();
    const CRect rect = tab->GetRect();
    const bool hot = tab->IsHighlighted() || tab->IsFocused();
    CRect inside = rect;
    // The active tab reaches one pixel below its own rectangle: a bottom of 24 becomes 25 for it
    // and stays 24 for the others.
    inside.DeflateRect(1, 1, 1, active ? -1 : 0);
    if (active)
        Fill(dc, inside, info.m_clrBarFace);
    else if (hot)
        FillDown(dc, inside, m_clrToolbarLight, m_clrToolbarDark);
    if (tab->m_clrContext != None) { // a strip in the colour of what it is for
        CRect strip = inside;
        // A fifth of the tab's height, but at least 3 pixels: a height of 24 gives 4, and a height
        // of 10 gives 3 instead of 2.
        strip.bottom = strip.top + std::max(3, rect.Height() / 5);
        FillDown(dc, strip, tab->m_clrContext, active ? info.m_clrBarFace : m_clrDockLight);
    }
    if (active || hot) {
        const CZynPenSelector pen(*dc, info.m_clrBarShadow);
        // The outline stays open at the bottom. Polyline doesn't paint its last point, so the
        // right side is given one pixel more than the left one and both end in the same row.
        POINT outline[] = {{rect.left, rect.bottom - 1}, {rect.left, rect.top + 2},      {rect.left + 2, rect.top},
                           {rect.right - 3, rect.top},   {rect.right - 1, rect.top + 2}, {rect.right - 1, rect.bottom}};
        dc->Polyline(outline, 6);
    }
    return info.m_clrBarText;
}

COLORREF CZynVisualManager2003::FillRibbonPanelCaption(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    if (IsLowColor())
        return CZynVisualManagerXP::FillRibbonPanelCaption(dc, panel, rect);
    Fill(dc, rect, panel->IsHot() ? Painter::ScaleColorPercent(m_clrDockDark, 108) : m_clrDockDark);
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManager2003::DrawRibbonButtonsGroup(CDC* dc, CZynBaseRibbonElement* element, CRect rect)
{
    auto* group = DYNAMIC_DOWNCAST(CZynRibbonButtonsGroup, element);
    // DYNAMIC_DOWNCAST gives null for an element of another class, so the test of group must stand
    // before the calls on it.
    if (IsLowColor() || !group || group->IsQuickAccessToolbar() || group->GetCount() == 0)
        return None;
    rect.DeflateRect(1, 1);
    Painter(*dc).DrawRoundRect(rect, CSize(2, 2), None, m_clrToolbarDark);
    return None;
}

COLORREF CZynVisualManager2003::DrawRibbonContextCaption(CDC* dc, CZynRibbonContextCaption* caption)
{
    if (IsLowColor())
        return CZynVisualManagerXP::DrawRibbonContextCaption(dc, caption);
    const CZynSystemInfo& info = SystemInfo();
    CRect rect = caption->GetRect();
    if (Painter::m_bAlphaCorrect)
        rect.DeflateRect(0, 1);
    COLORREF color = GetRibbonContextColor(caption->m_nContextColor);
    FillDown(dc, rect, info.m_clrBarFace, color == None ? info.m_clrBarLight : color);
    if (caption->GetVisibleTabCount() > 0) {
        // -1 stands for no recorded tab edge, and the caption's own right side is used. With a
        // left of 100 and a right of 180 the two lines fill the columns 100 and 179.
        const int right = caption->m_nLastTabRight == -1 ? rect.right : caption->m_nLastTabRight;
        for (int x : {int(rect.left), right - 1})
            FillDown(dc, CRect(x, rect.top, x + 1, rect.bottom), info.m_clrBarDkShadow, info.m_clrBarShadow);
    }
    return info.m_clrBarText;
}

void CZynVisualManager2003::GetRibbonSliderButtonColors(CZynRibbonSlider* slider, BOOL hot, BOOL pressed, BOOL disabled,
                                                        COLORREF& frame, COLORREF& fill, COLORREF& glyph)
{
    if (IsLowColor() || disabled) {
        CZynVisualManagerXP::GetRibbonSliderButtonColors(slider, hot, pressed, disabled, frame, fill, glyph);
        return;
    }
    const CZynSystemInfo& info = SystemInfo();
    frame = info.m_clrBarDkShadow;
    // Pressed is asked before hot, so a button that is both gets the pressed fill.
    fill = pressed ? m_clrPressedLight : hot ? m_clrPressedDark : info.m_clrBarFace;
    glyph = hot || pressed ? info.m_clrBarDkShadow : info.m_clrBarText;
}

void CZynVisualManager2003::DrawRibbonProgressBar(CDC* dc, CZynRibbonProgressBar* progress, CRect rect, CRect filled,
                                                  BOOL infinite)
{
    // The range is counted in pixels: 50 filled pixels of 200 are position 50 between 0 and 200.
    // The minimum of 1 keeps the range from being empty when the rectangle has no width.
    const int width = std::max(1, rect.Width());
    if (!DrawThemedProgressBar(dc, rect, filled, infinite, FALSE, filled.Width(), 0, width))
        CZynVisualManagerXP::DrawRibbonProgressBar(dc, progress, rect, filled, infinite);
}

void CZynVisualManager2003::DrawRibbonSeparator(CDC* dc, CRect rect, BOOL horizontal)
{
    if (IsLowColor()) {
        CZynVisualManagerXP::DrawRibbonSeparator(dc, rect, horizontal);
        return;
    }
    const COLORREF light = SystemInfo().m_clrBarHilite;
    const CPoint middle = rect.CenterPoint();
    if (horizontal) {
        // A groove of two lines around the centre: with a middle of 10 the dark line is at 9 and
        // the light one at 10.
        Line(dc, rect.left, middle.y - 1, rect.right, middle.y - 1, m_clrSeparator);
        Line(dc, rect.left, middle.y, rect.right, middle.y, light);
    } else {
        Line(dc, middle.x - 1, rect.top, middle.x - 1, rect.bottom, m_clrSeparator);
        Line(dc, middle.x, rect.top, middle.x, rect.bottom, light);
    }
}

COLORREF CZynVisualManager2003::GetRibbonMdiTabColor(CZynRibbonCaptionMDITab* tab)
{
    return !IsLowColor() && tab->IsChecked() ? m_clrDockDark : CZynVisualManagerXP::GetRibbonMdiTabColor(tab);
}

COLORREF CZynVisualManager2003::GetRibbonMdiTabTextColor(CZynRibbonCaptionMDITab* tab)
{
    // The first two conditions are those of GetRibbonMdiTabColor and must stay in step with it, or
    // white text lands on another ground than m_clrDockDark.
    if (!IsLowColor() && tab->IsChecked() && Painter::IsDarkColor(m_clrDockDark))
        return RGB(255, 255, 255);
    return CZynVisualManagerXP::GetRibbonMdiTabTextColor(tab);
}
