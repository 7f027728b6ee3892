#include "controls/ZynNcScrollBars.h"

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr DWORD scrollStyles = WS_HSCROLL | WS_VSCROLL;
constexpr DWORD sideStyles = WS_EX_LEFTSCROLLBAR | WS_EX_LAYOUTRTL;

CZynVisualManager& Theme()
{
    return *CZynVisualManager::GetInstance();
}

BOOL IsSameScrollInfo(const SCROLLINFO& a, const SCROLLINFO& b)
{
    return a.nMin == b.nMin && a.nMax == b.nMax && a.nPage == b.nPage && a.nPos == b.nPos && a.nTrackPos == b.nTrackPos;
}

}

CZynNcScrollBars::CZynNcScrollBars(CWnd* pOwner) : m_VertBar(TRUE, FALSE), m_HorzBar(TRUE, TRUE), m_pOwner(pOwner) {}

BOOL CZynNcScrollBars::IsActive()
{
    return SystemInfo().m_dwThemedScrollBarKinds != 0 && AfxGetSafeHwnd(m_pOwner) && IsEnabled() &&
           Theme().DrawsOwnScrollBars();
}

BOOL CZynNcScrollBars::MayChangeScrollInfo(UINT message, WPARAM, LPARAM)
{
    return message == WM_PAINT || message == WM_MOUSEWHEEL;
}

// --- Places

CPoint CZynNcScrollBars::ToWindow(CPoint ptScreen) const
{
    CRect rect;
    m_pOwner->GetWindowRect(rect);
    if (m_pOwner->GetExStyle() & WS_EX_LAYOUTRTL)
        return CPoint(rect.right - ptScreen.x, ptScreen.y - rect.top);
    return CPoint(ptScreen.x - rect.left, ptScreen.y - rect.top);
}

CRect CZynNcScrollBars::GetClientRect() const
{
    CRect rect;
    m_pOwner->GetClientRect(rect);
    m_pOwner->ClientToScreen(rect);
    return rect;
}

CZynScrollBarImpl* CZynNcScrollBars::BarFromHitTest(WPARAM nHitTest)
{
    return nHitTest == HTHSCROLL ? &m_HorzBar : nHitTest == HTVSCROLL ? &m_VertBar : nullptr;
}

CZynScrollBarImpl* CZynNcScrollBars::GetPressedBar()
{
    return m_VertBar.m_nPressedPart ? &m_VertBar : m_HorzBar.m_nPressedPart ? &m_HorzBar : nullptr;
}

CRect CZynNcScrollBars::GetBarRect(int nBar, const CRect& rectClient) const
{
    if (!(m_pOwner->GetStyle() & (nBar == SB_HORZ ? WS_HSCROLL : WS_VSCROLL)))
        return CRect(0, 0, 0, 0);
    if (nBar == SB_HORZ) {
        const int nHeight = CZynCommonTools::GetSystemMetricsForWindow(m_pOwner, SM_CYHSCROLL);
        return CRect(rectClient.left, rectClient.bottom, rectClient.right, rectClient.bottom + nHeight);
    }
    const int nWidth = CZynCommonTools::GetSystemMetricsForWindow(m_pOwner, SM_CXVSCROLL);
    const int nLeft = m_pOwner->GetExStyle() & WS_EX_LEFTSCROLLBAR ? rectClient.left - nWidth : rectClient.right;
    return CRect(nLeft, rectClient.top, nLeft + nWidth, rectClient.bottom);
}

// --- Painting

