// How the table and the chart of a Gantt control follow one another.

#include <unordered_set>

#include "core/ZynMessages.h"
#include "core/ZynRedrawLocker.h"
#include "core/ZynWindowGuard.h"
#include "gantt/ZynGanttChart.h"
#include "gantt/ZynGanttControl.h"
#include "gantt/ZynGanttGrid.h"
#include "gantt/ZynGanttItem.h"
#include "grid/ZynGridDateTimeItem.h"

// While one side is being followed, what the other reports is its echo. Scopes nest.
class CZynGanttControl::SyncScope
{
public:
    SyncScope(CZynGanttControl& control, const CWnd* sender)
        : m_control(control), m_guard(&control), m_before(control.m_nSyncSide)
    {
        const int side = sender == control.m_pGrid ? GridSide : sender == control.m_pChart ? ChartSide : m_before;
        m_mayGoOn = AfxGetSafeHwnd(control.m_pGrid) && AfxGetSafeHwnd(control.m_pChart) &&
                    (m_before == Neither || m_before == side);
        if (m_mayGoOn)
            control.m_nSyncSide = side;
    }
    ~SyncScope()
    {
        if (!m_guard.IsAlive()) // the owner has closed it meanwhile
            return;
        m_control.m_nSyncSide = m_before;
        if (m_before != GridSide)
            m_control.m_pReadItem = nullptr;
    }
    SyncScope(const SyncScope&) = delete;

    explicit operator bool() const { return m_mayGoOn; }
    BOOL IsFromGrid() const { return m_control.m_nSyncSide == GridSide; }

private:
    CZynGanttControl& m_control;
    const CZynWindowGuard m_guard;
    int m_before;
    BOOL m_mayGoOn;
};

// --- Rows and items

CZynGanttItem* CZynGanttControl::GetItemByRow(int rowIndex) const
{
    const CZynGanttItemStorageBase* storage = m_pChart ? m_pChart->GetStorage() : nullptr;
    return storage && rowIndex >= 0 && rowIndex < storage->GetCount() ? storage->GetItem(rowIndex) : nullptr;
}

int CZynGanttControl::GetRowByItem(const CZynGanttItem* item) const
{
    const CZynGanttItemStorageBase* storage = m_pChart ? m_pChart->GetStorage() : nullptr;
    return storage ? storage->IndexOf(item) : -1;
}

BOOL CZynGanttControl::IsRowFilteredOut(int rowIndex) const
{
    CZynGridRow* row = m_pGrid && m_pGrid->IsFilterActive() ? m_pGrid->GetRowAt(rowIndex) : nullptr;
    return row && row->IsFilteredOut();
}

// --- Heights and scrolling

void CZynGanttControl::SyncLayout(CWnd* sender)
{
    SyncScope sync(*this, sender);
    if (!sync)
        return;
    if (sync.IsFromGrid())
        UpdateChartHeights();
    else if (m_pChart->GetChartRect().Height() > 0) // else its headers are cut, and it would get them back so
        m_pGrid->SetFixedHeights(m_pChart->GetChartRect().top, m_pChart->GetRowHeight());
}

void CZynGanttControl::UpdateChartHeights()
{
    if (!m_pGrid || !m_pChart)
        return;
    int header = 0, row = 0;
    m_pGrid->GetHeights(header, row);
    m_pChart->SetRowHeight(row, FALSE);
    if (header == 0) {
        m_pChart->ShowHeader(0, FALSE);
        m_pChart->ShowHeader(1, FALSE);
        return;
    }
    const BOOL hasUpper = m_pChart->IsHeaderVisible(0), hasLower = m_pChart->IsHeaderVisible(1);
    if (hasUpper || !hasLower)
        m_pChart->SetHeaderAtTop(0, TRUE);
    if (hasLower)
        m_pChart->SetHeaderAtTop(1, TRUE);
    m_pChart->RedrawAll(); // its headers are as high as the table needs
}

void CZynGanttControl::SyncVScroll(CWnd* sender, LONGLONG offset)
{
    SyncScope sync(*this, sender);
    if (!sync)
        return;
    if (sync.IsFromGrid())
        m_pChart->SetVScrollPos(offset);
    else
        m_pGrid->SetVScrollPos(offset);
}

// --- Selection and visibility

