#pragma once

#include "charts/series/ZynChartPyramidSeries.h"

class CZynChartFunnelSeries : public CZynChartPyramidSeries
{
    DECLARE_DYNCREATE(CZynChartFunnelSeries)

public:
    CZynChartFunnelSeries();
    CZynChartFunnelSeries(CZynChartVisualObject* chart, int category);

    using CZynChartPyramidSeries::CopyFrom;
    void CopyFrom(const CZynChartSeries& source) override;

    double m_dblNeck = 50; // percent of the height, or the largest value in it
    BOOL m_bNeckByValue = FALSE;
    int m_nNeckWidthPercent = 50;
    double m_dblNeckHalfWidth = 0; // from the layout
    double m_dblNeckHeight = 0;

protected:
    void OnFigurePlaced(const CZynRect& body) override;

private:
    void CommonInit();
};
