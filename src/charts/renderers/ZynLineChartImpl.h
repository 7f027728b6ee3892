/*
 * Declares the renderer that draws Cartesian series as lines, from single segments up to whole
 * splines, and answers hit tests for them. The public overrides take the series as a whole, while
 * the private helpers take lists of ints that pick the points to connect, with flags for a closed
 * and a filled shape. The curve type travels down to the segment and step corner methods as a
 * plain int.
 */
#pragma once

#include "charts/renderers/ZynBaseChartImpl.h"

// Lines, straight, curved or in steps; also all series without a renderer of their own.
class CZynLineChartImpl : public CZynBaseChartImpl
{
    DECLARE_DYNCREATE(CZynLineChartImpl)

public:
    // MFC creates DYNCREATE objects through a constructor without arguments, hence the default;
    // the chart can therefore be null.
    explicit CZynLineChartImpl(CZynChartVisualObject* chart = nullptr);

    virtual void DrawLineSegment(CZynGraphicsManager* manager, CZynChartSeries* series, int firstIndex, int secondIndex,
                                 const CZynPoint& first, const CZynPoint& second, int curveType);

    int HasAxes() const override { return CartesianAxes; }
    void CalcScreenPositions(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    CZynSize GetLegendKeySize(const CZynChartSeries* series, int index) override;
    CZynSize GetLegendCellKeySize(const CZynChartLegendCellFormat& format, const CZynChartSeries* series) override;
    void DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartSeriesFormat& format,
                       CZynChartSeries* series, int index) override;
    void DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartLegendCellFormat& format,
                           CZynChartSeries* series) override;
    void DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    void DrawErrorBars(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    BOOL HitTestSeries(const CZynPoint& point, CZynChartSeries* series) override;

    // Static and public, so a step corner can be worked out from the series and two points without
    // a renderer at hand.
    static CZynPoint GetStepCorner(const CZynChartSeries& series, const CZynPoint& from, const CZynPoint& to,
                                   int curveType);

private:
    static BOOL IsDrawnWhole(CZynChartSeries* series, size_t count);
    // With the corners of steps.
    static CZynPolygon GetRunOutline(CZynChartSeries* series, const std::vector<int>& points);
    // Despite its name, points holds ints and not coordinates.
    void DrawSegments(CZynGraphicsManager* manager, CZynChartSeries* series, const std::vector<int>& points,
                      BOOL isClosed, BOOL isFilled);
    void DrawSpline(CZynGraphicsManager* manager, CZynChartSeries* series, const std::vector<int>& indexes,
                    BOOL isClosed, BOOL isFilled);
};
