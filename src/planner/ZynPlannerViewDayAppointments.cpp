// Where appointments stand in days by hours: timed ones side by side in the columns of the days, long ones in the band
// above them; and how they are drawn.

#include <cmath>

#include "planner/AppointmentPainter.h"
#include "planner/AppointmentPlacement.h"
#include "planner/ZynAppointmentEdit.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerViewDay.h"

using Dates = CZynPlannerDates;
using Hit = CZynPlannerHit;
using Style = CZynPlannerStyle;

namespace
{

constexpr int Gap = 3; // between appointments, and twice before the next day
constexpr int MinutesPerDay = 24 * 60;

BOOL IsLong(const CZynAppointment* appointment)
{
    return appointment->IsAllOrMultiDay(FALSE);
}

}

// --- Placing

void CZynPlannerViewDay::AdjustAppointments()
{
    // The day rectangles must match the day count, since GetDay(i) and m_arDayRects[i] are paired
    // by index further on. Without appointments, or while the two differ, the old arrows go and
    // nothing is placed.
    const auto placed = GetPlaced();
    if (placed.empty() || int(m_arDayRects.size()) != GetDayCount()) {
        ClearUpDownIcons();
        return;
    }
    // What earlier placing left on each appointment goes first, so that PlaceInDays starts from a
    // blank state.
    for (CZynAppointment* appointment : placed)
        appointment->ResetDraw();
    PlaceInDays(placed, m_arDayRects);
    FinishPlacing();
}

void CZynPlannerViewDay::FinishPlacing()
{
    // The order matters. Visibility is judged by the rectangles that PlaceInDays has just set, and
    // AdjustUpDownIcons then reads that visibility to decide which days need arrows.
    for (int day = 0; day < GetDayCount(); ++day)
        CheckVisibleAppointments(GetDay(day), m_rect, FALSE);
    AdjustUpDownIcons(FALSE);
    m_bToolTipsOutdated = TRUE;
}

// Columns stand for the shown days. What is dragged finds its place among itself and pushes nothing away.
void CZynPlannerViewDay::PlaceInDays(const std::vector<CZynAppointment*>& appointments,
                                     const std::vector<CRect>& columns) const
{
    // DrawColumnEdge draws a line at the left edge of each day but the first. Without the strips
    // nothing else keeps appointments off it, so those columns start one pixel further right.
    std::vector<CRect> besideLines = columns;
    for (size_t day = 1; day < columns.size() && (GetStyleFlags() & Style::NoStripsInGrid); ++day)
        besideLines[day].left++;
    // A row of the band is two pixels higher than one of the hours. EnsureAppointmentVisible
    // reckons with the same step, so the two must change together. With rows of 20 pixels and the
    // band scrolled by 2, its first row starts 44 pixels higher.
    const int gap = Scale(Gap), bandStep = m_nRowHeight + 2;
    const HourPlacement placement{besideLines,
                                  Dates::GetDay(m_dtFirst),
                                  GetTimeScale().minutes,
                                  m_nRowHeight,
                                  GetMidnight(),
                                  m_rectTimeBar.top + m_nHeaderHeight + 1 - m_HeaderScroll.position * bandStep,
                                  bandStep,
                                  1,
                                  gap,
                                  UseAppointmentShadow() ? gap : 0,
                                  FALSE};
    std::vector<CZynAppointment*> longOnes, timed, dragged;
    const auto& preview = GetPreview();
    // Length is asked before dragging: a long appointment that is being dragged is placed with the
    // other long ones, and just timed ones are kept apart. The two calls of PlaceTimed know
    // nothing of each other's lists.
    for (CZynAppointment* appointment : appointments) {
        const BOOL isDragged = std::find(preview.begin(), preview.end(), appointment) != preview.end();
        (IsLong(appointment) ? longOnes : isDragged ? dragged : timed).push_back(appointment);
    }
    placement.PlaceTimed(timed);
    placement.PlaceTimed(dragged);
    placement.PlaceLong(longOnes);
}

