/*
 * Types, clicks, pastes and undoes in a masked edit for a ten digit number and compares what the
 * form then holds. The fixture sets the mask, writes the empty form and gives the edit the focus,
 * so keys reach it without further preparation. Value reads the control's own value, Shown the
 * complete text with its fixed characters, and Caret the position between them. Positions count
 * from 0 over the whole form: the groups lie at 1 to 3, 6 to 8, 10 to 11 and 13 to 14.
 */
#include "controls/ZynMaskEdit.h"

#include "support/Hand.h"
#include "support/Program.h"

namespace
{

struct ZynMaskEditTest : Program {
    ZynMaskEditTest()
    {
        parent.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 100, 100, 300, 200, nullptr, nullptr);
        edit.CreateEx(WS_EX_CLIENTEDGE, u"Edit", u"", WS_CHILD | WS_VISIBLE | ES_AUTOHSCROLL, CRect(10, 10, 210, 34),
                      &parent, 1);
        // Mask and form match place by place, 15 characters each: a space in the mask marks a
        // fixed character, a d a place for a digit. The last argument is what an unfilled place
        // holds.
        edit.SetMask(u" ddd  ddd dd dd", u"(___) ___-__-__", u' ');
        edit.SetWindowText(u"(   )    -  -  ");
        edit.SetFocus();
        test::Settle();
    }
    ~ZynMaskEditTest() override { parent.DestroyWindow(); }

    std::u16string Value() { return std::u16string(edit.GetValue()); }
    // GetWindowText leaves out the fixed characters while bGetInputOnly is set, so it is off for
    // this one call. Afterwards it is TRUE whatever it was before, and later reads in a test get
    // the bare input.
    std::u16string Shown()
    {
        edit.bGetInputOnly = FALSE;
        CString text;
        edit.GetWindowText(text);
        edit.bGetInputOnly = TRUE;
        return std::u16string(text);
    }
    // Answers -1 when something is selected, so a test can tell a selection from a caret.
    int Caret()
    {
        int begin = 0, end = 0;
        edit.GetSel(begin, end);
        return begin == end ? begin : -1;
    }

    CWnd parent;
    CZynMaskEdit edit;
};

TEST_F(ZynMaskEditTest, TypingFillsTheFormAndSkipsWhatIsFixed)
{
    edit.SetSel(0, 0);
    // The x is refused without stopping the digits behind it. They fill 1 to 3, and the caret then
    // passes the bracket and the space to stand at 6.
    test::Type(u"1x23");
    EXPECT_EQ(Value(), u"(123)    -  -  ");
    EXPECT_EQ(Caret(), 6);
    test::Type(u"4567890");
    EXPECT_EQ(Shown(), u"(123) 456-78-90");
    test::Type(u"1"); // there is no more room
    EXPECT_EQ(Shown(), u"(123) 456-78-90");
    CString text;
    edit.GetWindowText(text);
    EXPECT_EQ(std::u16string(text), u"1234567890");
}

TEST_F(ZynMaskEditTest, TypingGoesOnAfterAnInterruptionAndBeginsAnewAfterAnotherField)
{
    edit.SetSel(0, 0);
    test::Type(u"12345");
    CEdit other;
    other.Create(WS_CHILD | WS_VISIBLE, CRect(10, 50, 210, 74), &parent, 2);
    // First the focus goes to no window at all, and typing continues behind the 5. Then it goes to
    // another field, and on return the same digits replace the first group while the others stay.
    for (HWND visited : {HWND(nullptr), other.m_hWnd}) {
        ::SetFocus(visited);
        edit.SetFocus();
        test::Type(u"678");
        EXPECT_EQ(Shown(), visited ? u"(678) 456-78-  " : u"(123) 456-78-  ");
    }
}

