// The ground on which the appointments of days by hours stand: captions, time bar, cells, the line of the current time.

#include "drawing/NoColor.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynSelectors.h"
#include "planner/PlannerCaptions.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerViewDay.h"
#include "platform/gdi/TextOrder.h"
#include "theme/ZynVisualManager.h"

using Dates = CZynPlannerDates;
using Style = CZynPlannerStyle;
using Draw = CZynPlannerDraw;
using Details = CZynPlannerDayDetails;

namespace
{

constexpr int StripWidth = 6; // beside the hours, for the appointments that last for days
constexpr int TimeBarIndent = 5;
constexpr int MinutesWidth = 18; // at least
constexpr int CaptionInset = 6;
constexpr int CaptionMargin = 4; // the theme leaves it free

enum Alignment { Left, Centred, Right };

// The line is one pixel wide at any scale, and bottom itself is not painted.
void FillColumn(CDC* dc, int x, int top, int bottom, COLORREF color)
{
    dc->FillSolidRect(CRect(x, top, x + 1, bottom), color);
}

// Draws inside a part only.
class Clip
{
public:
    // SaveDC keeps the whole state, not just the clipping, so colours and fonts set meanwhile are
    // undone as well. A font selector made inside must end before the Clip does, which the order
    // of destruction in a block ensures. A copy would restore the same level twice, hence the
    // deleted constructor.
    Clip(CDC* dc, const CRect& rect) : m_dc(dc), m_before(dc->SaveDC()) { dc->IntersectClipRect(rect); }
    ~Clip() { m_dc->RestoreDC(m_before); }
    Clip(const Clip&) = delete;

private:
    CDC* m_dc;
    int m_before;
};

}

void CZynPlannerViewDay::OnPaint(CDC* dc, const CRect& rect)
{
    // Until the layout has made one rectangle for each day there is nothing to draw on, and the
    // loops below pair rectangles with days by index.
    if (m_nRowHeight < 1 || int(m_arDayRects.size()) != GetDayCount())
        return;
    const BOOL now = IsCurrentTimeInView();
    if (m_rectTimeBar.Width() > 0)
        DrawTimeBar(dc, m_rectTimeBar, now);
    {
        // The ground comes first, as cells fill their whole area, and the bars of the long
        // appointments lie on the strips that OnDrawClient has painted.
        const Clip cells(dc, m_rect);
        OnDrawClient(dc, m_rect);
        DrawDurationBars(dc);
    }
    // A null date, which OnDrawAppointments takes for all days.
    const COleDateTime all;
    if (m_nAllDayHeight > 0) {
        const CRect band(m_rect.left, m_rect.top - m_nAllDayHeight, m_rect.right, m_rect.top);
        DrawAllDayArea(dc, band);
        // The last pixel row of the band is kept free of appointments, so that the line towards
        // the hours stays whole.
        const Clip clip(dc, CRect(band.left, band.top, band.right, band.bottom - 1));
        OnDrawAppointments(dc, band, all);
    }

    CRect marker(0, 0, 0, 0);
    if (HasTimeLine() && now) {
        marker = m_rect;
        marker.left -= m_rectTimeBar.Width() > 0 ? 1 : 0;
        // Left and right are set beforehand, as this call settles top and bottom or leaves the
        // rectangle empty. Emptiness is what the two tests below go by.
        GetTimeMarkerRect(m_dtNow, marker);
    }
    {
        const Clip cells(dc, m_rect);
        // The line of the current time goes either under or over the appointments, so exactly one
        // of the two calls draws it.
        const BOOL onTop = (GetDrawFlags() & Draw::MarkerOnTop) != 0;
        if (!marker.IsRectEmpty() && !onTop)
            DrawTimeMarker(dc, marker);
        OnDrawAppointments(dc, m_rect, all);
        if (!marker.IsRectEmpty() && onTop)
            DrawTimeMarker(dc, marker);
    }
    OnDrawUpDownIcons(dc);
    // The captions reach to the right end of the painted rectangle, not of m_rect, so that the
    // corner above the scroll bar is covered too.
    if (m_nHeaderHeight > 0)
        DrawDayCaptions(dc, CRect(m_rect.left, m_rectTimeBar.top, rect.right, m_rectTimeBar.top + m_nHeaderHeight));
    RefreshToolTips();
}

// --- Cells

