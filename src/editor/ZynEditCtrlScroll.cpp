// Where text and scroll bars lie, and scrolling.

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "core/ZynCommonTools.h"
#include "editor/ZynEditCtrl.h"
#include "menus/ZynPopupMenu.h"

int CZynEditCtrl::GetPageLines() const
{
    return m_nLineHeight > 0 ? std::max(1, m_rectText.Height() / m_nLineHeight) : 1;
}

int CZynEditCtrl::GetMaxScrollPos(int nBar) const
{
    if (nBar == HorzBar)
        return m_nWidthOfW > 0 ? std::max(0, m_nLongestLine + 1 - m_rectText.Width() / m_nWidthOfW) : 0;
    // The last line may go up to the top, when pages reach beyond it.
    return std::max(0, m_nVisibleLineTotal - (m_bPageExtension ? 1 : GetPageLines()));
}

void CZynEditCtrl::RecalcLayout()
{
    if (!m_hWnd || m_nLineHeight == 0 || m_nWidthOfW == 0)
        return;
    if (m_bLongestLineDirty)
        UpdateMaxLineLength();
    m_nVisibleLineTotal = GetLineCount(TRUE);
    CRect rect;
    GetClientRect(&rect);
    PositionScrollBars(rect);
    rect.left = std::min(rect.right, rect.left + LONG(GetLeftMarginsWidth()));
    m_rectText = rect;

    SCROLLINFO si{sizeof(SCROLLINFO), SIF_RANGE | SIF_PAGE | SIF_POS};
    if (m_wndVertBar.GetSafeHwnd()) {
        m_nFirstVisibleLine = OffsetToLine(m_nFirstVisibleOffset, TRUE);
        if (m_nFirstVisibleLine > GetMaxScrollPos(VertBar)) {
            SetFirstVisibleLine(GetMaxScrollPos(VertBar));
            Invalidate(FALSE);
        }
        si.nPage = UINT(GetPageLines());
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

static void Place(CWnd& wndBar, const CRect& rect)
{
    if (!wndBar.GetSafeHwnd())
        return;
    CRect rectNow;
    wndBar.GetWindowRect(&rectNow);
    wndBar.GetParent()->ScreenToClient(&rectNow);
    if (rectNow != rect)
        wndBar.SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                            SWP_NOACTIVATE | SWP_NOZORDER | SWP_NOCOPYBITS);
}

void CZynEditCtrl::PositionScrollBars(CRect& rectClient)
{
    const int nBarWidth = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    const int nBarHeight = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYHSCROLL);
    const auto needsVert = [&](int nHeight) {
        return m_bPageExtension ? m_nVisibleLineTotal > 1 || !m_text.IsEmpty()
                                : m_nVisibleLineTotal > nHeight / m_nLineHeight;
    };
    bool bVert = needsVert(rectClient.Height());
    const int nTextWidth = rectClient.Width() - GetLeftMarginsWidth() - (bVert ? nBarWidth : 0);
    const bool bHorz = m_bHorzScrollBar && m_nLongestLine > std::max(0, nTextWidth) / m_nWidthOfW;
    bVert = bVert || (bHorz && needsVert(rectClient.Height() - nBarHeight));

    const CRect rectAll = rectClient;
    if (bVert)
        rectClient.right = std::max(rectClient.left, rectClient.right - nBarWidth);
    if (bHorz)
        rectClient.bottom = std::max(rectClient.top, rectClient.bottom - nBarHeight);
    const CRect rectEmpty(0, 0, 0, 0);
    Place(m_wndVertBar, bVert ? CRect(rectClient.right, rectAll.top, rectAll.right, rectClient.bottom) : rectEmpty);
    Place(m_wndHorzBar, bHorz ? CRect(rectAll.left, rectClient.bottom, rectClient.right, rectAll.bottom) : rectEmpty);
}

void CZynEditCtrl::RefreshLayout()
{
    if (!m_hWnd)
        return;
    RecalcMarginWidth();
    RecalcLayout();
    SetCaret(m_nCaret, FALSE, FALSE, FALSE);
    Invalidate(FALSE);
}

void CZynEditCtrl::SetFirstVisibleLine(int nLine)
{
    m_nFirstVisibleLine = std::max(0, nLine);
    m_nFirstVisibleOffset = LineToOffset(m_nFirstVisibleLine, TRUE);
    if (m_nFirstVisibleOffset == -1) {
        m_nFirstVisibleOffset = GetLineStart(m_text.GetLength(), TRUE);
        m_nFirstVisibleLine = OffsetToLine(m_nFirstVisibleOffset, TRUE);
    }
}

BOOL CZynEditCtrl::ScrollText(int nBar, UINT nSBCode, int nPos)
{
    if (m_nLineHeight == 0 || m_nWidthOfW == 0 || nBar == NoBar)
        return FALSE;
    const int nNow = nBar == VertBar ? m_nFirstVisibleLine : m_nHorzScroll;
    const int nPage = nBar == VertBar ? GetPageLines() : m_rectText.Width() / m_nWidthOfW;
    int nNew = nNow;
    switch (nSBCode) {
    case SB_LINEUP: nNew = nNow - 1; break;
    case SB_LINEDOWN: nNew = nNow + 1; break;
    case SB_PAGEUP: nNew = nNow - std::max(1, nPage - 1); break;
    case SB_PAGEDOWN: nNew = nNow + std::max(1, nPage - 1); break;
    case SB_THUMBPOSITION:
    case SB_THUMBTRACK: nNew = nPos; break;
    case SB_TOP: nNew = 0; break;
    case SB_BOTTOM: nNew = GetMaxScrollPos(nBar); break;
    default: return FALSE;
    }
    nNew = std::clamp(nNew, 0, GetMaxScrollPos(nBar));
    if (nNew == nNow)
        return FALSE;
    if (nBar == VertBar)
        SetFirstVisibleLine(nNew);
    else
        m_nHorzScroll = nNew;
    CZynScrollBar& wndBar = nBar == VertBar ? m_wndVertBar : m_wndHorzBar;
    if (wndBar.GetSafeHwnd())
        wndBar.SetScrollPos(nNew, TRUE);
    return TRUE;
}

