/*
 * Declares a line through the points that can be closed to a shape.
 */
#pragma once

#include "charts/series/ZynChartSeries.h"

class CZynChartLineSeries : public CZynChartSeries
{
    DECLARE_DYNCREATE(CZynChartLineSeries)

public:
    CZynChartLineSeries();
    CZynChartLineSeries(CZynChartVisualObject* chart, int category, int type);

    using CZynChartSeries::CopyFrom;
    void CopyFrom(const CZynChartSeries& source) override;

    virtual BOOL IsClosedShape() { return m_bClosedShape; }
    // The base class asks for the options under these general names, so the fields are reached
    // without knowing the kind of series.
    BOOL GetLineOption() override { return m_bPerPointLineFormat; }
    BOOL GetLineDrawOption() override { return m_bFillClosedShape; }
    int GetDefaultThemeColorKind() override;
    int GetDefaultAnimationStyle() override;

    BOOL m_bPerPointLineFormat = FALSE;
    BOOL m_bClosedShape = FALSE; // from the last point back to the first
    // Independent of m_bClosedShape: setting one doesn't change the other.
    BOOL m_bFillClosedShape = FALSE;

private:
    void CommonInit();
};
