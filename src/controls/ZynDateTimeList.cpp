/*
 * Shows a date, a time or both as columns of values that roll under a fixed band in the middle.
 * The rows are not stored: each is worked out as an offset from m_Value, and Rebuild derives the
 * columns from the settings and the user's locale. Drags, clicks, the wheel and the arrow and page
 * keys end in Step, which turns a number of rows into a new value, stores it and tells the parent,
 * or in a popup leaves it for the OK button. A click rolls its row to the middle by an animation,
 * and the next press, wheel turn or key must finish that animation before it acts. Telling the
 * parent may destroy the window, so input handlers check for that before they go on.
 */
#include "controls/ZynDateTimeList.h"

#include <algorithm>
#include <cmath>

#include "controls/BoldFont.h"
#include "controls/ZynCalendarLocaleScope.h"
#include "controls/ZynDateTimeListPopup.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynDateTimeList, CZynPopupMenuBar)

BEGIN_MESSAGE_MAP(CZynDateTimeList, CZynPopupMenuBar)
ON_WM_CREATE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_MOUSEWHEEL()
ON_WM_CANCELMODE()
ON_WM_KEYDOWN()
ON_WM_GETDLGCODE()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_MESSAGE(WM_MOUSELEAVE, &CZynDateTimeList::OnMouseLeave)
ON_MESSAGE(WM_SETFONT, &CZynDateTimeList::OnSetFont)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynDateTimeList::OnDpiChanged)
END_MESSAGE_MAP()

namespace
{

enum MonthFormat { ShortMonth, LongMonth, MonthNumber };
// In a popup one of these rows goes to the buttons, which leaves seven for values, an odd number
// with the band in the middle.
constexpr int RowsInPopup = 8;
constexpr double ClickGlide = 0.5, SwitchGlide = 0.3; // seconds

// The remainder is taken twice because % gives a negative result for a negative value. With the
// range 1 to 12, 13 becomes 1, and 0 becomes (-1 % 12 + 12) % 12 = 11, plus 1, so 12.
int WrapInto(int value, int first, int last)
{
    const int count = last - first + 1;
    return first + ((value - first) % count + count) % count;
}

}

CZynDateTimeList::CZynDateTimeList() : m_Value(COleDateTime::GetCurrentTime())
{
    // No window exists yet, so nothing is redrawn, but the columns are ready before the first
    // measuring or painting.
    Rebuild(FALSE);
}

BOOL CZynDateTimeList::CreateControl(CWnd* parent, const RECT& rect, UINT id)
{
    SetHasImages(FALSE);
    if (!Create(parent, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_TOP, id))
        return FALSE;
    // The frame comes from DrawBorder, so the bar must not add borders or a gripper of its own.
    SetBarStyle(GetBarStyle() & ~(CBRS_BORDER_ANY | CBRS_GRIPPER));
    SetOwner(parent);
    InheritParentLook(parent);
    // The font goes through WM_SETFONT rather than straight into m_hFont, so that OnSetFont also
    // drops the measures taken with another font.
    if (HFONT font = nullptr; CZynCommonTools::GetParentDialogFont(m_hWnd, font, TRUE))
        SendMessage(WM_SETFONT, WPARAM(font), FALSE);
    SetWindowPos(&wndTop, rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top, SWP_NOACTIVATE);
    return TRUE;
}

int CZynDateTimeList::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynPopupMenuBar::OnCreate(createStruct) == -1)
        return -1;
    m_hot = m_pressed = NoButton; // of the window before, which the mouse never left
    // Leave tracking belongs to one window. Left TRUE, this would keep OnMouseMove from asking for
    // WM_MOUSELEAVE in the new one.
    m_bTrackingLeave = FALSE;
    const CZynValueScope program(SystemInfo().m_bRTL, SystemInfo().m_bRTL); // which stays as it is
    ModifyStyleEx(WS_EX_LAYOUTRTL, 0);                                      // hours stand before minutes everywhere
    return 0;
}

// --- Settings

void CZynDateTimeList::SetValue(const COleDateTime& date, BOOL redraw)
{
    // Neither checks the year range nor tells the parent. Step and SetYearRange do both around
    // this call.
    m_Value = date;
    if (redraw && m_hWnd)
        Invalidate();
}

void CZynDateTimeList::SetPages(int pages, BOOL redraw, int page)
{
    m_nPages = pages;
    // The page counts only with DateOrTime, where Rebuild makes columns for one page at a time.
    m_nPage = page;
    Rebuild(redraw);
}

void CZynDateTimeList::SetWholeDateColumn(BOOL on, BOOL redraw)
{
    m_bWholeDate = on;
    Rebuild(redraw);
}

void CZynDateTimeList::SetWholeTimeColumn(BOOL on, BOOL redraw)
{
    m_bWholeTime = on;
    Rebuild(redraw);
}

void CZynDateTimeList::SetMonthFormat(int format, BOOL redraw)
{
    if (format == -1) {
        const CString formatText = ReadLocale(LOCALE_SSHORTDATE).MakeUpper();
        // The longer pattern is tried first because MMM is also found inside MMMM. DD-MMM-YY gives
        // ShortMonth, and M/D/YYYY gives MonthNumber.
        format = formatText.Find(u"MMMM") >= 0 ? LongMonth : formatText.Find(u"MMM") >= 0 ? ShortMonth : MonthNumber;
    }
    m_nMonthFormat = format;
    m_arMonthNames.RemoveAll();
    // Zero means not measured. MeasureRows then takes the month width anew as well, which depends
    // on the names just dropped.
    m_nRowHeight = 0;
    Rebuild(redraw);
}

