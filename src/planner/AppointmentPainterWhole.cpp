// Whole appointments: a line in a cell, a box among the hours, a bar above them.

#include "planner/AppointmentPainter.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerView.h"

using Dates = CZynPlannerDates;
using Style = CZynPlannerStyle;
using Times = CZynPlannerTimes;

namespace
{

constexpr int CellInset = 3;     // free where it begins without a strip
constexpr int CellTextInset = 4; // between strip, times and text
// A strip shorter than this could hardly be seen; GetExactStrip lengthens it.
constexpr int LeastStrip = 3;
constexpr int TextInset = 5;

}

// --- In the cells of weeks and months: one line with strip, times, pictures and text

void AppointmentPainter::DrawInCell(CZynAppointmentViewPiece& piece, BOOL onColor)
{
    // Timed appointments count as beginning here in each cell; just a long one can come in from an
    // earlier row, and then it has neither strip nor inset.
    const BOOL startsHere = !m_isLong || StartsHere();
    const BOOL hasStrip =
        Has(Style::StripInMonthAndWeek) && !Has(Style::NoStrip) && startsHere && (!m_isLong || Has(Style::StripOnLong));

    CRect rect = piece.rect;
    if (startsHere && !hasStrip)
        rect.left += Scale(CellInset);
    CRect room = rect;
    // The shadow lies outside the rectangle, so it must be drawn before the shape clips.
    DrawShadow(rect);
    BeginShape(rect);
    // Most appointments of a day have no colour; their strips are enough of it.
    if (m_isLong || onColor || m_isSelected || m_appointment.GetBackgroundColor() != PlannerNoColor ||
        !Has(Style::FlatStrip))
        FillBody(rect);
    if (hasStrip) {
        room.left += GetStripWidth();
        FillStrip(CRect(rect.left, rect.top, room.left, rect.bottom));
    }
    EndShape();
    // On paper a timed appointment is a plain line without a frame.
    if (m_view || m_isLong)
        DrawFrame(rect);

    room.DeflateRect(Scale(CellTextInset), 0);
    // The room for editing is kept before times and pictures shrink it, so an editor gets the
    // whole line.
    piece.editRect = room;
    const BOOL times = m_isLong ? DrawLongTimes(room) : DrawCellTimes(room);
    // Starts behind the times, but runs to the right edge even where a finish time stands there.
    piece.innerRect = CRect(room.left, rect.top, rect.right, rect.bottom);

    const int imagesWidth = GetImagesWidth();
    // With a room of 200, pictures of 17 and a text of 83, 100 are spare and both move 50 to the
    // right. The title is then aligned left, or it would part from its pictures.
    const int spare = room.Width() - imagesWidth - GetTextWidth(m_appointment.GetDescription(), TRUE);
    if (m_isLong && imagesWidth && spare > 0) // pictures and text stand in the middle together
        room.left += spare / 2;
    const BOOL images = DrawImages(room, FALSE);
    // If the pictures don't fit, the title isn't tried at all. drawState is TRUE when something
    // was left out.
    const BOOL title = images && DrawTitle(room, m_isLong && !imagesWidth ? Centred : Left);
    piece.drawState = !(times && title);
}

// Takes the room of the times away. FALSE: they are not to be read.
BOOL AppointmentPainter::DrawCellTimes(CRect& room)
{
    // Times that aren't wanted don't count as missing.
    if (!(m_textOptions & Times::OfTimed))
        return TRUE;
    const CSize clock = m_control ? m_control->GetClockIconSize() : CSize(0, 0);
    // A clock size other than zero needs a control, which exists just with a view; tested first,
    // it keeps m_view from being used on paper.
    const BOOL asClocks = clock.cx && m_view->IsDrawTimeAsIcons();
    const int gap = asClocks ? Scale(3) : GetSpaceWidth() + Scale(2), width = asClocks ? clock.cx : GetTimeWidth();
    // The start needs room for twice its width and gap, so that as much is left for the title.
    // With times of 40 and a gap of 6 that is 92.
    if (room.Width() < 2 * (width + gap))
        return FALSE;
    const auto draw = [&](const COleDateTime& time, const CString& text) {
        if (asClocks)
            m_control->DrawClockIcon(m_dc, CPoint(room.left, room.top + (room.Height() - clock.cy) / 2), time);
        else
            DrawTime(CRect(room.left, room.top, room.left + width, room.bottom), text, Right);
        room.left += width + gap;
    };
    draw(m_appointment.GetStart(), GetStartText());
    // A finish equal to the start would say the same twice. Where it doesn't fit, the start stays,
    // but FALSE tells that the finish is missing.
    if (m_showsFinish && m_appointment.GetStart() != m_appointment.GetFinish()) {
        if (room.Width() < 3 * width)
            return FALSE;
        draw(m_appointment.GetFinish(), GetFinishText());
    }
    // So a piece with clocks is reported as incomplete even when both were drawn.
    return !asClocks; // a clock shows five minutes at best
}

