/*
 * Draws small 3D charts and checks the geometry that results. The fixture owns the chart and a
 * manager that records drawing calls; Add supplies a series, and Draw sets the view, has the chart
 * laid out anew and replaces the recorded calls. Screen rectangles, shapes and hits are then read
 * from the chart, so a test that changes data or axes draws again before it looks. One test
 * compares the pixels of two engines instead, and ZynSurfaceTest extends the fixture with a grid
 * of points.
 */
#include <algorithm>
#include <cmath>
#include <set>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartAreaSeries.h"
#include "charts/series/ZynChartBarSeries.h"
#include "charts/series/ZynChartSurfaceSeries.h"
#include "charts/shapes3d/ZynChartShape3D.h"
#include "graphics/ZynEngine3D.h"
#include "support/RecordingManager.h"
#include "support/Support.h"

namespace
{

class ZynChart3DTest : public testing::Test
{
protected:
    ZynChart3DTest() { chart.m_nLegendPosition = ZynLegendNone; }
    // The chart owns the series, so the reference is good until the series is removed. Colour 0 is
    // black and serves where colour does not matter.
    CZynChartSeries& Add(int category, const std::vector<double>& y, COLORREF color = 0,
                         int type = ZYN_CHART_TYPE_SIMPLE)
    {
        CZynChartSeries& series = *chart.CreateAndAddSeries(u"", CZynColor(color), type, category);
        series.AddDataPointObjects(y);
        return series;
    }
    void Draw(double turn = 15, double elevation = 15)
    {
        // The sides are given as left, right, top, bottom: 600 wide and 400 high.
        const CZynRect rect(0, 600, 0, 400);
        Diagram().SetPosition(turn, elevation, 0.5);
        chart.SetRect(rect);
        // Without this, the drawing could rest on the layout of the previous view or data.
        chart.SetDirty(TRUE);
        manager.calls.clear();
        chart.OnDraw(&manager, rect, ZynDrawBoth);
        // Each clip that was set must have been taken back, and the opacity must be back at -1.
        EXPECT_EQ(manager.clipCount, 0);
        EXPECT_EQ(manager.m_opacityFactor, -1);
    }
    CZynChartDiagram3D& Diagram() { return *chart.GetDiagram3D(); }
    // The last face with this colour.
    int FindLastFill(COLORREF color) const
    {
        // Calls stand in the order of drawing, so a higher index lies on top of a lower one. -1
        // means that the colour was not used.
        int found = -1;
        for (int i = 0; i < int(manager.calls.size()); ++i)
            if (manager.calls[i].operation == RecordingManager::Fill && manager.calls[i].color.ToCOLORREF() == color)
                found = i;
        return found;
    }

