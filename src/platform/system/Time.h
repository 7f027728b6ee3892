#pragma once
// One monotonic clock for timers, animation and every function that tells or spends time. Tests can stop it and
// move it by hand.

#include "platform/base/Types.h"

struct FILETIME {
    DWORD dwLowDateTime;
    DWORD dwHighDateTime;
};

struct SYSTEMTIME {
    WORD wYear;
    WORD wMonth;
    WORD wDayOfWeek; // 0 is Sunday
    WORD wDay;
    WORD wHour;
    WORD wMinute;
    WORD wSecond;
    WORD wMilliseconds;
};
using LPSYSTEMTIME = SYSTEMTIME*;

union LARGE_INTEGER {
    struct {
        DWORD LowPart;
        LONG HighPart;
    } u;
    LONGLONG QuadPart;
};

constexpr DWORD INFINITE = 0xFFFFFFFF;

DWORD GetTickCount();
ULONGLONG GetTickCount64();
void Sleep(DWORD milliseconds);
BOOL QueryPerformanceCounter(LARGE_INTEGER* count);
BOOL QueryPerformanceFrequency(LARGE_INTEGER* frequency);

void GetLocalTime(SYSTEMTIME* time);
void GetSystemTime(SYSTEMTIME* time);
void GetSystemTimeAsFileTime(FILETIME* time);
BOOL SystemTimeToFileTime(const SYSTEMTIME* time, FILETIME* fileTime);
BOOL FileTimeToSystemTime(const FILETIME* fileTime, SYSTEMTIME* time);
BOOL FileTimeToLocalFileTime(const FILETIME* fileTime, FILETIME* localTime);
BOOL LocalFileTimeToFileTime(const FILETIME* localTime, FILETIME* fileTime);
LONG CompareFileTime(const FILETIME* a, const FILETIME* b);

namespace platform
{

// Nanoseconds since some moment before the program's first look at the clock.
std::int64_t MonotonicTime();
// Hundreds of nanoseconds since 1601, UTC.
std::int64_t UniversalTime();

// What C programs for Windows get from clock() and rand().
long ClockMilliseconds();
int SmallRandom(); // 0 to 32767
void SeedSmallRandom(unsigned seed);

// For tests. A stopped clock moves only when it is told to, or when somebody sleeps on it.
void StopClock();
void StopClockAt(const SYSTEMTIME& localTime);
void MoveClock(DWORD milliseconds);
void RunClock();
bool IsClockStopped();
// Called before a thread sleeps: the screen gets what was drawn until then.
void SetBeforeSleep(void (*hook)());
// Called whenever somebody has slept on the stopped clock; the test's next step may be due.
void SetSleepHook(void (*hook)(DWORD milliseconds));

}
