/*
 * Checks what windows go through: the messages of creating, showing, sizing and destroying them,
 * their stacking and owners, activation, placement and styles. A test acts through Win32 calls,
 * may put handlers into a TestWindow, and then compares the recorded messages, asks the windows
 * for their state or looks at the desktop that is kept in memory. Where work is still queued or
 * the desktop has yet to report, test::Settle() has to come before the check. One group of tests
 * repeats a fixed life of two windows and destroys one of them at a chosen message; the global
 * victim links that life with its window procedure.
 */
#include <algorithm>
#include <functional>

#include "platform/host/MemoryDesktop.h"
#include "platform/user/Window.h"
#include "support/Support.h"

using test::TestWindow;

namespace
{

// --- The order of messages

// Without what depends on the picture and on what was there before.
std::vector<UINT> Order(TestWindow& window)
{
    std::vector<UINT> order;
    for (const TestWindow::Record& record : window.records) {
        switch (record.message) {
        case WM_NCPAINT:
        case WM_ERASEBKGND:
        case WM_GETTEXT:
        case WM_GETTEXTLENGTH:
        case WM_ACTIVATEAPP: break;
        default: order.push_back(record.message);
        }
    }
    // Reading empties the records, so the next call returns only what has come since this one.
    window.records.clear();
    return order;
}

TEST(WindowsTest, FrameMessagesComeInTheirOrder)
{
    TestWindow window(WS_OVERLAPPEDWINDOW);
    // A hidden top-level window hears nothing of its size and place yet. WM_SIZE and WM_MOVE
    // follow when it is first shown.
    EXPECT_EQ(Order(window), (std::vector<UINT>{WM_NCCREATE, WM_NCCALCSIZE, WM_CREATE}));

    ShowWindow(window, SW_SHOW);
    // Activation is nested in the change of position: the activation and focus messages lie
    // between WM_WINDOWPOSCHANGING and WM_WINDOWPOSCHANGED.
    EXPECT_EQ(Order(window),
              (std::vector<UINT>{WM_SHOWWINDOW, WM_WINDOWPOSCHANGING, WM_WINDOWPOSCHANGING, WM_NCACTIVATE, WM_ACTIVATE,
                                 WM_SETFOCUS, WM_WINDOWPOSCHANGED, WM_SIZE, WM_MOVE}));
    // Painting is not part of ShowWindow here; WM_PAINT comes only when the queue runs.
    test::Settle();
    EXPECT_EQ(Order(window), (std::vector<UINT>{WM_PAINT}));

    SetWindowPos(window, nullptr, 50, 60, 300, 200, SWP_NOZORDER);
    EXPECT_EQ(Order(window), (std::vector<UINT>{WM_WINDOWPOSCHANGING, WM_GETMINMAXINFO, WM_NCCALCSIZE,
                                                WM_WINDOWPOSCHANGED, WM_MOVE, WM_SIZE}));
    SetWindowPos(window, nullptr, 50, 60, 300, 200, SWP_NOZORDER);
    // The window is still asked, since its handler might choose another place. Without a
    // difference WM_WINDOWPOSCHANGED and what follows from it are left out.
    EXPECT_EQ(Order(window), (std::vector<UINT>{WM_WINDOWPOSCHANGING, WM_GETMINMAXINFO})) << "nothing changed";

    ShowWindow(window, SW_MAXIMIZE);
    // Has to be read before Order(), which clears the records.
    EXPECT_EQ(window.Last(WM_SIZE)->wParam, WPARAM(SIZE_MAXIMIZED));
    EXPECT_EQ(Order(window), (std::vector<UINT>{WM_GETMINMAXINFO, WM_WINDOWPOSCHANGING, WM_GETMINMAXINFO, WM_NCCALCSIZE,
                                                WM_WINDOWPOSCHANGED, WM_MOVE, WM_SIZE}));
    test::Settle();
    // Throws away what maximizing and painting have left, so that the list below starts with the
    // destruction.
    Order(window);

    DestroyWindow(window);
    // The window is hidden first, then loses activation and focus, and only then gets WM_DESTROY.
    // WM_NCDESTROY is the last message of its life.
    EXPECT_EQ(Order(window), (std::vector<UINT>{WM_WINDOWPOSCHANGING, WM_WINDOWPOSCHANGED, WM_NCACTIVATE, WM_ACTIVATE,
                                                WM_KILLFOCUS, WM_DESTROY, WM_NCDESTROY}));
}

TEST(WindowsTest, ChildIsSizedBeforeItsParentHears)
{
    TestWindow parent;
    std::vector<std::string> events;
    parent.on[WM_PARENTNOTIFY] = [&](HWND, WPARAM wParam, LPARAM) -> LRESULT {
        // The low word of wParam tells the event, the high word would hold the child's id.
        events.push_back(LOWORD(wParam) == WM_CREATE ? "created" : "destroyed");
        return 0;
    };
    {
        TestWindow child(WS_CHILD, {10, 20, 110, 70}, parent);
        // Unlike a hidden top-level window, a child is told its size and place while it is being
        // created.
        EXPECT_EQ(Order(child), (std::vector<UINT>{WM_NCCREATE, WM_NCCALCSIZE, WM_CREATE, WM_SIZE, WM_MOVE}));
        child.on[WM_DESTROY] = [&](HWND, WPARAM, LPARAM) -> LRESULT {
            events.push_back("WM_DESTROY");
            return 0;
        };
        DestroyWindow(child);
    }
    // The parent hears of the destruction before the child gets its own WM_DESTROY.
    EXPECT_EQ(events, (std::vector<std::string>{"created", "destroyed", "WM_DESTROY"}));
}

// "One pixel larger and back" is how callers force a layout: neither step may get lost.
TEST(WindowsTest, SizesAreToldInsideTheCall)
{
    TestWindow window(WS_POPUP);
    window.records.clear();
    SetWindowPos(window, nullptr, 0, 0, 401, 300, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    SetWindowPos(window, nullptr, 0, 0, 400, 300, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    // Nothing runs the queue between the two calls, so both messages must have been sent inside
    // them and not merged into one.
    EXPECT_EQ(window.Count(WM_SIZE), 2);
}

TEST(WindowsTest, FrameChangeAloneAsksForTheClientArea)
{
    TestWindow window(WS_POPUP | WS_VISIBLE);
    int caption = 10;
    window.on[WM_NCCALCSIZE] = [&](HWND, WPARAM, LPARAM lParam) -> LRESULT {
        // lParam points either to a RECT or to NCCALCSIZE_PARAMS, which begins with the same
        // rectangle, so this cast fits both forms.
        reinterpret_cast<RECT*>(lParam)->top += caption;
        return 0;
    };
    // Place, size, order and activation are all left alone. SWP_FRAMECHANGED is the only reason to
    // ask for the client area again.
    constexpr UINT FRAME = SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED;
    SetWindowPos(window, nullptr, 0, 0, 0, 0, FRAME);
    // The first call has put 10 rows of caption into force. The second finds 30, so a client area
    // kept from before would show up as a wrong height.
    caption = 30;
    window.records.clear();
    SetWindowPos(window, nullptr, 0, 0, 0, 0, FRAME);
    RECT client;
    GetClientRect(window, &client);
    // The window is 300 high, less 30 rows of caption.
    EXPECT_EQ(client.bottom, 270);
    EXPECT_EQ(window.Count(WM_NCPAINT), 1);
    // The window itself kept its size, but the client area shrank from 290 to 270 rows, and that
    // is what WM_SIZE reports.
    EXPECT_EQ(window.Count(WM_SIZE), 1);
}

TEST(WindowsTest, ChangingHandlerDecidesThePlace)
{
    TestWindow window(WS_POPUP);
    window.on[WM_WINDOWPOSCHANGING] = [](HWND, WPARAM, LPARAM lParam) -> LRESULT {
        auto& position = *reinterpret_cast<WINDOWPOS*>(lParam);
        // The handler may overrule the caller: max(10, 200) gives 200, and the width of 300
        // becomes 123, which puts the right edge at 323.
        position.x = std::max(position.x, 200);
        position.cx = 123;
        return 0;
    };
    MoveWindow(window, 10, 20, 300, 100, FALSE);
    RECT rect;
    GetWindowRect(window, &rect);
    EXPECT_EQ(rect.left, 200);
    EXPECT_EQ(rect.right, 323);
}

// --- Windows that die in their own handlers

// What a window lives through. It may be gone at every point.
void LiveThrough(HWND window, HWND child)
{
    // Nothing here checks whether the windows still live. After a death the remaining calls go on
    // with dead handles and have to cope with them.
    ShowWindow(window, SW_SHOW);
    test::Settle();
    SetWindowPos(window, nullptr, 50, 60, 300, 200, SWP_FRAMECHANGED);
    SetWindowTextW(window, u"other");
    SetFocus(child);
    ShowWindow(window, SW_MAXIMIZE);
    ShowWindow(window, SW_MINIMIZE);
    ShowWindow(window, SW_RESTORE);
    test::Click(window, 20, 20);
    test::DoubleClick(child, 5, 5);
    test::Drag(window, {40, -10}, {80, 30});
    test::Key(VK_RETURN);
    // RDW_UPDATENOW paints within the call, so windows can also die in the middle of being
    // painted.
    RedrawWindow(window, nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN);
    ScrollWindow(window, 5, 5, nullptr, nullptr);
    // For a moment the child is a top-level window, so it does not go down with the window if that
    // dies just then.
    SetParent(child, nullptr);
    SetParent(child, window);
    SetWindowLongPtrW(window, GWL_STYLE, GetWindowLongPtrW(window, GWL_STYLE) | WS_VSCROLL);
    HRGN region = CreateRectRgn(0, 0, 100, 100);
    // On success the system owns the region. On failure, as with a dead window, it still belongs
    // to the caller and would leak.
    if (!SetWindowRgn(window, region, TRUE))
        DeleteObject(region);
    EnableWindow(window, FALSE);
    EnableWindow(window, TRUE);
    SetCapture(window);
    ReleaseCapture();
    test::Settle();
    DestroyWindow(window);
}

// Shared by LiveAndDie and MortalProcedure, since a window procedure has no argument for it. It is
// set anew before each life.
struct Victim {
    // Both handles stay null until CreateWindowExW has returned, although messages arrive before
    // that.
    HWND window = nullptr;
    HWND child = nullptr;
    // Messages count from 0, so 0 means the very first one and -1 is never reached.
    int fatalMessage = -1; // counted over both windows
    int messages = 0;
    bool killsChild = false;
};
Victim victim;

// Counts each message and destroys a window in the midst of the chosen one; the others get the
// default treatment.
LRESULT CALLBACK MortalProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    // The count is raised before anything is destroyed. The messages that DestroyWindow sends
    // therefore have higher numbers, and the kill happens once in a life.
    if (victim.messages++ == victim.fatalMessage) {
        // While the first window is still being created its handle is unknown, so the receiver
        // itself is taken. A child that does not exist yet gives null, and nothing dies in that
        // run.
        HWND target = victim.killsChild ? victim.child : victim.window ? victim.window : window;
        DestroyWindow(target);
        // A dead receiver must not be handed to the default procedure. If it was the other window
        // that died, the message goes on as usual.
        if (!IsWindow(window))
            return 0;
    }
    return DefWindowProcW(window, message, wParam, lParam);
}

// Runs one whole life with a death at the given message and returns how many messages there were.
// With -1 nobody dies early, which gives the range of numbers to try.
int LiveAndDie(int fatalMessage, bool killsChild)
{
    // Static, because the class is registered once and then serves hundreds of lives.
    static const ATOM windowClass = [] {
        WNDCLASS description{};
        description.style = CS_DBLCLKS | CS_HREDRAW;
        description.lpfnWndProc = MortalProcedure;
        description.lpszClassName = u"Mortal";
        return RegisterClassW(&description);
    }();
    // Must come before the first CreateWindowExW, whose messages are counted already.
    victim = {nullptr, nullptr, fatalMessage, 0, killsChild};
    LPCWSTR name = MAKEINTRESOURCEW(windowClass);
    HWND window =
        CreateWindowExW(0, name, u"", WS_OVERLAPPEDWINDOW, 20, 20, 300, 200, nullptr, nullptr, nullptr, nullptr);
    victim.window = window;
    // The parent may be dead by now, in which case this call gets a dead handle too.
    HWND child = CreateWindowExW(WS_EX_CLIENTEDGE, name, u"", WS_CHILD | WS_VISIBLE | WS_HSCROLL, 10, 10, 100, 80,
                                 window, nullptr, nullptr, nullptr);
    victim.child = child;
    LiveThrough(window, child);
    EXPECT_FALSE(IsWindow(window)) << "message " << fatalMessage;
    DestroyWindow(child); // it survives if it was on its own just then
    // Focus, capture and activation must not point to a window that is gone.
    EXPECT_EQ(GetFocus(), nullptr);
    EXPECT_EQ(GetCapture(), nullptr);
    EXPECT_EQ(GetActiveWindow(), nullptr);
    return victim.messages;
}

TEST(WindowsTest, AWindowMayDieInAnyMessage)
{
    // Hundreds of maximized windows: on a small screen they cost little.
    const auto screens = platform::host::Memory().Screens();
    // The screen is 400 by 300, of which 290 rows are free for maximized windows.
    platform::host::Memory().SetScreens({{{0, 0, 400, 300}, {0, 0, 400, 290}, true, u"Small"}}, 96);
    test::Settle();
    // A life without an early death, just to learn the number of messages. The check after it
    // makes sure that the loop below has enough to try.
    int messages = LiveAndDie(-1, false);
    EXPECT_GT(messages, 150);
    // Each number is tried twice, once with the death of the window and once with that of the
    // child.
    for (int fatal = 0; fatal < messages; ++fatal) {
        LiveAndDie(fatal, false);
        LiveAndDie(fatal, true);
    }
    // The desktop is shared with the tests that follow, so they need the former screens back.
    platform::host::Memory().SetScreens(screens, 96);
    test::Settle();
    EXPECT_EQ(test::Left(), "");
}

TEST(WindowsTest, HandlesAreNeverUsedAgain)
{
    std::vector<HWND> seen;
    for (int count = 0; count < 50; ++count) {
        // Each window dies at the end of its round, so a handle that is given out again would
        // appear twice in the list.
        TestWindow window(WS_POPUP);
        seen.push_back(window);
    }
    // adjacent_find sees only neighbours, so equal handles have to be brought together first.
    std::ranges::sort(seen);
    EXPECT_EQ(std::ranges::adjacent_find(seen), seen.end());
    EXPECT_TRUE(std::ranges::none_of(seen, [](HWND window) { return IsWindow(window); }));
    EXPECT_FALSE(SetWindowTextW(seen[0], u"ghost"));
}

// --- Family

TEST(WindowsTest, ChildrenStandInTheOrderOfTheirCreation)
{
    TestWindow parent;
    TestWindow first(WS_CHILD, {}, parent), second(WS_CHILD, {}, parent), third(WS_CHILD, {}, parent);
    EXPECT_EQ(GetWindow(parent, GW_CHILD), first);
    EXPECT_EQ(GetWindow(second, GW_HWNDNEXT), third);
    SetWindowPos(third, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    // The second argument is the window to stand behind. The order goes from third, first, second
    // to third, second, first.
    SetWindowPos(first, second, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    EXPECT_EQ(GetTopWindow(parent), third);
    EXPECT_EQ(GetWindow(parent, GW_CHILD), third);
    EXPECT_EQ(GetWindow(third, GW_HWNDNEXT), second);
    EXPECT_EQ(GetWindow(second, GW_HWNDNEXT), first);
    SetWindowPos(third, HWND_BOTTOM, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    EXPECT_EQ(GetWindow(second, GW_HWNDLAST), third);
}

TEST(WindowsTest, TheDesktopStacksWindowsAsWeDo)
{
    TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 400, 300});
    TestWindow first(WS_POPUP | WS_VISIBLE, {120, 140, 220, 240}, frame, WS_EX_TOOLWINDOW);
    TestWindow second(WS_POPUP | WS_VISIBLE, {140, 160, 240, 260}, frame, WS_EX_TOOLWINDOW);
    // Takes the left edge of the last window in the normal state, as the list runs from the bottom
    // to the top. The edges 100, 120 and 140 tell the three windows apart.
    auto uppermost = [] {
        LONG left = 0;
        for (const auto& each : platform::host::Memory().Windows())
            if (each.state == platform::host::ShowState::Normal)
                left = each.rect.left;
        return left;
    };
    EXPECT_EQ(uppermost(), 140);
    SetWindowPos(first, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    EXPECT_EQ(uppermost(), 120);
    SetForegroundWindow(frame);
    EXPECT_NE(uppermost(), 100) << "owned windows stay above their owner";
    // The point lies in both popups, so our own order has to agree with the desktop's that the
    // first is above.
    EXPECT_EQ(WindowFromPoint({150, 170}), first);
}

TEST(WindowsTest, ADialogBringsItsFrameAlong)
{
    TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 400, 300});
    TestWindow dialog(WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_VISIBLE, {600, 100, 800, 200}, frame);
    // Covers exactly the same place as the frame, so the window found at (200, 200) tells which of
    // the two is above.
    TestWindow other(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 400, 300});
    EXPECT_EQ(WindowFromPoint({200, 200}), other);
    // The click goes to the dialog only, but its owner has to rise above the other window with it.
    test::Click(dialog, 20, 20);
    EXPECT_EQ(WindowFromPoint({200, 200}), frame) << "as the desktop shows them";
    SetForegroundWindow(other);
    TestWindow next(WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_VISIBLE, {600, 300, 800, 400}, frame);
    EXPECT_EQ(WindowFromPoint({200, 200}), frame) << "and it is above all others already when it appears";
}

TEST(WindowsTest, ABarThatTheWindowManagerDoesNotKnowIsHitWhereItIsSeen)
{
    TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 400, 300});
    // It has no owner that would keep it above the frame, and the frame is brought to the
    // foreground afterwards.
    TestWindow bar(WS_POPUP | WS_VISIBLE, {150, 150, 250, 250}, nullptr, WS_EX_TOOLWINDOW);
    SetForegroundWindow(frame);
    EXPECT_EQ(WindowFromPoint({200, 200}), bar);
}

