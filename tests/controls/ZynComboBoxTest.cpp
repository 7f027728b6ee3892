/*
 * Exercises combo boxes that live in a frame window shared by the fixture: item data, opening and
 * closing the list, drawing, fonts and completion of typed text. The fixture's constructor creates
 * only the frame; a test calls Make() for the plain combo box or creates a font box of its own.
 * Input is sent as keys and clicks, and results are read from the control, from the notification
 * codes the frame collects or from pixels.
 */
#include "controls/ZynColorComboBox.h"

#include "controls/ZynFontComboBox.h"
#include "controls/ZynListBox.h"
#include "support/Program.h"

using namespace test;

namespace
{

class ZynComboBoxTest : public Program
{
protected:
    class Frame : public CWnd
    {
    public:
        std::vector<int> codes;

    protected:
        // The high word of wParam is the notification code; all are kept in order, whichever
        // control sent them.
        BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
        {
            codes.push_back(HIWORD(wParam));
            return CWnd::OnCommand(wParam, lParam);
        }
    };

    ZynComboBoxTest()
    {
        frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 500, 500),
                       nullptr, 0);
    }
    ~ZynComboBoxTest() override { frame.DestroyWindow(); }

    // Called by the test and not by the constructor, so that a test can choose the style and set
    // members such as m_bSelectExactOnClose before the window exists. Afterwards the list holds a
    // to d, b is selected and the box has the focus.
    void Make(DWORD style)
    {
        combo.m_bVisualManagerStyle = TRUE;
        combo.Create(WS_CHILD | WS_VISIBLE | WS_VSCROLL | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS | style,
                     CRect(10, 10, 160, 200), &frame, 7);
        for (LPCTSTR text : {u"a", u"b", u"c", u"d"})
            combo.AddString(text);
        combo.SetCurSel(1);
        combo.SetFocus();
    }

    Frame frame;
    CZynComboBox combo;
};

TEST_F(ZynComboBoxTest, WhatAnItemHasStaysWithIt)
{
    Make(CBS_DROPDOWNLIST);
    combo.SetItemImage(1, 11);
    combo.SetItemIndent(2, 22);
    combo.SetItemSeparator(2);
    // Moves everything down by one: the image of b goes from index 1 to 2, the indent of c from 2
    // to 3.
    combo.InsertString(0, u"new");
    EXPECT_EQ(combo.GetItemImage(2), 11);
    EXPECT_EQ(combo.GetItemIndent(3), 22);
    // Takes out a, so b is at 1 and c, with its separator, at 2.
    combo.DeleteString(1);
    EXPECT_EQ(combo.GetItemImage(1), 11);
    EXPECT_TRUE(combo.HasItemSeparator(2));
    ASSERT_TRUE(
        combo.RecreateWithStyle(CBS_DROPDOWNLIST, CBS_DROPDOWN, CZynListBox::CopyItems | CZynListBox::CopySelection));
    EXPECT_EQ(combo.GetCount(), 4);
    EXPECT_EQ(combo.GetItemImage(1), 11);

    combo.SetCurSel(2);
    // Sorting gives b, c, d, new. The selected c therefore goes from index 2 to 1, and its indent
    // and the image of b have to go along.
    ASSERT_TRUE(combo.RecreateWithStyle(0, CBS_SORT, CZynListBox::CopyItems | CZynListBox::CopySelection));
    EXPECT_EQ(combo.GetItemImage(0), 11) << "new is the last now";
    EXPECT_EQ(combo.GetItemIndent(1), 22);
    EXPECT_EQ(combo.GetCurSel(), 1);
}

TEST_F(ZynComboBoxTest, TheListOpensByMouseAndKeyboard)
{
    Make(CBS_DROPDOWNLIST);
    combo.m_bRestoreSelectionOnCancel = TRUE;
    Click(combo, 140, 10);
    EXPECT_TRUE(combo.GetDroppedState());
    Key(VK_DOWN);
    Key(VK_RETURN);
    EXPECT_FALSE(combo.GetDroppedState());
    EXPECT_EQ(combo.GetCurSel(), 2);
    // Choosing with the Return key must report the selection once, not a second time when the list
    // closes.
    EXPECT_EQ(std::ranges::count(frame.codes, CBN_SELENDOK), 1);

    Key({VK_MENU, VK_DOWN});
    EXPECT_TRUE(combo.GetDroppedState());
    // Moves on to index 3, so that Escape has something to take back.
    Key(VK_DOWN);
    Key(VK_ESCAPE);
    EXPECT_EQ(combo.GetCurSel(), 2) << "as it was when the list opened";
}

// In a themed dialog the program's object is the second one.
TEST_F(ZynComboBoxTest, TheListBelongsToTheObjectThatHasTheBox)
{
    struct Own : CZynComboBox {
        // ODS_COMBOBOXEDIT marks the drawing of the box itself; without it, an item of the open
        // list is being drawn.
        void DrawItem(LPDRAWITEMSTRUCT draw) override { isListDrawn |= !(draw->itemState & ODS_COMBOBOXEDIT); }
        BOOL isListDrawn = FALSE;
    } own;
    Make(CBS_DROPDOWNLIST);
    own.m_bVisualManagerStyle = TRUE;
    // Now two objects stand for one window, and the list's items have to be drawn by this one, not
    // by the one that created the box.
    own.SubclassWindow(combo);
    own.ShowDropDown();
    Settle();
    EXPECT_TRUE(own.isListDrawn);
    own.DestroyWindow();
}

