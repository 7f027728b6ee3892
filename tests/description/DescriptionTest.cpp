// Containers that are described, built and described again.

#include <random>

#include <gtest/gtest.h>

#include "charts/ZynChartVisualObject.h"
#include "description/ZynChartVisualInfo.h"
#include "description/ZynDiagramInfo.h"
#include "description/ZynNumericIndicatorInfo.h"
#include "description/ZynStaticGaugeInfo.h"
#include "description/ZynVisualContainerXML.h"
#include "description/ZynVisualContainerXMLBuilder.h"
#include "diagram/ZynDiagramAnchorPointObject.h"
#include "diagram/ZynDiagramCustomShape.h"
#include "diagram/ZynDiagramElbowConnector.h"
#include "diagram/ZynDiagramGroupObject.h"
#include "diagram/ZynDiagramImageObject.h"
#include "diagram/ZynDiagramShelfConnector.h"
#include "diagram/ZynDiagramTableShape.h"
#include "diagram/ZynDiagramVisualContainer.h"
#include "grid/ZynGridVisualObject.h"
#include "visual/ZynEditVisualObject.h"
#include "visual/ZynTagCloud.h"
#include "visual/ZynTreeMap.h"
#include "visual/gauges/ZynAnalogClock.h"
#include "visual/gauges/ZynGaugeCtrls.h"
#include "visual/gauges/ZynImageGaugeImpl.h"
#include "visual/gauges/ZynKnob.h"
#include "visual/gauges/ZynPushButtonGaugeImpl.h"
#include "visual/tiles/ZynWinUITiles.h"

