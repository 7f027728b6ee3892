// The user logs out, or the system wants the program to end: its windows may object, and save what is open.

#include "platform/user/Window.h"

namespace platform
{

namespace
{

constexpr LPARAM LOGGING_OFF = LPARAM(0x80000000);

void TellEnd(const std::vector<HWND>& windows, bool ends)
{
    for (HWND window : windows)
        SendMessageW(window, WM_ENDSESSION, ends, LOGGING_OFF);
}

}

bool EndSession(host::EndStep step)
{
    std::vector<HWND> windows = ChildrenOf(Desktop());
    if (step == host::EndStep::End) {
        TellEnd(windows, true);
        return true;
    }
    for (size_t asked = 0; asked < windows.size(); ++asked) {
        if (!WindowOf(windows[asked]) || SendMessageW(windows[asked], WM_QUERYENDSESSION, 0, LOGGING_OFF))
            continue;
        windows.resize(asked + 1);
        TellEnd(windows, false);
        return false;
    }
    return true;
}

}
