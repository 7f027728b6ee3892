/*
 * Opens message boxes over an owner window and answers them with the mouse or the keyboard.
 * Showing a box blocks until it is answered, so the answer is queued with Later beforehand and
 * runs from the loop of the box; there, Box finds it as the active window. The tests then compare
 * the returned button and what the box has left behind, such as the check box result, the
 * clipboard text or the owner's messages.
 */
#include "dialogs/ZynMessageBox.h"

#include "core/ZynValueScope.h"
#include "support/Program.h"

using namespace test;

namespace
{

// The box that is open.
HWND Box()
{
    return ::GetActiveWindow();
}

class ZynMessageBoxTest : public Program
{
protected:
    TestWindow owner;
};

TEST_F(ZynMessageBoxTest, ItAnswersTheButtonThatWasPressed)
{
    Later([] { Click(::GetDlgItem(Box(), IDNO), 5, 5); });
    EXPECT_EQ(ShowMessageBox(owner, u"Save?", u"Title", MB_YESNO), IDNO);
    Later([] { Key(VK_RETURN); });
    // The second of Yes, No and Cancel is the default, so Return gives No.
    EXPECT_EQ(ShowMessageBox(owner, u"Save?", u"Title", MB_YESNOCANCEL | MB_DEFBUTTON2), IDNO);
    Later([] { Key(VK_ESCAPE); });
    EXPECT_EQ(ShowMessageBox(owner, u"Save?", u"Title", MB_OKCANCEL), IDCANCEL);
    EXPECT_TRUE(::IsWindowEnabled(owner));
}

TEST_F(ZynMessageBoxTest, ItCanBeShownAgain)
{
    ZYN_MSGBOXPARAMS params;
    params.hwndOwner = owner;
    params.lpszText = u"Save?";
    params.dwStyle = MB_YESNOCANCEL | MB_DEFBUTTON2;
    CZynMessageBox box(&params);
    for (int time = 0; time < 2; ++time) {
        Later([] { Key(VK_RETURN); });
        EXPECT_EQ(box.DoModal(), IDNO);
    }
}

TEST_F(ZynMessageBoxTest, TheMouseMayRunOverIt)
{
    Later([] {
        const HWND box = Box();
        CRect client;
        ::GetClientRect(box, client);
        for (int x = 2; x < client.right; x += 20)
            Move(box, x, client.bottom / 2);
        Click(::GetDlgItem(box, IDNO), 5, 5);
    });
    EXPECT_EQ(ShowMessageBox(owner, u"Save?", u"Title", MB_YESNO), IDNO);
}

TEST_F(ZynMessageBoxTest, EscapeIsOkWhereThereIsNothingElse)
{
    Later([] { Key(VK_ESCAPE); });
    EXPECT_EQ(ShowMessageBox(owner, u"Done", u"Title"), IDOK);

    bool stayed = false;
    Later([&] {
        const HWND box = Box();
        Key(VK_ESCAPE);
        // The inner function runs when the outer one has returned, so it needs its own copy of the
        // handle; the flag lives in the test and may be a reference. The pause gives Escape the
        // time to do harm.
        Later([&stayed, box] {
            stayed = ::IsWindow(box);
            Click(::GetDlgItem(box, IDYES), 5, 5);
        });
    });
    EXPECT_EQ(ShowMessageBox(owner, u"Save?", u"Title", MB_YESNO), IDYES);
    EXPECT_TRUE(stayed);
}

TEST_F(ZynMessageBoxTest, TheCheckBoxTellsWhichButtonWasPressedWithIt)
{
    // The value goes in and comes out. Anything but zero checks the box at the start, and a button
    // pressed with it checked is stored: 1 becomes IDYES. The second call starts from IDYES, the
    // click clears the check, and 0 comes back.
    int result = 1;
    Later([] {
        EXPECT_EQ(::SendMessageW(::GetDlgItem(Box(), 0xFFFF), BM_GETCHECK, 0, 0), BST_CHECKED);
        Click(::GetDlgItem(Box(), IDYES), 5, 5);
    });
    EXPECT_EQ(ShowMessageBox(owner, u"Save?", u"Title", MB_YESNO, u"&Don't ask again", &result), IDYES);
    EXPECT_EQ(result, IDYES);
    Later([] {
        Click(::GetDlgItem(Box(), 0xFFFF), 5, 5);
        Click(::GetDlgItem(Box(), IDYES), 5, 5);
    });
    ShowMessageBox(owner, u"Save?", u"Title", MB_YESNO, u"&Don't ask again", &result);
    EXPECT_EQ(result, 0);
}

TEST_F(ZynMessageBoxTest, ItsContentCanBeCopied)
{
    Later([] {
        Key({VK_CONTROL, 'C'});
        Key(VK_ESCAPE);
    });
    ShowMessageBox(owner, u"M", u"T", MB_OKCANCEL);
    ASSERT_TRUE(::OpenClipboard(owner));
    // The text is copied before the clipboard is closed, since the memory belongs to the
    // clipboard.
    const CString text(static_cast<const char16_t*>(::GlobalLock(::GetClipboardData(CF_UNICODETEXT))));
    ::CloseClipboard();
    const CString line = u"---------------------------\r\n";
    EXPECT_EQ(text, line + u"T\r\n" + line + u"M\r\n" + line + u"[ OK ] [ Cancel ] \r\n" + line);
}

// What has no room ends in dots.
TEST_F(ZynMessageBoxTest, TheButtonsOfALongMessageAreOnTheScreen)
{
    CString sentences, lines;
    for (int i = 0; i < 900; ++i) {
        sentences += u"This is one more sentence. ";
        lines += u"A line\r\n";
    }
    // One message is a single paragraph of 900 * 27 = 24300 characters that must be wrapped, the
    // other has 900 lines of its own.
    for (const CString& message : {sentences, lines}) {
        Later([] {
            CRect button;
            ::GetWindowRect(::GetDlgItem(Box(), IDOK), button);
            EXPECT_LE(button.bottom, 1080);
            Key(VK_ESCAPE);
        });
        ShowMessageBox(owner, message, u"Title");
    }
}

TEST_F(ZynMessageBoxTest, ButtonsOfTheCaller)
{
    ZYN_MSGBOXPARAMS params;
    params.hwndOwner = owner;
    params.lpszText = u"Which?";
    params.bNoStandardButtons = TRUE;
    params.lpszButtonText[0] = u"&First";
    params.nButtonID[0] = 1001;
    params.lpszButtonText[1] = u"A second one whose text is longer than usual buttons are";
    params.nButtonID[1] = 1002;
    Later([] {
        CRect first, second, window;
        ::GetWindowRect(::GetDlgItem(Box(), 1001), first);
        ::GetWindowRect(::GetDlgItem(Box(), 1002), second);
        ::GetWindowRect(Box(), window);
        // The buttons keep their order, don't overlap and stay inside the window, and each is as
        // wide as its text needs.
        EXPECT_LE(first.right, second.left);
        EXPECT_LT(second.right, window.right);
        EXPECT_GT(second.Width(), 2 * first.Width());
        Click(::GetDlgItem(Box(), 1002), 5, 5);
    });
    EXPECT_EQ(ShowMessageBoxIndirect(params), 1002);
}

TEST_F(ZynMessageBoxTest, ItsOwnerWorksWhenIdleUnlessAWindowAsksForQuiet)
{
    CWnd host;
    // The cast gives both entries the same type, without which the list can't be deduced. The
    // address of host is enough, as it has no window.
    for (CWnd* quiet : {static_cast<CWnd*>(nullptr), &host}) {
        CZynValueScope scope(SystemInfo().m_pModalHost, quiet);
        owner.records.clear();
        // The second Later leaves the loop a chance to become idle before Escape ends it.
        Later([] { Later([] { Key(VK_ESCAPE); }); });
        ShowMessageBox(owner, u"Done", u"Title");
        EXPECT_EQ(owner.Count(WM_ENTERIDLE) == 0, quiet != nullptr);
    }
}

TEST_F(ZynMessageBoxTest, AButtonCountsDown)
{
    CZynMessageBox::CountdownButtonId = IDOK;
    CZynMessageBox::CountdownSeconds = 3;
    Later([] {
        const HWND box = Box(), button = ::GetDlgItem(box, IDOK);
        EXPECT_FALSE(::IsWindowEnabled(button));
        // While it counts, Escape can't press the disabled button, though OK is the only answer.
        // After 3100 ms the three seconds are over and the same key works. The setting is back at
        // 0 afterwards, so it serves one box.
        Key(VK_ESCAPE);
        EXPECT_TRUE(::IsWindow(box));
        Pass(3100);
        Later([] { Key(VK_ESCAPE); });
    });
    EXPECT_EQ(ShowMessageBox(owner, u"Wait", u"Title"), IDOK);
    EXPECT_EQ(CZynMessageBox::CountdownSeconds, 0);
}

}
