#include "menus/ZynPopupMenu.h"

#include "core/MenuSounds.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemOptions.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynDialogSupport.h"
#include "dialogs/customize/ZynMenuPage.h"
#include "drawing/ZynGlyphImages.h"
#include "frames/ZynDropShadowWnd.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/HighlightWords.h"
#include "menus/ZynMenuCache.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynPopupMenu, CMiniFrameWnd, VERSIONABLE_SCHEMA | 1)

BEGIN_MESSAGE_MAP(CZynPopupMenu, CMiniFrameWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_CLOSE()
ON_WM_SIZE()
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_MOUSEACTIVATE()
ON_WM_KEYDOWN()
ON_WM_TIMER()
ON_WM_MOUSEMOVE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_SHOWWINDOW()
ON_WM_SETCURSOR()
ON_WM_VSCROLL()
ON_WM_MOUSEWHEEL()
ON_WM_NCHITTEST()
ON_WM_NCLBUTTONDOWN()
ON_WM_WINDOWPOSCHANGED()
ON_WM_ACTIVATEAPP()
ON_REGISTERED_MESSAGE(ZYLM_ON_ERASE_COMPACT_SCROLLBAR, &CZynPopupMenu::OnEraseScrollBar)
ON_REGISTERED_MESSAGE(ZYLM_GET_ROUNDED_CORNERS_BORDER_COLOR, &CZynPopupMenu::OnGetBorderColor)
END_MESSAGE_MAP()

CZynPopupMenu::CZynPopupMenu()
{
    if (SystemInfo().m_bRemoteSession)
        m_nAnimationType = NoAnimation;
    if (m_bShadows && !CZynToolBar::m_bCustomizeMode && SystemInfo().m_nBitsPerPixel > 8)
        m_nShadow = CZynVisualManager::GetInstance()->m_nMenuShadowDepth;
}

CZynPopupMenu::CZynPopupMenu(CObject* pCustomizationOwner, LPCTSTR lpszCaption) : CZynPopupMenu()
{
    m_pCustomizationOwner = pCustomizationOwner;
    m_strCustomizationCaption = lpszCaption;
}

CZynPopupMenu::~CZynPopupMenu()
{
    if (m_pActiveMenu == this)
        m_pActiveMenu = nullptr;
    if (m_bOwnsMenu && IsMenu(m_hMenu))
        DestroyMenu(m_hMenu);
}

LRESULT CZynPopupMenu::WindowProc(UINT nMessage, WPARAM wParam, LPARAM lParam)
{
    KeepAlive keep(this);
    return CMiniFrameWnd::WindowProc(nMessage, wParam, lParam);
}

void CZynPopupMenu::PostNcDestroy()
{
    KeepAlive keep(this);
    m_bGone = TRUE;
}

// --- Making it

BOOL CZynPopupMenu::Create(CWnd* pWnd, int x, int y, HMENU hMenu, BOOL bLocked, BOOL bOwnMessage)
{
    KeepAlive keep(this);
    PlayMenuSound(MenuSoundPopup);
    m_hMenu = hMenu;
    if (x == -1 && y == -1) {
        CPoint point(0, 0);
        if (AfxGetSafeHwnd(pWnd)) {
            point = CPoint(5, 5);
            pWnd->ClientToScreen(&point);
        }
        x = point.x, y = point.y;
    }
    m_ptLocation = m_ptInitialLocation = CPoint(x, y);

    CZynPopupMenu* pParentMenu = GetParentPopupMenu();
    const DWORD dwParentExStyle = pParentMenu            ? pParentMenu->GetExStyle()
                                  : AfxGetSafeHwnd(pWnd) ? pWnd->GetExStyle()
                                                         : 0;
    if (dwParentExStyle & (WS_EX_LAYOUTRTL | WS_EX_RTLREADING))
        m_bNoAnimation = TRUE;
    const int nAnimation = m_bNoAnimation || CZynToolBar::m_bCustomizeMode ? int(NoAnimation) : GetEffectiveAnimation();
    m_bAnimationFinished = nAnimation == NoAnimation;

    if (pParentMenu) {
        m_bTracking = pParentMenu->m_bTracking;
        m_hwndMessage = pParentMenu->m_hwndMessage;
        m_bFlipped = pParentMenu->m_bFlipped;
        pParentMenu->RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ALLCHILDREN); // this one's shadow falls on it
    }
    if (bOwnMessage)
        m_hwndMessage = AfxGetSafeHwnd(pWnd);

    DWORD dwExStyle = 0;
    if (SystemInfo().m_bRTL || (dwParentExStyle & WS_EX_LAYOUTRTL))
        dwExStyle |= WS_EX_LAYOUTRTL;
    if (m_bTopmost && !CZynToolBar::m_bCustomizeMode)
        dwExStyle |= WS_EX_TOPMOST;
    DWORD dwStyle = WS_POPUP;
    if (m_pCustomizationOwner)
        dwStyle |= WS_CAPTION | WS_SYSMENU;
    CWnd* pParent = AfxGetSafeHwnd(pWnd) ? pWnd->GetOwner() : nullptr;
    if (!pParent)
        pParent = pWnd;
    LPCTSTR lpszClass = AfxRegisterWndClass(CS_SAVEBITS, LoadCursorW(nullptr, IDC_ARROW), HBRUSH(COLOR_BTNFACE + 1));
    if (!CMiniFrameWnd::CreateEx(dwExStyle, lpszClass, m_strCustomizationCaption, dwStyle, CRect(x, y, x, y),
                                 pParent) ||
        !m_hWnd)
        return FALSE;

    if (m_bRightAlign) {
        m_ptLocation.x -= m_sizeFinal.cx - 1;
        RecalcLayout();
    }
    if (nAnimation != NoAnimation)
        StartAnimation(nAnimation);
    CheckShadowInsideParent(FALSE);
    if (!m_hWnd)
        return FALSE;
    SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE | SWP_SHOWWINDOW);
    if (m_hWnd && CZynToolBar::m_bCustomizeMode)
        GetMenuBar()->UpdateWindow();
    return m_hWnd != nullptr;
}

