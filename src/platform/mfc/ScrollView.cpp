/*
 * Scrolls a view over contents larger than its window and keeps the bars in step with both sizes.
 * SetScrollSizes turns logical sizes into device units, and UpdateBars works out from these which
 * bars are needed, again after each OnSize that calls for it. Bar messages and the wheel end in
 * OnScrollBy, which moves the window and the bar positions together, while OnPrepareDC turns the
 * position into the origin for drawing. The positions live in the scroll bars themselves, not in
 * the class. Bars may belong to a splitter and serve several panes, so some paths go through the
 * splitter to move them all.
 */
#include <climits>

#include "platform/mfc/State.h"
#include "platform/system/Settings.h"
#include "platform/user/TrackedPosition.h"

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

void CScrollView::SetScrollSizes(int mapMode, SIZE totalSize, const SIZE& pageSize, const SIZE& lineSize)
{
    int oldMode = m_nMapMode;
    m_nMapMode = mapMode;
    m_totalLog = totalSize;

    // The screen's context serves for the conversion, so sizes can be set before the view has a
    // window.
    CWindowDC dc(nullptr);
    dc.SetMapMode(m_nMapMode);
    auto toDevice = [&dc](CSize size) {
        dc.LPtoDP(&size);
        return size;
    };
    m_totalDev = toDevice(totalSize);
    m_pageDev = toDevice(pageSize);
    m_lineDev = toDevice(lineSize);

    // A tenth of the whole is a page, a tenth of a page a line.
    if (m_pageDev.cx == 0)
        m_pageDev.cx = m_totalDev.cx / 10;
    if (m_pageDev.cy == 0)
        m_pageDev.cy = m_totalDev.cy / 10;
    // This runs after the page defaults, which it builds on: a total of 2000 gives a page of 200
    // and a line of 20.
    if (m_lineDev.cx == 0)
        m_lineDev.cx = m_pageDev.cx / 10;
    if (m_lineDev.cy == 0)
        m_lineDev.cy = m_pageDev.cy / 10;

    // Without a window the sizes are just stored, and a later OnSize sets up the bars.
    if (!m_hWnd)
        return;
    UpdateBars();
    if (oldMode != m_nMapMode)
        Invalidate(TRUE);
}

// In this mode the contents are stretched to the client area, so there is nothing to scroll. The
// device size is that of the client, which is why OnSize calls this again with the same logical
// size.
void CScrollView::SetScaleToFitSize(SIZE totalSize)
{
    m_nMapMode = MM_SCALETOFIT;
    m_totalLog = totalSize;
    if (m_hWnd) {
        SetScrollPos(SB_HORZ, 0);
        SetScrollPos(SB_VERT, 0);
        EnableScrollBarCtrl(SB_BOTH, FALSE);
    }
    CRect client;
    if (m_hWnd)
        GetClientRect(&client);
    m_totalDev = client.Size();
    if (m_hWnd)
        Invalidate(TRUE);
}

void CScrollView::GetDeviceScrollSizes(int& mapMode, SIZE& totalSize, SIZE& pageSize, SIZE& lineSize) const
{
    mapMode = m_nMapMode;
    totalSize = m_totalDev;
    pageSize = m_pageDev;
    lineSize = m_lineDev;
}

CPoint CScrollView::GetDeviceScrollPosition() const
{
    CPoint position(GetScrollPos(SB_HORZ), GetScrollPos(SB_VERT));
    // A client 300 wide with contents 200 wide gives x = -50. OnPrepareDC negates that to an
    // origin of 50, which leaves 50 free on each side.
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
    // In these modes a logical unit is a pixel, so there is nothing to convert.
    if (m_nMapMode == 0 || m_nMapMode == MM_TEXT)
        return position;
    CWindowDC dc(const_cast<CScrollView*>(this));
    dc.SetMapMode(m_nMapMode);
    dc.DPtoLP(&position);
    return position;
}

void CScrollView::OnPrepareDC(CDC* dc, CPrintInfo* info)
{
    if (m_nMapMode == MM_SCALETOFIT) {
        // The mode has to come first, as the extents are ignored in modes with a fixed scale.
        dc->SetMapMode(MM_ANISOTROPIC);
        dc->SetWindowExt(m_totalLog);
        dc->SetViewportExt(m_totalDev);
    } else if (m_nMapMode > 0) {
        dc->SetMapMode(m_nMapMode);
    }
    // When printing the origin stays at 0, since the place the screen is scrolled to has no
    // meaning on a page.
    CPoint origin;
    if (!dc->IsPrinting())
        origin = -GetDeviceScrollPosition();
    dc->SetViewportOrg(origin);
    CView::OnPrepareDC(dc, info);
}

