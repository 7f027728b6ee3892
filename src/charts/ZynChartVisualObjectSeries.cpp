/*
 * Makes the series of a chart, keeps them in slots, and removes or converts them. The slots are
 * m_arData, where a null is a gap; an index is normally a slot number, while GetAllSeries leaves
 * the gaps out. A new series comes from CreateSeries with the defaults of the chart and belongs to
 * the caller until AddSeries binds it to chart and axes, puts it in a slot and deals it a colour
 * index from m_nNextColorIndex. Removing takes a series out of its slot before it is deleted and
 * then settles the axes for those that remain. ForgetSeries and TakeOverCopies redirect the
 * pointers that formulas and axes hold to other series.
 */
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/formulas/ZynChartTrendFormula.h"
#include "charts/renderers/ZynSurfaceChart3DImpl.h"
#include "charts/series/ZynChartAreaSeries.h"
#include "charts/series/ZynChartBarSeries.h"
#include "charts/series/ZynChartBoxPlotSeries.h"
#include "charts/series/ZynChartBubbleSeries.h"
#include "charts/series/ZynChartDoughnutSeries.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "charts/series/ZynChartFunnelSeries.h"
#include "charts/series/ZynChartHistogramSeries.h"
#include "charts/series/ZynChartHistoricalLineSeries.h"
#include "charts/series/ZynChartPolarSeries.h"
#include "charts/series/ZynChartStockSeries.h"
#include "charts/series/ZynChartSurfaceSeries.h"
#include "charts/series/ZynChartTernarySeries.h"

namespace
{

// Picks the class by category alone; the type is passed on only where the constructor takes one. A
// category without a case of its own gets the base class, so the result is not null. The new
// series knows its chart but has no slot yet.
CZynChartSeries* MakeSeries(CZynChartVisualObject* chart, int category, int type)
{
    switch (category) {
    case ZYN_CHART_LINE:
    case ZYN_CHART_LINE_3D: return new CZynChartLineSeries(chart, category, type);
    case ZYN_CHART_PIE:
    case ZYN_CHART_PIE_3D:
    case ZYN_CHART_TORUS_3D: return new CZynChartPieSeries(chart, category);
    case ZYN_CHART_PYRAMID:
    case ZYN_CHART_PYRAMID_3D: return new CZynChartPyramidSeries(chart, category);
    case ZYN_CHART_FUNNEL:
    case ZYN_CHART_FUNNEL_3D: return new CZynChartFunnelSeries(chart, category);
    case ZYN_CHART_COLUMN:
    case ZYN_CHART_BAR:
    case ZYN_CHART_COLUMN_3D:
    case ZYN_CHART_BAR_3D:
    case ZYN_CHART_BAR_ALT:
    case ZYN_CHART_BAR_ALT_3D: return new CZynChartBarSeries(chart, category, type);
    case ZYN_CHART_HISTOGRAM: return new CZynChartHistogramSeries(chart, type);
    case ZYN_CHART_AREA:
    case ZYN_CHART_AREA_3D: return new CZynChartAreaSeries(chart, category, type);
    case ZYN_CHART_STOCK: return new CZynChartStockSeries(chart, 1);
    case ZYN_CHART_BUBBLE: return new CZynChartBubbleSeries(chart);
    case ZYN_CHART_LONG_DATA: return new CZynChartLongSeries(chart, 100000, 10000);
    case ZYN_CHART_HISTORICAL_LINE: {
        // One value for each pixel that there can be.
        const int width = GetSystemMetrics(SM_CXSCREEN);
        // GetSystemMetrics returns 0 when it fails, hence the fixed width as a fallback.
        return new CZynChartHistoricalLineSeries(chart, width > 0 ? width : 1000);
    }
    case ZYN_CHART_POLAR: return new CZynChartPolarSeries(chart);
    case ZYN_CHART_DOUGHNUT:
    case ZYN_CHART_DOUGHNUT_3D:
    case ZYN_CHART_DOUGHNUT_ALT: return new CZynChartDoughnutSeries(chart, category);
    case ZYN_CHART_TERNARY: return new CZynChartTernarySeries(chart);
    case ZYN_CHART_SURFACE_3D: return new CZynChartSurfaceSeries(chart);
    case ZYN_CHART_BOX_PLOT: return new CZynChartBoxPlotSeries(chart);
    default: return new CZynChartSeries(chart, category, type);
    }
}

}

