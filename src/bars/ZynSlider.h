#pragma once
#include "bars/ZynBaseControlBar.h"

class CZynBarContainer;
class CZynBarContainerManager;
class CZynDockingControlBar;

enum CZynSliderStyle : DWORD {
    ZYN_SLIDER_HORIZONTAL = 1, // between an upper and a lower part
    ZYN_SLIDER_VERTICAL = 2,
};

// The thin window that the user drags to share space between docked panes. A default slider stands between all the
// panes of one edge and the rest of the frame, and speaks for the group.
class CZynSlider : public CZynBaseControlBar
{
    DECLARE_DYNCREATE(CZynSlider)

public:
    static inline CRuntimeClass* m_pSliderClass = nullptr; // null: CZynSlider
    static inline CRuntimeClass* m_pManagerClass = nullptr;
    static inline int m_nDragMargin = 25; // at 96 DPI
    static CZynSlider* CreateSliderObject(BOOL bDefault, CWnd* pOwner, CRuntimeClass* pClass = nullptr);

    CZynSlider();
    void Init(BOOL bDefault, CWnd* pOwner);
    void Serialize(CArchive& ar) override;

    virtual void MoveSlider(CPoint ptOffset);
    virtual BOOL AddPane(CZynDockingControlBar* pPane);
    virtual CZynDockingControlBar* AddRecentPane(CZynDockingControlBar* pPane);
    virtual BOOL InsertPane(CZynDockingControlBar* pNew, CZynDockingControlBar* pTarget, DWORD dwAlignment,
                            LPCRECT lpRect = nullptr);
    virtual BOOL ReplacePane(CZynDockingControlBar* pOld, CZynDockingControlBar* pNew);
    virtual void RemovePane(CZynDockingControlBar* pPane);
    virtual void RepositionInDockSite(CRect rect, HDWP& hdwp); // on the screen
    virtual BOOL AddManagerBeside(CZynDockingControlBar* pTarget, CZynBarContainerManager& other, DWORD dwAlignment);
    virtual BOOL TakeOverManager(CZynBarContainerManager& other, BOOL bOuter);
    virtual BOOL CheckVisibility();
    virtual void OnShowPane(CZynDockingControlBar* pPane, BOOL bShow);
    virtual BOOL CanFloatAny();
    // Where in the group a pane dropped there would go.
    virtual BOOL FindDockTarget(CPoint point, CZynDockingControlBar*& pTarget, DWORD& dwAlignment, BOOL& bTab);
    virtual void CheckEmpty(); // is gone afterwards when nobody needs it
    using CZynBaseControlBar::Create;
    using CZynBaseControlBar::CreateEx;
    virtual BOOL Create(DWORD dwStyle, const RECT& rect, CWnd* pParent, UINT nID, CCreateContext* pContext = nullptr);
    virtual BOOL CreateEx(DWORD dwExStyle, DWORD dwStyle, const RECT& rect, CWnd* pParent, UINT nID,
                          CCreateContext* pContext = nullptr);
    virtual void StopTracking(BOOL bApply);

    CZynDockingControlBar* FindPaneByTabId(UINT nID);
    CZynDockingControlBar* GetFirstPane();
    void StoreRecentContainerOf(CZynDockingControlBar* pPane);
    CZynBarContainer* FindContainer(CZynDockingControlBar* pPane, BOOL& bFirst);
    void CollectVisiblePanes(CObList& panes);
    BOOL IsAnyPaneActive();
    void GetRootRect(CRect& rect); // of the panes, on the screen

    BOOL IsHorizontal() const override { return (m_dwSliderStyle & ZYN_SLIDER_HORIZONTAL) != 0; }
    BOOL IsAutoHideMode() const override { return m_bAutoHide; }
    void SetAutoHideMode(BOOL bAutoHide) { m_bAutoHide = bAutoHide; }
    BOOL IsDefaultSlider() const { return m_bDefault; }
    DWORD GetSliderStyle() const { return m_dwSliderStyle; }
    int GetThickness() const { return m_nThickness; }
    CZynBarContainerManager* GetManager() const { return m_pManager; }
    void SetManager(CZynBarContainerManager* pManager) { m_pManager = pManager; }
    BOOL AllowsOuterInsert() const override;
    CSize CalcFixedLayout(BOOL bStretch, BOOL bHorz) override;
    void DoPaint(CDC* pDC) override;
    HRESULT get_accName(VARIANT child, BSTR* pName) override;
    HRESULT get_accRole(VARIANT child, VARIANT* pRole) override;
    HRESULT get_accHelp(VARIANT child, BSTR* pHelp) override;

    DWORD m_dwSliderStyle = 0;

protected:
    void PostNcDestroy() override;
    afx_msg BOOL OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT message);
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonUp(UINT nFlags, CPoint point);
    afx_msg void OnMouseMove(UINT nFlags, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnDestroy();
    afx_msg void OnNcDestroy();
    DECLARE_MESSAGE_MAP()

    int m_nControlId = -1;
    int m_nThickness = 0;
    BOOL m_bTracking = FALSE;
    BOOL m_bDefault = FALSE;
    BOOL m_bAutoHide = FALSE;
    int m_nDragMin = 0; // from where it stands
    int m_nDragMax = 0;
    int m_nLengthLimit = -1;
    CRect m_rectDrag; // on the screen
    CRect m_rectLimit;
    HWND m_hwndDragImage = nullptr;
    CZynBarContainerManager* m_pManager = nullptr; // a default slider's own
    BOOL m_bClipped = FALSE;                       // panes stand over the edge of the group's place
    CWnd* m_pOwner = nullptr;                      // becomes the parent of a slider read from a layout

private:
    void ClipPanes(const CRect& rect);
};
