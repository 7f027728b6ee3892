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
    static auto* pTimers = new CompactTimers; // bars of static windows go after it would have gone
    return *pTimers;
}

// nValue * nFactor / nDivisor, rounded, whatever the range of the bar is.
int Share(LONGLONG nValue, LONGLONG nFactor, LONGLONG nDivisor)
{
    return nDivisor <= 0 ? 0 : int((nValue * nFactor + nDivisor / 2) / nDivisor);
}

LONGLONG LastPosition(const SCROLLINFO& si)
{
    return LONGLONG(si.nMax) - (si.nPage ? LONGLONG(si.nPage) - 1 : 0);
}

}

struct CZynScrollBarImpl::Layout {
    CRect rectFirst;
    CRect rectSecond;
    CRect rectTrack;
    CRect rectThumb;
};

CZynScrollBarImpl::CZynScrollBarImpl(BOOL bNonClient, BOOL bHorz)
    : m_bHorz(bHorz), m_bCompact(SystemInfo().m_bAutoHideScrollBars), m_bAutoHide(m_bCompact), m_bNonClient(bNonClient)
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

CRect CZynScrollBarImpl::Slice(const CRect& rect, int nStart, int nEnd) const
{
    return m_bHorz ? CRect(nStart, rect.top, nEnd, rect.bottom) : CRect(rect.left, nStart, rect.right, nEnd);
}

CZynScrollBarImpl::Layout CZynScrollBarImpl::GetLayout(const CRect& rectThumb) const
{
    const int nStart = StartOf(m_rectBar), nEnd = EndOf(m_rectBar);
    const int nArrow = std::min(GetArrowLength(), (nEnd - nStart) / 2);
    Layout layout{Slice(m_rectBar, nStart, nStart + nArrow), Slice(m_rectBar, nEnd - nArrow, nEnd),
                  Slice(m_rectBar, nStart + nArrow, nEnd - nArrow), rectThumb};
    if (StartOf(rectThumb) < StartOf(layout.rectTrack) || EndOf(rectThumb) > EndOf(layout.rectTrack))
        layout.rectThumb.SetRectEmpty();
    return layout;
}

CRect CZynScrollBarImpl::GetThumbRect(BOOL bEnabled, const SCROLLINFO& si) const
{
    if (m_nPressedPart == Thumb)
        return m_rectDragThumb;
    if (!bEnabled || m_nDisabledArrows == ESB_DISABLE_BOTH)
        return CRect(0, 0, 0, 0);

    const int nArrow = GetArrowLength();
    const int nRoom = EndOf(m_rectBar) - StartOf(m_rectBar) - 2 * nArrow;
    const int nMinLength =
        SystemInfo().m_bIsWindows8OrLater ? nArrow : CZynCommonTools::ScaleByDpi(8, CWnd::FromHandle(m_hWnd));
    if (nRoom <= nMinLength / 2)
        return CRect(0, 0, 0, 0);

    const LONGLONG nRange = LONGLONG(si.nMax) - si.nMin;
    int nOffset = nRange < LONGLONG(si.nPage) ? 0 : nArrow;
    int nLength = nOffset;
    if (nRange >= 0 && si.nPage > 0)
        nLength = Share(nRoom, si.nPage, nRange + 1);
    nLength = std::max(nLength, nMinLength);
    if (nRoom < nLength || nLength == 0)
        return CRect(0, 0, 0, 0);
    if (const LONGLONG nLast = LastPosition(si); si.nMin < nLast)
        nOffset += Share(nRoom - nLength, LONGLONG(si.nPos) - si.nMin, nLast - si.nMin);
    const int nStart = StartOf(m_rectBar) + nOffset;
    return Slice(m_rectBar, nStart, nStart + nLength);
}

CZynScrollBarImpl::Part CZynScrollBarImpl::HitTest(CWnd* pWnd, CPoint point) const
{
    if (!m_bNonClient)
        pWnd->ScreenToClient(&point);
    return PartAt(pWnd, point);
}

