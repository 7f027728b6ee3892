#include <algorithm>

#include "controls/ZynCalendar.h"
#include "controls/ZynMonthPickerWnd.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"

namespace
{

constexpr UINT_PTR ArrowTimer = 1;
constexpr int SlowTicks = 10; // before a held arrow goes faster
constexpr UINT SlowArrow = 300, FastArrow = 100;
constexpr int DaysInWeek = 7, WeeksInPanel = 6;

BOOL IsDown(int nKey)
{
    return ::GetAsyncKeyState(nKey) < 0;
}

}

// --- What lies under the mouse

CZynCalendar::DayHit CZynCalendar::HitTestDay(CPoint point) const
{
    for (int nPanel = 0; nPanel < m_nPanels; ++nPanel) {
        CRect rect;
        if (!GetMonthRect(nPanel, rect) || !rect.PtInRect(point))
            continue;
        for (int i = 0; i < DaysInWeek * WeeksInPanel; ++i)
            if (const DayHit cell = GetCell(nPanel, i); cell.nDay && cell.rect.PtInRect(point))
                return cell;
    }
    return {};
}

int CZynCalendar::HitTestMonthDay(CPoint point) const
{
    const DayHit hit = HitTestDay(point);
    return hit.side == OwnMonth ? hit.nDay : 0;
}

int CZynCalendar::HitTestWeek(CPoint point, BOOL bWeekColumn) const
{
    for (int nPanel = 0; nPanel < m_nPanels; ++nPanel) {
        CRect rect;
        if (!GetMonthRect(nPanel, rect) || !rect.PtInRect(point))
            continue;
        const CRect rectFirst = GetDayRect(rect, 0);
        if (point.y < rectFirst.top || (bWeekColumn && point.x >= rectFirst.left))
            return 0;
        const int nRow = (point.y - rectFirst.top) / m_sizeCell.cy;
        const int nMonth = m_nFirstMonth + nPanel;
        const int nDay = StartOfWeek(FirstDayOf(nMonth)) + nRow * DaysInWeek;
        return nRow < WeeksInPanel && nDay <= LastDayOf(nMonth) ? nDay : 0;
    }
    return 0;
}

int CZynCalendar::HitTestCaption(CPoint point, CRect& rect) const
{
    for (int nPanel = 0; nPanel < m_nPanels; ++nPanel) {
        if (!GetMonthRect(nPanel, rect))
            continue;
        rect.bottom = rect.top + m_nVertMargin + m_sizeCell.cy;
        rect.DeflateRect(m_nVertMargin + m_sizeCell.cx, 0);
        if (rect.PtInRect(point))
            return nPanel;
    }
    return -1;
}

BOOL CZynCalendar::GetDragRange(int& nFrom, int& nTo) const
{
    std::tie(nFrom, nTo) = std::minmax({m_nDragAnchor, m_nDragEnd});
    if (!m_bWeekDrag && !(m_bMultiple && m_bWeekSelection && nTo - nFrom >= DaysInWeek))
        return FALSE;
    nFrom = StartOfWeek(nFrom);
    nTo = StartOfWeek(nTo) + DaysInWeek - 1;
    return TRUE;
}

// --- Mouse

void CZynCalendar::ScrollByUser(int nMonths, BOOL bMoveSelection)
{
    const HWND hwnd = m_hWnd;
    ScrollTo(m_nFirstMonth + nMonths, bMoveSelection);
    if (::IsWindow(hwnd))
        NotifyOwner(ZYLM_CALENDAR_ON_MONTHCHANGED);
}

void CZynCalendar::OnLButtonDown(UINT nFlags, CPoint point)
{
    const HWND hwnd = m_hWnd;
    CZynWnd::OnLButtonDown(nFlags, point);
    m_bSelectionChanged = FALSE;
    SetFocus();
    if (!::IsWindow(hwnd))
        return;
    SetCapture();
    for (Arrow arrow : {PreviousArrow, NextArrow})
        if (m_rectArrows[arrow].PtInRect(point)) {
            m_pressedArrow = arrow;
            m_nArrowTicks = 0;
            SetTimer(ArrowTimer, SlowArrow, nullptr);
            arrow == NextArrow ? ScrollNext() : ScrollPrev();
            return;
        }
    CRect rectCaption;
    if (const int nPanel = HitTestCaption(point, rectCaption); nPanel != -1) {
        ClientToScreen(rectCaption);
        const CPoint center = rectCaption.CenterPoint();
        auto* pPicker = new CZynMonthPickerWnd(this, nPanel); // deletes itself
        if (!pPicker->Create(center.x, center.y))
            delete pPicker;
        return;
    }

    m_bWeekDrag = FALSE;
    if (m_bWeekNumbers && m_bMultiple) {
        if (const int nWeek = HitTestWeek(point, TRUE)) {
            m_bWeekDrag = TRUE;
            m_nDragAnchor = m_nDragEnd = nWeek;
            if (!(nFlags & MK_CONTROL))
                ClearSelectedDates(FALSE, TRUE);
            InvalidateRect(m_rectMonths);
            return;
        }
    }
    const DayHit hit = HitTestDay(point);
    m_nDragAnchor = m_nDragEnd = hit.nDay;
    if (!hit.nDay)
        return;
    if (m_bMultiple && hit.side == OwnMonth) {
        if (!(nFlags & MK_CONTROL))
            ClearSelectedDates(FALSE, TRUE);
        m_bSelectionChanged = TRUE;
        InvalidateRect(m_rectMonths);
        return;
    }
    if (hit.side != OwnMonth) {
        if (m_bMultiple || !m_bPickNeighbourDays)
            EndDrag();
        ScrollByUser(hit.side, FALSE);
        if (!::IsWindow(hwnd))
            return;
    }
    SelectDate(ToDate(hit.nDay), FALSE, TRUE, TRUE);
}

