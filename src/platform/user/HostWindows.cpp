// The native window behind each top-level window: made when it is shown first, following the record afterwards.

#include <algorithm>
#include <utility>

#include "platform/gdi/DeviceContext.h"
#include "platform/gdi/Icon.h"
#include "platform/system/Modules.h"
#include "platform/system/Time.h"
#include "platform/user/Cover.h"
#include "platform/user/Queue.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

constexpr RECT NOTHING{-1, -1, 0, 0}; // a shape outside the window: nothing is seen, nothing can be hit

// Floating bars and panes follow the activation of their frame (MFS_SYNCACTIVE). Menus and what else covers a window
// for a moment only says so in its class.
bool StaysOpen(const Window& window)
{
    // MFS_SYNCACTIVE is given by value. One of the fleeting bits is enough to rule a window out,
    // as is the class style CS_SAVEBITS.
    constexpr DWORD FollowsOwner = 0x0100, Fleeting = WS_EX_TOPMOST | WS_EX_LAYERED | WS_EX_NOACTIVATE;
    return window.top->owner && window.style & FollowsOwner && !(window.exStyle & Fleeting) &&
           !(window.windowClass->style & CS_SAVEBITS);
}

// Also without a caption: what it asks must stand above it.
bool IsDialogBox(const Window& window)
{
    // "#32770" is the class Windows uses for its dialog boxes. KindOf needs this test for those
    // without a caption or system menu, which would otherwise pass for popups.
    constexpr DWORD Fleeting = WS_EX_TOPMOST | WS_EX_LAYERED | WS_EX_TOOLWINDOW;
    return window.top->owner && !(window.exStyle & Fleeting) && window.windowClass->name == u"#32770";
}

// The tests run from the most special case to the plainest, and the first that fits decides. An
// owned WS_POPUP with WS_CAPTION skips the second test and becomes a Dialog. Without a frame it
// becomes a Cover, Tool or Popup, unless it is a dialog box.
host::WindowKind KindOf(const Window& window)
{
    if (window.exStyle & WS_EX_TRANSPARENT && window.exStyle & WS_EX_LAYERED)
        return host::WindowKind::Overlay;
    // WS_CAPTION consists of two bits, WS_BORDER and WS_DLGFRAME, so both must be there: a window
    // with just a thin border has no frame.
    bool hasFrame = window.style & (WS_THICKFRAME | WS_SYSMENU) || (window.style & WS_CAPTION) == WS_CAPTION;
    // A bare popup with no owner that is neither a tool window nor topmost isn't loose and stays a
    // Frame. StateOf relies on this, as it looks for a screen-filling window among frames only.
    bool isLoose = window.top->owner || window.exStyle & (WS_EX_TOOLWINDOW | WS_EX_TOPMOST);
    if (window.exStyle & WS_EX_NOACTIVATE ||
        (window.style & WS_POPUP && !hasFrame && isLoose && !IsDialogBox(window))) {
        if (window.top->owner && GetPropW(window.handle, CoversOwner))
            return host::WindowKind::Cover;
        return StaysOpen(window) ? host::WindowKind::Tool : host::WindowKind::Popup;
    }
    // WS_EX_APPWINDOW makes a Frame even of an owned window.
    return window.top->owner && !(window.exStyle & WS_EX_APPWINDOW) ? host::WindowKind::Dialog
                                                                    : host::WindowKind::Frame;
}

// Owners that have no native window are passed over. If a dialog belongs to a window that was not
// shown yet, and that one to a visible frame, the result is the id of the frame. 0 means that
// nobody up the chain has one.
host::WindowId NativeOwner(const Window& window)
{
    for (Window* owner = WindowOf(window.top->owner); owner; owner = WindowOf(owner->top->owner)) {
        if (owner->top->id)
            return owner->top->id;
    }
    return 0;
}

RECT MonitorRect(const Window& window, bool workArea)
{
    // The rectangle of the record decides, not the native one. A window outside all monitors gets
    // the nearest, so there is an answer for it too.
    MONITORINFO monitor{sizeof(monitor)};
    GetMonitorInfoW(MonitorFromRect(&window.rect, MONITOR_DEFAULTTONEAREST), &monitor);
    return workArea ? monitor.rcWork : monitor.rcMonitor;
}

// The order matters. Hidden and minimized come before full screen, because a window may keep its
// fullScreen mark while it is minimized.
host::ShowState StateOf(const Window& window)
{
    if (!window.top->isShown)
        return host::ShowState::Hidden;
    if (window.style & WS_MINIMIZE)
        return host::ShowState::Minimized;
    // fullScreen holds the WS_MAXIMIZE bit as it was when the window got the whole screen, and is
    // empty otherwise. If it was 0 and the program maximizes the window since, the two differ and
    // the state is Maximized. An empty one equals neither value.
    if (window.top->fullScreen == (window.style & WS_MAXIMIZE))
        return host::ShowState::FullScreen;
    // A frame without a sizing border that covers its monitor counts as full screen by its size
    // alone. It may be larger: {-2, -2, 1922, 1082} on a monitor of 1920 by 1080 still has the
    // whole monitor in common with it.
    if (KindOf(window) == host::WindowKind::Frame && !(window.style & WS_THICKFRAME)) {
        RECT monitor = MonitorRect(window, false);
        RECT seen = Common(window.rect, monitor);
        if (EqualRect(&seen, &monitor) && !(window.style & WS_MAXIMIZE))
            return host::ShowState::FullScreen;
    }
    return window.style & WS_MAXIMIZE ? host::ShowState::Maximized : host::ShowState::Normal;
}

