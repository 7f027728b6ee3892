/*
 * Divides an area into day cells and works out where appointments stand in such cells or in hour
 * columns. DayCells gives the rectangles in day order; CellPlacement takes such a list, sorts the
 * appointments into its days and stacks them in rows. HourPlacement works on columns instead and
 * leaves overlaps to CZynPlannerPlacement. The results are stored in the appointments themselves,
 * as screen or print rectangles depending on onPaper. Days have to be placed in ascending order,
 * because a bar takes its height from its rectangle of the day before.
 */
#include "planner/AppointmentPlacement.h"

#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerPlacement.h"

using Dates = CZynPlannerDates;

namespace
{

constexpr int DaysInWeek = 7, CellsInColumn = 3;
constexpr int Saturday = 7; // as a weekday

// Saturday above Sunday.
void AddHalves(std::vector<CRect>& cells, const CRect& cell, int line)
{
    // With a height of 101 and a line of 1, the halves run from 0 to 50 and from 51 to 101; the
    // lower one takes the odd pixel.
    const int middle = cell.top + cell.Height() / 2;
    cells.emplace_back(cell.left, cell.top, cell.right, middle);
    cells.emplace_back(cell.left, middle + line, cell.right, cell.bottom);
}

void SetPlace(CZynAppointment& appointment, const CRect& rect, const COleDateTime& date, BOOL onPaper)
{
    if (onPaper)
        appointment.SetPrintRect(rect, date);
    else
        appointment.SetRect(rect, date);
}

BOOL IsSaturday(const COleDateTime& firstDay, size_t index)
{
    return (firstDay + COleDateTimeSpan(int(index), 0, 0, 0)).GetDayOfWeek() == Saturday;
}

}

// Goes through six slots, down the left column and then the right one. They give seven cells
// because the Saturday slot is split, so Saturday has to be among the first six days from firstDay
// on.
std::vector<CRect> DayCells::OfWeek(const CRect& area, const COleDateTime& firstDay, int line)
{
    std::vector<CRect> cells;
    const int middle = area.left + area.Width() / 2, height = area.Height() / CellsInColumn;
    for (int i = 0; i < 2 * CellsInColumn; ++i) {
        const int row = i % CellsInColumn, top = area.top + row * (height + line);
        // The last row ends at the area's bottom and so takes what the division leaves over. With
        // a height of 100 and a line of 1, the rows are 0 to 33, 34 to 67 and 68 to 100.
        const int bottom = row == CellsInColumn - 1 ? int(area.bottom) : top + height;
        const CRect cell =
            i < CellsInColumn ? CRect(area.left, top, middle, bottom) : CRect(middle + line, top, area.right, bottom);
        // The number of cells so far is the day's offset from firstDay. The slot number i would
        // not do, as it falls behind after a split.
        if (IsSaturday(firstDay, cells.size()))
            AddHalves(cells, cell, line);
        else
            cells.push_back(cell);
    }
    return cells;
}

std::vector<CRect> DayCells::OfWeeks(const CRect& area, const COleDateTime& firstDay, int weeks, BOOL weekendTogether,
                                     int line)
{
    std::vector<CRect> cells;
    const int columns = weekendTogether ? DaysInWeek - 1 : DaysInWeek;
    // The steps are rounded, so the last column and row end at the area's edge instead. A width of
    // 100 in 7 columns gives a step of 14; the last column starts at 84 and is 16 wide.
    const int columnStep = Dates::RoundHalfUp(double(area.Width()) / columns);
    const int rowStep = Dates::RoundHalfUp(double(area.Height()) / weeks);
    for (int i = 0; i < weeks * columns; ++i) {
        const int week = i / columns, column = i % columns;
        const CPoint corner(area.left + column * columnStep, area.top + week * rowStep);
        const CRect cell(corner.x, corner.y, column == columns - 1 ? int(area.right) : corner.x + columnStep - line,
                         week == weeks - 1 ? int(area.bottom) : corner.y + rowStep - line);
        // With a shared weekend a week has 6 slots but 7 days: the second week starts at slot 6
        // and day 7. That is why the day is counted by cells here too.
        if (weekendTogether && IsSaturday(firstDay, cells.size()))
            AddHalves(cells, cell, line);
        else
            cells.push_back(cell);
    }
    return cells;
}

