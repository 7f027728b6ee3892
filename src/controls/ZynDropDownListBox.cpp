#include "controls/ZynDropDownListBox.h"

#include <algorithm>

#include "controls/ZynComboBox.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynPaintDC.h"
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

void CZynDropDownListBox::DrawItem(LPDRAWITEMSTRUCT lpDraw)
{
    if (!m_pCombo)
        return;
    const CZynValueScope drawing(m_pCombo->m_bDrawingInList, TRUE);
    lpDraw->CtlType = ODT_COMBOBOX;
    m_pCombo->DrawItem(lpDraw);
}

void CZynDropDownListBox::MeasureItem(LPMEASUREITEMSTRUCT lpMeasure)
{
    if (!m_pCombo)
        return;
    lpMeasure->CtlType = ODT_COMBOBOX;
    m_pCombo->MeasureItem(lpMeasure);
}

// --- Scroll bars of the theme

void CZynDropDownListBox::PreSubclassWindow()
{
    CListBox::PreSubclassWindow();
    m_ScrollBars.ReadStyles();
}

LRESULT CZynDropDownListBox::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    BOOL bHandled = FALSE;
    const LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &bHandled);
    return bHandled ? result : CListBox::WindowProc(message, wParam, lParam);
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

BOOL CZynDropDownListBox::ScrollBars::OnThumbTrack(int nBar, int nPos)
{
    if (nBar == SB_VERT)
        m_List.SetTopIndex(nPos);
    return nBar == SB_VERT;
}

BOOL CZynDropDownListBox::ScrollBars::OnFillScrollBarArea(CDC* pDC, CRect rect, BOOL, COLORREF* pclrThumb)
{
    if (!m_List.IsOwnerDraw())
        return FALSE;
    m_List.FillBackground(pDC, rect);
    return TRUE;
}

// --- Look

BOOL CZynDropDownListBox::IsThemedAndEmpty() const
{
    return m_pCombo && m_pCombo->m_bVisualManagerStyle && GetCount() == 0;
}

void CZynDropDownListBox::FillBackground(CDC* pDC, CRect rect)
{
    if (!m_pCombo->m_bVisualManagerStyle && !m_pCombo->m_bOnGlass) {
        ::FillRect(*pDC, rect, ::GetSysColorBrush(COLOR_WINDOW));
        return;
    }
    const CZynValueScope drawing(m_pCombo->m_bDrawingInList, TRUE);
    CZynVisualManager::GetInstance()->DrawDropDownListItem(pDC, m_pCombo, -1, rect, FALSE, FALSE);
}

BOOL CZynDropDownListBox::OnEraseBkgnd(CDC* pDC)
{
    if (!m_pCombo || !IsOwnerDraw())
        return CListBox::OnEraseBkgnd(pDC);
    CRect rect;
    GetClientRect(rect);
    FillBackground(pDC, rect);
    return TRUE;
}

void CZynDropDownListBox::OnPaint()
{
    if (!IsThemedAndEmpty() || !IsOwnerDraw()) {
        Default();
        return;
    }
    CZynPaintDC dc(this);
    CRect rect;
    GetClientRect(rect);
    FillBackground(&dc, rect);
}

LRESULT CZynDropDownListBox::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (!(lParam & PRF_ERASEBKGND) || !IsThemedAndEmpty())
        return Default();
    CRect rect;
    GetClientRect(rect);
    FillBackground(CDC::FromHandle(HDC(wParam)), rect);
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
    CRect rectInside = rect;
    rectInside.DeflateRect(1, 1);
    CWindowDC dc(this);
    if ((m_pCombo->GetStyle() & 3) != CBS_SIMPLE)
        dc.ExcludeClipRect(rectInside);
    CZynVisualManager::GetInstance()->DrawControlBorder(&dc, rect, m_pCombo, m_pCombo->m_bOnGlass);
}

void CZynDropDownListBox::OnWindowPosChanging(WINDOWPOS* pPos)
{
    CListBox::OnWindowPosChanging(pPos);
    if (m_pCombo && m_pCombo->GetSafeHwnd() && m_pCombo->m_nItemMargin > 0)
        pPos->cy = std::min(pPos->cy, CZynCommonTools::GetMonitorRectFromWindow(this).Height());
}

void CZynDropDownListBox::OnHScroll(UINT nSBCode, UINT nPos, CScrollBar* pScrollBar)
{
    CListBox::OnHScroll(nSBCode, nPos, pScrollBar);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

// --- Mouse: in a check combo a click checks an item, and the list stays open

int CZynDropDownListBox::ItemFromPoint(CPoint point) const
{
    CRect rectClient;
    GetClientRect(rectClient);
    for (int i = std::max(0, GetTopIndex() - 1); i < GetCount(); ++i) {
        CRect rect;
        GetItemRect(i, rect);
        if (rect.top > rectClient.bottom)
            break;
        if (rect.PtInRect(point))
            return i;
    }
    return -1;
}

void CZynDropDownListBox::ToggleCheck(int nIndex)
{
    m_pCombo->SetCheck(nIndex, !m_pCombo->GetCheck(nIndex));
    m_pCombo->OnItemCheckChanged();
}

void CZynDropDownListBox::OnLButtonDown(UINT nFlags, CPoint point)
{
    if (!m_pCombo || !m_pCombo->m_bCheckMode || ItemFromPoint(point) < 0)
        CListBox::OnLButtonDown(nFlags, point);
}

void CZynDropDownListBox::OnLButtonDblClk(UINT nFlags, CPoint point)
{
    if (!m_pCombo || !m_pCombo->m_bCheckMode || ItemFromPoint(point) < 0)
        CListBox::OnLButtonDblClk(nFlags, point);
}

void CZynDropDownListBox::OnLButtonUp(UINT nFlags, CPoint point)
{
    const int nItem = m_pCombo && m_pCombo->m_bCheckMode ? ItemFromPoint(point) : -1;
    if (nItem >= 0) {
        ToggleCheck(nItem);
        if ((m_pCombo->GetStyle() & 3) != CBS_SIMPLE)
            return;
    }
    CListBox::OnLButtonUp(nFlags, point);
}

void CZynDropDownListBox::OnContextMenu(CWnd* pWnd, CPoint point)
{
    CPoint ptClient = point;
    ScreenToClient(&ptClient);
    if (!m_pCombo || !m_pCombo->OnDropDownContextMenu(ItemFromPoint(ptClient), point))
        CListBox::OnContextMenu(pWnd, point);
}