// The border of a maximized window lies outside what is shown.
RECT NativeRect(const Window& window, host::ShowState state)
{
    // With a work area of {0, 0, 1920, 1040}, a maximized window at {-8, -8, 1928, 1048} gets a
    // native one of {0, 0, 1920, 1040}. PresentWindow and NativeShape make up for the 8 pixels
    // between the two.
    if (state == host::ShowState::Maximized)
        return Common(window.rect, MonitorRect(window, true));
    if (state == host::ShowState::FullScreen)
        return MonitorRect(window, false);
    return window.rect;
}

// The rectangles of the pixels that pass a test; equal rows are joined.
template <class Test>
std::vector<RECT> ShapeWhere(const WindowImage& image, Test test)
{
    // Each row first appends its own runs, and these are dropped again if they match the row
    // above. When x 2 to 4 pass in rows 0 and 1, row 0 gives {2, 0, 5, 1} and row 1 {2, 1, 5, 2};
    // the first then grows to {2, 0, 5, 2} and the second goes.
    std::vector<RECT> shape;
    size_t previous = 0; // where the rectangles of the row above begin
    for (int y = 0; y < image.height; ++y) {
        size_t first = shape.size();
        const std::uint32_t* row = image.Row(y);
        for (int x = 0; x < image.width; ++x) {
            if (!test(row[x]))
                continue;
            int left = x;
            // This stops at a pixel that fails or at the end of the row, so the step of the outer
            // loop skips nothing that passes.
            while (x < image.width && test(row[x]))
                ++x;
            shape.push_back({left, y, x, y + 1});
        }
        size_t count = shape.size() - first;
        // The counts are compared first, which keeps the first row, and one below an empty row,
        // from reading rectangles that aren't there.
        bool isSame = count && count == first - previous && shape[previous].bottom == y;
        for (size_t index = 0; isSame && index < count; ++index)
            isSame = shape[previous + index].left == shape[first + index].left &&
                     shape[previous + index].right == shape[first + index].right;
        if (isSame) {
            for (size_t index = 0; index < count; ++index)
                ++shape[previous + index].bottom;
            shape.resize(first);
        } else {
            previous = first;
        }
    }
    // For the callers an empty list means a window without a shape, seen whole. When no pixel
    // passes, the opposite must be said.
    if (shape.empty())
        shape.push_back(NOTHING);
    return shape;
}

// The first rule that applies wins: full transparency, then the colour key, then the alpha of a
// picture, then the region of the program. An empty result stands for the plain rectangle.
std::vector<RECT> NativeShape(const Window& window)
{
    const TopLevel& top = *window.top;
    bool isLayered = window.exStyle & WS_EX_LAYERED;
    if (isLayered && top.layerFlags & LWA_ALPHA && top.layerAlpha == 0)
        return {NOTHING};
    if (isLayered && top.layerFlags & LWA_COLORKEY) {
        // The top byte of a pixel is masked out, so alpha has no say in whether it matches the
        // key.
        std::uint32_t key = ToPixel(top.layerKey);
        return ShapeWhere(*top.image, [key](std::uint32_t pixel) { return (pixel & 0xFFFFFF) != key; });
    }
    // Without a compositor a pixel is either there or not: from alpha 128 on it is seen, at 127 it
    // isn't.
    if (top.layerIsPicture && !host::IsCompositing())
        return ShapeWhere(*top.image, [](std::uint32_t pixel) { return pixel >> 24 >= 128; });
    if (!window.extras || !window.extras->shape)
        return {};
    // A copy, as the stored region must stay relative to the window. The native one may start
    // elsewhere: with the window at -8 and the native one at 0, the shape moves 8 pixels to the
    // left.
    Region shape = *window.extras->shape;
    shape.Offset(window.rect.left - top.native.rect.left, window.rect.top - top.native.rect.top);
    std::vector<RECT> rects(shape.Rects().begin(), shape.Rects().end());
    return rects.empty() ? std::vector<RECT>{NOTHING} : rects;
}

// Where the user can't size a window, the window manager can't either.
host::SizeLimits LimitsOf(const Window& window, const host::WindowOptions& options)
{
    // Equal limits at both ends fix the size. It is that of the native rectangle, since that is
    // what the window manager deals with. Default limits leave it free.
    bool isManaged = options.kind == host::WindowKind::Frame || options.kind == host::WindowKind::Dialog;
    if (!isManaged || window.style & (WS_THICKFRAME | WS_MAXIMIZEBOX | WS_MAXIMIZE))
        return {};
    SIZE size{Width(options.rect), Height(options.rect)};
    return {size, size};
}

// Where the desktop blends nothing, the glass over a frame shows by itself what lies under it.
bool BlendsItself(const Window& window)
{
    return IsGlass(window) && !host::IsCompositing();
}