TEST(WindowsTest, WhatIsShownBeforeItsFrameLiesAboveIt)
{
    TestWindow frame(WS_OVERLAPPEDWINDOW, {100, 100, 400, 300});
    // The pane is visible while its owner is still hidden, so the desktop gets to show it first.
    // Showing the frame later must not cover it.
    TestWindow pane(WS_POPUP | WS_VISIBLE, {150, 150, 250, 250}, frame);
    ShowWindow(frame, SW_SHOW);
    EXPECT_EQ(platform::host::Memory().TopWindow().rect.left, 150);
}

TEST(WindowsTest, BarsThatAreShownAgainStayUnderAnOpenDialog)
{
    constexpr DWORD FollowsOwner = 0x0100; // as floating bars do, which hide while another program is active
    test::TestWindow frame;
    test::TestWindow bar(WS_POPUP | WS_VISIBLE | FollowsOwner, {120, 120, 200, 200}, frame);
    test::TestWindow dialog(WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_VISIBLE, {150, 150, 400, 300}, frame);
    SetActiveWindow(dialog);
    ShowWindow(bar, SW_HIDE);
    ShowWindow(bar, SW_SHOWNOACTIVATE);
    // 150 is the left edge of the dialog; the bar would give 120.
    EXPECT_EQ(platform::host::Memory().TopWindow().rect.left, 150);
}

