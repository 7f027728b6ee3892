/*
 * Keeps the colours and flags of a flat light theme and overrides the drawing hooks of its base
 * class to paint with them. SetupColors rebuilds the state: it runs the base setup, then makes the
 * toolbar brushes from the colour fields. UpdateBarColors and SetupSchemeColors supply the colours
 * for the current scheme, and the drawing methods mainly read them. Many overrides hand over to
 * the base class when IsLowColor() is true, so both paths need a look when one changes. The scheme
 * is static and is changed through SetScheme, which also refreshes a live manager. Derived themes
 * adjust the look through the colour fields and a few virtual getters.
 */
#pragma once
// A white, flat office: grey lines, highlights in a pale accent colour, and no frames where space will do. Its three
// schemes differ in how much grey the bars have. The later office looks derive from it.

#include "drawing/NoColor.h"
#include "theme/ZynVisualManagerVS2012.h"

class CZynVisualManager2013 : public CZynVisualManagerVS2012
{
    DECLARE_DYNCREATE(CZynVisualManager2013)

public:
    // The values are row indexes in UpdateBarColors and offsets from theme number 19, so their
    // order is fixed by both.
    enum Scheme { White, LightGray, DarkGray };

    // Builds the colours at once, so a new object can draw without a further call.
    explicit CZynVisualManager2013(BOOL temporary = FALSE);

    // Takes a value of Scheme. It can be called before a manager of this class exists.
    static void SetScheme(int scheme);
    static int GetScheme() { return m_nScheme; }

    // What derived themes change
    virtual COLORREF GetMiniFrameBorderColor(CZynMiniFrameWnd* frame, BOOL active) { return NoColor; }
    // DrawScrollBarArrow and DrawScrollBarSizeBox both ask here, so one override recolours the
    // arrows and the corner together.
    virtual COLORREF GetScrollBarButtonColor(BOOL hot, BOOL pressed, BOOL disabled);
    // Shared by thumbs and arrow buttons, which keeps their outlines alike.
    virtual COLORREF GetScrollBarBorderColor(BOOL hot);

    // An override that sets toolbar colours must do so before the brushes are made here, or make
    // those brushes itself.
    void SetupColors() override;
    void DrawCheckedImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawMenuImageBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void UpdateBarColors() override;
    void SetupSchemeColors() override;
    // SetupSchemeColors calls this for the accent, so an override changes the shades derived from
    // it too.
    COLORREF GetThemePaletteColor(int index) override;
    // The code of this class still asks, for a derived theme that answers TRUE: accent text, tab
    // frames, scroll bar tracks, disabled arrows and menu image borders then take other colours.
    BOOL IsDarkTheme() override { return FALSE; }
    BOOL UseThemedIcons() override { return FALSE; }
    COLORREF GetDockingBarBorderColor(BOOL) override { return NoColor; }
    // NoColor makes GetTabLineColor fall back to the common tab frame colour. A theme that returns
    // a colour here can mark the document group that has the focus.
    COLORREF GetTabSeparatorColor(CZynBaseTabWnd*, BOOL) override { return NoColor; }
    BOOL UseFlatTabbedBarLayout() override;
    BOOL UseFlatDialogLayout() override;
    BOOL UseLargeCaptionFont() override;
    BOOL UseLayeredPopupWindows() override;
    BOOL IsCaptionBarMessageFramed() override { return FALSE; }
    BOOL UsePropertySheetFlatNav() override { return TRUE; }
    BOOL IsGridHeaderFlat() override { return TRUE; }
    BOOL UseWhiteDialogBackground() override { return TRUE; }
    int GetListBoxItemExtraHeight(CZynListBox* list) override; // lines to check are easily hit

