// What goes with a chart's series: labels that make way, error bars, a table, gaps in a scale.

#include <cmath>

#include "charts/formulas/ZynChartErrorBarsFormula.h"
#include "gallery/ChartBoard.h"

namespace
{

using gallery::AddLine;

// Four charts in two rows of two, each showing one extra.
class Extras : public gallery::ChartBoard
{
public:
    // The base can't call Fill while it is constructed, as it is pure virtual there, so the first
    // filling is done here. Later ones come from the base when the theme changes.
    explicit Extras(CWnd* parent) : ChartBoard(parent) { Extras::Fill(); }

private:
    static constexpr int Width = 480, Height = 330;

    // Turns a cell into pixels of 96 DPI: column 1, row 1 starts at 480, 330. No chart made here
    // has a legend.
    CZynChartVisualObject& At(int column, int row, const char16_t* title)
    {
        CZynChartVisualObject& chart = Add(column * Width, row * Height, Width, Height, title);
        chart.m_nLegendPosition = ZynLegendNone;
        return chart;
    }

    // Called again after the former charts are gone, so it has to build everything from nothing
    // and keep no references.
    void Fill() override
    {
        CZynChartVisualObject& labels = At(0, 0, u"Labels make way for each other");
        for (int which = 0; which < 3; ++which) {
            std::vector<double> values;
            // The curves swing by 2.5 but lie only 0.8 apart, so they come close and cross, and
            // their labels have to make way. At the first point they are at about 6.0, 8.0 and
            // 9.7.
            for (int i = 0; i < 9; ++i)
                values.push_back(6 + 2.5 * std::sin(i * 0.9 + which * 0.5) + which * 0.8);
            CZynChartSeries& series = AddLine(labels, which == 0 ? u"One" : which == 1 ? u"Two" : u"Three", values);
            CZynChartDataLabelOptions& options = series.m_format.m_dataLabelFormat.m_options;
            options.m_bShown = TRUE;
            options.m_bFrame = FALSE;
            options.m_dblDistance = 8;
            options.m_strValueFormat = u"%.1f";
            options.m_dblAngle = 0;
            series.m_format.m_markerFormat.m_bShowMarker = TRUE;
            series.m_format.m_markerFormat.m_nMarkerSize = 5;
        }

        CZynChartVisualObject& framed = At(1, 0, u"Labels with boxes and connectors");
        CZynChartSeries& boxed = AddLine(framed, u"Boxes", {3, 5, 4, 7, 8, 6, 9});
        boxed.m_format.m_dataLabelFormat.m_options.m_bShown = TRUE;
        boxed.m_format.m_dataLabelFormat.m_brText.Empty(); // it stands in a light box

        CZynChartVisualObject& errors = At(0, 1, u"Measured, with the deviation");
        errors.SetChartType(ZYN_CHART_COLUMN, ZYN_CHART_TYPE_SIMPLE, FALSE);
        CZynChartSeries& bars = *errors.CreateAndAddSeries(u"Measured");
        bars.m_format.m_seriesFormat.m_outlineFormat.m_dblWidth = 0;
        bars.AddDataPointObjects({12, 19, 15, 24, 21});
        CZynChartErrorBarsFormula deviation;
        deviation.m_nErrorBarsType = ZYN_ERROR_BARS_PERCENT;
        // A percentage makes the bars grow with the values: the deviation is 1.44 for 12 and 2.88
        // for 24.
        deviation.m_dblPercent = 12;
        bars.CreateErrorBars(deviation, -1);

        CZynChartVisualObject& table = At(1, 1, u"Visitors, thousands");
        table.SetChartType(ZYN_CHART_COLUMN, ZYN_CHART_TYPE_SIMPLE, FALSE);
        struct Row {
            const char16_t* name;
            std::vector<double> values;
        };
        // Both rows have six values, one for each of the months set below as category texts.
        for (const Row& row :
             {Row{u"Museum", {12.5, 14, 19.25, 22, 31, 28}}, Row{u"Castle", {4, 6.5, 11, 18, 25, 27.75}}}) {
            CZynChartSeries& series = *table.CreateAndAddSeries(row.name);
            series.m_format.m_seriesFormat.m_outlineFormat.m_dblWidth = 0;
            series.AddDataPointObjects(row.values);
        }
        // The cast isn't checked at run time; it holds only as long as the axis with this id is a
        // CZynChartAxisX.
        static_cast<CZynChartAxisX*>(table.GetChartAxis(ZynAxisX))->categoryTexts = {u"Jan", u"Feb", u"Mar",
                                                                                     u"Apr", u"May", u"Jun"};
        // With the legend off, the keys in the table are what links the colours of the columns to
        // the names.
        table.m_dataTableFormat.m_bLegendKeys = TRUE;
        table.ShowDataTable(TRUE);
    }
};

// The size is that of two cells by two, 2 * 480 by 2 * 330, and has to change with Width and
// Height.
gallery::Page page(
    u"ChartExtras", [](HWND window) { gallery::Show<Extras>(CWnd::FromHandle(window)); }, 960, 660);

}
