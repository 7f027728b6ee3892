/*
 * Builds frames that hold a rebar, moves, hides, rescales and resizes its bands, and compares the
 * order and rectangles that the control reports. RebarFrame supplies a rebar with up to three text
 * toolbars; the tests of saved state write one frame's bands under Section and load them into
 * another frame. Most frames live on the stack while app.m_pMainWnd points to them, so the tests
 * clear that pointer before they return. The last two tests build their own windows instead, for
 * nested layout and for the Tab key.
 */
#include "bars/ZynReBar.h"

#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynRegistry.h"
#include "frames/ZynFrameWnd.h"
#include "platform/host/MemoryDesktop.h"
#include "support/DockFrame.h"
#include "support/Program.h"

namespace
{

constexpr LPCTSTR Section = u"Software\\Test\\Rebars\\";

struct RebarFrame : test::DockFrame {
    // The count may be 0 to 3, the size of the bars array. With 0 the rebar starts empty and the
    // test adds its own band.
    explicit RebarFrame(int count = 3)
    {
        rebar.Create(this);
        for (int i = 0; i < count; i++) {
            bars[i].Create(this, WS_CHILD | WS_VISIBLE | CBRS_TOP, 800 + UINT(i));
            bars[i].SetBarStyle(bars[i].GetBarStyle() & ~CBRS_GRIPPER);
            for (LPCTSTR text : {u"One", u"Two", u"Three"}) {
                CZynToolbarButton button(1, CZynToolbarButton::NoImage, text);
                button.m_bText = TRUE;
                bars[i].InsertButton(button);
            }
            // Only the third band has a fixed size, so the tests drag just the first two.
            rebar.AddBar(&bars[i], nullptr, i == 2 ? UINT(RBBS_FIXEDSIZE) : 0u);
        }
        RecalcLayout();
        test::Settle();
    }
    // The default would delete the frame, which must not happen to an object on the stack.
    void PostNcDestroy() override {}

    // Control IDs stay with their bars while bands move, so the text shows the bars in band order,
    // with a space after each one: "801 800 802 " once the first two have changed places.
    std::string Order()
    {
        CObList list;
        rebar.GetBandBars(list);
        std::string order;
        for (POSITION pos = list.GetHeadPosition(); pos;)
            order += std::to_string(static_cast<CWnd*>(list.GetNext(pos))->GetDlgCtrlID()) + " ";
        return order;
    }
    // The band is a position, not a bar: after a move the same index can give another bar's
    // rectangle. Coordinates are those of the rebar's client area, as test::Drag gets them here.
    CRect BandRect(int band)
    {
        CRect rect;
        rebar.SendMessage(RB_GETRECT, WPARAM(band), LPARAM(&rect));
        return rect;
    }

    CZynReBar rebar;
    CZynToolBar bars[3];
};

using ZynReBarTest = Program;

}

TEST_F(ZynReBarTest, BandsMoveByTheirGrippersAndStayThere)
{
    RebarFrame frame;
    app.m_pMainWnd = &frame;
    EXPECT_EQ(frame.Order(), "800 801 802 ");
    CRect client, own;
    frame.GetClientRect(client);
    frame.rebar.GetWindowRect(own);
    EXPECT_EQ(own.Width(), client.Width());
    EXPECT_GT(own.Height(), 15);

    const CRect second = frame.BandRect(1);
    // Takes the second band by its gripper, 3 pixels from its left edge, and drops it at the start
    // of the row, before the first one.
    test::Drag(frame.rebar, CPoint(second.left + 3, second.top + 8), CPoint(2, second.top + 8));
    EXPECT_EQ(frame.Order(), "801 800 802 ");
    CRect moved = frame.BandRect(1);
    // From left + 3 to left - 37 is 40 pixels, the distance the band must move. Its gripper is
    // then at left - 37, where the next drag takes hold.
    test::Drag(frame.rebar, CPoint(moved.left + 3, moved.top + 8), CPoint(moved.left - 37, moved.top + 8));
    EXPECT_EQ(frame.BandRect(1).left, moved.left - 40);
    // Dropping the band 10 pixels below the row makes a second row.
    test::Drag(frame.rebar, CPoint(moved.left - 37, moved.top + 8), CPoint(moved.left - 37, moved.bottom + 10));
    EXPECT_EQ(frame.rebar.SendMessage(RB_GETROWCOUNT), 2);
    frame.rebar.GetWindowRect(client);
    EXPECT_GT(client.Height(), own.Height() + 10);

    const std::string order = frame.Order();
    // Set after the drags and before saving, so that the lock is part of what the next frame has
    // to read back.
    frame.rebar.m_bLocked = TRUE;
    CZynReBar::SaveBandsState(Section, &frame);
    RebarFrame next;
    CZynReBar::LoadBandsState(Section, &next);
    test::Settle();
    EXPECT_EQ(next.Order(), order);
    EXPECT_TRUE(next.rebar.m_bLocked);
    for (int i = 0; i < 3; i++)
        EXPECT_EQ(next.BandRect(i), frame.BandRect(i)) << i;

    RebarFrame other(2); // a band less: it stays as it is
    CZynReBar::LoadBandsState(Section, &other);
    EXPECT_EQ(other.Order(), "800 801 ");
    other.DestroyWindow();
    next.DestroyWindow();
    frame.DestroyWindow();
    app.m_pMainWnd = nullptr;
}