TEST(WindowsTest, ATipBetweenTwoWindowsKeepsNoneFromTheTop)
{
    TestWindow first(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 400, 300});
    // It is never shown, but it stands between the two frames in the list of windows. Raising the
    // first must not be held up by it.
    TestWindow tip(WS_POPUP, {0, 0, 50, 20}, nullptr, WS_EX_TOPMOST);
    TestWindow second(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 400, 300});
    EXPECT_EQ(WindowFromPoint({200, 200}), second);
    SetForegroundWindow(first);
    EXPECT_EQ(WindowFromPoint({200, 200}), first);
}

TEST(WindowsTest, ThePopupOfAChildBelongsToItsFrame)
{
    TestWindow frame;
    TestWindow child(WS_CHILD | WS_VISIBLE, {0, 0, 50, 50}, frame);
    // Only top-level windows can own others, so the child given here is replaced by the frame it
    // lies in.
    TestWindow popup(WS_POPUP, {0, 0, 50, 50}, child);
    EXPECT_EQ(GetParent(popup), frame);
    EXPECT_EQ(GetWindow(popup, GW_OWNER), frame);
    // GA_ROOT follows parents only and stops at the popup. GA_ROOTOWNER also follows owners and
    // gets to the frame.
    EXPECT_EQ(GetAncestor(popup, GA_ROOT), popup);
    EXPECT_EQ(GetAncestor(popup, GA_ROOTOWNER), frame);
    EXPECT_FALSE(IsChild(frame, popup));
    HWND handle = popup;
    DestroyWindow(frame);
    EXPECT_FALSE(IsWindow(handle)) << "owned windows go with their owner";
}

