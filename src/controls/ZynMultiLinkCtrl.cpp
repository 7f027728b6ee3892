#include "controls/ZynMultiLinkCtrl.h"

#include "bars/toolbars/MenuKeys.h"
#include "controls/ZynButton.h"
#include "controls/ZynToolTipCtrl.h"
#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommonTools.h"
#include "core/ZynDpiMetrics.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynMultiLinkCtrl, CZynStatic)

BEGIN_MESSAGE_MAP(CZynMultiLinkCtrl, CZynStatic)
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_SETCURSOR()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_MESSAGE(WM_SETTEXT, &CZynMultiLinkCtrl::OnSetText)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynMultiLinkCtrl::OnDpiChanged)
END_MESSAGE_MAP()

void CZynMultiLinkCtrl::PreSubclassWindow()
{
    CZynStatic::PreSubclassWindow();
    ModifyStyle(0, SS_NOTIFY | SS_NOPREFIX);
    links.SetOwner(this);
}

void CZynMultiLinkCtrl::Parse()
{
    if (links.GetRunCount() > 0)
        return;
    links.SetText(GetShownText());
    tooltipsDirty = TRUE;
}

int CZynMultiLinkCtrl::GetLinkCount()
{
    Parse();
    return links.GetLinkCount();
}

BOOL CZynMultiLinkCtrl::OnLinkNotify(int code, int link)
{
    CWnd* target = GetOwner() ? GetOwner() : GetParent();
    if (!AfxGetSafeHwnd(target))
        return FALSE;
    NMLINK note{};
    note.hdr = {m_hWnd, UINT_PTR(GetDlgCtrlID()), UINT(code)};
    note.item.mask = LIF_ITEMINDEX | LIF_ITEMID | LIF_URL;
    note.item.iLink = link;
    CString text, address;
    links.GetLinkText(link, text);
    links.GetLinkHref(link, address);
    CZynCommonTools::CopyString(note.item.szID, int(std::size(note.item.szID)), text);
    CZynCommonTools::CopyString(note.item.szUrl, int(std::size(note.item.szUrl)), address);
    return target->SendMessage(WM_NOTIFY, note.hdr.idFrom, LPARAM(&note)) == 0;
}

// --- Drawing

int CZynMultiLinkCtrl::OnDrawText(CDC* dc, const CString& text, RECT& rect, UINT format, BOOL onGlass)
{
    Parse();
    links.m_bEnabled = IsWindowEnabled();
    if (links.GetRunCount() < 2)
        return CZynStatic::OnDrawText(dc, text, rect, format, onGlass);
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    CZynHyperlinkText::Options& options = links.m_Options;
    links.m_bAdjustContrast = keepsReadable || linkColor == CZynHyperlinkText::Default;
    options.m_clrLink = linkColor;
    if (linkColor == CZynHyperlinkText::Default) {
        CZynButton link;
        link.useTheme = m_bVisualManagerStyle;
        options.m_clrLink = theme.GetLinkButtonColor(&link, FALSE, FALSE);
    }
    options.m_clrLinkHot = linkColorHot;
    options.m_clrLinkDisabled = linkColorDisabled == CZynHyperlinkText::Default && m_bVisualManagerStyle
                                    ? theme.GetDisabledTextColor()
                                    : linkColorDisabled;
    options.m_bUnderline = underlineLinks;
    const CSize size = links.Draw(dc, rect, (format & DT_CALCRECT) != 0, onGlass);
    rect.right = rect.left + size.cx;
    rect.bottom = rect.top + size.cy;
    if (tooltipsDirty && !(format & DT_CALCRECT))
        RebuildTooltips();
    return size.cy;
}

// --- Tooltips

void CZynMultiLinkCtrl::EnableTooltips(BOOL enable)
{
    tooltipsEnabled = enable;
    if (enable)
        tooltipsDirty = TRUE;
    else
        CZynTooltipFactory::DeleteToolTip(linkTooltip);
    if (GetSafeHwnd())
        Invalidate();
}

