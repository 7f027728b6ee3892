#pragma once
// What stands behind a window's handle, for the sources of this folder. A Window pointer is good until the next
// call that sends a message: keep the handle and ask for the pointer again.

#include <cstdlib>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/base/Geometry.h"
#include "platform/base/Handles.h"
#include "platform/base/Rects.h"
#include "platform/gdi/Region.h"
#include "platform/gdi/Surface.h"
#include "platform/host/Host.h"
#include "platform/user/ScrollBars.h"
#include "platform/user/Windows.h"

namespace platform
{

struct MessageFilter;

struct WindowClass {
    ATOM atom = 0;
    std::u16string name;
    std::u16string menuName;
    const WCHAR* menuNumber = nullptr; // a resource number in place of the name
    HINSTANCE module = nullptr;
    WNDPROC procedure = nullptr;
    UINT style = 0;
    int windowExtra = 0;
    HICON icon = nullptr;
    HICON smallIcon = nullptr;
    HCURSOR cursor = nullptr;
    int systemCursor = 0; // of system classes: loaded when first shown
    HBRUSH background = nullptr;
    std::vector<BYTE> extra;
    size_t windows = 0;
};

// Finds a class by name or atom, the module's own first; registers the system's classes on the way.
WindowClass* FindClass(LPCWSTR name, HINSTANCE module);
ATOM AtomOf(LPCWSTR name, bool add); // 0 when there is none

// The picture of a top-level window. Everything inside the window draws here, at any time.
class WindowImage final : public Surface
{
public:
    void Resize(int newWidth, int newHeight);
    void Changed(const RECT& area) override;

    std::vector<RECT> dirty; // what the screen hasn't got yet

private:
    struct Free {
        void operator()(void* memory) const { std::free(memory); }
    };
    std::unique_ptr<std::uint32_t[], Free> m_pixels;
    int m_rows = 0;
};

// The part of a window that must be painted, relative to the window's corner. Mostly it is one rectangle.
class Damage
{
public:
    bool IsEmpty() const { return m_bounds.left >= m_bounds.right; }
    const RECT& Bounds() const { return m_bounds; }
    Region Area() const;
    void Add(const RECT& rect);
    void Add(const Region& region);
    void Remove(const RECT& rect);
    void Remove(const Region& region);
    void Clear();
    void Offset(int dx, int dy);

private:
    void Take(Region region);

    RECT m_bounds{};
    std::unique_ptr<Region> m_region; // null: the bounds
};

struct Property {
    ATOM atom;
    std::u16string name; // empty for a number
    HANDLE data;
};

// What only some windows have.
struct WindowExtras {
    std::vector<Property> properties;
    std::unique_ptr<ScrollState> scroll[2];
    std::unique_ptr<Region> shape; // relative to the window's corner
    HICON icon = nullptr;
    HICON smallIcon = nullptr;
    DWORD helpId = 0;
    HDC ownDC = nullptr;
    POINT minimizedPosition{-1, -1};
    POINT maximizedPosition{-1, -1};
    bool restoreToMaximized = false;
    RECT normalRect{}; // the place when neither minimized nor maximized
    bool hasNormalRect = false;
    std::unique_ptr<WindowImage> layer; // of a child: what UpdateLayeredWindow gave it
};

// What top-level windows have besides.
struct TopLevel {
    std::shared_ptr<WindowImage> image = std::make_shared<WindowImage>();
    host::WindowId id = 0; // the native window, made when the window is shown first
    host::WindowOptions native{};
    host::ShowState shown = host::ShowState::Hidden;
    bool isShown = false; // apart from WS_VISIBLE, which WM_SETREDRAW takes away for a while
    // When its state changed last: right after, the desktop may still tell the place of the one before.
    std::optional<DWORD> shownAt;
    RECT placeBefore{}; // the desktop's last change
    DWORD movedAt = 0;
    // The desktop shows the window on the whole screen, as long as it has this of WS_MAXIMIZE.
    std::optional<DWORD> fullScreen;
    bool isShaped = false;
    double opacity = 1;
    HWND owner = nullptr;
    bool isLeftToControl = false; // LeaveToControl
    HWND lastActivePopup = nullptr;
    COLORREF layerKey = 0;
    BYTE layerAlpha = 255;
    DWORD layerFlags = 0;
    bool layerIsPicture = false; // UpdateLayeredWindow gives the pixels, with alpha
};

struct Window {
    // What searches among many siblings look at stands together.
    DWORD style = 0;
    DWORD exStyle = 0;
    Window* next = nullptr; // the one below
    Window* previous = nullptr;
    // Both relative to the parent's client area; on the screen for top-level windows.
    RECT rect{};
    RECT client{};
    HWND handle = nullptr;