void CZynNcScrollBars::DrawScrollBars(HRGN hUpdateRgn, int nBar, HDC hDC)
{
    if (!AfxGetSafeHwnd(m_pOwner))
        return;
    CRect rectWindow;
    m_pOwner->GetWindowRect(rectWindow);
    CRect rectClient = GetClientRect() - rectWindow.TopLeft();
    const DWORD dwExStyle = m_pOwner->GetExStyle();
    if (dwExStyle & WS_EX_LAYOUTRTL && m_pOwner->GetStyle() & WS_VSCROLL) {
        const int nWidth = CZynCommonTools::GetSystemMetricsForWindow(m_pOwner, SM_CXVSCROLL);
        rectClient.OffsetRect(dwExStyle & WS_EX_LEFTSCROLLBAR ? nWidth : -nWidth, 0);
    }

    m_VertBar.m_hWnd = m_HorzBar.m_hWnd = m_pOwner->m_hWnd;
    if (nBar != SB_VERT)
        m_HorzBar.m_rectBar = GetBarRect(SB_HORZ, rectClient);
    if (nBar != SB_HORZ)
        m_VertBar.m_rectBar = GetBarRect(SB_VERT, rectClient);
    const CRect rectHorz = nBar == SB_VERT ? CRect(0, 0, 0, 0) : m_HorzBar.m_rectBar;
    const CRect rectVert = nBar == SB_HORZ ? CRect(0, 0, 0, 0) : m_VertBar.m_rectBar;
    if (nBar == -1) {
        m_rectSizeBox.SetRectEmpty();
        if (!rectHorz.IsRectEmpty() && !rectVert.IsRectEmpty())
            m_rectSizeBox.SetRect(rectVert.left, rectHorz.top, rectVert.right, rectHorz.bottom);
    }

    CRgn region;
    region.CreateRectRgnIndirect(rectHorz);
    for (const CRect& rect : {rectVert, nBar == -1 ? m_rectSizeBox : CRect(0, 0, 0, 0)}) {
        CRgn part;
        part.CreateRectRgnIndirect(rect);
        region.CombineRgn(&region, &part, RGN_OR);
    }
    CRect rectAll;
    if (region.GetRgnBox(rectAll) == NULLREGION)
        return;
    if (hUpdateRgn) { // on the screen
        region.OffsetRgn(rectWindow.TopLeft());
        const int nKind = region.CombineRgn(&region, CRgn::FromHandle(hUpdateRgn), RGN_AND);
        if (nKind == NULLREGION || nKind == ERROR)
            return;
        region.OffsetRgn(-rectWindow.left, -rectWindow.top);
    }

    const HWND hwnd = m_pOwner->m_hWnd;
    const HDC hdcWindow = hDC ? nullptr : ::GetWindowDC(hwnd);
    CDC* pDC = CDC::FromHandle(hDC ? hDC : hdcWindow);
    if (!pDC)
        return;
    if (hdcWindow)
        pDC->SelectClipRgn(&region);
    if (!rectHorz.IsRectEmpty())
        DrawBar(pDC, m_HorzBar);
    if (!rectVert.IsRectEmpty())
        DrawBar(pDC, m_VertBar);
    if (nBar == -1 && !m_rectSizeBox.IsRectEmpty()) {
        COLORREF clrThumb = COLORREF(-1);
        if (!m_VertBar.IsCompactAllowed() || !OnFillScrollBarArea(pDC, m_rectSizeBox, TRUE, &clrThumb))
            Theme().DrawScrollBarSizeBox(pDC, m_rectSizeBox, FALSE);
    }
    if (hdcWindow) {
        pDC->SelectClipRgn(nullptr);
        ::ReleaseDC(hwnd, hdcWindow);
    } else {
        pDC->ExcludeClipRect(rectAll);
    }
}

void CZynNcScrollBars::DrawBar(CDC* pDC, CZynScrollBarImpl& bar)
{
    const CRect rect = bar.m_rectBar;
    SCROLLINFO si;
    bar.GetScrollInfo(m_pOwner, si);
    m_LastScrollInfo[bar.m_bHorz ? SB_HORZ : SB_VERT] = si;

    CDC dcMemory;
    CBitmap bitmap;
    if (!dcMemory.CreateCompatibleDC(pDC) || !bitmap.CreateCompatibleBitmap(pDC, rect.Width(), rect.Height()))
        return;
    CBitmap* pOldBitmap = dcMemory.SelectObject(&bitmap);
    const BOOL bGround = PrepareCompactGround(&dcMemory, bar, CRect(CPoint(0, 0), rect.Size()));
    bar.Draw(&dcMemory, m_pOwner->IsWindowEnabled(), si, CPoint(-rect.left, -rect.top), !bGround);
    pDC->BitBlt(rect.left, rect.top, rect.Width(), rect.Height(), &dcMemory, 0, 0, SRCCOPY);
    dcMemory.SelectObject(pOldBitmap);
}

// TRUE: the owner has painted what is seen behind the thin line.
BOOL CZynNcScrollBars::PrepareCompactGround(CDC* pDC, CZynScrollBarImpl& bar, CRect rect)
{
    bar.SyncAutoHideOption();
    if (!bar.m_bCompact)
        return FALSE;
    if (!IsEnabled()) {
        bar.m_bCompact = FALSE;
        return FALSE;
    }
    if (OnFillScrollBarArea(pDC, rect, bar.m_bHorz, &bar.m_clrCompactThumb))
        return TRUE;
    bar.GiveUpCompactForm();
    return FALSE;
}

