/*
 * Sizes the rings of a doughnut chart so that several series can lie one around the other. Both
 * overrides ask GetRing for the place of this series among the nested ones: AdjustRingRadii
 * shrinks its outer radius, and GetHoleSizePercent gives the hole as a part of that shrunken
 * radius. The two must therefore use the same ring width.
 */
#include "charts/series/ZynChartDoughnutSeries.h"

#include <algorithm>

#include "charts/ZynChartVisualObject.h"
#include "charts/renderers/ZynDoughnutChartImpl.h"
#include "charts/series/ZynChartErrorBarsSeries.h"

IMPLEMENT_DYNCREATE(CZynChartDoughnutSeries, CZynChartPieSeries)

CZynChartDoughnutSeries::CZynChartDoughnutSeries() = default;

CZynChartDoughnutSeries::CZynChartDoughnutSeries(CZynChartVisualObject* chart, int category)
    : CZynChartPieSeries(chart, category)
{
}

void CZynChartDoughnutSeries::CopyFrom(const CZynChartSeries& source)
{
    CZynChartPieSeries::CopyFrom(source);
    if (const auto* doughnut = DYNAMIC_DOWNCAST(CZynChartDoughnutSeries, &source))
        m_nHoleSizePercent = doughnut->m_nHoleSizePercent;
}

BOOL CZynChartDoughnutSeries::IsAltDoughnut()
{
    const auto* renderer = DYNAMIC_DOWNCAST(CZynDoughnutChartImpl, GetChartImpl());
    return renderer && renderer->IsNested();
}

BOOL CZynChartDoughnutSeries::GetRing(int& outside, int& count)
{
    if (!m_pChart || !IsAltDoughnut() || m_nHoleSizePercent >= 100)
        return FALSE;
    int place = count = 0;
    for (CZynChartSeries* series : m_pChart->GetAllSeries(TRUE))
        if (series->IsAltDoughnut()) {
            if (series == this)
                place = count;
            ++count;
        }
    // Later series lie further outside: of three rings the first has two around it.
    outside = count - place - 1;
    return count > 1;
}

// All rings are equally wide: each leaves as much free as those inside need.
int CZynChartDoughnutSeries::GetHoleSizePercent()
{
    int outside, count;
    if (!GetRing(outside, count))
        return m_nHoleSizePercent;
    // With a hole of 50 and two rings the width is 0.25. The outer hole is then 75 percent, the
    // inner one 1 - 0.25 / 0.75, so 67 percent of a radius already cut to 0.75.
    const double width = (100 - m_nHoleSizePercent) / 100.0 / count;
    return int((1 - width / (1 - width * outside)) * 100 + 0.5);
}

void CZynChartDoughnutSeries::AdjustRingRadii(double& radiusX, double& radiusY)
{
    int outside, count;
    if (!GetRing(outside, count))
        return;
    const double part = 1 - (100 - m_nHoleSizePercent) / 100.0 * outside / count;
    radiusX *= part;
    radiusY *= part;
}
