/*
 * Pins docked panes to an edge of a frame and plays mouse moves, clicks and waiting time against
 * them, checking when a pane slides out of its strip, when it goes back and where it lands once
 * unpinned. The plain tests build a DockFrame; the fixture AutoHideTestAmongBars surrounds its
 * panes with a menu bar, toolbars and a status bar. The usual order is to pin, move the mouse far
 * away, let 3000 pass so that the pane is hidden, and then ask the pane for its strip. Layouts are
 * saved under one shared name, so a test saves before it loads.
 */
#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynSlider.h"
#include "bars/ZynStatusBar.h"
#include "bars/docking/ZynAutoHideButton.h"
#include "bars/docking/ZynAutoHideToolBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynMessages.h"
#include "editor/ZynEditCtrl.h"
#include "editor/ZynIntelliSenseWnd.h"
#include "frames/ZynFrameWnd.h"
#include "menus/ZynFrameMenuBar.h"
#include "support/DockFrame.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace
{

using namespace test;

TEST(AutoHideTest, PaneSlidesOutWhereTheMouseRestsAndComesBack)
{
    auto* frame = new DockFrame;
    CZynDockingControlBar* pane = frame->AddPane(u"Tools", 101, CBRS_ALIGN_LEFT);
    CZynDockingControlBar* other = frame->AddPane(u"Files", 102, CBRS_ALIGN_LEFT);
    frame->AddPane(u"Output", 103, CBRS_ALIGN_BOTTOM)->ToggleAutoHide();
    const std::string place = frame->PlaceOf(*pane);
    // With nullptr the point is on the screen, with a window it is relative to that window. The
    // mouse is parked away from the edge so that it doesn't hold the pane out.
    Move(nullptr, 1000, 100);
    pane->ToggleAutoHide();
    other->ToggleAutoHide();
    Pass(3000);
    EXPECT_FALSE(pane->IsWindowVisible());
    CRect client;
    frame->GetClientRect(client);
    // The left panes no longer take part in the layout and only their strip needs room, so less
    // than 40 pixels of the width may be lost.
    EXPECT_GT(frame->GetDockManager()->GetClientBounds().Width(), client.Width() - 40);

    CZynAutoHideToolBar* toolBar = pane->GetAutoHideToolBar();
    ASSERT_TRUE(toolBar);
    Move(toolBar->m_hWnd, 5, 20);
    // The mouse has to rest: after 300 the pane is still hidden, after 1300 it is out.
    Pass(300);
    EXPECT_FALSE(pane->IsWindowVisible());
    Pass(1000);
    EXPECT_TRUE(pane->IsWindowVisible());
    Move(nullptr, 1000, 100);
    Pass(3000);
    EXPECT_FALSE(pane->IsWindowVisible());

    pane->ToggleAutoHide();
    Pass(1000);
    EXPECT_TRUE(pane->IsWindowVisible());
    EXPECT_TRUE(other->IsAutoHideMode());
    EXPECT_TRUE(other->GetAutoHideToolBar());
    frame->DestroyWindow();
}

TEST(AutoHideTest, AClickBringsAPaneThatTakesText)
{
    auto* frame = new DockFrame;
    CZynDockingControlBar* pane = frame->AddPane(u"Tools", 101, CBRS_ALIGN_LEFT);
    // A child that can take the focus; the click must hand the focus on to it and not leave it
    // with the pane.
    CWnd inside;
    inside.Create(u"Button", u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 50), pane, 1);
    Move(nullptr, 1000, 100);
    pane->ToggleAutoHide();
    Pass(3000);
    Click(*pane->GetAutoHideToolBar(), 5, 20);
    Pass(1000);
    EXPECT_TRUE(pane->IsWindowVisible());
    EXPECT_EQ(::GetFocus(), inside.m_hWnd);
    inside.DestroyWindow();
    frame->DestroyWindow();
}

