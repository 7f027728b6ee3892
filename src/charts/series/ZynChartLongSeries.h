/*
 * Keeps a large series as plain numbers in two vectors rather than as one object for each point,
 * and declares how those are reduced to the screen points that get drawn. Since no point object
 * belongs to an index, the overrides that work with single points, such as hit tests, colours and
 * display names, answer no or do nothing. A place on the screen is matched to a point through
 * FindNearestScreenPoint instead.
 */
#pragma once

// Hundreds of thousands of points in two arrays, of which as many are drawn as there are columns of pixels.

#include "charts/series/ZynChartSeries.h"

class CZynChartLongSeries : public CZynChartSeries
{
    DECLARE_DYNCREATE(CZynChartLongSeries)

public:
    enum Aggregation { LowestValue = 0, HighestValue = 1, MiddleValue = 2, AverageValue = 3 };

    CZynChartLongSeries();
    CZynChartLongSeries(CZynChartVisualObject* chart, int initialSize, int growBy);

    virtual void SetDataPoint(double y, double x, int index);
    virtual const CZynPointsArray& GetScreenPoints() { return m_arScreenPoints; }
    virtual BOOL FindNearestScreenPoint(const CZynPoint& point, CZynPoint& found, double& x, double& y);
    virtual BOOL IsHistorical() { return FALSE; }

    // Points without a value for Y are not taken.
    using CZynChartSeries::AddDataPoint;
    // The using declaration keeps the base overloads of the name callable; this override alone
    // would hide them.
    int AddDataPoint(CZynChartDataPoint* point) override;
    int AddDataPoints(const std::vector<double>& y, const std::vector<double>* x = nullptr,
                      const std::vector<double>* y1 = nullptr, BOOL recalc = TRUE) override;
    int AddDataPointObjects(const std::vector<double>& y, const std::vector<double>* x = nullptr,
                            const std::vector<double>* y1 = nullptr, BOOL recalc = TRUE) override;
    // Read from m_nDataCount, not from the size of the vectors, so code that changes the vectors
    // has to bring the count along.
    int GetDataPointCount() override { return m_nDataCount; }
    // Asking for a second index gives the pointer already held, so values needed from the first
    // have to be read before.
    CZynChartDataPoint* GetDataPointAt(int index) override; // the same object each time
    // A point object can't be traced back to its index here.
    int FindDataPoint(const CZynChartDataPoint* point) override { return -1; }
    CZynChartValue GetDataPointValue(int index, int valueIndex) override;
    BOOL SetDataPointValue(int index, double value, int valueIndex) override;
    int RemoveDataPoints(int start, int count, BOOL freeExtra) override;
    void RemoveAllDataPoints() override;
    void MoveDataPoints(int from, int to, int count) override;
    using CZynChartSeries::CopyFrom;
    void CopyFrom(const CZynChartSeries& source) override;
    void RecalcMinMaxValues() override;
    BOOL HasPointLooks() override { return FALSE; }

    void OnCalcScreenPoints(CZynGraphicsManager* manager, const CZynRect& area) override;
    void SetScaleRatio(const CZynSize& ratio) override;
    // The hit structure stays as the caller passed it.
    BOOL HitTestDataPoint(const CZynPoint& point, CZynChartHitInfo* hit) override { return FALSE; }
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
    BOOL m_bAggregatePoints = TRUE; // a line has one point for a column of pixels, not two
    BOOL m_bGroupByPixel = TRUE;
    BOOL m_bScatterMode = FALSE;
    double m_dblMinPointDistance = 0; // also the size of scattered marks
    CZynChartDataPoint m_currentPoint;
    int m_nAggregationMode = MiddleValue;

protected:
    PointGroups::Point ReadPoint(int index) const override;

private:
    // The vectors come by value, so a caller can move large ones in without a copy.
    virtual void ReplaceValues(std::vector<double> x, std::vector<double> y);
    void TakeValues();
    void FindVisiblePoints();
    void CalcLine(double start, int columnCount);
    void CalcScatter(double start, int columnCount, const CZynRect& area);
};
