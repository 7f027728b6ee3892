/*
 * Installs picture-based themes by their registry number and checks their pictures, the contrast
 * of their colours, how they read style text and what a switch costs. Install makes a theme the
 * current one and hands it back as a CZynVisualManager2007, and the tests then reach its protected
 * fields through member pointers taken from Opened. Themes write their colours into the shared
 * SystemInfo, so tests that change the system's answers must refresh it before they go on. The
 * fixture's destructor takes the theme away again after a test.
 */
#include <ctime>

#include "bars/toolbars/ZynToolBar.h"
#include "controls/ZynBreadcrumb.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynTagParser.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "platform/gdi/DeviceContext.h"
#include "platform/system/Modules.h"
#include "platform/system/Settings.h"
#include "ribbon/ZynRibbonButton.h"
#include "support/DockFrame.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager2010.h"
#include "theme/ZynVisualManagerCarbon.h"
#include "theme/ZynVisualManagerScenic.h"
#include "theme/ZynVisualManagerScenicStyle.h"

namespace
{

// Each number must lead to a class derived from CZynVisualManager2007, because Install casts by
// reference and a failed cast throws std::bad_cast.
constexpr int Themes[] = {5, 6, 7, 8, 9, 13, 14, 15};

// A using declaration makes a protected base member nameable here, yet &Opened::m_skins still has
// the type of a pointer to a member of CZynVisualManager2007. That is why it can be applied to a
// theme that is no Opened, and why no Opened object is ever made.
struct Opened : CZynVisualManager2007 { // names what the pointers to members below reach
    using CZynVisualManager2007::IsSkinned;
    using CZynVisualManager2007::m_clrCheckedDark;
    using CZynVisualManager2007::m_clrHotDark;
    using CZynVisualManager2007::m_clrHotLight;
    using CZynVisualManager2007::m_clrMenuBack;
    using CZynVisualManager2007::m_clrToolbarDark;
    using CZynVisualManager2007::m_clrToolbarLight;
    using CZynVisualManager2007::m_skins;
    using CZynVisualManager2007::m_style;
};

class SkinnedThemesTest : public Program
{
protected:
    // Leaves no skinned theme installed for whichever test runs next.
    ~SkinnedThemesTest() override { CZynVisualManager::SetManagerClass(nullptr); }

    // Prepare turns the number into a runtime class, SetManagerClass selects it, and GetInstance
    // supplies the object. Ask for the reference again after another theme is installed; no test
    // here uses an old one beyond that point.
    static CZynVisualManager2007& Install(int theme)
    {
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(theme));
        return dynamic_cast<CZynVisualManager2007&>(*CZynVisualManager::GetInstance());
    }
};

