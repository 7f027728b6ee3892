/*
 * Floats a docked pane in a mini frame, drives that window with simulated mouse, key and idle
 * messages, and checks its rectangle, visibility, focus and caption colour. The fixture builds the
 * main frame and the pane; Float makes the mini frame that ClickButton and RectOf then work on.
 * Several tests use fixed screen points that fit Float's default rectangle, so changing that
 * default breaks them.
 */
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynCaptionButton.h"
#include "core/ZynCommonTools.h"
#include "support/DockFrame.h"
#include "support/Program.h"
#include "support/Support.h"

namespace
{

using namespace test;

class ZynMiniFrameWndTest : public Program
{
protected:
    ZynMiniFrameWndTest()
    {
        pane = frame->AddPane(u"Tools", 101, CBRS_ALIGN_LEFT);
        // The pointer starts well away from where Float puts the window, which the roll-up test
        // relies on.
        Move(nullptr, 50, 50);
    }
    ~ZynMiniFrameWndTest() override { frame->DestroyWindow(); }

    CZynMiniFrameWnd& Float(const CRect& rect = CRect(1000, 200, 1300, 500))
    {
        pane->FloatControlBar(rect, ZYN_DOCK_UNKNOWN);
        Settle();
        return *pane->GetParentMiniFrame();
    }
    // Button rectangles count from the window's top left corner, not from the client area, hence
    // the added TopLeft. The hit code must name a button that the caption has at that moment.
    void ClickButton(CZynMiniFrameWnd& mini, UINT hit)
    {
        CRect rect;
        mini.GetWindowRect(rect);
        const CPoint point = rect.TopLeft() + mini.FindCaptionButton(hit)->GetRect().CenterPoint();
        Move(nullptr, point.x - 1, point.y);
        Move(nullptr, point.x, point.y);
        Press();
        Release();
        Settle();
    }
    static std::string RectOf(const CWnd& wnd)
    {
        CRect rect;
        wnd.GetWindowRect(rect);
        return DockFrame::Text(rect);
    }