void CZynMultiLinkCtrl::RebuildTooltips()
{
    tooltipsDirty = FALSE;
    if (!tooltipsEnabled || !GetSafeHwnd())
        return;
    CZynTooltipFactory::CreateToolTip(linkTooltip, this, CZynTooltipFactory::Controls);
    if (!AfxGetSafeHwnd(linkTooltip))
        return;
    if (auto* own = DYNAMIC_DOWNCAST(CZynToolTipCtrl, linkTooltip))
        own->m_bKeepAmpersands = TRUE;
    for (int i = 0; i < links.GetLinkCount(); ++i) {
        const CRect rect = links.GetLinkRect(i);
        CString address;
        links.GetLinkHref(i, address);
        if (!rect.IsRectEmpty() && !address.IsEmpty())
            linkTooltip->AddTool(this, address, rect, UINT_PTR(i + 1));
    }
}

void CZynMultiLinkCtrl::OnSize(UINT type, int cx, int cy)
{
    CZynStatic::OnSize(type, cx, cy);
    tooltipsDirty = TRUE;
    Invalidate();
}

LRESULT CZynMultiLinkCtrl::OnDpiChanged(WPARAM wParam, LPARAM lParam)
{
    tooltipsDirty = TRUE;
    return CZynStatic::OnDpiChanged(wParam, lParam);
}

// --- Mouse and keyboard

void CZynMultiLinkCtrl::OnLButtonDown(UINT flags, CPoint point)
{
    const HWND window = m_hWnd;
    if (const int link = links.HitTest(point); link >= 0)
        links.SetFocusedLink(link);
    else
        CZynStatic::OnLButtonDown(flags, point);
    if (::IsWindow(window))
        SetFocus();
}

void CZynMultiLinkCtrl::OnLButtonUp(UINT flags, CPoint point)
{
    const int link = links.HitTest(point, TRUE);
    if (link >= 0 && link == links.GetFocusedLink())
        OnLinkNotify(NM_CLICK, link);
    else
        CZynStatic::OnLButtonUp(flags, point);
}

BOOL CZynMultiLinkCtrl::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    if (links.HitTest(point) < 0)
        return CZynStatic::OnSetCursor(window, hitTest, message);
    ::SetCursor(CZynCommonTools::GetDpiMetrics(this)->GetHandCursor());
    return TRUE;
}

void CZynMultiLinkCtrl::OnSetFocus(CWnd* oldWnd)
{
    CZynStatic::OnSetFocus(oldWnd);
    links.ShowFocus(TRUE);
}

void CZynMultiLinkCtrl::OnKillFocus(CWnd* newWnd)
{
    CZynStatic::OnKillFocus(newWnd);
    links.ShowFocus(FALSE);
}

BOOL CZynMultiLinkCtrl::PreTranslateMessage(MSG* msg)
{
    if (IsWindowEnabled()) {
        const BOOL isMouse = (msg->message >= WM_MOUSEFIRST && msg->message <= WM_MOUSELAST) ||
                             (msg->message >= WM_NCMOUSEMOVE && msg->message <= WM_NCMBUTTONDBLCLK);
        if (AfxGetSafeHwnd(linkTooltip) && (isMouse || msg->message == WM_SYSKEYDOWN))
            linkTooltip->RelayEvent(msg);
        if (msg->message == WM_KEYDOWN && !AreKeysForMenu(m_hWnd)) {
            const int focused = links.GetFocusedLink();
            if (msg->wParam == VK_RETURN && links.IsLinkEnabled(focused) && OnLinkNotify(NM_RETURN, focused))
                return TRUE;
            if (links.ProcessKey(UINT(msg->wParam), TRUE))
                return TRUE;
        }
    }
    return CZynStatic::PreTranslateMessage(msg);
}

LRESULT CZynMultiLinkCtrl::OnSetText(WPARAM wParam, LPARAM lParam)
{
    links.SetText(CString()); // read again when it is drawn
    links.SetFocusedLink(-1);
    return CZynStatic::OnSetText(wParam, lParam);
}

void CZynMultiLinkCtrl::OnDestroy()
{
    CZynTooltipFactory::DeleteToolTip(linkTooltip);
    links.SetText(CString());
    CZynStatic::OnDestroy();
}