namespace
{

std::string Describe(CZynVisualContainer& container)
{
    CString text;
    EXPECT_TRUE(container.SaveToBuffer(text));
    return CStringA(text).GetString();
}

// The number and the place follow from the count before the object is added: the first one gets 1
// and 10 to 160 both ways, the second 2 and 30 to 180. AddObject has to stay behind both lines, or
// they would be one step ahead.
CZynBaseVisualObject* Place(CZynVisualContainer& container, CZynBaseVisualObject* object)
{
    const double offset = container.GetCount() * 20 + 10;
    object->m_nId = container.GetCount() + 1;
    object->SetRect(CZynRect(offset, offset + 150, offset, offset + 150));
    container.AddObject(object);
    return object;
}

// One of every kind, with something that isn't the default.
void Fill(CZynVisualContainer& container)
{
    container.AddColorTheme(0, u"Dark");
    container.SetFillBrush(CZynBrush(CZynColor(0.9, 0.9, 1)));

    auto* dial = new CZynCircularGaugeImpl;
    dial->AddScale();
    dial->SetScaleRangeEx(0, 12, 90, FALSE, FALSE, 1);
    dial->AddPointer(CZynCircularGaugePointer(CZynCircularGaugePointer::Bar, 0.7, 8), 1);
    dial->AddColoredRange(60, 100, CZynBrush(CZynColor(1, 0, 0)), {}, 0, 5, 10);
    dial->AddLevelBar(CZynBrush(CZynColor(0, 1, 0)), {}, CZynBrush(CZynColor(0, 0, 1)));
    dial->SetValue(42, 0, 0, FALSE);
    // Angle brackets, an ampersand and quotes are what markup itself is made of, so this text
    // comes back only if it is escaped on the way out and unescaped on the way in.
    dial->AddSubGauge(new CZynTextGaugeImpl(u"km/h <&> \"fast\""), CZynCircularGaugeImpl::BelowCap, {40, 20}, {3, 4});
    dial->SetToolTip(u"Speed", u"Now");
    Place(container, dial);

    auto* clock = new CZynAnalogClock;
    clock->EnableSecondHand(TRUE, TRUE);
    clock->SetTimeOffset(COleDateTimeSpan(0, -3, 0, 0));
    Place(container, clock);

    auto* ring = new CZynCircularProgressIndicatorImpl;
    CZynCircularProgressIndicatorOptions options;
    options.shape = options.Segments;
    options.trailingSign = u"%";
    ring->SetOptions(options);
    ring->SetRange(0, 50);
    ring->SetValue(20, 0, 0, FALSE);
    Place(container, ring);

    auto* straight = new CZynLinearGaugeImpl;
    straight->SetVerticalOrientation(TRUE);
    straight->AddPointer(CZynLinearGaugePointer(CZynLinearGaugePointer::Diamond, 0.5, 6, 1));
    Place(container, straight);

    auto* number = new CZynNumericIndicatorImpl(CZynNumericIndicatorImpl::DigitalStyle);
    number->SetCells(5);
    number->SetIndicatorValue(12.5, FALSE);
    Place(container, number);

    auto* button = new CZynPushButtonGaugeImpl(7, u"Go");
    button->SetIconLocation(CZynPushButtonGaugeImpl::IconAbove);
    Place(container, button);
    auto* toggle = new CZynSwitchImpl;
    toggle->SetOn(TRUE, FALSE);
    toggle->SetOnLabel(u"");
    Place(container, toggle);
    auto* frame = new CZynStaticFrameImpl;
    frame->SetFrameWidth(2.5);
    Place(container, frame);
    // The casts give the braced list one element type; pointers to different classes wouldn't make
    // an initializer list. These objects keep their defaults.
    for (CZynBaseVisualObject* plain :
         {(CZynBaseVisualObject*)new CZynKnob, (CZynBaseVisualObject*)new CZynDigitalClock,
          (CZynBaseVisualObject*)new CZynNumericDateTimeIndicatorImpl,
          (CZynBaseVisualObject*)new CZynColorIndicatorImpl, (CZynBaseVisualObject*)new CZynImageGaugeImpl,
          (CZynBaseVisualObject*)new CZynChartVisualObject})
        Place(container, plain);

    auto* cloud = new CZynTagCloud;
    cloud->Add(new CZynTagCloudElement(u"Words", 5, CZynColor(1, 0, 0)));
    Place(container, cloud);
    auto* map = new CZynTreeMap;
    auto* group = new CZynTreeMapGroup(CZynBrush(CZynColor(0, 0.5, 0)), u"Group");
    for (const auto* label : {u"Leaf", u"Twin"})
        group->AddSubNode(new CZynTreeMapNode(3, label));
    map->AddGroup(group);
    Place(container, map);

    auto* tiles = new CZynWinUITiles;
    tiles->SetGroupCaption(2, u"Second");
    tiles->SetRoundedCorners(TRUE, 8);
    auto* tile = new CZynWinUITile(u"Tile\t<1>", CZynWinUITile::Wide);
    tile->SetBadgeNumber(3);
    tiles->AddTile(tile, 2);
    Place(container, tiles);

    auto* edit = new CZynEditVisualObject;
    edit->SetText(u"a < b");
    Place(container, edit);
    auto* grid = new CZynGridVisualObject;
    CZynGridColors colors;
    colors.m_SelColors.m_clrBack = RGB(0, 191, 255);
    colors.m_ScrollBarColors.clrThumb = RGB(1, 2, 3);
    grid->SetColorTheme(colors);
    // All bits are set, a number that doesn't fit a signed int, so a reader that limits the flags
    // would change them.
    grid->SetHeader(TRUE, FALSE, FALSE, UINT(-1));
    // The grid has to stay the last object: the first test looks for it at GetCount() - 1.
    Place(container, grid);
    container.SetColorTheme(1, FALSE);
}

// Reads a description into an info that has its defaults from the constructor. What FromTag
// returns isn't looked at: the tests check the fields, where a missing or refused value must leave
// the default.
template <class Info>
Info ReadInfo(LPCWSTR text)
{
    Info info;
    info.FromTag(text);
    return info;
}

}

