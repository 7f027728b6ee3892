// The screen as one surface: composed from our own windows when somebody looks, and drawn on through a window that
// lies above all others and lets clicks pass.

#include <algorithm>
#include <cstring>

#include "platform/system/Settings.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

// Covers all monitors together. The left and top edges are negative when a monitor stands to the
// left of or above the primary one.
RECT VirtualScreen()
{
    int left = GetSystemMetrics(SM_XVIRTUALSCREEN);
    int top = GetSystemMetrics(SM_YVIRTUALSCREEN);
    return {left, top, left + GetSystemMetrics(SM_CXVIRTUALSCREEN), top + GetSystemMetrics(SM_CYVIRTUALSCREEN)};
}

// A COLORREF has red in its lowest byte, the pixels here have blue there, so the ends change
// places: red 1, green 2, blue 3 is 0x030201 as a COLORREF and becomes 0x010203.
std::uint32_t DesktopPixel()
{
    DWORD color = GetSysColor(COLOR_DESKTOP);
    return std::uint32_t(GetRValue(color)) << 16 | std::uint32_t(GetGValue(color)) << 8 | GetBValue(color);
}

// Keeps two copies of the screen. Prepare fills both alike, device contexts draw on the first
// alone, so a pixel that differs between them was drawn on the screen itself. Changed collects the
// rectangles with such pixels and ShowDrawings presents them in the overlay. Rectangles count from
// the surface's corner; m_place leads from there to the screen.
class ScreenSurface final : public Surface
{
public:
    explicit ScreenSurface(const RECT& place)
        : m_place(place), m_drawn(size_t(Width(place)) * size_t(Height(place))),
          m_shown(size_t(Width(place)) * size_t(Height(place)))
    {
        bits = m_drawn.Bits();
        // When either buffer is missing the surface has no size. Prepare and Changed then cut
        // their areas down to nothing and return before they touch a row.
        width = bits && m_shown.Bits() ? Width(place) : 0;
        height = width ? Height(place) : 0;
        stride = width;
    }
    ~ScreenSurface() override { host::DestroyWindow(m_overlay); }

    const RECT& Place() const { return m_place; }
    void Prepare(const RECT& area) override;
    void Changed(const RECT& area) override;

private:
    std::uint32_t* ShownRow(int y) const { return m_shown.Bits() + std::ptrdiff_t(y) * stride; }
    bool IsDrawnOn(const RECT& area) const;
    void ShowDrawings();

    RECT m_place;
    UntouchedPixels m_drawn; // what device contexts see
    UntouchedPixels m_shown; // the same without what was drawn on the screen itself
    // Relative to the surface. While it is empty, Prepare overwrites both copies without comparing
    // them.
    std::vector<RECT> m_drawings;
    host::WindowId m_overlay = 0;
};

void ScreenSurface::Prepare(const RECT& wanted)
{
    RECT area = Common(wanted, {0, 0, width, height});
    if (IsEmpty(area))
        return;
    // Composed apart from the two copies, because their old pixels decide below which of the new
    // ones may be taken.
    std::vector<std::uint32_t> fresh(size_t(Width(area)) * size_t(Height(area)));
    ComposeScreen(Moved(area, m_place.left, m_place.top), fresh.data(), Width(area), nullptr);
    for (int y = area.top; y < area.bottom; ++y) {
        const std::uint32_t* source = fresh.data() + size_t(y - area.top) * size_t(Width(area));
        std::uint32_t* drawn = Row(y);
        std::uint32_t* shown = ShownRow(y);
        if (m_drawings.empty()) {
            std::copy_n(source, Width(area), drawn + area.left);
            std::copy_n(source, Width(area), shown + area.left);
            continue;
        }
        // What was drawn here stays, with what it was drawn on, so that drawing it again removes it.
        for (int x = area.left; x < area.right; ++x) {
            if (drawn[x] == shown[x])
                drawn[x] = shown[x] = source[x - area.left];
        }
    }
}

bool ScreenSurface::IsDrawnOn(const RECT& area) const
{
    for (int y = area.top; y < area.bottom; ++y) {
        if (std::memcmp(Row(y) + area.left, ShownRow(y) + area.left, size_t(Width(area)) * 4) != 0)
            return true;
    }
    return false;
}

void ScreenSurface::Changed(const RECT& changed)
{
    RECT area = Common(changed, {0, 0, width, height});
    if (IsEmpty(area))
        return;
    // The new area goes in first and is then checked together with the older ones it touches. An
    // inverted frame that is drawn a second time makes both copies equal again, so its first entry
    // and this one both drop out.
    m_drawings.push_back(area);
    std::erase_if(m_drawings, [&](const RECT& each) { return !IsEmpty(Common(each, area)) && !IsDrawnOn(each); });
    ShowDrawings();
}

void ScreenSurface::ShowDrawings()
{
    if (m_drawings.empty()) {
        // The overlay is only hidden, and the next drawing uses it again.
        if (m_overlay)
            host::ShowWindow(m_overlay, host::ShowState::Hidden);
        return;
    }
    RECT bounds = m_drawings.front();
    for (const RECT& each : m_drawings) {
        bounds = {std::min(bounds.left, each.left), std::min(bounds.top, each.top), std::max(bounds.right, each.right),
                  std::max(bounds.bottom, each.bottom)};
    }
    RECT place = Moved(bounds, m_place.left, m_place.top);
    if (!m_overlay) {
        host::WindowOptions options;
        options.kind = host::WindowKind::Overlay;
        options.alwaysOnTop = true;
        options.rect = place;
        m_overlay = host::CreateWindow(options);
    }
    host::SetWindowRect(m_overlay, place);
    // The shape counts from the corner of the overlay. Drawings at x 100 to 150 and 300 to 320
    // have bounds from 100 to 320 and become 0 to 50 and 200 to 220.
    std::vector<RECT> shape;
    for (const RECT& each : m_drawings)
        shape.push_back(Moved(each, -bounds.left, -bounds.top));
    host::SetWindowShape(m_overlay, shape);
    host::ShowWindow(m_overlay, host::ShowState::NoActivate);
    host::Present(m_overlay, {Row(bounds.top) + bounds.left, stride, Width(bounds), Height(bounds)}, shape, true);
}

