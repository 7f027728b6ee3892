/*
 * Ties a series to its chart and copies it. A series stands in the chart's m_followers as long as
 * it points to that chart; SetChart keeps both sides in step and passes the chart on to the
 * renderer and the error bars. CopyFrom takes over data, looks and renderer class before it binds
 * chart and axes, and CreateCopy builds on it with an object of the same runtime class.
 */
#include "charts/series/ZynChartSeries.h"

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/formulas/ZynChartVirtualFormula.h"
#include "charts/renderers/ZynBaseChartImpl.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "charts/shapes3d/ZynChartShape3D.h"

IMPLEMENT_DYNCREATE(CZynChartSeries, CZynVisualDataObject)

CZynChartSeries::CZynChartSeries() = default;

// The chart's own type counts only when the caller leaves the type at its default; GetPossibleType
// then fits it to the category.
CZynChartSeries::CZynChartSeries(CZynChartVisualObject* chart, int category, int type)
    : m_chartCategory(category),
      m_chartType(GetPossibleType(category, type == ZYN_CHART_TYPE_DEFAULT && chart ? chart->m_nChartType : type)),
      m_pChart(chart)
{
    m_pOwner = chart;
    if (chart)
        chart->m_followers.insert(this);
}

CZynChartSeries::CZynChartSeries(CZynChartVisualObject* chart, const CString& name, const CZynColor& color,
                                 int category, int type)
    : CZynChartSeries(chart, category, type)
{
    m_strName = name;
    SetSeriesColor(color);
}

CZynChartSeries::~CZynChartSeries()
{
    if (m_pChart) {
        m_pChart->ForgetSeries(this);
        m_pChart->m_followers.erase(this);
    }
    // An axis may be indexed by another series by now, so only a pointer to this one is cleared.
    for (CZynChartAxis* axis : {m_pXAxis, m_pYAxis})
        if (axis && axis->indexSeries == this)
            axis->SetIndexedSeries(nullptr);
}

void CZynChartSeries::CopyFrom(const CZynChartSeries& source)
{
    // Copying onto itself would clear the points and drop the renderer before they were read.
    if (this == &source)
        return;
    auto& from = const_cast<CZynChartSeries&>(source); // only asked
    m_chartCategory = source.m_chartCategory;
    m_chartType = source.m_chartType;

    m_arXValues = source.m_arXValues;
    m_arYValues = source.m_arYValues;
    m_arY1Values = source.m_arY1Values;
    if (from.IsValueArrayMode())
        m_arDataPoints.clear();
    else
        from.CopyDataPointsTo(m_arDataPoints);
    m_nValueArrayXOption1 = source.m_nValueArrayXOption1;
    m_nValueArrayXOption2 = source.m_nValueArrayXOption2;
    m_nValueArrayXFlag1 = source.m_nValueArrayXFlag1;
    m_nValueArrayXFlag2 = source.m_nValueArrayXFlag2;

    m_format.CopyFrom(source.m_format);
    m_strName = source.m_strName;
    m_strDefaultName = source.m_strDefaultName;
    m_nRendererOption = source.m_nRendererOption;
    m_bVisible = source.m_bVisible;
    m_bInLegend = source.m_bInLegend;
    m_bInLegendWhenHidden = source.m_bInLegendWhenHidden;
    m_bLegendPerPoint = source.m_bLegendPerPoint;
    m_nColorIndex = source.m_nColorIndex;
    m_nReserved2 = source.m_nReserved2;
    // These two are asked through virtual functions, so the copy gets the answer that the source's
    // class gives, which may differ from its field.
    m_bColorEachPoint = from.IsColorEachPoint();
    m_bHideNegativeValues = from.IsNegativeValueHidden();
    m_pParentSeries = source.m_pParentSeries;

    // The category knows the renderers that draw in three dimensions, too; some kinds of series have one of their own.
    m_pChartImpl.reset();
    const CRuntimeClass* renderer = source.m_pChartImpl ? source.m_pChartImpl->GetRuntimeClass() : nullptr;
    if (renderer && CreateChartImpl(m_chartCategory)->GetRuntimeClass() != renderer) {
        CObject* made = renderer->CreateObject();
        // An object that isn't a renderer leaves the pointer null and still belongs to this
        // function, which deletes it.
        m_pChartImpl.reset(DYNAMIC_DOWNCAST(CZynBaseChartImpl, made));
        if (!m_pChartImpl)
            delete made;
    }
    // The groups were built from the points that have just been replaced.
    m_groups.Forget();
    // A series that is already in a chart stays there; otherwise it joins the source's. The
    // renderer made above learns its chart here, and findAxis needs the final one.
    SetChart(m_pChart ? m_pChart : source.m_pChart);
    // In another chart they are the axes at the same places.
    const auto findAxis = [&](CZynChartAxis* axis) {
        // The charts can differ only if this series had one before, so m_pChart isn't null when it
        // is asked for the axis.
        return axis && m_pChart != source.m_pChart ? m_pChart->GetChartAxis(axis->axisId) : axis;
    };
    SetRelatedAxes(findAxis(source.m_pXAxis), findAxis(source.m_pYAxis), findAxis(source.m_pZAxis));
    m_bIgnoreEmptyValues = source.m_bIgnoreEmptyValues;
    m_dblEmptyValue = source.m_dblEmptyValue;
    m_nFirstValueIndex = source.m_nFirstValueIndex;
}

