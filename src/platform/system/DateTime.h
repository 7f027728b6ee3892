/*
 * Does date arithmetic in two ways. CTime and CTimeSpan wrap whole seconds in an integer and have
 * no state for a bad value; COleDateTime and COleDateTimeSpan wrap a double counting days and
 * carry a status beside it. In both pairs a point minus a point gives a span, and a point plus or
 * minus a span gives a point. The compound operators assign the whole result of the binary ones,
 * status included, so a change to the binary operators reaches both forms.
 */
#pragma once
// Points and spans of time as classes: CTime counts seconds, COleDateTime days since 30 December 1899.

#include <ctime>

#include "platform/base/Types.h"
#include "platform/system/Time.h"

// Declared but not defined, which is enough to declare functions that return a CString; code that
// calls one of them needs the full template.
template <class Char>
class CStringT;
using CString = CStringT<char16_t>;

using DATE = double;

class CTimeSpan
{
public:
    CTimeSpan() = default;
    explicit CTimeSpan(std::int64_t seconds) : m_seconds(seconds) {}
    // The 64-bit 24 widens the whole sum, so large day counts don't overflow an int. Parts may lie
    // outside their usual range or be negative: 1 day, 2 hours, 3 minutes and 4 seconds give
    // 93784, and 90 minutes alone give 5400.
    CTimeSpan(LONG days, int hours, int minutes, int seconds)
        : m_seconds(seconds + 60 * (minutes + 60 * (hours + std::int64_t(24) * days)))
    {
    }

    // Division drops the fraction towards zero, and remainders keep the sign: a span of -90
    // seconds has 0 days, -1 minutes and -30 seconds.
    LONGLONG GetDays() const { return m_seconds / 86400; }
    LONGLONG GetTotalHours() const { return m_seconds / 3600; }
    // What is left after whole days, from -23 to 23: 93784 seconds are 26 hours in total, so 2
    // here.
    LONG GetHours() const { return LONG(GetTotalHours() % 24); }
    LONGLONG GetTotalMinutes() const { return m_seconds / 60; }
    LONG GetMinutes() const { return LONG(GetTotalMinutes() % 60); }
    LONGLONG GetTotalSeconds() const { return m_seconds; }
    LONG GetSeconds() const { return LONG(m_seconds % 60); }
    std::int64_t GetTimeSpan() const { return m_seconds; }
    CString Format(LPCWSTR format) const; // %D, %H, %M, %S and %%

    CTimeSpan operator+(CTimeSpan other) const { return CTimeSpan(m_seconds + other.m_seconds); }
    CTimeSpan operator-(CTimeSpan other) const { return CTimeSpan(m_seconds - other.m_seconds); }
    CTimeSpan& operator+=(CTimeSpan other) { return *this = *this + other; }
    CTimeSpan& operator-=(CTimeSpan other) { return *this = *this - other; }
    auto operator<=>(const CTimeSpan&) const = default;

private:
    std::int64_t m_seconds = 0;
};

class CTime
{
public:
    static CTime GetCurrentTime();

    CTime() = default;
    explicit CTime(std::time_t time) : m_time(time) {}
    CTime(int year, int month, int day, int hour, int minute, int second, int daylightSaving = -1);
    explicit CTime(const SYSTEMTIME& localTime, int daylightSaving = -1);
    explicit CTime(const FILETIME& fileTime, int daylightSaving = -1);

    std::time_t GetTime() const { return m_time; }
    tm* GetLocalTm(tm* result) const;
    tm* GetGmtTm(tm* result) const;
    bool GetAsSystemTime(SYSTEMTIME& localTime) const;
    int GetYear() const;
    int GetMonth() const;
    int GetDay() const;
    int GetHour() const;
    int GetMinute() const;
    int GetSecond() const;
    int GetDayOfWeek() const; // 1 is Sunday
    CString Format(LPCWSTR format) const;
    CString Format(UINT stringId) const;
    CString FormatGmt(LPCWSTR format) const;

    // Both classes have explicit constructors from a number, so subtracting a bare integer from a
    // CTime doesn't compile; the caller has to say whether a point or a span is meant.
    CTimeSpan operator-(CTime other) const { return CTimeSpan(m_time - other.m_time); }
    CTime operator+(CTimeSpan span) const { return CTime(m_time + std::time_t(span.GetTimeSpan())); }
    CTime operator-(CTimeSpan span) const { return CTime(m_time - std::time_t(span.GetTimeSpan())); }
    CTime& operator+=(CTimeSpan span) { return *this = *this + span; }
    CTime& operator-=(CTimeSpan span) { return *this = *this - span; }
    auto operator<=>(const CTime&) const = default;

private:
    std::time_t m_time = 0;
};

class COleDateTimeSpan
{
public:
    enum DateTimeSpanStatus { valid = 0, invalid = 1, null = 2 };

    COleDateTimeSpan() = default;
    // Takes a fraction of a day as well: 0.25 is six hours. The status is valid whatever the
    // number.
    COleDateTimeSpan(double days) : m_span(days) {}
    COleDateTimeSpan(LONG days, int hours, int minutes, int seconds) { SetDateTimeSpan(days, hours, minutes, seconds); }

