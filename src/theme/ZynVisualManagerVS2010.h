/*
 * Paints bars, tabs, grids, dialogs and ribbon by answering the framework's drawing and colour
 * hooks one by one. A typical override first asks IsLowColor() and, if that holds, hands the call
 * to CZynVisualManagerVS2008; otherwise it paints with the colours and brushes kept below. Some
 * hooks paint and give back the text colour that suits the ground, others give just a colour, a
 * size or a style. The protected fill helpers and fields are shared among the hooks, so a change
 * to one field shows in several places at once.
 */
#pragma once
// Light bars on a deep blue frame, and highlights in warm yellow. The colours are fixed: those of the desktop don't
// matter. The flat looks derive from it.

#include "drawing/NoColor.h"
#include "theme/ZynVisualManagerVS2008.h"

// A derived look can step in at two levels: at the two virtual methods first declared here, for
// the frame and for idle tabs, or at a single override below. The first two are called virtually,
// so replacing FillFrameBackground also changes the tab strip, its border and the idle tab buttons
// that paint with it.
class CZynVisualManagerVS2010 : public CZynVisualManagerVS2008
{
    // Lets MFC create the look from its runtime class, which calls the constructor without
    // arguments; the default value of the parameter must therefore stay. A derived look needs the
    // macro pair of its own to be created as itself.
    DECLARE_DYNCREATE(CZynVisualManagerVS2010)

public:
    // explicit keeps a plain BOOL from being converted to a manager unnoticed.
    explicit CZynVisualManagerVS2010(BOOL temporary = FALSE);

    // Of tabs that are neither active nor hot and have no colour of their own; -1: the frame shows through.
    virtual COLORREF GetInactiveTabBackColor(CZynBaseTabWnd* tabs, int index) { return NoColor; }
    // All of a frame that isn't covered lies on one gradient from top to bottom. Without a window the rectangle has
    // one to itself.
    virtual void FillFrameBackground(CDC* dc, CRect rect, CWnd* window = nullptr);

    void SetupColors() override;
    void UpdateBarColors() override;

