/*
 * Puts five panes around a frame window, moves them by calls or by simulated mouse and keys, and
 * checks where they end up. The fixture docks the panes in its constructor, and tests address them
 * by index, so its layout is the starting point of the expectations below. Many tests take a
 * snapshot with Places(), send panes away and back, and compare with a second snapshot. Where a
 * layout is stored, SaveState comes first, then LoadState, and ApplyLoadedLayout puts what was
 * loaded into effect. Calls to test::Settle() stand between an action and checks that need its
 * outcome finished.
 */
#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynAutoHideToolBar.h"
#include "bars/docking/ZynBarContainerManager.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynStoredData.h"
#include "core/ZynValueScope.h"
#include "frames/ZynFrameWnd.h"
#include "menus/ZynBaseTabWnd.h"
#include "platform/host/MemoryDesktop.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace
{

// The layout: pane 0 at the left with pane 2 below it, pane 1 at the bottom with pane 4 to its
// right, and pane 3 alone at the right. Tests choose an index for this role, so a change here
// changes what they mean.
struct DockedPanesTest : Program {
    DockedPanesTest() : frame(new CZynFrameWnd)
    {
        // The frame covers 100 to 900 across the screen. Tests that float a pane at x = 1000 or
        // drop one at x = 1300 rely on these points lying outside it.
        frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW, CRect(100, 100, 900, 700));
        frame->ShowWindow(SW_SHOW);
        frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
        frame->GetDockManager()->EnableAutoHide(CBRS_ALIGN_ANY);
        for (int n = 0; n < 5; n++) {
            CString caption;
            caption.Format(u"Pane %d", n + 1);
            // The IDs run from 300 to 304. Pane 3 has 303, which a later test repeats when it
            // creates this pane anew.
            panes[n].Create(caption, frame, CRect(0, 0, 180, 140), TRUE, 300 + n,
                            WS_CHILD | WS_VISIBLE | CBRS_LEFT | CBRS_FLOAT_MULTI);
            panes[n].EnableDocking(CBRS_ALIGN_ANY);
        }
        // The order matters: pane 2 is docked to pane 0 and pane 4 to pane 1, so those two must
        // have their places first.
        panes[0].DockToFrameWindow(CBRS_ALIGN_LEFT);
        panes[1].DockToFrameWindow(CBRS_ALIGN_BOTTOM);
        panes[2].DockToControlBar(&panes[0], CBRS_ALIGN_BOTTOM);
        panes[3].DockToFrameWindow(CBRS_ALIGN_RIGHT);
        panes[4].DockToControlBar(&panes[1], CBRS_ALIGN_RIGHT);
        test::Settle();
    }
    ~DockedPanesTest() override
    {
        // This body runs before the members are destroyed, so the pane objects still exist while
        // their windows go down with the frame. The frame was made with new but gets no delete
        // here.
        if (frame)
            frame->DestroyWindow();
    }

    CZynFrameWnd* frame;
    // Of the panes and the view.
    std::vector<CRect> Places() const
    {
        // Gives six rectangles in client coordinates of the frame: entries 0 to 4 are the panes by
        // index, entry 5 is the room left for the view.
        std::vector<CRect> places;
        for (const CZynDockingControlBar& pane : panes) {
            CRect rect(0, 0, 0, 0);
            // A hidden pane keeps its entry, with an empty rectangle, so that the indexes of the
            // others don't shift. The style bit is the pane's own and doesn't tell whether its
            // parents are visible.
            if (pane.GetStyle() & WS_VISIBLE)
                pane.GetWindowRect(rect);
            // The empty rectangle is converted as well and so doesn't stay at 0, 0. That does no
            // harm to comparisons as long as the frame stands still.
            frame->ScreenToClient(rect);
            places.push_back(rect);
        }
        // Added without conversion, since these bounds are in client coordinates already.
        places.push_back(frame->GetDockManager()->GetClientBounds());
        return places;
    }

    // Allows each edge to be off by one pixel, for layouts that are computed again from
    // proportions. A failure names the occasion and the index, where 5 means the view.
    void ExpectPlaces(const std::vector<CRect>& places, const std::string& when) const
    {
        const std::vector<CRect> now = Places();
        for (size_t i = 0; i < places.size(); i++) {
            EXPECT_NEAR(now[i].left, places[i].left, 1) << when << ": " << i;
            EXPECT_NEAR(now[i].top, places[i].top, 1) << when << ": " << i;
            EXPECT_NEAR(now[i].right, places[i].right, 1) << when << ": " << i;
            EXPECT_NEAR(now[i].bottom, places[i].bottom, 1) << when << ": " << i;
        }
    }

    CZynDockingControlBar panes[5];
};

