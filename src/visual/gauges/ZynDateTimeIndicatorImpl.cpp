/*
 * Turns a date value into a row of character cells and draws those that need more than the numeric
 * indicator offers: separators in digital style and an AM or PM written into one cell. GetCellsOf
 * is the centre: it calls AddDate and AddTime in the order of the style, then overwrites the
 * digits if the state is not Normal. FormatValue builds its text from the same cells. The clock
 * adds a ticker, started by drawing and ended by StopAnimation, and feeds the current time plus an
 * offset in as the value.
 */
#include "visual/gauges/ZynDateTimeIndicatorImpl.h"

#include <algorithm>

#include "visual/ZynVisualContainer.h"

IMPLEMENT_DYNCREATE(CZynNumericDateTimeIndicatorImpl, CZynNumericIndicatorImpl)
IMPLEMENT_DYNCREATE(CZynDigitalClock, CZynNumericDateTimeIndicatorImpl)

namespace
{

// Indexed by a separator setting, which is clamped from NoSeparator to Slash first. The zero
// stands for no separator, and then no cell is added for it.
constexpr char16_t Separators[] = {0, u' ', u'.', u':', u'-', u'/'};

int AskLocale(int setting, LCTYPE type)
{
    // -1 leaves the choice to the user's locale; any other setting wins over it.
    if (setting != -1)
        return setting;
    WCHAR text[8] = {};
    GetLocaleInfoW(LOCALE_USER_DEFAULT, type, text, int(std::size(text)));
    // The locale types asked for here answer with a single digit, so "1" becomes 1. If the call
    // fails and the text stays empty, the result is -48, which equals neither 0 nor 1.
    return text[0] - u'0';
}

}

CZynNumericDateTimeIndicatorImpl::CZynNumericDateTimeIndicatorImpl(int style, CZynVisualContainer* container)
    : CZynNumericIndicatorImpl(style)
{
    m_bSeparatorsInDigitalStyle = FALSE;
    m_bInvisibleSegments = TRUE;
    m_nAlignHorz = AlignCenter;
    SetTextFormatAutoSize(TRUE);
    if (container)
        container->AddObject(this);
}

void CZynNumericDateTimeIndicatorImpl::CopyFrom(const CZynBaseVisualObject& other)
{
    if (auto* source = dynamic_cast<const CZynNumericDateTimeIndicatorImpl*>(&other))
        m_settings = source->m_settings;
    CZynNumericIndicatorImpl::CopyFrom(other);
}

void CZynNumericDateTimeIndicatorImpl::SetSettings(const Settings& settings, BOOL redraw)
{
    if (settings == m_settings)
        return;
    m_settings = settings;
    SetDirty(TRUE, redraw);
}

void CZynNumericDateTimeIndicatorImpl::OnSettingChange(UINT, LPCTSTR)
{
    // Settings of -1 are looked up whenever the cells are built and are not cached, so marking the
    // gauge dirty is enough.
    SetDirty(TRUE, TRUE); // perhaps another locale
}

// --- Cells

