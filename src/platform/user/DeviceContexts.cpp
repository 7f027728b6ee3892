// Device contexts on windows: where they draw, and that they follow their window.

#include <algorithm>

#include "platform/gdi/DeviceContext.h"
#include "platform/system/Errors.h"
#include "platform/user/Caret.h"
#include "platform/user/Queue.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

// What a context was handed out with, kept so that RebindDeviceContexts can run Bind again with
// the same flags and clip when the window has changed.
struct LiveContext {
    HDC dc;
    HWND window; // null: the screen
    DWORD flags;
    std::unique_ptr<Region> clip; // on the screen; what EXCLUDERGN and INTERSECTRGN brought, or the damage
    bool isOwn = false;           // belongs to its window and keeps its settings
};

std::vector<LiveContext>& LiveContexts()
{
    // Allocated once and never deleted, so the list still exists for code that runs while statics
    // are destroyed at exit.
    static auto* contexts = new std::vector<LiveContext>;
    return *contexts;
}

// The innermost of the redirections in force; the others hang behind it through outer.
Redirection* redirection = nullptr;

Redirection* RedirectionOf(const Window& window)
{
    // Inner redirections are tried before outer ones, each against the window and all its parents.
    // A child of two redirected windows thus draws where the latest redirection points.
    for (Redirection* each = redirection; each; each = each->outer) {
        for (const Window* part = &window; part; part = part->parent) {
            if (part->handle == each->window)
                return each;
        }
    }
    return nullptr;
}

std::shared_ptr<Surface> NoSurface()
{
    // One pixel shared by all windows that have nothing to draw on, so that a binding always has a
    // surface.
    static auto image = [] {
        auto made = std::make_shared<WindowImage>();
        made->Resize(1, 1);
        return made;
    }();
    return image;
}

// Finds the surface, where the context's corner lies on it, and the visible region counted from
// that corner. Without DCX_WINDOW the corner is that of the client area.
SurfaceBinding Bind(Window& window, DWORD flags, const Region* clip)
{
    SurfaceBinding binding;
    binding.window = window.handle;
    binding.width = Width(flags & DCX_WINDOW ? window.rect : window.client);
    binding.isMirrored = IsMirrored(window);
    POINT corner = flags & DCX_WINDOW ? WindowOrigin(window) : ClientOrigin(window);
    if (Redirection* target = RedirectionOf(window)) {
        POINT base = WindowOrigin(*WindowOf(target->window));
        binding.surface = target->surface;
        // With the window at 130 on the screen, the redirected window at 100 and the target's
        // origin at 20, drawing starts at 130 - 100 + 20 = 50. The target's visible region is on
        // the surface, so it moves back by this origin. The clip plays no part here.
        binding.origin = {corner.x - base.x + target->origin.x, corner.y - base.y + target->origin.y};
        binding.visible = target->visible;
        binding.visible.Offset(-binding.origin.x, -binding.origin.y);
        binding.visible &= Region({0, 0, Width(flags & DCX_WINDOW ? window.rect : window.client),
                                   Height(flags & DCX_WINDOW ? window.rect : window.client)});
        return binding;
    }
    Window& top = TopLevelOf(window);
    if (!top.top) {
        binding.surface = NoSurface();
        return binding;
    }
    binding.surface = top.top->image;
    // A client area at 108, 131 in a top-level window at 100, 100 starts at 8, 31 in its image.
    binding.origin = {corner.x - top.rect.left, corner.y - top.rect.top};
    bool isLocked = IsUpdateLocked(window) && !(flags & DCX_LOCKWINDOWUPDATE);
    if (isLocked || top.top->layerIsPicture) // a layer shows the picture it was given, nothing else
        return binding;
    // The visible region and the clip are both on the screen, so they must be combined before the
    // shift to the context's own corner.
    binding.visible = VisibleRegion(window, flags);
    if (clip && flags & DCX_EXCLUDERGN)
        binding.visible -= *clip;
    else if (clip)
        binding.visible &= *clip;
    binding.visible.Offset(-corner.x, -corner.y);
    return binding;
}

