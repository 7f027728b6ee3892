#include "charts/ZynChartVisualObject.h"

void CZynChartVisualObject::OnBeforeDrawAttachedObjects(CZynGraphicsManager* manager) {}

void CZynChartVisualObject::OnDrawAttachedObjects(CZynGraphicsManager* manager) {}

void CZynChartVisualObject::OnDrawChartObjects(CZynGraphicsManager* manager, BOOL foreground) {}

void CZynChartVisualObject::OnDrawSeries(CZynGraphicsManager* manager, const CZynRect& clip) {}

void CZynChartVisualObject::OnDrawSeriesErrorBars(CZynGraphicsManager* manager, const CZynRect& clip) {}

void CZynChartVisualObject::OnDrawSeriesMarkers(CZynGraphicsManager* manager, const CZynRect& clip) {}

void CZynChartVisualObject::OnDrawSeriesDataLabels(CZynGraphicsManager* manager) {}

void CZynChartVisualObject::OnDrawAxisName(CZynGraphicsManager* manager, CZynChartAxis* axis) {}

void CZynChartVisualObject::OnDrawTickMark(CZynGraphicsManager* manager, const CZynPoint& from, const CZynPoint& to,
                                           const CZynChartLineFormat& format, double value, BOOL major)
{
}

void CZynChartVisualObject::OnDrawGridLine(CZynGraphicsManager* manager, const CZynPoint& from, const CZynPoint& to,
                                           const CZynChartAxis* axis, double value, const CZynChartLineFormat& format,
                                           BOOL major)
{
}

void CZynChartVisualObject::OnDrawGridEllipse(CZynGraphicsManager* manager, const CZynEllipse& ellipse,
                                              const CZynChartAxis* axis, double value,
                                              const CZynChartLineFormat& format, BOOL major)
{
}

void CZynChartVisualObject::OnFillAxisInterlaceRect(CZynGraphicsManager* manager, const CZynRect& rect,
                                                    const CZynBrush& brush)
{
}

void CZynChartVisualObject::OnFillAxisInterlace(CZynGraphicsManager* manager, const CZynGeometry& geometry,
                                                const CZynBrush& brush)
{
}

void CZynChartVisualObject::OnDrawAxisLabel(CZynGraphicsManager* manager, double value, const CString& text,
                                            const CZynChartAxis* axis, const CZynRect& rect, const CZynRect& labelsRect)
{
}

void CZynChartVisualObject::GetElementColors(const CZynChartElementFormat& format, int element, const CZynBrush*& fill,
                                             const CZynBrush*& outline) const
{
}

void CZynChartVisualObject::OnDrawElementRect(CZynGraphicsManager* manager, const CZynRect& rect,
                                              const CZynChartElementFormat& format, int element, BOOL noFill,
                                              BOOL noOutline)
{
}

void CZynChartVisualObject::OnDrawElementEllipse(CZynGraphicsManager* manager, const CZynEllipse& ellipse,
                                                 const CZynChartElementFormat& format, int element, BOOL noFill,
                                                 BOOL noOutline)
{
}

void CZynChartVisualObject::OnDrawElementGeometry(CZynGraphicsManager* manager, const CZynGeometry& geometry,
                                                  const CZynChartElementFormat& format, int element, BOOL noFill,
                                                  BOOL noOutline)
{
}

void CZynChartVisualObject::OnDrawSeriesLine(CZynGraphicsManager* manager, const CZynPoint& from, const CZynPoint& to,
                                             const CZynChartSeries* series, int index)
{
}

void CZynChartVisualObject::OnDrawSeriesRect(CZynGraphicsManager* manager, const CZynRect& rect,
                                             const CZynChartSeries* series, int index, int element, BOOL noFill,
                                             BOOL noOutline)
{
}

void CZynChartVisualObject::OnDrawSeriesEllipse(CZynGraphicsManager* manager, const CZynEllipse& ellipse,
                                                const CZynChartSeries* series, int index, int element, BOOL noFill,
                                                BOOL noOutline)
{
}

void CZynChartVisualObject::OnDrawSeriesGeometry(CZynGraphicsManager* manager, const CZynGeometry& geometry,
                                                 const CZynChartSeries* series, int index, int element, BOOL noFill,
                                                 BOOL noOutline)
{
}

void CZynChartVisualObject::OnFillDrawRect(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush* fill,
                                           const CZynBrush* outline, double width, const CZynStrokeStyle* style,
                                           BOOL noFill, BOOL noOutline)
{
}

BOOL CZynChartVisualObject::OnFillDrawEllipse(CZynGraphicsManager* manager, const CZynEllipse& ellipse,
                                              const CZynBrush* fill, const CZynBrush* outline, double width,
                                              const CZynStrokeStyle* style, BOOL noFill, BOOL noOutline)
{
    return FALSE;
}

void CZynChartVisualObject::OnFillDrawGeometry(CZynGraphicsManager* manager, const CZynGeometry& geometry,
                                               const CZynBrush* fill, const CZynBrush* outline, double width,
                                               const CZynStrokeStyle* style, BOOL noFill, BOOL noOutline)
{
}

void CZynChartVisualObject::OnDrawMarker(CZynGraphicsManager* manager, const CZynPoint& center,
                                         const CZynChartMarkerFormat& format, const CZynChartSeries* series, int index,
                                         BOOL useSeriesColors)
{
}

void CZynChartVisualObject::OnDrawMarkerEx(CZynGraphicsManager* manager, const CZynPoint& center, const CZynSize& size,
                                           const CZynBrush& fill, const CZynChartLineFormat& outline, int shape)
{
}

void CZynChartVisualObject::OnDrawDataLabel(CZynGraphicsManager* manager, const CZynRect& rect, const CString& text,
                                            const CZynChartSeries* series, int index)
{
}

void CZynChartVisualObject::CalcMarkerGeometry(CZynGraphicsManager* manager, const CZynPoint& center, double size,
                                               double lineWidth, CZynPoint& markerCenter, double& markerSize) const
{
}

BOOL CZynChartVisualObject::BuildMarkerPolygon(const CZynPoint& center, double size, int shape,
                                               CZynPointsArray& points) const
{
    return FALSE;
}
