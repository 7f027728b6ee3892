#pragma once
// The clipboard, open and empty as long as this lives:
//     CZynClipboard clipboard(m_hWnd);
//     return clipboard.PutText(text);

#include "platform/platform.h"

class CZynClipboard
{
public:
    explicit CZynClipboard(HWND owner);
    ~CZynClipboard();
    CZynClipboard(const CZynClipboard&) = delete;
    CZynClipboard& operator=(const CZynClipboard&) = delete;

    // FALSE as well when somebody else has it open.
    BOOL Put(UINT format, const void* data, size_t size); // copied
    BOOL PutText(const CString& text);
    BOOL PutBitmap(HBITMAP bitmap); // the clipboard's own from then on

private:
    BOOL m_isOpen;
    BOOL m_isEmpty;
};
