// How the schedule looks: names, dates, hours, the band of durations, the rows, the appointments in them.

#include "drawing/ZynSelectors.h"
#include "planner/AppointmentPainter.h"
#include "planner/PlannerCaptions.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerViewSchedule.h"
#include "platform/gdi/TextOrder.h"
#include "theme/ZynVisualManager.h"

using Dates = CZynPlannerDates;
using Details = CZynPlannerDayDetails;
using Draw = CZynPlannerDraw;
using Style = CZynPlannerStyle;

namespace
{

constexpr int TickInset = 5;
constexpr int NameInset = 8;
constexpr int TextInset = 5;

// Draws a vertical line one pixel wide. An x outside the half-open range from rect.left to
// rect.right draws nothing, so callers may pass places that are scrolled out of sight.
void FillColumn(CDC* dc, int x, const CRect& rect, COLORREF color)
{
    if (x >= rect.left && x < rect.right)
        dc->FillSolidRect(CRect(x, rect.top, x + 1, rect.bottom), color);
}

}

// Paints from back to front under two nested clips: first the whole timeline with its captions,
// time bar and band, then only the rows. The names are drawn before the first clip and the icons
// after both are undone.
void CZynPlannerViewSchedule::OnPaint(CDC* dc, const CRect& rect)
{
    // Later steps index the day rectangles by day number, so nothing is drawn while their count
    // differs from the days shown.
    if (m_nRowHeight < 1 || int(m_arDayRects.size()) != GetDayCount())
        return;
    const BOOL now = IsCurrentTimeInView();
    const CRect timeline = GetTimeline();
    if (!m_rectResources.IsRectEmpty())
        DrawResourceColumn(dc, m_rectResources);
    // Days scrolled to the side reach beyond m_rect, and this clip keeps them off the column of
    // names.
    const int before = dc->SaveDC();
    dc->IntersectClipRect(m_rect.left, rect.top, m_rect.right, m_rect.bottom);
    OnDrawClient(dc, m_rect);
    DrawDayCaptions(dc, CRect(m_rect.left, rect.top, timeline.right, rect.top + m_nHeaderHeight));
    DrawTimeBar(dc, m_rectTimeBar, now);
    if (!m_rectDurationBand.IsRectEmpty()) {
        DrawDurationBandBackground(dc, m_rectDurationBand, now);
        DrawDurationBars(dc);
        CRect marker = m_rectDurationBand;
        // The rectangle goes in as the area to mark and is empty afterwards if there is no place
        // for the marker in it.
        GetTimeMarkerRect(m_dtNow, marker);
        if (now && (GetDrawFlags() & Draw::MarkerInBand) && !marker.IsRectEmpty())
            DrawTimeMarker(dc, marker);
    }

    // Narrows the clip already set, so that rows and appointments scrolled upwards do not paint
    // over the captions, the time bar and the band.
    dc->IntersectClipRect(m_rect);
    CRect marker = m_rect;
    GetTimeMarkerRect(m_dtNow, marker);
    const BOOL hasMarker = now && HasTimeLine() && !marker.IsRectEmpty();
    // The marker is drawn once, either under the appointments or over them. The two conditions
    // around OnDrawAppointments exclude each other.
    const BOOL onTop = (GetDrawFlags() & Draw::MarkerOnTop) != 0;
    if (hasMarker && !onTop)
        DrawTimeMarker(dc, marker);
    OnDrawAppointments(dc, m_rect, COleDateTime());
    if (hasMarker && onTop)
        DrawTimeMarker(dc, marker);
    // Going back to the saved state drops both clips at once.
    dc->RestoreDC(before);
    OnDrawUpDownIcons(dc);
    RefreshToolTips();
}

BOOL CZynPlannerViewSchedule::HasTimeLine() const
{
    return (GetDrawFlags() & Draw::MarkerInSchedule) != 0;
}

// --- Rows

