/*
 * Moves dockable panes about in a frame as a user would, by mouse, keyboard and double click, and
 * compares the rectangles of panes and view afterwards. Add makes a pane and docks it, and the
 * order of these calls decides who gets the corners. Much of what panes do is posted, timed or
 * left to idle time, so tests call Settle, Pass or Idle before they look. The last test mixes all
 * of this at random and checks after each step that nothing overlaps and no mouse capture is left.
 */
#include "bars/ZynDockingControlBar.h"

#include <random>
#include <set>

#include "app/ZynContextMenuManager.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/ZynTabbedControlBar.h"
#include "bars/docking/ZynAutoHideToolBar.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynDialog.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "menus/ZynBaseTabWnd.h"
#include "resources/dialogs/Ids.h"
#include "support/DockingFrame.h"
#include "support/Picture.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace
{

class ZynDockingControlBarTest : public Program
{
protected:
    ZynDockingControlBarTest() { app.m_pMainWnd = &frame; }
    ~ZynDockingControlBarTest() override
    {
        frame.DestroyWindow(); // with the panes, wherever they are
        app.m_pMainWnd = nullptr;
    }

    // Makes a pane and docks it at the given side. The reference stays valid when further panes
    // are added: the vector moves its pointers, not the panes.
    CZynDockingControlBar& Add(const char16_t* caption, DWORD side, int size = 200)
    {
        panes.push_back(std::make_unique<CZynDockingControlBar>());
        CZynDockingControlBar& pane = *panes.back();
        // The pane is in the vector already, so the first one gets the number 1001.
        EXPECT_TRUE(pane.Create(caption, &frame, CRect(0, 0, size, size), TRUE, UINT(1000 + panes.size()),
                                WS_CHILD | WS_VISIBLE | side | CBRS_FLOAT_MULTI));
        pane.EnableDocking(CBRS_ALIGN_ANY);
        frame.GetDockManager()->DockControlBar(&pane);
        return pane;
    }

    // In the middle of the n-th button from the right.
    static CPoint CaptionButton(const CWnd& pane, int n)
    {
        CRect rect;
        pane.GetWindowRect(rect);
        // The middle of the last button is 11 pixels from the right edge, and the next one follows
        // after 19. Button 0, which closes, is thus at right - 11 and the pin, button 1, at right
        // - 30.
        return CPoint(rect.right - 11 - 19 * n, rect.top + 10);
    }

    static CRect ClientOf(const CWnd& window)
    {
        CRect rect;
        window.GetClientRect(rect);
        return rect;
    }

    // What lies in the frame shares it, except for what has slid out and what has no room at all.
    void ExpectNoOverlap()
    {
        std::vector<CRect> shown;
        for (CWnd* child = frame.GetWindow(GW_CHILD); child; child = child->GetNextWindow()) {
            // Null for a child that is no bar, such as the view; that one counts as soon as it is
            // visible.
            auto* bar = DYNAMIC_DOWNCAST(CZynBaseControlBar, child);
            CRect rect = frame.RectOf(*child);
            // Two pixels less on each side allow for edges that touch. What has no room disappears
            // here, too.
            rect.DeflateRect(2, 2);
            if (child->IsWindowVisible() && (!bar || !bar->IsAutoHideMode()) && rect.Width() > 0 && rect.Height() > 0)
                shown.push_back(rect);
        }
        // Compares each pair once. A failed ASSERT leaves this function but not the test, so a
        // caller that loops has to ask for fatal failures itself.
        for (size_t i = 0; i < shown.size(); ++i)
            for (size_t j = 0; j < i; ++j)
                ASSERT_FALSE(CRect().IntersectRect(shown[i], shown[j]));
    }
    void DoSomethingWild(std::mt19937& random);

    DockingFrame frame;
    // Holds the objects, not the windows: those are already destroyed with the frame when the
    // vector goes.
    std::vector<std::unique_ptr<CZynDockingControlBar>> panes;
};

TEST_F(ZynDockingControlBarTest, StandsAtItsEdge)
{
    // Docked first, so it gets the full height, and the pane at the bottom starts to the right of
    // it.
    CZynDockingControlBar& left = Add(u"Files", CBRS_ALIGN_LEFT);
    CZynDockingControlBar& bottom = Add(u"Output", CBRS_ALIGN_BOTTOM, 120);
    test::Settle();
    CRect client;
    frame.GetClientRect(client);
    // A slider of 6 pixels follows each pane: 200 + 6 is where the rest begins, and 120 + 6 is
    // what the view lacks at the bottom.
    EXPECT_EQ(frame.RectOf(left), CRect(0, 0, 200, client.bottom));
    EXPECT_EQ(frame.RectOf(bottom), CRect(206, client.bottom - 120, client.right, client.bottom));
    EXPECT_EQ(frame.RectOf(frame.m_view), CRect(206, 0, client.right, client.bottom - 126));
}

TEST_F(ZynDockingControlBarTest, TheBorderShowsWhichOneHasTheFocus)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    CZynDockingControlBar& left = Add(u"Files", CBRS_ALIGN_LEFT);
    CZynDockingControlBar& right = Add(u"Search", CBRS_ALIGN_RIGHT);
    // The pixel at the left edge, 150 down, lies on the border well below the caption.
    const auto borderOf = [](const CWnd& pane) { return test::TakeWindow(pane.m_hWnd).At(0, 150); };
    test::Settle();
    const COLORREF quiet = borderOf(left);
    EXPECT_EQ(borderOf(right), quiet);
    left.SetFocus();
    // The panes get idle time to take up the new focus before the border is looked at.
    Idle();
    const COLORREF active = borderOf(left);
    // A ratio, so the two colours have to be visibly apart and not merely unequal.
    EXPECT_GE(GetContrast(active, quiet), 1.5);
    right.SetFocus();
    Idle();
    EXPECT_EQ(borderOf(left), quiet);
    EXPECT_EQ(borderOf(right), active);
    // The theme would otherwise stay for the tests that follow in the same process.
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynDockingControlBarTest, CloseButtonClosesWhenReleasedOnIt)
{
    CZynDockingControlBar& pane = Add(u"Files", CBRS_ALIGN_LEFT);
    const CPoint close = CaptionButton(pane, 0);
    test::Move(nullptr, close.x, close.y);
    test::Press();
    // Pressed on the button but released 100 pixels below it, which must leave the pane open.
    test::Move(nullptr, close.x, close.y + 100);
    test::Release();
    EXPECT_TRUE(pane.IsWindowVisible());

    test::Click(nullptr, close.x, close.y);
    EXPECT_FALSE(pane.IsWindowVisible());
    // The view takes the whole width when the pane is closed and gives back 200 and the slider's 6
    // when it returns.
    EXPECT_EQ(frame.RectOf(frame.m_view).left, 0);
    pane.ShowControlBar(TRUE, FALSE, TRUE);
    EXPECT_EQ(frame.RectOf(frame.m_view).left, 206);
}

