// What the mouse, the keyboard and time do to a popup menu's items.
#include "core/MenuSounds.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynContextMenuManager.h"
#include "core/ZynKeyboardManager.h"
#include "core/ZynRegistry.h"
#include "core/ZynSystemOptions.h"
#include "core/ZynValueScope.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynPopupMenuBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynShowAllButton, CZynToolbarMenuButton, VERSIONABLE_SCHEMA | 1)

BEGIN_MESSAGE_MAP(CZynPopupMenuBar, CZynToolBar)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
ON_WM_TIMER()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_MOUSEMOVE()
ON_MESSAGE(WM_MOUSELEAVE, &CZynPopupMenuBar::OnMouseLeave)
ON_MESSAGE(WM_IDLEUPDATECMDUI, &CZynPopupMenuBar::OnIdleUpdateCmdUI)
END_MESSAGE_MAP()

namespace
{

// The user's delay for submenus; a value that makes no sense is taken as long, but bearable.
int ReadSubMenuDelay()
{
    int delay = 400;
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    CString text;
    if (registry.Open(u"Control Panel\\Desktop") && registry.Read(u"MenuShowDelay", text) && !text.IsEmpty())
        delay = _wtol(text);
    return delay < 0 || delay > 5000 ? 5000 : delay;
}

}

LRESULT CZynPopupMenuBar::WindowProc(UINT nMessage, WPARAM wParam, LPARAM lParam)
{
    // Choosing an item ends the menu, of which this bar is a part.
    CZynPopupMenu::KeepAlive keep(GetPopupMenu());
    return CZynToolBar::WindowProc(nMessage, wParam, lParam);
}

int CZynPopupMenuBar::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynToolBar::OnCreate(lpCreateStruct) == -1)
        return -1;
    if (m_nSubMenuDelay == -1)
        m_nSubMenuDelay = ReadSubMenuDelay();
    GetCursorPos(&m_ptIgnore);
    return 0;
}

void CZynPopupMenuBar::OnDestroy()
{
    KillTimer(TimerOpen);
    KillTimer(TimerClose);
    m_pPendingOpen = m_pDelayedClose = nullptr;
    for (int i = 0; i < GetCount(); ++i) {
        auto* pItem = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, GetButton(i));
        if (!pItem || !AfxGetSafeHwnd(pItem->m_pPopupMenu))
            continue;
        CZynPopupMenu* pSubMenu = std::exchange(pItem->m_pPopupMenu, nullptr);
        pSubMenu->SaveState();
        pSubMenu->m_bCloseParent = FALSE;
        pSubMenu->m_pParentButton = nullptr;
        pSubMenu->PostMessage(WM_CLOSE);
    }
    CZynToolBar::OnDestroy();
}

// --- Submenus

void CZynPopupMenuBar::StartSubMenuDelay(CZynToolbarMenuButton* pButton, int nFactor)
{
    if (m_pPendingOpen)
        KillTimer(TimerOpen);
    m_pPendingOpen = nullptr;
    if (pButton && pButton == m_pDelayedClose) {
        RestoreDelayedSubMenu();
        return;
    }
    m_pPendingOpen = pButton;
    if (pButton)
        SetTimer(TimerOpen, UINT(std::max(nFactor * m_nSubMenuDelay, 1)), nullptr);
}

void CZynPopupMenuBar::CloseDelayedSubMenu()
{
    if (!m_pDelayedClose)
        return;
    KillTimer(TimerClose);
    std::exchange(m_pDelayedClose, nullptr)->OnCancelMode();
}

void CZynPopupMenuBar::RestoreDelayedSubMenu()
{
    if (!m_pDelayedClose || m_bInRestore)
        return;
    CZynValueScope restoring(m_bInRestore, TRUE);
    KillTimer(TimerClose);
    KillTimer(TimerOpen);
    m_pPendingOpen = nullptr;
    CZynToolbarMenuButton* pButton = std::exchange(m_pDelayedClose, nullptr);
    pButton->m_bOpenNotHighlighted = FALSE;
    const int nOld = std::exchange(m_nHighlighted, ButtonToIndex(pButton));
    m_nHot = m_nHighlighted;
    InvalidateButton(nOld);
    InvalidateButton(m_nHighlighted);
}

