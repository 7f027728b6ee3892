/*
 * Runs the file and folder dialogs against a small folder tree on disk and handles them as a user
 * would. Most tests give Run a list of steps; Run shows the dialog modally and lets the steps
 * follow one another from inside its message loop. Steps look at the pane through the fixture's
 * current dialog and store what they see in the test's locals, which are compared after the dialog
 * has closed. The tests of the folder tree dialog call DoModal themselves and nest their steps by
 * hand. In both forms the reaction to a message box must be arranged before the call that waits
 * for it.
 */
#include "dialogs/ZynFileDialogEx.h"

#include <filesystem>
#include <fstream>

#include "app/ZynContextMenuManager.h"
#include "app/ZynKeyboardManager.h"
#include "app/ZynMouseManager.h"
#include "app/ZynUserToolsManager.h"
#include "app/ZynWorkspace.h"
#include "controls/ZynTooltipFactory.h"
#include "dialogs/ZynFolderBrowseDialog.h"
#include "menus/ZynPopupMenu.h"
#include "support/Program.h"

namespace fs = std::filesystem;
using namespace test;

namespace
{

using Steps = std::vector<std::function<void()>>;

// Goes down one level for each id: {IDC_FILE_PANE, IDC_FILE_NAME} is the name field inside the
// pane inside the dialog. A missing child gives null, which the further steps pass on.
HWND Child(HWND window, std::initializer_list<int> ids)
{
    for (int id : ids)
        window = ::GetDlgItem(window, id);
    return window;
}

// Holds at most 499 characters and cuts longer texts. A window without text gives an empty string.
std::u16string TextOf(HWND window)
{
    char16_t text[500] = {};
    ::GetWindowTextW(window, text, 500);
    return text;
}

class ZynFileDialogExTest : public Program
{
protected:
    ZynFileDialogExTest()
    {
        // An earlier run may have left a folder of this name behind, and its files would show up
        // in the lists that the tests compare.
        fs::remove_all(folder);
        fs::create_directories(folder / "inner" / "deep");
        fs::create_directories(folder / "other");
        // The tests spell these names out, in the order in which the list shows them. One more
        // file here changes their expected results.
        for (const char* name : {"a.txt", "b.txt", "c.png", "inner/d.txt"})
            std::ofstream(folder / name) << "text";
    }
    ~ZynFileDialogExTest() override { fs::remove_all(folder); }

    std::u16string Path(const std::string& name = "") const
    {
        // Joining an empty name to a path would add a separator at its end, so the folder itself
        // is returned on its own. The tests cut this prefix off by its length.
        return platform::paths::FromNative(name.empty() ? folder.native() : (folder / name).native());
    }

