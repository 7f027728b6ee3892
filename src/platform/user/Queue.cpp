// Messages, timers and hooks.

#include "platform/user/Queue.h"

#include <sys/syscall.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <utility>

#include "platform/system/Errors.h"
#include "platform/system/Threads.h"
#include "platform/system/Time.h"
#include "platform/user/CaretComposition.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

// Gives every thread that asks for one a message queue, and lets one of them, the interface
// thread, receive what is meant for windows. Other threads hand their sent messages to that
// thread's queue and sleep until Answer wakes them; on the interface thread itself SendMessageW
// calls the window procedure directly. TakeMessage picks the next message in a fixed order, and
// GetMessageW alternates it with WaitForWork until there is one. Paint and timer messages are made
// only when asked for. Procedures and hooks run with no queue lock held, since they may post or
// send in turn.
struct Timer {
    HWND window;
    UINT_PTR id;
    TIMERPROC procedure;
    UINT period;
    ULONGLONG due;
};

// A message from another thread, which mostly waits for the answer.
struct SentMessage {
    // For work, the window is only a condition: the work is refused without a valid window and
    // dropped if ForgetMessagesOf is called for it first.
    HWND window;
    UINT message;
    WPARAM wParam;
    LPARAM lParam;
    std::function<LRESULT()> work = nullptr; // to do in place of a message
    LRESULT result = 0;
    // Set once, under the interface queue's lock. After that the result no longer changes, so the
    // sender can read it without the lock.
    bool isDone = false;
};

// Only posted and sent are meant for other threads. Timers, the quit state and the message details
// are used without the lock, so code on another thread has to go through a message instead of
// touching them.
struct ThreadQueue {
    DWORD thread = GetCurrentThreadId();
    std::mutex lock; // guards what other threads touch: the messages
    std::condition_variable changed;
    std::deque<MSG> posted;
    std::deque<std::shared_ptr<SentMessage>> sent;

    std::vector<Timer> timers;
    UINT_PTR lastTimerId = 0;
    bool isQuitting = false;
    int quitCode = 0;
    LONG messageTime = 0;
    DWORD messagePosition = 0;
    LPARAM extraInfo = 0;
    // Points into a message that AnswerSentMessages keeps alive, and is null outside of it.
    SentMessage* current = nullptr; // being answered right now
    bool isAsleep = false;          // the host waits, and may call the interface thread back meanwhile

    ThreadQueue();
    ~ThreadQueue();
};

struct QueueRegister {
    std::mutex lock;
    std::vector<ThreadQueue*> queues;
    // Goes from null to a queue by compare-and-exchange and is not replaced afterwards, so two
    // threads asking at once cannot both become the interface thread.
    std::atomic<ThreadQueue*> interfaceQueue = nullptr;
    std::condition_variable answered; // with the interface queue's lock
};

QueueRegister& Queues()
{
    static auto* queues = new QueueRegister; // threads may end after static objects are gone
    return *queues;
}

ThreadQueue::ThreadQueue()
{
    std::lock_guard guard(Queues().lock);
    Queues().queues.push_back(this);
}

ThreadQueue::~ThreadQueue()
{
    // Leaving the register under its lock keeps the queue from vanishing while PostThreadMessageW,
    // which holds the same lock, is posting to it.
    std::lock_guard guard(Queues().lock);
    std::erase(Queues().queues, this);
}

ThreadQueue& OwnQueue()
{
    // The interface thread's queue must outlive its thread-local objects: windows die late.
    static thread_local ThreadQueue* queue = nullptr;
    static thread_local std::unique_ptr<ThreadQueue> owned;
    // Creates the queue at the thread's first call. The process's first thread, whose thread id
    // equals the process id, claims the interface role if it is still free, and its queue is then
    // never deleted. In the other cases the queue goes to the thread-local owner and ends with its
    // thread.
    if (!queue) {
        queue = new ThreadQueue;
        bool isFirstThread = syscall(SYS_gettid) == getpid();
        ThreadQueue* none = nullptr;
        if (!isFirstThread || !Queues().interfaceQueue.compare_exchange_strong(none, queue))
            owned.reset(queue);
    }
    return *queue;
}

