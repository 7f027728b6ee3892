#include "controls/ZynScrollBarImpl.h"

#include <map>
#include <mutex>

#include "controls/ZynScrollBar.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr UINT compactDelay = 500;
constexpr int dragTolerance = 150; // pixels across the bar, beyond which a dragged thumb goes back

// The system hands its timers' numbers back, not who set them.
struct CompactTimers {
    std::mutex lock;
    std::map<UINT_PTR, CZynScrollBarImpl*> bars;
};

CompactTimers& GetCompactTimers()
{
    static auto* timers = new CompactTimers; // bars of static windows go after it would have gone
    return *timers;
}

// value * factor / divisor, rounded, whatever the range of the bar is.
int Share(LONGLONG value, LONGLONG factor, LONGLONG divisor)
{
    return divisor <= 0 ? 0 : int((value * factor + divisor / 2) / divisor);
}

LONGLONG LastPosition(const SCROLLINFO& si)
{
    return LONGLONG(si.nMax) - (si.nPage ? LONGLONG(si.nPage) - 1 : 0);
}

}

struct CZynScrollBarImpl::Layout {
    CRect firstRect;
    CRect secondRect;
    CRect trackRect;
    CRect thumbRect;
};

CZynScrollBarImpl::CZynScrollBarImpl(BOOL nonClient, BOOL horz)
    : m_bHorz(horz), m_bCompact(SystemInfo().m_bAutoHideScrollBars), m_bAutoHide(m_bCompact), m_bNonClient(nonClient)
{
}

CZynScrollBarImpl::~CZynScrollBarImpl()
{
    StopCompactTimer();
}

// --- Parts

int CZynScrollBarImpl::GetArrowLength() const
{
    return CZynCommonTools::GetSystemMetricsForWindow(CWnd::FromHandle(m_hWnd), m_bHorz ? SM_CXHSCROLL : SM_CYVSCROLL);
}

CRect CZynScrollBarImpl::Slice(const CRect& rect, int start, int end) const
{
    return m_bHorz ? CRect(start, rect.top, end, rect.bottom) : CRect(rect.left, start, rect.right, end);
}

CZynScrollBarImpl::Layout CZynScrollBarImpl::GetLayout(const CRect& thumbRect) const
{
    const int start = StartOf(m_rectBar), end = EndOf(m_rectBar);
    const int arrow = std::min(GetArrowLength(), (end - start) / 2);
    Layout layout{Slice(m_rectBar, start, start + arrow), Slice(m_rectBar, end - arrow, end),
                  Slice(m_rectBar, start + arrow, end - arrow), thumbRect};
    if (StartOf(thumbRect) < StartOf(layout.trackRect) || EndOf(thumbRect) > EndOf(layout.trackRect))
        layout.thumbRect.SetRectEmpty();
    return layout;
}

CRect CZynScrollBarImpl::GetThumbRect(BOOL enabled, const SCROLLINFO& si) const
{
    if (m_nPressedPart == Thumb)
        return m_rectDragThumb;
    if (!enabled || m_nDisabledArrows == ESB_DISABLE_BOTH)
        return CRect(0, 0, 0, 0);

    const int arrow = GetArrowLength();
    const int room = EndOf(m_rectBar) - StartOf(m_rectBar) - 2 * arrow;
    const int minLength =
        SystemInfo().m_bIsWindows8OrLater ? arrow : CZynCommonTools::ScaleByDpi(8, CWnd::FromHandle(m_hWnd));
    if (room <= minLength / 2)
        return CRect(0, 0, 0, 0);

    const LONGLONG range = LONGLONG(si.nMax) - si.nMin;
    int offset = range < LONGLONG(si.nPage) ? 0 : arrow;
    int length = offset;
    if (range >= 0 && si.nPage > 0)
        length = Share(room, si.nPage, range + 1);
    length = std::max(length, minLength);
    if (room < length || length == 0)
        return CRect(0, 0, 0, 0);
    if (const LONGLONG last = LastPosition(si); si.nMin < last)
        offset += Share(room - length, LONGLONG(si.nPos) - si.nMin, last - si.nMin);
    const int start = StartOf(m_rectBar) + offset;
    return Slice(m_rectBar, start, start + length);
}

