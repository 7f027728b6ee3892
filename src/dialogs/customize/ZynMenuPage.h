#pragma once
// The frame's menus and the context menus: which of them can be arranged now, and how menus appear.

#include "controls/ZynComboBox.h"
#include "dialogs/customize/CustomizePageBase.h"

class CMultiDocTemplate;
class CZynMenuBar;
class CZynPopupMenu;

class CZynMenuPage : public CCustomizePageBase
{
    DECLARE_DYNAMIC(CZynMenuPage)

public:
    CZynMenuPage(CFrameWnd* frame, BOOL autoSetFromMenus);

    // The frame wants another menu, as for a document of another kind. FALSE: the page doesn't list it.
    BOOL SelectMenu(HMENU menu);
    void OnContextMenuClosed();

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;

    afx_msg void OnSelectOwner();
    afx_msg void OnSelectContextMenu();
    afx_msg void OnResetContextMenu();
    afx_msg void OnResetMenu();
    afx_msg void OnChangeLook();
    afx_msg void OnDestroy();
    DECLARE_MESSAGE_MAP()

private:
    CZynMenuBar* GetMenuBar() const; // null once it is gone
    void FillOwners();
    void FillContextMenus();
    void SaveShownMenu();
    CZynPopupMenu* GetContextMenu() const; // null when it was closed
    void CloseContextMenu();
    HMENU FindContextMenu(UINT* resourceId = nullptr);
    CMultiDocTemplate* GetOwner();

    CFrameWnd* m_pFrame;
    BOOL m_bAutoSetFromMenus;
    CZynComboBox m_wndOwners;       // item data: the document's kind, or 0 for the frame's own menu
    CZynComboBox m_wndContextMenus; // item data: index into m_ContextMenuNames
    std::vector<CString> m_ContextMenuNames;
    CZynComboBox m_wndAnimation;
    CString m_strDescription;
    BOOL m_bShadows = FALSE;
    HWND m_hWndMenuBar = nullptr;
    HMENU m_hStartMenu = nullptr; // that the bar showed before
    HMENU m_hShownMenu = nullptr;
    HWND m_hWndContextMenu = nullptr; // open, to be arranged
    static inline CPoint m_ptContextMenu = CPoint(200, 200);
};
