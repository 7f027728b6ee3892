// "SysMonthCal32": a month to choose a day from.
#include <algorithm>
#include <chrono>
#include <string>

#include "platform/base/Geometry.h"
#include "platform/controls/Control.h"
#include "platform/controls/DateTimePicker.h"
#include "platform/gdi/Gdi.h"
#include "platform/system/DayNames.h"
#include "platform/system/Locale.h"
#include "platform/system/Settings.h"
#include "platform/user/Dialogs.h"

namespace platform
{

namespace
{

using namespace std::chrono;

// Shows one month as a grid of six weeks and lets the user choose a day by mouse or keyboard. The
// chosen day and the shown month are kept apart: turning the pages changes only the month, while
// choosing a day sets both and notifies the opener or parent. Handle sends input to Press,
// PressKey and Turn, which end in Choose or Show, and Show asks for a redraw. Painting and hit
// testing share the same rectangle methods, so a change of layout there moves both together.
constexpr int WEEKS = 6, DAYS = 7;
constexpr UINT_PTR REPEAT_TIMER = 1;

year_month_day ToDay(const SYSTEMTIME& time)
{
    // Nothing is checked here: a month or day out of range gives a date whose ok() is false, which
    // a caller with outside input must test.
    return year(time.wYear) / time.wMonth / time.wDay;
}

SYSTEMTIME ToTime(year_month_day day)
{
    SYSTEMTIME time{};
    time.wYear = WORD(int(day.year()));
    time.wMonth = WORD(unsigned(day.month()));
    time.wDay = WORD(unsigned(day.day()));
    // Both sides count from Sunday as 0, so the number passes unchanged.
    time.wDayOfWeek = WORD(weekday(sys_days(day)).c_encoding());
    return time;
}

year_month_day Today()
{
    SYSTEMTIME now{};
    GetLocalTime(&now);
    return ToDay(now);
}

// The same day of another month, or its last one.
year_month_day InMonth(year_month_day day, year_month month)
{
    // Joining the parts doesn't check them: 31 January moved to February gives a 31 February that
    // is not ok, and the result is the 28th or 29th.
    year_month_day same = month / day.day();
    return same.ok() ? same : month / last;
}

std::u16string LocaleText(LCTYPE type)
{
    // Zeroed, so a failed call gives an empty string, which FirstShown provides for.
    char16_t text[80]{};
    GetLocaleInfoW(LOCALE_USER_DEFAULT, type, text, int(std::size(text)));
    return text;
}

class MonthCalendar final : public Control
{
public:
    explicit MonthCalendar(HWND window) : Control(window) {}
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    // Whoever opened it hears of it, else the parent.
    HWND Parent() const override { return m_opener ? m_opener : GetParent(m_window); }
    void Paint(HDC dc, const RECT& client) override;

    SIZE Cell() const;
    SIZE NeededSize() const;
    RECT ArrowRect(bool isNext) const;
    RECT TodayRect() const;
    RECT DayRect(int index) const;
    sys_days FirstShown() const;
    void Show(year_month month);
    void Choose(year_month_day day, UINT code);
    void Press(POINT point);
    void Turn(int months);
    bool PressKey(WPARAM key);

