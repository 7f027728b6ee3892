/*
 * Draws charts into a manager that records the calls, then compares the recorded rectangles with
 * the rectangles and scales that the chart's own objects report. The fixture gives each test a
 * chart with two line series and shown axis titles; many tests clear the series and add their own.
 * A test changes the chart, calls Draw, and only then reads the results, which hold until the next
 * Draw replaces the recorded calls. CheckTexts is the common rule: texts stay inside the chart and
 * off each other. The last test paints into two bitmaps instead and compares their pixels.
 */
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxisX.h"
#include "charts/series/ZynChartPieSeries.h"
#include "charts/series/ZynChartSeries.h"
#include "graphics/Canvas.h"
#include "support/RecordingManager.h"
#include "support/Support.h"

namespace
{

// Names a text and its place in a failure message. The sides are doubles, so std::to_string writes
// six decimals: a left side of 10 reads as 10.000000.
std::string Describe(const RecordingManager::Call& call)
{
    const CZynRect& r = call.rect;
    return std::string(CStringA(call.text)) + " at " + std::to_string(r.left) + ".." + std::to_string(r.right) + " x " +
           std::to_string(r.top) + ".." + std::to_string(r.bottom);
}

// The test framework builds a new fixture for each test, so a changed legend, axis or series
// doesn't reach the next one.
class ZynChartLayoutTest : public testing::Test
{
protected:
    // The second series is hundreds of times larger than the first. A test that needs a second
    // scale moves series 1 to another axis and leaves series 0 where it is.
    ZynChartLayoutTest()
    {
        chart.SetChartTitle(u"Passengers a month");
        for (int id : {ZynAxisX, ZynAxisY})
            chart.GetChartAxis(id)->titleShown = TRUE;
        AddLine(u"Coast line", {4.8, 5.1, 8.6, 8.3, 7.7, 8.1});
        AddLine(u"Airport", {4000, 4200, 5800, 5500, 5100, 5200});
    }
    // Returns the series that now belongs to the chart, so that a caller can relate it to an axis
    // or change its points.
    CZynChartSeries& AddLine(const char16_t* name, const std::vector<double>& values, int type = ZYN_CHART_TYPE_SIMPLE)
    {
        CZynChartSeries& series = *chart.CreateAndAddSeries(name, CZynColor(), type, ZYN_CHART_LINE);
        series.AddDataPointObjects(values);
        return series;
    }
    // One complete drawing. Rectangles are given as left, right, top, bottom, so {0, 500, 0, 300}
    // is 500 wide and 300 high.
    void Draw(const CZynRect& rect)
    {
        chart.SetRect(rect);
        // Tests write members such as m_nLegendPosition directly, so the chart has to be told that
        // its layout is out of date.
        chart.SetDirty(TRUE);
        // Without this the texts of the previous drawing would stay in the list, and CheckTexts
        // would find them lying on the new ones.
        manager.calls.clear();
        chart.OnDraw(&manager, rect, ZynDrawBoth);
    }
    // The part of a text that its clip leaves visible. An empty clip counts as none: a text at
    // 10..50 clipped to 0..30 is seen at 10..30, and without a clip at 10..50.
    static CZynRect GetSeen(const RecordingManager::Call& call)
    {
        CZynRect seen = call.rect;
        if (!call.clip.IsRectEmpty())
            seen.IntersectRect(call.clip);
        return seen;
    }
    // Every text is whole, and none lies on another.
    void CheckTexts(const CZynRect& rect)
    {
        const std::vector<RecordingManager::Call> texts = manager.Find(RecordingManager::Text);
        for (size_t i = 0; i < texts.size(); ++i) {
            const CZynRect& text = texts[i].rect;
            // The whole rectangle is tested here, not the clipped part, so a text that only its
            // clip keeps inside the chart fails too.
            EXPECT_TRUE(text.left >= rect.left && text.right <= rect.right && text.top >= rect.top &&
                        text.bottom <= rect.bottom)
                << Describe(texts[i]);
            // For overlaps only the visible part counts, since letters that are clipped away cover
            // nothing.
            CZynRect letters = GetSeen(texts[i]);
            if (chart.IsChart3D())
                letters.DeflateRect(0, text.Height() / 3); // lines may touch there
            // Compares each text with the earlier ones, so a pair is tested once: three texts give
            // (1, 0), (2, 0) and (2, 1). In 3D only the later text of a pair is made lower.
            for (size_t j = 0; j < i; ++j)
                EXPECT_FALSE(CZynRect().IntersectRect(letters, GetSeen(texts[j]))) << Describe(texts[i]) << "\n"
                                                                                   << Describe(texts[j]);
        }
    }

