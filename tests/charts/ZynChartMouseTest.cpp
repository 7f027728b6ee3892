#include "charts/ZynChartCtrl.h"
#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartPieSeries.h"
#include "charts/series/ZynChartStockSeries.h"
#include "core/ZynMessages.h"
#include "platform/host/MemoryDesktop.h"
#include "support/Hand.h"
#include "support/Program.h"
#include "support/RecordingManager.h"
#include "support/Support.h"
#include "visual/ZynVisualContainer.h"
#include "visual/ZynVisualContainerCtrl.h"

namespace
{

class ZynChartMouseTest : public Program
{
protected:
    ZynChartMouseTest() : control(new CZynChartCtrl)
    {
        control->CreateCtrl({0, 0, 500, 300}, CWnd::FromHandle(parent), 5);
        chart().m_nLegendPosition = ZynLegendNone;
        chart().m_bEnableZoom = chart().m_bEnablePan = chart().m_bEnableScroll = TRUE;
    }
    ~ZynChartMouseTest() override { control->DestroyWindow(); }
    CZynChartVisualObject& chart() { return *control->GetChart(); }
    CZynChartSeries& Add(int category, const std::vector<double>& y, const char16_t* name = u"")
    {
        CZynChartSeries& series = *chart().CreateAndAddSeries(name, CZynColor(), 0, category);
        series.AddDataPointObjects(y);
        return series;
    }
    void Paint()
    {
        control->Invalidate();
        control->UpdateWindow();
    }
    CZynChartAxis& X() { return *chart().GetChartAxis(ZynAxisX); }
    CZynChartAxis& Y() { return *chart().GetChartAxis(ZynAxisY); }
    POINT At(double x, double y) { return {LONG(X().ValueToPoint(x)), LONG(Y().ValueToPoint(y))}; }

