#pragma once
// The items inside a popup menu: a toolbar whose buttons stand below each other. It reads them from a menu and writes
// them back, opens submenus when the mouse rests on an item, and sends the chosen command.

#include <map>

#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"

class CZynPopupMenu;

class CZynPopupMenuBar : public CZynToolBar
{
    DECLARE_SERIAL(CZynPopupMenuBar)

public:
    CZynPopupMenuBar();
    BOOL Create(CWnd* parent, DWORD style, UINT id) override;

    // --- Items
    virtual BOOL ImportFromMenu(HMENU menu, BOOL showAllCommands = FALSE);
    virtual HMENU ExportToMenu() const; // the caller's
    BOOL BuildDefaultItems(UINT menuResId);
    void HighlightItem(int index);                             // as the keyboard does: nothing opens by it
    static BOOL IsSelectable(const CZynToolbarButton* button); // by the keyboard

    // --- Submenus open and close with a delay, so that the mouse may cross other items on its way into one.
    void StartSubMenuDelay(CZynToolbarMenuButton* button, int factor = 1);
    virtual void CloseDelayedSubMenu();
    virtual void RestoreDelayedSubMenu();

    // --- Commands
    BOOL InvokeCommand(CZynToolbarButton* button) override;
    void InvokeCommand(UINT command, const CZynToolbarButton* button);
    void SetInCommand(BOOL inCommand); // of this bar and those of all parent menus
    BOOL IsInCommand() const { return m_bInCommand; }
    CZynToolBar* FindBarInParentMenus(CPoint screenPoint) const;

    // --- Measures
    virtual CSize GetCurrentMenuImageSize() const;
    virtual CSize GetItemImageSize() const;
    virtual CSize GetEmptyMenuSize() const;
    virtual int GetGutterWidth() const; // of the column of images
    int GetSeparatorHeight() const;
    int GetRowHeight() override;
    CSize GetPopupBarSize(BOOL vertical) override;
    void LayoutButtons() override;
    void AdjustSizeImmediate(BOOL recalc = TRUE) override;
    void FitToFixedLayout(BOOL recalc = TRUE) override;

    // --- What derived bars are
    virtual BOOL IsRibbonPanel() const { return FALSE; }
    virtual BOOL ClosesByOwnerClick() const; // a click on the item that opened the menu closes it
    virtual BOOL HasImageGutter() const { return TRUE; }
    virtual BOOL TakesOutsideClick() const { return FALSE; } // a click beside another menu that lands here is its own

    // --- As a toolbar
    BOOL OnKey(UINT key) override;
    BOOL OnButtonClicked(CZynToolbarButton* button) override;
    BOOL SetHighlightedButton(int index) override;
    BOOL IsButtonHighlighted(int index) const override { return index >= 0 && index == m_nHighlighted; }
    BOOL TranslateChar(UINT character) override;
    void SetButtonStyle(int index, UINT style) override;
    CWnd* GetOwnHandler(UINT command, int code = CN_COMMAND) const override; // of the toolbar that it has dropped from
    BOOL GetMessageString(UINT id, CString& message) const override;
    void ShowCommandMessageString(UINT id) override;
    CFont* SelectDefaultFont(CDC* dc) override;
    void OnFillBackground(CDC* dc) override;
    BOOL DrawButton(CDC* dc, CZynToolbarButton* button, CZynImageStrip* images, BOOL highlight,
                    BOOL disabledImages) override;
    int HitTest(CPoint point) const override;
    INT_PTR OnToolHitTest(CPoint point, TOOLINFO* ti) const override;
    void DrawSeparator(CDC* dc, const CRect& rect, BOOL horz) override;
    BOOL WantsExtraButtonPadding() const override { return FALSE; }
    BOOL AllowShowOnList() const override { return FALSE; }

    // --- While the user customizes
    CZynToolbarButton* CreateDroppedButton(COleDataObject* data) override;
    int FindDropIndex(CPoint point, CRect& rect) const override;
    void DrawDropIndicator(CDC* dc) override;
    BOOL EnableContextMenuItems(CZynToolbarButton* button, CMenu* menu) override;