    WNDPROC procedure = nullptr;
    Window* parent = nullptr;     // the desktop's window for top-level ones
    Window* firstChild = nullptr; // the uppermost
    Window* lastChild = nullptr;

    Damage damage;
    bool needsErase : 1 = false;
    bool needsFrame : 1 = false;      // WM_NCPAINT is due
    bool needsPaint : 1 = false;      // RDW_INTERNALPAINT: WM_PAINT is due without damage
    bool childNeedsPaint : 1 = false; // somewhere below
    bool isDying : 1 = false;
    bool needsSize : 1 = false;     // WM_SIZE and WM_MOVE wait for the first show
    bool drewFrame : 1 = false;     // the caption and its buttons are the layer's own
    bool drewBars : 1 = false;      // and the scroll bars
    bool isActiveFrame : 1 = false; // what WM_NCACTIVATE said last
    bool hidesFocus : 1 = false;
    bool hidesAccelerators : 1 = false;
    bool wasVisible : 1 = false;
    bool isPainting : 1 = false; // its WM_PAINT is being handled

    WindowClass* windowClass = nullptr;
    UINT_PTR idOrMenu = 0;
    HINSTANCE module = nullptr;
    LONG_PTR userData = 0;
    std::u16string text;
    std::unique_ptr<BYTE[]> extra;
    std::unique_ptr<WindowExtras> extras;
    std::unique_ptr<TopLevel> top;

    bool IsChild() const { return !top && parent; }
    WindowExtras& Extras()
    {
        if (!extras)
            extras = std::make_unique<WindowExtras>();
        return *extras;
    }
};

using WindowTable = HandleTable<Window, HWND, HandleKind::Window>;
WindowTable& Windows();
inline Window* WindowOf(HWND window)
{
    return window ? Windows().Get(window) : nullptr;
}
Window& Desktop(); // the parent of all top-level windows; never shown or painted

// --- Family

Window& TopLevelOf(Window& window);
bool IsAncestor(const Window& ancestor, const Window& window);
bool IsShown(const Window& window); // with all its ancestors
std::vector<HWND> ChildrenOf(const Window& window);
void Unlink(Window& window);
// Puts a window below `after` among its siblings: a window, HWND_TOP, HWND_BOTTOM.
void LinkAfter(Window& window, Window& parent, HWND after);

// --- Geometry

// Mirrored windows count x from the right, in their client area and on their frame. The records here count from the
// left, whoever is mirrored: what callers give and get is turned over at the interface, and nowhere else.
inline bool IsMirrored(const Window& window)
{
    return window.exStyle & WS_EX_LAYOUTRTL;
}
inline RECT Turned(const RECT& rect, int width)
{
    return {width - rect.right, rect.top, width - rect.left, rect.bottom};
}
// Between the window's client coordinates and the same counted from the left, either way.
inline RECT InLayoutOf(const Window& window, const RECT& rect)
{
    return IsMirrored(window) ? Turned(rect, Width(window.client)) : rect;
}
inline POINT InLayoutOf(const Window& window, POINT point)
{
    return IsMirrored(window) ? POINT{Width(window.client) - 1 - point.x, point.y} : point;
}
inline void PutInLayoutOf(const Window& window, Region& region)
{
    if (IsMirrored(window))
        region.Turn(Width(window.client));
}
// The same for coordinates that begin at the window's corner.
inline RECT InFrameOf(const Window& window, const RECT& rect)
{
    return IsMirrored(window) ? Turned(rect, Width(window.rect)) : rect;
}
inline POINT InFrameOf(const Window& window, POINT point)
{
    return IsMirrored(window) ? POINT{Width(window.rect) - 1 - point.x, point.y} : point;
}
inline void PutInFrameOf(const Window& window, Region& region)
{
    if (IsMirrored(window))
        region.Turn(Width(window.rect));
}

POINT ClientOrigin(const Window& window); // on the screen
POINT WindowOrigin(const Window& window);
inline RECT ScreenRect(const Window& window)
{
    POINT origin = WindowOrigin(window);
    return {origin.x, origin.y, origin.x + Width(window.rect), origin.y + Height(window.rect)};
}
// The client area relative to the window's upper left corner.
inline RECT ClientInWindow(const Window& window)
{
    return Moved(window.client, -window.rect.left, -window.rect.top);
}
// What lies on the window's frame, as it runs, on the screen; and the other way.
inline RECT FrameToScreen(const Window& window, const RECT& rect)
{
    return Moved(InFrameOf(window, rect), WindowOrigin(window));
}
inline POINT ScreenToFrame(const Window& window, POINT point)
{
    POINT corner = WindowOrigin(window);
    return InFrameOf(window, POINT{point.x - corner.x, point.y - corner.y});
}

// --- Painting

// What of a window can be drawn on, in screen coordinates. `flags` are DCX_ bits.
Region VisibleRegion(const Window& window, DWORD flags);
DWORD DefaultClipping(const Window& window, bool wholeWindow);
// Windows were moved, covered, shown or hidden: device contexts in use follow.
void RebindDeviceContexts(const Window& topLevel);
void ForgetVisibleRegions();
void ReleaseDeviceContexts(HWND window);
size_t DeviceContextCount();
// Fills the region, which is on the screen, with the picture from (-dx, -dy) beside it.
void MovePixels(Window& topLevel, const Region& onScreen, int dx, int dy);
// For a place where nothing of the picture can stay.
constexpr UINT EVERYTHING = RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN;
// Marks as damaged, or as good, what lies in the region, which is on the screen. `flags` are RDW_ bits.
void ChangeDamage(Window& window, const Region& region, UINT flags);
HWND NextWindowToPaint(const MessageFilter& filter);
void RedrawFrameNow(HWND window); // WM_NCPAINT, when it is due
void SendErase(HWND window);      // and WM_ERASEBKGND
// The window's client area was or will be drawn there, on the screen: what children have there is due again.
void PaintsOverChildren(HWND window, const Region& area);
bool IsUpdateLocked(const Window& window);
// Gives the screen what has changed since the last time.
void PresentWindows(bool now);
void PresentInsideCall();
void PresentWhenDue(); // a stream of messages doesn't keep the screen waiting
void PresentWindow(Window& topLevel, bool now);

// Lets the device contexts of one window draw elsewhere for a while, for WM_PRINT.
class Redirection
{
public:
    Redirection(HWND window, HDC target);
    ~Redirection();
    Redirection(const Redirection&) = delete;

