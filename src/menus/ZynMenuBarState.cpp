// What the menu bar remembers of each menu that it shows, and how the program's own menus come back.
#include "app/ZynWorkspace.h"
#include "bars/toolbars/ButtonList.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/ZynMessages.h"
#include "core/ZynRegistry.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynMenuBar.h"
#include "menus/ZynMenuCache.h"
#include "menus/ZynTearOffIds.h"

namespace
{
constexpr LPCTSTR Section = u"ZylMenuBar";
constexpr UINT UnnamedMenu = 0xFFFE0000; // told in place of a resource, by frames that answer help themselves

// The caller owns the menu and must destroy it or hand it on. Id 0 and a missing resource both
// give null.
HMENU LoadMenuResource(UINT id)
{
    const LPCTSTR name = MAKEINTRESOURCEW(id);
    return id ? ::LoadMenuW(AfxFindResourceHandle(name, RT_MENU), name) : nullptr;
}
}

// The commands at the right end are the application's, not the user's.
void CZynMenuBar::Serialize(CArchive& archive)
{
    // Goes before the base class, so the commands get into neither the cache nor a stored state.
    // They are missing from the bar afterwards until RestoreCommandButtons is called.
    RemoveCommandButtons();
    CZynToolBar::Serialize(archive);
}

// Templates without a shared menu are left out, so callers may use the handle unchecked. The list
// is empty when the bar doesn't handle template menus.
std::vector<CMultiDocTemplate*> CZynMenuBar::GetMenuTemplates() const
{
    std::vector<CMultiDocTemplate*> templates;
    const CWinApp* app = m_bTemplateMenus ? AfxGetApp() : nullptr;
    for (POSITION pos = app ? app->GetFirstDocTemplatePosition() : nullptr; pos;) {
        auto* menuTemplate = DYNAMIC_DOWNCAST(CMultiDocTemplate, app->GetNextDocTemplate(pos));
        if (menuTemplate && menuTemplate->m_hMenuShared)
            templates.push_back(menuTemplate);
    }
    return templates;
}

// Fills m_OrigButtons with what the resource holds now, as the measure for LoadLastOriginalState.
// The list is emptied first, also where smart update is off, so the originals of the menu before
// can't be taken for this one's.
void CZynMenuBar::LoadResourceButtons(UINT menuId)
{
    DeleteAll(m_OrigButtons);
    const CZynWorkspace* workspace = GetWorkspace();
    if (!workspace || !workspace->m_bResourceSmartUpdate)
        return;
    HMENU menu = LoadMenuResource(menuId);
    for (int i = 0, count = menu ? ::GetMenuItemCount(menu) : 0; i < count; i++) {
        const UINT id = ::GetMenuItemID(menu, i);
        // GetMenuItemID returns -1 for an item that opens a submenu. Such an item has no id, which
        // is why its text is fetched by position.
        if (id == CZynToolbarMenuButton::SubMenu) {
            auto* button = static_cast<CZynToolbarMenuButton*>(m_pMenuButtonClass->CreateObject());
            button->m_nID = id;
            button->CreateFromMenu(::GetSubMenu(menu, i));
            CMenu::FromHandle(menu)->GetMenuString(UINT(i), button->m_strText, MF_BYPOSITION);
            m_OrigButtons.AddTail(button);
        } else {
            auto* button = new CZynToolbarButton(id, CZynToolbarButton::NoImage);
            // A separator has the id 0.
            button->m_nStyle = id ? 0 : UINT(CZynToolbarButton::Separator);
            m_OrigButtons.AddTail(button);
        }
    }
    ::DestroyMenu(menu);
}

// States of older versions may hold no texts.
static BOOL HasOtherTexts(const CZynToolbarButton& stored, const CZynToolbarButton& own)
{
    // An empty stored text says nothing and counts as equal.
    if (!stored.m_strText.IsEmpty() && stored.m_strText != own.m_strText)
        return TRUE;
    const auto* storedMenu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, &stored);
    const auto* ownMenu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, &own);
    if (!storedMenu || !ownMenu)
        return FALSE;
    // Both lists are walked side by side down through the submenus, up to the end of the shorter
    // one; items beyond it aren't compared.
    for (POSITION pos = storedMenu->GetItems().GetHeadPosition(), posOwn = ownMenu->GetItems().GetHeadPosition();
         pos && posOwn;) {
        const auto* item = static_cast<CZynToolbarButton*>(storedMenu->GetItems().GetNext(pos));
        if (HasOtherTexts(*item, *static_cast<CZynToolbarButton*>(ownMenu->GetItems().GetNext(posOwn))))
            return TRUE;
    }
    return FALSE;
}

