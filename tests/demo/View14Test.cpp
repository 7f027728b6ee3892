/*
 * Checks the dashboard: what a click on a person changes, where the focus goes, and how the scroll
 * bar is painted after a change of size. The tests reach its parts by number through the visual
 * container, and their static casts rely on 101 being the grid, 105 the chart, and 107 and 108 the
 * circular indicators.
 */
#include "demo/View14.h"

#include "charts/ZynChartVisualObject.h"
#include "charts/series/ZynChartSeries.h"
#include "demo/DemoTest.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridVisualObject.h"
#include "support/Picture.h"
#include "visual/gauges/ZynCircularProgressIndicatorImpl.h"

namespace
{

using View14Test = DemoTest;

// The dashboard shows the work of the person on whom one clicks.
TEST_F(View14Test, ShowsWhoeverIsSelected)
{
    auto* view = Show<CView14>(ID_VIEW_LAST);
    ASSERT_TRUE(view);
    CZynVisualContainer* dashboard = view->GetVisualContainer();
    ASSERT_EQ(dashboard->GetCount(), 9);

    auto* chart = static_cast<CZynChartVisualObject*>(dashboard->FindByID(105));
    CZynGridCtrl* grid = static_cast<CZynGridVisualObject*>(dashboard->FindByID(101))->GetGridCtrl();
    // Puts the Y values of all series into one list, so that a single comparison notices any
    // change. Three series of seven points make 21 values.
    const auto getSeries = [&] {
        std::vector<double> values;
        for (CZynChartSeries* series : chart->GetAllSeries())
            for (int i = 0; i < series->GetDataPointCount(); ++i)
                values.push_back(series->GetDataPointValue(i, ZYN_CHART_VALUE_Y).m_dblValue);
        return values;
    };
    const std::vector<double> first = getSeries();
    EXPECT_EQ(first.size(), 3u * 7);
    const CPoint third = grid->GetRow(2)->GetRect().CenterPoint();
    test::Click(*grid, third.x, third.y);
    test::Settle();
    EXPECT_NE(getSeries(), first);
    double all = 0;
    for (int id : {107, 108})
        all += static_cast<CZynCircularProgressIndicatorImpl*>(dashboard->FindByID(id))->GetValue();
    // The two indicators share a whole, such as 60 and 40. The tolerance is for floating-point
    // rounding.
    EXPECT_NEAR(all, 100, 1e-9);
}

// The arrow keys go through the team at once, also when the user comes back.
TEST_F(View14Test, TeamHasTheKeyboard)
{
    // The first pass shows the view for the first time, the second comes back to it from another
    // one.
    for (int i = 0; i < 2; ++i) {
        auto* view = Show<CView14>(ID_VIEW_LAST);
        ASSERT_TRUE(view);
        auto* team = static_cast<CZynGridVisualObject*>(view->GetVisualContainer()->FindByID(101));
        EXPECT_EQ(CWnd::GetFocus(), team->GetGridCtrl());
        Show<CView>(ID_VIEW_FIRST);
    }
}

// Its scroll bars stand in the frame, which isn't painted again by itself.
TEST_F(View14Test, ScrollBarsFollowTheWindow)
{
    auto* view = Show<CView14>(ID_VIEW_LAST);
    ASSERT_TRUE(view);
    CZynVisualContainer* dashboard = view->GetVisualContainer();
    const auto takeBar = [&] { // across its middle
        const test::Picture picture = test::TakeWindow(dashboard->m_pOwnerWnd->m_hWnd);
        const int width = int(dashboard->m_barVert.GetRect().Width()), middle = picture.height / 2;
        // Takes one row of pixels at half height, without the last column. With a picture 600 wide
        // and a bar of 17, these are columns 583 to 598.
        return picture.Part(CRect(picture.width - width, middle, picture.width - 1, middle + 1));
    };
    test::Picture pictures[2];
    for (const int width : {620, 560}) {
        frame->SetWindowPos(nullptr, 0, 0, width, 500, SWP_NOMOVE | SWP_NOZORDER);
        Idle();
        // The comparison serves as index: 620 fills the first picture and 560 the second. If the
        // bar weren't painted at its new place, the two would differ.
        pictures[width == 560] = takeBar();
    }
    EXPECT_EQ(test::Differences(pictures[0], pictures[1]), 0);
}

}
