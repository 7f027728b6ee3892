// Charts with depth: walls, rows behind each other, a surface in bands of height.

#include <cmath>

#include "charts/ZynChartDiagram3D.h"
#include "charts/axes/ZynChartAxisX.h"
#include "charts/series/ZynChartBarSeries.h"
#include "charts/series/ZynChartSurfaceSeries.h"
#include "gallery/ChartBoard.h"
#include "graphics/ZynEngine3D.h"

namespace
{

// The engine is a template argument, so that the same board can be registered once for each
// engine: a page takes a function without further arguments, and each instance has its engine
// built in.
template <int Engine>
class Charts3D : public gallery::ChartBoard
{
public:
    explicit Charts3D(CWnd* parent) : ChartBoard(parent) { Charts3D::Fill(); }

private:
    static constexpr int Width = 420, Height = 330;

    // Adds a chart in the given cell and sets its type before it touches the 3D diagram. The
    // result of GetDiagram3D is used unchecked, so the category has to be one of the 3D kinds, as
    // it is in each call below.
    CZynChartVisualObject& At(int column, int row, const char16_t* title, int category,
                              int type = ZYN_CHART_TYPE_SIMPLE)
    {
        CZynChartVisualObject& chart = Add(column * Width, row * Height, Width, Height, title);
        chart.SetChartType(category, type, FALSE);
        chart.m_plotAreaFormat.m_outlineFormat.m_dblWidth = 0;
        chart.GetDiagram3D()->SetRenderingType(Engine);
        chart.GetDiagram3D()->m_dwMouseRotationMask =
            CZynChartDiagram3D::MouseTurns | CZynChartDiagram3D::MouseTilts | CZynChartDiagram3D::MouseShowsHand;
        return chart;
    }

    static void AddVisitors(CZynChartVisualObject& chart)
    {
        struct Row {
            const char16_t* name;
            std::vector<double> values;
        };
        // Three series of five values, one for each of the five month names below. In the stacked
        // chart the values of a month add up: March reaches 12 + 4 + 7 = 23, July 31 + 25 + 19 =
        // 75.
        for (const Row& row : {Row{u"Museum", {12, 14, 19, 22, 31}}, Row{u"Castle", {4, 9, 14, 18, 25}},
                               Row{u"Garden", {7, 16, 23, 27, 19}}})
            chart.CreateAndAddSeries(row.name)->AddDataPointObjects(row.values);
        static_cast<CZynChartAxisX*>(chart.GetChartAxis(ZynAxisX))->categoryTexts = {u"Mar", u"Apr", u"May", u"Jun",
                                                                                     u"Jul"};
    }

    void Fill() override
    {
        AddVisitors(At(0, 0, u"Columns beside each other", ZYN_CHART_COLUMN_3D));
        AddVisitors(At(1, 0, u"Columns on each other", ZYN_CHART_COLUMN_3D, ZYN_CHART_TYPE_STACKED));
        AddVisitors(At(2, 0, u"Bars", ZYN_CHART_BAR_3D));
        AddVisitors(At(0, 1, u"Lines", ZYN_CHART_LINE_3D));
        AddVisitors(At(1, 1, u"Areas", ZYN_CHART_AREA_3D));

        CZynChartVisualObject& surface = At(2, 1, u"A surface", ZYN_CHART_SURFACE_3D);
        // The cast isn't checked. It relies on At having made this a surface chart, so that the
        // series created is a surface series.
        auto& heights = static_cast<CZynChartSurfaceSeries&>(*surface.CreateAndAddSeries(u"Heights"));
        heights.m_nColorMode = ZYN_SURFACE_COLORS_CUSTOM;
        // Eight colours for the eight levels set below, from dark blue for one end to yellow for
        // the other. Change the list and the level count together.
        heights.m_arCustomColors = {CZynColor::FromRRGGBB(0x33308A), CZynColor::FromRRGGBB(0x3A52CC),
                                    CZynColor::FromRRGGBB(0x0C82E8), CZynColor::FromRRGGBB(0x1F9FD8),
                                    CZynColor::FromRRGGBB(0x3CCFB4), CZynColor::FromRRGGBB(0x98DE92),
                                    CZynColor::FromRRGGBB(0xDCE480), CZynColor::FromRRGGBB(0xF3E27C)};
        heights.SetLevelCount(8);
        heights.m_bRangeLabels = TRUE;
        for (int z = 0; z < 24; ++z) {
            for (int x = 0; x < 24; ++x) {
                // The middle, 11.5, lies between the grid points 0 to 23, so the distance is never
                // 0; at x = z = 11 it is about 0.42. The 0.3 added to the divisor below also keeps
                // the quotient moderate near the middle: that point gets a height of about 5.7.
                const double distance = std::hypot(x - 11.5, z - 11.5) * 0.6;
                // The height goes first and X second. Z has no place in this call, so it is set
                // afterwards through the index that the call returns.
                const int index = heights.AddDataPoint(10 * std::sin(distance) / (distance + 0.3), double(x));
                heights.SetDataPointValue(index, z, ZYN_CHART_VALUE_Z);
            }
        }
    }
};

// Has the signature that a page wants, so that an instance of it can be passed as a plain function
// where the other galleries use a lambda.
template <int Engine>
void Show(HWND window)
{
    gallery::Show<Charts3D<Engine>>(CWnd::FromHandle(window));
}
// Both pages hold three columns of 420 and two rows of 330, so the engines can be compared picture
// by picture.
gallery::Page page(u"Charts3D", Show<ZynEngine3DPlain>, 1260, 660);
gallery::Page deepPage(u"Charts3DDepth", Show<ZynEngine3DOpenGL>, 1260, 660);

}