TEST(WindowsTest, AWindowHasTheFocusWhenItIsRestored)
{
    TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 400, 300});
    TestWindow other(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {500, 100, 700, 300});
    ShowWindow(frame, SW_MINIMIZE);
    SetActiveWindow(other);
    SetActiveWindow(frame); // as some window managers do first
    // A minimized window may be active, but it does not hold the focus until it is restored.
    EXPECT_FALSE(GetFocus());
    ShowWindow(frame, SW_RESTORE);
    EXPECT_EQ(GetFocus(), frame);
}

TEST(WindowsTest, AFrameKeepsTheFocusBesideADialogThatItShows)
{
    TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 400, 300});
    TestWindow dialog(WS_POPUP | WS_CAPTION | WS_SYSMENU, {600, 100, 800, 200}, frame);
    test::Settle();
    SetActiveWindow(dialog); // as dialogs do for their first field
    ShowWindow(dialog, SW_SHOW);
    SetActiveWindow(frame);
    test::Settle(); // and only now the desktop tells what it has shown
    // The late report about the dialog must not undo the newer wish for the frame.
    EXPECT_EQ(GetActiveWindow(), frame);
}

TEST(WindowsTest, TheFocusStaysWhereItWasWishedForLast)
{
    TestWindow first, second, dialog(WS_POPUP | WS_CAPTION);
    test::Settle();
    ShowWindow(dialog, SW_SHOW);
    // The second wish asks for what is already wished for, and must not weaken the first.
    for (int wishes = 0; wishes < 2; ++wishes)
        SetForegroundWindow(first);
    test::Settle();
    // The report names the dialog, although the first window was asked for later. The wish wins.
    platform::HostActivated(dialog); // as some window managers do when they have placed it
    EXPECT_EQ(GetActiveWindow(), first);
}

