/*
 * Plays the restarts of a program inside single tests and checks what comes back from the
 * registry: toolbar places, the user's own toolbars, torn-off ones and named layouts. WM_CLOSE
 * makes a frame store its state and destroy itself; the next frame, built with the same control
 * ids under the same registry key, takes that state up while it loads. So the bars that a program
 * makes itself have to exist before OnLoadFrame runs, and the pointer to a closed frame is
 * replaced, not deleted.
 */
#include "frames/ZynFrameSupport.h"

#include "app/ZynWinApp.h"
#include "bars/ZynDockingControlBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynTabbedToolbar.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "bars/toolbars/ZynToolbarEditBoxButton.h"
#include "dialogs/ZynDialog.h"
#include "frames/ZynFrameWnd.h"
#include "frames/ZynPrintPreviewView.h"
#include "resources/dialogs/Ids.h"
#include "support/Support.h"

namespace
{

struct ZynFrameSupportTest : testing::Test {
    struct App : CZynWinApp {
        App()
        {
            SetRegistryKey(u"Test\\Support");
            InitInstance();
        }
        // Frames delete themselves with their windows. This body runs before the base destructors,
        // which then find no pointer to a frame that is already gone.
        ~App() override { m_pMainWnd = nullptr; }
    };

    static CZynFrameWnd* Start()
    {
        auto* frame = new CZynFrameWnd;
        // The range has to be set before the frame loads, as the user's toolbars that are made
        // again then take their ids from it.
        frame->GetFrameSupport()->InitUserToolbars(u"UserBars", 5000, 5001);
        frame->LoadFrame(1, WS_OVERLAPPEDWINDOW);
        frame->ShowWindow(SW_SHOW);
        return frame;
    }

    App app;
};

// Docks four toolbars with the ids 701 to 704, the first upright at the left and the others at the
// top. They are members and go with the frame object, so a test need not take them down first.
struct ToolbarsFrame : CZynFrameWnd {
    explicit ToolbarsFrame(UINT buttons = 6)
    {
        Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN, CRect(100, 100, 900, 800));
        GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
        UINT id = 700;
        for (CZynToolBar& bar : bars) {
            const bool isUpright = &bar == bars;
            bar.Create(this,
                       WS_CHILD | WS_VISIBLE | CBRS_GRIPPER | CBRS_SIZE_DYNAMIC |
                           DWORD(isUpright ? CBRS_LEFT : CBRS_TOP),
                       ++id);
            for (UINT command = 1; command <= buttons; ++command)
                bar.InsertButton(CZynToolbarButton(command, -1, u"Open"));
            bar.EnableDocking(CBRS_ALIGN_ANY);
            GetDockManager()->DockControlBar(&bar, isUpright ? AFX_IDW_DOCKBAR_LEFT : AFX_IDW_DOCKBAR_TOP);
        }
        // Comes after the docking: bars with a stored state move from here to their stored place,
        // and the others stay where the program has just put them.
        GetFrameSupport()->OnLoadFrame();
        ShowWindow(SW_SHOW);
        test::Settle();
    }
    CRect PlaceOf(int bar)
    {
        CRect rect;
        bars[bar].GetWindowRect(rect);
        return rect;
    }

    CZynToolBar bars[4];
};

}

