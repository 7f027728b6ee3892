/*
 * Drives a real CZynShellTree over temporary folders and checks what is selected, which children a
 * branch holds and what happens on disk. Many tests tie a CZynShellList to it with SetShellList: a
 * selection in the tree then moves the list, and a folder opened in the list moves the tree's
 * selection. News reaches the tree in three ways: by OnListItemRenamed and OnListFolderCreated,
 * called by hand here, through the tied list, or as shell notifications once
 * EnableShellNotifications was called. The last kind needs rounds of sleeping and Settle before it
 * shows.
 */
#include "controls/ZynShellTree.h"

#include <filesystem>
#include <fstream>
#include <thread>

#include "platform/host/MemoryDesktop.h"
#include "support/Program.h"

namespace fs = std::filesystem;
using namespace test;

namespace
{

// Holds the folders, the frame and the tree for one test. The tree starts without a selection made
// here, so tests choose a path first.
class ZynShellTreeTest : public Program
{
protected:
    ZynShellTreeTest()
    {
        fs::remove_all(folder);
        // The same name twice: folders are told apart by their place.
        for (const char* name : {"one/same/deep", "two/same", "Same", "empty"})
            fs::create_directories(folder / name);
        frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 700, 700),
                       nullptr, 0);
        tree.Create(WS_CHILD | WS_VISIBLE | TVS_HASBUTTONS | TVS_EDITLABELS | TVS_SHOWSELALWAYS, CRect(0, 0, 500, 550),
                    &frame, 7);
        tree.SetFocus();
        Settle();
    }
    ~ZynShellTreeTest() override
    {
        // The frame takes the tree's window with it while the tree object is still alive, and only
        // then do the folders go.
        frame.DestroyWindow();
        fs::remove_all(folder);
    }

    std::u16string Path(const std::string& name = "") const
    {
        return platform::paths::FromNative(name.empty() ? folder.native() : (folder / name).native());
    }
    // The CZynItemPtr holds the id list, and callers lend it out with get(). As a temporary it
    // lasts until the end of the whole statement, which is long enough for the call it is passed
    // to.
    CZynItemPtr Item(const std::string& name)
    {
        LPITEMIDLIST pidl = nullptr;
        services.ItemFromPath(Path(name).c_str(), &pidl);
        return CZynItemPtr(pidl);
    }
    std::u16string Selected()
    {
        CString path;
        // A null item stands for the selected one here.
        tree.GetItemPath(nullptr, path);
        return LPCTSTR(path);
    }
    std::u16string Children(const std::string& name)
    {
        std::u16string names;
        // Reads only what the tree holds at the moment and opens nothing, so it also shows whether
        // a branch was filled or left alone.
        HTREEITEM item = tree.GetChildItem(tree.FindItem(Item(name).get()));
        for (; item; item = tree.GetNextSiblingItem(item))
            names += std::u16string(LPCTSTR(tree.GetItemText(item))) + u" ";
        return names;
    }

    fs::path folder = fs::temp_directory_path() / ("shell-tree-" + std::to_string(getpid()));
    CZynShellServices services;
    CWnd frame;
    struct : CZynShellTree {
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            hasHeard |= message == ZYNM_ON_SHELL_NOTIFY;
            return CZynShellTree::WindowProc(message, wParam, lParam);
        }
        bool hasHeard = false; // of changes
    } tree;
};

}

TEST_F(ZynShellTreeTest, ItsPicturesFollowTheDesktopsScale)
{
    platform::Answers().perMonitorDpi = true;
    for (int dpi : {144, 96}) {
        platform::host::Memory().SetScreens(platform::host::Memory().Screens(), dpi);
        Settle();
        int width = 0, height = 0;
        ::ImageList_GetIconSize(HIMAGELIST(tree.SendMessage(TVM_GETIMAGELIST, TVSIL_NORMAL)), &width, &height);
        // The width is a sixth of the dpi: 144 gives 24 and 96 gives 16. Ending with 96 leaves the
        // desktop at the usual scale.
        EXPECT_EQ(width, dpi / 6);
    }
}

