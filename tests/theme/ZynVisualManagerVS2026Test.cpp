/*
 * Checks themes 43 to 56, whose number decides on a background and an accent together, and what of
 * this outlives the theme. The constructor asks for SystemAccent, since a chosen index would cover
 * the pair's own accent; the destructor goes back to index 0 and the light scheme. Install
 * switches the theme for the whole process, so some tests install two in a row to see what the
 * first leaves behind.
 */
#include "theme/ZynVisualManagerVS2026.h"

#include "core/ZynSystemInfo.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "support/Program.h"
#include "theme/ControlColors.h"
#include "theme/ThemeRegistry.h"

namespace
{

class ZynVisualManagerVS2026Test : public Program
{
protected:
    ZynVisualManagerVS2026Test()
    {
        CZynVisualManagerVS2012::SetAccentColorIndex(CZynVisualManagerVS2012::SystemAccent); // none of its own
    }
    ~ZynVisualManagerVS2026Test() override
    {
        CZynVisualManagerVS2012::SetColorScheme(CZynVisualManagerVS2012::Light);
        CZynVisualManagerVS2012::SetAccentColorIndex(0);
        CZynVisualManager::SetManagerClass(nullptr);
    }

    static CZynVisualManagerVS2012& Install(int theme)
    {
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(theme));
        return dynamic_cast<CZynVisualManagerVS2012&>(*CZynVisualManager::GetInstance());
    }
};

TEST_F(ZynVisualManagerVS2026Test, ThePairDecidesOnLightOrDarkAndOnTheAccent)
{
    const struct {
        int theme;
        bool dark;
        COLORREF accent;
    } cases[] = {
        {43, false, RGB(86, 73, 176)},  {44, true, RGB(154, 142, 239)}, {45, true, RGB(211, 193, 236)},
        {46, false, RGB(30, 57, 74)},   {47, false, RGB(50, 91, 99)},   {48, true, RGB(137, 182, 230)},
        {49, true, RGB(242, 156, 162)}, {50, false, RGB(105, 61, 15)},  {51, true, RGB(143, 219, 159)},
        {52, true, RGB(181, 192, 206)}, {53, false, RGB(143, 12, 62)},  {54, false, RGB(113, 92, 29)},
        {55, false, RGB(122, 69, 61)},  {56, false, RGB(255, 0, 0)},
    };
    for (const auto& expected : cases) {
        CZynVisualManagerVS2012& theme = Install(expected.theme);
        EXPECT_EQ(bool(theme.IsDarkTheme()), expected.dark) << expected.theme;
        EXPECT_EQ(theme.GetAccentColor(), expected.accent) << expected.theme;
        EXPECT_EQ(theme.GetCaptionBackColor(nullptr, TRUE), CZynVisualManagerVS2026::GetBackgroundColor());
        // The bars' text has to be readable on the frame's background as well as on the windows in
        // it, hence two grounds for one text.
        for (COLORREF ground : {CZynVisualManagerVS2026::GetBackgroundColor(), theme.GetWindowBackColor()})
            EXPECT_GE(std::abs(CZynGdiPainter::ColorBrightness(SystemInfo().m_clrBarText) -
                               CZynGdiPainter::ColorBrightness(ground)),
                      100)
                << expected.theme;
    }
}

TEST_F(ZynVisualManagerVS2026Test, AChosenAccentStaysAndThePairsOwnDoesNotOutliveTheTheme)
{
    Install(45);
    CZynVisualManagerVS2012::SetAccentColorIndex(0);
    EXPECT_EQ(Install(53).GetAccentColor(), COLORREF(RGB(24, 90, 189)));
    CZynVisualManagerVS2012::SetAccentColorIndex(CZynVisualManagerVS2012::SystemAccent);
    // Back at SystemAccent, theme 53 shows its own accent again, and theme 40 gets the palette's
    // colour for -1, not the one that 53 had.
    EXPECT_EQ(Install(53).GetAccentColor(), COLORREF(RGB(143, 12, 62)));
    EXPECT_EQ(Install(40).GetAccentColor(), CZynVisualManagerVS2012::GetAccentPaletteColor(-1));
}

TEST_F(ZynVisualManagerVS2026Test, TheNextThemeHasTheSchemeThatWasChosenForIt)
{
    // The first theme of each round is the opposite of the second: 43 is light before the dark 41,
    // 44 dark before the light 40. A scheme that lingered would show.
    Install(43);
    EXPECT_TRUE(Install(41).IsDarkTheme());
    Install(44);
    EXPECT_FALSE(Install(40).IsDarkTheme());
}

TEST_F(ZynVisualManagerVS2026Test, ASwitchThatIsOnShowsItsTrackAndItsThumb)
{
    for (int number = 43; number <= 56; ++number) {
        const COLORREF ground = Install(number).GetWindowBackColor();
        // Built after Install, as the colours come from the current theme. The track lies between
        // the window and the white thumb and has to stand out from both.
        const CZynSwitchColors colors(TRUE, nullptr, TRUE);
        const COLORREF track = colors.brushes[CZynSwitchColors::FillOn].GetColor().ToCOLORREF();
        EXPECT_GE(GetContrast(track, ground), DisabledContrast) << number;
        EXPECT_GE(GetContrast(track, RGB(255, 255, 255)), 2.5) << number; // the thumb
    }
}

TEST_F(ZynVisualManagerVS2026Test, AnUnknownPairIsLight)
{
    // The index is set before the class is installed. One without a pair gives no background
    // colour, which is -1, and the light look.
    CZynVisualManagerVS2026::SetAccentIndex(14);
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManagerVS2026));
    EXPECT_FALSE(Theme().IsDarkTheme());
    EXPECT_EQ(CZynVisualManagerVS2026::GetBackgroundColor(), COLORREF(-1));
}

}