// Menus aren't merged item by item: a changed or translated resource takes the place of what was stored. Where nobody
// knows what it was, the user's menus stay.
BOOL CZynMenuBar::LoadLastOriginalState(CZynRegistry& registry)
{
    ButtonList stored;
    // Without stored originals the answer is "unchanged", and the user's menu is kept.
    if (!registry.Read(u"OriginalItems", stored.m_buttons, RUNTIME_CLASS(CZynToolbarButton)))
        return FALSE;
    // A different count settles it, and the loop is then skipped. The result also stays in the
    // member, where LoadMenuState reads it once the base class is done.
    m_bMergeChanged = stored.m_buttons.GetCount() != m_OrigButtons.GetCount();
    for (POSITION pos = stored.m_buttons.GetHeadPosition(), own = m_OrigButtons.GetHeadPosition();
         pos && own && !m_bMergeChanged;) {
        const auto* button = static_cast<CZynToolbarButton*>(stored.m_buttons.GetNext(pos));
        const auto* now = static_cast<CZynToolbarButton*>(m_OrigButtons.GetNext(own));
        m_bMergeChanged = !button->CompareWith(*now) || HasOtherTexts(*button, *now);
    }
    return m_bMergeChanged;
}

// Puts one menu into the bar and then into the cache: the user's stored one if it still fits the
// resource, otherwise one built from the handle, to which the owner may add its own buttons.
void CZynMenuBar::LoadMenuState(LPCTSTR path, int index, HMENU menu, UINT resourceId, UINT stateId)
{
    if (!menu)
        return;
    const HWND hwnd = m_hWnd;
    LoadResourceButtons(resourceId);
    // The bar is used for one menu after another, and a TRUE left from the last would throw away
    // this one's state.
    m_bMergeChanged = FALSE;
    // A state that loads but leaves the bar empty counts as not loaded.
    const BOOL isLoaded = CZynToolBar::LoadState(path, index, stateId) && !m_bMergeChanged && GetCount() > 0;
    if (!isLoaded) {
        CWnd* owner = GetCommandTarget();
        if (!owner)
            return;
        BuildFromMenu(menu);
        const UINT id = !resourceId && owner->SendMessage(WM_HELPHITTEST) ? UnnamedMenu : resourceId;
        owner->SendMessage(ZYLTOOLBAR_RESETMENU, id);
        // The owner may destroy the bar while it handles the message. The handle was copied
        // beforehand, so this test needs no member.
        if (!::IsWindow(hwnd))
            return;
    }
    GetMenuCache().SaveMenuBar(menu, *this);
}

// The last step wherever menus have passed through the bar: the current one returns from the
// cache. Callers have switched the maximized mode off before and pass what it was.
void CZynMenuBar::ReloadCurrentMenu(BOOL wasMaximized)
{
    const BOOL isReloaded = GetMenuCache().LoadMenuBar(m_hMenu, *this);
    if (wasMaximized)
        AddMDIChildButtons(!isReloaded);
    // RecalcFrame may end in the bar's destruction, too, so again a copy of the handle is asked.
    const HWND hwnd = m_hWnd;
    if (isReloaded)
        RecalcFrame();
    if (::IsWindow(hwnd))
        Refit();
}

// Each template's menu is stored under its resource id, the default menu under 0. All of them pass
// through this one bar into the cache, and the current menu is shown again at the end.
BOOL CZynMenuBar::LoadState(LPCTSTR profile, int index, UINT)
{
    const CString path = GetRegistryPath(Section, profile);
    const HWND hwnd = m_hWnd;
    const BOOL wasMaximized = m_bMaximizeMode;
    // Takes the document's buttons off, or they would be saved as part of the menu.
    SetMaximizeMode(FALSE, nullptr, FALSE);
    if (!GetMenuCache().SaveMenuBar(m_hMenu, *this))
        return TRUE; // there is no menu
    for (CMultiDocTemplate* menuTemplate : GetMenuTemplates())
        LoadMenuState(path, index, menuTemplate->m_hMenuShared, menuTemplate->m_nIDResource,
                      menuTemplate->m_nIDResource);
    if (::IsWindow(hwnd))
        LoadMenuState(path, index, m_hDefaultMenu, m_nDefaultMenuId, 0);
    if (::IsWindow(hwnd))
        ReloadCurrentMenu(wasMaximized);
    return TRUE;
}

BOOL CZynMenuBar::SaveState(LPCTSTR profile, int index, UINT)
{
    const CString path = GetRegistryPath(Section, profile);
    const BOOL wasMaximized = m_bMaximizeMode;
    // Each menu passes through the bar, which closes one that is open. A program may save while the user chooses a
    // command: then the bar only writes what it shows, and nothing while it has a document's buttons.
    const BOOL isOpen = GetDroppedDownMenu() != nullptr;
    if (isOpen && wasMaximized)
        return TRUE;
    SetMaximizeMode(FALSE, nullptr, FALSE);
    // The cache must have the newest arrangement of the current menu, because the loop below loads
    // each menu from there.
    GetMenuCache().SaveMenuBar(m_hMenu, *this);
    auto save = [&](HMENU menu, UINT resourceId, UINT stateId) {
        // With a menu open, just the one on display is written, without loading. Otherwise a menu
        // that the cache doesn't know is skipped.
        if (isOpen ? menu != m_hMenu : !GetMenuCache().LoadMenuBar(menu, *this))
            return;
        // There is one list of originals for all menus, so it is filled for this one before the
        // base class writes.
        LoadResourceButtons(resourceId);
        CZynToolBar::SaveState(path, index, stateId);
    };
    for (CMultiDocTemplate* menuTemplate : GetMenuTemplates())
        save(menuTemplate->m_hMenuShared, menuTemplate->m_nIDResource, menuTemplate->m_nIDResource);
    save(m_hDefaultMenu, m_nDefaultMenuId, 0);
    // SaveMenuBar went through Serialize, which took the commands away, and in this case no reload
    // follows to bring them back.
    if (isOpen)
        RestoreCommandButtons();
    else
        ReloadCurrentMenu(wasMaximized);
    return TRUE;
}

