/*
 * Drives an edit control with simulated mouse and keyboard input and checks its prompt, button,
 * number entry, completion and file choice. The fixture owns the window that receives the edit's
 * notifications and answers its request for completion texts through the handler table window.on.
 * Tests create the edit with Make, or directly where it needs another parent, then send input and
 * read back text, selection and state. A modal dialog holds up the click that opens it, so the
 * input meant for the dialog is handed to Later before the click.
 */
#include "controls/ZynEdit.h"

#include <filesystem>
#include <fstream>

#include "app/ZynShellServices.h"
#include "controls/ZynCalculator.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "frames/ZynFrameWnd.h"
#include "menus/ZynPopupMenu.h"
#include "support/Program.h"

using namespace test;

namespace
{

// Counts the calls and still runs the base behaviour, so a test can tell a click that reached the
// button from one that did not, while searching and choosing files work as usual.
class BrowsingEdit : public CZynEdit
{
public:
    void OnBrowse() override
    {
        ++browsed;
        CZynEdit::OnBrowse();
    }
    int browsed = 0;
};

class ZynEditTest : public Program
{
protected:
    ZynEditTest()
    {
        parent.SubclassWindow(window); // hands the edit's notifications back to it
        // Offers the words that begin with the present text: "ap" gives apple and apricot, "ba"
        // gives banana, and "apricotx" gives nothing, so no list opens. lParam carries the string
        // list to be filled.
        window.on[ZYLM_EDIT_ON_FILL_AUTOCOMPLETE_LIST] = [this](HWND, WPARAM, LPARAM lParam) {
            for (LPCTSTR text : {u"apple", u"apricot", u"banana"})
                if (CString(text).Find(Text()) == 0)
                    reinterpret_cast<CStringList*>(lParam)->AddTail(text);
            return 0;
        };
    }
    ~ZynEditTest() override
    {
        // The edit goes first, while the parent object and the handlers that its last
        // notifications run through still exist.
        edit.DestroyWindow();
        Settle();
        parent.UnsubclassWindow();
    }

    void Make(LPCTSTR text = u"", DWORD style = ES_AUTOHSCROLL, int height = 24)
    {
        edit.CreateEx(WS_EX_CLIENTEDGE, u"Edit", text, WS_CHILD | WS_VISIBLE | WS_TABSTOP | style,
                      CRect(10, 10, 210, 10 + height), CWnd::FromHandle(window), 7);
        Settle();
    }
    CString Text()
    {
        CString text;
        edit.GetWindowText(text);
        return text;
    }
    // x and y are coordinates of the parent window. The edit spans 10 to 210 there, so 200 lies in
    // the button at its right end, and y counts from the edit's upper edge.
    void ClickButton(int y = 12) { Click(window, 200, 10 + y); }

