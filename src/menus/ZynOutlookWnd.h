#pragma once
#include "controls/ZynButton.h"
#include "menus/ZynBaseTabWnd.h"

class CZynOutlookBar;
class CZynOutlookBarToolBar;

// The two buttons at the right end of page buttons that scroll the page.
class CZynOutlookSrcrollButton : public CZynButton
{
    DECLARE_DYNAMIC(CZynOutlookSrcrollButton)

public:
    void OnFillBackground(CDC* pDC, CRect rect) override;
    void OnDrawBorder(CDC* pDC, CRect& rect, UINT nState) override;
};

// The tab window of the shortcut bar. Every page has a button as wide as the window; those up to the active page lie
// at the top, the others at the bottom, the page between them.
class CZynOutlookWnd : public CZynBaseTabWnd
{
    DECLARE_DYNCREATE(CZynOutlookWnd)

public:
    CZynOutlookWnd();
    ~CZynOutlookWnd() override;

    using CZynBaseTabWnd::Create;
    virtual BOOL Create(const RECT& rect, CWnd* pParentWnd, UINT nID);

    // Pages slide to their place when their button is clicked. For all windows.
    static void EnableAnimation(BOOL bEnable = TRUE) { m_bAnimation = bEnable; }
    static BOOL IsAnimationEnabled() { return m_bAnimation; }
    void EnableScrollButtons(BOOL bEnable, BOOL bUp = TRUE, BOOL bDown = TRUE);
    enum LabelAlignment { AlignLeft = TA_LEFT, AlignRight = TA_RIGHT, AlignCenter = TA_CENTER };
    void SetLabelAlignment(LabelAlignment alignment);
    void SetBorderWidth(int nWidth);
    void SetBottomLine(BOOL bLine = TRUE) { m_bBottomLine = bLine; } // below the page
    const CRect& GetPageRect() const { return m_rectPage; }
    CString GetPageLabel(int nIndex) const; // in the language of now

    // --- The look of a navigation pane, which the bar switches on
    BOOL IsNavigationPane() const;
    BOOL IsToolBarOnly() const; // no page buttons, an icon for every page
    void UpdateNavigationPane();
    int GetWantedPageButtons() const { return m_nWantedPageButtons; }
    void SetWantedPageButtons(int nCount); // -1: as many as there is room for
    virtual void ShowMorePageButtons() { SetWantedPageButtons(m_nWantedPageButtons + 1); }
    virtual void ShowFewerPageButtons() { SetWantedPageButtons(std::max(0, m_nWantedPageButtons - 1)); }
    virtual BOOL CanShowMorePageButtons() const;
    virtual BOOL CanShowFewerPageButtons() const;

    // --- As tab windows do
    BOOL SetActiveTab(int nIndex) override;
    BOOL IsPtInTabArea(CPoint point) const override;
    void GetTabArea(CRect& rectTop, CRect& rectBottom) const override;
    void RecalcTabsHeight() override;
    void RecalcLayout() override;
    BOOL OnRenameTab(int nIndex, CString& strText) override;
    void OnBeforeRename(int nIndex, CString& strText) override;
    void CalcEditRect(CRect& rect) const override;
    CWnd* FindTargetWnd(CPoint point) override;
    void OnChangeTabs() override;
    BOOL IsTabDetachable(int nIndex) const override
    {
        return !IsNavigationPane() && CZynBaseTabWnd::IsTabDetachable(nIndex);
    }
    BOOL IsLabelRestorable() const override { return !IsNavigationPane(); }
    DROPEFFECT OnDragOver(COleDataObject* pData, DWORD dwKeyState, CPoint point) override;

    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL PreTranslateMessage(MSG* pMsg) override;

protected:
    int ResolveTabIndex(int nIndex) const override;
    void RestoreActiveTab() override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg void OnPaint();
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonUp(UINT nFlags, CPoint point);
    afx_msg void OnMouseMove(UINT nFlags, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg BOOL OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT nMessage);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    // The old page on its way out.
    struct Slide {
        CBitmap picture;
        CRect rect;
    };

    CZynOutlookBar* GetBar() const;
    BOOL ArePageButtonsShown() const { return GetVisibleTabsNum() > 1 || !IsSingleTabHidden(); }
    int GetLabelCategory() const;
    void LayoutNavigationPane(CRect rectClient);
    void DrawNavigationPane(CDC* pDC);
    void PlacePageButtons(CRect rectClient);
    void PlaceScrollButtons(CRect rectClient);
    void PlacePages();
    void ShowPage(CWnd* pPage);
    void SlideTo(int nIndex, CWnd* pOldPage);
    void DrawAll(CDC* pDC);
    void FillBarBackground(CDC* pDC, CRect rectClient);
    void DrawPageButton(CDC* pDC, int nIndex);
    void CreateToolTip();

    CRect m_rectPage = CRect(0, 0, 0, 0);
    int m_nBorderWidth = 0;
    BOOL m_bBottomLine = FALSE;
    BOOL m_bScrollButtons = FALSE;
    CZynOutlookSrcrollButton m_btnUp;
    CZynOutlookSrcrollButton m_btnDown;
    LabelAlignment m_labelAlignment = AlignCenter;
    std::unique_ptr<Slide> m_pSlide;
    int m_nWantedPageButtons = -1;
    int m_nFittingPageButtons = 0;
    CRect m_rectCaption = CRect(0, 0, 0, 0);
    CRect m_rectSplitter = CRect(0, 0, 0, 0);
    BOOL m_bSplitterDrag = FALSE;
    std::unique_ptr<CZynOutlookBarToolBar> m_pToolBar; // of the navigation pane

    static inline BOOL m_bAnimation = FALSE;
};