int CZynPopupMenu::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CMiniFrameWnd::OnCreate(lpCreateStruct) == -1)
        return -1;
    CZynDpiContextScope scope(this);
    m_nScrollButtonHeight = CZynGlyphImages::GetSize().cy + 2 * GetBorderSize();

    CZynPopupMenuBar* pBar = GetMenuBar();
    pBar->m_bTrackingMenu = m_bTracking;
    if (m_pParentButton && m_pParentButton->m_bPaletteMode) {
        pBar->m_bPaletteMode = pBar->m_bNoImageColumn = TRUE;
        pBar->m_nPaletteRows = m_pParentButton->m_nPaletteRows;
    }
    DWORD dwStyle =
        WS_CHILD | CBRS_ALIGN_TOP | CBRS_BORDER_BOTTOM | CBRS_HIDE_INPLACE | CBRS_GRIPPER | CBRS_TOOLTIPS | CBRS_FLYBY;
    if (m_bAnimationFinished)
        dwStyle |= WS_VISIBLE;
    if (!pBar->Create(this, dwStyle, 1))
        return -1;

    if (SystemInfo().SetWindowCornerType(m_hWnd, GetCornerType())) {
        m_nShadow = 0;
        m_bSystemCorners = TRUE;
        pBar->m_nInnerMargin = CZynCommonTools::ScaleByDpi(4, this);
    }
    if (CZynPopupMenu* pParentMenu = GetParentPopupMenu())
        m_nMaxWidth = pParentMenu->m_nMaxWidth;
    pBar->m_nMaxWidth = m_nMaxWidth;
    pBar->m_nMinWidth = std::max(pBar->m_nMinWidth, m_nMinWidth > 0 ? m_nMinWidth : -1);
    pBar->SetOwner(GetParent());
    if (m_nShadow && (m_pRibbonElement || IsFloaty())) {
        m_pShadowWnd = std::make_unique<CZynDropShadowWnd>(this);
        m_pShadowWnd->m_nDepth = std::abs(m_nShadow);
        m_pShadowWnd->Create();
        m_nShadow = 0;
    }
    return InitMenuBar() ? 0 : -1;
}

int CZynPopupMenu::GetCornerType() const
{
    return SystemInfo().m_nMenuCornerType;
}

