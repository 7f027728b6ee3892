#pragma once
// How a dialog that dropped from a control talks back to it: one class for each kind of control.

#include "core/WeakRef.h"
#include "platform/platform.h"

class CZynEdit;
class CZynMenuButton;
class CZynRibbonButton;

class CZynDlgPopupOwner
{
public:
    virtual ~CZynDlgPopupOwner() = default;

    // The dialog's result, which closes it. The text counts with accepted only.
    virtual void SetValue(LPCTSTR text, BOOL accepted, LPARAM value) = 0;
    virtual void OnClosePopup() = 0;
    virtual CWnd* GetRect(RECT* rect) = 0; // of the owner, in client coordinates of the window that is given back
    virtual void GetText(CString& text) = 0;
    virtual void SetText(LPCTSTR text) = 0;
};

class CZynDlgPopupOwnerEdit : public CZynDlgPopupOwner
{
public:
    explicit CZynDlgPopupOwnerEdit(CZynEdit* edit);

    void SetValue(LPCTSTR text, BOOL accepted, LPARAM value) override;
    void OnClosePopup() override;
    CWnd* GetRect(RECT* rect) override;
    void GetText(CString& text) override;
    void SetText(LPCTSTR text) override;

private:
    CZynEdit* GetOwner() const; // null once its window is gone

    HWND m_hwndOwner;
};

class CZynDlgPopupOwnerMenuButton : public CZynDlgPopupOwner
{
public:
    explicit CZynDlgPopupOwnerMenuButton(CZynMenuButton* button);

    void SetValue(LPCTSTR text, BOOL accepted, LPARAM value) override;
    void OnClosePopup() override;
    CWnd* GetRect(RECT* rect) override;
    void GetText(CString& text) override;
    void SetText(LPCTSTR text) override;

private:
    CZynMenuButton* GetOwner() const;

    HWND m_hwndOwner;
};

class CZynDlgPopupOwnerRibbonButton : public CZynDlgPopupOwner
{
public:
    explicit CZynDlgPopupOwnerRibbonButton(CZynRibbonButton* button);

    void SetValue(LPCTSTR text, BOOL accepted, LPARAM value) override;
    void OnClosePopup() override;
    CWnd* GetRect(RECT* rect) override;
    void GetText(CString& text) override;
    void SetText(LPCTSTR text) override;

private:
    WeakRef<CZynRibbonButton> m_button;
};
