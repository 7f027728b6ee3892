/*
 * Gives bars, menus, dialog controls, the planner and the ribbon a look with round corners by
 * overriding the drawing methods and colour queries of the 2019 visual manager. The control
 * painters share one path: on a display with few colours they hand the call to the base class,
 * otherwise they choose a fill and a border from the scheme's colours and draw one round shape.
 * Small queries for colours and corners feed these painters, so related parts such as a frame and
 * its fill stay in step. The state they share is the set of colour members, mostly inherited, and
 * these must match the current scheme before painting begins.
 */
#pragma once
// The office with round corners: buttons, boxes, selections and the ribbon's page.

#include "drawing/NoColor.h"
#include "theme/ZynVisualManager2019.h"

// To vary the look further, override the small virtual queries, such as GetCheckBoxFillColor or
// GetScrollThumbColor. The painters ask them on each call, so another colour needs no copy of the
// drawing code. A new painter here should keep the low colour test that leads to Base.
class CZynVisualManager2022 : public CZynVisualManager2019
{
    // Run-time creation calls the constructor without arguments, so the constructor must keep a
    // default for its parameter.
    DECLARE_DYNCREATE(CZynVisualManager2022)

public:
    // Explicit, because BOOL is a plain int and a number could otherwise turn into a manager
    // without notice.
    explicit CZynVisualManager2022(BOOL temporary = FALSE);

    // One switch for the whole process, not one per manager. The tab methods read it on each call
    // and keep no copy, so a new value counts from the next question on; windows that are already
    // laid out aren't told from here.
    static inline BOOL m_bModernTabs = TRUE; // round ones

    // Check and radio boxes
    virtual COLORREF GetCheckBoxFillColor(BOOL hot, int state, BOOL enabled, BOOL pressed);
    // DrawThemedCheckBox asks for this after it has dealt with state 0, which has no mark, and
    // state 2, which gets a bar instead of a glyph.
    virtual int GetCheckGlyphVariant(BOOL hot, int state, BOOL enabled, BOOL pressed);
    // Serves check boxes and radio buttons alike. A radio button passes 0 or 1 as the state, while
    // a check box can pass 2 as well. Both painters clear hot and pressed for a disabled box
    // before they ask, so the two flags needn't be weighed against enabled again.
    virtual COLORREF GetCheckBoxBorderColor(BOOL hot, int state, BOOL enabled, BOOL pressed);
    // Has no state parameter because the dot is drawn for a checked button alone.
    virtual COLORREF GetRadioDotColor(BOOL hot, BOOL enabled, BOOL pressed);
    // The small upright bar of a selected item.
    virtual void DrawSelectionMarker(CDC* dc, CRect rect, CWnd* window);

    void UpdateBarColors() override;
    void SetupSchemeColors() override;
    int GetWindowCornerPreference(CWnd* window) override;
    BOOL IsModernMenuButtonLook() override;
    BOOL UseClassicCustomizeLook() override;
    BOOL HasToolbarRoundedCorners(CZynToolBar* toolbar) override;
    BOOL UseThemedComboDropDown(CWnd* control) override;
    BOOL UseRibbonClassicCaption() override { return TRUE; }
    int GetMenuTextExtraOffset() override;
    void GetTilesColors(CZynTilesColors& colors) override;
    CSize GetRoundedCornerSize() override;
    CSize GetButtonExtraPadding() override;
    int GetEditorCurrentLineStyle(CZynEditCtrl* editor) override;
    BOOL UsePlannerModernHeader() override;
    DWORD GetPlannerStyleFlags() override;
    DWORD GetPlannerDrawFlags() override;
    COLORREF GetPlannerWorkingBackColor(CZynPlannerView* view) override;
    COLORREF GetPlannerNonWorkingBackColor(CZynPlannerView* view) override;
    COLORREF GetPlannerMarkerBorderColor(CZynPlannerView* view) override;
    void DrawPlannerTimeCell(CDC* dc, CZynPlannerView* view, CRect rect, BOOL working) override;
    COLORREF DrawPlannerDayCaption(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected, BOOL noBorder,
                                   BOOL horizontal) override;
    void DrawPlannerHeader(CDC* dc, CZynPlannerView* view, CRect rect) override;
    void DrawPlannerSelection(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected) override;
    void GetPlannerCellColors(CZynPlannerView* view, BOOL selected, BOOL isShort, DWORD flags, COLORREF& back,
                              COLORREF& secondBack, COLORREF& border, COLORREF& secondBorder, COLORREF& text) override;
    // The empty body is needed: without this override the line of the base class would come back.
    void DrawPlannerMarkerLine(CDC*, CZynPlannerView*, CRect, BOOL, BOOL) override {} // the tint says it
    CSize GetRibbonCategorySpacing() override { return CSize(16, 16); }
    // Compares the scheme on each call, so the answer follows a change of scheme without anything
    // to update.
    BOOL UseWhiteDialogBackground() override { return GetScheme() == White; }
    BOOL HasRibbonBottomLine() override { return FALSE; }