// Fills these areas of a picture as large as the glass.
void LookThroughGlass(const Window& window, const host::Pixels& glass, std::span<const RECT> areas,
                      std::uint32_t* picture)
{
    // The areas count from the corner of the native window, and ComposeScreen wants them on the
    // screen. Its result must be in the picture before the glass is blended over it row by row.
    // Rows of the picture are glass.width apart, those of the glass glass.stride.
    const RECT& place = window.top->native.rect;
    for (const RECT& area : areas) {
        std::uint32_t* first = picture + std::ptrdiff_t(area.top) * glass.width + area.left;
        ComposeScreen(Moved(area, place.left, place.top), first, glass.width, &window);
        for (int y = area.top; y < area.bottom; ++y, first += glass.width)
            BlendGlass(glass.bits + y * glass.stride + area.left, window.top->opacity, first, Width(area));
    }
}

// Brings shape and opacity of the native window in line with the record, which needs top.id and an
// up-to-date top.native.rect. Only a window that has or had a shape is told about it: an empty
// list takes away an earlier one.
void SetShape(Window& window)
{
    TopLevel& top = *window.top;
    std::vector<RECT> shape = NativeShape(window);
    if (!shape.empty() || top.isShaped)
        host::SetWindowShape(top.id, shape);
    top.isShaped = !shape.empty();
    // An alpha of 128 becomes about 0.502. Without the layered style or LWA_ALPHA the window is
    // opaque, whatever layerAlpha still holds.
    double opacity = window.exStyle & WS_EX_LAYERED && top.layerFlags & LWA_ALPHA ? top.layerAlpha / 255.0 : 1;
    if (std::exchange(top.opacity, opacity) == opacity)
        return;
    host::SetWindowOpacity(top.id, opacity);
    // Here the opacity is part of the pixels presented, so a new one makes all of them stale.
    if (BlendsItself(window))
        top.image->dirty.assign(1, {0, 0, top.image->width, top.image->height});
}

// What is compared here is settled when a native window is made: SetHostWindow replaces the window
// if any of it differs. The rectangle is left out, as Place can change it later.
bool IsSameKind(const host::WindowOptions& a, const host::WindowOptions& b)
{
    return a.kind == b.kind && a.translucent == b.translucent && a.alwaysOnTop == b.alwaysOnTop && a.owner == b.owner;
}

// A new window starts with the picture of what lies under it: menus and alerts shade and blend it. So does what a
// growing one takes in.
void TakePictureBelow(Window& window, const RECT& known)
{
    if (window.top->layerIsPicture || window.top->native.kind != host::WindowKind::Popup)
        return;
    WindowImage& image = *window.top->image;
    // Only what lies outside the known part is fetched, so what the program has drawn survives. A
    // popup that grows from 100 by 50 to 100 by 80 takes in {0, 50, 100, 80}; an empty known part
    // means the whole image.
    Region fresh({0, 0, image.width, image.height});
    fresh -= Region(known);
    for (const RECT& part : fresh.Rects())
        ComposeScreen(Moved(part, window.rect.left, window.rect.top), image.Row(part.top) + part.left, image.stride,
                      &window);
}

void PresentBeforeSleep()
{
    if (IsInterfaceThread())
        PresentWindows(true);
}

void Place(host::WindowId id, const RECT& rect)
{
    // The forgetting comes first, so that it can only concern places older than the one set next.
    ForgetPlacesOf(id);
    host::SetWindowRect(id, rect);
}

// Leaves the fields as a fresh native window has them: hidden, without a shape, opaque.
// SetHostWindow and SetShape compare with these to find out what to send. Title and icon come
// after the id, because their setters do nothing without one.
void CreateNative(Window& window, host::WindowOptions options)
{
    SetBeforeSleep(PresentBeforeSleep);
    host::SetEndHook(EndSession);
    TopLevel& top = *window.top;
    top.native = options;
    top.id = host::CreateWindow(options);
    top.shown = host::ShowState::Hidden;
    top.isShaped = false;
    top.opacity = 1;
    SetHostTitle(window);
    SetHostIcon(window);
}

// The desktop puts on top what it shows, as floating bars when the program comes back to a question over them.
void StayUnderActive(const Window& shown)
{
    // Going by previous climbs towards the top of the order. The active window is raised only if
    // the record has it above the one just shown; if it lies below, the new one may cover it.
    const Window* active = Input().isForeground ? WindowOf(Input().active) : nullptr;
    for (const Window* above = shown.previous; above && active && active->top->id; above = above->previous)
        if (above == active)
            return host::RaiseWindow(active->top->id);
}

}

// The user or the window manager had given it the whole screen, and now the program wants it smaller.
static bool LeavesFullScreen(const Window& window)
{
    // True when the native window covers the monitor and the record no longer does, as after the
    // program has set 800 by 600. Minimized and maximized windows are left out, for their size
    // follows from their state.
    const RECT monitor = MonitorRect(window, false);
    auto fills = [&](const RECT& rect) {
        const RECT seen = Common(rect, monitor);
        return EqualRect(&seen, &monitor);
    };
    return !(window.style & (WS_MINIMIZE | WS_MAXIMIZE)) && fills(window.top->native.rect) && !fills(window.rect);
}

