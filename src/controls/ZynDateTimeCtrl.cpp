/*
 * Holds a date and time with its limits and turns key presses into changes of it, one part at a
 * time. OnKeyDown sorts the keys and hands them to the editing methods, which work on the part at
 * m_nCurrent. These split m_Date into fields, change them and put them back through TakeFields or
 * TakeIfNew, which refuse a date that doesn't exist or lies outside the limits. Take stores the
 * value and OnDateChanged tells the parent, which may destroy the window in answer. m_Parts must
 * be filled before keys arrive; RecalcLayout does that through BuildParts.
 */
#include "controls/ZynDateTimeCtrl.h"

#include <algorithm>
#include <array>

#include "controls/SeparatorKey.h"
#include "controls/ZynCalendarLocaleScope.h"
#include "core/ZynCommonTools.h"

// What it holds and how it is edited.

namespace
{

constexpr int FirstYear = 100, LastYear = 9998;
// Differs from -1 so that EnterLetter and OnKeyDown still see that something was typed, while
// EnterDigit, which asks for less than 0, begins a new number.
constexpr int NoSecondDigit = -2; // a number was typed that doesn't go on
const COleDateTime firstDate(FirstYear, 1, 1, 0, 0, 0), lastDate(LastYear, 12, 31, 23, 59, 59);

BOOL IsNull(const COleDateTime& date)
{
    return date == CZynCommonTools::GetNullDate();
}

BOOL IsDatePart(CZynDateTimeCtrl::Kind kind)
{
    return kind >= CZynDateTimeCtrl::DayPart && kind <= CZynDateTimeCtrl::YearPart;
}

// AmPmPart lies between MinutePart and SecondPart in the enum, so a range test would let it in,
// and GetSeparator would put a colon before AM instead of a space.
BOOL IsTimePart(CZynDateTimeCtrl::Kind kind)
{
    return kind == CZynDateTimeCtrl::HourPart || kind == CZynDateTimeCtrl::MinutePart ||
           kind == CZynDateTimeCtrl::SecondPart;
}

// In the century that is shown, unless that leads out of the hundred years before the latest one.
int GetYearOfTwoDigits(int number, int shown, int latest)
{
    // With 2090 as the latest year, 26 typed over 2024 gives 2026. Over 1985 it gives 1926 at
    // first, which is before 1991 and so becomes 2026. 95 typed over 2024 gives 2095, which is too
    // late and becomes 1995.
    const int year = number + shown / 100 * 100;
    if (year < latest - 99)
        return number + latest / 100 * 100;
    return year <= latest ? year : number + (latest - 100) / 100 * 100;
}

int Wrap(int value, int first, int last)
{
    return value < first ? last : value > last ? first : value;
}

}

CZynDateTimeCtrl::CZynDateTimeCtrl()
    : m_bThemedLook(SystemInfo().m_bControlsVisualManagerStyle), m_Date(COleDateTime::GetCurrentTime()),
      m_DateMin(firstDate), m_DateMax(lastDate)
{
}

// --- Options

void CZynDateTimeCtrl::SetState(WORD options, WORD mask)
{
    // The added bits still pass through the mask, so a call whose mask leaves out date and time
    // doesn't change them.
    if (!(options & (ShowDate | ShowTime)))
        options |= ShowDate | ShowTime;
    m_nOptions = WORD((m_nOptions & ~mask) | (options & mask));
    // The list needs the button to open it, so the button comes on even if the mask doesn't name
    // it.
    if (options & mask & ListDropDown)
        m_nOptions |= DropButton;
    RecalcLayout();
}

void CZynDateTimeCtrl::SetListMode(BOOL on)
{
    m_bListMode = on;
    RecalcLayout();
}

void CZynDateTimeCtrl::SetAutoResize(BOOL on)
{
    m_bAutoResize = on;
    RecalcLayout();
}

// --- Parts and texts

