/*
 * Drives a real editor control with simulated keys, mouse, clipboard and files, and compares its
 * text, caret and selection with what is expected. The fixture puts a fresh editor into a window
 * for each test. Most tests give it a text with marks for caret and selection, act on it, and read
 * the same notation back, so a case is a pair of strings. Others look at the control's own fields,
 * or tie two editors together through the messages that their common parent gets. Offsets count
 * UTF-16 units, and a line break inside the editor is a single \n whatever the file has.
 */
#include "editor/ZynEditCtrl.h"

#include <ctime>
#include <random>

#include "core/ZynMessages.h"
#include "editor/ZynEditMarker.h"
#include "editor/ZynIntelliSenseWnd.h"
#include "editor/ZynOutlineNode.h"
#include "platform/host/MemoryDesktop.h"
#include "support/Program.h"

using namespace test;

namespace
{

// Of this process, in seconds: others may keep the machine busy.
double WorkingTime()
{
    timespec time;
    ::clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    // Just the difference of two calls means something: the tests take one before the work and
    // subtract it afterwards.
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

// Stands in for a program's own editor class: it keeps the failures it is told of for the tests to
// compare, and supplies a fixed list of words for completion.
class Editor : public CZynEditCtrl
{
public:
    void OnOperationFailed(DWORD dwFailure) override { failures.push_back(dwFailure); }
    void OnFillIntelliSenseList(CObList& list, const CString&) override
    {
        // The choice of words matters to the tests: "Shop" stands before "shop", so typing "shop"
        // shows whether the exact case wins over the first match, and "sum()" ends in a
        // parenthesis, which moves the caret below.
        for (LPCTSTR word : {u"Alpine", u"Shop", u"shop", u"sum()"})
            list.AddTail(new CZynIntelliSenseEntry(word));
    }
    BOOL InsertIntelliSenseText(int index, CObject* entry, const CString& text, int start, int end, int caret) override
    {
        // The base class has to insert first, since the step back counts from where it leaves the
        // caret: "foo.sum()|" becomes "foo.sum(|)".
        const BOOL inserted = CZynEditCtrl::InsertIntelliSenseText(index, entry, text, start, end, caret);
        if (text.Right(1) == u")")
            SetCaret(GetCaretOffset() - 1); // for the arguments
        return inserted;
    }
    // In the order they came. Set() empties it, so a test sees what happened since its last Set().
    std::vector<DWORD> failures;
};

// Members are destroyed in reverse order, so the window outlives the editor in it. The destructor
// still destroys the editor's window itself, while the parent is attached.
class ZynEditCtrlTest : public Program
{
protected:
    ZynEditCtrlTest()
    {
        parent.SubclassWindow(window);
        // The 7 is the control's ID. Tests with two editors compare it with wParam to tell which
        // of them sent a message; the second one there has 8.
        edit.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(0, 0, 380, 250), CWnd::FromHandle(window), 7);
        // A font with equal widths, so that columns in the test strings are columns on the screen
        // too, as moving down and selecting columns need it.
        font.CreatePointFont(100, u"Courier New");
        edit.SetFont(&font);
        // Key() and Type() name no window, so their input goes to the one with the focus.
        edit.SetFocus();
        Settle();
    }
    ~ZynEditCtrlTest() override
    {
        edit.SetOverwriteMode(FALSE); // it is that of all editors
        edit.DestroyWindow();
        Settle();
        parent.UnsubclassWindow();
    }

    // The caret stands at "|", a selection from "[" to it or the other way round.
    void Set(CString text)
    {
        // Both places are looked up before the marks go. In "a[bc|d" they are 1 and 4; once "[" is
        // removed the later one is too high by one, so the caret becomes 3 and the selection is 1
        // to 3 of "abcd". With "|" first, it is the anchor that is lowered. A "[" needs a "|" as
        // well, and neither character can be part of the text itself.
        int anchor = text.Find(u'[');
        int caret = text.Find(u'|');
        if (anchor != -1)
            (anchor < caret ? caret : anchor) -= 1;
        text.Remove(u'[');
        text.Remove(u'|');
        edit.SetWindowText(text);
        // Without any "|" the search gives -1, which puts the caret at the start.
        if (anchor == -1)
            edit.SetCaret(std::max(caret, 0));
        else
            edit.SetSel(anchor, caret, FALSE, TRUE);
        // Comes last, so that nothing reported while the text was being set counts for the test.
        edit.failures.clear();
    }
    CString Text() const { return edit.m_text.GetText(); }
    // The reverse of Set(). The mark with the higher offset goes in first, because an insertion
    // would shift the offset behind it. For "abcd" with anchor 1 and caret 3, "abc|d" comes first
    // and then "a[bc|d".
    CString State() const
    {
        CString text = Text();
        int caret = edit.GetCaretOffset();
        // The anchor is the end of the selection that stays put, so it may lie behind the caret.
        int anchor = edit.HasSelection() ? edit.m_nSelStart : -1;
        if (anchor > caret)
            text.Insert(anchor, u'[');
        text.Insert(caret, u'|');
        if (anchor != -1 && anchor < caret)
            text.Insert(anchor, u'[');
        return text;
    }

    TestWindow window;
    CWnd parent;
    CFont font;
    Editor edit;
};

constexpr int S = VK_SHIFT, C = VK_CONTROL;

}

