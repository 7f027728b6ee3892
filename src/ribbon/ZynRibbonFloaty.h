#pragma once
#include "ribbon/ZynRibbonPanelMenu.h"

// The small toolbar beside a selection. It fades as the mouse moves away, and closes.
class CZynRibbonFloaty : public CZynRibbonPanelMenu
{
    DECLARE_DYNCREATE(CZynRibbonFloaty)

public:
    BOOL IsFloaty() const override { return TRUE; }

    // Shows copies of the elements. With a context menu it stays until something on it is clicked.
    BOOL ShowAt(CZynRibbonBar* bar, const CZynRibbonElementArray& elements, CPoint screen, BOOL withContextMenu = FALSE)
    {
        return FALSE;
    }
    static CZynRibbonFloaty* GetCurrent() { return m_pCurrent; } // null: none is open

private:
    static inline CZynRibbonFloaty* m_pCurrent = nullptr;
};