TEST_F(ZynDockingControlBarTest, InAMirroredFrameTheCaptionRunsFromTheRight)
{
    CZynDockingControlBar& pane = Add(u"Files", CBRS_ALIGN_LEFT);
    // Mirrors what is inside the frame, while window rectangles in screen coordinates still run
    // from left to right.
    frame.ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    frame.RecalcLayout();
    test::Settle();
    CRect rect;
    pane.GetWindowRect(rect);
    const CPoint close = CaptionButton(pane, 0);
    // The usual place at the right holds no close button now.
    test::Click(nullptr, close.x, close.y);
    EXPECT_TRUE(pane.IsWindowVisible());
    // Reflects the point within the pane. If it lies from 100 to 300, the button at 289 is found
    // at 100 + 300 - 1 - 289 = 110.
    test::Click(nullptr, rect.left + rect.right - 1 - close.x, close.y);
    EXPECT_FALSE(pane.IsWindowVisible());
}

TEST_F(ZynDockingControlBarTest, InAMirroredFrameItsSliderFollowsTheMouse)
{
    frame.ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    for (DWORD side : {CBRS_ALIGN_LEFT, CBRS_ALIGN_RIGHT}) {
        CZynDockingControlBar& pane = Add(u"Files", side);
        test::Settle();
        CRect before, after;
        pane.GetWindowRect(before);
        CRect screen;
        frame.GetWindowRect(screen);
        // Decided by where the pane is on the screen, because mirroring must not exchange the
        // sides.
        const bool isAtLeft = before.CenterPoint().x < screen.CenterPoint().x;
        EXPECT_EQ(isAtLeft, side == CBRS_ALIGN_LEFT) << "sides are the screen's";
        // Two or three pixels beyond the pane's edge, which is in the middle of the 6 pixels of
        // its slider.
        const CPoint edge(isAtLeft ? before.right + 2 : before.left - 3, before.CenterPoint().y);
        // Outwards on both sides, so the pane has to grow by the 60 pixels of the way, with the
        // slider's width as tolerance.
        test::Drag(nullptr, edge, edge + CPoint(isAtLeft ? 60 : -60, 0));
        pane.GetWindowRect(after);
        EXPECT_NEAR(after.Width() - before.Width(), 60, 6);
    }
}