TEST(AutoHideTest, WhoComesBackWhileAPaneGoesHasItAgain)
{
    auto* frame = new DockFrame;
    CZynDockingControlBar* pane = frame->AddPane(u"Tools", 101, CBRS_ALIGN_LEFT);
    Move(nullptr, 1000, 100);
    pane->ToggleAutoHide();
    Pass(3000);
    for (bool clicks : {false, true}) {
        CZynAutoHideToolBar& toolBar = *pane->GetAutoHideToolBar();
        Move(toolBar.m_hWnd, 5, 20);
        Pass(1000);
        Move(nullptr, 1000, 100);
        // Waits in small steps, at most 300 * 10 = 3000, to catch the pane while it is sliding
        // away. The mouse has to come back in the middle of that movement.
        for (int i = 0; i < 300 && !pane->IsSliding(); ++i)
            Pass(10);
        ASSERT_TRUE(pane->IsSliding());
        clicks ? Click(toolBar, 5, 20) : Move(toolBar.m_hWnd, 5, 20);
        Pass(2000);
        EXPECT_TRUE(pane->IsWindowVisible()) << clicks;
        ::SetFocus(frame->m_hWnd);
        // Mouse and focus are both elsewhere now, so the pane hides again and the second round,
        // with the click, starts as the first did.
        Move(nullptr, 1000, 100);
        Pass(3000);
        EXPECT_FALSE(pane->IsWindowVisible());
    }
    frame->DestroyWindow();
}

TEST(AutoHideTest, OneOfSeveralTabsHidesAloneAndComesBackAmongThem)
{
    auto* frame = new DockFrame;
    CZynDockingControlBar* stays = frame->AddPane(u"Files", 101, CBRS_ALIGN_RIGHT);
    CZynDockingControlBar* pane = frame->AddPane(u"Tools", 102, 0);
    pane->AttachToTabWnd(stays, ZYN_DOCK_UNKNOWN);
    CZynBaseTabbedBar* tabs = stays->GetParentTabbedBar();
    ASSERT_TRUE(tabs && pane->IsTabbed());
    Move(nullptr, 1500, 900);
    // This tab leaves alone. The group stays with one tab, and after unpinning the pane must be
    // back in the same group object, which makes two.
    pane->SetAutoHideMode(TRUE, CBRS_ALIGN_RIGHT);
    Pass(3000);
    EXPECT_TRUE(pane->IsAutoHideMode());
    EXPECT_FALSE(pane->IsWindowVisible());
    EXPECT_TRUE(stays->IsWindowVisible());
    EXPECT_EQ(tabs->GetTabsNum(), 1);

    pane->SetAutoHideMode(FALSE, CBRS_ALIGN_RIGHT);
    Pass(1000);
    EXPECT_EQ(pane->GetParentTabbedBar(), tabs);
    EXPECT_EQ(tabs->GetTabsNum(), 2);
    frame->DestroyWindow();
}

TEST(AutoHideTest, ThePrintPreviewLeavesNoSliderBehind)
{
    auto* frame = new DockFrame;
    CZynDockingControlBar* pane = frame->AddPane(u"Tools", 101, CBRS_ALIGN_LEFT);
    Move(nullptr, 1000, 100);
    pane->ToggleAutoHide();
    Pass(3000);
    Move(pane->GetAutoHideToolBar()->m_hWnd, 5, 20);
    Pass(1300);
    ASSERT_TRUE(pane->GetDefaultSlider()->IsWindowVisible());
    frame->GetDockManager()->SetPrintPreviewMode(TRUE);
    Move(nullptr, 1000, 100);
    Pass(3000);
    frame->GetDockManager()->SetPrintPreviewMode(FALSE);
    // Either both are visible or neither is; a visible slider with a hidden pane would be an empty
    // window left standing.
    EXPECT_EQ(pane->GetDefaultSlider()->IsWindowVisible(), pane->IsWindowVisible());
    frame->DestroyWindow();
}

