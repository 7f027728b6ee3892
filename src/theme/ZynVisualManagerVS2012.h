/*
 * Declares a theme whose settings are static and whose palette belongs to the object. One choice
 * of scheme and accent therefore serves every instance, while each instance works out its own
 * colours and brushes from it. The setters change the static part and have the installed theme run
 * SetupColors again, after which the colour getters answer from the refreshed fields. A derived
 * theme can step in at the virtual methods added here, above all SetupSchemeColors, and leave the
 * remaining steps of SetupColors to this class.
 */
#pragma once
// The flat look: plain fills in few colours, which come from a colour scheme and an accent colour. Both are shared by
// all themes that derive from it and take effect at once.

#include "drawing/NoColor.h"
#include "drawing/ZynGlyphImages.h"
#include "theme/ZynVisualManagerVS2010.h"

// The object owns its CBrush members and frees them when it is destroyed, so no handle taken from
// it may outlive it. The colour fields added here mean nothing until SetupColors has run in full
// colour; in low colour it returns early, and they keep what they held before.
class CZynVisualManagerVS2012 : public CZynVisualManagerVS2010
{
    // Run-time creation calls the constructor without arguments, so its parameter must keep a
    // default value.
    DECLARE_DYNCREATE(CZynVisualManagerVS2012)

public:
    // The numbers serve as row indexes in UpdateBarColors and as the distance from the first
    // registered theme number, so they cannot be reordered on their own.
    enum ColorScheme { Light = 0, Dark = 1, Blue = 2 };
    // Both special values lie outside the accent table, -1 just below it and INT_MAX far above, so
    // neither can be mistaken for an entry.
    enum : int { SystemAccent = -1, CustomAccent = INT_MAX }; // the others count from 0
    // Single bits, made to be combined in m_nCustomCaptionWindows: 1 + 4 = 5 picks frame and
    // dialog windows and leaves child frames out.
    enum WindowKinds { FrameWindows = 1, ChildFrames = 2, DialogWindows = 4 };

    // Reads the static settings and builds the palette at once, so settings made beforehand need
    // no further call. The temporary flag goes to the base class unchanged.
    explicit CZynVisualManagerVS2012(BOOL temporary = FALSE);
    ~CZynVisualManagerVS2012() override;

    // Dialogs are repainted before it returns, while frames are only marked for repainting, so
    // several changes in a row do not make the frames flicker through each of them.
    static void SetColorScheme(int scheme);
    // Tells the scheme in use, not the chosen one; the two can differ while a derived theme has
    // put in its own.
    static int GetColorScheme() { return m_nColorScheme; }
    // Pass SystemAccent to follow the system's accent colour. For a free colour call
    // SetCustomAccentColor, which marks the index as CustomAccent itself.
    static void SetAccentColorIndex(int index);
    // Returns INT_MAX after a custom colour and -1 for the system's, so the result is no table
    // index without a check.
    static int GetAccentColorIndex() { return m_nAccentColorIndex; }
    // Very dark and very light colours can be brought into the range where everything stays visible.
    static void SetCustomAccentColor(COLORREF color, BOOL adjustLightness);
    // Serves m_nStatusBarColorIndex as well, so status bar and accent share one table, and -1
    // gives the system's accent for either.
    static COLORREF GetAccentPaletteColor(int index);

    // An application may set these before it installs the theme; -1: none.
    static inline COLORREF m_clrCaptionActiveCustom = NoColor;
    static inline COLORREF m_clrCaptionInactiveCustom = NoColor;
    static inline COLORREF m_clrCaptionTextActiveCustom = NoColor;
    static inline COLORREF m_clrCaptionTextInactiveCustom = NoColor;
    static inline int m_nCustomCaptionWindows = 0; // WindowKinds that wear them
    // Once set, this index wins over m_clrStatusBarColor: the next constructor overwrites that
    // colour with the table entry. An index assigned while a theme is installed waits until
    // another one is constructed.
    static inline int m_nStatusBarColorIndex = INT_MAX;
    // After changing it under an installed theme, call RefreshStatusBar, which renews the brush
    // and repaints. A plain assignment does neither.
    static inline COLORREF m_clrStatusBarColor = NoColor; // -1: the accent colour
    // A wish, not the last word: UseThemedIcons also demands more than 8 bits per pixel and no
    // high contrast.
    static inline BOOL m_bThemedIcons = FALSE;
    static inline BOOL m_bDockingSplitterAccent = FALSE;

    // What derived themes change
    virtual void SetupSchemeColors();
    // Meant for a change of the status bar's colour alone, where a full SetupColors is not needed.
    // It renews one brush and leaves the rest of the palette as it is.
    virtual void RefreshStatusBar();
    // SetupColors asks for this after SetupSchemeColors and before it renews its brushes. An
    // override can rely on the scheme's colours at that moment, but not on the brushes.
    virtual COLORREF GetStatusBarBackColor();
    // IsFrameLinkedToStatusBar builds on this answer: with FALSE here the frame stays linked to
    // the bar whatever the accent.
    virtual BOOL IsStatusBarColored();
    virtual BOOL IsFrameBarRowTinted() { return FALSE; } // the ribbon's tab row continues the frame's caption
    virtual COLORREF GetDockingSplitterColor(CZynSlider* slider);
    virtual COLORREF GetTabStripColor(CZynBaseTabWnd* tabs);
    virtual COLORREF GetTabTextColor(CZynBaseTabWnd* tabs, BOOL active, BOOL focused, int index);
    virtual COLORREF GetCaptionBackColor(CWnd* window, BOOL active);
    virtual COLORREF GetFrameBackColor(); // of the frame's other sides
    virtual void DrawFrameCaption(CDC* dc, CWnd* window, CRect rect, BOOL active);
    virtual void DrawCaptionTitle(CDC* dc, CWnd* window, CRect rect, const CString& title, BOOL active);
    virtual void DrawCaptionSysButton(CDC* dc, CWnd* window, CZynCaptionButton* button, BOOL active);
    virtual int GetCaptionButtonGlyphStyle(int state, BOOL active, BOOL enabled);
    virtual COLORREF GetCaptionButtonFill(UINT command, BOOL pressed); // hot or pressed
    virtual void DrawFrameStatusBarArea(CDC* dc, CWnd* frame, CRect rect, BOOL active);
    virtual COLORREF GetFrameBorderColor(CWnd* window, BOOL active);
    virtual COLORREF GetControlBorderColor(CWnd* control);
    virtual COLORREF GetSliderThumbDefaultColor(CZynSliderCtrl* slider);
    // Hands both colours back through references, so a single override keeps the thumb's fill and
    // border in step.
    virtual void GetSliderThumbColors(CZynSliderCtrl* slider, BOOL hot, BOOL pressed, COLORREF& fill, COLORREF& border);
    virtual COLORREF DrawTaskGroupCaptionBackground(CDC* dc, CRect rect, CZynTaskGroup* group, BOOL hot, BOOL pressed,
                                                    BOOL canCollapse);
    virtual COLORREF GetProgressBarBackColor();
    // Worked out on each call from the shared accent. SetupSchemeColors stores the same result in
    // m_clrActiveGroundText, except in Blue, where the active ground is not the accent.
    COLORREF GetHighlightTextOnAccent() const { return GetTextOnStrong(m_clrAccentColor); }
    // Static, since it needs nothing but the ground; it can be asked about any filled area and not
    // just about the accent.
    static COLORREF GetTextOnStrong(COLORREF ground); // white as long as it can be read

