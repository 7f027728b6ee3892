/*
 * Declares a series drawn as one stacked figure, with its gap, depth and rotation, and lets
 * derived classes step into the layout.
 */
#pragma once

#include "charts/series/ZynChartPercentSeries.h"

class CZynChartPyramidSeries : public CZynChartPercentSeries
{
    DECLARE_DYNCREATE(CZynChartPyramidSeries)

public:
    CZynChartPyramidSeries();
    CZynChartPyramidSeries(CZynChartVisualObject* chart, int category);

    // FALSE means that there is nothing to lay out, and the rectangles are then not to be used.
    virtual BOOL CalcFigureRects(CZynGraphicsManager* manager, CZynRect& full, CZynRect& body);

    using CZynChartPercentSeries::CopyFrom;
    void CopyFrom(const CZynChartSeries& source) override;
    void OnCalcScreenPoints(CZynGraphicsManager* manager, const CZynRect& area) override;
    int GetDefaultThemeColorKind() override;
    int GetDefaultAnimationStyle() override;

    BOOL m_bRendererOption = TRUE; // the labels stand in a column
    int m_nGap = 0;
    int m_nDepthPercent = 10;
    double m_dblRotation = 0;
    BOOL m_bFunnel = FALSE; // also: round
    // Set by each layout: m_nGap, scaled and cut to fit.
    int m_nGapUsed = 0;

protected:
    virtual void OnFigurePlaced(const CZynRect& body) {}

private:
    void CommonInit();
};