BOOL CZynPopupMenu::InitMenuBar()
{
    CZynPopupMenuBar* pBar = GetMenuBar();
    const BOOL bCustomize = CZynToolBar::m_bCustomizeMode;
    if (m_hMenu && (m_pParentButton || !GetMenuCache().LoadMenuBar(m_hMenu, *pBar))) {
        const BOOL bShowAll = m_bShowAllCommands || !m_bRecentlyUsedMenus || !IsRecentlyUsedOnly();
        if (!pBar->ImportFromMenu(m_hMenu, bShowAll))
            return FALSE;
    }
    if (!bCustomize)
        InsertRecentFiles();
    UpdateCommandUI();
    if (!ActivatePopupMenu(GetMenuFrame(), this) || !m_hWnd)
        return FALSE;
    RecalcLayout();
    return TRUE;
}

// The placeholder of recent files becomes the files; without any it goes, and so does a separator that it would leave.
void CZynPopupMenu::InsertRecentFiles()
{
    CZynPopupMenuBar* pBar = GetMenuBar();
    int nIndex = 0;
    for (; nIndex < pBar->GetCount(); ++nIndex) {
        CZynToolbarButton* pButton = pBar->GetButton(nIndex);
        if (pButton->m_nID == ID_FILE_MRU_FILE1 && pButton->m_strText == u"Recent File")
            break;
    }
    if (nIndex == pBar->GetCount())
        return;
    auto* pApp = dynamic_cast<CWinApp*>(AfxGetApp());
    CRecentFileList* pFiles = pApp ? pApp->m_pRecentFileList : nullptr;

    auto* pPlaceholder = pBar->GetButton(nIndex);
    int nShown = 0, nInsert = nIndex;
    if (pFiles) {
        TCHAR szFolder[MAX_PATH + 1] = {};
        GetCurrentDirectoryW(MAX_PATH, szFolder);
        CString strFolder(szFolder);
        CZynCommonTools::AppendBackslash(strFolder);
        for (int i = 0; i < pFiles->GetSize(); ++i) {
            CString strName, strText;
            if (!pFiles->GetDisplayName(strName, i, strFolder, strFolder.GetLength()) || strName.IsEmpty())
                continue;
            ++nShown;
            if (nShown <= 10)
                strText.Format(u"&%d %s", nShown % 10, LPCTSTR(strName));
            else
                strText = strName;
            pBar->InsertButton(CZynToolbarMenuButton(UINT(ID_FILE_MRU_FILE1 + i), nullptr, -1, strText), ++nInsert);
        }
    }
    const BOOL bSeparated = nIndex > 0 && pBar->GetButton(nIndex - 1)->IsSeparator();
    pPlaceholder->m_nID = 0; // so that nothing else finds it
    pBar->RemoveButton(nIndex);
    if (!nShown && bSeparated && nIndex < pBar->GetCount() && pBar->GetButton(nIndex)->IsSeparator())
        pBar->RemoveButton(nIndex);
}

void CZynPopupMenu::UpdateCommandUI()
{
    CFrameWnd* pFrame = GetMenuFrame();
    CFrameWnd* pTarget = GetMessageWnd() ? this : pFrame;
    if (pTarget && !m_bTracking && !IsListMode())
        GetMenuBar()->OnUpdateCmdUI(pTarget, pFrame && pFrame->m_bAutoMenuEnable);
}

// --- The chain of menus and the frame

CZynPopupMenu* CZynPopupMenu::GetActiveMenu()
{
    return AfxGetSafeHwnd(m_pActiveMenu) ? m_pActiveMenu : nullptr;
}

CZynPopupMenu* CZynPopupMenu::GetParentPopupMenu() const
{
    if (m_pRibbonElement)
        return AfxGetSafeHwnd(m_pRibbonElement->m_pParentMenu) ? m_pRibbonElement->m_pParentMenu->GetPopupMenu()
                                                               : nullptr;
    auto* pBar = m_pParentButton ? DYNAMIC_DOWNCAST(CZynPopupMenuBar, m_pParentButton->m_pWndParent) : nullptr;
    return pBar ? pBar->GetPopupMenu() : nullptr;
}