    RecordingManager manager;
    // Declared after the manager, so it is destroyed before the manager it was drawn with.
    CZynChartVisualObject chart;
};

// Beside the mark at its left 4000 was read as -4000.
TEST_F(ZynChartLayoutTest, NumbersAtTheRightStandApartFromTheirMarks)
{
    CZynChartAxis& axis = *chart.GetChartAxis(ZynAxisSecondaryY);
    // Moves the series with 4000 to 5800 to the right side, where its numbers stand behind the
    // marks instead of before them.
    chart.GetSeries(1)->SetRelatedAxis(&axis, 1);
    Draw({0, 500, 0, 300});
    // At least 4 pixels must lie between the end of the mark and the number. With the axis at 450
    // and marks of 5, the text may begin at 459 or later.
    EXPECT_GE(manager.FindText(u"4000").left, axis.lineStart.x + axis.GetMajorTickLength(TRUE) + 4);
}

TEST_F(ZynChartLayoutTest, TextsAreWholeAndApart)
{
    // Goes through the legend positions by counting, so the values of the enumeration must follow
    // each other from ZynLegendNone to ZynLegendBottomAlignLeft.
    for (int legend = ZynLegendNone; legend <= ZynLegendBottomAlignLeft; ++legend)
        for (const CZynSize size : {CZynSize(200, 250), CZynSize(330, 200), CZynSize(800, 500), CZynSize(2000, 1000)}) {
            SCOPED_TRACE("legend " + std::to_string(legend) + ", width " + std::to_string(size.cx));
            chart.m_nLegendPosition = legend;
            // The chart doesn't start at the origin, so a layout that forgot to add its left or
            // top would put texts outside the rectangle.
            const CZynRect rect(CZynPoint(100, 50), size);
            Draw(rect);
            CheckTexts(rect);
            EXPECT_EQ(manager.clipCount, 0);
            // CheckTexts is content with an empty list. This makes sure that the chart didn't pass
            // by drawing hardly any text.
            EXPECT_GT(manager.GetTexts().size(), 5u);
        }
}

TEST_F(ZynChartLayoutTest, ZoomingOutAtTheFirstCategoryShowsAllAgain)
{
    const CZynRect rect(0, 400, 0, 300);
    Draw(rect);
    CZynChartAxis& x = *chart.GetChartAxis(ZynAxisX);
    // The pair holds copies of both numbers, so zooming the axis doesn't change what the end is
    // compared with.
    const std::pair all(x.shownMin, x.shownMax);
    const CZynPoint point(x.PointFromValue(1.2, TRUE).x, 100);
    // Two steps in, two steps out. After each one the value 1.2 must still lie under the same
    // point, within a hundredth of a pixel, although it is close to the start of the axis.
    for (int steps : {1, 1, -1, -1}) {
        EXPECT_TRUE(x.Zoom(steps, point));
        Draw(rect);
        EXPECT_NEAR(x.PointFromValue(1.2, TRUE).x, point.x, 0.01);
    }
    // Compared exactly: the way back must end at the very same limits, not at ones that rounding
    // has moved a little.
    EXPECT_EQ(std::pair(x.shownMin, x.shownMax), all);
}

TEST_F(ZynChartLayoutTest, AnAxisWithoutSeriesOnlyBorrowsTheScale)
{
    CZynChartAxis &y = *chart.GetChartAxis(ZynAxisY), &opposite = *chart.GetChartAxis(ZynAxisSecondaryY);
    opposite.isShown = opposite.shownWithoutSeries = TRUE;
    // Only the left axis gets this value. After the drawing the right one, which has no series,
    // must show it as well.
    y.majorUnitMultiple = 1500;
    Draw({0, 400, 0, 300});
    EXPECT_EQ(opposite.majorUnitMultiple, 1500);
    // The series behind it moves up, so index 0 is now the one called Airport.
    chart.RemoveSeries(0);
    Draw({0, 400, 0, 300});
    chart.GetSeries(0)->SetRelatedAxis(&opposite, 1);
    // Checked without another drawing: as soon as the axis has a series of its own, the borrowed
    // value must be gone, or it would be taken for the axis's own setting.
    EXPECT_EQ(opposite.majorUnitMultiple, 0);
}

// Charts that move are laid out many times a second.
TEST_F(ZynChartLayoutTest, OneLayoutIsEnoughForAxesThatDivideTheSameRangeInOtherWays)
{
    // Counts how often the layout is calculated. It is a chart of its own, so the count starts at
    // 0 and the fixture's chart adds nothing to it.
    class Counted : public CZynChartVisualObject
    {
    public:
        void OnAfterRecalcLayout(CZynGraphicsManager*) override { ++layouts; }
        int layouts = 0;
    } counted;
    counted.CreateAndAddSeries(u"Coast line")->AddDataPointObjects({4.8, 5.1, 8.6});
    CZynChartAxis& opposite = *counted.GetChartAxis(ZynAxisSecondaryY);
    opposite.isShown = opposite.shownWithoutSeries = TRUE;
    // Now one side is logarithmic and the other is not. Both show the same range but divide it
    // differently, and neither may ask for a second pass to match the other.
    counted.GetChartAxis(ZynAxisY)->isLogarithmic = TRUE;
    const CZynRect rect(0, 400, 0, 300);
    counted.SetRect(rect);
    counted.OnDraw(&manager, rect, ZynDrawBoth);
    EXPECT_EQ(counted.layouts, 1);
}

TEST_F(ZynChartLayoutTest, TheHostsRangeIsNotLimitedByEarlierData)
{
    Draw({0, 400, 0, 300});
    // An index of -1 removes all series. The chart has been drawn with six categories by then, and
    // those are the earlier data whose limits must not last.
    chart.RemoveSeries(-1);
    AddLine(u"Longer", std::vector<double>(20, 5));
    CZynChartAxis &x = *chart.GetChartAxis(ZynAxisX), &y = *chart.GetChartAxis(ZynAxisY);
    // Set before the 20 new points have been laid out. A limit left over from six categories would
    // cut 8 to 14 off.
    x.SetFixedDisplayRange(8, 14);
    Draw({0, 400, 0, 300});
    EXPECT_EQ(std::pair(x.shownMin, x.shownMax), std::pair(8.0, 14.0));
    // The values are all 5, yet the range asked for is kept and not drawn in towards them.
    y.SetFixedDisplayRange(0, 9000);
    Draw({0, 400, 0, 300});
    EXPECT_EQ(std::pair(y.shownMin, y.shownMax), std::pair(0.0, 9000.0));
}

TEST_F(ZynChartLayoutTest, CategoriesAreNamedWhereTheirMiddleIsInView)
{
    for (int i = 0; i < 6; ++i)
        chart.GetSeries(0)->SetDataPointCategoryName(CString(char16_t(u'A' + i)), i);
    // Category n reaches from n to n + 1, with its middle at n + 0.5. The view 2.2 to 4.2 holds
    // the middles 2.5 and 3.5, so B and C are named but not D at 4.5. The view 3.4 to 3.9 holds
    // only 3.5, which is C.
    for (const auto& [from, to, expected] : {std::tuple(2.2, 4.2, "BC"), {3.4, 3.9, "C"}}) {
        chart.GetChartAxis(ZynAxisX)->SetFixedDisplayRange(from, to);
        Draw({0, 400, 0, 300});
        std::string names;
        // Picks the category names out of all texts: one character, and not below A, which leaves
        // out single digits of the value axis.
        for (const RecordingManager::Call& call : manager.Find(RecordingManager::Text))
            if (call.text.GetLength() == 1 && call.text[0] >= u'A')
                names += char(call.text[0]);
        EXPECT_EQ(names, expected);
    }
}

TEST_F(ZynChartLayoutTest, OtherKindsKeepTheirTextsApartToo)
{
    for (int category = ZYN_CHART_PIE; category <= ZYN_CHART_BAR_ALT_3D; ++category) {
        // The chart is used again for each kind, so the series of the previous kind have to go
        // first.
        chart.RemoveSeries(-1);
        chart.SetChartType(category, ZYN_CHART_TYPE_SIMPLE, FALSE);
        CZynChartSeries& series = *chart.CreateAndAddSeries(u"Visitors", CZynColor(), 0, category);
        // The last three values are small on purpose. Of a sum of 64, Harbour has 1, which is less
        // than 6 degrees of a pie, and Lake has about 17, so their labels crowd each other.
        for (const auto& [name, value] :
             {std::pair(u"Museum", 31.0), {u"Old Castle", 25.0}, {u"Garden", 4.0}, {u"Lake", 3.0}, {u"Harbour", 1.0}}) {
            CZynChartDataPoint point;
            point.SetValue(value, ZYN_CHART_VALUE_Y);
            // These two kinds get a second value for each point. 40 - value stays positive
            // throughout, from 9 for the Museum to 39 for the Harbour.
            if (category == ZYN_CHART_BUBBLE || category == ZYN_CHART_TERNARY)
                point.SetValue(40 - value, ZYN_CHART_VALUE_Y1);
            point.SetCategoryName(name);
            series.AddDataPoint(point);
        }
        for (int id : {ZynAxisX, ZynAxisY})
            chart.GetChartAxis(id)->titleShown = !chart.IsChart3D();
        // Round charts have the names of their axes where the points are.
        series.m_format.m_dataLabelFormat.m_options.m_bShown =
            category != ZYN_CHART_POLAR && category != ZYN_CHART_TERNARY && !chart.IsChart3D();
        series.m_format.m_dataLabelFormat.m_options.m_bFrame = FALSE;
        for (const CZynSize size : {CZynSize(200, 200), CZynSize(330, 260), CZynSize(800, 500), CZynSize(2000, 1000)}) {
            SCOPED_TRACE("category " + std::to_string(category) + ", width " + std::to_string(size.cx));
            const CZynRect rect(CZynPoint(100, 50), size);
            Draw(rect);
            CheckTexts(rect);
            // As above, an empty drawing must not pass for a tidy one.
            EXPECT_GT(manager.GetTexts().size(), 1u);
        }
    }
}

TEST_F(ZynChartLayoutTest, LabelsMakeWayForTheLegendAndTheNumbersOfTheAxis)
{
    for (int category : {ZYN_CHART_LINE, ZYN_CHART_COLUMN}) {
        chart.RemoveSeries(-1);
        chart.SetChartType(category, ZYN_CHART_TYPE_SIMPLE, FALSE);
        CZynChartSeries& series = *chart.CreateAndAddSeries(u"Visitors", CZynColor(), 0, category);
        // Numbers of eight digits make labels that are wide compared with the 380 pixels of the
        // chart, so not all can stay beside their points.
        series.AddDataPointObjects({71000000, 38000000, 62000000, 20000000, 65000000, 20000000, 10000000, 97654321});
        series.m_format.m_dataLabelFormat.m_options.m_bShown = TRUE;
        Draw({0, 380, 0, 250});
        int count = 0;
        for (int i = 0; i < 8; ++i) {
            // A label that found no room has an empty rectangle. It overlaps nothing, so the
            // checks below pass for it and only the count tells.
            const CZynRect label = series.GetDataPointLabelRect(i);
            count += !label.IsRectEmpty();
            for (const CZynRect& other : {chart.m_rectLegend, chart.GetChartAxis(ZynAxisY)->labelsRect})
                EXPECT_FALSE(CZynRect().IntersectRect(label, other)) << category << ", " << i;
        }
        // Leaving out every label would also avoid the legend and the axis, so at least two of the
        // eight must remain.
        EXPECT_GE(count, 2);
    }
}

TEST_F(ZynChartLayoutTest, LabelsStayInTheirPartOfAnAxis)
{
    // The axis is divided in halves, and the returned part gets the new series while the first two
    // stay on the other.
    CZynChartAxis* upper = chart.GetChartAxis(ZynAxisY)->Split(50);
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"Depth");
    // With the range fixed at 0 to 100 each point lies exactly on an edge of the part, where a
    // label would most easily stick out.
    series.AddDataPointObjects({100, 0, 100, 0, 100});
    series.SetRelatedAxis(upper, 1);
    upper->SetFixedDisplayRange(0, 100);
    series.m_format.m_dataLabelFormat.m_options.m_bShown = TRUE;
    Draw({0, 460, 0, 300});
    CZynRect part = series.GetAxesRect(), all;
    // The sides may come in reversed order, and the union and the comparison below need left
    // before right and top before bottom.
    part.NormalizeRect();
    for (int i = 0; i < 5; ++i) {
        const CZynRect label = series.GetDataPointLabelRect(i);
        EXPECT_FALSE(label.IsRectEmpty()) << i;
        // The union equals the part only if the label adds nothing to it. With a part from 20 to
        // 140, a label from 10 to 25 would make it 10 to 140.
        all.UnionRect(part, label);
        EXPECT_EQ(all, part) << i;
    }
}

