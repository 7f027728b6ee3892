/*
 * Tests a legend that stands apart from its charts: how its columns are measured, how it keeps up
 * with series and charts that change or go, and how it scrolls. The first fixture draws the legend
 * into a recording manager and reads texts and sizes from there. The second one uses real windows,
 * for clicks, hiding and repainting. Changes to a chart reach the legend with the next drawing of
 * either, so the tests draw again before they compare texts.
 */
#include <algorithm>

#include "charts/ZynChartCtrl.h"
#include "charts/ZynChartLegendCtrl.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/legend/ZynChartLegendVisualObject.h"
#include "charts/series/ZynChartSeries.h"
#include "charts/view/ZynChartView.h"
#include "core/ZynMessages.h"
#include "support/Program.h"
#include "support/RecordingManager.h"
#include "support/Support.h"

namespace
{

class ZynChartLegendTest : public testing::Test
{
protected:
    // The names have clearly different lengths, because the widest one decides the width of its
    // column. The rectangle of 300 by 200 has room for all three rows.
    ZynChartLegendTest()
    {
        chart.SetChartTitle(u"Wages");
        for (const char16_t* name : {u"Baker", u"Candlestick maker", u"Smith"})
            Add(name);
        legend.AddChart(&chart);
        legend.SetRect({0, 300, 0, 200});
    }
    CZynChartSeries& Add(const char16_t* name)
    {
        CZynChartSeries& series = *chart.CreateAndAddSeries(name, CZynColor(), 0, ZYN_CHART_LINE);
        series.AddDataPointObjects({1, 2, 3});
        return series;
    }
    // Draws only the legend. A change that the legend learns of when the chart is drawn needs a
    // drawing of the chart first.
    void Draw()
    {
        legend.SetDirty(TRUE);
        manager.calls.clear();
        legend.OnDraw(&manager, legend.m_rect, ZynDrawBoth);
        EXPECT_EQ(manager.clipCount, 0);
    }