void CZynDateTimeList::SetDateOrder(int order, BOOL redraw)
{
    // 1 is day, month, year; 2 is year, month, day; other values give month, day, year. Rebuild
    // replaces -1 with the order of the locale.
    m_nDateOrder = order;
    Rebuild(redraw);
}

void CZynDateTimeList::Set12HourClock(int on, BOOL redraw)
{
    m_n12Hours = on;
    Rebuild(redraw);
}

void CZynDateTimeList::SetYearRange(int first, int last)
{
    // COleDateTime holds the years 100 to 9999, and the range stays within them. A negative last
    // year asks for the highest limit.
    first = std::max(first, 100);
    last = last < 0 ? 9998 : std::min(last, 9998);
    // An empty range is refused before a field changes, so m_nFirstYear never exceeds m_nLastYear
    // through this method.
    if (last < first)
        return;
    m_nFirstYear = first;
    m_nLastYear = last;
    const int year = std::clamp(m_Value.GetYear(), first, last);
    // The value stays, but rows of the year column may appear or go blank under the new limits.
    if (year == m_Value.GetYear()) {
        if (m_hWnd)
            Invalidate();
        return;
    }
    // The same day may not exist in the new year: 29 February 2024 moved into 2023 becomes 28
    // February.
    const int day = std::min(m_Value.GetDay(), CZynCommonTools::GetDaysInMonth(m_Value.GetMonth(), year));
    SetValue(COleDateTime(year, m_Value.GetMonth(), day, m_Value.GetHour(), m_Value.GetMinute(), m_Value.GetSecond()));
    OnValueChanged();
}

void CZynDateTimeList::Rebuild(BOOL redraw)
{
    m_strDateSeparator = ReadLocale(LOCALE_SDATE);
    m_strTimeSeparator = ReadLocale(LOCALE_STIME);
    // The answer of the locale replaces -1, so later rebuilds keep it. Only setting -1 again asks
    // the locale once more, and the same goes for the clock below.
    if (m_nDateOrder == -1) {
        const CString order = ReadLocale(LOCALE_IDATE);
        m_nDateOrder = order == u"1" ? 1 : order == u"2" ? 2 : 0;
    }
    if (m_n12Hours == -1)
        m_n12Hours = ReadLocale(LOCALE_ITIME).Left(1) != u"1";
    m_strAm = ReadLocale(LOCALE_S1159).MakeUpper();
    // Locales with a 24-hour clock may have no such text, and the AM/PM column would then show
    // blank rows.
    if (m_strAm.IsEmpty())
        m_strAm = u"AM";
    m_strPm = ReadLocale(LOCALE_S2359).MakeUpper();
    if (m_strPm.IsEmpty())
        m_strPm = u"PM";

    m_Columns.clear();
    const auto add = [this](std::initializer_list<Kind> kinds) {
        m_Columns.insert(m_Columns.end(), kinds.begin(), kinds.end());
    };
    if (m_nPages == DateOnly || m_nPages == DateAndTime || (m_nPages == DateOrTime && m_nPage == DatePage)) {
        if (m_bWholeDate)
            add({WholeDate});
        else if (m_nDateOrder == 1)
            add({Day, Month, Year});
        else if (m_nDateOrder == 2)
            add({Year, Month, Day});
        else
            add({Month, Day, Year});
    }
    if (m_nPages == TimeOnly || m_nPages == DateAndTime || (m_nPages == DateOrTime && m_nPage == TimePage)) {
        if (m_bWholeTime)
            add({WholeTime});
        else
            add({Hour, Minute});
        // A whole time already carries its AM or PM text from FormatTime, so it gets no column for
        // it.
        if (!m_bWholeTime && m_n12Hours)
            add({AmPm});
    }
    // The number of columns may have changed, and an old index could point past the end.
    m_nCurrent = 0;
    // This also ends a drag. SwitchPage relies on it, as OnGlide picks what to move by this field.
    m_nDragged = -1;
    if (redraw && m_hWnd)
        Invalidate();
}

// --- Values

int CZynDateTimeList::GetColumnValue(Kind kind, int offset) const
{
    // A positive offset means a row below the middle and a later value. Days, months, hours and
    // minutes wrap around without touching their neighbours: one row below day 31 stands day 1 of
    // the same month.
    switch (kind) {
    case Day:
        return WrapInto(m_Value.GetDay() + offset, 1,
                        CZynCommonTools::GetDaysInMonth(m_Value.GetMonth(), m_Value.GetYear()));
    case Month: return WrapInto(m_Value.GetMonth() + offset, 1, 12);
    case Year: {
        // Years do not wrap. -1 marks a row outside the range, which GetRowText leaves blank and
        // Step refuses.
        const int year = m_Value.GetYear() + offset;
        return year < m_nFirstYear || year > m_nLastYear ? -1 : year;
    }
    case Hour:
        // On a 12-hour clock, hour 0 gives 0 and wraps to 12, while 23 gives 11. The half of the
        // day is lost here, and Step adds it again.
        return m_n12Hours ? WrapInto(m_Value.GetHour() % 12 + offset, 1, 12)
                          : WrapInto(m_Value.GetHour() + offset, 0, 23);
    case Minute: return WrapInto(m_Value.GetMinute() + offset, 0, 59);
    // Whole dates, whole times and AM/PM have no number of their own, so callers work from the
    // offset.
    default: return offset;
    }
}

