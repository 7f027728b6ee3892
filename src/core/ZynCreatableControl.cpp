#include "core/ZynCreatableControl.h"

BOOL CZynCreatableControl::ReplaceDialogControl(CWnd* pDialog, UINT nPlaceholderId, UINT nNewId, DWORD dwStyle,
                                                BOOL bDestroyPlaceholder, DWORD_PTR dwExtra)
{
    HWND hwndOld = IsWindow(AfxGetSafeHwnd(pDialog)) ? GetDlgItem(pDialog->m_hWnd, int(nPlaceholderId)) : nullptr;
    if (!hwndOld)
        return FALSE;
    CRect rect;
    GetWindowRect(hwndOld, &rect);
    pDialog->ScreenToClient(rect);
    HWND hwndNew = AfxGetSafeHwnd(CreateControl(pDialog, nNewId ? nNewId : nPlaceholderId, dwStyle, rect, dwExtra));
    if (!hwndNew)
        return FALSE;
    // The tab key finds it where the old one was.
    if (GetWindowLongPtrW(hwndNew, GWL_STYLE) & WS_TABSTOP)
        SetWindowPos(hwndNew, hwndOld, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE);
    if (bDestroyPlaceholder) {
        DestroyWindow(hwndOld);
    } else {
        ShowWindow(hwndOld, SW_HIDE);
        EnableWindow(hwndOld, FALSE);
    }
    return TRUE;
}