void CZynNcScrollBars::PrintBars(CDC* pDC)
{
    if (!m_rectSizeBox.IsRectEmpty()) {
        COLORREF clrThumb = COLORREF(-1);
        if (!m_HorzBar.IsCompactAllowed() || !OnFillScrollBarArea(pDC, m_rectSizeBox, TRUE, &clrThumb))
            ::FillRect(pDC->GetSafeHdc(), m_rectSizeBox, Theme().GetDialogBackBrush(m_pOwner));
    }
    for (CZynScrollBarImpl* pBar : {&m_HorzBar, &m_VertBar}) {
        if (pBar->m_rectBar.IsRectEmpty())
            continue;
        SCROLLINFO si;
        pBar->GetScrollInfo(m_pOwner, si);
        const BOOL bGround =
            pBar->m_bCompact && OnFillScrollBarArea(pDC, pBar->m_rectBar, pBar->m_bHorz, &pBar->m_clrCompactThumb);
        pBar->Draw(pDC, m_pOwner->IsWindowEnabled(), si, CPoint(0, 0), !bGround);
    }
}

BOOL CZynNcScrollBars::RedrawIfScrolled()
{
    for (CZynScrollBarImpl* pBar : {&m_HorzBar, &m_VertBar}) {
        SCROLLINFO si;
        pBar->GetScrollInfo(m_pOwner, si);
        SCROLLINFO& last = m_LastScrollInfo[pBar->m_bHorz ? SB_HORZ : SB_VERT];
        if (!IsSameScrollInfo(si, last)) {
            last = si;
            DrawScrollBars();
            return TRUE;
        }
    }
    return FALSE;
}

// --- Styles

void CZynNcScrollBars::ReadStyles()
{
    m_dwScrollStyles = m_pOwner->GetStyle() & scrollStyles;
    m_dwScrollExStyles = m_pOwner->GetExStyle() & sideStyles;
}

BOOL CZynNcScrollBars::UpdateStyles()
{
    const DWORD dwOld = m_dwScrollStyles;
    ReadStyles();
    return dwOld != m_dwScrollStyles;
}

void CZynNcScrollBars::OnChangeTheme()
{
    const DWORD dwOld = m_dwScrollStyles;
    if (Theme().DrawsOwnScrollBars()) {
        ReadStyles();
    } else {
        m_dwScrollStyles = m_dwScrollExStyles = 0;
        m_VertBar.m_rectBar.SetRectEmpty();
        m_HorzBar.m_rectBar.SetRectEmpty();
        m_rectSizeBox.SetRectEmpty();
        m_LastScrollInfo[0] = m_LastScrollInfo[1] = SCROLLINFO{};
    }
    if (dwOld != m_dwScrollStyles)
        m_pOwner->SetWindowPos(nullptr, 0, 0, 0, 0,
                               SWP_NOSIZE | SWP_NOMOVE | SWP_NOZORDER | SWP_NOOWNERZORDER | SWP_NOACTIVATE |
                                   SWP_FRAMECHANGED);
}

// The system neither keeps room for its scroll bars nor paints them; at all other times the owner has its styles.
LRESULT CZynNcScrollBars::CallWithoutScrollStyles(UINT message, WPARAM wParam, LPARAM lParam)
{
    const HWND hwnd = m_pOwner->m_hWnd;
    const LONG_PTR nStyle = GetWindowLongPtrW(hwnd, GWL_STYLE);
    // Lists and trees would otherwise ask for their bars again, edits would break their lines anew.
    LONG_PTR nExtra = 0;
    if (CZynCommonTools::IsWindowClass(m_pOwner, u"SysTreeView32", u"SysListView32"))
        nExtra = 0x2000;
    else if (CZynCommonTools::IsWindowClass(m_pOwner, u"Edit"))
        nExtra = ES_AUTOVSCROLL | ES_AUTOHSCROLL;

    m_bInDefaultProc = TRUE;
    SetWindowLongPtrW(hwnd, GWL_STYLE, (nStyle & ~LONG_PTR(scrollStyles)) | nExtra);
    const LRESULT result = OwnerWindowProc(message, wParam, lParam);
    if (::IsWindow(hwnd)) {
        SetWindowLongPtrW(hwnd, GWL_STYLE, nStyle);
        m_bInDefaultProc = FALSE;
    }
    return result;
}

