/*
 * Shows one solid-coloured popup window, cut by a window region to a full rectangle, a frame or
 * the outline of a pane with a tab. Create makes the window, ShowAt moves it and picks the shape,
 * and Hide takes it away and has the owner and m_pWndToUpdate paint at once. Showing or resizing
 * ends in ApplyShape, which builds the region from the current client area.
 */
#include "bars/docking/ZynDragHighlightWnd.h"

#include "bars/ZynTabbedControlBar.h"
#include "core/ZynCommonTools.h"
#include "drawing/ZynGdiPainter.h"

BEGIN_MESSAGE_MAP(CZynDragHighlightWnd, CWnd)
ON_WM_PAINT()
ON_WM_SIZE()
END_MESSAGE_MAP()

CZynDragHighlightWnd::CZynDragHighlightWnd(int shape, COLORREF clr, BYTE alpha) : m_nShape(shape), m_nAlpha(alpha)
{
    if (clr == UnsetColor)
        clr = SystemInfo().m_clrBtnShadow;
    // Without layered windows the opacity has no effect, so the colour itself is made pale
    // instead.
    if (alpha != 255)
        clr = SystemInfo().IsLayeredWindowSupported() && SystemInfo().m_nBitsPerPixel > 8
                  ? CZynGdiPainter::ScaleColorPercent(clr, 105)
                  : CZynGdiPainter::SetColorLightness(clr, 0.9);
    m_brFill.CreateSolidBrush(clr);
}

BOOL CZynDragHighlightWnd::Create(LPCRECT area, CWnd* wndOwner, BOOL autoDestroy)
{
    static const CString windowClass = AfxRegisterWndClass(CS_SAVEBITS | CS_OWNDC);
    m_bAutoDestroy = autoDestroy;
    const BOOL layered = SystemInfo().IsLayeredWindowSupported();
    const CRect rect(area);
    if (!CWnd::CreateEx(WS_EX_TOOLWINDOW | WS_EX_TOPMOST | (layered ? WS_EX_LAYERED : 0), windowClass, nullptr,
                        WS_POPUP | 0x0100, rect, wndOwner ? wndOwner : AfxGetMainWnd(), 0))
        return FALSE;
    if (wndOwner)
        SetOwner(wndOwner);
    if (layered)
        SystemInfo().SetLayeredWindowAttributes(m_hWnd, 0, m_nAlpha, LWA_ALPHA);
    // An empty rectangle leaves the window hidden and m_rectLast empty, so the first ShowAt with a
    // real rectangle is not taken for a repeat.
    if (!rect.IsRectEmpty()) {
        ApplyShape();
        ShowWindow(SW_SHOWNOACTIVATE);
        m_rectLast = rect;
    }
    return TRUE;
}

BOOL CZynDragHighlightWnd::ShowAt(CRect rect, int shape, HWND hwndTarget)
{
    if (shape == m_nShape && rect == m_rectLast)
        return FALSE;
    // Both must be set before SetWindowPos: a new size sends WM_SIZE, and OnSize builds the region
    // from them.
    m_hwndTarget = hwndTarget;
    m_nShape = shape;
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
    if (CWnd* owner = GetOwner() ? GetOwner() : GetParent())
        owner->UpdateWindow();
    if (m_pWndToUpdate && ::IsWindow(m_pWndToUpdate->GetSafeHwnd()))
        m_pWndToUpdate->UpdateWindow();
    m_hwndTarget = nullptr;
    // Otherwise ShowAt at the same place and in the same shape would return early and leave the
    // window hidden.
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

void CZynDragHighlightWnd::OnSize(UINT type, int cx, int cy)
{
    CWnd::OnSize(type, cx, cy);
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
    // After SetWindowRgn the system owns the region; without Detach the destructor of rgn would
    // delete it.
    SetWindowRgn(HRGN(rgn.Detach()), TRUE);
}

// The outline of the shape, so far inside the window: a rectangle, or the body of a pane with one tab.
void CZynDragHighlightWnd::AddShape(CRgn& rgn, int inset) const
{
    CRect bodyRect;
    GetClientRect(bodyRect);
    CRect tabRect = bodyRect;
    bodyRect.DeflateRect(inset, inset);
    if (m_nShape == RectFrame) {
        rgn.CreateRectRgnIndirect(bodyRect);
        return;
    }
    // At a text height of 16 a tab is 24 high and at most 96 wide; in a window 120 wide it takes
    // half, 60.
    const int tab = CZynCommonTools::GetTextHeight(this) * 3 / 2;
    tabRect.right = tabRect.left + std::min(tabRect.Width() / 2, 4 * tab);
    tabRect.DeflateRect(inset, 0);
    // With tabs on top, a caption of 20 and a tab of 24, inset 0 puts the tab at 20 to 44 and
    // inset 4 at 24 to 48. The inner tab thus reaches through the body's top edge, and the frame
    // stays open between tab and body.
    if (CZynTabbedControlBar::m_bTabsAlwaysTop) {
        auto* target = DYNAMIC_DOWNCAST(CZynBaseControlBar, CWnd::FromHandlePermanent(m_hwndTarget));
        tabRect.top += (target ? target->GetCaptionHeight() : 0) + inset;
        tabRect.bottom = bodyRect.top = tabRect.top + tab;
    } else {
        tabRect.bottom -= inset;
        tabRect.top = bodyRect.bottom = tabRect.bottom - tab;
    }
    rgn.CreateRectRgnIndirect(bodyRect);
    CRgn rgnTab;
    rgnTab.CreateRectRgnIndirect(tabRect);
    rgn.CombineRgn(&rgn, &rgnTab, RGN_OR);
}

void CZynDragHighlightWnd::PostNcDestroy()
{
    CWnd::PostNcDestroy();
    // Then the object must come from new, and no member may be used once the window is destroyed.
    if (m_bAutoDestroy)
        delete this;
}