TEST_F(ZynChartLayoutTest, AnAxisWithAUnitOfItsOwnShowsAllValuesInANarrowChart)
{
    chart.RemoveSeries(-1);
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"Level");
    // The value comes first and the position second: thirty points at 46000 to 46029, with heights
    // that repeat every seven.
    for (int day = 0; day < 30; ++day)
        series.AddDataPoint(day % 7, 46000.0 + day);
    CZynChartAxis& x = *chart.GetChartAxis(ZynAxisX);
    // With a fixed unit of 1, thirty values share less than 300 pixels. The axis must not leave
    // out values to win room for its numbers.
    x.SetMajorUnit(1, TRUE);
    for (const BOOL isDate : {FALSE, TRUE}) {
        x.dateValues = isDate;
        Draw({0, 300, 0, 200});
        EXPECT_LE(x.shownMin, 46000) << isDate;
        EXPECT_GE(x.shownMax, 46029) << isDate;
        // The points span 29, so less than 3 is left for the margins at both ends together.
        EXPECT_LT(x.shownMax - x.shownMin, 32) << isDate;
    }

    chart.RemoveSeries(-1);
    x.dateValues = FALSE;
    CZynChartSeries& named = *chart.CreateAndAddSeries(u"Level"); // its names stand at 1, 2, 3...
    for (int i = 0; i < 30; ++i)
        named.AddDataPoint(u"Name", i % 7);
    x.SetMajorUnit(1, TRUE);
    Draw({0, 300, 0, 200});
    EXPECT_LE(x.shownMin, 1);
    EXPECT_GE(x.shownMax, 30);
    // Starts with a text, so that an empty result shows that FormatAxisValue cleared it and didn't
    // merely leave it untouched.
    CString behind = u"31";
    x.FormatAxisValue(31, behind);
    EXPECT_EQ(behind, u""); // no number stands among the names
}

