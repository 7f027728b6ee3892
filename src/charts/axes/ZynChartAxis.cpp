/*
 * Sets up an axis, takes it back to its defaults and decides which series it serves. The position
 * has to be known before CommonInit, which derives the direction from it. Reset drops range,
 * units, zoom and format, while ResetView drops the view and spares what is fixed. IsUsedBy is the
 * common test behind the series that make up the range and those that make the axis visible.
 */
#include "charts/axes/ZynChartAxis.h"

#include "charts/ZynChartVisualObject.h"
#include "charts/formulas/ZynChartBaseFormula.h"
#include "charts/renderers/ZynBaseChartImpl.h"
#include "charts/series/ZynChartSeries.h"
#include "core/ZynCommonTools.h"

IMPLEMENT_DYNCREATE(CZynChartAxis, CObject)

CZynChartAxis::CZynChartAxis() = default;

CZynChartAxis::CZynChartAxis(int id, int position, CZynChartVisualObject* chart) : axisId(id), ownerChart(chart)
{
    SetDefaultPosition(position);
}

CZynChartAxis::~CZynChartAxis() = default;

// Only the first position counts; a side that is already set stays. Right, top and far depth make
// the axis secondary, without major grid lines and crossing at the maximum.
void CZynChartAxis::SetDefaultPosition(int position)
{
    if (side != SideUnset)
        return;
    side = position;
    isSecondary = position == SideRight || position == SideTop || position == SideDepthFar;
    majorGridShown = !isSecondary;
    crossingMode = isSecondary ? CrossAtMaximum : position == SideDepthNear ? CrossAtMinimum : CrossAuto;
}

// Needs the side: left and right make the axis vertical, all else, an unset side included,
// horizontal.
void CZynChartAxis::CommonInit()
{
    titleStyle.CreateTextFormat(20);
    labelStyle.m_szContentPadding = {2, 2};
    partHitMargin = CZynCommonTools::ScaleByDpi(3, nullptr);
    SetVertical(side == SideLeft || side == SideRight);
}

void CZynChartAxis::Reset()
{
    // Comes first because the scale it gives back includes fields that are cleared below, such as
    // the fixed ends and the format.
    ReturnScale();
    rangeMin = rangeMax = shownMin = shownMax = 0;
    majorUnit = minorUnit = 0;
    majorUnitFixed = rangeFixed = minFixed = maxFixed = FALSE;
    shownUnitCount = 0;
    valueFormat.Empty();
    barOverlapPercent = 0;
    categoryGapPercent = 150;
    bandsShown = FALSE;
    firstBand = 0;
    bandStep = 2;
    pointsBetweenTicks = dateValues = FALSE;
    indexSeries = nullptr;
    crossingMode = isSecondary ? CrossAtMaximum : CrossAuto;
    intervalMode = FALSE;
    intervalWidth = 10;
    pointsPerInterval = 1;
    intervalShift = 0;
    unitCountFixed = FALSE;
    fixedUnitCount = 10;
    majorUnitPixels = 0;
    savedRange = {};
    rangeSaved = FALSE;
    scrollMin = -DBL_MAX;
    scrollMax = DBL_MAX;
    unzoomedPoints = 0;
    minPointSpacing = ZynUnset;
    zoomLimit = 1000;
    scrollBarPinned = wheelZoomOnAxisOnly = resetZoomOnNewData = FALSE;
    firstLabelRounded = labelThinning = TRUE;
    rangeComputed = FALSE;
}

void CZynChartAxis::ResetView()
{
    ReturnScale();
    // Has to run before the test for fixed ends, as the saved state includes those flags. One
    // fixed end is enough to keep all four numbers.
    RestoreState();
    EndIntervalZoom();
    if (!rangeFixed && !minFixed && !maxFixed)
        rangeMin = rangeMax = shownMin = shownMax = 0;
    if (!majorUnitFixed)
        majorUnit = minorUnit = 0;
    shownUnitCount = 0;
    scrollMin = -DBL_MAX;
    scrollMax = DBL_MAX;
    minPointSpacing = ZynUnset;
    rangeComputed = FALSE;
}

BOOL CZynChartAxis::IsAxisVisible()
{
    return isShown && ownerChart && (shownWithoutSeries || HasVisibleSeries());
}

BOOL CZynChartAxis::IsUsedBy(const CZynChartSeries* series) const
{
    // The axes of a box are there for all.
    if (IsChart3D() && (axisId == ZynAxisX || axisId == ZynAxisY))
        return series->m_bVisible && series->GetRelatedAxis(axisId == ZynAxisX ? 0 : 1);
    return series->m_bVisible && series->IsRelatedAxis(this);
}

std::vector<CZynChartSeries*> CZynChartAxis::GetRangeSeries()
{
    std::vector<CZynChartSeries*> found;
    if (!ownerChart)
        return found;
    const BOOL withSources = GetComponentIndex() == ZYN_CHART_VALUE_X;
    for (CZynChartSeries* series : ownerChart->GetAllSeries(TRUE)) {
        if (!IsUsedBy(series))
            continue;
        found.push_back(series);
        const CZynChartBaseFormula* formula = withSources ? series->m_pFormula.get() : nullptr;
        for (int i = 0; formula && i < formula->GetInputSeriesCount(); ++i) {
            CZynChartSeries* source = formula->GetInputSeries(i);
            // A shown source is left to the outer loop. A hidden one that feeds two shown series
            // is listed twice, which doesn't matter for a minimum or maximum but would for a
            // count.
            if (source && !source->m_bVisible && source->IsRelatedAxis(this))
                found.push_back(source);
        }
    }
    return found;
}

BOOL CZynChartAxis::HasVisibleSeries()
{
    if (!ownerChart)
        return FALSE;
    for (CZynChartSeries* series : ownerChart->GetAllSeries(TRUE)) {
        // A series without points still counts when it has a computed formula.
        if (!IsUsedBy(series) || (series->GetDataPointCount() == 0 && !series->HasComputedFormula()))
            continue;
        const CZynBaseChartImpl* renderer = series->GetChartImpl();
        if (renderer && renderer->HasAxes())
            return TRUE;
    }
    return FALSE;
}

BOOL CZynChartAxis::CanShowLabels()
{
    return !thumbnailMode || !ownerChart || !(ownerChart->m_dwThumbnailFlags & ZynThumbnailNoAxisLabels);
}

BOOL CZynChartAxis::IsCustom() const
{
    return axisId >= ZynAxisFirstCustom || startOffsetPercent != 0 || endOffsetPercent != 0;
}

// A chart scaled by 2 in width and 1 in height gives a horizontal axis 2 along and 1 across, and a
// vertical one the reverse; without a chart both are 1.
double CZynChartAxis::GetScaleAlong() const
{
    if (!ownerChart)
        return 1;
    return IsVertical() ? ownerChart->m_szScaleRatio.cy : ownerChart->m_szScaleRatio.cx;
}

double CZynChartAxis::GetScaleAcross() const
{
    if (!ownerChart)
        return 1;
    return IsVertical() ? ownerChart->m_szScaleRatio.cx : ownerChart->m_szScaleRatio.cy;
}

void CZynChartAxis::GetPerpendicularAxes(CZynChartAxis*& primary, CZynChartAxis*& secondary)
{
    // The base class knows no neighbours; both are cleared so that a caller can test them.
    primary = secondary = nullptr;
}
