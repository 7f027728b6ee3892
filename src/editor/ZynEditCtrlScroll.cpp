// Where text and scroll bars lie, and scrolling.

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "core/ZynCommonTools.h"
#include "editor/ZynEditCtrl.h"
#include "menus/ZynPopupMenu.h"

// Decides where the text rectangle and the two scroll bars lie, and turns scroll bar, wheel,
// gesture and size messages into a new first line or column. Layout runs through RecalcLayout,
// which has PositionScrollBars cut the bars off the client area, then corrects the scroll position
// and hands range, page and position to the bars. Scrolling runs from the message handlers through
// Scroll, which has ScrollText set the clamped position and then moves or repaints what is seen.
// Both paths count in whole lines and columns and do nothing useful until line height and
// character width are known.
int CZynEditCtrl::GetPageLines() const
{
    return m_nLineHeight > 0 ? std::max(1, m_rectText.Height() / m_nLineHeight) : 1;
}

// Largest allowed position, in lines or columns. With 100 lines and a page of 20 it is 80, or 99
// when pages may reach beyond the end. Horizontally one column is added: a longest line of 100 in
// a width of 80 columns gives 21.
int CZynEditCtrl::GetMaxScrollPos(int bar) const
{
    if (bar == HorzBar)
        return m_nWidthOfW > 0 ? std::max(0, m_nLongestLine + 1 - m_rectText.Width() / m_nWidthOfW) : 0;
    // The last line may go up to the top, when pages reach beyond it.
    return std::max(0, m_nVisibleLineTotal - (m_bPageExtension ? 1 : GetPageLines()));
}

void CZynEditCtrl::RecalcLayout()
{
    if (!m_hWnd || m_nLineHeight == 0 || m_nWidthOfW == 0)
        return;
    // The longest line must be known before PositionScrollBars decides on the horizontal bar and
    // GetMaxScrollPos takes its range from it.
    if (m_bLongestLineDirty)
        UpdateMaxLineLength();
    const int lines = GetLineCount(TRUE);
    if (std::exchange(m_nVisibleLineTotal, lines) != lines && m_bColumnSelection && !m_bDragging)
        RemoveSelection(); // it lies at points, where other text may stand now
    CRect rect;
    GetClientRect(&rect);
    PositionScrollBars(rect);
    // The margins lie left of the text, so the text rectangle starts after them, but not beyond
    // its own right edge in a very narrow window.
    rect.left = std::min(rect.right, rect.left + LONG(GetLeftMarginsWidth()));
    if (std::exchange(m_rectText, rect) != rect)
        Invalidate(FALSE); // scroll bars leave a corner behind that is nobody's

    SCROLLINFO si{sizeof(SCROLLINFO), SIF_RANGE | SIF_PAGE | SIF_POS};
    if (m_wndVertBar.GetSafeHwnd()) {
        // The offset in the text is the anchor, not the line number: after an edit or a change of
        // visible lines the number is found anew from it, so the same text stays at the top.
        m_nFirstVisibleLine = OffsetToLine(m_nFirstVisibleOffset, TRUE);
        if (m_nFirstVisibleLine > GetMaxScrollPos(VertBar)) {
            SetFirstVisibleLine(GetMaxScrollPos(VertBar));
            Invalidate(FALSE);
        }
        si.nPage = UINT(GetPageLines());
        // Windows lets the thumb go to nMax - nPage + 1 only, so the page is added to the range.
        // With a maximum position of 80 and a page of 20, nMax is 99 and the thumb stops at 80.
        si.nMax = GetMaxScrollPos(VertBar) + int(si.nPage) - 1;
        si.nPos = m_nFirstVisibleLine;
        m_wndVertBar.SetScrollInfo(&si, TRUE);
    }
    if (m_wndHorzBar.GetSafeHwnd()) {
        if (m_nHorzScroll > GetMaxScrollPos(HorzBar)) {
            m_nHorzScroll = GetMaxScrollPos(HorzBar);
            Invalidate(FALSE);
        }
        si.nPage = UINT(std::max(1, m_rectText.Width() / m_nWidthOfW));
        si.nMax = GetMaxScrollPos(HorzBar) + int(si.nPage) - 1;
        si.nPos = m_nHorzScroll;
        m_wndHorzBar.SetScrollInfo(&si, TRUE);
    }
}

