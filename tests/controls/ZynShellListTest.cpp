/*
 * Drives a real CZynShellList over a temporary folder on disk and compares its rows, focus and
 * selection, and the files themselves, after clicks, keys, commands and changes made by plain file
 * calls. A new fixture stands for each test: it fills the folder, opens a frame with the list in
 * it and shows the folder, and it takes both away afterwards. Tests that wait for outside changes
 * first call RegisterNotifications, then alternate short sleeps with Settle, since the news
 * reaches the list as a window message. The loops end at the expected state or after a fixed
 * number of rounds, and the check behind them decides.
 */
#include "controls/ZynShellList.h"

#include <filesystem>
#include <fstream>
#include <thread>

#include "app/ZynShellServices.h"
#include "support/Program.h"

namespace fs = std::filesystem;
using namespace test;

namespace
{

// Members are built in the order of their declaration, before the constructor's body runs, so the
// folder's path is known when the first file is made.
class ZynShellListTest : public Program
{
protected:
    ZynShellListTest()
    {
        // The name holds the process id, which keeps runs side by side apart; a folder left by an
        // earlier process with the same id goes first.
        fs::remove_all(folder);
        fs::create_directories(folder / "inner");
        // The sizes lie on both sides of 1024 and run against the order of the names, so sorting
        // by size can't be mistaken for sorting by name: a.png 10, c.txt 1023, b.txt 1024.
        Make("b.txt", 1024);
        Make("a.png", 10);
        Make("c.txt", 1023);
        frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 700, 500),
                       nullptr, 0);
        list.m_bVisualManagerStyle = TRUE;
        list.Create(WS_CHILD | WS_VISIBLE | LVS_REPORT | LVS_EDITLABELS, CRect(0, 0, 580, 350), &frame, 7);
        list.SetFocus();
        list.DisplayFolder(Path().c_str());
        Settle();
    }
    ~ZynShellListTest() override
    {
        // The window goes while the list object still lives, as members are destroyed only after
        // this body, and before the folder it shows is removed.
        frame.DestroyWindow();
        fs::remove_all(folder);
    }

    // The stream is a temporary, so the file is written out and closed when the statement ends.
    void Make(const std::string& name, int size) { std::ofstream(folder / name) << std::string(size_t(size), 'x'); }
    std::u16string Path(const std::string& name = "") const
    {
        // An empty name is handled apart because joining a path with "" would add a separator at
        // the end, and comparisons with the list's own path would fail.
        return platform::paths::FromNative(name.empty() ? folder.native() : (folder / name).native());
    }
    std::u16string Names()
    {
        // A space follows each name, the last one too, so the expected strings end in a space and
        // an empty list gives an empty string.
        std::u16string names;
        for (int i = 0; i < list.GetItemCount(); i++)
            names += std::u16string(LPCTSTR(list.GetItemText(i, 0))) + u" ";
        return names;
    }
    int Find(LPCTSTR name)
    {
        // LVFI_STRING asks for the whole name, not its beginning; the result is -1 if no row has
        // it.
        LVFINDINFO find{LVFI_STRING, name, 0, {}, 0};
        return list.FindItem(&find);
    }
    CPoint Middle(int item)
    {
        CRect rect;
        list.GetItemRect(item, rect, LVIR_LABEL);
        return CPoint(rect.left + 10, rect.CenterPoint().y);
    }
    void ClickTitle(int column)
    {
        CRect rect;
        list.GetHeaderCtrl()->GetItemRect(column, rect);
        Click(list.GetHeaderCtrl()->m_hWnd, rect.CenterPoint().x, rect.CenterPoint().y);
        // A second click on the same title should count as a new click, so a second goes by,
        // longer than the usual double-click time.
        Pass(1000);
    }

    fs::path folder = fs::temp_directory_path() / ("shell-list-" + std::to_string(getpid()));
    CZynShellServices services;
    CWnd frame;
    struct : CZynShellList {
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            // The flag is set before the base class handles the message and stays set, so a test
            // can tell that news has come even if the rows don't change yet.
            hasHeard |= message == ZYNM_ON_SHELL_NOTIFY;
            return CZynShellList::WindowProc(message, wParam, lParam);
        }
        bool hasHeard = false; // of changes
    } list;
};

}