// Every way to leave and to come back, for each pane in turn.
TEST_F(DockedPanesTest, ReturnToTheirPlaces)
{
    using Pane = CZynDockingControlBar;
    // Plain function pointers suffice because the lambdas below capture nothing; the pane comes in
    // as an argument.
    struct Trip {
        const char* name;
        void (*leave)(Pane&);
        void (*comeBack)(Pane&);
    };
    const Trip trips[] = {
        {"hide", [](Pane& pane) { pane.Hide(); }, [](Pane& pane) { pane.ShowControlBar(TRUE, FALSE, FALSE); }},
        {"float", [](Pane& pane) { pane.FloatControlBar(CRect(300, 300, 500, 500), ZYN_DOCK_RECENT); },
         [](Pane& pane) { pane.PerformDock(nullptr, nullptr, ZYN_DOCK_RECENT); }},
        {"auto-hide", [](Pane& pane) { pane.ToggleAutoHide(); }, [](Pane& pane) { pane.ToggleAutoHide(); }},
    };
    // Taken once for all 15 trips. Small shifts that add up from one trip to the next would
    // therefore exceed the tolerance at some point.
    const std::vector<CRect> places = Places();
    for (const Trip& trip : trips)
        for (int n = 0; n < 5; n++) {
            trip.leave(panes[n]);
            test::Settle();
            // Without this check a trip that does nothing at all would pass, as the pane would
            // still be in its place afterwards.
            EXPECT_NE(Places(), places) << trip.name << " " << n;
            trip.comeBack(panes[n]);
            test::Settle();
            ExpectPlaces(places, trip.name + std::to_string(n));
        }
}

TEST_F(DockedPanesTest, ReturnFromAGroupThatFellTogetherWhileTheyFloated)
{
    const std::vector<CRect> places = Places();
    // Pane 0 floats at 300 to 500 and pane 3 at 450 to 650, each in a window of its own until the
    // next call joins them.
    for (int n : {0, 3})
        panes[n].FloatControlBar(CRect(300 + 50 * n, 300, 500 + 50 * n, 500), ZYN_DOCK_UNKNOWN);
    panes[3].AttachToTabWnd(&panes[0], ZYN_DOCK_UNKNOWN, TRUE);
    test::Settle();
    ASSERT_TRUE(panes[0].IsTabbed() && panes[3].IsTabbed());
    // One call sends the whole floating group home. Its members came from different edges, so the
    // group has to come apart: pane 0 returns to the left and pane 3 to the right.
    panes[0].GetParentMiniFrame(TRUE)->DockToRecentPos();
    test::Settle();
    ExpectPlaces(places, "group");
}

TEST_F(DockedPanesTest, ShareTheFrameByTheirSliders)
{
    // The drag begins 3 pixels into the slider, which is 6 pixels thick as the last check of this
    // test shows, so it starts in the middle.
    auto drag = [](CZynDockingControlBar& pane, int dx, int dy) {
        test::Drag(*pane.GetDefaultSlider(), {3, 3}, {3 + dx, 3 + dy});
    };
    const std::vector<CRect> before = Places();
    drag(panes[0], 50, 0);
    drag(panes[3], -40, 0);
    drag(panes[1], 0, 30);
    const std::vector<CRect> after = Places();
    // Pane 2 shares the left column with pane 0 and must widen with it by 50. The bottom row
    // begins where that column ends, so the left edge of pane 1 moves by 50, too.
    EXPECT_EQ(after[0].right, before[0].right + 50);
    EXPECT_EQ(after[2].right, before[2].right + 50);
    // Moving the slider left by 40 makes the right pane wider, while moving the bottom one down by
    // 30 makes the bottom row lower.
    EXPECT_EQ(after[3].left, before[3].left - 40);
    EXPECT_EQ(after[1].top, before[1].top + 30);
    EXPECT_EQ(after[1].left, before[1].left + 50);
    // What the view gets follows from its neighbours: it ends 6 pixels, the thickness of a slider,
    // before each of them and touches the top of the client area.
    EXPECT_EQ(after[5], CRect(after[0].right + 6, 0, after[3].left - 6, after[1].top - 6)); // the view
}

