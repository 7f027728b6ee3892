/*
 * Lets users switch the frame's menu bar to the menu of another kind of document, open a context
 * menu to arrange it, reset either, and choose animation and shadows. Selecting an owner saves the
 * bar's buttons to the menu cache and then loads the other menu into the bar; a context menu is
 * opened as a popup and saved to the same cache when it closes. m_hShownMenu is the key under
 * which the bar is saved, so a save must come before it changes, and m_hStartMenu is what the bar
 * gets back in the end. The bar and the popup are kept as window handles and looked up at each
 * use, because they can go while the page is open.
 */
#include "dialogs/customize/ZynMenuPage.h"

#include <algorithm>

#include "app/ZynContextMenuManager.h"
#include "core/TranslatedText.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "dialogs/customize/ZynToolbarCustomize.h"
#include "frames/ZynFrameSupport.h"
#include "menus/ZynMenuBar.h"
#include "menus/ZynMenuCache.h"
#include "menus/ZynPopupMenu.h"
#include "platform/mfc/DialogItem.h"
#include "resources/customize/Ids.h"

IMPLEMENT_DYNAMIC(CZynMenuPage, CZynPropertyPage)

BEGIN_MESSAGE_MAP(CZynMenuPage, CZynPropertyPage)
ON_CBN_SELCHANGE(IDC_MENU_OWNER, &CZynMenuPage::OnSelectOwner)
ON_CBN_SELCHANGE(IDC_CONTEXT_MENU, &CZynMenuPage::OnSelectContextMenu)
ON_BN_CLICKED(IDC_CONTEXT_MENU_RESET, &CZynMenuPage::OnResetContextMenu)
ON_BN_CLICKED(IDC_MENU_RESET, &CZynMenuPage::OnResetMenu)
ON_CBN_SELCHANGE(IDC_ANIMATION, &CZynMenuPage::OnChangeLook)
ON_BN_CLICKED(IDC_MENU_SHADOWS, &CZynMenuPage::OnChangeLook)
ON_WM_DESTROY()
END_MESSAGE_MAP()

CZynMenuPage::CZynMenuPage(CFrameWnd* frame, BOOL autoSetFromMenus)
    : CCustomizePageBase(IDD_CUSTOMIZE_MENU), m_pFrame(frame), m_bAutoSetFromMenus(autoSetFromMenus),
      m_bShadows(CZynPopupMenu::m_bShadows)
{
}

void CZynMenuPage::DoDataExchange(CDataExchange* dx)
{
    CCustomizePageBase::DoDataExchange(dx);
    DDX_Control(dx, IDC_MENU_OWNER, m_wndOwners);
    DDX_Control(dx, IDC_CONTEXT_MENU, m_wndContextMenus);
    DDX_Control(dx, IDC_ANIMATION, m_wndAnimation);
    DDX_Text(dx, IDC_MENU_DESCRIPTION, m_strDescription);
    DDX_Check(dx, IDC_MENU_SHADOWS, m_bShadows);
}

CZynMenuBar* CZynMenuPage::GetMenuBar() const
{
    // FromHandlePermanent finds only objects that are attached to the handle and makes no
    // temporary one, so a null handle or a destroyed window gives null here. The downcast turns
    // away a window of another class.
    return DYNAMIC_DOWNCAST(CZynMenuBar, CWnd::FromHandlePermanent(m_hWndMenuBar));
}

