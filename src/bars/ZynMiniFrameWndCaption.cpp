// Caption, border and caption buttons of a floating frame.

#include <algorithm>

#include "bars/ZynCaptionButton.h"
#include "bars/ZynCaptionMenuButton.h"
#include "bars/ZynDockingControlBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/CustomizeButton.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "core/ZynResourceScope.h"
#include "core/ZynTooltipFactory.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "menus/ZynPopupMenu.h"
#include "resources/bars/Ids.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr int ButtonGap = 4;

}

// --- Buttons

void CZynMiniFrameWnd::SetCaptionButtons(DWORD dwFlags)
{
    const BOOL bMaximized = IsMaximized();
    RemoveAllCaptionButtons();
    const CZynDockManager* pDockManager = GetDockManager();
    const auto follow = [&dwFlags](DWORD dwFlag, BOOL bOn) { dwFlags = bOn ? dwFlags | dwFlag : dwFlags & ~dwFlag; };
    follow(MaximizeButton, !m_bHostsToolbar && pDockManager && pDockManager->m_bMaximizeFloating);
    if (!m_bHostsToolbar)
        follow(MenuButton, pDockManager && pDockManager->m_bWindowPositionMenu);

    const CZynBaseControlBar* pBar = GetFirstBar();
    if ((dwFlags & CloseButton) && pBar && pBar->CanBeClosed())
        AddCaptionButton(HitClose);
    if (dwFlags & MaximizeButton)
        AddCaptionButton(bMaximized ? HitRestore : HitMaximize);
    if (dwFlags & PinButton)
        AddCaptionButton(HitPin);
    if (dwFlags & AutoHideButton)
        AddCaptionButton(HitAutoHide);
    if (dwFlags & MenuButton)
        AddCaptionButton(HitMenu);
    m_dwCaptionButtons = dwFlags;
    UpdateTooltips(FALSE);
    RepositionCaptionButtons();
    RedrawFrame();
}

POSITION CZynMiniFrameWnd::AddCaptionButton(UINT nHit)
{
    if (CZynCaptionButton* pButton = FindCaptionButton(nHit))
        return m_lstCaptionButtons.Find(pButton);
    return m_lstCaptionButtons.AddHead(nHit == HitMenu ? new CZynCaptionMenuButton(this)
                                                       : new CZynCaptionButton(nHit, this));
}

void CZynMiniFrameWnd::RemoveAllCaptionButtons()
{
    for (auto* pButton : ObjectsOf<CZynCaptionButton>(m_lstCaptionButtons))
        delete pButton;
    m_lstCaptionButtons.RemoveAll();
    m_dwCaptionButtons = 0;
}

CZynCaptionButton* CZynMiniFrameWnd::FindCaptionButton(UINT nHit) const
{
    for (auto* pButton : ObjectsOf<CZynCaptionButton>(m_lstCaptionButtons))
        if (pButton->m_nHit == nHit)
            return pButton;
    return nullptr;
}

CZynCaptionButton* CZynMiniFrameWnd::CaptionButtonFromPoint(CPoint point) const
{
    CRect rect;
    GetWindowRect(rect);
    point -= rect.TopLeft();
    for (auto* pButton : ObjectsOf<CZynCaptionButton>(m_lstCaptionButtons))
        if (pButton->GetRect().PtInRect(point))
            return pButton;
    return nullptr;
}

int CZynMiniFrameWnd::GetCaptionButtonsWidth() const
{
    int nWidth = 0;
    for (auto* pButton : ObjectsOf<CZynCaptionButton>(m_lstCaptionButtons))
        nWidth += pButton->GetRect().Width();
    return nWidth;
}

void CZynMiniFrameWnd::RepositionCaptionButtons()
{
    if (!m_hWnd)
        return;
    const CRect rectCaption = GetCaptionRect();
    int nLeft = rectCaption.left, nRight = rectCaption.right;
    for (auto* pButton : ObjectsOf<CZynCaptionButton>(m_lstCaptionButtons)) {
        if (pButton->m_bHidden)
            continue;
        const CSize size = pButton->GetSize(this);
        pButton->m_point.y = rectCaption.top + (rectCaption.Height() - size.cy) / 2;
        if (pButton->m_bLeft) {
            pButton->m_point.x = nLeft;
            nLeft += size.cx + ButtonGap;
        } else {
            pButton->m_point.x = std::max<int>(rectCaption.left, nRight - size.cx);
            nRight = pButton->m_point.x - ButtonGap;
        }
    }
    UpdateTooltipRects();
}

