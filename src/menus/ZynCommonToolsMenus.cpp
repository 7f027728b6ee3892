// Menus of windows.

#include <algorithm>

#include "app/ZynContextMenuManager.h"
#include "core/ZynCommonTools.h"
#include "menus/ZynPopupMenu.h"

static void EnableSystemCommand(CMenu& menu, UINT command, bool enable)
{
    menu.EnableMenuItem(command, MF_BYCOMMAND | (enable ? MF_ENABLED : MF_DISABLED | MF_GRAYED));
}

BOOL CZynCommonTools::ShowFrameSystemMenu(CWnd* bar, int x, int y, BOOL libraryMenu)
{
    CWnd* frame = IsWindow(AfxGetSafeHwnd(bar)) ? bar->GetParent() : nullptr;
    CMenu* menu = frame ? frame->GetSystemMenu(FALSE) : nullptr;
    if (!menu)
        return FALSE;
    menu->SetDefaultItem(SC_CLOSE);
    const bool zoomed = frame->IsZoomed();
    const DWORD style = frame->GetStyle();
    EnableSystemCommand(*menu, SC_RESTORE, zoomed);
    EnableSystemCommand(*menu, SC_MOVE, !zoomed);
    EnableSystemCommand(*menu, SC_MAXIMIZE, !zoomed);
    EnableSystemCommand(*menu, SC_SIZE, !zoomed && (style & WS_THICKFRAME) != 0);
    if ((style & WS_MAXIMIZEBOX) == 0) {
        menu->DeleteMenu(SC_RESTORE, MF_BYCOMMAND);
        menu->DeleteMenu(SC_MAXIMIZE, MF_BYCOMMAND);
    }
    if ((style & WS_MINIMIZEBOX) == 0)
        menu->DeleteMenu(SC_MINIMIZE, MF_BYCOMMAND);

    if (zoomed) // its corner lies beside the monitor
        x = std::max<int>(x, GetMonitorRectFromWindow(frame).left);
    HWND hwndFrame = frame->m_hWnd;
    CZynContextMenuManager* menus = libraryMenu ? GetContextMenuManager() : nullptr;
    const UINT command =
        menus ? menus->TrackPopupMenu(menu->m_hMenu, x, y, bar) : UINT(menu->TrackPopupMenu(TPM_RETURNCMD, x, y, bar));
    if (command && IsWindow(hwndFrame))
        SendMessageW(hwndFrame, WM_SYSCOMMAND, command, 0);
    return TRUE;
}

BOOL CZynCommonTools::IsInActivePopupMenu(const CWnd* window)
{
    CZynPopupMenu* active = CZynPopupMenu::GetActiveMenu();
    if (!active || !IsWindow(AfxGetSafeHwnd(window)))
        return FALSE;
    for (HWND hwnd = GetParent(window->m_hWnd); hwnd; hwnd = GetParent(hwnd))
        if (hwnd == active->m_hWnd)
            return TRUE;
    return FALSE;
}