TEST_F(ZynDockingControlBarTest, DraggedOutOfItsPlaceItFloatsAndComesBackByADoubleClick)
{
    CZynDockingControlBar& pane = Add(u"Files", CBRS_ALIGN_LEFT);
    const CRect docked = frame.RectOf(pane);
    CRect screen;
    pane.GetWindowRect(screen);
    const CPoint caption(screen.left + 40, screen.top + 8);

    // A click that trembles is no drag.
    test::Drag(nullptr, caption, caption + CPoint(2, 2));
    EXPECT_TRUE(pane.IsDocked());

    test::Drag(nullptr, caption, CPoint(600, 420));
    ASSERT_TRUE(pane.IsFloating());
    CZynMiniFrameWnd* miniFrame = pane.GetParentMiniFrame();
    ASSERT_TRUE(miniFrame && miniFrame->IsWindowVisible());
    EXPECT_EQ(frame.RectOf(frame.m_view).left, 0);
    // A floating pane has its caption on the mini frame and shows none of its own.
    EXPECT_EQ(pane.GetCaptionHeight(), 0);

    CRect floating;
    miniFrame->GetWindowRect(floating);
    // Aimed at the mini frame's caption. The pane must return to exactly the place it was dragged
    // from.
    test::DoubleClick(nullptr, floating.left + 40, floating.top + 10);
    EXPECT_TRUE(pane.IsDocked());
    EXPECT_EQ(frame.RectOf(pane), docked);
}

TEST_F(ZynDockingControlBarTest, FloatedByDoubleClicksOneAfterTheOtherNoneCoversTheCaptionOfAnother)
{
    std::set<std::pair<int, int>> corners;
    for (const char16_t* caption : {u"Files", u"Classes", u"Output"}) {
        // Docked and floated before the next one is made, so each finds the earlier ones already
        // floating.
        const CZynDockingControlBar& pane = Add(caption, CBRS_ALIGN_RIGHT);
        CRect rect;
        pane.GetWindowRect(rect);
        test::DoubleClick(nullptr, rect.left + 40, rect.top + 8);
        ASSERT_TRUE(pane.IsFloating());
        pane.GetParentMiniFrame()->GetWindowRect(rect);
        // The second member is false when an earlier pane already has this corner.
        EXPECT_TRUE(corners.emplace(rect.left, rect.top).second) << "a third one, too";
    }
}

TEST_F(ZynDockingControlBarTest, DroppedAtTheEdgeOfAnotherItSharesItsPlace)
{
    CZynDockingControlBar& left = Add(u"Files", CBRS_ALIGN_LEFT);
    CZynDockingControlBar& right = Add(u"Classes", CBRS_ALIGN_RIGHT);
    CRect target, screen;
    left.GetWindowRect(target);
    right.GetWindowRect(screen);
    // Taken by its caption and let go 5 pixels above the other pane's lower edge, which puts it
    // underneath.
    test::Drag(nullptr, CPoint(screen.left + 40, screen.top + 8), CPoint(target.left + 100, target.bottom - 5));
    const CRect upper = frame.RectOf(left), lower = frame.RectOf(right);
    EXPECT_EQ(upper.left, lower.left);
    EXPECT_EQ(upper.right, lower.right);
    // The 6 pixels between them are the divider of the two.
    EXPECT_EQ(upper.bottom + 6, lower.top);
    // Sharing a place includes the slider at its side: moving it has to change both widths.
    EXPECT_EQ(right.GetDefaultSlider(), left.GetDefaultSlider());
    EXPECT_EQ(frame.RectOf(frame.m_view).right, ClientOf(frame).right);

    // With Ctrl it doesn't dock.
    right.GetWindowRect(screen);
    // Held during the whole drag, since it counts while the pane moves as well as when it is
    // dropped.
    test::HoldKey(VK_CONTROL);
    test::Drag(nullptr, CPoint(screen.left + 40, screen.top + 8), CPoint(target.left + 100, target.top + 60));
    test::ReleaseKey(VK_CONTROL);
    EXPECT_TRUE(right.IsFloating());
    // The pane that stays behind gets back the full height.
    EXPECT_EQ(frame.RectOf(left).bottom, ClientOf(frame).bottom);
}

