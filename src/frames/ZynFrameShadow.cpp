#include "frames/ZynFrameShadow.h"

#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ZynGdiPainter.h"
#include "frames/ZynFrameSupport.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr UINT QuietMove = SWP_NOOWNERZORDER | SWP_NOACTIVATE;

LPCTSTR SideClass()
{
    static const char16_t name[] = u"ZynShadowSideWnd";
    WNDCLASS known{};
    if (::GetClassInfoW(AfxGetInstanceHandle(), name, &known))
        return name;
    WNDCLASS own{};
    own.style = CS_HREDRAW | CS_VREDRAW;
    own.lpfnWndProc = ::DefWindowProcW;
    own.hInstance = AfxGetInstanceHandle();
    own.hCursor = ::LoadCursorW(nullptr, IDC_ARROW);
    own.hbrBackground = HBRUSH(COLOR_BTNFACE + 1);
    own.lpszClassName = name;
    if (!AfxRegisterClass(&own))
        AfxThrowResourceException();
    return name;
}

BOOL ActivatesItself(const CWnd* owner) // dialogs must not lose the activation to their shadow
{
    return IsOfClass(owner, {"CDialog", "CPropertySheet"});
}

}

// --- One side

BEGIN_MESSAGE_MAP(CZynShadowSideWnd, CWnd)
ON_WM_WINDOWPOSCHANGED()
ON_WM_NCACTIVATE()
ON_WM_ACTIVATE()
ON_WM_SETCURSOR()
END_MESSAGE_MAP()

BOOL CZynShadowSideWnd::Create()
{
    const CZynSystemInfo& info = SystemInfo();
    if (!info.IsLayeredWindowSupported() || info.m_nBitsPerPixel <= 8)
        return FALSE;
    m_size = CSize(0, 0);
    return CreateEx(WS_EX_NOACTIVATE | WS_EX_LAYERED | WS_EX_TOOLWINDOW, SideClass(), u"",
                    WS_POPUP | WS_CLIPSIBLINGS | WS_CLIPCHILDREN, CRect(0, 0, 0, 0), m_pShadow->GetOwner(), 0);
}

void CZynShadowSideWnd::RebuildBitmap()
{
    if (m_size.cx <= 0 || m_size.cy <= 0)
        return;
    BITMAP present{};
    if (m_bitmap.GetSafeHandle())
        m_bitmap.GetBitmap(&present);
    if (present.bmWidth < m_size.cx || present.bmHeight < m_size.cy) {
        HBITMAP larger = CZynGdiPainter::CreateDIB32(m_size);
        if (!larger)
            return;
        m_bitmap.DeleteObject();
        m_bitmap.Attach(larger);
    }
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    CBitmap* old = dc.SelectObject(&m_bitmap);
    CRect rect(CPoint(0, 0), m_size);
    dc.FillRect(rect, CBrush::FromHandle(HBRUSH(::GetStockObject(BLACK_BRUSH)))); // transparent: the alpha is 0 too

    // The frame that the renderer draws reaches past the window, so that only its outer band falls inside.
    CSize shadow = m_pShadow->GetShadowSize();
    switch (m_nSide) {
    case Left: rect.InflateRect(0, shadow.cy, 2 * shadow.cx + 1, shadow.cy); break;
    case Top: rect.bottom += 2 * shadow.cy + 1; break;
    case Right: rect.InflateRect(2 * shadow.cx + 1, shadow.cy, 0, shadow.cy); break;
    case Bottom: rect.top -= 2 * shadow.cy + 1; break;
    }
    m_pShadow->m_Renderer.DrawFrame(&dc, rect, 0, 255);
    dc.SelectObject(old);
}

void CZynShadowSideWnd::UpdateLayered(BOOL force)
{
    CRect rect;
    GetWindowRect(rect);
    CSize size = rect.Size();
    if (size != m_size && size.cx > 0 && size.cy > 0) {
        m_size = size;
        RebuildBitmap();
    } else if (!force) {
        return;
    }
    if (m_size.cx <= 0 || m_size.cy <= 0 || !m_bitmap.GetSafeHandle())
        return;
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    CBitmap* old = dc.SelectObject(&m_bitmap);
    POINT source{0, 0};
    BLENDFUNCTION blend{AC_SRC_OVER, 0, m_pShadow->m_nAlpha, AC_SRC_ALPHA};
    SystemInfo().UpdateLayeredWindow(m_hWnd, nullptr, nullptr, &m_size, dc.GetSafeHdc(), &source, 0, &blend, ULW_ALPHA);
    dc.SelectObject(old);
}

