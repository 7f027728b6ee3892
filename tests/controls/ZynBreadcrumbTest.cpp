/*
 * Drives breadcrumb controls inside a real frame window with simulated clicks and keys, and checks
 * the selection, children supplied on demand, typed paths, mirrored layout and the link to a shell
 * list. The fixture creates the frame, Make puts a control into it and lets it lay itself out, and
 * Find then turns an item into a click position. A derived control records what is selected and
 * how often children are requested. The last two tests tie the shell variant to a list and follow
 * a change from one to the other.
 */
#include "controls/ZynShellBreadcrumb.h"

#include <filesystem>

#include "controls/ZynShellView.h"
#include "menus/ZynPopupMenu.h"
#include "support/Program.h"

using namespace test;

namespace
{

class ZynBreadcrumbTest : public Program
{
protected:
    // Stores the path of a newly selected item and supplies the same two children whenever the
    // control asks, so a test can tell a fresh request from children that are still there.
    class Crumbs : public CZynBreadcrumb
    {
    public:
        void OnSelectionChanged(HBREADCRUMBITEM hItem) override { chosen.push_back(LPCTSTR(GetItemPath(hItem))); }
        void OnGetChildren(HBREADCRUMBITEM hItem) override
        {
            asked++;
            for (LPCTSTR name : {u"one", u"two"})
                InsertItem(name, hItem);
        }

        std::vector<std::u16string> chosen;
        int asked = 0;
    };

    ZynBreadcrumbTest()
    {
        frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 700, 400),
                       nullptr, 0);
    }
    ~ZynBreadcrumbTest() override { frame.DestroyWindow(); }

    void Make(CZynBreadcrumb& crumbs)
    {
        // The flag is set before the window exists. The size of 400 by 26 matters too: Find scans
        // that width at y = 12, and the tests click at fixed points in it.
        crumbs.m_bVisualManagerStyle = TRUE;
        crumbs.Create(CRect(0, 0, 400, 26), &frame, 7, WS_CHILD | WS_VISIBLE | WS_BORDER | BRCS_EDITABLE);
        Settle();
    }
    // The middle of what stands for the item, found as the mouse would find it.
    int Find(CZynBreadcrumb& crumbs, HBREADCRUMBITEM item, int part)
    {
        // Asks the control's own hit test pixel by pixel and returns the first match plus 3, so a
        // first hit at 40 gives 43, a little inside the left edge. The layout must be up to date.
        // The result is -1 if nothing matches.
        for (int x = 0; x < 400; x++) {
            NMBRCMOUSE mouse{};
            mouse.pt = {x, 12};
            crumbs.SendMessage(BRCM_HITTEST, 0, LPARAM(&mouse));
            if (mouse.hItem == item && mouse.part == part)
                return x + 3;
        }
        return -1;
    }

    CWnd frame;
};

}

TEST_F(ZynBreadcrumbTest, CrumbsLeadUpAndPathsLeadAnywhere)
{
    Crumbs crumbs;
    Make(crumbs);
    // A new control already has a root, which is selected and reads as a single point until it is
    // renamed.
    EXPECT_EQ(crumbs.GetItemText(crumbs.GetSelectedItem()), u".");
    crumbs.SetItemText(crumbs.GetRootItem(), u"Root");
    // An item inserted without a parent goes under the root. The second name holds the path
    // separator and quotes, so its path must be written in a form that can be told from two steps.
    HBREADCRUMBITEM a = crumbs.InsertItem(u"A"), odd = crumbs.InsertItem(u"x/y \"z\"", a),
                    b = crumbs.InsertItem(u"B", a);
    EXPECT_TRUE(crumbs.SelectPath(u"Root/A/B"));
    EXPECT_EQ(crumbs.GetSelectedItem(), b);
    // A path that fails at its last step leaves the selection where it was and does not stop
    // halfway at A.
    EXPECT_FALSE(crumbs.SelectPath(u"Root/A/X"));
    EXPECT_EQ(crumbs.GetSelectedItem(), b);
    CString quoted = crumbs.GetItemPath(odd);
    EXPECT_TRUE(crumbs.SelectPath(quoted));
    EXPECT_EQ(crumbs.GetSelectedItem(), odd);
    // The selections made by SelectPath are forgotten, so that just the click is recorded. Settle
    // brings the layout up to date before Find looks for the item.
    crumbs.chosen.clear();
    Settle();
    Click(crumbs.m_hWnd, Find(crumbs, a, BRCHT_ITEMTEXT), 12);
    EXPECT_EQ(crumbs.chosen, std::vector<std::u16string>{u"Root/A"});
    // What is deleted under the selection leaves its parent selected.
    crumbs.SelectItem(b);
    crumbs.chosen.clear();
    // Deleting A takes the selected B with it, so the selection climbs past both to the root and
    // is reported once.
    EXPECT_TRUE(crumbs.DeleteItem(a));
    EXPECT_EQ(crumbs.GetSelectedItem(), crumbs.GetRootItem());
    EXPECT_EQ(crumbs.chosen, std::vector<std::u16string>{u"Root"});
    EXPECT_FALSE(crumbs.DeleteItem(b)); // a handle from before
}