TEST_F(ZynFrameSupportTest, ToolbarsComeBackWhereTheyWereLeft)
{
    auto* frame = new ToolbarsFrame;
    frame->bars[3].FloatControlBar(CRect(1000, 300, 1200, 400), ZYN_DOCK_UNKNOWN);
    frame->bars[3].ShowControlBar(FALSE, FALSE, FALSE);
    // One row above leaves more room beside the view than there is when the frame begins.
    CRect place = frame->PlaceOf(2);
    test::Drag(nullptr, CPoint(place.left + 4, place.top + 8), CPoint(place.left + 300, frame->PlaceOf(1).top + 8));
    place = frame->PlaceOf(0);
    // The upright bar has its gripper at the top, so it is held 4 pixels below that edge and let
    // go at 400, a pull of 396 pixels.
    test::Drag(nullptr, CPoint(place.left + 8, place.top + 4), CPoint(place.left + 8, place.top + 400));
    const std::vector<CRect> places{frame->PlaceOf(0), frame->PlaceOf(1), frame->PlaceOf(2), frame->PlaceOf(3)};
    EXPECT_EQ(places[1].top, places[2].top);

    // The second round stores what the first one restored, so a place that drifts a little from
    // start to start is found as well.
    for (int start = 0; start < 2; ++start) {
        frame->SendMessage(WM_CLOSE);
        frame = new ToolbarsFrame;
        EXPECT_EQ((std::vector{frame->PlaceOf(0), frame->PlaceOf(1), frame->PlaceOf(2), frame->PlaceOf(3)}), places);
        EXPECT_TRUE(frame->bars[3].IsFloating());
        EXPECT_FALSE(frame->bars[3].IsWindowVisible());
    }
    frame->DestroyWindow();
}

TEST_F(ZynFrameSupportTest, AToolbarOfANewVersionStandsWhereTheProgramDocksIt)
{
    auto* frame = new ToolbarsFrame;
    const std::vector<CRect> places{frame->PlaceOf(1), frame->PlaceOf(2), frame->PlaceOf(3)};
    for (const int fresh : {702, 703, 704}) {
        // Closing comes before the removal because it writes the state of the bars; the other way
        // round the entry would be back at once. With 702 gone, bars[1] is new to the next frame
        // while 703 and 704 still have their entries.
        frame->SendMessage(WM_CLOSE);
        EXPECT_TRUE(CZynToolBar().RemoveStateFromRegistry(nullptr, fresh));
        frame = new ToolbarsFrame;
        EXPECT_EQ((std::vector{frame->PlaceOf(1), frame->PlaceOf(2), frame->PlaceOf(3)}), places) << fresh;
    }
    frame->DestroyWindow();
}

// As a menu bar of its own, and the one that the frame makes
TEST_F(ZynFrameSupportTest, ABarThatANewVersionDocksOrNoLongerDocksIsSeenAtItsEdge)
{
    // Three starts give both changes: the second finds the state of a docked bar although it no
    // longer docks, and the third that of a fixed one although it docks again.
    for (const BOOL docks : {TRUE, FALSE, TRUE}) {
        auto* frame = new CZynFrameWnd;
        CZynToolBar bar, other;
        frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN, CRect(100, 100, 900, 800));
        frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
        for (CZynToolBar* each : {&bar, &other}) {
            each->Create(frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, each == &bar ? 801 : 802);
            each->InsertButton(CZynToolbarButton(1, -1, u"Open"));
            if (each == &bar && !docks) {
                frame->GetDockManager()->AddControlBar(each, FALSE);
                continue;
            }
            each->EnableDocking(CBRS_ALIGN_ANY);
            frame->GetDockManager()->DockControlBar(each);
        }
        frame->GetFrameSupport()->OnLoadFrame();
        frame->ShowWindow(SW_SHOW);
        test::Settle();
        EXPECT_TRUE(bar.IsWindowVisible() && !bar.IsFloating() && bar.IsHorizontal()) << docks;
        frame->SendMessage(WM_CLOSE);
    }
}

