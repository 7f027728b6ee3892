/*
 * Tests a docked pane of tasks with real clicks and with key messages handed straight to it. The
 * fixture docks the pane at the left of a frame, and a derived class records commands and focus
 * frames so that tests can count them. Tests fill pages and groups, act, and then read the
 * rectangles of tasks, the active page or the focus. Controls placed among the tasks are made by
 * the tests, which destroy them before the pane goes.
 */
#include "menus/ZynTasksPane.h"

#include "menus/ZynPopupMenu.h"
#include "menus/ZynTasksPaneNavigation.h"
#include "support/DockingFrame.h"
#include "support/Hand.h"
#include "support/Support.h"

namespace
{

// Notes clicks and focus frames in place of running commands and drawing, so that a test sees the
// order of commands and whether a frame was painted at all.
class Pane : public CZynTasksPane
{
public:
    void OnClickTask(int, int, UINT command, DWORD_PTR) override { clicked.push_back(command); }
    void DrawTaskFocus(CDC*, CZynTaskItem*) override { focusFrames++; }

    std::vector<UINT> clicked;
    int focusFrames = 0;
};

class ZynTasksPaneTest : public testing::Test
{
protected:
    ZynTasksPaneTest() : frame(CRect(0, 0, 500, 400))
    {
        // Tests read positions right after a click, so no animation may still be moving the
        // groups.
        pane.m_bAnimate = FALSE;
        pane.Create(u"Tasks", &frame, CRect(0, 0, 200, 300), TRUE, 1000, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT);
        frame.GetDockManager()->DockControlBar(&pane);
        test::Settle();
    }
    // Destroys the window while the object is still a whole Pane and the frame is still there.
    ~ZynTasksPaneTest() override { pane.DestroyWindow(); }

    void Click(const CRect& rect) { test::Click(pane.m_hWnd, rect.CenterPoint().x, rect.CenterPoint().y); }

    // Hands the key to the pane the way the message loop would. TRUE means that the pane has used
    // it up, which each caller relies on.
    void Press(UINT key)
    {
        MSG message{pane.m_hWnd, WM_KEYDOWN, key};
        EXPECT_TRUE(pane.PreTranslateMessage(&message));
    }

    DockingFrame frame;
    Pane pane;
};

TEST_F(ZynTasksPaneTest, KeepsItsCaptionWithOnePage)
{
    pane.SetCaption(u"Tasks");
    CString caption;
    pane.GetWindowText(caption);
    EXPECT_EQ(caption, u"Tasks");
}

// With the page at index 0 there are twelve pages. The history keeps ten including the current
// one: at page 11 nine lie behind it, 10 first and 2 last, so going back more often than that
// stops at 2.
TEST_F(ZynTasksPaneTest, GoesBackOverTheLastTenPages)
{
    for (int i = 1; i <= 11; ++i) {
        CString name;
        name.Format(u"%d", i);
        pane.AddPage(name);
    }
    for (int i = 1; i <= 11; ++i)
        pane.SetActivePage(i);
    EXPECT_EQ(pane.GetBackHistory().size(), 9u);
    EXPECT_EQ(pane.GetBackHistory()[0], u"10");
    for (int i = 0; i < 20; ++i)
        pane.GoBack();
    EXPECT_EQ(pane.GetActivePage(), 2);
    pane.GoForward();
    EXPECT_EQ(pane.GetActivePage(), 3);
    pane.SetActivePage(7); // from here on there is no way forward
    EXPECT_TRUE(pane.GetForwardHistory().empty());
    pane.GoBack();
    EXPECT_EQ(pane.GetActivePage(), 3);
    pane.GoHome();
    EXPECT_EQ(pane.GetActivePage(), 0);
}

// Only the enabled task may report its command, neither the disabled one nor the label. Closing
// the group hides its control, and opening it again puts everything back where it was.
TEST_F(ZynTasksPaneTest, TasksAreClickedAndGroupsClose)
{
    CZynTaskGroup* group = pane.AddGroup(0, u"Files");
    CZynTaskItem* open = pane.AddTask(group, u"Open", -1, 501);
    CZynTaskItem* dead = pane.AddTask(group, u"Save", -1, 502);
    CZynTaskItem* label = pane.AddLabel(group, u"Nothing was changed");
    dead->m_bEnabled = FALSE;
    CEdit edit;
    edit.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 9, 9), &pane, 1);
    pane.AddWindow(group, edit.m_hWnd, 30);
    CZynTaskGroup* next = pane.AddGroup(0, u"More");
    for (const CZynTaskItem* task : {open, dead, label})
        Click(task->m_rect);
    EXPECT_EQ(pane.clicked, std::vector<UINT>{501});

    EXPECT_TRUE(edit.IsWindowVisible());
    const int before = next->m_rect.top;
    Click(group->m_rect);
    EXPECT_TRUE(group->m_bCollapsed);
    EXPECT_FALSE(edit.IsWindowVisible());
    // The group below moves up by more than the 30 of the control, as the tasks vanish too.
    EXPECT_LT(next->m_rect.top, before - 30);
    Click(group->m_rect);
    EXPECT_EQ(next->m_rect.top, before);
    pane.RemoveGroup(group);
    // Removing a group hides the control in it but doesn't destroy it; that is left to its owner,
    // here the test.
    EXPECT_FALSE(edit.IsWindowVisible());
    edit.DestroyWindow();
}

