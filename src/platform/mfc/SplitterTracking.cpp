// The bars of splitters: how they look, and how the user moves them.
#include "platform/mfc/State.h"

// Paints the bars, frames and split boxes of a splitter window and turns dragging, double clicks
// and arrow keys into resized, added or closed panes. Hit codes tie the two halves together:
// HitTest turns a client point into a code, and GetHitRect turns a code back into a rectangle. A
// drag runs from StartTracking through MoveTracker to StopTracking, which share m_htTrack, the
// tracker rectangles and m_ptTrackOffset. Until StopTracking accepts, only inverted stripes move
// and the row and column sizes stay as they were. The range tests need row bar codes below column
// bar codes, and those below intersections.
BEGIN_MESSAGE_MAP(CSplitterWnd, CWnd)
ON_WM_NCCREATE()
ON_WM_SIZE()
ON_WM_PAINT()
ON_WM_SETCURSOR()
ON_WM_MOUSEMOVE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_LBUTTONUP()
ON_WM_KEYDOWN()
ON_WM_CANCELMODE()
ON_WM_HSCROLL()
ON_WM_VSCROLL()
END_MESSAGE_MAP()

// --- Pictures

void CSplitterWnd::OnDrawSplitter(CDC* dc, ESplitType type, const CRect& argRect)
{
    // Without a device context nothing is drawn: the rectangle is only invalidated, and a later
    // WM_PAINT brings the call back with a real one.
    if (!dc) {
        RedrawWindow(&argRect, nullptr, RDW_INVALIDATE | RDW_NOCHILDREN);
        return;
    }
    CRect rect = argRect;
    if (type == splitBorder) {
        dc->Draw3dRect(&rect, afxData.clrBtnShadow, afxData.clrBtnHilite);
        rect.DeflateRect(1, 1);
        dc->Draw3dRect(&rect, afxData.clrWindowFrame, afxData.clrBtnFace);
        return;
    }
    if (type == splitBox) {
        dc->Draw3dRect(&rect, afxData.clrBtnFace, afxData.clrWindowFrame);
        rect.DeflateRect(1, 1);
        dc->Draw3dRect(&rect, afxData.clrBtnHilite, afxData.clrBtnShadow);
        rect.DeflateRect(1, 1);
    }
    dc->FillSolidRect(&rect, afxData.clrBtnFace);
}

void CSplitterWnd::DrawAllSplitBars(CDC* dc, int insideWidth, int insideHeight)
{
    CRect rect;
    GetClientRect(&rect);
    // Sizes in the info arrays leave out the border, so the walk starts behind it. With border 2,
    // gap 7 and a first column of 100, the first bar covers 102 to 109 and the next pane starts at
    // 109.
    int x = m_cxBorder;
    for (int col = 0; col < m_nCols - 1; ++col) {
        x += m_pColInfo[size_t(col)].nCurSize;
        OnDrawSplitter(dc, splitBar, CRect(x, rect.top, x + m_cxSplitterGap, rect.bottom));
        x += m_cxSplitterGap;
    }
    int y = m_cyBorder;
    for (int row = 0; row < m_nRows - 1; ++row) {
        y += m_pRowInfo[size_t(row)].nCurSize;
        OnDrawSplitter(dc, splitBar, CRect(rect.left, y, rect.right, y + m_cySplitterGap));
        y += m_cySplitterGap;
    }
    // Frames come after the bars because each pane is inflated by the border, so its frame reaches
    // into the gaps and would be painted over otherwise.
    y = m_cyBorder;
    for (int row = 0; row < m_nRows; ++row) {
        int height = m_pRowInfo[size_t(row)].nCurSize;
        x = m_cxBorder;
        for (int col = 0; col < m_nCols; ++col) {
            int width = m_pColInfo[size_t(col)].nCurSize;
            CRect pane(x, y, x + width, y + height);
            pane.InflateRect(m_cxBorder, m_cyBorder);
            OnDrawSplitter(dc, splitBorder, pane);
            x += width + m_cxSplitterGap;
        }
        y += height + m_cySplitterGap;
    }
}

