#include "charts/formulas/ZynChartBaseFormula.h"

#include <algorithm>

#include "charts/series/ZynChartSeries.h"

IMPLEMENT_DYNAMIC(CZynChartBaseFormula, CObject)

CZynChartBaseFormula::CZynChartBaseFormula() = default;

CZynChartBaseFormula::~CZynChartBaseFormula() = default;

void CZynChartBaseFormula::CopyFrom(const CZynChartBaseFormula& other)
{
    if (&other == this)
        return;
    m_pSeries = other.m_pSeries;
    m_nUserData = other.m_nUserData;
    for (CZynChartSeries* series : other.m_arInputSeries)
        AddInputSeries(series);
}

std::unique_ptr<CZynChartBaseFormula> CZynChartBaseFormula::CreateCopy() const
{
    CObject* made = GetRuntimeClass()->CreateObject();
    std::unique_ptr<CZynChartBaseFormula> copy(DYNAMIC_DOWNCAST(CZynChartBaseFormula, made));
    if (copy)
        copy->CopyFrom(*this);
    else
        delete made;
    return copy;
}

CZynChartSeries* CZynChartBaseFormula::GetInputSeries(int index) const
{
    return index >= 0 && index < int(m_arInputSeries.size()) ? m_arInputSeries[index] : nullptr;
}

int CZynChartBaseFormula::FindInputSeries(const CZynChartSeries* series) const
{
    const auto found = std::find(m_arInputSeries.begin(), m_arInputSeries.end(), series);
    return found == m_arInputSeries.end() ? -1 : int(found - m_arInputSeries.begin());
}

void CZynChartBaseFormula::SetInputSeries(CZynChartSeries* series)
{
    m_arInputSeries.clear();
    AddInputSeries(series);
}

void CZynChartBaseFormula::AddInputSeries(CZynChartSeries* series)
{
    if (series)
        m_arInputSeries.push_back(series);
}

void CZynChartBaseFormula::RemoveInputSeries(const CZynChartSeries* series, CZynChartSeries* successor)
{
    if (successor)
        std::replace(m_arInputSeries.begin(), m_arInputSeries.end(), const_cast<CZynChartSeries*>(series), successor);
    else
        std::erase(m_arInputSeries, series);
}

void CZynChartBaseFormula::SetSeries(CZynChartSeries* series)
{
    m_pSeries = series;
}