TEST_F(ZynReBarTest, WhatIsLargerInTheNextVersionHasItsRoom)
{
    REBARBANDINFO wanted, info;
    // The first pass saves a small form with a short title; the second loads that state into a
    // form 60 high with a longer title. The sizes are read before and after loading, and those of
    // the second pass are compared at the end: the stored ones must not replace the larger ones.
    for (const bool isNext : {false, true}) {
        RebarFrame frame(0);
        app.m_pMainWnd = &frame;
        CWnd form;
        form.Create(u"STATIC", nullptr, WS_CHILD | WS_VISIBLE, CRect(0, 0, 100, isNext ? 60 : 20), &frame.rebar, 700);
        frame.rebar.AddBar(&form, isNext ? u"Find and replace" : u"Find");
        frame.rebar.GetBandInfo(0, wanted, RBBIM_CHILDSIZE | RBBIM_HEADERSIZE);
        if (isNext)
            CZynReBar::LoadBandsState(Section, &frame);
        else
            CZynReBar::SaveBandsState(Section, &frame);
        frame.rebar.GetBandInfo(0, info, RBBIM_CHILDSIZE | RBBIM_HEADERSIZE);
        frame.DestroyWindow();
        app.m_pMainWnd = nullptr;
    }
    EXPECT_EQ(info.cyMinChild, wanted.cyMinChild);
    EXPECT_EQ(info.cxHeader, wanted.cxHeader);
}

TEST_F(ZynReBarTest, BandsFollowTheDesktopsScale)
{
    const auto scaleTo = [](int dpi) {
        platform::host::Memory().SetScreens({{{0, 0, 3840, 2160}, {0, 0, 3840, 2160}, true, u"Screen"}}, dpi);
        test::Settle();
    };
    // The scale and the awareness are set before the frame exists, so the first rectangle is
    // measured at 96.
    scaleTo(96);
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    RebarFrame frame;
    app.m_pMainWnd = &frame;
    const CRect before = frame.BandRect(0);
    // Doubles the scale and goes back, so any rounding that piled up would show in the last
    // comparison. It also leaves the desktop at 96.
    for (int dpi : {192, 96}) {
        scaleTo(dpi);
        for (int i = 0; i < 3; i++)
            EXPECT_EQ(frame.BandRect(i).Height(), frame.bars[i].CalcFixedLayout(FALSE, TRUE).cy) << dpi;
    }
    EXPECT_EQ(frame.BandRect(0), before);
}

TEST_F(ZynReBarTest, ABandGoesWithItsBarAndStaysAway)
{
    RebarFrame frame;
    app.m_pMainWnd = &frame;
    const CRect place = frame.BandRect(1);
    const auto isHidden = [](const RebarFrame& wanted, int band) {
        REBARBANDINFO info;
        EXPECT_TRUE(wanted.rebar.GetBandInfo(band, info, RBBIM_STYLE));
        return (info.fStyle & RBBS_HIDDEN) != 0;
    };
    // The bar is hidden, not the band; the rebar has to follow by itself.
    frame.bars[1].ShowControlBar(FALSE, FALSE, FALSE);
    EXPECT_TRUE(isHidden(frame, 1));
    CZynReBar::SaveBandsState(Section, &frame);
    RebarFrame next;
    CZynReBar::LoadBandsState(Section, &next);
    EXPECT_TRUE(isHidden(next, 1));
    EXPECT_FALSE(next.bars[1].IsWindowVisible());
    next.bars[1].ShowControlBar(TRUE, FALSE, FALSE);
    EXPECT_TRUE(next.bars[1].IsWindowVisible());
    // Both frames are built alike, so the place taken from the first one also holds for the
    // second.
    EXPECT_EQ(next.BandRect(1), place);
    app.m_pMainWnd = nullptr;
}

