// Rows scroll by pixels, the time axis in time; zooming changes how much of it a pixel stands for.

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ZynSelectors.h"
#include "gantt/ZynGanttChart.h"
#include "gantt/ZynGanttControl.h"
#include "menus/ZynPopupMenu.h"

namespace
{

constexpr int HorzRange = 16384; // whatever the times are

// Minutes of a pixel.
constexpr double ZoomSteps[] = {0.5, 0.75, 2, 4, 8, 12, 15, 20, 30, 40, 60, 90, 120, 180, 240, 360, 480, 720};

// The span counts in days, so 720 minutes become 0.5.
COleDateTimeSpan MinutesSpan(double minutes)
{
    return COleDateTimeSpan(minutes / (24 * 60));
}

}

// --- Scroll bars: the upright one stands beside the rows only

void CZynGanttChart::PlaceScrollBars(int width, int height, int barWidth, int barHeight)
{
    auto place = [](CZynScrollBar& bar, const CRect& rect) {
        CRect present;
        bar.GetWindowRect(present);
        bar.GetParent()->ScreenToClient(present);
        if (AfxGetSafeHwnd(&bar) && present != rect)
            bar.SetWindowPos(nullptr, rect.left, rect.top, std::max(0, rect.Width()), std::max(0, rect.Height()),
                             SWP_NOACTIVATE | SWP_NOZORDER);
    };
    // A pane no larger than a bar leaves no room for it, and the bar gets an empty rectangle.
    const BOOL hasHorz = height > barHeight, hasVert = width > barWidth;
    place(m_wndHorzBar, hasHorz ? CRect(0, height - barHeight, m_rectChart.right, height) : CRect(0, 0, 0, 0));
    place(m_wndVertBar,
          hasVert ? CRect(m_rectChart.right, m_rectChart.top, width, m_rectChart.bottom) : CRect(0, 0, 0, 0));
}

void CZynGanttChart::UpdateScrollBars()
{
    const int total = int(std::min<LONGLONG>(GetTotalRowsHeight(), INT_MAX / 2)), page = m_rectChart.Height();
    // The upper limit is inclusive, hence total - 1: with 1000 pixels of rows and a page of 300,
    // the thumb ends at 700, which is what GetMaxVScrollPos gives. The total was capped because
    // the structure holds int.
    SCROLLINFO vert{sizeof(vert), SIF_ALL, 0, std::max(total - 1, 0), UINT(std::max(page, 0)), int(m_nVertOffset)};
    if (total > page || ::GetCapture() != m_wndVertBar.m_hWnd) // the mouse keeps it while all is loaded anew
        m_wndVertBar.EnableWindow(total > page);
    m_wndVertBar.SetScrollInfo(&vert);

    const CZynGanttPeriod range = GetScrollRange();
    // Times are mapped to the fixed range: if it covers 64 days, a day is 256 positions, and a
    // left edge 10 days after its start stands at 2560. The factor 1 avoids a division by zero.
    const double days = (range.end - range.start).m_span, factor = days > 0 ? HorzRange / days : 1;
    SCROLLINFO horz{sizeof(horz), UINT(SIF_RANGE | SIF_POS), 0, HorzRange};
    horz.nPos = int(factor * (GetLeftMostTime() - range.start).m_span);
    // The range can change under a dragged thumb, so its size is left as it is. The flag holds for
    // one update; OnHScroll sets it again with each step.
    if (!m_bThumbDragged) {
        horz.fMask |= SIF_PAGE;
        horz.nPage = UINT(std::max(factor * m_rectChart.Width() * GetTimeDelta().m_span, 1.0));
    }
    m_wndHorzBar.SetScrollInfo(&horz);
    m_bThumbDragged = FALSE;
}

void CZynGanttChart::SetScrollBarsStyle(int style)
{
    for (CZynScrollBar* bar : {&m_wndHorzBar, &m_wndVertBar}) {
        bar->m_nDrawMode = style;
        if (AfxGetSafeHwnd(bar))
            bar->Invalidate();
    }
}

