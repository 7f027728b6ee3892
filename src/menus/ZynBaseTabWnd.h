#pragma once
#include <map>
#include <memory>
#include <vector>

#include "core/ZynDropTarget.h"
#include "core/ZynWnd.h"
#include "drawing/NoColor.h"
#include "menus/ZynTabContainer.h"

class CZynBaseTabbedBar;
class CZynEdit;

// One tab. Its window belongs to whoever made it.
class CZynTabRecord : public CObject
{
public:
    CZynTabRecord(CWnd* window, LPCTSTR label, int image, int id, BOOL detachable);
    ~CZynTabRecord() override;

    CWnd* GetWnd() const { return m_hWnd && !::IsWindow(m_hWnd) ? nullptr : m_pWnd; }
    void SetIcon(HICON icon); // keeps a copy

    CString m_strLabel;
    int m_nImage; // -1 once there is an icon
    HICON m_hIcon = nullptr;
    CRect m_rect = CRect(0, 0, 0, 0);
    BOOL m_bVisible = TRUE;
    int m_nFullWidth = 0; // what the tab would need
    int m_nTabId;         // also the number of its tooltip
    COLORREF m_clrText = NoColor;
    COLORREF m_clrBack = NoColor;
    BOOL m_bLabelHidden = FALSE; // only the image shows
    void* m_pLabelData = nullptr;
    BOOL m_bDetachable;
    BOOL m_bNewTab = FALSE; // no tab, but the button for a new one
    CRect m_rectClose = CRect(0, 0, 0, 0);
    BOOL m_bCloseHot = FALSE;
    BOOL m_bClosePressed = FALSE;
    BOOL m_bSelected = FALSE;
    int m_nFrame = -1; // of its moving image
    int m_nTextWidth = 0;
    int m_nBadge = 0; // nothing below 1
    COLORREF m_clrBadge = NoColor;
    int m_nBadgeAlignment = 0;

private:
    CWnd* m_pWnd;
    HWND m_hWnd; // tells whether the window is still there
};

// What a tabbed pane remembers of a tab between runs.
struct CZynTabStateEntry {
    CString m_strLabel;
    BOOL m_bVisible = TRUE;
    int m_nCtrlId = 0;
    BOOL m_bDetachable = FALSE;
    COLORREF m_clrText = NoColor;
    COLORREF m_clrBack = NoColor;
};

// Sent with ZYLM_ON_GET_TAB_TOOLTIP, to be filled.
struct CZynTabToolTipInfo {
    CString m_strText;
    CWnd* m_pTabWnd = nullptr;
    int m_nTabIndex = -1;
};

// The base of windows with tabs. It keeps the tabs and the window of each, activates, moves, renames and detaches
// them; where they lie and how they are painted is up to the derived windows. It tells its parent, and the frame, by
// registered messages:
//     ZYLM_ONCHANGE_ACTIVE_TAB     wParam the tab that is active now, lParam this window (in all but the last two)
//     ZYLM_ON_CHANGING_ACTIVE_TAB  wParam the tab to become active; not 0 forbids it
//     ZYLM_NEW_TAB                 the button for a new tab was clicked; not 0: done
//     ZYLM_CHANGE_TAB_SELECTION
//     ZYLM_ON_MOVE_TAB             wParam the place before, lParam the place after a drag
//     ZYLM_ON_SWAP_TABS            wParam both tabs, the second in the high word; not 0 forbids it
//     ZYLM_ON_RENAME_TAB           wParam the tab, lParam its new text; not 0: the parent has changed the label
//     ZYLM_ON_GET_TAB_TOOLTIP      lParam points to a CZynTabToolTipInfo
class CZynBaseTabWnd : public CZynWnd, public CZynTabContainer, public CZynDropHandler
{
    DECLARE_DYNAMIC(CZynBaseTabWnd)

public:
    enum Location { Bottom = 0, Top = 1 };                                         // where the strip lies
    enum DetachMethod { ByDrag = 1, ByDoubleClick = 2 };                           // of DetachTab
    enum InsertPosition { AtEnd = 0, AtStart = 1, AfterActive = 2, AtActive = 3 }; // of AddTab