// Counts processor time, not time on the clock, so waiting for a busy machine does not spoil the
// limits below. Seconds and nanoseconds are joined: 2 s and 500000000 ns give 2.5.
double Seconds() // that this program has worked
{
    timespec time{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

TEST_F(SkinnedThemesTest, EveryStyleBringsItsPicturesWithAllStates)
{
    using namespace skin;
    // The numbers are lower limits, as the comparison is EXPECT_GE: a style may bring more states
    // than asked for here, but not fewer.
    const struct {
        Skin skin;
        int states;
    } pictures[] = {{FrameCaption, 2}, {ButtonClose, 4},         {Small(ButtonMinimize), 4},
                    {MenuItemBack, 1}, {ToolbarButton, 5},       {StatusBack, 2},
                    {ScrollBar, 2},    {SliderThumb, 4},         {ButtonPush, 7},
                    {ButtonCheck, 12}, {CategoryTab, 3},         {ButtonSmall, 5},
                    {GroupFirst, 7},   {MainButton, 3},          {PanelSeparator, 1},
                    {KeyTip, 1},       {Context + ContextTab, 3}};
    for (int number : Themes) {
        CZynVisualManager2007& theme = Install(number);
        for (const auto& picture : pictures)
            EXPECT_GE((theme.*(&Opened::m_skins))[picture.skin].GetStateCount(), picture.states)
                << "picture " << picture.skin << " of theme " << number;
    }
}

TEST_F(SkinnedThemesTest, CarbonHasFramesAndCaptionButtonsOfItsOwn)
{
    using namespace skin;
    // Unlike the table above, these counts must match exactly for theme 9.
    const struct {
        Skin skin;
        int states;
    } pictures[] = {{SideLeft, 2},
                    {SideRight, 2},
                    {InnerLine, 2},
                    {ButtonBackHot, 2},
                    {ButtonCloseBackHot, 2},
                    {Small(ButtonBackHot), 2},
                    {Small(ButtonCloseBackHot), 2},
                    {MiniCaption, 2},
                    {MiniBorder, 2},
                    {MiniLine, 2},
                    {MiniButton, 6}};
    CZynVisualManager2007& carbon = Install(9);
    for (const auto& picture : pictures)
        EXPECT_EQ((carbon.*(&Opened::m_skins))[picture.skin].GetStateCount(), picture.states) << picture.skin;
    // The same places must be empty in theme 6, which shows that these pictures do not come with
    // every style.
    CZynVisualManager2007& black = Install(6);
    for (const auto& picture : pictures)
        EXPECT_FALSE((black.*(&Opened::m_skins))[picture.skin].HasImage()) << picture.skin;
}

TEST_F(SkinnedThemesTest, TextStandsOutInEveryStyle)
{
    for (int number : Themes) {
        CZynVisualManager2007& theme = Install(number);
        const CZynSystemInfo& info = SystemInfo();
        // This is a reference into the theme just installed, so it must not outlive this round of
        // the loop.
        const skin::Style& style = theme.*(&Opened::m_style);
        const COLORREF menu = theme.*(&Opened::m_clrMenuBack), hotTop = theme.*(&Opened::m_clrHotLight),
                       hot = theme.*(&Opened::m_clrHotDark);
        // Text is paired with the ground it is drawn on. Where a ground runs from one colour to
        // another, both ends are listed, since text that is readable at one end may vanish at the
        // other.
        const struct {
            const char* what;
            COLORREF text, ground;
        } pairs[] = {{"bars", info.m_clrBarText, info.m_clrBarFace},
                     {"dialogs", info.m_clrBarText, style.dialogBack},
                     {"lists", info.m_clrBarText, info.m_clrBarLight},
                     {"menus", style.menuText.normal, menu},
                     {"hot menus", style.menuText.hot, hot},
                     {"toolbars", style.toolbarText.normal, theme.*(&Opened::m_clrToolbarLight)},
                     {"the ends of toolbars", style.toolbarText.normal, theme.*(&Opened::m_clrToolbarDark)},
                     {"hot buttons", style.toolbarText.hot, hotTop},
                     {"hot buttons below", style.toolbarText.hot, hot},
                     {"menu bars", style.menuBarText.normal, style.menuBarDark},
                     {"menu bars in the middle", style.menuBarText.normal, style.menuBarLight},
                     {"captions", style.captionTitle[0], style.captionStart[0]},
                     {"captions above", style.captionTitle[0], style.captionFinish[0]},
                     {"captions of others", style.captionTitle[1], style.captionStart[1]},
                     {"tables", style.grid.m_EvenColors.m_clrText, style.grid.m_EvenColors.m_clrBack},
                     {"selected rows", style.grid.m_SelColors.m_clrText, style.grid.m_SelColors.m_clrBack}};
        // A text colour of COLORREF(-1) means that the style sets none, and the bars' text colour
        // is measured in its place. Grounds have no such fallback. 4.5 is the contrast ratio that
        // WCAG asks of normal text at level AA.
        for (const auto& pair : pairs)
            EXPECT_GE(GetContrast(pair.text == COLORREF(-1) ? info.m_clrBarText : pair.text, pair.ground), 4.5)
                << pair.what << " of theme " << number;
    }
}

TEST_F(SkinnedThemesTest, PanesBesideTheirFrameHaveItsGroundToo)
{
    auto* frame = new test::DockFrame;
    CZynDockingControlBar* pane = frame->AddPane(u"Pane", 101, CBRS_ALIGN_LEFT);
    pane->FloatControlBar(CRect(1200, 100, 1400, 300), ZYN_DOCK_UNKNOWN);
    CClientDC screen(frame);
    CDC dc;
    dc.CreateCompatibleDC(&screen);
    CBitmap bitmap;
    // A new memory DC holds a monochrome bitmap of one pixel, so a real one is needed before a
    // pixel at 50, 5 can be read.
    bitmap.CreateCompatibleBitmap(&screen, 100, 10);
    const CRect rect(0, 0, 100, 10);
    for (int number : {5, 13}) {
        CZynVisualManager& theme = Install(number);
        CBitmap* old = dc.SelectObject(&bitmap);
        // Black is the mark for "not painted": if the theme leaves the pane's ground alone, the
        // pixel read below is still 0.
        dc.FillSolidRect(rect, 0);
        theme.DrawBarBackground(&dc, pane, rect, rect, FALSE);
        EXPECT_NE(dc.GetPixel(50, 5), 0u) << number;
        // The bitmap is declared after the DC and so destroyed before it; it must not be selected
        // at that moment.
        dc.SelectObject(old);
    }
    frame->DestroyWindow();
}

TEST_F(SkinnedThemesTest, AStyleOfAnotherLookIsRefused)
{
    // The version number alone decides here: theme 5 takes 2007 and refuses 2010, while theme 13
    // refuses 2007.
    const CString text2007 = u"<VERSION><NUMBER>2007</NUMBER></VERSION>",
                  text2010 = u"<VERSION><NUMBER>2010</NUMBER></VERSION>";
    CZynVisualManager2007& of2007 = Install(5);
    EXPECT_TRUE(of2007.ReadStyle(text2007));
    EXPECT_FALSE(of2007.ReadStyle(text2010));
    EXPECT_FALSE(Install(13).ReadStyle(text2007));
}

TEST_F(SkinnedThemesTest, ADamagedStyleGivesTheNearestSoundLook)
{
    CZynVisualManager2007& theme = Install(5);
    CZynTagParser parser;
    // Without the whole text the loop below would cut up an empty string and prove nothing, so the
    // test stops here.
    ASSERT_TRUE(
        parser.LoadFromResource(CZynVisualManager2007::GetStyleResourceID(CZynVisualManager2007::Blue), u"STYLE_XML"));
    const CString whole = parser.GetBuffer();
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    // Keeps the first 10% to 90% of the text, wherever that cuts a tag or a number in two. Of 1000
    // characters, the third round keeps 300.
    for (int tenth = 1; tenth < 10; ++tenth) {
        CString text = whole.Left(whole.GetLength() * tenth / 10);
        text.Replace(u"<CORNERS>", u"<CORNERS>-7,x,99999,"); // and what is left makes no sense
        // The style is released and the colours are set up anew before reading, so that a cut text
        // cannot lean on what an earlier round has read. The result of ReadStyle is ignored, since
        // only the look that remains is judged.
        theme.ReleaseStyle();
        theme.SetupColors();
        theme.ReadStyle(text);
        // Nothing is compared here: drawing has to come through for every skin, including those
        // left with missing pictures, too few states or corners far larger than the 20 by 20
        // target.
        for (CZynSkin& skin : theme.*(&Opened::m_skins))
            skin.Draw(&dc, CRect(0, 0, 20, 20), 3);
        EXPECT_GE(GetContrast(SystemInfo().m_clrBarText, SystemInfo().m_clrBarFace), 4.5) << tenth;
        EXPECT_NE(theme.*(&Opened::m_clrMenuBack), COLORREF(-1)) << tenth;
    }
}

TEST_F(SkinnedThemesTest, InHighContrastNothingIsPaintedFromPictures)
{
    // Paints a bar, its gripper and a menu scroll button with the given theme and returns the 60 *
    // 30 = 1800 pixels row by row. Index 61 is the pixel at 1, 1.
    const auto draw = [](CZynVisualManager& theme) {
        constexpr int Width = 60, Height = 30;
        CDC dc;
        dc.CreateCompatibleDC(nullptr);
        CBitmap bitmap;
        bitmap.CreateBitmap(Width, Height, 1, 32, nullptr);
        CBitmap* before = dc.SelectObject(&bitmap);
        CZynToolBar bar;
        const CRect rect(0, 0, Width, Height);
        theme.DrawBarBackground(&dc, &bar, rect, rect, FALSE);
        theme.DrawBarGripper(&dc, CRect(2, 2, 12, 28), TRUE, &bar);
        theme.DrawMenuScrollButton(&dc, CRect(20, 2, 50, 14), TRUE, TRUE, FALSE, FALSE);
        std::vector<COLORREF> pixels;
        for (int i = 0; i < Width * Height; ++i)
            pixels.push_back(dc.GetPixel(i % Width, i / Width));
        dc.SelectObject(before);
        return pixels;
    };
    const auto isPlain = [&](int number) {
        const auto pixels = draw(Install(number));
        // Passing TRUE makes a manager for use on the spot, which does not replace the installed
        // one.
        CZynVisualManagerXP plain(TRUE);
        return pixels == draw(plain);
    };
    // In ordinary colours the two pictures must differ, or the equality expected below would say
    // nothing.
    EXPECT_FALSE(isPlain(5));
    platform::AnswersScope answers;
    platform::Answers().highContrast = true;
    // SystemInfo keeps what it has read, so it must be refreshed after the answer changes and
    // before the themes are installed.
    SystemInfo().UpdateSysColors();
    for (int number : Themes) {
        EXPECT_TRUE(isPlain(number)) << number;
        EXPECT_FALSE(Install(number).DrawsFrameNcArea()) << number;
    }
    // Switched off by hand ahead of the refresh, so that SystemInfo does not carry high contrast
    // into later tests.
    platform::Answers().highContrast = false;
    SystemInfo().UpdateSysColors();
}

TEST_F(SkinnedThemesTest, CarbonTakesATintAndGivesItBack)
{
    auto& theme = dynamic_cast<CZynVisualManagerCarbon&>(Install(9));
    // The reference follows the live colours through each tint, while face and text below are
    // copies from before the first one.
    const CZynSystemInfo& info = SystemInfo();
    const COLORREF face = info.m_clrBarFace, text = info.m_clrBarText;
    theme.SetHueSaturation(150, 0.2);
    EXPECT_GT(GetRValue(info.m_clrBarFace), GetBValue(info.m_clrBarFace)) << "from blue to red";
    EXPECT_GE(GetContrast(info.m_clrBarText, info.m_clrBarFace), 4.5);
    // A saturation of -1 takes the colour out, which shows as equal red and blue.
    theme.SetHueSaturation(0, -1);
    EXPECT_EQ(GetRValue(info.m_clrBarFace), GetBValue(info.m_clrBarFace)) << "grey";
    EXPECT_EQ(GetRValue(info.m_clrHilite), GetBValue(info.m_clrHilite));
    // Zero for both must restore the exact first values, so a tint has to start from the style's
    // colours and not from the result of the tint before.
    theme.SetHueSaturation(0, 0);
    EXPECT_EQ(info.m_clrBarFace, face);
    EXPECT_EQ(info.m_clrBarText, text);
}

TEST_F(SkinnedThemesTest, CarbonsLinksAreThoseOfItsStyleWhateverTheTint)
{
    auto& theme = dynamic_cast<CZynVisualManagerCarbon&>(Install(9));
    const COLORREF link = theme.GetLinkColor();
    theme.SetHueSaturation(150, 0.2);
    EXPECT_EQ(theme.GetLinkColor(), link);
    theme.ReadGlobalsSection(u"<LinkText>10,200,30</LinkText><ActionText>200,100,0</ActionText>");
    EXPECT_EQ(theme.GetLinkColor(), RGB(10, 200, 30));
    EXPECT_EQ(theme.GetPropListCommandTextColor(nullptr), RGB(200, 100, 0));
    // The action colour read a moment ago must not linger: a section without ActionText falls back
    // to its LinkText.
    theme.ReadGlobalsSection(u"<LinkText>10,200,30</LinkText>");
    EXPECT_EQ(theme.GetPropListCommandTextColor(nullptr), RGB(10, 200, 30)) << "without one of their own";
}

TEST_F(SkinnedThemesTest, CarbonsPathsAreAsDarkAsItsEditBoxes)
{
    CZynVisualManager2007& theme = Install(9);
    CWnd parent;
    parent.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP, CRect(0, 0, 100, 100), nullptr, 0);
    CZynBreadcrumb path;
    path.m_bVisualManagerStyle = TRUE;
    path.Create(CRect(0, 0, 90, 20), &parent, 1, WS_CHILD);
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    CBitmap bitmap;
    bitmap.CreateBitmap(9, 9, 1, 32, nullptr);
    dc.SelectObject(&bitmap);
    // The first declarator is complete before the second begins, so the background is painted by
    // the time its pixel is read.
    const COLORREF text = theme.FillBreadcrumbBackground(&dc, &path, CRect(0, 0, 9, 9)), ground = dc.GetPixel(4, 4);
    EXPECT_TRUE(CZynGdiPainter::IsDarkColor(ground));
    EXPECT_GE(GetContrast(text, ground), ReadableContrast);
    parent.DestroyWindow();
}

TEST_F(SkinnedThemesTest, EmptySectionsLeaveWhatWasThere)
{
    CZynVisualManager2007& theme = Install(5);
    // Copied by value, as the style it comes from is read over in the next step.
    const COLORREF menu = (theme.*(&Opened::m_style)).menuText.hot;
    EXPECT_TRUE(theme.ReadStyle(u"<VERSION><NUMBER>2007</NUMBER></VERSION><MENU></MENU><HEADER></HEADER>"));
    EXPECT_EQ((theme.*(&Opened::m_style)).menuText.hot, menu);
}

TEST_F(SkinnedThemesTest, ScenicWearsAStyleThatTheProgramBrings)
{
    static constexpr char style[] =
        "<STYLE><VERSION><NUMBER>2007</NUMBER><TYPE>10</TYPE></VERSION>"
        "<MENU><TextNormal>1, 2, 3</TextNormal></MENU>"
        "<BARS><DEFAULT><GradientLight>250, 251, 252</GradientLight></DEFAULT></BARS></STYLE>";
    // The size leaves out the closing zero of the array. Text and table are static, so the
    // pointers in them stay good for the whole test.
    static constexpr platform::Resource resources[] = {
        {u"STYLE_XML", 0, u"SCENIC_IDX_ZYL_STYLE", 0, 0, style, sizeof style - 1}};
    constexpr int Scenic = 12;
    EXPECT_FALSE(CZynVisualManagerScenicStyle::UseStyle()) << "there is none yet";
    // As long as no style is found, number 12 gives the plain Scenic class.
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(Scenic));
    EXPECT_TRUE(Theme().IsKindOf(RUNTIME_CLASS(CZynVisualManagerScenic)));

    const platform::ResourceTable table(resources);
    // UseStyle also replaces the manager in use: the instance fetched next is already the styled
    // one, without another SetManagerClass.
    ASSERT_TRUE(CZynVisualManagerScenicStyle::UseStyle());
    auto* styled = dynamic_cast<CZynVisualManagerScenicStyle*>(CZynVisualManager::GetInstance());
    ASSERT_TRUE(styled) << "at once";
    EXPECT_EQ((styled->*(&Opened::m_style)).menuText.normal, COLORREF(RGB(1, 2, 3)));
    EXPECT_FALSE(styled->DrawsFrameNcArea());
    EXPECT_EQ(ThemeRegistry::Prepare(Scenic), RUNTIME_CLASS(CZynVisualManagerScenicStyle));

    // Dropping the style brings the plain class back at once, while the table with the resource is
    // still in place.
    CZynVisualManagerScenicStyle::DropStyle();
    EXPECT_TRUE(Theme().IsKindOf(RUNTIME_CLASS(CZynVisualManagerScenic)));
}

