/*
 * Blends the ground with white if it is dark, else with black, and gives the result to the axes'
 * major grid lines and the outlines of plot area and legend. Marking the chart dirty is left to
 * the caller.
 */
#include "demo/ChartLook.h"

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "drawing/ZynGdiPainter.h"

void SoftenLines(CZynChartVisualObject& chart, COLORREF ground)
{
    const COLORREF line = CZynGdiPainter::IsDarkColor(ground)
                              ? CZynGdiPainter::BlendColors(RGB(255, 255, 255), ground, 15)
                              : CZynGdiPainter::BlendColors(RGB(0, 0, 0), ground, 10);
    const CZynBrush soft{CZynColor(line)};
    for (CZynChartAxis* axis : chart.GetAxes())
        axis->majorGridStyle.m_brLine = soft;
    chart.m_plotAreaFormat.m_outlineFormat.m_brLine = soft;
    chart.m_legendFormat.m_outlineFormat.m_brLine = soft;
}
