/*
 * Keeps popup menus under resource ids and names, shows them, and carries their customized items
 * to the registry and back. AddMenu fills m_Menus, which owns the handles, and m_MenuNames, which
 * only refers to them, so a handle must leave both together. What is shown, and what the menu
 * cache is asked for, is the first submenu of a stored menu. ShowPopupMenu returns once the popup
 * is open, while TrackPopupMenu runs a message loop around it until it closes. SaveState also
 * keeps the default buttons that LoadState gives its bars, and ResetState drops them.
 */
#include "core/ZynContextMenuManager.h"

#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynRegistry.h"
#include "core/ZynValueScope.h"
#include "core/ZynWorkspace.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynMenuCache.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynTearOffIds.h"

namespace
{

CZynContextMenuManager* theManager = nullptr;

bool IsDialogWithMenus(const CWnd* window)
{
    return IsOfClass(window, {"CZynDialog", "CZynPropertyPage"});
}

}

CZynContextMenuManager* GetContextMenuManager()
{
    return theManager;
}

CZynContextMenuManager::CZynContextMenuManager()
{
    theManager = this;
}

CZynContextMenuManager::~CZynContextMenuManager()
{
    for (auto& [id, menu] : m_Menus)
        DestroyMenu(menu);
    for (auto& [id, buttons] : m_MenuDefaultItems)
        DeleteButtons(buttons);
    // A manager created later has taken the place of this one, and its pointer must survive.
    if (theManager == this)
        theManager = nullptr;
}

void CZynContextMenuManager::DeleteButtons(CObList& lstButtons)
{
    while (!lstButtons.IsEmpty())
        delete lstButtons.RemoveHead();
}

BOOL CZynContextMenuManager::AddMenu(LPCTSTR lpszName, UINT uiMenuResId)
{
    CMenu menu;
    // Detach hands the menu over; otherwise the destructor of the local CMenu would destroy what
    // m_Menus now holds.
    return menu.LoadMenu(uiMenuResId) && AddMenu(lpszName, uiMenuResId, menu.Detach());
}

BOOL CZynContextMenuManager::AddMenu(LPCTSTR lpszName, UINT uiMenuResId, HMENU hMenu)
{
    if (!IsMenu(hMenu))
        return FALSE;
    HMENU& hOld = m_Menus[uiMenuResId];
    // A new menu under a known id replaces the old one, whose names and cache entry go first;
    // GetSubMenu needs the old menu alive, so DestroyMenu comes last. The same handle again only
    // adds a name. After FALSE the handle still belongs to the caller.
    if (hOld && hOld != hMenu) {
        std::erase_if(m_MenuNames, [&](auto& entry) { return entry.second == hOld; });
        GetMenuCache().RemoveMenuBar(GetSubMenu(hOld, 0));
        DestroyMenu(hOld);
    }
    hOld = hMenu;
    m_MenuNames[lpszName] = hMenu;
    return TRUE;
}

void CZynContextMenuManager::GetMenuNames(CStringList& listOfNames) const
{
    listOfNames.RemoveAll();
    for (auto& [name, menu] : m_MenuNames)
        listOfNames.AddTail(name);
}

HMENU CZynContextMenuManager::GetMenuByName(LPCTSTR lpszName, UINT* puiOrigResID) const
{
    auto found = m_MenuNames.find(lpszName);
    if (found == m_MenuNames.end())
        return nullptr;
    // The id is written only if the name is known; otherwise the caller's variable stays as it
    // was.
    if (puiOrigResID) {
        *puiOrigResID = 0;
        for (auto& [id, menu] : m_Menus)
            if (menu == found->second)
                *puiOrigResID = id;
    }
    return found->second;
}

// --- Showing them

