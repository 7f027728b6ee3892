// Movement, and the two kinds of series that are computed: error bars of this one, and this one out of others.

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/formulas/ZynChartVirtualFormula.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "charts/series/ZynChartSeries.h"

// --- Animation

BOOL CZynChartSeries::StartAnimation(double duration, int style, int transition, int valueIndex)
{
    // Where the caller passes -1, the value to animate is picked from the style as it was passed
    // in, before the default style is put in its place.
    m_nAnimatedValueIndex = valueIndex == -1 ? GetDefaultAnimatedValueIndex(style) : valueIndex;
    if (style == ZynAnimationDefault)
        style = GetDefaultAnimationStyle();
    // Fading needs the system's animation manager; the other styles start without it. On this way
    // out the earlier animation style stays stored.
    if (style == ZynAnimationNone ||
        (style == ZynAnimationFade && !CZynAnimationController::IsAnimationManagerAvailable()))
        return FALSE;
    m_nAnimationStyle = style;
    // The animated value runs from 0 to 1 and serves as the factor that OnAnimationStep multiplies
    // values by.
    return GetAnimation().Start(0, 1, duration, transition);
}

// A wipe from the left or right in a 3D chart moves the Z value; all other cases, a missing chart
// included, move Y.
int CZynChartSeries::GetDefaultAnimatedValueIndex(int style)
{
    const BOOL isWiped = style == ZynAnimationFromLeft || style == ZynAnimationFromRight;
    return isWiped && m_pChart && m_pChart->IsChart3D() ? ZYN_CHART_VALUE_Z : ZYN_CHART_VALUE_Y;
}

void CZynChartSeries::OnAnimationValueChanged(double value)
{
    if (!m_pChart)
        return;
    const BOOL isWiped = m_nAnimationStyle == ZynAnimationFromLeft || m_nAnimationStyle == ZynAnimationFromRight;
    // Only growing and the 3D wipe rescale the points at each tick. The other styles leave the
    // values alone and just have the chart drawn again.
    if (m_nAnimationStyle == ZynAnimationGrow || (isWiped && m_pChart->IsChart3D()))
        OnAnimationStep(value, FALSE);
    else
        m_pChart->SetDirty(TRUE, TRUE);
}

void CZynChartSeries::OnAnimationFinished()
{
    // With reset set the factor is not used: the scaled copies are dropped, so nothing of the last
    // tick stays behind.
    OnAnimationStep(1, TRUE);
    CZynVisualDataObject::OnAnimationFinished();
}

void CZynChartSeries::OnAnimationStep(double factor, BOOL reset)
{
    m_groups.Forget();
    for (const auto& point : m_arDataPoints) {
        if (!point)
            continue;
        if (reset) {
            point->m_arScreenValues.clear();
        } else if (point->HasValues()) {
            // Each tick starts again from the true values, so factors do not pile up: 80 is shown
            // as 20 at 0.25 and as 40 at 0.5, not as half of 20. The data itself is never scaled.
            point->m_arScreenValues = point->m_arValues;
            const auto scale = [&](int index) {
                // A point may hold fewer values than the animated index asks for; it is then left
                // unscaled.
                if (index >= 0 && index < int(point->m_arScreenValues.size()))
                    point->m_arScreenValues[index].m_dblValue *= factor;
            };
            scale(m_nAnimatedValueIndex);
            // Both ends of a range move together: 20 to 60 is shown as 10 to 30 at a factor of
            // 0.5.
            if (m_chartType == ZYN_CHART_TYPE_RANGE && m_nAnimatedValueIndex == ZYN_CHART_VALUE_Y)
                scale(ZYN_CHART_VALUE_Y1); // as far as it has come up
        }
    }
    if (m_pErrorBarsSeries) {
        // The bars must scale the same value as their series, or they would drift away from the
        // points while these move.
        m_pErrorBarsSeries->m_nAnimatedValueIndex = m_nAnimatedValueIndex;
        m_pErrorBarsSeries->OnAnimationStep(factor, reset);
    }
    if (m_pChart)
        m_pChart->SetDirty(TRUE, TRUE);
}

BOOL CZynChartSeries::IsAnimating() const
{
    return const_cast<CZynChartSeries*>(this)->GetAnimation().IsRunning();
}

double CZynChartSeries::GetAnimationProgress() const
{
    // A series at rest counts as fully shown, so callers need not ask IsAnimating first.
    return IsAnimating() ? const_cast<CZynChartSeries*>(this)->GetAnimation().GetValue() : 1;
}

// --- Error bars