CString CZynDateTimeList::GetRowText(Kind kind, int offset)
{
    CString text;
    const int value = GetColumnValue(kind, offset);
    switch (kind) {
    case Month: GetMonthName(value, text); break;
    case Year:
        if (value == -1)
            break;
        [[fallthrough]];
    case Day:
    case Hour:
    case Minute: text.Format(u"%02d", value); break;
    case WholeDate: FormatDate(m_Value + COleDateTimeSpan(offset, 0, 0, 0), text); break;
    case WholeTime: FormatTime(m_Value + COleDateTimeSpan(0, 0, offset, 0), text); break;
    case AmPm: {
        // Two values only: the other one stands above or below.
        const int half = (m_Value.GetHour() > 11) + offset;
        // In the afternoon half is 1 in the middle row: the row above gives 0 and shows AM, and
        // the row below gives 2 and stays blank.
        if (half == 0 || half == 1)
            text = half ? m_strPm : m_strAm;
        break;
    }
    }
    return text;
}

// Positive rows mean that the list moves down, which brings an earlier value into the band.
// Returns TRUE only if the value changed.
BOOL CZynDateTimeList::Step(int column, int rows)
{
    if (column < 0 || column >= int(m_Columns.size()) || !rows)
        return FALSE;
    const Kind kind = m_Columns[column];
    int year = m_Value.GetYear(), month = m_Value.GetMonth(), day = m_Value.GetDay();
    int hour = m_Value.GetHour(), minute = m_Value.GetMinute();
    // Taken from the same method that fills the rows, so the number that rolled into the band is
    // the one that gets set.
    const int value = GetColumnValue(kind, -rows);
    COleDateTime date;
    switch (kind) {
    case WholeDate: date = m_Value - COleDateTimeSpan(rows, 0, 0, 0); break;
    case WholeTime: date = m_Value - COleDateTimeSpan(0, 0, rows, 0); break;
    case Year:
        if (value == -1)
            return FALSE;
        year = value;
        break;
    case Month: month = value; break;
    case Day: day = value; break;
    // value % 12 turns 12 into 0 before the half of the day is added, so the hour never leaves its
    // half. One step on from 23 gives 12, then 0 + 12, so noon and not midnight.
    case Hour: hour = m_n12Hours ? value % 12 + (hour > 11 ? 12 : 0) : value; break;
    case Minute: minute = value; break;
    // The number of rows does not matter, only the direction: down selects AM, up selects PM. 15
    // becomes 3 with positive rows.
    case AmPm: hour = hour % 12 + (rows > 0 ? 0 : 12); break;
    }
    // The day is cut to the length of the new month, so stepping from 31 January to February gives
    // its last day instead of an invalid date. The seconds are kept.
    if (kind != WholeDate && kind != WholeTime)
        date = COleDateTime(year, month, std::min(day, CZynCommonTools::GetDaysInMonth(month, year)), hour, minute,
                            m_Value.GetSecond());
    // Whole dates and times can run past the year range, which the column values above do not
    // check. An equal date, such as PM chosen in the afternoon, must not send a notice.
    if (date.GetStatus() != COleDateTime::valid || date == m_Value || date.GetYear() < m_nFirstYear ||
        date.GetYear() > m_nLastYear)
        return FALSE;
    // The value is stored first, so that the parent can read it while handling the notice. That
    // handler may destroy the control, so no member is touched afterwards.
    SetValue(date);
    OnValueChanged();
    return TRUE;
}

void CZynDateTimeList::OnValueChanged()
{
    // Inside a popup nothing is sent: the value counts only once AcceptValue hands it over.
    if (m_hWnd && !IsInPopup())
        if (CWnd* parent = GetParent())
            parent->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), 0), LPARAM(m_hWnd));
}

void CZynDateTimeList::AcceptValue()
{
    // The result lies in a static member of the popup class, so it does not depend on this window,
    // which PressButton closes next.
    CZynDateTimeListPopup::m_Result = m_Value;
}

void CZynDateTimeList::GetMonthName(int month, CString& name)
{
    // The names are made once and kept until SetMonthFormat clears them. Year and day are
    // arbitrary here, as the formats print only the month.
    if (m_arMonthNames.IsEmpty()) {
        CZynCalendarLocaleScope names(m_bKeepRunTimeLocale);
        const LPCTSTR format = m_nMonthFormat == LongMonth ? u"%B" : m_nMonthFormat == MonthNumber ? u"%m" : u"%b";
        for (int i = 1; i <= 12; ++i)
            m_arMonthNames.Add(COleDateTime(2000, i, 1, 0, 0, 0).Format(format));
    }
    // The month must be 1 to 12, as there is no check before the index.
    name = m_arMonthNames[month - 1];
}

void CZynDateTimeList::FormatDate(const COleDateTime& date, CString& text)
{
    CString month, day, year;
    // The month follows the chosen format. With MonthNumber, day first and a dot as separator, 5
    // March 2024 reads 05.03.2024.
    GetMonthName(date.GetMonth(), month);
    day.Format(u"%02d", date.GetDay());
    year.Format(u"%04d", date.GetYear());
    const CString& s = m_strDateSeparator;
    text = m_nDateOrder == 1   ? day + s + month + s + year
           : m_nDateOrder == 2 ? year + s + month + s + day
                               : month + s + day + s + year;
}

void CZynDateTimeList::FormatTime(const COleDateTime& date, CString& text)
{
    const int hour = date.GetHour();
    // Hour 0 wraps to 12 and is AM, and hour 13 wraps to 1 and is PM. The casts are needed because
    // Format takes variable arguments and must get plain pointers.
    if (m_n12Hours)
        text.Format(u"%02d%s%02d %s", WrapInto(hour, 1, 12), LPCTSTR(m_strTimeSeparator), date.GetMinute(),
                    LPCTSTR(hour > 11 ? m_strPm : m_strAm));
    else
        text.Format(u"%02d%s%02d", hour, LPCTSTR(m_strTimeSeparator), date.GetMinute());
}

