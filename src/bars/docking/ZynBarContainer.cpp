#include "bars/docking/ZynBarContainer.h"

IMPLEMENT_DYNCREATE(CZynBarContainer, CObject)

CZynBarContainer::CZynBarContainer(CZynBarContainerManager* pManager, CZynDockingControlBar* pFirst,
                                   CZynDockingControlBar* pSecond, CZynSlider* pSlider)
{
}

CZynBarContainer::~CZynBarContainer() {}

void CZynBarContainer::DeleteTree(CZynBarContainer* pRoot) {}

void CZynBarContainer::Serialize(CArchive& ar) {}

void CZynBarContainer::GetContentRect(CRect& rect, BOOL bIgnoreVisibility) {}

void CZynBarContainer::GetMinSize(CSize& size) {}

void CZynBarContainer::GetFirstMinSize(CSize& size) {}

void CZynBarContainer::GetSecondMinSize(CSize& size) {}

int CZynBarContainer::GetLengthLimit()
{
    return {};
}

BOOL CZynBarContainer::IsHorizontal() const
{
    return {};
}

BOOL CZynBarContainer::IsEmpty() const
{
    return {};
}

BOOL CZynBarContainer::IsFirstEmpty(BOOL bCheckVisibility) const
{
    return {};
}

BOOL CZynBarContainer::IsSecondEmpty(BOOL bCheckVisibility) const
{
    return {};
}

BOOL CZynBarContainer::HasVisiblePanes() const
{
    return {};
}

void CZynBarContainer::FitRemainingPane(CZynDockingControlBar* pSkip, BOOL bDone) {}

void CZynBarContainer::RemovePaneFromTree(CZynDockingControlBar* pPane) {}

void CZynBarContainer::RemovePane(CZynDockingControlBar* pPane, BOOL bSecond) {}

void CZynBarContainer::StoreRecentContainer(CZynDockingControlBar* pPane) {}

void CZynBarContainer::MoveTo(int x, int y, HDWP& hdwp) {}

int CZynBarContainer::Stretch(int nDelta, BOOL bAlongX, BOOL bAtEnd, BOOL bMoveSlider, HDWP& hdwp)
{
    return {};
}

void CZynBarContainer::ResizeByDelta(int nDelta, HDWP& hdwp) {}

int CZynBarContainer::StretchOne(int nDelta, CZynDockingControlBar* pPane, CZynBarContainer* pChild, BOOL bAlongX,
                                 BOOL bAtEnd, HDWP& hdwp)
{
    return {};
}

int CZynBarContainer::CalcStretchDelta(int nDelta, CZynDockingControlBar* pPane, CZynBarContainer* pChild, BOOL bAlongX,
                                       BOOL bAtEnd)
{
    return {};
}

int CZynBarContainer::ClampStretch(int nDelta, BOOL bAlongX, BOOL bAtEnd)
{
    return {};
}

void CZynBarContainer::Resize(CRect rect, HDWP& hdwp, BOOL bRedraw) {}

void CZynBarContainer::ResizePart(int nDelta, BOOL bFirst, HDWP& hdwp) {}

CZynBarContainer* CZynBarContainer::CloneVisible(CZynBarContainer* pNewParent)
{
    return {};
}

CZynDockingControlBar* CZynBarContainer::InsertRecentPane(CZynDockingControlBar* pPane)
{
    return {};
}

void CZynBarContainer::UpdateSliderVisibility() {}

void CZynBarContainer::RecalcPercents() {}

BOOL CZynBarContainer::AttachNode(CZynBarContainer* pNew, BOOL bFirstIsExisting)
{
    return {};
}

CZynBarContainer* CZynBarContainer::FindNode(const CObject* pKey, FindKind kind)
{
    return {};
}

void CZynBarContainer::SetPane(CZynDockingControlBar* pPane, BOOL bFirst) {}

void CZynBarContainer::SetChild(CZynBarContainer* pNode, BOOL bFirst) {}

void CZynBarContainer::SetManager(CZynBarContainerManager* pManager, BOOL bRecursive) {}

int CZynBarContainer::CountNodes() const
{
    return {};
}

int CZynBarContainer::GetTotalRefCount() const
{
    return {};
}

const CList<int, int>* CZynBarContainer::GetTabIdList(const CZynDockingControlBar* pPane) const
{
    return {};
}

BOOL CZynBarContainer::BindPaneById(int nID, CZynDockingControlBar* pPane)
{
    return {};
}

CZynDockingControlBar* CZynBarContainer::FindPaneByTabId(int nID)
{
    return {};
}

void CZynBarContainer::DropInvalidPanes() {}

int CZynBarContainer::Release()
{
    return {};
}

void CZynBarContainer::ReleaseIfRedundant() {}

void CZynBarContainer::ReleaseRedundantNodes() {}
