/*
 * Declares an area series that adds a floor, m_originValue, to what the base series does. The
 * overrides that take in Y values or work on the range are there to keep floor and range together;
 * others supply defaults for shadow and animation.
 */
#pragma once

#include "charts/series/ZynChartSeries.h"

class CZynChartAreaSeries : public CZynChartSeries
{
    DECLARE_DYNCREATE(CZynChartAreaSeries)

public:
    CZynChartAreaSeries();
    CZynChartAreaSeries(CZynChartVisualObject* chart, int category, int type);
    CZynChartAreaSeries(CZynChartVisualObject* chart, const CString& name, const CZynColor& color, int category,
                        int type);

    using CZynChartSeries::AddDataPoint;
    int AddDataPoint(CZynChartDataPoint* point) override;
    BOOL SetDataPointValue(int index, double value, int valueIndex) override;
    void RecalcMinMaxValues() override;
    void ResetMinMaxValues() override;
    void UpdateMinMaxValues(const CZynChartValue& value, int valueIndex, int index) override;
    int GetDefaultShadowAngle() override { return 45; }
    int GetDefaultAnimationStyle() override;

    CZynChartValue m_originValue; // where a three-dimensional area begins; moves down only

private:
    BOOL HasOrigin() const;
    void LowerOrigin(const CZynChartValue& value);
    void CommonInit();
};
