/*
 * Checks Edit controls by what a user does and by messages: typing, undo, clipboard, selection,
 * filters, wrapping and scrolling. A Field takes the focus as soon as it is built, so keys go to
 * the newest one unless a test moves the focus. Positions count UTF-16 units, where a line break
 * takes two, and PlaceOf turns such a position into a point for the mouse. Several tests compare
 * two ways to the same state, such as typing a text and setting it.
 */
#include "platform/controls/ControlHost.h"

using namespace test;
using Codes = std::vector<int>;

namespace
{

class Field : public ControlHost
{
public:
    explicit Field(DWORD style, const char16_t* text = u"") : ControlHost(u"Edit", style, {20, 20, 180, 120}, text)
    {
        SetFocus(control);
        // Drops the notice of the focus just taken.
        codes.clear();
    }
    std::pair<int, int> Selection()
    {
        int start = 0, end = 0;
        // The ends are written through the pointers because the packed result has 16 bits for
        // each.
        Send(EM_GETSEL, reinterpret_cast<WPARAM>(&start), reinterpret_cast<LPARAM>(&end));
        return {start, end};
    }
    POINT PlaceOf(int position)
    {
        auto place = Send(EM_POSFROMCHAR, WPARAM(position));
        // The control gives the top of the character, and 5 more leads into its line, where a
        // click hits it.
        return {GET_X_LPARAM(place), GET_Y_LPARAM(place) + 5};
    }
};
using Range = std::pair<int, int>;

}

TEST(EditTest, TypingIsToldAndTakenBackInOneGo)
{
    Field edit(ES_AUTOHSCROLL, u"Good ");
    // The caret has to stand behind the blank for the letters to be added at the end.
    edit.Send(EM_SETSEL, 5, 5);
    Type(u"day");
    EXPECT_EQ(edit.Text(), u"Good day");
    // A pair for each of the three letters, although undo takes them back together.
    EXPECT_EQ(edit.TakeCodes(), (Codes{EN_UPDATE, EN_CHANGE, EN_UPDATE, EN_CHANGE, EN_UPDATE, EN_CHANGE}));
    EXPECT_TRUE(edit.Send(EM_GETMODIFY));
    Key({VK_CONTROL, 'Z'});
    EXPECT_EQ(edit.Text(), u"Good ");
    edit.Send(EM_UNDO); // and once more brings it back
    EXPECT_EQ(edit.Text(), u"Good day");
    Key(VK_END);
    Key(VK_BACK);
    Key(VK_BACK);
    EXPECT_EQ(edit.Text(), u"Good d");
    // Both presses of Backspace go back in one step, like the letters before.
    edit.Send(WM_UNDO);
    EXPECT_EQ(edit.Text(), u"Good day");
    edit.Send(EM_EMPTYUNDOBUFFER);
    EXPECT_FALSE(edit.Send(EM_CANUNDO));
}

TEST(EditTest, SettingTheTextIsToldByFieldsOfOneLine)
{
    Field line(0), lines(ES_MULTILINE);
    // Building the second field took the focus from the first, which was told as well.
    line.codes.clear();
    SetWindowTextW(line.control, u"new");
    SetWindowTextW(lines.control, u"new");
    EXPECT_EQ(line.TakeCodes(), (Codes{EN_UPDATE, EN_CHANGE}));
    EXPECT_EQ(lines.TakeCodes(), Codes());
    EXPECT_FALSE(line.Send(EM_GETMODIFY));
}

TEST(EditTest, TextGoesThroughTheClipboard)
{
    // Covers a line break, a letter outside ASCII and a character of two UTF-16 units.
    Field from(ES_MULTILINE | ES_AUTOVSCROLL, u"first\r\nsecond \u00e9\U0001F600");
    Key({VK_CONTROL, 'A'});
    Key({VK_CONTROL, 'X'});
    EXPECT_EQ(from.Text(), u"");
    Key({VK_CONTROL, 'V'});
    EXPECT_EQ(from.Text(), u"first\r\nsecond \u00e9\U0001F600");
    Field to(ES_AUTOHSCROLL, u"<>");
    to.Send(EM_SETSEL, 1, 1);
    to.Send(WM_PASTE); // as far as one line goes
    EXPECT_EQ(to.Text(), u"<first>");
    to.Send(EM_UNDO);
    EXPECT_EQ(to.Text(), u"<>");
    Field readOnly(ES_READONLY, u"fixed");
    readOnly.Send(WM_PASTE);
    EXPECT_EQ(readOnly.Text(), u"fixed");
    Field secret(ES_PASSWORD, u"secret");
    // The newest field has the focus, so this selects the password. Copying from such a field must
    // leave the clipboard as it was, which is why the earlier text is pasted below.
    Key({VK_CONTROL, 'A'});
    secret.Send(WM_COPY);
    to.Send(WM_PASTE);
    EXPECT_EQ(to.Text(), u"<first>");
}