    CZynBaseTabWnd();
    ~CZynBaseTabWnd() override;

    // --- CZynTabContainer
    int GetTabsNum() const override { return int(m_tabs.size()); }
    BOOL HasNewTab() const override { return FALSE; }
    BOOL IsNewTabPseudo(int index) const override;
    int GetActiveTab() const override { return m_nActiveTab; }
    BOOL SetActiveTab(int index) override { return FALSE; }
    CWnd* GetActiveWnd() const override { return GetTabWndRaw(m_nActiveTab); }
    BOOL IsActiveDocumentGroup() const override { return FALSE; }
    CWnd* GetTabWndRaw(int index) const override;
    BOOL GetTabRect(int index, CRect& rect) const override;
    BOOL GetTabLabel(int index, CString& label) const override;
    BOOL SetTabLabel(int index, const CString& label) override;
    int GetTabIcon(int index) const override;
    BOOL SetTabIcon(int index, int image) override;
    COLORREF GetTabBkColor(int index) const override;
    BOOL SetTabBkColor(int index, COLORREF color) override;
    COLORREF GetTabTextColor(int index) const override;
    BOOL SetTabTextColor(int index, COLORREF color) override;
    BOOL IsAutoColor() const override { return m_bAutoColor; }
    const std::vector<COLORREF>& GetAutoColors() const override { return m_autoColors; }
    void EnableAutoColor(BOOL enable = TRUE) override;
    void SetAutoColors(const std::vector<COLORREF>& colors) override;
    int GetTabBorderSize() const override;
    void SetTabBorderSize(int size, BOOL repaint = TRUE) override;
    BOOL IsTabSwapEnabled() const override { return m_bTabSwap; }
    void EnableTabSwap(BOOL enable = TRUE) override { m_bTabSwap = enable; }
    int AddTab(CWnd* window, LPCTSTR label, int image = -1, BOOL detachable = TRUE) override;
    BOOL RemoveTab(int index, BOOL recalcLayout = TRUE) override;
    int GetLastInsertedTab() const override { return m_nLastInserted; }
    int GetTabsHeight() const override { return m_nTabsHeight; }
    int GetTabFromHwnd(HWND window) const override;
    BOOL SetImageList(HIMAGELIST imageList) override;
    void ClearImageList() override;
    BOOL EnsureVisible(int) override { return FALSE; }
    BOOL IsTabListMenu() const override { return FALSE; }
    void SetActiveDocumentGroup(BOOL) override {}
    void SetAnimationInterval(int) override {}
    BOOL StartTabAnimation(int, BOOL = TRUE) override { return FALSE; }
    BOOL StopTabAnimation(int, BOOL = TRUE) override { return FALSE; }
    BOOL IsTabAnimating(int) const override { return FALSE; }
    CZynImageStrip* GetAnimationImages() override; // to be filled; tabs of documents share those of their frame
    int GetAnimationImageCount() override;
    void ActivateTabWnd(CWnd* window) override;
    int GetRealTabsNum() const override { return GetTabsNum() - (HasNewTab() ? 1 : 0); }

    // --- What each kind of tab window has its own of
    virtual BOOL IsPtInTabArea(CPoint point) const { return FALSE; }  // of the client area
    virtual void GetTabArea(CRect& topRect, CRect& bottomRect) const; // on the screen
    virtual void RecalcTabsHeight();
    virtual CRect GetTabsRect() const { return CRect(0, 0, 0, 0); } // the strip
    virtual void RecalcLayout() {}
    virtual void EnableInPlaceEdit(BOOL enable = TRUE) { m_bRename = enable; }
    virtual void CalcEditRect(CRect& rect) const {}
    virtual CWnd* FindTargetWnd(CPoint point) { return nullptr; } // what gets clicks beside the tabs