    DateTimeSpanStatus GetStatus() const { return m_status; }
    void SetStatus(DateTimeSpanStatus status) { m_status = status; }
    void SetDateTimeSpan(LONG days, int hours, int minutes, int seconds);

    double GetTotalDays() const; // with fraction, rounded to whole seconds
    double GetTotalHours() const;
    double GetTotalMinutes() const;
    double GetTotalSeconds() const;
    LONG GetDays() const;
    LONG GetHours() const;
    LONG GetMinutes() const;
    LONG GetSeconds() const;
    CString Format(LPCWSTR format) const;

    COleDateTimeSpan operator+(const COleDateTimeSpan& other) const;
    COleDateTimeSpan operator-(const COleDateTimeSpan& other) const;
    COleDateTimeSpan& operator+=(const COleDateTimeSpan& other) { return *this = *this + other; }
    COleDateTimeSpan& operator-=(const COleDateTimeSpan& other) { return *this = *this - other; }
    // The constructor marks its result as valid, so the status is copied by hand; without that,
    // negating an invalid span would make it valid.
    COleDateTimeSpan operator-() const
    {
        COleDateTimeSpan result(-m_span);
        result.m_status = m_status;
        return result;
    }
    // The status is lost in this conversion, so ask GetStatus before relying on the number.
    operator double() const { return m_span; }

    // Compares the doubles exactly, so spans reached by different sums can differ in the last bit
    // and count as unequal.
    bool operator==(const COleDateTimeSpan& other) const
    {
        return m_status == other.m_status && m_span == other.m_span;
    }
    // The four order operators look at the number alone, so a valid and an invalid span of one day
    // satisfy both <= and >= without being ==.
    bool operator<(const COleDateTimeSpan& other) const { return m_span < other.m_span; }
    bool operator>(const COleDateTimeSpan& other) const { return m_span > other.m_span; }
    bool operator<=(const COleDateTimeSpan& other) const { return m_span <= other.m_span; }
    bool operator>=(const COleDateTimeSpan& other) const { return m_span >= other.m_span; }

    double m_span = 0; // in days
    DateTimeSpanStatus m_status = valid;
};

// Years 100 to 9999; the value 0 is a valid date.
class COleDateTime
{
public:
    enum DateTimeStatus { error = -1, valid = 0, invalid = 1, null = 2 };

    static COleDateTime GetCurrentTime();

    COleDateTime() = default;
    // The argument's type decides the unit: a DATE is taken as days, a time_t as seconds. Where
    // time_t is wider than int, a plain int fits both equally well and doesn't compile.
    COleDateTime(DATE date);
    COleDateTime(std::time_t time);
    COleDateTime(const SYSTEMTIME& localTime);
    COleDateTime(const FILETIME& fileTime);
    COleDateTime(int year, int month, int day, int hour, int minute, int second)
    {
        SetDateTime(year, month, day, hour, minute, second);
    }

    DateTimeStatus GetStatus() const { return m_status; }
    // Changes the status alone; m_dt keeps its number.
    void SetStatus(DateTimeStatus status) { m_status = status; }
    bool GetAsSystemTime(SYSTEMTIME& localTime) const;
    int GetYear() const; // these answer `error` for a date that isn't valid
    int GetMonth() const;
    int GetDay() const;
    int GetHour() const;
    int GetMinute() const;
    int GetSecond() const;
    int GetDayOfWeek() const; // 1 is Sunday
    int GetDayOfYear() const;

    int SetDateTime(int year, int month, int day, int hour, int minute, int second); // the new status
    int SetDate(int year, int month, int day);
    int SetTime(int hour, int minute, int second);
    CString Format(DWORD flags = 0, LCID locale = 0x400) const; // or the number of a string with a format
    CString Format(LPCWSTR format) const;

    COleDateTime operator+(const COleDateTimeSpan& span) const;
    COleDateTime operator-(const COleDateTimeSpan& span) const;
    COleDateTimeSpan operator-(const COleDateTime& other) const;
    COleDateTime& operator+=(const COleDateTimeSpan& span) { return *this = *this + span; }
    COleDateTime& operator-=(const COleDateTimeSpan& span) { return *this = *this - span; }
    operator DATE() const { return m_dt; }

    bool operator==(const COleDateTime& other) const { return m_status == other.m_status && m_dt == other.m_dt; }
    // The other three order operators are derived from this one, so the rule for what comes
    // earlier has a single place.
    bool operator<(const COleDateTime& other) const;
    bool operator>(const COleDateTime& other) const { return other < *this; }
    bool operator<=(const COleDateTime& other) const { return !(other < *this); }
    bool operator>=(const COleDateTime& other) const { return !(*this < other); }

    // By the OLE convention the fraction is a time of day that counts forward even below zero:
    // -1.25 is 06:00 on 29 December 1899 and -1.75 is 18:00 that day. Numeric order is therefore
    // not order in time for such dates.
    DATE m_dt = 0;
    DateTimeStatus m_status = valid;
};

constexpr DWORD VAR_TIMEVALUEONLY = 1;
constexpr DWORD VAR_DATEVALUEONLY = 2;

int SystemTimeToVariantTime(SYSTEMTIME* time, double* date);
int VariantTimeToSystemTime(double date, SYSTEMTIME* time);
