/*
 * Lays a popup over an item of its owner to show text that has no room there. The owner's messages
 * come in through RelayEvent, which hides the tip or lets Track ask a callback that is expected to
 * call Show; Show measures, keeps the tip on the monitor and paints at once. The last item and
 * text are remembered to skip repeated work, and the owner holds the mouse capture while a tip
 * follows the mouse. Mouse input that reaches the tip itself is passed on to the owner.
 */
#include "controls/ZynInplaceToolTipCtrl.h"

#include "controls/ZynToolTipCtrl.h"
#include "core/ZynCommonTools.h"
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

BOOL CZynInplaceToolTipCtrl::Create(CWnd* owner)
{
    m_hwndOwner = AfxGetSafeHwnd(owner);
    // CS_SAVEBITS lets the system keep the pixels under the tip, so that hiding it need not make
    // the owner repaint.
    LPCTSTR runtimeClass =
        AfxRegisterWndClass(CS_SAVEBITS, ::LoadCursorW(nullptr, IDC_ARROW), HBRUSH(COLOR_BTNFACE + 1));
    const DWORD layout = owner && CZynCommonTools::IsWindowRTL(owner) ? WS_EX_LAYOUTRTL : 0; // texts read as there
    return CreateEx(layout, runtimeClass, u"", WS_POPUP, 0, 0, 0, 0, m_hwndOwner, nullptr);
}

CFont* CZynInplaceToolTipCtrl::GetTextFont() const
{
    return m_hFont ? CFont::FromHandle(m_hFont) : CZynCommonTools::GetDefaultGuiFont(GetOwnerWnd());
}

UINT CZynInplaceToolTipCtrl::GetDrawTextFormat(BOOL measure) const
{
    // DT_VCENTER works only together with DT_SINGLELINE; several lines start at the top of their
    // rectangle, and OnPaint shifts them itself.
    UINT format = DT_VCENTER | DT_NOCLIP | DT_NOPREFIX;
    if (HasSeveralLines())
        format |= DT_WORDBREAK | DT_EDITCONTROL | (m_bCentered ? UINT(DT_CENTER) : 0);
    else
        format |= DT_SINGLELINE | DT_END_ELLIPSIS;
    return measure ? format | DT_CALCRECT : format;
}

// --- Showing

CSize CZynInplaceToolTipCtrl::CalcSize(const CRect& screenRect, BOOL& fits)
{
    // Show must have stored the item and text and checked the owner before this, since all three
    // are used here without a test.
    CClientDC dc(this);
    CFont* oldFont = dc.SelectObject(GetTextFont());
    CSize size;
    if (HasSeveralLines()) {
        CRect rect = m_bCentered ? m_rectItem : screenRect;
        rect.DeflateRect(m_nMargin, 0); // what is painted later has no more room
        // DT_CALCRECT draws nothing but fits the rectangle to the text. With a margin of 10, a
        // text 180 wide and 45 high gives a tip of 200 by 65, and it fits an item higher than 45.
        const int height = dc.DrawText(m_strText, rect, GetDrawTextFormat(TRUE));
        size = CSize(rect.Width() + 2 * m_nMargin, height + 2 * m_nMargin);
        fits = height < m_rectItem.Height();
    } else {
        size = CSize(dc.GetTextExtent(m_strText).cx + 2 * m_nMargin, m_rectItem.Height());
        CRect ownerRect;
        GetOwnerWnd()->GetClientRect(ownerRect);
        // The margins count as well: a text 120 wide with margins of 10 needs 140, both in the
        // item and in the owner's client area.
        fits = size.cx <= std::min(m_rectItem.Width(), ownerRect.Width());
    }
    dc.SelectObject(oldFont);
    return size;
}

