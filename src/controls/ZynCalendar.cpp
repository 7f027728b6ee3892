/*
 * Keeps a calendar's selection, limits and scroll position as plain day and month numbers, turning
 * dates into numbers on the way in and back on the way out. A change to the selection updates an
 * ordered set of days, brings a month into view where needed, repaints, and then tells the host or
 * the window's owner. Scrolling by month can carry the selection along and notify in the same way.
 * A listener may destroy the window at that moment, so notifying comes last or is followed by a
 * check that the window still exists.
 */
#include "controls/ZynCalendar.h"

#include <algorithm>
#include <cmath>

#include "controls/ZynCalendarLocaleScope.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "frames/ZynDropShadowWnd.h"
#include "platform/system/DayNames.h"

IMPLEMENT_DYNCREATE(CZynCalendar, CZynWnd)

BEGIN_MESSAGE_MAP(CZynCalendar, CZynWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_ENABLE()
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_MOUSEWHEEL()
ON_WM_TIMER()
ON_WM_CANCELMODE()
ON_WM_KEYDOWN()
ON_WM_GETDLGCODE()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_SETCURSOR()
ON_MESSAGE(WM_PRINT, &CZynCalendar::OnPrint)
ON_MESSAGE(WM_PRINTCLIENT, &CZynCalendar::OnPrintClient)
ON_MESSAGE(WM_SETFONT, &CZynCalendar::OnSetFont)
ON_MESSAGE(WM_GETFONT, &CZynCalendar::OnGetFont)
ON_MESSAGE(WM_DPICHANGED, &CZynCalendar::OnDpiChanged)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynCalendar::OnDpiChanged)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynCalendar::OnSetControlVisualManagerMode)
ON_REGISTERED_MESSAGE(ZYLM_GET_ROUNDED_CORNERS_BORDER_COLOR, &CZynCalendar::OnGetBorderColor)
ON_COMMAND(101, &CZynCalendar::OnToday)
END_MESSAGE_MAP()

namespace
{

// If the call fails, the zeroed buffer gives 0, so the result stays within 0 to 9.
int GetLocaleDigit(LCTYPE type)
{
    WCHAR text[10] = {};
    GetLocaleInfoW(LOCALE_USER_DEFAULT, type, text, 10);
    return text[0] >= u'0' && text[0] <= u'9' ? text[0] - u'0' : 0;
}

// The days that can be selected when nobody has set others.
int FirstOfAllDays()
{
    return CZynCalendar::DayOf(COleDateTime(101, 1, 1, 0, 0, 0));
}

int LastOfAllDays()
{
    return CZynCalendar::DayOf(COleDateTime(9997, 12, 31, 0, 0, 0));
}

}

CZynCalendar::CZynCalendar() : m_nMinDay(FirstOfAllDays()), m_nMaxDay(LastOfAllDays())
{
    SetFirstDayOfWeek(-1);
    SetFirstWeekOfYear(-1);
    const COleDateTime dateToday = COleDateTime::GetCurrentTime();
    // SetDate compares the day's month with the first one shown, so that must be set beforehand.
    m_nFirstMonth = MonthOf(DayOf(dateToday));
    SetDate(dateToday);
}

CZynCalendar::~CZynCalendar() = default;

// --- Days and months by number

int CZynCalendar::DayOf(const COleDateTime& date)
{
    // Drops the time of day; an invalid date gives 0, the number for no date. Before 30 December
    // 1899 the numbers are negative while the fraction still counts forward within its day: -1.25
    // is 29 December at 06:00, and truncating gives -1 where rounding down would give -2.
    return date.GetStatus() == COleDateTime::valid ? int(std::trunc(date.m_dt)) : 0;
}

// March 2024 becomes 2024 * 12 + 2 = 24290. FirstDayOf reverses it: 24290 / 12 is 2024, and the
// remainder 2 plus 1 is March.
int CZynCalendar::MonthOf(int day)
{
    const COleDateTime date = ToDate(day);
    return date.GetYear() * 12 + date.GetMonth() - 1;
}

int CZynCalendar::FirstDayOf(int month)
{
    return DayOf(COleDateTime(month / 12, month % 12 + 1, 1, 0, 0, 0));
}

int CZynCalendar::GetDaysInMonth(int month, int year)
{
    return CZynCommonTools::GetDaysInMonth(month, year);
}

