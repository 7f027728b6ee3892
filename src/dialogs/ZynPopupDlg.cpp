#include "dialogs/ZynPopupDlg.h"

#include <algorithm>
#include <cstring>

#include "controls/ZynMultiLinkCtrl.h"
#include "controls/ZynURLLinkButton.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "drawing/ZynMemoryDC.h"
#include "frames/ZynPopupWindow.h"
#include "resources/dialogs/Ids.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr int MaxTextLength = 512;

void CutText(CString& str)
{
    if (str.GetLength() > MaxTextLength)
        str = str.Left(MaxTextLength - 1) + u"...";
}

}

IMPLEMENT_DYNCREATE(CZynPopupDlg, CZynDialog)

BEGIN_MESSAGE_MAP(CZynPopupDlg, CZynDialog)
ON_WM_CREATE()
ON_WM_ERASEBKGND()
ON_WM_CTLCOLOR()
ON_WM_LBUTTONDOWN()
ON_WM_SETFOCUS()
ON_MESSAGE(WM_PRINTCLIENT, &CZynPopupDlg::OnPrintClient)
END_MESSAGE_MAP()

CZynPopupDlg::CZynPopupDlg() = default;
CZynPopupDlg::~CZynPopupDlg()
{
    SetIcon(nullptr);
}

void CZynPopupDlg::SetIcon(HICON hIcon)
{
    if (HICON hOld = std::exchange(m_hIcon, hIcon ? ::CopyIcon(hIcon) : nullptr))
        ::DestroyIcon(hOld);
}

// --- Creation

BOOL CZynPopupDlg::CreateInside(CZynDialog& dialog, UINT nDialogId, CWnd* pParent)
{
    LPCTSTR lpszName = MAKEINTRESOURCEW(nDialogId);
    HINSTANCE module = AfxFindResourceHandle(lpszName, RT_DIALOG);
    HRSRC resource = ::FindResourceW(module, lpszName, RT_DIALOG);
    if (!resource)
        return FALSE;
    CDialogTemplate copy(static_cast<const DLGTEMPLATE*>(::LockResource(::LoadResource(module, resource))));
    if (!copy.GetTemplate())
        return FALSE;
    auto* pBytes = reinterpret_cast<BYTE*>(const_cast<DLGTEMPLATE*>(copy.GetTemplate()));
    const bool bExtended = HIWORD(copy.GetTemplate()->style) == 0xFFFF && LOWORD(copy.GetTemplate()->style) == 1;
    // The extended form has the extended style first, the other the style.
    BYTE* pStyle = pBytes + (bExtended ? 12 : 0);
    BYTE* pExStyle = pBytes + (bExtended ? 8 : 4);
    DWORD style, exStyle;
    std::memcpy(&style, pStyle, sizeof style);
    std::memcpy(&exStyle, pExStyle, sizeof exStyle);
    style &= ~DWORD(WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_THICKFRAME | WS_MINIMIZEBOX | WS_MAXIMIZEBOX | WS_VISIBLE |
                    DS_MODALFRAME | DS_CENTER);
    style |= WS_CHILD | DS_CONTROL;
    exStyle &= ~DWORD(WS_EX_DLGMODALFRAME | WS_EX_CLIENTEDGE | WS_EX_WINDOWEDGE | WS_EX_STATICEDGE | WS_EX_TOOLWINDOW |
                      WS_EX_TOPMOST | WS_EX_APPWINDOW);
    exStyle |= WS_EX_CONTROLPARENT;
    std::memcpy(pStyle, &style, sizeof style);
    std::memcpy(pExStyle, &exStyle, sizeof exStyle);

    HRSRC init = ::FindResourceW(module, lpszName, RT_DLGINIT);
    void* pInit = init ? ::LockResource(::LoadResource(module, init)) : nullptr;
    if (!dialog.CreateIndirect(copy.GetTemplate(), pParent, pInit, module))
        return FALSE;
    dialog.GetDialogSupport()->LoadDynamicLayout(lpszName);
    return TRUE;
}

BOOL CZynPopupDlg::CreateFromParams(const CZynPopupWindowParams& params, CZynPopupWindow* pPopupWindow)
{
    m_bDefaultContent = TRUE;
    m_strHeader = params.strHeader;
    m_strText = params.strText;
    m_strLink = params.strLink;
    m_nLinkId = params.nLinkId;
    m_bLinkIsCommand = params.bLinkIsCommand;
    m_nVertMargin = params.nVertMargin;
    {
        CZynResourceScope scope;
        if (!CreateAsChild(IDD_POPUP_WINDOW, pPopupWindow))
            return FALSE;
    }
    RecalcLayout();
    return TRUE;
}

