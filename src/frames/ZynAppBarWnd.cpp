/*
 * Keeps a window at an edge of the screen as an appbar of the shell, or lets it float. Requests to
 * the shell go through Ask; Dock registers the window and hands over to SetDockedRect, which
 * agrees a rectangle with the shell, stores it and moves the window with Place. A hiding bar
 * reserves a thin strip, while m_rectDocked keeps the full place it slides out to; mouse moves
 * expand it and a timer collapses it. A drag changes m_nSide on the way, and the release of the
 * button settles it. m_bUpdating marks the bar's own moves, so that SyncFromWindow does not answer
 * them.
 */
#include "frames/ZynAppBarWnd.h"

#include <algorithm>

#include "core/WindowLists.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynRegistry.h"
#include "core/ZynStoredData.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynMemoryDC.h"
#include "theme/ZynVisualManager.h"

namespace
{
// Pixels that stay on the screen while the bar is collapsed. It has to be more than zero, because
// the mouse must touch them to bring the bar back.
constexpr int HiddenSize = 2;
constexpr UINT_PTR CollapseTimer = 1, ExpandTimer = 2;
// In milliseconds. The timer repeats, so a bar under the mouse is looked at again every half
// second until the mouse has left it.
constexpr UINT CollapseDelay = 500;
constexpr DWORD SlideTime = 200;
constexpr LPCTSTR Section = u"ZynAppBars";

bool IsUpright(int side)
{
    return side == CZynAppBarWnd::Left || side == CZynAppBarWnd::Right;
}

// The index follows the hyphen directly: 0 gives a key that ends in ZynAppBar-0, and the default
// of -1 one that ends in ZynAppBar--1.
CString GetStateKey(LPCTSTR profile, int index)
{
    CString key;
    key.Format(u"%sZynAppBar-%d", LPCTSTR(GetRegistryPath(Section, profile)), index);
    return key;
}
}

IMPLEMENT_DYNCREATE(CZynAppBarWnd, CWnd)

BEGIN_MESSAGE_MAP(CZynAppBarWnd, CWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_ACTIVATE()
ON_WM_WINDOWPOSCHANGED()
ON_WM_LBUTTONDOWN()
ON_WM_MOUSEMOVE()
ON_WM_NCMOUSEMOVE()
ON_WM_LBUTTONUP()
ON_WM_MOVE()
ON_WM_SIZE()
ON_WM_CANCELMODE()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
ON_WM_NCACTIVATE()
ON_WM_TIMER()
ON_WM_NCHITTEST()
ON_WM_SETTINGCHANGE()
ON_REGISTERED_MESSAGE(ZYLM_APPBAR_CALLBACK, &CZynAppBarWnd::OnShellCallback)
ON_MESSAGE(WM_IDLEUPDATECMDUI, &CZynAppBarWnd::OnIdleUpdateCmdUI)
ON_MESSAGE(WM_ENTERSIZEMOVE, &CZynAppBarWnd::OnEnterSizeMove)
ON_MESSAGE(WM_EXITSIZEMOVE, &CZynAppBarWnd::OnExitSizeMove)
ON_MESSAGE(WM_THEMECHANGED, &CZynAppBarWnd::OnThemeChanged)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynAppBarWnd::OnChangeVisualManager)
END_MESSAGE_MAP()

CZynAppBarWnd::CZynAppBarWnd()
{
    // There is no window to measure with yet, hence the null pointers. RecalcCaptionHeight
    // measures again with the window when the visual manager changes.
    m_nCaptionHeight = CZynCommonTools::GetTextHeight(nullptr) + CZynCommonTools::ScaleByDpi(4, nullptr);
}

int CZynAppBarWnd::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CWnd::OnCreate(createStruct) == -1)
        return -1;
    WindowLists::Add(WindowLists::Dialog, m_hWnd); // a change of theme finds it there
    return 0;
}

// --- The shell

UINT_PTR CZynAppBarWnd::Ask(DWORD message, UINT edge, CRect* rect, LPARAM lParam)
{
    // The shell may alter the rectangle in data, and the altered one goes back to the caller
    // through rect. Messages that need no rectangle send an empty one.
    APPBARDATA data{sizeof data, m_hWnd, ZYLM_APPBAR_CALLBACK, edge, rect ? *rect : CRect(0, 0, 0, 0), lParam};
    const UINT_PTR answer = ::SHAppBarMessage(message, &data);
    if (rect)
        *rect = data.rc;
    return answer;
}

