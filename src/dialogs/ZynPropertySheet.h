#pragma once
// The themed property sheet. Its pages are reached by tabs in several styles, a list, a tree or large buttons beside
// them, or one after the other as a wizard.

#include <functional>
#include <memory>
#include <vector>

#include "controls/ZynButton.h"
#include "controls/ZynListBox.h"
#include "controls/ZynTreeCtrl.h"
#include "core/ZynDialogHost.h"
#include "dialogs/ZynDialogSupport.h"
#include "dialogs/ZynPageTransitionManager.h"
#include "dialogs/ZynPropertyPage.h"
#include "menus/ZynOutlookBarPane.h"
#include "menus/ZynTabWnd.h"
#include "platform/platform.h"

// A group of pages in the tree.
class CZynPropSheetCategory : public CObject
{
    DECLARE_DYNAMIC(CZynPropSheetCategory)

public:
    CZynPropSheetCategory(LPCTSTR name, int icon, int selectedIcon, CZynPropSheetCategory* parent)
        : m_strName(name), m_nIcon(icon), m_nSelectedIcon(selectedIcon), m_pParent(parent)
    {
    }

    CString m_strName;
    int m_nIcon;
    int m_nSelectedIcon; // while it is expanded
    CZynPropSheetCategory* m_pParent;
    HTREEITEM m_hTreeItem = nullptr;
    std::vector<std::unique_ptr<CZynPropSheetCategory>> m_SubCategories;
    std::vector<CZynPropertyPage*> m_Pages;
    HTREEITEM m_hLastSelected = nullptr; // below it
};

// Large buttons, one for each page.
class CZynPropertySheetNavPane : public CZynOutlookBarPane
{
    DECLARE_DYNAMIC(CZynPropertySheetNavPane)

public:
    explicit CZynPropertySheetNavPane(CZynPropertySheet& sheet) : m_sheet(sheet) {}

    // Its buttons are pages, no commands of the frame.
    void OnUpdateCmdUI(CFrameWnd*, BOOL) override {}
    CCmdTarget* GetUpdateTarget() const override { return nullptr; }
    BOOL OnButtonClicked(CZynToolbarButton* button) override;
    BOOL OnDrawButtonImage(CDC* dc, CZynOutlookButton* button, CRect imageRect) override;
    BOOL OnDrawButtonBadge(CDC* dc, CZynOutlookButton* button, CRect imageRect) override;

private:
    CZynPropertySheet& m_sheet;
};

// The names of the pages below each other.
class CZynPropertySheetNavList : public CZynListBox
{
public:
    explicit CZynPropertySheetNavList(CZynPropertySheet& sheet) : m_sheet(sheet) {}

    CZynPropertyPage* GetPage(int index); // null for the caption of a group
    void DrawItemBadge(CDC* dc, CRect rect, int index, int number, COLORREF color) override;
    CSize GetItemBadgeSize(CSize size, int index, int number, CSize availableSize) override;

private:
    CZynPropertySheet& m_sheet;
};

class CZynPropertySheetTabWnd : public CZynTabWnd
{
    DECLARE_DYNAMIC(CZynPropertySheetTabWnd)

public:
    explicit CZynPropertySheetTabWnd(CZynPropertySheet& sheet) : m_sheet(sheet)
    {
        m_bIsDlgControl = TRUE;
        m_bDestroyTabWnd = FALSE; // all tabs share one
    }

    BOOL SetActiveTab(int index) override;
    void RecalcLayout() override;
    void ActivateTabWnd(CWnd*) override {} // the sheet moves the focus
    void AddPage(LPCTSTR label, int position, int image, HICON icon);
    void ShowActiveTab(int index); // without asking the page that is left

private:
    CZynPropertySheet& m_sheet;
    CWnd m_wndPlace; // stands for the pages, which are windows of the sheet
    BOOL m_bFollowing = FALSE;
};

// The Back button above the pages of a wizard.
class CZynPropertySheetNavButton : public CZynButton
{
    DECLARE_DYNAMIC(CZynPropertySheetNavButton)

public:
    explicit CZynPropertySheetNavButton(CZynPropertySheet& sheet) : m_sheet(sheet) {}

    void OnDraw(CDC* dc, CRect rect, UINT state) override;

private:
    CZynPropertySheet& m_sheet;
};

class CZynPropertySheet : public CPropertySheet, public CZynPageTransitionManager, public CZynDialogHost
{
    DECLARE_DYNAMIC(CZynPropertySheet)

public:
    enum Look {
        LookTabs,
        LookButtons,
        LookTree,
        LookOneNoteTabs,
        LookList,
        LookWizard,
        LookHeaderWizard, // with the Back button above the page
        LookSlidingBoxTabs,
        LookDots,
        LookUnderlinedTabs
    };
    static constexpr int DefaultNavWidth = 100; // at 96 DPI
    enum ControlId : UINT { NavTree = 101, NavTabs = 102, NavList = 103, NavPane = 0xE800 };
    enum : UINT {
        SyncNavigationMessage = 2025,
        RedrawButtonsMessage = 2026,
        ResizePageMessage = 2027, // pages use it, too
        AnimateFirstPageMessage = 2028
    };