void CZynPopupMenuBar::OnTimer(UINT_PTR nIDEvent)
{
    CPoint point;
    GetCursorPos(&point);
    ScreenToClient(&point);
    CZynPopupMenu* pMenu = GetPopupMenu();
    switch (nIDEvent) {
    case TimerOpen: {
        KillTimer(TimerOpen);
        CZynToolbarMenuButton* pButton = std::exchange(m_pPendingOpen, nullptr);
        if (m_pDelayedClose && m_pDelayedClose->GetRect().PtInRect(point))
            return;
        CloseDelayedSubMenu();
        if (pButton && pButton == GetButton(m_nHighlighted))
            pButton->OpenPopupMenu(this);
        return;
    }
    case TimerClose:
        KillTimer(TimerClose);
        if (m_pDelayedClose && !m_pDelayedClose->GetRect().PtInRect(point)) {
            std::exchange(m_pDelayedClose, nullptr)->OnCancelMode();
            if (pMenu && pMenu->m_hWnd)
                CZynPopupMenu::ActivatePopupMenu(pMenu->GetMenuFrame(), pMenu);
        }
        return;
    case TimerFocus:
        KillTimer(TimerFocus);
        if (m_nHot >= 0 && HitTest(point) == m_nHot)
            NotifyAccFocus(m_nHot);
        return;
    default: CZynToolBar::OnTimer(nIDEvent);
    }
}

BOOL CZynPopupMenuBar::SetHighlightedButton(int nIndex)
{
    CZynToolbarButton* pButton = GetButton(nIndex);
    if (!pButton || pButton->IsSeparator())
        nIndex = -1, pButton = nullptr;
    if (nIndex == m_nHighlighted)
        return TRUE;
    CZynPopupMenu* pMenu = GetPopupMenu();

    // The mouse may be on its way into the open submenu.
    CZynToolbarMenuButton* pOpen = GetDroppedDownMenu();
    if (pOpen && pOpen != pButton && pOpen != m_pDelayedClose && nIndex >= 0) {
        if (m_bCustomizeMode || m_bInKey) {
            pOpen->OnCancelMode();
            if (pMenu && pMenu->m_hWnd)
                CZynPopupMenu::ActivatePopupMenu(pMenu->GetMenuFrame(), pMenu);
        } else {
            m_pDelayedClose = pOpen;
            pOpen->m_bOpenNotHighlighted = TRUE;
            SetTimer(TimerClose, UINT(std::max(m_nSubMenuDelay - 1, 1)), nullptr);
        }
    }
    if (nIndex < 0 && pOpen) // the mouse has left for the submenu, whose item stays marked
        nIndex = ButtonToIndex(pOpen), pButton = pOpen;
    if (pButton && pButton == m_pDelayedClose) {
        RestoreDelayedSubMenu();
        return TRUE;
    }

    const int nOld = std::exchange(m_nHighlighted, nIndex);
    m_nHot = nIndex;
    InvalidateButton(nOld);
    InvalidateButton(nIndex);
    if (m_pPendingOpen && m_pPendingOpen != pButton)
        StartSubMenuDelay(nullptr);

    auto* pItem = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, pButton);
    if (pItem && !m_bInKey && !pItem->m_pPopupMenu &&
        (pItem->IsSubMenu() || DYNAMIC_DOWNCAST(CZynShowAllButton, pItem)) && !pItem->IsDisabled())
        pItem->OnClick(this, TRUE);

    // A parent menu that was about to close this one keeps it.
    if (nIndex >= 0 && pMenu && pMenu->GetParentPopupMenu())
        pMenu->GetParentPopupMenu()->GetMenuBar()->RestoreDelayedSubMenu();
    if (m_bListMode && pMenu && !m_bInKey)
        pMenu->OnChangeHot(nIndex);
    if (SystemInfo().m_bMenuSelectMessages)
        SendMenuSelect(nIndex);
    return TRUE;
}