// --- Among the hours of a day

// The exact times as a part of the rows that it takes.
CRect AppointmentPainter::GetExactStrip(const CRect& rect, int minutesOfRow) const
{
    // Takes the minutes of the day on which the piece lies: that of the start if it begins here,
    // else that of the finish.
    const auto minutes =
        m_appointment.GetMinutesOn(StartsHere() ? m_appointment.GetStart() : m_appointment.GetFinish());
    const int firstRow = minutes.start / minutesOfRow;
    // Rounded up to whole rows, and at least one, so that an appointment without a length doesn't
    // lead to a division by zero.
    const int endRow = std::max((minutes.finish + minutesOfRow - 1) / minutesOfRow, firstRow + 1);
    // With rows of 30 minutes, 9:10 to 9:50 is 550 to 590 and takes rows 18 and 19. In a height of
    // 40 a minute is 0.67 pixels, and the strip loses 6 at the top and 6 at the bottom.
    const double perMinute = double(rect.Height()) / ((endRow - firstRow) * minutesOfRow);
    CRect strip(rect.left, rect.top, rect.left, rect.bottom);
    if (!Has(Style::NoStrip))
        strip.right += GetStripWidth();
    strip.top += int((minutes.start - firstRow * minutesOfRow) * perMinute);
    strip.bottom -= int((endRow * minutesOfRow - minutes.finish) * perMinute);
    const int least = Scale(LeastStrip);
    // A lengthened strip grows downwards, and is pushed up again if it would leave the rectangle.
    if (strip.Height() < least) {
        strip.bottom = strip.top + least;
        if (strip.bottom > rect.bottom)
            strip.OffsetRect(0, rect.bottom - strip.bottom);
    }
    return strip;
}

void AppointmentPainter::DrawAmongHours(CZynAppointmentViewPiece& piece, int minutesOfRow, const CRect& hours)
{
    const auto cut = [&hours](CRect rect) {
        rect.top = std::max(rect.top, hours.top);
        rect.bottom = std::min(rect.bottom, hours.bottom);
        return rect;
    };
    const BOOL hasStrip = !Has(Style::NoStrip), isMoment = m_appointment.GetStart() == m_appointment.GetFinish();
    // The strip is found from the uncut rectangle, whose height stands for whole rows; cut first,
    // the pixels for a minute would be wrong.
    const CRect rect = cut(piece.rect), strip = cut(GetExactStrip(piece.rect, minutesOfRow));
    // A strip as high as the box belongs to its shape and is clipped by its corners. A shorter one
    // stands beside the body, which then begins at its right.
    const BOOL stripIsEdge = !isMoment && strip.top == rect.top && strip.bottom == rect.bottom;
    CRect body = rect;
    // Without a strip its rectangle has no width, so the body still begins at the left edge.
    if (!stripIsEdge)
        body.left = strip.right;

    DrawShadow(body);
    BeginShape(body);
    FillBody(body);
    if (hasStrip && stripIsEdge)
        FillStrip(strip);
    EndShape();
    // Drawn after EndShape, because the strip now lies outside the body's clip.
    if (hasStrip && isMoment)
        FillMoment(CRect(strip.TopLeft(), CSize(strip.Width(), strip.Width())));
    else if (hasStrip && !stripIsEdge)
        FillStrip(strip);
    DrawFrame(rect);
    // A line in the colour of the cells parts it from an appointment that follows directly below.
    if (!HasFrame() && EndsHere()) // else a full day would look like one long appointment
        m_dc->FillSolidRect(rect.left, rect.bottom - 1, rect.Width(), 1, m_cell);

    CRect room(hasStrip ? int(strip.right) : rect.left + Scale(4), rect.top, rect.right, rect.bottom);
    piece.innerRect = room;
    // Centres a line of text in the first row: a row of 23 and a line of 15 give 3 pixels above. A
    // row lower than its text gives 0 instead of a negative inset.
    room.DeflateRect(Scale(TextInset), std::max((m_rowHeight - 1 - GetLineHeight()) / 2, 0), Scale(3), 0);
    piece.editRect = CRect(room.left, rect.top + 1, room.right, rect.bottom - 1);
    piece.drawState = !DrawHourTexts(room, minutesOfRow);
}

