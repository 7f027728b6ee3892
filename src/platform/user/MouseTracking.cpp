/*
 * Keeps at most one request for a leave message and one for a hover message, in a record shared by
 * all windows, and answers them with posted messages. TrackMouseEvent makes, cancels or reports
 * requests, MouseIsOver ends or restarts them as the mouse moves, and a timer posts the hover when
 * the mouse has rested long enough. A request is used up by its message and must be made again for
 * another.
 */
#include "platform/user/MouseTracking.h"

#include <utility>

#include "platform/system/Modules.h"
#include "platform/user/Keys.h"
#include "platform/user/Queue.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

// The two requests are independent and may name different windows. A null handle means that there
// is no such request.
struct Tracking {
    HWND window = nullptr; // is told when the mouse leaves it
    bool inFrame = false;

    HWND hovered = nullptr;
    bool hoversFrame = false;
    UINT hoverTime = 0;
    UINT_PTR hoverTimer = 0;
    POINT hoverPosition{};
} tracking;

void EndHover()
{
    if (tracking.hoverTimer)
        KillTimer(nullptr, tracking.hoverTimer);
    tracking.hoverTimer = 0;
    tracking.hovered = nullptr;
}

void CALLBACK HoverIsDue(HWND, UINT, UINT_PTR, DWORD)
{
    // Copied first, because EndHover clears the window. It also stops the timer, which would
    // otherwise fire again and again.
    HWND window = tracking.hovered;
    bool isFrame = tracking.hoversFrame;
    POINT point = tracking.hoverPosition;
    EndHover();
    // The client message carries client coordinates, the frame message those of the screen.
    if (!isFrame)
        ScreenToClient(window, &point);
    PostMessageW(window, isFrame ? WM_NCMOUSEHOVER : WM_MOUSEHOVER, isFrame ? HTNOWHERE : WPARAM(MouseKeys()),
                 MAKELPARAM(point.x, point.y));
}

void StartHover(POINT point)
{
    // Without a window each SetTimer makes a new timer, so the old one must go first.
    if (tracking.hoverTimer)
        KillTimer(nullptr, tracking.hoverTimer);
    tracking.hoverPosition = point;
    tracking.hoverTimer = SetTimer(nullptr, 0, tracking.hoverTime, HoverIsDue);
}

}

void MouseIsOver(HWND window, bool isFrame, POINT point)
{
    if (tracking.window && (tracking.window != window || tracking.inFrame != isFrame)) {
        // Cleared before posting, so that one request yields one message.
        HWND left = std::exchange(tracking.window, nullptr);
        PostMessageW(left, tracking.inFrame ? WM_NCMOUSELEAVE : WM_MOUSELEAVE, 0, 0);
    }
    if (!tracking.hovered)
        return;
    // Small tremors don't restart the wait: from (100, 100), a move to (102, 98) is ignored, one
    // to (103, 100) starts it over.
    int reach = 2;
    const POINT before = tracking.hoverPosition;
    if (tracking.hovered != window || tracking.hoversFrame != isFrame)
        EndHover();
    else if (std::abs(point.x - before.x) > reach || std::abs(point.y - before.y) > reach)
        StartHover(point);
}

void ForgetTrackingOf(HWND window)
{
    if (tracking.window == window)
        tracking.window = nullptr;
    if (tracking.hovered == window)
        EndHover();
}

}

using namespace platform;

namespace
{

const ModuleFunctions mouseFunctions(u"user32.dll", {{"TrackMouseEvent", &TrackMouseEvent}});

}

BOOL TrackMouseEvent(TRACKMOUSEEVENT* event)
{
    if (!event || event->cbSize < sizeof(TRACKMOUSEEVENT))
        return FALSE;
    bool isFrame = event->dwFlags & TME_NONCLIENT;
    if (event->dwFlags & TME_QUERY) {
        bool hovers = tracking.hovered && tracking.hovered == tracking.window;
        *event = {sizeof(*event), (tracking.window ? TME_LEAVE : 0) | (hovers ? TME_HOVER : 0), tracking.window,
                  tracking.hoverTime};
        if (tracking.window && tracking.inFrame)
            event->dwFlags |= TME_NONCLIENT;
        return TRUE;
    }
    HWND window = event->hwndTrack;
    if (!IsWindow(window))
        return FALSE;
    if (event->dwFlags & TME_CANCEL) {
        if (event->dwFlags & TME_LEAVE && tracking.window == window)
            tracking.window = nullptr;
        if (event->dwFlags & TME_HOVER && tracking.hovered == window)
            EndHover();
        return TRUE;
    }
    LRESULT hit = HTCLIENT;
    POINT position = host::CursorPosition();
    // A window that has captured the mouse counts as under it wherever the mouse is, and hit then
    // stays HTCLIENT.
    HWND under = WindowOf(Input().capture) ? Input().capture : HitTest(position, hit);
    bool isOver = under == window && (hit != HTCLIENT) == isFrame;
    if (event->dwFlags & TME_LEAVE) {
        if (isOver) {
            tracking.window = window;
            tracking.inFrame = isFrame;
        } else {
            // The mouse is already elsewhere, so the message is due at once and no request is
            // kept.
            PostMessageW(window, isFrame ? WM_NCMOUSELEAVE : WM_MOUSELEAVE, 0, 0);
        }
    }
    if (event->dwFlags & TME_HOVER && isOver) {
        tracking.hovered = window;
        tracking.hoversFrame = isFrame;
        // Zero and HOVER_DEFAULT both mean 400 milliseconds.
        tracking.hoverTime = event->dwHoverTime && event->dwHoverTime != HOVER_DEFAULT ? event->dwHoverTime : 400;
        StartHover(position);
    }
    return TRUE;
}
