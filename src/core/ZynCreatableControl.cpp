#include "core/ZynCreatableControl.h"

BOOL CZynCreatableControl::ReplaceDialogControl(CWnd* dialog, UINT placeholderId, UINT newId, DWORD style,
                                                BOOL destroyPlaceholder, DWORD_PTR extra)
{
    HWND hwndOld = IsWindow(AfxGetSafeHwnd(dialog)) ? GetDlgItem(dialog->m_hWnd, int(placeholderId)) : nullptr;
    if (!hwndOld)
        return FALSE;
    CRect rect;
    GetWindowRect(hwndOld, &rect);
    dialog->ScreenToClient(rect);
    HWND hwndNew = AfxGetSafeHwnd(CreateControl(dialog, newId ? newId : placeholderId, style, rect, extra));
    if (!hwndNew)
        return FALSE;
    // The tab key finds it where the old one was.
    if (GetWindowLongPtrW(hwndNew, GWL_STYLE) & WS_TABSTOP)
        SetWindowPos(hwndNew, hwndOld, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE);
    if (destroyPlaceholder) {
        DestroyWindow(hwndOld);
    } else {
        ShowWindow(hwndOld, SW_HIDE);
        EnableWindow(hwndOld, FALSE);
    }
    return TRUE;
}
