#pragma once
// An entry that the user added to the application's menus: a program, a document or an address of the web.

#include "platform/platform.h"

class CZynUserTool : public CObject
{
    DECLARE_SERIAL(CZynUserTool)

public:
    CZynUserTool() = default;
    ~CZynUserTool() override;

    void Serialize(CArchive& ar) override;

    virtual BOOL Invoke();
    virtual HICON LoadSmallIcon() { return LoadIcon(FALSE); }
    virtual HICON LoadLargeIcon() { return LoadIcon(TRUE); }
    virtual void CopyFrom(const CZynUserTool& src);
    virtual HICON GetDefaultIcon(CWnd* window, BOOL large); // stays its owner's
    virtual HICON GetDefaultIconForMenu() { return GetDefaultIcon(nullptr, FALSE); }
    virtual void DestroyIcons();

    void SetCommand(LPCTSTR command);
    const CString& GetCommand() const { return m_strCommand; }
    HICON LoadIcon(BOOL large); // the caller's
    void DrawToolIcon(CDC* dc, const CRect& imageRect, BOOL invertDefault = FALSE);
    BOOL CopyIconToClipboard();

    CString m_strLabel;
    CString m_strArguments; // parted by blanks, except in quotes
    CString m_strInitialDirectory;
    UINT m_uiCmdId = 0;

protected:
    CString FindCommand() const; // with its folder; empty: there is none of that name

    CString m_strCommand;
    HICON m_hIcon = nullptr;
    HICON m_hIconLarge = nullptr;
    HICON m_hIconThemed = nullptr; // grey copies, made when a theme wants them
    HICON m_hIconThemedLarge = nullptr;
    BOOL m_bLastLoadLarge = FALSE;
    BOOL m_bDefaultIcon = FALSE; // the command has none of its own
    BOOL m_bDefaultIconLarge = FALSE;
};
