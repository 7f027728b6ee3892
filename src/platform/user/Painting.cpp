// What of a window is seen, what of it must be painted, and when it is.

#include <algorithm>
#include <chrono>
#include <cstring>
#include <map>
#include <mutex>
#include <new>
#include <optional>
#include <utility>

#include "platform/gdi/DeviceContext.h"
#include "platform/user/Queue.h"
#include "platform/user/Window.h"

namespace platform
{

// --- The image

void WindowImage::Resize(int newWidth, int newHeight)
{
    // A negative size counts as zero.
    newWidth = std::max(0, newWidth);
    newHeight = std::max(0, newHeight);
    if (newWidth == width && newHeight == height)
        return;
    // The memory only ever grows. A smaller image keeps using it, with rows still stride pixels
    // apart, so width must not be taken for the distance between rows.
    if (newWidth > stride || newHeight > m_rows) {
        // Some room to grow, so that sizing by hand doesn't copy at every step.
        std::ptrdiff_t newStride = std::max<std::ptrdiff_t>(stride, (newWidth + 63) / 64 * 64);
        // Rounded up to a multiple of 64: 600 rows become (600 + 63) / 64 * 64 = 640.
        int rows = std::max(m_rows, (newHeight + 63) / 64 * 64);
        // Fresh pages are zero and cost nothing until somebody draws there.
        auto* pixels = static_cast<std::uint32_t*>(std::calloc(size_t(newStride) * size_t(rows), 4));
        // Thrown before any member has changed, so the old image stays usable.
        if (!pixels)
            throw std::bad_alloc();
        // Row by row, because the old and new strides may differ. Row still reads the old memory
        // here, so this must come before m_pixels is reset.
        for (int y = 0; y < std::min(height, newHeight); ++y)
            std::memcpy(pixels + y * newStride, Row(y), size_t(std::min(width, newWidth)) * 4);
        m_pixels.reset(pixels);
        bits = pixels;
        stride = newStride;
        m_rows = rows;
    }
    width = newWidth;
    height = newHeight;
    // The whole image goes to the screen again, which makes all earlier entries superfluous.
    dirty.assign(1, {0, 0, width, height});
}

namespace
{

// The product is taken in 64 bits, so that large rectangles don't overflow.
std::int64_t AreaOf(const RECT& rect)
{
    return std::int64_t(Width(rect)) * Height(rect);
}

// The smallest rectangle around both. An empty one is not ignored: its corners count too.
RECT Joined(const RECT& a, const RECT& b)
{
    return {std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right), std::max(a.bottom, b.bottom)};
}

}

// Cuts the area to the image and merges it with a listed rectangle where that adds at most a
// quarter to the sum of their areas.
void WindowImage::Changed(const RECT& area)
{
    RECT rect = Common(area, {0, 0, width, height});
    if (IsEmpty(rect))
        return;
    // Few rectangles that waste little: each costs the screen a call.
    constexpr size_t MOST = 12;
    for (auto each = dirty.rbegin(); each != dirty.rend(); ++each) {
        RECT joined = Joined(*each, rect);
        // Two 10 by 10 squares side by side join to 200, which is within 200 * 5 / 4 = 250, and
        // merge. Touching only at a corner they would join to 400 and stay apart. Once the list is
        // full, the newest entry takes in whatever comes.
        if (dirty.size() >= MOST || AreaOf(joined) <= (AreaOf(*each) + AreaOf(rect)) * 5 / 4) {
            *each = joined;
            return;
        }
    }
    dirty.push_back(rect);
}

// The region is where the pixels arrive, in screen coordinates; they come from dx to the left of
// it and dy above it. Only the image changes here, and Changed notes what has to be shown.
void MovePixels(Window& topLevel, const Region& onScreen, int dx, int dy)
{
    WindowImage& image = *topLevel.top->image;
    RECT whole{0, 0, image.width, image.height};
    Region target = onScreen;
    target.Offset(-topLevel.rect.left, -topLevel.rect.top);
    auto rects = target.Rects();
    // In an order that overwrites nothing before it is copied.
    bool backward = dy > 0 || (dy == 0 && dx > 0);
    for (size_t index = 0; index < rects.size(); ++index) {
        RECT rect = Common(rects[backward ? rects.size() - 1 - index : index], whole);
        // The source must lie in the image too: with a width of 100 and dx = 30, only columns 30
        // to 99 have something to copy.
        rect = Common(rect, Moved(whole, dx, dy));
        if (IsEmpty(rect))
            continue;
        for (int row = 0; row < Height(rect); ++row) {
            // Moving down starts with the lowest row: when dy is 1, row 5 must take row 4 before
            // row 4 is overwritten. Overlap within a row is left to memmove.
            int y = dy > 0 ? rect.bottom - 1 - row : rect.top + row;
            std::memmove(image.Row(y) + rect.left, image.Row(y - dy) + rect.left - dx, size_t(Width(rect)) * 4);
        }
        image.Changed(rect);
    }
}

