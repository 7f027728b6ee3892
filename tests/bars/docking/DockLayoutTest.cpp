/*
 * Checks that a docking layout survives being stored and read back. A typical test builds a frame
 * with panes, rearranges them, calls SaveState under a registry key, destroys the frame, builds
 * the same panes anew, and calls LoadState and then ApplyLoadedLayout. The outcome is compared
 * either as the text from Program::Places or through the state of single panes. The stored layout
 * is the only thing handed from one run to the next, so a run that loads depends on what an
 * earlier one saved under the same key.
 */
#include <map>
#include <memory>
#include <utility>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynDockingCBWrapper.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/ZynTabbedControlBar.h"
#include "bars/docking/ZynAutoHideToolBar.h"
#include "bars/docking/ZynBarContainerManager.h"
#include "core/ZynRegistry.h"
#include "menus/ZynBaseTabWnd.h"
#include "platform/host/MemoryDesktop.h"
#include "support/DockFrame.h"
#include "support/Support.h"

namespace
{

using namespace test;

// Ends in a backslash because the name of the subkey is appended directly: Stored opens
// SOFTWARE\Test\ZynDockManager-0. Several tests share this key, so a test has to save its own
// layout before it loads one.
constexpr LPCTSTR Profile = u"SOFTWARE\\Test\\";

// A start of the program: the same panes, at the places that its code gives them.
struct Program {
    // Odd ids go to the left and even ones to the right, so 101, 103, 105, 107, 109 and 111 are
    // neighbours on one side and 102 to 110 on the other. Tests choose their ids by this. Only 106
    // and 107 get CBRS_FLOAT_MULTI, as Arrange joins them in one floating frame.
    Program()
    {
        for (UINT id = 101; id <= 111; ++id) {
            const DWORD alignment = id % 2 ? CBRS_ALIGN_LEFT : CBRS_ALIGN_RIGHT;
            CString name;
            name.Format(u"Pane %u", id);
            panes[id] = frame->AddPane(name, id, alignment, CSize(60, 120),
                                       id == 106 || id == 107 ? DWORD(CBRS_FLOAT_MULTI) : 0);
        }
    }
    // The frame is ended by DestroyWindow, with no delete here. Tests put a Program in its own
    // block so that the old frame is gone before the next start.
    ~Program() { frame->DestroyWindow(); }

    // Where every pane is, to be compared. Tabs stand where their tabbed pane is.
    std::string Places()
    {
        // Builds one line for each pane in ascending id, because the map is sorted, so two texts
        // are equal only if each pane is in the same state. A tab gives, for example, "first tab
        // on top 108 docked ...", with the place supplied by the frame.
        std::string places;
        for (auto& [id, tab] : panes) {
            CZynDockingControlBar* pane = tab;
            // Whether the tab is the first and whether it is on top is noted before the variable
            // is switched to the tabbed pane. From there on the rectangle and the state are those
            // of the tabbed pane, so tabs of one group differ only in the prefix and the id.
            if (pane->IsTabbed()) {
                CZynBaseTabbedBar* tabbed = pane->GetParentTabbedBar();
                places += (tabbed->GetTabBar(0) == pane ? "first tab " : "tab ") +
                          std::string(pane->IsWindowVisible() ? "on top " : "");
                pane = tabbed;
            }
            CRect rect;
            pane->GetWindowRect(rect);
            // The first condition that holds wins. A pinned pane that isn't visible is therefore
            // hidden at the edge and not closed, and one in a mini frame counts as floating with
            // others only if IsFloating denies that it floats by itself. For a pinned pane only
            // the width is compared, not its position.
            places += std::to_string(id) +
                      (pane->IsAutoHideMode()       ? " hidden at the edge, as wide as " + std::to_string(rect.Width())
                       : !pane->IsWindowVisible()   ? " closed"
                       : pane->IsFloating()         ? " floats " + DockFrame::Text(rect)
                       : pane->GetParentMiniFrame() ? " floats with others " + DockFrame::Text(rect)
                                                    : " docked " + frame->PlaceOf(*pane)) +
                      "\n";
        }
        return places;
    }
    // Gives the raw bytes of the saved layout, or an empty vector if the key or the value can't be
    // read. Read leaves an array that the caller has to free, hence the copy and the delete[].
    std::vector<BYTE> Stored()
    {
        CZynRegistryHolder holder;
        CZynRegistry& registry = holder.GetRegistry();
        BYTE* bytes = nullptr;
        UINT size = 0;
        if (!registry.Open(CString(Profile) + u"ZynDockManager-0") ||
            !registry.Read(u"DockingCBAndSliders", &bytes, &size))
            return {};
        std::vector<BYTE> data(bytes, bytes + size);
        delete[] bytes;
        return data;
    }
    // Produces each kind of place that Places can tell apart: 101 floats alone, 102 is closed, 103
    // and 104 are docked side by side, 105 is pinned, 106 and 107 float together, 108 and 109 are
    // docked tabs, 110 and 111 floating ones.
    void Arrange()
    {
        CZynDockManager& manager = *frame->GetDockManager();
        panes[101]->FloatControlBar(CRect(1000, 200, 1200, 500), ZYN_DOCK_UNKNOWN);
        panes[102]->Hide();
        manager.DockControlBar(panes[103], AFX_IDW_DOCKBAR_BOTTOM);
        panes[104]->DockToControlBar(panes[103], CBRS_ALIGN_RIGHT);
        panes[105]->ToggleAutoHide();
        panes[105]->CWnd::SetWindowPos(nullptr, 0, 0, 500, 300, SWP_NOMOVE | SWP_NOZORDER); // more than docked ones get
        panes[106]->FloatControlBar(CRect(1000, 600, 1300, 900), ZYN_DOCK_UNKNOWN);
        panes[108]->AttachToTabWnd(panes[109], ZYN_DOCK_UNKNOWN, FALSE);
        panes[110]->AttachToTabWnd(panes[111], ZYN_DOCK_UNKNOWN, TRUE);
        panes[110]->GetParentTabbedBar()->FloatControlBar(CRect(1400, 200, 1600, 400), ZYN_DOCK_UNKNOWN);
        Settle();
        // The cursor must be in place before AddControlBarAtCursor is called. 1290, 700 lies
        // inside the rectangle 1000,600,1300,900 given to 106, ten from its right border.
        Move(nullptr, 1290, 700);
        auto* group = dynamic_cast<CZynMultiMiniFrameWnd*>(panes[106]->GetParentMiniFrame());
        // A failing ASSERT returns from Arrange only; the test that called it goes on. It also
        // needs a function that returns void.
        ASSERT_TRUE(group);
        EXPECT_FALSE(group->AddControlBarAtCursor(panes[107]));
        Settle();
    }