CZynToolBar* CZynPopupMenu::GetParentToolBar() const
{
    return m_pParentButton ? DYNAMIC_DOWNCAST(CZynToolBar, m_pParentButton->m_pWndParent) : nullptr;
}

CWnd* CZynPopupMenu::GetOwnerItemRect(CRect& rect) const
{
    if (CWnd* pHost = m_pRibbonElement ? m_pRibbonElement->GetParentWnd() : nullptr; AfxGetSafeHwnd(pHost)) {
        rect = m_pRibbonElement->GetRect();
        pHost->ClientToScreen(rect);
        return pHost;
    }
    if (!m_pParentButton || !AfxGetSafeHwnd(m_pParentButton->m_pWndParent))
        return nullptr;
    rect = m_pParentButton->GetRect();
    m_pParentButton->m_pWndParent->ClientToScreen(rect);
    return m_pParentButton->m_pWndParent;
}

CZynPopupMenu* CZynPopupMenu::FindMenuWithCompanionWnd()
{
    return nullptr; // only the ribbon's mini toolbar accompanies menus
}

CFrameWnd* CZynPopupMenu::GetMenuFrame() const
{
    if (SystemInfo().m_pActiveFrame)
        return SystemInfo().m_pActiveFrame;
    CWnd* pParent = m_hWnd ? GetParent() : nullptr;
    return pParent ? pParent->GetTopLevelFrame() : nullptr;
}

CZynLibraryFrame* CZynPopupMenu::GetLibraryFrame() const
{
    return CZynLibraryFrame::Of(GetMenuFrame());
}

CWnd* CZynPopupMenu::GetMenuOwner() const
{
    if (CWnd* pWnd = GetMessageWnd())
        return pWnd;
    if (CFrameWnd* pFrame = GetMenuFrame())
        return pFrame;
    return m_hWnd ? GetParent() : nullptr;
}

// Dialogs that can show menus must know which one is open.
void CZynPopupMenu::SetDialogActiveMenu(CZynPopupMenu* pMenu, BOOL bOpen)
{
    if (!bOpen && GetActiveMenu() != pMenu)
        return;
    CZynDialogSupport* pDialog = CZynCommonTools::GetDialogSupport(pMenu->GetMessageWnd());
    if (!pDialog)
        pDialog = CZynCommonTools::GetDialogSupport(AfxGetMainWnd());
    if (pDialog)
        pDialog->SetActiveMenu(bOpen ? pMenu : nullptr);
}

BOOL CZynPopupMenu::ActivatePopupMenu(CFrameWnd* pFrame, CZynPopupMenu* pMenu)
{
    KeepAlive keep(pMenu);
    if (pMenu)
        SetDialogActiveMenu(pMenu, TRUE);
    CZynLibraryFrame* pLibraryFrame = CZynLibraryFrame::Of(pFrame);
    if (pLibraryFrame && !pLibraryFrame->ShowPopupMenu(pMenu)) {
        if (pMenu && !pMenu->m_bClosing)
            pMenu->CloseMenu();
        return FALSE;
    }
    m_pActiveMenu = pMenu;
    if (!pMenu)
        return TRUE;
    CZynPopupMenuBar* pBar = pMenu->GetMenuBar();
    if (pMenu->m_pParentButton && !pBar->m_bAllShown && pBar->GetCount() > 0 &&
        !DYNAMIC_DOWNCAST(CZynShowAllButton, pBar->GetButton(pBar->GetCount() - 1)))
        pBar->InsertButton(CZynShowAllButton());
    return TRUE;
}

// --- Its end

void CZynPopupMenu::CloseMenu(BOOL bSetFocusToBar)
{
    if (!m_hWnd)
        return;
    KeepAlive keep(this);
    m_bClosing = TRUE;
    SaveState();
    CFrameWnd* pFrame = GetMenuFrame();
    if (CZynPopupMenu* pParentMenu = GetParentPopupMenu()) {
        m_bCloseParent = FALSE;
        ActivatePopupMenu(pFrame, pParentMenu);
    } else {
        CZynToolBar* pBar = GetParentToolBar();
        ActivatePopupMenu(pFrame, nullptr);
        SetDialogActiveMenu(this, FALSE);
        if (bSetFocusToBar && AfxGetSafeHwnd(pBar) && (pBar->CanFocus() || IsOfClass(pBar, "CZynMenuBar")))
            pBar->SetFocus();
    }
    if (m_hWnd)
        SendMessage(WM_CLOSE);
}