int CZynPopupDlg::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    m_pPopupWindow = DYNAMIC_DOWNCAST(CZynPopupWindow, GetParent());
    return CZynDialog::OnCreate(lpCreateStruct);
}

BOOL CZynPopupDlg::OnInitDialog()
{
    const BOOL bResult = CZynDialog::OnInitDialog();
    for (CWnd* pChild = GetWindow(GW_CHILD); pChild; pChild = pChild->GetNextWindow()) {
        if (auto* pButton = DYNAMIC_DOWNCAST(CZynButton, pChild))
            pButton->drawFocus = FALSE;
        if (auto* pLink = DYNAMIC_DOWNCAST(CZynURLLinkButton, pChild); pLink && m_pPopupWindow)
            pLink->SetColors(m_pPopupWindow->GetLinkColor(), m_pPopupWindow->GetLinkColor(TRUE));
        if (CZynCommonTools::IsWindowClass(pChild, u"STATIC") && (pChild->GetStyle() & SS_TYPEMASK) == SS_ICON)
            pChild->ShowWindow(SW_HIDE); // it is drawn with the background
    }
    return bResult;
}

// --- What it shows by itself

CSize CZynPopupDlg::SetContent(const CString& strHeader, const CString& strText, HICON hIcon)
{
    if (!m_bDefaultContent || !m_wndText.m_hWnd)
        return CSize(0, 0);
    m_strText = strText;
    if (!strHeader.IsEmpty() && m_pHeader)
        m_strHeader = strHeader;
    if (hIcon && m_hIcon)
        SetIcon(hIcon);
    RecalcLayout();
    if (m_pPopupWindow)
        m_pPopupWindow->ResizeToDialog(m_sizeContent);
    return m_sizeContent;
}

// As wide as three lines are high, then in that proportion until the text has room.
CSize CZynPopupDlg::MeasureText(const CString& strText)
{
    if (strText.IsEmpty())
        return CSize(0, 0);
    CClientDC dc(this);
    CFont* pOldFont = dc.SelectObject(CZynCommonTools::GetRegularFont(this));
    TEXTMETRIC tm;
    dc.GetTextMetrics(&tm);
    const CRect work = CZynCommonTools::GetMonitorRectFromWindow(this);
    CSize box(3 * tm.tmHeight, tm.tmHeight);
    CRect rect;
    for (;;) {
        rect = CRect(CPoint(0, 0), box);
        dc.DrawText(strText, rect, DT_CALCRECT | DT_WORDBREAK | DT_NOPREFIX);
        if ((rect.Width() <= box.cx && rect.Height() <= box.cy) || box.cx >= work.Width() || box.cy >= work.Height())
            break;
        box += CSize(3 * tm.tmHeight, tm.tmHeight);
    }
    dc.SelectObject(pOldFont);
    return rect.Size() + CSize(CZynCommonTools::ScaleByDpi(m_nVertMargin, this) / 2,
                               CZynCommonTools::ScaleByDpi(m_nHorzMargin, this) / 2);
}

