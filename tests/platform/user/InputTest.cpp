/*
 * Checks which window gets which mouse, wheel, key, focus and activation messages, and in what
 * order. Input enters either through the test:: helpers or directly at Memory(), the desktop kept
 * in memory, and has to be handled, by Settle or Pass where needed, before the results are read.
 * TestWindow keeps the messages it got in records, which Count, Last and Order search, while
 * handlers in on let a window refuse, pass on or react. Capture, class styles and the keyboard
 * layout reach beyond a single window, so tests that change them put them back.
 */
#include "platform/host/Keyboard.h"
#include "platform/host/MemoryDesktop.h"
#include "platform/user/Window.h"
#include "support/Support.h"

#include <gmock/gmock.h>

using platform::host::Memory;
using test::TestWindow;

namespace
{

constexpr DWORD FRAME = WS_OVERLAPPEDWINDOW | WS_VISIBLE;
constexpr DWORD CHILD = WS_CHILD | WS_VISIBLE;
constexpr DWORD DIALOG = WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_VISIBLE;

// The coordinates are read with their sign, as a captured mouse may be left of or above the
// window. Without a record the point is (-9999, -9999) instead of a read through null.
POINT PointOf(const TestWindow::Record* record)
{
    return record ? POINT{GET_X_LPARAM(record->lParam), GET_Y_LPARAM(record->lParam)} : POINT{-9999, -9999};
}

TEST(InputTest, APressGoesToTheInnermostWindow)
{
    TestWindow frame;
    TestWindow outer(CHILD, {10, 10, 210, 210}, frame), inner(CHILD, {20, 20, 120, 120}, outer);
    test::Click(inner, 5, 6);
    ASSERT_EQ(inner.Count(WM_LBUTTONDOWN), 1);
    EXPECT_EQ(PointOf(inner.Last(WM_LBUTTONDOWN)).x, 5);
    EXPECT_EQ(PointOf(inner.Last(WM_LBUTTONDOWN)).y, 6);
    EXPECT_EQ(inner.Last(WM_LBUTTONDOWN)->wParam, WPARAM(MK_LBUTTON));
    // The flags tell which buttons are down after the event, so a release of the only button
    // carries none.
    EXPECT_EQ(inner.Last(WM_LBUTTONUP)->wParam, 0u);
    EXPECT_EQ(outer.Count(WM_LBUTTONDOWN), 0);
    EXPECT_EQ(outer.Order({WM_PARENTNOTIFY, WM_MOUSEACTIVATE}),
              (std::vector<UINT>{WM_PARENTNOTIFY, WM_PARENTNOTIFY, WM_MOUSEACTIVATE}))
        << "created, pressed, asked";

    // Disabled children are as glass, transparent answers go to what lies below.
    EnableWindow(inner, FALSE);
    // The same point now belongs to outer, whose count rises from 0 to 1 while that of inner
    // stays.
    test::Click(inner, 5, 6);
    EXPECT_EQ(inner.Count(WM_LBUTTONDOWN), 1);
    EXPECT_EQ(outer.Count(WM_LBUTTONDOWN), 1);
    outer.on[WM_NCHITTEST] = [](HWND, WPARAM, LPARAM) -> LRESULT { return HTTRANSPARENT; };
    // Inner is disabled and outer transparent, so the press falls through both to the frame.
    test::Click(inner, 5, 6);
    EXPECT_EQ(frame.Count(WM_LBUTTONDOWN), 1);
}

TEST(InputTest, APressOnWhoCapturesTheMouseWhileItHoversReachesItsParents)
{
    TestWindow frame;
    TestWindow document(CHILD, {10, 10, 210, 210}, frame), button(CHILD, {20, 20, 60, 60}, document);
    // Forgets the WM_PARENTNOTIFY that the creation of the button has sent.
    document.records.clear();
    // Capture alone would take the press straight to the button. As the mouse is over it anyway,
    // its parents must be told and asked as with any other press.
    SetCapture(button);
    test::Click(button, 5, 5);
    EXPECT_EQ(button.Count(WM_LBUTTONDOWN), 1);
    EXPECT_EQ(document.Order({WM_PARENTNOTIFY, WM_MOUSEACTIVATE}),
              (std::vector<UINT>{WM_PARENTNOTIFY, WM_MOUSEACTIVATE}));

    RECT place;
    GetWindowRect(button, &place);
    // Lies exactly over the button, so the window under the mouse is the tip and not the one with
    // the capture.
    const TestWindow tip(WS_POPUP, place, frame, WS_EX_TOOLWINDOW);
    ShowWindow(tip, SW_SHOWNOACTIVATE);
    SetCapture(button);
    test::Click(button, 5, 5);
    EXPECT_EQ(document.Count(WM_MOUSEACTIVATE), 2) << "pressed through a tip";

    SetCapture(button);
    // In the frame the button covers 30 to 70 and the document 10 to 210, so (230, 230) is outside
    // both. The captured press still counts for the button, its third, but the document isn't
    // asked again.
    test::Click(frame, 230, 230);
    EXPECT_EQ(button.Count(WM_LBUTTONDOWN), 3);
    EXPECT_EQ(document.Count(WM_MOUSEACTIVATE), 2) << "pressed elsewhere";
    ReleaseCapture();
}

TEST(InputTest, AWindowMayLookForItselfWhileItIsAsked)
{
    TestWindow frame;
    TestWindow child(CHILD, {10, 10, 60, 60}, frame);
    std::vector<HWND> found;
    frame.on[WM_NCHITTEST] = [&](HWND window, WPARAM wParam, LPARAM lParam) {
        // The search asks windows for their hit codes itself, so it could come back into this very
        // handler without end. It has to finish and still name the frame.
        found.push_back(WindowFromPoint({GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)}));
        return DefWindowProcW(window, WM_NCHITTEST, wParam, lParam);
    };
    test::Click(frame, 100, 100);
    EXPECT_EQ(frame.Count(WM_LBUTTONDOWN), 1);
    EXPECT_THAT(found, testing::Each(HWND(frame)));
    // Each also holds for an empty list, so the handler must be shown to have run.
    EXPECT_FALSE(found.empty());
}

