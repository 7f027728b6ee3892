/*
 * Lets a user edit a copy of a registered context menu and stores the result in the menu cache.
 * The copy is m_menu; m_hCurrent, the registered menu, is where it comes from and the key under
 * which it is saved. An edit changes m_menu, clears m_bSaved and calls Refill, which rebuilds the
 * tree and m_places together, so that row n of the tree is the item at m_places[n].
 * SaveCurrentMenu stores the copy when another menu is chosen or the page is confirmed.
 */
#include "ribbon/customize/ZynRibbonCustomizeContextMenuPage.h"

#include <algorithm>

#include "app/ZynContextMenuManager.h"
#include "core/LibraryText.h"
#include "core/TranslatedText.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "menus/ZynMenuCache.h"
#include "menus/ZynPopupMenu.h"
#include "resources/customize/Ids.h"
#include "resources/ribbon/CustomizeIds.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonButton.h"
#include "ribbon/ZynRibbonSeparator.h"
#include "ribbon/customize/ZynRibbonRenameDlg.h"

IMPLEMENT_DYNAMIC(CZynRibbonCustomizeContextMenuPage, CZynPropertyPage)

BEGIN_MESSAGE_MAP(CZynRibbonCustomizeContextMenuPage, CRibbonPageBase)
ON_CONTROL(CBN_SELENDOK, IDC_RIBBON_SOURCES, &CZynRibbonCustomizeContextMenuPage::OnSelectCommandsSource)
ON_CONTROL(CBN_SELENDOK, IDC_RIBBON_MENUS, &CZynRibbonCustomizeContextMenuPage::OnSelectContextMenu)
ON_BN_CLICKED(IDC_RIBBON_ADD, &CZynRibbonCustomizeContextMenuPage::OnAdd)
ON_LBN_DBLCLK(IDC_RIBBON_COMMANDS, &CZynRibbonCustomizeContextMenuPage::OnAdd)
ON_LBN_SELCHANGE(IDC_RIBBON_COMMANDS, &CZynRibbonCustomizeContextMenuPage::OnSelectCommand)
ON_BN_CLICKED(IDC_RIBBON_REMOVE, &CZynRibbonCustomizeContextMenuPage::OnRemove)
ON_BN_CLICKED(IDC_RIBBON_UP, &CZynRibbonCustomizeContextMenuPage::OnMoveUp)
ON_BN_CLICKED(IDC_RIBBON_DOWN, &CZynRibbonCustomizeContextMenuPage::OnMoveDown)
ON_BN_CLICKED(IDC_RIBBON_RESET, &CZynRibbonCustomizeContextMenuPage::OnResetClicked)
ON_BN_CLICKED(IDC_RIBBON_NEW_GROUP, &CZynRibbonCustomizeContextMenuPage::OnNewPopupMenu)
ON_BN_CLICKED(IDC_RIBBON_RENAME, &CZynRibbonCustomizeContextMenuPage::OnRename)
ON_REGISTERED_MESSAGE(ZYLM_GRID_SEL_CHANGED, &CZynRibbonCustomizeContextMenuPage::OnTreeSelChanged)
END_MESSAGE_MAP()

CZynRibbonCustomizeContextMenuPage::CZynRibbonCustomizeContextMenuPage(CZynRibbonBar* bar)
    : CRibbonPageBase(IDD_RIBBON_CONTEXT_MENUS, bar), m_wndCommands(bar, TRUE, 1, FALSE),
      m_wndTree(nullptr, bar, TRUE, TRUE, TRUE)
{
    m_wndCommands.m_bCustomPanelOnly = TRUE;
}

CZynRibbonCustomizeContextMenuPage::~CZynRibbonCustomizeContextMenuPage() = default;

void CZynRibbonCustomizeContextMenuPage::DoDataExchange(CDataExchange* dx)
{
    CRibbonPageBase::DoDataExchange(dx);
    DDX_Control(dx, IDC_RIBBON_SOURCES, m_wndSources);
    DDX_Control(dx, IDC_RIBBON_MENUS, m_wndMenus);
    DDX_Control(dx, IDC_RIBBON_COMMANDS, m_wndCommands);
}

