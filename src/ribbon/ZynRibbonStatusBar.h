#pragma once
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonStatusBarPane.h"

// The status bar of a frame with a ribbon: elements from the left, and others in an area of their own on the right. A
// right click offers all of them, to be shown or hidden.
class CZynRibbonStatusBar : public CZynRibbonBar
{
    DECLARE_DYNCREATE(CZynRibbonStatusBar)

public:
    CZynRibbonStatusBar();
    ~CZynRibbonStatusBar() override;

    BOOL Create(CWnd* parent, DWORD style = WS_CHILD | WS_VISIBLE | CBRS_BOTTOM, UINT id = AFX_IDW_STATUS_BAR);

    // --- Elements, which it owns; the label names one in the menu
    void AddElement(CZynBaseRibbonElement* element, LPCTSTR label, BOOL visible = TRUE);
    void AddExtendedElement(CZynBaseRibbonElement* element, LPCTSTR label, BOOL visible = TRUE); // on the right
    void AddSeparator();
    void RemoveAllElements();
    int GetElementCount() const { return int(m_main.size()); }
    int GetExtendedElementCount() const { return int(m_extended.size()); }
    CZynBaseRibbonElement* GetElement(int index) const; // null beside the range
    CZynBaseRibbonElement* GetExtendedElement(int index) const;
    CZynBaseRibbonElement* FindElement(UINT id) const;
    BOOL IsExtendedElement(const CZynBaseRibbonElement* element) const;
    const CRect& GetExtendedArea() const { return m_rectExtended; }
    void ShowElement(CZynBaseRibbonElement* element, BOOL show);
    void RemoveCustomizeItems();

    CSize CalcFixedLayout(BOOL stretch, BOOL horz) override;
    void AdjustLayout() override;
    void DoPaint(CDC* dc) override;
    CZynBaseRibbonElement* HitTest(CPoint point, BOOL forTooltip = FALSE, BOOL checkCategory = FALSE) override;
    void CollectVisible(Elements& elements) override;
    void ApplyMargins() override;
    BOOL IsFlatAccessibility() const override { return TRUE; }
    CZynBaseRibbonElement* GetDroppedDown() const override;
    CZynBaseRibbonElement* GetFocused() const override;
    void OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHandler) override;
    BOOL OnShowRibbonContextMenu(CWnd* window, int x, int y, CZynBaseRibbonElement* element) override;
    BOOL LoadState(LPCTSTR profileName = nullptr, int index = -1, UINT id = UINT(-1)) override;
    BOOL SaveState(LPCTSTR profileName = nullptr, int index = -1, UINT id = UINT(-1)) override;
    BOOL CanMinimize() const override { return FALSE; }

    CZynImageStrip m_images; // of panes with an image of their own
    CZynImageStrip m_disabledImages;
    BOOL m_bForwardSize = TRUE;      // the size command of its system menu is the frame's
    BOOL m_bDontNotifyFrame = FALSE; // when it is shown

protected:
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnSysCommand(UINT id, LPARAM lParam);
    afx_msg void OnShowWindow(BOOL show, UINT status);
    afx_msg void OnMove(int x, int y);
    afx_msg void OnSetFocus(CWnd* oldWindow);
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg LRESULT OnUpdateMenuShadows(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnAfterChangeUILanguage(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    struct Item {
        CZynBaseRibbonElement* element; // owned
        CString label;
    };
    using Items = std::vector<Item>;

    void Add(Items& items, CZynBaseRibbonElement* element, LPCTSTR label, BOOL visible);
    template <class Visit>
    void ForEachElement(Visit visit) const;
    int Place(CDC* dc, const Items& items, int x, int right, const CRect& area, BOOL measureOnly);
    void PlaceElements();
    void PlaceSizeGrip();

    Items m_main;
    Items m_extended;
    CZynRibbonElementArray m_customizeItems; // owned; made for the menu
    CRect m_rectExtended = CRect(0, 0, 0, 0);
    CRect m_rectSizeGrip = CRect(0, 0, 0, 0);
    CRect m_rectSizing = CRect(0, 0, 0, 0); // sizes the frame downwards
};

// An element of the status bar in the menu that shows and hides them.
class CZynRibbonStatusBarCustomizeButton : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonStatusBarCustomizeButton)

public:
    explicit CZynRibbonStatusBarCustomizeButton(CZynBaseRibbonElement* element = nullptr, LPCTSTR label = nullptr);

    CSize GetMediumSize(CDC* dc) override;
    void OnDraw(CDC* dc) override;
    void OnClick(CPoint point) override;
    BOOL SendCommand(BOOL post) override;

private:
    CZynBaseRibbonElement* GetElement() const { return reinterpret_cast<CZynBaseRibbonElement*>(m_dwData); }
    CString GetElementText() const;
};
