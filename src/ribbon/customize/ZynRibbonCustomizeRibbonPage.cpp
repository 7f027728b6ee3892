/*
 * Edits the tabs, groups and commands of a ribbon through two trees: the left one offers sources,
 * the right one shows the ribbon with the changes made so far. Handlers read the tree selection as
 * pointers to live ribbon objects, record the change in m_changes, a private copy of the ribbon's
 * customization, and rebuild the right tree. New tabs and groups join the live ribbon at once,
 * while the recorded changes are applied in OnOK; reset and import take effect at once. Before
 * live objects may go, ForgetObjects must empty the trees and the toolbar page's lists.
 */
#include "ribbon/customize/ZynRibbonCustomizeRibbonPage.h"

#include "app/ZynContextMenuManager.h"
#include "app/ZynWinApp.h"
#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynTagParser.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynFileDialogEx.h"
#include "frames/ZynFrameSupport.h"
#include "grid/ZynGridCheckItem.h"
#include "platform/mfc/DialogItem.h"
#include "resources/ribbon/CustomizeIds.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/customize/ZynRibbonCustomize.h"
#include "ribbon/customize/ZynRibbonCustomizeQATPage.h"
#include "ribbon/customize/ZynRibbonRenameDlg.h"

IMPLEMENT_DYNAMIC(CZynRibbonCustomizeRibbonPage, CZynPropertyPage)

BEGIN_MESSAGE_MAP(CZynRibbonCustomizeRibbonPage, CRibbonPageBase)
ON_CONTROL(CBN_SELENDOK, IDC_RIBBON_SOURCES, &CZynRibbonCustomizeRibbonPage::OnSelectCommandsSource)
ON_CONTROL(CBN_SELENDOK, IDC_RIBBON_TABS, &CZynRibbonCustomizeRibbonPage::OnSelectRibbonTabs)
ON_BN_CLICKED(IDC_RIBBON_ADD, &CZynRibbonCustomizeRibbonPage::OnAdd)
ON_BN_CLICKED(IDC_RIBBON_REMOVE, &CZynRibbonCustomizeRibbonPage::OnRemove)
ON_BN_CLICKED(IDC_RIBBON_UP, &CZynRibbonCustomizeRibbonPage::OnMoveUp)
ON_BN_CLICKED(IDC_RIBBON_DOWN, &CZynRibbonCustomizeRibbonPage::OnMoveDown)
ON_BN_CLICKED(IDC_RIBBON_NEW_TAB, &CZynRibbonCustomizeRibbonPage::OnNewTab)
ON_BN_CLICKED(IDC_RIBBON_NEW_GROUP, &CZynRibbonCustomizeRibbonPage::OnNewGroup)
ON_BN_CLICKED(IDC_RIBBON_RENAME, &CZynRibbonCustomizeRibbonPage::OnRename)
ON_BN_CLICKED(IDC_RIBBON_RESET, &CZynRibbonCustomizeRibbonPage::OnResetClicked)
ON_BN_CLICKED(IDC_RIBBON_IMPORT_EXPORT, &CZynRibbonCustomizeRibbonPage::OnImportExport)
ON_REGISTERED_MESSAGE(ZYLM_GRID_SEL_CHANGED, &CZynRibbonCustomizeRibbonPage::OnTreeSelChanged)
ON_REGISTERED_MESSAGE(ZYLM_GRID_ITEM_CHANGED, &CZynRibbonCustomizeRibbonPage::OnTreeItemChanged)
END_MESSAGE_MAP()

// --- What is selected

CZynRibbonCustomizeRibbonPage::Selection::Selection(CZynRibbonCustomizeTree& tree)
    : category(tree.GetSelected<CZynRibbonCategory>()), panel(tree.GetSelected<CZynRibbonPanel>()),
      element(tree.GetSelected<CZynBaseRibbonElement>())
{
}

// A selected element stands for the group that holds it, so callers find the target group
// whichever of the two is selected. Null when a tab or nothing is selected.
CZynRibbonPanel* CZynRibbonCustomizeRibbonPage::Selection::GetPanel() const
{
    return element ? element->GetParentPanel() : panel;
}

// Climbs one level further than GetPanel: element to group to tab. A null result means that
// nothing is selected that could take a tab, group or command, and callers test for it.
CZynRibbonCategory* CZynRibbonCustomizeRibbonPage::Selection::GetCategory() const
{
    const CZynRibbonPanel* owner = GetPanel();
    return owner ? owner->GetParentCategory() : category;
}

// --- The page