TEST(EditTest, KeysAndMouseSelect)
{
    Field edit(ES_AUTOHSCROLL, u"one two three");
    Key(VK_HOME);
    Key({VK_CONTROL, VK_RIGHT});
    Key({VK_SHIFT, VK_END});
    // The second word begins at 4 and the text ends at 13.
    EXPECT_EQ(edit.Selection(), Range(4, 13));
    Key(VK_LEFT); // to the selection's beginning
    EXPECT_EQ(edit.Selection(), Range(4, 4));
    POINT start = edit.PlaceOf(1), end = edit.PlaceOf(6);
    Drag(edit.control, start, end);
    EXPECT_EQ(edit.Selection(), Range(1, 6));
    // Lets time go by, so that the press of the drag doesn't count towards the double click.
    Pass(1000);
    DoubleClick(edit.control, edit.PlaceOf(5).x, edit.PlaceOf(5).y);
    // Position 5 lies in the second word, which is 4 to 7; the blank behind it isn't taken along.
    EXPECT_EQ(edit.Selection(), Range(4, 7));
    Type(u"2");
    EXPECT_EQ(edit.Text(), u"one 2 three");
    Field lines(ES_MULTILINE, u"one\r\n\r\ntwo");
    DoubleClick(lines.control, lines.PlaceOf(5).x, lines.PlaceOf(5).y);
    // The first line with its break is 0 to 4, so 5 is the empty line, where there is no word to
    // select.
    EXPECT_EQ(lines.Selection(), Range(5, 5));
    EXPECT_EQ(edit.Send(EM_CHARFROMPOS, 0, MAKELPARAM(edit.PlaceOf(4).x, edit.PlaceOf(4).y)), 4);
}

TEST(EditTest, LettersFromTheRightAreSelectedWhereTheyStand)
{
    Field edit(0, u"ab \u05D0\u05D1\u05D2\u05D3 cd");
    // The Hebrew letters are 3 to 6, and the c at 8 stands to the right of them.
    EXPECT_GT(edit.PlaceOf(8).x, edit.PlaceOf(3).x);
    const POINT right = edit.PlaceOf(3), left = edit.PlaceOf(5);
    ASSERT_LT(left.x, right.x);
    // Such a letter begins at its right edge. From just inside the edge of 3 leftwards to just
    // before the edge of 5 lie two letters, 3 and 4, so the selection ends at 5.
    Drag(edit.control, {right.x - 1, right.y}, {left.x + 1, left.y});
    EXPECT_EQ(edit.Selection(), Range(3, 5));
}

TEST(EditTest, InMirroredWindowsTextsReadInTheirOwnDirection)
{
    Field edit(ES_AUTOHSCROLL);
    SetWindowLongPtrW(edit.control, GWL_EXSTYLE, WS_EX_LAYOUTRTL);
    SetWindowTextW(edit.control, u"\u05D0\u05D1\u05D2 ab 12");
    EXPECT_GT(edit.PlaceOf(0).x, edit.PlaceOf(4).x) << "the first word stands at the right";
    Key(VK_HOME);
    // The text starts at the right, so a step to the left leads on from 0 to 1. In the next text,
    // which starts with Latin letters, it is a step to the right.
    Key(VK_LEFT);
    EXPECT_EQ(edit.Selection(), Range(1, 1)) << "arrows go by the eye";
    SetWindowTextW(edit.control, u"ab \u05D0\u05D1\u05D2");
    EXPECT_LT(edit.PlaceOf(0).x, edit.PlaceOf(4).x);
    Key(VK_RIGHT);
    EXPECT_EQ(edit.Selection(), Range(1, 1));

    SetWindowTextW(edit.control, u"\u05D0");
    EXPECT_GT(edit.PlaceOf(0).x, edit.PlaceOf(1).x) << "the next letter comes to its left";

    // Long ones show how they begin.
    SetWindowTextW(edit.control, std::u16string(100, u'\u05D0').c_str());
    RECT client{};
    GetClientRect(edit.control, &client);
    EXPECT_LE(edit.PlaceOf(0).x, client.right);
}