BOOL CZynRibbonCustomizeContextMenuPage::OnInitDialog()
{
    CRibbonPageBase::OnInitDialog();
    m_wndTree.CreateInPlaceOf(this, IDC_RIBBON_TREE, u"Menu items");
    using Layout = CZynStaticLayout;
    const CPoint half(50, 100);
    Anchor({IDC_RIBBON_SOURCES}, Layout::None, Layout::Horizontal, half, half);
    Anchor({IDC_RIBBON_COMMANDS}, Layout::None, Layout::Both, half, half);
    Anchor({IDC_RIBBON_ADD, IDC_RIBBON_REMOVE, IDC_RIBBON_TARGET_LABEL, IDC_RIBBON_TREE_LABEL}, Layout::Horizontal,
           Layout::None, half);
    Anchor({IDC_RIBBON_MENUS}, Layout::Horizontal, Layout::Horizontal, half, half);
    Anchor({IDC_RIBBON_TREE}, Layout::Horizontal, Layout::Both, half, half);
    Anchor({IDC_RIBBON_UP, IDC_RIBBON_DOWN}, Layout::Horizontal, Layout::None);
    Anchor({IDC_RIBBON_NEW_GROUP, IDC_RIBBON_RENAME, IDC_RIBBON_RESET_LABEL, IDC_RIBBON_RESET}, Layout::Both,
           Layout::None, half);

    m_sources = GetSources(FALSE);
    FillSources(m_wndSources, m_sources);
    CStringList names;
    if (const CZynContextMenuManager* manager = GetContextMenuManager())
        manager->GetMenuNames(names);
    for (POSITION position = names.GetHeadPosition(); position;) {
        const CString name = names.GetNext(position);
        // Only the shown text is translated. The manager finds a menu by its own name, which
        // therefore goes into m_names unchanged.
        CString shown = name;
        GetUILanguageManager()->TranslateString(shown, CZynUILanguageManager::ContextMenuName);
        // The box may sort its entries, so each carries its index in m_names. The size is taken
        // before the name is added: the first menu gets 0.
        m_wndMenus.SetItemData(m_wndMenus.AddString(shown), m_names.size());
        m_names.push_back(name);
    }
    OnSelectCommandsSource();
    if (m_names.empty()) {
        // Without menus there is nothing to edit, so all controls are disabled, and no menu is
        // selected or loaded.
        for (CWnd* child = GetWindow(GW_CHILD); child; child = child->GetWindow(GW_HWNDNEXT))
            child->EnableWindow(FALSE);
        return TRUE;
    }
    m_wndMenus.SetCurSel(0);
    // SetCurSel sends no notification, so the first menu has to be loaded by a direct call.
    OnSelectContextMenu();
    return TRUE;
}

// --- What is chosen

void CZynRibbonCustomizeContextMenuPage::OnSelectCommandsSource()
{
    const int selected = SelectSource(m_wndSources, m_sources);
    const Source source = selected < 0 ? Source() : m_sources[size_t(selected)];
    if (source.group) {
        CZynCommandIdList commands;
        for (UINT id : source.group->m_commands)
            commands.AddTail(id);
        m_wndCommands.FillFromCommandList(commands, FALSE, TRUE);
    } else {
        m_wndCommands.FillFromCategory(source.category, TRUE);
    }
    UpdateControls();
}

// A registered menu is only the holder; the context menu itself is its first popup menu. The
// result is null without a manager, a selection, a menu of that name or such a popup.
HMENU CZynRibbonCustomizeContextMenuPage::GetRegisteredMenu()
{
    const int selected = m_wndMenus.GetCurSel();
    const CZynContextMenuManager* manager = GetContextMenuManager();
    HMENU menu = manager && selected >= 0 ? manager->GetMenuByName(m_names[m_wndMenus.GetItemData(selected)]) : nullptr;
    return menu ? ::GetSubMenu(menu, 0) : nullptr;
}

void CZynRibbonCustomizeContextMenuPage::OnSelectContextMenu()
{
    // This has to come first, while m_hCurrent and m_menu still belong together; later the old
    // items would be saved under the new menu's handle.
    SaveCurrentMenu();
    m_hCurrent = GetRegisteredMenu();
    m_bSaved = TRUE;
    CZynPopupMenu items;
    CZynPopupMenuBar& bar = *items.GetMenuBar();
    // What the cache holds for this menu comes first; the registered items are used only if it has
    // nothing.
    if (m_hCurrent && !GetMenuCache().LoadMenuBar(m_hCurrent, bar))
        bar.ImportFromMenu(m_hCurrent, TRUE);
    // Attach expects a CMenu without a handle. The handles in m_places are dead from here until
    // Refill replaces them, so nothing may use them in between.
    m_menu.DestroyMenu();
    m_menu.Attach(bar.ExportToMenu());
    Refill({m_menu.m_hMenu, 0});
}