CZynRibbonCustomizeRibbonPage::CZynRibbonCustomizeRibbonPage(CZynRibbonBar* bar, BOOL allCategories)
    : CRibbonPageBase(IDD_RIBBON_TABS, bar), m_wndCommands(nullptr, bar, allCategories),
      m_wndRibbon(&m_changes, bar, allCategories, FALSE, TRUE)
{
    if (!bar->IsPrintPreviewMode())
        return;
    CZynFrameSupport::ClosePrintPreviewInAllFrames();
    bar->SetPrintPreviewMode(FALSE);
}

void CZynRibbonCustomizeRibbonPage::DoDataExchange(CDataExchange* dx)
{
    CRibbonPageBase::DoDataExchange(dx);
    DDX_Control(dx, IDC_RIBBON_SOURCES, m_wndSources);
    DDX_Control(dx, IDC_RIBBON_TABS, m_wndTabs);
    DDX_Control(dx, IDC_RIBBON_IMPORT_EXPORT, m_btnImportExport);
}

BOOL CZynRibbonCustomizeRibbonPage::OnInitDialog()
{
    CRibbonPageBase::OnInitDialog();
    // The working copy must be filled before OnSelectRibbonTabs below, since the right tree was
    // given m_changes to show. The left tree got a null pointer instead and so knows nothing of
    // pending changes.
    m_changes.CopyFrom(m_pRibbonBar->GetCustomization());
    m_wndCommands.CreateInPlaceOf(this, IDC_RIBBON_COMMANDS, u"Available commands list");
    m_wndRibbon.CreateInPlaceOf(this, IDC_RIBBON_TREE, u"Ribbon");

    using Layout = CZynStaticLayout;
    // The two columns share extra width evenly: of 100 more pixels the left one grows by 50, and
    // the right one moves by 50 and grows by 50. Extra height goes to the two trees in full.
    const CPoint half(50, 100);
    Anchor({IDC_RIBBON_SOURCES}, Layout::None, Layout::Horizontal, half, half);
    Anchor({IDC_RIBBON_COMMANDS}, Layout::None, Layout::Both, half, half);
    Anchor({IDC_RIBBON_KEYBOARD, IDC_RIBBON_KEYBOARD_LABEL}, Layout::Vertical, Layout::None);
    Anchor({IDC_RIBBON_ADD, IDC_RIBBON_REMOVE, IDC_RIBBON_TARGET_LABEL}, Layout::Horizontal, Layout::None, half);
    Anchor({IDC_RIBBON_TABS}, Layout::Horizontal, Layout::Horizontal, half, half);
    Anchor({IDC_RIBBON_TREE}, Layout::Horizontal, Layout::Both, half, half);
    Anchor({IDC_RIBBON_UP, IDC_RIBBON_DOWN}, Layout::Horizontal, Layout::None);
    Anchor({IDC_RIBBON_NEW_TAB, IDC_RIBBON_NEW_GROUP, IDC_RIBBON_RENAME, IDC_RIBBON_RESET_LABEL, IDC_RIBBON_RESET,
            IDC_RIBBON_IMPORT_EXPORT},
           Layout::Both, Layout::None, half);

    // The box lists the entries of m_sources first and the tab kinds behind them, and
    // OnSelectCommandsSource tells them apart by position alone. So the box must keep the order of
    // insertion. The entries hold pointers to the bar's groups, which have to stay in place while
    // the page is open.
    for (const CZynRibbonCustomGroup& group : m_pRibbonBar->m_customGroups)
        m_sources.push_back({group.m_strName, &group});
    if (CZynRibbonCategory* main = m_pRibbonBar->GetMainCategory())
        m_sources.push_back({main->GetDisplayName(), nullptr, main});
    for (const Source& source : m_sources)
        m_wndSources.AddString(source.name);
    CStringArray kinds;
    CZynTagParser::ParseStringArray(LoadTranslatedText(IDS_RIBBON_TAB_KINDS), u";", kinds, TRUE, FALSE);
    m_strMainTabs = kinds[CZynRibbonCustomizeTree::MainTabs];
    // Without context tabs the boxes get a single kind, so its position no longer equals its
    // number. Code that turns a position into a kind has to ask m_bMainTabsOnly first.
    m_bMainTabsOnly = m_pRibbonBar->GetContextCategoryCount() == 0;
    for (int kind = 0; kind < int(kinds.GetSize()); ++kind)
        if (!m_bMainTabsOnly || kind == CZynRibbonCustomizeTree::MainTabs) {
            m_wndSources.AddString(kinds[kind]);
            m_wndTabs.AddString(kinds[kind]);
        }
    m_wndSources.SetCurSel(0);
    m_wndTabs.SetCurSel(m_bMainTabsOnly ? 0 : CZynRibbonCustomizeTree::MainTabs);

    // Import and export need an extension for the file filter in AskPath. One made of blanks
    // counts as none; the trimming works on a copy and leaves the bar's string as it is.
    if (CString(m_pRibbonBar->m_strCustomizationExtension).Trim().IsEmpty()) {
        ShowControls({IDC_RIBBON_IMPORT_EXPORT}, FALSE);
    } else {
        const CZynResourceScope scope;
        m_btnImportExport.SetMenuResource(IDR_RIBBON_IMPORT_EXPORT, -1);
    }
    OnSelectCommandsSource();
    OnSelectRibbonTabs();
    return TRUE;
}

