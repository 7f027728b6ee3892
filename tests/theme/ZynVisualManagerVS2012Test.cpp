/*
 * Checks that texts and glyphs stand out from their ground, by asking an installed theme for both
 * colours or by letting it paint into a memory bitmap and reading a pixel back. Install makes a
 * numbered theme the current one for the process; scheme and accent are static and outlive it, so
 * the fixture's destructor resets them. Differ measures by brightness. Tests that paint select
 * their bitmap first and put the old one back last, since a bitmap that is still selected can't be
 * deleted.
 */
#include "theme/ZynVisualManagerVS2012.h"

#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "controls/ZynCalculator.h"
#include "controls/ZynComboBox.h"
#include "core/ZynResourceScope.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynImageStrip.h"
#include "frames/ZynFrameWnd.h"
#include "grid/ZynGridCtrl.h"
#include "ribbon/ZynRibbonButton.h"
#include "ribbon/ZynRibbonSlider.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"

namespace
{

class ZynVisualManagerVS2012Test : public Program
{
protected:
    ~ZynVisualManagerVS2012Test() override
    {
        CZynVisualManagerVS2012::SetColorScheme(CZynVisualManagerVS2012::Light);
        CZynVisualManagerVS2012::SetAccentColorIndex(0);
        CZynVisualManager::SetManagerClass(nullptr);
    }

    // Prepare comes first, as it yields the class that GetInstance then has an object of. The cast
    // is to a reference, so a theme of another family throws std::bad_cast instead of giving null.
    static CZynVisualManagerVS2012& Install(int theme)
    {
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(theme));
        return dynamic_cast<CZynVisualManagerVS2012&>(*CZynVisualManager::GetInstance());
    }
};

// The numbers go straight to Install, so a theme that isn't derived from CZynVisualManagerVS2012
// can't be listed here. 16 to 46 are complete; of the later ones, 49, 50, 53 and 56 are taken.
constexpr int FlatThemes[] = {16, 17, 18, 19, 20, 21, 22, 23, 24, 25, 26, 27, 28, 29, 30, 31, 32, 33,
                              34, 35, 36, 37, 38, 39, 40, 41, 42, 43, 44, 45, 46, 49, 50, 53, 56};

// Only brightness counts, whichever of the two is lighter: red on green of the same brightness
// fails. 60 is the least distance unless a test asks for another, such as 80 for dialogs or 40 for
// slider glyphs.
bool Differ(COLORREF text, COLORREF ground, int brightness = 60)
{
    return std::abs(CZynGdiPainter::ColorBrightness(text) - CZynGdiPainter::ColorBrightness(ground)) >= brightness;
}

TEST_F(ZynVisualManagerVS2012Test, ASchemeColorsAllBars)
{
    const struct {
        int theme;
        COLORREF face, accentText;
    } cases[] = {
        {16, RGB(239, 239, 242), RGB(0, 91, 153)},
        {17, RGB(45, 45, 48), RGB(0, 170, 255)},
        {18, RGB(214, 219, 233), RGB(0, 91, 153)},
        {41, RGB(31, 31, 31), RGB(0, 170, 255)},
    };
    for (const auto& expected : cases) {
        CZynVisualManager& theme = Install(expected.theme);
        EXPECT_EQ(SystemInfo().m_clrBarFace, expected.face) << expected.theme;
        EXPECT_EQ(theme.GetMainInstructionColor(nullptr), expected.accentText) << expected.theme;
    }
    // The next theme starts from the system's colours.
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManagerXP));
    CZynVisualManager::GetInstance();
    EXPECT_EQ(SystemInfo().m_clrBarFace, ::GetSysColor(COLOR_BTNFACE));
}

TEST_F(ZynVisualManagerVS2012Test, AnAccentColorTakesEffectAtOnceAndOutlivesTheTheme)
{
    CZynVisualManager* theme = &Install(16);
    auto* frame = new CZynFrameWnd;
    app.m_pMainWnd = frame;
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE);
    // Empties the update region that showing the window left, so that whatever GetUpdateRect finds
    // below comes from the new accent.
    frame->ValidateRect(nullptr);
    CZynVisualManagerVS2012::SetAccentColorIndex(8);
    EXPECT_TRUE(frame->GetUpdateRect(nullptr)) << "it shows the colour, too";
    EXPECT_EQ(theme->GetAccentColor(), COLORREF(RGB(229, 20, 0)));
    // No palette colour has this index: the theme goes to a blue and doesn't keep the red set
    // before.
    CZynVisualManagerVS2012::SetAccentColorIndex(42);
    EXPECT_EQ(theme->GetAccentColor(), COLORREF(RGB(0, 122, 204)));

    // TRUE lets the colour be adjusted: black comes back with a lightness of about 0.16. FALSE
    // takes it as it is, so white stays white, even in the theme installed after it.
    CZynVisualManagerVS2012::SetCustomAccentColor(RGB(0, 0, 0), TRUE);
    double hue, saturation, lightness;
    CZynGdiPainter::RGBToHSL(theme->GetAccentColor(), &hue, &saturation, &lightness);
    EXPECT_NEAR(lightness, 0.16, 0.01);
    CZynVisualManagerVS2012::SetCustomAccentColor(RGB(255, 255, 255), FALSE);
    EXPECT_EQ(Install(17).GetAccentColor(), COLORREF(RGB(255, 255, 255)));
}

