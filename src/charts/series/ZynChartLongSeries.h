#pragma once

// Hundreds of thousands of points in two arrays, of which as many are drawn as there are columns of pixels.

#include "charts/series/ZynChartSeries.h"

class CZynChartLongSeries : public CZynChartSeries
{
    DECLARE_DYNCREATE(CZynChartLongSeries)

public:
    CZynChartLongSeries();
    CZynChartLongSeries(CZynChartVisualObject* chart, int initialSize, int growBy);

    virtual void SetDataPoint(double y, double x, int index);
    virtual const CZynPointsArray& GetScreenPoints() { return m_arScreenPoints; }
    virtual BOOL FindNearestScreenPoint(const CZynPoint& point, CZynPoint& found, double& x, double& y);
    virtual BOOL IsHistorical() { return FALSE; }

    void SetScaleRatio(const CZynSize& ratio) override;
    int GetDataPointCount() override { return m_nDataCount; }
    int FindDataPoint(const CZynChartDataPoint* point) override { return -1; }
    BOOL IsColorEachPoint() override { return FALSE; }
    void SetColorEachPoint(BOOL set, BOOL redraw) override {}
    BOOL IsShadowEnabled() override { return FALSE; }
    BOOL HasDefaultAnimation() override { return FALSE; }
    void UpdateAxisCategoryNames() override {}
    void GetDataPointDisplayName(int index, CString& text) override {}

    int m_nDataCount = 0;
    std::vector<double> m_arDataX;
    std::vector<double> m_arDataY;
    CZynPointsArray m_arScreenPoints;
    BOOL m_bAggregatePoints = TRUE;
    BOOL m_bGroupByPixel = TRUE;
    BOOL m_bScatterMode = FALSE;
    double m_dblMinPointDistance = 0; // also the size of scattered marks
    CZynChartDataPoint m_currentPoint;
    int m_nAggregationMode = 2;
};