    // Bars and frames
    void DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip, BOOL nonClient) override;
    COLORREF DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect, CRect buttons) override;
    int GetBarCaptionExtraHeight() override { return 3; }
    COLORREF DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active) override;
    void DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border) override;
    void DrawToolbarFrameBorder(CDC* dc, CZynBaseToolBar* toolbar, CRect rect, CRect border) override;
    void DrawDockingSplitter(CDC* dc, CZynSlider* slider, CRect rect, BOOL borderLine) override;
    void DrawSplitterBar(CDC* dc, CZynSplitterWnd* splitter, CRect rect) override;
    BOOL DrawMdiClientBackground(CDC* dc, CWnd* client, CRect rect) override;
    COLORREF GetPrintPreviewBackColor() override;
    COLORREF GetStatusBarPaneTextColor(CZynStatusBar* bar, const CZynStatusPaneRecord* pane) override;
    COLORREF DrawPopupWindowCaption(CDC* dc, CRect rect, CZynPopupWindow* popup) override;
    void DrawCaptionBarButton(CDC* dc, CZynCaptionBar* bar, CRect rect, COLORREF color, BOOL flat) override;

    // Menus and toolbar buttons
    void DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text) override;
    void DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void FillHighlightArea(CDC* dc, CRect rect, CBrush* brush, CObject* element = nullptr) override;
    CRect GetMenuItemPadding() override;
    COLORREF GetToolbarButtonTextColor(CZynToolbarButton* button, int state) override;
    BOOL UseToolbarControlColors() override { return TRUE; }
    COLORREF GetDisabledTextColor() override;
    void DrawExplorerItemBackground(CDC* dc, CWnd* window, CRect rect, UINT state) override;

    // Edit and combo boxes
    void DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                             CZynToolbarComboBoxButton* button) override;
    void DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                         CZynToolbarComboBoxButton* button) override;
    void DrawToolbarEditBorder(CDC* dc, CRect rect, BOOL disabled, BOOL hot, CZynToolbarEditBoxButton* button) override;
    void DrawEditBoxFrame(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                          CZynToolbarComboBoxButton* button) override;
    HBRUSH GetEditCtlColors(CWnd* control, COLORREF& text, COLORREF& back) override;
    void GetControlBorderColors(CWnd* window, COLORREF& outer, COLORREF& second, COLORREF& inner) override;
    void DrawPropListDropButton(CDC* dc, CRect rect, BOOL enabled, BOOL pressed, BOOL hot) override;
    COLORREF DrawPropListBrowseButton(CDC* dc, CRect rect, BOOL barLook, BOOL enabled, BOOL pressed, BOOL hot,
                                      CZynPropList* list) override;

    // Tabs
    void DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs) override;
    // Painting a tab that has its own colour also notes that colour in m_clrCurrentTab, which
    // DrawGlyphButton reads to pick the glyph that shows up on it.
    void DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs) override;
    void DrawTabButton(CDC* dc, CRect rect, CZynButton* button, CZynBaseTabWnd* tabs) override;
    void DrawGlyphButton(CDC* dc, CRect rect, CWnd* window, int glyph, BOOL highlighted, BOOL pressed,
                         BOOL spare) override;
    void DrawTabStripBorder(CDC* dc, CZynBaseTabWnd* tabs, BOOL vertical, CRect rect, CBrush* brush,
                            CPen* pen) override;
    BOOL FillTabAreaWithTabColor(CDC* dc, CRect rect, CZynBaseTabWnd* tabs) override;
    // faceBrush may point to a member of this object. The caller can paint with it but must not
    // delete it or keep it longer than the manager lives.
    void GetTabColors(CZynBaseTabWnd* tabs, COLORREF& shadow, COLORREF& text, COLORREF& highlight, COLORREF& face,
                      COLORREF& darkShadow, COLORREF& light, CBrush*& faceBrush, CBrush*& darkBrush) override;
    void DrawTabFrame(CDC* dc, CZynBaseTabWnd* tabs, CRect rect, COLORREF frame, CPen& pen) override;
    void DrawTabScrollBoxFrame(CDC* dc, CZynBaseTabWnd* tabs, CRect rect) override;
    int GetTabsAreaHorzMargin(CZynBaseTabWnd* tabs) override;
    int GetTabsExtraHeight(CZynBaseTabWnd* tabs) override;
    int GetTabbedBarTabStyle() override { return 0; }
    int GetMdiTabStyle() override { return -1; } // the application chooses
    int GetTabIconEffect(CZynBaseTabWnd* tabs, int index) override;
    void DrawTabCtrlTab(CDC* dc, CZynTabCtrl* tabs, CRect rect, int index, BOOL selected, BOOL pressed, BOOL hot,
                        BOOL separatorOnly) override;
    COLORREF GetTabCtrlBackColor(CZynTabCtrl* tabs) override;
    COLORREF GetFindHighlightColor(BOOL background) override;

    // Auto-hide buttons, docking markers, shortcut bar
    void DrawAutoHideButtonBorder(CDC* dc, CRect rect, CRect widths, CZynAutoHideButton* button) override;
    COLORREF GetAutoHideButtonTextColor(CZynAutoHideButton* button) override;
    COLORREF GetAutoHideButtonBorderColor(CZynAutoHideButton* button) override;
    int GetSmartDockingStyle() override;
    void DrawShortcutBarCaption(CDC* dc, CRect rect, COLORREF& text) override;
    void DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, COLORREF& text) override;
    void DrawTreeExpandBox(CDC* dc, CRect rect, BOOL expanded, COLORREF color) override;

    // Grid and Gantt chart
    void FillGridHeaderBackground(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    void FillGridSelectAllBox(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    BOOL DrawGridHeaderItemBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    void FillGridRowHeader(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    BOOL DrawGridRowHeaderBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    BOOL DrawGridSelectAllBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    COLORREF FillGridGroupByArea(CDC* dc, CRect rect) override;
    COLORREF FillGridGroupByItem(CDC* dc, CRect rect) override;
    COLORREF GetGridGroupByTextColor() override;
    void DrawGridColumnBox(CDC* dc, CRect rect, CZynGridCtrl* grid) override;
    COLORREF GetGridLineColor(CZynGridCtrl* grid) override;
    void DrawGridGroupRowLine(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    COLORREF FillGridGroupRow(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected) override;
    COLORREF FillGridItemSelection(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected, BOOL active,
                                   BOOL sorted) override;
    void DrawGridFocusFrame(CDC* dc, CRect rect, CZynGridCtrl* grid) override;
    HBRUSH GetGridCaptionRowBrush(CZynGridCtrl* grid) override;
    void DrawGridExpandBox(CDC* dc, CRect rect, BOOL expanded, COLORREF color) override;
    BOOL FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors) override;
    void DrawGanttHeaderCell(CZynGanttChart* chart, CDC* dc, const CZynGanttHeaderCell& cell,
                             BOOL highlighted) override;

    // Lists and editor. Of lists and trees the theme is asked for selected items only.
    COLORREF GetListCtrlItemTextColor(CWnd* list, int focused, BOOL disabled) override;
    COLORREF GetListCtrlItemBackColor(CWnd* list, int focused, BOOL disabled) override;
    // selected is only compared with null and the item itself is not looked up, so the selected
    // items of a tree share one colour.
    COLORREF GetTreeCtrlItemBackColor(CWnd* tree, HANDLE selected, BOOL focused, BOOL disabled) override;
    COLORREF GetTreeCtrlItemTextColor(CWnd* tree, HANDLE selected, BOOL focused, BOOL disabled) override;
    // These four answers are fixed: neither the editor passed in nor the colour depth changes
    // them.
    BOOL IsEditorFlatLook(CZynEditCtrl*) override { return TRUE; }
    BOOL ResolveEditorAutoOption(CZynEditCtrl*) override { return TRUE; }
    BOOL IsEditorLineColorThemed(CZynEditCtrl*) override { return TRUE; }
    BOOL UseEditorMarginSeparator(CZynEditCtrl*) override { return FALSE; }

    // Dialogs and controls
    HBRUSH GetDialogBackBrush(CWnd* dialog) override;
    void DrawControlSeparator(CDC* dc, CWnd* control, CRect rect, BOOL horizontal) override;
    // Gives 0 for an empty text, else what the group's OnDrawCaption returns.
    int DrawGroupBox(CDC* dc, CZynGroup* group, CRect rect, const CString& text) override;
    BOOL DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text) override;

    // Ribbon
    void DrawRibbonCategoryBackground(CDC* dc, CZynRibbonCategory* category, CRect rect) override;
    COLORREF DrawRibbonBottomLine(CDC* dc, CZynRibbonBar* bar, CRect rect) override;
    // Drops the margins passed in for a fixed 2 by 2. DrawRibbonCategoryBackground gives up two
    // pixels at the right and bottom for its shadow, so look at both before you change either.
    CSize GetRibbonCategoryMargins(CSize) override { return CSize(2, 2); }
    CSize GetButtonExtraPadding() override { return CSize(0, 2); }
    COLORREF DrawRibbonStatusBarPane(CDC* dc, CZynRibbonStatusBar* bar, CZynRibbonStatusBarPane* pane) override;
    COLORREF GetRibbonLabelTextColor(CZynBaseRibbonElement* element) override;
    COLORREF GetRibbonHyperlinkColor(CZynBaseRibbonElement* element) override;
    COLORREF GetRibbonMdiTabColor(CZynRibbonCaptionMDITab* tab) override;
    void GetRibbonSliderButtonColors(CZynRibbonSlider* slider, BOOL hot, BOOL pressed, BOOL disabled, COLORREF& frame,
                                     COLORREF& fill, COLORREF& glyph) override;

protected:
    // Upper half from one colour to the next, lower half in the third.
    static void FillSplit(CDC* dc, const CRect& rect, COLORREF top, COLORREF middle, COLORREF lower);
    void FillActiveCaption(CDC* dc, const CRect& rect);
    // Serves the caption of the shortcut bar too, which puts white text on it; a light fill here
    // would make that text hard to read.
    void FillInactiveCaption(CDC* dc, const CRect& rect);
    // One fill for column headers, the select-all box and the column box, so that these parts of a
    // grid match.
    void FillHeaderFace(CDC* dc, const CRect& rect);
    // rect is changed for the caller as well: it comes back as the box really drawn, ready for
    // placing a glyph in it.
    COLORREF DrawPaneButton(CDC* dc, CRect& rect, BOOL pressed, BOOL hot); // gives its ground
    // DrawTab and DrawTabFrame both ask here, which keeps the active tab and the edges of its
    // strip in one colour.
    COLORREF GetActiveTabFill(CZynBaseTabWnd* tabs) const;

    CBrush m_brFrameDither; // a pattern in the two colours of the device context
    // The colours start at 0, and as a COLORREF that is black and not "no colour", which is -1.
    // They must be assigned before the first drawing, or areas come out black.
    COLORREF m_clrMenuHighlightLighter = 0;
    COLORREF m_clrMenuHighlightLight = 0;
    COLORREF m_clrMenuHighlightDark = 0;
    // Grid lines take this colour too, so a change moves headers and lines together.
    COLORREF m_clrHeaderFace = 0; // grid headers, image columns
    CBrush m_brHeaderFace;
    COLORREF m_clrFrameBack = 0; // status bar
    CBrush m_brFrameBack;
    COLORREF m_clrStatusText = 0;
    // Also the colour of a checked MDI tab in the ribbon's caption.
    COLORREF m_clrMenuBarGradientTop = 0;
    COLORREF m_clrMenuBarGradientBottom = 0;
    // Ends the gradient of a hot tab on the page's side, while m_clrTabHot lies on the outer side.
    // Highlighted auto-hide buttons blend the same two colours.
    COLORREF m_clrTabInactive = 0; // and auto-hide buttons
    COLORREF m_clrTabHot = 0;
    COLORREF m_clrControlBorder = 0; // edits, combo boxes
    COLORREF m_clrControlBorderLight = 0;
    COLORREF m_clrCaptionGradientDark = 0;
    COLORREF m_clrCaptionGradientLight = 0;
    // Lies behind dialogs, the grid's group-by area and control separators. As long as it has no
    // handle, dialogs get the brush of the VS2008 look.
    CBrush m_brDialogBack;
    CBrush m_brPlannerToday; // selected cells of grids, with the focus
    // The counterpart for a grid without the focus. Each of the two brushes goes with its own text
    // entry in m_clrEditorSelection, so change brush and text together.
    CBrush m_brPlannerTodayBack;
    // Handed out as the face of tabs by GetTabColors, and painted inside auto-hide buttons at
    // rest.
    CBrush m_brFrameDark;
    COLORREF m_clrPaneFace = 0;
};
