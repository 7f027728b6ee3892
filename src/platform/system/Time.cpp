/*
 * Answers all time queries from one clock that either follows the machine or stands still.
 * MonotonicTime and UniversalTime work in nanoseconds inside, and the Win32 calls turn their
 * results into ticks, file times or calendar fields. StopClock freezes both times without a jump,
 * MoveClock advances them, and Sleep moves a stopped clock instead of waiting. RunClock lets
 * monotonic time go on from where it stood, while wall time returns to the machine's.
 */
#include "platform/system/Time.h"

#include <atomic>
#include <chrono>
#include <ctime>

using namespace std::chrono;

namespace platform
{

namespace
{

constexpr std::int64_t UnitsPerSecond = 10'000'000; // of a file time
// 369 years with 89 leap days are 134,774 days of 86,400 seconds.
constexpr std::int64_t UnitsFrom1601To1970 = 11'644'473'600 * UnitsPerSecond;

struct Clock {
    std::atomic<bool> stopped = false;
    std::atomic<std::int64_t> stoppedAt = 0;
    // What moving the clock by hand has added to the machine's own clocks.
    std::atomic<std::int64_t> monotonicShift = 0;
    // Its meaning depends on stopped: added to the machine's wall clock while running, added to
    // stoppedAt while stopped. StopClock and RunClock convert between the two.
    std::atomic<std::int64_t> universalShift = 0;
};
// constinit has it ready before any constructor runs, so static objects may already ask the time.
constinit Clock g_clock;
std::atomic<void (*)(DWORD)> g_sleepHook = nullptr;
std::atomic<void (*)()> g_beforeSleep = nullptr;

std::int64_t Read(clockid_t id)
{
    timespec time{};
    clock_gettime(id, &time);
    return std::int64_t(time.tv_sec) * 1'000'000'000 + time.tv_nsec;
}

std::int64_t Pack(const FILETIME& time)
{
    // Widened before the shift, as a 32-bit value can't be shifted by 32.
    return std::int64_t(std::uint64_t(time.dwHighDateTime) << 32 | time.dwLowDateTime);
}

FILETIME Unpack(std::int64_t units)
{
    return {DWORD(units), DWORD(std::uint64_t(units) >> 32)};
}

// Seconds that the local time is ahead of UTC at this moment.
std::int64_t ZoneOffset(std::time_t moment)
{
    tm local{};
    return localtime_r(&moment, &local) ? local.tm_gmtoff : 0;
}

std::time_t UnixSeconds(std::int64_t units)
{
    std::int64_t seconds = (units - UnitsFrom1601To1970) / UnitsPerSecond;
    return std::time_t(seconds);
}

std::int64_t ToLocal(std::int64_t units)
{
    return units + ZoneOffset(UnixSeconds(units)) * UnitsPerSecond;
}

std::int64_t ToUniversal(std::int64_t localUnits)
{
    // The offset that held an offset earlier decides; around a change of the clocks one of the two times is missing
    // or double anyway.
    std::int64_t guess = localUnits - ZoneOffset(UnixSeconds(localUnits)) * UnitsPerSecond;
    // The second lookup corrects the first near a change. In Berlin, with summer time from 01:00
    // UTC, local 01:30 is first looked up as 01:30 UTC and gets two hours; the guess, 23:30 UTC,
    // gets one, so the result is 00:30 UTC.
    return localUnits - ZoneOffset(UnixSeconds(guess)) * UnitsPerSecond;
}

}

std::int64_t MonotonicTime()
{
    return g_clock.stopped ? g_clock.stoppedAt.load() : Read(CLOCK_MONOTONIC) + g_clock.monotonicShift;
}

std::int64_t UniversalTime()
{
    // A stopped clock tells the wall time that belongs to its monotonic time.
    std::int64_t nanoseconds =
        g_clock.stopped ? g_clock.stoppedAt + g_clock.universalShift : Read(CLOCK_REALTIME) + g_clock.universalShift;
    return nanoseconds / 100 + UnitsFrom1601To1970;
}

long ClockMilliseconds()
{
    // Set by the first call, which therefore returns about 0.
    static const std::int64_t start = MonotonicTime();
    return long((MonotonicTime() - start) / 1'000'000);
}

static thread_local unsigned t_seed = 1;

int SmallRandom()
{
    // Unsigned overflow wraps by definition, which the generator relies on. Each thread has its
    // own seed starting at 1: that gives 2745024, and its upper bits make the first number 41.
    t_seed = t_seed * 214013 + 2531011;
    return int(t_seed >> 16 & 0x7FFF);
}

void SeedSmallRandom(unsigned seed)
{
    t_seed = seed;
}

void StopClock()
{
    // A second stop must not run the conversion below again, as universalShift already counts from
    // stoppedAt.
    if (g_clock.stopped)
        return;
    std::int64_t now = MonotonicTime();
    g_clock.stoppedAt = now;
    g_clock.universalShift = Read(CLOCK_REALTIME) + g_clock.universalShift - now;
    g_clock.stopped = true;
}

void StopClockAt(const SYSTEMTIME& localTime)
{
    // Fixes stoppedAt first, since the new shift is reckoned from it. Monotonic time doesn't jump;
    // only wall time does.
    StopClock();
    FILETIME local{};
    SystemTimeToFileTime(&localTime, &local);
    std::int64_t units = ToUniversal(Pack(local)) - UnitsFrom1601To1970;
    g_clock.universalShift = units * 100 - g_clock.stoppedAt;
}

void MoveClock(DWORD milliseconds)
{
    std::int64_t way = std::int64_t(milliseconds) * 1'000'000;
    if (g_clock.stopped) {
        // Wall time is derived from stoppedAt, so this moves both; a running clock needs both
        // shifts.
        g_clock.stoppedAt += way;
    } else {
        g_clock.monotonicShift += way;
        g_clock.universalShift += way;
    }
}

void SetBeforeSleep(void (*hook)())
{
    g_beforeSleep = hook;
}

void SetSleepHook(void (*hook)(DWORD))
{
    g_sleepHook = hook;
}

void RunClock()
{
    if (!g_clock.stopped)
        return;
    // Stopped at 5 s and moved to 8 s while the machine reached 6 s, the clock gets a shift of 2 s
    // and goes on from 8.
    g_clock.monotonicShift = g_clock.stoppedAt - Read(CLOCK_MONOTONIC);
    g_clock.universalShift = 0;
    g_clock.stopped = false;
}

bool IsClockStopped()
{
    return g_clock.stopped;
}

}

