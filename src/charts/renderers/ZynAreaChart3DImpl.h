/*
 * Shows area series in a 3D diagram as slabs that are built during position calculation and merely
 * output when drawing.
 */
#pragma once

#include "charts/renderers/ZynAreaChartImpl.h"

class CZynAreaChart3DImpl : public CZynAreaChartImpl
{
    DECLARE_DYNCREATE(CZynAreaChart3DImpl)

public:
    explicit CZynAreaChart3DImpl(CZynChartVisualObject* chart = nullptr);

    BOOL NeedsShapePreparation3D() override { return TRUE; }

    void DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    void CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area, CZynChartSeries* series,
                                     int index) override;

private:
    void FindEnds(CZynChartSeries* series);

    // Found at a series' first drawn point and used for the rest of it, so the points of two
    // series must not be calculated in turns.
    int m_nFirstPoint = -1; // of those that are not empty
    int m_nLastPoint = -1;
};
