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

    explicit CZynBarContainer(CZynBarContainerManager* manager = nullptr, CZynDockingControlBar* first = nullptr,
                              CZynDockingControlBar* second = nullptr, CZynSlider* slider = nullptr);
    ~CZynBarContainer() override;
    // Deletes a tree. Nodes that panes still remember are emptied and kept until the program ends.
    static void DeleteTree(CZynBarContainer* root);

    void Serialize(CArchive& ar) override;

    // --- Measures; rectangles are the screen's
    virtual void GetContentRect(CRect& rect, BOOL ignoreVisibility = FALSE);
    virtual void GetMinSize(CSize& size);
    virtual void GetFirstMinSize(CSize& size);
    virtual void GetSecondMinSize(CSize& size);
    virtual int GetLengthLimit();
    BOOL IsHorizontal() const; // the parts lie one above the other
    BOOL IsEmpty() const;
    BOOL IsFirstEmpty(BOOL checkVisibility) const;
    BOOL IsSecondEmpty(BOOL checkVisibility) const;
    BOOL HasVisiblePanes() const;

    // --- Layout; rectangles are the dock site's
    virtual void FitRemainingPane(CZynDockingControlBar* skip, BOOL done);
    virtual void RemovePaneFromTree(CZynDockingControlBar* pane);
    virtual void RemovePane(CZynDockingControlBar* pane, BOOL second);
    virtual void StoreRecentContainer(CZynDockingControlBar* pane);
    virtual void MoveTo(int x, int y, HDWP& hdwp);
    virtual int Stretch(int delta, BOOL alongX, BOOL atEnd, BOOL moveSlider, HDWP& hdwp);
    virtual void ResizeByDelta(int delta, HDWP& hdwp);
    virtual int StretchOne(int delta, CZynDockingControlBar* pane, CZynBarContainer* child, BOOL alongX, BOOL atEnd,
                           HDWP& hdwp);
    virtual int CalcStretchDelta(int delta, CZynDockingControlBar* pane, CZynBarContainer* child, BOOL alongX,
                                 BOOL atEnd);
    virtual int ClampStretch(int delta, BOOL alongX, BOOL atEnd);
    virtual void Resize(CRect rect, HDWP& hdwp);
    virtual void ResizePart(int delta, BOOL first, HDWP& hdwp);
    virtual CZynBarContainer* CloneVisible(CZynBarContainer* newParent); // takes the visible content
    void TakeBack(CZynBarContainer* clone);                              // undoes it
    CZynDockingControlBar* InsertRecentPane(CZynDockingControlBar* pane);
    void UpdateSliderVisibility();
    void RecalcPercents();
    void TakeSharesOfHidden(); // from where they stand, in a layout that was loaded

    // --- Tree
    BOOL AttachNode(CZynBarContainer* fresh, BOOL firstIsExisting);
    CZynBarContainer* FindNode(const CObject* key, FindKind kind);
    void SetPane(CZynDockingControlBar* pane, BOOL first);
    void SetChild(CZynBarContainer* node, BOOL first);
    BOOL IsFirstPane(const CZynDockingControlBar* pane) const { return pane && m_pFirstPane == pane; }
    void SetManager(CZynBarContainerManager* manager, BOOL recursive);
    int CountNodes() const;
    int GetTotalRefCount() const;
    const CList<UINT, UINT>* GetTabIdList(const CZynDockingControlBar* pane) const;
    BOOL BindPaneById(int id, CZynDockingControlBar* pane);
    CZynDockingControlBar* FindPaneByTabId(UINT id);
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
    CRect GetPaneRect(CZynDockingControlBar* pane, BOOL first) const;
    CRect GetPartRect(BOOL first);
    static CSize GetPartMinSize(CZynDockingControlBar* pane, CZynBarContainer* child);
    int GetPartPercent(BOOL first) const;
    void SetPartPercent(BOOL first, int percent);
    void PlacePart(BOOL first, const CRect& rect, HDWP& hdwp);
    void MoveHiddenPart(BOOL first, const CRect& rect, HDWP& hdwp);
    Division MeasureDivision(int length);
    int StretchBy(int delta, BOOL alongX, BOOL atEnd, BOOL moveSlider, HDWP& hdwp);
    CRect ToDockSite(CRect rect) const;
    CZynBarContainer* GetNonEmptyAncestor() const;
    void DestroySlider();
    void Retire(); // leaves the tree empty-handed, but stays in memory
    void StorePane(CArchive& ar, CZynDockingControlBar* pane);
    int LoadPane(CArchive& ar, BOOL first);

    Sizes m_sizesChosen{0, 0};   // by the user, or by a pane that came
    Sizes m_sizesPlaced{-1, -1}; // by the last layout
    int m_nFirstId = -1;         // as stored; the manager brings the panes later
    int m_nSecondId = -1;
    int m_nSliderId = -1;
    CList<UINT, UINT> m_firstTabIds;
    CList<UINT, UINT> m_secondTabIds;
};