Region PlaceOf(const Window& window) // on the screen, with the shape that it was given
{
    if (!window.extras || !window.extras->shape)
        return Region(window.rect);
    // A copy is moved, since the shape that the window keeps counts from the window's own corner.
    Region shape = *window.extras->shape;
    shape.Offset(window.rect.left, window.rect.top);
    return shape &= Region(window.rect);
}

// Only the given parts of the area.
void CopyWindow(const Window& window, const Region& parts, const RECT& area, std::uint32_t* bits, std::ptrdiff_t stride)
{
    const WindowImage& image = *window.top->image;
    const Region place = PlaceOf(window) & parts;
    for (const RECT& part : place.Rects()) {
        for (int y = part.top; y < part.bottom; ++y) {
            // The image begins at the window's corner, the target at the area's. With the window
            // at x 100, the area at 50 and a part at 120, column 20 is read and column 70 written.
            const std::uint32_t* source = image.Row(y - window.rect.top) + part.left - window.rect.left;
            std::uint32_t* target = bits + (y - area.top) * stride + part.left - area.left;
            if (IsGlass(window))
                BlendGlass(source, window.top->opacity, target, Width(part));
            else
                std::copy_n(source, Width(part), target);
        }
    }
}

// A layered window whose alpha is 255 still counts. One that is neither opaque nor glass is left
// out by ComposeScreen, which doesn't cut its place out of what the host is asked for.
bool IsOpaque(const Window& window)
{
    const TopLevel& top = *window.top;
    return !top.layerIsPicture && !(window.exStyle & WS_EX_LAYERED && top.layerFlags && top.layerAlpha < 255);
}

}

bool IsGlass(const Window& window)
{
    const TopLevel& top = *window.top;
    return top.native.kind == host::WindowKind::Cover && top.opacity < 1 && top.id;
}

void BlendGlass(const std::uint32_t* glass, double opacity, std::uint32_t* below, int count)
{
    // The two weights add up to 255, so no channel can run over into the next. With an opacity of
    // 0.5 the glass weighs 127: its 255 over a 0 gives 127.
    const unsigned part = unsigned(opacity * 255);
    for (int x = 0; x < count; ++x) {
        std::uint32_t pixel = 0xFF000000;
        for (int shift = 0; shift < 24; shift += 8)
            pixel |= ((glass[x] >> shift & 255) * part + (below[x] >> shift & 255) * (255 - part)) / 255 << shift;
        below[x] = pixel;
    }
}

// Fills the area in two steps: first what none of our windows covers, from the host, then our
// windows from the bottom up out of their own images. With `below` given, only the windows
// underneath it take part.
void ComposeScreen(const RECT& area, std::uint32_t* bits, std::ptrdiff_t stride, const Window* below)
{
    std::vector<const Window*> windows; // from the bottom up
    Region others(area);                // where none of them is
    for (const Window* window = Desktop().lastChild; window && window != below; window = window->previous) {
        bool isSeen = window->style & WS_VISIBLE && !(window->style & WS_MINIMIZE) && window->top->id;
        if (!isSeen || !(IsOpaque(*window) || IsGlass(*window)) || !Touch(window->rect, area))
            continue;
        windows.push_back(window);
        // Glass hides nothing, so its place stays among the others unless an opaque window lies
        // there too.
        if (!IsGlass(*window))
            others -= PlaceOf(*window);
    }
    // The screen is slow to read, and a frame with round corners lets little of it be seen.
    constexpr size_t FewParts = 40;
    const auto parts = others.Rects().size() <= FewParts ? others.Rects() : std::span(&others.Bounds(), 1);
    for (const RECT& part : parts) {
        std::uint32_t* first = bits + (part.top - area.top) * stride + part.left - area.left;
        if (host::CopyScreen(part, first, stride))
            continue;
        for (int y = 0; y < Height(part); ++y)
            std::fill_n(first + y * stride, Width(part), DesktopPixel());
    }
    // The host knows what it was given last; the images may be ahead.
    Region ours(area);
    ours -= others; // the rest of the screen has the glass on it
    for (const Window* window : windows)
        CopyWindow(*window, ours, area, bits, stride);
    // The highest byte differs by source, BlendGlass for one leaves 255 there. It is cleared
    // throughout, as pixels are later compared with all four bytes.
    for (int y = 0; y < Height(area); ++y) {
        for (int x = 0; x < Width(area); ++x)
            bits[y * stride + x] &= 0xFFFFFF;
    }
}

HDC CreateScreenDC()
{
    // Kept between calls, so what was drawn through one device context can be removed through
    // another. A new surface is made only when the virtual screen has another place or size.
    static std::shared_ptr<ScreenSurface> surface;
    RECT place = VirtualScreen();
    if (!surface || !EqualRect(&surface->Place(), &place))
        surface = std::make_shared<ScreenSurface>(place);
    SurfaceBinding binding;
    binding.surface = surface;
    // Leads from the screen to the bitmap: if the virtual screen begins at x -1920, the screen's x
    // 0 is column 1920.
    binding.origin = {-place.left, -place.top};
    binding.visible = Region(place);
    binding.window = Desktop().handle;
    return CreateWindowDC(binding);
}

}