// The text of the copy must equal the text it was made from. That alone would miss a property that
// is neither written nor read, so the classes and some values of the grid are compared directly as
// well.
TEST(DescriptionTest, EveryKindOfObjectComesBackAsItWas)
{
    CZynVisualContainer container, copy;
    Fill(container);
    const std::string text = Describe(container);
    ASSERT_TRUE(copy.LoadFromBuffer(CString(text.c_str())));
    ASSERT_EQ(copy.GetCount(), container.GetCount());
    for (int i = 0; i < copy.GetCount(); ++i)
        EXPECT_EQ(copy.GetAt(i)->GetRuntimeClass(), container.GetAt(i)->GetRuntimeClass());
    EXPECT_EQ(Describe(copy), text);

    const auto* grid = dynamic_cast<CZynGridVisualObject*>(copy.GetAt(copy.GetCount() - 1));
    ASSERT_TRUE(grid);
    EXPECT_EQ(grid->GetColorTheme().m_ScrollBarColors.clrThumb, RGB(1, 2, 3));
    BOOL isShown, selectsAll, isDragged;
    UINT flags;
    grid->GetHeader(isShown, selectsAll, isDragged, flags);
    EXPECT_TRUE(isShown && !selectsAll && !isDragged && flags == UINT(-1));
}

TEST(DescriptionTest, SignsAnglesPlacesOfLabelsAndOwnColorsStay)
{
    CZynVisualContainer container, copy;
    auto* percent = new CZynTextGaugeImpl(u"20");
    percent->SetTrailingSign(u" %", 0.7);
    Place(container, percent);
    auto* ring = new CZynCircularProgressIndicatorImpl;
    CZynCircularProgressIndicatorOptions half;
    half.startAngle = half.sweepAngle = 180;
    ring->SetOptions(half);
    Place(container, ring);
    auto* dial = new CZynCircularGaugeImpl;
    dial->m_bLabelsOutside = dial->m_bScaleOutsideFace = TRUE;
    dial->SetScaleRangeEx(0, 360, 180, FALSE, TRUE, 0);
    Place(container, dial);
    auto* group = new CZynTreeMapGroup(CZynBrush(CZynColor(0, 0, 1)), u"Group");
    group->m_bKeepColors = TRUE;
    group->AddSubNode(new CZynTreeMapNode(3, u"Leaf"));
    // A red leaf in a blue group: if the group colored its leaves while loading, the last check
    // would find blue.
    group->GetNodes()[0]->m_brFill = CZynBrush(CZynColor(1, 0, 0));
    auto* map = new CZynTreeMap;
    map->AddGroup(group);
    Place(container, map);
    ASSERT_TRUE(copy.LoadFromBuffer(CString(Describe(container).c_str())));

    const auto* text = dynamic_cast<CZynTextGaugeImpl*>(copy.GetAt(0));
    ASSERT_TRUE(text);
    EXPECT_EQ(text->GetTrailingSign(), u" %");
    // Compared exactly: the ratio has to be written with enough digits that reading them gives the
    // same double.
    EXPECT_EQ(text->GetTrailingSignRatio(), 0.7);
    EXPECT_EQ(dynamic_cast<CZynCircularProgressIndicatorImpl*>(copy.GetAt(1))->GetOptions(), half);
    const auto* other = dynamic_cast<CZynCircularGaugeImpl*>(copy.GetAt(2));
    EXPECT_TRUE(other->m_bLabelsOutside && other->m_bScaleOutsideFace);
    // The scale goes full circle. Angles brought into the range of one turn would make start and
    // finish equal, and the difference 0.
    EXPECT_EQ(other->GetScaleStartAngle() - other->GetScaleFinishAngle(), 360);
    auto& root = dynamic_cast<CZynTreeMap*>(copy.GetAt(3))->GetRoot();
    const auto* leaf = dynamic_cast<CZynTreeMapGroup*>(root.GetNodes()[0])->GetNodes()[0];
    EXPECT_EQ(leaf->m_brFill.GetColor(), CZynColor(1, 0, 0));
}

