/*
 * Keeps context menus by resource id and by name, opens them as themed popups and stores what
 * users have arranged in them. Menus are either shown, with the command going to a window, or
 * tracked, where a message loop of its own runs until the menu is gone and the command is
 * returned. TrackContextMenu and ShowSystemMenu lead into tracking, and a hook sends calls for the
 * system's menu there too. All of them share one current manager, which its constructor enters and
 * its destructor takes out. Arrangements live in the menu cache, keyed by the popup's handle, and
 * SaveState and LoadState carry them to and from the registry.
 */
#include "app/ZynContextMenuManager.h"

#include <algorithm>
#include <optional>

#include "app/ZynWorkspace.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynRegistry.h"
#include "core/ZynValueScope.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynMenuCache.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynPopupMenuBar.h"
#include "menus/ZynTearOffIds.h"
#include "platform/user/MenuLook.h"
#include "theme/ZynVisualManager.h"

namespace
{

// The manager created last. It is not owned here: whoever made it destroys it.
CZynContextMenuManager* theManager = nullptr;

bool IsDialogWithMenus(const CWnd* window)
{
    return IsOfClass(window, {"CZynDialog", "CZynPropertyPage"});
}

// A dialog before the frame leads with them from control to control, and Escape would close it. Likewise it would end
// the field in which something is renamed.
bool KeepsKeys(const CWnd* owner)
{
    // Goes by the top-level window, so that a control deep inside a dialog counts as well. A null
    // owner is neither an edit nor in a dialog.
    const HWND root = ::GetAncestor(AfxGetSafeHwnd(owner), GA_ROOT);
    return IsOfClass(owner, "CEdit") || IsOfClass(CWnd::FromHandlePermanent(root), {"CDialog", "CPropertySheet"});
}

// What users choose from a tracked menu is meant, also while they customize the others.
class CustomizingPause
{
public:
    // Turns the mode off and remembers in one step what it was, so that pauses may nest: an inner
    // one finds FALSE and leaves the mode alone at its end.
    CustomizingPause() : m_wasOn(std::exchange(CZynToolBar::m_bCustomizeMode, FALSE)) {}
    ~CustomizingPause()
    {
        if (!m_wasOn || (m_sheet && !::IsWindow(m_sheet))) // closed meanwhile
            return;
        CZynToolBar::m_bCustomizeMode = TRUE;
        CZynToolBar::ForEachToolBar([](CZynToolBar& bar) { bar.Invalidate(); }); // painted as they are at work
    }

private:
    BOOL m_wasOn;
    // A handle rather than a pointer, because the sheet may be destroyed while the menu is open,
    // and IsWindow can still be asked about a handle.
    HWND m_sheet = AfxGetSafeHwnd(CZynToolBar::m_pCustomizeSheet);
};

bool IsKey(const MSG& msg)
{
    return msg.message == WM_KEYDOWN || msg.message == WM_SYSKEYDOWN;
}

}

CZynContextMenuManager* GetContextMenuManager()
{
    return theManager;
}

UINT TrackContextMenu(HMENU menu, CPoint point, CWnd* owner, BOOL rightAlign)
{
    // TrackInTheme declines when there is no manager class, so this call cannot come back here
    // through the hook and go round forever.
    if (!theManager && !CZynVisualManager::GetManagerClass())
        return UINT(::TrackPopupMenu(menu, TPM_RETURNCMD | TPM_NONOTIFY, point.x, point.y, 0, *owner, nullptr));
    // Declared before the scope below, which refers to a member of the manager: destruction runs
    // backwards, so the flag is restored while a temporary manager still exists.
    std::optional<CZynContextMenuManager> forThisMenu; // which is the program's while it lives
    if (!theManager)
        forThisMenu.emplace();
    // A menu that is being customized stays open below the one for its item.
    const BOOL isCustomized = CZynToolBar::m_bCustomizeMode && DYNAMIC_DOWNCAST(CZynPopupMenuBar, owner);
    // The menu may be destroyed during tracking. Its handle is looked up again afterwards, and a
    // window that is gone gives null instead of a dangling pointer.
    const HWND customized = isCustomized ? AfxGetSafeHwnd(CZynPopupMenu::GetActiveMenu()) : nullptr;
    // An already set flag is kept; customizing can only add to it.
    CZynValueScope<BOOL> keep(theManager->m_bKeepActivePopup, isCustomized || theManager->m_bKeepActivePopup);
    const UINT command = theManager->TrackPopupMenu(menu, point.x, point.y, owner, rightAlign);
    if (auto* open = DYNAMIC_DOWNCAST(CZynPopupMenu, CWnd::FromHandlePermanent(customized)))
        CZynPopupMenu::SetActiveMenu(open);
    return command;
}

