/*
 * Holds the values of a chart point together with those shown during an animation, and copies a
 * point with its layout. GetShownValues prefers m_arScreenValues while one of them is filled and
 * falls back to m_arValues otherwise. SetValue empties the animated ones, so the point shows its
 * stored numbers again.
 */
#include "charts/series/ZynChartDataPoint.h"

#include "charts/shapes3d/ZynChartShape3D.h"

CZynChartDataPoint::CZynChartDataPoint() = default;

CZynChartDataPoint::CZynChartDataPoint(const CZynChartDataPoint& other)
{
    // Members are not copied on their own here, so a new field has to be added to CopyFrom or
    // copies lose it.
    CopyFrom(other);
}

CZynChartDataPoint::~CZynChartDataPoint() = default;

void CZynChartDataPoint::CopyFrom(const CZynChartDataPoint& other)
{
    // A copy onto itself would otherwise throw away its animated values and its shape further
    // down.
    if (this == &other)
        return;
    m_arValues = other.m_arValues;
    m_arScreenValues.clear(); // no animation moves the copy
    m_strText = other.m_strText;
    m_strDisplayName = other.m_strDisplayName;
    m_strCategoryName = other.m_strCategoryName;
    m_dwUserData = other.m_dwUserData;
    m_bVisible = other.m_bVisible;
    m_nColorIndex = other.m_nColorIndex;
    // A deep copy, so changing the format of one point leaves the other alone.
    m_pFormat = other.m_pFormat ? std::make_unique<CZynChartSeriesFormat>(*other.m_pFormat) : nullptr;
    m_nReserved = other.m_nReserved;

    m_rectScreen = other.m_rectScreen;
    m_arScreenPoints = other.m_arScreenPoints;
    m_pShape3D = nullptr; // the next layout makes another
    m_rectAux1 = other.m_rectAux1;
    m_rectAux2 = other.m_rectAux2;
    m_rectAux3 = other.m_rectAux3;

    m_nLabelAngle = other.m_nLabelAngle;
    m_dblLabelDistance = other.m_dblLabelDistance;
    m_bLabelEnabled = other.m_bLabelEnabled;
    m_bLabelWrapped = other.m_bLabelWrapped;
    m_rectLabel = other.m_rectLabel;
    m_ptLabelAnchor = other.m_ptLabelAnchor;
    m_ptLabelBend = other.m_ptLabelBend;
    m_ptLabelEnd = other.m_ptLabelEnd;
}

CZynChartValue CZynChartDataPoint::GetValue(int valueIndex) const
{
    return GetValueAt(m_arValues, valueIndex);
}

void CZynChartDataPoint::SetValue(const CZynChartValue& value, int valueIndex)
{
    if (valueIndex < 0)
        return;
    // The array grows to reach the index: a first SetValue at 2 makes three entries, with 0 and 1
    // empty.
    if (valueIndex >= int(m_arValues.size()))
        m_arValues.resize(valueIndex + 1);
    m_arValues[valueIndex] = value;
    for (CZynChartValue& shown : m_arScreenValues)
        shown.SetEmpty();
}

static BOOL HasAny(const CZynChartValueArray& values)
{
    for (const CZynChartValue& value : values)
        if (!value.IsEmpty())
            return TRUE;
    return FALSE;
}

BOOL CZynChartDataPoint::HasValues() const
{
    return HasAny(m_arValues);
}

const CZynChartValueArray& CZynChartDataPoint::GetShownValues() const
{
    // One filled entry switches to the whole screen array; empty entries in it are not made up
    // from the stored values. The reference must not outlive the point.
    return HasAny(m_arScreenValues) ? m_arScreenValues : m_arValues;
}

CZynPoint CZynChartDataPoint::GetScreenPoint(int which) const
{
    return which >= 0 && which < m_arScreenPoints.GetSize() ? m_arScreenPoints[which] : CZynPoint();
}
