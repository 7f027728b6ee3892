#include <algorithm>

#include "bars/ZynMiniFrameWnd.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/ZynLightBoxDialog.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynShadowRenderer.h"
#include "frames/ZynFrameSupport.h"

BEGIN_MESSAGE_MAP(CZynLightBoxOverlay, CWnd)
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_LBUTTONDOWN()
ON_WM_SETFOCUS()
ON_WM_DESTROY()
END_MESSAGE_MAP()

CFrameWnd* CZynLightBoxOverlay::GetFrame() const
{
    return DYNAMIC_DOWNCAST(CFrameWnd, CWnd::FromHandlePermanent(m_hwndFrame));
}

BOOL CZynLightBoxOverlay::Create(CWnd* pParentWnd)
{
    CWnd* pMain = AfxGetMainWnd();
    auto* pFrame = DYNAMIC_DOWNCAST(CFrameWnd, pMain);
    if (CWnd* pActive = CWnd::GetActiveWindow(); pActive && CZynFrameSupport::Of(pActive))
        pFrame = CZynFrameSupport::Of(pActive)->GetFrame();
    if (!pFrame && AfxGetSafeHwnd(pParentWnd))
        pFrame = DYNAMIC_DOWNCAST(CFrameWnd, pParentWnd->GetTopLevelParent());
    if (!AfxGetSafeHwnd(pFrame)) {
        delete this;
        return FALSE;
    }
    m_hwndFrame = pFrame->m_hWnd;
    LPCTSTR lpszClass = AfxRegisterWndClass(CS_SAVEBITS, ::LoadCursorW(nullptr, IDC_ARROW), HBRUSH(COLOR_BTNFACE + 1));
    if (!CreateEx(WS_EX_LAYERED | WS_EX_TOOLWINDOW, lpszClass, u"", WS_POPUP, CRect(0, 0, 0, 0), pFrame, 0))
        return FALSE;
    DisableSiblings();
    CZynFrameSupport::EnableFrames(pFrame, FALSE);
    auto hidePanes = [](HWND hwnd, LPARAM lParam) -> BOOL {
        auto* pOverlay = reinterpret_cast<CZynLightBoxOverlay*>(lParam);
        auto* pMiniFrame = DYNAMIC_DOWNCAST(CZynMiniFrameWnd, CWnd::FromHandlePermanent(hwnd));
        if (pMiniFrame && pMiniFrame->IsWindowVisible() && ::GetWindow(hwnd, GW_OWNER) == pOverlay->m_hwndFrame)
            pOverlay->m_arHidden.push_back(hwnd);
        return TRUE;
    };
    ::EnumThreadWindows(::GetCurrentThreadId(), hidePanes, LPARAM(this));
    for (HWND hwnd : m_arHidden)
        ::ShowWindow(hwnd, SW_HIDE);
    SetOpacity(m_pDialog->GetParams().nOpacity);
    Reposition();
    ShowWindow(SW_SHOWNOACTIVATE);
    return TRUE;
}

void CZynLightBoxOverlay::SetOpacity(int nOpacity)
{
    SystemInfo().SetLayeredWindowAttributes(m_hWnd, 0, BYTE(std::clamp(nOpacity, 1, 255)), LWA_ALPHA);
}

// Windows that come later, too: each change of the frame looks again.
void CZynLightBoxOverlay::DisableSiblings()
{
    for (HWND hwnd = ::GetWindow(m_hwndFrame, GW_CHILD); hwnd; hwnd = ::GetWindow(hwnd, GW_HWNDNEXT))
        if (::IsWindowEnabled(hwnd) && (::GetWindowLongPtrW(hwnd, GWL_STYLE) & WS_VISIBLE)) {
            ::EnableWindow(hwnd, FALSE);
            m_arDisabled.push_back(hwnd);
        }
}