namespace
{

// Looks for items that are drawn by their owner or carry bitmaps, in submenus at any depth. One
// such item is enough to leave the whole menu to the system. For an invalid handle the count is
// -1, so the loop does not run and the answer is false.
bool HasOwnPictures(HMENU menu)
{
    for (int i = 0, count = GetMenuItemCount(menu); i < count; ++i) {
        MENUITEMINFO item{};
        item.cbSize = sizeof item;
        // Each flag fills in the fields tested below: type, submenu, the two check marks and the
        // item's bitmap.
        item.fMask = MIIM_FTYPE | MIIM_SUBMENU | MIIM_CHECKMARKS | MIIM_BITMAP;
        if (GetMenuItemInfoW(menu, UINT(i), TRUE, &item) &&
            ((item.fType & (MFT_OWNERDRAW | MFT_BITMAP)) || item.hbmpItem || item.hbmpChecked || item.hbmpUnchecked ||
             (item.hSubMenu && HasOwnPictures(item.hSubMenu))))
            return true;
    }
    return false;
}

// Whoever calls the system's menu gets that of the theme, as soon as one is worn.
std::optional<UINT> TrackInTheme(HMENU menu, UINT flags, POINT position, HWND window)
{
    // An empty result means that the system should show the menu. That differs from a result of 0,
    // which says that it was shown and nothing was chosen. Tracking needs the thread object of MFC
    // for its loop, so threads without one are left to the system.
    if (!CZynVisualManager::GetManagerClass() || !AfxGetThread() || HasOwnPictures(menu))
        return std::nullopt;
    // Of the flags only the right alignment is passed on.
    return TrackContextMenu(menu, position, CWnd::FromHandle(window), (flags & TPM_RIGHTALIGN) != 0);
}

// Registers the hook while static objects are initialized. The comma expression merely gives the
// constant a value.
const bool isInstalled = (platform::SetPopupMenuLook(TrackInTheme), true);

}

void ShowSystemMenu(CWnd* window, CPoint point)
{
    // FALSE asks for the window's own copy of the menu, so the changes below affect this window
    // alone.
    const CMenu* menu = window->GetStyle() & WS_SYSMENU ? window->GetSystemMenu(FALSE) : nullptr;
    if (!menu)
        return;
    // Leaves out commands that the menu lacks, for which GetMenuState returns -1.
    const auto enable = [menu](UINT command, bool enabled) {
        if (::GetMenuState(menu->m_hMenu, command, MF_BYCOMMAND) != UINT(-1))
            ::EnableMenuItem(menu->m_hMenu, command, MF_BYCOMMAND | (enabled ? MF_ENABLED : MF_GRAYED));
    };
    // Taken before tracking, during which the window may be closed; afterwards only the handle is
    // used.
    const HWND hwnd = window->m_hWnd;
    const bool zoomed = ::IsZoomed(hwnd), iconic = ::IsIconic(hwnd);
    enable(SC_RESTORE, zoomed || iconic);
    enable(SC_MAXIMIZE, !zoomed && (window->GetStyle() & WS_MAXIMIZEBOX));
    // With a monitor that begins at 0, a corner at -8 moves to 0.
    if (zoomed) // its corner lies beside the monitor
        point.x = std::max(point.x, CZynCommonTools::GetMonitorRectFromWindow(window).left);
    // The command is returned rather than sent, so it has to be posted to the window as the system
    // would do it.
    const UINT command = TrackContextMenu(menu->m_hMenu, point, window);
    if (command && ::IsWindow(hwnd))
        ::PostMessageW(hwnd, WM_SYSCOMMAND, command, 0);
}

CZynContextMenuManager::CZynContextMenuManager()
{
    theManager = this;
}