TEST_F(SkinnedThemesTest, SwitchingTakesLittleTimeAndLeavesNothing)
{
    // Goes through the themes once and returns the time of the slowest single switch. Four
    // pictures are asked for within the measured span, so work put off until their first use is
    // counted too.
    const auto switchAll = [] {
        double slowest = 0;
        for (int number : Themes) {
            const double start = Seconds();
            CZynVisualManager2007& theme = Install(number);
            for (const skin::Skin skin : {skin::FrameCaption, skin::StatusBack, skin::ToolbarButton, skin::CategoryTab})
                (theme.*(&Opened::m_skins))[skin].GetStateCount();
            slowest = std::max(slowest, Seconds() - start);
        }
        return slowest;
    };
    // The first pass may create objects that are kept for good, so the count is taken after it.
    // The ten passes that follow must end on exactly that count.
    switchAll();
    const size_t objects = platform::GdiObjects().Count();
    double slowest = 0;
    for (int i = 0; i < 10; ++i)
        slowest = std::max(slowest, switchAll());
    EXPECT_EQ(objects, platform::GdiObjects().Count());
    EXPECT_LT(slowest, 0.1);
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManagerXP));
    // Themes are made when first asked for, so this call is what lets the new one set the colours
    // checked below.
    CZynVisualManager::GetInstance();
    EXPECT_EQ(SystemInfo().m_clrBarFace, ::GetSysColor(COLOR_BTNFACE))
        << "the next theme starts from the system's colours";
}

}