TEST_F(ZynShellTreeTest, PathsOpenTheFoldersOnTheWay)
{
    ASSERT_TRUE(tree.SelectPath(Path("two/same").c_str()));
    EXPECT_EQ(Selected(), Path("two/same"));
    // Case doesn't count in the order, so Same stands between one and two.
    EXPECT_EQ(Children(""), u"empty one Same two ");
    // A path that can't be reached to its end leaves the selection where it was.
    EXPECT_FALSE(tree.SelectPath(Path("one/missing").c_str()));
    EXPECT_EQ(Selected(), Path("two/same"));
    // Without opening anything the nearest one above is taken.
    EXPECT_TRUE(tree.SelectPath(Path("one/same/deep").c_str(), FALSE));
    // The branch of one hasn't been opened yet, so its subfolders aren't in the tree and one
    // itself is the nearest.
    EXPECT_EQ(Selected(), Path("one"));
}

TEST_F(ZynShellTreeTest, AFolderIsReadAgainWhenItOpensAgain)
{
    tree.SelectPath(Path("two").c_str());
    HTREEITEM item = tree.GetSelectedItem();
    tree.Expand(item, TVE_EXPAND);
    EXPECT_EQ(Children("two"), u"same ");
    // Made while the branch is open and without notifications, so it can only come in when the
    // branch is opened again.
    fs::create_directory(folder / "two/later");
    tree.Expand(item, TVE_COLLAPSE);
    tree.Expand(item, TVE_EXPAND);
    EXPECT_EQ(Children("two"), u"later same ");
}

TEST_F(ZynShellTreeTest, ANewNameReachesTheFolderButNeverReplacesAnother)
{
    auto rename = [&](LPCTSTR name) {
        tree.EditLabel(tree.GetSelectedItem());
        // Selects the whole text, so that what is typed replaces it and isn't added to a part.
        Key({VK_CONTROL, 'A'});
        Type(name);
        Key(VK_RETURN);
    };
    tree.SelectPath(Path("two/same").c_str());
    // A reserved device name and a character that names may not hold are both refused, and the
    // folder stays as it was.
    rename(u"con");
    rename(u"a?b");
    EXPECT_TRUE(fs::exists(folder / "two/same"));
    rename(u"fresh");
    EXPECT_TRUE(fs::exists(folder / "two/fresh"));
    // The other folder called same must not be touched by the renaming.
    EXPECT_TRUE(fs::exists(folder / "one/same/deep"));
    EXPECT_EQ(Selected(), Path("two/fresh"));
    rename(u"zebra");
    EXPECT_EQ(Selected(), Path("two/zebra"));
    tree.SelectPath(Path("two").c_str());
    // A new name moves the folder to its new place in the order: from the end to the front.
    rename(u"a first one");
    EXPECT_EQ(Children(""), u"a first one empty one Same ");
    rename(u"two");
    tree.SelectPath(Path("empty").c_str());
    // The name is taken by a neighbour, so both folders stay.
    rename(u"one");
    EXPECT_TRUE(fs::exists(folder / "empty"));
    EXPECT_EQ(Children(""), u"empty one Same two ");
}

TEST_F(ZynShellTreeTest, AFileKeepsItsEndingAndTheListShowsWhereItLies)
{
    std::ofstream(folder / "two/song.wav") << "la";
    CZynShellList list;
    list.Create(WS_CHILD | WS_VISIBLE | LVS_REPORT, CRect(500, 0, 600, 500), &frame, 8);
    // Files join the tree as items of their own, which puts song.wav right below the folder same,
    // one key press away.
    tree.SetEnumFlags(SHCONTF_FOLDERS | SHCONTF_NONFOLDERS);
    tree.SetShellList(&list);
    ASSERT_TRUE(tree.SelectPath(Path("two/same").c_str()));
    tree.SetFocus();
    Key(VK_DOWN);
    CString shown;
    EXPECT_TRUE(list.GetCurrentFolderPath(shown));
    // A file can't be shown as a folder, so the list shows the one it lies in.
    EXPECT_EQ(shown, Path("two").c_str());
    tree.EditLabel(tree.GetSelectedItem());
    // Only the part before the ending is selected when editing starts: typing tune gives tune.wav.
    Type(u"tune");
    Key(VK_RETURN);
    EXPECT_EQ(Selected(), Path("two/tune.wav"));
}

