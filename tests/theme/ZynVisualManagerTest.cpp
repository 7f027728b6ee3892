/*
 * Checks the life of the current theme and single drawing operations of the base, XP and
 * registered themes. SetManagerClass selects a class, tells the frames and repaints; GetInstance
 * or Theme() then gives the object. Themes constructed with TRUE stand beside the current one and
 * can be tested without installing them. Installed themes share SystemInfo, so tests that alter
 * its colours refresh it, and those that install a class end by passing nullptr.
 */
#include <ctime>

#include <gtest/gtest.h>

#include "bars/ZynCaptionBar.h"
#include "bars/ZynCaptionButton.h"
#include "bars/toolbars/ZynToolBar.h"
#include "controls/ZynCalendarColors.h"
#include "core/WindowLists.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "menus/ZynBaseTabWnd.h"
#include "platform/gdi/DeviceContext.h"
#include "support/Support.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager2003.h"

namespace
{

// A bitmap to draw one operation on.
class Canvas
{
public:
    Canvas(int width, int height) : m_width(width), m_height(height)
    {
        m_dc.CreateCompatibleDC(nullptr);
        m_bitmap.Attach(CZynGdiPainter::CreateDIB32(CSize(width, height)));
        m_old = m_dc.SelectObject(&m_bitmap);
        // Magenta marks pixels that no drawing has touched; several tests look for it.
        m_dc.FillSolidRect(0, 0, width, height, RGB(255, 0, 255));
    }
    // The bitmap is destroyed before the DC and must not be selected by then.
    ~Canvas() { m_dc.SelectObject(m_old); }

    CDC* DC() { return &m_dc; }
    CRect Rect() const { return CRect(0, 0, m_width, m_height); }
    COLORREF At(int x, int y) { return m_dc.GetPixel(x, y); }

private:
    int m_width, m_height;
    CDC m_dc;
    CBitmap m_bitmap;
    CBitmap* m_old;
};

// Processor time of this process, so that pauses caused by other programs do not count as work.
double Seconds() // that this program has worked
{
    timespec time{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

// Counts theme changes and paint messages, and passes every message on to CWnd so that the window
// behaves as usual.
class Listener : public CWnd
{
public:
    int changes = 0, paintings = 0;

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // The comparison adds 1 on a match and 0 otherwise.
        changes += message == ZYLM_CHANGEVISUALMANAGER;
        paintings += message == WM_PAINT;
        return CWnd::WindowProc(message, wParam, lParam);
    }
};

// A strip with tab 0 active, from 0 to 100 across, whose style and tab colour a test can set.
// COLORREF(-1) means that the tab has no colour of its own.
class OneTab : public CZynBaseTabWnd
{
public:
    int style = 0;
    COLORREF color = COLORREF(-1);

    int GetTabStyle() const override { return style; }
    CRect GetTabsRect() const override { return CRect(0, 0, 100, 30); }
    int GetActiveTab() const override { return 0; }
    COLORREF GetTabBkColorForDraw(int) const override { return color; }
};

struct TestedTheme : CZynVisualManager {
    TestedTheme() : CZynVisualManager(TRUE) {}
    using CZynVisualManager::m_clrCurrentTab;
    using CZynVisualManager::m_nCurrentTab;
};

}

TEST(ZynVisualManagerTest, AThemeIsMadeWhenFirstAskedForAndFramesAreToldOnce)
{
    Listener frame;
    ASSERT_TRUE(
        frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 0, 0, 100, 100, nullptr, nullptr));
    // The window is a plain CWnd, so it is entered in the list of frames by hand to be told of the
    // change.
    WindowLists::Add(WindowLists::Frame, frame);

    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManagerXP));
    // The message arrives during SetManagerClass itself, as no message loop runs in between.
    EXPECT_EQ(1, frame.changes);
    EXPECT_TRUE(Theme().IsKindOf(RUNTIME_CLASS(CZynVisualManagerXP)));

    CZynVisualManager* current = CZynVisualManager::GetInstance();
    // CWnd is no visual manager, so the class is refused: the old object stays and no second
    // message is sent.
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CWnd));
    EXPECT_EQ(current, CZynVisualManager::GetInstance()) << "no theme, nothing changes";
    EXPECT_EQ(1, frame.changes);

    CZynVisualManager::SetManagerClass(nullptr);
    EXPECT_FALSE(Theme().IsKindOf(RUNTIME_CLASS(CZynVisualManagerXP)));
    frame.DestroyWindow();
}

