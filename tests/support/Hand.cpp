/*
 * Plays a user's mouse and keyboard as a queue of steps. Each act is put into the one script;
 * outside a step Settle() then pumps messages and runs steps until both are used up. When the
 * program waits in a loop of its own, the idle hook runs the next step from there, and the sleep
 * hook does so for loops that poll. Waits move a stopped clock on instead of taking real time.
 * StartScript() has to run first, as it installs both hooks and ties the script to the calling
 * thread.
 */
#include "support/Hand.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <deque>
#include <thread>

#include "platform/host/MemoryDesktop.h"
#include "platform/user/Queue.h"
#include "support/Internal.h"

using platform::host::Memory;

namespace test
{

namespace
{

constexpr int MostMessages = 100'000;        // between two steps; more is a loop without end
constexpr int LongestWait = 60'000;          // on the test's clock, without anybody acting
constexpr int LongestSleep = 1'000;          // of loops that poll instead of waiting
constexpr int LongestWaitForThreads = 5'000; // of real time

struct Script {
    std::deque<std::function<void()>> steps;
    size_t insertAt = 0; // where what the running step does goes
    bool inStep = false;
    int settling = 0;
    int waited = 0; // since the last step
    int slept = 0;
    int stuck = 0;
    std::function<bool()> pump;
    std::thread::id thread = std::this_thread::get_id();

