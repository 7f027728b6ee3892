/*
 * Keeps a file's content in a buffer that grows on writing, either from malloc or in a global
 * memory block. GrowFile() gets its memory through virtual functions, so CSharedFile replaces
 * those and inherits reading, writing and seeking. The content stays within the buffer, but the
 * position may lie beyond the content.
 */
#include <algorithm>
#include <cstring>

#include "platform/base/File.h"

IMPLEMENT_DYNAMIC(CMemFile, CFile)
IMPLEMENT_DYNAMIC(CSharedFile, CMemFile)

CMemFile::~CMemFile()
{
    // In a destructor Free() is this class's own, so a class with other memory must close in its
    // own destructor.
    CMemFile::Close();
}

void CMemFile::Attach(BYTE* buffer, UINT size, UINT growBytes)
{
    Close();
    m_lpBuffer = buffer;
    m_nBufferSize = size;
    m_nFileSize = growBytes ? 0 : size;
    m_nGrowBytes = growBytes;
    // Keeps Close() from freeing the caller's memory.
    m_bAutoDelete = FALSE;
}

BYTE* CMemFile::Detach()
{
    BYTE* buffer = std::exchange(m_lpBuffer, nullptr);
    m_nFileSize = m_nBufferSize = m_nPosition = 0;
    return buffer;
}

BOOL CMemFile::Open(LPCWSTR, UINT, CFileException*)
{
    return FALSE;
}

void CMemFile::Close()
{
    if (m_lpBuffer && m_bAutoDelete)
        Free(m_lpBuffer);
    m_lpBuffer = nullptr;
    m_nFileSize = m_nBufferSize = m_nPosition = 0;
}

BYTE* CMemFile::Alloc(SIZE_T size)
{
    return static_cast<BYTE*>(std::malloc(size));
}

BYTE* CMemFile::Realloc(BYTE* memory, SIZE_T size)
{
    return static_cast<BYTE*>(std::realloc(memory, size));
}

void CMemFile::Free(BYTE* memory)
{
    std::free(memory);
}

void CMemFile::GrowFile(SIZE_T length)
{
    if (length <= m_nBufferSize)
        return;
    if (!m_nGrowBytes || length > SIZE_T(INT32_MAX) * 2)
        AfxThrowMemoryException();
    // Growing by at least half spares a copy at each small write. With 1024 bytes, a step of 1024
    // and 1025 needed, 1536 is rounded up to 2048.
    SIZE_T size = std::max(length, m_nBufferSize + m_nBufferSize / 2);
    size = (size + m_nGrowBytes - 1) / m_nGrowBytes * m_nGrowBytes;
    BYTE* buffer = m_lpBuffer ? Realloc(m_lpBuffer, size) : Alloc(size);
    if (!buffer)
        AfxThrowMemoryException();
    // Set only after success, so a failure leaves the old buffer in use.
    m_lpBuffer = buffer;
    m_nBufferSize = size;
}

UINT CMemFile::Read(void* buffer, UINT count)
{
    // Also keeps the subtraction below from wrapping around.
    if (!count || m_nPosition >= m_nFileSize)
        return 0;
    count = UINT(std::min<SIZE_T>(count, m_nFileSize - m_nPosition));
    std::memcpy(buffer, m_lpBuffer + m_nPosition, count);
    m_nPosition += count;
    return count;
}

void CMemFile::Write(const void* buffer, UINT count)
{
    if (!count)
        return;
    SIZE_T end = m_nPosition + count;
    GrowFile(end);
    // Clears the gap left by seeking past the end: with size 10 and position 15, bytes 10 to 14.
    if (m_nPosition > m_nFileSize)
        std::memset(m_lpBuffer + m_nFileSize, 0, m_nPosition - m_nFileSize);
    std::memcpy(m_lpBuffer + m_nPosition, buffer, count);
    m_nPosition = end;
    m_nFileSize = std::max(m_nFileSize, end);
}

ULONGLONG CMemFile::Seek(LONGLONG offset, UINT from)
{
    LONGLONG position = offset + LONGLONG(from == begin ? 0 : from == current ? m_nPosition : m_nFileSize);
    if (position < 0)
        AfxThrowFileException(CFileException::badSeek);
    // May lie past the end; only a write grows the buffer.
    return m_nPosition = SIZE_T(position);
}

void CMemFile::SetLength(ULONGLONG length)
{
    GrowFile(length);
    if (length > m_nFileSize)
        std::memset(m_lpBuffer + m_nFileSize, 0, length - m_nFileSize);
    m_nFileSize = length;
    // Shortening keeps the buffer but pulls the position back.
    m_nPosition = std::min(m_nPosition, m_nFileSize);
}

void CMemFile::LockRange(ULONGLONG, ULONGLONG)
{
    AfxThrowNotSupportedException();
}

void CMemFile::UnlockRange(ULONGLONG, ULONGLONG)
{
    AfxThrowNotSupportedException();
}

CFile* CMemFile::Duplicate() const
{
    AfxThrowNotSupportedException();
}

CSharedFile::~CSharedFile()
{
    // Must happen here: the base destructor would pass global memory to free().
    CSharedFile::Close();
}

BYTE* CSharedFile::Alloc(SIZE_T size)
{
    m_hGlobalMemory = GlobalAlloc(m_nAllocFlags, size);
    return static_cast<BYTE*>(GlobalLock(m_hGlobalMemory));
}

BYTE* CSharedFile::Realloc(BYTE*, SIZE_T size)
{
    if (!m_bAllowGrow)
        return nullptr;
    GlobalUnlock(m_hGlobalMemory);
    // The flag lets a fixed block move too, and its handle then changes with its address.
    if (HGLOBAL memory = GlobalReAlloc(m_hGlobalMemory, size, GMEM_MOVEABLE)) {
        m_hGlobalMemory = memory;
        return static_cast<BYTE*>(GlobalLock(memory));
    }
    // The old block is still the buffer, so it needs its lock again.
    GlobalLock(m_hGlobalMemory);
    return nullptr;
}

void CSharedFile::Free(BYTE*)
{
    GlobalUnlock(m_hGlobalMemory);
    GlobalFree(std::exchange(m_hGlobalMemory, nullptr));
}

void CSharedFile::SetHandle(HGLOBAL memory, BOOL allowGrow)
{
    Close();
    m_hGlobalMemory = memory;
    m_lpBuffer = static_cast<BYTE*>(GlobalLock(memory));
    // The whole block counts as content.
    m_nBufferSize = m_nFileSize = m_lpBuffer ? GlobalSize(memory) : 0;
    m_bAllowGrow = allowGrow;
}

HGLOBAL CSharedFile::Detach()
{
    // The receiver takes the block's size for the content's.
    if (m_lpBuffer && m_nFileSize < m_nBufferSize)
        Realloc(m_lpBuffer, m_nFileSize);
    if (m_hGlobalMemory)
        GlobalUnlock(m_hGlobalMemory);
    // Clears the base's pointer and sizes; the handle is what the caller gets.
    CMemFile::Detach();
    return std::exchange(m_hGlobalMemory, nullptr);
}
