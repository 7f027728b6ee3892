/*
 * Turns the bars of a series into three-dimensional boxes, or into shapes that narrow towards a
 * tip. The flat calculation of the base class runs first, and its rectangle is cut to the part
 * between the walls and given a depth. The shape is handed to KeepShape3D, and the point's flat
 * rectangle is then replaced by the face that is seen. Drawing merely outputs the shapes, so
 * positions must have been calculated before.
 */
#include "charts/renderers/ZynBarChart3DImpl.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartBarSeries.h"

IMPLEMENT_DYNCREATE(CZynBarChart3DImpl, CZynBarChartImpl)

CZynBarChart3DImpl::CZynBarChart3DImpl(CZynChartVisualObject* chart) : CZynBarChartImpl(chart) {}

void CZynBarChart3DImpl::DrawSeries(CZynGraphicsManager*, const CZynRect&, CZynChartSeries*)
{
    Draw3DShapes();
}

// How far a pyramid has narrowed at the base of a bar and at its end, as parts of the way to its tip. The tip is that
// of the bar alone, of its stack, or of the highest one in the chart.
std::pair<double, double> CZynBarChart3DImpl::GetTapers(CZynChartBarSeries& series, int index, int shape)
{
    CZynChartAxis *x = series.GetRelatedAxis(0), *y = series.GetRelatedAxis(1);
    const BOOL isLying = x->IsVertical(), isReversed = y && y->isReversed;
    const BOOL isStacked = IsStackedType(series.m_chartType);
    // Picks the coordinate in which bars grow, so that the rest serves lying and standing bars
    // alike.
    const auto along = [isLying](const CZynPoint& point) { return isLying ? point.x : point.y; };
    const CZynPoint end = series.GetDataPointScreenPoint(index), foot = series.GetDataPointScreenPoint(index, 1);
    // A negative value on a reversed axis grows upwards again. The double negation turns the BOOL
    // into true or false, as any other nonzero number would spoil the comparison.
    const BOOL isDownwards = (series.GetDataPointValue(index, ZYN_CHART_VALUE_Y).m_dblValue < 0) != !!isReversed;
    const double base = x->GetCrossValue(TRUE);

    // A bar with its own tip narrows along its whole length, from 0 to 1. This also remains if the
    // length below is zero.
    double first = 0, second = 1;
    if (shape == CZynChartBarSeries::PyramidOverCategory || isStacked) {
        double tip = along(end);
        for (CZynChartSeries* other : m_pChart->GetAllSeries(TRUE)) {
            if (other->GetRelatedAxis(1) != y)
                continue;
            const BOOL isSameStack = isStacked && other->m_nStackGroup == series.m_nStackGroup;
            // Over the category all points of the series on this value axis compete for the tip;
            // otherwise just the same index within the same stack.
            const int from = shape == CZynChartBarSeries::PyramidOverCategory ? 0 : index;
            const int to = shape == CZynChartBarSeries::PyramidOverCategory ? other->GetDataPointCount() - 1 : index;
            for (int i = from; i <= to && (isSameStack || shape == CZynChartBarSeries::PyramidOverCategory); ++i) {
                if (other->IsDataPointScreenPointsEmpty(i))
                    continue;
                const double reach = along(other->GetDataPointScreenPoint(i));
                // The tip moves only to places farther from the base and on the same side of it,
                // so negative bars don't set the tip of positive ones.
                if (std::abs(reach - base) > std::abs(tip - base) && (reach < base) == (tip < base))
                    tip = reach;
            }
        }
        if (const double length = std::abs(tip - base); length != 0) {
            // With the base at 300 and the tip at 100, a stacked bar from 200 to 150 gets 0.5 at
            // its foot and 0.75 at its end.
            second = std::abs(along(end) - base) / length;
            if (isStacked)
                first = std::abs(along(foot) - base) / length;
        }
    }
    // For a bar that grows downwards the two tapers change places.
    return isDownwards ? std::pair(second, first) : std::pair(first, second);
}