BOOL CZynAppBarWnd::Register()
{
    // ABM_NEW fails for a window that is registered already, so the flag is asked first. Without a
    // window the answer is FALSE, and Dock gives up.
    if (!m_bRegistered)
        m_bRegistered = m_hWnd && Ask(ABM_NEW);
    return m_bRegistered;
}

void CZynAppBarWnd::Unregister()
{
    if (m_bRegistered)
        Ask(ABM_REMOVE);
    m_bRegistered = FALSE;
}

LRESULT CZynAppBarWnd::OnShellCallback(WPARAM wParam, LPARAM lParam)
{
    switch (wParam) {
    case ABN_STATECHANGE: {
        // The notification does not say what has changed, so the taskbar's own settings are
        // fetched, and the bar follows them.
        const UINT_PTR state = Ask(ABM_GETSTATE);
        OnStateChange(state & ABS_AUTOHIDE ? TRUE : FALSE, state & ABS_ALWAYSONTOP ? TRUE : FALSE);
        break;
    }
    case ABN_POSCHANGED: OnPosChanged(); break;
    case ABN_FULLSCREENAPP: OnFullScreenApp(BOOL(lParam)); break;
    case ABN_WINDOWARRANGE: OnWindowArrange(); break;
    }
    return 0;
}

void CZynAppBarWnd::OnStateChange(BOOL autoHide, BOOL alwaysOnTop)
{
    if (autoHide != m_bAutoHide)
        SetAutoHide(autoHide);
    if (alwaysOnTop != m_bAlwaysOnTop)
        SetAlwaysOnTop(alwaysOnTop);
}

void CZynAppBarWnd::OnPosChanged()
{
    // During a drag or a sizing by the frame each step raises WM_MOVE or WM_SIZE. Correcting the
    // place then would pull the bar from under the mouse; OnLButtonUp and OnExitSizeMove settle it
    // at the end.
    if (!m_bInSizeMove && !m_drag.running)
        SyncFromWindow();
}

void CZynAppBarWnd::OnFullScreenApp(BOOL on)
{
    static HWND previous = nullptr; // what lay above the bar
    constexpr UINT flags = SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE;
    if (on) {
        previous = ::GetWindow(m_hWnd, GW_HWNDPREV);
        ::SetWindowPos(m_hWnd, HWND_BOTTOM, 0, 0, 0, 0, flags);
    } else {
        // The remembered window may be gone by the time the full-screen program ends, so it is
        // tested before the bar is put below it again.
        const HWND after = m_bAlwaysOnTop ? HWND_TOPMOST : ::IsWindow(previous) ? previous : HWND_TOP;
        ::SetWindowPos(m_hWnd, after, 0, 0, 0, 0, flags);
    }
}

// --- Docking

CRect CZynAppBarWnd::GetScreenRect() const
{
    // These metrics measure the primary monitor, whose corner is at 0, 0, so the bar docks at the
    // edges of that monitor.
    return CRect(0, 0, ::GetSystemMetrics(SM_CXSCREEN), ::GetSystemMetrics(SM_CYSCREEN));
}

BOOL CZynAppBarWnd::IsAllowed(int side) const
{
    return side == Floating ? (m_dwOptions & MayFloat) != 0
                            : (m_dwOptions & (IsUpright(side) ? DockLeftRight : DockTopBottom)) != 0;
}

CRect CZynAppBarWnd::StripOf(int side, CRect rect, int thickness) const
{
    // The edge at the given side stays and the opposite one moves: a thickness of 80 at the Right
    // of a 1920 by 1080 screen gives 1840, 0, 1920, 1080.
    switch (side) {
    case Left: rect.right = rect.left + thickness; break;
    case Top: rect.bottom = rect.top + thickness; break;
    case Right: rect.left = rect.right - thickness; break;
    default: rect.top = rect.bottom - thickness; break;
    }
    return rect;
}

CRect CZynAppBarWnd::ProposeRect(int side, CRect rect)
{
    const CRect screen = GetScreenRect();
    // Noted before the shell is asked, because ABM_QUERYPOS may push in one edge and leave the bar
    // too thin. If 0 to 60 is asked for at the Top and another bar takes the first 40, the answer
    // is 40 to 60, and StripOf makes it 40 to 100.
    const int thickness = IsUpright(side) ? rect.Width() : rect.Height();
    if (IsUpright(side)) {
        rect.top = 0;
        rect.bottom = screen.bottom;
    } else {
        rect.left = 0;
        rect.right = screen.right;
    }
    Ask(ABM_QUERYPOS, UINT(side), &rect);
    return StripOf(side, rect, thickness);
}