    test::TestWindow parent{WS_OVERLAPPEDWINDOW | WS_VISIBLE, {50, 50, 700, 500}};
    std::unique_ptr<CZynChartCtrl> control;
};

TEST_F(ZynChartMouseTest, ARectangleZoomsToWhatItHolds)
{
    chart().m_mouseConfig.SetPreset(3);
    Add(ZYN_CHART_LINE, {0, 20, 40, 60, 80, 100});
    Paint();
    test::Drag(*control, At(2, 80), At(4, 40));
    Paint();
    EXPECT_NEAR(Y().shownMin, 40, 2);
    EXPECT_NEAR(Y().shownMax, 80, 2);
    EXPECT_GT(X().shownMin, 0.9);
    EXPECT_LT(X().shownMax, 5.1);

    // What loses the mouse is given up.
    const double low = Y().shownMin;
    const POINT from = At(3, 70);
    test::Move(*control, from.x, from.y);
    test::Press();
    EXPECT_TRUE(chart().m_bSelecting);
    test::Move(*control, from.x + 40, from.y + 40);
    ReleaseCapture();
    EXPECT_FALSE(chart().m_bSelecting);
    test::Release();
    Paint();
    EXPECT_EQ(Y().shownMin, low);
}

TEST_F(ZynChartMouseTest, WhatIsGrabbedFollowsTheMouse)
{
    chart().m_mouseConfig.SetPreset(1);
    Add(ZYN_CHART_LINE, {0, 20, 40, 60, 80, 100});
    Paint();
    Y().SetFixedDisplayRange(20, 60);
    chart().SetDirty(TRUE);
    Paint();
    const POINT from = At(3, 30);
    const double grabbed = Y().PointToValue({double(from.x), double(from.y)});
    test::Drag(*control, from, {from.x, from.y + 40});
    Paint();
    EXPECT_NEAR(Y().PointToValue({double(from.x), from.y + 40.0}), grabbed, 0.6);
}

TEST_F(ZynChartMouseTest, AFlatPieIsTurned)
{
    chart().SetChartType(ZYN_CHART_PIE, ZYN_CHART_TYPE_SIMPLE);
    auto& pie = static_cast<CZynChartPieSeries&>(Add(ZYN_CHART_PIE, {1, 1, 2}));
    Paint();
    const CZynPoint center = pie.GetDataPointScreenPoint(0, 6);
    const POINT right{LONG(center.x) + 60, LONG(center.y)}, below{LONG(center.x), LONG(center.y) + 60};
    test::Drag(*control, right, below);
    EXPECT_EQ(pie.m_nStartAngle, 0);
    chart().GetDiagram3D()->m_dwMouseRotationMask = CZynChartDiagram3D::MouseTurns;
    test::Drag(*control, right, below);
    EXPECT_NEAR(pie.m_nStartAngle, 90, 2);
}

// Some widths of the plot area let the units stay small while the range grows.
TEST_F(ZynChartMouseTest, TheWheelLeadsOutOfManyPointsAgain)
{
    chart().m_mouseConfig.SetPreset(1);
    CZynChartSeries& series = Add(ZYN_CHART_AREA, std::vector<double>(400, 5));
    for (const BOOL isIndexed : {FALSE, TRUE}) {
        series.SetIndexedX(isIndexed);
        for (const int width : {500, 501}) {
            chart().UnZoomAll(TRUE);
            control->SetWindowPos(nullptr, 0, 0, width, 300, SWP_NOZORDER);
            Paint();
            const double low = X().shownMin, high = X().shownMax;
            test::Move(*control, 250, 150);
            for (const int notch : {1, 1, 1, -1, -1, -1, -1}) {
                test::Wheel(notch);
                Paint();
            }
            EXPECT_EQ(X().shownMin, low) << width;
            EXPECT_EQ(X().shownMax, high) << width;
        }
    }
}

TEST_F(ZynChartMouseTest, TheWheelZoomsOverEachPane)
{
    chart().m_mouseConfig.SetPreset(1);
    CZynChartAxis* upper = Y().Split(50, 6);
    Add(ZYN_CHART_LINE, std::vector<double>(100, 5));
    Add(ZYN_CHART_LINE, std::vector<double>(100, 8)).SetRelatedAxis(upper, 1);
    Paint();
    for (CZynChartAxis* pane : {&Y(), upper}) {
        const double before = X().shownMax - X().shownMin;
        const CZynPoint middle = pane->GetAxisPlotRect().CenterPoint();
        test::Move(*control, int(middle.x), int(middle.y));
        test::Wheel(1);
        Paint();
        EXPECT_LT(X().shownMax - X().shownMin, before * 0.7);
    }
}

TEST_F(ZynChartMouseTest, ZoomingOutNeverShowsLess)
{
    chart().m_mouseConfig.SetPreset(1);
    Add(ZYN_CHART_LINE, {0, 20, 40, 60, 80, 100});
    Y().SetMajorUnit(0.5, TRUE); // more marks than the axis has room for
    Paint();
    const double low = Y().shownMin, high = Y().shownMax;
    for (const int notch : {-1, 1, 1, -1, -1, -1, -1}) {
        test::Move(*control, 250, 150);
        const double before = Y().shownMax - Y().shownMin;
        test::Wheel(notch);
        Paint();
        EXPECT_TRUE(notch > 0 || Y().shownMax - Y().shownMin >= before * 0.999);
    }
    EXPECT_EQ(Y().shownMin, low);
    EXPECT_EQ(Y().shownMax, high);
}

TEST_F(ZynChartMouseTest, ZoomedWindowsOfPointsFindBack)
{
    auto& stock = static_cast<CZynChartStockSeries&>(Add(ZYN_CHART_STOCK, {}));
    for (int i = 0; i < 12; ++i)
        stock.AddStockData({10.0 + i, 13.0 + i, 8.0 + i, 11.0 + i, COleDateTime(45000.0 + i)});
    Paint();
    const double low = X().shownMin, high = X().shownMax;
    X().Zoom(-5, {});
    Paint();
    EXPECT_GT(X().shownMax - X().shownMin, high - low);
    chart().UnZoomAll(TRUE);
    Paint();
    EXPECT_EQ(X().shownMin, low);
    EXPECT_EQ(X().shownMax, high);
}

TEST_F(ZynChartMouseTest, ASmallWindowLeavesNothingToScrollTo)
{
    Add(ZYN_CHART_LINE, {1, 7, 13, 22});
    Y().ShowScrollBar(TRUE);
    for (const int height : {300, 120, 300}) {
        control->SetWindowPos(nullptr, 0, 0, 500, height, SWP_NOMOVE | SWP_NOZORDER);
        Paint();
    }
    EXPECT_FALSE(Y().CanScroll());
}

TEST_F(ZynChartMouseTest, WhatTheOwnerChangesAfterADrawingIsDrawnNext)
{
    CZynChartSeries& series = Add(ZYN_CHART_LINE, {1, 2, 3});
    parent.on[ZYLM_ON_CHART_AFTER_DRAW] = [&](HWND, WPARAM, LPARAM) {
        if (series.GetDataPointCount() < 4)
            series.AddDataPoint(500.0);
        return LRESULT(0);
    };
    Paint();
    EXPECT_TRUE(chart().m_bDirty);
    Paint();
    EXPECT_GT(Y().shownMax, 499);
}

TEST_F(ZynChartMouseTest, TextsFollowTheDesktopsScale)
{
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    const float size = X().labelStyle.m_textFormat.GetFontSize();
    for (const int dpi : {144, 96}) {
        platform::host::Memory().SetScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1080}, true, u"Screen"}}, dpi);
        test::Settle();
        EXPECT_NEAR(X().labelStyle.m_textFormat.GetFontSize(), size * dpi / 96, 0.01);
    }
}