    // Created before the constructor's body runs, which needs it to add the panes.
    DockFrame* frame = new DockFrame;
    std::map<UINT, CZynDockingControlBar*> panes;
};

// Stores one of each kind of place, starts again and expects the same text, the same window on
// top, and the same bytes when the layout is stored again.
TEST(DockLayoutTest, ComesBackAsItWas)
{
    std::string places;
    {
        Program program;
        program.Arrange();
        program.panes[101]->GetParentMiniFrame()->BringWindowToTop(); // the first that floated
        places = program.Places();
        ASSERT_TRUE(program.frame->GetDockManager()->SaveState(Profile));
    }
    Settle();
    Program program;
    // If a fresh program already looked like the arranged one, the comparison after loading would
    // prove nothing.
    ASSERT_NE(program.Places(), places);
    ASSERT_TRUE(program.frame->GetDockManager()->LoadState(Profile));
    // FALSE is the answer after a layout was loaded and applied. BrokenDataLeavesNothingBehind
    // expects TRUE where LoadState has failed, so the result mustn't be read as plain success.
    EXPECT_FALSE(program.frame->GetDockManager()->ApplyLoadedLayout());
    Settle();
    EXPECT_EQ(program.Places(), places);
    // Places doesn't contain the stacking order, so it is checked apart. The walk goes from the
    // topmost window downwards past invisible ones, and the first visible one has to be the frame
    // of 101, which was raised before saving.
    HWND top = ::GetTopWindow(nullptr);
    while (!::IsWindowVisible(top)) // tooltips
        top = ::GetWindow(top, GW_HWNDNEXT);
    EXPECT_EQ(top, program.panes[101]->GetParentMiniFrame()->m_hWnd);
    // Saving twice with no change between must give identical bytes, so nothing grows or shifts
    // from one save to the next.
    ASSERT_TRUE(program.frame->GetDockManager()->SaveState(Profile));
    const std::vector<BYTE> stored = program.Stored();
    program.frame->GetDockManager()->SaveState(Profile);
    EXPECT_EQ(program.Stored(), stored);
}

// Tabs show the window that a pane wraps, but it is the pane that the layout knows.
TEST(DockLayoutTest, WrappedWindowsComeBackAsTabs)
{
    // The inner loop runs the arranging pass first and the reading pass second, as the second
    // loads what the first has saved. This is done once for docked tabs and once for floating
    // ones, four passes in all.
    for (const bool floating : {false, true})
        for (const bool restarted : {false, true}) {
            SCOPED_TRACE(std::string(floating ? "floating " : "docked ") + (restarted ? "read" : "stored"));
            auto* frame = new DockFrame;
            // Panes and wrapped windows are local to the pass, so the frame is destroyed at its
            // end, while these objects still exist.
            CZynDockingCBWrapper panes[3];
            CWnd wrapped[3];
            for (UINT n = 0; n < 3; n++) {
                panes[n].Create(u"Pane", frame, CRect(0, 0, 150, 120), TRUE, 101 + n,
                                WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT | CBRS_FLOAT_MULTI);
                wrapped[n].Create(u"Static", u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 9, 9), &panes[n], 1);
                panes[n].SetWrappedWindow(&wrapped[n]);
                panes[n].EnableDocking(CBRS_ALIGN_ANY);
                frame->GetDockManager()->DockControlBar(&panes[n]);
            }
            if (restarted) {
                // Here the panes are only docked one after another; that 0 and 2 are tabs, and
                // whether they float, has to come from the stored layout.
                EXPECT_TRUE(frame->GetDockManager()->LoadState(Profile));
                frame->GetDockManager()->ApplyLoadedLayout();
            } else {
                panes[2].AttachToTabWnd(&panes[0], ZYN_DOCK_UNKNOWN, TRUE);
                if (floating)
                    panes[0].GetParentTabbedBar()->FloatControlBar(CRect(1000, 200, 1200, 500), ZYN_DOCK_UNKNOWN);
            }
            Settle();
            // Pane 1 was docked between the other two and must stay out of their tabs.
            EXPECT_FALSE(panes[1].IsTabbed());
            CZynBaseTabbedBar* tabs = panes[0].GetParentTabbedBar();
            EXPECT_TRUE(tabs);
            EXPECT_EQ(tabs, panes[2].GetParentTabbedBar());
            // Both sides are truth values: a mini frame must be there exactly when the tabs were
            // floated. Testing the pointer first lets a missing tabbed pane show up as a failed
            // expectation instead of a crash.
            EXPECT_EQ(tabs && tabs->GetParentMiniFrame(TRUE), floating);
            EXPECT_TRUE(wrapped[2].IsWindowVisible());
            if (!restarted) {
                EXPECT_TRUE(frame->GetDockManager()->SaveState(Profile));
            }
            frame->DestroyWindow();
        }
}

