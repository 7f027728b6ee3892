/*
 * Fills a grid with rows for the objects of a ribbon and finds the object behind a row again.
 * Filling goes from categories through panels to elements; a row's data is the address of its
 * object, and m_shown maps that address to a weak reference, through which GetObject gives null
 * once the object is gone. The user's changes, where given, decide on names, order and visibility.
 * The selection methods work on the current row and its siblings, and requests for a context menu
 * are passed to the parent page.
 */
#include "ribbon/customize/ZynRibbonCustomizeTree.h"

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "grid/ZynGridCheckItem.h"
#include "ribbon/ElementLoop.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/customize/RibbonPageBase.h"
#include "theme/ZynVisualManager.h"

BEGIN_MESSAGE_MAP(CZynRibbonCustomizeTree, CZynGridCtrl)
ON_WM_CHAR()
ON_WM_RBUTTONUP()
ON_WM_CONTEXTMENU()
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynRibbonCustomizeTree::OnSetThemedLook)
END_MESSAGE_MAP()

namespace
{

// There are no lines between the rows; texts need that room.
class Row : public CZynGridRow
{
public:
    // The address is taken from a CObject pointer, as in SelectObject, so that both get the same
    // number for the same object.
    explicit Row(CObject* object) : CZynGridRow(0, DWORD_PTR(object)) {}
    void OnAdjustItemRect(CRect* rect, CZynGridItem*) override { rect->bottom++; }
};

// Commands draw themselves.
class ElementItem : public CZynGridItem
{
public:
    ElementItem() { AllowEdit(FALSE); }

    void OnDrawValue(CDC* dc, CRect rect) override
    {
        // The fill returns the text colour that goes with its ground, or NoColor to keep the
        // present one. DrawElement reads the colour from the device context, so it has to be set
        // before that call and put back after it.
        const COLORREF before = dc->GetTextColor(), color = OnFillBackground(dc, rect);
        if (color != NoColor)
            dc->SetTextColor(color);
        // The cast holds because such items are made only in CreateItem and AddMenuItem of this
        // tree.
        static_cast<CZynRibbonCustomizeTree*>(GetGrid())->DrawElement(dc, rect, this);
        dc->SetTextColor(before);
    }
};

CZynGridItem* MakeTextItem(const CString& text)
{
    auto* item = new CZynGridItem(COleVariant(text));
    item->AllowEdit(FALSE); // a second click does nothing
    return item;
}

}

CZynRibbonCustomizeTree::CZynRibbonCustomizeTree(CZynRibbonUserChanges* changes, CZynRibbonBar* bar, BOOL allCategories,
                                                 BOOL mnemonics, BOOL plainCommands)
    : m_pRibbonBar(bar), m_pChanges(changes), m_bAllCategories(allCategories), m_bMnemonics(mnemonics),
      m_bPlainCommands(plainCommands)
{
    m_bSingleSelection = TRUE;
    m_bGridLines = FALSE;
    m_bCurrentRowPointer = FALSE;
    m_bEditOnFirstClick = FALSE;
    m_bWheelZoom = FALSE;
    m_bSelectionBorder = FALSE;
    m_bClearOnEmptyClick = FALSE; // "New Tab" and its neighbours need a place
}

// It looks like a tree: one ground, also below the last row, and a selection that is seen on it.
void CZynRibbonCustomizeTree::SetColorTheme(const CZynGridColors& colors, BOOL redraw, BOOL flag)
{
    CZynGridColors own = colors;
    const auto take = [this](CZynGridColorData& data, BOOL selected, BOOL focused) {
        CZynVisualManager* theme = CZynVisualManager::GetInstance();
        const HANDLE state = HANDLE(INT_PTR(selected));
        const COLORREF back = theme->GetTreeCtrlItemBackColor(this, state, focused, FALSE);
        // Without a themed ground the given colours stay together as they are; a themed text
        // colour alone might not be readable on them.
        if (back == NoColor)
            return;
        data.m_clrBack = back;
        data.m_clrGradient = NoColor;
        data.m_clrText = theme->GetTreeCtrlItemTextColor(this, state, focused, FALSE);
    };
    if (IsVisualManagerStyle()) {
        take(own.m_EvenColors, FALSE, FALSE);
        take(own.m_OddColors, FALSE, FALSE);
        take(own.m_SelColors, TRUE, TRUE);
        take(own.m_InactiveSelColors, TRUE, FALSE);
    }
    // Also without a theme the space below the last row takes the ground of the even rows, because
    // IsEvenRow counts all rows as even.
    if (own.m_EvenColors.m_clrBack != NoColor)
        own.m_clrBackground = own.m_EvenColors.m_clrBack;
    CZynGridCtrl::SetColorTheme(own, redraw, flag);
}

