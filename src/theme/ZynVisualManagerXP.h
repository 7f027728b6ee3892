#pragma once
// A flat, light look: pale menus with a darker image column, highlights blended from the system's highlight colour and
// framed by one pixel. Most later themes derive from it and share its palette.

#include "drawing/NoColor.h"
#include "theme/ZynVisualManager.h"

class CZynVisualManagerXP : public CZynVisualManager
{
    DECLARE_DYNCREATE(CZynVisualManagerXP)

public:
    // A derived theme passes TRUE and refreshes the system's colours itself.
    explicit CZynVisualManagerXP(BOOL temporary = FALSE);

    virtual void FillBarBackgroundFramed(CDC* dc, const CRect& rect);
    virtual void DrawCaptionButtonGlyph(CDC* dc, CZynCaptionButton* button, int glyph, BOOL active, BOOL disabled,
                                        CPoint topLeft);
    virtual COLORREF GetMenuButtonBorderColor(CZynToolbarMenuButton* button, int state);
    virtual COLORREF GetSplitterBoxBorderColor(CZynSplitterWnd* splitter);
    // State: 1 selected, 0x40 hot, 0x800 near the mouse; others draw nothing.
    virtual void DrawExplorerItemBackground(CDC* dc, CWnd* window, CRect rect, UINT state);
    virtual void CreateGripperBrushes();
    void UpdateGripperBrushes(); // for the present resolution
    // Makes the button meet its open menu; returns by how many pixels.
    virtual int ExtendButtonRectToMenu(CZynToolbarButton* button, CRect& rect);
    virtual COLORREF GetMenuBackBaseColor();
    // Every highlight is filled here; derived themes fill with gradients.
    virtual void FillHighlightArea(CDC* dc, CRect rect, CBrush* brush, CObject* element = nullptr);

    int DrawThemedParentBackground(CDC* dc, CWnd* bar, CRect rect) override;
    void SetupColors() override;
    BOOL IsSystemLookFor(int kind) override;

