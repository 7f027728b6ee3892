/*
 * Looks at a chart as a whole: the axes it is born with, its scale, its creation by runtime class,
 * and what becomes of its ranges when it is copied or zoomed. Where a range matters, the chart
 * gets a rectangle, is marked dirty and is drawn into a RecordingManager, and the limits are then
 * read from the axis.
 */
#include "charts/ZynChartVisualObject.h"
#include "charts/ZynChartDiagram3D.h"
#include "charts/axes/ZynChartAxisZ.h"
#include "charts/objects/ZynChartObject.h"
#include "charts/series/ZynChartSeries.h"
#include "support/RecordingManager.h"
#include "support/Support.h"
#include "visual/ZynVisualContainer.h"

TEST(ZynChartVisualObjectTest, ANewChartHasItsAxes)
{
    CZynChartVisualObject chart;
    // The ids have a gap at 5 and end at 10. For ids without an axis the chart answers null, so
    // callers have to check.
    for (int id : {0, 1, 2, 3, 4, 6, 7, 8, 9, 10}) {
        ASSERT_TRUE(chart.GetChartAxis(id)) << id;
        EXPECT_EQ(chart.GetChartAxis(id)->axisId, id);
        EXPECT_EQ(chart.GetChartAxis(id)->ownerChart, &chart);
    }
    EXPECT_FALSE(chart.GetChartAxis(5));
    EXPECT_FALSE(chart.GetChartAxis(11));
    EXPECT_FALSE(chart.GetChartAxis(ZynAxisZ)->IsKindOf(RUNTIME_CLASS(CZynChartAxisX)));
    EXPECT_EQ(chart.m_dwToolTipHitMask, 0x18204u);
}

TEST(ZynChartVisualObjectTest, LengthsFollowTheContainersResolution)
{
    CZynVisualContainer container;
    // 144 dpi over the usual 96 gives the ratio 1.5. It must reach a chart that is added later as
    // well as one that gets the container in its constructor.
    container.m_nDpi = 144;
    auto* added = new CZynChartVisualObject;
    container.AddObject(added);
    EXPECT_EQ(added->m_szScaleRatio, CZynSize(1.5, 1.5));
    EXPECT_EQ((new CZynChartVisualObject(&container))->m_szScaleRatio, CZynSize(1.5, 1.5));
}

TEST(ZynChartVisualObjectTest, IsMadeByName)
{
    std::unique_ptr<CObject> object(RUNTIME_CLASS(CZynChartVisualObject)->CreateObject());
    EXPECT_TRUE(object && object->IsKindOf(RUNTIME_CLASS(CZynChartVisualObject)));
}

// What a program's own class of notes looks like.
class HandWrittenNote : public CZynChartTextObject
{
    // DECLARE_DYNAMIC gives type information but no way to create an object through it. A chart
    // that copies its notes by CreateObject alone would get null for this one.
    DECLARE_DYNAMIC(HandWrittenNote)
};
IMPLEMENT_DYNAMIC(HandWrittenNote, CZynChartTextObject)

TEST(ZynChartVisualObjectTest, ACopyGoesOnLikeItsOriginal)
{
    CZynChartVisualObject chart, copy;
    RecordingManager manager;
    const auto draw = [&](CZynChartVisualObject& each) {
        each.SetRect({0, 600, 0, 400});
        each.SetDirty(TRUE);
        each.OnDraw(&manager, each.m_rect, ZynDrawBoth);
    };
    for (int i = 0; i < 2; ++i)
        chart.CreateAndAddSeries(u"", CZynColor(), ZYN_CHART_TYPE_STACKED_100, ZYN_CHART_COLUMN)
            ->AddDataPointObjects({3, 5, 2});
    auto* note = new HandWrittenNote;
    note->m_strText = u"Note";
    chart.AddChartObject(note);
    draw(chart); // its axis ends at 0 and 100 percent
    // The copy is made after a drawing, so it also takes over what that drawing left in the axes.
    copy.CopyFrom(chart);
    ASSERT_EQ(copy.m_lstChartObjects.size(), 1u);
    EXPECT_EQ(copy.m_lstChartObjects[0]->m_strText, u"Note");
    for (CZynChartVisualObject* each : {&chart, &copy}) {
        // A negative value must pull the axis below 0 in both charts. If the copy had taken the
        // drawn limits of 0 and 100 for fixed ones, its axis would stay at 0.
        each->GetSeries(0)->SetDataPointValue(1, -5);
        draw(*each);
        EXPECT_LT(each->GetChartAxis(ZynAxisY)->shownMin, 0);
    }
}

TEST(ZynChartVisualObjectTest, AZoomedAxisFollowsNewValuesWhenItIsTo)
{
    CZynChartVisualObject chart;
    RecordingManager manager;
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"", CZynColor(), 0, ZYN_CHART_LINE);
    series.AddDataPointObjects({10, 40, 20, 30, 60});
    chart.SetRect({0, 600, 0, 400});
    CZynChartAxis& y = *chart.GetChartAxis(ZynAxisY);
    for (const BOOL follows : {FALSE, TRUE}) {
        chart.SetDirty(TRUE);
        chart.OnDraw(&manager, chart.m_rect, ZynDrawBoth);
        y.resetZoomOnNewData = follows;
        EXPECT_TRUE(y.Zoom(1, {}));
        // The middle of the shown range is inside the zoom, so this value gives no reason to leave
        // it, whatever the setting.
        series.AddDataPoint((y.shownMin + y.shownMax) / 2);
        EXPECT_TRUE(y.rangeSaved);
        // This value ends the zoom just when resetZoomOnNewData is set, which shows in rangeSaved.
        series.AddDataPoint(500.0);
        EXPECT_EQ(!y.rangeSaved, follows);
        // Brings the axis back from the first round's zoom, so that the second round starts
        // without one.
        y.UnZoom();
    }
}
