/*
 * Sets up formulas whose output is a band, drawn as a range of the area category. The band's width
 * is kept as a percentage, its opacity in m_dblBandValue, and CreateFormulaSeries puts that
 * opacity on the series the base class has made.
 */
#include "charts/formulas/ZynChartAdvancedBandsFormula.h"

#include <algorithm>

#include "charts/ZynChartVisualObject.h"
#include "charts/series/ZynChartSeries.h"

IMPLEMENT_DYNAMIC(CZynChartAdvancedBandsFormula, CZynChartAdvancedFormula)

CZynChartAdvancedBandsFormula::CZynChartAdvancedBandsFormula()
{
    m_nOutputCategory = ZYN_CHART_AREA;
    m_nOutputType = ZYN_CHART_TYPE_RANGE;
}

void CZynChartAdvancedBandsFormula::SetPercent(double percent, BOOL recalculate)
{
    // Negative widths become 0, which would otherwise swap the two edges.
    SetFormulaValue(*this, m_dblPercent, std::max(percent, 0.0), recalculate);
}

CZynChartSeries* CZynChartAdvancedBandsFormula::CreateFormulaSeries(CZynChartVisualObject* chart, const CString& name,
                                                                    CZynChartSeries* source, CZynChartAxis* yAxis,
                                                                    CZynChartAxis* xAxis)
{
    // Read before the base class runs, because this formula may be gone once the series has
    // changed.
    const double opacity = m_dblBandValue;
    CZynChartSeries* series = CZynChartAdvancedFormula::CreateFormulaSeries(chart, name, source, yAxis, xAxis);
    if (series) {
        // The band goes behind the other series, so that it doesn't cover them.
        series->m_bDrawFirst = TRUE;
        series->m_format.m_dblOption = opacity;
    }
    return series;
}

void CZynChartAdvancedBandsFormula::CopyFrom(const CZynChartBaseFormula& other)
{
    const auto* band = DYNAMIC_DOWNCAST(CZynChartAdvancedBandsFormula, &other);
    if (!band || band == this)
        return;
    CZynChartAdvancedFormula::CopyFrom(other);
    // No recalculation here, so the copy takes over settings without touching a series.
    SetPercent(band->m_dblPercent);
    m_dblBandValue = band->m_dblBandValue;
}
