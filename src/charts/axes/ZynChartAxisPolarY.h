/*
 * Declares the axis that measures outward from the middle. The chart places it through
 * UpdateAxisPos or CalcLabelsRect, which both end in CalcAxisPos, and the values, rings and bands
 * are then read from the line stored there. Calls that would zoom, scroll or break the scale do
 * nothing, because the line is tied to the size of the circle.
 */
#pragma once

#include "charts/axes/ZynChartAxisY.h"

class CZynChartAxisPolarX;

// The distance from the middle.
class CZynChartAxisPolarY : public CZynChartAxisY
{
    DECLARE_DYNCREATE(CZynChartAxisPolarY)

public:
    CZynChartAxisPolarY();
    CZynChartAxisPolarY(int id, int position, CZynChartVisualObject* chart);

    // Not negative, also on a reversed axis; it depends on the line that CalcAxisPos stored last.
    double GetRadius(double value);

    void CommonInit() override;
    void Reset() override;
    CZynChartAxis* GetPerpendicularAxis() override;
    // With no opposite, this axis has no scale to borrow when it is without series.
    CZynChartAxis* GetOppositeAxis() override { return nullptr; }
    void AdjustPlotArea(CZynRect& area, const CZynRect& outer) override {}
    void CalcTitleRect(CZynGraphicsManager* manager, CZynRect& area, const CZynRect& outer, BOOL secondPass) override {}
    BOOL Zoom(int steps, const CZynPoint& point) override { return FALSE; }
    BOOL CanZoom() override { return FALSE; }
    BOOL CanScroll() override { return FALSE; }
    BOOL IsScrollBarVisible() override { return FALSE; }
    BOOL Scroll(double distance, BOOL inValues) override { return FALSE; }
    void SetFixedIntervalWidth(int width, int points) override {}
    BOOL CanDisplayScaleBreaks() override { return FALSE; }
    BOOL IsVertical() const override;
    BOOL IsOutwardLow() override { return TRUE; }
    BOOL IsMarked(double value) override; // what lies in the middle would cover it
    void UpdateAxisPos(const CZynRect& area) override;
    // The second argument is ignored: the line is worked out afresh on each call.
    void CalcAxisPos(const CZynRect& area, BOOL keepPrevious) override;
    void CalcLabelsRect(const CZynRect& area) override;
    double PointToValue(const CZynPoint& point, int rounding = RoundNone) override;
    BOOL HitTestGridLines(const CZynPoint& point, CZynChartHitInfo* hit) override;
    void OnDraw(CZynGraphicsManager* manager, const CZynRect& rect) override;
    void OnDrawMajorGridLines(CZynGraphicsManager* manager, const CZynRect& rect) override;
    void OnDrawMinorGridLines(CZynGraphicsManager* manager, const CZynRect& rect) override;
    void OnFillInterlace(CZynGraphicsManager* manager, const CZynRect& rect) override;
    CZynRect GetAxisPlotRect() override;
    CZynRect CollectPlotRects(CArray<CZynRect, const CZynRect&>& rects) override;

    // It also decides the middle and the radius when the number of corners is odd, so the axis
    // must be placed again after a change.
    BOOL isCircular = TRUE; // FALSE: polygons, as in a radar

private:
    CZynChartAxisPolarX* GetAngleAxis() const;
    std::vector<double> GetRingValues(BOOL major);
    void DrawRings(CZynGraphicsManager* manager, BOOL major);
};