void CZynPopupMenuBar::SendMenuSelect(int nIndex)
{
    CZynPopupMenu* pMenu = GetPopupMenu();
    CWnd* pOwner = pMenu ? pMenu->GetMenuOwner() : nullptr;
    auto* pItem = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, GetButton(nIndex));
    if (!pOwner || !pItem)
        return;
    UINT nFlags = MF_HILITE;
    if (pItem->IsDisabled())
        nFlags |= MF_DISABLED;
    if (pItem->IsChecked())
        nFlags |= MF_CHECKED;
    if (pItem->IsSubMenu())
        nFlags |= MF_POPUP;
    pOwner->SendMessage(WM_MENUSELECT, MAKEWPARAM(pItem->IsSubMenu() ? UINT(nIndex) : pItem->m_nID, nFlags),
                        LPARAM(pMenu->GetMenuHandle()));
}

// --- The mouse

void CZynPopupMenuBar::OnMouseMove(UINT nFlags, CPoint point)
{
    CPoint ptScreen = point;
    ClientToScreen(&ptScreen);
    if (ptScreen == m_ptIgnore)
        return;
    m_ptIgnore = CPoint(-1, -1);
    if (m_bCustomizeMode) {
        CZynToolBar::OnMouseMove(nFlags, point);
        return;
    }
    CRect rectClient;
    GetClientRect(rectClient);
    if (!rectClient.PtInRect(point)) {
        ForwardMouse(WM_MOUSEMOVE, nFlags, ptScreen);
        return;
    }
    if (!m_bTracking)
        m_bTracking = CZynCommonTools::TrackMouseLeave(this);
    const int nHit = HitTest(point);
    const int nOld = m_nHighlighted;
    SetHighlightedButton(nHit);
    if (m_nHighlighted != nOld) {
        CZynToolbarButton* pButton = GetButton(m_nHighlighted);
        ShowCommandMessageString(pButton && !m_bListMode ? pButton->m_nID : 0);
        if (SystemInfo().m_bAccessibilitySupport)
            SetTimer(TimerFocus, 500, nullptr);
    }
}

LRESULT CZynPopupMenuBar::OnMouseLeave(WPARAM, LPARAM)
{
    m_bTracking = FALSE;
    if (!m_bCustomizeMode && !m_bListMode)
        SetHighlightedButton(-1);
    return 0;
}

CZynToolBar* CZynPopupMenuBar::FindBarInParentMenus(CPoint ptScreen) const
{
    CZynPopupMenu* pTop = GetPopupMenu();
    if (!pTop)
        return nullptr;
    auto holds = [&](CWnd* pBar) {
        CRect rect;
        pBar->GetClientRect(rect);
        pBar->ClientToScreen(rect);
        return rect.PtInRect(ptScreen);
    };
    while (CZynPopupMenu* pParent = pTop->GetParentPopupMenu()) {
        if (holds(pParent->GetMenuBar()))
            return pParent->GetMenuBar();
        pTop = pParent;
    }
    CZynToolBar* pBar = pTop->GetParentToolBar();
    return pBar && holds(pBar) ? pBar : nullptr;
}

void CZynPopupMenuBar::ForwardMouse(UINT nMessage, UINT nFlags, CPoint ptScreen)
{
    if (CZynToolBar* pBar = FindBarInParentMenus(ptScreen)) {
        pBar->ScreenToClient(&ptScreen);
        pBar->SendMessage(nMessage, nFlags, MAKELPARAM(ptScreen.x, ptScreen.y));
    }
}

void CZynPopupMenuBar::OnLButtonDown(UINT nFlags, CPoint point)
{
    m_bPressSeen = TRUE;
    m_ptIgnore = CPoint(-1, -1);
    if (m_bCustomizeMode) {
        CZynToolBar::OnLButtonDown(nFlags, point);
        return;
    }
    CRect rectClient;
    GetClientRect(rectClient);
    if (!rectClient.PtInRect(point)) {
        ClientToScreen(&point);
        ForwardMouse(WM_LBUTTONDOWN, nFlags, point);
        return;
    }
    const int nHit = HitTest(point);
    SetHighlightedButton(nHit);
    // A submenu opens without waiting; the press on its item does not close it again.
    auto* pItem = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, GetButton(nHit));
    if (pItem && pItem->IsSubMenu() && !pItem->IsDisabled() && !pItem->m_pPopupMenu) {
        StartSubMenuDelay(nullptr);
        CloseDelayedSubMenu();
        pItem->OnClick(this, FALSE);
    }
}