BOOL CZynRibbonCustomizeTree::CreateInPlaceOf(CWnd* page, UINT placeholderID, LPCTSTR name)
{
    CWnd* placeholder = page->GetDlgItem(int(placeholderID));
    if (!placeholder)
        return FALSE;
    CRect rect;
    placeholder->GetWindowRect(rect);
    page->ScreenToClient(rect);
    // This has to be read while the placeholder exists. The Tab key follows the Z order, so the
    // tree goes behind the same window to keep the placeholder's turn; null means that the
    // placeholder came first.
    const HWND before = ::GetWindow(placeholder->m_hWnd, GW_HWNDPREV);
    // The tree takes over the control ID, so the old control goes first and the page never has two
    // children with that ID.
    placeholder->DestroyWindow();
    if (!Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_BORDER, rect, page, placeholderID))
        return FALSE;
    ::SetWindowPos(m_hWnd, before ? before : HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    SetWindowText(name); // for screen readers
    SetFont(page->GetFont(), FALSE);
    if (auto* themedPage = DYNAMIC_DOWNCAST(CZynPropertyPage, page); themedPage && themedPage->IsThemedLook())
        SetVisualManagerColorTheme(TRUE); // and those of the next theme
    EnableHeader(FALSE);
    EnableWholeRowSelection(TRUE);
    EnableColumnAutoSize(TRUE);
    InsertColumn(0, u"Name", 80);
    return TRUE;
}

// The dialog turns dark with its theme while it is open.
LRESULT CZynRibbonCustomizeTree::OnSetThemedLook(WPARAM themed, LPARAM)
{
    if (BOOL(themed) != m_bVisualManagerStyle)
        SetVisualManagerColorTheme(BOOL(themed));
    return 0;
}

int CZynRibbonCustomizeTree::GetTextMargin()
{
    return m_pRibbonBar->IsSimplifiedMode() ? 5 : 2;
}

int CZynRibbonCustomizeTree::GetRowPointerWidth()
{
    return m_bFlat ? 0 : CZynGridCtrl::GetRowPointerWidth();
}

// The selection covers the item, not the box beside it.
void CZynRibbonCustomizeTree::OnFillLeftOffset(CDC* dc, CRect rect, CZynGridRow* row, BOOL lines)
{
    if (!row->IsSelectedOrCurrent())
        CZynGridCtrl::OnFillLeftOffset(dc, rect, row, lines);
}

void CZynRibbonCustomizeTree::OnDrawExpandBox(const CZynGridExpandBox& box)
{
    CZynGridCtrl::OnDrawExpandBox({box.m_pDC, box.m_rect, box.m_bExpanded, FALSE});
}

// --- Filling

void CZynRibbonCustomizeTree::Clear()
{
    RemoveAll();
    AdjustLayout();
}

// With changes the context is asked of them and not read from the category. 0 stands for an
// ordinary tab.
UINT CZynRibbonCustomizeTree::GetContext(const CZynRibbonCategory* category) const
{
    return m_pChanges ? m_pChanges->GetCategoryContext(category) : category->m_nContextID;
}

// The mode is compared with the one that would exclude the tab: a tab with context 3 fails for
// MainTabs, one with context 0 fails for ToolTabs, and AllTabs excludes neither. Custom tabs are
// listed only with changes. Tabs of a context count even while they are not visible, whereas
// ordinary invisible ones need m_bAllCategories.
BOOL CZynRibbonCustomizeTree::ShowsCategory(CZynRibbonCategory* category, int mode) const
{
    const BOOL ofContext = GetContext(category) != 0;
    return mode != (ofContext ? MainTabs : ToolTabs) && (m_pChanges || !category->m_bCustom) &&
           category != m_pRibbonBar->GetPrintPreviewCategory() && !category->m_bRemoved &&
           !category->IsHiddenInAppMode() && (category->IsVisible() || ofContext || m_bAllCategories);
}