    RecordingManager manager;
    CZynChartVisualObject chart;
    // Declared last and so destroyed first, while the chart it points at still exists.
    CZynChartLegendVisualObject legend;
};

TEST_F(ZynChartLegendTest, ColumnsAreAlignedAndCentred)
{
    Draw();
    EXPECT_EQ(manager.GetTexts(), (std::vector<std::string>{"Baker", "Candlestick maker", "Smith"}));
    // Ends the test here if the number is wrong, since the entries are used by index below.
    ASSERT_EQ(legend.m_entries.size(), 3u);
    // The widest text with 6 pixels on both sides; the row is as high as a line with 3.
    EXPECT_EQ(legend.GetColumnWidth(1), 17 * 6 + 12);
    // 17 letters of 6 pixels are 102, and 12 more make 114. The cell must agree with its column.
    EXPECT_EQ(legend.m_entries[0]->GetCellWidth(1), 17 * 6 + 12);
    EXPECT_EQ(legend.m_szLegend.cy, 3 * (16 + 6));
    EXPECT_NEAR(legend.m_rectBox.CenterPoint().x, 150, 1);
    EXPECT_NEAR(legend.m_rectBox.CenterPoint().y, 100, 1);

    // A long title widens all columns alike; short rows reach to the end.
    legend.m_format.m_bTitle = TRUE;
    legend.m_strTitle = u"What people earn in a week";
    // Measured before the title is laid out, to see how much each column gains from it.
    const double keys = legend.GetColumnWidth(0), names = legend.GetColumnWidth(1);
    legend.InvalidateLayout();
    Draw();
    // The title has 26 letters, so 26 * 6 + 6 = 162 pixels, which is more than the key and the
    // names need together.
    EXPECT_EQ(legend.m_szLegend.cx, 26 * 6 + 6);
    EXPECT_NEAR(legend.GetColumnWidth(0) - keys, legend.GetColumnWidth(1) - names, 1e-9);
    // Adds a third column that no row has a cell for. The last cell of a row must then take these
    // 50 pixels too.
    legend.m_columnWidths.push_back(50);
    legend.m_entries[0]->AdjustCells();
    EXPECT_EQ(legend.m_entries[0]->GetCellWidth(1), legend.GetColumnWidth(1) + 50);
}

TEST_F(ZynChartLegendTest, TheNameOfTheChartLeavesRoomForThoseOfItsSeries)
{
    // At 6 pixels a letter the 44 letters want 264 pixels, more than the whole legend of 200.
    chart.SetChartTitle(u"What people earned in every week of the year");
    legend.m_format.m_bChartNames = TRUE;
    legend.SetRect({0, 200, 0, 200});
    Draw();
    // With chart names shown, the first column holds them and the second the keys, so what the box
    // has beyond these two is left for the names of the series.
    const double before = legend.GetColumnWidth(0) + legend.GetColumnWidth(1);
    EXPECT_GT(legend.GetColumnWidth(0), 30);
    EXPECT_GT(legend.m_rectBox.Width() - before, 30);
}

TEST_F(ZynChartLegendTest, OnlyNamesWithoutRoomEndInDots)
{
    // The longest name needs 114 pixels beside its key. That is too much for a legend of 150, but
    // fits into 300, where no name may be marked for trimming.
    for (const double width : {150.0, 300.0}) {
        legend.SetRect({0, width, 0, 200});
        Draw();
        for (int i = 0; i < 3; ++i)
            EXPECT_EQ(legend.m_entries[i]->m_cells[1]->m_format.m_textFormat.IsTrimming(), i == 1 && width == 150) << i;
    }
}

TEST_F(ZynChartLegendTest, HearsOfNamesWhenTheChartIsDrawn)
{
    const auto drawChart = [&] {
        chart.SetRect({0, 400, 0, 300});
        chart.SetDirty(TRUE);
        chart.OnDraw(&manager, chart.m_rect, ZynDrawBoth);
    };
    drawChart();
    Draw();
    // Written straight into the members, so the legend isn't told. It is the next drawing of the
    // chart that passes on the new name and the hidden series.
    chart.GetSeries(1)->m_strName = u"Tailor";
    chart.GetSeries(2)->m_bVisible = FALSE;
    drawChart();
    Draw();
    EXPECT_EQ(manager.GetTexts(), (std::vector<std::string>{"Baker", "Tailor"}));
}

TEST_F(ZynChartLegendTest, FollowsItsCharts)
{
    Draw();
    Add(u"Tailor");
    Draw();
    EXPECT_EQ(manager.GetTexts().size(), 4u);
    chart.GetSeries(0)->m_bInLegend = FALSE;
    // The member was written directly, so the legends have to be told by hand.
    chart.UpdateRelatedLegends();
    Draw();
    EXPECT_EQ(manager.GetTexts().size(), 3u);

    // Until the next drawing nothing points at the series that has gone.
    chart.RemoveSeries(1);
    for (const auto& entry : legend.m_entries)
        for (const auto& cell : entry->m_cells)
            EXPECT_FALSE(cell->m_pSeries);
    // A click between the removal and the next drawing lands on an entry without a series and must
    // do no harm.
    legend.OnMouseDown(ZynMouseLeft, legend.m_rectBox.CenterPoint());
    Draw();
    EXPECT_EQ(manager.GetTexts(), (std::vector<std::string>{"Smith", "Tailor"}));

    // The same chart can't be added twice.
    EXPECT_FALSE(legend.AddChart(&chart));
    {
        CZynChartVisualObject second;
        second.SetChartTitle(u"Prices");
        second.CreateAndAddSeries(u"Bread")->AddDataPoint(3.0);
        legend.m_format.m_bChartNames = TRUE;
        legend.AddChart(&second);
        Draw();
        EXPECT_EQ(manager.GetTexts(),
                  (std::vector<std::string>{"Wages", "Smith", "Wages", "Tailor", "Prices", "Bread"}));
        // Destroyed before the second chart, which must forget this legend. Then that chart goes
        // as well, and the fixture's legend must forget it in turn.
        CZynChartLegendVisualObject shortLived;
        shortLived.AddChart(&second);
    }
    Draw();
    // Two rows are left, each with the name of the chart and that of a series.
    EXPECT_EQ(manager.GetTexts().size(), 4u);
    EXPECT_TRUE(legend.RemoveChart(&chart));
    // The link is kept on both sides, so removing the chart has to clear the chart's list too.
    EXPECT_TRUE(chart.m_lstRelatedLegends.empty());
    Draw();
    EXPECT_TRUE(manager.GetTexts().empty());
}

TEST_F(ZynChartLegendTest, ScrollsWhatHasNoRoom)
{
    for (int i = 0; i < 10; ++i)
        Add(u"Another trade");
    legend.SetRect({0, 300, 0, 120}); // 100 for 13 rows of 22
    Draw();
    EXPECT_TRUE(legend.m_backButton.m_rect.IsRectEmpty());
    const CZynPoint forward = legend.m_forwardButton.m_rect.CenterPoint();
    EXPECT_TRUE(legend.OnMouseDown(ZynMouseLeft, forward));
    Draw();
    // One click moves the rows by half of the 100 pixels that are in view.
    EXPECT_EQ(legend.m_dblScrollOffset, -50);
    EXPECT_FALSE(legend.m_backButton.m_rect.IsRectEmpty());
    // Without a limit the eleven steps would reach -550. The offset stops at 100 - 286 = -186,
    // where the last row ends at the bottom, and the button disappears.
    for (int i = 0; i < 10; ++i) {
        legend.IsScrollPoint(1001, forward);
        Draw();
    }
    EXPECT_EQ(legend.m_dblScrollOffset, 100 - 13 * 22);
    EXPECT_TRUE(legend.m_forwardButton.m_rect.IsRectEmpty());

    // Rows above the box can't be hit, though they lie somewhere.
    EXPECT_FALSE(legend.FindCell({150, 5}));
    CZynChartLegendHitInfo hit;
    EXPECT_TRUE(legend.HitTest({150, 60}, &hit));
    EXPECT_EQ(hit.m_nHitCode, DWORD(ZynLegendHitCell));
    // Now all 286 pixels fit, so the offset must return to zero instead of leaving a gap below the
    // rows.
    legend.SetRect({0, 300, 0, 400});
    Draw();
    EXPECT_EQ(legend.m_dblScrollOffset, 0);
}

// These tests create real windows and therefore build on Program.
class ZynChartLegendCtrlTest : public Program
{
};

TEST_F(ZynChartLegendCtrlTest, TheOwnerMayKeepClicksForItself)
{
    CZynChartVisualObject chart;
    for (const char16_t* name : {u"Baker", u"Candlestick maker", u"Smith"})
        chart.CreateAndAddSeries(name)->AddDataPoint(1.0);
    test::TestWindow parent;
    CZynChartLegendCtrl control;
    control.CreateCtrl({0, 0, 200, 60}, CWnd::FromHandle(parent), 5);
    CZynChartLegendVisualObject& hosted = *control.GetLegend();
    hosted.m_nId = 7;
    hosted.AddChart(&chart);
    // The place of the scroll button is known only after a drawing.
    control.RedrawWindow();
    ASSERT_FALSE(hosted.m_forwardButton.m_rect.IsRectEmpty());
    const CZynPoint forward = hosted.m_forwardButton.m_rect.CenterPoint();

    // A nonzero answer of the owner keeps the click from the legend, and zero lets the legend
    // handle it.
    int answer = 1, hits = 0;
    // The handler refers to the variables themselves, so changing the answer later changes its
    // next reply. The message brings the id of the legend and a pointer to what was hit.
    parent.on[ZYLM_ON_CHART_LEGEND_MOUSE_DOWN] = [&](HWND, WPARAM wParam, LPARAM lParam) {
        EXPECT_EQ(wParam, 7u);
        hits += (reinterpret_cast<CZynChartLegendHitInfo*>(lParam)->m_nHitCode & ZynLegendHitScrollForward) != 0;
        return LRESULT(answer);
    };
    test::Click(control, int(forward.x), int(forward.y));
    EXPECT_EQ(hosted.m_dblScrollOffset, 0);
    answer = 0;
    test::Click(control, int(forward.x), int(forward.y));
    EXPECT_LT(hosted.m_dblScrollOffset, 0);
    // The owner hears of both clicks, also of the one that then scrolls.
    EXPECT_EQ(hits, 2);

    // The window may go while it tells of a click.
    parent.on[ZYLM_ON_CHART_LEGEND_MOUSE_DOWN] = [&](HWND, WPARAM, LPARAM) {
        control.DestroyWindow();
        return LRESULT(0);
    };
    test::Click(control, 20, 20);
    // The legend must notice after the message that its window is gone, and not go on with the
    // click.
    EXPECT_FALSE(control.GetSafeHwnd());
}

TEST_F(ZynChartLegendCtrlTest, AChartThatGoesIsNoLongerShown)
{
    // Held by a pointer, so that the chart can end before the control that shows it.
    auto chart = std::make_unique<CZynChartVisualObject>();
    chart->CreateAndAddSeries(u"Baker")->AddDataPoint(1.0);
    test::TestWindow parent;
    CZynChartLegendCtrl control;
    control.CreateCtrl({0, 0, 200, 60}, CWnd::FromHandle(parent), 5);
    control.GetLegend()->AddChart(chart.get());
    control.RedrawWindow();
    // Nothing waits to be painted at this point, so the request found below can only come from the
    // end of the chart.
    ASSERT_FALSE(control.GetUpdateRect(nullptr));
    chart.reset();
    EXPECT_TRUE(control.GetUpdateRect(nullptr));
}

TEST_F(ZynChartLegendCtrlTest, TheChartBesideAHiddenLegendHasItsRoom)
{
    test::TestWindow parent;
    auto* view = new CZynChartView; // it deletes itself
    view->Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 200, 100), CWnd::FromHandle(parent), 1);
    view->m_pLegendCtrl = view->CreateLegendCtrl();
    view->m_pLegendCtrl->CreateCtrl(CRect(), view, 2);
    view->m_pLegendCtrl->GetLegend()->AddChart(view->GetChart());
    // Asks the chart's window each time, as its width changes with the legend.
    const auto getWidth = [view] {
        CRect client;
        view->m_pChartCtrl->GetClientRect(client);
        return client.Width();
    };
    view->AdjustLayout(200, 100);
    const int beside = getWidth();
    EXPECT_LT(beside, 200);
    view->m_pLegendCtrl->ShowWindow(SW_HIDE);
    // The chart takes the full width as soon as the legend is hidden, with no further call of
    // AdjustLayout.
    EXPECT_EQ(getWidth(), 200);
    view->m_pLegendCtrl->ShowWindow(SW_SHOW);
    EXPECT_EQ(getWidth(), beside);
    view->DestroyWindow();
}