TEST_F(ZynChartLayoutTest, ColumnsOnALogarithmicAxisKeepTheirWidthWhenItsUnitIsFixed)
{
    chart.RemoveSeries(-1);
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"Level", CZynColor(), 0, ZYN_CHART_COLUMN);
    // Gives six points, at 1, 10, 100 and so on to 100000, which stand at equal distances on a
    // logarithmic axis.
    for (double x = 1; x < 1e6; x *= 10)
        series.AddDataPoint(3, x);
    CZynChartAxis& x = *chart.GetChartAxis(ZynAxisX);
    x.isLogarithmic = TRUE;
    Draw({0, 300, 0, 200});
    const double width = series.GetDataPointScreenRect(2).Width();
    // Two widths of zero would be equal as well, so the first one has to be a real column.
    EXPECT_GT(width, 5);
    x.SetMajorUnit(10, TRUE);
    Draw({0, 300, 0, 200});
    // The unit sets where the marks stand. Fixing it must not reach the width of the columns,
    // which is compared exactly.
    EXPECT_EQ(series.GetDataPointScreenRect(2).Width(), width);
}

TEST_F(ZynChartLayoutTest, ValuesBelowZeroStandBesideTheNamesOfTheirBars)
{
    chart.RemoveSeries(-1);
    chart.SetChartType(ZYN_CHART_BAR, ZYN_CHART_TYPE_SIMPLE, FALSE);
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"Result", CZynColor(), 0, ZYN_CHART_BAR);
    series.AddDataPoint(u"Production", 20);
    series.AddDataPoint(u"Administration", -5);
    series.m_format.m_dataLabelFormat.m_options.m_bShown = TRUE;
    Draw({0, 460, 0, 300});
    const CZynRect name = manager.FindText(u"Administration"), value = series.GetDataPointLabelRect(1);
    // An empty rectangle has its sides at the same place and could satisfy the comparison below
    // without any text being there.
    EXPECT_FALSE(name.IsRectEmpty() || value.IsRectEmpty());
    // The bar of -5 grows to the left from zero, where the names stand too. Its value must end
    // before the name begins.
    EXPECT_LE(value.right, name.left);
}

TEST_F(ZynChartLayoutTest, LabelsOfSlicesStayOnTheirSideOfThePie)
{
    chart.RemoveSeries(-1);
    chart.SetChartType(ZYN_CHART_PIE, ZYN_CHART_TYPE_SIMPLE, FALSE);
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"Visitors", CZynColor(), 0, ZYN_CHART_PIE);
    // The values add up to 100 and the first two take 60, so the slices from index 2 on fill the
    // last 40 parts. In a pie that starts at the top and runs clockwise these are on the left.
    series.AddDataPointObjects({30, 30, 20, 5, 5, 4, 3, 2, 1});
    series.m_format.m_dataLabelFormat.m_options.m_bShown = TRUE;
    chart.SetLegendPosition(ZynLegendNone);
    Draw({0, 460, 0, 300});
    for (int i = 2; i < 9; ++i) {
        const CZynRect label = series.GetDataPointLabelRect(i);
        EXPECT_FALSE(label.IsRectEmpty()) << i;
        EXPECT_LT(label.CenterPoint().x, series.GetDataPointScreenPoint(i, 4).x) << i;
    }
}

