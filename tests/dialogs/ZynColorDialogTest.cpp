/*
 * Types into the fields of the colour dialog, opens it a second time and takes a colour from the
 * screen, then tries the honeycomb of the picker control alone. The fixture creates the dialog
 * modeless and blue, so the tests run straight on and check colour and fields right after each
 * change.
 */
#include "dialogs/ZynColorDialog.h"

#include "resources/dialogs/Ids.h"
#include "support/Hand.h"
#include "support/Program.h"

using Picker = CZynColorPickerCtrl;

struct ZynColorDialogTest : Program {
    CZynColorDialog dialog{RGB(0, 0, 255), nullptr, Picker::Picture, CZynColorDialog::CustomPage};

    void SetUp() override
    {
        ASSERT_TRUE(dialog.Create(IDD_COLOR, nullptr));
        dialog.ShowWindow(SW_SHOW);
    }
    void TearDown() override { dialog.DestroyWindow(); }

    // Searches below the direct children too, as a field may sit on a page of the sheet inside the
    // dialog.
    CWnd* Find(int id) { return dialog.GetDescendantWindow(id); }
    std::u16string Text(int id)
    {
        CString text;
        Find(id)->GetWindowText(text);
        return text.GetString();
    }
};

TEST_F(ZynColorDialogTest, WhatIsTypedChangesTheOtherFields)
{
    // 300 is cut to 255. Blue keeps the 255 it started with and green its 0, which makes ff00ff.
    Find(IDC_COLOR_RED)->SetWindowText(u"300");
    EXPECT_EQ(Text(IDC_COLOR_RED), u"255");
    EXPECT_EQ(dialog.GetColor(), RGB(255, 0, 255));
    EXPECT_EQ(Text(IDC_COLOR_HEX), u"ff00ff");
    Find(IDC_COLOR_HEX)->SetWindowText(u"#00FF7");
    EXPECT_EQ(dialog.GetColor(), RGB(255, 0, 255)) << "one digit is still to come";
    Find(IDC_COLOR_HEX)->SetWindowText(u"#00FF7F");
    EXPECT_EQ(dialog.GetColor(), RGB(0, 255, 127));
    EXPECT_EQ(Text(IDC_COLOR_BLUE), u"127");
    // Full luminance is white whatever the hue was.
    Find(IDC_COLOR_LUMINANCE)->SetWindowText(u"255");
    EXPECT_EQ(dialog.GetColor(), RGB(255, 255, 255));
}

TEST_F(ZynColorDialogTest, ItLooksTheSameWhenItOpensAgain)
{
    // SetUp has created it once already; creating the same object again must not double its pages.
    dialog.DestroyWindow();
    ASSERT_TRUE(dialog.Create(IDD_COLOR, nullptr));
    EXPECT_EQ(dynamic_cast<CPropertySheet*>(Find(IDC_COLOR_SHEET))->GetPageCount(), 2);
    EXPECT_TRUE(dynamic_cast<CZynButton*>(Find(IDC_COLOR_SELECT))->showMnemonics);
}

TEST_F(ZynColorDialogTest, APlaceOfTheScreenGivesItsColour)
{
    CWnd other;
    // Topmost, so that the dialog cannot cover the point (920, 620) when it is made active.
    other.CreateEx(WS_EX_TOPMOST, AfxRegisterWndClass(0, nullptr, HBRUSH(::CreateSolidBrush(RGB(10, 200, 30)))), u"",
                   WS_POPUP | WS_VISIBLE, 900, 600, 60, 60, nullptr, nullptr);
    other.UpdateWindow();
    dialog.SetActiveWindow();
    test::Settle();
    const auto select = [&] { dialog.SendMessage(WM_COMMAND, MAKEWPARAM(IDC_COLOR_SELECT, BN_CLICKED), 0); };
    select();
    // Moving only shows the colour under the pointer: Escape brings blue back, while a click keeps
    // what was found.
    test::Move(nullptr, 920, 620);
    EXPECT_EQ(dialog.GetColor(), RGB(10, 200, 30));
    test::Key(VK_ESCAPE);
    EXPECT_EQ(dialog.GetColor(), RGB(0, 0, 255));
    select();
    test::Click(nullptr, 920, 620);
    EXPECT_EQ(dialog.GetColor(), RGB(10, 200, 30));
    EXPECT_EQ(Text(IDC_COLOR_GREEN), u"200");
    test::Key(VK_RETURN);
    EXPECT_FALSE(dialog.IsWindowVisible());
    other.DestroyWindow();
}

TEST(ZynColorPickerCtrlTest, TheHoneycombGivesItsColoursByMouseAndKeys)
{
    CWnd parent;
    parent.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 0, 0, 300, 300, nullptr, nullptr);
    Picker cells;
    cells.SetType(Picker::Honeycomb);
    cells.Create(u"", WS_CHILD | WS_VISIBLE | BS_OWNERDRAW, CRect(0, 0, 160, 130), &parent, 1);
    cells.UpdateWindow();
    // The middle of the 160 by 130 control is the white cell. Six cells of 11 pixels to the right
    // lies the rim, a red with no green or blue.
    test::Click(cells, 80, 65);
    EXPECT_EQ(cells.GetColor(), RGB(255, 255, 255));
    test::Click(cells, 80 + 6 * 11, 65);
    const COLORREF rim = cells.GetColor();
    EXPECT_EQ(GetGValue(rim), 0);
    EXPECT_EQ(GetBValue(rim), 0);
    test::Click(cells, 2, 2); // beside them
    EXPECT_EQ(cells.GetColor(), rim);
    test::Key(VK_LEFT);
    EXPECT_GT(GetRValue(cells.GetColor()), GetRValue(rim)) << "lighter towards the middle";
    parent.DestroyWindow();
}