void CZynPlannerViewDay::OnDrawClient(CDC* dc, const CRect& rect)
{
    Theme().SetPlannerDrawContext(FALSE, FALSE);
    // The whole area is first filled as time without work. FillStep relies on it, since it leaves
    // some cells unpainted.
    OnFillTimeCell(dc, rect, FALSE);
    for (size_t i = 0; i < m_arDayRects.size(); ++i)
        DrawDayCells(dc, m_arDayRects[i], GetDay(int(i)),
                     {m_pControl->GetCurrentResourceID(), GetWorkingMinutes(), TRUE, TRUE});
    // A second round, after all cells: without strips a cell starts at the left edge of its column
    // and would paint over the line there.
    for (size_t i = 0; i < m_arDayRects.size(); ++i)
        DrawColumnEdge(dc, m_arDayRects[i], i > 0);
    // DrawDayCells leaves the context of its last day behind, which may be today, so it is put
    // back for whatever is drawn next.
    Theme().SetPlannerDrawContext(FALSE, FALSE);
}

CZynPlannerViewDay::Minutes CZynPlannerViewDay::GetWorkingMinutes() const
{
    // Minutes from midnight: 8:30 to 17:00 gives 510 and 1020.
    return {m_pControl->GetFirstWorkingHour(FALSE) * 60 + m_pControl->GetFirstWorkingMinute(FALSE),
            m_pControl->GetLastWorkingHour(FALSE) * 60 + m_pControl->GetLastWorkingMinute(FALSE)};
}

void CZynPlannerViewDay::DrawDayCells(CDC* dc, const CRect& column, const COleDateTime& day, const Cells& cells)
{
    const CZynPlannerTimeScale scale = GetTimeScale();
    const int rowsPerHour = scale.GetRowsPerHour(), firstRow = GetFirstVisibleRow();
    // One row more than the page holds, because the window may cut a row at its lower end, but
    // none beyond the scale. With 48 rows from midnight and a page of 20, first row 16 gives 36 as
    // the last, and first row 28 gives 47.
    const int lastRow = std::min(firstRow + m_VertScroll.page, scale.GetFirstRow() + scale.GetRowCount() - 1);
    // The selection may have been drawn backwards, so its ends are put in order before they are
    // compared.
    const COleDateTime from = std::min(m_dtSelStart, m_dtSelEnd), to = std::max(m_dtSelStart, m_dtSelEnd);
    // A selection of full days isn't shown in the cells. DrawAllDayArea marks it in the band.
    const BOOL wholeDays = Dates::IsMidnight(from) && to == Dates::GetDayEnd(to);
    // Cells leave room for the strip and for the one pixel of its edge, both of which
    // DrawColumnEdge paints.
    const int indent = GetStyleFlags() & Style::NoStripsInGrid ? 0 : Scale(StripWidth) + 1;
    const auto timeOf = [&](int row) { return day + COleDateTimeSpan(0, 0, row * scale.minutes, 0); };

    Theme().SetPlannerDrawContext(Dates::IsSameDay(day, COleDateTime::GetCurrentTime()), FALSE);
    Details ofDay;
    // The day is asked about once for all rows in sight. An answer other than 0 holds for each of
    // them together with its details, and just with 0 each step is asked about by itself.
    const int kind = GetDayKind(cells.resource, timeOf(firstRow), scale.GetStepEnd(timeOf(lastRow)), ofDay);
    for (int row = firstRow; row <= lastRow; ++row) {
        const COleDateTime time = timeOf(row);
        Details ofStep;
        const int stepKind = kind ? kind : GetDayKind(cells.resource, time, scale.GetStepEnd(time), ofStep);
        const Details& details = kind ? ofDay : ofStep;
        // Both ends are rounded down to whole rows. In steps of 30 minutes 510 and 1020 make rows
        // 17 to 33. In steps of 60, work from 8:30 already colours the row of 8:00, while an end
        // at 17:30 leaves out the row of 17:00. DrawTimeBar rounds the same way, so the two agree.
        const BOOL inHours = row >= cells.work.start / scale.minutes && row < cells.work.finish / scale.minutes;
        const BOOL working = IsWorkingStep(stepKind, inHours, day);

        const int top = m_rect.top + (row - firstRow) * m_nRowHeight;
        // The last pixel of the row is left for the line that is drawn below the cell.
        const CRect cell(column.left + indent, top, column.right, top + m_nRowHeight - 1);
        FillStep(dc, cell, cells.selectable && !wholeDays && IsDateInSelection(time), working, details);
        if (cells.withTexts && !details.text.IsEmpty())
            DrawCellText(dc, cell, details);
        // The row that closes an hour gets the colour of hour lines: with two rows to the hour
        // these are rows 1, 3, 5 and so on from midnight.
        const BOOL hourLine = (row + 1) % rowsPerHour == 0;
        dc->FillSolidRect(CRect(cell.left, cell.bottom, cell.right, cell.bottom + 1), GetFrameColor(working, hourLine));
    }
}

