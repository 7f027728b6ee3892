#pragma once
#include "controls/ZynButton.h"
#include "core/ZynAnimationController.h"
#include "menus/ZynBaseTabWnd.h"

class CZynDragHighlightWnd;
class CZynTabWnd;

// The buttons beside the tabs: they scroll, list and close.
class CZynTabButton : public CZynButton
{
    DECLARE_DYNAMIC(CZynTabButton)

public:
    explicit CZynTabButton(CZynTabWnd& tabs) : m_tabs(tabs) {}
    void OnFillBackground(CDC* pDC, CRect rect) override;
    void OnDrawBorder(CDC* pDC, CRect& rect, UINT nState) override;

private:
    CZynTabWnd& m_tabs;
};

// The tab window: a strip of tabs above or below the page of the active one, in eleven looks.
class CZynTabWnd : public CZynBaseTabWnd
{
    DECLARE_DYNCREATE(CZynTabWnd)

public:
    enum Style {
        Tabs3D,
        Flat,
        FlatSharedScrollBar, // which scrolls the active page
        Tabs3DScrolled,
        OneNote,
        VS2005,
        Rounded,
        RoundedScrolled,
        SlidingBox,
        Dots,
        Underline
    };
    enum CloseButtons { NoTab, ActiveTab, ActiveAndHotTab, ActiveAndHotTabRoom, EveryTab };
    enum ImagePlace { ImageLeft, ImageRight, ImageAbove, ImageBelow };
    enum ResizeBar { NoResizeBar, ResizeBarRight, ResizeBarBelow };
    enum ExtendLast { KeepLast, ExtendLastTab, ExtendAsThemed };

    CZynTabWnd();
    ~CZynTabWnd() override;

    using CZynBaseTabWnd::Create;
    virtual BOOL Create(Style style, const RECT& rect, CWnd* pParentWnd, UINT nID, Location location = Bottom,
                        BOOL bCloseButton = FALSE);
    virtual BOOL ModifyTabStyle(Style style, BOOL bRecreateButtons = TRUE);
    int GetTabStyle() const override { return m_style; }

    // --- Settings
    void EnableTabCloseButtons(CloseButtons mode = ActiveTab);
    void EnableTabListMenu(BOOL bEnable = TRUE, int nGlyphStyle = -1); // instead of scrolling; -1: as the theme has it
    void AutoHideScrollButtons(BOOL bHide = TRUE);
    void SetButtonsVisible(BOOL bVisible = TRUE);
    void SetStripCloseButton(BOOL bShow = TRUE); // beside the tabs; it closes the active one
    void SetActiveTabBoldFont(BOOL bBold = TRUE);
    void HideNoTabs(BOOL bHide = TRUE); // the strip goes with the last visible tab
    void SetTabOffset(int nPixels);     // by which inactive tabs are lower
    void SetExtraTabHeight(int nPixels);
    void SetDrawFrame(BOOL bDraw = TRUE) { m_bPageFrame = bDraw; }
    void SetExtendLastTab(ExtendLast mode);
    void SetResizeMode(ResizeBar mode);
    void SetNewTabLabel(const CString& strLabel);
    void SetImagePlace(ImagePlace place);
    void SetTabWidthLimits(int nMin, int nMax); // 0: none
    void SetHandCursor(BOOL bHand = TRUE) { m_bHandCursor = bHand; }
    void EnableWheelSwitching(BOOL bEnable = TRUE) { m_bWheelSwitches = bEnable; }
    void EnableIndicatorAnimation(BOOL bEnable = TRUE) { m_bAnimateIndicator = bEnable; }
    void SetDocumentAreaFocused(BOOL bFocused);
    BOOL HasScrollButtons() const { return m_bScrollButtons; }
    int GetScrollOffset() const { return m_nScrollOffset; }
    CRect GetPageArea() const { return m_rectPage; }