TEST_F(ZynShellTreeTest, AFolderCanBeDraggedIntoTheList)
{
    struct : CWnd {
        BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override
        {
            if (drags && reinterpret_cast<NMHDR*>(lParam)->code == UINT(TVN_BEGINDRAG)) {
                // DoDragDrop doesn't return before the button is up, so the release has to be
                // queued before the call.
                Later([] { Release(); });
                COleDataSource().DoDragDrop();
            }
            return CWnd::OnNotify(wParam, lParam, result);
        }
        bool drags = true;
    } owner;
    owner.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(100, 100, 700, 700), nullptr, 0);
    tree.SetParent(&owner);
    CZynShellList list;
    list.Create(WS_CHILD | WS_VISIBLE | LVS_REPORT, CRect(500, 0, 600, 500), &owner, 8);
    tree.SetShellList(&list);
    list.DisplayFolder(Path("one").c_str());
    const auto drag = [&](const char* name) {
        CRect rect;
        HTREEITEM item = tree.FindItem(Item(name).get());
        tree.EnsureVisible(item);
        tree.GetItemRect(item, rect, TRUE);
        const CPoint point = rect.CenterPoint();
        // The hand moves 30 pixels with the button down, which is enough to begin a drag.
        Drag(tree, point, CPoint(point.x + 30, point.y));
        CString shown;
        list.GetCurrentFolderPath(shown);
        // Whatever the drag did, tree and list must agree on the folder afterwards.
        EXPECT_EQ(Selected(), LPCTSTR(shown));
        return std::u16string(LPCTSTR(shown));
    };
    // A real drag only passes through the folder, so the selection goes back and the list stays at
    // one.
    EXPECT_EQ(drag("two"), Path("one")); // stays
    owner.drags = false;                 // a click with a moving hand
    EXPECT_EQ(drag("two"), Path("two"));
    // The tree goes back to the frame before its present parent is destroyed; otherwise it would
    // go too.
    tree.SetParent(&frame);
    owner.DestroyWindow();
}

TEST_F(ZynShellTreeTest, TheDesktopKeepsItsName)
{
    EXPECT_FALSE(tree.EditLabel(tree.GetDesktopItem()));
    // The places right below the desktop refuse a new name as well, while an ordinary folder
    // further down accepts the edit.
    for (HTREEITEM place = tree.GetChildItem(tree.GetDesktopItem()); place; place = tree.GetNextSiblingItem(place))
        EXPECT_FALSE(tree.EditLabel(place));
    ASSERT_TRUE(tree.SelectPath(Path("one").c_str()));
    EXPECT_TRUE(tree.EditLabel(tree.GetSelectedItem()));
}

TEST_F(ZynShellTreeTest, NewsOfAFolderTouchesOnlyThatOne)
{
    // Both branches are opened first, so that each holds a folder called same and a mix-up between
    // them would show.
    tree.SelectPath(Path("one/same/deep").c_str());
    tree.SelectPath(Path("two/same").c_str());
    // Taken before the renaming, because the old path can't be looked up once the folder has
    // moved.
    CZynItemPtr old = Item("two/same");
    fs::rename(folder / "two/same", folder / "two/other");
    tree.OnListItemRenamed(old.get(), Item("two/other").get());
    EXPECT_EQ(Selected(), Path("two/other"));
    EXPECT_EQ(Children("one"), u"same ");
    EXPECT_EQ(Children("one/same"), u"deep ");
    fs::create_directory(folder / "one/second");
    tree.OnListFolderCreated(nullptr, Item("one/second").get());
    EXPECT_EQ(Children("one"), u"same second ");
    EXPECT_EQ(Selected(), Path("two/other"));
}

TEST_F(ZynShellTreeTest, AFolderThatWasJustMadeIsSelectedAsTheListShowsIt)
{
    CZynShellList list;
    list.Create(WS_CHILD | WS_VISIBLE | LVS_REPORT, CRect(500, 0, 600, 500), &frame, 8);
    tree.SetShellList(&list);
    tree.EnableShellNotifications();
    list.DisplayFolder(Path("one/same").c_str());
    fs::create_directories(folder / "one/new/series");
    // There is no Settle since the folders were made, so the tree can't count on news of them and
    // has to find the way itself.
    list.DisplayFolder(Path("one/new/series").c_str());
    EXPECT_EQ(Selected(), Path("one/new/series"));
    // The folder stands there once, though the tree may learn of it both from the list and from
    // the notification.
    EXPECT_EQ(Children("one"), u"new same ");
}