BOOL CZynEditCtrl::Scroll(int nBar, UINT nSBCode, int nPos, BOOL bRedraw)
{
    const int nOldLine = m_nFirstVisibleLine;
    if (!ScrollText(nBar, nSBCode, nPos))
        return FALSE;
    if (!m_hWnd)
        return TRUE;
    ClearHotOutlineButton(FALSE);
    if (m_pToolTip && m_pToolTip->GetSafeHwnd())
        m_pToolTip->Pop();
    const int nDelta = (nOldLine - m_nFirstVisibleLine) * m_nLineHeight;
    // What is seen can be moved when it is up to date.
    if (bRedraw && nBar == VertBar && std::abs(nDelta) < m_rectText.Height() && !GetUpdateRect(nullptr)) {
        CRect rect = m_rectText;
        rect.left = 0;
        m_rectCurrentLine.OffsetRect(0, nDelta);
        ScrollWindow(0, nDelta, &rect, &rect);
    } else {
        Invalidate(FALSE);
    }
    UpdateCaretPos();
    UpdateCurrentLineRect(TRUE);
    return TRUE;
}

void CZynEditCtrl::OnVScroll(UINT nSBCode, UINT nPos, CScrollBar*)
{
    SCROLLINFO si{sizeof(SCROLLINFO), SIF_TRACKPOS};
    const bool bThumb = nSBCode == SB_THUMBTRACK || nSBCode == SB_THUMBPOSITION;
    if (bThumb && m_wndVertBar.GetScrollInfo(&si, SIF_TRACKPOS)) // the message has 16 bits only
        nPos = UINT(si.nTrackPos);
    Scroll(VertBar, nSBCode, int(nPos), TRUE);
}

void CZynEditCtrl::OnHScroll(UINT nSBCode, UINT nPos, CScrollBar*)
{
    SCROLLINFO si{sizeof(SCROLLINFO), SIF_TRACKPOS};
    const bool bThumb = nSBCode == SB_THUMBTRACK || nSBCode == SB_THUMBPOSITION;
    if (bThumb && m_wndHorzBar.GetScrollInfo(&si, SIF_TRACKPOS))
        nPos = UINT(si.nTrackPos);
    Scroll(HorzBar, nSBCode, int(nPos), TRUE);
}

BOOL CZynEditCtrl::OnMouseWheel(UINT nFlags, short zDelta, CPoint)
{
    if (CZynPopupMenu::GetActiveMenu())
        return TRUE;
    if (IsIntelliSenseOpen())
        return ForwardWheelToIntelliSense(nFlags, zDelta);
    if ((nFlags & MK_CONTROL) && m_bWheelZoom) {
        SetScale(m_dblScale + (zDelta > 0 ? 0.1 : -0.1), TRUE);
        return TRUE;
    }
    int nLines = std::max(1, std::abs(CZynCommonTools::NormalizeWheelDelta(int(zDelta), TRUE))) *
                 std::max(1, m_nWheelLines) * CZynCommonTools::GetWheelScrollAmount();
    if (m_nWheelAltLines > 1 && ::GetAsyncKeyState(VK_MENU) < 0)
        nLines *= m_nWheelAltLines;
    return Scroll(VertBar, SB_THUMBTRACK, m_nFirstVisibleLine + (zDelta < 0 ? nLines : -nLines), TRUE);
}

void CZynEditCtrl::OnSize(UINT nType, int cx, int cy)
{
    CWnd::OnSize(nType, cx, cy);
    RecalcLayout();
    SetCaret(m_nCaret, FALSE, FALSE, FALSE);
    if (m_pToolTip && m_pToolTip->GetSafeHwnd()) {
        CRect rectClient;
        GetClientRect(&rectClient);
        m_pToolTip->SetToolRect(this, 1, &rectClient);
    }
    Invalidate(FALSE);
}

BOOL CZynEditCtrl::OnGestureZoom(const CPoint&, double dblZoomFactor)
{
    if (CZynPopupMenu* pMenu = CZynPopupMenu::GetActiveMenu())
        pMenu->SendMessage(WM_CLOSE);
    else if (m_bWheelZoom)
        SetScale(m_dblScale * dblZoomFactor, TRUE);
    return TRUE;
}

BOOL CZynEditCtrl::OnGesturePan(const CPoint& ptFrom, const CPoint& ptTo, CSize& sizeOverPan)
{
    if (m_nLineHeight == 0)
        return FALSE;
    const int nLines = int(std::lround(double(ptFrom.y - ptTo.y) / m_nLineHeight));
    const int nColumns = int(std::lround(double(ptFrom.x - ptTo.x) / m_nMaxCharWidth));
    const int nBar = std::abs(nLines) > std::abs(nColumns) ? VertBar : HorzBar;
    const int nWanted = nBar == VertBar ? m_nFirstVisibleLine + nLines : m_nHorzScroll + nColumns;
    const int nRest = nWanted - std::clamp(nWanted, 0, GetMaxScrollPos(nBar));
    (nBar == VertBar ? sizeOverPan.cy : sizeOverPan.cx) = -nRest * (nBar == VertBar ? m_nLineHeight : m_nMaxCharWidth);
    Scroll(nBar, SB_THUMBPOSITION, nWanted, TRUE);
    return TRUE;
}
