#pragma once
// A docking pane with pages of tasks: groups that open and close, and in them links, texts, lines and windows.

#include <functional>
#include <memory>
#include <vector>

#include "bars/ZynDockingControlBar.h"
#include "controls/ZynScrollBar.h"
#include "core/WeakRef.h"
#include "core/ZynAnimationController.h"
#include "core/ZynBaseAccessibleObject.h"
#include "drawing/NoColor.h"

class CRecentFileList;
class CZynTaskGroup;
class CZynTaskPaneTabWnd;
class CZynTasksPane;
class CZynTasksPaneScrollButton;
class CZynTasksPaneToolBar;

// Screen readers may keep an item for a while after its pane has let go of it.
struct CZynTasksPaneRelease {
    void operator()(CZynBaseAccessibleObject* item) const { CZynBaseAccessibleObject::ReleaseAccessibleObject(item); }
};

class CZynTaskPage : public CZynBaseAccessibleObject
{
public:
    CWnd* GetParentWnd() const override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    CZynTasksPane* m_pPane = nullptr;
    CString m_strName;
};

class CZynTaskItem : public CZynBaseAccessibleObject
{
    DECLARE_DYNAMIC(CZynTaskItem)

public:
    enum Align { AlignFill = 0, AlignLeft = 1, AlignRight = 2, AlignCenter = 3 };

    BOOL CanFocus() const { return m_bVisible && m_bEnabled && !m_bSeparator; }
    CString GetShownName() const; // in the user's language

    CWnd* GetParentWnd() const override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    HRESULT accDoDefaultAction(VARIANT child) override;

    WeakRef<CZynTaskGroup> m_pGroup;
    CString m_strName;
    CRect m_rect = CRect(0, 0, 0, 0);
    int m_nIcon = -1;
    UINT m_nCommand = 0; // 0: a label
    DWORD_PTR m_dwData = 0;
    HWND m_hWnd = nullptr; // the application's
    int m_nWndHeight = 0;
    int m_nWndWidth = 0; // 0: the group's
    int m_nWndAlign = AlignFill;
    BOOL m_bVisible = TRUE;
    BOOL m_bSeparator = FALSE;
    BOOL m_bEnabled = TRUE;
    BOOL m_bBold = FALSE; // a label
    COLORREF m_clrText = NoColor;
    COLORREF m_clrTextHot = NoColor;
    CString m_strToolTip; // empty: that of the command
    CString m_strDescription;
};

class CZynTaskGroup : public CZynBaseAccessibleObject
{
    DECLARE_DYNAMIC(CZynTaskGroup)

public:
    CString GetShownName() const; // in the user's language

    CWnd* GetParentWnd() const override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** childObject) override;
    HRESULT accDoDefaultAction(VARIANT child) override;

    CZynTasksPane* m_pPane = nullptr; // null once it has let go of the group
    CZynTaskPage* m_pPage = nullptr;
    CString m_strName;                // empty: it has no caption
    CRect m_rect = CRect(0, 0, 0, 0); // of the caption
    CRect m_rectTasks = CRect(0, 0, 0, 0);
    std::vector<std::unique_ptr<CZynTaskItem, CZynTasksPaneRelease>> m_tasks;
    HICON m_hIcon = nullptr; // the caller's
    CSize m_sizeIcon = CSize(0, 0);
    BOOL m_bCollapsed = FALSE;
    BOOL m_bSpecial = FALSE;
    BOOL m_bVisible = TRUE;
    BOOL m_bAtBottom = FALSE;  // the last one of a page, while nothing scrolls
    BOOL m_bPlainArea = FALSE; // the pane's ground behind the tasks
    COLORREF m_clrText = NoColor;
    COLORREF m_clrTextHot = NoColor;
};

class CZynTasksPane : public CZynDockingControlBar
{
    DECLARE_SERIAL(CZynTasksPane)

public:
    CZynTasksPane();
    ~CZynTasksPane() override;