BOOL CZynChartSeries::CreateErrorBars(const CZynChartBaseFormula& formula, int flags)
{
    RemoveErrorBars();
    std::unique_ptr<CZynChartBaseFormula> copy = formula.CreateCopy();
    if (!copy)
        return FALSE;
    auto bars = std::make_unique<CZynChartErrorBarsSeries>(m_pChart);
    bars->m_pParentSeries = this;
    bars->SetRelatedAxes(m_pXAxis, m_pYAxis, m_pZAxis);
    bars->SetIgnoreEmptyValues(m_bIgnoreEmptyValues, TRUE);
    bars->m_bIndexedX = m_bIndexedX;
    bars->SetErrorBarFlags(flags);
    if (m_pChart)
        bars->SetScaleRatio(m_pChart->m_szScaleRatio);
    // The input has to be set before SetFormula, which clones the formula it is given and
    // recalculates at once.
    copy->SetInputSeries(this);
    m_pErrorBarsSeries = std::move(bars);
    m_pErrorBarsSeries->SetFormula(*copy);
    RecalcMinMaxValues();
    MarkChartDirty();
    return TRUE;
}

BOOL CZynChartSeries::UpdateErrorBars(int flags)
{
    if (!m_pErrorBarsSeries)
        return FALSE;
    m_pErrorBarsSeries->SetErrorBarFlags(flags);
    CZynChartBaseFormula* formula = m_pErrorBarsSeries->GetComputedFormula();
    if (!formula)
        return FALSE;
    // The existing formula runs again in place, so the bars keep their object and format, unlike
    // with CreateErrorBars.
    formula->Recalculate();
    MarkChartDirty();
    return TRUE;
}

void CZynChartSeries::RemoveErrorBars()
{
    if (!m_pErrorBarsSeries)
        return;
    m_pErrorBarsSeries.reset();
    RecalcMinMaxValues();
    MarkChartDirty();
}

// Null stands for "no common centre": either the array has no values or its first one is empty.
static const CZynChartValue* FindFirst(const CZynChartValueArray& values)
{
    return !values.empty() && !values[0].IsEmpty() ? &values[0] : nullptr;
}

CZynChartValue CZynChartSeries::GetErrorBarsCenterValue(int index, int valueIndex)
{
    if (index < 0 || index >= GetDataPointCount())
        return {};
    // If the formula has filled a centre, that one Y value serves for each valid index; otherwise
    // the point's own value does. Other value indexes always come from the point.
    if (valueIndex == ZYN_CHART_VALUE_Y && m_pErrorBarsSeries)
        if (const CZynChartValue* center = FindFirst(m_pErrorBarsSeries->m_centerPoint.m_arValues))
            return *center;
    return GetDataPointValue(index, valueIndex);
}

CZynChartValue CZynChartSeries::GetErrorBarsCenterScreenValue(int index, int valueIndex)
{
    if (index < 0 || index >= GetDataPointCount())
        return {};
    if (valueIndex == ZYN_CHART_VALUE_Y && m_pErrorBarsSeries)
        if (const CZynChartValue* center = FindFirst(m_pErrorBarsSeries->m_centerPoint.GetShownValues()))
            return *center;
    return GetDataPointScreenValue(index, valueIndex);
}

CZynPoint CZynChartSeries::GetErrorBarsAnchorPoint(int index)
{
    CZynPoint anchor = GetDataPointScreenPoint(index, 0);
    if (!m_pErrorBarsSeries || !FindFirst(m_pErrorBarsSeries->m_centerPoint.m_arValues))
        return anchor;
    const CZynPoint center = m_pErrorBarsSeries->m_centerPoint.GetScreenPoint();
    // With a vertical X axis the values run sideways, so the centre supplies x; otherwise it
    // supplies y. The other coordinate stays the point's own, which keeps each bar at its place
    // along the X axis.
    if (m_pXAxis && m_pXAxis->IsVertical())
        anchor.x = center.x;
    else
        anchor.y = center.y;
    return anchor;
}

// --- Formula

void CZynChartSeries::SetFormula(const CZynChartBaseFormula& formula, BOOL redraw)
{
    std::unique_ptr<CZynChartBaseFormula> copy = formula.CreateCopy(); // the old one may be the template
    // The old points go before the new formula is attached and fills the series. If no copy could
    // be made, the series ends up empty and without a formula.
    m_pFormula.reset();
    RemoveAllDataPoints();
    m_pFormula = std::move(copy);
    if (m_pFormula) {
        m_pFormula->SetSeries(this);
        m_pFormula->Recalculate();
    }
    if (m_pChart)
        m_pChart->SetDirty(TRUE, redraw);
}

BOOL CZynChartSeries::IsVirtualFormula() const
{
    return m_pFormula && m_pFormula->IsKindOf(RUNTIME_CLASS(CZynChartVirtualFormula));
}

BOOL CZynChartSeries::HasComputedFormula() const
{
    return m_pFormula && !IsVirtualFormula();
}

// Null means either no formula or a virtual one; UpdateErrorBars and HandOver treat both as
// nothing to compute from.
CZynChartBaseFormula* CZynChartSeries::GetComputedFormula() const
{
    return HasComputedFormula() ? m_pFormula.get() : nullptr;
}