ThreadQueue* InterfaceQueue()
{
    return Queues().interfaceQueue;
}

// A worker thread sleeps on the condition variable, the interface thread in host::Wait, so each
// needs its own kind of wake-up. When the interface thread posts to itself it is normally running
// and will look at its queue again anyway; only when called back from within the wait must it wake
// the host.
void WakeInterface(ThreadQueue& queue)
{
    queue.changed.notify_all();
    if (&queue == InterfaceQueue() && (!IsInterfaceThread() || queue.isAsleep))
        host::WakeUp();
}

void Answer(ThreadQueue& queue, SentMessage& message, LRESULT result)
{
    std::lock_guard guard(queue.lock);
    // The first answer counts. After ReplyMessage has answered early, the result that
    // AnswerSentMessages brings at the end is dropped here.
    if (message.isDone)
        return;
    message.result = result;
    message.isDone = true;
    Queues().answered.notify_all();
}

void AnswerSentMessages(ThreadQueue& queue)
{
    while (true) {
        // Shared with the sender, so the message stays valid even when a sender with a time limit
        // has given up and gone.
        std::shared_ptr<SentMessage> message;
        {
            // The lock covers only the removal. Held any longer, it would deadlock as soon as the
            // procedure posts a message to this queue.
            std::lock_guard guard(queue.lock);
            if (queue.sent.empty())
                return;
            message = queue.sent.front();
            queue.sent.pop_front();
        }
        // A procedure may run a message loop of its own and so come back here. Putting the outer
        // message back lets InSendMessage and ReplyMessage refer to the right one after the inner
        // one is done.
        SentMessage* outer = queue.current;
        queue.current = message.get();
        LRESULT result = message->work
                             ? message->work()
                             : SendMessageW(message->window, message->message, message->wParam, message->lParam);
        queue.current = outer;
        Answer(queue, *message, result);
    }
}

bool TakePosted(ThreadQueue& queue, const MessageFilter& filter, bool remove, MSG& message)
{
    std::lock_guard guard(queue.lock);
    for (auto each = queue.posted.begin(); each != queue.posted.end(); ++each) {
        // A posted WM_QUIT passes whatever filter is set, so that a loop waiting for one window or
        // one range still ends.
        bool isQuit = each->message == WM_QUIT;
        if (!isQuit && (!filter.Takes(each->message) || !filter.Takes(each->hwnd)))
            continue;
        message = *each;
        if (remove)
            queue.posted.erase(each);
        return true;
    }
    return false;
}

// Of the timers that are due and pass the filter, the one due longest wins, so a short period
// cannot starve the others. The pointer leads into the vector and holds only until timers are
// added or removed.
Timer* DueTimer(ThreadQueue& queue, const MessageFilter& filter)
{
    if (queue.timers.empty() || !filter.Takes(WM_TIMER))
        return nullptr;
    ULONGLONG now = GetTickCount64();
    Timer* first = nullptr;
    for (Timer& timer : queue.timers) {
        if (timer.due <= now && filter.Takes(timer.window) && (!first || timer.due < first->due))
            first = &timer;
    }
    return first;
}

void FillMessage(MSG& message, HWND window, UINT number, WPARAM wParam, LPARAM lParam)
{
    message = {window, number, wParam, lParam, GetTickCount(), {}};
    GetCursorPos(&message.pt);
}

