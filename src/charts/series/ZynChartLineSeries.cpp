/*
 * Chooses the default colours and animation of a line by its category and copies the options for
 * its shape.
 */
#include "charts/series/ZynChartLineSeries.h"

#include "charts/series/ZynChartErrorBarsSeries.h"

IMPLEMENT_DYNCREATE(CZynChartLineSeries, CZynChartSeries)

CZynChartLineSeries::CZynChartLineSeries()
{
    CommonInit();
}

CZynChartLineSeries::CZynChartLineSeries(CZynChartVisualObject* chart, int category, int type)
    : CZynChartSeries(chart, category, type)
{
    CommonInit();
}

int CZynChartLineSeries::GetDefaultThemeColorKind()
{
    return m_chartCategory == ZYN_CHART_LINE ? int(ZynGradientNone) : int(ZynGradientDiagonalDown);
}

int CZynChartLineSeries::GetDefaultAnimationStyle()
{
    return m_chartCategory == ZYN_CHART_LINE_3D ? ZynAnimationGrow : ZynAnimationFromLeft;
}

void CZynChartLineSeries::CommonInit()
{
    // The category decides, so the base constructor must have stored it. An override in a derived
    // class isn't reached from here.
    m_nThemeColorKind = GetDefaultThemeColorKind();
}

void CZynChartLineSeries::CopyFrom(const CZynChartSeries& source)
{
    CZynChartSeries::CopyFrom(source);
    // The classes must be exactly the same, not merely related; that is also what makes the cast
    // below valid.
    if (source.GetRuntimeClass() != GetRuntimeClass())
        return; // whether a shape is closed belongs to its kind
    const auto& line = static_cast<const CZynChartLineSeries&>(source);
    m_bPerPointLineFormat = line.m_bPerPointLineFormat;
    m_bClosedShape = line.m_bClosedShape;
    m_bFillClosedShape = line.m_bFillClosedShape;
}