// The caller's region, which then belongs to the system.
std::unique_ptr<Region> TakeClip(const Window& window, HRGN region, DWORD flags)
{
    // Damage is counted from the window's corner and has to be moved to the screen, where clips
    // are kept. With this flag the result is never null, which BeginPaint relies on.
    if (flags & DCX_INTERSECTUPDATE) {
        Region damage = window.damage.Area();
        POINT corner = WindowOrigin(window);
        damage.Offset(corner.x, corner.y);
        return std::make_unique<Region>(std::move(damage));
    }
    if (!(flags & (DCX_INTERSECTRGN | DCX_EXCLUDERGN)))
        return nullptr;
    // The shared pointer is taken before the handle is deleted and keeps the region alive until it
    // is copied.
    std::shared_ptr<RegionObject> object = FindGdi<RegionObject>(region);
    DeleteObject(region);
    return object ? std::make_unique<Region>(object->region) : nullptr;
}

HDC OwnContext(Window& window)
{
    if (!(window.windowClass->style & (CS_OWNDC | CS_CLASSDC)))
        return nullptr;
    // A reference into the window's extras: the context made at the first call is stored there,
    // and later calls return the same one with its settings.
    HDC& dc = window.Extras().ownDC;
    if (!dc) {
        DWORD flags = DefaultClipping(window, false);
        dc = CreateWindowDC(Bind(window, flags, nullptr));
        LiveContexts().push_back({dc, window.handle, flags, nullptr, true});
    }
    return dc;
}

}

Redirection::Redirection(HWND window, HDC target) : window(window), outer(redirection)
{
    // Finds where the window's corner falls on the target's surface. While this object lives, Bind
    // sends contexts of the window and its children there.
    if (DeviceContext* context = FindDC(target)) {
        surface = context->surface;
        // The width matters for a mirrored target: turning the rectangle brings another edge to
        // the left, and the left one is used below.
        RECT place = context->ToDevice(RECT{0, 0, Width(WindowOf(window)->rect), 0});
        if (context->IsMirrored())
            place = context->Turned(place);
        const Upright upright(*context);
        origin = {context->origin.x + place.left, context->origin.y + place.top};
        visible = context->Clip();
        // From the context's coordinates to those of the surface, as Bind expects them.
        visible.Offset(context->origin.x, context->origin.y);
    }
    if (!surface)
        surface = NoSurface();
    redirection = this;
}

Redirection::~Redirection()
{
    // Puts back what was in force at the start, so redirections must end in the reverse order of
    // their beginning.
    redirection = outer;
}

void RebindDeviceContexts(const Window& topLevel)
{
    // Comes before the loop because Bind asks for the visible region of each window again.
    ForgetVisibleRegions();
    for (LiveContext& each : LiveContexts()) {
        Window* window = WindowOf(each.window);
        if (window && &TopLevelOf(*window) == &topLevel)
            RebindWindowDC(each.dc, Bind(*window, each.flags, each.clip.get()));
    }
    CaretWindowChanged(topLevel.handle);
}

void ReleaseDeviceContexts(HWND window)
{
    // The predicate destroys each context as its entry goes. Own contexts go too, hence the
    // pointer to them is cleared below.
    std::erase_if(LiveContexts(), [&](const LiveContext& each) {
        if (each.window != window)
            return false;
        DestroyWindowDC(each.dc);
        return true;
    });
    if (Window* found = WindowOf(window); found && found->extras)
        found->extras->ownDC = nullptr;
}

size_t DeviceContextCount()
{
    return LiveContexts().size();
}

}

using namespace platform;

HDC GetDCEx(HWND handle, HRGN region, DWORD flags)
{
    if (!IsInterfaceThread())
        return nullptr;
    Window* window = handle ? WindowOf(handle) : &Desktop();
    if (!window) {
        SetLastError(ERROR_INVALID_WINDOW_HANDLE);
        return nullptr;
    }
    // The screen needs no binding. Its null window makes RebindDeviceContexts pass over the entry.
    if (window == &Desktop()) {
        HDC dc = CreateScreenDC();
        LiveContexts().push_back({dc, nullptr, flags, nullptr});
        return dc;
    }
    std::unique_ptr<Region> clip = TakeClip(*window, region, flags);
    // Bind only borrows the clip, which moves into the list afterwards. Even a window with its own
    // context gets a new one here; GetDC is what looks for that.
    HDC dc = CreateWindowDC(Bind(*window, flags, clip.get()));
    LiveContexts().push_back({dc, handle, flags, std::move(clip)});
    return dc;
}

