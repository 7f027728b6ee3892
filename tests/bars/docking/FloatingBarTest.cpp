/*
 * Checks how toolbars float, dock again and keep their state, using a frame with real toolbars and
 * simulated mouse input. The fixture docks two equal toolbars for tests of a single session. The
 * two tests at the end instead play several program runs in a row: a lambda creates a frame, loads
 * the profile, acts, saves and destroys the frame, so that later runs depend on what earlier ones
 * stored. In each run the toolbars are docked and loaded before the dock manager loads its own
 * layout.
 */
#include "bars/ZynCaptionButton.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/toolbars/CustomizeButton.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarEditBoxButton.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "dialogs/customize/ZynCustomizeMenuButton.h"
#include "menus/ZynPopupMenu.h"
#include "platform/host/MemoryDesktop.h"
#include "support/DockFrame.h"
#include "support/Support.h"

namespace
{

using namespace test;

class FloatingBarTest : public testing::Test
{
protected:
    FloatingBarTest()
    {
        for (CZynToolBar& bar : bars) {
            // The frame and the ID are declared before the toolbars and are ready here. The
            // toolbars get 500 and 501.
            bar.Create(frame, WS_CHILD | WS_VISIBLE | CBRS_TOP | CBRS_GRIPPER, id++);
            bar.SetWindowText(u"Standard");
            // Commands 1 to 6 have the indexes 0 to 5, so a button that a test adds gets index 6.
            for (UINT command = 1; command <= 6; ++command)
                bar.InsertButton(CZynToolbarButton(command, -1, u"Open"));
            bar.EnableDocking(CBRS_ALIGN_ANY);
            frame->GetDockManager()->DockControlBar(&bar);
        }
        Settle();
    }
    ~FloatingBarTest() override { frame->DestroyWindow(); }