TEST_F(ZynEditCtrlTest, KeysMoveSelectAndChange)
{
    // Rules worth knowing here: Home goes to the first letter of an indented line and from there
    // to column 0. Down from column 6 onto "ab" stops at column 2. A selection that ends at the
    // start of a line doesn't take that line in, so Tab indents two lines of "[one\ntwo\n|three".
    // Backspace removes both units of a surrogate pair.
    const struct {
        LPCTSTR before;
        std::vector<int> keys;
        LPCTSTR after;
    } cases[] = {
        {u"  on|e", {VK_HOME}, u"  |one"},
        {u"  |one", {VK_HOME}, u"|  one"},
        {u"one| two(x)", {C, VK_RIGHT}, u"one |two(x)"},
        {u"one |two(x)", {C, VK_RIGHT}, u"one two|(x)"},
        {u"one\n|two", {C, VK_LEFT}, u"one|\ntwo"},
        {u"one two   |", {C, VK_LEFT}, u"one |two   "},
        {u"abcdef|\nab\nabcdef", {VK_DOWN}, u"abcdef\nab|\nabcdef"},
        {u"a|bc\ndef", {S, VK_DOWN}, u"a[bc\nd|ef"},
        {u"a[bc|d", {VK_LEFT}, u"a|bcd"},
        {u"a[bc|d", {VK_RIGHT}, u"abc|d"},
        {u"a[bc|d", {VK_BACK}, u"a|d"},
        {u"one two|", {C, VK_BACK}, u"one |"},
        {u"|one two", {C, VK_DELETE}, u"|two"},
        {u"|one", {VK_BACK}, u"|one"},
        {u"one|\ntwo", {VK_DELETE}, u"one|two"},
        {u"a\U0001F600|b", {VK_BACK}, u"a|b"},
        {u"  one| two", {VK_RETURN}, u"  one\n  | two"},
        {u"ab|c", {VK_TAB}, u"ab\t|c"},
        {u"[one\ntwo\n|three", {VK_TAB}, u"[\tone\n\ttwo\n|three"},
        {u"[\tone\n  two\n|three", {S, VK_TAB}, u"[one\ntwo\n|three"},
        {u"abcdef|", {S, VK_TAB}, u"abcd|ef"},
        {u"one\ntw|o", {C, VK_HOME}, u"|one\ntwo"},
        {u"o|ne\ntwo", {C, S, VK_END}, u"o[ne\ntwo|"},
        {u"one[ two|", {C, VK_RIGHT}, u"one two|"},
    };
    for (const auto& test : cases) {
        Set(test.before);
        Key(test.keys);
        EXPECT_EQ(State(), test.after) << CStringA(test.before);
        // Where the key changed something, a single Undo must bring back the whole earlier text,
        // also when several lines were indented or a selection was replaced. The marks are taken
        // out of the expected string because Text() has none.
        if (edit.CanUndo()) {
            const CString after = Text();
            edit.Undo();
            CString before = test.before;
            before.Remove(u'[');
            before.Remove(u'|');
            EXPECT_EQ(Text(), before) << CStringA(test.before);
            edit.Redo();
            EXPECT_EQ(Text(), after) << CStringA(test.before);
        }
    }
}

TEST_F(ZynEditCtrlTest, KeysPressedWhileTheProgramWasBusyDoTheSame)
{
    Set(u"o|ne\ntwo");
    auto& desktop = platform::host::Memory();
    // Six key events are given to the desktop before Settle() lets the editor see them. By then
    // Ctrl and Shift are up again, so the editor must go by the state that belongs to each
    // message, not by the keyboard as it is now.
    for (int key : {C, S, VK_END})
        desktop.PressKey(key);
    for (int key : {VK_END, S, C})
        desktop.ReleaseKey(key);
    Settle();
    EXPECT_EQ(State(), u"o[ne\ntwo|");
}

TEST_F(ZynEditCtrlTest, WhatCantBeDoneIsToldAndChangesNothing)
{
    // Joined they would make 2100 characters, more than the 2048 that fit in a row. This break is
    // a real one, so Delete has to refuse and leave both lines as they are.
    const CString long1(u'a', 1500), long2(u'b', 600);
    Set(long1 + u"|\n" + long2);
    Key(VK_DELETE);
    EXPECT_EQ(edit.failures, std::vector<DWORD>{ZynEditJoinTooLong});
    EXPECT_EQ(Text(), long1 + u"\n" + long2);

    Set(u"one|");
    Key(VK_DELETE);
    EXPECT_EQ(edit.failures, std::vector<DWORD>{ZynEditDeleteAtEnd});

    // Typing, Backspace, Paste and Undo must each leave the text alone from here on.
    edit.SetReadOnly(TRUE, TRUE);
    Type(u"x");
    Key(VK_BACK);
    EXPECT_FALSE(edit.Paste());
    EXPECT_FALSE(edit.Undo());
    EXPECT_EQ(Text(), u"one");
}

TEST_F(ZynEditCtrlTest, OverwritingReplacesWithinALine)
{
    Set(u"|abc\nd");
    Key(VK_INSERT);
    // Three letters replace "abc". The fourth meets the line break, which must not be overwritten,
    // so it is inserted before it.
    Type(u"xyz1");
    EXPECT_EQ(State(), u"xyz1|\nd");
    // Enter adds no break in this mode but goes to the start of the next line. It leaves nothing
    // to undo either: the four steps below are the four letters.
    Key(VK_RETURN);
    EXPECT_EQ(State(), u"xyz1\n|d");
    for (LPCTSTR text : {u"xyz\nd", u"xyc\nd", u"xbc\nd", u"abc\nd"}) {
        edit.Undo();
        EXPECT_EQ(Text(), text);
    }
    for (int n = 0; n < 4; ++n)
        edit.Redo();
    EXPECT_EQ(Text(), u"xyz1\nd");
}

TEST_F(ZynEditCtrlTest, OverwritingPutsOneCharacterForOne)
{
    Set(u"|a\U0001F600b");
    edit.SetOverwriteMode(TRUE);
    // The first character takes two units and replaces the one of "a"; "x" takes one and replaces
    // the two of the next character. Replacing unit for unit would leave half a pair behind.
    Type(u"\U0001F601x");
    EXPECT_EQ(State(), u"\U0001F601x|b");
    edit.Undo();
    EXPECT_EQ(Text(), u"\U0001F601\U0001F600b");
    edit.Undo();
    EXPECT_EQ(Text(), u"a\U0001F600b");
}

// Enter splits the longest line into 50 and 50, so the stored length has to be found anew. If it
// stayed at 100, the horizontal scroll bar would go on reaching past the text.
TEST_F(ZynEditCtrlTest, TheBarBelowGoesWithTheLongLine)
{
    Set(CString(u'x', 50) + u"|" + CString(u'x', 50));
    EXPECT_EQ(edit.m_nLongestLine, 100);
    Key(VK_RETURN);
    EXPECT_EQ(edit.m_nLongestLine, 50);
}

TEST_F(ZynEditCtrlTest, ASelectionThatShrankToNothingIsNone)
{
    Set(u"|one");
    Key({S, VK_RIGHT});
    Key({S, VK_LEFT});
    // The caret goes from 0 to 4. Had the anchor of the vanished selection been kept at 0, the
    // next Shift+Left would select from there instead of from 4 to 3.
    edit.InsertText(u"two ");
    Key({S, VK_LEFT});
    EXPECT_EQ(State(), u"two| [one");
}

