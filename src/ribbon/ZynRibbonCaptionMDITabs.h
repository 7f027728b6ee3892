#pragma once
// The documents of an MDI frame as tabs in its caption, a CZynRibbonFrameCaptionBar. A ribbon with tabs of its own has
// no room for them: EnableCaptionMDITabs does nothing there. The frame's client area adds, names and removes the tabs,
// as it does with those of a tab window.

#include "drawing/ZynImageStrip.h"
#include "menus/ZynTabContainer.h"
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonCaptionMDITab.h"

class CZynMainClientAreaWnd;

class CZynRibbonCaptionMDITabs : public CZynRibbonButtonsGroup, public CZynTabContainer
{
    DECLARE_DYNCREATE(CZynRibbonCaptionMDITabs)

public:
    explicit CZynRibbonCaptionMDITabs(const CZynMDITabsParams& params = CZynMDITabsParams());
    ~CZynRibbonCaptionMDITabs() override;

    const CZynMDITabsParams& GetParams() const { return m_params; }
    void SetParams(const CZynMDITabsParams& params);
    CString GetTitle() const;
    CZynRibbonCaptionMDITab* GetTab(int index) const; // null beside the range
    void ActivateTab(CZynRibbonCaptionMDITab* tab);
    void CloseTab(CZynRibbonCaptionMDITab* tab);
    void OnOtherButtonDown(UINT message, CPoint point);       // the right one activates a tab, the middle one closes it
    void DragTab(CPoint point, CZynRibbonCaptionMDITab* tab); // until the button is released
    void DrawCloseButton(CDC* dc, CZynRibbonCaptionMDITab* tab, CRect rect, BOOL hot, BOOL pressed, COLORREF text);

    // --- As an element
    void SetParentRibbonBar(CZynRibbonBar* bar) override;
    CSize GetLargeSize(CDC* dc) override;
    void OnRectChanged(CDC* dc) override;
    CZynBaseRibbonElement* HitTest(CPoint point) override;
    BOOL ShowsImagesOnly() const override { return FALSE; }

    // --- As the tabs of the client area
    int GetTabsNum() const override { return GetTabCount(); }
    BOOL HasNewTab() const override { return FALSE; }
    BOOL IsNewTabPseudo(int) const override { return FALSE; }
    int GetActiveTab() const override;
    BOOL SetActiveTab(int index) override;
    CWnd* GetActiveWnd() const override { return GetTabWndRaw(GetActiveTab()); }
    BOOL IsActiveDocumentGroup() const override { return FALSE; }
    CWnd* GetTabWndRaw(int index) const override;
    BOOL GetTabRect(int index, CRect& rect) const override;
    BOOL GetTabLabel(int index, CString& label) const override;
    BOOL SetTabLabel(int index, const CString& label) override;
    int GetTabIcon(int index) const override;
    BOOL SetTabIcon(int index, int image) override;
    COLORREF GetTabBkColor(int) const override { return NoColor; }
    BOOL SetTabBkColor(int, COLORREF) override { return FALSE; }
    COLORREF GetTabTextColor(int) const override { return NoColor; }
    BOOL SetTabTextColor(int, COLORREF) override { return FALSE; }
    BOOL IsAutoColor() const override { return FALSE; }
    const std::vector<COLORREF>& GetAutoColors() const override { return m_noColors; }
    void EnableAutoColor(BOOL) override {}
    void SetAutoColors(const std::vector<COLORREF>&) override {}
    int GetTabBorderSize() const override { return 0; }
    void SetTabBorderSize(int, BOOL) override {}
    BOOL IsTabSwapEnabled() const override { return m_params.m_bDrag; }
    void EnableTabSwap(BOOL enable) override { m_params.m_bDrag = enable; }
    int AddTab(CWnd* window, LPCTSTR label, int image = -1, BOOL detachable = TRUE) override;
    BOOL RemoveTab(int index, BOOL relayout = TRUE) override;
    int GetLastInsertedTab() const override { return m_nLastInserted; }
    int GetTabsHeight() const override { return m_rect.Height(); }
    int GetTabFromHwnd(HWND window) const override;
    BOOL SetImageList(HIMAGELIST images) override;
    void ClearImageList() override { SetImages(nullptr); }
    BOOL EnsureVisible(int index) override;
    BOOL IsTabListMenu() const override { return m_params.m_bListAll; }
    void SetActiveDocumentGroup(BOOL) override {}
    void SetAnimationInterval(int milliseconds) override { m_nAnimationInterval = milliseconds; }
    BOOL StartTabAnimation(int index, BOOL redraw = TRUE) override;
    BOOL StopTabAnimation(int index, BOOL redraw = TRUE) override;
    BOOL IsTabAnimating(int index) const override;
    CZynImageStrip* GetAnimationImages() override; // the frame's
    int GetAnimationImageCount() override;
    void ActivateTabWnd(CWnd* window) override;
    int GetRealTabsNum() const override { return GetTabCount(); }

private:
    enum FixedItem { NewTabButton, DocumentsButton, Title, FixedItems };

    int GetTabCount() const { return GetCount() - FixedItems; }
    template <class Item>
    Item* GetFixed(FixedItem item) const
    {
        return static_cast<Item*>(m_arItems[GetTabCount() + item]);
    }
    CZynMainClientAreaWnd* GetClientArea() const;
    void PlaceTabs(CDC* dc, CRect area, int minWidth, int& x);
    void KeepFront();
    void MoveTab(int from, int to);
    void Relayout();

    CZynMDITabsParams m_params;
    WeakRef<CZynRibbonCaptionMDITab> m_pFront; // seen before all others, since it has no room at its place
    HWND m_hwndClient = nullptr;               // the client area whose documents these are
    int m_nAnimationInterval = 150;
    int m_nLastInserted = -1;
    std::vector<COLORREF> m_noColors;
};
