/*
 * Declares bars whose foot is either at the axis or at a value of their own.
 */
#pragma once

#include "charts/series/ZynChartSeries.h"

// Bars, or thin lines, from an origin.
class CZynChartHistogramSeries : public CZynChartSeries
{
    DECLARE_DYNCREATE(CZynChartHistogramSeries)

public:
    CZynChartHistogramSeries();
    CZynChartHistogramSeries(CZynChartVisualObject* chart, int type);

    using CZynChartSeries::CopyFrom;
    void CopyFrom(const CZynChartSeries& source) override;

    void ResetMinMaxValues() override;
    BOOL IsShadowEnabled() override { return FALSE; }

    BOOL m_bOriginAtAxis = TRUE;
    // Counts in the range only if m_bOriginAtAxis is FALSE and the type is neither stacked nor a
    // range.
    double m_dblOrigin = 0;
    int m_nBarWidthPercent = 0; // 0: lines

private:
    void CommonInit();
};
