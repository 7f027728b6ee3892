/*
 * Lets one series carry others as its children and passes on to them what is done to it.
 * AddChildSeries takes a child over and links it back to this series; the overrides then call both
 * the base class and the children, so that points with the same index belong together. Ranges of
 * values are merged over the visible children, while X comes from this series alone. Points added
 * to or removed from a child directly would break the match of indices.
 */
#include "charts/series/ZynBaseChartMultiSeries.h"

#include <algorithm>
#include <cmath>

#include "charts/series/ZynChartErrorBarsSeries.h"

IMPLEMENT_DYNCREATE(CZynBaseChartMultiSeries, CZynChartSeries)

CZynBaseChartMultiSeries::CZynBaseChartMultiSeries() = default;

CZynBaseChartMultiSeries::CZynBaseChartMultiSeries(CZynChartVisualObject* chart, int category, int type)
    : CZynChartSeries(chart, category, type)
{
}

CZynBaseChartMultiSeries::~CZynBaseChartMultiSeries() = default;

int CZynBaseChartMultiSeries::AddChildSeries(CZynChartSeries* child)
{
    if (!child)
        return -1;
    // The list holds the child by a smart pointer from here on, so the caller must not delete it.
    child->m_pParentSeries = this;
    m_arChildSeries.emplace_back(child);
    return int(m_arChildSeries.size()) - 1;
}

CZynChartSeries* CZynBaseChartMultiSeries::GetChildSeries(int index) const
{
    // The -1 that AddChildSeries returns for null is answered with null too.
    return index >= 0 && index < int(m_arChildSeries.size()) ? m_arChildSeries[index].get() : nullptr;
}

// --- What is done to the series is done to each child

void CZynBaseChartMultiSeries::CopyFrom(const CZynChartSeries& source)
{
    CZynChartSeries::CopyFrom(source);
    const auto* several = DYNAMIC_DOWNCAST(CZynBaseChartMultiSeries, &source);
    if (!several || several == this)
        return;
    // The children that are there keep what links them to this series.
    for (size_t i = 0; i < several->m_arChildSeries.size(); ++i) {
        // With 2 children here and 3 in the source, two are copied into and the third is added as
        // a copy. Children beyond the source's number stay unchanged.
        const CZynChartSeries& child = *several->m_arChildSeries[i];
        if (i < m_arChildSeries.size())
            m_arChildSeries[i]->CopyFrom(child);
        else
            AddChildSeries(static_cast<CZynChartSeries*>(child.CreateCopy()));
        // The child's CopyFrom may have changed the link, so it is set again. The check covers a
        // null from CreateCopy, for which nothing was added.
        if (i < m_arChildSeries.size())
            m_arChildSeries[i]->m_pParentSeries = this;
    }
}

void CZynBaseChartMultiSeries::SetChart(CZynChartVisualObject* chart)
{
    CZynChartSeries::SetChart(chart);
    for (const auto& child : m_arChildSeries)
        child->SetChart(chart);
}

void CZynBaseChartMultiSeries::SetScaleRatio(const CZynSize& ratio)
{
    CZynChartSeries::SetScaleRatio(ratio);
    for (const auto& child : m_arChildSeries)
        child->SetScaleRatio(ratio);
}

void CZynBaseChartMultiSeries::RecalcMinMaxValues()
{
    CZynChartSeries::RecalcMinMaxValues();
    for (const auto& child : m_arChildSeries)
        child->RecalcMinMaxValues();
}

void CZynBaseChartMultiSeries::ResetMinMaxValues()
{
    CZynChartSeries::ResetMinMaxValues();
    for (const auto& child : m_arChildSeries)
        child->ResetMinMaxValues();
}

void CZynBaseChartMultiSeries::OnCalcScreenPoints(CZynGraphicsManager* manager, const CZynRect& area)
{
    CZynChartSeries::OnCalcScreenPoints(manager, area);
    for (const auto& child : m_arChildSeries)
        child->OnCalcScreenPoints(manager, area);
}

void CZynBaseChartMultiSeries::SetIgnoreEmptyValues(int mode, BOOL recalc)
{
    // Nobody recalculates yet: the ranges are computed once, below, when this series and its
    // children all know the new mode.
    CZynChartSeries::SetIgnoreEmptyValues(mode, FALSE);
    for (const auto& child : m_arChildSeries)
        child->SetIgnoreEmptyValues(mode, FALSE);
    if (recalc)
        RecalcMinMaxValues();
}

int CZynBaseChartMultiSeries::AddEmptyDataPoint(double x, DWORD_PTR userData, const CZynChartSeriesFormat* format)
{
    // The children get the place alone; user data and format stay with this series.
    for (const auto& child : m_arChildSeries)
        child->AddEmptyDataPoint(x);
    return CZynChartSeries::AddEmptyDataPoint(x, userData, format);
}

int CZynBaseChartMultiSeries::AddEmptyDataPoint(DWORD_PTR userData, const CZynChartSeriesFormat* format)
{
    for (const auto& child : m_arChildSeries)
        child->AddEmptyDataPoint();
    return CZynChartSeries::AddEmptyDataPoint(userData, format);
}