void CZynPopupMenu::OnClose()
{
    DestroyWindow();
}

void CZynPopupMenu::OnDestroy()
{
    const BOOL bCustomize = CZynToolBar::m_bCustomizeMode;
    if (auto* pPage = DYNAMIC_DOWNCAST(CZynMenuPage, m_pCustomizationOwner))
        pPage->OnContextMenuClosed();
    StopScrolling();
    KillTimer(TimerAnimation);
    if (m_pShadowWnd && m_pShadowWnd->m_hWnd)
        m_pShadowWnd->DestroyWindow();
    if (m_pTearOffTip) {
        m_pTearOffTip->DestroyWindow();
        delete std::exchange(m_pTearOffTip, nullptr);
    }
    CZynPopupMenu* pParentMenu = GetParentPopupMenu();
    CZynToolBar* pToolBar = GetParentToolBar();
    const BOOL bClosesParent = pParentMenu && m_bCloseParent && !bCustomize;

    SaveState();
    SetDialogActiveMenu(this, FALSE);
    if (CZynLibraryFrame* pFrame = GetLibraryFrame())
        pFrame->OnClosePopupMenu(this);
    if (m_pActiveMenu == this || !GetActiveMenu())
        m_pActiveMenu = bClosesParent ? nullptr : pParentMenu;
    if (CZynToolbarMenuButton* pButton = std::exchange(m_pParentButton, nullptr)) {
        pButton->m_pPopupMenu = nullptr;
        pButton->m_bOpenNotHighlighted = FALSE;
        pButton->RedrawWithShadow();
    }
    if (CZynBaseRibbonElement* pElement = std::exchange(m_pRibbonElement, nullptr);
        pElement && pElement->GetPopupMenu() == this)
        pElement->SetDroppedDown(nullptr);
    if (!pParentMenu) {
        m_bShowAllCommands = FALSE;
        if (!bCustomize && !GetActiveMenu() && AfxGetSafeHwnd(pToolBar) && GetFocus() != pToolBar)
            pToolBar->Deactivate();
    }
    CMiniFrameWnd::OnDestroy();
    // The whole chain is gone before the chosen command runs.
    if (bClosesParent && AfxGetSafeHwnd(pParentMenu))
        pParentMenu->SendMessage(WM_CLOSE);
}

void CZynPopupMenu::OnActivateApp(BOOL bActive, DWORD dwThreadID)
{
    CMiniFrameWnd::OnActivateApp(bActive, dwThreadID);
    if (bActive || CZynToolBar::m_bCustomizeMode || InCommand())
        return;
    m_bClosing |= m_bTracking;
    PostMessage(WM_CLOSE);
}

// What the user arranged in the menu goes back to the button that it belongs to.
void CZynPopupMenu::SaveState()
{
    if (!CZynToolBar::m_bCustomizeMode || !m_pParentButton || m_pParentButton->m_bLocked)
        return;
    HMENU hMenu = GetMenuBar()->ExportToMenu();
    m_pParentButton->CreateFromMenu(hMenu);
    DestroyMenu(hMenu);
    if (CZynPopupMenu* pParentMenu = GetParentPopupMenu())
        pParentMenu->SaveState();
}

void CZynPopupMenu::CloseAllSubMenus()
{
    CZynPopupMenuBar* pBar = GetMenuBar();
    for (int i = 0; i < pBar->GetCount(); ++i)
        if (CZynToolbarButton* pButton = pBar->GetButton(i); pButton->IsDroppedDown())
            pButton->OnCancelMode();
}

// --- Items

int CZynPopupMenu::InsertItem(const CZynToolbarMenuButton& button, int nIndex)
{
    return GetMenuBar()->InsertButton(button, nIndex);
}

int CZynPopupMenu::InsertSeparator(int nIndex)
{
    return GetMenuBar()->InsertSeparator(nIndex);
}

