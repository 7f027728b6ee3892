// The bar at the top of some menus, by which the user drags their items off into a toolbar.
#include "bars/ZynMiniFrameWnd.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynTearOffIds.h"

void CZynPopupMenu::UpdateTearOffTip()
{
    CString strText;
    GetUILanguageManager()->LoadString(16028, strText, u"Drag to make this menu float");
    if (!m_pTearOffTip) {
        m_pTearOffTip = new CToolTipCtrl;
        if (!m_pTearOffTip->Create(this)) {
            delete std::exchange(m_pTearOffTip, nullptr);
            return;
        }
        m_pTearOffTip->Activate(TRUE);
        m_pTearOffTip->AddTool(this, strText, m_rectTearOff, 1);
    } else {
        m_pTearOffTip->SetToolRect(this, 1, m_rectTearOff);
    }
}

BOOL CZynPopupMenu::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* pResult)
{
    const auto* pHeader = reinterpret_cast<const NMHDR*>(lParam);
    if (m_pTearOffTip && pHeader && pHeader->hwndFrom == m_pTearOffTip->m_hWnd &&
        (pHeader->code == UINT(TTN_SHOW) || pHeader->code == UINT(TTN_POP))) {
        m_bTearOffPressed = pHeader->code == UINT(TTN_SHOW);
        InvalidateRect(m_rectTearOff);
    }
    return CMiniFrameWnd::OnNotify(wParam, lParam, pResult);
}

void CZynPopupMenu::OnLButtonDown(UINT nFlags, CPoint point)
{
    if (m_rectTearOff.PtInRect(point) && !CZynToolBar::m_bCustomizeMode) {
        m_bTearOffDrag = m_bTearOffPressed = TRUE;
        InvalidateRect(m_rectTearOff);
        SetCapture();
        return;
    }
    CMiniFrameWnd::OnLButtonDown(nFlags, point);
}

void CZynPopupMenu::OnLButtonUp(UINT nFlags, CPoint point)
{
    if (std::exchange(m_bTearOffDrag, FALSE)) {
        m_bTearOffPressed = FALSE;
        InvalidateRect(m_rectTearOff);
        ReleaseCapture();
        return;
    }
    CMiniFrameWnd::OnLButtonUp(nFlags, point);
}

void CZynPopupMenu::OnMouseMove(UINT nFlags, CPoint point)
{
    if (m_bTearOffDrag && GetCapture() == this) {
        if (!m_rectTearOff.PtInRect(point)) {
            m_bTearOffDrag = FALSE;
            ReleaseCapture();
            TearOff(point);
        }
        return;
    }
    StartScrolling(point);
    CMiniFrameWnd::OnMouseMove(nFlags, point);
}

BOOL CZynPopupMenu::OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT nMessage)
{
    CPoint point;
    GetCursorPos(&point);
    ScreenToClient(&point);
    if (m_rectTearOff.PtInRect(point)) {
        SetCursor(CZynCommonTools::GetSizeAllCursor(this));
        return TRUE;
    }
    return CMiniFrameWnd::OnSetCursor(pWnd, nHitTest, nMessage);
}

BOOL CZynPopupMenu::TearOff(CPoint point)
{
    CZynLibraryFrame* pFrame = GetLibraryFrame();
    if (!m_pParentButton || !m_pParentButton->GetTearOffId() || !pFrame)
        return FALSE;
    ClientToScreen(&point);
    const UINT nID = m_pParentButton->GetTearOffId();
    auto* pBar = DYNAMIC_DOWNCAST(CZynToolBar, pFrame->GetControlBar(nID));
    const bool bNew = !pBar;
    if (bNew) {
        CString strTitle = m_pParentButton->m_strText;
        strTitle.Remove(u'&');
        pBar = CreateTearOffBar(pFrame->GetFrameWnd(), nID, strTitle);
        if (!pBar)
            return FALSE;
    }
    if (!pFrame->OnTearOffMenu(this, pBar)) {
        if (bNew) {
            pBar->DestroyWindow();
            delete pBar;
        }
        return FALSE;
    }
    if (bNew)
        pFrame->GetFrameSupport()->AddTearOffBar(pBar);
    pBar->ShowControlBar(TRUE, FALSE, FALSE);
    pBar->FloatControlBar(CRect(point, pBar->CalcSize(FALSE)), ZYN_DOCK_UNKNOWN);
    pFrame->GetFrameWnd()->RecalcLayout();
    // The mouse, whose button is still down, carries the new bar on; the menu goes meanwhile.
    if (CZynMiniFrameWnd* pMiniFrame = pBar->GetParentMiniFrame())
        pMiniFrame->StartTearOff(this);
    return TRUE;
}

CZynToolBar* CZynPopupMenu::CreateTearOffBar(CFrameWnd* pFrame, UINT nID, LPCTSTR lpszTitle)
{
    auto* pBar = new CZynToolBar;
    if (!pBar->Create(pFrame, WS_CHILD | WS_VISIBLE | CBRS_TOP, nID)) {
        delete pBar;
        return nullptr;
    }
    pBar->SetWindowText(lpszTitle);
    const int nCount = IsMenu(m_hMenu) ? ::GetMenuItemCount(m_hMenu) : 0;
    for (int i = 0; i < nCount; ++i) {
        const UINT nItem = GetMenuItemID(m_hMenu, i);
        CString strText;
        CMenu::FromHandle(m_hMenu)->GetMenuString(UINT(i), strText, MF_BYPOSITION);
        if (int nTab = strText.Find(u'\t'); nTab >= 0)
            strText = strText.Left(nTab);
        if (nItem == 0) {
            if (i < nCount - 1)
                pBar->InsertSeparator();
        } else if (nItem == CZynToolbarMenuButton::SubMenu) {
            const UINT nTearOff = CZynTearOffIds::Parse(strText);
            CZynToolbarMenuButton button(nItem, GetSubMenu(m_hMenu, i), -1, strText);
            button.SetTearOffId(nTearOff);
            pBar->InsertButton(button);
        } else if (nItem < 0xF000 || nItem >= 0xF1F0) {
            CZynToolbarButton button(nItem, CZynToolbarButton::ImageOfCommand, strText);
            button.m_bText = button.GetImage() < 0;
            pBar->InsertButton(button);
        }
    }
    pBar->SetBarStyle(pBar->GetBarStyle() | CBRS_TOOLTIPS | CBRS_FLYBY | CBRS_SIZE_DYNAMIC);
    pBar->EnableDocking(CBRS_ALIGN_ANY);
    if (GetMenuBar()->m_bPaletteMode)
        pBar->CalcSize(pBar->GetColumnWidth() * (nCount / std::max(GetMenuBar()->m_nPaletteRows, 1) + 1), FALSE);
    return pBar;
}
