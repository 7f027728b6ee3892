// What people expect of every program of their desktop.
#include "platform/host/MemoryDesktop.h"
#include "support/Support.h"

#include <gmock/gmock.h>

using platform::host::EventType;
using platform::host::Memory;
using platform::host::ShowState;
using platform::host::WindowKind;
using test::TestWindow;

namespace
{

// Finds the desktop's side of a window by its left edge, so the tests give their windows different
// ones. Hidden windows are passed over, and without a match the result is an empty state, whose
// values then fail the comparison. The tests call it anew after each change.
const platform::host::MemoryDesktop::WindowState& NativeAt(LONG left)
{
    static const platform::host::MemoryDesktop::WindowState none;
    for (const auto& window : Memory().Windows())
        if (window.rect.left == left && window.state != ShowState::Hidden)
            return window;
    return none;
}

// The fields are children at the left edge, so they go away with the parent and tests need not
// destroy them.
HWND CreateEdit(HWND parent, int top, LPCWSTR text, DWORD style = 0)
{
    return CreateWindowExW(0, u"Edit", text, WS_CHILD | WS_VISIBLE | style, 0, top, 200, 24, parent, nullptr, nullptr,
                           nullptr);
}

std::u16string TextOf(HWND window)
{
    char16_t text[100]{};
    GetWindowTextW(window, text, 100);
    return text;
}

TEST(DesktopHabitsTest, TheMiddleButtonPastesWhatIsSelected)
{
    TestWindow frame;
    HWND from = CreateEdit(frame, 0, u"one two"), to = CreateEdit(frame, 50, u"");
    HWND secret = CreateEdit(frame, 100, u"1234", ES_PASSWORD), fixed = CreateEdit(frame, 150, u"x", ES_READONLY);
    SetFocus(from);
    test::Key(VK_HOME);
    // Selects up to the start of the next word, so the space behind "one" belongs to it.
    test::Key({VK_SHIFT, VK_CONTROL, VK_RIGHT});
    test::Click(to, 5, 5, VK_MBUTTON);
    EXPECT_EQ(TextOf(to), u"one ");
    EXPECT_EQ(GetFocus(), to);
    test::Click(fixed, 5, 5, VK_MBUTTON);
    EXPECT_EQ(TextOf(fixed), u"x");

    // Selects the password, which must not replace what the middle button pastes. The click at 199
    // lies behind the text, so the earlier selection is added at the end.
    test::DoubleClick(secret, 5, 5);
    test::Click(to, 199, 5, VK_MBUTTON);
    EXPECT_EQ(TextOf(to), u"one one ") << "nobody gets at a password";
}

TEST(DesktopHabitsTest, TheWheelScrollsSideways)
{
    TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE | WS_HSCROLL);
    TestWindow child(WS_CHILD | WS_VISIBLE, {0, 0, 100, 100}, frame);
    // A range of 0 to 99 with a page of 10 leaves room to scroll; without that the wheel would
    // have nothing to move.
    SCROLLINFO info{sizeof(info), SIF_RANGE | SIF_PAGE, 0, 99, 10, 0, 0};
    SetScrollInfo(frame, SB_HORZ, &info, FALSE);
    test::Move(child, 50, 50);
    Memory().TurnWheel(WHEEL_DELTA, true);
    test::Settle();
    // One notch is three lines, sent as separate messages. The child under the mouse has no bar,
    // so they go up to its parent.
    EXPECT_EQ(frame.Count(WM_HSCROLL), 3) << "the child has nothing to scroll";
    EXPECT_EQ(LOWORD(frame.Last(WM_HSCROLL)->wParam), SB_LINERIGHT);

