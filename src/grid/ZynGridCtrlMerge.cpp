#include "grid/ZynGridCtrl.h"

CZynGridItem* CZynGridCtrl::MergeRange(const CZynGridRange& range, BOOL redraw)
{
    return nullptr;
}

BOOL CZynGridCtrl::UnmergeRange(const CZynGridRange& range, BOOL redraw)
{
    return FALSE;
}

BOOL CZynGridCtrl::ExtendRangeToMergedCells(CZynGridRange& range)
{
    return FALSE;
}

CZynGridMergedRange* CZynGridCtrl::GetMergedRangeOfItem(int rowIndex, int column, CZynGridItem* item,
                                                        CZynGridRange& range)
{
    return nullptr;
}

void CZynGridCtrl::OnDrawMergedItems(CDC* dc) {}

void CZynGridCtrl::QueueMergedItem(CZynGridItem* item) {}

void CZynGridCtrl::ResetMergedRanges() {}

void CZynGridCtrl::UpdateMergedRanges() {}