void CSplitterWnd::OnPaint()
{
    CPaintDC dc(this);
    CRect client, inside;
    GetClientRect(&client);
    // GetInsideRect gives the area handed to DrawAllSplitBars. The order below matters: the fill
    // covers the whole client area, so bars, frames and boxes must follow it.
    GetInsideRect(inside);
    // The corners between the scroll bars belong to nobody else.
    OnDrawSplitter(&dc, splitIntersection, client);
    DrawAllSplitBars(&dc, inside.right, inside.bottom);
    for (int box : {vSplitterBox, hSplitterBox}) {
        CRect rect;
        GetHitRect(box, rect);
        if (!rect.IsRectEmpty())
            OnDrawSplitter(&dc, splitBox, rect);
    }
}

// --- What lies under the mouse

int CSplitterWnd::BarPosition(const std::vector<CRowColInfo>& info, int, int index, int border, int gap) const
{
    // Adds the sizes up to and including index, with a gap between them but none after the last,
    // which gives the near edge of the bar behind that row or column. Border 2, gap 7 and sizes
    // 100 and 50 give 2 + 100 + 7 + 50 = 159 for index 1. The index isn't checked, so it must name
    // an existing entry.
    int position = border;
    for (int i = 0; i <= index; ++i)
        position += info[size_t(i)].nCurSize + (i < index ? gap : 0);
    return position;
}

void CSplitterWnd::GetHitRect(int ht, CRect& hitRect)
{
    CRect client;
    GetClientRect(&client);
    // A code that matches no branch, or a box that isn't shown, leaves the rectangle empty.
    // PtInRect then fails for every point, and OnPaint skips the box.
    hitRect.SetRectEmpty();
    bool isDynamic = GetStyle() & SPLS_DYNAMIC_SPLIT;
    if (ht == vSplitterBox) {
        // The box sits at the end of the scroll bar, so it needs that scroll bar and room for one
        // more row.
        if (isDynamic && m_bHasVScroll && m_nRows < m_nMaxRows)
            hitRect = CRect(client.right - afxData.cxVScroll, m_cyBorder, client.right, m_cyBorder + m_cySplitter);
    } else if (ht == hSplitterBox) {
        if (isDynamic && m_bHasHScroll && m_nCols < m_nMaxCols)
            hitRect = CRect(m_cxBorder, client.bottom - afxData.cyHScroll, m_cxBorder + m_cxSplitter, client.bottom);
    } else if (ht >= vSplitterBar1 && ht <= vSplitterBar15) {
        int y = BarPosition(m_pRowInfo, m_nRows, ht - vSplitterBar1, m_cyBorder, m_cySplitterGap);
        hitRect = CRect(client.left, y, client.right, y + m_cySplitterGap);
    } else if (ht >= hSplitterBar1 && ht <= hSplitterBar15) {
        int x = BarPosition(m_pColInfo, m_nCols, ht - hSplitterBar1, m_cxBorder, m_cxSplitterGap);
        hitRect = CRect(x, client.top, x + m_cxSplitterGap, client.bottom);
    } else if (ht >= splitterIntersection1) {
        // An intersection code holds row * 15 + column. An offset of 17 means row bar 1 and column
        // bar 2, and the place is where those two bars cross.
        CRect row, column;
        GetHitRect(vSplitterBar1 + (ht - splitterIntersection1) / 15, row);
        GetHitRect(hSplitterBar1 + (ht - splitterIntersection1) % 15, column);
        hitRect.IntersectRect(&row, &column);
    }
}

