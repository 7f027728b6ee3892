/*
 * Declares a bubble series that differs from its base in what the Y1 value means. Sizes are drawn
 * as parts of the largest one, so the overrides for range, layout and visibility treat Y1 apart
 * and have to agree on what becomes of a negative size.
 */
#pragma once

#include "charts/series/ZynChartSeries.h"

// Points whose third value is their size.
class CZynChartBubbleSeries : public CZynChartSeries
{
    DECLARE_DYNCREATE(CZynChartBubbleSeries)

public:
    CZynChartBubbleSeries();
    explicit CZynChartBubbleSeries(CZynChartVisualObject* chart);

    using CZynChartSeries::CopyFrom;
    void CopyFrom(const CZynChartSeries& source) override;

    void UpdateMinMaxValues(const CZynChartValue& value, int valueIndex, int index) override;
    void OnCalcScreenPoints(CZynGraphicsManager* manager, const CZynRect& area) override;
    BOOL IsDataPointVisible(int index) override;
    int GetDefaultThemeColorKind() override { return ZynGradientRadialCenter; }
    int GetDefaultAnimatedValueIndex(int style) override;
    void OnAnimationValueChanged(double value) override;
    int GetDefaultLabelContent() override { return ZYN_LABEL_CATEGORY; }
    BOOL IsNegativeValueHidden() override { return m_bHideNegativeValues; }
    BOOL RestrictsToDisplayRange() override { return FALSE; }
    int AddDataPoints(const std::vector<double>& y, const std::vector<double>* x = nullptr,
                      const std::vector<double>* y1 = nullptr, BOOL recalc = TRUE) override;

    // Works in a straight line: 50 halves the bubbles at the same axis units.
    double m_dblBubbleScale = 100; // the largest one, in percent

private:
    void CommonInit();
};
