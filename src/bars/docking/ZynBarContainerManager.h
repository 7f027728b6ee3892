#pragma once
#include <vector>

#include "platform/platform.h"

class CZynBarContainer;
class CZynDockingControlBar;
class CZynDockManager;
class CZynMiniFrameWnd;
class CZynSlider;

// The panes docked together at one edge of a frame, or in one floating frame: their tree, and lists of the panes and of
// the sliders between them.
class CZynBarContainerManager : public CObject
{
    DECLARE_DYNCREATE(CZynBarContainerManager)

public:
    static inline int m_nSliderThickness = 6;
    static inline int m_nNextSliderId = 1;
    static inline int m_nDockSiteMargin = 4; // kept free when the outermost slider is dragged

    ~CZynBarContainerManager() override;
    void Serialize(CArchive& ar) override;

    virtual BOOL Create(CWnd* dockSite, CZynSlider* defaultSlider, CRuntimeClass* nodeClass = nullptr);
    virtual BOOL AddManagerBeside(CZynDockingControlBar* target, DWORD alignment, CZynBarContainerManager& other,
                                  BOOL copy);
    virtual BOOL TakeOverManager(CZynBarContainerManager& other, BOOL outer);
    virtual BOOL AttachManagerAsTabs(CZynDockingControlBar* target, CZynBarContainerManager& other);
    virtual BOOL AddPane(CZynDockingControlBar* pane); // the first of the group
    virtual CZynDockingControlBar* AddPaneToRecentContainer(CZynDockingControlBar* pane, CZynBarContainer* node);
    virtual BOOL InsertPane(CZynDockingControlBar* fresh, CZynDockingControlBar* target, DWORD alignment);
    virtual void OnSliderMove(CZynSlider* slider, int delta, HDWP& hdwp);
    virtual void GetRootRect(CRect& rect);
    virtual void GetUncoveredRect(CRect& rect);
    virtual BOOL RemovePane(CZynDockingControlBar* pane);
    virtual void ResizeTree(CRect rect, HDWP& hdwp);
    virtual int StretchTree(int side, BOOL grow, int delta, HDWP& hdwp); // sides 1 and 2 stretch along x
    virtual BOOL ReplacePane(CZynDockingControlBar* old, CZynDockingControlBar* fresh);
    // How far the slider may go from where it is.
    virtual void GetSliderLimits(CZynSlider* slider, int& min, int& max, int& lengthLimit);
    virtual BOOL UpdateVisibility();
    virtual BOOL IsTreeVisible();
    virtual void GetMinSize(CSize& size);
    virtual int GetVisiblePaneCount();
    virtual void EnableGrippers(BOOL enable);
    virtual void HideAll();
    virtual BOOL CanFloatAny();
    virtual BOOL AllowsOuterInsertAny();
    virtual CZynDockingControlBar* PaneFromPoint(CPoint point, int sensitivity, BOOL exactOnly, BOOL& tabArea,
                                                 BOOL& caption);
    virtual BOOL CaptionHitTest(CPoint point, CZynDockingControlBar*& pane);
    virtual CZynDockingControlBar* GetFirstPane();
    virtual CWnd* GetDockSite() { return m_pDockSite; }
    virtual CZynDockingControlBar* GetFirstVisiblePane();
    virtual BOOL CanAllBeAttached();
    virtual void SetKeepSlidOut(BOOL keep);
    virtual void RemoveSlider(CZynSlider* slider);
    virtual void StoreRecentContainerOf(CZynDockingControlBar* pane);
    virtual CZynBarContainer* FindContainer(CZynDockingControlBar* pane, BOOL& first);

    const CObList& GetPanes() const { return m_panes; }     // CZynDockingControlBar; a tabbed pane counts as one
    const CObList& GetSliders() const { return m_sliders; } // those inside the tree
    CZynBarContainer* GetRoot() const { return m_pRoot; }
    CZynSlider* GetDefaultSlider() const { return m_pDefaultSlider; }
    BOOL IsEmpty() const { return m_panes.IsEmpty(); }
    BOOL IsAnyPaneActive();
    BOOL IsAutoHideMode() const; // its only pane is auto-hidden
    BOOL IsFloating() const;     // in a floating frame
    BOOL IsPaneValid(CZynDockingControlBar* pane);
    void CollectVisible(CObList* panes, CObList* sliders);
    void RemoveVisible();
    CZynSlider* CreateSlider(CRect rect, DWORD sliderStyle, int id = -1);
    CZynBarContainer* CreateNode();
    CZynDockingControlBar* FindPaneByTabId(UINT id);
    int CountNodes();
    int GetTotalRefCount();
    void DropInvalidPanes();
    void NotifyDefaultSlider();
    CRect KeepRoomOf(const CRect& rect); // of a pane that is away; the answer is that of all
    void ScaleKeptRoom(UINT oldDpi, UINT dpi);

protected:
    friend class CZynBarContainer;

    // How a target shares its place with a newcomer.
    struct Division {
        CRect rectNew;
        CRect rectSlider;
        CRect rectRest;
        BOOL bNewFirst;
        DWORD dwSliderStyle;
    };

    BOOL Divide(CRect targetRect, CSize newSize, DWORD alignment, Division& division) const;
    BOOL DockTreeBeside(CZynDockingControlBar* target, CZynBarContainer* tree, DWORD alignment);
    void TakeSliders(const CObList& sliders);
    void FinishTakeOver();
    void RemoveListed(const CObList& panes, const CObList& sliders);
    BOOL IsRightToLeft() const;
    CRect GetRectInDockSite(const CWnd* window) const;
    CZynMiniFrameWnd* GetMiniFrame() const;
    CZynDockManager* GetDockManager() const;
    CZynSlider* LoadSlider(CArchive& ar);
    void OnTabbedPaneLoaded(CZynDockingControlBar* pane);

    CObList m_panes;
    CObList m_sliders;
    CZynBarContainer* m_pRoot = nullptr;
    CRuntimeClass* m_pNodeClass = nullptr;
    CZynSlider* m_pDefaultSlider = nullptr; // null in a floating frame
    BOOL m_bOwnsTree = TRUE;
    CWnd* m_pDockSite = nullptr;
    CRect m_rectEmptied{0, 0, 0, 0};    // the room of all panes, which the first to return gets
    std::vector<HWND> m_arLoadedTabbed; // by the layout that is being read
};