// --- Scrolling

static bool CanScroll(CWnd& view, int bar)
{
    const CScrollBar* control = view.GetScrollBarCtrl(bar);
    // A bar control stays in place when it isn't needed and is disabled instead, so its enabled
    // state counts. A bar of the view's own shows in the window style.
    return control ? control->IsWindowEnabled() : (view.GetStyle() & (bar == SB_HORZ ? WS_HSCROLL : WS_VSCROLL)) != 0;
}

// A bar that isn't needed keeps its old range.
static int LimitOf(CWnd& view, int bar)
{
    return CanScroll(view, bar) ? std::max(view.GetScrollLimit(bar), 0) : 0;
}

// Takes logical units, unlike ScrollToDevicePosition, and limits the point to what the bars allow
// before passing it on.
void CScrollView::ScrollToPosition(POINT pt)
{
    if (m_nMapMode > 0 && m_nMapMode != MM_TEXT) {
        CWindowDC dc(this);
        dc.SetMapMode(m_nMapMode);
        dc.LPtoDP(&pt);
    }
    pt.x = std::clamp(int(pt.x), 0, LimitOf(*this, SB_HORZ));
    pt.y = std::clamp(int(pt.y), 0, LimitOf(*this, SB_VERT));
    ScrollToDevicePosition(pt);
}

// The splitter whose bar moves this view and those in its row or column; null: it has a bar of its own.
static CSplitterWnd* GetSharingSplitter(const CView& view, int bar)
{
    return view.GetScrollBarCtrl(bar) ? CView::GetParentSplitter(&view, TRUE) : nullptr;
}

// The shared bar has already been set by the caller, so the other panes just have their pixels
// moved. A horizontal bar serves one column, hence the walk over its rows, and a vertical bar the
// reverse.
static void ScrollNeighbours(CScrollView& view, int bar, int distance)
{
    CSplitterWnd* splitter = distance ? GetSharingSplitter(view, bar) : nullptr;
    int row, col;
    if (!splitter || !splitter->IsChildPane(&view, &row, &col))
        return;
    const bool horizontal = bar == SB_HORZ;
    for (int i = 0; i < (horizontal ? splitter->GetRowCount() : splitter->GetColumnCount()); ++i) {
        CWnd* pane = horizontal ? splitter->GetPane(i, col) : splitter->GetPane(row, i);
        if (pane != &view && DYNAMIC_DOWNCAST(CScrollView, pane))
            pane->ScrollWindow(horizontal ? distance : 0, horizontal ? 0 : distance);
    }
}

// Doesn't check the range: callers pass a position that is already limited. The old position must
// be read before the bars are set, because the distance comes from it.
void CScrollView::ScrollToDevicePosition(POINT devPoint)
{
    int x = GetScrollPos(SB_HORZ), y = GetScrollPos(SB_VERT);
    if (x == devPoint.x && y == devPoint.y)
        return;
    SetScrollPos(SB_HORZ, devPoint.x);
    SetScrollPos(SB_VERT, devPoint.y);
    // Contents move against the position: going from 100 to 130 scrolls the window by -30.
    ScrollWindow(x - devPoint.x, y - devPoint.y);
    ScrollNeighbours(*this, SB_HORZ, x - devPoint.x);
    ScrollNeighbours(*this, SB_VERT, y - devPoint.y);
}

// Takes device units. In a client 100 wide, the point 250 asks for position 200, and near the
// edges the limits win over centring.
void CScrollView::CenterOnPoint(CPoint centerPoint)
{
    CRect client;
    GetClientRect(&client);
    CPoint position(centerPoint.x - client.Width() / 2, centerPoint.y - client.Height() / 2);
    position.x = std::clamp(int(position.x), 0, LimitOf(*this, SB_HORZ));
    position.y = std::clamp(int(position.y), 0, LimitOf(*this, SB_VERT));
    ScrollToDevicePosition(position);
}