// Two layouts are stored from one running frame and put back into it without a restart. They
// differ in whether the second pane is a tab or floats, and in the icon size, which toolbars
// share.
TEST_F(ZynFrameSupportTest, UsersSwitchBetweenNamedLayouts)
{
    app.m_pszProfileName = _wcsdup(u"Layouts"); // as the start of a program does
    auto* frame = new ToolbarsFrame;
    CZynFrameSupport* support = frame->GetFrameSupport();
    CZynDockingControlBar panes[2];
    CEdit fields[2], document;
    for (int i = 0; i < 2; ++i) {
        panes[i].Create(u"Pane", frame, CRect(0, 0, 150, 100), TRUE, 300 + i, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
        panes[i].EnableDocking(CBRS_ALIGN_ANY);
        fields[i].Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 20), &panes[i], 1);
        // Gives the panes a child to pass the focus to, so a layout that activates them while
        // loading would take it from the document.
        panes[i].SetFocusChild(&fields[i]);
    }
    panes[0].DockToFrameWindow(CBRS_ALIGN_LEFT);
    panes[1].AttachToTabWnd(&panes[0], ZYN_DOCK_UNKNOWN);
    document.Create(WS_CHILD | WS_VISIBLE, CRect(300, 300, 350, 320), frame, 2);
    test::Settle();
    app.SaveState(u"Day", support);
    panes[1].FloatControlBar(CRect(900, 300, 1100, 500), ZYN_DOCK_UNKNOWN);
    CZynToolBar::SetLargeIcons(TRUE);
    test::Settle();
    app.SaveState(u"Evening", support);

    document.SetFocus();
    app.LoadState(u"Day", support);
    test::Settle();
    EXPECT_FALSE(panes[1].IsFloating());
    EXPECT_FALSE(CZynToolBar::IsLargeIcons());
    EXPECT_EQ(::GetFocus(), document.m_hWnd);
    app.LoadState(u"Evening", support);
    EXPECT_TRUE(panes[1].IsFloating());
    EXPECT_TRUE(CZynToolBar::IsLargeIcons());

    // Goes back to the docked layout first: if the removed one could still be loaded, the pane
    // would float again.
    app.LoadState(u"Day", support);
    app.CleanState(u"Evening");
    app.LoadState(u"Evening", support);
    EXPECT_FALSE(panes[1].IsFloating()); // nothing is left of it
    frame->DestroyWindow();
}

// A document's preview may be open when the program ends.
TEST_F(ZynFrameSupportTest, APreviewLeavesTheToolbarWithItsNumberInPlace)
{
    auto* frame = new ToolbarsFrame;
    const CRect place = frame->PlaceOf(1);
    CZynPrintPreviewToolBar preview;
    // Takes the id 702, which bars[1] has too. State is kept by id, so the preview's bar would
    // overwrite the toolbar's place if it were stored as well.
    preview.Create(frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, UINT(frame->bars[1].GetDlgCtrlID()));
    frame->SendMessage(WM_CLOSE);
    frame = new ToolbarsFrame;
    EXPECT_EQ(frame->PlaceOf(1), place);
    frame->DestroyWindow();
}

TEST_F(ZynFrameSupportTest, ToolbarsInPanesAndOpenDialogsLeaveThatOfTheFrameItsButtons)
{
    // The three toolbars are created without an id of their own and so share the default one. The
    // first round closes with them alive, and the second checks that the frame's bar still begins
    // with command 1 and has not got the 3 of the pane or the 2 of the dialog.
    for (int start = 0; start < 2; ++start) {
        auto* frame = new CZynFrameWnd;
        frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW, CRect(100, 100, 900, 800));
        CZynToolBar bar, inPane, other;
        bar.Create(frame);
        bar.InsertButton(CZynToolbarButton(1, -1, u"Open"));
        CZynDockingControlBar pane;
        pane.Create(u"Pane", frame, CRect(0, 0, 90, 90), TRUE, 70, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT);
        inPane.Create(&pane);
        inPane.InsertButton(CZynToolbarButton(3, -1, u"Sort"));
        frame->GetFrameSupport()->OnLoadFrame();
        EXPECT_EQ(bar.GetItemID(0), 1u);
        CZynDialog dialog;
        ASSERT_TRUE(dialog.Create(IDD_ABOUT, frame));
        other.Create(&dialog);
        other.InsertButton(CZynToolbarButton(2, -1, u"Find"));
        frame->SendMessage(WM_CLOSE);
    }
}