BOOL CZynPopupMenu::RemoveItem(int nIndex)
{
    return GetMenuBar()->RemoveButton(nIndex);
}

void CZynPopupMenu::RemoveAllItems()
{
    GetMenuBar()->RemoveAllButtons();
}

int CZynPopupMenu::GetMenuItemCount() const
{
    return GetMenuBar()->GetCount();
}

CZynToolbarMenuButton* CZynPopupMenu::GetMenuItem(int nIndex) const
{
    return DYNAMIC_DOWNCAST(CZynToolbarMenuButton, GetMenuBar()->GetButton(nIndex));
}

CZynToolbarMenuButton* CZynPopupMenu::FindSubItemByCommand(UINT nID) const
{
    for (int i = 0; i < GetMenuItemCount(); ++i)
        if (CZynToolbarMenuButton* pItem = GetMenuItem(i); pItem && pItem->m_nID == nID)
            return pItem;
    return nullptr;
}

CZynToolbarMenuButton* CZynPopupMenu::GetHighlightedMenuButton() const
{
    return GetMenuItem(GetMenuBar()->m_nHighlighted);
}

BOOL CZynPopupMenu::IsRecentlyUsedOnly() const
{
    return m_pParentButton && m_pParentButton->HidesRareCommands();
}

int CZynPopupMenu::GetMenuItemHeight() const
{
    return const_cast<CZynPopupMenu*>(this)->GetMenuBar()->GetRowHeight();
}

int CZynPopupMenu::GetBorderSize() const
{
    return CZynVisualManager::GetInstance()->GetPopupMenuBorderSize();
}

void CZynPopupMenu::ShowAllCommands()
{
    if (!m_pParentButton || !m_hWnd)
        return;
    KeepAlive keep(this);
    GetMenuBar()->SetHighlightedButton(-1);
    m_bShowAllCommands = TRUE;
    PlayMenuSound(MenuSoundPopup);
    ShowWindow(SW_HIDE);
    m_bFramePainted = FALSE;
    DropShadowBitmaps();
    m_ptLocation = m_ptInitialLocation;
    if (!InitMenuBar() || !m_hWnd)
        return;
    if (m_bScrollable) {
        UpdateBarLayout();
        UpdateScrollBar();
    }
    CheckShadowInsideParent(TRUE);
    ShowWindow(SW_SHOWNOACTIVATE);
    if (m_pParentButton)
        m_pParentButton->Redraw();
}

// --- Keys, which the frame hands over

void CZynPopupMenu::OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    CZynPopupMenuBar* pBar = GetMenuBar();
    const BOOL bCustomize = CZynToolBar::m_bCustomizeMode;
    if (IsRightToLeft() && (nChar == VK_LEFT || nChar == VK_RIGHT))
        nChar = nChar == VK_LEFT ? VK_RIGHT : VK_LEFT;
    CZynToolBar* pToolBar = GetParentToolBar();
    const BOOL bSubMenu = GetParentPopupMenu() != nullptr;

    switch (nChar) {
    case VK_ESCAPE: CloseMenu(TRUE); return;

    case VK_LEFT:
        if (bSubMenu)
            CloseMenu();
        else if (pToolBar)
            pToolBar->OpenPrevMenu();
        return;

    case VK_RIGHT: {
        CZynValueScope atOnce(m_nAnimationType, int(NoAnimation));
        CZynToolbarMenuButton* pItem = GetHighlightedMenuButton();
        if (pItem && !pItem->IsDisabled() && (pItem->IsSubMenu() || pItem->m_nID == 0)) {
            if (pItem->m_pPopupMenu || pItem->OpenPopupMenu(pBar))
                if (AfxGetSafeHwnd(pItem->m_pPopupMenu))
                    pItem->m_pPopupMenu->SendMessage(WM_KEYDOWN, VK_HOME);
            return;
        }
        if (bSubMenu)
            GetParentPopupMenu()->MoveToNextMenu();
        else
            MoveToNextMenu();
        return;
    }

    case VK_DOWN:
        if (GetKeyState(VK_CONTROL) < 0 && !pBar->m_bAllShown) {
            ShowAllCommands();
            return;
        }
        [[fallthrough]];
    case VK_HOME:
    case VK_UP:
    case VK_END:
    case VK_PRIOR:
    case VK_NEXT:
    case VK_TAB:
        if (bCustomize || !pBar->OnKey(nChar))
            return;
        KeepSelectionVisible(nChar);
        if (IsListMode()) {
            CZynValueScope changing(m_bInHotChange, TRUE);
            OnChangeHot(pBar->m_nHighlighted);
        }
        return;

    case VK_RETURN:
        if (!bCustomize)
            pBar->OnKey(nChar);
        return;

    default:
        if (!pBar->OnKey(nChar) && m_hWnd)
            CMiniFrameWnd::OnKeyDown(nChar, nRepCnt, nFlags);
    }
}