TEST(AutoHideTest, PaneHidesBehindItsEdgeInMirroredFrames)
{
    auto* frame = new DockFrame;
    frame->ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    CZynDockingControlBar* pane = frame->AddPane(u"Tools", 101, CBRS_ALIGN_RIGHT);
    pane->ToggleAutoHide();
    Move(nullptr, 1500, 900);
    Pass(3000);
    Move(pane->GetAutoHideToolBar()->m_hWnd, 5, 20);
    Pass(1500);
    CRect strip, out, now;
    pane->GetAutoHideToolBar()->GetWindowRect(strip);
    pane->GetWindowRect(out);
    Move(nullptr, 1500, 900);
    int steps = 0;
    // Samples the slide every 10 for up to 3000. At each position on the way the middle of the
    // pane must be nearer to the strip than when fully out: if it was 100 away, then 80 passes and
    // 120, a slide to the wrong side, fails.
    for (int i = 0; i < 300; i++) {
        Pass(10);
        pane->GetWindowRect(now);
        if (!pane->IsWindowVisible() || now == out)
            continue;
        steps++;
        EXPECT_LT(std::abs(now.CenterPoint().x - strip.left), std::abs(out.CenterPoint().x - strip.left));
    }
    // Without a sample taken during the slide the loop would have compared nothing.
    EXPECT_GT(steps, 0);
    frame->DestroyWindow();
}

TEST(AutoHideTest, ButtonsHangOnTheFramesEdgeInMirroredFramesToo)
{
    Picture sides[2];
    for (const BOOL mirrored : {FALSE, TRUE}) {
        auto* frame = new DockFrame;
        if (mirrored)
            frame->ModifyStyleEx(0, WS_EX_LAYOUTRTL);
        CZynDockingControlBar* pane = frame->AddPane(u"Tools", 101, CBRS_ALIGN_LEFT);
        Move(nullptr, 1500, 900);
        pane->ToggleAutoHide();
        Pass(3000);
        const Picture strip = TakeWindow(pane->GetAutoHideToolBar()->m_hWnd);
        // The two outermost columns at the left, over the whole height, show whether the buttons
        // touch the edge alike. The flag itself, 0 or 1, is the index.
        sides[mirrored] = strip.Part(CRect(0, 0, 2, strip.height));
        frame->DestroyWindow();
    }
    EXPECT_EQ(Differences(sides[0], sides[1]), 0);
}

TEST(AutoHideTest, AMirroredFrameThatWasClosedMinimizedGetsItsLayoutBack)
{
    auto* frame = new DockFrame;
    frame->ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    CZynDockingControlBar* pane = frame->AddPane(u"Tools", 101, CBRS_ALIGN_LEFT);
    pane->ToggleAutoHide();
    Pass(3000);
    frame->ShowWindow(SW_MINIMIZE); // far off the screen
    Settle();
    CZynDockManager* manager = frame->GetDockManager();
    ASSERT_TRUE(manager->SaveState(u"AutoHideTest\\"));
    frame->ShowWindow(SW_RESTORE);
    // Unpinned on purpose, so that the pin can come back only from the loaded state.
    pane->ToggleAutoHide();
    ASSERT_FALSE(pane->IsAutoHideMode());
    EXPECT_TRUE(manager->LoadState(u"AutoHideTest\\"));
    manager->ApplyLoadedLayout();
    EXPECT_TRUE(pane->IsAutoHideMode());
    frame->DestroyWindow();
}

TEST(AutoHideTest, APanePinnedToAnotherEdgeReturnsToItsOwnAfterARestartToo)
{
    std::string place;
    // The first round pins a left pane to the bottom and saves; the second builds a new frame and
    // gets the pin from that state. In both, unpinning must lead to the place noted in the first
    // round, which is why it is kept outside the loop.
    for (const BOOL isRestart : {FALSE, TRUE}) {
        auto* frame = new DockFrame;
        CZynDockingControlBar* pane = frame->AddPane(u"Tools", 101, CBRS_ALIGN_LEFT);
        CZynDockManager* manager = frame->GetDockManager();
        if (isRestart) {
            EXPECT_TRUE(manager->LoadState(u"AutoHideTest\\"));
            manager->ApplyLoadedLayout();
        } else {
            place = frame->PlaceOf(*pane);
            pane->SetAutoHideMode(TRUE, CBRS_ALIGN_BOTTOM);
        }
        ASSERT_TRUE(pane->IsAutoHideMode());
        EXPECT_EQ(pane->GetCurrentAlignment(), DWORD(CBRS_ALIGN_BOTTOM));
        // Saved while still pinned, or the next round would load an unpinned pane.
        ASSERT_TRUE(manager->SaveState(u"AutoHideTest\\"));
        pane->SetAutoHideMode(FALSE, CBRS_ALIGN_BOTTOM);
        EXPECT_EQ(frame->PlaceOf(*pane), place);
        frame->DestroyWindow();
    }
}

