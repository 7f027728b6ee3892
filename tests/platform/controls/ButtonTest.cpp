/*
 * Drives buttons with simulated mouse and keys and checks what they report, how they are checked
 * and where the focus goes. Most tests put one button into a ControlHost, which collects the
 * notification codes until TakeCodes fetches them. The last one builds a whole dialog and records
 * the clicks its callback hears.
 */
#include "platform/controls/ControlHost.h"
#include "support/ControlDialog.h"

using namespace test;
using Codes = std::vector<int>;

TEST(ButtonTest, EachTypeTellsClicksDoubleClicksAndKeys)
{
    // The three lists belong to steps taken one after the other on the same control, so focus
    // gained in the first step isn't reported again in the next. checkAfter is the state after the
    // single click.
    struct Case {
        const char* name;
        DWORD style;
        Codes click;
        int checkAfter;
        Codes doubleClick;
        Codes space;
    };
    // A second quick press is either one more click or BN_DOUBLECLICKED, depending on the button's
    // type and on BS_NOTIFY.
    const Codes one{BN_CLICKED}, two{BN_CLICKED, BN_CLICKED}, pair{BN_CLICKED, BN_DOUBLECLICKED};
    const Case cases[] = {
        {"push button", BS_PUSHBUTTON, one, BST_UNCHECKED, two, one},
        {"default button", BS_DEFPUSHBUTTON, one, BST_UNCHECKED, two, one},
        {"push button that tells all", BS_PUSHBUTTON | BS_NOTIFY, {BN_SETFOCUS, BN_CLICKED}, 0, pair, one},
        {"check box", BS_CHECKBOX, one, BST_UNCHECKED, two, one},
        {"automatic check box", BS_AUTOCHECKBOX, one, BST_CHECKED, two, one},
        {"automatic three states", BS_AUTO3STATE, one, BST_CHECKED, two, one},
        {"radio button", BS_RADIOBUTTON, one, BST_UNCHECKED, pair, one},
        {"automatic radio button", BS_AUTORADIOBUTTON, one, BST_CHECKED, two, one},
        {"owner drawn", BS_OWNERDRAW, one, BST_UNCHECKED, pair, one},
        {"group box", BS_GROUPBOX, {}, BST_UNCHECKED, {}, {}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        ControlHost host(u"Button", each.style);
        Click(host.control, 10, 10);
        EXPECT_EQ(host.TakeCodes(), each.click);
        EXPECT_EQ(host.Send(BM_GETCHECK), each.checkAfter);
        // Without this pause the earlier click and the first press of the double click could
        // themselves count as a double click.
        Pass(1000);
        DoubleClick(host.control, 10, 10);
        EXPECT_EQ(host.TakeCodes(), each.doubleClick);
        // The key goes to whatever has the focus, which the clicks before have given to the
        // button. A group box takes neither.
        Key(VK_SPACE);
        EXPECT_EQ(host.TakeCodes(), each.space);
    }
}

TEST(ButtonTest, OnlyAReleaseOnTheButtonIsAClick)
{
    ControlHost host(u"Button", BS_PUSHBUTTON);
    Move(host.control, 10, 10);
    Press();
    EXPECT_TRUE(host.Send(BM_GETSTATE) & BST_PUSHED);
    // 200 is below the button. It no longer looks pushed, though the mouse button is still down.
    Move(host.control, 10, 200);
    EXPECT_FALSE(host.Send(BM_GETSTATE) & BST_PUSHED);
    Release();
    EXPECT_EQ(host.TakeCodes(), Codes());

    Move(host.control, 10, 10);
    Press();
    Move(host.control, 10, 200);
    // Coming back before the release arms the button again, so leaving it in between doesn't lose
    // the click.
    Move(host.control, 12, 12);
    Release();
    EXPECT_EQ(host.TakeCodes(), Codes{BN_CLICKED});
    EXPECT_EQ(GetCapture(), nullptr);
}

TEST(ButtonTest, MayDieInItsOwnClick)
{
    ControlHost host(u"Button", BS_AUTOCHECKBOX);
    // The parent destroys the button while the button is still sending its notification, so after
    // that call returns it must not use its own data any more.
    host.window.on[WM_COMMAND] = [&](HWND, WPARAM, LPARAM) -> LRESULT { return DestroyWindow(host.control); };
    Click(host.control, 10, 10);
    EXPECT_FALSE(IsWindow(host.control));
}

TEST(ButtonTest, ADialogIsUsedByKeysAlone)
{
    constexpr DWORD tab = WS_TABSTOP;
    std::vector<std::pair<int, int>> heard;
    HWND dialog = CreateControlDialog(nullptr, WS_POPUP | WS_CAPTION | WS_VISIBLE, 200, 100,
                                      {{u"Button", u"&Check", BS_AUTOCHECKBOX | tab, 10, 5, 5, 60, 10},
                                       {u"Button", u"First", BS_AUTORADIOBUTTON | WS_GROUP | tab, 11, 5, 20, 60, 10},
                                       {u"Button", u"Second", BS_AUTORADIOBUTTON, 12, 5, 35, 60, 10},
                                       {u"Edit", u"", WS_GROUP | tab, 13, 5, 50, 60, 12},
                                       {u"Button", u"OK", BS_DEFPUSHBUTTON | WS_GROUP | tab, IDOK, 5, 70, 50, 14},
                                       {u"Button", u"Cancel", tab, IDCANCEL, 60, 70, 50, 14}},
                                      [&](HWND, int id, int code) {
                                          // The edit field reports through the same callback with
                                          // codes of its own, which don't belong in the list.
                                          if (code == BN_CLICKED)
                                              heard.push_back({id, code});
                                      });
    DialogKeys keys(dialog);
    CheckRadioButton(dialog, 11, 12, 11);
    SetFocus(GetDlgItem(dialog, 10));
    Key(VK_SPACE);
    EXPECT_TRUE(IsDlgButtonChecked(dialog, 10));
    Key(VK_TAB);
    EXPECT_EQ(GetDlgCtrlID(GetFocus()), 11);
    heard.clear();
    // Arrow keys stay within the group, which runs from 11 up to the next control with WS_GROUP,
    // the edit field. Moving to an automatic radio button also clicks it, which turns 11 off.
    Key(VK_DOWN);
    EXPECT_EQ(GetDlgCtrlID(GetFocus()), 12);
    EXPECT_FALSE(IsDlgButtonChecked(dialog, 11));
    EXPECT_TRUE(IsDlgButtonChecked(dialog, 12));
    EXPECT_EQ(heard, (std::vector<std::pair<int, int>>{{12, BN_CLICKED}}));

    Key(VK_TAB);
    EXPECT_EQ(GetDlgCtrlID(GetFocus()), 13);
    Type(u"text");
    heard.clear();
    Key(VK_RETURN); // the default button, from anywhere
    Key(VK_ESCAPE);
    EXPECT_EQ(heard, (std::vector<std::pair<int, int>>{{IDOK, BN_CLICKED}, {IDCANCEL, BN_CLICKED}}));
    // Button 12 was created without WS_TABSTOP. Tab still has to stop there and not at 11, because
    // 12 is the one that is checked now.
    Key({VK_SHIFT, VK_TAB}); // back to the radio button that is on
    EXPECT_EQ(GetDlgCtrlID(GetFocus()), 12);
    // The & in "&Check" makes C its key, from any control of the dialog. The box was turned on
    // with the space bar above, so this click turns it off.
    Key({VK_MENU, 'C'});
    EXPECT_EQ(GetDlgCtrlID(GetFocus()), 10);
    EXPECT_FALSE(IsDlgButtonChecked(dialog, 10));
    DestroyWindow(dialog);
}