// Where a command of one direction leads; `code` 0xFF means the other direction.
static int Follow(BYTE code, int position, int tracked, int page, int line)
{
    switch (code) {
    case SB_TOP: return 0;
    // Needs no knowledge of the range, as OnScrollBy cuts the distance down to the limit.
    case SB_BOTTOM: return INT_MAX;
    case SB_LINEUP: return position - line;
    case SB_LINEDOWN: return position + line;
    case SB_PAGEUP: return position - page;
    case SB_PAGEDOWN: return position + page;
    case SB_THUMBTRACK: return tracked;
    // 0xFF ends up here and gives a distance of 0. So does SB_THUMBPOSITION, since the tracking
    // before it has moved the view.
    default: return position;
    }
}

// The low byte holds the horizontal command and the high byte the vertical one. Both are turned
// into distances, so OnScrollBy alone decides about limits and whether anything moved.
BOOL CScrollView::OnScroll(UINT scrollCode, UINT pos, BOOL doScroll)
{
    int x = GetScrollPos(SB_HORZ), y = GetScrollPos(SB_VERT);
    int newX = Follow(LOBYTE(scrollCode), x, int(pos), m_pageDev.cx, m_lineDev.cx);
    int newY = Follow(HIBYTE(scrollCode), y, int(pos), m_pageDev.cy, m_lineDev.cy);
    BOOL scrolled = OnScrollBy(CSize(newX - x, newY - y), doScroll);
    if (scrolled && doScroll)
        UpdateWindow();
    return scrolled;
}

// Moves this view alone; for panes that share a bar the splitter calls it on each of them. With
// doScroll FALSE it just tells whether the distance would lead anywhere.
BOOL CScrollView::OnScrollBy(CSize scrollSize, BOOL doScroll)
{
    auto target = [this](int bar, int distance) {
        // The sum is made in 64 bits, so that a large distance can't overflow before it is
        // limited.
        LONGLONG position = LONGLONG(GetScrollPos(bar)) + distance;
        return int(std::clamp<LONGLONG>(position, 0, std::max(GetScrollLimit(bar), 0)));
    };
    int x = GetScrollPos(SB_HORZ), y = GetScrollPos(SB_VERT);
    int newX = CanScroll(*this, SB_HORZ) ? target(SB_HORZ, scrollSize.cx) : x;
    int newY = CanScroll(*this, SB_VERT) ? target(SB_VERT, scrollSize.cy) : y;
    if (newX == x && newY == y)
        return FALSE;
    if (doScroll) {
        ScrollWindow(x - newX, y - newY);
        if (newX != x)
            SetScrollPos(SB_HORZ, newX);
        if (newY != y)
            SetScrollPos(SB_VERT, newY);
    }
    return TRUE;
}

// A scroll message has 16 bits for the position, too few for long contents. While the thumb is
// dragged the bar is asked for its own value, and if that fails the message's position stands.
static UINT TrackedPosition(CWnd& view, int bar, UINT code, UINT position)
{
    SCROLLINFO info{};
    const bool isTracking = code == UINT(SB_THUMBTRACK) || code == UINT(SB_THUMBPOSITION);
    return isTracking && view.GetScrollInfo(bar, &info, SIF_TRACKPOS)
               ? UINT(platform::TrackedPosition(info, int(position)))
               : position;
}

// A program's own message, as for a key: where panes share the bar, it moves them all.
static bool ScrollPanes(CView& view, int bar, CScrollBar* from, UINT sbCode)
{
    // Messages from a bar control are left out because the splitter has already spread them over
    // the panes, and thumb codes because DoScroll passes no position.
    const bool isTracking = sbCode == UINT(SB_THUMBTRACK) || sbCode == UINT(SB_THUMBPOSITION);
    CSplitterWnd* splitter = from || isTracking ? nullptr : GetSharingSplitter(view, bar);
    if (splitter)
        splitter->DoScroll(&view, bar == SB_HORZ ? MAKEWORD(sbCode, 0xFF) : MAKEWORD(0xFF, sbCode));
    return splitter != nullptr;
}

void CScrollView::OnHScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar)
{
    // A control that isn't the view's bar sends the same message, and must not scroll the view.
    if (scrollBar && scrollBar != GetScrollBarCtrl(SB_HORZ)) {
        CView::OnHScroll(sbCode, pos, scrollBar); // a control in the view
        return;
    }
    if (!ScrollPanes(*this, SB_HORZ, scrollBar, sbCode))
        OnScroll(MAKEWORD(sbCode, 0xFF), TrackedPosition(*this, SB_HORZ, sbCode, pos));
}