bool TakeTimer(ThreadQueue& queue, const MessageFilter& filter, bool remove, MSG& message)
{
    Timer* timer = DueTimer(queue, filter);
    if (!timer)
        return false;
    FillMessage(message, timer->window, WM_TIMER, timer->id, reinterpret_cast<LPARAM>(timer->procedure));
    if (remove) {
        // Keeps the beat; what was missed is not made up for.
        ULONGLONG now = GetTickCount64();
        // With a period of 100 and a due time of 1000, a call at 1030 sets 1100. A call at 1250
        // would also get 1100, which is past already, so the next due time becomes 1350 and the
        // missed beats are skipped.
        timer->due += timer->period;
        if (timer->due <= now)
            timer->due = now + timer->period;
    }
    return true;
}

// Takes no remove flag because nothing is queued: the message is made afresh for as long as
// NextWindowToPaint names a window.
bool TakePaint(const MessageFilter& filter, MSG& message)
{
    if (!filter.Takes(WM_PAINT))
        return false;
    HWND window = NextWindowToPaint(filter);
    if (!window)
        return false;
    FillMessage(message, window, WM_PAINT, 0, 0);
    return true;
}

bool TakeMessage(ThreadQueue& queue, const MessageFilter& filter, UINT flags, MSG& message)
{
    bool remove = flags & PM_REMOVE;
    // The upper half of the flags may limit the kinds of messages wanted; zero there means all of
    // them. Sent messages are answered in either case.
    UINT kinds = flags >> 16 ? flags >> 16 : QS_ALLINPUT;
    AnswerSentMessages(queue);
    if (kinds & QS_POSTMESSAGE && TakePosted(queue, filter, remove, message))
        return true;
    // Comes after the posted messages, so those already waiting are still delivered before the
    // loop ends, but before input, paint and timers. Filter and kinds do not hold it back. A mere
    // peek leaves the flag set.
    if (queue.isQuitting) {
        FillMessage(message, nullptr, WM_QUIT, WPARAM(queue.quitCode), 0);
        queue.isQuitting = !remove;
        return true;
    }
    // Input and paint exist only for the interface thread; other threads go straight on to their
    // timers.
    if (&queue == InterfaceQueue()) {
        PresentWhenDue();
        GatherHostEvents();
        // What the host reports may have sent and posted messages.
        if (kinds & QS_POSTMESSAGE && TakePosted(queue, filter, remove, message))
            return true;
        if (kinds & QS_INPUT && NextInputMessage(filter, remove, message))
            return true;
        // Looks once more, so that a message posted while input was being looked up still goes
        // ahead of paint and timers.
        if (kinds & QS_POSTMESSAGE && TakePosted(queue, filter, remove, message))
            return true;
        if (kinds & QS_PAINT && TakePaint(filter, message))
            return true;
    }
    return kinds & QS_TIMER && TakeTimer(queue, filter, remove, message);
}

void RememberMessage(ThreadQueue& queue, const MSG& message)
{
    queue.messageTime = LONG(message.time);
    queue.messagePosition = DWORD(MAKELONG(message.pt.x, message.pt.y));
}

// Milliseconds until the next timer is due; -1 without any.
int TimeToTimer(const ThreadQueue& queue)
{
    if (queue.timers.empty())
        return -1;
    ULONGLONG now = GetTickCount64();
    // The upper bound keeps the difference within an int, however far off the timers are.
    ULONGLONG due = now + 0x7FFFFFFF;
    for (const Timer& timer : queue.timers)
        due = std::min(due, timer.due);
    return due <= now ? 0 : int(due - now);
}

