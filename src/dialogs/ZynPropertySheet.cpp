/*
 * Builds on the MFC property sheet so that pages can be picked through tabs, a list, a tree, a
 * pane of buttons or wizard steps, and places navigation, active page and bottom buttons itself.
 * OnCreate measures the header; OnInitDialog then records page size, client size and margins,
 * creates the navigation and resizes the window until the page area fits the recorded size. From
 * then on m_bInitialized is set, and changes of size, DPI, theme or language end in AdjustLayout,
 * which works from these recorded measures. Theming, translation and much of the window handling
 * pass through m_Support.
 */
#include "dialogs/ZynPropertySheet.h"

#include <algorithm>

#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynResourceScope.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynDialog.h"
#include "drawing/ZynGlyphImages.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynPropertySheet, CPropertySheet)
IMPLEMENT_DYNAMIC(CZynPropertySheetNavButton, CZynButton)

BEGIN_MESSAGE_MAP(CZynPropertySheet, CPropertySheet)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_ERASEBKGND()
ON_WM_CTLCOLOR()
ON_WM_SHOWWINDOW()
ON_WM_STYLECHANGED()
ON_WM_SYSCOLORCHANGE()
ON_WM_SETTINGCHANGE()
ON_LBN_SELCHANGE(NavList, &CZynPropertySheet::OnSelectListItem)
ON_NOTIFY(TVN_SELCHANGED, NavTree, &CZynPropertySheet::OnTreeSelChanged)
ON_NOTIFY(TVN_GETDISPINFO, NavTree, &CZynPropertySheet::OnTreeGetDispInfo)
ON_MESSAGE(SyncNavigationMessage, &CZynPropertySheet::OnSyncNavigation)
ON_MESSAGE(RedrawButtonsMessage, &CZynPropertySheet::OnRedrawButtons)
ON_MESSAGE(AnimateFirstPageMessage, &CZynPropertySheet::OnAnimateFirstPage)
ON_MESSAGE(WM_DPICHANGED, &CZynPropertySheet::OnDpiChanged)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynPropertySheet::OnDpiChanged)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynPropertySheet::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROBACKSTAGEMMODE, &CZynPropertySheet::OnSetBackstageMode)
END_MESSAGE_MAP()

namespace
{

// A sheet has just some of these, so the loops over the list skip ids that have no window.
constexpr UINT StandardButtons[] = {IDOK, ID_WIZBACK, ID_WIZNEXT, ID_WIZFINISH, IDCANCEL, ID_APPLY_NOW, IDHELP};
}

CZynPropertySheet::CZynPropertySheet(LPCTSTR caption, CWnd* parentWnd, UINT selectPage)
    : CPropertySheet(caption, parentWnd, selectPage), m_Support(this)
{
}

CZynPropertySheet::CZynPropertySheet(UINT idCaption, CWnd* parentWnd, UINT selectPage)
    : CPropertySheet(idCaption, parentWnd, selectPage), m_Support(this)
{
}

// Here, since the controls that take messages of a dying window are still alive.
CZynPropertySheet::~CZynPropertySheet()
{
    if (m_hWnd)
        DestroyWindow();
}

// --- What the application chooses

void CZynPropertySheet::SetLook(int look, int navWidth, BOOL, BOOL themedBackButton)
{
    m_nLook = look;
    m_nNavWidth = navWidth;
    m_bThemedBackButton = themedBackButton;
    // Sets a flag in m_psh, which is read when the sheet is created, so the look must be chosen
    // before that.
    if (look == LookWizard || look == LookHeaderWizard)
        SetWizardMode();
    // Keeps the built-in tab control at one row; stacked tabs would wrap into several.
    if (look != LookTabs)
        EnableStackedTabs(FALSE);
}

// Pages of other classes are passed over, so what is done through here reaches CZynPropertyPage
// objects alone.
void CZynPropertySheet::ForEachZynPage(const std::function<void(CZynPropertyPage&)>& action) const
{
    for (int i = 0; i < GetPageCount(); i++)
        if (auto* page = DYNAMIC_DOWNCAST(CZynPropertyPage, GetPage(i)))
            action(*page);
}

void CZynPropertySheet::AddPage(CPropertyPage* pageObject)
{
    if (auto* page = DYNAMIC_DOWNCAST(CZynPropertyPage, pageObject)) {
        // The page takes over the sheet's present settings before it is added; a later change of
        // look reaches it through SetThemedLook.
        page->SetThemedLook(m_Support.IsThemedLook());
        if (m_bInBackstage)
            page->GetDialogSupport()->EnableBackstageMode();
        page->EnableTranslation(m_bTranslatePages);
    }
    CPropertySheet::AddPage(pageObject);
    // The base class has just appended the page, so its index is the last one. Before the sheet is
    // initialized nothing is added to the navigation here.
    if (m_hWnd && m_bInitialized)
        AddPageToNavigation(GetPageCount() - 1);
}