TEST(InputTest, TheWheelGoesPastThoseWhoHandItDown)
{
    TestWindow frame;
    TestWindow outer(CHILD, {0, 0, 200, 200}, frame), list(CHILD, {0, 0, 200, 200}, outer);
    // The list doesn't handle the wheel, and by default an unhandled wheel message goes to the
    // parent, which is outer again. The two would pass it back and forth for ever; it has to go on
    // to the frame, and once only.
    outer.on[WM_MOUSEWHEEL] = [&](HWND, WPARAM wParam, LPARAM lParam) {
        return SendMessageW(list, WM_MOUSEWHEEL, wParam, lParam);
    };
    test::Move(list, 20, 20);
    test::Wheel(1);
    EXPECT_EQ(frame.Count(WM_MOUSEWHEEL), 1);
}

TEST(InputTest, DoubleClicksNeedTimePlaceAndStyle)
{
    TestWindow window;
    test::DoubleClick(window, 20, 20);
    EXPECT_EQ(window.Order({WM_LBUTTONDOWN, WM_LBUTTONUP, WM_LBUTTONDBLCLK}),
              (std::vector<UINT>{WM_LBUTTONDOWN, WM_LBUTTONUP, WM_LBUTTONDBLCLK, WM_LBUTTONUP}));
    window.records.clear();
    // Same place and no time between, yet a double click uses up both its clicks, so this one
    // counts as a first.
    test::Press();
    test::Release();
    EXPECT_EQ(window.Count(WM_LBUTTONDBLCLK), 0) << "the third click begins anew";
    // Longer than the default double-click time of 500 ms, so the next press can't pair with the
    // one before.
    test::Pass(600);
    test::Press();
    test::Release();
    EXPECT_EQ(window.Count(WM_LBUTTONDBLCLK), 0);
    // The style belongs to the class and so to all its windows; that is why it is put back at the
    // end.
    SetClassLongPtrW(window, GCL_STYLE, LONG_PTR(GetClassLongPtrW(window, GCL_STYLE) & ~CS_DBLCLKS));
    test::DoubleClick(window, 20, 20);
    EXPECT_EQ(window.Count(WM_LBUTTONDBLCLK), 0);
    SetClassLongPtrW(window, GCL_STYLE, LONG_PTR(GetClassLongPtrW(window, GCL_STYLE) | CS_DBLCLKS));
}

