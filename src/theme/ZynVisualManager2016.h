/*
 * Picks colours and paints controls, scroll bars, ribbon and grid parts for four schemes on top of
 * the 2013 look. One static scheme number serves all instances, and the control overrides read it,
 * mostly together with IsLowColor(), on every call. They then either use the colours and brushes
 * held as members or pass the call to the 2013 manager, which also answers for "White" in many
 * places. Scheme number and member colours must therefore belong together: after a change of the
 * number alone, the tests would pick a branch for one scheme and paint it with the colours of
 * another.
 */
#pragma once
// The office with a caption in the accent colour, or in grey: its schemes are "Colorful", "Dark Gray", "White" and
// "Black". The next two offices and the youngest workshop share them.

#include "drawing/NoColor.h"
#include "theme/ZynVisualManager2013.h"

class CZynVisualManager2016 : public CZynVisualManager2013
{
    DECLARE_DYNCREATE(CZynVisualManager2016)

public:
    // The order matters: DrawMenuLabel uses the value as an index into a table of four grounds,
    // from Colorful = 0 to Black = 3. A new or moved scheme needs its entry there, and each switch
    // or chain of tests on m_nScheme has to be looked through.
    enum Scheme { Colorful, DarkGray, White, Black };

    // The default argument makes this the default constructor that DECLARE_DYNCREATE needs to
    // create the manager from its runtime class. Being explicit, it keeps a plain number from
    // turning into a manager.
    explicit CZynVisualManager2016(BOOL temporary = FALSE);

    // Static, so it can be called before a manager exists. The number has to be one of Scheme, 0
    // to 3, because it serves as an array index.
    static void SetScheme(int scheme);
    static int GetScheme() { return m_nScheme; }

    virtual BOOL HasRibbonBottomLine() { return m_nScheme == White; }
    virtual BOOL IsRibbonTabRowDark();

    void UpdateBarColors() override;
    void SetupSchemeColors() override;
    // Looks at the scheme only, not at IsLowColor(). Code that goes on to choose light texts has
    // to test both, as GetDialogTextColor does, or it would put them on grounds that the base has
    // painted.
    BOOL IsDarkTheme() override { return m_nScheme == DarkGray || m_nScheme == Black; }
    BOOL IsSystemLookFor(int kind) override;
    BOOL UseRibbonClassicCaption() override { return FALSE; }
    BOOL UseWhiteDialogBackground() override { return FALSE; }
    BOOL IsMenuBarTextUpperCase() override { return FALSE; }
    CSize GetButtonsGroupPadding() override { return CSize(2, 4); }
    int GetQatButtonSpacing(BOOL flag) override;
    BOOL IsStatusBarColored() override;
    BOOL IsFrameBarRowTinted() override;
    int GetCaptionButtonGlyphStyle(int state, BOOL active, BOOL enabled) override;
    COLORREF GetSliderThumbDefaultColor(CZynSliderCtrl* slider) override;
    COLORREF GetProgressBarBackColor() override;