TEST_F(ZynFrameSupportTest, AToolbarWhoseCommandsAreAViewsKeepsWhatTheUserHasTakenOff)
{
    for (int start = 0; start < 2; ++start) {
        auto* frame = new CZynFrameWnd;
        frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW, CRect(100, 100, 900, 800));
        frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
        CWnd view;
        view.Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 90, 90), frame, AFX_IDW_PANE_FIRST);
        CZynToolBar bar;
        bar.Create(frame);
        for (const UINT id : {1, 2})
            bar.InsertButton(CZynToolbarButton(id, -1, u"Button"));
        bar.EnableDocking(CBRS_ALIGN_ANY);
        frame->GetDockManager()->DockControlBar(&bar);
        bar.SetOwner(&view);
        frame->GetFrameSupport()->OnLoadFrame();
        // The program inserts two buttons in each round. The first start shows both; one is taken
        // off before closing, so the second start has to end with one.
        EXPECT_EQ(bar.GetCount(), start == 0 ? 2 : 1);
        bar.RemoveButton(0);
        frame->SendMessage(WM_CLOSE);
    }
}

TEST_F(ZynFrameSupportTest, AFurtherWindowLeavesTheToolbarsOfTheFirstOneInPlace)
{
    auto *frame = new ToolbarsFrame, *further = new ToolbarsFrame;
    further->GetFrameSupport()->m_bSecondaryFrame = TRUE;
    further->bars[1].FloatControlBar(CRect(1000, 300, 1200, 400), ZYN_DOCK_UNKNOWN);
    const CRect place = frame->PlaceOf(1);
    // The further window closes last, so if it stored its toolbars, its floating one would replace
    // the docked one of the first.
    frame->SendMessage(WM_CLOSE);
    further->SendMessage(WM_CLOSE);
    frame = new ToolbarsFrame;
    EXPECT_EQ(frame->PlaceOf(1), place);
    frame->DestroyWindow();
}

TEST_F(ZynFrameSupportTest, ToolbarsComeBackWhenTheirNeighbourShrinks)
{
    auto* frame = new ToolbarsFrame;
    frame->bars[1].GetParentDockBar()->DockControlBarBefore(&frame->bars[1], &frame->bars[2]);
    test::Settle();
    const CRect place = frame->PlaceOf(2);
    ASSERT_EQ(place.top, frame->PlaceOf(1).top);
    // Labels widen bar 2 and then bar 1, which pushes bar 2 to the right. They go in the same
    // order, so bar 1 on the left shrinks last and bar 2 has to move back after its own change is
    // done.
    for (const BOOL labels : {TRUE, FALSE})
        for (const int bar : {2, 1})
            frame->bars[bar].EnableTextLabels(labels);
    EXPECT_EQ(frame->PlaceOf(2), place);
    frame->DestroyWindow();
}

TEST_F(ZynFrameSupportTest, ToolbarsShowTheirLabelsWhenTheyLieDown)
{
    auto* frame = new ToolbarsFrame;
    for (const int bar : {0, 1}) // the first one stands at the side
        frame->bars[bar].EnableTextLabels(TRUE);
    frame->GetDockManager()->DockControlBar(&frame->bars[0], AFX_IDW_DOCKBAR_TOP);
    test::Settle();
    EXPECT_EQ(frame->PlaceOf(0).Size(), frame->PlaceOf(1).Size());
    frame->DestroyWindow();
}

TEST_F(ZynFrameSupportTest, ToolbarsOfARowThatIsTooShortKeepTheirOrder)
{
    auto* frame = new ToolbarsFrame(20);
    // Puts bar 1 before bar 2 and then bar 3 before bar 1, so the row reads 3, 1, 2, which differs
    // from the order of the ids.
    for (const auto& [bar, next] : {std::pair(1, 2), std::pair(3, 1)})
        frame->bars[bar].GetParentDockBar()->DockControlBarBefore(&frame->bars[bar], &frame->bars[next]);
    test::Settle();
    const std::vector<CRect> places{frame->PlaceOf(1), frame->PlaceOf(2), frame->PlaceOf(3)};
    EXPECT_EQ(places[0].top, places[1].top);
    EXPECT_EQ(places[0].top, places[2].top);
    frame->SendMessage(WM_CLOSE);
    frame = new ToolbarsFrame(20);
    EXPECT_EQ((std::vector{frame->PlaceOf(1), frame->PlaceOf(2), frame->PlaceOf(3)}), places);
    frame->DestroyWindow();
}