CZynPopupMenu* CZynContextMenuManager::ShowPopupMenu(HMENU hmenuPopup, int x, int y, CWnd* pWndOwner, BOOL bOwnMessage,
                                                     BOOL bAutoDestroy, BOOL bRightAlign)
{
    if (!bOwnMessage && IsDialogWithMenus(pWndOwner))
        return nullptr;
    if (CZynTearOffIds* pIds = GetTearOffIds())
        pIds->SetupMenu(hmenuPopup);
    if (m_bTrackMode)
        bOwnMessage = TRUE;
    // Unless the owner wants the messages itself, the menu belongs to the first window above it
    // that is no child.
    if (!bOwnMessage)
        while (pWndOwner && (pWndOwner->GetStyle() & WS_CHILD))
            pWndOwner = pWndOwner->GetParent();

    CZynPopupMenu* pMenu = nullptr;
    if (m_pMenuClass) {
        CObject* pObject = m_pMenuClass->CreateObject();
        pMenu = DYNAMIC_DOWNCAST(CZynPopupMenu, pObject);
        // A class that does not derive from CZynPopupMenu is given up, and the standard popup
        // takes its place.
        if (!pMenu)
            delete pObject;
    }
    if (!pMenu)
        pMenu = new CZynPopupMenu;
    pMenu->m_bOwnsMenu = FALSE;
    pMenu->m_hwndRequester = AfxGetSafeHwnd(pWndOwner);
    pMenu->SetRightAlign(bRightAlign);
    pMenu->m_bTracking = m_bTrackMode;
    if (!m_bKeepActivePopup)
        CZynPopupMenu::CloseAllMenus();
    return pMenu->Create(pWndOwner, x, y, hmenuPopup, FALSE, bOwnMessage) ? pMenu : nullptr;
}

BOOL CZynContextMenuManager::ShowPopupMenu(UINT uiMenuResId, int x, int y, CWnd* pWndOwner, BOOL bOwnMessage,
                                           BOOL bRightAlign)
{
    auto found = m_Menus.find(uiMenuResId);
    HMENU hPopup = found == m_Menus.end() ? nullptr : GetSubMenu(found->second, 0);
    if (!hPopup)
        return FALSE;
    // A context menu called by keyboard comes with -1, -1 and opens near the owner's upper left
    // corner.
    if (x == -1 && y == -1 && AfxGetSafeHwnd(pWndOwner)) {
        CPoint point(5, 5);
        pWndOwner->ClientToScreen(&point);
        x = point.x, y = point.y;
    }
    return ShowPopupMenu(hPopup, x, y, pWndOwner, bOwnMessage, TRUE, bRightAlign) != nullptr;
}

UINT CZynContextMenuManager::TrackPopupMenu(HMENU hmenuPopup, int x, int y, CWnd* pWndOwner, BOOL bRightAlign)
{
    // Starts at 0, so that a menu closed without a choice does not return the command of an
    // earlier one.
    m_nLastCommand = 0;
    CWinThread* pThread = AfxGetThread();
    if (!pThread)
        return 0;
    const HWND hwndOwner = AfxGetSafeHwnd(pWndOwner);
    HWND hwndMenu = nullptr;
    CZynValueScope tracking(m_bTracking, TRUE);
    m_bCancelTracking = FALSE;
    {
        // This scope ends as soon as the popup exists, while the one for m_bTracking lasts through
        // the loop.
        CZynValueScope trackMode(m_bTrackMode, TRUE);
        hwndMenu = AfxGetSafeHwnd(ShowPopupMenu(hmenuPopup, x, y, pWndOwner, TRUE, TRUE, bRightAlign));
    }
    // Without a frame of the library nobody hands the menus their input.
    const bool bOwnInput = !CZynLibraryFrame::Around(pWndOwner);
    const MSG* pEnd = nullptr;
    MSG msg{};
    LONG nIdle = 0;
    while (IsWindow(hwndMenu) && !pEnd) {
        while (IsWindow(hwndMenu) && !pEnd && PeekMessageW(&msg, nullptr, 0, 0, PM_REMOVE)) {
            if (msg.message == WM_QUIT) {
                // PeekMessageW has taken WM_QUIT from the queue; posted again, it also ends the
                // loop that called this one.
                PostQuitMessage(int(msg.wParam));
                ::DestroyWindow(hwndMenu);
                return 0;
            }
            if (EndsTracking(msg)) {
                // Both loops now stop before the next PeekMessageW, so msg still holds this
                // message when it is posted again below.
                pEnd = &msg;
            } else if (!(bOwnInput && CZynPopupMenu::TranslateInput(msg)) && !pThread->PreTranslateMessage(&msg)) {
                TranslateMessage(&msg);
                DispatchMessageW(&msg);
            }
            if (pThread->IsIdleMessage(&msg))
                nIdle = 0;
        }
        if (pEnd || !IsWindow(hwndMenu))
            break;
        // Looked at once the queue is empty: a cancelled menu, or a watched owner that is gone,
        // ends the loop without a command.
        if (m_bCancelTracking || (m_bWatchOwner && hwndOwner && !IsWindow(hwndOwner))) {
            m_nLastCommand = 0;
            ::DestroyWindow(hwndMenu);
            break;
        }
        if (!pThread->OnIdle(nIdle++))
            WaitMessage();
    }
    m_bCancelTracking = FALSE;
    if (!pEnd)
        return m_nLastCommand;
    ::DestroyWindow(hwndMenu);
    if (msg.message != UINT(WM_KEYDOWN)) // Escape was the menu's, and would close a dialog next
        PostMessageW(msg.hwnd, msg.message, msg.wParam, msg.lParam); // the click reaches whom it was meant for
    return 0;
}