    // Bars of their own work like those in the frame.
    HWND bar = CreateWindowExW(0, u"ScrollBar", nullptr, WS_CHILD | WS_VISIBLE | SBS_HORZ, 0, 80, 100, 20, child,
                               nullptr, nullptr, nullptr);
    // The mouse is over the child and not over the bar, yet the child now gets the messages
    // itself. lParam names the bar, as it does when a user works it.
    SetScrollInfo(bar, SB_CTL, &info, FALSE);
    Memory().TurnWheel(-WHEEL_DELTA, true);
    test::Settle();
    ASSERT_EQ(child.Count(WM_HSCROLL), 3);
    EXPECT_EQ(child.Last(WM_HSCROLL)->lParam, LPARAM(bar));
    EXPECT_EQ(LOWORD(child.Last(WM_HSCROLL)->wParam), SB_LINELEFT);
}

TEST(DesktopHabitsTest, DialogsWithoutACaptionArentMenus)
{
    TestWindow frame;
    // By its style alone this would pass for a menu; the dialog class has to decide.
    HWND dialog = CreateWindowExW(0, u"#32770", nullptr, WS_POPUP | WS_BORDER | WS_VISIBLE, 620, 100, 80, 100, frame,
                                  nullptr, nullptr, nullptr);
    EXPECT_EQ(NativeAt(620).options.kind, WindowKind::Dialog) << "what it asks would lie below it";
    DestroyWindow(dialog);
}

TEST(DesktopHabitsTest, FloatingPanesArentMenus)
{
    constexpr DWORD FollowsActivation = 0x0100;
    TestWindow frame;
    // Pane and menu differ in this one style bit, which must make the first a tool window and
    // leave the second a popup.
    TestWindow pane(WS_POPUP | WS_VISIBLE | FollowsActivation, {620, 100, 700, 200}, frame);
    TestWindow menu(WS_POPUP | WS_VISIBLE, {740, 100, 800, 200}, frame);
    EXPECT_EQ(NativeAt(620).options.kind, WindowKind::Tool);
    EXPECT_EQ(NativeAt(740).options.kind, WindowKind::Popup);
    EXPECT_EQ(NativeAt(620).options.owner, NativeAt(100).id);
    test::Click(pane, 5, 5);
    EXPECT_EQ(GetActiveWindow(), pane);
    // The two sides disagree on purpose: the program sees the pane as active, while the desktop
    // keeps the frame active.
    EXPECT_EQ(Memory().ActiveWindow(), NativeAt(100).id) << "the frame has the keyboard for it";

    test::HoldKey(VK_MENU); // the desktop takes F4
    // The desktop knows only the frame, so it asks that one to close. While Alt is held, the
    // request has to go on to the window that the program sees as active.
    Memory().Enqueue({.type = EventType::CloseRequested, .window = NativeAt(100).id});
    test::Settle();
    test::ReleaseKey(VK_MENU);
    EXPECT_EQ(pane.Count(WM_CLOSE), 1);
    EXPECT_EQ(frame.Count(WM_CLOSE), 0);
    // The desktop keeps F4 for itself, so the program sees Alt go down and up with nothing
    // between, which would usually open the menu.
    EXPECT_EQ(frame.Count(WM_SYSCOMMAND), 0) << "and Alt opens no menu";

    // This window has no owner, unlike the pane, but the request must find its way to it as well.
    TestWindow alert(WS_POPUP | WS_VISIBLE, {820, 100, 900, 200}, nullptr, WS_EX_TOOLWINDOW | WS_EX_TOPMOST);
    test::Click(alert, 5, 5);
    test::HoldKey(VK_MENU);
    Memory().Enqueue({.type = EventType::CloseRequested, .window = NativeAt(100).id});
    test::Settle();
    test::ReleaseKey(VK_MENU);
    EXPECT_EQ(alert.Count(WM_CLOSE), 1);
    EXPECT_EQ(frame.Count(WM_CLOSE), 0);
}

