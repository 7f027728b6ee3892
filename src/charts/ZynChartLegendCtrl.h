/*
 * Declares a control that hosts a legend object, hands it out typed through GetLegend and follows
 * the position changes of its own window.
 */
#pragma once

#include "visual/ZynVisualCtrl.h"

class CZynChartLegendVisualObject;

// The window of a legend.
class CZynChartLegendCtrl : public CZynVisualCtrl
{
    DECLARE_DYNAMIC(CZynChartLegendCtrl)

public:
    CZynChartLegendCtrl() { m_bRefreshTips = TRUE; }

    virtual CZynChartLegendVisualObject* GetLegend();

protected:
    CZynBaseVisualObject* CreateHostedObject() override;

    afx_msg void OnWindowPosChanged(WINDOWPOS* position);
    DECLARE_MESSAGE_MAP()
};
