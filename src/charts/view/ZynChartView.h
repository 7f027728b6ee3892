#pragma once

#include "charts/ZynChartTypes.h"
#include "frames/ZynScrollView.h"

class CZynChartCtrl;
class CZynChartLegendCtrl;

// A view of a document that shows a chart, with a legend of its own beside it where a derived view makes one.
class CZynChartView : public CZynScrollView
{
    DECLARE_DYNCREATE(CZynChartView)

public:
    CZynChartView();
    ~CZynChartView() override;

    virtual CZynChartCtrl* CreateChartCtrl();
    virtual CZynChartLegendCtrl* CreateLegendCtrl();
    virtual void AdjustLayout(int cx, int cy);
    CZynChartVisualObject* GetChart();
    COLORREF GetBackgroundColor(); // -1: none

    CZynChartCtrl* m_pChartCtrl = nullptr; // both are the view's
    CZynChartLegendCtrl* m_pLegendCtrl = nullptr;
    int m_nLegendPosition = ZynLegendRight;
    BOOL m_bPrintLegend = FALSE;

protected:
    void OnDraw(CDC* dc) override {}
};
