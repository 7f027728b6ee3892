/*
 * Declares a tab control: a window that lays out a strip of tabs, paints it and shows the page of
 * the active tab, plus the button class used in that strip. Layout leaves its results in shared
 * rectangles and scroll offsets, and the inline queries and hit tests read these back, so their
 * answers are as fresh as the last layout. The strip's buttons and the animated mark of the active
 * tab belong to the window and hold a reference back to it. Mouse drags keep their state in
 * members between messages. Several settings are plain flags that take effect when the strip is
 * next painted or laid out.
 */
#pragma once
#include "controls/ZynButton.h"
#include "controls/ZynScrollBar.h"
#include "core/ZynAnimationController.h"
#include "menus/ZynBaseTabWnd.h"

// A forward declaration is enough for the unique_ptr below, provided that the constructor and
// destructor of CZynTabWnd are defined where this class is complete.
class CZynDragHighlightWnd;
class CZynTabWnd;

// The buttons beside the tabs: they scroll, list and close.
class CZynTabButton : public CZynButton
{
    DECLARE_DYNAMIC(CZynTabButton)

public:
    // Keeps a reference, so the tab window must outlive the button. It also leaves the class
    // without a default constructor, which is why it is declared dynamic but not dynamically
    // creatable.
    explicit CZynTabButton(CZynTabWnd& tabs) : m_tabs(tabs) {}
    void OnFillBackground(CDC* dc, CRect rect) override;
    void OnDrawBorder(CDC* dc, CRect& rect, UINT state) override;

protected:
    // Sees each message before the message map does, so whatever is not passed on to the base
    // class never reaches its handlers.
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    CZynTabWnd& m_tabs;
    // A borrowed handle, null until one is noted. The window behind it may be destroyed in the
    // meantime.
    HWND m_hwndFocusBefore = nullptr;
};

// The tab window: a strip of tabs above or below the page of the active one, in eleven looks.
class CZynTabWnd : public CZynBaseTabWnd
{
    // Creation by runtime class needs the default constructor. The object has no window until one
    // of the Create functions has run.
    DECLARE_DYNCREATE(CZynTabWnd)

public:
    // The values count from 0, so FlatSharedScrollBar is the "style 2" mentioned further down.
    // GetTabStyle hands them out as plain ints, so a style inserted in the middle would renumber
    // those after it.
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
    // Has to stay out of line: destroying m_pTracker needs the full definition of
    // CZynDragHighlightWnd, which this header does not include.
    ~CZynTabWnd() override;

    using CZynBaseTabWnd::Create;
    // Declaring this overload would hide the Create functions of the base class, hence the
    // using-declaration before it.
    virtual BOOL Create(Style style, const RECT& rect, CWnd* parentWnd, UINT id, Location location = Bottom,
                        BOOL closeButton = FALSE);
    virtual BOOL ModifyTabStyle(Style style, BOOL recreateButtons = TRUE);
    int GetTabStyle() const override { return m_style; }

    // --- Settings
    void EnableTabCloseButtons(CloseButtons mode = ActiveTab);
    void EnableTabListMenu(BOOL enable = TRUE, int glyphStyle = -1); // instead of scrolling; -1: as the theme has it
    void AutoHideScrollButtons(BOOL hide = TRUE);
    void SetButtonsVisible(BOOL visible = TRUE);
    void SetStripCloseButton(BOOL show = TRUE); // beside the tabs; it closes the active one
    void SetActiveTabBoldFont(BOOL bold = TRUE);
    void HideNoTabs(BOOL hide = TRUE); // the strip goes with the last visible tab
    void SetTabOffset(int pixels);     // by which inactive tabs are lower
    void SetExtraTabHeight(int pixels);
    void SetHighButtons(BOOL high = TRUE); // as high as the tabs
    // Stores the flag without laying out or repainting, as the other inline setters here do. A
    // caller who changes a visible window has to trigger that.
    void SetDrawFrame(BOOL draw = TRUE) { m_bPageFrame = draw; }
    void SetDrawTopLine(BOOL draw = TRUE) { m_bTopLine = draw; } // around tabs at the top
    void SetExtendLastTab(ExtendLast mode);
    void SetResizeMode(ResizeBar mode);
    void SetNewTabLabel(const CString& label);
    void SetImagePlace(ImagePlace place);
    void SetTabWidthLimits(int min, int max); // 0: none
    void SetHandCursor(BOOL hand = TRUE) { m_bHandCursor = hand; }
    void EnableWheelSwitching(BOOL enable = TRUE) { m_bWheelSwitches = enable; }
    void EnableIndicatorAnimation(BOOL enable = TRUE) { m_bAnimateIndicator = enable; }
    void SetDocumentAreaFocused(BOOL focused);
    BOOL HasScrollButtons() const { return m_bScrollButtons; }
    int GetScrollOffset() const { return m_nScrollOffset; }
    CRect GetPageArea() const { return m_rectPage; }