// The blanks around a text, the separator's width and the group's margins must come back
// untouched. A description that trims, or writes a made-up number for what wasn't set, would turn
// a default into a choice.
TEST(DescriptionTest, WhatWasNotChosenIsNotChosenAfterwards)
{
    CZynVisualContainer container, copy;
    Place(container, new CZynTextGaugeImpl(u" km/h "));
    Place(container, new CZynNumericIndicatorImpl(CZynNumericIndicatorImpl::DigitalStyle));
    auto* map = new CZynTreeMap;
    map->AddGroup(new CZynTreeMapGroup(CZynBrush(CZynColor(0, 0.5, 0)), u"Group"));
    Place(container, map);
    ASSERT_TRUE(copy.LoadFromBuffer(CString(Describe(container).c_str())));
    EXPECT_EQ(static_cast<CZynTextGaugeImpl*>(copy.GetAt(0))->GetText(), u" km/h ");
    EXPECT_EQ(static_cast<CZynNumericIndicatorImpl*>(copy.GetAt(1))->GetSeparatorWidth(), 1);
    const auto& nodes = static_cast<CZynTreeMap*>(copy.GetAt(2))->GetRoot().GetNodes();
    EXPECT_LT(static_cast<CZynTreeMapGroup*>(nodes[0])->GetMargins().cx, 0); // those of the map
}

// One button takes its colors from the theme, the other has a red of its own. The themed one is
// black when it is described and still black after loading. Only when the visual manager's colors
// are applied does it return to the theme's face, while red stays.
TEST(DescriptionTest, ColorsOfTheThemeGiveWayToThoseOfTheNextOne)
{
    CZynVisualContainer container, copy;
    auto* themed = new CZynPushButtonGaugeImpl(1, u"Themed");
    themed->SetColors({});
    themed->EnableVisualManagerColors(TRUE);
    // The face must be read before the button is made black below, as it is what the current theme
    // gives.
    const CZynColor face = themed->m_brFill.GetColor(), red(1, 0, 0), black(0, 0, 0);
    themed->m_colors.fill = themed->m_brFill = CZynBrush(black); // as a dark theme had it
    Place(container, themed);
    auto* own = new CZynPushButtonGaugeImpl(2, u"Own");
    own->SetFillBrush(red);
    Place(container, own);
    ASSERT_TRUE(copy.LoadFromBuffer(CString(Describe(container).c_str())));
    EXPECT_EQ(copy.GetAt(0)->m_brFill.GetColor(), black);
    copy.EnableVisualManagerColors(TRUE, FALSE, TRUE);
    EXPECT_EQ(copy.GetAt(0)->m_brFill.GetColor(), face);
    EXPECT_EQ(copy.GetAt(1)->m_brFill.GetColor(), red);
}

TEST(DescriptionTest, ADiagramKeepsItsConnections)
{
    CZynDiagramVisualContainer diagram, copy;
    auto* first = new CZynDiagramShape(CZynRect(10, 60, 10, 40), CZynBrush(CZynColor(1, 1, 0)), CZynBrush());
    auto* table = new CZynDiagramTableShape;
    table->SetRect(CZynRect(200, 300, 100, 200));
    table->SetCaption(u"Orders", CZynBrush(CZynColor(0, 0, 1)), CZynBrush(CZynColor(1, 1, 1)));
    table->AddTextData(u"id", CZynColor(0, 0, 0));
    diagram.AddItem(first);
    diagram.AddItem(table);
    diagram.AddItem(new CZynDiagramImageObject);
    for (CZynDiagramConnector* connector :
         {new CZynDiagramConnector, (CZynDiagramConnector*)new CZynDiagramShelfConnector(15),
          (CZynDiagramConnector*)new CZynDiagramElbowConnector(CZynDiagramElbowConnector::LevelEnds)}) {
        connector->SetEndCap(CZynDiagramConnector::CapFilledTriangle, 12, 4);
        diagram.AddConnector(connector);
        // The end goes to an anchor of row 0 and not of the table as a whole, so the text has to
        // keep the row's anchor too.
        ASSERT_TRUE(connector->Connect(first, table, ZynAnchorCenter, CZynDiagramTableShape::GetRowAnchor(0, FALSE)));
    }
    const std::string text = Describe(diagram);
    ASSERT_TRUE(copy.LoadFromBuffer(CString(text.c_str())));
    EXPECT_EQ(Describe(copy), text);

    // Loaded once more, the numbers are taken: the new connectors belong to the new items.
    ASSERT_TRUE(copy.LoadFromBuffer(CString(text.c_str())));
    // Loading adds to what is there: 3 items and 3 connectors make 6, the second load makes 12.
    ASSERT_EQ(copy.GetCount(), 2 * diagram.GetCount());
    for (int i = 0; i < copy.GetCount(); ++i) {
        auto* item = DYNAMIC_DOWNCAST(CZynDiagramVisualObject, copy.GetAt(i));
        if (!item->IsConnector() && !item->IsKindOf(RUNTIME_CLASS(CZynDiagramImageObject))) {
            std::vector<CZynDiagramItemId> ends;
            item->GetConnectors(ends);
            // Three for the shape and the table of either load. Had the second load's connectors
            // kept the old numbers, they would have joined the first load's items, giving those 6
            // and the new ones none.
            EXPECT_EQ(ends.size(), 3u);
        }
    }
}