BOOL CZynPlannerViewDay::IsWorkingStep(int kind, BOOL inHours, const COleDateTime& day)
{
    // GetDayOfWeek counts from 1 for Sunday, so 2 to 6 are Monday to Friday. Kinds above ByHours
    // need such a weekday besides the hours, ByHours itself goes by the hours on any day, and
    // Working needs neither.
    const int weekday = day.GetDayOfWeek();
    return kind == Details::Working || (kind == Details::ByHours && inHours) ||
           (kind > Details::ByHours && inHours && weekday >= 2 && weekday <= 6);
}

void CZynPlannerViewDay::FillStep(CDC* dc, const CRect& cell, BOOL selected, BOOL working, const Details& details)
{
    // The first case that fits wins: the selection, then a colour from the details, then the
    // theme. A colour for time without work that equals the theme's highlight counts as none. A
    // cell that fits no case keeps the ground from OnDrawClient.
    if (selected)
        dc->FillSolidRect(cell, Theme().GetPlannerSelectionColor(this));
    else if (working && details.workingColor != PlannerNoColor)
        dc->FillSolidRect(cell, details.workingColor);
    else if (!working && details.nonWorkingColor != PlannerNoColor &&
             details.nonWorkingColor != Theme().GetPlannerHighlightColor())
        dc->FillSolidRect(cell, details.nonWorkingColor);
    else if (working || Theme().UsePlannerModernHeader())
        OnFillTimeCell(dc, cell, working);
}

void CZynPlannerViewDay::DrawCellText(CDC* dc, const CRect& cell, const Details& details)
{
    CRect room = cell;
    room.DeflateRect(details.margins);
    // The planner and the font selector each have their own mark for no colour, so one is
    // translated into the other. The selector must live until the text is drawn.
    const CZynFontSelector font(*dc, GetFont(FALSE, FALSE),
                                details.textColor == PlannerNoColor ? NoColor : details.textColor);
    dc->DrawText(details.text, room, DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX | DT_END_ELLIPSIS);
}

// The line before a day, and the strip where its long appointments show how far they reach.
void CZynPlannerViewDay::DrawColumnEdge(CDC* dc, const CRect& column, BOOL withLine)
{
    const COLORREF line = Theme().GetPlannerLineColor(this);
    if (!(GetStyleFlags() & Style::NoStripsInGrid)) {
        const CRect strip(column.left, m_rect.top, column.left + Scale(StripWidth), m_rect.bottom);
        // The theme gets a copy of the line colour for the edge of the strip, while the line
        // before the day keeps the colour in line.
        COLORREF edge = line;
        Theme().DrawPlannerHeaderBackground(dc, this, strip, edge);
        FillColumn(dc, strip.right, strip.top, strip.bottom, edge);
    }
    if (withLine)
        FillColumn(dc, column.left, m_rect.top, m_rect.bottom, line);
}

void CZynPlannerViewDay::DrawDurationBars(CDC* dc)
{
    // The bars stand in the strips, so without these there is no room for them.
    if (GetStyleFlags() & Style::NoStripsInGrid)
        return;
    for (CZynAppointment* appointment : GetPlaced()) {
        if (appointment->IsAllOrMultiDay(FALSE) && !IsHiddenByDrag(appointment))
            DrawDurationBar(dc, *appointment, m_arDayRects);
    }
}