    // Declared ahead of window and so destroyed after it, since members go in reverse order and a
    // handler may still append here while the window is taken down.
    std::vector<int> told; // to the parent, also when the edit goes
    TestWindow window;
    CWnd parent;
    BrowsingEdit edit;
};

// --- Prompt and error text

TEST_F(ZynEditTest, ThePromptFollowsTheLanguage)
{
    Make();
    edit.SetPrompt(u"Name");
    Settle();
    // The update region has to be empty beforehand, or the last check would hold even if the
    // language message did nothing.
    EXPECT_FALSE(edit.GetUpdateRect(nullptr));
    edit.SendMessage(ZYLM_AFTER_CHANGE_UI_LANGUAGE);
    EXPECT_TRUE(edit.GetUpdateRect(nullptr));
}

TEST_F(ZynEditTest, ThePromptStandsInForTheText)
{
    Make();
    // FALSE asks for a prompt that disappears as soon as the edit has the focus, which the checks
    // below rely on.
    edit.SendMessage(EM_SETCUEBANNER, FALSE, LPARAM(u"Name"));
    EXPECT_TRUE(edit.IsPromptVisible());
    const Picture empty = TakeWindow(edit);
    edit.SetFocus();
    EXPECT_FALSE(edit.IsPromptVisible());
    EXPECT_GT(Differences(empty, TakeWindow(edit)), 20);
    Type(u"x");
    // Without the focus the prompt could come back, but the typed "x" keeps it away until the text
    // is emptied.
    SetFocus(window);
    EXPECT_FALSE(edit.IsPromptVisible());
    edit.SetWindowText(u"");
    EXPECT_TRUE(edit.IsPromptVisible());

    // There is room for two characters and the terminating null, so "Name" arrives as "Na".
    WCHAR buffer[3] = {};
    EXPECT_TRUE(edit.SendMessage(EM_GETCUEBANNER, WPARAM(buffer), 3));
    EXPECT_EQ(CString(buffer), u"Na");
}

TEST_F(ZynEditTest, AnErrorCoversTheTextUntilItChanges)
{
    Make(u"old");
    edit.SetErrorMessage(u"Taken already", RGB(200, 0, 0), TRUE, TRUE);
    // Unlike the cue banner above, the error stays visible with the focus and covers "old" until a
    // key changes the text.
    edit.SetFocus();
    EXPECT_TRUE(edit.IsPromptVisible());
    Type(u"1");
    EXPECT_FALSE(edit.IsPromptVisible());
}

TEST_F(ZynEditTest, ASingleLineStandsWhereItIsWanted)
{
    // Measures how far the client area begins below the edit's outer edge, which lies at y 10 in
    // the parent. The edit places its text by moving the client area: with 6 its middle is at 30
    // of the 60 pixels, with 8 it begins below that, and with 0 it follows directly on the 2
    // pixels of the border.
    auto top = [&] {
        CPoint point(0, 0);
        edit.ClientToScreen(&point);
        ScreenToClient(window, &point);
        return point.y - 10;
    };
    edit.SetVerticalAlignment(6); // before there is a window
    Make(u"text", ES_AUTOHSCROLL, 60);
    CRect client;
    edit.GetClientRect(client);
    EXPECT_NEAR(top() + client.Height() / 2, 30, 1);
    edit.SetVerticalAlignment(8);
    EXPECT_GT(top(), 30);
    edit.SetVerticalAlignment(0);
    EXPECT_EQ(top(), 2);
}

// --- The button

TEST_F(ZynEditTest, TheButtonActsWhereTheMouseLetsGo)
{
    Make();
    CRect before, after;
    edit.GetClientRect(before);
    edit.EnableBrowseButton();
    edit.GetClientRect(after);
    // The button takes its 20 pixels out of the client area, so the text cannot run beneath it.
    EXPECT_EQ(before.Width() - after.Width(), 20);
    ClickButton();
    EXPECT_EQ(edit.browsed, 1);
    // Pressed on the button but let go over the text at x 100: nothing is browsed, yet the capture
    // must be given back, or the edit would go on receiving the mouse.
    Move(window, 200, 22);
    Press();
    Move(window, 100, 22);
    Release();
    EXPECT_EQ(edit.browsed, 1);
    EXPECT_EQ(GetCapture(), nullptr);
    edit.SetFocus();
    // Alt+Down does the same as a click and raises the count from 1 to 2. The click on the
    // disabled edit below must leave it there.
    Key({VK_MENU, VK_DOWN});
    EXPECT_EQ(edit.browsed, 2);
    edit.EnableWindow(FALSE);
    ClickButton();
    EXPECT_EQ(edit.browsed, 2);
}

TEST_F(ZynEditTest, SearchingEndsWithTheButton)
{
    Make();
    edit.EnableSearchMode(TRUE, u"Search");
    edit.SetFocus();
    Type(u"pane");
    // In search mode a click on the button empties the field. The prompt is back at once although
    // the edit has the focus, unlike a cue banner set with FALSE.
    ClickButton();
    EXPECT_EQ(Text(), u"");
    EXPECT_TRUE(edit.IsPromptVisible());
}

TEST_F(ZynEditTest, WhatIsTypedIsSeenWhereTheParentKeepsCommandsToItself)
{
    // MFC hands EN_CHANGE back to a control from CWnd::OnCommand of its parent. This parent never
    // calls that, so the field has to notice changes of its text by itself.
    struct : CWnd {
        BOOL OnCommand(WPARAM, LPARAM) override { return TRUE; }
    } parent;
    parent.Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, CRect(0, 0, 200, 50), CWnd::FromHandle(window), 7);
    CZynEdit field;
    field.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 100, 20), &parent, 8);
    field.EnableSearchMode(TRUE, u"Search");
    field.SetFocus();
    EXPECT_TRUE(field.IsPromptVisible());
    Type(u"pane");
    EXPECT_FALSE(field.IsPromptVisible());
    field.SetWindowText(u"bar"); // by the program
    // Clear removes the selected text without a key, so watching the keyboard would not be enough
    // to bring the prompt back.
    field.SetSel(0, -1);
    field.Clear();
    EXPECT_TRUE(field.IsPromptVisible());
    // Takes the field's window down too, while both local objects still exist.
    parent.DestroyWindow();
}

