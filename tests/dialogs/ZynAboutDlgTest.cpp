/*
 * Opens the about dialog with a short and a long program name and compares the heights of the
 * product text, which must grow for the long one and still end above the version.
 */
#include "dialogs/ZynAboutDlg.h"
#include "resources/dialogs/Ids.h"
#include "support/Program.h"

using namespace test;

TEST_F(Program, AProgramWithALongNameIsNamedInFull)
{
    const auto show = [](LPCTSTR name) {
        int height = 0;
        Later([&height] {
            CWnd* dialog = CWnd::GetActiveWindow();
            CRect product, version;
            dialog->GetDlgItem(IDC_ABOUT_PRODUCT)->GetWindowRect(product);
            dialog->GetDlgItem(IDC_ABOUT_VERSION)->GetWindowRect(version);
            EXPECT_LE(product.bottom, version.top);
            height = product.Height();
            dialog->PostMessage(WM_COMMAND, IDCANCEL);
        });
        ShowAboutDialog(name);
        return height;
    };
    const int line = show(u"Ledger");
    ASSERT_GT(line, 0);
    // If the short name takes 20 pixels, the long one must take at least 30, more than one line
    // gives.
    EXPECT_GE(show(u"The Professional Ledger of Foundations, Associations and Small Companies"), 3 * line / 2);
}