    // Each step begins when the program waits for its user again. After the last one the dialog is closed, if it is
    // still there.
    INT_PTR Run(CZynFileDialogEx& dialog, Steps steps)
    {
        // The dialog keeps just the pointer, so the string has to live until DoModal has returned.
        std::u16string start = Path();
        if (!dialog.m_ofn.lpstrInitialDir)
            dialog.m_ofn.lpstrInitialDir = start.c_str();
        current = &dialog;
        isOpen = true;
        // The list was passed by value, so this goes to Run's own copy. Without the step a dialog
        // that no test step closes would keep DoModal waiting forever.
        steps.push_back([this] {
            if (isOpen)
                Click(::GetDlgItem(*current, IDCANCEL), 5, 5);
        });
        // One step is arranged after the other has returned. With two steps given, indexes 0 and 1
        // are theirs, 2 is the cancelling one and 3 ends the chain. The index is captured by value
        // because it changes, the rest by reference because Run is still on the stack during
        // DoModal.
        std::function<void(size_t)> next = [&](size_t index) {
            if (index == steps.size() || !isOpen)
                return;
            steps[index]();
            Later([&, index] { next(index + 1); });
        };
        Later([&] { next(0); });
        INT_PTR result = dialog.DoModal();
        // Cleared before Settle, so that a step still waiting returns at once while next and steps
        // still exist.
        isOpen = false;
        Settle();
        return result;
    }
    CZynFilePane& Pane() { return current->GetPane(); }
    std::u16string Name() { return TextOf(Child(*current, {IDC_FILE_PANE, IDC_FILE_NAME})); }
    std::u16string Folder() { return LPCTSTR(Pane().GetCurrentFolder()); }
    // Tree and list are children of the pane's window 0xE900: the tree has the first pane id, the
    // list the one after it. The casts are unchecked, so these helpers need a dialog that is open.
    CListCtrl& List()
    {
        return *static_cast<CListCtrl*>(Pane().GetDlgItem(0xE900)->GetDlgItem(AFX_IDW_PANE_FIRST + 1));
    }
    CZynShellTree& Tree()
    {
        return *static_cast<CZynShellTree*>(Pane().GetDlgItem(0xE900)->GetDlgItem(AFX_IDW_PANE_FIRST));
    }
    std::u16string Names()
    {
        // A blank follows each name, the last one too, so expected texts end in a blank and an
        // empty folder gives an empty string.
        std::u16string names;
        for (int i = 0; i < List().GetItemCount(); i++)
            names += std::u16string(LPCTSTR(List().GetItemText(i, 0))) + u" ";
        return names;
    }
    // A point on the label, 10 pixels from its left edge and at half its height, in the list's own
    // coordinates. The whole name has to match, and it must be in the list.
    CPoint PlaceOf(LPCTSTR name)
    {
        LVFINDINFO find{LVFI_STRING, name, 0, {}, 0};
        CRect rect;
        List().GetItemRect(List().FindItem(&find), rect, LVIR_LABEL);
        return CPoint(rect.left + 10, rect.CenterPoint().y);
    }
    void ClickItem(LPCTSTR name)
    {
        CPoint point = PlaceOf(name);
        Click(List(), point.x, point.y);
    }
    void DoubleClickItem(LPCTSTR name)
    {
        CPoint point = PlaceOf(name);
        DoubleClick(List(), point.x, point.y);
    }
    // Gives back a step instead of acting at once, and keeps its own copy of the text for when it
    // runs. Ctrl+A makes the typing replace what the focused field held.
    std::function<void()> Enter(std::u16string text)
    {
        return [text] {
            Key({VK_CONTROL, 'A'});
            Type(text);
            Key(VK_RETURN);
        };
    }
    // Writes down what the message says, and answers.
    std::function<void()> Answer(int button)
    {
        return [this, button] {
            HWND box = ::GetActiveWindow();
            // If no message has come up, the dialog itself is still active. That is written down
            // too, so the comparison fails visibly and no button of the dialog is pressed by
            // mistake.
            if (box == current->m_hWnd) {
                messages.push_back(u"(none)");
                return;
            }
            std::u16string text;
            for (HWND child = ::GetWindow(box, GW_CHILD); child; child = ::GetWindow(child, GW_HWNDNEXT))
                text += TextOf(child);
            // Takes the line between the first and the second line break of all the texts joined
            // together. Without any break, find gives npos, first + 1 wraps to 0 and the length
            // wraps to npos, so the whole text is taken.
            size_t first = text.find(u'\n'), end = text.find_first_of(u"\n", first + 1);
            messages.push_back(text.substr(first + 1, end - first - 1));
            Click(::GetDlgItem(box, button), 5, 5);
        };
    }

    // The process id keeps test programs that run at the same time out of each other's folders.
    fs::path folder = fs::temp_directory_path() / ("file-dialog-" + std::to_string(getpid()));
    CZynShellServices services;
    CZynFileDialogEx* current = nullptr;
    bool isOpen = false;
    std::vector<std::u16string> messages;
};

}

TEST_F(ZynFileDialogExTest, AFileIsFoundByItsFoldersAndOpensWithADoubleClick)
{
    // The first filter is in force at the start, which is why c.png is missing from the names
    // below.
    CZynFileDialogEx dialog(TRUE, nullptr, nullptr, OFN_FILEMUSTEXIST, u"Texts|*.txt|All|*.*||");
    std::u16string first, inside;
    EXPECT_EQ(Run(dialog, {[&] {
                               first = Names();
                               DoubleClickItem(u"inner");
                           },
                           [&] {
                               inside = Names();
                               DoubleClickItem(u"d.txt");
                           }}),
              IDOK);
    EXPECT_EQ(first, u"inner other a.txt b.txt ");
    EXPECT_EQ(inside, u"deep d.txt ");
    EXPECT_EQ(dialog.GetPathName(), Path("inner/d.txt").c_str());
    EXPECT_EQ(std::u16string(dialog.m_ofn.lpstrFile), Path("inner/d.txt"));
}

