#include "controls/ZynBreadcrumb.h"

#include <string>

#include "controls/ZynEdit.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynTooltipFactory.h"

IMPLEMENT_DYNAMIC(CZynBreadcrumb, CEdit)

namespace
{

constexpr UINT EditId = 4097;

// In quotes where it could be taken for several.
CString Quoted(CString strText, TCHAR chSeparator)
{
    if (!strText.IsEmpty() && strText.Find(chSeparator) < 0 && strText.Find(u'"') < 0)
        return strText;
    strText.Replace(u"\"", u"\"\"");
    return u"\"" + strText + u"\"";
}

// The next name of the path; FALSE at its end.
BOOL NextName(std::u16string_view& path, TCHAR chSeparator, CString& strName)
{
    std::u16string name;
    BOOL bQuoted = FALSE, bAny = FALSE;
    while (!path.empty()) {
        char16_t ch = path.front();
        path.remove_prefix(1);
        if (ch == u'"') {
            bAny = TRUE;
            if (bQuoted && !path.empty() && path.front() == u'"') {
                name += ch;
                path.remove_prefix(1);
            } else {
                bQuoted = !bQuoted;
            }
        } else if (ch == chSeparator && !bQuoted) {
            break;
        } else {
            name += ch;
        }
    }
    strName = name.c_str();
    return bAny || !name.empty();
}

}

BEGIN_MESSAGE_MAP(CZynBreadcrumb, CEdit)
ON_NOTIFY_REFLECT(BRCN_INITIALIZE, &CZynBreadcrumb::OnInitialize)
ON_NOTIFY_REFLECT_EX(NM_KEYDOWN, &CZynBreadcrumb::OnKeyDownNotify)
ON_NOTIFY_REFLECT(NM_RETURN, &CZynBreadcrumb::OnReturnNotify)
ON_NOTIFY_REFLECT(BRCN_SELCHANGED, &CZynBreadcrumb::OnSelChangedNotify)
ON_NOTIFY_REFLECT(NM_CLICK, &CZynBreadcrumb::OnClickNotify)
ON_NOTIFY_REFLECT(NM_RCLICK, &CZynBreadcrumb::OnRightClickNotify)
ON_NOTIFY_REFLECT(BRCN_BEGINEDIT, &CZynBreadcrumb::OnBeginEditNotify)
ON_NOTIFY_REFLECT(BRCN_GETCHILDREN, &CZynBreadcrumb::OnGetChildrenNotify)
ON_CONTROL(EN_KILLFOCUS, EditId, &CZynBreadcrumb::OnKillEditFocus)
ON_WM_SETCURSOR()
ON_WM_DESTROY()
ON_WM_CONTEXTMENU()
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynBreadcrumb::OnSetControlVMMode)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLAERO, &CZynBreadcrumb::OnSetControlAero)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynBreadcrumb::OnUpdateToolTips)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynBreadcrumb::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_ROUNDED_CORNERS_ALLOWED, &CZynBreadcrumb::OnRoundedCornersAllowed)
END_MESSAGE_MAP()

CZynBreadcrumb::CZynBreadcrumb() : m_bVisualManagerStyle(SystemInfo().m_bControlsVisualManagerStyle) {}

CZynBreadcrumb::~CZynBreadcrumb()
{
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
}

// --- Window

BOOL CZynBreadcrumb::Create(const RECT& rect, CWnd* pParentWnd, UINT nID, DWORD dwStyle, DWORD dwExStyle)
{
    m_bCreating = TRUE;
    BOOL bCreated = CreateEx(dwExStyle, SystemInfo().RegisterWindowClass(u"ZynBreadcrumb"), nullptr, dwStyle, rect,
                             pParentWnd, nID);
    m_bCreating = FALSE;
    if (bCreated)
        UpdateToolTip();
    return bCreated;
}

