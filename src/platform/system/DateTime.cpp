#include "platform/system/DateTime.h"

#include <chrono>
#include <cmath>

#include "platform/base/String.h"
#include "platform/system/Locale.h"

using namespace std::chrono;

namespace
{

constexpr double FirstDate = -657434;          // 1 January 100
constexpr double LastDate = 2958465.999999999; // 31 December 9999
constexpr double MillisecondsPerDay = 86400000;

// Every sum and every date built from parts goes through here: two ways to the same moment give the same number to
// the last bit, and dates can be compared and looked up.
double ToDays(std::int64_t milliseconds)
{
    return double(milliseconds) / MillisecondsPerDay;
}

std::int64_t ToMilliseconds(double days)
{
    return std::llround(days * MillisecondsPerDay);
}

// Before 30 December 1899 the whole part of a date counts backwards, but its fraction still forwards.
std::int64_t Moment(DATE date)
{
    double whole = std::trunc(date);
    return std::int64_t(whole) * 86400000 + ToMilliseconds(std::fabs(date - whole));
}

DATE FromMoment(std::int64_t milliseconds)
{
    std::int64_t day = milliseconds / 86400000, rest = milliseconds % 86400000;
    if (rest < 0) {
        --day;
        rest += 86400000;
    }
    return day < 0 ? double(day) - ToDays(rest) : ToDays(day * 86400000 + rest);
}

constexpr sys_days DayZero = year(1899) / December / 30;

SYSTEMTIME Split(std::int64_t seconds)
{
    std::int64_t day = seconds / 86400, rest = seconds % 86400;
    if (rest < 0) {
        --day;
        rest += 86400;
    }
    sys_days moment = DayZero + days(day);
    year_month_day date(moment);
    return {WORD(int(date.year())),
            WORD(unsigned(date.month())),
            WORD(weekday(moment).c_encoding()),
            WORD(unsigned(date.day())),
            WORD(rest / 3600),
            WORD(rest / 60 % 60),
            WORD(rest % 60),
            0};
}

SYSTEMTIME Split(DATE date)
{
    return Split(std::int64_t(std::floor(double(Moment(date)) / 1000 + 0.5)));
}

bool Join(const SYSTEMTIME& time, DATE& date)
{
    year_month_day day(year(time.wYear), month(time.wMonth), std::chrono::day(time.wDay));
    if (time.wYear < 100 || time.wYear > 9999 || !day.ok() || time.wHour > 23 || time.wMinute > 59 || time.wSecond > 59)
        return false;
    std::int64_t seconds = time.wHour * 3600 + time.wMinute * 60 + time.wSecond;
    date = FromMoment((sys_days(day) - DayZero).count() * std::int64_t(86400000) + seconds * 1000);
    return true;
}

SYSTEMTIME FromTm(const tm& time)
{
    return {WORD(time.tm_year + 1900), WORD(time.tm_mon + 1), WORD(time.tm_wday), WORD(time.tm_mday),
            WORD(time.tm_hour),        WORD(time.tm_min),     WORD(time.tm_sec),  0};
}

CString FormatSpan(LPCWSTR format, std::int64_t seconds)
{
    std::u16string text;
    for (const char16_t* at = format; *at; ++at) {
        if (*at != u'%' || !at[1]) {
            text += *at;
            continue;
        }
        std::int64_t size = std::llabs(seconds);
        std::int64_t value = 0;
        size_t digits = 2;
        switch (*++at) {
        case u'D':
            value = seconds / 86400;
            digits = 1;
            break;
        case u'H': value = size / 3600 % 24; break;
        case u'M': value = size / 60 % 60; break;
        case u'S': value = size % 60; break;
        default: text += *at; continue;
        }
        std::string number = std::to_string(value);
        text.append(number.size() < digits ? digits - number.size() : 0, u'0').append(number.begin(), number.end());
    }
    return CString(text.c_str());
}

}

// --- CTime

CTime CTime::GetCurrentTime()
{
    constexpr std::int64_t UnitsFrom1601To1970 = 116444736000000000;
    return CTime(std::time_t((platform::UniversalTime() - UnitsFrom1601To1970) / 10000000));
}

CTime::CTime(int year, int month, int day, int hour, int minute, int second, int daylightSaving)
{
    tm time{};
    time.tm_year = year - 1900;
    time.tm_mon = month - 1;
    time.tm_mday = day;
    time.tm_hour = hour;
    time.tm_min = minute;
    time.tm_sec = second;
    time.tm_isdst = daylightSaving;
    m_time = mktime(&time);
}

CTime::CTime(const SYSTEMTIME& time, int daylightSaving)
    : CTime(time.wYear, time.wMonth, time.wDay, time.wHour, time.wMinute, time.wSecond, daylightSaving)
{
}

CTime::CTime(const FILETIME& fileTime, int)
{
    auto units = std::int64_t(std::uint64_t(fileTime.dwHighDateTime) << 32 | fileTime.dwLowDateTime);
    m_time = std::time_t(units / 10000000 - 11644473600);
}

tm* CTime::GetLocalTm(tm* result) const
{
    return localtime_r(&m_time, result);
}