TEST(EditTest, FiltersWhatIsTyped)
{
    struct Case {
        DWORD style;
        const char16_t *typed, *result;
    };
    // Letters and the point are dropped by ES_NUMBER, and the case changes for letters outside
    // ASCII too.
    const Case cases[] = {{ES_NUMBER | ES_AUTOHSCROLL, u"1a2.3", u"123"},
                          {ES_UPPERCASE | ES_AUTOHSCROLL, u"aBc\u00e4", u"ABC\u00c4"},
                          {ES_LOWERCASE | ES_AUTOHSCROLL, u"ABc", u"abc"},
                          {ES_READONLY, u"abc", u""}};
    for (const Case& each : cases) {
        Field edit(each.style);
        Type(each.typed);
        EXPECT_EQ(edit.Text(), each.result);
    }
    Field edit(ES_AUTOHSCROLL);
    edit.Send(EM_SETLIMITTEXT, 3);
    Type(u"abcd");
    EXPECT_EQ(edit.Text(), u"abc");
    // The fourth letter is refused, and the refusal is the last thing told.
    EXPECT_EQ(edit.codes.back(), EN_MAXTEXT);
    // Without scrolling there is only so much room.
    Field narrow(0);
    Type(std::u16string(60, u'W'));
    EXPECT_LT(narrow.Text().size(), 40u);
}

TEST(EditTest, LinesWithoutBlanksAreFilled)
{
    const std::u16string text = u"A " + std::u16string(60, u'\u4E00');
    Field edit(ES_MULTILINE, text.c_str());
    // Lines may break between these characters. Breaking at the blank alone would leave 2 in the
    // first line.
    EXPECT_GT(edit.Send(EM_LINELENGTH, 0), 3);
}

TEST(EditTest, LinesWrapAndAreCounted)
{
    Field edit(ES_MULTILINE | ES_AUTOVSCROLL | WS_VSCROLL,
               u"A paragraph that is too long for one line of this field\r\nshort\r\n");
    int lines = int(edit.Send(EM_GETLINECOUNT));
    // At least three for the paragraph, one for the short line and an empty one behind the last
    // break.
    EXPECT_GE(lines, 5);
    int second = int(edit.Send(EM_LINEINDEX, 1));
    EXPECT_EQ(edit.Text()[size_t(second) - 1], u' '); // between words
    EXPECT_EQ(edit.Send(EM_LINEFROMCHAR, WPARAM(second)), 1);
    // EM_GETLINE reads the size of the buffer from its first element. It adds no closing zero, so
    // the result is read by its length.
    char16_t line[20]{20};
    // The last line is the empty one, so the short one is the second from the end.
    EXPECT_EQ(edit.Send(EM_GETLINE, WPARAM(lines - 2), reinterpret_cast<LPARAM>(line)), 5);
    EXPECT_EQ(std::u16string_view(line, 5), u"short");
    EXPECT_EQ(edit.Send(EM_LINELENGTH, WPARAM(edit.Text().size())), 0);

    // Typing lays out the same lines as setting the text does.
    Key({VK_CONTROL, VK_HOME});
    Type(u"Words in front. ");
    Key(VK_DOWN);
    Key(VK_RETURN);
    std::vector<LRESULT> typed, set;
    for (int i = 0; i < int(edit.Send(EM_GETLINECOUNT)); ++i)
        typed.push_back(edit.Send(EM_LINEINDEX, WPARAM(i)));
    // The very same text again, so different line starts could only come from the way they were
    // laid out.
    SetWindowTextW(edit.control, edit.Text().c_str());
    for (int i = 0; i < int(edit.Send(EM_GETLINECOUNT)); ++i)
        set.push_back(edit.Send(EM_LINEINDEX, WPARAM(i)));
    EXPECT_EQ(typed, set);
}

