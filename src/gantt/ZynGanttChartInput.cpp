// The mouse on a Gantt chart: bars are selected, moved and stretched, headers are dragged along the time axis.

#include <algorithm>

#include "controls/ZynToolTipCtrl.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynWindowGuard.h"
#include "gantt/ZynGanttChart.h"
#include "gantt/ZynGanttControl.h"
#include "gantt/ZynGanttItem.h"
#include "menus/ZynPopupMenu.h"

// --- What is there

CZynGanttItem* CZynGanttChart::HitTestItem(CPoint point) const
{
    // Rows are looked up by their distance from the top of all rows, so the scroll offset is added
    // to the distance from the chart's upper edge: with m_nVertOffset 100, a chart top of 40 and
    // point.y 65, FindAt gets 125. A point outside the chart gives -1 and ends in nullptr.
    const int row = m_rectChart.PtInRect(point) ? m_rows.FindAt(m_nVertOffset + point.y - m_rectChart.top) : -1;
    CZynGanttItem* item = row >= 0 && m_pStorage ? m_pStorage->GetItem(row) : nullptr;
    if (!item)
        return nullptr;
    CRect bar = GetItemBarRect(item);
    // The limit of S(12) is the same as in HitTestResize, and the two must agree. Milestones and
    // narrower bars are hit only within their own rectangle.
    if (!item->IsMilestone() && bar.Width() >= S(12))
        bar.right += S(3); // the hand takes the end from both sides
    return bar.PtInRect(point) ? item : nullptr;
}

// The item is handed out even when the answer is FALSE, so OnSetCursor learns from one call both
// whether a bar is hit and whether its end is. Where S(4) is 4 and S(3) is 3, a wide bar with its
// right edge at 100 is resized from x 96 to 102, because HitTestItem has widened it.
BOOL CZynGanttChart::HitTestResize(CPoint point, CZynGanttItem** item) const
{
    CZynGanttItem* hit = HitTestItem(point);
    if (item)
        *item = hit;
    if (!hit || hit->IsMilestone())
        return FALSE;
    const CRect bar = GetItemBarRect(hit);
    // A bar below S(12) can only be moved, since the grip would take up much of it.
    return bar.Width() >= S(12) && point.x >= bar.right - S(4);
}

// The cell is written only when a period holds the point and keeps its former content otherwise.
// Callers therefore pass a fresh one, and OnMouseMove can ignore the result.
BOOL CZynGanttChart::HitTestHeader(CPoint point, CZynGanttHeaderCell& cell) const
{
    for (int i = 0; i < 2; ++i) {
        if (!m_headerRects[i].PtInRect(point))
            continue;
        BOOL found = FALSE;
        m_scale.ForEachPeriod(m_headers[i].unit, m_headerRects[i].right, [&](const CZynGanttPeriod& period) {
            const int left = TimeToX(period.start), right = TimeToX(period.end);
            // This is set anew for each period, so the callback answers FALSE at the hit; one more
            // period would overwrite it. The right edge belongs to the next period, so two
            // neighbours do not both match.
            found = point.x >= left && point.x < right;
            if (found) {
                cell.headerRect = m_headerRects[i];
                cell.cellRect = CRect(left, cell.headerRect.top, right, cell.headerRect.bottom);
                cell.columnRect = CRect(left, m_rectChart.top, right, m_rectChart.bottom);
                cell.start = period.start;
                cell.length = period.end - period.start;
                cell.header = &m_headers[i];
            }
            return !found;
        });
        return found;
    }
    return FALSE;
}

// --- Clicks

LRESULT CZynGanttChart::OnClick(UINT keys, int x, int y)
{
    // A nonzero result is the receiver's answer, and the button handlers then stop. They go on at
    // 0, which also comes back where no message was sent.
    if (!TakeFocus(this))
        return 0;
    const CPoint point(x, y);
    if (m_headerRects[0].PtInRect(point) || m_headerRects[1].PtInRect(point))
        return Send(ZYLM_GANTT_HEADER_CLICK, keys, MAKELPARAM(x, y));
    if (!m_rectChart.PtInRect(point))
        return 0;
    // The item itself travels in lParam here, while headers and the free chart send the packed
    // point.
    if (CZynGanttItem* item = HitTestItem(point))
        return Send(ZYLM_GANTT_ITEM_CLICK, keys, LPARAM(item));
    return Send(ZYLM_GANTT_CHART_CLICK, keys, MAKELPARAM(x, y));
}

