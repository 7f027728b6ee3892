/*
 * Shades bars, captions, menus, buttons and controls with two-colour gradients where the parent
 * theme CZynVisualManagerXP would draw them flat. The drawing methods take their colours from one
 * shared palette of protected colours, pens and brushes, so that palette has to be filled before
 * anything is drawn; many of its colours start as 0, which is plain black. Methods that cannot use
 * gradients, as on displays with few colours, pass the call on to the parent class. A palette
 * colour can also be NoColor, which means that there is none, and it must be tested before it is
 * used for painting.
 */
#pragma once
// Bars shaded by gradients, in the colours of the desktop's scheme: blue, olive green, silver, or whatever its system
// colours are. Later themes derive from it and share its palette.

#include "drawing/NoColor.h"
#include "theme/ZynVisualManagerXP.h"

class CCustomizeButton;

class CZynVisualManager2003 : public CZynVisualManagerXP
{
    // Lets MFC create the theme from its runtime class. That needs a constructor that can be
    // called without arguments, and a matching IMPLEMENT_DYNCREATE in one source file.
    DECLARE_DYNCREATE(CZynVisualManager2003)

public:
    // The default argument makes this the default constructor which DECLARE_DYNCREATE relies on;
    // explicit keeps a plain BOOL from turning into a theme by conversion.
    explicit CZynVisualManager2003(BOOL temporary = FALSE);

    // For all themes of this kind.
    static inline BOOL m_bSchemeWithoutWindowTheme = TRUE; // also when the main window has no visual style
    // FALSE gives an ordinary status bar the gradient of the docking areas instead of the visual
    // style's background. Ribbon status bars do not look at this flag in DrawBarBackground and
    // keep the visual style.
    static inline BOOL m_bThemedStatusBar = TRUE;
    static inline BOOL m_bStandardSchemes = TRUE; // FALSE: blue, olive green and silver count as any other

    // What the theme adds
    virtual COLORREF GetBaseThemeColor(); // all others come from it
    // State: 0 at rest, 1 hot, 2 pressed or its menu open.
    virtual void DrawCustomizeButton(CDC* dc, CRect rect, BOOL horizontal, int state, BOOL hasHiddenButtons,
                                     BOOL canCustomize);
    // May return NoColor, in which case there is no single flat colour for highlighted menu items.
    // Callers that need a colour in any case can use MenuHighlightOrHot.
    virtual COLORREF GetMenuItemHighlightColor() { return m_clrMenuItemHighlight; }
    virtual COLORREF GetDarkerColor(COLORREF color);
    virtual COLORREF GetPlannerWorkingBackColor(CZynPlannerView* view);
    virtual COLORREF GetPlannerNonWorkingBackColor(CZynPlannerView* view);
    // The view is ignored here and in the next method, so all planner views share one pair of
    // marker colours; a derived theme can tell them apart.
    virtual COLORREF GetPlannerMarkerColor(CZynPlannerView* view) { return m_clrPlannerSelectionFill; }
    virtual COLORREF GetPlannerMarkerBorderColor(CZynPlannerView* view) { return m_clrPlannerSelectionBorder; }
    virtual COLORREF GetThemeBarFaceColor();
    virtual void UpdateBarColors(); // those of the system information

    // Tests the inherited handle at each call, so the answer changes as soon as the handle is
    // opened or closed, without a flag to keep in step.
    BOOL IsVisualStyleActive() override { return m_hThemeWindow != nullptr; }
    void SetupColors() override;
    BOOL AreHighlightsFlat() override;
    COLORREF GetImageBackgroundColor() override { return m_clrImageBack; }
    BOOL HasToolbarRoundedCorners(CZynToolBar* toolbar) override;
    BOOL HighlightHotTab() override { return TRUE; }
    BOOL GetTabbedBarFlag() override { return FALSE; }
    int GetCustomizeButtonMargin() override;
    BOOL ShiftPressedButtonContent() override { return FALSE; }
    int GetShowAllButtonHeight() override;
    int DrawShowAllButton(CDC* dc, CRect rect, int state) override;
    void FillBarBackgroundFramed(CDC* dc, const CRect& rect) override;
    void DrawCaptionButtonGlyph(CDC* dc, CZynCaptionButton* button, int glyph, BOOL active, BOOL disabled,
                                CPoint topLeft) override;
    COLORREF GetMenuBackBaseColor() override;
    // The brush works as a key: its address is compared with the theme's own highlight brushes to
    // choose the gradient, so a copy of such a brush is not recognised and is left to the parent
    // class. A null element counts as horizontal and as no menu item.
    void FillHighlightArea(CDC* dc, CRect rect, CBrush* brush, CObject* element = nullptr) override;