void CScrollView::OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar)
{
    if (scrollBar && scrollBar != GetScrollBarCtrl(SB_VERT)) {
        CView::OnVScroll(sbCode, pos, scrollBar);
        return;
    }
    if (!ScrollPanes(*this, SB_VERT, scrollBar, sbCode))
        OnScroll(MAKEWORD(0xFF, sbCode), TrackedPosition(*this, SB_VERT, sbCode, pos));
}

BOOL CScrollView::OnMouseWheel(UINT flags, short zDelta, CPoint pt)
{
    if (flags & (MK_SHIFT | MK_CONTROL))
        return FALSE;
    // The wheel scrolls vertically where there is a vertical bar, shared or own, and otherwise
    // sideways.
    bool vertical = GetScrollBarCtrl(SB_VERT) || (GetStyle() & WS_VSCROLL);
    UINT lines = 3;
    ::SystemParametersInfoW(SPI_GETWHEELSCROLLLINES, 0, &lines, 0);
    const CSize& unit = lines == WHEEL_PAGESCROLL ? m_pageDev : m_lineDev;
    // Multiplying before dividing keeps parts of a notch: a delta of -40 with 3 lines is 120 /
    // 120, one line down. A wheel turned away from the user has a positive delta, hence the minus.
    int steps = -zDelta * (lines == WHEEL_PAGESCROLL ? 1 : int(lines)) / WHEEL_DELTA;
    const CSize distance = vertical ? CSize(0, steps * unit.cy) : CSize(steps * unit.cx, 0);
    // Panes that share the bar go along.
    CSplitterWnd* splitter = GetSharingSplitter(*this, vertical ? SB_VERT : SB_HORZ);
    if (!(splitter ? splitter->DoScrollBy(this, distance) : OnScrollBy(distance)))
        return FALSE;
    UpdateWindow();
    return TRUE;
}

// --- Bars. They take room from the view, which may make the other one necessary.

void CScrollView::GetScrollBarSizes(CSize& sbSize)
{
    // Bars beside the view take nothing from it.
    sbSize.cx = GetScrollBarCtrl(SB_VERT) ? 0 : afxData.cxVScroll;
    sbSize.cy = GetScrollBarCtrl(SB_HORZ) ? 0 : afxData.cyHScroll;
}

// Gives the client size as it would be without bars, by adding back those now shown. FALSE means
// that bars would leave no room for contents.
BOOL CScrollView::GetTrueClientSize(CSize& size, CSize& sbSize)
{
    CRect client;
    GetClientRect(&client);
    size = client.Size();
    GetScrollBarSizes(sbSize);
    if (GetStyle() & WS_VSCROLL)
        size.cx += sbSize.cx;
    if (GetStyle() & WS_HSCROLL)
        size.cy += sbSize.cy;
    return size.cx > sbSize.cx && size.cy > sbSize.cy;
}

void CScrollView::GetScrollBarState(CSize clientSize, CSize& needSb, CSize& rangeSize, CPoint& movePoint,
                                    BOOL insideClient)
{
    CSize bars;
    if (insideClient)
        GetScrollBarSizes(bars);
    // With contents of 500 x 400, a client of 510 x 390 and bars of 17, the height is short by 10.
    // The vertical bar then takes 17 from the width, which is now short by 7, so both bars are
    // needed and the ranges are 7 and 27.
    rangeSize = m_totalDev - clientSize;
    bool horizontal = rangeSize.cx > 0;
    if (horizontal)
        rangeSize.cy += bars.cy;
    bool vertical = rangeSize.cy > 0;
    if (vertical)
        rangeSize.cx += bars.cx;
    if (vertical && !horizontal && rangeSize.cx > 0) {
        horizontal = true;
        rangeSize.cy += bars.cy;
    }
    // Used as two flags, 1 or 0: cx for the horizontal bar and cy for the vertical one.
    needSb = CSize(horizontal, vertical);
    movePoint.x = horizontal ? std::min(GetScrollPos(SB_HORZ), int(rangeSize.cx)) : 0;
    movePoint.y = vertical ? std::min(GetScrollPos(SB_VERT), int(rangeSize.cy)) : 0;
}

