#include "charts/ZynChartTheme.h"

BOOL CZynChartColors::CopyColors(CZynChartColors& target, const CZynChartColors& source, BOOL skipEmptySource,
                                 BOOL skipEmptyTarget)
{
    return FALSE;
}

void CZynChartSeriesColorList::Build(const std::array<CZynChartSeriesColors, 5>& base, double step) {}

int CZynChartSeriesColorList::GetSeriesColorRecord(int index, int gradientType)
{
    return 0;
}

void CZynChartSeriesColorList::RemoveAll() {}

CZynChartTheme::CZynChartTheme(int kind)
{
    Build(kind);
}

void CZynChartTheme::Build(int kind) {}

void CZynChartTheme::SetOpacity(double opacity) {}

void CZynChartTheme::GetSeriesColors(CZynChartSeriesBrushes& brushes, int index, int gradientType) {}

void CZynChartTheme::SetBaseColors(const CZynColor& background, const CZynColor& lines, const CZynColor& text,
                                   const CZynColor& selection, const CZynColor& plotArea, double ratio, BOOL dark)
{
}
