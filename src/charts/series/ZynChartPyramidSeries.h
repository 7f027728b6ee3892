#pragma once

#include "charts/series/ZynChartPercentSeries.h"

class CZynChartPyramidSeries : public CZynChartPercentSeries
{
    DECLARE_DYNCREATE(CZynChartPyramidSeries)

public:
    CZynChartPyramidSeries();
    CZynChartPyramidSeries(CZynChartVisualObject* chart, int category);

    virtual BOOL CalcFigureRects(CZynGraphicsManager* manager, CZynRect& full, CZynRect& body);
    int GetDefaultThemeColorKind() override;
    int GetDefaultAnimationStyle() override;

    BOOL m_bRendererOption = TRUE; // the labels stand in a column
    int m_nGap = 0;
    int m_nDepthPercent = 10;
    double m_dblRotation = 0;
    BOOL m_bFunnel = FALSE;
    int m_nGapUsed = 0;

private:
    void CommonInit();
};