TEST_F(ZynComboBoxTest, TheListIsAsWideAsItsItems)
{
    Make(CBS_DROPDOWNLIST);
    combo.EnableAutoDroppedWidth();
    combo.AddString(u"An item that is far longer than the combo box is wide");
    combo.ShowDropDown();
    EXPECT_GT(combo.GetDroppedWidth(), 200);
    combo.ShowDropDown(FALSE);
}

TEST_F(ZynComboBoxTest, ASquareShowsTheColour)
{
    CClientDC screen(nullptr);
    CDC dc;
    CBitmap bitmap;
    dc.CreateCompatibleDC(&screen);
    bitmap.CreateCompatibleBitmap(&screen, 100, 20);
    CBitmap* old = dc.SelectObject(&bitmap);
    // Draws at the same place each time. With 0xFF000000 as the colour the square takes the
    // standard colour instead, and the result is FALSE when the name finds no room beside the
    // square.
    const auto draw = [&](COLORREF color, COLORREF standard, LPCTSTR name) {
        return CZynColorComboBox::DrawColorItem(&dc, CRect(0, 0, 100, 20), nullptr, color, name, FALSE, standard,
                                                &frame);
    };
    EXPECT_TRUE(draw(RGB(0, 0, 200), 0xFF000000, u"Blue"));
    EXPECT_EQ(dc.GetPixel(10, 10), RGB(0, 0, 200));
    EXPECT_TRUE(draw(0xFF000000, RGB(0, 200, 0), u"Default"));
    EXPECT_EQ(dc.GetPixel(10, 10), RGB(0, 200, 0));
    EXPECT_FALSE(draw(0, 0xFF000000, u"A name that finds no room here"));
    // A bitmap can't be deleted while it is selected into a device context, so the old one goes
    // back before both are destroyed.
    dc.SelectObject(old);
}

TEST_F(ZynComboBoxTest, EveryFontIsListedOnce)
{
    CZynFontComboBox fonts;
    fonts.Setup(TRUETYPE_FONTTYPE);
    fonts.Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS | CBS_SORT,
                 CRect(10, 10, 160, 200), &frame, 8);
    ASSERT_GT(fonts.GetCount(), 0);
    CString before;
    for (int i = 0; i < fonts.GetCount(); ++i) {
        CString name;
        fonts.GetLBText(i, name);
        // The list is sorted, so equal names would be neighbours and a comparison with the
        // previous one is enough.
        EXPECT_NE(name, before);
        before = name;
        fonts.SetCurSel(i);
        ASSERT_TRUE(fonts.GetSelectedFont());
        EXPECT_EQ(fonts.GetSelectedFont()->m_strName, name);
    }
    EXPECT_TRUE(fonts.SelectFont(before));
    EXPECT_FALSE(fonts.SelectFont(u"No such font"));
}

TEST_F(ZynComboBoxTest, TheBeginningOfANameFindsItsFontInTheOpenList)
{
    CZynFontComboBox fonts;
    fonts.Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWN | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS | CBS_SORT,
                 CRect(10, 10, 160, 200), &frame, 8);
    CString name, text;
    fonts.GetLBText(0, name);
    fonts.SetFocus();
    fonts.ShowDropDown();
    // All but the last letter is typed, so the full name can only come from the list.
    Type(name.Left(name.GetLength() - 1).GetString());
    Key(VK_RETURN);
    fonts.GetWindowText(text);
    EXPECT_EQ(text, name);
    EXPECT_TRUE(fonts.GetSelectedFont());
}

}

TEST_F(ZynComboBoxTest, CompletesWhatIsTyped)
{
    combo.m_bSelectExactOnClose = TRUE;
    Make(CBS_DROPDOWN | CBS_AUTOHSCROLL);
    combo.AddString(u"Lisbon");
    combo.SetWindowText(u"");
    combo.GetEditCtrl()->SetFocus();
    Type(u"li");
    CString text;
    combo.GetWindowText(text);
    // The item's own spelling replaces the typed one: li has become Li.
    EXPECT_TRUE(text == u"Lisbon");
    // The low word is the start and the high word the end: of the six letters in Lisbon, the four
    // after Li are selected.
    EXPECT_EQ(combo.GetEditSel(), DWORD(MAKELONG(2, 6))); // typing on replaces what was added
    Key(VK_DELETE);                                       // there is somebody called Li
    combo.GetWindowText(text);
    EXPECT_TRUE(text == u"Li");
    Type(u"x");
    combo.GetWindowText(text);
    EXPECT_TRUE(text == u"Lix");
}

TEST_F(ZynComboBoxTest, WithAPromptItLooksAsBeforeWhenTheFocusHasGone)
{
    combo.SetCueBanner(u"Choose");
    Make(CBS_DROPDOWN | CBS_AUTOHSCROLL);
    combo.SetWindowText(u"");
    // The first picture has to be taken without the focus too, otherwise the two would differ for
    // that reason alone.
    frame.SetFocus();
    Settle();
    const Picture before = TakeWindow(combo);
    combo.SetFocus();
    Settle();
    frame.SetFocus();
    Settle();
    EXPECT_EQ(Differences(before, TakeWindow(combo)), 0);
}