int CZynChartVisualObject::GetSeriesCount(BOOL withEmptySlots) const
{
    // With slots A, null, B this gives 3 with the empty slots and 2 without.
    return withEmptySlots ? int(m_arData.size()) : int(GetAllSeries().size());
}

CZynChartSeries* CZynChartVisualObject::GetSeries(int index, BOOL create)
{
    if (index >= 0 && index < int(m_arData.size()) && m_arData[index])
        return DYNAMIC_DOWNCAST(CZynChartSeries, m_arData[index]);
    // Without create, a series is made only for index 0 of a chart that has no slots at all. With
    // create, the index may lie past the end: index 2 in a chart with one series makes AddSeries
    // grow the list to three slots and leaves slot 1 empty.
    if (index < 0 || !(create || (m_arData.empty() && index == 0)))
        return nullptr;
    CZynChartSeries* series = CreateSeries(m_nChartCategory, m_nChartType);
    AddSeries(series, index);
    return series;
}

// Returns a list of its own in slot order, so callers can change m_arData while they loop over it.
// The pointers are still those of the chart and die with their series. A position in this list is
// not a slot number once there are gaps.
std::vector<CZynChartSeries*> CZynChartVisualObject::GetAllSeries(BOOL visibleOnly) const
{
    std::vector<CZynChartSeries*> found;
    found.reserve(m_arData.size()); // stacks ask for each of their points
    for (CZynVisualDataObject* data : m_arData) {
        // An empty slot comes out of the cast as null and is dropped by the test below.
        auto* series = DYNAMIC_DOWNCAST(CZynChartSeries, data);
        if (series && (series->m_bVisible || !visibleOnly))
            found.push_back(series);
    }
    return found;
}

// Gives the new series the label and marker defaults that the chart has at this moment; later
// changes of those defaults do not reach it from here. It is not in the list yet, so a caller that
// does not go on to AddSeries must delete it.
CZynChartSeries* CZynChartVisualObject::CreateSeries(int category, int type)
{
    CZynChartSeries* series = MakeSeries(this, category, type);
    CZynChartDataLabelOptions& labels = series->m_format.m_dataLabelFormat.m_options;
    labels.m_bShown = m_dataLabelOptions.m_bShown;
    // While labels are off, the series keeps its own connector, frame and angle for the time when
    // they are switched on.
    if (m_dataLabelOptions.m_bShown) {
        labels.m_bConnector = m_dataLabelOptions.m_bConnector;
        labels.m_bFrame = m_dataLabelOptions.m_bFrame;
        // An angle of -1 means that the chart has none chosen, so the one of the series stays.
        if (m_dataLabelOptions.m_dblAngle != -1)
            labels.m_dblAngle = m_dataLabelOptions.m_dblAngle;
    }
    // Ternary series keep the marker settings that they were constructed with.
    if (category != ZYN_CHART_TERNARY) {
        CZynChartMarkerFormat& marker = series->m_format.m_markerFormat;
        marker.m_nMarkerShape = m_nMarkerShape;
        marker.m_bShowMarker = m_bShowMarker;
        marker.m_nMarkerSize = m_nMarkerSize;
    }
    return series;
}

// A copy keeps the axes of its original. In another chart they are those at the same places.
void CZynChartVisualObject::TakeOver(CZynChartSeries& series)
{
    series.SetChart(this);
    for (int which = 0; which < 3; ++which)
        if (const CZynChartAxis* axis = series.GetRelatedAxis(which); axis && axis->ownerChart != this)
            series.SetRelatedAxis(GetChartAxis(axis->axisId), which);
}

