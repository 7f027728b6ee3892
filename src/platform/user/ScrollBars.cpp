/*
 * Keeps the state of scroll bars, draws them, follows the mouse on them and moves the contents of
 * windows. Layout, hit testing and drawing work on a ScrollState and a rectangle; tracking reaches
 * its bar through the functions of a ScrollBarAccess, which the second TrackScrollBar fills in for
 * the bars of a window. A window's states are made when first needed and live in its extras.
 * Messages run the program's own code, which may change a state or destroy the window, so states
 * and windows are looked up again after them. A state can also name a control that shows the bar
 * in the window's stead.
 */
#include "platform/user/ScrollBars.h"

#include <algorithm>

#include "platform/gdi/DeviceContext.h"
#include "platform/gdi/Text.h"
#include "platform/user/Caret.h"
#include "platform/user/HighContrast.h"
#include "platform/user/Queue.h"
#include "platform/user/Window.h"

namespace platform
{

// Takes over the fields that the mask names, then forces everything into range whatever was given.
// True when something changed that is worth painting.
bool ChangeScrollState(ScrollState& state, const SCROLLINFO& info)
{
    ScrollState before = state;
    if (info.fMask & SIF_RANGE) {
        state.minimum = info.nMin;
        // A maximum below the minimum is raised to it, which leaves a range of one.
        state.maximum = std::max(info.nMin, info.nMax);
    }
    if (info.fMask & SIF_PAGE)
        state.page = info.nPage;
    if (info.fMask & SIF_POS)
        state.position = info.nPos;
    // Counted in 64 bits, because a range over all ints has 2^32 steps. A page can't be larger
    // than the range: with 0 to 99 and a page of 200 it becomes 100.
    auto range = std::int64_t(state.maximum) - state.minimum + 1;
    state.page = UINT(std::min<std::int64_t>(state.page, range));
    state.position = std::clamp(state.position, state.minimum, std::max(state.minimum, state.LastPosition()));
    // Any change ends the tracking value, even one of the page alone. DragBox puts its own back
    // after each message for that reason.
    state.track = state.position;
    if (info.fMask & SIF_DISABLENOSCROLL)
        state.disabled = state.LastPosition() > state.minimum ? ESB_ENABLE_BOTH : ESB_DISABLE_BOTH;
    return before.minimum != state.minimum || before.maximum != state.maximum || before.page != state.page ||
           before.position != state.position || before.disabled != state.disabled;
}

bool DescribeScrollState(const ScrollState& state, SCROLLINFO& info)
{
    if (info.fMask & SIF_RANGE) {
        info.nMin = state.minimum;
        info.nMax = state.maximum;
    }
    if (info.fMask & SIF_PAGE)
        info.nPage = state.page;
    if (info.fMask & SIF_POS)
        info.nPos = state.position;
    if (info.fMask & SIF_TRACKPOS)
        info.nTrackPos = state.track;
    // False when the mask asks for none of the values.
    return info.fMask & SIF_ALL;
}

namespace
{

// Along the bar, from its beginning.
struct Layout {
    int length = 0;
    int arrow = 0; // the length of each end button
    int boxStart = 0;
    int boxLength = 0; // 0: there is no room, or nothing to scroll