    // --- Tabs
    int AddTab(CWnd* window, UINT labelId, int image = -1, BOOL detachable = TRUE);
    int InsertTab(CWnd* window, UINT labelId, int position, int image = -1, BOOL detachable = TRUE);
    virtual int InsertTab(CWnd* window, LPCTSTR label, int position, int image = -1, BOOL detachable = TRUE);
    virtual void RemoveAllTabs();
    // Lets a docking pane float. One that is dragged goes on following the mouse.
    virtual BOOL DetachTab(DetachMethod how, int index = -1);
    virtual int GetVisibleTabsNum() const;
    virtual BOOL ShowTab(int index, BOOL show = TRUE, BOOL recalcLayout = TRUE, BOOL activate = TRUE);
    virtual BOOL IsTabVisible(int index) const;
    virtual CWnd* GetTabWnd(int index) const; // as it was given
    virtual BOOL GetTabCloseButton(int index, CRect& rect, BOOL& hot, BOOL& pressed) const;
    virtual BOOL IsTabLabelHidden(int index) const;
    virtual BOOL SetTabLabelHidden(int index, BOOL hidden, void* data = nullptr);
    virtual BOOL SetTabHicon(int index, HICON icon); // stays the caller's
    virtual HICON GetTabHicon(int index) const;
    virtual int GetTabFullWidth(int index) const;
    virtual void EnableNewTab(BOOL enable = TRUE) {}
    virtual BOOL IsTabDetachable(int index) const;
    virtual BOOL EnableTabDetach(int index, BOOL enable = TRUE);
    virtual int GetTabFromPoint(CPoint point) const;
    virtual int GetTabByID(int tabId) const;
    int GetTabByCtrlID(int ctrlId, CZynTabRecord*& tab) const; // 0 and null: none
    virtual CWnd* GetFirstVisibleTab(int start, int& index) const;
    virtual CWnd* GetFirstVisibleTab(int& index) const;
    virtual CWnd* GetLastVisibleTab(int& index) const;
    virtual int GetVisibleTab(int n) const; // counted from 1
    virtual void SwapTabs(int first, int second);
    virtual void MoveTab(int from, int to); // -1: to the end
    BOOL SetTabsOrder(const std::vector<int>& order);
    virtual void CloseTabWnd(CWnd* window);
    CString GetTabLabel(int index) const;
    CZynTabRecord* GetTab(int index) const; // null for a bad index

    // --- Renaming in place
    virtual BOOL StartRenameTab(int index);
    virtual BOOL RenameTab(); // FALSE: the new name is refused, the edit stays open
    virtual BOOL OnRenameTab(int index, CString& text) { return TRUE; }
    virtual void OnBeforeRename(int index, CString& text) {}
    virtual BOOL IsRenameEnabled() const { return m_bRename; }

    // --- Several selected tabs
    void EnableMultipleSelection(BOOL enable = TRUE);
    BOOL IsTabSelected(int index) const;
    int GetSelectedTabs(std::vector<int>& tabs) const;
    int ClearSelection();

    // --- Images and colours
    virtual BOOL SetImageList(UINT resourceId, int cx = 15, COLORREF transparentColor = RGB(255, 0, 255));
    virtual CSize GetImageSize() const { return m_sizeImage; }
    virtual CImageList* GetImageList() const;
    virtual BOOL HasImage(int index) const;
    void ResetIconImages();
    virtual void SetActiveTabColor(COLORREF color);
    virtual void SetActiveTabTextColor(COLORREF color);
    virtual COLORREF GetActiveTabColor() const;
    virtual COLORREF GetActiveTabTextColor() const;
    virtual COLORREF GetTabBkColorForDraw(int index) const;
    void ResetTabColors(BOOL backgroundOnly = TRUE);
    virtual BOOL HasTabColors() const;
    int GetTabBadge(int index, COLORREF& color, int& alignment) const;
    void SetTabBadge(int index, int number, COLORREF color, int alignment = 0); // below 1: none

