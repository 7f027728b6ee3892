/*
 * Drives a docking manager without a real drag: it places markers over a popup window, moves the
 * mouse to points and compares the highlighted marker. The markers of the frame come first, then
 * the group over a pane, then hiding and stopping.
 */
#include "bars/docking/ZynSmartDockingManager.h"
#include "support/Support.h"

namespace
{

using Manager = CZynSmartDockingManager;

TEST(SmartDockingTest, OnlyShownMarkersAnswerAndThePanesComeFirst)
{
    CWnd frame;
    frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(50, 50, 650, 450), nullptr, 0);
    Manager manager;
    ASSERT_TRUE(manager.Create(&frame));
    manager.OnPosChange(CRect(0, 0, 600, 400));
    manager.Start(&frame);
    // The popup has no border, so adding its origin 50, 50 turns a frame point into a screen
    // point.
    auto markerAt = [&](int x, int y) {
        manager.OnMouseMove(CPoint(50 + x, 50 + y));
        return manager.m_nHighlighted;
    };
    EXPECT_EQ(markerAt(30, 200), Manager::FrameLeft);
    EXPECT_EQ(markerAt(570, 200), Manager::FrameRight);
    EXPECT_EQ(markerAt(300, 30), Manager::FrameTop);
    EXPECT_EQ(markerAt(300, 370), Manager::FrameBottom);
    EXPECT_EQ(markerAt(300, 200), Manager::None);

    const CRect pane(250, 250, 450, 350); // its center is the frame's point 300, 250
    manager.MoveCentralGroup(pane, TRUE, CBRS_ALIGN_LEFT | CBRS_ALIGN_RIGHT);
    manager.ShowCentralGroup(TRUE, CBRS_ALIGN_LEFT | CBRS_ALIGN_RIGHT);
    EXPECT_EQ(markerAt(300, 250), Manager::PaneTab);
    EXPECT_EQ(markerAt(270, 250), Manager::PaneLeft);
    EXPECT_EQ(markerAt(330, 250), Manager::PaneRight);
    // The group was shown for left and right alone, so the spot of its top marker stays dead until
    // CBRS_ALIGN_ANY below.
    EXPECT_EQ(markerAt(300, 220), Manager::None);
    manager.MoveCentralGroup(pane, FALSE, CBRS_ALIGN_ANY);
    EXPECT_EQ(markerAt(300, 250), Manager::None);
    EXPECT_EQ(markerAt(300, 220), Manager::PaneTop);

    // Over a marker at the frame's side the group wins.
    manager.MoveCentralGroup(CRect(50, 200, 110, 300), TRUE, CBRS_ALIGN_ANY);
    // The center 80, 250 is frame point 30, 200, where FrameLeft answered before.
    EXPECT_EQ(markerAt(30, 200), Manager::PaneTab);
    manager.Show(FALSE);
    EXPECT_EQ(markerAt(30, 200), Manager::None);
    manager.Stop();
    EXPECT_EQ(markerAt(30, 200), Manager::None);
    frame.DestroyWindow();
}

}