// --- Damage

Region Damage::Area() const
{
    if (m_region)
        return *m_region;
    return IsEmpty() ? Region() : Region(m_bounds);
}

void Damage::Clear()
{
    m_bounds = {};
    m_region = nullptr;
}

void Damage::Take(Region region)
{
    // The bounds are read before the region is moved away in the next statement.
    m_bounds = region.IsEmpty() ? RECT{} : region.Bounds();
    m_region = region.Rects().size() > 1 ? std::make_unique<Region>(std::move(region)) : nullptr;
}

namespace
{

bool Covers(const RECT& outer, const RECT& inner)
{
    return outer.left <= inner.left && outer.top <= inner.top && outer.right >= inner.right &&
           outer.bottom >= inner.bottom;
}

}

void Damage::Add(const RECT& rect)
{
    // Covering bounds prove nothing while m_region is set, since the new rectangle may lie in a
    // gap between its parts.
    if (platform::IsEmpty(rect) || (!m_region && !IsEmpty() && Covers(m_bounds, rect)))
        return;
    // A rectangle that swallows all earlier damage replaces it, which avoids region arithmetic in
    // the most common case of a full repaint.
    if (IsEmpty() || Covers(rect, m_bounds)) {
        m_bounds = rect;
        m_region = nullptr;
        return;
    }
    Take(Area() | Region(rect));
}

void Damage::Add(const Region& region)
{
    if (region.IsRect())
        Add(region.Bounds());
    else if (!region.IsEmpty())
        Take(Area() | region);
}

void Damage::Remove(const RECT& rect)
{
    // Whatever contains the bounds contains all the damage, however many parts it has.
    if (Covers(rect, m_bounds))
        Clear();
    else if (!platform::IsEmpty(Common(rect, m_bounds)))
        Take(Area() - Region(rect));
}

void Damage::Remove(const Region& region)
{
    if (region.IsRect())
        Remove(region.Bounds());
    else
        Take(Area() - region);
}

// --- What is seen

namespace
{

Region UnionOf(std::vector<Region>& parts)
{
    // In pairs, so that many small parts don't grow one long list step by step.
    while (parts.size() > 1) {
        // Five parts become three, then two, then one. With an odd number the middle part waits
        // for the next round. The vector is used up by this.
        size_t half = (parts.size() + 1) / 2;
        for (size_t index = half; index < parts.size(); ++index)
            parts[index - half] |= parts[index];
        parts.resize(half);
    }
    return parts.empty() ? Region() : std::move(parts.front());
}

bool IsOfClass(const Window& window, std::u16string_view name)
{
    // A window without a class matches no name.
    return window.windowClass && window.windowClass->name == name;
}

bool IsTabControl(const Window& window)
{
    return IsOfClass(window, u"SysTabControl32");
}

// A group box or a tab control stands above the controls in it, being listed before them, but covers none.
bool HoldsNeighbours(const Window& window)
{
    return ((window.style & BS_TYPEMASK) == BS_GROUPBOX && IsOfClass(window, u"Button")) || IsTabControl(window);
}

// Collects what other windows take away from an area.
class Cover
{
public:
    explicit Cover(const RECT& area) : m_area(area) {}

    void AddChildren(const Window& parent, POINT origin)
    {
        // The area is brought into the parent's client coordinates, in which the rectangles of its
        // children are given, so they compare without being moved one by one.
        const RECT area = Moved(m_area, -origin.x, -origin.y);
        for (const Window* child = parent.firstChild; child; child = child->next) {
            if (Covers(*child, area))
                Add(*child, area, origin);
        }
    }

    void AddSiblingsAbove(const Window& window, POINT parentOrigin)
    {
        const RECT area = Moved(m_area, -parentOrigin.x, -parentOrigin.y);
        // Earlier in the list means higher up, so going back from the window meets just those that
        // can cover it.
        for (const Window* sibling = window.previous; sibling; sibling = sibling->previous) {
            if (Covers(*sibling, area) && !HoldsNeighbours(*sibling))
                Add(*sibling, area, parentOrigin);
        }
    }

    void TakeFrom(Region& region)
    {
        // United first and subtracted once, rather than cutting the region up again for each part.
        if (!m_parts.empty())
            region -= UnionOf(m_parts);
    }

    size_t Parts() const { return m_parts.size(); }

private:
    static bool Covers(const Window& window, const RECT& area)
    {
        // Hidden windows cover nothing, and transparent ones let what is below be seen.
        return Touch(window.rect, area) && window.style & WS_VISIBLE && !(window.exStyle & WS_EX_TRANSPARENT);
    }

