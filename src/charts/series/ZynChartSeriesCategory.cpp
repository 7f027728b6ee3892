/*
 * Moves a series from one kind of chart to another, either by changing the object in place or by
 * building a successor that takes over its slot. ChangeCategory picks the way: flat and 3D forms
 * of one figure, turned bars and a mere change of type keep the object, while other changes go
 * through GiveWay. There the successor takes look, place, formula and error bars from the old
 * series, which then deletes itself, so callers must go on with the returned pointer. Renderers
 * belong to their series and are made from the category on first demand.
 */
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/formulas/ZynChartBaseFormula.h"
#include "charts/renderers/ZynAreaChart3DImpl.h"
#include "charts/renderers/ZynAreaChartImpl.h"
#include "charts/renderers/ZynBarChart3DImpl.h"
#include "charts/renderers/ZynBarChartImpl.h"
#include "charts/renderers/ZynBoxPlotChartImpl.h"
#include "charts/renderers/ZynBubbleChartImpl.h"
#include "charts/renderers/ZynDoughnutChartImpl.h"
#include "charts/renderers/ZynFunnelChartImpl.h"
#include "charts/renderers/ZynHistogramChartImpl.h"
#include "charts/renderers/ZynLineChart3DImpl.h"
#include "charts/renderers/ZynLineChartImpl.h"
#include "charts/renderers/ZynLongDataChartImpl.h"
#include "charts/renderers/ZynPieChartImpl.h"
#include "charts/renderers/ZynPolarChartImpl.h"
#include "charts/renderers/ZynPyramidChartImpl.h"
#include "charts/renderers/ZynSurfaceChart3DImpl.h"
#include "charts/renderers/ZynTorusChartImpl.h"
#include "charts/series/ZynBaseChartMultiSeries.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "charts/series/ZynChartPercentSeries.h"