void CZynNumericDateTimeIndicatorImpl::AddDate(std::vector<Cell>& cells, const COleDateTime& time) const
{
    const auto add = [&](const CString& text) {
        for (int i = 0; i < text.GetLength(); ++i)
            cells.push_back({text[i]});
    };
    const auto twoDigits = [](int number, int setting, LCTYPE type) {
        CString text;
        // Both formats give two characters, "05" or " 5", so the number of cells does not change
        // with the day or month.
        text.Format(AskLocale(setting, type) == 1 ? u"%02d" : u"%2d", number);
        return text;
    };
    const int shown = m_settings.dateParts;
    CString day, month, year;
    if (shown == DayMonthYearParts || shown == DayMonthParts)
        day = twoDigits(time.GetDay(), m_settings.dayLeadingZeros, LOCALE_IDAYLZERO);
    if (shown != YearPart)
        month = twoDigits(time.GetMonth(), m_settings.monthLeadingZeros, LOCALE_IMONLZERO);
    if (shown != DayMonthParts) {
        // A locale answer or setting of 0 means two digits: 2005 becomes 5 and is written as "05".
        const BOOL isShort = AskLocale(m_settings.yearDigits, LOCALE_ICENTURY) == 0;
        year.Format(isShort ? u"%02d" : u"%04d", isShort ? time.GetYear() % 100 : time.GetYear());
    }
    std::vector<CString> parts;
    switch (AskLocale(m_settings.dateFormat, LOCALE_IDATE)) {
    case MonthDayYear: parts = {month, day, year}; break;
    case YearMonthDay: parts = {year, month, day}; break;
    default: parts = {day, month, year};
    }
    const char16_t separator = Separators[std::clamp<int>(m_settings.dateSeparator, NoSeparator, Slash)];
    BOOL isFirst = TRUE;
    for (const CString& part : parts) {
        // Parts that are not shown were left empty above. Skipping them before the separator is
        // added keeps one from appearing at either end or twice in a row.
        if (part.IsEmpty())
            continue;
        if (!isFirst && separator)
            cells.push_back({separator, Separator});
        add(part);
        isFirst = FALSE;
    }
}

void CZynNumericDateTimeIndicatorImpl::AddTime(std::vector<Cell>& cells, const COleDateTime& time) const
{
    const BOOL is24 = m_settings.timeFormat == -1 ? AskLocale(-1, LOCALE_ITIME) == 1 : m_settings.timeFormat == Hours24;
    const char16_t separator = Separators[std::clamp<int>(m_settings.timeSeparator, NoSeparator, Slash)];
    // Collected apart from cells, which may already hold the date, so that a marker can be put
    // directly before the time.
    std::vector<Cell> digits;
    const auto add = [&](int number, BOOL zero) {
        if (!digits.empty() && separator)
            digits.push_back({separator, Separator});
        // A leading zero that is not wanted becomes a blank cell, so each number keeps two cells.
        digits.push_back({char16_t(number < 10 && !zero ? u' ' : u'0' + number / 10)});
        digits.push_back({char16_t(u'0' + number % 10)});
    };
    const int shown = m_settings.timeParts, hour = time.GetHour();
    // The twelve-hour form runs from 12 to 11: hour 0 gives 11 % 12 + 1 = 12, hour 12 gives 23 %
    // 12 + 1 = 12, and hour 13 gives 24 % 12 + 1 = 1.
    if (shown != MinutesSeconds)
        add(is24 ? hour : (hour + 11) % 12 + 1, AskLocale(m_settings.hourLeadingZeros, LOCALE_ITLZERO) == 1);
    if (shown != HoursOnly)
        add(time.GetMinute(), TRUE);
    if (shown == HoursMinutesSeconds || shown == MinutesSeconds)
        add(time.GetSecond(), TRUE);

    if (!is24 && m_settings.markerPosition != NoMarker) {
        // The marker is one cell with A or P. Only MarkerTwoLetters adds a cell for the M; with
        // MarkerAsText, FormatValue and DrawMarker supply it.
        std::vector<Cell> marker{{char16_t(hour < 12 ? u'A' : u'P'), Marker}};
        if (m_settings.markerCellType == MarkerTwoLetters)
            marker.push_back({u'M', Marker});
        const char16_t gap = Separators[std::clamp<int>(m_settings.markerSeparator, NoSeparator, Slash)];
        const BOOL isBefore = AskLocale(m_settings.markerPosition, LOCALE_ITIMEMARKPOSN) == MarkerBefore;
        // The gap goes on the side of the marker that faces the digits.
        if (gap)
            marker.insert(isBefore ? marker.end() : marker.begin(), {gap, Separator});
        digits.insert(isBefore ? digits.begin() : digits.end(), marker.begin(), marker.end());
    }
    cells.insert(cells.end(), digits.begin(), digits.end());
}