    // --- As tab windows do
    BOOL SetActiveTab(int nIndex) override;
    BOOL HasNewTab() const override { return m_bNewTab; }
    BOOL IsActiveDocumentGroup() const override { return m_bActiveGroup; }
    void SetActiveDocumentGroup(BOOL bActive) override { m_bActiveGroup = bActive; }
    int GetTabsHeight() const override;
    BOOL EnsureVisible(int nIndex) override;
    BOOL IsTabListMenu() const override { return m_bTabList; }
    void SetAnimationInterval(int nMilliseconds) override { m_nAnimationInterval = nMilliseconds; }
    BOOL StartTabAnimation(int nIndex, BOOL bRedraw = TRUE) override;
    BOOL StopTabAnimation(int nIndex, BOOL bRedraw = TRUE) override;
    BOOL IsTabAnimating(int nIndex) const override;
    void ActivateTabWnd(CWnd* pWnd) override;
    void SetLocation(Location location) override;
    void SetSingleTabHidden(BOOL bHide = TRUE) override;
    BOOL IsPtInTabArea(CPoint point) const override { return m_rectTabs.PtInRect(point); }
    void GetTabArea(CRect& rectTop, CRect& rectBottom) const override;
    CRect GetTabsRect() const override { return m_rectTabs; }
    void RecalcTabsHeight() override;
    void RecalcLayout() override;
    void CalcEditRect(CRect& rect) const override;
    CWnd* FindTargetWnd(CPoint point) override;
    using CZynBaseTabWnd::SetImageList;
    BOOL SetImageList(UINT nResourceId, int cx = 15, COLORREF clrTransparent = RGB(255, 0, 255)) override;
    void EnableNewTab(BOOL bEnable = TRUE) override;
    void SwapTabs(int nFirst, int nSecond) override;
    void MoveTab(int nFrom, int nTo) override;
    int GetTabFromPoint(CPoint point) const override;
    int GetFirstShownTab() const override { return m_nFirstShown; }
    int GetExtendedTab() const override { return m_nExtendedTab; }
    BOOL IsTabCloseButton() const override { return m_closeButtons != NoTab && !IsDotsStyle(); }
    BOOL IsActiveTabCloseButton() const override { return m_closeButtons == ActiveTab && !IsDotsStyle(); }
    BOOL IsPageFrameDrawn() const override { return m_bPageFrame; }
    BOOL IsImageBesideLabel() const override { return m_imagePlace == ImageLeft || m_imagePlace == ImageRight; }
    BOOL IsMDITabGroup() const override;
    void ActivateMDITab(int nIndex) override; // -1: the active one
    BOOL IsDocumentAreaFocused() const override { return m_bDocumentAreaFocused; }
    CRect GetTabImageRect(CRect rectTab, CSize sizeImage, BOOL bRightAligned = FALSE) const override;
    CRect GetTabTextRect(CRect rectTab, CSize sizeImage) const override;
    CFont* GetTabFont() const override;

    BOOL PreTranslateMessage(MSG* pMsg) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

    // --- For derived windows
    virtual void DrawTabs(CDC* pDC);
    virtual void DrawTab(CDC* pDC, int nIndex, BOOL bActive);
    virtual void DrawFlatTab(CDC* pDC, int nIndex, BOOL bActive);
    virtual void DrawDot(CDC* pDC, int nIndex, BOOL bActive);
    virtual void AdjustTabs();
    virtual void UpdateScrollRange();
    virtual int GetButtonGlyphState(CZynButton* pButton) const;
    virtual void DrawResizeTracker(const CRect& rectNew); // on the screen; empty: it goes
    virtual void ShowTabsMenu(int x, int y);              // on the screen
    virtual BOOL IsTabInMenu(int nIndex) const { return TRUE; }
    virtual BOOL IsTabMenuItemDisabled(int nIndex) const { return FALSE; }
    int GetScrollStepWidth() const; // what neighbouring tabs overlap

protected:
    void OnDestroyTabs() override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg void OnSetFocus(CWnd* pOldWnd);
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonUp(UINT nFlags, CPoint point);
    afx_msg void OnMouseMove(UINT nFlags, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg BOOL OnMouseWheel(UINT nFlags, short zDelta, CPoint pt);
    afx_msg BOOL OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT nMessage);
    afx_msg void OnTimer(UINT_PTR nIDEvent);
    afx_msg void OnHScroll(UINT nCode, UINT nPos, CScrollBar* pScrollBar);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    enum ButtonRole { First, Left, Right, Last, Close, ButtonCount };
    enum Timer : UINT_PTR { ImageTimer = 1 };

    // Slides the mark of the active tab from the old one to the new one.
    class Indicator : public CZynAnimationController
    {
    public:
        explicit Indicator(CZynTabWnd& tabs) : m_tabs(tabs) {}
        void OnAnimationValueChanged(double, double) override { m_tabs.RedrawTabStrip(); }
        void OnAnimationFinished() override
        {
            m_rectStart.SetRectEmpty();
            m_tabs.RedrawTabStrip();
        }
        CRect m_rectStart = CRect(0, 0, 0, 0);

    private:
        CZynTabWnd& m_tabs;
    };