void CZynBreadcrumb::PreSubclassWindow()
{
    CEdit::PreSubclassWindow();
    if (m_bCreating)
        return;
    CZynCommonTools::GetParentDialogFont(m_hWnd, m_hDialogFont, FALSE);
    constexpr DWORD kept = WS_CHILD | WS_VISIBLE | WS_DISABLED | WS_BORDER | WS_GROUP | WS_TABSTOP;
    DWORD dwEdit = GetStyle(), dwStyle = dwEdit & kept;
    dwStyle |= (dwEdit & ES_WANTRETURN ? BRCS_WANTALLKEYS : 0) | (dwEdit & ES_READONLY ? 0 : BRCS_EDITABLE);
    ::SetWindowLongPtrW(m_hWnd, GWL_STYLE, LONG_PTR(dwStyle));
    SetWindowPos(nullptr, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

LRESULT CZynBreadcrumb::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (!m_pImpl && message != UINT(WM_NCDESTROY)) {
        m_pImpl = std::make_unique<CZynBreadcrumbImpl>(this);
        InitializeRoot();
        if (message < BRCM_SETITEM || message > BRCM_ISMENUOPEN)
            return CWnd::WindowProc(message, wParam, lParam);
    }
    BOOL bHandled = FALSE;
    LRESULT result = m_pImpl ? m_pImpl->HandleMessage(message, wParam, lParam, bHandled) : 0;
    if (bHandled)
        return result;
    if (message == UINT(WM_NCDESTROY))
        m_pImpl.reset();
    return CWnd::WindowProc(message, wParam, lParam);
}

CFont* CZynBreadcrumb::GetOwnFont()
{
    return CZynCommonTools::ValidateFont(m_hDialogFont) && m_hDialogFont ? CFont::FromHandle(m_hDialogFont)
                                                                         : CZynCommonTools::GetWindowFont(this);
}

void CZynBreadcrumb::OnDestroy()
{
    EndEdit();
    m_hDialogFont = nullptr;
    CEdit::OnDestroy();
}

BOOL CZynBreadcrumb::OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT message)
{
    if (m_pEdit)
        return CEdit::OnSetCursor(pWnd, nHitTest, message);
    ::SetCursor(::LoadCursorW(nullptr, IDC_ARROW));
    return TRUE;
}

LRESULT CZynBreadcrumb::OnSetControlVMMode(WPARAM wParam, LPARAM)
{
    m_bVisualManagerStyle = BOOL(wParam);
    return 0;
}

LRESULT CZynBreadcrumb::OnSetControlAero(WPARAM wParam, LPARAM)
{
    m_bOnGlass = BOOL(wParam);
    return 0;
}

LRESULT CZynBreadcrumb::OnChangeVisualManager(WPARAM, LPARAM)
{
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE);
    return 0;
}

void CZynBreadcrumb::UpdateToolTip()
{
    if (!m_bToolTips)
        return;
    CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Controls);
    HWND hwndNew = AfxGetSafeHwnd(m_pToolTip);
    if (HWND(SendMessage(BRCM_GETTOOLTIPS)) == hwndNew)
        return;
    SendMessage(BRCM_SETTOOLTIPS); // lets go of the old one
    SendMessage(BRCM_SETTOOLTIPS, WPARAM(hwndNew));
}

LRESULT CZynBreadcrumb::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    if (wParam & CZynTooltipFactory::Controls && m_pToolTip)
        UpdateToolTip();
    return 0;
}

// --- Items

HBREADCRUMBITEM CZynBreadcrumb::InsertItem(LPCTSTR lpszText, HBREADCRUMBITEM hParent, int nImage, LPARAM lParam,
                                           BOOL bDynamic)
{
    BRCITEMINFO info{};
    info.hParent = hParent;
    info.pszText = const_cast<LPTSTR>(lpszText);
    info.iImage = nImage;
    info.lParam = lParam;
    info.bDynamicChildren = bDynamic;
    return HBREADCRUMBITEM(SendMessage(BRCM_INSERTITEM, 0, LPARAM(&info)));
}

CString CZynBreadcrumb::GetItemText(HBREADCRUMBITEM hItem)
{
    BRCITEMINFO info{};
    info.mask = BRCIF_TEXT;
    if (!SendMessage(BRCM_GETITEM, WPARAM(hItem), LPARAM(&info)))
        return CString();
    std::u16string text(size_t(info.cchTextMax), 0);
    info.pszText = text.data();
    SendMessage(BRCM_GETITEM, WPARAM(hItem), LPARAM(&info));
    return text.c_str();
}

void CZynBreadcrumb::SetItemText(HBREADCRUMBITEM hItem, LPCTSTR lpszText)
{
    BRCITEMINFO info{};
    info.mask = BRCIF_TEXT;
    info.pszText = const_cast<LPTSTR>(lpszText);
    SendMessage(BRCM_SETITEM, WPARAM(hItem), LPARAM(&info));
}