// --- The trees

void CZynRibbonCustomizeRibbonPage::OnSelectCommandsSource()
{
    const int selected = m_wndSources.GetCurSel(), own = int(m_sources.size());
    if (selected < 0)
        return;
    const CWaitCursor wait;
    // Filling a tree can report selection changes. OnTreeSelChanged ignores them while this flag
    // is set, and the controls are updated once at the end instead of for half-filled rows.
    CZynValueScope filling(m_bFilling, TRUE);
    if (selected >= own) {
        // Positions behind the page's own sources are tab kinds: with 3 own sources, position 4 is
        // kind 1.
        const int kind = m_bMainTabsOnly ? int(CZynRibbonCustomizeTree::MainTabs) : selected - own;
        m_wndCommands.FillCategories(kind, m_strMainTabs);
    } else {
        const Source& source = m_sources[size_t(selected)];
        // A group holds command ids, not elements, so they are looked up at each selection. Zero
        // ids and ids that the bar can't find are left out, and the list may be shorter than the
        // group.
        CZynRibbonElementArray elements;
        if (source.category)
            source.category->GetElements(elements);
        else if (source.group) // the program may have made the category anew
            for (UINT id : source.group->m_commands)
                if (CZynBaseRibbonElement* element = id ? m_pRibbonBar->FindOriginal(id) : nullptr)
                    elements.Add(element);
        m_wndCommands.FillCommands(elements);
    }
    UpdateControls();
}

// Starts from the ribbon's active tab and not from the old selection. ChangeAtOnce relies on this,
// because the objects selected earlier may be gone by then.
void CZynRibbonCustomizeRibbonPage::OnSelectRibbonTabs()
{
    RebuildRibbonTree(m_pRibbonBar->GetActiveCategory(), TRUE);
}

// Without an object to select, the one in the current row is kept. It has to be read before
// FillCategories, which replaces the rows; the object itself outlives them. This is how a moved or
// renamed item stays selected.
void CZynRibbonCustomizeRibbonPage::RebuildRibbonTree(const CObject* selected, BOOL expand)
{
    if (const CZynGridRow* row = selected ? nullptr : m_wndRibbon.GetCurSelRow())
        selected = reinterpret_cast<const CObject*>(row->GetData());
    const int kind = m_bMainTabsOnly ? int(CZynRibbonCustomizeTree::MainTabs) : m_wndTabs.GetCurSel();
    {
        // The inner block ends the filling state before UpdateControls runs, and painting is off
        // meanwhile so that the tree is drawn once.
        CZynValueScope filling(m_bFilling, TRUE);
        m_wndRibbon.SetRedraw(FALSE);
        m_wndRibbon.FillCategories(kind, m_strMainTabs);
        m_wndRibbon.SelectObject(selected, expand);
        m_wndRibbon.SetRedraw(TRUE);
    }
    m_wndRibbon.RedrawWindow();
    UpdateControls();
}

LRESULT CZynRibbonCustomizeRibbonPage::OnTreeSelChanged(WPARAM, LPARAM)
{
    if (!m_bFilling)
        UpdateControls();
    return 0;
}

LRESULT CZynRibbonCustomizeRibbonPage::OnTreeItemChanged(WPARAM, LPARAM lParam)
{
    const auto* record = reinterpret_cast<const CZynGridNotifyRecord*>(lParam);
    auto* box = record ? DYNAMIC_DOWNCAST(CZynGridCheckItem, record->m_pItem) : nullptr;
    // Only check boxes in rows of tabs count. State 1 shows the tab, every other state hides it.
    // This goes to m_changes alone, so the ribbon itself follows when the page is confirmed.
    if (auto* category = box ? m_wndRibbon.GetObject<CZynRibbonCategory>(box->GetRow()) : nullptr)
        m_changes.ShowCategory(category, box->GetState() == 1);
    return 0;
}

