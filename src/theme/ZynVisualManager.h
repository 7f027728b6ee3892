/*
 * Forms the border between windows and their look: a window calls a method of Theme() with its
 * device context, rectangle and state, and the base look or an override draws or answers. Short
 * answers are given inline and make up the plain look, so a derived theme replaces just what
 * differs. SetupColors recomputes colours and brushes that the object keeps between calls. Two
 * maps own cached objects, and a third carries the active states of windows from one theme to the
 * next. The object behind Theme() can be exchanged, so it is best fetched anew for each use.
 */
#pragma once
// The one exchangeable object through which every window draws its look and asks for its colours and metrics.
// A theme is a class derived from CZynVisualManager that overrides some of the operations.
//
// Conventions: a colour of -1 means none (the caller keeps its own), 0xFF000000 not set yet. Button state:
// 0 normal, 1 pressed, 2 hot. Rectangles are in the device context's logical coordinates.

#include <map>
#include <memory>

#include "core/ZynThemeAnswers.h"
#include "drawing/NoColor.h"
#include "platform/platform.h"
#include "theme/ZynThemeSwitches.h"
#include "theme/ZynUxThemeWrapper.h"

// The declarations below need no more than pointers to these classes, which spares the header
// their full definitions. An override that calls into a bar, button or grid has to include the
// header of that class itself.
class CZynAppBarWnd;
class CZynAppointment;
class CZynAutoHideButton;
class CZynBaseControlBar;
class CZynBaseRibbonElement;
class CZynBaseTabWnd;
class CZynBaseTabbedBar;
class CZynBaseToolBar;
class CZynBreadcrumb;
class CZynBreadcrumbItem;
class CZynBrush;
class CZynButton;
class CZynCalendar;
class CZynCaptionBar;
class CZynCaptionButton;
class CZynControlRenderer;
class CZynDateTimeList;
class CZynEdit;
class CZynEditCtrl;
class CZynGanttChart;
class CZynGanttItem;
class CZynGridCtrl;
class CZynGridItem;
class CZynGridView;
class CZynGroup;
class CZynHeaderCtrl;
class CZynImageStrip;
class CZynInfoBoxCtrl;
class CZynListBox;
class CZynMenuButton;
class CZynMiniFrameWnd;
class CZynOutlookButton;
class CZynOutlookWnd;
class CZynPlannerView;
class CZynPopupMenu;
class CZynPopupWindow;
class CZynProgressCtrl;
class CZynProp;
class CZynPropList;
class CZynPropertySheet;
class CZynReBar;
class CZynRibbonBar;
class CZynRibbonButton;
class CZynRibbonCaptionButton;
class CZynRibbonCaptionMDITab;
class CZynRibbonCategory;
class CZynRibbonCategoryScroll;
class CZynRibbonColorButton;
class CZynRibbonContextCaption;
class CZynRibbonDefaultPanelButton;
class CZynRibbonEdit;
class CZynRibbonEditCtrl;
class CZynRibbonLaunchButton;
class CZynRibbonMainButton;
class CZynRibbonPaletteButton;
class CZynRibbonPaletteIcon;
class CZynRibbonPanel;
class CZynRibbonProgressBar;
class CZynRibbonSlider;
class CZynRibbonStatusBar;
class CZynRibbonStatusBarPane;
class CZynRibbonTab;
class CZynSlider;
class CZynSliderCtrl;
class CZynSplitterWnd;
class CZynStatusBar;
class CZynTabCtrl;
class CZynTaskItem;
class CZynTaskGroup;
class CZynToolBar;
class CZynToolBox;
class CZynToolBoxButton;
class CZynToolTipCtrl;
class CZynToolbarButton;
class CZynToolbarComboBoxButton;
class CZynToolbarEditBoxButton;
class CZynToolbarMenuButton;
class CZynWinUITiles;

// Passed by reference. Where the reference isn't const, the theme writes into the caller's own
// record, and a member that an override doesn't assign keeps what the caller had put there.
struct CZynCalendarColors;
struct CZynChartThemeColors;
struct CZynGanttChartColors;
struct CZynGanttHeaderCell;
struct CZynGaugeColors;
struct CZynGridColors;
struct CZynLinearGaugeColors;
struct CZynNumericIndicatorColors;
struct CZynRatingColors;
struct CZynStatusPaneRecord;
struct CZynSwitchColors;
struct CZynTilesColors;
struct CZynToolTipParams;

// A list to look things up in. What the library draws asks for most of it; the rest is there for programs that draw
// windows of their own in the theme's look.
class CZynVisualManager : public CZynUxThemeWrapper, public CZynThemeAnswers
{
    // SetManagerClass tests descent on the CRuntimeClass declared here, and GetInstance builds the
    // object from it with CreateObject. A derived theme needs the same pair of macros and a
    // constructor that works without arguments, or it can't be named and built in this way.
    DECLARE_DYNCREATE(CZynVisualManager)

public:
    // CreateObject uses the default, so a theme built from its class takes the instance slot if
    // that is free. Pass TRUE for a manager that is to live beside the current one: it gets its
    // colours, but neither becomes the instance nor refreshes the system colours.
    explicit CZynVisualManager(BOOL temporary = FALSE);
    ~CZynVisualManager() override;

    // The current theme; made from the installed class on first use, never null.
    static CZynVisualManager* GetInstance();
    // Installs a theme class (null: the base look) and tells every window. Other classes change nothing.
    static void SetManagerClass(CRuntimeClass* themeClass);
    // Null stands for the base look and is also the value before the first SetManagerClass. It
    // tells what GetInstance would build next, which needn't be the class of the current object: a
    // manager constructed directly takes the free slot without changing this.
    static CRuntimeClass* GetManagerClass() { return m_pThemeClass; }
    // With TRUE, a manager that the program constructed itself is spared and one made by
    // GetInstance goes. Themes installed through SetManagerClass belong to the second kind, as
    // GetInstance builds them too.
    static void DestroyInstance(BOOL createdOnDemandOnly);
    // SetManagerClass redraws with FALSE, BroadcastSysColorChange with TRUE. The flags ask for
    // painting at once, so paint handlers may run before the call returns; whatever they read has
    // to be in order beforehand.
    static void RedrawAllWindows(BOOL withChildren = FALSE);
    static void RedrawDialogs(BOOL withChildren, UINT redrawFlags);
    static void NotifyFrames();
    static void ResetToolBars();
    // With TRUE each target and its descendants get WM_SYSCOLORCHANGE before the theme's own
    // message, so system colours are dealt with first. With FALSE just the theme's message is
    // sent. Both end in a redraw with children.
    static void BroadcastSysColorChange(BOOL sendSysColorChange);

    // What it decides for parts that don't ask it; in force from its installation to that of the next theme.
    virtual CZynThemeSwitches GetSwitches() const { return {}; }

    void SetLook2000(BOOL on);
    // The field behind it is public, but assigning it redraws nothing and skips the question to
    // AllowsClassicMenuOptions that SetLook2000 begins with.
    BOOL IsLook2000() const { return m_bLook2000; }
    // Narrower than a high-contrast scheme being on: it also wants more than 8 bits per pixel, the
    // Windows version flag and the planner's flag. SetupColors goes by it for the planner's
    // colours, but by the method of the same name in CZynSystemInfo for the editor's selection.
    BOOL IsHighContrastMode() const;
    // An empty rectangle, or NoColor for both colours, draws nothing, so colours that a theme gave
    // can be handed on untested. A cornerSize of 0 gives a square frame built from nested boxes;
    // another value serves as both width and height of the rounding.
    void DrawScaledFrameRect(CDC* dc, CRect rect, COLORREF border, COLORREF fill, CWnd* window, int cornerSize);
    // Gives 1 or 2 at every scale: a scaled width below 2 counts as 1, and 2, 3 or 4 count as 2.
    // For a null window the scale is that of CWnd::wndTop.
    int GetScaledBorderWidth(CWnd* window);
    void DrawSortArrow(CDC* dc, CRect rect, BOOL ascending, int style);
    int RedrawMdiChildFrames(HWND mdiClient);