    // Can run repeatedly, because it frees the brushes and pens it replaces. An override that
    // calls this version first finds colours and brushes ready, but a colour it changes afterwards
    // does not reach the brush already made from it; that brush has to be renewed as well.
    void SetupColors() override;
    // Writes to the shared CZynSystemInfo and not to this object, so the values outlast the theme
    // until something else sets them.
    void UpdateBarColors() override;
    // Goes by the scheme even in low colour, where IsDarkCaption asks the base class instead. The
    // selection colours and several getters call it virtually, so an override changes them too.
    BOOL IsDarkTheme() override { return m_nColorScheme == Dark; }
    BOOL IsDarkCaption() override;
    BOOL IsSystemLookFor(int kind) override;
    BOOL IsDwmCompositionUsed() override { return FALSE; }
    BOOL IsOwnerDrawnFrame() override;
    // Calls the virtual method, so a derived theme that changes IsOwnerDrawnFrame changes this
    // answer as well and the two cannot drift apart.
    BOOL DrawsFrameNcArea() override { return IsOwnerDrawnFrame(); }
    BOOL UseThemedIcons() override;
    BOOL IsFrameLinkedToStatusBar() override;
    // Goes by the index alone. It is true in full colour even if the system reported no accent and
    // a fallback colour is in use.
    BOOL IsSystemAccentColorUsed() override;
    // The toolbar has no name because the answer is the same for all of them.
    BOOL HasToolbarRoundedCorners(CZynToolBar*) override { return FALSE; }

    // Frames
    CSize GetFrameBorderSize() override;
    int GetWindowCornerPreference(CWnd*) override { return 1; }
    BOOL GetFrameWindowRegion(CWnd* frame, int width, int height) override;
    BOOL IsWindowSkinned(CWnd* window) override;
    BOOL DrawFrameNcArea(CWnd* window, CRect update) override;
    COLORREF GetFrameAccentBorderColor(BOOL active) override;
    COLORREF GetMainInstructionColor(CWnd* dialog) override;
    COLORREF GetMenuButtonBorderColor(CZynToolbarMenuButton* button, int state) override;
    COLORREF GetSplitterBoxBorderColor(CZynSplitterWnd* splitter) override;
    void FillHighlightArea(CDC* dc, CRect rect, CBrush* brush, CObject* element) override;
    int DrawFrameSysButton(CDC* dc, CWnd* frame, CZynCaptionButton* button, UINT command) override;
    void DrawCaptionButtonGlyph(CDC* dc, CZynCaptionButton* button, int glyph, BOOL active, BOOL disabled,
                                CPoint topLeft) override;
    HBRUSH GetDialogBackBrush(CWnd* dialog) override;
    COLORREF GetDialogTextColor(CWnd* dialog) override;
    void FillPropertySheetBackground(CDC* dc, CWnd* sheet, CRect rect) override;
    void DrawDialogDecoration(CDC* dc, CWnd* dialog, CRect rect) override;
    COLORREF GetDialogIconColor() override;