LRESULT CZynGanttControl::OnGridSelChanged(WPARAM, LPARAM)
{
    const CZynWindowGuard guard(this);
    SyncScope sync(*this, m_pGrid);
    const int count = sync && m_pChart->GetStorage() ? m_pChart->GetStorage()->GetCount() : 0;
    for (int i = 0; i < count && guard.IsAlive(); ++i) {
        CZynGridRow* row = m_pGrid->GetRowAt(i);
        if (CZynGanttItem* item = GetItemByRow(i); item && row)
            SyncItemSelection(m_pGrid, item, m_pGrid->IsRowSelected(row->GetIndex()));
    }
    return 0;
}

void CZynGanttControl::SyncItemSelection(CWnd* sender, CZynGanttItem* item, BOOL selected)
{
    SyncScope sync(*this, sender);
    if (sync && sync.IsFromGrid() && item)
        item->SetSelected(selected);
}

void CZynGanttControl::SyncItemVisibility(CWnd* sender, CZynGanttItem* item, BOOL visible)
{
    SyncScope sync(*this, sender);
    if (sync && sync.IsFromGrid() && item)
        item->SetVisible(visible);
}

void CZynGanttControl::SyncExpand(CWnd* sender, CZynGridRow* row, BOOL expand)
{
    SyncScope sync(*this, sender);
    if (sync && sync.IsFromGrid() && row && (!expand || row->AreAllParentsExpanded()))
        ShowSubItems(*row, expand); // else they come when the closed group above opens
}

// What stands below a collapsed row stays hidden. The owner hears of each item, and may remove some.
void CZynGanttControl::ShowSubItems(const CZynGridRow& row, BOOL show)
{
    std::vector<CZynGanttItem*> items;
    const auto collect = [&](const auto& self, const CZynGridRow& parent) -> void {
        for (CZynGridRow* subRow : parent.GetSubRows()) {
            if (CZynGanttItem* item = GetItemByRow(m_pGrid->GetRowPosition(subRow)))
                items.push_back(item);
            if (!show || (subRow->IsGroup() && subRow->IsExpanded()))
                self(self, *subRow);
        }
    };
    collect(collect, row);
    SetItemsVisible(items, show);
}

void CZynGanttControl::SetItemsVisible(const std::vector<CZynGanttItem*>& items, BOOL visible)
{
    const CZynWindowGuard guard(this);
    const int side = std::exchange(m_nSyncSide, GridSide); // rows tell them, not the other way
    for (CZynGanttItem* item : items) {
        if (GetRowByItem(item) >= 0)
            item->SetVisible(visible);
        if (!guard.IsAlive())
            return;
    }
    m_nSyncSide = side;
}

// --- Values

LRESULT CZynGanttControl::WriteItemToGrid(CZynGanttItem* item, CZynGridRow* row)
{
    if (!item || !row)
        return 0;
    auto write = [row](int column, const COleVariant& value, int dateFlags = -1) -> CZynGridItem* {
        CZynGridItem* cell = column >= 0 ? row->GetItem(column) : nullptr;
        if (!cell)
            return nullptr;
        if (auto* date = DYNAMIC_DOWNCAST(CZynGridDateTimeItem, cell); date && dateFlags >= 0) {
            date->SetDateTimeFlags(UINT(dateFlags));
            if (date->IsEditing()) // its next part is still to be typed
                return cell;
        }
        if (!(cell->GetValue() == value))
            cell->SetValue(value);
        return cell;
    };
    write(m_nNameColumn, COleVariant(item->GetName()));
    write(m_nStartColumn, COleVariant(item->GetStart()), m_nStartFlags);
    write(m_nFinishColumn, COleVariant(item->GetFinish()), m_nFinishFlags);
    CZynGridItem* progress = write(m_nProgressColumn, COleVariant(item->GetProgress()));
    if (progress && m_bShowProgressBar)
        progress->SetDataBarValue(int(item->GetProgress() * 100));
    CZynGanttGridItemInfo info{row, item};
    CWnd* parent = GetParent();
    return AfxGetSafeHwnd(parent) ? parent->SendMessage(ZYLM_GANTT_CTRL_WRITEITEMTOGRID, 0, LPARAM(&info)) : 0;
}