// Pinned or not, also when the program has known them before.
TEST(DockLayoutTest, PanesOfAnotherVersionAreTabsOfTheSameNeighbour)
{
    // A key of its own, so that the first start below doesn't pick up a layout that another test
    // saved under Profile.
    constexpr LPCTSTR versions = u"SOFTWARE\\Test\\Versions\\";
    // One run of a program that does or doesn't have the new pane. The new pane is first made a
    // tab of the old one, then a stored layout is applied if there is one. The callback gets the
    // new pane if it exists, otherwise the old one, and since saving comes after it, its changes
    // are what the next run finds.
    const auto start = [](bool hasNew, const std::function<void(DockFrame&, CZynDockingControlBar&)>& use) {
        auto* frame = new DockFrame;
        CZynDockingControlBar* pane = frame->AddPane(u"Old", 101, CBRS_ALIGN_LEFT, CSize(60, 120));
        CZynDockingControlBar* fresh = hasNew ? frame->AddPane(u"New", 102, CBRS_ALIGN_LEFT, CSize(60, 120)) : nullptr;
        if (fresh)
            fresh->AttachToTabWnd(pane, ZYN_DOCK_UNKNOWN, FALSE);
        if (frame->GetDockManager()->LoadState(versions))
            frame->GetDockManager()->ApplyLoadedLayout();
        Settle();
        use(*frame, fresh ? *fresh : *pane);
        EXPECT_TRUE(frame->GetDockManager()->SaveState(versions));
        frame->DestroyWindow();
    };
    // The first run stores Old at the right although it is created at the left. A later position
    // at the right can thus only come from the layout.
    start(false, [](DockFrame& frame, CZynDockingControlBar& pane) {
        frame.GetDockManager()->DockControlBar(&pane, AFX_IDW_DOCKBAR_RIGHT);
    });
    // In the first round New meets a layout saved by a program without it and must become a tab of
    // Old at the right. The run after that drops New again and pins Old, so in the second round
    // New must be pinned as well.
    for (const bool pinned : {false, true}) {
        SCOPED_TRACE(pinned);
        start(true, [&](DockFrame& frame, CZynDockingControlBar& fresh) {
            EXPECT_EQ(fresh.IsTabbed(), !pinned);
            EXPECT_EQ(fresh.IsAutoHideMode(), pinned);
            // Old and New are created at the left and 60 wide; a left border beyond 400 means that
            // they have moved to the other side.
            EXPECT_GT(frame.RectOf(fresh).left, 400);
        });
        start(false, [](DockFrame& frame, CZynDockingControlBar& pane) {
            EXPECT_GT(frame.RectOf(pane).left, 400);
            pane.SetAutoHideMode(TRUE, CBRS_ALIGN_RIGHT, nullptr, FALSE);
            EXPECT_TRUE(pane.IsAutoHideMode());
        });
    }
}

TEST(DockLayoutTest, PanesOfAnotherVersionStandBesideTheSameNeighbour)
{
    constexpr LPCTSTR versions = u"SOFTWARE\\Test\\Beside\\";
    // The first run stores a layout with two panes, the second meets it with two more that it
    // doesn't know, and the third loads one that knows all four.
    for (const bool hasNew : {false, true, true}) {
        auto* frame = new DockFrame;
        CZynDockingControlBar* panes[4] = {};
        for (UINT n = 0; n < (hasNew ? 4 : 2); n++)
            panes[n] = frame->AddPane(u"Pane", 101 + n, CBRS_ALIGN_LEFT, CSize(60, 120));
        if (hasNew) {
            // The program's own wish is a column of panes 0, 2 and 3. The layout moves pane 0 to
            // the right, and the new ones have to follow it there in the same order.
            panes[2]->DockToControlBar(panes[0], CBRS_ALIGN_BOTTOM);
            panes[3]->DockToControlBar(panes[2], CBRS_ALIGN_BOTTOM);
        }
        frame->ShowWindow(SW_HIDE); // as while a program starts
        if (frame->GetDockManager()->LoadState(versions))
            frame->GetDockManager()->ApplyLoadedLayout();
        else
            frame->GetDockManager()->DockControlBar(panes[0], AFX_IDW_DOCKBAR_RIGHT);
        frame->ShowWindow(SW_SHOW);
        Settle();
        for (int n = 2; hasNew && n < 4; n++) {
            EXPECT_EQ(frame->RectOf(*panes[n]).left, frame->RectOf(*panes[0]).left);
            // Pane 2 is measured against pane 0 and pane 3 against pane 2, which proves the order
            // from top to bottom.
            EXPECT_GE(frame->RectOf(*panes[n]).top, frame->RectOf(*panes[n == 2 ? 0 : 2]).bottom);
        }
        EXPECT_GT(frame->RectOf(*panes[0]).left, 400);
        // Pane 1 has no new neighbour and must stay at the left.
        EXPECT_LT(frame->RectOf(*panes[1]).left, 400);
        EXPECT_TRUE(frame->GetDockManager()->SaveState(versions));
        frame->DestroyWindow();
    }
}

TEST(DockLayoutTest, PanesPinnedToTheirEdgeReturnBetweenTheSamePanes)
{
    std::string places;
    {
        Program program;
        program.panes[105]->AttachToTabWnd(program.panes[103], ZYN_DOCK_UNKNOWN, TRUE);
        Settle();
        // Noted after the tabs are made but before anything is pinned, so this is the state that
        // unpinning has to bring back.
        places = program.Places();
        // Pins the tabbed pane as a whole, so 103 and 105 go to the edge together.
        program.panes[103]->GetParentTabbedBar()->ToggleAutoHide();
        for (UINT id : {111, 104, 101})
            program.panes[id]->ToggleAutoHide();
        ASSERT_TRUE(program.frame->GetDockManager()->SaveState(Profile));
    }
    Settle();
    Program program;
    ASSERT_TRUE(program.frame->GetDockManager()->LoadState(Profile));
    program.frame->GetDockManager()->ApplyLoadedLayout();
    // Unpinned in another order than they were pinned. 103 isn't listed, since unpinning 105 has
    // to bring back both tabs.
    for (UINT id : {105, 104, 101, 111})
        program.panes[id]->ToggleAutoHide();
    Settle();
    EXPECT_EQ(program.Places(), places);
}