TEST_F(ZynMaskEditTest, TheFirstValueIsShown)
{
    CZynMaskEdit later;
    // Mask and value are given before there is a window, so Create has to bring them into it.
    later.SetMask(u" ddd", u"(___)", u'_');
    later.SetValue(u"(123)");
    later.Create(WS_CHILD | WS_VISIBLE, CRect(10, 40, 210, 64), &parent, 2);
    // The text is read after the class has let go of the window, so the system's edit control
    // answers with what it really holds.
    char16_t shown[10]{};
    ::GetWindowTextW(later.UnsubclassWindow(), shown, 10);
    EXPECT_EQ(std::u16string(shown), u"(123)");
}

TEST_F(ZynMaskEditTest, RemovingStaysWithinAGroup)
{
    edit.SetWindowText(u"(123) 456-78-90");
    // Position 4 is the bracket behind the first group. Delete finds nothing to remove there,
    // while Backspace takes the 3 in front of it.
    edit.SetSel(4, 4);
    test::Key(VK_DELETE);
    EXPECT_EQ(Value(), u"(123) 456-78-90");
    test::Key(VK_BACK);
    EXPECT_EQ(Shown(), u"(12 ) 456-78-90");
    EXPECT_EQ(Caret(), 3);
    // The 2 moves up into the place of the 1 and the group is filled with blanks; the digits of
    // the next groups do not move across the bracket.
    edit.SetSel(1, 1);
    test::Key(VK_DELETE);
    EXPECT_EQ(Shown(), u"(2  ) 456-78-90");
    edit.SetSel(6, 8);
    edit.SendMessage(WM_CUT);
    EXPECT_EQ(Shown(), u"(2  ) 6  -78-90");
    edit.SetSel(0, -1);
    test::Key(VK_BACK);
    EXPECT_EQ(Shown(), u"(   )    -  -  ");
    EXPECT_EQ(Caret(), 1);
    // One undo brings back all that a single Backspace removed.
    test::Key({VK_CONTROL, 'Z'});
    EXPECT_EQ(Shown(), u"(2  ) 6  -78-90");
}

TEST_F(ZynMaskEditTest, AClickBehindTheTextGoesOnWhereTypingEnded)
{
    // Each click lands to the right of the text, yet the pieces join to 1234567890. Once the form
    // is full, the same click puts the caret at its end, 15.
    for (LPCTSTR text : {u"12", u"345", u"67890"}) {
        test::Click(edit, 190, 8);
        test::Type(text);
    }
    EXPECT_EQ(Shown(), u"(123) 456-78-90");
    test::Click(edit, 190, 8);
    EXPECT_EQ(Caret(), 15);
}

TEST_F(ZynMaskEditTest, KeysMoveFromGroupToGroup)
{
    // Position 7 is inside the second group, so End and Home stop at its borders, 9 and 6, and not
    // at those of the text. Right and Left cross the fixed character between 9 and 10 in one step.
    edit.SetSel(7, 7);
    test::Key(VK_END);
    EXPECT_EQ(Caret(), 9);
    test::Key(VK_RIGHT);
    EXPECT_EQ(Caret(), 10);
    test::Key(VK_LEFT);
    EXPECT_EQ(Caret(), 9);
    test::Key(VK_HOME);
    EXPECT_EQ(Caret(), 6);
    test::Key({VK_CONTROL, VK_RIGHT}); // the whole group, then the next one
    EXPECT_EQ(Caret(), -1);
    test::Key({VK_CONTROL, VK_RIGHT});
    int begin = 0, end = 0;
    edit.GetSel(begin, end);
    EXPECT_EQ(begin, 10);
    EXPECT_EQ(end, 12);
}