TEST_F(DockedPanesTest, AreStoredAndRestored)
{
    const std::vector<CRect> places = Places();
    const test::Picture picture = test::TakeWindow(frame->m_hWnd); // captions with all their buttons, too
    // Hidden after the snapshot and the picture were taken, so the stored layout has a closed pane
    // while both references show it open. It has to be shown again before comparing.
    panes[4].Hide();
    CZynDockManager* manager = frame->GetDockManager();
    ASSERT_TRUE(manager->SaveState(u"DockedPanesTest\\"));

    // Four of the panes are changed between saving and loading; otherwise a load without effect
    // would go unnoticed.
    panes[0].DockToFrameWindow(CBRS_ALIGN_RIGHT);
    panes[2].DockToControlBar(&panes[1], CBRS_ALIGN_LEFT);
    panes[3].FloatControlBar(CRect(300, 300, 500, 500), ZYN_DOCK_RECENT);
    panes[4].ShowControlBar(TRUE, FALSE, FALSE);
    test::Settle();
    ASSERT_TRUE(manager->LoadState(u"DockedPanesTest\\"));
    manager->ApplyLoadedLayout();
    test::Settle();
    EXPECT_FALSE(panes[4].GetStyle() & WS_VISIBLE);
    panes[4].ShowControlBar(TRUE, FALSE, FALSE);
    // Read without waiting, so showing the pane has to give it its place at once. Equality is
    // exact here, unlike in ExpectPlaces, because nothing was resized in between.
    const std::vector<CRect> now = Places();
    for (size_t i = 0; i < places.size(); i++)
        EXPECT_EQ(now[i], places[i]) << i << ": " << now[i].left << "," << now[i].top << "," << now[i].right << ","
                                     << now[i].bottom;
    test::Settle();
    EXPECT_EQ(test::Differences(test::TakeWindow(frame->m_hWnd), picture), 0);
}

TEST_F(DockedPanesTest, ReturnToTheirTabsAfterALayoutWasLoaded)
{
    panes[1].AttachToTabWnd(&panes[0], ZYN_DOCK_UNKNOWN, TRUE);
    CZynDockManager* manager = frame->GetDockManager();
    // The second round builds on the first: pane 0 must be back in the group before pane 1 leaves
    // it. Each one is stored and loaded while it floats, so its way back to the tabs has to
    // survive the load.
    for (CZynDockingControlBar* pane : {&panes[0], &panes[1]}) {
        pane->FloatControlBar(CRect(300, 300, 500, 500), ZYN_DOCK_RECENT);
        ASSERT_TRUE(manager->SaveState(u"DockedPanesTest\\"));
        ASSERT_TRUE(manager->LoadState(u"DockedPanesTest\\"));
        manager->ApplyLoadedLayout();
        test::Settle();
        pane->PerformDock(nullptr, nullptr, ZYN_DOCK_RECENT);
        test::Settle();
        ASSERT_TRUE(pane->IsTabbed());
        EXPECT_EQ(panes[0].GetParentTabbedBar(), panes[1].GetParentTabbedBar());
    }
}

TEST_F(DockedPanesTest, StayClosedWithTheirGroup)
{
    panes[1].AttachToTabWnd(&panes[0], ZYN_DOCK_UNKNOWN, TRUE);
    // Closes the group and not a single tab. The stored layout must keep that, or the group would
    // be open again after loading.
    panes[1].GetParentTabbedBar()->Hide();
    CZynDockManager* manager = frame->GetDockManager();
    ASSERT_TRUE(manager->SaveState(u"DockedPanesTest\\"));
    ASSERT_TRUE(manager->LoadState(u"DockedPanesTest\\"));
    manager->ApplyLoadedLayout();
    EXPECT_FALSE(panes[1].IsVisible());
    panes[1].ShowControlBar(TRUE, FALSE, TRUE);
    // IsWindowVisible also asks the parents, so showing one pane has to open the group around it.
    EXPECT_TRUE(panes[1].IsWindowVisible());
}