TEST_F(ZynEditCtrlTest, WordsAreTakenBackOneByOne)
{
    Set(u"|");
    Type(u"ab cd");
    // "ab", the space and "cd" are three steps: letters that follow each other are joined into
    // one, and a space starts another.
    for (LPCTSTR text : {u"ab ", u"ab", u""}) {
        edit.Undo();
        EXPECT_EQ(Text(), text);
    }
    EXPECT_FALSE(edit.CanUndo());
    EXPECT_FALSE(edit.IsModified());
}

TEST_F(ZynEditCtrlTest, ChangesWithoutUndoStayChanges)
{
    Set(u"|one");
    // This insertion can't be undone. Taking back the "x" therefore empties the list without
    // reaching the original text, so an empty list must not be taken for an unmodified text.
    // Below, EmptyUndoList() leaves an "x" behind in the same way.
    edit.InsertText(u"two", 0, TRUE, TRUE);
    Type(u"x");
    edit.Undo();
    EXPECT_TRUE(edit.IsModified());
    Set(u"|one");
    Type(u"x");
    edit.EmptyUndoList();
    Type(u"y");
    edit.Undo();
    EXPECT_TRUE(edit.IsModified());
}

TEST_F(ZynEditCtrlTest, AFullDiskIsToldOnce)
{
    struct FullDisk : CMemFile {
        void Write(const void*, UINT) override { AfxThrowFileException(CFileException::diskFull); }
    } file;
    Set(u"text|");
    // Without bNoFlushOnDelete the archive's destructor would write its buffer once more and meet
    // the full disk a second time.
    CArchive archive(&file, CArchive::store | CArchive::bNoFlushOnDelete);
    // Has to be arranged beforehand: the message box keeps Serialize() from returning until Enter
    // closes it.
    Later([] { Key(VK_RETURN); });
    // CUserException is MFC's way to stop an operation about which the user has been told already,
    // so the callers show no second message.
    EXPECT_THROW(edit.Serialize(archive), CUserException*); // the user knows
}

// The text is unmodified where it was saved, wherever that lies in the list, and only there.
TEST_F(ZynEditCtrlTest, ModifiedMeansDifferentFromWhatWasSaved)
{
    Set(u"|");
    edit.InsertText(u"one");
    CMemFile file;
    ASSERT_TRUE(edit.SaveText(&file));
    EXPECT_FALSE(edit.IsModified());
    edit.InsertText(u"two");
    EXPECT_TRUE(edit.IsModified());
    edit.Undo();
    EXPECT_FALSE(edit.IsModified());
    // Goes back past the place of saving. The text is the original one again, but the file holds
    // "one", so it counts as modified.
    edit.Undo();
    EXPECT_TRUE(edit.IsModified());
    edit.InsertText(u"new"); // the saved text can't be reached any more
    edit.Undo();
    EXPECT_TRUE(edit.IsModified());

    edit.SaveText(&file);
    // One more than the list of changes holds. The oldest step drops out, so undoing the rest
    // leaves one "x", and the empty text that was saved can't be reached.
    for (int n = 0; n < 301; ++n)
        edit.InsertText(u"x");
    while (edit.CanUndo())
        edit.Undo();
    EXPECT_EQ(Text(), u"x");
    EXPECT_TRUE(edit.IsModified());
}

TEST_F(ZynEditCtrlTest, AllChangesCanBeTakenBackAndMadeAgain)
{
    // The seed is fixed and the generator's numbers are laid down by the C++ standard, so a
    // failure comes back in each run. A standard distribution could give other numbers with
    // another library, hence the plain remainders.
    std::mt19937 random(11);
    Set(u"one\n\ttwo\n\nthree four\n");
    edit.EnableChangeTracking(TRUE);
    edit.SetCommentString(u"// ");
    const CString before = Text();
    for (int step = 0; step < 250; ++step) {
        const int length = edit.GetLength();
        // The 1 is added so that the end of the text can be chosen too. The range is up to 11
        // characters long and is cut off at the end, so it may also be empty.
        const int start = int(random() % unsigned(length + 1));
        const int end = std::min(length, start + int(random() % 12));
        edit.SetSel(start, end, FALSE, FALSE);
        switch (random() % 8) {
        case 0: Type(u"x y"); break;
        case 1: Key(VK_RETURN); break;
        case 2: Key(VK_BACK); break;
        case 3: edit.IndentRange(start, end, TRUE); break;
        case 4: edit.IndentRange(start, end, FALSE); break;
        case 5: edit.CommentSelection(random() % 2); break;
        case 6: edit.InsertText(u"a\nbc\n", start); break;
        default: edit.DeleteText(start, end); break;
        }
    }
    const CString after = Text();
    while (edit.CanUndo())
        edit.Undo();
    EXPECT_EQ(Text(), before);
    // The change marks have to be taken back with the text, not just the text itself.
    for (int line = 0; line < edit.GetLineCount(); ++line)
        EXPECT_EQ(edit.GetLineStatus(line), ZynLineUnchanged) << line;
    while (edit.CanRedo())
        edit.Redo();
    EXPECT_EQ(Text(), after);
}

TEST_F(ZynEditCtrlTest, ChangedLinesStayMarkedWhereTheyGo)
{
    Set(u"0\n1\n2\n3\n4");
    edit.EnableChangeTracking(TRUE);
    edit.SetCaret(edit.LineToOffset(3));
    Type(u"x");
    edit.InsertText(u"a\nb\n", 0);
    EXPECT_EQ(edit.GetLineStatus(5), ZynLineChanged);
    EXPECT_EQ(edit.GetLineStatus(3), ZynLineUnchanged);
    CMemFile file;
    edit.SaveText(&file);
    EXPECT_EQ(edit.GetLineStatus(5), ZynLineSaved);
    edit.Undo();
    edit.Undo();
    // The insertion is undone first, then the "x", and the line is number 3 again. It looks as it
    // did at the beginning but differs from the saved file, which is why it has a state of its
    // own.
    EXPECT_EQ(edit.GetLineStatus(3), ZynLineReverted);
}

TEST_F(ZynEditCtrlTest, LettersFromTheRightAreWhereTheyAreClickedAndSelected)
{
    edit.SetWindowText(u"ab \u05D0\u05D1\u05D2\u05D3 cd");
    // A letter that runs from right to left begins at its right edge, so a point just inside it
    // lies one pixel to the left of its offset's position.
    const auto left = [&](int offset) { return edit.OffsetToPoint(offset) + CPoint(-1, 5); };
    for (int offset = 3; offset < 7; ++offset) {
        EXPECT_LT(left(offset + 1).x, left(offset).x);
        CPoint letter = left(offset);
        EXPECT_EQ(edit.HitTest(letter), offset);
    }
    // Just the four letters are reversed: "c" still stands to the right of them.
    EXPECT_GT(left(8).x, left(3).x);
    // Takes the first two letters, which are the right half of the word on the screen. Offset 6 is
    // the leftmost letter and lies outside.
    edit.SetSel(3, 5);
    EXPECT_TRUE(edit.IsPointInSelection(left(3)));
    EXPECT_FALSE(edit.IsPointInSelection(left(6)));
}

