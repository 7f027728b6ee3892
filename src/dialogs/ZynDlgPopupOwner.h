#pragma once
// How a dialog that dropped from a control talks back to it: one class for each kind of control.

#include "platform/platform.h"

class CZynEdit;
class CZynMenuButton;
class CZynRibbonButton;

class CZynDlgPopupOwner
{
public:
    virtual ~CZynDlgPopupOwner() = default;

    // The dialog's result, which closes it. The text counts with bAccepted only.
    virtual void SetValue(LPCTSTR lpszText, BOOL bAccepted, LPARAM lValue) = 0;
    virtual void OnClosePopup() = 0;
    virtual CWnd* GetRect(RECT* pRect) = 0; // of the owner, in client coordinates of the window that is given back
    virtual void GetText(CString& strText) = 0;
    virtual void SetText(LPCTSTR lpszText) = 0;
};

class CZynDlgPopupOwnerEdit : public CZynDlgPopupOwner
{
public:
    explicit CZynDlgPopupOwnerEdit(CZynEdit* pEdit);

    void SetValue(LPCTSTR lpszText, BOOL bAccepted, LPARAM lValue) override;
    void OnClosePopup() override;
    CWnd* GetRect(RECT* pRect) override;
    void GetText(CString& strText) override;
    void SetText(LPCTSTR lpszText) override;

private:
    CZynEdit* GetOwner() const; // null once its window is gone

    HWND m_hwndOwner;
};

class CZynDlgPopupOwnerMenuButton : public CZynDlgPopupOwner
{
public:
    explicit CZynDlgPopupOwnerMenuButton(CZynMenuButton* pButton);

    void SetValue(LPCTSTR lpszText, BOOL bAccepted, LPARAM lValue) override;
    void OnClosePopup() override;
    CWnd* GetRect(RECT* pRect) override;
    void GetText(CString& strText) override;
    void SetText(LPCTSTR lpszText) override;

private:
    CZynMenuButton* GetOwner() const;

    HWND m_hwndOwner;
};

class CZynDlgPopupOwnerRibbonButton : public CZynDlgPopupOwner
{
public:
    explicit CZynDlgPopupOwnerRibbonButton(CZynRibbonButton* pButton) : m_pButton(pButton) {}

    void SetValue(LPCTSTR lpszText, BOOL bAccepted, LPARAM lValue) override;
    void OnClosePopup() override;
    CWnd* GetRect(RECT* pRect) override;
    void GetText(CString& strText) override;
    void SetText(LPCTSTR lpszText) override;

private:
    CZynRibbonButton* m_pButton; // which closes its popup before it goes
};
