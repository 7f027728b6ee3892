#pragma once
// The menu in which single buttons of a toolbar are hidden and shown again.

#include <vector>

#include "bars/toolbars/ZynToolbarMenuButton.h"

class CZynPopupMenu;
class CZynToolBar;

// An item of that menu: a button of the toolbar, one that was taken off it, or the one that resets the toolbar. The
// menu stays open while buttons are switched.
class CZynCustomizeMenuButton : public CZynToolbarMenuButton
{
    DECLARE_DYNCREATE(CZynCustomizeMenuButton)

public:
    static constexpr int ResetItem = 17016; // indexes no button has
    static constexpr int RowsItem = 17027;

    CZynCustomizeMenuButton() = default;
    CZynCustomizeMenuButton(UINT id, HMENU menu, int image, LPCTSTR text = nullptr, BOOL userTool = FALSE)
        : CZynToolbarMenuButton(id, menu, image, text, userTool)
    {
    }

    static void FillMenu(CZynPopupMenu& menu, CZynToolBar& bar);
    static void AddRowsItem(CZynPopupMenu& menu, CZynToolBar& bar); // it and its partner: on one row or on two

    // Of a button that isn't on the bar, the index is that among its original ones.
    void SetItem(CZynToolBar& bar, int index, BOOL exists = TRUE, BOOL addSeparator = FALSE);

    void CopyFrom(const CZynToolbarButton& other) override;
    void SetStyle(UINT) override {} // it can be clicked while its command is disabled
    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customize = FALSE,
                BOOL highlight = FALSE, BOOL border = TRUE, BOOL grayDisabled = TRUE) override;
    CSize OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz) override;
    BOOL FillAccessibilityData(CWnd* window, CZynAccessibilityData& data) override;
    BOOL OnClickMenuItem() override;
    virtual void DrawCheckArea(CDC* dc, const CRect& rect, BOOL highlight);

private:
    CZynToolBar* GetToolBar() const; // null once it is gone
    int GetCheckWidth() const;
    void PutBack(CZynToolBar& bar);
    static void UpdateToolbar(CZynToolBar& bar);

    HWND m_hWndToolBar = nullptr;
    int m_nIndex = -1;
    BOOL m_bShown = FALSE; // the bar shows its button
    BOOL m_bExists = FALSE;
    BOOL m_bAddSeparator = FALSE; // behind the button, when it comes back
};

// Opens a menu with such a menu for each of some toolbars, and the command for all other customization.
class CAddOrRemoveButtonsMenu : public CZynToolbarMenuButton
{
    DECLARE_DYNCREATE(CAddOrRemoveButtonsMenu)

public:
    CAddOrRemoveButtonsMenu() = default;
    CAddOrRemoveButtonsMenu(UINT customizeCommand, LPCTSTR customizeText);

    void AddToolBar(const CZynToolBar& bar);
    CZynPopupMenu* CreatePopupMenu(CZynPopupMenu* parentMenu = nullptr) override;
    BOOL IsEmptyMenuAllowed() const override { return TRUE; }
    BOOL HidesRareCommands() const override { return FALSE; }
    void CopyFrom(const CZynToolbarButton& other) override;

private:
    std::vector<HWND> m_ToolBars;
    UINT m_nCustomizeCommand = 0;
    CString m_strCustomizeText;
};

// Opens the menu of one toolbar.
class CToolbarButtonsMenu : public CZynToolbarMenuButton
{
    DECLARE_DYNCREATE(CToolbarButtonsMenu)

public:
    CToolbarButtonsMenu() = default;
    explicit CToolbarButtonsMenu(CZynToolBar& bar);

    CZynPopupMenu* CreatePopupMenu(CZynPopupMenu* parentMenu = nullptr) override;
    BOOL IsEmptyMenuAllowed() const override { return TRUE; }
    BOOL HidesRareCommands() const override { return FALSE; }
    void CopyFrom(const CZynToolbarButton& other) override;

private:
    HWND m_hWndToolBar = nullptr;
};