void CZynPlannerViewDay::CheckVisibleAppointments(const COleDateTime& date, const CRect& rect, BOOL whole)
{
    // The band lies directly on top of the given rectangle, so its height must be settled before
    // this is called.
    const CRect band(rect.left, rect.top - m_nAllDayHeight, rect.right, rect.top);
    // A null date takes in the appointments of all days, another just those that touch that day.
    for (CZynAppointment* appointment : GetPlaced()) {
        if (!Dates::IsNull(date) && !appointment->IsOnDate(date))
            continue;
        const BOOL inBand = IsLong(appointment);
        const CRect& area = inBand ? band : rect;
        const CRect place = appointment->GetRect(date);
        // The height of the overlap, which is zero or negative when the two don't meet. A place
        // from 100 to 140 in an area that ends at 120 gives 20.
        const int seen = std::min(place.bottom, area.bottom) - std::max(place.top, area.top);
        const BOOL all = seen > 0 && seen == place.Height() && place.bottom <= area.bottom;
        // In the band an appointment counts as visible when its full height shows, among the hours
        // already when two pixels do, unless the caller asks for the whole. AdjustUpDownIcons uses
        // the same margin of one pixel, so an appointment with a single pixel in sight gets an
        // arrow.
        appointment->SetVisible(inBand || whole ? all : seen > 1, date);
    }
}

// --- Arrows: there is more

void CZynPlannerViewDay::ClearUpDownIcons()
{
    CZynPlannerView::ClearUpDownIcons();
    m_arAllDayUpIcons.clear();
    m_arAllDayDownIcons.clear();
}

// The argument makes no difference: the arrows are always built anew from the visibility that
// CheckVisibleAppointments has noted, so this has to run after it.
void CZynPlannerViewDay::AdjustUpDownIcons(BOOL)
{
    ClearUpDownIcons();
    const auto placed = GetPlaced();
    if (GetMoreIconSize() == CSize(0, 0) || placed.empty())
        return;
    for (size_t i = 0; i < m_arDayRects.size(); ++i) {
        const COleDateTime day = GetDay(int(i));
        const CRect& column = m_arDayRects[i];
        const CRect band(column.left, column.top - m_nAllDayHeight, column.right, column.top);
        // Bits gathered over the appointments of one day. However many are out of sight on one
        // side, they make one arrow there, and a day can have both.
        int ofBand = 0, ofColumn = 0;
        for (const CZynAppointment* appointment : placed) {
            const CRect rect = appointment->GetRect(day);
            // An empty rectangle means that there is no place to scroll to, and what the drag
            // hides needs no arrow either.
            if (!appointment->IsOnDate(day) || appointment->IsVisible(day) || rect.IsRectEmpty() ||
                IsHiddenByDrag(appointment))
                continue;
            // A long appointment that is cut at both ends of the band sets both bits. A timed one
            // has to be out of the column but for one pixel at most.
            if (IsLong(appointment))
                ofBand |= (rect.top < band.top ? Above : 0) | (rect.bottom > band.bottom ? Below : 0);
            else
                ofColumn |= (rect.bottom <= column.top + 1 ? Above : 0) | (rect.top + 1 >= column.bottom ? Below : 0);
        }
        if (ofBand)
            AddAllDayScrollIcons(ofBand, band);
        if (ofColumn)
            AddUpDownIcon(ofColumn, column);
    }
}

void CZynPlannerViewDay::AddUpDownIcon(int sides, const CRect& dayRect)
{
    AddMoreIcons(sides, dayRect, m_arUpIcons, m_arDownIcons);
}

void CZynPlannerViewDay::AddAllDayScrollIcons(int sides, const CRect& dayRect)
{
    AddMoreIcons(sides, dayRect, m_arAllDayUpIcons, m_arAllDayDownIcons);
}

// At the right end of each day, or one pair for all in the time bar.
void CZynPlannerViewDay::AddMoreIcons(int sides, const CRect& dayRect, std::vector<CRect>& up,
                                      std::vector<CRect>& down) const
{
    // In the shared form the first day that needs an arrow makes it and the later ones find the
    // vector filled. That relies on ClearUpDownIcons having run before the days are gone through.
    const DWORD style = GetStyleFlags();
    const CSize size = GetMoreIconSize();
    const BOOL perDay = (style & Style::MoreIconsPerDay) != 0;
    // Half of what the icon leaves free in a row: a row of 20 pixels and an icon of 8 give 6.
    const int centred = style & Style::MoreIconsCentred ? (m_nRowHeight - size.cy) / 2 : 0;
    const int x = (perDay ? int(dayRect.right) : int(m_rectTimeBar.right)) - size.cx;
    if ((sides & Above) && (perDay || up.empty()))
        up.emplace_back(CPoint(x, dayRect.top + (perDay ? centred : 1)), size);
    if ((sides & Below) && (perDay || down.empty()))
        down.emplace_back(CPoint(x, dayRect.bottom - size.cy - centred - 1), size);
}