    RecordingManager manager;
    CZynChartVisualObject chart;
};

TEST_F(ZynChart3DTest, AxesStandAtTheOutsideOfTheBoxFromEverySide)
{
    Add(ZYN_CHART_COLUMN_3D, {10, 20, 30});
    // One turn from each quarter of the circle, so that each side of the box comes to the front
    // once.
    for (double turn : {15, 100, 195, 280}) {
        Draw(turn);
        CZynPoint from, to;
        ASSERT_TRUE(Diagram().GetAxisLine(ZynAxisY, from, to)) << turn;
        double left = 600, right = 0;
        for (int corner = 0; corner < 8; ++corner) {
            // The three bits of `corner` pick the signs of x, y and z: corner 5 is (1, -1, 1). The
            // projected corners give the left and right ends of the box on the screen.
            const CZynPoint place =
                Diagram().ProjectPoint({corner & 1 ? 1.0 : -1.0, corner & 2 ? 1.0 : -1.0, corner & 4 ? 1.0 : -1.0});
            left = std::min(left, place.x);
            right = std::max(right, place.x);
        }
        // The middle of the axis must be within a tenth of the box's width from one of these ends.
        // Either will do, since the axis changes sides with the turn.
        const double x = (from.x + to.x) / 2;
        EXPECT_LT(std::min(x - left, right - x), (right - left) / 10) << turn;
    }
}

TEST_F(ZynChart3DTest, NearerSolidsAreDrawnLast)
{
    constexpr COLORREF First = RGB(200, 0, 0), Second = RGB(0, 0, 200);
    for (int category : {ZYN_CHART_COLUMN_3D, ZYN_CHART_BAR_3D, ZYN_CHART_AREA_3D}) {
        // -1 removes all series, so each category starts with an empty chart.
        chart.RemoveSeries(-1);
        // An area needs two points to have an extent, a column or bar only one.
        Add(category, category == ZYN_CHART_AREA_3D ? std::vector<double>{10, 12} : std::vector<double>{10}, First);
        Add(category, category == ZYN_CHART_AREA_3D ? std::vector<double>{11, 10} : std::vector<double>{11}, Second);
        Draw(10, 5);
        // A colour that was never drawn gives -1, which would satisfy the last comparison without
        // showing anything.
        ASSERT_GE(FindLastFill(First), 0) << category;
        EXPECT_GT(FindLastFill(First), FindLastFill(Second)) << category;
        // Half a turn further the chart is seen from behind, and the order has to be the opposite.
        Draw(190, 5);
        EXPECT_LT(FindLastFill(First), FindLastFill(Second)) << category;
    }
}

// One engine draws from the back to the front, the other knows a depth for every point.
TEST_F(ZynChart3DTest, EnginesShowTheSame)
{
    constexpr int Width = 600, Height = 400;
    // Draws nothing itself; it only creates the off-screen managers.
    const std::unique_ptr<CZynGraphicsManager> maker(CZynGraphicsManager::CreateManager(ZynGraphicsD2D, FALSE));
    const auto draw = [&](int engine, double turn) {
        const CZynRect rect(0, Width, 0, Height);
        Diagram().SetRenderingType(engine);
        Diagram().SetPosition(turn, 15, 0.5);
        chart.SetRect(rect);
        chart.SetDirty(TRUE);
        CBitmap bitmap;
        std::unique_ptr<CZynGraphicsManager> drawing(maker->CreateOffscreenManagerEx(rect, &bitmap));
        drawing->Clear(CZynColor(1, 1, 1));
        chart.OnDraw(drawing.get(), rect, ZynDrawBoth);
        // The manager has to be gone before the pixels are read, so that its drawing has reached
        // the bitmap.
        drawing = nullptr;
        DIBSECTION section{};
        bitmap.GetObject(sizeof section, &section);
        const auto* pixels = static_cast<const BYTE*>(section.dsBm.bmBits);
        // Copied, because the bitmap and its bits end with this call. Four bytes a pixel make
        // 960000.
        return std::vector<BYTE>(pixels, pixels + size_t(Width) * Height * 4);
    };
    for (int category : {ZYN_CHART_COLUMN_3D, ZYN_CHART_BAR_3D, ZYN_CHART_AREA_3D, ZYN_CHART_LINE_3D}) {
        chart.RemoveSeries(-1);
        Add(category, {10, 20, 12}, RGB(200, 0, 0));
        Add(category, {14, 11, 17}, RGB(0, 0, 200));
        for (const BOOL thickWall : {TRUE, FALSE}) {
            Diagram().m_bThickWall = thickWall;
            for (double turn : {15, 130, 290}) {
                const std::vector<BYTE> plain = draw(ZynEngine3DPlain, turn), deep = draw(ZynEngine3DOpenGL, turn);
                int ink = 0, different = 0;
                // White adds up to 765 over three channels, and anything below 700 counts as ink.
                // A pixel differs if one channel is off by more than 60, which leaves room for
                // smoothed edges.
                for (size_t i = 0; i < plain.size(); i += 4) {
                    const auto differs = [&](int channel) {
                        return std::abs(plain[i + channel] - deep[i + channel]) > 60;
                    };
                    ink += plain[i] + plain[i + 1] + plain[i + 2] < 700;
                    different += differs(0) || differs(1) || differs(2);
                }
                // Two blank pictures would agree as well, so at least some of the 240000 pixels
                // must be drawn on.
                EXPECT_GT(ink, 10000);
                // The limit grows with what is drawn: 20000 pixels of ink allow fewer than 400
                // that differ.
                EXPECT_LT(different, ink / 50) << category << " " << thickWall << " " << turn;
            }
        }
    }
}

TEST_F(ZynChart3DTest, TheNearestSolidIsHit)
{
    // Equal values make the two columns cover each other, so only depth can decide which is hit.
    CZynChartSeries &near = Add(ZYN_CHART_COLUMN_3D, {10}), &far = Add(ZYN_CHART_COLUMN_3D, {10});
    for (double turn : {0, 180}) {
        Draw(turn, 5);
        CZynChartSeries& front = turn == 0 ? near : far;
        CZynRect faces;
        // The centre of all its faces together is a point well inside the front column.
        for (const CZynChartSide3D& side : front.GetDataPointShape3D(0)->m_sides)
            faces.UnionRect(faces, side.m_rectScreen);
        CZynChartHitInfo hit;
        ASSERT_TRUE(chart.HitTestWithMask(faces.CenterPoint(), &hit, ZynChartHitDataPoint)) << turn;
        // The first index is that of the series, the second that of the point.
        EXPECT_EQ(hit.m_nIndex1, turn == 0 ? 0 : 1);
        EXPECT_EQ(hit.m_nIndex2, 0);
    }
}

TEST_F(ZynChart3DTest, ColumnsOfNegativeValuesHangFromZero)
{
    CZynChartSeries& series = Add(ZYN_CHART_COLUMN_3D, {10, -10});
    Draw();
    const CZynRect up = series.GetDataPointScreenRect(0), down = series.GetDataPointScreenRect(1);
    // Both columns meet at zero, and their values are equally far from it. Perspective shifts this
    // a little, hence a tolerance of a fifth of the height.
    EXPECT_NEAR(up.bottom, down.top, up.Height() / 5);
    EXPECT_NEAR(up.Height(), down.Height(), up.Height() / 5);
}

TEST_F(ZynChart3DTest, TheRowsBehindAHiddenOneMoveUp)
{
    Add(ZYN_CHART_COLUMN_3D, {10, 20}, RGB(255, 0, 0)).m_strName = u"Red";
    Add(ZYN_CHART_COLUMN_3D, {10, 20}, RGB(0, 0, 255)).m_strName = u"Blue";
    chart.GetSeries(0)->m_bVisible = FALSE;
    Draw();
    EXPECT_GE(FindLastFill(RGB(0, 0, 255)), 0);
    // The fixture shows no legend, so a name found here belongs to a row of the plot.
    EXPECT_TRUE(manager.FindText(u"Red").IsRectEmpty());
    EXPECT_FALSE(manager.FindText(u"Blue").IsRectEmpty());
    // Its sides have the same hue.
    for (const RecordingManager::Call& call : manager.Find(RecordingManager::Fill))
        EXPECT_LE(GetRValue(call.color.ToCOLORREF()), GetBValue(call.color.ToCOLORREF()));
}

TEST_F(ZynChart3DTest, TheBoxStandsUprightAfterLyingBarsAndAFlatChart)
{
    chart.SetChartType(ZYN_CHART_BAR_3D, ZYN_CHART_TYPE_SIMPLE, FALSE);
    Add(ZYN_CHART_BAR_3D, {10, 20});
    EXPECT_FALSE(Diagram().m_bXAxisHorizontal);
    // The flat chart in between must not preserve the lying position that the bars had set.
    chart.SetChartType(ZYN_CHART_LINE, ZYN_CHART_TYPE_SIMPLE, FALSE);
    chart.SetChartType(ZYN_CHART_LINE_3D, ZYN_CHART_TYPE_SIMPLE, FALSE);
    EXPECT_TRUE(Diagram().m_bXAxisHorizontal);
}

TEST_F(ZynChart3DTest, SeriesOfTheOtherSideStandOnTheOneScale)
{
    CZynChartSeries& first = Add(ZYN_CHART_COLUMN_3D, {10, 20});
    CZynChartSeries& second = Add(ZYN_CHART_COLUMN_3D, {40, 20});
    // In 3D the secondary axis gets no scale of its own. The first series ends at 20, so a maximum
    // above 40 shows that the second one is counted on the main axis.
    second.SetRelatedAxis(chart.GetChartAxis(ZynAxisSecondaryY), 1);
    Draw();
    EXPECT_GT(chart.GetChartAxis(ZynAxisY)->shownMax, 40);
    // On one scale from zero, 40 stands twice as high as 20.
    EXPECT_NEAR(second.GetDataPointScreenRect(0).Height(), 2 * second.GetDataPointScreenRect(1).Height(), 8);
    chart.GetChartAxis(ZynAxisY)->isLogarithmic = TRUE;
    Draw();
    // Both series have 20 at index 1, so their heights agree on the logarithmic scale too, apart
    // from perspective.
    EXPECT_NEAR(second.GetDataPointScreenRect(1).Height(), first.GetDataPointScreenRect(1).Height(), 30);
}

TEST_F(ZynChart3DTest, WhatLeavesTheViewIsGone)
{
    Add(ZYN_CHART_COLUMN_3D, {10, 20, 30, 40, 50, 60, 70, 80, 90}, RGB(0, 0, 255));
    // Creates shapes for all nine columns before the range is narrowed, so that there are old ones
    // to leave behind.
    Draw();
    chart.GetChartAxis(ZynAxisX)->SetFixedDisplayRange(1, 3);
    const auto countFaces = [&] {
        Draw();
        return manager.Find(RecordingManager::Fill).size();
    };
    // Counted while shapes from the wider view may still exist. The second count follows after all
    // of them are dropped; if it were smaller, columns outside the range had still been drawn.
    const size_t zoomed = countFaces();
    chart.ResetSeriesShapes3D();
    for (CZynChartSeries* series : chart.GetAllSeries())
        for (int i = 0; i < series->GetDataPointCount(); ++i)
            series->SetDataPointShape3D(nullptr, i);
    EXPECT_EQ(countFaces(), zoomed);
}

TEST_F(ZynChart3DTest, PyramidsOnEachOtherHaveOneTip)
{
    std::vector<CZynChartSeries*> parts;
    // Two equal parts on each other form one pyramid, cut at half its height.
    for (double value : {10, 10}) {
        parts.push_back(&Add(ZYN_CHART_COLUMN_3D, {value}, 0, ZYN_CHART_TYPE_STACKED));
        static_cast<CZynChartBarSeries*>(parts.back())->m_nBarShape = CZynChartBarSeries::Pyramids;
    }
    Draw();
    // Gives the width of a part at its foot and at its top, taken from the corners in model space,
    // where perspective does not distort them.
    const auto getWidths = [&](int part) {
        double top = 0, bottom = 0;
        const CZynChartShape3D& shape = *parts[part]->GetDataPointShape3D(0);
        // Both start outside the box, which reaches from -1 to 1, so the first corner replaces
        // them.
        double low = 2, high = -2;
        for (int i = 0; i < 8; ++i) {
            low = std::min(low, shape.GetVertex(i, ZynSpaceModel).y);
            high = std::max(high, shape.GetVertex(i, ZynSpaceModel).y);
        }
        for (int i = 0; i < 8; ++i) {
            for (int k = 0; k < i; ++k) {
                const CZynPoint a = shape.GetVertex(i, ZynSpaceModel), b = shape.GetVertex(k, ZynSpaceModel);
                // Only corners at the same height are compared, and the largest distance in x
                // among them is the width at that height.
                if (a.y == b.y)
                    (a.y == low ? bottom : top) = std::max(a.y == low ? bottom : top, std::abs(a.x - b.x));
            }
        }
        return std::pair(bottom, top);
    };
    const auto [foot, middle] = getWidths(0);
    // Halfway up, a pyramid is half as wide as at its foot. The upper part starts with just this
    // width and ends in almost none.
    EXPECT_NEAR(middle, foot / 2, 1e-6);
    EXPECT_NEAR(getWidths(1).first, middle, 1e-6);
    EXPECT_LT(getWidths(1).second, foot / 50);
}

TEST_F(ZynChart3DTest, WhatIsOutOfRangeDoesNotStandBesideTheWalls)
{
    for (int category : {ZYN_CHART_COLUMN_3D, ZYN_CHART_BAR_3D, ZYN_CHART_LINE_3D, ZYN_CHART_AREA_3D}) {
        chart.RemoveSeries(-1);
        chart.SetChartType(category, ZYN_CHART_TYPE_SIMPLE);
        CZynChartSeries& series = Add(category, {5, 6, 7, 3, 4, 6});
        CZynChartAxis& x = *chart.GetChartAxis(ZynAxisX);
        // Both ends lie between categories, so shapes at the edge have to be cut or left out, not
        // merely chosen by index.
        x.SetFixedDisplayRange(2.6, 5.1);
        Draw();
        int shapes = 0;
        for (int i = 0; i < 6; ++i) {
            const CZynChartShape3D* shape = series.GetDataPointShape3D(i);
            shapes += shape != nullptr;
            for (int corner = 0; shape && corner < shape->m_vertices.GetSize(); ++corner) {
                // Measures each corner along the axis, 0 being its start and 1 its end. The sign
                // of the length carries the direction, so an axis that runs backwards needs no
                // case of its own.
                const CZynPoint part = shape->m_vertices[corner] - x.sceneStart, length = x.sceneEnd - x.sceneStart;
                // Within 0.51 of the middle means from -0.01 to 1.01, the axis with a slight
                // margin.
                EXPECT_NEAR(x.IsVertical() ? part.y / length.y : part.x / length.x, 0.5, 0.51) << category << " " << i;
            }
        }
        // Points without a shape are skipped above, so this makes sure that something was
        // measured.
        EXPECT_GE(shapes, 2) << category;
    }
}

TEST_F(ZynChart3DTest, ValuesThatStillGrowStayAboveTheFloor)
{
    CZynChartSeries& series = Add(ZYN_CHART_COLUMN_3D, {90, 82, 88});
    Draw();
    // With values from 82 to 90 the axis starts above zero, so there are positive values below its
    // floor.
    const double lowest = chart.GetChartAxis(ZynAxisY)->shownMin;
    ASSERT_GT(lowest, 0);
    BOOL isEmpty = FALSE;
    // Half the lowest shown value lands at the same height as the lowest itself: it is held at the
    // floor instead of going through it.
    EXPECT_EQ(chart.CalcScreenPoint({lowest / 2}, 0, isEmpty, &series).y,
              chart.CalcScreenPoint({lowest}, 0, isEmpty, &series).y);
}

TEST_F(ZynChart3DTest, LinesDoNotRunOnToWherePointsWereBefore)
{
    CZynChartSeries& series = Add(ZYN_CHART_LINE_3D, {5, 6, 7, 3, 4, 6, 2, 8, 5});
    // Gives every stretch of the line a place in the full view; the narrower drawing must not
    // reuse the ones outside it.
    Draw();
    chart.GetChartAxis(ZynAxisX)->SetFixedDisplayRange(2, 4);
    Draw();
    // Point 1 lies just before the range and keeps the piece that leads into it. The last drawn
    // point has no next one to run to, so it must have no shape.
    EXPECT_TRUE(series.GetDataPointShape3D(1));
    EXPECT_FALSE(series.GetDataPointShape3D(series.GetLastDrawnPoint()));
}

// A slab shows its front, whichever way the axes run; the label stands at the value.
TEST_F(ZynChart3DTest, AreasReachDownToPointsThatComeLater)
{
    auto& area = static_cast<CZynChartAreaSeries&>(Add(ZYN_CHART_AREA_3D, {10, 20, 30}));
    Draw();
    // With only positive values there is no origin of its own to reach down to.
    EXPECT_TRUE(area.m_originValue.IsEmpty());
    // These follow the first three points. -14 is now the lowest of all six, and the next drawing
    // has to take it as the origin for the earlier slabs too.
    area.AddDataPointObjects({15, -14, 20});
    Draw();
    EXPECT_EQ(area.m_originValue.m_dblValue, -14);
}

TEST_F(ZynChart3DTest, AreasAreClosedAndLabelledAtTheirValues)
{
    CZynChartSeries& series = Add(ZYN_CHART_AREA_3D, {4, 0, -3, 5});
    CZynChartAxis &x = *chart.GetChartAxis(ZynAxisX), &y = *chart.GetChartAxis(ZynAxisY);
    // The bits of `way` reverse x, reverse y and stand x upright, which makes eight layouts. In
    // way 5, x is upright and reversed while y runs as usual.
    for (int way = 0; way < 8; ++way) {
        x.isReversed = way & 1;
        y.isReversed = way & 2;
        x.SetVertical(way & 4);
        y.SetVertical(!x.IsVertical());
        Draw(0, 0);
        // Four points bound three slabs, each from one point to the next.
        for (int i = 0; i < 3; ++i) {
            const auto& sides = series.GetDataPointShape3D(i)->m_sides;
            // Seen straight on, exactly one of the two sides faces the viewer. Equal answers would
            // mean a slab that is inside out or has no thickness.
            EXPECT_NE(sides[CZynChartShape3DCube::Front].m_bFrontFacing,
                      sides[CZynChartShape3DCube::Back].m_bFrontFacing);
            EXPECT_TRUE(sides[CZynChartShape3DCube::Front].m_bFrontFacing) << way << " " << i;
        }
        // Gives a number that grows with the value on an unreversed axis: screen x if the values
        // run sideways, otherwise minus y, because screen y grows downwards.
        const auto getPlace = [&](int i) {
            const CZynPoint place = series.GetDataPointScreenRect(i).CenterPoint();
            return x.IsVertical() ? place.x : -place.y;
        };
        // The values are ordered 5, 4, 0, -3, which are points 3, 0, 1 and 2. Each neighbouring
        // pair must keep this order, or turn it round with a reversed axis.
        EXPECT_EQ(getPlace(3) > getPlace(0), !y.isReversed) << way;
        EXPECT_EQ(getPlace(0) > getPlace(1), !y.isReversed) << way;
        EXPECT_EQ(getPlace(1) > getPlace(2), !y.isReversed) << way;
    }
}

class ZynSurfaceTest : public ZynChart3DTest
{
protected:
    // A plane that rises with x, over a grid of 4 x 3 points.
    ZynSurfaceTest()
        : series(static_cast<CZynChartSurfaceSeries&>(
              *chart.CreateAndAddSeries(u"", CZynColor(), ZYN_CHART_TYPE_SIMPLE, ZYN_CHART_SURFACE_3D)))
    {
        // Row after row with x running fastest, so the point at (x, z) has index 4 * z + x. Tests
        // below rely on this.
        for (int z = 0; z < 3; ++z)
            for (int x = 0; x < 4; ++x)
                series.SetDataPointValue(series.AddDataPoint(10.0 * x, x), z, ZYN_CHART_VALUE_Z);
        series.m_nLevelRangeMode = ZYN_SURFACE_RANGE_SERIES;
    }