TEST(AutoHideTest, AProgramPinsTabsTogetherAndBack)
{
    auto* frame = new DockFrame;
    CZynDockingControlBar* pane = frame->AddPane(u"Files", 101, CBRS_ALIGN_RIGHT);
    frame->AddPane(u"Tools", 102, 0)->AttachToTabWnd(pane, ZYN_DOCK_UNKNOWN);
    CZynBaseTabbedBar* tabs = pane->GetParentTabbedBar();
    CZynDockingControlBar* closed = frame->AddPane(u"Notes", 103, 0);
    // This one joins the group as a tab that doesn't count as visible, so the group has three tabs
    // but GetVisibleTabsNum gives two at the end.
    tabs->AddTab(closed, FALSE, FALSE);
    tabs->SetAutoHideMode(TRUE, CBRS_ALIGN_RIGHT);
    EXPECT_TRUE(pane->IsAutoHideMode());
    tabs->ShowControlBar(TRUE, FALSE, TRUE); // its command in a menu
    Pass(1000);
    EXPECT_FALSE(tabs->IsWindowVisible()); // nothing is in it
    EXPECT_TRUE(pane->IsWindowVisible() || frame->GetDockManager()->FindBarById(102, TRUE)->IsWindowVisible());
    tabs->SetAutoHideMode(FALSE, CBRS_ALIGN_RIGHT);
    EXPECT_FALSE(pane->IsAutoHideMode());
    EXPECT_EQ(tabs->GetVisibleTabsNum(), 2);
    frame->DestroyWindow();
}

TEST(AutoHideTest, TabsPinnedToAnotherEdgeReturnWithTheirRoom)
{
    auto* frame = new DockFrame;
    CZynDockingControlBar* pane = frame->AddPane(u"Files", 101, CBRS_ALIGN_TOP);
    frame->AddPane(u"Tools", 102, CBRS_ALIGN_TOP)->AttachToTabWnd(pane, ZYN_DOCK_UNKNOWN);
    const std::string place = frame->PlaceOf(*pane);
    pane->GetParentTabbedBar()->SetAutoHideMode(TRUE, CBRS_ALIGN_BOTTOM);
    ASSERT_TRUE(pane->IsAutoHideMode());
    frame->GetDockManager()->SaveState(u"AutoHideTest\\"); // which drops the empty tabs
    // The group is not used any more after the save; the pane itself has to find the place where
    // its tabs stood.
    pane->SetAutoHideMode(FALSE, CBRS_ALIGN_BOTTOM);
    EXPECT_EQ(frame->PlaceOf(*pane), place);
    frame->DestroyWindow();
}

TEST(AutoHideTest, AFloatingPaneOutlivesItsFrameWhenAProgramPinsIt)
{
    auto* frame = new DockFrame;
    CZynDockingControlBar* pane = frame->AddPane(u"Tools", 101, CBRS_ALIGN_LEFT);
    pane->FloatControlBar(CRect(300, 300, 500, 600), ZYN_DOCK_UNKNOWN);
    // Both handles are noted first, because pinning takes the pane out of the floating window and
    // that window is then destroyed.
    const HWND window = pane->m_hWnd, miniFrame = ::GetAncestor(window, GA_ROOT);
    pane->SetAutoHideMode(TRUE, CBRS_ALIGN_LEFT);
    Settle();
    ASSERT_TRUE(::IsWindow(window));
    EXPECT_FALSE(::IsWindow(miniFrame));
    EXPECT_TRUE(pane->IsAutoHideMode());
    frame->DestroyWindow();
}

