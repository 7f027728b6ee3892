/*
 * Declares the control that shows a chart, gives access to it through GetChart() and adapts
 * printing to 3D.
 */
#pragma once

#include "visual/ZynVisualCtrl.h"

class CZynChartVisualObject;

// The window of a chart.
class CZynChartCtrl : public CZynVisualCtrl
{
    DECLARE_DYNAMIC(CZynChartCtrl)

public:
    CZynChartCtrl() { m_bRefreshTips = TRUE; }

    virtual CZynChartVisualObject* GetChart();
    BOOL DoPrint(CDC* dc, CPrintInfo* info) override;

protected:
    CZynBaseVisualObject* CreateHostedObject() override;
};
