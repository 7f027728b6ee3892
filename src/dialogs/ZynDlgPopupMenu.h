#pragma once
// A popup menu whose whole area is a dialog: what drops from edit boxes, menu buttons and ribbon elements.

#include <memory>

#include "dialogs/ZynDialog.h"
#include "dialogs/ZynDlgPopupOwner.h"
#include "menus/ZynPopupMenu.h"

class CZynDlgPopupMenu : public CZynPopupMenu
{
    DECLARE_DYNAMIC(CZynDlgPopupMenu)

public:
    // The class must be derived from CZynDialog; else no menu can be created. It takes the owner's adapter over.
    CZynDlgPopupMenu(CZynDlgPopupOwner* owner, CRuntimeClass* dialogClass, UINT dialogId);
    CZynDlgPopupMenu(CZynEdit* owner, CRuntimeClass* dialogClass, UINT dialogId);
    CZynDlgPopupMenu(CZynMenuButton* owner, CRuntimeClass* dialogClass, UINT dialogId);
    CZynDlgPopupMenu(CZynRibbonButton* owner, CRuntimeClass* dialogClass, UINT dialogId);
    ~CZynDlgPopupMenu() override;

    CZynDialog* GetDialog() const { return m_pDialog.get(); }
    CZynDlgPopupOwner* GetPopupOwner() const { return m_pOwner.get(); }

    CZynPopupMenuBar* GetMenuBar() override { return &m_wndDialogBar; }
    CWnd* GetOwnerItemRect(CRect& rect) const override;
    BOOL HasChildDropDown() const override; // a list of the dialog is open
    void RecalcLayout(BOOL notify = TRUE) override;

    BOOL m_bResizable = FALSE; // by the user

protected:
    void DrawResizeBar(CDC* dc, const CRect& rect, int gripperStyle) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnClose();
    afx_msg void OnEnable(BOOL enable);
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg LRESULT OnMakeRoom(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    static constexpr UINT MakeRoom = WM_APP + 0x120;

    void MoveTo(CPoint place);

    // Has no items, and the size of the dialog.
    class DialogBar : public CZynPopupMenuBar
    {
    public:
        CSize GetPopupBarSize(BOOL) override { return m_size; }
        CSize m_size = CSize(0, 0);
    };

    std::unique_ptr<CZynDlgPopupOwner> m_pOwner;
    DialogBar m_wndDialogBar;
    UINT m_nDialogId;
    BOOL m_bAside = FALSE; // while its dialog asks something
    CPoint m_place;        // where it was, and the focus, before
    HWND m_hwndFocus = nullptr;
    std::unique_ptr<CZynDialog> m_pDialog;
};
