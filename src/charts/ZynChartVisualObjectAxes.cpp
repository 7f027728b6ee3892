// The chart's axes, and what kind of chart it is.

#include <algorithm>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxisX.h"
#include "charts/objects/ZynChartObject.h"
#include "charts/series/ZynChartSeries.h"
#include "core/ZynMessages.h"

// Axes live in one vector whose index is the axis id; a slot may be empty, and lookups then give
// null. AddAxis takes ownership and fills a slot, and ForgetAxis first clears the pointers that
// series, objects, other axes and drags hold to the axis being replaced. The range methods pass
// values on to the axes and mark the chart dirty, and redraw it only when asked to recalculate.
// The last methods sort charts by category, and the row layout and the depth of a 3D diagram
// follow from that.
CZynChartAxis* CZynChartVisualObject::GetChartAxis(int id)
{
    return id >= 0 && id < int(m_arAxes.size()) ? m_arAxes[id].get() : nullptr;
}

// Leaves out empty slots, so a position in the result is not an axis id. The vector is a snapshot
// of plain pointers that the chart still owns.
std::vector<CZynChartAxis*> CZynChartVisualObject::GetAxes() const
{
    std::vector<CZynChartAxis*> axes;
    for (const auto& axis : m_arAxes)
        if (axis)
            axes.push_back(axis.get());
    return axes;
}

CZynChartAxis* CZynChartVisualObject::GetPrimaryAxis(BOOL horizontal)
{
    CZynChartAxis* x = GetChartAxis(ZynAxisX);
    // Both sides are brought to 0 or 1 first, so any nonzero BOOL counts as true. With lying bars
    // X is vertical: asked for the horizontal axis, 0 == 1 fails and Y is returned. Y's own
    // direction is not checked, and it is also the answer when X is missing.
    return x && !x->IsVertical() == !!horizontal ? x : GetChartAxis(ZynAxisY);
}

CZynChartAxis* CZynChartVisualObject::GetSecondaryAxis(BOOL horizontal)
{
    CZynChartAxis* x = GetChartAxis(ZynAxisSecondaryX);
    return x && !x->IsVertical() == !!horizontal ? x : GetChartAxis(ZynAxisSecondaryY);
}

// Takes ownership of the axis and returns its slot, or -1 for null. An axis already in that slot
// is destroyed and replaced.
int CZynChartVisualObject::AddAxis(CZynChartAxis* axis)
{
    if (!axis)
        return -1;
    if (axis->axisId == -1)
        axis->axisId = GetNextCustomAxisId();
    const int id = axis->axisId;
    // Growing may leave empty slots between: with 4 slots and id 6 the vector gets 7, and 4 and 5
    // stay null.
    if (id >= int(m_arAxes.size()))
        m_arAxes.resize(id + 1);
    // Adding the same axis again must stop here, since resetting the slot to the pointer it
    // already holds would delete the axis.
    if (m_arAxes[id].get() == axis)
        return id;

    axis->ownerChart = this;
    axis->SetThumbnailMode(m_bThumbnail, m_dblThumbnailFontFactor);
    if (id >= ZynAxisFirstCustom)
        axis->SetScaleRatio(m_szScaleRatio);
    // Has to come before the reset below: ForgetAxis still reads the old axis's links, and the
    // reset destroys it.
    if (m_arAxes[id])
        ForgetAxis(m_arAxes[id].get());
    m_arAxes[id].reset(axis);
    return id;
}

int CZynChartVisualObject::GetNextCustomAxisId() const
{
    // The first hole among the custom slots is used again before the vector grows.
    for (int id = ZynAxisFirstCustom; id < int(m_arAxes.size()); ++id)
        if (!m_arAxes[id])
            return id;
    // The vector may be shorter than the range kept for built-in axes; the maximum keeps a custom
    // axis from getting one of their ids.
    return std::max<int>(ZynAxisFirstCustom, int(m_arAxes.size()));
}

// Call this while the axis is still alive. It clears references only; the slot itself is left to
// the caller.
void CZynChartVisualObject::ForgetAxis(const CZynChartAxis* axis)
{
    for (CZynChartSeries* series : GetAllSeries())
        for (int which = 0; which < 3; ++which)
            if (series->GetRelatedAxis(which) == axis)
                series->SetRelatedAxis(nullptr, which);
    for (const auto& object : m_lstChartObjects) {
        if (object->m_pXAxis == axis)
            object->m_pXAxis = nullptr;
        if (object->m_pYAxis == axis)
            object->m_pYAxis = nullptr;
    }
    // Takes the axis out of a doubly linked chain of parts: from A, B, C without B, A and C then
    // point at each other. The removed axis keeps its own links.
    if (axis->previousPart)
        axis->previousPart->nextPart = axis->nextPart;
    if (axis->nextPart)
        axis->nextPart->previousPart = axis->previousPart;
    for (CZynChartAxis* other : GetAxes())
        if (other->perpendicularOverride == axis)
            other->perpendicularOverride = nullptr;

    if (m_pThumbAxis == axis) {
        m_pThumbAxis = nullptr;
        m_bThumbDragging = FALSE;
    }
    if (m_thumbEndDrag.axis == axis)
        m_thumbEndDrag = {};
    // A resize involves two axes, so losing either one ends it.
    if (m_axisResize.axis == axis || m_axisResize.neighbour == axis)
        m_axisResize = {};
}