// Where a container stands must not shift its items. One target has no rectangle of its own yet,
// the other a different one, and in both the items have to come out at the same coordinates and
// give the same text.
TEST(DescriptionTest, ADiagramThatStandsElsewhereKeepsItsPlaces)
{
    CZynDiagramVisualContainer diagram, empty, moved;
    diagram.SetRect(CZynRect(30, 330, 40, 340), FALSE, FALSE);
    moved.SetRect(CZynRect(5, 105, 7, 107), FALSE, FALSE);
    diagram.AddItem(new CZynDiagramShape(CZynRect(50, 90, 60, 100), CZynBrush(CZynColor(1, 1, 0)), CZynBrush()));
    for (CZynDiagramConnector* connector :
         {new CZynDiagramConnector, static_cast<CZynDiagramConnector*>(new CZynDiagramElbowConnector)}) {
        connector->m_points = {CZynDiagramConnectionPoint(CZynPoint(100, 100)),
                               CZynDiagramConnectionPoint(CZynPoint(200, 150))};
        diagram.AddConnector(connector);
        connector->RecalcPoints();
    }
    const std::string text = Describe(diagram);
    for (CZynDiagramVisualContainer* other : {&empty, &moved}) {
        EXPECT_TRUE(other->LoadFromBuffer(CString(text.c_str())));
        EXPECT_EQ(Describe(*other), text);
        ASSERT_EQ(other->GetCount(), diagram.GetCount());
        for (int i = 0; i < diagram.GetCount(); ++i)
            EXPECT_EQ(other->GetAt(i)->m_rect, diagram.GetAt(i)->m_rect) << i;
    }
}

TEST(DescriptionTest, ItemsOfEveryKindStayInADiagram)
{
    CZynDiagramVisualContainer diagram, copy;
    auto* drop = new CZynDiagramCustomShape;
    drop->m_rectDesign = {0, 10, 0, 20};
    // The reference is used again at the end, after another figure was added, so figures must not
    // move in memory when their list grows.
    CZynDiagramCustomShape::Figure& figure = drop->AddFigure({5, 0});
    figure.path.AddBezier({8, 4}, {10, 8}, {10, 14});
    // The arc leads from {10, 14} to {0, 14} with radii 5 and 6. The ends are 10 apart, twice 5,
    // so it is half an ellipse, with room down to 14 + 6 = 20, the bottom of m_rectDesign.
    figure.path.AddArc({0, 14}, {5, 6});
    figure.path.AddLine({5, 0});
    drop->AddFigure({0, 0}, FALSE).isShadow = TRUE;
    auto* place = new CZynDiagramAnchorPointObject;
    for (CZynDiagramVisualObject* item :
         {(CZynDiagramVisualObject*)drop, (CZynDiagramVisualObject*)place, new CZynDiagramVisualObject,
          (CZynDiagramVisualObject*)new CZynDiagramGroupObject}) {
        item->SetRect({10, 60, 10, 40});
        diagram.AddItem(item);
    }
    auto* line = new CZynDiagramConnector;
    ASSERT_TRUE(line->Connect(drop, place));
    diagram.AddConnector(line);

    const std::string text = Describe(diagram);
    ASSERT_TRUE(copy.LoadFromBuffer(CString(text.c_str())));
    EXPECT_EQ(copy.GetCount(), diagram.GetCount());
    EXPECT_EQ(Describe(copy), text);
    // In an empty diagram all numbers are free, so the items keep theirs and are found by the old
    // ones. New numbers are needed only where the old are taken.
    const auto* loaded = dynamic_cast<CZynDiagramCustomShape*>(copy.FindItem(drop->GetItemId()));
    ASSERT_TRUE(loaded && loaded->GetFigures().size() == 2);
    EXPECT_TRUE(loaded->GetFigures()[0]->path.IsEqual(figure.path));
}

