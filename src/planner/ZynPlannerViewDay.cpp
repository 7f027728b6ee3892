/*
 * Shows days as columns whose rows are steps of time, with a time bar at the left and a band for
 * long appointments above. Activation sets the range of days and asks for the working hours to be
 * seen. AdjustLayoutRects then finds the row height and the area of the hours, which the scroll
 * sizes and day columns depend on. Times turn into places and back through that row height, the
 * scroll position and the time scale, so all three must be current before either is asked for. A
 * timer keeps the mark of the current time moving while that time is in view.
 */
#include "planner/ZynPlannerViewDay.h"

#include "core/ZynWindowGuard.h"
#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"

using Dates = CZynPlannerDates;
using Style = CZynPlannerStyle;
using Draw = CZynPlannerDraw;

IMPLEMENT_DYNCREATE(CZynPlannerViewDay, CZynPlannerView)

namespace
{

constexpr UINT MarkerInterval = 60000;
constexpr int HoursBeforeWork = 1; // that are seen when the view opens

const COleDateTimeSpan OneDay(1, 0, 0, 0);

}

CZynPlannerViewDay::CZynPlannerViewDay()
{
    m_dtLast = Dates::GetDayEnd(m_dtFirst);
}

CZynPlannerViewDay::~CZynPlannerViewDay()
{
    StopTimeMarkerTimer();
}

void CZynPlannerViewDay::OnActivate(CZynPlannerManagerCtrl* control, CZynPlannerView* previous)
{
    if (previous)
        SetCurrentDate(previous->GetDate());
    m_dtFirst = GetPageStart(*control, m_dtCurrent);
    m_dtLast = Dates::GetDayEnd(m_dtFirst + COleDateTimeSpan(GetPageLength(*control) - 1, 0, 0, 0));
    // Stays set until a layout has room enough to scroll to the working hours, so a window that
    // opens tiny doesn't lose it.
    m_bShowWork = TRUE;
    const CZynWindowGuard window(control);
    CZynPlannerView::OnActivate(control, previous);
    // Activation can end with the window gone or another view active; the control must not be
    // touched then.
    if (window.IsGone() || !IsActive())
        return;
    const COleDateTime work =
        m_dtFirst + COleDateTimeSpan(0, control->GetFirstViewHour(FALSE), control->GetFirstViewMinute(FALSE), 0);
    const CZynPlannerTimeScale scale = GetTimeScale();
    SetSelection(scale.GetStepStart(work), scale.GetStepEnd(work), TRUE);
}

void CZynPlannerViewDay::OnDeactivate(CZynPlannerManagerCtrl* control)
{
    // Comes first, as stopping the timer needs the control's window.
    StopTimeMarkerTimer();
    CZynPlannerView::OnDeactivate(control);
}

// --- Dates

CZynPlannerTimeScale CZynPlannerViewDay::GetTimeScale() const
{
    return {Dates::GetTimeStepMinutes(m_pControl->GetTimeScale()), m_pControl->GetFirstViewHour(TRUE),
            m_pControl->GetLastViewHour(TRUE)};
}

COleDateTimeSpan CZynPlannerViewDay::GetMinimumSpan() const
{
    return COleDateTimeSpan(0, 0, GetTimeScale().minutes, 0);
}

COleDateTime CZynPlannerViewDay::CalculateDateStart(const COleDateTime& date) const
{
    const COleDateTime first = Dates::GetDay(m_dtFirst);
    // However far away the date is, the start moves by one day: from the 10th, a later date beyond
    // the range gives the 11th, an earlier one the 9th.
    return date < first ? first - OneDay : date > m_dtLast ? first + OneDay : first;
}

void CZynPlannerViewDay::SetDate(const COleDateTime& date)
{
    // The length is taken from the old range, so the view keeps its number of days when it moves.
    const int days = GetDayCount();
    m_dtFirst = Dates::GetDay(date);
    m_dtLast = Dates::GetDayEnd(m_dtFirst + COleDateTimeSpan(days - 1, 0, 0, 0));
    CZynPlannerView::SetDate(date);
}

void CZynPlannerViewDay::SetDateInterval(const COleDateTime& first, const COleDateTime& last)
{
    m_dtFirst = first;
    m_dtLast = last;
    // SetDate turns the bounds just stored into whole days and tells the base class.
    SetDate(first);
}

