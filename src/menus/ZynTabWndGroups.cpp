// A tab window as one of several groups of documents: what it tells its parent, which owns the groups, while a tab or
// the bar between two groups is dragged.

#include "bars/docking/ZynDragHighlightWnd.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "menus/ZynTabWnd.h"

// One strip for all documents lies in their frame, beside the window that holds them.
BOOL CZynTabWnd::IsMDITabGroup() const
{
    // Checking GetSafeHwnd first keeps GetParent from being called on a window that hasn't been
    // created.
    return GetSafeHwnd() && IsOfClass(GetParent(), {"CZynMainClientAreaWnd", "CZynMDIFrameWnd"});
}

// An index of -1 stands for the active tab. Outside a document group the page stays null and the
// call does nothing.
void CZynTabWnd::ActivateMDITab(int index)
{
    CWnd* page = IsMDITabGroup() ? GetTabWndRaw(index == -1 ? m_nActiveTab : index) : nullptr;
    if (!AfxGetSafeHwnd(page))
        return;
    // The handle is kept because handlers of WM_MDIACTIVATE may destroy the page; its pointer is
    // used again only if the handle is still a window.
    HWND pageWindow = page->m_hWnd;
    ::SendMessageW(::GetParent(pageWindow), WM_MDIACTIVATE, WPARAM(pageWindow), 0);
    if (::IsWindow(pageWindow))
        ActivateTabWnd(page);
}

BOOL CZynTabWnd::IsGroupDrag() const
{
    CPoint point;
    ::GetCursorPos(&point);
    return CZynCommonTools::IsDragDistanceExceeded(m_ptDragStart, point);
}

// --- The bar between two groups

BOOL CZynTabWnd::StartResize(CPoint)
{
    CRect boundsRect(0, 0, 0, 0);
    // The parent fills in the limits in screen coordinates, as they are later compared with the
    // cursor position. A zero result or an empty rectangle refuses the drag before any state
    // changes.
    if (!GetParent()->SendMessage(ZYLM_GETDRAGBOUNDS, WPARAM(this), LPARAM(&boundsRect)) || boundsRect.IsRectEmpty())
        return FALSE;
    m_rectDragBounds = boundsRect;
    m_rectDrag = m_rectResizeBar;
    ClientToScreen(m_rectDrag);
    m_bResizeDrag = TRUE;
    SetCapture();
    DrawResizeTracker(m_rectDrag);
    return TRUE;
}

void CZynTabWnd::DragResizeBar()
{
    CPoint point;
    ::GetCursorPos(&point);
    const CRect& bounds = m_rectDragBounds;
    if (m_resizeBar == ResizeBarRight) {
        int cx = m_rectDrag.Width();
        // Centres the bar on the pointer and keeps it within the limits: with limits 100 to 500, a
        // bar 6 wide and the pointer at 499, min(496, 494) gives 494, so the bar ends at 500.
        int x = std::max(int(bounds.left), std::min(int(point.x) - cx / 2, int(bounds.right) - cx));
        m_rectDrag.MoveToX(x);
    } else {
        int cy = m_rectDrag.Height();
        int y = std::max(int(bounds.top), std::min(int(point.y) - cy / 2, int(bounds.bottom) - cy));
        m_rectDrag.MoveToY(y);
    }
    DrawResizeTracker(m_rectDrag);
}

void CZynTabWnd::EndResize(BOOL apply)
{
    // Cleared before ReleaseCapture, which sends WM_CAPTURECHANGED at once, so that its handler
    // finds the drag ended.
    m_bResizeDrag = FALSE;
    DrawResizeTracker(CRect(0, 0, 0, 0));
    if (::GetCapture() == m_hWnd)
        ::ReleaseCapture();
    CRect rect;
    // The parent gets this window's screen rectangle with the dragged edge moved to the far side
    // of the bar. It must be built before m_rectDrag is emptied.
    GetWindowRect(rect);
    (m_resizeBar == ResizeBarRight ? rect.right : rect.bottom) =
        m_resizeBar == ResizeBarRight ? m_rectDrag.right : m_rectDrag.bottom;
    m_rectDrag.SetRectEmpty();
    m_rectDragBounds.SetRectEmpty();
    if (apply)
        GetParent()->SendMessage(ZYLM_ON_DRAGCOMPLETE, WPARAM(this), LPARAM(&rect));
}

// An empty rectangle removes the tracker, the first other one creates it, and later ones move it.
void CZynTabWnd::DrawResizeTracker(const CRect& newRect)
{
    if (newRect.IsRectEmpty()) {
        if (m_pTracker)
            m_pTracker->DestroyWindow();
        m_pTracker.reset();
    } else if (m_pTracker) {
        m_pTracker->ShowAt(newRect, CZynDragHighlightWnd::FilledRect);
    } else {
        m_pTracker = std::make_unique<CZynDragHighlightWnd>();
        if (!m_pTracker->Create(newRect, this, FALSE))
            m_pTracker.reset();
    }
}