TEST(WindowsTest, ADialogHasTheFocusAfterTheQuestionOverIt)
{
    platform::host::MemoryDesktop& desktop = platform::host::Memory();
    // Returns the desktop's own id of the window. It can be read only after settling, when the
    // desktop has followed the activation.
    const auto activate = [&](HWND window) {
        SetActiveWindow(window);
        test::Settle();
        return desktop.ActiveWindow();
    };
    TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 400, 300});
    TestWindow dialog(WS_POPUP | WS_CAPTION | WS_VISIBLE, {200, 100, 400, 200}, frame);
    TestWindow question(WS_POPUP | WS_CAPTION | WS_VISIBLE, {250, 100, 350, 200}, dialog);
    const auto frameId = activate(frame), dialogId = activate(dialog);
    activate(question);
    // Hides the question without touching the activation, which is then moved to the dialog by a
    // call of its own.
    SetWindowPos(question, nullptr, 0, 0, 0, 0,
                 SWP_HIDEWINDOW | SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE | SWP_NOZORDER);
    SetActiveWindow(dialog);
    desktop.ActivateWindow(frameId); // as some window managers do when a dialog goes
    platform::HostActivated(frame);
    // The desktop had gone to the frame by itself. The report of that makes the program ask for
    // the dialog again, which was the last wish.
    EXPECT_EQ(desktop.ActiveWindow(), dialogId);
}

