/*
 * Tests views that fill themselves with controls: how they stack them, pass on the focus, draw
 * borders, commit labels, print lists and forward theme changes. Each test builds a plain
 * CFrameWnd, puts a view in it and works on the view or its control directly. A CFrameWnd deletes
 * itself once its window is destroyed, so the DestroyWindow call at the end of each test is the
 * clean-up and nothing may use the frame after it. Several tests derive a local class from the
 * view to supply styles, answer notifications or open up a protected method.
 */
#include "frames/ZynControlView.h"

#include "controls/ZynListCtrl.h"
#include "controls/ZynTreeCtrl.h"
#include "core/ZynMessages.h"
#include "drawing/ZynGdiPainter.h"
#include "menus/ZynTabWnd.h"
#include "support/Program.h"

namespace
{

// Supplies three edit controls, one each for the middle, the top and the bottom. They are created
// 1 by 1 pixel, because the view gives them their place afterwards.
class View : public CZynControlView
{
public:
    static CWnd* Make(CWnd* parent, UINT id)
    {
        auto* control = new CWnd;
        control->Create(u"Edit", u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 1, 1), parent, id);
        return control;
    }
    CWnd* CreateControl(UINT id) override { return Make(this, id); }
    // The height goes back through the reference and tells the view how much to set aside; the
    // middle control has none, as it gets what remains.
    CWnd* CreateTopControl(UINT id, int& height) override
    {
        height = 24;
        return Make(this, id);
    }
    CWnd* CreateBottomControl(UINT id, int& height) override
    {
        height = 30;
        return Make(this, id);
    }
};

struct ZynControlViewTest : Program {
};

}

TEST_F(ZynControlViewTest, StacksItsControlsAndPassesTheFocusOn)
{
    auto* frame = new CFrameWnd;
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 500, 400));
    auto* view = new View;
    ASSERT_TRUE(view->Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), frame, AFX_IDW_PANE_FIRST));
    // Lets Tab go round among the view's controls instead of stopping at the last one.
    view->m_bTabCycling = TRUE;
    test::Settle();
    CRect client, top, middle, bottom;
    view->GetClientRect(client);
    view->GetTopControl()->GetWindowRect(top);
    view->GetControl()->GetWindowRect(middle);
    view->GetBottomControl()->GetWindowRect(bottom);
    EXPECT_EQ(top.Height(), 24);
    EXPECT_EQ(bottom.Height(), 30);
    // These rectangles are in screen coordinates and client is not, so edges are compared with
    // each other and only heights with the client area. For a client height of 200, the middle
    // control gets 200 - 24 - 30 = 146.
    EXPECT_EQ(middle.top, top.bottom);
    EXPECT_EQ(middle.bottom, bottom.top);
    EXPECT_EQ(top.Height() + middle.Height() + bottom.Height(), client.Height());

    // The view does not keep the focus but hands it to the middle control. Tab then goes to the
    // bottom, round to the top, and Shift+Tab goes back to the bottom.
    view->SetFocus();
    EXPECT_EQ(CWnd::GetFocus(), view->GetControl());
    test::Key(VK_TAB);
    EXPECT_EQ(CWnd::GetFocus(), view->GetBottomControl());
    test::Key(VK_TAB);
    EXPECT_EQ(CWnd::GetFocus(), view->GetTopControl());
    test::Key({VK_SHIFT, VK_TAB});
    EXPECT_EQ(CWnd::GetFocus(), view->GetBottomControl());
    frame->DestroyWindow();
}

TEST_F(ZynControlViewTest, OnlyAViewWithABorderDrawsOne)
{
    auto* frame = new CFrameWnd;
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 500, 400));
    auto* view = new View;
    view->m_bOwnBorder = TRUE;
    ASSERT_TRUE(view->Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), frame, AFX_IDW_PANE_FIRST));
    test::Settle();
    const test::Picture before = test::TakeWindow(*view);
    // A wParam of 1 asks for the whole frame of the window to be painted. Since the view was just
    // drawn, any pixel that differs afterwards was painted over the controls.
    view->SendMessage(WM_NCPAINT, 1);
    EXPECT_EQ(test::Differences(before, test::TakeWindow(*view)), 0) << "over its controls";
    frame->DestroyWindow();
}