int CZynChartVisualObject::AddSeries(CZynChartSeries* series, int index)
{
    if (!series)
        return -1;
    // A series that already has a slot is not added twice: in this chart its slot is returned and
    // nothing changes, in another chart the answer is -1. One fresh from CreateSeries has this
    // chart set but no slot, so it passes.
    if (const int place = series->m_pChart ? series->m_pChart->FindSeriesIndex(series) : -1; place >= 0)
        return series->m_pChart == this ? place : -1; // it has its owner
    if (series->m_pChart != this)
        TakeOver(*series);
    // Without an X and a Y axis CalcScreenPoint has nothing to compute with. A missing third axis
    // does not matter here.
    if (!series->GetRelatedAxis(0) || !series->GetRelatedAxis(1))
        series->BindDefaultAxes(TRUE);
    // A negative index takes the first gap, or the place after the end if there is none. Slots A,
    // null, B give 1; slots A, B give 2, and the list then grows to three.
    if (index < 0)
        index = int(std::find(m_arData.begin(), m_arData.end(), nullptr) - m_arData.begin());
    if (index >= int(m_arData.size()))
        m_arData.resize(index + 1);
    m_arData[index] = series;

    // A series that colours each point uses one index per point, so all indexes are dealt again.
    // Any other just takes the next free one.
    if (series->IsColorEachPoint())
        UpdateSeriesColorIndexes();
    else
        series->m_nColorIndex = std::max(0, m_nNextColorIndex++);
    // Only a series that leaves the choice open gets the default of the chart.
    if (series->m_format.m_nShowLine == ZynCurveDefault)
        series->m_format.m_nShowLine = m_bSeriesDefaultOption;
    series->SetScaleRatio(m_szScaleRatio);
    if (series->GetMinValue(ZYN_CHART_VALUE_Y).IsEmpty() && series->GetDataPointCount() > 0)
        series->RecalcMinMaxValues(); // ranges aren't copied
    UpdateRelatedLegends(FALSE);
    SetDirty(TRUE);
    return index;
}

CZynChartSeries* CZynChartVisualObject::CreateAndAddSeries(const CString& name, const CZynColor& color, int type,
                                                           int category, int index)
{
    if (category == ZYN_CHART_DEFAULT)
        category = m_nChartCategory;
    if (type == ZYN_CHART_TYPE_DEFAULT)
        type = m_nChartType;
    // The category is set on trial so that IsChart3D can answer for it. If the answer stays the
    // same, the chart gets its old category back and only the new series has the other one. If it
    // changes, the whole chart moves to the new category, as flat and solid series don't share a
    // chart.
    const int previous = m_nChartCategory;
    const BOOL was3D = IsChart3D();
    m_nChartCategory = category;
    if (IsChart3D() == was3D)
        m_nChartCategory = previous;
    CZynChartSeries* series = CreateSeries(category, type);
    if (!series)
        return nullptr;
    // Name and colour are set before AddSeries, because that tells the legends and they should
    // find both.
    series->m_strName = name;
    series->SetSeriesColor(color);
    AddSeries(series, index);
    return series;
}

int CZynChartVisualObject::AddSeriesWithFormat(CZynChartSeries* series, const CZynChartSeriesFormat* format, int index)
{
    if (!series)
        return -1;
    // The format has to be in place before AddSeries, which looks at it to fill in a line style
    // that was left open.
    if (format)
        series->m_format.CopyFrom(*format);
    return AddSeries(series, index);
}