TEST(DescriptionTest, WhatMakesNoSenseLeavesTheDefaults)
{
    const auto shape = ReadInfo<CZynDiagramShapeInfo>(u"<SHAPE_TYPE>14</SHAPE_TYPE><RECT>1, 2, 3</RECT>");
    EXPECT_EQ(shape.m_nShapeType, 9);
    EXPECT_EQ(shape.m_rect, CRect(0, 0, 0, 0));
    // The style of a text format isn't the indicator's.
    const auto number = ReadInfo<CZynNumericIndicatorInfo>(
        u"<TEXTFORMAT><FAMILY>A</FAMILY><SIZE>9</SIZE><STYLE>1</STYLE></TEXTFORMAT><STATE>5</STATE>");
    // The only STYLE stands inside TEXTFORMAT; a search that ignores nesting would hand its 1 to
    // the indicator.
    EXPECT_EQ(number.m_nStyle, 0);
    EXPECT_EQ(number.m_nState, 3);
    EXPECT_EQ(number.m_textFormat.GetFontStyle(), 1);
    const auto toggle = ReadInfo<CZynSwitchInfo>(u"<LABEL_ON></LABEL_ON><STYLE>x</STYLE><OPACITY>nan</OPACITY>");
    EXPECT_TRUE(toggle.m_strOnLabel.IsEmpty());
    EXPECT_EQ(toggle.m_strOffLabel, u"Off");
    // Comparing NaN with >= is false, so this also fails if "nan" gets through as a number.
    EXPECT_GE(toggle.m_dblOpacity, 0);

    CZynVisualContainer container;
    EXPECT_FALSE(container.LoadFromBuffer(u"<ZYN_CONTAINER><CONTAINER></CONTAINER></ZYN_CONTAINER>")); // no header
    // Neither a DPI of 0, which can't be divided by, nor an element that can't be made here stops
    // the loading: of the two elements one is made, and the result is still TRUE.
    EXPECT_TRUE(container.LoadFromBuffer(
        u"<ZYN_CONTAINER><HEADER></HEADER><CONTAINER><DPI>0</DPI><ELEMENTS><ELEMENT><ELEMENT_NAME>chart</ELEMENT_NAME>"
        u"</ELEMENT><ELEMENT><ELEMENT_NAME>Shape</ELEMENT_NAME></ELEMENT></ELEMENTS></CONTAINER></ZYN_CONTAINER>"));
    EXPECT_EQ(container.GetCount(), 1);
}

// Six different bytes show swapped channels as well as swapped brushes. The colors go through the
// text first and from there into a real chart, so both steps from a description to a colored
// element are covered.
TEST(DescriptionTest, AChartKeepsTheBoxesOfItsLegendsEntries)
{
    CZynChartVisualInfo info, copy;
    info.m_colors.m_brLegendEntry.SetColor(CZynColor(RGB(1, 2, 3)));
    info.m_colors.m_brLegendEntryLine.SetColor(CZynColor(RGB(4, 5, 6)));
    CString text;
    info.ToTag(text);
    EXPECT_TRUE(copy.FromTag(text));
    EXPECT_EQ(copy.m_colors.m_brLegendEntry.GetColor().ToCOLORREF(), RGB(1, 2, 3));
    EXPECT_EQ(copy.m_colors.m_brLegendEntryLine.GetColor().ToCOLORREF(), RGB(4, 5, 6));
    EXPECT_TRUE(copy.m_colors.GetBrush(ZynBrushLegend).IsFullyEmpty());

    CZynVisualContainerXML description;
    CZynChartVisualObject chart;
    CZynVisualContainerXMLBuilder(description).ConfigureElement(&chart, copy);
    const CZynBrush *fill, *outline;
    chart.GetElementColors({}, ZynElementLegendLabel, fill, outline);
    EXPECT_EQ(fill->GetColor().ToCOLORREF(), RGB(1, 2, 3));
    EXPECT_EQ(outline->GetColor().ToCOLORREF(), RGB(4, 5, 6));
}

