/*
 * Exercises the message queue through the Win32 calls a program makes: order and filters of posts,
 * quitting, timers, painting, calls from other threads and mouse hooks. Some tests take messages
 * out themselves and compare numbers, others let the test helpers run the queue and then count
 * what a TestWindow recorded. Leftovers would spoil a comparison, so tests drain the queue, settle
 * or clear records before the part that counts. The globals ticks, called and closing connect
 * tests with plain callbacks, which cannot capture anything.
 */
#include <atomic>
#include <mutex>
#include <thread>

#include "platform/host/Host.h"
#include "support/Support.h"

using test::TestWindow;

namespace
{

// Takes messages out without dispatching them, so posted ones never reach a window procedure. The
// numbers come back in the order of removal.
std::vector<UINT> Drain()
{
    std::vector<UINT> messages;
    MSG message;
    while (PeekMessageW(&message, nullptr, 0, 0, PM_REMOVE))
        messages.push_back(message.message);
    return messages;
}

TEST(QueueTest, PostedMessagesKeepTheirOrderAndFiltersTakeTheirs)
{
    TestWindow first(WS_POPUP), second(WS_POPUP);
    // Whatever creating the windows has queued must not turn up in the final comparison.
    Drain();
    PostMessageW(first, WM_APP + 1, 0, 0);
    PostMessageW(second, WM_APP + 2, 0, 0);
    PostMessageW(nullptr, WM_APP + 3, 0, 0);
    PostMessageW(first, WM_APP + 4, 0, 0);
    MSG message;
    // The window filter passes over the older WM_APP + 1, which stays queued for the first window.
    EXPECT_TRUE(PeekMessageW(&message, second, 0, 0, PM_REMOVE));
    EXPECT_EQ(message.message, UINT(WM_APP + 2));
    // A null window accepts thread messages and those of both windows, so only the number range
    // selects here. PM_NOREMOVE leaves WM_APP + 4 in place for Drain() below.
    EXPECT_TRUE(PeekMessageW(&message, nullptr, WM_APP + 4, WM_APP + 9, PM_NOREMOVE));
    EXPECT_EQ(message.message, UINT(WM_APP + 4));
    EXPECT_FALSE(PeekMessageW(&message, second, 0, 0, PM_REMOVE));
    EXPECT_EQ(Drain(), (std::vector<UINT>{WM_APP + 1, WM_APP + 3, WM_APP + 4}));
}

TEST(QueueTest, WhatWasPostedToADeadWindowIsGone)
{
    TestWindow window(WS_POPUP);
    HWND handle = window;
    SetTimer(window, 7, 20, nullptr);
    PostMessageW(window, WM_APP, 0, 0);
    DestroyWindow(window);
    EXPECT_FALSE(PostMessageW(handle, WM_APP, 0, 0));
    // That is five periods of the 20 ms timer, so a timer that outlived its window would show up
    // in Drain().
    platform::MoveClock(100);
    EXPECT_TRUE(Drain().empty());
}

TEST(QueueTest, AQuitEndsEveryLoop)
{
    PostMessageW(nullptr, WM_APP, 0, 0);
    PostQuitMessage(3);
    MSG message;
    // GetMessageW returns a positive value for ordinary messages and 0 for WM_QUIT, which waits
    // until the posted message is taken.
    EXPECT_GT(GetMessageW(&message, nullptr, 0, 0), 0) << "what was posted comes first";
    EXPECT_EQ(GetMessageW(&message, nullptr, 0, 0), 0);
    EXPECT_EQ(message.wParam, 3u);
    // The first WM_QUIT is used up by now. An inner loop has to post it again with the same code,
    // or the loop around it would run on.
    PostQuitMessage(int(message.wParam)); // as inner loops do
    EXPECT_EQ(GetMessageW(&message, nullptr, 0, 0), 0);
}

// --- Timers

int ticks = 0;
void CALLBACK Tick(HWND, UINT message, UINT_PTR, DWORD)
{
    EXPECT_EQ(message, UINT(WM_TIMER));
    ++ticks;
}

TEST(QueueTest, TimersKeepTheBeatAndNeverHurry)
{
    TestWindow window(WS_POPUP);
    // The period is raised to 10 ms, so 100 ms give 10 ticks.
    SetTimer(window, 0, 1, nullptr); // id 0 and less than 10 ms: both are allowed
    test::Pass(100);
    EXPECT_EQ(window.Count(WM_TIMER), 10);
    // The same window and id mean the same timer: 100 ms at 50 ms add 2 ticks to the 10.
    SetTimer(window, 0, 50, nullptr); // replaces it
    test::Pass(100);
    EXPECT_EQ(window.Count(WM_TIMER), 12);
    // What was missed during a long stay elsewhere comes as one.
    platform::MoveClock(1000);
    // The clock has jumped over twenty periods of 50 ms, yet just one message is added: 12 + 1 =
    // 13.
    test::Settle();
    EXPECT_EQ(window.Count(WM_TIMER), 13);
    EXPECT_TRUE(KillTimer(window, 0));
    EXPECT_FALSE(KillTimer(window, 0));
}

TEST(QueueTest, ThreadTimersRunInsideDrags)
{
    TestWindow window;
    ticks = 0;
    // Without a window the id passed in is ignored and a new one returned, which KillTimer needs
    // later.
    UINT_PTR timer = SetTimer(nullptr, 0, 20, Tick);
    EXPECT_LT(timer, 0x100000000u);
    int inside = 0;
    // Both steps are meant to run while the drag holds control: the first lets five periods of 20
    // ms pass, the second notes the ticks and releases the button, which ends the drag.
    window.on[WM_ENTERSIZEMOVE] = [&](HWND, WPARAM, LPARAM) -> LRESULT {
        test::Later([] { test::Pass(100); });
        test::Later([&] {
            inside = ticks;
            test::Release();
        });
        return 0;
    };
    // A negative y lies above the client area, in the caption, where a press begins to move the
    // window.
    test::Move(window, 50, -10);
    test::Press();
    EXPECT_GE(inside, 5);
    KillTimer(nullptr, timer);
}

// A screen reader, for one, presses a button while everything sleeps.
TEST(QueueTest, WhatIsCalledWhileTheQueueSleepsWakesIt)
{
    Drain();
    for (const bool isTimer : {false, true}) {
        // With the queue drained, GetMessageW has to sleep, and this runs meanwhile. The first
        // round posts a message, the second starts a 10 ms timer and moves the clock just far
        // enough to make it due.
        platform::host::SetIdleHook([=](int) {
            platform::host::SetIdleHook(nullptr);
            isTimer ? void(SetTimer(nullptr, 0, 10, nullptr)) : void(PostMessageW(nullptr, WM_APP, 0, 0));
            platform::MoveClock(10);
            return false;
        });
        MSG message;
        ASSERT_TRUE(GetMessageW(&message, nullptr, 0, 0));
        EXPECT_EQ(message.message, UINT(isTimer ? WM_TIMER : WM_APP));
        // For WM_TIMER wParam is the timer's id. The posted message carries 0, so there is nothing
        // to stop in that round.
        KillTimer(nullptr, message.wParam);
    }
}

TEST(QueueTest, PaintGoesBeforeTimersAndAfterPosts)
{
    TestWindow window(WS_POPUP | WS_VISIBLE);
    test::Settle();
    window.records.clear();
    // Timer, paint and post are requested in the reverse of the expected order, so the result
    // cannot stem from the order of the requests.
    SetTimer(window, 1, 10, nullptr);
    platform::MoveClock(10);
    InvalidateRect(window, nullptr, FALSE);
    PostMessageW(window, WM_APP, 0, 0);
    // The low word holds the kinds of messages that are new since the queue was last looked at.
    EXPECT_EQ(GetQueueStatus(QS_ALLINPUT) & 0xFFFF, QS_TIMER | QS_PAINT | QS_POSTMESSAGE);
    test::Settle();
    EXPECT_EQ(window.Order({WM_APP, WM_PAINT, WM_TIMER}), (std::vector<UINT>{WM_APP, WM_PAINT, WM_TIMER}));
}

// --- Other threads

TEST(QueueTest, AWorkerWaitsForTheAnswer)
{
    TestWindow window(WS_POPUP);
    auto interfaceThread = std::this_thread::get_id();
    window.on[WM_APP] = [&](HWND, WPARAM wParam, LPARAM) -> LRESULT {
        EXPECT_EQ(std::this_thread::get_id(), interfaceThread);
        EXPECT_TRUE(InSendMessage());
        return LRESULT(wParam) * 2;
    };
    std::atomic<LRESULT> answer = 0;
    std::thread worker([&] {
        // Blocks until the interface thread has run the handler: 21 * 2 = 42. The post after it
        // ends the loop below, so the answer is stored by then.
        answer = SendMessageW(window, WM_APP, 21, 0);
        PostMessageW(window, WM_APP + 1, 0, 0);
        EXPECT_EQ(CreateWindowExW(0, u"TestWindow", u"", WS_POPUP, 0, 0, 1, 1, nullptr, nullptr, nullptr, nullptr),
                  nullptr);
    });
    MSG message;
    // Sent messages are handled inside GetMessageW, so nothing is dispatched here. Joining before
    // this loop would leave both threads waiting for each other.
    do
        GetMessageW(&message, nullptr, 0, 0);
    while (message.message != WM_APP + 1);
    worker.join();
    EXPECT_EQ(answer, 42);
    EXPECT_FALSE(InSendMessage());
}

TEST(QueueTest, ADyingWindowLetsTheWorkerGo)
{
    TestWindow window(WS_POPUP);
    std::atomic<bool> sends = false;
    std::atomic<LRESULT> answer = -1;
    HWND handle = window;
    std::thread worker([&] {
        sends = true;
        answer = SendMessageW(handle, WM_APP, 0, 0);
    });
    while (!sends)
        std::this_thread::yield();
    // The flag is set just before the call, so this pause gives the worker time to be waiting
    // inside it.
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    DestroyWindow(window); // without ever looking into the queue
    worker.join();
    EXPECT_EQ(answer, 0);
}

TEST(QueueTest, AWorkerMovesAndPaintsWindowsAndAsksTheUser)
{
    TestWindow window(WS_POPUP | WS_VISIBLE);
    const HWND handle = window;
    test::Settle();
    std::mutex lock; // which the worker holds while it reports, and painting needs
    bool isPainted = false;
    // If InvalidateRect waited for the interface thread, that thread could be stuck here on the
    // lock the worker holds, and neither would go on.
    window.on[WM_PAINT] = [&](HWND, WPARAM, LPARAM) -> LRESULT {
        std::lock_guard guard(lock);
        isPainted = true;
        return ValidateRect(handle, nullptr);
    };
    // MessageBoxW disables its owner first. The message posted at that moment is handled once the
    // box is open, and then answers it with IDYES.
    window.on[WM_ENABLE] = [&](HWND, WPARAM isOn, LPARAM) -> LRESULT {
        return !isOn && PostMessageW(handle, WM_APP, 0, 0); // the question is about to open
    };
    window.on[WM_APP] = [&](HWND, WPARAM, LPARAM) {
        return SendMessageW(GetLastActivePopup(handle), WM_COMMAND, IDYES, 0);
    };
    std::atomic<int> answer = 0;
    std::thread worker([&] {
        {
            std::lock_guard guard(lock);
            for (int i = 0; i < 1000; ++i)
                EXPECT_TRUE(InvalidateRect(handle, nullptr, TRUE));
        }
        SetWindowPos(handle, nullptr, 30, 40, 50, 60, SWP_NOZORDER);
        answer = MessageBoxW(handle, u"Sure?", u"Worker", MB_YESNO);
        PostMessageW(handle, WM_APP + 1, 0, 0);
    });
    MSG message;
    do {
        GetMessageW(&message, nullptr, 0, 0);
        DispatchMessageW(&message);
    } while (message.message != WM_APP + 1);
    worker.join();
    test::Settle(); // other messages come before painting
    EXPECT_TRUE(isPainted);
    EXPECT_EQ(answer, IDYES);
    RECT rect{};
    GetWindowRect(handle, &rect);
    EXPECT_EQ(rect.right, 80);
}

// --- Hooks

std::vector<std::string> called;
LRESULT CALLBACK Older(int, WPARAM, LPARAM)
{
    called.push_back("older");
    return 0;
}
// Returning 1 for a right press swallows it without asking the older hook. Everything else is
// passed on; CallNextHookEx ignores its first argument, so null will do.
LRESULT CALLBACK Newer(int code, WPARAM wParam, LPARAM lParam)
{
    called.push_back("newer");
    return wParam == WM_RBUTTONDOWN ? 1 : CallNextHookEx(nullptr, code, wParam, lParam);
}

TEST(QueueTest, MouseHooksMaySwallowMessages)
{
    TestWindow window;
    test::Move(window, 50, 50);
    HHOOK older = SetWindowsHookExW(WH_MOUSE, Older, nullptr, GetCurrentThreadId());
    // The hook set last is called first.
    HHOOK newer = SetWindowsHookExW(WH_MOUSE, Newer, nullptr, GetCurrentThreadId());
    called.clear();
    test::Press(VK_RBUTTON);
    EXPECT_EQ(called, (std::vector<std::string>{"newer"}));
    EXPECT_EQ(window.Count(WM_RBUTTONDOWN), 0);
    called.clear();
    test::Release(VK_RBUTTON);
    EXPECT_EQ(called, (std::vector<std::string>{"newer", "older"}));
    EXPECT_EQ(window.Count(WM_RBUTTONUP), 1);
    EXPECT_TRUE(UnhookWindowsHookEx(newer));
    EXPECT_TRUE(UnhookWindowsHookEx(older));
    EXPECT_FALSE(UnhookWindowsHookEx(older));
}

HWND closing;
// Empties closing before the destruction starts, so a later press finds nothing to destroy. The 0
// lets the message pass, and the press has to go on with its target gone.
LRESULT CALLBACK Closer(int, WPARAM wParam, LPARAM)
{
    if (wParam == WM_LBUTTONDOWN)
        DestroyWindow(std::exchange(closing, nullptr));
    return 0;
}

TEST(QueueTest, AMouseHookMayCloseTheWindowThatIsPressed)
{
    TestWindow window;
    closing = window;
    test::Move(window, 50, 50);
    HHOOK hook = SetWindowsHookExW(WH_MOUSE, Closer, nullptr, GetCurrentThreadId());
    test::Press();
    EXPECT_EQ(closing, nullptr);
    EXPECT_EQ(window.Count(WM_LBUTTONDOWN), 0);
    test::Release();
    EXPECT_TRUE(UnhookWindowsHookEx(hook));
}

}