void CZynGanttControl::ReadItemFromGrid(CZynGridItem* gridItem, int, int column)
{
    const WeakRef<CZynGridRow> row = gridItem ? gridItem->GetRow() : nullptr;
    const CZynWindowGuard guard(this);
    CZynGanttItem* item = m_pPausedItem ? m_pPausedItem : row ? GetItemByRow(m_pGrid->GetRowPosition(row)) : nullptr;
    if (!item || column < 0)
        return;
    BOOL differs = FALSE;
    {
        SyncScope sync(*this, m_pGrid);
        if (!sync)
            return;
        m_pReadItem = item;
        const COleDateTime start = item->GetStart(), finish = item->GetFinish();
        COleVariant value = gridItem->GetValue();
        if (column == m_nNameColumn) {
            value.ChangeType(VT_BSTR);
            item->SetName(CString(value.bstrVal));
        } else if (column == m_nProgressColumn) {
            value.ChangeType(VT_R8);
            item->SetProgress(value.dblVal);
            differs = TRUE; // it may have been too much
        } else if (value.vt == VT_DATE && (column == m_nStartColumn || column == m_nFinishColumn)) {
            const COleDateTime date(value.date);
            m_typedFinish = m_pTypedItem == item ? m_typedFinish : std::nullopt;
            m_pTypedItem = item;
            if (column == m_nStartColumn)
                TakeStart(*item, date, gridItem->IsEditing());
            else
                item->SetTimes(item->GetStart(), date);
            differs = TRUE; // an end may have moved the other one
        }
        if (!guard.IsAlive() || !row || GetRowByItem(item) < 0) // the owner has heard of it already
            return;
        CZynGanttGridItemInfo info{row, item};
        if (CWnd* parent = GetParent(); AfxGetSafeHwnd(parent))
            parent->SendMessage(ZYLM_GANTT_CTRL_READITEMFROMGRID, 0, LPARAM(&info));
        if (!guard.IsAlive() || !row || GetRowByItem(item) < 0)
            return;
        differs |= item->GetStart() != start || item->GetFinish() != finish; // the owner's column is a length, perhaps
    }
    if (differs)
        WriteItemToGrid(item, row);
}

// A start that is typed part by part may pass the finish on its way: that comes back with the next part.
void CZynGanttControl::TakeStart(CZynGanttItem& item, const COleDateTime& start, BOOL isTyping)
{
    const COleDateTime finish = m_typedFinish && item.IsMilestone() ? *m_typedFinish : item.GetFinish();
    m_typedFinish = isTyping && finish < start ? std::optional(finish) : std::nullopt;
    item.SetTimes(start, finish);
}

// The cell shows what was typed, the task may have another date: by its own rules, or from the program.
LRESULT CZynGanttControl::OnGridEditEnded(WPARAM, LPARAM lParam)
{
    m_pTypedItem = nullptr;
    const auto& edited = *reinterpret_cast<const CZynGridNotifyRecord*>(lParam);
    if (edited.m_nColumn == m_nStartColumn || edited.m_nColumn == m_nFinishColumn) {
        WriteItemToGrid(GetItemByRow(edited.m_nRow), m_pGrid->GetRowAt(edited.m_nRow));
        m_pChart->RedrawAll(); // the scroll bar leaves out the years that half a number stood for
    }
    return 0;
}

// --- Rows follow the storage

LRESULT CZynGanttControl::OnStorageChanged(WPARAM, LPARAM lParam)
{
    if (const auto* notification = reinterpret_cast<const CZynGanttStorageNotification*>(lParam))
        SyncStorageChange(m_pChart, *notification);
    return 0;
}

LRESULT CZynGanttControl::SyncStorageChange(CWnd* sender, const CZynGanttStorageNotification& notification)
{
    using Notification = CZynGanttStorageNotification;
    const CZynWindowGuard guard(this);
    constexpr int Values = CZynGanttItem::NameChanged | CZynGanttItem::TimesChanged | CZynGanttItem::ProgressChanged;
    // The owner lets other tasks follow the one whose cell was changed, and their rows don't show that yet.
    if (m_pReadItem && AfxGetSafeHwnd(m_pGrid) && notification.type == Notification::Changed && notification.item &&
        notification.item != m_pReadItem && (notification.flags & Values))
        return WriteItemToGrid(notification.item, m_pGrid->GetRowAt(notification.first));
    SyncScope sync(*this, sender);
    if (!sync || sync.IsFromGrid())
        return 0;
    constexpr int Structure = CZynGanttItem::GroupChanged | CZynGanttItem::LevelChanged;
    switch (notification.type) {
    case Notification::Added: InsertGridRow(notification); break;
    case Notification::Removing:
        // What a collapsed group hides could never be shown again without it.
        for (int i = notification.first; i <= notification.last && guard.IsAlive(); ++i) {
            if (const CZynGridRow* row = m_pGrid->GetRowAt(i); row && !row->IsExpanded())
                ShowSubItems(*row, TRUE);
        }
        break;
    case Notification::Removed: RemoveGridRows(notification); break;
    case Notification::Changed:
        if (notification.flags == CZynGanttItem::SelectionChanged || notification.flags == 0)
            break;
        if (!notification.item || notification.flags == CZynGanttItem::AllChanged || (notification.flags & Structure))
            UpdateGrid();
        else if (notification.flags & CZynGanttItem::VisibilityChanged)
            SyncVisibility(notification.item, m_pGrid->GetRowAt(notification.first));
        else
            WriteItemToGrid(notification.item, m_pGrid->GetRowAt(notification.first));
        break;
    default: break;
    }
    return 0;
}

