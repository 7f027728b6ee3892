// "ScrollBar": a scroll bar as a window of its own, and the grip in a window's corner.

#include "platform/base/Geometry.h"
#include "platform/controls/Control.h"
#include "platform/gdi/Icons.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"
#include "platform/user/Dialogs.h"
#include "platform/user/ScrollBars.h"

namespace platform
{

namespace
{

// Bar and grip share one class, and the style decides at each message which of them it is. A bar
// keeps its numbers in m_state, which the SBM_ messages change and Paint() and the tracking read.
// m_hot and m_pressed hold what the tracking last reported.
class ScrollBar final : public Control
{
public:
    using Control::Control;
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    void Paint(HDC dc, const RECT& client) override;

    bool IsVertical() const { return Has(SBS_VERT); }
    bool IsGrip() const { return (Style() & (SBS_SIZEBOX | SBS_SIZEGRIP)) != 0; }
    void Align(const CREATESTRUCT& create);
    void Track(POINT point);
    void PressKey(WPARAM key);
    void Report(int code, int position);
    int Change(SCROLLINFO info, bool redraws);

    ScrollState m_state;
    ScrollPart m_hot = ScrollPart::None;
    ScrollPart m_pressed = ScrollPart::None;
};

// The alignment styles give the bar the system's thickness, at one edge of the rectangle.
void ScrollBar::Align(const CREATESTRUCT& create)
{
    // Without an alignment style the bar fills the rectangle it was created with. If both styles
    // are given, the far edge wins.
    if (IsGrip() || !(create.style & (SBS_TOPALIGN | SBS_BOTTOMALIGN)))
        return;
    bool isAtEnd = create.style & SBS_BOTTOMALIGN;
    int x = create.x, y = create.y, width = create.cx, height = create.cy;
    // The references let the same arithmetic serve both directions. For a vertical bar at x = 100
    // with width 50 and a thickness of 17, aligned to the far edge, x becomes 100 + 50 - 17 = 133
    // and the width 17.
    int& place = IsVertical() ? x : y;
    int& size = IsVertical() ? width : height;
    int thickness = GetSystemMetrics(IsVertical() ? SM_CXVSCROLL : SM_CYHSCROLL);
    if (isAtEnd)
        place += size - thickness;
    size = thickness;
    SetWindowPos(m_window, nullptr, x, y, width, height, SWP_NOZORDER | SWP_NOACTIVATE);
}

void ScrollBar::Report(int code, int position)
{
    // The position travels in the upper 16 bits of wParam, so 70000 arrives as 4464. An owner with
    // a larger range has to ask for the position with SBM_GETSCROLLINFO.
    SendMessageW(Parent(), IsVertical() ? WM_VSCROLL : WM_HSCROLL, MAKEWPARAM(code, position),
                 reinterpret_cast<LPARAM>(m_window));
}

void ScrollBar::Track(POINT point)
{
    if (Has(WS_TABSTOP))
        SetFocus(m_window);
    ScrollBarAccess access;
    access.window = m_window;
    access.isVertical = IsVertical();
    access.isReversed = HasEx(WS_EX_LAYOUTRTL);
    // A notification can make the owner destroy the bar in the middle of the tracking. From then
    // on this gives null instead of the state.
    access.state = [this] { return IsAlive() ? &m_state : nullptr; };
    access.rect = [this] {
        // Screen coordinates, like the point that Handle() converts before it calls Track().
        RECT rect{};
        GetWindowRect(m_window, &rect);
        return rect;
    };
    access.paint = [this](ScrollPart hot, ScrollPart pressed) {
        m_hot = hot;
        m_pressed = pressed;
        // RDW_UPDATENOW paints before the call returns, so a pressed part shows at once and does
        // not wait for the message queue.
        RedrawWindow(m_window, nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
    };
    access.notify = [this](int code, int position) { Report(code, position); };
    TrackScrollBar(access, point);
}

void ScrollBar::PressKey(WPARAM key)
{
    int code;
    // The codes for up and left have the same values, as have those for down and right, so one
    // table serves both directions. Other keys report nothing.
    switch (key) {
    case VK_UP:
    case VK_LEFT: code = SB_LINEUP; break;
    case VK_DOWN:
    case VK_RIGHT: code = SB_LINEDOWN; break;
    case VK_PRIOR: code = SB_PAGEUP; break;
    case VK_NEXT: code = SB_PAGEDOWN; break;
    case VK_HOME: code = SB_TOP; break;
    case VK_END: code = SB_BOTTOM; break;
    default: return;
    }
    Report(code, 0);
    // The owner may have closed the window in answer to the first message, and then Parent() must
    // not be asked again.
    if (IsAlive())
        Report(SB_ENDSCROLL, 0);
}

int ScrollBar::Change(SCROLLINFO info, bool redraws)
{
    // The change comes first in the condition, so it happens even when no redrawing is wanted. The
    // caller gets the position as it is afterwards, which may differ from the one it passed.
    if (ChangeScrollState(m_state, info) && redraws)
        Redraw();
    return m_state.position;
}

LRESULT ScrollBar::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE: Align(*reinterpret_cast<const CREATESTRUCT*>(lParam)); return 0;
    case WM_GETDLGCODE: return DLGC_WANTARROWS;
    case WM_SETFOCUS:
    // The box is marked while the bar has the focus, so gaining or losing it changes the picture.
    case WM_KILLFOCUS: Redraw(); return 0;
    case WM_KEYDOWN: PressKey(wParam); return 0;
    case WM_SETCURSOR:
        if (!IsGrip())
            break;
        SetCursor(LoadCursorW(nullptr, IDC_SIZENWSE));
        return TRUE;
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK: {
        POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
        ClientToScreen(m_window, &point);
        // The grip has no tracking of its own: it asks the top-level window to size itself by the
        // lower right corner, from the mouse's place on the screen.
        if (IsGrip())
            SendMessageW(GetAncestor(m_window, GA_ROOT), WM_SYSCOMMAND, SC_SIZE | WMSZ_BOTTOMRIGHT,
                         MAKELPARAM(point.x, point.y));
        else
            Track(point);
        return 0;
    }

    case SBM_GETPOS: return m_state.position;
    case SBM_SETPOS: {
        // Read before the change, since the answer is the previous position. A new range can move
        // the position as well, so SBM_SETRANGE does the same.
        int old = m_state.position;
        Change({sizeof(SCROLLINFO), SIF_POS, 0, 0, 0, int(wParam), 0}, lParam);
        return old;
    }
    case SBM_GETRANGE:
        if (wParam)
            *reinterpret_cast<int*>(wParam) = m_state.minimum;
        if (lParam)
            *reinterpret_cast<int*>(lParam) = m_state.maximum;
        return 0;
    case SBM_SETRANGE:
    case SBM_SETRANGEREDRAW: {
        int old = m_state.position;
        Change({sizeof(SCROLLINFO), SIF_RANGE, int(wParam), int(lParam), 0, 0, 0}, message == SBM_SETRANGEREDRAW);
        return old;
    }
    case SBM_GETSCROLLINFO: return lParam && DescribeScrollState(m_state, *reinterpret_cast<SCROLLINFO*>(lParam));
    case SBM_SETSCROLLINFO: return lParam ? Change(*reinterpret_cast<const SCROLLINFO*>(lParam), wParam) : 0;
    case SBM_ENABLE_ARROWS:
        // FALSE tells that the arrows were in this state already, and nothing is redrawn.
        if (m_state.disabled == wParam)
            return FALSE;
        m_state.disabled = UINT(wParam);
        Redraw();
        return TRUE;
    }
    return Control::Handle(message, wParam, lParam);
}

void ScrollBar::Paint(HDC dc, const RECT& client)
{
    if (IsGrip()) {
        Fill(dc, client, GetSysColor(COLOR_3DFACE));
        if (!IsEnabled()) // the corner between the scroll bars of a splitter can't be dragged
            return;
        int size = GetSystemMetrics(SM_CXVSCROLL);
        // The sign sits in a square at the lower right, as wide as a scroll bar, however large the
        // control is.
        DrawSign(dc, {client.right - size, client.bottom - size, client.right, client.bottom}, u'o', size,
                 GetSysColor(COLOR_3DSHADOW));
        return;
    }
    // A copy, so that a disabled window shows both arrows disabled without losing what
    // SBM_ENABLE_ARROWS set. That shows again once the window is enabled.
    ScrollState state = m_state;
    if (!IsEnabled())
        state.disabled = ESB_DISABLE_BOTH;
    // The box of a bar that has the focus is marked like one under the mouse.
    DrawScrollBar(dc, client, IsVertical(), state, HasFocus() && m_hot == ScrollPart::None ? ScrollPart::Box : m_hot,
                  m_pressed);
}

const SystemClass g_scrollBar(u"ScrollBar", ControlProcedure<ScrollBar>, CS_DBLCLKS | CS_HREDRAW | CS_VREDRAW,
                              sizeof(void*));

}

}
