// The rows that the grid owns: adding, removing, moving, making and finding them.

#include <unordered_set>

#include "grid/ZynGridCtrl.h"

void CZynGridCtrl::RowsChanged(BOOL recalcLayout)
{
    // Has to read m_bRowsDirty before it is set: the flag goes up only if the grid was clean until
    // now. If it was dirty already, as after RemoveAll, m_bOnlyRowsChanged keeps its value.
    m_bOnlyRowsChanged = m_bOnlyRowsChanged || !m_bRowsDirty;
    m_bRowsDirty = TRUE;
    if (recalcLayout)
        PostLayout();
}

// --- Adding

// A row that was filled before it came here brings its sub-rows along.
int CZynGridCtrl::InsertRowAt(int position, CZynGridRow* row, BOOL recalcLayout)
{
    if (m_virtual.on || !row)
        return -1;
    if (row->m_nPlace >= 0 && row->GetGrid() && row->GetGrid()->m_rows.Find(row) >= 0) // it stands in a grid already
        return -1;
    if (position < 0 || position > m_rows.GetCount())
        position = m_rows.GetCount();
    row->SetOwnerGrid(this);
    row->m_nIndex = position;
    m_rows.Insert(position, row);
    // Sub-rows go right behind their parent: a row put in at 4 with two of them takes 4, 5 and 6.
    // The rows behind keep their old numbers until the next layout, which GetRow allows for.
    for (int place = position; CZynGridRow * subRow : GetDescendants(*row)) {
        subRow->m_nIndex = ++place;
        m_rows.Insert(place, subRow);
    }
    RowsChanged(recalcLayout);
    return position;
}

// Lists parents before their children and finishes one branch before the next, without row itself.
// InsertRowAt needs this order. The lambda gets itself as an argument, since it can't call itself
// by name.
std::vector<CZynGridRow*> CZynGridCtrl::GetDescendants(const CZynGridRow& row)
{
    std::vector<CZynGridRow*> rows;
    if (!row.GetSubItemsCount())
        return rows;
    rows.reserve(size_t(row.GetSubItemsCount(TRUE)));
    const auto add = [&rows](const auto& self, const CZynGridRow& parent) -> void {
        for (CZynGridRow* subRow : parent.GetSubRows()) {
            rows.push_back(subRow);
            self(self, *subRow);
        }
    };
    add(add, row);
    return rows;
}

int CZynGridCtrl::AddRow(CZynGridRow* row, BOOL recalcLayout)
{
    return InsertRowAt(m_rows.GetCount(), row, recalcLayout);
}

int CZynGridCtrl::AddCaptionRow(LPCTSTR caption, BOOL recalcLayout)
{
    // Asked before the row is made, because InsertRowAt would refuse it and the new object would
    // be left without an owner.
    return m_virtual.on ? -1 : AddRow(CreateCaptionRowObject(caption), recalcLayout);
}

int CZynGridCtrl::InsertRowBefore(int position, CZynGridRow* row, BOOL recalcLayout)
{
    // A position outside the rows means the front here, but the end in InsertRowAfter and
    // InsertRowAt.
    const BOOL inside = position >= 0 && position < m_rows.GetCount();
    return InsertRowAt(inside ? position : 0, row, recalcLayout);
}

int CZynGridCtrl::InsertRowAfter(int position, CZynGridRow* row, BOOL recalcLayout)
{
    const BOOL inside = position >= 0 && position < m_rows.GetCount();
    return InsertRowAt(inside ? position + 1 : m_rows.GetCount(), row, recalcLayout);
}

// --- Removing

int CZynGridCtrl::RemoveRow(int position, BOOL recalcLayout)
{
    // The position is a place among the rows in use, so it follows the sorting and can hit an
    // automatic group, whose rows then go. The overload that takes a row refuses such a group.
    CZynGridRow* row = m_virtual.on ? nullptr : GetRowAt(position);
    return row ? RemoveRows({row}, recalcLayout) : 0;
}

BOOL CZynGridCtrl::RemoveRow(CZynGridRow* row, BOOL recalcLayout)
{
    if (!row || m_virtual.on || row->IsAutoGroup() || m_rows.Find(row) < 0)
        return FALSE;
    return RemoveRows({row}, recalcLayout) > 0;
}