void CZynPlannerViewDay::DrawDurationBar(CDC* dc, CZynAppointment& appointment, const std::vector<CRect>& columns)
{
    if (appointment.GetDurationColor() == PlannerNoColor)
        return;
    const COLORREF color = Theme().GetAppointmentBackColor(this, &appointment);
    // Pixels for a minute: rows of 20 pixels in steps of 30 minutes put 10:00, minute 600, 400
    // pixels below midnight.
    const double perMinute = double(m_nRowHeight) / GetTimeScale().minutes;
    for (size_t i = 0; i < columns.size(); ++i) {
        const COleDateTime day = GetDay(int(i));
        if (!appointment.IsOnDate(day))
            continue;
        // The narrowing below takes a pixel from either side, which keeps the bar off the line at
        // the left edge of a day. The first day has no such line, so its bar starts a pixel
        // earlier and ends up right at the edge.
        CRect bar(columns[i].left - (i == 0), columns[i].top, 0, columns[i].bottom);
        bar.right = bar.left + Scale(StripWidth);
        // An all-day appointment fills the whole column. Others are cut to their minutes on this
        // day and to the part in sight, and one that is scrolled away is left with no height and
        // isn't drawn.
        if (!appointment.IsAllDay()) {
            const Minutes minutes = appointment.GetMinutesOn(day);
            bar.top = std::max(int(bar.top), GetMidnight() + Dates::RoundHalfUp(minutes.start * perMinute));
            bar.bottom = std::min(int(bar.bottom), GetMidnight() + Dates::RoundHalfUp(minutes.finish * perMinute));
        }
        bar.DeflateRect(1, 0);
        if (bar.Height() > 0)
            dc->FillSolidRect(bar, color);
    }
}

void CZynPlannerViewDay::DrawAllDayArea(CDC* dc, const CRect& rect)
{
    Theme().DrawPlannerResourceHeader(dc, this, rect);
    for (size_t i = 0; i < m_arDayRects.size(); ++i) {
        const CRect& column = m_arDayRects[i];
        if (i > 0)
            FillColumn(dc, column.left, rect.top, rect.bottom - 1, Theme().GetPlannerLineColor(this));
        // The ground of a day leaves out the lowest pixel row, as the line before it does.
        // m_arWholeDays must hold an entry for each day rectangle, since it is read by the same
        // index.
        const CRect ofDay(column.left, rect.top, column.right, rect.bottom - 1);
        const BOOL today = Dates::IsSameDay(GetDay(int(i)), COleDateTime::GetCurrentTime());
        Theme().DrawPlannerSelection(dc, this, ofDay, today, m_arWholeDays[i]);
        Theme().DrawPlannerMarkerLine(dc, this, ofDay, today, m_arWholeDays[i]);
    }
}

void CZynPlannerViewDay::DrawTimeMarker(CDC* dc, const CRect& rect)
{
    Theme().DrawPlannerViewMarker(dc, this, rect);
}

// --- The time bar