TEST_F(ZynVisualManagerVS2012Test, TextStandsOutInEverySchemeWithEveryAccent)
{
    for (int number : FlatThemes) {
        CZynVisualManagerVS2012& theme = Install(number);
        for (int accent = 0; accent < 12; accent++) {
            // Rounds 0 to 9 take the palette, 10 and 11 pure black and pure white. FALSE keeps
            // these two unadjusted, which makes them the extremes that text has to stand out from.
            if (accent < 10)
                CZynVisualManagerVS2012::SetAccentColorIndex(accent);
            else
                CZynVisualManagerVS2012::SetCustomAccentColor(accent == 10 ? 0 : RGB(255, 255, 255), FALSE);
            auto check = [&](const char* what, COLORREF text, COLORREF ground) {
                EXPECT_TRUE(Differ(text, ground)) << what << " of theme " << number << ", accent " << accent;
            };
            COLORREF text, back;
            theme.GetEditCtlColors(nullptr, text, back);
            check("edits", text, back);
            check("selected items", theme.GetListCtrlItemTextColor(nullptr, TRUE, FALSE),
                  theme.GetListCtrlItemBackColor(nullptr, TRUE, FALSE));
            check("selected items without focus", theme.GetListCtrlItemTextColor(nullptr, FALSE, FALSE),
                  theme.GetListCtrlItemBackColor(nullptr, FALSE, FALSE));
            check("windows", theme.GetWindowTextColor(), theme.GetWindowBackColor());
            check("the status bar", theme.GetStatusBarPaneTextColor(nullptr, nullptr), theme.GetStatusBarBackColor());
        }
    }
}

TEST_F(ZynVisualManagerVS2012Test, AGreySelectionIsStrongerWithTheFocus)
{
    for (int number : {36, 37, 38, 39, 43, 44, 45, 46, 49, 50, 53, 56}) {
        CZynVisualManagerVS2012& theme = Install(number);
        // The distance from the window's ground works for light and dark themes alike, since the
        // sign is dropped. The comparisons below are strict: a selection that looks the same with
        // and without the focus fails.
        const auto distance = [&](COLORREF color) {
            return std::abs(CZynGdiPainter::ColorBrightness(color) -
                            CZynGdiPainter::ColorBrightness(theme.GetWindowBackColor()));
        };
        HANDLE item = HANDLE(1);
        EXPECT_GT(distance(theme.GetListCtrlItemBackColor(nullptr, TRUE, FALSE)),
                  distance(theme.GetListCtrlItemBackColor(nullptr, FALSE, FALSE)))
            << "lists of theme " << number;
        EXPECT_GT(distance(theme.GetTreeCtrlItemBackColor(nullptr, item, TRUE, FALSE)),
                  distance(theme.GetTreeCtrlItemBackColor(nullptr, item, FALSE, FALSE)))
            << "trees of theme " << number;
    }
}

TEST_F(ZynVisualManagerVS2012Test, GridsCanBeReadInEveryTheme)
{
    for (int number : FlatThemes) {
        CZynGridColors colors;
        Install(number).GetGridColors(nullptr, colors);
        const auto check = [&](const char* what, const CZynGridColorData& data) {
            // A record may leave a colour at -1, and the grid's general one then applies. Compared
            // as it is, -1 would count as white, since its three colour bytes are 255.
            const COLORREF back = data.m_clrBack == COLORREF(-1) ? colors.m_clrBackground : data.m_clrBack;
            const COLORREF text = data.m_clrText == COLORREF(-1) ? colors.m_clrText : data.m_clrText;
            EXPECT_TRUE(Differ(text, back)) << what << " of theme " << number;
        };
        check("even rows", colors.m_EvenColors);
        check("odd rows", colors.m_OddColors);
        check("groups", colors.m_GroupColors);
        check("selected groups", colors.m_GroupSelColors);
        check("selected cells", colors.m_SelColors);
        check("headers", colors.m_HeaderColors);
        check("selected headers", colors.m_HeaderSelColors);
    }
}