int AppointmentPainter::GetLongestWordWidth() const
{
    const CString title = m_appointment.GetDescription().Left(60); // what can be seen of it
    // Tokenize sets the position to -1 when no word is left, which ends the loop; an empty title
    // gives a width of 0.
    int width = 0, at = 0;
    for (CString word = title.Tokenize(u" \r\n", at); at != -1; word = title.Tokenize(u" \r\n", at))
        width = std::max(width, GetTextWidth(word, TRUE));
    return width;
}

// Times, where they say more than the rows do, then the title, in whole lines. FALSE: something was left out.
BOOL AppointmentPainter::DrawHourTexts(CRect room, int minutesOfRow)
{
    // Just whole lines count: a height of 50 holds three of 15. At least one is tried, even in a
    // lower box.
    const int lineHeight = GetLineHeight(), lines = std::max(room.Height() / lineHeight, 1);
    // Pictures get the whole first row, so the inset above the text is taken off again. What
    // DrawImages leaves of it sets the end of the first line.
    CRect images(room.left, room.top - (m_rowHeight - 1 - lineHeight) / 2, room.right, 0);
    images.bottom = images.top + m_rowHeight - 1;
    const BOOL allImages = DrawImages(images, TRUE);
    const CRect firstLine(room.left, room.top, images.right, room.top + lineHeight);
    const CRect otherLines(room.left, room.top + lineHeight, room.right, room.top + lines * lineHeight);

    // With rows of 30 minutes 9:30 lies on an edge, as 34200 seconds divide by 1800, while 9:10
    // doesn't. Both ends must lie on one before the times may be dropped as plain.
    const auto onEdge = [=](const COleDateTime& time) { return Dates::GetSeconds(time) % (minutesOfRow * 60) == 0; };
    const BOOL isPlain = onEdge(m_appointment.GetStart()) && onEdge(m_appointment.GetFinish());
    const BOOL showTimes =
        (m_textOptions & Times::OfTimed) && !(isPlain && (m_textOptions & Times::NotWhenPlain)) && allImages;
    // In whole lines beside the pictures, or below them where they leave little or would break a word.
    const BOOL isBeside = images.right == room.right ||
                          (2 * firstLine.Width() >= room.Width() && GetLongestWordWidth() <= firstLine.Width());
    const CRect allLines =
        isBeside ? CRect(firstLine.left, firstLine.top, firstLine.right, otherLines.bottom) : otherLines;
    const auto drawTitleOnly = [&] { return DrawTitle(lines > 1 ? allLines : firstLine, Left, lines > 1); };
    if (!showTimes)
        return drawTitleOnly() && allImages;

    CString times = GetStartText();
    if (m_appointment.GetStart() != m_appointment.GetFinish())
        times += u"-" + GetFinishText();
    const int timesWidth = GetTextWidth(times, FALSE), titleWidth = GetTextWidth(m_appointment.GetDescription(), TRUE);
    // The room on the first line behind the times and a gap.
    const CRect rest(firstLine.left + timesWidth + Scale(TextInset), firstLine.top, firstLine.right, firstLine.bottom);
    // A title says more than half a time, and than times with a letter or two behind them.
    const BOOL titleIsCut = lines == 1 && rest.Width() < std::min(titleWidth, GetTimeWidth());
    // The title is still drawn, on the left of the &&, but the result is FALSE because the times
    // are missing.
    if (timesWidth > firstLine.Width() || titleIsCut)
        return drawTitleOnly() && FALSE;
    DrawTime(firstLine, times, Left);
    // A title that doesn't fit behind the times begins on the second line, where it has the full
    // width below the pictures.
    if (lines > 1 && titleWidth > rest.Width())
        return DrawTitle(otherLines, Left, TRUE);
    return DrawTitle(rest, Left);
}

