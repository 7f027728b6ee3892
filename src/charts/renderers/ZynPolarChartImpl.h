/*
 * Declares a line renderer for polar axes that adds sectors and grouped figures to the lines of
 * its base, both to the drawing and, for sectors, to the hit test.
 */
#pragma once

#include "charts/renderers/ZynLineChartImpl.h"

class CZynChartPolarSeries;

// Lines around the middle, sectors, or figures that join groups of points to the middle.
class CZynPolarChartImpl : public CZynLineChartImpl
{
    DECLARE_DYNCREATE(CZynPolarChartImpl)

public:
    explicit CZynPolarChartImpl(CZynChartVisualObject* chart = nullptr);

    int HasAxes() const override { return PolarAxes; }

    void DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    BOOL HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index) override;
    BOOL HitTestSeries(const CZynPoint& point, CZynChartSeries* series) override;

private:
    // This and DrawGroups rely on DrawSeries, which has checked the chart and the axis and found
    // the middle.
    void DrawSectors(CZynGraphicsManager* manager, CZynChartPolarSeries& series, const CZynPoint& center,
                     BOOL clockwise);
    void DrawGroups(CZynGraphicsManager* manager, CZynChartPolarSeries& series, const CZynPoint& center);
};