std::vector<CZynNumericIndicatorImpl::Cell> CZynNumericDateTimeIndicatorImpl::GetCellsOf(double value) const
{
    const COleDateTime time{DATE(value)};
    const int style = m_settings.dateTimeStyle;
    std::vector<Cell> cells;
    // No cells at all for a value that is not a valid date, whatever the state.
    if (time.GetStatus() != COleDateTime::valid)
        return cells;
    if (style == TimeOnly || style == TimeAndDate)
        AddTime(cells, time);
    if (style == DateAndTime || style == TimeAndDate) {
        if (style == DateAndTime)
            AddDate(cells, time);
        cells.push_back({u' ', Separator});
    }
    if (style == DateAndTime)
        AddTime(cells, time);
    else if (style != TimeOnly)
        AddDate(cells, time);
    if (GetState() == Normal)
        return cells;

    // Separators stay where they are.
    const std::u16string_view word = u"Error";
    const size_t digits =
        size_t(std::count_if(cells.begin(), cells.end(), [](const Cell& cell) { return cell.kind != Separator; }));
    // How many letters of the word fit: one for one or two digits, "Err" for three or four, and
    // all five from five on.
    const size_t length = digits < 3 ? std::min<size_t>(digits, 1) : digits < 5 ? 3 : 5;
    size_t index = 0;
    for (Cell& cell : cells) {
        if (cell.kind == Separator)
            continue;
        // While index is below digits - length the unsigned result wraps to a huge number, fails
        // the test below and gives a blank. With the six digits of 12:34:56, length is 5: the
        // first cell is blank and the rest read " E:rr:or".
        const size_t letter = index++ + length - digits; // from 0 at the last ones
        // The new cells carry no kind, as digits do, so a former marker is no longer completed to
        // AM or PM.
        if (GetState() == Error)
            cell = {char16_t(letter < length ? word[letter] : u' ')};
        else
            cell = {char16_t(GetState() == Off ? u'\t' : u'-')};
    }
    return cells;
}

CString CZynNumericDateTimeIndicatorImpl::FormatValue(double value) const
{
    CString text;
    for (const Cell& cell : GetCellsOf(value)) {
        text += cell.character;
        if (cell.kind == Marker && m_settings.markerCellType == MarkerAsText)
            text += u'M';
    }
    return text;
}

// --- Drawing

void CZynNumericDateTimeIndicatorImpl::DrawCell(CZynGraphicsManager* manager, const Cell& cell, const CZynRect& rect,
                                                double opacity)
{
    // This brush serves the marker and the separator; the base class is given the opacity itself.
    CZynBrush brush = GetCellBrush(cell.kind);
    brush.ScaleOpacity(opacity);
    if (cell.kind == Marker && m_settings.markerCellType == MarkerAsText)
        DrawMarker(manager, cell, rect, brush);
    else if (cell.kind == Separator && IsDigital())
        DrawSeparator(manager, cell.character, rect, brush);
    else if (IsDigital() || (cell.character != u' ' && cell.character != u'\t'))
        CZynNumericIndicatorImpl::DrawCell(manager, cell, rect, opacity);
}

void CZynNumericDateTimeIndicatorImpl::DrawMarker(CZynGraphicsManager* manager, const Cell& cell, const CZynRect& rect,
                                                  const CZynBrush& brush)
{
    CZynTextFormat format = m_textFormat;
    // Measuring "WW" instead of the actual text gives AM and PM the same font size. An empty size
    // has to be ruled out before the divisions below.
    const CZynSize size = manager->GetTextSize(u"WW", format);
    if (size.IsEmpty() || rect.IsRectEmpty())
        return;
    const double zoom = std::min(rect.Width() / size.cx, rect.Height() / size.cy);
    // For a cell of 30 by 20 and a text of 20 by 16, zoom is min(1.5, 1.25) = 1.25. Digital style
    // enlarges the font by that; otherwise it may shrink but not grow.
    format.SetFontSize(float(format.GetFontSize() * (IsDigital() ? zoom : std::min(zoom, 1.0))));
    constexpr int Alignments[] = {ZynParagraphNear, ZynParagraphCenter, ZynParagraphFar};
    if (IsDigital())
        format.SetParagraphAlignment(Alignments[std::clamp(m_settings.markerAlignVert, 0, 2)]);
    manager->DrawText(cell.character == u'A' ? u"AM" : u"PM", rect, format, brush);
}