// --- The tree

void CZynRibbonCustomizeContextMenuPage::ShowMenu(HMENU menu, CZynGridRow* parent)
{
    // An item's row and its place are added before those of its popup's items. With A, a popup B
    // that holds C, and then D, the rows are A 0, B 1, C 2 and D 3, and Refill relies on this
    // order to find a row by its index.
    for (int i = 0; i < ::GetMenuItemCount(menu); ++i) {
        HMENU popup = ::GetSubMenu(menu, i);
        // Zero stands for a separator, as GetMenuItemID returns it for one. Popup menus get -1, so
        // they are neither taken for separators nor looked up in the ribbon.
        const UINT id = popup ? UINT(-1) : ::GetMenuItemID(menu, i);
        const CString text = GetItemText({menu, i});
        CZynBaseRibbonElement* element = id && !popup ? m_pRibbonBar->FindByID(id, FALSE, TRUE) : nullptr;
        if (!element) {
            if (id)
                m_elements.push_back(std::make_unique<CZynRibbonButton>(id, text));
            else
                m_elements.push_back(std::make_unique<CZynRibbonSeparator>(TRUE, TRUE));
            // The tree gets a plain pointer, so m_elements keeps the element alive as long as the
            // rows are shown.
            element = m_elements.back().get();
        }
        CZynGridRow* row =
            m_wndTree.AddMenuItem(element, id ? text : LoadTranslatedText(IDS_RIBBON_MENU_SEPARATOR), parent);
        m_places.push_back({menu, i});
        if (popup) {
            row->AllowSubItems(TRUE);
            ShowMenu(popup, row);
        }
    }
}

void CZynRibbonCustomizeContextMenuPage::Refill(Place selected)
{
    m_wndTree.SetRedraw(FALSE);
    {
        // Selecting and removing rows can notify the page; OnTreeSelChanged ignores that while the
        // rows and m_places don't match yet.
        CZynValueScope filling(m_bFilling, TRUE);
        // The rows go before m_elements is cleared, since they were made from these elements.
        m_wndTree.RemoveAll();
        m_places.clear();
        m_elements.clear();
        if (m_menu.m_hMenu)
            ShowMenu(m_menu.m_hMenu, nullptr);
        m_wndTree.AdjustLayout();
        // A place that no item has, such as index -1 after the last item was removed, is not
        // found, and nothing gets selected.
        if (const auto found = std::ranges::find(m_places, selected); found != m_places.end()) {
            CZynGridRow* row = m_wndTree.GetRowAt(int(found - m_places.begin()));
            m_wndTree.EnsureVisible(row, TRUE);
            m_wndTree.SelectRow(row);
        }
    }
    m_wndTree.SetRedraw(TRUE);
    m_wndTree.RedrawWindow();
    UpdateControls();
}

int CZynRibbonCustomizeContextMenuPage::GetSelected()
{
    const CZynGridRow* row = m_wndTree.GetCurSelRow();
    const int place = row ? m_wndTree.GetRowPosition(row) : -1;
    // A row without an entry in m_places counts as no selection, so callers can use the result as
    // an index once it is not negative.
    return place < int(m_places.size()) ? place : -1;
}

CString CZynRibbonCustomizeContextMenuPage::GetItemText(Place place) const
{
    CString text;
    CMenu::FromHandle(place.menu)->GetMenuString(UINT(place.index), text, MF_BYPOSITION);
    // "Save\tCtrl+S" becomes "Save".
    if (const int tab = text.Find(u'\t'); tab >= 0)
        text = text.Left(tab); // the keys come back by themselves
    return text;
}

LRESULT CZynRibbonCustomizeContextMenuPage::OnTreeSelChanged(WPARAM, LPARAM)
{
    if (!m_bFilling)
        UpdateControls();
    return 0;
}