void CellPlacement::Place(const std::vector<CZynAppointment*>& appointments, size_t dragged) const
{
    for (CZynAppointment* appointment : appointments) {
        if (onPaper)
            appointment->ResetPrint();
        else
            appointment->ResetDraw();
    }
    const auto ofDays = SortIntoDays(appointments, dragged);
    // In ascending order, since PlaceDay looks up where a bar stood on the day before.
    for (size_t day = 0; day < ofDays.size(); ++day)
        PlaceDay(day, ofDays[day]);
}

// First what lasts for days, by its start, then what is dragged, then the others.
std::vector<std::vector<CZynAppointment*>>
CellPlacement::SortIntoDays(const std::vector<CZynAppointment*>& appointments, size_t dragged) const
{
    std::vector<std::vector<CZynAppointment*>> ofDays(cells.size());
    const int first = Dates::GetDayNumber(firstDay), last = int(cells.size()) - 1;
    const auto add = [&](CZynAppointment* appointment) {
        // Clamped to the cells shown: what began two days before the first cell starts at 0. For
        // an appointment wholly outside, from is greater than to and the loop doesn't run.
        const int from = std::max(Dates::GetDayNumber(appointment->GetStart()) - first, 0);
        const int to = std::min(Dates::GetDayNumber(appointment->GetFinish()) - first, last);
        for (int day = from; day <= to; ++day) {
            // Still asked within the range, because what ends at midnight isn't on its finishing
            // day.
            if (appointment->IsOnDate(COleDateTime(DATE(first + day))))
                ofDays[day].push_back(appointment);
        }
    };
    CZynAppointmentArray longOnes;
    for (CZynAppointment* appointment : appointments) {
        if (appointment->IsAllOrMultiDay(crossDay))
            longOnes.Add(appointment);
    }
    CZynAppointment::SortAppointments(longOnes, CZynAppointment::SortByStart, crossDay);
    for (CZynAppointment* appointment : longOnes)
        add(appointment);
    const size_t count = appointments.size();
    for (size_t i = 0; i < count; ++i) {
        // Rotates the list so that its last entries come first: with 5 appointments and 2 dragged,
        // the order is 3, 4, 0, 1, 2. dragged must not exceed count, or the unsigned subtraction
        // could wrap. An empty list never gets to the division.
        CZynAppointment* appointment = appointments[(i + count - dragged) % count];
        if (!appointment->IsAllOrMultiDay(crossDay))
            add(appointment);
    }
    return ofDays;
}

// Works in two passes: bars that come from the day before reserve their rows first, then the
// others fill the free rows from the top. In a single pass, a new appointment could take a row
// that a later bar has to keep.
void CellPlacement::PlaceDay(size_t day, const std::vector<CZynAppointment*>& appointments) const
{
    const CRect& cell = cells[day];
    const CRect room(cell.left + line, cell.top + captionHeight + line, cell.right - line, cell.bottom);
    const COleDateTime date(DATE(Dates::GetDayNumber(firstDay) + int(day)));
    const COleDateTime dayBefore = date - COleDateTimeSpan(1, 0, 0, 0), nextDay = date + COleDateTimeSpan(1, 0, 0, 0);
    // Equal tops mean that the day before stands in the same row of cells. A bar starts afresh
    // where a new week begins, and in OfWeek's cells, where the days follow downwards.
    const BOOL goesOn = day > 0 && cells[day - 1].top == cell.top;
    const BOOL isLower = goesOn && cells[day - 1].bottom != cell.bottom; // a Saturday with its Sunday below

    // With room.top 20, rowStep 18, rowHeight 16 and a cell bottom of 60, row 1 ends at 54 and
    // fits, while row 2 ends at 72 and doesn't.
    const auto reaches = [&](int row) { return room.top + row * rowStep + rowHeight >= cell.bottom; };
    const auto getKeptRow = [&](const CZynAppointment& appointment) { // a bar stays at one height through the week
        if (!goesOn || !appointment.IsAllOrMultiDay(crossDay) || !appointment.IsOnDate(dayBefore))
            return -1;
        const CRect before = onPaper ? appointment.GetPrintRect(dayBefore) : appointment.GetRect(dayBefore);
        // Reverses the calculation of top below. This works because both cells have the same top
        // and therefore the same room.top: 56 with room.top 20 and rowStep 18 is row 2.
        const int row = (before.top - room.top) / rowStep; // less than 0 where cells have no room
        return isLower && reaches(row) ? -1 : row;
    };
    std::vector<bool> taken;
    const auto take = [&](size_t row) {
        taken.resize(std::max(taken.size(), row + 1));
        taken[row] = true;
    };
    for (const CZynAppointment* appointment : appointments) {
        if (const int row = getKeptRow(*appointment); row >= 0)
            take(size_t(row));
    }
    size_t firstFree = 0;
    for (CZynAppointment* appointment : appointments) {
        const BOOL isLong = appointment->IsAllOrMultiDay(crossDay);
        int row = getKeptRow(*appointment);
        if (row < 0) {
            // firstFree only moves down: the rows above it are taken and stay so for this day.
            while (firstFree < taken.size() && taken[firstFree])
                ++firstFree;
            row = int(firstFree);
            take(firstFree);
        }

        const int top = room.top + row * rowStep;
        // A bar that goes on tomorrow runs to the full width, so that it meets its next piece; the
        // gap marks an end.
        const BOOL endsHere = !isLong || !appointment->IsOnDate(nextDay);
        const CRect rect(room.left, top, room.right - (endsHere ? gap : 0), top + rowHeight);
        // At another height first, so that it doesn't become one piece with the day before: each day of a timed one
        // has its line, and in a lower cell a bar may have no room.
        if (!isLong || (isLower && reaches(row)))
            SetPlace(*appointment, rect + CPoint(0, 1), date, onPaper);
        SetPlace(*appointment, rect, date, onPaper);
    }
}