TEST_F(ZynVisualManagerVS2012Test, DialogsAndListsCanBeReadInEveryTheme)
{
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    CBitmap bitmap;
    bitmap.CreateBitmap(40, 20, 1, 32, nullptr);
    CBitmap* before = dc.SelectObject(&bitmap);
    const auto colorOf = [](HBRUSH brush) {
        LOGBRUSH record{};
        ::GetObjectW(brush, sizeof(record), &record);
        return record.lbColor;
    };
    const auto readable = [](COLORREF text, COLORREF ground) { return Differ(text, ground, 80); };
    for (int number : FlatThemes) {
        CZynVisualManagerVS2012& theme = Install(number);
        const COLORREF dialog = colorOf(theme.GetDialogBackBrush(nullptr));
        EXPECT_TRUE(readable(theme.GetDialogTextColor(nullptr), dialog)) << "dialogs of theme " << number;
        EXPECT_TRUE(Differ(theme.GetLinkColor(), dialog)) << "links of theme " << number;
        EXPECT_TRUE(readable(theme.GetEditTextColor(nullptr), colorOf(theme.GetEditBackBrush(nullptr))))
            << "edits of theme " << number;
        for (int focused : {FALSE, TRUE})
            EXPECT_TRUE(readable(theme.GetListCtrlItemTextColor(nullptr, focused, FALSE),
                                 theme.GetListCtrlItemBackColor(nullptr, focused, FALSE)))
                << "selected items of theme " << number << ", focused " << focused;
        // The two flags passed on are (FALSE, FALSE), (FALSE, TRUE) and (TRUE, TRUE) for the
        // states 0, 1 and 2.
        for (int state = 0; state < 3; state++) {
            CRect rect(0, 0, 40, 20);
            theme.FillHeaderBackground(nullptr, &dc, rect);
            theme.DrawHeaderItemBorder(nullptr, &dc, rect, state == 2, state != 0);
            // (20, 10) is the middle of the 40 by 20 rectangle, away from the borders. The test
            // draws no text there, so the pixel is the ground that a text would stand on.
            EXPECT_TRUE(readable(theme.GetHeaderTextColor(nullptr, state == 2, state != 0), dc.GetPixel(20, 10)))
                << "headers of theme " << number << ", state " << state;
            // The header is still in the bitmap. Without this, an item that paints no ground of
            // its own would be measured against it.
            dc.FillSolidRect(rect, theme.GetWindowBackColor());
            const COLORREF text = theme.DrawDropDownListItem(&dc, nullptr, 0, rect, state == 2, state != 0);
            EXPECT_TRUE(readable(text, dc.GetPixel(20, 10)))
                << "dropped lists of theme " << number << ", state " << state;
        }
    }
    dc.SelectObject(before);
}

TEST_F(ZynVisualManagerVS2012Test, RibbonButtonsCanBeReadInEveryState)
{
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    CBitmap bitmap;
    bitmap.CreateBitmap(20, 10, 1, 32, nullptr);
    CBitmap* before = dc.SelectObject(&bitmap);
    for (int number : FlatThemes) {
        CZynVisualManagerVS2012& theme = Install(number);
        for (int accent = 0; accent < 10; accent++) {
            CZynVisualManagerVS2012::SetAccentColorIndex(accent);
            // Each bit of the number is one flag, so sixteen rounds try each mix: 5 is highlighted
            // and checked, 13 the same on the status bar.
            for (int state = 0; state < 16; state++) {
                CZynRibbonButton button(1, u"Copy");
                button.SetRect(CRect(0, 0, 20, 10));
                button.m_bHighlighted = (state & 1) != 0;
                button.m_bPressed = (state & 2) != 0;
                button.m_bChecked = (state & 4) != 0;
                button.m_bOnStatusBar = (state & 8) != 0;
                // FillRibbonButton may leave the ground alone, so the bitmap first gets the one
                // the button would stand on; the pixel read below is then right in either case.
                const COLORREF ground =
                    button.m_bOnStatusBar ? theme.GetStatusBarBackColor() : SystemInfo().m_clrBarFace;
                dc.FillSolidRect(button.GetRect(), ground);
                COLORREF text = theme.FillRibbonButton(&dc, &button);
                // -1 is no colour but a request for the bar's usual text colour; it has to be
                // replaced before its brightness is taken.
                if (text == COLORREF(-1))
                    text = SystemInfo().m_clrBarText;
                EXPECT_TRUE(Differ(text, dc.GetPixel(10, 5)))
                    << "state " << state << " of theme " << number << ", accent " << accent;
            }
        }
    }
    dc.SelectObject(before);
}

