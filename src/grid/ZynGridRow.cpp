#include "grid/ZynGridRow.h"

#include <climits>

#include "app/ZynWorkspace.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridMergedRange.h"

IMPLEMENT_SERIAL(CZynGridRow, CObject, VERSIONABLE_SCHEMA | 1)

CZynGridRow::CZynGridRow(int, DWORD_PTR data, int) : m_dwData(data) {}

CZynGridRow::CZynGridRow(const CString&, DWORD_PTR data, int) : m_dwData(data), m_bGroup(TRUE) {}

CZynGridRow::~CZynGridRow()
{
    if (m_bDeleteSubRows)
        for (CZynGridRow* subRow : m_subRows)
            ReleaseAccessibleObject(subRow);
    for (auto item = m_items.rbegin(); item != m_items.rend(); ++item)
        ReleaseAccessibleObject(*item);
}

void CZynGridRow::SetOwnerGrid(CZynGridCtrl* grid)
{
    if (m_pGrid == grid)
        return;
    m_pGrid = grid;
    m_nPlace = m_nDisplayPlace = m_nLaidOut = -1;
    for (CZynGridRow* subRow : m_subRows)
        subRow->SetOwnerGrid(grid);
}

// Texts in rows of several lines begin at the top and are broken.
static void FitToLines(CZynGridItem& item, int lines)
{
    if (lines > 1)
        item.SetItemFlags(CZynGridItem::AlignTop | CZynGridItem::MultiLine | CZynGridItem::WordWrap,
                          CZynGridItem::AlignMiddle);
}

void CZynGridRow::SetLines(int lines)
{
    if (m_nLines == lines)
        return;
    m_nLines = lines;
    for (CZynGridItem* item : m_items) {
        FitToLines(*item, lines);
        if (lines == 1)
            item->SetItemFlags(CZynGridItem::AlignMiddle,
                               CZynGridItem::AlignTop | CZynGridItem::MultiLine | CZynGridItem::WordWrap);
    }
}

void CZynGridRow::EnableRow(BOOL enable)
{
    if (!m_bEnabled == !enable)
        return;
    m_bEnabled = enable;
    RedrawRow();
}

void CZynGridRow::SetBold(BOOL bold)
{
    if (!m_bBold == !bold)
        return;
    m_bBold = bold;
    RedrawRow();
}

// --- Items

CZynGridItem* CZynGridRow::AddItem(CZynGridItem* item)
{
    if (!item)
        return nullptr;
    item->m_pRow = this;
    item->m_nColumn = int(m_items.size());
    FitToLines(*item, m_nLines);
    m_items.push_back(item);
    m_nPlacement = 0;
    return item;
}

CZynGridItem* CZynGridRow::GetItem(int column) const
{
    return column >= 0 && column < int(m_items.size()) ? m_items[size_t(column)] : nullptr;
}

CZynGridItem* CZynGridRow::CreateItem(int row, int column)
{
    return m_pGrid ? m_pGrid->CreateItem(row, column) : nullptr;
}

BOOL CZynGridRow::CanReplaceItem(int column, CZynGridItem* newItem)
{
    const CZynGridItem* item = GetItem(column);
    if (!newItem || !m_pGrid || (item && !m_items[size_t(column)]->CanBeReplaced()))
        return FALSE;
    return m_pGrid->CanDoItemOperation(m_nIndex, column, newItem->GetRuntimeClass());
}

BOOL CZynGridRow::ReplaceItem(int column, CZynGridItem* newItem, BOOL redraw, BOOL repos)
{
    CZynGridItem* oldItem = GetItem(column);
    if (!oldItem || !newItem || oldItem == newItem)
        return FALSE;
    if (oldItem->IsEditing() && m_pGrid)
        m_pGrid->EndEditItem(FALSE);
    newItem->m_pRow = this;
    newItem->m_nColumn = column;
    newItem->m_rect = oldItem->m_rect;
    newItem->m_bLeftShift = oldItem->m_bLeftShift;
    newItem->m_bSelected = oldItem->m_bSelected;
    if (CZynGridMergedRange* range = oldItem->m_pMerged) {
        newItem->SetMerged(range);
        oldItem->SetMerged(nullptr);
    }
    m_items[size_t(column)] = newItem;
    if (m_pGrid)
        m_pGrid->ForgetItem(oldItem, newItem);
    ReleaseItem(oldItem);
    if (repos)
        m_nPlacement = 0; // placed anew when it is next asked for
    if (redraw)
        newItem->Redraw();
    return TRUE;
}