CZynContextMenuManager::~CZynContextMenuManager()
{
    // Destroying a menu takes its submenus along, so the popups need no call of their own.
    for (auto& [id, menu] : m_Menus)
        DestroyMenu(menu);
    for (auto& [id, buttons] : m_MenuDefaultItems)
        DeleteButtons(buttons);
    // A manager made later may have taken the place, and it must stay.
    if (theManager == this)
        theManager = nullptr;
}

// The list holds bare pointers and would not delete the buttons itself.
void CZynContextMenuManager::DeleteButtons(CObList& buttons)
{
    while (!buttons.IsEmpty())
        delete buttons.RemoveHead();
}

BOOL CZynContextMenuManager::AddMenu(LPCTSTR name, UINT menuResId)
{
    CMenu menu;
    // Detach hands the menu over; otherwise the local object would destroy it on return.
    return menu.LoadMenu(menuResId) && AddMenu(name, menuResId, menu.Detach());
}

BOOL CZynContextMenuManager::AddMenu(LPCTSTR name, UINT menuResId, HMENU menu)
{
    if (!IsMenu(menu))
        return FALSE;
    // A new id creates an entry with a null handle here, which the assignment below fills.
    HMENU& old = m_Menus[menuResId];
    if (old && old != menu) {
        // Names that point to the old menu have to go before its handle becomes invalid. The cache
        // is cleared first as well, because its key is the submenu, which can no longer be asked
        // for after DestroyMenu. Adding the same handle again skips all this and only adds a name.
        std::erase_if(m_MenuNames, [&](auto& entry) { return entry.second == old; });
        GetMenuCache().RemoveMenuBar(GetSubMenu(old, 0));
        DestroyMenu(old);
    }
    old = menu;
    m_MenuNames[name] = menu;
    return TRUE;
}

void CZynContextMenuManager::GetMenuNames(CStringList& listOfNames) const
{
    listOfNames.RemoveAll();
    for (auto& [name, menu] : m_MenuNames)
        listOfNames.AddTail(name);
}

HMENU CZynContextMenuManager::GetMenuByName(LPCTSTR name, UINT* puiOrigResID) const
{
    auto found = m_MenuNames.find(name);
    if (found == m_MenuNames.end())
        return nullptr;
    // Names lead to handles, not to ids, so the id is searched for by the handle.
    if (puiOrigResID) {
        *puiOrigResID = 0;
        for (auto& [id, menu] : m_Menus)
            if (menu == found->second)
                *puiOrigResID = id;
    }
    return found->second;
}

// --- Showing them

CZynPopupMenu* CZynContextMenuManager::ShowPopupMenu(HMENU hmenuPopup, int x, int y, CWnd* wndOwner, BOOL ownMessage,
                                                     BOOL autoDestroy, BOOL rightAlign)
{
    if (!ownMessage && IsDialogWithMenus(wndOwner))
        return nullptr;
    if (CZynTearOffIds* ids = GetTearOffIds())
        ids->SetupMenu(hmenuPopup);
    // A tracked menu has to report to its requester, whatever the caller asked for.
    if (m_bTrackMode)
        ownMessage = TRUE;
    // Climbs from child windows to the first window that is not one, normally the frame, which
    // then gets the commands.
    if (!ownMessage)
        while (wndOwner && (wndOwner->GetStyle() & WS_CHILD))
            wndOwner = wndOwner->GetParent();
    // The handle is read before the menus are closed, since the owner may be destroyed with them
    // and the pointer could not be used then.
    const HWND hwndOwner = AfxGetSafeHwnd(wndOwner);
    if (!m_bKeepActivePopup)
        CZynPopupMenu::CloseAllMenus(wndOwner);
    if (hwndOwner && !IsWindow(hwndOwner))
        return nullptr; // it stood in one of them

    CZynPopupMenu* menu = nullptr;
    // An object of a class that is no popup menu is deleted, and the standard menu takes its
    // place.
    if (m_pMenuClass) {
        CObject* object = m_pMenuClass->CreateObject();
        menu = DYNAMIC_DOWNCAST(CZynPopupMenu, object);
        if (!menu)
            delete object;
    }
    if (!menu)
        menu = new CZynPopupMenu;
    // The handle stays with the caller or with m_Menus, so that the menu can be shown again.
    menu->m_bOwnsMenu = FALSE;
    menu->m_hwndRequester = hwndOwner;
    menu->SetRightAlign(rightAlign);
    // Copied into the menu, because the manager's flag is reset as soon as the menu has been made.
    menu->m_bTracking = m_bTrackMode;
    return menu->Create(wndOwner, x, y, hmenuPopup, FALSE, ownMessage) ? menu : nullptr;
}