TEST_F(ZynVisualManagerVS2012Test, RibbonSlidersAreSeenWhereverTheyStand)
{
    for (int number : FlatThemes) {
        CZynVisualManagerVS2012& theme = Install(number);
        CZynRibbonSlider slider;
        for (const bool onStatusBar : {false, true}) {
            slider.m_bOnStatusBar = onStatusBar;
            // The place follows from the slider, so m_bOnStatusBar has to be set first. The glyph
            // is measured against the ground around the button, not against the button's own fill.
            const COLORREF ground = theme.GetRibbonGround(CZynVisualManagerVS2012::GetRibbonPlace(&slider));
            for (const bool hot : {false, true}) {
                COLORREF frame = 0, fill = 0, glyph = 0;
                theme.GetRibbonSliderButtonColors(&slider, hot, FALSE, FALSE, frame, fill, glyph);
                EXPECT_TRUE(Differ(glyph, ground, 40)) << number << (onStatusBar ? " status bar" : "") << hot;
            }
        }
    }
}

TEST_F(ZynVisualManagerVS2012Test, PlainComboBoxesHaveDarkListsInDarkThemes)
{
    CWnd frame;
    frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(50, 50, 400, 400), nullptr, 0);
    CZynComboBox combo;
    combo.m_bVisualManagerStyle = TRUE;
    combo.Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST, CRect(10, 10, 160, 200), &frame, 7);
    for (LPCTSTR text : {u"Apple", u"Banana", u"Cherry"})
        combo.AddString(text);
    // GetComboBoxInfo fails unless cbSize is set. The list is a window of its own that lives as
    // long as the combo box, so one handle serves the four themes.
    COMBOBOXINFO info{sizeof(info)};
    ::GetComboBoxInfo(combo, &info);
    for (int number : {17, 28, 41, 45}) {
        Install(number);
        combo.ShowDropDown();
        test::Settle();
        const test::Picture list = test::TakeWindow(info.hwndList);
        // The second byte is green, the strongest part of brightness, and it lies there whether
        // red or blue comes first.
        const auto isDark = [](std::uint32_t pixel) { return (pixel >> 8 & 0xFF) < 100; };
        EXPECT_GT(std::ranges::count_if(list.pixels, isDark), std::ssize(list.pixels) * 3 / 4) << number;
        combo.ShowDropDown(FALSE);
    }
    frame.DestroyWindow();
}

TEST_F(ZynVisualManagerVS2012Test, TheCalculatorsKeysAreReadable)
{
    CClientDC screen(nullptr);
    CDC dc;
    dc.CreateCompatibleDC(&screen);
    CBitmap bitmap;
    bitmap.Attach(CZynGdiPainter::CreateDIB32(CSize(20, 20)));
    CBitmap* old = dc.SelectObject(&bitmap);
    for (int number : {16, 17}) {
        CZynVisualManager& theme = Install(number);
        for (int command : {CZynCalculator::Digit, CZynCalculator::Add}) {
            theme.DrawCalculatorButton(&dc, CRect(0, 0, 20, 20), nullptr, 0, command);
            EXPECT_TRUE(Differ(theme.GetCalculatorButtonTextColor(FALSE, command), dc.GetPixel(10, 10)))
                << command << " of theme " << number;
        }
    }
    dc.SelectObject(old);
}

TEST_F(ZynVisualManagerVS2012Test, ExplorerButtonsWearTheChosenAccentColor)
{
    // The strip is loaded anew in each call: AdaptExplorerToolbarImages recolours the one it is
    // given, and a second accent has to start from the original pixels.
    auto ring = [](CZynVisualManager& theme) { // of the back button
        const CZynResourceScope scope;
        CZynImageStrip buttons, none;
        buttons.m_sizeImage = CSize(25, 25);
        EXPECT_TRUE(buttons.Load(theme.GetExplorerNavImagesId(FALSE)));
        theme.AdaptExplorerToolbarImages(buttons, none);
        CClientDC screen(nullptr);
        CDC dc;
        dc.CreateCompatibleDC(&screen);
        CBitmap bitmap;
        bitmap.Attach(CZynGdiPainter::CreateDIB32(CSize(25, 25)));
        CBitmap* old = dc.SelectObject(&bitmap);
        buttons.DrawEx(&dc, CRect(0, 0, 25, 25), 1);
        const COLORREF color = dc.GetPixel(12, 1);
        dc.SelectObject(old);
        return color;
    };
    CZynVisualManager& theme = Install(16);
    EXPECT_FALSE(CZynGdiPainter::ColorsDiffer(ring(theme), RGB(3, 132, 194), 0.05));
    CZynVisualManagerVS2012::SetAccentColorIndex(8);
    EXPECT_FALSE(CZynGdiPainter::ColorsDiffer(ring(theme), RGB(229, 20, 0), 0.05));
}

