/*
 * Takes a frame with a menu bar, a docked and a floating toolbar, a visible pane and an
 * auto-hidden one into full screen and checks that it comes back exactly as it was. The fixture
 * builds the frame and its bars, and Layout() turns the windows' places into one string, which the
 * tests compare before and after. One frame command switches both ways, so sending it twice makes
 * a full round. The tests with a workspace set the registry key before they create it and change
 * bars, menus or stored state between the two commands.
 */
#include "frames/ZynFullScreenMode.h"

#include "bars/ZynDockingControlBar.h"
#include "frames/ZynFullScreenToolBar.h"
#include "menus/MenuBarProgram.h"

namespace
{

struct ZynFullScreenModeTest : Program {
    ZynFullScreenModeTest() : frame(new MenuBarFrame), mode(frame->GetFrameSupport()->GetFullScreenMode())
    {
        app.m_pMainWnd = frame;
        frame->GetDockManager()->EnableAutoHide(CBRS_ALIGN_ANY);
        for (CZynToolBar* bar : {&docked, &floating}) {
            bar->Create(frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, bar == &docked ? AFX_IDW_TOOLBAR : 501);
            for (UINT id = 10; id < 14; id++) {
                CZynToolbarButton button(id, CZynToolbarButton::NoImage, u"Button");
                button.m_bText = TRUE;
                bar->InsertButton(button);
            }
            bar->EnableDocking(CBRS_ALIGN_ANY);
            frame->GetDockManager()->DockControlBar(bar);
        }
        // Both toolbars were docked in the loop above. This one is torn off afterwards, so the
        // frame has a bar in a window of its own that full screen has to hide and bring back as
        // well.
        floating.FloatControlBar(CRect(300, 300, 500, 350), ZYN_DOCK_UNKNOWN);
        for (CZynDockingControlBar* pane : {&left, &hidden}) {
            pane->Create(u"Pane", frame, CRect(0, 0, 150, 150), TRUE, pane == &left ? 600 : 601,
                         WS_CHILD | WS_VISIBLE | CBRS_LEFT);
            pane->EnableDocking(CBRS_ALIGN_ANY);
            frame->GetDockManager()->DockControlBar(pane);
        }
        // Hidden after it was docked on the left. Together with the other pane it gives the tests
        // one pane that takes room in the frame and one that is tucked away at its edge.
        hidden.SetAutoHideMode(TRUE, CBRS_ALIGN_LEFT, nullptr, FALSE);
        frame->RecalcLayout();
        test::Settle();
    }

    // Writes seven entries in a fixed order. A visible window from 0,0 to 800,600 gives
    // "0,0,800,600 ", an invisible one gives "hidden " whatever its rectangle is. Equal strings
    // thus mean the same windows visible at the same places, while a change in the place of a
    // hidden window goes unnoticed.
    std::string Layout() const
    {
        std::string text;
        for (const CWnd* wnd : std::initializer_list<const CWnd*>{frame, &frame->menuBar, &frame->view, &docked,
                                                                  &floating, &left, &hidden}) {
            CRect rect;
            wnd->GetWindowRect(rect);
            text += wnd->IsWindowVisible() ? std::to_string(rect.left) + "," + std::to_string(rect.top) + "," +
                                                 std::to_string(rect.right) + "," + std::to_string(rect.bottom) + " "
                                           : "hidden ";
        }
        return text;
    }

    CZynToolBar docked, floating;
    CZynDockingControlBar left, hidden;
    // Declared before mode because members are initialized in this order and mode is taken from
    // the frame's support object. The other way round, an unset pointer would be followed.
    MenuBarFrame* frame;
    CZynFullScreenMode& mode;
};

}

TEST_F(ZynFullScreenModeTest, GivesTheWorkAreaToTheViewAndTakesItBack)
{
    const std::string before = Layout();
    const DWORD style = frame->GetStyle();
    frame->SendMessage(WM_COMMAND, MenuBarFrame::FullScreen);
    test::Settle();
    ASSERT_TRUE(mode.IsFullScreen());
    CRect area, window, view;
    ::SystemParametersInfoW(SPI_GETWORKAREA, 0, &area, 0);
    frame->GetWindowRect(window);
    frame->view.GetWindowRect(view);
    EXPECT_EQ(window, area);
    EXPECT_EQ(view.Width(), area.Width());
    // The menu bar stays above the view, so some height is left to it. With a work area 1000 high,
    // the view has to be higher than 960.
    EXPECT_GT(view.Height(), area.Height() - 40);
    EXPECT_FALSE(frame->GetStyle() & (WS_THICKFRAME | WS_DLGFRAME));
    EXPECT_EQ(frame->menuBar.GetCount(), 4);
    EXPECT_FALSE(docked.IsWindowVisible() || floating.IsWindowVisible() || left.IsWindowVisible());
    // The full screen's own toolbar exists but stays hidden while the menu bar offers the way back
    // as its fourth button. LeavesByItsToolBarWhereTheMenuBarIsAway covers the other case.
    EXPECT_FALSE(mode.GetToolBar()->IsWindowVisible());

    test::Key(VK_ESCAPE);
    EXPECT_FALSE(mode.IsFullScreen());
    EXPECT_EQ(Layout(), before);
    EXPECT_EQ(frame->GetStyle(), style);
    EXPECT_EQ(frame->menuBar.GetCount(), 3);
}