void CZynRibbonCustomizeTree::FillCategories(int mode, LPCTSTR caption)
{
    // The open rows have to be noted before RemoveAll takes them away. The new rows for the same
    // objects are opened again from this set, which works because the addresses stay the same
    // while the objects live.
    m_expanded.clear();
    for (int i = 0; i < GetRowCount(); ++i)
        if (const CZynGridRow* row = GetRowAt(i); row && row->GetSubItemsCount() > 0 && row->IsExpanded())
            m_expanded.insert(row->GetData());
    RemoveAll();
    // FillCommands may have left a sort column, which would put the tabs in the order of their
    // names instead of their order on the ribbon.
    RemoveSortColumn(0);
    m_bFlat = FALSE;

    CZynRibbonBar::Categories categories, sorted;
    for (int i = 0; i < m_pRibbonBar->GetCategoryCount(); ++i)
        categories.Add(m_pRibbonBar->GetCategory(i));
    if (m_pChanges)
        m_pChanges->GetSortedCategories(categories, sorted);
    else
        sorted.Copy(categories);
    UINT context = UINT(-1);
    for (int i = 0; i < int(sorted.GetSize()); ++i) {
        CZynRibbonCategory* category = sorted[i];
        if (!ShowsCategory(category, mode))
            continue;
        if (std::exchange(context, GetContext(category)) != context) {
            CString name = caption;
            if (context)
                m_pRibbonBar->GetContextName(context, name);
            AddCaptionRow(name, FALSE);
        }
        AddCategory(category);
    }
    AdjustLayout();
    Invalidate();
}

void CZynRibbonCustomizeTree::FillCommands(const CZynRibbonElementArray& elements)
{
    RemoveAll();
    // Otherwise AddElement would open the menus of commands that were open when the tabs were last
    // filled.
    m_expanded.clear();
    for (CZynBaseRibbonElement* element : Each(elements))
        AddElement(element, nullptr);
    m_bFlat = TRUE;
    // Only when the rows exist is it known whether one of them has a menu. A single one is enough
    // to give all rows the room for an expand box, see GetRowPointerWidth.
    for (int i = 0; i < GetRowCount(); ++i)
        if (const CZynGridRow* row = GetRowAt(i); row && row->GetSubItemsCount() > 0)
            m_bFlat = FALSE;
    SetSortColumn(0);
    AdjustLayout();
    Invalidate();
}

CZynGridRow* CZynRibbonCustomizeTree::AddRowFor(CZynBaseAccessibleObject* object, CZynGridItem* item,
                                                CZynGridRow* parent)
{
    auto* row = new Row(object);
    // If the address belonged to an earlier object, its entry is replaced, so the weak reference
    // is to the object shown now.
    m_shown[row->GetData()] = object;
    row->AllowSubItems(TRUE);
    row->AddItem(item);
    if (parent)
        parent->AddSubItem(row, FALSE);
    else
        AddRow(row, FALSE);
    return row;
}

void CZynRibbonCustomizeTree::AddCategory(CZynRibbonCategory* category)
{
    CString name = category->GetDisplayName(FALSE, TRUE);
    if (m_pChanges)
        m_pChanges->GetCategoryName(category, name);
    // The suffix comes after the user's name has been looked up, so that it is also added to a
    // renamed tab.
    if (category->m_bCustom)
        m_pRibbonBar->AppendCustomSuffix(name);
    if (name.IsEmpty())
        name = u" ";
    CZynGridItem* item = nullptr;
    // Only a tree with changes can hide tabs, so only there does a tab get a box, which is checked
    // while the tab is shown. OnChar recognizes such rows by the type of this item.
    if (m_pChanges) {
        auto* box = new CZynGridCheckItem(!m_pChanges->IsCategoryHidden(category));
        box->SetText(name);
        item = box;
    } else {
        item = MakeTextItem(name);
    }
    CZynGridRow* row = AddRowFor(category, item, nullptr);

    CZynRibbonCategory::Panels panels, sorted;
    for (int i = 0; i < category->GetPanelCount(); ++i)
        panels.Add(category->GetPanel(i));
    if (m_pChanges)
        m_pChanges->GetSortedPanels(panels, sorted);
    else
        sorted.Copy(panels);
    for (int i = 0; i < int(sorted.GetSize()); ++i) {
        CZynRibbonPanel* panel = sorted[i];
        // Without changes, groups made by the user are left out, just as ShowsCategory leaves out
        // custom tabs. Removed groups and those hidden in the application mode are missing in both
        // cases.
        const BOOL shown = m_pChanges ? !m_pChanges->IsPanelHidden(panel, category) : !panel->IsMadeByUser();
        if (shown && !panel->m_bRemoved && !panel->IsHiddenInAppMode())
            AddPanel(panel, row);
    }
    // This comes after the groups have been added, so that there is something to open. A tab that
    // the tree didn't show before starts closed.
    row->Expand(m_expanded.contains(row->GetData()));
}

