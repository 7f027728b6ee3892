/*
 * Tests a menu bar that takes the place of a frame's caption and so has to move, maximize, restore
 * and close the window itself. CaptionFrame builds such a window, and a single test walks through
 * it in order, ending with the frame closed.
 */
#include "menus/ZynFrameMenuBar.h"

#include "menus/MenuBarProgram.h"

namespace
{

struct CaptionFrame : CZynFrameWnd {
    CaptionFrame()
    {
        Create(nullptr, u"Poems", WS_OVERLAPPEDWINDOW, CRect(100, 100, 700, 500));
        SetMenu(CMenu::FromHandle(MenuBarFrame::Sample()));
        bar.Create(this);
        GetDockManager()->AddControlBar(&bar, FALSE);
        // Comes before the layout, so that the frame is first shown with the bar in its caption.
        bar.SetInCaption();
        RecalcLayout();
        ShowWindow(SW_SHOW);
        test::Settle();
    }

    CZynFrameMenuBar bar;
};

struct ZynFrameMenuBarTest : Program {
    ZynFrameMenuBarTest() : frame(new CaptionFrame), bar(frame->bar) { app.m_pMainWnd = frame; }

    CaptionFrame* frame;
    CZynFrameMenuBar& bar;
};

}

TEST_F(ZynFrameMenuBarTest, DoesWhatACaptionDoes)
{
    // WS_CAPTION is made of two bits and one of them may remain, so the whole mask is compared.
    EXPECT_NE(frame->GetStyle() & WS_CAPTION, DWORD(WS_CAPTION));
    CRect client, before, after;
    bar.GetClientRect(client);
    // Three buttons share the space at the right. Counted from the edge, half a width hits the one
    // that closes, one and a half the one that maximizes, and four widths lie beyond them all,
    // where the window can be dragged.
    const int button = bar.GetRightCaptionSize().cx / 3, middle = client.CenterPoint().y;
    EXPECT_GE(bar.GetButton(0)->GetRect().left, bar.GetLeftCaptionSize().cx);

    frame->GetWindowRect(before);
    test::Drag(bar, CPoint(client.right - 4 * button, middle), CPoint(client.right - 4 * button + 30, middle + 20));
    frame->GetWindowRect(after);
    EXPECT_EQ(after, before + CPoint(30, 20));

    test::Click(bar, client.right - 3 * button / 2, middle);
    EXPECT_TRUE(frame->IsZoomed());
    bar.GetClientRect(client);
    test::DoubleClick(bar, client.CenterPoint().x, middle);
    EXPECT_FALSE(frame->IsZoomed());

    const DWORD style = frame->GetStyle();
    frame->GetWindowRect(before);
    frame->GetFrameSupport()->EnableFullScreenMode(900);
    frame->GetFrameSupport()->ShowFullScreen();
    test::Settle();
    EXPECT_TRUE(bar.IsWindowVisible());
    frame->GetFrameSupport()->ShowFullScreen();
    test::Settle();
    frame->GetWindowRect(after);
    EXPECT_EQ(after, before);
    EXPECT_EQ(frame->GetStyle(), style);

    test::Key({VK_MENU, 'E'});
    EXPECT_TRUE(CZynPopupMenu::GetActiveMenu());
    test::Key(VK_ESCAPE);
    test::Key(VK_ESCAPE);

    // The click closes the frame, so the handle is kept, and neither frame nor bar is used after
    // it.
    const HWND window = frame->m_hWnd;
    bar.GetClientRect(client);
    test::Click(bar, client.right - button / 2, middle);
    EXPECT_FALSE(::IsWindow(window));
    app.m_pMainWnd = nullptr;
}
