/*
 * Lays out days side by side on one horizontal line of time, with a row for each resource below it
 * or a single row for all. AdjustLayoutRects derives the width of a time step and the bars at the
 * top, AdjustDayRects then places days and rows at the scroll position, and AdjustAppointments
 * puts the appointments into lanes; each step uses the results of the one before. GetX and
 * GetDateFromPoint translate between times and pixels by the same step width and scroll position.
 * Hit testing works on the rectangles that the layout left behind.
 */
#include "planner/ZynPlannerViewSchedule.h"

#include "core/ZynCommonTools.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"

using Dates = CZynPlannerDates;
using Draw = CZynPlannerDraw;
using Hit = CZynPlannerHit;
using Style = CZynPlannerStyle;

IMPLEMENT_DYNCREATE(CZynPlannerViewSchedule, CZynPlannerViewResources)

namespace
{

// The column of names gets a seventh: 200 pixels of a client area that is 1400 wide.
constexpr int NamesShare = 7;          // of the width
constexpr int FewLanes = 4, Lanes = 5; // of a row that scrolls, in a low and in a high window
constexpr int LeastWidth = 3;          // of an appointment
constexpr int MoreIconSize = 16;
constexpr int HoursBeforeWork = 1; // that are seen when the view opens

// What doesn't fit into the page is scrolled by pixels.
template <class Scroll>
void SetExtent(Scroll& scroll, int extent, int page)
{
    // Content of 480 pixels in a page of 400 gives the range 0 to 479 and keeps the position,
    // which Clamp then checks against the new range. Content that fits resets everything, the
    // position included.
    if (extent > page)
        scroll = {scroll.position, extent - 1, page};
    else
        scroll = {};
    scroll.Clamp();
}

}

// --- Resources

BOOL CZynPlannerViewSchedule::SetCurrentResourceID(UINT id, BOOL redraw, BOOL notify)
{
    // Without resource rows there is nothing to choose from, so the change is refused with FALSE.
    return m_bShowResourceRows && CZynPlannerViewResources::SetCurrentResourceID(id, redraw, notify);
}

BOOL CZynPlannerViewSchedule::UpdateResources()
{
    if (m_bShowResourceRows)
        return CZynPlannerViewResources::UpdateResources();
    // m_CurrentResourceID isn't touched here, so the same resource is current again when the rows
    // come back, provided that it still exists.
    const BOOL had = !m_arRows.empty();
    m_arRows.clear();
    return had;
}

int CZynPlannerViewSchedule::FindResourceRow(UINT id) const
{
    const ScheduleResourceRow* found = Find(id);
    // The rows lie in one vector, so the distance from its start is the index.
    return found ? int(found - m_arRows.data()) : -1;
}

std::vector<CZynPlannerViewSchedule::Row> CZynPlannerViewSchedule::GetRows() const
{
    std::vector<Row> rows;
    for (const ScheduleResourceRow& resource : m_arRows)
        rows.push_back({&resource, resource.DayRects});
    // The rest of the layout can thus rely on at least one row. The rows refer to m_arRows and
    // m_arDayRects instead of copying them, so the result must not outlive a change of either.
    if (rows.empty())
        rows.push_back({nullptr, m_arDayRects});
    return rows;
}

UINT CZynPlannerViewSchedule::GetResourceFromPoint(CPoint point) const
{
    for (const ScheduleResourceRow& resource : m_arRows) {
        // Only the height of the point counts, so the names at the left belong to their rows too.
        // The bottom edge is exclusive; a point where two rows meet belongs to the lower one.
        if (!resource.DayRects.empty() && point.y >= resource.DayRects[0].top && point.y < resource.DayRects[0].bottom)
            return resource.ResourceID;
    }
    return m_pControl->GetCurrentResourceID();
}

// --- Layout. From the top: the dates, the hours, the band; at the left the names of the resources.

