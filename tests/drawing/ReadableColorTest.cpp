/*
 * Tests the choice of a text colour that stands out from its ground, first as arithmetic on two
 * colours, then against pixels already drawn in a device context. KeepTextReadable takes the text
 * colour from the context and leaves its answer there, so Blue is set again before each call. The
 * grounds have to be painted before the call, because the colour is judged by them.
 */
#include "drawing/ReadableColor.h"

#include <gtest/gtest.h>

#include "Picture.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/NoColor.h"

namespace
{

constexpr COLORREF Black = 0, White = RGB(255, 255, 255), Blue = RGB(0, 102, 204), Dark = RGB(82, 82, 82);

TEST(ReadableColorTest, ContrastGoesFromOneToTwentyOne)
{
    EXPECT_DOUBLE_EQ(GetContrast(Blue, Blue), 1);
    EXPECT_NEAR(GetContrast(White, Black), 21, 1e-9);
    EXPECT_NEAR(GetContrast(RGB(119, 119, 119), White), 4.48, 0.01);
}

TEST(ReadableColorTest, TextsMoveNoFartherThanTheyMust)
{
    EXPECT_EQ(ReadableColor(Blue, White), Blue);
    for (int level = 0; level < 256; ++level) {
        const COLORREF ground = RGB(level, level, level), text = ReadableColor(Blue, ground);
        EXPECT_GE(GetContrast(text, ground), ReadableContrast) << level;
    }
    const COLORREF lighter = ReadableColor(Blue, Dark);
    EXPECT_GT(GetBValue(lighter), GetRValue(lighter)) << "still blue";
    EXPECT_EQ(ReadableColor(NoColor, White), NoColor);
    EXPECT_EQ(ReadableColor(Blue, NoColor), Blue);
}

TEST(ReadableColorTest, TheGroundIsWhatIsAlreadyDrawn)
{
    DibPicture picture(20, 10);
    picture.FillSolidRect(0, 0, 10, 10, Dark);
    picture.FillSolidRect(10, 0, 10, 10, White);
    EXPECT_EQ(ReadableColor(&static_cast<CDC&>(picture), CRect(10, 0, 20, 10), Blue), Blue);
    picture.SetTextColor(Blue);
    KeepTextReadable(&picture, CRect(0, 0, 10, 10));
    EXPECT_GE(GetContrast(picture.GetTextColor(), Dark), ReadableContrast);

    // A part that is painted again gets the same colour as the whole.
    const COLORREF whole = picture.GetTextColor();
    picture.IntersectClipRect(CRect(8, 0, 10, 10));
    picture.SetTextColor(Blue);
    KeepTextReadable(&picture, CRect(0, 0, 10, 10));
    EXPECT_EQ(picture.GetTextColor(), whole);

    // So does one of two pieces, between which something else still stands.
    picture.SelectClipRgn(nullptr);
    picture.FillSolidRect(4, 0, 3, 10, White);
    // Only the dark columns 0 to 3 and 7 to 9 stay in the clip region, so the white strip between
    // them must not count as ground.
    picture.ExcludeClipRect(CRect(4, 0, 7, 10));
    picture.SetTextColor(Blue);
    KeepTextReadable(&picture, CRect(0, 0, 10, 10));
    EXPECT_EQ(picture.GetTextColor(), whole);
}

TEST(ReadableColorTest, WhiteAndBlackTurnIntoEachOther)
{
    // White on this green has a contrast of about 2.2 and black one of about 9.7. On the violet
    // below, black reaches about 3.0 and white about 7.1.
    EXPECT_EQ(ReadableColor(White, RGB(109, 194, 137)), Black);
    EXPECT_EQ(ReadableColor(Black, RGB(86, 73, 176)), White);
}

TEST(ReadableColorTest, HighContrastIsAllThereIs)
{
    CZynValueScope highContrast(SystemInfo().m_bHighContrast, TRUE);
    EXPECT_EQ(ReadableColor(White, RGB(26, 235, 255)), Black);
}

}