// A frame as programs have it: it lets panes dock, and says nothing about hiding them.
struct AutoHideTestAmongBars : Program {
    // Each edge gets one toolbar and two panes, in the order of edges, so the top has toolBars[1],
    // panes[1] and panes[5]. The bars are members, so their objects outlive the frame's window,
    // which the destructor destroys first.
    AutoHideTestAmongBars() : frame(new CZynFrameWnd)
    {
        frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW, CRect(100, 100, 900, 700));
        CMenu menu;
        menu.CreateMenu();
        menu.AppendMenu(MF_STRING, 900, u"&File");
        frame->SetMenu(&menu);
        // The window owns the menu after SetMenu, so the local object must let go of the handle,
        // or its destructor would destroy the menu.
        menu.Detach();
        frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
        menuBar.Create(frame);
        menuBar.EnableDocking(CBRS_ALIGN_ANY);
        frame->GetDockManager()->DockControlBar(&menuBar);
        statusBar.Create(frame);
        for (int n = 0; n < 4; n++) {
            toolBars[n].Create(frame, WS_CHILD | WS_VISIBLE | CBRS_GRIPPER | CBRS_SIZE_DYNAMIC | edges[n], 200 + n);
            toolBars[n].InsertButton(CZynToolbarButton(901, -1, u"Go", FALSE, TRUE));
            toolBars[n].EnableDocking(CBRS_ALIGN_ANY);
            frame->GetDockManager()->DockControlBar(&toolBars[n], dockBars[n]);
            for (int i : {n, n + 4}) { // two at each edge
                panes[i].Create(i < 4 ? u"Files" : u"Classes", frame, CRect(0, 0, 150, 120), TRUE, 300 + i,
                                WS_CHILD | WS_VISIBLE | edges[n]);
                panes[i].EnableDocking(CBRS_ALIGN_ANY);
            }
            // Only the first four are docked here; panes 4 to 7 stay aside until
            // TabsOfAllEdgesHideAtOnce attaches them.
            frame->GetDockManager()->DockControlBar(&panes[n]);
        }
        frame->ShowWindow(SW_SHOW);
        frame->RecalcLayout();
        test::Settle();
    }
    ~AutoHideTestAmongBars() override { frame->DestroyWindow(); }

    static CRect RectOf(const CWnd& window)
    {
        CRect rect;
        window.GetWindowRect(rect);
        return rect;
    }

    // Presses the pane's pin, as the first thing that the mouse does there.
    static void ClickPin(const CZynDockingControlBar& pane)
    {
        const CRect rect = RectOf(pane);
        // Walks left from the right edge, 8 pixels below the top, until the pane answers with
        // HTMAXBUTTON. That is the right border of the pin, so the click goes 3 pixels further in.
        CPoint point(rect.right, rect.top + 8);
        while (point.x > rect.left &&
               ::SendMessageW(pane, WM_NCHITTEST, 0, MAKELPARAM(point.x, point.y)) != HTMAXBUTTON)
            point.x--;
        ::SetCapture(*pane.GetParent());
        // The parent holds the capture during the move, so that the pane gets no mouse message
        // before the press.
        test::Move(nullptr, point.x - 3, point.y);
        ::ReleaseCapture();
        test::Press();
        test::Release();
        test::Pass(1000);
    }

    // The strip lies between the toolbar of its edge and the view, and a click brings the pane out beside it.
    void ExpectAtEdge(CZynDockingControlBar& pane, int edge)
    {
        CZynAutoHideToolBar* strip = pane.GetAutoHideToolBar();
        ASSERT_TRUE(strip);
        EXPECT_TRUE(strip->IsWindowVisible());
        EXPECT_FALSE(pane.IsWindowVisible());
        const CRect button = RectOf(*strip), bar = RectOf(toolBars[edge]);
        CRect view = frame->GetDockManager()->GetClientBounds();
        frame->ClientToScreen(view);
        // For each edge: the inner side of the toolbar, the outer side of the strip and the side
        // of the view, as positions that grow inwards. Right and bottom are negated for that: a
        // toolbar at 800, a strip at 800 and a view at 780 become -800, -800 and -780, which
        // passes both comparisons.
        const int between[][3] = {{int(bar.right), int(button.left), int(view.left)},
                                  {int(bar.bottom), int(button.top), int(view.top)},
                                  {-int(bar.left), -int(button.right), -int(view.right)},
                                  {-int(bar.top), -int(button.bottom), -int(view.bottom)}};
        EXPECT_LE(between[edge][0], between[edge][1]);
        EXPECT_LT(between[edge][1], between[edge][2]);
        EXPECT_EQ(::WindowFromPoint(button.CenterPoint()), strip->m_hWnd);

        test::Click(*strip, button.Width() / 2, button.Height() / 2);
        test::Pass(200);
        EXPECT_TRUE(pane.IsWindowVisible());
        const CRect out = RectOf(pane);
        // Panes at the top and bottom, the odd edges, slide by height and the others by width; 100
        // rules out one that has come out only in part.
        EXPECT_GE(edge % 2 ? out.Height() : out.Width(), 100);
        CRect common;
        EXPECT_FALSE(common.IntersectRect(out, button));
        const HWND top = ::WindowFromPoint(out.CenterPoint());
        EXPECT_TRUE(top == pane.m_hWnd || ::IsChild(pane, top));

        // Ends with the pane hidden again, as it was at the start, so that calls can follow one
        // another.
        frame->SetFocus();
        test::Move(nullptr, 1500, 900);
        test::Pass(3000);
        EXPECT_FALSE(pane.IsWindowVisible());
    }

    static constexpr DWORD edges[] = {CBRS_ALIGN_LEFT, CBRS_ALIGN_TOP, CBRS_ALIGN_RIGHT, CBRS_ALIGN_BOTTOM};
    static constexpr UINT dockBars[] = {AFX_IDW_DOCKBAR_LEFT, AFX_IDW_DOCKBAR_TOP, AFX_IDW_DOCKBAR_RIGHT,
                                        AFX_IDW_DOCKBAR_BOTTOM};
    CZynFrameWnd* frame;
    CZynFrameMenuBar menuBar;
    CZynToolBar toolBars[4];
    CZynStatusBar statusBar;
    CZynDockingControlBar panes[8];
};