namespace
{

// Related categories share a renderer class, told apart by flags where it needs to know. A
// category without a case of its own gets the line renderer, so the result is never null.
std::unique_ptr<CZynBaseChartImpl> MakeRenderer(int category, CZynChartVisualObject* chart)
{
    switch (category) {
    case ZYN_CHART_PIE:
    case ZYN_CHART_PIE_3D: return std::make_unique<CZynPieChartImpl>(chart, category == ZYN_CHART_PIE_3D);
    case ZYN_CHART_PYRAMID:
    case ZYN_CHART_PYRAMID_3D: return std::make_unique<CZynPyramidChartImpl>(chart, category == ZYN_CHART_PYRAMID_3D);
    case ZYN_CHART_FUNNEL:
    case ZYN_CHART_FUNNEL_3D: return std::make_unique<CZynFunnelChartImpl>(chart, category == ZYN_CHART_FUNNEL_3D);
    case ZYN_CHART_COLUMN:
    case ZYN_CHART_BAR:
    case ZYN_CHART_BAR_ALT: return std::make_unique<CZynBarChartImpl>(chart);
    case ZYN_CHART_HISTOGRAM: return std::make_unique<CZynHistogramChartImpl>(chart);
    case ZYN_CHART_AREA: return std::make_unique<CZynAreaChartImpl>(chart);
    case ZYN_CHART_BUBBLE: return std::make_unique<CZynBubbleChartImpl>(chart);
    case ZYN_CHART_LONG_DATA:
    case ZYN_CHART_HISTORICAL_LINE: return std::make_unique<CZynLongDataChartImpl>(chart);
    case ZYN_CHART_POLAR: return std::make_unique<CZynPolarChartImpl>(chart);
    case ZYN_CHART_DOUGHNUT:
    case ZYN_CHART_DOUGHNUT_3D:
    case ZYN_CHART_DOUGHNUT_ALT:
        return std::make_unique<CZynDoughnutChartImpl>(chart, category == ZYN_CHART_DOUGHNUT_3D,
                                                       category == ZYN_CHART_DOUGHNUT_ALT);
    case ZYN_CHART_TORUS_3D: return std::make_unique<CZynTorusChartImpl>(chart);
    case ZYN_CHART_COLUMN_3D:
    case ZYN_CHART_BAR_3D:
    case ZYN_CHART_BAR_ALT_3D: return std::make_unique<CZynBarChart3DImpl>(chart);
    case ZYN_CHART_LINE_3D: return std::make_unique<CZynLineChart3DImpl>(chart);
    case ZYN_CHART_AREA_3D: return std::make_unique<CZynAreaChart3DImpl>(chart);
    case ZYN_CHART_SURFACE_3D: return std::make_unique<CZynSurfaceChart3DImpl>(chart);
    case ZYN_CHART_BOX_PLOT: return std::make_unique<CZynBoxPlotChartImpl>(chart);
    default: return std::make_unique<CZynLineChartImpl>(chart);
    }
}

// The flat and the three-dimensional form of one figure.
BOOL IsSameFigure(int a, int b)
{
    // This rests on the order of the enum: the two forms must be neighbours with the even number
    // first. Then 2k and 2k+1 have the same half, while 2k+1 and 2k+2 do not. Equal categories are
    // no pair.
    return a != b && std::min(a, b) / 2 == std::max(a, b) / 2 && std::min(a, b) >= ZYN_CHART_PIE &&
           std::max(a, b) <= ZYN_CHART_FUNNEL_3D;
}

BOOL IsFlatWithAxes(int category)
{
    // The range test also depends on enum order: a category inserted between column and area would
    // count as flat with axes.
    return (category >= ZYN_CHART_COLUMN && category <= ZYN_CHART_AREA) || category == ZYN_CHART_BAR_ALT;
}

// The same bars lying or standing.
BOOL IsSameBar(int from, int to)
{
    // Only a turn within the same depth counts: column to bar is TRUE, column to 3D column is
    // FALSE.
    switch (from) {
    case ZYN_CHART_COLUMN: return to == ZYN_CHART_BAR || to == ZYN_CHART_BAR_ALT;
    case ZYN_CHART_BAR:
    case ZYN_CHART_BAR_ALT: return to == ZYN_CHART_COLUMN;
    case ZYN_CHART_COLUMN_3D: return to == ZYN_CHART_BAR_3D || to == ZYN_CHART_BAR_ALT_3D;
    case ZYN_CHART_BAR_3D:
    case ZYN_CHART_BAR_ALT_3D: return to == ZYN_CHART_COLUMN_3D;
    }
    return FALSE;
}

// Where labels stand and what they say as long as nobody has chosen anything else: those of a new series of this kind.
CZynChartDataLabelOptions GetUsualLabels(int category, int type)
{
    // Categories without a case keep the defaults of the options class. FollowUsualLabels compares
    // against this result, so a change here also changes which labels count as untouched.
    CZynChartDataLabelOptions labels;
    switch (category) {
    case ZYN_CHART_PIE:
    case ZYN_CHART_PIE_3D:
    case ZYN_CHART_DOUGHNUT:
    case ZYN_CHART_DOUGHNUT_3D:
    case ZYN_CHART_DOUGHNUT_ALT:
    case ZYN_CHART_TORUS_3D:
        labels.m_dblDistance = 20;
        labels.m_nKeyGap = 0;
        // Round charts take position and content from the case below and add only their own
        // distance and gap.
        [[fallthrough]];
    case ZYN_CHART_PYRAMID:
    case ZYN_CHART_PYRAMID_3D:
    case ZYN_CHART_FUNNEL:
    case ZYN_CHART_FUNNEL_3D:
        labels.m_nPosition = CZynChartDataLabelOptions::OutsideEnd;
        labels.m_nContent = ZYN_LABEL_CATEGORY | ZYN_LABEL_PERCENT;
        break;
    case ZYN_CHART_BUBBLE:
        labels.m_nContent = ZYN_LABEL_Y1_VALUE;
        labels.m_dblDistance = 40;
        labels.m_nKeyGap = 0;
        break;
    case ZYN_CHART_COLUMN:
    case ZYN_CHART_BAR:
    case ZYN_CHART_BAR_ALT:
    case ZYN_CHART_COLUMN_3D:
    case ZYN_CHART_BAR_3D:
    case ZYN_CHART_BAR_ALT_3D:
    case ZYN_CHART_HISTOGRAM:
        // Only simple bars have free room beyond their end; a label there on a stacked bar would
        // run into the next piece.
        labels.m_nPosition = type == ZYN_CHART_TYPE_SIMPLE ? CZynChartDataLabelOptions::OutsideEnd
                                                           : CZynChartDataLabelOptions::InsideBase;
    }
    return labels;
}

}