void CZynPopupMenuBar::OnLButtonUp(UINT nFlags, CPoint point)
{
    if (m_bCustomizeMode) {
        CZynToolBar::OnLButtonUp(nFlags, point);
        return;
    }
    CPoint ptScreen = point;
    ClientToScreen(&ptScreen);
    // The click that opened the menu may end on it, without the mouse having moved.
    if (!m_bPressSeen && ptScreen == m_ptIgnore)
        return;
    CRect rectClient;
    GetClientRect(rectClient);
    if (!rectClient.PtInRect(point)) {
        ForwardMouse(WM_LBUTTONUP, nFlags, ptScreen);
        return;
    }
    const int nHit = HitTest(point);
    if (CZynToolbarButton* pButton = GetButton(nHit); pButton && !pButton->IsDisabled())
        ChooseItem(pButton);
}

void CZynPopupMenuBar::OnLButtonDblClk(UINT nFlags, CPoint point)
{
    auto* pItem = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, GetButton(HitTest(point)));
    if (!pItem || (!pItem->IsSubMenu() && !pItem->m_pPopupMenu))
        OnLButtonDown(nFlags, point);
}

// --- The keyboard

BOOL CZynPopupMenuBar::IsSelectable(const CZynToolbarButton* pButton)
{
    return pButton && !pButton->IsSeparator() && !pButton->m_rect.IsRectEmpty() &&
           pButton->m_nID != CZynToolbarMenuButton::GroupCaption;
}

int CZynPopupMenuBar::FindSelectable(int nFrom, int nStep, BOOL bWrap) const
{
    const int nCount = GetCount();
    for (int i = 0, nIndex = nFrom; i < nCount; ++i, nIndex += nStep) {
        if (nIndex < 0 || nIndex >= nCount) {
            if (!bWrap)
                return -1;
            nIndex = nStep > 0 ? 0 : nCount - 1;
        }
        if (IsSelectable(GetButton(nIndex)))
            return nIndex;
    }
    return -1;
}

void CZynPopupMenuBar::HighlightItem(int nIndex)
{
    CZynValueScope byKey(m_bInKey, TRUE);
    SetHighlightedButton(nIndex);
}

void CZynPopupMenuBar::SelectByKey(int nIndex)
{
    HighlightItem(nIndex);
    if (m_bCustomizeMode)
        m_nSelected = nIndex;
    CZynToolbarButton* pButton = GetButton(nIndex);
    ShowCommandMessageString(pButton && !m_bListMode ? pButton->m_nID : 0);
    NotifyAccFocus(nIndex);
}

BOOL CZynPopupMenuBar::OnKey(UINT nKey)
{
    const BOOL bCtrl = GetKeyState(VK_CONTROL) < 0;
    if (nKey == VK_TAB)
        nKey = GetKeyState(VK_SHIFT) < 0 ? VK_UP : VK_DOWN;
    int nNew = -1;
    switch (nKey) {
    case VK_RETURN: {
        auto* pItem = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, GetButton(m_nHighlighted));
        if (!pItem || pItem->IsDisabled())
            return TRUE;
        if (pItem->IsSubMenu()) {
            if (pItem->m_pPopupMenu || pItem->OpenPopupMenu(this))
                if (AfxGetSafeHwnd(pItem->m_pPopupMenu))
                    pItem->m_pPopupMenu->SendMessage(WM_KEYDOWN, VK_HOME);
        } else {
            ChooseItem(pItem);
        }
        return TRUE;
    }
    case VK_PRIOR:
    case VK_NEXT:
        if (!m_bListMode)
            return FALSE;
        nNew = m_nHighlighted;
        for (int i = 0; i < std::max(m_nPageSize, 1); ++i) {
            const int nStep = nKey == VK_NEXT ? 1 : -1;
            const int nNext = FindSelectable(nNew < 0 ? 0 : nNew + nStep, nStep, FALSE);
            if (nNext < 0)
                break;
            nNew = nNext;
        }
        break;
    case VK_HOME: nNew = FindSelectable(0, 1, FALSE); break;
    case VK_END: nNew = FindSelectable(GetCount() - 1, -1, FALSE); break;
    case VK_DOWN: nNew = FindSelectable(m_nHighlighted + 1, 1, !m_bListMode); break;
    case VK_UP:
        nNew = FindSelectable(m_nHighlighted < 0 ? GetCount() - 1 : m_nHighlighted - 1, -1, !m_bListMode);
        break;
    default:
        if (m_bCustomizeMode || bCtrl || !CZynKeyboardManager::IsCharacterKey(nKey))
            return FALSE;
        return TranslateChar(nKey);
    }
    if (nNew >= 0 && nNew != m_nHighlighted)
        SelectByKey(nNew);
    return TRUE;
}