BOOL CZynMenuPage::OnInitDialog()
{
    CCustomizePageBase::OnInitDialog();
    const CString animations = LoadTranslatedText(IDS_MENU_ANIMATIONS);
    // Splits the text at semicolons. With "A;B" the first pass finds 1 and adds "A"; the second
    // starts at 2, finds -1, adds the rest, "B", and ends the loop. A text without semicolons
    // still gives one entry, so last below isn't negative, as std::clamp needs.
    for (int from = 0, to = 0; to >= 0; from = to + 1) {
        to = animations.Find(u';', from);
        m_wndAnimation.AddString(to < 0 ? animations.Mid(from) : animations.Mid(from, to - from));
    }
    const int last = m_wndAnimation.GetCount() - 1;
    const int type = CZynPopupMenu::m_nAnimationType;
    // The last entry stands for the system default, the others for the type equal to their index.
    // With four entries type 2 selects entry 2, and a type of 7 is clamped to 3. OnChangeLook maps
    // the selection back.
    m_wndAnimation.SetCurSel(type == CZynPopupMenu::SystemDefault ? last : std::clamp(type, 0, last));

    const CZynFrameSupport* support = CZynFrameSupport::Of(m_pFrame);
    m_hWndMenuBar = support ? AfxGetSafeHwnd(support->GetMenuBar()) : nullptr;
    if (CZynMenuBar* bar = GetMenuBar()) {
        // Both start with the menu the bar has now, so the first OnSelectOwner below saves the bar
        // under this handle before it loads the selected menu.
        m_hStartMenu = m_hShownMenu = bar->GetMenuHandle();
        bar->SetHighlightedButton(-1);
        FillOwners();
        OnSelectOwner();
    } else {
        m_strDescription = LoadTranslatedText(IDS_CANNOT_CUSTOMIZE_MENUS);
        m_wndOwners.EnableWindow(FALSE);
        DialogItem(*this, IDC_MENU_RESET).EnableWindow(FALSE);
        UpdateData(FALSE);
    }
    FillContextMenus();

    const CZynToolbarCustomize* sheet = GetCustomizeSheet();
    // Without a sheet no flag is set, and both the shadows and the animation controls are hidden.
    const UINT flags = sheet ? sheet->GetFlags() : 0;
    if (!(flags & CZynToolbarCustomize::ShowMenuShadows))
        ShowControls({IDC_MENU_SHADOWS}, FALSE);
    if (!(flags & CZynToolbarCustomize::ShowMenuAnimations))
        ShowControls({IDC_ANIMATION_LABEL, IDC_ANIMATION}, FALSE);
    return TRUE;
}

// --- Menus of the frame

void CZynMenuPage::FillOwners()
{
    std::vector<UINT> known;
    int selected = -1;
    CWinApp* app = AfxGetApp();
    // When menus aren't to be taken from the templates, pos starts as null, the loop doesn't run,
    // and the default menu is the sole entry.
    for (POSITION pos = m_bAutoSetFromMenus && app ? app->GetFirstDocTemplatePosition() : nullptr; pos;) {
        auto* document = DYNAMIC_DOWNCAST(CMultiDocTemplate, app->GetNextDocTemplate(pos));
        // Templates that share a resource are listed once, under the name of the first. One
        // without a shared menu has nothing the bar could show.
        if (!document || !document->m_hMenuShared || std::ranges::find(known, document->m_nIDResource) != known.end())
            continue;
        known.push_back(document->m_nIDResource);
        CString name;
        document->GetDocString(name, CDocTemplate::fileNewName);
        const int item = m_wndOwners.AddString(name);
        m_wndOwners.SetItemData(item, DWORD_PTR(document));
        if (document->m_hMenuShared == m_hStartMenu)
            selected = item;
    }
    const int item = m_wndOwners.AddString(LoadTranslatedText(IDS_DEFAULT_MENU));
    // Zero marks the frame's default menu. GetOwner returns null for it, as it does when nothing
    // is selected, so OnSelectOwner also looks at GetCurSel to tell the two apart.
    m_wndOwners.SetItemData(item, 0);
    // If no listed template has the start menu, the default menu is selected.
    m_wndOwners.SetCurSel(selected < 0 ? item : selected);
}

CMultiDocTemplate* CZynMenuPage::GetOwner()
{
    const int selected = m_wndOwners.GetCurSel();
    return selected < 0 ? nullptr : reinterpret_cast<CMultiDocTemplate*>(m_wndOwners.GetItemData(selected));
}

