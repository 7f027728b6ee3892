#pragma once
// The dialog in which users arrange toolbars and menus, and choose keys, mouse clicks and tools. While it is open,
// commands are dragged from it to where they are wanted, and buttons from place to place.

#include <memory>
#include <vector>

#include "dialogs/ZynPropertySheet.h"
#include "dialogs/customize/CommandCatalogue.h"

class CZynCustomizePage;
class CZynKeyboardPage;
class CZynMenuPage;
class CZynMousePage;
class CZynOptionsPage;
class CZynToolsPage;
class CZynToolBar;
class CZynToolbarsPage;
class CZynUserTool;

class CZynToolbarCustomize : public CZynPropertySheet
{
    DECLARE_DYNAMIC(CZynToolbarCustomize)

public:
    enum Flags : UINT {
        ShowMenuShadows = 0x0001, // options that pages offer
        ShowTextLabels = 0x0002,
        ShowLook2000 = 0x0004,
        ShowMenuAnimations = 0x0008,
        NoHelpButton = 0x0010,
        ContextHelp = 0x0020,
        NoTools = 0x0080,
        KeepAmpersands = 0x0100,
        NoLargeIcons = 0x0200,
        Resizable = 0x0400,
        SavePlacement = 0x0800,
        DisableOtherFrames = 0x1000
    };

    // Pages of the application are made from their classes.
    CZynToolbarCustomize(CFrameWnd* pFrame, BOOL bAutoSetFromMenus = FALSE,
                         UINT nFlags = ShowTextLabels | ShowMenuAnimations,
                         const CList<CRuntimeClass*, CRuntimeClass*>* pCustomPages = nullptr);
    ~CZynToolbarCustomize() override;

    // Shows it beside the frame, whose toolbars and menus can be arranged from then on. It deletes itself.
    using CZynPropertySheet::Create;
    virtual BOOL Create();

    static CZynToolbarCustomize* GetOpenSheet(); // null: there is none

    // --- The commands that it offers
    void AddButton(LPCTSTR lpszCategory, const CZynToolbarButton& button, int nIndex = -1)
    {
        m_Catalogue.AddButton(lpszCategory, button, nIndex);
    }
    void AddMenuCommands(CMenu* pMenu, BOOL bAddPopups, LPCTSTR lpszCategory = nullptr, LPCTSTR lpszPath = nullptr)
    {
        m_Catalogue.AddMenuCommands(pMenu, bAddPopups, lpszCategory, lpszPath);
    }
    void AddUserTools(LPCTSTR lpszCategory) { m_Catalogue.AddUserTools(lpszCategory); }
    const CCommandCatalogue& GetCatalogue() const { return m_Catalogue; }
    LPCTSTR GetCommandName(UINT nId) const; // null: not offered
    // Item data are the categories (CCommandCatalogue::Category). Without empty ones, each has a command.
    void FillCategoriesComboBox(CComboBox& combo, BOOL bAddEmpty = TRUE) const;
    void FillCategoriesListBox(CListBox& list, BOOL bAddEmpty = TRUE) const;
    virtual void FillCommandsList(CListBox& list) const; // item data are command ids

    void EnableUserDefinedToolbars(BOOL bEnable = TRUE);
    void OnShowToolBar(CZynToolBar* pBar, BOOL bShow); // toolbars tell it
    CZynMenuPage* GetMenuPage() const { return m_pMenuPage.get(); }
    CFrameWnd* GetParentFrame() const { return m_pFrame; }
    UINT GetFlags() const { return m_nFlags; }

    // --- For derived dialogs
    virtual void OnInitToolsPage() {}
    virtual void OnBeforeChangeTool(CZynUserTool* pTool) {}
    virtual void OnAfterChangeTool(CZynUserTool* pTool) {}
    virtual BOOL CheckToolsValidity(const CObList& lstTools) { return TRUE; } // FALSE: the page stays
    virtual BOOL OnAssignKey(ACCEL* pKey) { return TRUE; }
    virtual BOOL EditButtonImage(CWnd* pParent, CBitmap* pBitmap, int nBitsPerPixel); // TRUE: the user wants it

protected:
    BOOL OnInitDialog() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    void PostNcDestroy() override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg void OnClose();
    afx_msg BOOL OnHelpInfo(HELPINFO* pHelpInfo);
    afx_msg void OnContextMenu(CWnd* pWnd, CPoint point);
    DECLARE_MESSAGE_MAP()

private:
    void SetFrameCustMode(BOOL bOn);
    void PlaceCloseAndHelpButtons();
    BOOL CanClose();
    void AskForHelp();

    CFrameWnd* m_pFrame;
    HWND m_hWndFrame;
    UINT m_nFlags;
    CCommandCatalogue m_Catalogue;
    CZynButton m_btnHelp;
    BOOL m_bInDestructor = FALSE;
    std::unique_ptr<CZynCustomizePage> m_pCustomizePage;
    std::unique_ptr<CZynToolbarsPage> m_pToolbarsPage;
    std::unique_ptr<CZynToolsPage> m_pToolsPage;
    std::unique_ptr<CZynKeyboardPage> m_pKeyboardPage;
    std::unique_ptr<CZynMenuPage> m_pMenuPage;
    std::unique_ptr<CZynMousePage> m_pMousePage;
    std::unique_ptr<CZynOptionsPage> m_pOptionsPage;
    std::vector<std::unique_ptr<CPropertyPage>> m_CustomPages;
};