// Brings the native window in line with the record; calling it again without a change does little.
// It works out the state, makes or replaces the native window, then sets limits, place and shape,
// and last the state. top.native and top.shown remember what the host was told, and only
// differences from them are passed on.
void SetHostWindow(Window& window, bool activates)
{
    TopLevel& top = *window.top;
    // Before StateOf, which would still answer FullScreen.
    if (top.fullScreen && LeavesFullScreen(window))
        top.fullScreen.reset();
    host::ShowState state = StateOf(window);
    if (state == host::ShowState::Hidden) {
        // The native window is kept while hidden, so its id stays valid for the next showing. One
        // that was never made has nothing to hide.
        if (top.id && top.shown != state) {
            HostWindowHides(window);
            host::ShowWindow(top.id, state);
        }
        top.shown = state;
        return;
    }
    // Floating bars wait for their frame, which shows them below: Openbox crashes when some are there before it.
    const Window* owner = WindowOf(top.owner);
    if (!top.id && owner && owner->top && !owner->top->id && KindOf(window) == host::WindowKind::Tool)
        return;
    if (state != host::ShowState::FullScreen && state != host::ShowState::Minimized)
        top.fullScreen.reset(); // the program wants it otherwise
    host::WindowOptions options;
    options.kind = KindOf(window);
    options.owner = NativeOwner(window);
    // A minimized window keeps its last native rectangle, so nothing moves until it is back.
    options.rect = state == host::ShowState::Minimized ? top.native.rect : NativeRect(window, state);
    options.translucent = top.layerIsPicture;
    options.alwaysOnTop = window.exStyle & WS_EX_TOPMOST;
    // To be read before DropHostWindow, which sets shown to Hidden.
    const bool wasSeen = top.shown != host::ShowState::Hidden; // maybe by a native window of another kind
    if (top.id && !IsSameKind(options, top.native))
        DropHostWindow(window);
    const bool isNew = !top.id;
    if (isNew)
        CreateNative(window, options);

    // Read after the native window was made: a replaced one counts as hidden here and goes through
    // a full first showing.
    host::ShowState before = top.shown;
    // A fixed size holds only in the normal state. Kept any longer, it would contradict the size
    // that comes with the whole screen.
    host::SetWindowLimits(top.id, state == host::ShowState::Normal ? LimitsOf(window, options) : host::SizeLimits());
    // What asks for the size of a screen gets all of it from some window managers, panels included: the state is first.
    const bool maximizes = before == host::ShowState::Normal && state == host::ShowState::Maximized;
    if (maximizes)
        host::ShowWindow(top.id, state);
    if (!EqualRect(&options.rect, &top.native.rect)) {
        // Must run while top.native.rect is still the old one, which tells how much of the image
        // is already filled. For a hidden window the whole picture is taken further down.
        if (before != host::ShowState::Hidden)
            TakePictureBelow(window, {0, 0, Width(top.native.rect), Height(top.native.rect)});
        top.native.rect = options.rect;
        Place(top.id, options.rect);
    }
    // After the new rectangle is stored, since the region is moved by its distance from the
    // window.
    SetShape(window);
    // A mere move, new size or new shape ends here; the rest is for a change of state.
    if (before == state)
        return;
    // HostStateChanged drops a report that equals this, so the echo of our own request isn't taken
    // for a wish of the user.
    top.shown = state;
    if (before == host::ShowState::Hidden) {
        // A window that was seen through another native window has its drawing in the image
        // already, and the picture from below would wipe it out.
        if (!wasSeen)
            TakePictureBelow(window, {});
        // PresentWindow throws away what becomes dirty while the window is hidden, so now all of
        // it is due.
        top.image->dirty.assign(1, {0, 0, top.image->width, top.image->height});
    }
    // NoActivate is only a way to show the window: shown holds Normal in this case.
    bool isQuiet = state == host::ShowState::Normal && !activates;
    if (!maximizes)
        host::ShowWindow(top.id, isQuiet ? host::ShowState::NoActivate : state);
    if (isQuiet && before == host::ShowState::Hidden && options.kind == host::WindowKind::Tool)
        StayUnderActive(window);
    // Starts the time in which HostWindowMoved takes another place for an echo. A first showing
    // has no earlier place that could come back.
    top.shownAt.reset();
    if (before != host::ShowState::Hidden)
        top.shownAt = GetTickCount();
    if (state == host::ShowState::Normal && before != host::ShowState::Hidden)
        Place(top.id, options.rect); // the desktop may have restored an older place
    // What it owns may have been shown before it, and would lie below.
    for (Window* owned = isNew ? Desktop().lastChild : nullptr; owned; owned = owned->previous) {
        // Going from the bottom up keeps the order of the owned windows, as the upper ones are
        // shown later. One that already has a native window under another owner is replaced,
        // because NativeOwner now finds this one and IsSameKind fails.
        if (owned->top->owner == window.handle)
            SetHostWindow(*owned, false);
    }
}

// Only the native side goes; image and record stay. With id 0 and shown at Hidden, the next
// SetHostWindow makes a new one.
void DropHostWindow(Window& window)
{
    if (window.top->id)
        host::DestroyWindow(window.top->id);
    window.top->id = 0;
    window.top->shown = host::ShowState::Hidden;
}

