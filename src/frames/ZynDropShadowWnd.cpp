/*
 * Draws a popup's shadow into a 32-bit bitmap and hands it to the system as the picture of a
 * layered window, so WM_PAINT has nothing left to draw. Create prepares the renderer and notes the
 * owner's direction; Reposition then gives the window its size, which reaches Render through
 * OnSize. SetAlpha and SetOwnerRegion change what Render reads and call it at once if the window
 * exists.
 */
#include "frames/ZynDropShadowWnd.h"

#include "core/ZynSystemInfo.h"
#include "drawing/ZynGdiPainter.h"
#include "theme/ZynVisualManager.h"

BEGIN_MESSAGE_MAP(CZynDropShadowWnd, CMiniFrameWnd)
ON_WM_PAINT()
ON_WM_SIZE()
END_MESSAGE_MAP()

BOOL CZynDropShadowWnd::Create()
{
    const CZynSystemInfo& info = SystemInfo();
    if (!info.IsLayeredWindowSupported() || info.m_nBitsPerPixel <= 8 || !AfxGetSafeHwnd(m_pOwner))
        return FALSE;
    m_bRTL = (m_pOwner->GetExStyle() & WS_EX_LAYOUTRTL) != 0;
    LPCTSTR name = AfxRegisterWndClass(CS_SAVEBITS, ::LoadCursorW(nullptr, IDC_ARROW), HBRUSH(COLOR_BTNFACE + 1));
    // Clicks go to what lies below.
    if (!CreateEx(WS_EX_LAYERED | WS_EX_TRANSPARENT | WS_EX_TOOLWINDOW, name, u"", WS_POPUP, CRect(0, 0, 0, 0),
                  m_pOwner->GetParent()))
        return FALSE;
    m_nAlpha = 255;
    // As dark as menus paint theirs
    m_Renderer.CreateShadow(m_nShadowSize, Theme().GetFrameRendererColor(), 0, 35, FALSE);
    return TRUE;
}

void CZynDropShadowWnd::OnPaint()
{
    Default(); // the picture of a layered window is there already
}

void CZynDropShadowWnd::OnSize(UINT type, int cx, int cy)
{
    CMiniFrameWnd::OnSize(type, cx, cy);
    if (cx > 0 && cy > 0)
        Render();
}

void CZynDropShadowWnd::Render()
{
    CRect rect;
    GetWindowRect(rect);
    CSize size = rect.Size();
    if (size.cx <= 0 || size.cy <= 0)
        return;
    CBitmap bitmap;
    bitmap.Attach(CZynGdiPainter::CreateDIB32(size));
    if (!bitmap.GetSafeHandle())
        return;
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    CBitmap* old = dc.SelectObject(&bitmap);

    // The bitmap starts where the shadow does, so the owner's shape is moved back by the depth:
    // with 5 it begins at (-5, -5), or at (5, -5) in RTL. Cutting that shape out leaves only the
    // strips that stick out from under the owner.
    int shift = m_bRTL ? m_nDepth : -m_nDepth;
    CRgn clip;
    if (m_sizeCorner != CSize(0, 0)) {
        CRgn owner;
        clip.CreateRectRgn(0, 0, size.cx, size.cy);
        owner.CreateRoundRectRgn(0, 0, size.cx, size.cy, m_sizeCorner.cx, m_sizeCorner.cy);
        owner.OffsetRgn(shift, -m_nDepth);
        clip.CombineRgn(&clip, &owner, RGN_DIFF);
    } else if (m_rgnOwner.GetSafeHandle()) {
        clip.CreateRectRgn(0, 0, size.cx, size.cy);
    }
    if (m_rgnOwner.GetSafeHandle())
        clip.CombineRgn(&clip, &m_rgnOwner, RGN_DIFF);
    if (clip.GetSafeHandle())
        dc.SelectClipRgn(&clip);
    m_Renderer.Draw(&dc, CRect(CPoint(0, 0), size), 0, m_nAlpha);
    dc.SelectClipRgn(nullptr);

    POINT source{0, 0};
    // 255 leaves each pixel's own alpha as it is; m_nAlpha has gone into Draw already.
    BLENDFUNCTION blend{AC_SRC_OVER, 0, 255, AC_SRC_ALPHA};
    SystemInfo().UpdateLayeredWindow(m_hWnd, nullptr, nullptr, &size, dc.GetSafeHdc(), &source, 0, &blend, ULW_ALPHA);
    dc.SelectObject(old);
}

void CZynDropShadowWnd::SetAlpha(BYTE alpha)
{
    if (m_nAlpha == alpha)
        return;
    m_nAlpha = alpha;
    if (GetSafeHwnd())
        Render();
}

void CZynDropShadowWnd::SetOwnerRegion(const POINT* points, int count, BOOL inner)
{
    m_rgnOwner.DeleteObject();
    m_rgnOwner.CreatePolygonRgn(points, count, WINDING);
    // With a depth of 5, an inner region moves by (-7, -5) and another one by (-5, -7); in RTL the
    // x is positive. m_bRTL is set in Create.
    int x = m_nDepth + (inner ? 2 : 0);
    m_rgnOwner.OffsetRgn(m_bRTL ? x : -x, -m_nDepth - (inner ? 0 : 2));
    if (GetSafeHwnd())
        Render();
}

void CZynDropShadowWnd::Reposition()
{
    if (!GetSafeHwnd() || !AfxGetSafeHwnd(m_pOwner))
        return;
    CRect rect;
    m_pOwner->GetWindowRect(rect);
    rect.DeflateRect(m_rectMargins);
    rect.OffsetRect(m_bRTL ? -m_nDepth : m_nDepth, m_nDepth);

    // A shadow on show keeps its z-order; only a hidden one is put behind the owner and shown.
    if (IsWindowVisible()) {
        SetRedraw(FALSE);
        SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE | SWP_NOZORDER);
        SetRedraw(TRUE);
        RedrawWindow();
        return;
    }
    // Behind its owner, which may be on its way to the top just now.
    SetWindowPos(m_pOwner, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE | SWP_SHOWWINDOW);
}
