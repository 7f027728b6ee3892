#include "controls/ZynDropDownListBox.h"

#include <algorithm>

#include "controls/ZynComboBox.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynDropDownListBox, CListBox)

BEGIN_MESSAGE_MAP(CZynDropDownListBox, CListBox)
ON_WM_ERASEBKGND()
ON_WM_PAINT()
ON_WM_NCPAINT()
ON_WM_WINDOWPOSCHANGING()
ON_WM_HSCROLL()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_LBUTTONUP()
ON_WM_CONTEXTMENU()
ON_MESSAGE(WM_PRINTCLIENT, &CZynDropDownListBox::OnPrintClient)
END_MESSAGE_MAP()

void CZynDropDownListBox::DrawItem(LPDRAWITEMSTRUCT draw)
{
    if (!m_pCombo)
        return;
    const CZynWindowValueScope drawing(m_pCombo, m_pCombo->m_bDrawingInList, TRUE);
    draw->CtlType = ODT_COMBOBOX;
    m_pCombo->DrawItem(draw);
}

void CZynDropDownListBox::MeasureItem(LPMEASUREITEMSTRUCT measure)
{
    if (!m_pCombo)
        return;
    measure->CtlType = ODT_COMBOBOX;
    m_pCombo->MeasureItem(measure);
}

// --- Scroll bars of the theme

void CZynDropDownListBox::PreSubclassWindow()
{
    CListBox::PreSubclassWindow();
    m_ScrollBars.ReadStyles();
}

LRESULT CZynDropDownListBox::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    BOOL handled = FALSE;
    const LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &handled);
    return handled ? result : CListBox::WindowProc(message, wParam, lParam);
}

LRESULT CZynDropDownListBox::ScrollBars::OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    return m_List.CListBox::WindowProc(message, wParam, lParam);
}

BOOL CZynDropDownListBox::ScrollBars::IsEnabled()
{
    return SystemInfo().m_dwThemedScrollBarKinds & ZYN_SCROLLBARS_COMBOBOX && m_List.m_pCombo &&
           m_List.m_pCombo->m_bVisualManagerStyle;
}

BOOL CZynDropDownListBox::ScrollBars::OnThumbTrack(int bar, int pos)
{
    if (bar == SB_VERT)
        m_List.SetTopIndex(pos);
    return bar == SB_VERT;
}

BOOL CZynDropDownListBox::ScrollBars::OnFillScrollBarArea(CDC* dc, CRect rect, BOOL, COLORREF* thumb)
{
    if (!m_List.IsOwnerDraw())
        return FALSE;
    m_List.FillBackground(dc, rect);
    return TRUE;
}

// --- Look

BOOL CZynDropDownListBox::IsThemedAndEmpty() const
{
    return m_pCombo && m_pCombo->m_bVisualManagerStyle && GetCount() == 0;
}

void CZynDropDownListBox::FillBackground(CDC* dc, CRect rect)
{
    if (!m_pCombo->m_bVisualManagerStyle && !m_pCombo->m_bOnGlass) {
        ::FillRect(*dc, rect, ::GetSysColorBrush(COLOR_WINDOW));
        return;
    }
    const CZynWindowValueScope drawing(m_pCombo, m_pCombo->m_bDrawingInList, TRUE);
    Theme().DrawDropDownListItem(dc, m_pCombo, -1, rect, FALSE, FALSE);
}

BOOL CZynDropDownListBox::OnEraseBkgnd(CDC* dc)
{
    if (!m_pCombo || (!IsOwnerDraw() && !DrawsPlainItems()))
        return CListBox::OnEraseBkgnd(dc);
    CRect rect;
    GetClientRect(rect);
    FillBackground(dc, rect);
    return TRUE;
}

// The system draws plain items in its own colours, which the theme's boxes don't have.
BOOL CZynDropDownListBox::DrawsPlainItems() const
{
    return m_pCombo && m_pCombo->m_bVisualManagerStyle && !IsOwnerDraw();
}

void CZynDropDownListBox::OnPaint()
{
    if (!IsThemedAndEmpty() && !DrawsPlainItems()) {
        Default();
        return;
    }
    CZynPaintDC dc(this);
    PaintItems(&dc);
}

