#include "grid/ZynGridMergedRange.h"

#include "grid/ZynGridCtrl.h"

int CZynGridMergedRange::Release()
{
    return 0;
}

void CZynGridMergedRange::MarkPainted(const CRect& itemRect, CZynGridItemID id) {}
