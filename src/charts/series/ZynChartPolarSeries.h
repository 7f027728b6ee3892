#pragma once

#include "charts/series/ZynChartLineSeries.h"

// Points at an angle, in degrees, and a distance from the middle. Without angles they stand all around, evenly.
class CZynChartPolarSeries : public CZynChartLineSeries
{
    DECLARE_DYNCREATE(CZynChartPolarSeries)

public:
    enum PolarStyle { Points = 0, Sectors = 1 };
    // What a sector keeps beside its point.
    enum ScreenPoint { SectorRadius = 1, SectorStart = 2, SectorEnd = 3 };

    CZynChartPolarSeries();
    explicit CZynChartPolarSeries(CZynChartVisualObject* chart);

    using CZynChartLineSeries::CopyFrom;
    void CopyFrom(const CZynChartSeries& source) override;

    void OnCalcScreenPoints(CZynGraphicsManager* manager, const CZynRect& area) override;
    CZynPoint GetScreenPointForValues(const CZynChartValueArray& values, int index) override;
    CZynPoint GetErrorBarsAnchorPoint(int index) override;
    int AddDataPoints(const std::vector<double>& y, const std::vector<double>* x = nullptr,
                      const std::vector<double>* y1 = nullptr, BOOL recalc = TRUE) override;
    BOOL IsIndexedX() const override { return FALSE; }
    int GetDefaultAnimationStyle() override { return ZynAnimationGrow; }
    int GetDefaultAnimatedValueIndex(int style) override;
    void BindDefaultAxes(BOOL primary) override;
    BOOL HitTest(const CZynPoint& point, CZynChartHitInfo* hit, DWORD mask) override;

    int m_nPointStep = 1; // every so many points have a sector, or share a figure
    BOOL m_bClipToCircle = FALSE;
    int m_nPolarStyle = Points; // the width of a sector, in degrees, is the point's value Y1

private:
    void CommonInit();
};
