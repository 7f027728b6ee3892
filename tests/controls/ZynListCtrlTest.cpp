/*
 * Puts themed lists and trees into real windows and checks them by pictures, scroll positions and
 * received commands. The fixture chooses a theme before it makes the host window and destroys that
 * window before it drops the theme again. Tests that want the themed look set
 * m_bVisualManagerStyle before Create, then call Settle so that painting is done before a picture
 * or a position is taken. The label test with accelerators hosts its controls in a frame of its
 * own instead.
 */
#include "controls/ZynListCtrl.h"

#include "controls/ZynTreeCtrl.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

using namespace test;

namespace
{

struct ZynListCtrlTest : Program {
    ZynListCtrlTest()
    {
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
        frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(0, 0, 400, 300), nullptr, 0);
    }
    ~ZynListCtrlTest() override
    {
        // The host goes first, so it no longer exists when the theme is taken away.
        frame.DestroyWindow();
        CZynVisualManager::SetManagerClass(nullptr);
    }

    CWnd frame;
};

// A dialog that is shown again makes new windows for its members.
TEST_F(ZynListCtrlTest, CheckBoxesAreTheThemesEachTime)
{
    CZynListCtrl list;
    CZynTreeCtrl tree;
    list.m_bVisualManagerStyle = tree.m_bVisualManagerStyle = TRUE;
    Picture lists[2], trees[2];
    // Both rounds use the same two C++ objects, so whatever the first window left behind in them
    // shows as a difference in the second pictures.
    for (int time = 0; time < 2; ++time) {
        list.Create(WS_CHILD | WS_VISIBLE | LVS_REPORT, CRect(0, 0, 200, 200), &frame, 1);
        list.InsertColumn(0, u"Name", LVCFMT_LEFT, 100);
        list.SetExtendedStyle(LVS_EX_CHECKBOXES);
        list.InsertItem(0, u"One");
        tree.Create(WS_CHILD | WS_VISIBLE, CRect(200, 0, 400, 200), &frame, 2);
        // The check box style is added to an existing tree that has no items yet; the system makes
        // the state images for the boxes at that point.
        tree.ModifyStyle(0, TVS_CHECKBOXES);
        tree.InsertItem(u"One");
        Settle();
        lists[time] = TakeWindow(list);
        trees[time] = TakeWindow(tree);
        list.DestroyWindow();
        tree.DestroyWindow();
    }
    EXPECT_EQ(Differences(lists[0], lists[1]), 0);
    EXPECT_EQ(Differences(trees[0], trees[1]), 0);
}

}

TEST_F(ZynListCtrlTest, KeysForALabelAreNoCommandsOfTheFrame)
{
    struct Frame : CFrameWnd {
        BOOL OnCommand(WPARAM, LPARAM) override { return ++commands; }
        // CFrameWnd deletes itself here, which would be fatal for a frame that lives on the stack.
        void PostNcDestroy() override {}
        int commands = 0;
    } program;
    program.Create(nullptr, u"", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 400, 300));
    ACCEL keys[] = {{FVIRTKEY | FCONTROL, 'A', 1}, {FVIRTKEY | FCONTROL, 'C', 2}, {FVIRTKEY | FCONTROL, 'V', 3}};
    // A frame turns keys of this table into WM_COMMAND while it translates messages, so Ctrl+A, C
    // or V would count in commands if a label did not get them first.
    program.m_hAccelTable = ::CreateAcceleratorTableW(keys, 3);
    CZynListCtrl list;
    CZynTreeCtrl tree;
    list.Create(WS_CHILD | WS_VISIBLE | LVS_REPORT | LVS_EDITLABELS, CRect(0, 0, 200, 200), &program, 1);
    list.InsertColumn(0, u"Name", LVCFMT_LEFT, 100);
    list.InsertItem(0, u"One");
    tree.Create(WS_CHILD | WS_VISIBLE | TVS_EDITLABELS, CRect(200, 0, 400, 200), &program, 2);
    const HTREEITEM item = tree.InsertItem(u"One");
    // A label opens with its text selected. The first End drops that selection, so Ctrl+A has to
    // work for anything to be copied. "One" is then pasted behind itself, and the result is
    // "OneOne"; if one of the three shortcuts got lost, the text would differ.
    const auto textAfterPasting = [](CEdit* label) {
        Key(VK_END);
        Key({VK_CONTROL, 'A'});
        Key({VK_CONTROL, 'C'});
        Key(VK_END);
        Key({VK_CONTROL, 'V'});
        CString text;
        label->GetWindowText(text);
        return text;
    };
    // A list must have the focus before it opens a label, and the same goes for the tree below.
    list.SetFocus();
    EXPECT_EQ(textAfterPasting(list.EditLabel(0)), u"OneOne");
    tree.SetFocus();
    EXPECT_EQ(textAfterPasting(tree.EditLabel(item)), u"OneOne");
    EXPECT_EQ(program.commands, 0);
    program.DestroyWindow();
}