void CZynPlannerViewDay::DrawTimeBar(CDC* dc, const CRect& rect, BOOL marker)
{
    const DWORD draw = GetDrawFlags();
    const CZynPlannerTimeScale scale = GetTimeScale();
    const int rowsPerHour = scale.GetRowsPerHour(), hourHeight = rowsPerHour * m_nRowHeight;
    const BOOL small = (GetStyleFlags() & Style::SmallHours) || (draw & Draw::MinutesWithHour);
    const BOOL withMinutes = (draw & Draw::MinutesWithHour) != 0;
    COLORREF line = Theme().GetPlannerLineColor(this);
    // The theme paints the whole bar and answers with the colour for the texts. All that follows
    // is drawn on top.
    const COLORREF text = Theme().DrawPlannerDayHeader(dc, this, rect, line);
    const CRect hours(rect.left, m_rect.top, rect.right, rect.bottom);
    {
        // The hours are drawn from midnight on, so a row that is partly scrolled away would
        // otherwise run into the part beside the band and the captions.
        const Clip clip(dc, hours);
        if (draw & Draw::WorkingHoursInTimeBar) {
            const Minutes work = GetWorkingMinutes();
            // The division comes before the multiplication and rounds down to whole rows, as in
            // DrawDayCells. In steps of 60 with rows of 20 pixels, 8:30 starts at row 8, 160
            // pixels below midnight. The rest of the bar is filled first, the working part over
            // it.
            const CRect working(rect.left, GetMidnight() + work.start / scale.minutes * m_nRowHeight, rect.right - 1,
                                GetMidnight() + work.finish / scale.minutes * m_nRowHeight - 1);
            OnFillTimeCell(dc, CRect(hours.left, hours.top, working.right, hours.bottom), FALSE);
            if (working.Height() > 0)
                OnFillTimeCell(dc, working, TRUE);
        }
        // The marker starts where the hour bands do, so the indent to the left of it stays plain.
        // DrawHour takes its sample of the ground there.
        CRect now(rect.left + Scale(TimeBarIndent), rect.top, rect.right - 1, rect.bottom);
        GetTimeMarkerRect(m_dtNow, now);
        const BOOL hasMarker =
            marker && !(draw & Draw::NoMarkerInTimeBar) && !Dates::IsNull(m_dtNow) && !now.IsRectEmpty();
        if (hasMarker)
            DrawTimeMarker(dc, now);

        BOOL isFirst = TRUE;
        for (int hour = scale.firstHour; hour <= scale.lastHour; ++hour) {
            // Reckoned from midnight also when the scale starts later. With two rows of 20 pixels
            // to the hour, 8 stands 320 pixels below it.
            const int top = GetMidnight() + hour * hourHeight;
            CRect band(rect.left + Scale(TimeBarIndent), top, rect.right - Scale(TimeBarIndent), top + hourHeight - 1);
            if (band.bottom < hours.top || band.top >= hours.bottom)
                continue;
            // Lines between the minutes appear from three rows to the hour on, and just in the
            // look with large hours. There withMinutes is FALSE, so their width is the one that
            // DrawHour reserves for the minutes.
            if (rowsPerHour > 2 && !small) {
                const int width = GetMinutesColumnWidth(dc, withMinutes);
                for (int row = 1; row < rowsPerHour; ++row)
                    dc->FillSolidRect(
                        CRect(band.right - width, top + row * m_nRowHeight - 1, band.right, top + row * m_nRowHeight),
                        line);
            }
            // The line of the hour is left out where it would fall on the lower edge of the
            // marker.
            if (!hasMarker || band.bottom != now.bottom)
                dc->FillSolidRect(
                    CRect(band.left, band.bottom, small ? int(rect.right) : int(band.right), band.bottom + 1), line);
            // The first hour whose top is in sight is the one labelled as first, with a pixel of
            // tolerance. An hour cut at the top doesn't use up the flag, so it passes to the next
            // one.
            const BOOL isWhole = band.top >= hours.top - 1;
            DrawHour(dc, band, hour, text, isFirst && isWhole);
            isFirst = isFirst && !isWhole;
        }
    }
    // The clip has ended here, so the part beside captions and band can be painted. It has to
    // follow the hours, as do the lines that close it and the one at the right end.
    const CRect above(rect.left, rect.top, rect.right, m_rect.top);
    Theme().DrawPlannerDayHeader(dc, this, above, line);
    dc->FillSolidRect(CRect(rect.left, above.bottom - 1, rect.right, above.bottom), line);
    if (m_nAllDayHeight > 0 && (GetStyleFlags() & (Style::TwoLineDayCaptions | Style::LargeCaptions)))
        dc->FillSolidRect(CRect(rect.left, rect.top + m_nHeaderHeight - 1, rect.right, rect.top + m_nHeaderHeight),
                          line);
    FillColumn(dc, rect.right - 1, rect.top, rect.bottom, line);
}

int CZynPlannerViewDay::GetMinutesColumnWidth(CDC* dc, BOOL withSeparator) const
{
    const CZynFontSelector font(*dc, GetFont(FALSE, FALSE));
    // Room for one digit more than the text has, so that it doesn't touch its neighbours, and
    // never less than the scaled minimum. It is measured in the normal font, whatever font is
    // selected at the time.
    return std::max(Scale(MinutesWidth), int(dc->GetTextExtent(withSeparator ? u"0000" : u"000").cx));
}

