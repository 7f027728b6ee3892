/*
 * Runs pages of charts that are made anew when the visual manager changes. The message leads to
 * FillAnew, which drops the charts and calls the derived class's Fill; that makes them again with
 * Add, for the shared look, and AddLine, for lines in colours readable on the theme's ground.
 */
#include "gallery/ChartBoard.h"

#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "theme/ControlColors.h"
#include "theme/ZynVisualManager.h"

namespace gallery
{

LRESULT ChartBoard::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == ZYLM_CHANGEVISUALMANAGER)
        FillAnew();
    return Board::WindowProc(message, wParam, lParam);
}

// The theme may change once more while the charts are made.
void ChartBoard::FillAnew()
{
    // A change that arrives during Fill comes in here again, only sets this flag and returns, so
    // the charts being filled aren't deleted under Fill. The outer loop then finds the flag set
    // and makes a second round.
    m_isOutdated = true;
    if (m_isFilling)
        return;
    const CZynValueScope filling(m_isFilling, true);
    // The flag is cleared before Fill and not after it, so a change in the meantime isn't lost.
    while (std::exchange(m_isOutdated, false)) {
        m_charts.clear();
        Fill();
    }
}

// The reference is good only until the charts are next made anew, so it mustn't be kept beyond
// Fill.
CZynChartVisualObject& ChartBoard::Add(int x, int y, int width, int height, const char16_t* title)
{
    m_charts.push_back(std::make_unique<CZynChartCtrl>());
    // The edges are scaled, not the width and height, so charts side by side share an edge
    // whatever the rounding. The ids start at 1.
    m_charts.back()->CreateCtrl({S(x), S(y), S(x + width), S(y + height)}, this, UINT(m_charts.size()));
    CZynChartVisualObject& chart = *m_charts.back()->GetChart();
    chart.SetColors(34, TRUE);
    chart.SetChartTitle(title);
    const CZynBrush grid(CZynColor(RGB(128, 128, 128)), ZynGradientNone, 0.2); // quiet on light and on dark
    chart.m_plotAreaFormat.m_outlineFormat.m_brLine = grid;
    chart.m_legendFormat.m_outlineFormat.m_brLine = grid;
    chart.m_szLegendInnerMargin.cx = 16;
    for (CZynChartAxis* axis : chart.GetAxes()) {
        axis->titleStyle.CreateTextFormat(13.33f);
        axis->SetVertical(axis->IsVertical()); // turns the name
        axis->majorGridStyle.m_brLine = grid;
    }
    chart.GetChartAxis(ZynAxisX)->majorGridShown = FALSE;
    for (int id : {ZynAxisY, ZynAxisSecondaryY})
        chart.GetChartAxis(id)->unitCountLimit = 5;
    chart.GetChartAxis(ZynAxisSecondaryY)->majorGridShown = FALSE;
    return chart;
}

BOOL HaveChartsDarkGround()
{
    CZynChartThemeColors colors;
    Theme().GetChartThemeColors(colors);
    // The plot area's colour decides if it has one; otherwise the background shows through and
    // counts.
    return (colors.plotArea.IsEmpty() ? colors.background : colors.plotArea).IsDark();
}

CZynChartSeries& AddLine(CZynChartVisualObject& chart, const char16_t* name, const std::vector<double>& y,
                         const std::vector<double>& x, int yAxis)
{
    CZynChartSeries& series = *chart.CreateAndAddSeries(name, CZynColor(), ZYN_CHART_TYPE_SIMPLE, ZYN_CHART_LINE);
    series.m_format.m_seriesFormat.m_outlineFormat.m_dblWidth = 2;
    if (yAxis != ZynAxisY)
        series.SetRelatedAxis(chart.GetChartAxis(yAxis), 1);
    series.SetReadableColors(HaveChartsDarkGround());
    series.AddDataPointObjects(y, x.empty() ? nullptr : &x);
    return series;
}

}
