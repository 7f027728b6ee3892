#include <algorithm>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartSeries.h"

void CZynChartVisualObject::SetThumbnailMode(BOOL on, DWORD flags) {}

CZynPoint CZynChartVisualObject::CalcScreenPoint(const CZynChartValueArray& values, int index, BOOL& isEmpty,
                                                 const CZynChartSeries* series)
{
    CZynChartAxis* xAxis = series ? series->GetRelatedAxis(0) : nullptr;
    CZynChartAxis* yAxis = series ? series->GetRelatedAxis(1) : nullptr;
    isEmpty = FALSE;
    if (!xAxis || !yAxis)
        return {};

    const BOOL in3D = IsChart3D();
    CZynChartValue y = GetValueAt(values, ZYN_CHART_VALUE_Y), x = GetValueAt(values, ZYN_CHART_VALUE_X);
    if (y.IsEmpty() && series->GetEmptyPointMode()) {
        isEmpty = TRUE;
        return {};
    }
    if (x.IsEmpty() || xAxis->IsIndexedMode()) {
        x = xAxis->IsIndexedMode() ? index : index + 1;
        constexpr int WipeStyles[] = {4, 5}; // the points come in from the first one
        if (in3D && series->IsAnimating() &&
            std::find(std::begin(WipeStyles), std::end(WipeStyles), series->GetAnimationStyle()) !=
                std::end(WipeStyles))
            x = std::max(xAxis->shownMin, series->GetAnimationProgress() * x.m_dblValue);
    }
    if (in3D)
        ClampToAxisRange(yAxis, y);

    const double xPoint = xAxis->ValueToPoint(x.m_dblValue), yPoint = yAxis->ValueToPoint(y.m_dblValue);
    CZynPoint point = xAxis->IsVertical() ? CZynPoint(yPoint, xPoint) : CZynPoint(xPoint, yPoint);
    if (CZynChartAxis* zAxis = in3D ? series->GetRelatedAxis(2) : nullptr) {
        CZynChartValue z = GetValueAt(values, ZYN_CHART_VALUE_Z);
        if (z.IsEmpty()) {
            const BOOL isStacked =
                series->m_chartType == ZYN_CHART_TYPE_STACKED || series->m_chartType == ZYN_CHART_TYPE_STACKED_100;
            z = 1 + (IsSingleRow3D() || !isStacked ? FindSeriesIndex(series) : series->m_nStackGroup);
        }
        point.z = zAxis->ValueToPoint(z.m_dblValue);
    }
    return point;
}

void CZynChartVisualObject::ClampToAxisRange(const CZynChartAxis* axis, CZynChartValue& value) const
{
    if (!IsChart3D() || !axis || !axis->clampsValues3D)
        return;
    if (axis->minFixed && value.m_dblValue < axis->rangeMin)
        value = axis->rangeMin;
    if (axis->maxFixed && value.m_dblValue > axis->rangeMax)
        value = axis->rangeMax;
}

CZynChartValueArray CZynChartVisualObject::ScreenToValues(const CZynPoint& point, int rounding, BOOL selectedAxesOnly,
                                                          BOOL ignoreCenter)
{
    return {};
}

void CZynChartVisualObject::OnStartZoomSelection(const CZynPoint& point) {}

void CZynChartVisualObject::OnTrackZoomSelection(const CZynPoint& point, BOOL redraw) {}

void CZynChartVisualObject::OnEndZoomSelection(const CZynPoint& point) {}

void CZynChartVisualObject::OnStartPan(const CZynPoint& point) {}

BOOL CZynChartVisualObject::BeginAxisResize(int axisId, BOOL atEnd, const CZynPoint& start)
{
    return FALSE;
}

BOOL CZynChartVisualObject::EndAxisResize(BOOL restore)
{
    return FALSE;
}

BOOL CZynChartVisualObject::TrackAxisResize(const CZynPoint& point)
{
    return FALSE;
}

BOOL CZynChartVisualObject::BeginThumbDrag(int axisId)
{
    return FALSE;
}

BOOL CZynChartVisualObject::EndThumbDrag()
{
    return FALSE;
}

BOOL CZynChartVisualObject::BeginThumbEndDrag(int axisId, int end, const CZynPoint& start, double grabOffset)
{
    return FALSE;
}

void CZynChartVisualObject::EndThumbEndDrag() {}

BOOL CZynChartVisualObject::IsDraggingThumbEnd(const CZynChartAxis* axis) const
{
    return axis && m_thumbEndDrag.axis == axis;
}

void CZynChartVisualObject::ZoomToSelection(BOOL zoomOut) {}

void CZynChartVisualObject::ZoomByStep(int steps, const CZynPoint& point) {}

void CZynChartVisualObject::UnZoomAll(BOOL redraw) {}

BOOL CZynChartVisualObject::GetGestureConfig(CZynGestureConfig& config)
{
    return FALSE;
}

BOOL CZynChartVisualObject::OnGestureZoom(const CZynPoint& point, double factor)
{
    return FALSE;
}

BOOL CZynChartVisualObject::OnGesturePan(const CZynPoint& from, const CZynPoint& to, CZynSize& overshoot)
{
    return FALSE;
}
