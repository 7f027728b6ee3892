// An appointment in the cells of weeks and months: one line with strip, times, pictures and text.

#include "planner/AppointmentPainter.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerView.h"

using Dates = CZynPlannerDates;
using Style = CZynPlannerStyle;
using Times = CZynPlannerTimes;

namespace
{

constexpr int Inset = 3;     // free where it begins and ends
constexpr int TextInset = 4; // between strip, times and text

}

// The strip, the times, the pictures and the title take their share of one shrinking rectangle in
// that order, so a later part gets what the earlier ones left. The piece keeps the rectangles
// found on the way and whether something had to be left out.
void CZynPlannerView::OnDrawAppointment(CDC* dc, CZynAppointment* appointment, CZynAppointmentViewPiece& piece)
{
    if (!dc || !dc->GetSafeHdc() || !appointment)
        return;
    AppointmentPainter painter(dc, *this, *appointment, piece.flags);
    const BOOL isLong = painter.IsLong();
    // A timed appointment counts as having both ends here; a long one has them just in the pieces
    // that hold its first or last day.
    const BOOL startsHere = !isLong || painter.StartsHere(), endsHere = !isLong || painter.EndsHere();
    const BOOL hasStrip = painter.Has(Style::StripInMonthAndWeek) && !painter.Has(Style::NoStrip) && startsHere &&
                          (!isLong || painter.Has(Style::StripOnLong));

    CRect rect = piece.rect;
    // An end that goes on in another cell gets no inset, so the piece runs to the edge there.
    rect.DeflateRect(startsHere && !hasStrip ? Scale(Inset) : 0, 0, endsHere ? Scale(Inset) : 0, 0);
    CRect room = rect;
    painter.DrawShadow(rect);
    painter.BeginShape(rect);
    // Most appointments of a day have no colour; their strips are enough of it.
    const BOOL fills = isLong || appointment->IsSelected() || appointment->GetBackgroundColor() != PlannerNoColor ||
                       !painter.Has(Style::FlatStrip);
    if (fills)
        painter.FillBody(rect);
    if (hasStrip) {
        room.left += painter.GetStripWidth();
        painter.FillStrip(CRect(rect.left, rect.top, room.left, rect.bottom));
    }
    painter.EndShape();
    painter.DrawFrame(rect);

    const int gap = Scale(TextInset);
    room.DeflateRect(gap, 0);
    // Taken before the times claim their part, so the place for editing covers them too.
    piece.editRect = room;
    BOOL whole = DrawCellTimes(painter, *appointment, room);
    piece.innerRect = CRect(room.left, rect.top, rect.right, rect.bottom);

    const int imagesWidth = painter.GetImagesWidth();
    const int textWidth = painter.GetTextWidth(appointment->GetDescription(), TRUE);
    const int spare = room.Width() - imagesWidth - textWidth;
    // With 100 of room, 16 for pictures and 40 for text, 44 are spare and both move right by 22.
    if (isLong && imagesWidth && spare > 0) // pictures and text stand in the middle together
        room.left += spare / 2;
    const BOOL allImages = painter.DrawImages(room, FALSE);
    // The title is tried only once all pictures found room. The result of the times comes last in
    // the chain, so a title is drawn even where times are missing.
    whole = allImages &&
            painter.DrawTitle(room, isLong && !imagesWidth ? AppointmentPainter::Centred : AppointmentPainter::Left) &&
            whole;
    piece.drawState = !whole;
}

// Takes the room of the times away. FALSE: they are not to be read.
BOOL CZynPlannerView::DrawCellTimes(AppointmentPainter& painter, const CZynAppointment& appointment, CRect& room)
{
    const BOOL isLong = painter.IsLong();
    if (appointment.IsAllDay() || !(m_nTextOptions & (isLong ? Times::OfLong : Times::OfTimed)))
        return TRUE;
    const auto isPlain = [&](const COleDateTime& time) {
        return isLong && (m_nTextOptions & Times::NotWhenPlain) && Dates::IsMidnight(time);
    };
    const BOOL start = (!isLong || painter.StartsHere()) && !isPlain(appointment.GetStart());
    const BOOL finish = isLong ? painter.EndsHere() && !isPlain(appointment.GetFinish())
                               : IsShowFinishTime() && appointment.GetStart() != appointment.GetFinish();

    const CSize clock = m_pControl->GetClockIconSize();
    const BOOL asClocks = clock.cx && (IsDrawTimeAsIcons() || (isLong && !painter.Has(Style::LongTimesAsText)));
    const int gap = asClocks ? Scale(3) : painter.GetSpaceWidth() + Scale(2);
    const int width = asClocks ? clock.cx : painter.GetTimeWidth();
    // Timed ones need room for two times, long ones for three: with a width of 30 and a gap of 5
    // that is 70 or 105. Below that no time is drawn, which counts as complete only if none was
    // due.
    if (room.Width() < (isLong ? 3 : 2) * (width + gap))
        return !start && !finish;

    CDC* dc = painter.GetDC();
    const auto draw = [&](const COleDateTime& time, const CString& text, int left) {
        const CRect place(left, room.top, left + width, room.bottom);
        if (asClocks)
            m_pControl->DrawClockIcon(dc, CPoint(left, room.top + (room.Height() - clock.cy) / 2), time);
        else
            painter.DrawTime(place, text, AppointmentPainter::Right);
    };
    if (start) {
        draw(appointment.GetStart(), painter.GetStartText(), room.left);
        room.left += width + gap;
    }
    if (!finish)
        return TRUE;
    if (isLong) {
        // The finish of a long appointment stands at the right end, so the title gets what lies
        // between.
        room.right -= width;
        draw(appointment.GetFinish(), painter.GetFinishText(), room.right);
        room.right -= gap;
    } else if (room.Width() >= 3 * width) {
        // Measured after the start took its part: at width 30 and gap 5, a room of 100 is down to
        // 65, less than 90, so the finish is left out.
        draw(appointment.GetFinish(), painter.GetFinishText(), room.left);
        room.left += width + gap;
    } else {
        return FALSE;
    }
    return !asClocks; // a clock shows five minutes at best
}