void CZynPlannerViewSchedule::OnDrawClient(CDC* dc, const CRect& rect)
{
    Theme().SetPlannerDrawContext(FALSE, FALSE);
    // Dates and hours may end before the view does.
    OnFillTimeCell(dc, CRect(rect.left, m_rectTimeBar.top - m_nHeaderHeight, rect.right, rect.bottom), FALSE);
    const COLORREF line = Theme().GetPlannerLineColor(this);
    for (const Row& row : GetRows()) {
        for (size_t day = 0; day < row.rects.size(); ++day)
            DrawRow(dc, row, day);
        // The line lies on the top pixel of a row. A row that begins at the top of the view, or is
        // scrolled above it, gets none.
        if (HasSeveralRows() && row.rects.front().top > rect.top)
            dc->FillSolidRect(CRect(rect.left, row.rects.front().top, GetTimeline().right, row.rects.front().top + 1),
                              line);
    }
    // DrawRow leaves the context of its last day behind, so it is reset for whatever is drawn
    // next.
    Theme().SetPlannerDrawContext(FALSE, FALSE);
}

// Draws one day of one row, and of that only the steps in sight. A row without a resource stands
// for the control's current one, with the view's own working minutes.
void CZynPlannerViewSchedule::DrawRow(CDC* dc, const Row& row, size_t day)
{
    const CRect& ofDay = row.rects[day];
    CRect seen;
    if (!seen.IntersectRect(ofDay, m_rect))
        return;
    const CZynPlannerTimeScale scale = GetTimeScale();
    const UINT resource = row.resource ? row.resource->ResourceID : m_pControl->GetCurrentResourceID();
    const Minutes work = row.resource ? GetWorkingMinutesOf(*row.resource) : GetWorkingMinutes();
    // The view has one selection, and it belongs to the current resource. Without this test the
    // same hours would look selected in every row.
    const BOOL selectable = resource == m_pControl->GetCurrentResourceID();
    const BOOL withLines = !m_pControl->m_bScheduleHourScale;
    const COleDateTime date = GetDay(int(day));
    const COLORREF dayLine = Theme().GetPlannerLineColor(this);
    // Steps count from the first row shown. With 30 minutes to a step and a first row of 16, step
    // 3 is (16 + 3) * 30 = 570 minutes, or 9:30.
    const auto timeOf = [&](int step) {
        return date + COleDateTimeSpan(0, 0, (scale.GetFirstRow() + step) * scale.minutes, 0);
    };

    Theme().SetPlannerDrawContext(Dates::IsSameDay(date, COleDateTime::GetCurrentTime()), FALSE);
    Details details;
    // The whole day is asked about first. A kind other than 0 holds for all its steps, together
    // with its details; 0 makes the loop below ask for each step.
    const int last = scale.GetRowCount() - 1,
              kind = GetDayKind(resource, timeOf(0), scale.GetStepEnd(timeOf(last)), details);
    const int firstSeen = int(seen.left - ofDay.left) / m_nStepWidth;
    // The right edge is exclusive, so a day of 10 steps of 50 pixels seen to its end gives 500 /
    // 50 = 10, which is cut to the last step, 9.
    const int lastSeen = std::min(int(seen.right - ofDay.left) / m_nStepWidth, last);
    for (int step = firstSeen; step <= lastSeen; ++step) {
        const COleDateTime time = timeOf(step);
        Details ofStep;
        const int stepKind = kind ? kind : GetDayKind(resource, time, scale.GetStepEnd(time), ofStep);
        const int minutes = Dates::GetMinutes(time);
        // Both ends are rounded down to a step. With 30-minute steps, work from 8:20 to 17:10 (500
        // to 1030) becomes 480 to 1020: the step at 8:00 is in, the one at 17:00 is not.
        const BOOL inHours = minutes >= work.start / scale.minutes * scale.minutes &&
                             minutes < work.finish / scale.minutes * scale.minutes;
        const BOOL working = IsWorkingStep(stepKind, inHours, date);

        const int left = ofDay.left + step * m_nStepWidth;
        // With lines the cell gives up its last pixel column, which is filled below with the line.
        const CRect cell(left, ofDay.top, left + m_nStepWidth - (withLines ? 1 : 0), ofDay.bottom);
        FillStep(dc, cell, selectable && IsDateInSelection(time), working, kind ? details : ofStep);
        if (const Details& used = kind ? details : ofStep; !used.text.IsEmpty())
            DrawCellText(dc, cell, used);
        // The line stands at the end of its step, so the next step decides: with two steps to the
        // hour, the line after step 1 is an hour line.
        const BOOL hourLine = (step + 1) % scale.GetRowsPerHour() == 0;
        if (withLines && step != last)
            FillColumn(dc, cell.right, seen, GetFrameColor(working, hourLine));
    }
    FillColumn(dc, ofDay.right - 1, seen, dayLine); // twice between days
    if (day + 1 < row.rects.size())
        FillColumn(dc, ofDay.right - 2, seen, dayLine);
}