    void DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip, BOOL nonClient) override;
    void DrawBarBorder(CDC* dc, CZynBaseControlBar* bar, CRect& rect) override;
    void DrawPopupMenuBorder(CDC* dc, CRect rect, CZynPopupMenu* menu) override;
    void DrawPopupMenuShadow(CDC* dc, CRect rect, int depth, int minBrightness, int maxBrightness, CBitmap* bottom,
                             CBitmap* right, BOOL rightToLeft, CRect exclude) override;
    void DrawBarGripper(CDC* dc, CRect rect, BOOL horizontal, CZynBaseControlBar* bar) override;
    void DrawSeparator(CDC* dc, CZynBaseControlBar* bar, CRect rect, BOOL horizontal) override;
    COLORREF GetSeparatorColor() override { return m_clrSeparator; }
    COLORREF DrawMenuLabel(CDC* dc, CRect rect) override;
    int GetMenuItemHorzMargin() override;
    COLORREF DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect, CRect buttons) override;
    void DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL active, BOOL horizontal, BOOL maximized,
                              BOOL disabled, int glyph) override;
    void DrawMenuBarSystemButton(CDC* dc, CRect rect, UINT command, UINT state, BOOL hot) override;
    void DrawStatusBarPaneBorder(CDC* dc, CZynStatusBar* bar, CRect rect, int pane, UINT style) override;
    void DrawProgressBarChunk(CDC* dc, CZynProgressCtrl* progress, CRect chunk, BOOL vertical) override;
    int DrawFrameSysButton(CDC* dc, CWnd* frame, CZynCaptionButton* button, UINT command) override;

    void DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                             CZynToolbarComboBoxButton* button) override;
    void DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                         CZynToolbarComboBoxButton* button) override;
    void DrawToolbarEditBorder(CDC* dc, CRect rect, BOOL disabled, BOOL hot, CZynToolbarEditBoxButton* button) override;
    void DrawMenuTearOffBar(CDC* dc, CRect rect, BOOL active) override;
    void DrawMenuResizeBar(CDC* dc, CRect rect, int gripperStyle) override;
    void DrawMenuScrollButton(CDC* dc, CRect rect, BOOL down, BOOL highlighted, BOOL pressed, BOOL animated) override;
    int GetToolbarImageEffect(CZynToolbarButton* button, BOOL hot) override;
    int GetPushButtonImageEffect(CZynButton* button, BOOL hot, BOOL pressed, BOOL disabled) override;
    void DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawMenuButtonBorder(CDC* dc, CZynToolbarMenuButton* button, CRect rect, int state, int split) override;
    void DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text) override;
    COLORREF GetHighlightedMenuTextColor(CZynToolbarMenuButton* button) override;
    BOOL IsMenuHighlightFullWidth() override { return TRUE; }
    COLORREF GetBarFaceColor() override { return m_clrMenuBack; }
    void DrawEmbeddedPaletteBorder(CDC* dc, CRect rect) override;
    void DrawMenuSplitSeparator(CDC* dc, CZynToolbarMenuButton* button, CRect rect, BOOL onMenuBar, int state) override;
    COLORREF GetToolbarButtonTextColor(CZynToolbarButton* button, int state) override;
    BOOL ShouldDrawImageNormal(CZynToolbarButton* button, int state) override;
    COLORREF GetDisabledImageBaseColor() override { return m_clrHighlight; }
    COLORREF GetSliderChannelColor(BOOL pressed) override { return pressed ? m_clrHighlightDn : m_clrHighlight; }

    void DrawSmallCaptionButton(CDC* dc, CZynCaptionButton* button) override;
    void DrawCaptionBarMessageArea(CDC* dc, CZynCaptionBar* bar, CRect rect) override;
    COLORREF DrawCaptionBarMessageButton(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed, BOOL hot,
                                         BOOL disabled, BOOL dropDown, BOOL spare) override;
    void DrawCaptionBarMessageButtonBorder(CDC*, CZynCaptionBar*, CRect, BOOL, BOOL, BOOL, BOOL, BOOL) override {}
    COLORREF DrawShortcutBarPageButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, BOOL onCaption) override;

    void DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs) override;
    void DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs) override;
    void FillTabBackground(CDC* dc, CRect rect, CBrush* fill, int index, BOOL active, CZynBaseTabWnd* tabs) override;
    void DrawGlyphButton(CDC* dc, CRect rect, CWnd* window, int glyph, BOOL highlighted, BOOL pressed,
                         BOOL spare) override;
    void DrawTabButton(CDC* dc, CRect rect, CZynButton* button, CZynBaseTabWnd* tabs) override;
    void DrawTabButtonBorder(CDC* dc, CRect& rect, CZynButton* button, UINT state, CZynBaseTabWnd* tabs) override;
    COLORREF GetTabFrameColor(CZynBaseTabWnd* tabs) override;

    COLORREF DrawCustomizeSelectionFrame(CDC* dc, CRect rect, BOOL selected) override;
    void DrawMenuButtonDropArrow(CDC* dc, CRect rect, BOOL highlighted) override;
    COLORREF DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active) override;
    void DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border) override;
    void DrawToolbarFrameBorder(CDC* dc, CZynBaseToolBar* toolbar, CRect rect, CRect border) override;
    COLORREF DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect, BOOL focused,
                                      BOOL selected) override;
    COLORREF DrawDropDownListItem(CDC* dc, CWnd* list, int item, CRect rect, BOOL focused, BOOL selected) override;
    COLORREF GetListItemBackColor(CWnd* list, BOOL selected) override;
    COLORREF GetListItemTextColor(CWnd* list, BOOL selected) override;
    void DrawTaskGroupCaption(CDC* dc, CZynTaskGroup* group, BOOL hot, BOOL selected, BOOL canCollapse) override;
    void DrawTasksPaneSeparator(CDC* dc, CRect rect) override;
    void DrawTaskGroupTopLine(CDC*, CRect, BOOL, BOOL) override {}
    void DrawTask(CDC* dc, CZynTaskItem* task, CImageList* images, BOOL hot, BOOL selected) override;
    void DrawTasksPaneScrollButton(CDC* dc, CRect rect, int offset, int glyph, BOOL hot) override;
    COLORREF GetPaneBackColor(CZynPropList* list) override;
    COLORREF GetPropListGroupTextColor(CZynPropList* list) override;
    void DrawSplitterBorder(CDC* dc, CZynSplitterWnd* splitter, CRect rect) override;
    void DrawSplitterBox(CDC* dc, CZynSplitterWnd* splitter, CRect rect) override;
    COLORREF GetVisualContainerBackColor(void* owner) override;
    void DrawDateTimeDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot, CWnd* control) override;
    void GetCalendarColors(CWnd* calendar, CZynCalendarColors& colors) override;
    int DrawLightBoxCloseButton(CDC* dc, CWnd* dialog, CRect rect, BOOL hot, BOOL pressed) override;

    COLORREF GetAutoHideButtonTextColor(CZynAutoHideButton* button) override;
    BOOL DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state, int command) override;
    BOOL DrawCalculatorDisplay(CDC* dc, CRect rect, const CString& text, BOOL hasMemory) override;
    BOOL DrawEditBrowseButton(CDC* dc, CRect rect, CZynEdit* edit, int state) override;
    void DrawRibbonHostedButton(CDC* dc, CZynButton* button, CRect rect) override;
    void DrawSpinButtonBackground(CDC* dc, CRect half, BOOL first, BOOL disabled, CWnd* window) override;
    int DrawSpinButtonHighlight(CDC* dc, CRect half, BOOL pressed, BOOL first, CWnd* window) override;
    void DrawAppBarBorder(CDC* dc, CRect rect, CRect widths) override;
    void GetSmartDockingColors(COLORREF& face, COLORREF& border) override;
    void DrawPopupWindowBackground(CDC* dc, CRect rect) override;
    void DrawPopupWindowBorder(CDC* dc, CRect rect) override;
    COLORREF GetPopupWindowBorderColor() override;
    void DrawPopupWindowRoundedBorder(CDC* dc, CRect rect, int corner) override;
    void DrawPopupWindowButton(CDC* dc, CRect rect, CZynButton* button) override;
    void DrawPopupWindowButtonBorder(CDC* dc, CRect rect, CZynButton* button) override;
    COLORREF DrawPlannerDayCaption(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected, BOOL noBorder,
                                   BOOL horizontal) override;
    void DrawPlannerViewMarker(CDC* dc, CZynPlannerView* view, CRect rect) override;
    void DrawGridSelectAllMark(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected) override;
    void DrawGridFilterButton(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL hot, BOOL pressed) override;
    COLORREF DrawColumnChooserItem(CDC* dc, CZynGridCtrl* grid, CRect rect, BOOL selected) override;
    HBRUSH GetGridCaptionRowBrush(CZynGridCtrl* grid) override;
    BOOL FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors) override;
    BOOL IsGridHeaderFlat() override { return TRUE; }
    void DrawBreadcrumbItemBack(CDC* dc, CZynBreadcrumbItem* item, CRect rect, UINT state, COLORREF color) override;
    void DrawBreadcrumbItemText(CDC* dc, CZynBreadcrumb* breadcrumb, const CString& text, CRect rect, UINT state,
                                COLORREF color) override;
    void DrawBreadcrumbArrowGlyph(CDC* dc, CZynBreadcrumbItem* item, CRect rect, UINT state) override;
    void DrawBreadcrumbButtonGlyph(CDC* dc, CZynBreadcrumbItem* button, CRect rect, UINT state) override;
    void DrawBreadcrumbArrowBack(CDC* dc, CZynBreadcrumbItem* item, CRect rect, UINT state, COLORREF color) override;
    void DrawBreadcrumbButtonBack(CDC* dc, CZynBreadcrumbItem* button, CRect rect, UINT state, COLORREF color) override;
    HBRUSH GetDialogButtonAreaBrush(CWnd* dialog, COLORREF& line) override;

    COLORREF DrawRibbonPanel(CDC* dc, CZynRibbonPanel* panel, CRect rect, CRect caption) override;
    COLORREF FillRibbonButton(CDC* dc, CZynRibbonButton* button) override;
    void DrawRibbonButtonBorder(CDC* dc, CZynRibbonButton* button) override;
    COLORREF FillRecentFileButton(CDC* dc, CZynRibbonButton* button, BOOL& lightGlyph) override;
    void DrawRecentFileButtonBorder(CDC* dc, CZynRibbonButton* button) override;
    void DrawRibbonButtonCheckFrame(CDC* dc, CRect rect) override;
    COLORREF GetRibbonEditBackColor(CZynRibbonEditCtrl* edit, BOOL hot, BOOL focused, BOOL disabled) override;
    void FillRibbonMainPanel(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    void FillRibbonMainPanelBottom(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    void DrawRibbonSeparator(CDC* dc, CRect rect, BOOL horizontal) override;
    void DrawRibbonColorBoxBorder(CDC* dc, CZynBaseRibbonElement* element, CRect rect, BOOL hot, BOOL pressed) override;
    void DrawRibbonCategoryScroll(CDC* dc, CZynRibbonCategoryScroll* scroll) override;
    COLORREF DrawRibbonStatusBarPane(CDC* dc, CZynRibbonStatusBar* bar, CZynRibbonStatusBarPane* pane) override;
    void DrawRibbonColorButton(CDC* dc, CZynRibbonColorButton* button, CZynRibbonPaletteIcon* icon, CRect rect,
                               COLORREF color, BOOL top, BOOL bottom, BOOL hot, BOOL selected) override;
    COLORREF GetRibbonMdiTabBorderColor(CZynRibbonCaptionMDITab* tab) override;
    COLORREF GetRibbonMdiTabColor(CZynRibbonCaptionMDITab* tab) override;
    COLORREF GetRibbonMdiTabTextColor(CZynRibbonCaptionMDITab* tab) override;
    void GetRibbonSliderButtonColors(CZynRibbonSlider* slider, BOOL hot, BOOL pressed, BOOL disabled, COLORREF& frame,
                                     COLORREF& fill, COLORREF& glyph) override;

    BOOL DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text) override;
    int GetGlyphStateForButton(CZynButton* button, BOOL checked, BOOL pushed, BOOL pressed, BOOL focused) override;
    void DrawMenuButtonSplit(CDC* dc, CZynMenuButton* button, CRect rect) override;
    COLORREF GetSliderOutlineColor(CZynSliderCtrl* slider, BOOL hot, BOOL pressed, BOOL disabled) override;
    COLORREF GetTabCtrlBackColor(CZynTabCtrl* tabs) override;
    void DrawTabCtrlTab(CDC* dc, CZynTabCtrl* tabs, CRect rect, int index, BOOL selected, BOOL pressed, BOOL hot,
                        BOOL separatorOnly) override;
    void FillTabCtrlItem(CDC* dc, CZynTabCtrl* tabs, CRect rect, int index, BOOL selected, BOOL hot,
                         BOOL pressed) override;
    void DrawTabCtrlBorder(CDC* dc, CZynTabCtrl* tabs, CRect rect, int index, BOOL selected, BOOL hot, BOOL pressed,
                           BOOL multiLine) override;
    COLORREF GetTileBorderColor(CWnd* tiles, int index) override;
    COLORREF GetTileHighlightColor(CWnd* tiles, int index, BOOL selected) override;
    COLORREF GetTilesBackBorderColor(CWnd* tiles) override;
    int GetMenuImageMargin() override;
    int GetSubmenuOverlap() override { return 0; }
    BOOL AllowsClassicMenuOptions() override { return FALSE; }

protected:
    virtual COLORREF GetHotFrameButtonColor(UINT command, BOOL pressed);
    // A highlighted rectangle: filled, then framed in the highlight's border colour.
    void DrawHighlight(CDC* dc, const CRect& rect, CBrush* brush, CObject* element = nullptr);
    void FrameBorder(CDC* dc, CRect rect, CRect widths, CBrush* outer, CBrush* inner);

    CBrush m_brGripperHorz; // patterns of lines, made on first use
    CBrush m_brGripperVert;
    int m_nGripperPixel = 0;   // how large one was then; 0: a derived theme has made them for all resolutions
    COLORREF m_clrBarBack = 0; // bars, and the image column of menus
    CBrush m_brBarBack;
    COLORREF m_clrPaletteGutter = 0;
    CBrush m_brPaletteGutter;
    COLORREF m_clrMenuBack = 0;
    CBrush m_brMenuBack;
    CBrush m_brMenuJunction; // joins an open menu to its button
    COLORREF m_clrInactiveTabText = 0;
    CBrush m_brLightFace;        // tab strips
    COLORREF m_clrHighlight = 0; // hot
    CBrush m_brHighlight;
    COLORREF m_clrHighlightDn = 0; // pressed
    CBrush m_brHighlightDn;
    COLORREF m_clrHighlightChecked = 0;
    CBrush m_brHighlightChecked;
    COLORREF m_clrHotButtonBorder = NoColor; // -1: as other highlights
    COLORREF m_clrGripper = 0;
    COLORREF m_clrSeparator = 0;
    CPen m_penSeparator;
    COLORREF m_clrPaneBorder = 0; // of the status bar
    COLORREF m_clrMenuBorder = 0;
    COLORREF m_clrHighlightBorder = 0;
    CPen m_penHighlightBorder;
    CBrush m_brFloatBorder; // floating toolbars, app bars
    BOOL m_bJoinMenuToButton = TRUE;
    BOOL m_bShadowUnderOpenButton = TRUE;
    BOOL m_bLineAfterLastTab = TRUE;
    COLORREF m_clrTaskTextHot = 0;
    COLORREF m_clrSeparatorOverride = NoColor;
    COLORREF m_clrSmallCaptionButton = 0;
    COLORREF m_clrSmallCaptionButtonBorder = 0;
    COLORREF m_clrEditBack = 0;
    COLORREF m_clrEditDisabledBack = 0;
    CBrush m_brEditDisabledBack;
};
