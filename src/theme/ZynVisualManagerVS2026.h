/*
 * Dresses one manager class in many colour pairs, chosen by a static index that its instances
 * share. SetAccentIndex stores the index and picks the dark or light scheme to match; at the next
 * setup SetupSchemeColors lets the base class work with the pair's accent, then derives further
 * colours from the background. The choice must therefore come before the setup, and drawing after
 * it. Toolbar and tab buttons have colours of their own, which WithButtonColors lends to drawing
 * code that knows just the highlight colours.
 */
#pragma once
// A flat look whose colours all come from a pair: a background and an accent. Whether it is light or dark follows from
// the background. Buttons, menu items and check boxes have round corners.

#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/NoColor.h"
#include "theme/ZynVisualManager2022.h"

// Derives from CZynVisualManager2022, which is a different class from CZynVisualManagerVS2022 in
// spite of the similar name.
class CZynVisualManagerVS2026 : public CZynVisualManager2022
{
    DECLARE_DYNCREATE(CZynVisualManagerVS2026)

public:
    // Indices into the table of pairs. The two named ones are treated apart during the colour
    // setup. CustomPair lies one past the last row, so a pair added at the end moves it: with 13
    // pairs it is theme 43 + 13 = 56, with 14 it would be 57.
    enum { DarkAccent = 1, SpicyRedAccent = 6, AccentCount = 13, CustomPair = AccentCount };

    explicit CZynVisualManagerVS2026(BOOL temporary = FALSE);

    // Takes effect when the theme is installed the next time.
    static void SetAccentIndex(int index);
    // Returns what was last stored, which need not be the index of a pair.
    static int GetAccentIndex() { return m_nAccentIndex; }
    // None when the index has no pair, so callers have to test for that before they calculate with
    // the result.
    static COLORREF GetBackgroundColor();
    // Worked out anew at each call, so with CustomPair the answer can change as soon as
    // m_clrCustomBackground does.
    static BOOL IsDarkBackground();

    // An application may set these before it chooses CustomPair.
    static inline COLORREF m_clrCustomBackground = RGB(255, 255, 255);
    // Read during SetupSchemeColors, so a new value shows after the next setup. An accent colour
    // that the application chose elsewhere still goes before it.
    static inline COLORREF m_clrCustomAccent = RGB(255, 0, 0);

    void UpdateBarColors() override;
    void SetupSchemeColors() override;
    // Follows the pair's background and not the stored scheme; SetAccentIndex is what keeps the
    // two in step.
    BOOL IsDarkTheme() override;
    // Returns the colour that the last setup settled on, be it the pair's or the application's.
    // Low-colour displays get the base's answer.
    COLORREF GetAccentColor() override;
    BOOL IsSystemAccentColorUsed() override;
    BOOL UseLargeCaptionFont() override { return FALSE; }
    int GetCaptionButtonGlyphStyle(int state, BOOL, BOOL enabled) override
    {
        // TRUE replaces the caller's second argument, so here the glyph depends on state and
        // enabled alone.
        return Base::GetCaptionButtonGlyphStyle(state, TRUE, enabled);
    }

