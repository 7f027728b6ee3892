/*
 * Checks a docked or floating bar that holds a dialog: when it scrolls, how much room it takes,
 * and how the keyboard moves through its fields. The fixture docks the bar at the left and
 * remembers its content size while there is room; the tests then shrink the frame, dock it
 * elsewhere or change the scale. Positions are measured in the bar's client coordinates, so
 * scrolling shows as a moved control.
 */
#include "bars/ZynDialogBar.h"

#include "dialogs/ZynDialog.h"
#include "platform/host/MemoryDesktop.h"
#include "resources/dialogs/Ids.h"
#include "support/DockFrame.h"
#include "support/Program.h"

namespace
{

struct ZynDialogBarTest : Program {
    ZynDialogBarTest()
    {
        app.m_pMainWnd = &frame;
        MakeBar(CBRS_LEFT);
        full = bar.GetContentSize();
    }
    ~ZynDialogBarTest() override
    {
        frame.DestroyWindow();
        app.m_pMainWnd = nullptr;
    }

    // Also used to make the bar a second time. The old window has to be destroyed before that.
    void MakeBar(DWORD side)
    {
        bar.Create(u"Search", &frame, TRUE, 900, WS_CHILD | WS_VISIBLE | side, 700);
        bar.EnableDocking(CBRS_ALIGN_ANY);
        frame.GetDockManager()->DockControlBar(&bar);
        test::Settle();
    }
    // The size alone isn't enough: the layout is done anew, and what it has posted is worked off
    // before anything is measured.
    void Resize(int height)
    {
        frame.SetWindowPos(nullptr, 0, 0, 800, height, SWP_NOMOVE | SWP_NOZORDER);
        frame.RecalcLayout();
        test::Settle();
    }
    CRect Place(int id) const
    {
        CRect rect;
        bar.GetDlgItem(id)->GetWindowRect(rect);
        bar.ScreenToClient(rect);
        return rect;
    }

    struct Frame : test::DockFrame {
        // The frame is a member of the fixture, so the usual delete of a CFrameWnd by itself must
        // not happen.
        void PostNcDestroy() override {}
        BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
        {
            // The comparison adds 1 for the Undo command and 0 for others; the command is then
            // handled as usual.
            undone += LOWORD(wParam) == Undo;
            return DockFrame::OnCommand(wParam, lParam);
        }
        enum { Undo = 61 };
        int undone = 0;
    } frame;
    CZynDialogBar bar;
    CSize full;
};

}

TEST_F(ZynDialogBarTest, ScrollsWhereItsControlsHaveNoRoom)
{
    EXPECT_GT(full.cx, 200);
    EXPECT_GT(full.cy, 150);
    EXPECT_FALSE(bar.CanScrollVertically(FALSE));

    Resize(140);
    CRect client;
    bar.GetClientRect(client);
    // The place without any scrolling, which later steps are compared with.
    const CRect start = Place(13);
    EXPECT_GT(start.top, client.bottom);
    CRect window;
    bar.GetWindowRect(window);
    test::Click(nullptr, window.CenterPoint().x, window.bottom - 5); // the button for the way down
    EXPECT_LT(Place(13).top, start.top);
    // The high byte is the vertical step and the low byte the horizontal one, where 0xFF stands
    // for none.
    bar.ScrollContent(SB_TOP << 8 | 0xFF);
    EXPECT_EQ(Place(13).top, start.top);
    EXPECT_TRUE(bar.CanScrollVertically(FALSE) && !bar.CanScrollVertically(TRUE));

    test::Move(bar, 30, 30);
    // Far more turns than the content is long, so the bar has to stop by itself.
    for (int i = 0; i < 100; i++)
        test::Wheel(-1);
    bar.GetClientRect(client);
    EXPECT_FALSE(bar.CanScrollVertically(FALSE));
    EXPECT_LE(Place(13).bottom, client.bottom);
    EXPECT_GE(Place(13).top, client.top);
    // The dialog has a margin below control 13. Scrolled to the end, the same margin must remain,
    // give or take a pixel of rounding.
    EXPECT_LE(std::abs(client.bottom - Place(13).bottom - (full.cy - start.bottom)), 1); // and not beyond its end

    Resize(600); // there is room again
    EXPECT_EQ(Place(13), start);
    EXPECT_EQ(bar.GetScrollOffset(), CSize(0, 0));
}

TEST_F(ZynDialogBarTest, NoButtonTakesMoreRoomThanIsMissing)
{
    CRect client;
    bar.GetClientRect(client);
    // Adding this to the window's width makes the client area exactly as wide as the content.
    const int missing = bar.GetContentSize().cx - client.Width();
    CRect window;
    bar.GetWindowRect(window);
    bar.SetWindowPos(nullptr, 0, 0, window.Width() + missing - 2, window.Height(), SWP_NOMOVE | SWP_NOZORDER);
    bar.UpdateScrollBars();
    // Two pixels are missing here. A scroll button would cover more than that, so none is shown;
    // with 40 missing it is worth its room.
    EXPECT_FALSE(bar.CanScrollHorizontally(FALSE));
    bar.SetWindowPos(nullptr, 0, 0, window.Width() + missing - 40, window.Height(), SWP_NOMOVE | SWP_NOZORDER);
    bar.UpdateScrollBars();
    EXPECT_TRUE(bar.CanScrollHorizontally(FALSE));
}