// The list starts sorted by name, so the first click on that title turns the order round. Another
// title starts upwards again. The folder stands first going up and last going down.
TEST_F(ZynShellListTest, TitlesSortTheFiles)
{
    EXPECT_EQ(Names(), u"inner a.png b.txt c.txt ");
    ClickTitle(CZynShellList::ColumnName);
    EXPECT_EQ(Names(), u"c.txt b.txt a.png inner ");
    ClickTitle(CZynShellList::ColumnSize);
    EXPECT_EQ(Names(), u"inner a.png c.txt b.txt ");
    // The header reports 1 for the column sorted upwards and 0 for one that isn't sorted by.
    EXPECT_EQ(list.GetHeaderCtrl()->GetColumnState(CZynShellList::ColumnSize), 1);
    EXPECT_EQ(list.GetHeaderCtrl()->GetColumnState(CZynShellList::ColumnName), 0);
    ClickTitle(CZynShellList::ColumnSize);
    EXPECT_EQ(Names(), u"b.txt c.txt a.png inner ");
    // A full 1024 bytes already count as the second KB, while 1023 bytes still show as 1 KB.
    EXPECT_EQ(list.GetItemText(0, CZynShellList::ColumnSize), u"2 KB");
    EXPECT_EQ(list.GetItemText(1, CZynShellList::ColumnSize), u"1 KB");
    EXPECT_EQ(list.GetItemText(3, CZynShellList::ColumnSize), u"");
}

TEST_F(ZynShellListTest, FoldersOpenInTheListAndFilesWithTheDesktop)
{
    CPoint point = Middle(Find(u"inner"));
    DoubleClick(list.m_hWnd, point.x, point.y);
    CString path;
    EXPECT_TRUE(list.GetCurrentFolderPath(path));
    EXPECT_EQ(std::u16string(LPCTSTR(path)), Path("inner"));
    Key(VK_BACK);
    EXPECT_EQ(Names(), u"inner a.png b.txt c.txt ");
    EXPECT_EQ(list.DoDefaultAction(Find(u"b.txt")), int(CZynShellServices::CommandDone));
}

TEST_F(ZynShellListTest, RenamesNothingAway)
{
    int item = Find(u"b.txt");
    // In turn: a name that is taken, one that leads out of the folder, a reserved device name, the
    // parent folder, the present name and a blank.
    for (LPCTSTR name : {u"c.txt", u"../b.txt", u"com1", u"..", u"b.txt", u" "})
        EXPECT_FALSE(list.RenameItem(item, name)) << std::string(name, name + std::char_traits<char16_t>::length(name));
    // b.txt has 1024 bytes, so a size of 1023 proves that it didn't replace c.txt.
    EXPECT_EQ(fs::file_size(folder / "c.txt"), 1023u);
    list.SetItemState(item, LVIS_SELECTED | LVIS_FOCUSED, LVIS_SELECTED | LVIS_FOCUSED);
    Key(VK_F2);
    Type(u"d"); // the ending stays
    Key(VK_RETURN);
    EXPECT_TRUE(fs::exists(folder / "d.txt"));
    // The old row number still holds: renaming alone doesn't move the row behind c.txt.
    EXPECT_EQ(list.GetItemText(item, 0), u"d.txt");
    EXPECT_FALSE(list.CreateNewFolder(u"../outside"));
    EXPECT_TRUE(list.CreateNewFolder(u"made"));
    EXPECT_TRUE(fs::is_directory(folder / "made"));
    EXPECT_EQ(list.GetItemText(list.GetSingleSelectedItem(), 0), u"made");
    Key(VK_RETURN); // opens what is selected
    EXPECT_EQ(Names(), u"");
}