TEST(DockLayoutTest, FloatingPanesReturnBetweenTheSamePanes)
{
    // The first element names its type because the type of the list is deduced from it. The cases
    // are one pane on either side, three neighbours that leave out of order, and one pane from
    // each side.
    for (const std::vector<UINT>& ids : {std::vector<UINT>{101}, {104}, {109, 103, 105}, {102, 101}}) {
        std::string places;
        {
            Program program;
            // Taken while everything is still docked. The saved layout shows the panes floating,
            // so their docked places can only come from what is stored along with them.
            places = program.Places();
            for (UINT id : ids)
                program.panes[id]->FloatControlBar(CRect(1000, 200, 1200, 500), ZYN_DOCK_UNKNOWN);
            ASSERT_TRUE(program.frame->GetDockManager()->SaveState(Profile));
        }
        Settle();
        Program program;
        // After the first round the panes are docked again. The second load has to make them float
        // once more, which the assertion on the mini frame checks, and their way back must still
        // be known.
        for (int load = 0; load < 2; ++load) { // when the program starts, and once more after a full screen
            ASSERT_TRUE(program.frame->GetDockManager()->LoadState(Profile));
            program.frame->GetDockManager()->ApplyLoadedLayout();
            for (UINT id : ids) {
                ASSERT_TRUE(program.panes[id]->GetParentMiniFrame(TRUE));
                program.panes[id]->GetParentMiniFrame(TRUE)->DockToRecentPos();
                Settle();
            }
            EXPECT_EQ(program.Places(), places) << ids[0];
        }
    }
}

TEST(DockLayoutTest, FloatingPanesReturnBesideThoseThatTookTheirRoom)
{
    // Each member of both pairs floats in turn: 101 above 103, and 102 left of 104. The one that
    // stays takes the free room, so the returning pane has to share it again on the correct side.
    for (UINT id : {101, 103, 102, 104}) {
        std::string places;
        {
            Program program;
            program.panes[103]->DockToControlBar(program.panes[101], CBRS_ALIGN_BOTTOM);
            program.panes[104]->DockToControlBar(program.panes[102], CBRS_ALIGN_RIGHT);
            Settle();
            places = program.Places();
            program.panes[id]->FloatControlBar(CRect(1000, 200, 1200, 500), ZYN_DOCK_UNKNOWN);
            ASSERT_TRUE(program.frame->GetDockManager()->SaveState(Profile));
        }
        Settle();
        Program program;
        ASSERT_TRUE(program.frame->GetDockManager()->LoadState(Profile));
        program.frame->GetDockManager()->ApplyLoadedLayout();
        program.panes[id]->GetParentMiniFrame(TRUE)->DockToRecentPos();
        Settle();
        EXPECT_EQ(program.Places(), places) << id;
    }
}

TEST(DockLayoutTest, ClosedPanesComeBackInTheirSize)
{
    for (UINT id : {101, 103}) {
        int height;
        {
            Program program;
            program.panes[103]->DockToControlBar(program.panes[101], CBRS_ALIGN_BOTTOM);
            // Dragging down by 445 - 295 = 150 changes how 101 and 103 share their column, so a
            // default height can't pass for the stored one.
            Drag(program.frame->m_hWnd, CPoint(30, 295), CPoint(30, 445));
            // Read after the drag and before Hide, while the pane still has its height in the
            // layout.
            height = program.frame->RectOf(*program.panes[id]).Height();
            program.panes[id]->Hide();
            ASSERT_TRUE(program.frame->GetDockManager()->SaveState(Profile));
        }
        Settle();
        Program program;
        ASSERT_TRUE(program.frame->GetDockManager()->LoadState(Profile));
        program.frame->GetDockManager()->ApplyLoadedLayout();
        program.panes[id]->ShowControlBar(TRUE, FALSE, FALSE);
        Settle();
        // A difference of up to 3 is accepted, as the comparison is about the share of the room
        // and not the exact pixel.
        EXPECT_NEAR(program.frame->RectOf(*program.panes[id]).Height(), height, 3) << id;
    }
}

TEST(DockLayoutTest, PanesThatLeftTheirGroupOneByOneReturnIntoIt)
{
    // One way to take panes out of a group of 101 and 103. isPinned chooses between pinning and
    // floating, asTabs between tabs and one above the other, and order applies to leaving as well
    // as to returning.
    struct Way {
        const char* name;
        bool isPinned, asTabs;
        std::vector<UINT> order;
    };
    // Six ways, each with and without a restart, make twelve cases. Where both leave, the first to
    // go is also the first to return, so it comes back while its partner is still away and must
    // leave the right place for it.
    for (const Way& way : {Way{"one pinned", true, false, {101}}, Way{"both pinned", true, false, {101, 103}},
                           Way{"both pinned, the lower one first", true, false, {103, 101}},
                           Way{"both floating", false, false, {103, 101}}, Way{"one tab", false, true, {103}},
                           Way{"both tabs", false, true, {101, 103}}})
        for (const bool restarted : {false, true}) {
            SCOPED_TRACE(std::string(way.name) + (restarted ? " after a restart" : ""));
            // Held by pointer so that the program can be ended and started again in the middle of
            // a case.
            auto program = std::make_unique<Program>();
            if (way.asTabs)
                program->panes[103]->AttachToTabWnd(program->panes[101], ZYN_DOCK_UNKNOWN, TRUE);
            else
                program->panes[103]->DockToControlBar(program->panes[101], CBRS_ALIGN_BOTTOM);
            Settle();
            const std::string places = program->Places();
            for (UINT id : way.order)
                if (way.isPinned)
                    program->panes[id]->ToggleAutoHide();
                else
                    program->panes[id]->FloatControlBar(CRect(1000, 200, 1200, 500), ZYN_DOCK_UNKNOWN);
            Settle();
            if (restarted) {
                ASSERT_TRUE(program->frame->GetDockManager()->SaveState(Profile));
                // The old program must end before the new one is made. Assigning the new one
                // directly would build its frame while the old one still stands.
                program.reset();
                Settle();
                program = std::make_unique<Program>();
                ASSERT_TRUE(program->frame->GetDockManager()->LoadState(Profile));
                program->frame->GetDockManager()->ApplyLoadedLayout();
            }
            for (UINT id : way.order) {
                if (way.isPinned)
                    program->panes[id]->ToggleAutoHide();
                else
                    program->panes[id]->GetParentMiniFrame(TRUE)->DockToRecentPos();
                Settle();
            }
            EXPECT_EQ(program->Places(), places);
        }
}