BOOL CZynPopupMenuBar::TranslateChar(UINT nChar)
{
    const UINT nMnemonic = CZynKeyboardManager::TranslateKeyToChar(nChar);
    CZynToolbarButton* pButton = nullptr;
    if (!m_mapMnemonics.Lookup(nMnemonic, pButton)) {
        auto found = m_hiddenMnemonics.find(nMnemonic);
        if (found == m_hiddenMnemonics.end() || m_bAllShown || !CZynPopupMenu::m_bRecentlyUsedMenus)
            return FALSE;
        InvokeCommand(found->second, nullptr);
        return TRUE;
    }
    auto* pItem = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, pButton);
    if (!pItem)
        return FALSE;
    if (pItem->IsDisabled()) {
        if (CZynPopupMenu* pMenu = GetPopupMenu())
            pMenu->DestroyWindow();
        return TRUE;
    }
    SelectByKey(ButtonToIndex(pItem));
    if (!pItem->IsSubMenu()) {
        ChooseItem(pItem);
    } else if (pItem->m_pPopupMenu || pItem->OpenPopupMenu(this)) {
        if (AfxGetSafeHwnd(pItem->m_pPopupMenu))
            pItem->m_pPopupMenu->SendMessage(WM_KEYDOWN, VK_HOME);
    }
    return TRUE;
}

// --- Commands

BOOL CZynPopupMenuBar::OnButtonClicked(CZynToolbarButton* pButton)
{
    return ChooseItem(pButton);
}

BOOL CZynPopupMenuBar::ChooseItem(CZynToolbarButton* pButton)
{
    if (!pButton || pButton->m_nID == CZynToolbarMenuButton::GroupCaption)
        return TRUE;
    if (pButton->IsDisabled() || pButton->m_nID == CZynToolbarMenuButton::SubMenu)
        return FALSE;
    auto* pItem = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, pButton);
    if (pItem && pItem->HasSplitInPopup()) {
        CPoint point;
        GetCursorPos(&point);
        ScreenToClient(&point);
        if (pItem->m_rectSplit.PtInRect(point))
            return TRUE;
    }
    if (pItem && pItem->m_pPopupMenu) {
        if (AfxGetSafeHwnd(pItem->m_pPopupMenu))
            pItem->m_pPopupMenu->SendMessage(WM_CLOSE);
        return FALSE;
    }
    if (auto* pShowAll = DYNAMIC_DOWNCAST(CZynShowAllButton, pButton))
        return pShowAll->OnClick(nullptr, FALSE);
    if (pItem && pItem->OnClickMenuItem())
        return FALSE;
    if (pButton->OnClickUp()) {
        AddCommandUsage(pButton->m_nID);
        return SendButtonCommand(pButton->m_nID, TRUE);
    }
    InvokeCommand(pButton->m_nID, pButton);
    return TRUE;
}

BOOL CZynPopupMenuBar::InvokeCommand(CZynToolbarButton* pButton)
{
    if (!pButton || !pButton->HasCommand())
        return FALSE;
    InvokeCommand(pButton->m_nID, pButton);
    return TRUE;
}

void CZynPopupMenuBar::SetInCommand(BOOL bInCommand)
{
    m_bInCommand = bInCommand;
    CZynPopupMenu* pMenu = GetPopupMenu();
    if (CZynPopupMenu* pParent = pMenu ? pMenu->GetParentPopupMenu() : nullptr)
        pParent->GetMenuBar()->SetInCommand(bInCommand);
}