// It remembers its item, by which collapsed groups are known when all rows are made anew.
CZynGridRow* CZynGanttControl::CreateGridRow(const CZynGanttItem* item)
{
    CZynGridRow* row = m_pGrid->CreateRow(m_pGrid->GetColumnCount());
    row->SetData(DWORD_PTR(item));
    return row;
}

// Usually the last one; in between it goes below the group that it falls under.
void CZynGanttControl::InsertGridRow(const CZynGanttStorageNotification& notification)
{
    if (!notification.item || notification.first != m_pGrid->GetRowCount())
        return UpdateGrid();
    CZynGridRow* row = CreateGridRow(notification.item);
    const int parentPlace = GetRowByItem(m_pChart->GetStorage()->GetParentGroup(notification.item));
    if (CZynGridRow* parent = parentPlace >= 0 ? m_pGrid->GetRowAt(parentPlace) : nullptr) {
        parent->AllowSubItems(TRUE);
        parent->AddSubItem(row, FALSE);
    } else {
        m_pGrid->AddRow(row, FALSE);
    }
    if (m_pGrid->GetRowPosition(row) != notification.first) // deeper than the group allows
        return UpdateGrid();
    const WeakRef<CZynGridRow> target = row;
    WriteItemToGrid(notification.item, row);
    if (target)
        SyncVisibility(notification.item, row);
}

// What stands below a collapsed group is hidden on both sides, whoever would show it.
void CZynGanttControl::SyncVisibility(CZynGanttItem* item, CZynGridRow* row)
{
    for (CZynGridRow* parent = row ? row->GetParentRow() : nullptr; parent; parent = parent->GetParentRow()) {
        if (!parent->IsExpanded() && item->IsVisible()) {
            const CZynWindowGuard guard(this);
            item->SetVisible(FALSE);
            if (!guard.IsAlive())
                return;
            break;
        }
    }
    m_pGrid->AdjustLayout();
}

// A row takes those below it along, which the storage has kept.
void CZynGanttControl::RemoveGridRows(const CZynGanttStorageNotification& notification)
{
    if (!m_pGrid->GetRowAt(notification.last))
        return UpdateGrid();
    const CZynGridRow* kept = m_pGrid->GetRowAt(notification.last + 1);
    for (const CZynGridRow* above = kept ? kept->GetParentRow() : nullptr; above; above = above->GetParentRow()) {
        if (m_pGrid->GetRowPosition(above) >= notification.first)
            return UpdateGrid();
    }
    for (int i = notification.last; i >= notification.first; --i)
        m_pGrid->RemoveRow(i, FALSE);
    if (m_pGrid->GetRowCount() != m_pChart->GetStorage()->GetCount())
        return UpdateGrid();
    // The one before may have nothing under it now, or the next one.
    CZynGridRow* before = m_pGrid->GetRowAt(notification.first - 1);
    const CZynGridRow* after = m_pGrid->GetRowAt(notification.first);
    const CZynGanttItem *previous = GetItemByRow(notification.first - 1), *next = GetItemByRow(notification.first);
    const BOOL isUnder = previous && next && previous->IsGroup() && next->GetLevel() > previous->GetLevel();
    if (isUnder && after && after->GetParentRow() != before)
        return UpdateGrid();
    if (before && before->GetSubItemsCount() == 0)
        before->AllowSubItems(FALSE);
    m_pGrid->AdjustLayout();
}

// What the user has typed so far belongs to his task, though the storage is ahead of the rows.
void CZynGanttControl::PauseTyping()
{
    const CZynGridRow* row = m_nSyncSide == GridSide ? nullptr : m_pGrid->GetCurSelRow();
    auto* item = row ? reinterpret_cast<CZynGanttItem*>(row->GetData()) : nullptr;
    if (!item || GetRowByItem(item) < 0)
        return;
    const CZynWindowGuard guard(this);
    const int side = std::exchange(m_nSyncSide, Neither);
    m_pPausedItem = item;
    m_pGrid->PauseTyping();
    if (!guard.IsAlive())
        return;
    m_pPausedItem = nullptr;
    m_nSyncSide = side;
}