LPARAM CZynBreadcrumb::GetItemData(HBREADCRUMBITEM hItem) const
{
    BRCITEMINFO info{};
    info.mask = BRCIF_PARAM;
    SendMessage(BRCM_GETITEM, WPARAM(hItem), LPARAM(&info));
    return info.lParam;
}

HBREADCRUMBITEM CZynBreadcrumb::GetParentItem(HBREADCRUMBITEM hItem) const
{
    BRCITEMINFO info{};
    info.mask = BRCIF_PARENT;
    SendMessage(BRCM_GETITEM, WPARAM(hItem), LPARAM(&info));
    return info.hParent;
}

HBREADCRUMBITEM CZynBreadcrumb::FindChild(HBREADCRUMBITEM hItem, const CString& strText) const
{
    for (int i = 0, nCount = GetChildCount(hItem); i < nCount; i++) {
        HBREADCRUMBITEM hChild = GetChild(hItem, i);
        if (hChild && hChild->m_strText.CompareNoCase(strText) == 0)
            return hChild;
    }
    return nullptr;
}

BOOL CZynBreadcrumb::ReloadItem(HBREADCRUMBITEM hItem)
{
    BRCITEMINFO info{};
    info.mask = BRCIF_DYNAMIC;
    if (!SendMessage(BRCM_GETITEM, WPARAM(hItem), LPARAM(&info)) || !info.bDynamicChildren)
        return FALSE;
    while (HBREADCRUMBITEM hChild = GetChild(hItem, 0))
        DeleteItem(hChild);
    OnGetChildren(hItem);
    return TRUE;
}

// --- Paths

CString CZynBreadcrumb::GetSelectedPath(TCHAR chSeparator)
{
    return GetItemPath(GetSelectedItem(), chSeparator);
}

CString CZynBreadcrumb::GetItemPath(HBREADCRUMBITEM hItem, TCHAR chSeparator)
{
    CString strPath;
    for (BOOL bFirst = TRUE; hItem; hItem = GetParentItem(hItem)) {
        CString strText = GetItemText(hItem);
        if (!GetParentItem(hItem) && strText.IsEmpty())
            break;
        strPath = bFirst ? Quoted(strText, chSeparator) : Quoted(strText, chSeparator) + chSeparator + strPath;
        bFirst = FALSE;
    }
    return strPath;
}

BOOL CZynBreadcrumb::SelectPath(const CString& strPath, TCHAR chSeparator)
{
    std::u16string path = LPCTSTR(strPath);
    std::u16string_view rest = path;
    HBREADCRUMBITEM hRoot = GetRootItem(), hItem = hRoot;
    CString strName;
    if (!NextName(rest, chSeparator, strName))
        return FALSE;
    if (strName != GetItemText(hRoot) && !(hItem = FindChild(hRoot, strName)))
        return FALSE;
    while (NextName(rest, chSeparator, strName)) {
        HBREADCRUMBITEM hChild = FindChild(hItem, strName);
        if (!hChild && !m_bPartialPath)
            return FALSE;
        if (!hChild)
            break;
        hItem = hChild;
    }
    SelectItem(hItem);
    return TRUE;
}

// --- Typing

BOOL CZynBreadcrumb::DrawMenuItemImage(CDC* pDC, UINT nCommand, const CRect& rect)
{
    BRCDRAWIMAGE image{pDC->GetSafeHdc(), int(nCommand) - 1, rect};
    return BOOL(SendMessage(BRCM_DRAWMENUIMAGE, 0, LPARAM(&image)));
}

CZynEdit* CZynBreadcrumb::CreateInPlaceEdit(CWnd* pParent, const RECT& rect, UINT nID)
{
    auto* pEdit = new CZynEdit;
    pEdit->m_bVisualManagerStyle = m_bVisualManagerStyle;
    if (pEdit->Create(WS_CHILD | ES_WANTRETURN | ES_AUTOHSCROLL, rect, pParent, nID))
        return pEdit;
    delete pEdit;
    return nullptr;
}

void CZynBreadcrumb::DestroyInPlaceEdit(CZynEdit* pEdit)
{
    delete pEdit;
}