// Decides for the Add button and for OnAdd alike, so both must keep to the same answer. A tab can
// be added whenever there is a target; a group goes into a tab once; a command goes once into a
// group that the user made from scratch.
CZynRibbonCustomizeRibbonPage::AddState CZynRibbonCustomizeRibbonPage::GetAddState()
{
    const Selection source(m_wndCommands), target(m_wndRibbon);
    CZynRibbonCategory* category = target.GetCategory();
    if (!category)
        return CannotAdd;
    if (source.category)
        return CanAdd;
    if (source.panel) {
        // A group may be in the target tab as itself or as a copy made earlier. Either one blocks
        // a second copy unless it is hidden, as adding then means showing it again.
        const CZynRibbonPanel* held =
            category->ContainsPanel(source.panel) ? source.panel : category->FindPanelCopiedFrom(source.panel);
        return !held || m_changes.IsPanelHidden(held, category) ? CanAdd : CannotAdd;
    }
    if (!source.element || !source.element->CanBeCustomized())
        return CannotAdd;
    const CZynRibbonPanel* panel = target.GetPanel();
    CZynRibbonCustomPanel* record = panel && panel->m_bCustom ? m_changes.FindCustomPanel(panel) : nullptr;
    // Groups of the program have no record here, and groups that are copies take no further
    // commands. A selected tab ends up here as well, since it names no group.
    if (!record || record->IsCopy())
        return NeedsGroup;
    return record->FindElement(source.element->GetID()) ? CannotAdd : CanAdd;
}

void CZynRibbonCustomizeRibbonPage::UpdateControls()
{
    const Selection target(m_wndRibbon);
    const BOOL selected = target.GetCategory() != nullptr;
    const BOOL ownElement = target.element && target.element->m_bCustom && target.GetPanel();
    const BOOL ownPanel = target.panel && target.panel->IsMadeByUser();
    // A move needs a neighbour in the wanted direction. At the edge, a group made by the user may
    // pass to the next tab and a custom element to the next custom group. MoveSelected doesn't
    // check ownership again, so it depends on the buttons being disabled here.
    const auto canMove = [&](BOOL down) {
        if (!selected || (target.element && !ownElement))
            return FALSE;
        return BOOL(m_wndRibbon.GetNeighbour(down) || (ownPanel && m_wndRibbon.GetAdjacentCategory(down)) ||
                    (ownElement && m_wndRibbon.GetAdjacentCustomPanel(down)));
    };
    EnableControl(IDC_RIBBON_NEW_TAB, selected);
    EnableControl(IDC_RIBBON_NEW_GROUP, selected);
    EnableControl(IDC_RIBBON_RENAME, target.category || target.panel || ownElement);
    // A tab of the program can't be removed, just hidden with its check box. A group of the
    // program can be, because OnRemove hides it instead.
    EnableControl(IDC_RIBBON_REMOVE, (target.category && target.category->m_bCustom) || target.panel || ownElement);
    // NeedsGroup leaves the button enabled, so that OnAdd can tell the user what is lacking.
    EnableControl(IDC_RIBBON_ADD, GetAddState() != CannotAdd);
    EnableMoving(canMove(FALSE), canMove(TRUE));
}

// --- Adding

void CZynRibbonCustomizeRibbonPage::AddTab(CZynRibbonCategory* category)
{
    // The new tab goes directly behind the one that holds the selection: if that has order 2, the
    // new one gets 3. Without a selection it gets 0. The tree isn't rebuilt here; callers do that
    // and select the tab.
    const Selection target(m_wndRibbon);
    const UINT context = m_wndRibbon.GetSelectedContext();
    const CZynRibbonCategory* before = target.GetCategory();
    category->SetContext(context);
    m_pRibbonBar->AddCustomCategory(category, TRUE);
    m_changes.AddCustomCategory(category, before ? m_changes.GetCategoryOrder(before) + 1 : 0, context);
}

void CZynRibbonCustomizeRibbonPage::AddGroup(CZynRibbonPanel* panel, CZynRibbonCategory* category, int place)
{
    panel->m_bPending = TRUE;
    category->InsertCustomPanel(panel);
    // The button's id is the negated index as an unsigned value: index 3 gives 0xFFFFFFFD, at the
    // far end of the range.
    if (panel->m_bCustom)
        panel->GetDefaultButton().SetID(UINT(-panel->m_nExtraIndex));
    m_changes.AddCustomPanel(panel, place);
    RebuildRibbonTree(panel, TRUE);
}

