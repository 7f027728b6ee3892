#pragma once
#include "ribbon/ZynRibbonMainPanel.h"

// The content of the backstage view: commands on the left, and beside them the page of the selected one.
class CZynRibbonBackstageViewPanel : public CZynRibbonMainPanel
{
    DECLARE_DYNCREATE(CZynRibbonBackstageViewPanel)

public:
    BOOL IsBackstageViewPanel() const override { return TRUE; }

    // Places count the commands that have a page; -1: none.
    int GetSelectedIndex() const { return -1; }
    int FindFormIndex(CRuntimeClass* dialogClass, BOOL derived = TRUE) const { return -1; }
    BOOL FocusPage() { return FALSE; }
};