TEST_F(ZynChartMouseTest, TheOwnerHearsWhatWasHit)
{
    chart().m_nLegendPosition = ZynLegendRight;
    chart().m_nId = 9;
    Add(ZYN_CHART_LINE, {1, 2, 3}, u"First");
    Add(ZYN_CHART_LINE, {3, 2, 1}, u"Second");
    chart().ShowDataTable(TRUE);
    Paint();
    std::vector<std::array<int, 3>> hits;
    parent.on[ZYLM_ON_CHART_MOUSE_DOWN] = [&](HWND, WPARAM wParam, LPARAM lParam) {
        const auto& hit = *reinterpret_cast<const CZynChartHitInfo*>(lParam);
        EXPECT_EQ(wParam, 9u);
        hits.push_back({int(hit.m_nHitKind), hit.m_nIndex1, hit.m_nIndex2});
        return LRESULT(1);
    };
    RecordingManager manager;
    chart().SetDirty(TRUE);
    chart().OnDraw(&manager, chart().m_rect, ZynDrawBoth);
    for (const RecordingManager::Call& call : manager.Find(RecordingManager::Text))
        if (call.text == u"Second" || call.text == u"3")
            test::Click(*control, int(call.rect.left) + 3, int(call.rect.CenterPoint().y));
    // The axis' third label, the table's two cells and its second name, the legend's second entry.
    const auto has = [&](std::array<int, 3> hit) { return std::count(hits.begin(), hits.end(), hit) == 1; };
    EXPECT_TRUE(has({ZynChartHitDataTable, 0, 2}));
    EXPECT_TRUE(has({ZynChartHitDataTable, 1, 0}));
    EXPECT_TRUE(has({ZynChartHitDataTable, 1, -1}));
    EXPECT_TRUE(has({ZynChartHitLegendEntry, 1, -1}));

    // A chart that has changed since doesn't know yet.
    hits.clear();
    chart().SetDirty(TRUE);
    chart().NotifyMouseEvent(ZYLM_ON_CHART_MOUSE_DOWN, 0, chart().m_rectLegend.CenterPoint());
    EXPECT_TRUE(has({ZynChartHitNothing, -1, -1}));
}

// Hours of a log: each bar is two pixels wide, and one of them hardly higher than the axis.
TEST_F(ZynChartMouseTest, ThinBarsAreHitWhereverTheyAreSeen)
{
    std::vector<double> counts(120, 50);
    counts[60] = 0.5;
    CZynChartSeries& series = Add(ZYN_CHART_COLUMN, counts);
    Y().SetFixedMinimum(0);
    Paint();
    for (int index : {20, 60, 61}) {
        CZynRect bar = series.GetDataPointScreenRect(index);
        bar.NormalizeRect();
        ASSERT_LT(bar.Width(), 4);
        for (double x = std::floor(bar.left); x < bar.right; ++x) {
            CZynChartHitInfo hit;
            chart().HitTestWithMask({x, std::floor(bar.bottom) - 1}, &hit, ZynChartHitSeries * 2 - 1);
            EXPECT_EQ(hit.m_nHitKind, ZynChartHitDataPoint) << index << " at " << x;
            EXPECT_EQ(hit.m_nIndex2, index) << x;
        }
    }
}

TEST_F(ZynChartMouseTest, AScrolledChartIsHitWhereItIsSeen)
{
    control->ShowWindow(SW_HIDE);
    CZynVisualContainerCtrl page;
    page.CreateCtrl({0, 0, 300, 200}, CWnd::FromHandle(parent), 6);
    CZynVisualContainer& container = *page.GetVisualContainer();
    auto* scrolled = new CZynChartVisualObject;
    scrolled->SetRect({0, 250, 0, 600});
    container.AddObject(scrolled);
    scrolled->CreateAndAddSeries(u"Only", CZynColor(), 0, ZYN_CHART_LINE)->AddDataPointObjects({1, 2, 3});
    container.EnableScrollBars(TRUE);
    page.UpdateWindow();
    container.ScrollTo({0, 250}, TRUE);
    page.UpdateWindow();
    int found = 0;
    parent.on[ZYLM_ON_CHART_MOUSE_DOWN] = [&](HWND, WPARAM, LPARAM lParam) {
        found = int(reinterpret_cast<const CZynChartHitInfo*>(lParam)->m_nHitKind);
        return LRESULT(1);
    };
    const CZynPoint legend = scrolled->ToWindow(scrolled->m_rectLegend.CenterPoint());
    test::Click(page, int(legend.x), int(legend.y));
    EXPECT_EQ(found, ZynChartHitLegendEntry);
    page.DestroyWindow();
}