    // Bars, menus, tabs
    COLORREF DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect, CRect buttons) override;
    void DrawBarCaptionText(CDC* dc, CZynBaseControlBar* bar, BOOL active, const CString& text, CRect rect) override;
    void DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL active, BOOL horizontal, BOOL maximized,
                              BOOL disabled, int glyph) override;
    COLORREF DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active) override;
    void DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border) override;
    void DrawBarGripper(CDC* dc, CRect rect, BOOL horizontal, CZynBaseControlBar* bar) override;
    void DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, COLORREF& text) override;
    void DrawShortcutBarScrollButtonBorder(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed) override;
    BOOL DrawToolBoxItemHighlight(CDC* dc, CRect rect, CZynToolBox* toolbox, CZynToolbarButton* item) override;
    COLORREF GetToolBoxItemTextColor(CZynToolbarButton* item) override;
    COLORREF GetFindHighlightColor(BOOL background) override;
    COLORREF DrawMenuLabel(CDC* dc, CRect rect) override;
    void DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                         CZynToolbarComboBoxButton* button) override;
    void DrawToolbarEditBorder(CDC* dc, CRect rect, BOOL disabled, BOOL hot, CZynToolbarEditBoxButton* button) override;
    void DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                             CZynToolbarComboBoxButton* button) override;
    HBRUSH GetEditCtlColors(CWnd* control, COLORREF& text, COLORREF& back) override;
    COLORREF DrawCustomizeSelectionFrame(CDC* dc, CRect rect, BOOL selected) override;
    BOOL GetToolTipParams(CZynToolTipParams& params, int kind) override;
    COLORREF GetTabFrameColor(CZynBaseTabWnd* tabs) override;
    COLORREF GetTabTextColor(CZynBaseTabWnd* tabs, BOOL active, BOOL focused, int index) override;
    void DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs) override;
    void DrawTabFrame(CDC* dc, CZynBaseTabWnd* tabs, CRect rect, COLORREF frame, CPen& pen) override;
    void DrawScrollBarThumb(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                            BOOL disabled) override;
    void DrawScrollBarArrow(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed, BOOL first,
                            BOOL disabled) override;
    void DrawScrollBarTrack(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed, BOOL lower,
                            BOOL disabled) override;
    int DrawScrollBarSizeBox(CDC* dc, CRect rect, BOOL grip) override;

    // Ribbon
    void DrawRibbonMainButton(CDC* dc, CZynRibbonButton* button) override;
    COLORREF DrawRibbonPanelBackground(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    void DrawRibbonKeyTip(CDC* dc, CZynBaseRibbonElement* element, CRect rect, const CString& text) override;
    CSize GetRibbonCaptionMargins() override;
    COLORREF GetRibbonMdiTabBorderColor(CZynRibbonCaptionMDITab* tab = nullptr) override;
    BOOL IsStatusBarColored() override;

    // Grid
    BOOL DrawGridHeaderItemBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    BOOL DrawGridRowHeaderBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    COLORREF GetGridHeaderItemColor(CZynGridCtrl* grid, BOOL selected, BOOL inGroupBox) override;
    void FillGridSelectAllBox(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    COLORREF GetGridGroupByTextColor() override;
    void DrawGridColumnBox(CDC* dc, CRect rect, CZynGridCtrl* grid) override;
    COLORREF GetGridLineColor(CZynGridCtrl* grid) override;
    void FillGridRowArea(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    COLORREF GetGridGroupRowTextColor(CZynGridCtrl* grid, BOOL selected) override;
    BOOL UseGridClassicLook() override;
    void DrawGridGroupRowLine(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    COLORREF FillGridGroupRow(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected) override;
    COLORREF FillGridItemSelection(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected, BOOL active,
                                   BOOL sorted) override;
    COLORREF GetGridLineStyleColor(CZynGridCtrl* grid) override;
    HBRUSH GetGridCaptionRowBrush(CZynGridCtrl* grid) override;
    COLORREF GetGridTreeLineColor(CZynGridCtrl* grid) override;
    BOOL FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors) override;

    // Planner
    BOOL UsePlannerFlatLook() override { return !IsPlannerPlain(); }
    int GetPlannerMonthStyle() override { return IsPlannerPlain() ? 1 : 2; }
    DWORD GetPlannerStyleFlags() override;
    DWORD GetPlannerDrawFlags() override;
    COLORREF GetPlannerMarkerColor(CZynPlannerView* view) override;
    COLORREF GetPlannerMarkerBorderColor(CZynPlannerView* view) override;
    COLORREF GetPlannerWorkingBackColor(CZynPlannerView* view) override;
    COLORREF GetPlannerNonWorkingBackColor(CZynPlannerView* view) override;
    void GetPlannerCellColors(CZynPlannerView* view, BOOL selected, BOOL isShort, DWORD flags, COLORREF& back,
                              COLORREF& secondBack, COLORREF& border, COLORREF& secondBorder, COLORREF& text) override;
    void DrawPlannerTimeCell(CDC* dc, CZynPlannerView* view, CRect rect, BOOL working) override;
    COLORREF DrawPlannerDayCaption(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected, BOOL noBorder,
                                   BOOL horizontal) override;
    void DrawPlannerHeader(CDC* dc, CZynPlannerView* view, CRect rect) override;
    void DrawPlannerHeaderPane(CDC* dc, CZynPlannerView* view, CRect rect) override;
    COLORREF GetPlannerFrameColor(CZynPlannerView* view, BOOL working, BOOL hourLine) override;
    COLORREF DrawPlannerDayHeader(CDC* dc, CZynPlannerView* view, CRect rect, COLORREF& line) override;
    void FillPlannerBackground(CDC* dc, CZynPlannerView* view, CRect rect) override;
    void DrawPlannerResourceHeader(CDC* dc, CZynPlannerView* view, CRect rect) override;
    void DrawPlannerMarkerLine(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected) override;
    void GetTilesColors(CZynTilesColors& colors) override;

protected:
    using Base = CZynVisualManagerVS2012;

    COLORREF GetRibbonCheckedColor() const override { return m_clrHighlightChecked; }
    // A marked icon gets the accent as its border, the others the bar shadow, as set in
    // SetupSchemeColors.
    COLORREF GetRibbonPaletteBorderColor(BOOL marked) const override
    {
        return marked ? m_clrPaletteIconBorderHot : m_clrPaletteIconBorder;
    }
    // Used for open tabs and for the frame round the page, so the two lines meet in one colour.
    COLORREF GetTabLineColor(CZynBaseTabWnd* tabs);
    // DrawTab picks the fill and passes it in; this draws the shape alone, without text or icon.
    void DrawOpenTab(CDC* dc, CRect tab, BOOL active, CZynBaseTabWnd* tabs, COLORREF fill);
    // For a hovered tab that is neither active nor framed; DrawTab sends those to DrawOpenTab.
    void FillHotTab(CDC* dc, CRect tab, CZynBaseTabWnd* tabs);
    void SetPlannerSystemColors();
    // Combo and edit boxes both take their outline from here, so they match on one toolbar.
    COLORREF GetToolbarBoxBorder(const CZynToolbarButton* button, BOOL disabled) const;
    COLORREF GetPlannerBase(CZynPlannerView* view);
    COLORREF GetPlannerNamesColor(CZynPlannerView* view); // behind those of weekdays
    bool IsPlannerCaptionFlat(const CZynPlannerView* view) const;

    // One value for all objects of this class and its derived themes, not a setting of each.
    static int m_nScheme;

    COLORREF m_clrPaletteIconBorder = NoColor; // of gallery icons
    COLORREF m_clrPaletteIconBorderHot = NoColor;
    // Must be set before SetupSchemeColors runs, which reads the palette to settle the accent.
    BOOL m_bUseBasePalette = FALSE; // the accent colours of the family
    // This and the planner colours below are filled by SetupSchemeColors, then replaced by system
    // colours when low colour and high contrast are both on.
    COLORREF m_clrPlannerBack = UnsetColor;
    COLORREF m_clrPlannerCaptionText = UnsetColor;
    COLORREF m_clrPlannerCaptionTextToday = UnsetColor;
    COLORREF m_clrPlannerCaptionTextFlat = UnsetColor;
    COLORREF m_clrPlannerCaptionTextFlatSel = UnsetColor;
    COLORREF m_clrPlannerCellText = UnsetColor;
    COLORREF m_clrPlannerSelectionBase = UnsetColor; // unset: from the planner's own colour
    // Active and inactive are equal in this theme, but the drawing code chooses between them, so a
    // derived theme needs no new drawing to make them differ.
    COLORREF m_clrBarCaptionActive = NoColor;
    COLORREF m_clrBarCaptionInactive = NoColor;
    COLORREF m_clrBarCaptionTextActive = NoColor;
    COLORREF m_clrBarCaptionTextInactive = NoColor;
    // Also used for a hovered document tab, since DrawTab passes the hover state where
    // GetTabTextColor expects focus.
    COLORREF m_clrTabTextActive = NoColor; // of documents
    COLORREF m_clrTabText = NoColor;
    // Same as the inactive text here; an active pane tab stands out by its open shape instead.
    COLORREF m_clrTabTextActiveInBar = NoColor; // of panes
    COLORREF m_clrTabTextInBar = NoColor;
    // Applies to document tabs and to the tabs of tabbed bars; other tab controls use
    // m_clrHighlight.
    COLORREF m_clrTabAreaInBar = NoColor; // hot tabs; -1: as other highlights
    // Edit and combo boxes on docked toolbars; -1: as elsewhere.
    COLORREF m_clrToolbarEditBack = NoColor;
    COLORREF m_clrToolbarEditBorder = NoColor;
    // Separate from the enabled border: if just one of the two is set, the other state keeps the
    // usual control border.
    COLORREF m_clrToolbarEditBorderDisabled = NoColor;
    // Doubles as the ground of enabled edit controls on a framed toolbar, so box and drop button
    // look like one piece.
    COLORREF m_clrToolbarComboButton = NoColor;
    // Serves both the hovered and the dropped-down state.
    COLORREF m_clrToolbarComboButtonHot = NoColor;
    // Ground of edit controls whose window is disabled.
    COLORREF m_clrToolbarEditReadOnly = NoColor;
    // The four brushes mirror the colours above and are owned here. They have no handle in low
    // colour or while their colour is None, and SetupColors replaces the handles, so none should
    // be kept across that call.
    CBrush m_brToolbarEditBack;
    CBrush m_brToolbarComboButton;
    CBrush m_brToolbarComboButtonHot;
    CBrush m_brToolbarEditReadOnly;
};
