#pragma once
// Times as pixels, and what a Gantt chart's headers call them. Knows no window.

#include <vector>

#include "platform/platform.h"

struct CZynGanttPeriod {
    COleDateTime start;
    COleDateTime end;
};

struct CZynGanttChartHeader {
    enum TimeFormat { NoTime, HoursOnly, MinutesOnly, HoursAndMinutes };

    BOOL visible = TRUE;
    BOOL atTop = TRUE;
    UINT textFormat = 0; // DT_ alignment
    int height = 21;
    COleDateTimeSpan unit = COleDateTimeSpan(1, 0, 0, 0);
    CString dateFormat; // "Long", "Short", a picture or nothing
    int timeFlag = NoTime;

    CString Format(const COleDateTime& time) const;
};

struct CZynGanttHeaderCell {
    CRect cellRect = CRect(0, 0, 0, 0);
    CRect columnRect = CRect(0, 0, 0, 0); // below it, through all rows
    CRect headerRect = CRect(0, 0, 0, 0);
    COleDateTime start;
    COleDateTimeSpan length;
    const CZynGanttChartHeader* header = nullptr;

    BOOL IsSame(const CZynGanttHeaderCell& other) const { return header == other.header && start == other.start; }
    CString GetText() const; // all of it, whatever fits into the cell
};

struct CZynGanttTimeScale {
    COleDateTime leftMostTime;
    COleDateTimeSpan delta; // of a pixel
    COleDateTimeSpan majorInterval;
    COleDateTimeSpan minorInterval;
    int left = 0; // where the leftmost time stands

    int TimeToX(const COleDateTime& time) const;
    COleDateTime XToTime(int x) const;
    COleDateTime SnapTime(const COleDateTime& time) const; // the nearest line
    int GetPixels(const COleDateTimeSpan& span) const;

    // The finest units whose names fit: the lower header's, and a coarser one above it.
    void ChooseUnits(CZynGanttChartHeader& upper, CZynGanttChartHeader& lower, const TEXTMETRIC& font, int margin);
    // The calendar's quarter hour, hour, four hours, day, week, month or year around a time.
    static CZynGanttPeriod GetPeriod(const COleDateTimeSpan& unit, const COleDateTime& time);
    // The periods from the leftmost time up to x; stops where the calendar ends.
    template <class Visit>
    void ForEachPeriod(const COleDateTimeSpan& unit, int right, Visit visit) const
    {
        constexpr int Narrowest = 3;
        if (GetPixels(unit) <= Narrowest)
            return;
        for (COleDateTime time = leftMostTime; TimeToX(time) < right;) {
            const CZynGanttPeriod period = GetPeriod(unit, time);
            if (period.end.GetStatus() != COleDateTime::valid || period.end <= time || !visit(period))
                return;
            time = period.end;
        }
    }
};

struct CZynGanttRoute {
    // From the source bar's corner to the target's edge, around the bar where that is in the way.
    static std::vector<CPoint> Make(int type, const CRect& source, const CRect& target, BOOL toMilestone, int rowHeight,
                                    double dpiScale);
};
