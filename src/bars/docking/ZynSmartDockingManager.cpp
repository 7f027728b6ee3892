/*
 * Runs the display of a drag: markers that the mouse can hit, and a highlight where the pane would
 * land. Create builds the windows, OnPosChange gives the dock area, and Start and Stop enclose
 * each drag. In between, OnMouseMove keeps the marker under the mouse in m_nHighlighted, without
 * which ShowPlaceAt shows nothing. m_bStarted tells that a drag runs, m_bShown that the markers
 * are wanted in sight.
 */
#include "bars/docking/ZynSmartDockingManager.h"

#include "bars/ZynDockingControlBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynSmartDockingMarker.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynSmartDockingManager, CObject)

namespace
{

constexpr BYTE PlaceAlpha = 100;
constexpr COLORREF PlaceColor = RGB(47, 103, 190);
constexpr DWORD Sides[] = {CBRS_ALIGN_LEFT, CBRS_ALIGN_RIGHT, CBRS_ALIGN_TOP, CBRS_ALIGN_BOTTOM}; // of the markers

}

CZynSmartDockingParams& CZynSmartDockingParams::Get()
{
    static CZynSmartDockingParams params;
    return params;
}

CZynSmartDockingManager::CZynSmartDockingManager()
    : m_wndPlace(CZynDragHighlightWnd::FilledRect,
                 CZynSmartDockingParams::Get().m_bSystemHighlight ? Theme().GetSmartDockingHighlightColor()
                                                                  : PlaceColor,
                 PlaceAlpha)
{
}

CZynSmartDockingManager::~CZynSmartDockingManager()
{
    Destroy();
}

BOOL CZynSmartDockingManager::Create(CWnd* wndOwner, CRuntimeClass* markerClass, CRuntimeClass* centralGroupClass)
{
    Destroy();
    m_pWndOwner = wndOwner;
    if (!markerClass)
        markerClass = RUNTIME_CLASS(CZynSmartDockingMarker);
    if (!centralGroupClass)
        centralGroupClass = RUNTIME_CLASS(CZynSDCentralGroup);
    for (int id = FrameLeft; id <= FrameBottom; id++) {
        // CreateObject gives null for a class without dynamic creation, and the cast is unchecked,
        // so markerClass must support it and derive from CZynSmartDockingMarker.
        m_sideMarkers[id].reset(static_cast<CZynSmartDockingMarker*>(markerClass->CreateObject()));
        m_sideMarkers[id]->Create(id, wndOwner);
    }
    m_pCentralGroup.reset(static_cast<CZynSDCentralGroup*>(centralGroupClass->CreateObject()));
    m_pCentralGroup->Create(wndOwner);
    m_bCreated = TRUE;
    // The empty rectangle keeps the window hidden until a place is shown, and FALSE keeps it from
    // deleting itself, as it is a member.
    return m_wndPlace.Create(CRect(0, 0, 0, 0), wndOwner, FALSE);
}

void CZynSmartDockingManager::Destroy()
{
    if (!m_bCreated)
        return;
    // Stop still calls the markers, so it must run before they are released.
    Stop();
    for (auto& marker : m_sideMarkers)
        marker.reset();
    m_pCentralGroup.reset();
    if (m_wndPlace.GetSafeHwnd())
        m_wndPlace.DestroyWindow();
    m_bCreated = FALSE;
}

CZynSmartDockingMarker* CZynSmartDockingManager::GetMarker(int id) const
{
    // Ids 0 to 3 are side markers and 4 to 8 belong to the group. None must not get here, as it
    // would index -1.
    return id < PaneLeft ? m_sideMarkers[id].get() : m_pCentralGroup ? m_pCentralGroup->GetMarker(id) : nullptr;
}

void CZynSmartDockingManager::ShowSideMarkers(BOOL show)
{
    for (int id = FrameLeft; id <= FrameBottom; id++)
        if (m_sideMarkers[id])
            m_sideMarkers[id]->Show(show && (m_dwEnabledAlign & Sides[id]));
}

// --- A drag

void CZynSmartDockingManager::Start(CWnd* wndDragged)
{
    if (!m_bCreated || m_bStarted)
        return;
    m_pWndDragged = m_wndPlace.m_pWndToUpdate = wndDragged;
    m_nHighlighted = None;
    // A pane dragged in a mini frame limits the side markers to the sides it may dock at; only the
    // first bar is asked.
    m_dwEnabledAlign = CBRS_ALIGN_ANY;
    if (auto* miniFrame = dynamic_cast<CZynMiniFrameWnd*>(wndDragged))
        if (auto* pane = dynamic_cast<CZynDockingControlBar*>(miniFrame->GetFirstBar()))
            m_dwEnabledAlign = pane->GetEnabledAlignment();
    for (auto& marker : m_sideMarkers)
        marker->AdjustPos(m_rectOuter);
    ShowSideMarkers(TRUE);
    m_bShown = TRUE;
    m_bCentralGroupShown = FALSE;
    m_bStarted = TRUE;
}