void CZynPropertySheet::RemovePage(CPropertyPage* page)
{
    // Taken before the base class removes the page, since tabs, pane and groups below still count
    // by the old index.
    const int index = GetPageIndex(page);
    if (index < 0)
        return;
    if (m_wndTabs.GetSafeHwnd())
        m_wndTabs.RemoveTab(index);
    else if (m_wndPane.GetSafeHwnd() && m_wndPane.RemoveButton(index))
        m_wndPane.AdjustSizeImmediate(); // the others move up
    else if (m_wndList.GetSafeHwnd())
        m_wndList.DeleteString(FindPageInList(page));
    RemoveTreeItem(DYNAMIC_DOWNCAST(CZynPropertyPage, page));
    CPropertySheet::RemovePage(page);
    // Groups that begin behind the removed page move up by one. With groups at 0 and 3, removing
    // page 1 turns 3 into 2; removing page 3 leaves it at 3, where the next page now stands.
    for (Group& group : m_Groups)
        if (group.firstPage > index)
            --group.firstPage;
}

void CZynPropertySheet::AddGroup(LPCTSTR caption)
{
    // The group begins at the page added next: with two pages present firstPage is 2. So call this
    // before adding the group's pages.
    m_Groups.push_back({caption, GetPageCount()});
}

void CZynPropertySheet::SetThemedLook(BOOL on, BOOL caption)
{
    if (on)
        EnableStackedTabs(FALSE);
    // The caption can be themed only together with the rest; with on FALSE the second argument is
    // FALSE too.
    m_Support.SetThemedLook(on, on && caption);
    ForEachZynPage([on](CZynPropertyPage& page) { page.SetThemedLook(on); });
}

void CZynPropertySheet::EnableControlsLayout(BOOL on, CRuntimeClass* layoutClass, BOOL sizeGrip, BOOL resourceLayout)
{
    m_Support.EnableControlsLayout(on, layoutClass, sizeGrip, resourceLayout);
    // Without a window there is nothing to change yet; OnCreate sets the sheet's clipping styles
    // then.
    if (!on || !m_bClipChildren || !m_hWnd)
        return;
    ModifyStyle(0, WS_CLIPSIBLINGS | WS_CLIPCHILDREN);
    ForEachZynPage([](CZynPropertyPage& page) {
        if (page.m_hWnd)
            page.ModifyStyle(0, WS_CLIPSIBLINGS | WS_CLIPCHILDREN);
    });
}

BOOL CZynPropertySheet::GetFrameOption()
{
    return SystemInfo().m_bDialogsKeepSystemBorders;
}

BOOL CZynPropertySheet::GetLookOption()
{
    return CZynDialog::m_bThemeLists;
}

BOOL CZynPropertySheet::IsNavigationThemed()
{
    // False in one case alone: a sheet without the themed look under a dark theme. Under a light
    // theme the navigation is themed even if the sheet isn't.
    return m_Support.IsThemedLook() || !Theme().IsDarkTheme();
}

void CZynPropertySheet::SetMainWindowRTL(BOOL rtl)
{
    // The setting belongs to the image strip class, not to one strip, so a sheet that is merely a
    // dialog must not change it for the whole program.
    if (this == AfxGetMainWnd())
        CZynImageStrip::SetRTL(rtl);
}

BOOL CZynPropertySheet::HasTabWnd() const
{
    // The comparison relies on the order of the look constants: whatever is numbered from
    // LookSlidingBoxTabs on must be a look with a tab window. Plain LookTabs gets one only when
    // themed and otherwise keeps the built-in tab control.
    return m_nLook == LookOneNoteTabs || m_nLook >= LookSlidingBoxTabs ||
           (m_nLook == LookTabs && m_Support.IsThemedLook());
}

// --- Life

LRESULT CZynPropertySheet::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // List and pane are emptied here and filled again page by page in the loop, while tabs and
    // tree keep their items and get new labels. The message still goes on to m_Support afterwards.
    if (message == ZYLM_AFTER_CHANGE_UI_LANGUAGE && m_bInitialized && m_Support.IsTranslated()) {
        if (m_wndList.GetSafeHwnd())
            m_wndList.ResetContent();
        if (m_wndPane.GetSafeHwnd())
            m_wndPane.RemoveAllButtons();
        for (int i = 0; i < GetPageCount(); i++) {
            auto* page = DYNAMIC_DOWNCAST(CZynPropertyPage, GetPage(i));
            if (m_wndTabs.GetSafeHwnd())
                m_wndTabs.SetTabLabel(i, GetPageLabel(i));
            else if (m_wndTree.GetSafeHwnd() && page)
                m_wndTree.SetItemText(page->m_hTreeItem, GetPageLabel(i));
            else if (m_wndList.GetSafeHwnd() || m_wndPane.GetSafeHwnd())
                AddPageToNavigation(i);
        }
        // Emptying the list has also dropped its selection, so the active page is selected again.
        if (m_wndList.GetSafeHwnd())
            m_wndList.SetCurSel(FindPageInList(GetActivePage()));
        OnSyncNavigation(0, 0);
        // New texts may need another width, so the width is settled before AdjustLayout places
        // things by it.
        FitNavigation();
        AdjustLayout();
    }
    return m_Support.Handle(message, wParam, lParam, [this](UINT message, WPARAM wParam, LPARAM lParam) {
        return CPropertySheet::WindowProc(message, wParam, lParam);
    });
}