void CZynAppBarWnd::SetDockedRect(int side, CRect rect, BOOL move, BOOL noReservation)
{
    // The shell knows nothing of an unregistered window, so neither the side nor the place
    // changes.
    if (!m_bRegistered)
        return;
    m_nSide = side;
    rect = ProposeRect(side, rect);
    // Callers that are about to hide the bar pass noReservation, so that other windows don't make
    // room for its full size for a moment.
    if (!noReservation && !m_bUpdating)
        Ask(ABM_SETPOS, UINT(side), &rect);
    // While the bar hides, rect is the thin strip. Storing it would lose the full size to which
    // Expand has to return.
    if (!m_bAutoHidden) {
        m_rectDocked = rect;
        m_arDockedSize[side] = IsUpright(side) ? rect.Width() : rect.Height();
    }
    // The borders depend on the side, so the frame has to be calculated anew even if the size
    // stays the same.
    if (move)
        Place(rect, SWP_FRAMECHANGED);
}

void CZynAppBarWnd::DockAtSide(int side, BOOL move, BOOL noReservation)
{
    SetDockedRect(side, StripOf(side, GetScreenRect(), m_bAutoHidden ? HiddenSize : m_arDockedSize[side]), move,
                  noReservation);
}

BOOL CZynAppBarWnd::Dock(int side)
{
    if (side < Left || side > Bottom) {
        Float();
        return IsFloating();
    }
    if (!IsAllowed(side) || !Register())
        return FALSE;
    // Remembered here, since SetAutoHideState(FALSE) clears m_bAutoHidden. The hidden bar is given
    // up before DockAtSide changes m_nSide, because the shell is told the edge by m_nSide.
    const BOOL hides = m_bAutoHidden || m_bAutoHide;
    if (m_bAutoHidden)
        SetAutoHideState(FALSE);
    DockAtSide(side, TRUE, hides);
    // The new edge may have a hidden bar of another window already. Then this one docks in full
    // view, this time with its space reserved.
    if (hides && !SetAutoHideState(TRUE))
        DockAtSide(side, TRUE);
    return TRUE;
}

void CZynAppBarWnd::Float()
{
    if (!IsAllowed(Floating))
        return;
    if (m_bRegistered) {
        // The edge is given back while m_nSide still names it and the window is still registered;
        // both are gone a few lines below.
        if (m_bAutoHidden)
            SetAutoHideState(FALSE);
        Unregister();
    }
    m_nSide = Floating;
    if (m_rectFloat.IsRectEmpty())
        m_rectFloat = CRect(CPoint(200, 200), CSize(300, 100));
    Place(m_rectFloat, SWP_FRAMECHANGED);
}

void CZynAppBarWnd::Place(const CRect& rect, UINT flags)
{
    if (!m_hWnd)
        return;
    // SetWindowPos sends WM_MOVE and WM_SIZE before it returns. With the flag up, SyncFromWindow
    // ignores them instead of docking the bar again from within its own move.
    const CZynValueScope<BOOL> updating(m_bUpdating, TRUE);
    SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE | SWP_NOZORDER | flags);
}

// The window was moved or sized by somebody else.
void CZynAppBarWnd::SyncFromWindow()
{
    if (!m_bRegistered || m_bUpdating || m_bAutoHidden)
        return;
    CRect rect;
    GetWindowRect(rect);
    // The thickness comes from the window as it is now, so a new size is kept, while the position
    // along the edge is the shell's answer.
    const CRect wanted =
        ProposeRect(m_nSide, StripOf(m_nSide, GetScreenRect(), IsUpright(m_nSide) ? rect.Width() : rect.Height()));
    // The second test catches a window that is in the right place while the stored rectangle is
    // still an old one.
    if (wanted != rect || wanted != m_rectDocked)
        SetDockedRect(m_nSide, wanted, TRUE, FALSE);
}

// --- Hiding

void CZynAppBarWnd::SetAutoHide(BOOL autoHide)
{
    if (!(m_dwOptions & MayAutoHide))
        return;
    // The wish is kept even if the shell refuses it, so the next Dock tries again at its edge.
    m_bAutoHide = autoHide;
    if (m_bRegistered && !SetAutoHideState(autoHide) && !autoHide)
        DockAtSide(m_nSide, TRUE);
}