TEST_F(ZynChartLayoutTest, LongNamesDontShrinkAPieToADot)
{
    chart.RemoveSeries(-1);
    chart.SetChartType(ZYN_CHART_DOUGHNUT, ZYN_CHART_TYPE_SIMPLE, FALSE);
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"Visitors", CZynColor(), 0, ZYN_CHART_DOUGHNUT);
    // Four equal slices with the same long name, so each side of the ring has to give room to such
    // a label.
    for (int i = 0; i < 4; ++i)
        series.AddDataPoint(u"Greater London and the Thames valley with all its suburbs", 10);
    series.m_format.m_dataLabelFormat.m_options.m_bShown = TRUE;
    chart.SetLegendPosition(ZynLegendNone);
    Draw({0, 460, 0, 300});
    // 75 is a quarter of the chart's height of 300. Names that took all the width they want would
    // leave less than that.
    EXPECT_GT(series.GetDataPointScreenPoint(0, 3).x, 75);
}

TEST_F(ZynChartLayoutTest, LongNamesStandBesideASmallPieInSeveralLines)
{
    chart.RemoveSeries(-1);
    chart.SetChartType(ZYN_CHART_PIE, ZYN_CHART_TYPE_SIMPLE, FALSE);
    // The cast gives access to GetDistance. It isn't checked at run time, so it holds only while
    // the series is created with ZYN_CHART_PIE.
    auto& pie = static_cast<CZynChartPieSeries&>(*chart.CreateAndAddSeries(u"Costs", CZynColor(), 0, ZYN_CHART_PIE));
    for (LPCTSTR name : {u"Rent and all other costs of the house", u"Food and drink", u"Travelling to our customers"})
        pie.AddDataPoint(name, 10);
    pie.m_format.m_dataLabelFormat.m_options.m_bShown = TRUE;
    chart.SetLegendPosition(ZynLegendNone);
    for (const CZynRect& rect : {CZynRect(0, 300, 0, 200), CZynRect(0, 400, 0, 300)}) {
        Draw(rect);
        CheckTexts(rect);
        for (int i = 0; i < 3; ++i) {
            EXPECT_FALSE(pie.GetDataPointLabelRect(i).IsRectEmpty()) << i;
            // The distance doesn't grow with the chart, so the same bound serves for both sizes.
            EXPECT_GT(pie.GetDistance(i, pie.GetDataPointLabelRect(i)), 0.9) << i;
        }
    }
    Draw({0, 120, 0, 100}); // too small for all
    for (int i = 0; i < 3; ++i) {
        const CZynRect label = pie.GetDataPointLabelRect(i);
        // Here a label may be missing, but one that is shown must keep at least half of the
        // distance asked for above. The empty case is tested first, so no distance is taken from
        // an empty rectangle.
        EXPECT_TRUE(label.IsRectEmpty() || pie.GetDistance(i, label) > 0.45) << i;
    }
}

TEST_F(ZynChartLayoutTest, LabelsOfUsualLengthLeaveHalfOfTheRoomToAPieAndDontCoverIt)
{
    chart.RemoveSeries(-1);
    chart.SetChartType(ZYN_CHART_PIE, ZYN_CHART_TYPE_SIMPLE, FALSE);
    auto& pie = static_cast<CZynChartPieSeries&>(*chart.CreateAndAddSeries(u"Teams", CZynColor(), 0, ZYN_CHART_PIE));
    // Of eight members, the slices take 135, 45, 90 and 90 degrees, so no label has to give way
    // for want of an angle.
    for (const auto& [name, members] :
         {std::pair(u"First Team", 3), {u"Second Team", 1}, {u"Women", 2}, {u"Juniors", 2}})
        pie.AddDataPoint(name, members);
    pie.m_format.m_dataLabelFormat.m_options.m_bShown = TRUE;
    chart.SetLegendPosition(ZynLegendNone);
    // The height of 500 is more than any of the widths, so it is the width that the pie and its
    // labels must share.
    for (int width : {240, 320, 400}) {
        Draw({0, double(width), 0, 500});
        // At a width of 240 the doubled value must be more than 108, at 320 more than 144 and at
        // 400 more than 180.
        EXPECT_GT(2 * pie.GetDataPointScreenPoint(0, 3).x, 0.45 * width) << width;
        for (int i = 0; i < 4; ++i)
            EXPECT_GT(pie.GetDistance(i, pie.GetDataPointLabelRect(i)), 0.97) << width << " " << i;
    }
}

TEST_F(ZynChartLayoutTest, TheLabelsOfSmallSlicesGoFirst)
{
    chart.RemoveSeries(-1);
    chart.SetChartType(ZYN_CHART_PIE, ZYN_CHART_TYPE_SIMPLE, FALSE);
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"Visitors", CZynColor(), 0, ZYN_CHART_PIE);
    series.m_format.m_dataLabelFormat.m_options.m_bShown = TRUE;
    chart.SetLegendPosition(ZynLegendNone);
    std::vector<double> values(24, 1);
    // The sum is 80: a slice of 15 gets 67.5 degrees and a slice of 1 only 4.5. The large ones are
    // spread among the small, with one at the very end.
    for (int large : {3, 10, 17, 23})
        values[size_t(large)] = 15;
    series.AddDataPointObjects(values);
    Draw({0, 260, 0, 200});
    int count = 0;
    for (int i = 0; i < int(values.size()); ++i) {
        const BOOL isShown = !series.GetDataPointLabelRect(i).IsRectEmpty();
        // Only a slice of 1 may lose its label; each slice of 15 must keep it.
        EXPECT_TRUE(isShown || values[size_t(i)] == 1) << i;
        count += isShown;
    }
    // If all 24 had found room, the loop above would have shown nothing about which labels go
    // first.
    EXPECT_LT(count, 24);
}

