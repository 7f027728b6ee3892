#include "bars/docking/ZynDragHighlightWnd.h"

#include "bars/ZynBaseControlBar.h"
#include "core/ZynCommonTools.h"
#include "drawing/ZynGdiPainter.h"

BEGIN_MESSAGE_MAP(CZynDragHighlightWnd, CWnd)
ON_WM_PAINT()
ON_WM_SIZE()
END_MESSAGE_MAP()

CZynDragHighlightWnd::CZynDragHighlightWnd(int nShape, COLORREF clr, BYTE nAlpha) : m_nShape(nShape), m_nAlpha(nAlpha)
{
    if (clr == COLORREF(0xFF000000))
        clr = SystemInfo().m_clrBtnShadow;
    if (nAlpha != 255)
        clr = SystemInfo().IsLayeredWindowSupported() && SystemInfo().m_nBitsPerPixel > 8
                  ? CZynGdiPainter::ScaleColorPercent(clr, 105)
                  : CZynGdiPainter::SetColorLightness(clr, 0.9);
    m_brFill.CreateSolidBrush(clr);
}

BOOL CZynDragHighlightWnd::Create(LPCRECT lpRect, CWnd* pWndOwner, BOOL bAutoDestroy)
{
    static const CString strClass = AfxRegisterWndClass(CS_SAVEBITS | CS_OWNDC);
    m_bAutoDestroy = bAutoDestroy;
    const BOOL bLayered = SystemInfo().IsLayeredWindowSupported();
    const CRect rect(lpRect);
    if (!CWnd::CreateEx(WS_EX_TOOLWINDOW | WS_EX_TOPMOST | (bLayered ? WS_EX_LAYERED : 0), strClass, nullptr,
                        WS_POPUP | 0x0100, rect, pWndOwner ? pWndOwner : AfxGetMainWnd(), 0))
        return FALSE;
    if (pWndOwner)
        SetOwner(pWndOwner);
    if (bLayered)
        SystemInfo().SetLayeredWindowAttributes(m_hWnd, 0, m_nAlpha, LWA_ALPHA);
    if (!rect.IsRectEmpty()) {
        ApplyShape();
        ShowWindow(SW_SHOWNOACTIVATE);
        m_rectLast = rect;
    }
    return TRUE;
}

BOOL CZynDragHighlightWnd::ShowAt(CRect rect, int nShape, HWND hwndTarget)
{
    if (nShape == m_nShape && rect == m_rectLast)
        return FALSE;
    m_hwndTarget = hwndTarget;
    m_nShape = nShape;
    SetWindowPos(&wndTopMost, rect.left, rect.top, rect.Width(), rect.Height(), SWP_SHOWWINDOW | SWP_NOACTIVATE);
    ApplyShape(); // the size may be the old one
    m_rectLast = rect;
    return TRUE;
}

BOOL CZynDragHighlightWnd::Hide()
{
    if (!m_hWnd || !IsWindowVisible())
        return FALSE;
    ShowWindow(SW_HIDE);
    if (CWnd* pOwner = GetOwner() ? GetOwner() : GetParent())
        pOwner->UpdateWindow();
    if (m_pWndToUpdate && ::IsWindow(m_pWndToUpdate->GetSafeHwnd()))
        m_pWndToUpdate->UpdateWindow();
    m_hwndTarget = nullptr;
    m_rectLast.SetRectEmpty();
    return TRUE;
}

void CZynDragHighlightWnd::OnPaint()
{
    CPaintDC dc(this);
    CRect rect;
    GetClientRect(rect);
    dc.FillRect(rect, &m_brFill);
}

void CZynDragHighlightWnd::OnSize(UINT nType, int cx, int cy)
{
    CWnd::OnSize(nType, cx, cy);
    ApplyShape();
}

void CZynDragHighlightWnd::ApplyShape()
{
    if (m_nShape == FilledRect) {
        SetWindowRgn(nullptr, TRUE);
        return;
    }
    CRgn rgn;
    AddShape(rgn, 0);
    if (m_nShape == RectFrame || m_nShape == TabFrame) {
        CRgn rgnInner;
        AddShape(rgnInner, CZynCommonTools::ScaleByDpi(4, this));
        rgn.CombineRgn(&rgn, &rgnInner, RGN_XOR);
    }
    SetWindowRgn(HRGN(rgn.Detach()), TRUE);
}

// The outline of the shape, so far inside the window: a rectangle, or the body of a pane with one tab.
void CZynDragHighlightWnd::AddShape(CRgn& rgn, int nInset) const
{
    CRect rectBody;
    GetClientRect(rectBody);
    CRect rectTab = rectBody;
    rectBody.DeflateRect(nInset, nInset);
    if (m_nShape == RectFrame) {
        rgn.CreateRectRgnIndirect(rectBody);
        return;
    }
    const int nTab = CZynCommonTools::GetTextHeight(this) * 3 / 2;
    rectTab.right = rectTab.left + std::min(rectTab.Width() / 2, 4 * nTab);
    rectTab.DeflateRect(nInset, 0);
    if (m_bTabsAtTop) {
        auto* pTarget = DYNAMIC_DOWNCAST(CZynBaseControlBar, CWnd::FromHandlePermanent(m_hwndTarget));
        rectTab.top += (pTarget ? pTarget->GetCaptionHeight() : 0) + nInset;
        rectTab.bottom = rectBody.top = rectTab.top + nTab;
    } else {
        rectTab.bottom -= nInset;
        rectTab.top = rectBody.bottom = rectTab.bottom - nTab;
    }
    rgn.CreateRectRgnIndirect(rectBody);
    CRgn rgnTab;
    rgnTab.CreateRectRgnIndirect(rectTab);
    rgn.CombineRgn(&rgn, &rgnTab, RGN_OR);
}

void CZynDragHighlightWnd::PostNcDestroy()
{
    CWnd::PostNcDestroy();
    if (m_bAutoDestroy)
        delete this;
}
