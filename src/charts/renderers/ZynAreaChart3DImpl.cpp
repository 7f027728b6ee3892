#include "charts/renderers/ZynAreaChart3DImpl.h"

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartAreaSeries.h"

IMPLEMENT_DYNCREATE(CZynAreaChart3DImpl, CZynAreaChartImpl)

CZynAreaChart3DImpl::CZynAreaChart3DImpl(CZynChartVisualObject* chart) : CZynAreaChartImpl(chart) {}

void CZynAreaChart3DImpl::DrawSeries(CZynGraphicsManager*, const CZynRect&, CZynChartSeries*)
{
    Draw3DShapes();
}

void CZynAreaChart3DImpl::CalcScreenPositions(CZynGraphicsManager* manager, const CZynRect& area,
                                              CZynChartSeries* series)
{
    if (!series || !m_pChart)
        return;
    m_nFirstPoint = m_nLastButOnePoint = m_nLastPoint = -1;
    for (int i = series->GetFirstDrawnPoint(); i <= series->GetLastDrawnPoint(); ++i) {
        if (series->IsDataPointScreenPointsEmpty(i))
            continue;
        if (m_nFirstPoint < 0)
            m_nFirstPoint = i;
        m_nLastButOnePoint = m_nLastPoint;
        m_nLastPoint = i;
    }
    CZynAreaChartImpl::CalcScreenPositions(manager, area, series);
}

// A slab to the next point. The last point has none: its place is the end of the slab before it.
void CZynAreaChart3DImpl::CalcDataPointScreenPosition(CZynChartDataPoint*, const CZynRect&, CZynChartSeries* series,
                                                      int index)
{
    using Cube = CZynChartShape3DCube;
    if (!m_pChart || !series)
        return;
    series->SetDataPointShape3D(nullptr, index);
    CZynChartAxis *x = series->GetRelatedAxis(0), *y = series->GetRelatedAxis(1), *z = series->GetRelatedAxis(2);
    auto* areaSeries = DYNAMIC_DOWNCAST(CZynChartAreaSeries, series);
    if (!m_pChart->GetDiagram3D() || !x || !y || !z || !areaSeries || series->IsDataPointScreenPointsEmpty(index))
        return;
    const int type = series->m_chartType;
    const BOOL isStacked = type == ZYN_CHART_TYPE_STACKED || type == ZYN_CHART_TYPE_STACKED_100;
    const auto setPlace = [&](CZynRect rect) {
        if (isStacked)
            rect.top = rect.bottom = (rect.top + rect.bottom) / 2;
        series->SetDataPointScreenRect(index, rect);
    };
    if (index == m_nLastPoint) {
        if (const CZynChartShape3D* last = series->GetDataPointShape3D(m_nLastButOnePoint))
            setPlace(last->m_sides[Cube::Right].m_rectScreen);
        return;
    }

    int next = index + 1;
    BOOL keep = TRUE;
    if (series->GetEmptyPointMode() == ZynEmptyPointsGap)
        keep = !series->IsDataPointScreenPointsEmpty(next);
    else
        while (next < m_nLastPoint && series->IsDataPointScreenPointsEmpty(next))
            ++next;

    ProposeDepth(series);
    const CZynPoint from = series->GetDataPointScreenPoint(index), to = series->GetDataPointScreenPoint(next);
    CZynPoint fromBase, toBase;
    if (isStacked || type == ZYN_CHART_TYPE_RANGE) {
        fromBase = series->GetDataPointScreenPoint(index, 1);
        toBase = series->GetDataPointScreenPoint(next, 1);
    } else {
        double origin = x->GetCrossValue(TRUE);
        if (!areaSeries->m_originValue.IsEmpty())
            origin = y->ValueToPoint(areaSeries->m_originValue.m_dblValue, TRUE);
        fromBase = toBase = {origin, origin};
    }
    constexpr double Thinnest = 1.1920928955078125e-07; // faces without height have no front
    Cube box;
    const double row = GetRowDepth(series, index), depth = ScaleDepth3D(z->GetUnitSize() / 2);
    if (x->IsVertical()) {
        box.m_bVertical = FALSE;
        box.SetBox({fromBase.x, from.y}, {from.x, from.y}, {toBase.x, to.y}, {to.x, to.y}, row, depth);
    } else {
        const double fromTop = from.y == fromBase.y ? from.y + Thinnest : from.y;
        const double toTop = to.y == toBase.y ? to.y + Thinnest : to.y;
        box.SetBox({from.x, fromBase.y}, {to.x, toBase.y}, {from.x, fromTop}, {to.x, toTop}, row, depth);
    }

    // Where slabs meet, nothing is seen of their ends.
    const BOOL isReversed = !x->isReversed != !y->isReversed;
    const int start = !x->IsVertical() ? Cube::Left : isReversed ? Cube::Bottom : Cube::Top;
    const int end = !x->IsVertical() ? Cube::Right : isReversed ? Cube::Top : Cube::Bottom;
    const BOOL hasGaps = series->GetEmptyPointMode() == ZynEmptyPointsGap;
    box.SetSideHidden(start, index != m_nFirstPoint && !(hasGaps && series->IsDataPointScreenPointsEmpty(index - 1)));
    box.SetSideHidden(end, next != m_nLastPoint && !(hasGaps && series->IsDataPointScreenPointsEmpty(next + 1)));
    if (type == ZYN_CHART_TYPE_RANGE || isReversed)
        box.FlipVertices(TRUE);
    KeepShape3D(box, series, index, keep);
    setPlace(box.m_sides[Cube::Left].m_rectScreen);
}