// Stores the bar's present buttons under m_hShownMenu, so it must run while the bar still shows
// that menu. It does nothing once the bar is gone or while no menu is shown.
void CZynMenuPage::SaveShownMenu()
{
    CZynMenuBar* bar = GetMenuBar();
    if (!bar || !m_hShownMenu)
        return;
    bar->SetHighlightedButton(-1);
    GetMenuCache().SaveMenuBar(m_hShownMenu, *bar);
}

void CZynMenuPage::OnSelectOwner()
{
    CZynMenuBar* bar = GetMenuBar();
    if (!bar)
        return;
    // The bar is saved under the old handle before that is cleared. If nothing is selected the
    // handle stays null, and a later save can't file these buttons under a wrong menu.
    SaveShownMenu();
    m_hShownMenu = nullptr;
    m_strDescription.Empty();
    HICON icon = nullptr;
    if (const CMultiDocTemplate* document = GetOwner()) {
        document->GetDocString(m_strDescription, CDocTemplate::regFileTypeName);
        icon = AfxGetApp()->LoadIcon(document->m_nIDResource);
        m_hShownMenu = document->m_hMenuShared;
    } else if (m_wndOwners.GetCurSel() >= 0) {
        m_strDescription = LoadTranslatedText(IDS_DEFAULT_MENU_DESCRIPTION);
        icon = HICON(::GetClassLongPtrW(m_pFrame->m_hWnd, GCLP_HICON));
        m_hShownMenu = bar->GetDefaultMenu();
    }
    if (m_hShownMenu)
        bar->CreateFromMenu(m_hShownMenu);
    // A document kind without an icon of its own gets the system's standard application icon.
    SendDlgItemMessage(IDC_CONTEXT_MENU_ICON, STM_SETICON, WPARAM(icon ? icon : ::LoadIconW(nullptr, IDI_APPLICATION)));
    UpdateData(FALSE);
}

// Looks for the entry whose menu is the given one, where item data 0 means the bar's default menu.
// Without a page window or a bar the loop doesn't run and the result is FALSE.
BOOL CZynMenuPage::SelectMenu(HMENU menu)
{
    const CZynMenuBar* bar = GetMenuBar();
    for (int i = 0; m_hWnd && bar && i < m_wndOwners.GetCount(); i++) {
        const auto* document = reinterpret_cast<const CMultiDocTemplate*>(m_wndOwners.GetItemData(i));
        if ((document ? document->m_hMenuShared : bar->GetDefaultMenu()) != menu)
            continue;
        // The requested menu also becomes the start menu; otherwise OnDestroy would put the
        // earlier one back into the bar.
        m_hStartMenu = menu;
        m_wndOwners.SetCurSel(i);
        OnSelectOwner();
        return TRUE;
    }
    return FALSE;
}

void CZynMenuPage::OnResetMenu()
{
    CZynMenuBar* bar = GetMenuBar();
    // Kept in a local, because the page may be destroyed while the question is open and its
    // members must not be read then.
    const HWND window = m_hWnd;
    CString name;
    m_wndOwners.GetWindowText(name);
    // The order of the tests counts: GetMenuBar reads a member, so it is called again only after
    // IsWindow has shown that the page outlived the question. The bar can have gone in the
    // meantime too.
    if (!bar || !m_hShownMenu || !Ask(FormatTranslatedText(IDS_RESET_MENU, LPCTSTR(name))) || !::IsWindow(window) ||
        !GetMenuBar())
        return;
    // What the cache knows of the menu is what the user made of it.
    GetMenuCache().RemoveMenuBar(m_hShownMenu);
    // A null owner means the frame's default menu, so the second argument is TRUE just for that
    // one.
    bar->CreateFromMenu(m_hShownMenu, GetOwner() == nullptr, TRUE);
    const UINT resource = GetOwner() ? GetOwner()->m_nIDResource : bar->GetDefaultMenuId();
    // The frame learns which menu resource was reset and can adapt the bar; if it answers with a
    // nonzero value, the bar is sized anew.
    if (m_pFrame->SendMessage(ZYLTOOLBAR_RESETMENU, resource))
        bar->AdjustSizeImmediate();
    // Saved after the frame has answered, so what it changed in the bar reaches the cache as well.
    SaveShownMenu();
    bar->RedrawWindow();
}

