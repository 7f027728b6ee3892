#pragma once
#include "controls/ZynListCtrl.h"

// A list of rows and columns.
class CView8 : public CZynListView
{
    DECLARE_DYNCREATE(CView8)

public:
    void OnInitialUpdate() override;

private:
    BOOL m_bIsFilled = FALSE;
};