    // How far the box can travel between the end buttons.
    int Way() const { return length - 2 * arrow - boxLength; }
};

Layout LayOut(const RECT& rect, bool isVertical, const ScrollState& state)
{
    Layout layout;
    layout.length = isVertical ? Height(rect) : Width(rect);
    // A short bar gives each button half of it: with 20 pixels and buttons of 17 they get 10 each,
    // and no channel remains.
    layout.arrow = std::min(GetSystemMetrics(isVertical ? SM_CYVSCROLL : SM_CXHSCROLL), layout.length / 2);
    layout.boxStart = layout.arrow;
    int channel = layout.length - 2 * layout.arrow;
    int smallest = GetSystemMetrics(SM_CYVTHUMB) / 2;
    if (!state.CanScroll() || channel <= smallest)
        return layout;
    // In floating point, as the difference of two ints may not fit into one. For 0 to 99 with a
    // page of 20, a bar of 200 with buttons of 17 has a channel of 166 and a box of 33.
    double range = double(state.maximum) - state.minimum + 1;
    int box = state.page ? int(channel * (state.page / range)) : GetSystemMetrics(SM_CYVTHUMB);
    layout.boxLength = std::clamp(box, smallest, channel);
    // Goes by the tracking value, so the box follows the mouse before the program has accepted the
    // position. In the example above the way is 133; with a last position of 80 and a track of 40
    // the box starts at 17 + 67 = 84.
    double part = (double(state.track) - state.minimum) / (double(state.LastPosition()) - state.minimum);
    layout.boxStart = layout.arrow + int(layout.Way() * std::clamp(part, 0.0, 1.0) + 0.5);
    return layout;
}

int Along(const ScrollBarAccess& bar, POINT point)
{
    const RECT rect = bar.rect();
    // A reversed bar begins at its right edge. If it ends at 300, the pixel 299 is its place 0.
    return bar.isVertical ? point.y - rect.top : bar.isReversed ? rect.right - 1 - point.x : point.x - rect.left;
}

// The end buttons are asked first, so they work without a box, while the channel then counts as no
// part. With buttons of 17 on a length of 200 and a box of 33 at 84, places 17 to 83 page up, 84
// to 116 are the box and 117 to 182 page down.
ScrollPart PartAt(const ScrollBarAccess& bar, const Layout& layout, POINT point)
{
    if (!Contains(bar.rect(), point))
        return ScrollPart::None;
    int place = Along(bar, point);
    if (place < layout.arrow)
        return ScrollPart::LineUp;
    if (place >= layout.length - layout.arrow)
        return ScrollPart::LineDown;
    if (!layout.boxLength)
        return ScrollPart::None;
    if (place < layout.boxStart)
        return ScrollPart::PageUp;
    return place < layout.boxStart + layout.boxLength ? ScrollPart::Box : ScrollPart::PageDown;
}

RECT PartRect(const RECT& rect, bool isVertical, int start, int length)
{
    return isVertical ? RECT{rect.left, rect.top + start, rect.right, rect.top + start + length}
                      : RECT{rect.left + start, rect.top, rect.left + start + length, rect.bottom};
}

struct BarColors {
    COLORREF channel = RGB(240, 240, 240);
    COLORREF box = RGB(205, 205, 205), hotBox = RGB(166, 166, 166), pressedBox = RGB(96, 96, 96);
    COLORREF sign = RGB(80, 80, 80), hotSign = sign, pressedSign = RGB(255, 255, 255),
             disabledSign = RGB(191, 191, 191);
    COLORREF hotButton = RGB(218, 218, 218), pressedButton = pressedBox;
};

BarColors CurrentColors()
{
    if (!IsHighContrast())
        return {};
    const COLORREF text = GetSysColor(COLOR_BTNTEXT), chosen = GetSysColor(COLOR_HIGHLIGHT),
                   onChosen = GetSysColor(COLOR_HIGHLIGHTTEXT);
    // In the order in which BarColors declares its fields. A field added or moved there has to be
    // added or moved here.
    return {GetSysColor(COLOR_BTNFACE),  text,   chosen, chosen, text, onChosen, onChosen,
            GetSysColor(COLOR_GRAYTEXT), chosen, chosen};
}

void DrawArrow(HDC dc, const RECT& rect, WCHAR sign, const BarColors& colors, bool isEnabled, bool isHot,
               bool isPressed)
{
    // The channel's color lies under the button already, so it is filled only while the mouse is
    // on it or holds it. Pressed goes before hot.
    if (isEnabled && (isHot || isPressed))
        Fill(dc, rect, isPressed ? colors.pressedButton : colors.hotButton);
    SetTextColor(dc, !isEnabled  ? colors.disabledSign
                     : isPressed ? colors.pressedSign
                     : isHot     ? colors.hotSign
                                 : colors.sign);
    RECT place = rect;
    sign = SignFor(dc, sign);
    DrawTextW(dc, &sign, 1, &place, DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX);
}

}

void DrawScrollBar(HDC dc, const RECT& rect, bool isVertical, const ScrollState& state, ScrollPart hot,
                   ScrollPart pressed)
{
    const BarColors colors = CurrentColors();
    Layout layout = LayOut(rect, isVertical, state);
    Fill(dc, rect, colors.channel);
    if (layout.boxLength) {
        Fill(dc, PartRect(rect, isVertical, layout.boxStart, layout.boxLength),
             pressed == ScrollPart::Box ? colors.pressedBox
             : hot == ScrollPart::Box   ? colors.hotBox
                                        : colors.box);
    }

    LOGFONT font{};
    // Negative means the height of the letters without the leading. The signs grow with the bar: 8
    // for a width of 17, 16 for 34.
    font.lfHeight = -MulDiv(GetSystemMetrics(SM_CXVSCROLL), 8, 17);
    font.lfCharSet = DEFAULT_CHARSET;
    // The structure was zeroed and one character is held back, so the name stays terminated.
    std::u16string_view(u"Segoe MDL2 Assets").copy(font.lfFaceName, LF_FACESIZE - 1);
    HFONT signs = CreateFontIndirectW(&font);
    HGDIOBJ old = SelectObject(dc, signs);
    SetBkMode(dc, TRANSPARENT);
    bool canUp = state.CanScroll() && !(state.disabled & ESB_DISABLE_UP);
    bool canDown = state.CanScroll() && !(state.disabled & ESB_DISABLE_DOWN);
    DrawArrow(dc, PartRect(rect, isVertical, 0, layout.arrow), isVertical ? 0xE70E : 0xE76B, colors, canUp,
              hot == ScrollPart::LineUp, pressed == ScrollPart::LineUp);
    DrawArrow(dc, PartRect(rect, isVertical, layout.length - layout.arrow, layout.arrow), isVertical ? 0xE70D : 0xE76C,
              colors, canDown, hot == ScrollPart::LineDown, pressed == ScrollPart::LineDown);
    // A font must not be deleted while it is selected.
    SelectObject(dc, old);
    DeleteObject(signs);
}

namespace
{

// Serves both directions, since the codes for left and right have the same values as those for up
// and down. Box and None don't come here: TrackScrollBar has sorted them out.
int CodeOf(ScrollPart part)
{
    switch (part) {
    case ScrollPart::LineUp: return SB_LINEUP;
    case ScrollPart::PageUp: return SB_PAGEUP;
    case ScrollPart::PageDown: return SB_PAGEDOWN;
    default: return SB_LINEDOWN;
    }
}

// Runs its own message loop until the button is released, the capture is lost or the program ends.
// Mouse messages are used up here, all others are dispatched.
void DragBox(const ScrollBarAccess& bar, POINT start)
{
    ScrollState* state = bar.state();
    int first = state->position;
    // Where on the box it was taken, so that it doesn't jump under the mouse. Taken at 90 with the
    // box at 84 the grip is 6; at 120 the box then starts 120 - 6 - 17 = 97 along its way.
    int grip = Along(bar, start) - LayOut(bar.rect(), bar.isVertical, *state).boxStart;
    MSG message;
    while (GetCapture() == bar.window && NextLoopMessage(message)) {
        if (message.message < WM_MOUSEFIRST || message.message > WM_MOUSELAST) {
            DispatchMessageW(&message);
            continue;
        }
        // What was dispatched may have destroyed the window, and its state with it.
        state = bar.state();
        if (!state)
            return;
        RECT rect = bar.rect();
        Layout layout = LayOut(rect, bar.isVertical, *state);
        // Far beside the bar the box jumps back to where it was taken.
        RECT reach = rect;
        int far = 8 * GetSystemMetrics(SM_CXVSCROLL);
        InflateRect(&reach, far, far);
        int position = first;
        if (Contains(reach, message.pt) && layout.Way() > 0) {
            double part = double(Along(bar, message.pt) - grip - layout.arrow) / layout.Way();
            position = state->minimum +
                       int((double(state->LastPosition()) - state->minimum) * std::clamp(part, 0.0, 1.0) + 0.5);
        }
        // Mouse moves that lead to the same position neither paint nor notify.
        if (position != state->track) {
            state->track = position;
            bar.paint(ScrollPart::Box, ScrollPart::Box);
            bar.notify(SB_THUMBTRACK, position);
            // The window may have set the position meanwhile, which ends the tracking value.
            state = bar.state();
            if (!state)
                return;
            // Without this the box would fall back to the position that the window has set, and
            // the next move would report the same place again.
            state->track = position;
        }
        // Asked only now, so that the place where the button was released still counts.
        if (message.message == WM_LBUTTONUP)
            break;
    }
    state = bar.state();
    if (!state)
        return;
    int last = state->track;
    // The tracking ends before the window hears of the last position. If it doesn't set that
    // position, the final painting shows the box where it was before.
    state->track = state->position;
    bar.notify(SB_THUMBPOSITION, last);
}

// Notifies once at once, again after 400 ms and then every 50 ms while the mouse is held on the
// same part. Off the part it pauses, and it goes on when the mouse comes back.
void RepeatPart(const ScrollBarAccess& bar, ScrollPart part, POINT point)
{
    constexpr UINT FIRST_DELAY = 400, NEXT_DELAY = 50;
    bar.notify(CodeOf(part), 0);
    UINT_PTR timer = SetTimer(nullptr, 0, FIRST_DELAY, nullptr);
    MSG message;
    while (GetCapture() == bar.window && bar.state() && NextLoopMessage(message)) {
        // A timer without a window posts its messages without one too, so they are known by the
        // number that SetTimer gave. Other timers are dispatched below.
        if (message.message == WM_TIMER && !message.hwnd && message.wParam == timer) {
            // The same number replaces the running timer, which turns the long first delay into
            // the short one.
            SetTimer(nullptr, timer, NEXT_DELAY, nullptr);
            ScrollState* state = bar.state();
            // Paging stops when the box has come under the mouse.
            if (state && PartAt(bar, LayOut(bar.rect(), bar.isVertical, *state), point) == part)
                bar.notify(CodeOf(part), 0);
        } else if (message.message < WM_MOUSEFIRST || message.message > WM_MOUSELAST) {
            DispatchMessageW(&message);
        } else {
            // Remembered for the next tick, which compares the part under it.
            point = message.pt;
            if (message.message == WM_LBUTTONUP)
                break;
        }
    }
    KillTimer(nullptr, timer);
}

}

void TrackScrollBar(const ScrollBarAccess& bar, POINT point)
{
    ScrollState* state = bar.state();
    if (!state || !state->CanScroll())
        return;
    ScrollPart part = PartAt(bar, LayOut(bar.rect(), bar.isVertical, *state), point);
    if (part == ScrollPart::None)
        return;
    // Both loops run only while this window has the capture, so it has to be set before them.
    SetCapture(bar.window);
    bar.paint(part, part);
    if (part == ScrollPart::Box)
        DragBox(bar, point);
    else
        RepeatPart(bar, part, point);
    // The window may have given the capture to somebody else meanwhile; then it isn't ours to
    // release.
    if (GetCapture() == bar.window)
        ReleaseCapture();
    if (!bar.state())
        return;
    bar.notify(SB_ENDSCROLL, 0);
    // The notification before this may have destroyed the window.
    if (bar.state())
        bar.paint(ScrollPart::None, ScrollPart::None);
}

// --- The bars of windows

namespace
{

// Null as long as the bar has never had a state; nothing is made here. The check of the bar also
// keeps SB_CTL and SB_BOTH from being used as an index.
ScrollState* StateOf(HWND handle, int bar)
{
    Window* window = WindowOf(handle);
    if (!window || !window->extras || (bar != SB_HORZ && bar != SB_VERT))
        return nullptr;
    return window->extras->scroll[bar].get();
}

// Makes the state on first use. It doesn't check the bar, which must be SB_HORZ or SB_VERT.
ScrollState& NeedState(Window& window, int bar)
{
    auto& state = window.Extras().scroll[bar];
    if (!state)
        state = std::make_unique<ScrollState>();
    return *state;
}

DWORD StyleOf(int bar)
{
    return bar == SB_HORZ ? WS_HSCROLL : WS_VSCROLL;
}

void PaintBar(HWND handle, int bar, ScrollPart hot, ScrollPart pressed)
{
    Window* window = WindowOf(handle);
    // Somebody else may draw the bars; then they are none of our business.
    if (!window || !window->drewBars || !(window->style & StyleOf(bar)) || !IsShown(*window))
        return;
    RECT rect = ScrollBarRect(*window, bar);
    if (IsEmpty(rect))
        return;
    // A copy: that a disabled window shows disabled bars must not change what the program has set.
    ScrollState state = NeedState(*window, bar);
    if (window->style & WS_DISABLED)
        state.disabled = ESB_DISABLE_BOTH;
    HDC dc = GetWindowDC(handle);
    DrawScrollBar(dc, rect, bar == SB_VERT, state, hot, pressed);
    ReleaseDC(handle, dc);
}

}

// The bars lie outside the client area, along its edges, so the corner between two of them belongs
// to neither. Empty when the window's style doesn't have the bar.
RECT ScrollBarRect(const Window& window, int bar)
{
    RECT client = InFrameOf(window, ClientInWindow(window));
    if (!(window.style & StyleOf(bar)))
        return {};
    if (bar == SB_HORZ)
        return {client.left, client.bottom, client.right, client.bottom + GetSystemMetrics(SM_CYHSCROLL)};
    int width = GetSystemMetrics(SM_CXVSCROLL);
    int left = window.exStyle & WS_EX_LEFTSCROLLBAR ? client.left - width : client.right;
    return {left, client.top, left + width, client.bottom};
}

void PaintScrollBar(HWND handle, int bar)
{
    PaintBar(handle, bar, ScrollPart::None, ScrollPart::None);
}

// The point is on the screen, like the rectangle below and the places in messages. The window must
// exist when this is called.
void TrackScrollBar(HWND handle, int bar, POINT point)
{
    ScrollBarAccess access;
    access.window = handle;
    access.isVertical = bar == SB_VERT;
    access.isReversed = IsMirrored(*WindowOf(handle));
    // The functions hold the handle, not the window, and look it up each time, because it can
    // vanish while the loop runs.
    access.state = [=] { return StateOf(handle, bar); };
    access.rect = [=]() -> RECT {
        Window* window = WindowOf(handle);
        return window ? FrameToScreen(*window, ScrollBarRect(*window, bar)) : RECT{};
    };
    access.paint = [=](ScrollPart hot, ScrollPart pressed) { PaintBar(handle, bar, hot, pressed); };
    access.notify = [=](int code, int position) {
        // The message has 16 bits for the position, so 70000 arrives as 4464. During SB_THUMBTRACK
        // the whole value is the state's tracking value, which GetScrollInfo returns.
        SendMessageW(handle, bar == SB_VERT ? WM_VSCROLL : WM_HSCROLL, MAKEWPARAM(code, position), 0);
    };
    TrackScrollBar(access, point);
}

// Hands the bar over to a control, or back to the window when the control is null. The window's
// own bar is hidden as long as a control has it, and comes back only if there is something to
// scroll.
void ShowScrollBarIn(HWND control, HWND handle, int bar)
{
    Window* window = WindowOf(handle);
    ScrollState* state = StateOf(handle, bar);
    if (!window || (state ? state->control : nullptr) == control)
        return;
    if (!state) { // it has never scrolled
        state = &NeedState(*window, bar);
        state->maximum = 0;
    }
    state->control = control;
    ShowScrollBar(handle, bar, !control && state->CanScroll());
}

bool HasScrollBarElsewhere(HWND window, int bar)
{
    const ScrollState* state = StateOf(window, bar);
    return state && state->control;
}

}