// May return without any work having come, so callers must call TakeMessage again in a loop.
void WaitForWork(ThreadQueue& queue)
{
    int time = TimeToTimer(queue);
    if (&queue == InterfaceQueue()) {
        CallHooks(WH_FOREGROUNDIDLE, HC_ACTION, 0, 0);
        PresentWindows(false);
        {
            // The idle hook and the presenting above may have led to new messages. Going to sleep
            // regardless would leave them lying.
            std::lock_guard guard(queue.lock);
            if (!queue.posted.empty() || !queue.sent.empty())
                return;
        }
        UpdateInputMethod();
        FollowCaret();
        // With a timer already due there is nothing to wait for. Without timers the time is -1.
        if (time != 0) {
            // The old value is kept because a callback during the wait may run a loop that waits
            // too; when that one is done, the outer wait must still count as asleep.
            const bool wasAsleep = std::exchange(queue.isAsleep, true);
            host::Wait(time);
            queue.isAsleep = wasAsleep;
        }
        return;
    }
    std::unique_lock guard(queue.lock);
    // Checked under the lock before sleeping and after each wake-up, so a message posted just
    // beforehand is not missed and a spurious wake-up does no harm.
    auto hasWork = [&] { return !queue.posted.empty() || !queue.sent.empty() || queue.isQuitting; };
    if (time < 0)
        queue.changed.wait(guard, hasWork);
    else
        queue.changed.wait_for(guard, std::chrono::milliseconds(time), hasWork);
}

void Post(ThreadQueue& queue, const MSG& message)
{
    {
        std::lock_guard guard(queue.lock);
        queue.posted.push_back(message);
    }
    WakeInterface(queue);
}

// --- Hooks

struct Hook {
    int kind;
    HOOKPROC procedure;
    HHOOK handle;
};

using HookTable = HandleTable<Hook, HHOOK, HandleKind::Hook>;

HookTable& HookHandles()
{
    static auto* table = new HookTable;
    return *table;
}

std::vector<std::shared_ptr<Hook>>& Hooks() // the newest last
{
    static auto* hooks = new std::vector<std::shared_ptr<Hook>>;
    return *hooks;
}

Hook* runningHook = nullptr;

// Runs only the newest hook of this kind below end; older ones get their turn when that hook calls
// CallNextHookEx. With hooks of kinds A, B, A and end 3, the one at index 2 runs. If it passes the
// call on, end is 2, index 1 is skipped for its kind and index 0 runs.
LRESULT CallHooksBelow(size_t end, int kind, int code, WPARAM wParam, LPARAM lParam)
{
    for (size_t index = std::min(end, Hooks().size()); index-- > 0;) {
        // A copy of the pointer, so that a hook which removes itself stays alive until its
        // procedure has returned.
        std::shared_ptr<Hook> hook = Hooks()[index];
        if (hook->kind != kind)
            continue;
        Hook* outer = runningHook;
        runningHook = hook.get();
        LRESULT result = hook->procedure(code, wParam, lParam);
        runningHook = outer;
        return result;
    }
    return 0;
}

}

// Not a pure question: while no thread has the interface role, the first to ask takes it.
bool IsInterfaceThread()
{
    ThreadQueue& own = OwnQueue();
    ThreadQueue* none = nullptr;
    Queues().interfaceQueue.compare_exchange_strong(none, &own);
    return &own == InterfaceQueue();
}

DWORD InterfaceThread()
{
    ThreadQueue* queue = InterfaceQueue();
    return queue ? queue->thread : 0;
}

bool MessageFilter::Takes(HWND target) const
{
    if (!window)
        return true;
    // The handle -1 asks for messages that belong to no window.
    if (window == reinterpret_cast<HWND>(-1))
        return !target;
    return target == window || IsChild(window, target);
}

// Must run on the interface thread, because the timers are changed without the lock. Senders still
// waiting for this window are released with the result 0; without that they would wait forever.
void ForgetMessagesOf(HWND window)
{
    ThreadQueue& queue = *InterfaceQueue();
    std::erase_if(queue.timers, [&](const Timer& timer) { return timer.window == window; });
    std::lock_guard guard(queue.lock);
    std::erase_if(queue.posted, [&](const MSG& message) { return message.hwnd == window; });
    bool isAwaited = false;
    std::erase_if(queue.sent, [&](const auto& message) {
        if (message->window != window)
            return false;
        isAwaited = message->isDone = true;
        return true;
    });
    if (isAwaited)
        Queues().answered.notify_all();
}

