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
    static CZynSlider* CreateSliderObject(BOOL isDefault, CWnd* owner, CRuntimeClass* runtimeClass = nullptr);

    CZynSlider();
    void Init(BOOL isDefault, CWnd* owner);
    void Serialize(CArchive& ar) override;
    void Load(CArchive& ar); // a slider that can't be read is gone when this throws

    virtual void MoveSlider(CPoint offsetPoint);
    virtual BOOL AddPane(CZynDockingControlBar* pane);
    virtual CZynDockingControlBar* AddRecentPane(CZynDockingControlBar* pane);
    virtual BOOL InsertPane(CZynDockingControlBar* fresh, CZynDockingControlBar* target, DWORD alignment,
                            LPCRECT rect = nullptr);
    virtual BOOL ReplacePane(CZynDockingControlBar* old, CZynDockingControlBar* fresh);
    virtual void RemovePane(CZynDockingControlBar* pane);
    virtual void RepositionInDockSite(CRect rect, HDWP& hdwp); // on the screen
    virtual BOOL AddManagerBeside(CZynDockingControlBar* target, CZynBarContainerManager& other, DWORD alignment);
    virtual BOOL TakeOverManager(CZynBarContainerManager& other, BOOL outer);
    virtual BOOL CheckVisibility();
    virtual void OnShowPane(CZynDockingControlBar* pane, BOOL show);
    virtual BOOL CanFloatAny();
    // Where in the group a pane dropped there would go.
    virtual BOOL FindDockTarget(CPoint point, CZynDockingControlBar*& target, DWORD& alignment, BOOL& tab);
    virtual void CheckEmpty(); // is gone afterwards when nobody needs it
    using CZynBaseControlBar::Create;
    using CZynBaseControlBar::CreateEx;
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id, CCreateContext* context = nullptr);
    virtual BOOL CreateEx(DWORD exStyle, DWORD style, const RECT& rect, CWnd* parent, UINT id,
                          CCreateContext* context = nullptr);
    virtual void StopTracking(BOOL apply);

    CZynDockingControlBar* FindPaneByTabId(UINT id);
    CZynDockingControlBar* GetFirstPane();
    void StoreRecentContainerOf(CZynDockingControlBar* pane);
    CZynBarContainer* FindContainer(CZynDockingControlBar* pane, BOOL& first);
    void CollectVisiblePanes(CObList& panes);
    BOOL IsAnyPaneActive();
    void GetRootRect(CRect& rect); // of the panes, on the screen

    BOOL IsHorizontal() const override { return (m_dwSliderStyle & ZYN_SLIDER_HORIZONTAL) != 0; }
    BOOL IsAutoHideMode() const override { return m_bAutoHide; }
    void SetAutoHideMode(BOOL autoHide) { m_bAutoHide = autoHide; }
    BOOL IsDefaultSlider() const { return m_bDefault; }
    DWORD GetSliderStyle() const { return m_dwSliderStyle; }
    int GetThickness() const { return m_nThickness; }
    CZynBarContainerManager* GetManager() const { return m_pManager; }
    void SetManager(CZynBarContainerManager* manager) { m_pManager = manager; }
    BOOL AllowsOuterInsert() const override;
    CSize CalcFixedLayout(BOOL stretch, BOOL horz) override;
    void DoPaint(CDC* paintDC) override;
    HRESULT get_accName(VARIANT child, BSTR* name) override;
    HRESULT get_accRole(VARIANT child, VARIANT* role) override;
    HRESULT get_accHelp(VARIANT child, BSTR* help) override;

    DWORD m_dwSliderStyle = 0;

protected:
    void PostNcDestroy() override;
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnDestroy();
    afx_msg void OnWindowPosChanged(WINDOWPOS* lpwndpos);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM, LPARAM);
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
    UINT m_nDpi;                                   // that the group's size is for
    BOOL m_bLoading = FALSE;
    BOOL m_bClipped = FALSE;  // panes stand over the edge of the group's place
    CWnd* m_pOwner = nullptr; // becomes the parent of a slider read from a layout

private:
    void ClipPanes(const CRect& rect);
};