// --- Measures

CFont* CZynDateTimeList::GetListFont(BOOL bold)
{
    CZynCommonTools::ValidateFont(m_hFont);
    // Until a font is set through WM_SETFONT, the common fonts serve. The bold form of a set font
    // is kept in m_fontBold.
    if (!m_hFont)
        return bold ? CZynCommonTools::GetBoldFont(this) : CZynCommonTools::GetRegularFont(this);
    return bold ? GetBoldForm(m_hFont, m_fontBold) : CFont::FromHandle(m_hFont);
}

LRESULT CZynDateTimeList::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    m_hFont = HFONT(wParam);
    // The bold form was made from the previous font. It and the row height must go, or the band
    // would show the old face at the old size.
    m_fontBold.DeleteObject();
    m_nRowHeight = 0;
    if (LOWORD(lParam))
        Invalidate();
    return 0;
}

// The parent gives it its size, not the layout of bars.
LRESULT CZynDateTimeList::OnDpiChanged(WPARAM, LPARAM)
{
    m_fontBold.DeleteObject();
    m_nRowHeight = 0;
    Invalidate();
    return 0;
}

int CZynDateTimeList::CalcRowHeight(CDC* dc)
{
    TEXTMETRIC tm{};
    dc->GetTextMetrics(&tm);
    // Half a line of air is added: a text height of 16 with no leading gives rows of 24 pixels.
    return (tm.tmHeight + tm.tmExternalLeading) * 3 / 2;
}

int CZynDateTimeList::GetMonthWidth(CDC& dc)
{
    // Zero lets GetColumnRects treat the month like any other number and give it an equal share.
    if (m_nMonthFormat == MonthNumber)
        return 0;
    int widest = 0;
    for (int i = 1; i <= 12; ++i) {
        CString name;
        GetMonthName(i, name);
        widest = std::max(widest, int(dc.GetTextExtent(name).cx));
    }
    TEXTMETRIC tm{};
    dc.GetTextMetrics(&tm);
    return widest + 4 * tm.tmAveCharWidth;
}

void CZynDateTimeList::MeasureRows()
{
    // The row height doubles as the sign that measures are valid. Changes of font, DPI or month
    // format set it to zero, and the next call measures again.
    if (m_nRowHeight || !m_hWnd)
        return;
    CZynClientDC dc(this);
    CZynFontSelector font(dc, GetListFont(FALSE));
    m_nRowHeight = CalcRowHeight(&dc);
    m_nMonthWidth = GetMonthWidth(dc);
}

CSize CZynDateTimeList::GetPopupBarSize(BOOL)
{
    if (!m_hWnd || m_Columns.empty())
        return CSize(10, 10);
    MeasureRows();
    CZynClientDC dc(this);
    // The middle row is drawn in bold, so the size is taken with the bold font.
    CZynFontSelector font(dc, GetListFont(TRUE));
    TEXTMETRIC tm{};
    dc.GetTextMetrics(&tm);
    // Counts the room for all but the month, which is added by its own width. This gives 9 for
    // date and time, 6 for the time alone and 5 otherwise.
    const int characters = (m_nPages == DateAndTime ? 10 : 6) - (m_nPages != TimeOnly);
    const int margin = CZynCommonTools::ScaleByDpi(10, this);
    const auto width = [&](CString text) {
        CZynCommonTools::RemoveAmpersands(text);
        return int(dc.GetTextExtent(text).cx) + 2 * margin;
    };
    int totalWidth = (m_nPages == TimeOnly ? 0 : m_nMonthWidth) + 4 * tm.tmAveCharWidth * characters;
    // The buttons are equally wide.
    int button = std::max(width(GetButtonText(OkButton)), width(GetButtonText(CancelButton)));
    if (m_bShowToday)
        button = std::max(button, width(GetButtonText(TodayButton)));
    // GetButtonRect divides the width evenly, so the widest button sets the width of each.
    totalWidth = std::max(totalWidth, button * (m_bShowToday ? 3 : 2));
    if (m_nPages == DateOrTime) {
        CString date, time;
        FormatDate(m_Value, date);
        FormatTime(m_Value, time);
        // Each half of the header must hold the longer of the two texts.
        totalWidth = std::max(totalWidth, 2 * std::max(width(date), width(time)));
    }
    return CSize(totalWidth, m_nRowHeight * (m_nPages == DateOrTime ? RowsInPopup + 1 : RowsInPopup));
}

CZynDateTimeList::Areas CZynDateTimeList::GetAreas() const
{
    Areas areas;
    GetClientRect(areas.content);
    areas.header = areas.buttons = areas.content;
    // Header and buttons start as empty rectangles at the top and bottom edge, so hit tests fail
    // on them unless they are given a height below.
    areas.header.bottom = areas.header.top;
    areas.buttons.top = areas.buttons.bottom;
    if (m_nPages == DateOrTime) {
        areas.header.bottom = areas.header.top + m_nRowHeight;
        // The gap leaves room for the lower half of the page mark, which DrawHeader centers on the
        // bottom edge of the header.
        areas.content.top = areas.header.bottom + CZynCommonTools::ScaleByDpi(2, this);
    }
    if (IsInPopup())
        areas.content.bottom = areas.buttons.top = areas.buttons.bottom - m_nRowHeight;
    areas.band = areas.content;
    // With a content height of 168 and rows of 24 the band starts 72 pixels down, three rows from
    // either end.
    areas.band.top += (areas.content.Height() - m_nRowHeight) / 2;
    areas.band.bottom = areas.band.top + m_nRowHeight;
    return areas;
}