BOOL CZynContextMenuManager::ShowPopupMenu(UINT menuResId, int x, int y, CWnd* wndOwner, BOOL ownMessage,
                                           BOOL rightAlign)
{
    auto found = m_Menus.find(menuResId);
    // A menu resource is a bar; the popup is its first submenu.
    HMENU popup = found == m_Menus.end() ? nullptr : GetSubMenu(found->second, 0);
    if (!popup)
        return FALSE;
    // Windows sends -1, -1 when the menu is called by keyboard. It then opens just inside the
    // owner: with the client area at 200, 100 on the screen, at 205, 105.
    if (x == -1 && y == -1 && AfxGetSafeHwnd(wndOwner)) {
        CPoint point(5, 5);
        wndOwner->ClientToScreen(&point);
        x = point.x, y = point.y;
    }
    return ShowPopupMenu(popup, x, y, wndOwner, ownMessage, TRUE, rightAlign) != nullptr;
}

UINT CZynContextMenuManager::TrackPopupMenu(HMENU hmenuPopup, int x, int y, CWnd* wndOwner, BOOL rightAlign)
{
    // Cleared first, so that a menu closed without a choice returns 0 and not the command of an
    // earlier one.
    m_nLastCommand = 0;
    CWinThread* thread = AfxGetThread();
    if (!thread)
        return 0;
    const HWND hwndOwner = AfxGetSafeHwnd(wndOwner);
    HWND hwndMenu = nullptr;
    if (!m_bKeepActivePopup)
        CZynPopupMenu::CloseAllMenus(wndOwner); // while it is known whether they are being customized
    if (hwndOwner && !IsWindow(hwndOwner))
        return 0; // it stood in one of them
    CZynValueScope tracking(m_bTracking, TRUE);
    const CustomizingPause pause;
    m_bCancelTracking = FALSE;
    {
        // Set only while the menu is made. Menus that open later, from messages handled in the
        // loop, must not count as tracked.
        CZynValueScope trackMode(m_bTrackMode, TRUE);
        hwndMenu = AfxGetSafeHwnd(ShowPopupMenu(hmenuPopup, x, y, wndOwner, TRUE, TRUE, rightAlign));
    }
    // Without a frame of the library nobody hands the menus their input.
    const bool ownInput = !CZynLibraryFrame::Around(wndOwner);
    // Keys can need the menu's own handling even where the mouse does not, as for an edit field
    // inside a frame.
    const bool ownKeys = ownInput || KeepsKeys(wndOwner);
    const MSG* end = nullptr;
    MSG msg{};
    LONG idle = 0;
    // The handle shows when the menu has closed itself. If none could be made it is null, and the
    // loop does not run at all.
    while (IsWindow(hwndMenu) && !end) {
        while (IsWindow(hwndMenu) && !end && PeekMessageW(&msg, nullptr, 0, 0, PM_REMOVE)) {
            if (msg.message == WM_QUIT) {
                // Posted again, so that the loop outside this one ends too.
                PostQuitMessage(int(msg.wParam));
                ::DestroyWindow(hwndMenu);
                return 0;
            }
            if (EndsTracking(msg)) {
                // Both loops stop here, so msg still holds this message when it is looked at
                // below.
                end = &msg;
            } else if (!((IsKey(msg) ? ownKeys : ownInput) && CZynPopupMenu::TranslateInput(msg)) &&
                       !thread->PreTranslateMessage(&msg)) {
                TranslateMessage(&msg);
                DispatchMessageW(&msg);
            }
            if (thread->IsIdleMessage(&msg))
                idle = 0;
        }
        if (end || !IsWindow(hwndMenu))
            break;
        // Looked at once the queue is empty: CancelTracking only sets a flag, and the menu closes
        // here.
        if (m_bCancelTracking || (m_bWatchOwner && hwndOwner && !IsWindow(hwndOwner))) {
            m_nLastCommand = 0;
            ::DestroyWindow(hwndMenu);
            break;
        }
        // Idle work goes on with a rising count until OnIdle has no more to do; then the thread
        // sleeps until a message comes.
        if (!thread->OnIdle(idle++))
            WaitMessage();
    }
    m_bCancelTracking = FALSE;
    // The menu went by itself or was cancelled. SetLastCommand has left the choice, if there was
    // one.
    if (!end)
        return m_nLastCommand;
    ::DestroyWindow(hwndMenu);
    // Escape was the menu's, and would close a dialog next. A frame's icon would open the menu again.
    if (msg.message != UINT(WM_KEYDOWN) && !(msg.message == UINT(WM_NCLBUTTONDOWN) && msg.wParam == HTSYSMENU))
        PostMessageW(msg.hwnd, msg.message, msg.wParam, msg.lParam); // the click reaches whom it was meant for
    return 0;
}