TEST_F(DockedPanesTest, AreSeenWhenTheyLeaveTheirPlaceBehindAnotherTab)
{
    // Makes one group of four, with panes 0, 2 and 4 joining pane 1. Tabs behind the active one
    // are hidden windows, and a pane that leaves from there has to be shown by the docking itself.
    for (int n : {0, 2, 4})
        panes[n].AttachToTabWnd(&panes[1], ZYN_DOCK_UNKNOWN, TRUE);
    panes[2].Hide();
    // The target is the very group that the pane is leaving, so this group has to outlast the
    // removal of its tab.
    panes[0].DockToControlBar(panes[1].GetParentTabbedBar(), CBRS_ALIGN_RIGHT);
    panes[1].DockToFrameWindow(CBRS_ALIGN_RIGHT);
    panes[2].DockToFrameWindow(CBRS_ALIGN_RIGHT);
    EXPECT_TRUE(panes[0].IsWindowVisible());
    EXPECT_TRUE(panes[1].IsWindowVisible());
    // A tab hidden behind another and a tab that was closed look alike as windows. Docking must
    // tell them apart and leave the closed one closed.
    EXPECT_FALSE(panes[2].IsWindowVisible()) << "it was closed";
}

TEST_F(DockedPanesTest, ComeOutOfTheEdgeWhenTheProgramDocksThemOrAddsAnotherOne)
{
    // Both panes go to their edges, and the steps below touch them without calling them back
    // first. No time passes before the checks, so the panes have to be visible when the docking
    // calls return.
    for (int n : {0, 3})
        panes[n].SetAutoHideMode(TRUE, panes[n].GetCurrentAlignment(), nullptr, FALSE);
    panes[1].AttachToTabWnd(&panes[0], ZYN_DOCK_UNKNOWN, TRUE);
    EXPECT_TRUE(panes[1].IsWindowVisible());
    EXPECT_EQ(panes[0].GetParentTabbedBar(), panes[1].GetParentTabbedBar());
    panes[4].DockToControlBar(&panes[3], CBRS_ALIGN_BOTTOM);
    EXPECT_TRUE(panes[4].IsWindowVisible() && panes[3].IsWindowVisible());
    // Hidden at the left but docked at the right, so the new place must win over the edge where
    // the pane was hidden.
    panes[2].SetAutoHideMode(TRUE, CBRS_ALIGN_LEFT, nullptr, FALSE);
    panes[2].DockToFrameWindow(CBRS_ALIGN_RIGHT);
    EXPECT_TRUE(panes[2].IsWindowVisible());
}

TEST_F(DockedPanesTest, CanBePinnedAgainWhenAProgramMakesThemAnew)
{
    // The second round hides a pane that was created anew while the traces of the first one might
    // remain, which a single round would not cover.
    for (int round = 0; round < 2; ++round) {
        panes[3].ToggleAutoHide();
        test::Settle();
        EXPECT_TRUE(panes[3].GetAutoHideToolBar()) << round;
        // Destroyed while it is hidden at the edge, so its strip there has to go as well. The same
        // object and ID are used again right after.
        panes[3].DestroyWindow();
        // DockControlBar gets no edge below, so the right edge is given by CBRS_RIGHT in the
        // style.
        panes[3].Create(u"Pane 4", frame, CRect(0, 0, 180, 140), TRUE, 303, WS_CHILD | WS_VISIBLE | CBRS_RIGHT);
        panes[3].EnableDocking(CBRS_ALIGN_ANY);
        frame->GetDockManager()->DockControlBar(&panes[3]);
        test::Settle();
    }
}

TEST_F(DockedPanesTest, LeaveTheirRoomWhenTheProgramDestroysThem)
{
    for (int n : {3, 2}) { // the only one at its edge, and one beside another
        panes[n].DestroyWindow();
        test::Settle();
        frame->SendMessage(WM_IDLEUPDATECMDUI, TRUE);
        const std::vector<CRect> places = Places();
        // Laying out once more must change nothing. A difference would mean that the gap of the
        // destroyed pane had stayed open until now.
        frame->RecalcLayout();
        ExpectPlaces(places, std::to_string(n));
    }
}

TEST_F(DockedPanesTest, GiveTheKeysBackWhenTheirContentGoesBeforeThem)
{
    CEdit content;
    content.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 9, 9), &panes[3], 1);
    // The pane passes the focus on to this child, which the assertion after SetFocus confirms.
    panes[3].SetFocusChild(&content);
    panes[3].SetFocus();
    ASSERT_EQ(CWnd::GetFocus(), &content);
    // The content goes while it has the focus, so the pane is left with a child that no longer
    // exists when it is destroyed in turn. The focus must still end at the frame.
    content.DestroyWindow();
    panes[3].DestroyWindow();
    EXPECT_EQ(CWnd::GetFocus(), frame);
}