void CZynCalendar::OnMouseMove(UINT nFlags, CPoint point)
{
    CZynWnd::OnMouseMove(nFlags, point);
    if (!(nFlags & MK_LBUTTON) || !m_nDragAnchor || !m_bMultiple)
        return;
    const int nDay = m_bWeekDrag ? HitTestWeek(point, FALSE) : HitTestMonthDay(point);
    if (!nDay || nDay == m_nDragEnd)
        return;
    m_nDragEnd = nDay;
    RedrawWindow(m_rectMonths, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

void CZynCalendar::StopArrow()
{
    m_pressedArrow = NoArrow;
    KillTimer(ArrowTimer);
}

void CZynCalendar::OnLButtonUp(UINT nFlags, CPoint point)
{
    const HWND hwnd = m_hWnd;
    CZynWnd::OnLButtonUp(nFlags, point);
    if (::GetCapture() == hwnd)
        ReleaseCapture();
    StopArrow();
    if (!m_nDragAnchor)
        return;

    const int nReleased = HitTestMonthDay(point);
    if (m_bMultiple) {
        int nFrom = 0, nTo = 0;
        GetDragRange(nFrom, nTo);
        for (int nDay = nFrom; nDay <= nTo; ++nDay)
            if ((nFlags & MK_CONTROL) && IsSelected(nDay))
                UnselectDate(ToDate(nDay), FALSE, FALSE);
            else
                SelectDate(ToDate(nDay), TRUE, FALSE, FALSE);
        m_bSelectionChanged = TRUE;
    }
    SetFocusDay(nReleased ? nReleased : m_Selected.empty() ? 0 : *m_Selected.begin());
    const int nClicked = m_nDragAnchor == m_nDragEnd && !m_bWeekDrag ? m_nDragAnchor : 0;
    EndDrag();
    m_bWeekDrag = FALSE;
    InvalidateRect(m_rectMonths);
    if (std::exchange(m_bSelectionChanged, FALSE) && m_bMultiple) {
        NotifySelChanged();
        if (!::IsWindow(hwnd))
            return;
    }
    if (nClicked)
        OnDatePicked(ToDate(nClicked));
    else if (m_bPopup && m_Selected.size() > 1 && nReleased)
        OnDatePicked(GetDate());
}

void CZynCalendar::OnTimer(UINT_PTR nIDEvent)
{
    if (nIDEvent != ArrowTimer) {
        CZynWnd::OnTimer(nIDEvent);
        return;
    }
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    if (m_pressedArrow == NoArrow || !m_rectArrows[m_pressedArrow].PtInRect(point))
        return;
    if (m_nArrowTicks++ == SlowTicks)
        SetTimer(ArrowTimer, FastArrow, nullptr);
    m_pressedArrow == NextArrow ? ScrollNext() : ScrollPrev();
}

void CZynCalendar::OnCancelMode()
{
    if (::GetCapture() == m_hWnd)
        ReleaseCapture();
    StopArrow();
    if (m_nDragAnchor) {
        EndDrag();
        m_bWeekDrag = FALSE;
        Invalidate();
    }
    CZynWnd::OnCancelMode();
}

BOOL CZynCalendar::OnMouseWheel(UINT, short zDelta, CPoint)
{
    if (m_hwndMonthPicker)
        return FALSE;
    ScrollByUser(-CZynCommonTools::NormalizeWheelDelta(zDelta, TRUE));
    return TRUE;
}

BOOL CZynCalendar::OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT message)
{
    if (m_bWeekNumbers && m_bMultiple && nHitTest == HTCLIENT) {
        CPoint point;
        ::GetCursorPos(&point);
        ScreenToClient(&point);
        if (HitTestWeek(point, TRUE)) {
            ::SetCursor(CZynCommonTools::GetMarginCursor(this));
            return TRUE;
        }
    }
    return CZynWnd::OnSetCursor(pWnd, nHitTest, message);
}

// --- Keyboard

void CZynCalendar::OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    const int nStart = m_nFocusDay ? m_nFocusDay : DayOf(GetDate());
    if (m_hwndMonthPicker || nChar < VK_PRIOR || nChar > VK_DOWN) {
        CZynWnd::OnKeyDown(nChar, nRepCnt, nFlags);
        return;
    }
    if (!nStart) {
        SetDate(ToDate(std::clamp(FirstDayOf(m_nFirstMonth), m_nMinDay, m_nMaxDay)));
        return;
    }
    if (CZynCommonTools::IsWindowRTL(this) && (nChar == VK_LEFT || nChar == VK_RIGHT))
        nChar = VK_LEFT + VK_RIGHT - nChar;
    const BOOL bCtrl = IsDown(VK_CONTROL);
    if (nChar == VK_PRIOR || nChar == VK_NEXT || (bCtrl && (nChar == VK_LEFT || nChar == VK_RIGHT))) {
        nChar == VK_PRIOR || nChar == VK_LEFT ? ScrollPrev() : ScrollNext();
        return;
    }
    const int nMonth = MonthOf(nStart);
    int nDays = 0;
    switch (nChar) {
    case VK_LEFT: nDays = -1; break;
    case VK_RIGHT: nDays = 1; break;
    case VK_UP: nDays = -DaysInWeek; break;
    case VK_DOWN: nDays = DaysInWeek; break;
    case VK_HOME: nDays = FirstDayOf(nMonth) - nStart; break;
    case VK_END: nDays = LastDayOf(nMonth) - nStart; break;
    }
    if (!nDays)
        return;
    if (m_bMultiple && IsDown(VK_SHIFT)) {
        ExtendSelection(nDays);
        return;
    }
    const int nDay = nStart + nDays;
    if (nDay < m_nMinDay || nDay > m_nMaxDay)
        return;
    SetDate(ToDate(nDay));
}

