/*
 * Shows message boxes, the system's common dialogs and the library's own dialogs while a dark
 * theme is in force, takes a picture of what opened and looks for a light ground in it. A modal
 * dialog holds up the test body, so the check is queued with Later before the dialog opens; it
 * runs while the dialog is up and then closes it. The fixture sets the theme and puts it back, as
 * it is state shared by the whole process. The last test looks at no picture: it drives a message
 * box and a file dialog by keys and checks their answers.
 */
#include <set>

#include "app/ZynShellServices.h"
#include "dialogs/ZynAboutDlg.h"
#include "dialogs/ZynColorDialog.h"
#include "dialogs/ZynDialog.h"
#include "dialogs/ZynEditBrushDlg.h"
#include "dialogs/ZynFileDialogEx.h"
#include "dialogs/ZynFolderBrowseDialog.h"
#include "dialogs/ZynFontDlg.h"
#include "dialogs/ZynTaskDialog.h"
#include "dialogs/ZynTextFormatDlg.h"
#include "dialogs/customize/ZynImageEditDlg.h"
#include "dialogs/customize/ZynToolbarNameDlg.h"
#include "drawing/ZynGdiPainter.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManagerVS2012.h"

using namespace test;

namespace
{

constexpr int DarkTheme = 44;

// A plain strip of a light colour is the ground of something: letters, and cells of palettes, are smaller.
bool HasLightGround(const Picture& picture)
{
    // Strips are tried every 4 pixels, so a plain light area of 67 by 17 pixels is found wherever
    // it lies: one that begins at x = 5 still holds the strip from 8 to 71.
    constexpr int width = 64, height = 14, step = 4;
    const auto isGround = [&](int left, int top) {
        const COLORREF color = picture.At(left, top);
        // The weakest channel decides: RGB(160, 160, 160) is light, while a strong RGB(0, 255, 0)
        // is not.
        if (std::min({GetRValue(color), GetGValue(color), GetBValue(color)}) < 160)
            return false;
        for (int y = top; y < top + height; ++y)
            for (int x = left; x < left + width; ++x)
                if (picture.At(x, y) != color)
                    return false;
        return true;
    };
    // Strips stay wholly inside the picture. A field 24 pixels high is tried at y = 0, 4 and 8; a
    // picture lower than 14 or narrower than 64 has no strip and gives false.
    for (int y = 0; y + height <= picture.height; y += step)
        for (int x = 0; x + width <= picture.width; x += step)
            if (isGround(x, y))
                return true;
    return false;
}

class SystemDialogLookTest : public Program
{
protected:
    // The members are built before this body runs, so the test window exists already when the
    // theme is set.
    SystemDialogLookTest() { CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(DarkTheme)); }
    ~SystemDialogLookTest() override
    {
        // Both settings are static and would otherwise carry over into the tests that run next in
        // this process.
        CZynVisualManagerVS2012::SetColorScheme(CZynVisualManagerVS2012::Light);
        CZynVisualManager::SetManagerClass(nullptr);
    }

    // Looks at what opens, and closes it.
    void ExpectDarkAfter(const std::string& name, const std::function<void()>& open)
    {
        // Queued first, because open() returns only after the dialog has closed. That also keeps
        // the captured references alive while the check runs.
        Later([&] {
            HWND dialog = ::GetActiveWindow();
            ASSERT_NE(dialog, window) << name;
            const Picture picture = TakeWindow(dialog);
            // An EXPECT, not an ASSERT: leaving early here would skip the IDCANCEL below, and the
            // modal dialog would stay open.
            EXPECT_FALSE(HasLightGround(picture)) << name;
            ::PostMessageW(dialog, WM_COMMAND, IDCANCEL, 0);
        });
        open();
    }
    // The temporary passed in lives until the call has returned, which is after DoModal has ended.
    template <class Dialog>
    void ExpectDark(const std::string& name, Dialog&& dialog)
    {
        ExpectDarkAfter(name, [&] { dialog.DoModal(); });
    }

    CZynShellServices services;
    TestWindow window;
};

TEST_F(SystemDialogLookTest, WhatTheSystemOpensIsDarkInADarkProgram)
{
    CWnd* const owner = CWnd::FromHandle(window);
    ExpectDarkAfter("message", [&] { ::MessageBoxW(window, u"Do you want to go on?", u"Question", MB_OKCANCEL); });
    ExpectDarkAfter("application message", [] { AfxMessageBox(u"Do you want to go on?", MB_OKCANCEL); });
    ExpectDark("open", CFileDialog(TRUE, nullptr, nullptr, 0, nullptr, owner));
    ExpectDark("colors", CColorDialog(RGB(0, 0, 0), 0, owner));
    // FALSE gives the print dialog, TRUE the printer setup alone.
    ExpectDark("print", CPrintDialog(FALSE, PD_ALLPAGES, owner));
    ExpectDark("printer", CPrintDialog(TRUE, PD_ALLPAGES, owner));
}

