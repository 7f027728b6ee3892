#pragma once
// The numbers and records of date and time pickers, and of the month calendar that they open.

#include "platform/controls/CommonControls.h"
#include "platform/system/Time.h"

constexpr LPCWSTR DATETIMEPICK_CLASSW = u"SysDateTimePick32";
constexpr LPCWSTR MONTHCAL_CLASSW = u"SysMonthCal32";

constexpr DWORD DTS_SHORTDATEFORMAT = 0x0000;
constexpr DWORD DTS_UPDOWN = 0x0001;   // arrows in place of the calendar
constexpr DWORD DTS_SHOWNONE = 0x0002; // a check box in front: there may be no date
constexpr DWORD DTS_LONGDATEFORMAT = 0x0004;
constexpr DWORD DTS_TIMEFORMAT = 0x0009; // always with arrows

constexpr UINT DTM_GETSYSTEMTIME = 0x1001; // lParam: SYSTEMTIME*; answers GDT_
constexpr UINT DTM_SETSYSTEMTIME = 0x1002; // wParam: GDT_
constexpr UINT DTM_GETMONTHCAL = 0x1008;   // the open calendar
constexpr DWORD GDT_VALID = 0;
constexpr DWORD GDT_NONE = 1;

constexpr UINT DTN_DATETIMECHANGE = UINT(-759);
constexpr UINT DTN_DROPDOWN = UINT(-754);
constexpr UINT DTN_CLOSEUP = UINT(-753);
struct NMDATETIMECHANGE {
    NMHDR nmhdr;
    DWORD dwFlags; // GDT_
    SYSTEMTIME st;
};
using LPNMDATETIMECHANGE = NMDATETIMECHANGE*;

constexpr UINT MCM_GETCURSEL = 0x1001;
constexpr UINT MCM_SETCURSEL = 0x1002;
constexpr UINT MCM_GETMINREQRECT = 0x1009;

constexpr UINT MCN_SELCHANGE = UINT(-749); // by keys too
constexpr UINT MCN_SELECT = UINT(-746);    // by a click on a day
struct NMSELCHANGE {
    NMHDR nmhdr;
    SYSTEMTIME stSelStart;
    SYSTEMTIME stSelEnd;
};
