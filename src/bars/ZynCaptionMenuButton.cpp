#include "bars/ZynCaptionMenuButton.h"

#include "core/ZynContextMenuManager.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynCaptionMenuButton, CZynCaptionButton)

void CZynCaptionMenuButton::OnDraw(CDC* pDC, BOOL bActive, BOOL bHorz, BOOL bMaximized, BOOL bDisabled)
{
    if (!m_bHidden)
        CZynVisualManager::GetInstance()->DrawBarCaptionButton(pDC, this, bActive, bHorz, bMaximized, bDisabled);
}

void CZynCaptionMenuButton::ShowMenu(HMENU hMenu, CWnd* pOwner)
{
    m_nChosenCommand = 0;
    if (!AfxGetSafeHwnd(pOwner))
        return;
    const HWND hwnd = pOwner->m_hWnd;
    CRect window;
    pOwner->GetWindowRect(window);
    const CPoint corner = window.TopLeft() + m_point + GetSize(nullptr);
    auto show = [this, hwnd, pOwner](BOOL bOpen) {
        m_bDroppedDown = m_bPushed = m_bHighlighted = bOpen;
        pOwner->InvalidateRect(GetRect());
        ::SendMessageW(hwnd, WM_NCPAINT, 0, 0);
    };
    show(TRUE);
    CZynContextMenuManager* menus = m_bSystemMenu ? nullptr : GetContextMenuManager();
    const UINT command =
        menus ? menus->TrackPopupMenu(hMenu, corner.x, corner.y, pOwner, TRUE)
              : UINT(::TrackPopupMenu(hMenu, TPM_RETURNCMD | TPM_NONOTIFY, corner.x, corner.y, 0, hwnd, nullptr));
    if (!::IsWindow(hwnd))
        return; // and this button may be gone with it
    m_nChosenCommand = command;
    show(FALSE);
}