HDC GetDC(HWND handle)
{
    Window* window = WindowOf(handle);
    // A null handle means the screen, while a handle without a window gives null.
    if (!window)
        return handle ? nullptr : GetDCEx(nullptr, nullptr, 0);
    if (HDC own = OwnContext(*window))
        return own;
    return GetDCEx(handle, nullptr, DefaultClipping(*window, false));
}

HDC GetWindowDC(HWND handle)
{
    Window* window = WindowOf(handle);
    if (!window)
        return handle ? nullptr : GetDCEx(nullptr, nullptr, DCX_WINDOW);
    return GetDCEx(handle, nullptr, DCX_WINDOW | (window->style & WS_CLIPSIBLINGS ? DCX_CLIPSIBLINGS : 0));
}

int ReleaseDC(HWND, HDC dc)
{
    auto& contexts = LiveContexts();
    auto found = std::find_if(contexts.begin(), contexts.end(), [&](const LiveContext& each) { return each.dc == dc; });
    if (found == contexts.end())
        return FALSE;
    // The call succeeds, but the context stays in the list and keeps its settings for the next
    // GetDC.
    if (found->isOwn)
        return TRUE;
    DestroyWindowDC(dc);
    contexts.erase(found);
    return TRUE;
}

HDC BeginPaint(HWND handle, PAINTSTRUCT* paint)
{
    *paint = {};
    if (!IsWindow(handle) || !IsInterfaceThread())
        return nullptr;
    // The frame first; its painting may change the damage.
    bool hadDamage = !WindowOf(handle)->damage.IsEmpty();
    if (hadDamage && WindowOf(handle)->needsFrame)
        RedrawFrameNow(handle);
    // Looked up again, since painting the frame may have run a handler that destroyed the window.
    Window* window = WindowOf(handle);
    if (!window)
        return nullptr;

    bool needsErase = window->needsErase;
    DWORD flags = DefaultClipping(*window, false) | DCX_INTERSECTUPDATE;
    auto damage = TakeClip(*window, nullptr, flags);
    // A copy for the end of the function, because the damage itself moves into the list before
    // that.
    Region area = *damage;
    // Cleared before the program paints, so what is invalidated during painting stays for the next
    // WM_PAINT.
    window->damage.Clear();
    window->needsErase = window->needsFrame = window->needsPaint = false;

    SurfaceBinding binding = Bind(*window, flags, damage.get());
    paint->rcPaint = binding.visible.IsEmpty() ? RECT{} : InLayoutOf(*window, binding.visible.Bounds());
    if (HDC own = OwnContext(*window)) {
        paint->hdc = own;
        RebindWindowDC(own, binding);
        for (LiveContext& each : LiveContexts()) {
            if (each.dc == own) {
                // Recorded as well as bound, so that a rebinding in the middle of painting keeps
                // the clip. EndPaint takes it off again.
                each.flags = flags;
                each.clip = std::move(damage);
            }
        }
        // An own context may have kept a mapping mode, so the rectangle is turned into its logical
        // units.
        DPtoLP(own, reinterpret_cast<POINT*>(&paint->rcPaint), 2);
    } else {
        paint->hdc = CreateWindowDC(binding);
        LiveContexts().push_back({paint->hdc, handle, flags, std::move(damage)});
    }
    // A handler that returns 0 hasn't erased, and fErase then tells the program to do it.
    if (needsErase)
        paint->fErase = !SendMessageW(handle, WM_ERASEBKGND, reinterpret_cast<WPARAM>(paint->hdc), 0);
    PaintsOverChildren(handle, area);
    return paint->hdc;
}

BOOL EndPaint(HWND handle, const PAINTSTRUCT* paint)
{
    if (!paint)
        return FALSE;
    for (LiveContext& each : LiveContexts()) {
        if (each.dc != paint->hdc || !each.isOwn)
            continue;
        // An own context outlives the painting and goes back to its usual clipping; others are
        // destroyed by ReleaseDC below.
        each.clip = nullptr;
        if (Window* window = WindowOf(handle)) {
            each.flags = DefaultClipping(*window, false);
            RebindWindowDC(each.dc, Bind(*window, each.flags, nullptr));
        }
        return TRUE;
    }
    ReleaseDC(handle, paint->hdc);
    return TRUE;
}
