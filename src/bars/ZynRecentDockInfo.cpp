/*
 * Remembers where a bar was docked and where it floated, as two sides that are filled
 * independently. StoreDockInfo finds out which kind of place the bar has now and updates that
 * side, so the other still tells where to return to. Containers are held by counted references,
 * while windows are held as handles and looked up again when needed, because they may be destroyed
 * in the meantime.
 */
#include "bars/ZynRecentDockInfo.h"

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynBarContainer.h"
#include "core/ZynMessages.h"

CZynBarContainerRef::CZynBarContainerRef(CZynBarContainer* container) : m_pContainer(container)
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

void CZynBarContainerRef::Reset(CZynBarContainer* container)
{
    // The new one first: both may be the same, with nobody else to hold it.
    if (container)
        container->AddRef();
    // The member gets its new value before the old container is released, so whatever Release sets
    // off never finds the old pointer here.
    CZynBarContainer* old = std::exchange(m_pContainer, container);
    if (old)
        old->Release();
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

// Fills one of the two references and empties the other: the tab container if a tabbed pane is
// given, else the plain one. The rectangle is left in screen coordinates for the caller to
// convert. Without a container, m_bLeftBar keeps its value.
void CZynRecentDockSiteInfo::SetContainer(CZynBarContainer* container, CZynControlBar* bar,
                                          CZynDockingControlBar* tabbedPane)
{
    auto* pane = tabbedPane ? tabbedPane : DYNAMIC_DOWNCAST(CZynDockingControlBar, bar);
    // One of the members reset below may be the last holder of this very container; the local
    // reference keeps it alive until it is stored again.
    CZynBarContainerRef keep(container);
    if (container)
        m_bLeftBar = container->IsFirstPane(pane);
    m_container.Reset();
    m_tabContainer.Reset();
    (tabbedPane ? m_tabContainer : m_container).Reset(container);
    (tabbedPane ? tabbedPane : bar)->GetWindowRect(m_rect);
    if (pane)
        m_nPercent = pane->m_nDockPercent;
}

void CZynRecentDockSiteInfo::CopyFrom(const CZynRecentDockSiteInfo& other)
{
    // The references would survive a copy onto itself; leaving early just saves the work.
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

// Tries a floating frame first, then a slider at a frame's edge, and last a bar with neither. An
// owner that isn't a docking bar changes nothing and gives 0.
DWORD CZynRecentDockInfo::StoreDockInfo(CZynBarContainer* container, CZynDockingControlBar* tabbedPane)
{
    auto* owner = DYNAMIC_DOWNCAST(CZynDockingControlBar, m_pBar);
    if (!owner)
        return 0;
    if (CZynMiniFrameWnd* miniFrame = owner->GetParentMiniFrame()) {
        HWND hwndOld = std::exchange(m_hwndRecentMiniFrame, miniFrame->m_hWnd);
        m_floating.SetContainer(container, owner, tabbedPane);
        miniFrame->ScreenToClient(m_floating.m_rect);
        miniFrame->GetWindowRect(m_rectRecentFloat);
        // The lookup filters out a null handle and a window already destroyed. The message is
        // posted, not sent, so the earlier frame handles it only after the new place has been
        // stored.
        if (DYNAMIC_DOWNCAST(CZynMiniFrameWnd, CWnd::FromHandlePermanent(hwndOld)))
            PostMessageW(hwndOld, ZYNMSG_CHECKEMPTYMINIFRAME, 0, 0);
        return 0;
    }
    // A tab is docked through the pane that holds it, so that pane's slider counts when one is
    // given.
    if (CZynSlider* slider = (tabbedPane ? tabbedPane : owner)->GetDefaultSlider()) {
        m_docked.SetContainer(container, owner, tabbedPane);
        if (CFrameWnd* dockSite = owner->GetDockSiteFrameWnd())
            dockSite->ScreenToClient(m_docked.m_rect);
        m_hwndRecentSlider = slider->m_hWnd;
        return m_dwRecentAlignment = slider->GetCurrentAlignment();
    }
    // With no frame to refer to, the floating side keeps no container, and its rectangle stays in
    // screen coordinates.
    m_hwndRecentMiniFrame = nullptr;
    m_floating.SetContainer(nullptr, owner, tabbedPane);
    return 0;
}

void CZynRecentDockInfo::CopySideFrom(BOOL docked, const CZynRecentDockInfo& other)
{
    if (docked) {
        m_dwRecentAlignment = other.m_dwRecentAlignment;
        m_hwndRecentSlider = other.m_hwndRecentSlider;
    } else {
        m_rectRecentFloat = other.m_rectRecentFloat;
        m_hwndRecentMiniFrame = other.m_hwndRecentMiniFrame;
    }
    GetSide(docked).CopyFrom(other.GetSide(docked));
}

// m_pBar is not copied: the record goes on belonging to its own bar, against which
// GetRecentTabTarget compares.
void CZynRecentDockInfo::CopyFrom(const CZynRecentDockInfo& other)
{
    CopySideFrom(TRUE, other);
    CopySideFrom(FALSE, other);
    m_nRecentRowIndex = other.m_nRecentRowIndex;
    m_hwndRecentDockBar = other.m_hwndRecentDockBar;
}

CZynSlider* CZynRecentDockInfo::GetSliderFromHandle(HWND hwnd)
{
    // Only windows with a permanent CWnd object are found, and the cast gives null if the handle
    // has since passed to a window of another class.
    return DYNAMIC_DOWNCAST(CZynSlider, CWnd::FromHandlePermanent(hwnd));
}

CZynMiniFrameWnd* CZynRecentDockInfo::GetRecentMiniFrame() const
{
    return DYNAMIC_DOWNCAST(CZynMiniFrameWnd, CWnd::FromHandlePermanent(m_hwndRecentMiniFrame));
}

CZynDockingControlBar* CZynRecentDockInfo::GetRecentTabTarget(BOOL docked) const
{
    const CZynRecentDockSiteInfo& side = GetSide(docked);
    CZynBarContainer* container = side.m_tabContainer.Get();
    if (!container)
        return nullptr;
    // The container may have been rearranged since, so the remembered position can now hold the
    // owner itself; that counts as no target.
    CZynDockingControlBar* pane = side.m_bLeftBar ? container->m_pFirstPane : container->m_pSecondPane;
    return pane != m_pBar ? pane : nullptr;
}
