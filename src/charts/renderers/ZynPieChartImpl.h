/*
 * Declares a percent-chart renderer that draws a series as slices and also answers for what goes
 * with them: legend keys, label places and the hit test. The shape can be varied by deriving,
 * through the slice drawing and two small queries, which here describe a full disc without a hole.
 */
#pragma once

#include "charts/renderers/ZynPercentChartImpl.h"

class CZynChartPieSeries;

class CZynPieChartImpl : public CZynPercentChartImpl
{
    DECLARE_DYNCREATE(CZynPieChartImpl)

public:
    // Both arguments have defaults because dynamic creation needs a constructor that can be called
    // with none; such a renderer starts flat and without a chart.
    explicit CZynPieChartImpl(CZynChartVisualObject* chart = nullptr, BOOL is3D = FALSE);

    void DrawDataPoint(CZynGraphicsManager* manager, CZynChartDataPoint* point, CZynChartSeries* series,
                       int index) override;
    // The defaults belong to the type through which the call is made, so an override has to repeat
    // the same ones or calls through the two types differ.
    virtual void DrawSlice(CZynGraphicsManager* manager, CZynChartDataPoint* point, CZynChartSeries* series, int index,
                           BOOL exploded = FALSE, int facesLeftOut = 0);
    // With 50 the hole would reach half way to the rim. The series is passed so that an override
    // can answer differently for each.
    virtual int GetHoleSize(CZynChartSeries* series) { return 0; } // percent of the radius
    virtual BOOL IsTorus() const { return FALSE; }

    CZynSize GetLegendKeySize(const CZynChartSeries* series, int index) override;
    CZynSize GetLegendCellKeySize(const CZynChartLegendCellFormat& format, const CZynChartSeries* series) override;
    void DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartSeriesFormat& format,
                       CZynChartSeries* series, int index) override;
    void DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartLegendCellFormat& format,
                           CZynChartSeries* series) override;
    void DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    BOOL HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index) override;
    void CalcDataLabelRect(CZynGraphicsManager* manager, CZynChartDataPoint* point, const CZynRect& plotArea,
                           CZynChartSeries* series, int index) override;
    CZynPoint GetDataLabelAnchor(CZynChartDataPoint* point, CZynChartSeries* series, int index) override;
    void CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area, CZynChartSeries* series,
                                     int index) override;

private:
    // Of a label that is too wide: that of its lines, none of which breaks a word.
    CZynSize WrapDataLabel(CZynGraphicsManager* manager, CZynChartSeries* series, int index, const CZynSize& size,
                           double width);
    void DrawScene(CZynGraphicsManager* manager, CZynChartPieSeries& series);
};
