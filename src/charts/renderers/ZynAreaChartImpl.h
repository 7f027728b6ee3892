/*
 * Renders area series in a flat chart with Cartesian axes, including their legend keys, error bars
 * and hit test. Everything that follows the outline of an area goes through the private edge
 * helpers.
 */
#pragma once

#include "charts/renderers/ZynBaseChartImpl.h"

class CZynAreaChartImpl : public CZynBaseChartImpl
{
    DECLARE_DYNCREATE(CZynAreaChartImpl)

public:
    explicit CZynAreaChartImpl(CZynChartVisualObject* chart = nullptr);

    int HasAxes() const override { return CartesianAxes; }
    // Scaled by the chart's ratio, whereas a legend cell's key is scaled by the ratio in its
    // format.
    CZynSize GetLegendKeySize(const CZynChartSeries* series, int index) override;
    CZynSize GetLegendCellKeySize(const CZynChartLegendCellFormat& format, const CZynChartSeries* series) override;
    void DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartSeriesFormat& format,
                       CZynChartSeries* series, int index) override;
    void DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartLegendCellFormat& format,
                           CZynChartSeries* series) override;
    void DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    void CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area, CZynChartSeries* series,
                                     int index) override;
    void DrawErrorBars(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    // Gives FALSE for both kinds of spline, even inside the area.
    BOOL HitTestSeries(const CZynPoint& point, CZynChartSeries* series) override;
    // Below or above a point, where an area without a lower edge ends.
    static CZynPoint GetBasePoint(CZynChartSeries& series, const CZynPoint& point);

private:
    struct Edge;
    // `which` is 0 for the upper edge and 1 for the lower; the list of indexes must not be empty.
    static Edge GetEdge(CZynChartSeries& series, const std::vector<int>& indexes, int which);
    // From the last point back to the first one.
    static CZynPointsArray GetLowerEdge(CZynChartSeries& series, const std::vector<int>& indexes, const Edge& upper,
                                        Edge& lower);
};