TEST_F(DockedPanesTest, LeaveNoEmptyGroupBesideAClosedTab)
{
    panes[1].AttachToTabWnd(&panes[0], ZYN_DOCK_UNKNOWN, TRUE);
    CZynBaseTabbedBar* group = panes[1].GetParentTabbedBar();
    panes[0].Hide();
    EXPECT_TRUE(group->IsWindowVisible());
    // Takes away the last open tab. The group then holds just the closed pane 0 and has to hide,
    // but must go on existing because that pane returns to it below.
    panes[1].DockToFrameWindow(CBRS_ALIGN_RIGHT);
    EXPECT_FALSE(group->IsWindowVisible());
    panes[0].ShowControlBar(TRUE, FALSE, FALSE);
    EXPECT_TRUE(group->IsWindowVisible());
}

TEST_F(DockedPanesTest, HangAtTheMouseByTheirCaptionWhenTheirTabIsDraggedAway)
{
    CZynValueScope mode(CZynBaseControlBar::m_nDefaultDockingMode, ZYN_DOCKING_IMMEDIATE | ZYN_DOCKING_SMART);
    test::Move(*frame, 150, 250);
    panes[1].DockToFrameWindow(CBRS_ALIGN_LEFT); // it remembers where the mouse was
    panes[1].AttachToTabWnd(&panes[0], ZYN_DOCK_UNKNOWN, TRUE);
    CZynBaseTabWnd* tabs = panes[1].GetParentTabWnd();
    CRect rect;
    // Pane 1 joined second, so its tab has index 1.
    tabs->GetTabRect(1, rect);
    // A point on the screen outside the frame, so that the pane floats when dropped. It is
    // converted because the drag is given in coordinates of the tab window.
    CPoint to(1300, 300);
    tabs->ScreenToClient(&to);
    test::Drag(*tabs, rect.CenterPoint(), to);
    ASSERT_TRUE(panes[1].IsFloating());
    panes[1].GetParentMiniFrame()->GetWindowRect(rect);
    // The top of the floating window must lie between 270 and 330, close to the mouse at 300. An
    // offset taken from the remembered mouse position would put it elsewhere.
    EXPECT_NEAR(rect.top, 300, 30);
}

TEST_F(DockedPanesTest, CastNoShadowOnOtherPrograms)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(5));
    panes[0].FloatControlBar(CRect(1000, 300, 1200, 500), ZYN_DOCK_UNKNOWN);
    test::Settle();
    const auto shadows = [] {
        int count = 0;
        // Passing the last window found makes the search go on behind it, so this visits the
        // top-level windows of that class until none is left.
        for (HWND side = nullptr; (side = ::FindWindowExW(nullptr, side, u"ZynShadowSideWnd", nullptr));)
            count += ::IsWindowVisible(side);
        return count;
    };
    EXPECT_EQ(shadows(), 8);
    test::TestWindow other;
    ::SetForegroundWindow(other);
    test::Settle();
    EXPECT_EQ(shadows(), 0);
    frame->SetForegroundWindow();
    test::Settle();
    EXPECT_EQ(shadows(), 8);
    // The manager class is set for the whole program and not for this frame, so it must be reset
    // before other tests run.
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(DockedPanesTest, KnowTheFieldWhereTheUserIs)
{
    CWnd form;
    form.Create(AfxRegisterWndClass(0), u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 90, 60), &panes[3], 1);
    CEdit edits[2];
    // The fields lie below each other, at 0 to 20 and 25 to 45. The second one is clicked, so that
    // simply choosing the first child would fail the checks.
    for (int i : {0, 1})
        edits[i].Create(WS_CHILD | WS_VISIBLE, CRect(0, 25 * i, 80, 25 * i + 20), &form, UINT(10 + i));
    test::Click(edits[1], 5, 5);
    CRect rect;
    panes[3].GetWindowRect(rect);
    // Without a window the click takes screen coordinates. It hits the pane outside the form,
    // which must not cost the field its focus.
    test::Click(nullptr, rect.left + 30, rect.top + 8); // the caption
    EXPECT_EQ(::GetFocus(), edits[1].m_hWnd);

    panes[3].FloatControlBar(CRect(1000, 200, 1200, 400), ZYN_DOCK_UNKNOWN);
    test::Click(edits[1], 5, 5);
    test::TestWindow other;
    ::SetForegroundWindow(other);
    // The same for a floating pane: activating its window after another program was in front has
    // to return to the field and not just to the window.
    panes[3].GetParentMiniFrame(TRUE)->SetForegroundWindow();
    test::Settle();
    EXPECT_EQ(::GetFocus(), edits[1].m_hWnd);
}