// Behind the selected group; with a tab selected, in front of its last one.
int CZynRibbonCustomizeRibbonPage::GetNewPanelPlace(const Selection& target) const
{
    if (const CZynRibbonPanel* panel = target.GetPanel())
        return m_changes.GetPanelOrder(panel) + 1;
    // Removed and hidden groups still belong to the live tab but take no place. With 4 groups, one
    // of them hidden, the count is 3 and the result 2; an empty tab gives 0. No group is selected
    // here, so callers must have made sure of a tab.
    int count = 0;
    for (int i = 0; i < target.category->GetPanelCount(); ++i) {
        const CZynRibbonPanel* panel = target.category->GetPanel(i);
        count += !panel->m_bRemoved && !m_changes.IsPanelHidden(panel, target.category);
    }
    return std::max(count - 1, 0);
}

void CZynRibbonCustomizeRibbonPage::OnAdd()
{
    const AddState state = GetAddState();
    if (state == NeedsGroup)
        ShowMessage(LoadTranslatedText(IDS_RIBBON_NEEDS_GROUP), MB_OK | MB_ICONWARNING);
    if (state != CanAdd)
        return;
    // Both selections are held as object pointers, so what is to be added stays the same when the
    // left tree moves on to its next row.
    const Selection source(m_wndCommands), target(m_wndRibbon);
    m_wndCommands.SelectSibling(TRUE); // now: what is held can't be added, and the button would lose the focus
    CZynRibbonCategory* category = target.GetCategory();
    if (source.category) {
        CZynRibbonCategory* copy = source.category->CreateCustomizationCopy(m_pRibbonBar);
        AddTab(copy);
        RebuildRibbonTree(copy, TRUE);
    } else if (source.panel) {
        CZynRibbonPanel* held =
            category->ContainsPanel(source.panel) ? source.panel : category->FindPanelCopiedFrom(source.panel);
        // GetAddState has let this through, so a group found here is a hidden one. It is shown
        // again instead of being doubled.
        if (held) {
            m_changes.ShowPanel(held, TRUE, category);
            RebuildRibbonTree(held, TRUE);
        } else if (CZynRibbonPanel* copy = source.panel->CreateCategoryCopy(category)) {
            AddGroup(copy, category, GetNewPanelPlace(target));
        }
    } else {
        CZynRibbonPanel* panel = target.GetPanel();
        // OnRemove drops just the record of an element and leaves the live one in its group. Using
        // that again keeps two elements with the same id out of the group. The group can't be
        // null, as GetAddState asked for one.
        CZynBaseRibbonElement* element = panel->FindByID(source.element->GetID()); // removed a moment ago
        if (!element) {
            element = source.element->CreateCustomCopy();
            if (!element)
                return;
            CString name = element->m_strText;
            CZynCommonTools::RemoveAmpersands(name, FALSE);
            element->SetText(name); // its lines are broken elsewhere now
            panel->Add(element);
        }
        m_changes.AddCustomElement(panel, element);
        RebuildRibbonTree(element);
    }
}

void CZynRibbonCustomizeRibbonPage::OnNewTab()
{
    CString name = m_pRibbonBar->m_strNewTab;
    GetUILanguageManager()->TranslateString(name, CZynUILanguageManager::RibbonOption);
    auto* category = new CZynRibbonCategory(m_pRibbonBar);
    category->SetName(name);
    AddTab(category);
    // OnNewGroup takes its tab from the tree, so the new tab has to be selected before that call.
    RebuildRibbonTree(category, TRUE);
    OnNewGroup();
}

void CZynRibbonCustomizeRibbonPage::OnNewGroup()
{
    CZynRibbonCategory* category = Selection(m_wndRibbon).GetCategory();
    if (!category)
        return;
    CString name = m_pRibbonBar->m_strNewGroup;
    GetUILanguageManager()->TranslateString(name, CZynUILanguageManager::RibbonOption);
    auto* panel = new CZynRibbonPanel(name);
    panel->SetCustom();
    // A new group goes to the end of the tab even if another group is selected, so the selection
    // is cut down to the tab. With 3 visible groups GetNewPanelPlace gives 2, and the added 1 puts
    // the new one behind the last.
    Selection whole(m_wndRibbon);
    whole.panel = nullptr;
    whole.element = nullptr;
    whole.category = category;
    AddGroup(panel, category, category->GetPanelCount() ? GetNewPanelPlace(whole) + 1 : 0);
}

// --- Removing, moving, renaming