void CZynPlannerViewSchedule::AdjustLayoutRects(CDC*, const CRect& client)
{
    // The day view's version is called by name because the one of this class also depends on the
    // scroll position and the day rectangles, which aren't up to date yet.
    if (CZynPlannerViewDay::IsCurrentTimeInView()) // wherever it is scrolled to
        StartTimeMarkerTimer();
    else
        StopTimeMarkerTimer();
    m_rectResources.SetRectEmpty();
    if (!m_arRows.empty())
        m_rectResources = CRect(client.left, client.top, client.left + client.Width() / NamesShare, client.bottom);
    m_rect.left = client.left + m_rectResources.Width();

    const int bar =
        m_pControl->m_bVertScrollBar ? CZynCommonTools::GetSystemMetricsForWindow(m_pControl, SM_CXVSCROLL) : 0;
    // The least width keeps the steps readable when many days are shown; what then exceeds the
    // view is scrolled. For 983 usable pixels, one day of 48 steps and a least width of 10, a step
    // gets 983 / 48 = 20 pixels and the day 960.
    const int leastStep = m_pControl->m_bScheduleHourScale ? m_nRowHeight / 2 : 3 * m_nRowHeight;
    // Zero before the first layout, when there is no old position to convert. Later a position of
    // 300 in a day of 960 pixels becomes 375 if the day grows to 1200.
    const int lengthBefore = m_nDayLength;
    m_nStepWidth = std::max((m_rect.Width() - bar) / (GetTimeScale().GetRowCount() * GetDayCount()), leastStep);
    m_nDayLength = GetTimeScale().GetRowCount() * m_nStepWidth;
    if (lengthBefore > 0) // another font or scale: the same hours stay in sight
        m_HorzScroll.position = ::MulDiv(m_HorzScroll.position, m_nDayLength, lengthBefore);

    const DWORD style = GetStyleFlags(), draw = GetDrawFlags();
    m_nHeaderHeight = GetCaptionRowHeight();
    if ((style & Style::TwoLineDayCaptions) && !(draw & Draw::LongDateCaptions))
        m_nHeaderHeight += style & Style::LargeWeekdays ? m_nRowHeight * 5 / 4 : m_nRowHeight;
    m_nAllDayHeight = 0;
    m_rect.top = client.top + m_nHeaderHeight;

    const BOOL oneLine = (draw & Draw::MinutesWithHour) != 0;
    // With a row height of 20, hours on one line take 20 pixels and the band 30, together 50.
    // Otherwise hours and band take 30 each, together 60.
    const int withBand = oneLine ? 5 * m_nRowHeight / 2 : 3 * m_nRowHeight;
    const int hours = oneLine ? m_nRowHeight : withBand / 2;
    m_rectTimeBar = CRect(m_rect.left, m_rect.top, m_rect.right, m_rect.top + hours);
    m_rectDurationBand.SetRectEmpty();
    if (m_bShowDurationBand)
        m_rectDurationBand = CRect(m_rect.left, m_rectTimeBar.bottom, m_rect.right, m_rect.top + withBand);
    m_rect.top = m_bShowDurationBand ? m_rectDurationBand.bottom : m_rectTimeBar.bottom;
}

