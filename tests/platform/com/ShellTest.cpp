/*
 * Runs shell calls on real files in a temporary folder: file operations, item lists, menu
 * commands, folder listings, program starts and change notices. ShellTest makes that folder before
 * a test and removes it afterwards. Tests write files with Make, whose paths go straight into
 * calls or through Parse into item lists, which the test then has to free. What happens later, in
 * another process or as a window message, is awaited with WaitFor. The trash test also changes the
 * environment and the current folder, which belong to the whole process.
 */
#include "platform/com/Shell.h"

#include <filesystem>
#include <fstream>
#include <thread>

#include <sys/stat.h>

#include "support/Support.h"
#include "support/TestWindow.h"

namespace fs = std::filesystem;
using platform::paths::FromNative;

namespace
{

// A new object is built for each test, but the folder's name depends on the process id alone, so
// tests of one process reuse the same path. The removal in the destructor is what gives the next
// test an empty folder. Test processes running side by side get different names.
struct ShellTest : testing::Test {
    ShellTest() { fs::create_directories(folder); }
    ~ShellTest() override { fs::remove_all(folder); }

    // Writes the file and gives its full path back in UTF-16. The stream is a temporary, so the
    // file is flushed and closed before the path is returned. A subfolder in the name has to exist
    // already.
    std::u16string Make(const std::string& name, const std::string& content = "x")
    {
        std::ofstream(folder / name) << content;
        return FromNative((folder / name).native());
    }
    // Takes the path by value because ParseDisplayName wants a buffer it may write to. The result
    // stays null if nothing is found at the path; otherwise the caller frees it.
    LPITEMIDLIST Parse(std::u16string path)
    {
        CComPtr<IShellFolder> desktop;
        SHGetDesktopFolder(&desktop);
        LPITEMIDLIST list = nullptr;
        desktop->ParseDisplayName(nullptr, nullptr, path.data(), nullptr, &list, nullptr);
        return list;
    }
    // Polls up to 300 times with 10 ms of sleep, so it gives up after about three seconds plus the
    // time spent in Settle. The condition is asked once more at the end, also after it was already
    // true, so it must not change anything.
    bool WaitFor(const std::function<bool()>& done)
    {
        for (int i = 0; i < 300 && !done(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            test::Settle();
        }
        return done();
    }

    fs::path folder = fs::temp_directory_path() / ("shell-test-" + std::to_string(getpid()));
};

}

TEST_F(ShellTest, DeletesAFileNamedLikeAPatternAlone)
{
    Make("a.txt");
    // pFrom is a list of names that ends with an empty one. The null added here and the one from
    // c_str() make up that double end.
    std::u16string star = Make("*") + u'\0';
    SHFILEOPSTRUCT operation{};
    operation.wFunc = FO_DELETE;
    operation.pFrom = star.c_str();
    operation.fFlags = FOF_NOCONFIRMATION | FOF_SILENT;
    EXPECT_EQ(SHFileOperationW(&operation), 0);
    EXPECT_FALSE(fs::exists(folder / "*"));
    EXPECT_TRUE(fs::exists(folder / "a.txt"));
    EXPECT_NE(SHFileOperationW(&operation), 0); // it is gone
}

TEST_F(ShellTest, MovesAndCopiesWithoutReplacingAnything)
{
    fs::create_directories(folder / "in/deep");
    std::u16string file = Make("a.txt", "new") + u'\0', target = FromNative((folder / "in").native()) + u'\0';
    std::ofstream(folder / "in/a.txt") << "old";
    SHFILEOPSTRUCT operation{};
    operation.wFunc = FO_MOVE;
    operation.pFrom = file.c_str();
    operation.pTo = target.c_str();
    EXPECT_NE(SHFileOperationW(&operation), 0);
    // The three bytes of "new" are still at the source: a move that is refused because of a.txt in
    // the target must not remove what it was to move. file_size would throw if the file were gone.
    EXPECT_EQ(fs::file_size(folder / "a.txt"), 3u);
    operation.wFunc = FO_COPY;
    // With this flag the same collision is solved by a new name instead of an error. It stays set
    // for the copies below.
    operation.fFlags = FOF_RENAMEONCOLLISION;
    EXPECT_EQ(SHFileOperationW(&operation), 0);
    EXPECT_TRUE(fs::exists(folder / "in/a (copy).txt"));
    // What stands behind the folder's name is nobody's business: a plain string is enough.
    std::u16string text = target + u"more" + u'\0';
    // target ends in a null already, so pTo now reads "in", null, "more", null, null. Without
    // FOF_MULTIDESTFILES there is one target, and it ends at the first null.
    operation.pTo = text.c_str();
    EXPECT_EQ(SHFileOperationW(&operation), 0);
    // A folder doesn't go into itself.
    std::u16string whole = target, inner = FromNative((folder / "in/deep").native()) + u'\0';
    operation.pFrom = whole.c_str();
    operation.pTo = inner.c_str();
    // The target "in/deep" lies inside the source "in", so a copy would keep finding its own
    // output.
    EXPECT_NE(SHFileOperationW(&operation), 0);
}

TEST_F(ShellTest, HalfACopyDoesntStay)
{
    fs::create_directories(folder / "case");
    fs::create_directories(folder / "in");
    Make("case/a.txt");
    // Opening a pipe for reading waits for a writer, so a copy that simply opened it would hang
    // here instead of failing.
    ASSERT_EQ(mkfifo((folder / "case/pipe").c_str(), 0600), 0); // can't be copied
    std::u16string whole = FromNative((folder / "case").native()) + u'\0';
    std::u16string target = FromNative((folder / "in").native()) + u'\0';
    SHFILEOPSTRUCT operation{};
    operation.wFunc = FO_COPY;
    operation.pFrom = whole.c_str();
    operation.pTo = target.c_str();
    EXPECT_NE(SHFileOperationW(&operation), 0);
    // Whether a.txt or the pipe came first, neither a copied file nor the new "case" folder may be
    // left in the target.
    EXPECT_TRUE(fs::is_empty(folder / "in"));
}

TEST_F(ShellTest, AnItemLeadsBackToItsPath)
{
    fs::create_directories(folder / "sub folder");
    // The space and the letter outside ASCII show that the path survives the way into UTF-16, into
    // the item list and back.
    std::u16string path = Make("sub folder/Übung 1.txt");
    LPITEMIDLIST list = Parse(path);
    ASSERT_TRUE(list);
    WCHAR found[MAX_PATH];
    EXPECT_TRUE(SHGetPathFromIDListW(list, found));
    EXPECT_EQ(found, path);
    SHFILEINFO info{};
    // With SHGFI_PIDL the first argument is an item list and not a string, hence the cast.
    EXPECT_TRUE(
        SHGetFileInfoW(LPCWSTR(list), 0, &info, sizeof info, SHGFI_PIDL | SHGFI_DISPLAYNAME | SHGFI_ATTRIBUTES));
    EXPECT_EQ(std::u16string(info.szDisplayName), u"Übung 1.txt");
    EXPECT_FALSE(info.dwAttributes & SFGAO_FOLDER);
    EXPECT_FALSE(Parse(path + u"x"));
    free(list);
}

TEST_F(ShellTest, PlacesAreNeitherCutNorDeleted)
{
    CComPtr<IShellFolder> desktop;
    SHGetDesktopFolder(&desktop);
    // A zeroed item list has no entries, which means the desktop itself rather than something on
    // it.
    ITEMIDLIST itself{};
    LPCITEMIDLIST item = &itself;
    // Goes in as the question and comes out as the answer: of the four bits asked for, those that
    // don't hold are cleared, which leaves SFGAO_FOLDER.
    ULONG attributes = SFGAO_FOLDER | SFGAO_CANMOVE | SFGAO_CANRENAME | SFGAO_CANDELETE;
    desktop->GetAttributesOf(1, &item, &attributes);
    EXPECT_EQ(attributes, SFGAO_FOLDER);
    CComPtr<IContextMenu> commands;
    desktop->GetUIObjectOf(nullptr, 1, &item, IID_IContextMenu, nullptr, reinterpret_cast<void**>(&commands));
    CMINVOKECOMMANDINFO info{};
    info.lpVerb = "cut";
    EXPECT_EQ(commands->InvokeCommand(&info), E_ACCESSDENIED);
}

TEST_F(ShellTest, TellsOfAFileThatCantBeOpened)
{
    const test::TestWindow window;
    const std::u16string path = Make("a.txt");
    LPITEMIDLIST list = Parse(path);
    CComPtr<IShellFolder> desktop;
    SHGetDesktopFolder(&desktop);
    LPCITEMIDLIST item = list;
    CComPtr<IContextMenu> commands;
    desktop->GetUIObjectOf(nullptr, 1, &item, IID_IContextMenu, nullptr, reinterpret_cast<void**>(&commands));
    // The menu already holds its item when the file disappears, so the failure shows up in
    // InvokeCommand and not in Parse.
    fs::remove(folder / "a.txt");
    CMINVOKECOMMANDINFO info{};
    info.hwnd = window;
    info.lpVerb = "open";
    BOOL told = FALSE;
    // Has to be arranged before InvokeCommand, which doesn't return while its message is open. The
    // callback notes that another window is active by then and closes it with Return.
    test::Later([&] {
        told = ::GetActiveWindow() != window;
        test::Key(VK_RETURN);
    });
    EXPECT_EQ(commands->InvokeCommand(&info), E_FAIL);
    EXPECT_TRUE(told);
    free(list);
}

TEST_F(ShellTest, FoldersComeFirstAndNumbersCount)
{
    fs::create_directories(folder / "z");
    for (const char* name : {"file10", "file9", "File2", ".hidden"})
        Make(name);
    LPITEMIDLIST list = Parse(FromNative(folder.native()));
    CComPtr<IShellFolder> desktop, bound;
    SHGetDesktopFolder(&desktop);
    ASSERT_EQ(desktop->BindToObject(list, nullptr, IID_IShellFolder, reinterpret_cast<void**>(&bound)), S_OK);
    CComPtr<IEnumIDList> items;
    // SHCONTF_INCLUDEHIDDEN isn't asked for, so ".hidden" must be missing from the names below.
    bound->EnumObjects(nullptr, SHCONTF_FOLDERS | SHCONTF_NONFOLDERS, &items);
    std::vector<LPITEMIDLIST> found;
    for (LPITEMIDLIST item; items->Next(1, &item, nullptr) == S_OK;)
        found.push_back(item);
    // CompareIDs puts the order into the low 16 bits of its result, as a signed number. 0xFFFF
    // becomes -1 through SHORT, and a goes before b; without the cast it would be 65535 and count
    // as greater.
    std::ranges::sort(found, [&](auto a, auto b) { return SHORT(bound->CompareIDs(0, a, b) & 0xFFFF) < 0; });
    std::u16string names;
    for (LPITEMIDLIST item : found) {
        SHFILEINFO info{};
        SHGetFileInfoW(LPCWSTR(item), 0, &info, sizeof info, SHGFI_PIDL | SHGFI_DISPLAYNAME);
        names += std::u16string(info.szDisplayName) + u" ";
        free(item);
    }
    // The folder leads although z is last in the alphabet, File2 comes before file9 despite its
    // capital, and 9 comes before 10 because digits are compared as a number.
    EXPECT_EQ(names, u"z File2 file9 file10 ");
    free(list);
}

TEST_F(ShellTest, AProgramGetsItsArgumentsAsTheyAre)
{
    // The script writes to out.tmp and renames it at the end, so once "out" exists it is complete
    // and the wait below can't catch half of it.
    std::u16string script =
        Make("tool", "#!/bin/sh\nfor a in \"$@\"; do echo \"[$a]\"; done > out.tmp\nmv out.tmp out\n");
    fs::permissions(folder / "tool", fs::perms::owner_all);
    // Quotes hold words together, "" is an empty argument and \" a quote mark. $HOME, ; and `id`
    // must arrive as text, which they wouldn't if a shell read the line. The last parameter is the
    // folder where the script's relative names end up.
    EXPECT_TRUE(platform::StartProgram(script.c_str(), u"one \"two words\" $HOME ; `id` \"\" a\\\"b",
                                       FromNative(folder.native()).c_str()));
    ASSERT_TRUE(WaitFor([&] { return fs::exists(folder / "out"); }));
    std::ifstream file(folder / "out");
    std::string all{std::istreambuf_iterator<char>(file), {}};
    EXPECT_EQ(all, "[one]\n[two words]\n[$HOME]\n[;]\n[`id`]\n[]\n[a\"b]\n");
    // A document is none.
    EXPECT_FALSE(platform::StartProgram(Make("text.txt").c_str(), nullptr, nullptr));
}

TEST_F(ShellTest, TellsWhatHappensInAFolderOnce)
{
    test::TestWindow window;
    constexpr UINT Message = WM_APP + 5;
    std::vector<std::pair<LONG, std::u16string>> events;
    window.on[Message] = [&](HWND, WPARAM wParam, LPARAM lParam) -> LRESULT {
        LPITEMIDLIST* lists = nullptr;
        LONG event = 0;
        HANDLE lock = SHChangeNotification_Lock(HANDLE(wParam), DWORD(lParam), &lists, &event);
        WCHAR path[MAX_PATH]{};
        // A rename brings two lists, the old item and the new one; other events leave the second
        // empty. The path has to be read before the unlock, because the lists belong to the lock.
        if (lock)
            SHGetPathFromIDListW(lists[lists[1] ? 1 : 0], path);
        events.emplace_back(event, path);
        SHChangeNotification_Unlock(lock);
        return 0;
    };
    std::u16string file = Make("a");
    LPITEMIDLIST list = Parse(FromNative(folder.native()));
    SHChangeNotifyEntry entry{list, FALSE};
    // "a" was made before this call, so its creation isn't among the events. -1 asks for all kinds
    // of them.
    ULONG id = SHChangeNotifyRegister(window, 0, -1, Message, 1, &entry);
    ASSERT_TRUE(id);
    fs::rename(folder / "a", folder / "b");
    ASSERT_TRUE(WaitFor([&] { return events.size() == 1; }));
    EXPECT_EQ(events[0].first, SHCNE_RENAMEITEM);
    EXPECT_EQ(events[0].second, FromNative((folder / "b").native()));
    // Fifty new files in a row must come as a single notice that the folder has changed, not as
    // fifty.
    for (int i = 0; i < 50; ++i)
        Make("many" + std::to_string(i));
    ASSERT_TRUE(WaitFor([&] { return events.size() == 2; }));
    EXPECT_EQ(events[1].first, SHCNE_UPDATEDIR);
    EXPECT_TRUE(SHChangeNotifyDeregister(id));
    free(list);

    fs::create_directory(folder / "old");
    entry.pidl = list = Parse(FromNative((folder / "old").native()));
    id = SHChangeNotifyRegister(window, 0, -1, Message, 1, &entry);
    // This time the watched folder itself gets a new name, not something inside it.
    fs::rename(folder / "old", folder / "new");
    ASSERT_TRUE(WaitFor([&] { return events.size() == 3; }));
    EXPECT_EQ(events[2].first, SHCNE_RENAMEFOLDER);
    EXPECT_EQ(events[2].second, FromNative((folder / "new").native()));
    EXPECT_TRUE(SHChangeNotifyDeregister(id));
    free(list);
}

TEST_F(ShellTest, TheTrashIsMadeWhereItBelongs)
{
    std::u16string file = Make("thrown away");
    // "share" isn't created here, so the delete has to make it along with the trash folders in it.
    fs::path data = folder / "home" / "share", here = fs::current_path();
    fs::create_directories(folder / "home");
    setenv("XDG_DATA_HOME", data.c_str(), 1);
    // If the trash were made relative to the current folder, "files" would turn up here, which the
    // last check rules out.
    fs::current_path(folder);
    file += u'\0';
    SHFILEOPSTRUCT operation{};
    operation.wFunc = FO_DELETE;
    operation.pFrom = file.c_str();
    operation.fFlags = FOF_ALLOWUNDO | FOF_NOCONFIRMATION;
    EXPECT_EQ(SHFileOperationW(&operation), 0);
    unsetenv("XDG_DATA_HOME");
    // Goes back before the fixture removes the folder, so that later tests don't run in one that
    // is gone.
    fs::current_path(here);
    EXPECT_TRUE(fs::exists(data / "Trash" / "files" / "thrown away"));
    EXPECT_FALSE(fs::exists(folder / "files"));
}