bool HasHooks(int kind)
{
    return std::any_of(Hooks().begin(), Hooks().end(), [&](const auto& hook) { return hook->kind == kind; });
}

LRESULT CallHooks(int kind, int code, WPARAM wParam, LPARAM lParam)
{
    return Hooks().empty() ? 0 : CallHooksBelow(Hooks().size(), kind, code, wParam, lParam);
}

bool NextLoopMessage(MSG& message)
{
    if (GetMessageW(&message, nullptr, 0, 0) > 0)
        return true;
    // The quit message has been taken out by now. Setting it again ends the enclosing loops as
    // well, each passing the same exit code outwards.
    PostQuitMessage(int(message.wParam));
    return false;
}

WindowCounts CountWindows()
{
    ThreadQueue* queue = InterfaceQueue();
    WindowCounts counts{};
    counts.windows = Windows().Count();
    counts.hooks = Hooks().size();
    counts.deviceContexts = DeviceContextCount();
    if (queue) {
        std::lock_guard guard(queue->lock);
        counts.timers = queue->timers.size();
        counts.messages = queue->posted.size();
    }
    return counts;
}

}

using namespace platform;

BOOL PeekMessageW(MSG* message, HWND window, UINT first, UINT last, UINT flags)
{
    ThreadQueue& queue = OwnQueue();
    if (!TakeMessage(queue, {window, first, last}, flags, *message)) {
        // A program that only peeks never gets to WaitForWork, so its windows are presented here
        // when there is nothing to fetch.
        if (IsInterfaceThread())
            PresentWindows(false);
        return FALSE;
    }
    RememberMessage(queue, *message);
    CallHooks(WH_GETMESSAGE, HC_ACTION, flags & PM_REMOVE, reinterpret_cast<LPARAM>(message));
    return TRUE;
}

BOOL GetMessageW(MSG* message, HWND window, UINT first, UINT last)
{
    if (window && window != reinterpret_cast<HWND>(-1) && !IsWindow(window)) {
        SetLastError(ERROR_INVALID_WINDOW_HANDLE);
        // Neither TRUE nor FALSE, so a caller has to test for more than zero, as NextLoopMessage
        // does.
        return -1;
    }
    ThreadQueue& queue = OwnQueue();
    while (!TakeMessage(queue, {window, first, last}, PM_REMOVE, *message))
        WaitForWork(queue);
    RememberMessage(queue, *message);
    CallHooks(WH_GETMESSAGE, HC_ACTION, PM_REMOVE, reinterpret_cast<LPARAM>(message));
    // Read after the hooks, which get the message itself and may have changed it.
    return message->message != WM_QUIT;
}

BOOL WaitMessage()
{
    ThreadQueue& queue = OwnQueue();
    MSG message;
    // The message found stays where it is, for the caller to fetch next.
    while (!TakeMessage(queue, {}, PM_NOREMOVE, message))
        WaitForWork(queue);
    return TRUE;
}

namespace
{

LRESULT Run(Window& window, UINT message, WPARAM wParam, LPARAM lParam)
{
    HWND handle = window.handle;
    if (message != WM_PAINT)
        return window.procedure(handle, message, wParam, lParam);
    if (window.extras && window.extras->layer) {
        PaintLayer(handle);
        return 0;
    }
    // Painting can nest, so the earlier state is put back rather than false. The window is looked
    // up again because its procedure may have destroyed it.
    bool wasPainting = window.isPainting;
    window.isPainting = true;
    LRESULT result = window.procedure(handle, message, wParam, lParam);
    if (Window* still = WindowOf(handle))
        still->isPainting = wasPainting;
    return result;
}

}