    CZynPopupMenu* GetPopupMenu() const; // null without a window

    BOOL m_bNoImageColumn = FALSE;
    BOOL m_bFullWidthSeparators = FALSE;
    UINT m_nDefaultItem = 0;
    BOOL m_bTrackingMenu = FALSE; // the command is handed to who tracks the menu
    BOOL m_bPaletteMode = FALSE;  // a grid of images
    int m_nPaletteRows = 1;
    BOOL m_bListMode = FALSE; // of a drop-down list: chosen items go to the menu
    BOOL m_bUniformRows = FALSE;
    int m_nPageSize = 0;
    int m_nFirstRow = 0; // so many items are scrolled away
    BOOL m_bAllShown = TRUE;
    int m_nMaxWidth = -1;
    int m_nMinWidth = -1;
    BOOL m_bInLayout = FALSE;
    BOOL m_bResizing = FALSE; // the user drags the menu's gripper
    int m_nInnerMargin = 0;
    CZynToolBar* m_pImageOwner = nullptr; // a locked toolbar that lends its images

    static inline int m_nSubMenuDelay = -1;         // milliseconds; -1: not read yet
    static inline BOOL m_bShowAllAfterDelay = TRUE; // menus that hide rare commands show them all after a while

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    HRESULT get_accName(VARIANT child, BSTR* name) override;
    HRESULT get_accRole(VARIANT child, VARIANT* role) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp) {}
    afx_msg void OnNcPaint() {}
    afx_msg void OnEnable(BOOL enable);
    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg LRESULT OnMouseLeave(WPARAM, LPARAM);
    afx_msg LRESULT OnIdleUpdateCmdUI(WPARAM wParam, LPARAM);
    afx_msg void OnItemLook(UINT command);
    DECLARE_MESSAGE_MAP()

private:
    enum Timer : UINT_PTR { TimerOpen = 1, TimerClose = 2, TimerFocus = 20 };

    struct MenuItem;
    BOOL IsShown(const MenuItem& item, BOOL showAllCommands) const;
    CZynToolbarButton* CreateItem(const MenuItem& item) const;
    CSize GetImageCell() const;
    BOOL TakesNoRoom(POSITION position) const;
    BOOL IsCutOff(const CZynToolbarButton* button) const;
    CSize MeasureItem(CDC* dc, CZynToolbarButton* button, CSize cellSize) const;
    int FindSelectable(int from, int step, BOOL wrap) const; // -1: none
    void SelectByKey(int index);
    void SendMenuSelect(int index);
    void ForwardMouse(UINT message, UINT flags, CPoint screenPoint);
    BOOL ChooseItem(CZynToolbarButton* button);

    std::map<UINT, UINT> m_hiddenMnemonics; // of rare commands that aren't shown
    std::vector<int> m_columnWidths;
    CZynToolbarMenuButton* m_pPendingOpen = nullptr;  // its submenu opens when the time is up
    CZynToolbarMenuButton* m_pDelayedClose = nullptr; // its submenu closes when the time is up
    BOOL m_bInRestore = FALSE;
    BOOL m_bInCommand = FALSE;
    BOOL m_bPressSeen = FALSE; // else the button went down elsewhere, and its release chooses an item
    BOOL m_bInKey = FALSE;
    CPoint m_ptIgnore = CPoint(-1, -1); // the menu opened under the mouse, which has not moved yet
};

// The last item of a menu that hides rare commands.
class CZynShowAllButton : public CZynToolbarMenuButton
{
    DECLARE_SERIAL(CZynShowAllButton)

public:
    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customize = FALSE,
                BOOL highlight = FALSE, BOOL border = TRUE, BOOL grayDisabled = TRUE) override;
    CSize OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz) override;
    BOOL OnClick(CWnd* parent, BOOL delay = TRUE) override;
    BOOL OpenPopupMenu(CWnd* window = nullptr) override;
    BOOL GetCustomToolTipText(CString& text) const override;
};