TEST(ZynVisualManagerTest, WhatIsDroppedDownJustThenFollows)
{
    Listener list;
    ASSERT_TRUE(list.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 0, 0, 60, 40, nullptr, nullptr));
    // Lets the first painting of the new window finish, so that it is not taken for a result of
    // the switch.
    test::Settle();
    const int before = list.paintings;
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManagerXP));
    // This window is in no list of frames and the test pumps no messages, so the repaint must
    // happen inside SetManagerClass.
    EXPECT_GT(list.paintings, before);
    CZynVisualManager::SetManagerClass(nullptr);
    list.DestroyWindow();
}

TEST(ZynVisualManagerTest, ThemesCanBeSwitchedForever)
{
    Listener frame;
    ASSERT_TRUE(frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 0, 0, 60, 40, nullptr, nullptr));
    WindowLists::Add(WindowLists::Frame, frame);
    {
        Canvas canvas(100, 34);
        CZynToolBar bar;
        OneTab tabs;
        // Walks through three themes in turn, draws with each so that objects made on first use
        // exist, and returns the time spent. The toggle switch is on for the first of the three
        // and off for the others.
        auto switchThemes = [&](int times) {
            double start = Seconds();
            for (int i = 0; i < times; i++) {
                CRuntimeClass* themes[] = {RUNTIME_CLASS(CZynVisualManager), RUNTIME_CLASS(CZynVisualManagerXP),
                                           RUNTIME_CLASS(CZynVisualManager2003)};
                CZynVisualManager::SetManagerClass(themes[i % 3]);
                CZynVisualManager* theme = CZynVisualManager::GetInstance(); // and what it makes on first use
                theme->DrawBarGripper(canvas.DC(), canvas.Rect(), TRUE, &bar);
                theme->DrawToggleSwitchDefault(canvas.DC(), canvas.Rect(), i % 3 == 0, FALSE, FALSE, TRUE);
                theme->DrawTab(canvas.DC(), CRect(2, 2, 70, 30), 0, TRUE, &tabs);
            }
            return Seconds() - start;
        };
        // 12, 201 and 600 are multiples of three, so each run ends on the 2003 theme, for example
        // 200 % 3 = 2. The object counts are therefore taken with the same theme installed.
        switchThemes(12); // each time to the last of them
        size_t objects = platform::GdiObjects().Count();
        double first = switchThemes(201);
        switchThemes(600);
        double last = switchThemes(201);
        EXPECT_EQ(objects, platform::GdiObjects().Count());
        // Equal runs before and after 600 more switches must cost about the same. The fixed 0.02 s
        // evens out noise when the times are tiny: 0.05 s at first allows 0.12 s at last.
        EXPECT_LT(last, 2 * first + 0.02);
    }
    CZynVisualManager::SetManagerClass(nullptr);
    frame.DestroyWindow();
}

TEST(ZynVisualManagerTest, ATemporaryThemeNeverBecomesTheCurrentOne)
{
    CZynVisualManager* current = CZynVisualManager::GetInstance();
    {
        CZynVisualManagerXP other(TRUE);
        EXPECT_EQ(current, CZynVisualManager::GetInstance());
    }
    // The destruction of the temporary theme must leave the current one alone as well.
    EXPECT_EQ(current, CZynVisualManager::GetInstance());
}

TEST(ZynVisualManagerTest, ThePaletteOfTheXPLookIsMixedFromTheBarsColours)
{
    CZynSystemInfo& info = SystemInfo();
    // Set before the theme is constructed, so that its palette is mixed from these values.
    info.m_clrBarFace = RGB(212, 208, 200);
    info.m_clrBarWindow = RGB(255, 255, 255);
    CZynVisualManagerXP theme(TRUE);
    Canvas canvas(20, 10);
    theme.DrawMenuLabel(canvas.DC(), canvas.Rect());
    // Each channel moves about a seventh of the way from the face to the window colour: 212 gains
    // 6 of 43, 208 gains 7 of 47 and 200 gains 8 of 55.
    EXPECT_EQ(RGB(218, 215, 208), canvas.At(5, 5));
    // Removes the two colours set by hand, which would otherwise stay for later tests.
    info.UpdateSysColors();
}