TEST_F(DockedPanesTest, GrowWithTheDesktopsScale)
{
    const auto scaleTo = [](int dpi) {
        platform::host::Memory().SetScreens({{{0, 0, 3840, 2160}, {0, 0, 3840, 2160}, true, u"Screen"}}, dpi);
        test::Settle();
    };
    // From 96 to 144 sizes grow by 3 / 2, so a width of 180 should become about 270. Side panes
    // are measured by width and the bottom one by height, as the other direction depends on the
    // frame. Rounding may cost up to 4 pixels.
    const auto areScaled = [this](const std::vector<CRect>& places) {
        for (int n : {0, 3})
            EXPECT_NEAR(Places()[size_t(n)].Width(), 3 * places[size_t(n)].Width() / 2, 4) << n; // and sliders
        EXPECT_NEAR(Places()[1].Height(), 3 * places[1].Height() / 2, 4);
    };
    scaleTo(96);
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    const std::vector<CRect> places = Places();
    CZynDockManager* manager = frame->GetDockManager();
    ASSERT_TRUE(manager->SaveState(u"DockedPanesTest\\"));
    scaleTo(144);
    areScaled(places);
    {
        // Has the layout count as stored at 96 while the screen is at 144, so that loading must
        // enlarge it.
        CZynValueScope stored(storedDpi, 96u);
        ASSERT_TRUE(manager->LoadState(u"DockedPanesTest\\"));
        manager->ApplyLoadedLayout();
        test::Settle();
        areScaled(places);
    }
    scaleTo(96);
    for (size_t n = 0; n < 5; ++n)
        EXPECT_NEAR(Places()[n].Width(), places[n].Width(), 2) << n;
    // Floated at 96 and docked at 144, so the remembered place has to grow although the pane was
    // not docked when the scale changed.
    panes[3].FloatControlBar(CRect(1000, 200, 1200, 500), ZYN_DOCK_UNKNOWN);
    scaleTo(144);
    panes[3].GetParentMiniFrame(TRUE)->DockToRecentPos();
    test::Settle();
    areScaled(places);
    scaleTo(96);

    // Also those that had hardly any room meanwhile.
    CRect rect;
    frame->GetWindowRect(rect);
    for (const int dpi : {96, 144}) {
        scaleTo(dpi);
        frame->SetWindowPos(nullptr, 0, 0, 150, 300, SWP_NOMOVE | SWP_NOZORDER);
        // The frame is squeezed at one scale and changes to the other: 240 - 96 = 144 and 240 -
        // 144 = 96. Widths cut down for lack of room must not replace the wanted ones.
        scaleTo(240 - dpi);
        scaleTo(96);
        frame->MoveWindow(rect);
        for (size_t n = 0; n < 5; ++n)
            EXPECT_NEAR(Places()[n].Width(), places[n].Width(), 2) << n << " from " << dpi;
    }
}

TEST_F(DockedPanesTest, FloatingOnesThatComeBackLargerStayOnTheScreen)
{
    CZynDockManager* manager = frame->GetDockManager();
    panes[3].FloatControlBar(CRect(1500, 700, 1900, 1000), ZYN_DOCK_UNKNOWN);
    ASSERT_TRUE(manager->SaveState(u"DockedPanesTest\\"));
    // Half of 96, so the stored 400 by 300 window comes back as 800 by 600. At its old corner it
    // would reach beyond the screen, so it is moved until it ends at 1920, 1080.
    CZynValueScope stored(storedDpi, 48u);
    ASSERT_TRUE(manager->LoadState(u"DockedPanesTest\\"));
    manager->ApplyLoadedLayout();
    test::Settle();
    CRect rect;
    panes[3].GetParentMiniFrame()->GetWindowRect(rect);
    EXPECT_EQ(rect, CRect(1120, 480, 1920, 1080));
}

