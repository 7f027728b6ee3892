#include <climits>

#include "platform/mfc/State.h"
#include "platform/system/Settings.h"

IMPLEMENT_DYNAMIC(CScrollView, CView)

BEGIN_MESSAGE_MAP(CScrollView, CView)
ON_WM_SIZE()
ON_WM_HSCROLL()
ON_WM_VSCROLL()
ON_WM_MOUSEWHEEL()
END_MESSAGE_MAP()

const SIZE CScrollView::sizeDefault{0, 0};

namespace
{
constexpr int MM_SCALETOFIT = -1;
}

// --- Sizes

void CScrollView::SetScrollSizes(int nMapMode, SIZE sizeTotal, const SIZE& sizePage, const SIZE& sizeLine)
{
    int oldMode = m_nMapMode;
    m_nMapMode = nMapMode;
    m_totalLog = sizeTotal;

    CWindowDC dc(nullptr);
    dc.SetMapMode(m_nMapMode);
    auto toDevice = [&dc](CSize size) {
        dc.LPtoDP(&size);
        return size;
    };
    m_totalDev = toDevice(sizeTotal);
    m_pageDev = toDevice(sizePage);
    m_lineDev = toDevice(sizeLine);

    // A tenth of the whole is a page, a tenth of a page a line.
    if (m_pageDev.cx == 0)
        m_pageDev.cx = m_totalDev.cx / 10;
    if (m_pageDev.cy == 0)
        m_pageDev.cy = m_totalDev.cy / 10;
    if (m_lineDev.cx == 0)
        m_lineDev.cx = m_pageDev.cx / 10;
    if (m_lineDev.cy == 0)
        m_lineDev.cy = m_pageDev.cy / 10;

    if (!m_hWnd)
        return;
    UpdateBars();
    if (oldMode != m_nMapMode)
        Invalidate(TRUE);
}

void CScrollView::SetScaleToFitSize(SIZE sizeTotal)
{
    m_nMapMode = MM_SCALETOFIT;
    m_totalLog = sizeTotal;
    if (m_hWnd && (GetStyle() & (WS_HSCROLL | WS_VSCROLL)))
        ShowScrollBar(SB_BOTH, FALSE);
    CRect client;
    if (m_hWnd)
        GetClientRect(&client);
    m_totalDev = client.Size();
    if (m_hWnd)
        Invalidate(TRUE);
}

void CScrollView::GetDeviceScrollSizes(int& nMapMode, SIZE& sizeTotal, SIZE& sizePage, SIZE& sizeLine) const
{
    nMapMode = m_nMapMode;
    sizeTotal = m_totalDev;
    sizePage = m_pageDev;
    sizeLine = m_lineDev;
}

CPoint CScrollView::GetDeviceScrollPosition() const
{
    CPoint position(GetScrollPos(SB_HORZ), GetScrollPos(SB_VERT));
    if (m_bCenter) {
        CRect client;
        GetClientRect(&client);
        // What is centred begins before the position 0.
        if (m_totalDev.cx < client.Width())
            position.x = -(client.Width() - m_totalDev.cx) / 2;
        if (m_totalDev.cy < client.Height())
            position.y = -(client.Height() - m_totalDev.cy) / 2;
    }
    return position;
}

CPoint CScrollView::GetScrollPosition() const
{
    if (m_nMapMode == MM_SCALETOFIT)
        return {};
    CPoint position = GetDeviceScrollPosition();
    if (m_nMapMode == 0 || m_nMapMode == MM_TEXT)
        return position;
    CWindowDC dc(const_cast<CScrollView*>(this));
    dc.SetMapMode(m_nMapMode);
    dc.DPtoLP(&position);
    return position;
}

void CScrollView::OnPrepareDC(CDC* pDC)
{
    if (m_nMapMode == MM_SCALETOFIT) {
        pDC->SetMapMode(MM_ANISOTROPIC);
        pDC->SetWindowExt(m_totalLog);
        pDC->SetViewportExt(m_totalDev);
    } else if (m_nMapMode > 0) {
        pDC->SetMapMode(m_nMapMode);
    }
    CPoint origin;
    if (!pDC->IsPrinting())
        origin = -GetDeviceScrollPosition();
    pDC->SetViewportOrg(origin);
    CView::OnPrepareDC(pDC);
}