TEST_F(ZynChartLayoutTest, TheDataTableStandsBesideTheLegend)
{
    chart.ShowDataTable(TRUE);
    for (int legend = ZynLegendNone; legend <= ZynLegendBottomAlignLeft; ++legend) {
        SCOPED_TRACE(legend);
        chart.m_nLegendPosition = legend;
        const CZynRect rect(0, 500, 0, 350);
        Draw(rect);
        CheckTexts(rect);
        // An empty table would overlap no legend, so it must be there before the next check means
        // anything.
        EXPECT_FALSE(chart.m_rectDataTable.IsRectEmpty());
        EXPECT_FALSE(CZynRect().IntersectRect(chart.m_rectDataTable, chart.m_rectLegend));
    }
}

TEST_F(ZynChartLayoutTest, TurnedNamesLeaveRoomForBarsAndColumns)
{
    chart.RemoveSeries(-1);
    chart.SetChartType(ZYN_CHART_BAR, ZYN_CHART_TYPE_SIMPLE, FALSE);
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"Visitors", CZynColor(), 0, ZYN_CHART_BAR);
    for (const char16_t* name : {u"The museum of all the trains that ever stopped here", u"Garden", u"Lake"})
        series.AddDataPoint(name, 5);
    // Turns the names on the category axis. The angle stays when the chart becomes a column chart
    // below, where a turned name takes its length from the height of the plot.
    chart.GetChartAxis(ZynAxisX)->labelStyle.m_textFormat.SetDrawingAngle(90);
    Draw({0, 400, 0, 300});
    EXPECT_GT(chart.m_rectAxesArea.Height(), 80);
    chart.SetChartType(ZYN_CHART_COLUMN, ZYN_CHART_TYPE_SIMPLE, FALSE);
    Draw({0, 400, 0, 300});
    EXPECT_GT(chart.m_rectAxesArea.Height(), 40);
}

TEST_F(ZynChartLayoutTest, PointsNamedByTheirValuesHaveTheirRoomInTheLegendAtOnce)
{
    chart.RemoveSeries(-1);
    CZynChartSeries& series = *chart.CreateAndAddSeries(u"Rent", CZynColor(), ZYN_CHART_TYPE_SIMPLE, ZYN_CHART_BUBBLE);
    // The second number is the one that names the point: 21.375 appears as a text in the legend,
    // while 21.375 * 12 = 256.5 is the value.
    for (double x : {21.375, 48.125, 64.625})
        series.AddDataPoint(x * 12, x, 5);
    // Gives the points entries of their own in the legend instead of one for the series.
    series.SetColorEachPoint(TRUE);
    Draw({0, 500, 0, 300});
    const CZynRect legend = chart.m_rectLegend;
    EXPECT_FALSE(manager.FindText(u"21.375").IsRectEmpty());
    Draw({0, 500, 0, 300});
    // Nothing changed between the drawings. A different legend would mean that the first one was
    // laid out before the names were known.
    EXPECT_EQ(chart.m_rectLegend, legend);
}

TEST_F(ZynChartLayoutTest, LongNamesTakeMoreLinesOfTheLegend)
{
    AddLine(u"People who change trains at the central station", {1, 2, 3});
    for (int legend : {ZynLegendTop, ZynLegendBottom, ZynLegendLeft, ZynLegendRight})
        for (double width : {200, 330, 500, 800}) {
            SCOPED_TRACE("legend " + std::to_string(legend) + ", width " + std::to_string(width));
            chart.m_nLegendPosition = legend;
            const CZynRect rect(0, width, 0, 400);
            Draw(rect);
            CheckTexts(rect);
            const BOOL isShown = !manager.FindText(u"People who change trains at the central station").IsRectEmpty();
            // From a width of 500 on the name must be found as a whole. Narrower charts may
            // shorten it, but CheckTexts still holds for them.
            EXPECT_TRUE(isShown || width < 500);
        }
}

TEST_F(ZynChartLayoutTest, EntriesOfTheLegendStandCloserBeforeTheLastOneGoes)
{
    chart.RemoveSeries(-1);
    for (int i = 0; i < 9; ++i)
        AddLine(u"Trains at the station", {1, 2, 3});
    // The last entry has a name of its own, so that FindText can tell whether this one is still
    // shown.
    AddLine(u"Trains at the harbour", {1, 2, 3});
    chart.SetLegendPosition(ZynLegendRight);
    Draw({0, 400, 0, 800});
    const double whole = chart.m_rectLegend.Height();
    double least = whole;
    // Lowers the chart by 5 pixels at a time until the last entry is gone. The height is noted
    // before each drawing, so at the end it is that of the lowest legend which still had all ten.
    for (double height = 800; !manager.FindText(u"Trains at the harbour").IsRectEmpty(); height -= 5) {
        least = chart.m_rectLegend.Height();
        Draw({0, 400, 0, height});
    }
    // 30 pixels among ten entries are 3 for each: the entries have moved together before one was
    // dropped.
    EXPECT_LT(least, whole - 30);
}

