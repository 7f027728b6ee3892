/*
 * Keeps a loaded style and declares the operations that paint with it in place of the 2003 ones.
 * The choice of style is static and shared by all themes of the class, while the colours, pictures
 * and brushes read for it belong to each object. SetupColors starts the reading: SetupStyle hands
 * the text to ReadStyle, the section readers take their parts, and AdoptColors passes the result
 * on to the inherited drawing. IsSkinned tells whether the style may be used at the moment. What
 * isn't overridden here is painted by the 2003 theme with the adopted colours.
 */
#pragma once
// The 2007 look: frames, bars, tabs and buttons are painted from pictures. A style text (resource type STYLE_XML) names
// them and all colours; tools/skins makes both. Without a style, at few colours and in high
// contrast the look is that of the 2003 theme.

#include "theme/SkinStyle.h"
#include "theme/ZynSkin.h"
#include "theme/ZynVisualManager2003.h"

// The parser is only passed by reference here, so the declaration is enough and users of this
// header don't need the parser's own.
class CZynTagParser;

// A theme derived from this one can take its style from another resource by overriding SetupColors
// and calling SetupStyle with that name, and can change how the text is understood through the
// virtual readers. GetInstalled compares the exact class, so SetStyle and SetResourceHandle don't
// set up a derived theme that is in use; they only change the static values.
class CZynVisualManager2007 : public CZynVisualManager2003
{
    // Supplies the run-time class that the four registry entries name and GetInstalled compares.
    // Creating an object through it needs a constructor that can be called without arguments,
    // which the default of temporary provides.
    DECLARE_DYNCREATE(CZynVisualManager2007)

public:
    // The values are indexes into the name table of GetStyleResourceID, which accepts the range
    // from Blue to Silver: Aqua, 2, picks AQUA_. A new style needs a name at the same place in
    // that table and, if it goes after Silver, a new upper limit.
    enum { Blue, Black, Aqua, Silver };

    // Reads the chosen style at once, for a temporary theme too, so SetStyle has to come before it
    // to have an effect on it. The keyword explicit keeps a plain number from turning into a
    // theme.
    explicit CZynVisualManager2007(BOOL temporary = FALSE);
    ~CZynVisualManager2007() override;

    // The style of all 2007 themes. Selecting one reads it at once when such a theme is in use; FALSE, for one that
    // doesn't exist, changes nothing.
    static BOOL SetStyle(int style);
    // The chosen style, which needn't be loaded: when its resource is missing the number is still
    // returned while the 2003 look is shown. After CleanStyle it is Blue.
    static int GetStyle() { return m_nStyle; }
    // Passing the module that is already set does nothing, so this can't be used to read a style
    // again. With null the style is looked for under the module state's current resource handle.
    static void SetResourceHandle(HINSTANCE module); // where the style's resources are
    // Resets the static choice only. The pictures and brushes of a theme in use stay as they are
    // until its next set-up calls ReleaseStyle.
    static void CleanStyle();
    // The result is a name and no proof that the resource exists; SetStyle looks for it when a
    // theme is installed, and SetupStyle finds out when loading.
    static CString GetStyleResourceID(int style);
    // Joins the current prefix and the given name without looking anything up. While the prefix is
    // empty, as after CleanStyle, the name comes back unchanged.
    static CString MakeResourceID(LPCWSTR image);

    // An override has to call this version as well. SetupStyle counts on it to clear
    // m_bStyleLoaded; otherwise a style that fails to load would leave the theme marked as skinned
    // by the last one.
    virtual void ReleaseStyle();
    // This answer and the next are constants, and so hold without a loaded style and at few
    // colours as well.
    virtual BOOL UseSmallMenuBarSysButtons() { return FALSE; }
    virtual BOOL UseNormalPaneCaptionButtons() { return TRUE; }

    // Each reads one section of the style text, in this order.
    virtual BOOL ReadStyle(const CString& text);
    virtual int GetStyleNumber() const { return 2007; }   // of the styles that it reads
    // The only section reader with a result; the others have no way to refuse a style.
    virtual BOOL ReadVersionSection(const CString& text); // FALSE: it isn't a style of this theme
    // While SetupStyle reads, m_bStyleLoaded is still FALSE, so IsSkinned answers false inside
    // this and the other readers. When the constructor of this class starts the reading, the calls
    // reach the versions of this class even if the object will be of a derived one.
    virtual void ReadGlobalsSection(const CString& text);
    virtual void ReadMainWndSection(const CString& text);
    virtual void ReadMenuSection(const CString& text);
    virtual void ReadBarsSection(const CString& text);
    virtual void ReadEditSection(const CString& text);
    virtual void ReadComboSection(const CString& text);
    virtual void ReadTaskSection(const CString& text);
    virtual void ReadTabsSection(const CString& text);
    virtual void ReadHeaderSection(const CString& text);
    virtual void ReadRibbonSection(const CString& text);
    virtual void ReadPlannerSection(const CString& text);
    virtual void ReadGridSection(const CString& text);
    virtual void ReadOutlookSection(const CString& text);
    virtual void ReadPopupSection(const CString& text);
    virtual void ReadSliderSection(const CString& text);
    virtual void ReadCalculatorSection(const CString& text);
    virtual void ReadGaugeSection(const CString& text);