void CZynDropDownListBox::PaintItems(CDC* dc)
{
    CRect clientRect;
    GetClientRect(clientRect);
    FillBackground(dc, clientRect);
    const SavedDC saved(dc);
    dc->SelectObject(m_pCombo->GetFaceFont());
    for (int i = GetTopIndex(); i < GetCount(); ++i) {
        DRAWITEMSTRUCT draw = {};
        GetItemRect(i, &draw.rcItem);
        if (draw.rcItem.top >= clientRect.bottom)
            break;
        draw.CtlID = UINT(GetDlgCtrlID());
        draw.itemID = UINT(i);
        draw.itemAction = ODA_DRAWENTIRE;
        draw.itemState = (i == GetCurSel() ? UINT(ODS_SELECTED) : 0) | (IsWindowEnabled() ? 0 : UINT(ODS_DISABLED));
        draw.hwndItem = m_hWnd;
        draw.hDC = *dc;
        draw.itemData = GetItemData(i);
        DrawItem(&draw);
    }
}

LRESULT CZynDropDownListBox::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (DrawsPlainItems() ? !(lParam & PRF_CLIENT) : !(lParam & PRF_ERASEBKGND) || !IsThemedAndEmpty())
        return Default();
    PaintItems(CDC::FromHandle(HDC(wParam)));
    return 0;
}

void CZynDropDownListBox::OnNcPaint()
{
    Default();
    if (!m_pCombo || (!m_pCombo->m_bVisualManagerStyle && !m_pCombo->m_bOnGlass) ||
        CZynCommonTools::GetBorderType(this) == 0)
        return;
    CRect rect;
    GetWindowRect(rect);
    rect.OffsetRect(-rect.TopLeft());
    CRect insideRect = rect;
    insideRect.DeflateRect(1, 1);
    CWindowDC dc(this);
    if ((m_pCombo->GetStyle() & 3) != CBS_SIMPLE)
        dc.ExcludeClipRect(insideRect);
    Theme().DrawControlBorder(&dc, rect, m_pCombo, m_pCombo->m_bOnGlass);
}

void CZynDropDownListBox::OnWindowPosChanging(WINDOWPOS* pos)
{
    CListBox::OnWindowPosChanging(pos);
    if (m_pCombo && m_pCombo->GetSafeHwnd() && m_pCombo->m_nItemMargin > 0)
        pos->cy = std::min(pos->cy, CZynCommonTools::GetMonitorRectFromWindow(this).Height());
}

void CZynDropDownListBox::OnHScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar)
{
    CListBox::OnHScroll(sbCode, pos, scrollBar);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

// --- Mouse: in a check combo a click checks an item, and the list stays open

int CZynDropDownListBox::ItemFromPoint(CPoint point) const
{
    CRect clientRect;
    GetClientRect(clientRect);
    for (int i = std::max(0, GetTopIndex() - 1); i < GetCount(); ++i) {
        CRect rect;
        GetItemRect(i, rect);
        if (rect.top > clientRect.bottom)
            break;
        if (rect.PtInRect(point))
            return i;
    }
    return -1;
}

void CZynDropDownListBox::ToggleCheck(int index)
{
    m_pCombo->SetCheck(index, !m_pCombo->GetCheck(index));
    m_pCombo->OnItemCheckChanged();
    // Both show it, and the combo's class may know of neither window.
    if (m_hWnd)
        Invalidate(FALSE);
    if (m_pCombo->m_hWnd)
        m_pCombo->Invalidate(FALSE);
}

void CZynDropDownListBox::OnLButtonDown(UINT flags, CPoint point)
{
    if (!m_pCombo || !m_pCombo->m_bCheckMode || ItemFromPoint(point) < 0)
        CListBox::OnLButtonDown(flags, point);
}

void CZynDropDownListBox::OnLButtonDblClk(UINT flags, CPoint point)
{
    if (!m_pCombo || !m_pCombo->m_bCheckMode || ItemFromPoint(point) < 0)
        CListBox::OnLButtonDblClk(flags, point);
}

void CZynDropDownListBox::OnLButtonUp(UINT flags, CPoint point)
{
    const int item = m_pCombo && m_pCombo->m_bCheckMode ? ItemFromPoint(point) : -1;
    if (item >= 0) {
        ToggleCheck(item);
        if ((m_pCombo->GetStyle() & 3) != CBS_SIMPLE)
            return;
    }
    CListBox::OnLButtonUp(flags, point);
}

void CZynDropDownListBox::OnContextMenu(CWnd* window, CPoint point)
{
    CPoint clientPoint = point;
    ScreenToClient(&clientPoint);
    if (!m_pCombo || !m_pCombo->OnDropDownContextMenu(ItemFromPoint(clientPoint), point))
        CListBox::OnContextMenu(window, point);
}