int CSplitterWnd::HitTest(CPoint pt) const
{
    auto* self = const_cast<CSplitterWnd*>(this);
    CRect rect;
    // Both directions are searched before deciding, since a point on a crossing lies in a row bar
    // and a column bar at once. Column indexes must stay below 15, or the packed code would run
    // into the next row.
    int row = -1, column = -1;
    for (int i = 0; i < m_nRows - 1; ++i) {
        self->GetHitRect(vSplitterBar1 + i, rect);
        if (rect.PtInRect(pt))
            row = i;
    }
    for (int i = 0; i < m_nCols - 1; ++i) {
        self->GetHitRect(hSplitterBar1 + i, rect);
        if (rect.PtInRect(pt))
            column = i;
    }
    if (row >= 0 && column >= 0)
        return splitterIntersection1 + row * 15 + column;
    if (row >= 0)
        return vSplitterBar1 + row;
    if (column >= 0)
        return hSplitterBar1 + column;
    for (int box : {vSplitterBox, hSplitterBox}) {
        self->GetHitRect(box, rect);
        if (rect.PtInRect(pt))
            return box;
    }
    return noHit;
}

void CSplitterWnd::SetSplitCursor(int ht)
{
    LPCTSTR name = IDC_ARROW;
    if (ht == vSplitterBox || (ht >= vSplitterBar1 && ht <= vSplitterBar15))
        name = IDC_SIZENS;
    else if (ht == hSplitterBox || (ht >= hSplitterBar1 && ht <= hSplitterBar15))
        name = IDC_SIZEWE;
    else if (ht == bothSplitterBox || ht >= splitterIntersection1)
        name = IDC_SIZEALL;
    ::SetCursor(::LoadCursorW(nullptr, name));
}

BOOL CSplitterWnd::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    // The cursor over the bars is set as the mouse moves.
    return hitTest == UINT(HTCLIENT) && window == this && !m_bTracking ? TRUE
                                                                       : CWnd::OnSetCursor(window, hitTest, message);
}

// --- Tracking: the new place of a bar is shown by an inverted stripe until the button is released.

void CSplitterWnd::OnInvertTracker(const CRect& rect)
{
    // It runs over the panes too.
    HDC dc = ::GetDCEx(m_hWnd, nullptr, DCX_CACHE | DCX_LOCKWINDOWUPDATE);
    // PATINVERT combines brush and screen by XOR, so a second call with the same rectangle removes
    // the stripe. Callers must therefore invert the old rectangle before they change it.
    HGDIOBJ old = ::SelectObject(dc, CDC::GetHalftoneBrush()->m_hObject);
    ::PatBlt(dc, rect.left, rect.top, rect.Width(), rect.Height(), PATINVERT);
    ::SelectObject(dc, old);
    ::ReleaseDC(m_hWnd, dc);
}

// Sets up the stripe for a hit code and draws it for the first time. m_rectTracker is the stripe
// that moves alone, or the horizontal one when m_bTracking2 is set; m_rectTracker2 is then the
// vertical one.
void CSplitterWnd::StartTracking(int ht)
{
    if (ht == noHit)
        return;
    GetInsideRect(m_rectLimit);
    m_bTracking2 = FALSE;
    m_ptTrackOffset = CPoint();
    if (ht == vSplitterBox) {
        // Starts at the first row's upper edge, where the box is.
        m_rectTracker = CRect(m_rectLimit.left, m_cyBorder, m_rectLimit.right, m_cyBorder + m_cySplitter);
        // Centres the stripe on the mouse: with a thickness of 7 its top runs 3 pixels above the
        // pointer.
        m_ptTrackOffset.y = -(m_cySplitter / 2);
    } else if (ht == hSplitterBox) {
        m_rectTracker = CRect(m_cxBorder, m_rectLimit.top, m_cxBorder + m_cxSplitter, m_rectLimit.bottom);
        m_ptTrackOffset.x = -(m_cxSplitter / 2);
    } else if (ht == bothSplitterBox) {
        m_bTracking2 = TRUE;
        CPoint center = m_rectLimit.CenterPoint();
        m_rectTracker = CRect(m_rectLimit.left, center.y, m_rectLimit.right, center.y + m_cySplitter);
        m_rectTracker2 = CRect(center.x, m_rectLimit.top, center.x + m_cxSplitter, m_rectLimit.bottom);
    } else if (ht >= splitterIntersection1) {
        m_bTracking2 = TRUE;
        GetHitRect(vSplitterBar1 + (ht - splitterIntersection1) / 15, m_rectTracker);
        GetHitRect(hSplitterBar1 + (ht - splitterIntersection1) % 15, m_rectTracker2);
    } else {
        GetHitRect(ht, m_rectTracker);
    }

    SetCapture();
    // The keyboard focus is needed for OnKeyDown to receive the arrow keys, Enter and Escape
    // during the drag.
    SetFocus();
    // Pending painting must be done before the first inversion. If a pane painted over the stripe
    // later, the next inversion would leave a mark instead of removing one.
    RedrawWindow(nullptr, nullptr, RDW_ALLCHILDREN | RDW_UPDATENOW);
    m_bTracking = TRUE;
    m_htTrack = ht;
    OnInvertTracker(m_rectTracker);
    if (m_bTracking2)
        OnInvertTracker(m_rectTracker2);
    SetSplitCursor(ht);
}