LRESULT CZynNcScrollBars::CalcClientArea(WPARAM wParam, LPARAM lParam)
{
    const HWND hwnd = m_pOwner->m_hWnd;
    const LRESULT result = CallWithoutScrollStyles(WM_NCCALCSIZE, wParam, lParam);
    if (!::IsWindow(hwnd))
        return result;
    // Without wParam it is a plain rectangle, which stands at the same place.
    RECT& rect = *reinterpret_cast<RECT*>(lParam);
    if (m_dwScrollStyles & WS_VSCROLL) {
        const int nWidth =
            std::min<int>(CZynCommonTools::GetSystemMetricsForWindow(m_pOwner, SM_CXVSCROLL), rect.right - rect.left);
        const BOOL bLeft =
            ((m_dwScrollExStyles & WS_EX_LEFTSCROLLBAR) != 0) != ((m_dwScrollExStyles & WS_EX_LAYOUTRTL) != 0);
        if (bLeft)
            rect.left += nWidth;
        else
            rect.right -= nWidth;
    }
    if (m_dwScrollStyles & WS_HSCROLL)
        rect.bottom -=
            std::min<int>(CZynCommonTools::GetSystemMetricsForWindow(m_pOwner, SM_CYHSCROLL), rect.bottom - rect.top);
    return result;
}

BOOL CZynNcScrollBars::OnNcPaint(WPARAM wParam, LPARAM lParam, LRESULT& result)
{
    const HWND hwnd = m_pOwner->m_hWnd;
    const BOOL bBorder = m_bDrawViewBorder && DYNAMIC_DOWNCAST(CView, m_pOwner) &&
                         Theme().DrawViewBorder(m_pOwner, 0xFF000000, 0xFF000000);
    if (!m_dwScrollStyles)
        return bBorder;
    if (!IsNcPaintEnabled())
        return FALSE;
    if (!bBorder)
        result = CallWithoutScrollStyles(WM_NCPAINT, wParam, lParam);
    if (::IsWindow(hwnd))
        DrawScrollBars();
    return TRUE;
}

// --- Mouse

LRESULT CZynNcScrollBars::HitTest(WPARAM wParam, LPARAM lParam)
{
    const HWND hwnd = m_pOwner->m_hWnd;
    const LRESULT result = OwnerWindowProc(WM_NCHITTEST, wParam, lParam);
    if (result != HTNOWHERE || !::IsWindow(hwnd))
        return result;
    const CPoint point(lParam);
    const DWORD dwStyle = m_pOwner->GetStyle();
    CRect rectWindow;
    m_pOwner->GetWindowRect(rectWindow);
    const CRect rectClient = GetClientRect();
    if (dwStyle & WS_HSCROLL && point.y >= rectClient.bottom && point.y < rectWindow.bottom)
        return HTHSCROLL;
    if (dwStyle & WS_VSCROLL) {
        if (m_pOwner->GetExStyle() & sideStyles && point.x >= rectWindow.left && point.x < rectClient.left)
            return HTVSCROLL;
        if (point.x >= rectClient.right && point.x < rectWindow.right)
            return HTVSCROLL;
    }
    return HTNOWHERE;
}

// Who holds the capture hears of presses on its bars as if they were in its client area.
UINT CZynNcScrollBars::ToFrameMessage(UINT message, WPARAM& wParam, LPARAM& lParam)
{
    switch (message) {
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
    case WM_RBUTTONDOWN:
    case WM_RBUTTONDBLCLK:
    case WM_MBUTTONDOWN:
    case WM_MBUTTONDBLCLK: break;
    default: return message;
    }
    CPoint point(lParam);
    m_pOwner->ClientToScreen(&point);
    CRect rectWindow;
    m_pOwner->GetWindowRect(rectWindow);
    if (!rectWindow.PtInRect(point) || GetClientRect().PtInRect(point))
        return message;
    const CPoint ptWindow(point.x - rectWindow.left, point.y - rectWindow.top);
    WPARAM nHitTest = HTNOWHERE;
    if (m_VertBar.HitTest(m_pOwner, ptWindow))
        nHitTest = HTVSCROLL;
    else if (m_HorzBar.HitTest(m_pOwner, ptWindow))
        nHitTest = HTHSCROLL;
    else
        nHitTest = WPARAM(m_pOwner->SendMessage(WM_NCHITTEST, 0, MAKELPARAM(point.x, point.y)));
    if (nHitTest != HTVSCROLL && nHitTest != HTHSCROLL)
        return message;
    wParam = nHitTest;
    lParam = MAKELPARAM(point.x, point.y);
    return message - (WM_LBUTTONDOWN - WM_NCLBUTTONDOWN);
}

