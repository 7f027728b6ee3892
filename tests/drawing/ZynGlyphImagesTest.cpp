/*
 * Draws glyphs into pictures of their own size and checks sharpness, symmetry and colour. A
 * variant picks the colour in which a glyph is drawn, and the colours are static, so the tests
 * that change them set them back at the end. The last test takes the glyphs away altogether and
 * brings them back for later drawing.
 */
#include "drawing/ZynGlyphImages.h"

#include "Picture.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "support/Support.h"

using Glyphs = CZynGlyphImages;

TEST(ZynGlyphImagesTest, LinesAreSharpAndEvenInEverySize)
{
    // These glyphs consist of upright and level lines only, so they need no smoothing: a pixel is
    // either empty or opaque black.
    const int uprightOnly[]{Glyphs::MaximizeWindow, Glyphs::RestoreWindow, Glyphs::MinimizeWindow, Glyphs::Menu,
                            Glyphs::Undetermined,   Glyphs::PinUpright,    Glyphs::PinLying,       Glyphs::Maximize};
    for (int size = 9; size <= 36; ++size) {
        for (int glyph : uprightOnly) {
            DibPicture picture(size, size);
            ASSERT_TRUE(Glyphs::Draw(&picture, glyph, CPoint(0, 0), Glyphs::Base, CSize(size, size)));
            for (DWORD pixel : picture.Pixels())
                ASSERT_TRUE(pixel == 0 || pixel == 0xFF000000) << "glyph " << glyph << " at " << size << " pixels";
        }
        // What is symmetrical stays so.
        for (int glyph : {Glyphs::CloseWindow, Glyphs::ChevronDown, Glyphs::Down, Glyphs::LargeDown, Glyphs::Radio}) {
            DibPicture picture(size, size);
            Glyphs::Draw(&picture, glyph, CPoint(0, 0), Glyphs::Base, CSize(size, size));
            // Alpha is compared between the left half and its mirror image. In odd sizes the
            // middle column is its own partner and is left out.
            for (int y = 0; y < size; ++y)
                for (int x = 0; x < size / 2; ++x)
                    ASSERT_NEAR(int(picture.At(x, y) >> 24), int(picture.At(size - 1 - x, y) >> 24), 8)
                        << "glyph " << glyph << " at " << size << " pixels";
        }
    }
}

TEST(ZynGlyphImagesTest, VariantsHaveTheirColours)
{
    const auto colorOf = [](int variant) {
        DibPicture picture(9, 9);
        Glyphs::Draw(&picture, Glyphs::Undetermined, CPoint(0, 0), variant);
        return picture.At(4, 4);
    };
    EXPECT_EQ(colorOf(Glyphs::Base), 0xFF000000);
    EXPECT_EQ(colorOf(Glyphs::White), 0xFFFFFFFF);
    // An unknown variant falls back to the colour of Base.
    EXPECT_EQ(colorOf(99), 0xFF000000);
    Glyphs::SetVariantColor(Glyphs::White, RGB(1, 2, 3));
    // RGB(1, 2, 3) has red in the lowest byte, but in the picture red stands above green and blue.
    EXPECT_EQ(colorOf(Glyphs::White), 0xFF010203);
    Glyphs::SetVariantColor(Glyphs::White);
    EXPECT_EQ(colorOf(Glyphs::White), 0xFFFFFFFF);
    EXPECT_EQ(Glyphs::VariantForBackground(RGB(20, 20, 20)), Glyphs::White);
    EXPECT_EQ(Glyphs::VariantForBackground(RGB(200, 200, 200)), Glyphs::Base);
}

TEST(ZynGlyphImagesTest, MarksOfWhatIsCheckedDoNotLookDisabled)
{
    // Finds the smallest red value among the 81 pixels after drawing on white, so smoothed edges
    // can only come out lighter than the glyph's own colour.
    const auto darkest = [](int glyph) {
        DibPicture picture(9, 9);
        picture.FillSolidRect(CRect(0, 0, 9, 9), RGB(255, 255, 255));
        Glyphs::DrawCentered(&picture, glyph, CRect(0, 0, 9, 9));
        int result = 255;
        for (int i = 0; i < 81; ++i)
            result = std::min(result, int(GetRValue(picture.GetPixel(i % 9, i / 9))));
        return result;
    };
    Glyphs::SetVariantColor(Glyphs::Base, RGB(119, 119, 119));
    EXPECT_GE(darkest(Glyphs::Down), 119);
    // The arrow keeps the grey of 119, but the marks must be drawn darker than the colour set for
    // Base.
    EXPECT_LT(darkest(Glyphs::Check), 100);
    EXPECT_LT(darkest(Glyphs::Radio), 100);
    Glyphs::SetVariantColor(Glyphs::Base);
}

TEST(ZynGlyphImagesTest, WithoutGlyphsNothingIsDrawn)
{
    // With TRUE the glyphs stay unavailable: the size is empty, and both loading and drawing
    // report failure.
    Glyphs::Reset(TRUE);
    DibPicture picture(9, 9);
    EXPECT_EQ(Glyphs::GetSize(), CSize(0, 0));
    EXPECT_FALSE(Glyphs::Initialize());
    EXPECT_FALSE(Glyphs::DrawCentered(&picture, Glyphs::Check, CRect(0, 0, 9, 9)));
    Glyphs::Reset();
    EXPECT_EQ(Glyphs::GetSize(), CSize(9, 9));
    // Nobody calls Initialize after the second Reset, so the glyphs must come back on their own.
    EXPECT_TRUE(Glyphs::DrawCentered(&picture, Glyphs::Check, CRect(0, 0, 9, 9)));
}
