#pragma once

#include "charts/renderers/ZynBaseChartImpl.h"

// Columns, and bars that lie.
class CZynBarChartImpl : public CZynBaseChartImpl
{
    DECLARE_DYNCREATE(CZynBarChartImpl)

public:
    explicit CZynBarChartImpl(CZynChartVisualObject* chart = nullptr);

    virtual CZynRect CalcBarRect(const CZynPoint& position, const CZynPoint& base, int index, int count, double width,
                                 BOOL vertical);
    BOOL IsReversedOrder(CZynChartSeries* series); // the last series lies on top

    int HasAxes() const override { return CartesianAxes; }
    void CalcDataLabelRect(CZynGraphicsManager* manager, CZynChartDataPoint* point, const CZynRect& plotArea,
                           CZynChartSeries* series, int index) override;
    void DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartSeriesFormat& format,
                       CZynChartSeries* series, int index) override;
    void DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartLegendCellFormat& format,
                           CZynChartSeries* series) override;
    void DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    void CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area, CZynChartSeries* series,
                                     int index) override;
    CZynPoint GetDataLabelAnchor(CZynChartDataPoint* point, CZynChartSeries* series, int index) override;
    BOOL HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index) override;
    CZynPoint TransformScreenPoint(const CZynPoint& point, CZynChartSeries* series, int index,
                                   BOOL isDataPoint) override;

protected:
    // Whether a point's bar runs upwards or to the right.
    static BOOL RunsForward(CZynChartSeries* series, int index);
    // Where the bars of the series begin, unless they stand on others.
    static double GetBasePosition(CZynChartSeries* series);

private:
    // Also what lies out of view. `base` is where the bar rises.
    CZynRect CalcWholeBar(CZynChartSeries* series, int index, CZynPoint& base);
    void DrawPyramid(CZynGraphicsManager* manager, CZynChartSeries* series, int index, int shape);
    double GetPyramidTop(CZynChartSeries* series, int index, int shape) const;
};