int CZynDateTimeList::GetRowsInSight() const
{
    // The inner limit avoids a division by zero before the rows are measured, and the outer one
    // lets the page keys move by at least one row.
    return std::max(GetAreas().content.Height() / std::max(m_nRowHeight, 1), 1);
}

// Months and whole values need more room than numbers.
std::vector<CRect> CZynDateTimeList::GetColumnRects(const CRect& contentRect) const
{
    // Zero marks a column that shares what the fixed ones leave. With 300 pixels for three columns
    // and a month of 120, the other two get 90 each.
    std::vector<int> widths(m_Columns.size(), 0);
    int left = contentRect.Width();
    int narrow = 0;
    const int equal = contentRect.Width() / std::max(int(m_Columns.size()), 1);
    for (size_t i = 0; i < m_Columns.size(); ++i) {
        if (m_Columns[i] == Month && m_nMonthWidth > equal)
            widths[i] = m_nMonthWidth;
        else if (m_nPages == DateAndTime && (m_Columns[i] == WholeDate || m_Columns[i] == WholeTime))
            widths[i] = contentRect.Width() / 2;
        else
            ++narrow;
        left -= widths[i];
    }
    std::vector<CRect> rects;
    int x = contentRect.left;
    for (int width : widths) {
        if (!width) { // what is left, without a gap at the end
            // Dividing the rest anew each time spreads the rounding: 100 pixels for three columns
            // give 33, 33 and 34.
            width = left / narrow--;
            left -= width;
        }
        rects.emplace_back(x, contentRect.top, x + width, contentRect.bottom);
        x += width;
    }
    return rects;
}

CRect CZynDateTimeList::GetButtonRect(Button button) const
{
    CRect rect = GetAreas().buttons;
    const int count = m_bShowToday ? 3 : 2;
    const int width = rect.Width() / count;
    rect.left += width * button;
    // The last button keeps the right edge of the row and takes the pixels lost in the division.
    if (button + 1 < count)
        rect.right = rect.left + width;
    return rect;
}

int CZynDateTimeList::HitTestColumn(CPoint point) const
{
    const std::vector<CRect> rects = GetColumnRects(GetAreas().content);
    for (size_t i = 0; i < rects.size(); ++i)
        if (rects[i].PtInRect(point))
            return int(i);
    return -1;
}

CZynDateTimeList::Button CZynDateTimeList::HitTestButton(CPoint point) const
{
    // Outside a popup the button area has no height, and no button can be hit.
    if (IsInPopup())
        for (Button button : {OkButton, CancelButton, TodayButton})
            if ((button != TodayButton || m_bShowToday) && GetButtonRect(button).PtInRect(point))
                return button;
    return NoButton;
}

// --- Painting

COLORREF CZynDateTimeList::GetTextColor(BOOL enabled) const
{
    if (m_bVisualManagerStyle)
        return enabled ? Theme().GetWindowTextColor() : Theme().GetDisabledTextColor();
    return enabled ? SystemInfo().m_clrWindowText : SystemInfo().m_clrGrayText;
}

COLORREF CZynDateTimeList::GetLineColor() const
{
    return m_bVisualManagerStyle ? SystemInfo().m_clrBarShadow : SystemInfo().m_clrBtnShadow;
}

void CZynDateTimeList::DoPaint(CDC* outerDC)
{
    // Must come first: DrawColumn divides by the row height, and GetAreas places the band by it.
    MeasureRows();
    CZynMemoryDC memoryDC(*outerDC, this);
    CDC* dc = &memoryDC.GetDC();
    CRect clientRect;
    GetClientRect(clientRect);
    const COLORREF backColor = m_bVisualManagerStyle ? Theme().GetWindowBackColor() : SystemInfo().m_clrWindow;
    dc->FillSolidRect(clientRect, backColor);

    const BOOL enabled = IsWindowEnabled();
    const COLORREF textColor = GetTextColor(enabled);
    // Rows outside the band move toward the background: dark text gets lighter and light text
    // darker. Disabled text is not dimmed further.
    const COLORREF dimmedColor = !enabled                                 ? textColor
                                 : CZynGdiPainter::IsDarkColor(textColor) ? CZynGdiPainter::LighterColor(textColor, 0.5)
                                                                          : CZynGdiPainter::DarkerColor(textColor, 0.5);
    CZynFontSelector font(*dc, GetListFont(FALSE), textColor);
    const Areas areas = GetAreas();
    const int inset = CZynCommonTools::ScaleByDpi(10, this);
    for (int y : {int(areas.band.top), int(areas.band.bottom) - 1})
        dc->FillSolidRect(areas.band.left + inset, y, areas.band.Width() - 2 * inset, 1, GetLineColor());
    dc->SetBkMode(TRANSPARENT);

    const std::vector<CRect> rects = GetColumnRects(areas.content);
    // Rows at the edges reach beyond the content area. The clipping is lifted again before the
    // header and the buttons are drawn, which lie outside it.
    dc->SaveDC();
    dc->IntersectClipRect(areas.content);
    for (size_t i = 0; i < rects.size(); ++i) {
        DrawColumn(dc, int(i), rects[i], areas.band, textColor, dimmedColor);
        if (i + 1 == rects.size())
            continue;
        const Kind kind = m_Columns[i], next = m_Columns[i + 1];
        // These comparisons rest on the order of Kind: parts of a date up to WholeDate, parts of a
        // time from Hour on. Nothing is drawn between a date and a time or before AM/PM.
        const BOOL date = kind <= WholeDate && next <= WholeDate;
        const BOOL time = kind >= Hour && (next == Minute || next == WholeTime);
        CRect separatorRect(rects[i].right - inset, areas.band.top, rects[i].right + inset, areas.band.bottom);
        dc->SetTextColor(textColor);
        if (date || time)
            dc->DrawText(date ? m_strDateSeparator : m_strTimeSeparator, separatorRect,
                         DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOCLIP);
    }
    dc->RestoreDC(-1);
    if (m_nPages == DateOrTime)
        DrawHeader(dc, areas, textColor);
    if (IsInPopup())
        DrawButtons(dc, areas.buttons);
    else
        DrawBorder(dc);
}