TEST(WindowsTest, NoOtherProgramGetsTheKeysWhenADialogIsAnswered)
{
    platform::host::MemoryDesktop& desktop = platform::host::Memory();
    TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 400, 300});
    SetActiveWindow(frame);
    test::Settle();
    const auto frameId = desktop.ActiveWindow();
    TestWindow dialog(WS_POPUP | WS_CAPTION | WS_VISIBLE, {200, 100, 400, 200}, frame);
    SetActiveWindow(dialog);
    test::Settle();
    desktop.m_prefersOtherProgram = true;
    ShowWindow(dialog, SW_HIDE);
    test::Settle();
    // Reset before the checks, since the desktop outlives this test.
    desktop.m_prefersOtherProgram = false;
    // Both views have to agree: what the desktop holds to be active and what the program does.
    EXPECT_EQ(desktop.ActiveWindow(), frameId);
    EXPECT_EQ(GetActiveWindow(), frame);
}

// The desktop gives it to the frame: tools never have it there, and some window managers give it to what is raised.
TEST(WindowsTest, AClickFromAnotherProgramLeadsToADialogOrTool)
{
    TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 400, 300});
    constexpr DWORD FollowsOwner = 0x0100; // as floating panes do
    // One round for a dialog, which is known by its caption, and one for a floating pane, which
    // has just the flag.
    for (DWORD style : {WS_CAPTION | WS_SYSMENU, FollowsOwner}) {
        TestWindow popup(WS_POPUP | WS_VISIBLE | style, {600, 100, 800, 200}, frame);
        platform::host::Memory().SwitchToOtherProgram();
        test::Pass(1000);
        test::Click(popup, 20, 20);
        EXPECT_NE(platform::host::Memory().ActiveWindow(), 0u);
        // The report speaks of the frame, but the click was on the popup, which has to stay
        // active.
        platform::HostActivated(frame);
        EXPECT_EQ(GetActiveWindow(), popup);
    }
}

TEST(WindowsTest, DialogsComeBackWithTheirFrame)
{
    TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 400, 300});
    TestWindow dialog(WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_VISIBLE, {120, 140, 320, 240}, frame);
    TestWindow question(WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_VISIBLE, {140, 160, 300, 220}, dialog);
    test::Settle();
    auto& desktop = platform::host::Memory();
    // Walks over a copy, because minimizing may change the desktop's list during the loop.
    for (const auto& each : std::vector(desktop.Windows())) // which minimizes the dialog as well
        desktop.MinimizeFromOutside(each.id);
    test::Settle();
    EXPECT_FALSE(IsWindowVisible(dialog));
    EXPECT_FALSE(IsWindowVisible(question));
    ShowWindow(frame, SW_RESTORE);
    test::Settle();
    // The question belongs to the dialog and the dialog to the frame, so restoring has to reach
    // owned windows of the second degree.
    for (HWND each : {HWND(dialog), HWND(question)}) {
        EXPECT_TRUE(IsWindowVisible(each));
        EXPECT_FALSE(IsIconic(each));
    }
}

TEST(WindowsTest, AListThatClosesWithItsFrameStaysClosed)
{
    TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 400, 300});
    TestWindow list(WS_POPUP, {120, 140, 220, 240}, frame, WS_EX_TOOLWINDOW);
    ShowWindow(list, SW_SHOWNOACTIVATE);
    SetFocus(frame);
    // The list is hidden by its program in the midst of minimizing. Restoring brings back only
    // what the minimizing itself has hidden, so the two must not be mixed up.
    frame.on[WM_KILLFOCUS] = [&](HWND, WPARAM, LPARAM) -> LRESULT { return ShowWindow(list, SW_HIDE), 0; };
    ShowWindow(frame, SW_MINIMIZE);
    ShowWindow(frame, SW_RESTORE);
    EXPECT_FALSE(IsWindowVisible(list));
}

