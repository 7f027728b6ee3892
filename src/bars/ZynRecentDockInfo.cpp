#include "bars/ZynRecentDockInfo.h"

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynBarContainer.h"
#include "core/ZynMessages.h"

CZynBarContainerRef::CZynBarContainerRef(CZynBarContainer* pContainer) : m_pContainer(pContainer)
{
    if (m_pContainer)
        m_pContainer->AddRef();
}

CZynBarContainerRef::CZynBarContainerRef(const CZynBarContainerRef& other) : CZynBarContainerRef(other.m_pContainer) {}

CZynBarContainerRef& CZynBarContainerRef::operator=(const CZynBarContainerRef& other)
{
    Reset(other.m_pContainer);
    return *this;
}

CZynBarContainerRef::~CZynBarContainerRef()
{
    Reset();
}

void CZynBarContainerRef::Reset(CZynBarContainer* pContainer)
{
    // The new one first: both may be the same, with nobody else to hold it.
    if (pContainer)
        pContainer->AddRef();
    CZynBarContainer* pOld = std::exchange(m_pContainer, pContainer);
    if (pOld)
        pOld->Release();
}

void CZynRecentDockSiteInfo::Init()
{
    m_container.Reset();
    m_tabContainer.Reset();
    m_rect.SetRect(0, 0, 30, 30);
    m_nPercent = 50;
    m_bLeftBar = TRUE;
    m_arPanes.clear();
}

void CZynRecentDockSiteInfo::SetContainer(CZynBarContainer* pContainer, CZynControlBar* pBar,
                                          CZynDockingControlBar* pTabbedPane)
{
    auto* pPane = pTabbedPane ? pTabbedPane : DYNAMIC_DOWNCAST(CZynDockingControlBar, pBar);
    CZynBarContainerRef keep(pContainer);
    if (pContainer)
        m_bLeftBar = pContainer->IsFirstPane(pPane);
    m_container.Reset();
    m_tabContainer.Reset();
    (pTabbedPane ? m_tabContainer : m_container).Reset(pContainer);
    pBar->GetWindowRect(m_rect);
    if (pPane)
        m_nPercent = pPane->m_nDockPercent;
}

void CZynRecentDockSiteInfo::CopyFrom(const CZynRecentDockSiteInfo& other)
{
    if (&other == this)
        return;
    m_container = other.m_container;
    m_tabContainer = other.m_tabContainer;
    m_rect = other.m_rect;
    m_nPercent = other.m_nPercent;
    m_bLeftBar = other.m_bLeftBar;
    m_arPanes = other.m_arPanes;
}

void CZynRecentDockInfo::Init()
{
    m_docked.Init();
    m_floating.Init();
    m_rectRecentFloat.SetRect(10, 10, 110, 110);
    m_dwRecentAlignment = CBRS_ALIGN_LEFT;
    m_nRecentRowIndex = -1;
    m_hwndRecentDockBar = m_hwndRecentSlider = m_hwndRecentMiniFrame = nullptr;
}

DWORD CZynRecentDockInfo::StoreDockInfo(CZynBarContainer* pContainer, CZynDockingControlBar* pTabbedPane)
{
    auto* pOwner = DYNAMIC_DOWNCAST(CZynDockingControlBar, m_pBar);
    if (!pOwner)
        return 0;
    if (CZynMiniFrameWnd* pMiniFrame = pOwner->GetParentMiniFrame()) {
        HWND hwndOld = std::exchange(m_hwndRecentMiniFrame, pMiniFrame->m_hWnd);
        m_floating.SetContainer(pContainer, pOwner, pTabbedPane);
        pMiniFrame->ScreenToClient(m_floating.m_rect);
        pMiniFrame->GetWindowRect(m_rectRecentFloat);
        if (DYNAMIC_DOWNCAST(CZynMiniFrameWnd, CWnd::FromHandlePermanent(hwndOld)))
            PostMessageW(hwndOld, ZYNMSG_CHECKEMPTYMINIFRAME, 0, 0);
        return 0;
    }
    if (CZynSlider* pSlider = (pTabbedPane ? pTabbedPane : pOwner)->GetDefaultSlider()) {
        m_docked.SetContainer(pContainer, pOwner, pTabbedPane);
        if (CFrameWnd* pDockSite = pOwner->GetDockSiteFrameWnd())
            pDockSite->ScreenToClient(m_docked.m_rect);
        m_hwndRecentSlider = pSlider->m_hWnd;
        return m_dwRecentAlignment = pSlider->GetCurrentAlignment();
    }
    m_hwndRecentMiniFrame = nullptr;
    m_floating.SetContainer(nullptr, pOwner, pTabbedPane);
    return 0;
}

void CZynRecentDockInfo::CopySideFrom(BOOL bDocked, const CZynRecentDockInfo& other)
{
    if (bDocked) {
        m_dwRecentAlignment = other.m_dwRecentAlignment;
        m_hwndRecentSlider = other.m_hwndRecentSlider;
    } else {
        m_rectRecentFloat = other.m_rectRecentFloat;
        m_hwndRecentMiniFrame = other.m_hwndRecentMiniFrame;
    }
    GetSide(bDocked).CopyFrom(other.GetSide(bDocked));
}

void CZynRecentDockInfo::CopyFrom(const CZynRecentDockInfo& other)
{
    CopySideFrom(TRUE, other);
    CopySideFrom(FALSE, other);
    m_nRecentRowIndex = other.m_nRecentRowIndex;
    m_hwndRecentDockBar = other.m_hwndRecentDockBar;
}

CZynSlider* CZynRecentDockInfo::GetSliderFromHandle(HWND hwnd)
{
    return DYNAMIC_DOWNCAST(CZynSlider, CWnd::FromHandlePermanent(hwnd));
}

CZynMiniFrameWnd* CZynRecentDockInfo::GetRecentMiniFrame() const
{
    return DYNAMIC_DOWNCAST(CZynMiniFrameWnd, CWnd::FromHandlePermanent(m_hwndRecentMiniFrame));
}

CZynDockingControlBar* CZynRecentDockInfo::GetRecentTabTarget(BOOL bDocked) const
{
    const CZynRecentDockSiteInfo& side = GetSide(bDocked);
    CZynBarContainer* pContainer = side.m_tabContainer.Get();
    if (!pContainer)
        return nullptr;
    CZynDockingControlBar* pPane = side.m_bLeftBar ? pContainer->m_pFirstPane : pContainer->m_pSecondPane;
    return pPane != m_pBar ? pPane : nullptr;
}