TEST_F(ZynDialogBarTest, HasRoomForItsDialogBesideItsCaption)
{
    for (const bool isAnew : {false, true}) {
        SCOPED_TRACE(isAnew);
        bar.DestroyWindow();
        frame.RecalcLayout();
        // At the bottom the caption must not be taken from the dialog's height: the client area
        // alone has to hold all of it.
        MakeBar(CBRS_BOTTOM);
        EXPECT_EQ(bar.GetContentSize(), full);
        CRect client;
        bar.GetClientRect(client);
        EXPECT_GE(client.Height(), full.cy);
    }
}

TEST_F(ZynDialogBarTest, ScrollsToAllControlsAfterAChangeOfScale)
{
    // Set before the bar is made again, so that the new window belongs to a process that handles
    // changes of scale itself.
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    bar.DestroyWindow();
    MakeBar(CBRS_LEFT);
    // Up to 150 percent and back to 100. The size must then be exactly the first one, without
    // rounding left over from the way.
    for (const int dpi : {144, 96}) {
        platform::host::Memory().SetScreens(platform::host::Memory().Screens(), dpi);
        test::Settle();
        const CRect last = Place(13);
        EXPECT_GE(bar.GetContentSize().cx, last.right) << dpi;
        EXPECT_GE(bar.GetContentSize().cy, last.bottom) << dpi;
    }
    EXPECT_EQ(bar.GetContentSize(), full);
}

TEST_F(ZynDialogBarTest, FloatsAtFirstAsLargeAsItsDialog)
{
    bar.FloatControlBar(bar.m_recentDockInfo.m_rectRecentFloat, ZYN_DOCK_RECENT, TRUE); // as a double click does
    test::Settle();
    CRect client;
    bar.GetClientRect(client);
    EXPECT_GE(client.Width(), full.cx);
    EXPECT_GE(client.Height(), full.cy);
    // The upper limit keeps the bar from passing by simply floating too large.
    EXPECT_LT(client.Height(), full.cy + 20);
}

TEST_F(ZynDialogBarTest, IsADialogForItsKeys)
{
    const CRect edit = Place(11);
    test::Click(bar, edit.left + 10, edit.top + 5);
    test::Type(u"word");
    CString text;
    bar.GetDlgItemText(11, text);
    EXPECT_EQ(text, u"word");
    test::Key(VK_TAB);
    // Tab goes from field 11 to 12, a check box, which the space bar then ticks.
    EXPECT_EQ(::GetFocus(), bar.GetDlgItem(12)->m_hWnd);
    test::Key(VK_SPACE);
    EXPECT_TRUE(bar.IsDlgButtonChecked(12));
}

TEST_F(ZynDialogBarTest, OnADialogTabLeadsThroughItsFieldsAndOn)
{
    CZynDialog dialog;
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, &frame));
    dialog.ShowWindow(SW_SHOW);
    CZynDialogBar part;
    part.Create(u"Search", &dialog, FALSE, 900, WS_CHILD | WS_VISIBLE | CBRS_LEFT, 701, ZYN_TABS_REGULAR, 0);
    // Named with its class to move the plain window, past what the bar itself may do on a move.
    part.CWnd::MoveWindow(CRect(0, 0, 300, 300));
    part.GetDlgItem(11)->SetFocus();
    test::Key(VK_TAB);
    EXPECT_EQ(CWnd::GetFocus(), part.GetDlgItem(12));
    int keys = 0;
    // The limit ends the loop if the focus goes round inside the bar and doesn't get out.
    for (; part.IsChild(CWnd::GetFocus()) && keys < 30; keys++)
        test::Key(VK_TAB);
    EXPECT_LT(keys, 30);
    dialog.DestroyWindow();
}

TEST_F(ZynDialogBarTest, KeysLeadToFieldsInView)
{
    Resize(140);
    const CRect edit = Place(11);
    test::Click(bar, edit.left + 10, edit.top + 5);
    for (int i = 0; i < 8; i++) {
        SCOPED_TRACE(i);
        test::Key(VK_TAB);
        CRect client;
        bar.GetClientRect(client);
        // Looks up whichever field has the focus now, as its place depends on how far the bar has
        // scrolled.
        const CRect field = Place(::GetDlgCtrlID(::GetFocus()));
        EXPECT_GE(field.top, 0);
        EXPECT_LE(field.bottom, client.bottom);
    }
}

// Frames delete and paste their own things with these keys.
TEST_F(ZynDialogBarTest, TheTextOfAComboBoxHasItsKeys)
{
    CComboBox box;
    box.Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWN, CRect(0, 0, 100, 100), &bar, 50);
    box.SetWindowText(u"Arial");
    // Without special care the frame would turn both keys into commands before the box sees them.
    ACCEL keys[] = {{FVIRTKEY, VK_DELETE, 60}, {FVIRTKEY | FCONTROL, 'Z', Frame::Undo}};
    frame.m_hAccelTable = ::CreateAcceleratorTableW(keys, 2);
    box.SetFocus();
    // Selects "Ar", so Delete leaves "ial".
    box.SetEditSel(0, 2);
    test::Key(VK_DELETE);
    CString text;
    box.GetWindowText(text);
    EXPECT_EQ(text, u"ial");
    test::Key({VK_CONTROL, 'Z'});
    // What Ctrl+Z takes back here is typing in the box, so the frame must not hear of it.
    EXPECT_EQ(frame.undone, 0);
    box.AddString(u"Serif");
    box.SetCurSel(0); // chosen from the list, which the document undoes
    test::Key({VK_CONTROL, 'Z'});
    // The text now comes from the list and not from typing. The box has nothing to take back, and
    // the key goes to the frame.
    EXPECT_EQ(frame.undone, 1);
}