void CZynMiniFrameWnd::RedrawCaptionButton(CZynCaptionButton* pButton)
{
    if (!pButton || !m_hWnd)
        return;
    m_rectRedraw = pButton->GetRect();
    SendMessage(WM_NCPAINT);
    m_rectRedraw.SetRectEmpty();
    UpdateWindow();
}

void CZynMiniFrameWnd::OnTrackCaptionButtons(CPoint point)
{
    if (CZynPopupMenu::GetActiveMenu())
        return;
    if (CZynCommonTools::IsWindowRTL(this)) {
        CRect rect;
        GetWindowRect(rect);
        point.x = rect.left + rect.right - point.x;
    }
    CZynCaptionButton* pButton = CaptionButtonFromPoint(point);
    const UINT nHot = pButton && pButton->m_bEnabled ? pButton->m_nHit : 0;
    if (nHot != m_nHotButton) {
        CZynCaptionButton* pOld = FindCaptionButton(std::exchange(m_nHotButton, nHot));
        if (pOld)
            pOld->m_bHighlighted = FALSE;
        if (nHot)
            pButton->m_bHighlighted = TRUE;
        RedrawCaptionButton(nHot ? pButton : nullptr);
        RedrawCaptionButton(pOld);
    }
    if (m_nPressedButton)
        return;
    // Only with the mouse captured is its leaving noticed.
    if (m_nHotButton && GetCapture() != this)
        SetCapture();
    else if (!m_nHotButton && GetCapture() == this)
        ReleaseCapture();
}

void CZynMiniFrameWnd::StopCaptionButtonsTracking()
{
    for (UINT* pHit : {&m_nPressedButton, &m_nHotButton}) {
        if (!*pHit)
            continue;
        CZynCaptionButton* pButton = FindCaptionButton(std::exchange(*pHit, 0));
        if (GetCapture() == this)
            ReleaseCapture();
        if (!pButton)
            continue;
        pButton->m_bPushed = pButton->m_bHighlighted = FALSE;
        RedrawCaptionButton(pButton);
    }
}

void CZynMiniFrameWnd::OnNcMouseMove(UINT nHitTest, CPoint point)
{
    if (!m_bSkipMouseMove && !m_bInDrag)
        OnTrackCaptionButtons(point);
    CWnd::OnNcMouseMove(nHitTest, point);
}

// A floating toolbar's options are those of its last button.
void CZynMiniFrameWnd::OnPressCaptionButton(UINT nHit)
{
    CZynToolBar* pToolBar = GetHostedToolBar();
    const CZynCaptionButton* pButton = FindCaptionButton(nHit);
    if (nHit != HitMenu || !pButton || !pToolBar || pToolBar->GetCount() == 0 || CZynToolBar::m_bCustomizeMode)
        return;
    auto* pCustomize = dynamic_cast<CCustomizeButton*>(pToolBar->GetButton(pToolBar->GetCount() - 1));
    CZynPopupMenu* pMenu = pCustomize ? pCustomize->CreatePopupMenu() : nullptr;
    if (!pMenu)
        return;
    CRect rect;
    GetWindowRect(rect);
    rect = pButton->GetRect() + rect.TopLeft();
    pMenu->Create(this, rect.right, rect.bottom, nullptr);
}

// --- Tooltips

void CZynMiniFrameWnd::UpdateTooltips(BOOL bForce)
{
    if (!AfxGetSafeHwnd(m_pToolTip))
        return;
    const int nButtons = int(m_lstCaptionButtons.GetCount());
    if (!bForce && m_pToolTip->GetToolCount() == nButtons)
        return;
    for (int nTool = m_pToolTip->GetToolCount(); nTool > 0; --nTool)
        m_pToolTip->DelTool(this, UINT_PTR(nTool));
    for (int nTool = 1; nTool <= nButtons; ++nTool)
        m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, CRect(0, 0, 0, 0), UINT_PTR(nTool));
}

