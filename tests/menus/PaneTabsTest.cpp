#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynTabbedControlBar.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "frames/ZynFrameWnd.h"
#include "menus/ZynTabWnd.h"
#include "support/Program.h"

namespace
{

// Three panes that share their tabs.
struct PaneTabsTest : Program {
    PaneTabsTest() : frame(new CZynFrameWnd)
    {
        frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW, CRect(100, 100, 900, 700));
        frame->ShowWindow(SW_SHOW);
        frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
        for (int n = 0; n < 3; n++) {
            CString caption;
            caption.Format(u"Pane %d", n + 1);
            // The caption counts from 1 and the id from 300: n = 1 gives "Pane 2" with id 301.
            panes[n].Create(caption, frame, CRect(0, 0, 300, 200), TRUE, 300 + n, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
            panes[n].EnableDocking(CBRS_ALIGN_ANY);
        }
        // The first pane has to be in place before the others can join it. They get their tabs in
        // the order of these calls.
        panes[0].DockToFrameWindow(CBRS_ALIGN_LEFT);
        panes[1].AttachToTabWnd(&panes[0], ZYN_DOCK_UNKNOWN, TRUE);
        panes[2].AttachToTabWnd(&panes[0], ZYN_DOCK_UNKNOWN, TRUE);
        test::Settle();
    }
    // MFC's frame windows delete themselves once their window is gone, hence the new without a
    // delete. The panes are members and outlive this call, so their windows go before their
    // objects.
    ~PaneTabsTest() override { frame->DestroyWindow(); }

    // Looked up through the first pane at each call, so it needs that pane to be in a tabbed
    // group, docked or floating.
    CZynBaseTabWnd& Tabs() { return *panes[0].GetParentTabbedBar()->GetTabWnd(); }
    CPoint Middle(int tab)
    {
        CRect rect;
        Tabs().GetTabRect(tab, rect);
        return rect.CenterPoint();
    }

    CZynFrameWnd* frame;
    CZynDockingControlBar panes[3];
};

// Stands for the window that holds groups of documents.
class CZynMainClientAreaWnd : public CWnd
{
    // The class is in an unnamed namespace, so code elsewhere can tell it from a plain CWnd by the
    // name in its runtime class.
    DECLARE_DYNAMIC(CZynMainClientAreaWnd)

public:
    int moves = 0, completed = 0, cancelled = 0;
    CRect resized;

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // Each comparison adds 0 or 1, so a message raises at most one of the counters.
        moves += message == ZYLM_ON_TABGROUPMOUSEMOVE;
        completed += message == ZYLM_ON_MOVETABCOMPLETE;
        cancelled += message == ZYLM_ON_CANCELTABMOVE;
        if (message == ZYLM_ON_TABGROUPMOUSEMOVE)
            return TRUE;
        // The rectangle is copied because the sender's pointer need not stay valid after the
        // message.
        if (message == ZYLM_ON_DRAGCOMPLETE)
            resized = *reinterpret_cast<RECT*>(lParam);
        // The sender's rectangle is filled with this window's place on the screen, which gives the
        // drag its bounds.
        if (message == ZYLM_GETDRAGBOUNDS) {
            GetWindowRect(reinterpret_cast<RECT*>(lParam));
            return TRUE;
        }
        return CWnd::WindowProc(message, wParam, lParam);
    }
};
IMPLEMENT_DYNAMIC(CZynMainClientAreaWnd, CWnd)

}