CZynScrollBarImpl::Part CZynScrollBarImpl::HitTest(CWnd* window, CPoint point) const
{
    if (!m_bNonClient)
        window->ScreenToClient(&point);
    return PartAt(window, point);
}

CZynScrollBarImpl::Part CZynScrollBarImpl::PartAt(CWnd* window, CPoint point) const
{
    if (!m_rectBar.PtInRect(point))
        return NoPart;
    SCROLLINFO si;
    GetScrollInfo(window, si);
    const Layout layout = GetLayout(GetThumbRect(window->IsWindowEnabled(), si));
    if (layout.firstRect.PtInRect(point))
        return FirstArrow;
    if (layout.secondRect.PtInRect(point))
        return SecondArrow;
    if (layout.thumbRect.IsRectEmpty())
        return EmptyTrack;
    if (layout.thumbRect.PtInRect(point))
        return Thumb;
    return (m_bHorz ? point.x : point.y) >= StartOf(layout.thumbRect) ? TrackAfter : TrackBefore;
}

int CZynScrollBarImpl::PosFromThumbOffset(int offset, int minEdge, int maxEdge, const SCROLLINFO& si) const
{
    const LONGLONG last = LastPosition(si);
    if (last < si.nMin)
        return 0;
    if (maxEdge <= minEdge) // the thumb fills its track
        return si.nPos;
    const double share = double(offset) / (maxEdge - minEdge);
    return int(std::clamp(LONGLONG(si.nMin + double(last - si.nMin) * share + 0.5), LONGLONG(si.nMin), last));
}

// --- Drawing

void CZynScrollBarImpl::Draw(CDC* dc, BOOL enabled, const SCROLLINFO& si, CPoint offsetPoint, BOOL drawBackground)
{
    if (m_rectBar.IsRectEmpty())
        return;
    CZynDpiContextScope dpi(CWnd::FromHandle(m_hWnd));
    SyncAutoHideOption();

    const LONGLONG range = LONGLONG(si.nMax) - si.nMin;
    const BOOL thumbless =
        !enabled || m_nDisabledArrows == ESB_DISABLE_BOTH || range <= 0 || range < LONGLONG(si.nPage);
    const CRect thumbRect = thumbless ? CRect(0, 0, 0, 0) : GetThumbRect(enabled, si);

    if (m_bCompact) {
        if (drawBackground)
            DrawTrack(dc, m_rectBar + offsetPoint, m_bHorz, FALSE, FALSE, TRUE, FALSE);
        if (m_bCompact) {
            if (!thumbRect.IsRectEmpty())
                DrawCompactThumb(dc, GetCompactThumbRect(thumbRect) + offsetPoint, m_bHorz);
            return;
        }
        // Nobody paints the ground of the thin line: the whole bar is shown from now on.
    }

    const Layout layout = GetLayout(thumbRect);
    auto isHot = [this](Part part) { return m_nHotPart == part || m_nPressedPart == part; };
    auto isDown = [this](Part part) { return m_nHotPart == part && m_nPressedPart == part; };
    auto drawTrack = [&](const CRect& rect, Part part) {
        if (drawBackground && !rect.IsRectEmpty())
            DrawTrack(dc, rect + offsetPoint, m_bHorz, isHot(part), isDown(part), part == TrackBefore, FALSE);
    };
    DrawArrow(dc, layout.firstRect + offsetPoint, m_bHorz, isHot(FirstArrow), isDown(FirstArrow), TRUE,
              thumbless || (m_nDisabledArrows & ESB_DISABLE_LTUP));
    DrawArrow(dc, layout.secondRect + offsetPoint, m_bHorz, isHot(SecondArrow), isDown(SecondArrow), FALSE,
              thumbless || (m_nDisabledArrows & ESB_DISABLE_RTDN));
    if (layout.thumbRect.IsRectEmpty()) {
        if (drawBackground && !layout.trackRect.IsRectEmpty())
            DrawTrack(dc, layout.trackRect + offsetPoint, m_bHorz, FALSE, FALSE, TRUE, thumbless);
        return;
    }
    // Some thumbs let the track shine through at their corners.
    drawTrack(Slice(m_rectBar, StartOf(layout.trackRect), StartOf(layout.thumbRect)), TrackBefore);
    drawTrack(Slice(m_rectBar, EndOf(layout.thumbRect), EndOf(layout.trackRect)), TrackAfter);
    DrawThumb(dc, layout.thumbRect + offsetPoint, m_bHorz, isHot(Thumb), m_nPressedPart == Thumb, FALSE);
}

