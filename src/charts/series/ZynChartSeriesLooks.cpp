#include "charts/series/ZynChartSeries.h"

const CZynChartSeriesFormat* CZynChartSeries::GetColors(CZynChartSeriesBrushes& brushes, int index)
{
    return nullptr;
}

CZynChartSeriesFormat* CZynChartSeries::GetDataPointFormat(int index, BOOL create)
{
    return &m_format;
}

const CZynChartSeriesFormat* CZynChartSeries::GetDataPointFormatOrDefault(int index)
{
    return &m_format;
}

void CZynChartSeries::ResetDataPointFormatColors(int index) {}

void CZynChartSeries::SetSeriesColor(const CZynColor& color) {}

void CZynChartSeries::FlipFillGradients() {}

void CZynChartSeries::SetCurveType(int type) {}

int CZynChartSeries::GetCurveType() const
{
    return ZynCurveLine;
}

int CZynChartSeries::GetThemeColorKind() const
{
    return 0;
}

int CZynChartSeries::GetShadowAngle()
{
    return 0;
}

int CZynChartSeries::GetShadowTransparency()
{
    return 0;
}

BOOL CZynChartSeries::IsColorEachPoint()
{
    return FALSE;
}

void CZynChartSeries::SetColorEachPoint(BOOL set, BOOL redraw) {}

BOOL CZynChartSeries::SetDataPointColorIndex(int index, int colorIndex)
{
    return FALSE;
}

int CZynChartSeries::GetDataPointColorIndex(int index)
{
    return m_nColorIndex;
}

void CZynChartSeries::SetDataPointMarkerShown(int index, BOOL show) {}

void CZynChartSeries::SetDataPointMarkerSize(int index, int size) {}

void CZynChartSeries::SetDataPointMarkerOptions(int index, int shape, BOOL show, int size) {}

void CZynChartSeries::ShowDataPointLabel(int index, BOOL show) {}

void CZynChartSeries::SetDataPointLabelAngle(int index, double angle) {}

void CZynChartSeries::SetDataPointLabelOption(int index, int content) {}

void CZynChartSeries::SetDataPointLabelStyle(int index, int position) {}