TEST_F(ZynBreadcrumbTest, ChildrenComeWhenTheyAreWantedAndGoUnseen)
{
    Crumbs crumbs;
    Make(crumbs);
    // The last argument marks an item whose children are supplied on demand. Inserting it must not
    // ask for them yet.
    HBREADCRUMBITEM first = crumbs.InsertItem(u"first", nullptr, -1, 0, TRUE), second = crumbs.InsertItem(u"second");
    EXPECT_EQ(crumbs.asked, 0);
    // The first count makes the control ask and finds the two inserted children; the second finds
    // them still there, so one request serves both.
    EXPECT_EQ(crumbs.GetChildCount(first), 2);
    EXPECT_EQ(crumbs.GetChildCount(first), 2);
    EXPECT_EQ(crumbs.asked, 1);
    // Selecting another item drops the supplied children. GetChild then finds none, and the count
    // that follows fetches them again, which brings the requests to two.
    crumbs.SelectItem(second);
    EXPECT_FALSE(crumbs.GetChild(first, 0));
    EXPECT_EQ(crumbs.GetChildCount(first), 2);
    EXPECT_EQ(crumbs.asked, 2);
}

TEST_F(ZynBreadcrumbTest, APathIsTyped)
{
    Crumbs crumbs;
    Make(crumbs);
    crumbs.SetItemText(crumbs.GetRootItem(), u"Root");
    HBREADCRUMBITEM a = crumbs.InsertItem(u"A");
    // Near the right end, beyond the crumbs, a click opens the edit instead of selecting an item.
    Click(crumbs.m_hWnd, 380, 12);
    ASSERT_TRUE(crumbs.IsEditing());
    Key(VK_DELETE);
    Key(VK_RETURN);
    EXPECT_TRUE(crumbs.IsEditing()); // an empty path is none
    Type(u"Root/A");
    Key(VK_RETURN);
    EXPECT_FALSE(crumbs.IsEditing());
    EXPECT_EQ(crumbs.GetSelectedItem(), a);
    Key(VK_F2);
    ASSERT_TRUE(crumbs.IsEditing());
    auto* menu = new CZynPopupMenu; // which deletes itself
    CMenu items;
    items.CreatePopupMenu();
    // Detach below hands the menu handle over to the popup; otherwise the destructor of the local
    // CMenu would destroy it too.
    items.AppendMenu(MF_STRING, 41, u"First");
    ASSERT_TRUE(menu->Create(&frame, 300, 300, items.Detach()));
    Key(VK_ESCAPE);
    EXPECT_TRUE(crumbs.IsEditing()) << "the key is the open menu's";
    menu->SendMessage(WM_CLOSE);
    Key(VK_ESCAPE);
    EXPECT_FALSE(crumbs.IsEditing());
    EXPECT_EQ(::GetFocus(), crumbs.m_hWnd);
    crumbs.EnableWindow(FALSE);
    crumbs.BeginEdit(); // as a program's key for it does at any time
    EXPECT_FALSE(crumbs.IsEditing());
    crumbs.EnableWindow(TRUE);
    // The control was enabled again first, so being hidden is the one reason left to refuse.
    crumbs.ShowWindow(SW_HIDE);
    crumbs.BeginEdit();
    EXPECT_FALSE(crumbs.IsEditing());
}