TEST(DockLayoutTest, FloatingAndPinnedPanesReturnBetweenEachOther)
{
    std::string places;
    // The panes leave over several runs. Run 0 pins 102 and 104, floats 106 and closes it. Run 1
    // floats 108 on top of the loaded layout. Run 2 unpins 102 and 104, shows 106 again, and then
    // docks 106 and 108. All of them belong to the right side.
    for (int run = 0; run < 3; ++run) {
        Program program;
        CZynDockManager& manager = *program.frame->GetDockManager();
        const auto load = [&] {
            ASSERT_TRUE(manager.LoadState(Profile));
            manager.ApplyLoadedLayout();
        };
        if (run == 0)
            places = program.Places();
        else
            load();
        // ToggleAutoHide pins in run 0 and unpins in run 2; run 1 leaves both pinned, so that
        // state has to survive a load and a save.
        if (run != 1) // and back
            for (UINT id : {102, 104})
                program.panes[id]->ToggleAutoHide();
        if (run < 2) // the second one while the first still floats
            program.panes[run ? 108 : 106]->FloatControlBar(CRect(1000, 200, 1200, 500), ZYN_DOCK_UNKNOWN);
        // Shows 106 only in run 2. Until then it is stored twice as a closed pane that was
        // floating.
        program.panes[106]->ShowControlBar(run == 2, FALSE, FALSE);
        ASSERT_TRUE(manager.SaveState(Profile));
        if (run < 2)
            continue;
        load(); // as after a full screen
        for (UINT id : {106, 108})
            program.panes[id]->GetParentMiniFrame(TRUE)->DockToRecentPos();
        Settle();
        EXPECT_EQ(program.Places(), places);
    }
}

TEST(DockLayoutTest, TabsThatLeftOneByOneReturnToTheirTabs)
{
    // The first two steps take the tabs out, the last two bring them back, once in the same order
    // and once in reverse.
    for (const std::vector<UINT>& order : {std::vector<UINT>{101, 103, 101, 103}, {101, 103, 103, 101}}) {
        Program program;
        program.panes[103]->AttachToTabWnd(program.panes[101], ZYN_DOCK_UNKNOWN, TRUE);
        Settle();
        CRect place, rect;
        program.panes[101]->GetParentTabbedBar()->GetWindowRect(place);
        for (size_t step = 0; step < 4; ++step) {
            CZynDockingControlBar* pane = program.panes[order[step]];
            if (step < 2)
                pane->FloatControlBar(CRect(1000, 200, 1200, 500), ZYN_DOCK_UNKNOWN);
            else
                pane->GetParentMiniFrame(TRUE)->DockToRecentPos();
            Settle();
        }
        CZynBaseTabbedBar* tabs = program.panes[101]->GetParentTabbedBar();
        // Both must share one tabbed pane again. It is compared with the current parent and not
        // with the one from the start, which may have been replaced.
        ASSERT_TRUE(tabs && tabs == program.panes[103]->GetParentTabbedBar());
        tabs->GetWindowRect(rect);
        // Only the corner is compared, not the size.
        EXPECT_EQ(rect.TopLeft(), place.TopLeft());
    }
}

TEST(DockLayoutTest, PagesThatWereTakenOutReturnToTheirTabs)
{
    auto* frame = new DockFrame;
    CZynDockManager& manager = *frame->GetDockManager();
    CZynTabbedControlBar tabs;
    tabs.Create(u"Pages", frame, CRect(0, 0, 200, 200), TRUE, 300, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT,
                ZYN_TABS_REGULAR, ZYN_BAR_ALL & ~ZYN_BAR_FLOAT);
    manager.DockControlBar(&tabs);
    CZynDockingControlBar* pages[] = {frame->AddPane(u"Day", 301, 0), frame->AddPane(u"Week", 302, 0)};
    for (CZynDockingControlBar* page : pages)
        tabs.AddTab(page);
    // Saved while both pages are inside, so loading it in the same run has to fetch Day back from
    // its own floating frame.
    manager.SaveState(Profile);
    tabs.FloatTab(pages[0], 0);
    Settle();
    ASSERT_TRUE(pages[0]->IsFloating());
    ASSERT_TRUE(manager.LoadState(Profile));
    manager.ApplyLoadedLayout();
    EXPECT_EQ(tabs.GetTabBar(0), pages[0]);
    // Day has to be the first tab again but behind Week, although it was the one moved last.
    EXPECT_TRUE(pages[1]->IsWindowVisible() && !pages[0]->IsWindowVisible());
    frame->DestroyWindow();
}