    DockFrame* frame = new DockFrame;
    UINT id = 500;
    CZynToolBar bars[2];
};

TEST_F(FloatingBarTest, ToolbarFollowsTheMouseOutAndBack)
{
    CZynToolBar& bar = bars[1];
    CRect rect;
    bar.GetWindowRect(rect);
    Move(nullptr, rect.left + 4, rect.top + 8);
    Press();
    // Pulls the toolbar off its row in two steps, the second one farther away, and drops it there.
    Move(nullptr, rect.left + 10, rect.top + 60);
    Move(nullptr, rect.left + 100, rect.top + 200);
    Release();
    Settle();
    ASSERT_TRUE(bar.IsFloating());
    CZynMiniFrameWnd* mini = bar.GetParentMiniFrame();
    mini->GetWindowRect(rect);
    Move(nullptr, rect.left + 20, rect.top + 10);
    Press();
    Move(nullptr, rect.left + 10, rect.top - 30);
    Move(nullptr, 400, 115);
    // The mouse rests near the top of the frame for a while and then moves a little before the
    // release, so the toolbar has time to dock under the mouse.
    Pass(300);
    Move(nullptr, 402, 112);
    Release();
    Settle();
    EXPECT_FALSE(bar.IsFloating());
    EXPECT_TRUE(bar.GetParentDockBar());
}

TEST_F(FloatingBarTest, ToolbarStaysOnTheDesktopWhileItsFrameComesAndGoes)
{
    bars[1].FloatControlBar(CRect(1000, 300, 1200, 360), ZYN_DOCK_UNKNOWN);
    Settle();
    // Takes the highest ID as that of the newest window. An equal value before and after the
    // messages then shows that no window was created in between.
    const auto newest = [] {
        platform::host::WindowId id = 0;
        for (const auto& window : platform::host::Memory().Windows())
            id = std::max(id, window.id);
        return id;
    };
    const platform::host::WindowId before = newest();
    for (const WPARAM status : {FS_DEACTIVATE, FS_ACTIVATE})
        bars[1].GetParentMiniFrame()->SendMessage(WM_FLOATSTATUS, status);
    EXPECT_EQ(newest(), before); // a new window would appear with what lies below
}

// Who formats a text goes on writing afterwards.
TEST_F(FloatingBarTest, ButtonsLeaveTheFocusWhereItIsAndFieldsTakeIt)
{
    CZynToolBar& bar = bars[1];
    // Appended behind the six buttons, so the field is found at index 6 below.
    bar.InsertButton(CZynToolbarEditBoxButton(7, -1, 100));
    bar.FloatControlBar(CRect(1000, 300, 1400, 360), ZYN_DOCK_UNKNOWN);
    Settle();
    // Gives the focus a known owner first. A click on the button must leave it there, while a
    // click on the field moves it to the window of the field.
    frame->SetFocus();
    auto click = [&](int index) {
        const CPoint point = bar.GetButton(index)->GetRect().CenterPoint();
        Click(bar.m_hWnd, point.x, point.y);
        Settle();
        return ::GetFocus();
    };
    EXPECT_EQ(click(0), frame->m_hWnd);
    EXPECT_EQ(click(6), bar.GetButton(6)->GetHwnd());
}

TEST_F(FloatingBarTest, ToolbarOffersItsOptionsInTheCaption)
{
    CZynToolBar& bar = bars[1];
    bar.EnableCustomizeButton(TRUE, 900, u"Customize...");
    bar.SetControlBarStyle(ZYN_BAR_ALL);
    bar.FloatControlBar(CRect(1000, 300, 1200, 360), ZYN_DOCK_UNKNOWN);
    Settle();
    CZynMiniFrameWnd* mini = bar.GetParentMiniFrame();
    ASSERT_TRUE(mini);
    const CZynCaptionButton* button = mini->FindCaptionButton(CZynMiniFrameWnd::HitMenu);
    ASSERT_TRUE(button);
    CRect rect;
    mini->GetWindowRect(rect);
    // The button's rectangle counts from the corner of the floating window, so the corner is added
    // to get a point on the screen.
    const CPoint point = rect.TopLeft() + button->GetRect().CenterPoint();
    // Comes from one pixel beside the point, so that the mouse really moves over the button before
    // it is pressed.
    Move(nullptr, point.x - 1, point.y);
    Move(nullptr, point.x, point.y);
    Press();
    Release();
    Settle();
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    ASSERT_TRUE(menu);
    EXPECT_TRUE(DYNAMIC_DOWNCAST(CAddOrRemoveButtonsMenu, menu->GetMenuItem(menu->GetMenuItemCount() - 1)));
    // Closes the menu that the click opened, so that it isn't still active when the next test asks
    // for one.
    menu->SendMessage(WM_CLOSE);
}

// Of two bars that belong together, as long as they lie at the same side.
TEST_F(FloatingBarTest, OptionsPutTwoBarsOnOneRowOrOnTwo)
{
    CZynToolBar &bar = bars[0], &partner = bars[1];
    bar.EnableCustomizeButton(TRUE, 900, u"Customize...");
    bar.m_pPartner = &partner;
    // The test doesn't assume how the toolbars lie at first. It switches to the other arrangement
    // and then back, so both directions are covered.
    const bool wasOneRow = bar.GetDockBarRow() == partner.GetDockBarRow();
    for (const bool isOneRow : {!wasOneRow, wasOneRow}) {
        bar.m_pCustomizeButton->OnClick(&bar, FALSE);
        CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
        ASSERT_TRUE(menu);
        // The entry for the rows stands second from the end.
        auto* rows = DYNAMIC_DOWNCAST(CZynCustomizeMenuButton, menu->GetMenuItem(menu->GetMenuItemCount() - 2));
        ASSERT_TRUE(rows);
        // The text names what the click will bring about and not the present state: while the
        // toolbars are on two rows it offers one row.
        EXPECT_EQ(rows->m_strText, isOneRow ? u"S&how Buttons on One Row" : u"S&how Buttons on Two Rows");
        menu->GetMenuBar()->OnButtonClicked(rows);
        Settle();
        EXPECT_EQ(bar.GetDockBarRow() == partner.GetDockBarRow(), isOneRow);
        EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    }
}

}