int CZynCalendar::StartOfWeek(int day) const
{
    // Sunday is 0 here. Adding 7 keeps the remainder from going negative: for a Sunday in a week
    // that begins on Monday, (0 - 1 + 7) % 7 = 6, so the week began six days earlier.
    const int dayOfWeek = ToDate(day).GetDayOfWeek() - 1;
    return day - (dayOfWeek - m_nFirstDayOfWeek + 7) % 7;
}

BOOL CZynCalendar::IsShown(int month) const
{
    return month >= m_nFirstMonth && month < m_nFirstMonth + m_nPanels;
}

// --- Selection

void CZynCalendar::SetFocusDay(int day)
{
    const int old = std::exchange(m_nFocusDay, day);
    if (old != day) {
        RedrawDate(old);
        RedrawDate(day);
    }
}

// Replaces the selection, or extends it when several days are allowed and add is set. The focus
// may move even if the selection then stays as it was.
BOOL CZynCalendar::SelectDate(const COleDateTime& date, BOOL add, BOOL notify, BOOL redraw)
{
    const int day = DayOf(date);
    if (!day || day < m_nMinDay || day > m_nMaxDay)
        return FALSE;
    if (!m_nFocusDay || !m_bMultiple || !add) // the keyboard goes on from there
        SetFocusDay(day);
    // Nothing would change, so nobody is notified. A selected day among several goes on from here
    // without add, since the others must be dropped.
    if (IsSelected(day) && (m_Selected.size() == 1 || (m_bMultiple && add)))
        return TRUE;
    // Collects the days whose look changes. Up to two are redrawn singly, as when one day replaces
    // another; beyond that the whole month area is.
    std::set<int> changed{day};
    if (!m_bMultiple || !add) {
        changed.insert(m_Selected.begin(), m_Selected.end());
        m_Selected.clear();
    }
    // Matters only when adding, as the set is otherwise empty by now. With a maximum of 3 and
    // three days selected, a fourth is refused.
    if (m_bMultiple && m_nMaxDays > 0 && int(m_Selected.size()) >= m_nMaxDays)
        return FALSE;
    m_Selected.insert(day);
    m_bSelectionChanged = TRUE;
    // A day out of sight makes its month the first one shown and lays everything out again,
    // whatever redraw says.
    if (!IsShown(MonthOf(day))) {
        m_nFirstMonth = MonthOf(day);
        RecalcLayout();
    } else if (redraw && m_hWnd) {
        if (changed.size() > 2)
            InvalidateRect(m_rectMonths);
        else
            for (int changedIndex : changed)
                RedrawDate(changedIndex);
    }
    if (notify)
        NotifySelChanged();
    return TRUE;
}

BOOL CZynCalendar::UnselectDate(const COleDateTime& date, BOOL notify, BOOL redraw)
{
    const int day = DayOf(date);
    if (!m_Selected.erase(day))
        return FALSE;
    m_bSelectionChanged = TRUE;
    if (redraw)
        RedrawDate(day);
    if (notify)
        NotifySelChanged();
    return TRUE;
}

BOOL CZynCalendar::SelectRange(const COleDateTime& dateFrom, const COleDateTime& dateTo, BOOL notify, BOOL redraw)
{
    // The ends may come in either order. The braces matter: they choose the form of minmax that
    // returns values, while the form with two arguments would return references to temporaries
    // that are already gone.
    const auto [nFrom, nTo] = std::minmax({DayOf(dateFrom), DayOf(dateTo)});
    CList<DATE, DATE> dates;
    for (int day = nFrom; day <= nTo; ++day)
        dates.AddTail(day);
    return SetSelectedDates(dates, notify, redraw);
}

std::set<int> CZynCalendar::DaysOf(const CList<DATE, DATE>& dates)
{
    // The set drops duplicates, and two times on one day become a single entry.
    std::set<int> days;
    for (POSITION pos = dates.GetHeadPosition(); pos;)
        days.insert(DayOf(COleDateTime(dates.GetNext(pos))));
    return days;
}