    // Bars
    void DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip, BOOL nonClient) override;
    // A default argument is taken from the type used in the call, not from the override that runs,
    // so keep this one equal to the default in the base class.
    void FillFrameBackground(CDC* dc, CRect rect, CWnd* window = nullptr) override;
    void DrawStaticFrame(CDC* dc, CWnd* window, CRect rect, BOOL hot) override;
    void DrawBarGripper(CDC* dc, CRect rect, BOOL horizontal, CZynBaseControlBar* bar) override;
    void DrawSeparator(CDC* dc, CZynBaseControlBar* bar, CRect rect, BOOL horizontal) override;
    // The outline is returned by value, so the caller may shift or extend the points freely.
    std::vector<CPoint> CreateAutoHideButtonOutline(CRect rect, DWORD side) override;
    COLORREF DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect, CRect buttons) override;
    void DrawBarCaptionText(CDC* dc, CZynBaseControlBar* bar, BOOL active, const CString& text, CRect rect) override;
    void DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL active, BOOL horizontal, BOOL maximized,
                              BOOL disabled, int glyph) override;
    int GetCloseButtonGlyph() override;
    int GetBarCaptionExtraHeight() override { return 3; }
    COLORREF GetDockingBarBorderColor(BOOL active) override;
    void DrawStatusBarPaneBorder(CDC* dc, CZynStatusBar* bar, CRect rect, int pane, UINT style) override;
    COLORREF GetStatusBarPaneTextColor(CZynStatusBar* bar, const CZynStatusPaneRecord* pane) override;
    void DrawStatusBarSizeBox(CDC* dc, CZynStatusBar* bar, CRect rect) override;
    void DrawDockingSplitter(CDC* dc, CZynSlider* slider, CRect rect, BOOL borderLine) override;
    COLORREF DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active) override;
    void DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border) override;
    COLORREF DrawCustomizeSelectionFrame(CDC* dc, CRect rect, BOOL selected) override;
    void DrawAutoHideButtonBorder(CDC* dc, CRect rect, CRect widths, CZynAutoHideButton* button) override;
    COLORREF GetAutoHideButtonTextColor(CZynAutoHideButton* button) override;
    BOOL DrawMdiClientBackground(CDC* dc, CWnd* client, CRect rect) override;
    void GetSmartDockingColors(COLORREF& face, COLORREF& border) override;

    // Menus, toolbar buttons, combo and edit boxes
    void DrawPopupMenuBorder(CDC* dc, CRect rect, CZynPopupMenu* menu) override;
    void DrawMenuTearOffBar(CDC* dc, CRect rect, BOOL active) override;
    void DrawEmbeddedPaletteBorder(CDC* dc, CRect rect) override;
    CSize GetButtonExtraPadding() override { return CSize(0, 0); }
    int GetShowAllButtonHeight() override;
    COLORREF DrawMenuLabel(CDC* dc, CRect rect) override;
    void DrawMenuScrollButton(CDC* dc, CRect rect, BOOL down, BOOL highlighted, BOOL pressed, BOOL animated) override;
    // The text colour is passed by reference, which lets the method choose it to suit the
    // highlight it paints.
    void DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text) override;
    COLORREF GetHighlightedMenuTextColor(CZynToolbarMenuButton* button) override;
    COLORREF GetMenuItemTextColor(CZynToolbarMenuButton* button, BOOL highlighted, BOOL disabled) override;
    void DrawMenuCheckMark(CDC* dc, CZynToolbarMenuButton* button, CRect rect, BOOL highlighted, BOOL radio) override;
    void DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawCheckedImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawMenuImageBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    COLORREF GetToolbarButtonTextColor(CZynToolbarButton* button, int state) override;
    int GetToolbarImageEffect(CZynToolbarButton* button, BOOL hot) override;
    int GetPushButtonImageEffect(CZynButton* button, BOOL hot, BOOL pressed, BOOL disabled) override;
    BOOL GetMenuButtonArrowStyle(CZynToolbarMenuButton* button, BOOL highlighted, BOOL pressed, BOOL flag) override;
    void DrawMenuButtonDropArrow(CDC* dc, CRect rect, BOOL highlighted) override;
    int GetCollapseArrowGlyph() override { return CZynGlyphImages::ChevronLeft; }
    int GetExpandArrowGlyph() override;
    BOOL IsMenuBarTextUpperCase() override { return TRUE; }
    void DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                             CZynToolbarComboBoxButton* button) override;
    void DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                         CZynToolbarComboBoxButton* button) override;
    void DrawEditBoxFrame(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                          CZynToolbarComboBoxButton* button) override;
    void DrawToolbarEditBorder(CDC* dc, CRect rect, BOOL disabled, BOOL hot, CZynToolbarEditBoxButton* button) override;
    COLORREF GetComboTextColor(CZynToolbarComboBoxButton* button, BOOL disabled, BOOL hot, BOOL dropped) override;
    // Gives three answers that must fit together: the text colour, the colour directly behind the
    // characters and the brush for the rest of the control. If brush and back colour differ, the
    // text stands in visible boxes.
    HBRUSH GetEditCtlColors(CWnd* control, COLORREF& text, COLORREF& back) override;
    BOOL UseToolbarControlColors() override { return TRUE; }

    // Theme colours
    COLORREF GetAccentColor() override;
    COLORREF GetAccentColorForBackground(COLORREF background) override;
    COLORREF GetControlAccentColor(CWnd* control) override;
    COLORREF GetBarFaceColor() override;
    COLORREF GetDisabledTextColor() override;
    // In full colour this is the same value as GetDisabledTextColor. The two can differ in low
    // colour, where the base class has a method for each.
    COLORREF GetToolbarDisabledTextColor() override;
    COLORREF GetPromptTextColor() override;
    // In low colour it takes the shared m_clrBarWindow directly, unlike the getters around it,
    // which call their base versions.
    COLORREF GetWindowBackColor() override;
    // In full colour windows use the bars' text colour and not the system's window text, since
    // their ground comes from the scheme as well and may be dark.
    COLORREF GetWindowTextColor() override;
    // Shares m_clrAccentText with GetLinkColor, so headings and links have one colour in full
    // colour.
    COLORREF GetHeadingTextColor() override;
    COLORREF GetLinkColor() override;

    // Tabs, caption bar, shortcut bar
    void DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs) override;
    void DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs) override;
    void DrawTabContent(CDC* dc, CRect rect, int index, BOOL active, CZynBaseTabWnd* tabs, COLORREF text) override;
    void DrawTabFrame(CDC* dc, CZynBaseTabWnd* tabs, CRect rect, COLORREF frame, CPen& pen) override;
    void DrawTabButton(CDC* dc, CRect rect, CZynButton* button, CZynBaseTabWnd* tabs) override;
    // As in DrawHeaderItemBorder, the rectangle is passed by reference. A caller that needs the
    // original afterwards has to keep a copy.
    void DrawTabButtonBorder(CDC* dc, CRect& rect, CZynButton* button, UINT state, CZynBaseTabWnd* tabs) override;
    void DrawGlyphButton(CDC* dc, CRect rect, CWnd* window, int glyph, BOOL highlighted, BOOL pressed,
                         BOOL spare) override;
    void DrawActiveTabIndicator(CDC* dc, CZynBaseTabWnd* tabs, CRect rect) override;
    COLORREF GetTabSeparatorColor(CZynBaseTabWnd* tabs, BOOL active) override;
    COLORREF GetTabFrameColor(CZynBaseTabWnd* tabs) override;
    int GetTabIconEffect(CZynBaseTabWnd* tabs, int index) override;
    int GetTabsAreaHorzMargin(CZynBaseTabWnd*) override { return 0; }
    void DrawTabStripBorder(CDC* dc, CZynBaseTabWnd* tabs, BOOL vertical, CRect rect, CBrush* brush,
                            CPen* pen) override;
    void DrawTabActiveMarker(CDC* dc, CZynBaseTabWnd* tabs, int shape, CRect rect, int index, BOOL hot,
                             BOOL active) override;
    // Six colours and two brush pointers, all passed by reference. Only their order tells the
    // COLORREF arguments apart, so a swapped pair compiles without complaint.
    void GetTabColors(CZynBaseTabWnd* tabs, COLORREF& shadow, COLORREF& text, COLORREF& highlight, COLORREF& face,
                      COLORREF& darkShadow, COLORREF& light, CBrush*& faceBrush, CBrush*& darkBrush) override;
    BOOL FillTabAreaWithTabColor(CDC* dc, CRect rect, CZynBaseTabWnd* tabs) override;
    BOOL UseTabOwnColor(CZynBaseTabWnd* tabs, int index) override;
    int GetTabsExtraHeight(CZynBaseTabWnd*) override { return 0; }
    COLORREF GetTabDialogBackColor(CZynBaseTabWnd* tabs) override;
    BOOL RedrawTabsOnActivate() override { return TRUE; }
    COLORREF GetCaptionBarTextColor(CZynCaptionBar* bar) override;
    void DrawCaptionBarMessageArea(CDC* dc, CZynCaptionBar* bar, CRect rect) override;
    void DrawCaptionBarButton(CDC* dc, CZynCaptionBar* bar, CRect rect, COLORREF color, BOOL flat) override;
    COLORREF DrawCaptionBarMessageButton(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed, BOOL hot,
                                         BOOL disabled, BOOL dropDown, BOOL spare) override;
    void DrawCaptionBarMessageButtonBorder(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed, BOOL hot,
                                           BOOL disabled, BOOL dropDown, BOOL spare) override;
    void DrawShortcutBarFrame(CDC* dc, CRect rect) override;
    void DrawShortcutBarCaption(CDC* dc, CRect rect, COLORREF& text) override;
    void DrawShortcutBarSeparatorLine(CDC* dc, CRect rect) override;
    COLORREF DrawShortcutBarPageButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, BOOL onCaption) override;
    void DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, COLORREF& text) override;
    void DrawShortcutBarScrollButtonBorder(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed) override;
    // This answer and the three for the ribbon below are constant, so they hold in every scheme
    // and in low colour too.
    BOOL IsShortcutPaneFlat() override { return TRUE; }
    BOOL IsRibbonFlat() override { return TRUE; }
    BOOL IsRibbonMainPanelFlat() override { return TRUE; }
    BOOL IsRibbonButtonFlat() override { return TRUE; }

    // Controls
    CSize GetCheckBoxSize() override;
    int DrawThemedCheckBox(CDC* dc, CRect rect, BOOL hot, int state, BOOL enabled, BOOL pressed) override;
    int DrawThemedRadioButton(CDC* dc, CRect rect, BOOL hot, BOOL checked, BOOL enabled, BOOL pressed) override;
    void DrawRadioButton(CDC* dc, CRect rect, BOOL checked, BOOL hot, BOOL pressed, BOOL enabled) override;
    int DrawThemedProgressBar(CDC* dc, CRect rect, CRect filled, BOOL infinite, BOOL vertical, int position,
                              int minimum, int maximum) override;
    void DrawProgressBarBack(CDC* dc, CZynProgressCtrl* progress, CRect rect, CRect filled) override;
    void DrawProgressBarChunk(CDC* dc, CZynProgressCtrl* progress, CRect chunk, BOOL vertical) override;
    COLORREF GetProgressStateColor(int state) override;
    BOOL DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text) override;
    BOOL UseClassicButtonLook() override { return !IsDarkTheme(); } // white shadows of texts
    int GetGlyphStateForButton(CZynButton* button, BOOL checked, BOOL pushed, BOOL pressed, BOOL focused) override;
    COLORREF GetLinkButtonColor(CWnd* button, BOOL visited, BOOL hot) override;
    COLORREF GetUrlLinkColor(CWnd* button, BOOL visited) override;
    HBRUSH GetEditBackBrush(CWnd* edit) override;
    COLORREF GetEditTextColor(CWnd* edit) override;
    void GetEditPromptAndLinkColors(COLORREF& prompt, COLORREF& link) override;
    void GetControlBorderColors(CWnd* window, COLORREF& outer, COLORREF& second, COLORREF& inner) override;
    COLORREF GetViewBackColor(CWnd* window) override;
    void GetCalendarColors(CWnd* calendar, CZynCalendarColors& colors) override;
    void GetDateTimeListColors(CDC* dc, CRect rect, CZynDateTimeList* list, COLORREF& text, COLORREF& link,
                               COLORREF& hotLink) override;
    COLORREF DrawDateTimeListItem(CDC* dc, CRect rect, CZynDateTimeList* list, int state) override;
    void DrawDateTimeDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot, CWnd* control) override;
    void DrawTabCtrlTab(CDC* dc, CZynTabCtrl* tabs, CRect rect, int index, BOOL selected, BOOL pressed, BOOL hot,
                        BOOL separatorOnly) override;
    COLORREF GetTabCtrlBackColor(CZynTabCtrl* tabs) override;
    COLORREF GetTabCtrlTextColor(CZynTabCtrl* tabs, BOOL hot, BOOL pressed, BOOL selected, BOOL separator) override;
    COLORREF GetFindHighlightColor(BOOL background) override;
    void DrawSpinButtonBackground(CDC* dc, CRect half, BOOL first, BOOL disabled, CWnd* window) override;
    int DrawSpinButtonHighlight(CDC* dc, CRect half, BOOL pressed, BOOL first, CWnd* window) override;
    COLORREF GetSliderThumbFillColor(CZynSliderCtrl* slider, BOOL hot, BOOL pressed, BOOL disabled) override;
    COLORREF GetSliderOutlineColor(CZynSliderCtrl* slider, BOOL hot, BOOL pressed, BOOL disabled) override;
    COLORREF GetSliderSelectionColor(CZynSliderCtrl* slider, BOOL disabled) override;
    void DrawSliderChannel(CDC* dc, CZynSliderCtrl* slider, BOOL vertical, CRect rect, BOOL flat) override;
    void DrawSliderCtrlThumb(CDC* dc, CZynSliderCtrl* slider, CRect rect, BOOL hot, BOOL pressed, BOOL disabled,
                             BOOL vertical, BOOL ticks, BOOL bothSides) override;
    COLORREF GetSliderChannelFillColor(BOOL flat) override;
    COLORREF GetSliderChannelBorderColor(BOOL flat) override;
    BOOL DrawsOwnScrollBars() override;
    // Compact bars are offered only if the theme draws its scroll bars itself. The call is
    // virtual, so an override of DrawsOwnScrollBars settles both answers.
    BOOL SupportsCompactScrollBars() override { return DrawsOwnScrollBars(); }
    void DrawScrollBarThumb(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                            BOOL disabled) override;
    void DrawScrollBarArrow(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed, BOOL first,
                            BOOL disabled) override;
    void DrawScrollBarTrack(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed, BOOL lower,
                            BOOL disabled) override;
    int DrawScrollBarSizeBox(CDC* dc, CRect rect, BOOL grip) override;

    CSize GetExpandoButtonSize() override;
    void DrawExpandoButton(CDC* dc, CWnd* owner, CRect rect, BOOL expanded, BOOL hot, BOOL pressed,
                           BOOL enabled) override;
    void DrawExpandoButtonState(CDC* dc, CRect rect, BOOL expanded, BOOL hot, BOOL pressed, BOOL enabled) override;
    BOOL DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state, int command) override;
    BOOL DrawCalculatorDisplay(CDC* dc, CRect rect, const CString& text, BOOL hasMemory) override;
    COLORREF GetCalculatorButtonTextColor(BOOL extended, int command) override;
    COLORREF GetCalculatorDisplayTextColor() override;
    void DrawMenuButtonSplit(CDC* dc, CZynMenuButton* button, CRect rect) override;
    int DrawShowAllButton(CDC* dc, CRect rect, int state) override;
    UINT GetExplorerNavImagesId(BOOL large) override;
    UINT GetExplorerToolbarImagesId(BOOL large) override;
    int GetNavButtonImageState(BOOL hot, BOOL pressed, BOOL disabled, BOOL active) override;
    // Both strips come as non-const references, so their images can be changed in place; a caller
    // that still needs the plain ones has to keep them elsewhere.
    void AdaptExplorerToolbarImages(CZynImageStrip& navigation, CZynImageStrip& buttons) override;

    // Follows the same rule as UseClassicButtonLook: both turn false when IsDarkTheme turns true,
    // and so both obey a derived theme's override of it.
    BOOL UseDefaultSeparatorLook(CWnd* control) override { return !IsDarkTheme(); } // the system's line is too bright
    void DrawControlSeparator(CDC* dc, CWnd* control, CRect rect, BOOL horizontal) override;

    // Lists, combo boxes, headers, task panes
    COLORREF GetHeaderTextColor(CZynHeaderCtrl* header, BOOL pressed, BOOL hot) override;
    void FillHeaderBackground(CZynHeaderCtrl* header, CDC* dc, CRect rect) override;
    void DrawHeaderItemBorder(CZynHeaderCtrl* header, CDC* dc, CRect& rect, BOOL pressed, BOOL hot) override;
    void DrawHeaderSortArrow(CZynHeaderCtrl* header, CDC* dc, CRect rect, BOOL ascending) override;
    COLORREF FillListBoxBackground(CDC* dc, CZynListBox* list, CRect rect) override;
    COLORREF GetListBoxBackColor(CZynListBox* list) override;
    COLORREF DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect, BOOL focused,
                                      BOOL selected) override;
    COLORREF DrawListBoxCaption(CDC* dc, CWnd* list, CRect rect) override;
    COLORREF DrawDropDownListItem(CDC* dc, CWnd* list, int item, CRect rect, BOOL focused, BOOL selected) override;
    COLORREF GetComboBorderColor(CWnd* combo, BOOL hot) override;
    COLORREF GetComboInnerBorderColor(CWnd* combo) override;
    BOOL OwnerDrawsComboList(CWnd* combo) override;
    HBRUSH GetListCtrlBackBrush(CWnd* list) override;
    COLORREF GetListCtrlTextColor(CWnd* list) override;
    COLORREF GetListCtrlSortColumnColor(CWnd* list) override;
    COLORREF GetListCtrlItemTextColor(CWnd* list, int focused, BOOL disabled) override;
    COLORREF GetListCtrlItemBackColor(CWnd* list, int focused, BOOL disabled) override;
    COLORREF GetTreeCtrlItemBackColor(CWnd* tree, HANDLE selected, BOOL focused, BOOL disabled) override;
    COLORREF GetTreeCtrlItemTextColor(CWnd* tree, HANDLE selected, BOOL focused, BOOL disabled) override;
    COLORREF GetListItemBackColor(CWnd* list, BOOL selected) override;
    COLORREF GetListItemTextColor(CWnd* list, BOOL selected) override;
    void FillTasksPaneBackground(CDC* dc, CRect rect) override;
    void DrawTasksPaneSeparator(CDC* dc, CRect rect) override;
    // The empty body switches the line off. A derived theme that wants it back has to draw it or
    // call the version of CZynVisualManagerVS2010.
    void DrawTaskGroupTopLine(CDC*, CRect, BOOL, BOOL) override {}
    void DrawTaskGroupCaption(CDC* dc, CZynTaskGroup* group, BOOL hot, BOOL selected, BOOL canCollapse) override;
    void DrawTask(CDC* dc, CZynTaskItem* task, CImageList* images, BOOL hot, BOOL selected) override;
    void DrawTasksPaneScrollButton(CDC* dc, CRect rect, int offset, int glyph, BOOL hot) override;

    // Colour sets, code editor, breadcrumbs, tooltips, desktop alerts, toolboxes, property lists
    void GetChartThemeColors(CZynChartThemeColors& colors) override;
    // The colour records in this group belong to the caller and are filled in place; a field that
    // an implementation does not write keeps what the caller left there.
    void GetCircularGaugeColors(CZynGaugeColors& colors) override;
    void GetLinearGaugeColors(CZynLinearGaugeColors& colors) override;
    void GetSwitchColors(CZynSwitchColors& colors, CWnd* control) override;
    void GetRatingColors(CWnd* control, CZynRatingColors& colors) override;
    // The info box comes as an untyped pointer, so the compiler cannot check a cast made on it.
    // The four colours go back through the references.
    void GetInfoBoxColors(void* infoBox, COLORREF& back, COLORREF& text, COLORREF& border, COLORREF& link) override;
    COLORREF GetVisualContainerBackColor(void* owner) override;
    COLORREF GetEditorBackColor(CZynEditCtrl* editor) override;
    // Colour and brush of the same ground are asked for separately, so a derived theme that
    // overrides one has to override the other to match.
    HBRUSH GetEditorBackBrush(CZynEditCtrl* editor) override;
    COLORREF GetEditorTextColor(CZynEditCtrl* editor) override;
    COLORREF GetEditorMarginBackColor(CZynEditCtrl* editor) override;
    COLORREF GetEditorGutterColor(CZynEditCtrl* editor) override;
    COLORREF GetEditorLineNumberColor(CZynEditCtrl* editor) override;
    COLORREF GetEditorCurrentLineColor(CZynEditCtrl* editor) override;
    COLORREF GetEditorDimTextColor(CZynEditCtrl* editor) override;
    COLORREF GetEditorDimTextColorFocused(CZynEditCtrl* editor) override;
    void DrawEditorGutter(CDC* dc, CZynEditCtrl* editor, CRect rect) override;
    COLORREF FillBreadcrumbBackground(CDC* dc, CZynBreadcrumb* breadcrumb, CRect rect) override;
    void DrawBreadcrumbEditBack(CDC* dc, CZynBreadcrumb* breadcrumb, CRect rect, UINT state) override;
    void DrawBreadcrumbItemBack(CDC* dc, CZynBreadcrumbItem* item, CRect rect, UINT state, COLORREF color) override;
    void DrawBreadcrumbItemText(CDC* dc, CZynBreadcrumb* breadcrumb, const CString& text, CRect rect, UINT state,
                                COLORREF color) override;
    void DrawBreadcrumbArrowBack(CDC* dc, CZynBreadcrumbItem* item, CRect rect, UINT state, COLORREF color) override;
    void DrawBreadcrumbArrowGlyph(CDC* dc, CZynBreadcrumbItem* item, CRect rect, UINT state) override;
    void DrawBreadcrumbButtonBack(CDC* dc, CZynBreadcrumbItem* button, CRect rect, UINT state, COLORREF color) override;
    void DrawBreadcrumbButtonGlyph(CDC* dc, CZynBreadcrumbItem* button, CRect rect, UINT state) override;
    void FillToolTipBackground(CDC* dc, CZynToolTipCtrl* tooltip, CRect rect, COLORREF& text,
                               COLORREF& border) override;
    COLORREF GetToolTipBackColor(CZynToolTipCtrl* tooltip) override;
    void DrawPopupWindowBackground(CDC* dc, CRect rect) override;
    void DrawPopupWindowBorder(CDC* dc, CRect rect) override;
    COLORREF GetPopupWindowBorderColor() override;
    void DrawPopupWindowRoundedBorder(CDC* dc, CRect rect, int corner) override;
    COLORREF DrawPopupWindowCaption(CDC* dc, CRect rect, CZynPopupWindow* popup) override;
    COLORREF GetPopupWindowTextColor(CZynPopupWindow* popup, CZynButton* button) override;
    COLORREF GetPopupWindowLinkColor(CZynPopupWindow* popup, BOOL visited) override;
    void DrawPopupWindowButtonBorder(CDC* dc, CRect rect, CZynButton* button) override;
    BOOL DrawToolBoxItemHighlight(CDC* dc, CRect rect, CZynToolBox* toolbox, CZynToolbarButton* item) override;
    BOOL DrawToolBoxItemBorder(CDC* dc, CRect rect, CZynToolbarButton* item) override;
    COLORREF GetToolBoxItemTextColor(CZynToolbarButton* item) override;
    int GetToolBoxItemImageEffect(CZynToolbarButton* item) override;
    COLORREF FillPropListBackground(CDC* dc, CZynPropList* list, CRect rect, COLORREF& back) override;
    void FillPropListPane(CDC* dc, CZynPropList* list, CRect rect) override;
    COLORREF FillPropListNameCell(CDC* dc, CZynProp* prop, CZynPropList* list, CRect rect, BOOL selected) override;
    COLORREF GetPaneBackColor(CZynPropList* list) override;
    COLORREF GetPropListGroupTextColor(CZynPropList* list) override;
    COLORREF GetPropListDisabledTextColor(CZynPropList* list) override;
    COLORREF GetPropListCommandTextColor(CZynPropList* list) override;
    COLORREF FillPropListGroupArea(CDC* dc, CZynPropList* list, CRect rect) override;
    void DrawSplitterBar(CDC* dc, CZynSplitterWnd* splitter, CRect rect) override;
    int GetSmartDockingStyle() override;
    int GetAutoHideButtonMargin() override { return 8; }
    COLORREF GetPrintPreviewPageFrameColor(BOOL selected) override;
    COLORREF GetPrintPreviewBackColor() override;
    BOOL GetToolTipParams(CZynToolTipParams& params, int kind) override;
    void DrawPopupWindowButton(CDC* dc, CRect rect, CZynButton* button) override;
    COLORREF GetMarkerBaseColor(CWnd* window) override;
    COLORREF DrawMarkerStrip(CDC* dc, CWnd* window, CRect rect) override;
    COLORREF GetSliderChannelColor(BOOL pressed) override;

    // Grid and Gantt chart
    void FillGanttBar(CZynGanttItem* item, CDC* dc, CRect rect, COLORREF color, double shade) override;
    void DrawGanttHeaderCell(CZynGanttChart* chart, CDC* dc, const CZynGanttHeaderCell& cell,
                             BOOL highlighted) override;
    void DrawGridGroupRowLine(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    COLORREF FillGridGroupRow(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected) override;
    COLORREF FillGridItemSelection(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected, BOOL active,
                                   BOOL sorted) override;
    void FillGridHeaderBackground(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    void FillGridRowHeader(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    void FillGridSelectAllBox(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    BOOL DrawGridHeaderItemBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    BOOL DrawGridRowHeaderBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    BOOL DrawGridSelectAllBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    void DrawGridSortArrow(CDC* dc, CRect rect, BOOL ascending, CZynGridCtrl* grid) override;
    COLORREF FillGridSelectedHeader(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL horizontal) override;
    COLORREF FillGridGroupByItem(CDC* dc, CRect rect) override;
    COLORREF GetGridGroupByTextColor() override;
    void DrawGridColumnBox(CDC* dc, CRect rect, CZynGridCtrl* grid) override;
    COLORREF GetGridLineColor(CZynGridCtrl* grid) override;
    void DrawGridFilterButton(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL hot, BOOL pressed) override;
    void DrawGridFocusFrame(CDC* dc, CRect rect, CZynGridCtrl* grid) override;
    void DrawGridItemFrame(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    void GetGridItemDecorColors(CZynGridCtrl* grid, COLORREF& low, COLORREF& middle, COLORREF& high) override;
    COLORREF GetGridTreeLineColor(CZynGridCtrl* grid) override;
    BOOL FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors) override;
    BOOL IsGridHeaderFlat() override;
    COLORREF GetGridHyperlinkColor(CZynGridCtrl* grid, CZynGridItem* item) override;
    void GetGanttChartColors(CZynGanttChart* chart, CZynGanttChartColors& colors, COLORREF scheme) override;

    // Planner
    void SetPlannerDrawContext(BOOL today, BOOL selected) override;
    DWORD GetPlannerStyleFlags() override { return 0xCE76EB5C; }
    int GetPlannerDrawStyle() override { return 3; }
    COLORREF DrawPlannerDayCaption(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected, BOOL noBorder,
                                   BOOL horizontal) override;
    void DrawPlannerCaptionText(CDC* dc, CZynPlannerView* view, CRect rect, const CString& text, COLORREF color,
                                int alignment, BOOL highlighted) override;
    void DrawPlannerTimeCell(CDC* dc, CZynPlannerView* view, CRect rect, BOOL working) override;
    COLORREF GetPlannerWorkingBackColor(CZynPlannerView* view) override;
    COLORREF GetPlannerNonWorkingBackColor(CZynPlannerView* view) override;
    COLORREF GetPlannerFrameColor(CZynPlannerView* view, BOOL working, BOOL hourLine) override;
    COLORREF GetPlannerSelectionColor(CZynPlannerView* view) override;
    COLORREF GetPlannerLineColor(CZynPlannerView* view) override;
    void DrawPlannerSelection(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected) override;
    void DrawPlannerMarkerLine(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected) override;
    // Five COLORREF references of the same type end this list, so here too a mix-up of the order
    // goes unnoticed by the compiler.
    void GetPlannerCellColors(CZynPlannerView* view, BOOL selected, BOOL isShort, DWORD flags, COLORREF& back,
                              COLORREF& secondBack, COLORREF& border, COLORREF& secondBorder, COLORREF& text) override;
    COLORREF GetAppointmentBackColor(CZynPlannerView* view, CZynAppointment* appointment) override;
    COLORREF DrawPlannerDayHeader(CDC* dc, CZynPlannerView* view, CRect rect, COLORREF& line) override;
    void DrawPlannerHeaderBackground(CDC* dc, CZynPlannerView* view, CRect rect, COLORREF& line) override;
    void DrawPlannerViewMarker(CDC* dc, CZynPlannerView* view, CRect rect) override;
    void FillPlannerBackground(CDC* dc, CZynPlannerView* view, CRect rect) override;
    void DrawPlannerHeader(CDC* dc, CZynPlannerView* view, CRect rect) override;
    void DrawPlannerHeaderPane(CDC* dc, CZynPlannerView* view, CRect rect) override;
    void DrawPlannerResourceHeader(CDC* dc, CZynPlannerView* view, CRect rect) override;

    // Ribbon. What its elements stand on decides on their texts and images.
    enum RibbonPlace { RibbonPage, RibbonMenu, RibbonTabRow, RibbonCaption, RibbonStatusBar };
    // Static, so the place is found without a theme object. Its result is the kind of value that
    // GetRibbonGround takes, which leads from an element to the colour behind it.
    static RibbonPlace GetRibbonPlace(const CZynBaseRibbonElement* element);
    // Takes a place and not a single element, so a derived theme can recolour a whole area of the
    // ribbon at one point.
    virtual COLORREF GetRibbonGround(RibbonPlace place);
    COLORREF FillBackstageButton(CDC* dc, CZynRibbonButton* button);
    virtual void FillRibbonButtonPart(CDC* dc, CZynRibbonButton* button, CRect rect, COLORREF color);
    virtual COLORREF GetRibbonApplicationButtonTextColor(CZynRibbonButton* button);
    virtual BOOL IsRibbonStatusBarDark();
    COLORREF GetRibbonQatBackColor() override;
    COLORREF GetRibbonCaptionTextColor(CZynRibbonBar* bar, BOOL active) override;
    COLORREF DrawRibbonButtonsGroup(CDC* dc, CZynBaseRibbonElement* group, CRect rect) override;
    COLORREF FillRibbonEdit(CDC* dc, CZynRibbonButton* edit);
    void DrawRibbonEditBorder(CDC* dc, CZynRibbonButton* edit, int corner);
    virtual COLORREF GetRibbonEditBorderColor(BOOL disabled) const;
    void DrawRibbonComboDropButton(CDC* dc, CZynBaseRibbonElement* combo, CRect rect, BOOL disabled, BOOL dropped,
                                   BOOL hot) override;
    void DrawRibbonSeparator(CDC* dc, CRect rect, BOOL horizontal) override;
    virtual COLORREF GetBackstageLineColor();
    void DrawRibbonCheckMark(CDC* dc, CRect rect, int state) override;
    void DrawRibbonRadioMark(CDC* dc, CRect rect) override;
    COLORREF GetRibbonHyperlinkColor(CZynBaseRibbonElement* element) override;
    void DrawRibbonCategoryBackground(CDC* dc, CZynRibbonCategory* category, CRect rect) override;
    COLORREF DrawRibbonCategoryTab(CDC* dc, CZynRibbonTab* tab, BOOL active) override;
    void DrawRibbonCategoryScroll(CDC* dc, CZynRibbonCategoryScroll* scroll) override;
    COLORREF DrawRibbonBottomLine(CDC* dc, CZynRibbonBar* bar, CRect rect) override;
    void DrawRibbonMinimizeButton(CDC* dc, CZynRibbonButton* button, CRect rect) override;
    void DrawRibbonMainButton(CDC* dc, CZynRibbonButton* button) override;
    void DrawRibbonMainButtonText(CDC* dc, CZynRibbonButton* button, CRect rect) override;
    void DrawRibbonCaptionButton(CDC* dc, CZynRibbonCaptionButton* button) override;
    COLORREF DrawRibbonContextCaption(CDC* dc, CZynRibbonContextCaption* caption) override;
    COLORREF FillRibbonCaptionButton(CDC* dc, CZynBaseRibbonElement* button, CRect rect,
                                     COLORREF color = UnsetColor) override;
    void DrawRibbonMdiDocumentsGlyph(CDC* dc, CZynBaseRibbonElement* button, CRect rect) override;
    // The default allows a call without a tab, so an override has to cope with nullptr. The same
    // goes for GetRibbonPanelTextColor and its panel.
    COLORREF GetRibbonMdiTabBorderColor(CZynRibbonCaptionMDITab* tab = nullptr) override;
    COLORREF GetRibbonMdiTabColor(CZynRibbonCaptionMDITab* tab) override;
    COLORREF GetRibbonMdiTabTextColor(CZynRibbonCaptionMDITab* tab) override;
    COLORREF GetRibbonPanelTextColor(CZynRibbonPanel* panel = nullptr) override;
    COLORREF DrawRibbonPanelBackground(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    void DrawRibbonBarLine(CDC* dc, CZynRibbonBar* bar, CRect rect) override;
    COLORREF DrawRibbonPanel(CDC* dc, CZynRibbonPanel* panel, CRect rect, CRect caption) override;
    COLORREF FillRibbonPanelCaption(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    void DrawRibbonPanelSeparator(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    void DrawRibbonLaunchButton(CDC* dc, CZynRibbonLaunchButton* button, CZynRibbonPanel* panel) override;
    void DrawRibbonDefaultPanelButton(CDC* dc, CZynRibbonDefaultPanelButton* button) override;
    COLORREF FillRibbonButton(CDC* dc, CZynRibbonButton* button) override;
    void DrawRibbonButtonBorder(CDC* dc, CZynRibbonButton* button) override;
    void DrawRibbonMenuArrow(CDC* dc, CZynBaseRibbonElement* element, CRect rect) override;
    void FillRibbonMenuArea(CDC* dc, CRect rect) override;
    COLORREF GetRibbonDisabledTextColor(BOOL disabled) override;
    COLORREF GetRibbonDisabledColor(BOOL flag) override;
    COLORREF GetRibbonEditBackColor(CZynRibbonEditCtrl* edit, BOOL hot, BOOL focused, BOOL disabled) override;
    COLORREF GetRibbonEditTextColor(CZynRibbonEditCtrl* edit, BOOL hot, BOOL disabled) override;
    COLORREF GetRibbonComboTextColor(CZynBaseRibbonElement* element, BOOL hot, BOOL disabled, BOOL prompt) override;
    COLORREF DrawRibbonStatusBarPane(CDC* dc, CZynRibbonStatusBar* bar, CZynRibbonStatusBarPane* pane) override;
    COLORREF GetRibbonLabelTextColor(CZynBaseRibbonElement* element) override;
    void GetRibbonSliderButtonColors(CZynRibbonSlider* slider, BOOL hot, BOOL pressed, BOOL disabled, COLORREF& frame,
                                     COLORREF& fill, COLORREF& glyph) override;
    void DrawRibbonSliderChannel(CDC* dc, CZynRibbonSlider* slider, CRect rect) override;
    void DrawSliderThumb(CDC* dc, CZynRibbonSlider* slider, CRect rect, BOOL hot, BOOL pressed, BOOL disabled) override;
    void DrawRibbonSliderZoomButton(CDC* dc, CZynRibbonSlider* slider, CRect rect, BOOL zoomIn, BOOL hot, BOOL pressed,
                                    BOOL disabled) override;
    void DrawRibbonProgressBar(CDC* dc, CZynRibbonProgressBar* progress, CRect rect, CRect filled,
                               BOOL infinite) override;
    void DrawRibbonPaletteIcon(CDC* dc, CZynRibbonPaletteIcon* icon) override;
    void DrawRibbonPaletteIconGlyph(CDC* dc, CZynRibbonPaletteIcon* icon, CRect rect, int glyph) override;
    void DrawRibbonPaletteFrame(CDC* dc, CZynRibbonPaletteButton* palette, CRect rect) override;
    void DrawRibbonColorBoxBorder(CDC* dc, CZynBaseRibbonElement* element, CRect rect, BOOL hot, BOOL pressed) override;
    void DrawRibbonHostedButton(CDC* dc, CZynButton* button, CRect rect) override;
    void DrawDropTriangle(CDC* dc, CRect rect, BOOL disabled, BOOL horizontal) override;
    void DrawRibbonMainPanelFrame(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    void FillRibbonMainPanelBottom(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    // Besides the returned colour, lightGlyph goes back to the caller through its reference, so it
    // has to be a variable that is read after the call.
    COLORREF FillRecentFileButton(CDC* dc, CZynRibbonButton* button, BOOL& lightGlyph) override;
    BOOL IsRibbonBackgroundDark() override;
    int GetRibbonImageEffect(CZynBaseRibbonElement* element) override;
    // Reads the scheme directly. A derived theme that overrides only IsDarkTheme does not change
    // this answer and has to override this method too.
    BOOL UseLightImagesDefault() override { return m_nColorScheme == Dark; }
    // The element may be left out here and in the next four methods, so each of them must be ready
    // for nullptr.
    BOOL UseLightImagesInPanelMenu(CZynBaseRibbonElement* element = nullptr) override;
    BOOL UseLightImagesInTabRow(CZynBaseRibbonElement* element = nullptr) override;
    BOOL UseLightImagesInRibbonStatusBar(CZynBaseRibbonElement* element = nullptr) override;
    BOOL UseLightImagesOnRibbonButton(CZynBaseRibbonElement* element = nullptr) override;
    BOOL UseLightImagesOnBar(CZynBaseRibbonElement* element = nullptr) override;

protected:
    using Base = CZynVisualManagerVS2010;

    // An aggregate that is filled by position: the rows in UpdateBarColors list six colours in
    // exactly this order, so moving a field here shifts their meaning without an error.
    struct BarColors {
        COLORREF face, text, shadow, highlight, darkShadow, light;
    };
    // Needs no theme object, as it sets the colours and the face brush in SystemInfo. Brushes that
    // a theme has made from the former bar colours stay as they were until its SetupColors runs.
    static void SetBarColors(const BarColors& colors); // of the whole library

    // Runs after SetupSchemeColors, whose colours for bars, menus, windows and panes it compares.
    // It changes m_clrTextDisabled only if one colour can be read on all four.
    void KeepDisabledTextReadable();
    void FillRibbonBar(CDC* dc, CZynRibbonBar* bar, CRect rect);
    BOOL NeedsLightImage(CZynBaseRibbonElement* element);
    COLORREF GetRibbonContextTextColor(COLORREF context) const;
    // Test the result before filling with it, since -1 stands for no fill and is not an RGB value.
    COLORREF GetRibbonButtonFill(const CZynRibbonButton* button, BOOL menuPart) const; // -1: none
    COLORREF GetRibbonButtonGround(const CZynRibbonButton* button, BOOL menuPart);
    COLORREF GetRibbonElementGround(const CZynBaseRibbonElement* element);
    virtual COLORREF GetRibbonPaletteBorderColor(BOOL marked) const;
    virtual COLORREF GetRibbonStatusBarFill(const CZynBaseRibbonElement* element) const; // -1: none
    // The accent in Light and Dark, RGB(255, 232, 166) in Blue. An override changes it without
    // touching m_clrHighlightDn, which other parts of the palette copy.
    virtual COLORREF GetRibbonCheckedColor() const { return m_clrHighlightDn; }
    COLORREF FillRibbonStatusBarElement(CDC* dc, CZynBaseRibbonElement* element);
    COLORREF GetBreadcrumbFill(UINT state) const;
    HBRUSH GetSpinBackBrush(CWnd* spin);
    void FillBreadcrumbPart(CDC* dc, const CRect& rect, UINT state, COLORREF color);
    BOOL IsBlue() const { return m_nColorScheme == Blue; }
    void UpdateAccentKind();
    bool IsPlannerPlain();
    // A step of SetupSchemeColors. An override of that method that does not call this class's
    // version has to call this one itself, or the editor, grid and planner colours keep their old
    // values.
    void SetupSelectionColors();
    // Two of the four variants are fixed, Base at RGB(113, 113, 113) and White. The colours are
    // set through static calls, so they stay in force after this theme is gone until they are set
    // again.
    static void SetGlyphColors(COLORREF gray, COLORREF own);
    // Gives null for a brush that has not been created. The brush keeps ownership, so do not
    // delete the handle, and do not store it either, since SetupColors renews the brushes.
    HBRUSH Handle(const CBrush& brush) const { return HBRUSH(brush.GetSafeHandle()); }

    static int m_nColorScheme; // in use: themes derived from this one may have their own
    // SetColorScheme writes it and the constructor copies it into m_nColorScheme. With Dark
    // chosen, a derived theme may switch the scheme in use, and the next constructor still puts it
    // back to 1.
    static inline int m_nChosenScheme = Light;
    // Also tells whether m_clrAccentColor may be looked up again: the constructor does so for each
    // value but CustomAccent.
    static int m_nAccentColorIndex;
    // Both accent setters make it TRUE, even if the colour they set equals the initial one, so it
    // separates a deliberate choice from the default.
    static BOOL m_bAccentColorChosen;
    // Not simply a copy of the table entry: for SystemAccent it is refreshed in each
    // SetupSchemeColors, and for CustomAccent it is the only record of the colour.
    static COLORREF m_clrAccentColor;

    // While it is set, m_clrAccentText takes the accent's place for the focus border, for glyphs
    // in the theme's own colour and for accents on light backgrounds.
    BOOL m_bAccentLight = FALSE;
    // Set for a brightness below 70. In the choice of shades m_bAccentLight is tested first, so
    // there this flag counts only for accents that are not light.
    BOOL m_bAccentVeryDark = FALSE;
    // For an accent that is neither light nor very dark, 140 percent of it in Light and Blue and
    // 75 percent in Dark. A light accent is darkened by 0.1 instead.
    COLORREF m_clrAccentHot = 0;    // towards the background
    // In the same ordinary case 115 or 85 percent of the accent, which puts it between the accent
    // and m_clrAccentHot.
    COLORREF m_clrAccentActive = 0; // less so
    // Ordinarily 75 percent of the accent in Light and Blue and 140 percent in Dark. The active
    // tab line, hot tasks and the border of the planner's selection copy it.
    COLORREF m_clrAccentText = 0;   // away from it: links, text
    // In low colour SetupColors returns before this brush is made, so its handle may still be null
    // then.
    CBrush m_brAccent;
    // Starts as the bars' shadow colour in Dark and their dark shadow colour otherwise;
    // KeepDisabledTextReadable may then replace it.
    COLORREF m_clrTextDisabled = 0;
    // Bar text darkened by 0.35 in Dark, window text lightened by 0.45 otherwise, so it is weaker
    // than normal text. Pressed scroll thumbs copy it.
    COLORREF m_clrPromptText = 0;
    // Chosen to suit m_clrHighlightDn, so the two have to be changed together. In Dark a light
    // accent makes it near-black.
    COLORREF m_clrHighlightText = 0; // on pressed highlights
    COLORREF m_clrGripperBack = 0;
    // White in Blue; otherwise the bar face with a slight shift, lighter by 0.028 in Light and
    // darker by 0.1 in Dark, which sets windows off from the bars.
    COLORREF m_clrWindowBack = 0; // edits, lists, trees
    CBrush m_brWindowBack;
    // The bar face lightened by 0.2 in Dark and by 0.06 in Blue; in Light it equals the bar face.
    COLORREF m_clrPaneBack = 0;       // dialogs, task panes
    // The bars' light colour when IsDarkTheme holds, otherwise the face darkened by 0.1 in Blue
    // and by 0.05 in Light. m_brBarShadow is made from it too.
    COLORREF m_clrCaptionBarBack = 0; // the button area of dialogs
    COLORREF m_clrControlFace = 0;    // sliders, the ribbon's boxes
    // Made from m_clrEditBack, which is the bars' light colour, or in Dark the face lightened by
    // 0.15.
    CBrush m_brEditBack;              // edit and combo boxes on bars
    COLORREF m_clrFocusBorder = 0;
    // Equals the bar face, so a caption and the bars below it form one area. The texts are the
    // bars' text colour and, when inactive, their dark shadow colour.
    COLORREF m_clrCaptionBar = 0; // of frames, with its texts
    COLORREF m_clrCaptionText = 0;
    COLORREF m_clrCaptionTextInactive = 0;
    // Copied from m_clrMenuBorder, so menus and frames are outlined alike. A later change to the
    // menu border does not carry over.
    COLORREF m_clrFrameBorder = 0;
    COLORREF m_clrComboButtonFace = 0;
    COLORREF m_clrTabBack = 0;
    // The light end of the caption gradient in Blue, the bars' light colour in Dark and their
    // shadow colour in Light.
    COLORREF m_clrTabLine = 0; // of auto-hide buttons
    COLORREF m_clrTabLineActive = 0;
    // Follows m_clrTabLine except in Blue, where it is the much darker RGB(41, 58, 86).
    // m_brFrameDither is made from it.
    COLORREF m_clrTabStripBorder = 0;
    // The normal highlight, which Blue raises to a lightness of 0.97.
    COLORREF m_clrMdiTabActive = 0;        // hot caption buttons
    COLORREF m_clrMdiTabActiveFocused = 0; // pressed ones
    // The accent, or RGB(255, 232, 166) in Blue. Change it only together with the text after it,
    // which is white or near-black on the accent and the bar text in Blue.
    COLORREF m_clrActiveGround = 0;        // of captions, tabs and selected items, with the text on it
    COLORREF m_clrActiveGroundText = 0;
    // Ground and text are set as a pair: the light end of the caption gradient with white in Blue,
    // the bar face with the bar text elsewhere.
    COLORREF m_clrPaneCaption = 0; // inactive, with its text
    COLORREF m_clrPaneCaptionText = 0;
    // Set in Blue alone. The other schemes reset it to None, so it has to be tested before it is
    // used as a colour.
    COLORREF m_clrBarBorderBlue = NoColor;
    COLORREF m_clrBarBackEdge = 0;
    // Takes m_clrAccentHot, while the border after it takes the plain accent, so both move with
    // the accent.
    COLORREF m_clrPlannerMarker = 0; // the present time
    COLORREF m_clrPlannerMarkerBorder = 0;
    // The three states use the bars' shadow, their dark shadow and the prompt text colour. In
    // Light the first two are RGB(204, 206, 219) and RGB(162, 164, 165).
    COLORREF m_clrScrollThumb = 0;
    COLORREF m_clrScrollThumbHot = 0;
    COLORREF m_clrScrollThumbPressed = 0;
    // The bar face lightened by 0.3 in Dark and darkened by 0.08 otherwise, so it shows against
    // the face in each scheme.
    COLORREF m_clrShortcutBarFrame = 0;
    COLORREF m_clrRibbonBottomLine = 0;
    // This colour and the next are fixed and not set in SetupSchemeColors, so a change of scheme
    // or accent leaves them alone.
    COLORREF m_clrDropTriangle = RGB(207, 224, 219); // of the mark for a missing image, with its frame
    COLORREF m_clrDropTriangleHot = RGB(126, 172, 157);
    COLORREF m_clrRibbonPanelButton = NoColor; // behind the button of a collapsed panel, while it is drawn

private:
    // Call it only after the static settings have been written, since SetupColors reads them. It
    // is static because the setters work without a theme object.
    static void Reapply();
    // Returns without painting if there is no main window, no bar with the standard status bar id,
    // or a bar that is hidden or of another class. The brush must already be renewed, as in
    // RefreshStatusBar.
    static void RedrawStatusBar();
};