void CZynPlannerViewSchedule::AdjustDayRects()
{
    const int days = GetDayCount(), length = m_nDayLength, count = int(m_arRows.size());
    SetExtent(m_HorzScroll, length * days, m_rect.Width());
    // The flag is cleared as it is read, so one layout scrolls to the working hours and later ones
    // keep the position. If work starts at 9:00, steps take 30 minutes and the scale starts at
    // midnight, (9 - 1) * 60 = 480 minutes make 16 steps. A scale that starts later can make the
    // result negative, hence the Clamp.
    if (std::exchange(m_bShowWork, FALSE)) {
        const int minutes = (m_pControl->GetFirstWorkingHour(FALSE) - HoursBeforeWork) * 60;
        m_HorzScroll.position = (minutes / GetTimeScale().minutes - GetTimeScale().GetFirstRow()) * m_nStepWidth;
        m_HorzScroll.Clamp();
    }
    const int left = m_rect.left - m_HorzScroll.position;
    m_arDayRects.clear();
    for (int day = 0; day < days; ++day)
        m_arDayRects.emplace_back(left + day * length, m_rect.top, left + (day + 1) * length, m_rect.bottom);
    m_arWholeDays.assign(days, FALSE);
    // Needs the new day rectangles: the bars end with the last day where the days are narrower
    // than the view.
    m_rectTimeBar.right = m_rectDurationBand.right = GetTimeline().right;

    int rowHeight = m_rect.Height();
    BOOL scrolls = FALSE;
    if (count > 1) {
        rowHeight = Dates::RoundHalfUp(double(m_rect.Height()) / count);
        // In 400 pixels, 3 rows get 133 each, which is 6 lanes of 20 and enough. 6 rows would get
        // 67, only 3 lanes, so they take a fixed height and scroll.
        scrolls = rowHeight / m_nRowHeight < FewLanes;
        if (scrolls)
            rowHeight = (FewLanes * m_nRowHeight * count < m_rect.Height() ? Lanes : FewLanes) * m_nRowHeight;
        SetExtent(m_VertScroll, scrolls ? count * rowHeight : m_rect.Height(), m_rect.Height());
    }
    for (int i = 0; i < count; ++i) {
        const int top = m_rect.top + i * rowHeight - (count > 1 ? m_VertScroll.position : 0);
        // The last row takes up what rounding left over: 3 rows in 400 pixels end at 133, 266 and
        // 400. The vertical position is applied here only to several rows; a single one is shifted
        // in AdjustAppointments, once the height of its lanes is known.
        const int bottom = i == count - 1 && !scrolls ? int(m_rect.bottom) : top + rowHeight;
        m_arRows[i].DayRects.clear();
        for (const CRect& day : m_arDayRects)
            m_arRows[i].DayRects.emplace_back(day.left, top, day.right, bottom);
    }
    AdjustScrollSizes();
}

void CZynPlannerViewSchedule::AdjustScrollSizes()
{
    // Goes straight to the general view, past the versions of the day view.
    CZynPlannerView::AdjustScrollSizes();
}

CRect CZynPlannerViewSchedule::GetTimeline() const
{
    CRect rect = m_rect;
    if (!m_arDayRects.empty())
        rect.right = std::min(rect.right, m_arDayRects.back().right);
    return rect;
}

// --- Times and places

// From the first hour of the first day on. Only the hours that are shown count.
int CZynPlannerViewSchedule::GetTimelineMinutes(const COleDateTime& time) const
{
    const CZynPlannerTimeScale scale = GetTimeScale();
    const int first = scale.firstHour * 60, end = (scale.lastHour + 1) * 60;
    // What begins or ends on another day does so out of sight.
    const int day = std::clamp(Dates::GetDayNumber(time) - Dates::GetDayNumber(m_dtFirst), -1, GetDayCount());
    // With the hours from 8:00 to 18:00 a day counts 600 minutes. 10:30 on the second day gives
    // 600 + 150 = 750, and 20:00 on the first gives 600, the same as 8:00 on the second. Times
    // before the first day come out as 0 or less.
    return day * (end - first) + std::clamp(Dates::GetMinutes(time), first, end) - first;
}

int CZynPlannerViewSchedule::GetX(const COleDateTime& time) const
{
    // Multiplying before dividing keeps times within a step apart: 45 minutes at 20 pixels for 30
    // minutes are 30 pixels, not 20.
    return m_rect.left - m_HorzScroll.position + GetTimelineMinutes(time) * m_nStepWidth / GetTimeScale().minutes;
}

int CZynPlannerViewSchedule::GetFirstVisibleRow() const
{
    return m_HorzScroll.position + GetTimeScale().GetFirstRow() * m_nStepWidth;
}

