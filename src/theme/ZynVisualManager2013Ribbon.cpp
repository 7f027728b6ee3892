/*
 * Paints the ribbon's main button, panels and key tips and answers questions about its colours and
 * spacing. In low colour mode each method hands over to the base class, and the main button and
 * panels also do so in every scheme but the dark grey one. The methods do not call one another;
 * what links them is the scheme and palette, which have to be set up before painting.
 */
#include "ribbon/ZynRibbonButton.h"
#include "ribbon/ZynRibbonCaptionMDITab.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager2013.h"

using namespace theme;

namespace
{

constexpr COLORREF Night = RGB(51, 51, 51); // in the dark grey scheme

}

void CZynVisualManager2013::DrawRibbonMainButton(CDC* dc, CZynRibbonButton* button)
{
    const BOOL lit = button->IsHighlighted() || button->IsFocused() || button->IsPressed() || button->IsDroppedDown();
    if (IsLowColor() || m_nScheme != DarkGray || lit || button->IsDisabled()) {
        Base::DrawRibbonMainButton(dc, button);
        return;
    }
    const CRect& rect = button->GetRect();
    Fill(dc, CRect(rect.left, rect.top + 2, rect.right - 2, rect.bottom), Night);
}

COLORREF CZynVisualManager2013::DrawRibbonPanelBackground(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    if (IsLowColor() || m_nScheme != DarkGray)
        return Base::DrawRibbonPanelBackground(dc, panel, rect);
    Fill(dc, rect, Night);
    return RGB(255, 255, 255);
}

void CZynVisualManager2013::DrawRibbonKeyTip(CDC* dc, CZynBaseRibbonElement* element, CRect rect, const CString& text)
{
    if (IsLowColor()) {
        Base::DrawRibbonKeyTip(dc, element, rect, text);
        return;
    }
    const SavedDC saved(dc);
    const bool dark = IsDarkTheme();
    Fill(dc, rect, dark ? RGB(255, 214, 51) : RGB(82, 82, 82));
    dc->SetTextColor(dark ? RGB(0, 0, 0) : RGB(255, 255, 255));
    dc->SetBkMode(TRANSPARENT);
    CString keys = text;
    keys.MakeUpper();
    // Without DT_NOPREFIX an ampersand in the keys would be taken as an underline mark and not
    // shown.
    dc->DrawText(keys, rect, DT_SINGLELINE | DT_CENTER | DT_VCENTER | DT_NOPREFIX);
}

CSize CZynVisualManager2013::GetRibbonCaptionMargins()
{
    return IsLowColor() ? Base::GetRibbonCaptionMargins() : CSize(Scale(14), Scale(7));
}

COLORREF CZynVisualManager2013::GetRibbonMdiTabBorderColor(CZynRibbonCaptionMDITab* tab)
{
    if (IsLowColor())
        return Base::GetRibbonMdiTabBorderColor(tab);
    return !tab || tab->IsChecked() ? m_clrSeparator : None;
}

BOOL CZynVisualManager2013::IsStatusBarColored()
{
    // A status bar colour set explicitly leaves the decision to the base class, as low colour
    // does.
    return IsLowColor() || m_clrStatusBarColor != None ? Base::IsStatusBarColored() : m_nScheme != DarkGray;
}
