#include "dialogs/ZynScrollDialog.h"

#include <algorithm>

#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynScrollDialog, CZynDialog)

BEGIN_MESSAGE_MAP(CZynScrollDialog, CZynDialog)
ON_WM_SIZE()
ON_WM_HSCROLL()
ON_WM_VSCROLL()
ON_WM_MOUSEWHEEL()
ON_REGISTERED_MESSAGE(ZYLM_SCROLLONCHANGEFOCUS, &CZynScrollDialog::OnScrollOnChangeFocus)
ON_MESSAGE(WM_DPICHANGED, &CZynScrollDialog::OnDpiChanged)
END_MESSAGE_MAP()

LRESULT CZynScrollDialog::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    return m_Support.Handle(message, wParam, lParam, [this](UINT message, WPARAM wParam, LPARAM lParam) {
        BOOL bHandled = FALSE;
        const LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &bHandled);
        return bHandled ? result : CDialog::WindowProc(message, wParam, lParam);
    });
}

BOOL CZynScrollDialog::ScrollBars::OnFillScrollBarArea(CDC* pDC, CRect rect, BOOL, COLORREF* pclrThumb)
{
    if (!m_dialog.m_Support.IsThemedLook())
        return FALSE;
    if (pclrThumb)
        *pclrThumb = CZynVisualManager::GetInstance()->GetDialogTextColor(&m_dialog);
    return m_dialog.FillBackground(pDC, rect);
}

BOOL CZynScrollDialog::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    m_ScrollBars.ReadStyles();
    GetContentSize(m_sizeContent);
    m_Support.ConfigureGestures(TRUE);
    UpdateScrollBars();
    return TRUE;
}

void CZynScrollDialog::SetContentSize(CSize size)
{
    m_sizeContent = size;
    UpdateScrollBars();
}

void CZynScrollDialog::UpdateScrollBars()
{
    CRect client;
    GetClientRect(client);
    m_sizeRange = CSize(std::max<int>(0, m_sizeContent.cx - client.Width()),
                        std::max<int>(0, m_sizeContent.cy - client.Height()));
    const CPoint point(std::clamp<int>(m_ptScroll.x, 0, m_sizeRange.cx),
                       std::clamp<int>(m_ptScroll.y, 0, m_sizeRange.cy));
    const DWORD dwStyles = m_ScrollBars.GetScrollStyles();
    SCROLLINFO si{sizeof si, SIF_RANGE | SIF_PAGE | SIF_POS | SIF_DISABLENOSCROLL, 0, 0, 0, 0, 0};
    if (dwStyles & WS_HSCROLL) {
        si.nMax = m_sizeRange.cx ? m_sizeContent.cx : 0;
        si.nPage = UINT(client.Width());
        si.nPos = point.x;
        SetScrollInfo(SB_HORZ, &si);
    }
    if (dwStyles & WS_VSCROLL) {
        si.nMax = m_sizeRange.cy ? m_sizeContent.cy : 0;
        si.nPage = UINT(client.Height());
        si.nPos = point.y;
        SetScrollInfo(SB_VERT, &si);
    }
    ScrollTo(point);
}

void CZynScrollDialog::ScrollTo(CPoint point)
{
    point.x = std::clamp<int>(point.x, 0, m_sizeRange.cx);
    point.y = std::clamp<int>(point.y, 0, m_sizeRange.cy);
    const CSize delta = point - m_ptScroll;
    if (delta == CSize(0, 0))
        return;
    m_ptScroll = point;
    if (delta.cx)
        SetScrollPos(SB_HORZ, point.x);
    if (delta.cy)
        SetScrollPos(SB_VERT, point.y);
    if (HasFooterArea())
        SetFooterArea(GetFooterArea() - delta, FALSE);
    ScrollWindow(-delta.cx, -delta.cy);
}

int CZynScrollDialog::GetStep(UINT nCode, int nPos, int nNow, int nRange) const
{
    const int nLine = std::max(1, nRange / 10);
    switch (nCode) {
    case SB_LINEUP: return -nLine;
    case SB_LINEDOWN: return nLine;
    case SB_PAGEUP: return -nRange;
    case SB_PAGEDOWN: return nRange;
    case SB_THUMBPOSITION:
    case SB_THUMBTRACK: return nPos - nNow;
    default: return 0;
    }
}

void CZynScrollDialog::OnHScroll(UINT nSBCode, UINT nPos, CScrollBar* pScrollBar)
{
    if (!pScrollBar)
        ScrollTo(m_ptScroll + CSize(GetStep(nSBCode, int(nPos), m_ptScroll.x, m_sizeRange.cx), 0));
    CZynDialog::OnHScroll(nSBCode, nPos, pScrollBar);
}

void CZynScrollDialog::OnVScroll(UINT nSBCode, UINT nPos, CScrollBar* pScrollBar)
{
    if (!pScrollBar)
        ScrollTo(m_ptScroll + CSize(0, GetStep(nSBCode, int(nPos), m_ptScroll.y, m_sizeRange.cy)));
    else
        CZynDialog::OnVScroll(nSBCode, nPos, pScrollBar);
}

BOOL CZynScrollDialog::OnMouseWheel(UINT nFlags, short zDelta, CPoint)
{
    if (nFlags & (MK_SHIFT | MK_CONTROL))
        return FALSE;
    const BOOL bVert = m_sizeRange.cy > 0;
    UINT nLines = 3;
    ::SystemParametersInfoW(SPI_GETWHEELSCROLLLINES, 0, &nLines, 0);
    const int nRange = bVert ? m_sizeRange.cy : m_sizeRange.cx;
    const int nSteps = std::max(1, std::abs(zDelta) * int(std::min(nLines, 100u)) / WHEEL_DELTA);
    const int nDelta = nSteps * std::max(1, nRange / 10) * (zDelta > 0 ? -1 : 1);
    ScrollTo(m_ptScroll + (bVert ? CSize(0, nDelta) : CSize(nDelta, 0)));
    return TRUE;
}

BOOL CZynScrollDialog::PreTranslateMessage(MSG* pMsg)
{
    if (m_bScrollToFocus && pMsg->message == WM_KEYDOWN &&
        (pMsg->wParam == VK_TAB || pMsg->wParam == VK_UP || pMsg->wParam == VK_DOWN))
        PostMessage(ZYLM_SCROLLONCHANGEFOCUS);
    return CZynDialog::PreTranslateMessage(pMsg);
}

LRESULT CZynScrollDialog::OnScrollOnChangeFocus(WPARAM, LPARAM)
{
    ScrollTo(m_ptScroll + m_Support.GetFocusScrollOffset());
    return 0;
}

void CZynScrollDialog::OnSize(UINT nType, int cx, int cy)
{
    CZynDialog::OnSize(nType, cx, cy);
    if (nType != SIZE_MINIMIZED && m_sizeContent != CSize(0, 0))
        UpdateScrollBars();
}

LRESULT CZynScrollDialog::OnDpiChanged(WPARAM, LPARAM)
{
    ScrollTo(CPoint(0, 0));
    const LRESULT result = Default();
    CSize size(0, 0);
    GetContentSize(size);
    if (size != CSize(0, 0))
        SetContentSize(size);
    return result;
}

BOOL CZynScrollDialog::RestorePlacement(const WINDOWPLACEMENT* pPlacement)
{
    if (!m_hWnd)
        return FALSE;
    if (pPlacement->showCmd != SW_SHOWNORMAL)
        return SetWindowPlacement(pPlacement);
    const CRect rect(pPlacement->rcNormalPosition);
    return SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOOWNERZORDER);
}