void CZynChartVisualObject::ShowAxis(int id, BOOL show, BOOL showAlways)
{
    CZynChartAxis* axis = GetChartAxis(id);
    if (!axis)
        return;
    axis->isShown = show;
    axis->shownWithoutSeries = showAlways;
    SetDirty(TRUE);
}

void CZynChartVisualObject::ShowAxisIntervalInterlacing(BOOL show)
{
    const BOOL in3D = IsChart3D();
    // In 3D only the main X, Y and Z axes are changed; in a flat chart every axis is.
    for (CZynChartAxis* axis : GetAxes())
        if (!in3D || axis->axisId == ZynAxisY || axis->axisId == ZynAxisX || axis->axisId == ZynAxisZ)
            axis->bandsShown = show;
    if (show)
        ResetSeriesShapes3D();
    SetDirty(TRUE);
}

void CZynChartVisualObject::TurnAxes(BOOL forLyingBars)
{
    for (int id : {ZynAxisX, ZynAxisSecondaryX, ZynAxisY, ZynAxisSecondaryY}) {
        const BOOL isX = id == ZynAxisX || id == ZynAxisSecondaryX;
        CZynChartAxis* axis = GetChartAxis(id);
        // Goes back to the first part, so the whole chain is turned whichever part sits in the
        // slot.
        while (axis && axis->previousPart)
            axis = axis->previousPart;
        for (; axis; axis = axis->nextPart)
            axis->SetVertical(isX ? forLyingBars : !forLyingBars);
    }
}

int CZynChartVisualObject::UpdateAxes()
{
    const std::vector<CZynChartAxis*> axes = GetAxes();
    for (CZynChartAxis* axis : axes)
        axis->Reset();
    return int(axes.size());
}

void CZynChartVisualObject::UpdateScaleBreaks()
{
    for (CZynChartAxis* axis : GetAxes())
        axis->UpdateScaleBreaks();
}

void CZynChartVisualObject::OnUpdateAxis(CZynChartAxis* axis)
{
    if (axis)
        axis->UpdateScaleBreaks();
}

void CZynChartVisualObject::OnAxisScrolled(CZynChartAxis* axis)
{
    SetDirty(TRUE);
    NotifyOwner(ZYLM_ON_CHART_AXIS_SCROLLED, LPARAM(axis));
}

void CZynChartVisualObject::OnAxisZoomed(CZynChartAxis* axis)
{
    SetDirty(TRUE);
    NotifyOwner(ZYLM_ON_CHART_AXIS_ZOOMED, LPARAM(axis));
}

// --- Ranges

void CZynChartVisualObject::UnZoom(BOOL recalc, BOOL zoomedOnly)
{
    const WeakRef<CZynChartVisualObject> self(this); // the owner hears of each axis
    // The axes were listed before the loop, so if a handler destroys the chart, self turns null
    // and none of the remaining pointers is touched. With zoomedOnly, an axis needs zooming
    // allowed and either a saved range or a positive unzoomedPoints.
    for (CZynChartAxis* axis : GetAxes())
        if (self && (!zoomedOnly || (axis->CanZoom() && (axis->rangeSaved || axis->unzoomedPoints > 0))))
            axis->UnZoom();
    if (!self)
        return;
    SetDirty(TRUE);
    if (recalc) {
        SetDirtySeries();
        Redraw();
    }
}

static CZynChartAxis* FindValueAxis(CZynChartVisualObject& chart, const CZynChartAxisValue& value, size_t index,
                                    const void* filter)
{
    static constexpr int Primary[] = {ZynAxisY, ZynAxisX, ZynAxisZ};
    // The filter is only tested for null. Without one, a value lacking an axis gets it by
    // position: 0 is Y, 1 is X, 2 is Z. Otherwise the value's own axis is returned, which may be
    // null.
    if (value.m_pAxis || filter || index >= std::size(Primary))
        return value.m_pAxis;
    return chart.GetChartAxis(Primary[index]);
}

void CZynChartVisualObject::ApplyAxesValues(const std::vector<CZynChartAxisValue>& values, BOOL minimum,
                                            const void* filter, BOOL zoomableOnly)
{
    BOOL applied = FALSE;
    for (size_t i = 0; i < values.size(); ++i) {
        if (values[i].m_bEmpty)
            continue;
        // Set before the axis is looked up, so one value that is not empty marks the chart dirty
        // even if its axis is then skipped.
        applied = TRUE;
        CZynChartAxis* axis = FindValueAxis(*this, values[i], i, filter);
        if (!axis || (zoomableOnly && !axis->CanZoom()))
            continue;
        if (minimum)
            axis->SetFixedMinimum(values[i].m_dblValue, zoomableOnly);
        else
            axis->SetFixedMaximum(values[i].m_dblValue, zoomableOnly);
    }
    if (applied)
        SetDirty(TRUE);
}

