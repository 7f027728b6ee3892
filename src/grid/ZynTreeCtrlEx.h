#pragma once
// A grid of one column that answers the messages of a tree view and sends its notifications. A tree item's handle is
// its row.

#include "grid/ZynGridCtrl.h"

class CZynTreeCtrlEx : public CZynGridCtrl
{
    DECLARE_DYNAMIC(CZynTreeCtrlEx)

public:
    CZynTreeCtrlEx();

    BOOL IsTreeLike() const override { return TRUE; }

    HTREEITEM GetNextItem(HTREEITEM row, UINT code);
    BOOL SelectItem(HTREEITEM row, UINT code);
    using CZynGridCtrl::HitTest;
    HTREEITEM HitTest(CPoint point, UINT* flags);
    BOOL FillItemInfo(TVITEM* item);
    BOOL SendTreeNotify(UINT code, CZynGridRow* oldRow, CZynGridRow* newRow, UINT action = 0,
                        const POINT* point = nullptr);

protected:
    BOOL m_bLayoutPending = FALSE;
    BOOL m_bRedrawOnColorChange = TRUE;
    BOOL m_bNotifications = TRUE;
    BOOL m_bTrackSelect = FALSE;
    CZynGridItem* m_pHotItem = nullptr;
    BOOL m_bTrackingLeave = FALSE;
    int m_nIndent = -1; // at 96 DPI; -1: as high as a row
    int m_nScaledIndent = -1;
    BOOL m_bLinesAtRoot = FALSE;
    BOOL m_bNotifyExpandingAlways = FALSE;
    BOOL m_bMaskedFill = TRUE;
};