// What is in view and all items, with some room.
CZynGanttPeriod CZynGanttChart::GetScrollRange() const
{
    const COleDateTimeSpan view(GetTimeDelta().m_span * m_rectChart.Width());
    // The view is part of the range, so scrolling beyond the items widens it and coming back
    // narrows it again.
    return {std::min(GetLeftMostTime(), m_dataRange.start - m_scale.minorInterval),
            std::max(GetLeftMostTime() + view, m_dataRange.end + m_scale.minorInterval)};
}

// --- Rows

LONGLONG CZynGanttChart::GetMaxVScrollPos() const
{
    return std::max<LONGLONG>(GetTotalRowsHeight() - m_rectChart.Height(), 0);
}

void CZynGanttChart::SetVScrollPos(LONGLONG offset)
{
    offset = std::clamp<LONGLONG>(offset, 0, GetMaxVScrollPos());
    // This also ends a call that comes back from SyncVScroll with the same offset, which has been
    // stored by then.
    if (offset == m_nVertOffset)
        return;
    m_nVertOffset = offset;
    UpdateScrollBars();
    InvalidateRect(m_rectChart, FALSE);
    if (CZynGanttControl* control = GetGanttControl())
        control->SyncVScroll(this, offset);
}

void CZynGanttChart::OnVScroll(UINT code, UINT pos, CScrollBar* bar)
{
    constexpr int Line = 20, Page = 120;
    LONGLONG offset = m_nVertOffset;
    switch (code) {
    case SB_LINEUP: offset -= S(Line); break;
    case SB_LINEDOWN: offset += S(Line); break;
    // A page is the visible height less one row, so that one row stays in view, but never below
    // S(Page).
    case SB_PAGEUP: offset -= std::max(S(Page), m_rectChart.Height() - m_nRowHeight); break;
    case SB_PAGEDOWN: offset += std::max(S(Page), m_rectChart.Height() - m_nRowHeight); break;
    case SB_TOP: offset = 0; break;
    case SB_BOTTOM: offset = GetMaxVScrollPos(); break;
    case SB_THUMBPOSITION:
    case SB_THUMBTRACK: {
        // The position in the message has only 16 bits and would wrap beyond 65535; the bar itself
        // knows the full one.
        SCROLLINFO info{sizeof(info), SIF_TRACKPOS};
        offset = m_wndVertBar.GetScrollInfo(&info, SIF_TRACKPOS) ? info.nTrackPos : int(pos);
        break;
    }
    default: return;
    }
    SetVScrollPos(offset);
}

// --- Time

void CZynGanttChart::SetLeftMostTime(const COleDateTime& time)
{
    if (time.GetStatus() != COleDateTime::valid || time == GetLeftMostTime())
        return;
    // Only the start is replaced and the length kept. ShowTimeRange relies on writing its own
    // range after this call.
    m_wantedRange = {time, time + (m_wantedRange.end - m_wantedRange.start)}; // begins there, too, once it has room
    m_scale.leftMostTime = time;
    if (!m_hWnd)
        return;
    UpdateScrollBars();
    Invalidate(FALSE);
}

void CZynGanttChart::GetVisibleRange(COleDateTime* start, COleDateTime* end) const
{
    if (start)
        *start = XToTime(m_rectChart.left);
    if (end)
        *end = XToTime(m_rectChart.right);
}

BOOL CZynGanttChart::IsTimeVisible(const COleDateTime& time) const
{
    return time >= XToTime(m_rectChart.left) && time < XToTime(m_rectChart.right);
}