LRESULT CZynGanttChart::OnDblClick(UINT keys, int x, int y)
{
    const CPoint point(x, y);
    if (m_headerRects[0].PtInRect(point) || m_headerRects[1].PtInRect(point))
        return Send(ZYLM_GANTT_HEADER_DBLCLICK, keys, MAKELPARAM(x, y));
    if (!m_rectChart.PtInRect(point))
        return 0;
    if (CZynGanttItem* item = HitTestItem(point))
        return Send(ZYLM_GANTT_ITEM_DBLCLICK, keys, LPARAM(item));
    return Send(ZYLM_GANTT_CHART_DBLCLICK, keys, MAKELPARAM(x, y));
}

// A plain press on a bar that is already selected leaves the selection alone, so that several bars
// can be dragged together; the release then calls again with press FALSE and narrows it. With A, B
// and C selected, pressing B keeps all three, and letting go without a drag leaves only B. A plain
// click on no item clears the selection. Shift ranges and Ctrl clicks return before the mouse
// state is set, so they start no drag.
void CZynGanttChart::SelectItem(CZynGanttItem* item, UINT keys, BOOL press)
{
    if (!m_pStorage)
        return;
    const CZynWindowGuard guard(this); // the owner hears of each
    auto selectOnly = [&](auto belongs) {
        // A handler may destroy this window or change the rows, so the guard and the count are
        // asked again in each round.
        for (int i = 0; guard.IsAlive() && i < m_pStorage->GetCount(); ++i)
            m_pStorage->GetItem(i)->SetSelected(belongs(i, m_pStorage->GetItem(i)));
    };
    // Without an anchor Shift has no effect, and the click goes on as a Ctrl click or a plain one.
    const BOOL isRange = (keys & MK_SHIFT) && m_pAnchor;
    if (isRange) {
        if (!item)
            return;
        const int anchor = m_pStorage->IndexOf(m_pAnchor), end = m_pStorage->IndexOf(item);
        const CZynGanttControl* control = GetGanttControl();
        return selectOnly([=](int i, const CZynGanttItem*) {
            // The range runs either way: with the anchor in row 7, a click on row 3 selects 3 to 7
            // and deselects the rest, rows hidden by the filter included. The anchor stays, so the
            // next Shift click spans from the same bar.
            return i >= std::min(anchor, end) && i <= std::max(anchor, end) &&
                   !(control && control->IsRowFilteredOut(i));
        });
    }
    if (keys & MK_CONTROL) {
        if (!item)
            return;
        m_pAnchor = item;
        return item->SetSelected(!item->IsSelected());
    }
    if (!item || !item->IsSelected() || !press) {
        selectOnly([item](int, const CZynGanttItem* other) { return other == item; });
        if (!guard.IsAlive())
            return;
        // The messages sent above may have led to the item's removal, so it becomes the anchor
        // only if the storage still has it.
        m_pAnchor = m_pStorage->Contains(item) ? item : nullptr;
    }
    m_nMouseState = press ? Pressed : Idle;
}

void CZynGanttChart::OnLButtonDown(UINT keys, CPoint point)
{
    // The handle is kept aside because the receiver of the click may destroy the window; it is
    // tested before m_nMouseState is read again.
    const HWND window = m_hWnd;
    if (OnClick(keys, point.x, point.y) || !::IsWindow(window) || m_nMouseState != Idle)
        return;
    m_ptPress = point;
    if (m_headerRects[0].PtInRect(point) || m_headerRects[1].PtInRect(point)) {
        // A header is dragged from the first pixel, so the capture is taken at once. A bar stays
        // Pressed until the mouse has left the threshold.
        m_nMouseState = Panning;
        SetCapture();
    } else if (m_rectChart.PtInRect(point)) {
        SelectItem(HitTestItem(point), keys, TRUE);
    }
}

void CZynGanttChart::OnRButtonDown(UINT keys, CPoint point)
{
    if (!OnClick(keys, point.x, point.y))
        Default();
}