// --- Context menus

void CZynMenuPage::FillContextMenus()
{
    // The first entry is no menu. Its data, -1 as an unsigned number, is larger than any index, so
    // FindContextMenu turns it away.
    m_wndContextMenus.SetItemData(m_wndContextMenus.AddString(LoadTranslatedText(IDS_LIST_SEPARATOR)), DWORD_PTR(-1));
    m_wndContextMenus.SetCurSel(0);
    DialogItem(*this, IDC_CONTEXT_MENU_RESET).EnableWindow(FALSE);
    const CZynContextMenuManager* manager = GetContextMenuManager();
    if (!manager) {
        ShowControls({IDC_CONTEXT_MENU_LABEL, IDC_CONTEXT_MENU, IDC_CONTEXT_MENU_HINT, IDC_CONTEXT_MENU_GROUP,
                      IDC_CONTEXT_MENU_RESET},
                     FALSE);
        return;
    }
    CStringList names;
    manager->GetMenuNames(names);
    for (POSITION pos = names.GetHeadPosition(); pos;) {
        CString name = names.GetNext(pos);
        // The name is stored before TranslateString changes it in place: the manager is asked for
        // the menu by the original name, while the list shows the translated one.
        m_ContextMenuNames.push_back(name);
        GetUILanguageManager()->TranslateString(name, CZynUILanguageManager::ContextMenuName);
        // The data is the index in m_ContextMenuNames and not the position in the list: the first
        // menu has index 0 but comes after the entry that is no menu.
        m_wndContextMenus.SetItemData(m_wndContextMenus.AddString(name), m_ContextMenuNames.size() - 1);
    }
    for (const UINT id : {IDC_CONTEXT_MENU_LABEL, IDC_CONTEXT_MENU})
        DialogItem(*this, int(id)).EnableWindow(!m_ContextMenuNames.empty());
}

HMENU CZynMenuPage::FindContextMenu(UINT* resourceId)
{
    const int selected = m_wndContextMenus.GetCurSel();
    const DWORD_PTR index = selected < 0 ? DWORD_PTR(-1) : m_wndContextMenus.GetItemData(selected);
    const CZynContextMenuManager* manager = GetContextMenuManager();
    // Covers a missing selection, the first entry and a missing manager; callers get null for
    // each.
    if (!manager || index >= m_ContextMenuNames.size())
        return nullptr;
    HMENU menu = manager->GetMenuByName(m_ContextMenuNames[index], resourceId);
    // The items are in the first submenu of the named menu, so that submenu's handle is used for
    // the popup and in the cache.
    return menu ? ::GetSubMenu(menu, 0) : nullptr;
}

CZynPopupMenu* CZynMenuPage::GetContextMenu() const
{
    return DYNAMIC_DOWNCAST(CZynPopupMenu, CWnd::FromHandlePermanent(m_hWndContextMenu));
}

void CZynMenuPage::CloseContextMenu()
{
    CZynPopupMenu* menu = GetContextMenu();
    // Cleared before WM_CLOSE is sent: should closing lead to OnContextMenuClosed, that returns at
    // once. Otherwise it would save a second time and set the list back to entry 0, and
    // OnSelectContextMenu would lose the menu it is about to open.
    m_hWndContextMenu = nullptr;
    if (!menu)
        return;
    CRect place;
    menu->GetWindowRect(place);
    // The point is static, so the next popup is created where this one stood, even by a later
    // page.
    m_ptContextMenu = place.TopLeft();
    GetMenuCache().SaveMenuBar(menu->GetMenuHandle(), *menu->GetMenuBar());
    menu->SendMessage(WM_CLOSE);
}