// With what stands under them. An automatic group goes by itself once its rows are gone.
int CZynGridCtrl::RemoveRows(const std::vector<CZynGridRow*>& rows, BOOL recalcLayout)
{
    if (m_virtual.on)
        return 0;
    std::vector<CZynGridRow*> going;
    std::unordered_set<const CZynGridRow*> seen;
    // Fills going with the rows to release, parents first, and seen with these and the automatic
    // groups met on the way. A row named together with its parent is taken once. Null pointers and
    // rows that have left the grid are passed over.
    const auto collect = [&](const auto& rows) {
        going.clear();
        seen.clear();
        const auto add = [&](const auto& self, CZynGridRow* row) -> void {
            if (!seen.insert(row).second)
                return;
            if (!row->IsAutoGroup())
                going.push_back(row);
            for (CZynGridRow* subRow : row->GetSubRows())
                self(self, subRow);
        };
        for (CZynGridRow* row : rows)
            if (row && (m_rows.Find(row) >= 0 || std::ranges::find(m_groupRows, row) != m_groupRows.end()))
                add(add, row);
    };
    collect(rows);
    if (going.empty())
        return 0;

    // The owner hears of the end of both, and may remove rows himself.
    const HWND hwnd = m_hWnd;
    const BOOL editing = m_refs.editedItem && seen.contains(m_refs.editedItem->GetRow());
    const BOOL selected = GetSelectionRangeCount() > 0 && std::ranges::any_of(going, [this](const CZynGridRow* row) {
                              return IsRowSelected(row->GetIndex());
                          });
    // The calls below can run the owner's code, after which pointers in going may be dead. The
    // rows are therefore held weakly and collected anew.
    std::vector<WeakRef<CZynGridRow>> left;
    if (editing || selected)
        left.assign(rows.begin(), rows.end());
    if (editing)
        EndEditItem(FALSE);
    if (selected && (!hwnd || LivesAs(hwnd)))
        PutSelectionAside();
    // If the window is gone after these calls, no member may be touched any more. A grid that had
    // no window to begin with skips the test.
    if (hwnd && !LivesAs(hwnd))
        return 0;
    if (editing || selected)
        collect(left);

    LeaveDeselectedRow(seen);
    UnlinkRows(going, seen);
    // Children go before their parents. If the window dies on the way, the rest is still released,
    // but without ForgetRow, which writes to the grid.
    for (auto row = going.rbegin(); row != going.rend(); ++row)
        if (!hwnd || LivesAs(hwnd))
            ReleaseRow(*row);
        else
            CZynBaseAccessibleObject::ReleaseAccessibleObject(*row);
    if (!hwnd || LivesAs(hwnd))
        RowsChanged(recalcLayout);
    return int(going.size());
}

void CZynGridCtrl::UnlinkRows(const std::vector<CZynGridRow*>& rows, const std::unordered_set<const CZynGridRow*>& set)
{
    const auto isGoing = [&set](const CZynGridRow* row) { return set.contains(row); };
    std::unordered_set<CZynGridRow*> parents;
    for (CZynGridRow* row : rows)
        for (CZynGridRow* parent : {row->m_pParent, row->m_pGroupParent})
            if (parent && (!isGoing(parent) || parent->IsAutoGroup())) // which stays until the next layout
                parents.insert(parent);
    for (CZynGridRow* parent : parents) {
        int lost = 0;
        // A row takes itself and what stands below it out of the count: with 3 descendants that
        // makes 4. An ordinary row directly under an automatic group makes 1, whatever it has
        // below.
        for (const CZynGridRow* row : parent->m_subRows)
            if (isGoing(row))
                lost += parent->IsAutoGroup() && !row->IsAutoGroup() ? 1 : 1 + row->m_nDescendants;
        std::erase_if(parent->m_subRows, isGoing);
        parent->ChangeDescendants(-lost);
    }
    const auto removeFrom = [&](CZynGridRowList& list) {
        if (list.IsEmpty())
            return;
        // A single row is looked up and taken out. For more of them the list is built again in one
        // pass, which saves a search for each.
        if (rows.size() == 1) {
            if (const int place = list.Find(rows.front()); place >= 0)
                list.Remove(place);
            return;
        }
        std::vector<CZynGridRow*> left;
        left.reserve(size_t(std::max(0, list.GetCount() - int(rows.size()))));
        for (int place = 0; place < list.GetCount(); ++place)
            if (CZynGridRow* row = list.GetAt(place); !isGoing(row))
                left.push_back(row);
        list.Assign(std::move(left));
    };
    removeFrom(m_rows);
    removeFrom(m_display);
    for (CZynGridRow* row : rows) {
        row->m_pParent = row->m_pGroupParent = nullptr;
        row->m_subRows.clear();
    }
}