void CZynAppBarWnd::SetAlwaysOnTop(BOOL alwaysOnTop)
{
    if (!(m_dwOptions & MayAlwaysOnTop))
        return;
    m_bAlwaysOnTop = alwaysOnTop;
    if (m_hWnd)
        SetWindowPos(alwaysOnTop ? &wndTopMost : &wndNoTopMost, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
}

BOOL CZynAppBarWnd::SetAutoHideState(BOOL on)
{
    if (on == m_bAutoHidden)
        return TRUE;
    // The shell allows one hidden bar for each edge. The edge is taken only if it is free or this
    // window's own, and given back only by the window that holds it.
    const HWND present = HWND(Ask(ABM_GETAUTOHIDEBAR, UINT(m_nSide)));
    if (on) {
        if ((present && present != m_hWnd) || !Ask(ABM_SETAUTOHIDEBAR, UINT(m_nSide), nullptr, TRUE))
            return FALSE;
        // Expand slides to this rectangle, so it must not be empty once the bar hides.
        if (m_rectDocked.IsRectEmpty())
            m_rectDocked = StripOf(m_nSide, GetScreenRect(), m_arDockedSize[m_nSide]);
        // Set before DockAtSide, which then takes HiddenSize as the thickness and leaves
        // m_rectDocked alone. The window itself stays in full view until the timer collapses it.
        m_bAutoHidden = TRUE;
        DockAtSide(m_nSide, FALSE); // only the strip is reserved
        SetTimer(CollapseTimer, CollapseDelay, nullptr);
        return TRUE;
    }
    if (present != m_hWnd || !Ask(ABM_SETAUTOHIDEBAR, UINT(m_nSide), nullptr, FALSE))
        return FALSE;
    KillTimer(CollapseTimer);
    // Cleared before DockAtSide, so that it reserves the full thickness again and stores the
    // rectangle.
    m_bAutoHidden = m_bCollapsed = FALSE;
    DockAtSide(m_nSide, TRUE);
    return TRUE;
}

void CZynAppBarWnd::Collapse()
{
    if (!m_bAutoHidden || m_bCollapsed)
        return;
    m_bCollapsed = TRUE;
    // The window is made thin rather than moved off the screen: a bar at the Top from 0 to 60 ends
    // up from 0 to 2.
    SlideWindow(StripOf(m_nSide, m_rectDocked, HiddenSize));
}

void CZynAppBarWnd::Expand()
{
    if (!m_bCollapsed)
        return;
    m_bCollapsed = FALSE;
    SlideWindow(m_rectDocked);
    // OnTimer stopped the timer when it collapsed the bar, so each expansion has to start it
    // again, or the bar would stay open.
    SetTimer(CollapseTimer, CollapseDelay, nullptr);
}

void CZynAppBarWnd::SlideWindow(const CRect& target)
{
    // A handler that runs during Place may destroy the window, and the object may go with it. The
    // local copy can still be tested then.
    const HWND hwnd = m_hWnd;
    CRect start;
    GetWindowRect(start);
    BOOL dragsFull = FALSE;
    ::SystemParametersInfoW(SPI_GETDRAGFULLWINDOWS, 0, &dragsFull, 0);
    const DWORD began = ::GetTickCount();
    // The position follows the clock and not a count of steps, so slow painting gives fewer steps
    // but no longer slide. An edge on its way from 60 to 2 is at 31 after 100 of the 200
    // milliseconds. If the user has turned off the dragging of full windows, the bar jumps.
    for (DWORD passed = 0; !m_bNoSlide && dragsFull && passed < SlideTime; passed = ::GetTickCount() - began) {
        const auto between = [=](LONG from, LONG to) { return from + MulDiv(to - from, int(passed), int(SlideTime)); };
        Place(CRect(between(start.left, target.left), between(start.top, target.top),
                    between(start.right, target.right), between(start.bottom, target.bottom)));
        if (!::IsWindow(hwnd))
            return;
        // No messages are fetched during the loop, so without this the bar would not be painted
        // until the slide is over.
        UpdateWindow();
        ::Sleep(10);
    }
    // The last step may have ended short of the target, and the new size needs its frame
    // calculated.
    Place(target, SWP_FRAMECHANGED);
}

void CZynAppBarWnd::OnTimer(UINT_PTR event)
{
    if (event == ExpandTimer) {
        KillTimer(ExpandTimer);
        Expand();
        return;
    }
    if (event != CollapseTimer || m_drag.running)
        return;
    CPoint point;
    ::GetCursorPos(&point);
    CRect rect;
    GetWindowRect(rect);
    // The timer goes on running, and the bar stays open as long as the mouse is over it.
    if (rect.PtInRect(point))
        return;
    KillTimer(CollapseTimer);
    Collapse();
}

void CZynAppBarWnd::OnNcMouseMove(UINT, CPoint)
{
    Default();
    if (m_bAutoHide && !m_bInSizeMove)
        Expand();
}

void CZynAppBarWnd::OnActivate(UINT state, CWnd*, BOOL)
{
    Default();
    // The shell expects this from an appbar at each WM_ACTIVATE, to keep hidden bars in their
    // order.
    if (m_bRegistered)
        Ask(ABM_ACTIVATE);
    if (state == WA_INACTIVE && m_bAutoHidden)
        SetTimer(CollapseTimer, CollapseDelay, nullptr);
}

// --- Dragging

void CZynAppBarWnd::OnLButtonDown(UINT, CPoint point)
{
    Default();
    // A bar that collapsed under the mouse would spoil the drag. OnLButtonUp and OnCancelMode lead
    // to a new start of the timer if the bar still hides.
    KillTimer(CollapseTimer);
    // Client coordinates would shift with the window while it is dragged, so the drag is kept in
    // screen coordinates.
    ClientToScreen(&point);
    m_drag = {.running = TRUE, .point = point, .side = m_nSide};
    GetWindowRect(m_drag.rect);
    m_drag.docked = m_bRegistered; // a click leaves it where it is
    m_drag.shown = m_drag.rect;
    SetCapture();
    ::SetCursor(::LoadCursorW(nullptr, IDC_SIZEALL));
}

// The edge that is nearest in proportion to the screen's sides; away from all of them the bar floats.
int CZynAppBarWnd::FindDragSide(CPoint point) const
{
    const BOOL docks = (m_dwOptions & (DockLeftRight | DockTopBottom)) != 0;
    if (IsAllowed(Floating)) {
        MONITORINFO info{sizeof info};
        ::GetMonitorInfoW(::MonitorFromPoint(point, MONITOR_DEFAULTTONEAREST), &info);
        CRect zone(info.rcWork);
        // Within the work area the bar floats, except in a margin as wide as a scroll bar; there
        // it docks, unless Ctrl is held.
        zone.DeflateRect(::GetSystemMetrics(SM_CXVSCROLL), ::GetSystemMetrics(SM_CYHSCROLL));
        if (!docks || zone.PtInRect(point) || ::GetKeyState(VK_CONTROL) < 0)
            return Floating;
    }
    const CRect screen = GetScreenRect();
    const int toLeft = point.x - screen.left, toRight = screen.right - point.x;
    const int toTop = point.y - screen.top, toBottom = screen.bottom - point.y;
    // Compares toLeft / width with toTop / height without dividing. On a 1920 by 1080 screen the
    // point 100, 80 gives 1080 * 100 = 108000 against 1920 * 80 = 153600, so Left wins, although
    // the top edge is nearer in pixels.
    const LONGLONG across = LONGLONG(screen.Height()) * std::min(toLeft, toRight);
    const LONGLONG along = LONGLONG(screen.Width()) * std::min(toTop, toBottom);
    // If just one pair of edges is allowed, it is taken whatever the proportion says.
    if ((across < along || !(m_dwOptions & DockTopBottom)) && (m_dwOptions & DockLeftRight))
        return toLeft < toRight ? Left : Right;
    if (m_dwOptions & DockTopBottom)
        return toTop < toBottom ? Top : Bottom;
    return Floating;
}

void CZynAppBarWnd::FollowFloating(CPoint point)
{
    if (m_rectFloat.IsRectEmpty())
        m_rectFloat = CRect(CPoint(0, 0), CSize(300, 100));
    CRect rect = m_rectFloat;
    rect.MoveToXY(m_drag.rect.TopLeft() + (point - m_drag.point));
    // A floating bar is often shorter than a docked one. Grabbed at x = 1000 on a bar across the
    // whole screen, one 300 wide would be left behind at 0 to 300, so it is moved under the mouse.
    if (!rect.PtInRect(point))
        rect.MoveToXY(point - CSize(m_nCaptionHeight, m_nCaptionHeight));
    m_rectFloat = m_drag.shown = rect;
    // The registration is kept for now, as the mouse may return to an edge; Float gives it up when
    // the button is released.
    m_drag.docked = FALSE;
    m_nSide = Floating;
    Place(rect, SWP_FRAMECHANGED);
}

void CZynAppBarWnd::OnMouseMove(UINT, CPoint point)
{
    Default();
    if (!m_drag.running) {
        if (m_bAutoHide && !m_bInSizeMove)
            Expand();
        return;
    }
    ClientToScreen(&point);
    // Windows also sends this message when the mouse has not moved. Without the test a mere click
    // could undock the bar.
    if (point == m_drag.point && m_drag.shown == m_drag.rect)
        return;
    const int side = FindDragSide(point);
    if (side == Floating || !Register()) {
        FollowFloating(point);
        return;
    }
    // Set before Place, since the borders of the new frame are chosen by m_nSide. Nothing is
    // reserved until the button is released.
    m_nSide = side;
    m_drag.docked = TRUE;
    m_drag.shown = ProposeRect(side, StripOf(side, GetScreenRect(), m_arDockedSize[side]));
    Place(m_drag.shown, SWP_FRAMECHANGED);
}

void CZynAppBarWnd::OnLButtonUp(UINT, CPoint)
{
    Default();
    if (!m_drag.running)
        return;
    m_drag.running = FALSE;
    ReleaseCapture();
    ::SetCursor(::LoadCursorW(nullptr, IDC_ARROW));
    if (!m_drag.docked) {
        const int side = m_nSide;
        m_nSide = m_drag.side; // the edge whose hidden bar it is
        Float();
        if (!IsFloating())
            m_nSide = side;
        return;
    }
    const int side = m_nSide;
    // Dock has to start from the edge where the drag began, because a hidden bar is given up
    // there. A mere click on a docked bar comes here too and docks it where it was.
    m_nSide = m_drag.side;
    Dock(side);
}

void CZynAppBarWnd::OnCancelMode()
{
    Default();
    if (!m_drag.running)
        return;
    m_drag.running = FALSE;
    if (GetCapture() == this)
        ReleaseCapture();
    m_nSide = m_drag.side;
    // A bar that floated at the start may have been registered by OnMouseMove on its way past an
    // edge.
    if (IsFloating()) {
        m_rectFloat = m_drag.rect;
        Unregister();
    }
    Place(m_drag.rect, SWP_FRAMECHANGED);
    if (m_bAutoHidden)
        SetTimer(CollapseTimer, CollapseDelay, nullptr);
}

// --- Moved and sized by its frame

LRESULT CZynAppBarWnd::OnEnterSizeMove(WPARAM, LPARAM)
{
    m_bInSizeMove = TRUE;
    // Kept for OnExitSizeMove, which compares the final rectangle with it.
    GetWindowRect(m_rectDocked);
    return Default();
}

LRESULT CZynAppBarWnd::OnExitSizeMove(WPARAM, LPARAM)
{
    m_bInSizeMove = FALSE;
    CRect rect;
    GetWindowRect(rect);
    if (!m_bRegistered) {
        m_rectFloat = rect;
    } else if (rect != m_rectDocked) {
        // SyncFromWindow leaves a hiding bar alone, so its new thickness has to be noted here for
        // the next expansion.
        if (m_bAutoHidden) { // its strip stays as it is
            m_arDockedSize[m_nSide] = IsUpright(m_nSide) ? rect.Width() : rect.Height();
            m_rectDocked = rect;
        }
        SyncFromWindow();
    }
    return Default();
}

void CZynAppBarWnd::OnMove(int, int)
{
    Default();
    OnPosChanged();
}

void CZynAppBarWnd::OnSize(UINT, int, int)
{
    Default();
    OnPosChanged();
}

void CZynAppBarWnd::OnWindowPosChanged(WINDOWPOS*)
{
    // The default handling sends WM_MOVE and WM_SIZE, so OnMove and OnSize have run before the
    // shell is told.
    Default();
    if (m_bRegistered)
        Ask(ABM_WINDOWPOSCHANGED);
}

void CZynAppBarWnd::OnSettingChange(UINT, LPCTSTR section)
{
    Default();
    if (AfxGetMainWnd() == this)
        SystemInfo().OnSettingChange(section, this);
    // The screen or its work area may have changed. A hiding bar renews its strip without being
    // moved.
    if (m_bRegistered && !m_drag.running)
        DockAtSide(m_nSide, !m_bAutoHidden);
}

void CZynAppBarWnd::OnDestroy()
{
    // The shell is told while the window handle is still valid, since the request names the window
    // by it.
    Unregister();
    CWnd::OnDestroy();
}

// --- The frame

CRect CZynAppBarWnd::GetBorderSize() const
{
    const int width = ::GetSystemMetrics(SM_CXFRAME), height = ::GetSystemMetrics(SM_CYFRAME);
    // A docked bar has one border, on the side that faces the middle of the screen, where it can
    // be sized. The rectangle holds widths, not a place.
    switch (m_nSide) {
    case Left: return CRect(0, 0, width, 0);
    case Top: return CRect(0, 0, 0, height);
    case Right: return CRect(width, 0, 0, 0);
    case Bottom: return CRect(0, height, 0, 0);
    default: return CRect(width, height, width, height);
    }
}

CRect CZynAppBarWnd::GetCaptionRect() const
{
    CRect rect;
    GetWindowRect(rect);
    // From screen to window coordinates, with 0, 0 at the window's corner, as a window DC needs
    // them.
    rect.OffsetRect(-rect.TopLeft());
    rect.DeflateRect(GetBorderSize());
    rect.bottom = rect.top + m_nCaptionHeight;
    return rect;
}

CString CZynAppBarWnd::GetCaptionText() const
{
    CString text = u"SideBar";
    if (m_hWnd)
        GetWindowText(text);
    return text;
}

void CZynAppBarWnd::DrawBorder(CDC* dc)
{
    CRect rect;
    GetWindowRect(rect);
    rect.OffsetRect(-rect.TopLeft());
    Theme().DrawAppBarBorder(dc, rect, GetBorderSize());
}

void CZynAppBarWnd::DrawCaption(CDC* dc)
{
    Theme().DrawAppBarCaption(dc, this, GetCaptionRect(), GetCaptionText());
}

UINT CZynAppBarWnd::HitTest(CPoint screenPoint, BOOL captionAsClient) const
{
    CRect rect;
    GetWindowRect(rect);
    if (!rect.PtInRect(screenPoint))
        return HTNOWHERE;
    CRect inside = rect;
    inside.DeflateRect(GetBorderSize());
    if (inside.PtInRect(screenPoint))
        return screenPoint.y < inside.top + m_nCaptionHeight && !captionAsClient ? HTCAPTION : HTCLIENT;
    // Near its ends a floating bar's border counts as a corner, which makes the corners easier to
    // grab. With a 32 pixel cursor that is 16 pixels: in a border 4 wide, the point 10, 2 gives
    // row 0 and column 0, HTTOPLEFT.
    const int corner = IsFloating() ? ::GetSystemMetrics(SM_CXCURSOR) / 2 : 0;
    const int column = screenPoint.x < rect.left + std::max<int>(corner, inside.left - rect.left)       ? 0
                       : screenPoint.x >= rect.right - std::max<int>(corner, rect.right - inside.right) ? 2
                                                                                                        : 1;
    const int row = screenPoint.y < rect.top + std::max<int>(corner, inside.top - rect.top)             ? 0
                    : screenPoint.y >= rect.bottom - std::max<int>(corner, rect.bottom - inside.bottom) ? 2
                                                                                                        : 1;
    constexpr UINT codes[3][3] = {
        {HTTOPLEFT, HTTOP, HTTOPRIGHT}, {HTLEFT, HTCLIENT, HTRIGHT}, {HTBOTTOMLEFT, HTBOTTOM, HTBOTTOMRIGHT}};
    return codes[row][column];
}

LRESULT CZynAppBarWnd::OnNcHitTest(CPoint point)
{
    const UINT hit = HitTest(point, FALSE);
    // With the button down the caption passes for client area, so the press arrives at
    // OnLButtonDown and the bar runs its own drag instead of the system's move.
    if (hit == HTCAPTION && CZynCommonTools::IsPrimaryMouseButtonDown())
        return HTCLIENT;
    if (IsFloating())
        return hit;
    // Indexed by side: a bar at the Left can be sized by its right border, and so on round.
    // Whatever else is hit on a docked bar counts as client area.
    constexpr UINT inner[] = {HTRIGHT, HTBOTTOM, HTLEFT, HTTOP};
    return hit == inner[m_nSide] || hit == HTNOWHERE ? hit : HTCLIENT;
}

void CZynAppBarWnd::OnNcCalcSize(BOOL, NCCALCSIZE_PARAMS* params)
{
    CRect rect(params->rgrc[0]);
    rect.DeflateRect(GetBorderSize());
    // A collapsed bar is thinner than its caption; the limit keeps the client area at height zero
    // instead of below it.
    rect.top = std::min(rect.bottom, rect.top + m_nCaptionHeight);
    params->rgrc[0] = rect;
}

// The system would paint its own caption over the bar's.
BOOL CZynAppBarWnd::OnNcActivate(BOOL active)
{
    ::DefWindowProcW(m_hWnd, WM_NCACTIVATE, WPARAM(active), -1);
    // The -1 above keeps DefWindowProc from drawing the frame, so it is painted through OnNcPaint.
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE);
    return TRUE;
}

