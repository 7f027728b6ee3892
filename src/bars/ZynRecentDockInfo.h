#pragma once
#include <vector>

#include "platform/platform.h"

class CZynBarContainer;
class CZynControlBar;
class CZynDockingControlBar;
class CZynMiniFrameWnd;
class CZynSlider;

// Holds a pane container, which lives as long as somebody may want to return to it.
class CZynBarContainerRef
{
public:
    CZynBarContainerRef() = default;
    explicit CZynBarContainerRef(CZynBarContainer* container);
    CZynBarContainerRef(const CZynBarContainerRef& other);
    CZynBarContainerRef& operator=(const CZynBarContainerRef& other);
    ~CZynBarContainerRef();

    CZynBarContainer* Get() const { return m_pContainer; }
    void Reset(CZynBarContainer* container = nullptr);

private:
    CZynBarContainer* m_pContainer = nullptr;
};

// One place that a bar had: in a frame, or in a floating frame with other panes.
class CZynRecentDockSiteInfo : public CObject
{
public:
    void Init();
    // A pane that was a tab gives the tabbed pane it was in.
    void SetContainer(CZynBarContainer* container, CZynControlBar* bar, CZynDockingControlBar* tabbedPane = nullptr);
    void CopyFrom(const CZynRecentDockSiteInfo& other);
    void CopyValues(const CZynRecentDockSiteInfo& other) { CopyFrom(other); }

    CZynBarContainerRef m_container;
    CZynBarContainerRef m_tabContainer; // of the tabbed pane
    CRect m_rect{0, 0, 30, 30};         // in the client coordinates of the frame
    int m_nPercent = 50;                // of its container
    BOOL m_bLeftBar = TRUE;             // it was the container's first
    std::vector<HWND> m_arPanes;        // of its group there, in their order, with it
};

// Where a bar was last docked and where it floated, so that a double click brings it back.
class CZynRecentDockInfo : public CObject
{
public:
    explicit CZynRecentDockInfo(CZynControlBar* bar) : m_pBar(bar) {}

    void Init();
    // Remembers the present place; the answer is the alignment of the edge the owner is docked to, 0 elsewhere.
    virtual DWORD StoreDockInfo(CZynBarContainer* container, CZynDockingControlBar* tabbedPane = nullptr);

    CZynRecentDockSiteInfo& GetSide(BOOL docked) { return docked ? m_docked : m_floating; }
    const CZynRecentDockSiteInfo& GetSide(BOOL docked) const { return docked ? m_docked : m_floating; }
    CZynBarContainer* GetRecentContainer(BOOL docked) const { return GetSide(docked).m_container.Get(); }
    CZynBarContainer* GetRecentTabContainer(BOOL docked) const { return GetSide(docked).m_tabContainer.Get(); }
    CRect GetRecentRect(BOOL docked) const { return GetSide(docked).m_rect; }
    int GetRecentPercent(BOOL docked) const { return GetSide(docked).m_nPercent; }
    BOOL IsRecentLeftBar(BOOL docked) const { return GetSide(docked).m_bLeftBar; }
    void CopySideFrom(BOOL docked, const CZynRecentDockInfo& other);
    void CopyFrom(const CZynRecentDockInfo& other);

    // Null once the window is gone.
    static CZynSlider* GetSliderFromHandle(HWND hwnd);
    CZynMiniFrameWnd* GetRecentMiniFrame() const;
    // The pane whose tabs the owner shared; null when it is gone, or the owner stood alone.
    CZynDockingControlBar* GetRecentTabTarget(BOOL docked) const;

    CRect m_rectRecentFloat{10, 10, 110, 110}; // on the screen
    DWORD m_dwRecentAlignment = CBRS_ALIGN_LEFT;
    int m_nRecentRowIndex = -1; // in the dock bar
    HWND m_hwndRecentDockBar = nullptr;
    HWND m_hwndRecentSlider = nullptr;
    HWND m_hwndRecentMiniFrame = nullptr;
    CZynRecentDockSiteInfo m_docked;
    CZynRecentDockSiteInfo m_floating;

private:
    CZynControlBar* m_pBar;
};