    // --- As tab windows do
    BOOL SetActiveTab(int index) override;
    BOOL HasNewTab() const override { return m_bNewTab; }
    BOOL IsActiveDocumentGroup() const override { return m_bActiveGroup; }
    void SetActiveDocumentGroup(BOOL active) override { m_bActiveGroup = active; }
    int GetTabsHeight() const override;
    BOOL EnsureVisible(int index) override;
    BOOL IsTabListMenu() const override { return m_bTabList; }
    // Just stores the value, so a timer that is already running keeps its old pace until it is set
    // again.
    void SetAnimationInterval(int milliseconds) override { m_nAnimationInterval = milliseconds; }
    BOOL StartTabAnimation(int index, BOOL redraw = TRUE) override;
    BOOL StopTabAnimation(int index, BOOL redraw = TRUE) override;
    BOOL IsTabAnimating(int index) const override;
    void ActivateTabWnd(CWnd* window) override;
    void SetLocation(Location location) override;
    void SetSingleTabHidden(BOOL hide = TRUE) override;
    // PtInRect leaves out the right and bottom edges: with a strip from 0 to 200 across, x = 199
    // is inside and x = 200 is not. Before the first layout the rectangle is empty and no point is
    // inside.
    BOOL IsPtInTabArea(CPoint point) const override { return m_rectTabs.PtInRect(point); }
    void GetTabArea(CRect& topRect, CRect& bottomRect) const override;
    CRect GetTabsRect() const override { return m_rectTabs; }
    void RecalcTabsHeight() override;
    void RecalcLayout() override;
    void CalcEditRect(CRect& rect) const override;
    CWnd* FindTargetWnd(CPoint point) override;
    using CZynBaseTabWnd::SetImageList;
    // Overriding one overload hides the others of that name, so the using-declaration brings them
    // back. Magenta is the default transparent colour.
    BOOL SetImageList(UINT resourceId, int cx = 15, COLORREF transparentColor = RGB(255, 0, 255)) override;
    void EnableNewTab(BOOL enable = TRUE) override;
    void MoveTab(int from, int to) override;
    BOOL RemoveTab(int index, BOOL recalcLayout = TRUE) override;
    int GetTabFromPoint(CPoint point) const override;
    int GetFirstShownTab() const override { return m_nFirstShown; }
    int GetExtendedTab() const override { return m_nExtendedTab; }
    // The dots style overrules the chosen mode without changing it, so the mode counts again after
    // a switch to another style.
    BOOL IsTabCloseButton() const override { return m_closeButtons != NoTab && !IsDotsStyle(); }
    // True for the ActiveTab mode alone. With ActiveAndHotTab, IsTabCloseButton gives TRUE and
    // this gives FALSE, so the two together tell the modes apart.
    BOOL IsActiveTabCloseButton() const override { return m_closeButtons == ActiveTab && !IsDotsStyle(); }
    BOOL IsPageFrameDrawn() const override { return m_bPageFrame; }
    BOOL IsImageBesideLabel() const override { return m_imagePlace == ImageLeft || m_imagePlace == ImageRight; }
    BOOL IsMDITabGroup() const override;
    void ActivateMDITab(int index) override; // -1: the active one
    BOOL IsDocumentAreaFocused() const override { return m_bDocumentAreaFocused; }
    CRect GetTabImageRect(CRect tabRect, CSize imageSize, BOOL rightAligned = FALSE) const override;
    CRect GetTabTextRect(CRect tabRect, CSize imageSize) const override;
    CFont* GetTabFont() const override;

    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

