#include "demo/View14.h"

#include "charts/ZynChartVisualObject.h"
#include "charts/series/ZynChartSeries.h"
#include "demo/DemoTest.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridVisualObject.h"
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
    EXPECT_NEAR(all, 100, 1e-9);
}

}