TEST(InputTest, ASecondClickMissesWhatTheFirstOneHasBroughtUnderTheMouse)
{
    TestWindow frame(FRAME, {100, 100, 400, 300});
    TestWindow over(WS_POPUP, RECT{150, 150, 250, 250}, frame);
    ShowWindow(over, SW_SHOWNOACTIVATE);
    // Hides whichever window gets the message, not over in particular, so the document and the row
    // below can share the handler.
    over.on[WM_LBUTTONUP] = [&](HWND menu, WPARAM, LPARAM) -> LRESULT { return ShowWindow(menu, SW_HIDE); };
    // The first click hides the popup, and the second then meets the frame that lay beneath.
    // Neither its press nor its release may arrive there.
    test::DoubleClick(over, 20, 20);
    EXPECT_EQ(frame.Count(WM_LBUTTONDOWN) + frame.Count(WM_LBUTTONUP), 0) << "a menu was closed";
    test::Press();
    test::Release();
    EXPECT_EQ(frame.Count(WM_LBUTTONDOWN), 1) << "the third click is meant";

    // Each case starts after the double-click time, or its first click would count as the follower
    // of the last one.
    test::Pass(600);
    frame.records.clear();
    TestWindow document(CHILD, {0, 0, 60, 60}, frame);
    // Every point is a close button, so the release comes as WM_NCLBUTTONUP and hides the document
    // from there.
    document.on[WM_NCHITTEST] = [](HWND, WPARAM, LPARAM) -> LRESULT { return HTCLOSE; };
    document.on[WM_NCLBUTTONUP] = over.on[WM_LBUTTONUP];
    test::DoubleClick(document, 20, 20);
    EXPECT_EQ(frame.Count(WM_LBUTTONDOWN) + frame.Count(WM_LBUTTONUP), 0) << "a document was closed";

    test::Pass(600);
    frame.records.clear();
    // The counterpart: a plain child that goes away on a click in its client area doesn't swallow
    // the second click, since users click on quickly in lists and pages.
    TestWindow row(CHILD, {0, 0, 60, 60}, frame);
    row.on[WM_LBUTTONUP] = over.on[WM_LBUTTONUP];
    test::DoubleClick(row, 20, 20);
    EXPECT_EQ(frame.Count(WM_LBUTTONDOWN), 1) << "the next row of a list, the next page's button";

    test::Pass(600);
    over.records.clear();
    // Here the window clicked stays, but something opens above it: point (80, 80) of the frame
    // lies within the popup's 150 to 250 on the screen. The second click would press something the
    // user hasn't seen yet.
    frame.on[WM_LBUTTONUP] = [&](HWND window, WPARAM, LPARAM) -> LRESULT {
        EnableWindow(window, FALSE);
        return ShowWindow(over, SW_SHOW);
    };
    test::DoubleClick(frame, 80, 80);
    EXPECT_EQ(over.Count(WM_LBUTTONDOWN) + over.Count(WM_LBUTTONUP), 0) << "a dialog was opened";
}

// A pane is torn off: the button goes down in one window, and another one that didn't exist yet gets the release.
TEST(InputTest, CapturePassesToANewPopupWhileTheButtonIsDown)
{
    TestWindow frame(FRAME, {100, 100, 400, 300});
    // Kept outside the handler, since the popup has to live on until the release and the checks.
    std::unique_ptr<TestWindow> popup;
    frame.on[WM_LBUTTONDOWN] = [&](HWND, WPARAM, LPARAM) -> LRESULT {
        SetCapture(frame);
        popup = std::make_unique<TestWindow>(WS_POPUP, RECT{500, 500, 600, 600}, frame, WS_EX_TOOLWINDOW);
        ShowWindow(*popup, SW_SHOWNOACTIVATE);
        // SetCapture returns who had the mouse before, which is the frame from a moment ago.
        EXPECT_EQ(SetCapture(*popup), frame);
        return 0;
    };
    test::Move(frame, 20, 20);
    test::Press();
    test::Move(frame, 30, 40); // far outside the popup
    test::Release();
    ASSERT_TRUE(popup);
    EXPECT_EQ(frame.Count(WM_CAPTURECHANGED), 1);
    EXPECT_EQ(frame.Count(WM_LBUTTONUP), 0);
    ASSERT_EQ(popup->Count(WM_LBUTTONUP), 1);
    // On the screen the mouse is at 130 plus the frame's border, and the popup begins at 500, so x
    // is about -360. Read without its sign it would be a large positive number.
    EXPECT_LT(PointOf(popup->Last(WM_MOUSEMOVE)).x, -300) << "negative coordinates with 16 bits";
    EXPECT_EQ(popup->Count(WM_NCHITTEST), 0) << "who has captured the mouse isn't asked";
    EXPECT_EQ(GetActiveWindow(), frame);
    ReleaseCapture();
}

// A dialog appears while something behind it is dragged.
TEST(InputTest, AChildOfADisabledWindowLetsTheMouseGo)
{
    TestWindow frame;
    TestWindow child(CHILD, {10, 10, 60, 60}, frame);
    TestWindow popup(WS_POPUP, RECT{500, 500, 600, 600}, frame);
    // Disabling a window also shuts out its children, so the child loses the mouse. The popup is
    // only owned by the frame, takes input of its own and keeps it.
    for (HWND each : {HWND(child), HWND(popup)}) {
        SetCapture(each);
        EnableWindow(frame, FALSE);
        EXPECT_EQ(GetCapture(), each == popup ? each : nullptr);
        EnableWindow(frame, TRUE);
    }
    EXPECT_EQ(child.Count(WM_CANCELMODE), 1);
    ReleaseCapture();
}

