#include "grid/ZynGridMergedRange.h"

#include <algorithm>

#include "grid/ZynGridCtrl.h"

CZynGridMergedRange::CZynGridMergedRange(BOOL autoDelete, List* list) : m_bAutoDelete(autoDelete), m_pList(list)
{
    if (m_pList)
        m_pList->insert(this);
}

CZynGridMergedRange::~CZynGridMergedRange()
{
    if (m_pList)
        m_pList->erase(this);
}

int CZynGridMergedRange::Release()
{
    const int left = --m_nReferences;
    if (left <= 0 && m_bAutoDelete)
        delete this;
    return left;
}

void CZynGridMergedRange::AddItem(CZynGridItem* item)
{
    AddRef();
    if (item->GetColumn() != (m_columns.empty() ? m_range.m_nLeft : m_columns.front())) // it may be hidden
        return;
    m_left.insert(item);
    if (!m_pMainItem)
        m_pMainItem = item;
}

void CZynGridMergedRange::RemoveItem(CZynGridItem* item)
{
    m_left.erase(item);
    if (m_pMainItem == item) { // another item in its place, or the next layout finds the one that is on top now
        const auto inRow = [item](const CZynGridItem* other) { return other->GetRow() == item->GetRow(); };
        const auto other = std::ranges::find_if(m_left, inRow);
        m_pMainItem = other == m_left.end() ? nullptr : *other;
    }
    Release();
}

void CZynGridMergedRange::MarkPainted(const CRect& itemRect, CZynGridItemID id)
{
    if (itemRect.IsRectEmpty() || id.IsNull())
        return;
    if (!m_bClaimed)
        m_painter = id;
    m_bClaimed = TRUE;
}