    void Add(const Window& window, const RECT& area, POINT parentOrigin)
    {
        Region part(Common(window.rect, area));
        // A shape is relative to the corner of its window, so it moves there before it is
        // intersected. The part then goes back to the coordinates of m_area.
        if (window.extras && window.extras->shape) {
            Region shape = *window.extras->shape;
            shape.Offset(window.rect.left, window.rect.top);
            part &= shape;
        }
        part.Offset(parentOrigin.x, parentOrigin.y);
        m_parts.push_back(std::move(part));
    }

    RECT m_area;
    std::vector<Region> m_parts;
};

// The last region that was laborious to find out; it is mostly asked for again at once.
struct KnownRegion {
    // Compared by address and never followed. The entry is returned without a check, so
    // ForgetVisibleRegions has to run after each change that may affect it.
    const Window* window = nullptr;
    DWORD flags = 0;
    Region region;
} knownRegion;

// Kept as a handle, so that a lock on a destroyed window can be recognized with WindowOf.
HWND lockedWindow = nullptr;

}

// Translates the window's own styles into the flags that VisibleRegion and GetDCEx understand.
DWORD DefaultClipping(const Window& window, bool wholeWindow)
{
    DWORD flags = wholeWindow ? DCX_WINDOW : 0;
    if (window.style & WS_CLIPCHILDREN)
        flags |= DCX_CLIPCHILDREN;
    if (window.style & WS_CLIPSIBLINGS)
        flags |= DCX_CLIPSIBLINGS;
    return flags;
}

// Answers in screen coordinates, and with an empty region for a hidden window or one without a
// parent. Two walks up the ancestors do the work: the first cuts a plain rectangle and may end
// early, the second deals with shapes and covering siblings.
Region VisibleRegion(const Window& window, DWORD flags)
{
    if (!window.parent || !IsShown(window))
        return {};
    // Other flags don't affect the result and would only keep the remembered region from matching.
    flags &= DCX_WINDOW | DCX_CLIPSIBLINGS | DCX_CLIPCHILDREN;
    if (knownRegion.window == &window && knownRegion.flags == flags)
        return knownRegion.region;

    // First what the ancestors leave of the rectangle, then what other windows cover.
    POINT parentOrigin = ClientOrigin(*window.parent);
    // Both rectangles of a window are given in its parent's client coordinates.
    RECT area = Moved(flags & DCX_WINDOW ? window.rect : window.client, parentOrigin);
    POINT origin = parentOrigin;
    for (const Window* each = &window; !each->top; each = each->parent) {
        const Window& parent = *each->parent;
        if (!parent.parent)
            return {}; // no window on the screen above it
        // Each ancestor shows its children only inside its client area. One level up, the origin
        // loses the offset of that area: (110, 130) with a client area at (10, 30) gives (100,
        // 100).
        area = Common(area, {origin.x, origin.y, origin.x + Width(parent.client), origin.y + Height(parent.client)});
        origin = {origin.x - parent.client.left, origin.y - parent.client.top};
    }
    if (IsEmpty(area))
        return {};

    Region region(area);
    Cover cover(area);
    origin = parentOrigin;
    // Starts again from the same origin and now looks at the window itself too, whose own shape
    // and siblings count as well.
    for (const Window* each = &window;; each = each->parent) {
        if (each->extras && each->extras->shape) {
            Region shape = *each->extras->shape;
            shape.Offset(origin.x + each->rect.left, origin.y + each->rect.top);
            region &= shape;
        }
        // Top-level windows above this one take nothing away, since every top-level window has an
        // image of its own.
        if (each->top)
            break;
        // For the window itself the caller decides about siblings, for its ancestors their own
        // style does.
        if (each == &window ? flags & DCX_CLIPSIBLINGS : each->style & WS_CLIPSIBLINGS) {
            cover.AddSiblingsAbove(*each, origin);
        }
        origin = {origin.x - each->parent->client.left, origin.y - each->parent->client.top};
    }
    const RECT client = Moved(window.client, parentOrigin);
    Cover children(Common(area, client)); // they don't reach over the frame
    if (flags & DCX_CLIPCHILDREN)
        children.AddChildren(window, {client.left, client.top});
    cover.TakeFrom(region);
    children.TakeFrom(region);
    constexpr size_t LABORIOUS = 16;
    // Ten siblings and six children are enough together. Cheaper results leave the remembered
    // region alone.
    if (cover.Parts() + children.Parts() >= LABORIOUS)
        knownRegion = {&window, flags, region};
    return region;
}

void ForgetVisibleRegions()
{
    knownRegion.window = nullptr;
    WindowsChangedUnderMouse();
}