void CZynGridCtrl::RemoveAll()
{
    const HWND hwnd = m_hWnd;
    EndEditItem(FALSE);
    if (hwnd && !LivesAs(hwnd))
        return;
    SetCurSel(CZynGridItemID(), 0, FALSE);
    if (hwnd && !LivesAs(hwnd))
        return;
    if (m_wndInplaceToolTip.GetSafeHwnd())
        m_wndInplaceToolTip.Deactivate();
    // The position is 0 before CleanUp runs, and the change is told after it, so that whoever
    // hears of it doesn't meet the old state.
    const LONGLONG previous = std::exchange(m_scroll.vertPos, 0);
    CleanUp();
    m_mouse.hotRect.SetRectEmpty();
    m_mouse.hotID = CZynGridItemID();
    m_bRowsDirty = TRUE;
    if (previous)
        OnVScrollPosChanged(0, previous);
    AdjustLayout();
}

void CZynGridCtrl::ReleaseRow(CZynGridRow* row)
{
    if (!row)
        return;
    // Comes first, because it goes through the row's cells and needs the row alive.
    ForgetRow(row);
    CZynBaseAccessibleObject::ReleaseAccessibleObject(row);
}

void CZynGridCtrl::ForgetRow(CZynGridRow* row)
{
    for (CZynGridRow** kept :
         {&m_refs.currentRow, &m_refs.lastRow, &m_refs.previousRow, &m_refs.drawnRow, &m_refs.accRow})
        if (*kept == row)
            *kept = nullptr;
    for (CZynGridItem* item : row->m_items)
        if (item)
            ForgetItem(item);
}

// A replacement takes over the plain references. The merged queue and the posted records lose the
// item in either case.
void CZynGridCtrl::ForgetItem(CZynGridItem* item, CZynGridItem* replacement)
{
    for (CZynGridItem** kept : {&m_refs.currentItem, &m_refs.lastItem, &m_refs.editedItem, &m_refs.hotLink,
                                &m_refs.hotCommandButton, &m_refs.underMouse, &m_refs.toolTip, &m_refs.accItem})
        if (*kept == item)
            *kept = replacement;
    if (!m_refs.mergedQueue.empty())
        std::erase(m_refs.mergedQueue, item);
    for (CZynGridNotifyRecord& record : m_edit.posted)
        if (record.m_pItem == item)
            record.m_pItem = nullptr; // the message is still on its way
}

// --- Moving

int CZynGridCtrl::CloneSubRows(CZynGridRow* source, CZynGridRow* target)
{
    int count = 0;
    // The copies are linked to each other before they enter the grid, so MoveRow can bring them in
    // by their top row. The count covers the levels below, too.
    for (CZynGridRow* subRow : source->GetSubRows()) {
        CZynGridRow* clone = CloneRow(subRow);
        target->AllowSubItems(TRUE);
        target->AddSubItem(clone, FALSE);
        count += 1 + CloneSubRows(subRow, clone);
    }
    return count;
}

CZynGridRow* CZynGridCtrl::CloneRow(CZynGridRow* source)
{
    if (!source)
        return nullptr;
    CZynGridRow* row = NewRow();
    row->SetOwnerGrid(this);
    for (int column = 0; column < source->GetItemCount(); ++column) {
        CRuntimeClass* itemClass = source->GetItem(column)->GetRuntimeClass();
        CZynGridItem* item = row->CreateItem(source->GetIndex(), column);
        // A cell must have the class of its source. If the row makes another one or none, the
        // runtime class is asked. If that fails as well, the first result stays, or a plain item
        // fills the gap and keeps the later cells in their columns.
        if (!item || item->GetRuntimeClass() != itemClass) { // the host has put another one there
            CObject* object = itemClass->CreateObject();
            if (auto* sameItem = dynamic_cast<CZynGridItem*>(object)) {
                CZynBaseAccessibleObject::ReleaseAccessibleObject(item);
                item = sameItem;
            }
        }
        row->AddItem(item ? item : new CZynGridItem);
    }
    row->CopyFrom(*source);
    return row;
}