TEST_F(ZynBreadcrumbTest, InPlaceOfAFieldItRunsAsItsDialogDoes)
{
    // The frame is mirrored before the field is created, because a child window takes this style
    // from its parent at creation.
    frame.ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    CEdit field;
    field.Create(WS_CHILD | WS_VISIBLE | WS_BORDER, CRect(0, 0, 400, 26), &frame, 7);
    Crumbs crumbs;
    // UnsubclassWindow releases the handle from the CEdit without destroying the window, so the
    // breadcrumb takes over the same window with its styles.
    crumbs.SubclassWindow(field.UnsubclassWindow());
    Settle();
    EXPECT_TRUE(crumbs.GetExStyle() & WS_EX_LAYOUTRTL);
    frame.ModifyStyleEx(WS_EX_LAYOUTRTL, 0);
    EXPECT_FALSE(crumbs.GetExStyle() & WS_EX_LAYOUTRTL);
    frame.ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    EXPECT_TRUE(crumbs.GetExStyle() & WS_EX_LAYOUTRTL);
}

TEST_F(ZynBreadcrumbTest, FoldersAndTheirListGoTogether)
{
    namespace fs = std::filesystem;
    // The process id in the name keeps simultaneous runs out of each other's folders.
    fs::path folder = fs::temp_directory_path() / ("crumbs-" + std::to_string(getpid()));
    fs::create_directories(folder / "a/b");
    std::u16string path = platform::paths::FromNative(folder.native());
    // Declared before the list and the breadcrumb, so it is destroyed after both.
    CZynShellServices services;
    CZynShellList list;
    list.Create(WS_CHILD | WS_VISIBLE | LVS_REPORT, CRect(0, 30, 400, 200), &frame, 8);
    CZynShellBreadcrumb crumbs;
    Make(crumbs);
    crumbs.SetShellList(&list);
    list.DisplayFolder((path + u"/a/b").c_str());
    EXPECT_EQ(std::u16string(LPCTSTR(crumbs.GetSelectedPath())), path + u"/a/b");
    Settle();
    // This goes the other way: a click on the parent crumb must move the list from a/b to a.
    Click(crumbs.m_hWnd, Find(crumbs, crumbs.GetParentItem(crumbs.GetSelectedItem()), BRCHT_ITEMTEXT), 12);
    CString shown;
    list.GetCurrentFolderPath(shown);
    EXPECT_EQ(std::u16string(LPCTSTR(shown)), path + u"/a");
    // The two points are taken from the folder now shown, so from a they lead to the temporary
    // folder itself.
    CString typed = u"..";
    EXPECT_TRUE(crumbs.ValidatePath(typed));
    EXPECT_TRUE(crumbs.SelectPath(typed));
    list.GetCurrentFolderPath(shown);
    EXPECT_EQ(std::u16string(LPCTSTR(shown)), path);
    // The breadcrumb was given this list and must still change folders once its window is gone.
    list.DestroyWindow();
    EXPECT_TRUE(crumbs.SelectPath(u"/usr"));
    fs::remove_all(folder);
}

TEST_F(ZynBreadcrumbTest, TheListThatTakesTheFocusGetsTheCommandsOfItsFrame)
{
    CZynShellServices services;
    auto* window = new CFrameWnd; // which deletes itself
    ASSERT_TRUE(window->Create(nullptr, u"", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 600, 400)));
    CZynShellView* views[2];
    for (UINT i : {0u, 1u}) {
        views[i] = static_cast<CZynShellView*>(RUNTIME_CLASS(CZynShellView)->CreateObject());
        ASSERT_TRUE(views[i]->Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 200, 200), window, 20 + i));
    }
    // The first view starts as the active one, so that the switch to the second can be seen.
    window->SetActiveView(views[0]);
    {
        CZynShellBreadcrumb crumbs;
        crumbs.Create(CRect(0, 0, 400, 26), window, 7, WS_CHILD | WS_VISIBLE);
        // With TRUE the list gets the focus after a selection, and its view must become the active
        // one so that the frame sends its commands there.
        crumbs.SetShellList(views[1]->GetShellList(), TRUE);
        crumbs.SetFocus();
        EXPECT_TRUE(crumbs.SelectPath(u"/usr"));
        EXPECT_EQ(::GetFocus(), views[1]->GetShellList()->m_hWnd);
        EXPECT_EQ(window->GetActiveView(), views[1]);
        crumbs.DestroyWindow();
    }
    window->DestroyWindow();
}
