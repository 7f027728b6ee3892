#pragma once
#include "platform/platform.h"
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

// A group of pages in the tree.
class CZynPropSheetCategory : public CObject
{
    DECLARE_DYNAMIC(CZynPropSheetCategory)

public:
    CZynPropSheetCategory(LPCTSTR lpszName, int nIcon, int nSelectedIcon, CZynPropSheetCategory* pParent)
        : m_strName(lpszName), m_nIcon(nIcon), m_nSelectedIcon(nSelectedIcon), m_pParent(pParent)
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

    BOOL OnButtonClicked(CZynToolbarButton* pButton) override;
    BOOL OnDrawButtonImage(CDC* pDC, CZynOutlookButton* pButton, CRect rectImage) override;
    BOOL OnDrawButtonBadge(CDC* pDC, CZynOutlookButton* pButton, CRect rectImage) override;

private:
    CZynPropertySheet& m_sheet;
};

class CZynPropertySheetTabWnd : public CZynTabWnd
{
    DECLARE_DYNAMIC(CZynPropertySheetTabWnd)

public:
    explicit CZynPropertySheetTabWnd(CZynPropertySheet& sheet) : m_sheet(sheet) { m_bIsDlgControl = TRUE; }

    BOOL SetActiveTab(int nIndex) override;
    void ActivateTabWnd(CWnd*) override {} // the sheet moves the focus
    void AddPage(LPCTSTR lpszLabel, int nPosition, int nImage, HICON hIcon);
    void ShowActiveTab(int nIndex); // without asking the page that is left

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
    enum ControlId : UINT { NavTree = 101, NavTabs = 102, NavList = 103, NavPane = 0xE800 };
    enum : UINT {
        SyncNavigationMessage = 2025,
        RedrawButtonsMessage = 2026,
        ResizePageMessage = 2027, // pages use it, too
        AnimateFirstPageMessage = 2028
    };

    explicit CZynPropertySheet(LPCTSTR pszCaption = nullptr, CWnd* pParentWnd = nullptr, UINT iSelectPage = 0);
    explicit CZynPropertySheet(UINT nIDCaption, CWnd* pParentWnd = nullptr, UINT iSelectPage = 0);
    ~CZynPropertySheet() override;

    // --- Before it is shown
    void SetLook(int nLook, int nNavWidth = 100, BOOL bDwmHeader = TRUE, BOOL bThemedBackButton = TRUE);
    int GetLook() const { return m_nLook; }
    void AddPage(CPropertyPage* pPage);
    void RemovePage(CPropertyPage* pPage);
    void AddGroup(LPCTSTR lpszCaption); // above the next page, in the list
    CZynPropSheetCategory* AddTreeCategory(LPCTSTR lpszName, int nIcon = -1, int nSelectedIcon = -1,
                                           CZynPropSheetCategory* pParent = nullptr);
    void AddPageToTree(CZynPropSheetCategory* pCategory, CZynPropertyPage* pPage, int nIcon = -1,
                       int nSelectedIcon = -1);
    BOOL SetIconsList(HIMAGELIST hImageList, BOOL bAutoScale = FALSE); // copies it
    BOOL SetIconsList(UINT nResourceId, int nImageWidth, COLORREF clrTransparent = RGB(255, 0, 255),
                      BOOL bAutoScale = FALSE, BOOL bInvertForDark = FALSE);
    void SetThemedLook(BOOL bOn = TRUE, BOOL bCaption = FALSE);
    void EnableControlsLayout(BOOL bOn = TRUE, CRuntimeClass* pLayoutClass = nullptr, BOOL bSizeGrip = TRUE,
                              BOOL bResourceLayout = TRUE);
    void SetPageTransitionEffect(int nEffect, int nDuration = 300, int nEasing = 0,
                                 const Parameters* pParameters = nullptr, BOOL bAnimateFirst = FALSE);
    void UpdatePageBadge(CZynPropertyPage* pPage, int nNumber, COLORREF color = 0xFF000000);
    int GetNavigationWidth() const;
    BOOL IsInitialized() const { return m_bInitialized; }
    BOOL IsInBackstage() const { return m_bInBackstage; }
    int GetGlassHeaderHeight() const { return m_nGlassHeaderHeight; }
    void ResetLayoutSize(int nRowHeight = 0); // the window grows by a row below its pages
    void PostRedrawButtons() { PostMessage(RedrawButtonsMessage); }
    CZynTabWnd* GetTabWnd() { return m_wndTabs.GetSafeHwnd() ? &m_wndTabs : nullptr; }
    CZynListBox* GetNavigationList() { return m_wndList.GetSafeHwnd() ? &m_wndList : nullptr; }
    CZynTreeCtrl* GetNavigationTree() { return m_wndTree.GetSafeHwnd() ? &m_wndTree : nullptr; }

