#pragma once
// The cells of weeks and months and the appointments in them, one below the other, on the screen and on paper.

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
    BOOL crossDay; // what crosses midnight lasts for days, however short it is
    BOOL onPaper;

    // The last of them, as many as are dragged here, stand above the others.
    void Place(const std::vector<CZynAppointment*>& appointments, size_t dragged = 0) const;

private:
    std::vector<std::vector<CZynAppointment*>> SortIntoDays(const std::vector<CZynAppointment*>& appointments,
                                                            size_t dragged) const;
    void PlaceDay(size_t day, const std::vector<CZynAppointment*>& appointments) const;
    void Set(CZynAppointment& appointment, const CRect& rect, const COleDateTime& date) const;
};
