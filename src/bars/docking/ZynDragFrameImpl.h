#pragma once
// What the user sees while a bar or a mini-frame is dragged by its outline: the outline, and the place where it would
// dock.

#include "platform/platform.h"

class CZynDockManager;
class CZynDockingControlBar;
class CZynDragHighlightWnd;

class CZynDragFrameImpl
{
public:
    CZynDragFrameImpl() = default;
    ~CZynDragFrameImpl();
    CZynDragFrameImpl(const CZynDragFrameImpl&) = delete;

    CZynDockManager* Init(CWnd* pDraggedWnd);
    void MoveDragFrame(BOOL bForce = FALSE); // to the mouse
    void EndDrawDragFrame(BOOL bClearInternalRects = TRUE);
    void ResetState();

    // Shows the dragged pane as a tab of the target before it is one.
    void PlaceTabPreDocking(CObject* pTabbedBar, BOOL bFirstTime);
    void RemoveTabPreDocking(CObject* pBar = nullptr);
    void SetTarget(CObject* pBar);

    CPoint m_ptLast{-1, -1};
    CRect m_rectDrag{0, 0, 0, 0};
    CRect m_rectExpectedDocked{0, 0, 0, 0}; // empty: it would float
    CObject* m_pOldTarget = nullptr;        // of the drag that has ended
    CObject* m_pInsertedTabBar = nullptr;
    CObject* m_pTargetBar = nullptr;
    BOOL m_bDockToTab = FALSE; // the drag ended over the place of a tab
    BOOL m_bFrameShown = FALSE;
    int m_nInsertedTabID = -1;

    // A tabbed pane shows the dragged one as a real tab; otherwise its outline has a tab.
    static inline BOOL m_bTabsWhileDragging = TRUE;

private:
    void ShowTabbedPlace(CObject* pBar, BOOL bHide = FALSE);
    void ShowFrame(CRect rect, int nShape = 1, HWND hwndTarget = nullptr);
    void LockUpdate(BOOL bLock);

    CZynDockManager* m_pDockManager = nullptr;
    CWnd* m_pDraggedWnd = nullptr;
    BOOL m_bTabbedPlaceShown = FALSE;
    CZynDragHighlightWnd* m_pWndOutline = nullptr; // deletes itself
};