    // Frames and bars
    void DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip, BOOL nonClient) override;
    BOOL DrawMdiClientBackground(CDC* dc, CWnd* client, CRect rect) override;
    void DrawSeparator(CDC* dc, CZynBaseControlBar* bar, CRect rect, BOOL horizontal) override;
    void DrawBarGripper(CDC* dc, CRect rect, BOOL horizontal, CZynBaseControlBar* bar) override;
    COLORREF DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect, CRect buttons) override;
    void DrawBarCaptionText(CDC* dc, CZynBaseControlBar* bar, BOOL active, const CString& text, CRect rect) override;
    void DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL active, BOOL horizontal, BOOL maximized,
                              BOOL disabled, int glyph) override;
    COLORREF DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active) override;
    void DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border) override;
    COLORREF GetMiniFrameBorderColor(CZynMiniFrameWnd* frame, BOOL active) override;
    COLORREF GetDockingBarBorderColor(BOOL active) override;
    BOOL IsBarCaptionFilled() override;
    int GetMaximizeButtonGlyph(BOOL maximized) override;
    BOOL IsShortcutToolbarFlat() override { return TRUE; }
    BOOL MarkActiveTabWithLine(CZynBaseTabWnd* tabs) override;
    int GetSmartDockingStyle() override;
    COLORREF GetDockingSplitterColor(CZynSlider* slider) override;
    void DrawSplitterBorder(CDC* dc, CZynSplitterWnd* splitter, CRect rect) override;
    void FillSplitterBar(CDC* dc, CZynSplitterWnd* splitter, CRect rect) override;
    void DrawSplitterBar(CDC* dc, CZynSplitterWnd* splitter, CRect rect) override;
    COLORREF GetAutoHideButtonTextColor(CZynAutoHideButton* button) override;

    void DrawCaptionBarButton(CDC* dc, CZynCaptionBar* bar, CRect rect, COLORREF color, BOOL flat) override;
    void DrawCaptionBarMessageArea(CDC* dc, CZynCaptionBar* bar, CRect rect) override;
    COLORREF DrawCaptionBarMessageButton(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed, BOOL hot,
                                         BOOL disabled, BOOL dropDown, BOOL spare) override;
    void DrawMenuBarSystemButton(CDC* dc, CRect rect, UINT command, UINT state, BOOL hot) override;
    void DrawShortcutBarCaption(CDC* dc, CRect rect, COLORREF& text) override;
    COLORREF DrawShortcutBarPageButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, BOOL onCaption) override;
    void DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, COLORREF& text) override;
    void DrawShortcutBarScrollButtonBorder(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed) override;

    CSize GetToolbarButtonMargin(CZynBaseToolBar* toolbar) override;
    BOOL UseModernCustomizeButton(CZynBaseToolBar* toolbar) override;
    BOOL HighlightFocusedViewBorder() override { return TRUE; }
    COLORREF GetViewBorderColor(CWnd* window) override;
    COLORREF GetViewBorderColor2(CWnd* window) override;

    // Menus, buttons, tabs
    void DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs) override;
    COLORREF GetTabFrameColor(CZynBaseTabWnd* tabs) override;
    // The rectangle is passed by reference, so a change made to it here reaches the caller.
    void DrawTabButtonBorder(CDC* dc, CRect& rect, CZynButton* button, UINT state, CZynBaseTabWnd* tabs) override;
    void DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs) override;
    COLORREF GetTabSeparatorColor(CZynBaseTabWnd* tabs, BOOL active) override;
    void DrawTabButton(CDC* dc, CRect rect, CZynButton* button, CZynBaseTabWnd* tabs) override;
    int GetTabCloseButtonStyle(CZynBaseTabWnd* tabs) override;
    void DrawGlyphButton(CDC* dc, CRect rect, CWnd* window, int glyph, BOOL highlighted, BOOL pressed,
                         BOOL spare) override;
    void DrawActiveTabIndicator(CDC* dc, CZynBaseTabWnd* tabs, CRect rect) override;

    // Controls
    BOOL DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text) override;
    BOOL UseDefaultSeparatorLook(CWnd* control) override;
    CSize GetCheckBoxSize() override;
    COLORREF GetCheckBoxFillColor(BOOL hot, int state, BOOL enabled, BOOL pressed) override;
    COLORREF GetCheckBoxBorderColor(BOOL hot, int state, BOOL enabled, BOOL pressed) override;
    int GetCheckGlyphVariant(BOOL hot, int state, BOOL enabled, BOOL pressed) override;
    COLORREF GetRadioDotColor(BOOL hot, BOOL enabled, BOOL pressed) override;
    BOOL DrawCalculatorDisplay(CDC* dc, CRect rect, const CString& text, BOOL hasMemory) override;
    BOOL DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state, int command) override;
    void GetCalendarColors(CWnd* calendar, CZynCalendarColors& colors) override;
    void GetSliderThumbColors(CZynSliderCtrl* slider, BOOL hot, BOOL pressed, COLORREF& fill,
                              COLORREF& border) override;
    int DrawSpinButtonHighlight(CDC* dc, CRect half, BOOL pressed, BOOL first, CWnd* window) override;
    BOOL DrawEditBrowseButton(CDC* dc, CRect rect, CZynEdit* edit, int state) override;
    BOOL DrawToolBoxItemHighlight(CDC* dc, CRect rect, CZynToolBox* toolbox, CZynToolbarButton* item) override;
    COLORREF DrawMarkerStrip(CDC* dc, CWnd* window, CRect rect) override;
    COLORREF GetVisualContainerBackColor(void* owner) override;
    COLORREF GetScrollBarButtonColor(BOOL hot, BOOL pressed, BOOL disabled) override;
    COLORREF GetScrollThumbColor(BOOL hot, BOOL pressed) override;

    // Ribbon
    COLORREF FillRibbonButton(CDC* dc, CZynRibbonButton* button) override;
    void DrawRibbonButtonBorder(CDC* dc, CZynRibbonButton* button) override;
    void DrawRibbonPaletteIcon(CDC* dc, CZynRibbonPaletteIcon* icon) override;
    void DrawRibbonDefaultPanelButton(CDC* dc, CZynRibbonDefaultPanelButton* button) override;
    COLORREF DrawRibbonContextCaption(CDC* dc, CZynRibbonContextCaption* caption) override;
    // The const belongs to the signature: without it this would no longer override the base's
    // method, and the compiler would reject it.
    COLORREF GetRibbonEditBorderColor(BOOL disabled) const override;
    COLORREF GetRibbonEditBackColor(CZynRibbonEditCtrl* edit, BOOL hot, BOOL focused, BOOL disabled) override;
    // Default arguments follow the static type of the pointer used for the call, not the object,
    // so this one should stay in step with the base's.
    COLORREF GetRibbonMdiTabBorderColor(CZynRibbonCaptionMDITab* tab = nullptr) override;
    COLORREF GetRibbonMdiTabColor(CZynRibbonCaptionMDITab* tab) override;

    // Grid, Gantt chart, gauges, code editor
    BOOL FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors) override;
    COLORREF FillGridGroupByArea(CDC* dc, CRect rect) override;
    COLORREF FillGridGroupByItem(CDC* dc, CRect rect) override;
    COLORREF GetGridGroupByTextColor() override;
    void DrawGridColumnBox(CDC* dc, CRect rect, CZynGridCtrl* grid) override;
    HBRUSH GetGridCaptionRowBrush(CZynGridCtrl* grid) override;
    void DrawGridSelectAllMark(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected) override;
    void DrawGridFilterButton(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL hot, BOOL pressed) override;
    void DrawGridItemFrame(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    COLORREF GetGridViewBorderColor(CZynGridView* view, BOOL active) override;
    void GetGanttChartColors(CZynGanttChart* chart, CZynGanttChartColors& colors, COLORREF scheme) override;
    COLORREF GetGanttScrollAreaColor() override;
    COLORREF GetGanttScrollAreaLineColor() override;
    void GetCircularGaugeColors(CZynGaugeColors& colors) override;
    void GetLinearGaugeColors(CZynLinearGaugeColors& colors) override;
    void GetIndicatorColors(CZynNumericIndicatorColors& colors, BOOL digital) override;
    COLORREF GetEditorBackColor(CZynEditCtrl* editor) override;
    COLORREF GetEditorGutterColor(CZynEditCtrl* editor) override;
    COLORREF GetEditorLineNumberColor(CZynEditCtrl* editor) override;
    BOOL GetToolTipParams(CZynToolTipParams& params, int kind) override;

protected:
    using Base = CZynVisualManager2022;

private:
    // Lets drawing code that reads the highlight colours paint with the button colours. It swaps
    // the three members, calls draw and puts the old values back. If m_clrHighlight is A and
    // m_clrButtonHot is B, draw sees B, and after the return the member is A again, even if draw
    // throws.
    template <class Draw>
    auto WithButtonColors(Draw draw) // in place of the highlight colours
    {
        // Before the setup, and in high contrast, the members are replaced by their own values, so
        // draw sees the usual highlight colours. The hot colour is tested for all three, so a
        // setup that assigns it must assign the pressed and checked ones too.
        const bool own = m_clrButtonHot != NoColor && !SystemInfo().IsHighContrastMode();
        // The scopes need names: unnamed objects would restore the old values before draw is
        // called.
        CZynValueScope<COLORREF> hot(m_clrHighlight, own ? m_clrButtonHot : m_clrHighlight);
        CZynValueScope<COLORREF> pressed(m_clrHighlightDn, own ? m_clrButtonPressed : m_clrHighlightDn);
        CZynValueScope<COLORREF> checked(m_clrHighlightChecked, own ? m_clrButtonChecked : m_clrHighlightChecked);
        // Draw runs while the scopes are alive. It has to finish its painting in this call, since
        // a callback kept for later would find the old colours again.
        return draw();
    }
    // Private here, yet a virtual call through the base class still reaches it.
    COLORREF GetRibbonStatusBarFill(const CZynBaseRibbonElement* element) const override;
    bool IsColorful() const;
    static bool HasChosenAccent(); // by the application
    COLORREF GetGaugeLineColor();
    COLORREF GetGaugeFrameColor();
    // Called by SetupSchemeColors after the base's setup. Like its dark counterpart it must assign
    // the active caption colour, both caption text colours, m_clrToolbarDark, m_clrBarBorderBlue,
    // m_clrTabLineActive and the pressed and checked button colours, because the common part
    // copies them afterwards. One left out would keep the value from the base or from an earlier
    // pair.
    void SetupLightColors(COLORREF background);
    void SetupDarkColors(COLORREF background);

    // Static because it is set before the manager that will use it exists; it stays when that
    // manager is replaced.
    static int m_nAccentIndex;

    // Buttons on the frame's toolbars, of tabs and the like; elsewhere they wear the highlight colours.
    COLORREF m_clrButtonHot = NoColor;
    // Also copied to m_clrShortcutBarFrame at the end of the setup.
    COLORREF m_clrButtonPressed = NoColor;
    // Also the source of m_clrActiveGround. The Dark pair takes it from m_clrHighlightChecked, the
    // others from a shade of their background.
    COLORREF m_clrButtonChecked = NoColor;
    // Equal to the toolbar colour on light backgrounds, so there the border is what sets a push
    // button off. On dark ones it is lighter than the toolbar.
    COLORREF m_clrPushButtonFace = NoColor;
    // The same as m_clrBarBorderBlue on light backgrounds. The Dark pair has a fixed grey, and the
    // other dark ones lighten m_clrBarBorderBlue by 0.5.
    COLORREF m_clrPushButtonBorder = NoColor;
};
