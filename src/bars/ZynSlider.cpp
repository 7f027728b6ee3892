#include "bars/ZynSlider.h"

IMPLEMENT_DYNCREATE(CZynSlider, CZynBaseControlBar)

CZynSlider* CZynSlider::CreateSliderObject(BOOL bDefault, CWnd* pOwner, CRuntimeClass* pClass)
{
    return {};
}

CZynSlider::CZynSlider() {}

void CZynSlider::Init(BOOL bDefault, CWnd* pOwner) {}

void CZynSlider::Serialize(CArchive& ar) {}

void CZynSlider::MoveSlider(CPoint ptOffset) {}

BOOL CZynSlider::AddPane(CZynDockingControlBar* pPane)
{
    return {};
}

CZynDockingControlBar* CZynSlider::AddRecentPane(CZynDockingControlBar* pPane)
{
    return {};
}

BOOL CZynSlider::InsertPane(CZynDockingControlBar* pNew, CZynDockingControlBar* pTarget, DWORD dwAlignment,
                            LPCRECT lpRect)
{
    return {};
}

BOOL CZynSlider::ReplacePane(CZynDockingControlBar* pOld, CZynDockingControlBar* pNew)
{
    return {};
}

void CZynSlider::RemovePane(CZynDockingControlBar* pPane) {}

void CZynSlider::RepositionInDockSite(CRect rect, HDWP& hdwp) {}

BOOL CZynSlider::AddManagerBeside(CZynDockingControlBar* pTarget, CZynBarContainerManager& other, DWORD dwAlignment)
{
    return {};
}

BOOL CZynSlider::TakeOverManager(CZynBarContainerManager& other, BOOL bOuter)
{
    return {};
}

BOOL CZynSlider::CheckVisibility()
{
    return {};
}

void CZynSlider::OnShowPane(CZynDockingControlBar* pPane, BOOL bShow) {}

BOOL CZynSlider::CanFloatAny()
{
    return {};
}

BOOL CZynSlider::FindDockTarget(CWnd* pDragged, CPoint point, int nSensitivity, CWnd*& pTarget, DWORD& dwAlignment,
                                BOOL& bTab)
{
    return {};
}

void CZynSlider::CheckEmpty() {}

BOOL CZynSlider::Create(DWORD dwStyle, const RECT& rect, CWnd* pParent, UINT nID, CCreateContext* pContext)
{
    return {};
}

BOOL CZynSlider::CreateEx(DWORD dwExStyle, DWORD dwStyle, const RECT& rect, CWnd* pParent, UINT nID,
                          CCreateContext* pContext)
{
    return {};
}

void CZynSlider::StopTracking(BOOL bApply) {}

CZynDockingControlBar* CZynSlider::FindPaneByTabId(int nID)
{
    return {};
}

CZynDockingControlBar* CZynSlider::GetFirstPane()
{
    return {};
}

void CZynSlider::StoreRecentContainerOf(CZynDockingControlBar* pPane) {}

CZynBarContainer* CZynSlider::FindContainer(CZynDockingControlBar* pPane, BOOL& bFirst)
{
    return {};
}

void CZynSlider::CollectVisiblePanes(CObList& panes) {}

BOOL CZynSlider::IsAnyPaneActive()
{
    return {};
}

void CZynSlider::GetRootRect(CRect& rect) {}

BOOL CZynSlider::AllowsOuterInsert() const
{
    return {};
}

CSize CZynSlider::CalcFixedLayout(BOOL bStretch, BOOL bHorz)
{
    return {};
}
