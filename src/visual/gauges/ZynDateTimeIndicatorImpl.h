/*
 * Declares an indicator that turns one double into a row of date and time cells, as a plain
 * settings struct directs, and a clock derived from it. The clock owns a ticker whose callback
 * calls UpdateTime(TRUE). GetTime and UpdateTime are both virtual, so a derived clock can replace
 * the source of the time or the step that shows it.
 */
#pragma once
// A date, a time or both in the cells of a numeric indicator, and a clock that shows the present one.

#include "visual/gauges/SecondTicker.h"
#include "visual/gauges/ZynNumericIndicatorImpl.h"

// -1 in a setting leaves it to the locale.
class CZynNumericDateTimeIndicatorImpl : public CZynNumericIndicatorImpl
{
    DECLARE_DYNCREATE(CZynNumericDateTimeIndicatorImpl)

public:
    explicit CZynNumericDateTimeIndicatorImpl(int style = DigitalStyle, CZynVisualContainer* container = nullptr);

    enum DateTimeStyle { DateOnly, TimeOnly, DateAndTime, TimeAndDate };
    enum DateFormat { MonthDayYear, DayMonthYear, YearMonthDay };
    enum DateParts { DayMonthYearParts, MonthYearParts, DayMonthParts, YearPart };
    enum TimeFormat { Hours24, Hours12 };
    enum TimeParts { HoursMinutesSeconds, HoursMinutes, MinutesSeconds, HoursOnly };
    enum SeparatorKind { NoSeparator, Blank, Period, Colon, Dash, Slash };
    enum MarkerPosition { MarkerBehind, MarkerBefore, NoMarker };
    enum MarkerCellType { MarkerAsText, MarkerLetter, MarkerTwoLetters };

    // The fields are ints rather than the enums above so that they can also hold -1. The defaulted
    // comparison covers every member, so a new field takes part in it without further work.
    struct Settings {
        bool operator==(const Settings&) const = default;

        int dateTimeStyle = TimeOnly;
        // The DateFormat values start at 0, so -1 can't be mistaken for MonthDayYear.
        int dateFormat = -1;
        int dateParts = DayMonthYearParts;
        int yearDigits = -1; // 0: two
        int monthLeadingZeros = -1;
        int dayLeadingZeros = -1;
        // Starts as a fixed character, as timeSeparator does, while the format and the leading
        // zeros start at -1.
        int dateSeparator = Period;
        int timeFormat = -1;
        int timeParts = HoursMinutesSeconds;
        int hourLeadingZeros = -1;
        int timeSeparator = Colon;
        int markerPosition = -1;
        int markerCellType = MarkerAsText;
        int markerAlignVert = AlignNear;
        int markerSeparator = NoSeparator;
    };
    const Settings& GetSettings() const { return m_settings; }
    void SetSettings(const Settings& settings, BOOL redraw = FALSE);

    CString FormatValue(double value) const override;

    CString GetGaugeName() const override { return u"NumericDateTimeIndicator"; }
    void OnSettingChange(UINT flags, LPCTSTR section) override;
    void CopyFrom(const CZynBaseVisualObject& other) override;

protected:
    std::vector<Cell> GetCellsOf(double value) const override;
    void DrawCell(CZynGraphicsManager* manager, const Cell& cell, const CZynRect& rect, double opacity) override;
    BOOL NeedsPointRoom() const override { return FALSE; }

private:
    // Appends to the caller's vector, as AddTime does, so the two can fill one row in either
    // order, as DateAndTime and TimeAndDate need.
    void AddDate(std::vector<Cell>& cells, const COleDateTime& time) const;
    void AddTime(std::vector<Cell>& cells, const COleDateTime& time) const;
    void DrawMarker(CZynGraphicsManager* manager, const Cell& cell, const CZynRect& rect, const CZynBrush& brush);
    void DrawSeparator(CZynGraphicsManager* manager, char16_t character, const CZynRect& rect, const CZynBrush& brush);

    Settings m_settings;
};

class CZynDigitalClock : public CZynNumericDateTimeIndicatorImpl
{
    DECLARE_DYNCREATE(CZynDigitalClock)

public:
    explicit CZynDigitalClock(int style = DigitalStyle, CZynVisualContainer* container = nullptr);

    virtual COleDateTime GetTime() const;
    virtual void UpdateTime(BOOL redraw);
    void SetTimeOffset(const COleDateTimeSpan& offset, BOOL redraw = FALSE);
    const COleDateTimeSpan& GetTimeOffset() const { return m_offset; }
    void SetAnimationTime(int milliseconds); // of changing digits
    int GetAnimationTime() const { return m_nAnimationTime; }

    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    CString GetGaugeName() const override { return u"DigitalClock"; }
    void StopAnimation() override;
    void CopyFrom(const CZynBaseVisualObject& other) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

private:
    // The callback captures this, so the ticker belongs to one clock: taken over by another, it
    // would go on updating the first.
    SecondTicker m_ticker{[this] { UpdateTime(TRUE); }};
    // A default span is zero, so a new clock starts without an offset.
    COleDateTimeSpan m_offset;
    // In milliseconds, 0 until SetAnimationTime is called.
    int m_nAnimationTime = 0;
};