int CZynChartVisualObject::AddChartData(double value, int seriesIndex, int valueIndex, DWORD_PTR userData,
                                        const CZynChartSeriesFormat* pointFormat,
                                        const CZynChartSeriesFormat* seriesFormat)
{
    // Makes the series if the slot is empty or past the end. A negative index gives null, and the
    // method then returns -1 without a point being made.
    CZynChartSeries* series = GetSeries(seriesIndex, TRUE);
    if (!series)
        return -1;
    auto point = std::make_unique<CZynChartDataPoint>();
    point->SetValue(value, valueIndex);
    point->m_dwUserData = userData;
    // The point gets a copy of the format, so the caller keeps its own.
    if (pointFormat) {
        point->m_pFormat = std::make_unique<CZynChartSeriesFormat>();
        point->m_pFormat->CopyFrom(*pointFormat);
    }
    // The unique_ptr holds the point until here; release hands it over to the series.
    const int index = series->AddDataPoint(point.release());
    // Names count from 1, so slot 0 becomes "Series 1". A name that is already set stays.
    if (series->m_strName.IsEmpty())
        series->m_strName.Format(u"Series %d", seriesIndex + 1);
    // Copied with each value that brings a format along, so it replaces what was set on the series
    // in between.
    if (seriesFormat)
        series->m_format.CopyFrom(*seriesFormat);
    return index;
}

// There are two numberings. With slots A, null, a hidden B and C, the answer for C is slot 3, but
// 1 among the visible ones. The second is what CalcScreenPoint uses to place rows in depth.
int CZynChartVisualObject::FindSeriesIndex(const CZynChartSeries* series, BOOL visibleOnly) const
{
    if (visibleOnly && series) {
        const std::vector<CZynChartSeries*> visible = GetAllSeries(TRUE);
        const auto found = std::find(visible.begin(), visible.end(), series);
        return found == visible.end() ? -1 : int(found - visible.begin());
    }
    const auto found = std::find(m_arData.begin(), m_arData.end(), series);
    return found == m_arData.end() ? -1 : int(found - m_arData.begin());
}

// An index of -1 removes all series. Any other index without a series removes nothing, but the
// axes are still updated. The result is a number that comes from the axes, not from the series.
int CZynChartVisualObject::RemoveSeries(int index, BOOL compact)
{
    if (index == -1) {
        // Out of the list first: what a dying series tells the others must not find it.
        const std::vector<CZynVisualDataObject*> all = std::exchange(m_arData, {});
        for (CZynVisualDataObject* data : all)
            delete data;
        m_nNextColorIndex = 0;
    } else if (index >= 0 && index < int(m_arData.size()) && m_arData[index]) {
        CZynVisualDataObject* data = std::exchange(m_arData[index], nullptr);
        // Closing the gap moves all later series down by one slot, so indexes that callers hold
        // change. Without compact they stay valid, and AddSeries can fill the gap later.
        if (compact)
            m_arData.erase(m_arData.begin() + index);
        const CZynChartAxis* counted = nullptr; // by its points
        // The axis has to be found before the delete, while its indexSeries can still be compared
        // with the series that goes.
        for (const CZynChartAxis* axis : GetAxes())
            if (axis->indexSeries == data)
                counted = axis;
        delete data;
        // If others remain, only what the removed series leaves behind is reset. After the last
        // one the axes are set up afresh by UpdateAxes below.
        if (const std::vector<CZynChartSeries*> rest = GetAllSeries(); !rest.empty())
            return LeaveAxesTo(rest, counted);
    }
    SetDirty(TRUE);
    return UpdateAxes();
}