using namespace platform;

// Returns the position after it was forced into range, which can differ from the one asked for.
int SetScrollInfo(HWND handle, int bar, const SCROLLINFO* info, BOOL redraw)
{
    if (bar == SB_CTL)
        return int(SendMessageW(handle, SBM_SETSCROLLINFO, WPARAM(redraw), reinterpret_cast<LPARAM>(info)));
    Window* window = WindowOf(handle);
    if (!window || !info || (bar != SB_HORZ && bar != SB_VERT))
        return 0;
    ScrollState& state = NeedState(*window, bar);
    bool changed = ChangeScrollState(state, *info);
    // Noted here, since the calls below can run code of the program that sets another one.
    int position = state.position;
    if (state.control) {
        SCROLLINFO all{sizeof(all), SIF_RANGE | SIF_PAGE | SIF_POS, 0, 0, 0, 0, 0};
        DescribeScrollState(state, all);
        // The control is to stay as a disabled bar when nothing can be scrolled, whatever the
        // caller asked for.
        all.fMask |= SIF_DISABLENOSCROLL;
        SetScrollInfo(state.control, SB_CTL, &all, redraw);
        return position;
    }
    // A bar without anything to scroll goes away, unless it is to stay as a disabled one.
    bool isSized = info->fMask & (SIF_RANGE | SIF_PAGE);
    if (isSized && !(info->fMask & SIF_DISABLENOSCROLL)) {
        bool isNeeded = state.LastPosition() > state.minimum;
        if (isNeeded)
            state.disabled = ESB_ENABLE_BOTH;
        // Only a new range or page makes a bar come or go, a position alone doesn't. The change of
        // the frame takes the place of painting the bar here.
        if (isNeeded != bool(window->style & StyleOf(bar))) {
            ShowScrollBar(handle, bar, isNeeded);
            return position;
        }
    }
    if (redraw && changed)
        PaintScrollBar(handle, bar);
    return position;
}