void CZynPlannerViewDay::OnDrawUpDownIcons(CDC* dc)
{
    const CSize size = GetMoreIconSize();
    if ((GetStyleFlags() & Style::NoMoreIcons) || m_nAllDayHeight < size.cy)
        return;
    for (const CRect& rect : m_arAllDayUpIcons)
        DrawMoreIcon(dc, 0, rect.TopLeft());
    for (const CRect& rect : m_arAllDayDownIcons)
        DrawMoreIcon(dc, 1, rect.TopLeft());
    CZynPlannerView::OnDrawUpDownIcons(dc);
}

// --- Drawing

int CZynPlannerViewDay::OnDrawAppointments(CDC* dc, const CRect& clip, const COleDateTime& date)
{
    // The clip rectangle chooses the kind. One that overlaps the hours draws the timed
    // appointments, any other the long ones. The band that OnPaint passes ends where m_rect
    // begins, and rectangles that merely touch don't intersect.
    const BOOL timed = CRect().IntersectRect(clip, m_rect) != FALSE;
    // OnPaint passes a null date and gets all days in one go. Then nothing is sorted out as hidden
    // and the answer is 0.
    const BOOL allDays = Dates::IsNull(date);
    std::vector<CZynAppointment*> selected; // above all others
    int hidden = 0;
    for (CZynAppointment* appointment : GetPlaced()) {
        if (IsLong(appointment) == timed || (!allDays && !appointment->IsOnDate(date)))
            continue;
        if (appointment->IsSelected()) {
            selected.push_back(appointment);
        } else if (!allDays && !appointment->IsVisible(date)) {
            const CRect rect = appointment->GetRect(date);
            hidden |= rect.IsRectEmpty() || clip.top <= rect.bottom ? Above : Below;
        } else {
            DrawPlaced(dc, appointment, date);
        }
    }
    // Backwards, so that the first of the selected appointments is painted last and lies on top.
    std::for_each(selected.rbegin(), selected.rend(),
                  [&](CZynAppointment* appointment) { DrawPlaced(dc, appointment, date); });
    return hidden;
}

void CZynPlannerViewDay::OnDrawAppointment(CDC* dc, CZynAppointment* appointment, CZynAppointmentViewPiece& piece)
{
    if (!dc || !dc->GetSafeHdc() || !appointment)
        return;
    AppointmentPainter painter(dc, *this, *appointment, piece.flags);
    if (painter.IsLong()) {
        painter.DrawInBand(piece);
        return;
    }
    // The painter gets the rectangle of all rows of the scale, also those scrolled out of sight,
    // so that its reckoning doesn't depend on the scrolling. With 48 rows of 20 pixels at position
    // 16 it starts 320 pixels above m_rect and is 960 high.
    const CZynPlannerTimeScale scale = GetTimeScale();
    const int top = m_rect.top - m_VertScroll.position * m_nRowHeight;
    painter.DrawAmongHours(piece, scale.minutes,
                           CRect(m_rect.left, top, m_rect.right, top + scale.GetRowCount() * m_nRowHeight));
}

// --- What the mouse hits

int CZynPlannerViewDay::HitTestArea(CPoint point) const
{
    // From top to bottom come captions, band and cells. The band ends where m_rect begins, so
    // without a band the second test can't be met and the captions border on the cells.
    const int band = m_rectTimeBar.top + m_nHeaderHeight;
    const BOOL inTimeBar = m_rectTimeBar.PtInRect(point) && point.x < m_rectTimeBar.right;
    int area = Hit::Nowhere;
    if (inTimeBar)
        area = point.y >= m_rect.top ? Hit::TimeBar : Hit::Nowhere;
    else if (point.x >= m_rect.left && point.x < m_rect.right && point.y >= m_rectTimeBar.top)
        area = point.y < band           ? Hit::Header
               : point.y < m_rect.top   ? Hit::AllDayArea
               : m_rect.PtInRect(point) ? Hit::Cells
                                        : Hit::Nowhere;
    // Beside the band the time bar counts as nowhere, but the shared arrows can stand there, so
    // such points still go on to the arrows. Captions never have any.
    if ((GetStyleFlags() & Style::NoMoreIcons) || (area == Hit::Nowhere && !inTimeBar) || area == Hit::Header)
        return area;
    const auto isIn = [point](const std::vector<CRect>& rects) {
        return std::any_of(rects.begin(), rects.end(), [point](const CRect& rect) { return rect.PtInRect(point); });
    };
    // Arrows win over the cells, the band and the time bar under them, and up wins over down where
    // the two overlap in a small area.
    if (isIn(m_arUpIcons) || isIn(m_arAllDayUpIcons))
        return Hit::UpIcon;
    return isIn(m_arDownIcons) || isIn(m_arAllDayDownIcons) ? Hit::DownIcon : area;
}