// Axes that are still in use keep what their series and the host have chosen.
int CZynChartVisualObject::LeaveAxesTo(const std::vector<CZynChartSeries*>& rest, const CZynChartAxis* counted)
{
    // This comes before the axes are looked at, because the test below asks whether the axis that
    // was counted by the removed series has found a new one to count by.
    for (CZynChartSeries* series : rest)
        if (series->IsIndexedX())
            series->SetIndexedX(TRUE); // counts, if nobody does any more
    const std::vector<CZynChartAxis*> axes = GetAxes();
    for (CZynChartAxis* axis : axes) {
        const BOOL isUsed =
            std::any_of(rest.begin(), rest.end(), [&](const auto* series) { return series->IsRelatedAxis(axis); });
        // An axis in use only loses its view. It is reset fully if no remaining series is bound to
        // it, or if it was counted by the removed series and no other has taken that over.
        if (isUsed && (axis != counted || axis->indexSeries))
            axis->ResetView();
        else
            axis->Reset();
    }
    // A separate pass after all axes are reset: series can share an axis, and a later reset must
    // not wipe what an earlier series has just entered.
    for (CZynChartSeries* series : rest) {
        series->UpdateAxisCategoryNames();
        series->UpdateRanges();
    }
    SetDirty(TRUE);
    return int(axes.size());
}

int CZynChartVisualObject::InvalidateTrendFormulas()
{
    for (CZynChartSeries* series : GetAllSeries()) {
        // Formulas without input series keep their coefficients. The return value is the number of
        // slots, gaps included, not of the formulas changed.
        auto* formula = DYNAMIC_DOWNCAST(CZynChartTrendFormula, series->m_pFormula.get());
        if (formula && formula->GetInputSeriesCount() > 0)
            formula->ClearCoefficients();
    }
    return int(m_arData.size());
}

int CZynChartVisualObject::ResetSeriesShapes3D()
{
    for (CZynChartSeries* series : GetAllSeries())
        series->ResetShapes3D();
    return int(m_arData.size());
}

// Counts visible series by their renderer; derived renderer classes count as well. Without a
// class, each visible series that has a renderer counts.
int CZynChartVisualObject::CountSeriesByImpl(const CRuntimeClass* implClass)
{
    int count = 0;
    for (CZynChartSeries* series : GetAllSeries(TRUE)) {
        const CZynBaseChartImpl* renderer = series->GetChartImpl();
        count += renderer && (!implClass || renderer->IsKindOf(implClass));
    }
    return count;
}

BOOL CZynChartVisualObject::HasAxisSeries()
{
    for (CZynChartSeries* series : GetAllSeries(TRUE))
        if (series->GetChartImpl() && series->GetChartImpl()->HasAxes())
            return TRUE;
    return FALSE;
}

// Deals the colour indexes afresh in slot order. With a plain series, one that colours each of its
// 3 points and another plain one, the first gets 0, the points 1, 2 and 3, the last series 4, and
// the next one to be added 5. The return value is 0 in all cases.
int CZynChartVisualObject::UpdateSeriesColorIndexes(BOOL redraw)
{
    int next = 0;
    for (CZynChartSeries* series : GetAllSeries()) {
        series->m_nColorIndex = next;
        if (series->IsColorEachPoint()) {
            const int count = series->GetDataPointCount();
            for (int i = 0; i < count; ++i)
                series->SetDataPointColorIndex(i, next + i);
            // A series without points still takes one index, so it does not share a colour with
            // the one after it.
            next += std::max(1, count);
        } else {
            ++next;
        }
        // The series that says so still belongs to the old group; the next one begins again at 0.
        if (series->StartsNewColorGroup())
            next = 0;
    }
    m_nNextColorIndex = next;
    if (redraw)
        SetDirty(TRUE, TRUE);
    return 0;
}

void CZynChartVisualObject::SetSeriesShadow(BOOL show)
{
    for (CZynChartSeries* series : GetAllSeries())
        series->m_format.m_shadow.m_bShadow = show;
    SetDirty(TRUE);
}