void CZynGanttControl::UpdateGrid()
{
    const CZynGanttItemStorageBase* storage = m_pChart ? m_pChart->GetStorage() : nullptr;
    if (!storage || !AfxGetSafeHwnd(m_pGrid))
        return;
    const CZynWindowGuard guard(this);
    PauseTyping();
    if (!guard.IsAlive())
        return;
    SyncScope sync(*this, m_pChart);
    CZynRedrawLocker lock(m_pGrid, RDW_INVALIDATE | RDW_ALLCHILDREN);
    m_pGrid->KeepSelection([&] { MakeGridRows(*storage); });
    if (guard.IsAlive())
        m_pGrid->SetVScrollPos(m_pChart->GetVScrollPos());
}

void CZynGanttControl::MakeGridRows(const CZynGanttItemStorageBase& storage)
{
    const CZynWindowGuard guard(this);
    const unsigned pass = ++m_nGridPass;     // an owner who changes the tasks meanwhile begins the next
    std::unordered_set<DWORD_PTR> collapsed; // by item
    std::unordered_set<DWORD_PTR> hidden;    // below them
    for (int i = 0; i < m_pGrid->GetRowCount(); ++i) {
        const CZynGridRow* row = m_pGrid->GetRowAt(i);
        if (row && row->IsGroup() && !row->IsExpanded())
            collapsed.insert(row->GetData());
        if (row && !row->AreAllParentsExpanded())
            hidden.insert(row->GetData());
    }
    const BOOL isFirst = m_pGrid->GetRowCount() == 0;
    m_pGrid->RemoveAll();
    if (!guard.IsAlive() || pass != m_nGridPass)
        return;

    // Rows deeper than the one before stand under it if it is a group.
    struct Parent {
        int level;
        CZynGridRow* row;
    };
    std::vector<Parent> parents{{0, nullptr}};
    std::vector<WeakRef<CZynGridRow>> closed;
    const CZynGanttItem* previous = nullptr;
    CZynGridRow* previousRow = nullptr;
    for (int i = 0; i < storage.GetCount(); ++i) {
        CZynGanttItem* item = storage.GetItem(i);
        const int level = item->GetLevel();
        if (level > parents.back().level && previous && previous->IsGroup())
            parents.push_back({level, previousRow});
        while (parents.size() > 1 && level < parents.back().level)
            parents.pop_back();
        CZynGridRow* row = CreateGridRow(item);
        if (CZynGridRow* parent = parents.back().row) {
            parent->AllowSubItems(TRUE);
            parent->AddSubItem(row, FALSE);
        } else {
            m_pGrid->AddRow(row, FALSE);
        }
        WriteItemToGrid(item, row);
        if (!guard.IsAlive() || pass != m_nGridPass || storage.GetItem(i) != item)
            return;
        if (item->IsGroup() && collapsed.contains(DWORD_PTR(item)))
            closed.push_back(row);
        previous = item;
        previousRow = row;
    }
    // A plan that is opened hides what stood below its collapsed groups.
    const auto isShown = [this](const CZynGridRow* row) {
        const CZynGanttItem* item = GetItemByRow(m_pGrid->GetRowPosition(row));
        return !item || item->IsVisible();
    };
    for (int i = 0; isFirst && i < m_pGrid->GetRowCount(); ++i) {
        CZynGridRow* row = m_pGrid->GetRowAt(i);
        if (row->GetSubItemsCount() > 0 && isShown(row) && std::ranges::none_of(row->GetSubRows(), isShown))
            closed.push_back(row);
    }
    // Whoever stands below no collapsed group any more is seen again.
    std::vector<CZynGanttItem*> seen;
    for (int i = 0; !hidden.empty() && i < storage.GetCount(); ++i) {
        if (hidden.contains(DWORD_PTR(storage.GetItem(i))))
            seen.push_back(storage.GetItem(i));
    }
    SetItemsVisible(seen, TRUE);
    for (const WeakRef<CZynGridRow>& row : closed) {
        if (!guard.IsAlive())
            return;
        if (!row)
            continue;
        row->Expand(FALSE);
        ShowSubItems(*row, FALSE);
    }
    if (guard.IsAlive())
        m_pGrid->LayOut();
}
