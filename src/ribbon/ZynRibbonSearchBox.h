#pragma once
#include "ribbon/ZynRibbonEdit.h"

// Searches for commands in the application menu, which lists them.
class CZynRibbonSearchBox : public CZynRibbonEdit
{
    DECLARE_DYNCREATE(CZynRibbonSearchBox)

public:
    CZynRibbonSearchBox() { m_bFixedWidth = TRUE; } // the menu gives it its width

    BOOL OnEditChange() override;
    BOOL OnProcessKey(UINT key) override;
};