TEST_F(ZynEditCtrlTest, TheMouseFindsWhatIsDrawnThere)
{
    Set(u"a\tbc\n\t\txyz\n\nlast");
    // Goes from offset to point and back for each position, tabs, the empty line and the end of
    // the text included.
    for (int offset = 0; offset <= edit.GetLength(); ++offset) {
        CPoint point = edit.OffsetToPoint(offset) + CPoint(1, edit.m_nLineHeight / 2);
        EXPECT_EQ(edit.HitTest(point), offset);
    }
    CPoint right(300, edit.m_nLineHeight / 2), below(100, 200);
    // To the right of a line means its end, which is offset 4 in "a\tbc"; below the last line
    // means the end of the text.
    EXPECT_EQ(edit.HitTest(right), 4);
    EXPECT_EQ(edit.HitTest(below), edit.GetLength());

    const auto at = [&](int offset) { return edit.OffsetToPoint(offset) + CPoint(2, 5); };
    Click(edit, at(2).x, at(2).y);
    EXPECT_EQ(State(), u"a\t|bc\n\t\txyz\n\nlast");
    DoubleClick(edit, at(8).x, at(8).y);
    EXPECT_EQ(State(), u"a\tbc\n\t\t[xyz|\n\nlast");
    // Dragged backwards, so the anchor remains at 13 and the caret ends before it at 9.
    Drag(edit, at(13), at(9));
    EXPECT_EQ(State(), u"a\tbc\n\t\txy|z\n\nl[ast");
    Click(edit, at(1).x, at(1).y);
    EXPECT_FALSE(edit.HasSelection());
}

TEST_F(ZynEditCtrlTest, SelectedTextIsDraggedInOneStep)
{
    Set(u"[one| two three");
    const CPoint from = edit.OffsetToPoint(1) + CPoint(2, 5);
    const CPoint to = edit.OffsetToPoint(8) + CPoint(2, 5);
    // Offset 8 is the "t" of "three". Taking "one" out in front of it shifts the target to 5,
    // where the moved word is put and stays selected. Removal and insertion are one step for Undo.
    Drag(edit, from, to);
    EXPECT_EQ(State(), u" two [one|three");
    edit.Undo();
    EXPECT_EQ(Text(), u"one two three");

    Set(u"[one| two three");
    // Pressing the button on a selection may be the start of a drag, so the selection is given up
    // and the caret set only if the mouse didn't move.
    Click(edit, from.x, from.y);
    EXPECT_EQ(State(), u"o|ne two three") << CStringA(State());
}

TEST_F(ZynEditCtrlTest, TheClipboardCarriesLinesAndReplaces)
{
    Set(u"[one\ntwo|\nthree");
    EXPECT_TRUE(edit.Copy());
    ASSERT_TRUE(OpenClipboard(edit));
    // The clipboard's text format wants \r\n, while the editor holds \n. Paste() below has to turn
    // it back.
    EXPECT_EQ(CString(LPCTSTR(GlobalLock(GetClipboardData(CF_UNICODETEXT)))), u"one\r\ntwo");
    CloseClipboard();
    Set(u"a[bc|d");
    EXPECT_TRUE(edit.Paste());
    EXPECT_EQ(State(), u"aone\ntwo|d");
    edit.Undo();
    EXPECT_EQ(Text(), u"abcd");
    Set(u"a[bc|d");
    EXPECT_TRUE(edit.Cut());
    EXPECT_EQ(State(), u"a|d");
}

TEST_F(ZynEditCtrlTest, FilesComeBackAsTheyWere)
{
    const std::string longLine(5000, 'x');
    // Each of these must be saved byte for byte as it was loaded, with its encoding, its mixture
    // of line ends and its lines that are longer than a row. Strings with zeros in them are given
    // a length, since they would end at the first zero otherwise.
    const std::string files[] = {"one\r\ntwo\r\n",
                                 "\xC3\xA9t\xC3\xA9",
                                 "\xE9t\xE9 \x80",
                                 longLine + "\r\nshort",
                                 "one\rtwo\r",
                                 "one\r\ntwo\nthree\r\n50%\r100%\n" + longLine + "\nend\r\n\r\n",
                                 std::string("z\0\n\0z\0\r\0\n\0\n\0", 12),
                                 longLine + "\n",
                                 "\xEF\xBB\xBFmarked\n",
                                 std::string("\xFF\xFEz\0\xE9\0", 6),
                                 std::string("\xFE\xFF\0z\0\r\0\n\0\xE9", 10),
                                 std::string("z\0\n\0\x2D\x4E", 6),
                                 std::string("\0z\0\n\x4E\x2D", 6),
                                 ""};
    // Writing leaves the file's position at its end, so LoadText() has to go to the beginning
    // itself. A failed ASSERT_TRUE returns from this lambda but not from the test.
    const auto load = [this](const std::string& bytes) {
        CMemFile file;
        file.Write(bytes.data(), UINT(bytes.size()));
        ASSERT_TRUE(edit.LoadText(&file));
    };
    const auto saved = [this] {
        CMemFile file;
        // This has to be an EXPECT: ASSERT returns without a value, which a function with a result
        // can't do.
        EXPECT_TRUE(edit.SaveText(&file));
        std::string bytes(size_t(file.GetLength()), 0);
        file.SeekToBegin();
        file.Read(bytes.data(), UINT(bytes.size()));
        return bytes;
    };
    for (const std::string& bytes : files) {
        load(bytes);
        // Line ends are compared after changes were made and taken back. Deleting the whole text
        // shows whether Undo also remembers how each line ended.
        edit.InsertText(u"\n\n", 0);
        edit.Undo();
        edit.DeleteText(0, edit.GetLength());
        edit.Undo();
        EXPECT_EQ(saved(), bytes);
    }
    // New lines end like the one that they are written into.
    load("one\ntwo\r\nthree\n");
    // Offset 7 is the end of "two", whose line ends with \r\n, so the new break becomes \r\n. The
    // one put before "one" becomes \n like the line there.
    edit.InsertText(u"\nand a half", 7);
    edit.InsertText(u"zero\n", 0);
    EXPECT_EQ(saved(), "zero\none\ntwo\r\nand a half\r\nthree\n");

    // A single zero makes no UTF-16.
    const std::string broken("one\0two three\n", 14);
    load(broken);
    EXPECT_EQ(edit.GetLineCount(), 2);
    EXPECT_EQ(saved(), broken);

    // What the old code page can't hold isn't lost, and single carriage returns end lines.
    load("\xE9\ra");
    EXPECT_EQ(Text(), u"\u00E9\na");
    // The text can't go back into the encoding it came in, so saving has to choose one that holds
    // both characters and that loading recognizes again.
    edit.InsertText(u"\u4E2D", 0);
    load(saved());
    EXPECT_EQ(Text(), u"\u4E2D\u00E9\na");
}