void CZynRibbonCustomizeContextMenuPage::UpdateControls()
{
    const CZynBaseRibbonElement* command = m_wndCommands.GetSelectedElement();
    const int selected = GetSelected();
    // The null menu is only a filler; each use below tests the selection first.
    const Place place = selected < 0 ? Place{nullptr, 0} : m_places[size_t(selected)];
    const BOOL isSeparator =
        selected >= 0 && !::GetSubMenu(place.menu, place.index) && ::GetMenuItemID(place.menu, place.index) == 0;
    // A separator can be added only to a menu that already has an item, the same rule as in OnAdd.
    EnableControl(IDC_RIBBON_ADD, m_hCurrent && command && (!command->IsSeparator() || !m_places.empty()));
    EnableControl(IDC_RIBBON_REMOVE, selected >= 0);
    EnableControl(IDC_RIBBON_RENAME, selected >= 0 && !isSeparator);
    EnableControl(IDC_RIBBON_NEW_GROUP, m_hCurrent != nullptr);
    EnableControl(IDC_RIBBON_RESET, m_hCurrent != nullptr);
    // An item moves only within its own menu. Among three items, index 0 can go down, 2 can go up
    // and 1 both ways, whatever rows of other menus are next to them.
    EnableMoving(selected >= 0 && place.index > 0, selected >= 0 && place.index < ::GetMenuItemCount(place.menu) - 1);
}

// --- Changes

// An empty popup menu takes what comes next.
CZynRibbonCustomizeContextMenuPage::Place CZynRibbonCustomizeContextMenuPage::GetPlaceBehindSelected()
{
    const int selected = GetSelected();
    // Without a selection the new item goes to the end of the outermost menu.
    if (selected < 0)
        return {m_menu.m_hMenu, ::GetMenuItemCount(m_menu.m_hMenu)};
    const Place place = m_places[size_t(selected)];
    HMENU popup = ::GetSubMenu(place.menu, place.index);
    // New items go behind the selected one, so without this case an empty popup menu could never
    // get its first item.
    return popup && ::GetMenuItemCount(popup) == 0 ? Place{popup, 0} : Place{place.menu, place.index + 1};
}

void CZynRibbonCustomizeContextMenuPage::Insert(Place place, UINT flags, UINT_PTR id, const CString& text)
{
    ::InsertMenuW(place.menu, UINT(place.index), MF_BYPOSITION | flags, id, text);
    m_bSaved = FALSE;
    // The new item now has exactly this place, so it becomes the selected one, and the next
    // addition goes behind it.
    Refill(place);
}

void CZynRibbonCustomizeContextMenuPage::OnAdd()
{
    CZynBaseRibbonElement* command = m_wndCommands.GetSelectedElement();
    // A double click in the list gets here too, even when the Add button is disabled, so the
    // conditions are tested again.
    if (!command || !m_hCurrent)
        return;
    if (command->IsSeparator()) {
        if (m_places.empty())
            ::MessageBeep(UINT(-1));
        else
            Insert(GetPlaceBehindSelected(), MF_SEPARATOR, 0, CString());
        return;
    }
    const CString text = command->GetText().IsEmpty() ? command->GetToolTipText() : command->GetText();
    Insert(GetPlaceBehindSelected(), MF_STRING, command->GetID(), text);
}

void CZynRibbonCustomizeContextMenuPage::OnNewPopupMenu()
{
    CString name = LoadLibraryText(IDS_NEW_MENU);
    if (!m_hCurrent || !AskName(name))
        return;
    // The popup menu is created only after the name was confirmed, so cancelling leaves no handle
    // behind. Once inserted, it belongs to the menu and is destroyed with it.
    Insert(GetPlaceBehindSelected(), MF_POPUP, UINT_PTR(::CreatePopupMenu()), name);
}

void CZynRibbonCustomizeContextMenuPage::OnRemove()
{
    const int selected = GetSelected();
    if (selected < 0)
        return;
    const Place place = m_places[size_t(selected)];
    ::DeleteMenu(place.menu, UINT(place.index), MF_BYPOSITION);
    m_bSaved = FALSE;
    // DeleteMenu has destroyed a popup menu along with its items. The selection goes to the item
    // that moved up, or to the last one: after index 3 of four items is removed, min(3, 2) selects
    // 2.
    Refill({place.menu, std::min(place.index, ::GetMenuItemCount(place.menu) - 1)});
}