void CSplitterWnd::MoveTracker(CPoint point)
{
    // The point arrives with the offset already added, so it is the stripe's own edge that is kept
    // within the limits, not the mouse.
    point.x = std::clamp(int(point.x), int(m_rectLimit.left), int(m_rectLimit.right));
    point.y = std::clamp(int(point.y), int(m_rectLimit.top), int(m_rectLimit.bottom));
    // With two trackers the first one always moves vertically; the second follows x further down.
    bool rows =
        m_bTracking2 || m_htTrack == vSplitterBox || (m_htTrack >= vSplitterBar1 && m_htTrack <= vSplitterBar15);
    OnInvertTracker(m_rectTracker);
    if (rows)
        m_rectTracker.MoveToY(point.y);
    else
        m_rectTracker.MoveToX(point.x);
    OnInvertTracker(m_rectTracker);
    if (m_bTracking2) {
        OnInvertTracker(m_rectTracker2);
        m_rectTracker2.MoveToX(point.x);
        OnInvertTracker(m_rectTracker2);
    }
}

// A bar dragged to the edge closes a pane of a dynamic splitter.
void CSplitterWnd::TrackRowSize(int y, int row)
{
    CRowColInfo& info = m_pRowInfo[size_t(row)];
    const int bar = BarPosition(m_pRowInfo, m_nRows, row, m_cyBorder, m_cySplitterGap);
    // The bar begins where its row ends, so the distance it moved is the change in size. A row of
    // 100 with its bar at 102, dragged to 82, gets 100 + 82 - 102 = 80. Dragging past the row's
    // start gives 0.
    info.nIdealSize = std::max(info.nCurSize + y - bar, 0);
    if (!(GetStyle() & SPLS_DYNAMIC_SPLIT))
        return;
    if (info.nIdealSize < info.nMinSize) {
        // The row has become smaller than its minimum, so it is closed. Otherwise the next row is
        // checked: with sizes 100 and 50, an ideal size of 140 leaves it 10, and a minimum of 20
        // makes 150 < 160, so that one is closed.
        DeleteRow(row);
    } else if (info.nCurSize + m_pRowInfo[size_t(row + 1)].nCurSize <
               info.nIdealSize + m_pRowInfo[size_t(row + 1)].nMinSize) {
        DeleteRow(row + 1);
    }
}

// Works as TrackRowSize does, with x and widths. The column must have a right neighbour, which
// holds for every bar index.
void CSplitterWnd::TrackColumnSize(int x, int col)
{
    CRowColInfo& info = m_pColInfo[size_t(col)];
    const int bar = BarPosition(m_pColInfo, m_nCols, col, m_cxBorder, m_cxSplitterGap);
    info.nIdealSize = std::max(info.nCurSize + x - bar, 0);
    if (!(GetStyle() & SPLS_DYNAMIC_SPLIT))
        return;
    if (info.nIdealSize < info.nMinSize) {
        DeleteColumn(col);
    } else if (info.nCurSize + m_pColInfo[size_t(col + 1)].nCurSize <
               info.nIdealSize + m_pColInfo[size_t(col + 1)].nMinSize) {
        DeleteColumn(col + 1);
    }
}

