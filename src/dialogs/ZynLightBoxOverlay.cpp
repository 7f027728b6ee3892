/*
 * Lays a layered popup over a frame, takes the frame's other windows out of use while it stands
 * there, and gives them back when it goes. Create finds the frame, disables and hides what belongs
 * to it, and shows the glass almost clear; SetOpacity darkens it later. Reposition fits it to the
 * frame again and looks for new children to disable. Clicks and focus that land on the glass are
 * handed to the dialog. What was disabled or hidden is kept in two lists, from which OnDestroy
 * restores it.
 */
#include <algorithm>

#include "bars/ZynMiniFrameWnd.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/ZynLightBoxDialog.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynShadowRenderer.h"
#include "frames/ZynFrameSupport.h"
#include "platform/user/Cover.h"
#include "ribbon/ZynRibbonBar.h"

BEGIN_MESSAGE_MAP(CZynLightBoxOverlay, CWnd)
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_LBUTTONDOWN()
ON_WM_SETFOCUS()
ON_WM_DESTROY()
END_MESSAGE_MAP()

CFrameWnd* CZynLightBoxOverlay::GetFrame() const
{
    // Looked up from the handle each time, so a frame that is gone gives null instead of a
    // dangling pointer.
    return DYNAMIC_DOWNCAST(CFrameWnd, CWnd::FromHandlePermanent(m_hwndFrame));
}

BOOL CZynLightBoxOverlay::Create(CWnd* parentWnd)
{
    CWnd* main = AfxGetMainWnd();
    auto* frame = DYNAMIC_DOWNCAST(CFrameWnd, main);
    // The frame of the active window goes before the main window; the parent's top-level window is
    // asked only where neither gave a frame.
    if (CWnd* active = CWnd::GetActiveWindow(); active && CZynFrameSupport::Of(active))
        frame = CZynFrameSupport::Of(active)->GetFrame();
    if (!frame && AfxGetSafeHwnd(parentWnd))
        frame = DYNAMIC_DOWNCAST(CFrameWnd, parentWnd->GetTopLevelParent());
    if (!AfxGetSafeHwnd(frame)) {
        // No window exists yet whose end would delete the object. After FALSE the caller must not
        // touch the pointer.
        delete this;
        return FALSE;
    }
    m_hwndFrame = frame->m_hWnd;
    LPCTSTR runtimeClass =
        AfxRegisterWndClass(CS_SAVEBITS, ::LoadCursorW(nullptr, IDC_ARROW), HBRUSH(COLOR_BTNFACE + 1));
    CZynFrameSupport::EnableFrames(frame, FALSE); // those of documents disable all that the frame owns by now
    if (!CreateEx(WS_EX_LAYERED | WS_EX_TOOLWINDOW, runtimeClass, u"", WS_POPUP, CRect(0, 0, 0, 0), frame, 0)) {
        // CreateEx calls PostNcDestroy when it fails, which has deleted this object, so only the
        // local frame may be used here.
        CZynFrameSupport::EnableFrames(frame, TRUE);
        return FALSE;
    }
    ::SetPropW(m_hWnd, platform::CoversOwner, m_hWnd);
    DisableSiblings();
    auto hidePanes = [](HWND hwnd, LPARAM lParam) -> BOOL {
        auto* overlay = reinterpret_cast<CZynLightBoxOverlay*>(lParam);
        auto* miniFrame = DYNAMIC_DOWNCAST(CZynMiniFrameWnd, CWnd::FromHandlePermanent(hwnd));
        // Panes that are hidden already stay out of the list, or OnDestroy would show them.
        if (miniFrame && miniFrame->IsWindowVisible() && ::GetWindow(hwnd, GW_OWNER) == overlay->m_hwndFrame)
            overlay->m_arHidden.push_back(hwnd);
        return TRUE;
    };
    ::EnumThreadWindows(::GetCurrentThreadId(), hidePanes, LPARAM(this));
    for (HWND hwnd : m_arHidden)
        ::ShowWindow(hwnd, SW_HIDE);
    SetOpacity(0); // it darkens as the dialog comes
    Reposition();
    ShowWindow(SW_SHOWNOACTIVATE);
    return TRUE;
}

void CZynLightBoxOverlay::SetOpacity(int opacity)
{
    // An opacity of 0 becomes 1, for a layered window with an alpha of 0 lets the mouse through to
    // what is below. 300 becomes 255 instead of wrapping to 44 in the byte.
    SystemInfo().SetLayeredWindowAttributes(m_hWnd, 0, BYTE(std::clamp(opacity, 1, 255)), LWA_ALPHA);
}

// A ribbon may be the frame's caption, which stays in use.
CZynRibbonBar* CZynLightBoxOverlay::GetRibbonCaption() const
{
    const CZynFrameSupport* support = CZynFrameSupport::Of(GetFrame());
    return support ? support->GetRibbonCaption() : nullptr;
}