TEST_F(ZynDockingControlBarTest, DroppedOnACaptionTheyShareTabs)
{
    CZynDockingControlBar& left = Add(u"Files", CBRS_ALIGN_LEFT);
    CZynDockingControlBar& right = Add(u"Classes", CBRS_ALIGN_RIGHT);
    const CRect place = frame.RectOf(left);
    CRect target, screen;
    left.GetWindowRect(target);
    right.GetWindowRect(screen);
    // The target is the other pane's caption, 8 pixels below its top; the lower edge would stack
    // them instead.
    test::Drag(nullptr, CPoint(screen.left + 40, screen.top + 8), CPoint(target.left + 100, target.top + 8));
    ASSERT_TRUE(left.IsTabbed());
    ASSERT_TRUE(right.IsTabbed());
    CZynBaseTabbedBar* tabbed = left.GetParentTabbedBar();
    ASSERT_EQ(tabbed, right.GetParentTabbedBar());
    // The tabbed window takes over the place of the pane that was there.
    EXPECT_EQ(frame.RectOf(*tabbed), place);
    // The pane that was dropped comes to the front, which is why the shared caption reads Classes.
    EXPECT_TRUE(right.IsWindowVisible());
    EXPECT_FALSE(left.IsWindowVisible());
    CString caption;
    tabbed->GetWindowText(caption);
    EXPECT_EQ(caption, u"Classes");

    // A double click on its tab lets it float, one on the floating frame's caption brings it back among the tabs.
    CRect tab, floating;
    CZynBaseTabWnd* tabs = tabbed->GetTabWnd();
    // Index 1 is the pane that joined as the second.
    tabs->GetTabRect(1, tab);
    test::DoubleClick(tabs->m_hWnd, tab.CenterPoint().x, tab.CenterPoint().y);
    ASSERT_TRUE(right.IsFloating() && !right.IsTabbed());
    EXPECT_TRUE(left.IsWindowVisible());
    right.GetParentMiniFrame()->GetWindowRect(floating);
    test::DoubleClick(nullptr, floating.left + 30, floating.top + 10);
    // The same tabbed window as before, not a new one.
    EXPECT_EQ(right.GetParentTabbedBar(), tabbed);
    EXPECT_EQ(frame.RectOf(*tabbed), place);
}

TEST_F(ZynDockingControlBarTest, MovesWithTheMouseAndDocksWhereItRests)
{
    // A static member, so it isn't tied to this pane: the mode has to be set before the pane is
    // dragged.
    CZynValueScope immediate(CZynBaseControlBar::m_nDefaultDockingMode, int(ZYN_DOCKING_IMMEDIATE));
    CZynDockingControlBar& pane = Add(u"Files", CBRS_ALIGN_LEFT);
    CRect screen;
    pane.GetWindowRect(screen);
    test::Move(nullptr, screen.left + 40, screen.top + 8);
    test::Press();
    test::Move(nullptr, screen.left + 60, screen.top + 30);
    // In this mode the pane floats while the button is still down.
    ASSERT_TRUE(pane.IsFloating());
    test::Move(nullptr, 300, 300);
    test::Move(nullptr, 500, 400);
    CRect floating;
    pane.GetParentMiniFrame()->GetWindowRect(floating);
    // The mini frame keeps up with the mouse, even after two long jumps.
    EXPECT_TRUE(floating.PtInRect(CPoint(500, 400)));

    CRect client = ClientOf(frame);
    frame.ClientToScreen(client);
    test::Move(nullptr, client.right - 5, 400);
    // Arriving at the edge isn't enough. The pane docks after the mouse has rested there for a
    // while.
    test::Pass(500);
    test::Release();
    EXPECT_TRUE(pane.IsDocked());
    EXPECT_EQ(frame.RectOf(pane).right, ClientOf(frame).right);
    // Capture left behind would send all further mouse input to the pane.
    EXPECT_EQ(CWnd::GetCapture(), nullptr);
}

TEST_F(ZynDockingControlBarTest, EscEndsADrag)
{
    CZynDockingControlBar& pane = Add(u"Files", CBRS_ALIGN_LEFT);
    const CRect docked = frame.RectOf(pane);
    CRect screen;
    pane.GetWindowRect(screen);
    test::Move(nullptr, screen.left + 40, screen.top + 8);
    test::Press();
    test::Move(nullptr, 600, 420);
    // Comes before the button is released, so that release must no longer drop the pane anywhere.
    test::Key(VK_ESCAPE);
    test::Release();
    EXPECT_TRUE(pane.IsDocked());
    EXPECT_EQ(frame.RectOf(pane), docked);
    EXPECT_EQ(CWnd::GetCapture(), nullptr);
}