Window* WindowOfHost(host::WindowId id)
{
    // Windows without a native one all have id 0, so a search for 0 must find nothing.
    for (Window* window = Desktop().firstChild; window && id; window = window->next) {
        if (window->top->id == id)
            return window;
    }
    return nullptr;
}

void SetHostTitle(Window& window)
{
    // Child windows have no top, and others may have no native window yet. For those CreateNative
    // calls this again once the id is there.
    if (window.top && window.top->id)
        host::SetWindowTitle(window.top->id, window.text);
}

void SetHostIcon(Window& window)
{
    if (!window.top || !window.top->id)
        return;
    // Dialogs wear the icon of their frame.
    std::shared_ptr<Icon> icon;
    // At each step up the owners, an icon set on the window itself goes before that of its class,
    // and the search ends at the first one found.
    for (Window* each = &window; each && !icon; each = WindowOf(each->top->owner))
        icon = Icons().Find(each->extras && each->extras->icon ? each->extras->icon : each->windowClass->icon);
    if (!icon)
        return;
    auto give = [&](const Picture& picture) {
        // The rows of a picture follow each other without a gap, so its width is also its stride.
        host::SetWindowIcon(window.top->id, {picture.pixels.data(), picture.width, picture.width, picture.height});
    };
    give(icon->picture);
    for (const Picture& picture : icon->sizes ? *icon->sizes : std::vector<Picture>())
        give(picture);
}

void PresentWindow(Window& window, bool now)
{
    TopLevel& top = *window.top;
    if (!top.id || top.shown == host::ShowState::Hidden || top.shown == host::ShowState::Minimized) {
        top.image->dirty.clear(); // it is given whole when it is shown
        return;
    }
    // With a colour key the shape depends on the pixels, so new drawing can change it.
    if (window.exStyle & WS_EX_LAYERED && top.layerFlags & LWA_COLORKEY)
        SetShape(window);
    WindowImage& image = *top.image;
    // Where the native window begins within the image. With the window at -8 and the native one at
    // 0, both are 8: dirty {0, 0, 20, 20} is cut to {8, 8, 20, 20} and presented as {0, 0, 12,
    // 12}.
    int dx = top.native.rect.left - window.rect.left;
    int dy = top.native.rect.top - window.rect.top;
    RECT shown =
        Common({dx, dy, dx + Width(top.native.rect), dy + Height(top.native.rect)}, {0, 0, image.width, image.height});
    std::vector<RECT> areas;
    for (const RECT& each : image.dirty) {
        RECT area = Common(each, shown);
        if (!IsEmpty(area))
            areas.push_back(Moved(area, -dx, -dy));
    }
    image.dirty.clear();
    if (areas.empty())
        return;
    // No copy: the first pixel is the one at the native corner, and the stride of the image leads
    // past what lies outside.
    host::Pixels pixels{image.Row(dy) + dx, image.stride, Width(shown), Height(shown)};
    if (BlendsItself(window)) {
        thread_local std::vector<std::uint32_t> picture; // kept, as fresh memory costs more than the drawing
        // Grows but doesn't shrink. One buffer per thread is enough, as this branch returns before
        // the loop below presents other windows.
        picture.resize(std::max(picture.size(), size_t(pixels.width) * size_t(pixels.height)));
        LookThroughGlass(window, pixels, areas, picture.data());
        host::Present(top.id, {picture.data(), pixels.width, pixels.width, pixels.height}, areas, now);
        return;
    }
    host::Present(top.id, pixels, areas, now);
    // Glass above this window has the old pixels blended into its own picture, so it must be
    // presented again where they changed.
    for (Window* above = Desktop().firstChild; above && above != &window; above = above->next) {
        if (!BlendsItself(*above))
            continue;
        // From the native corner of this window to the image of the other. With this one at 100,
        // 100 and the glass at 90, 95, the area {10, 10, 20, 20} becomes {20, 15, 30, 25}. The
        // nested call cuts off what lies outside the glass.
        for (const RECT& area : areas)
            above->top->image->dirty.push_back(
                Moved(area, top.native.rect.left - above->rect.left, top.native.rect.top - above->rect.top));
        PresentWindow(*above, now);
    }
}