    // --- Pages, groups, tasks. Positions count the groups of all pages. After changes of their fields: UpdateLayout.
    int AddPage(LPCTSTR name); // page 0 is there from the start
    CZynTaskGroup* AddGroup(int page, LPCTSTR caption, BOOL special = FALSE, HICON icon = nullptr);
    CZynTaskItem* AddTask(CZynTaskGroup* group, LPCTSTR text, int image, UINT command, DWORD_PTR data = 0);
    CZynTaskItem* AddLabel(CZynTaskGroup* group, LPCTSTR text, int image = -1, BOOL bold = FALSE);
    CZynTaskItem* AddSeparator(CZynTaskGroup* group);
    CZynTaskItem* AddWindow(CZynTaskGroup* group, HWND window, int height, int width = 0,
                            int align = CZynTaskItem::AlignFill);
    void AddRecentFiles(CZynTaskGroup* group, CRecentFileList& files, int maximum = 4);
    void RemoveTask(CZynTaskItem* task);
    void RemoveAllTasks(CZynTaskGroup* group);
    void RemoveGroup(CZynTaskGroup* group);
    BOOL SetImages(UINT resourceId, int width, COLORREF transparentColor = RGB(255, 0, 255)); // of the tasks
    void SetCaption(LPCTSTR text);

    int GetPageCount() const { return int(m_pages.size()); }
    CString GetPageName(int page) const { return m_pages[page]->m_strName; }
    void SetPageName(int page, LPCTSTR name);
    CZynTaskGroup* GetGroup(int index) const;
    BOOL GetGroupLocation(const CZynTaskGroup* group, int& index) const;
    CZynTaskItem* GetTask(int group, int task) const;
    BOOL GetTaskLocation(HWND window, int& group, int& task) const;
    BOOL GetTaskLocation(const CZynTaskItem* task, int& group, int& index) const;
    CZynTaskItem* FindTaskByToolTipId(UINT id) const;
    std::vector<CZynTaskGroup*> GetActiveGroups() const; // of the active page
    virtual int GetGroupCount() const { return int(GetActiveGroups().size()); }

    // --- Where one has been
    int GetActivePage() const;
    void SetActivePage(int page);
    virtual void GoBack();
    virtual void GoForward();
    virtual void GoHome();
    virtual BOOL ShowPagesMenu(CZynCaptionButton* button, CWnd* owner);
    std::vector<CString> GetBackHistory() const; // the nearest first
    std::vector<CString> GetForwardHistory() const;
    HMENU BuildPagesMenu() const; // the caller's; its items are numbered from FirstPageItem on
    static constexpr UINT FirstPageItem = 17101;
    void GoBySteps(int steps); // back below 0
    BOOL CanGo(int steps) const { return m_nPosition + steps >= 0 && m_nPosition + steps < int(m_history.size()); }
    BOOL NeedsNavigationToolBar() const;
    BOOL HasCaptionNavigation() const; // more than one page, and neither toolbar nor tabs

    // --- Groups
    void SetGroupCollapsed(CZynTaskGroup* group, BOOL collapsed); // at once
    virtual BOOL ToggleGroup(CZynTaskGroup* group, BOOL immediately);
    int GetGroupFullHeight(CZynTaskGroup* group);

    // --- Settings
    void EnableScrollButtons(BOOL enable); // areas that scroll under the mouse, in place of a scroll bar
    void EnableTaskToolTips(BOOL enable, BOOL ownTextsOnly = FALSE);
    void SetHeader(HWND window); // across the top; the application's
    void SetFooter(HWND window);
    // The application's pictures for back, forward and home; 0 brings the pane's own back.
    BOOL SetNavigationImages(UINT resourceId, CSize image = CSize(16, 16), CSize button = CSize(0, 0));
    BOOL SetTabImages(UINT resourceId, int width = 16); // a picture for each page, in place of its name

    // Before the pane is made; later UpdateLayout(TRUE, TRUE) has to follow.
    BOOL m_bCanCollapse = TRUE;
    BOOL m_bNavigationToolBar = FALSE;
    BOOL m_bPageTabs = FALSE;
    BOOL m_bHistoryMenus = FALSE;
    BOOL m_bMonochromeImages = FALSE;  // on the toolbar, in the colour of its text
    BOOL m_bHideSingleCaption = FALSE; // of the only group
    BOOL m_bIntegratedScrollAreas = TRUE;
    BOOL m_bIndentWindows = TRUE;
    BOOL m_bWrapTasks = FALSE;
    BOOL m_bWrapLabels = FALSE;
    BOOL m_bAnimate = TRUE;
    double m_dblAnimationDuration = 0; // seconds; 0: by the group's height