tm* CTime::GetGmtTm(tm* result) const
{
    return gmtime_r(&m_time, result);
}

bool CTime::GetAsSystemTime(SYSTEMTIME& localTime) const
{
    tm time{};
    if (!GetLocalTm(&time))
        return false;
    localTime = FromTm(time);
    return true;
}

int CTime::GetYear() const
{
    tm time{};
    return GetLocalTm(&time) ? time.tm_year + 1900 : 0;
}

int CTime::GetMonth() const
{
    tm time{};
    return GetLocalTm(&time) ? time.tm_mon + 1 : 0;
}

int CTime::GetDay() const
{
    tm time{};
    return GetLocalTm(&time) ? time.tm_mday : 0;
}

int CTime::GetHour() const
{
    tm time{};
    return GetLocalTm(&time) ? time.tm_hour : -1;
}

int CTime::GetMinute() const
{
    tm time{};
    return GetLocalTm(&time) ? time.tm_min : -1;
}

int CTime::GetSecond() const
{
    tm time{};
    return GetLocalTm(&time) ? time.tm_sec : -1;
}

int CTime::GetDayOfWeek() const
{
    tm time{};
    return GetLocalTm(&time) ? time.tm_wday + 1 : 0;
}

CString CTime::Format(LPCWSTR format) const
{
    SYSTEMTIME time{};
    return GetAsSystemTime(time) ? CString(platform::FormatTime(format, time).c_str()) : CString();
}

CString CTime::Format(UINT stringId) const
{
    CString format;
    return format.LoadString(stringId) ? Format(LPCWSTR(format)) : CString();
}

CString CTime::FormatGmt(LPCWSTR format) const
{
    tm time{};
    return GetGmtTm(&time) ? CString(platform::FormatTime(format, FromTm(time)).c_str()) : CString();
}

CString CTimeSpan::Format(LPCWSTR format) const
{
    return FormatSpan(format, m_seconds);
}

// --- COleDateTimeSpan

void COleDateTimeSpan::SetDateTimeSpan(LONG days, int hours, int minutes, int seconds)
{
    m_span = ToDays((((std::int64_t(days) * 24 + hours) * 60 + minutes) * 60 + seconds) * 1000);
    m_status = valid;
}

double COleDateTimeSpan::GetTotalSeconds() const
{
    return double(std::llround(m_span * 86400));
}

double COleDateTimeSpan::GetTotalDays() const
{
    return GetTotalSeconds() / 86400;
}

double COleDateTimeSpan::GetTotalHours() const
{
    return GetTotalSeconds() / 3600;
}

double COleDateTimeSpan::GetTotalMinutes() const
{
    return GetTotalSeconds() / 60;
}

LONG COleDateTimeSpan::GetDays() const
{
    return LONG(GetTotalDays());
}

LONG COleDateTimeSpan::GetHours() const
{
    return LONG(std::int64_t(GetTotalHours()) % 24);
}

LONG COleDateTimeSpan::GetMinutes() const
{
    return LONG(std::int64_t(GetTotalMinutes()) % 60);
}

LONG COleDateTimeSpan::GetSeconds() const
{
    return LONG(std::int64_t(GetTotalSeconds()) % 60);
}

CString COleDateTimeSpan::Format(LPCWSTR format) const
{
    if (m_status == null)
        return CString();
    return m_status == invalid ? CString(u"Invalid DateTimeSpan") : FormatSpan(format, std::int64_t(GetTotalSeconds()));
}

COleDateTimeSpan COleDateTimeSpan::operator+(const COleDateTimeSpan& other) const
{
    COleDateTimeSpan sum(ToDays(ToMilliseconds(m_span) + ToMilliseconds(other.m_span)));
    sum.m_status = m_status == null || other.m_status == null ? null : std::max(m_status, other.m_status);
    return sum;
}

COleDateTimeSpan COleDateTimeSpan::operator-(const COleDateTimeSpan& other) const
{
    return *this + (-other);
}

// --- COleDateTime

COleDateTime COleDateTime::GetCurrentTime()
{
    SYSTEMTIME now;
    GetLocalTime(&now);
    return COleDateTime(now);
}

COleDateTime::COleDateTime(DATE date) : m_dt(date)
{
    if (!(date >= FirstDate && date <= LastDate))
        m_status = invalid;
}

COleDateTime::COleDateTime(std::time_t time)
{
    SYSTEMTIME local{};
    *this = CTime(time).GetAsSystemTime(local) ? COleDateTime(local) : COleDateTime(LastDate + 1);
}

COleDateTime::COleDateTime(const SYSTEMTIME& localTime)
{
    m_status = Join(localTime, m_dt) ? valid : invalid;
}

COleDateTime::COleDateTime(const FILETIME& fileTime)
{
    FILETIME local{};
    SYSTEMTIME time{};
    m_status = FileTimeToLocalFileTime(&fileTime, &local) && FileTimeToSystemTime(&local, &time) && Join(time, m_dt)
                   ? valid
                   : invalid;
}