BOOL CZynChartVisualObject::StartAnimation(double duration, int transition, int style, CZynChartSeries* series,
                                           int valueIndex)
{
    if (style == ZynAnimationNone || m_bPrinting)
        return FALSE;
    // With a series given, the result tells whether its animation has started. Without one, the
    // results of the individual series are not looked at and the answer is TRUE, even for a chart
    // without series.
    if (series) {
        if (!series->StartAnimation(duration, style, transition, valueIndex))
            return FALSE;
    } else {
        // All series appear in the way of the first one.
        for (CZynChartSeries* each : GetAllSeries()) {
            // The default is resolved once: after the first series, style holds a real one and the
            // others use it, too, unless that series also answers with the default.
            if (style == ZynAnimationDefault)
                style = each->GetDefaultAnimationStyle();
            each->StartAnimation(duration, style, transition, valueIndex);
        }
    }
    SetDirty(TRUE);
    return TRUE;
}

// Recomputes the ranges of the series. While m_bDirtyAllSeries is off, those in value array mode
// are left out, which UnZoomAll makes use of.
int CZynChartVisualObject::SetDirtySeries()
{
    for (CZynChartSeries* series : GetAllSeries())
        if (m_bDirtyAllSeries || !series->IsValueArrayMode())
            series->UpdateRanges();
    return int(m_arData.size());
}

CZynBaseChartImpl* CZynChartVisualObject::GetFirstChartImpl()
{
    for (CZynChartSeries* series : GetAllSeries(TRUE))
        if (CZynBaseChartImpl* renderer = series->GetChartImpl())
            return renderer;
    return nullptr;
}

// Prefers the first visible surface that has content. If none has, the first surface renderer
// found is returned although it is empty, and null only if there is no surface at all.
CZynSurfaceChart3DImpl* CZynChartVisualObject::GetSurfaceRenderer()
{
    CZynSurfaceChart3DImpl* first = nullptr;
    for (CZynChartSeries* series : GetAllSeries(TRUE)) {
        auto* renderer = DYNAMIC_DOWNCAST(CZynSurfaceChart3DImpl, series->GetChartImpl());
        if (renderer && renderer->HasContent())
            return renderer;
        first = first ? first : renderer;
    }
    return first;
}

static void ReplaceInFormula(CZynChartSeries& series, const CZynChartSeries* old, CZynChartSeries* successor)
{
    if (series.m_pFormula)
        series.m_pFormula->RemoveInputSeries(old, successor);
    // Error bars are series with formulas of their own and are not in the list of the chart, so
    // they are reached through their owner.
    if (CZynChartErrorBarsSeries* bars = series.GetErrorBarsSeries())
        ReplaceInFormula(*bars, old, successor);
}

// Clears or redirects what the rest of the chart holds of a series. With a successor, formulas and
// axes are pointed at that one and the slot is left alone; without one, the slot is emptied. The
// series itself is not deleted here.
void CZynChartVisualObject::ForgetSeries(const CZynChartSeries* series, CZynChartSeries* successor)
{
    // This is -1 if RemoveSeries has already taken the series out of the list; the steps that need
    // a slot are then skipped.
    const int slot = FindSeriesIndex(series);
    for (CZynChartSeries* other : GetAllSeries()) {
        if (other == series)
            continue;
        ReplaceInFormula(*other, series, successor);
        // Child series have no slot, so GetAllSeries does not return them and their formulas have
        // to be visited here.
        if (auto* several = DYNAMIC_DOWNCAST(CZynBaseChartMultiSeries, other))
            for (const auto& child : several->m_arChildSeries)
                if (child && child.get() != series)
                    ReplaceInFormula(*child, series, successor);
        if (other->m_pChartImpl)
            other->m_pChartImpl->ForgetFaces();
    }
    // Without a successor the axis is left with no series to count by, and LeaveAxesTo can then
    // let another one take over.
    for (CZynChartAxis* axis : GetAxes())
        if (axis->indexSeries == series)
            axis->SetIndexedSeries(successor);
    if (slot >= 0 && !successor && m_lastHit.m_nIndex1 == slot)
        m_lastHit = {};
    if (slot >= 0 && !successor)
        m_arData[slot] = nullptr;
    UpdateRelatedLegends(FALSE);
}