    // --- Settings
    virtual void SetLocation(Location location);
    virtual BOOL IsSingleTabHidden() const { return m_bHideSingleTab; } // no strip for one tab
    virtual void SetSingleTabHidden(BOOL hide = TRUE);
    void SetMediumFont(BOOL medium = TRUE);
    void SetLabelsNoPrefix(BOOL noPrefix = TRUE, BOOL redraw = TRUE);
    void SetDarkColorVariant(BOOL dark = TRUE);
    void SetLabelsUpperCase(BOOL upperCase = TRUE);
    void SetIgnoreSingleTabMouse(BOOL ignore = TRUE) { m_bIgnoreSingleTabMouse = ignore; }
    BOOL IsSingleTabMouseIgnored() const { return m_bIgnoreSingleTabMouse; }
    void SetTooltipCallbackMode(BOOL callback = TRUE);

    // --- The look. The style is the number chosen at creation, 0 to 10.
    virtual int GetTabStyle() const { return -1; }
    BOOL IsStandardStyle() const { return GetTabStyle() == 0 || GetTabStyle() == 3; }
    BOOL IsFlatTab() const { return GetTabStyle() == 1 || GetTabStyle() == 2; }
    BOOL IsOneNoteStyle() const { return GetTabStyle() == 4; }
    BOOL IsVS2005Style() const { return GetTabStyle() == 5; }
    BOOL IsRoundedStyle() const { return GetTabStyle() == 6 || GetTabStyle() == 7; }
    BOOL IsSlidingBoxStyle() const { return GetTabStyle() == 8; }
    BOOL IsDotsStyle() const { return GetTabStyle() == 9; }
    BOOL IsUnderlineStyle() const { return GetTabStyle() == 10; }
    BOOL IsSlantedStyle() const;
    virtual BOOL IsTabCloseButton() const { return FALSE; }
    virtual BOOL IsActiveTabCloseButton() const { return FALSE; } // on the active tab only
    virtual BOOL IsPageFrameDrawn() const { return FALSE; }
    BOOL IsInPropertySheet() const;
    BOOL UsesDialogColors() const { return m_bDialogColors; }
    virtual BOOL IsDocumentAreaFocused() const { return FALSE; }
    virtual BOOL IsMDITabGroup() const { return FALSE; }
    virtual BOOL IsLabelRestorable() const { return TRUE; }
    virtual BOOL IsImageBesideLabel() const { return TRUE; }
    virtual int GetExtendedTab() const { return -1; }   // the one that reaches to the end of the strip
    virtual int GetFirstShownTab() const { return -1; } // not scrolled away
    int GetHotTab() const { return m_nHotTab; }         // under the mouse
    BOOL IsFirstTab(int index) const;                   // as displayed
    virtual BOOL IsTabLabelCentered(int index) const { return FALSE; }
    virtual BOOL ShowsTabFocus(int index) const { return FALSE; }
    virtual CRect GetTabImageRect(CRect tabRect, CSize imageSize, BOOL rightAligned = FALSE) const;
    virtual CRect GetTabTextRect(CRect tabRect, CSize imageSize) const;
    virtual BOOL DrawTabAnimationImage(CDC* dc, int index, int x, int y, int cx, int cy);
    virtual CFont* GetTabFont() const;
    virtual int GetTextHeight(int& offset) const;

    // --- State of a tabbed pane
    void Serialize(CArchive& ar) override;
    virtual void ApplyRestoredState(BOOL restoreOrder);
    BOOL HasRestoredPanes() const; // any of them is there, if elsewhere