COleDateTime CZynPlannerViewSchedule::GetDateFromPoint(CPoint point) const
{
    const int length = m_nDayLength;
    // The names have no time and give a default date; so does a view that hasn't been laid out,
    // which would otherwise divide by zero.
    if (m_rectResources.PtInRect(point) || length < 1)
        return COleDateTime();
    // Points beyond either end are drawn to the first or last step, which lets a drag leave the
    // timeline. With 960 pixels a day and 20 a step, x = 1010 is day 1 and step 2, an hour after
    // the first shown one if steps take 30 minutes. Above the hours only the day is returned.
    const int x = std::max(m_HorzScroll.position + int(point.x - m_rect.left), 0);
    const int day = std::min(x / length, GetDayCount() - 1);
    if (point.y < m_rectTimeBar.top)
        return GetDay(day);
    const CZynPlannerTimeScale scale = GetTimeScale();
    const int step = std::min((x - day * length) / m_nStepWidth, scale.GetRowCount() - 1);
    return GetDay(day) + COleDateTimeSpan(0, scale.firstHour, step * scale.minutes, 0);
}

CRect CZynPlannerViewSchedule::GetDayRect(const COleDateTime& date) const
{
    const int day = GetDayIndex(date), row = FindResourceRow(m_CurrentResourceID);
    const CZynPlannerTimeScale scale = GetTimeScale();
    if (day < 0 || day >= int(m_arDayRects.size()) || date.GetHour() < scale.firstHour ||
        date.GetHour() > scale.lastHour)
        return CRect(0, 0, 0, 0);
    // Without a row for the current resource the cell of the whole day serves.
    const CRect& cell = row < 0 ? m_arDayRects[day] : m_arRows[row].DayRects[day];
    return CRect(GetX(date), cell.top, GetX(date) + m_nStepWidth, cell.bottom);
}

BOOL CZynPlannerViewSchedule::IsCurrentTimeInView() const
{
    // GetX is of use only once the day rectangles match the number of days.
    if (!CZynPlannerViewDay::IsCurrentTimeInView() || int(m_arDayRects.size()) != GetDayCount())
        return FALSE;
    const int x = GetX(COleDateTime::GetCurrentTime());
    return x >= m_rect.left && x <= m_rect.right;
}

void CZynPlannerViewSchedule::GetTimeMarkerRect(const COleDateTime& time, CRect& rect) const
{
    const int x = GetX(time) - (m_pControl->m_bScheduleHourScale ? 0 : 1);
    const int left = x - m_nRowHeight / (GetTimeScale().GetRowsPerHour() < 2 ? 4 : 2);
    // On entry the rectangle holds the range in which the marker may appear; its top and bottom
    // are passed on. A marker that is only partly inside is kept.
    if (GetDayIndex(time) < 0 || x < rect.left || left > rect.right)
        rect.SetRectEmpty();
    else
        rect = CRect(left, rect.top, x, rect.bottom);
}

// --- Appointments

void CZynPlannerViewSchedule::AdjustAppointments()
{
    const auto placed = GetPlaced();
    // Between a change of the days and the next layout the rectangles don't match, so nothing is
    // placed and the old icons go.
    if (int(m_arDayRects.size()) != GetDayCount()) {
        ClearUpDownIcons();
        return;
    }
    for (CZynAppointment* appointment : placed)
        appointment->ResetDraw();
    // What is dragged finds its lanes among itself and pushes nothing away.
    const auto dragged = placed.end() - (IsPreviewShown() ? GetPreview().GetSize() : 0);
    int lowest = m_rect.top;
    for (const Row& row : GetRows()) {
        // The dragged appointments are the last ones in the list, so one iterator divides it. Each
        // part is placed from the top of the row, which lets a preview cover the others.
        for (const auto& some : {std::vector(placed.begin(), dragged), std::vector(dragged, placed.end())})
            lowest = std::max(lowest, PlaceRow(row.resource ? OfResource(some, row.resource->ResourceID) : some,
                                               row.rects.front().top));
    }
    if (!HasSeveralRows()) { // its lanes may need more height than there is
        SetExtent(m_VertScroll, lowest - m_rect.top, m_rect.Height());
        // PlaceRow worked from the unscrolled top, because the scroll range depends on the lowest
        // lane. Several rows already have the position in their tops and must not be shifted
        // again.
        for (CZynAppointment* appointment : placed)
            appointment->SetFirstRect(appointment->GetSinglePiece().rect - CPoint(0, m_VertScroll.position));
        AdjustScrollSizes();
    }
    CheckVisibleAppointments(COleDateTime(), m_rect, HasSeveralRows());
    AdjustUpDownIcons(HasSeveralRows());
    m_bToolTipsOutdated = TRUE;
}