void CZynShadowSideWnd::Reposition(HDWP& hdwp)
{
    CWnd* owner = m_pShadow->GetOwner();
    CSize shadow = m_pShadow->GetShadowSize();
    CRect rect;
    owner->GetWindowRect(rect);
    switch (m_nSide) { // top and bottom carry the corners
    case Left: rect = CRect(rect.left - shadow.cx, rect.top, rect.left, rect.bottom); break;
    case Top: rect = CRect(rect.left - shadow.cx, rect.top - shadow.cy, rect.right + shadow.cx, rect.top); break;
    case Right: rect = CRect(rect.right, rect.top, rect.right + shadow.cx, rect.bottom); break;
    case Bottom: rect = CRect(rect.left - shadow.cx, rect.bottom, rect.right + shadow.cx, rect.bottom + shadow.cy);
    }
    UINT flags = QuietMove | (IsWindowVisible() ? 0 : SWP_SHOWWINDOW);
    if (hdwp)
        hdwp = ::DeferWindowPos(hdwp, m_hWnd, owner->m_hWnd, rect.left, rect.top, rect.Width(), rect.Height(), flags);
    else
        ::SetWindowPos(m_hWnd, owner->m_hWnd, rect.left, rect.top, rect.Width(), rect.Height(), flags);
}

UINT CZynShadowSideWnd::HitTest(CPoint screenPoint) const
{
    CRect rect;
    GetWindowRect(rect);
    if (!IsWindowVisible() || !rect.PtInRect(screenPoint))
        return HTNOWHERE;
    if (!m_pShadow->IsResizable())
        return HTBORDER;
    const CWnd* owner = m_pShadow->GetOwner() ? m_pShadow->GetOwner() : this;
    auto metric = [owner](int index) { return CZynCommonTools::GetSystemMetricsForWindow(owner, index); };
    // The ends of a side count for the corner. All bounds belong to them, the first end comes first.
    auto part = [](int value, int first, int last, int corner, UINT start, UINT middle, UINT end) {
        return value <= first + corner ? start : value >= last - corner ? end : middle;
    };
    int width = metric(SM_CXSIZE) + metric(SM_CXFRAME) + m_pShadow->GetShadowSize().cx;
    int height = metric(SM_CYSIZE) + metric(SM_CYFRAME);
    switch (m_nSide) {
    case Left: return part(screenPoint.y, rect.top, rect.bottom, height, HTTOPLEFT, HTLEFT, HTBOTTOMLEFT);
    case Top: return part(screenPoint.x, rect.left, rect.right, width, HTTOPLEFT, HTTOP, HTTOPRIGHT);
    case Right: return part(screenPoint.y, rect.top, rect.bottom, height, HTTOPRIGHT, HTRIGHT, HTBOTTOMRIGHT);
    default: return part(screenPoint.x, rect.left, rect.right, width, HTBOTTOMLEFT, HTBOTTOM, HTBOTTOMRIGHT);
    }
}

LRESULT CZynShadowSideWnd::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Its owner has been restored, but may have lost the activation, and with it the shadow, meanwhile; or it fills the
    // screen now.
    if (message == WM_SHOWWINDOW && wParam && (!m_pShadow->IsEnabled() || ::IsZoomed(::GetWindow(m_hWnd, GW_OWNER))))
        return 0;
    if (message == WM_MOUSEACTIVATE)
        return MA_NOACTIVATE; // the frame stays active while its edge is dragged here
    if (message != WM_LBUTTONDOWN && message != WM_LBUTTONDBLCLK)
        return CWnd::WindowProc(message, wParam, lParam);
    CPoint point(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam));
    ClientToScreen(&point);
    if (AfxGetSafeHwnd(m_pShadow->GetOwner()))
        m_pShadow->GetOwner()->PostMessage(message == WM_LBUTTONDOWN ? WM_NCLBUTTONDOWN : WM_NCLBUTTONDBLCLK,
                                           HitTest(point), MAKELPARAM(point.x, point.y));
    return 0;
}

void CZynShadowSideWnd::OnWindowPosChanged(WINDOWPOS* lpwndpos)
{
    CWnd::OnWindowPosChanged(lpwndpos);
    UpdateLayered((lpwndpos->flags & SWP_NOSIZE) != 0);
}

BOOL CZynShadowSideWnd::OnNcActivate(BOOL)
{
    return BOOL(DefWindowProc(WM_NCACTIVATE, FALSE, 0));
}

void CZynShadowSideWnd::OnActivate(UINT state, CWnd* wndOther, BOOL minimized)
{
    const CZynWindowGuard guard(this);
    CWnd::OnActivate(state, wndOther, minimized);
    if (!guard.IsAlive()) // who lost the focus may have closed all
        return;
    CWnd* owner = m_pShadow->GetOwner();
    if (state != WA_INACTIVE && !minimized && AfxGetSafeHwnd(owner) && !owner->IsIconic() && ActivatesItself(owner))
        owner->SetActiveWindow();
}