TEST_F(ZynReBarTest, AHiddenPaneLeavesNoStrip)
{
    RebarFrame frame(0);
    app.m_pMainWnd = &frame;
    CZynDockingControlBar pane;
    pane.Create(u"Find", &frame.rebar, CRect(0, 0, 200, 40), FALSE, 803, WS_CHILD | WS_VISIBLE | CBRS_TOP);
    frame.rebar.AddBar(&pane);
    const LRESULT height = frame.rebar.SendMessage(RB_GETBARHEIGHT);
    // The pane is the only band, so the height of the whole rebar must drop to 0 and then return
    // to its first value.
    for (const BOOL isShown : {FALSE, TRUE}) {
        pane.ShowControlBar(isShown, FALSE, FALSE);
        EXPECT_EQ(frame.rebar.SendMessage(RB_GETBARHEIGHT), isShown ? height : 0);
    }
    frame.DestroyWindow();
    app.m_pMainWnd = nullptr;
}

TEST_F(ZynReBarTest, ButtonsLeaveTheFocusInTheDocument)
{
    RebarFrame frame;
    app.m_pMainWnd = &frame;
    CEdit edit;
    edit.Create(WS_CHILD | WS_VISIBLE, CRect(0, 200, 100, 220), &frame, 5);
    edit.SetFocus();
    const CPoint point = frame.bars[0].GetButton(0)->GetRect().CenterPoint();
    // The focus is checked after each message, since a later one could hide that an earlier one
    // had taken it.
    for (UINT message : {WM_LBUTTONDOWN, WM_LBUTTONUP, WM_RBUTTONDOWN}) {
        frame.bars[0].SendMessage(message, 0, MAKELPARAM(point.x, point.y));
        EXPECT_EQ(GetFocus(), edit.m_hWnd) << message;
    }
    app.m_pMainWnd = nullptr;
}

TEST_F(ZynReBarTest, ALayoutUnderWayForgetsNoneThatIsDue)
{
    struct AskingBar : CZynReBar { // as rebars do that need another row
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            const LRESULT result = CZynReBar::WindowProc(message, wParam, lParam);
            if (message == WM_SIZE && isAsking) {
                // Marks a layout as due, then asks for one while the outer layout is still
                // running. If the inner call cleared the mark without doing the work, the request
                // would be lost.
                GetParentFrame()->DelayRecalcLayout();
                GetParentFrame()->RecalcLayout(); // as a toolbar does in a pane that got another size
                asked++;
            }
            return result;
        }
        // Off while the window is set up, so that only the resize below asks.
        bool isAsking = false;
        int asked = 0;
    };
    struct Frame : CZynFrameWnd {
        void PostNcDestroy() override {}
    } frame;
    frame.Create(nullptr, u"Rebars", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 900, 700));
    app.m_pMainWnd = &frame;
    AskingBar bar;
    bar.Create(&frame, 0, WS_CHILD | WS_VISIBLE | CBRS_TOP, 810);
    frame.GetDockManager()->AddControlBar(&bar);
    frame.RecalcLayout();
    bar.isAsking = true;
    frame.SetWindowPos(nullptr, 0, 0, 333, 400, SWP_NOMOVE | SWP_NOZORDER);
    // Shows that the nested request really took place; otherwise the flag checked next would mean
    // little.
    EXPECT_GT(bar.asked, 0);
    EXPECT_TRUE(frame.m_nIdleFlags & CFrameWnd::idleLayout);
    bar.isAsking = false;
    frame.DestroyWindow();
    app.m_pMainWnd = nullptr;
}

TEST_F(ZynReBarTest, OnADialogTabLeadsThroughItsFields)
{
    struct Dialog : CDialog {
        // A dialog template in memory: the three zero words must follow the header directly, as
        // they are read as no menu, the default class and an empty title.
        DLGTEMPLATE header{WS_POPUP | WS_VISIBLE, 0, 0, 0, 0, 300, 100};
        WORD noMenuClassTitle[3]{};
    } dialog;
    ASSERT_TRUE(dialog.CreateIndirect(&dialog.header));
    CZynReBar rebar;
    ASSERT_TRUE(rebar.Create(&dialog));
    rebar.SetWindowPos(nullptr, 0, 0, 300, 30, SWP_NOZORDER | SWP_SHOWWINDOW);
    CEdit fields[3];
    // Two fields are children of the rebar and the third belongs to the dialog itself, so Tab has
    // to leave the rebar and then enter it again.
    for (int i = 0; i < 3; i++)
        fields[i].Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(50 * i, 0, 50 * i + 40, 20),
                         i < 2 ? static_cast<CWnd*>(&rebar) : &dialog, UINT(i + 1));
    fields[0].SetFocus();
    for (int i : {1, 2, 0}) {
        test::Key(VK_TAB);
        EXPECT_EQ(CWnd::GetFocus(), &fields[i]);
    }
    dialog.DestroyWindow();
}