// --- Scrolling

void CScrollView::ScrollToPosition(POINT pt)
{
    if (m_nMapMode > 0 && m_nMapMode != MM_TEXT) {
        CWindowDC dc(this);
        dc.SetMapMode(m_nMapMode);
        dc.LPtoDP(&pt);
    }
    pt.x = std::clamp(int(pt.x), 0, std::max(GetScrollLimit(SB_HORZ), 0));
    pt.y = std::clamp(int(pt.y), 0, std::max(GetScrollLimit(SB_VERT), 0));
    ScrollToDevicePosition(pt);
}

void CScrollView::ScrollToDevicePosition(POINT ptDev)
{
    int x = GetScrollPos(SB_HORZ), y = GetScrollPos(SB_VERT);
    if (x == ptDev.x && y == ptDev.y)
        return;
    SetScrollPos(SB_HORZ, ptDev.x);
    SetScrollPos(SB_VERT, ptDev.y);
    ScrollWindow(x - ptDev.x, y - ptDev.y);
}

void CScrollView::CenterOnPoint(CPoint ptCenter)
{
    CRect client;
    GetClientRect(&client);
    CPoint position(ptCenter.x - client.Width() / 2, ptCenter.y - client.Height() / 2);
    position.x = std::clamp(int(position.x), 0, std::max(GetScrollLimit(SB_HORZ), 0));
    position.y = std::clamp(int(position.y), 0, std::max(GetScrollLimit(SB_VERT), 0));
    ScrollToDevicePosition(position);
}

// Where a command of one direction leads; `code` 0xFF means the other direction.
static int Follow(BYTE code, int position, int tracked, int page, int line)
{
    switch (code) {
    case SB_TOP: return 0;
    case SB_BOTTOM: return INT_MAX;
    case SB_LINEUP: return position - line;
    case SB_LINEDOWN: return position + line;
    case SB_PAGEUP: return position - page;
    case SB_PAGEDOWN: return position + page;
    case SB_THUMBTRACK: return tracked;
    default: return position;
    }
}

BOOL CScrollView::OnScroll(UINT nScrollCode, UINT nPos, BOOL bDoScroll)
{
    int x = GetScrollPos(SB_HORZ), y = GetScrollPos(SB_VERT);
    int newX = Follow(LOBYTE(nScrollCode), x, int(nPos), m_pageDev.cx, m_lineDev.cx);
    int newY = Follow(HIBYTE(nScrollCode), y, int(nPos), m_pageDev.cy, m_lineDev.cy);
    BOOL scrolled = OnScrollBy(CSize(newX - x, newY - y), bDoScroll);
    if (scrolled && bDoScroll)
        UpdateWindow();
    return scrolled;
}

BOOL CScrollView::OnScrollBy(CSize sizeScroll, BOOL bDoScroll)
{
    auto canScroll = [this](int bar, DWORD style) {
        CScrollBar* control = GetScrollBarCtrl(bar);
        return control ? control->IsWindowEnabled() : (GetStyle() & style) != 0;
    };
    auto target = [this](int bar, int distance) {
        LONGLONG position = LONGLONG(GetScrollPos(bar)) + distance;
        return int(std::clamp<LONGLONG>(position, 0, std::max(GetScrollLimit(bar), 0)));
    };
    int x = GetScrollPos(SB_HORZ), y = GetScrollPos(SB_VERT);
    int newX = canScroll(SB_HORZ, WS_HSCROLL) ? target(SB_HORZ, sizeScroll.cx) : x;
    int newY = canScroll(SB_VERT, WS_VSCROLL) ? target(SB_VERT, sizeScroll.cy) : y;
    if (newX == x && newY == y)
        return FALSE;
    if (bDoScroll) {
        ScrollWindow(x - newX, y - newY);
        if (newX != x)
            SetScrollPos(SB_HORZ, newX);
        if (newY != y)
            SetScrollPos(SB_VERT, newY);
    }
    return TRUE;
}