// Takes a place reported by the host into the record. One that equals top.native.rect is what we
// set ourselves and changes nothing.
void HostWindowMoved(HWND handle, const RECT& rect)
{
    Window* window = WindowOf(handle);
    TopLevel& top = *window->top;
    if (EqualRect(&rect, &top.native.rect))
        return;
    bool isFree = top.shown == host::ShowState::Normal;
    constexpr DWORD EchoMilliseconds = 500; // what comes later is the user's wish
    // Taken out at the first differing report, so at most one is answered with our own place. If
    // the window manager insists, its next one counts.
    const std::optional<DWORD> shownAt = std::exchange(top.shownAt, std::nullopt);
    // The difference is unsigned and stays right when the tick count wraps around to 0.
    if (shownAt && GetTickCount() - *shownAt < EchoMilliseconds && isFree) {
        Place(top.id, top.native.rect); // an echo of the state before: our place counts
        return;
    }
    // Some window managers tell the new size first, and then that the window has left the whole screen.
    const RECT monitor = MonitorRect(*window, false);
    if (top.fullScreen && !EqualRect(&rect, &monitor)) {
        top.fullScreen.reset();
        top.shown = window->style & WS_MAXIMIZE ? host::ShowState::Maximized : host::ShowState::Normal;
    }
    // HostStateChanged needs it if this turns out to be the size of a maximized window.
    top.placeBefore = window->rect;
    // What lies outside the shown part stays there.
    RECT place{window->rect.left + rect.left - top.native.rect.left, window->rect.top + rect.top - top.native.rect.top,
               window->rect.right + rect.right - top.native.rect.right,
               window->rect.bottom + rect.bottom - top.native.rect.bottom};
    // Stored before SetWindowPos, so that a SetHostWindow after it finds the native window in
    // place. Each edge has moved by as much as its native one: if the right one goes from 1920 to
    // 1600, a window edge at 1928 goes to 1608.
    top.native.rect = rect;
    SetWindowPos(handle, nullptr, place.left, place.top, Width(place), Height(place), SWP_NOZORDER | SWP_NOACTIVATE);
    // SetWindowPos sends messages, and the program may destroy the window in answer to one.
    if (WindowOf(handle))
        top.movedAt = GetTickCount(); // however long its layout took
}

// It had the whole screen before it was minimized, and has it again.
static void ReturnToFullScreen(Window& window)
{
    TopLevel& top = *window.top;
    const HWND handle = window.handle;
    // Restoring brings back either the maximized or the normal state, and fullScreen must hold the
    // matching bit for StateOf to answer FullScreen. It is set before the command, as is shown, so
    // that the restored window isn't first shown smaller.
    const bool maximized = window.extras && window.extras->restoreToMaximized;
    top.fullScreen = maximized ? WS_MAXIMIZE : 0;
    top.shown = host::ShowState::FullScreen;
    SendMessageW(handle, WM_SYSCOMMAND, SC_RESTORE, 0);
    // The program may have destroyed the window or chosen another state meanwhile.
    if (!WindowOf(handle) || top.shown != host::ShowState::FullScreen)
        return;
    const RECT screen = top.native.rect;
    // HostWindowMoved works with differences. Native is therefore set to what the restored record
    // would have: from {100, 100, 900, 700} in both, a screen of 1920 by 1080 gives the window
    // exactly {0, 0, 1920, 1080}.
    top.native.rect = NativeRect(window, maximized ? host::ShowState::Maximized : host::ShowState::Normal);
    HostWindowMoved(handle, screen);
}

// Turns a state chosen on the desktop into the WM_SYSCOMMAND that the program would get from its
// own caption buttons, so it can react or refuse. Full screen has no such command and is only
// noted in top.fullScreen.
void HostStateChanged(HWND handle, host::ShowState state)
{
    Window* window = WindowOf(handle);
    if (window->top->shown == state || state == host::ShowState::Hidden || state == host::ShowState::NoActivate)
        return;
    // The desktop takes dialogs along with their frame, and so do we. Whoever minimizes the dialog means both.
    if (state == host::ShowState::Minimized && window->top->owner) {
        const HWND frame = GetAncestor(handle, GA_ROOTOWNER);
        if (IsIconic(frame))
            return;
        // A dialog with a minimize box of its own, or whose frame isn't visible, goes on and is
        // minimized by itself.
        if (!(window->style & WS_MINIMIZEBOX) && IsWindowVisible(frame)) {
            ShowWindow(frame, SW_MINIMIZE);
            return;
        }
    }
    if (state == host::ShowState::FullScreen && window->style & WS_MINIMIZE) {
        ReturnToFullScreen(*window);
        return;
    }
    // The user has asked the desktop for the whole screen, or has had enough of it. Only the size changes.
    const DWORD maximized = window->style & WS_MAXIMIZE;
    // The exchange runs for each state that gets here, so an old mark doesn't outlive it. With a
    // mark of 0, a report of Normal just leaves the whole screen; a report of Maximized is a real
    // change and goes on to SC_MAXIMIZE.
    const bool leaves = std::exchange(window->top->fullScreen, std::nullopt) == maximized &&
                        state == (maximized ? host::ShowState::Maximized : host::ShowState::Normal);
    if (state == host::ShowState::FullScreen)
        window->top->fullScreen = maximized;
    if (leaves || state == host::ShowState::FullScreen) {
        window->top->shown = state;
        return;
    }
    // Some window managers tell the size of a maximized window first. That isn't one the user chose.
    constexpr DWORD AtOnce = 300;
    // A movedAt of 0 means that no move is known.
    bool wasPlaced = state == host::ShowState::Maximized && window->top->shown == host::ShowState::Normal &&
                     window->top->movedAt && GetTickCount() - window->top->movedAt < AtOnce;
    RECT before = window->top->placeBefore;
    window->top->movedAt = 0; // no place of the next state
    // Set before the command, so that SetHostWindow doesn't ask the desktop for a state it already
    // has.
    window->top->shown = state;
    WPARAM command = state == host::ShowState::Minimized ? SC_MINIMIZE
                     : state == host::ShowState::Normal  ? SC_RESTORE
                                                         : SC_MAXIMIZE;
    SendMessageW(handle, WM_SYSCOMMAND, command, 0);
    // Looked up anew, as the command may have ended the window. If the program did maximize it,
    // restoring must lead to the place before the reported one, say {100, 100, 900, 700}, and not
    // to a size that fills the screen.
    window = WindowOf(handle);
    if (window && wasPlaced && window->style & WS_MAXIMIZE)
        window->Extras().normalRect = before;
}

}