void CZynRibbonCustomizeRibbonPage::OnRemove()
{
    const Selection target(m_wndRibbon);
    const CZynGridRow* row = m_wndRibbon.GetCurSelRow();
    if (!row)
        return;
    // The row to select afterwards is chosen while the old rows exist: the next sibling, else the
    // previous one, else the parent. Its object is kept, because the rebuild replaces the rows.
    const CZynGridRow* next = m_wndRibbon.GetNeighbour(TRUE);
    if (!next)
        next = m_wndRibbon.GetNeighbour(FALSE);
    if (!next)
        next = row->GetParentRow();
    const auto* selected = next ? reinterpret_cast<const CObject*>(next->GetData()) : nullptr;

    // Live objects stay until the dialog ends; the trees and the toolbar's list may show them.
    if (target.category && target.category->m_bCustom) {
        // The mark and the record go together: the mark makes the live object count as gone for
        // the toolbar's page and for GetNewPanelPlace, while m_changes forgets the tab.
        target.category->m_bRemoved = TRUE;
        m_changes.RemoveCustomCategory(target.category);
    } else if (target.panel && target.panel->IsMadeByUser()) {
        target.panel->m_bRemoved = TRUE;
        m_changes.RemoveCustomPanel(target.panel);
    } else if (target.panel) {
        m_changes.ShowPanel(target.panel, FALSE);
    } else if (target.element && target.element->m_bCustom) {
        m_changes.RemoveCustomElement(target.element);
    } else {
        return;
    }
    // Has to follow the marking above, which is what the toolbar's page goes by.
    if (CZynRibbonCustomizeQATPage* page = GetQATPage())
        page->DropRemovedCommands();
    RebuildRibbonTree(selected);
}

void CZynRibbonCustomizeRibbonPage::MoveSelected(BOOL up)
{
    const CWaitCursor wait;
    const Selection target(m_wndRibbon);
    const CZynGridRow* neighbour = m_wndRibbon.GetNeighbour(!up);
    // Tabs and groups move by taking the order number of the neighbouring row, elements by one
    // step. Without a neighbour, a group passes to the adjacent tab and an element to the adjacent
    // custom group.
    if (target.category) {
        if (const auto* other = m_wndRibbon.GetObject<CZynRibbonCategory>(neighbour))
            m_changes.SetCategoryOrder(target.category, m_changes.GetCategoryOrder(other));
    } else if (target.panel) {
        if (const auto* other = m_wndRibbon.GetObject<CZynRibbonPanel>(neighbour))
            m_changes.SetPanelOrder(target.panel, m_changes.GetPanelOrder(other));
        else if (CZynRibbonCategory* category = m_wndRibbon.GetAdjacentCategory(!up))
            m_changes.MovePanelToCategory(target.panel, category, !up);
    } else if (target.element) {
        if (neighbour)
            m_changes.MoveElement(target.element, up ? -1 : 1);
        else if (CZynRibbonPanel* panel = m_wndRibbon.GetAdjacentCustomPanel(!up))
            m_changes.MoveElementToPanel(target.element, panel, !up);
    }
    RebuildRibbonTree();
}

// Returns TRUE only for a confirmed name that differs from the old one, and leaves the argument
// alone otherwise. Callers can therefore record the result without storing a change that is none.
BOOL CZynRibbonCustomizeRibbonPage::AskName(CString& name)
{
    CZynRibbonRenameDlg dialog(this);
    dialog.SetThemedLook(IsThemedLook(), TRUE);
    dialog.m_bAllowEmpty = FALSE;
    dialog.m_strName = name;
    if (dialog.DoModal() != IDOK || dialog.m_strName == name)
        return FALSE;
    name = dialog.m_strName;
    return TRUE;
}

void CZynRibbonCustomizeRibbonPage::OnRename()
{
    const Selection target(m_wndRibbon);
    CString name;
    if (target.category) {
        name = target.category->GetDisplayName(FALSE, TRUE);
        m_changes.GetCategoryName(target.category, name);
        if (AskName(name))
            m_changes.SetCategoryName(target.category, name);
    } else if (target.panel) {
        name = target.panel->GetName();
        m_changes.GetPanelName(target.panel, name);
        if (AskName(name))
            m_changes.SetPanelName(target.panel, name);
    } else if (target.element && m_changes.GetElementName(target.element, name)) {
        if (m_pRibbonBar->m_customImages.GetCount() > 0 && target.element->CanChangeImage()) {
            // A copy is adjusted, so the bar's own images keep their colours.
            CZynImageStrip images;
            m_pRibbonBar->m_customImages.CopyTo(images);
            if (IsThemedLook() && !SystemInfo().m_bHighContrast)
                m_pRibbonBar->ApplyLuminosity(images, m_pRibbonBar->GetImagesLuminosity()); // as on the ribbon
            CZynRibbonRenameSymbolDlg dialog(images, this);
            dialog.SetThemedLook(IsThemedLook(), TRUE);
            dialog.m_bAllowEmpty = FALSE;
            dialog.m_strName = name;
            dialog.m_nImage = m_changes.GetElementImage(target.element);
            // Name and image are stored even if the name is unchanged, since the image alone may
            // have been chosen anew.
            if (dialog.DoModal() == IDOK) {
                m_changes.SetElementImage(target.element, dialog.m_nImage);
                m_changes.SetElementName(target.element, dialog.m_strName);
            }
        } else if (AskName(name)) {
            m_changes.SetElementName(target.element, name);
        }
    }
    RebuildRibbonTree();
}