    CZynChartSurfaceSeries& series;
};

TEST_F(ZynSurfaceTest, IsCutIntoBandsThatCoverIt)
{
    series.SetLevelCount(5);
    // Sums the cross products of neighbouring corners. The sign depends on the sense of rotation,
    // which a reversed axis turns round, so it is dropped.
    const auto getArea = [](const CZynPoint* points, int count) {
        double area = 0;
        for (int i = 0; i < count; ++i)
            area += points[i].x * points[(i + 1) % count].y - points[(i + 1) % count].x * points[i].y;
        return std::abs(area / 2);
    };
    for (const BOOL isReversed : {FALSE, TRUE}) {
        chart.GetChartAxis(ZynAxisY)->isReversed = isReversed;
        Draw(30, 40);
        EXPECT_EQ(series.m_nRowSize, 4);
        // 4 x 3 points enclose 3 x 2 cells, and each is split into two triangles.
        ASSERT_EQ(series.m_arTriangles.size(), size_t(3 * 2 * 2));
        std::set<int> levels;
        for (const CZynSurfaceTriangle& triangle : series.m_arTriangles) {
            double area = 0;
            for (int i = 0; i < triangle.m_nPolygons; ++i) {
                // The polygons of all triangles share one array, in which each triangle owns a run
                // of neighbours.
                const CZynSurfacePolygon& polygon = series.m_arPolygons[triangle.m_nFirstPolygon + i];
                area += getArea(polygon.m_points.data(), polygon.m_nPoints);
                levels.insert(polygon.m_nLevel);
            }
            // A gap between the bands would make the sum smaller than the triangle, an overlap
            // larger.
            EXPECT_NEAR(area, getArea(triangle.m_screen.data(), 3), 0.01);
        }
        EXPECT_EQ(levels, (std::set<int>{0, 1, 2, 3, 4}));
    }
}

TEST_F(ZynSurfaceTest, EachLineOfItsGridIsDrawnOnceAndRowsOfOneColourAreOneFace)
{
    // A colour of its own, so that the lines of the grid can be told from axes and walls among the
    // recorded calls.
    const CZynColor frame(0.9, 0.1, 0.1);
    series.m_brFrame = CZynBrush(frame);
    const auto getLength = [](const CZynPoint& from, const CZynPoint& to) {
        return std::hypot(from.x - to.x, from.y - to.y);
    };
    for (const int levels : {1, 5}) {
        series.SetLevelCount(levels);
        for (const double turn : {0, 30, 120, 200, 290}) {
            Draw(turn, 40);
            double expected = 0, drawn = 0;
            // Each of the six cells counts two of its edges; the last column adds its outer edge
            // and the second row its far one. That is 12 + 2 + 3 = 17, as many as the grid has: 9
            // along the rows and 8 across.
            for (int cell = 0; cell < 6; ++cell) {
                const auto &first = series.m_arTriangles[cell * 2].m_screen,
                           &second = series.m_arTriangles[cell * 2 + 1].m_screen;
                expected += getLength(second[0], second[1]) + getLength(first[2], first[0]);
                expected += cell % 3 == 2 ? getLength(second[1], second[2]) : 0;
                expected += cell / 3 == 1 ? getLength(first[1], first[2]) : 0;
            }
            for (const RecordingManager::Call& call : manager.calls) {
                const bool isLine =
                    call.operation == RecordingManager::Line || call.operation == RecordingManager::Lines;
                // A call with n points draws n - 1 stretches. A line shared by two cells but drawn
                // for both would make the sum too long.
                for (int i = 1; isLine && call.color == frame && i < call.points.GetSize(); ++i)
                    drawn += getLength(call.points[i - 1], call.points[i]);
            }
            EXPECT_NEAR(drawn, expected, 0.01) << levels << " " << turn;
        }
    }
    series.SetLevelCount(1);
    Draw(30, 40);
    const CZynColor fill = series.GetLevelFillBrush(0)->GetColor();
    const std::vector<RecordingManager::Call> fills = manager.Find(RecordingManager::Fill);
    // One colour leaves nothing to divide a row of cells, so the grid's two rows are two faces
    // instead of twelve triangles.
    EXPECT_EQ(std::count_if(fills.begin(), fills.end(), [&](const auto& call) { return call.color == fill; }), 2);
}

TEST_F(ZynSurfaceTest, TheNextGridMayHaveOtherRows)
{
    series.RemoveAllDataPoints();
    // x falls back at the fourth value, which starts a new row. The size must be 3 now and not the
    // 4 of the removed grid.
    const std::vector<double> x = {0, 1, 2, 0, 1, 2};
    series.AddDataPoints({1, 2, 3, 4, 5, 6}, &x);
    EXPECT_EQ(series.m_nRowSize, 3);
}

TEST_F(ZynSurfaceTest, MissingValuesAreHolesAndTheNearestPointIsHit)
{
    Draw(0, 60);
    const CZynSurfaceTriangle& triangle = series.m_arTriangles[0];
    const CZynPoint middle = (triangle.m_screen[0] + triangle.m_screen[1] + triangle.m_screen[2]) / 3;
    CZynChartHitInfo hit;
    // A radius of 0 sets no limit, so the middle of a triangle hits its nearest corner, here point
    // 0.
    ASSERT_TRUE(series.HitTestDataPoint(middle, &hit));
    EXPECT_EQ(hit.m_nIndex2, 0);
    series.m_dblHitRadius = 1;
    // No corner lies within 1 of the middle, so the same place is a miss now.
    EXPECT_FALSE(series.HitTestDataPoint(middle, &hit));
    ASSERT_TRUE(series.HitTestDataPoint(triangle.m_screen[1], &hit));
    // This corner is one row and one column further: 4 * 1 + 1 = 5.
    EXPECT_EQ(hit.m_nIndex2, 5);

    series.m_dblHitRadius = 0;
    // Point 0 loses its value, so the triangles that use it become holes and can no longer be hit.
    series.GetDataPointAt(0)->m_arValues[ZYN_CHART_VALUE_Y].SetEmpty();
    Draw(0, 60);
    EXPECT_FALSE(series.HitTestDataPoint(middle, &hit));
    EXPECT_TRUE(series.m_arTriangles[0].m_bInvalid);
    // Triangle 4 is the first of the third cell, between points 2, 3, 6 and 7, and does not touch
    // point 0.
    EXPECT_FALSE(series.m_arTriangles[4].m_bInvalid);
}

}