void CZynGanttChart::OnMButtonDown(UINT keys, CPoint point)
{
    if (!OnClick(keys, point.x, point.y))
        Default();
}

// No menu opens over a bar that is being dragged: it would be dropped below it.
void CZynGanttChart::OnContextMenu(CWnd* window, CPoint point)
{
    if (m_nMouseState == Idle && !CZynPopupMenu::GetActiveMenu())
        CZynWnd::OnContextMenu(window, point);
}

// --- Drags

void CZynGanttChart::OnMouseMove(UINT keys, CPoint point)
{
    constexpr int Threshold = 2;
    // No capture is held while Pressed, so another window may get the release. The button flag of
    // the next move tells of it.
    if (m_nMouseState == Pressed && !(keys & MK_LBUTTON))
        m_nMouseState = Idle; // it let go elsewhere
    // A shift of 2 pixels is still a click, one of 3 begins a drag.
    const BOOL leaves = std::abs(point.x - m_ptPress.x) > Threshold || std::abs(point.y - m_ptPress.y) > Threshold;
    // The point of the press decides between moving and stretching, not the present one, which may
    // already have left the bar's end.
    if (m_nMouseState == Pressed && !m_bReadOnly && leaves && HitTestItem(m_ptPress)) {
        m_nMouseState = HitTestResize(m_ptPress, nullptr) ? Resizing : Moving;
        m_nDragOffset = 0;
        ::SetCursor(::LoadCursorW(nullptr, m_nMouseState == Resizing ? IDC_SIZEWE : IDC_SIZEALL));
        SetCapture();
    }
    if (m_nMouseState == Panning) {
        // The axis follows the hand: 10 pixels to the right make the difference -10, and the left
        // edge goes back by the time of 10 pixels.
        SetLeftMostTime(GetLeftMostTime() + COleDateTimeSpan(GetTimeDelta().m_span * (m_ptPress.x - point.x)));
        // The next step counts from here; otherwise the distance already covered would be added
        // again.
        m_ptPress.x = point.x;
        return;
    }
    if (m_nMouseState == Moving || m_nMouseState == Resizing) {
        if (m_nDragOffset != point.x - m_ptPress.x) {
            // Only the offset in pixels changes during the drag. The items keep their times until
            // the button is released, so cancelling has nothing to restore.
            m_nDragOffset = point.x - m_ptPress.x;
            InvalidateRect(m_rectChart, FALSE);
        }
        return;
    }
    CZynGanttHeaderCell cell;
    HitTestHeader(point, cell);
    SetHot(HitTestItem(point), cell);
}

// Another tip is due when the mouse comes to something else.
void CZynGanttChart::SetHot(CZynGanttItem* item, const CZynGanttHeaderCell& cell)
{
    if ((item != m_pHotItem || !cell.IsSame(m_hotCell)) && m_pToolTip)
        m_pToolTip->Pop();
    m_pHotItem = item;
    m_hotCell = cell;
    // A request for the leave message is used up when it arrives, so it is made again while
    // something is hot.
    if (item || cell.header)
        CZynCommonTools::TrackMouseLeave(this);
}

void CZynGanttChart::OnMouseLeave()
{
    SetHot(nullptr, CZynGanttHeaderCell());
}

void CZynGanttChart::OnLButtonUp(UINT keys, CPoint point)
{
    // EndDrag resets the state and the offset, so both are read first. It runs before the changes,
    // so handlers called by them find the chart Idle. At 30 minutes a pixel, an offset of 16 moves
    // by 8 hours.
    const int state = m_nMouseState;
    const COleDateTimeSpan delta(GetTimeDelta().m_span * m_nDragOffset);
    // A bar brought back to the point of its press has offset 0, and nothing is proposed.
    const BOOL moved = m_nDragOffset != 0;
    EndDrag();
    if (state == Pressed && !(keys & (MK_CONTROL | MK_SHIFT)))
        SelectItem(HitTestItem(point), 0, FALSE);
    else if (state == Moving && moved)
        MoveSelectedItems(delta);
    else if (state == Resizing && moved)
        ResizeSelectedItems(delta);
}

BOOL CZynGanttChart::HasSelectedItems() const
{
    for (int i = 0; m_pStorage && i < m_pStorage->GetCount(); ++i) {
        if (m_pStorage->GetItem(i)->IsSelected())
            return TRUE;
    }
    return FALSE;
}