void CZynRibbonCustomizeRibbonPage::OnTreeContextMenu(CZynRibbonCustomizeTree& tree, int x, int y)
{
    const CZynGridRow* row = &tree == &m_wndRibbon ? tree.GetCurSelRow() : nullptr;
    if (!row || !row->GetData())
        return;
    struct Item {
        UINT control, text;
        void (CZynRibbonCustomizeRibbonPage::*run)();
    };
    using Page = CZynRibbonCustomizeRibbonPage;
    // Each entry borrows the state of its button, so UpdateControls governs the menu too. A text
    // of 0 takes the button's caption as well, and an empty entry becomes a separator.
    static constexpr Item items[] = {{IDC_RIBBON_NEW_TAB, 0, &Page::OnNewTab},
                                     {IDC_RIBBON_NEW_GROUP, 0, &Page::OnNewGroup},
                                     {},
                                     {IDC_RIBBON_RENAME, 0, &Page::OnRename},
                                     {IDC_RIBBON_REMOVE, IDS_RIBBON_DELETE, &Page::OnRemove},
                                     {},
                                     {IDC_RIBBON_UP, IDS_RIBBON_MOVE_UP, &Page::OnMoveUp},
                                     {IDC_RIBBON_DOWN, IDS_RIBBON_MOVE_DOWN, &Page::OnMoveDown}};
    CMenu menu;
    menu.CreatePopupMenu();
    for (const Item& item : items) {
        if (!item.control) {
            menu.AppendMenu(MF_SEPARATOR);
            continue;
        }
        CString text;
        if (item.text)
            text = LoadTranslatedText(item.text);
        else
            DialogItem(*this, int(item.control)).GetWindowText(text);
        const BOOL enabled = DialogItem(*this, int(item.control)).IsWindowEnabled();
        menu.AppendMenu(MF_STRING | (enabled ? MF_ENABLED : MF_GRAYED), item.control, text);
    }
    CPoint point(x, y);
    // Both coordinates are -1 when the menu is called from the keyboard; it then opens below the
    // selected row.
    if (x == -1 && y == -1)
        point = CPoint(0, row->GetRect().bottom);
    tree.ClientToScreen(&point);
    // Messages are handled while the menu is open, and the page may be destroyed by then. The
    // handle is copied first so that the test afterwards touches no member.
    const HWND window = m_hWnd;
    const UINT command = TrackContextMenu(menu.m_hMenu, point, &tree);
    if (!command || !::IsWindow(window))
        return;
    for (const Item& item : items)
        if (item.control == command)
            (this->*item.run)();
}

// --- What counts at once

// Both trees and the lists of the toolbar's page show live objects, some of which may go.
const CZynCommandIdList& CZynRibbonCustomizeRibbonPage::ForgetObjects()
{
    // The result refers to a member that is cleared here, so it holds until the next call. It
    // stays empty if there is no toolbar page.
    m_toolbarCommands.RemoveAll();
    if (CZynRibbonCustomizeQATPage* page = GetQATPage())
        page->TakeCommands(m_toolbarCommands);
    m_wndCommands.Clear();
    m_wndRibbon.Clear();
    return m_toolbarCommands;
}

template <class Change>
void CZynRibbonCustomizeRibbonPage::ChangeAtOnce(Change change)
{
    // The order matters: empty the lists, change the ribbon, then fill them from what exists now.
    // If the change fails, m_changes keeps the pending edits, but the lists are filled again all
    // the same. OnCancel has no earlier state to return to after this.
    const CZynCommandIdList& commands = ForgetObjects();
    if (change())
        m_changes.CopyFrom(m_pRibbonBar->GetCustomization());
    if (CZynRibbonCustomizeQATPage* page = GetQATPage())
        page->RestoreCommands(commands);
    OnSelectCommandsSource();
    OnSelectRibbonTabs();
    m_pRibbonBar->RecalcFrameLayout();
}

void CZynRibbonCustomizeRibbonPage::OnResetClicked()
{
    if (ShowMessage(LoadTranslatedText(IDS_RIBBON_RESET), MB_YESNO | MB_ICONWARNING) != IDYES)
        return;
    ChangeAtOnce([this] {
        m_changes.ClearAll();
        m_changes.Apply(m_pRibbonBar);
        return TRUE;
    });
}

