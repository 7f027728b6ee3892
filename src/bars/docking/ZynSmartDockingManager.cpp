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
                 CZynSmartDockingParams::Get().m_bSystemHighlight
                     ? CZynVisualManager::GetInstance()->GetSmartDockingHighlightColor()
                     : PlaceColor,
                 PlaceAlpha)
{
}

CZynSmartDockingManager::~CZynSmartDockingManager()
{
    Destroy();
}

BOOL CZynSmartDockingManager::Create(CWnd* pWndOwner, CRuntimeClass* pMarkerClass, CRuntimeClass* pCentralGroupClass)
{
    Destroy();
    m_pWndOwner = pWndOwner;
    if (!pMarkerClass)
        pMarkerClass = RUNTIME_CLASS(CZynSmartDockingMarker);
    if (!pCentralGroupClass)
        pCentralGroupClass = RUNTIME_CLASS(CZynSDCentralGroup);
    for (int nID = FrameLeft; nID <= FrameBottom; nID++) {
        m_sideMarkers[nID].reset(static_cast<CZynSmartDockingMarker*>(pMarkerClass->CreateObject()));
        m_sideMarkers[nID]->Create(nID, pWndOwner);
    }
    m_pCentralGroup.reset(static_cast<CZynSDCentralGroup*>(pCentralGroupClass->CreateObject()));
    m_pCentralGroup->Create(pWndOwner);
    m_bCreated = TRUE;
    return m_wndPlace.Create(CRect(0, 0, 0, 0), pWndOwner, FALSE);
}

void CZynSmartDockingManager::Destroy()
{
    if (!m_bCreated)
        return;
    Stop();
    for (auto& pMarker : m_sideMarkers)
        pMarker.reset();
    m_pCentralGroup.reset();
    if (m_wndPlace.GetSafeHwnd())
        m_wndPlace.DestroyWindow();
    m_bCreated = FALSE;
}

CZynSmartDockingMarker* CZynSmartDockingManager::GetMarker(int nID) const
{
    return nID < PaneLeft ? m_sideMarkers[nID].get() : m_pCentralGroup ? m_pCentralGroup->GetMarker(nID) : nullptr;
}

void CZynSmartDockingManager::ShowSideMarkers(BOOL bShow)
{
    for (int nID = FrameLeft; nID <= FrameBottom; nID++)
        if (m_sideMarkers[nID])
            m_sideMarkers[nID]->Show(bShow && (m_dwEnabledAlign & Sides[nID]));
}

// --- A drag

void CZynSmartDockingManager::Start(CWnd* pWndDragged)
{
    if (!m_bCreated || m_bStarted)
        return;
    m_pWndDragged = m_wndPlace.m_pWndToUpdate = pWndDragged;
    m_nHighlighted = None;
    m_dwEnabledAlign = CBRS_ALIGN_ANY;
    if (auto* pMiniFrame = dynamic_cast<CZynMiniFrameWnd*>(pWndDragged))
        if (auto* pPane = dynamic_cast<CZynDockingControlBar*>(pMiniFrame->GetFirstBar()))
            m_dwEnabledAlign = pPane->GetEnabledAlignment();
    for (auto& pMarker : m_sideMarkers)
        pMarker->AdjustPos(m_rectOuter);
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
    for (int nID = FrameLeft; nID <= PaneTab; nID++)
        if (CZynSmartDockingMarker* pMarker = GetMarker(nID))
            pMarker->Highlight(FALSE);
    m_pWndDragged = m_wndPlace.m_pWndToUpdate = nullptr;
    m_bStarted = FALSE;
}

BOOL CZynSmartDockingManager::Show(BOOL bShow)
{
    if (!m_bStarted || m_bShown == bShow)
        return FALSE;
    m_bShown = bShow;
    ShowSideMarkers(bShow);
    if (m_bCentralGroupShown && m_pCentralGroup)
        m_pCentralGroup->Show(bShow);
    if (bShow)
        return FALSE;
    // The place of a tab stays: there the dragged pane is seen as a tab.
    const int nShape = m_wndPlace.GetShape();
    return nShape == CZynDragHighlightWnd::FilledTab || nShape == CZynDragHighlightWnd::TabFrame || m_wndPlace.Hide();
}

void CZynSmartDockingManager::OnPosChange(CRect rectClient)
{
    m_rectOuter = rectClient;
    if (m_pWndOwner)
        m_pWndOwner->ClientToScreen(&m_rectOuter);
    if (!m_bStarted)
        return;
    for (auto& pMarker : m_sideMarkers)
        pMarker->AdjustPos(m_rectOuter);
    ShowSideMarkers(m_bShown);
    if (m_pCentralGroup)
        m_pCentralGroup->AdjustPos(m_rectOuter, -1);
}

void CZynSmartDockingManager::OnMouseMove(CPoint ptScreen)
{
    if (!m_bStarted)
        return;
    // The markers over the pane lie above those at the frame's sides.
    m_nHighlighted = None;
    for (int nID = PaneTab; nID >= FrameLeft; nID--) {
        CZynSmartDockingMarker* pMarker = GetMarker(nID);
        if (!pMarker)
            continue;
        const BOOL bHot = m_nHighlighted == None && pMarker->IsPtIn(ptScreen);
        if (bHot)
            m_nHighlighted = nID;
        pMarker->Highlight(bHot);
    }
}

void CZynSmartDockingManager::CancelDragging()
{
    if (m_bStarted && m_pWndDragged && m_pWndDragged->GetSafeHwnd())
        m_pWndDragged->SendMessage(WM_CANCELMODE);
}

void CZynSmartDockingManager::MoveCentralGroup(CRect rect, int nShowTab, DWORD dwEnabledAlign)
{
    if ((!nShowTab && !dwEnabledAlign) || !m_bStarted || !m_pCentralGroup)
        return;
    m_pCentralGroup->SetEnabledSides(dwEnabledAlign);
    if (m_pCentralGroup->AdjustPos(rect, nShowTab))
        m_nHighlighted = None;
}

void CZynSmartDockingManager::ShowCentralGroup(BOOL bShow, DWORD dwEnabledAlign)
{
    if (m_bStarted && m_pCentralGroup && m_bShown && bShow != m_bCentralGroupShown) {
        m_pCentralGroup->SetEnabledSides(dwEnabledAlign);
        m_pCentralGroup->Show(bShow);
    }
    m_bCentralGroupShown = bShow;
}

// --- Where the pane would land

void CZynSmartDockingManager::ShowPlace(CRect rect, int nShape, CWnd* pWndTarget)
{
    if (!m_wndPlace.ShowAt(rect, nShape, AfxGetSafeHwnd(pWndTarget)))
        return;
    // The markers stay in sight.
    for (auto& pMarker : m_sideMarkers)
        pMarker->Raise();
    if (m_pCentralGroup)
        m_pCentralGroup->GetWnd().Raise();
}

void CZynSmartDockingManager::ShowPlaceAt(CRect rect, CWnd* pWndTarget)
{
    if (m_bStarted && m_bShown && m_nHighlighted != None)
        ShowPlace(rect, CZynDragHighlightWnd::FilledRect, pWndTarget);
}

void CZynSmartDockingManager::ShowTabbedPlaceAt(CRect rect, CWnd* pWndTarget)
{
    if (m_bStarted)
        ShowPlace(rect, CZynDragHighlightWnd::FilledTab, pWndTarget);
}

void CZynSmartDockingManager::HidePlace()
{
    if (m_bStarted)
        m_wndPlace.Hide();
}