CZynScrollBarImpl::Part CZynScrollBarImpl::PartAt(CWnd* pWnd, CPoint point) const
{
    if (!m_rectBar.PtInRect(point))
        return NoPart;
    SCROLLINFO si;
    GetScrollInfo(pWnd, si);
    const Layout layout = GetLayout(GetThumbRect(pWnd->IsWindowEnabled(), si));
    if (layout.rectFirst.PtInRect(point))
        return FirstArrow;
    if (layout.rectSecond.PtInRect(point))
        return SecondArrow;
    if (layout.rectThumb.IsRectEmpty())
        return EmptyTrack;
    if (layout.rectThumb.PtInRect(point))
        return Thumb;
    return (m_bHorz ? point.x : point.y) >= StartOf(layout.rectThumb) ? TrackAfter : TrackBefore;
}

int CZynScrollBarImpl::PosFromThumbOffset(int nOffset, int nMinEdge, int nMaxEdge, const SCROLLINFO& si) const
{
    const LONGLONG nLast = LastPosition(si);
    if (nLast < si.nMin)
        return 0;
    if (nMaxEdge <= nMinEdge) // the thumb fills its track
        return si.nPos;
    const double dShare = double(nOffset) / (nMaxEdge - nMinEdge);
    return int(std::clamp(LONGLONG(si.nMin + double(nLast - si.nMin) * dShare + 0.5), LONGLONG(si.nMin), nLast));
}

// --- Drawing

void CZynScrollBarImpl::Draw(CDC* pDC, BOOL bEnabled, const SCROLLINFO& si, CPoint ptOffset, BOOL bDrawBackground)
{
    if (m_rectBar.IsRectEmpty())
        return;
    CZynDpiContextScope dpi(CWnd::FromHandle(m_hWnd));
    SyncAutoHideOption();
    if (!CZynVisualManager::GetInstance()->SupportsCompactScrollBars()) {
        m_bCompact = FALSE;
        StopCompactTimer();
    } else if (m_bAutoHide && m_nHotPart == NoPart && m_nPressedPart == NoPart && !m_nCompactTimer) {
        m_bCompact = TRUE;
    }

    const LONGLONG nRange = LONGLONG(si.nMax) - si.nMin;
    const BOOL bThumbless =
        !bEnabled || m_nDisabledArrows == ESB_DISABLE_BOTH || nRange <= 0 || nRange < LONGLONG(si.nPage);
    const CRect rectThumb = bThumbless ? CRect(0, 0, 0, 0) : GetThumbRect(bEnabled, si);

    if (m_bCompact) {
        if (bDrawBackground)
            DrawTrack(pDC, m_rectBar + ptOffset, m_bHorz, FALSE, FALSE, TRUE, FALSE);
        if (m_bCompact) {
            if (!rectThumb.IsRectEmpty())
                DrawCompactThumb(pDC, GetCompactThumbRect(rectThumb) + ptOffset, m_bHorz);
            return;
        }
        // Nobody paints the ground of the thin line: the whole bar is shown from now on.
    }

    const Layout layout = GetLayout(rectThumb);
    auto isHot = [this](Part part) { return m_nHotPart == part || m_nPressedPart == part; };
    auto isDown = [this](Part part) { return m_nHotPart == part && m_nPressedPart == part; };
    auto drawTrack = [&](const CRect& rect, Part part) {
        if (bDrawBackground && !rect.IsRectEmpty())
            DrawTrack(pDC, rect + ptOffset, m_bHorz, isHot(part), isDown(part), part == TrackBefore, FALSE);
    };
    DrawArrow(pDC, layout.rectFirst + ptOffset, m_bHorz, isHot(FirstArrow), isDown(FirstArrow), TRUE,
              bThumbless || (m_nDisabledArrows & ESB_DISABLE_LTUP));
    DrawArrow(pDC, layout.rectSecond + ptOffset, m_bHorz, isHot(SecondArrow), isDown(SecondArrow), FALSE,
              bThumbless || (m_nDisabledArrows & ESB_DISABLE_RTDN));
    if (layout.rectThumb.IsRectEmpty()) {
        if (bDrawBackground && !layout.rectTrack.IsRectEmpty())
            DrawTrack(pDC, layout.rectTrack + ptOffset, m_bHorz, FALSE, FALSE, TRUE, bThumbless);
        return;
    }
    // Some thumbs let the track shine through at their corners.
    drawTrack(Slice(m_rectBar, StartOf(layout.rectTrack), StartOf(layout.rectThumb)), TrackBefore);
    drawTrack(Slice(m_rectBar, EndOf(layout.rectThumb), EndOf(layout.rectTrack)), TrackAfter);
    DrawThumb(pDC, layout.rectThumb + ptOffset, m_bHorz, isHot(Thumb), m_nPressedPart == Thumb, FALSE);
}