TEST_F(ZynDockingControlBarTest, WhatTheProgramHidesDuringADragStaysHidden)
{
    CZynDockingControlBar& pane = Add(u"Files", CBRS_ALIGN_LEFT);
    const CRect docked = frame.RectOf(pane);
    // Twelve rounds: three docking modes, starting docked or floating, and two places to go to.
    // Each needs the pane docked where it was at first, which the end of the round restores.
    for (const int mode : {0, int(ZYN_DOCKING_IMMEDIATE), int(ZYN_DOCKING_SMART)})
        for (const bool floating : {false, true})
            for (const CPoint to : {CPoint(600, 420), CPoint(895, 420)}) {
                CZynValueScope dockingMode(CZynBaseControlBar::m_nDefaultDockingMode, mode);
                SCOPED_TRACE(std::to_string(mode) + (floating ? " floating " : " docked ") + std::to_string(to.x));
                if (floating)
                    pane.FloatControlBar(CRect(300, 200, 500, 400), ZYN_DOCK_UNKNOWN);
                CRect screen;
                (floating ? pane.GetParentMiniFrame() : static_cast<CWnd*>(&pane))->GetWindowRect(screen);
                // What is grabbed is the window with the caption, the mini frame or the pane
                // itself.
                test::Move(nullptr, screen.left + 40, screen.top + 8);
                test::Press();
                // Goes past the threshold first, so that the drag has begun before the pane is
                // moved to its goal.
                test::Move(nullptr, screen.left + 60, screen.top + 60);
                test::Move(nullptr, to.x, to.y);
                pane.ShowControlBar(FALSE, FALSE, FALSE);
                // One more move and the release come after the hiding. Neither of them may bring
                // the pane back.
                test::Move(nullptr, to.x - 2, to.y);
                test::Release();
                EXPECT_FALSE(pane.IsWindowVisible());
                EXPECT_EQ(CWnd::GetCapture(), nullptr);
                pane.ShowControlBar(TRUE, FALSE, FALSE);
                EXPECT_TRUE(pane.IsWindowVisible());
                // Depending on the round the pane is floating or docked by now; a floating one is
                // sent home.
                if (pane.IsFloating())
                    pane.GetParentMiniFrame()->DockToRecentPos();
                EXPECT_EQ(frame.RectOf(pane), docked);
            }
}

// A drag that seems to go on takes the Esc key from menus and fields.
TEST_F(ZynDockingControlBarTest, TornOffTabsAreDraggedNoLonger)
{
    CZynValueScope immediate(CZynBaseControlBar::m_nDefaultDockingMode, int(ZYN_DOCKING_IMMEDIATE));
    CZynDockingControlBar& pane = Add(u"Files", CBRS_ALIGN_LEFT);
    // Joins the two at the outset, so the drag below moves a tabbed window with both inside.
    Add(u"Classes", CBRS_ALIGN_RIGHT).AttachToTabWnd(&pane, ZYN_DOCK_UNKNOWN, FALSE);
    const CZynBaseTabbedBar* tabbed = pane.GetParentTabbedBar();
    ASSERT_TRUE(tabbed);
    CRect screen;
    tabbed->GetWindowRect(screen);
    // Grabs the caption they share and not a tab, so they float together.
    test::Drag(nullptr, CPoint(screen.left + 40, screen.top + 8), CPoint(600, 420));
    ASSERT_TRUE(tabbed->IsFloating());
    EXPECT_FALSE(tabbed->IsInDragMode());
}

TEST_F(ZynDockingControlBarTest, PinnedItSlidesOutAndInAndReturnsToItsPlace)
{
    CZynDockingControlBar& pane = Add(u"Files", CBRS_ALIGN_LEFT);
    const CRect docked = frame.RectOf(pane);
    const CPoint pin = CaptionButton(pane, 1);
    test::Click(nullptr, pin.x, pin.y);
    ASSERT_TRUE(pane.IsAutoHideMode());
    test::Move(nullptr, 700, 400);
    // Time for the pane to slide in once the mouse has left it.
    test::Pass(2000);
    EXPECT_FALSE(pane.IsWindowVisible());

    // The button at the edge brings it out.
    test::Move(frame.m_hWnd, 8, 20);
    test::Pass(450);
    test::Pass(1000);
    EXPECT_TRUE(pane.IsWindowVisible());
    test::Move(nullptr, 700, 400);
    test::Pass(2000);
    EXPECT_FALSE(pane.IsWindowVisible());

    // Docked again by the program this time, it must find the rectangle it had before it was
    // pinned.
    pane.SetAutoHideMode(FALSE, CBRS_ALIGN_LEFT);
    EXPECT_FALSE(pane.IsAutoHideMode());
    EXPECT_EQ(frame.RectOf(pane), docked);
}