void CZynSmartDockingManager::Stop()
{
    if (!m_bStarted)
        return;
    m_nHighlighted = None;
    m_wndPlace.Hide();
    ShowSideMarkers(FALSE);
    if (m_pCentralGroup)
        m_pCentralGroup->Show(FALSE);
    for (int id = FrameLeft; id <= PaneTab; id++)
        if (CZynSmartDockingMarker* marker = GetMarker(id))
            marker->Highlight(FALSE);
    m_pWndDragged = m_wndPlace.m_pWndToUpdate = nullptr;
    m_bStarted = FALSE;
}

BOOL CZynSmartDockingManager::Show(BOOL show)
{
    if (!m_bStarted || m_bShown == show)
        return FALSE;
    m_bShown = show;
    ShowSideMarkers(show);
    // The wish stays in m_bCentralGroupShown, so a later Show(TRUE) brings the group back.
    if (m_bCentralGroupShown && m_pCentralGroup)
        m_pCentralGroup->Show(show);
    if (show)
        return FALSE;
    // The place of a tab stays: there the dragged pane is seen as a tab.
    const int shape = m_wndPlace.GetShape();
    // So TRUE means that the last shape was a tab or that a visible place has just been hidden.
    return shape == CZynDragHighlightWnd::FilledTab || shape == CZynDragHighlightWnd::TabFrame || m_wndPlace.Hide();
}

void CZynSmartDockingManager::OnPosChange(CRect clientRect)
{
    m_rectOuter = clientRect;
    if (m_pWndOwner)
        m_pWndOwner->ClientToScreen(&m_rectOuter);
    if (!m_bStarted)
        return;
    for (auto& marker : m_sideMarkers)
        marker->AdjustPos(m_rectOuter);
    ShowSideMarkers(m_bShown);
    if (m_pCentralGroup)
        m_pCentralGroup->AdjustPos(m_rectOuter, -1);
}

void CZynSmartDockingManager::OnMouseMove(CPoint screenPoint)
{
    if (!m_bStarted)
        return;
    // The markers over the pane lie above those at the frame's sides.
    m_nHighlighted = None;
    // From 8 down to 0 the first hit wins, and the loop goes on so that the others turn calm: with
    // the mouse over both PaneLeft (4) and FrameLeft (0), 4 gets hot and 0 does not.
    for (int id = PaneTab; id >= FrameLeft; id--) {
        CZynSmartDockingMarker* marker = GetMarker(id);
        if (!marker)
            continue;
        const BOOL hot = m_nHighlighted == None && marker->IsPtIn(screenPoint);
        if (hot)
            m_nHighlighted = id;
        marker->Highlight(hot);
    }
}

void CZynSmartDockingManager::CancelDragging()
{
    if (m_bStarted && m_pWndDragged && m_pWndDragged->GetSafeHwnd())
        m_pWndDragged->SendMessage(WM_CANCELMODE);
}

void CZynSmartDockingManager::MoveCentralGroup(CRect rect, int showTab, DWORD enabledAlign)
{
    if ((!showTab && !enabledAlign) || !m_bStarted || !m_pCentralGroup)
        return;
    m_pCentralGroup->SetEnabledSides(enabledAlign);
    // The group has moved under the mouse, so the last hit counts no more until the next
    // OnMouseMove.
    if (m_pCentralGroup->AdjustPos(rect, showTab))
        m_nHighlighted = None;
}

void CZynSmartDockingManager::ShowCentralGroup(BOOL show, DWORD enabledAlign)
{
    if (m_bStarted && m_pCentralGroup && m_bShown && show != m_bCentralGroupShown) {
        m_pCentralGroup->SetEnabledSides(enabledAlign);
        m_pCentralGroup->Show(show);
    }
    // Noted even while the markers are hidden, so that Show can catch up; Start resets it.
    m_bCentralGroupShown = show;
}

// --- Where the pane would land

void CZynSmartDockingManager::ShowPlace(CRect rect, int shape, CWnd* wndTarget)
{
    // ShowAt puts the highlight above the other topmost windows, so after a change the markers
    // have to be raised again.
    if (!m_wndPlace.ShowAt(rect, shape, AfxGetSafeHwnd(wndTarget)))
        return;
    // The markers stay in sight.
    for (auto& marker : m_sideMarkers)
        marker->Raise();
    if (m_pCentralGroup)
        m_pCentralGroup->GetWnd().Raise();
}

void CZynSmartDockingManager::ShowPlaceAt(CRect rect, CWnd* wndTarget)
{
    if (m_bStarted && m_bShown && m_nHighlighted != None)
        ShowPlace(rect, CZynDragHighlightWnd::FilledRect, wndTarget);
}

void CZynSmartDockingManager::ShowTabbedPlaceAt(CRect rect, CWnd* wndTarget)
{
    // Unlike ShowPlaceAt this needs no marker under the mouse and works while the markers are
    // hidden.
    if (m_bStarted)
        ShowPlace(rect, CZynDragHighlightWnd::FilledTab, wndTarget);
}

void CZynSmartDockingManager::HidePlace()
{
    if (m_bStarted)
        m_wndPlace.Hide();
}