void CZynDateTimeCtrl::BuildParts()
{
    // The rectangles stay empty here; RecalcLayout places the parts afterwards.
    m_Parts.clear();
    const auto add = [this](std::initializer_list<Kind> kinds) {
        for (Kind kind : kinds)
            m_Parts.push_back({kind, CRect(0, 0, 0, 0)});
    };
    if (Has(ShowCheckBox) && !m_pAttachedCalendar)
        add({CheckPart});
    m_strDateSeparator = ReadLocale(LOCALE_SDATE);
    m_strTimeSeparator = ReadLocale(LOCALE_STIME);
    if (Has(ShowDate)) {
        // LOCALE_IDATE is a digit that matches the DateOrder values: "1" gives DayMonthYear, "2"
        // YearMonthDay. Without an answer the month comes first.
        const CString order = ReadLocale(LOCALE_IDATE);
        const int dateOrder = m_nDateOrder != OrderFromLocale ? m_nDateOrder
                              : order.IsEmpty()               ? MonthDayYear
                                                              : order[0] - u'0';
        if (dateOrder == DayMonthYear)
            add({DayPart, MonthPart, YearPart});
        else if (dateOrder == YearMonthDay)
            add({YearPart, MonthPart, DayPart});
        else
            add({MonthPart, DayPart, YearPart});
    }
    if (Has(ShowTime)) {
        add({HourPart, MinutePart});
        if (Has(ShowSeconds))
            add({SecondPart});
        // Overwrites Clock24 at each rebuild, so a caller who wants a clock of his own has to
        // clear ClockFromLocale as well.
        if (Has(ClockFromLocale))
            Set(Clock24, ReadLocale(LOCALE_ITIME).Left(1) == u"1");
        if (!Has(Clock24))
            add({AmPmPart});
    }
    // Upper case, because EnterLetter compares the first character with key codes from A to Z. The
    // fallbacks below keep that first character there to be read.
    m_strAm = ReadLocale(LOCALE_S1159).MakeUpper();
    if (m_strAm.IsEmpty())
        m_strAm = u"AM";
    m_strPm = ReadLocale(LOCALE_S2359).MakeUpper();
    if (m_strPm.IsEmpty())
        m_strPm = u"PM";
}

CString CZynDateTimeCtrl::GetPartText(Kind kind, const COleDateTime& date) const
{
    CString text;
    switch (kind) {
    case DayPart: return date.Format(u"%d");
    case MonthPart:
        return date.Format(m_nMonthFormat == LongMonth ? u"%B" : m_nMonthFormat == MonthNumber ? u"%m" : u"%b");
    case YearPart: text.Format(u"%04d", date.GetYear()); break;
    case HourPart: return date.Format(Has(Clock24) ? u"%H" : u"%I");
    case MinutePart: return date.Format(u"%M");
    case SecondPart: return date.Format(u"%S");
    case AmPmPart:
        // Some locales have no AM and PM texts of their own, and %p then yields nothing.
        text = date.Format(u"%p");
        if (text.IsEmpty())
            text = date.GetHour() > 11 ? m_strPm : m_strAm;
        break;
    default: break;
    }
    return text;
}

// Between day and month stands the date separator, between hour and minute the time separator;
// where the sort changes, as from year to hour, a space. Nothing follows the last part.
CString CZynDateTimeCtrl::GetSeparator(size_t part) const
{
    if (part + 1 >= m_Parts.size())
        return {};
    const Kind kind = m_Parts[part].kind;
    const Kind next = m_Parts[part + 1].kind;
    if (IsDatePart(kind) && IsDatePart(next))
        return m_strDateSeparator;
    return IsTimePart(kind) && IsTimePart(next) ? m_strTimeSeparator : CString(u" ");
}

CString CZynDateTimeCtrl::GetText() const
{
    CString text;
    // HasCheckBox is 0 or 1 and so serves as the index of the first part that has a text.
    for (size_t i = HasCheckBox(); i < m_Parts.size(); ++i)
        text += GetPartText(m_Parts[i].kind, m_Date) + GetSeparator(i);
    return text;
}

// --- The value

void CZynDateTimeCtrl::SetDateTime(const COleDateTime& date)
{
    // While the control has the focus the typing goes on, since the owner may set the same field
    // again in answer to a change.
    if (!(date == m_Date) && ::GetFocus() != m_hWnd)
        ForgetTyping(); // of another record
    m_Date = date;
    m_nTypedDay = 0;
    if (HasCheckBox()) {
        Set(Checked, !IsNull(date));
        if (HasSpin() && m_wndSpin.m_hWnd)
            m_wndSpin.EnableWindow(Has(Checked) && IsWindowEnabled());
    }
    if (m_hWnd)
        Invalidate();
}

