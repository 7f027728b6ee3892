// Where windows are, how large, in which order, and whether they are seen.

#include <algorithm>

#include "platform/system/Errors.h"
#include "platform/system/Settings.h"
#include "platform/user/Caret.h"
#include "platform/user/Queue.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

// Places windows: it turns a request for position, size, order, visibility or state into new
// window data, repaints what that leaves stale, and tells the program with messages. SetWindowPos
// hands each request to Place, which asks the program, drops what would change nothing, stores the
// result through Apply, and then updates the picture, the activation and the desktop's window.
// Moving, deferred batches and most of showing, minimizing and maximizing end in that same path.
// Stored rectangles are relative to the parent's client area and unmirrored, while callers use the
// parent's layout, so InLayoutOf stands at each crossing. A message can destroy the window, so
// code that goes on after sending one looks the handle up again.
constexpr UINT NO_GEOMETRY = SWP_NOSIZE | SWP_NOMOVE | SWP_NOCLIENTSIZE | SWP_NOCLIENTMOVE;
// The bits that decide whether a call had any effect. Masked with this, flags equal
// NOTHING_CHANGED when all "no" bits are set and nothing is shown, hidden or reframed; one missing
// "no" bit or one extra bit counts as a change.
constexpr UINT STATUS = NO_GEOMETRY | SWP_NOZORDER | SWP_FRAMECHANGED | SWP_HIDEWINDOW | SWP_SHOWWINDOW;
constexpr UINT NOTHING_CHANGED = NO_GEOMETRY | SWP_NOZORDER;

// --- Order

// Owned windows lie above their owner, topmost ones above all others.
HWND AllowedPlace(const Window& window, HWND after)
{
    // Child windows have no topmost group, so both topmost requests become a plain HWND_TOP among
    // the siblings.
    if (!window.top)
        return after == HWND_TOPMOST || after == HWND_NOTOPMOST ? HWND_TOP : after;
    bool isTopmost = window.exStyle & WS_EX_TOPMOST;
    // A window without an owner finds no match in the loop and goes to the very bottom. Reorder
    // has cleared the topmost bit by now, so the window no longer belongs to the upper group.
    if (after == HWND_BOTTOM) {
        // Just above the owner, else the very bottom.
        for (Window* each = Desktop().lastChild; each; each = each->previous) {
            if (each->handle == window.top->owner)
                return each->previous && each->previous != &window ? each->previous->handle : HWND_TOP;
        }
        return HWND_BOTTOM;
    }
    // The special values name no window and leave this null; the two tests below then treat them
    // as a wish for the top of the window's own group.
    Window* above = after == HWND_TOP || after == HWND_TOPMOST || after == HWND_NOTOPMOST ? nullptr : WindowOf(after);
    // A topmost window may stand behind another topmost one. Behind an ordinary window it would
    // leave its group, so it goes to the top instead.
    if (isTopmost)
        return above && above->exStyle & WS_EX_TOPMOST ? after : HWND_TOP;
    if (above && !(above->exStyle & WS_EX_TOPMOST))
        return after;
    // Below the last topmost window.
    HWND last = HWND_TOP;
    // The window itself may still be linked among the topmost ones after losing its bit, so it is
    // stepped over and not taken as the answer. With topmost A, then this window, then ordinary B,
    // the result is A; with no other topmost window it stays HWND_TOP.
    for (Window* each = Desktop().firstChild; each && (each == &window || each->exStyle & WS_EX_TOPMOST);
         each = each->next) {
        if (each != &window)
            last = each->handle;
    }
    return last;
}

// Collects direct property only; callers recurse for the rest. It returns handles in a list of
// their own because callers relink windows or send messages while walking it. Bottom first matters
// to Reorder: with A above B, B is lifted first and A after it, which leaves A above B again.
std::vector<HWND> OwnedWindows(HWND owner) // from the bottom up
{
    std::vector<HWND> owned;
    for (Window* each = Desktop().lastChild; each; each = each->previous) {
        if (each->top->owner == owner)
            owned.push_back(each->handle);
    }
    return owned;
}

// Moves one window and, if asked, what it owns, recursively. The handle must belong to a living
// window, as it isn't checked.
void Reorder(HWND handle, HWND after, bool withOwned)
{
    Window* window = WindowOf(handle);
    // The bit has to be right before AllowedPlace runs, because that reads it to choose the group.
    // Sending a window to the bottom also ends its being topmost.
    if (after == HWND_TOPMOST)
        window->exStyle |= WS_EX_TOPMOST;
    else if (after == HWND_NOTOPMOST || after == HWND_BOTTOM)
        window->exStyle &= ~WS_EX_TOPMOST;
    LinkAfter(*window, *window->parent, AllowedPlace(*window, after));
    if (!window->top || !withOwned)
        return;
    // The owner may just have passed the windows it owns, so they are lifted above it again,
    // whatever place the owner itself was given.
    for (HWND owned : OwnedWindows(handle)) {
        Window* each = WindowOf(owned);
        if (after == HWND_TOPMOST)
            each->exStyle |= WS_EX_TOPMOST;
        // An owned window that is topmost already lies above an ordinary owner and stays put. When
        // the owner itself becomes topmost, all of them must be linked anew to end up above it.
        if (!(each->exStyle & WS_EX_TOPMOST) || after == HWND_TOPMOST)
            Reorder(owned, after == HWND_TOPMOST ? HWND_TOPMOST : HWND_TOP, true);
    }
}

// What comes to the top brings its owner along, here as on the desktop: there clicks and drops look for their window.
HWND OwnerToRaise(const Window& window, HWND after)
{
    // Plain HWND_TOP is the one request that takes the owner along; any other place concerns the
    // window and what it owns.
    const Window* owner = window.top && after == HWND_TOP ? WindowOf(window.top->owner) : nullptr;
    // If either of the two is topmost, they needn't lie next to each other, and the owner keeps
    // its place.
    return owner && !((window.exStyle | owner->exStyle) & WS_EX_TOPMOST) ? owner->handle : nullptr;
}

// Works from the outermost owner inwards. If A owns B and B owns C, raising C first puts A on top,
// then B; Apply moves C last, so that it ends above both.
void RaiseOwner(HWND owner)
{
    if (HWND next = OwnerToRaise(*WindowOf(owner), HWND_TOP))
        RaiseOwner(next);
    Reorder(owner, HWND_TOP, true);
}

// Follows the chain of owners upwards, so indirect ownership counts too. A window doesn't count as
// owned by itself. The window must be a top-level one, since its top is read unchecked.
bool IsOwnedBy(const Window& window, HWND owner)
{
    const Window* each = &window;
    while (each && each->top->owner != owner)
        each = WindowOf(each->top->owner);
    return each;
}

// Goes down from the window past everything else the owner has and looks whether the owner comes
// next. The order C, B, A passes if A owns both others; C, X, A fails if X is a stranger, because
// A must then still be lifted over X.
bool IsNextToOwner(const Window& window, HWND owner)
{
    const Window* each = &window;
    while (each && IsOwnedBy(*each, owner))
        each = each->next;
    return each && each->handle == owner;
}