TEST_F(AutoHideTestAmongBars, TheStripStaysAtItsEdgeWhenAThemeMakesItWider)
{
    panes[2].ToggleAutoHide();
    test::Pass(1000);
    // With the menu bar and the toolbars of the left, right and bottom floating, no bar is left
    // between the strip of pane 2 and the right border, so the two must meet in each theme.
    menuBar.FloatControlBar(CRect(300, 300, 500, 350), ZYN_DOCK_UNKNOWN);
    for (int n : {0, 2, 3})
        toolBars[n].FloatControlBar(CRect(300, 400 + 50 * n, 500, 450 + 50 * n), ZYN_DOCK_UNKNOWN);
    for (const int theme : {43, 1}) {
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(theme));
        frame->SendMessage(ZYLM_CHANGEVISUALMANAGER);
        test::Settle();
        CRect client;
        frame->GetClientRect(client);
        frame->ClientToScreen(client);
        EXPECT_EQ(RectOf(*panes[2].GetAutoHideToolBar()).right, client.right) << theme;
    }
    // The manager class is set through a static call and not for this frame alone, so it is put
    // back for the tests that follow.
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(AutoHideTestAmongBars, EachEdgeKeepsItsPanesInReach)
{
    for (int edge = 0; edge < 4; edge++) {
        SCOPED_TRACE(edge);
        // Noted while docked: after pinning, sliding out and unpinning, the pane must fill exactly
        // the same rectangle.
        const CRect place = RectOf(panes[edge]), status = RectOf(statusBar);
        ClickPin(panes[edge]);
        ASSERT_TRUE(panes[edge].IsAutoHideMode());
        test::Move(nullptr, 1500, 900);
        test::Pass(3000);
        ExpectAtEdge(panes[edge], edge);
        EXPECT_EQ(RectOf(statusBar), status);
        const CRect strip = RectOf(*panes[edge].GetAutoHideToolBar());
        test::Click(nullptr, strip.CenterPoint().x, strip.CenterPoint().y);
        test::Pass(200);
        ClickPin(panes[edge]);
        EXPECT_FALSE(panes[edge].IsAutoHideMode());
        EXPECT_TRUE(panes[edge].IsWindowVisible());
        EXPECT_EQ(RectOf(panes[edge]), place);
    }
    for (CZynDockingControlBar* pane : {&panes[3], &panes[2]}) {
        ClickPin(*pane);
        ASSERT_TRUE(pane->IsAutoHideMode());
    }
    const CRect strip = RectOf(*panes[2].GetAutoHideToolBar());
    test::Click(nullptr, strip.CenterPoint().x, strip.CenterPoint().y);
    test::Pass(200);
    EXPECT_TRUE(panes[2].IsWindowVisible());
    frame->SetWindowPos(nullptr, 0, 0, 600, 500, SWP_NOMOVE | SWP_NOZORDER);
    EXPECT_FALSE(panes[2].IsWindowVisible()); // its place was another
}

