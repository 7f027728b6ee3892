// The scene of three-dimensional charts: the solids of all series and the walls, drawn from the back to the front.

#include <algorithm>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/renderers/ZynBaseChartImpl.h"
#include "charts/series/ZynChartSeries.h"
#include "graphics/ZynEngine3D.h"

namespace
{

// Sort3DShapes empties the list and fills it again from this copy of the pointers.
std::vector<CZynChartSide3D*> ToVector(const CPtrList& list)
{
    std::vector<CZynChartSide3D*> sides;
    for (POSITION position = list.GetHeadPosition(); position;)
        sides.push_back(static_cast<CZynChartSide3D*>(list.GetNext(position)));
    return sides;
}

// The side needs an overlap polygon at its own index; Sort3DShapes drops sides without one before
// it asks for their edges.
double GetLeft(const CZynChartSide3D& side)
{
    return side.m_pOwner->m_overlapPolygons[side.m_nIndex].GetBoundsRect().left;
}

double GetRight(const CZynChartSide3D& side)
{
    return side.m_pOwner->m_overlapPolygons[side.m_nIndex].GetBoundsRect().right;
}

// What lies behind a face comes before it. Where faces lie behind one another in a ring, one of them has to begin.
void AddInOrder(CZynChartSide3D* side, CPtrList& order)
{
    // The path is a stack kept by hand, so a long chain of faces can't exhaust the call stack.
    // Each entry holds a face and the number of the next face behind it to visit.
    std::vector<std::pair<CZynChartSide3D*, size_t>> path{{side, 0}};
    side->m_bDrawn = TRUE;
    while (!path.empty()) {
        auto& [current, next] = path.back();
        if (next < current->m_behind.size()) {
            // The counter moves on before push_back, which may move the entries and leave both
            // references dangling; neither is used after it.
            CZynChartSide3D* behind = current->m_behind[next++];
            if (!behind->m_bDrawn) {
                // Marked on entry and not when added, which is what ends a ring. If A and B each
                // lie behind the other and A comes first, B finds A marked and is added, then A.
                behind->m_bDrawn = TRUE;
                path.push_back({behind, 0});
            }
        } else {
            order.AddTail(current);
            path.pop_back();
        }
    }
}

}

void CZynBaseChartImpl::Draw3DShapes()
{
    CZynChartDiagram3D* diagram = m_pChart ? m_pChart->GetDiagram3D() : nullptr;
    CZynEngine3D* engine = diagram ? diagram->GetEngine3D() : nullptr;
    CZynGraphicsManager* manager = diagram ? diagram->GetManager() : nullptr;
    if (!engine || !manager)
        return;
    const std::vector<CZynChartSeries*> series = m_pChart->GetAllSeries(TRUE);
    // -1 stands for no fading. The first series alone decides for the whole scene.
    double opacity = -1;
    if (!series.empty() && series[0]->IsAnimating() && series[0]->GetAnimationStyle() == ZynAnimationFade &&
        series[0]->GetAnimationProgress() != 1)
        opacity = series[0]->GetAnimationProgress();

    // Collecting only appends, so faces of the last drawing would otherwise be drawn again.
    ForgetFaces();
    Collect3DShapes(m_backFaces, m_faces);
    // Back faces show through translucent solids. They join before the sorting, so that they get
    // their places among the other faces.
    if ((m_pChart->m_theme.m_dblOpacity < 1 && diagram->m_bRenderOption) || NeedsShapePreparation3D())
        m_faces.AddHead(&m_backFaces);
    Sort3DShapes(m_faces);
    for (CZynChartSide3D* side : ToVector(m_faces)) {
        // Walls don't fade with the series. The factor is put back after each face, so nothing
        // drawn later inherits it.
        if (opacity >= 0)
            engine->m_opacityFactor = manager->m_opacityFactor = side->m_bWall ? -1 : opacity;
        side->Draw(engine);
        side->ResetDrawState();
        if (opacity >= 0)
            engine->m_opacityFactor = manager->m_opacityFactor = -1;
    }
}

// Appends to both lists and clears neither. The chart must have a diagram, which Draw3DShapes has
// made sure of.
void CZynBaseChartImpl::Collect3DShapes(CPtrList& back, CPtrList& drawing)
{
    if (m_pChart->GetDiagram3D()->m_bThickWall)
        m_pChart->GetDiagram3D()->CollectWallSides(back, drawing);
    for (CZynChartSeries* series : m_pChart->GetAllSeries(TRUE)) {
        // Those that have left the view keep the solids they had in it.
        for (int i = series->GetFirstDrawnPoint(), last = series->GetLastDrawnPoint(); i <= last; ++i) {
            if (CZynChartShape3D* shape = series->GetDataPointShape3D(i)) {
                shape->CollectSides(back, FALSE);
                shape->CollectSides(drawing, TRUE);
            }
        }
    }
}