void CZynMiniFrameWnd::UpdateTooltipRects()
{
    if (!AfxGetSafeHwnd(m_pToolTip))
        return;
    CRect rect;
    GetWindowRect(rect);
    ScreenToClient(rect);
    int nTool = 0;
    for (auto* pButton : ObjectsOf<CZynCaptionButton>(m_lstCaptionButtons)) {
        if (++nTool > m_pToolTip->GetToolCount())
            break;
        const CRect rectButton = pButton->m_bHidden ? CRect(0, 0, 0, 0) : pButton->GetRect() + rect.TopLeft();
        m_pToolTip->SetToolRect(this, UINT_PTR(nTool), rectButton);
    }
}

LRESULT CZynMiniFrameWnd::OnUpdateTooltips(WPARAM wParam, LPARAM)
{
    if (wParam & CZynTooltipFactory::MiniFrames) {
        CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::MiniFrames);
        UpdateTooltips(FALSE);
        UpdateTooltipRects();
    }
    return 0;
}

CString CZynMiniFrameWnd::GetTooltipText(CZynCaptionButton* pButton) const
{
    CString strText;
    if (pButton->GetAccessibleName(strText) && !strText.IsEmpty())
        return strText;
    CZynResourceScope resources;
    switch (pButton->m_nHit) {
    case HitAutoHide:
    case HitPin: strText.LoadString(IDS_ZYN_AUTOHIDE); break;
    case HitClose: strText.LoadString(IDS_ZYN_PANE_CLOSE); break;
    case HitMenu: strText.LoadString(m_bHostsToolbar ? IDS_ZYN_TOOLBAR_OPTIONS : IDS_ZYN_WINDOW_POSITION); break;
    case HitMaximize: strText = u"Maximize"; break;
    case HitRestore: strText = u"Restore Down"; break;
    }
    return strText;
}

BOOL CZynMiniFrameWnd::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* pResult)
{
    auto* pHeader = reinterpret_cast<NMHDR*>(lParam);
    if (pHeader->code != UINT(TTN_NEEDTEXTW) || pHeader->hwndFrom != AfxGetSafeHwnd(m_pToolTip) ||
        CZynPopupMenu::GetActiveMenu())
        return CWnd::OnNotify(wParam, lParam, pResult);
    const POSITION pos = pHeader->idFrom > 0 ? m_lstCaptionButtons.FindIndex(INT_PTR(pHeader->idFrom) - 1) : nullptr;
    if (!pos)
        return FALSE;
    static CString strText; // the tooltip reads it after this has returned
    strText = GetTooltipText(static_cast<CZynCaptionButton*>(m_lstCaptionButtons.GetAt(pos)));
    if (strText.IsEmpty())
        return FALSE;
    reinterpret_cast<NMTTDISPINFO*>(lParam)->lpszText = const_cast<LPWSTR>(LPCWSTR(strText));
    if (pResult)
        *pResult = 0;
    return TRUE;
}

BOOL CZynMiniFrameWnd::PreTranslateMessage(MSG* pMsg)
{
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->RelayEvent(pMsg);
    if (m_bInDrag && pMsg->message == WM_KEYDOWN && pMsg->wParam == VK_ESCAPE) {
        SendMessage(WM_CHAR, VK_ESCAPE); // the pane has the focus
        return TRUE;
    }
    return CWnd::PreTranslateMessage(pMsg);
}

// --- Painting

CRect CZynMiniFrameWnd::GetCaptionRect() const
{
    CRect rect;
    GetWindowRect(rect);
    const CRect rectBorder = GetFrameBorder();
    return CRect(rectBorder.left, rectBorder.top, rect.Width() - rectBorder.right, rectBorder.top + m_nCaptionHeight);
}

void CZynMiniFrameWnd::RedrawFrame()
{
    if (m_hWnd)
        SendMessage(WM_NCPAINT);
}

void CZynMiniFrameWnd::OnNcPaint()
{
    const CZynDockManager* pDockManager = GetDockManager();
    if (!pDockManager || pDockManager->IsUpdateLocked() || !IsWindowVisible())
        return;
    CZynWindowDC dc(this);
    const CRect rect = CZynCommonTools::GetNonClientPaintRect(this, &dc);
    if (!m_rectRedraw.IsRectEmpty())
        dc.IntersectClipRect(m_rectRedraw);
    CZynMemoryDC memory(dc, rect);
    PaintFrame(&memory.GetDC());
}