TEST(DockLayoutTest, PagesComeBackAsTheyWereLeft)
{
    // The first pass arranges the pages and saves, the second creates them in their original panes
    // and loads. Both go through the same checks, so the loaded result is measured against the
    // arranged one.
    for (const bool isRestart : {false, true}) {
        SCOPED_TRACE(isRestart);
        auto* frame = new DockFrame;
        CZynDockManager& manager = *frame->GetDockManager();
        CZynTabbedControlBar plans, reports;
        for (CZynTabbedControlBar* tabs : {&plans, &reports}) {
            tabs->Create(u"Pages", frame, CRect(0, 0, 200, 200), TRUE, tabs == &plans ? 300 : 310,
                         WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT | CBRS_FLOAT_MULTI);
            tabs->EnableDocking(CBRS_ALIGN_ANY);
            manager.DockControlBar(tabs);
        }
        CZynDockingControlBar *day = frame->AddPane(u"Day", 301, 0), *week = frame->AddPane(u"Week", 302, 0);
        for (CZynDockingControlBar* page : {day, week, frame->AddPane(u"Year", 303, 0)})
            plans.AddTab(page);
        reports.AddTab(frame->AddPane(u"Sales", 311, 0));
        if (isRestart) {
            EXPECT_TRUE(manager.LoadState(Profile));
            manager.ApplyLoadedLayout();
        } else {
            // Day leaves plans, joins reports next to Sales, and then plans floats with Week and
            // Year.
            plans.FloatTab(day, 0);
            day->AttachToTabWnd(&reports, ZYN_DOCK_UNKNOWN, TRUE);
            plans.FloatControlBar(CRect(1000, 200, 1200, 500), ZYN_DOCK_UNKNOWN);
            ASSERT_EQ(manager.FindBarById(302, TRUE), week); // its command hides it
            week->ShowControlBar(FALSE, FALSE, FALSE);
        }
        Settle();
        // The one mini frame is that of plans. The frame in which Day floated for a moment must be
        // gone and mustn't come back with the layout.
        EXPECT_EQ(manager.GetMiniFrames().GetCount(), 1);
        EXPECT_TRUE(plans.GetParentMiniFrame() && plans.GetTabBar(1)->IsWindowVisible());
        // Week is hidden but still counts as a tab, so Week and Year make two, and Year at index 1
        // is the visible one.
        EXPECT_EQ(plans.GetTabsNum(), 2);
        EXPECT_FALSE(week->IsVisible());
        EXPECT_EQ(reports.GetTabBar(1), day);
        EXPECT_TRUE(day->IsWindowVisible());
        manager.SaveState(Profile);
        frame->DestroyWindow();
    }
}

// A day and a week in one pane
static std::pair<CZynDockingControlBar*, CZynDockingControlBar*> DockPages(DockFrame& frame, CZynTabbedControlBar& tabs)
{
    // Day becomes the first tab and Week the second. The tabbed pane belongs to the caller, and
    // the tests destroy the frame before it goes out of scope.
    tabs.Create(u"Pages", &frame, CRect(0, 0, 200, 200), TRUE, 300, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT);
    tabs.EnableDocking(CBRS_ALIGN_ANY);
    frame.GetDockManager()->DockControlBar(&tabs);
    const std::pair pages(frame.AddPane(u"Day", 301, 0), frame.AddPane(u"Week", 302, 0));
    tabs.AddTab(pages.first);
    tabs.AddTab(pages.second);
    return pages;
}

TEST(DockLayoutTest, PinnedPagesReturnToTheirPaneInTheNextRun)
{
    // Only the first pass pins the pane; in the second, the pinned state must come from the
    // layout.
    for (const bool isRestart : {false, true}) {
        auto* frame = new DockFrame;
        CZynDockManager& manager = *frame->GetDockManager();
        CZynTabbedControlBar tabs;
        const auto [day, week] = DockPages(*frame, tabs);
        if (isRestart) {
            EXPECT_TRUE(manager.LoadState(Profile));
            manager.ApplyLoadedLayout();
        } else {
            tabs.ToggleAutoHide();
        }
        Pass(1000);
        EXPECT_TRUE(day->IsAutoHideMode());
        tabs.ShowControlBar(TRUE, FALSE, FALSE);
        EXPECT_TRUE(day->IsSlidOut() || week->IsSlidOut());
        // Has to come before unpinning, because the next pass expects to load pinned pages.
        manager.SaveState(Profile);
        // Unpinning one page must bring both back, and into the original pane, not a newly made
        // one.
        day->ToggleAutoHide();
        EXPECT_EQ(day->GetParentTabbedBar(), &tabs);
        EXPECT_EQ(week->GetParentTabbedBar(), &tabs);

        // With both pages closed, showing the pane has to open at least one of them.
        for (CZynDockingControlBar* page : {day, week})
            page->ShowControlBar(FALSE, FALSE, FALSE);
        tabs.ShowControlBar(TRUE, FALSE, FALSE); // not an empty pane
        EXPECT_TRUE(day->IsWindowVisible() || week->IsWindowVisible());
        frame->DestroyWindow();
    }
}

TEST(DockLayoutTest, APageThatIsAloneInItsPaneComesBackWithItsLayout)
{
    auto* frame = new DockFrame;
    CZynDockManager& manager = *frame->GetDockManager();
    CZynTabbedControlBar tabs;
    const auto [day, week] = DockPages(*frame, tabs);
    day->ShowControlBar(FALSE, FALSE, FALSE);
    tabs.ToggleAutoHide();
    // Stores two layouts from the same run, one with Day closed and one with Day open, each under
    // its own key.
    for (const bool isOpen : {false, true}) {
        day->ShowControlBar(isOpen, FALSE, FALSE);
        manager.SaveState(isOpen ? u"SOFTWARE\\Open\\" : u"SOFTWARE\\Closed\\");
    }
    // Day is open when this loop starts, so the first load has to close it and the second to open
    // it; neither can succeed by doing nothing.
    for (const bool isOpen : {false, true}) {
        ASSERT_TRUE(manager.LoadState(isOpen ? u"SOFTWARE\\Open\\" : u"SOFTWARE\\Closed\\"));
        manager.ApplyLoadedLayout();
        Settle();
        EXPECT_EQ(day->IsWindowVisible(), isOpen);
    }
    frame->DestroyWindow();
}