TEST_F(ZynTasksPaneTest, ToolbarAndTabsLeadToThePages)
{
    pane.m_bNavigationToolBar = pane.m_bPageTabs = TRUE;
    // MFC disables commands for which it finds no handler when this is set, so the pane has to
    // enable its own buttons.
    frame.m_bAutoMenuEnable = TRUE; // the frame knows nothing of the pages
    pane.AddPage(u"B");
    pane.AddPage(u"C");
    pane.UpdateLayout(TRUE, TRUE);
    CWnd *toolBar = nullptr, *tabs = nullptr;
    // Sorts the children by class: the conditional picks the variable to assign to. Any other
    // child is assigned to itself, which changes nothing.
    for (CWnd* child = pane.GetWindow(GW_CHILD); child; child = child->GetWindow(GW_HWNDNEXT))
        (child->IsKindOf(RUNTIME_CLASS(CZynTaskPaneTabWnd)) ? tabs
         : child->IsKindOf(RUNTIME_CLASS(CZynToolBar))      ? toolBar
                                                            : child) = child;
    ASSERT_TRUE(toolBar && tabs);
    CRect rect;
    static_cast<CZynTabWnd*>(tabs)->GetTabRect(2, rect);
    test::Click(*tabs, rect.CenterPoint().x, rect.CenterPoint().y);
    EXPECT_EQ(pane.GetActivePage(), 2);

    auto* bar = static_cast<CZynToolBar*>(toolBar);
    // The last button opens the menu of pages, with one item for each of the three. Item 1 leads
    // to page 1, and the tabs have to follow.
    rect = bar->GetButton(bar->GetCount() - 1)->GetRect();
    test::Click(*bar, rect.left + 5, rect.CenterPoint().y);
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    ASSERT_TRUE(menu);
    ASSERT_EQ(menu->GetMenuItemCount(), 3);
    menu->GetMenuBar()->OnButtonClicked(menu->GetMenuItem(1));
    test::Settle();
    EXPECT_EQ(pane.GetActivePage(), 1);
    EXPECT_EQ(static_cast<CZynTabWnd*>(tabs)->GetActiveTab(), 1);

    // The first button goes back, from page 1 to page 2, which was shown before.
    rect = bar->GetButton(0)->GetRect();
    test::Click(*bar, rect.left + 5, rect.CenterPoint().y);
    EXPECT_EQ(pane.GetActivePage(), 2);

    pane.SetActivePage(pane.AddPage(u"Another page"));
    static_cast<CZynTabWnd*>(tabs)->GetTabRect(3, rect);
    EXPECT_LE(rect.right, static_cast<CZynTabWnd*>(tabs)->GetTabsRect().right) << "its tab is scrolled into sight";

    CRect small, large;
    tabs->GetWindowRect(small);
    // Large icons make the toolbar higher, so the tabs below it must move down at once. The
    // setting is shared by all toolbars and is therefore taken back before the check.
    CZynToolBar::SetLargeIcons(TRUE);
    tabs->GetWindowRect(large);
    CZynToolBar::SetLargeIcons(FALSE);
    EXPECT_GT(large.top, small.top) << "the toolbar would cover them";
}

// Task names treat an ampersand as the mark of a key, so the one in a file name is doubled. The
// tooltip shows the full path as it is.
TEST_F(ZynTasksPaneTest, RecentFilesShowTheirAmpersands)
{
    CRecentFileList files(0, u"Recent", u"File%d", 4);
    files.Add(u"/tmp/Coal & goods.txt");
    CZynTaskGroup* group = pane.AddGroup(0, u"Files");
    pane.AddRecentFiles(group, files);
    ASSERT_EQ(group->m_tasks.size(), 1u);
    EXPECT_EQ(group->m_tasks[0]->m_strName, u"Coal && goods.txt");
    EXPECT_EQ(group->m_tasks[0]->m_strToolTip, u"/tmp/Coal & goods.txt");
}