CString CZynRibbonCustomizeRibbonPage::AskPath(BOOL open)
{
    CString filter;
    const CString& extension = m_pRibbonBar->m_strCustomizationExtension;
    filter.Format(u"%s (*.%s)|*.%s|All files (*.*)|*.*||", LPCTSTR(m_pRibbonBar->m_strCustomizationFileKind),
                  LPCTSTR(extension), LPCTSTR(extension));
    const DWORD flags = OFN_HIDEREADONLY | (open ? OFN_FILEMUSTEXIST : OFN_OVERWRITEPROMPT);
    const auto ask = [this](auto&& dialog) {
        // The dialog gets a bare pointer, which must stay valid until DoModal returns. It points
        // into the bar's own string, not into a local copy.
        if (const CString& folder = m_pRibbonBar->m_strCustomizationFolder; !folder.IsEmpty())
            dialog.m_ofn.lpstrInitialDir = folder;
        return dialog.DoModal() == IDOK ? dialog.GetPathName() : CString();
    };
    const CString name = m_pRibbonBar->GetRegistrySection();
    const auto* app = DYNAMIC_DOWNCAST(CZynWinApp, AfxGetApp());
    return app && app->m_bLibraryFileDialog ? ask(CZynFileDialogEx(open, extension, name, flags, filter, this))
                                            : ask(CFileDialog(open, extension, name, flags, filter, this));
}

void CZynRibbonCustomizeRibbonPage::OnImportExport()
{
    const UINT command = m_btnImportExport.chosenCommand;
    const HWND window = m_hWnd;
    const BOOL import = command == ID_RIBBON_IMPORT;
    // Without a chosen command the path stays empty, as it does when the file dialog is cancelled.
    // The window is tested because the page may have gone while that dialog was open.
    const CString path = command ? AskPath(import) : CString();
    if (path.IsEmpty() || !::IsWindow(window))
        return;
    BOOL done = FALSE;
    if (import) {
        // The assignment serves twice: ChangeAtOnce learns whether to copy the customization anew,
        // and the message below whether loading failed.
        ChangeAtOnce([&] { return done = m_pRibbonBar->LoadCustomizationFromFile(path); });
    } else { // what is seen here, also before it is confirmed
        // Saving writes the bar's own customization, so the pending one takes its place for the
        // call. The confirmed one is put back whether or not saving succeeded; otherwise an export
        // would confirm the changes.
        CZynRibbonUserChanges& own = m_pRibbonBar->GetCustomization();
        CZynRibbonUserChanges confirmed;
        confirmed.CopyFrom(own);
        own.CopyFrom(m_changes);
        done = m_pRibbonBar->SaveCustomizationToFile(path);
        own.CopyFrom(confirmed);
    }
    if (done)
        return;
    const UINT text = import ? IDS_RIBBON_LOAD_FAILED : IDS_RIBBON_SAVE_FAILED;
    ShowMessage(FormatTranslatedText(text, LPCTSTR(path)), MB_OK | MB_ICONERROR);
}

// --- The end

CZynRibbonCustomizeQATPage* CZynRibbonCustomizeRibbonPage::GetQATPage() const
{
    // Null if the page sits in another kind of sheet, so callers test the result.
    const auto* sheet = DYNAMIC_DOWNCAST(CZynRibbonCustomize, GetParentSheet());
    return sheet ? sheet->GetQATPage() : nullptr;
}

void CZynRibbonCustomizeRibbonPage::OnOK()
{
    // The changes are applied once; a further call just reaches the base class.
    if (!std::exchange(m_bApplied, TRUE)) {
        // The toolbar's page must apply its list first, because ForgetObjects empties it. The
        // trees are emptied before the custom tabs are reset, and m_changes is applied to the
        // ribbon after that.
        if (CZynRibbonCustomizeQATPage* page = GetQATPage())
            page->ApplyChanges();
        ForgetObjects();
        m_pRibbonBar->ResetCustomCategories(TRUE);
        m_changes.Apply(m_pRibbonBar);
        m_pRibbonBar->RecalcFrameLayout();
    }
    CRibbonPageBase::OnOK();
}

void CZynRibbonCustomizeRibbonPage::OnCancel()
{
    // Same order as in OnOK, but m_changes is never applied and the toolbar's list is dropped.
    ForgetObjects();
    m_pRibbonBar->ResetCustomCategories(FALSE);
    m_pRibbonBar->RecalcFrameLayout();
    CRibbonPageBase::OnCancel();
}
