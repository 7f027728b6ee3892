#pragma once
#include "controls/ZynTreeCtrl.h"

// A tree of groups.
class CView9 : public CZynTreeView
{
    DECLARE_DYNCREATE(CView9)

public:
    void OnInitialUpdate() override;

private:
    BOOL m_bIsFilled = FALSE;
};