// Moves by copying: the row and what stands under it are cloned, removed and put in elsewhere. The
// caller has to go on with the returned row, as the old one is released. nullptr means that
// nothing has moved.
CZynGridRow* CZynGridCtrl::MoveRow(CZynGridRow* row, int offset, BOOL keepParent)
{
    if (!row || m_virtual.on || IsSortActive() || IsGroupActive())
        return nullptr;
    if (!offset)
        return row;
    // The whole subtree must fit at the new place. Of 10 rows, one at 2 with 3 sub-rows can go
    // down by 4 at most: 2 + 4 + 3 = 9 is still below 10.
    const auto fits = [&] {
        const int place = m_rows.Find(row);
        return place >= 0 && place + offset >= 0 && place + offset + row->GetSubItemsCount(TRUE) < m_rows.GetCount();
    };
    if (!fits())
        return nullptr;
    // The owner hears of the end of both before anything has moved.
    const HWND hwnd = m_hWnd;
    const WeakRef<CZynGridRow> source = row;
    EndEditItem(TRUE);
    if (!hwnd || LivesAs(hwnd))
        SetCurSel(CZynGridItemID(), 0, FALSE);
    // source is tested before fits, which reads the row. The limits are tested again because the
    // owner may have removed rows meanwhile.
    if ((hwnd && !LivesAs(hwnd)) || !source || !fits())
        return nullptr;
    const int place = m_rows.Find(row);

    CZynGridRow* oldParent = row->GetParentRow();
    CZynGridRow* clone = CloneRow(row);
    CloneSubRows(row, clone);
    RemoveRows({row}, FALSE);

    // The row that the moved one comes to stand behind; its place among the rows that are left.
    CZynGridRow* before = m_rows.GetAt(place + offset - 1);
    // In A B C D E, moving C by 1 leaves A B D E, and 2 + 1 - 1 = 2 is D. Unless the parent is
    // kept, a row before that has sub-rows becomes the parent; one without them shares its own
    // parent.
    CZynGridRow* parent = keepParent                   ? oldParent
                          : !before                    ? nullptr
                          : before->GetSubItemsCount() ? before
                                                       : before->GetParentRow();
    if (!parent) { // behind the whole tree that the row before belongs to
        CZynGridRow* top = before;
        while (top && top->GetParentRow())
            top = top->GetParentRow();
        // The place right behind top could lie between it and its sub-rows, so the row goes behind
        // the end of that subtree.
        InsertRowAt(top ? m_rows.GetSubtreeEnd(m_rows.Find(top)) : 0, clone, FALSE);
    } else {
        parent->AllowSubItems(TRUE);
        if (parent == before)
            parent->AddSubItemFirst(clone, FALSE);
        else
            parent->InsertSubItemAfter(clone, before, FALSE);
    }
    RowsChanged(FALSE);
    RepositionRows();
    PostLayout(); // under a closed row it may leave less to scroll
    Invalidate(FALSE);
    return clone;
}

// --- Making

CZynGridRow* CZynGridCtrl::NewRow()
{
    return new CZynGridRow(0);
}

static void AddItems(CZynGridCtrl& grid, CZynGridRow& row, int columns)
{
    // The place that the row gets if it is the next to be added at the end. It isn't in the grid
    // yet.
    const int index = grid.GetRowCount();
    for (int column = 0; column < columns; ++column)
        if (CZynGridItem* item = row.CreateItem(index, column))
            row.AddItem(item);
}

CZynGridRow* CZynGridCtrl::CreateRow(int columns)
{
    CZynGridRow* row = NewRow();
    row->SetOwnerGrid(this);
    AddItems(*this, *row, columns);
    return row;
}

CZynGridRow* CZynGridCtrl::CreateMultiLineRow(int lines)
{
    CZynGridRow* row = NewRow();
    row->SetOwnerGrid(this);
    row->SetLines(std::max(1, lines));
    AddItems(*this, *row, m_columns.GetColumnCount());
    return row;
}