void CZynRibbonCustomizeContextMenuPage::MoveSelected(int step)
{
    const int selected = GetSelected();
    if (selected < 0)
        return;
    const Place place = m_places[size_t(selected)];
    // The target also holds after the item was taken out. In A, B, C, moving A down leaves B, C
    // and inserts at 1, which gives B, A, C; moving C up leaves A, B and inserts at 1, which gives
    // A, C, B.
    const int target = place.index + step;
    if (target < 0 || target >= ::GetMenuItemCount(place.menu))
        return;
    // The popup menu, the command and the text must be read before RemoveMenu, since the index
    // then belongs to another item.
    HMENU popup = ::GetSubMenu(place.menu, place.index);
    const UINT id = popup ? 0 : ::GetMenuItemID(place.menu, place.index);
    const CString text = GetItemText(place);
    ::RemoveMenu(place.menu, UINT(place.index), MF_BYPOSITION); // keeps the popup menu
    Insert({place.menu, target}, popup ? MF_POPUP : id ? MF_STRING : MF_SEPARATOR, popup ? UINT_PTR(popup) : id, text);
}

BOOL CZynRibbonCustomizeContextMenuPage::AskName(CString& name)
{
    CZynRibbonRenameDlg dialog(this);
    dialog.SetThemedLook(IsThemedLook(), TRUE);
    dialog.m_bAllowEmpty = FALSE;
    dialog.m_strName = name;
    if (dialog.DoModal() != IDOK)
        return FALSE;
    name = dialog.m_strName;
    return TRUE;
}

void CZynRibbonCustomizeContextMenuPage::OnRename()
{
    const int selected = GetSelected();
    if (selected < 0)
        return;
    const Place place = m_places[size_t(selected)];
    const CString before = GetItemText(place);
    CString name = before;
    // An unchanged name is no edit, so m_bSaved stays as it is and the menu isn't stored for it.
    if (!AskName(name) || name == before)
        return;
    HMENU popup = ::GetSubMenu(place.menu, place.index);
    const UINT_PTR id = popup ? UINT_PTR(popup) : ::GetMenuItemID(place.menu, place.index);
    ::ModifyMenuW(place.menu, UINT(place.index), MF_BYPOSITION | (popup ? MF_POPUP : MF_STRING), id, name);
    m_bSaved = FALSE;
    Refill(place);
}

// --- Keeping them

BOOL CZynRibbonCustomizeContextMenuPage::SaveMenu(HMENU items)
{
    // The cache stores menu bars, so the items are first imported into a temporary one. They are
    // saved under m_hCurrent whichever menu they come from; a reset passes m_hCurrent itself.
    CZynPopupMenu popup;
    popup.GetMenuBar()->ImportFromMenu(items, TRUE);
    return GetMenuCache().SaveMenuBar(m_hCurrent, *popup.GetMenuBar());
}

BOOL CZynRibbonCustomizeContextMenuPage::SaveCurrentMenu()
{
    // Nothing to save counts as success.
    if (m_bSaved || !m_hCurrent)
        return TRUE;
    m_bSaved = SaveMenu(m_menu.m_hMenu);
    if (!m_bSaved)
        ShowMessage(LoadTranslatedText(IDS_RIBBON_MENU_REFUSED), MB_OK | MB_ICONWARNING);
    return m_bSaved;
}

void CZynRibbonCustomizeContextMenuPage::OnResetClicked()
{
    CString name;
    m_wndMenus.GetLBText(m_wndMenus.GetCurSel(), name);
    if (!Ask(FormatTranslatedText(IDS_RESET_MENU, LPCTSTR(name))))
        return;
    m_hCurrent = GetRegisteredMenu();
    if (!m_hCurrent) {
        ::MessageBeep(UINT(-1));
        return;
    }
    // The registered items replace the edited ones in the cache. With m_bSaved set afterwards,
    // OnSelectContextMenu doesn't save m_menu over them before it loads the menu again.
    SaveMenu(m_hCurrent);
    m_bSaved = TRUE; // what was edited is given up
    OnSelectContextMenu();
}

void CZynRibbonCustomizeContextMenuPage::OnOK()
{
    // A refused menu doesn't keep the page open; the user has seen the message by then.
    SaveCurrentMenu();
    CRibbonPageBase::OnOK();
}