void CZynGanttChart::OnHScroll(UINT code, UINT pos, CScrollBar* bar)
{
    const CZynGanttPeriod range = GetScrollRange();
    const COleDateTimeSpan half(m_scale.majorInterval.m_span / 2);
    // With this time at the left edge, the end of the range meets the right edge of the chart.
    const COleDateTime last = range.end - COleDateTimeSpan(GetTimeDelta().m_span * m_rectChart.Width());
    COleDateTime time = GetLeftMostTime();
    switch (code) {
    // Both arrows return past the clamp below, so they can leave the range, which then grows with
    // the view.
    case SB_LINELEFT: return SetLeftMostTime(time - m_scale.minorInterval); // there is always more
    case SB_LINERIGHT: return SetLeftMostTime(time + m_scale.minorInterval);
    case SB_PAGELEFT: time -= half; break;
    case SB_PAGERIGHT: time += half; break;
    case SB_LEFT: time = range.start; break;
    case SB_RIGHT: time = last; break;
    case SB_THUMBPOSITION:
    case SB_THUMBTRACK: {
        SCROLLINFO info{sizeof(info), SIF_TRACKPOS};
        const int place = m_wndHorzBar.GetScrollInfo(&info, SIF_TRACKPOS) ? info.nTrackPos : int(pos);
        // This reverses the mapping in UpdateScrollBars: place 4096 of 16384 is a quarter of the
        // way through the range.
        time = range.start + COleDateTimeSpan((range.end - range.start).m_span * place / HorzRange);
        m_bThumbDragged = TRUE;
        break;
    }
    case SB_ENDSCROLL: return UpdateScrollBars(); // what is left of the range has another thumb
    default: return;
    }
    // The upper bound of std::clamp must not lie below the lower one, and rounding may put last
    // just before the start.
    SetLeftMostTime(std::clamp(time, range.start, std::max(range.start, last)));
}

// --- Zoom

void CZynGanttChart::UpdateScale()
{
    CClientDC dc(nullptr);
    // The font must be selected before the metrics are read, as the header units are chosen by
    // them.
    CZynFontSelector font(dc, m_hFont ? CFont::FromHandle(m_hFont) : CZynCommonTools::GetRegularFont(this));
    TEXTMETRIC metrics;
    dc.GetTextMetrics(&metrics);
    m_scale.ChooseUnits(m_headers[0], m_headers[1], metrics, S(3));
}

void CZynGanttChart::SetTimeDelta(const COleDateTimeSpan& delta, BOOL keepCentre)
{
    // A scale that is set directly replaces a range still waiting for room, even if the scale
    // itself is refused below.
    m_bRangeWanted = FALSE;
    // The negated comparisons also turn away a span that is not a number. A pixel stands for at
    // least one second and less than 36525 days.
    if (delta == GetTimeDelta() || !(delta.GetTotalSeconds() >= 1) || !(delta.m_span < 36525))
        return;
    const double half = m_rectChart.Width() / 2.0;
    // The time in the middle stays where it is: at 800 pixels, going from 60 to 30 minutes a
    // pixel, the left edge was 400 hours before the centre and is then 200.
    const COleDateTime centre = GetLeftMostTime() + COleDateTimeSpan(GetTimeDelta().m_span * half);
    const COleDateTime left = centre - COleDateTimeSpan(delta.m_span * half);
    m_scale.delta = delta;
    if (keepCentre && left.GetStatus() == COleDateTime::valid)
        m_scale.leftMostTime = left;
    if (!m_hWnd)
        return;
    UpdateScale();
    UpdateScrollBars();
    Invalidate(FALSE);
    Send(ZYLM_GANTT_SCALE_CHANGED, 0, 0);
}

void CZynGanttChart::ZoomIn()
{
    // The first step not below the present scale is found and the one before it taken: both 25 and
    // 30 minutes lead to 20. A scale above the last step finds none and stays.
    const auto step = std::find_if(std::begin(ZoomSteps), std::end(ZoomSteps),
                                   [this](double minutes) { return MinutesSpan(minutes) >= GetTimeDelta(); });
    const CZynWindowGuard guard(this);
    // The message carries 1 for in and -1 for out. A nonzero answer refuses the zoom, and the
    // guard comes before any member is used again.
    if (Send(ZYLM_GANTT_SCALE_CHANGING, 1, 0) || guard.IsGone() || step == std::end(ZoomSteps))
        return;
    SetTimeDelta(MinutesSpan(step == std::begin(ZoomSteps) ? *step : *(step - 1)), TRUE);
}