// m_Date keeps its hidden fields, and only the result is trimmed: without a date part it gets
// today's date, without a time part midnight, and seconds that aren't shown become 0.
DATE CZynDateTimeCtrl::GetDateTime() const
{
    if (Has(ShowCheckBox) && !Has(Checked)) // without the box, what is seen counts
        return 0;
    Fields fields = Split(m_Date);
    if (!Has(ShowDate)) {
        const Fields today = Split(COleDateTime::GetCurrentTime());
        fields.year = today.year;
        fields.month = today.month;
        fields.day = today.day;
    }
    if (!Has(ShowTime))
        fields.hour = fields.minute = fields.second = 0;
    if (!Has(ShowSeconds))
        fields.second = 0;
    return COleDateTime(fields.year, fields.month, fields.day, fields.hour, fields.minute, fields.second);
}

void CZynDateTimeCtrl::SetMinDate(DATE date)
{
    COleDateTime dateMin(date);
    if (IsNull(dateMin))
        dateMin = firstDate; // no limit
    // A limit that would leave no range is ignored. To move 2020-2021 to 2030-2031, set the
    // maximum first, or the new minimum is refused.
    if (dateMin >= m_DateMax)
        return;
    m_DateMin = dateMin;
    if (m_Date < m_DateMin)
        Take(m_DateMin);
}

void CZynDateTimeCtrl::SetMaxDate(DATE date)
{
    COleDateTime dateMax(date);
    if (IsNull(dateMax))
        dateMax = lastDate; // no limit
    if (dateMax <= m_DateMin)
        return;
    // 5 March 0:00 becomes 4 March 23:59:59, so that the 4th is allowed to its last second and the
    // 5th not at all.
    if (dateMax.GetHour() == 0 && dateMax.GetMinute() == 0)
        dateMax -= COleDateTimeSpan(0, 0, 1, 0);
    m_DateMax = dateMax;
    if (m_Date > m_DateMax)
        Take(m_DateMax);
}

CZynDateTimeCtrl::Fields CZynDateTimeCtrl::Split(const COleDateTime& date)
{
    return {date.GetYear(), date.GetMonth(), date.GetDay(), date.GetHour(), date.GetMinute(), date.GetSecond()};
}

void CZynDateTimeCtrl::Fields::KeepDayInMonth()
{
    day = std::min(day, CZynCommonTools::GetDaysInMonth(month, year));
}

BOOL CZynDateTimeCtrl::IsAllowed(const COleDateTime& date) const
{
    // The status sorts out what can't exist, such as 31 April or hour 27. Both limits belong to
    // the range.
    return date.GetStatus() == COleDateTime::valid && date >= m_DateMin && date <= m_DateMax;
}

void CZynDateTimeCtrl::Take(const COleDateTime& date)
{
    m_Date = date;
    if (m_hWnd)
        Invalidate();
    // Comes last, as the parent may destroy the window while it handles the message. Callers that
    // go on after Take need to test the handle.
    OnDateChanged();
}

void CZynDateTimeCtrl::TakeIfNew(const COleDateTime& date)
{
    // A step or jump makes the typed day stale, even if the date is then refused.
    m_nTypedDay = 0;
    if (!(date == m_Date) && IsAllowed(date))
        Take(date);
}

BOOL CZynDateTimeCtrl::TakeFields(const Fields& fields)
{
    const COleDateTime date(fields.year, fields.month, fields.day, fields.hour, fields.minute, fields.second);
    if (!IsAllowed(date))
        return FALSE;
    Take(date);
    return TRUE;
}

void CZynDateTimeCtrl::OnDateChanged()
{
    if (!m_hWnd)
        return;
    SystemInfo().NotifyWinEvent(EVENT_OBJECT_VALUECHANGE, m_hWnd, OBJID_CLIENT, CHILDID_SELF);
    // SendMessage returns only when the parent has dealt with the change, so the parent can
    // already read the new value by GetDateTime.
    if (CWnd* parent = GetParent())
        parent->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), 0), LPARAM(m_hWnd));
}

// --- Typing

