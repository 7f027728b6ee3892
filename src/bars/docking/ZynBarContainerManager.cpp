#include "bars/docking/ZynBarContainerManager.h"

IMPLEMENT_DYNCREATE(CZynBarContainerManager, CObject)

CZynBarContainerManager::~CZynBarContainerManager() {}

void CZynBarContainerManager::Serialize(CArchive& ar) {}

BOOL CZynBarContainerManager::Create(CWnd* pDockSite, CZynSlider* pDefaultSlider, CRuntimeClass* pNodeClass)
{
    return {};
}

BOOL CZynBarContainerManager::AddManagerBeside(CZynDockingControlBar* pTarget, DWORD dwAlignment,
                                               CZynBarContainerManager& other, BOOL bCopy)
{
    return {};
}

BOOL CZynBarContainerManager::TakeOverManager(CZynBarContainerManager& other, BOOL bOuter)
{
    return {};
}

BOOL CZynBarContainerManager::AttachManagerAsTabs(CZynDockingControlBar* pTarget, CZynBarContainerManager& other)
{
    return {};
}

BOOL CZynBarContainerManager::AddPane(CZynDockingControlBar* pPane)
{
    return {};
}

CZynDockingControlBar* CZynBarContainerManager::AddPaneToRecentContainer(CZynDockingControlBar* pPane,
                                                                         CZynBarContainer* pNode)
{
    return {};
}

BOOL CZynBarContainerManager::InsertPane(CZynDockingControlBar* pNew, CZynDockingControlBar* pTarget, DWORD dwAlignment)
{
    return {};
}

void CZynBarContainerManager::OnSliderMove(CZynSlider* pSlider, int nDelta, HDWP& hdwp) {}

void CZynBarContainerManager::GetRootRect(CRect& rect) {}

void CZynBarContainerManager::GetUncoveredRect(CRect& rect) {}

BOOL CZynBarContainerManager::RemovePane(CZynDockingControlBar* pPane)
{
    return {};
}

void CZynBarContainerManager::ResizeTree(CRect rect, HDWP& hdwp) {}

int CZynBarContainerManager::StretchTree(int nSide, BOOL bGrow, int nDelta, HDWP& hdwp)
{
    return {};
}

BOOL CZynBarContainerManager::ReplacePane(CZynDockingControlBar* pOld, CZynDockingControlBar* pNew)
{
    return {};
}

void CZynBarContainerManager::GetSliderLimits(CZynSlider* pSlider, int& nMin, int& nMax, int& nLengthLimit) {}

BOOL CZynBarContainerManager::UpdateVisibility()
{
    return {};
}

BOOL CZynBarContainerManager::IsTreeVisible()
{
    return {};
}

void CZynBarContainerManager::GetMinSize(CSize& size) {}

int CZynBarContainerManager::GetVisiblePaneCount()
{
    return {};
}

void CZynBarContainerManager::EnableGrippers(BOOL bEnable) {}

void CZynBarContainerManager::HideAll() {}

BOOL CZynBarContainerManager::CanFloatAny()
{
    return {};
}

BOOL CZynBarContainerManager::AllowsOuterInsertAny()
{
    return {};
}

CZynDockingControlBar* CZynBarContainerManager::PaneFromPoint(CPoint point, int nSensitivity, BOOL bExactOnly,
                                                              BOOL& bTabArea, BOOL& bCaption)
{
    return {};
}

BOOL CZynBarContainerManager::CaptionHitTest(CPoint point, CZynDockingControlBar*& pPane)
{
    return {};
}

CZynDockingControlBar* CZynBarContainerManager::GetFirstPane()
{
    return {};
}

CZynDockingControlBar* CZynBarContainerManager::GetFirstVisiblePane()
{
    return {};
}

BOOL CZynBarContainerManager::CanAllBeAttached()
{
    return {};
}

void CZynBarContainerManager::SetKeepSlidOut(BOOL bKeep) {}

void CZynBarContainerManager::RemoveSlider(CZynSlider* pSlider) {}

void CZynBarContainerManager::StoreRecentContainerOf(CZynDockingControlBar* pPane) {}

CZynBarContainer* CZynBarContainerManager::FindContainer(CZynDockingControlBar* pPane, BOOL& bFirst)
{
    return {};
}

BOOL CZynBarContainerManager::IsAnyPaneActive()
{
    return {};
}

BOOL CZynBarContainerManager::IsAutoHideMode() const
{
    return {};
}

BOOL CZynBarContainerManager::IsPaneValid(CZynDockingControlBar* pPane)
{
    return {};
}

void CZynBarContainerManager::CollectVisible(CObList* pPanes, CObList* pSliders) {}

void CZynBarContainerManager::RemoveVisible() {}

CZynSlider* CZynBarContainerManager::CreateSlider(CRect rect, DWORD dwSliderStyle, int nID)
{
    return {};
}

CZynBarContainer* CZynBarContainerManager::CreateNode()
{
    return {};
}

CZynDockingControlBar* CZynBarContainerManager::FindPaneByTabId(int nID)
{
    return {};
}

int CZynBarContainerManager::CountNodes()
{
    return {};
}

int CZynBarContainerManager::GetTotalRefCount()
{
    return {};
}

void CZynBarContainerManager::DropInvalidPanes() {}

void CZynBarContainerManager::NotifyDefaultSlider() {}

BOOL CZynBarContainerManager::DockTreeBeside(CZynDockingControlBar* pTarget, CZynBarContainer* pTree, DWORD dwAlignment)
{
    return {};
}

BOOL CZynBarContainerManager::IsRightToLeft() const
{
    return {};
}