// The lists are taken by value because checking swaps and empties entries, and the caller's own
// stay as they were.
void CZynChartVisualObject::SetAxesRanges(std::vector<CZynChartAxisValue> minima,
                                          std::vector<CZynChartAxisValue> maxima, const void* filter, BOOL recalc,
                                          BOOL check)
{
    // Pairs are matched by index, and entries beyond the shorter list go unchecked. A pair of 10
    // and 4 becomes 4 and 10. On an axis from 0 to 100, a pair of 120 and 150 lies outside and is
    // emptied, so the axis keeps its range.
    for (size_t i = 0; check && i < std::min(minima.size(), maxima.size()); ++i) {
        CZynChartAxisValue &low = minima[i], &high = maxima[i];
        if (low.m_bEmpty || high.m_bEmpty)
            continue;
        if (low.m_dblValue > high.m_dblValue)
            std::swap(low, high);
        // Nothing would be seen there.
        if (low.m_pAxis && low.m_pAxis == high.m_pAxis &&
            (low.m_pAxis->rangeMin > high.m_dblValue || low.m_pAxis->rangeMax < low.m_dblValue))
            low.m_bEmpty = high.m_bEmpty = TRUE;
    }
    ApplyAxesValues(minima, TRUE, filter, check);
    ApplyAxesValues(maxima, FALSE, filter, check);
    UpdateScaleBreaks();
    if (recalc) {
        SetDirtySeries();
        Redraw();
    }
}

// --- Kinds of charts

BOOL CZynChartVisualObject::IsChart3D() const
{
    // Relies on the order of the category constants: a new 3D kind must lie inside this range or
    // be named on its own.
    return (m_nChartCategory >= ZYN_CHART_COLUMN_3D && m_nChartCategory <= ZYN_CHART_SURFACE_3D) ||
           m_nChartCategory == ZYN_CHART_BAR_ALT_3D;
}

BOOL CZynChartVisualObject::IsAxisBased() const
{
    // The surface has to be answered first, as it also counts as 3D and the next test would refuse
    // it.
    if (m_bAxisBased || m_nChartCategory == ZYN_CHART_SURFACE_3D)
        return TRUE;
    if (IsChart3D())
        return FALSE;
    return !(m_nChartCategory >= ZYN_CHART_PIE && m_nChartCategory <= ZYN_CHART_FUNNEL_3D) &&
           !(m_nChartCategory >= ZYN_CHART_POLAR && m_nChartCategory <= ZYN_CHART_TERNARY) &&
           m_nChartCategory != ZYN_CHART_DOUGHNUT_ALT;
}

BOOL CZynChartVisualObject::IsDataTableAvailable()
{
    if (m_bThumbnail || IsChart3D() || !HasAxisSeries() || m_nChartCategory == ZYN_CHART_BUBBLE ||
        m_nChartCategory == ZYN_CHART_POLAR || m_nChartCategory == ZYN_CHART_TERNARY)
        return FALSE;
    auto* axis = DYNAMIC_DOWNCAST(CZynChartAxisX, GetChartAxis(ZynAxisX));
    if (!axis || !axis->isShown || axis->IsVertical())
        return FALSE;
    axis->UpdateValueMode();
    return axis->CanDisplayDataBetweenTickMarks();
}

BOOL CZynChartVisualObject::IsSingleRow3D()
{
    if (!IsChart3D())
        return TRUE;
    // A mode other than 0 decides alone: 1 means a single row, any other value several. Mode 0
    // leaves it to the series.
    if (m_pDiagram3D && m_pDiagram3D->m_nThickWallMode != 0)
        return m_pDiagram3D->m_nThickWallMode == 1;
    // The first series that settles the question ends the walk, so the order of the series
    // matters.
    for (const CZynChartSeries* series : GetAllSeries(TRUE)) {
        if (IsStackedType(series->m_chartType))
            return series->m_chartCategory != ZYN_CHART_SURFACE_3D;
        if (series->m_chartCategory == ZYN_CHART_LINE_3D || series->m_chartCategory == ZYN_CHART_AREA_3D ||
            series->m_chartCategory == ZYN_CHART_SURFACE_3D)
            return FALSE;
    }
    return m_pDiagram3D ? m_pDiagram3D->m_bDefaultThickWall : TRUE;
}

void CZynChartVisualObject::SetDiagram3DDepth(double depth)
{
    if (!m_pDiagram3D)
        return;
    // With separate rows the depth grows with the series: 100 for each of 4 series gives 400.
    m_pDiagram3D->SetDepth(IsSingleRow3D() ? depth : depth * double(GetAllSeries(TRUE).size()));
}