TEST(WindowsTest, AWindowMovesBetweenFrames)
{
    TestWindow first, second(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {600, 100, 900, 400});
    TestWindow pane(WS_CHILD | WS_VISIBLE, {10, 20, 60, 50}, first);
    SetWindowLongPtrW(pane, GWLP_ID, 4711);
    HWND handle = pane;
    // SetParent returns the former parent, or null when it fails.
    EXPECT_EQ(SetParent(pane, second), first);
    EXPECT_EQ(HWND(pane), handle);
    EXPECT_EQ(GetDlgCtrlID(pane), 4711);
    POINT corner{};
    // The pane's own corner, seen from the new parent. It keeps (10, 20) there, although the two
    // frames stand at different places on the screen.
    MapWindowPoints(pane, second, &corner, 1);
    EXPECT_EQ(corner.x, 10);
    EXPECT_EQ(corner.y, 20);
    EXPECT_TRUE(IsWindowVisible(pane));
    // The pane lies in the second window by now, so this would close a circle.
    EXPECT_EQ(SetParent(second, pane), nullptr) << "no window lies in itself";
}

TEST(WindowsTest, WhatAWindowOwnsFollowsItIntoAnother)
{
    TestWindow frame, dialog(WS_POPUP | WS_VISIBLE, {50, 50, 150, 150}, frame);
    TestWindow shadow(WS_POPUP | WS_VISIBLE, {40, 40, 160, 50}, dialog);
    // The dialog turns from an owned popup into a child. A child cannot own windows, so its shadow
    // passes on to the frame.
    SetWindowLongPtrW(dialog, GWL_STYLE, WS_CHILD | WS_VISIBLE);
    SetParent(dialog, frame);
    EXPECT_EQ(GetWindow(shadow, GW_OWNER), frame);
    // Showing the shadow anew has to work with the new owner.
    ShowWindow(shadow, SW_HIDE);
    ShowWindow(shadow, SW_SHOW);
    test::Click(nullptr, 700, 700); // outside of the program, and back
    SetForegroundWindow(frame);
    test::Settle();
    EXPECT_EQ(GetActiveWindow(), frame);
    TestWindow other(WS_POPUP | WS_VISIBLE, {50, 50, 150, 150});
    SetWindowLongPtrW(other, GWLP_HWNDPARENT, reinterpret_cast<LONG_PTR>(HWND(dialog)));
    EXPECT_EQ(GetWindow(other, GW_OWNER), frame) << "only top-level windows own others";
}

// --- State and placement

TEST(WindowsTest, PlacementSurvivesMaximizingAndMinimizing)
{
    TestWindow window(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 120, 500, 420});
    ShowWindow(window, SW_MAXIMIZE);
    EXPECT_TRUE(IsZoomed(window));
    ShowWindow(window, SW_MINIMIZE);
    EXPECT_TRUE(IsIconic(window));
    // Minimized windows count as visible, since they keep WS_VISIBLE.
    EXPECT_TRUE(IsWindowVisible(window));
    WINDOWPLACEMENT placement{sizeof(placement)};
    GetWindowPlacement(window, &placement);
    EXPECT_EQ(placement.showCmd, UINT(SW_SHOWMINIMIZED));
    // Remembers that the window was maximized before, so that restoring leads back there and not
    // to the normal size.
    EXPECT_EQ(placement.flags, UINT(WPF_RESTORETOMAXIMIZED));
    RECT normal{100, 120, 500, 420};
    EXPECT_TRUE(EqualRect(&placement.rcNormalPosition, &normal));
    // Restoring goes back one step at a time: from minimized to maximized, and with the next call
    // to the normal place.
    ShowWindow(window, SW_RESTORE);
    EXPECT_TRUE(IsZoomed(window));
    ShowWindow(window, SW_RESTORE);
    RECT rect;
    GetWindowRect(window, &rect);
    EXPECT_TRUE(EqualRect(&rect, &normal));
}

TEST(WindowsTest, AMinimizedDocumentHasRoomForItsTitle)
{
    TestWindow frame(WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 700, 500});
    TestWindow document(WS_OVERLAPPEDWINDOW | WS_CHILD | WS_VISIBLE, {10, 10, 300, 200}, frame);
    ShowWindow(document, SW_MINIMIZE);
    RECT rect;
    GetWindowRect(document, &rect);
    // Despite their names these are the middle of the minimized window, in the screen coordinates
    // that WM_NCHITTEST expects.
    const LONG left = rect.left + (rect.right - rect.left) / 2, top = (rect.top + rect.bottom) / 2;
    // The middle has to be caption, or there would be nothing to take hold of.
    EXPECT_EQ(SendMessageW(document, WM_NCHITTEST, 0, MAKELPARAM(left, top)), HTCAPTION);
}

