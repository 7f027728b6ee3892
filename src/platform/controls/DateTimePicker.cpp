// "SysDateTimePick32": a date or a time in fields, with a calendar or arrows to change it.
#include "platform/controls/DateTimePicker.h"

#include <algorithm>
#include <chrono>
#include <string>
#include <vector>

#include "platform/base/Geometry.h"
#include "platform/controls/Control.h"
#include "platform/controls/RangeControls.h"
#include "platform/gdi/Gdi.h"
#include "platform/system/Locale.h"
#include "platform/system/Settings.h"
#include "platform/user/Dialogs.h"
#include "platform/user/Keys.h"

namespace platform
{

namespace
{

// It is -1 so that the box comes just before part 0, and NextField can walk over it like over the
// others. CHECK - 1 then stands for no field at all.
constexpr int CHECK = -1; // the box in front, as a field

// A part of the picture: digits and names that can be changed, or what stands between them.
struct Part {
    // For a field this is a run of one letter, such as yyyy; TextOf hands it to the system to be
    // formatted.
    std::u16string picture;
    char16_t kind = 0; // d, M, y, h, H, m, s or t; 0: fixed text
    // In client coordinates. LayOut fills them at each paint; after ReadPicture they are 0 until
    // then.
    int left = 0, right = 0;
};

// The picture is cut into parts, and m_field is the index of the chosen one. Digits gather in
// m_typed and reach m_time through TakeTyped. What the user does ends in Change, which stores the
// value, renews the window's text and tells the parent. What the program sets goes round Change,
// so no notification follows.
class DateTimePicker final : public Control
{
public:
    explicit DateTimePicker(HWND window) : Control(window) { GetLocalTime(&m_time); }
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    void Paint(HDC dc, const RECT& client) override;

    // DTS_TIMEFORMAT contains the bit of DTS_UPDOWN. As Has demands every bit, arrows alone don't
    // make it a time.
    bool IsTime() const { return Has(DTS_TIMEFORMAT); }
    bool HasArrows() const { return Has(DTS_UPDOWN); } // a time has them always
    bool HasCheck() const { return Has(DTS_SHOWNONE); }

    // --- Places
    void ReadPicture();
    void LayOut(HDC dc);
    std::u16string TextOf(const Part& part) const;
    std::u16string WholeText() const;
    int ButtonWidth() const { return GetSystemMetrics(SM_CXVSCROLL); }
    RECT ButtonRect() const;
    RECT CheckRect() const;

    // --- Fields
    int NextField(int from, int step) const;
    void SelectField(int field);
    // Also false for CHECK, for no field and for fixed text, so it must come before m_parts is
    // indexed with m_field.
    bool IsField(int field) const { return field >= 0 && field < int(m_parts.size()) && m_parts[size_t(field)].kind; }
    void Step(int by);
    SYSTEMTIME WithField(char16_t kind, int value) const;
    // Changing a field also switches the date on.
    void SetField(char16_t kind, int value) { Change(WithField(kind, value), true); }
    int FieldValue(char16_t kind) const;
    std::pair<int, int> FieldRange(char16_t kind) const;
    void TypeDigit(char16_t character);
    SYSTEMTIME WithTyped() const;
    void TakeTyped();
    void Change(const SYSTEMTIME& time, bool hasDate);
    void TextChanged();

    // --- Input
    void Press(POINT point);
    bool PressKey(UINT message, WPARAM key);

    // --- Calendar
    void Open();
    void Close();
    void CalendarChose(const NMHDR& notice);
    LRESULT Tell(UINT code);