// Walks both trees side by side and pairs each original with its copy by position, children
// included. Where the numbers of children differ, the surplus ones get no partner.
static void CollectPairs(CZynChartSeries* series, CZynChartSeries* copy,
                         std::vector<std::pair<CZynChartSeries*, CZynChartSeries*>>& pairs)
{
    pairs.emplace_back(series, copy);
    const auto* several = DYNAMIC_DOWNCAST(CZynBaseChartMultiSeries, series);
    const auto* copies = DYNAMIC_DOWNCAST(CZynBaseChartMultiSeries, copy);
    for (size_t i = 0; several && copies && i < several->m_arChildSeries.size() && i < copies->m_arChildSeries.size();
         ++i)
        CollectPairs(several->m_arChildSeries[i].get(), copies->m_arChildSeries[i].get(), pairs);
}

// The copies have the chart that they were copied from, which may go before this one. What is computed follows the
// copies, too.
void CZynChartVisualObject::TakeOverCopies(const CZynChartVisualObject& source)
{
    const std::vector<CZynChartSeries*> originals = source.GetAllSeries(), copies = GetAllSeries();
    std::vector<std::pair<CZynChartSeries*, CZynChartSeries*>> pairs;
    for (CZynChartSeries* copy : copies) // all, before error bars ask for the stacks
        TakeOver(*copy);
    // Originals and copies are matched by their place in the list, so both charts must hold them
    // in the same order.
    for (size_t i = 0; i < copies.size() && i < originals.size(); ++i) {
        originals[i]->HandOver(*copies[i], originals[i]->IsIndexedX());
        CollectPairs(originals[i], copies[i], pairs);
    }
    for (CZynChartSeries* copy : copies) {
        // This needs the finished list of pairs, as a formula may take its input from a series
        // that comes later. Each copy tries all pairs, and those that its formula does not use
        // should leave it as it was.
        for (const auto& [original, successor] : pairs)
            ReplaceInFormula(*copy, original, successor);
        copy->RecalcMinMaxValues();
    }
}

// Returns FALSE if nothing would change, if a series refuses, or if the chart is gone before the
// work is done. All series are asked before the first change, so a refusal leaves the chart as it
// was.
BOOL CZynChartVisualObject::SetChartType(int category, int type, BOOL redraw, BOOL resetAxes)
{
    if (type == ZYN_CHART_TYPE_DEFAULT)
        type = m_nChartType;
    if (category == m_nChartCategory && type == m_nChartType)
        return FALSE;
    // Beside long lines there may be others, but no solids.
    const BOOL keepsSeries = category == ZYN_CHART_LONG_DATA && !IsChart3D();
    for (CZynChartSeries* series : GetAllSeries())
        if (!keepsSeries && !series->CanChangeCategory(ZynChartCategory(category)))
            return FALSE;
    const WeakRef<CZynChartVisualObject> self(this); // the owner hears of axes that show all again
    UnZoomAll(FALSE);
    if (self && resetAxes)
        UnZoom(FALSE);
    // If the owner has destroyed the chart in answer to the zoom, no member may be touched any
    // more.
    if (!self)
        return FALSE;
    if (GetAllSeries().empty() && IsHorizontalBar(category) != IsHorizontalBar(m_nChartCategory))
        TurnAxes(IsHorizontalBar(category)); // there is nothing that would do so as it changes
    m_nChartCategory = category;
    m_nChartType = type;
    m_nNextColorIndex = 0;
    RemoveAllAttachedObjects();
    if (!keepsSeries)
        for (CZynChartSeries* series : GetAllSeries())
            series->ChangeCategory(ZynChartCategory(category), ZynChartType(type), FALSE, FALSE);
    // Comes after the series have changed, since whether a series colours each point decides how
    // many indexes it takes.
    UpdateSeriesColorIndexes();
    if (category != ZYN_CHART_STOCK)
        SetDirtySeries();
    SetDirty(TRUE, redraw);
    return TRUE;
}