LRESULT DispatchMessageW(const MSG* message)
{
    if (message->message == WM_TIMER && message->lParam) {
        // A timer with a procedure goes directly to it, so it also works without a window.
        auto procedure = reinterpret_cast<TIMERPROC>(message->lParam);
        procedure(message->hwnd, WM_TIMER, message->wParam, GetTickCount());
        return 0;
    }
    Window* window = WindowOf(message->hwnd);
    if (!window)
        return 0;
    // Button and capture are noted before the procedure runs, since it may run a loop in which
    // both change.
    const bool isPress = message->message == WM_LBUTTONDOWN && GetKeyState(VK_LBUTTON) < 0;
    HWND capture = GetCapture();
    const LRESULT result = Run(*window, message->message, message->wParam, message->lParam);
    // Whoever lost the focus may have asked the user something. The press has ended then, and only we can tell it to
    // the window that has begun to follow the mouse.
    if (isPress && GetKeyState(VK_LBUTTON) >= 0 && GetCapture() != capture)
        SendMessageW(GetCapture(), WM_CANCELMODE, 0, 0);
    return result;
}

BOOL PostMessageW(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    MSG posted;
    // Without a window the message goes to the calling thread's own queue, not to the interface
    // thread's.
    if (!window) {
        FillMessage(posted, nullptr, message, wParam, lParam);
        Post(OwnQueue(), posted);
        return TRUE;
    }
    ThreadQueue* queue = InterfaceQueue();
    if (window == HWND_BROADCAST && queue) {
        for (HWND each : ChildrenOf(Desktop()))
            PostMessageW(each, message, wParam, lParam);
        return TRUE;
    }
    if (!queue || !IsWindow(window)) {
        SetLastError(ERROR_INVALID_WINDOW_HANDLE);
        return FALSE;
    }
    FillMessage(posted, window, message, wParam, lParam);
    Post(*queue, posted);
    return TRUE;
}

// Finds a thread only once it has a queue, which it gets with its first call that needs one. Until
// then posting fails.
BOOL PostThreadMessageW(DWORD thread, UINT message, WPARAM wParam, LPARAM lParam)
{
    MSG posted;
    FillMessage(posted, nullptr, message, wParam, lParam);
    std::lock_guard guard(Queues().lock); // the queue stays while we post
    for (ThreadQueue* queue : Queues().queues) {
        if (queue->thread == thread) {
            Post(*queue, posted);
            return TRUE;
        }
    }
    SetLastError(ERROR_INVALID_PARAMETER);
    return FALSE;
}

void PostQuitMessage(int code)
{
    ThreadQueue& queue = OwnQueue();
    // Only a flag, not a queued message: TakeMessage turns it into WM_QUIT once no fitting posted
    // message is left.
    queue.isQuitting = true;
    queue.quitCode = code;
}

namespace
{

LRESULT CallProcedure(Window& window, UINT message, WPARAM wParam, LPARAM lParam)
{
    HWND handle = window.handle;
    if (Hooks().empty())
        return Run(window, message, wParam, lParam);
    CWPSTRUCT before{lParam, wParam, message, handle};
    CallHooks(WH_CALLWNDPROC, HC_ACTION, 0, reinterpret_cast<LPARAM>(&before));
    // The hook may have destroyed the window, so the reference passed in must not be used after
    // this point.
    Window* still = WindowOf(handle);
    if (!still)
        return 0;
    LRESULT result = Run(*still, message, wParam, lParam);
    CWPRETSTRUCT after{result, lParam, wParam, message, handle};
    CallHooks(WH_CALLWNDPROCRET, HC_ACTION, 0, reinterpret_cast<LPARAM>(&after));
    return result;
}

// Queues a message for the interface thread. Null when nobody can answer it.
std::shared_ptr<SentMessage> Hand(SentMessage message)
{
    ThreadQueue* queue = InterfaceQueue();
    if (!queue || !IsWindow(message.window))
        return nullptr;
    // Owned by both the queue and the sender, so either may let go first.
    auto sent = std::make_shared<SentMessage>(std::move(message));
    {
        std::lock_guard guard(queue->lock);
        queue->sent.push_back(sent);
    }
    WakeInterface(*queue);
    return sent;
}

// Waits with the interface queue's lock, the one under which Answer sets isDone, so an answer
// cannot slip in between the check and the sleep. False means the time ran out; the message stays
// queued and may still be carried out.
bool AwaitAnswer(SentMessage& message, UINT milliseconds)
{
    std::unique_lock guard(InterfaceQueue()->lock);
    auto isDone = [&] { return message.isDone; };
    if (milliseconds == INFINITE) {
        Queues().answered.wait(guard, isDone);
        return true;
    }
    return Queues().answered.wait_for(guard, std::chrono::milliseconds(milliseconds), isDone);
}

}

