#include "controls/ZynInplaceToolTipCtrl.h"

#include "core/ZynCommonTools.h"
#include "core/ZynToolTipCtrl.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynInplaceToolTipCtrl, CWnd)

BEGIN_MESSAGE_MAP(CZynInplaceToolTipCtrl, CWnd)
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_MOUSEWHEEL()
ON_MESSAGE(WM_SETFONT, &CZynInplaceToolTipCtrl::OnSetFont)
END_MESSAGE_MAP()

BOOL CZynInplaceToolTipCtrl::Create(CWnd* pOwner)
{
    m_hwndOwner = AfxGetSafeHwnd(pOwner);
    LPCTSTR lpszClass = AfxRegisterWndClass(CS_SAVEBITS, ::LoadCursorW(nullptr, IDC_ARROW), HBRUSH(COLOR_BTNFACE + 1));
    return CreateEx(0, lpszClass, u"", WS_POPUP, 0, 0, 0, 0, m_hwndOwner, nullptr);
}

CFont* CZynInplaceToolTipCtrl::GetTextFont() const
{
    return m_hFont ? CFont::FromHandle(m_hFont) : CZynCommonTools::GetDefaultGuiFont(GetOwnerWnd());
}

UINT CZynInplaceToolTipCtrl::GetDrawTextFormat(BOOL bMeasure) const
{
    UINT nFormat = DT_VCENTER | DT_NOCLIP | DT_NOPREFIX;
    if (HasSeveralLines())
        nFormat |= DT_WORDBREAK | DT_EDITCONTROL | (m_bCentered ? UINT(DT_CENTER) : 0);
    else
        nFormat |= DT_SINGLELINE | DT_END_ELLIPSIS;
    return bMeasure ? nFormat | DT_CALCRECT : nFormat;
}

// --- Showing

CSize CZynInplaceToolTipCtrl::CalcSize(const CRect& rectScreen, BOOL& bFits)
{
    CClientDC dc(this);
    CFont* pOldFont = dc.SelectObject(GetTextFont());
    CSize size;
    if (HasSeveralLines()) {
        CRect rect = m_bCentered ? m_rectItem : rectScreen;
        rect.DeflateRect(m_nMargin, 0); // what is painted later has no more room
        const int nHeight = dc.DrawText(m_strText, rect, GetDrawTextFormat(TRUE));
        size = CSize(rect.Width() + 2 * m_nMargin, nHeight + 2 * m_nMargin);
        bFits = nHeight < m_rectItem.Height();
    } else {
        size = CSize(dc.GetTextExtent(m_strText).cx + 2 * m_nMargin, m_rectItem.Height());
        CRect rectOwner;
        GetOwnerWnd()->GetClientRect(rectOwner);
        bFits = size.cx <= std::min(m_rectItem.Width(), rectOwner.Width());
    }
    dc.SelectObject(pOldFont);
    return size;
}

BOOL CZynInplaceToolTipCtrl::Show(CRect rectItem, const CString& strText, BOOL bOnlyWhenCutOff)
{
    if (!m_hWnd)
        return FALSE;
    if (rectItem == m_rectItem && strText == m_strText)
        return TRUE;
    CWnd* pOwner = GetOwnerWnd();
    if (!pOwner || !pOwner->IsWindowVisible())
        return FALSE;
    m_rectItem = rectItem;
    m_strText = strText;

    const CRect rectScreen = CZynCommonTools::GetMonitorRectFromPoint(rectItem.TopLeft());
    BOOL bFits = FALSE;
    const CSize size = CalcSize(rectScreen, bFits);
    if (bOnlyWhenCutOff && bFits) {
        Deactivate();
        return FALSE;
    }

    const int nLeft = CZynCommonTools::IsWindowRTL(pOwner) ? rectItem.right - size.cx : rectItem.left;
    CRect rect(CPoint(nLeft, rectItem.top), CSize(size.cx, std::max<int>(size.cy, rectItem.Height())));
    if (rect.Width() > rectScreen.Width()) {
        rect.left = rectScreen.left;
        rect.right = rectScreen.right;
    } else {
        rect.OffsetRect(std::min<int>(rectScreen.right - rect.right, 0), 0);
        rect.OffsetRect(std::max<int>(rectScreen.left - rect.left, 0), 0);
    }
    if (rect.Height() > rectScreen.Height()) {
        rect.top = rectScreen.top;
        rect.bottom = rectScreen.bottom;
    } else {
        rect.OffsetRect(0, std::min<int>(rectScreen.bottom - rect.bottom, 0));
        rect.OffsetRect(0, std::max<int>(rectScreen.top - rect.top, 0));
    }
    SetWindowPos(&wndTop, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE | SWP_NOOWNERZORDER);
    ShowWindow(SW_SHOWNOACTIVATE);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
    ::SetCursor(::LoadCursorW(nullptr, IDC_ARROW));
    return TRUE;
}

void CZynInplaceToolTipCtrl::Deactivate()
{
    m_strText.Empty();
    m_rectItem.SetRectEmpty();
    Hide();
}

void CZynInplaceToolTipCtrl::Hide()
{
    if (m_hWnd)
        ShowWindow(SW_HIDE);
}

// --- Following the mouse