TEST_F(ZynEditTest, APasswordIsReadableOnlyWhileTheButtonIsDown)
{
    Make(u"secret", ES_AUTOHSCROLL | ES_PASSWORD);
    edit.EnablePasswordPeek();
    const TCHAR sign = edit.GetPasswordChar();
    ASSERT_NE(sign, 0);
    // The ways in which a press can end: the mouse lets go, the mode is cancelled, another window
    // takes the capture, or the focus leaves. Each must bring the password sign back, or the text
    // would stay readable.
    const std::function<void()> ends[] = {
        [] { Release(); },
        [&] { edit.SendMessage(WM_CANCELMODE); },
        [&] { SetCapture(window), ReleaseCapture(); },
        [&] { SetFocus(window); },
    };
    for (const auto& end : ends) {
        Move(window, 200, 22);
        Press();
        EXPECT_EQ(edit.GetPasswordChar(), 0);
        end();
        EXPECT_EQ(edit.GetPasswordChar(), sign);
        // Some of these ways leave the simulated mouse button down, so it is let go here before
        // the next round presses it again.
        Release();
    }
}

TEST_F(ZynEditTest, ACalculatorTakesNumbersOnly)
{
    Make();
    edit.EnableCalculatorButton();
    edit.SetFocus();
    // The minus is taken at the front only, "a" is refused, and after the first point a second
    // point and a comma are dropped, as is the last minus. What remains is "-1.52".
    Type(u"-a1.5.2,-");
    EXPECT_EQ(Text(), u"-1.52");
    edit.SetSel(0, -1);
    // The whole text is selected, so its point is about to vanish and must not keep the new one
    // out.
    Type(u".5"); // in place of it
    EXPECT_EQ(Text(), u".5");
    edit.SetWindowText(u"");
    Type(u"1,234,567.89"); // parts the thousands
    EXPECT_EQ(Text(), u"1,234,567.89");
    // Where both signs occur, the last one is the decimal sign: "1.234,5" is 1234.5. A sign that
    // repeats parts thousands, as in "1.234.567". A single comma before three digits does so too
    // in "5,000", but not behind a lone zero, so "0,125" is 0.125.
    EXPECT_EQ(CZynCalculator::ParseValue(u"1,234,567.89"), 1234567.89);
    EXPECT_EQ(CZynCalculator::ParseValue(u"1.234.567"), 1234567);
    EXPECT_EQ(CZynCalculator::ParseValue(u"5,000"), 5000);
    EXPECT_EQ(CZynCalculator::ParseValue(u"0,125"), 0.125);
    EXPECT_EQ(CZynCalculator::ParseValue(u"1.234,5"), 1234.5);
    EXPECT_EQ(CZynCalculator::ParseValue(u"1,5"), 1.5);
    EXPECT_EQ(CZynCalculator::ParseValue(u"-$1,234.56"), -1234.56); // pasted
    EXPECT_EQ(CZynCalculator::ParseValue(u"\u22120.5"), -0.5);      // of a web page
    // The points belong to the currency sign at either end and must not be taken for decimal
    // points.
    EXPECT_EQ(CZynCalculator::ParseValue(u"kr.500,50 kr."), 500.5);
    EXPECT_EQ(CZynCalculator::ParseValue(u"-.5"), -0.5);
}

// --- Completion

TEST_F(ZynEditTest, WhatIsTypedIsCompletedFromTheList)
{
    Make();
    edit.SetFocus();
    Type(u"ap");
    ASSERT_TRUE(edit.IsAutoCompleteListOpen());
    // The list must leave the focus in the edit, or further typing would not arrive there.
    EXPECT_EQ(GetFocus(), edit.m_hWnd);
    // The first Down chooses apple, the second apricot. The text stays "ap" until Return puts the
    // choice in.
    Key(VK_DOWN);
    Key(VK_DOWN);
    EXPECT_EQ(Text(), u"ap");
    Key(VK_RETURN);
    EXPECT_EQ(Text(), u"apricot");
    EXPECT_FALSE(edit.IsAutoCompleteListOpen());

    Type(u"x"); // nothing goes on like this
    EXPECT_EQ(Text(), u"apricotx");
    EXPECT_FALSE(edit.IsAutoCompleteListOpen());
    edit.SetWindowText(u"b"); // the program's texts need no help
    EXPECT_FALSE(edit.IsAutoCompleteListOpen());
    // Setting the text leaves the caret in front of it, so End is needed for "a" to make "ba", the
    // beginning of banana.
    Key(VK_END);
    Type(u"a");
    EXPECT_TRUE(edit.IsAutoCompleteListOpen());
    Key(VK_ESCAPE);
    EXPECT_FALSE(edit.IsAutoCompleteListOpen());
    EXPECT_EQ(Text(), u"ba");
}