int CZynPropertySheet::OnCreate(LPCREATESTRUCT createStruct)
{
    // A sheet may be shown again: what was measured then is gone with its window.
    m_bInitialized = FALSE;
    m_sizePage = m_sizeClient = CSize(0, 0);
    if (CPropertySheet::OnCreate(createStruct) == -1 || m_Support.OnCreate() == -1)
        return -1;
    if (m_bClipChildren && m_Support.GetControlsLayout())
        ModifyStyle(0, WS_CLIPSIBLINGS | WS_CLIPCHILDREN);
    MeasureHeader();
    return 0;
}

// Before the first page is made, which arranges itself below it.
void CZynPropertySheet::MeasureHeader()
{
    if (m_nLook == LookHeaderWizard)
        LoadBackButtonImages();
    else
        m_bMergedHeader = FALSE;
    // The list is needed this early because the header is to be as high as one of its items.
    if (m_nLook == LookList && m_bListHeaderFromItem) {
        CreateListNavigation();
        m_nHeaderHeight = m_wndList.GetItemHeight(0);
    }
    // A height of 1 is a mark rather than a measure: RepositionNavigation adds no room for it and
    // OnDpiChanged doesn't scale it, as both test for more than 1.
    if (m_nHeaderHeight == 0 && IsWizard() && !(m_psh.dwFlags & PSH_WIZARD97) && m_Support.IsThemedLook())
        m_nHeaderHeight = 1;
}

BOOL CZynPropertySheet::OnInitDialog()
{
    if (CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu(); menu && menu->IsFloaty())
        menu->SendMessage(WM_CLOSE);
    SetMainWindowRTL((GetExStyle() & WS_EX_LAYOUTRTL) != 0);
    const BOOL isThemed = m_Support.IsThemedLook();
    const BOOL result = CPropertySheet::OnInitDialog();
    TranslateLibraryPages();

    // From here on the pages lie where this class puts them.
    CRect client, tabs;
    GetClientRect(client);
    GetTabControl()->GetWindowRect(tabs);
    ScreenToClient(tabs);
    // Taken from the base class, before this class's own navigation exists. While m_sizePage is
    // still zero, GetPageArea also answers with the base class's area.
    m_sizePage = CPropertySheet::GetPageArea().Size();
    m_sizeClient = client.Size();
    // What lies around the built-in tabs. In a client area of 400 by 300 with tabs from (7, 7) to
    // (393, 260) the margins are 7, 7, 7 and 40. A wizard keeps just the lower one, for its
    // buttons, and a child sheet has none.
    m_rectMargins = IsChildSheet() ? CRect(0, 0, 0, 0)
                    : IsWizard()   ? CRect(0, 0, 0, client.bottom - tabs.bottom)
                                   : CRect(tabs.left, tabs.top, client.right - tabs.right, client.bottom - tabs.bottom);
    CreateNavigationControl();
    if (!m_hWnd) // an owner has closed it meanwhile
        return result;
    if (isThemed) {
        if (m_psh.dwFlags & PSH_WIZARD97)
            m_Support.ExcludeClass(u"Static");
        m_Support.SetThemedLook(TRUE, m_Support.IsThemedCaption());
    }
    if (m_Support.IsTranslated()) {
        m_Support.EnableTranslation();
        m_Support.TranslateCaption();
    }
    // Gives the window its final size, so it must come before the minimum size is taken from the
    // client area below.
    RepositionNavigation(TRUE);
    m_Support.FinishInit();
    if (m_Support.GetControlsLayout()) {
        GetClientRect(client);
        m_Support.GetControlsLayout()->SetMinSize(client.Size());
        m_Support.SetMinWindowSize();
    }
    // Posted, so that it is handled after OnInitDialog has returned.
    if (AreTransitionsAllowed() && m_bAnimateFirst && AfxGetSafeHwnd(GetActivePage()))
        PostMessage(AnimateFirstPageMessage, WPARAM(GetActiveIndex()));
    m_nDpi = CZynCommonTools::GetDpiForWindow(this);
    // Until here AdjustLayout does no more than update the size grip, so size messages during
    // creation don't move anything by half-recorded measures.
    m_bInitialized = TRUE;
    // The first page became active before the navigation existed, so its activation is gone
    // through once more here.
    if (CPropertyPage* page = GetActivePage())
        OnActivatePage(page);
    return result;
}