using namespace platform;

DWORD GetTickCount()
{
    // Wraps to 0 after about 49.7 days; unsigned differences stay right across one wrap.
    return DWORD(GetTickCount64());
}

ULONGLONG GetTickCount64()
{
    return ULONGLONG(MonotonicTime() / 1'000'000);
}

void Sleep(DWORD milliseconds)
{
    // Runs before either kind of sleep. The pointer is loaded once, so a change between test and
    // call does no harm.
    if (auto hook = g_beforeSleep.load())
        hook();
    if (IsClockStopped()) {
        // Moved before the hook runs, so the hook already sees the time after the sleep.
        MoveClock(milliseconds);
        if (auto hook = g_sleepHook.load())
            hook(milliseconds);
        return;
    }
    timespec left{std::time_t(milliseconds / 1000), long(milliseconds % 1000) * 1'000'000};
    // A signal ends nanosleep early and leaves the rest in left, so the loop sleeps only what
    // remains.
    while (nanosleep(&left, &left) != 0) {
    }
}

BOOL QueryPerformanceCounter(LARGE_INTEGER* count)
{
    // Counts of 100 ns, to match the frequency of ten million.
    count->QuadPart = MonotonicTime() / 100;
    return TRUE;
}

BOOL QueryPerformanceFrequency(LARGE_INTEGER* frequency)
{
    frequency->QuadPart = UnitsPerSecond;
    return TRUE;
}

void GetSystemTimeAsFileTime(FILETIME* time)
{
    *time = Unpack(UniversalTime());
}

void GetSystemTime(SYSTEMTIME* time)
{
    FILETIME now = Unpack(UniversalTime());
    FileTimeToSystemTime(&now, time);
}

void GetLocalTime(SYSTEMTIME* time)
{
    FILETIME now = Unpack(ToLocal(UniversalTime()));
    FileTimeToSystemTime(&now, time);
}

BOOL SystemTimeToFileTime(const SYSTEMTIME* time, FILETIME* fileTime)
{
    year_month_day date{year(time->wYear), month(time->wMonth), day(time->wDay)};
    // ok() refuses dates such as 30 February. wDayOfWeek isn't looked at, and on failure fileTime
    // stays untouched.
    if (!date.ok() || time->wYear < 1601 || time->wYear > 30827 || time->wHour > 23 || time->wMinute > 59 ||
        time->wSecond > 59 || time->wMilliseconds > 999)
        return FALSE;
    std::int64_t days = (sys_days(date) - sys_days(year(1601) / 1 / 1)).count();
    std::int64_t seconds = ((days * 24 + time->wHour) * 60 + time->wMinute) * 60 + time->wSecond;
    *fileTime = Unpack(seconds * UnitsPerSecond + time->wMilliseconds * 10'000);
    return TRUE;
}

BOOL FileTimeToSystemTime(const FILETIME* fileTime, SYSTEMTIME* time)
{
    constexpr std::int64_t EndOfYear30827 = 0x7FFF35F4F06C8000;
    std::int64_t units = Pack(*fileTime);
    // Negative means that the top bit of the file time is set.
    if (units < 0 || units >= EndOfYear30827)
        return FALSE;
    constexpr std::int64_t UnitsPerDay = 86400 * UnitsPerSecond;
    sys_days moment = sys_days(year(1601) / 1 / 1) + days(units / UnitsPerDay);
    year_month_day date(moment);
    // What is below a millisecond is dropped, so a round trip can lose up to 9,999 units.
    std::int64_t milliseconds = units % UnitsPerDay / 10'000;
    time->wYear = WORD(int(date.year()));
    time->wMonth = WORD(unsigned(date.month()));
    time->wDay = WORD(unsigned(date.day()));
    time->wDayOfWeek = WORD(weekday(moment).c_encoding());
    time->wHour = WORD(milliseconds / 3'600'000);
    time->wMinute = WORD(milliseconds / 60'000 % 60);
    time->wSecond = WORD(milliseconds / 1000 % 60);
    time->wMilliseconds = WORD(milliseconds % 1000);
    return TRUE;
}

BOOL FileTimeToLocalFileTime(const FILETIME* fileTime, FILETIME* localTime)
{
    *localTime = Unpack(ToLocal(Pack(*fileTime)));
    return TRUE;
}

BOOL LocalFileTimeToFileTime(const FILETIME* localTime, FILETIME* fileTime)
{
    *fileTime = Unpack(ToUniversal(Pack(*localTime)));
    return TRUE;
}

LONG CompareFileTime(const FILETIME* a, const FILETIME* b)
{
    // Compared unsigned, so a time with the top bit set counts as late, not as negative.
    std::uint64_t first = std::uint64_t(Pack(*a)), second = std::uint64_t(Pack(*b));
    return first < second ? -1 : first > second ? 1 : 0;
}