CZynBaseChartImpl* CZynChartSeries::GetChartImpl()
{
    // The renderer is made on first use and kept until CreateChartImpl replaces it, which leaves
    // pointers fetched earlier dangling.
    return m_pChartImpl ? m_pChartImpl.get() : CreateChartImpl(m_chartCategory);
}

CZynBaseChartImpl* CZynChartSeries::CreateChartImpl(int category)
{
    m_pChartImpl.reset();
    m_pChartImpl = MakeRenderer(category, m_pChart);
    return m_pChartImpl.get();
}

BOOL CZynChartSeries::CanChangeCategory(ZynChartCategory category)
{
    if (category == m_chartCategory)
        return TRUE;
    // Values held in arrays can only go to lines and to the flat kinds with axes.
    if (IsValueArrayMode() && category != ZYN_CHART_LINE && !IsFlatWithAxes(category))
        return FALSE;
    // Nothing can change into these three, though a series that already is one has passed the
    // first test.
    if (category == ZYN_CHART_STOCK || category == ZYN_CHART_TERNARY || category == ZYN_CHART_BOX_PLOT)
        return FALSE;
    return m_chartCategory != ZYN_CHART_LONG_DATA && m_chartCategory != ZYN_CHART_POLAR &&
           m_chartCategory != ZYN_CHART_TERNARY;
}

void CZynChartSeries::HandOverPlace(CZynChartSeries& successor) const
{
    successor.m_nStackGroup = m_nStackGroup;
    successor.m_bDrawFirst = m_bDrawFirst;
    // Outside buffer mode the successor keeps its own buffer settings. Inside it, position and
    // wrap state go along with the size, so writing carries on where this series stopped.
    if (!m_bBufferMode)
        return;
    successor.m_bBufferMode = TRUE;
    successor.m_nBufferSize = m_nBufferSize;
    successor.m_nBufferPos = m_nBufferPos;
    successor.m_bBufferWraps = m_bBufferWraps;
    successor.m_bBufferUpdatesAxes = m_bBufferUpdatesAxes;
    successor.m_nBufferVisibleCount = m_nBufferVisibleCount;
}

// Must run while this series still owns its formula and error bars, since the successor clones
// both. The formula comes first because it replaces the successor's points, from which the error
// bars are then computed.
void CZynChartSeries::HandOver(CZynChartSeries& successor, BOOL isIndexed)
{
    // Stack group, buffer and index are handed on only to a renderer that has axes.
    if (successor.GetChartImpl()->HasAxes()) {
        HandOverPlace(successor);
        if (isIndexed)
            successor.SetIndexedX(TRUE);
    }
    if (m_pFormula)
        successor.SetFormula(*m_pFormula);
    const CZynChartBaseFormula* ends = m_pErrorBarsSeries ? m_pErrorBarsSeries->GetComputedFormula() : nullptr;
    if (ends && successor.CreateErrorBars(*ends, m_pErrorBarsSeries->m_nErrorBarFlags))
        successor.m_pErrorBarsSeries->m_format.CopyFrom(m_pErrorBarsSeries->m_format);
}

void CZynChartSeries::FollowUsualLabels(const CZynChartDataLabelOptions& before, const CZynChartDataLabelOptions& now)
{
    const auto adapt = [&](CZynChartSeriesFormat& format) {
        CZynChartDataLabelOptions& labels = format.m_dataLabelFormat.m_options;
        const auto follow = [&](auto field) {
            // Each field is judged alone. Going from pie to line, a distance still at 20 moves to
            // the line's usual one, while 35 stays. A value chosen by hand that equals the usual
            // one cannot be told apart and moves too.
            if (labels.*field == before.*field)
                labels.*field = now.*field;
        };
        follow(&CZynChartDataLabelOptions::m_nContent);
        follow(&CZynChartDataLabelOptions::m_nPosition);
        follow(&CZynChartDataLabelOptions::m_dblDistance);
        follow(&CZynChartDataLabelOptions::m_nKeyGap);
    };
    adapt(m_format);
    // Points with a format of their own are adapted in the same way; the others have nothing to
    // adapt.
    for (const auto& point : m_arDataPoints)
        if (point && point->m_pFormat)
            adapt(*point->m_pFormat);
}