BOOL CZynCalendar::SetSelectedDates(const CList<DATE, DATE>& dates, BOOL notify, BOOL redraw)
{
    // Checked before clearing, so a refusal leaves the old selection alone. The count is that of
    // the list, duplicates included.
    if (!m_bMultiple || (m_nMaxDays > 0 && dates.GetCount() > m_nMaxDays))
        return FALSE;
    m_Selected.clear();
    // What can't be selected by hand can't be selected here.
    for (int day : DaysOf(dates))
        if (day && day >= m_nMinDay && day <= m_nMaxDay)
            m_Selected.insert(day);
    m_bSelectionChanged = TRUE;
    BOOL scrolled = FALSE;
    // The head of the list, not the earliest day, gets the focus and is brought into view. If it
    // was left out above, both stay as they were. An empty list gives 0, which the loop never
    // inserts.
    if (const int first = dates.IsEmpty() ? 0 : DayOf(COleDateTime(dates.GetHead())); IsSelected(first)) {
        SetFocusDay(first);
        if (!IsShown(MonthOf(first))) {
            m_nFirstMonth = MonthOf(first);
            scrolled = TRUE;
        }
    }
    if (scrolled)
        RecalcLayout();
    else if (redraw && m_hWnd)
        InvalidateRect(m_rectMonths);
    if (notify)
        NotifySelChanged();
    return TRUE;
}

void CZynCalendar::GetSelectedDates(CList<DATE, DATE>& dates, BOOL) const
{
    // The set is ordered, so the days are appended in ascending order.
    for (int day : m_Selected)
        dates.AddTail(day);
}

void CZynCalendar::ClearSelectedDates(BOOL notify, BOOL redraw)
{
    if (m_Selected.empty())
        return;
    m_Selected.clear();
    m_bSelectionChanged = TRUE;
    if (redraw && m_hWnd)
        InvalidateRect(m_rectMonths);
    if (notify)
        NotifySelChanged();
}

COleDateTime CZynCalendar::GetSelectionBound(BOOL first) const
{
    if (m_Selected.empty())
        return CZynCommonTools::GetNullDate();
    return ToDate(first ? *m_Selected.begin() : *m_Selected.rbegin());
}

BOOL CZynCalendar::IsDateSelected(const COleDateTime& date) const
{
    // The date must fall on midnight: noon of a selected day does not count as selected.
    return IsSelected(DayOf(date)) && date == ToDate(DayOf(date));
}

void CZynCalendar::EnableMultipleSelection(BOOL enable, int maxDays, BOOL weekSelection)
{
    m_bMultiple = enable;
    m_nMaxDays = maxDays;
    m_bWeekSelection = weekSelection;
    // Switching to single selection drops two or more selected days altogether instead of keeping
    // one, and sends no notification.
    if (enable || m_Selected.size() < 2)
        return;
    m_Selected.clear();
    if (m_hWnd)
        Invalidate();
}

void CZynCalendar::NotifyOwner(UINT message)
{
    if (!m_hWnd)
        return;
    if (CWnd* owner = GetOwner())
        owner->SendMessage(message, WPARAM(GetDlgCtrlID()), LPARAM(m_hWnd));
}

void CZynCalendar::NotifySelChanged()
{
    // A host that returns TRUE has dealt with the change, and the owner hears nothing.
    if (!m_pHost || !m_pHost->OnCalendarSelectionChanged())
        NotifyOwner(ZYLM_CALENDAR_ON_SELCHANGED);
}

void CZynCalendar::OnDatePicked(const COleDateTime& date)
{
    if (m_pHost)
        m_pHost->OnCalendarDatePicked(date);
}

// --- Scrolling

void CZynCalendar::ScrollTo(int month, BOOL moveSelection)
{
    month = std::clamp(month, GetMinMonth(), GetMaxMonth());
    if (month == m_nFirstMonth)
        return;
    m_nFirstMonth = month;
    // Moving the selection notifies listeners, who may destroy the window and this object with it.
    // The handle is therefore kept in a local and tested before members are touched again. A
    // calendar that had no window from the start is still laid out.
    const HWND hwnd = m_hWnd;
    if (moveSelection && !m_Selected.empty())
        SelectionFollowsScroll();
    if (!hwnd || ::IsWindow(hwnd))
        RecalcLayout();
}

