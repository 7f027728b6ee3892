// The XP look of the ribbon: scroll buttons of categories, panes of the status bar.
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonStatusBarPane.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManagerXP.h"

using namespace theme;

void CZynVisualManagerXP::DrawRibbonCategoryScroll(CDC* dc, CZynRibbonCategoryScroll* scroll)
{
    CRect rect = scroll->GetRect();
    // The lowest row of pixels is left out of both the highlight and the centring of the glyph.
    --rect.bottom;
    const BOOL hot = scroll->IsHighlighted();
    DrawHighlight(dc, rect, hot ? &m_brHighlight : &SystemInfo().m_brBarFace, scroll);
    // The glyph's variant is chosen for the colour just painted beneath it, so both must follow
    // the same hot test.
    CZynGlyphImages::DrawCentered(dc, scroll->GetGlyph(), rect,
                                  VariantOn(hot ? m_clrHighlight : SystemInfo().m_clrBarFace));
}

COLORREF CZynVisualManagerXP::DrawRibbonStatusBarPane(CDC* dc, CZynRibbonStatusBar* bar, CZynRibbonStatusBarPane* pane)
{
    const CZynSystemInfo& info = SystemInfo();
    CRect rect = pane->GetRect();
    rect.DeflateRect(1, 1);
    const BOOL hot = pane->IsHighlighted(), checked = pane->IsChecked();
    if (hot || checked) {
        // A checked pane at rest gets m_brHighlightChecked; under the mouse, checked or pressed
        // gives m_brHighlightDn, and hot alone m_brHighlight.
        CBrush* brush = !hot ? &m_brHighlightChecked : pane->IsPressed() || checked ? &m_brHighlightDn : &m_brHighlight;
        FillHighlightArea(dc, rect, brush, pane);
        Frame(dc, rect, IsHighContrast() ? info.m_clrBarText : m_clrHighlightBorder);
    }
    // Disabled decides the text colour before high contrast does, yet a checked or hot pane has
    // already been filled by then.
    if (pane->IsDisabled())
        return GetToolbarDisabledTextColor();
    if (IsHighContrast())
        return hot || checked ? info.m_clrTextHilite : info.m_clrWindowText;
    return NoColor;
}
