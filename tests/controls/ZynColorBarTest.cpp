/*
 * Runs colour bars in real windows: arrow keys move from colour to colour, a click or an
 * accessibility call presses a button, and a drag undocks a bar. What was chosen is read back from
 * the bar's colour, and what was announced from the count of WM_COMMAND messages at the parent.
 */
#include "controls/ZynColorBar.h"

#include "support/DockingFrame.h"
#include "support/Hand.h"
#include "support/Program.h"
#include "support/TestWindow.h"

using namespace test;

using ZynColorBarTest = Program;

TEST_F(ZynColorBarTest, ArrowsGoToTheColourThatWay)
{
    TestWindow window;
    CPalette palette;
    // LOGPALETTE declares room for a single entry, so this struct repeats its layout with six. The
    // red values 1 to 6 tell the colours apart.
    struct {
        WORD version = 0x300, count = 6;
        PALETTEENTRY entries[6] = {{1, 0, 0, 0}, {2, 0, 0, 0}, {3, 0, 0, 0}, {4, 0, 0, 0}, {5, 0, 0, 0}, {6, 0, 0, 0}};
    } colors;
    palette.CreatePalette(reinterpret_cast<LOGPALETTE*>(&colors));
    CZynColorBar bar; // 1 2 3 above 4 5 6
    ASSERT_TRUE(bar.CreateControl(CWnd::FromHandle(window), CRect(0, 0, 80, 60), 1, 3, &palette));
    // The bar keeps its place between calls, so each expectation starts from the colour chosen
    // before: down from 2 is 5, then right and up lead over 6 to 3.
    const auto chosenBy = [&](std::initializer_list<UINT> keys) {
        for (UINT key : keys)
            bar.OnKey(key);
        bar.OnKey(VK_RETURN);
        return GetRValue(bar.GetColor());
    };
    bar.SetColor(RGB(2, 0, 0));
    EXPECT_EQ(chosenBy({VK_DOWN}), 5);
    EXPECT_EQ(chosenBy({VK_RIGHT, VK_UP}), 3);
    EXPECT_EQ(chosenBy({VK_RIGHT}), 4); // the next row
    EXPECT_EQ(chosenBy({VK_LEFT, VK_LEFT}), 2);
}

TEST_F(ZynColorBarTest, OnlyAColourThatWasPickedIsACommand)
{
    struct Bar : CZynColorBar {
        BOOL OpenColorDialog(COLORREF, COLORREF& color) override
        {
            // Set even when the result is FALSE, so that only the result can decide whether a
            // command is sent.
            color = RGB(1, 2, 3);
            return isPicked;
        }
        BOOL isPicked = FALSE;
    };
    TestWindow window;
    Bar bar;
    ASSERT_TRUE(bar.CreateControl(CWnd::FromHandle(window), CRect(0, 0, 200, 200), 1));
    bar.EnableOtherButton(u"Other...");
    const CPoint other = CRect(bar.GetButton(bar.GetCount() - 2)->m_rect).CenterPoint();
    test::Click(bar, other.x, other.y);
    EXPECT_EQ(window.Count(WM_COMMAND), 0);
    bar.isPicked = TRUE;
    test::Click(bar, other.x, other.y);
    EXPECT_EQ(window.Count(WM_COMMAND), 1);
    EXPECT_EQ(bar.GetColor(), RGB(1, 2, 3));

    VARIANT first{};
    first.vt = VT_I4;
    first.lVal = 1;
    EXPECT_EQ(bar.accDoDefaultAction(first), S_OK); // as screen readers press it
    test::Click(bar, other.x, other.y);
    // One command from before, one from the accessible action and one from this click.
    EXPECT_EQ(window.Count(WM_COMMAND), 3);
}

TEST_F(ZynColorBarTest, ADockedPaletteCanBeDraggedAway)
{
    DockingFrame frame;
    CZynColorBar bar;
    bar.m_nRowsDockedHorz = 1;
    bar.Create(&frame, WS_CHILD | WS_VISIBLE | CBRS_TOP | CBRS_GRIPPER, 1000);
    bar.EnableDocking(CBRS_ALIGN_ANY);
    frame.GetDockManager()->DockControlBar(&bar);
    frame.RecalcLayout();
    Settle();
    EXPECT_FALSE(bar.IsFloating());
    Drag(bar, {-3, 8}, {300, 300});
    EXPECT_TRUE(bar.IsFloating());
    bar.DestroyWindow();
}