TEST_F(ZynChartLayoutTest, ManyEntriesOfTheLegendTakeMoreColumns)
{
    // With the two lines of the fixture this makes 20 entries.
    for (int i = 0; i < 18; ++i)
        AddLine(u"Line", {1, 2, 3});
    for (int legend : {ZynLegendLeft, ZynLegendRight, ZynLegendTopRight})
        for (const CZynSize size : {CZynSize(250, 200), CZynSize(600, 300), CZynSize(900, 600)}) {
            SCOPED_TRACE("legend " + std::to_string(legend) + ", width " + std::to_string(size.cx));
            chart.m_nLegendPosition = legend;
            const CZynRect rect(CZynPoint(), size);
            Draw(rect);
            CheckTexts(rect);
            const std::vector<std::string> texts = manager.GetTexts();
            // All or nothing: at a width of 250 no entry of this name is shown, from 600 on all 18
            // are.
            EXPECT_EQ(std::count(texts.begin(), texts.end(), "Line"), size.cx < 300 ? 0 : 18);
        }

    // When there is room for most of them, the last ones are left out.
    AddLine(u"A line with a name that is much longer than the others", {1, 2, 3});
    // The legend stays where the loop left it, at ZynLegendTopRight, and now has 21 entries.
    const CZynRect rect(0, 500, 0, 360);
    Draw(rect);
    CheckTexts(rect);
    const std::vector<std::string> texts = manager.GetTexts();
    const auto count = std::count(texts.begin(), texts.end(), "Line");
    EXPECT_GT(count, 9);
    // The long name must not widen the legend to half of the 500 pixels, though it wants more room
    // than the others.
    EXPECT_LT(chart.m_rectLegend.Width(), 250);
}

TEST_F(ZynChartLayoutTest, PartsOfAnAxisKeepTheirNamesApart)
{
    CZynChartAxis* lower = chart.GetChartAxis(ZynAxisY);
    for (double share : {33, 50}) {
        // The same axis is split twice, which makes three parts one above another. Each new part
        // has a title and a series of its own.
        CZynChartAxis* upper = lower->Split(share, 6);
        upper->titleShown = TRUE;
        upper->titleText = u"Temperature in the shade";
        AddLine(u"Shade", {15, 18, 22}).SetRelatedAxis(upper, 1);
    }
    // At the smallest heights a title is longer than its part, so it must give way instead of
    // running into the next one.
    for (double height : {200, 330, 480, 700}) {
        SCOPED_TRACE(height);
        const CZynRect rect(0, 500, 0, height);
        Draw(rect);
        CheckTexts(rect);
    }
}

TEST_F(ZynChartLayoutTest, AnAxisWithoutSeriesFollowsTheOtherSideAtOnce)
{
    chart.RemoveSeries(-1);
    CZynChartAxis &x = *chart.GetChartAxis(ZynAxisX), &y = *chart.GetChartAxis(ZynAxisY),
                  &second = *chart.GetChartAxis(ZynAxisSecondaryY);
    CZynChartSeries& series = AddLine(u"Frost", {-5, 10, 20});
    series.SetRelatedAxis(&second, 1);
    // The second value widens the range of the right axis. The left one must follow in the same
    // drawing, not in the one after it.
    for (double lowest : {-5, -40}) {
        series.SetDataPointValue(0, lowest);
        Draw({0, 500, 0, 300});
        EXPECT_EQ(y.shownMin, second.shownMin);
        // The line of the category axis stands at zero of the right axis, the only one with data,
        // give or take a pixel.
        EXPECT_NEAR(x.lineStart.y, second.ValueToPoint(0), 1);
    }
}

TEST_F(ZynChartLayoutTest, AxesOfBothSidesKeepTheirLabelsApart)
{
    CZynChartAxis *y = chart.GetChartAxis(ZynAxisY), *second = chart.GetChartAxis(ZynAxisSecondaryY);
    AddLine(u"Price", {1.5, 2, 1, 4}).SetRelatedAxis(second, 1);
    second->titleShown = TRUE;
    y->ShowScrollBar(TRUE);
    const CZynRect rect(0, 700, 0, 450);
    Draw(rect);
    // Zooming in leaves a part of the range out of view, which gives the scroll bar something to
    // do. The drawing before it provides the layout that the zoom starts from.
    y->Zoom(1, {});
    ASSERT_TRUE(y->IsScrollBarVisible());
    // All nine pairs of placements, since labels may land on the same side from both axes.
    for (int placement : {LabelsNextToAxis, LabelsLow, LabelsHigh})
        for (int secondPlacement : {LabelsNextToAxis, LabelsLow, LabelsHigh}) {
            SCOPED_TRACE(std::to_string(placement) + " and " + std::to_string(secondPlacement));
            y->labelPlacement = placement;
            second->labelPlacement = secondPlacement;
            Draw(rect);
            CheckTexts(rect);
            // The labels must lie wholly to the left or wholly to the right of the plot, never
            // across its edge.
            for (const CZynChartAxis* axis : {y, second})
                EXPECT_TRUE(axis->labelsRect.right <= chart.m_rectAxesArea.left ||
                            axis->labelsRect.left >= chart.m_rectAxesArea.right);
            EXPECT_FALSE(CZynRect().IntersectRect(y->scrollBarRect, y->labelsRect));
        }
    chart.m_bPrinting = TRUE;
    // Nobody can scroll on paper. The answer changes with the flag alone, without another drawing.
    EXPECT_FALSE(y->IsScrollBarVisible());
}