TEST(DockLayoutTest, PagesInAnotherPaneAreStillHeardAndReturnWithTheirLayout)
{
    struct Listener : DockFrame {
        // Notes the low word of each command that reaches the frame, which for a control's
        // notification is its id, and then passes it on.
        BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
        {
            heard = LOWORD(wParam);
            return DockFrame::OnCommand(wParam, lParam);
        }
        int heard = 0;
    };
    auto* frame = new Listener;
    CZynDockManager& manager = *frame->GetDockManager();
    CZynTabbedControlBar tabs;
    const auto [day, week] = DockPages(*frame, tabs);
    // Must be set before AddTab, as the edit control is a plain window and no docking pane.
    tabs.GetTabWnd()->m_bWrapWindows = TRUE;
    CEdit edit;
    edit.Create(WS_CHILD | WS_VISIBLE, CRect(), &tabs, 303);
    tabs.AddTab(&edit);
    // The layout to return to is the one in which the pages are still in their own pane.
    manager.SaveState(Profile);

    CZynDockingControlBar* notes = frame->AddPane(u"Notes", 310, CBRS_ALIGN_RIGHT);
    // Moves all the pages into the tabs of Notes, so the edit control gets other windows above it.
    tabs.AttachToTabWnd(notes, ZYN_DOCK_UNKNOWN, TRUE);
    ASSERT_EQ(day->GetParentTabbedBar(), notes->GetParentTabbedBar());
    // Imitates what an edit control sends when its text changes: the id 303 in the low word and
    // the code in the high one. It starts at the current parent, so it arrives only if each window
    // on the way to the frame passes it on.
    edit.GetParent()->SendMessage(WM_COMMAND, MAKEWPARAM(303, EN_CHANGE), LPARAM(edit.m_hWnd));
    EXPECT_EQ(frame->heard, 303);

    ASSERT_TRUE(manager.LoadState(Profile));
    manager.ApplyLoadedLayout();
    Settle();
    for (CZynDockingControlBar* page : {day, week})
        EXPECT_TRUE(page->GetParentTabbedBar() && page->GetParentTabbedBar()->GetDlgCtrlID() == 300);
    EXPECT_TRUE(edit.IsWindowVisible());
    // Notes may keep a tabbed pane of its own, but no other tab may be left in it.
    EXPECT_FALSE(notes->IsTabbed() && notes->GetParentTabbedBar()->GetTabsNum() > 1);
    frame->DestroyWindow();
}

// Results of a search, for instance
TEST(DockLayoutTest, APaneThatGetsItsPagesLaterIsThereInEachRun)
{
    // Run 0 creates and saves. Runs 1 and 2 load a layout that mentions a page which doesn't exist
    // yet, and the pane must still accept that page afterwards. The third run shows that a layout
    // saved after such a load is good as well.
    for (int run = 0; run < 3; ++run) {
        auto* frame = new DockFrame;
        CZynDockManager& manager = *frame->GetDockManager();
        CZynTabbedControlBar results;
        results.Create(u"Results", frame, CRect(0, 0, 200, 200), TRUE, 300, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT);
        results.EnableDocking(CBRS_ALIGN_ANY);
        manager.DockControlBar(&results);
        if (run > 0) {
            EXPECT_TRUE(manager.LoadState(Profile));
            manager.ApplyLoadedLayout();
        }
        CZynDockingControlBar* found = frame->AddPane(u"Found", 301, 0);
        EXPECT_TRUE(results.AddTab(found));
        Settle();
        EXPECT_TRUE(found->IsWindowVisible());
        manager.SaveState(Profile);
        frame->DestroyWindow();
    }
}

// A layout would read what isn't there any more.
TEST(DockLayoutTest, TabsThatLeaveAgainLeaveNothingBehind)
{
    Program program;
    program.panes[103]->AttachToTabWnd(program.panes[101], ZYN_DOCK_UNKNOWN, TRUE);
    // First one tab floats away, then the tabbed pane that stayed behind with the other one. The
    // two return one after the other and must find themselves in one tabbed pane again.
    program.panes[101]->FloatControlBar(CRect(1000, 200, 1200, 500), ZYN_DOCK_UNKNOWN);
    program.panes[103]->GetParentTabbedBar()->FloatControlBar(CRect(1000, 600, 1200, 900), ZYN_DOCK_UNKNOWN);
    for (UINT id : {101, 103}) {
        Settle();
        program.panes[id]->GetParentMiniFrame(TRUE)->DockToRecentPos();
    }
    CZynBaseTabbedBar* tabs = program.panes[101]->GetParentTabbedBar();
    ASSERT_TRUE(tabs && tabs == program.panes[103]->GetParentTabbedBar());
    // Fetched while the tabs are docked, as it is the group they are about to leave that is
    // examined afterwards.
    CZynBarContainerManager* group = tabs->GetDefaultSlider()->GetManager();
    tabs->FloatControlBar(CRect(1000, 200, 1200, 500), ZYN_DOCK_UNKNOWN);
    EXPECT_FALSE(group->GetPanes().Find(tabs));
}

TEST(DockLayoutTest, PanesFromALostScreenLieBesideEachOther)
{
    const auto placeOf = [](Program& program, UINT id) {
        CRect rect;
        program.panes[id]->GetParentMiniFrame(TRUE)->GetWindowRect(rect);
        return DockFrame::Text(rect);
    };
    const auto setWidth = [](int width) {
        platform::host::Memory().SetScreens({{{0, 0, width, 1080}, {0, 0, width, 1050}, true, u"Screen"}}, 96);
        Settle();
    };
    setWidth(3000);
    std::string atEdge; // where the user has pushed it
    {
        Program program;
        program.panes[101]->FloatControlBar(CRect(2000, 100, 2200, 400), ZYN_DOCK_UNKNOWN);
        program.panes[102]->FloatControlBar(CRect(2500, 500, 2700, 800), ZYN_DOCK_UNKNOWN);
        program.panes[103]->FloatControlBar(CRect(500, 500, 700, 800), ZYN_DOCK_UNKNOWN);
        // Asks for a top of 2000 on a screen 1080 high. What is kept is the place that the frame
        // really got, since that is what has to come back.
        program.panes[103]->GetParentMiniFrame(TRUE)->SetWindowPos(nullptr, 500, 2000, 200, 300, SWP_NOZORDER);
        atEdge = placeOf(program, 103);
        ASSERT_TRUE(program.frame->GetDockManager()->SaveState(Profile));
    }
    // Set between the two programs, so the second one starts with the narrow screen and reads
    // places from the wide one.
    setWidth(1920);
    Program program;
    ASSERT_TRUE(program.frame->GetDockManager()->LoadState(Profile));
    program.frame->GetDockManager()->ApplyLoadedLayout();
    // Both frames are 200 wide and lay beyond 1920, so they are moved left to 1920 - 200 = 1720.
    // Their tops and heights stay, which is why they don't cover each other.
    EXPECT_EQ(placeOf(program, 101), "1720,100,1920,400");
    EXPECT_EQ(placeOf(program, 102), "1720,500,1920,800");
    // From 500 to 700 it fits both screens in width, so it must not be moved at all.
    EXPECT_EQ(placeOf(program, 103), atEdge);
}