TEST_F(ZynFrameSupportTest, ToolbarsTornOffMenusComeBackUnlessTheyWereHidden)
{
    CZynFrameWnd* frame = Start();
    for (int i = 0; i < 3; i++) {
        auto* bar = new CZynToolBar;
        ASSERT_TRUE(bar->Create(frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, UINT(6000 + i)));
        bar->SetWindowText(i == 2 ? u"Third" : u"Other");
        frame->GetFrameSupport()->AddTearOffBar(bar);
        if (i == 1)
            bar->ShowWindow(SW_HIDE);
    }
    frame->SendMessage(WM_CLOSE);

    frame = Start();
    std::vector<int> ids;
    // Start inserts no toolbars of its own, so those found here were made again from the stored
    // state. 6001 was hidden and is missing.
    CZynToolBar::ForEachToolBar([&](CZynToolBar& bar) { ids.push_back(bar.GetDlgCtrlID()); });
    EXPECT_EQ(ids, (std::vector{6000, 6002}));
    frame->DestroyWindow();
}

TEST_F(ZynFrameSupportTest, TheUsersToolbarsFillTheirRangeAndComeBack)
{
    CZynFrameWnd* frame = Start();
    CZynToolBar* first = frame->GetFrameSupport()->CreateNewToolbar(u"Mine");
    CZynToolBar* second = frame->GetFrameSupport()->CreateNewToolbar(u"Another");
    ASSERT_TRUE(first && second);
    CRect firstPlace, secondPlace;
    first->GetParentMiniFrame()->GetWindowRect(firstPlace);
    second->GetParentMiniFrame()->GetWindowRect(secondPlace);
    EXPECT_FALSE(CRect().IntersectRect(firstPlace, secondPlace)) << "both can be seen";
    // 0 says that no id is left, as 5000 and 5001 are both taken. Deleting the second toolbar
    // frees 5001 again.
    EXPECT_EQ(frame->GetFrameSupport()->GetFreeUserToolbarId(), 0u);
    EXPECT_TRUE(frame->GetFrameSupport()->DeleteToolbar(second));
    EXPECT_EQ(frame->GetFrameSupport()->GetFreeUserToolbarId(), 5001u);
    frame->SendMessage(WM_CLOSE);

    frame = Start();
    CZynBaseControlBar* back = frame->GetControlBar(5000);
    ASSERT_TRUE(back);
    CString name;
    back->GetWindowText(name);
    EXPECT_EQ(name, u"Mine");
    EXPECT_EQ(frame->GetControlBar(5001), nullptr);
    frame->DestroyWindow();
}

TEST_F(ZynFrameSupportTest, KeysOfTheProgramWorkAfterAClickOnAToolbarsTab)
{
    CZynFrameWnd* frame = Start();
    CZynTabbedToolbar tabbed;
    CZynToolBar bar;
    tabbed.Create(frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, 20);
    bar.Create(&tabbed, WS_CHILD | WS_VISIBLE | CBRS_TOP, 21);
    bar.InsertButton(CZynToolbarEditBoxButton(100, -1, 60));
    tabbed.AddTab(&bar, TRUE, TRUE);
    tabbed.AdjustLayout();
    BOOL reachesProgram = FALSE;
    // The focus is on the toolbar's own window and not on the field in it, as after a click on its
    // tab. A key pressed there has nowhere to be typed and belongs to the program.
    bar.SetFocus();
    ASSERT_EQ(::GetFocus(), bar.m_hWnd);
    frame->GetFrameSupport()->ProcessKeyboard('N', &reachesProgram);
    EXPECT_TRUE(reachesProgram);
    ::SetFocus(bar.GetButton(0)->GetHwnd());
    frame->GetFrameSupport()->ProcessKeyboard('N', &reachesProgram);
    EXPECT_FALSE(reachesProgram) << "it is typed into the field";
    frame->DestroyWindow();
}