CRect CZynScrollBarImpl::GetCompactThumbRect(CRect rect) const
{
    const int thickness = (m_bHorz ? rect.Height() : rect.Width()) - 1;
    const int line = std::min(thickness, CZynCommonTools::ScaleByDpi(2, &CWnd::wndTop));
    if (m_bHorz) {
        rect.top = rect.bottom - line;
        rect.OffsetRect(0, -1);
    } else if (GetWindowLongPtrW(m_hWnd, GWL_EXSTYLE) & WS_EX_LEFTSCROLLBAR) {
        rect.right = rect.left + line;
        rect.OffsetRect(1, 0);
    } else {
        rect.left = rect.right - line;
        rect.OffsetRect(-1, 0);
    }
    return rect;
}

// Themes ask the control whether any part of the bar is hot; a window's own bars have none, so one stands in.
template <class Call>
static void DrawWithControl(CZynScrollBar* bar, int hotPart, Call call)
{
    if (bar) {
        call(bar);
        return;
    }
    CZynScrollBar standIn;
    standIn.GetImpl().m_nHotPart = hotPart;
    call(&standIn);
}

void CZynScrollBarImpl::DrawThumb(CDC* dc, CRect rect, BOOL horz, BOOL highlighted, BOOL pressed, BOOL disabled)
{
    DrawWithControl(GetScrollBarCtrl(), m_nHotPart ? m_nHotPart : m_nPressedPart, [&](CZynScrollBar* bar) {
        Theme().DrawScrollBarThumb(dc, bar, rect, horz, highlighted, pressed, disabled);
    });
}

void CZynScrollBarImpl::DrawCompactThumb(CDC* dc, CRect rect, BOOL)
{
    DrawWithControl(GetScrollBarCtrl(), m_nPressedPart,
                    [&](CZynScrollBar* bar) { Theme().DrawScrollBarFrame(dc, bar, rect, m_clrCompactThumb); });
}

void CZynScrollBarImpl::DrawArrow(CDC* dc, CRect rect, BOOL horz, BOOL highlighted, BOOL pressed, BOOL first,
                                  BOOL disabled)
{
    DrawWithControl(GetScrollBarCtrl(), m_nHotPart ? m_nHotPart : m_nPressedPart, [&](CZynScrollBar* bar) {
        Theme().DrawScrollBarArrow(dc, bar, rect, horz, highlighted, pressed, first, disabled);
    });
}

void CZynScrollBarImpl::DrawTrack(CDC* dc, CRect rect, BOOL horz, BOOL highlighted, BOOL pressed, BOOL first,
                                  BOOL disabled)
{
    DrawWithControl(GetScrollBarCtrl(), m_nHotPart ? m_nHotPart : m_nPressedPart, [&](CZynScrollBar* bar) {
        Theme().DrawScrollBarTrack(dc, bar, rect, horz, highlighted, pressed, first, disabled);
    });
}

// --- The window

BOOL CZynScrollBarImpl::GetScrollInfo(CWnd* window, SCROLLINFO& si) const
{
    si = SCROLLINFO{};
    si.cbSize = sizeof(si);
    si.fMask = SIF_ALL;
    return ::GetScrollInfo(AfxGetSafeHwnd(window), GetBar(), &si);
}

int CZynScrollBarImpl::GetScrollPos(CWnd* window) const
{
    return ::GetScrollPos(AfxGetSafeHwnd(window), GetBar());
}

void CZynScrollBarImpl::SetScrollPos(CWnd* window, int pos, BOOL redraw)
{
    ::SetScrollPos(AfxGetSafeHwnd(window), GetBar(), pos, redraw);
}