TEST_F(ZynDockingControlBarTest, AToolbarInAFloatingPaneStaysThere)
{
    CZynDockingControlBar& pane = Add(u"Files", CBRS_ALIGN_LEFT);
    CZynToolBar tools;
    tools.Create(&pane, WS_CHILD | WS_VISIBLE | CBRS_TOP, 7);
    tools.SetWindowPos(nullptr, 0, 20, 200, 30, SWP_NOZORDER);
    pane.FloatControlBar(CRect(300, 300, 500, 500), ZYN_DOCK_UNKNOWN);
    test::Settle();
    // On a toolbar in a frame this would make it float. Here the pane has to remain its parent.
    test::DoubleClick(tools, 100, 15);
    EXPECT_EQ(tools.GetParent(), &pane);
    CRect before, after;
    pane.GetWindowRect(before);
    // Neither the toolbar nor the pane around it may follow this drag.
    test::Drag(tools, CPoint(100, 15), CPoint(300, 200));
    pane.GetWindowRect(after);
    EXPECT_EQ(after, before);
}

// It moves between the two clicks, and another one may take its place.
TEST_F(ZynDockingControlBarTest, ADoubleClickOnItsPinCountsOnce)
{
    CZynDockingControlBar& files = Add(u"Files", CBRS_ALIGN_RIGHT);
    CZynDockingControlBar& classes = Add(u"Classes", CBRS_ALIGN_RIGHT);
    // Puts Classes below Files, so that it moves up under the mouse when Files slides away.
    classes.DockToControlBar(&files, CBRS_ALIGN_BOTTOM);
    // The second click comes from 0 to 399 milliseconds after the first, in steps of 7, to meet
    // the pane at many points of its way. The inner loop pins it and then releases it, so the next
    // delay begins docked again.
    for (int delay = 0; delay < 400; delay += 7)
        for (const bool isPinned : {true, false}) {
            SCOPED_TRACE(delay);
            files.ShowControlBar(TRUE, FALSE, TRUE); // it slides out
            test::Pass(1000);
            // Asked for in each round, because the pane isn't at the same place when it has slid
            // out.
            const CPoint pin = CaptionButton(files, 1);
            test::Click(nullptr, pin.x, pin.y);
            test::Pass(delay);
            test::Move(nullptr, pin.x + 1, pin.y);
            test::Press();
            test::Release();
            // Two clicks that both counted would cancel each other, and the pane would be as it
            // was before.
            ASSERT_EQ(files.IsAutoHideMode() != FALSE, isPinned);
            for (const CZynDockingControlBar* pane : {&files, &classes})
                ASSERT_TRUE(pane->IsAutoHideMode() || (pane->IsWindowVisible() && !pane->IsFloating()));
            // The second click may hit the pane that has moved up, and must not pin that one
            // instead.
            ASSERT_FALSE(classes.IsAutoHideMode());
        }
}

TEST_F(ZynDockingControlBarTest, OnlyTheHiddenPaneThatIsPointedAtIsOut)
{
    CZynDockingControlBar& files = Add(u"Files", CBRS_ALIGN_LEFT);
    CZynDockingControlBar& classes = Add(u"Classes", CBRS_ALIGN_LEFT);
    for (CZynDockingControlBar* pane : {&files, &classes})
        pane->SetAutoHideMode(TRUE, CBRS_ALIGN_LEFT, nullptr, FALSE);
    CRect first, second;
    // Each pane has a button of its own at the edge, and its rectangle is where the mouse has to
    // point.
    files.GetAutoHideToolBar()->GetWindowRect(first);
    classes.GetAutoHideToolBar()->GetWindowRect(second);

    test::Move(nullptr, first.CenterPoint().x, first.CenterPoint().y);
    test::Pass(1000);
    EXPECT_TRUE(files.IsWindowVisible());
    EXPECT_FALSE(classes.IsWindowVisible());
    test::Move(nullptr, second.CenterPoint().x, second.CenterPoint().y);
    test::Pass(1500);
    // Pointing at the second button has to send the first pane back as well as bring out the
    // other.
    EXPECT_FALSE(files.IsWindowVisible());
    EXPECT_TRUE(classes.IsWindowVisible());

    // It stays while it has the focus.
    classes.SetFocus();
    test::Move(nullptr, 700, 400);
    test::Pass(3000);
    EXPECT_TRUE(classes.IsWindowVisible());
    // Its slider makes it wider.
    CRect slider;
    classes.GetDefaultSlider()->GetWindowRect(slider);
    // Measured before the drag, which moves the slider by 53 - 3 = 50 pixels.
    const int width = frame.RectOf(classes).Width();
    test::Drag(nullptr, CPoint(slider.left + 3, 400), CPoint(slider.left + 53, 400));
    EXPECT_EQ(frame.RectOf(classes).Width(), width + 50);
    // Taking the focus away removes what held the pane open, so it slides in as usual.
    frame.SetFocus();
    test::Move(nullptr, 700, 400);
    test::Pass(2000);
    EXPECT_FALSE(classes.IsWindowVisible());
}

