/*
 * Draws a percent series piece by piece and gives a plain rectangular hit test that derived
 * classes can refine. The series decides the order of its pieces, and each goes to the derived
 * class through DrawDataPoint.
 */
#include "charts/renderers/ZynPercentChartImpl.h"

#include "charts/renderers/AnimationScope.h"
#include "charts/series/ZynChartPercentSeries.h"

IMPLEMENT_DYNAMIC(CZynPercentChartImpl, CZynBaseChartImpl)

CZynPercentChartImpl::CZynPercentChartImpl(CZynChartVisualObject* chart, BOOL is3D)
    : CZynBaseChartImpl(chart), m_b3D(is3D)
{
}

void CZynPercentChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series)
{
    auto* shares = DYNAMIC_DOWNCAST(CZynChartPercentSeries, series);
    if (!shares || !manager)
        return;
    // Has to stay a named local: it lives until the function returns and so spans the drawing of
    // every piece.
    const AnimationScope animation(manager, *series, area, m_clipRect);
    for (int i : shares->GetPieces(m_bInvertedOrder))
        DrawDataPoint(manager, series->GetDataPointAt(i), series, i);
}

BOOL CZynPercentChartImpl::HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index)
{
    const CZynChartDataPoint* dataPoint = series ? series->GetDataPointAt(index) : nullptr;
    if (!dataPoint || !dataPoint->HasValues() || series->IsDataPointScreenPointsEmpty(index))
        return FALSE;
    CZynRect area = series->GetDataPointScreenRect(index);
    // Left and right or top and bottom may be swapped, and such a rectangle would contain no
    // point.
    area.NormalizeRect();
    return area.PtInRect(point);
}
