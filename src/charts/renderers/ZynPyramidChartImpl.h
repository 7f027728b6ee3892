/*
 * Declares a percent-chart renderer that shows points as bands of a pyramid or funnel. Drawing
 * goes from DrawDataPoint to DrawSlice, while labels and hits go through GetOutline.
 */
#pragma once

#include "charts/renderers/ZynPercentChartImpl.h"

class CZynChartPyramidSeries;
struct SectionOutline;

class CZynPyramidChartImpl : public CZynPercentChartImpl
{
    DECLARE_DYNCREATE(CZynPyramidChartImpl)

public:
    explicit CZynPyramidChartImpl(CZynChartVisualObject* chart = nullptr, BOOL is3D = FALSE);

    void DrawDataPoint(CZynGraphicsManager* manager, CZynChartDataPoint* point, CZynChartSeries* series,
                       int index) override;
    // A derived class that draws another shape here has to override GetOutline as well, or labels
    // and hits keep to the old shape.
    virtual void DrawSlice(CZynGraphicsManager* manager, CZynChartSeries* series, int index);

    void CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area, CZynChartSeries* series,
                                     int index) override;
    CZynPoint GetDataLabelAnchor(CZynChartDataPoint* point, CZynChartSeries* series, int index) override;
    void CalcDataLabelRect(CZynGraphicsManager* manager, CZynChartDataPoint* point, const CZynRect& plotArea,
                           CZynChartSeries* series, int index) override;
    BOOL HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index) override;
    void DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartSeriesFormat& format,
                       CZynChartSeries* series, int index) override;
    void DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartLegendCellFormat& format,
                           CZynChartSeries* series) override;

protected:
    // Static, since it depends only on the points stored in the series, and not on the renderer
    // being flat or 3D.
    static CZynRect GetFigure(CZynChartSeries& series, int index);
    double GetDepth(const CZynChartPyramidSeries& series, const CZynRect& figure) const; // 0 when it is flat
    // Called anew for each hit test and each outside label; nothing is kept between calls, so it
    // cannot become stale.
    virtual SectionOutline GetOutline(CZynChartPyramidSeries& series, int index);
};