CRect CZynScrollBarImpl::GetCompactThumbRect(CRect rect) const
{
    const int nThickness = (m_bHorz ? rect.Height() : rect.Width()) - 1;
    const int nLine = std::min(nThickness, CZynCommonTools::ScaleByDpi(2, &CWnd::wndTop));
    if (m_bHorz) {
        rect.top = rect.bottom - nLine;
        rect.OffsetRect(0, -1);
    } else if (GetWindowLongPtrW(m_hWnd, GWL_EXSTYLE) & WS_EX_LEFTSCROLLBAR) {
        rect.right = rect.left + nLine;
        rect.OffsetRect(1, 0);
    } else {
        rect.left = rect.right - nLine;
        rect.OffsetRect(-1, 0);
    }
    return rect;
}

// Themes ask the control whether any part of the bar is hot; a window's own bars have none, so one stands in.
template <class Call>
static void DrawWithControl(CZynScrollBar* pBar, int nHotPart, Call call)
{
    if (pBar) {
        call(pBar);
        return;
    }
    CZynScrollBar standIn;
    standIn.GetImpl().m_nHotPart = nHotPart;
    call(&standIn);
}

void CZynScrollBarImpl::DrawThumb(CDC* pDC, CRect rect, BOOL bHorz, BOOL bHighlighted, BOOL bPressed, BOOL bDisabled)
{
    DrawWithControl(GetScrollBarCtrl(), m_nHotPart ? m_nHotPart : m_nPressedPart, [&](CZynScrollBar* pBar) {
        CZynVisualManager::GetInstance()->DrawScrollBarThumb(pDC, pBar, rect, bHorz, bHighlighted, bPressed, bDisabled);
    });
}

void CZynScrollBarImpl::DrawCompactThumb(CDC* pDC, CRect rect, BOOL)
{
    DrawWithControl(GetScrollBarCtrl(), m_nPressedPart, [&](CZynScrollBar* pBar) {
        CZynVisualManager::GetInstance()->DrawScrollBarFrame(pDC, pBar, rect, m_clrCompactThumb);
    });
}

void CZynScrollBarImpl::DrawArrow(CDC* pDC, CRect rect, BOOL bHorz, BOOL bHighlighted, BOOL bPressed, BOOL bFirst,
                                  BOOL bDisabled)
{
    DrawWithControl(GetScrollBarCtrl(), m_nHotPart ? m_nHotPart : m_nPressedPart, [&](CZynScrollBar* pBar) {
        CZynVisualManager::GetInstance()->DrawScrollBarArrow(pDC, pBar, rect, bHorz, bHighlighted, bPressed, bFirst,
                                                             bDisabled);
    });
}

void CZynScrollBarImpl::DrawTrack(CDC* pDC, CRect rect, BOOL bHorz, BOOL bHighlighted, BOOL bPressed, BOOL bFirst,
                                  BOOL bDisabled)
{
    DrawWithControl(GetScrollBarCtrl(), m_nHotPart ? m_nHotPart : m_nPressedPart, [&](CZynScrollBar* pBar) {
        CZynVisualManager::GetInstance()->DrawScrollBarTrack(pDC, pBar, rect, bHorz, bHighlighted, bPressed, bFirst,
                                                             bDisabled);
    });
}

// --- The window

