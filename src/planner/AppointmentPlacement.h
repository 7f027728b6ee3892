#pragma once
// Where appointments stand, on the screen and on paper: among the hours of days, or in the cells of weeks and months.

#include <span>

#include "planner/ZynAppointment.h"

// Cells of the days in their order. A line's width is left free between them.
struct DayCells {
    // Two columns of three; Saturday and Sunday share one.
    static std::vector<CRect> OfWeek(const CRect& area, const COleDateTime& firstDay, int line);
    // A row for each week; the days of the weekend may share a column.
    static std::vector<CRect> OfWeeks(const CRect& area, const COleDateTime& firstDay, int weeks, BOOL weekendTogether,
                                      int line);
};

struct CellPlacement {
    const std::vector<CRect>& cells; // of the days in their order; those of a row have the same top
    COleDateTime firstDay;
    int captionHeight;
    int rowHeight;
    int rowStep;
    int line;      // the width of one
    int gap;       // where an appointment ends
    BOOL crossDay; // what crosses midnight lasts for days, however short it is
    BOOL onPaper;

    // The last of them, as many as are dragged here, stand above the others.
    void Place(const std::vector<CZynAppointment*>& appointments, size_t dragged = 0) const;

private:
    std::vector<std::vector<CZynAppointment*>> SortIntoDays(const std::vector<CZynAppointment*>& appointments,
                                                            size_t dragged) const;
    void PlaceDay(size_t day, const std::vector<CZynAppointment*>& appointments) const;
};

// Those of one kind only, as its functions say.
struct HourPlacement {
    const std::vector<CRect>& columns; // of the days in their order
    COleDateTime firstDay;
    int minutesOfRow;
    int rowHeight;
    int midnight; // where that row stands, or would
    int band;     // where the first of those stands that last for days
    int bandStep;
    int line;    // the width of one
    int gap;     // twice before the next day
    int between; // those that overlap
    BOOL onPaper;

    void PlaceTimed(const std::vector<CZynAppointment*>& appointments) const;
    void PlaceLong(const std::vector<CZynAppointment*>& appointments) const;
};