// A press on a title bar or frame ends the menu in any case, Escape and the right button only if
// their flags are set.
BOOL CZynContextMenuManager::EndsTracking(const MSG& msg) const
{
    return msg.message == WM_NCLBUTTONDOWN ||
           (msg.message == WM_KEYDOWN && msg.wParam == VK_ESCAPE && m_bCloseOnEscape) ||
           (msg.message == WM_RBUTTONDOWN && m_bCloseOnRightButton);
}

// --- What users made of them

void CZynContextMenuManager::CopyButtons(const CObList& lstFrom, CObList& lstTo)
{
    for (POSITION pos = lstFrom.GetHeadPosition(); pos;) {
        auto* pButton = static_cast<CZynToolbarButton*>(lstFrom.GetNext(pos));
        // Goes by the runtime class so that a derived button stays what it is. The copies are
        // added to what lstTo holds and belong to it.
        auto* pCopy = static_cast<CZynToolbarButton*>(pButton->GetRuntimeClass()->CreateObject());
        pCopy->CopyFrom(*pButton);
        lstTo.AddTail(pCopy);
    }
}

BOOL CZynContextMenuManager::SaveState(LPCTSTR lpszProfileName)
{
    const CString strSection = GetRegistryPath(u"ZylContextMenuManager", lpszProfileName);
    for (auto& [id, menu] : m_Menus) {
        HMENU hPopup = GetSubMenu(menu, 0);
        CZynPopupMenuBar bar; // which needs no window to read and write items
        // The cache comes first because it holds the customized items; the plain menu is only
        // imported if it has none. A failure ends the loop, with the menus before it already
        // saved.
        if (!GetMenuCache().LoadMenuBar(hPopup, bar) && !bar.ImportFromMenu(hPopup, TRUE))
            return FALSE;
        bar.BuildDefaultItems(id);
        bar.SaveState(strSection, 0, id);
        CObList& lstItems = m_MenuDefaultItems[id];
        DeleteButtons(lstItems);
        // The bar ends with this turn of the loop, so its original buttons are kept as copies,
        // after the earlier ones are deleted.
        CopyButtons(bar.m_OrigButtons, lstItems);
    }
    return TRUE;
}

BOOL CZynContextMenuManager::LoadState(LPCTSTR lpszProfileName)
{
    const CString strSection = GetRegistryPath(u"ZylContextMenuManager", lpszProfileName);
    for (auto& [id, menu] : m_Menus) {
        HMENU hPopup = GetSubMenu(menu, 0);
        CZynPopupMenuBar bar;
        // The defaults must be in the bar before it reads its state. Only a state that could be
        // read reaches the cache; otherwise the entry there stays.
        CopyButtons(m_MenuDefaultItems[id], bar.m_OrigButtons);
        if (bar.LoadState(strSection, 0, id))
            GetMenuCache().SaveMenuBar(hPopup, bar);
    }
    return TRUE;
}

BOOL CZynContextMenuManager::ResetState()
{
    for (auto& [id, menu] : m_Menus)
        GetMenuCache().RemoveMenuBar(GetSubMenu(menu, 0));
    // The lists hold bare pointers, so the buttons are deleted before clear drops them. Until the
    // next SaveState, LoadState has no defaults to pass on.
    for (auto& [id, buttons] : m_MenuDefaultItems)
        DeleteButtons(buttons);
    m_MenuDefaultItems.clear();
    return TRUE;
}