void CZynPopupDlg::RecalcLayout()
{
    if (!m_bDefaultContent || !m_hWnd)
        return;
    CZynDpiContextScope dpi(this);
    const CSize margin(CZynCommonTools::ScaleByDpi(m_nHorzMargin, this),
                       CZynCommonTools::ScaleByDpi(m_nVertMargin, this));
    CutText(m_strText);
    CutText(m_strLink);
    const CSize sizeText = MeasureText(m_strText);
    CSize sizeLink(0, 0);
    if (!m_strLink.IsEmpty()) { // it has one line
        CClientDC dc(this);
        CFont* pOldFont = dc.SelectObject(CZynCommonTools::GetRegularFont(this));
        sizeLink = dc.GetTextExtent(m_strLink) + CSize(4, 4);
        dc.SelectObject(pOldFont);
    }
    int nWidest = std::max<int>(sizeText.cx, sizeLink.cx);
    int x = margin.cx, y = margin.cy, nIconPart = 0;
    m_rectIcon.SetRectEmpty();
    if (m_hIcon) {
        m_rectIcon = CRect(CPoint(margin.cx, margin.cy), CZynCommonTools::GetIconSize(m_hIcon));
        nIconPart = m_rectIcon.Width() + CZynCommonTools::ScaleByDpi(10, this);
        x += nIconPart;
    }

    const COLORREF clrLink = m_pPopupWindow ? m_pPopupWindow->GetLinkColor() : COLORREF(-1);
    const COLORREF clrHotLink = m_pPopupWindow ? m_pPopupWindow->GetLinkColor(TRUE) : COLORREF(-1);
    if (!m_strHeader.IsEmpty()) {
        CFont* pFont = CZynCommonTools::GetBoldFont(this);
        CClientDC dc(this);
        CFont* pOldFont = dc.SelectObject(pFont);
        CZynHyperlinkText text;
        text.SetText(m_strHeader);
        const CSize size = text.Draw(&dc, CRect(0, 0, 1000, 1000), TRUE) + CSize(2, 2);
        dc.SelectObject(pOldFont);
        const CRect rect(CPoint(x, y), size);
        if (!m_pHeader) {
            m_pHeader = std::make_unique<CZynMultiLinkCtrl>();
            m_pHeader->Create(m_strHeader, WS_CHILD | WS_VISIBLE | SS_NOTIFY, rect, this);
        } else {
            m_pHeader->SetWindowText(m_strHeader);
            m_pHeader->MoveWindow(rect);
        }
        m_pHeader->m_clrText = m_pPopupWindow ? m_pPopupWindow->GetTextColor() : COLORREF(-1);
        if (clrLink != COLORREF(-1)) {
            m_pHeader->linkColor = clrLink;
            m_pHeader->linkColorHot = clrHotLink;
        }
        m_pHeader->SetFont(pFont);
        if (m_hIcon && m_rectIcon.Height() < size.cy)
            m_rectIcon.OffsetRect(0, (size.cy - m_rectIcon.Height()) / 2);
        y = margin.cy / 2 + rect.bottom;
        nWidest = std::max<int>(nWidest, size.cx);
    }
    if (!m_strText.IsEmpty() || m_wndText.m_hWnd) {
        const CRect rect(CPoint(x, y), CSize(nWidest, sizeText.cy));
        if (!m_wndText.m_hWnd) {
            m_wndText.Create(m_strText, WS_CHILD | WS_VISIBLE | SS_NOPREFIX, rect, this);
        } else {
            m_wndText.SetWindowText(m_strText);
            m_wndText.MoveWindow(rect);
        }
        m_wndText.SetFont(CZynCommonTools::GetRegularFont(this));
        y = rect.bottom;
    }
    if (!m_strLink.IsEmpty()) {
        const CRect rect(CPoint(x, y), CSize(nWidest, sizeLink.cy));
        if (!m_pLink) {
            m_pLink = std::make_unique<CZynURLLinkButton>();
            m_pLink->Create(m_strLink, WS_CHILD | WS_VISIBLE | WS_TABSTOP, rect, this, m_nLinkId);
            m_pLink->drawFocus = FALSE;
            m_pLink->textAlign = CZynButton::AlignLeft;
            m_pLink->noNavigation = m_bLinkIsCommand;
            m_pLink->SetColors(clrLink, clrHotLink);
        }
        m_pLink->SetFont(CZynCommonTools::GetRegularFont(this));
        m_pLink->MoveWindow(rect - CSize(2, 0)); // its text begins there
        m_pLink->SizeToText();
        y = rect.bottom;
    }
    m_sizeContent = CSize(nWidest + 2 * margin.cx + nIconPart,
                          std::max<int>(m_hIcon ? m_rectIcon.Height() + 2 * margin.cy : 0, y + margin.cy));
    Invalidate();
}

// --- Painting