TEST_F(ZynDockingControlBarTest, ItsCaptionTellsWhetherItHasTheFocus)
{
    CZynDockingControlBar& files = Add(u"Files", CBRS_ALIGN_LEFT);
    CZynDockingControlBar& classes = Add(u"Classes", CBRS_ALIGN_RIGHT);
    CRect rect;
    files.GetWindowRect(rect);
    // A click on the caption has to move the focus into the pane, just as SetFocus does for the
    // other one below.
    test::Click(nullptr, rect.left + 20, rect.top + 10);
    Idle();
    EXPECT_TRUE(files.IsActive());
    EXPECT_FALSE(classes.IsActive());
    classes.SetFocus();
    Idle();
    EXPECT_FALSE(files.IsActive());
    EXPECT_TRUE(classes.IsActive());
}

TEST_F(ZynDockingControlBarTest, InAFrameOnADialogTabAndEscapeLeadOutOfIt)
{
    CZynDialog dialog;
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, &frame));
    dialog.ShowWindow(SW_SHOW);
    // A docking frame as a child of the dialog, so keys pass through pane and frame before the
    // dialog gets them.
    DockingFrame part(CRect(0, 0, 400, 300), &dialog);
    CZynDockingControlBar pane;
    pane.Create(u"Notes", &part, CRect(0, 0, 150, 150), TRUE, 900, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
    part.GetDockManager()->DockControlBar(&pane);
    CEdit notes;
    notes.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(5, 30, 100, 60), &pane, 1);
    notes.SetFocus();
    test::Key(VK_TAB);
    EXPECT_NE(CWnd::GetFocus(), &notes);
    // Tab has taken the focus elsewhere, and Esc has to be tried from within the pane again.
    notes.SetFocus();
    test::Key(VK_ESCAPE);
    // Esc merely hides a modeless dialog, so its window must still be destroyed afterwards.
    EXPECT_FALSE(dialog.IsWindowVisible());
    dialog.DestroyWindow();
}

TEST_F(ZynDockingControlBarTest, DockingMenuFloatsAndHides)
{
    CZynContextMenuManager menus;
    CZynDockingControlBar& pane = Add(u"Files", CBRS_ALIGN_LEFT);
    const CPoint button = CaptionButton(pane, 0);
    // Runs while the menu is open. A button that kept the capture after the right click would take
    // the mouse from the menu.
    test::Later([] {
        EXPECT_FALSE(::GetCapture()) << "the menu doesn't get the mouse";
        test::Key(VK_ESCAPE);
    });
    test::Click(nullptr, button.x, button.y, VK_RBUTTON);
    CRect rect;
    pane.GetWindowRect(rect);
    test::Later([] { test::Key('F'); });
    // Right of the left edge and clear of the buttons, so this opens the menu from the caption
    // itself.
    test::Click(nullptr, rect.left + 20, rect.top + 10, VK_RBUTTON);
    EXPECT_TRUE(pane.IsFloating());
}