CZynGridRow* CZynGridCtrl::CreateCaptionRow(LPCTSTR caption)
{
    CZynGridRow* row = NewRow();
    row->SetOwnerGrid(this);
    row->AllowSubItems(TRUE);
    auto* item = new CZynGridItem(COleVariant(caption));
    item->EnableItem(FALSE, FALSE);
    row->AddItem(item);
    return row;
}

CZynGridRow* CZynGridCtrl::CreateCaptionRowObject(LPCTSTR caption)
{
    return new CZynGridCaptionRow(caption);
}

CZynGridItem* CZynGridCtrl::CreateItem(int row, int column)
{
    // The class set for the column comes first, then the default one, then the plain item. A class
    // that makes no CZynGridItem gives nullptr and not a plain item, and so does an item that
    // can't accept the place.
    const auto own = m_itemClasses.empty() ? m_itemClasses.end() : m_itemClasses.find(column);
    CRuntimeClass* itemClass = own != m_itemClasses.end() ? own->second : m_pDefaultItemClass;
    CZynGridItem* item = nullptr;
    if (itemClass) {
        CObject* object = itemClass->CreateObject();
        item = dynamic_cast<CZynGridItem*>(object);
        if (!item)
            delete object;
    } else {
        item = new CZynGridItem;
    }
    if (item && !item->CanAccept(row, column)) {
        CZynBaseAccessibleObject::ReleaseAccessibleObject(item);
        return nullptr;
    }
    return item;
}

void CZynGridCtrl::SetColumnItemClass(int column, CRuntimeClass* itemClass)
{
    // Clearing erases the entry and doesn't store a null: CreateItem would find it and make a
    // plain item, passing over the default class.
    if (itemClass)
        m_itemClasses[column] = itemClass;
    else
        m_itemClasses.erase(column);
}

// --- Finding

const CZynGridRowList& CZynGridCtrl::GetRowListInUse() const
{
    // A place in one list means nothing in the other. InsertRowAt puts new rows into m_rows alone,
    // so m_display doesn't have them at once, while UnlinkRows takes rows out of both.
    return IsSortActive() || IsGroupActive() ? m_display : m_rows;
}

CZynGridRow* CZynGridCtrl::GetRowAt(int place) const
{
    if (m_virtual.on)
        return const_cast<CZynGridCtrl*>(this)->GetVirtualRow(place);
    return GetRowListInUse().GetAt(place);
}

int CZynGridCtrl::GetRowPosition(const CZynGridRow* row) const
{
    if (!row)
        return -1;
    return m_virtual.on ? row->m_nIndex : GetRowListInUse().Find(row);
}

CZynGridRow* CZynGridCtrl::GetRow(int rowIndex)
{
    if (m_virtual.on)
        return GetVirtualRow(rowIndex);
    const CZynGridRowList& rows = GetRowListInUse();
    CZynGridRow* row = rows.GetAt(rowIndex);
    if (row && row->m_nIndex == rowIndex)
        return row;
    // Only a dirty grid is worth the search. After an insertion at 3, the row numbered 5 stands at
    // 6 and place 5 holds number 4, so the test above fails and the loop finds it.
    if (!m_bRowsDirty || rowIndex < 0)
        return nullptr;
    // Numbers are those of the last layout. What was inserted since has moved the rows behind it.
    for (int place = 0; place < rows.GetCount(); ++place)
        if (rows.GetAt(place)->m_nIndex == rowIndex)
            return rows.GetAt(place);
    return nullptr;
}

int CZynGridCtrl::GetRowCount(BOOL includeAutoGroups) const
{
    return m_rows.GetCount() + (includeAutoGroups ? int(m_groupRows.size()) : 0);
}

BOOL CZynGridCtrl::IsGridEmpty() const
{
    return m_virtual.on ? m_virtual.rows == 0 : m_rows.IsEmpty();
}

int CZynGridCtrl::GetDisplayRowCount(BOOL visibleOnly) const
{
    if (m_virtual.on)
        return m_virtual.rows;
    return visibleOnly ? m_layout.GetShownCount() : GetRowListInUse().GetCount();
}