void CZynPropertySheet::TranslateLibraryPages()
{
    if (m_Support.IsTranslated()) // all texts are, then
        return;
    // The first page stands for the whole sheet: if it comes from a library template, the sheet's
    // own controls are translated as well.
    if (GetPageCount() && CZynDialogSupport::IsLibraryTemplate(GetPage(0)->m_lpszTemplateName))
        m_Support.TranslateControls();
    for (int page = 0; page < GetPageCount(); ++page) {
        CString label = GetPageLabel(page);
        // Pages with the program's own templates keep their labels, and so do those for which no
        // translation is found.
        if (!CZynDialogSupport::IsLibraryTemplate(GetPage(page)->m_lpszTemplateName) ||
            !GetUILanguageManager()->TranslateString(label, CZynUILanguageManager::DialogCaption, GetPage(page)))
            continue;
        TCITEM item{};
        item.mask = TCIF_TEXT;
        item.pszText = const_cast<LPTSTR>(label.GetString());
        GetTabControl()->SetItem(page, &item);
    }
}

BOOL CZynPropertySheet::ContinueModal()
{
    // MFC calls this again and again while the modal loop runs, so m_Support gets its turn there.
    m_Support.OnContinueModal();
    return CPropertySheet::ContinueModal();
}

void CZynPropertySheet::OnShowWindow(BOOL show, UINT status)
{
    // AdjustLayout runs before the base class handles the message, so the sheet doesn't appear
    // with an outdated layout.
    if (show)
        AdjustLayout();
    CPropertySheet::OnShowWindow(show, status);
}

BOOL CZynPropertySheet::RestorePlacement(const WINDOWPLACEMENT* placement)
{
    return m_Support.SetPlacement(placement);
}

// --- Layout

// All but the margins and the buttons below.
CRect CZynPropertySheet::GetContentRect() const
{
    CRect rect;
    GetClientRect(rect);
    rect.DeflateRect(m_rectMargins);
    return rect;
}

CRect CZynPropertySheet::GetPageArea() const
{
    if (m_sizePage == CSize(0, 0))
        return CPropertySheet::GetPageArea();
    // The tab window reports the area in its own coordinates; going through the screen turns them
    // into the sheet's.
    if (m_wndTabs.GetSafeHwnd()) {
        CRect area = m_wndTabs.GetPageArea();
        m_wndTabs.ClientToScreen(area);
        ScreenToClient(area);
        return area;
    }
    CRect area = GetContentRect();
    // The left margin is counted twice, at the edge and as the gap between navigation and page:
    // with margin 7 and width 150 the page begins at 7 + 150 + 7 = 164.
    if (HasSideNavigation())
        area.left += m_nNavWidth + m_rectMargins.left;
    else if (IsWizard())
        area.top += m_nGlassHeaderHeight;
    else
        return CPropertySheet::GetPageArea();
    return area;
}

void CZynPropertySheet::PlaceNavigation()
{
    CRect rect = GetContentRect();
    CWnd* navigation = GetNavigationWnd();
    // Beside the pages the navigation takes its own width. Otherwise it gets the whole content
    // area, since the pages lie inside the tabs.
    if (HasSideNavigation())
        rect.right = rect.left + m_nNavWidth;
    if (!navigation)
        navigation = GetTabControl();
    navigation->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
    if (m_nLook == LookHeaderWizard)
        PlaceBackButton();
}