TEST(ZynVisualManagerTest, BadgesAreMadeAnewForAnotherResolution)
{
    platform::AnswersScope answers;
    platform::Answers().perMonitorDpi = true;
    // Reports twice the usual 96 for every window, but it matters only inside the scope opened for
    // one further down.
    platform::Answers().windowDpi = [](HWND) { return 192u; };
    CZynVisualManager theme(TRUE);
    Canvas before(40, 40), after(40, 40), expected(40, 40);
    // Drawn ahead of the change, so that the theme has a badge from the old resolution that it
    // could wrongly use again.
    theme.DrawBadge(before.DC(), before.Rect(), INT_MAX);
    CWnd window;
    window.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP, 0, 0, 60, 40, nullptr, nullptr);
    {
        CZynDpiContextScope scope(&window);
        theme.DrawBadge(after.DC(), after.Rect(), INT_MAX);
        // A new manager has no earlier badge to fall back on, so its picture is the measure.
        CZynVisualManager(TRUE).DrawBadge(expected.DC(), expected.Rect(), INT_MAX);
    }
    window.DestroyWindow();
    int changed = 0;
    for (int i = 0; i < 1600; i++) {
        ASSERT_EQ(expected.At(i % 40, i / 40), after.At(i % 40, i / 40)) << i;
        // Counts the pixels that the change of resolution altered. If there were none, a badge
        // kept from before would pass unnoticed.
        changed += before.At(i % 40, i / 40) != after.At(i % 40, i / 40);
    }
    EXPECT_NE(0, changed);
}

TEST(ZynVisualManagerTest, AButtonUnderTheMouseKeepsItsSize)
{
    CZynVisualManagerXP theme(TRUE);
    CZynCaptionBar bar;
    bar.m_bMessageBarMode = TRUE;
    for (BOOL hot : {FALSE, TRUE}) {
        Canvas canvas(40, 20);
        theme.DrawCaptionBarMessageButton(canvas.DC(), &bar, CRect(5, 2, 35, 18), FALSE, hot, FALSE, FALSE, FALSE);
        // The right edge of a CRect lies outside it, so the button covers columns 5 to 34. Column
        // 4 must stay untouched with and without the mouse.
        EXPECT_EQ(RGB(255, 0, 255), canvas.At(4, 10)) << hot;
        EXPECT_EQ(SystemInfo().m_clrHilite, canvas.At(5, 10)) << hot;
        EXPECT_EQ(SystemInfo().m_clrHilite, canvas.At(34, 10)) << hot;
    }
}

TEST(ZynVisualManagerTest, AfterATabNoTabIsCurrent)
{
    for (int style = 0; style <= 10; style++) {
        TestedTheme theme;
        OneTab tabs;
        tabs.style = style;
        // A tab colour is set so that there is something the theme could leave behind; both fields
        // must be back at -1 after drawing.
        tabs.color = RGB(10, 200, 30);
        Canvas canvas(100, 34);
        theme.DrawTab(canvas.DC(), CRect(2, 2, 70, 30), 0, FALSE, &tabs);
        EXPECT_EQ(-1, theme.m_nCurrentTab) << style;
        EXPECT_EQ(COLORREF(-1), theme.m_clrCurrentTab) << style;
    }
}

TEST(ZynVisualManagerTest, ATabBeyondTheStripDrawsNothing)
{
    TestedTheme theme;
    OneTab tabs;
    tabs.color = RGB(10, 200, 30);
    Canvas canvas(200, 34);
    // The tab starts at 111, right of the strip's end at 100, so the pixels from there on must
    // keep the canvas colour.
    theme.DrawTab(canvas.DC(), CRect(111, 2, 180, 30), 0, FALSE, &tabs);
    for (int x = 100; x < 200; x++)
        ASSERT_EQ(RGB(255, 0, 255), canvas.At(x, 15)) << x;
}