void CZynMiniFrameWnd::PaintFrame(CDC* pDC)
{
    DrawBorders(pDC);
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const COLORREF clrText = pManager->DrawMiniFrameCaption(pDC, GetCaptionRect(), this, IsCaptionActive());
    for (auto* pButton : ObjectsOf<CZynCaptionButton>(m_lstCaptionButtons))
        pButton->m_clrForeground = clrText;

    CFont* pFont = pManager->UseLargeCaptionFont()      ? CZynCommonTools::GetMediumFont(this)
                   : pManager->IsMiniFrameCaptionBold() ? CZynCommonTools::GetBoldFont(this)
                                                        : CZynCommonTools::GetRegularFont(this);
    CFont* pOldFont = pDC->SelectObject(pFont);
    pDC->SetBkMode(TRANSPARENT);
    pDC->SetTextColor(clrText);
    pManager->DrawBarCaptionText(pDC, GetFirstPane(), IsCaptionActive(), GetDrawnCaptionText(), GetCaptionTextRect());
    pDC->SelectObject(pOldFont);
    DrawCaptionButtons(pDC);
}

void CZynMiniFrameWnd::DrawBorders(CDC* pDC)
{
    CRect rect;
    GetWindowRect(rect);
    rect.OffsetRect(-rect.TopLeft());
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    if (auto* pToolBar = GetHostedToolBar()) {
        pDC->FillRect(rect, &SystemInfo().m_brBtnFace);
        pManager->DrawToolbarFrameBorder(pDC, pToolBar, rect, GetFrameBorder());
    } else {
        pManager->DrawMiniFrameBorder(pDC, this, rect, GetFrameBorder());
    }
}

// Between the buttons of the left and those of the right.
CRect CZynMiniFrameWnd::GetCaptionTextRect() const
{
    CRect rect = GetCaptionRect();
    for (auto* pButton : ObjectsOf<CZynCaptionButton>(m_lstCaptionButtons)) {
        if (pButton->m_bHidden)
            continue;
        const CRect rectButton = pButton->GetRect();
        if (pButton->m_bLeft)
            rect.left = std::max<int>(rect.left, rectButton.right + 2);
        else
            rect.right = std::min(rect.right, rectButton.left);
    }
    rect.DeflateRect(2, 0);
    return rect;
}

CString CZynMiniFrameWnd::GetDrawnCaptionText() const
{
    CString strText = GetCaptionText();
    if (CWnd* pBar = GetControlBar())
        GetUILanguageManager()->TranslateString(strText, CZynUILanguageManager::ControlBar,
                                                reinterpret_cast<void*>(INT_PTR(pBar->GetDlgCtrlID())));
    if (CZynVisualManager::GetInstance()->IsCaptionTextUpperCase())
        strText.MakeUpper();
    return strText;
}

void CZynMiniFrameWnd::DrawCaptionButtons(CDC* pDC)
{
    for (auto* pButton : ObjectsOf<CZynCaptionButton>(m_lstCaptionButtons)) {
        if (CZynToolBar::m_bCustomizeMode)
            pButton->m_bEnabled = TRUE;
        pButton->OnDraw(pDC, IsCaptionActive(), TRUE, pButton->m_nHit != HitPin || !m_bPinned);
        pButton->m_clrForeground = COLORREF(-1);
    }
}

void CZynMiniFrameWnd::SetCaptionActive(BOOL bActive)
{
    if (m_bCaptionActive == bActive)
        return;
    m_bCaptionActive = bActive;
    RedrawFrame();
    UpdateShadowColor();
}

BOOL CZynMiniFrameWnd::OnNcActivate(BOOL)
{
    if (!(GetStyle() & MFS_SYNCACTIVE))
        SetCaptionActive(GetFocus() == this);
    return TRUE;
}

LRESULT CZynMiniFrameWnd::OnIdleUpdateCmdUI(WPARAM, LPARAM)
{
    const CWnd* pFocus = GetFocus();
    SetCaptionActive(pFocus && (pFocus == this || IsChild(pFocus)));
    SendMessageToDescendants(WM_IDLEUPDATECMDUI, TRUE, 0, TRUE, TRUE);
    return 0;
}

// --- Where the mouse is