    // --- Buttons
    void CreateButtons();
    void UpdateButtonGlyphs();
    int m_nButtonVariant = -1; // the colour of their glyphs
    void UpdateButtons();
    void PositionButtons(CRect rect);
    int GetButtonSize() const;
    BOOL IsButtonShown(int nRole) const;
    void Scroll(int nOffset);
    void ScrollByTab(BOOL bForward);
    BOOL ScrollsByTabs() const { return IsOneNoteStyle() || IsVS2005Style() || IsRoundedStyle(); }

    // --- Layout
    struct TabSizes; // the margins and widths that all tabs share
    int MeasureTab(CDC& dc, int nIndex, const TabSizes& sizes);
    void ShrinkTabs(const TabSizes& sizes);
    void PlaceCloseButtons();
    void CenterDots();
    void UpdateToolRects();
    CRect CalcCloseButtonRect(int nIndex) const;
    std::vector<int> GetDisplayOrder() const;
    int GetTabGap() const;
    int GetIndicatorHeight() const;
    CRect GetLabelArea(int nIndex) const;
    CSize GetImageSizeOf(int nIndex) const;
    BOOL IsStripHidden() const;
    void MakeFlatFonts();
    CloseButtons GetCloseMode() const;
    void ResetScrolling();
    void CreateToolTips();

    // --- Painting
    void RedrawTabStrip();
    void DrawPageFrame(CDC* pDC, CRect rectClient, CBrush* pFace, CPen& pen, COLORREF clrFace);
    CRect GetIndicatorRect() const;
    void DrawAllTabs(CDC* pDC);

    // --- Groups of documents
    BOOL IsGroupDrag() const; // a tab was dragged far enough to leave its group
    BOOL StartResize(CPoint point);
    void DragResizeBar();
    void EndResize(BOOL bApply);

    // --- The scroll bar of style 2
    void PositionScrollBar();
    void SyncScrollBar();

    void ShowActivePage(CWnd* pOldPage, CWnd* pNewPage);
    void StartIndicator(int nOldTab);
    void ActivateNeighbour(BOOL bForward);

    Style m_style = Tabs3D;
    BOOL m_bScrollButtons = FALSE;
    BOOL m_bCloseInStrip = FALSE;
    std::unique_ptr<CZynTabButton> m_buttons[ButtonCount];
    BOOL m_bButtonsVisible = TRUE;
    BOOL m_bAutoHideButtons = FALSE;
    BOOL m_bTabList = FALSE;
    int m_nTabListGlyph = -1;
    BOOL m_bOverflow = FALSE; // not every tab has room

    int m_nScrollOffset = 0;
    int m_nMaxScrollOffset = 0;
    int m_nTotalWidth = 0;
    int m_nFirstShown = 0;
    CRect m_rectTabs = CRect(0, 0, 0, 0);
    CRect m_rectPage = CRect(0, 0, 0, 0);
    CRect m_rectResizeBar = CRect(0, 0, 0, 0);
    int m_nExtendedTab = -1;

    CloseButtons m_closeButtons = NoTab;
    BOOL m_bNewTab = FALSE;
    CString m_strNewTabLabel;
    BOOL m_bPageFrame = TRUE;
    BOOL m_bStripFrame = TRUE;
    BOOL m_bBoldActive = FALSE;
    BOOL m_bHideNoTabs = FALSE;
    ExtendLast m_extendLast = KeepLast;
    ResizeBar m_resizeBar = NoResizeBar;
    int m_nTabOffset = 0;
    int m_nExtraTabHeight = 0;
    ImagePlace m_imagePlace = ImageLeft;
    int m_nMinTabWidth = 0, m_nMaxTabWidth = 0;
    BOOL m_bHandCursor = FALSE;
    BOOL m_bWheelSwitches = FALSE;
    BOOL m_bActiveGroup = FALSE;
    BOOL m_bDocumentAreaFocused = FALSE;
    int m_nDotStyle = 0;

    CFont m_fontFlat, m_fontFlatBold;
    CScrollBar m_scrollBar; // of the active page
    int m_nScrollBarWidth = 0;
    CRect m_rectSplitter = CRect(0, 0, 0, 0);
    BOOL m_bSplitterDrag = FALSE;
    BOOL m_bInHScroll = FALSE;

    BOOL m_bResizeDrag = FALSE;
    CRect m_rectDrag = CRect(0, 0, 0, 0); // of the resize bar; both on the screen
    CRect m_rectDragBounds = CRect(0, 0, 0, 0);
    std::unique_ptr<CZynDragHighlightWnd> m_pTracker;

    BOOL m_bAnimateIndicator = TRUE;
    Indicator m_indicator{*this};
    int m_nAnimationInterval = 150;
    int m_nAnimatedTabs = 0;
};
