#pragma once
// The message queue as the other sources of this layer use it.

#include <functional>

#include "platform/host/Host.h"
#include "platform/user/Windows.h"

namespace platform
{

// Windows belong to one thread: the first that makes one, until then the program's first thread.
bool IsInterfaceThread();
DWORD InterfaceThread();

// For other threads: does it there and waits for the result. 0 once the window, which it is about, is gone.
LRESULT DoOnInterfaceThread(HWND window, std::function<LRESULT()> work);

// What is queued or timed for a window vanishes with it; threads that wait for its answer get 0.
void ForgetMessagesOf(HWND window);

// The newest hook of that kind decides whether the older ones are asked. 0 without any.
LRESULT CallHooks(int kind, int code, WPARAM wParam, LPARAM lParam);
bool HasHooks(int kind);

// For the layer's own loops: the next message, false when the program ends. The quit is posted again for the loops
// around this one.
bool NextLoopMessage(MSG& message);

struct MessageFilter {
    HWND window = nullptr;
    UINT first = 0;
    UINT last = 0;

    bool Takes(UINT message) const { return (!first && !last) || (message >= first && message <= last); }
    bool Takes(HWND target) const;
};

// Turns what the user did into the next message. Asks the windows where it belongs on the way.
bool NextInputMessage(const MessageFilter& filter, bool remove, MSG& message);
bool HasInput();
// Takes from the host what has happened since the last time.
void GatherHostEvents();
// Where the desktop had put a window that now gets another place.
void ForgetPlacesOf(host::WindowId window);

}