void CZynMenuPage::OnSelectContextMenu()
{
    CloseContextMenu();
    DialogItem(*this, IDC_CONTEXT_MENU_RESET).EnableWindow(FALSE);
    // Entry 0 is no menu and -1 is no selection; either one just leaves the previous popup closed.
    if (m_wndContextMenus.GetCurSel() <= 0)
        return;
    HMENU items = FindContextMenu();
    if (!items) {
        ::MessageBeep(UINT(-1));
        return;
    }
    CString name;
    m_wndContextMenus.GetLBText(m_wndContextMenus.GetCurSel(), name);
    auto* menu = new CZynPopupMenu(this, name);
    if (!menu->Create(m_pFrame, m_ptContextMenu.x, m_ptContextMenu.y, items)) {
        MessageBox(u"Can't create context menu!");
        return;
    }
    m_hWndContextMenu = menu->m_hWnd;
    PlaceBesideSheet(*menu);
    DialogItem(*this, IDC_CONTEXT_MENU_RESET).EnableWindow(TRUE);
}

// Serves a popup that closes without CloseContextMenu. It saves the buttons while the popup can
// still be found, then puts the list back to its first entry.
void CZynMenuPage::OnContextMenuClosed()
{
    if (!m_hWndContextMenu)
        return;
    if (CZynPopupMenu* menu = GetContextMenu())
        GetMenuCache().SaveMenuBar(menu->GetMenuHandle(), *menu->GetMenuBar());
    m_hWndContextMenu = nullptr;
    // The page may have no window at this point, and then there are no controls to update.
    if (!m_hWnd)
        return;
    m_wndContextMenus.SetCurSel(0);
    DialogItem(*this, IDC_CONTEXT_MENU_RESET).EnableWindow(FALSE);
}

void CZynMenuPage::OnResetContextMenu()
{
    const HWND window = m_hWnd;
    CString name;
    m_wndContextMenus.GetWindowText(name);
    if (!Ask(FormatTranslatedText(IDS_RESET_MENU, LPCTSTR(name))) || !::IsWindow(window))
        return;
    UINT resource = 0;
    HMENU items = FindContextMenu(&resource);
    CZynPopupMenu* menu = GetContextMenu();
    // The popup may have been closed while the question was open, so both it and the items are
    // looked up after the answer.
    if (!items || !menu) {
        ::MessageBeep(UINT(-1));
        return;
    }
    GetMenuCache().RemoveMenuBar(items);
    menu->GetMenuBar()->ImportFromMenu(items);
    // The frame gets the popup itself with the resource id, and can change it before it is saved.
    m_pFrame->SendMessage(ZYLTOOLBAR_RESETCONTEXTMENU, resource, LPARAM(menu));
    // Selecting the entry again closes the popup, which saves its buttons after the reset, and
    // opens it anew.
    OnSelectContextMenu();
}

// --- How menus appear

void CZynMenuPage::OnChangeLook()
{
    UpdateData(TRUE);
    const int animation = m_wndAnimation.GetCurSel();
    // The reverse of OnInitDialog: with four entries, entry 3 stores SystemDefault and entry 1
    // stores 1. Without a selection the type stays as it was.
    if (animation >= 0)
        CZynPopupMenu::m_nAnimationType =
            animation == m_wndAnimation.GetCount() - 1 ? int(CZynPopupMenu::SystemDefault) : animation;
    CZynPopupMenu::m_bShadows = m_bShadows;
}

void CZynMenuPage::OnDestroy()
{
    if (CZynMenuBar* bar = GetMenuBar()) {
        // The arranged menu is saved before the bar is given back the start menu, which would
        // replace its buttons. If the start menu is shown already, nothing is loaded.
        SaveShownMenu();
        if (m_hStartMenu && m_hStartMenu != m_hShownMenu)
            bar->CreateFromMenu(m_hStartMenu);
    }
    CloseContextMenu();
    CCustomizePageBase::OnDestroy();
}