TEST_F(AutoHideTestAmongBars, APaneStaysWhileItsEditorOffersWords)
{
    struct Editor : CZynEditCtrl {
        void OnFillIntelliSenseList(CObList& list, const CString&) override
        {
            list.AddTail(new CZynIntelliSenseEntry(u"size"));
        }
    } edit;
    edit.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 100, 100), &panes[0], 1);
    ClickPin(panes[0]);
    test::Move(nullptr, 1500, 900);
    test::Pass(3000);
    ASSERT_FALSE(panes[0].IsWindowVisible());
    const CRect strip = RectOf(*panes[0].GetAutoHideToolBar());
    test::Click(nullptr, strip.CenterPoint().x, strip.CenterPoint().y);
    test::Pass(200);
    edit.SetFocus();
    ASSERT_TRUE(edit.InvokeIntelliSense());
    // The mouse leaves, but the open word list holds the pane out. Once the list is closed and the
    // focus is back in the frame, the same wait has to hide it.
    test::Move(nullptr, 1500, 900);
    test::Pass(3000);
    EXPECT_TRUE(panes[0].IsWindowVisible());
    edit.CloseIntelliSense();
    frame->SetFocus();
    test::Pass(3000);
    EXPECT_FALSE(panes[0].IsWindowVisible());
    edit.DestroyWindow();
}

TEST_F(AutoHideTestAmongBars, TheCommandOfAHiddenPaneBringsItOut)
{
    panes[0].SetDlgCtrlID(ID_VIEW_REBAR); // the frame has a command for it
    ClickPin(panes[0]);
    test::Move(nullptr, 1500, 900);
    test::Pass(3000);
    ASSERT_FALSE(panes[0].IsWindowVisible());
    frame->SendMessage(WM_COMMAND, ID_VIEW_REBAR);
    // The mouse is far away the whole time, so the command alone must bring the pane out, and it
    // must still be there after 3000.
    test::Pass(3000);
    EXPECT_TRUE(panes[0].IsWindowVisible());
}

TEST_F(AutoHideTestAmongBars, TabsOfAllEdgesHideAtOnce)
{
    for (int edge = 0; edge < 4; edge++) {
        panes[edge + 4].AttachToTabWnd(&panes[edge], ZYN_DOCK_UNKNOWN, TRUE);
        test::Settle();
        CZynBaseTabbedBar* tabs = panes[edge].GetParentTabbedBar();
        ASSERT_TRUE(tabs);
        tabs->ToggleAutoHide();
    }
    test::Move(nullptr, 1500, 900);
    test::Pass(3000);
    for (int n = 0; n < 8; n++) {
        SCOPED_TRACE(n);
        // Pane 6 belongs to edge 6 % 4 = 2, the right one, as in the constructor.
        ExpectAtEdge(panes[n], n % 4);
    }
}

}