bool IsUpdateLocked(const Window& window)
{
    if (!lockedWindow)
        return false;
    // The lock holds for the locked window and for everything inside it.
    for (const Window* each = &window; each; each = each->parent) {
        if (each->handle == lockedWindow)
            return true;
    }
    return false;
}

// --- Invalidating

namespace
{

unsigned damageSerial = 0; // grows whenever a window gets damage

void MarkDamaged(Window& window)
{
    ++damageSerial;
    // Stops at the first ancestor that is already marked, counting on those above it being marked
    // too. The search for damage goes down only where this mark is set.
    for (Window* each = window.parent; each && !each->childNeedsPaint; each = each->parent)
        each->childNeedsPaint = true;
}

// Stays in screen coordinates all the way down the tree, so one patch serves every window. It
// doesn't own the region, which must outlive the call.
struct Patch {
    RECT bounds;          // on the screen
    const Region* region; // null: the bounds
};

void AddDamage(Window& window, const Patch& patch, POINT windowOrigin, UINT flags)
{
    RECT client = ClientInWindow(window);
    // Without RDW_FRAME the frame takes no damage. Damage is kept relative to the corner of the
    // window, not of its client area.
    RECT limits = flags & RDW_FRAME ? RECT{0, 0, Width(window.rect), Height(window.rect)} : client;
    RECT bounds = Common(Moved(patch.bounds, -windowOrigin.x, -windowOrigin.y), limits);
    if (IsEmpty(bounds))
        return;
    if (patch.region) {
        Region region = *patch.region;
        region.Offset(-windowOrigin.x, -windowOrigin.y);
        region &= Region(bounds);
        // The bounds may touch the window where the region itself has a gap.
        if (region.IsEmpty())
            return;
        window.damage.Add(region);
    } else {
        window.damage.Add(bounds);
    }
    if (flags & RDW_ERASE)
        window.needsErase = true;
    // Damage that stays inside the client area leaves the frame as it is.
    if (flags & RDW_FRAME && !Covers(client, bounds))
        window.needsFrame = true;
    MarkDamaged(window);
}

void RemoveDamage(Window& window, const Patch& patch, POINT windowOrigin, UINT flags)
{
    if (patch.region) {
        Region region = *patch.region;
        region.Offset(-windowOrigin.x, -windowOrigin.y);
        window.damage.Remove(region);
    } else {
        window.damage.Remove(Moved(patch.bounds, -windowOrigin.x, -windowOrigin.y));
    }
    // Without any damage left, neither frame nor ground can be due.
    if (flags & RDW_NOFRAME || window.damage.IsEmpty())
        window.needsFrame = false;
    if (flags & RDW_NOERASE || window.damage.IsEmpty())
        window.needsErase = false;
}

bool IncludesChildren(const Window& window, UINT flags)
{
    // RDW_ALLCHILDREN outweighs everything else. Without either flag, children are included unless
    // the window clips them out of its own drawing.
    return flags & RDW_ALLCHILDREN || !(flags & RDW_NOCHILDREN || window.style & WS_CLIPCHILDREN);
}

void ChangeDamageOfChildren(Window& window, const Patch& patch, POINT clientOrigin, UINT flags);

void ChangeDamageBelow(Window& window, const Patch& patch, POINT parentOrigin, UINT flags)
{
    POINT corner{parentOrigin.x + window.rect.left, parentOrigin.y + window.rect.top};
    if (flags & RDW_INVALIDATE)
        AddDamage(window, patch, corner, flags);
    else if (flags & RDW_VALIDATE)
        RemoveDamage(window, patch, corner, flags);
    if (flags & RDW_INTERNALPAINT) {
        // Makes a paint message due even where nothing is damaged.
        window.needsPaint = true;
        MarkDamaged(window);
    } else if (flags & RDW_NOINTERNALPAINT) {
        window.needsPaint = false;
    }
    if (!window.firstChild || !IncludesChildren(window, flags))
        return;
    POINT clientOrigin{parentOrigin.x + window.client.left, parentOrigin.y + window.client.top};
    // Invalidated children get EVERYTHING, even if the caller asked for less. When validating, the
    // flags pass down unchanged.
    ChangeDamageOfChildren(window, patch, clientOrigin, flags & RDW_INVALIDATE ? flags | EVERYTHING : flags);
}

void ChangeDamageOfChildren(Window& window, const Patch& patch, POINT clientOrigin, UINT flags)
{
    RECT area = Moved(patch.bounds, -clientOrigin.x, -clientOrigin.y);
    for (Window* child = window.firstChild; child; child = child->next) {
        // A rough test by bounds; AddDamage does the exact one. Hidden children are passed over
        // with all that is in them.
        if (Touch(child->rect, area) && child->style & WS_VISIBLE)
            ChangeDamageBelow(*child, patch, clientOrigin, flags);
    }
}

void ChangeDamage(Window& window, const Patch& patch, UINT flags)
{
    // A hidden window collects no damage.
    if (window.parent && IsShown(window))
        ChangeDamageBelow(window, patch, ClientOrigin(*window.parent), flags);
}

}