    // --- What happens, for derived windows
    virtual void OnChangeTabs() {}
    virtual void FireChangeActiveTab(int index);
    virtual BOOL FireChangingActiveTab(int index); // TRUE: forbidden
    virtual BOOL FireNewTab();
    virtual void FireChangeTabSelection();
    virtual void StartTabDrag();
    virtual CSize GetMaxWindowSize() const;
    virtual void ActivateMDITab(int index) {}
    virtual void OnHotTabChanged(int previous) {}
    virtual void OnTabFontChanged() {}

    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL OnSetAccData(long val) override;
    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** childObject) override;
    HRESULT get_accValue(VARIANT child, BSTR* value) override;
    HRESULT accNavigate(LONG direction, VARIANT start, VARIANT* end) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    HRESULT accDoDefaultAction(VARIANT child) override;

    Location m_location = Bottom;
    BOOL m_bIsDlgControl = FALSE;
    BOOL m_bDialogColors = FALSE;
    BOOL m_bCapitalLabels = FALSE;
    BOOL m_bNoPrefix = FALSE;
    BOOL m_bImageSizeIcons = FALSE;
    BOOL m_bLeftAlignedLabels = FALSE;
    BOOL m_bFullWidthLine = FALSE; // the line under the strip runs the full width

    BOOL m_bDestroyTabWnd = FALSE;            // with its tab
    BOOL m_bDeleteTabWnd = FALSE;             // and its object, too
    BOOL m_bHideInactiveWnd = TRUE;           // else the active one lies on top
    BOOL m_bWrapWindows = FALSE;              // what isn't a docking pane gets one around it, so that it can float
    CRuntimeClass* m_pWrapperClass = nullptr; // of such panes
    BOOL m_bKeepHidden = FALSE;               // a new tab doesn't show this window
    BOOL m_bFocusViewsDirectly = FALSE;
    BOOL m_bActivateOnButtonUp = FALSE;
    BOOL m_bActivateOnRightButton = FALSE;
    BOOL m_bHotTracking = FALSE;
    BOOL m_bCloseOnMiddleClick = FALSE;
    BOOL m_bActivateLastVisible = FALSE; // after the active tab was closed
    BOOL m_bActivatePrevious = FALSE;    // the one that was active before it
    BOOL m_bScaleImages = FALSE;
    BOOL m_bThemedImages = FALSE; // dark lines turn light on dark themes
    InsertPosition m_insertPosition = AtEnd;

    static inline int m_nTabMargin = 4; // beside a tab's content, at 96 DPI
    static inline BOOL m_bImagesInNarrowTabs = TRUE;