COleDateTime CZynPlannerViewDay::GetNextPageDate() const
{
    return Dates::GetDay(m_dtFirst) + OneDay;
}

COleDateTime CZynPlannerViewDay::GetPrevPageDate() const
{
    return Dates::GetDay(m_dtFirst) - OneDay;
}

// --- Layout. From the top: captions, the band of long appointments, the rows of the hours; at the left the time bar.

void CZynPlannerViewDay::AdjustLayoutRects(CDC*, const CRect& client)
{
    // Each layout decides about the timer anew, since dates and visible hours may have changed.
    if (IsCurrentTimeInView())
        StartTimeMarkerTimer();
    else
        StopTimeMarkerTimer();

    const DWORD style = GetStyleFlags();
    const CZynPlannerTimeScale scale = GetTimeScale();
    const int rows = scale.GetRowCount(), extraRows = GetExtraHeaderRows();
    const BOOL ownHeader = (style & (Style::TwoLineDayCaptions | Style::LargeCaptions)) != 0;
    const BOOL narrowBar =
        scale.minutes == 60 || (style & Style::SmallHours) || (GetDrawFlags() & Draw::MinutesWithHour);
    m_rectTimeBar = client;
    // Uses the row height before it grows below: at 20 the bar is 55 wide when narrow and 65
    // otherwise, with the 5 unscaled.
    m_rectTimeBar.right = client.left + Scale(5) + int(m_nRowHeight * (narrowBar ? 2.5 : 3.0));
    m_rect.left = m_rectTimeBar.right;

    m_nHeaderHeight = 0;
    // Such a header has a height of its own, fixed before the rows grow. Otherwise it consists of
    // ordinary rows, which take part in the division below and get their height afterwards.
    if (ownHeader) {
        m_nExtraHeaderHeight = extraRows * m_nRowHeight;
        m_nHeaderHeight = GetCaptionRowHeight() + m_nExtraHeaderHeight;
        if (style & Style::TwoLineDayCaptions)
            m_nHeaderHeight += style & Style::LargeWeekdays ? m_nRowHeight * 5 / 4 : m_nRowHeight;
    }

    // In a tall window the rows grow until they fill it.
    const int longRows = std::max(CountLongRows(), 1);
    const int headerRows = ownHeader ? 0 : 1 + extraRows;
    // Rows never shrink here. With a height of 1000, 48 rows of hours, one long row and one header
    // row, 998 / 50 gives 19, which replaces a smaller height. Each long row needs 2 more than a
    // row of hours.
    m_nRowHeight =
        std::max(m_nRowHeight, (client.Height() - m_nHeaderHeight - 2 * longRows) / (rows + longRows + headerRows));
    if (!ownHeader) {
        m_nExtraHeaderHeight = extraRows * m_nRowHeight;
        m_nHeaderHeight = headerRows * m_nRowHeight;
    }
    m_rect.top = client.top + m_nHeaderHeight;

    // The band takes half of the room at most, and scrolls then.
    const int height = m_rect.Height();
    int shownRows = longRows;
    // With a height of 400, a row height of 18 and 12 long rows, the band would need 240, more
    // than 200, so 10 rows are shown. At least one always remains.
    if (m_pControl->m_bHeaderScrollBar && longRows * (m_nRowHeight + 2) > height / 2)
        shownRows = std::clamp(height / 2 / (m_nRowHeight + 2), 1, longRows);
    m_HeaderScroll.range = shownRows < longRows ? longRows - 1 : 0;
    m_HeaderScroll.page = shownRows < longRows ? shownRows : 1;
    // Fewer rows in the band leave more height to share, so the rows may grow once more.
    if (shownRows < longRows)
        m_nRowHeight = std::max(m_nRowHeight, (height - 2 * shownRows) / (rows + shownRows));

    // Whole rows of hours; what is left over goes to the band.
    const int band = shownRows * (m_nRowHeight + 2), spare = height - band;
    // If even the band doesn't fit, it takes all there is and no height remains for the hours.
    if (spare < 0)
        m_nAllDayHeight = std::max(height, 0);
    else
        m_nAllDayHeight = height - std::min(spare / m_nRowHeight, rows) * m_nRowHeight;
    // From here on the rectangle holds just the hours; the scroll sizes below are measured by its
    // height.
    m_rect.top += m_nAllDayHeight;

    AdjustScrollSizes();
    if (m_bShowWork && m_rect.Height() > m_nRowHeight) {
        m_bShowWork = FALSE;
        const int minutes = (m_pControl->GetFirstWorkingHour(FALSE) - HoursBeforeWork) * 60;
        // Work from 9 with steps of 30 minutes: 8 hours are 480 minutes, row 16, less the rows
        // before the first hour shown. The second adjustment then brings the position into range.
        m_VertScroll.position = minutes / scale.minutes - scale.GetFirstRow();
        AdjustScrollSizes();
    }
}