void CZynBreadcrumb::BeginEdit()
{
    if (m_pEdit)
        return;
    CRect rect;
    SendMessage(BRCM_GETEDITRECT, 0, LPARAM(LPRECT(rect)));
    CFont* pFont = GetFont() ? GetFont() : GetOwnFont();
    CClientDC dc(this);
    CFont* pOldFont = dc.SelectObject(pFont);
    TEXTMETRIC metrics{};
    dc.GetTextMetrics(&metrics);
    dc.SelectObject(pOldFont);
    int nFree = rect.Height() - int(metrics.tmHeight);
    if (nFree > 1)
        rect.DeflateRect(0, nFree / 2, 0, nFree - nFree / 2);
    m_pEdit = CreateInPlaceEdit(this, rect, EditId);
    if (!m_pEdit)
        return;
    m_pEdit->SetFont(pFont);
    m_pEdit->SetWindowText(GetSelectedPath());
    m_pEdit->SetSel(0, -1);
    m_pEdit->ShowWindow(SW_SHOW);
    m_pEdit->SetFocus();
    Invalidate();
}

void CZynBreadcrumb::EndEdit()
{
    CZynEdit* pEdit = std::exchange(m_pEdit, nullptr);
    if (!pEdit)
        return;
    if (pEdit->m_hWnd)
        pEdit->DestroyWindow();
    DestroyInPlaceEdit(pEdit);
    if (m_hWnd)
        Invalidate();
}

BOOL CZynBreadcrumb::PreTranslateMessage(MSG* pMsg)
{
    if (pMsg->message != UINT(WM_KEYDOWN))
        return CEdit::PreTranslateMessage(pMsg);
    if (!m_pEdit) {
        if (pMsg->hwnd != m_hWnd || pMsg->wParam != VK_SPACE)
            return CEdit::PreTranslateMessage(pMsg);
        WindowProc(pMsg->message, pMsg->wParam, pMsg->lParam); // no button of the dialog is meant
        return TRUE;
    }
    if (pMsg->hwnd != m_pEdit->m_hWnd)
        return CEdit::PreTranslateMessage(pMsg);
    if (pMsg->wParam == VK_ESCAPE) {
        EndEdit();
        SetFocus();
        return TRUE;
    }
    if (pMsg->wParam == VK_RETURN) {
        CString strText;
        m_pEdit->GetWindowText(strText);
        if (IsPathTextValid(strText) && ValidatePath(strText)) {
            EndEdit();
            SetFocus();
            SelectPath(strText);
        }
        return TRUE;
    }
    return CZynCommonTools::ProcessEditKey(m_pEdit, UINT(pMsg->wParam), TRUE) || CEdit::PreTranslateMessage(pMsg);
}

// --- What the crumbs tell

void CZynBreadcrumb::OnInitialize(NMHDR*, LRESULT* pResult)
{
    InitializeRoot();
    *pResult = 0;
}

BOOL CZynBreadcrumb::OnKeyDownNotify(NMHDR* pNMHDR, LRESULT* pResult)
{
    auto* pKey = reinterpret_cast<NMKEY*>(pNMHDR);
    *pResult = OnKeyDown(pKey->nVKey, pKey->uFlags);
    return *pResult != 0;
}

void CZynBreadcrumb::OnReturnNotify(NMHDR*, LRESULT* pResult)
{
    OnReturn();
    *pResult = 0;
}

void CZynBreadcrumb::OnSelChangedNotify(NMHDR*, LRESULT* pResult)
{
    OnSelectionChanged(GetSelectedItem());
    *pResult = 0;
}

void CZynBreadcrumb::OnClickNotify(NMHDR* pNMHDR, LRESULT* pResult)
{
    auto* pMouse = reinterpret_cast<NMBRCMOUSE*>(pNMHDR);
    OnClick(pMouse->pt.x, pMouse->pt.y, pMouse->part, pMouse->hItem);
    *pResult = 0;
}

void CZynBreadcrumb::OnRightClickNotify(NMHDR* pNMHDR, LRESULT* pResult)
{
    auto* pMouse = reinterpret_cast<NMBRCMOUSE*>(pNMHDR);
    OnRightClick(pMouse->pt.x, pMouse->pt.y, pMouse->part, pMouse->hItem);
    *pResult = 0;
}

void CZynBreadcrumb::OnBeginEditNotify(NMHDR*, LRESULT* pResult)
{
    BeginEdit();
    *pResult = 0;
}

void CZynBreadcrumb::OnGetChildrenNotify(NMHDR* pNMHDR, LRESULT* pResult)
{
    OnGetChildren(reinterpret_cast<NMBRCITEM*>(pNMHDR)->hItem);
    *pResult = 1;
}
