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
    virtual void Resize(CRect rect, HDWP& hdwp, BOOL bRedraw);
    virtual void ResizePart(int nDelta, BOOL bFirst, HDWP& hdwp);
    virtual CZynBarContainer* CloneVisible(CZynBarContainer* pNewParent); // takes the visible content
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
    const CList<int, int>* GetTabIdList(const CZynDockingControlBar* pPane) const;
    BOOL BindPaneById(int nID, CZynDockingControlBar* pPane);
    CZynDockingControlBar* FindPaneByTabId(int nID);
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

protected:
    int m_nFirstId = -1; // as stored; the manager brings the panes later
    int m_nSecondId = -1;
    int m_nSliderId = -1;
    CList<int, int> m_firstTabIds;
    CList<int, int> m_secondTabIds;
};
