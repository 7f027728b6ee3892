#pragma once
// The window that asks what to find, and by what to replace it. It stays open, tells its owner of each search by the
// message "commdlg_FindReplace", and deletes itself when it closes.

#include "dialogs/ZynDialog.h"

class CZynFindReplaceDialog : public CZynDialog
{
    DECLARE_DYNAMIC(CZynFindReplaceDialog)

public:
    enum Flags : DWORD { // as the system's dialog has them
        Down = 1,
        WholeWord = 2,
        MatchCase = 4,
        FindNext = 8,
        Replace = 0x10,
        ReplaceAll = 0x20,
        Terminating = 0x40,
        NoUpDown = 0x400, // what can't be chosen, or isn't even seen
        NoMatchCase = 0x800,
        NoWholeWord = 0x1000,
        HideUpDown = 0x4000,
        HideMatchCase = 0x8000,
        HideWholeWord = 0x10000,
        OfferWrap = 0x40000, // shows the box for going on from the other end; WrapAround tells how it stands
        WrapAround = 0x100000,
        Lasting = Down | WholeWord | MatchCase | WrapAround // those that a later search starts with
    };

    using CZynDialog::Create;
    BOOL Create(BOOL findOnly, LPCTSTR find, LPCTSTR replace, DWORD flags, CWnd* owner);

    BOOL IsFindOnly() const { return m_bFindOnly; }
    BOOL IsTerminating() const { return (m_dwFlags & Terminating) != 0; }
    const CString& GetFindString() const { return m_strFind; }
    const CString& GetReplaceString() const { return m_strReplace; }
    DWORD GetFlags() const { return m_dwFlags; }
    void Activate();                    // for another search, unless its owner is at one
    void KeepClear(const CRect& found); // what was found, on the screen, is to be seen

    BOOL m_bThemed = TRUE; // set before Create; else it looks as the system's

protected:
    BOOL OnInitDialog() override;
    void OnOK() override; // finds
    void OnCancel() override;
    void PostNcDestroy() override;
    afx_msg void OnReplace();
    afx_msg void OnReplaceAll();
    afx_msg void OnTextChanged();
    afx_msg void OnDestroy();
    DECLARE_MESSAGE_MAP()

private:
    void Tell(DWORD action);
    void FocusText();
    void Restrict(DWORD flags);

    CWnd* m_pFindOwner = nullptr;
    BOOL m_bFindOnly = TRUE;
    BOOL m_bTelling = FALSE; // the owner, who is searching
    CString m_strFind;
    CString m_strReplace;
    DWORD m_dwFlags = Down;
    DWORD m_dwOffered = 0; // the flags it was made with
};