TEST_F(ZynEditCtrlTest, LongLinesAreBroken)
{
    edit.SetWindowText(CString(u'x', 5000));
    EXPECT_EQ(edit.GetLineCount(), 3);
    // A row holds 2048 characters and its break takes one offset more, so the third row starts at
    // 4098. 5000 characters fill two rows and leave 904 for the third.
    EXPECT_EQ(edit.LineToOffset(2), 2 * 2049);
    Set(u"");
    edit.InsertText(CString(u'x', 3000));
    EXPECT_EQ(edit.GetLineEnd(0), 2048);
}

// Its rows are the editor's business: the file gets what the user did and no line break more.
TEST_F(ZynEditCtrlTest, ALongLineStaysOneWhateverIsDoneToIt)
{
    const std::u16string line(5000, u'x');
    // The text here is plain ASCII, so each byte can be widened to one character.
    const auto saved = [this] {
        CMemFile file;
        edit.SaveText(&file);
        std::string bytes(size_t(file.GetLength()), 0);
        file.SeekToBegin();
        file.Read(bytes.data(), UINT(bytes.size()));
        return CString(std::u16string(bytes.begin(), bytes.end()));
    };
    // The offset counts in the file, where the breaks between rows don't exist. Behind the first
    // break the editor's offsets are higher by one: a caret at 2049 has the break at 2048 before
    // it, so Backspace takes the character at 2047.
    const auto with = [&](size_t offset, const std::u16string& text) {
        return CString(std::u16string(line).insert(offset, text));
    };
    const auto without = [&](size_t offset) { return CString(std::u16string(line).erase(offset, 1)); };
    const int secondRow = 2049; // behind the first break
    const struct {
        const char* name;
        int caret;
        std::function<void()> change;
        CString after;
    } cases[] = {
        {"typed in a full row", 100, [] { Type(u"ab"); }, with(100, u"ab")},
        {"typed at its end", 2048, [] { Type(u"ab"); }, with(2048, u"ab")},
        {"pasted", 100, [this] { edit.InsertText(u"abc"); }, with(100, u"abc")},
        {"pasted, as long", 100, [&] { edit.InsertText(CString(u'y', 3000)); }, with(100, std::u16string(3000, u'y'))},
        {"Backspace at a row's start", secondRow, [] { Key(VK_BACK); }, without(2047)},
        {"Delete at a row's end", 2048, [] { Key(VK_DELETE); }, without(2048)},
        {"indented", 0,
         [this] {
             edit.MakeSelection(CZynEditCtrl::SelectAllText);
             edit.IndentSelection(TRUE);
         },
         CString(line)},
        {"copied and pasted", 0,
         [this] {
             // Breaks between rows must not become real ones on their way through the clipboard,
             // or the pasted line would be three.
             edit.MakeSelection(CZynEditCtrl::SelectAllText);
             edit.Copy();
             edit.Paste();
         },
         CString(line)},
    };
    for (const auto& test : cases) {
        edit.SetWindowText(line.c_str());
        edit.SetCaret(test.caret);
        test.change();
        const CString after = saved();
        // Compared outside the macro, so that a failure shows the length and the place of the
        // first break rather than thousands of letters. The place is -1 if there is none.
        EXPECT_TRUE(after == test.after) << test.name << ", " << after.GetLength() << " characters, a break at "
                                         << after.Find(u'\n');
        while (edit.CanUndo())
            edit.Undo();
        EXPECT_TRUE(saved() == CString(line)) << test.name << ", taken back";
        while (edit.CanRedo())
            edit.Redo();
        EXPECT_TRUE(saved() == test.after) << test.name << ", made again";
    }
}

TEST_F(ZynEditCtrlTest, WordsAreFoundWithEitherCase)
{
    edit.SetWindowText(u"\u00dcber \u00fcber UBER");
    // Finds both words with the umlaut and leaves "UBER" alone. The second round writes capitals,
    // so the search below, which minds the case, finds none.
    for (const LPCTSTR word : {u"\u00fcber", u"\u00dcBER"})
        EXPECT_EQ(edit.ReplaceAll(word, word, TRUE, FALSE, TRUE), 2);
    EXPECT_EQ(edit.ReplaceAll(u"\u00fcber", u"", TRUE, TRUE, TRUE), 0); // they are capitals now
}

TEST_F(ZynEditCtrlTest, WordsAreWholeWhereALongLineIsBroken)
{
    const auto text = [](const std::u16string& word) {
        // After 2045 letters and a space the word begins at 2046, so its first two letters end one
        // row and the other four begin the next. Searching row by row would miss it, or take the
        // parts for separate words.
        std::u16string line(2045, u'x');
        line.append(u" ").append(word).append(u" ").append(2500, u'y').append(u" ").append(word);
        return CString(line.c_str());
    };
    edit.SetWindowText(text(u"needle"));
    edit.SetCaret(0);
    CString found;
    ASSERT_TRUE(edit.FindNext(u"needle", TRUE, TRUE, TRUE));
    edit.GetSelectedText(found);
    EXPECT_EQ(found, u"needle");
    // Shorter, empty and longer replacements move the place where the row breaks, and the text
    // read back must still be free of such breaks.
    for (const auto* word : {u"pin", u"", u"a much longer thing"}) {
        EXPECT_EQ(edit.ReplaceAll(u"needle", word, TRUE, TRUE, TRUE), 2);
        edit.GetWindowText(found);
        EXPECT_TRUE(found == text(word)) << found.GetLength();
        edit.Undo();
    }
    edit.GetWindowText(found);
    EXPECT_TRUE(found == text(u"needle"));
}