TEST(DesktopHabitsTest, WindowsThatAreShownTogetherLeaveTheFocusToTheLast)
{
    constexpr DWORD style = WS_OVERLAPPEDWINDOW | WS_VISIBLE;
    TestWindow first(style, {100, 100, 200, 200}), second(style, {300, 100, 400, 200});
    TestWindow last(style, {500, 100, 600, 200});
    const auto idOfLast = NativeAt(500).id;
    // The desktop gives it to each as that one appears.
    for (auto id : {idOfLast, NativeAt(100).id, NativeAt(300).id, idOfLast})
        Memory().Enqueue({.type = EventType::Activated, .window = id});
    test::Settle();
    EXPECT_EQ(GetActiveWindow(), last);
    // Two messages came while the windows were created; a third or fourth would mean that a late
    // report was passed on.
    EXPECT_EQ(first.Count(WM_ACTIVATE), 2) << "as it came, and as the second one did";
}

TEST(DesktopHabitsTest, AWindowThatTakesTheFocusAsItClosesLeavesItToTheNextOne)
{
    constexpr DWORD style = WS_OVERLAPPEDWINDOW | WS_VISIBLE;
    TestWindow first(style, {100, 100, 200, 200}), closing(style, {300, 100, 400, 200});
    // The closing window takes the focus when it is already being destroyed. That must not keep
    // the focus from the window that the desktop activates next.
    closing.on[WM_DESTROY] = [](HWND window, WPARAM, LPARAM) { return SetFocus(window) != nullptr; };
    DestroyWindow(closing);
    Memory().Enqueue({.type = EventType::Activated, .window = NativeAt(100).id});
    test::Settle();
    EXPECT_EQ(GetFocus(), first);
}

TEST(DesktopHabitsTest, AWindowThatClosesLeadsToWhereTheUserWasInTheNextOne)
{
    constexpr DWORD style = WS_OVERLAPPEDWINDOW | WS_VISIBLE;
    TestWindow frame(style, {100, 100, 200, 200});
    // It is above its owner, so a search from the top for the next window would find it first. The
    // frame has to win because it was active before.
    TestWindow palette(WS_POPUP | WS_VISIBLE, {120, 120, 150, 150}, frame); // lies over it
    SetActiveWindow(frame);
    TestWindow closing(style, {300, 100, 400, 200});
    SetActiveWindow(closing);
    DestroyWindow(closing);
    EXPECT_EQ(GetActiveWindow(), frame);
}

TEST(DesktopHabitsTest, WhatCantBeSizedHasOneSize)
{
    TestWindow frame;
    TestWindow dialog(WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_VISIBLE, {620, 100, 800, 250}, frame);
    // 0 means no limit, as this frame can be sized.
    EXPECT_EQ(NativeAt(100).limits.greatest.cx, 0);
    // Without a sizing border the limit is the width itself, 800 - 620 = 180. When the program
    // changes the size, the limits have to follow.
    EXPECT_EQ(NativeAt(620).limits.least.cx, 180);
    SetWindowPos(dialog, nullptr, 620, 100, 300, 200, SWP_NOZORDER);
    EXPECT_EQ(NativeAt(620).limits.greatest.cx, 300);
    EXPECT_EQ(NativeAt(620).limits.greatest.cy, 200);
}

TEST(DesktopHabitsTest, AMaximizedWindowGetsItsSizeBack)
{
    TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 120, 500, 420});
    auto id = NativeAt(100).id;
    // Each layout takes 400 ms on the test's clock, so time passes between the reports of size and
    // state. The two must still be seen as belonging together.
    frame.on[WM_SIZE] = [](HWND, WPARAM, LPARAM) -> LRESULT {
        platform::MoveClock(400); // a lot to lay out
        return 0;
    };
    // Some desktops tell the new size before the reason for it.
    Memory().Enqueue({.type = EventType::Sized, .window = id, .rect = {0, 0, 1920, 1080}});
    Memory().Enqueue({.type = EventType::StateChanged, .window = id, .state = ShowState::Maximized});
    test::Settle();
    ASSERT_TRUE(IsZoomed(frame));
    Memory().Enqueue({.type = EventType::StateChanged, .window = id, .state = ShowState::Normal});
    test::Settle();
    RECT rect{}, before{100, 120, 500, 420};
    GetWindowRect(frame, &rect);
    EXPECT_TRUE(EqualRect(&rect, &before)) << rect.right << " x " << rect.bottom;
}

