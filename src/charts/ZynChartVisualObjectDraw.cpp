#include "charts/ZynChartVisualObject.h"

void CZynChartVisualObject::OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) {}

void CZynChartVisualObject::OnDrawChartArea(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartVisualObject::OnDrawPlotArea(CZynGraphicsManager* manager, const CZynRect& plotArea,
                                           const CZynRect& axesArea)
{
}

void CZynChartVisualObject::OnDrawZoomSelection(CZynGraphicsManager* manager) {}

void CZynChartVisualObject::OnDrawDiagram(CZynGraphicsManager* manager, const CZynRect& plotArea,
                                          const CZynRect& axesArea)
{
}

void CZynChartVisualObject::OnDrawAxesInterlacing(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartVisualObject::OnDrawAxesGridLines(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartVisualObject::OnDrawPaneBorder(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartVisualObject::OnDrawAxes(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartVisualObject::OnDrawAxesScaleBreaks(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartVisualObject::OnDrawAxesLabels(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartVisualObject::OnDrawChartTitle(CZynGraphicsManager* manager, const CString& title, const CZynRect& rect,
                                             const CZynChartTextElementFormat& format)
{
}

void CZynChartVisualObject::OnDrawChartElementText(CZynGraphicsManager* manager, const CString& text,
                                                   const CZynRect& rect, const CZynChartTextElementFormat& format)
{
}

void CZynChartVisualObject::OnAfterBegin3DDraw(CZynGraphicsManager* manager) {}

void CZynChartVisualObject::OnBeforeEnd3DDraw(const CZynRect& rect, CZynGraphicsManager* manager) {}