TEST_F(ZynEditCtrlTest, WhoHearsOfAChangeMayTakeItBack)
{
    window.on[ZYLM_ON_MODIFIEDCHANGE] = [this](HWND, WPARAM modified, LPARAM) {
        // The parent takes the change back while the editor is still busy making it. Undo leaves
        // the text unmodified, and the condition keeps news of that from starting another Undo.
        if (modified)
            edit.Undo();
        return 0;
    };
    Set(u"one two one|");
    Type(u"x");
    EXPECT_EQ(State(), u"one two one|");
    // The number tells what was replaced, even though the text is the old one again by the time
    // the call returns.
    EXPECT_EQ(edit.ReplaceAll(u"one", u"three", TRUE, TRUE, TRUE), 2);
    EXPECT_EQ(Text(), u"one two one");
    EXPECT_FALSE(edit.IsModified());
}

TEST_F(ZynEditCtrlTest, TheViewFollowsTheCaretAndStaysWhenTextChangesAbove)
{
    CString text;
    for (int n = 0; n < 500; ++n)
        text.AppendFormat(u"line %d\n", n);
    Set(text);
    Key({C, VK_END});
    EXPECT_TRUE(edit.m_rectText.PtInRect(edit.m_ptCaret));
    EXPECT_GT(edit.m_nFirstVisibleLine, 400);
    edit.Scroll(CZynEditCtrl::VertBar, SB_THUMBPOSITION, 250, TRUE);
    edit.DeleteText(0, 14, FALSE);
    edit.Scroll(CZynEditCtrl::VertBar, SB_THUMBPOSITION, 250, TRUE);
    EXPECT_EQ(edit.GetRange(edit.m_nFirstVisibleOffset, edit.GetLineEnd(edit.m_nFirstVisibleOffset)), u"line 252");
    edit.Undo(FALSE); // two lines come back above
    EXPECT_EQ(edit.GetRange(edit.m_nFirstVisibleOffset, edit.GetLineEnd(edit.m_nFirstVisibleOffset)), u"line 252");
    // The two lines that come back raise the number of the first visible line from 250 to 252.
    // Keeping the number instead would make the view jump by two lines.
    EXPECT_EQ(edit.m_nFirstVisibleLine, 252);
}

TEST_F(ZynEditCtrlTest, TwoEditorsShowTheSame)
{
    Editor other;
    other.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 100, 100), CWnd::FromHandle(window), 8);
    window.on[ZYLM_ON_EDITCHANGE] = [&](HWND, WPARAM wParam, LPARAM) {
        // Both editors report to this window. Without the check, a message from the second editor
        // would make it synchronize again.
        if (wParam == 7)
            other.SynchronizeWith(&edit);
        return 0;
    };
    Set(u"one [two| three");
    EXPECT_EQ(other.m_text.GetText(), Text());
    Type(u"ab c");
    Key(VK_BACK);
    Key(VK_RETURN);
    edit.MakeSelection(CZynEditCtrl::SelectAllText);
    Key(VK_TAB);
    edit.Undo();
    edit.Undo();
    edit.Redo();
    EXPECT_EQ(other.m_text.GetText(), Text());
    while (edit.CanUndo())
        edit.Undo();
    EXPECT_EQ(other.m_text.GetText(), Text());
    EXPECT_EQ(Text(), u"one two three");

    // The caret stays at its word.
    other.SetCaret(8);
    const auto word = [&] { return other.GetRange(other.GetCaretOffset(), other.GetLength()); };
    edit.SetCaret(0);
    Type(u"ab c");
    Key(VK_RETURN);
    EXPECT_EQ(word(), u"three");
    edit.Undo();
    EXPECT_EQ(word(), u"three");
    edit.Redo();
    EXPECT_EQ(word(), u"three");
    edit.DeleteText(0, 4);
    EXPECT_EQ(word(), u"three");
    edit.InsertText(u"behind", edit.GetLength());
    EXPECT_EQ(word(), u"threebehind");
    other.DestroyWindow();
}

// Whatever one editor does, the other repeats: a copy of the whole text would open its collapsed blocks.
TEST_F(ZynEditCtrlTest, AnotherEditorKeepsItsCollapsedBlocks)
{
    Editor other;
    other.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 100, 100), CWnd::FromHandle(window), 8);
    for (CZynEditCtrl* one : {static_cast<CZynEditCtrl*>(&edit), static_cast<CZynEditCtrl*>(&other)}) {
        one->EnableOutlining(TRUE);
        one->EnableAutoOutlining(TRUE, FALSE);
    }
    window.on[ZYLM_ON_EDITCHANGE] = [&](HWND, WPARAM wParam, LPARAM) {
        if (wParam == 7)
            other.SynchronizeWith(&edit);
        return 0;
    };
    Set(u"|one two\nif (one)\n{\n\tone;\n}\n");
    // The braces have to make exactly one block, since the checks below look at the first child.
    ASSERT_EQ(other.m_pOutlineRoot->m_children.size(), 1u);
    other.ToggleNode(other.m_pOutlineRoot->m_children[0]);
    // The order counts: each change works on what the one before has left, and the paste needs
    // what was cut.
    const std::pair<const char*, std::function<void()>> edits[] = {
        {"Enter", [&] { Key(VK_RETURN); }},
        {"Tab", [&] { Key(VK_TAB); }},
        {"cut",
         [&] {
             edit.SetSel(2, 5, FALSE, TRUE);
             edit.Cut();
         }},
        {"paste", [&] { edit.Paste(-1); }},
        {"replace all", [&] { edit.ReplaceAll(u"one", u"three", TRUE, TRUE, TRUE); }},
        {"undo", [&] { edit.Undo(); }},
        {"completed word", [&] { edit.InsertIntelliSenseText(0, nullptr, u"word", 0, 1, 0); }},
        {"columns", [&] { edit.InsertColumnText(u"a\nb", 2); }},
        {"dragged text",
         [&] {
             edit.SetSel(0, 4, FALSE, TRUE);
             Drag(edit, edit.OffsetToPoint(2) + CPoint(1, 3), edit.OffsetToPoint(6) + CPoint(1, 3));
         }},
    };
    for (const auto& [name, change] : edits) {
        change();
        EXPECT_EQ(other.m_text.GetText(), Text()) << name;
        EXPECT_TRUE(other.m_pOutlineRoot->m_children[0]->m_bCollapsed) << name;
    }
    for (int n = 0; n < 400; ++n) // more than Undo remembers
        edit.InsertText(u"-\n", 0);
    EXPECT_EQ(other.m_text.GetText(), Text());
    EXPECT_TRUE(other.m_pOutlineRoot->m_children[0]->m_bCollapsed);

    edit.InsertMarker(new CZynEditMarker(2, CZynEditMarker::Bookmark), FALSE);
    EXPECT_TRUE(other.HasMarkers(CZynEditMarker::Bookmark));
    other.DestroyWindow();
}