void CZynLightBoxOverlay::Reposition()
{
    CFrameWnd* pFrame = GetFrame();
    if (!pFrame)
        return;
    CRect rect;
    if (m_bWholeWindow) {
        pFrame->GetWindowRect(rect);
    } else {
        pFrame->GetClientRect(rect);
        pFrame->ClientToScreen(rect);
    }
    SetWindowPos(nullptr, rect.left, rect.top, std::max<int>(rect.Width(), 0), std::max<int>(rect.Height(), 0),
                 SWP_NOACTIVATE | SWP_NOZORDER | SWP_NOCOPYBITS);
    DisableSiblings();
}

void CZynLightBoxOverlay::OnPaint()
{
    CPaintDC dcPaint(this);
    CZynMemoryDC buffer(dcPaint, this);
    CDC* pDC = &buffer.GetDC();
    CRect client;
    GetClientRect(client);
    const COLORREF clr = m_pDialog ? m_pDialog->GetParams().clrOverlay : RGB(50, 50, 50);
    pDC->FillSolidRect(client, clr);
    if (!m_pDialog || !m_pDialog->GetParams().bShadow || m_rectDialog.IsRectEmpty())
        return;
    const int nDepth = int(CZynCommonTools::ScaleByDpi(8, this) * m_pDialog->GetClosingProgress());
    if (nDepth <= 2)
        return;
    CZynShadowRenderer shadow;
    CRect rect = m_rectDialog;
    switch (m_pDialog->GetParams().nPosition) {
    case CZynLightBoxDialog::LeftEdge:
        shadow.m_nFrameParts = CZynShadowRenderer::FrameRight;
        rect.OffsetRect(nDepth, 0);
        break;
    case CZynLightBoxDialog::RightEdge:
        shadow.m_nFrameParts = CZynShadowRenderer::FrameLeft;
        rect.OffsetRect(-nDepth, 0);
        break;
    case CZynLightBoxDialog::TopEdge:
        shadow.m_nFrameParts = CZynShadowRenderer::FrameBottom;
        rect.OffsetRect(0, nDepth);
        break;
    case CZynLightBoxDialog::BottomEdge:
        shadow.m_nFrameParts = CZynShadowRenderer::FrameTop;
        rect.OffsetRect(0, -nDepth);
        break;
    default:
        shadow.m_nFrameParts = CZynShadowRenderer::FrameAll;
        rect.InflateRect(nDepth / 2, nDepth / 2, nDepth, nDepth);
    }
    if (shadow.CreateShadow(nDepth, CZynGdiPainter::DarkerColor(clr, 0.3), 0,
                            CZynGdiPainter::IsDarkColor(clr) ? 20 : 50, FALSE, 1.0, 0.25))
        shadow.DrawFrame(pDC, rect);
}

void CZynLightBoxOverlay::OnLButtonDown(UINT nFlags, CPoint point)
{
    CWnd::OnLButtonDown(nFlags, point);
    if (!m_pDialog)
        PostMessage(WM_CLOSE);
    else if (!m_pDialog->IsIdle() || !m_pDialog->GetParams().bCloseOnOverlayClick)
        m_pDialog->SetFocus();
    else
        m_pDialog->PostMessage(WM_COMMAND, IDCANCEL);
}

void CZynLightBoxOverlay::OnSetFocus(CWnd* pOldWnd)
{
    CWnd::OnSetFocus(pOldWnd);
    if (m_pDialog && m_pDialog->m_hWnd)
        m_pDialog->SetFocus();
}

void CZynLightBoxOverlay::OnDestroy()
{
    for (HWND hwnd : m_arDisabled)
        if (::IsWindow(hwnd))
            ::EnableWindow(hwnd, TRUE);
    CZynFrameSupport::EnableFrames(GetFrame(), TRUE);
    for (HWND hwnd : m_arHidden)
        if (::IsWindow(hwnd))
            ::ShowWindow(hwnd, SW_SHOWNOACTIVATE);
    CWnd::OnDestroy();
}