    // Bars, status bar, progress
    void DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip, BOOL nonClient) override;
    // Draws nothing in the gradient look, since DrawBarBackground shades the border together with
    // the rest of the bar.
    void DrawBarBorder(CDC* dc, CZynBaseControlBar* bar, CRect& rect) override;
    void DrawPopupMenuBorder(CDC* dc, CRect rect, CZynPopupMenu* menu) override;
    // Horizontal refers to the bar, not to the dots: TRUE draws a column of dots, FALSE a row. The
    // bar may be null, as for menus that tear off and small captions of alerts.
    void DrawBarGripper(CDC* dc, CRect rect, BOOL horizontal, CZynBaseControlBar* bar) override;
    void DrawSeparator(CDC* dc, CZynBaseControlBar* bar, CRect rect, BOOL horizontal) override;
    // Returns the colour in which the caller is to write the caption. The same convention holds
    // for DrawShortcutBarPageButton, DrawCustomizeSelectionFrame and DrawPopupWindowCaption.
    COLORREF DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect, CRect buttons) override;
    void DrawStatusBarPaneBorder(CDC* dc, CZynStatusBar* bar, CRect rect, int pane, UINT style) override;
    void DrawStatusBarProgress(CDC* dc, CZynStatusBar* bar, CRect rect, int total, int current, COLORREF barColor,
                               COLORREF barEndColor, COLORREF text, BOOL showPercent) override;
    void DrawStatusBarSizeBox(CDC* dc, CZynStatusBar* bar, CRect rect) override;
    void DrawProgressBarBack(CDC* dc, CZynProgressCtrl* progress, CRect rect, CRect filled) override;

    // Combo boxes, menus, buttons
    void DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                             CZynToolbarComboBoxButton* button) override;
    void DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                         CZynToolbarComboBoxButton* button) override;
    void DrawMenuTearOffBar(CDC* dc, CRect rect, BOOL active) override;
    void DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawEmbeddedPaletteBorder(CDC* dc, CRect rect) override;
    COLORREF GetSliderChannelColor(BOOL pressed) override { return pressed ? m_clrPressedDark : m_clrHotDark; }

    // Caption bar, shortcut bar
    void DrawCaptionBarButton(CDC* dc, CZynCaptionBar* bar, CRect rect, COLORREF color, BOOL flat) override;
    // Besides drawing the ground, it sets text to the colour that goes with it, so the caller must
    // draw its label or arrow afterwards.
    void DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, COLORREF& text) override;
    void DrawShortcutBarScrollButtonBorder(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed) override;
    void DrawShortcutBarFrame(CDC* dc, CRect rect) override;
    void DrawShortcutBarCaption(CDC* dc, CRect rect, COLORREF& text) override;
    COLORREF DrawShortcutBarPageButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, BOOL onCaption) override;

    // Tabs
    void DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs) override;
    void DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs) override;
    void FillTabBackground(CDC* dc, CRect rect, CBrush* fill, int index, BOOL active, CZynBaseTabWnd* tabs) override;
    void DrawTabButton(CDC* dc, CRect rect, CZynButton* button, CZynBaseTabWnd* tabs) override;
    void DrawTabButtonBorder(CDC* dc, CRect& rect, CZynButton* button, UINT state, CZynBaseTabWnd* tabs) override;
    void GetTabColors(CZynBaseTabWnd* tabs, COLORREF& shadow, COLORREF& text, COLORREF& highlight, COLORREF& face,
                      COLORREF& darkShadow, COLORREF& light, CBrush*& faceBrush, CBrush*& darkBrush) override;
    BOOL FillTabAreaWithTabColor(CDC* dc, CRect rect, CZynBaseTabWnd* tabs) override;
    COLORREF GetTabCtrlBackColor(CZynTabCtrl* tabs) override;

    // Customize frame, headers, task panes, property lists
    COLORREF DrawCustomizeSelectionFrame(CDC* dc, CRect rect, BOOL selected) override;
    // A visual style for headers takes precedence over the palette, even with few colours; the
    // gradients serve only when there is no such style.
    void DrawHeaderItemBorder(CZynHeaderCtrl* header, CDC* dc, CRect& rect, BOOL pressed, BOOL hot) override;
    void DrawHeaderSortArrow(CZynHeaderCtrl* header, CDC* dc, CRect rect, BOOL ascending) override;
    void FillTasksPaneBackground(CDC* dc, CRect rect) override;
    void DrawTaskGroupCaption(CDC* dc, CZynTaskGroup* group, BOOL hot, BOOL selected, BOOL canCollapse) override;
    void DrawTasksPaneSeparator(CDC* dc, CRect rect) override;
    void DrawTaskGroupTopLine(CDC* dc, CRect rect, BOOL special, BOOL closed) override;
    void DrawTask(CDC* dc, CZynTaskItem* task, CImageList* images, BOOL hot, BOOL selected) override;
    void DrawTasksPaneScrollButton(CDC* dc, CRect rect, int offset, int glyph, BOOL hot) override;
    void DrawTreeExpandBox(CDC* dc, CRect rect, BOOL expanded, COLORREF color) override;
    COLORREF FillPropListNameCell(CDC* dc, CZynProp* prop, CZynPropList* list, CRect rect, BOOL selected) override;
    COLORREF GetPaneBackColor(CZynPropList* list) override;
    COLORREF GetPropListGroupTextColor(CZynPropList* list) override;
    COLORREF GetVisualContainerBackColor(void* owner) override;
    void GetCalendarColors(CWnd* calendar, CZynCalendarColors& colors) override;
    void GetTilesColors(CZynTilesColors& colors) override;

    // Controls
    int DrawCheckBox(CDC* dc, CRect rect, int state, BOOL hot, BOOL pressed, BOOL enabled) override;
    void DrawRadioButton(CDC* dc, CRect rect, BOOL checked, BOOL hot, BOOL pressed, BOOL enabled) override;
    void GetControlBorderColors(CWnd* window, COLORREF& outer, COLORREF& second, COLORREF& inner) override;
    void DrawAutoHideButtonBackground(CDC* dc, CRect rect, CZynAutoHideButton* button) override;
    BOOL DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state, int command) override;
    BOOL DrawCalculatorDisplay(CDC* dc, CRect rect, const CString& text, BOOL hasMemory) override;
    // In the gradient look it paints only the ground and leaves a contrasting text colour selected
    // in the device context for what is drawn on top.
    BOOL DrawEditBrowseButton(CDC* dc, CRect rect, CZynEdit* edit, int state) override;
    BOOL DrawThemedDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot) override;
    BOOL DrawThemedDropButtonEx(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot) override;
    BOOL DrawToolBoxItemHighlight(CDC* dc, CRect rect, CZynToolBox* toolbox, CZynToolbarButton* item) override;
    BOOL DrawToolBoxItemBorder(CDC* dc, CRect rect, CZynToolbarButton* item) override;
    BOOL GetToolTipParams(CZynToolTipParams& params, int kind) override;
    COLORREF GetLinkButtonColor(CWnd* button, BOOL visited, BOOL hot) override;
    COLORREF GetMarkerBaseColor(CWnd* window) override;
    COLORREF GetMarkerTextColor(CWnd* window) override;

    // Smart docking, desktop alerts
    void GetSmartDockingColors(COLORREF& face, COLORREF& border) override;
    COLORREF GetSmartDockingHighlightColor() override;
    void DrawPopupWindowBackground(CDC* dc, CRect rect) override;
    void DrawPopupWindowBorder(CDC* dc, CRect rect) override;
    COLORREF GetPopupWindowBorderColor() override;
    void DrawPopupWindowRoundedBorder(CDC* dc, CRect rect, int corner) override;
    COLORREF DrawPopupWindowCaption(CDC* dc, CRect rect, CZynPopupWindow* popup) override;
    COLORREF GetPopupWindowTextColor(CZynPopupWindow* popup, CZynButton* button) override;
    void DrawPopupWindowButton(CDC* dc, CRect rect, CZynButton* button) override;

    // Planner
    COLORREF DrawPlannerDayCaption(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected, BOOL noBorder,
                                   BOOL horizontal) override;
    void DrawPlannerTimeCell(CDC* dc, CZynPlannerView* view, CRect rect, BOOL working) override;
    COLORREF GetPlannerFrameColor(CZynPlannerView* view, BOOL working, BOOL hourLine) override;
    void DrawPlannerViewMarker(CDC* dc, CZynPlannerView* view, CRect rect) override;

    // Grid, Gantt chart
    void DrawGridExpandBox(CDC* dc, CRect rect, BOOL expanded, COLORREF color) override;
    void FillGridHeaderBackground(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    BOOL DrawGridHeaderItemBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    BOOL DrawGridRowHeaderBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    void FillGridSelectAllBox(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    void DrawGridSelectAllMark(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected) override;
    BOOL DrawGridSelectAllBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    void DrawGridSortArrow(CDC* dc, CRect rect, BOOL ascending, CZynGridCtrl* grid) override;
    void DrawGridGroupRowLine(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    COLORREF FillGridSelectedHeader(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL horizontal) override;
    COLORREF GetGridLineStyleColor(CZynGridCtrl* grid) override;
    void DrawGridFocusFrame(CDC* dc, CRect rect, CZynGridCtrl* grid) override;
    HBRUSH GetGridCaptionRowBrush(CZynGridCtrl* grid) override;
    COLORREF GetGridTreeLineColor(CZynGridCtrl* grid) override { return m_clrSeparator; }
    BOOL FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors) override;
    void GetGanttChartColors(CZynGanttChart* chart, CZynGanttChartColors& colors, COLORREF scheme) override;
    void DrawGanttHeaderCell(CZynGanttChart* chart, CDC* dc, const CZynGanttHeaderCell& cell,
                             BOOL highlighted) override;
    void FillGanttBar(CZynGanttItem* item, CDC* dc, CRect rect, COLORREF color, double shade) override;
    void DrawEditorGutter(CDC* dc, CZynEditCtrl* editor, CRect rect) override;

    // Ribbon
    COLORREF DrawRibbonCategoryTab(CDC* dc, CZynRibbonTab* tab, BOOL active) override;
    COLORREF FillRibbonPanelCaption(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    COLORREF DrawRibbonButtonsGroup(CDC* dc, CZynBaseRibbonElement* group, CRect rect) override;
    COLORREF DrawRibbonContextCaption(CDC* dc, CZynRibbonContextCaption* caption) override;
    void GetRibbonSliderButtonColors(CZynRibbonSlider* slider, BOOL hot, BOOL pressed, BOOL disabled, COLORREF& frame,
                                     COLORREF& fill, COLORREF& glyph) override;
    void DrawRibbonProgressBar(CDC* dc, CZynRibbonProgressBar* progress, CRect rect, CRect filled,
                               BOOL infinite) override;
    void DrawRibbonSeparator(CDC* dc, CRect rect, BOOL horizontal) override;
    COLORREF GetRibbonMdiTabColor(CZynRibbonCaptionMDITab* tab) override;
    COLORREF GetRibbonMdiTabTextColor(CZynRibbonCaptionMDITab* tab) override;

protected:
    COLORREF GetThemeSystemColor(int index) const;
    // The customize button fills the end of its toolbar, its borders included. In window coordinates.
    CRect GetCustomizeButtonArea(const CCustomizeButton* button) const;
    // For places that need one flat colour and cannot show a gradient, such as the selected row in
    // DrawCustomizeSelectionFrame or a hot button in an alert. Falls back to the ordinary
    // highlight colour when no colour for menu items is set.
    COLORREF MenuHighlightOrHot() const
    {
        return IsNone(m_clrMenuItemHighlight) ? m_clrHighlight : m_clrMenuItemHighlight;
    }
    static bool IsNone(COLORREF color) { return color == NoColor; }

    // GetSmartDockingHighlightColor uses this value less one as an index into a table of three
    // colours. It must therefore lie between 1 and 3 whenever m_bStandardScheme is TRUE.
    int m_nScheme = -1;          // -1 no visual style, 0 another one, 1 blue, 2 olive green, 3 silver
    // This pair also serves message bars, auto-hide buttons, and the background of alerts, which
    // runs from light at the top to dark at the bottom. A change here shows in all of them.
    COLORREF m_clrDockDark = 0;  // menu bars, dock bars: left
    COLORREF m_clrDockLight = 0; // right
    COLORREF m_clrExpandBoxLight = RGB(255, 255, 255);
    COLORREF m_clrExpandBoxDark = NoColor; // -1: as toolbars
    COLORREF m_clrToolbarDark = 0;         // toolbars: bottom
    COLORREF m_clrToolbarLight = 0;        // top
    COLORREF m_clrImageBack = 0;           // behind toolbar images
    // Used in place of the toolbar pair when the bar's style lacks CBRS_ORIENT_HORZ, since the
    // gradient then runs across the bar.
    COLORREF m_clrVertToolbarLight = 0;    // left
    COLORREF m_clrVertToolbarDark = 0;     // right
    // Only for state 0. In states 1 and 2 DrawCustomizeButton takes the hot pair instead.
    COLORREF m_clrCustomizeDark = 0;       // customize button at rest
    COLORREF m_clrCustomizeLight = 0;
    COLORREF m_clrToolbarEdge = 0; // the shadow under a rounded toolbar
    // DrawToolbarEnd selects this pen, while caption bar buttons use the colour above, so both
    // must be set. Like the other pens and brushes here it owns a GDI object, which has to be
    // deleted before the member can be created anew with other colours.
    CPen m_penToolbarEdge;
    COLORREF m_clrToolbarLightShade = 0; // for derived themes
    COLORREF m_clrToolbarDarkShade = 0;
    // When set, FillHighlightArea fills a highlighted menu item with it and draws no gradient at
    // all.
    COLORREF m_clrMenuItemHighlight = NoColor; // -1: a gradient
    COLORREF m_clrHotLight = 0;                // top or left of what is highlighted
    COLORREF m_clrHotDark = 0;
    // FillHighlightArea uses the pressed and checked pairs only with a standard scheme and
    // otherwise leaves those states to the parent class. Scroll buttons of the shortcut bar and
    // pressed combo boxes read the pressed pair in any scheme, so it needs proper values there as
    // well.
    COLORREF m_clrPressedLight = 0;
    COLORREF m_clrPressedDark = 0;
    COLORREF m_clrCheckedLight = 0;
    COLORREF m_clrCheckedDark = 0;
    CPen m_penSeparatorLight;
    // Also the second frame colour of the shortcut bar's scroll buttons.
    COLORREF m_clrGripperDots = 0;
    // For caption bars without a background colour of their own, for the frame and captions of the
    // shortcut bar, and for small captions of alerts.
    COLORREF m_clrCaptionBarLight = 0;
    COLORREF m_clrCaptionBarDark = 0;
    // The ground of a tear-off bar at rest, and of caption bar buttons that have no colour of
    // their own.
    CBrush m_brBarFace;
    CBrush m_brToolbarLight;
    COLORREF m_clrTaskPaneBottom = 0;
    COLORREF m_clrTaskPaneTop = 0;
    COLORREF m_clrTaskCaptionRight = 0; // captions of task groups
    COLORREF m_clrTaskCaptionLeft = 0;
    COLORREF m_clrSpecialFirst = 0; // special groups: left of the caption, bottom of the area
    COLORREF m_clrSpecialSecond = 0;
    COLORREF m_clrTaskAreaTop = 0;
    COLORREF m_clrTaskAreaBottom = 0;
    COLORREF m_clrSpecialHint = 0; // for derived themes
    COLORREF m_clrTabFace = 0;
    COLORREF m_clrTaskBorder = 0;
    CPen m_penTaskBorder;
    CPen m_penLightEdge;
    CPen m_penDarkEdge;
    COLORREF m_clrGridHeaderSeparator = 0;
    COLORREF m_clrPlannerSelectionFill = 0;
    COLORREF m_clrPlannerSelectionBorder = 0;
    CPen m_penPlannerMarkerBorder;
    // Must agree with m_nScheme, since it guards the table lookup described there. It also decides
    // whether pressed and checked items get their own gradients.
    BOOL m_bStandardScheme = FALSE; // blue, olive green or silver
    // FALSE leaves out the light copy that DrawGripperDots puts behind each dot.
    BOOL m_bGripperShadow = TRUE;
    BOOL m_bGradientTabs = TRUE;

private:
    void DetectScheme();
    void SetPlainPalette(); // few colours, or high contrast
    void SetBarPalette();
    void SetStandardPalette(COLORREF& separator, COLORREF& markerBorder);
    void SetOtherPalette(COLORREF& separator, COLORREF& markerBorder);
    void SetTaskPanePalette();
    // Expects window coordinates and a device context for the whole window, since the shadow lies
    // on the last row or column of the toolbar's border.
    void DrawToolbarEnd(CDC* dc, CZynToolBar* toolbar, const CRect& window, bool horizontal);
    // The first point is the top left corner of the first dot. Dots are size pixels wide and high
    // with gaps as large as themselves; a count of zero or less draws nothing.
    void DrawGripperDots(CDC* dc, CPoint first, int size, int count, bool downwards);
};
