/*
 * Tells whether the frame around a window highlights its focused view and whether that view is
 * active, and fills a window list with the single entry that a one-document frame has.
 */
#include "frames/ZynFrameWnd.h"

#include "core/ZynCommonTools.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynFrameWnd, CFrameWnd)

BOOL CZynCommonTools::IsFocusedViewHighlighted(const CWnd* window, BOOL* active)
{
    if (!AfxGetSafeHwnd(window) || !Theme().HighlightFocusedViewBorder())
        return FALSE;
    auto* frame = DYNAMIC_DOWNCAST(CZynFrameWnd, window->GetTopLevelFrame());
    // Written only when a frame of this kind is found; otherwise the caller's value stays as it
    // was.
    if (frame && active)
        *active = frame->m_bActiveViewFocused;
    return frame && frame->m_bHighlightFocusedView;
}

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