// The message has 16 bits for the position; the bar knows it whole.
static UINT TrackedPosition(CWnd& view, int bar, UINT code, UINT position)
{
    SCROLLINFO info{};
    bool isTracking = code == UINT(SB_THUMBTRACK) || code == UINT(SB_THUMBPOSITION);
    return isTracking && view.GetScrollInfo(bar, &info, SIF_TRACKPOS) ? UINT(info.nTrackPos) : position;
}

void CScrollView::OnHScroll(UINT nSBCode, UINT nPos, CScrollBar* pScrollBar)
{
    if (pScrollBar && pScrollBar != GetScrollBarCtrl(SB_HORZ)) {
        CView::OnHScroll(nSBCode, nPos, pScrollBar); // a control in the view
        return;
    }
    OnScroll(MAKEWORD(nSBCode, 0xFF), TrackedPosition(*this, SB_HORZ, nSBCode, nPos));
}

void CScrollView::OnVScroll(UINT nSBCode, UINT nPos, CScrollBar* pScrollBar)
{
    if (pScrollBar && pScrollBar != GetScrollBarCtrl(SB_VERT)) {
        CView::OnVScroll(nSBCode, nPos, pScrollBar);
        return;
    }
    OnScroll(MAKEWORD(0xFF, nSBCode), TrackedPosition(*this, SB_VERT, nSBCode, nPos));
}

BOOL CScrollView::OnMouseWheel(UINT nFlags, short zDelta, CPoint pt)
{
    if (nFlags & (MK_SHIFT | MK_CONTROL))
        return FALSE;
    bool vertical = GetScrollBarCtrl(SB_VERT) || (GetStyle() & WS_VSCROLL);
    UINT lines = 3;
    ::SystemParametersInfoW(SPI_GETWHEELSCROLLLINES, 0, &lines, 0);
    const CSize& unit = lines == WHEEL_PAGESCROLL ? m_pageDev : m_lineDev;
    int steps = -zDelta * (lines == WHEEL_PAGESCROLL ? 1 : int(lines)) / WHEEL_DELTA;
    if (!OnScrollBy(vertical ? CSize(0, steps * unit.cy) : CSize(steps * unit.cx, 0)))
        return FALSE;
    UpdateWindow();
    return TRUE;
}

// --- Bars. They take room from the view, which may make the other one necessary.

void CScrollView::GetScrollBarSizes(CSize& sizeSb)
{
    // Bars beside the view take nothing from it.
    sizeSb.cx = GetScrollBarCtrl(SB_VERT) ? 0 : afxData.cxVScroll;
    sizeSb.cy = GetScrollBarCtrl(SB_HORZ) ? 0 : afxData.cyHScroll;
}

BOOL CScrollView::GetTrueClientSize(CSize& size, CSize& sizeSb)
{
    CRect client;
    GetClientRect(&client);
    size = client.Size();
    GetScrollBarSizes(sizeSb);
    if (GetStyle() & WS_VSCROLL)
        size.cx += sizeSb.cx;
    if (GetStyle() & WS_HSCROLL)
        size.cy += sizeSb.cy;
    return size.cx > sizeSb.cx && size.cy > sizeSb.cy;
}

void CScrollView::GetScrollBarState(CSize sizeClient, CSize& needSb, CSize& sizeRange, CPoint& ptMove,
                                    BOOL bInsideClient)
{
    CSize bars;
    if (bInsideClient)
        GetScrollBarSizes(bars);
    sizeRange = m_totalDev - sizeClient;
    bool horizontal = sizeRange.cx > 0;
    if (horizontal)
        sizeRange.cy += bars.cy;
    bool vertical = sizeRange.cy > 0;
    if (vertical)
        sizeRange.cx += bars.cx;
    if (vertical && !horizontal && sizeRange.cx > 0) {
        horizontal = true;
        sizeRange.cy += bars.cy;
    }
    needSb = CSize(horizontal, vertical);
    ptMove.x = horizontal ? std::min(GetScrollPos(SB_HORZ), int(sizeRange.cx)) : 0;
    ptMove.y = vertical ? std::min(GetScrollPos(SB_VERT), int(sizeRange.cy)) : 0;
}