void CZynChartSeries::TakeLookOf(CZynChartSeries& predecessor, const CZynChartDataLabelOptions& usualBefore)
{
    // CopyFrom overwrites these, so the successor's own settings are saved first in case they are
    // needed again below.
    const BOOL hasColors = m_bColorEachPoint, hasEntries = m_bLegendPerPoint;
    const int entryContent = m_format.m_nLabelContent;
    const int labelContent = m_format.m_dataLabelFormat.m_options.m_nContent;
    CopyFrom(predecessor);
    // The predecessor already carries the new category and type here, because ChangeCategory sets
    // them before GiveWay. These are therefore the usual labels of the new kind.
    FollowUsualLabels(usualBefore, GetUsualLabels(predecessor.m_chartCategory, predecessor.m_chartType));
    for (const auto& point : m_arDataPoints)
        if (point) { // where its label had found room
            point->m_nLabelAngle = -1;
            point->m_dblLabelDistance = ZynUnset;
            point->m_bLabelEnabled = TRUE;
        }
    // The negations reduce both answers to 0 or 1, so two different nonzero values still count as
    // equal. If both series or neither start a new colour group, the copied settings stand.
    if (!predecessor.StartsNewColorGroup() == !StartsNewColorGroup())
        return;
    // Colours and legend entries for each piece belong to shares.
    m_bColorEachPoint = hasColors;
    m_bLegendPerPoint = hasEntries;
    m_format.m_nLabelContent = entryContent;
    // Others have no percentages: each of their labels would say 0.
    int& content = m_format.m_dataLabelFormat.m_options.m_nContent;
    // True only if the copied content asks for percentages and the successor's own did not. The
    // whole content is then replaced, not just the percent bit, so category plus percent becomes
    // whatever the new kind shows by itself.
    if (content & ~labelContent & ZYN_LABEL_PERCENT)
        content = labelContent;
    if (auto* shares = DYNAMIC_DOWNCAST(CZynChartPercentSeries, &predecessor))
        shares->ReturnColors(*this);
}

// Returns the series to go on with: this one if it was changed in place or the change was refused,
// a successor if this one was deleted, or null. After a call the old pointer must not be used
// unless it was returned.
CZynChartSeries* CZynChartSeries::ChangeCategory(ZynChartCategory category, ZynChartType type, BOOL recalc, BOOL redraw)
{
    if (!m_pChart)
        return nullptr;
    if (!CanChangeCategory(category)) {
        // A series with values in arrays answers a refusal with null, except for the three
        // categories that nothing can change into; there, as for other series, it returns itself
        // unchanged.
        const BOOL wantsArrays = IsValueArrayMode() && category != ZYN_CHART_STOCK && category != ZYN_CHART_TERNARY &&
                                 category != ZYN_CHART_BOX_PLOT;
        return wantsArrays ? nullptr : this;
    }
    // The curve of a formula stays a line beside columns, bars and areas.
    if (m_pFormula && m_pFormula->IsContinuous() && IsFlatWithAxes(category))
        category = ZYN_CHART_LINE, type = ZYN_CHART_TYPE_SIMPLE;
    type = category == ZYN_CHART_SURFACE_3D ? ZYN_CHART_TYPE_SIMPLE : ZynChartType(GetPossibleType(category, type));
    if (IsStackedType(type))
        MakePointObjects();
    const int previous = m_chartCategory;
    // Flat and 3D forms of one figure differ only in the renderer, so axes, labels and points are
    // left as they are.
    if (IsSameFigure(previous, category)) {
        m_chartCategory = category;
        CreateChartImpl(category);
        m_pChart->m_bEnableClickZoom = FALSE;
        m_pChart->SetDirty(TRUE, redraw);
        return this;
    }

    // Has to be read before the type is overwritten below, since the usual label position of bars
    // depends on it.
    const CZynChartDataLabelOptions usualBefore = GetUsualLabels(previous, m_chartType);
    if (m_chartType == ZYN_CHART_TYPE_STACKED_100 && type != ZYN_CHART_TYPE_STACKED_100 && m_pYAxis)
        m_pYAxis->ResetRange();
    // The axes are touched only if the old or the new kind has lying bars: bar to line turns them
    // back, column to line leaves them.
    if (m_pXAxis && (IsHorizontalBar(category) || IsHorizontalBar(previous)))
        m_pChart->TurnAxes(IsHorizontalBar(category));
    m_chartType = type;
    m_chartCategory = category;
    const BOOL isSameBar = IsSameBar(previous, category);
    if (!isSameBar)
        UpdateTickMode();
    // Category and type are already stored at this point, and GiveWay reads them from the members.
    // What goes on below is a turned bar or a new type within the same category.
    if (!isSameBar && category != previous)
        return GiveWay(usualBefore, redraw);
    FollowUsualLabels(usualBefore, GetUsualLabels(category, type));
    if (isSameBar) {
        CreateChartImpl(category);
        m_nThemeColorKind = GetDefaultThemeColorKind();
    }
    // A turned bar recalculates only if the caller asks for it; a change of type always does.
    m_pChart->SetDirty(recalc || !isSameBar, redraw);
    return this;
}

