#include "charts/series/ZynChartSeries.h"

void CZynChartSeries::RecalcMinMaxValues() {}

CZynChartValue CZynChartSeries::GetMinValue(int valueIndex)
{
    return {};
}

CZynChartValue CZynChartSeries::GetMaxValue(int valueIndex)
{
    return {};
}

void CZynChartSeries::ResetMinMaxValues() {}

void CZynChartSeries::UpdateMinMaxValues(const CZynChartValue& value, int valueIndex, int index) {}

void CZynChartSeries::EnsureRangeValid() {}

void CZynChartSeries::SetIgnoreEmptyValues(int mode, BOOL recalc) {}

BOOL CZynChartSeries::HasValues(int valueIndex)
{
    return FALSE;
}

BOOL CZynChartSeries::HasXValues()
{
    return FALSE;
}

CZynChartStackedBase CZynChartSeries::GetStackedBase(int index)
{
    return {};
}

void CZynChartSeries::OnCalcScreenPoints(CZynGraphicsManager* manager, const CZynRect& area) {}

int CZynChartSeries::GetFirstDrawnPoint()
{
    return 0;
}

int CZynChartSeries::GetLastDrawnPoint()
{
    return -1;
}

BOOL CZynChartSeries::IsDataPointScreenPointsEmpty(int index)
{
    return TRUE;
}

int CZynChartSeries::GetDataPointScreenPointCount(int index)
{
    return 0;
}

CZynPoint CZynChartSeries::GetDataPointScreenPoint(int index, int which)
{
    return {};
}

void CZynChartSeries::SetDataPointScreenPoint(int index, int which, const CZynPoint& point) {}

void CZynChartSeries::RemoveDataPointScreenPoints(int index) {}

CZynPoint CZynChartSeries::GetScreenPointForValues(const CZynChartValueArray& values, int index)
{
    return {};
}

const CZynPointsArray& CZynChartSeries::GetVirtualScreenPoints()
{
    return m_arVirtualScreenPoints;
}

CZynRect CZynChartSeries::GetAxesRect()
{
    return {};
}

CZynChartAxis* CZynChartSeries::GetRelatedAxis(int which) const
{
    return which == 0 ? m_pXAxis : which == 1 ? m_pYAxis : which == 2 ? m_pZAxis : nullptr;
}

BOOL CZynChartSeries::IsRelatedAxis(const CZynChartAxis* axis) const
{
    return axis && (axis == m_pXAxis || axis == m_pYAxis || axis == m_pZAxis);
}

void CZynChartSeries::SetRelatedAxis(CZynChartAxis* axis, int which) {}

void CZynChartSeries::SetRelatedAxes(CZynChartAxis* x, CZynChartAxis* y, CZynChartAxis* z) {}

void CZynChartSeries::ReplaceAxis(CZynChartAxis* old, CZynChartAxis* axis) {}

void CZynChartSeries::BindDefaultAxes(BOOL primary) {}

BOOL CZynChartSeries::UsesCustomAxes() const
{
    return FALSE;
}

void CZynChartSeries::UpdateAxisCategoryNames() {}

void CZynChartSeries::SetIndexedX(BOOL indexed) {}

int CZynChartSeries::GetColumnOverlapPercent() const
{
    return 0;
}

int CZynChartSeries::GetColumnDistancePercent() const
{
    return 150;
}