void ChangeDamage(Window& window, const Region& region, UINT flags)
{
    if (!region.IsEmpty())
        ChangeDamage(window, Patch{region.Bounds(), region.IsRect() ? nullptr : &region}, flags);
}

// --- Painting

namespace
{

bool IsDamaged(const Window& window)
{
    return !window.damage.IsEmpty() || window.needsPaint;
}

// Containers are often damaged only where their children lie. They have nothing to paint then.
bool HasSomethingToPaint(Window& window)
{
    if (!IsDamaged(window))
        return false;
    // Only a window that clips its children can have all of its damage under them, so the costly
    // look at the visible region is spared for the others.
    if (window.needsPaint || !(window.style & WS_CLIPCHILDREN) || !window.firstChild)
        return true;
    Region damage = window.damage.Area();
    POINT corner = WindowOrigin(window);
    damage.Offset(corner.x, corner.y);
    damage &= VisibleRegion(window, DefaultClipping(window, true));
    // During a lock the damage is kept, even if none of it is visible.
    if (!damage.IsEmpty() || IsUpdateLocked(window))
        return true;
    // More than a question: damage that nobody can see is dropped here, so that the search doesn't
    // stop at this window again.
    window.damage.Clear();
    window.needsErase = window.needsFrame = false;
    return false;
}

Window* FirstDamaged(Window& window);

Window* FirstDamagedFrom(Window* first)
{
    for (Window* each = first; each; each = each->next) {
        Window* found = FirstDamaged(*each);
        if (!found)
            continue;
        // Transparent windows are painted after what lies under them.
        if (each->exStyle & WS_EX_TRANSPARENT) {
            // Looks among the later siblings first. The transparent window gets its turn when none
            // of them is damaged.
            if (Window* below = FirstDamagedFrom(each->next))
                return below;
        }
        return found;
    }
    return nullptr;
}

Window* FirstDamaged(Window& window)
{
    // Inside its parent a minimized window is a bar, which is seen.
    if (!(window.style & WS_VISIBLE) || (window.top && window.style & WS_MINIMIZE))
        return nullptr;
    // A window comes before its children, so that they are drawn on top of it.
    if (HasSomethingToPaint(window))
        return &window;
    if (!window.childNeedsPaint)
        return nullptr;
    Window* found = FirstDamagedFrom(window.firstChild);
    // The mark is only taken back here, after a search below has found nothing. Until then it may
    // be set without need.
    if (!found)
        window.childNeedsPaint = false;
    return found;
}

// Where the last search ended. Nothing before it is damaged as long as the serial stays.
struct SearchPlace {
    HWND window = nullptr;
    unsigned serial = 0;
} lastSearch;

Window* NextDamaged()
{
    // New damage anywhere may lie before the remembered place, so a changed serial discards it. So
    // does the end of the window.
    Window* last = lastSearch.serial == damageSerial ? WindowOf(lastSearch.window) : nullptr;
    if (last && !(last->exStyle & WS_EX_TRANSPARENT)) {
        if (Window* found = FirstDamaged(*last))
            return found;
        if (Window* found = FirstDamagedFrom(last->next))
            return found;
    }
    // Going on from the last place covers only that window and its later siblings. Damage
    // elsewhere in the tree is found from the top.
    return FirstDamaged(Desktop());
}

void PaintNow(HWND handle)
{
    Window* window = WindowOf(handle);
    // Who paints itself may bring other windows up to date meanwhile, but not itself.
    if (window && !window->isPainting && HasSomethingToPaint(*window))
        SendMessageW(handle, WM_PAINT, 0, 0);
}

void PaintTree(HWND handle, UINT flags)
{
    PaintNow(handle);
    // Looked up again, because painting runs foreign code that may destroy the window. For the
    // same reason the loop below goes through handles.
    Window* window = WindowOf(handle);
    if (!window || !window->childNeedsPaint || !IncludesChildren(*window, flags))
        return;
    for (HWND child : ChildrenOf(*window)) {
        Window* found = WindowOf(child);
        if (found && found->style & WS_VISIBLE)
            PaintTree(child, flags);
    }
}

// A parent that paints over its children must have done so before a child is painted.
void PaintParentsFirst(Window& window)
{
    std::vector<HWND> parents;
    // Ends below the desktop, which has no parent itself.
    for (Window* parent = window.parent; parent && parent->parent; parent = parent->parent)
        if (!(parent->style & WS_CLIPCHILDREN))
            parents.push_back(parent->handle);
    // The outermost parent first, as each may paint over the next one.
    for (auto parent = parents.rbegin(); parent != parents.rend(); ++parent)
        PaintNow(*parent);
}

void EraseTree(HWND handle, UINT flags)
{
    SendErase(handle);
    Window* window = WindowOf(handle);
    if (!window || !window->childNeedsPaint || !IncludesChildren(*window, flags))
        return;
    for (HWND child : ChildrenOf(*window))
        EraseTree(child, flags);
}

}