void CZynDateTimeList::DrawColumn(CDC* dc, int column, const CRect& rect, const CRect& bandRect, COLORREF textColor,
                                  COLORREF dimmedColor)
{
    const Kind kind = m_Columns[column];
    int offset = column == m_nDragged ? int(std::lround(m_dDragOffset)) : 0;
    if (kind == AmPm) { // no farther than to the other half of the day
        const BOOL pm = m_Value.GetHour() > 11;
        // In the morning only PM stands below, so the column may move up by one row and not down.
        // In the afternoon it is the other way round.
        offset = std::clamp(offset, pm ? 0 : -m_nRowHeight, pm ? m_nRowHeight : 0);
    }
    // Enough rows on either side to fill the column while it is moved: a height of 168 with rows
    // of 24 gives 4, and an offset of 60 adds 2 more.
    const int rows = rect.Height() / m_nRowHeight / 2 + 1 + std::abs(offset) / m_nRowHeight;
    for (int i = -rows; i <= rows; ++i) {
        const int away = i * m_nRowHeight + offset;
        CRect rowRect(rect.left, bandRect.top + away, rect.right, bandRect.bottom + away);
        const int middle = rowRect.CenterPoint().y;
        if (middle < rect.top || middle > rect.bottom)
            continue;
        const CString text = GetRowText(kind, i);
        // The row less than half a row from the band is shown as chosen. EndDrag rounds to the
        // nearest row too, so the bold row is the one that a release takes.
        const BOOL inMiddle = 2 * std::abs(away) < m_nRowHeight;
        CZynFontSelector font(*dc, GetListFont(inMiddle), inMiddle ? textColor : dimmedColor);
        if (IsWindowEnabled())
            KeepTextReadable(dc, rowRect);
        dc->DrawText(text, rowRect, DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOCLIP);
        // The frame appears only after use of the keyboard. A popup does not take the focus in
        // OnLButtonDown, so there the focus is not asked for.
        if (inMiddle && m_bKeyboard && column == m_nCurrent && (IsInPopup() || ::GetFocus() == m_hWnd)) {
            CRect focusRect = rowRect;
            const int margin = CZynCommonTools::ScaleByDpi(6, this);
            const int width = std::min(int(dc->GetTextExtent(text).cx) + 2 * margin, rowRect.Width());
            focusRect.left += (rowRect.Width() - width) / 2;
            focusRect.right = focusRect.left + width;
            focusRect.DeflateRect(0, 2);
            // DrawFocusRect works by inverting and depends on the colours of the DC, so black and
            // white are set to keep the frame visible.
            CZynTextColorSelector inverting(*dc, RGB(0, 0, 0), RGB(255, 255, 255));
            dc->DrawFocusRect(focusRect);
        }
    }
}

void CZynDateTimeList::DrawHeader(CDC* dc, const Areas& areas, COLORREF textColor)
{
    COLORREF inactiveColor = textColor, activeColor = textColor, markColor = textColor;
    if (m_bVisualManagerStyle) {
        Theme().GetDateTimeListColors(dc, areas.header, this, inactiveColor, activeColor, markColor);
    } else {
        dc->FillSolidRect(areas.header, SystemInfo().m_clrBtnFace);
        if (IsWindowEnabled())
            activeColor = markColor = SystemInfo().GetSystemAccentColor();
    }
    dc->SetBkMode(TRANSPARENT);
    CString texts[2];
    FormatDate(m_Value, texts[DatePage]);
    FormatTime(m_Value, texts[TimePage]);
    const int half = areas.header.Width() / 2;
    for (int page : {DatePage, TimePage}) {
        CRect rect = areas.header;
        (page == DatePage ? rect.right : rect.left) = areas.header.left + half;
        dc->SetTextColor(page == m_nPage ? activeColor : inactiveColor);
        KeepTextReadable(dc, rect);
        dc->DrawText(texts[page], rect, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
    }
    dc->FillSolidRect(areas.header.left, areas.header.bottom - 1, areas.header.Width(), 1, GetLineColor());
    const int thickness = CZynCommonTools::ScaleByDpi(4, this);
    // The switch offset runs toward zero, so the mark starts under the previous page and slides to
    // the current one.
    const int left = areas.header.left + (m_nPage == TimePage ? half : 0) + int(std::lround(m_dSwitchOffset));
    dc->FillSolidRect(left, areas.header.bottom - thickness / 2, half, thickness, markColor);
    dc->SetBkMode(TRANSPARENT);
}

CString CZynDateTimeList::GetButtonText(Button button)
{
    CString text = button == OkButton ? m_strOk : button == CancelButton ? m_strCancel : m_strToday;
    if (m_bTranslate)
        GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::MessageString, this);
    return text;
}