BOOL GetScrollInfo(HWND handle, int bar, SCROLLINFO* info)
{
    if (!info)
        return FALSE;
    if (bar == SB_CTL)
        return SendMessageW(handle, SBM_GETSCROLLINFO, 0, reinterpret_cast<LPARAM>(info)) != 0;
    if (ScrollState* state = StateOf(handle, bar)) {
        SCROLLINFO held{sizeof(held), SIF_TRACKPOS, 0, 0, 0, 0, 0};
        // The dragging happens on the control, so its tracking value is fetched before the state
        // is described.
        if (state->control && GetScrollInfo(state->control, SB_CTL, &held))
            state->track = held.nTrackPos;
        return DescribeScrollState(*state, *info);
    }
    // A bar that the window's style has but that was never set answers with the values of a fresh
    // state. Without the style the call fails.
    Window* window = WindowOf(handle);
    return window && (bar == SB_HORZ || bar == SB_VERT) && window->style & StyleOf(bar) &&
           DescribeScrollState(ScrollState(), *info);
}

int SetScrollPos(HWND handle, int bar, int position, BOOL redraw)
{
    if (bar == SB_CTL)
        return int(SendMessageW(handle, SBM_SETPOS, WPARAM(position), redraw));
    // Read first, because SetScrollInfo returns the new position and this function the old one.
    int old = GetScrollPos(handle, bar);
    SCROLLINFO info{sizeof(info), SIF_POS, 0, 0, 0, position, 0};
    SetScrollInfo(handle, bar, &info, redraw);
    return old;
}