TEST_F(ZynShellListTest, TheHomeFolderIsNotDeletedFromTheDesktop)
{
    const char* home = std::getenv("HOME");
    const std::string before = home ? home : "";
    // With HOME set to the test folder, the desktop lists that folder as one of its places, and
    // the loop below finds its row by the path.
    setenv("HOME", folder.c_str(), 1);
    const CZynShellItemInfo desktop;
    list.DisplayFolder(&desktop);
    int place = -1;
    CString path;
    for (int i = 0; i < list.GetItemCount(); ++i)
        if (list.GetItemPath(i, path) && std::u16string(LPCTSTR(path)) == Path())
            place = i;
    ASSERT_GE(place, 0);
    EXPECT_FALSE(list.DeleteItemFile(place, TRUE, FALSE));
    EXPECT_TRUE(fs::exists(folder / "b.txt"));
    setenv("HOME", before.c_str(), 1);
}

TEST_F(ZynShellListTest, SeveralFilesAreCopiedTogether)
{
    // The mask touches only the selected state of the one row, so the second call adds to the
    // selection instead of replacing it.
    for (LPCTSTR name : {u"a.png", u"c.txt"})
        list.SetItemState(Find(name), LVIS_SELECTED, LVIS_SELECTED);
    EXPECT_TRUE(list.CopySelectedItems());
    list.DisplayFolder(Path("inner").c_str());
    EXPECT_TRUE(list.PasteIntoFolder());
    // No notifications are registered here, so the list is told to read the folder again before
    // its rows are compared.
    list.Refresh();
    EXPECT_EQ(Names(), u"a.png c.txt ");
}

TEST_F(ZynShellListTest, ChangesShowWithoutLosingTheSelection)
{
    list.SetItemState(Find(u"b.txt"), LVIS_SELECTED, LVIS_SELECTED);
    ASSERT_TRUE(list.RegisterNotifications());
    Make("aa.txt", 5);
    for (int i = 0; i < 300 && Find(u"aa.txt") < 0; i++) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        Settle();
    }
    // The new row pushes b.txt from row 2 to row 3, so a selection kept by number would now be on
    // aa.txt.
    EXPECT_EQ(Names(), u"inner a.png aa.txt b.txt c.txt ");
    EXPECT_EQ(list.GetItemText(list.GetSingleSelectedItem(), 0), u"b.txt");
}

TEST_F(ZynShellListTest, ArrowsGoOnAtTheFolderThatOneComesFrom)
{
    fs::create_directories(folder / "next/deep");
    list.DisplayFolder(Path("next").c_str());
    Key(VK_BACK);
    EXPECT_EQ(list.GetNextItem(-1, LVNI_FOCUSED), Find(u"next"));
    // Coming from two levels down, the focus goes to the folder on the way that is a row here:
    // from next/deep that is next.
    list.DisplayFolder(Path("next/deep").c_str());
    list.DisplayFolder(Path().c_str());
    EXPECT_EQ(list.GetNextItem(-1, LVNI_FOCUSED), Find(u"next"));
    list.DisplayFolder(Path("inner").c_str());
    list.DisplayFolder(Path("next").c_str());
    // inner is not on the way to next, so there is nothing to go on from and no row has the focus.
    EXPECT_EQ(list.GetNextItem(-1, LVNI_FOCUSED), -1);
}

TEST_F(ZynShellListTest, ArrowsGoOnWhereAFileWasDeleted)
{
    list.SetItemState(Find(u"b.txt"), LVIS_SELECTED | LVIS_FOCUSED, LVIS_SELECTED | LVIS_FOCUSED);
    fs::remove(folder / "b.txt");
    list.Refresh();
    // c.txt has moved up into the row of the deleted file. When the last row goes, as below, the
    // focus falls back to the one before it.
    EXPECT_EQ(list.GetNextItem(-1, LVNI_FOCUSED), Find(u"c.txt"));
    fs::remove(folder / "c.txt");
    list.Refresh();
    EXPECT_EQ(list.GetNextItem(-1, LVNI_FOCUSED), Find(u"a.png"));
}

