#pragma once
// What the captions of days and weeks say, on the screen and on paper.

#include "platform/platform.h"

class CZynPlannerManagerCtrl;

struct PlannerCaptions {
    // Of an hour, "9 AM", "9:00", or a large 9 with a small part behind it; that may be empty.
    struct HourLabel {
        CString number;
        CString behind;
        CString whole;
    };
    // isNamed: it tells morning from afternoon, as noon and midnight always do.
    static HourLabel GetHourLabel(int hour, DWORD style, DWORD draw, BOOL isNamed);

    // Of the days of a row, the longest first.
    static void GetDayFormats(CStringArray& formats, DWORD style);
    // On the first of a month some looks name it.
    static CString GetFormatOf(const COleDateTime& day, const CString& format, DWORD style, DWORD draw);
    enum WeekBarStyle { OfTheme, DateRanges, WeekNumbers, TextOfHost }; // the host's: by the control's hook

    // Formats for the days of a week's cells, the longest first. split: the number and, on a second line, the weekday.
    static void GetWeekFormats(CStringArray& formats, BOOL split);
    // In the cells of a month: the number, and now and then the month, as far as there is room for it.
    static CString GetDayInMonth(CDC* dc, const COleDateTime& day, BOOL isFirstCell, BOOL split, int width);
    static CString GetWeekendName(const COleDateTime& saturday); // of the column that both days share

    // Of the week that begins there, for a bar of that length.
    static CString GetWeekBarText(CDC* dc, int style, const COleDateTime& first, int length,
                                  CZynPlannerManagerCtrl& control, BOOL weekendTogether);
};