TEST_F(ZynEditTest, TheMouseChoosesFromTheList)
{
    Make();
    edit.SetFocus();
    Type(u"ap");
    CZynPopupMenu* list = CZynPopupMenu::GetActiveMenu();
    ASSERT_TRUE(list);
    // The open list is the active popup menu, and its items count from zero, so item 1 is apricot.
    CRect item = list->GetMenuItem(1)->GetRect();
    Click(*list->GetMenuBar(), item.CenterPoint().x, item.CenterPoint().y);
    EXPECT_EQ(Text(), u"apricot");
    EXPECT_FALSE(edit.IsAutoCompleteListOpen());
}

TEST_F(ZynEditTest, LeavingTakesWhatTheKeysHaveChosen)
{
    Make();
    edit.SetFocus();
    Type(u"ap");
    SetFocus(window);
    EXPECT_EQ(Text(), u"ap");
    edit.SetFocus();
    // Nothing was chosen the first time, so "ap" stayed. Back now shortens it to "a", which opens
    // the list again, and Down chooses apple for the focus change to take.
    Key(VK_BACK);
    ASSERT_TRUE(edit.IsAutoCompleteListOpen());
    Key(VK_DOWN);
    SetFocus(window);
    EXPECT_EQ(Text(), u"apple");
    EXPECT_FALSE(edit.IsAutoCompleteListOpen());
}

TEST_F(ZynEditTest, TabTakesWhatTheKeysHaveChosen)
{
    Make();
    edit.SetFocus();
    Type(u"a");
    ASSERT_TRUE(edit.IsAutoCompleteListOpen());
    Key(VK_DOWN);
    Key(VK_TAB);
    EXPECT_EQ(Text(), u"apple");
    EXPECT_FALSE(edit.IsAutoCompleteListOpen());
}

TEST_F(ZynEditTest, TheRestOfAMatchIsSelected)
{
    Make();
    // Returns where the typed text stands in the completion: 0 for "Mo", as Monday begins with it,
    // and -1 where it does not occur.
    edit.m_fnCompleteInline = [](const CString& text, CString& completion) {
        completion = u"Monday";
        return completion.Find(text);
    };
    // Without the handlers no words are offered, so the inline completion is tested alone.
    window.on.clear();
    edit.SetFocus();
    Type(u"Mo");
    EXPECT_EQ(Text(), u"Monday");
    EXPECT_EQ(edit.GetSel(), DWORD(MAKELONG(2, 6)));
    // Deletes the selected "nday", characters 2 to 6. The completion must not return at once, or
    // the text could never be shortened.
    Key(VK_BACK);
    EXPECT_EQ(Text(), u"Mo");
}

TEST_F(ZynEditTest, FilesAreCompletedThatPassTheFilter)
{
    namespace fs = std::filesystem;
    const fs::path folder = fs::temp_directory_path() / "edit-test";
    // A run that broke off may have left its files behind, which would alter the lists expected
    // below.
    fs::remove_all(folder);
    for (const char* name : {"docs", "Dark", ".hidden"})
        fs::create_directories(folder / name);
    for (const char* name : {"data.txt", "data.png", "data.bin", "other.txt"})
        std::ofstream(folder / name) << 1;
    const CString base((folder.u16string() + u"/").c_str());

    Make();
    // Cuts the base folder off each find, which works since full paths come back even for a
    // relative text such as "dat" or for "~/".
    auto find = [&](const CString& text) {
        CStringList found;
        edit.OnGetAutoCompleteList(text, found);
        CString all;
        for (POSITION pos = found.GetHeadPosition(); pos;)
            all += found.GetNext(pos).Mid(base.GetLength()) + u" ";
        return all;
    };
    edit.EnableFileSystemAutoComplete(FALSE, base, u"*.txt;*.png");
    // Case is ignored, so "d" finds Dark. Folders come first and need not pass the filter, while
    // data.bin is held back by it.
    EXPECT_EQ(find(base + u"d"), u"Dark docs data.png data.txt ");
    EXPECT_EQ(find(u"dat"), u"data.png data.txt ");
    EXPECT_EQ(find(u"da"), u""); // too little to begin with
    // The star is not taken as a wildcard, and hidden names are offered only once their point has
    // been typed.
    EXPECT_EQ(find(base + u"*"), u"");
    EXPECT_EQ(find(base + u"."), u".hidden ");
    // From here on folders alone are completed, so the data files no longer appear.
    EXPECT_TRUE(CZynCommonTools::SetupAutoComplete(edit, TRUE, base, 1));
    EXPECT_EQ(find(base), u"Dark docs ");
    const std::string home = std::getenv("HOME") ? std::getenv("HOME") : "";
    // Points the home folder at the test's own, so that "~/" has known contents, and sets it back
    // afterwards.
    setenv("HOME", folder.c_str(), 1);
    EXPECT_EQ(find(u"~/"), u"Dark docs ");
    setenv("HOME", home.c_str(), 1);

    edit.SetFocus();
    edit.SetWindowText(base);
    Key(VK_END);
    Type(u"d");
    // With paths, Down writes the choice into the text at once, unlike the word list, which waits
    // for Return.
    Key(VK_DOWN);
    EXPECT_EQ(Text(), base + u"Dark");
    Key(VK_DOWN);
    EXPECT_EQ(Text(), base + u"docs");
    fs::remove_all(folder);
}