bool COleDateTime::GetAsSystemTime(SYSTEMTIME& localTime) const
{
    if (m_status != valid)
        return false;
    localTime = Split(m_dt);
    return true;
}

int COleDateTime::GetYear() const
{
    return m_status == valid ? Split(m_dt).wYear : int(error);
}

int COleDateTime::GetMonth() const
{
    return m_status == valid ? Split(m_dt).wMonth : int(error);
}

int COleDateTime::GetDay() const
{
    return m_status == valid ? Split(m_dt).wDay : int(error);
}

int COleDateTime::GetHour() const
{
    return m_status == valid ? Split(m_dt).wHour : int(error);
}

int COleDateTime::GetMinute() const
{
    return m_status == valid ? Split(m_dt).wMinute : int(error);
}

int COleDateTime::GetSecond() const
{
    return m_status == valid ? Split(m_dt).wSecond : int(error);
}

int COleDateTime::GetDayOfWeek() const
{
    return m_status == valid ? Split(m_dt).wDayOfWeek + 1 : int(error);
}

int COleDateTime::GetDayOfYear() const
{
    if (m_status != valid)
        return error;
    SYSTEMTIME time = Split(m_dt);
    sys_days day = year(time.wYear) / month(time.wMonth) / std::chrono::day(time.wDay);
    return int((day - sys_days(year(time.wYear) / January / 1)).count()) + 1;
}

int COleDateTime::SetDateTime(int year, int month, int day, int hour, int minute, int second)
{
    auto fits = [](int value) { return value >= 0 && value <= 9999; };
    bool plausible = fits(year) && fits(month) && fits(day) && fits(hour) && fits(minute) && fits(second);
    SYSTEMTIME time{WORD(year), WORD(month), 0, WORD(day), WORD(hour), WORD(minute), WORD(second), 0};
    m_status = plausible && Join(time, m_dt) ? valid : invalid;
    return m_status;
}

int COleDateTime::SetDate(int year, int month, int day)
{
    return SetDateTime(year, month, day, 0, 0, 0);
}

int COleDateTime::SetTime(int hour, int minute, int second)
{
    return SetDateTime(1899, 12, 30, hour, minute, second);
}

// Whole days show no time, and a date below 1 only its time.
CString COleDateTime::Format(DWORD flags, LCID locale) const
{
    if (flags & ~(VAR_TIMEVALUEONLY | VAR_DATEVALUEONLY | LOCALE_NOUSEROVERRIDE)) {
        CString format;
        return format.LoadString(flags) ? Format(LPCWSTR(format)) : CString();
    }
    if (m_status == null)
        return CString();
    if (m_status != valid)
        return u"Invalid DateTime";
    SYSTEMTIME time = Split(m_dt);
    bool isWholeDay = time.wHour == 0 && time.wMinute == 0 && time.wSecond == 0;
    bool isTimeOnly = m_dt >= 0 && m_dt < 1;
    char16_t date[128] = u"", clock[128] = u"";
    if (!(flags & VAR_TIMEVALUEONLY) && (!isTimeOnly || (flags & VAR_DATEVALUEONLY)))
        GetDateFormatW(locale, 0, &time, nullptr, date, int(std::size(date)));
    if (!(flags & VAR_DATEVALUEONLY) && (!isWholeDay || isTimeOnly || (flags & VAR_TIMEVALUEONLY)))
        GetTimeFormatW(locale, 0, &time, nullptr, clock, int(std::size(clock)));
    return CString(date) + (*date && *clock ? u" " : u"") + clock;
}

CString COleDateTime::Format(LPCWSTR format) const
{
    if (m_status == null)
        return CString();
    return m_status == valid ? CString(platform::FormatTime(format, Split(m_dt)).c_str())
                             : CString(u"Invalid DateTime");
}

COleDateTime COleDateTime::operator+(const COleDateTimeSpan& span) const
{
    COleDateTime result;
    if (m_status != valid || span.m_status != COleDateTimeSpan::valid) {
        result.m_status = m_status == null || span.m_status == COleDateTimeSpan::null ? null : invalid;
        return result;
    }
    return COleDateTime(FromMoment(Moment(m_dt) + ToMilliseconds(span.m_span)));
}

COleDateTime COleDateTime::operator-(const COleDateTimeSpan& span) const
{
    return *this + (-span);
}

COleDateTimeSpan COleDateTime::operator-(const COleDateTime& other) const
{
    COleDateTimeSpan result;
    if (m_status == valid && other.m_status == valid)
        result.m_span = ToDays(Moment(m_dt) - Moment(other.m_dt));
    else
        result.m_status =
            m_status == null || other.m_status == null ? COleDateTimeSpan::null : COleDateTimeSpan::invalid;
    return result;
}

bool COleDateTime::operator<(const COleDateTime& other) const
{
    return Moment(m_dt) < Moment(other.m_dt);
}

int SystemTimeToVariantTime(SYSTEMTIME* time, double* date)
{
    return time && date && Join(*time, *date);
}

int VariantTimeToSystemTime(double date, SYSTEMTIME* time)
{
    return COleDateTime(date).GetAsSystemTime(*time);
}