TEST(InputTest, LeavingIsToldOnceAndOnlyWhenAskedFor)
{
    TestWindow frame;
    TestWindow child(CHILD, {10, 10, 60, 60}, frame);
    child.on[WM_MOUSEMOVE] = [](HWND window, WPARAM, LPARAM) -> LRESULT {
        // Each move asks anew, as a request is used up once its message has come.
        TRACKMOUSEEVENT track{sizeof(track), TME_LEAVE | TME_HOVER, window, HOVER_DEFAULT};
        TrackMouseEvent(&track);
        return 0;
    };
    test::Move(child, 5, 5);
    // The default hover time is 400 ms: nothing after 300, one message after 500 in all.
    test::Pass(300);
    EXPECT_EQ(child.Count(WM_MOUSEHOVER), 0);
    test::Pass(200);
    EXPECT_EQ(child.Count(WM_MOUSEHOVER), 1);
    test::Move(frame, 100, 100);
    // A second move outside mustn't bring a second WM_MOUSELEAVE, since nobody has asked again.
    test::Move(frame, 110, 100);
    EXPECT_EQ(child.Count(WM_MOUSELEAVE), 1);
    test::Move(child, 5, 5);
    test::Move(nullptr, 1500, 900); // where no window of ours is
    EXPECT_EQ(child.Count(WM_MOUSELEAVE), 2);
}