    // In pixels; -1: the theme's, at the pane's resolution
    int m_nVertMargin = -1;
    int m_nHorzMargin = -1;
    int m_nGroupSpacing = -1;
    int m_nGroupCaptionHeight = -1;
    int m_nCaptionHorzOffset = -1;
    int m_nCaptionVertOffset = -1;
    int m_nTaskHeight = -1;
    int m_nTaskSpacing = -1;
    int m_nTaskHorzOffset = -1;
    int m_nIconGap = -1;
    int m_nGroupInset = -1;

    // --- What the themes ask
    virtual BOOL UsesFlatCaptions() const { return FALSE; }
    virtual BOOL UsesFlatFill() const { return FALSE; }
    virtual BOOL IsToolBoxStyle() const { return FALSE; }
    virtual BOOL UsesGlyphArrows() const { return FALSE; }
    CFont* GetRegularFont() const;
    CFont* GetBoldFont() const;
    CFont* GetUnderlineFont() const;

    // --- For derived panes
    virtual void OnClickTask(int group, int task, UINT command, DWORD_PTR data);
    virtual BOOL CanEnableTask(int group, int task, UINT command, DWORD_PTR data) { return TRUE; }
    virtual BOOL OnBeforeCollapseGroup(CZynTaskGroup* group, BOOL collapse) { return TRUE; }
    virtual void OnGroupAnimationDone(CZynTaskGroup* group) {}
    virtual void OnActivatePage(int page) {}
    virtual void OnHotTaskChanged() {}
    virtual void OnHotGroupChanged() {}
    virtual BOOL OnBeforeDrawTask(CDC* dc, CZynTaskItem* task) { return TRUE; }
    virtual void OnAfterDrawTask(CDC* dc, CZynTaskItem* task) {}
    virtual void OnClipTaskWindow(HWND window, int hiddenTop) {}
    virtual void OnOK(); // the keys of a dialog that stands among the tasks
    virtual void OnCancel();
    virtual void ShowCommandPrompt(UINT command);
    virtual BOOL GetRecentFileTitle(CRecentFileList& files, int index, CString& title) const;
    virtual double GetAnimationDuration(CZynTaskGroup* group, int height) const;
    virtual CSize GetGroupAreaBorders() const { return IsToolBoxStyle() ? CSize(0, 0) : CSize(1, 1); }
    virtual UINT GetTaskToolTipId(const CZynTaskItem* task) const { return task->m_nCommand; }

    // --- The keyboard's place
    virtual BOOL FocusFirstItem();
    virtual BOOL FocusNextItem();
    virtual BOOL FocusPrevItem();
    virtual BOOL ActivateFocusedItem();
    virtual BOOL ProcessNavigationKey(UINT key);
    virtual void SetFocusedItem(CZynTaskItem* task, CZynTaskGroup* group);
    void SetFocusedGroup(CZynTaskGroup* group); // in any style
    CZynTaskItem* GetFocusedTask() const { return m_pFocusedTask; }
    CZynTaskGroup* GetFocusedGroup() const { return m_pFocusedGroup; }

    // --- Layout and painting
    virtual void UpdateLayout(BOOL recalc, BOOL redraw);
    virtual int LayoutTasks(BOOL measureOnly); // the content's height
    virtual void UpdateCaption();
    virtual CZynTaskGroup* HitTestGroupCaption(CPoint point) const;
    CZynTaskItem* HitTestTask(CPoint point) const;
    virtual void DrawTasks(CDC* dc);
    virtual void FillGroupArea(CDC* dc, CZynTaskGroup* group);
    virtual void DrawTaskFocus(CDC* dc, CZynTaskItem* task);
    virtual void DrawGroupFocus(CDC* dc, CZynTaskGroup* group);
    virtual void DrawTaskBadge(CDC* dc, CZynTaskItem* task, CRect rect, int number);
    CRect GetTasksArea() const { return m_rectTasks; }
    int GetScrollDirection() const { return m_nScrollDirection; }