void CZynAppBarWnd::OnNcPaint()
{
    CWindowDC windowDC(this);
    CRect rect, client;
    GetWindowRect(rect);
    GetClientRect(client);
    ClientToScreen(client);
    // The client rectangle has to be shifted first, as the next line sets the corner it is
    // measured from to 0, 0.
    client.OffsetRect(-rect.TopLeft());
    rect.OffsetRect(-rect.TopLeft());
    // The memory picture covers the whole window, and without this it would be copied over the
    // client area.
    windowDC.ExcludeClipRect(client);
    CZynMemoryDC memory(windowDC, rect);
    DrawBorder(&memory.GetDC());
    DrawCaption(&memory.GetDC());
}

void CZynAppBarWnd::RecalcCaptionHeight()
{
    const int text = Theme().UseLargeCaptionFont() ? CZynCommonTools::GetMediumTextHeight(this)
                                                   : CZynCommonTools::GetTextHeight(this);
    m_nCaptionHeight = text + CZynCommonTools::ScaleByDpi(4, this);
}

LRESULT CZynAppBarWnd::OnThemeChanged(WPARAM, LPARAM)
{
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME | RDW_ALLCHILDREN);
    return Default();
}

LRESULT CZynAppBarWnd::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    // The height comes first, because SWP_FRAMECHANGED below leads to OnNcCalcSize, which uses it.
    RecalcCaptionHeight();
    SetWindowPos(nullptr, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
    SendMessageToDescendants(ZYLM_CHANGEVISUALMANAGER, wParam, lParam);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME);
    return 0;
}