// The description claims twice the container's own resolution, so lengths are halved while the
// container keeps its DPI. RECT is written left, top, right, bottom, but CZynRect takes left,
// right, top, bottom: 20, 40, 60, 80 becomes 10, 20, 30, 40 and is compared as CZynRect(10, 30,
// 20, 40).
TEST(DescriptionTest, AnotherResolutionIsConverted)
{
    CZynVisualContainer container;
    const UINT dpi = container.m_nDpi;
    CString text;
    text.Format(u"<ZYN_CONTAINER><HEADER></HEADER><CONTAINER><DPI>%u</DPI><RECT>0, 0, 600, 400</RECT><ELEMENTS>"
                u"<ELEMENT><ELEMENT_NAME>Frame</ELEMENT_NAME><RECT>20, 40, 60, 80</RECT></ELEMENT>"
                u"<ELEMENT><ELEMENT_NAME>WinUITiles</ELEMENT_NAME></ELEMENT></ELEMENTS></CONTAINER></ZYN_CONTAINER>",
                2 * dpi);
    ASSERT_TRUE(container.LoadFromBuffer(text));
    EXPECT_EQ(container.m_nDpi, dpi);
    EXPECT_EQ(container.m_rect, CZynRect(0, 300, 0, 200));
    EXPECT_EQ(container.GetAt(0)->m_rect, CZynRect(10, 30, 20, 40));
    // The description says nothing of the tiles' fonts. They already suit the container and would
    // come out half as large if they were converted along with the rest.
    CZynWinUITiles usual;
    EXPECT_EQ(static_cast<CZynWinUITiles*>(container.GetAt(1))->GetTextFormat(CZynWinUITiles::NameFormat).GetFontSize(),
              usual.GetTextFormat(CZynWinUITiles::NameFormat).GetFontSize());
}

TEST(DescriptionTest, TextsOfADiagramFollowTheResolution)
{
    CZynDiagramVisualContainer diagram, copy;
    auto* table = new CZynDiagramTableShape;
    table->AddTextData(u"id", CZynColor(0, 0, 0));
    diagram.AddItem(table);
    const float size = table->m_caption.GetDrawnFormat().GetFontSize();
    // OnChangeDPI is called while m_nDpi still has the old value, so the ratio of 2 can be worked
    // out. m_nDpi follows afterwards, so that the description names the resolution its doubled
    // fonts belong to.
    diagram.OnChangeDPI(2 * diagram.m_nDpi);
    diagram.m_nDpi *= 2;
    ASSERT_TRUE(copy.LoadFromBuffer(CString(Describe(diagram).c_str())));
    const auto* loaded = static_cast<CZynDiagramTableShape*>(copy.GetAt(0));
    EXPECT_EQ(loaded->m_caption.GetDrawnFormat().GetFontSize(), size);
    EXPECT_EQ(loaded->GetTextDataAt(0)->GetDrawnFormat().GetFontSize(), size);
}

// The text names a class that exists but is no tile. It must be neither created nor taken for one;
// the tile is made all the same, as a plain CZynWinUITile.
TEST(DescriptionTest, ClassesThatDontBelongThereAreNotMade)
{
    CZynVisualContainer container;
    ASSERT_TRUE(container.LoadFromBuffer(
        u"<ZYN_CONTAINER><HEADER></HEADER><CONTAINER><ELEMENTS><ELEMENT><ELEMENT_NAME>WinUITiles</ELEMENT_NAME><TILES>"
        u"<TILE><RTC_NAME>CZynVisualContainer</RTC_NAME><TEXT_NAME>One</TEXT_NAME></TILE></TILES></ELEMENT></ELEMENTS>"
        u"</CONTAINER></ZYN_CONTAINER>"));
    auto* tiles = DYNAMIC_DOWNCAST(CZynWinUITiles, container.GetAt(0));
    ASSERT_TRUE(tiles);
    ASSERT_EQ(tiles->GetTileCount(), 1);
    EXPECT_EQ(tiles->GetTile(0)->GetRuntimeClass(), RUNTIME_CLASS(CZynWinUITile));
}