TEST(InputTest, WhatAppearsUnderARestingMouseLightsUp)
{
    TestWindow frame(FRAME, {100, 100, 500, 400});
    auto menu = std::make_unique<TestWindow>(WS_POPUP, RECT{150, 150, 250, 250}, frame, WS_EX_TOOLWINDOW);
    test::Move(frame, 80, 80);
    frame.records.clear();
    // The mouse rests at (80, 80) of the frame, where the menu appears. Though it doesn't move,
    // the menu must get a WM_MOUSEMOVE, or nothing in it would light up until the next real move.
    ShowWindow(*menu, SW_SHOWNOACTIVATE);
    test::Settle();
    EXPECT_EQ(menu->Count(WM_MOUSEMOVE), 1);
    // Once the menu is destroyed, the frame is under the mouse again and gets its move the same
    // way.
    menu.reset();
    test::Settle();
    EXPECT_EQ(frame.Count(WM_MOUSEMOVE), 1);
    // The frame shifts by one pixel beneath the mouse, but the window there doesn't change, so the
    // count stays at 1.
    SetWindowPos(frame, nullptr, 101, 101, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    test::Settle();
    EXPECT_EQ(frame.Count(WM_MOUSEMOVE), 1) << "still the same window";
}

TEST(InputTest, WheelStepsAreGatheredToNotches)
{
    TestWindow frame;
    test::Move(frame, 50, 50);
    // Steps of 30 add up to 30, 60, 90 and 120; the fourth fills a notch and sends the message.
    // The fifth leaves 30 over.
    for (int step = 0; step < 5; ++step) {
        Memory().TurnWheel(30);
        test::Settle();
    }
    ASSERT_EQ(frame.Count(WM_MOUSEWHEEL), 1);
    EXPECT_EQ(SHORT(HIWORD(frame.Last(WM_MOUSEWHEEL)->wParam)), WHEEL_DELTA);
    // The 30 left over mustn't count against the other direction: 30 - 240 = -210 would hold only
    // one whole notch instead of two.
    Memory().TurnWheel(-240);
    test::Settle();
    EXPECT_EQ(SHORT(HIWORD(frame.Last(WM_MOUSEWHEEL)->wParam)), -2 * WHEEL_DELTA);
}

TEST(InputTest, ContextMenusAreAskedForByMouseAndKeys)
{
    TestWindow frame;
    TestWindow child(CHILD, {10, 10, 60, 60}, frame);
    // The child doesn't handle the request, so it goes up to the frame. Its wParam still names the
    // child, and its point is in screen coordinates.
    test::Click(child, 5, 5, VK_RBUTTON);
    POINT point{5, 5};
    ClientToScreen(child, &point);
    ASSERT_EQ(frame.Count(WM_CONTEXTMENU), 1);
    EXPECT_EQ(frame.Last(WM_CONTEXTMENU)->wParam, reinterpret_cast<WPARAM>(HWND(child)));
    EXPECT_EQ(PointOf(frame.Last(WM_CONTEXTMENU)).x, point.x);
    SetFocus(child);
    test::Key({VK_SHIFT, VK_F10});
    // Asked for by keys there is no mouse position, which lParam tells with -1.
    EXPECT_EQ(child.Last(WM_CONTEXTMENU)->lParam, -1);
    test::Key(VK_APPS);
    // One by the mouse, one by Shift+F10 and one by the menu key.
    EXPECT_EQ(child.Count(WM_CONTEXTMENU), 3);
}

// --- Keys

TEST(InputTest, KeysComeWithTheirCharacters)
{
    TestWindow window;
    test::Type(u"aB\r\b\t");
    test::Key(VK_ESCAPE);
    // Ctrl with a letter gives the letter's number in the alphabet, so C becomes 0x03.
    test::Key({VK_CONTROL, 'C'});
    std::u16string text;
    for (const auto& record : window.records)
        if (record.message == WM_CHAR)
            text += WCHAR(record.wParam);
    EXPECT_EQ(text, u"aB\r\b\t\x1B\x03");
}

TEST(InputTest, AltMakesSystemKeys)
{
    TestWindow window;
    // Answers the command itself, as the default would open the menu and wait there for input.
    window.on[WM_SYSCOMMAND] = [](HWND, WPARAM, LPARAM) -> LRESULT { return 0; };
    test::Key({VK_MENU, 'X'});
    const auto* key = window.Last(WM_SYSKEYDOWN);
    ASSERT_TRUE(key);
    EXPECT_EQ(key->wParam, WPARAM('X'));
    // Bit 29 says that Alt is down, bit 30 that the key was down before, which it wasn't.
    EXPECT_TRUE(key->lParam & 1 << 29);
    EXPECT_FALSE(key->lParam & 1 << 30);
    // The key message carries the key code, a capital letter at all times; the character is small
    // because Shift is up.
    EXPECT_EQ(window.Last(WM_SYSCHAR)->wParam, WPARAM('x'));
    EXPECT_EQ(window.Count(WM_KEYDOWN), 0);
    window.records.clear();
    test::Key(VK_MENU);
    EXPECT_EQ(window.Last(WM_SYSCOMMAND)->wParam, WPARAM(SC_KEYMENU)) << "Alt alone opens the menu";
    window.records.clear();
    test::HoldKey(VK_MENU);
    // The desktop changes the window while Alt is down, so Alt was meant for the desktop and its
    // release mustn't open the menu.
    Memory().ShowWindow(Memory().TopWindow().id, platform::host::ShowState::Maximized);
    test::Settle();
    test::ReleaseKey(VK_MENU);
    EXPECT_EQ(window.Count(WM_SYSCOMMAND), 0) << "with Alt and the mouse the desktop moves and sizes windows";
    window.records.clear();
    test::Key({VK_CONTROL, 'X'});
    EXPECT_EQ(window.Count(WM_SYSKEYDOWN), 0);
}

TEST(InputTest, ALostReleaseIsMadeUpFor)
{
    TestWindow window;
    test::HoldKey(VK_MENU);
    Memory().LoseKey(VK_MENU); // the window manager had the keyboard
    // Nobody has told that Alt came up. The next key reaches the window without Alt, so it must
    // arrive as a plain key with its character, and Alt must count as released from then on.
    test::Key('A');
    EXPECT_EQ(window.Count(WM_SYSKEYDOWN), 1) << "Alt itself";
    EXPECT_EQ(window.Count(WM_CHAR), 1);
    EXPECT_GE(GetKeyState(VK_MENU), 0);
}

TEST(InputTest, AHeldKeyIsPressedAgainAndAgain)
{
    TestWindow window;
    // Held three times without a release between, as a keyboard repeats. Bit 30 tells the first
    // press from the others, and a single WM_KEYUP ends them all.
    for (int i = 0; i < 3; ++i)
        test::HoldKey('A');
    test::ReleaseKey('A');
    std::vector<bool> repeats;
    for (const TestWindow::Record& record : window.records) {
        if (record.message == WM_KEYDOWN)
            repeats.push_back(record.lParam >> 30 & 1);
    }
    EXPECT_EQ(repeats, (std::vector{false, true, true}));
    EXPECT_EQ(window.Count(WM_KEYUP), 1);
}

TEST(InputTest, F1AsksTheInnermostWindowThatKnowsForHelp)
{
    TestWindow frame;
    // For a child window the menu argument carries its control id, here the 5 that WM_HELP
    // reports.
    HWND list = CreateWindowExW(0, u"ListBox", u"", WS_CHILD | WS_VISIBLE, 10, 10, 80, 80, frame,
                                reinterpret_cast<HMENU>(5), nullptr, nullptr);
    SetFocus(list);
    frame.on[WM_HELP] = [&](HWND, WPARAM, LPARAM lParam) -> LRESULT {
        auto& info = *reinterpret_cast<const HELPINFO*>(lParam);
        EXPECT_EQ(info.hItemHandle, list);
        EXPECT_EQ(info.iCtrlId, 5);
        return TRUE;
    };
    // The key goes to the list, which has no answer. The request then climbs to the frame but
    // still describes the list.
    test::Key(VK_F1);
    EXPECT_EQ(frame.Count(WM_HELP), 1);
}

TEST(InputTest, AltF4ClosesTheFrame)
{
    TestWindow frame;
    TestWindow child(CHILD, {10, 10, 60, 60}, frame);
    SetFocus(child);
    // The keys go to the child that has the focus, but what closes is the top-level window around
    // it.
    test::Key({VK_MENU, VK_F4});
    EXPECT_FALSE(IsWindow(frame));
}

TEST(InputTest, TheStateOfKeysBelongsToTheMessage)
{
    TestWindow window;
    int seen = 0;
    window.on[WM_KEYDOWN] = [&](HWND, WPARAM key, LPARAM) -> LRESULT {
        // Packs two answers into one number: 1 if GetKeyState sees Shift down, 2 if
        // GetAsyncKeyState does.
        if (key == 'A')
            seen = (GetKeyState(VK_SHIFT) < 0) + 2 * (GetAsyncKeyState(VK_SHIFT) < 0);
        return 0;
    };
    // Both keys are up again when the message is read.
    Memory().PressKey(VK_SHIFT);
    Memory().PressKey('A');
    Memory().ReleaseKey('A');
    Memory().ReleaseKey(VK_SHIFT);
    test::Settle();
    // Only GetKeyState reports Shift, as it goes by the messages read so far. GetAsyncKeyState
    // tells how the key is at this moment, and it is up already.
    EXPECT_EQ(seen, 1);
    EXPECT_GE(GetKeyState(VK_SHIFT), 0);
}

TEST(InputTest, KeysHaveEnglishNames)
{
    struct {
        UINT key;
        LONG flags;
        const WCHAR* name;
    } constexpr CASES[] = {{'A', 0, u"A"},           {VK_F5, 0, u"F5"},      {VK_DELETE, 1 << 24, u"Delete"},
                           {VK_CONTROL, 0, u"Ctrl"}, {VK_OEM_PLUS, 0, u"="}, {VK_PRIOR, 1 << 24, u"Page Up"}};
    for (auto& each : CASES) {
        WCHAR name[40];
        LONG scanCode = LONG(MapVirtualKeyW(each.key, MAPVK_VK_TO_VSC));
        // Built like the lParam of a key message: the repeat count below, the scan code from bit
        // 16 and the extended flag at bit 24. That flag tells Delete and Page Up from the keys of
        // the number pad that share their scan codes.
        GetKeyNameTextW(scanCode << 16 | each.flags | 1, name, 40);
        EXPECT_EQ(std::u16string(name), each.name);
    }
}

TEST(InputTest, GermanKeysHaveTheNamesThatStandOnThem)
{
    auto& layout = const_cast<platform::host::Keyboard&>(Memory().Keys());
    // With ß on key 12 the layout is taken for a German one, and Ctrl gets its German name.
    layout.SetTexts({{12, {u'\u00DF', u'?'}}});
    WCHAR name[40];
    GetKeyNameTextW(LONG(MapVirtualKeyW(VK_CONTROL, MAPVK_VK_TO_VSC)) << 16 | 1, name, 40);
    EXPECT_EQ(std::u16string(name), u"Strg");
    // The keyboard belongs to the desktop and outlives this test, so the key gets its old
    // characters back.
    layout.SetTexts({{12, {u'-', u'_'}}});
}

// --- Focus and activation

TEST(InputTest, TheFocusLeavesADyingWindowBeforeItIsDestroyed)
{
    TestWindow frame;
    TestWindow edit(CHILD, {10, 10, 60, 60}, frame);
    SetFocus(edit);
    std::vector<std::string> events;
    // Makes a handler that writes down its name and returns the answer. The name is copied into
    // it, since the parameter is gone by the time a message comes; the list is shared by
    // reference.
    auto note = [&](std::string name, LRESULT answer = 0) {
        return [&events, name, answer](HWND, WPARAM, LPARAM) {
            events.push_back(name);
            return answer;
        };
    };
    edit.on[WM_KILLFOCUS] = note("edit loses");
    edit.on[WM_DESTROY] = note("edit dies");
    frame.on[WM_SETFOCUS] = note("frame gets");
    DestroyWindow(edit);
    // The focus has to move while the window still exists, so that its WM_KILLFOCUS handler can
    // use it; WM_DESTROY comes after both.
    EXPECT_EQ(events, (std::vector<std::string>{"edit loses", "frame gets", "edit dies"}));
    EXPECT_EQ(GetFocus(), frame);
}

TEST(InputTest, AFrameKeepsTheActivationUnderItsMenus)
{
    TestWindow frame;
    TestWindow menu(WS_POPUP, {200, 200, 300, 300}, frame, WS_EX_TOOLWINDOW);
    // With this answer the press is delivered but doesn't activate the menu, so the frame keeps
    // looking active and keeps the keys.
    menu.on[WM_MOUSEACTIVATE] = [](HWND, WPARAM, LPARAM) -> LRESULT { return MA_NOACTIVATE; };
    ShowWindow(menu, SW_SHOWNOACTIVATE);
    frame.records.clear();
    test::Click(menu, 10, 10);
    EXPECT_EQ(menu.Count(WM_LBUTTONDOWN), 1);
    EXPECT_EQ(GetActiveWindow(), frame);
    EXPECT_EQ(frame.Count(WM_ACTIVATE), 0);
    test::Key('A');
    EXPECT_EQ(frame.Count(WM_KEYDOWN), 1) << "keys reach the menu through the frame";
}

TEST(InputTest, ClicksElsewhereEndTheApplicationsTurn)
{
    TestWindow frame;
    TestWindow child(CHILD, {10, 10, 60, 60}, frame);
    SetFocus(child);
    frame.records.clear();
    Memory().SwitchToOtherProgram();
    test::Settle();
    // The caption changes first, then the window is told, then the application. Afterwards neither
    // focus nor foreground window is left here.
    EXPECT_EQ(frame.Order({WM_NCACTIVATE, WM_ACTIVATE, WM_ACTIVATEAPP}),
              (std::vector<UINT>{WM_NCACTIVATE, WM_ACTIVATE, WM_ACTIVATEAPP}));
    EXPECT_EQ(GetFocus(), nullptr);
    EXPECT_EQ(GetForegroundWindow(), nullptr);
    // A click brings everything back; the 1 in WM_ACTIVATEAPP means that the application's turn
    // begins.
    test::Click(frame, 200, 200);
    EXPECT_EQ(frame.Last(WM_ACTIVATEAPP)->wParam, 1u);
    EXPECT_EQ(GetActiveWindow(), frame);
}

TEST(InputTest, WhatIsDraggedGivesUpAsAnotherProgramComesToTheFront)
{
    TestWindow frame;
    SetCapture(frame);
    Memory().SwitchToOtherProgram();
    test::Settle();
    // The window is told to give up, and the capture is gone as well, or it would wait for a
    // release that the other program gets.
    EXPECT_EQ(frame.Count(WM_CANCELMODE), 1);
    EXPECT_EQ(GetCapture(), nullptr);
}

// The desktop tells nothing of the button that comes up then.
TEST(InputTest, WhatIsDraggedGivesUpAsItsWindowIsMinimized)
{
    TestWindow frame, next;
    TestWindow child(CHILD, {10, 10, 60, 60}, frame);
    SetCapture(child);
    ShowWindow(frame, SW_MINIMIZE);
    EXPECT_EQ(child.Count(WM_CANCELMODE), 1);
    EXPECT_EQ(GetCapture(), nullptr);

    ShowWindow(frame, SW_RESTORE);
    // An owned popup keeps the mouse when its owner is disabled, but it is hidden together with a
    // minimized owner and so must let go.
    TestWindow pane(WS_POPUP | WS_VISIBLE, {50, 50, 150, 150}, frame); // which floats
    SetCapture(pane);
    ShowWindow(frame, SW_MINIMIZE);
    EXPECT_EQ(GetCapture(), nullptr);
}

// As a field does that refuses its text.
TEST(InputTest, AWindowThatWantsItsFocusBackLeavesItToAnotherProgram)
{
    TestWindow frame;
    TestWindow field(CHILD, {10, 10, 60, 60}, frame);
    SetFocus(field);
    field.on[WM_KILLFOCUS] = [](HWND window, WPARAM, LPARAM) {
        // Takes the focus back in the middle of losing it. Within the application this is allowed,
        // but it mustn't fetch the front back from the other program.
        SetFocus(window);
        return 0;
    };
    Memory().SwitchToOtherProgram();
    test::Settle();
    // Zero means that the desktop has none of these windows active.
    EXPECT_EQ(Memory().ActiveWindow(), 0u);
    EXPECT_EQ(GetForegroundWindow(), nullptr);
    test::Click(frame, 200, 200);
    EXPECT_EQ(GetFocus(), field) << "it is where the user goes on";

    field.on.clear();
    // Has no owner, so the field its handler turns to is in a wholly separate top-level window.
    TestWindow calendar(WS_POPUP | WS_VISIBLE, {600, 100, 700, 200});
    calendar.on[WM_KILLFOCUS] = [&](HWND, WPARAM, LPARAM) {
        SetFocus(field);
        return 0;
    };
    SetFocus(calendar);
    Memory().SwitchToOtherProgram();
    test::Settle();
    EXPECT_EQ(Memory().ActiveWindow(), 0u) << "though it belongs to another window";
    // This time outside of any focus message: even a plain SetFocus doesn't bring the application
    // to the front while the user is elsewhere.
    SetFocus(field);
    EXPECT_EQ(Memory().ActiveWindow(), 0u) << "as a palette does that closes by a posted message";
}

TEST(InputTest, WhatOpensWhileTheUserWorksInAnotherProgramWaitsForHim)
{
    TestWindow frame;
    Memory().SwitchToOtherProgram();
    test::Pass(3000);
    TestWindow question(WS_POPUP | WS_CAPTION, {150, 150, 350, 300}, frame);
    TestWindow field(CHILD, {10, 10, 60, 60}, question);
    SetFocus(field);
    // Together with the question above it, this is how a modal dialog disables its owner.
    EnableWindow(frame, FALSE);
    ShowWindow(question, SW_SHOW);
    // Showing, focusing and asking for the foreground all happen while another program is in
    // front, and none of them may take the keys away from it.
    SetForegroundWindow(question);
    test::Settle();
    EXPECT_EQ(Memory().ActiveWindow(), 0u);
    EXPECT_EQ(GetForegroundWindow(), nullptr);
    EXPECT_EQ(question.Count(WM_NCACTIVATE), 0) << "nothing looks active that doesn't get the keys";

    // The frame is disabled, so the click leads to the question, and the focus goes to the field
    // chosen while nobody was looking.
    test::Click(frame, 390, 10);
    EXPECT_EQ(GetForegroundWindow(), question);
    EXPECT_EQ(GetFocus(), field);

    Memory().SwitchToOtherProgram();
    // The desktop knows windows by its own ids, so the frame's is looked up. As the frame is
    // disabled, the wish to close it must bring the question forward instead of sending WM_CLOSE.
    Memory().CloseWindowFromOutside(platform::WindowOf(frame)->top->id);
    test::Settle();
    EXPECT_EQ(GetForegroundWindow(), question) << "who wants to close the program sees why it stays";
    EXPECT_EQ(frame.Count(WM_CLOSE), 0);
}

TEST(InputTest, ADisabledFrameSendsTheUserToItsDialog)
{
    TestWindow frame(FRAME, {100, 100, 500, 400});
    TestWindow other(DIALOG, {600, 200, 800, 400}, frame);
    TestWindow dialog(DIALOG, {600, 100, 800, 300}, frame);
    for (TestWindow* each : {&frame, &other})
        EnableWindow(*each, FALSE);
    for (TestWindow* each : {&frame, &other}) {
        // For other, y = 150 lies at 350 or lower on the screen, beneath the dialog that ends at
        // 300, so the click really meets the disabled window. Neither may see the press; the one
        // dialog still enabled becomes active.
        test::Click(*each, 20, 150);
        EXPECT_EQ(each->Count(WM_LBUTTONDOWN), 0);
        EXPECT_EQ(GetActiveWindow(), dialog);
        EXPECT_EQ(Memory().TopWindow().rect.top, 100) << "the desktop shows it, too";
    }
    // One beep for each of the two refused clicks.
    EXPECT_EQ(Memory().Beeps(), 2);
    // Enabled before the dialog is destroyed, as a disabled owner couldn't take over the
    // activation.
    EnableWindow(frame, TRUE);
    DestroyWindow(dialog);
    test::Settle();
    EXPECT_EQ(GetActiveWindow(), frame) << "the owner goes on";
}

TEST(InputTest, ADisabledFrameSendsTheUserToTheDialogOfAnotherOne)
{
    TestWindow frame(FRAME, {100, 100, 300, 300}), asking(FRAME, {100, 400, 300, 600});
    TestWindow question(DIALOG, {400, 400, 600, 600}, asking);
    // Enabled but no dialog, so it could be used at once, yet it isn't what the disabled frames
    // wait for.
    TestWindow help(FRAME, {400, 100, 600, 300});
    for (TestWindow* each : {&frame, &asking})
        EnableWindow(*each, FALSE);
    test::Pass(1000); // the desktop has answered all
    // This frame has no dialog of its own. The question that belongs to asking is what blocks
    // both, so it is the one to show.
    test::Click(frame, 20, 150);
    EXPECT_EQ(GetActiveWindow(), question) << "and not to what can still be used";
    for (TestWindow* each : {&frame, &asking})
        EnableWindow(*each, TRUE);
}

}