// --- The order
//
// A window draws its frame, its ground, its content; then its children do so, each in the same order. With
// WS_CLIPCHILDREN it leaves out where they stand. Without, it draws over them at whatever moment it draws, and what
// stood there is due again, down to the last frame: PaintsOverChildren. Who moves a window or asks for its ground
// early thus never needs to know whether a parent is still to come.

void RedrawFrameNow(HWND handle)
{
    Window* window = WindowOf(handle);
    if (!window || !window->needsFrame)
        return;
    // Reset before the message goes out, so that a call from inside the handler doesn't send it
    // again.
    window->needsFrame = false;
    window->drewFrame = false; // unless the message comes to the layer again
    RECT whole{0, 0, Width(window->rect), Height(window->rect)};
    Region region = window->damage.Area();
    // Damage of the whole window is announced by the value 1 in place of a region.
    if (region.IsRect() && Covers(region.Bounds(), whole)) {
        SendMessageW(handle, WM_NCPAINT, 1, 0);
        return;
    }
    POINT corner = WindowOrigin(*window);
    // WM_NCPAINT expects its region in screen coordinates.
    region.Offset(corner.x, corner.y);
    HRGN update = AddGdi<HRGN>(std::make_shared<RegionObject>(std::move(region)));
    SendMessageW(handle, WM_NCPAINT, reinterpret_cast<WPARAM>(update), 0);
    // The region is owned here and lives only as long as the message is being handled.
    DeleteObject(update);
}

// The area is what was just drawn, in screen coordinates. Children it touches become due
// completely, with frame and ground.
void PaintsOverChildren(HWND handle, const Region& area)
{
    Window* window = WindowOf(handle);
    if (!window || area.IsEmpty() || !IsShown(*window))
        return;
    Patch patch{area.Bounds(), area.IsRect() ? nullptr : &area};
    if (IsTabControl(*window)) { // its page is the ground of the controls around it, wherever it is listed
        const bool clips = window->style & WS_CLIPSIBLINGS;
        // A tab control that clips siblings hasn't drawn over those listed before it, so only the
        // later ones are due. Otherwise all of them may have been hit.
        for (Window* each = clips ? window->next : window->parent->firstChild; each; each = each->next) {
            if (each != window && each->style & WS_VISIBLE && !IsTabControl(*each))
                ChangeDamage(*each, patch, EVERYTHING);
        }
    }
    if (!window->firstChild || window->style & WS_CLIPCHILDREN)
        return;
    ChangeDamageOfChildren(*window, patch, ClientOrigin(*window), EVERYTHING);
}

void SendErase(HWND handle)
{
    // The frame comes first, and its handler may destroy the window, hence the lookup after it.
    RedrawFrameNow(handle);
    Window* window = WindowOf(handle);
    if (!window || !window->needsErase || !IsShown(*window))
        return;
    window->needsErase = false;
    // Noted before the message, since the handler may change the damage, while the children need
    // to know what was drawn over.
    Region area = window->damage.Area();
    POINT corner = WindowOrigin(*window);
    area.Offset(corner.x, corner.y);
    HDC dc = GetDCEx(handle, nullptr, DefaultClipping(*window, false) | DCX_INTERSECTUPDATE);
    LRESULT erased = SendMessageW(handle, WM_ERASEBKGND, reinterpret_cast<WPARAM>(dc), 0);
    ReleaseDC(handle, dc);
    PaintsOverChildren(handle, area);
    window = WindowOf(handle);
    // A handler that answers zero has not erased, so the ground stays due as long as damage
    // remains.
    if (window && !erased && !window->damage.IsEmpty())
        window->needsErase = true;
}