TEST_F(ZynFileDialogExTest, ADialogCanBeShownAgain)
{
    CZynFileDialogEx dialog(TRUE, nullptr, nullptr, 0, u"Texts|*.txt|All|*.*||");
    const std::u16string start = Path();
    // Set here because the string that Run would supply lives for a single call, and this dialog
    // is run twice.
    dialog.m_ofn.lpstrInitialDir = start.c_str();
    std::vector<int> buttons;
    std::vector<std::u16string> addresses;
    for (int time = 0; time < 2; ++time)
        Run(dialog, {[&] {
                auto& bar = *static_cast<CZynToolBar*>(Pane().GetDlgItem(0xE800));
                // A second showing must not add its buttons to those of the first.
                buttons.push_back(bar.GetCount());
                addresses.push_back(TextOf(bar.GetDlgItem(ID_FILE_ADDRESS)->m_hWnd));
            }});
    EXPECT_EQ(buttons[0], buttons[1]);
    EXPECT_EQ(addresses[0], addresses[1]);
    EXPECT_EQ(addresses[0], Path());
}

TEST_F(ZynFileDialogExTest, TypedFoldersAndPatternsLeadOn)
{
    CZynFileDialogEx dialog(TRUE, nullptr, nullptr, OFN_FILEMUSTEXIST);
    std::vector<std::u16string> seen;
    // Writes the place, the list and the name field into one line: "/inner: deep d.txt [*.txt]" is
    // the subfolder inner with two entries and the pattern still in the field.
    auto look = [&] { seen.push_back(Folder().substr(Path().size()) + u": " + Names() + u"[" + Name() + u"]"); };
    EXPECT_EQ(Run(dialog, {Enter(u"*.png"), look, Enter(u"inner/*.txt"), look, Enter(u".."), look, Enter(u"other"),
                           look, Enter(u"nothing.txt"), Answer(IDOK), Enter(u"../a.txt")}),
              IDOK);
    // After ".." the list lacks c.png although no filter was given: the pattern typed last, *.txt,
    // stays in force when the folder changes.
    EXPECT_EQ(seen, (std::vector<std::u16string>{u": inner other c.png [*.png]", u"/inner: deep d.txt [*.txt]",
                                                 u": inner other a.txt b.txt []", u"/other: []"}));
    EXPECT_EQ(messages, std::vector<std::u16string>{u"File not found."});
    EXPECT_EQ(dialog.GetPathName(), Path("a.txt").c_str());
}

TEST_F(ZynFileDialogExTest, SavingAsksBeforeItReplaces)
{
    // The default extension and the filter differ on purpose: "report" typed below becomes
    // report.txt, so the filter's extension wins over "note".
    CZynFileDialogEx dialog(FALSE, u"note", u"a.txt", OFN_OVERWRITEPROMPT, u"Texts|*.txt|All|*.*||");
    std::u16string name;
    EXPECT_EQ(Run(dialog, {[&] {
                               name = Name();
                               Key(VK_RETURN);
                           },
                           Answer(IDNO), Enter(u"missing/x.txt"), Answer(IDOK), Enter(u"report")}),
              IDOK);
    EXPECT_EQ(name, u"a.txt");
    EXPECT_EQ(messages, (std::vector<std::u16string>{u"This file already exists.", u"Path does not exist."}));
    EXPECT_EQ(dialog.GetPathName(), Path("report.txt").c_str());

    CZynFileDialogEx again(FALSE, u"note", u"b.txt", OFN_OVERWRITEPROMPT);
    EXPECT_EQ(Run(again, {[] { Key(VK_RETURN); }, Answer(IDYES)}), IDOK);
    EXPECT_EQ(again.GetPathName(), Path("b.txt").c_str());
}