int CZynBaseChartMultiSeries::AddEmptyDataPoint(const CString& category, DWORD_PTR userData,
                                                const CZynChartSeriesFormat* format)
{
    // The category is kept by this series only; a child gets a plain empty point so that the
    // indices still agree.
    for (const auto& child : m_arChildSeries)
        child->AddEmptyDataPoint();
    return CZynChartSeries::AddEmptyDataPoint(category, userData, format);
}

void CZynBaseChartMultiSeries::SetDataPointCount(int count)
{
    for (const auto& child : m_arChildSeries)
        child->SetDataPointCount(count);
    CZynChartSeries::SetDataPointCount(count);
}

int CZynBaseChartMultiSeries::RemoveDataPoints(int start, int count, BOOL freeExtra)
{
    // The same range goes from each child, so the remaining points still match. The result is that
    // of this series.
    for (const auto& child : m_arChildSeries)
        child->RemoveDataPoints(start, count, freeExtra);
    return CZynChartSeries::RemoveDataPoints(start, count, freeExtra);
}

void CZynBaseChartMultiSeries::RemoveAllDataPoints()
{
    for (const auto& child : m_arChildSeries)
        child->RemoveAllDataPoints();
    CZynChartSeries::RemoveAllDataPoints();
}

void CZynBaseChartMultiSeries::EnableBuffer(BOOL enable, int size, BOOL wraps, BOOL fill, double fillValue)
{
    // The base class must come first, as the children take over the members it leaves behind. They
    // share its size and position, but leave updating the axes to this series.
    CZynChartSeries::EnableBuffer(enable, size, wraps, fill, fillValue);
    for (const auto& child : m_arChildSeries) {
        child->m_bBufferMode = child->m_bIndexedX = m_bBufferMode;
        child->m_nBufferSize = m_nBufferSize;
        child->m_bBufferUpdatesAxes = FALSE;
        child->m_bBufferWraps = m_bBufferWraps;
        child->m_nBufferPos = m_nBufferPos;
    }
}

void CZynBaseChartMultiSeries::SetRelatedAxis(CZynChartAxis* axis, int which)
{
    CZynChartSeries::SetRelatedAxis(axis, which);
    for (const auto& child : m_arChildSeries)
        child->SetRelatedAxis(axis, which);
}

void CZynBaseChartMultiSeries::SetIndexedX(BOOL indexed)
{
    // Only a main series goes through the base class; otherwise, and for the children, just the
    // flag is set.
    if (m_bMainSeries)
        CZynChartSeries::SetIndexedX(indexed);
    else
        m_bIndexedX = indexed;
    for (const auto& child : m_arChildSeries)
        child->m_bIndexedX = indexed;
}

BOOL CZynBaseChartMultiSeries::StartAnimation(double duration, int style, int transition, int valueIndex)
{
    if (style == ZynAnimationDefault)
        style = GetDefaultAnimationStyle(); // they move together
    // A child that refuses ends the call: those before it are already started, those after it and
    // this series are not.
    for (const auto& child : m_arChildSeries)
        if (!child->StartAnimation(duration, style, transition, valueIndex))
            return FALSE;
    return CZynChartSeries::StartAnimation(duration, style, transition, valueIndex);
}

// --- Ranges

void CZynBaseChartMultiSeries::UpdateMinMaxValues(const CZynChartValue& value, int valueIndex, int index)
{
    // A series that isn't the main one widens its range directly. Infinite values and NaN are left
    // out, empty ones only if m_bIgnoreEmptyValues is set.
    if (m_bMainSeries)
        CZynChartSeries::UpdateMinMaxValues(value, valueIndex, index);
    else if (std::isfinite(value.m_dblValue) && !(value.IsEmpty() && m_bIgnoreEmptyValues))
        WidenRange(value.m_dblValue, valueIndex, index);
}

CZynChartValue CZynBaseChartMultiSeries::GetMinValue(int valueIndex)
{
    CZynChartValue lowest = CZynChartSeries::GetMinValue(valueIndex);
    if (valueIndex == ZYN_CHART_VALUE_X)
        return lowest;
    for (const auto& child : m_arChildSeries) {
        // A hidden child yields an empty value and is skipped. An own value of 3, a visible
        // child's 1 and a hidden child's -5 give 1.
        const CZynChartValue value = child->m_bVisible ? child->GetMinValue(valueIndex) : CZynChartValue();
        if (!value.IsEmpty() && (lowest.IsEmpty() || value.m_dblValue < lowest.m_dblValue))
            lowest = value;
    }
    return lowest;
}

CZynChartValue CZynBaseChartMultiSeries::GetMaxValue(int valueIndex)
{
    CZynChartValue highest = CZynChartSeries::GetMaxValue(valueIndex);
    if (valueIndex == ZYN_CHART_VALUE_X)
        return highest;
    for (const auto& child : m_arChildSeries) {
        const CZynChartValue value = child->m_bVisible ? child->GetMaxValue(valueIndex) : CZynChartValue();
        // If this series has no value, the first child with one sets the start. On a tie the
        // earlier value stays.
        if (!value.IsEmpty() && (highest.IsEmpty() || value.m_dblValue > highest.m_dblValue))
            highest = value;
    }
    return highest;
}
