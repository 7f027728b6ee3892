#pragma once
// The find dialog as the grid sees it, whichever of the two kinds is open.

#include "platform/platform.h"

class CZynGridFindDialog
{
public:
    static CZynGridFindDialog* Make(BOOL themed); // the caller's
    virtual ~CZynGridFindDialog() = default;

    virtual HWND GetSafeHwnd() = 0;
    virtual void Close() = 0;
    virtual void SetFocus() = 0;
    virtual void Redraw() = 0;
    virtual void KeepClear(const CRect& found) = 0; // on the screen
    virtual BOOL Create(BOOL findOnly, LPCTSTR findText, LPCTSTR replaceText, DWORD flags, CWnd* parent) = 0;
    virtual BOOL IsTerminating() = 0;
    virtual CString GetReplaceString() = 0;
    virtual CString GetFindString() = 0;
    virtual DWORD GetFlags() = 0; // FR_
    virtual BOOL SearchDown() = 0;
    virtual BOOL FindNext() = 0;
    virtual BOOL MatchCase() = 0;
    virtual BOOL MatchWholeWord() = 0;
    virtual BOOL ReplaceCurrent() = 0;
    virtual BOOL ReplaceAll() = 0;
    virtual BOOL IsWrapAround() = 0;
};
