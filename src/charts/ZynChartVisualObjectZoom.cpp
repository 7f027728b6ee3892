#include "charts/ZynChartVisualObject.h"

void CZynChartVisualObject::SetThumbnailMode(BOOL on, DWORD flags) {}

CZynPoint CZynChartVisualObject::CalcScreenPoint(const CZynChartValueArray& values, int index, BOOL& isEmpty,
                                                 const CZynChartSeries* series)
{
    return {};
}

void CZynChartVisualObject::ClampToAxisRange(const CZynChartAxis* axis, CZynChartValue& value) const {}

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
    return FALSE;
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