bool IsAlreadyThere(const Window& window, HWND after)
{
    if (after == HWND_TOP) {
        // The top of an ordinary window is just below the last topmost one, so the place is worked
        // out first and compared with the present neighbour above.
        const HWND above = AllowedPlace(window, after);
        return above == HWND_TOP ? !window.previous : window.previous && window.previous->handle == above;
    }
    if (after == HWND_BOTTOM)
        return !window.next;
    // The bit must match the request, and a top-level window must also be the very first;
    // otherwise the move still has work to do.
    if (after == HWND_TOPMOST || after == HWND_NOTOPMOST)
        return bool(window.exStyle & WS_EX_TOPMOST) == (after == HWND_TOPMOST) && (!window.top || !window.previous);
    // Being told to stand behind itself counts as being there, which keeps the window from being
    // linked after itself.
    return window.handle == after || (window.previous && window.previous->handle == after);
}

// --- The picture follows

struct Before {
    // Taken before Apply overwrites the window, since the old geometry can't be recovered
    // afterwards.
    RECT rect;
    RECT client;
    Region visible; // on the screen, without what covers it
    Region picture; // the window's own
};

// Covers the frame as well as the client area. Of the default clipping only the part about
// siblings is kept, so the window's children are not cut out: they move with it and belong to its
// picture.
Region WholeVisible(const Window& window)
{
    return VisibleRegion(window, DCX_WINDOW | (DefaultClipping(window, true) & DCX_CLIPSIBLINGS));
}

// Without what neighbours have drawn, even if the window doesn't keep out of them.
Region OwnPicture(const Window& window, const Region& visible)
{
    return window.style & WS_CLIPSIBLINGS ? visible : VisibleRegion(window, DCX_WINDOW | DCX_CLIPSIBLINGS);
}

// How far the old picture can be used, and where it goes. Empty when all must be painted.
Region KeepPicture(Window& window, const Before& before, const Region& visible, UINT flags, UINT redraw)
{
    if (flags & SWP_NOCOPYBITS)
        return {};
    // Stored rectangles count from the parent's client area but regions lie on the screen; this is
    // the distance between them. It is zero directly below the desktop.
    POINT parent = window.parent->parent ? ClientOrigin(*window.parent) : POINT{};
    bool sameSize = Width(before.rect) == Width(window.rect) && Height(before.rect) == Height(window.rect);
    Region from;
    int dx = window.rect.left - before.rect.left;
    int dy = window.rect.top - before.rect.top;
    // A pure move takes the whole old picture along, frame included, by the distance the frame has
    // moved.
    if (sameSize && !(flags & SWP_FRAMECHANGED)) {
        from = before.picture;
    } else if (IsMirrored(window) && Width(before.client) != Width(window.client)) {
        return {}; // everything in it hangs at the other side
    } else {
        UINT style = window.windowClass->style;
        bool widthChanged = Width(before.client) != Width(window.client);
        bool heightChanged = Height(before.client) != Height(window.client);
        // The window class or the answer to WM_NCCALCSIZE can demand a full repaint for a changed
        // width or height. Each direction counts only if it really changed.
        if ((widthChanged && (style & CS_HREDRAW || redraw & WVR_HREDRAW)) ||
            (heightChanged && (style & CS_VREDRAW || redraw & WVR_VREDRAW)))
            return {};
        // After a change of size the content hangs at the client area's upper left corner, so that
        // corner gives the distance and the frame is painted anew.
        dx = window.client.left - before.client.left;
        dy = window.client.top - before.client.top;
        // Only what fits both client areas can stay. Going from 100 by 50 to 80 by 70 keeps 80 by
        // 50; the 20 new rows below are painted.
        RECT kept{before.client.left, before.client.top,
                  before.client.left + std::min(Width(before.client), Width(window.client)),
                  before.client.top + std::min(Height(before.client), Height(window.client))};
        from = before.picture & Region(Moved(kept, parent));
        // What waits to be painted is known by its distance from the frame, which the client area leaves.
        Region stale = window.damage.Area();
        // Brings the waiting damage from the old frame's corner to the screen. Once taken out of
        // the kept part, it shows up as damage again in UpdatePicture; otherwise unpainted pixels
        // would pass for finished ones.
        stale.Offset(before.rect.left + parent.x, before.rect.top + parent.y);
        from -= stale;
    }

    // A top-level window takes its image along.
    Window& top = TopLevelOf(window);
    if (&top == &window) {
        // The image already moves with the frame, so just the shift inside it remains. If frame
        // and client area both move by 10, dx falls from 10 to 0 and no pixel needs copying, while
        // the region still has to move by those 10 on the screen.
        dx -= window.rect.left - before.rect.left;
        dy -= window.rect.top - before.rect.top;
        from.Offset(window.rect.left - before.rect.left, window.rect.top - before.rect.top);
    }
    from.Offset(dx, dy);
    // From here on the region lies where the pixels are going, so it is cut to what is visible
    // now.
    from &= visible;
    if (!from.IsEmpty())
        from &= OwnPicture(window, visible); // neighbours keep theirs until they move, too
    // The region passed is the destination, not the source.
    if (dx || dy)
        MovePixels(top, from, dx, dy);
    return from;
}

// Runs after Apply, so the window holds its new geometry and the old one comes from before. What
// is visible now and couldn't be kept becomes damage; a window that was unseen until now keeps
// nothing and is painted whole.
void UpdatePicture(HWND handle, const Before& before, UINT flags, UINT redraw)
{
    Window* window = WindowOf(handle);
    Region visible = WholeVisible(*window);
    Region kept;
    if (!before.visible.IsEmpty() && !visible.IsEmpty())
        kept = KeepPicture(*window, before, visible, flags, redraw);

    Region damaged = visible - kept;
    if (!damaged.IsEmpty())
        ChangeDamage(*window, damaged, EVERYTHING);
    // A top-level window has an image of its own, so its leaving uncovers nothing in another
    // window's image.
    if (window->top)
        return;
    // A child shares its image with its parent, which must repaint the strip left behind. A child
    // 50 wide that moves right by 10 leaves 10 columns to the parent.
    Region uncovered = before.visible - visible;
    if (!uncovered.IsEmpty())
        ChangeDamage(*window->parent, uncovered, EVERYTHING);
}

// --- The client area

// Answers what WM_NCCALCSIZE said about redrawing.
UINT AskClientArea(HWND handle, const WINDOWPOS& position, const RECT& newRect, RECT& client)
{
    Window* window = WindowOf(handle);
    // The program gets a copy, so whatever it writes there doesn't reach the position that Place
    // goes on using.
    WINDOWPOS copy = position;
    // The first rectangle goes in as the new window and comes back as the new client area; the
    // other two show the old window and its old client area for comparison.
    NCCALCSIZE_PARAMS parameters{{newRect, window->rect, window->client}, &copy};
    LRESULT result = SendMessageW(handle, WM_NCCALCSIZE, TRUE, reinterpret_cast<LPARAM>(&parameters));
    client = parameters.rgrc[0];
    // A window smaller than its frame can yield a right side left of the left one. Such an area
    // becomes empty instead of having a negative size.
    client.right = std::max(client.right, client.left);
    client.bottom = std::max(client.bottom, client.top);
    return UINT(result);
}

