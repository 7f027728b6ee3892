#pragma once
// What all parts of the planner speak of: the two option words, the areas that a point can hit, how a day looks.

#include "platform/platform.h"

class CZynAppointment;

using CZynAppointmentArray = CArray<CZynAppointment*, CZynAppointment*>;

// A colour that isn't set: the view's or the theme's holds.
constexpr COLORREF PlannerNoColor = CLR_DEFAULT;

// What GetStyleFlags answers. The strip is the bar at an appointment's edge that shows its duration.
struct CZynPlannerStyle {
    enum : DWORD {
        GradientBody = 0x1,
        RoundCorners = 0x2,
        ThickSelection = 0x4,
        LongTimesAsText = 0x8,
        FlatStrip = 0x10,
        NoStrip = 0x20,
        NoImages = 0x40,
        NoRecurrenceIcon = 0x80,
        NoStripsInGrid = 0x100,
        WeekBar = 0x200,
        BoldCaptions = 0x400,
        SplitCaptions = 0x800, // number left, weekday beside it
        NoMoreIcons = 0x1000,
        MoreIconsPerDay = 0x2000,
        MoreIconsCentred = 0x4000,
        NoShadow = 0x8000,
        ClosedFrame = 0x10000,        // only with ThickSelection
        PlannerColorInBody = 0x20000, // of appointments without a colour
        StripOnLong = 0x40000,
        StripInMonthAndWeek = 0x80000,
        BoldTodayAndFirst = 0x100000,
        LargeCaptions = 0x200000,
        UpperCaseCaptions = 0x400000,
        TwoLineDayCaptions = 0x800000,
        BoldWeekdays = 0x1000000,
        BoldWeekdayOfToday = 0x2000000,
        LargeWeekdays = 0x4000000,
        UpperCaseWeekdays = 0x8000000,
        WeekBarWideAsCaption = 0x10000000,
        WeekBarBesideCaption = 0x20000000, // else it begins below the captions
        SmallHours = 0x40000000,
        TimeLineAcrossDays = 0x80000000
    };
};

// What GetDrawFlags answers; 0x400 means nothing.
struct CZynPlannerDraw {
    enum : DWORD {
        MinutesWithHour = 0x1,
        BoldCurrentHour = 0x2,
        NoMarkerInTimeBar = 0x4,
        WorkingHoursInTimeBar = 0x8,
        MarkerInBand = 0x10,
        MarkerInSchedule = 0x20,
        MarkerOnTop = 0x40,
        LongDateCaptions = 0x80,
        WeekAsksDayKind = 0x100,
        MonthOnFirst = 0x200,
        BoldLong = 0x800,
        BoldTimed = 0x1000,       // in days and the schedule
        BoldTimedInCells = 0x2000 // in weeks and months
    };
};

// Which appointments show their times as text.
struct CZynPlannerTimes {
    enum {
        OfTimed = 1,
        OfLong = 2,
        NotWhenPlain = 4 // at midnight, or on the edges of a row
    };
};

struct CZynPlannerHit {
    enum {
        Nowhere,
        TimeBar,
        WeekBarStrip,
        Header,
        AllDayArea,
        Resource,
        Cells,
        DayCaption,
        WeekCaption,
        UpIcon,
        DownIcon,
        Appointment,
        MoveGrip,
        TopEdge,
        BottomEdge,
        LeftEdge,
        RightEdge
    };
};

// Filled by GetDayKind, whose answer is one of the kinds.
struct CZynPlannerDayDetails {
    enum { AskEachStep, NonWorking, Working, ByHours };

    COLORREF workingColor = PlannerNoColor;
    COLORREF nonWorkingColor = PlannerNoColor;
    COLORREF textColor = PlannerNoColor;
    CString text;
    CRect margins = CRect(4, 4, 4, 4);
};