void CZynNumericDateTimeIndicatorImpl::DrawSeparator(CZynGraphicsManager* manager, char16_t character,
                                                     const CZynRect& rect, const CZynBrush& source)
{
    CZynBrush brush = source;
    if (GetState() == Error || GetState() == Off)
        brush.ScaleOpacity(0.15);
    // Each sign is built from this unit. In a cell 90 high it is 10, and the squares of a colon
    // start 25 and 55 below the top, centred on its thirds. A character without a case, such as
    // the blank between date and time, draws nothing.
    const double size = rect.Height() / 9, x = rect.CenterPoint().x - size / 2;
    auto square = [&](double top) { manager->FillRectangle({x, x + size, top, top + size}, brush); };
    switch (character) {
    case u'.': square(rect.bottom - size); break;
    case u':':
        square(rect.top + rect.Height() / 3 - size / 2);
        square(rect.top + rect.Height() * 2 / 3 - size / 2);
        break;
    case u'-': {
        const double top = rect.CenterPoint().y - size / 2;
        manager->FillRectangle({x - size, x + 2 * size, top, top + size}, brush);
        break;
    }
    case u'/':
        manager->FillGeometry(
            CZynPolygonGeometry(CZynPointsArray{
                {x - size, rect.bottom}, {x, rect.bottom}, {x + 2 * size, rect.top}, {x + size, rect.top}}),
            brush);
        break;
    }
}

// --- Clocks

CZynDigitalClock::CZynDigitalClock(int style, CZynVisualContainer* container) : CZynNumericDateTimeIndicatorImpl(style)
{
    // The base constructor is given no container, so the clock is added just once, and not before
    // its base part is complete.
    if (container)
        container->AddObject(this);
}

void CZynDigitalClock::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynNumericDateTimeIndicatorImpl::CopyFrom(other);
    if (auto* source = dynamic_cast<const CZynDigitalClock*>(&other)) {
        m_offset = source->m_offset;
        m_nAnimationTime = source->m_nAnimationTime;
    }
}

COleDateTime CZynDigitalClock::GetTime() const
{
    return COleDateTime::GetCurrentTime() + m_offset;
}

void CZynDigitalClock::UpdateTime(BOOL redraw)
{
    // In the other states the value is left alone. Without a redraw there is nothing to animate,
    // so the time passed is 0.
    if (GetState() == Normal)
        SetIndicatorValue(GetTime(), redraw, redraw ? UINT(m_nAnimationTime) : 0);
}

void CZynDigitalClock::SetTimeOffset(const COleDateTimeSpan& offset, BOOL redraw)
{
    m_offset = offset;
    UpdateTime(redraw);
}

void CZynDigitalClock::SetAnimationTime(int milliseconds)
{
    m_nAnimationTime = std::clamp(milliseconds, 0, 1000);
}

void CZynDigitalClock::OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes)
{
    // The first drawing starts the ticker, and so does the first one after StopAnimation. The time
    // is set before the base class draws, and without a redraw, as one is already under way.
    if (!m_ticker.IsRunning()) {
        UpdateTime(FALSE);
        m_ticker.Start();
    }
    CZynNumericDateTimeIndicatorImpl::OnDraw(manager, clip, passes);
}

void CZynDigitalClock::StopAnimation()
{
    CZynNumericDateTimeIndicatorImpl::StopAnimation();
    m_ticker.Stop();
}

BOOL CZynDigitalClock::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynNumericDateTimeIndicatorImpl::SetAccData(parent, data);
    // Taken afresh from the clock and formatted by the user's locale, so it does not depend on
    // which parts m_settings shows.
    if (GetState() == Normal)
        data.m_strValue = GetTime().Format(0, LANG_USER_DEFAULT);
    data.m_nRole = ROLE_SYSTEM_CLOCK;
    return TRUE;
}