int CZynPlannerViewDay::HitTest(CPoint point) const
{
    const int area = HitTestArea(point);
    // 0 stands for no appointment, and then the area itself is the answer. The arrows have already
    // been sorted out by HitTestArea, so an appointment under one isn't hit.
    const int appointment = area == Hit::Cells || area == Hit::AllDayArea ? HitTestAppointment(point) : 0;
    return appointment ? appointment : area;
}

// Rows that are scrolled away lie below the band, and the other way round.
CZynAppointment* CZynPlannerViewDay::GetAppointmentFromPoint(CPoint point) const
{
    const int area = HitTestArea(point);
    if (area != Hit::Cells && area != Hit::AllDayArea)
        return nullptr;
    CZynAppointment* found = nullptr;
    // The kind of the appointment has to fit the area, as the rectangle alone would also match
    // where its part is covered. The first match is kept while the search goes on for a selected
    // one.
    for (CZynAppointment* appointment : m_pControl->GetViewAppointments()) {
        if (!appointment || IsLong(appointment) != (area == Hit::AllDayArea) || !appointment->PointInRect(point))
            continue;
        if (appointment->IsSelected()) // it is drawn above the others
            return appointment;
        if (!found)
            found = appointment;
    }
    return found;
}

// --- Scrolling to something

namespace
{

// The position at which rows from top to bottom can be seen; both count from the first row in sight.
int GetPositionFor(int position, int page, int top, int bottom)
{
    if (top < 0 || bottom - top > page)
        return position + top;
    return bottom > page ? position + bottom - page : position;
}

}

BOOL CZynPlannerViewDay::EnsureAppointmentVisible(CZynAppointment* appointment, BOOL partly)
{
    const BOOL inBand = IsLong(appointment);
    // Without its scroll bar the band can't move, so there is nothing to do.
    if (inBand && !m_pControl->m_bHeaderScrollBar)
        return TRUE;
    // For an appointment over several days the first piece counts. An empty rectangle means that
    // it hasn't been placed, and so there is no row to scroll to.
    const auto pieces = appointment->GetViewPieces();
    const CZynAppointmentViewPiece& piece = pieces.empty() ? appointment->GetSinglePiece() : pieces.front();
    if (piece.rect.IsRectEmpty())
        return FALSE;
    if (piece.visible && partly && !inBand)
        return TRUE;
    const int row = inBand ? m_nRowHeight + 2 : m_nRowHeight;
    const int origin = inBand ? m_rectTimeBar.top + m_nHeaderHeight : int(m_rect.top);
    const Scroll& scroll = inBand ? m_HeaderScroll : m_VertScroll;
    // Floor and ceiling instead of whole-number division, which rounds towards zero. A top 30
    // pixels above the origin with rows of 20 is row -2, where the division would give -1 and
    // leave part of it hidden.
    const int top = int(std::floor(double(piece.rect.top - origin) / row));
    const int bottom = int(std::ceil(double(piece.rect.bottom - origin) / row));
    return ScrollTo(GetPositionFor(scroll.position, scroll.page, top, bottom), inBand);
}

// TRUE also when there is nothing to scroll.
BOOL CZynPlannerViewDay::ScrollTo(int position, BOOL band)
{
    // A copy is clamped, so that a wish beyond either end that changes nothing is noticed before
    // any scrolling. The real position is left to OnVScroll, which is told by the bar whether the
    // band or the hours are meant.
    Scroll wanted = band ? m_HeaderScroll : m_VertScroll;
    const int before = wanted.position;
    wanted.position = position;
    wanted.Clamp();
    if (wanted.position == before)
        return TRUE;
    CScrollBar* bar = band ? m_pControl->GetHeaderScrollBarCtrl(TRUE) : m_pControl->GetScrollBarCtrl(SB_VERT);
    return OnVScroll(SB_THUMBPOSITION, UINT(wanted.position), bar);
}