// --- Among hours

void HourPlacement::PlaceTimed(const std::vector<CZynAppointment*>& appointments) const
{
    for (size_t day = 0; day < columns.size(); ++day) {
        const COleDateTime date = firstDay + COleDateTimeSpan(int(day), 0, 0, 0);
        const CRect& column = columns[day];
        std::vector<CZynAppointment*> ofDay;
        std::vector<CRect> rects;
        for (CZynAppointment* appointment : appointments) {
            if (!appointment->IsOnDate(date))
                continue;
            const CZynAppointment::Minutes minutes = appointment->GetMinutesOn(date);
            // Rounds outwards to whole rows. With 30 minutes a row, 9:10 to 9:40 gives rows 18 to
            // 20, thus 9:00 to 10:00. One without duration still gets one row.
            const int firstRow = minutes.start / minutesOfRow;
            const int endRow = std::max((minutes.finish + minutesOfRow - 1) / minutesOfRow, firstRow + 1);
            ofDay.push_back(appointment);
            rects.emplace_back(column.left, midnight + firstRow * rowHeight, column.right - 2 * gap,
                               midnight + endRow * rowHeight - line);
        }
        // Needs the rectangles of the whole day at once to see which overlap. The loop after it
        // pairs them with ofDay by index, so both lists must keep the same order.
        CZynPlannerPlacement::PlaceInColumns(rects, column.left, column.right, between);
        for (size_t i = 0; i < ofDay.size(); ++i)
            SetPlace(*ofDay[i], rects[i], date, onPaper);
    }
}

// Each appointment is first treated as one rectangle across its days, so that it gets the same row
// in all of them; only then is it cut into a piece for each day.
void HourPlacement::PlaceLong(const std::vector<CZynAppointment*>& appointments) const
{
    const COleDateTimeSpan oneDay(1, 0, 0, 0);
    std::vector<CRect> rects; // across all of their days
    for (const CZynAppointment* appointment : appointments) {
        CRect rect(0, 0, 0, 0);
        COleDateTime date = firstDay;
        for (const CRect& column : columns) {
            // UnionRect ignores an empty rectangle, so the first day found sets the bounds. If no
            // day matches, the empty one is stored all the same, to keep the indexes in step.
            if (appointment->IsOnDate(date))
                rect.UnionRect(rect, CRect(column.left, band, column.right, band + rowHeight));
            date += oneDay;
        }
        rects.push_back(rect);
    }
    CZynPlannerPlacement::PlaceInRows(rects, bandStep);
    for (size_t i = 0; i < appointments.size(); ++i) {
        COleDateTime date = firstDay;
        for (const CRect& column : columns) {
            const COleDateTime nextDay = date + oneDay;
            // The day after is asked even behind the last column: a bar that goes on beyond the
            // days shown gets no gap at its right.
            const int right = column.right - (appointments[i]->IsOnDate(nextDay) ? 0 : 2 * gap);
            if (appointments[i]->IsOnDate(date))
                SetPlace(*appointments[i], CRect(column.left, rects[i].top, right, rects[i].bottom), date, onPaper);
            date = nextDay;
        }
    }
}