TEST_F(ZynVisualManagerVS2012Test, TheLibrarysOwnImagesTakeTheDarkLookOnlyWithAnOwner)
{
    Install(17);
    CZynImageStrip images;
    images.m_nThemeKind = 1;
    EXPECT_TRUE(images.IsDarkLook(TRUE));
    // From here to the end of the test the scope is in force, and the same strip has no dark look
    // until it gets an owner.
    const CZynResourceScope scope;
    EXPECT_FALSE(images.IsDarkLook(TRUE));
    CCmdTarget owner;
    images.m_pOwner = &owner;
    EXPECT_TRUE(images.IsDarkLook(TRUE));
}

TEST_F(ZynVisualManagerVS2012Test, CheckedMenuImagesAreFramedInTheSchemesColors)
{
    CClientDC screen(nullptr);
    CDC dc;
    dc.CreateCompatibleDC(&screen);
    CBitmap bitmap;
    bitmap.Attach(CZynGdiPainter::CreateDIB32(CSize(20, 20)));
    CBitmap* old = dc.SelectObject(&bitmap);
    // An odd colour, so that a frame isn't mistaken for untouched ground. (10, 0) lies on the top
    // edge and (10, 10) in the middle: the border has to show at the first and leave the second
    // alone.
    const COLORREF ground = RGB(1, 2, 3);
    for (int number : {16, 18, 21, 24, 31, 41, 42, 44}) {
        CZynVisualManager& theme = Install(number);
        for (bool checked : {false, true}) {
            CZynToolbarMenuButton item;
            item.m_nImage = 0;
            item.m_nStyle = checked ? DWORD(CZynToolbarButton::Checked) : 0;
            dc.FillSolidRect(0, 0, 20, 20, ground);
            if (checked)
                theme.DrawMenuImageBorder(&dc, &item, CRect(0, 0, 20, 20), CZynToolbarButton::Marked);
            EXPECT_EQ(dc.GetPixel(10, 0) != ground, checked) << number;
            EXPECT_EQ(dc.GetPixel(10, 10), ground) << number;
        }
    }
    dc.SelectObject(old);
}

TEST_F(ZynVisualManagerVS2012Test, SelectedGridHeadersOfTheBlueSchemeAreReadable)
{
    CClientDC screen(nullptr);
    CDC dc;
    dc.CreateCompatibleDC(&screen);
    CBitmap bitmap;
    bitmap.Attach(CZynGdiPainter::CreateDIB32(CSize(20, 20)));
    CBitmap* old = dc.SelectObject(&bitmap);
    CZynGridCtrl grid;
    grid.SetVisualManagerColorTheme(TRUE, FALSE);
    const COLORREF text = Install(31).FillGridSelectedHeader(&grid, &dc, CRect(0, 0, 20, 20), TRUE);
    // The fill is compared exactly and the text by contrast: the ground has to be the bar's face
    // made lighter by 0.04, and the returned text is then held against that pixel.
    EXPECT_EQ(dc.GetPixel(10, 10), CZynGdiPainter::LighterColor(SystemInfo().m_clrBarFace, 0.04));
    EXPECT_GE(GetContrast(text, dc.GetPixel(10, 10)), ReadableContrast);
    dc.SelectObject(old);
}

// An inverted icon can't be seen on a ground that is as dark as before.
TEST_F(ZynVisualManagerVS2012Test, IconsOfSelectedToolsFollowTheirText)
{
    CZynToolbarButton plain, selected;
    selected.m_nStyle |= CZynToolbarButton::Checked;
    for (const int number : FlatThemes) {
        CZynVisualManager& theme = Install(number);
        // Texts of about the same brightness mean that the selected tool's ground is much like the
        // plain one, so its icon must stay as it is. Where the texts do differ, nothing is asked
        // of the image.
        if (!Differ(theme.GetToolBoxItemTextColor(&selected), theme.GetToolBoxItemTextColor(&plain))) {
            EXPECT_EQ(theme.GetToolBoxItemImageEffect(&selected), 0) << number;
        }
    }
}

}