// Ctrl+S doesn't take the focus from the label, so the document would be saved without it.
TEST_F(ZynControlViewTest, SavingTakesInTheLabelThatIsBeingWritten)
{
    class List : public CZynListView
    {
        DWORD GetListCtrlStyle() override { return WS_CHILD | WS_VISIBLE | LVS_LIST | LVS_EDITLABELS; }
        BOOL OnNotify(WPARAM, LPARAM lParam, LRESULT* result) override
        {
            // The assignment serves as both answers: for the end of a label edit, the result
            // accepts the new text and the return value marks the notification as handled. For
            // other codes both are FALSE.
            return *result = reinterpret_cast<NMHDR*>(lParam)->code == UINT(LVN_ENDLABELEDIT);
        }
    };
    class Tree : public CZynTreeView
    {
        DWORD GetTreeCtrlStyle() override { return WS_CHILD | WS_VISIBLE | TVS_EDITLABELS; }
        BOOL OnNotify(WPARAM, LPARAM lParam, LRESULT* result) override
        {
            return *result = reinterpret_cast<NMHDR*>(lParam)->code == UINT(TVN_ENDLABELEDIT);
        }
    };
    auto* frame = new CFrameWnd;
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 500, 400));
    auto* list = new List;
    auto* tree = new Tree;
    for (CZynControlView* view : {static_cast<CZynControlView*>(list), static_cast<CZynControlView*>(tree)})
        ASSERT_TRUE(view->Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), frame, 1));
    list->GetListCtrl()->InsertItem(0, u"old");
    list->SetFocus();
    list->GetListCtrl()->EditLabel(0);
    // Editing a label starts with its text selected, so typing replaces "old".
    test::Type(u"new");
    // Sends the save command through command routing without moving the focus. The return value
    // doesn't matter, just that the text is taken in on the way.
    list->OnCmdMsg(ID_FILE_SAVE, CN_COMMAND, nullptr, nullptr);
    EXPECT_EQ(list->GetListCtrl()->GetItemText(0, 0), u"new");
    test::Settle();
    // Editing has to go on with the caret at the end and nothing selected, as "er" must extend
    // "new" to "newer". Moving the focus to the list then ends the edit and stores the text.
    test::Type(u"er");
    list->SetFocus();
    EXPECT_EQ(list->GetListCtrl()->GetItemText(0, 0), u"newer") << "he writes on";

    // The same steps for the tree, whose labels are edited through its own control and
    // notification.
    HTREEITEM item = tree->GetTreeCtrl()->InsertItem(u"old");
    tree->SetFocus();
    tree->GetTreeCtrl()->EditLabel(item);
    test::Type(u"new");
    tree->OnCmdMsg(ID_FILE_SAVE, CN_COMMAND, nullptr, nullptr);
    EXPECT_EQ(tree->GetTreeCtrl()->GetItemText(item), u"new");
    test::Settle();
    test::Type(u"er");
    tree->SetFocus();
    EXPECT_EQ(tree->GetTreeCtrl()->GetItemText(item), u"newer");
    frame->DestroyWindow();
}

TEST_F(ZynControlViewTest, AListPrintsItsRowsThatAreNotSeen)
{
    // OnPrint is protected in the view, so the using declaration makes it callable from the test.
    class List : public CZynListView
    {
        DWORD GetListCtrlStyle() override { return WS_CHILD | WS_VISIBLE | LVS_REPORT; }

    public:
        using CZynListView::OnPrint;
    };
    auto* frame = new CFrameWnd;
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 500, 400));
    auto* view = new List;
    ASSERT_TRUE(view->Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 100), frame, AFX_IDW_PANE_FIRST));
    CListCtrl& list = *view->GetListCtrl();
    list.InsertColumn(0, u"Name", LVCFMT_LEFT, 200, 0);
    // Just the last of the 30 rows has text, and it lies below the visible 100 pixels. If printing
    // left it out, both pages would look the same.
    for (int i = 0; i < 30; ++i)
        list.InsertItem(i, i < 29 ? u"" : u"Last");
    test::Settle();
    const test::Picture seen = test::TakeWindow(*frame);

    CBitmap bitmap;
    bitmap.Attach(CZynGdiPainter::CreateDIB24(CSize(300, 400)));
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    CBitmap* old = dc.SelectObject(&bitmap);
    CPrintInfo info;
    info.m_rectDraw.SetRect(0, 0, 300, 400);
    // Paints the page white first, so that nothing from the page before remains in the shared
    // bitmap, and returns a picture of the result.
    const auto print = [&](UINT page) {
        dc.FillSolidRect(info.m_rectDraw, RGB(255, 255, 255));
        info.m_nCurPage = page;
        view->OnPrint(&dc, &info);
        return test::TakeDC(dc, 300, 400);
    };
    // The two calls may run in either order, which does no harm since each prepares its own page
    // and the comparison works both ways.
    EXPECT_GT(test::Differences(print(1), print(2)), 0) << "the last row";
    // Printing must leave the list on the screen as it was, for example its scroll position and
    // size.
    EXPECT_EQ(test::Differences(seen, test::TakeWindow(*frame)), 0);
    dc.SelectObject(old);
    frame->DestroyWindow();
}