void CZynInplaceToolTipCtrl::RelayEvent(const MSG* pMsg, const std::function<BOOL(CPoint)>& show)
{
    switch (pMsg->message) {
    case WM_CANCELMODE: Deactivate(); break;
    case WM_KEYDOWN:
    case WM_SYSKEYDOWN:
    case WM_LBUTTONDOWN:
    case WM_RBUTTONDOWN:
    case WM_MBUTTONDOWN:
    case WM_LBUTTONUP:
    case WM_RBUTTONUP:
    case WM_MBUTTONUP:
    case WM_NCLBUTTONDOWN:
    case WM_NCRBUTTONDOWN:
    case WM_NCMBUTTONDOWN:
    case WM_NCLBUTTONUP:
    case WM_NCRBUTTONUP:
    case WM_NCMBUTTONUP: Hide(); break;
    case WM_MOUSEMOVE:
        if (m_hWnd && GetOwnerWnd() && !(pMsg->wParam & (MK_LBUTTON | MK_RBUTTON | MK_MBUTTON)))
            Track(show);
        break;
    }
}

void CZynInplaceToolTipCtrl::Track(const std::function<BOOL(CPoint)>& show)
{
    CPoint ptScreen;
    ::GetCursorPos(&ptScreen);
    CPoint point = ptScreen;
    GetOwnerWnd()->ScreenToClient(&point);
    if (m_ptShown != CPoint(-1, -1) && !CZynCommonTools::IsDragDistanceExceeded(point, m_ptShown))
        return;
    m_ptShown = CPoint(-1, -1);
    CRect rectTip(0, 0, 0, 0);
    if (IsWindowVisible())
        GetWindowRect(rectTip);
    if (rectTip.PtInRect(ptScreen))
        return;
    if (::GetCapture() == m_hwndOwner)
        ::ReleaseCapture();
    if (!show(point)) {
        Deactivate();
        return;
    }
    ::SetCapture(m_hwndOwner);
    m_ptShown = point;
}

// --- Painting

void CZynInplaceToolTipCtrl::OnPaint()
{
    CZynPaintDC dcPaint(this);
    CZynMemoryDC dcMemory(dcPaint, this);
    CDC* pDC = &dcMemory.GetDC();
    CRect rect;
    GetClientRect(rect);

    CZynVisualManager* pTheme = CZynVisualManager::GetInstance();
    CZynToolTipParams params;
    if (m_bVisualManagerLook)
        pTheme->GetToolTipParams(params, 0);
    auto given = [](COLORREF clr) { return clr == COLORREF(-1) ? ::GetSysColor(COLOR_INFOTEXT) : clr; };
    COLORREF clrText = given(params.m_clrText), clrBorder = given(params.m_clrBorder);
    if (params.m_clrFill == COLORREF(-1)) {
        CZynToolTipCtrl standIn;
        CRect rectFill = rect;
        rectFill.InflateRect(1, 1);
        if (m_bVisualManagerLook)
            pTheme->FillToolTipBackground(pDC, &standIn, rectFill, clrText, clrBorder);
        else
            pTheme->CZynVisualManager::FillToolTipBackground(pDC, &standIn, rectFill, clrText, clrBorder);
    } else if (params.m_clrFillGradient == COLORREF(-1)) {
        pDC->FillSolidRect(rect, params.m_clrFill);
    } else {
        CZynGdiPainter(*pDC).FillAngleGradient(rect, params.m_clrFillGradient, params.m_clrFill,
                                               params.m_nGradientAngle == -1 ? 90 : params.m_nGradientAngle);
    }
    pDC->Draw3dRect(rect, clrBorder, clrBorder);

    CRect rectText = rect;
    rectText.DeflateRect(m_nMargin, HasSeveralLines() ? m_nMargin : 0);
    if (HasSeveralLines() && !m_bMultiLine && rectText.Height() < m_rectItem.Height())
        rectText.top += (m_rectItem.Height() - rectText.Height()) / 2;
    CFont* pOldFont = pDC->SelectObject(GetTextFont());
    pDC->SetBkMode(TRANSPARENT);
    pDC->SetTextColor(clrText);
    pDC->DrawText(m_strText, rectText, GetDrawTextFormat(FALSE));
    pDC->SelectObject(pOldFont);
}

LRESULT CZynInplaceToolTipCtrl::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    m_hFont = HFONT(wParam);
    if (LOWORD(DWORD_PTR(lParam)))
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
    return 0;
}

// --- The mouse is the owner's

BOOL CZynInplaceToolTipCtrl::OnMouseWheel(UINT nFlags, short zDelta, CPoint point)
{
    if (CWnd* pOwner = GetOwnerWnd()) {
        pOwner->SendMessage(WM_MOUSEWHEEL, MAKEWPARAM(nFlags, zDelta), MAKELPARAM(point.x, point.y));
        return TRUE;
    }
    return CWnd::OnMouseWheel(nFlags, zDelta, point);
}

BOOL CZynInplaceToolTipCtrl::PreTranslateMessage(MSG* pMsg)
{
    const BOOL bButton = pMsg->message >= UINT(WM_LBUTTONDOWN) && pMsg->message <= UINT(WM_MBUTTONDBLCLK);
    if (!bButton && pMsg->message != WM_MOUSEMOVE)
        return CWnd::PreTranslateMessage(pMsg);
    CPoint point(pMsg->lParam);
    MapWindowPoints(GetOwnerWnd(), &point, 1);
    if (bButton)
        Hide();
    if (::IsWindow(m_hwndOwner))
        ::SendMessageW(m_hwndOwner, pMsg->message, pMsg->wParam, MAKELPARAM(point.x, point.y));
    return TRUE;
}
