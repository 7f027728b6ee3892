/*
 * Checks that CZynTagParser turns drawing objects into tagged text and back without loss, and how
 * it treats incomplete text. The first test writes brushes, text formats and stroke styles and
 * compares what is read with the original. The others parse hand-written text to pin down which
 * tags are required, which defaults fill the gaps and whether the target keeps its old values.
 * Image strips and skins also need a resource that can be loaded, and the text describes how it is
 * divided.
 */
#include "core/ZynTagParser.h"
#include "core/ZynToolTipParams.h"
#include "core/ZynXmlInfoBase.h"
#include "drawing/ZynControlRenderer.h"
#include "graphics/ZynBrush.h"
#include "graphics/ZynImage.h"
#include "graphics/ZynStrokeStyle.h"
#include "graphics/ZynTextFormat.h"
#include "grid/ZynGridColors.h"
#include "resources/drawing/Ids.h"
#include "support/Support.h"

TEST(ZynTagParserPicturesTest, BrushesTextsAndStrokesReadBackAsWritten)
{
    const CZynColor red(1, 0, 0), blue(0, 0, 1, 0.4);
    CZynImage picture(17321, u"SVG");
    picture.MakeLighter(0.5);
    picture.SetSize(CZynSize(20, 30));
    CZynBrush textured(red);
    textured.SetImage(picture, red, TRUE);
    // The four brushes are a plain one, a gradient, an empty one and one with an image. ReadBrush
    // reports FALSE for the empty one, although it reads back equal.
    for (const CZynBrush& brush : {CZynBrush(red, 0.2), CZynBrush(red, blue, 7, 0.6), CZynBrush(), textured}) {
        CZynTagParser parser(CZynTagParser::WriteBrush(u"FILL", brush));
        CZynBrush read;
        EXPECT_EQ(parser.ReadBrush(u"FILL", read), !brush.IsFullyEmpty());
        EXPECT_EQ(CZynTagParser::FormatBrush(read, FALSE), CZynTagParser::FormatBrush(brush, FALSE));
        EXPECT_EQ(read.GetGradientType(), brush.GetGradientType());
        // This has to be an ASSERT, because the lines below dereference both images.
        ASSERT_EQ(!read.GetImage(), !brush.GetImage());
        if (brush.GetImage()) {
            // Making the picture lighter by 0.5 is stored as a ratio of 1.5.
            EXPECT_EQ(read.GetImage()->GetLightRatio(), 1.5);
            EXPECT_EQ(CString(read.GetImage()->GetResourceType()), u"SVG");
        }
    }

    CZynTextFormat format(u"Sans", 12.5f, 700, ZynFontItalic, u"de");
    format.SetTextAlignment(ZynTextCenter);
    format.SetUnderline(TRUE);
    format.SetDrawingAngle(90);
    CZynTagParser parser(CZynTagParser::WriteTextFormat(u"TEXT", format));
    CZynTextFormat read;
    ASSERT_TRUE(parser.ReadTextFormat(u"TEXT", read));
    EXPECT_TRUE(read.IsEqual(format));
    EXPECT_EQ(read.GetTextAlignment(), ZynTextCenter);

    CZynStrokeStyle style(1, 2, 0, 2, 4.5f, 3, 0.5f), readStyle;
    parser.SetBuffer(CZynTagParser::WriteStrokeStyle(u"LINE", style));
    ASSERT_TRUE(parser.ReadStrokeStyle(u"LINE", readStyle));
    EXPECT_TRUE(readStyle.IsEqual(style));
    // A default style writes nothing at all, so a missing tag and a default style mean the same.
    EXPECT_TRUE(CZynTagParser::WriteStrokeStyle(u"LINE", CZynStrokeStyle()).IsEmpty());
}