BOOL CZynContextMenuManager::EndsTracking(const MSG& msg) const
{
    // A press on a window's frame ends tracking in any case, the other two only if their flags are
    // set.
    return msg.message == WM_NCLBUTTONDOWN ||
           (msg.message == WM_KEYDOWN && msg.wParam == VK_ESCAPE && m_bCloseOnEscape) ||
           (msg.message == WM_RBUTTONDOWN && m_bCloseOnRightButton);
}

// --- What users made of them

void CZynContextMenuManager::CopyButtons(const CObList& from, CObList& to)
{
    for (POSITION pos = from.GetHeadPosition(); pos;) {
        auto* button = static_cast<CZynToolbarButton*>(from.GetNext(pos));
        // Made from the runtime class, so that a derived button stays one. Copies are appended, so
        // the target should be empty.
        auto* copy = static_cast<CZynToolbarButton*>(button->GetRuntimeClass()->CreateObject());
        copy->CopyFrom(*button);
        to.AddTail(copy);
    }
}

BOOL CZynContextMenuManager::SaveState(LPCTSTR profileName)
{
    const CString section = GetRegistryPath(u"ZylContextMenuManager", profileName);
    for (auto& [id, menu] : m_Menus) {
        HMENU popup = GetSubMenu(menu, 0);
        CZynPopupMenuBar bar; // which needs no window to read and write items
        // An arrangement in the cache comes first; without one the items are read from the menu.
        // If both fail, saving stops, with the menus before this one already written.
        if (!GetMenuCache().LoadMenuBar(popup, bar) && !bar.ImportFromMenu(popup, TRUE))
            return FALSE;
        bar.BuildDefaultItems(id);
        bar.SaveState(section, 0, id);
        // The bar ends with this pass, so copies of its original buttons are kept. A later
        // LoadState in the same run starts from them.
        CObList& items = m_MenuDefaultItems[id];
        DeleteButtons(items);
        CopyButtons(bar.m_OrigButtons, items);
    }
    return TRUE;
}

BOOL CZynContextMenuManager::LoadState(LPCTSTR profileName)
{
    const CString section = GetRegistryPath(u"ZylContextMenuManager", profileName);
    for (auto& [id, menu] : m_Menus) {
        HMENU popup = GetSubMenu(menu, 0);
        CZynPopupMenuBar bar;
        if (const CObList& items = m_MenuDefaultItems[id]; !items.IsEmpty())
            CopyButtons(items, bar.m_OrigButtons);
        else
            bar.BuildDefaultItems(id); // nothing was saved since the start
        // A menu for which nothing could be loaded keeps what the cache has for it.
        if (bar.LoadState(section, 0, id))
            GetMenuCache().SaveMenuBar(popup, bar);
    }
    return TRUE;
}

BOOL CZynContextMenuManager::ResetState()
{
    for (auto& [id, menu] : m_Menus)
        GetMenuCache().RemoveMenuBar(GetSubMenu(menu, 0));
    // The buttons have to be deleted before the map is cleared, which would only drop the
    // pointers. What is stored in the registry stays.
    for (auto& [id, buttons] : m_MenuDefaultItems)
        DeleteButtons(buttons);
    m_MenuDefaultItems.clear();
    return TRUE;
}
