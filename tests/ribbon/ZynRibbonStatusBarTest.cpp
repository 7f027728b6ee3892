/*
 * Checks a ribbon status bar at the bottom of a real frame window: where its panes stand, how it
 * resizes the window and how its menu hides panes. The fixture creates the frame, then the bar in
 * it, adds two panes on the left and one on the right, and lays them out before a test measures or
 * clicks. Mouse positions are client coordinates of the bar.
 */
#include "ribbon/ZynRibbonStatusBar.h"
#include "frames/ZynFrameWnd.h"
#include "menus/ZynPopupMenu.h"
#include "support/Program.h"

namespace
{

// The ribbon is a member without a window until the one test that needs it creates it.
class Frame : public CZynFrameWnd
{
public:
    CZynRibbonBar ribbon;
    CZynRibbonStatusBar bar;
};

struct ZynRibbonStatusBarTest : Program {
    ZynRibbonStatusBarTest() : frame(new Frame), bar(frame->bar)
    {
        app.m_pMainWnd = frame;
        frame->Create(nullptr, u"Status", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(50, 50, 650, 450));
        // Otherwise the frame would grey menu commands that have no handler.
        frame->m_bAutoMenuEnable = FALSE;
        bar.Create(frame);
        page = new CZynRibbonStatusBarPane(1, u"Page 1");
        words = new CZynRibbonStatusBarPane(2, u"812 words");
        // The pane is sized by the short 100 %, so its long text can't fit.
        zoom = new CZynRibbonStatusBarPane(3, u"A very long text", TRUE, nullptr, u"100 %");
        bar.AddElement(page, u"Page Number");
        bar.AddElement(words, u"Word Count");
        bar.AddExtendedElement(zoom, u"Zoom");
        // Gives the bar its place in the frame; the panes have no useful rectangles before.
        frame->RecalcLayout();
        test::Settle();
    }

    Frame* frame;
    CZynRibbonStatusBar& bar;
    CZynRibbonStatusBarPane *page, *words, *zoom;
};

}

TEST_F(ZynRibbonStatusBarTest, ElementsStandAtBothEnds)
{
    EXPECT_EQ(page->GetRect().right, words->GetRect().left);
    // The extended pane stands at the right end, with more than 100 pixels of free room between.
    EXPECT_GT(zoom->GetRect().left, words->GetRect().right + 100);
    EXPECT_TRUE(bar.IsExtendedElement(zoom));
    // A text that is wider than its pane is told in the tooltip.
    EXPECT_EQ(zoom->GetToolTipText(), u"A very long text");
}

TEST_F(ZynRibbonStatusBarTest, ButtonsHaveRoomForTheirTexts)
{
    auto* shorter = new CZynRibbonButton(4, u"View");
    auto* longer = new CZynRibbonButton(5, u"View of the outline");
    bar.AddElement(shorter, u"View");
    bar.AddElement(longer, u"Outline");
    // No layout is asked for here: adding elements has to bring one by itself.
    test::Settle();
    EXPECT_GT(longer->GetRect().Width(), shorter->GetRect().Width() + 40);
}

TEST_F(ZynRibbonStatusBarTest, ItsGripAndLowerEdgeSizeTheWindow)
{
    CRect client, before, after;
    bar.GetClientRect(client);
    // The first point lies in the corner of the grip, the second on the lowest line far from it.
    // Both stay valid after a drag downwards, because the bar keeps its size.
    for (const POINT from : {POINT{client.right - 3, client.bottom - 3}, POINT{100, client.bottom - 1}}) {
        frame->GetWindowRect(before);
        test::Drag(bar, from, {from.x, from.y + 40});
        frame->GetWindowRect(after);
        EXPECT_EQ(after.Height(), before.Height() + 40);
    }
    bar.GetClientRect(after);
    EXPECT_EQ(after, client);
}

// Or what is typed next would choose commands.
TEST_F(ZynRibbonStatusBarTest, AClickLeavesTheKeyTipsOfTheRibbon)
{
    ASSERT_TRUE(frame->ribbon.Create(frame));
    frame->ribbon.AddCategory(u"Home");
    frame->RecalcLayout();
    frame->ribbon.SetFocus(); // as Alt does
    const CPoint at = page->GetRect().CenterPoint();
    test::Click(bar, at.x, at.y);
    EXPECT_NE(::GetFocus(), frame->ribbon.m_hWnd);
}

TEST_F(ZynRibbonStatusBarTest, ItsMenuShowsAndHidesThem)
{
    const CPoint at = page->GetRect().CenterPoint();
    test::Click(bar, at.x, at.y, VK_RBUTTON);
    // Down reaches the first entry, the page pane, and Return switches it off.
    test::Key(VK_DOWN);
    test::Key(VK_RETURN);
    EXPECT_FALSE(page->m_bVisible);
    EXPECT_TRUE(page->GetRect().IsRectEmpty());
    // The words move up to the left end, so a hidden pane leaves no gap.
    EXPECT_EQ(words->GetRect().left, 0);

    // It has none of its own: that would cover it, and nobody would close it any more.
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    // The menu is still open after the choice, and the next line needs it.
    ASSERT_NE(menu, nullptr);
    test::Click(menu->GetMenuBar()->m_hWnd, 20, 10, VK_RBUTTON);
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), menu);
}