TEST_F(ZynControlViewTest, AListIsThereWhileItTellsOfItsLastItems)
{
    // Static, because a member function of a local class can't use the automatic variables around
    // it.
    static CString last;
    class List : public CZynListView
    {
        BOOL OnNotify(WPARAM, LPARAM lParam, LRESULT*) override
        {
            auto* change = reinterpret_cast<NMLISTVIEW*>(lParam);
            // If the view has already let go of its control, "?" is stored, so the test fails with
            // a readable value instead of using a null pointer.
            if (change->hdr.code == UINT(LVN_DELETEITEM))
                last = GetListCtrl() ? GetListCtrl()->GetItemText(change->iItem, 0) : CString(u"?");
            return FALSE;
        }
    };
    auto* frame = new CFrameWnd;
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 500, 400));
    auto* view = new List;
    ASSERT_TRUE(view->Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), frame, AFX_IDW_PANE_FIRST));
    view->GetListCtrl()->InsertItem(0, u"Harbour");
    view->GetListCtrl()->SetFocus();
    // Destroying the frame takes the list with it. The list then reports each item it deletes, and
    // the text must still be readable at that point.
    frame->DestroyWindow();
    EXPECT_EQ(last, CString(u"Harbour"));
}

// Tiles have the style of icons, so the command seemed to have nothing to do.
TEST_F(ZynControlViewTest, ListsThatShowTilesGoBackToIcons)
{
    auto* frame = new CFrameWnd;
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 500, 400));
    auto* view = new CZynListView;
    ASSERT_TRUE(view->Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), frame, AFX_IDW_PANE_FIRST));
    for (auto [command, mode] : {std::pair(ID_VIEW_LARGEICON, CZynListCtrl::VIEW_ICON),
                                 std::pair(ID_VIEW_DETAILS, CZynListCtrl::VIEW_REPORT)}) {
        // Set anew in each round, since the command of the round before has left the tile view.
        view->GetListCtrl()->SetView(CZynListCtrl::VIEW_TILE);
        view->SendMessage(WM_COMMAND, command);
        EXPECT_EQ(view->GetListCtrl()->GetViewMode(), mode);
    }
    frame->DestroyWindow();
}

TEST_F(ZynControlViewTest, PagesInItsTabsHearOfANewTheme)
{
    // Counts the theme messages that arrive; the comparison adds one for a match and zero
    // otherwise.
    struct Page : CWnd {
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            themes += message == ZYLM_CHANGEVISUALMANAGER;
            return CWnd::WindowProc(message, wParam, lParam);
        }
        int themes = 0;
    };
    struct Tabs : CZynControlView {
        CWnd* CreateControl(UINT id) override
        {
            auto* tabs = new CZynTabWnd;
            tabs->Create(CZynTabWnd::Flat, CRect(), this, id);
            for (Page*& page : pages) {
                page = new Page;
                // Created without WS_VISIBLE, so the page whose tab isn't active stays hidden and
                // has to be reached all the same.
                page->Create(nullptr, u"", WS_CHILD, CRect(), tabs, 1);
                tabs->AddTab(page, u"Page");
            }
            return tabs;
        }
        Page* pages[2];
    };
    auto* frame = new CFrameWnd;
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 500, 400));
    auto* view = new Tabs;
    ASSERT_TRUE(view->Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), frame, AFX_IDW_PANE_FIRST));
    // Creating the tabs may already have sent such messages, so the counts are compared with these
    // and not with zero.
    const int before[] = {view->pages[0]->themes, view->pages[1]->themes};
    view->SendMessage(ZYLM_CHANGEVISUALMANAGER);
    EXPECT_GT(view->pages[0]->themes, before[0]);
    EXPECT_GT(view->pages[1]->themes, before[1]) << "also one that isn't seen";
    frame->DestroyWindow();
}