// From the focus: a selection that ends there grows or shrinks.
void CZynCalendar::ExtendSelection(int nDays)
{
    if (!m_nFocusDay || m_Selected.empty())
        return;
    const int nStep = nDays > 0 ? 1 : -1;
    int nFocus = m_nFocusDay;
    for (int nLeft = std::abs(nDays); nLeft > 0; --nLeft) {
        const int nEnd = nStep > 0 ? *m_Selected.begin() : *m_Selected.rbegin();
        if (m_Selected.size() > 1 && nFocus == nEnd)
            m_Selected.erase(nFocus);
        else if (!SelectDate(ToDate(nFocus + nStep), TRUE, FALSE, FALSE))
            break;
        nFocus += nStep;
    }
    m_nFocusDay = nFocus;
    Invalidate();
    NotifySelChanged();
}

UINT CZynCalendar::OnGetDlgCode()
{
    return DLGC_WANTARROWS;
}

void CZynCalendar::OnSetFocus(CWnd* pOldWnd)
{
    CZynWnd::OnSetFocus(pOldWnd);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME);
}

void CZynCalendar::OnKillFocus(CWnd* pNewWnd)
{
    CZynWnd::OnKillFocus(pNewWnd);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME);
    if (m_bPopup && !m_hwndMonthPicker && (!pNewWnd || pNewWnd->m_hWnd != m_btnToday.m_hWnd))
        OnDatePicked(CZynCommonTools::GetNullDate());
}

void CZynCalendar::OnToday()
{
    const HWND hwnd = m_hWnd;
    const COleDateTime dateToday = ToDate(DayOf(COleDateTime::GetCurrentTime()));
    SetFocus();
    if (!::IsWindow(hwnd) || !EnsureVisible(dateToday) || m_bMultiple)
        return;
    OnDatePicked(dateToday);
}

BOOL CZynCalendar::PreTranslateMessage(MSG* pMsg)
{
    if (pMsg->message == WM_KEYDOWN) {
        if (m_hwndMonthPicker) {
            if (pMsg->wParam == VK_ESCAPE)
                ::SendMessageW(m_hwndMonthPicker, WM_CANCELMODE, 0, 0);
            return TRUE;
        }
        if (m_bPopup && (pMsg->wParam == VK_ESCAPE || pMsg->wParam == VK_RETURN)) {
            OnDatePicked(pMsg->wParam == VK_RETURN ? GetDate() : CZynCommonTools::GetNullDate());
            return TRUE;
        }
    }
    if (pMsg->message == WM_LBUTTONUP && pMsg->hwnd == m_btnToday.m_hWnd) {
        // Whoever leaves the button before letting go goes on with the days.
        CRect rect;
        m_btnToday.GetWindowRect(rect);
        CPoint point;
        ::GetCursorPos(&point);
        if (!rect.PtInRect(point))
            SetFocus();
    }
    return CZynWnd::PreTranslateMessage(pMsg);
}