int CZynGridCtrl::CountRowsBetween(int from, int to, BOOL visibleOnly) const
{
    if (from < 0 || to < 0)
        return 0;
    if (from > to)
        std::swap(from, to);
    // The end is not counted, and the range stops with the rows: of 10 rows, 8 to 15 gives 10 - 8
    // = 2.
    const int count = GetDisplayRowCount();
    return visibleOnly ? m_layout.GetShownCount(from, to) : std::min(count, to) - std::min(count, from);
}

int CZynGridCtrl::GetGroupRowCount(BOOL visibleOnly) const
{
    return CountGroupRowsBetween(0, GetDisplayRowCount(), visibleOnly);
}

int CZynGridCtrl::CountGroupRowsBetween(int from, int to, BOOL visibleOnly) const
{
    if (m_virtual.on)
        return 0;
    const CZynGridRowList& rows = GetRowListInUse();
    int count = 0;
    for (int place = std::max(0, std::min(from, to)); place < std::min(std::max(from, to), rows.GetCount()); ++place)
        if (rows.GetAt(place)->IsGroup() && (!visibleOnly || m_layout.IsShown(place)))
            ++count;
    return count;
}

int CZynGridCtrl::StepVisibleRows(int place, int count, BOOL forward) const
{
    return m_layout.Step(place, count, forward);
}

int CZynGridCtrl::GetNextVisibleRow(int rowIndex, BOOL forward) const
{
    // Before the first one stands -1, behind the last one the count.
    const int before = m_layout.GetShownCount(0, std::max(0, forward ? rowIndex + 1 : rowIndex));
    // With places 0, 2 and 5 shown, going on from 2 counts two and takes entry 2, which is 5;
    // going back counts one and takes entry 0. A hidden start works, too: from 3 it goes on to 5.
    return m_layout.GetShown(forward ? before : before - 1);
}

int CZynGridCtrl::GetFullyVisibleRows(int& first, int& last, int start)
{
    first = last = -1;
    const int height = m_areas.rows.Height() - m_areas.frozenRows.Height();
    const LONGLONG top = m_layout.GetTop(m_nFrozenRows) + m_scroll.vertPos;
    first = std::max(m_layout.FindAt(top), start);
    if (height <= 0 || m_layout.FindAt(top) < 0)
        return first = -1, 0;
    last = m_layout.FindAt(top + height);
    // The row at the bottom edge isn't whole, so the one before it is the last: with rows of 20
    // and a height of 90 the edge meets row 4, which gives 3. Below 0, the rows end above the
    // edge.
    last = last < 0 ? m_layout.GetCount() - 1 : last - 1;
    const int count = last >= first ? m_layout.GetShownCount(first, last + 1) : 0;
    if (!count)
        first = last = -1;
    return count;
}

BOOL CZynGridCtrl::IsRowShown(CZynGridRow* row) const
{
    return m_virtual.on ? !row->IsFilteredOut() : row->IsVisible();
}

CZynGridRow* CZynGridCtrl::FindRowByData(DWORD_PTR data, BOOL searchSubRows) const
{
    // Goes through m_rows, so automatic groups aren't searched, and the first match in the
    // unsorted order wins.
    for (int place = 0; place < m_rows.GetCount(); ++place) {
        CZynGridRow* row = m_rows.GetAt(place); // sub-rows stand right behind their parent
        if (row->GetData() == data && (searchSubRows || !row->m_pParent))
            return row;
    }
    return nullptr;
}

int CZynGridCtrl::CalcCombinedCheckState(const std::vector<CZynGridRow*>& rows, BOOL allowMixed) const
{
    int common = -1;
    for (CZynGridRow* row : rows) {
        if (!row->HasCheckBox())
            continue;
        // Without state images and mixed states, 1 and 2 both count as checked and agree with each
        // other.
        const int state = m_pStateImages || allowMixed ? row->GetCheck() : row->GetCheck() != 0;
        if (common == -1)
            common = state;
        if (state == common)
            continue;
        // Two rows differ. States 1, 1, 0 give 0 if mixed isn't allowed, otherwise 2. With state
        // images the number comes from their count: 5 of them, the first empty and the last mixed,
        // give 5 - 1 - 1 = 3.
        if (!allowMixed)
            return 0;
        return m_pStateImages ? m_pStateImages->GetImageCount() - !!m_bStateFirstIsEmpty - !!m_bStateLastIsMixed : 2;
    }
    return std::max(common, 0);
}
