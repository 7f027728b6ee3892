/*
 * Turns the pyramid into a funnel and works out the size of its neck once the body has been
 * placed.
 */
#include "charts/series/ZynChartFunnelSeries.h"

#include <algorithm>
#include <cmath>

#include "charts/series/ZynChartErrorBarsSeries.h"

IMPLEMENT_DYNCREATE(CZynChartFunnelSeries, CZynChartPyramidSeries)

CZynChartFunnelSeries::CZynChartFunnelSeries()
{
    CommonInit();
}

CZynChartFunnelSeries::CZynChartFunnelSeries(CZynChartVisualObject* chart, int category)
    : CZynChartPyramidSeries(chart, category)
{
    CommonInit();
}

void CZynChartFunnelSeries::CommonInit()
{
    m_bFunnel = TRUE;
    // Called from a constructor, so an override in a class derived from this one isn't reached.
    m_nThemeColorKind = GetDefaultThemeColorKind();
}

void CZynChartFunnelSeries::CopyFrom(const CZynChartSeries& source)
{
    CZynChartPyramidSeries::CopyFrom(source);
    const auto* funnel = DYNAMIC_DOWNCAST(CZynChartFunnelSeries, &source);
    if (!funnel)
        return;
    m_dblNeck = funnel->m_dblNeck;
    m_bNeckByValue = funnel->m_bNeckByValue;
    m_nNeckWidthPercent = funnel->m_nNeckWidthPercent;
}

void CZynChartFunnelSeries::OnFigurePlaced(const CZynRect& body)
{
    // Half of the width: 50 percent of a body 300 wide gives 75. It doesn't fall below 10.
    m_dblNeckHalfWidth = std::max(m_nNeckWidthPercent * body.Width() / 200, 10.0);
    m_dblNeckHeight = m_bNeckByValue ? 0 : body.Height() * m_dblNeck / 100;
    if (!m_bNeckByValue)
        return;
    // Each piece whose absolute value is within the limit adds its height, read from y of screen
    // point 0, and one gap. Those points must be filled before this is called.
    for (int i : GetPieces(FALSE))
        if (std::abs(GetDataPointValue(i, ZYN_CHART_VALUE_Y).m_dblValue) <= m_dblNeck)
            m_dblNeckHeight += m_nGapUsed + GetDataPointScreenPoint(i, 0).y;
}