// Shrinks clientRect to what the bars leave over. A bar that isn't needed gets an empty rectangle.
// m_nLineHeight and m_nWidthOfW must not be zero, which RecalcLayout checks before the call.
void CZynEditCtrl::PositionScrollBars(CRect& clientRect)
{
    const int barWidth = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    const int barHeight = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYHSCROLL);
    const auto needsVert = [&](int height) {
        if (m_splitBoxes.HasSplitBox(TRUE))
            return true;
        return m_bPageExtension ? m_nVisibleLineTotal > 1 || !m_text.IsEmpty()
                                : m_nVisibleLineTotal > height / m_nLineHeight;
    };
    bool vert = needsVert(clientRect.Height());
    const int textWidth = clientRect.Width() - GetLeftMarginsWidth() - (vert ? barWidth : 0);
    const bool horz =
        m_bHorzScrollBar && (m_splitBoxes.HasSplitBox(FALSE) || m_nLongestLine > std::max(0, textWidth) / m_nWidthOfW);
    // Each bar takes room from the other. Ten lines of height 20 fit into 200 pixels, but when a
    // horizontal bar takes 17 of these, only 9 fit and the vertical bar is needed after all.
    vert = vert || (horz && needsVert(clientRect.Height() - barHeight));

    const CRect allRect = clientRect;
    if (vert)
        clientRect.right = std::max(clientRect.left, clientRect.right - barWidth);
    if (horz)
        clientRect.bottom = std::max(clientRect.top, clientRect.bottom - barHeight);
    const CRect emptyRect(0, 0, 0, 0);
    CRect vertRect = vert ? CRect(clientRect.right, allRect.top, allRect.right, clientRect.bottom) : emptyRect;
    CRect horzRect = horz ? CRect(allRect.left, clientRect.bottom, clientRect.right, allRect.bottom) : emptyRect;
    // The split boxes come before Place, because CalcSplitBox is given the same rectangles that
    // the bars are then placed in.
    m_splitBoxes.CalcSplitBox(TRUE, vertRect);
    m_splitBoxes.CalcSplitBox(FALSE, horzRect);
    m_wndVertBar.Place(vertRect);
    m_wndHorzBar.Place(horzRect);
}

// The order counts: the text rectangle depends on the margins, and the caret is placed by the text
// rectangle.
void CZynEditCtrl::RefreshLayout()
{
    if (!m_hWnd)
        return;
    RecalcMarginWidth();
    RecalcLayout();
    PlaceCaret();
    Invalidate(FALSE);
}

void CZynEditCtrl::SetFirstVisibleLine(int line)
{
    m_nFirstVisibleLine = std::max(0, line);
    m_nFirstVisibleOffset = LineToOffset(m_nFirstVisibleLine, TRUE);
    // A line number past the end has no offset, so the view falls back to the line in which the
    // text ends. Line and offset are set together to keep them in step.
    if (m_nFirstVisibleOffset == -1) {
        m_nFirstVisibleOffset = GetLineStart(m_text.GetLength(), TRUE);
        m_nFirstVisibleLine = OffsetToLine(m_nFirstVisibleOffset, TRUE);
    }
}

// Changes the position and the thumb but paints nothing, and works without a window. FALSE means
// that nothing moved, be it for an unknown code or because the end was reached already.
BOOL CZynEditCtrl::ScrollText(int bar, UINT sbCode, int pos)
{
    if (m_nLineHeight == 0 || m_nWidthOfW == 0 || bar == NoBar)
        return FALSE;
    const int now = bar == VertBar ? m_nFirstVisibleLine : m_nHorzScroll;
    const int page = bar == VertBar ? GetPageLines() : m_rectText.Width() / m_nWidthOfW;
    int fresh = now;
    switch (sbCode) {
    case SB_LINEUP: fresh = now - 1; break;
    case SB_LINEDOWN: fresh = now + 1; break;
    // One line of the old page stays in view for orientation: a page of 20 moves by 19. A page of
    // a single line still moves by 1.
    case SB_PAGEUP: fresh = now - std::max(1, page - 1); break;
    case SB_PAGEDOWN: fresh = now + std::max(1, page - 1); break;
    case SB_THUMBPOSITION:
    case SB_THUMBTRACK: fresh = pos; break;
    case SB_TOP: fresh = 0; break;
    case SB_BOTTOM: fresh = GetMaxScrollPos(bar); break;
    default: return FALSE;
    }
    fresh = std::clamp(fresh, 0, GetMaxScrollPos(bar));
    if (fresh == now)
        return FALSE;
    if (bar == VertBar)
        SetFirstVisibleLine(fresh);
    else
        m_nHorzScroll = fresh;
    CZynScrollBar& wndBar = bar == VertBar ? m_wndVertBar : m_wndHorzBar;
    if (wndBar.GetSafeHwnd())
        wndBar.SetScrollPos(fresh, TRUE);
    return TRUE;
}