// Ends a drag, and does nothing if none is under way, so callers needn't check first. With accept
// FALSE the stripes vanish and the panes keep their sizes.
void CSplitterWnd::StopTracking(BOOL accept)
{
    if (!m_bTracking)
        return;
    // Cleared before the capture is released, so that a nested call returns at the test above and
    // doesn't invert the stripes twice.
    m_bTracking = FALSE;
    if (::GetCapture() == m_hWnd)
        ::ReleaseCapture();
    // The stripes must go before any pane is moved, while the pixels beneath them are still those
    // they were drawn on.
    OnInvertTracker(m_rectTracker);
    if (m_bTracking2)
        OnInvertTracker(m_rectTracker2);
    // Takes the code and resets the member in one step; the choices below use the local copy.
    int hit = std::exchange(m_htTrack, int(noHit));

    CFrameWnd* frame = GetParentFrame();
    // Remembered before splitting or closing, which may destroy the view's window; hence the
    // IsWindow test at the end.
    HWND active = AfxGetSafeHwnd(frame ? frame->GetActiveView() : nullptr);
    if (accept) {
        if (hit == vSplitterBox) {
            SplitRow(m_rectTracker.top);
        } else if (hit == hSplitterBox) {
            SplitColumn(m_rectTracker.left);
        } else if (hit == bothSplitterBox) {
            SplitRow(m_rectTracker.top);
            SplitColumn(m_rectTracker2.left);
        } else {
            if (hit >= splitterIntersection1) {
                TrackRowSize(m_rectTracker.top, (hit - splitterIntersection1) / 15);
                TrackColumnSize(m_rectTracker2.left, (hit - splitterIntersection1) % 15);
            } else if (hit >= hSplitterBar1) {
                TrackColumnSize(m_rectTracker.left, hit - hSplitterBar1);
            } else {
                TrackRowSize(m_rectTracker.top, hit - vSplitterBar1);
            }
            // The tracking methods store ideal sizes and leave nCurSize alone, so a layout has to
            // follow, once for both directions.
            RecalcLayout();
        }
    }
    // The focus goes back to where it was, if that is still there.
    if (::IsWindow(active) && ::GetFocus() == m_hWnd)
        ::SetFocus(active);
}

void CSplitterWnd::OnMouseMove(UINT flags, CPoint pt)
{
    // If another window has taken the capture, the button's release may never arrive here, so the
    // drag is given up.
    if (m_bTracking && ::GetCapture() != m_hWnd)
        StopTracking(FALSE);
    if (m_bTracking)
        MoveTracker(pt + m_ptTrackOffset);
    else
        SetSplitCursor(HitTest(pt));
}

void CSplitterWnd::OnLButtonDown(UINT flags, CPoint pt)
{
    // A drag begun by DoKeyboardSplit is already running when the user clicks. The press is
    // ignored and the release accepts the position.
    if (m_bTracking)
        return;
    int hit = HitTest(pt);
    // Must come before the offsets below, because StartTracking resets them. A bar at 102 taken at
    // 105 gets -3, so a mouse at 125 puts it at 122. Boxes keep the centring offset set there.
    StartTracking(hit);
    // A bar stays under the mouse where it was taken.
    if (hit >= splitterIntersection1)
        m_ptTrackOffset = CPoint(m_rectTracker2.left - pt.x, m_rectTracker.top - pt.y);
    else if (hit >= vSplitterBar1)
        m_ptTrackOffset = CPoint(m_rectTracker.left - pt.x, m_rectTracker.top - pt.y);
}