namespace
{

struct Report {
    std::optional<RECT> part; // none: the whole window
    UINT flags;
};

// What other threads want to be painted. They don't wait for it, as they may hold a lock that painting needs.
struct Reports {
    std::mutex lock;
    std::map<HWND, Report> windows;
};

Reports& ReportsOfOthers()
{
    static auto* reports = new Reports; // threads may end after static objects are gone
    return *reports;
}

BOOL ReportDamage(HWND window, const RECT* rect, UINT flags)
{
    // Other threads can only add damage. Requests to validate or to paint without damage are
    // refused.
    if (!IsWindow(window) || !(flags & RDW_INVALIDATE))
        return FALSE;
    bool isFirst = false;
    {
        Reports& reports = ReportsOfOthers();
        std::lock_guard guard(reports.lock);
        // One wake-up serves the whole batch, since later reports are collected along with the
        // first.
        isFirst = reports.windows.empty();
        auto [place, isNew] = reports.windows.try_emplace(window, Report{{}, flags});
        Report& report = place->second;
        // Two rectangles join into the one around both. A report without a rectangle means the
        // whole window, and a later rectangle can't narrow that again.
        if (isNew && rect)
            report.part = *rect;
        else if (rect && report.part)
            report.part = Joined(*report.part, *rect);
        else
            report.part.reset();
        report.flags |= flags;
    }
    // After the lock is released, so that the woken thread doesn't run into it.
    if (isFirst)
        host::WakeUp();
    return TRUE;
}

void TakeReportedDamage()
{
    std::map<HWND, Report> windows;
    {
        std::lock_guard guard(ReportsOfOthers().lock);
        // Taken out in one step, so that the lock isn't held while the damage is spread and other
        // threads can go on reporting.
        windows.swap(ReportsOfOthers().windows);
    }
    // The flags for painting at once are left out, because this runs in the middle of the search
    // for the next window to paint.
    for (const auto& [window, report] : windows)
        RedrawWindow(window, report.part ? &*report.part : nullptr, nullptr,
                     report.flags & ~(RDW_UPDATENOW | RDW_ERASENOW));
}

}

HWND NextWindowToPaint(const MessageFilter& filter)
{
    TakeReportedDamage();
    // With a filter only that window and its descendants are searched, and the remembered place
    // stays untouched.
    if (filter.window) {
        Window* window = WindowOf(filter.window);
        Window* found = window && IsShown(*window) ? FirstDamaged(*window) : nullptr;
        return found ? found->handle : nullptr;
    }
    if (!Desktop().childNeedsPaint)
        return nullptr;
    Window* found = NextDamaged();
    // Noted with the serial as it is after the search. If nothing was found, the next search
    // starts from the desktop.
    lastSearch = {found ? found->handle : nullptr, damageSerial};
    return found ? found->handle : nullptr;
}

// --- The screen

namespace
{

std::chrono::steady_clock::time_point lastPresent;

}

void PresentWindows(bool now)
{
    for (Window* window = Desktop().firstChild; window; window = window->next) {
        if (!window->top->image->dirty.empty())
            PresentWindow(*window, now);
    }
    // Set even if nothing was dirty, so the intervals count from the last attempt.
    lastPresent = std::chrono::steady_clock::now();
}

void PresentInsideCall()
{
    // To be sure that the screen has it costs a way there and back; for one of many steps in a row that is too much.
    using namespace std::chrono_literals;
    // After 10 milliseconds without a present it waits for the screen, after 1 it doesn't.
    PresentWindows(std::chrono::steady_clock::now() - lastPresent > 4ms);
}

void PresentWhenDue()
{
    using namespace std::chrono_literals;
    // After 20 milliseconds the windows are shown only if no painting is pending, after more than
    // 50 in any case.
    auto passed = std::chrono::steady_clock::now() - lastPresent;
    // Half-painted windows only when painting takes really long.
    if (passed > 50ms || (passed > 15ms && !Desktop().childNeedsPaint))
        PresentWindows(false);
}

}

using namespace platform;

BOOL RedrawWindow(HWND handle, const RECT* rect, HRGN region, UINT flags)
{
    // Other threads leave a report and return. A region is not passed on: the whole window is
    // reported in its place.
    if (!IsInterfaceThread())
        return ReportDamage(handle, region ? nullptr : rect, flags);
    Window* window = handle ? WindowOf(handle) : &Desktop();
    if (!window)
        return FALSE;
    // The desktop isn't painted itself. A request for all of it goes to every top-level window
    // with its children, one for a part does nothing.
    if (window == &Desktop()) {
        if (!rect && !region) {
            for (HWND each : ChildrenOf(Desktop()))
                RedrawWindow(each, nullptr, nullptr, flags | RDW_ALLCHILDREN);
        }
        return TRUE;
    }
    if (flags & (RDW_INVALIDATE | RDW_VALIDATE | RDW_INTERNALPAINT | RDW_NOINTERNALPAINT)) {
        POINT origin = ClientOrigin(*window);
        // A handle that names no region counts as none, and the rectangle decides.
        std::shared_ptr<RegionObject> object = region ? FindGdi<RegionObject>(region) : nullptr;
        if (object) {
            // A copy, since the caller's region must not be moved.
            Region moved = object->region;
            PutInLayoutOf(*window, moved);
            moved.Offset(origin.x, origin.y);
            ChangeDamage(*window, Patch{moved.IsEmpty() ? RECT{} : moved.Bounds(), &moved}, flags);
        } else {
            // Without a rectangle, validating or including the frame means the whole window,
            // anything else only the client area.
            bool isWhole = !rect && flags & (RDW_FRAME | RDW_VALIDATE);
            RECT area = rect      ? Moved(InLayoutOf(*window, *rect), origin)
                        : isWhole ? ScreenRect(*window)
                                  : RECT{origin.x, origin.y, origin.x + Width(window->client),
                                         origin.y + Height(window->client)};
            ChangeDamage(*window, Patch{area, nullptr}, flags);
        }
    }
    if (flags & RDW_UPDATENOW) {
        if (IsShown(*window)) {
            // Parents that draw over this window go first, or their later painting would make it
            // due again.
            PaintParentsFirst(*window);
            PaintTree(handle, flags);
        }
        PresentInsideCall();
    } else if (flags & RDW_ERASENOW) {
        EraseTree(handle, flags);
    }
    return TRUE;
}

