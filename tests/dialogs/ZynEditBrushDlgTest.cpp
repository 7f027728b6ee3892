/*
 * Checks the dialogs for brushes and text formats, mostly without showing them. A dialog is
 * created from its template, its combo boxes are changed through Choose or by hand with the
 * notification sent along, and the outcome is read from its members or built into a new format.
 * The last test shows the window and uses real clicks and keys, because there it matters who gets
 * the keyboard.
 */
#include "dialogs/ZynEditBrushDlg.h"

#include "dialogs/ZynTextFormatDlg.h"
#include "resources/dialogs/Ids.h"
#include "support/Hand.h"
#include "support/Program.h"

namespace
{

// SetCurSel does not notify the parent, so CBN_SELCHANGE is sent by hand; without it the dialog
// would not learn of the choice. A text that is not in the list gives -1, which clears the
// selection.
void Choose(CDialog& dialog, int id, LPCTSTR text)
{
    auto& box = *static_cast<CComboBox*>(dialog.GetDlgItem(id));
    box.SetCurSel(box.FindStringExact(-1, text));
    dialog.SendMessage(WM_COMMAND, MAKEWPARAM(id, CBN_SELCHANGE), LPARAM(box.m_hWnd));
}

TEST(ZynEditBrushDlgTest, AKindTakesTheColoursThatItNeeds)
{
    // With round brackets this line would declare a function, hence the braces.
    CZynEditBrushDlg dialog{CZynBrush()};
    ASSERT_TRUE(dialog.Create(IDD_EDIT_BRUSH, nullptr));
    const auto isEnabled = [&](int id) { return dialog.GetDlgItem(id)->IsWindowEnabled() != 0; };
    EXPECT_FALSE(isEnabled(IDC_BRUSH_COLOR1) || isEnabled(IDC_BRUSH_OPACITY));
    Choose(dialog, IDC_BRUSH_TYPE, u"Gradient Horizontal"); // gets the default colours
    EXPECT_EQ(dialog.m_brush.GetColor().ToCOLORREF(), dialog.m_clrDefault1);
    EXPECT_EQ(dialog.m_brush.GetGradientType(), 1);
    EXPECT_TRUE(isEnabled(IDC_BRUSH_SWAP));
    dialog.SendMessage(WM_COMMAND, MAKEWPARAM(IDC_BRUSH_SWAP, BN_CLICKED), 0);
    // After the swap the second default colour stands first.
    EXPECT_EQ(dialog.m_brush.GetColor().ToCOLORREF(), dialog.m_clrDefault2);
    Choose(dialog, IDC_BRUSH_TYPE, u"Gradient Bevel");
    EXPECT_FALSE(isEnabled(IDC_BRUSH_COLOR2));
    Choose(dialog, IDC_BRUSH_TYPE, u"Empty");
    EXPECT_TRUE(dialog.m_brush.IsFullyEmpty());
    dialog.DestroyWindow();
}

TEST(ZynEditBrushDlgTest, ATextFormatComesBackAsItWas)
{
    // The face is not installed, so it cannot be picked from a list and must still come back
    // unchanged, like the half point in the size.
    CZynTextFormat format(u"No such face", 10.5f, FW_BOLD, ZynFontItalic);
    format.SetDrawingAngle(30);
    format.SetWordWrap(TRUE);
    format.SetTextAlignment(ZynTextTrailing);
    CZynTextFormatDlg dialog(format);
    ASSERT_TRUE(dialog.Create(IDD_TEXT_FORMAT, nullptr));
    CZynTextFormat same;
    dialog.BuildTextFormat(same, FALSE);
    EXPECT_TRUE(same == format);
    Choose(dialog, IDC_TEXT_WEIGHT, u"Extra-black");
    dialog.BuildTextFormat(same, FALSE);
    EXPECT_EQ(same.GetFontWeight(), 950);
    dialog.DestroyWindow();
}

TEST(ZynEditBrushDlgTest, LogicalFontsAreShownInPointsAndWithoutAWeightAsNormal)
{
    LOGFONT font{};
    // A negative height is that of the characters in pixels. At 96 pixels to the inch, 16 * 72 /
    // 96 gives the 12 points expected below. The weight stays 0, which has to come back as
    // FW_NORMAL.
    font.lfHeight = -16;
    CZynTextFormatDlg dialog{CZynTextFormat(font)};
    dialog.m_bSizeInPoints = TRUE;
    ASSERT_TRUE(dialog.Create(IDD_TEXT_FORMAT, nullptr));
    CString size;
    dialog.GetDlgItemText(IDC_TEXT_SIZE, size);
    EXPECT_EQ(size, u"12");
    CZynTextFormat same;
    dialog.BuildTextFormat(same, FALSE);
    // Points are only for showing: the format keeps the unit it came with.
    EXPECT_EQ(same.GetFontSize(), -16);
    EXPECT_EQ(same.GetFontWeight(), FW_NORMAL);
    dialog.DestroyWindow();
}

TEST(ZynEditBrushDlgTest, ASizeThatIsNoNumberIsNotTaken)
{
    CZynTextFormatDlg dialog{CZynTextFormat(u"Arial", 12)};
    ASSERT_TRUE(dialog.Create(IDD_TEXT_FORMAT, nullptr));
    // The order matters, as both rounds use one dialog: "abc" leaves the 12 it began with, then
    // "10,5" is taken with its comma as the decimal sign.
    for (const auto& [typed, size] : {std::pair(u"abc", 12.f), std::pair(u"10,5", 10.5f)}) {
        // Clears the list's selection, so that the typed text is what counts.
        static_cast<CComboBox*>(dialog.GetDlgItem(IDC_TEXT_SIZE))->SetCurSel(-1);
        dialog.SetDlgItemText(IDC_TEXT_SIZE, typed);
        dialog.SendMessage(WM_COMMAND, IDOK);
        EXPECT_EQ(dialog.m_format.GetFontSize(), size);
    }
    dialog.DestroyWindow();
}

class ZynEditBrushDlgKeysTest : public Program
{
};

TEST_F(ZynEditBrushDlgKeysTest, APaletteHasTheKeysWhileItIsOpen)
{
    CZynEditBrushDlg dialog{CZynBrush(CZynColor(RGB(1, 2, 3)))};
    ASSERT_TRUE(dialog.Create(IDD_EDIT_BRUSH, nullptr));
    dialog.ShowWindow(SW_SHOW);
    test::Settle();
    test::Click(*dialog.GetDlgItem(IDC_BRUSH_COLOR1), 10, 10);
    test::Key(VK_HOME);
    test::Key(VK_RIGHT);
    // Enter must pick the colour in the palette and not press the dialog's default button, so the
    // dialog is still visible afterwards. Home and Right have moved to the colour expected below,
    // which differs from the one at the start.
    test::Key(VK_RETURN);
    EXPECT_TRUE(dialog.IsWindowVisible());
    EXPECT_EQ(dialog.m_brush.GetColor().ToCOLORREF(), RGB(128, 0, 0));
    dialog.DestroyWindow();
}

}