void CZynPopupDlg::OnDrawBackground(CDC* pDC)
{
    CRect client;
    GetClientRect(client);
    if (!m_pPopupWindow || !m_pPopupWindow->OnFillDialogBackground(pDC, client))
        CZynVisualManager::GetInstance()->DrawPopupWindowBackground(pDC, client);
    if (m_hIcon && !m_rectIcon.IsRectEmpty())
        ::DrawIconEx(pDC->GetSafeHdc(), m_rectIcon.left, m_rectIcon.top, m_hIcon, m_rectIcon.Width(),
                     m_rectIcon.Height(), 0, nullptr, DI_NORMAL);
    for (CWnd* pChild = GetWindow(GW_CHILD); pChild; pChild = pChild->GetNextWindow()) {
        if (!CZynCommonTools::IsWindowClass(pChild, u"STATIC") || (pChild->GetStyle() & SS_TYPEMASK) != SS_ICON)
            continue;
        if (auto hIcon = HICON(pChild->SendMessage(STM_GETICON))) {
            CRect rect;
            pChild->GetWindowRect(rect);
            ScreenToClient(rect);
            ::DrawIconEx(pDC->GetSafeHdc(), rect.left, rect.top, hIcon, 0, 0, 0, nullptr, DI_NORMAL);
        }
    }
}

BOOL CZynPopupDlg::OnEraseBkgnd(CDC* pDC)
{
    CZynDpiContextScope dpi(this);
    OnDrawBackground(pDC);
    m_Support.DrawGroupBoxes(pDC);
    m_Support.DrawInfoTipMarkers(pDC);
    return TRUE;
}

LRESULT CZynPopupDlg::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (lParam & PRF_CLIENT)
        OnDrawBackground(CDC::FromHandle(HDC(wParam)));
    return 0;
}

HBRUSH CZynPopupDlg::OnCtlColor(CDC* pDC, CWnd* pWnd, UINT nCtlColor)
{
    if (nCtlColor != CTLCOLOR_STATIC)
        return CZynDialog::OnCtlColor(pDC, pWnd, nCtlColor);
    pDC->SetBkMode(TRANSPARENT);
    pDC->SetTextColor(m_pPopupWindow ? m_pPopupWindow->GetTextColor()
                                     : CZynVisualManager::GetInstance()->GetPopupDialogTextColor(this));
    return HBRUSH(::GetStockObject(NULL_BRUSH));
}

// --- Input

BOOL CZynPopupDlg::HasFocus() const
{
    if (!m_hWnd)
        return FALSE;
    if (m_bAlwaysActive)
        return TRUE;
    CWnd* pMain = AfxGetMainWnd();
    if (!AfxGetSafeHwnd(pMain) || !pMain->IsWindowVisible() || pMain->IsIconic())
        return FALSE;
    const HWND hwndFocus = ::GetFocus();
    return hwndFocus && (hwndFocus == m_hWnd || ::IsChild(m_hWnd, hwndFocus));
}

void CZynPopupDlg::ClosePopup()
{
    if (CWnd* pParent = GetParent())
        pParent->PostMessage(WM_CLOSE);
}

BOOL CZynPopupDlg::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (!lParam && (LOWORD(wParam) == IDOK || LOWORD(wParam) == IDCANCEL)) {
        ClosePopup();
        return TRUE;
    }
    if (m_pPopupWindow && m_pPopupWindow->ProcessButton(HWND(lParam)))
        return TRUE;
    if (m_pPopupWindow && m_pLink && HWND(lParam) == m_pLink->m_hWnd) {
        m_pPopupWindow->SendLinkCommand(m_nLinkId);
        return TRUE;
    }
    return CZynDialog::OnCommand(wParam, lParam);
}

BOOL CZynPopupDlg::PreTranslateMessage(MSG* pMsg)
{
    if (m_pPopupWindow && pMsg->message == WM_LBUTTONDOWN) {
        CWnd* pWnd = CWnd::FromHandle(pMsg->hwnd);
        const BOOL bText =
            CZynCommonTools::IsWindowClass(pWnd, u"STATIC") && !DYNAMIC_DOWNCAST(CZynMultiLinkCtrl, pWnd);
        if (pMsg->hwnd == m_hWnd || bText) {
            m_pPopupWindow->StartDrag();
            return TRUE;
        }
    }
    return CZynDialog::PreTranslateMessage(pMsg);
}

void CZynPopupDlg::OnLButtonDown(UINT nFlags, CPoint point)
{
    if (m_pPopupWindow)
        m_pPopupWindow->StartDrag();
    SetFocus();
    CZynDialog::OnLButtonDown(nFlags, point);
}

void CZynPopupDlg::OnSetFocus(CWnd* pOldWnd)
{
    if (m_bKeepFocus && AfxGetSafeHwnd(pOldWnd))
        pOldWnd->SetFocus();
    else
        CZynDialog::OnSetFocus(pOldWnd);
}