    // Where and when the hand pressed last; two presses at one place are a double click if they follow quickly.
    POINT pressed{};
    DWORD pressedAt = 0;
};

Script& TheScript()
{
    static Script script;
    return script;
}

bool RunStep()
{
    Script& script = TheScript();
    // Steps don't nest: if a step itself leads into a waiting loop, the next one stays in the
    // queue until it has returned.
    if (script.steps.empty() || script.inStep)
        return false;
    // Taken out before it runs, as it may insert steps of its own. With A and B queued, an A that
    // presses and releases leaves press, release, B.
    auto step = std::move(script.steps.front());
    script.steps.pop_front();
    script.insertAt = 0;
    script.waited = script.slept = 0;
    script.inStep = true;
    step();
    script.inStep = false;
    return true;
}

bool PumpOne()
{
    MSG message;
    if (!PeekMessageW(&message, nullptr, 0, 0, PM_REMOVE))
        return false;
    // WM_QUIT counts as a message but has no effect here, as there is no loop to end.
    if (message.message != WM_QUIT) {
        TranslateMessage(&message);
        DispatchMessageW(&message);
    }
    return true;
}

bool HasMessage()
{
    MSG next;
    return PeekMessageW(&next, nullptr, 0, 0, PM_NOREMOVE);
}

// The program waits for somebody who isn't there.
void EndWaiting()
{
    Script& script = TheScript();
    // Only the first time is reported. Each WM_QUIT can end one loop, so nested loops need
    // several; at the 21st a loop evidently ignores it, and the process is aborted rather than
    // left hanging.
    if (++script.stuck == 1)
        ADD_FAILURE() << "The program waits for its user, and the test has no step left.";
    if (script.stuck > 20) {
        std::fprintf(stderr, "A loop of the program can't be ended.\n");
        std::abort();
    }
    PostQuitMessage(0);
}

bool OnIdle(int milliseconds)
{
    Script& script = TheScript();
    // Other threads wait as usual; the hand belongs to the thread that started the script.
    if (std::this_thread::get_id() != script.thread)
        return false;
    if (RunStep())
        return true;
    if (script.inStep)
        return false;
    if (milliseconds >= 0 && platform::IsClockStopped()) {
        // A wait of 0 still moves the clock by 1, so a loop that polls without a pause reaches
        // LongestWait as well. Waits of 500 get there with the 121st.
        int way = std::max(1, milliseconds);
        platform::MoveClock(DWORD(way));
        script.waited += way;
        if (script.waited > LongestWait)
            EndWaiting();
        return true;
    }
    DWORD before = GetTickCount();
    if (milliseconds >= 0)
        return false;
    // Another thread may have something to say.
    Memory().Wait(LongestWaitForThreads);
    // A stopped clock can't tell how long the wait took, so there the question is whether anything
    // woke it.
    if (platform::IsClockStopped() ? !Memory().WasWoken() : GetTickCount() - before >= LongestWaitForThreads)
        EndWaiting();
    return true;
}

void OnSleep(DWORD milliseconds)
{
    Script& script = TheScript();
    if (std::this_thread::get_id() != script.thread || script.inStep)
        return;
    // A loop that sleeps between its checks may never become idle. With Sleep(50) the next step
    // comes at the twentieth call.
    script.slept += int(milliseconds);
    if (script.slept >= LongestSleep)
        RunStep();
}

// An act of the hand: at once and with all its consequences, or after the step that it belongs to.
void Act(std::function<void()> act)
{
    Script& script = TheScript();
    // The growing index keeps acts in the order of their calls, yet ahead of all steps that were
    // queued before.
    script.steps.insert(script.steps.begin() + std::ptrdiff_t(script.insertAt++), std::move(act));
    if (!script.inStep) {
        Settle();
        script.insertAt = 0;
    }
}

int ButtonOf(int virtualKey)
{
    switch (virtualKey) {
    case VK_RBUTTON: return 2;
    case VK_MBUTTON: return 3;
    case VK_XBUTTON1: return 4;
    case VK_XBUTTON2: return 5;
    default: return 1;
    }
}

POINT OnScreen(HWND window, int x, int y)
{
    POINT point{x, y};
    if (window)
        ClientToScreen(window, &point);
    return point;
}

void PressNow(int button)
{
    Script& script = TheScript();
    // Reads where the pointer is now, so this has to run after the move, as a step and not while
    // steps are being queued.
    script.pressed = Memory().CursorPosition();
    script.pressedAt = GetTickCount();
    Memory().PressButton(ButtonOf(button));
}

// A single click is one: time passes if the last one was just here.
void AvoidDoubleClick()
{
    Script& script = TheScript();
    POINT now = Memory().CursorPosition();
    // Less than 8 pixels away and within the double-click time: the clock moves just past that
    // time, by 501 if it is 500.
    if (std::abs(now.x - script.pressed.x) < 8 && std::abs(now.y - script.pressed.y) < 8 &&
        GetTickCount() - script.pressedAt <= GetDoubleClickTime())
        platform::MoveClock(GetDoubleClickTime() + 1);
}

}

void StartScript()
{
    Script& script = TheScript();
    // All is reset except the pump, which belongs to the program and not to a single test.
    script = Script{.pump = std::move(script.pump)};
    platform::host::SetIdleHook(OnIdle);
    platform::SetSleepHook(OnSleep);
}

size_t StepsLeft()
{
    return TheScript().steps.size();
}

void Later(std::function<void()> step)
{
    TheScript().steps.push_back(std::move(step));
}

void SetPump(std::function<bool()> pump)
{
    TheScript().pump = std::move(pump);
}

void Settle()
{
    Script& script = TheScript();
    // Within a step the acts are only queued; they run when it has ended.
    if (script.inStep)
        return;
    int messages = 0;
    do {
        while (script.pump ? script.pump() : PumpOne()) {
            if (++messages > MostMessages) {
                ADD_FAILURE() << "The program never comes to rest.";
                return;
            }
        }
        // Such hooks may post messages, so the queue is looked at again before a step runs. A step
        // thus meets a program that has nothing left to do.
        platform::CallHooks(WH_FOREGROUNDIDLE, HC_ACTION, 0, 0); // as where a program waits
    } while (HasMessage() || RunStep());
}

void Pass(int milliseconds)
{
    constexpr int Step = 10;
    // Each slice is an act of its own, so timers that fall due are handled before the clock moves
    // on. 25 becomes 10, 10 and 5.
    for (; milliseconds > 0; milliseconds -= Step)
        Act([way = std::min(milliseconds, Step)] { platform::MoveClock(DWORD(way)); });
}

void Move(HWND window, int x, int y)
{
    Act([=] { Memory().MovePointer(OnScreen(window, x, y)); });
}

void Press(int button)
{
    Act([=] { PressNow(button); });
}

void Release(int button)
{
    Act([=] { Memory().ReleaseButton(ButtonOf(button)); });
}

void Click(HWND window, int x, int y, int button)
{
    Act([=] {
        Move(window, x, y);
        // Queued rather than called, so that it compares the place that the move has reached.
        Act(AvoidDoubleClick);
        Press(button);
        Release(button);
    });
}

void DoubleClick(HWND window, int x, int y, int button)
{
    Act([=] {
        // Only the first press is kept apart from earlier ones. The second follows at the same
        // place without the clock being moved, which makes the two a double click.
        Click(window, x, y, button);
        Press(button);
        Release(button);
    });
}

void Drag(HWND window, POINT from, POINT to, int button)
{
    // The window may move with the hand: what counts is the place on the screen where the drag began.
    Act([=] {
        // Both ends are fixed on the screen before anything moves.
        POINT start = OnScreen(window, from.x, from.y), end = OnScreen(window, to.x, to.y);
        Move(nullptr, start.x, start.y);
        Act(AvoidDoubleClick);
        Press(button);
        constexpr int Steps = 5;
        // Multiplying before dividing makes the last move land exactly on the end: a way of 100
        // goes by 20, 40, 60, 80, 100.
        for (int step = 1; step <= Steps; ++step)
            Move(nullptr, start.x + (end.x - start.x) * step / Steps, start.y + (end.y - start.y) * step / Steps);
        Release(button);
    });
}

void Wheel(int notches)
{
    Act([=] { Memory().TurnWheel(notches * WHEEL_DELTA); });
}

void HoldKey(int virtualKey)
{
    Act([=] { Memory().PressKey(virtualKey); });
}

void ReleaseKey(int virtualKey)
{
    Act([=] { Memory().ReleaseKey(virtualKey); });
}

void Key(std::vector<int> chord)
{
    Act([keys = std::move(chord)] {
        for (int key : keys)
            HoldKey(key);
        for (auto key = keys.rbegin(); key != keys.rend(); ++key)
            ReleaseKey(*key);
    });
}

void Type(std::u16string_view text)
{
    // The text is copied, as the caller's view may be gone when the step runs.
    Act([text = std::u16string(text)] {
        for (char16_t character : text) {
            // The low byte is the key, bit 0 of the high byte is Shift: 'A' gives 0x141, so Shift
            // and 0x41. A character without a key, -1, is entered as composed text.
            SHORT key = VkKeyScanW(character);
            if (key == -1)
                Act([=] { Memory().ComposeText({&character, 1}); });
            else if (HIBYTE(WORD(key)) & 1)
                Key({VK_SHIFT, LOBYTE(WORD(key))});
            else
                Key(LOBYTE(WORD(key)));
        }
    });
}

}
