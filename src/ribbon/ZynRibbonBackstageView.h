#pragma once
#include "ribbon/ZynRibbonPanelMenuBar.h"

// Covers the client area of the frame below its caption, and hides what is there, for as long as it lives.
class CZynRibbonBackstageView : public CZynRibbonPanelMenuBar
{
    DECLARE_DYNAMIC(CZynRibbonBackstageView)

public:
    CZynRibbonBackstageView(CZynRibbonBar* bar, CZynRibbonPanel* panel) // shows a copy of the panel
        : CZynRibbonPanelMenuBar(panel)
    {
        m_pRibbonBar = bar;
    }

    virtual BOOL CreateView() { return FALSE; } // FALSE: there is no window, and nothing was hidden
    BOOL IsBackstageView() const override { return TRUE; }
};