    explicit CZynPropertySheet(LPCTSTR caption = nullptr, CWnd* parentWnd = nullptr, UINT selectPage = 0);
    explicit CZynPropertySheet(UINT idCaption, CWnd* parentWnd = nullptr, UINT selectPage = 0);
    ~CZynPropertySheet() override;

    // --- Before it is shown
    void SetLook(int look, int navWidth = DefaultNavWidth, BOOL dwmHeader = TRUE, BOOL themedBackButton = TRUE);
    int GetLook() const { return m_nLook; }
    void AddPage(CPropertyPage* pageObject);
    void RemovePage(CPropertyPage* page);
    void RemovePage(int page) { RemovePage(GetPage(page)); }
    void AddGroup(LPCTSTR caption); // above the next page, in the list
    CZynPropSheetCategory* AddTreeCategory(LPCTSTR name, int icon = -1, int selectedIcon = -1,
                                           CZynPropSheetCategory* parent = nullptr);
    void AddPageToTree(CZynPropSheetCategory* category, CZynPropertyPage* page, int icon = -1, int selectedIcon = -1);
    BOOL SetIconsList(HIMAGELIST imageList, BOOL autoScale = FALSE); // copies it
    BOOL SetIconsList(UINT resourceId, int imageWidth, COLORREF transparentColor = RGB(255, 0, 255),
                      BOOL autoScale = FALSE, BOOL invertForDark = FALSE);
    void SetThemedLook(BOOL on = TRUE, BOOL caption = FALSE);
    void EnableControlsLayout(BOOL on = TRUE, CRuntimeClass* layoutClass = nullptr, BOOL sizeGrip = TRUE,
                              BOOL resourceLayout = TRUE);
    void SetPageTransitionEffect(int effect, int duration = 300, int easing = 0, const Parameters* parameters = nullptr,
                                 BOOL animateFirst = FALSE);
    void UpdatePageBadge(CZynPropertyPage* page, int number, COLORREF color = UnsetColor);
    int GetNavigationWidth() const;
    BOOL IsInitialized() const { return m_bInitialized; }
    BOOL IsInBackstage() const { return m_bInBackstage; }
    int GetGlassHeaderHeight() const { return m_nGlassHeaderHeight; }
    void ResetLayoutSize(int rowHeight = 0); // the window grows by a row below its pages
    void PostRedrawButtons() { PostMessage(RedrawButtonsMessage); }
    CZynTabWnd* GetTabWnd() { return m_wndTabs.GetSafeHwnd() ? &m_wndTabs : nullptr; }
    CZynListBox* GetNavigationList() { return m_wndList.GetSafeHwnd() ? &m_wndList : nullptr; }
    CZynTreeCtrl* GetNavigationTree() { return m_wndTree.GetSafeHwnd() ? &m_wndTree : nullptr; }

    BOOL OnInitDialog() override;
    virtual void AdjustLayout();
    virtual BOOL SetActivePageWithTransition(int pageIndex);
    virtual BOOL IsTransitionBackward(int from, int to) { return to < from; }
    virtual void OnActivatePage(CPropertyPage* pageObject);
    virtual CWnd* CreateNavigationControl();
    virtual BOOL RemoveTreeItem(CZynPropertyPage* page);
    virtual void OnDrawPageHeader(CDC* dc, int page, CRect rect) {}
    virtual BOOL ActivateAdjacentPage(CPropertyPage* page, BOOL next);
    virtual BOOL OnDrawNavigationButtonImage(CDC* dc, int page, CRect rect) { return FALSE; }
    virtual void OnDrawPageBadge(CDC* dc, CZynPropertyPage* page, CRect rect, int number, COLORREF color);
    virtual CSize GetPageBadgeSize(CZynPropertyPage* page, CSize proposed) { return proposed; }
    BOOL GetFrameOption() override;
    BOOL GetLookOption() override;
    virtual void OnReservedHook() {}
    virtual BOOL IsNavigationThemed();
    virtual void SetMainWindowRTL(BOOL rtl);
    virtual int RepositionButtons(BOOL redraw);
    virtual int CalcNavigationWidth();
    BOOL RestorePlacement(const WINDOWPLACEMENT* placement) override;
    virtual void UpdateFonts();

    CZynDialogSupport* GetDialogSupport() override { return &m_Support; }
    CFont* GetHostFont(int kind, const CString& face) override { return m_Support.GetDerivedFont(kind, face); }

    // --- Swipes over the pages, which tell them
    void BeginSwipe();
    BOOL SwipeBy(CPoint fromPoint, CPoint toPoint);
    void EndSwipe();

    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL ContinueModal() override;