// Windows that come later, too: each change of the frame looks again. What has the focus waits until the box has it, or
// the frame wouldn't know where it was.
void CZynLightBoxOverlay::DisableSiblings()
{
    const HWND ribbon = AfxGetSafeHwnd(GetRibbonCaption());
    const auto disable = [&](HWND parent) {
        // Only windows that are enabled now are noted. So those disabled by others stay so at the
        // end, and a repeated call adds no handle twice.
        for (HWND hwnd = ::GetWindow(parent, GW_CHILD); hwnd; hwnd = ::GetWindow(hwnd, GW_HWNDNEXT))
            if (hwnd != ribbon && hwnd != ::GetFocus() && ::IsWindowEnabled(hwnd) &&
                (::GetWindowLongPtrW(hwnd, GWL_STYLE) & WS_VISIBLE)) {
                ::EnableWindow(hwnd, FALSE);
                m_arDisabled.push_back(hwnd);
            }
    };
    disable(m_hwndFrame);
    if (ribbon)
        disable(ribbon);
}

void CZynLightBoxOverlay::Reposition()
{
    CFrameWnd* frame = GetFrame();
    if (!frame)
        return;
    CRect rect;
    if (m_bWholeWindow) {
        frame->GetWindowRect(rect);
    } else {
        // The client area less the ribbon's caption, which stays uncovered and can be used.
        frame->GetClientRect(rect);
        if (const CZynRibbonBar* ribbon = GetRibbonCaption())
            rect.top += ribbon->GetCaptionHeight();
        frame->ClientToScreen(rect);
    }
    // A frame with a client height of 0 and a ribbon caption of 30 would give -30; the height is
    // then 0.
    SetWindowPos(nullptr, rect.left, rect.top, std::max<int>(rect.Width(), 0), std::max<int>(rect.Height(), 0),
                 SWP_NOACTIVATE | SWP_NOZORDER | SWP_NOCOPYBITS);
    DisableSiblings();
}

void CZynLightBoxOverlay::OnPaint()
{
    CPaintDC paintDC(this);
    CZynMemoryDC buffer(paintDC, this);
    CDC* dc = &buffer.GetDC();
    CRect client;
    GetClientRect(client);
    // After Forget there is no dialog to ask: the glass keeps a plain dark colour and has no
    // shadow.
    const COLORREF clr = m_pDialog ? m_pDialog->GetParams().clrOverlay : RGB(50, 50, 50);
    dc->FillSolidRect(client, clr);
    if (!m_pDialog || !m_pDialog->GetParams().bShadow || m_rectDialog.IsRectEmpty())
        return;
    // The shadow shrinks as the box closes: at 96 DPI and a progress of 0.5 it is 4 deep, at 0.3
    // it is 2 and is left out.
    const int depth = int(CZynCommonTools::ScaleByDpi(8, this) * m_pDialog->GetClosingProgress());
    if (depth <= 2)
        return;
    CZynShadowRenderer shadow;
    CRect rect = m_rectDialog;
    // A box at an edge has a shadow only on the side towards the middle, so the rectangle is moved
    // that way by the depth. In the centre it grows all round, more to the right and below: by 4
    // and 8 for a depth of 8.
    switch (m_pDialog->GetParams().nPosition) {
    case CZynLightBoxDialog::LeftEdge:
        shadow.m_nFrameParts = CZynShadowRenderer::FrameRight;
        rect.OffsetRect(depth, 0);
        break;
    case CZynLightBoxDialog::RightEdge:
        shadow.m_nFrameParts = CZynShadowRenderer::FrameLeft;
        rect.OffsetRect(-depth, 0);
        break;
    case CZynLightBoxDialog::TopEdge:
        shadow.m_nFrameParts = CZynShadowRenderer::FrameBottom;
        rect.OffsetRect(0, depth);
        break;
    case CZynLightBoxDialog::BottomEdge:
        shadow.m_nFrameParts = CZynShadowRenderer::FrameTop;
        rect.OffsetRect(0, -depth);
        break;
    default: shadow.m_nFrameParts = CZynShadowRenderer::FrameAll; rect.InflateRect(depth / 2, depth / 2, depth, depth);
    }
    if (shadow.CreateShadow(depth, CZynGdiPainter::DarkerColor(clr, 0.3), 0, CZynGdiPainter::IsDarkColor(clr) ? 20 : 50,
                            FALSE, 1.0, 0.25))
        shadow.DrawFrame(dc, rect);
}

void CZynLightBoxOverlay::OnLButtonDown(UINT flags, CPoint point)
{
    CWnd::OnLButtonDown(flags, point);
    // Without a dialog the glass closes itself. The answer is posted, not sent, so this handler
    // has returned before the dialog acts on it.
    if (!m_pDialog)
        PostMessage(WM_CLOSE);
    else if (!m_pDialog->IsIdle() || !m_pDialog->GetParams().bCloseOnOverlayClick)
        m_pDialog->SetFocus();
    else
        m_pDialog->PostMessage(WM_COMMAND, IDCANCEL);
}

void CZynLightBoxOverlay::OnSetFocus(CWnd* oldWnd)
{
    CWnd::OnSetFocus(oldWnd);
    if (m_pDialog && m_pDialog->m_hWnd && m_pDialog->IsWindowVisible()) // and not as it closes
        m_pDialog->SetFocus();
}

void CZynLightBoxOverlay::OnDestroy()
{
    // Either list may hold windows that were destroyed in the meantime, hence the test of each
    // handle.
    for (HWND hwnd : m_arDisabled)
        if (::IsWindow(hwnd))
            ::EnableWindow(hwnd, TRUE);
    CZynFrameSupport::EnableFrames(GetFrame(), TRUE);
    for (HWND hwnd : m_arHidden)
        if (::IsWindow(hwnd))
            ::ShowWindow(hwnd, SW_SHOWNOACTIVATE);
    CWnd::OnDestroy();
}
