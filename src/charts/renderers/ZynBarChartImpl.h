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
    BOOL IsReversedOrder(CZynChartSeries* series); // the first series lies on top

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
};