TEST_F(ZynFileDialogExTest, ATypedNameCountsBeforeTheSelectedFolder)
{
    CZynFileDialogEx dialog(FALSE, u"txt", nullptr, 0);
    // The click selects the folder without opening it. OK must then save under the typed name in
    // the folder shown, not step into inner.
    EXPECT_EQ(Run(dialog, {[&] { ClickItem(u"inner"); },
                           [&] {
                               HWND name = Child(*current, {IDC_FILE_PANE, IDC_FILE_NAME});
                               Click(name, 10, 8);
                               Type(u"new");
                               Click(::GetDlgItem(*current, IDOK), 5, 5);
                           }}),
              IDOK);
    EXPECT_EQ(dialog.GetPathName(), Path("new.txt").c_str());
}

TEST_F(ZynFileDialogExTest, SeveralFilesComeWithTheirFolder)
{
    CZynFileDialogEx dialog(TRUE, nullptr, nullptr, OFN_FILEMUSTEXIST | OFN_ALLOWMULTISELECT);
    std::u16string names;
    auto select = [&] {
        ClickItem(u"a.txt");
        // Control is held over the second click only: the first selects a.txt alone, the second
        // adds b.txt to it.
        HoldKey(VK_CONTROL);
        ClickItem(u"b.txt");
        ReleaseKey(VK_CONTROL);
    };
    EXPECT_EQ(Run(dialog, {select,
                           [&] {
                               names = Name();
                               Click(::GetDlgItem(*current, IDOK), 5, 5);
                           }}),
              IDOK);
    EXPECT_EQ(names, u"\"a.txt\" \"b.txt\"");
    // The folder comes first, then the names, each ended by a zero, with one more zero at the end.
    // The zeros are added as characters, since a literal would stop at them.
    std::u16string expected = Path() + u'\0' + u"a.txt" + u'\0' + u"b.txt" + u'\0' + u'\0';
    // The length is given because the plain constructor would stop at the first zero and compare
    // the folder alone.
    EXPECT_EQ(std::u16string(dialog.m_ofn.lpstrFile, expected.size()), expected);
    ASSERT_EQ(dialog.GetPathNames().size(), 2u);
    EXPECT_EQ(dialog.GetPathNames()[1], Path("b.txt").c_str());

    CZynFileDialogEx typed(TRUE, nullptr, nullptr, OFN_FILEMUSTEXIST | OFN_ALLOWMULTISELECT);
    EXPECT_EQ(Run(typed, {Enter(u"\"b.txt\" \"a.txt\"")}), IDOK);
    ASSERT_EQ(typed.GetPathNames().size(), 2u);
    // The names were typed as b, a, and the order is kept.
    EXPECT_EQ(typed.GetPathNames()[1], Path("a.txt").c_str());

    // A buffer for one name only stays as it was.
    char16_t small[20] = u"";
    CZynFileDialogEx tight(TRUE, nullptr, nullptr, OFN_ALLOWMULTISELECT);
    tight.m_ofn.lpstrFile = small;
    tight.m_ofn.nMaxFile = 20;
    // The two names with their zeros take 12 characters, and the folder's own name begins with 12
    // more, so 20 are too few. The message is answered, the dialog stays, and Run's last step
    // cancels it.
    EXPECT_EQ(Run(tight, {select, [&] { Click(::GetDlgItem(*current, IDOK), 5, 5); }, Answer(IDOK)}), IDCANCEL);
    EXPECT_EQ(small[0], 0);
}

TEST_F(ZynFileDialogExTest, FoldersAreVisitedAgain)
{
    CZynFileDialogEx dialog(TRUE);
    std::vector<std::u16string> seen;
    auto look = [&] { seen.push_back(Folder().substr(Path().size())); };
    auto key = [](std::vector<int> chord) { return [chord] { Key(chord); }; };
    CString tip;
    // The places visited are the start, inner and deep. Going back twice reaches the start, and
    // the third time changes nothing. Forward then leads to inner, and from deep the way up leads
    // to inner again.
    Run(dialog, {Enter(u"inner"), Enter(u"deep"), key({VK_MENU, VK_LEFT}), look, key({VK_MENU, VK_LEFT}), look,
                 key({VK_MENU, VK_LEFT}), look, [&] { Pane().GetCommandTip(ID_FILE_FORWARD, tip); },
                 key({VK_MENU, VK_RIGHT}), look, Enter(u"deep"), key({VK_MENU, VK_UP}), look});
    EXPECT_EQ(seen, (std::vector<std::u16string>{u"/inner", u"", u"", u"/inner", u"/inner"}));
    EXPECT_EQ(tip, u"Forward to \"inner\"");
}

