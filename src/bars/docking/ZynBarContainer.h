#pragma once
#include "platform/platform.h"

class CZynBarContainerManager;
class CZynDockingControlBar;
class CZynSlider;

// A node of the tree in which docked panes share their space. A slider divides it into two parts; each holds a pane or
// another node. Nodes place windows, but own only their children.
class CZynBarContainer : public CObject
{
    DECLARE_DYNCREATE(CZynBarContainer)

public:
    enum FindKind { FindFirstPane, FindSecondPane, FindSlider, FindNodeItself };

    explicit CZynBarContainer(CZynBarContainerManager* pManager = nullptr, CZynDockingControlBar* pFirst = nullptr,
                              CZynDockingControlBar* pSecond = nullptr, CZynSlider* pSlider = nullptr);
    ~CZynBarContainer() override;
    // Deletes a tree. Nodes that panes still remember are emptied and kept until the program ends.
    static void DeleteTree(CZynBarContainer* pRoot);

    void Serialize(CArchive& ar) override;

    // --- Measures; rectangles are the screen's
    virtual void GetContentRect(CRect& rect, BOOL bIgnoreVisibility = FALSE);
    virtual void GetMinSize(CSize& size);
    virtual void GetFirstMinSize(CSize& size);
    virtual void GetSecondMinSize(CSize& size);
    virtual int GetLengthLimit();
    BOOL IsHorizontal() const; // the parts lie one above the other
    BOOL IsEmpty() const;
    BOOL IsFirstEmpty(BOOL bCheckVisibility) const;
    BOOL IsSecondEmpty(BOOL bCheckVisibility) const;
    BOOL HasVisiblePanes() const;

    // --- Layout; rectangles are the dock site's
    virtual void FitRemainingPane(CZynDockingControlBar* pSkip, BOOL bDone);
    virtual void RemovePaneFromTree(CZynDockingControlBar* pPane);
    virtual void RemovePane(CZynDockingControlBar* pPane, BOOL bSecond);
    virtual void StoreRecentContainer(CZynDockingControlBar* pPane);
    virtual void MoveTo(int x, int y, HDWP& hdwp);
    virtual int Stretch(int nDelta, BOOL bAlongX, BOOL bAtEnd, BOOL bMoveSlider, HDWP& hdwp);
    virtual void ResizeByDelta(int nDelta, HDWP& hdwp);
    virtual int StretchOne(int nDelta, CZynDockingControlBar* pPane, CZynBarContainer* pChild, BOOL bAlongX,
                           BOOL bAtEnd, HDWP& hdwp);
    virtual int CalcStretchDelta(int nDelta, CZynDockingControlBar* pPane, CZynBarContainer* pChild, BOOL bAlongX,
                                 BOOL bAtEnd);
    virtual int ClampStretch(int nDelta, BOOL bAlongX, BOOL bAtEnd);
    virtual void Resize(CRect rect, HDWP& hdwp);
    virtual void ResizePart(int nDelta, BOOL bFirst, HDWP& hdwp);
    virtual CZynBarContainer* CloneVisible(CZynBarContainer* pNewParent); // takes the visible content
    void TakeBack(CZynBarContainer* pClone);                              // undoes it
    CZynDockingControlBar* InsertRecentPane(CZynDockingControlBar* pPane);
    void UpdateSliderVisibility();
    void RecalcPercents();

    // --- Tree
    BOOL AttachNode(CZynBarContainer* pNew, BOOL bFirstIsExisting);
    CZynBarContainer* FindNode(const CObject* pKey, FindKind kind);
    void SetPane(CZynDockingControlBar* pPane, BOOL bFirst);
    void SetChild(CZynBarContainer* pNode, BOOL bFirst);
    BOOL IsFirstPane(const CZynDockingControlBar* pPane) const { return pPane && m_pFirstPane == pPane; }
    void SetManager(CZynBarContainerManager* pManager, BOOL bRecursive);
    int CountNodes() const;
    int GetTotalRefCount() const;
    const CList<UINT, UINT>* GetTabIdList(const CZynDockingControlBar* pPane) const;
    BOOL BindPaneById(int nID, CZynDockingControlBar* pPane);
    CZynDockingControlBar* FindPaneByTabId(UINT nID);
    void DropInvalidPanes();

    // Panes remember their recent nodes; a node stays while it is remembered.
    int AddRef() { return ++m_nRefCount; }
    int Release();
    void ReleaseIfRedundant();
    void ReleaseRedundantNodes();

    CZynDockingControlBar* m_pFirstPane = nullptr; // upper or left
    CZynDockingControlBar* m_pSecondPane = nullptr;
    CZynSlider* m_pSlider = nullptr;
    CZynBarContainer* m_pFirstChild = nullptr;
    CZynBarContainer* m_pSecondChild = nullptr;
    CZynBarContainer* m_pParent = nullptr;
    CZynBarContainerManager* m_pManager = nullptr;
    int m_nPercent = 50; // of its parent
    BOOL m_bSavedHorizontal = FALSE;
    int m_nRefCount = 0;
    DWORD m_dwSavedSliderStyle = 0; // of the slider that went to a copy
    CRect m_rectSavedSlider;
    BOOL m_bReleased = FALSE; // out of the tree: nobody counts on it any more

    // A pane that floats alone is measured with the caption that its frame shows for it.
    static inline BOOL m_bCaptionSpace = TRUE;
    // Panes are never smaller than their minimum, even where their group has no room for that.
    static inline BOOL m_bKeepMinSizes = FALSE;

private:
    struct Division {
        int nFirst;   // length of the first part
        int nPercent; // its stored share, where the windows don't show one; else -1
    };

    struct Sizes {
        int nLength; // of the node
        int nFirst;  // of its first part
        bool operator==(const Sizes&) const = default;
    };

    BOOL IsAutoHideMode() const; // hidden panes count as visible
    CRect GetPaneRect(CZynDockingControlBar* pPane, BOOL bFirst) const;
    CRect GetPartRect(BOOL bFirst);
    static CSize GetPartMinSize(CZynDockingControlBar* pPane, CZynBarContainer* pChild);
    int GetPartPercent(BOOL bFirst) const;
    void SetPartPercent(BOOL bFirst, int nPercent);
    void PlacePart(BOOL bFirst, const CRect& rect, HDWP& hdwp);
    Division MeasureDivision(int nLength);
    int StretchBy(int nDelta, BOOL bAlongX, BOOL bAtEnd, BOOL bMoveSlider, HDWP& hdwp);
    CRect ToDockSite(CRect rect) const;
    CZynBarContainer* GetNonEmptyAncestor() const;
    void DestroySlider();
    void Retire(); // leaves the tree empty-handed, but stays in memory
    void StorePane(CArchive& ar, CZynDockingControlBar* pPane);
    int LoadPane(CArchive& ar, BOOL bFirst);

    Sizes m_sizesChosen{0, 0};   // by the user, or by a pane that came
    Sizes m_sizesPlaced{-1, -1}; // by the last layout
    int m_nFirstId = -1;         // as stored; the manager brings the panes later
    int m_nSecondId = -1;
    int m_nSliderId = -1;
    CList<UINT, UINT> m_firstTabIds;
    CList<UINT, UINT> m_secondTabIds;
};