TEST(EditTest, LinesComeBackIntoViewWhenThereIsRoomForThem)
{
    Field edit(ES_MULTILINE | ES_AUTOVSCROLL | WS_VSCROLL, u"1\r\n2\r\n3\r\n4\r\n5\r\n6\r\n7\r\n8\r\n9");
    Key({VK_CONTROL, VK_END});
    EXPECT_GT(edit.Send(EM_GETFIRSTVISIBLELINE), 0);
    // Tall enough for the nine lines, so none may stay hidden above while there is empty room
    // below.
    SetWindowPos(edit.control, nullptr, 0, 0, 180, 400, SWP_NOMOVE);
    EXPECT_EQ(edit.Send(EM_GETFIRSTVISIBLELINE), 0);
}

TEST(EditTest, WhatIsReadStaysInViewWhenLinesWrapAnew)
{
    std::u16string text;
    for (int word = 0; word < 600; ++word)
        text += u"word ";
    Field edit(ES_MULTILINE, text.c_str());
    // Five characters a word, so the caret stands before word 300, in the middle of the text.
    edit.Send(EM_SETSEL, 1500, 1500);
    edit.Send(EM_SCROLLCARET);
    // Paints the text, since the view is kept by place in the text once it has been seen.
    UpdateWindow(edit.control);
    const LRESULT top = edit.Send(EM_GETFIRSTVISIBLELINE);
    const auto seesCaret = [&] {
        const int line = int(edit.Send(EM_LINEFROMCHAR, 1500) - edit.Send(EM_GETFIRSTVISIBLELINE));
        return line >= 0 && line < 10;
    };
    for (int width : {500, 430, 90, 260, 180}) {
        SetWindowPos(edit.control, nullptr, 0, 0, width, 120, SWP_NOMOVE);
        EXPECT_TRUE(seesCaret()) << width;
    }
    EXPECT_EQ(edit.Send(EM_GETFIRSTVISIBLELINE), top);

    edit.Send(EM_LINESCROLL, 0, 30); // reads on without the caret
    // The number of a line changes with the width, so the character at the start of the top line
    // is remembered instead.
    const LRESULT start = edit.Send(EM_LINEINDEX, WPARAM(edit.Send(EM_GETFIRSTVISIBLELINE)));
    SetWindowPos(edit.control, nullptr, 0, 0, 400, 120, SWP_NOMOVE);
    EXPECT_EQ(edit.Send(EM_GETFIRSTVISIBLELINE), edit.Send(EM_LINEFROMCHAR, WPARAM(start)));

    // A line that was chosen before anybody saw the text is one of the final width.
    SetWindowTextW(edit.control, text.c_str());
    // Nothing is painted between this and the new width, so 20 stays the number of a line and
    // isn't turned into a place in the text.
    edit.Send(EM_LINESCROLL, 0, 20);
    SetWindowPos(edit.control, nullptr, 0, 0, 180, 120, SWP_NOMOVE);
    EXPECT_EQ(edit.Send(EM_GETFIRSTVISIBLELINE), 20);
}

TEST(EditTest, ANumberIsOneWord)
{
    Field edit(ES_AUTOHSCROLL, u"each 1,014.50.");
    Key(VK_HOME);
    std::vector<int> stops;
    for (int i = 0; i < 3; ++i) {
        Key({VK_CONTROL, VK_RIGHT});
        // The high word is the end of the selection, here the caret.
        stops.push_back(HIWORD(edit.Send(EM_GETSEL)));
    }
    // The number runs from 5 to 13 with its comma and point; the full stop behind it is a stop of
    // its own.
    EXPECT_EQ(stops, (std::vector<int>{5, 13, 14}));
}

TEST(EditTest, ACharacterOfTwoHalvesIsOne)
{
    Field edit(ES_AUTOHSCROLL);
    Type(u"a\U0001F600b");
    EXPECT_EQ(edit.Text(), u"a\U0001F600b");
    Key(VK_LEFT);
    Key(VK_LEFT);
    // The pair takes positions 1 and 2, so the steps lead from 4 to 3 and then to 1, not between
    // the halves. Delete then removes both.
    EXPECT_EQ(edit.Selection(), Range(1, 1));
    Key(VK_DELETE);
    EXPECT_EQ(edit.Text(), u"ab");
}