// Each part takes as many digits as its number may have, and leads to the next.
void CZynDateTimeCtrl::EnterDigit(int digit)
{
    if (GetCurrentKind() == CheckPart)
        MoveBy(1); // Space has switched it on, and the date follows
    else if (m_strTypedMonth.GetLength() > 1)
        MoveBy(1); // 05mar2019: the month is told
    m_strTypedMonth.Empty();
    const BOOL first = m_nPendingDigit < 0;
    const int number = first ? digit : m_nPendingDigit * 10 + digit;
    m_nTypedDigits = first ? 1 : m_nTypedDigits + 1;
    int most = 2;
    int pending = number;
    const Kind kind = GetCurrentKind();
    Fields fields = Split(m_Date);
    switch (kind) {
    case DayPart:
        fields.day = number;
        // 31 typed in September is shown as 30, but kept here as 31. When the month is then typed
        // as 12, KeepTypedDay brings back the 31st.
        m_nTypedDay = number > 28 && number <= 31 ? number : 0;
        if (m_nTypedDay)
            fields.KeepDayInMonth();
        break;
    case MonthPart: // also where it is shown by name
        // 1 is taken as January and waits for a second digit, while 5 is complete at once. A
        // leading 0 leaves the month as it is until 05 is told.
        if (number >= 1 && number <= 12) {
            fields.month = number;
            KeepTypedDay(fields);
            most = digit > 1 ? 1 : 2; // no month begins with it
        }
        break;
    case YearPart:
        if (!m_bTwoDigitYear) {
            // Replaces one digit of the shown year, from the left. Over 2024, typing 1985 gives
            // 1024, 1924, 1984 and 1985 if the limits allow them all.
            const int unit = std::array{1000, 100, 10, 1}[size_t(std::min(m_nTypedDigits, 4) - 1)];
            fields.year = std::min(fields.year + (digit - fields.year / unit % 10) * unit, LastYear);
            most = 4;
        } else if (m_nTypedDigits <= 2) {
            fields.year = GetYearOfTwoDigits(number, fields.year, m_nMaxTwoDigitYear);
            const int century = m_nMaxTwoDigitYear / 100;
            most = number == century || number == century - 1 ? 4 : 2; // 19 may be the beginning of 1950
        } else {
            fields.year = m_nTypedDigits == 4 ? number : fields.year;
            most = 4;
        }
        KeepTypedDay(fields);
        break;
    case HourPart:
        if (Has(Clock24)) {
            fields.hour = number;
        } else {
            // Keeps the half of the day: at 3 PM a typed 1 gives 13, and a 2 after it makes 12,
            // which is 0 + 12, noon. After a 1, the digit 4 counts alone, as there is no hour 14
            // on this clock.
            fields.hour = (number > 12 ? digit : number) % 12 + (fields.hour >= 12 ? 12 : 0);
            pending = digit <= 1 ? digit : NoSecondDigit;
        }
        break;
    case MinutePart: fields.minute = number; break;
    case SecondPart: fields.second = number; break;
    default: return;
    }
    // Kept apart from the object, which the parent may have deleted along with the window when
    // TakeFields returns.
    const HWND hwnd = m_hWnd;
    const BOOL taken = TakeFields(fields);
    if (!::IsWindow(hwnd))
        return;
    if (m_nTypedDigits < most) {
        m_nPendingDigit = pending;
        return;
    }
    // On a 24-hour clock, 2 and 7 make 27, which is refused, but the 2 stays, so that a 3 typed
    // next gives 23. A year begins anew instead.
    if (taken || kind == YearPart) // else another second digit may follow
        m_nPendingDigit = -1;
    if (taken && m_nCurrent + 1 < int(m_Parts.size()))
        MoveBy(1);
}

// 31 12 is typed while the field shows a day of September.
void CZynDateTimeCtrl::KeepTypedDay(Fields& fields) const
{
    if (m_nTypedDay)
        fields.day = m_nTypedDay;
    fields.KeepDayInMonth();
}

void CZynDateTimeCtrl::ForgetTyping()
{
    m_nPendingDigit = -1;
    m_nTypedDay = 0;
    m_strTypedMonth.Empty();
}

void CZynDateTimeCtrl::GoOnTyping(const Typing& typing)
{
    // The part is an index and isn't checked, so the field that goes on must have the same parts
    // as the one where typing began.
    MoveToPart(typing.part);
    m_nPendingDigit = typing.pendingDigit;
    m_nTypedDigits = typing.digits;
    m_nTypedDay = typing.day;
    m_strTypedMonth = typing.month;
}

