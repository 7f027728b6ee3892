#pragma once

#include <array>

#include "charts/axes/ZynChartAxis.h"

// One side of the triangle of a ternary chart, on which one component grows from 0 to 100 percent: A on the right, up
// to the top, B on the left, down to the corner there, and C along the bottom.
class CZynChartTernaryAxis : public CZynChartAxis
{
    DECLARE_DYNCREATE(CZynChartTernaryAxis)

public:
    CZynChartTernaryAxis();
    CZynChartTernaryAxis(int id, int position, CZynChartVisualObject* chart);

    // Values 0, 3 and 4 are the components.
    CZynPoint ComponentsToPoint(const CZynChartValueArray& values) const;
    virtual double GetSideLength() { return triangle.Width(); }
    virtual void OnDrawGridLine(CZynGraphicsManager* manager, double value, BOOL major);

    void CommonInit() override;
    void Reset() override;
    CZynChartAxis* GetPerpendicularAxis() override;
    BOOL IsVertical() const override { return FALSE; }
    void AdjustPlotArea(CZynRect& area, const CZynRect& outer) override {}
    void UpdateAxisPos(const CZynRect& area) override {}
    void CalcLabelsRect(const CZynRect& area) override {}
    void UpdateDisplayedRange(BOOL fromData, double margin) override;
    void CalcAxisPos(const CZynRect& area, BOOL keepPrevious) override;
    BOOL CalcMinMaxValues() override;
    void CalcTitleRect(CZynGraphicsManager* manager, CZynRect& area, const CZynRect& outer, BOOL secondPass) override;
    void FormatAxisValue(double value, CString& text) override;
    double ValueToPoint(double value, BOOL noCenter = FALSE, BOOL raw = TRUE) override { return 0; }
    double PointToValue(const CZynPoint& point, int rounding = RoundNone) override;
    BOOL HitTestGridLines(const CZynPoint& point, CZynChartHitInfo* hit) override;
    BOOL HitTestAxisLabels(const CZynPoint& point) override { return FALSE; }
    void OnDraw(CZynGraphicsManager* manager, const CZynRect& rect) override;
    void OnDrawMajorGridLines(CZynGraphicsManager* manager, const CZynRect& rect) override;
    void OnDrawMinorGridLines(CZynGraphicsManager* manager, const CZynRect& rect) override;
    void OnDrawAxisLabels(CZynGraphicsManager* manager, const CZynRect& rect) override;
    void OnFillInterlace(CZynGraphicsManager* manager, const CZynRect& rect) override {}
    CZynRect GetAxisPlotRect() override { return triangle; }
    BOOL CanDisplayScaleBreaks() override { return FALSE; }

    CZynRect triangle;
    double axisAngle = 0;   // in which the ticks point, clockwise from above
    int labelFormat = 0;    // 1 with the rest, 2 as a fraction
    int titlePlacement = 0; // 1 beside the middle of the side, else at the corner

private:
    CZynPoint GetPlace(const std::array<double, 3>& components) const;
    int GetComponent() const; // 0 to 2
    // Where this component has the value and one of the others the rest: on the own side, or across the triangle.
    CZynPoint GetSidePoint(double value, BOOL across = FALSE) const;
    std::vector<double> GetGridValues(BOOL major) const;
};
