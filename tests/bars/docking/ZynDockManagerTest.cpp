/*
 * Plays whole docking sessions with panes in a real frame: docking at edges, floating, tabs,
 * shared floating windows, markers, the menu of bars and print preview. Most tests add panes at
 * edges, let the frame settle, drag with simulated mouse input and compare places in the frame's
 * coordinates. The drag helper picks up whatever carries the pane, either the pane itself or its
 * mini frame, and can run a check just before the button goes up. In the expected places the
 * frame's inside is 796 by 596, and 6 pixels lie between a docked pane and its neighbor.
 */
#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynBarContainerManager.h"
#include "core/ZynValueScope.h"
#include "support/DockFrame.h"
#include "support/Support.h"

namespace
{

using namespace test;

class ZynDockManagerTest : public testing::Test
{
protected:
    ~ZynDockManagerTest() override { frame->DestroyWindow(); }

    // Drags by the caption, to a point of the frame.
    void DragPane(CZynDockingControlBar& pane, int x, int y)
    {
        CRect rect;
        // A floating pane is held by the caption of its mini frame, a docked one by its own.
        CWnd* mini = pane.IsFloating() ? pane.GetParentMiniFrame() : nullptr;
        (mini ? mini : static_cast<CWnd*>(&pane))->GetWindowRect(rect);
        CPoint to(x, y);
        frame->ClientToScreen(&to);
        Move(nullptr, rect.left + 40, rect.top + 10);
        Press();
        // A short move first pulls the pane loose, and a stop halfway follows, so the target is
        // not reached in a single jump.
        Move(nullptr, rect.left + 60, rect.top + 40);
        Move(nullptr, (rect.left + to.x) / 2, (rect.top + to.y) / 2);
        Move(nullptr, to.x, to.y);
        // Runs while the button is still down, so a test can look at the state before the drop.
        if (atDrop)
            atDrop();
        Release();
        Settle();
    }

