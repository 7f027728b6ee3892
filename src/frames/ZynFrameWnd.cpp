#include "frames/ZynFrameWnd.h"

IMPLEMENT_DYNCREATE(CZynFrameWnd, CFrameWnd)

void CZynFrameWnd::GetWindowList(std::vector<CZynWindowListEntry>& list)
{
    CView* view = GetActiveView();
    if (!view)
        return;
    CZynWindowListEntry entry;
    entry.m_hWnd = view->m_hWnd;
    GetWindowText(entry.m_strTitle);
    if (CDocument* document = GetActiveDocument())
        entry.m_strPath = document->GetPathName();
    entry.m_hIcon = HICON(SendMessage(WM_GETICON, ICON_SMALL));
    list.push_back(entry);
}