BOOL UpdateWindow(HWND window)
{
    return IsWindow(window) && RedrawWindow(window, nullptr, nullptr, RDW_UPDATENOW | RDW_ALLCHILDREN);
}

BOOL InvalidateRect(HWND window, const RECT* rect, BOOL erase)
{
    // A null window isn't refused here: RedrawWindow takes it for the desktop and invalidates all
    // windows. The calls below do refuse it.
    return RedrawWindow(window, rect, nullptr, RDW_INVALIDATE | (erase ? RDW_ERASE : 0));
}

BOOL InvalidateRgn(HWND window, HRGN region, BOOL erase)
{
    return IsWindow(window) && RedrawWindow(window, nullptr, region, RDW_INVALIDATE | (erase ? RDW_ERASE : 0));
}

BOOL ValidateRect(HWND window, const RECT* rect)
{
    return IsWindow(window) && RedrawWindow(window, rect, nullptr, RDW_VALIDATE);
}

BOOL ValidateRgn(HWND window, HRGN region)
{
    return IsWindow(window) && RedrawWindow(window, nullptr, region, RDW_VALIDATE);
}

namespace
{

// The damage of the client area as callers see it.
Region ClientDamage(const Window& window)
{
    // Damage counts from the corner of the window and may include the frame. Callers get the
    // client part, counted from the client corner.
    RECT client = ClientInWindow(window);
    Region region = window.damage.Area();
    region &= Region(client);
    region.Offset(-client.left, -client.top);
    PutInLayoutOf(window, region);
    return region;
}

}

BOOL GetUpdateRect(HWND handle, RECT* rect, BOOL erase)
{
    Window* window = WindowOf(handle);
    if (!window)
        return FALSE;
    if (erase) {
        SendErase(handle);
        // The handlers may have destroyed the window, which then counts as undamaged.
        window = WindowOf(handle);
    }
    Region damage = window ? ClientDamage(*window) : Region();
    if (rect)
        *rect = damage.IsEmpty() ? RECT{} : damage.Bounds();
    return !damage.IsEmpty();
}

int GetUpdateRgn(HWND handle, HRGN region, BOOL erase)
{
    // The shared pointer keeps the region object alive, even if a handler deletes its handle
    // during the erasing.
    std::shared_ptr<RegionObject> object = FindGdi<RegionObject>(region);
    if (!object || !IsWindow(handle))
        return RGN_ERROR;
    if (erase)
        SendErase(handle);
    Window* window = WindowOf(handle);
    object->region = window ? ClientDamage(*window) : Region();
    return Complexity(object->region);
}

int ExcludeUpdateRgn(HDC dc, HWND handle)
{
    // GetUpdateRgn needs an existing region to fill. If it fails, the region stays empty and
    // nothing is excluded.
    HRGN region = CreateRectRgn(0, 0, 0, 0);
    GetUpdateRgn(handle, region, FALSE);
    int result = ExtSelectClipRgn(dc, region, RGN_DIFF);
    DeleteObject(region);
    return result;
}

BOOL LockWindowUpdate(HWND handle)
{
    if (handle) {
        // A lock whose window has been destroyed no longer counts and is simply replaced.
        if (WindowOf(lockedWindow) || !IsWindow(handle))
            return FALSE; // one at a time
        lockedWindow = handle;
        // Device contexts already in use are bound anew, so that the lock applies to them too.
        RebindDeviceContexts(TopLevelOf(*WindowOf(handle)));
        return TRUE;
    }
    // The lock is lifted before the contexts are bound again and the window is invalidated, so
    // both already see it unlocked.
    Window* window = WindowOf(std::exchange(lockedWindow, nullptr));
    if (window) {
        RebindDeviceContexts(TopLevelOf(*window));
        RedrawWindow(window->handle, nullptr, nullptr, EVERYTHING);
    }
    return TRUE;
}