// Frames and dialogs hand the keys to an open menu.
TEST_F(ZynEditTest, InAFrameOneGoesOnTypingAboveTheList)
{
    // Created with new and never deleted here, as MFC's frame windows delete their object once
    // DestroyWindow has taken the window away.
    auto* frame = new CZynFrameWnd;
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 500, 400));
    edit.Create(WS_CHILD | WS_VISIBLE, CRect(10, 40, 210, 64), frame, 7);
    edit.EnableFileSystemAutoComplete(TRUE, u"/");
    edit.EnableFolderButton();
    edit.SetFocus();
    // Reads the real root folder and needs an entry there that begins with "us", such as /usr.
    Type(u"/u");
    ASSERT_TRUE(edit.IsAutoCompleteListOpen());
    Type(u"s");
    EXPECT_EQ(Text(), u"/us");
    Key(VK_DOWN);
    EXPECT_EQ(Text().Left(3), u"/us");
    EXPECT_GT(Text().GetLength(), 3);
    Key(VK_ESCAPE);
    EXPECT_FALSE(edit.IsAutoCompleteListOpen());
    Type(u"/");
    EXPECT_TRUE(edit.IsAutoCompleteListOpen());
    // A shortcut typed while the list is open has to close it.
    Key({VK_CONTROL, 'S'}); // the frame's
    EXPECT_FALSE(edit.IsAutoCompleteListOpen());
    frame->DestroyWindow();
}

TEST_F(ZynEditTest, TheLibrarysDialogsChooseFilesAndFolders)
{
    CZynShellServices services;
    Make(u"/etc/hosts");
    edit.m_bLibraryFileDialog = TRUE;
    edit.EnableFileButton();
    // The dialog opens in the folder of the present text, /etc, so the bare name is enough to get
    // /etc/passwd.
    Later([] {
        Type(u"passwd");
        Key(VK_RETURN);
    });
    ClickButton();
    EXPECT_EQ(Text(), u"/etc/passwd");

    edit.SetWindowText(u"/usr/share");
    edit.EnableFolderButton(nullptr, nullptr, 1, 2);
    Later([] {
        // Alt+Up moves from /usr/share to /usr. Return follows in a step of its own, so that it
        // confirms the folder reached by then.
        Key({VK_MENU, VK_UP});
        Later([] { Key(VK_RETURN); });
    });
    ClickButton();
    EXPECT_EQ(Text(), u"/usr");
}

TEST_F(ZynEditTest, AFileIsChosenInItsFolder)
{
    window.on[WM_COMMAND] = [&](HWND, WPARAM wParam, LPARAM) {
        told.push_back(HIWORD(wParam));
        return 0;
    };
    Make(u"/etc/hosts");
    edit.EnableFileButton();
    // Forgets what creating the edit has already sent, so that the count below begins with the
    // dialogs.
    told.clear();
    Later([] { Key(VK_ESCAPE); });
    ClickButton();
    EXPECT_EQ(Text(), u"/etc/hosts");
    EXPECT_FALSE(edit.GetModify());

    Later([] {
        Type(u"passwd");
        Key(VK_RETURN);
    });
    ClickButton();
    EXPECT_EQ(Text(), u"/etc/passwd");
    EXPECT_TRUE(edit.GetModify());
    EXPECT_EQ(std::count(told.begin(), told.end(), EN_UPDATE), 2); // of the text, and of the choice

    edit.SetWindowText(u"no|such?name");
    ClickButton(); // no dialog opens, or the test would have no step for it
    EXPECT_EQ(Text(), u"no|such?name");
}

}