using namespace platform;

namespace
{

// Looked up by name; without them layers would be flat.
const ModuleFunctions layerFunctions(u"user32.dll", {{"SetLayeredWindowAttributes", &SetLayeredWindowAttributes},
                                                     {"UpdateLayeredWindow", &UpdateLayeredWindow}});

}

int SetWindowRgn(HWND handle, HRGN region, BOOL redraw)
{
    Window* window = WindowOf(handle);
    std::shared_ptr<RegionObject> object = region ? FindGdi<RegionObject>(region) : nullptr;
    if (!window || !window->parent || (region && !object))
        return FALSE;
    // Taking away a shape that isn't there succeeds without any redrawing.
    if (!object && (!window->extras || !window->extras->shape))
        return TRUE;
    // Must be taken before the shape changes, for the comparison below.
    Region before = VisibleRegion(*window, DCX_WINDOW);
    window->Extras().shape = object ? std::make_unique<Region>(object->region) : nullptr;
    if (object)
        PutInFrameOf(*window, *window->extras->shape);
    // After success a region belongs to the system, and its content has been copied. On the
    // failures above it stays with the caller.
    DeleteObject(region);

    Window& top = TopLevelOf(*window);
    RebindDeviceContexts(top);
    if (window->top && window->top->id)
        SetShape(*window);
    if (redraw && IsShown(*window)) {
        Region now = VisibleRegion(*window, DCX_WINDOW);
        // What has come into view is drawn by the window, what was given up by its parent. For a
        // top-level window only the first applies.
        ChangeDamage(*window, now - before, EVERYTHING);
        if (!window->top)
            ChangeDamage(*window->parent, before - now, EVERYTHING);
    }
    SetWindowPos(handle, nullptr, 0, 0, 0, 0,
                 SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED |
                     (redraw ? 0 : SWP_NOREDRAW));
    return TRUE;
}

int GetWindowRgn(HWND handle, HRGN region)
{
    Window* window = WindowOf(handle);
    std::shared_ptr<RegionObject> object = FindGdi<RegionObject>(region);
    // A window without a shape gives RGN_ERROR too, which tells it apart from one with an empty
    // region.
    if (!window || !object || !window->extras || !window->extras->shape)
        return RGN_ERROR;
    // The copy is converted, not the stored shape. It is the same call as in SetWindowRgn, and
    // here it leads back to the coordinates of the program.
    object->region = *window->extras->shape;
    PutInFrameOf(*window, object->region);
    return Complexity(object->region);
}

int GetWindowRgnBox(HWND handle, RECT* rect)
{
    Window* window = WindowOf(handle);
    if (!window || !rect || !window->extras || !window->extras->shape)
        return RGN_ERROR;
    const Region& shape = *window->extras->shape;
    *rect = shape.IsEmpty() ? RECT{} : InFrameOf(*window, shape.Bounds());
    return Complexity(shape);
}

BOOL SetLayeredWindowAttributes(HWND handle, COLORREF key, BYTE alpha, DWORD flags)
{
    Window* window = WindowOf(handle);
    if (!window || !window->top || !(window->exStyle & WS_EX_LAYERED))
        return FALSE;
    TopLevel& top = *window->top;
    // The flags are replaced as a whole, but key and alpha change only when their flag is given.
    top.layerFlags = flags;
    if (flags & LWA_COLORKEY)
        top.layerKey = key;
    if (flags & LWA_ALPHA)
        top.layerAlpha = alpha;
    // Without a native window the values just wait: SetHostWindow applies them when it makes one.
    if (top.id)
        SetShape(*window);
    return TRUE;
}

BOOL GetLayeredWindowAttributes(HWND handle, COLORREF* key, BYTE* alpha, DWORD* flags)
{
    Window* window = WindowOf(handle);
    // Fails as long as no flag is set, so also for a window that gets its content from
    // UpdateLayeredWindow alone.
    if (!window || !window->top || !(window->exStyle & WS_EX_LAYERED) || !window->top->layerFlags)
        return FALSE;
    if (key)
        *key = window->top->layerKey;
    if (alpha)
        *alpha = window->top->layerAlpha;
    if (flags)
        *flags = window->top->layerFlags;
    return TRUE;
}