void CZynDateTimeList::DrawButtons(CDC* dc, const CRect& rect)
{
    for (Button button : {OkButton, CancelButton, TodayButton}) {
        if (button == TodayButton && !m_bShowToday)
            continue;
        CRect buttonRect = GetButtonRect(button);
        // A button looks pressed only while the mouse is over it. Dragged off, it stays
        // highlighted, and no other button lights up until the release.
        const BOOL pressed = m_pressed == button && m_hot == button;
        const BOOL hot = m_pressed == button || (m_hot == button && m_pressed == NoButton);
        COLORREF textColor;
        if (m_bVisualManagerStyle) {
            textColor = Theme().DrawDateTimeListItem(dc, buttonRect, this, pressed ? 1 : hot ? 2 : 9);
        } else {
            dc->FillSolidRect(buttonRect, hot ? SystemInfo().m_clrHilite : SystemInfo().m_clrBtnFace);
            textColor = hot ? SystemInfo().m_clrTextHilite : SystemInfo().m_clrBtnText;
        }
        dc->SetBkMode(TRANSPARENT);
        dc->SetTextColor(ReadableColor(dc, buttonRect, textColor));
        dc->DrawText(GetButtonText(button), buttonRect, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
    }
    dc->FillSolidRect(rect.left, rect.top, rect.Width(), 1, GetLineColor());
}

void CZynDateTimeList::DrawBorder(CDC* dc)
{
    CRect rect;
    GetClientRect(rect);
    CBrush brush(GetLineColor());
    dc->FrameRect(rect, &brush);
}

// --- Mouse

void CZynDateTimeList::SwitchPage()
{
    const int half = GetAreas().header.Width() / 2;
    m_nPage = m_nPage == DatePage ? TimePage : DatePage;
    // Clears m_nDragged before the animation starts, so that OnGlide moves the mark in the header
    // and not a column.
    Rebuild(TRUE);
    m_dGlideEnd = 0;
    // In a header 200 wide, the time page puts the mark at 100, and the start offset of -100 draws
    // it at 0, where the date page had it.
    m_Glide.Start(m_nPage == TimePage ? -half : half, 0, SwitchGlide, CZynAnimationController::SmoothStop);
}

// One animation serves two movements: with a column in m_nDragged it rolls that column, otherwise
// it slides the page mark.
void CZynDateTimeList::OnGlide(double value)
{
    (m_nDragged == -1 ? m_dSwitchOffset : m_dDragOffset) = value;
    if (m_hWnd)
        Invalidate();
}

void CZynDateTimeList::OnGlideEnd()
{
    m_dSwitchOffset = 0;
    if (m_nDragged != -1)
        EndDrag();
}

// Jumps to the end instead of dropping the movement, so a row that was clicked still becomes the
// value. This can reach the parent through Step, and callers must then check that the window
// exists.
void CZynDateTimeList::FinishGlide()
{
    if (!m_Glide.IsRunning())
        return;
    m_Glide.Stop();
    OnGlide(m_dGlideEnd);
    OnGlideEnd();
}

void CZynDateTimeList::EndDrag()
{
    // The drag is over before Step tells the parent, so a handler that calls back finds the list
    // at rest.
    const int column = std::exchange(m_nDragged, -1);
    // Rounds to the nearest row in both directions. With rows of 24, a drag of 40 gives
    // floor(2.17) = 2, and one of -40 gives floor(-1.17) = -2.
    const int rows = int(std::floor(m_dDragOffset / std::max(m_nRowHeight, 1) + 0.5));
    m_dDragOffset = 0;
    if (m_hWnd)
        Invalidate();
    // Stands last because the parent may destroy the control while it handles the new value.
    Step(column, rows);
}

void CZynDateTimeList::OnLButtonDown(UINT, CPoint point)
{
    // Kept aside because taking the focus or finishing an animation can run code of the parent
    // that destroys the window.
    const HWND hwnd = m_hWnd;
    if (!IsInPopup())
        SetFocus();
    if (::IsWindow(hwnd))
        FinishGlide();
    if (!::IsWindow(hwnd) || m_SecondClick.IsThis(point))
        return;
    const Areas areas = GetAreas();
    if (areas.header.PtInRect(point)) {
        // Only a press on the half of the other page switches; one on the current page does
        // nothing.
        if ((point.x >= areas.header.CenterPoint().x) != (m_nPage == TimePage))
            SwitchPage();
        return;
    }
    m_pressed = m_hot = HitTestButton(point);
    if (m_pressed == NoButton) {
        m_nDragged = HitTestColumn(point);
        m_dDragOffset = 0;
        m_bDragMoved = FALSE;
        m_nDragStart = point.y;
        // Nothing was hit, so the mouse is not captured and the later release finds nothing to do.
        if (m_nDragged == -1)
            return;
        m_bKeyboard = FALSE;
    }
    SetCapture();
    Invalidate();
}

void CZynDateTimeList::OnMouseMove(UINT, CPoint point)
{
    if (const Button hot = HitTestButton(point); hot != m_hot) {
        m_hot = hot;
        Invalidate();
        if (hot != NoButton && !m_bTrackingLeave)
            m_bTrackingLeave = CZynCommonTools::TrackMouseLeave(this);
    }
    // While a clicked row glides, m_nDragged is still set, and the mouse must not overwrite the
    // offset of the animation.
    if (m_nDragged == -1 || m_Glide.IsRunning())
        return;
    m_dDragOffset = point.y - m_nDragStart;
    // Once past the system's drag distance the flag stays set, even if the mouse comes back.
    // OnLButtonUp uses it to tell a drag from a click.
    m_bDragMoved |= std::abs(m_dDragOffset) >= CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYDRAG);
    Invalidate();
}

LRESULT CZynDateTimeList::OnMouseLeave(WPARAM, LPARAM)
{
    m_bTrackingLeave = FALSE;
    m_hot = NoButton;
    Invalidate();
    return 0;
}