BOOL CZynNcScrollBars::OnFrameButton(UINT message, WPARAM wParam, LPARAM lParam)
{
    CZynScrollBarImpl* pBar = BarFromHitTest(wParam);
    if (!pBar)
        return FALSE;
    const CPoint point = ToWindow(CPoint(lParam));
    if (message == WM_NCLBUTTONUP)
        return pBar->OnLButtonUp(m_pOwner, point.x, point.y);
    return pBar->OnLButtonDown(m_pOwner, point.x, point.y) || message == WM_NCLBUTTONDBLCLK;
}

void CZynNcScrollBars::OnMouseMove(CPoint point)
{
    const HWND hwnd = m_pOwner->m_hWnd;
    m_pOwner->ClientToScreen(&point);
    point = ToWindow(point);
    for (CZynScrollBarImpl* pBar : {&m_VertBar, &m_HorzBar}) {
        const BOOL bPressed = pBar->m_nPressedPart != CZynScrollBarImpl::NoPart;
        if (bPressed || pBar->m_rectBar.PtInRect(point))
            pBar->OnMouseMove(m_pOwner, bPressed, point.x, point.y);
        else
            pBar->OnMouseLeave(m_pOwner);
        if (!::IsWindow(hwnd))
            return;
    }
}

BOOL CZynNcScrollBars::OnTimer(UINT_PTR nId)
{
    if (nId != CZynScrollBarImpl::FirstDelayTimer && nId != CZynScrollBarImpl::RepeatTimer)
        return FALSE;
    CZynScrollBarImpl& bar = m_HorzBar.HasTimer() ? m_HorzBar : m_VertBar;
    if (!bar.HasTimer())
        return FALSE;
    const HWND hwnd = m_pOwner->m_hWnd;
    const int nHotPart = bar.m_nHotPart;
    if (bar.IsRepeating()) { // paging ends where the thumb has come to the mouse
        CPoint point;
        ::GetCursorPos(&point);
        bar.m_nHotPart = bar.HitTest(m_pOwner, ToWindow(point));
    }
    bar.OnTimer(m_pOwner, nId);
    if (::IsWindow(hwnd) && nHotPart != bar.m_nHotPart)
        bar.Redraw(m_pOwner);
    return TRUE;
}

// --- Messages