void CZynGanttChart::EndDrag()
{
    // This relies on the order of the states: those that hold the capture must not come before
    // Panning.
    const BOOL wasDragging = m_nMouseState >= Panning;
    m_nMouseState = Idle;
    m_nDragOffset = 0;
    if (!wasDragging)
        return;
    // The state is already Idle here, because ReleaseCapture sends WM_CAPTURECHANGED before it
    // returns.
    if (::GetCapture() == m_hWnd)
        ::ReleaseCapture();
    InvalidateRect(m_rectChart, FALSE);
}

void CZynGanttChart::OnCancelMode()
{
    CZynWnd::OnCancelMode();
    EndDrag();
}

BOOL CZynGanttChart::PreTranslateMessage(MSG* message)
{
    // While a bar is held, moves would bring the tip up again, with times that it no longer has.
    const BOOL heldMove = message->message == WM_MOUSEMOVE && m_nMouseState != Idle;
    if (m_pToolTip && m_bShowToolTips && !heldMove &&
        ((message->message >= WM_MOUSEFIRST && message->message <= WM_MOUSELAST) || message->message == WM_KEYDOWN ||
         message->message == WM_SYSKEYDOWN))
        m_pToolTip->RelayEvent(message);
    // ChangeSelectedItems reads that key on release; passed on, it could set off the menu during
    // the drag.
    if (message->message == WM_SYSKEYDOWN && (m_nMouseState == Moving || m_nMouseState == Resizing))
        return TRUE; // Alt is held for exact times
    if (message->message == WM_KEYDOWN && message->wParam == VK_ESCAPE && m_nMouseState != Idle) {
        // OnCancelMode ends the drag. The key goes no further, as a dialog around the chart would
        // close on it.
        SendMessage(WM_CANCELMODE);
        return TRUE;
    }
    return CZynWnd::PreTranslateMessage(message);
}

BOOL CZynGanttChart::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    CZynGanttItem* item = nullptr;
    const BOOL resizes = HitTestResize(point, &item);
    if (window != this || hitTest != HTCLIENT || !item || m_bReadOnly)
        return CZynWnd::OnSetCursor(window, hitTest, message);
    ::SetCursor(::LoadCursorW(nullptr, resizes ? IDC_SIZEWE : IDC_SIZEALL));
    return TRUE;
}

// --- Changes: each is offered first, and the owner may change or refuse it

template <class Propose>
void CZynGanttChart::ChangeSelectedItems(UINT message, Propose propose)
{
    // The high bit makes the value negative while Alt is down, so times snap unless it is held. It
    // is read once and holds for all items of this change.
    const BOOL snap = ::GetAsyncKeyState(VK_MENU) >= 0;
    const HWND window = m_hWnd;
    std::vector<CZynGanttItem*> selected;
    // The items are collected before any message goes out, since handlers may alter the storage
    // that is being walked.
    for (int i = m_pStorage ? m_pStorage->GetCount() : 0; i-- > 0;) {
        if (m_pStorage->GetItem(i)->IsSelected())
            selected.push_back(m_pStorage->GetItem(i));
    }
    for (CZynGanttItem* item : selected) {
        // An earlier handler may have removed this item, so its pointer is looked up before it is
        // used.
        if (!m_pStorage->Contains(item))
            continue;
        // The proposal is a copy that the receiver may rewrite; the item changes only in SetTimes.
        // A refusal concerns this item alone, and the next one is still offered.
        CZynGanttItemChange change{item, item->GetStart(), item->GetFinish()};
        propose(change, snap);
        const BOOL refused = Send(message, 0, LPARAM(&change)) != 0;
        if (!::IsWindow(window) || !m_pStorage)
            return;
        if (!refused && m_pStorage->Contains(item))
            item->SetTimes(change.start, change.finish);
    }
}

void CZynGanttChart::MoveSelectedItems(const COleDateTimeSpan& delta)
{
    ChangeSelectedItems(ZYLM_GANTT_ITEM_MOVING,
                        [&](CZynGanttItemChange& change, BOOL snap) { CalcItemMove(change, delta, snap); });
}