TEST_F(ZynFileDialogExTest, TheTreeAndThePathLeadTheList)
{
    CZynFileDialogOptions options;
    // Makes the tree follow the current folder, which the look below depends on.
    options.m_nExpandToCurrent = CZynFileDialogOptions::On;
    CZynFileDialogEx dialog(TRUE, nullptr, nullptr, 0, nullptr, nullptr, options);
    std::vector<std::u16string> seen;
    auto look = [&] {
        CString path;
        Tree().GetItemPath(nullptr, path);
        // The folder is written down only if the tree has the same one selected. Otherwise the
        // tree's path is, marked as such, so a mismatch shows in the comparison.
        seen.push_back(Folder() == LPCTSTR(path) ? Folder().substr(Path().size()) : u"tree: " + std::u16string(path));
    };
    Run(dialog, {look, Enter(u"inner"), look,
                 [&] {
                     // In the tree the sibling after inner is other. It is scrolled into view
                     // before its place is asked for, since an item out of view cannot be clicked.
                     HTREEITEM item = Tree().GetNextSiblingItem(Tree().GetSelectedItem());
                     CRect rect;
                     Tree().EnsureVisible(item);
                     Tree().GetItemRect(item, rect, TRUE);
                     Click(Tree(), 100, rect.CenterPoint().y);
                 },
                 look, [] { Key(VK_F4); }, Enter(Path("inner/deep")), look});
    EXPECT_EQ(seen, (std::vector<std::u16string>{u"", u"/inner", u"/other", u"/inner/deep"}));
}

TEST_F(ZynFileDialogExTest, APreviewHearsThatItsFileIsNoLongerSelectedInAnotherFolder)
{
    struct Preview : CZynFileDialogEx {
        using CZynFileDialogEx::CZynFileDialogEx;
        // A negative item means that nothing is selected, whatever the path says.
        void OnSelectionChanged(int item, const CString& path, BOOL) override { shown = item < 0 ? CString() : path; }
        CString shown;
    } dialog(TRUE);
    CString before;
    Run(dialog,
        {[&] { ClickItem(u"a.txt"); }, [&] { before = dialog.shown; }, [] { Key(VK_F4); }, Enter(Path("inner"))});
    EXPECT_EQ(before, Path("a.txt").c_str());
    EXPECT_TRUE(dialog.shown.IsEmpty());
}

TEST_F(ZynFileDialogExTest, AFolderIsChosenOrMade)
{
    std::u16string start = Path();
    CZynFolderPickerDialog dialog(start.c_str());
    std::u16string names;
    EXPECT_EQ(Run(dialog, {[&] {
                               names = Names();
                               ClickItem(u"inner");
                           },
                           [&] { Click(::GetDlgItem(*current, IDOK), 5, 5); }}),
              IDOK);
    // A picker of folders leaves the files out of its list.
    EXPECT_EQ(names, u"inner other ");
    EXPECT_EQ(dialog.GetPathName(), Path("inner").c_str());

    CZynFolderPickerDialog second(start.c_str());
    EXPECT_EQ(Run(second, {[] {
                               // The new folder appears with its name open for editing. The Enter
                               // in the next step ends that editing and must not close the dialog;
                               // the click on OK then takes the folder, which is still selected.
                               Key({VK_CONTROL, VK_SHIFT, 'N'});
                           },
                           [] {
                               Type(u"made");
                               Key(VK_RETURN);
                           },
                           [&] { Click(::GetDlgItem(*current, IDOK), 5, 5); }}),
              IDOK);
    EXPECT_TRUE(fs::is_directory(folder / "made"));
    EXPECT_EQ(second.GetPathName(), Path("made").c_str());
}