TEST(DockLayoutTest, FloatingTabsReturnToTheirEdge)
{
    {
        Program program;
        // 108 and 110 are both right-hand panes, so the right is the edge to which their tabs
        // belong.
        program.panes[108]->AttachToTabWnd(program.panes[110], ZYN_DOCK_UNKNOWN, TRUE);
        program.panes[108]->GetParentTabbedBar()->FloatControlBar(CRect(1000, 200, 1200, 500), ZYN_DOCK_UNKNOWN);
        ASSERT_TRUE(program.frame->GetDockManager()->SaveState(Profile));
    }
    Settle();
    Program program;
    ASSERT_TRUE(program.frame->GetDockManager()->LoadState(Profile));
    program.frame->GetDockManager()->ApplyLoadedLayout();
    Settle();
    CZynBaseTabbedBar* tabs = program.panes[108]->GetParentTabbedBar();
    ASSERT_TRUE(tabs && tabs->IsFloating());
    // The tabs were saved while floating and have not been docked in this run, so the edge must
    // come from the stored layout.
    tabs->GetParentMiniFrame()->DockToRecentPos();
    EXPECT_TRUE(tabs->IsDocked());
    EXPECT_EQ(tabs->GetCurrentAlignment(), DWORD(CBRS_ALIGN_RIGHT));
}

TEST(DockLayoutTest, DockedTabsKnowWhereTheyFloated)
{
    const CRect place(1000, 200, 1200, 500);
    {
        Program program;
        program.panes[108]->AttachToTabWnd(program.panes[110], ZYN_DOCK_UNKNOWN, TRUE);
        CZynBaseTabbedBar* tabs = program.panes[108]->GetParentTabbedBar();
        tabs->FloatControlBar(place, ZYN_DOCK_UNKNOWN);
        // The reverse of the test before: the tabs are docked when saved, and it is the floating
        // rectangle that has to be remembered.
        tabs->GetParentMiniFrame()->DockToRecentPos();
        ASSERT_TRUE(tabs->IsDocked());
        ASSERT_TRUE(program.frame->GetDockManager()->SaveState(Profile));
    }
    Settle();
    Program program;
    ASSERT_TRUE(program.frame->GetDockManager()->LoadState(Profile));
    program.frame->GetDockManager()->ApplyLoadedLayout();
    CZynBaseTabbedBar* tabs = program.panes[108]->GetParentTabbedBar();
    ASSERT_TRUE(tabs && tabs->IsDocked());
    EXPECT_EQ(tabs->m_recentDockInfo.m_rectRecentFloat, place);
}

TEST(DockLayoutTest, BrokenDataLeavesNothingBehind)
{
    {
        Program program;
        program.Arrange();
        ASSERT_TRUE(program.frame->GetDockManager()->SaveState(Profile));
    }
    Settle();
    Program program;
    std::vector<BYTE> stored = program.Stored();
    // Makes sure that there is something to cut, and keeps the unsigned stored.size() - 4 below
    // from wrapping around.
    ASSERT_GT(stored.size(), 200u);
    const std::string places = program.Places(), left = Left();
    // Cuts the data at each of the first 40 lengths and then at every 29th: 39, 40, 69, 98 and so
    // on. It stops before the full length, as each piece has to be refused.
    for (size_t size = 0; size < stored.size() - 4; size += size < 40 ? 1 : 29) {
        CZynRegistryHolder holder;
        CZynRegistry& registry = holder.GetRegistry();
        registry.CreateKey(CString(Profile) + u"ZynDockManager-0");
        registry.Write(u"DockingCBAndSliders", stored.data(), UINT(size));
        EXPECT_FALSE(program.frame->GetDockManager()->LoadState(Profile)) << size;
        // TRUE here, in contrast to the FALSE after a successful load, as there is no loaded
        // layout to apply.
        EXPECT_TRUE(program.frame->GetDockManager()->ApplyLoadedLayout()) << size;
        Settle();
        // Compared after each piece, so that the first length which leaves something behind is
        // named.
        ASSERT_EQ(Left(), left) << size;
    }
    // The same program went through all the failed loads, and its panes must not have moved.
    EXPECT_EQ(program.Places(), places);
}

// One wrong byte may mean anything. What comes of it may look odd, but the program goes on, and can be closed.
TEST(DockLayoutTest, AWrongByteDoesNoHarm)
{
    std::vector<BYTE> stored;
    {
        Program program;
        program.Arrange();
        ASSERT_TRUE(program.frame->GetDockManager()->SaveState(Profile));
        stored = program.Stored();
    }
    Settle();
    // Taken while no program is open. It is compared again after each program has been closed, so
    // loading and closing together must leave nothing more than before.
    const std::string left = Left();
    // The first 60 bytes are tried one by one, later ones in steps of 31. Each is changed in two
    // ways: 0xFF flips all bits and 0x01 only the lowest, so 0x05 becomes 0xFA or 0x04.
    for (size_t place = 0; place < stored.size(); place += place < 60 ? 1 : 31)
        for (BYTE change : {0xFF, 0x01}) {
            std::vector<BYTE> bytes = stored;
            bytes[place] ^= change;
            {
                // The block ends the holder's life before the program reads the same key.
                CZynRegistryHolder holder;
                CZynRegistry& registry = holder.GetRegistry();
                registry.CreateKey(CString(Profile) + u"ZynDockManager-0");
                registry.Write(u"DockingCBAndSliders", bytes.data(), UINT(bytes.size()));
            }
            {
                Program program;
                // The results are ignored on purpose, since a changed byte may still make a layout
                // that can be read.
                program.frame->GetDockManager()->LoadState(Profile);
                program.frame->GetDockManager()->ApplyLoadedLayout();
                Settle();
            }
            Settle();
            ASSERT_EQ(Left(), left) << place;
        }
}
}