    // Drawing through the desktop's visual styles. They answer 0 where the style can't.
    virtual int DrawThemedItemHighlight(CDC* dc, CRect rect, BOOL suppress, BOOL hot, BOOL checked, BOOL active);
    // A caller has to look at the result of this group and draw the part in another way on 0, or
    // it stays blank.
    virtual int DrawThemedPushButton(CDC* dc, CRect rect, CZynButton* button, BOOL flag);
    virtual int DrawThemedProgress(CDC* dc, CWnd* owner, CRect rect, int range, int position, COLORREF bar,
                                   COLORREF barEnd, COLORREF text, BOOL showPercent);
    virtual int DrawThemedComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot);
    virtual int DrawThemedComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot);
    virtual int DrawThemedParentBackground(CDC* dc, CWnd* bar, CRect rect);
    // Mind the order: hot, state, enabled, pressed here, but state, hot, pressed, enabled in
    // DrawCheckBox. BOOL and int are the same type, so swapped arguments compile without a warning
    // and show up only as a wrong picture.
    virtual int DrawThemedCheckBox(CDC* dc, CRect rect, BOOL hot, int state, BOOL enabled, BOOL pressed);
    CSize GetCheckMarkSize(const CRect& box); // larger in those of a zoomed table
    // Here too the order is hot, checked, enabled, pressed, while DrawRadioButton takes checked,
    // hot, pressed, enabled. Code that passes its arguments on from one to the other must
    // rearrange them.
    virtual int DrawThemedRadioButton(CDC* dc, CRect rect, BOOL hot, BOOL checked, BOOL enabled, BOOL pressed);
    int DrawZoomedRadioButton(CDC* dc, CRect rect, BOOL hot, BOOL checked, BOOL enabled, BOOL pressed); // fills it
    virtual int DrawThemedProgressBar(CDC* dc, CRect rect, CRect filled, BOOL infinite, BOOL vertical, int position,
                                      int minimum, int maximum);
    // -1 unknown, 0 another style, 1 to 3 the blue, olive and silver schemes.
    virtual int GetStandardWindowsTheme();

    // Life cycle and flags
    virtual void HandleDpiChange();
    // Runs more than once for an object: from the base constructor in its base version, from
    // GetInstance through the virtual call, and again when an accent colour in use changes. An
    // override must therefore release what it made the last time before making it anew. If it
    // doesn't call the base version, the planner, grid and editor colours keep the values of the
    // earlier run.
    virtual void SetupColors();
    // Draws one image for each entry of `states`, in that order, by way of DrawCheckBox, so a
    // theme that overrides that method gets fitting images without overriding this one. The base
    // version ignores `back`. FALSE means that the list is unchanged, be it for a missing list, an
    // empty `states` or a bitmap that couldn't be made.
    virtual BOOL RebuildCheckImageList(CImageList& images, COLORREF back, const CArray<int, int>& states,
                                       BOOL disabled);
    // GetAccentColorForBackground asks this when it is given UnsetColor for the ground. A dark
    // theme that leaves it FALSE gets the accent shade meant for light ground there.
    virtual BOOL IsDarkTheme() { return FALSE; }
    BOOL IsSystemLookFor(int kind) override;
    BOOL IsDwmCompositionUsed() override;
    // The base IsFrameSkinned needs TRUE here. With this default it is FALSE whatever the system
    // settings are, so a theme that draws its frames has to override this one first.
    virtual BOOL IsOwnerDrawnFrame() { return FALSE; }
    virtual BOOL IsVisualStyleActive() { return FALSE; }
    virtual BOOL AreHighlightsFlat() { return TRUE; }
    virtual CSize GetFrameBorderSize() { return CSize(3, 3); }
    // The base version also says FALSE in a remote session and under both high-contrast schemes.
    // An override that doesn't call it has to make those tests itself, or it skins frames there as
    // well.
    virtual BOOL IsFrameSkinned();
    // A maximized window gets 16, another one 15; the button shows what a click would do next.
    virtual int GetMaximizeButtonGlyph(BOOL maximized) { return maximized ? 16 : 15; }
    virtual CSize GetWindowExtraBorderSize() { return CSize(0, 0); }
    int GetWindowCornerPreference(CWnd* window) override;
    virtual void DrawRoundedBoxFrame(CDC* dc, CRect rect);

    // Bars, grippers, separators, captions, status bar, progress
    virtual void DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip, BOOL nonClient = FALSE);
    virtual BOOL DrawParentBarBackground(CDC* dc, CWnd* child, LPCRECT clip);
    // The rectangle comes by reference, unlike that of most drawing methods here. What an override
    // does to it is seen by the caller, so it should be changed on purpose only, not used as a
    // scratch variable.
    virtual void DrawBarBorder(CDC* dc, CZynBaseControlBar* bar, CRect& rect);
    virtual void DrawPopupMenuBorder(CDC* dc, CRect rect, CZynPopupMenu* menu = nullptr);
    // The default for `exclude` is an empty rectangle, which leaves nothing out. `depth` is an
    // argument, so the caller decides between m_nMenuShadowDepth and a value of its own.
    virtual void DrawPopupMenuShadow(CDC* dc, CRect rect, int depth, int minBrightness, int maxBrightness,
                                     CBitmap* bottom, CBitmap* right, BOOL rightToLeft,
                                     CRect exclude = CRect(0, 0, 0, 0));
    virtual void DrawBarGripper(CDC* dc, CRect rect, BOOL horizontal, CZynBaseControlBar* bar);
    virtual void DrawSeparator(CDC* dc, CZynBaseControlBar* bar, CRect rect, BOOL horizontal);
    virtual COLORREF GetSeparatorColor();
    virtual COLORREF DrawMenuLabel(CDC* dc, CRect rect);
    virtual COLORREF DrawMenuLabelEx(CDC* dc, CRect rect, CZynToolbarMenuButton* button);
    virtual int GetMenuItemHorzMargin() { return 0; }
    // Draws and answers at once: the result is a colour for the caller, not a success code. A
    // result of -1 leaves the caller with its own colour and doesn't mean that drawing failed.
    virtual COLORREF DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect, CRect buttons);
    virtual BOOL IsBarCaptionFilled() { return TRUE; }
    virtual void DrawBarCaptionText(CDC* dc, CZynBaseControlBar* bar, BOOL active, const CString& text, CRect rect);
    virtual BOOL IsMiniFrameCaptionBold() { return TRUE; }
    virtual CSize GetFrameBorderCorrection() { return CSize(0, 0); }
    // The default of -1 names no glyph, so a caller that has no special one can leave the argument
    // out. An override has to test for it before using the value as an index.
    virtual void DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL active, BOOL horizontal, BOOL maximized,
                                      BOOL disabled, int glyph = -1);
    virtual int GetCloseButtonGlyph();
    virtual void DrawMenuBarSystemButton(CDC* dc, CRect rect, UINT command, UINT state, BOOL hot = FALSE);
    virtual void DrawStatusBarPaneBorder(CDC* dc, CZynStatusBar* bar, CRect rect, int pane, UINT style);
    virtual COLORREF GetStatusBarPaneTextColor(CZynStatusBar* bar, const CZynStatusPaneRecord* pane);
    virtual void DrawStatusBarProgress(CDC* dc, CZynStatusBar* bar, CRect rect, int total, int current,
                                       COLORREF barColor, COLORREF barEndColor, COLORREF text, BOOL showPercent);
    virtual void DrawStatusBarSizeBox(CDC* dc, CZynStatusBar* bar, CRect rect);
    virtual BOOL IsFrameLinkedToStatusBar() { return FALSE; }
    virtual void DrawProgressBarBack(CDC* dc, CZynProgressCtrl* progress, CRect rect, CRect filled);
    virtual void DrawProgressBarChunk(CDC* dc, CZynProgressCtrl* progress, CRect chunk, BOOL vertical);
    virtual double GetProgressChunkDistance(CZynProgressCtrl* progress, CRect chunk);
    virtual COLORREF GetProgressBarStateColor(CZynProgressCtrl* progress);
    virtual BOOL IsFlatProgressBar() { return FALSE; }
    virtual COLORREF GetProgressStateColor(int state);

    // Combo and edit boxes on bars, toolbar and menu buttons, menu items
    virtual void DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                     CZynToolbarComboBoxButton* button);
    // TRUE gives glyph 13 and FALSE gives glyph 0. Zero is a real answer here, so it can't be
    // tested as if it meant that there is no glyph.
    virtual int GetDropArrowGlyph(BOOL flag) { return flag ? 13 : 0; }
    virtual void DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                 CZynToolbarComboBoxButton* button);
    virtual void DrawEditBoxFrame(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                  CZynToolbarComboBoxButton* button);
    virtual COLORREF GetComboTextColor(CZynToolbarComboBoxButton* button, BOOL disabled, BOOL hot, BOOL dropped);
    virtual void DrawToolbarEditBorder(CDC* dc, CRect rect, BOOL disabled, BOOL sunken,
                                       CZynToolbarEditBoxButton* button);
    virtual void DrawMenuTearOffBar(CDC* dc, CRect rect, BOOL active);
    virtual void DrawMenuResizeBar(CDC* dc, CRect rect, int gripperStyle);
    virtual void DrawMenuResizeGripper(CDC* dc, CRect rect, int gripperStyle, COLORREF color);
    virtual void DrawMenuScrollButton(CDC* dc, CRect rect, BOOL down, BOOL highlighted, BOOL pressed, BOOL animated);
    // Three answers come back together: the brush as the result and the two colours through the
    // references. A colour that an override doesn't assign keeps the caller's value, so the caller
    // should fill both before the call.
    virtual HBRUSH GetEditCtlColors(CWnd* control, COLORREF& text, COLORREF& back);
    virtual BOOL UseToolbarControlColors() { return FALSE; }
    virtual int GetToolbarImageEffect(CZynToolbarButton* button, BOOL hot);
    virtual int GetPushButtonImageEffect(CZynButton* button, BOOL hot, BOOL pressed, BOOL disabled) { return 0; }
    virtual void DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state);
    virtual void DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state);
    virtual void DrawMenuButtonBorder(CDC* dc, CZynToolbarMenuButton* button, CRect rect, int state, int split);
    virtual void DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text);
    virtual COLORREF GetHighlightedMenuTextColor(CZynToolbarMenuButton* button);
    virtual BOOL IsMenuHighlightFullWidth() { return FALSE; }
    virtual BOOL IsModernMenuButtonLook() { return FALSE; }
    virtual COLORREF GetMenuItemTextColor(CZynToolbarMenuButton* button, BOOL highlighted, BOOL disabled);
    // Taken from the system info at each call and not stored, so it follows a change of the system
    // colours without SetupColors having to run.
    virtual COLORREF GetBarFaceColor();
    // Any flag other than 0 comes back as 1, so a caller may compare the result with TRUE: 4 gives
    // 1, 0 gives 0. The base look pays no attention to the button or its state.
    virtual BOOL GetMenuButtonArrowStyle(CZynToolbarMenuButton* button, BOOL highlighted, BOOL pressed, BOOL flag)
    {
        return flag != 0;
    }
    virtual void DrawEmbeddedPaletteBorder(CDC* dc, CRect rect);
    virtual void DrawCheckedImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state);
    virtual void DrawMenuImageBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state);
    virtual void DrawMenuCheckMark(CDC* dc, CZynToolbarMenuButton* button, CRect rect, BOOL highlighted, BOOL radio);
    virtual int GetCollapseArrowGlyph();
    virtual int GetExpandArrowGlyph();
    virtual void DrawMenuSplitSeparator(CDC* dc, CZynToolbarMenuButton* button, CRect rect, BOOL onMenuBar,
                                        int state = 0);
    virtual BOOL IsMenuCheckAreaSkinned() { return FALSE; }
    virtual BOOL UseClassicCustomizeLook() { return TRUE; }
    virtual COLORREF GetToolbarButtonTextColor(CZynToolbarButton* button, int state);
    // Goes through the virtual GetDisabledTextColor, so a theme that overrides that one changes
    // toolbars too. Override this one only if toolbars are to differ from the rest.
    virtual COLORREF GetToolbarDisabledTextColor();
    virtual BOOL ShouldDrawImageNormal(CZynToolbarButton* button, int state);

    // Theme colours and accent
    virtual COLORREF GetAccentColor();
    // Fits the accent to the ground it will stand on. Given a colour, it judges that colour; given
    // UnsetColor, it goes by IsDarkTheme. The result can differ from GetAccentColor even on light
    // ground, since a light accent is darkened first.
    virtual COLORREF GetAccentColorForBackground(COLORREF background);
    // 0xFF000000 isn't a colour to paint with: it says that the control has no accent of its own.
    // It also differs from NoColor, so a test for the one misses the other.
    virtual COLORREF GetControlAccentColor(CWnd* control) { return 0xFF000000; }
    // Decides whether OnAccentColorChanged does anything. With FALSE a new system accent leaves
    // the theme as it is; a theme that derives colours from the accent returns TRUE and has
    // SetupColors run again.
    virtual BOOL IsSystemAccentColorUsed() { return FALSE; }
    virtual BOOL HasToolbarRoundedCorners(CZynToolBar* toolbar) { return FALSE; }
    virtual COLORREF GetThemePaletteColor(int index);
    virtual BOOL UseThemedIcons() { return FALSE; }
    // The base value is 1.0. It is read from the field at each call, so a derived theme can set
    // m_dblImageFade instead of overriding this.
    double GetImageFadeFactor() override { return m_dblImageFade; }
    // TRUE says that the colours were set up anew. Nothing is redrawn here, so showing the result
    // is left to the caller.
    BOOL OnAccentColorChanged() override;
    // Lets code that knows the theme only as CZynThemeAnswers start the broadcast. The argument
    // decides whether WM_SYSCOLORCHANGE goes out before the theme's message.
    void TellColorChange(BOOL systemColors) override { BroadcastSysColorChange(systemColors); }
    virtual COLORREF GetDisabledTextColor();
    virtual COLORREF GetPromptTextColor();
    virtual int GetBarCaptionExtraHeight() { return 0; }
    virtual COLORREF GetDockingBarBorderColor(BOOL active) { return NoColor; }
    virtual BOOL IsDarkCaption();
    virtual BOOL UseFlatTabbedBarLayout() { return FALSE; }
    virtual COLORREF GetSliderChannelColor(BOOL selected);
    virtual COLORREF GetWindowBackColor();
    virtual COLORREF GetWindowTextColor();

    // Caption bar and shortcut bar
    virtual void DrawSmallCaptionButton(CDC* dc, CZynCaptionButton* button);
    virtual COLORREF GetCaptionBarTextColor(CZynCaptionBar* bar);
    virtual void DrawCaptionBarMessageArea(CDC* dc, CZynCaptionBar* bar, CRect rect);
    virtual void DrawCaptionBarButton(CDC* dc, CZynCaptionBar* bar, CRect rect, COLORREF color, BOOL flat);
    // `spare` has a default and can be left out. An override must still declare it, since a
    // function with fewer parameters would hide this one instead of replacing it.
    virtual COLORREF DrawCaptionBarMessageButton(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed, BOOL hot,
                                                 BOOL disabled, BOOL dropDown, BOOL spare = FALSE);
    virtual void DrawCaptionBarMessageButtonBorder(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed, BOOL hot,
                                                   BOOL disabled, BOOL dropDown, BOOL spare = FALSE);
    virtual void DrawCaptionBarCloseGlyph(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed, BOOL hot,
                                          COLORREF color);
    virtual BOOL UseLargeCaptionFont() { return FALSE; }
    virtual int GetCaptionBarMargin() { return 4; }
    virtual BOOL IsMessageBoxSkinned() { return TRUE; }
    virtual BOOL IsCaptionBarMessageFramed() { return TRUE; }
    virtual int GetShortcutBarButtonMargin() { return 8; }
    virtual void DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, COLORREF& text);
    virtual void DrawShortcutBarScrollButtonBorder(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed);
    virtual void DrawShortcutBarFrame(CDC* dc, CRect rect);
    virtual void DrawShortcutBarCaption(CDC* dc, CRect rect, COLORREF& text);
    virtual BOOL HasShortcutBarBorders(CZynOutlookWnd* window) { return TRUE; }
    virtual void DrawShortcutBarSeparatorLine(CDC* dc, CRect rect);
    virtual COLORREF DrawShortcutBarPageButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed, BOOL onCaption);
    virtual BOOL IsShortcutPaneFlat() { return FALSE; }
    virtual BOOL IsShortcutBarSkinned() { return FALSE; }
    virtual BOOL IsShortcutToolbarFlat();

    // Tab windows
    virtual void DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs);
    // `index` counts the tabs of the window that is passed along, so both belong together: the
    // same number means another tab in another window.
    virtual void DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs);
    virtual void FillTabBackground(CDC* dc, CRect rect, CBrush* fill, int index, BOOL active, CZynBaseTabWnd* tabs);
    virtual void DrawTabContent(CDC* dc, CRect rect, int index, BOOL active, CZynBaseTabWnd* tabs, COLORREF text);
    virtual void DrawGlyphButton(CDC* dc, CRect rect, CWnd* window, int glyph, BOOL highlighted, BOOL pressed,
                                 BOOL spare = FALSE);
    virtual void DrawTabCloseButton(CDC* dc, CRect rect, CZynBaseTabWnd* tabs, BOOL highlighted, BOOL pressed,
                                    BOOL spare = FALSE);
    virtual void DrawMaximizeGlyphButton(CDC* dc, CRect rect, CWnd* window, BOOL maximized, BOOL highlighted,
                                         BOOL pressed, BOOL spare = FALSE);
    virtual void DrawTabButton(CDC* dc, CRect rect, CZynButton* button, CZynBaseTabWnd* tabs);
    // As with DrawBarBorder, the rectangle is the caller's own and comes back as the override
    // leaves it. The other tab methods get a copy.
    virtual void DrawTabButtonBorder(CDC* dc, CRect& rect, CZynButton* button, UINT state, CZynBaseTabWnd* tabs);
    virtual void DrawTabStripBorder(CDC* dc, CZynBaseTabWnd* tabs, BOOL vertical, CRect rect, CBrush* brush, CPen* pen);
    virtual void DrawTabClientEdge(CDC* dc, CZynBaseTabWnd* tabs, CRect rect, int notchSize, CRect activeTab);
    virtual COLORREF GetTabFrameColor(CZynBaseTabWnd* tabs);
    virtual void DrawTabActiveMarker(CDC* dc, CZynBaseTabWnd* tabs, int shape, CRect rect, int index, BOOL hot,
                                     BOOL active);
    // Fills six colours and points two brush pointers at brushes. Both pointers are passed by
    // reference, so the caller's variables themselves change. What an override doesn't assign
    // stays as the caller had it, so the variables need sensible values before the call.
    virtual void GetTabColors(CZynBaseTabWnd* tabs, COLORREF& shadow, COLORREF& text, COLORREF& highlight,
                              COLORREF& face, COLORREF& darkShadow, COLORREF& light, CBrush*& faceBrush,
                              CBrush*& darkBrush);
    virtual void DrawTabFrame(CDC* dc, CZynBaseTabWnd* tabs, CRect rect, COLORREF frame, CPen& pen);
    virtual BOOL FillTabAreaWithTabColor(CDC* dc, CRect rect, CZynBaseTabWnd* tabs);
    // FALSE here and in AlwaysHighlightHotTab makes the base look treat a tab under the mouse like
    // the others. The two are separate answers, and overriding one doesn't change the other.
    virtual BOOL HighlightHotTab() { return FALSE; }
    virtual BOOL IsTabStyleSupported() { return TRUE; }
    virtual BOOL AlwaysHighlightHotTab() { return FALSE; }
    virtual COLORREF GetTabDialogTextColor(CZynBaseTabWnd* tabs, int index, BOOL active);
    virtual int GetTabTextOffset(CZynBaseTabWnd* tabs) { return 0; }
    virtual int GetTabsAreaHorzMargin(CZynBaseTabWnd* tabs);
    virtual COLORREF GetTabDialogBackColor(CZynBaseTabWnd* tabs);
    virtual void DrawActiveTabIndicator(CDC* dc, CZynBaseTabWnd* tabs, CRect rect);
    virtual void DrawTabScrollBoxFrame(CDC* dc, CZynBaseTabWnd* tabs, CRect rect);
    virtual CSize GetTabPadding(CZynBaseTabWnd* tabs) { return CSize(0, 0); }
    virtual COLORREF GetTabSeparatorColor(CZynBaseTabWnd* tabs, BOOL active) { return NoColor; }
    virtual BOOL UseTabbedBarModernTabs(CZynBaseTabbedBar* bar) { return FALSE; }
    // -1 names no style, which leaves the choice to the caller. GetTabbedBarTabStyle answers in
    // the same way for tabbed bars, so a theme that wants one look in both has to override both.
    virtual int GetMdiTabStyle() { return -1; }
    virtual BOOL IsTabFrame3D() { return TRUE; }
    virtual int GetTabbedBarTabStyle() { return -1; }
    virtual BOOL GetTabbedBarFlag() { return TRUE; }
    virtual BOOL IsCaptionTextUpperCase() { return FALSE; }
    virtual BOOL RedrawTabsOnActivate() { return FALSE; }
    virtual BOOL IsMenuBarTextUpperCase() { return FALSE; }
    virtual int GetTabsExtraHeight(CZynBaseTabWnd* tabs) { return 0; }
    // The default is -1 here but 0 in GetPushButtonImageEffect. A caller that handles both must
    // not take one default for the other.
    virtual int GetTabIconEffect(CZynBaseTabWnd* tabs, int index) { return -1; }
    virtual BOOL UseTabOwnColor(CZynBaseTabWnd* tabs, int index);
    virtual int GetTabCloseButtonStyle(CZynBaseTabWnd* tabs) { return 0; }
    virtual BOOL MarkActiveTabWithLine(CZynBaseTabWnd* tabs) { return FALSE; }

    // Customize frame, mini-frames, headers, lists, task panes, property sheets, docking splitter
    virtual COLORREF DrawCustomizeSelectionFrame(CDC* dc, CRect rect, BOOL selected);
    virtual void DrawMenuButtonDropArrow(CDC* dc, CRect rect, BOOL highlighted);
    virtual CSize GetButtonExtraPadding() { return CSize(0, 0); }
    virtual CSize GetToolbarButtonMargin(CZynBaseToolBar* toolbar) { return CSize(0, 0); }
    virtual CSize GetBarCaptionPadding() { return CSize(0, 0); }
    virtual COLORREF DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active);
    virtual void DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border);
    virtual void DrawToolbarFrameBorder(CDC* dc, CZynBaseToolBar* toolbar, CRect rect, CRect border);
    virtual COLORREF GetHeaderTextColor(CZynHeaderCtrl* header, BOOL pressed, BOOL hot);
    virtual void FillHeaderBackground(CZynHeaderCtrl* header, CDC* dc, CRect rect);
    // The rectangle can be changed for the caller, who may go on with what is left for the text.
    // FillHeaderBackground gets a copy, so changes made there are lost.
    virtual void DrawHeaderItemBorder(CZynHeaderCtrl* header, CDC* dc, CRect& rect, BOOL pressed, BOOL hot = FALSE);
    virtual void DrawHeaderSortArrow(CZynHeaderCtrl* header, CDC* dc, CRect rect, BOOL ascending);
    virtual int GetListBoxItemExtraHeight(CZynListBox* list) { return 0; }
    virtual int GetListBoxSelectionInset(CZynListBox* list) { return 0; }
    virtual BOOL ShowListBoxFocusRect(CZynListBox* list) { return TRUE; }
    virtual COLORREF GetCheckListBoxItemColor(CZynListBox* list, int item) { return NoColor; }
    virtual COLORREF FillListBoxBackground(CDC* dc, CZynListBox* list, CRect rect);
    virtual COLORREF GetListBoxBackColor(CZynListBox* list);
    virtual COLORREF GetListBoxItemFillColor(CZynListBox* list);
    virtual COLORREF DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect, BOOL focused,
                                              BOOL selected);
    virtual COLORREF DrawListBoxCaption(CDC* dc, CWnd* list, CRect rect);
    virtual COLORREF DrawDropDownListItem(CDC* dc, CWnd* list, int item, CRect rect, BOOL focused, BOOL selected);
    // The base look draws nothing and says so with FALSE, which leaves the combo box to the
    // caller. An override that returns TRUE must have drawn all of it, in every state that the
    // flags describe.
    virtual BOOL DrawComboBoxThemed(CDC* dc, CWnd* combo, CRect rect, BOOL disabled, BOOL dropped, BOOL hot)
    {
        return FALSE;
    }
    virtual BOOL OwnerDrawsComboList(CWnd* combo) { return FALSE; }
    virtual COLORREF GetComboBorderColor(CWnd* combo, BOOL hot);
    virtual COLORREF GetComboInnerBorderColor(CWnd* combo);
    virtual COLORREF GetSeparatorAccentColor(CWnd* window);
    virtual BOOL UseThemedComboDropDown(CWnd* control) { return FALSE; }
    virtual void DrawComboItemSeparator(CDC* dc, CWnd* window, int item, CRect rect);
    virtual HBRUSH GetListCtrlBackBrush(CWnd* list);
    virtual COLORREF GetListCtrlTextColor(CWnd* list);
    virtual COLORREF GetListCtrlSortColumnColor(CWnd* list);
    // NoColor leaves the item in the list's colours. An override can therefore colour single items
    // and return NoColor for the rest, without knowing what the others look like.
    virtual COLORREF GetListCtrlItemTextColor(CWnd* list, int item, BOOL selected) { return NoColor; }
    virtual COLORREF GetListCtrlItemBackColor(CWnd* list, int item, BOOL selected) { return NoColor; }
    virtual COLORREF GetTreeCtrlItemBackColor(CWnd* tree, HANDLE item, BOOL selected, BOOL focused) { return NoColor; }
    // Answers 0xFF000000, where the two methods for tree items beside it answer NoColor. Both say
    // that the theme has no colour to give, but they are different values and need different
    // tests.
    virtual COLORREF GetTreeCtrlLineColor(CWnd* tree) { return 0xFF000000; }
    virtual COLORREF GetTreeCtrlItemTextColor(CWnd* tree, HANDLE item, BOOL selected, BOOL focused) { return NoColor; }
    virtual COLORREF GetIndicatorAccentColor(CWnd* window);
    virtual void DrawAccentIndicator(CDC* dc, CWnd* window, int item, CRect rect);
    virtual BOOL UseModernMenuLook(CWnd* window) { return FALSE; }
    virtual COLORREF GetListItemBackColor(CWnd* list, BOOL selected);
    virtual COLORREF GetListItemTextColor(CWnd* list, BOOL selected);
    virtual BOOL DrawListItemThemed(CWnd* list, CDC* dc, CRect rect, BOOL selected, BOOL focused) { return FALSE; }
    virtual void DrawTasksPaneFocusRect(CDC* dc, CRect rect);
    virtual void FillTasksPaneBackground(CDC* dc, CRect rect);
    virtual void DrawTaskGroupCaption(CDC* dc, CZynTaskGroup* group, BOOL hot, BOOL selected, BOOL canCollapse);
    virtual void DrawTaskGroupIcon(CDC* dc, CZynTaskGroup* group, int offset, BOOL hot, BOOL selected,
                                   BOOL canCollapse);
    // Empty on purpose in the base look, as are the other drawing methods with an empty body
    // below: a theme adds the detail by overriding, and callers can call without asking first. An
    // override needn't call the base version.
    virtual void DrawTasksPaneSeparator(CDC* dc, CRect rect) {}
    virtual void DrawTaskGroupTopLine(CDC* dc, CRect rect, BOOL special, BOOL closed);
    virtual void DrawTask(CDC* dc, CZynTaskItem* task, CImageList* images, BOOL hot, BOOL selected = FALSE);
    virtual void DrawTasksPaneScrollButton(CDC* dc, CRect rect, int offset, int glyph, BOOL hot);
    virtual void DrawTasksPaneBorder(CDC* dc, CRect rect);
    virtual COLORREF FillTaskGroupCaptionBar(CDC* dc, CRect rect, CZynTaskGroup* group, BOOL hot);
    virtual void DrawPropertySheetNavBackground(CDC* dc, CZynPropertySheet* sheet, CRect rect);
    virtual BOOL UsePropertySheetFlatNav() { return FALSE; }
    virtual BOOL UseThemedPropertySheetTabs() { return FALSE; }
    virtual void DrawDockingSplitter(CDC* dc, CZynSlider* slider, CRect rect, BOOL borderLine);
    virtual void DrawTreeExpandBox(CDC* dc, CRect rect, BOOL expanded, COLORREF color);

    // Property list, splitters, date-time pickers, calendars
    virtual BOOL GetVS2010LookFlag() { return m_bVS2010Look; }
    // Gives two colours: one as the result and one through `back`. They are separate, so an
    // override has to assign `back` even when it returns a colour.
    virtual COLORREF FillPropListBackground(CDC* dc, CZynPropList* list, CRect rect, COLORREF& back);
    virtual void FillPropListPane(CDC* dc, CZynPropList* list, CRect rect);
    virtual COLORREF FillPropListNameCell(CDC* dc, CZynProp* prop, CZynPropList* list, CRect rect, BOOL selected);
    virtual COLORREF GetPaneBackColor(CZynPropList* list);
    virtual COLORREF GetPropListGroupTextColor(CZynPropList* list);
    virtual COLORREF GetPropListDisabledTextColor(CZynPropList* list);
    virtual COLORREF GetPropListExtraTextColor(CZynPropList* list) { return NoColor; }
    virtual COLORREF GetPropListCommandTextColor(CZynPropList* list);
    virtual void DrawPropListDropButton(CDC* dc, CRect rect, BOOL enabled, BOOL pressed, BOOL hot);
    virtual COLORREF DrawPropListBrowseButton(CDC* dc, CRect rect, BOOL barLook, BOOL enabled, BOOL pressed, BOOL hot,
                                              CZynPropList* list = nullptr);
    virtual COLORREF FillPropListGroupArea(CDC* dc, CZynPropList* list, CRect rect);
    virtual COLORREF FillPropListDescriptionArea(CDC* dc, CZynPropList* list, CRect rect);
    virtual void DrawPropListInfoIcon(CDC* dc, CZynPropList* list, CRect rect);
    virtual void DrawSplitterBorder(CDC* dc, CZynSplitterWnd* splitter, CRect rect);
    virtual void DrawSplitterBox(CDC* dc, CZynSplitterWnd* splitter, CRect rect);
    virtual void DrawSplitterBar(CDC* dc, CZynSplitterWnd* splitter, CRect rect);
    virtual void FillSplitterBar(CDC* dc, CZynSplitterWnd* splitter, CRect rect);
    // The type of `owner` is lost here, so the compiler can't check it. An override may cast it
    // only to the very type that the callers pass, and a new kind of caller has to fit that too.
    virtual COLORREF GetVisualContainerBackColor(void* owner);
    virtual COLORREF FillInactiveCaptionArea(CDC* dc, CRect rect);
    virtual void DrawDateTimeDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot, CWnd* control);
    virtual void GetDateTimeListColors(CDC* dc, CRect rect, CZynDateTimeList* list, COLORREF& text, COLORREF& link,
                                       COLORREF& hotLink);
    virtual COLORREF DrawDateTimeListItem(CDC* dc, CRect rect, CZynDateTimeList* list, int state);
    virtual void GetCalendarColors(CWnd* calendar, CZynCalendarColors& colors);

    // Colour sets of composite controls
    virtual void GetChartThemeColors(CZynChartThemeColors& colors);
    // The colour sets from here on are filled into a record that the caller owns, and there is no
    // result to say whether anything was written. The caller therefore puts its own defaults in
    // first and lets the theme overwrite them.
    virtual void GetCircularGaugeColors(CZynGaugeColors& colors);
    virtual void GetLinearGaugeColors(CZynLinearGaugeColors& colors);
    virtual void GetSwitchColors(CZynSwitchColors& colors, CWnd* control);
    virtual void GetIndicatorColors(CZynNumericIndicatorColors& colors, BOOL digital);
    virtual void GetRatingColors(CWnd* control, CZynRatingColors& colors);
    virtual void GetTilesColors(CZynTilesColors& colors);
    // `infoBox` has lost its type, as `owner` has in GetVisualContainerBackColor. The four colours
    // are the caller's variables and keep their values unless an override assigns them.
    virtual void GetInfoBoxColors(void* infoBox, COLORREF& back, COLORREF& text, COLORREF& border, COLORREF& link);
    virtual int DrawLightBoxCloseButton(CDC* dc, CWnd* dialog, CRect rect, BOOL hot, BOOL pressed);

    // Check boxes, radio buttons, switches, badges, expando buttons, control borders
    virtual CSize GetCheckBoxSize();
    virtual BOOL IsRibbonCheckBoxFlat() { return FALSE; }
    virtual void DrawControlCheckBox(CDC* dc, CRect rect, BOOL checked, BOOL hot, BOOL pressed, BOOL enabled);
    // RebuildCheckImageList calls this with hot and pressed FALSE on a black and then on a white
    // ground, and works out transparency from the difference. An override must draw the same way
    // both times and must not read the ground, or the images come out with wrong alpha.
    virtual int DrawCheckBox(CDC* dc, CRect rect, int state, BOOL hot, BOOL pressed, BOOL enabled);
    virtual void DrawRadioButton(CDC* dc, CRect rect, BOOL checked, BOOL hot, BOOL pressed, BOOL enabled);
    virtual CSize GetToggleSwitchSize();
    virtual void DrawToggleSwitchDefault(CDC* dc, CRect rect, BOOL on, BOOL hot, BOOL pressed, BOOL enabled);
    virtual void DrawToggleSwitch(CDC* dc, CRect rect, BOOL on, BOOL hot, BOOL pressed, BOOL enabled, COLORREF onColor,
                                  COLORREF offColor);
    virtual CSize GetBadgeSize(CSize available);
    // 0xFF000000 as `color` is the sign that the caller has no colour to give. An override has to
    // test for it before it makes a brush.
    virtual void DrawBadge(CDC* dc, CRect rect, int number, COLORREF color = 0xFF000000);
    virtual CSize GetExpandoButtonSize();
    virtual void DrawExpandoButton(CDC* dc, CWnd* owner, CRect rect, BOOL expanded, BOOL hot, BOOL pressed,
                                   BOOL enabled);
    virtual void DrawExpandoButtonState(CDC* dc, CRect rect, BOOL expanded, BOOL hot, BOOL pressed, BOOL enabled);
    virtual void DrawControlBorder(CDC* dc, CRect rect, CWnd* control, BOOL alphaDrawing);

    // Non-client borders, views, statics, auto-hide buttons, calculator, edit and spin buttons
    virtual void DrawControlNcBorder(CWnd* window);
    virtual BOOL UseThemedScrollBars(CWnd* window);
    // Both colours default to 0xFF000000, so a caller can give none, the first, or both. An
    // override has to test each of them by itself.
    virtual BOOL DrawViewBorder(CWnd* window, COLORREF color = 0xFF000000, COLORREF inner = 0xFF000000);
    virtual COLORREF GetViewBorderColor(CWnd* window);
    virtual COLORREF GetViewBorderColor2(CWnd* window) { return 0xFF000000; }
    virtual COLORREF GetViewBackColor(CWnd* window);
    virtual COLORREF GetViewTextColor(CWnd* window);
    virtual BOOL HighlightFocusedViewBorder() { return FALSE; }
    // Three lines from the outside inwards, each answered through its own reference. A line that
    // an override leaves alone keeps the colour that the caller passed in.
    virtual void GetControlBorderColors(CWnd* window, COLORREF& outer, COLORREF& second, COLORREF& inner);
    virtual CSize GetRoundedCornerSize() { return CSize(0, 0); }
    virtual void DrawThemedControlBorder(CDC* dc, CRect rect, CWnd* window, BOOL hot);
    virtual void DrawThemedControlNcBorder(CWnd* window);
    virtual void DrawStaticFrame(CDC* dc, CWnd* window, CRect rect, BOOL hot);
    virtual CSize GetMenuImageSize(CZynToolbarButton* button = nullptr);
    virtual void DrawPinGlyph(CDC* dc, CRect rect, BOOL pinned, BOOL dark, BOOL hot, BOOL pressed, BOOL onCaption);
    virtual BOOL IsAutoHideButtonFlat() { return FALSE; }
    virtual void DrawAutoHideButtonBackground(CDC* dc, CRect rect, CZynAutoHideButton* button);
    virtual void DrawAutoHideButtonBorder(CDC* dc, CRect rect, CRect widths, CZynAutoHideButton* button);
    virtual COLORREF GetAutoHideButtonTextColor(CZynAutoHideButton* button);
    virtual COLORREF GetAutoHideButtonBorderColor(CZynAutoHideButton* button);
    virtual int GetAutoHideButtonMargin() { return 0; }
    virtual BOOL DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state, int command);
    virtual BOOL DrawCalculatorDisplay(CDC* dc, CRect rect, const CString& text, BOOL hasMemory);
    virtual COLORREF GetCalculatorButtonTextColor(BOOL extended, int command);
    virtual COLORREF GetCalculatorDisplayTextColor() { return NoColor; }
    virtual BOOL DrawEditBrowseButton(CDC* dc, CRect rect, CZynEdit* edit, int state);
    virtual void DrawRibbonHostedButton(CDC* dc, CZynButton* button, CRect rect);
    // The result is a bare handle with no owner attached. A theme that keeps the brush in a member
    // must not delete it while a control still paints with it, and the caller mustn't delete it at
    // all unless it made it.
    virtual HBRUSH GetEditBackBrush(CWnd* edit);
    virtual COLORREF GetEditTextColor(CWnd* edit);
    virtual void GetEditPromptAndLinkColors(COLORREF& prompt, COLORREF& link);
    virtual void DrawEditBorderBackground(CDC* dc, CZynEdit* edit, CRect& rect, BOOL hot);
    virtual void DrawSpinButton(CDC* dc, CRect rect, BOOL horizontal, UINT flags, CWnd* window);
    virtual void DrawSpinButtonBackground(CDC* dc, CRect half, BOOL first, BOOL disabled, CWnd* window);
    virtual int DrawSpinButtonHighlight(CDC* dc, CRect half, BOOL pressed, BOOL first, CWnd* window);
    virtual BOOL HasSpinButtonOwnBorder(CWnd* window);

    // App bar, toolbox, smart-docking markers, desktop alerts
    virtual void DrawAppBarBorder(CDC* dc, CRect rect, CRect widths);
    virtual void DrawAppBarCaption(CDC* dc, CZynAppBarWnd* bar, CRect rect, const CString& text);
    virtual int DrawPushButtonThemed(CZynButton* button, CDC* dc, CRect rect, BOOL flag);
    // FALSE from this and the next method means that nothing was drawn, so the caller draws its
    // usual button.
    virtual BOOL DrawThemedDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot) { return FALSE; }
    virtual BOOL DrawThemedDropButtonEx(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot) { return FALSE; }
    virtual BOOL DrawToolBoxItemHighlight(CDC* dc, CRect rect, CZynToolBox* toolbox, CZynToolbarButton* item);
    virtual BOOL DrawToolBoxItemBorder(CDC* dc, CRect rect, CZynToolbarButton* item);
    virtual COLORREF GetToolBoxItemTextColor(CZynToolbarButton* item);
    virtual int GetToolBoxItemImageEffect(CZynToolbarButton* item);
    virtual void GetSmartDockingColors(COLORREF& face, COLORREF& border);
    virtual COLORREF GetSmartDockingHighlightColor();
    // A plain number, not a flag: test it against the style that is wanted, since the base answer
    // of 1 also counts as true.
    virtual int GetSmartDockingStyle() { return 1; }
    virtual void DrawPopupWindowBackground(CDC* dc, CRect rect);
    virtual void DrawPopupWindowBorder(CDC* dc, CRect rect);
    virtual COLORREF GetPopupWindowBorderColor();
    virtual void DrawPopupWindowRoundedBorder(CDC* dc, CRect rect, int corner);
    virtual COLORREF DrawPopupWindowCaption(CDC* dc, CRect rect, CZynPopupWindow* popup);
    virtual COLORREF GetPopupWindowTextColor(CZynPopupWindow* popup, CZynButton* button = nullptr);
    virtual COLORREF GetPopupDialogTextColor(CWnd* dialog);
    virtual COLORREF GetPopupWindowLinkColor(CZynPopupWindow* popup, BOOL visited);
    virtual void DrawPopupWindowButton(CDC* dc, CRect rect, CZynButton* button);
    virtual void DrawPopupWindowButtonBorder(CDC* dc, CRect rect, CZynButton* button);
    virtual BOOL IsPopupWindowButtonThemed(CZynButton* button) { return FALSE; }

    // Code editor. -1: the editor keeps its own colour.
    virtual COLORREF GetEditorSelectionBackColor(CZynEditCtrl* editor, BOOL focused);
    // Selections need a pair: a theme that changes the back colour for one focus state should
    // check the text colour for the same state, or the selected text may become hard to read.
    virtual COLORREF GetEditorSelectionTextColor(CZynEditCtrl* editor, BOOL focused);
    virtual BOOL IsEditorFlatLook(CZynEditCtrl* editor) { return FALSE; }
    virtual BOOL ResolveEditorAutoOption(CZynEditCtrl* editor) { return FALSE; }
    virtual BOOL IsEditorLineColorThemed(CZynEditCtrl* editor) { return FALSE; }
    virtual COLORREF GetEditorBackColor(CZynEditCtrl* editor) { return NoColor; } // margin of the markers
    virtual HBRUSH GetEditorBackBrush(CZynEditCtrl* editor);
    virtual COLORREF GetEditorTextColor(CZynEditCtrl* editor);
    virtual COLORREF GetEditorMarginBackColor(CZynEditCtrl* editor) { return NoColor; }      // of the line numbers
    // The one editor colour with a fixed value here; it depends neither on the system colours nor
    // on SetupColors. A dark theme has to override it to keep the numbers readable.
    virtual COLORREF GetEditorGutterColor(CZynEditCtrl* editor) { return RGB(0, 130, 132); } // line numbers
    virtual COLORREF GetEditorLineNumberColor(CZynEditCtrl* editor) { return NoColor; }      // that of the caret's line
    virtual COLORREF GetEditorDimTextColor(CZynEditCtrl* editor);
    // Calls the virtual method beside it, so overriding GetEditorDimTextColor changes both states.
    // Override this one as well only if an editor with the focus should look different.
    virtual COLORREF GetEditorDimTextColorFocused(CZynEditCtrl* editor) { return GetEditorDimTextColor(editor); }
    virtual BOOL UseEditorMarginSeparator(CZynEditCtrl* editor) { return TRUE; }
    virtual COLORREF GetEditorCurrentLineColor(CZynEditCtrl* editor);       // frame
    virtual COLORREF GetEditorCurrentLineBorderColor(CZynEditCtrl* editor); // fill
    virtual COLORREF GetEditorCurrentLineFrameColor(CZynEditCtrl* editor);  // bar of style 3
    // Chooses which of the colours above come into play. The base answers 1, so the colour for
    // style 3 has no effect until a theme also overrides this.
    virtual int GetEditorCurrentLineStyle(CZynEditCtrl* editor) { return 1; }
    virtual void FillEditorOutlineArea(CDC* dc, CZynEditCtrl* editor, CRect rect);
    virtual void DrawEditorGutter(CDC* dc, CZynEditCtrl* editor, CRect rect); // a bookmark

    // Planner
    virtual BOOL UsePlannerFlatLook() { return FALSE; }
    virtual BOOL UsePlannerModernHeader() { return FALSE; }
    // These give the text's colour. Month views pass parity and selection; `horizontal` is FALSE for week bars.
    virtual COLORREF DrawPlannerDayCaption(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected,
                                           BOOL noBorder, BOOL horizontal = TRUE);
    // Alignment: 0 left, 1 centre, 2 right.
    virtual void DrawPlannerCaptionText(CDC* dc, CZynPlannerView* view, CRect rect, const CString& text, COLORREF color,
                                        int alignment, BOOL highlighted);
    virtual void DrawPlannerTimeCell(CDC* dc, CZynPlannerView* view, CRect rect, BOOL working);
    // Of appointments. Comes with the appointment's own colours, or 0xFF000000.
    virtual void GetPlannerCellColors(CZynPlannerView* view, BOOL selected, BOOL isShort, DWORD flags, COLORREF& back,
                                      COLORREF& secondBack, COLORREF& border, COLORREF& secondBorder, COLORREF& text);
    virtual COLORREF GetAppointmentBackColor(CZynPlannerView* view, CZynAppointment* appointment); // duration bars
    virtual COLORREF GetAppointmentColor(CZynPlannerView* view, BOOL selected, BOOL isShort, DWORD flags); // texts
    virtual COLORREF GetPlannerFrameColor(CZynPlannerView* view, BOOL working, BOOL hourLine);
    virtual COLORREF DrawPlannerDayHeader(CDC* dc, CZynPlannerView* view, CRect rect, COLORREF& line);
    virtual void DrawPlannerHeaderBackground(CDC* dc, CZynPlannerView* view, CRect rect, COLORREF& line);
    virtual void DrawPlannerViewMarker(CDC* dc, CZynPlannerView* view, CRect rect);
    virtual void FillPlannerBackground(CDC* dc, CZynPlannerView* view, CRect rect);
    // What a planner takes whose host left the choice to the theme.
    virtual DWORD GetPlannerStyleFlags() { return 0; }
    // Bits, like those of GetPlannerStyleFlags, and 0 sets none. A theme derived from another
    // theme should combine its bits with those of its parent instead of replacing them.
    virtual DWORD GetPlannerDrawFlags() { return 0; }
    virtual int GetPlannerMonthStyle() { return 1; }
    // 0 adds nothing to the captions. A theme that returns more makes them higher, which leaves
    // less room for what is below.
    virtual int GetPlannerDrawStyle() { return 0; } // added to the height of captions
    // SetupColors sets the field to a pale yellow, RGB(255, 255, 213), or to the bar window colour
    // when IsHighContrastMode holds. Both steps happen there, so a scheme change shows only after
    // it has run again.
    virtual COLORREF GetPlannerHighlightColor() { return m_clrPlannerHighlight; }
    virtual COLORREF GetPlannerBackColor(CZynPlannerView* view);
    virtual void DrawPlannerHeader(CDC* dc, CZynPlannerView* view, CRect rect);
    virtual void DrawPlannerHeaderPane(CDC* dc, CZynPlannerView* view, CRect rect);
    virtual void DrawPlannerResourceHeader(CDC* dc, CZynPlannerView* view, CRect rect);
    // One column of the all-day area.
    virtual void DrawPlannerSelection(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected);
    virtual void DrawPlannerMarkerLine(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today, BOOL selected) {}
    virtual COLORREF GetPlannerSelectionColor(CZynPlannerView* view);
    // m_clrPlannerLine holds the base look's line colour. An override is asked with the view and
    // can tell planners apart, which the field can't.
    virtual COLORREF GetPlannerLineColor(CZynPlannerView* view);
    // Told before each column, and (FALSE, FALSE) at the end.
    virtual void SetPlannerDrawContext(BOOL today, BOOL selected) { m_bPlannerToday = m_bPlannerSelected = FALSE; }
    // Stores the flag for the drawing calls that follow, so the order matters: a planner has to
    // set it before it draws the names and reset it before the rest.
    virtual void SetPlannerDrawState(BOOL names) { m_bPlannerNames = names; } // of weekdays and resources

    // Grid. Without one (previews) the base look is drawn.
    virtual void FillGridBackground(CDC* dc, CRect rect);
    virtual void DrawGridExpandBox(CDC* dc, CRect rect, BOOL expanded, COLORREF color);
    // `grid` can be null, since previews have none. An override must test it before it asks the
    // grid for anything, and has to give a usable picture without it. The same goes for the grid
    // methods below.
    virtual void FillGridHeaderBackground(CZynGridCtrl* grid, CDC* dc, CRect rect);
    virtual BOOL DrawGridHeaderItemBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed);
    virtual COLORREF GetGridHeaderItemColor(CZynGridCtrl* grid, BOOL selected, BOOL inGroupBox) { return NoColor; }
    virtual void FillGridRowHeader(CZynGridCtrl* grid, CDC* dc, CRect rect);
    virtual BOOL DrawGridRowHeaderBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed);
    virtual void FillGridSelectAllBox(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed);
    virtual BOOL DrawGridSelectAllBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed);
    virtual void DrawGridSelectAllMark(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected);
    virtual void DrawGridHeaderSeparatorLine(CZynGridCtrl* grid, CDC* dc, CRect rect, COLORREF color); // a triangle
    virtual BOOL DrawGridHeaderThemed(CDC* dc, CZynGridCtrl* grid, CRect rect, BOOL highlighted, COLORREF& text)
    {
        return FALSE;
    }
    virtual void DrawGridSortArrow(CDC* dc, CRect rect, BOOL ascending, CZynGridCtrl* grid);
    virtual COLORREF FillGridGroupByArea(CDC* dc, CRect rect); // gives the text's colour
    virtual COLORREF FillGridGroupByItem(CDC* dc, CRect rect); // the hint in it
    virtual COLORREF GetGridGroupByTextColor();                // the lines between its boxes
    // The default of null makes the grid optional, for boxes drawn outside one.
    virtual void DrawGridColumnBox(CDC* dc, CRect rect, CZynGridCtrl* grid = nullptr);
    virtual COLORREF GetGridLineColor(CZynGridCtrl* grid);
    virtual COLORREF GetGridEvenRowColor(CZynGridCtrl* grid);
    virtual void FillGridRowArea(CZynGridCtrl* grid, CDC* dc, CRect rect); // left of the first column
    virtual COLORREF GetGridGroupRowTextColor(CZynGridCtrl* grid, BOOL selected);
    // TRUE keeps the classic look of the base. IsGridThemed is a separate question with the answer
    // FALSE, so a theme that moves away from the classic look should look at both.
    virtual BOOL UseGridClassicLook() { return TRUE; }
    virtual void DrawGridGroupRowLine(CZynGridCtrl* grid, CDC* dc, CRect rect);
    virtual COLORREF GetGridItemTextColor(CZynGridCtrl* grid, BOOL selected); // expand boxes
    virtual COLORREF FillGridGroupRow(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected);
    // `active`: the first cell of a range. -1: nothing was filled.
    virtual COLORREF FillGridItemSelection(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected, BOOL active,
                                           BOOL sorted);
    virtual COLORREF FillGridSelectedHeader(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL horizontal = TRUE);
    // Null means that the editor keeps its own brush, and `text` is then left as it was. An
    // override that returns a brush should set `text` too, so that both fit each other.
    virtual HBRUSH GetGridItemBackBrush(CZynGridItem* item, COLORREF& text) { return nullptr; } // in-place editors
    virtual void DrawGridFilterButton(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL hot, BOOL pressed);
    virtual void DrawGridLine(CDC* dc, CPoint from, CPoint to, CZynGridCtrl* grid); // of frozen areas
    virtual COLORREF GetGridLineStyleColor(CZynGridCtrl* grid);
    virtual void DrawGridFocusFrame(CDC* dc, CRect rect, CZynGridCtrl* grid); // round the selection
    virtual COLORREF DrawGridCaptionRow(CZynGridCtrl* grid, CDC* dc, CRect rect);
    virtual HBRUSH GetGridCaptionRowBrush(CZynGridCtrl* grid);
    virtual void DrawGridItemFrame(CZynGridCtrl* grid, CDC* dc, CRect rect); // data bars
    virtual void GetGridItemDecorColors(CZynGridCtrl* grid, COLORREF& low, COLORREF& middle, COLORREF& high);
    virtual COLORREF GetGridBorderColor(); // the text that all rows are filtered out
    virtual COLORREF GetGridPanelTextColor(CZynGridCtrl* grid);
    virtual COLORREF GetGridTreeLineColor(CZynGridCtrl* grid);
    virtual COLORREF GetGridHyperlinkColor(CZynGridCtrl* grid, CZynGridItem* item);
    // TRUE is returned although the base version writes nothing: the record stays as the caller
    // filled it. So TRUE can't be read as a sign that the theme supplied colours, and the record
    // has to be complete before the call.
    virtual BOOL FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors) { return TRUE; }
    // Not virtual; it just passes on to FillGridColorRecord. A theme overrides that one, and
    // callers may use either with the same result.
    BOOL GetGridColors(CZynGridCtrl* grid, CZynGridColors& colors) { return FillGridColorRecord(grid, colors); }
    virtual COLORREF DrawColumnChooserItem(CDC* dc, CZynGridCtrl* grid, CRect rect, BOOL selected);
    virtual BOOL IsGridHeaderFlat() { return FALSE; }
    virtual BOOL IsGridThemed() { return FALSE; }
    virtual COLORREF GetGridViewBorderColor(CZynGridView* view, BOOL active);

    // Gantt chart
    virtual void GetGanttChartColors(CZynGanttChart* chart, CZynGanttChartColors& colors, COLORREF scheme);
    virtual void FillGanttChartArea(CZynGanttChart* chart, CDC* dc, CRect rect, COLORREF color);
    // `row` and `run` are two rectangles of the same type, so swapping them compiles. `nonWorking`
    // tells which of the colours in the set applies to the run.
    virtual void FillGanttRowArea(CZynGanttChart* chart, CDC* dc, CRect row, CRect run,
                                  const CZynGanttChartColors& colors, BOOL nonWorking);
    virtual void DrawGanttHeaderCell(CZynGanttChart* chart, CDC* dc, const CZynGanttHeaderCell& cell, BOOL highlighted);
    virtual void DrawGanttHeaderText(CZynGanttChart* chart, CDC* dc, const CZynGanttHeaderCell& cell,
                                     const CString& text, BOOL highlighted);
    virtual COLORREF GetGanttHeaderTextColor(BOOL highlighted);
    virtual COLORREF GetGanttScrollAreaColor(); // beside the headers
    virtual COLORREF GetGanttScrollAreaLineColor();
    virtual void FillGanttBar(CZynGanttItem* item, CDC* dc, CRect rect, COLORREF color, double shade);

    // Breadcrumb; states of its parts: 32 normal, 1 pressed, 64 hot, 2048 beside the hot one. A colour of -1 is the
    // theme's.
    virtual COLORREF FillBreadcrumbBackground(CDC* dc, CZynBreadcrumb* breadcrumb, CRect rect); // gives that of texts
    virtual void DrawBreadcrumbEditBack(CDC* dc, CZynBreadcrumb* breadcrumb, CRect rect, UINT state); // progress
    // A `color` of -1 must be replaced by the theme's own before drawing. As a COLORREF it has all
    // bits set, so it can't simply be made into a brush.
    virtual void DrawBreadcrumbItemBack(CDC* dc, CZynBreadcrumbItem* item, CRect rect, UINT state, COLORREF color);
    virtual void DrawBreadcrumbItemText(CDC* dc, CZynBreadcrumb* breadcrumb, const CString& text, CRect rect,
                                        UINT state, COLORREF color);
    virtual void DrawBreadcrumbArrowBack(CDC* dc, CZynBreadcrumbItem* item, CRect rect, UINT state, COLORREF color);
    virtual void DrawBreadcrumbArrowGlyph(CDC* dc, CZynBreadcrumbItem* item, CRect rect, UINT state);
    virtual void DrawBreadcrumbButtonBack(CDC* dc, CZynBreadcrumbItem* button, CRect rect, UINT state, COLORREF color);
    virtual void DrawBreadcrumbButtonGlyph(CDC* dc, CZynBreadcrumbItem* button, CRect rect, UINT state);

    // Frames and dialogs: owner-drawn non-client areas, the active state of skinned windows, dialog backgrounds
    virtual BOOL DrawsFrameNcArea() { return FALSE; }
    virtual BOOL GetFrameWindowRegion(CWnd* frame, int width, int height);
    virtual BOOL SetFrameActiveState(CWnd* window, BOOL active);
    virtual BOOL DrawFrameNcArea(CWnd* window, CRect update);
    virtual BOOL UpdateFrameCaptionState(CWnd* window, BOOL active);
    virtual void ResetFrameCache(CWnd* window);
    virtual void RemoveWindowCache(CWnd* window);
    virtual CSize GetCaptionButtonSize() { return CSize(0, 0); }
    virtual BOOL DrawCaptionSysButtons(CWnd* window, CDC* dc, CRect caption) { return FALSE; }
    // `active` is an int and not a BOOL because it has three values: FALSE, TRUE and -1, with
    // which the caller leaves the state open. A plain test such as `if (active)` would treat -1 as
    // active.
    virtual void ApplyDwmFrameColors(CWnd* window, int active = -1);
    virtual BOOL FillDialogBackground(CDC* dc, CWnd* dialog, CRect rect);
    virtual HBRUSH GetDialogBackBrush(CWnd* dialog);
    virtual COLORREF GetDialogTextColor(CWnd* dialog);
    virtual int DrawDialogSizeBox(CDC* dc, CWnd* dialog, CRect rect);
    virtual void FillPropertySheetBackground(CDC* dc, CWnd* sheet, CRect rect);
    virtual void DrawDialogButtonArea(CDC* dc, CWnd* dialog, CRect rect);
    // The brush is the result and the colour of the dividing line comes back through `line`. A
    // caller should give `line` a value first, in case an override doesn't assign it.
    virtual HBRUSH GetDialogButtonAreaBrush(CWnd* dialog, COLORREF& line);
    virtual COLORREF GetMainInstructionColor(CWnd* dialog);
    virtual void DrawDialogDecoration(CDC* dc, CWnd* dialog, CRect rect);
    virtual BOOL GetDialogDecorationColors(CWnd* dialog, COLORREF& first, COLORREF& second);
    virtual BOOL IsDialogThemed(CWnd* dialog);
    virtual CFont* GetDialogFont();
    virtual COLORREF GetDialogIconColor();

    // Ribbon
    virtual int GetRibbonImageEffect(CZynBaseRibbonElement* element);
    // Pictures behind the ribbon's caption (CZynRibbonBar::m_captionImages): whether they are shown, and where. They
    // are offered the caption with the row of tabs.
    virtual BOOL UseFlatDialogLayout() { return FALSE; }
    // The empty body leaves `imageRect` as it came, so the caller's own placement stands. A theme
    // that places the pictures elsewhere changes the rectangle through the reference.
    virtual void UpdateRibbonMetrics(CZynRibbonBar* bar, CRect& imageRect) {}
    virtual void UpdateRibbonImages(CZynRibbonBar* bar) {}
    virtual COLORREF DrawRibbonBottomLine(CDC* dc, CZynRibbonBar* bar, CRect rect);
    virtual void DrawRibbonMainButton(CDC* dc, CZynRibbonButton* button);
    virtual void DrawRibbonMainButtonText(CDC* dc, CZynRibbonButton* button, CRect rect);
    virtual void DrawRibbonCategoryBackground(CDC* dc, CZynRibbonCategory* category, CRect rect);
    virtual void DrawRibbonPanelMenuBackground(CDC* dc, CZynRibbonCategory* category, CRect rect);
    virtual void DrawRibbonCategoryScroll(CDC* dc, CZynRibbonCategoryScroll* scroll);
    virtual void DrawRibbonCategoryScrollArrow(CDC* dc, CZynBaseRibbonElement* element);
    virtual COLORREF DrawRibbonCategoryTab(CDC* dc, CZynRibbonTab* tab, BOOL active);
    virtual BOOL UseModernRibbonTabs() { return FALSE; }
    // FALSE leaves the tab to DrawRibbonCategoryTab or whatever else the caller draws.
    // UseModernRibbonTabs is asked separately, so a theme with such tabs should answer both in the
    // same sense.
    virtual BOOL DrawRibbonTabModern(CDC* dc, CZynRibbonTab* tab, BOOL active) { return FALSE; }
    virtual CRect GetRibbonActiveTabMarkRect(CZynRibbonTab* tab) { return CRect(0, 0, 0, 0); }
    virtual COLORREF DrawRibbonPanelBackground(CDC* dc, CZynRibbonPanel* panel, CRect rect);
    // Passes on to GetRibbonModernAreaRect through the virtual call. Overriding that one changes
    // both; overriding this one leaves the other as it was.
    virtual COLORREF GetRibbonPanelTextColor(CZynRibbonPanel* panel = nullptr);
    virtual BOOL ShowRibbonPanelHighlight() { return TRUE; }
    virtual COLORREF DrawRibbonPanel(CDC* dc, CZynRibbonPanel* panel, CRect rect, CRect caption);
    virtual void DrawRibbonPanelCaption(CDC* dc, CZynRibbonPanel* panel, CRect rect);
    virtual COLORREF FillRibbonPanelCaption(CDC* dc, CZynRibbonPanel* panel, CRect rect);
    virtual void DrawRibbonLaunchButton(CDC* dc, CZynRibbonLaunchButton* button, CZynRibbonPanel* panel);
    virtual void DrawRibbonDefaultPanelButton(CDC* dc, CZynRibbonDefaultPanelButton* button);
    virtual void DrawRibbonDefaultPanelButtonContent(CDC* dc, CZynRibbonDefaultPanelButton* button);
    virtual void DrawRibbonDefaultPanelButtonImage(CDC* dc, CZynRibbonDefaultPanelButton* button, CRect rect);
    virtual COLORREF FillRibbonButton(CDC* dc, CZynRibbonButton* button);
    // `lightGlyph`: the fill is dark.
    virtual COLORREF FillRecentFileButton(CDC* dc, CZynRibbonButton* button, BOOL& lightGlyph);
    virtual BOOL IsRibbonButtonThemedDefault(CZynBaseRibbonElement* element) { return FALSE; }
    virtual COLORREF GetRibbonEditBackColor(CZynRibbonEditCtrl* edit, BOOL hot, BOOL focused, BOOL disabled);
    virtual COLORREF GetRibbonEditTextColor(CZynRibbonEditCtrl* edit, BOOL hot, BOOL disabled);
    virtual COLORREF GetRibbonEditPromptColor(CZynRibbonEditCtrl* edit, BOOL hot, BOOL disabled);
    virtual void DrawRibbonButtonBorder(CDC* dc, CZynRibbonButton* button);
    virtual void DrawRecentFileButtonBorder(CDC* dc, CZynRibbonButton* button);
    virtual void DrawRibbonButtonCheckFrame(CDC* dc, CRect rect);
    virtual COLORREF FillRibbonMainPanelButton(CDC* dc, CZynRibbonButton* button);
    virtual void DrawRibbonMainPanelButtonBorder(CDC* dc, CZynRibbonButton* button);
    virtual void DrawRibbonComboDropButton(CDC* dc, CZynBaseRibbonElement* element, CRect rect, BOOL disabled,
                                           BOOL dropped, BOOL hot);
    virtual COLORREF GetRibbonComboTextColor(CZynBaseRibbonElement* element, BOOL hot, BOOL disabled, BOOL prompt);
    virtual void DrawDropDownSeparator(CDC* dc, CZynBaseRibbonElement* element, CRect rect);
    virtual int GetRibbonQatOffset(CZynRibbonBar* bar);
    virtual void DrawRibbonCaption(CDC* dc, CZynRibbonBar* bar, CRect rect);
    virtual int GetRibbonCaptionStyle(CZynRibbonBar* bar);
    virtual BOOL UseRibbonCaptionExtraArea() { return TRUE; }
    virtual COLORREF GetRibbonCaptionTextColor(CZynRibbonBar* bar, BOOL active);
    virtual int GetQatLeftOffset() { return 0; }
    virtual CSize GetButtonsGroupPadding() { return CSize(0, 0); }
    virtual int GetQatExtraOffset() { return 0; }
    // The answer is 1 with the flag and 3 without it, so the flag makes the buttons stand closer
    // together.
    virtual int GetQatButtonSpacing(BOOL flag) { return flag ? 1 : 3; }
    virtual CSize GetRibbonCaptionMargins();
    virtual COLORREF GetRibbonDisabledTextColor(BOOL disabled);
    // The methods of this group each speak for one place in the ribbon, and the element may be
    // null. An override has to answer for the place as a whole in that case and must not look into
    // the element.
    virtual BOOL UseLightImagesInPanelMenu(CZynBaseRibbonElement* element = nullptr);
    virtual BOOL UseLightImagesInBackstage(CZynBaseRibbonElement* element = nullptr); // of its commands
    virtual BOOL UseLightImagesInTabRow(CZynBaseRibbonElement* element = nullptr);
    virtual BOOL UseLightImagesInRibbonStatusBar(CZynBaseRibbonElement* element = nullptr);
    virtual BOOL UseLightImagesOnRibbonButton(CZynBaseRibbonElement* element = nullptr);
    virtual BOOL UseLightImagesOnBar(CZynBaseRibbonElement* element = nullptr);
    virtual BOOL UseLightImagesDefault() { return FALSE; }
    virtual COLORREF GetRibbonDisabledColor(BOOL flag);
    virtual void DrawRibbonCaptionButton(CDC* dc, CZynRibbonCaptionButton* button);
    // The base look draws nothing for a group and returns NoColor, so the buttons in it keep the
    // colour that they would have without a group.
    virtual COLORREF DrawRibbonButtonsGroup(CDC* dc, CZynBaseRibbonElement* group, CRect rect) { return NoColor; }
    virtual void DrawDropTriangle(CDC* dc, CRect rect, BOOL disabled, BOOL horizontal = FALSE); // for a missing image
    virtual void DrawRibbonMainPanelFrame(CDC* dc, CZynRibbonPanel* panel, CRect rect);
    virtual void FillRibbonMainPanel(CDC* dc, CZynRibbonPanel* panel, CRect rect);
    virtual void FillRibbonMainPanelBottom(CDC* dc, CZynRibbonPanel* panel, CRect rect);
    virtual void DrawRibbonLabelBackground(CDC* dc, CZynBaseRibbonElement* label, CRect rect) {}
    virtual void DrawRibbonPaletteIcon(CDC* dc, CZynRibbonPaletteIcon* icon);
    virtual void DrawRibbonPaletteIconGlyph(CDC* dc, CZynRibbonPaletteIcon* icon, CRect rect, int glyph);
    virtual void DrawRibbonPaletteFrame(CDC* dc, CZynRibbonPaletteButton* palette, CRect rect);
    virtual COLORREF GetRibbonContextColor(int colorIndex);
    virtual COLORREF DrawRibbonContextCaption(CDC* dc, CZynRibbonContextCaption* caption);
    virtual void DrawRibbonContextCaptionText(CDC* dc, CZynRibbonContextCaption* caption, CRect rect,
                                              const CString& text);
    virtual COLORREF DrawRibbonStatusBarPane(CDC* dc, CZynRibbonStatusBar* bar, CZynRibbonStatusBarPane* pane);
    virtual void DrawRibbonSliderThumbFrame(CDC* dc, CZynRibbonSlider* slider, CRect rect, BOOL hot, BOOL pressed,
                                            BOOL disabled);
    virtual void GetRibbonSliderButtonColors(CZynRibbonSlider* slider, BOOL hot, BOOL pressed, BOOL disabled,
                                             COLORREF& frame, COLORREF& fill, COLORREF& glyph);
    virtual void DrawSliderThumb(CDC* dc, CZynRibbonSlider* slider, CRect rect, BOOL hot, BOOL pressed, BOOL disabled);
    virtual void DrawRibbonSliderChannel(CDC* dc, CZynRibbonSlider* slider, CRect rect);
    virtual void DrawRibbonSliderZoomButton(CDC* dc, CZynRibbonSlider* slider, CRect rect, BOOL zoomIn, BOOL hot,
                                            BOOL pressed, BOOL disabled);
    virtual void DrawRibbonProgressBar(CDC* dc, CZynRibbonProgressBar* progress, CRect rect, CRect filled,
                                       BOOL infinite = FALSE);
    virtual void DrawRibbonBackgroundDecoration(CDC* dc, CZynRibbonBar* bar, CRect rect) {}
    virtual void FillRibbonPanelMenuBar(CDC* dc, CRect rect);
    virtual void FillRibbonMenuArea(CDC* dc, CRect rect);
    // Reads the public field m_bRibbonPanelMenu. Code that reads the field directly doesn't notice
    // an override, so it is better to ask here.
    virtual BOOL GetRibbonPanelMenuFlag() { return m_bRibbonPanelMenu; }
    virtual void DrawRibbonSeparator(CDC* dc, CRect rect, BOOL horizontal = FALSE);
    virtual BOOL UseLayeredPopupWindows() { return FALSE; }
    virtual void DrawRibbonKeyTip(CDC* dc, CZynBaseRibbonElement* element, CRect rect, const CString& text);
    virtual void DrawRibbonCheckMark(CDC* dc, CRect rect, int state);
    virtual void DrawRibbonRadioMark(CDC* dc, CRect rect);
    virtual COLORREF GetRibbonHyperlinkColor(CZynBaseRibbonElement* element);
    virtual COLORREF GetRibbonLabelTextColor(CZynBaseRibbonElement* element);
    // A cell of a colour gallery, or without an icon the automatic colour. Cells joined to those above or below them
    // lack the line there.
    virtual void DrawRibbonColorButton(CDC* dc, CZynRibbonColorButton* button, CZynRibbonPaletteIcon* icon, CRect rect,
                                       COLORREF color, BOOL top, BOOL bottom, BOOL hot, BOOL selected);
    virtual void DrawRibbonColorBoxBorder(CDC* dc, CZynBaseRibbonElement* element, CRect rect, BOOL hot, BOOL pressed);
    virtual int GetRibbonTabStyle(CZynBaseRibbonElement* element);
    virtual int GetRibbonTabsIndent() { return 3; }
    // Returns what it is given, so the caller's margins count unless a theme changes them.
    // GetRibbonMinimizeButtonSize works in the same way; an override can add to the value instead
    // of replacing it.
    virtual CSize GetRibbonCategoryMargins(CSize margins) { return margins; }
    virtual CSize GetRibbonCategorySpacing() { return CSize(24, 16); }
    virtual BOOL IsCaptionAreaDraggable() { return FALSE; }
    virtual BOOL IsRibbonBackgroundDark();
    virtual BOOL UseRibbonClassicCaption() { return TRUE; }
    virtual void DrawRibbonMinimizeButton(CDC* dc, CZynRibbonButton* button, CRect rect);
    virtual CSize GetRibbonMinimizeButtonSize(CSize size) { return size; }
    virtual int GetRibbonGroupInset() { return 0; }
    virtual BOOL IsRibbonPanelFlat() { return FALSE; }
    virtual void DrawRibbonPanelSeparator(CDC* dc, CZynRibbonPanel* panel, CRect rect) {}
    virtual int GetRibbonCaptionSpacing() { return 1; }
    virtual void DrawRibbonBarFrame(CDC* dc, CRect rect);
    virtual CRect GetRibbonModernAreaRect(CZynRibbonBar* bar) { return CRect(0, 0, 0, 0); }
    virtual CRect GetRibbonModernAreaRectEx(CZynRibbonBar* bar) { return GetRibbonModernAreaRect(bar); }
    virtual BOOL IsRibbonFlat() { return FALSE; }
    virtual BOOL IsRibbonButtonFlat() { return FALSE; }
    virtual BOOL IsRibbonMainPanelFlat() { return FALSE; }
    virtual COLORREF GetHeadingTextColor();
    virtual COLORREF GetLinkColor();
    virtual BOOL UseWhiteDialogBackground() { return TRUE; }
    virtual CFont* GetRibbonButtonFont(CZynBaseRibbonElement* element) { return nullptr; }
    virtual COLORREF GetRibbonQatBackColor() { return NoColor; }
    virtual void DrawRibbonBarOverlay(CDC* dc, CZynRibbonBar* bar, CRect rect) {}
    virtual void DrawRibbonMenuArrow(CDC* dc, CZynBaseRibbonElement* element, CRect rect);
    virtual void DrawRibbonBarLine(CDC* dc, CZynRibbonBar* bar, CRect rect) {}
    // The default 0xFF000000 says that the button brings no colour. The result is a colour for the
    // caller, so an override returns one, or NoColor, on every path.
    virtual COLORREF FillRibbonCaptionButton(CDC* dc, CZynBaseRibbonElement* button, CRect rect,
                                             COLORREF color = 0xFF000000);
    virtual void DrawRibbonMdiTab(CDC* dc, CZynRibbonCaptionMDITab* tab);
    virtual COLORREF FillRibbonMdiTab(CDC* dc, CZynRibbonCaptionMDITab* tab);
    virtual void DrawRibbonMdiTabCloseGlyph(CDC* dc, CZynRibbonCaptionMDITab* tab, CRect rect);
    virtual void DrawRibbonMdiNewTabGlyph(CDC* dc, CZynBaseRibbonElement* button, CRect rect, COLORREF color);
    virtual void DrawRibbonMdiDocumentsGlyph(CDC* dc, CZynBaseRibbonElement* button, CRect rect);
    virtual COLORREF GetRibbonMdiTabBorderColor(CZynRibbonCaptionMDITab* tab = nullptr);
    virtual COLORREF GetRibbonMdiTabColor(CZynRibbonCaptionMDITab* tab);
    virtual COLORREF GetRibbonMdiTabTextColor(CZynRibbonCaptionMDITab* tab);
    virtual BOOL IsRibbonMdiTabHighlighted(CZynRibbonCaptionMDITab* tab);
    virtual BOOL IsRibbonMdiTabFlat();
    // Stores the colour and redraws nothing, so the change shows at the next painting. It is kept
    // in this object only and is lost when another theme is installed.
    virtual void SetMainButtonColor(COLORREF color) { m_clrMainButton = color; }
    virtual COLORREF GetRibbonMdiTabGlowColor() { return NoColor; }
    virtual CSize GetRibbonMdiTabPadding() { return CSize(0, 0); }
    virtual void PrepareRibbonSearchIcon(CZynRibbonBar* bar, CZynBaseRibbonElement* search);
    virtual CRect GetRibbonEditPadding(CZynBaseRibbonElement* edit) { return CRect(0, 0, 0, 0); }
    virtual BOOL IsQatCustomizeButtonFlat() { return FALSE; }
    virtual CSize GetRibbonPaletteBorderSize(CZynRibbonPaletteButton* palette);

    // Text and icons, MDI client, print preview, tooltips, scroll bars, buttons, sliders, tab controls, menu metrics
    virtual int DrawControlText(CDC* dc, const CString& text, CRect rect, UINT format, int glowSize = 0,
                                COLORREF color = NoColor);
    virtual void DrawIconScaled(CDC* dc, HICON icon, CRect rect);
    // FALSE says that the client area hasn't been painted, so the caller must fill it itself, or
    // old content stays visible.
    virtual BOOL DrawMdiClientBackground(CDC* dc, CWnd* client, CRect rect) { return FALSE; }
    virtual COLORREF GetPrintPreviewBackColor();
    virtual BOOL UsePrintPreviewPageShadow() { return TRUE; }
    virtual COLORREF GetPrintPreviewPageFrameColor(BOOL selected);
    virtual BOOL GetToolTipParams(CZynToolTipParams& params, int kind);
    virtual void FillToolTipBackground(CDC* dc, CZynToolTipCtrl* tooltip, CRect rect, COLORREF& text, COLORREF& border);
    virtual COLORREF GetToolTipBackColor(CZynToolTipCtrl* tooltip);
    virtual CSize GetToolTipBorderSize(CZynToolTipCtrl* tooltip);
    virtual void DrawInformationSign(CDC* dc, CRect rect, CWnd* window);
    virtual BOOL DrawsOwnScrollBars() { return FALSE; }
    virtual BOOL SupportsCompactScrollBars() { return FALSE; }
    virtual void DrawScrollBarThumb(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                                    BOOL disabled);
    virtual void DrawScrollBarFrame(CDC* dc, CWnd* bar, CRect rect, COLORREF color = NoColor);
    virtual void DrawScrollBarArrow(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed, BOOL first,
                                    BOOL disabled);
    virtual void DrawScrollBarTrack(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed, BOOL lower,
                                    BOOL disabled);
    virtual int DrawScrollBarSizeBox(CDC* dc, CRect rect, BOOL grip);
    virtual BOOL DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text);
    virtual BOOL ShowButtonFocusRect(CZynButton* button) { return TRUE; }
    virtual COLORREF GetLinkButtonColor(CWnd* button, BOOL visited, BOOL hot);
    virtual COLORREF GetUrlLinkColor(CWnd* button, BOOL visited);
    virtual int GetButtonGlyphState(CZynButton* button, BOOL checked);
    virtual int GetGlyphStateForButton(CZynButton* button, BOOL checked, BOOL pushed, BOOL pressed, BOOL focused);
    // Null means that no region was made, and so it can't be used as one. An override that returns
    // a region creates a GDI object that somebody has to delete, so it must agree with the caller
    // on who does.
    virtual HRGN DrawPushButtonByTheme(CDC* dc, CRect rect, CZynButton* button) { return nullptr; }
    virtual void DrawMenuButtonSplit(CDC* dc, CZynMenuButton* button, CRect rect);
    virtual int DrawGroupBox(CDC* dc, CZynGroup* group, CRect rect, const CString& text);
    virtual BOOL UseDefaultSeparatorLook(CWnd* control) { return TRUE; }
    virtual void DrawControlSeparator(CDC* dc, CWnd* control, CRect rect, BOOL horizontal);
    virtual void DrawSliderChannel(CDC* dc, CZynSliderCtrl* slider, BOOL vertical, CRect rect, BOOL flat);
    virtual void DrawSliderCtrlThumb(CDC* dc, CZynSliderCtrl* slider, CRect rect, BOOL hot, BOOL pressed, BOOL disabled,
                                     BOOL vertical, BOOL ticks, BOOL bothSides);
    virtual void DrawSliderTicks(CDC* dc, CZynSliderCtrl* slider, CRect rect, BOOL vertical, BOOL first,
                                 BOOL alternateLook);
    virtual void DrawSliderMarks(CDC* dc, CZynSliderCtrl* slider, CRect rect, BOOL first, BOOL vertical, BOOL topSide,
                                 BOOL alternateLook);
    virtual COLORREF GetSliderSelectionColor(CZynSliderCtrl* slider, BOOL disabled);
    virtual COLORREF GetSliderThumbFillColor(CZynSliderCtrl* slider, BOOL hot, BOOL pressed, BOOL disabled);
    virtual COLORREF GetSliderOutlineColor(CZynSliderCtrl* slider, BOOL hot, BOOL pressed, BOOL disabled);
    virtual COLORREF GetSliderChannelFillColor(BOOL flat);
    virtual COLORREF GetSliderChannelBorderColor(BOOL flat);
    // Large and small images have separate ids: 17114 and 17110 here, 17115 and 17111 for the
    // toolbar. A theme with images of its own has to give both sizes in each method.
    virtual UINT GetExplorerNavImagesId(BOOL large) { return large ? 17114 : 17110; }
    virtual UINT GetExplorerToolbarImagesId(BOOL large) { return large ? 17115 : 17111; }
    virtual int GetNavButtonImageState(BOOL hot, BOOL pressed, BOOL disabled, BOOL active = TRUE);
    virtual void AdaptExplorerToolbarImages(CZynImageStrip& navigation, CZynImageStrip& buttons) {}
    virtual COLORREF GetTabCtrlBorderColor(CZynTabCtrl* tabs);
    virtual COLORREF GetTabCtrlBackColor(CZynTabCtrl* tabs);
    virtual COLORREF GetTabCtrlTextColor(CZynTabCtrl* tabs, BOOL hot, BOOL pressed, BOOL selected,
                                         BOOL disabled = FALSE);
    virtual void DrawTabCtrlTab(CDC* dc, CZynTabCtrl* tabs, CRect rect, int index, BOOL selected, BOOL pressed,
                                BOOL hot, BOOL separatorOnly);
    virtual void FillTabCtrlItem(CDC* dc, CZynTabCtrl* tabs, CRect rect, int index, BOOL selected, BOOL hot,
                                 BOOL pressed);
    // With the pen that is selected.
    virtual void DrawTabCtrlBorder(CDC* dc, CZynTabCtrl* tabs, CRect rect, int index, BOOL selected, BOOL hot,
                                   BOOL pressed, BOOL multiLine);
    // Null says that no window stands behind the given one as the owner of its background. Callers
    // have to test the result before they use it.
    virtual CWnd* FindBarBackgroundOwner(CWnd* window) { return nullptr; }
    virtual COLORREF GetFindHighlightColor(BOOL background);
    virtual COLORREF GetTileBorderColor(CWnd* tiles, int index);
    virtual COLORREF GetTileHighlightColor(CWnd* tiles, int index, BOOL selected);
    // Another owner without a type: an override must know from `index` and the calling code what
    // it points to. The result goes into `brush`, which belongs to the caller.
    virtual void SetItemBrushColor(void* owner, int index, COLORREF color, CZynBrush& brush);
    virtual COLORREF GetTilesBackBorderColor(CWnd* tiles);
    virtual COLORREF GetMarkerOverrideColor(CWnd* window) { return NoColor; }
    virtual COLORREF GetMarkerBaseColor(CWnd* window);
    virtual COLORREF GetMarkerTextColor(CWnd* window);
    virtual COLORREF DrawMarkerStrip(CDC* dc, CWnd* window, CRect rect);
    virtual int DrawFrameSysButton(CDC* dc, CWnd* frame, CZynCaptionButton* button, UINT command);
    virtual int GetMenuImageMargin() { return 2; }
    virtual int GetMenuTextExtraOffset() { return 0; }
    virtual COLORREF GetFrameRendererColor() { return m_clrFrameRenderer; }
    // Turns the flag round into an index: active reads entry 0, inactive entry 1. Code that used
    // the flag itself as the index would get the wrong one of the two.
    virtual COLORREF GetFrameAccentBorderColor(BOOL active) { return m_clrFrameBorder[active ? 0 : 1]; }
    virtual CRect GetMenuItemPadding();
    virtual int GetSubmenuOverlap() { return 1; }
    // A theme that returns FALSE makes SetLook2000 set m_bLook2000 to TRUE at every call, also
    // when FALSE was asked for. It should thus be ready to draw with the flat look.
    virtual BOOL AllowsClassicMenuOptions() { return TRUE; }
    virtual int GetCustomizeButtonMargin();
    virtual BOOL UseModernCustomizeButton(CZynBaseToolBar* toolbar) { return FALSE; }
    virtual BOOL ShiftPressedButtonContent() { return TRUE; }
    // Gives the public field unless a theme overrides it. The same holds for
    // GetPopupMenuBorderSize; callers that read the fields directly miss what an override says.
    virtual BOOL IsMenuShadowOn() { return m_bMenuShadow; }
    virtual int GetPopupMenuBorderSize() { return m_nPopupMenuBorder; }
    virtual int GetShowAllButtonHeight();
    virtual int DrawShowAllButton(CDC* dc, CRect rect, int state = 0);
    virtual BOOL UseClassicButtonLook() { return TRUE; }
    // SetupColors and HandleDpiChange reach an override, but the base constructor and destructor
    // call the base version by name. A theme with caches of its own must therefore free them in
    // its own destructor too. Objects in the two maps are destroyed here, so pointers to them
    // mustn't be kept across this call.
    virtual void ReleaseCachedResources();
    virtual BOOL IsWindowSkinned(CWnd* window);
    virtual LRESULT SetWindowActiveState(CWnd* window, BOOL active);

    BOOL IsWindowActiveCached(CWnd* window);
    CZynRibbonBar* GetFrameNcHelper(CWnd* window); // the ribbon in the frame's caption, if any
    int GetNcBorderWidth(CWnd* window);

    // Read by the windows that the comment names.
    BOOL m_bLook2000 = FALSE;      // flat single-line grippers, caption buttons and bar borders
    // Because menus take a copy, a later change has no effect on a menu that already has its own.
    // Set it before the menus are made.
    int m_nMenuShadowDepth = 6;    // copied by every popup menu
    BOOL m_bMenuLook = FALSE;      // borders of menu buttons, combo boxes and tab frames
    BOOL m_bMenuImageFrame = TRUE; // frames round the images of checked menu items; badges
    // Layout of the task pane at 96 DPI, where the pane has no value of its own: horizontal and vertical margins,
    // group distances, caption height, caption offsets, task offsets, icon gap, line distances.
    int m_nTasksPaneMetrics[11] = {12, 12, 15, 25, 13, 7, 0, 0, 12, 5, 4};
    BOOL m_bMinimizeButton = TRUE;   // ribbon minimize button
    // SetupColors overwrites this with the system's highlight colour, so a value set from outside
    // lasts until the colours are next set up. A theme that wants another one assigns it after
    // calling the base version.
    COLORREF m_clrGridHighlight = 0; // highlighted grid cells
    BOOL m_bRibbonPanelMenu = FALSE;
    BOOL m_bFillsAllTabs = FALSE; // also those without a colour of their own
    BOOL m_bTabEdges3D = TRUE;
    COLORREF m_clrFrameRenderer = NoColor;
    COLORREF m_clrFrameBorder[2] = {NoColor, NoColor}; // active, inactive
    COLORREF m_clrMainButton = NoColor;
    COLORREF m_clrButtonBorder = NoColor;
    int m_nActiveTabInset = 1;
    BOOL m_bMenuShadow = TRUE;
    int m_nPopupMenuBorder = 2;
    // Shared by all themes and not reset when one replaces another. The dialog that sets it has to
    // clear it again on every way out, or lists elsewhere keep the toolbar look.
    static inline BOOL m_bToolbarLookInLists = FALSE; // set by the customize dialog while it draws its commands
    // With FALSE, SetupColors removes the entries whose window is gone and keeps the rest. With
    // TRUE the map isn't touched, so dead entries stay until a later run.
    BOOL m_bKeepWindowCache = FALSE;                  // SetupColors leaves the active states of windows alone