// Nothing is asserted about what comes out of a damaged text. Loading has to end without a crash,
// and whatever was built must be fit to be saved again, which Describe expects.
TEST(DescriptionTest, DamagedTextsDoNoHarm)
{
    CZynVisualContainer container;
    Fill(container);
    const std::string text = Describe(container);
    std::mt19937 random(7);
    for (int i = 0; i < 60; ++i) {
        std::string damaged = text;
        for (int cuts = int(random() % 12) + 1; cuts > 0; --cuts) {
            const size_t from = random() % damaged.size();
            switch (random() % 4) {
            case 0: damaged.erase(from, random() % 200); break;
            case 1: damaged.insert(from, damaged.substr(random() % damaged.size(), random() % 3000)); break;
            // The characters from '-' to 45 + 12 = 57, which is '9', are the minus, the dot, the
            // slash and the digits. One character gives way to 0 to 19 equal ones, so a number may
            // grow far too long, turn negative or lose a digit.
            case 2: damaged.replace(from, 1, std::string(random() % 20, char('-' + random() % 13))); break;
            default: damaged.insert(from, "<ELEMENTS><ELEMENT><ELEMENT_NAME>CircularGauge</ELEMENT_NAME>"); break;
            }
        }
        CZynVisualContainer target;
        target.LoadFromBuffer(CString(damaged.c_str()));
        Describe(target);
    }
    // A thousand levels
    std::string deep;
    // Gauges nested a hundred thousand deep. A loader that calls itself for each level without a
    // limit would run out of stack; this one has to get through and return TRUE.
    for (int i = 0; i < 100000; ++i)
        deep += "<ELEMENTS><ELEMENT><ELEMENT_NAME>CircularGauge</ELEMENT_NAME>";
    for (int i = 0; i < 100000; ++i)
        deep += "</ELEMENT></ELEMENTS>";
    CZynVisualContainer target;
    EXPECT_TRUE(target.LoadFromBuffer(
        CString(("<ZYN_CONTAINER><HEADER></HEADER><CONTAINER>" + deep + "</CONTAINER></ZYN_CONTAINER>").c_str())));
}

TEST(DescriptionTest, TilesStayWhereTheUserHasPutThem)
{
    CZynWinUITiles tiles, later;
    // Both have the number 31, under which one stores its state and the other looks it up.
    tiles.m_nId = later.m_nId = 31;
    for (int i = 0; i < 4; ++i) {
        auto* tile = new CZynWinUITile(CString(std::to_string(i).c_str()));
        tile->m_nImportance = i;
        // The division puts tiles 0 and 1 into group 0, tiles 2 and 3 into group 1. The first one
        // is moved to group 1 later, and the state has to keep the order that results.
        tiles.AddTile(tile, i / 2);
    }
    tiles.EnableNavigationBackButton(TRUE);
    later.EnableNavigationBackButton(TRUE);
    tiles.GetTile(0)->SetGroup(1);
    constexpr LPCWSTR Path = u"SOFTWARE\\Panoply tests\\";
    tiles.SetBackgroundBrush(CZynBrush(CZynColor(1, 0, 0)));
    later.EnableVisualManagerColors(TRUE);
    const COLORREF themeColor = later.m_brFill.GetColor().ToCOLORREF();
    ASSERT_TRUE(tiles.SaveState(Path));
    ASSERT_TRUE(later.LoadState(Path));
    // The color is no part of what a user arranges: the saved tiles are red, yet the loading ones
    // keep their theme's color.
    EXPECT_EQ(later.m_brFill.GetColor().ToCOLORREF(), themeColor);
    ASSERT_EQ(later.GetTileCount(), 4);
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(later.GetTile(i)->m_strName, tiles.GetTile(i)->m_strName);
    EXPECT_TRUE(later.GetBackButton());
    // Nothing was saved under 32. The load fails and must leave the four tiles as they are instead
    // of clearing them first.
    EXPECT_FALSE(later.LoadState(Path, 32));
    EXPECT_EQ(later.GetTileCount(), 4);
}