TEST_F(ZynEditCtrlTest, KeysBesideACollapsedBlockTakeWhatIsNextToThem)
{
    edit.EnableOutlining(TRUE);
    edit.EnableAutoOutlining(TRUE, FALSE);
    const struct {
        int caret, key;
        LPCTSTR after;
    } cases[] = {{2, VK_DELETE, u"a |\n\tb;\n}"}, {9, VK_BACK, u"a {\n\tb;\n|"}};
    for (const auto& test : cases) {
        Set(u"a {\n\tb;\n}");
        ASSERT_TRUE(edit.ToggleNodeAtLine(0));
        edit.SetCaret(test.caret);
        Key(test.key);
        EXPECT_EQ(State(), test.after) << CStringA(State());
    }
    Set(u"a {\n\tb;\n}");
    edit.ToggleNodeAtLine(0);
    DoubleClick(edit, edit.m_rectText.right - 40, edit.m_rectText.top + 5);
    EXPECT_FALSE(edit.HasSelection()); // nothing that isn't seen
}

TEST_F(ZynEditCtrlTest, ALargeTextOpensAndChangesAtOnce)
{
    std::string bytes;
    for (int n = 0; bytes.size() < 10'000'000; ++n)
        bytes += "    if (value == " + std::to_string(n) + ") { return call(value); } // comment\r\n";
    CMemFile file;
    file.Write(bytes.data(), UINT(bytes.size()));
    double start = WorkingTime();
    ASSERT_TRUE(edit.LoadText(&file));
    Settle();
    EXPECT_LT(WorkingTime() - start, 1.5);

    start = WorkingTime();
    edit.SetCaret(edit.LineToOffset(edit.GetLineCount() / 2));
    // Each fifth letter is followed by Enter, so lines are added in the middle of the text, and
    // the other keys move the caret between the letters. The limit covers taking it all back too.
    for (int n = 0; n < 500; ++n) {
        edit.SendMessage(WM_CHAR, WPARAM(u'a' + n % 26));
        Key(n % 5 ? VK_LEFT : VK_RETURN);
    }
    while (edit.CanUndo())
        edit.Undo();
    EXPECT_LT(WorkingTime() - start, 3.0); // with a copy of the text for each key it takes many times that
}

TEST_F(ZynEditCtrlTest, DeeplyNestedBlocksChangeAtOnce)
{
    constexpr int depth = 20'000;
    edit.EnableOutlining(TRUE);
    edit.EnableAutoOutlining(TRUE, FALSE);
    std::u16string text;
    for (int n = 0; n < depth; ++n)
        text += u"{\n";
    for (int n = 0; n < depth; ++n)
        text += u"}\n";
    edit.SetWindowText(text.c_str());
    const double start = WorkingTime();
    // A brace at the start changes the depth of everything after it. The other places are about
    // the middle, where the nesting is deepest, and the end.
    for (int offset : {0, 2 * depth, 4 * depth})
        for (char16_t brace : {u'{', u'}'})
            edit.InsertText(CString(brace), offset);
    EXPECT_LT(WorkingTime() - start, 1.5);
    // Each block lies in the one around it.
    int levels = 0;
    // Walks down in a loop, as a recursion this deep could exhaust the stack.
    for (const CZynOutlineNode* node = edit.m_pOutlineRoot; !node->m_children.empty(); node = node->m_children[0])
        ++levels;
    EXPECT_GE(levels, depth - 1); // the insertions have cut one open
}

TEST_F(ZynEditCtrlTest, TypingGoesOnAfterTheListOfWords)
{
    edit.m_bIntelliSense = TRUE;
    // The point opens the list, and the space takes "Alpine" and is typed as well. After "sum()"
    // it is left out, since the caret then stands between the parentheses.
    Type(u"foo.al + 1");
    EXPECT_EQ(State(), u"foo.Alpine + 1|");
    Set(u"|");
    Type(u"foo.su 1");
    EXPECT_EQ(State(), u"foo.sum(1|)");
    // Tab takes the word and Escape leaves what was typed. In both cases the next letter has to
    // reach the editor, not a list that is gone.
    for (const int key : {VK_TAB, VK_ESCAPE}) {
        Set(u"|");
        Type(u"foo.al");
        ASSERT_TRUE(edit.IsIntelliSenseOpen());
        Key(key);
        EXPECT_EQ(::GetFocus(), edit.m_hWnd);
        Type(u"s");
        EXPECT_EQ(State(), key == VK_TAB ? u"foo.Alpines|" : u"foo.als|");
    }
    Set(u"|");
    Type(u"foo.al");
    Key({VK_CONTROL, VK_RMENU, '8'});
    EXPECT_TRUE(edit.IsIntelliSenseOpen()) << "AltGr types brackets";
    Key({VK_CONTROL, VK_HOME});
    EXPECT_FALSE(edit.IsIntelliSenseOpen());
    EXPECT_EQ(State(), u"|foo.al");
    Set(u"|");
    Type(u"foo.shop");
    Key(VK_TAB);
    EXPECT_EQ(State(), u"foo.shop|");
    Type(u".");
    ASSERT_TRUE(edit.IsIntelliSenseOpen());
    ::SetFocus(window);
    Settle();
    EXPECT_FALSE(edit.IsIntelliSenseOpen());
    // HideCaret() fails for a window that doesn't own the caret, so FALSE shows that the editor
    // gave it up with the focus.
    EXPECT_FALSE(::HideCaret(edit)) << "the caret stays where nothing can be typed";
}

TEST_F(ZynEditCtrlTest, WhatOpensTheListOfWordsStaysUnlessTheyBeginWithIt)
{
    edit.m_bIntelliSense = TRUE;
    edit.m_strIntelliSenseChars = u"$S"; // neither ends a word
    // No word in the list begins with "$", so it stays in front of "Alpine". The "S" is the
    // beginning of "Shop" and must be replaced with it, or "fooSShop" would come out.
    for (auto [typed, completed] : {std::pair(u"foo$al", u"foo$Alpine|"), {u"fooSh", u"fooShop|"}}) {
        Set(u"|");
        Type(typed);
        Key(VK_TAB);
        EXPECT_EQ(State(), completed);
    }
}

