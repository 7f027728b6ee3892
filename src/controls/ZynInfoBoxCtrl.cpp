#include "controls/ZynInfoBoxCtrl.h"

#include <utility>

#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynWindowGuard.h"

IMPLEMENT_DYNCREATE(CZynInfoBoxCtrl, CZynStatic)

BEGIN_MESSAGE_MAP(CZynInfoBoxCtrl, CZynStatic)
ON_WM_DESTROY()
ON_WM_SETCURSOR()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynInfoBoxCtrl::OnUpdateToolTips)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynInfoBoxCtrl::OnToolTipText)
ON_MESSAGE(WM_SETTEXT, &CZynInfoBoxCtrl::OnSetText)
ON_MESSAGE(WM_GETTEXT, &CZynInfoBoxCtrl::OnGetText)
ON_MESSAGE(WM_GETTEXTLENGTH, &CZynInfoBoxCtrl::OnGetTextLength)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynInfoBoxCtrl::OnDpiChanged)
END_MESSAGE_MAP()

void CZynInfoBoxCtrl::PreSubclassWindow()
{
    CZynStatic::PreSubclassWindow();
    ModifyStyle(0, SS_NOTIFY); // else the mouse goes through it
    m_Box.GetHyperlinks().SetOwner(this);
}

void CZynInfoBoxCtrl::SetCaption(const CString& caption, HICON icon)
{
    m_strCaption = caption;
    m_hIcon = icon;
    if (GetSafeHwnd())
        Repaint();
}

void CZynInfoBoxCtrl::SetFullText(const CString& text)
{
    m_strFullText = text;
    if (GetSafeHwnd())
        Repaint();
}

void CZynInfoBoxCtrl::OnDraw(CDC* dc)
{
    CRect client, box;
    GetClientRect(client);
    m_Box.m_bThemeColors = m_bVisualManagerStyle;
    if (const auto font = HFONT(GetFont()->GetSafeHandle()); std::exchange(m_Box.m_hFont, font) != font)
        m_Box.ResetFonts();
    m_Box.DoDraw(box, dc, client, GetShownText(), m_strCaption, m_hIcon);
    if (m_Box.GetExpanderRect() != m_rectToolTip)
        PostMessage(ZYLM_UPDATETOOLTIPS, CZynTooltipFactory::Controls);
}

// --- Links

BOOL CZynInfoBoxCtrl::NotifyLink()
{
    CWnd* target = GetOwner() ? GetOwner() : GetParent();
    if (!AfxGetSafeHwnd(target))
        return FALSE;
    CString address;
    if (!m_Box.GetLinkRect().IsRectEmpty())
        address = m_Box.m_strLinkURL;
    else if (!m_Box.GetHyperlinks().GetLinkHref(m_Box.GetHyperlinks().GetFocusedLink(), address))
        return FALSE;
    const BOOL isLine = !m_Box.GetLinkRect().IsRectEmpty();
    target->SendMessage(ZYLM_INFOBOX_LINK_CLICKED, WPARAM(GetDlgCtrlID()),
                        isLine && address.IsEmpty() ? 0 : LPARAM(address.GetString()));
    return TRUE;
}

BOOL CZynInfoBoxCtrl::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    return m_Box.OnSetCursor() || CZynStatic::OnSetCursor(window, hitTest, message);
}

void CZynInfoBoxCtrl::OnLButtonDown(UINT flags, CPoint point)
{
    if (!TakeFocus(this))
        return;
    if (m_Box.GetLinkRect().PtInRect(point)) {
        m_Box.RedrawLink();
        return;
    }
    const int link = m_Box.GetHyperlinks().HitTest(point);
    if (link >= 0)
        m_Box.GetHyperlinks().SetFocusedLink(link);
    else
        CZynStatic::OnLButtonDown(flags, point);
}