    // Keeps its value while m_hasDate is false, so switching the box on again brings the former
    // date back.
    SYSTEMTIME m_time{};
    bool m_hasDate = true;
    std::vector<Part> m_parts;
    int m_field = CHECK - 1; // none yet
    // Digits that are shown in the chosen field but aren't in m_time yet.
    std::u16string m_typed;
    HWND m_arrows = nullptr;
    // Null while closed. Many handlers ask this to learn whether the calendar is open.
    HWND m_calendar = nullptr;
    bool m_isHot = false;
};

// --- The picture, in the user's order

void DateTimePicker::ReadPicture()
{
    // For example, M/d/yyyy becomes five parts: M, a slash, d, a slash and yyyy. The fields are
    // then parts 0, 2 and 4.
    char16_t picture[128]{};
    LCTYPE type = IsTime() ? LOCALE_STIMEFORMAT : Has(DTS_LONGDATEFORMAT) ? LOCALE_SLONGDATE : LOCALE_SSHORTDATE;
    GetLocaleInfoW(LOCALE_USER_DEFAULT, type, picture, int(std::size(picture)));
    m_parts.clear();
    std::u16string_view rest = picture;
    constexpr std::u16string_view KINDS = u"dMyhHmst";
    while (!rest.empty()) {
        char16_t first = rest[0];
        if (first == u'\'') { // quoted text
            // Without a closing quote the text runs to the end of the picture; the two bounds with
            // min keep the cuts inside it.
            size_t end = std::min(rest.find(u'\'', 1), rest.size());
            m_parts.push_back({std::u16string(rest.substr(1, end - 1))});
            rest.remove_prefix(std::min(end + 1, rest.size()));
            continue;
        }
        if (KINDS.find(first) == KINDS.npos) {
            size_t end = std::min(rest.find_first_of(u"dMyhHmst'"), rest.size());
            m_parts.push_back({std::u16string(rest.substr(0, end))});
            rest.remove_prefix(end);
            continue;
        }
        // A field is a run of the same letter, so dMy would give three fields though nothing
        // stands between them.
        size_t end = std::min(rest.find_first_not_of(first), rest.size());
        m_parts.push_back({std::u16string(rest.substr(0, end)), first});
        rest.remove_prefix(end);
    }
    // The name of the weekday follows from the rest.
    for (Part& part : m_parts) {
        // Its kind becomes 0, so it can't be chosen, but its picture stays ddd or dddd. TextOf
        // knows it by that.
        if (part.kind == u'd' && part.picture.size() > 2)
            part.kind = 0;
    }
}

// Fixed text comes back as it is. Fields and the weekday's name are formatted by the system from
// m_time, so names appear in the user's language.
std::u16string DateTimePicker::TextOf(const Part& part) const
{
    bool isName = !part.kind && part.picture.find_first_not_of(u'd') == part.picture.npos && part.picture.size() > 2;
    if (!part.kind && !isName)
        return part.picture;
    char16_t text[80]{};
    if (IsTime())
        GetTimeFormatW(LOCALE_USER_DEFAULT, 0, &m_time, part.picture.c_str(), text, int(std::size(text)));
    else
        GetDateFormatW(LOCALE_USER_DEFAULT, 0, &m_time, part.picture.c_str(), text, int(std::size(text)));
    return text;
}

std::u16string DateTimePicker::WholeText() const
{
    std::u16string text;
    for (const Part& part : m_parts)
        text += TextOf(part);
    return text;
}

RECT DateTimePicker::ButtonRect() const
{
    RECT rect = Client();
    // In a window narrower than the button, the button shrinks to the client area.
    rect.left = std::max<LONG>(rect.right - ButtonWidth(), rect.left);
    return rect;
}

// Without the box this is an empty rectangle, but its right edge still tells LayOut where the text
// may begin. At 96 DPI the text starts at 3 + 13 + 5 = 21 with a box, and at 3 + 0 + 1 = 4
// without.
RECT DateTimePicker::CheckRect() const
{
    RECT client = Client();
    int size = HasCheck() ? Scaled(13) : 0;
    LONG left = client.left + Scaled(3), top = (client.top + client.bottom - size) / 2;
    return {left, top, left + size, top + size};
}

// Needs the control's font in the context, which Control::Handle selects before Paint. The chosen
// part is measured with the digits typed so far, so the parts behind it move while someone types.
void DateTimePicker::LayOut(HDC dc)
{
    int x = int(CheckRect().right) + Scaled(HasCheck() ? 5 : 1);
    for (size_t index = 0; index < m_parts.size(); ++index) {
        Part& part = m_parts[index];
        std::u16string text = int(index) == m_field && !m_typed.empty() ? m_typed : TextOf(part);
        SIZE size{};
        GetTextExtentPoint32W(dc, text.c_str(), int(text.size()), &size);
        part.left = x;
        part.right = x += size.cx;
    }
    if (!HasEx(WS_EX_LAYOUTRTL) || m_parts.empty())
        return;
    // In a mirrored window x grows to the left, so the parts are laid out in reverse within the
    // same span. Parts at 4 to 20 and 20 to 50 make ends 54, and become 34 to 50 and 4 to 34.
    const int ends = m_parts.front().left + x; // the date as a whole can be read
    for (Part& part : m_parts) {
        std::swap(part.left, part.right);
        part.left = ends - part.left;
        part.right = ends - part.right;
    }
}

void DateTimePicker::Paint(HDC dc, const RECT& client)
{
    HBRUSH ground = AskColors(dc, IsEnabled() ? WM_CTLCOLOREDIT : WM_CTLCOLORSTATIC);
    // The parent has just been asked for colours and may have destroyed the window.
    if (!IsAlive())
        return;
    FillRect(dc, &client, ground);
    // Read after AskColors, since the parent chooses the text's colour by setting it in the
    // context.
    const COLORREF ink = GetTextColor(dc);
    SetBkMode(dc, TRANSPARENT);
    LayOut(dc);
    if (HasCheck()) {
        RECT box = CheckRect();
        Outline(dc, box, FieldBorder(IsEnabled(), HasFocus() && m_field == CHECK), LineWidth());
        if (m_hasDate)
            DrawSign(dc, box, u'b', Scaled(11), IsEnabled() ? ink : GetSysColor(COLOR_GRAYTEXT));
    }
    COLORREF plain = IsEnabled() && m_hasDate ? ink : GetSysColor(COLOR_GRAYTEXT);
    for (size_t index = 0; index < m_parts.size(); ++index) {
        const Part& part = m_parts[index];
        RECT rect{part.left, client.top, part.right, client.bottom};
        // Without the focus or without a date no field is marked, though m_field is kept.
        bool isChosen = int(index) == m_field && HasFocus() && m_hasDate;
        if (isChosen) {
            RECT mark = rect;
            int height = FontMetrics().tmHeight;
            mark.top = (client.top + client.bottom - height) / 2;
            mark.bottom = mark.top + height;
            Fill(dc, mark, GetSysColor(COLOR_HIGHLIGHT));
        }
        std::u16string text = int(index) == m_field && !m_typed.empty() ? m_typed : TextOf(part);
        SetTextColor(dc, isChosen ? GetSysColor(COLOR_HIGHLIGHTTEXT) : plain);
        DrawTextW(dc, text.c_str(), int(text.size()), &rect,
                  DT_LEFT | DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX | DT_NOCLIP);
    }
    if (HasArrows())
        return; // the arrows are a control of their own
    RECT button = ButtonRect();
    // The first that holds wins: a disabled control never looks pressed or hot, and an open
    // calendar keeps the button pressed wherever the mouse is.
    Mood mood = !IsEnabled() ? Mood::Disabled : m_calendar ? Mood::Pressed : m_isHot ? Mood::Hot : Mood::Normal;
    FaceColors colors = ButtonColors(mood, false, false);
    if (mood == Mood::Hot || mood == Mood::Pressed)
        Fill(dc, button, colors.face);
    DrawDropArrow(dc, button, mood == Mood::Normal ? ink : colors.text);
}

// --- Fields

int DateTimePicker::NextField(int from, int step) const
{
    // Walks over fixed text, and to the box only where there is one. With fields at 0, 2 and 4, a
    // step of 1 from 0 gives 2; from 4 nothing follows and 4 comes back. Callers tell the end by
    // the unchanged answer.
    int first = HasCheck() ? CHECK : 0;
    for (int field = from + step; field >= first && field < int(m_parts.size()); field += step) {
        if (field == CHECK || IsField(field))
            return field;
    }
    return from;
}

void DateTimePicker::SelectField(int field)
{
    // The digits belong to the field that is being left, so they are settled before m_field
    // changes. That may notify the parent, which may destroy the window.
    TakeTyped();
    if (!IsAlive())
        return;
    m_field = field;
    Redraw();
}

std::pair<int, int> DateTimePicker::FieldRange(char16_t kind) const
{
    switch (kind) {
    case u'd': {
        using namespace std::chrono;
        // The last day depends on the month and year in m_time: 28 for February 2027, 29 for
        // February 2028.
        return {1, int(unsigned(year_month_day_last(year(m_time.wYear), month_day_last(month(m_time.wMonth))).day()))};
    }
    case u'M': return {1, 12};
    case u'y': return {1752, 9999};
    case u'h': return {1, 12};
    case u'H': return {0, 23};
    case u't': return {0, 1};
    default: return {0, 59};
    }
}

int DateTimePicker::FieldValue(char16_t kind) const
{
    switch (kind) {
    case u'd': return m_time.wDay;
    case u'M': return m_time.wMonth;
    case u'y': return m_time.wYear;
    // Turns 0 to 23 into 12, 1 to 11, twice: hour 0 gives 11 % 12 + 1 = 12, and hour 13 gives 24 %
    // 12 + 1 = 1.
    case u'h': return (m_time.wHour + 11) % 12 + 1;
    case u'H': return m_time.wHour;
    case u'm': return m_time.wMinute;
    case u's': return m_time.wSecond;
    // Left for t: 0 before noon, 1 from noon on.
    default: return m_time.wHour >= 12;
    }
}

// Works on a copy, so m_time changes only through the caller. Both h and t keep the other half of
// the hour: 12 typed in the afternoon gives 12 % 12 + 12 = 12, in the morning 0. The value must
// lie in FieldRange.
SYSTEMTIME DateTimePicker::WithField(char16_t kind, int value) const
{
    using namespace std::chrono;
    SYSTEMTIME time = m_time;
    switch (kind) {
    case u'd': time.wDay = WORD(value); break;
    case u'M': time.wMonth = WORD(value); break;
    case u'y': time.wYear = WORD(value); break;
    case u'h': time.wHour = WORD(value % 12 + (m_time.wHour >= 12 ? 12 : 0)); break;
    case u'H': time.wHour = WORD(value); break;
    case u'm': time.wMinute = WORD(value); break;
    case u's': time.wSecond = WORD(value); break;
    case u't': time.wHour = WORD(m_time.wHour % 12 + (value ? 12 : 0)); break;
    }
    // Shorter months have no such day.
    auto end = year_month_day_last(year(time.wYear), month_day_last(month(time.wMonth))).day();
    // January 31 with the month set to 2 in 2027 becomes February 28. The former day isn't
    // remembered.
    time.wDay = WORD(std::min(unsigned(time.wDay), unsigned(end)));
    return time;
}

void DateTimePicker::Step(int by)
{
    TakeTyped();
    if (!IsAlive() || !m_hasDate)
        return;
    // With the box chosen, or nothing, the step goes to the first field.
    if (!IsField(m_field))
        m_field = NextField(CHECK, 1);
    if (!IsField(m_field))
        return;
    char16_t kind = m_parts[size_t(m_field)].kind;
    auto [least, greatest] = FieldRange(kind);
    int count = greatest - least + 1, value = FieldValue(kind);
    // An hour passes noon by itself; all others stay in their own field.
    if (kind == u'h') {
        SYSTEMTIME time = m_time;
        // From 11 one step up gives 12, which turns the morning into afternoon. From 23 it gives 0
        // on the same date, as the day isn't touched. The 24 keeps a step down from 0 from going
        // negative.
        time.wHour = WORD((m_time.wHour + 24 + by) % 24);
        Change(time, true);
        return;
    }
    // Goes round at both ends. Month 12 plus 1 gives least + 0 = 1. Month 1 minus 1 leaves a
    // remainder of -1, which the added count turns into 11, and so into month 12.
    SetField(kind, least + ((value - least + by) % count + count) % count);
}

void DateTimePicker::TypeDigit(char16_t character)
{
    // SelectField can notify the parent only if digits were waiting; the check below then also
    // covers a picture without fields.
    if (m_field == CHECK && m_hasDate)
        SelectField(NextField(CHECK, 1)); // it was switched on, and the date follows
    if (!IsField(m_field) || !m_hasDate)
        return;
    // 9:30p is typed in one go, so these letters count in every field.
    if (auto noon = std::ranges::find(m_parts, u't', &Part::kind); noon != m_parts.end()) {
        // Only the first letters of the user's two names for the halves of the day are compared,
        // in either case for A to Z.
        std::u16string am(8, 0), pm(8, 0);
        GetLocaleInfoW(LOCALE_USER_DEFAULT, LOCALE_S1159, am.data(), 8);
        GetLocaleInfoW(LOCALE_USER_DEFAULT, LOCALE_S2359, pm.data(), 8);
        auto lower = [](char16_t letter) { return letter >= u'A' && letter <= u'Z' ? char16_t(letter + 32) : letter; };
        if (lower(character) == lower(am[0]) || lower(character) == lower(pm[0])) {
            // Settles the digits before the letter: for 9:30p the 30 goes into the minutes first,
            // then the hour moves to the afternoon.
            SelectField(int(noon - m_parts.begin()));
            if (IsAlive())
                SetField(u't', lower(character) == lower(pm[0]));
            return;
        }
    }
    char16_t kind = m_parts[size_t(m_field)].kind;
    if (kind == u't')
        return;
    // Who types 3/15/2027 goes on with the next field, but the minus of the number pad turns this one.
    bool isSeparator = std::u16string_view(u"/.:,").find(character) != std::u16string_view::npos ||
                       (character == u'-' && GetKeyState(VK_SUBTRACT) >= 0);
    // On the last field NextField gives the same index back, so a separator there changes nothing.
    if (int next = NextField(m_field, 1); isSeparator && next > m_field)
        SelectField(next);
    // Separators end here as well, and so does a call whose window went away in SelectField: no
    // digit is added after that.
    if (character < u'0' || character > u'9')
        return;
    m_typed += character;
    // A full field is taken at once. In the month, 1 waits, because 10 still fits; 2 is taken
    // immediately, because 20 is beyond 12. A year always waits for its fourth digit or for the
    // field to be left.
    size_t most = kind == u'y' ? 4 : 2;
    int value = 0;
    for (char16_t digit : m_typed)
        value = value * 10 + (digit - u'0');
    // Nothing that could follow would fit any more.
    if (m_typed.size() >= most || (kind != u'y' && value * 10 > FieldRange(kind).second))
        TakeTyped();
    else
        Redraw();
}

// With what stands in the field so far; the old one as long as that is no date.
SYSTEMTIME DateTimePicker::WithTyped() const
{
    if (m_typed.empty())
        return m_time;
    int value = 0;
    for (char16_t digit : m_typed)
        value = value * 10 + (digit - u'0');
    char16_t kind = m_parts[size_t(m_field)].kind;
    // Short years fall between 1950 and 2049: 27 means 2027, 49 means 2049 and 50 means 1950.
    if (kind == u'y' && value < 100)
        value += value < 50 ? 2000 : 1900;
    auto [least, greatest] = FieldRange(kind);
    // A number out of range, such as month 13, leaves the old value.
    return value >= least && value <= greatest ? WithField(kind, value) : m_time;
}

// Called wherever the typing is over: before another field is chosen, before a step, when the
// calendar opens and when the focus goes. Afterwards the caller must ask IsAlive.
void DateTimePicker::TakeTyped()
{
    if (m_typed.empty())
        return;
    SYSTEMTIME time = WithTyped();
    // Cleared after the value is worked out but before Change, whose notification may lead back
    // here or to DTM_GETSYSTEMTIME. The digits must not count twice.
    m_typed.clear();
    Redraw(); // the number may have been the same before
    Change(time, true);
}

// --- What it stands for

void DateTimePicker::TextChanged()
{
    // Goes straight to the default procedure, since this control's own WM_SETTEXT refuses. Others
    // can then read the value with WM_GETTEXT; without a date it is empty. The temporary string
    // lives until the call returns.
    DefWindowProcW(m_window, WM_SETTEXT, 0, reinterpret_cast<LPARAM>(m_hasDate ? WholeText().c_str() : u""));
    Redraw();
}

// By the user, so the owner hears of it.
void DateTimePicker::Change(const SYSTEMTIME& time, bool hasDate)
{
    SYSTEMTIME full = time;
    using namespace std::chrono;
    // The weekday is worked out here, so callers need not keep it right; the date they pass must
    // exist.
    full.wDayOfWeek = WORD(weekday(sys_days(year(time.wYear) / time.wMonth / time.wDay)).c_encoding());
    // Takes the eight WORDs from wYear to wMilliseconds as one array. An unchanged value is
    // neither written nor told.
    bool isSame = hasDate == m_hasDate && std::equal(&full.wYear, &full.wMilliseconds + 1, &m_time.wYear);
    // Stored before the parent hears of it, so that it reads the new value if it asks during the
    // notification.
    m_time = full;
    m_hasDate = hasDate;
    if (isSame)
        return;
    TextChanged();
    Tell(DTN_DATETIMECHANGE);
}

// Used for changes of the value and for the calendar's opening and closing alike. The time is
// filled in even without a date; the flag tells whether it counts.
LRESULT DateTimePicker::Tell(UINT code)
{
    NMDATETIMECHANGE change{
        {m_window, UINT_PTR(GetDlgCtrlID(m_window)), code}, m_hasDate ? GDT_VALID : GDT_NONE, m_time};
    return SendMessageW(Parent(), WM_NOTIFY, change.nmhdr.idFrom, reinterpret_cast<LPARAM>(&change));
}

// --- The calendar

void DateTimePicker::Open()
{
    if (HasArrows() || m_calendar)
        return;
    // The calendar shall open on the date just typed.
    TakeTyped();
    if (!IsAlive())
        return;
    const bool isMirrored = HasEx(WS_EX_LAYOUTRTL);
    // Made without a size and hidden, as its size is known only after it has its font. It never
    // takes the activation, so the focus stays in the field, and PressKey passes the keys on.
    m_calendar = CreateWindowExW(
        WS_EX_TOOLWINDOW | WS_EX_TOPMOST | WS_EX_NOACTIVATE | (isMirrored ? WS_EX_LAYOUTRTL : 0), MONTHCAL_CLASSW,
        nullptr, WS_POPUP | WS_BORDER, 0, 0, 0, 0, m_window, nullptr, nullptr, m_window);
    // The notification below may close the calendar and clear m_calendar, so its life is checked
    // through this copy.
    HWND calendar = m_calendar;
    SendMessageW(calendar, WM_SETFONT, reinterpret_cast<WPARAM>(m_font), FALSE);
    SendMessageW(calendar, MCM_SETCURSEL, 0, reinterpret_cast<LPARAM>(&m_time));
    RECT field{}, needed{};
    GetWindowRect(m_window, &field);
    SendMessageW(calendar, MCM_GETMINREQRECT, 0, reinterpret_cast<LPARAM>(&needed));
    MONITORINFO monitor{};
    monitor.cbSize = sizeof monitor;
    GetMonitorInfoW(MonitorFromWindow(m_window, MONITOR_DEFAULTTONEAREST), &monitor);
    // The font was set before this was measured, as the size depends on it.
    int width = needed.right, height = needed.bottom;
    // Keeps the calendar within the monitor's work area. In an area from 0 to 1920, a calendar 230
    // wide for a field at 1800 moves to 1690. The max keeps the upper bound from falling below the
    // lower one when the calendar is wider than the area.
    LONG x = std::clamp<LONG>(isMirrored ? field.right - width : field.left, monitor.rcWork.left,
                              std::max(monitor.rcWork.right - width, monitor.rcWork.left));
    // Below the field if it fits there, otherwise above it.
    LONG y = field.bottom + height <= monitor.rcWork.bottom ? field.bottom : field.top - height;
    // Told before the calendar is shown, so the owner can still reach it with DTM_GETMONTHCAL and
    // set it up.
    Tell(DTN_DROPDOWN);
    if (!IsAlive() || !IsWindow(calendar))
        return;
    SetWindowPos(calendar, HWND_TOPMOST, x, y, width, height, SWP_NOACTIVATE | SWP_SHOWWINDOW);
    // With the capture, clicks outside arrive here too, and Press closes the calendar for them.
    SetCapture(m_window);
    Redraw();
}

void DateTimePicker::Close()
{
    // Cleared first: ReleaseCapture sends WM_CAPTURECHANGED, whose handler calls Close again. That
    // inner call finds null and returns, so the calendar is destroyed once and DTN_CLOSEUP is sent
    // once.
    HWND calendar = std::exchange(m_calendar, nullptr);
    if (!calendar)
        return;
    if (GetCapture() == m_window)
        ReleaseCapture();
    DestroyWindow(calendar);
    if (!IsAlive())
        return;
    Redraw();
    Tell(DTN_CLOSEUP);
}

void DateTimePicker::CalendarChose(const NMHDR& notice)
{
    if (notice.code == MCN_SELCHANGE) {
        // Only the date comes from the calendar; the time of day stays as it was. The calendar
        // remains open until MCN_SELECT.
        SYSTEMTIME time = m_time;
        const SYSTEMTIME& day = reinterpret_cast<const NMSELCHANGE&>(notice).stSelStart;
        time.wYear = day.wYear;
        time.wMonth = day.wMonth;
        time.wDay = day.wDay;
        Change(time, true);
    } else if (notice.code == MCN_SELECT) {
        Close();
    }
}

// --- Input

void DateTimePicker::Press(POINT point)
{
    if (m_calendar) {
        // The mouse is captured; the calendar gets what lies in it.
        RECT calendar{};
        POINT screen = point;
        ClientToScreen(m_window, &screen);
        GetWindowRect(m_calendar, &calendar);
        if (!PtInRect(&calendar, screen)) {
            Close();
            return;
        }
        // The click came in this window's coordinates and goes on in the calendar's.
        ScreenToClient(m_calendar, &screen);
        SendMessageW(m_calendar, WM_LBUTTONDOWN, MK_LBUTTON, MAKELPARAM(screen.x, screen.y));
        return;
    }
    SetFocus(m_window);
    // SetFocus runs the handlers of the window that loses the focus, and they may close the
    // dialog.
    if (!IsAlive())
        return;
    RECT button = ButtonRect(), check = CheckRect();
    if (!HasArrows() && PtInRect(&button, point)) {
        Open();
        return;
    }
    if (HasCheck() && PtInRect(&check, point)) {
        SelectField(CHECK);
        // Toggles the date and keeps m_time, so only the flag differs.
        if (IsAlive())
            Change(m_time, !m_hasDate);
        return;
    }
    for (int field = 0; field < int(m_parts.size()); ++field) {
        if (IsField(field) && point.x < m_parts[size_t(field)].right) {
            SelectField(field);
            return;
        }
    }
    // A click behind the last field takes the last one, searched backwards from the end.
    SelectField(NextField(int(m_parts.size()), -1));
}

// True means the key is used up; otherwise Handle leaves it to the base.
bool DateTimePicker::PressKey(UINT message, WPARAM key)
{
    bool isArrow = key == VK_UP || key == VK_DOWN;
    // Alt with up or down, and F4 alone, open and close the calendar. Alt+F4 comes as
    // WM_SYSKEYDOWN and is no arrow, so it goes on to the system.
    if (message == WM_SYSKEYDOWN ? isArrow : key == VK_F4) {
        m_calendar ? Close() : Open();
        return true;
    }
    if (message == WM_SYSKEYDOWN)
        return false;
    // While the calendar is open it gets every other key, and none changes the fields.
    if (m_calendar) {
        if (key == VK_ESCAPE)
            Close();
        else
            SendMessageW(m_calendar, message, key, 0);
        return true;
    }
    // HandleControl has put the key of WM_KEYDOWN through KeyInLayoutOf once already, which serves
    // the calendar above; here it goes through a second time.
    switch (KeyInLayoutOf(m_window, key)) { // the text isn't mirrored
    case VK_LEFT: SelectField(NextField(m_field, -1)); return true;
    case VK_RIGHT: SelectField(NextField(m_field, 1)); return true;
    case VK_UP:
    case VK_ADD: Step(1); return true;
    case VK_DOWN:
    case VK_SUBTRACT: Step(-1); return true;
    case VK_HOME:
    case VK_END:
        if (IsField(m_field)) {
            auto [least, greatest] = FieldRange(m_parts[size_t(m_field)].kind);
            SetField(m_parts[size_t(m_field)].kind, key == VK_HOME ? least : greatest);
        }
        return true;
    case VK_SPACE:
        if (HasCheck() && (m_field == CHECK || !m_hasDate)) {
            m_field = CHECK; // where no date is, nothing else can be meant
            Change(m_time, !m_hasDate);
        }
        return true;
    default: return false;
    }
}

LRESULT DateTimePicker::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
    switch (message) {
    case WM_NCCREATE: // it has a border, whoever makes it; a thin one, as the ground may be dark
        // Done at WM_NCCREATE, before the system works out the client area, so the border gets its
        // room from the start.
        if (!(GetWindowLongPtrW(m_window, GWL_EXSTYLE) & WS_EX_CLIENTEDGE))
            SetWindowLongPtrW(m_window, GWL_STYLE, GetWindowLongPtrW(m_window, GWL_STYLE) | WS_BORDER);
        break;
    case WM_CREATE:
        ReadPicture();
        // The first field is chosen even where there is a box. The parts must have been read
        // before.
        m_field = NextField(CHECK, 1);
        if (HasArrows())
            m_arrows = CreateWindowExW(0, UPDOWN_CLASSW, nullptr, WS_CHILD | WS_VISIBLE, 0, 0, 0, 0, m_window, nullptr,
                                       nullptr, nullptr);
        TextChanged();
        return 0;
    // Takes the popup away and releases the capture while the window can still do it.
    case WM_DESTROY: Close(); return 0;
    case WM_DPICHANGED_AFTERPARENT:
    // The arrows lie where the button would be. They were created without a size and get it here.
    case WM_SIZE: {
        RECT button = ButtonRect();
        SetWindowPos(m_arrows, nullptr, button.left, button.top, button.right - button.left, button.bottom - button.top,
                     SWP_NOZORDER | SWP_NOACTIVATE);
        Redraw();
        return 0;
    }
    case WM_ENABLE: EnableWindow(m_arrows, wParam != 0); break;
    case WM_SETTEXT: return FALSE; // it says what it stands for
    // The user's date order may have changed, so the parts are cut anew and the text is written
    // again. The value stays, and the parent isn't notified.
    case WM_SETTINGCHANGE:
        ReadPicture();
        TextChanged();
        return 0;
    case WM_NCPAINT: {
        // The default procedure draws first, and the field's own border then goes over it.
        LRESULT answer = Control::Handle(message, wParam, lParam);
        PaintFieldFrame();
        return answer;
    }
    case WM_GETDLGCODE: {
        auto* asked = reinterpret_cast<const MSG*>(lParam);
        // In a dialog, Enter and Escape would press its buttons. While the calendar is open they
        // are claimed here, so they reach PressKey. The message pointer may be null when someone
        // only asks in general.
        bool isForCalendar = m_calendar && asked && (asked->wParam == VK_RETURN || asked->wParam == VK_ESCAPE);
        return DLGC_WANTARROWS | DLGC_WANTCHARS | (isForCalendar ? UINT(DLGC_WANTMESSAGE) : 0);
    }
    // Invalidates the inside along with the frame, so the chosen field gets its mark.
    case WM_SETFOCUS: RedrawFrame(); return 0;
    // Typed digits are settled before the calendar closes, and either may destroy the window. The
    // field goes back to the first only if the focus stays under the same top-level window; who
    // switches to another one and returns finds the field as it was.
    case WM_KILLFOCUS:
        TakeTyped();
        if (IsAlive())
            Close();
        if (!IsAlive())
            return 0;
        // Who comes back from another field types a whole date.
        if (HWND next = reinterpret_cast<HWND>(wParam);
            next && IsWindowVisible(m_window) && GetAncestor(next, GA_ROOT) == GetAncestor(m_window, GA_ROOT))
            m_field = NextField(CHECK, 1);
        RedrawFrame();
        return 0;
    // If another window takes the capture, clicks outside would no longer arrive, so the calendar
    // closes.
    case WM_CAPTURECHANGED:
        if (reinterpret_cast<HWND>(lParam) != m_window)
            Close();
        return 0;

    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK: Press(point); return 0;
    case WM_LBUTTONUP:
        if (m_calendar)
            SendMessageW(m_calendar, WM_LBUTTONUP, 0, 0);
        return 0;
    case WM_MOUSEMOVE: {
        RECT button = ButtonRect();
        bool isHot = !HasArrows() && PtInRect(&button, point);
        // Redraws only when the mouse enters or leaves the button, not at each move.
        if (std::exchange(m_isHot, isHot) != isHot)
            Redraw(&button);
        // Windows sends WM_MOUSELEAVE once for each request, so it is asked for again with every
        // move.
        TRACKMOUSEEVENT leave{sizeof leave, TME_LEAVE, m_window, 0};
        TrackMouseEvent(&leave);
        return 0;
    }
    case WM_MOUSELEAVE:
        m_isHot = false;
        Redraw();
        return 0;
    // An open calendar gets the wheel as it came. Otherwise one message is one step, whatever its
    // distance. Without the focus the default procedure passes it on to the parent, which may want
    // to scroll.
    case WM_MOUSEWHEEL:
        if (m_calendar)
            SendMessageW(m_calendar, message, wParam, lParam);
        else if (HasFocus())
            Step(SHORT(HIWORD(DWORD_PTR(wParam))) > 0 ? 1 : -1);
        else
            break;
        return 0;
    case WM_KEYDOWN:
    case WM_SYSKEYDOWN:
        if (PressKey(message, wParam))
            return 0;
        break;
    case WM_CHAR:
        // Keeps out control characters and the space, which WM_KEYDOWN has already dealt with.
        if (!m_calendar && wParam > u' ')
            TypeDigit(char16_t(wParam));
        return 0;

    case WM_CTLCOLORSCROLLBAR: { // the arrows; in the system's colours they have a face of their own
        LRESULT brush = SendMessageW(Parent(), WM_CTLCOLOREDIT, wParam, reinterpret_cast<LPARAM>(m_window));
        // The system's plain window brush means that the parent chose nothing special, and the
        // arrows then get their default.
        if (brush && brush != reinterpret_cast<LRESULT>(GetSysColorBrush(COLOR_WINDOW)))
            return brush;
        break;
    }
    case WM_NOTIFY: {
        auto& notice = *reinterpret_cast<NMHDR*>(lParam);
        if (notice.hwndFrom == m_calendar) {
            CalendarChose(notice);
        } else if (notice.hwndFrom == m_arrows && notice.code == UDN_DELTAPOS) {
            SetFocus(m_window);
            if (IsAlive())
                Step(reinterpret_cast<NMUPDOWN&>(notice).iDelta > 0 ? -1 : 1); // its numbers grow downwards
            // TRUE forbids the arrows to move a position of their own; the value lives in m_time
            // alone.
            return TRUE;
        }
        return 0;
    }

    // Digits still being typed count already, but they stay in the field, and nobody is notified
    // because somebody reads. Without a date the caller's structure is left untouched.
    case DTM_GETSYSTEMTIME:
        if (m_hasDate)
            *reinterpret_cast<SYSTEMTIME*>(lParam) = WithTyped();
        return m_hasDate ? GDT_VALID : GDT_NONE;
    case DTM_SETSYSTEMTIME: {
        if (wParam == GDT_NONE) {
            // Having no date is possible only where the user has a box to bring it back.
            if (!HasCheck())
                return FALSE;
            m_hasDate = false;
            TextChanged();
            return TRUE;
        }
        using namespace std::chrono;
        const auto& time = *reinterpret_cast<const SYSTEMTIME*>(lParam);
        year_month_day day = year(time.wYear) / time.wMonth / time.wDay;
        auto [least, greatest] = FieldRange(u'y');
        // Checked as a whole before anything is stored, so a refused time leaves the old value and
        // the typed digits in place. February 30 fails in day.ok().
        if (!day.ok() || time.wYear < least || time.wYear > greatest || time.wHour > 23 || time.wMinute > 59 ||
            time.wSecond > 59)
            return FALSE;
        m_typed.clear();
        m_time = time;
        m_time.wDayOfWeek = WORD(weekday(sys_days(day)).c_encoding());
        m_hasDate = true;
        // Not Change, so a program that sets the date gets no DTN_DATETIMECHANGE for it.
        TextChanged();
        return TRUE;
    }
    case WM_CTLCOLOREDIT: // the calendar looks like the field
    case WM_CTLCOLORSTATIC:
        // The parent is asked in the name of this window, as it doesn't know the calendar.
        if (reinterpret_cast<HWND>(lParam) == m_calendar)
            return SendMessageW(Parent(), message, wParam, reinterpret_cast<LPARAM>(m_window));
        break;
    case DTM_GETMONTHCAL: return reinterpret_cast<LRESULT>(m_calendar);
    }
    return Control::Handle(message, wParam, lParam);
}

// The window data has room for the one pointer that HandleControl keeps. With CS_DBLCLKS the
// second of two quick clicks comes as WM_LBUTTONDBLCLK, which Handle treats as another press.
const SystemClass g_dateTimePicker(DATETIMEPICK_CLASSW, ControlProcedure<DateTimePicker>, CS_DBLCLKS, sizeof(void*));

}

}