// --- SetWindowPos

void FillUnchanged(const Window& window, WINDOWPOS& position)
{
    // Place calls this before and after WM_WINDOWPOSCHANGING: first so that the program sees real
    // numbers, then again because its answer may have altered the numbers or the flags. Only x
    // depends on the parent's layout; y is stored as callers count it.
    if (position.flags & SWP_NOMOVE) {
        position.x = InLayoutOf(*window.parent, window.rect).left;
        position.y = window.rect.top;
    }
    if (position.flags & SWP_NOSIZE) {
        position.cx = Width(window.rect);
        position.cy = Height(window.rect);
    }
}

void DropWhatChangesNothing(const Window& window, WINDOWPOS& position)
{
    // The limits come before the comparisons, so a request beyond them can still turn out to be
    // the present size or place.
    RECT rect = PossibleRect(window.top != nullptr, position.x, position.y, position.cx, position.cy);
    position.x = rect.left;
    position.y = rect.top;
    position.cx = Width(rect);
    position.cy = Height(rect);
    if (position.x == InLayoutOf(*window.parent, window.rect).left && position.y == window.rect.top)
        position.flags |= SWP_NOMOVE;
    if (position.cx == Width(window.rect) && position.cy == Height(window.rect))
        position.flags |= SWP_NOSIZE;
    // Showing a visible window or hiding a hidden one is no change, and the bit goes. What remains
    // thus marks a real switch, on which Apply and Place rely.
    position.flags &= window.style & WS_VISIBLE ? ~SWP_SHOWWINDOW : ~SWP_HIDEWINDOW;
    if (position.flags & SWP_HIDEWINDOW)
        position.flags |= SWP_NOACTIVATE;
    if (position.flags & SWP_NOZORDER || !IsAlreadyThere(window, position.hwndInsertAfter))
        return;
    // Standing in the right place isn't enough when the owner should come along. The order counts
    // as unchanged only if no owner is to be raised or it already follows below.
    HWND owner = position.flags & SWP_NOOWNERZORDER ? nullptr : OwnerToRaise(window, position.hwndInsertAfter);
    if (!owner || IsNextToOwner(window, owner))
        position.flags |= SWP_NOZORDER;
}

// The children of a mirrored window keep their distance from its right side.
void FollowRightSide(Window& window, int dx)
{
    // Child positions are stored from the left, so a new width shifts them. If the client area
    // grows from 200 to 260, a child at 10 to 50 moves to 70 to 110 and stays 150 from the right
    // side. The remembered normal place moves too, or a later restore would put the child in the
    // wrong spot.
    for (Window* child = window.firstChild; dx && child; child = child->next) {
        child->rect = Moved(child->rect, dx, 0);
        child->client = Moved(child->client, dx, 0);
        if (child->extras)
            child->extras->normalRect = Moved(child->extras->normalRect, dx, 0);
    }
}

void Apply(HWND handle, WINDOWPOS& position, const RECT& rect, const RECT& client)
{
    Window* window = WindowOf(handle);
    // Owners are raised before the window itself, which thereby ends above them.
    if (!(position.flags & SWP_NOZORDER)) {
        const bool withFamily = !(position.flags & SWP_NOOWNERZORDER);
        if (HWND owner = withFamily ? OwnerToRaise(*window, position.hwndInsertAfter) : nullptr)
            RaiseOwner(owner);
        Reorder(handle, position.hwndInsertAfter, withFamily);
    }
    // These comparisons and the shift of the children need the old client area, so they must come
    // before it is overwritten below. The two flags go back to Place, which hands them on with
    // WM_WINDOWPOSCHANGED.
    if (Width(client) == Width(window->client) && Height(client) == Height(window->client))
        position.flags |= SWP_NOCLIENTSIZE;
    const Window& parent = *window->parent;
    if (InLayoutOf(parent, client).left == InLayoutOf(parent, window->client).left && client.top == window->client.top)
        position.flags |= SWP_NOCLIENTMOVE;
    if (IsMirrored(*window))
        FollowRightSide(*window, Width(client) - Width(window->client));
    window->rect = rect;
    window->client = client;
    if (position.flags & SWP_SHOWWINDOW)
        window->style |= WS_VISIBLE;
    if (position.flags & SWP_HIDEWINDOW)
        window->style &= ~WS_VISIBLE;
}

// Copes with a window that is gone by now. Only a visible window is activated; a child merely gets
// a message, because activation belongs to top-level windows.
void ActivateMoved(HWND handle, UINT flags)
{
    Window* window = WindowOf(handle);
    if (!window || flags & (SWP_NOACTIVATE | SWP_HIDEWINDOW) || !(window->style & WS_VISIBLE))
        return;
    if (window->top)
        Activate(handle, false);
    else
        SendMessageW(handle, WM_CHILDACTIVATE, 0, 0);
}

