/*
 * Asks the series for the value at x and, when it declines, the host's callback; with no series,
 * or nobody to answer, a default value comes back.
 */
#include "charts/formulas/ZynChartVirtualFormula.h"

#include "charts/series/ZynChartSeries.h"

IMPLEMENT_DYNCREATE(CZynChartVirtualFormula, CZynChartTrendFormula)

CZynChartVirtualFormula::CZynChartVirtualFormula() = default;

CZynChartValue CZynChartVirtualFormula::GetValueAt(double x)
{
    if (!m_pSeries)
        return {};
    CZynChartValue value;
    if (m_pSeries->OnCalculateVirtualValue(x, value, m_nUserData))
        return value;
    return m_pfnCallback ? m_pfnCallback(x, m_pSeries, m_nUserData) : CZynChartValue();
}

void CZynChartVirtualFormula::CopyFrom(const CZynChartBaseFormula& other)
{
    const auto* curve = DYNAMIC_DOWNCAST(CZynChartVirtualFormula, &other);
    // Copying onto itself or from another kind of formula changes nothing, base part included.
    if (!curve || curve == this)
        return;
    CZynChartTrendFormula::CopyFrom(other);
    m_pfnCallback = curve->m_pfnCallback;
}