    HWND window;
    std::shared_ptr<Surface> surface;
    POINT origin{};
    Region visible; // in the surface's coordinates
    Redirection* outer;
};

// --- The screen as a whole

HDC CreateScreenDC();
// Copies what the screen shows, from our own windows up to but not including `below`.
void ComposeScreen(const RECT& area, std::uint32_t* bits, std::ptrdiff_t stride, const Window* below);
// What lies over a frame and lets it be seen.
bool IsGlass(const Window& window);
void BlendGlass(const std::uint32_t* glass, double opacity, std::uint32_t* below, int count);
void ForgetScreens();

// --- Place and visibility

// Places come from files too: what no screen could show is cut off.
RECT PossibleRect(bool isTopLevel, int x, int y, int width, int height);
void TellMove(const Window& window); // WM_MOVE
// Asks a new window where its client area lies. Relative to the parent, as the argument.
RECT FirstClientArea(HWND window, const RECT& rect);
MINMAXINFO AskMinMax(HWND window);
RECT MaximizedRect(HWND window);
void SetHostWindow(Window& window, bool activates = false); // the native window follows the record
void DropHostWindow(Window& window);
Window* WindowOfHost(host::WindowId id);
void HostWindowMoved(HWND window, const RECT& rect);
void HostStateChanged(HWND window, host::ShowState state);
bool EndSession(host::EndStep step); // asks or tells all windows
void PaintLayer(HWND handle);        // of a child that UpdateLayeredWindow draws
void SetHostTitle(Window& window);
void SetHostIcon(Window& window);

// --- Activation and focus

struct InputState {
    HWND active = nullptr;
    HWND focus = nullptr;
    HWND capture = nullptr;
    bool isForeground = false; // no other program is active
};
InputState& Input();
bool Activate(HWND window, bool mouse);
void WindowHides(HWND window);              // focus and activation go elsewhere
void HostWindowHides(const Window& window); // before the desktop hears of it
void WindowIsGone(HWND window);
void HostActivated(HWND window);
void ActivateDialogBefore(const Window& disabled); // which has to be answered first
void HostDeactivated();
void ForgetMouseOf(HWND window);
void WindowsChangedUnderMouse();
// The window that the mouse would reach there, and what of it.
HWND HitTest(POINT point, LRESULT& hit);

// --- Default processing

void PaintFrame(HWND window, HRGN update);
void PaintScrollBar(HWND window, int bar);
LRESULT HitTestFrame(HWND window, POINT point);
RECT ScrollBarRect(const Window& window, int bar); // relative to the window's corner, as its frame runs
void HoverCaptionButton(HWND window, int hit);
void TrackCaptionButton(HWND window, int hit);
LRESULT DescribeTitleBar(HWND window, TITLEBARINFOEX& info);
void TrackScrollBar(HWND window, int bar, POINT point);
void SizeOrMove(HWND window, UINT command, POINT point);
LRESULT PrintWindowInto(HWND window, HDC dc, UINT flags);

}