void CZynGridRow::ReleaseItem(CZynGridItem* item)
{
    ReleaseAccessibleObject(item);
}

void CZynGridRow::OnItemChanged(CZynGridItem* item, int row, int column)
{
    if (m_pGrid)
        m_pGrid->OnItemChanged(item, row, column);
}

void CZynGridRow::CopyFrom(const CZynGridRow& source)
{
    for (size_t column = 0; column < std::min(m_items.size(), source.m_items.size()); ++column)
        m_items[column]->CopyFrom(*source.m_items[column]);
    m_dwData = source.m_dwData;
    m_bGroup = source.m_bGroup;
    m_bExpanded = source.m_bExpanded;
    m_nCheck = source.m_nCheck;
    m_bEnabled = source.m_bEnabled;
    m_bAllowEdit = source.m_bAllowEdit;
    m_bBold = source.m_bBold;
    m_nFlags = source.m_nFlags;
    m_bDeleteSubRows = source.m_bDeleteSubRows;
    m_nLines = source.m_nLines;
    m_nIndex = source.m_nIndex;
    m_bReloadSubItems = source.m_bReloadSubItems;
    m_bSubItemsOnDemand = source.m_bSubItemsOnDemand;
}

int CZynGridRow::NotifyItems(int oldDpi, int newDpi)
{
    for (CZynGridItem* item : m_items)
        item->OnChangeDPI(oldDpi, newDpi);
    return int(m_items.size());
}

CRect CZynGridRow::GetItemRect(CZynGridItem* item)
{
    return item->GetMerged() ? item->GetMergedCellsRect() : item->GetRect();
}

CZynGridItem* CZynGridRow::GetMainItem(CZynGridItem* item)
{
    CZynGridItem* mainItem = item && item->GetMerged() ? item->GetMergedMainItem() : nullptr;
    return mainItem ? mainItem : item;
}

// --- Texts

CString CZynGridRow::GetRowText()
{
    if (!ShowsItems() || m_items.empty())
        return u"There is no items in this row.";
    CString text;
    for (CZynGridItem* item : m_items) {
        if (!text.IsEmpty())
            text += m_pGrid ? m_pGrid->m_strTextSeparator + u" " : CString(u"; ");
        text += item->FormatItem();
    }
    return text;
}

CString CZynGridRow::GetRowName()
{
    CString text;
    if (IsAutoGroup() && m_pGrid && m_pGrid->GetGroupRowText(this, text))
        return text;
    return m_bGroup ? u"Group" : u"";
}

CString CZynGridRow::GetTooltipText()
{
    return m_bNameTooltip ? GetRowName() : CString();
}

// --- Archive

namespace
{

// What rows keep depends on the version of the data that the application has loaded; without one it is today's.
struct ArchiveContent {
    ArchiveContent()
    {
        const int version = GetWorkspace() ? GetWorkspace()->GetDataVersion() : -1;
        lines = version == -1 || version > 0x18000;
        states = version == -1 || version > 0x33050;
    }
    bool lines;
    bool states;
};

}

void CZynGridRow::Serialize(CArchive& archive)
{
    if (archive.IsLoading())
        ReadFromArchive(archive, FALSE);
    else
        WriteToArchive(archive);
}

void CZynGridRow::WriteToArchive(CArchive& archive)
{
    const ArchiveContent content;
    archive << DWORD(m_dwData) << int(m_bGroup) << int(m_bEnabled) << int(m_bAllowEdit) << m_nFlags;
    if (content.lines)
        archive << m_nLines;
    if (content.states)
        archive << int(m_bExpanded) << m_nCheck << int(m_bBold);
}

void CZynGridRow::ReadFromArchive(CArchive& archive, BOOL skip)
{
    const ArchiveContent content;
    DWORD data = 0;
    int group = 0, enabled = 0, allowEdit = 0, flags = 0, lines = 1, expanded = 0, check = 0, bold = 0;
    archive >> data >> group >> enabled >> allowEdit >> flags;
    if (content.lines)
        archive >> lines;
    if (content.states)
        archive >> expanded >> check >> bold;
    if (skip)
        return;
    m_dwData = data;
    m_bGroup = group != 0;
    m_bEnabled = enabled != 0;
    m_bAllowEdit = allowEdit != 0;
    m_nFlags = flags;
    m_nLines = std::clamp(lines, 1, 1000);
    m_bExpanded = expanded != 0;
    m_nCheck = check;
    m_bBold = bold != 0;
}
