#include "bars/docking/ZynSmartDockingManager.h"

IMPLEMENT_DYNCREATE(CZynSmartDockingManager, CObject)

CZynSmartDockingParams& CZynSmartDockingParams::Get()
{
    static CZynSmartDockingParams params;
    return params;
}

BOOL CZynSmartDockingManager::Create(CWnd* pWndOwner, CRuntimeClass*, CRuntimeClass*)
{
    m_pWndOwner = pWndOwner;
    return TRUE;
}

void CZynSmartDockingManager::Destroy() {}

void CZynSmartDockingManager::OnPosChange(CRect rectClient)
{
    m_rectOuter = rectClient;
    if (m_pWndOwner)
        m_pWndOwner->ClientToScreen(&m_rectOuter);
}

void CZynSmartDockingManager::Start(CWnd* pWndDragged)
{
    m_pWndDragged = pWndDragged;
}

void CZynSmartDockingManager::Stop() {}

BOOL CZynSmartDockingManager::Show(BOOL)
{
    return FALSE;
}

void CZynSmartDockingManager::OnMouseMove(CPoint) {}

void CZynSmartDockingManager::CancelDragging() {}

void CZynSmartDockingManager::MoveCentralGroup(CRect, int, DWORD) {}

void CZynSmartDockingManager::ShowCentralGroup(BOOL, DWORD) {}

void CZynSmartDockingManager::ShowPlaceAt(CRect, CWnd*) {}

void CZynSmartDockingManager::ShowTabbedPlaceAt(CRect, CWnd*) {}

void CZynSmartDockingManager::HidePlace() {}