    // Bars and menus
    void FillHighlightArea(CDC* dc, CRect rect, CBrush* brush, CObject* element) override;
    void DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    COLORREF GetMenuButtonBorderColor(CZynToolbarMenuButton* button, int state) override;
    void DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text) override;
    COLORREF DrawMenuLabel(CDC* dc, CRect rect) override;
    void DrawPopupMenuBorder(CDC* dc, CRect rect, CZynPopupMenu* menu) override;
    void DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                         CZynToolbarComboBoxButton* button) override;
    void DrawEditBoxFrame(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                          CZynToolbarComboBoxButton* button) override;
    void DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                             CZynToolbarComboBoxButton* button) override;
    void DrawToolbarEditBorder(CDC* dc, CRect rect, BOOL disabled, BOOL hot, CZynToolbarEditBoxButton* button) override;
    COLORREF DrawCaptionBarMessageButton(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed, BOOL hot,
                                         BOOL disabled, BOOL dropDown, BOOL spare) override;
    void DrawCaptionBarMessageButtonBorder(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed, BOOL hot,
                                           BOOL disabled, BOOL dropDown, BOOL spare) override;

    void DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, COLORREF& text) override;

    // Tabs
    CSize GetTabPadding(CZynBaseTabWnd* tabs) override;
    // The reverse of the switch: TRUE in m_bModernTabs makes this FALSE. Unlike the other two tab
    // queries that read the switch, it doesn't look at the colour depth.
    BOOL IsTabStyleSupported() override { return !m_bModernTabs; }
    BOOL UseTabbedBarModernTabs(CZynBaseTabbedBar* bar) override;
    COLORREF GetTabFrameColor(CZynBaseTabWnd* tabs) override;

    // Controls
    COLORREF GetComboBorderColor(CWnd* combo, BOOL hot) override;
    void DrawControlBorder(CDC* dc, CRect rect, CWnd* control, BOOL alphaDrawing) override;
    BOOL DrawEditBrowseButton(CDC* dc, CRect rect, CZynEdit* edit, int state) override;
    // In full colour the result is a newly created region in device units. No handle to it is kept
    // here, so the caller has to delete it or pass its ownership on.
    HRGN DrawPushButtonByTheme(CDC* dc, CRect rect, CZynButton* button) override;
    // The colour in text is an output for the caption, which the caller draws afterwards. TRUE
    // says that the background is done.
    BOOL DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text) override;
    int DrawThemedCheckBox(CDC* dc, CRect rect, BOOL hot, int state, BOOL enabled, BOOL pressed) override;
    int DrawThemedRadioButton(CDC* dc, CRect rect, BOOL hot, BOOL checked, BOOL enabled, BOOL pressed) override;
    int DrawThemedProgressBar(CDC* dc, CRect rect, CRect filled, BOOL infinite, BOOL vertical, int position,
                              int minimum, int maximum) override;
    COLORREF GetScrollBarButtonColor(BOOL hot, BOOL pressed, BOOL disabled) override;
    void DrawScrollBarTrack(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed, BOOL lower,
                            BOOL disabled) override;
    void DrawScrollBarThumb(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                            BOOL disabled) override;
    void DrawScrollBarArrow(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed, BOOL first,
                            BOOL disabled) override;
    // Any focused value other than 0 counts as having the focus.
    COLORREF GetListCtrlItemBackColor(CWnd* list, int focused, BOOL disabled) override;
    int GetListBoxSelectionInset(CZynListBox* list) override;
    COLORREF DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect, BOOL focused,
                                      BOOL selected) override;
    COLORREF DrawDropDownListItem(CDC* dc, CWnd* list, int item, CRect rect, BOOL focused, BOOL selected) override;
    BOOL DrawToolBoxItemHighlight(CDC* dc, CRect rect, CZynToolBox* toolbox, CZynToolbarButton* item) override;
    COLORREF DrawTaskGroupCaptionBackground(CDC* dc, CRect rect, CZynTaskGroup* group, BOOL hot, BOOL pressed,
                                            BOOL canCollapse) override;
    void DrawPropertySheetNavBackground(CDC* dc, CZynPropertySheet* sheet, CRect rect) override;
    void GetEditPromptAndLinkColors(COLORREF& prompt, COLORREF& link) override;
    // FALSE from the base class is passed on, and params is then left as the base class had it.
    BOOL GetToolTipParams(CZynToolTipParams& params, int kind) override;
    COLORREF DrawMarkerStrip(CDC* dc, CWnd* window, CRect rect) override;
    void FillEditorOutlineArea(CDC* dc, CZynEditCtrl* editor, CRect rect) override;
    BOOL DrawCalculatorDisplay(CDC* dc, CRect rect, const CString& text, BOOL hasMemory) override;
    BOOL DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state, int command) override;

    // Ribbon
    BOOL IsRibbonMainButtonAccent() override { return FALSE; }
    COLORREF GetRibbonGround(RibbonPlace place) override;
    CRect GetRibbonModernAreaRect(CZynRibbonBar* bar) override;
    CRect GetRibbonModernAreaRectEx(CZynRibbonBar* bar) override;
    void DrawRibbonCategoryBackground(CDC* dc, CZynRibbonCategory* category, CRect rect) override;
    void DrawRibbonBackgroundDecoration(CDC* dc, CZynRibbonBar* bar, CRect rect) override;
    void FillRibbonPanelMenuBar(CDC* dc, CRect rect) override;
    COLORREF GetBackstageLineColor() override;
    void FillRibbonButtonPart(CDC* dc, CZynRibbonButton* button, CRect rect, COLORREF color) override;
    void DrawRibbonButtonBorder(CDC* dc, CZynRibbonButton* button) override;
    CRect GetRibbonEditPadding(CZynBaseRibbonElement* edit) override;
    CSize GetRibbonMdiTabPadding() override;
    void UpdateRibbonMetrics(CZynRibbonBar* bar, CRect& imageRect) override;
    void DrawRibbonPaletteIcon(CDC* dc, CZynRibbonPaletteIcon* icon) override;
    void DrawRibbonPaletteFrame(CDC* dc, CZynRibbonPaletteButton* palette, CRect rect) override;
    COLORREF DrawRibbonPanelBackground(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    // The panel may be left out, so an implementation has to cope with null.
    COLORREF GetRibbonPanelTextColor(CZynRibbonPanel* panel = nullptr) override;
    BOOL IsStatusBarColored() override;
    COLORREF GetDockingSplitterColor(CZynSlider* slider) override;
    COLORREF GetFrameBackColor() override;
    int GetCaptionButtonGlyphStyle(int state, BOOL active, BOOL enabled) override;
    COLORREF GetRibbonTabMarkColor(CZynRibbonTab* tab, BOOL active) override;
    COLORREF GetRibbonTabTextColor(CZynRibbonTab* tab) override;

protected:
    using Base = CZynVisualManager2019;

    // Before scaling the result is 7 for a toolbar and 9 for other windows. Code that fills the
    // inside of a frame takes 2 off, so that the inner curve is tighter than the outer one.
    static int GetCorner(const CWnd* window); // of what stands in it, or of itself
    // Asked by DrawScrollBarThumb in full colour only; the low colour case has gone to the base
    // class by then.
    virtual COLORREF GetScrollThumbColor(BOOL hot, BOOL pressed);
    static int GetRibbonCorner(const CZynRibbonButton* button);
    COLORREF TintPlannerCell(CZynPlannerView* view, COLORREF color);

    // Each colour from here on starts as NoColor, so code that reads one before it has been
    // assigned gets that marker and not a colour to paint with.
    COLORREF m_clrRibbonCategoryFace = NoColor; // the raised page
    COLORREF m_clrRibbonCategoryBorder = NoColor;
    COLORREF m_clrRibbonBack = NoColor;       // "Dark Gray"
    COLORREF m_clrRibbonBackActive = NoColor; // "White", of the active frame
    // DrawButtonBorder uses it for a checked toolbar button, except for a disabled one outside of
    // customize mode, which gets the bar's shadow colour.
    COLORREF m_clrCheckedButtonBorder = NoColor;
};