TEST_F(ZynShellListTest, APreviewHearsOfAFileThatIsDeleted)
{
    struct : CWnd {
        BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override
        {
            const auto* note = reinterpret_cast<NMLISTVIEW*>(lParam);
            // The code is tested first because other notifications carry other structures, whose
            // bytes must not be read as states. What counts is a row that was selected before and
            // isn't after.
            deselected += note->hdr.code == UINT(LVN_ITEMCHANGED) && note->uOldState & ~note->uNewState & LVIS_SELECTED;
            return CWnd::OnNotify(wParam, lParam, result);
        }
        int deselected = 0;
    } owner;
    owner.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP, CRect(0, 0, 600, 400), nullptr, 0);
    list.SetParent(&owner);
    list.SetItemState(Find(u"a.png"), LVIS_SELECTED, LVIS_SELECTED);
    list.Refresh();
    // A refresh that finds the selected file still there must not report it as deselected, or a
    // preview would flicker.
    EXPECT_EQ(owner.deselected, 0);
    fs::remove(folder / "a.png");
    list.Refresh();
    // The counter is read and set back to 0 in one go, so the second half counts from the start.
    EXPECT_EQ(std::exchange(owner.deselected, 0), 1);
    list.SetItemState(Find(u"b.txt"), LVIS_SELECTED, LVIS_SELECTED);
    ASSERT_TRUE(list.RegisterNotifications());
    fs::remove(folder / "b.txt"); // elsewhere
    for (int i = 0; i < 300 && Find(u"b.txt") >= 0; i++) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        Settle();
    }
    EXPECT_EQ(owner.deselected, 1);
    // The list is a child of this owner, so it has to move back first or it would be destroyed
    // along with it.
    list.SetParent(&frame);
    owner.DestroyWindow();
}

TEST_F(ZynShellListTest, ChangesWaitWhileANameIsWritten)
{
    ASSERT_TRUE(list.RegisterNotifications());
    list.SetFocus();
    list.EditLabel(Find(u"b.txt"));
    Type(u"new");
    Make("aa.txt", 5);
    // The loop waits for the message and not for a new row, since the list is expected to hold the
    // row back while the edit box is open.
    for (int i = 0; i < 3000 && !list.hasHeard; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        Settle();
    }
    Type(u"er");
    Key(VK_RETURN);
    Settle();
    // The name is typed in two halves around the news. Only newer.txt shows that the box kept the
    // first half; aa.txt shows that the held change was made up for.
    EXPECT_EQ(Names(), u"inner a.png aa.txt c.txt newer.txt ");
}

TEST_F(ZynShellListTest, ANameThatIsBeingTypedIsTakenWhenTheListGoesOnByACommand)
{
    // Leaves the edit box open without Return, so only the command that follows can bring the name
    // to the disk.
    const auto type = [this](LPCTSTR old, LPCTSTR name) {
        list.EditLabel(Find(old));
        Type(name);
    };
    type(u"b.txt", u"first");
    list.Refresh();
    EXPECT_TRUE(fs::exists(folder / "first.txt"));
    type(u"c.txt", u"second");
    list.DisplayFolder(Path("inner").c_str());
    EXPECT_TRUE(fs::exists(folder / "second.txt"));
    list.DisplayParentFolder();
    type(u"second.txt", u"third");
    list.DisplayParentFolder();
    EXPECT_TRUE(fs::exists(folder / "third.txt"));
}

TEST_F(ZynShellListTest, AFolderThatIsRenamedElsewhereStaysOpen)
{
    fs::create_directories(folder / "inner/deep/deeper");
    CString path;
    // The path is shared between the calls and refreshed after each Settle; a wait that runs out
    // fails at the check.
    const auto waitFor = [&](const char* name) {
        for (int i = 0; i < 300 && path != Path(name).c_str(); i++) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            Settle();
            list.GetCurrentFolderPath(path);
        }
        EXPECT_EQ(path, Path(name).c_str());
    };
    ASSERT_EQ(list.DisplayFolder(Path("inner").c_str()), S_OK);
    ASSERT_TRUE(list.RegisterNotifications());
    fs::rename(folder / "inner", folder / "other");
    waitFor("other");
    ASSERT_EQ(list.DisplayFolder(Path("other/deep/deeper").c_str()), S_OK);
    fs::rename(folder / "other", folder / "third");
    waitFor("third/deep/deeper");
    fs::create_directories(folder / "trash");
    // Moved under another parent, the folder counts as gone, and the list goes up to the nearest
    // one that is left.
    fs::rename(folder / "third/deep", folder / "trash/deep");
    waitFor("third"); // it doesn't follow there
}

