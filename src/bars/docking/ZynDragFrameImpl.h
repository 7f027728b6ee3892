#pragma once
// What the user sees while a bar or a floating frame is dragged by its outline: the outline, and the place where it
// would dock.

#include "platform/platform.h"

class CZynBaseTabbedBar;
class CZynDockManager;
class CZynDockingControlBar;

class CZynDragFrameImpl
{
public:
    CZynDragFrameImpl() = default;
    ~CZynDragFrameImpl();
    CZynDragFrameImpl(const CZynDragFrameImpl&) = delete;

    CZynDockManager* Init(CWnd* draggedWnd);
    void MoveDragFrame(BOOL force = FALSE); // to the mouse
    void EndDrawDragFrame(BOOL clearInternalRects = TRUE);
    void ResetState();

    // Outlines a pane with one tab more.
    void SetTarget(CZynDockingControlBar* pane);
    void RemoveTabPreDocking(CZynDockingControlBar* pane);

    CPoint m_ptLast{-1, -1};
    CRect m_rectDrag{0, 0, 0, 0};
    CRect m_rectExpectedDocked{0, 0, 0, 0}; // empty: it would float
    CZynDockingControlBar* m_pTargetBar = nullptr;
    BOOL m_bDockToTab = FALSE; // the drag ended over the place of a tab
    BOOL m_bFrameShown = FALSE;
    int m_nInsertedTabID = -1;

private:
    CZynDockManager* FindDockManager() const;
    void BeginOutline(CPoint point);
    void ShowTabbedPlace(CZynDockingControlBar* pane);
    void ShowFrame(CRect rect, int shape = 1, HWND hwndTarget = nullptr);
    void CloseOutline();

    // A pane with tabs shows the dragged one among them before it is there.
    BOOL PlaceTabPreDocking(CZynBaseTabbedBar* tabbedBar);
    void RemoveTab();
    CString GetTabCaption() const;

    CWnd* m_pDraggedWnd = nullptr;
    HWND m_hwndTabs = nullptr; // has a tab too many
    int m_nTabId = -1;
    HWND m_hwndOutline = nullptr; // its object goes with it
};