// --- As the program defines them

namespace
{
// The documents' frames hold the old handles.
void UpdateTemplateChildMenus(const CMultiDocTemplate& menuTemplate)
{
    // Frames are reached through the views, so one with several views is told once for each. Other
    // kinds of frame are passed over.
    for (POSITION pos = menuTemplate.GetFirstDocPosition(); pos;) {
        const CDocument* document = menuTemplate.GetNextDoc(pos);
        for (POSITION posView = document->GetFirstViewPosition(); posView;) {
            const CView* view = document->GetNextView(posView);
            if (CZynLibraryFrame* frame = CZynLibraryFrame::Of(view->GetParentFrame()))
                frame->SetSharedMenu(menuTemplate.m_hMenuShared, menuTemplate.m_hAccelTable);
        }
    }
}
}

// Gives up the user's arrangement. Unlike LoadState it loads the menus anew, so every holder of an
// old handle has to get the new one before the bar is used again.
BOOL CZynMenuBar::RestoreResourceMenus()
{
    if (GetTearOffIds())
        GetTearOffIds()->Reset(nullptr);
    const BOOL wasMaximized = m_bMaximizeMode;
    SetMaximizeMode(FALSE, nullptr, FALSE);
    CFrameWnd* frame = GetOwnerFrame();

    // Whatever shows the old menu shows the new one.
    auto replace = [this](HMENU& handle, UINT resourceId) {
        // Loaded before the old one is touched: if the resource is missing, handle and arrangement
        // stay as they were.
        HMENU menu = LoadMenuResource(resourceId);
        if (!menu)
            return;
        HMENU old = std::exchange(handle, menu);
        // Otherwise ReloadCurrentMenu would look for a handle that no longer exists.
        if (m_hMenu == old)
            m_hMenu = menu;
        BuildFromMenu(menu);
        if (CWnd* owner = GetCommandTarget())
            owner->SendMessage(ZYLTOOLBAR_RESETMENU, resourceId); // may have buttons of its own in it
        if (!GetSafeHwnd())
            return;
        GetMenuCache().SaveMenuBar(menu, *this);
        // Windows may give the value of a destroyed handle to another menu, which would then find
        // this entry as its own.
        GetMenuCache().RemoveMenuBar(old);
        ::DestroyMenu(old);
    };
    for (CMultiDocTemplate* menuTemplate : GetMenuTemplates()) {
        replace(menuTemplate->m_hMenuShared, menuTemplate->m_nIDResource);
        // Done right after each template, as the old handle is already destroyed.
        UpdateTemplateChildMenus(*menuTemplate);
    }
    if (m_nDefaultMenuId) {
        // Kept for the comparison below: the frame's default menu is replaced only if it was this
        // one.
        const HMENU old = m_hDefaultMenu;
        replace(m_hDefaultMenu, m_nDefaultMenuId);
        OnSetDefaultMenu(m_hDefaultMenu);
        if (frame && frame->m_hMenuDefault == old)
            frame->m_hMenuDefault = m_hDefaultMenu;
        if (CZynFrameSupport* support = CZynFrameSupport::Of(frame))
            support->SetDefaultMenu(m_hDefaultMenu);
    }
    ReloadCurrentMenu(wasMaximized);
    return TRUE;
}

// The images are buttons' data, so each cached menu is loaded, reset and saved again in turn.
// Menus that aren't in the cache are passed over.
BOOL CZynMenuBar::ResetAllImages()
{
    const BOOL wasMaximized = m_bMaximizeMode;
    SetMaximizeMode(FALSE, nullptr, FALSE);
    GetMenuCache().SaveMenuBar(m_hMenu, *this);
    auto reset = [this](HMENU menu) {
        if (!GetMenuCache().LoadMenuBar(menu, *this))
            return;
        CZynToolBar::ResetAllImages();
        GetMenuCache().SaveMenuBar(menu, *this);
    };
    for (CMultiDocTemplate* menuTemplate : GetMenuTemplates())
        reset(menuTemplate->m_hMenuShared);
    reset(m_hDefaultMenu);
    ReloadCurrentMenu(wasMaximized);
    return TRUE;
}