void CZynChartSeries::CopyFrom(const CZynVisualDataObject& source)
{
    CZynVisualDataObject::CopyFrom(source);
    if (const auto* series = dynamic_cast<const CZynChartSeries*>(&source))
        CopyFrom(*series);
}

CZynVisualDataObject* CZynChartSeries::CreateCopy() const
{
    // Made by its default constructor, so the copy has the same derived class. The caller owns it;
    // null comes back if the class can't be created this way.
    CObject* made = GetRuntimeClass()->CreateObject();
    auto* copy = DYNAMIC_DOWNCAST(CZynChartSeries, made);
    if (copy) {
        // The cast picks the overload that also copies the part of CZynVisualDataObject.
        copy->CopyFrom(static_cast<const CZynVisualDataObject&>(*this));
        HandOverPlace(*copy);
        copy->m_bIndexedX = m_bIndexedX;
        copy->m_nThemeColorKind = m_nThemeColorKind;
    } else {
        delete made;
    }
    return copy;
}

void CZynChartSeries::GetName(CString& name) const
{
    name = m_strName;
}

void CZynChartSeries::SetChart(CZynChartVisualObject* chart)
{
    // Leaving the old chart before entering the new one keeps the entry when both are the same.
    if (m_pChart)
        m_pChart->m_followers.erase(this);
    if (chart)
        chart->m_followers.insert(this);
    m_pChart = chart;
    m_pOwner = chart;
    if (m_pChartImpl)
        m_pChartImpl->m_pChart = chart;
    if (m_pErrorBarsSeries)
        m_pErrorBarsSeries->SetChart(chart);
}

// Afterwards the destructor finds neither chart nor axes to call, so these may be deleted before
// the series.
void CZynChartSeries::LeaveChart()
{
    SetChart(nullptr);
    m_pXAxis = m_pYAxis = m_pZAxis = nullptr;
    m_pParentSeries = nullptr;
}

void CZynChartSeries::SetScaleRatio(const CZynSize& ratio)
{
    // Only points with a format of their own need this, and entries may be null.
    for (const auto& point : m_arDataPoints)
        if (point && point->m_pFormat)
            point->m_pFormat->SetScaleRatio(ratio);
    m_format.SetScaleRatio(ratio);
    if (m_pErrorBarsSeries)
        m_pErrorBarsSeries->SetScaleRatio(ratio);
    // The label size was measured at the old scale.
    ResetCachedSize();
}

void CZynChartSeries::MarkChartDirty()
{
    if (m_pChart)
        m_pChart->SetDirty(TRUE);
}