// The days that were selected keep their place in the month when they scroll out of sight; weeks stay weeks.
void CZynCalendar::SelectionFollowsScroll()
{
    const int lastMonth = m_nFirstMonth + m_nPanels - 1;
    const int firstShown = std::max(FirstDayOf(m_nFirstMonth), m_nMinDay);
    const int lastShown = std::min(LastDayOf(lastMonth), m_nMaxDay);
    const int first = *m_Selected.begin();
    const int last = *m_Selected.rbegin();
    // The distance between the ends, one less than the days covered: 4 is a five-day week, 6 a
    // full one.
    const int span = last - first;
    const BOOL weeks = m_bMultiple && m_bWeekSelection && (span == 4 || span >= 6) && StartOfWeek(first) == first;
    const BOOL before = first < firstShown;
    // Stays put while the first day is in sight; a selection of weeks must also end in sight.
    if (!before && first <= lastShown && !(weeks && last > lastShown))
        return;

    int from = first;
    int to;
    // Both ends of the shift are starts of weeks, so weekdays are kept. One week also keeps its
    // row: with weeks from Monday, 11 to 17 March 2024 is in the third row. Going to April, from
    // is 26 February and to is 1 April, a shift of 35 days to 15 April, again the third row.
    // Longer selections begin at the target week itself.
    if (weeks) {
        if (span == 4 || span == 6)
            from = StartOfWeek(FirstDayOf(MonthOf(first)));
        to = StartOfWeek(before ? firstShown : FirstDayOf(lastMonth));
    } else {
        // A shorter month pulls the day back to its end: from 31 January 2023 to February, the
        // offset 30 would overshoot, so 28 February is taken.
        const int month = before ? m_nFirstMonth : lastMonth;
        const int dayOfMonth = first - FirstDayOf(MonthOf(first));
        to = std::clamp(std::min(FirstDayOf(month) + dayOfMonth, LastDayOf(month)), firstShown, lastShown);
    }
    if (m_bShiftSelectionOnScroll)
        ShiftSelection(to - from);
}

void CZynCalendar::ShiftSelection(int days)
{
    // Must be read before the set is replaced. The focus moves along only if it was on a selected
    // day.
    const BOOL focus = IsSelected(m_nFocusDay);
    std::set<int> shifted;
    // Days pushed past the limits are dropped, so the selection can shrink or even become empty.
    for (int day : m_Selected)
        if (day + days >= m_nMinDay && day + days <= m_nMaxDay)
            shifted.insert(day + days);
    m_Selected = std::move(shifted);
    if (focus)
        m_nFocusDay = std::clamp(m_nFocusDay + days, m_nMinDay, m_nMaxDay);
    m_bSelectionChanged = TRUE;
    NotifySelChanged();
}

// --- What it shows

void CZynCalendar::SetFirstDayOfWeek(int day)
{
    // The locale's week begins with Monday as 0.
    m_nFirstDayOfWeek = day < 0 ? (GetLocaleDigit(LOCALE_IFIRSTDAYOFWEEK) + 1) % 7 : day % 7;
    RecalcLayout();
}

void CZynCalendar::SetFirstWeekOfYear(int rule)
{
    m_nFirstWeekOfYear = rule < 0 ? GetLocaleDigit(LOCALE_IFIRSTWEEKOFYEAR) : rule;
    RecalcLayout();
}

void CZynCalendar::SetMinDate(const COleDateTime& date)
{
    // A null or invalid date lifts the limit. Days already selected outside a new limit stay
    // selected; only the focus is pulled in, and a focus of 0 remains none.
    m_nMinDay = DayOf(date) ? DayOf(date) : FirstOfAllDays();
    if (m_nFocusDay)
        m_nFocusDay = std::max(m_nFocusDay, m_nMinDay);
    if (m_hWnd)
        Invalidate();
}

void CZynCalendar::SetMaxDate(const COleDateTime& date)
{
    m_nMaxDay = DayOf(date) ? DayOf(date) : LastOfAllDays();
    if (m_nFocusDay)
        m_nFocusDay = std::min(m_nFocusDay, m_nMaxDay);
    if (m_hWnd)
        Invalidate();
}

BOOL CZynCalendar::EnsureVisible(const COleDateTime& date, BOOL recalcLayout)
{
    const int day = DayOf(date);
    if (!day || day < m_nMinDay || day > m_nMaxDay)
        return FALSE;
    // A caller that passes FALSE for recalcLayout has to lay the calendar out itself, as the month
    // has already changed.
    if (!IsShown(MonthOf(day))) {
        m_nFirstMonth = MonthOf(day);
        if (recalcLayout)
            RecalcLayout();
    }
    return TRUE;
}

void CZynCalendar::EnableTodayButton(BOOL show)
{
    m_bTodayButton = show;
    RecalcLayout();
}