// The cursor of the owner's edge there.
BOOL CZynShadowSideWnd::OnSetCursor(CWnd*, UINT, UINT message)
{
    CPoint point;
    ::GetCursorPos(&point);
    return BOOL(DefWindowProc(WM_SETCURSOR, WPARAM(m_hWnd), MAKELPARAM(HitTest(point), message)));
}

// --- All four

CZynFrameShadow::~CZynFrameShadow()
{
    for (auto& side : m_arSides) {
        if (side && side->GetSafeHwnd())
            side->DestroyWindow();
    }
}

BOOL CZynFrameShadow::Create(CSize size, int minBrightness, int maxBrightness, double fallOff, double colorFactor)
{
    m_size = size.cx > 0 && size.cy > 0 ? size : CSize(0, 0);
    m_nMinBrightness = std::clamp(minBrightness, 0, 100);
    m_nMaxBrightness = maxBrightness < 0 || maxBrightness > 100 ? 100 : maxBrightness;
    m_dFallOff = fallOff == 0 ? 2.0 : fallOff;
    m_dColorFactor = colorFactor == 0 ? 0.65 : colorFactor;
    UpdateShadow();

    BOOL created = TRUE;
    for (size_t i = 0; created && i < m_arSides.size(); i++) {
        m_arSides[i] = std::make_unique<CZynShadowSideWnd>(this, CZynShadowSideWnd::Side(i));
        created = m_arSides[i]->Create();
    }
    m_bEnabled = TRUE;
    m_nAlpha = 255;
    return created;
}

void CZynFrameShadow::UpdateShadow(COLORREF clr)
{
    CSize size = GetShadowSize();
    if (clr == NoColor)
        clr = Theme().GetFrameAccentBorderColor(TRUE);
    m_Renderer.CreateShadow(2 * std::max(size.cx, size.cy), clr, m_nMinBrightness, m_nMaxBrightness, FALSE, m_dFallOff,
                            m_dColorFactor);
    m_Renderer.m_nFrameParts = CZynControlRenderer::FrameAll;
    for (auto& side : m_arSides) {
        if (!side || !side->GetSafeHwnd())
            continue;
        side->RebuildBitmap();
        if (side->IsWindowVisible())
            side->UpdateLayered(TRUE);
    }
}

BOOL CZynFrameShadow::Reposition()
{
    if (!m_bEnabled || !AfxGetSafeHwnd(m_pOwner))
        return FALSE;
    if (m_pOwner->IsZoomed() || m_pOwner->IsIconic() || !m_pOwner->IsWindowVisible()) {
        ShowSideWindows(FALSE);
        return TRUE;
    }
    CWnd* owner = m_pOwner;
    const CZynWindowGuard guard(owner);                            // it takes its shadow along
    const BOOL isActive = ::GetActiveWindow() == m_pOwner->m_hWnd; // with a calendar open it only looks so
    BOOL appeared = FALSE;
    HDWP batch = ::BeginDeferWindowPos(4);
    for (auto& side : m_arSides) {
        if (!side || !side->GetSafeHwnd())
            continue;
        appeared = appeared || !side->IsWindowVisible();
        side->Reposition(batch);
    }
    if (batch)
        ::EndDeferWindowPos(batch);
    if (!guard.IsAlive())
        return FALSE;
    // A window that has to give up the activation at once, to an entry that was refused, doesn't fight for it.
    if (appeared && isActive && !m_bActivating && ActivatesItself(owner)) {
        const CZynWindowValueScope activating(owner, m_bActivating, TRUE);
        owner->BringWindowToTop();
        owner->SetForegroundWindow();
        if (guard.IsAlive())
            owner->SetActiveWindow();
    }
    return TRUE;
}

void CZynFrameShadow::Show(BOOL show)
{
    if (m_bEnabled == show)
        return;
    m_bEnabled = show;
    ShowSideWindows(show);
}

void CZynFrameShadow::ShowSideWindows(BOOL show)
{
    if (show) {
        Reposition();
        return;
    }
    for (auto& side : m_arSides) {
        if (side && side->GetSafeHwnd() && side->IsWindowVisible())
            side->SetWindowPos(nullptr, 0, 0, 0, 0,
                               QuietMove | SWP_HIDEWINDOW | SWP_NOZORDER | SWP_NOMOVE | SWP_NOSIZE);
    }
}

CSize CZynFrameShadow::GetShadowSize() const
{
    if (m_size != CSize(0, 0))
        return m_size;
    if (!AfxGetSafeHwnd(m_pOwner))
        return CSize(0, 0);
    DWORD style = m_pOwner->GetStyle();
    CZynFrameSupport* frame = CZynFrameSupport::Of(m_pOwner);
    if (frame && frame->IsNcOwned())
        style |= WS_CAPTION;
    return CZynCommonTools::CalcFrameBorderSize(style, CZynCommonTools::GetDpiForWindow(m_pOwner));
}