TEST_F(ZynChartLegendTest, APrintedChartAndItsLegendAreDarkOnWhiteWhateverTheTheme)
{
    const auto applyDarkTheme = [&](BOOL followsApplication) {
        // The base colors are set while the theme doesn't follow the application. Only afterwards
        // does it get the setting that is to be tested.
        chart.m_theme.m_bVisualManagerColors = FALSE;
        chart.m_theme.SetBaseColors(CZynColor::FromRRGGBB(0x292929), CZynColor::FromRRGGBB(0x7A7A7A),
                                    CZynColor::FromRRGGBB(0xC0C0C0), {}, CZynColor::FromRRGGBB(0x3A3A3A), 0.04, TRUE);
        chart.m_theme.m_bVisualManagerColors = followsApplication;
        chart.OnAfterLayoutUpdate();
        legend.UpdateColorsFromChart(TRUE, nullptr);
    };
    // Takes the first fill as the ground and asks that each text contrasts with it: dark on light
    // or light on dark. Returns whether the ground is light.
    const auto isDarkOnLight = [&](CZynBaseVisualObject& object, BOOL printing) {
        object.m_bPrinting = printing;
        manager.calls.clear();
        object.DrawWhole(&manager, CZynBrush());
        const auto fills = manager.Find(RecordingManager::Fill), texts = manager.Find(RecordingManager::Text);
        EXPECT_FALSE(fills.empty() || texts.empty());
        const BOOL isLight = fills[0].color.IsLight();
        for (const RecordingManager::Call& text : texts)
            EXPECT_EQ(text.color.IsDark(), isLight);
        return isLight;
    };
    chart.SetRect({0, 400, 0, 300});
    for (CZynBaseVisualObject* object :
         {static_cast<CZynBaseVisualObject*>(&chart), static_cast<CZynBaseVisualObject*>(&legend)}) {
        // A theme that follows the application turns light for paper. The third drawing shows that
        // printing leaves the colors of the screen as they were.
        applyDarkTheme(TRUE);
        EXPECT_FALSE(isDarkOnLight(*object, FALSE));
        EXPECT_TRUE(isDarkOnLight(*object, TRUE));
        EXPECT_FALSE(isDarkOnLight(*object, FALSE));
        // Colors that were chosen for this chart alone stay dark on paper as well.
        applyDarkTheme(FALSE);
        EXPECT_FALSE(isDarkOnLight(*object, TRUE));
    }
    applyDarkTheme(TRUE);
    const auto countLinesLike = [&](const CZynColor& color, BOOL printing) {
        // Called for its drawing, which leaves the recorded calls to be counted by color.
        isDarkOnLight(chart, printing);
        return std::ranges::count(manager.calls, color, &RecordingManager::Call::color);
    };
    CZynChartSeries& baker = *chart.GetSeries(0);
    baker.SetReadableColors(TRUE);
    // The line color that suits the dark ground. It must be found on the screen, be replaced on
    // paper, and come back in the same number afterwards.
    const CZynColor light = baker.m_format.m_seriesFormat.m_outlineFormat.m_brLine.GetColor();
    const auto onScreen = countLinesLike(light, FALSE);
    EXPECT_GT(onScreen, 0);
    EXPECT_EQ(countLinesLike(light, TRUE), 0) << "it would hardly be seen on paper";
    EXPECT_EQ(countLinesLike(light, FALSE), onScreen);

    // A dark blue fill that belongs to the chart itself is printed as it is, so the texts on it
    // must stay light.
    chart.m_chartAreaFormat.m_brFill = CZynBrush(CZynColor(RGB(0, 30, 90)));
    applyDarkTheme(TRUE);
    EXPECT_FALSE(isDarkOnLight(chart, TRUE)) << "on a ground of its own";
}

}