    // Controls, menus, tabs
    COLORREF GetDialogTextColor(CWnd* dialog) override;
    COLORREF GetPopupDialogTextColor(CWnd* dialog) override;
    COLORREF GetMainInstructionColor(CWnd* dialog) override;
    HBRUSH GetEditBackBrush(CWnd* edit) override;
    // Gives back a brush that the manager keeps, so the caller must not delete it.
    HBRUSH GetDialogButtonAreaBrush(CWnd* dialog, COLORREF& line) override;
    void DrawDialogDecoration(CDC* dc, CWnd* dialog, CRect rect) override;
    void FillHeaderBackground(CZynHeaderCtrl* header, CDC* dc, CRect rect) override;
    // Takes the rectangle by reference, yet the "Dark Gray" drawing leaves it as it was.
    void DrawHeaderItemBorder(CZynHeaderCtrl* header, CDC* dc, CRect& rect, BOOL pressed, BOOL hot = FALSE) override;
    COLORREF GetLinkButtonColor(CWnd* button, BOOL visited, BOOL hot) override;
    COLORREF GetUrlLinkColor(CWnd* button, BOOL visited) override;
    COLORREF GetLinkColor() override;
    COLORREF GetHeadingTextColor() override;
    COLORREF GetControlAccentColor(CWnd* control) override;
    COLORREF GetStatusBarPaneTextColor(CZynStatusBar* bar, const CZynStatusPaneRecord* pane) override;
    // Colours go in and out: what the caller has set stays as it is in this override, and only
    // fields equal to UnsetColor are filled in.
    void GetRatingColors(CWnd* control, CZynRatingColors& colors) override;
    void GetSwitchColors(CZynSwitchColors& colors, CWnd* control) override;
    // The colours are in and out here, too. A caller that wants the scheme's choice passes
    // UnsetColor.
    void GetInfoBoxColors(void* infoBox, COLORREF& back, COLORREF& text, COLORREF& border, COLORREF& link) override;
    void GetCalendarColors(CWnd* calendar, CZynCalendarColors& colors) override;
    BOOL GetToolTipParams(CZynToolTipParams& params, int kind) override;
    // Paints the ground and returns the colour for the text upon it, so the caller has to draw the
    // text afterwards. DrawMenuLabel, DrawTaskGroupCaptionBackground and FillPropListNameCell work
    // the same way.
    COLORREF DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect, BOOL focused,
                                      BOOL selected) override;
    void DrawMenuButtonSplit(CDC* dc, CZynMenuButton* button, CRect rect) override;
    int DrawLightBoxCloseButton(CDC* dc, CWnd* dialog, CRect rect, BOOL hot, BOOL pressed) override;
    COLORREF DrawPopupWindowCaption(CDC* dc, CRect rect, CZynPopupWindow* popup) override;
    COLORREF GetPopupWindowTextColor(CZynPopupWindow* popup, CZynButton* button) override;
    COLORREF GetPopupWindowLinkColor(CZynPopupWindow* popup, BOOL visited) override;
    void DrawActiveTabIndicator(CDC* dc, CZynBaseTabWnd* tabs, CRect rect) override;
    COLORREF GetTabCtrlTextColor(CZynTabCtrl* tabs, BOOL hot, BOOL pressed, BOOL selected, BOOL separator) override;
    COLORREF DrawMenuLabel(CDC* dc, CRect rect) override;
    void DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, COLORREF& text) override;
    COLORREF DrawTaskGroupCaptionBackground(CDC* dc, CRect rect, CZynTaskGroup* group, BOOL hot, BOOL pressed,
                                            BOOL canCollapse) override;
    // In the coloured and dark schemes the answer is TRUE even for an item that is neither
    // highlighted nor checked and so gets no fill.
    BOOL DrawToolBoxItemHighlight(CDC* dc, CRect rect, CZynToolBox* toolbox, CZynToolbarButton* item) override;
    COLORREF GetToolBoxItemTextColor(CZynToolbarButton* item) override;
    COLORREF GetDockingBarBorderColor(BOOL active) override;
    COLORREF GetFrameBorderColor(CWnd* window, BOOL active) override;
    int GetDropArrowGlyph(BOOL flag) override;
    BOOL DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state, int command) override;
    BOOL DrawCalculatorDisplay(CDC* dc, CRect rect, const CString& text, BOOL hasMemory) override;
    void GetCircularGaugeColors(CZynGaugeColors& colors) override;
    COLORREF GetSliderChannelFillColor(BOOL flat) override;
    void DrawSliderTicks(CDC* dc, CZynSliderCtrl* slider, CRect rect, BOOL vertical, BOOL first,
                         BOOL alternateLook) override;
    void DrawSliderMarks(CDC* dc, CZynSliderCtrl* slider, CRect rect, BOOL first, BOOL vertical, BOOL topSide,
                         BOOL alternateLook) override;
    COLORREF GetSliderChannelBorderColor(BOOL flat) override;
    int GetNavButtonImageState(BOOL hot, BOOL pressed, BOOL disabled, BOOL active) override;
    COLORREF GetListItemBackColor(CWnd* list, BOOL selected) override;
    COLORREF GetListItemTextColor(CWnd* list, BOOL selected) override;
    COLORREF GetPrintPreviewPageFrameColor(BOOL selected) override;
    COLORREF GetPropListDisabledTextColor(CZynPropList* list) override;
    COLORREF FillPropListNameCell(CDC* dc, CZynProp* prop, CZynPropList* list, CRect rect, BOOL selected) override;
    COLORREF GetScrollBarButtonColor(BOOL hot, BOOL pressed, BOOL disabled) override;
    COLORREF GetScrollBarBorderColor(BOOL hot) override;
    void DrawScrollBarTrack(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed, BOOL lower,
                            BOOL disabled) override;
    // Asks GetScrollBarBorderColor and GetScrollBarButtonColor for its colours. Both are virtual,
    // so a derived manager can recolour the thumb without drawing it anew.
    void DrawScrollBarThumb(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                            BOOL disabled) override;

    // Ribbon
    COLORREF GetRibbonGround(RibbonPlace place) override;
    COLORREF GetBackstageLineColor() override;
    void DrawRibbonMainButton(CDC* dc, CZynRibbonButton* button) override;
    void DrawRibbonDefaultPanelButtonImage(CDC* dc, CZynRibbonDefaultPanelButton* button, CRect rect) override;
    COLORREF GetCaptionButtonFill(UINT command, BOOL pressed) override;
    void DrawRibbonCategoryBackground(CDC* dc, CZynRibbonCategory* category, CRect rect) override;
    COLORREF DrawRibbonCategoryTab(CDC* dc, CZynRibbonTab* tab, BOOL active) override;
    COLORREF FillRibbonPanelCaption(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    COLORREF DrawRibbonPanelBackground(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    COLORREF GetRibbonPanelTextColor(CZynRibbonPanel* panel = nullptr) override;
    COLORREF DrawRibbonContextCaption(CDC* dc, CZynRibbonContextCaption* caption) override;
    void DrawRibbonPaletteFrame(CDC* dc, CZynRibbonPaletteButton* palette, CRect rect) override;

    // Grid, Gantt chart, code editor
    COLORREF GetGridHyperlinkColor(CZynGridCtrl* grid, CZynGridItem* item) override;
    BOOL UseGridClassicLook() override;
    HBRUSH GetGridCaptionRowBrush(CZynGridCtrl* grid) override;
    COLORREF GetGridGroupByTextColor() override;
    void FillGridRowArea(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    COLORREF FillGridItemSelection(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected, BOOL active,
                                   BOOL sorted) override;
    void FillGridHeaderBackground(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    BOOL DrawGridHeaderItemBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    BOOL DrawGridRowHeaderBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    void FillGridSelectAllBox(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    COLORREF FillGridGroupByArea(CDC* dc, CRect rect) override;
    void DrawGridColumnBox(CDC* dc, CRect rect, CZynGridCtrl* grid) override;
    void DrawGridFocusFrame(CDC* dc, CRect rect, CZynGridCtrl* grid) override;
    COLORREF GetGridLineStyleColor(CZynGridCtrl* grid) override;
    COLORREF DrawGridCaptionRow(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    BOOL FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors) override;
    void GetGanttChartColors(CZynGanttChart* chart, CZynGanttChartColors& colors, COLORREF scheme) override;
    HBRUSH GetEditorBackBrush(CZynEditCtrl* editor) override;
    COLORREF GetEditorTextColor(CZynEditCtrl* editor) override;
    COLORREF GetEditorGutterColor(CZynEditCtrl* editor) override;
    COLORREF GetEditorLineNumberColor(CZynEditCtrl* editor) override;
    COLORREF GetEditorCurrentLineColor(CZynEditCtrl* editor) override;

protected:
    using Base = CZynVisualManager2013;

    COLORREF GetRibbonStatusBarFill(const CZynBaseRibbonElement* element) const override;

    // Static, so it outlives a single manager and is seen by derived ones as well: switching
    // between them keeps the scheme.
    static int m_nScheme;

    // Goes to the border of a thumb under the mouse, not to its face, which comes from
    // GetScrollBarButtonColor or, in "Black", from the window colours.
    COLORREF m_clrScrollBarThumb = NoColor;
    // Paints the track in "Dark Gray" and "Black", and also borders a thumb that is not under the
    // mouse. With the same colour in both places, that border melts into the track.
    COLORREF m_clrScrollBarBack = NoColor;
    CBrush m_brCaptionBar; // the frame's caption, and what of the ribbon continues it
    // While FALSE, DrawRedCloseButton draws nothing and the light box button is left to the base
    // entirely.
    BOOL m_bRedCloseButton = TRUE;

private:
    // Combines the scheme with IsLowColor(), so one call is enough before using the colours for
    // dark dialogs.
    static bool IsDarkGray();
    COLORREF GetQuietGround() const;
    // Returns false without touching the device context when red does not apply. The caller then
    // has to draw the button itself.
    bool DrawRedCloseButton(CDC* dc, const CRect& rect, bool hot, bool pressed);
    bool HasOwnLook(const CZynGridCtrl* grid) const;
    static COLORREF ShadeColor(COLORREF color, BOOL strong);
    void SetupColorful();
    void SetupDarkGray();
    void SetupBlack();
};