TEST_F(ZynEditCtrlTest, TheMarginSelectsWholeLines)
{
    edit.SetLineNumbersMargin(TRUE);
    edit.SetGutterMode(TRUE);
    Set(u"one\ntwo\nthree\nfour|");
    const int x = edit.m_rectText.left - 8;
    const auto middle = [&](int line) { return edit.m_rectText.top + edit.m_nLineHeight * line + 5; };
    Click(edit, x, middle(1));
    EXPECT_EQ(State(), u"one\n[two\n|three\nfour");
    Drag(edit, {x, middle(1)}, {x, middle(2)});
    EXPECT_EQ(State(), u"one\n[two\nthree\n|four");
    // When dragging upwards the anchor has to be the end of the line where the drag began, or
    // "three" would drop out of the selection.
    Drag(edit, {x, middle(2)}, {x, middle(0)});
    EXPECT_EQ(State(), u"|one\ntwo\nthree\n[four");
}

TEST_F(ZynEditCtrlTest, AClickIntoTheSelectionAtTheEdgeMovesNothing)
{
    CString lines;
    for (int n = 0; n < 100; ++n)
        lines += u"some text\n";
    edit.SetWindowText(lines);
    edit.Scroll(CZynEditCtrl::VertBar, SB_THUMBPOSITION, 20, TRUE);
    edit.SetSel(edit.LineToOffset(20), edit.LineToOffset(22) + 5, TRUE, TRUE);
    Settle();
    // The point lies in the selection and close to the upper edge, where dragging would scroll the
    // view. A click without movement must neither scroll nor move text.
    Click(edit, edit.m_rectText.left + 20, edit.m_rectText.top + 5); // and time passes while the button is down
    Settle();
    EXPECT_TRUE(edit.m_text.GetText() == lines);
    EXPECT_EQ(edit.m_nFirstVisibleLine, 20);
    EXPECT_FALSE(edit.HasSelection());
}

// Word processors take rich text first, so it must not lack what was copied.
TEST_F(ZynEditCtrlTest, RichTextIsCopiedOnlyOfASelection)
{
    const UINT richText = ::RegisterClipboardFormatW(u"Rich Text Format");
    edit.m_bCopyRTF = edit.m_bCopyCurrentLine = TRUE;
    Set(u"one|\ntwo");
    edit.SetSel(0, 3);
    EXPECT_TRUE(edit.Copy());
    EXPECT_TRUE(::IsClipboardFormatAvailable(richText));
    // With nothing selected the current line is copied, as plain text alone. The rich text of the
    // copy before must be gone from the clipboard too.
    edit.SetCaret(1);
    EXPECT_TRUE(edit.Copy());
    EXPECT_FALSE(::IsClipboardFormatAvailable(richText));
    EXPECT_TRUE(::IsClipboardFormatAvailable(CF_UNICODETEXT));
}

TEST_F(ZynEditCtrlTest, ColumnsGoWhereTheyStood)
{
    Set(u"0123\n4567\n8901");
    edit.m_bColumnSelection = TRUE;
    // One line height is added because the rectangle has to reach below the third row to include
    // it. Its sides lie at columns 1 and 2, so it takes "1", "5" and "9".
    const CPoint end = edit.OffsetToPoint(12) + CPoint(1, edit.m_nLineHeight);
    edit.m_ptColumnStart = edit.OffsetToPoint(1) + CPoint(1, 0);
    edit.m_ptColumnEnd = end;
    edit.m_nSelStart = 1;
    edit.m_nSelEnd = 12;
    CString text;
    edit.GetSelectedText(text);
    EXPECT_EQ(text, u"1\n5\n9") << CStringA(text);
    EXPECT_TRUE(edit.Cut());
    EXPECT_EQ(Text(), u"023\n467\n801");
    // Pasting puts each piece into a row of its own, from the caret downwards, instead of
    // inserting three lines. Cut and Paste are one step each, hence two calls of Undo.
    edit.SetCaret(3);
    EXPECT_TRUE(edit.Paste());
    EXPECT_EQ(Text(), u"0231\n4675\n8019");
    edit.Undo();
    edit.Undo();
    EXPECT_EQ(Text(), u"0123\n4567\n8901");
}

TEST_F(ZynEditCtrlTest, AColumnSelectionGoesWhereItWouldTakeOtherText)
{
    edit.m_dblMaxScale = 2;
    const std::function<void()> changes[] = {[&] { edit.InsertText(u"\n", 0); }, // as a view beside it does
                                             [&] { edit.SetScale(2); }};
    for (const auto& change : changes) {
        Set(u"0123\n4567\n8901");
        // The rectangle is kept in points on the screen. When a line comes in above or the scale
        // changes, the same points cover other characters, so the selection has to be given up.
        edit.m_bColumnSelection = TRUE;
        edit.m_ptColumnStart = edit.OffsetToPoint(6);
        edit.m_ptColumnEnd = edit.OffsetToPoint(12) + CPoint(0, edit.m_nLineHeight);
        change();
        EXPECT_FALSE(edit.m_bColumnSelection);
    }
    edit.SetScale(1);
}

TEST_F(ZynEditCtrlTest, AWindowThatIsThereAlreadyBecomesAnEditor)
{
    Editor other;
    // The window is made by its class name, as a dialog would do it, and gets its C++ object
    // afterwards. Whatever the editor sets up on creation must therefore also happen in
    // SubclassWindow().
    const HWND control = CreateWindowExW(0, u"ZynEditCtrl", u"", WS_CHILD | WS_VISIBLE | WS_VSCROLL, 0, 0, 100, 60,
                                         window, HMENU(UINT_PTR(9)), nullptr, nullptr);
    ASSERT_TRUE(other.SubclassWindow(control));
    other.SetWindowText(u"one\r\ntwo\r\nthree\r\nfour\r\nfive\r\nsix");
    EXPECT_EQ(other.GetLineCount(), 6);
    EXPECT_TRUE(other.m_wndVertBar.IsWindowVisible());
    CRect client;
    other.GetClientRect(client);
    // The editor shows a bar of its own, so the WS_VSCROLL that the window was made with must not
    // take width from the client area as well.
    EXPECT_EQ(client.Width(), 100); // no second scroll bar
    other.SetFocus();
    Type(u"x");
    EXPECT_EQ(other.GetRange(0, 4), u"xone");
    other.DestroyWindow();
}