TEST_F(SystemDialogLookTest, WhatTheLibraryOpensIsDarkInADarkProgram)
{
    CWnd* const owner = CWnd::FromHandle(window);
    ExpectDark("library's open", CZynFileDialogEx(TRUE, nullptr, nullptr, 0, nullptr, owner));
    ExpectDark("folder picker", CZynFolderPickerDialog(u"/", 0, owner));
    ExpectDark("folder", CZynFolderBrowseDialog(owner));
    ExpectDark("library's colors", CZynColorDialog(RGB(0, 0, 0), owner));
    ExpectDark("font", CZynFontDlg(LOGFONT{}, RGB(0, 0, 0), owner));
    ExpectDark("brush", CZynEditBrushDlg(CZynBrush(), owner));
    ExpectDark("text", CZynTextFormatDlg(CZynTextFormat(), owner));
    ExpectDark("task", CZynTaskDialog(u"It takes a while.", u"Go on?", u"Question",
                                      TDCBF_YES_BUTTON | TDCBF_CANCEL_BUTTON, 0, u"", owner));
    ExpectDark("about", CZynAboutDlg(u"Program"));
    ExpectDark("toolbar name", CZynToolbarNameDlg(owner));
    // The bitmap owns the DIB once attached and outlives the dialog, which is given only its
    // address.
    CBitmap bitmap;
    bitmap.Attach(CZynGdiPainter::CreateDIB32(CSize(16, 16)));
    ExpectDark("image", CZynImageEditDlg(&bitmap, owner));
}

TEST_F(SystemDialogLookTest, DateFieldsOfTheSystemAreDarkInADarkDialog)
{
    CZynDialog dialog;
    dialog.SetThemedLook(TRUE);
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, CWnd::FromHandle(window)));
    const HWND field = ::CreateWindowExW(0, u"SysDateTimePick32", u"", WS_CHILD | WS_VISIBLE | DTS_TIMEFORMAT, 0, 0,
                                         200, 24, dialog, nullptr, nullptr, nullptr);
    // This dialog is modeless, so the test goes on by itself and needs no Later; Settle lets the
    // painting happen before the picture is taken.
    dialog.ShowWindow(SW_SHOWNOACTIVATE);
    Settle();
    const Picture picture = TakeWindow(field);
    EXPECT_FALSE(HasLightGround(picture));
    std::set<COLORREF> colors;
    // Thirteen pixels of one row at the right end, where a time field has its up and down arrows.
    // A bare ground would give a single colour.
    for (int x = 185; x < 198; ++x)
        colors.insert(picture.At(x, 6));
    EXPECT_GT(colors.size(), 2u) << "the arrow is seen";
    // Without DTS_TIMEFORMAT the field has a calendar to drop down, which a press at its right end
    // opens.
    const HWND date = ::CreateWindowExW(0, u"SysDateTimePick32", u"", WS_CHILD | WS_VISIBLE, 0, 30, 200, 24, dialog,
                                        nullptr, nullptr, nullptr);
    ::SendMessageW(date, WM_LBUTTONDOWN, MK_LBUTTON, MAKELPARAM(190, 12));
    Settle();
    // The calendar has a window only while it is dropped down, hence the press and the Settle
    // before this.
    const HWND calendar = HWND(::SendMessageW(date, DTM_GETMONTHCAL, 0, 0));
    ASSERT_TRUE(calendar);
    EXPECT_FALSE(HasLightGround(TakeWindow(calendar)));
    dialog.DestroyWindow();
}

TEST_F(SystemDialogLookTest, MessagesAnswerAsBefore)
{
    // Yes is the default button, so one step to the right reaches No, and Return presses it.
    Later([] {
        Key({VK_RIGHT});
        Key(VK_RETURN);
    });
    EXPECT_EQ(::MessageBoxW(window, u"Save?", u"Question", MB_YESNOCANCEL), IDNO);
    CFileDialog dialog(TRUE, nullptr, nullptr, 0, nullptr, CWnd::FromHandle(window));
    // Nothing is clicked first: the keys rely on the name field having the focus when the dialog
    // opens.
    Later([] {
        Type(u"/etc/hostname");
        Key(VK_RETURN);
    });
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_EQ(dialog.GetPathName(), u"/etc/hostname");
}

}