// For other threads only: the interface thread would wait here for work that it has to do itself.
// A result of 0 can also mean that the work never ran.
LRESULT platform::DoOnInterfaceThread(HWND window, std::function<LRESULT()> work)
{
    std::shared_ptr<SentMessage> sent = Hand({window, 0, 0, 0, std::move(work)});
    return sent && AwaitAnswer(*sent, INFINITE) ? sent->result : 0;
}

LRESULT SendMessageW(HWND handle, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (!IsInterfaceThread()) {
        std::shared_ptr<SentMessage> sent = Hand({handle, message, wParam, lParam});
        return sent && AwaitAnswer(*sent, INFINITE) ? sent->result : 0;
    }
    if (handle == HWND_BROADCAST) {
        for (HWND each : ChildrenOf(Desktop()))
            SendMessageW(each, message, wParam, lParam);
        return 1;
    }
    Window* window = WindowOf(handle);
    return window ? CallProcedure(*window, message, wParam, lParam) : 0;
}

BOOL SendNotifyMessageW(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    // Does not wait: TRUE says only that the message was queued. On the interface thread it is
    // carried out at once.
    if (!IsInterfaceThread())
        return Hand({window, message, wParam, lParam}) != nullptr;
    if (window != HWND_BROADCAST && !IsWindow(window))
        return FALSE;
    SendMessageW(window, message, wParam, lParam);
    return TRUE;
}

LRESULT SendMessageTimeoutW(HWND window, UINT message, WPARAM wParam, LPARAM lParam, UINT flags, UINT milliseconds,
                            DWORD_PTR* result)
{
    LRESULT answer = 0;
    // On the interface thread the call is direct, so the time limit has no effect there.
    if (IsInterfaceThread()) {
        if (window != HWND_BROADCAST && !IsWindow(window))
            return 0;
        answer = SendMessageW(window, message, wParam, lParam);
    } else {
        std::shared_ptr<SentMessage> sent = Hand({window, message, wParam, lParam});
        if (!sent || !AwaitAnswer(*sent, milliseconds)) {
            SetLastError(sent ? ERROR_TIMEOUT : ERROR_INVALID_WINDOW_HANDLE);
            return 0;
        }
        answer = sent->result;
    }
    if (result)
        *result = DWORD_PTR(answer);
    return 1;
}

BOOL InSendMessage()
{
    return OwnQueue().current != nullptr;
}

BOOL ReplyMessage(LRESULT result)
{
    ThreadQueue& queue = OwnQueue();
    if (!queue.current)
        return FALSE;
    // Lets the waiting sender go on while the procedure continues. What the procedure returns
    // later no longer reaches it.
    Answer(queue, *queue.current, result);
    return TRUE;
}

LRESULT CallWindowProcW(WNDPROC procedure, HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    return procedure ? procedure(window, message, wParam, lParam) : 0;
}

DWORD GetQueueStatus(UINT flags)
{
    ThreadQueue& queue = OwnQueue();
    UINT status = 0;
    {
        std::lock_guard guard(queue.lock);
        status |= queue.posted.empty() ? 0 : QS_POSTMESSAGE;
        status |= queue.sent.empty() ? 0 : QS_SENDMESSAGE;
    }
    status |= DueTimer(queue, {}) ? QS_TIMER : 0;
    if (&queue == InterfaceQueue()) {
        GatherHostEvents();
        status |= HasInput() ? QS_INPUT : 0;
        status |= NextWindowToPaint({}) ? QS_PAINT : 0;
    }
    // Both halves carry the same bits: a due timer alone, QS_TIMER being 0x10, gives 0x00100010.
    return DWORD(MAKELONG(status & flags, status & flags));
}

