#pragma once
#include "bars/docking/ZynDockBar.h"

// The edge of a frame where auto-hidden panes leave their buttons: one row of auto-hide toolbars, one after another.
class CZynAutoHideDockBar : public CZynDockBar
{
    DECLARE_DYNCREATE(CZynAutoHideDockBar)

public:
    static inline int m_nRowExtraSize = 2;
    static inline int m_nBarSpacing = 0;
    static inline int m_nStartSpacing = 0;

    POSITION DockControlBar(CZynControlBar* toolBar, int method, LPCRECT rect = nullptr) override;
    void RepositionBars(const CRect& newClientRect) override;
    // Brings the panes of the toolbar's group back, together; null: of all groups.
    void UnpinGroup(CZynControlBar* toolBar);
    BOOL CanAcceptBar(CZynBaseControlBar* bar) const override;

    // Kept free for upright neighbours that take the corner; the dock manager sets them.
    int m_nStartOffset = 0;
    int m_nEndOffset = 0;

protected:
    afx_msg void OnPaint();
    DECLARE_MESSAGE_MAP()
};