void CZynPropertySheet::RepositionNavigation(BOOL resizeSheet)
{
    // A negative width asks for one that fits the texts. The wish is kept in m_bFitsNavigation,
    // because the width itself is overwritten here.
    if (HasSideNavigation() && m_nNavWidth < 0) {
        m_bFitsNavigation = TRUE;
        m_nNavWidth = CalcNavigationWidth();
    } else if (m_nNavWidth == DefaultNavWidth) { // the program has given none for this screen
        m_nNavWidth = CZynCommonTools::ScaleByDpi(DefaultNavWidth, this);
    }
    // Needed before measuring: with a tab window, GetPageArea below depends on the size that
    // window gets here.
    PlaceNavigation();
    if (resizeSheet && !IsChildSheet()) {
        const int header = m_nHeaderHeight > 1 && !m_bMergedHeader ? m_nHeaderHeight : 0;
        // The window changes by what the page area lacks. If a page of 300 by 200 finds 240 by
        // 200, the window becomes 60 wider; a header of 30 that isn't merged adds 30 to the
        // height. The difference may be negative and then shrinks the window.
        const CSize more = m_sizePage + CSize(0, header) - GetPageArea().Size();
        CRect window;
        GetWindowRect(window);
        SetWindowPos(nullptr, 0, 0, window.Width() + more.cx, window.Height() + more.cy,
                     SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
        // During OnInitDialog the size message does no layout yet, so buttons and navigation are
        // moved to the new size by hand.
        RepositionButtons(FALSE);
        PlaceNavigation();
    }
    PlaceActivePage();
}

// In another theme its texts may need another room; the pages keep theirs.
void CZynPropertySheet::FitNavigation()
{
    // If the texts now need 170 instead of 150, navigation and window both grow by 20. A child or
    // maximized sheet keeps its size, and the page gives up the room. The result can be negative
    // as well.
    const int more = m_bFitsNavigation ? CalcNavigationWidth() - m_nNavWidth : 0;
    if (!more)
        return;
    m_nNavWidth += more;
    CRect window;
    GetWindowRect(window);
    if (!IsChildSheet() && !IsZoomed())
        SetWindowPos(nullptr, 0, 0, window.Width() + more, window.Height(), SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CZynPropertySheet::PlaceActivePage()
{
    CPropertyPage* page = GetActivePage();
    if (!AfxGetSafeHwnd(page))
        return;
    // Depends on the navigation already having its place, so PlaceNavigation has to run first.
    const CRect area = GetPageArea();
    page->SetWindowPos(nullptr, area.left, area.top, area.Width(), area.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
}

// The buttons keep their distance from the lower right corner.
int CZynPropertySheet::RepositionButtons(BOOL redraw)
{
    CRect client;
    GetClientRect(client);
    // Buttons move by the change since the last call: from a width of 400 to 450, one at 320 goes
    // to 370. As m_sizeClient is updated at once, a second call at the same size moves nothing.
    // Returns the height of the tallest button moved, or 0.
    const CSize moved = client.Size() - m_sizeClient;
    m_sizeClient = client.Size();
    int height = 0;
    for (const UINT id : StandardButtons) {
        HWND button = ::GetDlgItem(m_hWnd, int(id));
        // The Back button in the header is placed by PlaceBackButton and doesn't follow the lower
        // right corner.
        if (!button || button == m_btnBack.GetSafeHwnd())
            continue;
        CRect rect;
        ::GetWindowRect(button, rect);
        ScreenToClient(rect);
        height = std::max(height, rect.Height());
        rect.OffsetRect(moved.cx, moved.cy);
        ::SetWindowPos(button, nullptr, rect.left, rect.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
        if (redraw)
            ::InvalidateRect(button, nullptr, TRUE);
    }
    // The wizard's line moves down with the buttons but always spans the full client width.
    if (HWND line = ::GetDlgItem(m_hWnd, ID_WIZLINE)) {
        CRect rect;
        ::GetWindowRect(line, rect);
        ScreenToClient(rect);
        ::SetWindowPos(line, nullptr, 0, rect.top + moved.cy, client.right, rect.Height(),
                       SWP_NOZORDER | SWP_NOACTIVATE);
    }
    return height;
}

void CZynPropertySheet::ResetLayoutSize(int rowHeight)
{
    // Margin and window height grow by the same amount, so the page area keeps its height and the
    // new room lies below it.
    m_rectMargins.bottom += rowHeight;
    CRect window, client;
    GetWindowRect(window);
    SetWindowPos(nullptr, 0, 0, window.Width(), window.Height() + rowHeight,
                 SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    GetClientRect(client);
    // Recorded here so that a later RepositionButtons doesn't count this growth once more.
    m_sizeClient = client.Size();
    if (m_Support.GetControlsLayout()) {
        m_Support.GetControlsLayout()->SetMinSize(client.Size());
        m_Support.SetMinWindowSize();
    }
}

void CZynPropertySheet::OnSize(UINT type, int cx, int cy)
{
    CPropertySheet::OnSize(type, cx, cy);
    // Placing children can resize the sheet again from within; such nested calls end here instead
    // of starting a layout inside the layout.
    if (m_Support.m_bInLayout)
        return;
    CZynValueScope sizing(m_Support.m_bInLayout, TRUE);
    // A running transition is ended and hidden before the pages get their new places.
    if (IsTransitionRunning()) {
        StopTransition(FALSE);
        HideTransition();
    }
    m_Support.OnSized();
    if (type == SIZE_MINIMIZED)
        return;
    AdjustLayout();
    // A bar of buttons that takes its place makes the frame lay itself out, and with it the sheet.
    CRect client;
    GetClientRect(client);
    // A nested size message was turned away by the test above, so a size that changed meanwhile
    // shows up as a difference from what RepositionButtons recorded, and one more pass makes up
    // for it.
    if (m_bInitialized && client.Size() != m_sizeClient)
        AdjustLayout();
}

void CZynPropertySheet::AdjustLayout()
{
    m_Support.UpdateSizeGrip();
    if (!m_bInitialized || IsIconic())
        return;
    CRect client;
    GetClientRect(client);
    // Compared before RepositionButtons, which overwrites m_sizeClient.
    const BOOL isChanged = client.Size() != m_sizeClient;
    HWND focus = m_bKeepFocusOnResize ? ::GetFocus() : nullptr;
    RepositionButtons(isChanged);
    PlaceNavigation();
    PlaceActivePage();
    // Moving the windows may take the focus away; it goes back if its window still exists.
    if (focus && ::IsWindow(focus) && ::GetFocus() != focus)
        ::SetFocus(focus);
    if (isChanged)
        Invalidate();
}

// Also as a control, after its parent.
LRESULT CZynPropertySheet::OnDpiChanged(WPARAM, LPARAM)
{
    const UINT dpi = CZynCommonTools::GetDpiForWindow(this), old = m_nDpi;
    // Stored before Default(), so that a second message for the same DPI finds no difference and
    // scales nothing twice.
    m_nDpi = dpi;
    const HWND window = m_hWnd;
    const LRESULT result = Default(); // sizes the window and places its buttons
    // Default() may have led to the end of the window. Without a recorded DPI there is no ratio to
    // scale by.
    if (!::IsWindow(window) || !m_bInitialized || dpi == old || old == 0)
        return result;
    auto scale = [&](auto& value) { value = CZynCommonTools::ScaleByDpiRatio(int(value), old, dpi); };
    // These measures are in pixels and are the base of later layouts, so each is scaled by the new
    // DPI over the old, by 1.5 from 96 to 144.
    scale(m_nNavWidth);
    scale(m_sizePage.cx);
    scale(m_sizePage.cy);
    for (LONG* margin : {&m_rectMargins.left, &m_rectMargins.top, &m_rectMargins.right, &m_rectMargins.bottom})
        scale(*margin);
    if (m_nHeaderHeight > 1)
        scale(m_nHeaderHeight);
    if (m_nLook == LookHeaderWizard)
        LoadBackButtonImages();
    UpdateFonts();
    if (m_UnscaledIcons.GetSafeHandle()) {
        ScaleIcons();
        ApplyIcons();
    }
    if (m_wndTabs.GetSafeHwnd())
        m_wndTabs.RecalcTabsHeight();
    if (m_bFitsNavigation) // the window has grown by its letters, and so do these texts
        m_nNavWidth = CalcNavigationWidth();
    AdjustLayout();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
    return result;
}

// --- Background

BOOL CZynPropertySheet::OnEraseBkgnd(CDC* dc)
{
    CZynDpiContextScope dpi(this);
    CRect client;
    GetClientRect(client);
    // Backstage has a background of its own. Otherwise the base class paints if the sheet isn't
    // themed or the theme declines.
    if (m_bInBackstage)
        Theme().FillPropertySheetBackground(dc, this, client);
    else if (!m_Support.IsThemedLook() || !Theme().FillDialogBackground(dc, this, client))
        CPropertySheet::OnEraseBkgnd(dc);
    // The style is read instead of IsWindowVisible, which would also be false while the sheet
    // itself is hidden.
    const auto isShown = [this](UINT id) {
        const CWnd* button = GetDlgItem(int(id));
        return button && (button->GetStyle() & WS_VISIBLE);
    };
    if (m_bDrawPageFrame && std::ranges::any_of(StandardButtons, isShown)) { // it parts them from the pages
        // Half a top margin below the content: with its bottom at 260 and a margin of 8 the line
        // lies at 264.
        const int y = GetContentRect().bottom + m_rectMargins.top / 2;
        dc->FillSolidRect(CRect(m_rectMargins.left, y, client.right - m_rectMargins.right, y + 1),
                          SystemInfo().m_clrBarShadow);
    }
    DrawHeader(dc);
    m_Support.DrawSizeGrip(dc);
    return TRUE;
}

HBRUSH CZynPropertySheet::OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor)
{
    if (m_Support.IsThemedLook())
        if (HBRUSH brush = m_Support.OnCtlColor(dc, window, ctlColor))
            return brush;
    return CPropertySheet::OnCtlColor(dc, window, ctlColor);
}

// --- The Back button above the pages

void CZynPropertySheet::LoadBackButtonImages()
{
    if (m_bThemedBackButton) {
        TEXTMETRIC metrics{};
        CClientDC dc(this);
        CFont* old = dc.SelectObject(&CZynCommonTools::GetDpiMetrics(this)->m_fontRegular);
        dc.GetTextMetrics(&metrics);
        dc.SelectObject(old);
        // The strip is twice as high as the regular font, so it follows the DPI and font of the
        // screen.
        m_nGlassHeaderHeight = int(metrics.tmHeight * 2);
    } else {
        const CZynResourceScope scope;
        const BOOL isLarge = CZynCommonTools::GetDpiScale(this) >= 1.2 && !SystemInfo().IsHighContrastMode();
        m_BackImages.Clear();
        // Large images need a scale of at least 120 percent and no high contrast mode. The strip
        // is one and a half images high, 48 for 32 and 37 for 25.
        m_BackImages.m_sizeImage = isLarge ? CSize(32, 32) : CSize(25, 25);
        m_BackImages.Load(Theme().GetExplorerNavImagesId(isLarge));
        CZynImageStrip none;
        Theme().AdaptExplorerToolbarImages(m_BackImages, none);
        m_nGlassHeaderHeight = m_BackImages.m_sizeImage.cy * 3 / 2;
    }
    // A merged header shares the strip with the button, so the strip must have room for the higher
    // of the two.
    if (m_bMergedHeader)
        m_nGlassHeaderHeight = std::max(m_nGlassHeaderHeight, m_nHeaderHeight);
}

void CZynPropertySheet::PlaceBackButton()
{
    if (!m_btnBack.GetSafeHwnd()) {
        HWND button = ::GetDlgItem(m_hWnd, ID_WIZBACK);
        // A button already attached to another object can't be subclassed again, so it is left as
        // it is and not placed here.
        if (!button || CWnd::FromHandlePermanent(button))
            return;
        m_btnBack.SubclassWindow(button);
        m_btnBack.useTheme = TRUE;
        m_btnBack.SetTooltip(u"Back");
    }
    // A themed button takes three quarters of the strip. In a strip of 40 it is 30 wide, 5 from
    // the top and 5 + 7 = 12 from the left; an image of 32 in a strip of 48 lies at 16 and 8.
    const int size = m_bThemedBackButton ? m_nGlassHeaderHeight * 3 / 4 : int(m_BackImages.m_sizeImage.cy);
    const int margin = (m_nGlassHeaderHeight - size) / 2;
    // The page stays above it: whoever begins to type means the page.
    m_btnBack.SetWindowPos(nullptr, margin + size / 4, margin, size, size, SWP_NOZORDER | SWP_NOACTIVATE);
}

void CZynPropertySheetNavButton::OnDraw(CDC* dc, CRect rect, UINT state)
{
    OnDrawParentBackground(dc, rect);
    const BOOL isDisabled = !IsWindowEnabled(), isPressed = (state & ODS_SELECTED) != 0;
    // The focus is shown like the mouse being over the button, so the keyboard user sees it too.
    const BOOL isHot = hot || (state & ODS_FOCUS);
    if (m_sheet.m_bThemedBackButton) {
        const int variant = Theme().GetNavButtonImageState(isHot, isPressed, isDisabled);
        CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Back, rect, variant);
    } else {
        // The strip must hold its images in the order disabled, normal, hot, pressed; a disabled
        // button shows the first whatever else holds.
        m_sheet.m_BackImages.DrawEx(dc, rect,
                                    isDisabled  ? 0
                                    : isPressed ? 3
                                    : isHot     ? 2
                                                : 1,
                                    CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter);
    }
}

void CZynPropertySheet::DrawHeader(CDC* dc)
{
    if (!IsWizard())
        return;
    CRect client;
    GetClientRect(client);
    if (m_nGlassHeaderHeight > 0) {
        CRect strip = client;
        strip.bottom = strip.top + m_nGlassHeaderHeight;
        Theme().DrawPropertySheetNavBackground(dc, this, strip);
        // Two lines close the strip, a shadow and a light one: with a height of 48 they are drawn
        // at 46 and 47.
        dc->FillSolidRect(CRect(strip.left, strip.bottom - 2, strip.right, strip.bottom - 1),
                          SystemInfo().m_clrBarShadow);
        dc->FillSolidRect(CRect(strip.left, strip.bottom - 1, strip.right, strip.bottom), SystemInfo().m_clrBarLight);
        if (m_bMergedHeader && m_btnBack.GetSafeHwnd() && m_nBackButtonOffset == 0) {
            CRect button;
            m_btnBack.GetWindowRect(button);
            ScreenToClient(button);
            // The page's header gets what remains of the strip, 4 pixels to the right of the
            // button.
            strip.left = button.right + 4;
            OnDrawPageHeader(dc, GetActiveIndex(), strip);
        }
    }
}

LRESULT CZynPropertySheet::OnRedrawButtons(WPARAM, LPARAM)
{
    for (const UINT id : StandardButtons)
        if (HWND button = ::GetDlgItem(m_hWnd, int(id)))
            ::InvalidateRect(button, nullptr, TRUE);
    // Finish takes the place of Next, also as the button that Enter presses.
    if (auto* finish = DYNAMIC_DOWNCAST(CZynButton, GetDlgItem(ID_WIZFINISH)))
        finish->SetDefaultButton();
    // The strip is painted by the sheet itself, so invalidating the buttons alone would leave it
    // as it was.
    if (m_nGlassHeaderHeight > 0)
        Invalidate();
    return 0;
}

// --- Changes around the sheet

LRESULT CZynPropertySheet::OnChangeVisualManager(WPARAM, LPARAM)
{
    ThemeNavigation();
    if (m_wndPane.GetSafeHwnd())
        m_wndPane.OnChangeVisualManager();
    // Images and fonts are renewed first, because strip height and navigation width are derived
    // from them before AdjustLayout uses both.
    if (m_nLook == LookHeaderWizard)
        LoadBackButtonImages();
    UpdateFonts();
    if (m_bInitialized) {
        FitNavigation();
        AdjustLayout();
    }
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
    return 0;
}

LRESULT CZynPropertySheet::OnSetBackstageMode(WPARAM, LPARAM)
{
    m_bInBackstage = TRUE;
    m_bDrawPageFrame = FALSE;
    // Pages added later are switched in AddPage, as m_bInBackstage stays set.
    ForEachZynPage([](CZynPropertyPage& page) { page.GetDialogSupport()->EnableBackstageMode(); });
    return 0;
}

void CZynPropertySheet::OnStyleChanged(int styleType, LPSTYLESTRUCT styleStruct)
{
    CPropertySheet::OnStyleChanged(styleType, styleStruct);
    // The exclusive or leaves the bits that changed, so other extended styles have no effect here.
    if (styleType == GWL_EXSTYLE && ((styleStruct->styleOld ^ styleStruct->styleNew) & WS_EX_LAYOUTRTL))
        SetMainWindowRTL((styleStruct->styleNew & WS_EX_LAYOUTRTL) != 0);
}

void CZynPropertySheet::OnSysColorChange()
{
    CPropertySheet::OnSysColorChange();
    if (this == AfxGetMainWnd()) {
        // Colours are renewed from the bottom up: the system's, then the theme's, then the
        // controls that are told by the broadcast.
        SystemInfo().UpdateSysColors();
        Theme().SetupColors();
        CZynVisualManager::BroadcastSysColorChange(FALSE); // trees, lists and others keep some of it
    }
}

void CZynPropertySheet::OnSettingChange(UINT flags, LPCTSTR section)
{
    CPropertySheet::OnSettingChange(flags, section);
    // A sheet without parent in a program without main window takes over the main window's part
    // here.
    if (this == AfxGetMainWnd() || (!AfxGetMainWnd() && !GetParent())) {
        SystemInfo().UpdateIconSizes();
        SystemInfo().OnSettingChange(section, this);
    }
    UpdateFonts();
}

// --- Input

BOOL CZynPropertySheet::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const UINT id = LOWORD(wParam);
    const BOOL isStep = id == ID_WIZNEXT || id == ID_WIZBACK;
    // The second click of a quick pair is swallowed, so it doesn't count as a command of its own.
    if (isStep && HIWORD(wParam) == BN_DOUBLECLICKED)
        return TRUE;
    CPropertyPage* page = GetActivePage();
    // With an effect set, the step is done here instead of by the base class, so the page has to
    // be asked first, as the sheet would do.
    if (isStep && HIWORD(wParam) == BN_CLICKED && m_nEffect != NoEffect && AfxGetSafeHwnd(page)) {
        const HWND window = m_hWnd;
        const LRESULT answer = id == ID_WIZNEXT ? page->OnWizardNext() : page->OnWizardBack();
        // An answer of -1 keeps the page. The page's handler may also have closed the sheet, hence
        // the test with the saved handle.
        if (answer == -1 || !::IsWindow(window))
            return TRUE;
        int target = GetActiveIndex() + (id == ID_WIZNEXT ? 1 : -1);
        // An answer of 0 means the neighbour, so from page 2 Next leads to 3. Other answers name
        // the template of the page to go to, which is looked up here.
        if (answer != 0)
            for (target = 0; target < GetPageCount(); target++)
                if (LRESULT(GetPage(target)->m_lpszTemplateName) == answer)
                    break;
        if (GetPage(target))
            SetActivePageWithTransition(target);
        return TRUE;
    }
    return m_Support.OnCommand(wParam, lParam) || CPropertySheet::OnCommand(wParam, lParam);
}

BOOL CZynPropertySheet::PreTranslateMessage(MSG* msg)
{
    if (m_Support.PreTranslateMessage(msg))
        return TRUE;
    // The support object may have destroyed the window the message was meant for; it then counts
    // as handled.
    if (!::IsWindow(msg->hwnd))
        return TRUE;
    // The sheet acts on this message only after this function has passed it on, so the redraw is
    // posted and not done at once.
    if (msg->message == PSM_SETWIZBUTTONS || msg->message == PSM_SETFINISHTEXTW)
        PostRedrawButtons();
    // Where nothing else is to be clicked, the window can be dragged.
    if (msg->message == WM_LBUTTONDOWN && m_Support.IsDragByClient()) {
        const CPoint point(msg->lParam);
        // The point is in coordinates of the window that was clicked, so it may be tested against
        // that window alone. A click in another control isn't free.
        BOOL isFree = msg->hwnd == m_hWnd;
        if (msg->hwnd == m_wndList.GetSafeHwnd())
            isFree = m_wndList.HitTest(point.x, point.y) < 0;
        else if (msg->hwnd == m_wndTree.GetSafeHwnd())
            isFree = m_wndTree.HitTest(point) == nullptr;
        else if (msg->hwnd == m_wndTabs.GetSafeHwnd())
            isFree = m_wndTabs.GetTabFromPoint(point) < 0;
        else if (msg->hwnd == m_wndPane.GetSafeHwnd())
            isFree = m_wndPane.HitTest(point) < 0;
        if (isFree) {
            // Windows then moves the sheet as if its caption had been pressed; this message
            // expects screen coordinates, which msg->pt holds.
            SendMessage(WM_NCLBUTTONDOWN, HTCAPTION, MAKELPARAM(msg->pt.x, msg->pt.y));
            return TRUE;
        }
    }
    // Inside another dialog the sheet turns its own pages only: Tab leaves it, Enter and Escape are the dialog's.
    const BOOL isInDialog = IsChildSheet() && DYNAMIC_DOWNCAST(CDialog, GetParent());
    // Keys pressed with Ctrl still reach the base class, which turns pages by Ctrl+Tab. The rest
    // bypasses its dialog handling.
    if (isInDialog && !(msg->message == WM_KEYDOWN && ::GetKeyState(VK_CONTROL) < 0))
        return CWnd::PreTranslateMessage(msg);
    return CPropertySheet::PreTranslateMessage(msg);
}