TEST(DesktopHabitsTest, ARestoredWindowTakesTheSizeThatTheDesktopGivesItLater)
{
    TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 120, 500, 420});
    auto id = NativeAt(100).id;
    ShowWindow(frame, SW_MINIMIZE);
    test::Settle();
    ShowWindow(frame, SW_RESTORE);
    // Long enough that the size below no longer counts as part of the restoring. It is a new wish
    // of the desktop, such as half the screen, and must be taken.
    test::Pass(2000);
    RECT rect{}, half{0, 0, 960, 1080};
    Memory().Enqueue({.type = EventType::Sized, .window = id, .rect = half});
    test::Settle();
    GetWindowRect(frame, &rect);
    EXPECT_TRUE(EqualRect(&rect, &half)) << rect.right << " x " << rect.bottom;
}

TEST(DesktopHabitsTest, AMaximizedWindowFillsTheScreenWhenTheScaleChanges)
{
    platform::AnswersScope scope;
    platform::Answers().perMonitorDpi = true;
    const auto scale = [](int dpi) {
        Memory().SetScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1080}, true, u"Screen"}}, dpi);
        test::Settle();
    };
    const auto place = [](HWND window) {
        RECT rect{};
        GetWindowRect(window, &rect);
        return CRect(rect);
    };
    TestWindow window(WS_OVERLAPPEDWINDOW | WS_VISIBLE | WS_MAXIMIZE, {100, 100, 500, 400});
    const CRect before = place(window);
    scale(192);
    // Created at the new scale, so it shows where a maximized window belongs now. Comparing with
    // it spares the test from knowing the width of the border.
    const TestWindow fresh(WS_OVERLAPPEDWINDOW | WS_VISIBLE | WS_MAXIMIZE, {100, 100, 500, 400});
    EXPECT_EQ(place(window), place(fresh));
    // Also puts back the scale of the shared desktop for the tests that follow.
    scale(96);
    EXPECT_EQ(place(window), before);
}

TEST(DesktopHabitsTest, AWindowThatTheDesktopShowsOnTheWholeScreenIsNotMaximized)
{
    TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 120, 500, 420});
    auto id = NativeAt(100).id;
    // The state comes first here and the size second. On the way back it is the other way round,
    // and both orders must end at the old rectangle.
    Memory().Enqueue({.type = EventType::StateChanged, .window = id, .state = ShowState::FullScreen});
    Memory().Enqueue({.type = EventType::Sized, .window = id, .rect = {0, 0, 1920, 1080}});
    test::Settle();
    EXPECT_FALSE(IsZoomed(frame));
    // Here, too, some tell the size before the reason.
    Memory().Enqueue({.type = EventType::Sized, .window = id, .rect = {100, 120, 500, 420}});
    Memory().Enqueue({.type = EventType::StateChanged, .window = id, .state = ShowState::Normal});
    test::Settle();
    RECT rect{}, before{100, 120, 500, 420};
    GetWindowRect(frame, &rect);
    EXPECT_TRUE(EqualRect(&rect, &before)) << rect.right << " x " << rect.bottom;
    EXPECT_EQ(NativeAt(100).state, ShowState::Normal);
}