protected:
    virtual void OnDestroyTabs();
    virtual int ResolveTabIndex(int index) const { return index == -1 ? m_nActiveTab : index; }
    virtual CWnd* CreateWrapper(CWnd* window, LPCTSTR label, BOOL detachable);
    virtual void InitAutoColors();
    virtual BOOL IsActivateOnButtonUp() const { return m_bActivateOnButtonUp; }
    virtual void FillTabAccData(const CZynTabRecord& tab, CZynAccessibilityData& data, BOOL active) const;
    virtual void RestoreActiveTab();

    CZynBaseTabbedBar* GetTabbedPane() const; // which this window fills
    void OnActiveLabelChanged();              // a tabbed pane may have it as its caption
    CWnd* GetNotifyFrame() const;
    void InvalidateTab(int index, int dx = 2, int dy = 2);
    void RefreshLayout(); // height, layout and picture, once there is a window
    void RepaintTabs();
    void SetTabActiveByUser(int index);                             // and tells it, unless that was done on the way
    virtual CString TranslateLabel(const CZynTabRecord& tab) const; // of its tooltip
    int AddRecord(std::unique_ptr<CZynTabRecord> tabRecord, int position);
    int TakeTabId() { return m_nNextTabId++; }
    BOOL IsToolTipCallback() const { return m_bToolTipCallback; }
    BOOL IsMultipleSelectionActive() const;
    void MoveActivation(int follower);
    int FindFollower(int index) const; // the nearest visible tab, those behind it first; -1
    void EndRename();
    void PlaceEdit(); // after the tabs have got other places
    void ReleasePressedTab();

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnRButtonDown(UINT flags, CPoint point);
    afx_msg void OnMButtonUp(UINT flags, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnEditSetFocus();
    afx_msg void OnEditKillFocus();
    afx_msg void OnSysColorChange();
    afx_msg void OnWindowPosChanged(WINDOWPOS* pos);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg BOOL OnNeedTipText(UINT id, NMHDR* nmhdr, LRESULT* result);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPostDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    std::vector<std::unique_ptr<CZynTabRecord>> m_tabs;
    std::vector<int> m_order; // of groups of documents: as displayed; empty: as they are
    int m_nActiveTab = -1;
    int m_nPreviousTab = -1; // active before the last activation
    int m_nTabsHeight = 0;
    int m_nBorderSize = 2;
    BOOL m_bRemoveNewTab = FALSE; // the button for a new tab is being removed

    int m_nHotTab = -1;     // under the mouse
    int m_nPressedTab = -1; // under the pressed button
    BOOL m_bDragging = FALSE;
    CPoint m_ptDragStart;           // on the screen
    BOOL m_bUserActivation = FALSE; // by mouse, keyboard or the list of tabs
    BOOL m_bClickActivation = FALSE;
    BOOL m_bChangeFired = FALSE; // set by FireChangeActiveTab
    BOOL m_bSwapAccepted = TRUE;

    CToolTipCtrl* m_pToolTip = nullptr; // both made by the derived window
    CToolTipCtrl* m_pCloseToolTip = nullptr;
    std::unique_ptr<CZynEdit> m_pEdit; // while a tab is renamed
    int m_nEditedTabId = -1;
    CString m_strNameBefore; // as the user saw it
    BOOL m_bTakingName = FALSE;
    static constexpr UINT EditId = 0xFFFD; // unlike those of pages

    CImageList m_images;
    mutable CImageList m_imagesThemed; // for dark themes, made when one asks
    HIMAGELIST m_hOuterImages = nullptr;
    std::map<HICON, int> m_iconIndexes; // of documents
    CSize m_sizeImage = CSize(0, 0);
    std::unique_ptr<CZynImageStrip> m_pAnimationImages;
    CBrush m_brActiveTab;
    BOOL m_bMediumFont = FALSE;

private:
    struct ImageResource {
        UINT nId = 0;
        HINSTANCE hInstance = nullptr;
        int cx = 0;
        COLORREF clrTransparent = 0;
    };

    void DeleteTools(const CZynTabRecord& tab);
    void DestroyWindowOf(CZynTabRecord& tab);
    void DropEmptyPane(CZynBaseTabbedBar& pane);
    BOOL IsPaneThere(int ctrlId) const;
    void FetchRestoredPanes();
    BOOL LoadImages(const ImageResource& resource);
    CImageList* GetPlainImageList() const;
    BOOL SelectWithKeys(int tabIndex, UINT flags);
    void TrackCloseButtons(CPoint point);
    void TrackHotTab(CPoint point);
    void DragOver(CPoint point);
    BOOL IsDraggedTabActive() const;
    BOOL MoveActiveTab(int to); // FALSE: it stays, or this window has gone
    int CountVisibleBefore(int index) const;

    BOOL m_bRename = FALSE;
    BOOL m_bTabSwap = TRUE;
    BOOL m_bHideSingleTab = FALSE;
    BOOL m_bIgnoreSingleTabMouse = FALSE;
    BOOL m_bToolTipCallback = FALSE;
    BOOL m_bMultipleSelection = FALSE;
    BOOL m_bKeepSelection = FALSE;
    int m_nLastInserted = -1;
    int m_nNextTabId = 1;

    int m_nDragStartTab = -1; // where the dragged tab stood, among those of now
    int m_nDraggedTabId = -1;
    int m_nDragOffset = 0;        // of the mouse inside the dragged tab
    BOOL m_bWarped = FALSE;       // the mouse was moved onto the active tab; it isn't there yet
    BOOL m_bWndMoved = FALSE;     // during an activation: no drag follows
    int m_nUpTab = -1;            // to be activated when the button is released on it
    BOOL m_bCloseClicked = FALSE; // by the last click
    int m_nClickedTabId = -1;     // the same

    BOOL m_bAutoColor = FALSE;
    BOOL m_bDefaultColors = TRUE;
    BOOL m_bDarkColors = FALSE;
    std::vector<COLORREF> m_autoColors;
    mutable size_t m_nNextColor = 0;
    COLORREF m_clrActiveTab = NoColor;
    COLORREF m_clrActiveTabText = NoColor;
    ImageResource m_imageResource; // to load it again for another resolution

    std::vector<CZynTabStateEntry> m_restored;
    std::vector<std::pair<int, CZynTabStateEntry>> m_absent; // that another version of the program has, by their place
    int m_nRestoredActive = -1;
    int m_nRestoredLocation = -1; // read, not applied
    CZynDropTarget m_dropTarget;
};