TEST_F(ZynChartMouseTest, ScrollBarsMoveAndResizeWhatIsShown)
{
    Add(ZYN_CHART_LINE, {0, 20, 40, 60, 80, 100});
    Y().ShowScrollBar(TRUE);
    Y().thumbHandles = TRUE;
    Paint();
    Y().Zoom(2, {});
    chart().SetDirty(TRUE);
    Paint();
    ASSERT_TRUE(Y().IsScrollBarVisible());
    const auto toPoint = [](const CZynPoint& point) { return POINT{LONG(point.x), LONG(point.y)}; };
    const double width = Y().shownMax - Y().shownMin, before = Y().shownMin;

    POINT thumb = toPoint(Y().thumbRect.CenterPoint());
    test::Drag(*control, thumb, {thumb.x, thumb.y - 30});
    Paint();
    EXPECT_GT(Y().shownMin, before);
    EXPECT_NEAR(Y().shownMax - Y().shownMin, width, 0.01);

    // Its end: the range becomes larger, the other end stays.
    const double high = Y().shownMax;
    CZynChartHitInfo hit;
    POINT end = toPoint({Y().thumbRect.CenterPoint().x, Y().thumbRect.bottom - 2});
    ASSERT_TRUE(chart().HitTestWithMask(CZynPoint(end.x, end.y), &hit, ZynChartHitScrollThumb));
    ASSERT_GE(hit.m_nIndex2, 0);
    test::Drag(*control, end, {end.x, end.y + 20});
    Paint();
    EXPECT_GT(Y().shownMax - Y().shownMin, width + 1);
    EXPECT_NEAR(Y().shownMax, high, 0.01);
}

TEST_F(ZynChartMouseTest, PartsOfAnAxisAreResizedAtTheirDivider)
{
    chart().m_bEnableAxisResize = TRUE;
    CZynChartAxis* upper = Y().Split(50, 6);
    Add(ZYN_CHART_LINE, {0, 20, 40});
    Add(ZYN_CHART_LINE, {5, 3, 4}).SetRelatedAxis(upper, 1);
    Paint();
    const CZynRect top = upper->GetAxisPlotRect(), bottom = Y().GetAxisPlotRect();
    const POINT divider{LONG(top.CenterPoint().x), LONG((top.bottom + bottom.top) / 2)};
    test::Drag(*control, divider, {divider.x, divider.y + 40});
    Paint();
    EXPECT_NEAR(upper->GetAxisPlotRect().bottom, top.bottom + 40, 2);
    EXPECT_NEAR(Y().GetAxisPlotRect().top, bottom.top + 40, 2);

    test::Move(*control, divider.x, divider.y + 40);
    test::Press();
    test::Move(*control, divider.x, divider.y);
    test::Key(VK_ESCAPE);
    test::Release();
    Paint();
    EXPECT_NEAR(upper->GetAxisPlotRect().bottom, top.bottom + 40, 2);
}

TEST_F(ZynChartMouseTest, TheWheelZoomsAndScrolls)
{
    Add(ZYN_CHART_LINE, {0, 20, 40, 60, 80, 100});
    chart().m_mouseConfig.SetPreset(1);
    Paint();
    const POINT place = At(3, 50);
    const double width = Y().shownMax - Y().shownMin;
    test::Move(*control, place.x, place.y);
    test::Wheel(1);
    Paint();
    const double zoomed = Y().shownMax - Y().shownMin, low = Y().shownMin;
    EXPECT_LT(zoomed, width * 0.7);

    chart().m_mouseConfig.SetPreset(2);
    test::HoldKey(VK_CONTROL);
    test::Wheel(-1);
    test::ReleaseKey(VK_CONTROL);
    Paint();
    EXPECT_NEAR(Y().shownMax - Y().shownMin, zoomed, 0.01);
    EXPECT_NE(Y().shownMin, low);

    // A click with the other button zooms out again.
    chart().m_bEnableClickZoom = TRUE;
    test::Click(*control, place.x, place.y, VK_RBUTTON);
    Paint();
    EXPECT_GT(Y().shownMax - Y().shownMin, zoomed * 1.5);
}

}
