#include "core/ZynClipboard.h"

#include <cstring>

CZynClipboard::CZynClipboard(HWND owner) : m_isOpen(::OpenClipboard(owner)), m_isEmpty(m_isOpen && ::EmptyClipboard())
{
}

CZynClipboard::~CZynClipboard()
{
    if (m_isOpen)
        ::CloseClipboard();
}

BOOL CZynClipboard::Put(UINT format, const void* data, size_t size)
{
    const HGLOBAL memory = m_isEmpty && format ? ::GlobalAlloc(GMEM_MOVEABLE | GMEM_DDESHARE, size) : nullptr;
    if (!memory)
        return FALSE;
    std::memcpy(::GlobalLock(memory), data, size);
    ::GlobalUnlock(memory);
    if (::SetClipboardData(format, memory))
        return TRUE;
    ::GlobalFree(memory);
    return FALSE;
}

BOOL CZynClipboard::PutText(const CString& text)
{
    return Put(CF_UNICODETEXT, LPCTSTR(text), (size_t(text.GetLength()) + 1) * sizeof(WCHAR));
}

BOOL CZynClipboard::PutBitmap(HBITMAP bitmap)
{
    return m_isEmpty && ::SetClipboardData(CF_BITMAP, bitmap) != nullptr;
}