void CZynRibbonCustomizeTree::AddPanel(CZynRibbonPanel* panel, CZynGridRow* parent)
{
    CString name = panel->GetName();
    // The translation comes before the user's own name is looked up, so that a name given by the
    // user is never translated.
    GetUILanguageManager()->TranslateString(name, CZynUILanguageManager::RibbonPanel, panel);
    if (m_pChanges)
        m_pChanges->GetPanelName(panel, name);
    if (panel->m_bCustom)
        m_pRibbonBar->AppendCustomSuffix(name);
    CZynGridRow* row = AddRowFor(panel, MakeTextItem(name.IsEmpty() ? CString(u" ") : name), parent);

    CZynRibbonElementArray elements;
    // What a custom group holds is asked of the changes, because the live panel needn't match them
    // yet. The groups of the program are read from the panel itself.
    if (m_pChanges && panel->m_bCustom) {
        m_pChanges->GetCustomElements(panel, elements);
    } else {
        for (int i = 0; i < panel->GetCount(); ++i)
            elements.Add(panel->GetElement(i));
        // The launch button is not among the counted elements. It is added as the last one, and
        // only if it has a command.
        if (panel->GetLaunchButton().HasCommand())
            elements.Add(&panel->GetLaunchButton());
    }
    for (CZynBaseRibbonElement* element : Each(elements))
        AddElement(element, row);
    row->Expand(m_expanded.contains(row->GetData()));
}

// Groups of buttons are no command; those that they hold are.
void CZynRibbonCustomizeTree::AddElement(CZynBaseRibbonElement* element, CZynGridRow* parent)
{
    if (const auto* group = DYNAMIC_DOWNCAST(CZynRibbonButtonsGroup, element)) {
        for (int i = 0; i < group->GetCount(); ++i)
            AddElement(group->GetButton(i), parent);
        return;
    }
    // The element makes its own row, for which it can call AddMenuItem, and may also decide to
    // have none.
    CZynGridRow* row = element->AddToTree(this, parent);
    if (!row)
        return;
    // This also covers elements that make their row in another way than through AddMenuItem.
    // Without the entry GetObject would give null for the row, and it would be neither drawn nor
    // found.
    m_shown[row->GetData()] = element;
    if (CString name; m_pChanges && m_pChanges->GetElementName(element, name) && !name.IsEmpty())
        row->GetItem(0)->SetValue(COleVariant(name), FALSE);
    const auto* button = m_bPlainCommands ? nullptr : DYNAMIC_DOWNCAST(CZynRibbonButton, element);
    if (!button || button->GetSubItems().IsEmpty())
        return;
    row->AllowSubItems(TRUE);
    for (CZynBaseRibbonElement* item : Each(button->GetSubItems()))
        AddElement(item, row);
    // Sub-items were allowed above so that the entries could be added. If none of them made a row,
    // the command becomes a plain one again and doesn't count as a menu.
    row->AllowSubItems(row->GetSubItemsCount() > 0);
    row->Expand(m_expanded.contains(row->GetData()));
}

CZynGridRow* CZynRibbonCustomizeTree::AddMenuItem(CZynBaseRibbonElement* element, const CString& text,
                                                  CZynGridRow* parent)
{
    auto* item = new ElementItem;
    item->SetValue(COleVariant(text), FALSE);
    CZynGridRow* row = AddRowFor(element, item, parent);
    row->AllowSubItems(FALSE);
    return row;
}

// --- The selected row

void CZynRibbonCustomizeTree::SelectObject(const CObject* object, BOOL expand)
{
    // A null object, or one without a row, for example because its tab is filtered out, clears the
    // selection.
    CZynGridRow* row = object ? FindRowByData(DWORD_PTR(object)) : nullptr;
    if (!row) {
        SelectRow(nullptr);
        return;
    }
    // Opening comes before scrolling, so that the rows below it are already there when the
    // position is worked out.
    if (expand && row->GetSubItemsCount() > 0)
        ExpandRow(row, TRUE);
    EnsureVisible(row, TRUE);
    SelectRow(row);
}