TEST_F(DockedPanesTest, TabsHideTogetherAndComeBackTogether)
{
    // The order of joining gives the tabs 3, 2, 1, and the strips at the edge are expected in the
    // same order below.
    panes[2].AttachToTabWnd(&panes[3], ZYN_DOCK_DRAG, TRUE);
    panes[1].AttachToTabWnd(&panes[3], ZYN_DOCK_DRAG, TRUE);
    test::Settle();
    CRect before, after;
    CZynBaseTabbedBar* tabbed = panes[3].GetParentTabbedBar();
    ASSERT_TRUE(tabbed);
    tabbed->GetWindowRect(before);

    tabbed->ToggleAutoHide();
    test::Pass(2000);
    std::vector<int> lengths;
    for (int n : {3, 2, 1}) {
        const CZynAutoHideToolBar* strip = panes[n].GetAutoHideToolBar();
        ASSERT_TRUE(strip) << n;
        // The first strip starts the group and the last one ends it; the middle one has neither
        // flag.
        EXPECT_EQ(strip->m_bGroupStart, n == 3);
        EXPECT_EQ(strip->m_bGroupEnd, n == 1);
        CRect rect;
        strip->GetWindowRect(rect);
        lengths.push_back(rect.Height());
    }
    EXPECT_EQ(lengths[0], lengths[1]);
    EXPECT_GT(lengths[2], lengths[0]); // the active one shows its text

    // Called for one pane, but the other two have to come back with it, into one group with the
    // old rectangle.
    panes[2].ToggleAutoHide();
    test::Pass(2000);
    tabbed = panes[2].GetParentTabbedBar();
    ASSERT_TRUE(tabbed);
    EXPECT_EQ(tabbed->GetTabsNum(), 3);
    tabbed->GetWindowRect(after);
    EXPECT_EQ(after, before);
}

// A program may place a pane anew that is a tab by now.
TEST_F(DockedPanesTest, LeaveTheirTabsForTheirNewPlace)
{
    CZynDockingControlBar* told = nullptr;
    // Pane 2 is attached twice. The second call must not add another tab, so the count stays at 3,
    // yet it still has to report the group.
    for (int n : {0, 2, 2})
        panes[n].AttachToTabWnd(&panes[1], ZYN_DOCK_UNKNOWN, TRUE, &told);
    CZynBaseTabbedBar* tabbed = panes[1].GetParentTabbedBar();
    ASSERT_TRUE(tabbed);
    EXPECT_EQ(told, tabbed);
    EXPECT_EQ(tabbed->GetTabsNum(), 3);
    panes[2].DockToFrameWindow(CBRS_ALIGN_RIGHT);
    EXPECT_FALSE(panes[2].IsTabbed());
    EXPECT_EQ(tabbed->GetTabsNum(), 2);
    panes[0].FloatControlBar(CRect(1000, 200, 1200, 400), ZYN_DOCK_UNKNOWN);
    // No target is given, so the pane has to find the group it was in before it floated.
    panes[0].DockToWindow(nullptr, nullptr, ZYN_DOCK_RECENT);
    EXPECT_EQ(panes[0].GetParentTabbedBar(), tabbed);
}

TEST_F(DockedPanesTest, ADraggedPaneStandsAmongTheTabsBeforeItIsDropped)
{
    panes[2].AttachToTabWnd(&panes[1], ZYN_DOCK_DRAG, TRUE);
    test::Settle();
    CZynBaseTabbedBar* tabbed = panes[1].GetParentTabbedBar();
    CRect target;
    tabbed->GetWindowRect(target);
    // Approaches from 40 pixels to the left in six positions, 8 pixels apart, ending at the point
    // itself.
    auto moveTo = [](CPoint point) { // the first steps only begin the drag
        for (int step = 5; step >= 0; step--)
            test::Move(nullptr, point.x - 8 * step, point.y);
    };
    test::Move(panes[3], 30, 10);
    test::Press();
    moveTo(CPoint(target.left + 120, target.top + 8));
    // The button is still down. The tab has to appear while the pane is over the group, vanish
    // when the mouse goes 100 pixels above it, and appear again on return.
    EXPECT_EQ(tabbed->GetTabsNum(), 3);
    moveTo(CPoint(target.left + 120, target.top - 100));
    EXPECT_EQ(tabbed->GetTabsNum(), 2);
    moveTo(CPoint(target.left + 120, target.top + 8));
    test::Release();
    test::Settle();
    EXPECT_EQ(tabbed->GetTabsNum(), 3);
    EXPECT_EQ(panes[3].GetParentTabbedBar(), tabbed);

    // With a fast hand it is dropped at once where it comes to from the tabs.
    test::Move(panes[4], 30, 10);
    test::Press();
    moveTo(CPoint(target.left + 120, target.top + 8));
    EXPECT_EQ(tabbed->GetTabsNum(), 4);
    // A single jump with the release right behind it, so the pane must leave the tabs and float
    // without further moves to help it.
    test::Move(nullptr, 1300, 300);
    test::Release();
    test::Settle();
    EXPECT_EQ(tabbed->GetTabsNum(), 3);
    EXPECT_TRUE(panes[4].IsFloating());
}