TEST(DesktopHabitsTest, AMinimizedWindowReturnsToTheWholeScreen)
{
    // The work area is 80 pixels shorter than the screen, so a window on the whole screen can be
    // told from a maximized one.
    Memory().SetScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1000}, true, u"Screen"}}, 96);
    for (DWORD maximized : {DWORD(0), DWORD(WS_MAXIMIZE)}) {
        TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE | maximized, {100, 120, 500, 420});
        // A maximized window is found at the left edge of the screen, and a normal one at its own.
        const auto id = NativeAt(maximized ? 0 : 100).id;
        Memory().Enqueue({.type = EventType::StateChanged, .window = id, .state = ShowState::FullScreen});
        Memory().Enqueue({.type = EventType::Sized, .window = id, .rect = {0, 0, 1920, 1080}});
        Memory().Enqueue({.type = EventType::StateChanged, .window = id, .state = ShowState::Minimized});
        test::Settle();
        EXPECT_TRUE(IsIconic(frame));
        // No size comes with this state, so the window has to find its way back to the whole
        // screen by itself.
        Memory().Enqueue({.type = EventType::StateChanged, .window = id, .state = ShowState::FullScreen});
        test::Settle();
        EXPECT_FALSE(IsIconic(frame));
        RECT rect{};
        GetWindowRect(frame, &rect);
        // The border of a maximized window may lie outside the screen, so larger is accepted. A
        // bottom of 1000 would mean it came back merely maximized.
        EXPECT_TRUE(rect.right >= 1920 && rect.bottom >= 1080) << rect.right << " x " << rect.bottom;
    }
    Memory().SetScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1080}, true, u"Screen"}}, 96);
    test::Settle();
}

TEST(DesktopHabitsTest, ARestoredWindowHasItsOwnPlaceAndNotTheDesktops)
{
    TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE | WS_MAXIMIZE, {100, 120, 500, 420});
    const auto id = NativeAt(0).id;
    Memory().Enqueue({.type = EventType::StateChanged, .window = id, .state = ShowState::Normal});
    // This size comes together with the change of state, with no time between them, so it is the
    // desktop's guess and gives way to the place the window was created with.
    Memory().Enqueue({.type = EventType::Sized, .window = id, .rect = {0, 0, 1000, 600}});
    test::Settle();
    RECT rect{}, own{100, 120, 500, 420};
    GetWindowRect(frame, &rect);
    EXPECT_TRUE(EqualRect(&rect, &own)) << rect.right << " x " << rect.bottom;
}

TEST(DesktopHabitsTest, AWindowThatBecomesSmallerLeavesTheWholeScreen)
{
    TestWindow window(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 500, 400});
    const auto id = NativeAt(100).id;
    // Some window managers give it to whatever fills the screen.
    SetWindowPos(window, nullptr, 0, 0, 1920, 1080, SWP_NOZORDER);
    Memory().Enqueue({.type = EventType::StateChanged, .window = id, .state = ShowState::FullScreen});
    test::Settle();
    SetWindowPos(window, nullptr, 100, 100, 400, 300, SWP_NOZORDER);
    EXPECT_EQ(NativeAt(100).state, ShowState::Normal);
}

TEST(DesktopHabitsTest, AWindowAsLargeAsTheScreenKeepsItsFrame)
{
    TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {0, 0, 1920, 1080});
    // The size alone isn't enough: a window with a caption stays normal, and only the popup
    // without a frame below takes the whole screen.
    EXPECT_EQ(NativeAt(0).state, ShowState::Normal);
    SetWindowLongPtrW(frame, GWL_STYLE, WS_POPUP | WS_VISIBLE);
    SetWindowPos(frame, nullptr, 0, 0, 1920, 1080, SWP_NOZORDER | SWP_FRAMECHANGED);
    EXPECT_EQ(NativeAt(0).state, ShowState::FullScreen);
}

TEST(DesktopHabitsTest, MouseAndCaretAreSetUpByTheUser)
{
    // A blink time of 0 says that the caret shouldn't blink, which GetCaretBlinkTime reports as
    // INFINITE.
    Memory().SetHabits({.doubleClickTime = 900, .caretBlinkTime = 0, .wheelLines = 7});
    EXPECT_EQ(GetDoubleClickTime(), 900u);
    EXPECT_EQ(GetCaretBlinkTime(), INFINITE);
    UINT lines = 0;
    SystemParametersInfoW(SPI_GETWHEELSCROLLLINES, 0, &lines, 0);
    EXPECT_EQ(lines, 7u);
}

}