    // Set at WM_CREATE from the creation parameter, which must therefore be a window or null. When
    // set, it gets the notifications and a click doesn't take the focus.
    HWND m_opener = nullptr;
    year_month_day m_chosen = Today();
    // Initialised from m_chosen, so it must stay declared after it.
    year_month m_shown = m_chosen.year() / m_chosen.month();
    // Not zero only between the press on an arrow and the button's release.
    int m_turning = 0; // months at each tick, while an arrow is held
};

LRESULT MonthCalendar::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
    switch (message) {
    case WM_CREATE:
        m_opener = static_cast<HWND>(reinterpret_cast<const CREATESTRUCT*>(lParam)->lpCreateParams);
        return 0;
    case WM_NCPAINT: {
        LRESULT answer = Control::Handle(message, wParam, lParam);
        PaintFieldFrame();
        return answer;
    }
    // Without this a dialog would take the arrow keys to move between its controls.
    case WM_GETDLGCODE: return DLGC_WANTARROWS | DLGC_WANTCHARS;
    case WM_SETFOCUS:
    case WM_KILLFOCUS: RedrawFrame(); return 0;
    // With CS_DBLCLKS the second of two quick presses comes as a double click; unless both are
    // handled alike, fast clicking on an arrow would lose every other step.
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
        if (!m_opener)
            SetFocus(m_window);
        // Moving the focus runs other windows' code, which may have destroyed this one.
        if (IsAlive())
            Press(point);
        return 0;
    case WM_LBUTTONUP:
        KillTimer(m_window, REPEAT_TIMER);
        m_turning = 0;
        return 0;
    case WM_TIMER:
        // A tick already in the queue can still arrive after KillTimer; m_turning is zero by then
        // and nothing turns.
        if (m_turning)
            Turn(m_turning);
        return 0;
    // The high word is signed: rolling away from the user is positive and goes back a month.
    case WM_MOUSEWHEEL: Turn(SHORT(HIWORD(DWORD_PTR(wParam))) > 0 ? -1 : 1); return 0;
    case WM_KEYDOWN:
        if (PressKey(wParam))
            return 0;
        break;

    case MCM_GETCURSEL: *reinterpret_cast<SYSTEMTIME*>(lParam) = ToTime(m_chosen); return TRUE;
    case MCM_SETCURSEL: {
        year_month_day day = ToDay(*reinterpret_cast<const SYSTEMTIME*>(lParam));
        // A date that doesn't exist is refused before anything changes. One that is accepted is
        // shown without a notification, since the program set it and not the user.
        if (!day.ok())
            return FALSE;
        m_chosen = day;
        Show(day.year() / day.month());
        return TRUE;
    }
    case MCM_GETMINREQRECT: {
        SIZE size = NeededSize();
        *reinterpret_cast<RECT*>(lParam) = {0, 0, size.cx, size.cy};
        return TRUE;
    }
    }
    return Control::Handle(message, wParam, lParam);
}

// --- Places: the month's name between two arrows, the days' names, six weeks, today.

SIZE MonthCalendar::Cell() const
{
    TEXTMETRIC metrics = FontMetrics();
    // The average character width and height set the size of a cell, so the whole calendar grows
    // with its font.
    return {metrics.tmAveCharWidth * 4 + Scaled(4), metrics.tmHeight + Scaled(5)};
}

SIZE MonthCalendar::NeededSize() const
{
    SIZE cell = Cell();
    int border = 2 * Scaled(1);
    // Three rows besides the weeks: the title, the days' names and today. The margins match those
    // used in ArrowRect and DayRect.
    return {cell.cx * DAYS + 2 * Scaled(6) + border, cell.cy * (WEEKS + 3) + 2 * Scaled(4) + border};
}

RECT MonthCalendar::ArrowRect(bool isNext) const
{
    RECT client = Client();
    SIZE cell = Cell();
    // The arrows are squares with a row's height as their side, which is why cy serves as the
    // width too.
    LONG left = isNext ? client.right - Scaled(6) - cell.cy : Scaled(6);
    return {left, Scaled(4), left + cell.cy, Scaled(4) + cell.cy};
}

RECT MonthCalendar::DayRect(int index) const // from -7: the days' names
{
    SIZE cell = Cell();
    int left = (int(Client().right) - cell.cx * DAYS) / 2;
    // Row 0 is the title, so names are in row 1 and days start in row 2. Adding DAYS keeps the
    // remainder positive: -7 gives column 0, -1 gives column 6, and 8 gives row 3, column 1.
    int row = index < 0 ? 1 : 2 + index / DAYS, column = (index + DAYS) % DAYS;
    int x = left + column * cell.cx, y = Scaled(4) + row * cell.cy;
    return {x, y, x + cell.cx, y + cell.cy};
}

RECT MonthCalendar::TodayRect() const
{
    RECT last = DayRect(WEEKS * DAYS - 1), first = DayRect(0);
    // One row straight below the last week, as wide as the grid.
    return {first.left, last.bottom, last.right, last.bottom + (last.bottom - last.top)};
}

sys_days MonthCalendar::FirstShown() const
{
    std::u16string first = LocaleText(LOCALE_IFIRSTDAYOFWEEK);
    // With no answer from the locale, 6 stands in and the week starts on Sunday: (6 + 1) % 7 is 0.
    unsigned start = ((first.empty() ? 6u : unsigned(first[0] - u'0')) + 1) % DAYS; // 0 is Monday there, Sunday here
    sys_days begin = m_shown / 1;
    // Goes back to the start of the week holding the 1st. If that is a Wednesday (3) and weeks
    // start on Monday (1), (3 + 7 - 1) % 7 goes back 2 days. At most 6 days come before the 1st,
    // so with 31 more the month fits in the 42 cells.
    return begin - days((weekday(begin).c_encoding() + DAYS - start) % DAYS);
}

// --- Painting

void MonthCalendar::Paint(HDC dc, const RECT& client)
{
    // Whoever has other colours than the system's for its fields has them for this one too.
    HBRUSH ground = AskColors(dc, IsEnabled() ? WM_CTLCOLOREDIT : WM_CTLCOLORSTATIC);
    if (!IsAlive())
        return;
    FillRect(dc, &client, ground);
    SetBkMode(dc, TRANSPARENT);
    // Read back only after AskColors, which may have put other colours in the DC. If the ink is
    // not the system's, the other shades are mixed from it so that they suit the ground.
    const COLORREF back = GetBkColor(dc), ink = GetTextColor(dc);
    const bool isOwn = ink != GetSysColor(COLOR_WINDOWTEXT);
    COLORREF gray = isOwn ? Mix(back, ink, 50) : GetSysColor(COLOR_GRAYTEXT), text = IsEnabled() ? ink : gray;
    COLORREF accent = GetSysColor(COLOR_HIGHLIGHT), nameInk = isOwn ? Mix(accent, ink, 40) : accent;
    constexpr UINT CENTERED = DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX;
    auto write = [&](const std::u16string& words, RECT rect, COLORREF color) {
        SetTextColor(dc, color);
        DrawTextW(dc, words.c_str(), int(words.size()), &rect, CENTERED);
    };

    char16_t title[80]{};
    SYSTEMTIME month = ToTime(m_shown / 1);
    GetDateFormatW(LOCALE_USER_DEFAULT, DATE_YEARMONTH, &month, nullptr, title, int(std::size(title)));
    RECT before = ArrowRect(false), after = ArrowRect(true);
    write(title, {before.right, before.top, after.left, before.bottom}, text);
    DrawSign(dc, before, u'3', int(before.bottom - before.top) * 2 / 3, text);
    DrawSign(dc, after, u'4', int(after.bottom - after.top) * 2 / 3, text);

    sys_days day = FirstShown();
    std::array<std::u16string, DAYS> names; // from Monday
    for (size_t name = 0; name < names.size(); ++name)
        names[name] = LocaleText(LOCALE_SABBREVDAYNAME1 + LCTYPE(name));
    for (int column = 0; column < DAYS; ++column) {
        // Turns a count from Sunday into one from Monday, as the names are stored: Sunday 0
        // becomes 6, Monday 1 becomes 0. The first shown day thus decides the order of the
        // headings.
        unsigned name = (weekday(day + days(column)).c_encoding() + 6) % DAYS;
        write(ShortenDayName(names, name, 2), DayRect(column - DAYS), nameInk);
    }
    RECT first = DayRect(-DAYS);
    RECT line{first.left, first.bottom - LineWidth(), DayRect(-1).right, first.bottom};
    Fill(dc, line, isOwn ? Mix(back, ink, 15) : GetSysColor(COLOR_3DLIGHT));

    for (int index = 0; index < WEEKS * DAYS; ++index, day += days(1)) {
        year_month_day date(day);
        RECT rect = DayRect(index);
        bool isChosen = date == m_chosen, isHere = date.year() / date.month() == m_shown;
        if (isChosen) {
            RECT mark = rect;
            InflateRect(&mark, -Scaled(1), -Scaled(1));
            Fill(dc, mark, IsEnabled() ? accent : gray);
        }
        // Apart from the chosen mark, so a day that is both chosen and today has both the fill and
        // the outline.
        if (date == Today())
            Outline(dc, rect, accent, LineWidth());
        std::u16string number;
        for (char digit : std::to_string(unsigned(date.day())))
            number += char16_t(digit);
        // Days of the months before and after are gray but can still be chosen. In a disabled
        // calendar text equals gray, so the days not chosen all look alike.
        write(number, rect, isChosen ? GetSysColor(COLOR_HIGHLIGHTTEXT) : isHere ? text : gray);
    }

    char16_t today[80]{};
    SYSTEMTIME now = ToTime(Today());
    GetDateFormatW(LOCALE_USER_DEFAULT, DATE_SHORTDATE, &now, nullptr, today, int(std::size(today)));
    write(std::u16string(u"Today: ") + today, TodayRect(), text);
}

// --- Choosing

void MonthCalendar::Show(year_month month)
{
    constexpr year FIRST{1601}, LAST{9999};
    // A month outside these years is ignored and the shown one stays, so turning back from January
    // 1601 does nothing.
    if (month.year() < FIRST || month.year() > LAST)
        return;
    m_shown = month;
    Redraw();
}

void MonthCalendar::Choose(year_month_day day, UINT code)
{
    m_chosen = day;
    Show(day.year() / day.month());
    auto tell = [&](UINT notice) {
        NMSELCHANGE change{{m_window, UINT_PTR(GetDlgCtrlID(m_window)), notice}, ToTime(day), ToTime(day)};
        SendMessageW(Parent(), WM_NOTIFY, change.nmhdr.idFrom, reinterpret_cast<LPARAM>(&change));
    };
    // MCN_SELCHANGE is sent for each choice, and MCN_SELECT follows for a click or Enter, so a
    // listener can tell moving about from a final pick. The first notice may make the listener
    // destroy the window, hence the test before the second.
    tell(MCN_SELCHANGE);
    if (code != MCN_SELCHANGE && IsAlive())
        tell(code);
}

void MonthCalendar::Turn(int months)
{
    Show(m_shown + std::chrono::months(months));
}

void MonthCalendar::Press(POINT point)
{
    for (bool isNext : {false, true}) {
        RECT arrow = ArrowRect(isNext);
        if (!PtInRect(&arrow, point))
            continue;
        // The first step comes at once; the timer repeats it until the button is released.
        m_turning = isNext ? 1 : -1;
        Turn(m_turning);
        constexpr UINT REPEAT = 350;
        SetTimer(m_window, REPEAT_TIMER, REPEAT, nullptr);
        return;
    }
    if (RECT today = TodayRect(); PtInRect(&today, point)) {
        Choose(Today(), MCN_SELECT);
        return;
    }
    for (int index = 0; index < WEEKS * DAYS; ++index) {
        if (RECT rect = DayRect(index); PtInRect(&rect, point)) {
            // The index counts from the first shown day, not from the 1st, so clicking a gray day
            // chooses it and turns to its month.
            Choose(FirstShown() + days(index), MCN_SELECT);
            return;
        }
    }
}

bool MonthCalendar::PressKey(WPARAM key)
{
    // Steps by days are made on a count of days, which passes month and year ends by itself: 31
    // December plus 1 is 1 January.
    sys_days day = m_chosen;
    year_month month = m_chosen.year() / m_chosen.month();
    bool withControl = GetKeyState(VK_CONTROL) < 0;
    switch (key) {
    case VK_LEFT: Choose(day - days(1), MCN_SELCHANGE); return true;
    case VK_RIGHT: Choose(day + days(1), MCN_SELCHANGE); return true;
    case VK_UP: Choose(day - days(DAYS), MCN_SELCHANGE); return true;
    case VK_DOWN: Choose(day + days(DAYS), MCN_SELCHANGE); return true;
    case VK_HOME: Choose(month / 1, MCN_SELCHANGE); return true;
    case VK_END: Choose(month / last, MCN_SELCHANGE); return true;
    // Control makes the step a year. InMonth keeps the day possible: 29 February 2024 less 12
    // months is 28 February 2023.
    case VK_PRIOR: Choose(InMonth(m_chosen, month - months(withControl ? 12 : 1)), MCN_SELCHANGE); return true;
    case VK_NEXT: Choose(InMonth(m_chosen, month + months(withControl ? 12 : 1)), MCN_SELCHANGE); return true;
    case VK_RETURN: Choose(m_chosen, MCN_SELECT); return true;
    default: return false;
    }
}

// The grid is centred and the right arrow placed by the client width, so a change of size has to
// repaint the whole window.
const SystemClass g_monthCalendar(MONTHCAL_CLASSW, ControlProcedure<MonthCalendar>,
                                  CS_DBLCLKS | CS_HREDRAW | CS_VREDRAW, sizeof(void*));

}

}