TEST(ZynTagParserPicturesTest, WhatIsMissingOrBeyondItsRange)
{
    CZynTextFormat format(u"Kept", 10);
    // A size is required. Without it the parse fails before the format is touched, so the old
    // family remains.
    EXPECT_FALSE(CZynTagParser::ParseTextFormat(u"<FAMILY>Sans</FAMILY>", format));
    EXPECT_EQ(format.GetFontFamily(), u"Kept");
    EXPECT_TRUE(CZynTagParser::ParseTextFormat(u"<FAMILY>Sans</FAMILY><SIZE>9</SIZE>", format));
    // A missing weight becomes 100; it is not taken from the format passed in.
    EXPECT_EQ(format.GetFontWeight(), 100);

    CZynBrush brush;
    CZynTagParser::ParseBrush(u"<TYPE>25</TYPE>", brush);
    // A type above the range is limited to 18 instead of being refused.
    EXPECT_EQ(brush.GetGradientType(), 18);
    CZynImage image(5);
    // Without a resource id the image is refused and keeps the id it had.
    EXPECT_FALSE(CZynTagParser::ParseImage(u"<MAPTO3D>TRUE</MAPTO3D>", image));
    EXPECT_EQ(image.GetResourceId(), 5u);

    CZynToolTipParams params;
    params.m_nAutoPopDelay = 9;
    EXPECT_TRUE(CZynTagParser::ParseToolTipParams(u"<COLOR_TEXT>1, 2, 3</COLOR_TEXT><BALLON>TRUE</BALLON>", params));
    // The parameters are reset before the tags are applied, so the delay of 9 is gone and
    // untouched members hold their defaults, such as the width of 200.
    EXPECT_TRUE(params.m_bBalloonTooltip && params.m_nMaxDescrWidth == 200 && params.m_nAutoPopDelay == 0);
    EXPECT_EQ(params.m_clrText, RGB(1, 2, 3));
    EXPECT_EQ(params.m_clrFill, COLORREF(-1));
}

TEST(ZynTagParserPicturesTest, ColoursOfGridsReplaceAllThatWereThere)
{
    CZynGridColors colors;
    colors.m_clrHeader = RGB(9, 9, 9);
    colors.m_OddColors.m_clrBack = RGB(9, 9, 9);
    // The tags within SEL_COLORS belong to the selection alone, and the COLOR_TEXT after it
    // belongs to the grid, so the text color of the selection stays unset.
    EXPECT_TRUE(CZynTagParser::ParseGridColors(u"<SEL_COLORS><COLOR_FILL>1, 2, 3</COLOR_FILL><GRADIENT_ANGLE>45"
                                               u"</GRADIENT_ANGLE></SEL_COLORS><COLOR_TEXT>4, 5, 6</COLOR_TEXT>",
                                               colors));
    EXPECT_EQ(colors.m_clrText, RGB(4, 5, 6));
    // Colors that the text does not mention fall back to -1, in the grid itself as well as in its
    // nested groups.
    EXPECT_EQ(colors.m_clrHeader, COLORREF(-1));
    EXPECT_EQ(colors.m_OddColors.m_clrBack, COLORREF(-1));
    EXPECT_EQ(colors.m_SelColors.m_clrBack, RGB(1, 2, 3));
    EXPECT_EQ(colors.m_SelColors.m_nGradientAngle, 45);
    EXPECT_EQ(colors.m_SelColors.m_clrText, COLORREF(-1));
}

TEST(ZynTagParserPicturesTest, StripsAndSkinsAreLoadedAsDescribed)
{
    CZynXmlImageEntry entry;
    entry.m_resource.m_nValue = IDR_STANDARD_ICONS;
    CString text;
    WriteImageEntry(entry, text);
    // An entry without loaded images writes nothing, even though its resource id is set. Once the
    // strip is loaded, the id is written.
    EXPECT_TRUE(text.IsEmpty());
    EXPECT_TRUE(CZynTagParser::ParseImageStrip(u"<SIZE>24, 24</SIZE>", entry.m_images, IDR_STANDARD_ICONS));
    EXPECT_EQ(entry.m_images.GetImageSize(), CSize(24, 24));
    EXPECT_EQ(entry.m_images.GetCount(), 7);
    WriteImageEntry(entry, text);
    EXPECT_EQ(text, u"<VALUE>17321</VALUE>");
    EXPECT_FALSE(CZynTagParser::ParseImageStrip(u"", entry.m_images, 9999));

    CZynControlRenderer skin;
    // The corners cannot be applied without the size of the skin, so the parse fails.
    EXPECT_FALSE(CZynTagParser::ParseRenderer(u"<CORNERS>3, 3, 3, 3</CORNERS>", skin, IDR_BADGE));
    EXPECT_TRUE(CZynTagParser::ParseRenderer(u"<SIZE>15, 15</SIZE><CORNERS>3, 3, 3, 3</CORNERS>", skin, IDR_BADGE));
    // The corners of 3 are taken off each side of the 15 by 15 picture, which leaves an inner part
    // from 3 to 12.
    EXPECT_EQ(skin.GetParams().rectInter, CRect(3, 3, 12, 12));
    // A valid size does not help when the resource cannot be found.
    EXPECT_FALSE(CZynTagParser::ParseRenderer(u"<SIZE>15, 15</SIZE>", skin, 9999));
}