// Carries out one request whose handle the caller has checked. Returns FALSE if the window is
// destroyed by one of the messages on the way.
BOOL Place(WINDOWPOS position)
{
    HWND handle = position.hwnd;
    Window* window = WindowOf(handle);
    FillUnchanged(*window, position);
    // The program may change any part of the position here, so nothing derived from it may be
    // computed earlier.
    if (!(position.flags & SWP_NOSENDCHANGING)) {
        SendMessageW(handle, WM_WINDOWPOSCHANGING, 0, reinterpret_cast<LPARAM>(&position));
        window = WindowOf(handle);
        if (!window)
            return FALSE;
        FillUnchanged(*window, position);
    }
    // The program could have written another handle into the structure; the request stays with its
    // window.
    position.hwnd = handle;
    DropWhatChangesNothing(*window, position);

    // Turns the caller's layout back into the stored form, the reverse of what FillUnchanged did
    // for x.
    RECT rect =
        InLayoutOf(*window->parent, RECT{position.x, position.y, position.x + position.cx, position.y + position.cy});
    UINT redraw = 0;
    // As long as neither size nor frame changes, the client area simply moves with the window and
    // the program isn't asked.
    RECT client = Moved(window->client, rect.left - window->rect.left, rect.top - window->rect.top);
    if (!(position.flags & SWP_NOSIZE) || position.flags & SWP_FRAMECHANGED) {
        redraw = AskClientArea(handle, position, rect, client);
        window = WindowOf(handle);
        if (!window)
            return FALSE;
    }

    bool hasPicture = !window->top || !(window->style & WS_MINIMIZE); // inside its parent a minimized window is a bar
    // The two client flags are not settled until Apply runs. They are added for this test alone,
    // or else each visible window would seem changed and be repainted for nothing.
    bool redraws = !(position.flags & SWP_NOREDRAW) && hasPicture && IsShown(*window->parent) &&
                   (window->style & WS_VISIBLE || position.flags & SWP_SHOWWINDOW) &&
                   ((position.flags | SWP_NOCLIENTSIZE | SWP_NOCLIENTMOVE) & STATUS) != NOTHING_CHANGED;
    Before before{window->rect, window->client, {}, {}};
    if (redraws) {
        // The old regions depend on the present order and geometry, so they are taken before
        // Apply.
        before.visible = WholeVisible(*window);
        before.picture = OwnPicture(*window, before.visible);
    }
    Apply(handle, position, rect, client);
    window = WindowOf(handle);
    Window& top = TopLevelOf(*window);
    if (window->top) {
        window->top->image->Resize(Width(rect), Height(rect));
        if (position.flags & (SWP_SHOWWINDOW | SWP_HIDEWINDOW))
            window->top->isShown = position.flags & SWP_SHOWWINDOW;
        SetHostWindow(*window, !(position.flags & SWP_NOACTIVATE));
        // The desktop hears of a raise only for the two top places, and only for a window that it
        // has and shows.
        bool isRaised = !(position.flags & SWP_NOZORDER) &&
                        (position.hwndInsertAfter == HWND_TOP || position.hwndInsertAfter == HWND_TOPMOST);
        if (isRaised && window->top->id && window->top->isShown)
            host::RaiseWindow(window->top->id);
    }
    if ((position.flags & STATUS) != NOTHING_CHANGED) {
        RebindDeviceContexts(top);
    }
    if (redraws) {
        UpdatePicture(handle, before, position.flags, redraw);
        // In a batch the erasing waits, so that no background appears between the moves.
        if (!(position.flags & SWP_DEFERERASE) && IsShown(*window))
            SendErase(handle);
    }

    // Activation runs program code, hence the new check of the handle. The final message comes
    // last and carries the flags as they turned out, not as they were requested.
    ActivateMoved(handle, position.flags);
    if (!WindowOf(handle))
        return FALSE;
    if ((position.flags & STATUS) != NOTHING_CHANGED)
        SendMessageW(handle, WM_WINDOWPOSCHANGED, 0, reinterpret_cast<LPARAM>(&position));
    return TRUE;
}

}

void TellMove(const Window& window)
{
    // MAKELPARAM keeps 16 bits of each coordinate, so a receiver must read them as signed: -5
    // travels as 0xFFFB.
    SendMessageW(window.handle, WM_MOVE, 0,
                 MAKELPARAM(InLayoutOf(*window.parent, window.client).left, window.client.top));
}

// Limits what callers ask for to what can be computed with and stored. Negative sizes become 0,
// and with a corner at most 67108864 from zero, adding 32767 can't overflow an int.
RECT PossibleRect(bool isTopLevel, int x, int y, int width, int height)
{
    constexpr int FARTHEST = 1 << 26, LARGEST = 32767, MOST_PIXELS = 1 << 27;
    x = std::clamp(x, -FARTHEST, FARTHEST);
    y = std::clamp(y, -FARTHEST, FARTHEST);
    width = std::clamp(width, 0, LARGEST);
    height = std::clamp(height, 0, LARGEST);
    // Bounds the area as well as the sides. At a width of 32767 the height may reach 134217728 /
    // 32767 = 4096; at 8192 it may reach 16384. A width of 0 is divided as 1.
    if (isTopLevel) // these have a picture
        height = std::min(height, MOST_PIXELS / std::max(width, 1));
    return {x, y, x + width, y + height};
}

RECT FirstClientArea(HWND window, const RECT& rect)
{
    RECT client = rect;
    // This form of the message carries a single rectangle, window in and client area out, because
    // there is no earlier geometry to compare with.
    SendMessageW(window, WM_NCCALCSIZE, FALSE, reinterpret_cast<LPARAM>(&client));
    client.right = std::max(client.right, client.left);
    client.bottom = std::max(client.bottom, client.top);
    return client;
}

// Gathers defaults and lets the program change them through WM_GETMINMAXINFO. The window must
// exist when this is called but may be gone afterwards, so the caller has to look it up again.
MINMAXINFO AskMinMax(HWND handle)
{
    Window* window = WindowOf(handle);
    MONITORINFO monitor{sizeof(monitor)};
    GetMonitorInfoW(MonitorFromWindow(handle, MONITOR_DEFAULTTONEAREST), &monitor);
    FrameEdges edges = FrameEdgesOf(window->style, window->exStyle, GetDpiForWindow(handle));
    int border = window->style & (WS_THICKFRAME | WS_DLGFRAME | WS_BORDER) ? edges.border : 0;

    MINMAXINFO limits{};
    if (window->IsChild()) {
        // A child fills its parent's client area, with its border hanging over on all sides.
        const RECT& area = window->parent->client;
        limits.ptMaxSize = {Width(area) + 2 * border, Height(area) + 2 * border};
        limits.ptMaxPosition = {-border, -border};
    } else {
        // The border of a maximized window lies outside the work area.
        limits.ptMaxSize = {Width(monitor.rcWork) + 2 * border, Height(monitor.rcWork) + 2 * border};
        // The corner counts from the monitor, not from the desktop. With a work area of 1920 by
        // 1040 at the monitor's corner and a border of 8, the window gets 1936 by 1056 at -8, -8.
        limits.ptMaxPosition = {monitor.rcWork.left - monitor.rcMonitor.left - border,
                                monitor.rcWork.top - monitor.rcMonitor.top - border};
    }
    limits.ptReserved = limits.ptMaxSize;
    if (window->style & (WS_THICKFRAME | WS_CAPTION))
        limits.ptMinTrackSize = {GetSystemMetrics(SM_CXMINTRACK), GetSystemMetrics(SM_CYMINTRACK)};
    // WS_CAPTION consists of two bits, so a window with just one of them has no title bar. It may
    // shrink to its bare borders, which replaces the minimum set above.
    if ((window->style & WS_CAPTION) != WS_CAPTION)
        limits.ptMinTrackSize = {2 * border, 2 * border};
    limits.ptMaxTrackSize = {GetSystemMetrics(SM_CXMAXTRACK), GetSystemMetrics(SM_CYMAXTRACK)};
    SendMessageW(handle, WM_GETMINMAXINFO, 0, reinterpret_cast<LPARAM>(&limits));
    // If the program's limits contradict each other, the minimum wins.
    limits.ptMaxTrackSize.x = std::max(limits.ptMaxTrackSize.x, limits.ptMinTrackSize.x);
    limits.ptMaxTrackSize.y = std::max(limits.ptMaxTrackSize.y, limits.ptMinTrackSize.y);
    return limits;
}