TEST_F(PaneTabsTest, TheirNamesFollowTheLanguageAlsoWhereTheyWereMadeInAnotherOne)
{
    // Only "Notes" gets another text; null says that there is none. A literal is returned, so the
    // pointer stays valid after the call.
    GetUILanguageManager()->SetTranslator([](const CString& text, int, void*, BOOL, BOOL* store) -> LPCTSTR {
        *store = FALSE;
        return text == u"Notes" ? u"Notizen" : nullptr;
    });
    CZynDockingControlBar notes;
    notes.Create(u"Notes", frame, CRect(0, 0, 300, 200), TRUE, 310, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
    notes.AttachToTabWnd(&panes[0], ZYN_DOCK_UNKNOWN, TRUE);
    const auto getCaption = [this] {
        CString caption;
        panes[0].GetParentTabbedBar()->GetWindowText(caption);
        return caption;
    };
    // The three panes of the fixture have the tabs 0 to 2, so the new one is 3.
    EXPECT_EQ(Tabs().GetTabLabel(3), u"Notizen");
    EXPECT_EQ(getCaption(), u"Notizen");
    notes.SetWindowText(u"Notes"); // as the next run does
    EXPECT_EQ(Tabs().GetTabLabel(3), u"Notizen");
    // Has to come before the message, which makes the windows ask again. That "Notes" comes back
    // shows that the untranslated caption was kept beside the shown one.
    GetUILanguageManager()->SetTranslator(nullptr);
    frame->SendMessageToDescendants(ZYLM_AFTER_CHANGE_UI_LANGUAGE);
    EXPECT_EQ(Tabs().GetTabLabel(3), u"Notes");
    EXPECT_EQ(getCaption(), u"Notes");
    notes.DestroyWindow();
}

TEST_F(PaneTabsTest, ADoubleClickLetsAPaneFloat)
{
    ASSERT_EQ(3, Tabs().GetTabsNum());
    CPoint point = Middle(1);
    test::DoubleClick(Tabs(), point.x, point.y);
    EXPECT_TRUE(panes[1].IsFloating());
    EXPECT_TRUE(panes[1].IsWindowVisible());
    EXPECT_EQ(2, Tabs().GetTabsNum());
    EXPECT_FALSE(panes[0].IsFloating());
}

TEST_F(PaneTabsTest, ADoubleClickGoesBetweenAFloatingGroupAndTheFramesEdge)
{
    CRect group, pane;
    panes[0].GetParentTabbedBar()->GetWindowRect(group);
    // Pressing 8 pixels below the group's top takes its caption and so moves all three panes.
    // Without a window the points are on the screen, and (600, 400) is well inside the frame, away
    // from its edges.
    test::Drag(nullptr, CPoint(group.left + 40, group.top + 8), CPoint(600, 400));
    CZynMiniFrameWnd* floating = panes[0].GetParentMiniFrame();
    ASSERT_TRUE(floating);
    CPoint point = Middle(1);
    test::DoubleClick(Tabs(), point.x, point.y);
    EXPECT_TRUE(panes[1].IsDocked());
    EXPECT_EQ(panes[0].GetParentMiniFrame(), floating);

    panes[1].GetWindowRect(pane);
    // The pane is alone at the edge now, so its own caption takes the double click that sends it
    // back to the floating group.
    test::DoubleClick(nullptr, pane.left + 40, pane.top + 8);
    EXPECT_EQ(panes[1].GetParentMiniFrame(), floating);
    EXPECT_EQ(Tabs().GetTabsNum(), 3);
}

TEST_F(PaneTabsTest, ATabDraggedOutFollowsTheMouse)
{
    CPoint point = Middle(1);
    test::Move(Tabs(), point.x, point.y);
    test::Press();
    // The mouse goes from x = 600 to 635 with the button held, and the pane has to float before
    // the release.
    for (int step = 0; step < 8; step++)
        test::Move(nullptr, 600 + 5 * step, 400);
    EXPECT_TRUE(panes[1].IsFloating());
    EXPECT_EQ(2, Tabs().GetTabsNum());
    test::Move(nullptr, 700, 450);
    test::Release();
    CRect rect;
    panes[1].GetParentMiniFrame()->GetWindowRect(rect);
    EXPECT_TRUE(rect.PtInRect(CPoint(700, 450))) << "it was dropped where the mouse is";
    EXPECT_TRUE(panes[1].IsFloating());
}

TEST_F(PaneTabsTest, GroupsOfDocumentsAreToldOfDrags)
{
    CZynMainClientAreaWnd area;
    area.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 100, 100, 600, 300, nullptr, nullptr);
    CZynTabWnd tabs;
    tabs.m_bDestroyTabWnd = FALSE;
    tabs.Create(CZynTabWnd::Tabs3D, CRect(0, 0, 300, 300), &area, 1, CZynBaseTabWnd::Top);
    CWnd pages[2];
    for (int i = 0; i < 2; i++) {
        pages[i].Create(AfxRegisterWndClass(0), u"", WS_CHILD, CRect(0, 0, 0, 0), &tabs, 10 + i);
        tabs.AddTab(&pages[i], i ? u"Second" : u"First");
    }
    tabs.SetActiveTab(0);
    CRect tab;
    tabs.GetTabRect(0, tab);
    test::Click(tabs, tab.left + 5, tab.top + 8);
    // A click without a move must not count as a drag, not even as a cancelled one.
    EXPECT_EQ(0, area.moves + area.completed + area.cancelled);
    test::Drag(tabs, tab.TopLeft() + CPoint(5, 8), CPoint(400, 150));
    EXPECT_GT(area.moves, 0);
    EXPECT_EQ(1, area.completed);
    EXPECT_EQ(0, area.cancelled);

    tabs.SetResizeMode(CZynTabWnd::ResizeBarRight);
    // The tabs cover 100 to 400 on the screen in both directions, and the bar is at their right
    // edge. Pulling it by 100 moves just that edge, from 400 to 500.
    test::Drag(tabs, CPoint(298, 150), CPoint(398, 150));
    EXPECT_EQ(CRect(100, 100, 500, 400), area.resized);
    // Takes the windows of the tabs and pages with it while their objects still exist.
    area.DestroyWindow();
}
