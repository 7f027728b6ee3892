// What one draws into a chart oneself: lines, ranges, texts that point at something, marks at an axis, pictures.

#include <cmath>
#include <cstring>

#include "charts/objects/ZynChartObject.h"
#include "gallery/ChartBoard.h"
#include "gallery/SvgPictures.h"

namespace
{

using gallery::AddLine;

const CZynColor Red = CZynColor::FromRRGGBB(0xFF8057), Green = CZynColor::FromRRGGBB(0x12D2B1),
                Sky = CZynColor::FromRRGGBB(0x2AB3EB);

// Creates an object, hands it to the chart and returns it, so that the caller can go on with its
// format. The first two numbers of the coordinates belong to the horizontal direction or the X
// axis, the last two to the vertical direction or the Y axis; the mode decides how they are read.
// With ZynObjectOffsetAndSize, {20, 90, 170, 40} is a box 90 wide and 40 high, 20 across and 170
// down.
template <class Object>
Object& AddObject(CZynChartVisualObject& chart, int mode, const CZynRect& coordinates, const char16_t* text = u"")
{
    auto* object = new Object;
    object->m_nCoordinateMode = mode;
    object->m_coordinates = coordinates;
    object->m_strText = text;
    chart.AddChartObject(object);
    return *object;
}

class Objects : public gallery::ChartBoard
{
public:
    explicit Objects(CWnd* parent) : ChartBoard(parent) { Objects::Fill(); }

private:
    void Fill() override
    {
        CZynChartVisualObject& prices = At(0, 0, u"Price of a barrel");
        std::vector<double> values;
        // The two sines add up to at most 12 either way, so the prices stay between 58 and 82 and
        // the limit at 75 lies within their reach.
        for (int i = 0; i < 60; ++i)
            values.push_back(70 + 9 * std::sin(i * 0.13) + 3 * std::sin(i * 0.71));
        AddLine(prices, u"Price", values);
        // Only the X pair is set, so the range is bounded by 20 and 32 and by no value on the
        // other axis.
        AddObject<CZynChartRangeObject>(prices, ZynObjectValues, {20, 32, ZynUnset, ZynUnset})
            .m_format.m_brFill.SetColor(Sky, 0.15);
        auto& limit = AddObject<CZynChartLineObject>(prices, ZynObjectValues, {ZynUnset, ZynUnset, 75, 75});
        limit.m_format.m_outlineFormat.m_brLine.SetColor(Red);
        limit.m_format.m_outlineFormat.m_strokeStyle.SetDashStyle(ZynDashDash);
        // Repeats the value and the colour of the limit line, so that the two read as one. If the
        // limit moves, the coordinate and the text here have to move with it.
        auto& mark =
            AddObject<CZynChartAxisMarkObject>(prices, ZynObjectAxisMarkOutside, {ZynUnset, ZynUnset, 75, 0}, u"75");
        mark.m_format.m_brFill.SetColor(Red);
        mark.m_format.m_brText.SetColor(RGB(32, 32, 32));
        mark.m_format.m_szContentPadding = {4, 0};
        // The first and third numbers name the point that the text refers to. Categories count
        // from 1 and the vector from 0, so category 11 goes with values[10], and 60 with
        // values[59]. Reading the height from the vector keeps the callout on the line when the
        // formula changes.
        AddCallout(prices, {11, 45, values[10], 150}, u"Strike at the harbour");
        AddCallout(prices, {60, 60, values[59], 330}, u"Today");

        CZynChartVisualObject& boxes = At(1, 0, u"Places in the plot area");
        AddLine(boxes, u"Level", {3, 5, 4, 7, 8, 6, 9});
        // The string literals differ in length, but decay to pointers inside the tuples. All three
        // tuples so have one type, which a braced list in a loop needs.
        for (const auto& [mode, place, text] :
             {std::tuple(int(ZynObjectPercent), CZynRect(10, 60, 10, 70), u"Percent"),
              std::tuple(int(ZynObjectPixels), CZynRect(ZynUnset, 10, ZynUnset, 10), u"10 px from the corner"),
              std::tuple(int(ZynObjectOffsetAndSize), CZynRect(20, 90, 170, 40), u"90 x 40")}) {
            auto& box = AddObject<CZynChartObject>(boxes, mode, place, text);
            box.m_pXAxis = boxes.GetChartAxis(ZynAxisX);
            box.m_pYAxis = boxes.GetChartAxis(ZynAxisY);
            box.m_format.m_brFill.SetColor(Green, 0.25);
            box.m_format.m_outlineFormat.m_brLine.SetColor(Green);
            box.m_szCornerRadii = {4, 4};
            box.m_dblShadowOffset = 3;
        }

        CZynChartVisualObject& bars = At(0, 1, u"Bars that lie");
        bars.SetChartType(ZYN_CHART_BAR, ZYN_CHART_TYPE_SIMPLE, FALSE);
        bars.CreateAndAddSeries(u"People")->AddDataPointObjects({14, 22, 18, 31, 9});
        // Coordinates go by axis and not by direction on the screen: the 20 stays in the second
        // pair, that of the values, although the bars lie. Only 22 and 31 get past this goal.
        auto& goal = AddObject<CZynChartLineObject>(bars, ZynObjectValues, {ZynUnset, ZynUnset, 20, 20});
        goal.m_format.m_outlineFormat.m_brLine.SetColor(Red);
        goal.m_format.m_outlineFormat.m_dblWidth = 2;
        // Set at 20.5, slightly beyond the line at 20, so that the word doesn't sit on it.
        AddObject<CZynChartTextObject>(bars, ZynObjectValues, {4.6, ZynUnset, ZynUnset, 20.5}, u"Goal");

        CZynChartVisualObject& picture = At(1, 1, u"With a picture");
        AddLine(picture, u"Wind", {12, 16, 15, 19, 24, 22, 27, 25});
        auto& image = AddObject<CZynChartObject>(picture, ZynObjectOffsetAndSize, {20, 48, 16, 48});
        image.m_pXAxis = picture.GetChartAxis(ZynAxisX);
        image.m_pYAxis = picture.GetChartAxis(ZynAxisY);
        image.m_bForeground = FALSE;
        CZynImage folder;
        // The picture is zero-terminated text, so strlen finds its length; the terminator isn't
        // counted in.
        folder.SetBuffer(reinterpret_cast<const BYTE*>(gallery::Folder), UINT(std::strlen(gallery::Folder)));
        // The size is scaled by hand to go with the 48 by 48 of the object. The factor 1.0 makes
        // it a double, since braces don't accept a narrowing conversion from an integer.
        folder.SetSize({S(48) * 1.0, S(48) * 1.0});
        image.m_format.m_brFill.SetImage(folder);
    }

    // Places a chart in a grid of cells of 480 by 320, so that column 1, row 1 starts at 480, 320.
    // The page is two cells wide and two high.
    CZynChartVisualObject& At(int column, int row, const char16_t* title)
    {
        CZynChartVisualObject& chart = Add(column * 480, row * 320, 480, 320, title);
        chart.m_nLegendPosition = ZynLegendNone;
        return chart;
    }

    // The brushes come from the chart's own theme, where the other objects have fixed colours, so
    // the callout goes with whatever background and text colour the chart has when it is added.
    static void AddCallout(CZynChartVisualObject& chart, const CZynRect& place, const char16_t* text)
    {
        auto& callout = AddObject<CZynChartTextObject>(chart, ZynObjectCallout, place, text);
        callout.m_bCallout = TRUE;
        callout.m_format.m_brFill = chart.m_theme.GetBrush(ZynBrushChartArea);
        callout.m_format.m_outlineFormat.m_brLine = chart.m_theme.GetBrush(ZynBrushObjectText);
    }
};

gallery::Page page(
    u"ChartObjects", [](HWND window) { gallery::Show<Objects>(CWnd::FromHandle(window)); }, 960, 640);

}