int GetScrollPos(HWND handle, int bar)
{
    if (bar == SB_CTL)
        return int(SendMessageW(handle, SBM_GETPOS, 0, 0));
    ScrollState* state = StateOf(handle, bar);
    return state ? state->position : 0;
}

BOOL SetScrollRange(HWND handle, int bar, int minimum, int maximum, BOOL redraw)
{
    if (bar == SB_CTL) {
        SendMessageW(handle, redraw ? SBM_SETRANGEREDRAW : SBM_SETRANGE, WPARAM(minimum), maximum);
        return TRUE;
    }
    if (!IsWindow(handle))
        return FALSE;
    // Counts as a new range for SetScrollInfo, so it can also show or hide the bar.
    SCROLLINFO info{sizeof(info), SIF_RANGE, minimum, maximum, 0, 0, 0};
    SetScrollInfo(handle, bar, &info, redraw);
    return TRUE;
}

BOOL GetScrollRange(HWND handle, int bar, int* minimum, int* maximum)
{
    if (bar == SB_CTL) {
        SendMessageW(handle, SBM_GETRANGE, reinterpret_cast<WPARAM>(minimum), reinterpret_cast<LPARAM>(maximum));
        return TRUE;
    }
    ScrollState* state = StateOf(handle, bar);
    *minimum = state ? state->minimum : 0;
    *maximum = state ? state->maximum : 0;
    return IsWindow(handle);
}