TEST_F(ZynFullScreenModeTest, LeavesByItsToolBarWhereTheMenuBarIsAway)
{
    frame->ShowWindow(SW_SHOWMAXIMIZED);
    test::Settle();
    const std::string before = Layout();
    mode.m_bShowMenuBar = FALSE;
    frame->SendMessage(WM_COMMAND, MenuBarFrame::FullScreen);
    test::Settle();
    EXPECT_FALSE(frame->menuBar.IsWindowVisible());
    CZynToolBar* bar = mode.GetToolBar();
    ASSERT_TRUE(bar && bar->IsWindowVisible());
    const CPoint button = bar->GetButton(0)->GetRect().CenterPoint();
    test::Click(*bar, button.x, button.y);
    EXPECT_FALSE(mode.IsFullScreen());
    EXPECT_EQ(Layout(), before);
    EXPECT_TRUE(frame->IsZoomed());
}

TEST_F(ZynFullScreenModeTest, TheWayBackIsInTheMenuOfEachDocument)
{
    CMenu other;
    other.CreateMenu();
    other.AppendMenu(MF_STRING, 77, u"&Help");
    const HMENU first = frame->menuBar.GetMenuHandle();
    for (const bool isFull : {true, false}) {
        frame->SendMessage(WM_COMMAND, MenuBarFrame::FullScreen);
        test::Settle();
        // Each of the two menus is loaded twice in turn, so a button for full screen that was left
        // over or added a second time would show in the count.
        for (HMENU menu : {other.m_hMenu, first, other.m_hMenu, first}) {
            mode.ChangeMenu(frame->menuBar, menu);
            EXPECT_EQ(frame->menuBar.CommandToIndex(MenuBarFrame::FullScreen) >= 0, isFull);
            // The bool adds one button in full screen: 3 + 1 = 4 for the frame's menu and 1 + 1 =
            // 2 for the other. In the second round, after leaving, they are back at 3 and 1.
            EXPECT_EQ(frame->menuBar.GetCount(), (menu == first ? 3 : 1) + isFull);
        }
    }
}

TEST_F(ZynFullScreenModeTest, WhatIsMovedMeanwhileGoesBack)
{
    app.SetRegistryKey(u"Test\\FullScreen");
    CZynWorkspace workspace;
    const std::string before = Layout();
    // The second round enters full screen from a layout that was itself restored, so something
    // forgotten on the first way back would show here.
    for (int round = 0; round < 2; round++) {
        frame->SendMessage(WM_COMMAND, MenuBarFrame::FullScreen);
        EXPECT_TRUE(workspace.m_bFullScreenLocked);
        left.ShowControlBar(TRUE, FALSE, FALSE);
        docked.ShowControlBar(TRUE, FALSE, FALSE);
        docked.FloatControlBar(CRect(700, 700, 900, 750), ZYN_DOCK_UNKNOWN);
        test::Settle();
        const CPoint menu = frame->menuBar.GetButton(0)->GetRect().CenterPoint();
        test::Click(frame->menuBar, menu.x, menu.y);
        EXPECT_TRUE(CZynPopupMenu::GetActiveMenu()); // goes with the buttons that are loaded
        frame->SendMessage(WM_COMMAND, MenuBarFrame::FullScreen);
        test::Settle();
        EXPECT_EQ(Layout(), before);
    }
    EXPECT_FALSE(workspace.m_bFullScreenLocked);
}

TEST_F(ZynFullScreenModeTest, WhatTheProgramKeepsItselfStaysAsItWasChangedMeanwhile)
{
    app.SetRegistryKey(u"Test\\FullScreen");
    struct : CZynWorkspace {
        void SaveCustomState() override { WriteInt(u"Limit", limit); }
        // The comma makes this two steps: the stored value replaces the limit, then the call is
        // counted.
        void LoadCustomState() override { limit = GetInt(u"Limit"), loads++; }
        int limit = 0, loads = 0;
    } workspace;
    const std::string before = Layout();
    for (const BOOL secondary : {FALSE, TRUE}) { // whose state is the main frame's
        frame->GetFrameSupport()->m_bSecondaryFrame = secondary;
        frame->SendMessage(WM_COMMAND, MenuBarFrame::FullScreen);
        test::Settle();
        const int limit = ++workspace.limit;
        workspace.SetPinned(TRUE, u"/report.txt", TRUE);
        frame->SendMessage(WM_COMMAND, MenuBarFrame::FullScreen);
        test::Settle();
        EXPECT_EQ(workspace.limit, limit);
        // The counter isn't reset between the rounds. That it is still 1 in the second shows that
        // a round with a secondary frame doesn't read the custom state.
        EXPECT_EQ(workspace.loads, 1);
        EXPECT_TRUE(workspace.IsPinned(TRUE, u"/report.txt"));
        EXPECT_EQ(Layout(), before);
    }
    // A program that is killed in the full screen starts with the bars of that time.
    EXPECT_TRUE(frame->GetFrameSupport()->LoadDockState(nullptr));
}

TEST_F(ZynFullScreenModeTest, LayoutsThatAreKeptMeanwhileAreTheUsualOnes)
{
    app.SetRegistryKey(u"Test\\FullScreen");
    CZynWorkspace workspace;
    const std::string before = Layout();
    const auto toggle = [&] {
        frame->SendMessage(WM_COMMAND, MenuBarFrame::FullScreen);
        test::Settle();
    };
    toggle();
    workspace.SaveState(nullptr, frame->GetFrameSupport()); // now and then, as programs do
    EXPECT_TRUE(mode.IsFullScreen());
    toggle();
    EXPECT_EQ(Layout(), before);

    toggle();
    workspace.SaveState(u"Day", frame->GetFrameSupport());
    test::Settle();
    // Unlike the save without a name above, saving under a name has ended the full screen, as the
    // old layout is back without a second toggle. The toggle that follows therefore enters it
    // again, and loading the layout has to end it.
    EXPECT_EQ(Layout(), before);
    toggle();
    workspace.LoadState(u"Day", frame->GetFrameSupport());
    test::Settle();
    EXPECT_FALSE(mode.IsFullScreen());
    EXPECT_EQ(Layout(), before);
}