// As a derived theme may draw them.
TEST(ZynVisualManagerTest, ButtonsAreSeenOnDarkAndLightCaptionsOfPanes)
{
    for (const int number : {3, 7, 12, 13, 19, 22, 25, 43, 44}) {
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(number));
        for (const COLORREF ground : {RGB(0, 30, 90), RGB(250, 240, 220)}) {
            Canvas canvas(20, 20);
            canvas.DC()->FillSolidRect(canvas.Rect(), ground);
            CZynCaptionButton button(CZynCaptionButton::HitClosePane);
            // White on a dark ground and black on a light one, as the button's owner would choose
            // it.
            button.m_clrForeground = CZynGdiPainter::IsDarkColor(ground) ? RGB(255, 255, 255) : RGB(0, 0, 0);
            Theme().DrawBarCaptionButton(canvas.DC(), &button, FALSE, TRUE, FALSE, FALSE, CZynGlyphImages::Close);
            // 1 is the lowest contrast there is. The loop keeps the best of the 400 pixels, so the
            // test asks whether some part of the button stands out, not whether every pixel does.
            double contrast = 1;
            for (int i = 0; i < 400; ++i)
                contrast = std::max(contrast, GetContrast(canvas.At(i % 20, i / 20), ground));
            EXPECT_GT(contrast, 3) << number << " on " << ground;
        }
    }
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST(ZynVisualManagerTest, CaptionBarColours)
{
    TestedTheme theme;
    CZynCaptionBar bar;
    Canvas canvas(40, 20);
    // A bar without a message colour gets COLORREF(-1) back and nothing is painted.
    EXPECT_EQ(COLORREF(-1), theme.DrawCaptionBarMessageButton(canvas.DC(), &bar, canvas.Rect(), 0, 0, 0, 0));
    EXPECT_EQ(RGB(255, 0, 255), canvas.At(10, 10));
    bar.m_clrMessage = RGB(200, 100, 50);
    theme.DrawCaptionBarMessageArea(canvas.DC(), &bar, canvas.Rect());
    // The border is four fifths of the message colour: 200, 100, 50 becomes 160, 80, 40.
    EXPECT_EQ(RGB(160, 80, 40), canvas.At(0, 0));
    EXPECT_EQ(RGB(200, 100, 50), canvas.At(10, 10));
}

TEST(ZynVisualManagerTest, OnlyUnsetColoursOfAnInfoBoxAreFilled)
{
    TestedTheme theme;
    // 0xFF000000 is CLR_DEFAULT and marks a colour as unset. Text and border are to be filled in,
    // while back and link must come back as they are.
    COLORREF back = RGB(20, 20, 60), text = 0xFF000000, border = 0xFF000000, link = RGB(1, 2, 3);
    theme.GetInfoBoxColors(nullptr, back, text, border, link);
    EXPECT_EQ(RGB(20, 20, 60), back);
    EXPECT_EQ(RGB(255, 255, 255), text) << "readable on the caller's own dark ground";
    EXPECT_EQ(RGB(220, 220, 220), border);
    EXPECT_EQ(RGB(1, 2, 3), link);
}

TEST(ZynVisualManagerTest, AThemeThatSetsUpItsColoursAgainKeepsThem)
{
    // Returns copies of six bar colours, so that a later state of SystemInfo can be compared with
    // an earlier one.
    const auto colours = [] {
        const CZynSystemInfo& info = SystemInfo();
        return std::vector{info.m_clrBarFace,  info.m_clrBarShadow, info.m_clrBarHilite,
                           info.m_clrBarLight, info.m_clrBarText,   info.m_clrBarDkShadow};
    };
    for (int theme = 0; theme < 60; ++theme) {
        // Numbers without a theme give null and are passed over.
        if (CRuntimeClass* themeClass = ThemeRegistry::Prepare(theme)) {
            CZynVisualManager::SetManagerClass(themeClass);
            const auto installed = colours();
            // Puts the system's colours back first, so that SetupColors has to reach the same
            // result from there. A theme that relied on colours left from its own first setup
            // would show a difference.
            SystemInfo().UpdateSysColors();
            CZynVisualManager::GetInstance()->SetupColors();
            EXPECT_EQ(colours(), installed) << theme;
        }
    }
    CZynVisualManager::SetManagerClass(nullptr);
}