// Gives the rectangle in stored form, or an empty one if the window doesn't survive the question.
RECT MaximizedRect(HWND handle)
{
    MINMAXINFO limits = AskMinMax(handle);
    Window* window = WindowOf(handle);
    if (!window)
        return {};
    POINT origin{};
    if (!window->IsChild()) {
        MONITORINFO monitor{sizeof(monitor)};
        GetMonitorInfoW(MonitorFromWindow(handle, MONITOR_DEFAULTTONEAREST), &monitor);
        // The wanted corner counts from the monitor. On a second monitor that begins at 1920, a
        // position of -8 becomes 1912. For a child it already counts from the parent.
        origin = {monitor.rcMonitor.left, monitor.rcMonitor.top};
    }
    POINT corner{origin.x + limits.ptMaxPosition.x, origin.y + limits.ptMaxPosition.y};
    return InLayoutOf(*window->parent,
                      RECT{corner.x, corner.y, corner.x + limits.ptMaxSize.x, corner.y + limits.ptMaxSize.y});
}

}

using namespace platform;

BOOL SetWindowPos(HWND handle, HWND insertAfter, int x, int y, int width, int height, UINT flags)
{
    // Windows are changed on one thread. A call from another thread is repeated there and its
    // result handed back.
    if (!IsInterfaceThread())
        return BOOL(
            DoOnInterfaceThread(handle, [=] { return SetWindowPos(handle, insertAfter, x, y, width, height, flags); }));
    Window* window = WindowOf(handle);
    // The desktop has no parent and can't be placed.
    if (!window || !window->parent) {
        SetLastError(ERROR_INVALID_WINDOW_HANDLE);
        return FALSE;
    }
    bool isSpecial =
        !insertAfter || insertAfter == HWND_BOTTOM || insertAfter == HWND_TOPMOST || insertAfter == HWND_NOTOPMOST;
    // A neighbour that is gone, has another parent or is the window itself doesn't make the call
    // fail: the order stays as it is and the rest is carried out.
    if (!(flags & SWP_NOZORDER) && !isSpecial) {
        Window* sibling = WindowOf(insertAfter);
        if (!sibling || sibling == window || sibling->parent != window->parent)
            flags |= SWP_NOZORDER;
    }
    return Place({handle, insertAfter, x, y, width, height, flags});
}

BOOL MoveWindow(HWND window, int x, int y, int width, int height, BOOL repaint)
{
    return SetWindowPos(window, nullptr, x, y, width, height,
                        SWP_NOZORDER | SWP_NOACTIVATE | (repaint ? 0 : SWP_NOREDRAW));
}