// Two quick clicks are no double click on a caption, by which panes float.
TEST_F(ZynTasksPaneTest, ADoubleClickOnATaskLeavesThePaneWhereItIs)
{
    const CZynTaskItem* task = pane.AddTask(pane.AddGroup(0, u"Files"), u"Open", -1, 501);
    Click(task->m_rect);
    Click(task->m_rect);
    EXPECT_TRUE(pane.IsDocked());
}

// A dialog among the tasks has its buttons pressed by the keyboard; Esc leads back to the frame.
TEST_F(ZynTasksPaneTest, KeysReachADialogAmongTheTasks)
{
    class Host : public CWnd
    {
    public:
        BOOL OnCommand(WPARAM wParam, LPARAM) override
        {
            // An edit box tells its parent about focus and text by WM_COMMAND too, with its own ID
            // in the low word. Without this the list would hold more than the buttons.
            if (LOWORD(wParam) != 77) // what the edit box reports
                commands.push_back(LOWORD(wParam));
            return TRUE;
        }
        std::vector<UINT> commands;
    };
    Host host;
    host.Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 9, 9), &pane, 1);
    CEdit edit;
    edit.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 9, 9), &host, 77);
    pane.AddWindow(pane.AddGroup(0, u"Options"), host.m_hWnd, 30);
    edit.SetFocus();
    // The key is addressed to the edit box but goes through the pane, which turns it into IDCANCEL
    // for the host and gives the focus away.
    MSG message{edit.m_hWnd, WM_KEYDOWN, VK_ESCAPE};
    EXPECT_TRUE(pane.PreTranslateMessage(&message));
    EXPECT_EQ(host.commands, std::vector<UINT>{IDCANCEL});
    EXPECT_FALSE(::IsChild(pane.m_hWnd, ::GetFocus()));
    edit.DestroyWindow();
    host.DestroyWindow();
}

TEST_F(ZynTasksPaneTest, AClickedFieldTakesTheFocusFromATask)
{
    CZynTaskGroup* group = pane.AddGroup(0, u"Message");
    CEdit fields[2];
    for (CEdit& field : fields) {
        field.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 9, 9), &pane, 1);
        pane.AddWindow(group, field.m_hWnd, 30);
    }
    const CZynTaskItem* task = pane.AddTask(pane.AddGroup(0, u"Files"), u"Open", -1, 501);
    test::Settle();
    Click(task->m_rect);
    pane.OnUpdateCmdUI(&frame, FALSE); // it hears of the focus
    pane.RedrawWindow();
    // Reads the counter and sets it to 0 in one step, so that the next check counts only what is
    // painted after the field has the focus.
    EXPECT_GT(std::exchange(pane.focusFrames, 0), 0);
    fields[0].SetFocus();
    pane.RedrawWindow();
    EXPECT_EQ(pane.focusFrames, 0);
    // Tab has to go on from the field with the focus and not from the task that was clicked
    // before, or it wouldn't reach the second field.
    Press(VK_TAB);
    EXPECT_EQ(::GetFocus(), fields[1].m_hWnd);
    for (CEdit& field : fields)
        field.DestroyWindow();
}

TEST_F(ZynTasksPaneTest, WhoWritesInAFieldGoesOnWhenTasksPushItOutOfSight)
{
    CZynTaskGroup* files = pane.AddGroup(0, u"Files");
    CEdit field;
    field.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 9, 9), &pane, 1);
    pane.AddWindow(pane.AddGroup(0, u"Note"), field.m_hWnd, 30);
    test::Settle();
    field.SetFocus();
    // Forty tasks are more than a pane of 300 can show, so the field is pushed below its edge.
    // Hiding it there would cost it the focus, so it has to keep that and come back into view when
    // the tasks go.
    for (int i = 0; i < 40; ++i)
        pane.AddTask(files, u"File", -1, 100 + i);
    test::Settle();
    EXPECT_EQ(::GetFocus(), field.m_hWnd);
    pane.RemoveAllTasks(files);
    CRect place;
    field.GetWindowRect(place);
    pane.ScreenToClient(place);
    EXPECT_TRUE(pane.GetTasksArea().PtInRect(place.CenterPoint()));
    field.DestroyWindow();
}