void CZynGanttChart::ResizeSelectedItems(const COleDateTimeSpan& delta)
{
    ChangeSelectedItems(ZYLM_GANTT_CHART_ITEM_RESIZING,
                        [&](CZynGanttItemChange& change, BOOL snap) { CalcItemResize(change, delta, snap); });
}

// The end that lies nearer to a line comes to stand on it; the duration stays.
void CZynGanttChart::CalcItemMove(CZynGanttItemChange& change, const COleDateTimeSpan& delta, BOOL snap) const
{
    const COleDateTimeSpan duration = change.finish - change.start;
    change.start += delta;
    change.finish += delta;
    if (!snap)
        return;
    const COleDateTime start = SnapTime(change.start), finish = SnapTime(change.finish);
    // Suppose SnapTime turns 9:10 into 9:00 and 11:55 into 12:00. The finish is 5 minutes off and
    // the start 10, so the finish goes to 12:00 and the start, 2:45 earlier, to 9:15. At equal
    // distances the start wins.
    if (std::abs((change.start - start).m_span) > std::abs((change.finish - finish).m_span)) {
        change.finish = finish;
        change.start = finish - duration;
    } else {
        change.start = start;
        change.finish = start + duration;
    }
}

void CZynGanttChart::CalcItemResize(CZynGanttItemChange& change, const COleDateTimeSpan& delta, BOOL snap) const
{
    COleDateTime finish = change.finish + delta;
    if (snap)
        finish = SnapTime(finish);
    // A finish at or before the start is dropped, not cut short: a bar from 9:00 to 12:00 pulled
    // back by 4 hours keeps 12:00.
    if (finish > change.start)
        change.finish = finish;
}

// --- Tips

BOOL CZynGanttChart::GetItemTooltip(const CZynGanttItem* item, CString& text, CString& description) const
{
    if (!item)
        return FALSE;
    // Progress is a fraction, and adding 0.5 rounds it: 0.456 becomes 46.
    const int percent = int(item->GetProgress() * 100 + 0.5);
    if (item->GetName().IsEmpty())
        text.Format(u"%d%%", percent);
    else
        text.Format(u"%s (%d%%)", LPCTSTR(item->GetName()), percent);
    auto isMidnight = [](const COleDateTime& time) {
        return !time.GetHour() && !time.GetMinute() && !time.GetSecond();
    };
    CZynGanttChartHeader format;
    format.dateFormat = u"Short";
    const CString start = format.Format(item->GetStart()), finish = format.Format(item->GetFinish());
    CString startTime, finishTime;
    // One end off midnight is enough to show the time at both, so that the two read alike.
    if (!isMidnight(item->GetStart()) || !isMidnight(item->GetFinish())) {
        format.dateFormat.Empty();
        format.timeFlag = CZynGanttChartHeader::HoursAndMinutes;
        startTime = u" " + format.Format(item->GetStart());
        finishTime = u" " + format.Format(item->GetFinish());
    }
    if (item->IsMilestone())
        text = start + startTime;
    else
        description = start + startTime + u" - " + finish + finishTime;
    return TRUE;
}

BOOL CZynGanttChart::OnNeedTipText(UINT, NMHDR* nmhdr, LRESULT* result)
{
    static CString shown; // the tip reads it later
    if (!m_pToolTip || nmhdr->hwndFrom != m_pToolTip->m_hWnd || CZynPopupMenu::GetActiveMenu() || !m_bShowToolTips)
        return FALSE;
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    CZynGanttHeaderCell cell;
    CString text, description;
    if (HitTestHeader(point, cell))
        text = cell.GetText();
    else if (const CZynGanttItem* item = HitTestItem(point); GetItemTooltip(item, text, description) && text.IsEmpty())
        text = item->GetName();
    if (text.IsEmpty())
        return FALSE;
    // A header has no description, and the empty one is passed on so that an earlier bar's does
    // not stay.
    if (auto* tip = DYNAMIC_DOWNCAST(CZynToolTipCtrl, m_pToolTip))
        tip->SetDescription(description);
    shown = text;
    reinterpret_cast<TOOLTIPTEXT*>(nmhdr)->lpszText = const_cast<LPTSTR>(LPCTSTR(shown));
    *result = 0;
    return TRUE;
}