// Does one random thing to one of the four panes, which must all exist. It checks nothing; that is
// left to the caller.
void ZynDockingControlBarTest::DoSomethingWild(std::mt19937& random)
{
    // Both limits can come up.
    auto any = [&](int from, int to) { return std::uniform_int_distribution(from, to)(random); };
    CZynDockingControlBar& pane = *panes[any(0, 3)];
    // The window whose caption can be grabbed: the tabbed window for a pane among tabs, the pane
    // if it stands alone, and for both the mini frame once they float.
    CWnd* holder = pane.IsTabbed() ? pane.GetParentTabbedBar() : &pane;
    if (static_cast<CZynBaseControlBar*>(holder)->IsFloating())
        holder = pane.GetParentMiniFrame();
    // The tab stays empty unless one is found below, and then the drag of a tab is left out.
    CRect rect, other, place, tab(0, 0, 0, 0);
    holder->GetWindowRect(rect);
    // May well be the same pane, so dropping a pane on itself is among the things tried.
    panes[any(0, 3)]->GetWindowRect(other);
    frame.GetWindowRect(place);
    HWND tabWindow;
    CZynBaseTabWnd* tabs = pane.GetParentTabWnd(tabWindow);
    // The null test comes first, as the other calls need a tab window. GetTabRect fills in the
    // rectangle and tells whether there is one.
    if (tabs && tabs->IsWindowVisible() && tabs->GetTabRect(tabs->GetTabFromHwnd(tabWindow), tab))
        tabs->ClientToScreen(tab);

    const CPoint caption(rect.left + 30, rect.top + 10);
    const CPoint anywhere(any(place.left, place.right), any(place.top, place.bottom));
    const int action = any(0, 9);
    // The first six actions use the mouse on a caption, which a hidden window doesn't offer. The
    // others work on hidden panes too, and showing them again is one of these.
    if (action < 6 && !holder->IsWindowVisible())
        return;
    switch (action) {
    case 0: test::Drag(nullptr, caption, anywhere); break;
    // The next four aim at places where docking happens: the frame's lower and right edges, then
    // the caption of a pane, which makes tabs, and its lower edge, which stacks.
    case 1: test::Drag(nullptr, caption, CPoint(anywhere.x, place.bottom - 10)); break;
    case 2: test::Drag(nullptr, caption, CPoint(place.right - 10, anywhere.y)); break;
    case 3: test::Drag(nullptr, caption, CPoint(other.left + 50, other.top + 8)); break;
    case 4: test::Drag(nullptr, caption, CPoint(other.left + 50, other.bottom - 4)); break;
    case 5: test::DoubleClick(nullptr, caption.x, caption.y); break;
    case 6:
        if (!tab.IsRectEmpty())
            test::Drag(nullptr, tab.CenterPoint(), anywhere);
        break;
    // Goes directly through the pane, whatever state it is in.
    case 7: pane.ToggleAutoHide(); break;
    case 8: pane.Hide(); break;
    default: pane.ShowControlBar(TRUE, FALSE, TRUE); break;
    }
}

TEST_F(ZynDockingControlBarTest, ControlsStandOnTheGroundOfTheirPane)
{
    CZynDockingControlBar& pane = Add(u"Options", CBRS_ALIGN_LEFT);
    CWnd label;
    ASSERT_TRUE(label.Create(u"STATIC", u"", WS_CHILD | WS_VISIBLE, CRect(20, 20, 60, 40), &pane, 1));
    // What is under the label, then the pane itself, in one picture
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    HBITMAP bitmap = CZynGdiPainter::CreateDIB24(CSize(200, 200), nullptr);
    HGDIOBJ old = ::SelectObject(dc.m_hDC, bitmap);
    // Black marks what nobody has painted, so a call that draws nothing can't pass for a match.
    dc.FillSolidRect(CRect(0, 0, 200, 200), RGB(0, 0, 0));
    EXPECT_TRUE(CZynCommonTools::DrawParentBackground(&label, &dc));
    // Read before the pane is printed, since that goes into the same bitmap and covers it.
    const COLORREF behind = dc.GetPixel(5, 5);
    pane.SendMessage(WM_PRINTCLIENT, WPARAM(dc.m_hDC), PRF_CLIENT);
    EXPECT_NE(behind, RGB(0, 0, 0));
    // The label stands at (20, 20) in the pane, so its point (5, 5) is the pane's (25, 25).
    EXPECT_EQ(behind, dc.GetPixel(25, 25));
    ::SelectObject(dc.m_hDC, old);
    ::DeleteObject(bitmap);
}

TEST_F(ZynDockingControlBarTest, StandsAWildUser)
{
    // The side follows from the number of panes there are before each call, 0 to 3: bottom, left,
    // bottom, left.
    for (const char16_t* name : {u"One", u"Two", u"Three", u"Four"})
        Add(name, panes.size() % 2 ? CBRS_ALIGN_LEFT : CBRS_ALIGN_BOTTOM, 150);
    // A fixed seed, so a step that fails comes again at the same number in the next run.
    std::mt19937 random(12);
    // Asks for fatal failures because an ASSERT inside ExpectNoOverlap returns from there and
    // would let the loop go on.
    for (int step = 0; step < 250 && !HasFatalFailure(); ++step) {
        SCOPED_TRACE(step);
        DoSomethingWild(random);
        // Lets panes that slide move on before the layout is judged.
        test::Pass(400);
        Idle();
        test::Move(nullptr, 5, 1000); // over a caption button it would be captured
        ASSERT_EQ(CWnd::GetCapture(), nullptr);
        // Panes may be hidden, floating or in tabs by now, but none may have lost its window.
        for (auto& pane : panes)
            ASSERT_TRUE(::IsWindow(pane->m_hWnd));
        ExpectNoOverlap();
    }
}

}