void CZynDateTimeCtrl::SetMonth(Fields& fields, int month) const
{
    // From 30 April a step leads to 31 May, not 30 May. Day 31 is set first and then cut down to
    // the length of the new month.
    const BOOL lastDay = fields.day == CZynCommonTools::GetDaysInMonth(fields.month, fields.year);
    fields.month = month;
    if (lastDay) // stays the last one
        fields.day = 31;
    fields.KeepDayInMonth();
}

// The month whose name begins so: the next one for a single letter, the shown one may stay for more.
static int FindMonth(const CString& letters, int year, int shownMonth)
{
    // A single letter skips the shown month, so J pressed in January leads to June. With JU the
    // search starts at June itself, which stays.
    for (int i = letters.GetLength() > 1 ? 0 : 1; i < 12; ++i) {
        const int month = (shownMonth - 1 + i) % 12 + 1;
        const COleDateTime date(year, month, 1, 0, 0, 0);
        for (LPCTSTR format : {u"%B", u"%b"})
            if (date.Format(format).MakeUpper().Left(letters.GetLength()) == letters)
                return month;
    }
    return 0;
}

void CZynDateTimeCtrl::EnterLetter(WCHAR letter)
{
    if (m_nPendingDigit != -1 && GetCurrentKind() == DayPart && m_nMonthFormat != MonthNumber &&
        m_nCurrent + 1 < int(m_Parts.size()) && m_Parts[m_nCurrent + 1].kind == MonthPart)
        MoveBy(1); // 5mar: the day has one digit
    m_nPendingDigit = -1;
    Fields fields = Split(m_Date);
    if (GetCurrentKind() == MonthPart && m_nMonthFormat != MonthNumber) {
        CZynCalendarLocaleScope names(m_bKeepRunTimeLocale);
        m_strTypedMonth += letter;
        int month = FindMonth(m_strTypedMonth, fields.year, fields.month);
        if (!month) { // it begins anew
            m_strTypedMonth = letter;
            month = FindMonth(m_strTypedMonth, fields.year, fields.month);
        }
        if (!month || month == fields.month)
            return;
        // The typed day has the last word over SetMonth. 30 typed in February is shown as 28; M
        // then leads to March, where SetMonth makes it 31 and KeepTypedDay 30.
        SetMonth(fields, month);
        KeepTypedDay(fields);
        TakeFields(fields);
    } else if (GetCurrentKind() == AmPmPart) {
        if (letter == m_strPm[0] && fields.hour < 12)
            fields.hour += 12;
        else if (letter == m_strAm[0] && fields.hour >= 12)
            fields.hour -= 12;
        else
            return;
        TakeFields(fields);
    }
}

// Each part turns over within itself and carries nothing on: from 31 January one day up is 1
// January.
void CZynDateTimeCtrl::Step(int step)
{
    if (!IsOn())
        return;
    Fields fields = Split(m_Date);
    switch (GetCurrentKind()) {
    case DayPart:
        fields.day = Wrap(fields.day + step, 1, CZynCommonTools::GetDaysInMonth(fields.month, fields.year));
        break;
    case MonthPart: SetMonth(fields, Wrap(fields.month + step, 1, 12)); break;
    case YearPart:
        fields.year = std::clamp(fields.year + step, FirstYear, LastYear);
        fields.KeepDayInMonth();
        break;
    case HourPart: fields.hour = Wrap(fields.hour + step, 0, 23); break;
    case MinutePart: fields.minute = Wrap(fields.minute + step, 0, 59); break;
    case SecondPart: fields.second = Wrap(fields.second + step, 0, 59); break;
    case AmPmPart: fields.hour = (fields.hour + 12) % 24; break;
    default: return;
    }
    COleDateTime date(fields.year, fields.month, fields.day, fields.hour, fields.minute, fields.second);
    // A step over a limit stops at the limit. If the part has turned over to the far side, say to
    // a day before m_DateMin on a step up, TakeIfNew refuses it.
    if (step > 0 && date > m_DateMax)
        date = m_DateMax;
    else if (step < 0 && date < m_DateMin)
        date = m_DateMin;
    TakeIfNew(date);
}