// --- In the band above the hours

void AppointmentPainter::DrawInBand(CZynAppointmentViewPiece& piece)
{
    const CRect& rect = piece.rect;
    // A bar that comes from an earlier day has no strip, since that marks the beginning.
    const BOOL hasStrip = StartsHere() && Has(Style::StripOnLong) && !Has(Style::NoStrip);
    CRect room = rect;
    BeginShape(rect);
    FillBody(rect);
    if (hasStrip) {
        room.left += GetStripWidth();
        FillStrip(CRect(rect.left, rect.top, room.left, rect.bottom));
    }
    EndShape();
    DrawFrame(rect);
    piece.innerRect = room;
    room.DeflateRect(Scale(TextInset), 0);
    piece.editRect = CRect(room.left, rect.top + 1, room.right, rect.bottom - 1);

    // Times take their room from both ends first, then the pictures from the right, and the title
    // gets the remainder. The order decides who yields when the bar is short.
    const BOOL times = DrawLongTimes(room);
    const BOOL images = DrawImages(room, TRUE);
    // In the middle of the bar, unless the times leave no room there.
    const int titleWidth = GetTextWidth(m_appointment.GetDescription(), TRUE);
    CRect middle = room;
    // The widest part around the bar's centre that stays inside the room. In a bar from 0 to 300
    // with room from 60 to 290 the half is 90, so a title up to 180 is centred at 150; a wider one
    // uses the whole room.
    const int centre = (rect.left + rect.right) / 2, half = std::min(centre - room.left, room.right - centre);
    if (2 * half >= titleWidth)
        middle = CRect(centre - half, room.top, centre + half, room.bottom);
    // The title stands first so that it is drawn even if times or pictures didn't fit.
    piece.drawState = !(DrawTitle(middle, Centred) && times && images);
}

BOOL AppointmentPainter::DrawLongTimes(CRect& room)
{
    // A time is shown just at an end that lies in this piece, and a midnight can be left out as it
    // adds nothing to the days.
    const auto isShown = [&](BOOL here, const COleDateTime& time) {
        return here && !((m_textOptions & Times::NotWhenPlain) && Dates::IsMidnight(time));
    };
    const BOOL start = isShown(StartsHere(), m_appointment.GetStart());
    const BOOL finish = isShown(EndsHere(), m_appointment.GetFinish());
    // With nothing to show the room stays whole, and TRUE says that nothing is missing.
    if (m_appointment.IsAllDay() || !(m_textOptions & Times::OfLong) || (!start && !finish))
        return TRUE;
    const CSize clock = m_control ? m_control->GetClockIconSize() : CSize(0, 0);
    const int gap = Scale(4);
    if (clock.cx && !Has(Style::LongTimesAsText)) {
        // Room for three keeps a third for the title between two clocks: 60 for clocks of 16 with
        // gaps of 4. Too little leaves the room unchanged.
        if (room.Width() < 3 * (clock.cx + gap))
            return FALSE;
        const int y = room.top + (room.Height() - clock.cy) / 2;
        if (start) {
            m_control->DrawClockIcon(m_dc, CPoint(room.left, y), m_appointment.GetStart());
            room.left += clock.cx + gap;
        }
        if (finish) {
            // The right side moves first; the clock then stands one gap behind the new end, flush
            // with the old one.
            room.right -= clock.cx + gap;
            m_control->DrawClockIcon(m_dc, CPoint(room.right + gap, y), m_appointment.GetFinish());
        }
        return TRUE;
    }
    if (room.Width() < 3 * (GetTimeWidth() + GetSpaceWidth()))
        return FALSE;
    if (start) {
        DrawTime(room, m_appointment.GetStartText(), Left);
        // Takes off the width of this very text, not that of the widest time, so the title gets
        // what a short time leaves.
        room.left += GetTextWidth(m_appointment.GetStartText(), FALSE) + gap;
    }
    if (finish) {
        DrawTime(room, m_appointment.GetFinishText(), Right);
        room.right -= GetTextWidth(m_appointment.GetFinishText(), FALSE) + gap;
    }
    return TRUE;
}