BOOL ShowScrollBar(HWND handle, int bar, BOOL show)
{
    Window* window = WindowOf(handle);
    if (!window)
        return FALSE;
    if (bar == SB_CTL) {
        ShowWindow(handle, show ? SW_SHOW : SW_HIDE);
        return TRUE;
    }
    DWORD bars = bar == SB_BOTH ? WS_HSCROLL | WS_VSCROLL : StyleOf(bar);
    DWORD style = show ? window->style | bars : window->style & ~bars;
    if (style == window->style)
        return TRUE;
    // The style has to be changed before SWP_FRAMECHANGED, which has the client area measured anew
    // with it.
    window->style = style;
    SetWindowPos(handle, nullptr, 0, 0, 0, 0,
                 SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
    return TRUE;
}

// True only if at least one of the bars had other arrows disabled before.
BOOL EnableScrollBar(HWND handle, UINT bar, UINT arrows)
{
    if (bar == SB_CTL)
        return SendMessageW(handle, SBM_ENABLE_ARROWS, arrows, 0) != 0;
    Window* window = WindowOf(handle);
    if (!window)
        return FALSE;
    bool changed = false;
    for (int each : {SB_HORZ, SB_VERT}) {
        if (bar != SB_BOTH && int(bar) != each)
            continue;
        ScrollState& state = NeedState(*window, each);
        changed |= state.disabled != arrows;
        state.disabled = arrows;
        PaintScrollBar(handle, each);
    }
    return changed;
}

// --- Moving the picture

namespace
{

// Moves all children, or with an area only those that touch it. Each is looked up again, as moving
// one may destroy the next.
void MoveChildren(HWND handle, const RECT* area, int dx, int dy)
{
    for (HWND child : ChildrenOf(*WindowOf(handle))) {
        Window* window = WindowOf(child);
        if (!window || (area && IsEmpty(Common(*area, window->rect))))
            continue;
        const RECT place = InLayoutOf(*window->parent, Moved(window->rect, dx, dy));
        // Not redrawn, since ScrollWindowEx has moved their pixels already.
        SetWindowPos(child, nullptr, place.left, place.top, 0, 0,
                     SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOREDRAW);
    }
}

}

// Moves the visible pixels, then the damage that was waiting, then the children and the caret.
// What has no moved pixels on it is handed to the caller, as a region, a rectangle or new damage.
// With a client area 100 high and dy -10, rows 0 to 89 receive pixels and 90 to 99 are uncovered.
int ScrollWindowEx(HWND handle, int dx, int dy, const RECT* scroll, const RECT* clip, HRGN update, RECT* updateRect,
                   UINT flags)
{
    Window* window = WindowOf(handle);
    if (!window || !window->parent)
        return RGN_ERROR;
    POINT origin = ClientOrigin(*window);
    const int dxOfCaller = dx;
    // In a mirrored window x grows to the left for the caller. The caret is told the caller's
    // value further down.
    if (IsMirrored(*window))
        dx = -dx;
    const RECT whole{0, 0, Width(window->client), Height(window->client)};
    const RECT moving = scroll ? InLayoutOf(*window, *scroll) : whole;
    RECT area = Common(whole, moving);
    RECT limits = clip ? Common(InLayoutOf(*window, *clip), whole) : whole;
    // With a rectangle to scroll but none to clip, nothing outside that rectangle is overwritten.
    if (!clip && scroll)
        limits = area;

    DWORD clipping = DefaultClipping(*window, false);
    // Children that move along must have their pixels moved too, so they aren't cut out.
    if (flags & SW_SCROLLCHILDREN)
        clipping &= ~DCX_CLIPCHILDREN;
    Region seen = VisibleRegion(*window, clipping);
    // Only pixels that were visible can be moved, and only to where they are visible again and
    // within the limits. Places whose source was covered thus count as uncovered later.
    Region moved = seen & Region(Moved(area, origin));
    moved.Offset(dx, dy);
    moved &= seen;
    moved &= Region(Moved(limits, origin));
    if ((dx || dy) && !IsUpdateLocked(*window))
        MovePixels(TopLevelOf(*window), moved, dx, dy);

    // What was still to be painted has moved along.
    Region waiting = window->damage.Area();
    // The damage counts from the window's corner, the moved region doesn't, so both shifts are
    // made at once. The old damage stays; this is added to it, even without SW_INVALIDATE.
    POINT corner = WindowOrigin(*window);
    waiting.Offset(corner.x + dx, corner.y + dy);
    waiting &= moved;

    if (flags & SW_SCROLLCHILDREN) {
        MoveChildren(handle, scroll ? &moving : nullptr, dx, dy);
        // Moving the children sends messages, in which the window may have been destroyed.
        window = WindowOf(handle);
        if (!window)
            return RGN_ERROR;
    }
    CaretScrolled(handle, dxOfCaller, dy, InLayoutOf(*window, area));
    CaretWindowChanged(handle);
    Region uncovered = (seen & Region(Moved(area, origin)) & Region(Moved(limits, origin))) - moved;
    if (!waiting.IsEmpty())
        ChangeDamage(*window, waiting, RDW_INVALIDATE | RDW_ERASE | RDW_NOCHILDREN);
    if (flags & SW_INVALIDATE)
        ChangeDamage(*window, uncovered,
                     RDW_INVALIDATE | (flags & SW_ERASE ? RDW_ERASE : 0) |
                         (flags & SW_SCROLLCHILDREN ? RDW_ALLCHILDREN : 0));
    // Back to the client area, and then to the caller's direction of x, for the results below.
    uncovered.Offset(-origin.x, -origin.y);
    PutInLayoutOf(*window, uncovered);
    if (std::shared_ptr<RegionObject> object = FindGdi<RegionObject>(update))
        object->region = uncovered;
    if (updateRect)
        *updateRect = uncovered.IsEmpty() ? RECT{} : uncovered.Bounds();
    return Complexity(uncovered);
}

BOOL ScrollWindow(HWND handle, int dx, int dy, const RECT* scroll, const RECT* clip)
{
    // Children move along only when the whole client area is scrolled. What is uncovered is
    // invalidated and erased in any case.
    return ScrollWindowEx(handle, dx, dy, scroll, clip, nullptr, nullptr,
                          SW_INVALIDATE | SW_ERASE | (scroll ? 0 : SW_SCROLLCHILDREN)) != RGN_ERROR;
}