    // Can run any number of times on one object, since SetupStyle releases the last style before
    // it reads. The constructor and SetResourceHandle both come through here.
    void SetupColors() override;
    // The next two questions call this one, so a derived theme that overrides it changes the
    // answers about the status bar and the frame with it.
    BOOL DrawsFrameNcArea() override { return IsSkinned(); }
    BOOL IsFrameLinkedToStatusBar() override { return DrawsFrameNcArea(); }
    BOOL IsFrameSkinned() override { return DrawsFrameNcArea(); }
    // This and the next four ask IsSkinned directly and don't follow an override of
    // DrawsFrameNcArea. The answer is worked out at each call, so it turns to FALSE as soon as the
    // colours become few, without a new set-up.
    BOOL IsShortcutBarSkinned() override { return IsSkinned(); }
    BOOL AlwaysHighlightHotTab() override { return IsSkinned(); }
    BOOL UseLayeredPopupWindows() override { return IsSkinned(); }
    BOOL DrawsOwnScrollBars() override { return IsSkinned(); }
    BOOL UseDefaultSeparatorLook(CWnd* control) override { return IsSkinned(); }
    // The margins passed in are ignored: the result is 4 by 4 with or without a loaded style.
    CSize GetRibbonCategoryMargins(CSize margins) override { return CSize(4, 4); }
    BOOL IsSystemLookFor(int kind) override;

