#include "charts/series/ZynChartSeries.h"

BOOL CZynChartSeries::StartAnimation(double duration, int style, int transition, int valueIndex)
{
    return FALSE;
}

void CZynChartSeries::OnAnimationStep(double factor, BOOL reset) {}

int CZynChartSeries::GetDefaultAnimatedValueIndex(int style)
{
    return 0;
}

BOOL CZynChartSeries::IsAnimating() const
{
    return FALSE;
}

double CZynChartSeries::GetAnimationProgress() const
{
    return 1;
}

BOOL CZynChartSeries::CreateErrorBars(const CZynChartBaseFormula& formula, int flags)
{
    return FALSE;
}

BOOL CZynChartSeries::UpdateErrorBars(int flags)
{
    return FALSE;
}

void CZynChartSeries::RemoveErrorBars() {}

CZynChartValue CZynChartSeries::GetErrorBarsCenterValue(int index, int valueIndex)
{
    return {};
}

CZynChartValue CZynChartSeries::GetErrorBarsCenterScreenValue(int index, int valueIndex)
{
    return {};
}

CZynPoint CZynChartSeries::GetErrorBarsAnchorPoint(int index)
{
    return {};
}

void CZynChartSeries::SetFormula(const CZynChartBaseFormula& formula, BOOL redraw) {}

CZynChartBaseFormula* CZynChartSeries::GetComputedFormula() const
{
    return nullptr;
}

BOOL CZynChartSeries::HasComputedFormula() const
{
    return FALSE;
}

BOOL CZynChartSeries::IsVirtualFormula() const
{
    return FALSE;
}
