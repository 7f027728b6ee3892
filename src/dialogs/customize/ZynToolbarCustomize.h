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
    CZynToolbarCustomize(CFrameWnd* frame, BOOL autoSetFromMenus = FALSE,
                         UINT flags = ShowTextLabels | ShowMenuAnimations,
                         const CList<CRuntimeClass*, CRuntimeClass*>* customPages = nullptr);
    ~CZynToolbarCustomize() override;

    // Shows it beside the frame, whose toolbars and menus can be arranged from then on. It deletes itself.
    using CZynPropertySheet::Create;
    virtual BOOL Create();

    static CZynToolbarCustomize* GetOpenSheet(); // null: there is none

    // --- The commands that it offers
    void AddButton(LPCTSTR category, const CZynToolbarButton& button, int index = -1)
    {
        m_Catalogue.AddButton(category, button, index);
    }
    void AddMenuCommands(CMenu* menu, BOOL addPopups, LPCTSTR category = nullptr, LPCTSTR path = nullptr)
    {
        m_Catalogue.AddMenuCommands(menu, addPopups, category, path);
    }
    void AddUserTools(LPCTSTR category) { m_Catalogue.AddUserTools(category); }
    const CCommandCatalogue& GetCatalogue() const { return m_Catalogue; }
    LPCTSTR GetCommandName(UINT id) const; // null: not offered
    // Item data are the categories (CCommandCatalogue::Category). Without empty ones, each has a command.
    void FillCategoriesComboBox(CComboBox& combo, BOOL addEmpty = TRUE) const;
    void FillCategoriesListBox(CListBox& list, BOOL addEmpty = TRUE) const;
    virtual void FillCommandsList(CListBox& list) const; // item data are command ids

    void EnableUserDefinedToolbars(BOOL enable = TRUE);
    void OnShowToolBar(CZynToolBar* bar, BOOL show); // toolbars tell it
    CZynMenuPage* GetMenuPage() const { return m_pMenuPage.get(); }
    CFrameWnd* GetParentFrame() const { return m_pFrame; }
    UINT GetFlags() const { return m_nFlags; }

    // --- For derived dialogs
    virtual void OnInitToolsPage() {}
    virtual void OnBeforeChangeTool(CZynUserTool* tool) {}
    virtual void OnAfterChangeTool(CZynUserTool* tool) {}
    virtual BOOL CheckToolsValidity(const CObList& tools) { return TRUE; } // FALSE: the page stays
    virtual BOOL OnAssignKey(ACCEL* key) { return TRUE; }
    virtual BOOL EditButtonImage(CWnd* parent, CBitmap* bitmap, int bitsPerPixel); // TRUE: the user wants it

protected:
    BOOL OnInitDialog() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    void PostNcDestroy() override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnClose();
    afx_msg BOOL OnHelpInfo(HELPINFO* helpInfo);
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    DECLARE_MESSAGE_MAP()

private:
    void SetFrameCustMode(BOOL on);
    void PlaceCloseAndHelpButtons();
    BOOL CanClose();
    void AskForHelp();

    CFrameWnd* m_pFrame;
    HWND m_hWndFrame;
    HWND m_hWndDetached = nullptr; // where the user works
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