CZynGridRow* CZynRibbonCustomizeTree::GetSibling(CZynGridRow* row, BOOL next)
{
    std::vector<CZynGridRow*> siblings;
    if (const CZynGridRow* parent = row->GetParentRow()) {
        siblings = parent->GetSubRows();
    } else {
        // At the top level, rows without data stand for no object and are passed over, so the
        // siblings are tabs or commands only.
        for (int i = 0; i < GetRowCount(); ++i)
            if (CZynGridRow* other = GetRowAt(i); other && !other->GetParentRow() && other->GetData())
                siblings.push_back(other);
    }
    const auto place = std::ranges::find(siblings, row);
    // A row that isn't in the list has no sibling. Of A, B and C, A has none before it and C none
    // behind it, while B gives A through place[-1] and C through place[1].
    if (place == siblings.end() || (next ? place + 1 == siblings.end() : place == siblings.begin()))
        return nullptr;
    return next ? place[1] : place[-1];
}

// Unlike GetNeighbour this crosses from one context to the next, since it moves only the selection
// and not the tab.
BOOL CZynRibbonCustomizeTree::SelectSibling(BOOL next)
{
    CZynGridRow* row = GetCurSelRow();
    CZynGridRow* sibling = row ? GetSibling(row, next) : nullptr;
    if (!sibling)
        return FALSE;
    EnsureVisible(sibling);
    SelectRow(sibling);
    return TRUE;
}

CZynGridRow* CZynRibbonCustomizeTree::GetNeighbour(BOOL next)
{
    CZynGridRow* row = GetCurSelRow();
    CZynGridRow* sibling = row ? GetSibling(row, next) : nullptr;
    const auto* category = GetObject<CZynRibbonCategory>(row);
    const auto* other = GetObject<CZynRibbonCategory>(sibling);
    // Tabs change places only within their context: with contexts 0, 0 and 5 the second tab has no
    // neighbour behind it, although GetSibling finds the third. For groups and commands the
    // category is null, and the sibling counts as it is.
    return category && other && GetContext(category) != GetContext(other) ? nullptr : sibling;
}

// Meant for a selected group: it steps from the group's tab to the next one, also across contexts.
// For a command in a group the parent's sibling is a panel, so the result is null.
CZynRibbonCategory* CZynRibbonCustomizeTree::GetAdjacentCategory(BOOL next)
{
    const CZynGridRow* row = GetCurSelRow();
    CZynGridRow* parent = row ? row->GetParentRow() : nullptr;
    return parent ? GetObject<CZynRibbonCategory>(GetSibling(parent, next)) : nullptr;
}

CZynRibbonPanel* CZynRibbonCustomizeTree::GetAdjacentCustomPanel(BOOL next)
{
    const CZynGridRow* row = GetCurSelRow();
    CZynGridRow* parent = row ? row->GetParentRow() : nullptr;
    auto* panel = parent ? GetObject<CZynRibbonPanel>(GetSibling(parent, next)) : nullptr;
    // Only the group directly beside counts. If that is one of the program's, the result is null
    // even when a custom one follows it.
    return panel && panel->m_bCustom ? panel : nullptr;
}

UINT CZynRibbonCustomizeTree::GetSelectedContext()
{
    const CZynGridRow* row = GetCurSelRow();
    // A command may be several levels deep, below menus and its group, so the climb goes on up to
    // the row without a parent.
    while (row && row->GetParentRow())
        row = row->GetParentRow();
    const auto* category = GetObject<CZynRibbonCategory>(row);
    return category ? GetContext(category) : 0;
}

// --- Drawing and tooltips

CZynGridItem* CZynRibbonCustomizeTree::CreateItem(int, int)
{
    return new ElementItem;
}

void CZynRibbonCustomizeTree::DrawElement(CDC* dc, CRect rect, CZynGridItem* item)
{
    auto* element = GetObject<CZynBaseRibbonElement>(item->GetRow());
    if (!element)
        return;
    const BOOL selected = item->IsSelected();
    // What stands in a group of the program's can't be changed.
    const BOOL fixed = m_pChanges && !element->m_bCustom;
    const CZynDpiContextScope resolution(this);
    // The element is the live one, so its fields are changed only for this drawing. When it is
    // fixed or there are no changes, the image value is set to what it is already.
    const CZynValueScope source(element->m_nImageSource, 1);
    const CZynValueScope disabled(element->m_bListDisabledLook, fixed);
    const CZynValueScope prefixes(element->m_bListPrefixes, m_bMnemonics);
    const CZynValueScope image(element->m_nCustomValue,
                               fixed || !m_pChanges ? element->m_nCustomValue : m_pChanges->GetElementImage(element));
    const int width = ScaleByDpi(m_pRibbonBar->IsSimplifiedMode() ? 20 : 16) + 2;
    const COLORREF color = dc->GetTextColor();
    const int mode = dc->SetBkMode(TRANSPARENT);
    // A selected row keeps the text colour of the selection, because the disabled one might not be
    // readable on that ground.
    if (fixed && !selected)
        dc->SetTextColor(Theme().GetDisabledTextColor());
    element->DrawInCustomizeList(dc, item->GetLabel(), rect, width, selected);
    dc->SetTextColor(color);
    dc->SetBkMode(mode);
}