void CZynGanttChart::ZoomOut()
{
    // The comparison is strict, unlike in ZoomIn, so 25 minutes lead to 30 and 30 to 40. At the
    // last step nothing is left to take.
    const auto step = std::find_if(std::begin(ZoomSteps), std::end(ZoomSteps),
                                   [this](double minutes) { return MinutesSpan(minutes) > GetTimeDelta(); });
    const CZynWindowGuard guard(this);
    if (!Send(ZYLM_GANTT_SCALE_CHANGING, WPARAM(-1), 0) && !guard.IsGone() && step != std::end(ZoomSteps))
        SetTimeDelta(MinutesSpan(*step), TRUE);
}

void CZynGanttChart::ShowTimeRange(const COleDateTime& start, const COleDateTime& finish)
{
    if (m_nPending)
        RecalcLayout(); // the window may be new
    // An empty or reversed range is shown as one day.
    const COleDateTimeSpan length = finish > start ? finish - start : COleDateTimeSpan(1, 0, 0, 0);
    SetLeftMostTime(start);
    const BOOL hasRoom = m_rectChart.Width() >= S(8);
    // The centre is not kept, so the start set above stays at the left edge. Ten days on 1000
    // pixels give 14.4 minutes a pixel.
    if (hasRoom)
        SetTimeDelta(COleDateTimeSpan(length.m_span / m_rectChart.Width()), FALSE);
    // Windows of documents get their size as they are shown.
    m_bRangeWanted = !hasRoom || !::IsWindowVisible(m_hWnd);
    // This and the flag are written last, because SetLeftMostTime shifts the wanted range and
    // SetTimeDelta clears the flag.
    m_wantedRange = {start, finish};
}

// --- Wheel and fingers

BOOL CZynGanttChart::OnMouseWheel(UINT flags, short delta, CPoint)
{
    if (m_nMouseState != Idle)
        return FALSE;
    if (CZynPopupMenu::GetActiveMenu())
        return TRUE;
    if (flags & MK_CONTROL) {
        delta > 0 ? ZoomIn() : ZoomOut();
        return TRUE;
    }
    const int notches = std::abs(CZynCommonTools::NormalizeWheelDelta(int(delta), TRUE));
    // With Shift, or when all rows fit and the upright bar is disabled, the wheel moves along the
    // time axis instead.
    const BOOL isVertical = !(flags & MK_SHIFT) && m_wndVertBar.IsWindowEnabled();
    for (int i = 0; i < notches; ++i) {
        if (isVertical)
            OnVScroll(delta < 0 ? SB_LINEDOWN : SB_LINEUP, 0, &m_wndVertBar);
        else
            OnHScroll(delta < 0 ? SB_LINERIGHT : SB_LINELEFT, 0, &m_wndHorzBar);
    }
    return TRUE;
}

BOOL CZynGanttChart::OnGesturePan(const CPoint& from, const CPoint& to, CSize& overshoot)
{
    const int dx = to.x - from.x, dy = to.y - from.y;
    if (std::abs(dy) > std::abs(dx)) {
        const LONGLONG wanted = m_nVertOffset - dy;
        SetVScrollPos(wanted);
        // This is the part that the clamp refused: from offset 10, a pull down by 30 wants -20,
        // stops at 0 and leaves 20. The time axis has no end and so no overshoot.
        overshoot.cy = int(m_nVertOffset - wanted);
    } else {
        SetLeftMostTime(GetLeftMostTime() - COleDateTimeSpan(GetTimeDelta().m_span * dx));
    }
    return TRUE;
}