void CZynScrollBarImpl::Redraw(CWnd* window, LPCRECT rect)
{
    if (!AfxGetSafeHwnd(window))
        return;
    if (m_bNonClient)
        window->SendMessage(ZYLM_REDRAW_SCROLLBAR, WPARAM(GetBar()));
    else
        window->RedrawWindow(rect, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

BOOL CZynScrollBarImpl::Notify(CWnd* window, int code, int pos)
{
    const HWND hwnd = m_bNonClient ? window->m_hWnd : ::GetParent(window->m_hWnd);
    if (!::IsWindow(hwnd))
        return FALSE;
    ::SendMessageW(hwnd, m_bHorz ? WM_HSCROLL : WM_VSCROLL, MAKEWPARAM(code, pos),
                   m_bNonClient ? 0 : LPARAM(window->m_hWnd));
    return TRUE;
}

// --- Mouse. Whoever is told may destroy the window, and this object with it.

BOOL CZynScrollBarImpl::OnLButtonDown(CWnd* window, int x, int y)
{
    const HWND hwnd = window->m_hWnd;
    BOOL redraw = FALSE;
    if (m_nCompactTimer) {
        StopCompactTimer();
        if (m_bCompact && IsCompactAllowed()) {
            m_bCompact = FALSE;
            redraw = TRUE;
        }
    }
    const Part part = PartAt(window, CPoint(x, y));
    if (part == NoPart) {
        if (redraw)
            Redraw(window);
        return TRUE;
    }

    // Open drop-down lists hold the capture anyway, and keep it.
    m_bCaptured = ::GetCapture() != hwnd;
    m_hwndPrevCapture = m_bCaptured ? ::SetCapture(hwnd) : nullptr;
    if (part == Thumb) {
        SCROLLINFO si;
        GetScrollInfo(window, si);
        m_ptDragStart = CPoint(x, y);
        m_rectDragStartThumb = m_rectDragThumb = GetThumbRect(window->IsWindowEnabled(), si);
        m_nTrackPos = si.nPos;
        m_nHotPart = m_nPressedPart = Thumb;
        Redraw(window);
        if (::IsWindow(hwnd))
            Notify(window, SB_THUMBTRACK, m_nTrackPos);
        return TRUE;
    }

    m_nHotPart = m_nPressedPart = part;
    Redraw(window);
    if (!::IsWindow(hwnd))
        return TRUE;
    SendScrollCommand(window);
    if (::IsWindow(hwnd) && m_nPressedPart != NoPart && !m_bFirstDelay)
        m_bFirstDelay = window->SetTimer(FirstDelayTimer, std::max(::GetDoubleClickTime(), 200u), nullptr) != 0;
    return TRUE;
}

BOOL CZynScrollBarImpl::SendScrollCommand(CWnd* window)
{
    if (m_nHotPart != m_nPressedPart)
        return FALSE;
    switch (m_nPressedPart) {
    case FirstArrow: return Notify(window, SB_LINEUP);
    case SecondArrow: return Notify(window, SB_LINEDOWN);
    case TrackBefore: return Notify(window, SB_PAGEUP);
    case TrackAfter: return Notify(window, SB_PAGEDOWN);
    default: return FALSE;
    }
}

BOOL CZynScrollBarImpl::OnTimer(CWnd* window, UINT_PTR id)
{
    const HWND hwnd = window->m_hWnd;
    if (id == FirstDelayTimer && m_bFirstDelay) {
        window->KillTimer(FirstDelayTimer);
        m_bFirstDelay = FALSE;
        SendScrollCommand(window);
        if (::IsWindow(hwnd) && m_nPressedPart != NoPart) {
            const UINT doubleClick = ::GetDoubleClickTime();
            m_bRepeating = window->SetTimer(RepeatTimer, doubleClick > 407 ? doubleClick / 8 : 50, nullptr) != 0;
        }
        return TRUE;
    }
    if (id == RepeatTimer && m_bRepeating) {
        // A message box or the like that opened meanwhile may have got the button's release.
        if (CZynCommonTools::IsPrimaryMouseButtonDown())
            SendScrollCommand(window);
        else
            StopTracking(window, -1, -1);
        return TRUE;
    }
    return FALSE;
}

BOOL CZynScrollBarImpl::OnMouseMove(CWnd* window, BOOL lButtonDown, int x, int y)
{
    const HWND hwnd = window->m_hWnd;
    if (lButtonDown && m_nPressedPart == NoPart && !m_bMouseOver)
        return TRUE; // pressed elsewhere: nobody would tell that the mouse has left
    if (!lButtonDown && !m_bMouseOver) {
        m_bMouseOver = TRUE;
        if (m_bCompact && IsCompactAllowed())
            StartCompactTimer();
        const BOOL frame = m_bNonClient && m_bNcLeaveTracking;
        CZynCommonTools::TrackMouseLeave(window, frame ? TME_LEAVE | TME_NONCLIENT : TME_LEAVE);
    }
    if (const Part part = PartAt(window, CPoint(x, y)); part != m_nHotPart) {
        m_nHotPart = part;
        Redraw(window);
    }
    if (::IsWindow(hwnd) && lButtonDown && m_nPressedPart == Thumb)
        DragThumb(window, CPoint(x, y));
    return TRUE;
}

void CZynScrollBarImpl::DragThumb(CWnd* window, CPoint point)
{
    const HWND hwnd = window->m_hWnd;
    const int arrow = GetArrowLength();
    const int length = EndOf(m_rectDragThumb) - StartOf(m_rectDragThumb);
    const int minEdge = StartOf(m_rectBar) + arrow;
    const int maxEdge = std::max(EndOf(m_rectBar) - arrow - length, minEdge);
    const CSize moved = point - m_ptDragStart;
    int start = StartOf(m_rectDragStartThumb);
    if (abs(m_bHorz ? moved.cy : moved.cx) < dragTolerance)
        start = std::clamp<int>(start + (m_bHorz ? moved.cx : moved.cy), minEdge, maxEdge);
    if (start == StartOf(m_rectDragThumb))
        return;
    m_rectDragThumb = Slice(m_rectBar, start, start + length);
    SCROLLINFO si;
    GetScrollInfo(window, si);
    if (const int pos = PosFromThumbOffset(start - minEdge, minEdge, maxEdge, si); pos != m_nTrackPos) {
        m_nTrackPos = pos;
        Notify(window, SB_THUMBTRACK, pos);
    }
    if (::IsWindow(hwnd))
        Redraw(window);
}

BOOL CZynScrollBarImpl::OnLButtonUp(CWnd* window, int x, int y)
{
    const HWND hwnd = window->m_hWnd;
    const int pressedPart = m_nPressedPart;
    int pos = m_nTrackPos;
    StopCompactTimer();
    if (IsCompactAllowed() && !m_bCompact && m_nHotPart == NoPart) {
        m_bCompact = TRUE;
        Redraw(window);
        if (!::IsWindow(hwnd))
            return TRUE;
    }
    StopTracking(window, x, y);
    if (::IsWindow(hwnd) && m_nHotPart != NoPart && !m_bMouseOver)
        OnMouseMove(window, FALSE, x, y); // the capture has ended the watch for the mouse's leave
    if (pressedPart == NoPart || !::IsWindow(hwnd))
        return TRUE;
    if (pressedPart == Thumb) {
        if (m_bSetPosOnRelease && GetScrollPos(window) != pos) {
            SetScrollPos(window, pos, FALSE);
            pos = GetScrollPos(window);
            Redraw(window); // when the owner sets the same position, nothing will seem new
            if (!::IsWindow(hwnd))
                return TRUE;
        }
        Notify(window, SB_THUMBPOSITION, pos);
    }
    if (::IsWindow(hwnd))
        Notify(window, SB_ENDSCROLL);
    return TRUE;
}

void CZynScrollBarImpl::StopTimers(CWnd* window)
{
    if (std::exchange(m_bFirstDelay, FALSE))
        window->KillTimer(FirstDelayTimer);
    if (std::exchange(m_bRepeating, FALSE))
        window->KillTimer(RepeatTimer);
}

BOOL CZynScrollBarImpl::StopTracking(CWnd* window, int x, int y)
{
    const HWND hwnd = window->m_hWnd;
    const HWND hwndPrevCapture = std::exchange(m_hwndPrevCapture, nullptr);
    if (std::exchange(m_bCaptured, FALSE) && ::GetCapture() == hwnd) {
        ::ReleaseCapture();
        if (::IsWindow(hwndPrevCapture))
            ::SetCapture(hwndPrevCapture);
        if (!::IsWindow(hwnd))
            return TRUE;
    }
    StopTimers(window);
    m_ptDragStart = CPoint(0, 0);
    const int pressedPart = std::exchange(m_nPressedPart, int(NoPart));
    const Part part = PartAt(window, CPoint(x, y));
    if (pressedPart == NoPart && (part == m_nHotPart || !m_bMouseOver))
        return TRUE;
    m_nHotPart = part;
    if (part == NoPart && IsCompactAllowed())
        m_bCompact = TRUE;
    Redraw(window);
    return TRUE;
}

BOOL CZynScrollBarImpl::OnMouseLeave(CWnd* window)
{
    if (!std::exchange(m_bMouseOver, FALSE))
        return TRUE;
    if (IsCompactAllowed() && m_nPressedPart == NoPart && !m_bCompact)
        StartCompactTimer();
    m_nHotPart = NoPart;
    Redraw(window);
    return TRUE;
}

// --- The compact form

void CZynScrollBarImpl::SetAutoHide(BOOL autoHide)
{
    m_bAutoHide = autoHide;
    m_bCompact = IsCompactAllowed();
    m_bFollowGlobalAutoHide = FALSE;
}

void CZynScrollBarImpl::SyncAutoHideOption()
{
    const BOOL option = SystemInfo().m_bAutoHideScrollBars;
    if (m_bFollowGlobalAutoHide && option != m_bAutoHide) {
        m_bCompact = m_bAutoHide = option;
        StopCompactTimer();
    }
    if (!Theme().SupportsCompactScrollBars()) {
        m_bCompact = FALSE;
        StopCompactTimer();
    } else if (m_bAutoHide && m_nHotPart == NoPart && m_nPressedPart == NoPart && !m_nCompactTimer) {
        m_bCompact = TRUE;
    }
}

BOOL CZynScrollBarImpl::IsCompactAllowed() const
{
    return m_bAutoHide && Theme().SupportsCompactScrollBars();
}

void CZynScrollBarImpl::GiveUpCompactForm()
{
    m_bAutoHide = m_bCompact = m_bFollowGlobalAutoHide = FALSE;
}

void CZynScrollBarImpl::StartCompactTimer()
{
    if (m_nCompactTimer)
        return;
    CompactTimers& timers = GetCompactTimers();
    std::scoped_lock lock(timers.lock);
    m_nCompactTimer = ::SetTimer(nullptr, 0, compactDelay, &CompactTimerProc);
    if (m_nCompactTimer)
        timers.bars[m_nCompactTimer] = this;
}

void CZynScrollBarImpl::StopCompactTimer()
{
    if (!m_nCompactTimer)
        return;
    CompactTimers& timers = GetCompactTimers();
    std::scoped_lock lock(timers.lock);
    ::KillTimer(nullptr, m_nCompactTimer);
    timers.bars.erase(std::exchange(m_nCompactTimer, 0));
}

void CALLBACK CZynScrollBarImpl::CompactTimerProc(HWND, UINT, UINT_PTR id, DWORD)
{
    CZynScrollBarImpl* bar = nullptr;
    {
        CompactTimers& timers = GetCompactTimers();
        std::scoped_lock lock(timers.lock);
        if (auto found = timers.bars.find(id); found != timers.bars.end())
            bar = found->second;
    }
    if (!bar)
        return;
    bar->StopCompactTimer();
    const BOOL compact = bar->m_nHotPart == NoPart;
    if (bar->m_bCompact == compact)
        return;
    bar->m_bCompact = compact;
    if (::IsWindow(bar->m_hWnd))
        bar->Redraw(CWnd::FromHandle(bar->m_hWnd));
}