BOOL CZynInplaceToolTipCtrl::Show(CRect itemRect, const CString& text, BOOL onlyWhenCutOff)
{
    if (!m_hWnd)
        return FALSE;
    // Hide keeps the item and text, so after a click or key the same item is not brought up again
    // here. Deactivate clears both, and the next call measures anew.
    if (itemRect == m_rectItem && text == m_strText)
        return TRUE;
    CWnd* owner = GetOwnerWnd();
    if (!owner || !owner->IsWindowVisible())
        return FALSE;
    m_rectItem = itemRect;
    m_strText = text;

    const CRect screenRect = CZynCommonTools::GetMonitorRectFromPoint(itemRect.TopLeft());
    BOOL fits = FALSE;
    const CSize size = CalcSize(screenRect, fits);
    if (onlyWhenCutOff && fits) {
        Deactivate();
        return FALSE;
    }

    // In a right-to-left owner the tip shares the item's right edge and grows to the left.
    const int left = CZynCommonTools::IsWindowRTL(owner) ? itemRect.right - size.cx : itemRect.left;
    CRect rect(CPoint(left, itemRect.top), CSize(size.cx, std::max<int>(size.cy, itemRect.Height())));
    if (rect.Width() > screenRect.Width()) {
        rect.left = screenRect.left;
        rect.right = screenRect.right;
    } else {
        // Shifts the tip back onto the monitor. With a right border at 1920, a tip from 1850 to
        // 2050 moves by -130 to 1720 to 1920. The left border is checked last and a tip at its
        // right place moves by 0.
        rect.OffsetRect(std::min<int>(screenRect.right - rect.right, 0), 0);
        rect.OffsetRect(std::max<int>(screenRect.left - rect.left, 0), 0);
    }
    if (rect.Height() > screenRect.Height()) {
        rect.top = screenRect.top;
        rect.bottom = screenRect.bottom;
    } else {
        rect.OffsetRect(0, std::min<int>(screenRect.bottom - rect.bottom, 0));
        rect.OffsetRect(0, std::max<int>(screenRect.top - rect.top, 0));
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

void CZynInplaceToolTipCtrl::RelayEvent(const MSG* msg, const std::function<BOOL(CPoint)>& show)
{
    // A click or key merely hides the tip, so the same item stays quiet; a cancelled mode also
    // forgets the item.
    switch (msg->message) {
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
        // While a button is held the mouse is dragging something, and no tip is looked for.
        if (m_hWnd && GetOwnerWnd() && !(msg->wParam & (MK_LBUTTON | MK_RBUTTON | MK_MBUTTON)))
            Track(show);
        break;
    }
}

void CZynInplaceToolTipCtrl::Track(const std::function<BOOL(CPoint)>& show)
{
    CPoint screenPoint;
    ::GetCursorPos(&screenPoint);
    CPoint point = screenPoint;
    GetOwnerWnd()->ScreenToClient(&point);
    // A point of (-1, -1) means that no tip was shown by the last try. Otherwise small moves
    // around the point of the last success are ignored, which spares asking the callback at each
    // mouse message.
    if (m_ptShown != CPoint(-1, -1) && !CZynCommonTools::IsDragDistanceExceeded(point, m_ptShown))
        return;
    m_ptShown = CPoint(-1, -1);
    CRect tipRect(0, 0, 0, 0);
    if (IsWindowVisible())
        GetWindowRect(tipRect);
    // Over the tip itself nothing changes, but m_ptShown is already cleared, so the next move is
    // examined again.
    if (tipRect.PtInRect(screenPoint))
        return;
    // The capture is given back before the callback runs and taken again after a success, so a
    // refusal leaves the owner without it.
    if (::GetCapture() == m_hwndOwner)
        ::ReleaseCapture();
    if (!show(point)) {
        Deactivate();
        return;
    }
    ::SetCapture(m_hwndOwner);
    // With the capture the owner also gets moves outside its window, and so Track can notice that
    // the mouse has left the item.
    m_ptShown = point;
}

// --- Painting

void CZynInplaceToolTipCtrl::OnPaint()
{
    CZynPaintDC paintDC(this);
    CZynMemoryDC memoryDC(paintDC, this);
    CDC* dc = &memoryDC.GetDC();
    CRect rect;
    GetClientRect(rect);

    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    CZynToolTipParams params;
    if (m_bVisualManagerLook)
        theme->GetToolTipParams(params, 0);
    auto given = [](COLORREF clr) { return clr == NoColor ? ::GetSysColor(COLOR_INFOTEXT) : clr; };
    COLORREF textColor = given(params.m_clrText), borderColor = given(params.m_clrBorder);
    if (params.m_clrFill == NoColor) {
        // The theme's fill routine wants a tooltip control, so one without a window stands in. The
        // enlarged rectangle puts the outermost pixels of the fill beyond the client area; the
        // frame is drawn afterwards.
        CZynToolTipCtrl standIn;
        CRect fillRect = rect;
        fillRect.InflateRect(1, 1);
        // The qualified call in the other branch runs the base manager's own version and passes by
        // an override of the current theme.
        if (m_bVisualManagerLook)
            theme->FillToolTipBackground(dc, &standIn, fillRect, textColor, borderColor);
        else
            theme->CZynVisualManager::FillToolTipBackground(dc, &standIn, fillRect, textColor, borderColor);
    } else if (params.m_clrFillGradient == NoColor) {
        dc->FillSolidRect(rect, params.m_clrFill);
    } else {
        CZynGdiPainter(*dc).FillAngleGradient(rect, params.m_clrFillGradient, params.m_clrFill,
                                              params.m_nGradientAngle == -1 ? 90 : params.m_nGradientAngle);
    }
    dc->Draw3dRect(rect, borderColor, borderColor);

    CRect textRect = rect;
    textRect.DeflateRect(m_nMargin, HasSeveralLines() ? m_nMargin : 0);
    // Text with line feeds in a high item is moved down by half the difference: an item of 60 and
    // a text area of 40 give 10.
    if (HasSeveralLines() && !m_bMultiLine && textRect.Height() < m_rectItem.Height())
        textRect.top += (m_rectItem.Height() - textRect.Height()) / 2;
    CFont* oldFont = dc->SelectObject(GetTextFont());
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(textColor);
    dc->DrawText(m_strText, textRect, GetDrawTextFormat(FALSE));
    dc->SelectObject(oldFont);
}

LRESULT CZynInplaceToolTipCtrl::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    m_hFont = HFONT(wParam);
    // The low word of lParam is the redraw flag of WM_SETFONT.
    if (LOWORD(DWORD_PTR(lParam)))
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
    return 0;
}

// --- The mouse is the owner's

BOOL CZynInplaceToolTipCtrl::OnMouseWheel(UINT flags, short zDelta, CPoint point)
{
    if (CWnd* owner = GetOwnerWnd()) {
        // Wheel messages carry screen coordinates, so the point goes on unchanged, unlike the
        // client points in PreTranslateMessage.
        owner->SendMessage(WM_MOUSEWHEEL, MAKEWPARAM(flags, zDelta), MAKELPARAM(point.x, point.y));
        return TRUE;
    }
    return CWnd::OnMouseWheel(flags, zDelta, point);
}

BOOL CZynInplaceToolTipCtrl::PreTranslateMessage(MSG* msg)
{
    // The range covers pressing, releasing and double-clicking the left, right and middle buttons.
    const BOOL button = msg->message >= UINT(WM_LBUTTONDOWN) && msg->message <= UINT(WM_MBUTTONDBLCLK);
    if (!button && msg->message != WM_MOUSEMOVE)
        return CWnd::PreTranslateMessage(msg);
    CPoint point(msg->lParam);
    MapWindowPoints(GetOwnerWnd(), &point, 1);
    if (button)
        Hide();
    if (::IsWindow(m_hwndOwner))
        ::SendMessageW(m_hwndOwner, msg->message, msg->wParam, MAKELPARAM(point.x, point.y));
    // The owner has had the message with the point in its own coordinates, so it must not be
    // dispatched to the tip as well.
    return TRUE;
}
