#include "charts/PaperColors.h"

#include "charts/ZynChartVisualObject.h"
#include "charts/series/ZynChartSeries.h"
#include "core/ZynValueScope.h"

// The data table keeps the colour of every second row.
static void ForgetTableColors(CZynChartVisualObject& chart)
{
    if (!chart.m_dataTableFormat.m_bUserAlternateBrush)
        chart.m_dataTableFormat.m_brAlternate.Empty();
}

// A chart that has colours of its own keeps them, and on a dark ground of its own the theme's can be read.
BOOL PaperColors::AreWanted(const CZynChartVisualObject& chart)
{
    const CZynBrush& ground = chart.m_chartAreaFormat.m_brFill;
    return chart.m_theme.m_bVisualManagerColors && (ground.IsFullyEmpty() || !ground.GetColor().IsDark());
}

PaperColors::PaperColors(CZynChartVisualObject& chart) : m_chart(chart)
{
    if (!AreWanted(chart))
        return;
    for (CZynChartSeries* series : chart.GetAllSeries())
        for (CZynBrush* brush : series->GetBrushesForDark())
            m_seriesBrushes.emplace_back(brush, std::exchange(*brush, CZynBrush()));
    CZynChartTheme& theme = chart.m_theme;
    m_screenColors = std::make_unique<CZynChartColors>(theme);
    const CZynColor white(1, 1, 1);
    const CZynValueScope own(theme.m_bVisualManagerColors, FALSE);
    theme.SetBaseColors(white, CZynColor::FromRRGGBB(0xABABAB), CZynColor::FromRRGGBB(0x202020), {}, white, 0.08,
                        FALSE);
    ForgetTableColors(chart);
}

PaperColors::~PaperColors()
{
    if (!m_screenColors)
        return;
    for (auto& [brush, screen] : m_seriesBrushes)
        *brush = screen;
    static_cast<CZynChartColors&>(m_chart.m_theme) = *m_screenColors;
    ForgetTableColors(m_chart);
}