TEST(WindowsTest, APlaceThatNoMonitorShowsIsBroughtBack)
{
    TestWindow window;
    // The normal place is 400 by 300 at (5000, 3000), far outside of the 1920 by 1080 that the
    // checks below allow. The size has to survive the move back.
    WINDOWPLACEMENT placement{sizeof(placement), 0, SW_SHOWNORMAL, {-1, -1}, {-1, -1}, {5000, 3000, 5400, 3300}};
    EXPECT_TRUE(SetWindowPlacement(window, &placement));
    RECT rect;
    GetWindowRect(window, &rect);
    EXPECT_EQ(rect.right - rect.left, 400);
    EXPECT_LE(rect.right, 1920);
    EXPECT_LE(rect.bottom, 1080);
}

TEST(WindowsTest, NoWindowIsLargerThanMemory)
{
    // Close to the largest int: adding a width of this size to a left edge of this size would
    // overflow.
    constexpr int HUGE_SIDE = 0x7FFFFFF0;
    RECT rect{};
    HWND made = CreateWindowExW(0, u"Static", u"", WS_POPUP, HUGE_SIDE, HUGE_SIDE, HUGE_SIDE, HUGE_SIDE, nullptr,
                                nullptr, nullptr, nullptr);
    TestWindow moved(WS_POPUP);
    SetWindowPos(moved, nullptr, -HUGE_SIDE, -HUGE_SIDE, HUGE_SIDE, HUGE_SIDE, SWP_NOZORDER);
    for (HWND window : {made, HWND(moved)}) {
        GetWindowRect(window, &rect);
        // The 1.0 makes the product a double; with 32-bit integers the area itself could overflow.
        EXPECT_LT((rect.right - rect.left) * 1.0 * (rect.bottom - rect.top), 2e8);
        // An edge that had wrapped around would lie left of the other one.
        EXPECT_GT(rect.right, rect.left);
    }
    DestroyWindow(made);
}

TEST(WindowsTest, DeferredMovesAcceptDeadWindows)
{
    TestWindow parent;
    TestWindow child(WS_CHILD | WS_VISIBLE, {0, 0, 10, 10}, parent);
    HWND dead;
    {
        TestWindow other(WS_CHILD, {}, parent);
        // The handle outlives the window, which dies at the end of this block.
        dead = other;
    }
    HDWP batch = BeginDeferWindowPos(2);
    // Each call may return another batch, so the result has to replace the old handle.
    batch = DeferWindowPos(batch, child, nullptr, 5, 6, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    // Each entry leaves out what the other sets: the place (5, 6) and the size 70 by 80 make the
    // rectangle 5, 6, 75, 86.
    batch = DeferWindowPos(batch, child, nullptr, 0, 0, 70, 80, SWP_NOMOVE | SWP_NOZORDER);
    EXPECT_TRUE(EndDeferWindowPos(batch));
    RECT rect;
    GetWindowRect(child, &rect);
    // The rectangle is mapped as two points, from the screen to the parent's client area.
    MapWindowPoints(nullptr, parent, reinterpret_cast<POINT*>(&rect), 2);
    RECT expected{5, 6, 75, 86};
    EXPECT_TRUE(EqualRect(&rect, &expected)) << "two changes of one window count together";
    // A dead window gives null in place of a batch, and ending a null batch reports failure.
    EXPECT_EQ(DeferWindowPos(BeginDeferWindowPos(1), dead, nullptr, 0, 0, 1, 1, 0), nullptr);
    EXPECT_FALSE(EndDeferWindowPos(nullptr));
}

TEST(WindowsTest, StyleChangesAreAnnouncedAndMayBeEdited)
{
    TestWindow window(WS_POPUP);
    window.on[WM_STYLECHANGING] = [](HWND, WPARAM, LPARAM lParam) -> LRESULT {
        // Edited before the style is stored, so the border is added to the frame that the caller
        // asked for.
        reinterpret_cast<STYLESTRUCT*>(lParam)->styleNew |= WS_BORDER;
        return 0;
    };
    SetWindowLongPtrW(window, GWL_STYLE, WS_POPUP | WS_THICKFRAME);
    EXPECT_EQ(GetWindowLongPtrW(window, GWL_STYLE) & (WS_BORDER | WS_THICKFRAME), WS_BORDER | WS_THICKFRAME);
    EXPECT_EQ(window.Order({WM_STYLECHANGING, WM_STYLECHANGED}),
              (std::vector<UINT>{WM_STYLECHANGING, WM_STYLECHANGED}));
}

TEST(WindowsTest, RegisteredMessagesHaveOneNumberForEachName)
{
    UINT message = RegisterWindowMessageW(u"ZYLM_SOMETHING");
    // Registered messages begin at 0xC000, above the numbers that WM_USER and WM_APP leave to
    // programs.
    EXPECT_GE(message, 0xC000u);
    // Upper and lower case make no difference, so both spellings share one number.
    EXPECT_EQ(RegisterWindowMessageW(u"zylm_something"), message);
    EXPECT_NE(RegisterWindowMessageW(u"ZYLM_OTHER"), message);
}

}
