#include "charts/ZynChartVisualObject.h"

BOOL CZynChartVisualObject::IsReversedBarOrder()
{
    return FALSE;
}

BOOL CZynChartVisualObject::IsLegendReversed()
{
    return FALSE;
}

CZynSize CZynChartVisualObject::CalcLegendSize(CZynGraphicsManager* manager)
{
    return {};
}

CZynSize CZynChartVisualObject::GetLegendKeySize(const CZynChartSeries* series, int index)
{
    return {};
}

CZynSize CZynChartVisualObject::GetLegendKeySizeEx(const CZynChartLegendCellFormat& format,
                                                   const CZynChartSeries* series)
{
    return {};
}

BOOL CZynChartVisualObject::IsLegendHorizontal() const
{
    return FALSE;
}

CZynSize CZynChartVisualObject::GetLegendLabelSize(CZynGraphicsManager* manager, const CZynChartSeries* series,
                                                   int index)
{
    return {};
}

CZynSize CZynChartVisualObject::GetLegendCellLabelSize(CZynGraphicsManager* manager, const CString& text,
                                                       const CZynChartLegendCell& cell)
{
    return {};
}

void CZynChartVisualObject::OnDrawChartLegend(CZynGraphicsManager* manager, const CZynRect& rect,
                                              const CZynChartElementFormat& format)
{
}

void CZynChartVisualObject::OnDrawChartLegendEntry(CZynGraphicsManager* manager, const CZynPoint& origin,
                                                   CZynChartSeries* series, CZynChartDataPoint* point, int index)
{
}

void CZynChartVisualObject::OnDrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                            const CZynChartSeriesFormat& format, CZynChartSeries* series, int index)
{
}

void CZynChartVisualObject::OnDrawLegendLabel(CZynGraphicsManager* manager, const CString& text, const CZynRect& rect,
                                              const CZynChartTextElementFormat& format)
{
}

void CZynChartVisualObject::OnDrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                                const CZynChartLegendCell& cell)
{
}

void CZynChartVisualObject::OnDrawLegendCellText(CZynGraphicsManager* manager, const CString& text,
                                                 const CZynRect& rect, const CZynChartLegendCell& cell)
{
}

BOOL CZynChartVisualObject::OnSeriesMouseDrag(CZynChartRotationRecord& drag)
{
    return FALSE;
}