void CZynPopupMenu::MoveToNextMenu()
{
    CZynPopupMenu* pTop = this;
    while (pTop->GetParentPopupMenu())
        pTop = pTop->GetParentPopupMenu();
    if (CZynToolBar* pToolBar = pTop->GetParentToolBar())
        pToolBar->OpenNextMenu();
}

BOOL CZynPopupMenu::TranslateInput(const MSG& msg)
{
    CZynPopupMenu* pActive = GetActiveMenu();
    if (!pActive || CZynToolBar::m_bCustomizeMode)
        return FALSE;
    switch (msg.message) {
    case WM_SYSKEYDOWN:
    case WM_KEYDOWN:
        if (msg.wParam == VK_MENU || msg.wParam == VK_F10)
            CloseAllMenus();
        else
            pActive->SendMessage(WM_KEYDOWN, msg.wParam, msg.lParam);
        return TRUE;
    case WM_MOUSEWHEEL: pActive->SendMessage(WM_MOUSEWHEEL, msg.wParam, msg.lParam); return TRUE;
    case WM_LBUTTONDOWN:
    case WM_RBUTTONDOWN:
    case WM_MBUTTONDOWN:
    case WM_NCLBUTTONDOWN:
    case WM_NCRBUTTONDOWN:
    case WM_NCMBUTTONDOWN:
        for (CZynPopupMenu* pMenu = pActive; pMenu; pMenu = pMenu->GetParentPopupMenu())
            if (int nHit = pMenu->HitTest(msg.pt); nHit == HitItems || nHit == HitLogo || nHit == HitTearOffBar)
                return FALSE;
        CloseAllMenus();
        return msg.message == WM_LBUTTONDOWN;
    default: return FALSE;
    }
}

void CZynPopupMenu::CloseAllMenus()
{
    CZynPopupMenu* pTop = GetActiveMenu();
    while (pTop && pTop->GetParentPopupMenu())
        pTop = pTop->GetParentPopupMenu();
    if (pTop)
        pTop->CloseMenu();
}

// --- Commands and notices

BOOL CZynPopupMenu::PostCommandToMessageWnd(UINT nCommand)
{
    CWnd* pWnd = GetMessageWnd();
    return pWnd && pWnd->PostMessage(nCommand >= 0xF000 && nCommand < 0xF1F0 ? WM_SYSCOMMAND : WM_COMMAND, nCommand);
}

BOOL CZynPopupMenu::OnCmdMsg(UINT nID, int nCode, void* pExtra, AFX_CMDHANDLERINFO* pHandlerInfo)
{
    if (CMiniFrameWnd::OnCmdMsg(nID, nCode, pExtra, pHandlerInfo))
        return TRUE;
    CWnd* pWnd = GetMessageWnd();
    return pWnd && pWnd->OnCmdMsg(nID, nCode, pExtra, pHandlerInfo);
}

LRESULT CZynPopupMenu::OnEraseScrollBar(WPARAM, LPARAM lParam)
{
    auto* pInfo = reinterpret_cast<const CZynScrollBarDrawInfo*>(lParam);
    if (!GetMenuBar()->m_hWnd || !pInfo)
        return FALSE;
    CZynVisualManager::GetInstance()->DrawBarBackground(pInfo->pDC, GetMenuBar(), pInfo->rect, pInfo->rect);
    return TRUE;
}

LRESULT CZynPopupMenu::OnGetBorderColor(WPARAM, LPARAM)
{
    return SystemInfo().m_bHighContrast || SystemInfo().m_bHighContrastLight;
}

