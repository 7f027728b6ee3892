// WM_PRINT: a window draws itself, with or without frame and children, into any device context.

#include "platform/gdi/Gdi.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

// Moves a device context's origin for a part of the picture.
class ShiftedOrigin
{
public:
    ShiftedOrigin(HDC dc, int dx, int dy) : m_dc(dc), m_saved(SaveDC(dc)) { OffsetViewportOrgEx(dc, dx, dy, nullptr); }
    ~ShiftedOrigin() { RestoreDC(m_dc, m_saved); }
    ShiftedOrigin(const ShiftedOrigin&) = delete;

private:
    HDC m_dc;
    int m_saved;
};

void PrintChildren(HWND handle, HDC dc, UINT flags)
{
    auto children = ChildrenOf(*WindowOf(handle));
    // From the bottom up, so that the uppermost ends on top.
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        Window* window = WindowOf(*child);
        if (!window || !(window->style & WS_VISIBLE))
            continue;
        ShiftedOrigin shifted(dc, InLayoutOf(*window->parent, window->rect).left, window->rect.top);
        IntersectClipRect(dc, 0, 0, Width(window->rect), Height(window->rect));
        SendMessageW(*child, WM_PRINT, reinterpret_cast<WPARAM>(dc),
                     LPARAM((flags & ~PRF_CHECKVISIBLE) | PRF_NONCLIENT | PRF_CLIENT | PRF_ERASEBKGND));
    }
}

void PrintParts(HWND handle, HDC dc, UINT flags)
{
    Window* window = WindowOf(handle);
    if (flags & PRF_NONCLIENT) {
        Redirection redirection(handle, dc);
        SendMessageW(handle, WM_NCPAINT, 1, 0);
        window = WindowOf(handle);
        if (!window)
            return;
    }
    RECT client = InFrameOf(*window, ClientInWindow(*window));
    if (!(flags & (PRF_CLIENT | PRF_ERASEBKGND | PRF_CHILDREN)))
        return;
    // Without the frame the client area stands in the corner.
    bool withFrame = flags & PRF_NONCLIENT;
    ShiftedOrigin shifted(dc, withFrame ? client.left : 0, withFrame ? client.top : 0);
    IntersectClipRect(dc, 0, 0, Width(client), Height(client));
    if (flags & PRF_ERASEBKGND)
        SendMessageW(handle, WM_ERASEBKGND, reinterpret_cast<WPARAM>(dc), 0);
    if (flags & PRF_CLIENT && WindowOf(handle))
        SendMessageW(handle, WM_PRINTCLIENT, reinterpret_cast<WPARAM>(dc), LPARAM(flags));
    if (flags & PRF_CHILDREN && WindowOf(handle))
        PrintChildren(handle, dc, flags);
}

}

LRESULT PrintWindowInto(HWND handle, HDC dc, UINT flags)
{
    Window* window = WindowOf(handle);
    if (flags & PRF_CHECKVISIBLE && !IsShown(*window))
        return 0;
    // The picture runs as the window does, whatever it is drawn on.
    const int saved = SaveDC(dc);
    TurnInPlace(dc, Width(flags & PRF_NONCLIENT ? window->rect : window->client), IsMirrored(*window));
    PrintParts(handle, dc, flags);
    RestoreDC(dc, saved);
    return 0;
}
}