    // --- The application may set these before the sheet is shown
    BOOL m_bClipChildren = TRUE;        // of resizable sheets
    int m_nHeaderHeight = 0;            // of a strip above every page; 1: a line
    BOOL m_bListHeaderFromItem = FALSE; // it is as high as the list's items
    BOOL m_bMergedHeader = FALSE;       // it lies beside the Back button
    int m_nBackButtonOffset = 0;
    BOOL m_bKeepFocusOnResize = FALSE;
    BOOL m_bAltTabStyle = FALSE; // tabs scroll instead of shrinking
    BOOL m_bGestures = FALSE;    // fingers turn the pages
    BOOL m_bTranslatePages = FALSE;

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    CRect GetPageArea() const override;
    void OnPageTransitionFinished() override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg HBRUSH OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor);
    afx_msg void OnShowWindow(BOOL show, UINT status);
    afx_msg void OnStyleChanged(int styleType, LPSTYLESTRUCT styleStruct);
    afx_msg void OnSysColorChange();
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg void OnSelectListItem();
    afx_msg void OnTreeSelChanged(NMHDR* nmhdr, LRESULT* result);
    afx_msg void OnTreeGetDispInfo(NMHDR* nmhdr, LRESULT* result);
    afx_msg LRESULT OnSyncNavigation(WPARAM, LPARAM);
    afx_msg LRESULT OnRedrawButtons(WPARAM, LPARAM);
    afx_msg LRESULT OnAnimateFirstPage(WPARAM wParam, LPARAM);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetBackstageMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    // Lets the window grow until its pages have their size, or fills it as it is now.
    void RepositionNavigation(BOOL resizeSheet);
    void FitNavigation();
    void PlaceActivePage();
    CWnd* GetNavigationWnd();

    CZynDialogSupport m_Support;
    BOOL m_bDrawPageFrame = FALSE;           // a line below the pages
    CRect m_rectMargins = CRect(0, 0, 0, 0); // around the pages and their navigation

private:
    // Shows the pictures of pages that are on their way, above the pages.
    class TransitionWnd : public CWnd
    {
    public:
        explicit TransitionWnd(CZynPropertySheet& sheet) : m_sheet(sheet) {}
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    private:
        CZynPropertySheet& m_sheet;
    };

    void AddPageToNavigation(int pageIndex, int position = -1);
    void CreateListNavigation();
    void ThemeNavigation();
    void InsertCategory(CZynPropSheetCategory& category);
    void ScaleIcons();
    void ApplyIcons();
    BOOL GoToPage(int page); // as the user asked for it
    int FindPageInList(const CPropertyPage* page);
    CString GetPageLabel(int page) const;
    void TranslateLibraryPages();
    int GetPageIcon(int pageIndex) const;
    BOOL HasSideNavigation() const { return m_nLook == LookButtons || m_nLook == LookTree || m_nLook == LookList; }
    BOOL HasTabWnd() const;
    BOOL IsChildSheet() const { return (GetStyle() & WS_CHILD) != 0; }
    BOOL AreTransitionsAllowed() const;
    CRect GetContentRect() const; // all but the buttons below
    void PlaceNavigation();
    void MeasureHeader();
    void LoadBackButtonImages();
    void PlaceBackButton();
    void DrawHeader(CDC* dc);
    BOOL ShowTransition(const std::vector<HWND>& windows, BOOL backward);
    void HideTransition();
    HWND EnsurePage(int pageIndex); // made and in its place, though not active
    void ForEachZynPage(const std::function<void(CZynPropertyPage&)>& action) const;

    int m_nLook = LookTabs;
    int m_nNavWidth = DefaultNavWidth; // below 0: as wide as it needs
    BOOL m_bFitsNavigation = FALSE;    // so it was
    BOOL m_bThemedBackButton = TRUE;
    CZynPropertySheetTabWnd m_wndTabs{*this};
    CZynPropertySheetNavPane m_wndPane{*this};
    CZynTreeCtrl m_wndTree;
    CZynPropertySheetNavList m_wndList{*this};
    CZynPropertySheetNavButton m_btnBack{*this};
    CZynImageStrip m_BackImages;
    TransitionWnd m_wndTransition{*this};
    CFont m_fontList;
    CImageList m_Icons;
    CImageList m_UnscaledIcons; // of those that follow the resolution

    std::vector<std::unique_ptr<CZynPropSheetCategory>> m_Categories;
    struct Group {
        CString caption;
        int firstPage;
    };
    std::vector<Group> m_Groups;

    int m_nGlassHeaderHeight = 0;   // of the strip with the Back button
    CSize m_sizePage = CSize(0, 0); // that the pages were made for
    CSize m_sizeClient = CSize(0, 0);
    BOOL m_bInitialized = FALSE;
    BOOL m_bSuppressSync = FALSE; // pages are activated, but not shown
    BOOL m_bInTreeSelect = FALSE;
    BOOL m_bInBackstage = FALSE;
    UINT m_nDpi = 0;

    friend class CZynPropertySheetNavPane;
    friend class CZynPropertySheetTabWnd;
    friend class CZynPropertySheetNavButton;
};