BOOL CZynPlannerViewDay::EnsureTimeVisible(const COleDateTime& time, BOOL partly)
{
    if (time.GetStatus() != COleDateTime::valid || m_nRowHeight < 1)
        return FALSE;
    const CZynPlannerTimeScale scale = GetTimeScale();
    // Just the time of day counts, not the date. The hour is moved into the shown ones and the
    // minutes stay: 5:30 on a scale from 8 in steps of 30 becomes 8:30, row 17 from midnight, and
    // with row 16 on top that is row 1.
    const int hour = std::clamp(time.GetHour(), scale.firstHour, scale.lastHour);
    const int row = (hour * 60 + time.GetMinute()) / scale.minutes - GetFirstVisibleRow();
    if (partly && row >= 0 && row < m_VertScroll.page)
        return TRUE;
    return ScrollTo(GetPositionFor(m_VertScroll.position, m_VertScroll.page, row, row + 1), FALSE);
}

BOOL CZynPlannerViewDay::ScrollToTime(int kind, BOOL partly)
{
    // The day is merely a carrier, as EnsureTimeVisible looks at hour and minute alone.
    const auto at = [this](int hour, int minute) {
        return Dates::GetDay(m_dtFirst) + COleDateTimeSpan(0, hour, minute, 0);
    };
    // Long appointments stand in the band and have no row among the hours, so they can't be a goal
    // here.
    std::vector<CZynAppointment*> timed;
    for (CZynAppointment* appointment : m_pControl->GetViewAppointments()) {
        if (appointment && !IsLong(appointment))
            timed.push_back(appointment);
    }
    switch (kind) {
    case FirstViewTime: return EnsureTimeVisible(at(m_pControl->GetFirstViewHour(TRUE), 0), partly);
    case LastViewTime: return EnsureTimeVisible(at(m_pControl->GetLastViewHour(TRUE), 0), partly);
    case WorkStart:
        return EnsureTimeVisible(at(m_pControl->GetFirstWorkingHour(FALSE), m_pControl->GetFirstWorkingMinute(FALSE)),
                                 partly);
    case WorkEnd:
        return EnsureTimeVisible(at(m_pControl->GetLastWorkingHour(FALSE), m_pControl->GetLastWorkingMinute(FALSE)),
                                 partly);
    case FirstAppointment: return !timed.empty() && EnsureAppointmentVisible(timed.front(), partly);
    case LastAppointment: return !timed.empty() && EnsureAppointmentVisible(timed.back(), partly);
    case Earliest:
    case Latest: {
        if (timed.empty())
            return FALSE;
        int earliest = MinutesPerDay - 1, latest = 0;
        for (const CZynAppointment* appointment : timed) {
            // One that runs past midnight is taken for the whole day: from 22:00 to 2:00 counts as
            // minute 0 and minute 1439. This way its part on either day is covered.
            const BOOL crosses = !Dates::IsSameDay(appointment->GetStart(), appointment->GetFinish());
            earliest = std::min(earliest, crosses ? 0 : Dates::GetMinutes(appointment->GetStart()));
            latest = std::max(latest, crosses ? MinutesPerDay - 1 : Dates::GetMinutes(appointment->GetFinish()));
        }
        return EnsureTimeVisible(at(0, kind == Earliest ? earliest : latest), partly);
    }
    case Now: return EnsureTimeVisible(COleDateTime::GetCurrentTime(), partly);
    // Other kinds go to midnight, which EnsureTimeVisible turns into the first hour shown.
    default: return EnsureTimeVisible(at(0, 0), partly);
    }
}

BOOL CZynPlannerViewDay::EditAppointment(CZynAppointment* appointment)
{
    if (!GetControlWindow() || m_pControl->m_bReadOnly || !CZynAppointmentEdit::FindPlace(appointment, m_pControl))
        return FALSE;
    // The box of a timed appointment must not start above the hours, where it would cover the band
    // or the captions. Long ones have their place up there and are exempt.
    const CRect edit = appointment->GetEditRect(COleDateTime());
    return (IsLong(appointment) || edit.top >= m_rect.top) && appointment->BeginEdit(m_pControl);
}