int CZynPlannerViewSchedule::PlaceRow(const std::vector<CZynAppointment*>& appointments, int top) const
{
    std::vector<CZynAppointment*> placed;
    std::vector<CRect> rects;
    const CZynPlannerTimeScale scale = GetTimeScale();
    for (CZynAppointment* appointment : appointments) {
        const COleDateTime& start = appointment->GetStart();
        const COleDateTime finish = start + appointment->GetDuration();
        // Both ends are clamped to the shown hours, so 19:00 to 20:00 in a view that ends at 18:00
        // measures 0 minutes and is left out. An appointment without duration measures 0 as well,
        // but is kept if its hour is shown and gets the least width.
        const int minutes = GetTimelineMinutes(finish) - GetTimelineMinutes(start);
        const BOOL isMoment =
            start == finish && start.GetHour() >= scale.firstHour && start.GetHour() <= scale.lastHour;
        if (minutes <= 0 && !isMoment)
            continue; // outside the hours that are shown
        const int left = GetX(start);
        placed.push_back(appointment);
        rects.emplace_back(left, top + 1, std::max(GetX(finish) - 1, left + Scale(LeastWidth)), top + m_nRowHeight);
    }
    // Changes the rectangles in place; they share their indexes with the appointments in placed,
    // which the loop below relies on.
    CZynPlannerPlacement::PlaceInRows(rects, m_nRowHeight);
    int lowest = top;
    for (size_t i = 0; i < placed.size(); ++i) {
        placed[i]->SetRect(rects[i], COleDateTime()); // one piece, however many days it takes
        lowest = std::max(lowest, int(rects[i].bottom));
    }
    return lowest;
}

// Of its resource.
CRect CZynPlannerViewSchedule::GetCellOf(const CZynAppointment& appointment, size_t day) const
{
    if (!HasSeveralRows())
        return m_arDayRects[day];
    const ScheduleResourceRow* resource = Find(appointment.GetResourceID());
    return resource ? resource->DayRects[day] : CRect(0, 0, 0, 0);
}

void CZynPlannerViewSchedule::CheckVisibleAppointments(const COleDateTime&, const CRect& rect, BOOL whole)
{
    for (CZynAppointment* appointment : GetPlaced()) {
        // The cell of the first day is enough, since only its top and bottom are used and all days
        // of a row share them.
        const CRect place = appointment->GetSinglePiece().rect, cell = GetCellOf(*appointment, 0);
        CRect seen(rect.left, std::max(rect.top, cell.top), rect.right, std::min(rect.bottom, cell.bottom));
        seen.IntersectRect(seen, place);
        // With several rows an appointment counts as visible only in its full height, while in a
        // single row more than one pixel will do. Sideways any part is enough.
        appointment->SetVisible(whole ? seen.Height() == place.Height() && !seen.IsRectEmpty() : seen.Height() > 1,
                                COleDateTime());
    }
}

