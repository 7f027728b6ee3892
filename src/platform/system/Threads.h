#pragma once
// Locks and threads. All locks may be used before main and may be entered again by the thread that holds them.

#include <pthread.h>

#include "platform/base/Types.h"

struct CRITICAL_SECTION {
    pthread_mutex_t mutex = PTHREAD_RECURSIVE_MUTEX_INITIALIZER_NP;
};
using LPCRITICAL_SECTION = CRITICAL_SECTION*;

void InitializeCriticalSection(CRITICAL_SECTION* section);
void EnterCriticalSection(CRITICAL_SECTION* section);
BOOL TryEnterCriticalSection(CRITICAL_SECTION* section);
void LeaveCriticalSection(CRITICAL_SECTION* section);
void DeleteCriticalSection(CRITICAL_SECTION* section);

class CSyncObject
{
public:
    virtual ~CSyncObject() = default;
    virtual BOOL Lock(DWORD timeout = 0xFFFFFFFF) = 0;
    virtual BOOL Unlock() = 0;
};

class CCriticalSection : public CSyncObject
{
public:
    CCriticalSection() = default;
    CCriticalSection(const CCriticalSection&) = delete;
    ~CCriticalSection() override { DeleteCriticalSection(&m_sect); }

    BOOL Lock() { return Lock(0xFFFFFFFF); }
    BOOL Lock(DWORD timeout) override;
    BOOL Unlock() override;
    operator CRITICAL_SECTION*() { return &m_sect; }

    CRITICAL_SECTION m_sect;
};

class CSingleLock
{
public:
    explicit CSingleLock(CSyncObject* object, BOOL lockNow = FALSE);
    ~CSingleLock() { Unlock(); }
    CSingleLock(const CSingleLock&) = delete;

    BOOL Lock(DWORD timeout = 0xFFFFFFFF);
    BOOL Unlock();
    BOOL IsLocked() const { return m_locked; }

private:
    CSyncObject* m_object;
    BOOL m_locked = FALSE;
};

// Starts a thread that ends with the function; UINT_PTR(-1) when it can't.
UINT_PTR _beginthread(void (*function)(void*), unsigned stackSize, void* argument);
DWORD GetCurrentThreadId();
DWORD GetCurrentProcessId();
LONG InterlockedIncrement(LONG volatile* value);
LONG InterlockedDecrement(LONG volatile* value);