void CScrollView::UpdateBars()
{
    if (m_bInsideUpdate)
        return; // each bar that comes or goes changes the size
    m_bInsideUpdate = TRUE;
    CSize client, bars;
    // In a window too small for bars they are switched off, unless it is wholly empty, as before
    // the first layout.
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
    // A horizontal bar costs height and a vertical one width. What remains is the page size below.
    if (need.cx)
        client.cy -= bars.cy;
    if (need.cy)
        client.cx -= bars.cx;

    // This goes before the new ranges: a smaller range would pull the bar's position along, and
    // the distance by which the window has to move would be lost.
    ScrollToDevicePosition(position);
    auto update = [this](int bar, bool isNeeded, int page, int total) {
        EnableScrollBarCtrl(bar, isNeeded);
        if (!isNeeded)
            return;
        SCROLLINFO info{};
        info.fMask = SIF_PAGE | SIF_RANGE;
        info.nPage = UINT(page);
        // With a total of 500 and a page of 100, nMax is 499 and the last position 499 - 100 + 1 =
        // 400, just total minus page.
        info.nMax = total - 1;
        SetScrollInfo(bar, &info, TRUE);
    };
    update(SB_HORZ, need.cx, client.cx, m_totalDev.cx);
    update(SB_VERT, need.cy, client.cy, m_totalDev.cy);
    m_bInsideUpdate = FALSE;
}

void CScrollView::OnSize(UINT type, int cx, int cy)
{
    CView::OnSize(type, cx, cy);
    if (m_nMapMode == MM_SCALETOFIT)
        SetScaleToFitSize(m_totalLog);
    else if (m_nMapMode != 0 || !(GetScrollBarCtrl(SB_HORZ) || GetScrollBarCtrl(SB_VERT)))
        UpdateBars(); // a new pane leaves the bars that it shares where they are
}

void CScrollView::CalcWindowRect(LPRECT clientRect, UINT adjustType)
{
    if (adjustType != adjustOutside) {
        CView::CalcWindowRect(clientRect, adjustType);
        return;
    }
    // Room for the bars that the contents need in this size.
    ::AdjustWindowRectEx(clientRect, GetStyle(), FALSE, GetExStyle());
    CSize client(clientRect->right - clientRect->left, clientRect->bottom - clientRect->top);
    CSize need, range, bars;
    CPoint position;
    // FALSE leaves the bars out of the sum, because here they are added around the given size
    // instead of taking room from it.
    GetScrollBarState(client, need, range, position, FALSE);
    GetScrollBarSizes(bars);
    if (need.cx)
        clientRect->bottom += bars.cy;
    if (need.cy)
        clientRect->right += bars.cx;
}

void CScrollView::FillOutsideRect(CDC* dc, CBrush* brush)
{
    CRect rect;
    GetClientRect(&rect);
    CPoint origin = -GetDeviceScrollPosition();
    // Both corners are in pixels, to match the plain mapping set below, whatever mode the caller
    // draws in.
    CRect inside(origin, m_totalDev);
    int saved = dc->SaveDC();
    dc->SetMapMode(MM_TEXT);
    dc->SetViewportOrg(0, 0);
    dc->SetWindowOrg(0, 0);
    // With the contents cut out of the clip region, one fill of the whole client paints just the
    // surroundings. RestoreDC brings back the region along with the mapping.
    dc->ExcludeClipRect(&inside);
    dc->FillRect(&rect, brush);
    dc->RestoreDC(saved);
}

void CScrollView::ResizeParentToFit(BOOL shrinkOnly)
{
    CFrameWnd* frame = GetParentFrame();
    if (!frame)
        return;
    CRect client, outer;
    GetClientRect(&client);
    frame->GetWindowRect(&outer);
    // The frame's outer size changes by what the client lacks or has too much. Contents of 400 x
    // 300 in a client of 500 x 250 give -100 and 50, or -100 and 0 when it may just shrink.
    CSize difference = m_totalDev - client.Size();
    if (shrinkOnly)
        difference = CSize(std::min<int>(difference.cx, 0), std::min<int>(difference.cy, 0));
    if (difference != CSize())
        frame->SetWindowPos(nullptr, 0, 0, outer.Width() + difference.cx, outer.Height() + difference.cy,
                            SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}