namespace
{

// Scales all four bytes, alpha too, as colours already multiplied by alpha need it. 127 is added
// for rounding: 200 at opacity 128 gives 25727 / 255 = 100. The largest result is 255, so nothing
// spills into the next byte.
std::uint32_t Faded(std::uint32_t pixel, unsigned opacity)
{
    std::uint32_t result = 0;
    for (int shift = 0; shift < 32; shift += 8)
        result |= ((pixel >> shift & 255) * opacity + 127) / 255 << shift;
    return result;
}

// The picture with its alpha, as the source has it.
void CopyLayer(WindowImage& image, HDC source, POINT from, const BLENDFUNCTION& blend)
{
    DeviceContext* context = FindDC(source);
    if (!context)
        return;
    // The source point is in logical units and the pixels are in device units. The size comes from
    // the image, not from the caller.
    const POINT start = context->ToDevice(from);
    RECT area{start.x, start.y, start.x + image.width, start.y + image.height};
    if (context->IsMirrored())
        area = context->Turned(area);
    const POINT corner{area.left, area.top};
    const Upright upright(*context);
    Painting pixels(*context, area);
    bool hasAlpha = blend.AlphaFormat & AC_SRC_ALPHA;
    RECT part = pixels.IsEmpty() ? RECT{} : Common(pixels.Area(), area);
    // What the source doesn't cover stays 0, fully transparent, and no older picture shows there.
    for (int y = 0; y < image.height; ++y)
        std::fill_n(image.Row(y), image.width, 0);
    for (int y = part.top; y < part.bottom; ++y) {
        const std::uint32_t* row = pixels.Row(y);
        // Shifted so that one x serves both rows: with the corner at 30, target[30] is the first
        // pixel of the image row.
        std::uint32_t* target = image.Row(y - corner.y) - corner.x;
        for (int x = part.left; x < part.right; ++x) {
            // Without AC_SRC_ALPHA the top byte of the source means nothing and is replaced by
            // full alpha.
            std::uint32_t pixel = hasAlpha ? row[x] : row[x] | 0xFF000000;
            target[x] = blend.SourceConstantAlpha == 255 ? pixel : Faded(pixel, blend.SourceConstantAlpha);
        }
    }
}

}

void platform::PaintLayer(HWND handle)
{
    PAINTSTRUCT paint{};
    HDC dc = BeginPaint(handle, &paint);
    // What shines through is the parent's, as it is without this window.
    HWND parent = GetParent(handle);
    POINT corner{};
    // With the window at 40, 30 in its parent, the origin moves by -40, -30, and what the parent
    // draws at 40, 30 lands at 0, 0 here.
    MapWindowPoints(handle, parent, &corner, 1);
    int saved = SaveDC(dc);
    OffsetViewportOrgEx(dc, -corner.x, -corner.y, nullptr);
    SendMessageW(parent, WM_ERASEBKGND, reinterpret_cast<WPARAM>(dc), 0);
    SendMessageW(parent, WM_PRINTCLIENT, reinterpret_cast<WPARAM>(dc), PRF_CLIENT);
    RestoreDC(dc, saved);
    // Looked up after the messages to the parent, whose handlers may have destroyed this window.
    // RestoreDC has undone the shift by now, so the layer goes to the window's own corner.
    Window* window = WindowOf(handle);
    DeviceContext* context = FindDC(dc);
    if (window && context) {
        const WindowImage& layer = *window->extras->layer;
        const POINT start = context->ToDevice(POINT{});
        RECT place{start.x, start.y, start.x + layer.width, start.y + layer.height};
        if (context->IsMirrored())
            place = context->Turned(place);
        const Upright upright(*context);
        Painting painting(*context, place);
        if (!painting.IsEmpty())
            BlendPixels(painting, place.left, place.top, layer.Row(0), layer.stride, layer.width, layer.height, 255);
    }
    EndPaint(handle, &paint);
}

BOOL UpdateLayeredWindow(HWND handle, HDC, POINT* position, SIZE* size, HDC source, POINT* sourcePosition, COLORREF,
                         BLENDFUNCTION* blend, DWORD flags)
{
    Window* window = WindowOf(handle);
    if (!window || !window->parent || !(window->exStyle & WS_EX_LAYERED))
        return FALSE;
    // Set before the window is moved, since SetHostWindow takes from it whether the native window
    // must be translucent.
    if (window->top)
        window->top->layerIsPicture = true;
    if (position || size) {
        SetWindowPos(handle, nullptr, position ? position->x : 0, position ? position->y : 0, size ? size->cx : 0,
                     size ? size->cy : 0,
                     SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOREDRAW | (position ? 0 : SWP_NOMOVE) |
                         (size ? 0 : SWP_NOSIZE));
        // The messages of the move may have destroyed it.
        window = WindowOf(handle);
        if (!window)
            return FALSE;
    }
    if (source) {
        // Used without ULW_ALPHA: full opacity, and the alpha of the source is ignored.
        BLENDFUNCTION opaque{AC_SRC_OVER, 0, 255, 0};
        if (!window->top) {
            // A top-level window has its own image to fill; a child gets a separate layer, made
            // anew for each picture in the size the window has after the move.
            window->Extras().layer = std::make_unique<WindowImage>();
            window->extras->layer->Resize(Width(window->rect), Height(window->rect));
        }
        WindowImage& image = window->top ? *window->top->image : *window->extras->layer;
        CopyLayer(image, source, sourcePosition ? *sourcePosition : POINT{},
                  blend && flags & ULW_ALPHA ? *blend : opaque);
        image.dirty.assign(1, {0, 0, image.width, image.height});
    }
    if (!window->top) {
        RedrawWindow(handle, nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
    } else if (window->top->isShown) {
        // Also renews the shape, which without a compositor follows from the alpha of the new
        // picture.
        SetHostWindow(*window);
        PresentWhenDue(); // shadows are given several pictures in one step
    }
    return TRUE;
}