// --- Words that a search emphasizes

void CZynPopupMenu::SetHighlightWords(const CStringArray& arWords, COLORREF clrText, COLORREF clrBack)
{
    m_arHighlightWords.Copy(arWords);
    m_clrHighlightText = clrText;
    m_clrHighlightBack = clrBack;
}

int CZynPopupMenu::DrawTextWithHighlight(CDC* pDC, const CString& strText, CRect rect, UINT nFormat)
{
    const BOOL bHighlights = HasHighlightWords() && !SystemInfo().IsHighContrastMode();
    int nLength = 0;
    const int nStart = bHighlights ? FindHighlightWord(strText, m_arHighlightWords, nLength) : -1;
    if (nStart >= 0) {
        constexpr COLORREF clrTheme = 0xFF000000;
        CZynVisualManager* pManager = CZynVisualManager::GetInstance();
        const COLORREF clrText =
            m_clrHighlightText == clrTheme ? pManager->GetFindHighlightColor(FALSE) : m_clrHighlightText;
        const COLORREF clrBack =
            m_clrHighlightBack == clrTheme ? pManager->GetFindHighlightColor(TRUE) : m_clrHighlightBack;
        if (int nHeight = CZynCommonTools::DrawTextWithHighlight(pDC, strText, rect, nFormat, nStart, nLength, clrBack,
                                                                 clrText))
            return nHeight;
    }
    return pDC->DrawText(strText, rect, nFormat);
}

// --- Screen readers

HRESULT CZynPopupMenu::get_accName(VARIANT child, BSTR* pName)
{
    if (!pName)
        return E_INVALIDARG;
    if (child.vt == VT_I4 && child.lVal != CHILDID_SELF)
        return static_cast<CZynWnd*>(GetMenuBar())->get_accName(child, pName);
    CString strName = m_pParentButton ? m_pParentButton->m_strText : CString();
    if (int nTab = strName.Find(u'\t'); nTab >= 0)
        strName = strName.Left(nTab);
    GetUILanguageManager()->TranslateString(strName, CZynUILanguageManager::CommandLabel);
    strName.Remove(u'&');
    if (strName.IsEmpty())
        strName = u"PopupMenu";
    *pName = strName.AllocSysString();
    return S_OK;
}

HRESULT CZynPopupMenu::get_accParent(IDispatch** ppParent)
{
    if (!ppParent)
        return E_INVALIDARG;
    *ppParent = nullptr;
    CWnd* pParent = m_hWnd ? GetParent() : nullptr;
    return pParent ? AccessibleObjectFromWindow(pParent->m_hWnd, 0, IID_IAccessible, reinterpret_cast<void**>(ppParent))
                   : S_FALSE;
}

HRESULT CZynPopupMenu::get_accChildCount(LONG* pCount)
{
    if (!pCount)
        return E_INVALIDARG;
    *pCount = AfxGetSafeHwnd(GetMenuBar()) ? 1 : 0;
    return *pCount ? S_OK : S_FALSE;
}

HRESULT CZynPopupMenu::get_accChild(VARIANT child, IDispatch** ppChild)
{
    if (!ppChild)
        return E_INVALIDARG;
    *ppChild = nullptr;
    if (child.vt != VT_I4 || child.lVal != OBJID_CLIENT || !AfxGetSafeHwnd(GetMenuBar()))
        return S_FALSE;
    return AccessibleObjectFromWindow(GetMenuBar()->m_hWnd, DWORD(OBJID_CLIENT), IID_IAccessible,
                                      reinterpret_cast<void**>(ppChild));
}

HRESULT CZynPopupMenu::get_accRole(VARIANT, VARIANT* pRole)
{
    if (!pRole)
        return E_INVALIDARG;
    pRole->vt = VT_I4;
    pRole->lVal = ROLE_SYSTEM_MENUPOPUP;
    return S_OK;
}

HRESULT CZynPopupMenu::get_accState(VARIANT, VARIANT* pState)
{
    if (!pState)
        return E_INVALIDARG;
    pState->vt = VT_I4;
    pState->lVal = STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_FOCUSED;
    return S_OK;
}
