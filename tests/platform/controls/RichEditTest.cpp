/*
 * Drives a rich edit control inside a ControlHost and checks what its parent is told and what
 * reaches the screen. The fixture builds a new host for each test; changes go in as window
 * messages or typed keys, and results come back as notification codes, text, a selection or
 * pixels. TakeCodes also separates the steps: codes of an earlier step must be taken before the
 * next one is judged.
 */
#include "platform/controls/ControlHost.h"

using namespace test;
using Codes = std::vector<int>;

namespace
{

class RichEditTest : public testing::Test
{
protected:
    ControlHost host{RICHEDIT_CLASSW, WS_TABSTOP | ES_AUTOHSCROLL, {20, 20, 180, 50}, u""};
};

TEST_F(RichEditTest, TellsOfChangesOnlyWhenAsked)
{
    EXPECT_NE(LoadLibraryA("RICHED20.DLL"), nullptr);
    SetWindowTextW(host.control, u"one");
    EXPECT_EQ(host.TakeCodes(), Codes());
    // Without ENM_CHANGE in the event mask the control sends no EN_CHANGE, so the first text left
    // the list empty.
    host.Send(EM_SETEVENTMASK, 0, ENM_CHANGE);
    SetWindowTextW(host.control, u"two");
    EXPECT_EQ(host.TakeCodes(), Codes{EN_CHANGE}) << "before the call returns";
    SetFocus(host.control);
    // Drops whatever the change of focus reported, so that the last check sees only the typing.
    host.TakeCodes();
    Key(VK_END);
    Type(u"!");
    EXPECT_EQ(host.TakeCodes(), Codes{EN_CHANGE});
    EXPECT_EQ(host.Text(), u"two!");
}

TEST_F(RichEditTest, ItsOwnerSetsColoursAtEachPainting)
{
    SetWindowTextW(host.control, u"MMMM");
    int paintings = 0;
    WNDPROC plain = reinterpret_cast<WNDPROC>(GetWindowLongPtrW(host.control, GWLP_WNDPROC));
    // Only a lambda without captures converts to a WNDPROC, so the counter and the next procedure
    // reach it through statics.
    static int* counter;
    static WNDPROC next;
    counter = &paintings;
    next = plain;
    SetWindowLongPtrW(
        host.control, GWLP_WNDPROC,
        reinterpret_cast<LONG_PTR>(+[](HWND window, UINT message, WPARAM wParam, LPARAM lParam) -> LRESULT {
            if (message == WM_PAINT) {
                ++*counter;
                CHARFORMAT format{};
                format.cbSize = sizeof format;
                format.dwMask = CFM_COLOR;
                format.crTextColor = RGB(200, 0, 0);
                SendMessageW(window, EM_SETCHARFORMAT, SCF_DEFAULT, LPARAM(&format));
                SendMessageW(window, EM_SETBKGNDCOLOR, 0, RGB(0, 0, 90));
            }
            return CallWindowProcW(next, window, message, wParam, lParam);
        }));
    InvalidateRect(host.control, nullptr, TRUE);
    Settle();
    // Setting colours inside WM_PAINT may cause one more painting, but if it did so each time,
    // painting would never end.
    EXPECT_LE(paintings, 2);
    RECT rect{};
    GetWindowRect(host.control, &rect);
    Picture screen = TakeScreen();
    EXPECT_EQ(screen.At(rect.right - 3, rect.top + 3), COLORREF(RGB(0, 0, 90)));
    bool hasText = false;
    for (int x = rect.left; x < rect.left + 30; ++x)
        hasText |= screen.At(x, (rect.top + rect.bottom) / 2) == COLORREF(RGB(200, 0, 0));
    EXPECT_TRUE(hasText);
    // The statics point to a local counter, so the old procedure must be back before the test
    // returns and the host is destroyed.
    SetWindowLongPtrW(host.control, GWLP_WNDPROC, reinterpret_cast<LONG_PTR>(plain));
}

TEST_F(RichEditTest, SelectionsAndLimits)
{
    SetWindowTextW(host.control, u"abcdef");
    // A cpMax of -1 stands for the end of the text; read back, it has become the real position, 6
    // for "abcdef".
    CHARRANGE range{2, -1};
    host.Send(EM_EXSETSEL, 0, LPARAM(&range));
    host.Send(EM_EXGETSEL, 0, LPARAM(&range));
    EXPECT_EQ(range.cpMin, 2);
    EXPECT_EQ(range.cpMax, 6);
    // The text mode can change only while the control is empty; a result other than zero means
    // failure.
    EXPECT_NE(host.Send(EM_SETTEXTMODE, TM_PLAINTEXT), 0) << "there is text";
    SetWindowTextW(host.control, u"");
    EXPECT_EQ(host.Send(EM_SETTEXTMODE, TM_PLAINTEXT), 0);
    host.Send(EM_EXLIMITTEXT, 0, 3);
    SetFocus(host.control);
    Type(u"12345");
    EXPECT_EQ(host.Text(), u"123");
}

}