void CSplitterWnd::OnLButtonUp(UINT flags, CPoint pt)
{
    StopTracking(TRUE);
}

void CSplitterWnd::OnLButtonDblClk(UINT flags, CPoint pt)
{
    // Tested before StopTracking, and the double click itself decides what happens, so a drag
    // still open is dropped without being accepted.
    int hit = HitTest(pt);
    StopTracking(FALSE);
    if (!(GetStyle() & SPLS_DYNAMIC_SPLIT))
        return;
    // A box splits in the middle, a bar joins what it parts.
    if (hit == vSplitterBox)
        SplitRow(m_pRowInfo[0].nCurSize / 2);
    else if (hit == hSplitterBox)
        SplitColumn(m_pColInfo[0].nCurSize / 2);
    else if (hit >= vSplitterBar1 && hit <= vSplitterBar15)
        DeleteRow(hit - vSplitterBar1 + 1);
    else if (hit >= hSplitterBar1 && hit <= hSplitterBar15)
        DeleteColumn(hit - hSplitterBar1 + 1);
    else if (hit >= splitterIntersection1) {
        // Bar n parts rows n and n + 1, and the later one is closed. Offset 17 closes row 17 / 15
        // + 1 = 2 and column 17 % 15 + 1 = 3.
        DeleteRow((hit - splitterIntersection1) / 15 + 1);
        DeleteColumn((hit - splitterIntersection1) % 15 + 1);
    }
}

void CSplitterWnd::OnCancelMode()
{
    // The drag ends first, while its state is intact; the default handling then releases any
    // capture left.
    StopTracking(FALSE);
    CWnd::OnCancelMode();
}

// Prefers moving existing bars to making new ones, and a crossing to a single bar. FALSE means
// there is neither a bar to move nor room to split.
BOOL CSplitterWnd::DoKeyboardSplit()
{
    int hit = noHit;
    if (m_nRows > 1 && m_nCols > 1)
        hit = splitterIntersection1;
    else if (m_nRows > 1)
        hit = vSplitterBar1;
    else if (m_nCols > 1)
        hit = hSplitterBar1;
    else if (m_nMaxRows > 1 && m_nMaxCols > 1)
        hit = bothSplitterBox;
    else if (m_nMaxRows > 1)
        hit = vSplitterBox;
    else if (m_nMaxCols > 1)
        hit = hSplitterBox;
    if (hit == noHit)
        return FALSE;
    StartTracking(hit);
    // The pointer is placed on the tracker because OnKeyDown steps from the cursor's position. For
    // two stripes it goes to the corner of their left and top edges, which with a zero offset
    // leaves both in place.
    CPoint point = m_bTracking2 ? CPoint(m_rectTracker2.left, m_rectTracker.top) : m_rectTracker.CenterPoint();
    ClientToScreen(&point);
    ::SetCursorPos(point.x, point.y);
    return TRUE;
}

void CSplitterWnd::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    if (!m_bTracking) {
        CWnd::OnKeyDown(character, repCnt, flags);
        return;
    }
    // Arrow keys move by 16 pixels, or by 1 while Ctrl is held, for which GetKeyState returns a
    // negative value.
    int step = ::GetKeyState(VK_CONTROL) < 0 ? 1 : 16;
    CPoint point;
    ::GetCursorPos(&point);
    switch (character) {
    case VK_ESCAPE: StopTracking(FALSE); return;
    case VK_RETURN: StopTracking(TRUE); return;
    case VK_LEFT: point.x -= step; break;
    case VK_RIGHT: point.x += step; break;
    case VK_UP: point.y -= step; break;
    case VK_DOWN: point.y += step; break;
    default: return;
    }
    ::SetCursorPos(point.x, point.y);
    // The cursor functions use screen coordinates, MoveTracker client ones. The offset is added as
    // in OnMouseMove, so keys and mouse place the stripe alike.
    ScreenToClient(&point);
    MoveTracker(point + m_ptTrackOffset);
}
