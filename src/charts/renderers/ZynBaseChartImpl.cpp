#include "charts/renderers/ZynBaseChartImpl.h"

IMPLEMENT_DYNAMIC(CZynBaseChartImpl, CObject)

CZynBaseChartImpl::CZynBaseChartImpl(CZynChartVisualObject* chart) : m_pChart(chart) {}

CZynBaseChartImpl::~CZynBaseChartImpl() = default;

void CZynBaseChartImpl::CalcScreenPositions(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series)
{
}

void CZynBaseChartImpl::CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area,
                                                    CZynChartSeries* series, int index)
{
}

void CZynBaseChartImpl::CalcDataLabelRect(CZynGraphicsManager* manager, CZynChartDataPoint* point,
                                          const CZynRect& plotArea, CZynChartSeries* series, int index)
{
}

CZynSize CZynBaseChartImpl::CalcDataLabelSize(CZynGraphicsManager* manager, const CString& text,
                                              CZynChartDataPoint* point, CZynChartSeries* series, int index)
{
    return {};
}

CZynPoint CZynBaseChartImpl::GetDataLabelAnchor(CZynChartDataPoint* point, CZynChartSeries* series, int index)
{
    return {};
}

CZynPoint CZynBaseChartImpl::TransformScreenPoint(const CZynPoint& point, CZynChartSeries* series, int index,
                                                  BOOL isDataPoint)
{
    return point;
}

void CZynBaseChartImpl::DrawMarkers(CZynGraphicsManager* manager, CZynChartSeries* series, const CZynRect& clip) {}

void CZynBaseChartImpl::DrawMarker(CZynGraphicsManager* manager, CZynChartSeries* series, int index,
                                   CZynChartDataPoint* point, const CZynChartSeriesFormat& format, const CZynRect& clip)
{
}

void CZynBaseChartImpl::DrawDataLabels(CZynGraphicsManager* manager, CZynChartSeries* series) {}

void CZynBaseChartImpl::DrawDataLabel(CZynGraphicsManager* manager, const CString& text, CZynChartSeries* series,
                                      int index, CZynChartDataPoint* point, const CZynChartSeriesFormat& format)
{
}

void CZynBaseChartImpl::DrawErrorBars(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) {}

void CZynBaseChartImpl::DrawErrorBarsRange(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series,
                                           int first, int last)
{
}

CZynSize CZynBaseChartImpl::GetLegendKeySize(const CZynChartSeries* series, int index)
{
    return {};
}

CZynSize CZynBaseChartImpl::GetLegendCellKeySize(const CZynChartLegendCellFormat& format, const CZynChartSeries* series)
{
    return {};
}

void CZynBaseChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                      const CZynChartSeriesFormat& format, CZynChartSeries* series, int index)
{
}

void CZynBaseChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                          const CZynChartLegendCellFormat& format, CZynChartSeries* series)
{
}

BOOL CZynBaseChartImpl::HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index)
{
    return FALSE;
}

BOOL CZynBaseChartImpl::HitTestDataLabel(const CZynPoint& point, CZynChartSeries* series, int index)
{
    return FALSE;
}

BOOL CZynBaseChartImpl::HitTestSeries(const CZynPoint& point, CZynChartSeries* series)
{
    return FALSE;
}

void CZynBaseChartImpl::Draw3DShapes() {}

void CZynBaseChartImpl::Collect3DShapes(CPtrList& back, CPtrList& drawing) {}

void CZynBaseChartImpl::Sort3DShapes(CPtrList& drawing) {}

double CZynBaseChartImpl::ScaleDepth3D(double depth)
{
    return 0;
}

CZynChartSide3D* CZynBaseChartImpl::GetFace(int index) const
{
    return nullptr;
}

void CZynBaseChartImpl::ForgetFaces() {}

CZynChartErrorBarsSeries* CZynBaseChartImpl::GetErrorBarsSeries(const CZynChartSeries* series) const
{
    return nullptr;
}

void CZynBaseChartImpl::GetDataPointRuns(CZynChartSeries* series, std::vector<int>& first, std::vector<int>& last) {}
