/*
 * Checks the font dialog's naming of styles and sizes, and how its LOGFONT follows the fields. The
 * dialog is created without being shown; a test changes a control, sends the notification that a
 * user's change would bring, and reads the members. Further tests take controls away or leave the
 * size unset.
 */
#include "dialogs/ZynFontDlg.h"

#include "resources/dialogs/Ids.h"
#include "support/Support.h"

namespace
{

TEST(ZynFontDlgTest, StylesHaveTheirNames)
{
    struct Case {
        BOOL italic;
        int weight;
        const char16_t* name;
    };
    // The weights between the usual ones have names too: 450 already counts as Medium, not
    // Regular, and 0 falls to the lightest name.
    for (const Case& each : {Case{FALSE, 400, u"Regular"}, Case{TRUE, 400, u"Italic"}, Case{TRUE, 700, u"Bold Italic"},
                             Case{FALSE, 450, u"Medium"}, Case{FALSE, 950, u"Extra Black"}, Case{FALSE, 0, u"Thin"}})
        EXPECT_EQ(CZynFontDlg::GetFontStyleName(each.italic, each.weight), each.name);
    // The size is given in twentieths of a point: 210 / 20 is 10.5, and 200 / 20 is 10, written
    // without a decimal part.
    EXPECT_EQ(CZynFontDlg::FormatPointSize(210), u"10.5");
    EXPECT_EQ(CZynFontDlg::FormatPointSize(200), u"10");
}

TEST(ZynFontDlgTest, GivesWhatWasChosen)
{
    LOGFONT font{};
    lstrcpynW(font.lfFaceName, u"No such face", LF_FACESIZE);
    CZynFontDlg dialog(font, RGB(1, 2, 3));
    dialog.SetSizeLimits(10, 20);
    ASSERT_TRUE(dialog.Create(IDD_FONT, nullptr));
    auto& sizes = *static_cast<CComboBox*>(dialog.GetDlgItem(IDC_FONT_SIZE));
    auto& styles = *static_cast<CComboBox*>(dialog.GetDlgItem(IDC_FONT_STYLE));
    EXPECT_EQ(sizes.GetCount(), 7); // 10, 11, 12, 14, 16, 18, 20
    // The font came without a height, so the smallest size allowed is taken: 10 points are 10 * 96
    // / 72 = 13.3 pixels, rounded to 13 and negative as a character height.
    EXPECT_EQ(dialog.m_logFont.lfHeight, -13);
    EXPECT_EQ(styles.GetCount(), 4);

    sizes.SetCurSel(-1);
    sizes.SetWindowText(u"13");
    // Setting the text from code brings no notification, so it is sent by hand. 13 is not in the
    // list but within the limits, and 13 * 96 / 72 = 17.3 gives -17.
    dialog.SendMessage(WM_COMMAND, MAKEWPARAM(IDC_FONT_SIZE, CBN_EDITUPDATE), LPARAM(sizes.m_hWnd));
    EXPECT_EQ(dialog.m_logFont.lfHeight, -17);
    styles.SetCurSel(styles.FindStringExact(-1, u"Bold Italic"));
    dialog.SendMessage(WM_COMMAND, MAKEWPARAM(IDC_FONT_STYLE, CBN_SELCHANGE), LPARAM(styles.m_hWnd));
    EXPECT_EQ(dialog.m_logFont.lfWeight, FW_BOLD);
    EXPECT_TRUE(dialog.m_logFont.lfItalic);
    dialog.CheckDlgButton(IDC_FONT_UNDERLINE, TRUE);
    dialog.SendMessage(WM_COMMAND, MAKEWPARAM(IDC_FONT_UNDERLINE, BN_CLICKED), 0);
    EXPECT_TRUE(dialog.m_logFont.lfUnderline);
    dialog.DestroyWindow();
}

TEST(ZynFontDlgTest, GoesOnWithoutAListThatAProgramHasTakenAway)
{
    CZynFontDlg dialog(LOGFONT{}, 0);
    ASSERT_TRUE(dialog.Create(IDD_FONT, nullptr));
    // A new face would normally refill these two lists, so the dialog has to cope with not finding
    // them when the face changes below.
    for (int id : {IDC_FONT_SCRIPT, IDC_FONT_STYLE})
        dialog.GetDlgItem(id)->DestroyWindow();
    auto& faces = *static_cast<CComboBox*>(dialog.GetDlgItem(IDC_FONT_FACE));
    faces.SetWindowText(u"Open Sans");
    dialog.SendMessage(WM_COMMAND, MAKEWPARAM(IDC_FONT_FACE, CBN_EDITUPDATE), LPARAM(faces.m_hWnd));
    EXPECT_EQ(CString(dialog.m_logFont.lfFaceName), u"Open Sans");
    dialog.DestroyWindow();
}

TEST(ZynFontDlgTest, ASizeThatTheTextHasNotStaysOpenUntilItIsChosen)
{
    CZynFontDlg dialog(LOGFONT{}, 0);
    // Set before Create, because the fields are filled while the dialog is being created. The size
    // field must then stay empty and the flag set until a size is chosen.
    dialog.m_bSizeUnset = TRUE;
    ASSERT_TRUE(dialog.Create(IDD_FONT, nullptr));
    auto& sizes = *static_cast<CComboBox*>(dialog.GetDlgItem(IDC_FONT_SIZE));
    CString text;
    sizes.GetWindowText(text);
    EXPECT_TRUE(text.IsEmpty());
    EXPECT_TRUE(dialog.m_bSizeUnset);
    sizes.SetCurSel(0);
    dialog.SendMessage(WM_COMMAND, MAKEWPARAM(IDC_FONT_SIZE, CBN_SELCHANGE), LPARAM(sizes.m_hWnd));
    EXPECT_FALSE(dialog.m_bSizeUnset);
    dialog.DestroyWindow();
}

}