BOOL CZynScrollBarImpl::GetScrollInfo(CWnd* pWnd, SCROLLINFO& si) const
{
    si = SCROLLINFO{};
    si.cbSize = sizeof(si);
    si.fMask = SIF_ALL;
    return ::GetScrollInfo(AfxGetSafeHwnd(pWnd), GetBar(), &si);
}

int CZynScrollBarImpl::GetScrollPos(CWnd* pWnd) const
{
    return ::GetScrollPos(AfxGetSafeHwnd(pWnd), GetBar());
}

void CZynScrollBarImpl::SetScrollPos(CWnd* pWnd, int nPos, BOOL bRedraw)
{
    ::SetScrollPos(AfxGetSafeHwnd(pWnd), GetBar(), nPos, bRedraw);
}

void CZynScrollBarImpl::Redraw(CWnd* pWnd, LPCRECT lpRect)
{
    if (!AfxGetSafeHwnd(pWnd))
        return;
    if (m_bNonClient)
        pWnd->SendMessage(ZYLM_REDRAW_SCROLLBAR, WPARAM(GetBar()));
    else
        pWnd->RedrawWindow(lpRect, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

BOOL CZynScrollBarImpl::Notify(CWnd* pWnd, int nCode, int nPos)
{
    const HWND hwnd = m_bNonClient ? pWnd->m_hWnd : ::GetParent(pWnd->m_hWnd);
    if (!::IsWindow(hwnd))
        return FALSE;
    ::SendMessageW(hwnd, m_bHorz ? WM_HSCROLL : WM_VSCROLL, MAKEWPARAM(nCode, nPos),
                   m_bNonClient ? 0 : LPARAM(pWnd->m_hWnd));
    return TRUE;
}

// --- Mouse. Whoever is told may destroy the window, and this object with it.

BOOL CZynScrollBarImpl::OnLButtonDown(CWnd* pWnd, int x, int y)
{
    const HWND hwnd = pWnd->m_hWnd;
    BOOL bRedraw = FALSE;
    if (m_nCompactTimer) {
        StopCompactTimer();
        if (m_bCompact && IsCompactAllowed()) {
            m_bCompact = FALSE;
            bRedraw = TRUE;
        }
    }
    const Part part = PartAt(pWnd, CPoint(x, y));
    if (part == NoPart) {
        if (bRedraw)
            Redraw(pWnd);
        return TRUE;
    }

    // Open drop-down lists hold the capture anyway, and keep it.
    m_bCaptured = ::GetCapture() != hwnd;
    m_hwndPrevCapture = m_bCaptured ? ::SetCapture(hwnd) : nullptr;
    if (part == Thumb) {
        SCROLLINFO si;
        GetScrollInfo(pWnd, si);
        m_ptDragStart = CPoint(x, y);
        m_rectDragStartThumb = m_rectDragThumb = GetThumbRect(pWnd->IsWindowEnabled(), si);
        m_nTrackPos = si.nPos;
        m_nHotPart = m_nPressedPart = Thumb;
        Redraw(pWnd);
        if (::IsWindow(hwnd))
            Notify(pWnd, SB_THUMBTRACK, m_nTrackPos);
        return TRUE;
    }

    m_nHotPart = m_nPressedPart = part;
    Redraw(pWnd);
    if (!::IsWindow(hwnd))
        return TRUE;
    SendScrollCommand(pWnd);
    if (::IsWindow(hwnd) && m_nPressedPart != NoPart && !m_bFirstDelay)
        m_bFirstDelay = pWnd->SetTimer(FirstDelayTimer, std::max(::GetDoubleClickTime(), 200u), nullptr) != 0;
    return TRUE;
}

BOOL CZynScrollBarImpl::SendScrollCommand(CWnd* pWnd)
{
    if (m_nHotPart != m_nPressedPart)
        return FALSE;
    switch (m_nPressedPart) {
    case FirstArrow: return Notify(pWnd, SB_LINEUP);
    case SecondArrow: return Notify(pWnd, SB_LINEDOWN);
    case TrackBefore: return Notify(pWnd, SB_PAGEUP);
    case TrackAfter: return Notify(pWnd, SB_PAGEDOWN);
    default: return FALSE;
    }
}

BOOL CZynScrollBarImpl::OnTimer(CWnd* pWnd, UINT_PTR nId)
{
    const HWND hwnd = pWnd->m_hWnd;
    if (nId == FirstDelayTimer && m_bFirstDelay) {
        pWnd->KillTimer(FirstDelayTimer);
        m_bFirstDelay = FALSE;
        SendScrollCommand(pWnd);
        if (::IsWindow(hwnd) && m_nPressedPart != NoPart) {
            const UINT nDoubleClick = ::GetDoubleClickTime();
            m_bRepeating = pWnd->SetTimer(RepeatTimer, nDoubleClick > 407 ? nDoubleClick / 8 : 50, nullptr) != 0;
        }
        return TRUE;
    }
    if (nId == RepeatTimer && m_bRepeating) {
        // A message box or the like that opened meanwhile may have got the button's release.
        if (CZynCommonTools::IsPrimaryMouseButtonDown())
            SendScrollCommand(pWnd);
        else
            StopTracking(pWnd, -1, -1);
        return TRUE;
    }
    return FALSE;
}

BOOL CZynScrollBarImpl::OnMouseMove(CWnd* pWnd, BOOL bLButtonDown, int x, int y)
{
    const HWND hwnd = pWnd->m_hWnd;
    if (!bLButtonDown && !m_bMouseOver) {
        m_bMouseOver = TRUE;
        if (m_bCompact && IsCompactAllowed())
            StartCompactTimer();
        const BOOL bFrame = m_bNonClient && m_bNcLeaveTracking;
        CZynCommonTools::TrackMouseLeave(pWnd, bFrame ? TME_LEAVE | TME_NONCLIENT : TME_LEAVE);
    }
    if (const Part part = PartAt(pWnd, CPoint(x, y)); part != m_nHotPart) {
        m_nHotPart = part;
        Redraw(pWnd);
    }
    if (::IsWindow(hwnd) && bLButtonDown && m_nPressedPart == Thumb)
        DragThumb(pWnd, CPoint(x, y));
    return TRUE;
}

void CZynScrollBarImpl::DragThumb(CWnd* pWnd, CPoint point)
{
    const HWND hwnd = pWnd->m_hWnd;
    const int nArrow = GetArrowLength();
    const int nLength = EndOf(m_rectDragThumb) - StartOf(m_rectDragThumb);
    const int nMinEdge = StartOf(m_rectBar) + nArrow;
    const int nMaxEdge = std::max(EndOf(m_rectBar) - nArrow - nLength, nMinEdge);
    const CSize moved = point - m_ptDragStart;
    int nStart = StartOf(m_rectDragStartThumb);
    if (abs(m_bHorz ? moved.cy : moved.cx) < dragTolerance)
        nStart = std::clamp<int>(nStart + (m_bHorz ? moved.cx : moved.cy), nMinEdge, nMaxEdge);
    if (nStart == StartOf(m_rectDragThumb))
        return;
    m_rectDragThumb = Slice(m_rectBar, nStart, nStart + nLength);
    SCROLLINFO si;
    GetScrollInfo(pWnd, si);
    if (const int nPos = PosFromThumbOffset(nStart - nMinEdge, nMinEdge, nMaxEdge, si); nPos != m_nTrackPos) {
        m_nTrackPos = nPos;
        Notify(pWnd, SB_THUMBTRACK, nPos);
    }
    if (::IsWindow(hwnd))
        Redraw(pWnd);
}

BOOL CZynScrollBarImpl::OnLButtonUp(CWnd* pWnd, int x, int y)
{
    const HWND hwnd = pWnd->m_hWnd;
    const int nPressedPart = m_nPressedPart;
    int nPos = m_nTrackPos;
    StopCompactTimer();
    if (IsCompactAllowed() && !m_bCompact && m_nHotPart == NoPart) {
        m_bCompact = TRUE;
        Redraw(pWnd);
        if (!::IsWindow(hwnd))
            return TRUE;
    }
    StopTracking(pWnd, x, y);
    if (nPressedPart == NoPart || !::IsWindow(hwnd))
        return TRUE;
    if (nPressedPart == Thumb) {
        if (m_bSetPosOnRelease && GetScrollPos(pWnd) != nPos) {
            SetScrollPos(pWnd, nPos, FALSE);
            nPos = GetScrollPos(pWnd);
        }
        Notify(pWnd, SB_THUMBPOSITION, nPos);
    }
    if (::IsWindow(hwnd))
        Notify(pWnd, SB_ENDSCROLL);
    return TRUE;
}

void CZynScrollBarImpl::StopTimers(CWnd* pWnd)
{
    if (std::exchange(m_bFirstDelay, FALSE))
        pWnd->KillTimer(FirstDelayTimer);
    if (std::exchange(m_bRepeating, FALSE))
        pWnd->KillTimer(RepeatTimer);
}

BOOL CZynScrollBarImpl::StopTracking(CWnd* pWnd, int x, int y)
{
    const HWND hwnd = pWnd->m_hWnd;
    const HWND hwndPrevCapture = std::exchange(m_hwndPrevCapture, nullptr);
    if (std::exchange(m_bCaptured, FALSE) && ::GetCapture() == hwnd) {
        ::ReleaseCapture();
        if (::IsWindow(hwndPrevCapture))
            ::SetCapture(hwndPrevCapture);
        if (!::IsWindow(hwnd))
            return TRUE;
    }
    StopTimers(pWnd);
    m_ptDragStart = CPoint(0, 0);
    const int nPressedPart = std::exchange(m_nPressedPart, int(NoPart));
    const Part part = PartAt(pWnd, CPoint(x, y));
    if (nPressedPart == NoPart && part == m_nHotPart)
        return TRUE;
    m_nHotPart = part;
    if (part == NoPart && IsCompactAllowed())
        m_bCompact = TRUE;
    Redraw(pWnd);
    return TRUE;
}

BOOL CZynScrollBarImpl::OnMouseLeave(CWnd* pWnd)
{
    if (!std::exchange(m_bMouseOver, FALSE))
        return TRUE;
    if (IsCompactAllowed() && m_nPressedPart == NoPart && !m_bCompact)
        StartCompactTimer();
    m_nHotPart = NoPart;
    Redraw(pWnd);
    return TRUE;
}

// --- The compact form

void CZynScrollBarImpl::SetAutoHide(BOOL bAutoHide)
{
    m_bAutoHide = bAutoHide;
    m_bCompact = IsCompactAllowed();
    m_bFollowGlobalAutoHide = FALSE;
}

void CZynScrollBarImpl::SyncAutoHideOption()
{
    const BOOL bOption = SystemInfo().m_bAutoHideScrollBars;
    if (!m_bFollowGlobalAutoHide || bOption == m_bAutoHide)
        return;
    m_bCompact = m_bAutoHide = bOption;
    StopCompactTimer();
}

BOOL CZynScrollBarImpl::IsCompactAllowed() const
{
    return m_bAutoHide && CZynVisualManager::GetInstance()->SupportsCompactScrollBars();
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

void CALLBACK CZynScrollBarImpl::CompactTimerProc(HWND, UINT, UINT_PTR nId, DWORD)
{
    CZynScrollBarImpl* pBar = nullptr;
    {
        CompactTimers& timers = GetCompactTimers();
        std::scoped_lock lock(timers.lock);
        if (auto found = timers.bars.find(nId); found != timers.bars.end())
            pBar = found->second;
    }
    if (!pBar)
        return;
    pBar->StopCompactTimer();
    const BOOL bCompact = pBar->m_nHotPart == NoPart;
    if (pBar->m_bCompact == bCompact)
        return;
    pBar->m_bCompact = bCompact;
    if (::IsWindow(pBar->m_hWnd))
        pBar->Redraw(CWnd::FromHandle(pBar->m_hWnd));
}
