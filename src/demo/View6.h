#pragma once
#include "planner/ZynPlannerManagerView.h"

// The current week with some appointments.
class CView6 : public CZynPlannerManagerView
{
    DECLARE_DYNCREATE(CView6)

public:
    void OnInitialUpdate() override;

private:
    void AddSamples();

    BOOL m_bIsFilled = FALSE;
};