// It is made before it has a size, and its pane is docked to it wherever the outer one is.
TEST_F(DockedPanesTest, HoldFramesWithPanesOfTheirOwn)
{
    auto* inner = new CZynFrameWnd;
    // Set before the window is created, so the flag already holds during creation.
    inner->GetFrameSupport()->m_bSecondaryFrame = TRUE;
    inner->Create(nullptr, u"Inner", WS_CHILD | WS_VISIBLE, CRect(0, 0, 0, 0), &panes[0]);
    inner->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    CZynDockingControlBar list;
    list.Create(u"List", inner, CRect(0, 0, 60, 60), TRUE, 400, WS_CHILD | WS_VISIBLE | CBRS_LEFT | CBRS_FLOAT_MULTI);
    list.DockToFrameWindow(CBRS_ALIGN_LEFT);
    panes[0].SetFocusChild(inner);
    // The list must keep its width of 60 and fill the height of the inner frame, whose remaining
    // room must reach to its right edge. This is checked again after each move of the outer pane.
    auto expectLayout = [&](const char* when) {
        test::Settle();
        Idle();
        CRect rect, client;
        list.GetWindowRect(rect);
        inner->GetClientRect(client);
        EXPECT_EQ(rect.Size(), CSize(60, client.Height())) << when;
        EXPECT_EQ(inner->GetDockManager()->GetClientBounds().right, client.right) << when;
        EXPECT_GT(list.GetCaptionHeight(), 0) << when;
    };
    expectLayout("docked");
    panes[0].FloatControlBar(CRect(300, 100, 700, 500), ZYN_DOCK_UNKNOWN);
    expectLayout("floating");
    CZynDockManager* manager = frame->GetDockManager();
    // Stored while the outer pane floats and loaded after it was docked, so the inner frame has to
    // move to another parent and keep its layout.
    ASSERT_TRUE(manager->SaveState(u"DockedPanesTest\\"));
    panes[0].DockToFrameWindow(CBRS_ALIGN_LEFT);
    test::Settle();
    ASSERT_TRUE(manager->LoadState(u"DockedPanesTest\\"));
    manager->ApplyLoadedLayout();
    expectLayout("loaded");

    // The inner frame keeps a layout, too, with what floats.
    list.FloatControlBar(CRect(800, 100, 900, 200), ZYN_DOCK_UNKNOWN);
    ASSERT_TRUE(inner->GetDockManager()->SaveState(u"Inner\\"));
    list.GetParentMiniFrame()->DockToRecentPos();
    expectLayout("inner docked");
    ASSERT_TRUE(inner->GetDockManager()->LoadState(u"Inner\\"));
    inner->GetDockManager()->ApplyLoadedLayout();
    EXPECT_TRUE(list.IsFloating());
}

TEST_F(DockedPanesTest, ABrokenGroupLeavesNoWindows)
{
    CMemFile file;
    {
        // The block ends the archive before the length is asked for, since it may still hold
        // buffered data until it is closed.
        CArchive ar(&file, CArchive::store);
        panes[0].GetDefaultSlider()->Serialize(ar);
    }
    const UINT size = UINT(file.GetLength());
    std::vector<BYTE> data(size);
    file.SeekToBegin();
    file.Read(data.data(), size);
    auto countWindows = [this] {
        int count = 0;
        for (CWnd* child = frame->GetWindow(GW_CHILD); child; child = child->GetNextWindow())
            count++;
        return count;
    };
    const int count = countWindows();
    // Cuts the data after 0, 3, 6 and more bytes, but not at its full size, so that reading has to
    // fail each time at a different stage.
    for (UINT length = 0; length < size; length += 3) {
        CMemFile part(data.data(), length);
        CArchive ar(&part, CArchive::load);
        CZynSlider* slider = CZynSlider::CreateSliderObject(TRUE, frame);
        try {
            slider->Serialize(ar);
            ADD_FAILURE() << length;
        } catch (CException* exception) {
            // MFC exceptions are caught by pointer and have to be released with Delete().
            exception->Delete();
        }
        // Depending on where reading broke off, the slider may have a window or not. With one, it
        // is removed through the window; without one, the bare object is deleted.
        if (slider->GetSafeHwnd())
            slider->DestroyWindow();
        else
            delete slider;
        EXPECT_EQ(countWindows(), count) << length;
    }
}

}