// As in a program that has a ribbon in place of its toolbars when the user wishes it
TEST(FloatingBarsTest, ClosedToolbarCanBeShownAfterARunWithoutIt)
{
    constexpr LPCTSTR profile = u"FloatingBarsTest\\";
    // Plays one run of the program. Without a toolbar just the dock manager loads and saves, as in
    // a program that didn't create one this time.
    const auto run = [&](CZynToolBar* bar, const auto& act) {
        auto* frame = new DockFrame;
        if (bar) {
            bar->Create(frame, WS_CHILD | WS_VISIBLE | CBRS_TOP | CBRS_GRIPPER, 500);
            bar->InsertButton(CZynToolbarButton(1, -1, u"Open"));
            bar->EnableDocking(CBRS_ALIGN_ANY);
            frame->GetDockManager()->DockControlBar(bar);
            bar->LoadState(profile);
        }
        frame->GetDockManager()->LoadState(profile);
        frame->GetDockManager()->ApplyLoadedLayout();
        Settle();
        act();
        Settle();
        if (bar)
            bar->SaveState(profile);
        frame->GetDockManager()->SaveState(profile);
        frame->DestroyWindow();
    };
    // Two objects for the same toolbar ID 500, so what the last run knows about it can come from
    // the profile alone.
    CZynToolBar first, last;
    run(&first, [&] {
        first.FloatControlBar(CRect(1000, 300, 1200, 360), ZYN_DOCK_UNKNOWN);
        first.ShowControlBar(FALSE, FALSE, FALSE);
    });
    // This run saves a layout without having the toolbar. What the first run stored must still let
    // the toolbar come back afterwards.
    run(nullptr, [] {});
    run(&last, [&] {
        EXPECT_FALSE(last.IsVisible());
        last.ShowControlBar(TRUE, FALSE, FALSE);
        Settle();
        CRect rect;
        last.GetWindowRect(rect);
        // Visible is not enough: with a lost position the toolbar could be shown with an empty
        // rectangle.
        EXPECT_TRUE(last.IsWindowVisible() && !rect.IsRectEmpty());
    });
}

TEST(FloatingBarsTest, ToolbarReturnsToItsEdgeAlsoAfterARestart)
{
    constexpr LPCTSTR profile = u"FloatingBarsReturn\\";
    const auto run = [&](const auto& act) {
        auto* frame = new DockFrame;
        CZynDockManager& manager = *frame->GetDockManager();
        // Created inside the run, so the toolbars of the next run start without any memory of
        // their edges.
        CZynToolBar top, left;
        for (CZynToolBar* bar : {&top, &left}) {
            bar->Create(frame, WS_CHILD | WS_VISIBLE | CBRS_TOP | CBRS_GRIPPER, bar == &top ? 500 : 501);
            for (UINT id : {1, 2, 3})
                bar->InsertButton(CZynToolbarButton(id, -1, u"Open"));
            bar->EnableDocking(CBRS_ALIGN_ANY);
            manager.DockControlBar(bar);
            bar->LoadState(profile);
        }
        manager.LoadState(profile);
        manager.ApplyLoadedLayout();
        Settle();
        act(manager, top, left);
        Settle();
        for (CZynToolBar* bar : {&top, &left})
            bar->SaveState(profile);
        manager.SaveState(profile);
        frame->DestroyWindow();
    };
    run([](CZynDockManager& manager, CZynToolBar& top, CZynToolBar& left) {
        // Moves one toolbar to the left edge before both float, so that they have different edges
        // to return to.
        manager.DockControlBar(&left, AFX_IDW_DOCKBAR_LEFT);
        for (CZynToolBar* bar : {&top, &left})
            bar->FloatControlBar(CRect(1000, 300, 1200, 360), ZYN_DOCK_UNKNOWN);
    });
    // The edges must pass through a whole run of loading and saving in which the toolbars stay
    // afloat.
    run([](CZynDockManager&, CZynToolBar&, CZynToolBar&) {}); // not even touched
    run([](CZynDockManager&, CZynToolBar& top, CZynToolBar& left) {
        for (CZynToolBar* bar : {&top, &left}) {
            // A failed assertion leaves just this lambda, so the run still saves its state and
            // destroys its frame.
            ASSERT_TRUE(bar->GetParentMiniFrame());
            bar->GetParentMiniFrame()->DockToRecentPos();
            Settle();
            ASSERT_TRUE(bar->GetParentDockBar());
        }
        EXPECT_EQ(top.GetParentDockBar()->GetDockBarID(), UINT(AFX_IDW_DOCKBAR_TOP));
        EXPECT_EQ(left.GetParentDockBar()->GetDockBarID(), UINT(AFX_IDW_DOCKBAR_LEFT));
    });
}