LRESULT CZynAppBarWnd::OnIdleUpdateCmdUI(WPARAM wParam, LPARAM lParam)
{
    SendMessageToDescendants(WM_IDLEUPDATECMDUI, wParam, lParam);
    return 0;
}

// --- Saved state

BOOL CZynAppBarWnd::SaveState(LPCTSTR profile, int index)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    if (!registry.CreateKey(GetStateKey(profile, index)))
        return FALSE;
    registry.Write(u"IsAutoHide", int(m_bAutoHide));
    registry.Write(u"IsAlwaysOnTop", int(m_bAlwaysOnTop));
    registry.Write(u"Side", m_nSide);
    registry.Write(u"RectFloat", m_rectFloat);
    // The sizes are in pixels, so the DPI they belong to goes with them and LoadState can convert
    // them.
    WriteStoredDpi(registry);
    for (int side = Left; side <= Bottom; ++side) {
        CString name;
        name.Format(u"DimsDock%d", side);
        registry.Write(name, m_arDockedSize[side]);
    }
    return TRUE;
}

BOOL CZynAppBarWnd::LoadState(LPCTSTR profile, int index)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (!registry.Open(GetStateKey(profile, index)))
        return FALSE;
    int autoHide = m_bAutoHide, alwaysOnTop = m_bAlwaysOnTop, stored = m_nSide;
    registry.Read(u"IsAutoHide", autoHide);
    registry.Read(u"IsAlwaysOnTop", alwaysOnTop);
    registry.Read(u"Side", stored);
    CZynValueScope resolution(storedDpi, ReadStoredDpi(registry));
    if (registry.Read(u"RectFloat", m_rectFloat))
        m_rectFloat = FromStoredDpi(m_rectFloat);
    const CRect screen = GetScreenRect();
    for (int side = Left; side <= Bottom; ++side) {
        CString name;
        name.Format(u"DimsDock%d", side);
        int size = m_arDockedSize[side];
        // A strip that covers the screen could never be dragged away.
        if (registry.Read(name, size) && size > 0)
            size = FromStoredDpi(size);
        // Sizes of half the screen or more are left out: on a 1920 by 1080 screen a bar at the
        // Left may be up to 959 wide, one at the Top up to 539 high.
        if (size > 0 && size < (IsUpright(side) ? screen.Width() : screen.Height()) / 2)
            m_arDockedSize[side] = size;
    }
    // Set before Dock, which reads it to decide whether the bar hides at its edge.
    m_bAutoHide = autoHide && (m_dwOptions & MayAutoHide);
    if (m_hWnd)
        SetAlwaysOnTop(alwaysOnTop);
    // Without a window there is nothing to register or move, so just the side is noted. A stored
    // value outside Left to Bottom means floating.
    if (!m_hWnd)
        m_nSide = stored >= Left && stored <= Bottom ? stored : Floating;
    else if (stored >= Left && stored <= Bottom)
        Dock(stored);
    else
        Float();
    return TRUE;
}