LRESULT CZynNcScrollBars::ProcessMessage(UINT message, WPARAM wParam, LPARAM lParam, BOOL* pbHandled)
{
    BOOL& bHandled = *pbHandled;
    bHandled = FALSE;
    if (SystemInfo().m_dwThemedScrollBarKinds == 0 || !AfxGetSafeHwnd(m_pOwner) || !IsEnabled())
        return 0;
    if (message == ZYLM_CHANGEVISUALMANAGER) {
        if (!m_bInDefaultProc)
            OnChangeTheme();
        return 0;
    }
    if (!Theme().DrawsOwnScrollBars())
        return 0;

    const HWND hwnd = m_pOwner->m_hWnd;
    message = ToFrameMessage(message, wParam, lParam);
    if (message == WM_CREATE) {
        bHandled = TRUE;
        const LRESULT result = OwnerWindowProc(message, wParam, lParam);
        if (result != -1 && ::IsWindow(hwnd))
            ReadStyles();
        return result;
    }
    if (message == WM_DESTROY) {
        m_dwScrollStyles = m_dwScrollExStyles = 0;
        return 0;
    }
    if (m_dwScrollStyles && MayChangeScrollInfo(message, wParam, lParam)) {
        bHandled = TRUE;
        const LRESULT result = OwnerWindowProc(message, wParam, lParam);
        if (::IsWindow(hwnd))
            RedrawIfScrolled();
        return result;
    }
    if (message == ZYLM_REDRAW_SCROLLBAR) {
        bHandled = TRUE;
        DrawScrollBars(nullptr, int(wParam), HDC(lParam));
        return 0;
    }

    switch (message) {
    case WM_PRINT: {
        if (m_bInDefaultProc || !m_dwScrollStyles)
            return 0;
        bHandled = TRUE;
        const LRESULT result = OwnerWindowProc(message, wParam, lParam);
        if (lParam & PRF_NONCLIENT && ::IsWindow(hwnd))
            PrintBars(CDC::FromHandle(HDC(wParam)));
        return result;
    }
    case WM_NCPAINT: {
        LRESULT result = 0;
        if (!m_bInDefaultProc)
            bHandled = OnNcPaint(wParam, lParam, result);
        return result;
    }
    case WM_NCLBUTTONDOWN:
    case WM_NCLBUTTONUP:
    case WM_NCLBUTTONDBLCLK: bHandled = OnFrameButton(message, wParam, lParam); return 0;
    case WM_LBUTTONUP:
        if (CZynScrollBarImpl* pBar = GetPressedBar()) {
            CPoint point(lParam);
            m_pOwner->ClientToScreen(&point);
            point = ToWindow(point);
            pBar->OnLButtonUp(m_pOwner, point.x, point.y);
            bHandled = TRUE;
        }
        return 0;
    case WM_NCMOUSEMOVE:
        if (CZynScrollBarImpl* pBar = BarFromHitTest(wParam)) {
            const CPoint point = ToWindow(CPoint(lParam));
            pBar->OnMouseMove(m_pOwner, pBar->m_nPressedPart != CZynScrollBarImpl::NoPart, point.x, point.y);
            bHandled = TRUE;
        }
        return 0;
    case WM_NCHITTEST:
        if (m_bInDefaultProc)
            return 0;
        bHandled = TRUE;
        return HitTest(wParam, lParam);
    case WM_NCCALCSIZE:
        if (m_bInDefaultProc)
            return 0;
        ReadStyles();
        if (!m_dwScrollStyles)
            return 0;
        bHandled = TRUE;
        return CalcClientArea(wParam, lParam);
    case WM_SIZE: {
        bHandled = TRUE;
        const LRESULT result = OwnerWindowProc(message, wParam, lParam);
        if (::IsWindow(hwnd) && UpdateStyles())
            m_pOwner->PostMessage(ZYLM_REDRAW_SCROLLBAR, WPARAM(-1));
        return result;
    }
    case WM_STYLECHANGING:
    case WM_STYLECHANGED:
        if (!m_bInDefaultProc) {
            const DWORD dwNew = reinterpret_cast<const STYLESTRUCT*>(lParam)->styleNew;
            if (int(wParam) == GWL_STYLE)
                m_dwScrollStyles = dwNew & scrollStyles;
            else
                m_dwScrollExStyles = dwNew & sideStyles;
        }
        return 0;
    case WM_TIMER: bHandled = OnTimer(wParam); return 0;
    case WM_CANCELMODE: {
        CPoint point;
        ::GetCursorPos(&point);
        point = ToWindow(point);
        m_VertBar.StopTracking(m_pOwner, point.x, point.y);
        if (::IsWindow(hwnd))
            m_HorzBar.StopTracking(m_pOwner, point.x, point.y);
        break;
    }
    case WM_MOUSELEAVE:
    case WM_NCMOUSELEAVE:
        m_VertBar.OnMouseLeave(m_pOwner);
        if (::IsWindow(hwnd))
            m_HorzBar.OnMouseLeave(m_pOwner);
        break;
    case WM_MOUSEMOVE: OnMouseMove(CPoint(lParam)); break;
    case WM_HSCROLL:
    case WM_VSCROLL:
        if (!lParam && LOWORD(DWORD_PTR(wParam)) == SB_THUMBTRACK) {
            const BOOL bHorz = message == WM_HSCROLL;
            bHandled = OnThumbTrack(bHorz ? SB_HORZ : SB_VERT, (bHorz ? m_HorzBar : m_VertBar).m_nTrackPos);
        }
        return 0;
    case WM_NCRBUTTONDOWN:
    case WM_NCRBUTTONUP: bHandled = BarFromHitTest(wParam) != nullptr; return 0;
    case WM_RBUTTONDOWN:
    case WM_RBUTTONUP: bHandled = m_VertBar.m_bMouseOver || m_HorzBar.m_bMouseOver || GetPressedBar(); return 0;
    default: return 0;
    }
    bHandled = !::IsWindow(hwnd); // nothing is left that could go on with it
    return 0;
}