BOOL CZynRibbonCustomizeTree::GetItemToolTip(CZynGridRow* row, CZynGridItemID, CString& text, CString& description)
{
    auto* element = GetObject<CZynBaseRibbonElement>(row);
    if (!element)
        return FALSE;
    text = element->GetToolTipText();
    if (text.IsEmpty())
        text = element->GetText();
    element->ReplaceShortcutText(text);
    description = element->GetDescription();
    element->ReplaceShortcutText(description, TRUE);
    CString place;
    // Only the program's own list needs to tell where a command comes from, for example "Context |
    // Tab | Group | " before its text. The group is left out when the category has a main panel.
    if (const CZynRibbonCategory* category = m_pChanges ? nullptr : element->m_pParentCategory) {
        if (CString context; m_pRibbonBar->GetContextName(category->m_nContextID, context))
            place = context + u" | ";
        place += category->GetDisplayName() + u" | ";
        if (const CZynRibbonPanel* panel = category->GetMainPanel() ? nullptr : element->GetParentPanel())
            place += panel->GetDisplayName() + u" | ";
    }
    text = place + text;
    for (CString* line : {&text, &description}) {
        CZynCommonTools::RemoveAmpersands(*line);
        line->Trim();
    }
    if (description == text)
        description.Empty();
    return TRUE;
}

// --- Mouse and keyboard

// Letters find a command by the beginning of its name; a space shows or hides a tab.
void CZynRibbonCustomizeTree::OnChar(UINT ch, UINT repeat, UINT flags)
{
    const CZynGridRow* current = GetCurSelRow();
    auto* box = current ? dynamic_cast<CZynGridCheckItem*>(current->GetItem(0)) : nullptr;
    if (ch == VK_SPACE && box) {
        if (GetCurSelItem() != box) // which the grid has toggled already
            box->Toggle();
        return;
    }
    // Control characters, spaces on rows without a box and input without a selection are left to
    // the grid.
    if (ch <= VK_SPACE || !current) {
        CZynGridCtrl::OnChar(ch, repeat, flags);
        return;
    }
    const auto starts = [ch](CZynGridRow* row) {
        CString name = row->GetItemCount() ? row->GetItem(0)->GetLabel() : CString();
        return !name.IsEmpty() && CString(name[0]).CompareNoCase(CString(TCHAR(ch))) == 0;
    };
    const int count = GetDisplayRowCount(), start = GetRowPosition(current);
    // The search starts behind the current row and wraps around: with 5 rows and the current one
    // at 3 it tries 4, 0, 1, 2 and 3. Typing the same letter again thus goes on to the next match,
    // and the current row is the last to be tried.
    for (int step = 1; step <= count; ++step)
        if (CZynGridRow* row = GetRowAt((start + step) % count);
            row && row->GetData() && row->IsVisible() && starts(row)) {
            EnsureVisible(row);
            SelectRow(row);
            return;
        }
}

void CZynRibbonCustomizeTree::OnRButtonUp(UINT flags, CPoint point)
{
    // The base class may run code that closes the dialog. The handle is kept in a local variable,
    // so that afterwards the check doesn't touch members of an object that may be gone.
    const HWND window = m_hWnd;
    CZynGridCtrl::OnRButtonUp(flags, point);
    if (auto* page = ::IsWindow(window) ? dynamic_cast<CRibbonPageBase*>(GetParent()) : nullptr)
        page->OnTreeContextMenu(*this, point.x, point.y);
}

void CZynRibbonCustomizeTree::OnContextMenu(CWnd*, CPoint point)
{
    // The point (-1, -1) means that the keyboard asked for the menu. Mouse clicks are answered in
    // OnRButtonUp, and reacting to them here, too, would bring the menu twice.
    if (auto* page = point == CPoint(-1, -1) ? dynamic_cast<CRibbonPageBase*>(GetParent()) : nullptr)
        page->OnTreeContextMenu(*this, -1, -1);
}