CZynChartSeries* CZynChartSeries::GiveWay(const CZynChartDataLabelOptions& usualBefore, BOOL redraw)
{
    const auto category = ZynChartCategory(m_chartCategory);
    const auto type = ZynChartType(m_chartType);
    // Index and place are noted now, while the axis and the chart still refer to this series.
    const BOOL isIndexed = m_pXAxis && m_pXAxis->indexSeries == this;
    const int place = m_pChart->FindSeriesIndex(this);
    // Values in arrays set the steps of an axis that they are bound to; others may share this one.
    CZynChartAxis* const axis = m_pXAxis;
    // The tuple holds references into the axis, so the same call reads the steps here and writes
    // them back near the end. The copy in steps holds plain values; without an axis it is a filler
    // that is never written back.
    const auto tieSteps = [axis] { return std::tie(axis->intervalMode, axis->intervalWidth, axis->pointsPerInterval); };
    const std::tuple<BOOL, int, int> steps = axis ? tieSteps() : std::tuple(FALSE, 0, 0);
    CZynChartSeries* series = m_pChart->CreateSeries(category, type);
    if (!series)
        return this;
    PrepareForCategoryChange();
    series->TakeLookOf(*this, usualBefore);
    series->SetRelatedAxis(m_pChart->IsChart3D() ? m_pChart->GetChartAxis(ZynAxisZ) : nullptr, 2);
    // The successor copied straight axes from its predecessor, which a polar renderer cannot use.
    if (series->CreateChartImpl(category)->HasAxes() == CZynBaseChartImpl::PolarAxes)
        series->BindDefaultAxes(TRUE); // round ones in place of straight ones
    series->m_chartType = type;
    if (!series->IsValueArrayMode())
        series->RecalcMinMaxValues();
    if (place >= 0) {
        // The successor keeps the old colour and the counter is put back, so a change of kind uses
        // up no colour: if the next index was 4, it is 4 again afterwards.
        const int nextColor = m_pChart->m_nNextColorIndex;
        m_pChart->AddSeries(series, place);
        series->m_nColorIndex = m_nColorIndex;
        m_pChart->m_nNextColorIndex = nextColor;
    }
    // References to this series are passed on to the successor while both objects still exist;
    // after the delete they would point to freed memory.
    m_pChart->ForgetSeries(this, series);
    // What was computed of high, low or closing prices follows those that are left.
    if (const auto* several = DYNAMIC_DOWNCAST(CZynBaseChartMultiSeries, this))
        for (const auto& child : several->m_arChildSeries)
            m_pChart->ForgetSeries(child.get(), series);
    series->OnDataChanged(PointsReplaced);
    HandOver(*series, isIndexed);
    // Binding axes and filling the successor may have altered the steps, so they are restored only
    // once that is done. A width of 5 set before the change is 5 again after it.
    if (axis)
        tieSteps() = steps;
    m_pChart->SetDirty(TRUE, redraw);
    // The map is keyed by address, so an entry left behind would name a dead object.
    m_pChart->m_followers.erase(this);
    m_pChart = nullptr; // told already, but not of the children's end
    // The series must have been allocated with new and must not be owned elsewhere by now. From
    // here on only the local pointer is used, no member.
    delete this;
    return series;
}
