/*
 * Declares the look that paints with the desktop's theme library and inherits the XP drawing for
 * the rest. The constructor binds the library's functions, then SetupColors opens the theme
 * handles and replaces the bar colours with those of the theme. From then on IsThemed is the
 * common switch: the small overrides here answer through it, so sizes, shadows and flat looks
 * change together with it. DrawPart and GetPartColor are the guarded way to the library, and both
 * cope with a null handle or function.
 */
#pragma once
// The native look: the desktop's own visual styles draw everything that they know. Without them it is the XP look.

#include "theme/ZynVisualManagerXP.h"

// The handles and function pointers used here are shared state, renewed when the themes are
// reopened. A handle should therefore be read from its member at the moment of drawing and not be
// kept across a call of SetupColors.
class CZynWinXPVisualManager : public CZynVisualManagerXP
{
    // Pairs with IMPLEMENT_DYNCREATE in the source file and lets the class be created from its
    // runtime class. That needs a constructor callable without arguments, which the default value
    // below provides.
    DECLARE_DYNCREATE(CZynWinXPVisualManager)

public:
    // The flag is only passed on to the base class; libraries and colours are loaded in the same
    // way for either value.
    explicit CZynWinXPVisualManager(BOOL temporary = FALSE);

    // One value for the whole program, not for each manager: changing it affects any manager that
    // reads it.
    static inline BOOL m_bNativeTabs = FALSE; // tab windows of the plain styles look like the desktop's own tabs

    // May be called again after the desktop's style changes, because it reopens the theme handles
    // before it reads colours from them.
    void SetupColors() override;
    // This asks only for the window theme's handle. With few colours it can be TRUE while IsThemed
    // is false, so it does not tell whether themed drawing will take place.
    BOOL IsVisualStyleActive() override { return m_hThemeWindow != nullptr; }
    BOOL IsSystemLookFor(int kind) override;
    // Introduced as a new virtual function, not an override. This version fills with the system's
    // menu colour whether or not a theme is active.
    virtual void FillPopupMenuBackground(CDC* dc, CRect rect);

    COLORREF GetAutoHideButtonTextColor(CZynAutoHideButton* button) override;
    // Tied to the theme, so the width of the highlight changes together with the way menu items
    // are drawn.
    BOOL IsMenuHighlightFullWidth() override { return IsThemed(); }
    // The reverse of the themed answer: the bold caption belongs to the fallback look.
    BOOL IsMiniFrameCaptionBold() override { return !IsThemed(); }
    BOOL IsShortcutPaneFlat() override { return IsThemed(); }
    // Does not depend on the theme, unlike its neighbours: the fallback look goes without these
    // borders as well.
    BOOL HasShortcutBarBorders(CZynOutlookWnd*) override { return FALSE; }
    // Depends on the tab theme's own handle and not on IsThemed, so the answer can differ from the
    // other overrides, for example with few colours.
    BOOL AlwaysHighlightHotTab() override { return m_hThemeTab != nullptr; }
    // Gives the same answer for any window; the parameter is not looked at.
    BOOL OwnerDrawsComboList(CWnd*) override { return IsThemed(); }
    BOOL IsEditorFlatLook(CZynEditCtrl*) override { return IsThemed(); }
    // TRUE only without a theme, so separators go back to the default look exactly when IsThemed
    // is false.
    BOOL UseDefaultSeparatorLook(CWnd*) override { return !IsThemed(); }
    // The content stays in place on a press, with or without a theme, so the pressed state has to
    // show in the button's background or border.
    BOOL ShiftPressedButtonContent() override { return FALSE; }
    // Shadows are on only in the fallback look. The answer can change while the program runs, so
    // ask again after a change of theme.
    BOOL IsMenuShadowOn() override { return !IsThemed(); }
    int GetMenuItemHorzMargin() override { return 0; }
    // The bool turns into a number: an overlap of 1 with a theme and 0 without.
    int GetSubmenuOverlap() override { return IsThemed(); }
    // Layout depends on the theme here: a theme adds 2 in each direction, the fallback nothing.
    // Sizes measured before a change of theme no longer fit after it.
    CSize GetButtonExtraPadding() override { return IsThemed() ? CSize(2, 2) : CSize(0, 0); }
    // As with the button padding, bars must be laid out again when the theme comes or goes, since
    // this moves between 5 and 0.
    CSize GetBarCaptionPadding() override { return IsThemed() ? CSize(5, 5) : CSize(0, 0); }