// In a look with minutes "9 AM" or "9:00", else a large hour with small minutes beside it.
void CZynPlannerViewDay::DrawHour(CDC* dc, const CRect& band, int hour, COLORREF text, BOOL isFirst)
{
    const DWORD draw = GetDrawFlags();
    const BOOL withMinutes = (draw & Draw::MinutesWithHour) != 0;
    const BOOL small = (GetStyleFlags() & Style::SmallHours) || withMinutes;
    const int rowsPerHour = GetTimeScale().GetRowsPerHour();
    const PlannerCaptions::HourLabel label = PlannerCaptions::GetHourLabel(hour, GetStyleFlags(), draw, isFirst);

    // The hour alone would match on any day, so the current time must also be in view.
    const BOOL isNow = hour == COleDateTime::GetCurrentTime().GetHour() && IsCurrentTimeInView();
    const CPoint beside(band.left - Scale(TimeBarIndent) / 2, band.CenterPoint().y); // where no mark of the time is
    // The colour is fitted to the ground at that point, so the bar has to be painted before the
    // labels.
    text = ReadableColor(text, GroundColor(dc, beside));
    const CZynFontSelector font(*dc, GetFont(withMinutes && (draw & Draw::BoldCurrentHour) && isNow, FALSE), text);
    const CRect firstRow(band.left, band.top, band.right, band.top + m_nRowHeight - 1);
    constexpr UINT format = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX;
    // With one row to the hour in the large look there is no room for minutes of their own beside
    // the hour, so the whole label goes into the first row.
    if (withMinutes || (rowsPerHour == 1 && !small)) {
        CRect room = firstRow;
        room.right -= Scale(3);
        dc->DrawText(label.whole, room, format | DT_RIGHT);
        return;
    }
    const int width = GetMinutesColumnWidth(dc, FALSE);
    CRect minutesRoom(band.right - width, firstRow.top, band.right, firstRow.bottom);
    // A large hour may use all rows of its band, a small one just the first.
    CRect hourRoom(band.left, band.top, minutesRoom.left,
                   small || rowsPerHour == 1 ? int(firstRow.bottom) : int(band.bottom));
    LOGFONT look{};
    GetFont(FALSE, FALSE)->GetLogFont(&look);
    // A factor keeps the sign of lfHeight, which tells whether cell height or character height is
    // meant.
    if (!small)
        look.lfHeight *= 2;
    UINT hourAlign = DT_RIGHT;
    if (platform::ReadsAgainstLayout(*dc, label.number.GetString())) { // the hour comes first there, too
        // The hour needs exactly two digits in its own font at the right end, so that font is
        // selected for the measuring. With the minutes at 37 to 55 and digits 14 wide together,
        // the minutes move to 23 to 41 and the hour gets 41 to 55. The selector ends with this
        // block, so the minutes below are drawn in the normal font again.
        const CZynFontSelector hours(*dc, look, text);
        minutesRoom.OffsetRect(-dc->GetTextExtent(u"00").cx, 0);
        hourRoom.left = minutesRoom.right;
        hourRoom.right = band.right;
        hourAlign = DT_LEFT;
    }
    dc->DrawText(label.behind, minutesRoom, format | DT_CENTER);
    if (small) {
        dc->DrawText(label.number, hourRoom, format | hourAlign);
        return;
    }
    // Selected after the minutes are drawn, which keep the normal font. The number hangs from the
    // top of the band rather than being centred over its rows.
    const CZynFontSelector large(*dc, look, text);
    dc->DrawText(label.number, hourRoom, DT_SINGLELINE | DT_TOP | DT_NOPREFIX | hourAlign);
}

// --- Captions

void CZynPlannerViewDay::GetCaptionFormats(CStringArray& formats)
{
    PlannerCaptions::GetDayFormats(formats, GetStyleFlags());
}

void CZynPlannerViewDay::GetCaptionText(const COleDateTime& date, CString& text, const CString& format)
{
    // The format may depend on the day, so it is chosen anew for each date before the base class
    // makes the text.
    CZynPlannerView::GetCaptionText(date, text,
                                    PlannerCaptions::GetFormatOf(date, format, GetStyleFlags(), GetDrawFlags()));
}

void CZynPlannerViewDay::DrawDayCaptions(CDC* dc, const CRect& rect)
{
    for (size_t i = 0; i < m_arDayRects.size(); ++i) {
        const CRect piece = GetCaptionRect(i, rect);
        if (piece.IsRectEmpty())
            continue;
        OnDrawHeader(dc, piece, piece.Width());
        // The edges are a state that the drawing of the caption can read: a single day is first
        // and last at once. It is cleared after the loop, so that later drawing doesn't take
        // itself for a caption at the edge.
        m_nCaptionEdges = (i == 0 ? FirstCaption : 0) | (i + 1 == m_arDayRects.size() ? LastCaption : 0);
        DrawDayCaption(dc, piece, GetDay(int(i)));
    }
    if (!m_arDayRects.empty() && rect.right > m_arDayRects.back().right) // above the scroll bar
        OnDrawHeader(dc, CRect(m_arDayRects.back().right, rect.top, rect.right, rect.bottom), rect.Width());
    Theme().SetPlannerDrawState(FALSE);
    m_nCaptionEdges = 0;
}

