#include "grid/ZynGridCtrl.h"

void CZynGridCtrl::SetColorTheme(const CZynGridColors& colors, BOOL redraw, BOOL flag) {}

void CZynGridCtrl::SetVisualManagerColorTheme(BOOL use, BOOL redraw, BOOL follow, BOOL scrollBars) {}

void CZynGridCtrl::OnColorThemeChanged() {}

void CZynGridCtrl::InitColors() {}

void CZynGridCtrl::ReleaseColors() {}

COLORREF CZynGridCtrl::GetBackgroundColor()
{
    return COLORREF(-1);
}

COLORREF CZynGridCtrl::GetTextColor() const
{
    return COLORREF(-1);
}

COLORREF CZynGridCtrl::SetTextColor(COLORREF color, BOOL redraw)
{
    return COLORREF(-1);
}

COLORREF CZynGridCtrl::GetGroupTextColor(BOOL selected)
{
    return COLORREF(-1);
}

COLORREF CZynGridCtrl::GetRowHeaderTextColor()
{
    return COLORREF(-1);
}

COLORREF CZynGridCtrl::GetLineColor() const
{
    return COLORREF(-1);
}

COLORREF CZynGridCtrl::SetLineColor(COLORREF color, BOOL redraw)
{
    return COLORREF(-1);
}

void CZynGridCtrl::EnableAutoHideScrollBars(BOOL enable) {}

void CZynGridCtrl::UpdateCurrentItemLook() {}

void CZynGridCtrl::UpdateFindDialogLook() {}
