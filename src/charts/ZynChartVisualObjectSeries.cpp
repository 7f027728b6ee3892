#include "charts/ZynChartVisualObject.h"
#include "charts/renderers/ZynBaseChartImpl.h"
#include "charts/series/ZynChartSeries.h"

int CZynChartVisualObject::GetSeriesCount(BOOL withEmptySlots) const
{
    return withEmptySlots ? int(m_arData.size()) : int(GetAllSeries().size());
}

CZynChartSeries* CZynChartVisualObject::GetSeries(int index, BOOL create)
{
    if (index >= 0 && index < int(m_arData.size()) && m_arData[index])
        return DYNAMIC_DOWNCAST(CZynChartSeries, m_arData[index]);
    if (index < 0 || !(create || (m_arData.empty() && index == 0)))
        return nullptr;
    CZynChartSeries* series = CreateSeries(m_nChartCategory, m_nChartType);
    AddSeries(series, index);
    return series;
}

std::vector<CZynChartSeries*> CZynChartVisualObject::GetAllSeries(BOOL visibleOnly) const
{
    std::vector<CZynChartSeries*> found;
    for (CZynVisualDataObject* data : m_arData) {
        auto* series = DYNAMIC_DOWNCAST(CZynChartSeries, data);
        if (series && (series->m_bVisible || !visibleOnly))
            found.push_back(series);
    }
    return found;
}

CZynChartSeries* CZynChartVisualObject::CreateSeries(int category, int type)
{
    return nullptr;
}

int CZynChartVisualObject::AddSeries(CZynChartSeries* series, int index)
{
    return -1;
}

CZynChartSeries* CZynChartVisualObject::CreateAndAddSeries(const CString& name, const CZynColor& color, int type,
                                                           int category, int index)
{
    return nullptr;
}

int CZynChartVisualObject::AddSeriesWithFormat(CZynChartSeries* series, const CZynChartSeriesFormat* format, int index)
{
    return -1;
}

int CZynChartVisualObject::AddChartData(double value, int seriesIndex, int valueIndex, DWORD_PTR userData,
                                        const CZynChartSeriesFormat* pointFormat,
                                        const CZynChartSeriesFormat* seriesFormat)
{
    return -1;
}

int CZynChartVisualObject::FindSeriesIndex(const CZynChartSeries* series, BOOL visibleOnly) const
{
    return -1;
}

int CZynChartVisualObject::RemoveSeries(int index, BOOL compact)
{
    return 0;
}

int CZynChartVisualObject::InvalidateTrendFormulas()
{
    return 0;
}

int CZynChartVisualObject::ResetSeriesShapes3D()
{
    return 0;
}

int CZynChartVisualObject::CountSeriesByImpl(const CRuntimeClass* implClass)
{
    return 0;
}

BOOL CZynChartVisualObject::HasAxisSeries()
{
    for (CZynChartSeries* series : GetAllSeries(TRUE))
        if (const CZynBaseChartImpl* renderer = series->GetChartImpl(); renderer && renderer->HasAxes())
            return TRUE;
    return FALSE;
}

int CZynChartVisualObject::UpdateSeriesColorIndexes(BOOL redraw)
{
    return 0;
}

void CZynChartVisualObject::SetSeriesShadow(BOOL show) {}

BOOL CZynChartVisualObject::StartAnimation(double duration, int transition, int style, CZynChartSeries* series,
                                           int valueIndex)
{
    return FALSE;
}

int CZynChartVisualObject::SetDirtySeries()
{
    return 0;
}

CZynBaseChartImpl* CZynChartVisualObject::GetFirstChartImpl()
{
    return nullptr;
}

CZynSurfaceChart3DImpl* CZynChartVisualObject::GetSurfaceRenderer()
{
    return nullptr;
}

void CZynChartVisualObject::ForgetSeries(const CZynChartSeries* series, CZynChartSeries* successor) {}

BOOL CZynChartVisualObject::SetChartType(int category, int type, BOOL redraw, BOOL resetAxes)
{
    return FALSE;
}