// The most that meet on one day.
int CZynPlannerViewDay::CountLongRows() const
{
    // Counted per day, because long appointments on different days can share a row: two on Monday
    // and one on Tuesday need two rows. The range must have at least one day, or there would be no
    // maximum to read.
    std::vector<int> counts(GetDayCount());
    for (const CZynAppointment* appointment : GetPlaced()) {
        if (!appointment->IsAllOrMultiDay(FALSE))
            continue;
        for (size_t day = 0; day < counts.size(); ++day)
            counts[day] += appointment->IsOnDate(GetDay(int(day))) ? 1 : 0;
    }
    return *std::max_element(counts.begin(), counts.end());
}

void CZynPlannerViewDay::AdjustDayRects()
{
    const int days = GetDayCount(), width = GetDayWidth();
    m_arDayRects.resize(days);
    for (int i = 0; i < days; ++i) {
        const int left = m_rect.left + i * width;
        // The last column ends at the edge and takes up the rounding: three days in 500 are 167,
        // 167 and 166 wide.
        m_arDayRects[i] = CRect(left, m_rect.top, i == days - 1 ? int(m_rect.right) : left + width, m_rect.bottom);
    }
    m_arWholeDays.assign(days, FALSE);
}

int CZynPlannerViewDay::GetDayWidth() const
{
    return Dates::RoundHalfUp(double(m_rect.Width()) / GetDayCount());
}

void CZynPlannerViewDay::AdjustScrollSizes()
{
    const CZynPlannerTimeScale scale = GetTimeScale(), before = std::exchange(m_scrolledScale, scale);
    // Guards the division before a row height is known, and keeps a page of at least one row.
    m_VertScroll.page = std::max(m_rect.Height() / std::max(m_nRowHeight, 1), 1);
    m_VertScroll.range = scale.GetRowCount() - 1;
    // A window that was high enough for all hours gives back what was seen before, if nobody has scrolled since.
    if (m_VertScroll.position == m_nClampedPosition)
        m_VertScroll.position = m_nWantedPosition;
    // No minutes means that there was no scale before, so there is no position to convert.
    if (before.minutes && (before.minutes != scale.minutes || before.firstHour != scale.firstHour)) {
        // The same time stays at the top.
        const int minutes = (m_VertScroll.position + before.GetFirstRow()) * before.minutes;
        // Position 16 with half hours from midnight is 480 minutes; it becomes 32 with quarters
        // and 8 with whole hours.
        m_VertScroll.position = std::max(minutes / scale.minutes - scale.GetFirstRow(), 0);
    }
    // Noted before clamping, and the result after it. If 16 is clamped to 0 in a tall window, a
    // later call that still finds 0 goes back to 16.
    m_nWantedPosition = m_VertScroll.position;
    m_VertScroll.Clamp();
    m_nClampedPosition = m_VertScroll.position;
    m_HeaderScroll.Clamp();
    CZynPlannerView::AdjustScrollSizes();
}

int CZynPlannerViewDay::GetFirstVisibleRow() const
{
    return m_VertScroll.position + GetTimeScale().GetFirstRow();
}

int CZynPlannerViewDay::GetMidnight() const
{
    // Where row 0 would lie, often far above the window. With the hours at 100, rows of 20 and row
    // 16 on top it is -220, which puts row 16 at 100 again.
    return m_rect.top - GetFirstVisibleRow() * m_nRowHeight;
}

// --- Times and places

CRect CZynPlannerViewDay::GetDayRect(const COleDateTime& date) const
{
    const int day = GetDayIndex(date);
    // A date out of the range, or columns not yet laid out for it, give an empty rectangle.
    return day >= 0 && int(m_arDayRects.size()) == GetDayCount() ? GetRowRect(date, m_arDayRects[day])
                                                                 : CRect(0, 0, 0, 0);
}