    // --- As panes do
    void FillBackground(CDC* dc, CRect rect) override;
    void DoPaint(CDC* dc) override;
    void SetCaptionButtons() override;
    BOOL IsCaptionButtonShown(UINT hit, BOOL& enabled) const override;
    void OnPressButton(UINT hit) override;
    int GetDockingMode() const override;
    CZynMiniFrameWnd* CreateDefaultMiniFrame(CRect rect) override;
    void OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHandler) override;
    BOOL LoadState(LPCTSTR profileName = nullptr, int index = -1, UINT id = UINT(-1)) override;
    BOOL SaveState(LPCTSTR profileName = nullptr, int index = -1, UINT id = UINT(-1)) override;
    void Serialize(CArchive& archive) override;
    BOOL PreTranslateMessage(MSG* message) override;
    CScrollBar* GetScrollBarCtrl(int bar) const override;

    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** childObject) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    HRESULT get_accFocus(VARIANT* child) override;
    BOOL OnSetAccData(long child) override;

protected:
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    BOOL OnGesturePan(const CPoint& from, const CPoint& to, CSize& overPanSize) override;
    virtual void RedrawFocusedItem();
    void EnsureVisible(); // the focused item
    void ScrollIntoView(const CRect& rect);
    void ScrollTo(int row);
    BOOL CanScroll() const { return m_nRows > 0; }

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg void OnCancelMode();
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint pt);
    afx_msg void OnVScroll(UINT code, UINT position, CScrollBar* scrollBar);
    afx_msg void OnTimer(UINT_PTR id);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPostedLayout(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeLanguage(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeActiveTab(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEraseCompactScrollBar(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetGestureConfig(WPARAM, LPARAM) { return TRUE; }
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg BOOL OnNeedTipText(UINT id, NMHDR* header, LRESULT* result);
    afx_msg void OnNavigate(UINT command);
    afx_msg void OnUpdateNavigate(CCmdUI* cmdUI);
    DECLARE_MESSAGE_MAP()

    void PostLayout(); // one for all that changes until then
    virtual void LayOutPosted() { UpdateLayout(TRUE, TRUE); }

private:
    friend class CZynTasksPaneScrollButton;

    class GroupAnimation : public CZynAnimationController
    {
    public:
        explicit GroupAnimation(CZynTasksPane& pane) : m_pane(pane) {}
        void OnAnimationValueChanged(double, double value) override { m_pane.OnAnimationStep(int(value)); }
        void OnAnimationFinished() override { m_pane.OnAnimationEnd(); }

    private:
        CZynTasksPane& m_pane;
    };

    static constexpr int HistoryLength = 10;
    static constexpr UINT PostedLayout = WM_USER + 1;
    static constexpr UINT_PTR ScrollTimer = 5;

    // Data
    void ForgetTask(const CZynTaskItem* task);
    void ForgetGroup(const CZynTaskGroup* group);
    void HideWindows(const CZynTaskGroup* group);
    std::vector<HWND> GetFixedChildren() const; // for screen readers: what stands around the groups
    BOOL IsHostedWindow(HWND window) const;     // or a child of one

    // Navigation
    void PushHistory(int page);
    void ShowPage(int position);
    void UpdateNavigationState();
    void SyncTabs();
    BOOL CreateNavigation();
    BOOL LoadNavigationImages();

    // Layout
    int GetMetric(int own, int index) const;
    BOOL HasBorder() const; // as a toolbox
    CRect GetContentRect() const;
    void PlaceNavigation(CRect& area);
    void UpdateScrollState();
    void PlaceScrollAreas(CRect& area);
    void PositionScrollButtons();
    int GetScrollAreaHeight() const;
    int GetLastOffset() const;
    int GetCaptionHeightOf(const CZynTaskGroup& group, BOOL areCaptionsHidden) const;
    void PlaceTasks(CDC& dc, CZynTaskGroup& group, const CRect& area, int& y, BOOL measureOnly);
    void PlaceWindow(CZynTaskItem& task, const CRect& area, int& y, BOOL& isRunStart, BOOL measureOnly);
    void PlaceText(CDC& dc, CZynTaskItem& task, const CRect& area, int& y, BOOL& isRunStart);
    void PushDown(CZynTaskGroup& group, int bottom);
    void ShowWindows();
    void UpdateToolTipRects();

    // Input
    void SetHotItems(CZynTaskItem* task, CZynTaskGroup* group);
    void ReleaseHotItems();
    void ScrollByArea();
    BOOL MoveFocus(BOOL forward);
    void InvalidateItem(const CZynTaskItem* task, const CZynTaskGroup* group);
    void OnAnimationStep(int height);
    void OnAnimationEnd();
    void MakeFonts();

    std::vector<std::unique_ptr<CZynTaskPage, CZynTasksPaneRelease>> m_pages;
    std::vector<std::unique_ptr<CZynTaskGroup, CZynTasksPaneRelease>> m_groups;
    std::vector<int> m_history; // pages
    int m_nPosition = -1;       // in it: the active page
    CString m_strCaption;

    WeakRef<CZynTaskItem> m_pHotTask;
    WeakRef<CZynTaskItem> m_pPressedTask;
    WeakRef<CZynTaskItem> m_pFocusedTask;
    WeakRef<CZynTaskGroup> m_pHotGroup;
    WeakRef<CZynTaskGroup> m_pPressedGroup;
    WeakRef<CZynTaskGroup> m_pFocusedGroup;
    int m_nAwaitedTask = -1; // of that group: it had the focus, and whatever the program puts in its place gets it
    BOOL m_bTrackingLeave = FALSE;

    HWND m_hwndHeader = nullptr;
    HWND m_hwndFooter = nullptr;
    CFont m_fonts[3]; // of the pane's own font: regular, bold, underlined
    BOOL LoadImages();

    UINT m_nImages = 0; // as SetImages got them
    int m_nImageWidth = 0;
    COLORREF m_clrImagesTransparent = 0;
    CImageList m_images;
    std::unique_ptr<CImageList> m_disabledImages;
    CSize m_sizeIcon = CSize(0, 0);

    std::unique_ptr<CZynTasksPaneToolBar> m_pToolBar;
    std::unique_ptr<CZynTaskPaneTabWnd> m_pTabs;
    UINT m_nNavigationImages = 0; // the application's
    CSize m_sizeNavigationImage = CSize(16, 16);
    CSize m_sizeNavigationButton = CSize(0, 0);
    BOOL m_bTabImages = FALSE;
    CZynScrollBar m_scrollBar;
    std::unique_ptr<CZynTasksPaneScrollButton> m_scrollButtons[2]; // up, down
    CToolTipCtrl* m_pTaskToolTip = nullptr;
    BOOL m_bToolTips = FALSE;
    BOOL m_bOwnToolTipsOnly = FALSE;

    // Scrolling, by rows
    BOOL m_bScrollAreas = TRUE;
    int m_nOffset = 0;
    int m_nRows = 0;
    int m_nRowsPerPage = 0;
    int m_nRowHeight = 0;
    int m_nScrollDirection = 0;

    BOOL m_bSyncingTabs = FALSE;
    BOOL m_bPageAwaitsName = FALSE;
    BOOL m_bLayoutPosted = FALSE;
    BOOL m_bCaptionNavigation = FALSE; // as it was laid out last
    CRect m_rectNavigation = CRect(0, 0, 0, 0);
    CRect m_rectTasks = CRect(0, 0, 0, 0);
    CRect m_rectUp = CRect(0, 0, 0, 0);
    CRect m_rectDown = CRect(0, 0, 0, 0);
    UINT m_nDpi = 96;

    GroupAnimation m_animation{*this};
    CZynTaskGroup* m_pAnimatedGroup = nullptr;
    int m_nAnimatedHeight = 0;
    CZynTaskGroup* m_pMeasuredGroup = nullptr;
    int m_nMeasuredHeight = 0;
};