BOOL GetInputState()
{
    return GetQueueStatus(QS_INPUT) != 0;
}

LONG GetMessageTime()
{
    return OwnQueue().messageTime;
}

DWORD GetMessagePos()
{
    return OwnQueue().messagePosition;
}

LPARAM GetMessageExtraInfo()
{
    return OwnQueue().extraInfo;
}

LPARAM SetMessageExtraInfo(LPARAM value)
{
    return std::exchange(OwnQueue().extraInfo, value);
}

UINT_PTR SetTimer(HWND window, UINT_PTR id, UINT milliseconds, TIMERPROC procedure)
{
    if (window && (!IsInterfaceThread() || !IsWindow(window))) {
        SetLastError(ERROR_INVALID_WINDOW_HANDLE);
        return 0;
    }
    ThreadQueue& queue = OwnQueue();
    if (queue.isAsleep) // for longer than this timer may take
        WakeInterface(queue);
    // A period of 0 is raised to the minimum; otherwise the timer would be due again at once and
    // the thread would never sleep.
    UINT period = std::clamp(milliseconds, USER_TIMER_MINIMUM, USER_TIMER_MAXIMUM);
    ULONGLONG due = GetTickCount64() + period;
    for (Timer& timer : queue.timers) {
        // Setting a known timer again replaces its procedure and period and restarts its time,
        // rather than adding a second one.
        if (timer.window == window && timer.id == id) {
            timer.procedure = procedure;
            timer.period = period;
            timer.due = due;
            return id ? id : 1;
        }
    }
    if (!window)
        id = ++queue.lastTimerId; // a thread's timers get their numbers from the system
    queue.timers.push_back({window, id, procedure, period, due});
    // Zero would tell the caller of a failure, so a window's timer with the id 0 is reported as 1,
    // while the stored id remains 0.
    return id ? id : 1;
}

BOOL KillTimer(HWND window, UINT_PTR id)
{
    // Reaches only the calling thread's timers. Since WM_TIMER is not queued, no late message has
    // to be cleared away.
    return std::erase_if(OwnQueue().timers,
                         [&](const Timer& timer) { return timer.window == window && timer.id == id; }) > 0;
}

HHOOK SetWindowsHookExW(int kind, HOOKPROC procedure, HINSTANCE, DWORD thread)
{
    if (!procedure || !IsInterfaceThread() || (thread && thread != InterfaceThread())) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return nullptr;
    }
    auto hook = std::make_shared<Hook>(Hook{kind, procedure, nullptr});
    hook->handle = HookHandles().Add(hook);
    Hooks().push_back(hook);
    return hook->handle;
}

BOOL UnhookWindowsHookEx(HHOOK handle)
{
    std::shared_ptr<Hook> hook = HookHandles().Remove(handle);
    // For an unknown handle the pointer is null, which matches no entry, so the list stays as it
    // is.
    std::erase(Hooks(), hook);
    return hook != nullptr;
}

LRESULT CallNextHookEx(HHOOK, int code, WPARAM wParam, LPARAM lParam)
{
    // Finds the running hook's place by search, as the list may have changed since it was called.
    // If the hook has removed itself, the chain ends with 0.
    for (size_t index = 0; index < Hooks().size(); ++index) {
        if (Hooks()[index].get() == runningHook)
            return CallHooksBelow(index, runningHook->kind, code, wParam, lParam);
    }
    return 0;
}

BOOL CallMsgFilterW(MSG* message, int code)
{
    return CallHooks(WH_MSGFILTER, code, 0, reinterpret_cast<LPARAM>(message)) != 0;
}
