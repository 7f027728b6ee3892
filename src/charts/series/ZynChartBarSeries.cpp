#include "charts/series/ZynChartBarSeries.h"

IMPLEMENT_DYNCREATE(CZynChartBarSeries, CZynChartSeries)

CZynChartBarSeries::CZynChartBarSeries()
{
    CommonInit();
}

CZynChartBarSeries::CZynChartBarSeries(CZynChartVisualObject* chart, int category, int type)
    : CZynChartSeries(chart, category, type)
{
    CommonInit();
}

void CZynChartBarSeries::CalcColumnCount() {}

int CZynChartBarSeries::GetEffectiveBarShape(BOOL inherit)
{
    return m_nBarShape;
}

void CZynChartBarSeries::CopyFrom(const CZynChartSeries& source)
{
    CZynChartSeries::CopyFrom(source);
}

void CZynChartBarSeries::SetRelatedAxis(CZynChartAxis* axis, int which)
{
    CZynChartSeries::SetRelatedAxis(axis, which);
}

int CZynChartBarSeries::GetDefaultShadowAngle()
{
    return 350;
}

int CZynChartBarSeries::GetDefaultThemeColorKind()
{
    return ZynGradientPipeHorizontal;
}

int CZynChartBarSeries::GetDefaultAnimatedValueIndex(int style)
{
    return CZynChartSeries::GetDefaultAnimatedValueIndex(style);
}

void CZynChartBarSeries::CommonInit() {}