TEST_F(ZynShellListTest, AFolderThatIsDeletedElsewhereGivesWayToTheOneAbove)
{
    fs::create_directories(folder / "inner/deep/deeper");
    ASSERT_EQ(list.DisplayFolder(Path("inner/deep/deeper").c_str()), S_OK);
    ASSERT_TRUE(list.RegisterNotifications());
    fs::remove_all(folder / "inner/deep");
    CString path;
    // Two levels vanish at once, so the list has to climb past deep, which is gone too, to inner.
    for (int i = 0; i < 300 && path.Right(5) != u"inner"; i++) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        Settle();
        list.GetCurrentFolderPath(path);
    }
    EXPECT_EQ(path.Right(5), u"inner");
}

// The worker hands its pictures over while the list may be going.
TEST_F(ZynShellListTest, ClosesWhileThumbnailsAreMade)
{
    Picture picture{64, 48, std::vector<std::uint32_t>(64 * 48, 0xFFFF0000)};
    // Twenty pictures are meant to keep the worker busy long enough for the window to close in
    // between.
    for (int i = 0; i < 20; i++)
        picture.Save((folder / ("picture" + std::to_string(i) + ".png")).native());
    list.EnableThumbnails();
    list.ModifyStyle(LVS_TYPEMASK, LVS_ICON | LVS_AUTOARRANGE);
    list.Refresh();
    int first = Find(u"picture0.png");
    bool isRed = false;
    // The thumbnail is taken as ready once the middle of the icon is the pure red of the pictures.
    for (int i = 0; i < 300 && !isRed; i++) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        Settle();
        CRect icon;
        list.GetItemRect(first, icon, LVIR_ICON);
        isRed = TakeWindow(list.m_hWnd).At(icon.CenterPoint().x, icon.CenterPoint().y) == RGB(255, 0, 0);
    }
    EXPECT_TRUE(isRed);
    // Thumbnails are asked for anew and the window goes at once; the pause and the Settle then let
    // late results arrive at a list without a window.
    list.Refresh();
    list.UpdateWindow();
    list.DestroyWindow();
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    Settle();
}

TEST_F(ZynShellListTest, StandsAnOwnerThatClosesInWhateverItIsTold)
{
    struct Owner : CWnd {
        BOOL OnNotify(WPARAM, LPARAM lParam, LRESULT*) override
        {
            if (reinterpret_cast<NMHDR*>(lParam)->code == closesAt)
                DestroyWindow();
            return FALSE;
        }
        UINT closesAt = 0;
    };
    struct List : CZynShellList {
        // The list deletes itself with its window, hence the plain new without a delete.
        void PostNcDestroy() override { delete this; }
    };
    for (int code : {LVN_INSERTITEM, LVN_ITEMCHANGED, LVN_DELETEITEM, LVN_DELETEALLITEMS}) {
        SCOPED_TRACE(code);
        Owner owner;
        owner.CreateEx(0, AfxRegisterWndClass(0), u"", WS_OVERLAPPEDWINDOW, CRect(0, 0, 600, 400), nullptr, 0);
        auto* own = new List;
        own->Create(WS_CHILD | WS_VISIBLE | LVS_REPORT, CRect(0, 0, 580, 350), &owner, 7);
        own->DisplayFolder(Path().c_str());
        own->SetItemState(0, LVIS_SELECTED, LVIS_SELECTED);
        // Set only now, so that filling the list doesn't close the owner yet; 0 matches none of
        // the codes tried.
        owner.closesAt = UINT(code);
        // The owner may take the list down in the middle of this call, and the object with it, so
        // own must not be used afterwards.
        own->Refresh();
        EXPECT_FALSE(owner.m_hWnd);
    }
}