CRect CZynPlannerViewDay::GetRowRect(const COleDateTime& time, const CRect& column) const
{
    // The division comes first and drops the rest: 8:40 with half hours is 520 / 30, row 17, the
    // one that begins at 8:30.
    const int top = GetMidnight() + Dates::GetMinutes(time) / GetTimeScale().minutes * m_nRowHeight;
    return CRect(column.left, top, column.right, top + m_nRowHeight);
}

COleDateTime CZynPlannerViewDay::GetDateFromPoint(CPoint point) const
{
    const int width = GetDayWidth();
    const BOOL inTimeBar = m_rectTimeBar.Width() > 0 && point.x < m_rectTimeBar.right;
    const int column = width < 1 ? 0 : std::clamp(int(point.x - m_rect.left) / width, 0, GetDayCount() - 1);
    // The time bar belongs to no column, so the current date stands in.
    const COleDateTime day = inTimeBar ? m_dtCurrent : GetDay(column);
    if (point.y < m_rect.top || m_nRowHeight < 1)
        return day;
    const CZynPlannerTimeScale scale = GetTimeScale();
    const int last = scale.GetFirstRow() + scale.GetRowCount() - 1;
    // Points below the last row count as that row: with half hours over a whole day, row 47 or
    // 23:30.
    const int row = std::min(GetFirstVisibleRow() + int(point.y - m_rect.top) / m_nRowHeight, last);
    return day + COleDateTimeSpan(0, 0, row * scale.minutes, 0);
}

// --- The current time

BOOL CZynPlannerViewDay::IsCurrentTimeInView() const
{
    const COleDateTime now = COleDateTime::GetCurrentTime();
    const CZynPlannerTimeScale scale = GetTimeScale();
    return GetDayIndex(now) >= 0 && now.GetHour() >= scale.firstHour && now.GetHour() <= scale.lastHour;
}

void CZynPlannerViewDay::StartTimeMarkerTimer()
{
    m_dtNow = COleDateTime::GetCurrentTime();
    // A timer that already runs is kept, while the time noted above is refreshed in either case.
    if (!m_nMarkerTimer && GetControlWindow())
        m_nMarkerTimer = m_pControl->SetTimer(TimeMarkerTimer, MarkerInterval, nullptr);
}

void CZynPlannerViewDay::StopTimeMarkerTimer()
{
    // The id is cleared even without a window, so a later start sets a new timer.
    if (std::exchange(m_nMarkerTimer, 0) && GetControlWindow())
        m_pControl->KillTimer(TimeMarkerTimer);
}

BOOL CZynPlannerViewDay::OnTimer(UINT_PTR id)
{
    if (id != TimeMarkerTimer)
        return CZynPlannerView::OnTimer(id);
    if (!GetControlWindow())
        return FALSE;
    const COleDateTime before = std::exchange(m_dtNow, COleDateTime::GetCurrentTime());
    // Once the time has left the view this is the last tick, but the drawing below still runs and
    // can remove the old mark.
    if (!IsCurrentTimeInView())
        StopTimeMarkerTimer();
    // Another day has another caption, too.
    if (!Dates::IsSameDay(before, m_dtNow) || HasTimeLine())
        m_pControl->Redraw();
    else
        m_pControl->RedrawWindow(m_rectTimeBar, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
    return TRUE;
}

BOOL CZynPlannerViewDay::HasTimeLine() const
{
    return (GetStyleFlags() & Style::TimeLineAcrossDays) != 0;
}

void CZynPlannerViewDay::GetTimeMarkerRect(const COleDateTime& time, CRect& rect) const
{
    // The rectangle goes in as well as out: its bottom is the lower limit until it is overwritten.
    const int below = rect.bottom, rowsPerHour = GetTimeScale().GetRowsPerHour();
    // Unlike the rows, the mark follows the minutes: 8:45 with two rows of 20 per hour is 8.75 *
    // 40 = 350 below midnight, less one.
    rect.bottom = GetMidnight() + Dates::RoundHalfUp(Dates::GetMinutes(time) / 60.0 * m_nRowHeight * rowsPerHour) - 1;
    rect.top = rect.bottom - m_nRowHeight / (rowsPerHour == 1 ? 4 : 2);
    // A mark scrolled out above or below gives an empty rectangle.
    if (rect.bottom < m_rect.top - 1 || rect.top > below)
        rect.SetRectEmpty();
}