// Puts the faces into the order in which they are drawn. Only those that lie above one another need any.
void CZynBaseChartImpl::Sort3DShapes(CPtrList& drawing)
{
    std::vector<CZynChartSide3D*> sides = ToVector(drawing);
    // The list is rebuilt from what remains here, so a face without an overlap polygon isn't drawn
    // at all.
    std::erase_if(sides, [](const CZynChartSide3D* side) {
        return side->m_nIndex >= int(side->m_pOwner->m_overlapPolygons.size());
    });
    // The walk below needs unmarked faces and empty lists of what is behind them.
    for (CZynChartSide3D* side : sides)
        side->ResetDrawState();
    std::vector<CZynChartSide3D*> fromLeft = sides;
    std::stable_sort(fromLeft.begin(), fromLeft.end(),
                     [](const auto* a, const auto* b) { return GetLeft(*a) < GetLeft(*b); });
    // With the faces sorted by their left edges, the inner loop can stop at the first one that
    // begins to the right of this one. For faces at 0 to 10, 5 to 12 and 11 to 20, the first is
    // compared with the second and the second with the third, but never the first with the third.
    for (size_t i = 0; i < fromLeft.size(); ++i) {
        CZynChartSide3D* side = fromLeft[i];
        const double right = GetRight(*side);
        for (size_t j = i + 1; j < fromLeft.size() && GetLeft(*fromLeft[j]) <= right; ++j) {
            CZynChartSide3D* other = fromLeft[j];
            // Above zero the other face is behind this one, below zero in front of it. Zero leaves
            // the pair free.
            const int order = side->CompareDepth(*other, FALSE, TRUE);
            if (order > 0)
                side->m_behind.push_back(other);
            else if (order < 0)
                other->m_behind.push_back(side);
        }
    }
    // The walk starts from the faces in their collected order, not from left to right, so those
    // that don't depend on one another keep it.
    drawing.RemoveAll();
    for (CZynChartSide3D* side : sides) {
        if (!side->m_bDrawn)
            AddInOrder(side, drawing);
    }
    for (CZynChartSide3D* side : sides)
        side->ResetDrawState();
}

// Empties the lists but deletes no face, as they hold mere pointers. Call it before the shapes go,
// or GetFaces would hand out dangling ones.
void CZynBaseChartImpl::ForgetFaces()
{
    m_backFaces.RemoveAll();
    m_faces.RemoveAll();
}

// --- Places in the depth

double CZynBaseChartImpl::ScaleDepth3D(double depth)
{
    const CZynChartDiagram3D* diagram = m_pChart ? m_pChart->GetDiagram3D() : nullptr;
    if (!diagram)
        return 0;
    const double factor = diagram->m_dblDepthFactor;
    // A depth of 10 becomes 5 at a factor of 2, and 15 at a factor of 0.25.
    return factor >= 1 ? depth / factor : (1 - factor) * depth * 2;
}

double CZynBaseChartImpl::GetRowDepth(CZynChartSeries* series, int index) const
{
    return m_pChart->IsSingleRow3D() ? 0 : series->GetDataPointScreenPoint(index).z;
}

void CZynBaseChartImpl::ProposeDepth(CZynChartSeries* series)
{
    CZynChartAxis* axis = series->GetRelatedAxis(0);
    if (m_pChart->GetDiagram3D()->m_dblDepth != 0 || !axis)
        return;
    const double rows = m_pChart->IsSingleRow3D() ? 1 : double(m_pChart->GetAllSeries(TRUE).size());
    // On a numeric axis, up to ten rows give 0.1 and 20 rows give 0.05. Other axes give half of a
    // unit.
    m_pChart->SetDiagram3DDepth(axis->IsNumeric() ? 1 / std::max(10.0, rows) : axis->GetUnitSize() / 2);
}

BOOL CZynBaseChartImpl::IsBetweenWalls(CZynChartSeries* series, const CZynPoint& point)
{
    const CZynChartAxis* axis = series->GetRelatedAxis(0);
    if (!axis)
        return TRUE;
    // The part is 0 at the axis's start and 1 at its end, also where the axis runs backwards: from
    // 100 to -100, a point at 50 gives -50 / -200 = 0.25. The small tolerance keeps points on a
    // wall from being lost to rounding.
    const CZynPoint from = point - axis->sceneStart, length = axis->sceneEnd - axis->sceneStart;
    const double part = axis->IsVertical() ? from.y / length.y : from.x / length.x;
    return part > -1e-9 && part < 1 + 1e-9;
}

std::pair<double, double> CZynBaseChartImpl::GetPartBetweenWalls(CZynChartSeries* series, const CZynPoint& from,
                                                                 const CZynPoint& to)
{
    const CZynChartAxis* axis = series->GetRelatedAxis(0);
    const BOOL isVertical = axis && axis->IsVertical();
    const double start = isVertical ? from.y : from.x, length = (isVertical ? to.y : to.x) - start;
    // A way without length can't be divided by; its one place decides between all and nothing.
    // Without an axis there are no walls, and all of it counts.
    if (!axis || length == 0)
        return {0, IsBetweenWalls(series, from) ? 1 : 0};
    // With walls at -100 and 100, the way from -150 to 50 crosses them at 0.25 and 1.25, which
    // gives 0.25 to 1. The way from 120 to 200 gives 0 to -0.25, so nothing.
    const double first = ((isVertical ? axis->sceneStart.y : axis->sceneStart.x) - start) / length;
    const double second = ((isVertical ? axis->sceneEnd.y : axis->sceneEnd.x) - start) / length;
    return {std::max(std::min(first, second), 0.0), std::min(std::max(first, second), 1.0)};
}

void CZynBaseChartImpl::KeepShape3D(CZynChartShape3D& shape, CZynChartSeries* series, int index, BOOL keep)
{
    // The copy is made last, so that it carries the projection, the series and the index. Without
    // keep, only the caller's shape gets them.
    m_pChart->GetDiagram3D()->ProjectShape(&shape, TRUE);
    shape.m_pSeries = series;
    shape.m_nDataPoint = index;
    if (keep)
        series->SetDataPointShape3D(shape, index);
}