// The keys stop at tasks and at captions, but not at a group without a caption, a separator or a
// task in a closed group.
TEST_F(ZynTasksPaneTest, KeysWalkThroughWhatIsOpenAndScrollToIt)
{
    CZynTaskGroup* bare = pane.AddGroup(0, u"");
    CZynTaskItem* first = pane.AddTask(bare, u"First", -1, 1);
    pane.AddSeparator(bare);
    CZynTaskGroup* closed = pane.AddGroup(0, u"Closed");
    pane.AddTask(closed, u"Hidden", -1, 2);
    pane.SetGroupCollapsed(closed, TRUE);
    CZynTaskGroup* last = pane.AddGroup(0, u"Last");
    CZynTaskItem* end = nullptr;
    for (int i = 0; i < 40; ++i)
        end = pane.AddTask(last, u"Task", -1, 100 + i);

    pane.SetFocus();
    pane.FocusFirstItem();
    EXPECT_EQ(pane.GetFocusedTask(), first);
    Press(VK_DOWN);
    EXPECT_EQ(pane.GetFocusedGroup(), closed);
    Press(VK_DOWN);
    EXPECT_EQ(pane.GetFocusedGroup(), last);
    // From the caption of the last group forty steps lead to its fortieth task, whose command is
    // 100 + 39 = 139. The area must have scrolled along.
    for (int i = 0; i < 40; ++i)
        Press(VK_DOWN);
    EXPECT_EQ(pane.GetFocusedTask(), end);
    EXPECT_LE(end->m_rect.bottom, pane.GetTasksArea().bottom);
    Press(VK_RETURN);
    EXPECT_EQ(pane.clicked, std::vector<UINT>{139});
    // The way back takes 39 steps to the first task of the group, one to its caption, one to the
    // closed group and one to the first task, 42 in all.
    for (int i = 0; i < 42; ++i)
        Press(VK_UP);
    EXPECT_EQ(pane.GetFocusedTask(), first);
    EXPECT_GE(first->m_rect.top, pane.GetTasksArea().top);
}

// The second round replaces tasks 100 to 103 by 200 to 203 while the second task has the keyboard.
// The place is kept by position, so Enter gives 201 and one step further 202.
TEST_F(ZynTasksPaneTest, TheKeyboardKeepsItsPlaceWhenTasksAreFilledAnew)
{
    CZynTaskGroup* group = pane.AddGroup(0, u"Order");
    for (const UINT first : {100, 200}) {
        pane.RemoveAllTasks(group);
        for (UINT i = 0; i < 4; ++i)
            pane.AddTask(group, u"Task", -1, first + i);
        if (first == 100) {
            pane.SetFocus();
            for (int i = 0; i < 3; ++i)
                Press(VK_DOWN);
        }
    }
    Press(VK_RETURN);
    Press(VK_DOWN);
    Press(VK_RETURN);
    EXPECT_EQ(pane.clicked, (std::vector<UINT>{201, 202}));
}

TEST_F(ZynTasksPaneTest, KeepsItsPageAndRefusesDamagedState)
{
    pane.AddPage(u"Second");
    pane.SetActivePage(1);
    pane.m_nGroupSpacing = 33;
    CMemFile file;
    {
        // The archive writes out its buffer when it goes, so this scope has to end before the
        // length of the file is taken.
        CArchive archive(&file, CArchive::store);
        pane.Serialize(archive);
    }
    // Both values are changed so that it shows whether loading brings back the stored ones.
    pane.SetActivePage(0);
    pane.m_nGroupSpacing = -1;
    // The half comes first and must change nothing, neither page nor spacing, even if reading
    // fails in the middle. The whole then has to load without an exception.
    for (const ULONGLONG length : {file.GetLength() / 2, file.GetLength()}) {
        const BOOL isWhole = length == file.GetLength();
        std::vector<BYTE> data(length);
        file.SeekToBegin();
        file.Read(data.data(), UINT(length));
        // The file reads straight from the vector, which is declared before it and so outlives it.
        CMemFile part(data.data(), UINT(length));
        try {
            CArchive archive(&part, CArchive::load);
            pane.Serialize(archive);
        } catch (CException* error) {
            EXPECT_FALSE(isWhole);
            // MFC throws exceptions by pointer, and whoever catches one has to delete it this way.
            error->Delete();
        }
        EXPECT_EQ(pane.GetActivePage(), isWhole ? 1 : 0);
        EXPECT_EQ(pane.m_nGroupSpacing, isWhole ? 33 : -1);
    }
}

}