TEST_F(ZynFileDialogExTest, KeysGoThroughThePaneAndItsFrame)
{
    CZynFileDialogEx dialog(TRUE, nullptr, nullptr, 0, u"All|*.*||");
    std::vector<int> visited;
    auto tab = [&] {
        Key(VK_TAB);
        // The focus is read one turn later, when the dialog has had time to handle the Tab.
        Later([&] { visited.push_back(::GetDlgCtrlID(::GetFocus())); });
    };
    std::u16string typed;
    Run(dialog, {tab, tab, tab, tab, [] { Key(VK_F4); }, [] { Type(u"x"); }, [&] { typed = TextOf(::GetFocus()); }});
    // Starting from the name field, the Tabs leave the pane for the dialog's buttons and come back
    // in at the path.
    EXPECT_EQ(visited, (std::vector<int>{IDC_FILE_TYPE, IDOK, IDCANCEL, ID_FILE_ADDRESS}));
    EXPECT_EQ(typed, u"x");
}

TEST_F(ZynFileDialogExTest, EscapeClosesAMenuOfThePathAndNotTheDialog)
{
    CZynWorkspace workspace;
    workspace.InitContextMenuManager();
    CZynFileDialogEx dialog(TRUE);
    bool hadMenu = false, stayed = false;
    Run(dialog, {[&] { Pane().GetDlgItem(0xE800)->GetDlgItem(ID_FILE_ADDRESS)->SetFocus(); }, [] { Key(VK_DOWN); },
                 [&] {
                     hadMenu = CZynPopupMenu::GetActiveMenu() != nullptr;
                     Key(VK_ESCAPE);
                 },
                 [&] { stayed = isOpen && !CZynPopupMenu::GetActiveMenu(); }});
    EXPECT_TRUE(hadMenu);
    EXPECT_TRUE(stayed);
}

TEST_F(ZynFileDialogExTest, TheTreeOfFoldersTakesNoTypedFolderThatDoesNotExist)
{
    CZynFolderBrowseDialog dialog(nullptr, Path().c_str(), u"", BIF_RETURNONLYFSDIRS | BIF_EDITBOX);
    const auto accept = [&](const char* name) {
        ::SetDlgItemTextW(dialog, IDC_FOLDER_NAME, Path(name).c_str());
        Click(::GetDlgItem(dialog, IDOK), 5, 5);
    };
    BOOL isAsked = FALSE;
    // The click on OK does not return while a message is shown, so what follows is arranged before
    // it. While the message is open, another window than the dialog is active; the next name is
    // arranged, and Enter then closes the message.
    Later([&] {
        Later([&] {
            isAsked = ::GetActiveWindow() != dialog.m_hWnd;
            Later([&] { accept("other"); });
            Key(VK_RETURN);
        });
        accept("missing");
    });
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_TRUE(isAsked);
    EXPECT_EQ(dialog.GetPath(), Path("other").c_str());
}

TEST_F(ZynFileDialogExTest, ProgramsThatCheckTypedFoldersHearOfFilesAndGetWholePaths)
{
    // The callback has to be a plain function pointer, so its lambda can capture nothing and
    // writes to a static string. That outlives the test and is cleared for a repeated run.
    static std::u16string refused;
    refused.clear();
    const auto callback = [](HWND, UINT message, LPARAM name, LPARAM) -> int {
        if (message == BFFM_VALIDATEFAILED)
            refused += reinterpret_cast<LPCTSTR>(name);
        // A nonzero answer to a failed check keeps the dialog open, so that a second name can be
        // given.
        return message == BFFM_VALIDATEFAILED;
    };
    CZynFolderBrowseDialog dialog(nullptr, Path().c_str(), u"", BIF_RETURNONLYFSDIRS | BIF_EDITBOX | BIF_VALIDATE,
                                  callback);
    const auto accept = [&](LPCTSTR name) {
        ::SetDlgItemTextW(dialog, IDC_FOLDER_NAME, name);
        Click(::GetDlgItem(dialog, IDOK), 5, 5);
    };
    Later([&] {
        Later([&] { accept(u"other"); });
        // The file exists but is no folder, so it goes to the callback just as it was typed. The
        // accepted name is as short, yet the dialog gives its whole path.
        accept(u"a.txt");
    });
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_EQ(refused, u"a.txt");
    EXPECT_EQ(dialog.GetPath(), Path("other").c_str());
}