void CZynDateTimeList::PressButton(Button button)
{
    if (button == TodayButton) {
        // Takes the current time but leaves the popup open, so the user still has to confirm it.
        SetValue(COleDateTime::GetCurrentTime());
        return;
    }
    // The value is handed over before the popup is closed, and Cancel skips only this step.
    if (button == OkButton)
        AcceptValue();
    if (CZynPopupMenu* popup = GetPopupMenu())
        popup->SendMessage(WM_CLOSE);
}

void CZynDateTimeList::OnLButtonUp(UINT, CPoint point)
{
    if (::GetCapture() == m_hWnd)
        ReleaseCapture();
    // The pressed state is cleared first, as the action may close the popup. It runs only if the
    // mouse is released over the button where it went down.
    if (const Button pressed = std::exchange(m_pressed, NoButton); pressed != NoButton) {
        Invalidate();
        if (HitTestButton(point) == pressed)
            PressButton(pressed);
        return;
    }
    if (m_nDragged == -1 || m_Glide.IsRunning())
        return;
    m_nCurrent = m_nDragged;
    if (m_bDragMoved) {
        EndDrag();
        return;
    }
    // The clicked value moves to the middle.
    const CRect bandRect = GetAreas().band;
    // floor is needed above the band: 10 pixels above it with rows of 24 gives -1, where plain
    // truncation would give 0 and ignore the click.
    const int rows = int(std::floor(double(point.y - bandRect.top) / m_nRowHeight));
    if (rows)
        m_SecondClick.Await(point);
    m_dDragOffset = 0;
    // The list moves against the click. Two rows below the band gives -48, which EndDrag turns
    // into -2 rows and Step into a value two later.
    m_dGlideEnd = -rows * m_nRowHeight;
    // m_nDragged stays set while the animation runs, because OnGlideEnd needs it to call EndDrag,
    // where the value changes.
    if (!rows || !m_Glide.Start(0, m_dGlideEnd, ClickGlide, CZynAnimationController::SmoothStop))
        m_nDragged = -1;
    Invalidate();
}

BOOL CZynDateTimeList::OnMouseWheel(UINT, short zDelta, CPoint point)
{
    const CZynWindowGuard guard(this);
    FinishGlide();
    if (guard.IsGone())
        return TRUE;
    // The wheel message gives screen coordinates. The column under the mouse is stepped, not the
    // current one, and outside the columns Step gets -1 and refuses.
    ScreenToClient(&point);
    Step(HitTestColumn(point), CZynCommonTools::NormalizeWheelDelta(zDelta, TRUE));
    return TRUE;
}

void CZynDateTimeList::OnCancelMode()
{
    CZynPopupMenuBar::OnCancelMode();
    // Unlike FinishGlide this drops the movement: the offsets return to zero and the value stays
    // as it was.
    m_nDragged = -1;
    m_pressed = NoButton;
    m_Glide.Stop();
    m_dDragOffset = m_dSwitchOffset = 0;
    Invalidate();
}

// --- Keyboard

BOOL CZynDateTimeList::OnKey(UINT key)
{
    // FALSE means that the key is not used here, and OnKeyDown passes it to the base class.
    if (m_Columns.empty())
        return FALSE;
    const CZynWindowGuard guard(this); // an owner hears of each new value
    FinishGlide();
    if (guard.IsGone())
        return TRUE;
    const int count = int(m_Columns.size());
    if (m_nTodayKey && key == m_nTodayKey) {
        SetValue(COleDateTime::GetCurrentTime());
        return TRUE;
    }
    switch (key) {
    case VK_TAB:
        // Outside a popup a plain Tab is left alone, so it can move on to the next control, and
        // only Ctrl+Tab switches the page.
        if (m_nPages != DateOrTime || !(IsInPopup() || ::GetKeyState(VK_CONTROL) < 0))
            return FALSE;
        SwitchPage();
        break;
    case VK_PRIOR:
    // Page Down passes negative rows and so moves to later values, by as many rows as are in
    // sight.
    case VK_NEXT: Step(m_nCurrent, key == VK_NEXT ? -GetRowsInSight() : GetRowsInSight()); break;
    case VK_HOME: m_nCurrent = 0; break;
    case VK_END: m_nCurrent = count - 1; break;
    case VK_LEFT:
    // Adding count - 1 goes one column back without a negative remainder: from column 0 of 3 it
    // gives 2 % 3 = 2.
    case VK_RIGHT: m_nCurrent = (m_nCurrent + (key == VK_RIGHT ? 1 : count - 1)) % count; break;
    case VK_UP:
    case VK_DOWN: Step(m_nCurrent, key == VK_UP ? 1 : -1); break;
    default: return FALSE;
    }
    // Step may have told the parent, which may have destroyed the control, so its members are not
    // touched then.
    if (guard.IsGone())
        return TRUE;
    // Brings up the focus frame in the current column, until a press on a column hides it again.
    m_bKeyboard = TRUE;
    if (m_hWnd)
        Invalidate();
    return TRUE;
}

void CZynDateTimeList::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    if (!OnKey(character))
        CZynPopupMenuBar::OnKeyDown(character, repCnt, flags);
}

void CZynDateTimeList::OnSetFocus(CWnd* oldWnd)
{
    CZynPopupMenuBar::OnSetFocus(oldWnd);
    // The focus frame drawn by DrawColumn depends on which window has the focus, so gaining or
    // losing it needs a repaint.
    Invalidate();
}

void CZynDateTimeList::OnKillFocus(CWnd* newWnd)
{
    CZynPopupMenuBar::OnKillFocus(newWnd);
    Invalidate();
}