void CZynBarChart3DImpl::CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area,
                                                     CZynChartSeries* series, int index)
{
    // Has to come first: the screen rectangle read below is its result.
    CZynBarChartImpl::CalcDataPointScreenPosition(point, area, series, index);
    auto* bars = DYNAMIC_DOWNCAST(CZynChartBarSeries, series);
    CZynChartDiagram3D* diagram = m_pChart ? m_pChart->GetDiagram3D() : nullptr;
    if (!diagram || !bars)
        return;
    series->SetDataPointShape3D(nullptr, index);
    CZynChartAxis* axis = series->GetRelatedAxis(0);
    if (!axis || series->IsDataPointScreenPointsEmpty(index))
        return;
    CZynRect bar = series->GetDataPointScreenRect(index);
    const double width = axis->IsVertical() ? bar.Height() : bar.Width(), half = axis->GetUnitSize() / 2;
    const BOOL isSingleRow = m_pChart->IsSingleRow3D();
    // A depth is set only while the diagram has none, so a later bar doesn't change it. In a
    // single row, a width of 20 and a depth factor of 1 give 20.
    if (diagram->m_dblDepth == 0)
        m_pChart->SetDiagram3DDepth(isSingleRow ? (diagram->m_dblDepthFactor + 1) * width / 2 : half);

    CZynChartShape3DCube box;
    if (const int shape = bars->GetEffectiveBarShape(TRUE); shape != CZynChartBarSeries::Rectangles) {
        const auto [first, second] = GetTapers(*bars, index, shape);
        box.m_bVertical = diagram->m_bXAxisHorizontal;
        // Tapers are percentages, held below 100 so that an end keeps some breadth: a full taper
        // of 1 becomes 99.
        box.m_dblTaper1 = std::clamp(first * 100, 0.0, 99.0);
        box.m_dblTaper2 = std::clamp(second * 100, 0.0, 99.0);
    }
    // In a single row a bar is as deep as it is wide.
    const double rowDepth = isSingleRow ? width : ScaleDepth3D(half);
    const auto [begin, end] = GetPartBetweenWalls(series, bar.TopLeft(), bar.BottomRight());
    // A bar wholly outside the walls gets no shape and keeps its flat rectangle.
    if (begin >= end)
        return;
    // The cut is made along the category axis alone; the bar's length stays. The rectangle takes
    // left, right, top and bottom in this order. With parts 0 and 0.5, a bar from 100 to 140
    // becomes 100 to 120.
    if (axis->IsVertical())
        bar = {bar.left, bar.right, bar.top + begin * bar.Height(), bar.top + end * bar.Height()};
    else
        bar = {bar.left + begin * bar.Width(), bar.left + end * bar.Width(), bar.top, bar.bottom};
    box.SetBoxFromRect(bar, GetRowDepth(series, index), rowDepth);
    KeepShape3D(box, series, index);
    // Turned by more than 90 and less than 270 degrees, the diagram shows the back of its bars.
    const BOOL isFromBehind = diagram->GetTurn() > 90 && diagram->GetTurn() < 270;
    CZynRect face = box.m_sides[isFromBehind ? CZynChartShape3DCube::Back : CZynChartShape3DCube::Front].m_rectScreen;
    face.NormalizeRect();
    series->SetDataPointScreenRect(index, face);
}

CZynPoint CZynBarChart3DImpl::GetDataLabelAnchor(CZynChartDataPoint*, CZynChartSeries* series, int index)
{
    const CZynChartDiagram3D* diagram = m_pChart && series ? m_pChart->GetDiagram3D() : nullptr;
    // The flat place of the value is projected, so the label follows the turned diagram.
    return diagram ? diagram->ProjectPoint(series->GetDataPointScreenPoint(index)) : CZynPoint();
}
