/*
 * Maps Win32 critical sections, lock classes, thread starts and interlocked counters to pthreads,
 * std::thread and atomic builtins. CSingleLock drives a CSyncObject through its virtual Lock and
 * Unlock, and CCriticalSection answers with a recursive mutex, so each successful entry needs its
 * own leave by the same thread.
 */
#include "platform/system/Threads.h"

#include <atomic>
#include <ctime>
#include <system_error>
#include <thread>

#include <unistd.h>

void InitializeCriticalSection(CRITICAL_SECTION* section)
{
    *section = CRITICAL_SECTION();
}

void EnterCriticalSection(CRITICAL_SECTION* section)
{
    pthread_mutex_lock(&section->mutex);
}

BOOL TryEnterCriticalSection(CRITICAL_SECTION* section)
{
    return pthread_mutex_trylock(&section->mutex) == 0;
}

void LeaveCriticalSection(CRITICAL_SECTION* section)
{
    pthread_mutex_unlock(&section->mutex);
}

void DeleteCriticalSection(CRITICAL_SECTION* section)
{
    pthread_mutex_destroy(&section->mutex);
}

BOOL CCriticalSection::Lock(DWORD timeout)
{
    if (timeout == 0xFFFFFFFF)
        return pthread_mutex_lock(&m_sect.mutex) == 0;
    // pthread_mutex_timedlock wants a moment on CLOCK_REALTIME, not a span.
    timespec until{};
    clock_gettime(CLOCK_REALTIME, &until);
    until.tv_sec += std::time_t(timeout / 1000);
    until.tv_nsec += long(timeout % 1000) * 1'000'000;
    // Nanoseconds must stay below one billion or the call fails: 1500 ms from 10.7 s gives 11 s
    // and 1.2 billion, carried to 12.2 s.
    if (until.tv_nsec >= 1'000'000'000) {
        ++until.tv_sec;
        until.tv_nsec -= 1'000'000'000;
    }
    return pthread_mutex_timedlock(&m_sect.mutex, &until) == 0;
}

BOOL CCriticalSection::Unlock()
{
    return pthread_mutex_unlock(&m_sect.mutex) == 0;
}

CSingleLock::CSingleLock(CSyncObject* object, BOOL lockNow) : m_object(object)
{
    if (lockNow)
        Lock();
}

BOOL CSingleLock::Lock(DWORD timeout)
{
    // A repeated Lock doesn't enter again, so one Unlock is enough.
    if (!m_locked)
        m_locked = m_object->Lock(timeout);
    return m_locked;
}

BOOL CSingleLock::Unlock()
{
    if (!m_locked)
        return FALSE;
    m_locked = !m_object->Unlock();
    return !m_locked;
}

UINT_PTR _beginthread(void (*function)(void*), unsigned, void* argument)
{
    static std::atomic<UINT_PTR> number = 0;
    try {
        std::thread(function, argument).detach();
        // A running count, not a handle to wait on.
        return ++number;
    } catch (const std::system_error&) {
        return UINT_PTR(-1);
    }
}

DWORD GetCurrentProcessId()
{
    return DWORD(getpid());
}

DWORD GetCurrentThreadId()
{
    return DWORD(gettid());
}

LONG InterlockedIncrement(LONG volatile* value)
{
    return __atomic_add_fetch(value, 1, __ATOMIC_SEQ_CST);
}

LONG InterlockedDecrement(LONG volatile* value)
{
    return __atomic_sub_fetch(value, 1, __ATOMIC_SEQ_CST);
}