void CZynInfoBoxCtrl::OnLButtonUp(UINT flags, CPoint point)
{
    CZynHyperlinkText& links = m_Box.GetHyperlinks();
    const int link = links.HitTest(point);
    const BOOL isOnLink = m_Box.GetLinkRect().PtInRect(point) || (link >= 0 && link == links.GetFocusedLink());
    if (!isOnLink || !NotifyLink())
        CZynStatic::OnLButtonUp(flags, point);
}

void CZynInfoBoxCtrl::ShowFocus(BOOL focused)
{
    m_Box.m_bFocused = focused;
    m_Box.GetHyperlinks().ShowFocus(focused);
    m_Box.RedrawLink();
}

void CZynInfoBoxCtrl::OnSetFocus(CWnd* oldWnd)
{
    CZynStatic::OnSetFocus(oldWnd);
    ShowFocus(TRUE);
}

void CZynInfoBoxCtrl::OnKillFocus(CWnd* newWnd)
{
    CZynStatic::OnKillFocus(newWnd);
    ShowFocus(FALSE);
}

BOOL CZynInfoBoxCtrl::PreTranslateMessage(MSG* msg)
{
    if (msg->message == WM_MOUSELEAVE)
        m_Box.OnMouseLeave();
    if (AfxGetSafeHwnd(m_pToolTip) && msg->hwnd == m_hWnd)
        m_pToolTip->RelayEvent(msg);
    if (msg->message == WM_KEYDOWN && ::GetFocus() == m_hWnd) {
        if (msg->wParam == VK_RETURN && NotifyLink())
            return TRUE;
        if (m_Box.GetHyperlinks().ProcessKey(UINT(msg->wParam), TRUE))
            return TRUE;
    }
    return CZynStatic::PreTranslateMessage(msg);
}

// --- The whole text

LRESULT CZynInfoBoxCtrl::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    if (!(wParam & CZynTooltipFactory::Controls))
        return 0;
    m_rectToolTip = m_Box.GetExpanderRect();
    if (m_rectToolTip.IsRectEmpty()) {
        CZynTooltipFactory::DeleteToolTip(m_pToolTip);
        return 0;
    }
    CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Controls);
    if (AfxGetSafeHwnd(m_pToolTip)) {
        m_pToolTip->SetMaxTipWidth(CZynCommonTools::ScaleByDpi(500, this)); // else it is one long line
        m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, m_rectToolTip, 1);
    }
    return 0;
}

BOOL CZynInfoBoxCtrl::OnToolTipText(UINT, NMHDR* nmhdr, LRESULT* result)
{
    if (!AfxGetSafeHwnd(m_pToolTip) || nmhdr->hwndFrom != m_pToolTip->m_hWnd)
        return FALSE;
    static CString text; // the tip reads it after this call
    text = m_Box.m_bHyperlinkBody ? m_Box.GetHyperlinks().GetPlainText() : GetShownText();
    reinterpret_cast<TOOLTIPTEXT*>(nmhdr)->lpszText = const_cast<LPWSTR>(text.GetString());
    *result = 0;
    return TRUE;
}

LRESULT CZynInfoBoxCtrl::OnSetText(WPARAM, LPARAM)
{
    m_strFullText.Empty();
    const LRESULT result = Default();
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_UPDATENOW | RDW_ALLCHILDREN);
    return result;
}

LRESULT CZynInfoBoxCtrl::OnGetText(WPARAM wParam, LPARAM lParam)
{
    if (m_strFullText.IsEmpty())
        return Default();
    return CZynCommonTools::CopyStringToBuffer(m_strFullText, LPWSTR(lParam), int(wParam));
}

LRESULT CZynInfoBoxCtrl::OnGetTextLength(WPARAM, LPARAM)
{
    return m_strFullText.IsEmpty() ? Default() : m_strFullText.GetLength();
}

LRESULT CZynInfoBoxCtrl::OnDpiChanged(WPARAM wParam, LPARAM lParam)
{
    m_Box.ResetFonts();
    return CZynStatic::OnDpiChanged(wParam, lParam);
}

void CZynInfoBoxCtrl::OnDestroy()
{
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    m_Box.OnMouseLeave(); // another window may come
    CZynStatic::OnDestroy();
}