    // Bars, menus, captions and tabs
    int DrawThemedParentBackground(CDC* dc, CWnd* bar, CRect rect) override;
    // Default arguments are taken from the type through which the call is made, not from the
    // object. Keep this value equal to the one in the base class, or the same call would mean
    // different things through each.
    void DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip, BOOL nonClient = FALSE) override;
    // The rectangle is passed by reference, unlike in most drawing functions here, so an
    // implementation can hand a changed one back to the caller.
    void DrawBarBorder(CDC* dc, CZynBaseControlBar* bar, CRect& rect) override;
    void DrawPopupMenuBorder(CDC* dc, CRect rect, CZynPopupMenu* menu = nullptr) override;
    void DrawBarGripper(CDC* dc, CRect rect, BOOL horizontal, CZynBaseControlBar* bar) override;
    void DrawSeparator(CDC* dc, CZynBaseControlBar* bar, CRect rect, BOOL horizontal) override;
    COLORREF DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect, CRect buttons) override;
    void DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL active, BOOL horizontal, BOOL maximized,
                              BOOL disabled, int glyph = -1) override;
    int GetCloseButtonGlyph() override;
    void DrawMenuBarSystemButton(CDC* dc, CRect rect, UINT command, UINT state, BOOL hot = FALSE) override;
    COLORREF DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active) override;
    void DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border) override;
    void DrawToolbarFrameBorder(CDC* dc, CZynBaseToolBar* toolbar, CRect rect, CRect border) override;
    void DrawStatusBarPaneBorder(CDC* dc, CZynStatusBar* bar, CRect rect, int pane, UINT style) override;
    void DrawStatusBarSizeBox(CDC* dc, CZynStatusBar* bar, CRect rect) override;
    void DrawStatusBarProgress(CDC* dc, CZynStatusBar* bar, CRect rect, int total, int current, COLORREF barColor,
                               COLORREF barEndColor, COLORREF text, BOOL showPercent) override;
    void DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    // The text colour is an in-out parameter: the caller's value stands unless the function
    // assigns another.
    void DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text) override;
    COLORREF GetHighlightedMenuTextColor(CZynToolbarMenuButton* button) override;
    void DrawCheckedImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    COLORREF GetToolbarButtonTextColor(CZynToolbarButton* button, int state) override;
    void DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                             CZynToolbarComboBoxButton* button) override;
    void DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                         CZynToolbarComboBoxButton* button) override;
    void DrawToolbarEditBorder(CDC* dc, CRect rect, BOOL disabled, BOOL hot, CZynToolbarEditBoxButton* button) override;
    void DrawMenuTearOffBar(CDC* dc, CRect rect, BOOL active) override;
    void DrawMenuResizeBar(CDC* dc, CRect rect, int gripperStyle) override;
    void DrawMenuButtonBorder(CDC* dc, CZynToolbarMenuButton* button, CRect rect, int state, int split) override;
    void DrawMenuImageBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawEmbeddedPaletteBorder(CDC* dc, CRect rect) override;
    COLORREF DrawCustomizeSelectionFrame(CDC* dc, CRect rect, BOOL selected) override;
    COLORREF GetCaptionBarTextColor(CZynCaptionBar* bar) override;
    COLORREF DrawCaptionBarMessageButton(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed, BOOL hot,
                                         BOOL disabled, BOOL dropDown, BOOL closes = FALSE) override;
    void DrawCaptionBarMessageButtonBorder(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed, BOOL hot,
                                           BOOL disabled, BOOL dropDown, BOOL closes = FALSE) override;
    void DrawShortcutBarCaption(CDC* dc, CRect rect, COLORREF& text) override;
    void DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, COLORREF& text) override;
    void DrawShortcutBarScrollButtonBorder(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed) override;
    void DrawShortcutBarSeparatorLine(CDC* dc, CRect rect) override;
    COLORREF DrawShortcutBarPageButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, BOOL onCaption) override;
    void DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs) override;
    void DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs) override;
    void DrawTabButton(CDC* dc, CRect rect, CZynButton* button, CZynBaseTabWnd* tabs) override;
    // The results come back through the references. The brushes are references to pointers, so the
    // caller receives a pointer and no new brush of its own; it must not delete what it gets.
    void GetTabColors(CZynBaseTabWnd* tabs, COLORREF& shadow, COLORREF& text, COLORREF& highlight, COLORREF& face,
                      COLORREF& darkShadow, COLORREF& light, CBrush*& faceBrush, CBrush*& darkBrush) override;
    void DrawTabCloseButton(CDC* dc, CRect rect, CZynBaseTabWnd* tabs, BOOL highlighted, BOOL pressed,
                            BOOL disabled = FALSE) override;
    void DrawTabButtonBorder(CDC* dc, CRect& rect, CZynButton* button, UINT state, CZynBaseTabWnd* tabs) override;
    COLORREF GetPopupWindowTextColor(CZynPopupWindow* popup, CZynButton* button) override;
    COLORREF DrawPopupWindowCaption(CDC* dc, CRect rect, CZynPopupWindow* popup) override;
    void DrawPopupWindowButton(CDC* dc, CRect rect, CZynButton* button) override;
    void DrawPopupWindowButtonBorder(CDC* dc, CRect rect, CZynButton* button) override;

    // Controls, lists, grids and the ribbon
    void DrawControlBorder(CDC* dc, CRect rect, CWnd* control, BOOL alphaDrawing) override;
    void DrawSpinButton(CDC* dc, CRect rect, BOOL horizontal, UINT flags, CWnd* window) override;
    COLORREF GetSliderThumbFillColor(CZynSliderCtrl* slider, BOOL hot, BOOL pressed, BOOL disabled) override;
    void GetSwitchColors(CZynSwitchColors& colors, CWnd* control) override;
    void GetTilesColors(CZynTilesColors& colors) override;
    // The brush is the return value and the line's colour comes back by reference, so the caller
    // should initialise the colour before the call.
    HBRUSH GetDialogButtonAreaBrush(CWnd* dialog, COLORREF& line) override;
    HBRUSH GetDialogBackBrush(CWnd* dialog) override;
    int DrawLightBoxCloseButton(CDC* dc, CWnd* dialog, CRect rect, BOOL hot, BOOL pressed) override;
    void DrawEditorGutter(CDC* dc, CZynEditCtrl* editor, CRect rect) override;
    int DrawCheckBox(CDC* dc, CRect rect, int state, BOOL hot, BOOL pressed, BOOL enabled) override;
    void DrawRadioButton(CDC* dc, CRect rect, BOOL checked, BOOL hot, BOOL pressed, BOOL enabled) override;
    // Both results matter: the BOOL is returned, and the text colour may be changed through the
    // reference.
    BOOL DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text) override;
    void DrawMenuButtonSplit(CDC* dc, CZynMenuButton* button, CRect rect) override;
    BOOL DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state, int command) override;
    BOOL DrawEditBrowseButton(CDC* dc, CRect rect, CZynEdit* edit, int state) override;
    void DrawDateTimeDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot, CWnd* control) override;
    void DrawProgressBarBack(CDC* dc, CZynProgressCtrl* progress, CRect rect, CRect filled) override;
    void DrawRibbonProgressBar(CDC* dc, CZynRibbonProgressBar* progress, CRect rect, CRect filled,
                               BOOL infinite = FALSE) override;
    COLORREF DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect, BOOL focused,
                                      BOOL selected) override;
    COLORREF DrawDropDownListItem(CDC* dc, CWnd* list, int item, CRect rect, BOOL focused, BOOL selected) override;
    void FillTasksPaneBackground(CDC* dc, CRect rect) override;
    void DrawTaskGroupCaption(CDC* dc, CZynTaskGroup* group, BOOL hot, BOOL selected, BOOL canCollapse) override;
    void DrawTask(CDC* dc, CZynTaskItem* task, CImageList* images, BOOL hot, BOOL selected) override;
    void DrawTasksPaneSeparator(CDC* dc, CRect rect) override;
    BOOL DrawToolBoxItemHighlight(CDC* dc, CRect rect, CZynToolBox* toolbox, CZynToolbarButton* item) override;
    BOOL DrawToolBoxItemBorder(CDC* dc, CRect rect, CZynToolbarButton* item) override;
    COLORREF FillPropListNameCell(CDC* dc, CZynProp* prop, CZynPropList* list, CRect rect, BOOL selected) override;
    void DrawTasksPaneScrollButton(CDC* dc, CRect rect, int offset, int glyph, BOOL hot) override;
    void DrawTreeExpandBox(CDC* dc, CRect rect, BOOL expanded, COLORREF color) override;
    void DrawHeaderItemBorder(CZynHeaderCtrl* header, CDC* dc, CRect& rect, BOOL pressed, BOOL hot = FALSE) override;
    void DrawHeaderSortArrow(CZynHeaderCtrl* header, CDC* dc, CRect rect, BOOL ascending) override;
    void FillGridHeaderBackground(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    void FillGridRowHeader(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    void FillGridSelectAllBox(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    BOOL DrawGridHeaderItemBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    BOOL DrawGridRowHeaderBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    BOOL DrawGridSelectAllBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    // Grid headers are never reported as flat, not even in the fallback look.
    BOOL IsGridHeaderFlat() override { return FALSE; }
    void DrawGanttHeaderCell(CZynGanttChart* chart, CDC* dc, const CZynGanttHeaderCell& cell,
                             BOOL highlighted) override;
    void FillGanttBar(CZynGanttItem* item, CDC* dc, CRect rect, COLORREF color, double shade) override;
    void DrawRibbonPaletteIcon(CDC* dc, CZynRibbonPaletteIcon* icon) override;
    void GetRibbonSliderButtonColors(CZynRibbonSlider* slider, BOOL hot, BOOL pressed, BOOL disabled, COLORREF& frame,
                                     COLORREF& fill, COLORREF& glyph) override;
    void DrawRibbonDefaultPanelButton(CDC* dc, CZynRibbonDefaultPanelButton* button) override;
    void DrawTabCtrlTab(CDC* dc, CZynTabCtrl* tabs, CRect rect, int index, BOOL selected, BOOL pressed, BOOL hot,
                        BOOL separatorOnly) override;

protected:
    // Properties of parts, by the numbers that the library has for them.
    enum { ThemeBorderColor = 3801, ThemeFillColor, ThemeTextColor, ThemeEdgeFillColor = 3808 };

    COLORREF GetHotFrameButtonColor(UINT command, BOOL pressed) override;

    // Must run before SetupColors. Without the library it returns early, and nothing is bound or
    // opened.
    void LoadVisualStyles();
    // Worked out anew on each call and not stored, so it follows the handles and the colour depth
    // at once. It needs the window theme, the drawing function and enough colours together.
    bool IsThemed() const; // the desktop's style is there and no few colours nor high contrast hinder it
    bool HasNativeTabs(const CZynBaseTabWnd* tabs) const;
    // It succeeds only if the handle and the function exist and the library reports success. Test
    // the result where the part has to be visible, and draw a substitute on FALSE.
    BOOL DrawPart(CDC* dc, HTHEME theme, int part, int state, const CRect& rect) const; // FALSE: the style lacks it
    // The property is one of the numbers in the enumeration above, which counts on from 3801:
    // ThemeFillColor is 3802 and ThemeTextColor 3803. The last argument is returned when the
    // theme, the function or the property is missing, so pass a colour that can be used as it is.
    COLORREF GetPartColor(HTHEME theme, int part, int state, int property, COLORREF otherwise) const;
    // Of menu and list items; gives the text's colour, and without a device context that alone.
    COLORREF DrawItemHighlight(CDC* dc, const CRect& rect, BOOL disabled) const;
};