void CZynDateTimeCtrl::GoToBound(BOOL last)
{
    Fields fields = Split(m_Date);
    switch (GetCurrentKind()) {
    case DayPart: fields.day = last ? CZynCommonTools::GetDaysInMonth(fields.month, fields.year) : 1; break;
    case MonthPart:
        fields.month = last ? 12 : 1;
        fields.KeepDayInMonth();
        break;
    case HourPart: fields.hour = last ? 23 : 0; break;
    case MinutePart: fields.minute = last ? 59 : 0; break;
    case SecondPart: fields.second = last ? 59 : 0; break;
    default: return;
    }
    // Unlike Step, this doesn't stop at a limit: if the end of the part lies outside, the date
    // stays as it was.
    TakeIfNew(COleDateTime(fields.year, fields.month, fields.day, fields.hour, fields.minute, fields.second));
}

void CZynDateTimeCtrl::MoveToPart(int part)
{
    InvalidatePart(m_nCurrent);
    m_nCurrent = part;
    InvalidatePart(m_nCurrent);
}

void CZynDateTimeCtrl::MoveBy(int parts)
{
    if (!IsOn() || m_Parts.empty())
        return;
    const int count = int(m_Parts.size());
    // With no current part, a move forward enters at the first part and a move back at the last.
    // Otherwise the ends are joined: of 4 parts, 3 + 1 leads to 0.
    const int from = m_nCurrent >= 0 ? m_nCurrent : parts > 0 ? -1 : count;
    MoveToPart((from + parts + count) % count);
}

void CZynDateTimeCtrl::ToggleCheckBox()
{
    Set(Checked, !Has(Checked));
    if (HasSpin() && m_wndSpin.m_hWnd)
        m_wndSpin.EnableWindow(Has(Checked));
    // Switching off keeps m_Date, and switching on shows it again. Only a null date, which has
    // nothing to show, is replaced by the present time.
    if (Has(Checked) && IsNull(m_Date))
        m_Date = COleDateTime::GetCurrentTime();
    Invalidate();
    OnDateChanged();
}

void CZynDateTimeCtrl::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    if (!IsWindowEnabled() || m_pAttachedCalendar)
        return;
    if (::IsWindow(m_hwndListPopup)) {
        ::SendMessageW(m_hwndListPopup, WM_KEYDOWN, character, 0);
        return;
    }
    if (!IsOn()) {
        if (character == VK_SPACE)
            ToggleCheckBox();
        return;
    }
    if (m_bListMode) {
        if (character == VK_SPACE && HasCheckBox())
            ToggleCheckBox();
        else if (character == VK_SPACE || character == VK_UP || character == VK_DOWN)
            DropDownList(FALSE);
        return;
    }
    if (character >= u'0' && character <= u'9') {
        EnterDigit(int(character - u'0'));
        return;
    }
    if (character >= VK_NUMPAD0 && character <= VK_NUMPAD9) {
        EnterDigit(int(character - VK_NUMPAD0));
        return;
    }
    // With Ctrl held the letter falls through to the switch below, where Ctrl+A is handled.
    if (character >= u'A' && character <= u'Z' && ::GetKeyState(VK_CONTROL) >= 0) {
        EnterLetter(WCHAR(character));
        return;
    }
    if (character == VK_SHIFT || character == VK_CONTROL) // a colon may follow, or a look into another document
        return CButton::OnKeyDown(character, repCnt, flags);
    // Read before both are cleared. After 05 the field has moved on by itself and nothing is
    // pending, so a slash that follows doesn't skip a part; after a single 5 it does the moving.
    const BOOL typed = m_nPendingDigit != -1 || !m_strTypedMonth.IsEmpty();
    m_nPendingDigit = -1;
    m_strTypedMonth.Empty();
    if (typed && m_nCurrent + 1 < int(m_Parts.size()) && IsSeparatorKey(character)) {
        MoveBy(1); // 3/5/26 9:30 has single digits
        return;
    }
    switch (character) {
    case u'A': // with Ctrl: what is typed next replaces the whole date
        MoveToPart(HasCheckBox());
        return;
    case VK_SPACE: // not for the button below
        if (GetCurrentKind() == CheckPart)
            ToggleCheckBox();
        else if (GetCurrentKind() == AmPmPart)
            Step(1);
        return;
    case VK_HOME:
    case VK_END: GoToBound(character == VK_END); return;
    case VK_LEFT:
    case VK_RIGHT: MoveBy(character == VK_RIGHT ? 1 : -1); return;
    case VK_UP:
    case VK_DOWN: Step(character == VK_UP ? 1 : -1); return;
    }
    CButton::OnKeyDown(character, repCnt, flags);
}