BOOL CZynMiniFrameWnd::IsCustomizeLocked() const
{
    return CZynToolBar::m_bCustomizeMode && !GetHostedToolBar();
}

UINT CZynMiniFrameWnd::HitTest(CPoint point, BOOL bDetectCaption) const
{
    CRect rect, rectClient;
    GetWindowRect(rect);
    if (IsCustomizeLocked() || !rect.PtInRect(point))
        return HTNOWHERE;
    GetClientRect(rectClient);
    ClientToScreen(rectClient);
    if (rectClient.PtInRect(point))
        return HTCLIENT;
    if ((GetCaptionRect() + rect.TopLeft()).PtInRect(point)) {
        if (bDetectCaption)
            return HTCAPTION;
        const CZynCaptionButton* pButton = CaptionButtonFromPoint(point);
        return pButton ? pButton->m_nHit : UINT(HTCLIENT); // a press there begins a drag
    }

    const CRect rectBorder = GetFrameBorder();
    if (rectBorder == CRect(0, 0, 0, 0))
        return HTNOWHERE;
    const bool bTop = point.y < rect.top + rectBorder.top, bBottom = point.y >= rect.bottom - rectBorder.bottom;
    const bool bLeft = point.x < rect.left + rectBorder.left, bRight = point.x >= rect.right - rectBorder.right;
    if (m_bHostsToolbar)
        return bTop ? HTTOP : bLeft ? HTLEFT : bBottom ? HTBOTTOM : bRight ? HTRIGHT : HTNOWHERE;

    const int nCornerWidth = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXCURSOR) / 2;
    const int nCornerHeight = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYCURSOR) / 2;
    const bool bNearTop = point.y < rect.top + nCornerHeight, bNearBottom = point.y >= rect.bottom - nCornerHeight;
    const bool bNearLeft = point.x < rect.left + nCornerWidth, bNearRight = point.x >= rect.right - nCornerWidth;
    if (bNearTop && bNearLeft)
        return HTTOPLEFT;
    if (bNearTop && bNearRight)
        return HTTOPRIGHT;
    if (bNearBottom && bNearRight)
        return HTBOTTOMRIGHT;
    if (bNearBottom && bNearLeft)
        return HTBOTTOMLEFT;
    return bTop ? HTTOP : bRight ? HTRIGHT : bBottom ? HTBOTTOM : bLeft ? HTLEFT : HTNOWHERE;
}

LRESULT CZynMiniFrameWnd::OnNcHitTest(CPoint point)
{
    return HitTest(point, FALSE);
}

BOOL CZynMiniFrameWnd::OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT message)
{
    LPCWSTR lpszCursor = nullptr;
    switch (nHitTest) {
    case HTLEFT:
    case HTRIGHT: lpszCursor = IDC_SIZEWE; break;
    case HTTOP:
    case HTBOTTOM: lpszCursor = IDC_SIZENS; break;
    case HTTOPLEFT:
    case HTBOTTOMRIGHT: lpszCursor = IDC_SIZENWSE; break;
    case HTTOPRIGHT:
    case HTBOTTOMLEFT: lpszCursor = IDC_SIZENESW; break;
    default: return CWnd::OnSetCursor(pWnd, nHitTest, message);
    }
    ::SetCursor(::LoadCursorW(nullptr, lpszCursor));
    return TRUE;
}

int CZynMiniFrameWnd::OnMouseActivate(CWnd* pDesktopWnd, UINT nHitTest, UINT message)
{
    CPoint point;
    ::GetCursorPos(&point);
    if (!GetHostedToolBar() || HitTest(point, TRUE) == HTCLIENT)
        return CWnd::OnMouseActivate(pDesktopWnd, nHitTest, message);
    SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    return MA_NOACTIVATE;
}

void CZynMiniFrameWnd::OnSetFocus(CWnd* pOldWnd)
{
    CWnd::OnSetFocus(pOldWnd);
    if (GetHostedToolBar())
        m_hwndRestoreFocus = AfxGetSafeHwnd(pOldWnd);
    auto* pBar = dynamic_cast<CZynBaseControlBar*>(GetFirstVisibleBar());
    if (pBar && pBar->CanFocus())
        pBar->SetFocus();
    if (CFrameWnd* pFrame = GetParentFrame())
        pFrame->SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
}