TEST_F(ZynChartLayoutTest, CategoriesHaveAUnitEachUntilTheyAreTooMany)
{
    auto* x = static_cast<CZynChartAxisX*>(chart.GetChartAxis(ZynAxisX));
    // 200 categories have at most 3.5 pixels each in a chart 700 wide, and still keep a unit of 1.
    // The 1000 added below have less than one pixel each, and then the unit must grow.
    AddLine(u"Days", std::vector<double>(200, 1));
    Draw({0, 700, 0, 400});
    EXPECT_FALSE(x->isTooDense);
    EXPECT_EQ(x->majorUnit, 1);
    CheckTexts({0, 700, 0, 400});
    AddLine(u"Hours", std::vector<double>(1000, 1));
    Draw({0, 700, 0, 400});
    EXPECT_TRUE(x->isTooDense);
    EXPECT_GT(x->majorUnit, 1);
    CheckTexts({0, 700, 0, 400});
}

TEST_F(ZynChartLayoutTest, OnlyCategoriesAreNamedWhereTheyAreMany)
{
    auto* x = static_cast<CZynChartAxisX*>(chart.GetChartAxis(ZynAxisX));
    CZynChartSeries* days = chart.CreateAndAddSeries(u"Days", CZynColor(), ZYN_CHART_TYPE_SIMPLE, ZYN_CHART_LINE);
    for (int i = 0; i < 400; ++i)
        days->AddDataPoint(u"day", 1);
    Draw({0, 700, 0, 400});
    ASSERT_TRUE(x->isTooDense);
    // The axis reaches beyond the last of the 400 names, which makes its end a place without a
    // category.
    ASSERT_GT(x->shownMax, 400);
    CString first, last, inside;
    x->FormatAxisValue(0, first);
    x->FormatAxisValue(x->shownMax, last);
    x->FormatAxisValue(x->majorUnit, inside);
    // Joined, both texts are compared at once: the result is empty only if neither end has got a
    // name or a number.
    EXPECT_EQ(first + last, u"");
    EXPECT_EQ(inside, u"day");
}

TEST_F(ZynChartLayoutTest, SharesEndAtAHundredAndLeaveFixedRangesAlone)
{
    CZynChartAxis* y = chart.GetChartAxis(ZynAxisY);
    chart.RemoveSeries(-1);
    // Shares are taken for each category: 20 and 60 become 25 and 75 percent, 95 and 15 about 86
    // and 14. Each pile ends at exactly 100, and the axis must not add a margin above it.
    AddLine(u"Trains", {20, 95}, ZYN_CHART_TYPE_STACKED_100);
    AddLine(u"Buses", {60, 15}, ZYN_CHART_TYPE_STACKED_100);
    Draw({0, 400, 0, 300});
    EXPECT_EQ(y->shownMin, 0);
    EXPECT_EQ(y->shownMax, 100);
    // The piles still reach 100, but a range set by hand is neither widened to it nor rounded.
    y->SetFixedDisplayRange(10, 60);
    Draw({0, 400, 0, 300});
    EXPECT_EQ(y->shownMin, 10);
    EXPECT_EQ(y->shownMax, 60);
}

// Lines that are two pixels apart would make the ground grey.
TEST_F(ZynChartLayoutTest, ManyPointsHaveGridLinesWhereTheyAreNamed)
{
    // A reference to the axis's own list, so it shows the lines of the latest drawing each time.
    const auto& lines = chart.GetChartAxis(ZynAxisX)->majorGridRects;
    Draw({0, 500, 0, 300});
    // Six categories have seven borders.
    EXPECT_EQ(lines.size(), 7u);
    // 200 categories in less than 500 pixels would put the lines under 2.5 pixels apart.
    AddLine(u"Rail", std::vector<double>(200, 5.0));
    Draw({0, 500, 0, 300});
    EXPECT_GT(lines.size(), 5u);
    for (size_t i = 1; i + 1 < lines.size(); ++i) // the last one closes the plot
        EXPECT_GE(lines[i].left - lines[i - 1].left, 8);
}

TEST_F(ZynChartLayoutTest, ADescriptionMayAskForAnySize)
{
    // 3e9 is more than a 32-bit integer can hold and 1e300 more than any integer type, so
    // coordinates must survive both. Only the absence of an exception is asked for.
    for (double side : {235.0, 3e5, 3e9, 1e300})
        EXPECT_NO_THROW(Draw({-side, 235, 5, 235})) << side;
}

// A chart that keeps its picture looks as one that is drawn anew, wherever it stands.
TEST_F(ZynChartLayoutTest, TheKeptPictureIsTheSame)
{
    // Leaves a margin on all sides of the 260 by 200 bitmap, so a kept picture that is put back in
    // the wrong place shows up as a difference.
    const CZynRect rect(30, 230, 20, 170);
    for (int kind : {ZynGraphicsGDI, ZynGraphicsD2D}) {
        Canvas direct(kind, 260, 200), kept(kind, 260, 200);
        chart.m_bCacheDrawing = FALSE;
        chart.SetRect(rect);
        chart.SetDirty(TRUE);
        chart.OnDraw(direct.manager.get(), rect, ZynDrawBoth);
        chart.m_bCacheDrawing = TRUE;
        // The chart has just been drawn, so it is marked again to make this a full drawing too,
        // now by way of the kept picture.
        chart.SetDirty(TRUE);
        chart.OnDraw(kept.manager.get(), rect, ZynDrawBoth);
        int differences = 0, colored = 0;
        for (int y = 0; y < 200; ++y)
            for (int x = 0; x < 260; ++x) {
                differences += direct.At(x, y) != kept.At(x, y);
                colored += direct.At(x, y) != RGB(255, 255, 255);
            }
        // Two blank bitmaps would be equal as well. Of the 52000 pixels more than 500 must differ
        // from white.
        EXPECT_GT(colored, 500) << kind;
        EXPECT_EQ(differences, 0) << kind;
        direct.manager->EndDraw();
    }
}

}