    DockFrame* frame = new DockFrame;
    // Bound from frame while the fixture is built, so frame has to stay declared before it.
    CZynDockManager& manager = *frame->GetDockManager();
    std::function<void()> atDrop;
};

TEST_F(ZynDockManagerTest, PanesAtAllEdgesLeaveTheMiddle)
{
    CZynDockingControlBar* left = frame->AddPane(u"Left", 101, CBRS_ALIGN_LEFT);
    CZynDockingControlBar* bottom = frame->AddPane(u"Bottom", 102, CBRS_ALIGN_BOTTOM);
    CZynDockingControlBar* right = frame->AddPane(u"Right", 103, CBRS_ALIGN_RIGHT, CSize(120, 100));
    Settle();
    // Panes docked earlier have the outer place. The left one gets the full height, the bottom one
    // starts after it at 200 + 6, and the right one ends above the bottom one at 446 - 6 = 440.
    EXPECT_EQ(frame->PlaceOf(*left), "0,0,200,596");
    EXPECT_EQ(frame->PlaceOf(*bottom), "206,446,796,596");
    EXPECT_EQ(frame->PlaceOf(*right), "676,0,796,440");
    EXPECT_EQ(DockFrame::Text(manager.GetClientBounds()), "206,0,670,440");
}

TEST_F(ZynDockManagerTest, SqueezedPanesGetTheirSizeBack)
{
    CZynDockingControlBar* left = frame->AddPane(u"Left", 101, CBRS_ALIGN_LEFT);
    CZynDockingControlBar* bottom = frame->AddPane(u"Bottom", 102, CBRS_ALIGN_BOTTOM);
    CZynDockingControlBar* right = frame->AddPane(u"Right", 103, CBRS_ALIGN_RIGHT);
    const std::string places = frame->PlaceOf(*left) + frame->PlaceOf(*bottom) + frame->PlaceOf(*right);
    // Goes down to nothing and ends at 800 by 600. The panes cannot keep their sizes on the way,
    // and the squeezed ones must not replace those they had.
    for (int size : {300, 250, 100, 30, 10, 0, 40, 220, 600, 800})
        frame->SetWindowPos(nullptr, 0, 0, size, size * 3 / 4, SWP_NOMOVE | SWP_NOZORDER);
    Settle();
    EXPECT_EQ(frame->PlaceOf(*left) + frame->PlaceOf(*bottom) + frame->PlaceOf(*right), places);
}

TEST_F(ZynDockManagerTest, PanesDockWhereTheyAreDropped)
{
    CZynDockingControlBar* left = frame->AddPane(u"Left", 101, CBRS_ALIGN_LEFT);
    CZynDockingControlBar* right = frame->AddPane(u"Right", 103, CBRS_ALIGN_RIGHT);
    Settle();
    DragPane(*left, 300, 200);
    ASSERT_TRUE(left->IsFloating());
    DragPane(*left, 700, 592); // the lower edge of the other pane
    EXPECT_FALSE(left->IsFloating());
    // The other pane is split: 471 for it, 6 for the slider and 119 below make up the 596.
    EXPECT_EQ(frame->PlaceOf(*left), "596,477,796,596");
    EXPECT_EQ(frame->PlaceOf(*right), "596,0,796,471");

    DragPane(*left, 300, 200);
    DragPane(*left, 300, 590); // the frame's edge
    EXPECT_EQ(left->GetCurrentAlignment(), CBRS_ALIGN_BOTTOM);
    // At x = 300 the point is outside the other pane, which starts at 596. So the pane docks along
    // the frame, and the other one has its full height again.
    EXPECT_EQ(frame->PlaceOf(*right), "596,0,796,596");

    DragPane(*left, 300, 200);
    // With Ctrl held, the same drop that docked the pane a moment ago leaves it floating.
    HoldKey(VK_CONTROL);
    DragPane(*left, 300, 590);
    ReleaseKey(VK_CONTROL);
    EXPECT_TRUE(left->IsFloating());

    CRect rect;
    left->GetParentMiniFrame()->GetWindowRect(rect);
    // A double click on the caption sends the pane back to the edge where it was docked last.
    DoubleClick(nullptr, rect.left + 40, rect.top + 10);
    Settle();
    EXPECT_FALSE(left->IsFloating());
    EXPECT_EQ(left->GetCurrentAlignment(), CBRS_ALIGN_BOTTOM);
}

TEST_F(ZynDockManagerTest, ImmediateDraggingDocksWhileTheMouseRests)
{
    CZynValueScope mode(CZynBaseControlBar::m_nDefaultDockingMode, int(ZYN_DOCKING_IMMEDIATE));
    CZynDockingControlBar* left = frame->AddPane(u"Left", 101, CBRS_ALIGN_LEFT);
    frame->AddPane(u"Right", 103, CBRS_ALIGN_RIGHT);
    Settle();
    DragPane(*left, 300, 200);
    ASSERT_TRUE(left->IsFloating());
    // Set after the first drag, so it runs in the second one alone. The pane still floats on
    // arrival and docks after the rest, before the button is released.
    atDrop = [&] {
        EXPECT_TRUE(left->IsFloating());
        Pass(500);
        EXPECT_FALSE(left->IsFloating());
    };
    DragPane(*left, 300, 590);
    EXPECT_EQ(left->GetCurrentAlignment(), CBRS_ALIGN_BOTTOM);
}

TEST_F(ZynDockManagerTest, PanesFloatTogether)
{
    CZynDockingControlBar* left = frame->AddPane(u"Left", 101, CBRS_ALIGN_LEFT, CSize(200, 150), CBRS_FLOAT_MULTI);
    CZynDockingControlBar* right = frame->AddPane(u"Right", 103, CBRS_ALIGN_RIGHT, CSize(200, 150), CBRS_FLOAT_MULTI);
    Settle();
    DragPane(*left, 300, 100);
    CRect rect;
    left->GetWindowRect(rect);
    frame->ScreenToClient(rect);
    // The point lies just inside the lower edge of the floating pane, so the two share one mini
    // frame, one above the other. Both panes carry CBRS_FLOAT_MULTI.
    DragPane(*right, rect.left + 50, rect.bottom - 5);
    EXPECT_TRUE(left->IsInMultiMiniFrame());
    EXPECT_EQ(left->GetParentMiniFrame(), right->GetParentMiniFrame());
    for (int i = 0; i < 2; ++i) // also one that is hidden already
        right->ShowControlBar(FALSE, FALSE, FALSE);
    // A window counts as visible only while its parents are, so this also proves that the shared
    // mini frame is still shown.
    EXPECT_TRUE(left->IsWindowVisible());
    right->ShowControlBar(TRUE, FALSE, FALSE);
    // Pulling one pane out by its caption leaves the other behind in a window of its own.
    DragPane(*right, 700, 300);
    EXPECT_NE(left->GetParentMiniFrame(), right->GetParentMiniFrame());
    right->GetWindowRect(rect);
    frame->ScreenToClient(rect);
    DragPane(*left, rect.right - 5, rect.top + 30);
    left->GetParentMiniFrame()->GetWindowRect(rect);
    // Takes the shared window itself by its caption, and the target here is a point of the screen,
    // not of the frame.
    Move(nullptr, rect.left + 40, rect.top + 10);
    Press();
    Move(nullptr, rect.left + 60, rect.top + 40);
    Move(nullptr, 110, 400);
    Release();
    EXPECT_FALSE(left->GetParentMiniFrame());
    // They docked as one group, so one slider serves both.
    EXPECT_EQ(left->GetDefaultSlider(), right->GetDefaultSlider());
}

TEST_F(ZynDockManagerTest, TabsThatFloatWithOthersKeepTheirShare)
{
    const auto addPane = [this](LPCWSTR name, UINT id, DWORD alignment) {
        return frame->AddPane(name, id, alignment, CSize(200, 150), CBRS_FLOAT_MULTI);
    };
    CZynDockingControlBar* left = addPane(u"Left", 101, CBRS_ALIGN_LEFT);
    CZynDockingControlBar* right = addPane(u"Right", 103, CBRS_ALIGN_RIGHT);
    addPane(u"Tab", 102, 0)->AttachToTabWnd(left, ZYN_DOCK_UNKNOWN, TRUE);
    DragPane(*right, 300, 100);
    CRect rect;
    right->GetWindowRect(rect);
    frame->ScreenToClient(rect);
    // The whole tabbed bar is dragged, so the shared window holds the right pane and the tabs,
    // with one slider between them.
    DragPane(*left->GetParentTabbedBar(), rect.left + 50, rect.bottom - 5);
    auto* miniFrame = DYNAMIC_DOWNCAST(CZynMultiMiniFrameWnd, right->GetParentMiniFrame());
    ASSERT_TRUE(miniFrame);
    ASSERT_EQ(miniFrame, left->GetParentMiniFrame(TRUE));
    const CObList& sliders = miniFrame->GetContainerManager().GetSliders();
    ASSERT_EQ(sliders.GetCount(), 1);
    // Moves the division up by 30 before saving. A layout that merely fell back to the division
    // made at docking would then fail the comparison.
    Drag(*static_cast<CWnd*>(sliders.GetHead()), {20, 3}, {20, -27});
    const std::string place = frame->PlaceOf(*right);
    ASSERT_TRUE(manager.SaveState(u"Shares\\"));
    ASSERT_TRUE(manager.LoadState(u"Shares\\"));
    manager.ApplyLoadedLayout();
    Settle();
    EXPECT_EQ(frame->PlaceOf(*right), place);
}

TEST_F(ZynDockManagerTest, PanesDroppedOnACaptionShareTabs)
{
    CZynDockingControlBar* left = frame->AddPane(u"Left", 101, CBRS_ALIGN_LEFT);
    CZynDockingControlBar* right = frame->AddPane(u"Right", 103, CBRS_ALIGN_RIGHT);
    Settle();
    const std::string place = frame->PlaceOf(*right);
    // The point is in the caption of the right pane, 10 below its top, and a drop there joins it
    // instead of splitting it.
    DragPane(*left, 650, 10);
    ASSERT_TRUE(left->IsTabbed());
    CZynBaseTabbedBar* tabbed = left->GetParentTabbedBar();
    EXPECT_EQ(tabbed, right->GetParentTabbedBar());
    // The new tabbed bar takes over the place of the pane it was made from.
    EXPECT_EQ(frame->PlaceOf(*tabbed), place);
    DragPane(*tabbed, 300, 200);
    EXPECT_TRUE(tabbed->IsFloating());
    CRect rect;
    tabbed->GetParentMiniFrame()->GetWindowRect(rect);
    // The docked place belongs to the tabbed bar as a whole, so the double click brings both tabs
    // back together.
    DoubleClick(nullptr, rect.left + 40, rect.top + 10);
    Settle();
    EXPECT_EQ(frame->PlaceOf(*tabbed), place);
}

TEST_F(ZynDockManagerTest, MarkersTellWhereAPaneGoes)
{
    CZynValueScope mode(CZynBaseControlBar::m_nDefaultDockingMode, 0);
    CZynDockManager::SetDockingMode(ZYN_DOCKING_SMART);
    CZynDockingControlBar* left = frame->AddPane(u"Left", 101, CBRS_ALIGN_LEFT);
    CZynDockingControlBar* right = frame->AddPane(u"Right", 103, CBRS_ALIGN_RIGHT);
    DragPane(*left, 300, 200);
    ASSERT_TRUE(left->IsFloating());
    // Half the width of 796 and 28 above the lower edge, where the frame's bottom marker stands.
    DragPane(*left, 398, 568); // below all others
    // The pane spans the full width and gets the lower half, from 298. The other one is cut to
    // 292, which is 298 less the slider.
    EXPECT_EQ(frame->PlaceOf(*left), "0,298,796,596");
    EXPECT_EQ(frame->PlaceOf(*right), "596,0,796,292");
    DragPane(*left, 300, 200);
    // With the first pane floating, the other is 596 to 796 wide and full height again, so its
    // center is 696, 298.
    DragPane(*left, 696, 298); // the middle of the other pane
    EXPECT_TRUE(left->IsTabbed());
    EXPECT_EQ(left->GetParentTabbedBar(), right->GetParentTabbedBar());
}

TEST_F(ZynDockManagerTest, NobodyTypesIntoAHiddenTabAfterADrop)
{
    CZynValueScope mode(CZynBaseControlBar::m_nDefaultDockingMode, 0);
    CZynDockManager::SetDockingMode(ZYN_DOCKING_SMART);
    const auto addPane = [this](LPCWSTR name, UINT id, DWORD alignment) {
        return frame->AddPane(name, id, alignment, CSize(200, 150), CBRS_FLOAT_MULTI);
    };
    CZynDockingControlBar* left = addPane(u"Left", 101, CBRS_ALIGN_LEFT);
    CZynDockingControlBar* right = addPane(u"Right", 103, CBRS_ALIGN_RIGHT);
    addPane(u"Tab", 102, 0)->AttachToTabWnd(left, ZYN_DOCK_UNKNOWN, TRUE);
    left->ShowControlBar(TRUE, FALSE, TRUE);
    // The focus goes into a tab that may end up behind another one when the groups merge.
    left->SetFocus();
    DragPane(*left->GetParentTabbedBar(), 696, 298);
    ASSERT_EQ(left->GetParentTabbedBar(), right->GetParentTabbedBar());
    // Keys go to the focus window even when it is hidden. The check also fails when there is no
    // focus window at all.
    EXPECT_TRUE(::IsWindowVisible(::GetFocus()));
}

TEST_F(ZynDockManagerTest, MenuOfBarsShowsAndHidesThem)
{
    CZynDockingControlBar* left = frame->AddPane(u"Left", 101, CBRS_ALIGN_LEFT);
    CZynDockingControlBar* fixed = frame->AddPane(u"Always there", 102, CBRS_ALIGN_RIGHT);
    // A bar that cannot be closed has no use for a menu entry that hides it, so it must be missing
    // from the list below.
    fixed->SetControlBarStyle(ZYN_BAR_ALL & ~ZYN_BAR_CLOSE);
    frame->AddPane(u"Floating", 103, 0)->FloatControlBar(CRect(1000, 200, 1200, 400), ZYN_DOCK_UNKNOWN);
    manager.EnableBarsMenu(TRUE, 900, u"Customize...");
    CMenu menu;
    menu.CreatePopupMenu();
    manager.BuildBarsMenu(menu);
    std::u16string entries;
    for (UINT i = 0; i < UINT(menu.GetMenuItemCount()); ++i) {
        CString text;
        menu.GetMenuString(i, text, MF_BYPOSITION);
        entries += std::u16string(text) + u"|";
    }
    // The empty text between the two bars is the separator before the customizing command.
    EXPECT_EQ(entries, u"Left|Floating||Customize...|");
    // A bar's entry carries the bar's own id, so 101 toggles the left pane. It was visible and is
    // hidden now, and its edge is given back to the client area.
    EXPECT_TRUE(manager.OnBarsMenuCommand(101, CN_COMMAND, nullptr));
    Settle();
    EXPECT_FALSE(left->IsVisible());
    EXPECT_EQ(manager.GetClientBounds().left, 0);
}

TEST_F(ZynDockManagerTest, PrintPreviewBringsBackWhatItHid)
{
    CZynDockingControlBar* left = frame->AddPane(u"Left", 101, CBRS_ALIGN_LEFT);
    CZynDockingControlBar* hidden = frame->AddPane(u"Hidden", 102, CBRS_ALIGN_RIGHT);
    CZynDockingControlBar* floating = frame->AddPane(u"Floating", 103, 0);
    floating->FloatControlBar(CRect(1000, 200, 1200, 400), ZYN_DOCK_UNKNOWN);
    // Hidden before the preview starts, so that leaving the preview can be seen not to show it.
    hidden->Hide();
    const CRect bounds = manager.GetClientBounds();
    manager.SetPrintPreviewMode(TRUE);
    manager.AdjustDockingLayout();
    EXPECT_FALSE(left->IsWindowVisible() || floating->IsWindowVisible());
    // During the preview docked panes take no room, and the client area is the whole inside of the
    // frame.
    EXPECT_EQ(DockFrame::Text(manager.GetClientBounds()), "0,0,796,596");
    manager.SetPrintPreviewMode(FALSE);
    manager.AdjustDockingLayout();
    EXPECT_TRUE(left->IsWindowVisible() && floating->IsWindowVisible());
    // Leaving restores what the preview hid and nothing more, so the bounds match those from
    // before.
    EXPECT_FALSE(hidden->IsWindowVisible());
    EXPECT_EQ(DockFrame::Text(manager.GetClientBounds()), DockFrame::Text(bounds));
}

}
