/*
 * Holds the interface of the axis that runs around a polar or radar plot. It has no straight line
 * to stretch or move, so the inherited zoom, scroll, fixed range and scale break calls are
 * answered here with constants or empty bodies. The radius axis leans on it: it asks for the
 * starting direction, the number of spokes, their ends and the largest label size, and derives
 * from them the middle, the radius and the polygon rings.
 */
#pragma once

#include "charts/axes/ZynChartAxisX.h"
#include "graphics/ZynPointsArray.h"

class CZynChartAxisPolarY;

// The angle around the middle; it grows clockwise.
class CZynChartAxisPolarX : public CZynChartAxisX
{
    DECLARE_DYNCREATE(CZynChartAxisPolarX)

public:
    // The radius axis is laid in this direction: FromTop and FromBottom make it vertical, FromLeft
    // and FromRight horizontal.
    enum StartDirection { FromRight = 0, FromTop = 1, FromLeft = 2, FromBottom = 3 };

    CZynChartAxisPolarX();
    CZynChartAxisPolarX(int id, int position, CZynChartVisualObject* chart);

    // Radians, from the direction where the axis begins.
    CZynPoint CalcPointOnCircle(const CZynPoint& center, double radiusX, double radiusY, double angle) const;
    double GetAngleOfIndex(int index) const;        // degrees
    double GetPolarCenter(CZynPoint& center) const; // gives the radius
    virtual double GetCircumference();
    // One for each category or each unit.
    int GetSpokeCount() const;
    // The ends must come in order around the middle, because the radius axis joins corner i to
    // corner i + 1, and the last to the first, to close a polygon ring.
    CZynPolygon GetSpokeEnds(double radius) const;

    void CommonInit() override;
    void SwapDirection() override { isVertical = !isVertical; }
    CZynChartAxis* GetPerpendicularAxis() override;
    CZynChartAxis* GetOppositeAxis() override { return nullptr; }
    BOOL IsVertical() const override { return FALSE; }
    BOOL IsLogScale() override { return FALSE; }
    // Nothing is taken from the area here; the radius axis leaves room for these labels by
    // shortening its radius.
    void AdjustPlotArea(CZynRect& area, const CZynRect& outer) override {}
    void CalcDisplayRange(CZynGraphicsManager* manager, int unitCount = -1) override;
    void UpdateDisplayedRange(BOOL fromData, double margin) override;
    void CalcMaxLabelSize(CZynGraphicsManager* manager) override;
    double PointToValue(const CZynPoint& point, int rounding = RoundNone) override;
    BOOL IsDisplayDataBetweenTickMarks() override;
    BOOL Zoom(int steps, const CZynPoint& point) override { return FALSE; }
    BOOL CanZoom() override { return FALSE; }
    BOOL CanScroll() override { return FALSE; }
    BOOL IsScrollBarVisible() override { return FALSE; }
    BOOL Scroll(double distance, BOOL inValues) override { return FALSE; }
    BOOL IsFixedDisplayRange() override { return FALSE; }
    BOOL IsFixedMinimum() override { return FALSE; }
    BOOL IsFixedMaximum() override { return FALSE; }
    void SetFixedIntervalWidth(int width, int points) override {}
    void SetMajorUnit(double unit, BOOL fixed) override;
    // The base would store the series and fix the unit at 1; here both are left alone.
    void SetIndexedSeries(CZynChartSeries* series) override {}
    BOOL CanDisplayScaleBreaks() override { return FALSE; }
    BOOL HasRotatedLabels() override { return labelsFollowCircle; }
    double GetDrawingAngle(double value) override;
    BOOL HitTest(const CZynPoint& point, CZynChartHitInfo* hit, DWORD mask) override;
    BOOL HitTestGridLines(const CZynPoint& point, CZynChartHitInfo* hit) override;
    BOOL HitTestAxisLine(const CZynPoint& point, double tolerance) override;
    BOOL HitTestAxisLabels(const CZynPoint& point) override;
    void OnDraw(CZynGraphicsManager* manager, const CZynRect& rect) override;
    void OnDrawMajorGridLines(CZynGraphicsManager* manager, const CZynRect& rect) override;
    void OnDrawMinorGridLines(CZynGraphicsManager* manager, const CZynRect& rect) override;
    void OnDrawAxisLabels(CZynGraphicsManager* manager, const CZynRect& rect) override;
    void OnFillInterlace(CZynGraphicsManager* manager, const CZynRect& rect) override;
    CZynRect GetAxisPlotRect() override;
    CZynRect CollectPlotRects(CArray<CZynRect, const CZynRect&>& rects) override;

    BOOL labelsFollowCircle = FALSE; // turned to their angle
    BOOL circleAsGridLine = FALSE;
    // A change turns the radius axis's IsVertical at once, but its stored line only with the next
    // CalcAxisPos, so that axis must be placed again before distances are measured.
    int startDirection = FromTop;

private:
    CZynChartAxisPolarY* GetRadiusAxis() const;
    BOOL HasCircle() const; // a radar has none
    // The angles of the spokes, or of the parts between them, in degrees.
    std::vector<double> GetLineAngles(BOOL major);
    CZynSize MeasureLabel(CZynGraphicsManager* manager, int index, double& value, CString& text);
    void DrawSpokes(CZynGraphicsManager* manager, BOOL major);
};