// The theme's scroll bars take the system's away while the frame is drawn.
TEST_F(ZynListCtrlTest, ListsAndTreesStayScrolledWhenTheirFrameIsDrawn)
{
    CZynListCtrl list;
    CZynTreeCtrl tree;
    list.m_bVisualManagerStyle = tree.m_bVisualManagerStyle = TRUE;
    list.Create(WS_CHILD | WS_VISIBLE | LVS_REPORT, CRect(0, 0, 200, 200), &frame, 1);
    tree.Create(WS_CHILD | WS_VISIBLE, CRect(200, 0, 400, 200), &frame, 2);
    list.InsertColumn(0, u"Name", LVCFMT_LEFT, 100);
    for (int i = 0; i < 50; ++i) {
        list.InsertItem(i, u"Item");
        tree.InsertItem(u"Item");
    }
    list.EnsureVisible(49, FALSE);
    tree.SendMessage(WM_VSCROLL, SB_BOTTOM);
    Settle();
    const int top = list.GetTopIndex();
    const HTREEITEM first = tree.GetFirstVisibleItem();
    // Without this, a list that had not scrolled at all would pass the comparison below with 0 on
    // both sides.
    EXPECT_GT(top, 0);
    // RDW_FRAME repaints the scroll bars too, and RDW_ALLCHILDREN carries the redraw from the host
    // to both controls.
    frame.RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
    Settle();
    EXPECT_EQ(list.GetTopIndex(), top);
    EXPECT_EQ(tree.GetFirstVisibleItem(), first);
}

TEST_F(ZynListCtrlTest, ALabelThatIsWrittenAnewIsDarkInADarkTheme)
{
    CZynListCtrl list;
    CZynTreeCtrl tree;
    list.m_bVisualManagerStyle = tree.m_bVisualManagerStyle = TRUE;
    list.Create(WS_CHILD | WS_VISIBLE | LVS_LIST | LVS_EDITLABELS, CRect(0, 0, 200, 200), &frame, 1);
    tree.Create(WS_CHILD | WS_VISIBLE | TVS_EDITLABELS, CRect(200, 0, 400, 200), &frame, 2);
    list.InsertItem(0, u"One");
    // Emptying the label keeps its letters away from the point that is looked at, 4 pixels from
    // the right edge and 4 down. Red below 100 of 255 counts as dark.
    auto isDark = [](CEdit* label) {
        label->SetWindowText(u"");
        Settle();
        const Picture picture = TakeWindow(*label);
        return GetRValue(picture.At(picture.width - 4, 4)) < 100;
    };
    EXPECT_TRUE(isDark(list.EditLabel(0)));
    EXPECT_TRUE(isDark(tree.EditLabel(tree.InsertItem(u"One"))));
    tree.DestroyWindow();
    list.DestroyWindow();
}