TEST_F(ZynShellTreeTest, AFolderThatIsDeletedInTheListLeavesTheTree)
{
    CZynShellList list;
    list.Create(WS_CHILD | WS_VISIBLE | LVS_REPORT, CRect(500, 0, 600, 500), &frame, 8);
    tree.SetShellList(&list); // which hears nothing by itself
    tree.SelectPath(Path("one").c_str());
    list.DisplayFolder(Path().c_str());
    // Deleting through the list is enough: the tree hasn't enabled notifications and learns of it
    // from the list tied to it.
    EXPECT_TRUE(list.DeleteItemFile(list.FindItemByPidl(Item("one").get()), TRUE, FALSE));
    EXPECT_EQ(Children(""), u"empty Same two ");
}

TEST_F(ZynShellTreeTest, WhoIsInAFolderThatGoesGoesOnAbove)
{
    CZynShellList list;
    list.Create(WS_CHILD | WS_VISIBLE | LVS_REPORT, CRect(500, 0, 600, 500), &frame, 8);
    tree.SetShellList(&list);
    for (const char* name : {"one/same/deep", "empty"}) {
        list.DisplayFolder(Path(name).c_str());
        // The first part of the path is what goes: for one/same/deep that is one, so the list sits
        // two levels below it.
        const std::string gone = fs::path(name).begin()->string();
        // Null in place of the new item means that the folder is gone. Nothing is deleted on disk,
        // so only this news can move the list.
        tree.OnListItemRenamed(Item(gone).get(), nullptr);
        CString shown;
        list.GetCurrentFolderPath(shown);
        // A tree control left to itself would select a neighbour of the deleted item, and the list
        // would follow it there.
        EXPECT_EQ(shown, Path().c_str()) << "not the one beside " << gone;
    }
}

