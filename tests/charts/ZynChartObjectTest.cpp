#include "charts/objects/ZynChartObject.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartSeries.h"
#include "drawing/ReadableColor.h"
#include "support/RecordingManager.h"
#include "support/Support.h"

namespace
{

class ZynChartObjectTest : public testing::Test
{
protected:
    ZynChartObjectTest()
    {
        chart.m_nLegendPosition = ZynLegendNone;
        chart.CreateAndAddSeries(u"Level", CZynColor(), 0, ZYN_CHART_LINE)
            ->AddDataPointObjects({10, 40, 20, 30, 60}, &xValues);
    }
    template <class Object>
    Object& Add(int mode, const CZynRect& coordinates, const char16_t* text = u"")
    {
        auto* object = new Object;
        object->m_nCoordinateMode = mode;
        object->m_coordinates = coordinates;
        object->m_strText = text;
        chart.AddChartObject(object);
        return *object;
    }
    void Draw()
    {
        const CZynRect rect(0, 600, 0, 400);
        chart.SetRect(rect);
        chart.SetDirty(TRUE);
        manager.calls.clear();
        chart.OnDraw(&manager, rect, ZynDrawBoth);
        EXPECT_EQ(manager.clipCount, 0);
    }
    CZynChartAxis& X() { return *chart.GetChartAxis(ZynAxisX); }
    CZynChartAxis& Y() { return *chart.GetChartAxis(ZynAxisY); }