    BOOL OnInitDialog() override;
    virtual void AdjustLayout();
    virtual BOOL SetActivePageWithTransition(int nPage);
    virtual BOOL IsTransitionBackward(int nFrom, int nTo) { return nTo < nFrom; }
    virtual void OnActivatePage(CPropertyPage* pPage);
    virtual CWnd* CreateNavigationControl();
    virtual BOOL RemoveTreeItem(CZynPropertyPage* pPage);
    virtual void OnDrawPageHeader(CDC* pDC, int nPage, CRect rect) {}
    virtual BOOL ActivateAdjacentPage(CPropertyPage* pPage, BOOL bNext);
    virtual BOOL OnDrawNavigationButtonImage(CDC* pDC, int nPage, CRect rect) { return FALSE; }
    virtual void OnDrawPageBadge(CDC* pDC, CZynPropertyPage* pPage, CRect rect, int nNumber, COLORREF color);
    virtual CSize GetPageBadgeSize(CZynPropertyPage* pPage, CSize proposed) { return proposed; }
    BOOL GetFrameOption() override;
    BOOL GetLookOption() override;
    virtual void OnReservedHook() {}
    virtual BOOL IsNavigationThemed();
    virtual void SetMainWindowRTL(BOOL bRTL);
    virtual int RepositionButtons(BOOL bRedraw);
    virtual int CalcNavigationWidth();
    BOOL RestorePlacement(const WINDOWPLACEMENT* pPlacement) override;
    virtual void UpdateFonts();

    CZynDialogSupport* GetDialogSupport() override { return &m_Support; }
    CFont* GetHostFont(int nKind, const CString& strFace) override { return m_Support.GetDerivedFont(nKind, strFace); }

    // --- Swipes over the pages, which tell them
    void BeginSwipe();
    BOOL SwipeBy(CPoint ptFrom, CPoint ptTo);
    void EndSwipe();

    BOOL PreTranslateMessage(MSG* pMsg) override;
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

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg HBRUSH OnCtlColor(CDC* pDC, CWnd* pWnd, UINT nCtlColor);
    afx_msg void OnShowWindow(BOOL bShow, UINT nStatus);
    afx_msg void OnStyleChanged(int nStyleType, LPSTYLESTRUCT lpStyleStruct);
    afx_msg void OnSysColorChange();
    afx_msg void OnSettingChange(UINT uFlags, LPCTSTR lpszSection);
    afx_msg void OnSelectListItem();
    afx_msg void OnTreeSelChanged(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg void OnTreeGetDispInfo(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg LRESULT OnSyncNavigation(WPARAM, LPARAM);
    afx_msg LRESULT OnRedrawButtons(WPARAM, LPARAM);
    afx_msg LRESULT OnAnimateFirstPage(WPARAM wParam, LPARAM);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetBackstageMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    // Lets the window grow until its pages have their size, or fills it as it is now.
    void RepositionNavigation(BOOL bResizeSheet);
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

    void AddPageToNavigation(int nPage, int nPosition = -1);
    void CreateListNavigation();
    void InsertCategories(const std::vector<std::unique_ptr<CZynPropSheetCategory>>& categories, HTREEITEM hParent);
    void ApplyIcons();
    BOOL GoToPage(int nPage); // as the user asked for it
    int FindPageInList(const CPropertyPage* pPage);
    CString GetPageLabel(int nPage) const;
    int GetPageIcon(int nPage) const;
    BOOL HasSideNavigation() const { return m_nLook == LookButtons || m_nLook == LookTree || m_nLook == LookList; }
    BOOL HasTabWnd() const;
    BOOL IsChildSheet() const { return (GetStyle() & WS_CHILD) != 0; }
    BOOL AreTransitionsAllowed() const;
    CRect GetContentRect() const; // all but the buttons below
    void PlaceNavigation();
    void LoadBackButtonImages();
    void PlaceBackButton();
    void DrawHeader(CDC* pDC);
    BOOL ShowTransition(const std::vector<HWND>& windows, BOOL bBackward);
    void HideTransition();
    HWND EnsurePage(int nPage); // made and in its place, though not active
    void ForEachZynPage(const std::function<void(CZynPropertyPage&)>& action) const;

    int m_nLook = LookTabs;
    int m_nNavWidth = 100; // below 0: as wide as it needs
    BOOL m_bThemedBackButton = TRUE;
    CZynPropertySheetTabWnd m_wndTabs{*this};
    CZynPropertySheetNavPane m_wndPane{*this};
    CZynTreeCtrl m_wndTree;
    CZynListBox m_wndList;
    CZynPropertySheetNavButton m_btnBack{*this};
    CZynImageStrip m_BackImages;
    TransitionWnd m_wndTransition{*this};
    CFont m_fontList;
    CImageList m_Icons;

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
    BOOL m_bInDpiChange = FALSE;
    UINT m_nDpi = 0;

    friend class CZynPropertySheetNavPane;
    friend class CZynPropertySheetTabWnd;
    friend class CZynPropertySheetNavButton;
};