BOOL BringWindowToTop(HWND window)
{
    // SWP_NOACTIVATE is missing here, so a visible top-level window is activated too, even if it
    // was on top already.
    return SetWindowPos(window, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
}

// --- Several windows at once

namespace
{

using Batch = std::vector<WINDOWPOS>;
using BatchTable = HandleTable<Batch, HDWP, HandleKind::Other>;

BatchTable& Batches()
{
    // The table isn't deleted, so it stays usable while static objects are destroyed at the end of
    // the program.
    static auto* table = new BatchTable;
    return *table;
}

}

HDWP BeginDeferWindowPos(int count)
{
    auto batch = std::make_shared<Batch>();
    // The count is a hint for the memory. Values outside 0 to 1024 are limited, and the list still
    // grows beyond that.
    batch->reserve(size_t(std::clamp(count, 0, 1024)));
    return Batches().Add(std::move(batch));
}

HDWP DeferWindowPos(HDWP handle, HWND window, HWND insertAfter, int x, int y, int width, int height, UINT flags)
{
    std::shared_ptr<Batch> batch = Batches().Find(handle);
    if (!batch || !IsWindow(window))
        return nullptr;
    for (WINDOWPOS& each : *batch) {
        if (each.hwnd != window)
            continue;
        // The window is in it already: the later call adds to the earlier one.
        if (!(flags & SWP_NOZORDER))
            each.hwndInsertAfter = insertAfter;
        // Values that come with a "no" bit mean nothing and must not overwrite those of the
        // earlier call.
        if (!(flags & SWP_NOMOVE)) {
            each.x = x;
            each.y = y;
        }
        if (!(flags & SWP_NOSIZE)) {
            each.cx = width;
            each.cy = height;
        }
        constexpr UINT NOT =
            SWP_NOSIZE | SWP_NOMOVE | SWP_NOZORDER | SWP_NOREDRAW | SWP_NOACTIVATE | SWP_NOCOPYBITS | SWP_NOOWNERZORDER;
        // A "no" bit survives only if both calls carry it; the others add up. With SWP_NOMOVE
        // first and SWP_NOSIZE later neither remains, so the window gets its size from the first
        // call and its place from the second.
        each.flags = (each.flags & flags & NOT) | ((each.flags | flags) & ~NOT);
        return handle;
    }
    batch->push_back({window, insertAfter, x, y, width, height, flags});
    return handle;
}

BOOL EndDeferWindowPos(HDWP handle)
{
    // The batch leaves the table first, so a message sent during the moves can't add to it or end
    // it twice.
    std::shared_ptr<Batch> batch = Batches().Remove(handle);
    if (!batch)
        return FALSE;
    // The picture stays together: nothing is erased before all windows are in their place.
    for (const WINDOWPOS& each : *batch)
        SetWindowPos(each.hwnd, each.hwndInsertAfter, each.x, each.y, each.cx, each.cy, each.flags | SWP_DEFERERASE);
    // A window destroyed since it was added makes its own move fail, but not the batch.
    return TRUE;
}

// --- Showing, minimizing, maximizing

namespace
{

// Must run before the state bits change. A minimized or maximized window is passed over, as its
// rectangle isn't the one to return to.
void RememberNormalRect(Window& window)
{
    if (window.style & (WS_MINIMIZE | WS_MAXIMIZE))
        return;
    window.Extras().normalRect = window.rect;
    window.Extras().hasNormalRect = true;
}

RECT NormalRect(const Window& window)
{
    // The stored rectangle counts only while the window is minimized or maximized; otherwise the
    // present one is newer.
    return window.extras && window.extras->hasNormalRect && window.style & (WS_MINIMIZE | WS_MAXIMIZE)
               ? window.extras->normalRect
               : window.rect;
}

// Minimized windows leave the screen; inside a parent they line up at its lower edge.
POINT MinimizedPlace(const Window& window, SIZE size)
{
    if (window.top)
        return {-32000, -32000};
    const RECT& area = window.parent->client;
    // A parent narrower than one bar still gets one per row, which also keeps the divisor below
    // from being zero.
    int perRow = std::max<int>(1, Width(area) / size.cx);
    for (int place = 0;; ++place) {
        // Places fill from the left and then upwards. In an area of 500 by 300 with bars of 160 by
        // 30, three fit in a row; place 4 is the second in the second row, at 160, 240.
        POINT corner{place % perRow * size.cx, Height(area) - size.cy * (place / perRow + 1)};
        RECT rect = InLayoutOf(*window.parent, RECT{corner.x, corner.y, corner.x + size.cx, corner.y + size.cy});
        bool isTaken = false;
        // Just visible minimized siblings take up a place, so the gap of one that was restored is
        // used again.
        for (Window* each = window.parent->firstChild; each; each = each->next)
            isTaken |=
                each != &window && each->style & WS_MINIMIZE && each->style & WS_VISIBLE && Touch(each->rect, rect);
        if (!isTaken)
            return {rect.left, rect.top};
    }
}

// Sets the state bits and answers the rectangle that belongs to the new state.
RECT ChangeState(HWND handle, DWORD state)
{
    Window* window = WindowOf(handle);
    // A hook that answers with something other than zero forbids the change: state bits and
    // rectangle stay as they are.
    if (CallHooks(WH_CBT, HCBT_MINMAX, reinterpret_cast<WPARAM>(handle),
                  state == WS_MINIMIZE   ? SW_SHOWMINIMIZED
                  : state == WS_MAXIMIZE ? SW_SHOWMAXIMIZED
                                         : SW_SHOWNORMAL))
        return window->rect;
    RememberNormalRect(*window);
    if (state == WS_MINIMIZE) {
        // Read before the line below clears the bit. Restoring later uses it to return to the
        // maximized state instead of the normal one.
        window->Extras().restoreToMaximized = window->style & WS_MAXIMIZE;
        window->style = (window->style & ~WS_MAXIMIZE) | WS_MINIMIZE;
        SIZE size{GetSystemMetrics(SM_CXMINIMIZED), GetSystemMetrics(SM_CYMINIMIZED)};
        POINT corner = MinimizedPlace(*window, size);
        return {corner.x, corner.y, corner.x + size.cx, corner.y + size.cy};
    }
    if (state == WS_MAXIMIZE) {
        RECT rect = MaximizedRect(handle);
        // The question about the limits may have destroyed the window. The rectangle is empty
        // then, and ShowWindow checks the handle before using it.
        window = WindowOf(handle);
        if (window)
            window->style = (window->style & ~WS_MINIMIZE) | WS_MAXIMIZE;
        return rect;
    }
    if (window->style & WS_MINIMIZE) {
        // The program can refuse to be opened; the window then stays minimized where it is.
        bool mayOpen = SendMessageW(handle, WM_QUERYOPEN, 0, 0);
        window = WindowOf(handle);
        if (!mayOpen || !window)
            return window ? window->rect : RECT{};
        if (window->extras && window->extras->restoreToMaximized) {
            window->style &= ~WS_MINIMIZE;
            RECT rect = MaximizedRect(handle);
            window = WindowOf(handle);
            if (window)
                window->style |= WS_MAXIMIZE;
            return rect;
        }
    }
    // NormalRect looks at the state bits, so it has to be asked before they are cleared.
    RECT rect = NormalRect(*window);
    window->style &= ~(WS_MINIMIZE | WS_MAXIMIZE);
    return rect;
}

DWORD StateOfCommand(const Window& window, int command, bool& changes)
{
    changes = true;
    switch (command) {
    case SW_SHOWMINIMIZED:
    case SW_MINIMIZE:
    case SW_SHOWMINNOACTIVE:
    // A command that leads to the present state reports no change. SW_SHOW and SW_SHOWNA fall to
    // the default: they show the window in whatever state it has.
    case SW_FORCEMINIMIZE: changes = !(window.style & WS_MINIMIZE); return WS_MINIMIZE;
    case SW_SHOWMAXIMIZED: changes = !(window.style & WS_MAXIMIZE); return WS_MAXIMIZE;
    case SW_SHOWNORMAL:
    case SW_SHOWNOACTIVATE:
    case SW_RESTORE:
    case SW_SHOWDEFAULT: changes = window.style & (WS_MINIMIZE | WS_MAXIMIZE); return 0;
    default: changes = false; return 0;
    }
}

// SW_SHOWMINIMIZED isn't listed, so unlike SW_MINIMIZE it does activate.
bool TakesActivation(int command)
{
    return command != SW_SHOWNA && command != SW_SHOWNOACTIVATE && command != SW_SHOWMINNOACTIVE &&
           command != SW_MINIMIZE && command != SW_FORCEMINIMIZE;
}

void SendFirstSizeAfterShow(HWND handle)
{
    Window* window = WindowOf(handle);
    if (!window || !window->needsSize)
        return;
    // Cleared before the message goes out, so that a nested ShowWindow doesn't send the first size
    // again.
    window->needsSize = false;
    WPARAM state = window->style & WS_MAXIMIZE ? SIZE_MAXIMIZED : window->style & WS_MINIMIZE ? SIZE_MINIMIZED : 0;
    SendMessageW(handle, WM_SIZE, state, MAKELPARAM(Width(window->client), Height(window->client)));
    window = WindowOf(handle);
    if (window)
        TellMove(*window);
}

void Hide(HWND handle)
{
    Window* window = WindowOf(handle);
    UINT flags = SWP_HIDEWINDOW | SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE | SWP_NOZORDER;
    // Under a hidden parent there is nothing to take off the screen; then it is enough to clear
    // the style bit below.
    bool seen = window->top || IsShown(*window->parent);
    SendMessageW(handle, WM_SHOWWINDOW, FALSE, 0);
    window = WindowOf(handle);
    if (!window)
        return;
    if (seen)
        SetWindowPos(handle, nullptr, 0, 0, 0, 0, flags);
    else
        window->style &= ~WS_VISIBLE;
    WindowHides(handle);
}

// With what they own in turn: a question over a dialog goes first and comes last.
void MinimizeOwned(HWND owner, bool minimizes)
{
    for (HWND owned : OwnedWindows(owner)) {
        // When hiding, the innermost windows go first; when showing, the recursion comes after the
        // window itself.
        if (minimizes)
            MinimizeOwned(owned, true);
        Window* window = WindowOf(owned);
        if (!window)
            continue;
        // The mark separates windows hidden along with their owner from those the program had
        // hidden before. Only marked ones get the message to show again.
        if (minimizes && window->style & WS_VISIBLE) {
            SendMessageW(owned, WM_SHOWWINDOW, FALSE, SW_PARENTCLOSING);
            if (Window* hidden = WindowOf(owned))
                hidden->wasVisible = true;
        } else if (!minimizes && window->wasVisible) {
            window->wasVisible = false;
            SendMessageW(owned, WM_SHOWWINDOW, TRUE, SW_PARENTOPENING);
        }
        if (!minimizes)
            MinimizeOwned(owned, false);
    }
}

// The desktop puts on top what it shows, also over a question that has been there before.
void ShowOwnedAgain(HWND owner)
{
    MinimizeOwned(owner, false);
    Window* active = WindowOf(Input().active);
    if (active && active->top->id && active->handle != owner)
        host::RaiseWindow(active->top->id);
}

}

BOOL ShowWindow(HWND handle, int command)
{
    if (!IsInterfaceThread())
        return BOOL(DoOnInterfaceThread(handle, [=] { return ShowWindow(handle, command); }));
    Window* window = WindowOf(handle);
    if (!window || !window->parent)
        return FALSE;
    bool wasVisible = window->style & WS_VISIBLE;
    if (command == SW_HIDE) {
        // Without this, MinimizeOwned would bring the window back the next time its owner is
        // shown.
        window->wasVisible = false; // a list that closes with its frame stays closed
        if (wasVisible)
            Hide(handle);
        return wasVisible;
    }

    bool changesState = false;
    DWORD state = StateOfCommand(*window, command, changesState);
    // Already visible in the wanted state: at most activation is left to do, and SW_SHOW and
    // SW_SHOWNA skip even that.
    if (wasVisible && !changesState) {
        if (command != SW_SHOWNA && command != SW_SHOW && TakesActivation(command) && window->top)
            Activate(handle, false);
        return TRUE;
    }
    UINT flags = wasVisible ? 0 : SWP_SHOWWINDOW;
    RECT rect = window->rect;
    const bool wasMinimized = window->top && window->style & WS_MINIMIZE;
    if (changesState) {
        // What the window owns goes while the window still has its old state. These messages may
        // destroy it, hence the check after them.
        if (state == WS_MINIMIZE && window->top)
            MinimizeOwned(handle, true);
        if (!WindowOf(handle))
            return wasVisible;
        rect = ChangeState(handle, state);
        // The frame may look different in the new state, so the client area is asked for even if
        // the size stays the same.
        flags |= SWP_FRAMECHANGED | SWP_STATECHANGED;
    } else {
        SendMessageW(handle, WM_SHOWWINDOW, TRUE, 0);
        flags |= SWP_NOMOVE | SWP_NOSIZE;
    }
    window = WindowOf(handle);
    if (!window)
        return wasVisible;
    // Showing a child doesn't change its order or the activation. A top-level window shown with
    // SW_SHOWNA still comes to the top, merely without being activated; the other quiet commands
    // keep the order too.
    if (!window->top)
        flags |= SWP_NOACTIVATE | SWP_NOZORDER;
    else if (!TakesActivation(command))
        flags |= SWP_NOACTIVATE | (command == SW_SHOWNA ? 0 : SWP_NOZORDER);

    // SetWindowPos expects the parent's layout, while the rectangle is in stored form.
    if (window->top || changesState || IsShown(*window->parent))
        SetWindowPos(handle, HWND_TOP, InLayoutOf(*window->parent, rect).left, rect.top, Width(rect), Height(rect),
                     flags);
    else
        window->style |= WS_VISIBLE; // unseen: there is nothing to tell or to paint
    SendFirstSizeAfterShow(handle);
    window = WindowOf(handle);
    if (window && window->top && changesState) {
        if (state == WS_MINIMIZE)
            WindowHides(handle);
        else
            ShowOwnedAgain(handle);
    }
    // The desktop may have activated it before: it couldn't place the focus then.
    if (wasMinimized && !IsIconic(handle) && GetActiveWindow() == handle && !GetFocus())
        SendMessageW(handle, WM_ACTIVATE, WA_ACTIVE, 0);
    return wasVisible;
}

BOOL ShowWindowAsync(HWND window, int command)
{
    // The command is carried out before this returns. The answer says whether the window still
    // exists, not whether it was visible before.
    ShowWindow(window, command);
    return IsWindow(window);
}

BOOL ShowOwnedPopups(HWND owner, BOOL show)
{
    if (!IsWindow(owner))
        return FALSE;
    // Treats the owned windows as if the owner were being minimized or restored, while the owner
    // itself stays untouched.
    MinimizeOwned(owner, !show);
    return TRUE;
}

BOOL CloseWindow(HWND window)
{
    if (!IsWindow(window))
        return FALSE;
    // Despite the name nothing is destroyed: the window is minimized.
    ShowWindow(window, SW_MINIMIZE);
    return TRUE;
}

BOOL OpenIcon(HWND window)
{
    if (!IsWindow(window))
        return FALSE;
    // A window that was maximized before it was minimized opens maximized, as ChangeState decides.
    ShowWindow(window, SW_SHOWNORMAL);
    return TRUE;
}

BOOL IsWindowVisible(HWND handle)
{
    Window* window = WindowOf(handle);
    // The window's own WS_VISIBLE bit wouldn't be enough: ShowWindow sets it even inside a parent
    // that isn't shown.
    return window && IsShown(*window);
}

BOOL IsIconic(HWND handle)
{
    Window* window = WindowOf(handle);
    return window && window->style & WS_MINIMIZE;
}

BOOL IsZoomed(HWND handle)
{
    Window* window = WindowOf(handle);
    return window && window->style & WS_MAXIMIZE;
}

BOOL GetWindowRect(HWND handle, RECT* rect)
{
    Window* window = WindowOf(handle);
    if (!window || !rect) {
        SetLastError(ERROR_INVALID_WINDOW_HANDLE);
        return FALSE;
    }
    if (window->parent) {
        *rect = ScreenRect(*window);
        return TRUE;
    }
    *rect = {GetSystemMetrics(SM_XVIRTUALSCREEN), GetSystemMetrics(SM_YVIRTUALSCREEN), 0, 0};
    // The desktop spans all monitors here, and its corner can be negative, whereas GetClientRect
    // gives it the size of the primary screen.
    rect->right = rect->left + GetSystemMetrics(SM_CXVIRTUALSCREEN);
    rect->bottom = rect->top + GetSystemMetrics(SM_CYVIRTUALSCREEN);
    return TRUE;
}

BOOL GetClientRect(HWND handle, RECT* rect)
{
    Window* window = WindowOf(handle);
    if (!window || !rect) {
        SetLastError(ERROR_INVALID_WINDOW_HANDLE);
        return FALSE;
    }
    if (window->parent) {
        *rect = {0, 0, Width(window->client), Height(window->client)};
        return TRUE;
    }
    *rect = {0, 0, GetSystemMetrics(SM_CXSCREEN), GetSystemMetrics(SM_CYSCREEN)};
    return TRUE;
}

BOOL GetWindowInfo(HWND handle, WINDOWINFO* info)
{
    Window* window = WindowOf(handle);
    if (!window || !info)
        return FALSE;
    GetWindowRect(handle, &info->rcWindow);
    POINT origin = ClientOrigin(*window);
    info->rcClient = {origin.x, origin.y, origin.x + Width(window->client), origin.y + Height(window->client)};
    info->dwStyle = window->style;
    info->dwExStyle = window->exStyle;
    info->dwWindowStatus = window->isActiveFrame ? 1 : 0;
    info->cxWindowBorders = UINT(info->rcClient.left - info->rcWindow.left);
    // Measured at the bottom, because the distance at the top would include a title bar.
    info->cyWindowBorders = UINT(info->rcWindow.bottom - info->rcClient.bottom);
    info->atomWindowType = window->windowClass->atom;
    info->wCreatorVersion = 0x0A00;
    return TRUE;
}

// --- Placement

namespace
{

// Placements of ordinary frames count from the corner of the work area.
POINT WorkAreaOffset(const Window& window)
{
    if (!window.top || window.exStyle & WS_EX_TOOLWINDOW)
        return {};
    MONITORINFO monitor{sizeof(monitor)};
    // A minimized window is parked far outside, so its normal place determines the monitor.
    RECT rect = NormalRect(window);
    GetMonitorInfoW(MonitorFromRect(&rect, MONITOR_DEFAULTTONEAREST), &monitor);
    return {monitor.rcWork.left - monitor.rcMonitor.left, monitor.rcWork.top - monitor.rcMonitor.top};
}

// A window that no monitor shows is brought onto the nearest one.
RECT BroughtOntoMonitor(RECT rect)
{
    if (MonitorFromRect(&rect, MONITOR_DEFAULTTONULL))
        return rect;
    MONITORINFO monitor{sizeof(monitor)};
    GetMonitorInfoW(MonitorFromRect(&rect, MONITOR_DEFAULTTONEAREST), &monitor);
    const RECT& work = monitor.rcWork;
    // The left and upper sides win if the window is too large. With a work area from 0 to 1920, a
    // window 400 wide at 3000 moves to 1520; one 2500 wide moves to 0.
    int x = std::max(work.left, std::min(rect.left, work.right - Width(rect)));
    int y = std::max(work.top, std::min(rect.top, work.bottom - Height(rect)));
    return Moved(rect, x - rect.left, y - rect.top);
}

}

BOOL GetWindowPlacement(HWND handle, WINDOWPLACEMENT* placement)
{
    Window* window = WindowOf(handle);
    if (!window || !placement) {
        SetLastError(ERROR_INVALID_WINDOW_HANDLE);
        return FALSE;
    }
    *placement = {sizeof(WINDOWPLACEMENT), 0, SW_SHOWNORMAL, {-1, -1}, {-1, -1}, {}};
    if (window->style & WS_MINIMIZE)
        placement->showCmd = SW_SHOWMINIMIZED;
    else if (window->style & WS_MAXIMIZE)
        placement->showCmd = SW_SHOWMAXIMIZED;
    if (window->extras) {
        placement->ptMinPosition = window->extras->minimizedPosition;
        placement->ptMaxPosition = window->extras->maximizedPosition;
        if (window->style & WS_MINIMIZE && window->extras->restoreToMaximized)
            placement->flags = WPF_RESTORETOMAXIMIZED;
    }
    POINT offset = WorkAreaOffset(*window);
    // SetWindowPlacement adds the same offset back, so a saved placement returns to the same spot.
    // With 40 rows reserved at the top of the monitor, a window at 140 is reported at 100.
    placement->rcNormalPosition = Moved(InLayoutOf(*window->parent, NormalRect(*window)), -offset.x, -offset.y);
    return TRUE;
}

BOOL SetWindowPlacement(HWND handle, const WINDOWPLACEMENT* placement)
{
    Window* window = WindowOf(handle);
    if (!window || !placement || !window->parent) {
        SetLastError(ERROR_INVALID_WINDOW_HANDLE);
        return FALSE;
    }
    POINT offset = WorkAreaOffset(*window);
    const RECT& wanted = placement->rcNormalPosition;
    RECT normal = InLayoutOf(
        *window->parent,
        Moved(PossibleRect(window->top != nullptr, wanted.left, wanted.top, Width(wanted), Height(wanted)), offset));
    if (window->top)
        normal = BroughtOntoMonitor(normal);
    WindowExtras& extras = window->Extras();
    if (placement->flags & WPF_SETMINPOSITION)
        extras.minimizedPosition = placement->ptMinPosition;
    extras.maximizedPosition = placement->ptMaxPosition;
    // A minimized or maximized window isn't moved now. The rectangle is just noted, and
    // ChangeState uses it when the window returns to normal.
    if (window->style & (WS_MINIMIZE | WS_MAXIMIZE)) {
        extras.normalRect = normal;
        extras.hasNormalRect = true;
    } else {
        SetWindowPos(handle, nullptr, InLayoutOf(*window->parent, normal).left, normal.top, Width(normal),
                     Height(normal), SWP_NOZORDER | SWP_NOACTIVATE);
    }
    if (!WindowOf(handle))
        return FALSE;
    ShowWindow(handle, int(placement->showCmd));
    window = WindowOf(handle);
    // Comes after ShowWindow on purpose: minimizing there sets this mark from the state just left
    // and would overwrite the wish given in the placement.
    if (window && window->style & WS_MINIMIZE)
        window->Extras().restoreToMaximized = placement->flags & WPF_RESTORETOMAXIMIZED;
    return TRUE;
}

// --- Coordinates

BOOL ClientToScreen(HWND handle, POINT* point)
{
    Window* window = WindowOf(handle);
    if (!window || !point)
        return FALSE;
    // The point is mirrored within the client area first and then moved by its origin;
    // ScreenToClient undoes the two in reverse order.
    POINT origin = ClientOrigin(*window), place = InLayoutOf(*window, *point);
    *point = {place.x + origin.x, place.y + origin.y};
    return TRUE;
}

BOOL ScreenToClient(HWND handle, POINT* point)
{
    Window* window = WindowOf(handle);
    if (!window || !point)
        return FALSE;
    POINT origin = ClientOrigin(*window);
    *point = InLayoutOf(*window, POINT{point->x - origin.x, point->y - origin.y});
    return TRUE;
}

int MapWindowPoints(HWND from, HWND to, POINT* points, UINT count)
{
    // A null handle stands for the desktop, so points can be mapped to and from the screen.
    Window* source = from ? WindowOf(from) : &Desktop();
    Window* target = to ? WindowOf(to) : &Desktop();
    if (!source || !target || !points) {
        SetLastError(ERROR_INVALID_WINDOW_HANDLE);
        return 0;
    }
    POINT a = ClientOrigin(*source);
    POINT b = ClientOrigin(*target);
    // With the source's origin at 100, 50 and the target's at 30, 20 the distance is 70, 30, and
    // the point 5, 5 becomes 75, 35.
    int dx = a.x - b.x;
    int dy = a.y - b.y;
    // Two points are a rectangle, whose sides change places between a mirrored window and a plain one.
    if (count == 2 && (IsMirrored(*source) || IsMirrored(*target))) {
        RECT rect{points[0].x, points[0].y, points[1].x, points[1].y};
        // Converting the corners one by one would leave the left side right of the right one, so
        // the rectangle is converted as a whole.
        rect = InLayoutOf(*target, Moved(InLayoutOf(*source, rect), dx, dy));
        points[0] = {rect.left, rect.top};
        points[1] = {rect.right, rect.bottom};
        return int(MAKELONG(dx, dy));
    }
    for (UINT index = 0; index < count; ++index) {
        POINT point = InLayoutOf(*source, points[index]);
        points[index] = InLayoutOf(*target, POINT{point.x + dx, point.y + dy});
    }
    // Horizontal distance in the low word, vertical in the high one. Two windows with the same
    // origin also give 0, so that alone doesn't mean failure.
    return int(MAKELONG(dx, dy));
}