protected:
    // Filled by the constructor or GetInstance and emptied by the destructor, SetManagerClass or
    // DestroyInstance. It can be null between a removal and the next GetInstance, so other code
    // should go through that method and not read it.
    static CZynVisualManager* m_pInstance;
    static CRuntimeClass* m_pThemeClass;
    // A switch for the whole program, on at the start. With FALSE the base IsFrameSkinned says
    // FALSE for every theme.
    static BOOL m_bFrameSkinning;

    // Set once by the constructor and read again by the destructor, so that a temporary manager
    // touches the instance slot neither when it comes nor when it goes.
    BOOL m_bTemporary;
    // GetInstance sets it after construction. It stays FALSE for a manager that the program
    // constructed itself, which is how DestroyInstance tells the two apart.
    BOOL m_bCreatedOnDemand = FALSE;
    // While it is TRUE, ReleaseCachedResources empties m_pictures and spares m_cache.
    // HandleDpiChange relies on this: a new scale makes the pictures useless, but not the objects
    // in the other map.
    BOOL m_bKeepCache = FALSE;
    BOOL m_bVS2010Look = FALSE;

    COLORREF m_clrPlannerHighlight = 0; // planners without a colour of their own
    // SetupColors gives it a middle grey, RGB(128, 128, 128), or the system's window frame colour
    // when IsHighContrastMode holds. The 0 here lasts only until the constructor has run.
    COLORREF m_clrPlannerLine = 0;
    // SetupColors deletes its handle and makes no new one. Code that uses the brush has to test
    // the handle and create it when needed, and must not keep the handle across a change of
    // colours.
    CBrush m_brDialog;
    // Made anew in each SetupColors from the bar shadow colour, so unlike the brushes beside it,
    // it is ready for use afterwards. A handle taken from it earlier is void then.
    CBrush m_brBarShadow;
    CBrush m_brPlannerTimeCell;
    // What a planner is drawing.
    BOOL m_bPlannerToday = FALSE;
    // The base SetPlannerDrawContext clears this and m_bPlannerToday whatever it is told. A theme
    // that wants to mark today's or the selected column has to override that method and store the
    // arguments.
    BOOL m_bPlannerSelected = FALSE;
    BOOL m_bPlannerNames = FALSE;
    // SetupColors takes entries 0 and 1 from the system's highlight colours and derives 2 and 3
    // from them. Under high contrast it skips that step, so both pairs are the same there and the
    // selection keeps its full strength without the focus.
    COLORREF m_clrEditorSelection[4] = {}; // active back and text, inactive back and text
    // The tab being drawn and the colour it was filled with.
    int m_nCurrentTab = -1;
    // Belongs to the tab in m_nCurrentTab and means nothing without it. The two have to be set and
    // cleared together, or one tab could be drawn with the colour of another.
    COLORREF m_clrCurrentTab = NoColor;
    double m_dblImageFade = 1.0;
    // This and the next field hold the colours as they were at the last SetupColors. The system
    // info can move on in the meantime; the copy still matches the brush made in the same run.
    COLORREF m_clrBarShadowCopy = 0;
    COLORREF m_clrBarTextCopy = 0;
    // The map owns its objects, so erasing an entry destroys it. Emptied at each change of colours
    // or scale, and filled again by whoever needs a picture.
    std::map<UINT, std::unique_ptr<CObject>> m_pictures; // made for one resolution
    // Owned in the same way, but it survives a change of scale. Only objects that don't depend on
    // the resolution belong here.
    std::map<UINT, std::unique_ptr<CObject>> m_cache;    // objects drawn once
    // Put back to NoColor by SetupColors, so that values derived from old colours aren't used
    // again.
    COLORREF m_clrToolbarBorder[2] = {NoColor, NoColor}; // light, dark
    // SetManagerClass moves it from the old theme to the new one. The system can give the handle
    // of a closed window to a new one, so dead entries are removed before they can speak for a
    // stranger.
    std::map<HWND, BOOL> m_windowStates;                 // active or not, of skinned windows
    // Its handle is deleted in SetupColors and not made again there. It must be created before use
    // and must not be selected into a device context while the colours are set up.
    CFont m_fontCaption;
};

// The first call may build the theme, so it can do much more than return a reference. A reference
// kept across a theme change still points to a living object, but to the old theme, and the change
// after that deletes it. DestroyInstance ends it at once.
inline CZynVisualManager& Theme()
{
    return *CZynVisualManager::GetInstance();
}