void CZynPopupMenuBar::InvokeCommand(UINT nCommand, const CZynToolbarButton* pButton)
{
    CZynPopupMenu* pMenu = GetPopupMenu();
    if (!pMenu)
        return;
    const HWND hwndMenu = pMenu->m_hWnd;
    const int nIndex = pButton ? ButtonToIndex(pButton) : -1;
    CZynPopupMenu::KeepAlive keep(pMenu);

    if (CWnd* pOwner = pMenu->GetMenuOwner())
        pOwner->SendMessage(WM_SETMESSAGESTRING, AFX_IDS_IDLEMESSAGE);
    CZynPopupMenu* pTop = pMenu;
    while (pTop->GetParentPopupMenu())
        pTop = pTop->GetParentPopupMenu();
    if (CZynToolBar* pBar = pTop->GetParentToolBar())
        pBar->Deactivate();

    if (nCommand && IsWindow(hwndMenu)) {
        SetInCommand(TRUE);
        if (!m_bListMode)
            PlayMenuSound(MenuSoundCommand);
        if (m_bListMode) {
            pMenu->OnChooseItem(nCommand);
        } else if (m_bTrackingMenu) {
            if (CZynContextMenuManager* pManager = GetContextMenuManager())
                pManager->SetLastCommand(nCommand);
        } else if (!pMenu->m_pParentButton || !pMenu->m_pParentButton->TakesMenuCommand(nCommand)) {
            AddCommandUsage(nCommand);
            if (!pMenu->PostCommandToMessageWnd(nCommand))
                if (CWnd* pOwner = pMenu->GetMenuOwner())
                    pOwner->PostMessage(nCommand >= 0xF000 && nCommand < 0xF1F0 ? WM_SYSCOMMAND : WM_COMMAND, nCommand);
        }
    }

    m_nLastCommandIndex = -1;
    if (!IsWindow(hwndMenu))
        return;
    m_nLastCommandIndex = nIndex;
    if (m_bPaletteMode && pMenu->m_pParentButton && pButton) {
        CZynToolbarMenuButton* pOpener = pMenu->m_pParentButton;
        pOpener->m_nID = nCommand;
        pOpener->SetImage(GetCmdImage(nCommand, FALSE));
        pOpener->Redraw();
    }
    SetInCommand(FALSE);
    pMenu->DestroyWindow();
}

LRESULT CZynPopupMenuBar::OnIdleUpdateCmdUI(WPARAM, LPARAM)
{
    CZynPopupMenu* pMenu = GetPopupMenu();
    if (pMenu && IsWindowVisible() && !m_bTrackingMenu)
        pMenu->UpdateCommandUI();
    return 0;
}

// --- Items that are hidden until the menu is expanded

CSize CZynShowAllButton::OnCalculateSize(CDC*, const CSize&, BOOL)
{
    return CSize(50, CZynVisualManager::GetInstance()->GetShowAllButtonHeight());
}

void CZynShowAllButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip*, BOOL, BOOL, BOOL highlight, BOOL, BOOL)
{
    const int nState = IsPressed() || IsChecked() ? Marked : highlight ? Hot : Normal;
    FillBackground(dc, rect, highlight);
    CRect rectGlyph = rect;
    rectGlyph.DeflateRect(1, 1);
    CZynVisualManager::GetInstance()->DrawShowAllButton(dc, rectGlyph, nState);
    if (nState != Normal)
        CZynVisualManager::GetInstance()->DrawButtonBorder(dc, this, rect, nState);
}

BOOL CZynShowAllButton::OnClick(CWnd* parent, BOOL)
{
    auto* pMenuBar = DYNAMIC_DOWNCAST(CZynPopupMenuBar, m_pWndParent);
    if (!pMenuBar)
        return FALSE;
    if (parent) {
        if (CZynPopupMenuBar::m_bShowAllAfterDelay)
            pMenuBar->StartSubMenuDelay(this, 2);
    } else if (CZynPopupMenu* pMenu = pMenuBar->GetPopupMenu()) {
        pMenu->ShowAllCommands();
    }
    return TRUE;
}

BOOL CZynShowAllButton::OpenPopupMenu(CWnd*)
{
    OnClick(nullptr, FALSE);
    return FALSE;
}

BOOL CZynShowAllButton::GetCustomToolTipText(CString& text) const
{
    CString strKey;
    ACCEL accel{FVIRTKEY | FCONTROL, VK_DOWN, 0};
    CZynKeyHelper(&accel).Format(strKey);
    text.Format(u"Expand (%s)", LPCTSTR(strKey));
    return TRUE;
}