// --- Names

void CZynPlannerViewSchedule::DrawResourceColumn(CDC* dc, const CRect& rect)
{
    const COLORREF line = Theme().GetPlannerLineColor(this);
    // The caption is drawn only because the call returns the text colour. It has to come before
    // the background, which paints over it.
    const COLORREF text = OnDrawDayCaption(dc, rect, FALSE, FALSE, TRUE); // for the colour: it is covered at once
    Theme().FillPlannerBackground(dc, this, rect);
    dc->FillSolidRect(CRect(rect.right - 1, rect.top, rect.right, rect.bottom), line);
    dc->FillSolidRect(CRect(rect.left, m_rect.top, rect.right, m_rect.top + 1), line);

    const CZynFontSelector font(*dc, GetFont(FALSE, FALSE), text);
    const int before = dc->SaveDC();
    // Names move up and down with their rows. The clip starts below the top line and ends before
    // the right one, so both survive.
    dc->IntersectClipRect(rect.left, m_rect.top + 1, rect.right - 1, m_rect.bottom);
    for (const ScheduleResourceRow& resource : m_arRows) {
        const int top = resource.DayRects.front().top;
        dc->FillSolidRect(CRect(rect.left, top, rect.right, top + 1), line);
        CRect room(rect.left + Scale(NameInset), top + 1, rect.right - 1, top + 1 + m_nRowHeight);
        dc->DrawText(resource.Name, room, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    }
    dc->RestoreDC(before);
}

// --- Dates and hours

void CZynPlannerViewSchedule::GetCaptionFormats(CStringArray& formats)
{
    const DWORD style = GetStyleFlags();
    if (GetDrawFlags() & Draw::LongDateCaptions) {
        formats.Add(Dates::GetDateFormat(TRUE));
        PlannerCaptions::GetWeekFormats(formats, FALSE); // of short days
        formats.Add(u"d");
    } else if ((style & Style::SplitCaptions) && !(style & Style::TwoLineDayCaptions)) {
        // These go from the longest to the shortest, as "5 Tuesday", "5 Tue" and "5".
        for (LPCWSTR format : {u"d dddd", u"d ddd", u"d"})
            formats.Add(format);
    } else {
        CZynPlannerViewResources::GetCaptionFormats(formats);
    }
}

CRect CZynPlannerViewSchedule::GetCaptionRect(size_t day, const CRect& row) const
{
    // One pixel stays free for the line between days. The last day has no neighbour, and the hour
    // scale goes without the gap.
    const int gap = m_pControl->m_bScheduleHourScale || day + 1 == m_arDayRects.size() ? 0 : 1;
    // Cutting the caption to the view keeps it readable while its day is partly scrolled away: a
    // day from -300 to 200 in a view that starts at 100 gets 100 to 199. For a day out of sight
    // the right side is not beyond the left, which leaves an empty rectangle.
    return CRect(std::max(m_arDayRects[day].left, m_rect.left), row.top,
                 std::min(m_arDayRects[day].right - gap, m_rect.right), row.bottom);
}

// The lines of hours and steps, and the double one between days.
void CZynPlannerViewSchedule::DrawTicks(CDC* dc, const CRect& rect, int hourTop, int stepTop, COLORREF line)
{
    const CZynPlannerTimeScale scale = GetTimeScale();
    for (size_t day = 0; day < m_arDayRects.size(); ++day) {
        const CRect& column = m_arDayRects[day];
        // Starts at 1 because the line before step 0 would fall on the last pixel of the day
        // before. A day that begins inside rect gives 0 or less here and is raised to 1 as well.
        const int first = std::max(int(rect.left - column.left) / m_nStepWidth, 1);
        const int end = std::min(int(rect.right - column.left) / m_nStepWidth + 1, scale.GetRowCount());
        for (int step = first; step < end && !m_pControl->m_bScheduleHourScale; ++step) {
            const BOOL isHour = step % scale.GetRowsPerHour() == 0;
            // The same pixel as in DrawRow, the last one of the step before, so the lines of the
            // bar, the band and the rows meet.
            FillColumn(dc, column.left + step * m_nStepWidth - 1,
                       CRect(rect.left, isHour ? hourTop : stepTop, rect.right, rect.bottom), line);
        }
        FillColumn(dc, column.right - 1, rect, line);
        if (day + 1 < m_arDayRects.size())
            FillColumn(dc, column.right - 2, rect, line);
    }
}

void CZynPlannerViewSchedule::DrawTimeBar(CDC* dc, const CRect& rect, BOOL marker)
{
    const DWORD draw = GetDrawFlags();
    const CZynPlannerTimeScale scale = GetTimeScale();
    COLORREF line = Theme().GetPlannerLineColor(this);
    const COLORREF text = Theme().DrawPlannerDayHeader(dc, this, rect, line);
    // The fills cover the header just drawn, of which the text colour is still used. The whole bar
    // is filled as free time first, then the working hours of each day over it.
    if (draw & Draw::WorkingHoursInTimeBar) {
        const Minutes work = GetWorkingMinutes();
        OnFillTimeCell(dc, rect, FALSE);
        for (int day = 0; day < GetDayCount(); ++day) {
            // The end is one pixel short, which leaves the column of the line after the last
            // working step.
            const CRect hours(GetX(GetDay(day) + COleDateTimeSpan(0, 0, work.start, 0)), rect.top,
                              GetX(GetDay(day) + COleDateTimeSpan(0, 0, work.finish, 0)) - 1, rect.bottom);
            if (CRect seen; seen.IntersectRect(hours, rect))
                OnFillTimeCell(dc, seen, TRUE);
        }
    }
    // Drawn after the fills, which reach down to the bottom of the bar. The marker, the ticks and
    // the labels follow in this order, so labels stay on top.
    dc->FillSolidRect(CRect(rect.left, rect.bottom - 1, rect.right, rect.bottom), line);
    CRect now = rect;
    GetTimeMarkerRect(m_dtNow, now);
    if (marker && !(draw & Draw::NoMarkerInTimeBar) && !now.IsRectEmpty())
        DrawTimeMarker(dc, now);
    const int inset = Scale(TickInset);
    // Hour lines begin at the inset, the others halfway down. With an inset of 5, a bar 40 high
    // has them start at 5 and 20; in one 8 high both start at 5.
    DrawTicks(dc, rect, rect.top + inset, rect.top + std::max(inset, rect.Height() / 2), line);

    const CZynFontSelector font(*dc, GetFont(FALSE, FALSE), text);
    const COleDateTime time = COleDateTime::GetCurrentTime();
    for (size_t day = 0; day < m_arDayRects.size(); ++day) {
        const BOOL today = Dates::IsSameDay(GetDay(int(day)), time);
        BOOL isFirst = TRUE; // of those that are seen
        for (int hour = scale.firstHour; hour <= scale.lastHour; ++hour) {
            const int width = scale.GetRowsPerHour() * m_nStepWidth;
            const int left = m_arDayRects[day].left + (hour - scale.firstHour) * width;
            const BOOL isLast = hour == scale.lastHour;
            // Hours out of sight are passed over. In the hour scale only the first and the last
            // hour of a day are labelled.
            if (left + width <= rect.left || left >= rect.right ||
                (m_pControl->m_bScheduleHourScale && hour != scale.firstHour && !isLast))
                continue;
            DrawHourLabel(dc, CRect(left + inset, rect.top, left + width, rect.bottom), hour,
                          isFirst && left >= rect.left - 1, isLast, today && hour == time.GetHour());
            // An hour cut off at the left does not count as the first. With the bar starting at
            // 100 and hours 60 wide, the one at 70 leaves the flag set, and the one at 130 takes
            // and clears it.
            isFirst = isFirst && left < rect.left - 1;
        }
    }
}

// "9 AM" or "9:00" in a look with minutes, else a large hour with small minutes behind it.
void CZynPlannerViewSchedule::DrawHourLabel(CDC* dc, const CRect& room, int hour, BOOL isFirst, BOOL isLast, BOOL isNow)
{
    const DWORD draw = GetDrawFlags();
    const BOOL onlyEnds = m_pControl->m_bScheduleHourScale;
    const PlannerCaptions::HourLabel label =
        PlannerCaptions::GetHourLabel(hour, GetStyleFlags(), draw, isFirst || onlyEnds);
    constexpr UINT format = DT_SINGLELINE | DT_NOPREFIX | DT_NOCLIP;
    // In the hour scale the two labels share the width of the day, so each may take half: 60
    // pixels of 120. If the first hour is also the last, its label may take all of it.
    const auto fitsInDay = [&](int width) { // with the day's other label
        const CZynPlannerTimeScale scale = GetTimeScale();
        return !onlyEnds || width <= m_arDayRects.front().Width() / (scale.firstHour == scale.lastHour ? 1 : 2);
    };
    if (draw & Draw::MinutesWithHour) {
        // Selected before the text is measured, since the bold font of the current hour can need
        // more room.
        const CZynFontSelector font(*dc, GetFont(isNow && (draw & Draw::BoldCurrentHour), FALSE));
        if (fitsInDay(dc->GetTextExtent(label.whole).cx))
            dc->DrawText(label.whole, CRect(room), format | DT_VCENTER | (onlyEnds && isLast ? DT_RIGHT : DT_LEFT));
        return;
    }

    const BOOL small = (GetStyleFlags() & Style::SmallHours) != 0;
    LOGFONT look{};
    GetFont(FALSE, small)->GetLogFont(&look);
    if (!small)
        look.lfHeight *= 2;
    // The part behind is measured here, while the caller's font is still selected; the number gets
    // a font of its own in the block below.
    const int gap = Scale(TickInset) / 2, behindWidth = dc->GetTextExtent(label.behind).cx;
    const bool isTurned =
        platform::ReadsAgainstLayout(*dc, label.number.GetString()); // the hour comes first there, too
    CRect number = room, behind = room;
    {
        // The block ends the use of this font before the part behind is drawn with the one it was
        // measured in.
        const CZynFontSelector font(*dc, look);
        const int width = dc->GetTextExtent(label.number).cx;
        if (!fitsInDay(width + behindWidth + 2 * gap))
            return;
        // Moves the whole label to the right end. With room.right 200, a number 20 wide, 12 behind
        // it and a gap of 2, it starts at 164; the part behind then runs from 186 to 198.
        if (onlyEnds && isLast)
            number.left = behind.left = room.right - width - behindWidth - 2 * gap;
        (isTurned ? number : behind).left += gap + (isTurned ? behindWidth : width);
        dc->DrawText(label.number, number, format);
    }
    dc->DrawText(label.behind, behind, format);
}

// --- The band: when there is something at all

void CZynPlannerViewSchedule::DrawDurationBandBackground(CDC* dc, const CRect& rect, BOOL)
{
    COLORREF line = Theme().GetPlannerLineColor(this);
    Theme().DrawPlannerHeaderBackground(dc, this, rect, line);
    dc->FillSolidRect(CRect(rect.left, rect.bottom - 1, rect.right, rect.bottom), line);
    // Both kinds of line start at the top here, so they cross the whole band.
    DrawTicks(dc, rect, rect.top, rect.top, line);
}

// Puts a bar above each appointment, between the same left and right as its piece. All bars have
// the same height and top, so those that overlap in time cover one another, the later ones in
// GetPlaced on top.
void CZynPlannerViewSchedule::DrawDurationBars(CDC* dc)
{
    const int top = m_rectDurationBand.top + m_nRowHeight / 4;
    for (CZynAppointment* appointment : GetPlaced()) {
        const CRect place = appointment->GetSinglePiece().rect;
        CRect bar(place.left, top, place.right, top + m_nRowHeight);
        if (appointment->GetDurationColor() != PlannerNoColor && !IsHiddenByDrag(appointment) &&
            bar.IntersectRect(bar, m_rectDurationBand))
            dc->FillSolidRect(bar, Theme().GetAppointmentBackColor(this, appointment));
    }
}

// --- Appointments

int CZynPlannerViewSchedule::OnDrawAppointments(CDC* dc, const CRect& clip, const COleDateTime& date)
{
    // Goes to CZynPlannerView by name, so an override in CZynPlannerViewResources would be passed
    // over.
    return CZynPlannerView::OnDrawAppointments(dc, clip, date);
}

// Draws one piece and writes the result back into it: the flags of the ends in sight, the inner
// and edit rectangles, and whether something was left out.
void CZynPlannerViewSchedule::OnDrawAppointment(CDC* dc, CZynAppointment* appointment, CZynAppointmentViewPiece& piece)
{
    if (!dc || !dc->GetSafeHdc() || !appointment)
        return;
    // What goes on out of sight is cut there, so that its text is read.
    const CRect timeline = GetTimeline();
    // The cuts are made in a copy; piece.rect keeps the full extent of the appointment.
    CRect rect = piece.rect;
    if (rect.left < timeline.left) {
        rect.left = timeline.left;
        piece.flags &= ~CZynAppointmentPiece::StartsHere;
    }
    if (rect.right > timeline.right) {
        rect.right = timeline.right;
        piece.flags &= ~CZynAppointmentPiece::EndsHere;
    }
    if (rect.IsRectEmpty())
        return;

    // The painter is given the flags after the cuts above, so an end that is out of sight is not
    // drawn as a real one.
    AppointmentPainter painter(dc, *this, *appointment, piece.flags);
    // The strip marks the start, so a piece whose start is cut off has none. Long appointments
    // need StripOnLong as well.
    const BOOL hasStrip =
        painter.StartsHere() && !painter.Has(Style::NoStrip) && (!painter.IsLong() || painter.Has(Style::StripOnLong));
    CRect room = rect;
    painter.BeginShape(rect);
    painter.FillBody(rect);
    if (hasStrip) {
        // A piece narrower than the strip is filled by it entirely, and no room is left over for
        // text.
        room.left = std::min(rect.left + painter.GetStripWidth(), int(rect.right));
        painter.FillStrip(CRect(rect.left, rect.top, room.left, rect.bottom));
    }
    painter.EndShape();
    painter.DrawFrame(rect);
    // Taken before the text insets, so it covers everything beside the strip, while editRect below
    // is the room for the text.
    piece.innerRect = room;
    room.DeflateRect(Scale(TextInset), 0, Scale(TextInset) / 2, 0);
    piece.editRect = CRect(room.left, rect.top + 1, room.right, rect.bottom - 1);
    piece.drawState = !DrawTexts(painter, *appointment, room);
}

// FALSE: something was left out.
BOOL CZynPlannerViewSchedule::DrawTexts(AppointmentPainter& painter, const CZynAppointment& appointment, CRect room)
{
    // The results are kept until the end so that one part that does not fit does not stop the
    // others from being drawn.
    const BOOL times = !painter.IsLong() || painter.DrawLongTimes(room);
    const BOOL images = painter.DrawImages(room, FALSE);
    // DrawTitle stands first because && stops at the first FALSE; behind the other two the title
    // would be missing whenever they failed.
    if (painter.IsLong())
        return painter.DrawTitle(room, AppointmentPainter::Centred) && images && times;
    if (!(m_nTextOptions & CZynPlannerTimes::OfTimed))
        return painter.DrawTitle(room, AppointmentPainter::Left) && images;

    CString text = appointment.GetStartText();
    if (appointment.GetStart() != appointment.GetFinish())
        text += u"-" + appointment.GetFinishText();
    // In a room of 100, times of 60 with an inset of 5 and a title of 50 need 115, so the title is
    // drawn alone and the result is FALSE.
    const int width = painter.GetTextWidth(text, FALSE) + Scale(TextInset);
    // The times can be read above; the title says more.
    if (width + painter.GetTextWidth(appointment.GetDescription(), TRUE) > room.Width())
        return painter.DrawTitle(room, AppointmentPainter::Left) && FALSE;
    painter.DrawTime(room, text, AppointmentPainter::Left);
    room.left += width;
    return painter.DrawTitle(room, AppointmentPainter::Left) && images;
}
