// Surfaces need three dimensions, which are not drawn yet.

#include "charts/series/ZynChartSurfaceSeries.h"

IMPLEMENT_DYNCREATE(CZynChartSurfaceSeries, CZynChartSeries)

CZynChartSurfaceSeries::CZynChartSurfaceSeries()
{
    CommonInit();
}

CZynChartSurfaceSeries::CZynChartSurfaceSeries(CZynChartVisualObject* chart)
    : CZynChartSeries(chart, ZYN_CHART_SURFACE_3D, ZYN_CHART_TYPE_DEFAULT)
{
    CommonInit();
}

CZynChartSurfaceSeries::~CZynChartSurfaceSeries() = default;

void CZynChartSurfaceSeries::SetLevelCount(int count) {}

const CZynBrush* CZynChartSurfaceSeries::GetLevelFillBrush(int level) const
{
    return nullptr;
}

const CZynBrush* CZynChartSurfaceSeries::GetLevelLineBrush(int level) const
{
    return nullptr;
}

const CZynBrush* CZynChartSurfaceSeries::GetLevelFillSideBrush(int level) const
{
    return nullptr;
}

const CZynBrush* CZynChartSurfaceSeries::GetLevelLineSideBrush(int level) const
{
    return nullptr;
}

void CZynChartSurfaceSeries::GetLevelRange(double& minimum, double& maximum) {}

int CZynChartSurfaceSeries::GetDataPointLevel(int index)
{
    return 0;
}

void CZynChartSurfaceSeries::GetLevelLabel(int level, CString& text) {}

void CZynChartSurfaceSeries::GetLegendLabel(int entry, CString& text) {}

void CZynChartSurfaceSeries::AssignPolygonBrushes(CZynSurfacePolygon& polygon) {}

void CZynChartSurfaceSeries::ClearLegendEntries() {}

void CZynChartSurfaceSeries::AddLegendEntry(const CZynRect& key, const CZynRect& label, const CString& text) {}

void CZynChartSurfaceSeries::GetLegendEntryRects(int entry, CZynRect& key, CZynRect& label) const {}

void CZynChartSurfaceSeries::SetLegendEntryRects(int entry, const CZynRect& key, const CZynRect& label) {}

int CZynChartSurfaceSeries::AddDataPoint(CZynChartDataPoint* point)
{
    return CZynChartSeries::AddDataPoint(point);
}

int CZynChartSurfaceSeries::AddDataPoints(const std::vector<double>& y, const std::vector<double>* x,
                                          const std::vector<double>* y1, BOOL recalc)
{
    return AddDataPointObjects(y, x, y1, recalc);
}

void CZynChartSurfaceSeries::OnCalcScreenPoints(CZynGraphicsManager* manager, const CZynRect& area) {}

const CZynChartSeriesFormat* CZynChartSurfaceSeries::GetColors(CZynChartSeriesBrushes& brushes, int index)
{
    return CZynChartSeries::GetColors(brushes, index);
}

void CZynChartSurfaceSeries::ResetShapes3D() {}

int CZynChartSurfaceSeries::GetLegendEntryCount()
{
    return 1;
}

BOOL CZynChartSurfaceSeries::HitTestDataPoint(const CZynPoint& point, CZynChartHitInfo* hit)
{
    return FALSE;
}

void CZynChartSurfaceSeries::CommonInit() {}