    DockFrame* frame = new DockFrame;
    CZynDockManager& manager = *frame->GetDockManager();
    CZynDockingControlBar* pane;
};

TEST_F(ZynMiniFrameWndTest, ButtonsStandFromTheRightAndDoWhatTheySay)
{
    // The SetCaptionButtons mask below names neither maximize nor menu; these two flags bring
    // them.
    manager.m_bMaximizeFloating = manager.m_bWindowPositionMenu = TRUE;
    CZynMiniFrameWnd& mini = Float();
    mini.SetCaptionButtons(CZynMiniFrameWnd::PinButton | CZynMiniFrameWnd::CloseButton |
                           CZynMiniFrameWnd::AutoHideButton);
    int right = mini.GetCaptionRect().right;
    for (UINT hit : {CZynMiniFrameWnd::HitMenu, CZynMiniFrameWnd::HitAutoHide, CZynMiniFrameWnd::HitPin,
                     CZynMiniFrameWnd::HitMaximize, CZynMiniFrameWnd::HitClose}) {
        ASSERT_TRUE(mini.FindCaptionButton(hit)) << hit;
        const CRect rect = mini.FindCaptionButton(hit)->GetRect();
        EXPECT_EQ(rect.right, right) << hit;
        // Leaves a gap of 4: a button whose left edge is at 250 makes the next one end at 246.
        right = rect.left - 4;
    }
    const std::string place = RectOf(mini);
    ClickButton(mini, CZynMiniFrameWnd::HitMaximize);
    EXPECT_TRUE(mini.IsMaximized());
    EXPECT_NE(RectOf(mini), place);
    ClickButton(mini, CZynMiniFrameWnd::HitRestore);
    EXPECT_EQ(RectOf(mini), place);
    ClickButton(mini, CZynMiniFrameWnd::HitPin);
    EXPECT_TRUE(mini.IsPinned());
    // Closing only hides the window, so mini stays valid and showing the pane brings the same
    // frame back.
    ClickButton(mini, CZynMiniFrameWnd::HitClose);
    EXPECT_FALSE(mini.IsWindowVisible());
    EXPECT_FALSE(pane->IsVisible());
    pane->ShowControlBar(TRUE, FALSE, TRUE);
    EXPECT_TRUE(mini.IsWindowVisible());
}

TEST_F(ZynMiniFrameWndTest, LettingGoBesideAPressedButtonLeavesTheUserWhereHeWas)
{
    CZynMiniFrameWnd& mini = Float();
    CRect rect;
    mini.GetWindowRect(rect);
    const CPoint close = rect.TopLeft() + mini.FindCaptionButton(CZynMiniFrameWnd::HitClose)->GetRect().CenterPoint();
    // The window that was active before the press must still be so afterwards, whether that is the
    // main frame or the mini frame itself.
    for (CWnd* active : {static_cast<CWnd*>(frame), static_cast<CWnd*>(&mini)}) {
        active->SetActiveWindow();
        Move(nullptr, close.x - 1, close.y);
        Move(nullptr, close.x, close.y);
        Press();
        Move(nullptr, close.x, close.y + 100);
        Release();
        Settle();
        EXPECT_TRUE(mini.IsWindowVisible());
        EXPECT_EQ(CWnd::GetActiveWindow(), active);
    }
}

// A button that is drawn meanwhile takes only its own place.
TEST_F(ZynMiniFrameWndTest, ItsWholeCaptionShowsThatItHasTheFocus)
{
    CZynMiniFrameWnd& mini = Float();
    CRect rect;
    mini.GetWindowRect(rect);
    const CPoint text = rect.TopLeft() + mini.GetCaptionRect().CenterPoint();
    const auto color = [&] { return TakeScreen().At(text.x, text.y); };
    mini.SetFocus();
    mini.SendMessage(WM_IDLEUPDATECMDUI, TRUE);
    const COLORREF active = color();
    frame->SetFocus();
    mini.SendMessage(WM_IDLEUPDATECMDUI, TRUE);
    // Without two distinct colours the last comparison would prove nothing.
    ASSERT_NE(color(), active);
    mini.SetFocus();
    // Drawing one button between the focus change and the idle update must not make the whole
    // caption pass as up to date.
    mini.RedrawCaptionButton(mini.FindCaptionButton(CZynMiniFrameWnd::HitClose));
    mini.SendMessage(WM_IDLEUPDATECMDUI, TRUE);
    EXPECT_EQ(color(), active);
}

TEST_F(ZynMiniFrameWndTest, RollsUpWhileTheMouseIsElsewhere)
{
    pane->SetControlBarStyle(ZYN_BAR_ALL | ZYN_BAR_ROLLUP);
    CZynMiniFrameWnd& mini = Float();
    const std::string place = RectOf(mini);
    Pass(2000);
    EXPECT_TRUE(mini.IsRolledUp());
    CRect client;
    mini.GetClientRect(client);
    EXPECT_EQ(client.Height(), 0);
    // Only 10 below the top edge, so the point is on the caption that remains while rolled up.
    Move(nullptr, 1100, 210);
    Pass(2000);
    EXPECT_EQ(RectOf(mini), place);
    ClickButton(mini, CZynMiniFrameWnd::HitPin);
    Move(nullptr, 50, 50);
    Pass(2000);
    EXPECT_EQ(RectOf(mini), place);
}

TEST_F(ZynMiniFrameWndTest, EscapeEndsTheDrag)
{
    CZynMiniFrameWnd& mini = Float();
    const std::string place = RectOf(mini);
    const std::string left = Left();
    Move(nullptr, 1100, 212);
    Press();
    Move(nullptr, 700, 300);
    Move(nullptr, 600, 400);
    // Escape comes while the button is still down; the release after it must not drop the window
    // at the last point.
    Key(VK_ESCAPE);
    Release();
    Settle();
    EXPECT_EQ(RectOf(mini), place);
    EXPECT_FALSE(mini.IsInDrag());
    EXPECT_FALSE(manager.IsUpdateLocked());
    EXPECT_EQ(Left(), left);
}

TEST_F(ZynMiniFrameWndTest, SizesFromItsEdges)
{
    CZynMiniFrameWnd& mini = Float();
    Drag(nullptr, {1299, 350}, {1399, 350});
    EXPECT_EQ(RectOf(mini), "1000,200,1400,500");
    // Pulls the top left corner by 389 and 289, which alone would leave 11 by 11 pixels. The
    // minimum size must stop it, with the bottom right corner staying at 1400,500.
    Drag(nullptr, {1001, 201}, {1390, 490});
    CRect rect;
    mini.GetWindowRect(rect);
    EXPECT_EQ(CPoint(rect.right, rect.bottom), CPoint(1400, 500));
    EXPECT_GE(rect.Width(), mini.GetCaptionHeight() + 15);
    EXPECT_GE(rect.Height(), mini.GetCaptionHeight() + 15);
}

TEST_F(ZynMiniFrameWndTest, StaysWithinReach)
{
    CRect rect(-400, 100, -200, 200);
    const CRect margins(20, 20, 20, 20);
    CZynCommonTools::ClampRectToMonitor(rect, margins);
    // A margin of 20 must stay on the screen, so the right edge moves from -200 to 20 and the left
    // edge by the same 220 to -180. The vertical position already fits and is kept.
    EXPECT_EQ(DockFrame::Text(rect), "-180,100,20,200");
    CZynMiniFrameWnd& mini = Float();
    mini.SetWindowPos(nullptr, 5000, 5000, 300, 300, SWP_NOZORDER);
    mini.GetWindowRect(rect);
    CRect screen;
    EXPECT_TRUE(screen.IntersectRect(rect, CZynCommonTools::GetMonitorRectFromPoint(CPoint(0, 0))));
}

}