    // --- For derived windows
    virtual void DrawTabs(CDC* dc);
    virtual void DrawTab(CDC* dc, int index, BOOL active);
    virtual void DrawFlatTab(CDC* dc, int index, BOOL active);
    virtual void DrawDot(CDC* dc, int index, BOOL active);
    virtual void AdjustTabs();
    virtual void UpdateScrollRange();
    virtual int GetButtonGlyphState(CZynButton* button) const;
    virtual void DrawResizeTracker(const CRect& newRect); // on the screen; empty: it goes
    virtual void ShowTabsMenu(int x, int y);              // on the screen
    // The default lists every tab; an override can leave some out by returning FALSE for their
    // index.
    virtual BOOL IsTabInMenu(int index) const { return TRUE; }
    virtual BOOL IsTabMenuItemDisabled(int index) const { return FALSE; }
    int GetScrollStepWidth() const; // what neighbouring tabs overlap

protected:
    void OnDestroyTabs() override;
    void OnHotTabChanged(int previous) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    // Windows sends this when something else, such as a dialog, takes over the input. The
    // button-up may then never arrive, so a drag cannot rely on OnLButtonUp to end it.
    afx_msg void OnCancelMode();
    // The point is in screen coordinates, unlike those of the other mouse handlers here, and must
    // be converted before it is compared with m_rectTabs.
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint pt);
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg void OnHScroll(UINT code, UINT pos, CScrollBar* scrollBar);
    // wParam carries the device context to draw into, so this paints without BeginPaint and
    // without relying on an update region.
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnAfterChangeUILanguage(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPostDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    // These index m_buttons. ButtonCount must stay last, because it gives the array its size: five
    // roles, 0 to 4, make it 5.
    enum ButtonRole { First, Left, Right, Last, Close, ButtonCount };
    // The underlying type is that of the id which OnTimer receives, so the two compare without a
    // conversion.
    enum Timer : UINT_PTR { ImageTimer = 1 };

    // Slides the mark of the active tab from the old one to the new one.
    class Indicator : public CZynAnimationController
    {
    public:
        explicit Indicator(CZynTabWnd& tabs) : m_tabs(tabs) {}
        // Both values are ignored: a step merely asks for a repaint, and the place of the mark has
        // to be worked out while painting.
        void OnAnimationValueChanged(double, double) override { m_tabs.RedrawTabStrip(); }
        // The start is cleared before the redraw. The other way round, a redraw that paints at
        // once would still find the old start rectangle.
        void OnAnimationFinished() override
        {
            m_rectStart.SetRectEmpty();
            m_tabs.RedrawTabStrip();
        }
        // Public so that the tab window can set where a slide begins. Empty means that no slide is
        // under way, as at construction and after the end.
        CRect m_rectStart = CRect(0, 0, 0, 0);

    private:
        CZynTabWnd& m_tabs;
    };

    // --- Buttons
    void CreateButtons();
    void UpdateButtonGlyphs();
    void UpdateButtonTips();
    int m_nButtonVariant = -1; // the colour of their glyphs
    void UpdateButtons();
    void PassToTarget(UINT message, UINT flags, CPoint point);
    void PositionButtons(CRect rect);
    int GetButtonSize() const;
    BOOL IsButtonShown(int role) const;
    void Scroll(int offset);
    void ScrollByTab(BOOL forward);
    // Decides between moving by whole tabs and moving by an offset. It follows the current style,
    // so a style change can alter how the same buttons scroll.
    BOOL ScrollsByTabs() const { return IsOneNoteStyle() || IsVS2005Style() || IsRoundedStyle(); }

    // --- Layout
    struct TabSizes; // the margins and widths that all tabs share
    int MeasureTab(CDC& dc, int index, const TabSizes& sizes);
    void ShrinkTabs(const TabSizes& sizes);
    void PlaceCloseButtons();
    void CenterDots();
    void UpdateToolRects();
    CRect CalcCloseButtonRect(int index) const;
    std::vector<int> GetDisplayOrder() const;
    int GetTabGap() const;
    int GetIndicatorHeight() const;
    CRect GetLabelArea(int index) const;
    CSize GetImageSizeOf(int index) const;
    BOOL IsStripHidden() const;
    void MakeFlatFonts();
    CloseButtons GetCloseMode() const;
    void ResetScrolling();
    // The place is a position within the order, not a tab index: with the order {2, 0, 1}, place 1
    // means tab 0.
    int FindFirstBefore(const std::vector<int>& order, int place) const;
    void ScrollToTab(const std::vector<int>& order, int place); // which comes first
    void LayOutAnew();
    void CreateToolTips();

    // --- Painting
    void RedrawTabStrip();
    void DrawPageFrame(CDC* dc, CRect clientRect, CBrush* face, CPen& pen, COLORREF faceColor);
    CRect GetIndicatorRect() const;
    void DrawAllTabs(CDC* dc);

    // --- Groups of documents
    BOOL IsGroupDrag() const; // a tab was dragged far enough to leave its group
    BOOL StartResize(CPoint point);
    void DragResizeBar();
    // Closes the drag that StartResize opened; FALSE drops it without resizing.
    void EndResize(BOOL apply);

    // --- The scroll bar of style 2
    void PositionScrollBar();
    void SyncScrollBar();
    void ShareScrollBar(const CWnd* page); // null: each has its own

    void ShowActivePage(CWnd* oldPage, CWnd* newPage);
    void FocusActiveWnd();
    void StartIndicator(int oldTab);
    void ActivateNeighbour(BOOL forward);

    Style m_style = Tabs3D;
    BOOL m_bScrollButtons = FALSE;
    BOOL m_bCloseInStrip = FALSE;
    // Indexed by ButtonRole and owned here. An entry is null until its button is created, so test
    // it before use.
    std::unique_ptr<CZynTabButton> m_buttons[ButtonCount];
    BOOL m_bButtonsVisible = TRUE;
    BOOL m_bAutoHideButtons = FALSE;
    BOOL m_bTabList = FALSE;
    int m_nTabListGlyph = -1;
    BOOL m_bOverflow = FALSE; // not every tab has room

    int m_nScrollOffset = 0;
    // Kept apart from m_nScrollOffset so that the user's choice survives a forced scroll. If the
    // user chose 40 and a narrow strip needs 90 to show its active tab, 90 is in effect while 40
    // stays here.
    int m_nChosenOffset = 0; // by the user; a narrow strip may be scrolled further to its active tab
    int m_nMaxScrollOffset = 0;
    int m_nTotalWidth = 0;
    int m_nFirstShown = 0;
    CRect m_rectTabs = CRect(0, 0, 0, 0);
    CRect m_rectPage = CRect(0, 0, 0, 0);
    CRect m_rectResizeBar = CRect(0, 0, 0, 0);
    // -1 while no tab is extended; GetExtendedTab returns it as it is, so callers must check
    // before using it as an index.
    int m_nExtendedTab = -1;

    CloseButtons m_closeButtons = NoTab;
    BOOL m_bNewTab = FALSE;
    CString m_strNewTabLabel = u"+";
    BOOL m_bPageFrame = TRUE;
    BOOL m_bTopLine = FALSE;
    BOOL m_bBoldActive = FALSE;
    BOOL m_bHideNoTabs = FALSE;
    ExtendLast m_extendLast = KeepLast;
    ResizeBar m_resizeBar = NoResizeBar;
    int m_nTabOffset = 0;
    int m_nExtraTabHeight = 0;
    BOOL m_bHighButtons = FALSE;
    ImagePlace m_imagePlace = ImageLeft;
    // 0 switches off the limit on that side, so test for it before clamping: a maximum of 0 must
    // not shrink tabs to nothing.
    int m_nMinTabWidth = 0, m_nMaxTabWidth = 0;
    BOOL m_bHandCursor = FALSE;
    BOOL m_bWheelSwitches = FALSE;
    BOOL m_bActiveGroup = FALSE;
    BOOL m_bDocumentAreaFocused = FALSE;
    int m_nDotStyle = 0;

    // The font objects are deleted along with the window object, so neither may still be selected
    // into a device context by then.
    CFont m_fontFlat, m_fontFlatBold;
    CZynScrollBar m_scrollBar; // of the active page
    int m_nScrollBarWidth = 0;
    CRect m_rectSplitter = CRect(0, 0, 0, 0);
    BOOL m_bSplitterDrag = FALSE;
    BOOL m_bInHScroll = FALSE;

    BOOL m_bResizeDrag = FALSE;
    CRect m_rectDrag = CRect(0, 0, 0, 0); // of the resize bar; both on the screen
    // The mouse handlers get client coordinates, so a point must be converted to the screen before
    // it is compared with either rectangle.
    CRect m_rectDragBounds = CRect(0, 0, 0, 0);
    std::unique_ptr<CZynDragHighlightWnd> m_pTracker;

    BOOL m_bAnimateIndicator = TRUE;
    // Built while the tab window itself is still under construction, so its constructor may store
    // the reference but must not call through it.
    Indicator m_indicator{*this};
    int m_nAnimationInterval = 150;
    // A number rather than a flag, which lets stopping one tab be told from stopping the last one.
    int m_nAnimatedTabs = 0;
};