void CScrollView::UpdateBars()
{
    if (m_bInsideUpdate)
        return; // each bar that comes or goes changes the size
    m_bInsideUpdate = TRUE;
    CSize client, bars;
    if (!GetTrueClientSize(client, bars)) {
        CRect rect;
        GetClientRect(&rect);
        if (!rect.IsRectEmpty())
            EnableScrollBarCtrl(SB_BOTH, FALSE);
        m_bInsideUpdate = FALSE;
        return;
    }
    CSize need, range;
    CPoint position;
    GetScrollBarState(client, need, range, position, TRUE);
    if (need.cx)
        client.cy -= bars.cy;
    if (need.cy)
        client.cx -= bars.cx;

    ScrollToDevicePosition(position);
    auto update = [this](int bar, bool isNeeded, int page, int total) {
        EnableScrollBarCtrl(bar, isNeeded);
        if (!isNeeded)
            return;
        SCROLLINFO info{};
        info.fMask = SIF_PAGE | SIF_RANGE;
        info.nPage = UINT(page);
        info.nMax = total - 1;
        SetScrollInfo(bar, &info, TRUE);
    };
    update(SB_HORZ, need.cx, client.cx, m_totalDev.cx);
    update(SB_VERT, need.cy, client.cy, m_totalDev.cy);
    m_bInsideUpdate = FALSE;
}

void CScrollView::OnSize(UINT nType, int cx, int cy)
{
    CView::OnSize(nType, cx, cy);
    if (m_nMapMode == MM_SCALETOFIT)
        SetScaleToFitSize(m_totalLog);
    else
        UpdateBars();
}

void CScrollView::CalcWindowRect(LPRECT lpClientRect, UINT nAdjustType)
{
    if (nAdjustType != adjustOutside) {
        CView::CalcWindowRect(lpClientRect, nAdjustType);
        return;
    }
    // Room for the bars that the contents need in this size.
    ::AdjustWindowRectEx(lpClientRect, GetStyle(), FALSE, GetExStyle());
    CSize client(lpClientRect->right - lpClientRect->left, lpClientRect->bottom - lpClientRect->top);
    CSize need, range, bars;
    CPoint position;
    GetScrollBarState(client, need, range, position, FALSE);
    GetScrollBarSizes(bars);
    if (need.cx)
        lpClientRect->bottom += bars.cy;
    if (need.cy)
        lpClientRect->right += bars.cx;
}

void CScrollView::FillOutsideRect(CDC* pDC, CBrush* pBrush)
{
    CRect rect;
    GetClientRect(&rect);
    CPoint origin = -GetDeviceScrollPosition();
    CRect inside(origin, m_totalDev);
    int saved = pDC->SaveDC();
    pDC->SetMapMode(MM_TEXT);
    pDC->SetViewportOrg(0, 0);
    pDC->SetWindowOrg(0, 0);
    pDC->ExcludeClipRect(&inside);
    pDC->FillRect(&rect, pBrush);
    pDC->RestoreDC(saved);
}

void CScrollView::ResizeParentToFit(BOOL bShrinkOnly)
{
    CFrameWnd* frame = GetParentFrame();
    if (!frame)
        return;
    CRect client, outer;
    GetClientRect(&client);
    frame->GetWindowRect(&outer);
    CSize difference = m_totalDev - client.Size();
    if (bShrinkOnly)
        difference = CSize(std::min<int>(difference.cx, 0), std::min<int>(difference.cy, 0));
    if (difference != CSize())
        frame->SetWindowPos(nullptr, 0, 0, outer.Width() + difference.cx, outer.Height() + difference.cy,
                            SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}