BOOL CZynEditCtrl::Scroll(int bar, UINT sbCode, int pos, BOOL redraw)
{
    const int oldLine = m_nFirstVisibleLine;
    if (!ScrollText(bar, sbCode, pos))
        return FALSE;
    if (!m_hWnd)
        return TRUE;
    ClearHotOutlineButton();
    if (m_pToolTip && m_pToolTip->GetSafeHwnd())
        m_pToolTip->Pop();
    const int delta = (oldLine - m_nFirstVisibleLine) * m_nLineHeight;
    // What is seen can be moved when it is up to date.
    if (redraw && bar == VertBar && std::abs(delta) < m_rectText.Height() && !GetUpdateRect(nullptr)) {
        CRect rect = m_rectText;
        rect.left = 0;
        // Rectangles remembered from the last painting have to move with the pixels, as
        // ScrollWindow has only the uncovered strip painted again. Error words that leave the view
        // are dropped.
        m_rectCurrentLine.OffsetRect(0, delta);
        std::erase_if(m_errorWords, [&](CZynEditErrorWord& word) {
            word.m_rect.OffsetRect(0, delta);
            return !CRect().IntersectRect(&word.m_rect, &rect);
        });
        ScrollWindow(0, delta, &rect, &rect);
    } else {
        Invalidate(FALSE);
    }
    UpdateCaretPos();
    UpdateCurrentLineRect(TRUE);
    return TRUE;
}

void CZynEditCtrl::OnVScroll(UINT sbCode, UINT pos, CScrollBar*)
{
    SCROLLINFO si{sizeof(SCROLLINFO), SIF_TRACKPOS};
    const bool thumb = sbCode == SB_THUMBTRACK || sbCode == SB_THUMBPOSITION;
    if (thumb && m_wndVertBar.GetScrollInfo(&si, SIF_TRACKPOS)) // the message has 16 bits only
        pos = UINT(si.nTrackPos);
    Scroll(VertBar, sbCode, int(pos), TRUE);
}

void CZynEditCtrl::OnHScroll(UINT sbCode, UINT pos, CScrollBar*)
{
    SCROLLINFO si{sizeof(SCROLLINFO), SIF_TRACKPOS};
    const bool thumb = sbCode == SB_THUMBTRACK || sbCode == SB_THUMBPOSITION;
    if (thumb && m_wndHorzBar.GetScrollInfo(&si, SIF_TRACKPOS))
        pos = UINT(si.nTrackPos);
    Scroll(HorzBar, sbCode, int(pos), TRUE);
}

BOOL CZynEditCtrl::OnMouseWheel(UINT flags, short zDelta, CPoint)
{
    if (CZynPopupMenu::GetActiveMenu())
        return TRUE;
    if (IsIntelliSenseOpen())
        return ForwardWheelToIntelliSense(flags, zDelta);
    if ((flags & MK_CONTROL) && m_bWheelZoom) {
        SetScale(m_dblScale + (zDelta > 0 ? 0.1 : -0.1), TRUE);
        return TRUE;
    }
    // The target may lie outside the range, since ScrollText clamps it. The wheel direction is put
    // in by the sign: a negative delta goes towards the end of the text.
    int lines = std::max(1, std::abs(CZynCommonTools::NormalizeWheelDelta(int(zDelta), TRUE))) *
                std::max(1, m_nWheelLines) * CZynCommonTools::GetWheelScrollAmount();
    if (m_nWheelAltLines > 1 && ::GetAsyncKeyState(VK_MENU) < 0)
        lines *= m_nWheelAltLines;
    return Scroll(VertBar, SB_THUMBTRACK, m_nFirstVisibleLine + (zDelta < 0 ? lines : -lines), TRUE);
}

void CZynEditCtrl::OnSize(UINT type, int cx, int cy)
{
    CWnd::OnSize(type, cx, cy);
    RecalcLayout();
    PlaceCaret();
    if (m_pToolTip && m_pToolTip->GetSafeHwnd()) {
        CRect clientRect;
        GetClientRect(&clientRect);
        m_pToolTip->SetToolRect(this, 1, &clientRect);
    }
    Invalidate(FALSE);
}

BOOL CZynEditCtrl::OnGestureZoom(const CPoint&, double zoomFactor)
{
    if (CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu())
        menu->SendMessage(WM_CLOSE);
    else if (m_bWheelZoom)
        SetScale(m_dblScale * zoomFactor, TRUE);
    return TRUE;
}

// Moves along one axis only, the one with more steps, where a tie goes to the horizontal. A pan up
// by 63 pixels at a line height of 20 is 3.15 and thus 3 lines.
BOOL CZynEditCtrl::OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize)
{
    if (m_nLineHeight == 0)
        return FALSE;
    const int lines = int(std::lround(double(fromPoint.y - toPoint.y) / m_nLineHeight));
    const int columns = int(std::lround(double(fromPoint.x - toPoint.x) / m_nMaxCharWidth));
    const int bar = std::abs(lines) > std::abs(columns) ? VertBar : HorzBar;
    const int wanted = bar == VertBar ? m_nFirstVisibleLine + lines : m_nHorzScroll + columns;
    // What goes past either end is reported back in pixels. Three lines above the start give a
    // rest of -3, and so an overpan of three line heights downwards.
    const int rest = wanted - std::clamp(wanted, 0, GetMaxScrollPos(bar));
    (bar == VertBar ? overPanSize.cy : overPanSize.cx) = -rest * (bar == VertBar ? m_nLineHeight : m_nMaxCharWidth);
    Scroll(bar, SB_THUMBPOSITION, wanted, TRUE);
    return TRUE;
}