    // Frames, dialogs, caption and shortcut bars
    BOOL IsWindowSkinned(CWnd* window) override;
    // From here on the overrides need the inherited version as their other branch: without a
    // loaded style the pictures are empty, and at few colours a loaded one must not be used.
    // IsSkinned decides between the two.
    CSize GetCaptionButtonSize() override;
    BOOL GetFrameWindowRegion(CWnd* frame, int width, int height) override;
    BOOL DrawFrameNcArea(CWnd* window, CRect update) override;
    // A bare handle passes no ownership to the caller. The theme's dialog brushes are deleted and
    // made anew with each set-up, so a handle taken from them must not be kept across a change of
    // style.
    HBRUSH GetDialogBackBrush(CWnd* dialog) override;
    COLORREF GetDialogTextColor(CWnd* dialog) override;
    void FillPropertySheetBackground(CDC* dc, CWnd* sheet, CRect rect) override;
    // There are two results: the brush is returned and the colour of the line comes back through
    // the reference.
    HBRUSH GetDialogButtonAreaBrush(CWnd* dialog, COLORREF& line) override;
    void DrawDialogDecoration(CDC* dc, CWnd* dialog, CRect rect) override;
    COLORREF GetMainInstructionColor(CWnd* dialog) override;
    COLORREF GetDialogIconColor() override;
    COLORREF GetCaptionBarTextColor(CZynCaptionBar* bar) override;
    void DrawCaptionBarMessageArea(CDC* dc, CZynCaptionBar* bar, CRect rect) override;
    // Default arguments follow the type of the pointer that a call is made through, not the
    // object. A default here must therefore equal that of the base, or the same call would mean
    // different things.
    COLORREF DrawCaptionBarMessageButton(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed, BOOL hot,
                                         BOOL disabled, BOOL dropDown, BOOL spare = FALSE) override;
    // Returns nothing, so the text colour goes back through the reference, while
    // DrawShortcutBarPageButton returns a colour as its result.
    void DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, COLORREF& text) override;
    void DrawShortcutBarScrollButtonBorder(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed) override;
    void DrawShortcutBarFrame(CDC* dc, CRect rect) override;
    void DrawShortcutBarCaption(CDC* dc, CRect rect, COLORREF& text) override;
    COLORREF DrawShortcutBarPageButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, BOOL onCaption) override;

    // Bars and menus
    void DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip, BOOL nonClient = FALSE) override;
    // The default lets callers leave the menu out, so the pointer can be null and has to be tested
    // before use.
    void DrawPopupMenuBorder(CDC* dc, CRect rect, CZynPopupMenu* menu = nullptr) override;
    void DrawBarGripper(CDC* dc, CRect rect, BOOL horizontal, CZynBaseControlBar* bar) override;
    void DrawSeparator(CDC* dc, CZynBaseControlBar* bar, CRect rect, BOOL horizontal) override;
    COLORREF DrawMenuLabel(CDC* dc, CRect rect) override;
    COLORREF DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect, CRect buttons) override;
    COLORREF DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active) override;
    void DrawCaptionButtonGlyph(CDC* dc, CZynCaptionButton* button, int glyph, BOOL active, BOOL disabled,
                                CPoint topLeft) override;
    void DrawStatusBarPaneBorder(CDC* dc, CZynStatusBar* bar, CRect rect, int pane, UINT style) override;
    void DrawStatusBarSizeBox(CDC* dc, CZynStatusBar* bar, CRect rect) override;
    COLORREF GetStatusBarPaneTextColor(CZynStatusBar* bar, const CZynStatusPaneRecord* pane) override;
    void DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                             CZynToolbarComboBoxButton* button) override;
    void DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                         CZynToolbarComboBoxButton* button) override;
    void DrawToolbarEditBorder(CDC* dc, CRect rect, BOOL disabled, BOOL hot, CZynToolbarEditBoxButton* button) override;
    void DrawSpinButtonBackground(CDC* dc, CRect half, BOOL first, BOOL disabled, CWnd* window) override;
    int DrawSpinButtonHighlight(CDC* dc, CRect half, BOOL pressed, BOOL first, CWnd* window) override;
    // The brush comes from the caller. Those that AdoptColors makes for highlights have one flat
    // colour, halfway between the light and dark ones of the style, which suits the inherited
    // filling.
    void FillHighlightArea(CDC* dc, CRect rect, CBrush* brush, CObject* element = nullptr) override;
    void DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text) override;
    COLORREF GetHighlightedMenuTextColor(CZynToolbarMenuButton* button) override;
    COLORREF GetMenuItemTextColor(CZynToolbarMenuButton* button, BOOL highlighted, BOOL disabled) override;
    COLORREF GetToolbarButtonTextColor(CZynToolbarButton* button, int state) override;
    COLORREF GetDisabledTextColor() override;
    COLORREF GetToolbarDisabledTextColor() override;
    int GetToolbarImageEffect(CZynToolbarButton* button, BOOL hot) override;
    void DrawMenuTearOffBar(CDC* dc, CRect rect, BOOL active) override;
    void DrawMenuResizeBar(CDC* dc, CRect rect, int gripperStyle) override;
    void DrawMenuScrollButton(CDC* dc, CRect rect, BOOL down, BOOL highlighted, BOOL pressed, BOOL animated) override;
    void DrawMenuBarSystemButton(CDC* dc, CRect rect, UINT command, UINT state, BOOL hot = FALSE) override;
    void DrawEmbeddedPaletteBorder(CDC* dc, CRect rect) override;
    void DrawMenuCheckMark(CDC* dc, CZynToolbarMenuButton* button, CRect rect, BOOL highlighted, BOOL radio) override;
    void DrawMenuSplitSeparator(CDC* dc, CZynToolbarMenuButton* button, CRect rect, BOOL onMenuBar,
                                int state = 0) override;
    void DrawPinGlyph(CDC* dc, CRect rect, BOOL pinned, BOOL dark, BOOL hot, BOOL pressed, BOOL onCaption) override;
    int GetShowAllButtonHeight() override;
    int DrawShowAllButton(CDC* dc, CRect rect, int state = 0) override;

    // Tabs, headers, grids, Gantt charts and planners
    void GetTabColors(CZynBaseTabWnd* tabs, COLORREF& shadow, COLORREF& text, COLORREF& highlight, COLORREF& face,
                      COLORREF& darkShadow, COLORREF& light, CBrush*& faceBrush, CBrush*& darkBrush) override;
    void DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs) override;
    void DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs) override;
    COLORREF GetTabDialogTextColor(CZynBaseTabWnd* tabs, int index, BOOL active) override;
    void DrawTabButton(CDC* dc, CRect rect, CZynButton* button, CZynBaseTabWnd* tabs) override;
    // The rectangle is passed by reference, unlike in most of the drawing here, so a change to it
    // reaches the caller.
    void DrawTabButtonBorder(CDC* dc, CRect& rect, CZynButton* button, UINT state, CZynBaseTabWnd* tabs) override;
    int GetTabIconEffect(CZynBaseTabWnd* tabs, int index) override;
    COLORREF GetTabFrameColor(CZynBaseTabWnd* tabs) override;
    void DrawTabActiveMarker(CDC* dc, CZynBaseTabWnd* tabs, int shape, CRect rect, int index, BOOL hot,
                             BOOL active) override;
    void DrawActiveTabIndicator(CDC* dc, CZynBaseTabWnd* tabs, CRect rect) override;
    void DrawAutoHideButtonBackground(CDC* dc, CRect rect, CZynAutoHideButton* button) override;
    COLORREF GetAutoHideButtonTextColor(CZynAutoHideButton* button) override;
    // Here too the rectangle is a reference, and shrinking it for the border would change the area
    // that the caller goes on with.
    void DrawHeaderItemBorder(CZynHeaderCtrl* header, CDC* dc, CRect& rect, BOOL pressed, BOOL hot = FALSE) override;
    COLORREF GetHeaderTextColor(CZynHeaderCtrl* header, BOOL pressed, BOOL hot) override;
    void FillGridHeaderBackground(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    BOOL DrawGridHeaderItemBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    void FillGridRowHeader(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    BOOL DrawGridRowHeaderBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    void FillGridSelectAllBox(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    void DrawGridSelectAllMark(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected) override;
    BOOL DrawGridSelectAllBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed) override;
    COLORREF FillGridGroupByArea(CDC* dc, CRect rect) override;
    COLORREF FillGridGroupByItem(CDC* dc, CRect rect) override;
    // The grid can be left out, so this must be able to draw from the style alone when the pointer
    // is null.
    void DrawGridColumnBox(CDC* dc, CRect rect, CZynGridCtrl* grid = nullptr) override;
    COLORREF GetGridLineColor(CZynGridCtrl* grid) override;
    void DrawGridGroupRowLine(CZynGridCtrl* grid, CDC* dc, CRect rect) override;
    COLORREF GetGridLineStyleColor(CZynGridCtrl* grid) override;
    HBRUSH GetGridCaptionRowBrush(CZynGridCtrl* grid) override;
    COLORREF GetGridTreeLineColor(CZynGridCtrl* grid) override;
    BOOL FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors) override;
    void GetGanttChartColors(CZynGanttChart* chart, CZynGanttChartColors& colors, COLORREF scheme) override;
    void DrawGanttHeaderCell(CZynGanttChart* chart, CDC* dc, const CZynGanttHeaderCell& cell,
                             BOOL highlighted) override;
    COLORREF GetGanttHeaderTextColor(BOOL highlighted) override;
    COLORREF GetPlannerFrameColor(CZynPlannerView* view, BOOL working, BOOL hourLine) override;
    COLORREF GetPlannerWorkingBackColor(CZynPlannerView* view) override;
    COLORREF GetPlannerNonWorkingBackColor(CZynPlannerView* view) override;
    COLORREF GetPlannerSelectionColor(CZynPlannerView* view) override;
    COLORREF GetPlannerLineColor(CZynPlannerView* view) override;
    DWORD GetPlannerStyleFlags() override;
    void SetPlannerDrawContext(BOOL today, BOOL selected) override;
    void FillPlannerBackground(CDC* dc, CZynPlannerView* view, CRect rect) override;
    void DrawPlannerCaptionText(CDC* dc, CZynPlannerView* view, CRect rect, const CString& text, COLORREF color,
                                int alignment, BOOL highlighted) override;
    COLORREF DrawPlannerDayHeader(CDC* dc, CZynPlannerView* view, CRect rect, COLORREF& line) override;
    void DrawPlannerHeaderBackground(CDC* dc, CZynPlannerView* view, CRect rect, COLORREF& line) override;
    void DrawPlannerViewMarker(CDC* dc, CZynPlannerView* view, CRect rect) override;
    void DrawPlannerHeader(CDC* dc, CZynPlannerView* view, CRect rect) override;
    void DrawPlannerHeaderPane(CDC* dc, CZynPlannerView* view, CRect rect) override;
    void DrawPlannerResourceHeader(CDC* dc, CZynPlannerView* view, CRect rect) override;
    void DrawPlannerSelection(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected) override;
    void DrawPlannerMarkerLine(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected) override;
    void DrawPlannerTimeCell(CDC* dc, CZynPlannerView* view, CRect rect, BOOL working) override;
    COLORREF DrawPlannerDayCaption(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected, BOOL noBorder,
                                   BOOL horizontal = TRUE) override;
    COLORREF GetAppointmentColor(CZynPlannerView* view, BOOL selected, BOOL isShort, DWORD flags) override;

    // Controls
    CSize GetCheckBoxSize() override;
    int DrawThemedCheckBox(CDC* dc, CRect rect, BOOL hot, int state, BOOL enabled, BOOL pressed) override;
    int DrawThemedRadioButton(CDC* dc, CRect rect, BOOL hot, BOOL checked, BOOL enabled, BOOL pressed) override;
    BOOL DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text) override;
    void DrawMenuButtonSplit(CDC* dc, CZynMenuButton* button, CRect rect) override;
    int DrawGroupBox(CDC* dc, CZynGroup* group, CRect rect, const CString& text) override;
    void DrawControlSeparator(CDC* dc, CWnd* control, CRect rect, BOOL horizontal) override;
    BOOL DrawEditBrowseButton(CDC* dc, CRect rect, CZynEdit* edit, int state) override;
    void GetEditPromptAndLinkColors(COLORREF& prompt, COLORREF& link) override;
    BOOL DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state, int command) override;
    BOOL DrawCalculatorDisplay(CDC* dc, CRect rect, const CString& text, BOOL hasMemory) override;
    COLORREF GetCalculatorButtonTextColor(BOOL user, int command) override;
    void DrawDateTimeDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot, CWnd* control) override;
    void GetDateTimeListColors(CDC* dc, CRect rect, CZynDateTimeList* list, COLORREF& text, COLORREF& link,
                               COLORREF& hotLink) override;
    void GetCalendarColors(CWnd* calendar, CZynCalendarColors& colors) override;
    void DrawPropertySheetNavBackground(CDC* dc, CZynPropertySheet* sheet, CRect rect) override;
    COLORREF DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect, BOOL focused,
                                      BOOL selected) override;
    COLORREF DrawDropDownListItem(CDC* dc, CWnd* list, int item, CRect rect, BOOL focused, BOOL selected) override;
    int GetListBoxItemExtraHeight(CZynListBox* list) override;
    COLORREF GetListItemBackColor(CWnd* list, BOOL selected) override;
    COLORREF GetListItemTextColor(CWnd* list, BOOL selected) override;
    HBRUSH GetListCtrlBackBrush(CWnd* list) override;
    COLORREF GetListCtrlTextColor(CWnd* list) override;
    COLORREF GetListCtrlItemBackColor(CWnd* list, int focused, BOOL disabled) override;
    COLORREF GetListCtrlItemTextColor(CWnd* list, int focused, BOOL disabled) override;
    COLORREF GetTreeCtrlItemBackColor(CWnd* tree, HANDLE selected, BOOL focused, BOOL disabled) override;
    COLORREF GetTreeCtrlItemTextColor(CWnd* tree, HANDLE selected, BOOL focused, BOOL disabled) override;
    void DrawTask(CDC* dc, CZynTaskItem* task, CImageList* images, BOOL hot, BOOL selected = FALSE) override;
    void DrawTaskGroupCaption(CDC* dc, CZynTaskGroup* group, BOOL hot, BOOL selected, BOOL canCollapse) override;
    void DrawTasksPaneScrollButton(CDC* dc, CRect rect, int offset, int glyph, BOOL hot) override;
    COLORREF GetToolBoxItemTextColor(CZynToolbarButton* item) override;
    COLORREF GetPropListGroupTextColor(CZynPropList* list) override;
    void DrawScrollBarTrack(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed, BOOL lower,
                            BOOL disabled) override;
    void DrawScrollBarThumb(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                            BOOL disabled) override;
    void DrawScrollBarArrow(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed, BOOL first,
                            BOOL disabled) override;
    void DrawSliderChannel(CDC* dc, CZynSliderCtrl* slider, BOOL vertical, CRect rect, BOOL flat) override;
    void DrawSliderCtrlThumb(CDC* dc, CZynSliderCtrl* slider, CRect rect, BOOL hot, BOOL pressed, BOOL disabled,
                             BOOL vertical, BOOL ticks, BOOL bothSides) override;
    COLORREF GetSliderSelectionColor(CZynSliderCtrl* slider, BOOL disabled) override;
    COLORREF GetSliderThumbFillColor(CZynSliderCtrl* slider, BOOL hot, BOOL pressed, BOOL disabled) override;
    void DrawProgressBarBack(CDC* dc, CZynProgressCtrl* progress, CRect rect, CRect filled) override;
    // The 2003 ribbon takes a result of 0 as not drawn and lets the XP theme paint the bar, so a
    // painted bar must give another value. That ribbon passes pixels as the range: for 50 filled
    // pixels of 200 the position is 50, the minimum 0 and the maximum 200.
    int DrawThemedProgressBar(CDC* dc, CRect rect, CRect filled, BOOL infinite, BOOL vertical, int position,
                              int minimum, int maximum) override;
    COLORREF GetTabCtrlBorderColor(CZynTabCtrl* tabs) override;
    COLORREF GetTabCtrlBackColor(CZynTabCtrl* tabs) override;
    void DrawTabCtrlTab(CDC* dc, CZynTabCtrl* tabs, CRect rect, int index, BOOL selected, BOOL pressed, BOOL hot,
                        BOOL separatorOnly) override;
    BOOL DrawMdiClientBackground(CDC* dc, CWnd* client, CRect rect) override;
    COLORREF GetPrintPreviewBackColor() override;
    BOOL GetToolTipParams(CZynToolTipParams& params, int kind) override;
    void DrawPopupWindowBackground(CDC* dc, CRect rect) override;
    COLORREF DrawPopupWindowCaption(CDC* dc, CRect rect, CZynPopupWindow* popup) override;
    // Both the button and its default of null have to be handled: without a button only the window
    // is known.
    COLORREF GetPopupWindowTextColor(CZynPopupWindow* popup, CZynButton* button = nullptr) override;
    // The owner comes as an untyped pointer, which can't be tested for its class by a cast, so it
    // may be used only as the type that the caller really passed.
    COLORREF GetVisualContainerBackColor(void* owner) override;
    int DrawFrameSysButton(CDC* dc, CWnd* frame, CZynCaptionButton* button, UINT command) override;
    void GetTilesColors(CZynTilesColors& colors) override;
    void GetChartThemeColors(CZynChartThemeColors& colors) override;
    void GetCircularGaugeColors(CZynGaugeColors& colors) override;
    void GetLinearGaugeColors(CZynLinearGaugeColors& colors) override;
    void GetSwitchColors(CZynSwitchColors& colors, CWnd* control) override;
    void GetRatingColors(CWnd* control, CZynRatingColors& colors) override;
    COLORREF GetTileBorderColor(CWnd* tiles, int index) override;
    COLORREF GetTileHighlightColor(CWnd* tiles, int index, BOOL selected) override;

    // Ribbon
    void DrawRibbonCategoryBackground(CDC* dc, CZynRibbonCategory* category, CRect rect) override;
    COLORREF DrawRibbonBottomLine(CDC* dc, CZynRibbonBar* bar, CRect rect) override;
    // In the 2003 version the result is the colour for the tab's text, and its active tab is
    // painted one pixel beyond the bottom of its rectangle.
    COLORREF DrawRibbonCategoryTab(CDC* dc, CZynRibbonTab* tab, BOOL active) override;
    void DrawRibbonCategoryScroll(CDC* dc, CZynRibbonCategoryScroll* scroll) override;
    void DrawRibbonCaption(CDC* dc, CZynRibbonBar* bar, CRect rect) override;
    int GetQatExtraOffset() override;
    int GetQatLeftOffset() override;
    COLORREF GetRibbonCaptionTextColor(CZynRibbonBar* bar, BOOL active) override;
    void DrawRibbonCaptionButton(CDC* dc, CZynRibbonCaptionButton* button) override;
    void DrawRibbonMinimizeButton(CDC* dc, CZynRibbonButton* button, CRect rect) override;
    void DrawRibbonMainButton(CDC* dc, CZynRibbonButton* button) override;
    void DrawRibbonMainButtonText(CDC* dc, CZynRibbonButton* button, CRect rect) override;
    COLORREF DrawRibbonPanelBackground(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    // Callable without a panel, so null has to lead to a colour as well.
    COLORREF GetRibbonPanelTextColor(CZynRibbonPanel* panel = nullptr) override;
    COLORREF DrawRibbonPanel(CDC* dc, CZynRibbonPanel* panel, CRect rect, CRect caption) override;
    // The inherited version fills with m_clrDockDark, scaled to 108 percent when the panel is hot,
    // and returns the bar's text colour.
    COLORREF FillRibbonPanelCaption(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    void DrawRibbonLaunchButton(CDC* dc, CZynRibbonLaunchButton* button, CZynRibbonPanel* panel) override;
    void DrawRibbonDefaultPanelButton(CDC* dc, CZynRibbonDefaultPanelButton* button) override;
    void DrawRibbonDefaultPanelButtonImage(CDC* dc, CZynRibbonDefaultPanelButton* button, CRect rect) override;
    // The argument has the base type of all elements and must be cast before it can be asked as a
    // group. The 2003 version returns None throughout and paints nothing for another element, an
    // empty group or the quick access toolbar.
    COLORREF DrawRibbonButtonsGroup(CDC* dc, CZynBaseRibbonElement* group, CRect rect) override;
    COLORREF FillRibbonButton(CDC* dc, CZynRibbonButton* button) override;
    void DrawRibbonButtonBorder(CDC* dc, CZynRibbonButton* button) override;
    void DrawRibbonButtonCheckFrame(CDC* dc, CRect rect) override;
    // Besides the returned colour, lightGlyph is a second result through its reference.
    COLORREF FillRecentFileButton(CDC* dc, CZynRibbonButton* button, BOOL& lightGlyph) override;
    void DrawRecentFileButtonBorder(CDC* dc, CZynRibbonButton* button) override;
    COLORREF GetRibbonEditBackColor(CZynRibbonEditCtrl* edit, BOOL hot, BOOL focused, BOOL disabled) override;
    COLORREF FillRibbonMainPanelButton(CDC* dc, CZynRibbonButton* button) override;
    void DrawRibbonMainPanelButtonBorder(CDC* dc, CZynRibbonButton* button) override;
    void DrawRibbonComboDropButton(CDC* dc, CZynBaseRibbonElement* element, CRect rect, BOOL disabled, BOOL dropped,
                                   BOOL hot) override;
    void DrawRibbonPaletteIcon(CDC* dc, CZynRibbonPaletteIcon* icon) override;
    void DrawRibbonPaletteFrame(CDC* dc, CZynRibbonPaletteButton* palette, CRect rect) override;
    CSize GetRibbonPaletteBorderSize(CZynRibbonPaletteButton* palette) override;
    // Left out, horizontal is FALSE, which in the 2003 version gives two upright lines side by
    // side at the middle of the rectangle.
    void DrawRibbonSeparator(CDC* dc, CRect rect, BOOL horizontal = FALSE) override;
    void DrawRibbonMainPanelFrame(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    void FillRibbonMainPanel(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    void FillRibbonMainPanelBottom(CDC* dc, CZynRibbonPanel* panel, CRect rect) override;
    void FillRibbonPanelMenuBar(CDC* dc, CRect rect) override;
    // The 2003 version draws the lines at the sides only while the caption has visible tabs, and
    // takes the right one from m_nLastTabRight unless that is -1.
    COLORREF DrawRibbonContextCaption(CDC* dc, CZynRibbonContextCaption* caption) override;
    COLORREF DrawRibbonStatusBarPane(CDC* dc, CZynRibbonStatusBar* bar, CZynRibbonStatusBarPane* pane) override;
    COLORREF GetRibbonLabelTextColor(CZynBaseRibbonElement* element) override;
    COLORREF GetRibbonHyperlinkColor(CZynBaseRibbonElement* element) override;
    void DrawRibbonSliderChannel(CDC* dc, CZynRibbonSlider* slider, CRect rect) override;
    // The inherited version calls the virtual DrawThemedProgressBar, so even that path comes back
    // to this class before the XP theme is asked.
    void DrawRibbonProgressBar(CDC* dc, CZynRibbonProgressBar* progress, CRect rect, CRect filled,
                               BOOL infinite = FALSE) override;
    void DrawSliderThumb(CDC* dc, CZynRibbonSlider* slider, CRect rect, BOOL hot, BOOL pressed, BOOL disabled) override;
    // GetRibbonSliderButtonColors isn't overridden in this class. Its 2003 version stays in force
    // and takes the fills of hot and pressed buttons from m_clrPressedDark and m_clrPressedLight.
    void DrawRibbonSliderZoomButton(CDC* dc, CZynRibbonSlider* slider, CRect rect, BOOL zoomIn, BOOL hot, BOOL pressed,
                                    BOOL disabled) override;
    void DrawRibbonKeyTip(CDC* dc, CZynBaseRibbonElement* element, CRect rect, const CString& text) override;
    void DrawRibbonCheckMark(CDC* dc, CRect rect, int state) override;
    void DrawRibbonRadioMark(CDC* dc, CRect rect) override;
    COLORREF GetRibbonDisabledTextColor(BOOL disabled) override;
    COLORREF GetRibbonDisabledColor(BOOL flag) override;
    // In this and the next three the element may be left out, so null is a legal argument and must
    // be tested before the element is asked for anything.
    BOOL UseLightImagesInPanelMenu(CZynBaseRibbonElement* element = nullptr) override;
    BOOL UseLightImagesInTabRow(CZynBaseRibbonElement* element = nullptr) override;
    BOOL UseLightImagesOnRibbonButton(CZynBaseRibbonElement* element = nullptr) override;
    BOOL UseLightImagesInRibbonStatusBar(CZynBaseRibbonElement* element = nullptr) override;

protected:
    // The whole set-up of a skinned theme: the base's colours, then those of the style.
    void SetupStyle(const CString& resource, int type);
    // Not at few colours nor in high contrast.
    bool IsSkinned() const;
    // The index isn't checked and must be below skin::Count. The reference stays valid as long as
    // the theme, but ReleaseStyle empties the picture behind it, and a picture that the style
    // didn't describe is empty too.
    CZynSkin& Skin(skin::Skin skin) { return m_skins[skin]; }

    void DrawCaptionBackground(CDC* dc, CRect rect, BOOL active, skin::Skin skin, int state = 0);
    // This, DrawFrameSides and DrawCaptionSysButtonBack are virtual, so a derived theme can
    // replace those parts of a frame one by one. DrawCaptionSysButton and DrawCaptionText are not,
    // and can't be changed that way.
    virtual void DrawFrameCaption(CDC* dc, CWnd* window, CRect rect, BOOL active);
    virtual void DrawFrameSides(CDC* dc, CWnd* window, CRect rect, BOOL active); // and what is below
    virtual void DrawCaptionSysButtonBack(CDC* dc, CRect rect, BOOL closes, int state, BOOL small);
    void DrawCaptionSysButton(CDC* dc, CRect rect, UINT command, int state, BOOL small, BOOL active, BOOL enabled);
    void DrawCaptionText(CDC* dc, CRect rect, CWnd* window, BOOL active, BOOL centered);
    void DrawSeparatorLines(CDC* dc, CRect rect, COLORREF first, COLORREF second, BOOL horizontal);
    // Takes no colours, unlike DrawSeparatorLines, and is virtual, so a derived theme can change
    // the usual separator without touching calls that name their two colours.
    virtual void DrawSeparatorLinesDefault(CDC* dc, CRect rect, BOOL horizontal);
    virtual void DrawStatusBarBackground(CDC* dc, CWnd* bar, CRect strip, CPoint barCorner, BOOL active);
    void FillFrameGround(CDC* dc, CWnd* bar, CRect rect, BOOL nonClient);
    COLORREF FillPaneCaption(CDC* dc, CRect rect, BOOL active);
    void DrawDropButtonFace(CDC* dc, CRect rect, skin::Skin skin, const skin::Faces& faces, BOOL disabled, BOOL pressed,
                            BOOL hot);
    void FillPlannerCaption(CDC* dc, CZynPlannerView* view, CRect rect, BOOL horizontal);
    // The caller chooses the picture by its index, so one method serves several kinds of buttons;
    // the text colour goes back through the reference.
    BOOL DrawPushButtonSkin(CDC* dc, CRect rect, CZynButton* button, COLORREF& text, skin::Skin skin);
    COLORREF DrawSelectionSkin(CDC* dc, CRect rect, int state);
    // A reference, so there is always a picture object to work with, though it may be an empty
    // one.
    CZynSkin& ScrollBarSkin(BOOL horizontal, skin::ScrollBarPart part);
    bool IsOnFrame(const CZynBaseRibbonElement* element) const;
    COLORREF GetRibbonText(const CZynBaseRibbonElement* element) const;
    // A pointer and not a reference as from ScrollBarSkin, so the result has to be tested for null
    // before it is drawn.
    CZynSkin* GetContextSkin(const CZynRibbonCategory* category, skin::ContextPart part);
    // Takes the picture itself instead of an index, so it can draw any picture that the caller has
    // at hand.
    virtual void DrawTabSkin(CDC* dc, CRect rect, CZynSkin& skin, BOOL active, BOOL hot, BOOL pressed);
    virtual COLORREF GetMainButtonTextColor(const CZynRibbonButton* button) const;
    void FillGroupedButton(CDC* dc, CZynRibbonButton* button, int command, int menu);
    BOOL NeedsLightImage(const CZynBaseRibbonElement* element, COLORREF ground) const;

    // An element that describes a picture. Without one the picture stays empty.
    BOOL ReadSkin(CZynTagParser& parser, LPCWSTR key, skin::Skin skin, LPCWSTR image, int options = CZynSkin::Plain);
    void ReadContextSkins(CZynTagParser& parser, LPCWSTR key, skin::ContextPart part, LPCWSTR image);
    // Works from a description that was already taken out of the text and so needs no parser,
    // unlike ReadSkin, which is given the key to look for.
    void AssignSkin(const CString& description, skin::Skin skin, LPCWSTR image, int options = CZynSkin::Plain);
    void ReadButtonFaces(CZynTagParser& parser, skin::Faces& faces, skin::Skin image);
    void ReadRibbonPanels(CZynTagParser& parser); // what the ribbons of all styles have in common
    void ReadRibbonEdit(CZynTagParser& parser);
    void ReadRibbonStatus(CZynTagParser& parser);
    void ReadRibbonRest(CZynTagParser& parser);
    void ReadRibbonSlider(CZynTagParser& parser);
    void ReadRibbonProgress(CZynTagParser& parser);
    void SetGlyphColors(CZynTagParser& menu);
    void SetRibbonDefaults();
    void SetGridDefaults();
    void DeriveGridColors();
    // Must run after the 2003 colours are set and the style is read, because it replaces some of
    // the former by the latter and keeps the rest. SetupStyle calls it only when ReadStyle
    // succeeds.
    void AdoptColors(); // by the drawing that the theme inherits

    // One value for the whole program, shared by temporary themes as well. Assigning it reads
    // nothing by itself; an installed theme changes only when SetupColors runs afterwards.
    static inline int m_nStyle = Blue;
    // The handle is only stored: the module is neither loaded nor freed along with it, so it must
    // stay loaded as long as a style may be read from it. Null means that none was set.
    static inline HINSTANCE m_hStyleModule = nullptr;
    // Emptied before each reading, so that names for a new style are never joined with the prefix
    // of the last one.
    static inline CString m_strPrefix; // of the names of the style's pictures

    // TRUE only after ReadStyle has succeeded. It says nothing about the colour depth, so drawing
    // has to ask IsSkinned instead.
    BOOL m_bStyleLoaded = FALSE;
    // A colour of None means that the style doesn't give it. AdoptColors tests for this in many
    // places and then keeps the inherited colour or takes a substitute, so None must not be
    // painted with unchecked.
    skin::Style m_style;
    // Held by value and indexed by skin::Skin, so Count has to be greater than every index in use.
    // ReleaseStyle empties the entries but never removes them.
    std::array<CZynSkin, skin::Count> m_skins;
    // The objects own their handles and delete them with the theme. The last two have no handle
    // when the style gives no colour for them, which has to be tested before painting with them.
    CBrush m_brDialogBack, m_brDialogButtons, m_brListBack, m_brMainClient, m_brMenuGroup;
};