TEST_F(ZynShellTreeTest, AFolderThatOthersMakeInTheListsGivesItAButton)
{
    CZynShellList list;
    list.Create(WS_CHILD | WS_VISIBLE | LVS_REPORT, CRect(500, 0, 600, 500), &frame, 8);
    tree.SetShellList(&list);
    list.DisplayFolder(Path("empty").c_str());
    // Only the list listens; the tree has to get its button through it.
    list.RegisterNotifications();
    fs::create_directory(folder / "empty/new");
    for (int i = 0; i < 500 && !list.GetItemCount(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        Settle();
    }
    TVITEM item{};
    // GetItem fills in only the fields that the mask names.
    item.mask = TVIF_CHILDREN;
    item.hItem = tree.GetSelectedItem();
    tree.GetItem(&item);
    // Not zero means that the item gets a button to open it, though the new folder needn't be in
    // the tree yet.
    EXPECT_TRUE(item.cChildren);
}

TEST_F(ZynShellTreeTest, TheListFollowsKeysOnlyWhenAsked)
{
    CZynShellList list;
    list.Create(WS_CHILD | WS_VISIBLE | LVS_REPORT, CRect(500, 0, 600, 500), &frame, 8);
    tree.SelectPath(Path("empty").c_str());
    // With TRUE the list no longer follows at once: a key leaves an update pending until
    // UpdateShellList carries it out.
    tree.SetShellList(&list, TRUE);
    CString shown;
    Key(VK_DOWN);
    EXPECT_EQ(Selected(), Path("one"));
    EXPECT_TRUE(tree.IsListUpdatePending());
    tree.UpdateShellList();
    list.GetCurrentFolderPath(shown);
    EXPECT_EQ(shown, Path("one").c_str());
    // The other direction knows no delay: the tree goes along as soon as the list opens a folder.
    list.DisplayFolder(Path("two").c_str());
    EXPECT_EQ(Selected(), Path("two"));
}

TEST_F(ZynShellTreeTest, GroupsOfFoldersStandAtTheTop)
{
    CZynFolderGroup group;
    group.m_strName = u"Mine";
    group.m_nExpanded = TRUE;
    // A folder that doesn't exist is left out and a repeated one stands only once, so two and one
    // remain, in the order given and not sorted.
    for (const char* name : {"two", "missing", "one", "two"})
        group.m_arFolders.Add(Path(name).c_str());
    services.m_arrFolderGroups.push_back(group);
    CZynShellList list;
    list.Create(WS_CHILD | WS_VISIBLE | LVS_REPORT, CRect(500, 0, 600, 500), &frame, 8);
    tree.SetShellList(&list);
    // The group was added after the tree was filled, so it shows only after a refresh.
    tree.Refresh();
    HTREEITEM top = tree.GetRootItem(), first = tree.GetChildItem(top);
    EXPECT_EQ(tree.GetItemText(top), u"Mine");
    EXPECT_EQ(tree.GetItemText(first), u"two");
    EXPECT_EQ(tree.GetItemText(tree.GetNextSiblingItem(first)), u"one");
    EXPECT_FALSE(tree.GetNextSiblingItem(tree.GetNextSiblingItem(first)));
    tree.SelectItem(first);
    CString shown;
    list.GetCurrentFolderPath(shown);
    EXPECT_EQ(shown, Path("two").c_str());
}

TEST_F(ZynShellTreeTest, OpenFoldersShowWhatOtherProgramsMakeInThem)
{
    tree.SelectPath(Path("one/same/deep").c_str());
    tree.SelectPath(Path("two/same").c_str());
    ASSERT_TRUE(tree.EnableShellNotifications());
    fs::create_directory(folder / "new");
    fs::create_directory(folder / "two/fresh");
    // The two folders appear in different branches and their news may come apart, so the loop goes
    // on until both are there, for at least 3000 times 10 ms if they don't come.
    for (int i = 0;
         i < 3000 && (Children("two") != u"fresh same " || Children("").find(u"new") == std::u16string::npos); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        Settle();
    }
    EXPECT_EQ(Children(""), u"empty new one Same two ");
    EXPECT_EQ(Children("two"), u"fresh same ");
    EXPECT_EQ(Children("one/same"), u"deep ") << "what is open stays so";
    EXPECT_EQ(Selected(), Path("two/same"));
}

TEST_F(ZynShellTreeTest, HalfANameIsNoneWhenAnotherProgramMakesAFolder)
{
    tree.SelectPath(Path("two").c_str());
    ASSERT_TRUE(tree.EnableShellNotifications());
    tree.SetFocus();
    // The edit box stays open while the news arrives; filling the branch anew at that moment would
    // lose the half name.
    tree.EditLabel(tree.GetSelectedItem());
    Type(u"new");
    fs::create_directory(folder / "beside");
    for (int i = 0; i < 3000 && !tree.hasHeard; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        Settle();
    }
    Type(u"er");
    Key(VK_RETURN);
    Settle();
    EXPECT_TRUE(fs::exists(folder / "newer"));
    // The change that was held back may be made up for only some time after the name is taken,
    // hence a second wait.
    for (int i = 0; i < 3000 && Children("").find(u"beside") == std::u16string::npos; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        Settle();
    }
    // two has become newer and now stands between empty and one.
    EXPECT_EQ(Children(""), u"beside empty newer one Same ");
    EXPECT_EQ(Selected(), Path("newer"));
}

TEST_F(ZynShellTreeTest, AFolderCanBeAddedBelowAnyOther)
{
    // The place in the tree is chosen freely, here below the computer, but the item still leads to
    // its real path.
    HTREEITEM item = tree.InsertChildByPath(tree.FindComputerItem(), Path("one/same").c_str());
    CString path;
    ASSERT_TRUE(tree.GetItemPath(item, path));
    EXPECT_EQ(std::u16string(LPCTSTR(path)), Path("one/same"));
}

TEST_F(ZynShellTreeTest, ASelectedFolderThatIsGoneGivesWayToTheOneAbove)
{
    // Leaves one with a subfolder after same is removed, so there is still something to open below
    // it.
    fs::create_directory(folder / "one/other");
    tree.SelectPath(Path("one/same/deep").c_str());
    fs::remove_all(folder / "one/same");
    tree.Refresh();
    // The selected folder went together with its parent, so the selection climbs two levels to the
    // first that is left.
    EXPECT_EQ(Selected(), Path("one"));
    fs::create_directory(folder / "one/new");
    tree.OnListFolderCreated(nullptr, Item("one/new").get());
    tree.Expand(tree.GetSelectedItem(), TVE_EXPAND);
    // Both folders stand there once, whether they came by the news or by reading the branch when
    // it opened.
    EXPECT_EQ(Children("one"), u"new other ");
}