TEST_F(ZynMaskEditTest, PastedTextMustFit)
{
    // A plain hidden edit puts the text on the clipboard. It does not take the focus, so Ctrl+V
    // still goes to the masked edit.
    const auto paste = [this](LPCTSTR text, int at) {
        CEdit source;
        source.Create(WS_CHILD, CRect(0, 0, 10, 10), &parent, 2);
        source.SetWindowText(text);
        source.SetSel(0, -1);
        source.Copy();
        edit.SetSel(at, at);
        test::Key({VK_CONTROL, 'V'});
        source.DestroyWindow();
    };
    // Separators in other places than the form's are dropped, and the ten digits find their
    // places.
    paste(u"123-456 789 0", 1);
    EXPECT_EQ(Shown(), u"(123) 456-78-90");
    edit.SetWindowText(u"");
    paste(u"030", 1);
    test::Type(u"45"); // goes on behind it
    EXPECT_EQ(Shown(), u"(030) 45 -  -  ");
    edit.SetWindowText(u"");
    paste(u"1234567", 1);
    EXPECT_EQ(Shown(), u"(123) 456-7 -  ");
    // Pasting overwrites and does not insert: the 8 takes the place of the 4, and the 56 behind it
    // stays.
    paste(u"(999) 8", 0);
    EXPECT_EQ(Shown(), u"(999) 856-7 -  ");
    // A text that does not fit is refused as a whole. Here not even the 1 is taken, and below
    // eleven digits for ten places change nothing.
    paste(u"1a", 1);
    EXPECT_EQ(Shown(), u"(999) 856-7 -  ");
    paste(u"12345678901", 1);
    EXPECT_EQ(Shown(), u"(999) 856-7 -  ");
    paste(u"12345.67890", 1); // the sign means something else
    EXPECT_EQ(Shown(), u"(999) 856-7 -  ");
    paste(u"123", 1);
    EXPECT_EQ(Shown(), u"(123) 856-7 -  ");
    test::Key({VK_CONTROL, 'Z'});
    EXPECT_EQ(Shown(), u"(999) 856-7 -  ");
}

TEST_F(ZynMaskEditTest, OwnersCanSetTheBareCharacters)
{
    edit.bSetInputOnly = TRUE;
    edit.SetWindowText(u"1234567890");
    EXPECT_EQ(Shown(), u"(123) 456-78-90");
    edit.SetWindowText(u"12345678901");
    EXPECT_EQ(Shown(), u"(123) 456-78-90");
    edit.SetSel(0, -1); // and users paste a copy of all of it
    test::Key({VK_CONTROL, 'C'});
    // The form is emptied in between, so the digits expected at the end can only come from the
    // clipboard.
    test::Key(VK_DELETE);
    edit.SetSel(0, -1);
    test::Key({VK_CONTROL, 'V'});
    EXPECT_EQ(Shown(), u"(123) 456-78-90");
}

TEST_F(ZynMaskEditTest, DataExchangeBringsTheTextBack)
{
    // The second group has a gap at its end, which has to survive the way out through
    // GetWindowText and back in.
    edit.SetWindowText(u"(030) 45 -  -  ");
    CString text;
    edit.GetWindowText(text);
    edit.SetWindowText(u"");
    edit.SetWindowText(text);
    EXPECT_EQ(Shown(), u"(030) 45 -  -  ");
}

TEST_F(ZynMaskEditTest, TypingReplacesASelectedGroupOfTwoKinds)
{
    edit.SetMask(u"CCDD DDDD", u"____ ____", u'_');
    edit.SetWindowText(u"");
    edit.SetSel(0, 4); // as Tab leaves it
    // The selection covers two kinds of places. D and E go to those marked C, 8 and 9 to those
    // marked D, and the rest goes on behind the space.
    test::Type(u"DE891234");
    EXPECT_EQ(Shown(), u"DE89 1234");
}

TEST_F(ZynMaskEditTest, WhatIsUndoneIsNoLongerTheValue)
{
    edit.SetSel(0, 0);
    test::Type(u"12");
    const std::u16string before = Value();
    test::Type(u"3");
    // The message comes without a key, and Value must follow the text all the same.
    edit.SendMessage(WM_UNDO);
    EXPECT_EQ(Value(), before);
}

}
