/*
 * Draws a caption button and runs its menu modally: ShowMenu shows the button as pressed, waits
 * for the choice and leaves it in m_nChosenCommand for the caller, 0 meaning that nothing was
 * chosen.
 */
#include "bars/ZynCaptionMenuButton.h"

#include "app/ZynContextMenuManager.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynCaptionMenuButton, CZynCaptionButton)

void CZynCaptionMenuButton::OnDraw(CDC* dc, BOOL active, BOOL horz, BOOL maximized, BOOL disabled)
{
    if (!m_bHidden)
        Theme().DrawBarCaptionButton(dc, this, active, horz, maximized, disabled);
}

void CZynCaptionMenuButton::ShowMenu(HMENU menu, CWnd* owner)
{
    m_nChosenCommand = 0;
    if (!AfxGetSafeHwnd(owner))
        return;
    const HWND hwnd = owner->m_hWnd;
    CRect window;
    owner->GetWindowRect(window);
    const CPoint corner = window.TopLeft() + m_point + GetSize(nullptr);
    // Invalidating covers only the client area, so the caption is painted by a WM_NCPAINT sent at
    // once.
    auto show = [this, hwnd, owner](BOOL open) {
        m_bDroppedDown = m_bPushed = m_bHighlighted = open;
        owner->InvalidateRect(GetRect());
        ::SendMessageW(hwnd, WM_NCPAINT, 0, 0);
    };
    show(TRUE);
    CZynContextMenuManager* menus = m_bSystemMenu ? nullptr : GetContextMenuManager();
    const UINT command =
        menus ? menus->TrackPopupMenu(menu, corner.x, corner.y, owner, TRUE)
              : UINT(::TrackPopupMenu(menu, TPM_RETURNCMD | TPM_NONOTIFY, corner.x, corner.y, 0, hwnd, nullptr));
    // Messages run while the menu is open, so the copied handle is tested before members are
    // touched.
    if (!::IsWindow(hwnd))
        return; // and this button may be gone with it
    m_nChosenCommand = command;
    show(FALSE);
}