void CZynCalendar::EnableWeekNumbers(BOOL show)
{
    m_bWeekNumbers = show;
    RecalcLayout();
}

LRESULT CZynCalendar::OnDpiChanged(WPARAM, LPARAM)
{
    if (m_bPopup) { // its field is elsewhere now
        // The null date tells the host that the choice was cancelled.
        OnDatePicked(CZynCommonTools::GetNullDate());
        return 0;
    }
    const LRESULT result = Default();
    OnSetFont(WPARAM(m_hFont), TRUE); // measures anew
    return result;
}

void CZynCalendar::SetThemeMode(BOOL on)
{
    m_bVisualManagerStyle = m_btnToday.useTheme = on;
    // The frame and child windows are included because the border and the today button follow the
    // theme too.
    if (m_hWnd)
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME | RDW_ALLCHILDREN);
}

LRESULT CZynCalendar::OnSetControlVisualManagerMode(WPARAM wParam, LPARAM)
{
    SetThemeMode(BOOL(wParam));
    return 0;
}

void CZynCalendar::SetMarkedDates(const CArray<DATE, DATE>& dates, BOOL redraw)
{
    m_Marked.clear();
    for (INT_PTR i = 0; i < dates.GetSize(); ++i) {
        const int day = DayOf(COleDateTime(dates[i]));
        // Days outside the months now shown are not remembered, so marks have to be set again
        // after scrolling.
        if (day && IsShown(MonthOf(day)))
            m_Marked.insert(day);
    }
    if (redraw && m_hWnd)
        InvalidateRect(m_rectMonths);
}

void CZynCalendar::SetDateColor(const COleDateTime& date, COLORREF clr)
{
    const int day = DayOf(date);
    // Removing the entry makes GetDateColor answer NoColor again.
    if (clr == NoColor)
        m_DayColors.erase(day);
    else
        m_DayColors[day] = clr;
    RedrawDate(day);
}

BOOL CZynCalendar::IsDateMarked(const COleDateTime& date) const
{
    return m_Marked.count(DayOf(date)) != 0;
}

BOOL CZynCalendar::IsDateMarked(int year, int month, int day) const
{
    return IsDateMarked(COleDateTime(year, month, day, 0, 0, 0));
}

COLORREF CZynCalendar::GetDateColor(const COleDateTime& date) const
{
    const auto found = m_DayColors.find(DayOf(date));
    return found == m_DayColors.end() ? NoColor : found->second;
}

CString CZynCalendar::GetDayName(int column) const
{
    const int sunday = 1; // 31 December 1899
    std::array<std::u16string, 7> names;
    for (int day = 0; day < 7; ++day)
        names[size_t(day)] = ToDate(sunday + day).Format(u"%a");
    // The names start with Sunday. If the week begins on Monday (1), column 0 takes name 1, and
    // column 6 wraps around to 7 % 7 = 0, Sunday.
    return platform::ShortenDayName(names, size_t(column + m_nFirstDayOfWeek) % 7, size_t(m_nDayNameLetters)).c_str();
}

// --- For screen readers: it has no parts of its own

HRESULT CZynCalendar::get_accName(VARIANT, BSTR* name)
{
    CString shownName;
    GetWindowText(shownName);
    return Answer(name, shownName.IsEmpty() ? CString(u"CalendarCtrl") : shownName);
}

HRESULT CZynCalendar::get_accValue(VARIANT, BSTR* value)
{
    const auto format = [](int day) { return ToDate(day).Format(u"%d.%m.%Y"); };
    CString valueText;
    if (!m_Selected.empty())
        valueText = format(*m_Selected.begin());
    // Two days are listed with a comma; from three on only the ends appear, even with gaps: 3, 5
    // and 9 March 2024 read as 03.03.2024 - 09.03.2024.
    if (m_Selected.size() > 1)
        valueText += (m_Selected.size() == 2 ? u", " : u" - ") + format(*m_Selected.rbegin());
    return AnswerUnlessEmpty(value, valueText);
}

HRESULT CZynCalendar::get_accRole(VARIANT, VARIANT* role)
{
    return role ? Answer(role, ROLE_SYSTEM_CLIENT) : E_INVALIDARG;
}

HRESULT CZynCalendar::get_accHelp(VARIANT, BSTR* help)
{
    return Answer(help, u"ZynCalendar");
}