void CZynPlannerViewDay::DrawDayCaption(CDC* dc, const CRect& piece, const COleDateTime& day)
{
    const DWORD style = GetStyleFlags();
    const BOOL today = Dates::IsSameDay(day, COleDateTime::GetCurrentTime());
    // Today and the first of a month stand out by bold type, which makes sense just where the
    // captions aren't all bold already.
    const BOOL marked =
        (style & Style::BoldTodayAndFirst) && !(style & Style::BoldCaptions) && (today || day.GetDay() == 1);
    const BOOL bold = marked || (style & Style::BoldCaptions), large = (style & Style::LargeCaptions) != 0;
    // Stays selected for the rest of the method, so the measuring of the text further down is done
    // in the font that draws it.
    const CZynFontSelector font(*dc, GetFont(bold, large));
    if (!(style & (Style::SplitCaptions | Style::TwoLineDayCaptions))) {
        const COLORREF color = OnDrawDayCaption(dc, piece, today, FALSE, FALSE);
        OnDrawCaption(dc, piece, day, color, Centred, FALSE);
        return;
    }
    CString text;
    GetCaptionText(day, text, m_strCaptionFormat);
    // A line break in the text parts the caption in two. Without one everything is in the first
    // part.
    const int lineEnd = text.Find(u'\n');
    const CString first = lineEnd < 0 ? text : text.Left(lineEnd),
                  second = lineEnd < 0 ? CString() : text.Mid(lineEnd + 1);
    if (second.IsEmpty() || !(style & Style::TwoLineDayCaptions)) {
        const COLORREF color = OnDrawDayCaption(dc, piece, today, FALSE, FALSE);
        CRect room = piece;
        // The inset shrinks with the room. At normal scale a caption of 100 pixels with a text of
        // 60 has 36 to spare and gets the full 6 on each side, one of 70 gets 3, and one too
        // narrow for its text gets none.
        const int spare = room.Width() - CaptionMargin - dc->GetTextExtent(text).cx; // little above narrow days
        room.DeflateRect(std::clamp(spare / 2, 0, Scale(CaptionInset)), 0);
        // The left one last: texts look at their left end for the ground that they must stand out from.
        if (!second.IsEmpty())
            OnDrawCaptionText(dc, room, second, color, Centred, FALSE);
        OnDrawCaptionText(dc, room, first, color, Left, FALSE);
        return;
    }

    const BOOL largeSecond = (style & Style::LargeWeekdays) != 0;
    // The part with the larger font gets five ninths of the height: 45 pixels are split into 25
    // and 20. With equal fonts it is half and half.
    const double share = large == largeSecond ? 0.5 : large ? 5.0 / 9 : 4.0 / 9;
    CRect upper = piece, lower = piece;
    upper.bottom = lower.top = piece.top + int(piece.Height() * share);
    COLORREF firstColor, secondColor;
    if (Theme().UsePlannerFlatLook()) { // one ground for each part
        firstColor = OnDrawDayCaption(dc, upper, today, FALSE, TRUE);
        // The draw state tells the theme that the lower part is meant. It must be taken back at
        // once, or the next caption would be drawn as a lower part too.
        Theme().SetPlannerDrawState(TRUE);
        secondColor = OnDrawDayCaption(dc, lower, today, FALSE, FALSE);
        Theme().SetPlannerDrawState(FALSE);
    } else {
        firstColor = secondColor = OnDrawDayCaption(dc, piece, today, FALSE, FALSE);
    }
    const int inset = Scale(CaptionInset);
    upper.DeflateRect(inset, Scale(3), 0, 0);
    lower.DeflateRect(inset, 0, 0, Scale(3));
    OnDrawCaptionText(dc, upper, first, firstColor, Left, FALSE);
    const BOOL boldSecond = (style & Style::BoldWeekdays) || ((style & Style::BoldWeekdayOfToday) && today);
    // Selected after the first line is drawn, which needs the outer font. It is destroyed before
    // that one, so the fonts are put back in the right order.
    const CZynFontSelector weekdayFont(*dc, GetFont(boldSecond, largeSecond));
    OnDrawCaptionText(dc, lower, second, secondColor, Left, FALSE);
}