    const std::vector<double> xValues{1, 2, 3, 4, 5};
    RecordingManager manager;
    CZynChartVisualObject chart;
};

constexpr double U = ZynUnset;

TEST_F(ZynChartObjectTest, RangesReachToTheEndsOfTheAxes)
{
    auto& days = Add<CZynChartRangeObject>(ZynObjectValues, {2, 4, U, U}, u"Holidays");
    auto& from = Add<CZynChartRangeObject>(ZynObjectValues, {3, U, U, U});
    auto& level = Add<CZynChartLineObject>(ZynObjectValues, {U, U, 30, 30}, u"Limit");
    for (const BOOL isReversed : {FALSE, TRUE}) {
        X().isReversed = isReversed;
        Draw();
        const CZynRect plot = X().GetAxisPlotRect();
        CZynRect range = days.m_rectScreen;
        range.NormalizeRect();
        EXPECT_EQ(range.left, std::min(X().ValueToPoint(2), X().ValueToPoint(4)));
        EXPECT_EQ(range.right, std::max(X().ValueToPoint(2), X().ValueToPoint(4)));
        EXPECT_EQ(range.top, plot.top);
        EXPECT_EQ(range.bottom, plot.bottom);
        range = from.m_rectScreen;
        range.NormalizeRect();
        EXPECT_EQ(range.left, X().ValueToPoint(3));
        EXPECT_EQ(range.right, plot.right);
        range = level.m_rectScreen;
        range.NormalizeRect();
        EXPECT_EQ(range, CZynRect(plot.left, plot.right, Y().ValueToPoint(30), Y().ValueToPoint(30)));
    }
}

TEST_F(ZynChartObjectTest, LyingBarsTurnTheValues)
{
    chart.SetChartType(ZYN_CHART_BAR, ZYN_CHART_TYPE_SIMPLE, FALSE);
    auto& box = Add<CZynChartObject>(ZynObjectValues, {2, 4, 50, 20});
    Draw();
    CZynRect rect = box.m_rectScreen;
    rect.NormalizeRect();
    EXPECT_EQ(rect.left, Y().ValueToPoint(20));
    EXPECT_EQ(rect.right, Y().ValueToPoint(50));
    EXPECT_EQ(rect.top, std::min(X().ValueToPoint(2), X().ValueToPoint(4)));
    EXPECT_EQ(rect.bottom, std::max(X().ValueToPoint(2), X().ValueToPoint(4)));
}

TEST_F(ZynChartObjectTest, Places)
{
    auto& percent = Add<CZynChartObject>(ZynObjectPercent, {10, 10, 10, 10});
    auto& corner = Add<CZynChartTextObject>(ZynObjectPixels, {U, 10, U, 10}, u"abcd");
    auto& sized = Add<CZynChartObject>(ZynObjectOffsetAndSize, {20, 90, 30, 40});
    auto& callout = Add<CZynChartTextObject>(ZynObjectCallout, {3, 50, 30, 90}, u"abcd");
    auto& mark = Add<CZynChartAxisMarkObject>(ZynObjectAxisMarkOutside, {U, U, 30, 0}, u"30");
    auto& hidden = Add<CZynChartAxisMarkObject>(ZynObjectAxisMarkOutside, {U, U, 3000, 0}, u"3000");
    Draw();
    EXPECT_EQ(percent.m_rectScreen, CZynRect(60, 540, 40, 360));
    EXPECT_EQ(corner.m_rectScreen, CZynRect(590 - 24 - 6, 590, 390 - 16 - 6, 390)); // 4 characters and the padding
    EXPECT_EQ(sized.m_rectScreen, CZynRect(20, 110, 30, 70));
    EXPECT_EQ(callout.m_rectScreen.CenterPoint().x, X().ValueToPoint(3) + 50);
    EXPECT_EQ(callout.m_rectScreen.CenterPoint().y, Y().ValueToPoint(30));
    EXPECT_EQ(mark.m_rectScreen.right, Y().lineStart.x);
    EXPECT_EQ(mark.m_rectScreen.CenterPoint().y, Y().ValueToPoint(30));
    EXPECT_TRUE(hidden.m_rectScreen.IsRectEmpty());
    EXPECT_EQ(manager.FindText(u"3000"), CZynRect());

    // At the edge a text moves in instead of being cut.
    callout.m_coordinates = {5, 50, 60, 45};
    mark.m_strText = u"The water is rising";
    Draw();
    for (const CZynChartObject* object :
         {static_cast<CZynChartObject*>(&callout), static_cast<CZynChartObject*>(&mark)}) {
        CZynRect inside;
        inside.IntersectRect(object->m_rectScreen, object->m_rectReference);
        EXPECT_EQ(inside, object->m_rectScreen);
        EXPECT_GT(inside.Width(), 0);
    }
}

TEST_F(ZynChartObjectTest, TextsStandOutFromTheFillOfTheirObject)
{
    auto& dark = Add<CZynChartTextObject>(ZynObjectPercent, {10, 10, 10, 10}, u"dark");
    dark.m_format.m_brFill.SetColor(CZynColor(RGB(0, 0, 0)), 0.9);
    auto& light = Add<CZynChartTextObject>(ZynObjectPercent, {10, 10, 60, 10}, u"light");
    light.m_format.m_brFill.SetColor(CZynColor(RGB(255, 255, 255)));
    Draw();
    int found = 0;
    for (const auto& call : manager.calls) {
        if (call.text != u"dark" && call.text != u"light")
            continue;
        ++found;
        const COLORREF ground = call.text == u"dark" ? RGB(26, 26, 26) : RGB(255, 255, 255);
        EXPECT_GE(GetContrast(call.color.ToCOLORREF(), ground), ReadableContrast);
    }
    EXPECT_EQ(found, 2);
}

TEST_F(ZynChartObjectTest, LabelsInBoxesStandOutFromThemOnADarkGround)
{
    CZynChartSeries& series = *chart.GetSeries(0);
    series.m_format.m_dataLabelFormat.m_options.m_bShown = TRUE;
    series.SetDataPointText(1, u"high");
    series.SetReadableColors(TRUE);
    Draw();
    CZynChartSeriesBrushes brushes;
    series.GetColors(brushes, 1);
    const COLORREF box = brushes[ZynSeriesLabel].GetColor().ToCOLORREF();
    const auto getColor = [this] {
        const auto label = std::ranges::find(manager.calls, u"high", [](const auto& call) { return call.text; });
        return label != manager.calls.end() ? label->color.ToCOLORREF() : CLR_INVALID;
    };
    EXPECT_GE(GetContrast(getColor(), box), ReadableContrast);
    constexpr COLORREF Orange = RGB(255, 140, 0);
    series.m_format.m_dataLabelFormat.m_brText.SetColor(CZynColor(Orange));
    Draw();
    EXPECT_EQ(getColor(), Orange); // chosen for the text, it stays
}

TEST_F(ZynChartObjectTest, LabelsStandOutFromTheBarThatTheyLieIn)
{
    chart.RemoveSeries(-1);
    CZynChartSeries& bars = *chart.CreateAndAddSeries(u"Level", CZynColor(), ZYN_CHART_TYPE_STACKED, ZYN_CHART_COLUMN);
    bars.AddDataPoint(50);
    bars.SetDataPointText(0, u"50");
    bars.m_format.m_dataLabelFormat.m_options.m_bShown = TRUE;
    bars.m_format.m_dataLabelFormat.m_options.m_bFrame = FALSE;
    bars.m_format.m_dataLabelFormat.m_options.m_nPosition = CZynChartDataLabelOptions::Center;
    Draw();
    CZynChartSeriesBrushes brushes;
    bars.GetColors(brushes, 0);
    const COLORREF bar = brushes[ZynSeriesFill].GetColor().ToCOLORREF();
    const CZynRect place = bars.GetDataPointLabelRect(0);
    const auto getContrast = [&] {
        const auto label = std::ranges::find_if(manager.calls, [&](const auto& call) {
            return call.text == u"50" && place.PtInRect(call.rect.CenterPoint());
        });
        return label != manager.calls.end() ? GetContrast(label->color.ToCOLORREF(), bar) : 0;
    };
    EXPECT_GE(getContrast(), ReadableContrast);
    bars.SetReadableColors(TRUE); // those of the lines are for the ground of the chart
    Draw();
    EXPECT_GE(getContrast(), ReadableContrast);
}

TEST_F(ZynChartObjectTest, LabelsStandOutFromTheAreaThatTheyLieOn)
{
    chart.RemoveSeries(-1);
    std::vector<CZynChartSeries*> areas;
    for (const double value : {30.0, 50.0}) {
        areas.push_back(chart.CreateAndAddSeries(u"Level", CZynColor(), ZYN_CHART_TYPE_STACKED, ZYN_CHART_AREA));
        for (int i = 0; i < 12; ++i)
            areas.back()->AddDataPoint(value);
    }
    areas[0]->SetDataPointText(1, u"30");
    CZynChartDataLabelFormat& format = areas[0]->m_format.m_dataLabelFormat;
    format.m_options.m_bShown = TRUE;
    format.m_options.m_bFrame = FALSE;
    format.m_options.m_dblDistance = 100; // past the next points
    const auto getColor = [&] {
        Draw();
        const CZynRect place = areas[0]->GetDataPointLabelRect(1);
        const auto label = std::ranges::find_if(manager.calls, [&](const auto& call) {
            return call.text == u"30" && place.PtInRect(call.rect.CenterPoint());
        });
        return label != manager.calls.end() ? label->color.ToCOLORREF() : CLR_INVALID;
    };
    CZynChartSeriesBrushes brushes;
    areas[1]->GetColors(brushes, -1); // it is above the point
    const COLORREF ground = brushes[ZynSeriesFill].GetColor().ToCOLORREF();
    EXPECT_GE(GetContrast(getColor(), ground), ReadableContrast);
    areas[0]->SetReadableColors(TRUE);
    EXPECT_GE(GetContrast(getColor(), ground), ReadableContrast);
    format.m_brText.SetColor(CZynColor(ground));
    EXPECT_EQ(getColor(), ground); // chosen for the text, it stays
}

// Those of the theme's darkest series could hardly be read on a dark chart.
TEST_F(ZynChartObjectTest, LabelsOfADarkLineStandOutFromADarkChart)
{
    chart.m_plotAreaFormat.m_brFill.SetColor(CZynColor(RGB(58, 58, 58)));
    CZynChartSeries& line = *chart.CreateAndAddSeries(u"Online", CZynColor(), ZYN_CHART_TYPE_SIMPLE, ZYN_CHART_LINE);
    line.m_format.m_seriesFormat.m_outlineFormat.m_brLine.SetColor(CZynColor(RGB(0, 90, 130)));
    line.m_format.m_dataLabelFormat.m_brText = line.m_format.m_seriesFormat.m_outlineFormat.m_brLine;
    line.m_format.m_dataLabelFormat.m_options.m_bShown = TRUE;
    line.m_format.m_dataLabelFormat.m_options.m_bFrame = FALSE;
    line.AddDataPoint(20);
    line.SetDataPointText(0, u"twenty");
    Draw();
    const auto label = std::ranges::find(manager.calls, u"twenty", [](const auto& call) { return call.text; });
    ASSERT_NE(label, manager.calls.end());
    EXPECT_GE(GetContrast(label->color.ToCOLORREF(), RGB(58, 58, 58)), 3);
}

// They were white on white where they reach beyond all slices.
TEST_F(ZynChartObjectTest, LabelsStandOutFromTheSlicesThatTheyLieOn)
{
    for (const int category : {ZYN_CHART_PYRAMID, ZYN_CHART_PIE}) {
        chart.RemoveSeries(-1);
        chart.SetChartType(category, ZYN_CHART_TYPE_SIMPLE, FALSE);
        CZynChartSeries& slices = *chart.CreateAndAddSeries(u"Shares");
        for (const double value : {50, 40, 10})
            slices.AddDataPoint(value);
        slices.SetDataPointText(0, u"50");
        slices.SetDataPointText(2, u"a text that is wider than its slice");
        CZynChartDataLabelOptions& options = slices.m_format.m_dataLabelFormat.m_options;
        options.m_bShown = TRUE;
        options.m_bFrame = FALSE;
        options.m_nPosition = CZynChartDataLabelOptions::Center;
        Draw();
        for (const int index : {0, 2}) {
            CZynChartSeriesBrushes brushes;
            slices.GetColors(brushes, index);
            const CZynRect place = slices.GetDataPointLabelRect(index);
            std::vector<RecordingManager::Call> parts;
            std::ranges::copy_if(manager.Find(RecordingManager::Text), std::back_inserter(parts),
                                 [&](const auto& call) { return place.PtInRect(call.rect.CenterPoint()); });
            ASSERT_EQ(parts.size(), index == 2 ? 3u : 1u);
            const COLORREF middle = parts[parts.size() / 2].color.ToCOLORREF();
            EXPECT_GE(GetContrast(middle, brushes[ZynSeriesFill].GetColor().ToCOLORREF()), ReadableContrast);
            if (index == 2 && category == ZYN_CHART_PYRAMID) {
                EXPECT_EQ(parts[0].color, brushes[ZynSeriesLabelText].GetColor());
            }
        }
    }
}

// Labels of one area lie on those in front of it, and over their edges.
TEST_F(ZynChartObjectTest, LabelsStandOutOnBothSidesOfAnEdge)
{
    chart.RemoveSeries(-1);
    CZynChartSeries& area =
        *chart.CreateAndAddSeries(u"Level", CZynColor(RGB(60, 40, 160)), ZYN_CHART_TYPE_SIMPLE, ZYN_CHART_AREA);
    for (const double value : {0, 50, 100, 100})
        area.AddDataPoint(value);
    area.SetDataPointText(1, u"half way up");
    CZynChartDataLabelOptions& options = area.m_format.m_dataLabelFormat.m_options;
    options.m_bShown = TRUE;
    options.m_bFrame = FALSE;
    options.m_nPosition = CZynChartDataLabelOptions::Center;
    Draw();
    std::vector<RecordingManager::Call> parts;
    std::ranges::copy_if(manager.calls, std::back_inserter(parts),
                         [](const auto& call) { return call.text == u"half way up"; });
    ASSERT_EQ(parts.size(), 2u);
    CZynChartSeriesBrushes brushes;
    area.GetColors(brushes, -1);
    EXPECT_EQ(parts[0].color, brushes[ZynSeriesLabelText].GetColor());
    EXPECT_GE(GetContrast(parts[1].color.ToCOLORREF(), brushes[ZynSeriesFill].GetColor().ToCOLORREF()),
              ReadableContrast);
}

// "100" was read as "0" where only the middle of the text lies in the column.
TEST_F(ZynChartObjectTest, LabelsWiderThanTheirColumnCanBeReadBesideIt)
{
    chart.RemoveSeries(-1);
    CZynChartSeries& bars = *chart.CreateAndAddSeries(u"Level", CZynColor(), ZYN_CHART_TYPE_SIMPLE, ZYN_CHART_COLUMN);
    for (int i = 0; i < 12; ++i)
        bars.AddDataPoint(1234567);
    bars.m_format.m_dataLabelFormat.m_options.m_bShown = TRUE;
    bars.m_format.m_dataLabelFormat.m_options.m_bFrame = FALSE;
    bars.m_format.m_dataLabelFormat.m_options.m_nPosition = CZynChartDataLabelOptions::Center;
    Draw();
    CZynChartSeriesBrushes brushes;
    bars.GetColors(brushes, 0);
    const CZynRect place = bars.GetDataPointLabelRect(0);
    std::vector<RecordingManager::Call> texts;
    std::ranges::copy_if(manager.Find(RecordingManager::Text), std::back_inserter(texts),
                         [&](const auto& call) { return place.PtInRect(call.rect.CenterPoint()); });
    ASSERT_EQ(texts.size(), 3u);
    for (const int end : {0, 2})
        EXPECT_EQ(texts[end].color, brushes[ZynSeriesLabelText].GetColor());
    EXPECT_NE(texts[1].color, texts[0].color);
    EXPECT_LE(texts[1].clip.Width(), bars.GetDataPointScreenRect(0).Width());
}

TEST_F(ZynChartObjectTest, MarksInsideStandInThePlotWhereverTheAxisIs)
{
    auto& atY = Add<CZynChartAxisMarkObject>(ZynObjectAxisMarkInside, {U, U, 30, 0}, u"30");
    auto& atX = Add<CZynChartAxisMarkObject>(ZynObjectAxisMarkInside, {3, U, U, 0}, u"3");
    for (int way = 0; way < 4; ++way) {
        X().isReversed = way & 1;
        Y().isReversed = way & 2;
        Draw();
        for (const auto* mark : {&atY, &atX})
            EXPECT_TRUE(X().GetAxisPlotRect().PtInRect(mark->m_rectScreen.CenterPoint())) << way;
        for (auto* mark : {&atY, &atX})
            mark->m_nCoordinateMode = ZynObjectAxisMarkOutside;
        Draw();
        for (auto* mark : {&atY, &atX}) {
            EXPECT_FALSE(X().GetAxisPlotRect().PtInRect(mark->m_rectScreen.CenterPoint())) << way;
            mark->m_nCoordinateMode = ZynObjectAxisMarkInside;
        }
    }
}

TEST_F(ZynChartObjectTest, LinesAreHitWhereTheyAre)
{
    auto& line = Add<CZynChartLineObject>(ZynObjectValues, {2, 3, 20, 30});
    line.m_nId = 12;
    line.m_strToolTip = u"Slope";
    Draw();
    const CZynPoint from(X().ValueToPoint(2), Y().ValueToPoint(20)), to(X().ValueToPoint(3), Y().ValueToPoint(30));
    EXPECT_TRUE(line.HitTest((from + to) / 2));
    EXPECT_FALSE(line.HitTest((from + to) / 2 + CZynPoint(0, 20)));
    EXPECT_FALSE(line.HitTest(to + (to - from))); // further on in the same direction

    CZynChartHitInfo hit;
    EXPECT_TRUE(chart.HitTestWithMask((from + to) / 2, &hit, ZynChartHitChartObject));
    EXPECT_EQ(hit.m_pObject, &line);
    EXPECT_EQ(hit.m_nIndex1, 12);
    chart.m_dwToolTipHitMask = ZynChartHitChartObject;
    CString text, description;
    EXPECT_TRUE(chart.GetToolTip((from + to) / 2, text, description));
    EXPECT_EQ(text, u"Slope");
    chart.m_lastHit = hit;
    chart.RemoveChartObject(&line);
    EXPECT_FALSE(chart.m_lastHit.m_pObject);
}

TEST_F(ZynChartObjectTest, ValuesThatAreNoPlaceDrawNothing)
{
    X().isLogarithmic = TRUE;
    for (double value : {-5.0, 0.0, double(NAN), double(INFINITY), 1e300})
        Add<CZynChartLineObject>(ZynObjectValues, {value, 3, value, 20});
    Draw();
    for (const RecordingManager::Call& call : manager.calls)
        EXPECT_TRUE(std::isfinite(call.rect.left) && std::abs(call.rect.left) < 1e7) << call.rect.left;
}

}