void CZynPlannerViewSchedule::AdjustUpDownIcons(BOOL all)
{
    ClearUpDownIcons();
    if (GetMoreIconSize() == CSize(0, 0))
        return;
    for (const CZynAppointment* appointment : GetPlaced()) {
        const CRect place = appointment->GetSinglePiece().rect;
        // An empty place means that the appointment got no lane, so no icon could lead to it.
        if (appointment->IsVisible(COleDateTime()) || place.IsRectEmpty() || IsHiddenByDrag(appointment))
            continue;
        for (size_t day = 0; day < m_arDayRects.size(); ++day) {
            CRect cell;
            if (!cell.IntersectRect(GetCellOf(*appointment, day), m_rect) || !appointment->IsOnDate(GetDay(int(day))))
                continue;
            const int cut = all ? 0 : place.Height(); // of one row the rest can be seen
            // In a single row an icon needs the whole appointment to be beyond the edge; with
            // several rows touching or crossing the edge is enough. One that is merely scrolled
            // out sideways lies between the edges and gets none.
            const int sides =
                (place.top + cut <= cell.top ? Above : 0) | (place.bottom - cut >= cell.bottom ? Below : 0);
            if (sides)
                AddUpDownIcon(sides, cell);
        }
    }
}

void CZynPlannerViewSchedule::AddUpDownIcon(int sides, const CRect& dayRect)
{
    const CSize size = GetMoreIconSize();
    const int centred = GetStyleFlags() & Style::MoreIconsCentred ? (m_nRowHeight - size.cy) / 2 : 0;
    const auto add = [&](std::vector<CRect>& icons, int top) {
        // Many hidden appointments of a day lead to the same rectangle; it is added once, so that
        // icons aren't drawn over each other.
        const CRect icon(CPoint(dayRect.right - size.cx, top), size);
        if (std::find(icons.begin(), icons.end(), icon) == icons.end())
            icons.push_back(icon);
    };
    if (sides & Above)
        add(m_arUpIcons, dayRect.top + centred);
    if (sides & Below)
        add(m_arDownIcons, dayRect.bottom - size.cy - centred - 1);
}

CSize CZynPlannerViewSchedule::GetMoreIconSize() const
{
    return CSize(Scale(MoreIconSize), Scale(MoreIconSize));
}

// --- What the mouse hits

int CZynPlannerViewSchedule::HitTestArea(CPoint point) const
{
    // The order matters: the names are ruled out first, then the hours, the cells and the
    // captions. The duration band belongs to none of these and gives Nowhere.
    if (m_rectResources.PtInRect(point))
        return point.y >= m_rect.top ? Hit::Resource : Hit::Nowhere;
    const CRect timeline = GetTimeline();
    const BOOL inTimeBar = m_rectTimeBar.PtInRect(point);
    if (!inTimeBar && !timeline.PtInRect(point)) {
        const BOOL inCaptions =
            point.x >= timeline.left && point.x < timeline.right && point.y >= 0 && point.y < m_rectTimeBar.top;
        return inCaptions ? Hit::Header : Hit::Nowhere;
    }
    const int icon = CZynPlannerView::HitTestArea(point);
    return inTimeBar ? int(Hit::TimeBar) : icon;
}

int CZynPlannerViewSchedule::HitTest(CPoint point) const
{
    const int area = HitTestArea(point);
    // Appointments are looked for only in the cells, so an icon that covers one wins.
    const int appointment = area == Hit::Cells ? HitTestAppointment(point) : 0;
    return appointment ? appointment : area;
}

int CZynPlannerViewSchedule::HitTestAppointment(CPoint point) const
{
    const CZynAppointment* appointment = GetAppointmentFromPoint(point);
    const int hit = appointment ? appointment->HitTestEx(point, CZynAppointment::HorizontalEdges) : 0;
    // Moves the hit codes of the appointment to those of the planner: HitBody becomes
    // Hit::Appointment, and the others keep their distance to it. Both sets must therefore stay in
    // the same order.
    return hit ? hit - CZynAppointment::HitBody + Hit::Appointment : 0;
}

CZynAppointment* CZynPlannerViewSchedule::GetAppointmentFromPoint(CPoint point) const
{
    return HitTestArea(point) == Hit::Cells ? CZynPlannerView::GetAppointmentFromPoint(point) : nullptr;
}
