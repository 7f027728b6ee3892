#pragma once
// The ribbon: categories of panels under tabs, the application button, the quick access toolbar and, in a frame, the
// caption with its buttons. It has one window; everything on it is an element (see ZynBaseRibbonElement.h).
//
// Sources by duty: ZynRibbonBar (life, categories), ...Layout, ...Paint, ...Mouse, ...Caption, ...State, ...Modes,
// ...Menus, ...Notify, ...Access, ...Keyboard, ...Customize.

#include <algorithm>
#include <memory>
#include <vector>

#include "bars/ZynControlBar.h"
#include "core/Arrangement.h"
#include "core/ZynBaseAccessibleObject.h"
#include "drawing/ZynImageStrip.h"
#include "ribbon/AbsentCommands.h"
#include "ribbon/Discard.h"

class CZynAnimationController;
class CZynBaseRibbonElement;
class CZynPopupMenu;
class CZynRibbonAutoHideButton;
class CZynRibbonBackstageCloseButton;
class CZynRibbonButton;
class CZynRibbonButtonsGroup;
class CZynRibbonCaptionButton;
class CZynRibbonCategory;
class CZynRibbonContextCaption;
class CZynRibbonDefaultPanelButton;
class CZynRibbonKeyTipWnd;
class CZynRibbonCommandsComboBox;
class CZynRibbonMainButton;
class CZynRibbonMinimizeButton;
class CZynRibbonPanel;
class CZynRibbonQuickAccessToolbar;
class CZynRibbonTabsGroup;
class CZynRibbonUserChanges;

struct CZynMDITabsParams;
struct CZynRibbonCustomGroup;
struct CZynRibbonCustomizationInfo;
struct CZynRibbonQATDefaultState;
struct CZynThemeLook;

// How the box that searches for commands looks and behaves.
struct CZynRibbonSearchOptions {
    int m_bSkipDisabled = FALSE;
    int m_nMaxResults = 5;
    COLORREF m_clrHighlight = NoColor;        // -1: found words aren't marked
    COLORREF m_clrHighlightText = UnsetColor; // as the theme has it
    int m_bAllCategories = TRUE;
    int m_bAlwaysRebuild = FALSE;
    int m_nPlacement = 0; // 0: beside the tabs, 1: in the caption, 2: there as a button
    int m_nIconStyle = 0;
    int m_bFixedWidth = FALSE; // of the menu: as wide as the box
    bool operator==(const CZynRibbonSearchOptions&) const = default;
};

class CZynRibbonBar : public CZynControlBar, public WeakTarget
{
    DECLARE_DYNCREATE(CZynRibbonBar)

public:
    using Elements = CArray<CZynBaseRibbonElement*, CZynBaseRibbonElement*>;
    using Categories = CArray<CZynRibbonCategory*, CZynRibbonCategory*>;
    using Commands = CList<UINT, UINT>; // 0 is a separator

    // As the frame's caption, the bar draws the title, the icon and the system's buttons.
    explicit CZynRibbonBar(BOOL replaceFrameCaption = TRUE);
    ~CZynRibbonBar() override;

    static constexpr UINT DefaultID = 0xE806;
    using CZynControlBar::Create;
    using CZynControlBar::CreateEx;
    BOOL Create(CWnd* parent, DWORD style = WS_CHILD | WS_VISIBLE | CBRS_TOP, UINT id = DefaultID);
    // In a frame, a dialog, a page or a ribbon dialog bar; FALSE elsewhere.
    BOOL CreateEx(CWnd* parent, DWORD ctrlStyle = 0, DWORD style = WS_CHILD | WS_VISIBLE | CBRS_TOP,
                  UINT id = DefaultID);

    // Descriptions in XML. FALSE: it can't be read, and the bar is as it was.
    virtual BOOL LoadFromResource(LPCTSTR name, HINSTANCE module = nullptr);
    virtual BOOL LoadFromResource(UINT id, HINSTANCE module = nullptr);
    virtual BOOL LoadFromResourceName(LPCTSTR name, HINSTANCE module = nullptr);
    virtual BOOL LoadFromResourceName(UINT id, HINSTANCE module = nullptr);
    virtual BOOL LoadFromBuffer(LPCTSTR text);

    // --- Categories, which the bar owns
    CZynRibbonCategory* AddCategory(LPCTSTR name, UINT smallImages = 0, UINT largeImages = 0,
                                    CSize smallSize = CSize(16, 16), CSize largeSize = CSize(32, 32),
                                    CRuntimeClass* runtimeClass = nullptr, UINT mediumImages = 0,
                                    CSize mediumSize = CSize(20, 20));
    CZynRibbonCategory* InsertCategory(LPCTSTR name, UINT smallImages, UINT largeImages, CSize smallSize,
                                       CSize largeSize, int index = -1, CRuntimeClass* runtimeClass = nullptr,
                                       UINT mediumImages = 0, CSize mediumSize = CSize(20, 20));
    // Shown while its context is; the colour is an index of the theme.
    CZynRibbonCategory* AddContextCategory(LPCTSTR name, LPCTSTR contextName, UINT contextID, int contextColor,
                                           UINT smallImages = 0, UINT largeImages = 0, CSize smallSize = CSize(16, 16),
                                           CSize largeSize = CSize(32, 32), CRuntimeClass* runtimeClass = nullptr,
                                           UINT mediumImages = 0, CSize mediumSize = CSize(20, 20));
    CZynRibbonCategory* AddMainCategory(LPCTSTR name, UINT smallImages = 0, UINT largeImages = 0,
                                        CSize smallSize = CSize(16, 16), CSize largeSize = CSize(32, 32),
                                        CRuntimeClass* runtimeClass = nullptr); // GetPanel(0) is its menu
    CZynRibbonCategory* AddBackstageCategory(LPCTSTR name, UINT smallImages = 0, CSize smallSize = CSize(16, 16),
                                             CRuntimeClass* runtimeClass = nullptr);
    int GetCategoryCount() const { return int(m_arCategories.GetSize()); }
    CZynRibbonCategory* GetCategory(int index) const; // null beside the range
    int GetCategoryIndex(const CZynRibbonCategory* category) const;
    int GetVisibleCategoryCount() const;
    BOOL RemoveCategory(int index);
    virtual BOOL SetActiveCategory(CZynRibbonCategory* next, BOOL forcePopup = FALSE);
    CZynRibbonCategory* GetActiveCategory() const { return m_pActiveCategory; }
    CZynRibbonCategory* GetMainCategory() const { return m_pMainCategory; }
    CZynRibbonCategory* GetBackstageCategory() const { return m_pBackstageCategory; }
    BOOL IsCategoryShown(const CZynRibbonCategory* category) const; // its tab can be seen
    void GetCategoriesInOrder(Categories& list) const;              // as the user has put them

    void ShowContextCategories(UINT contextID, BOOL show = TRUE);
    CZynRibbonContextCaption* FindContext(UINT contextID) const;
    BOOL GetContextName(UINT contextID, CString& text) const;
    int GetContextColor(UINT contextID) const; // -1: no such context
    int GetContextCategoryCount() const;
    virtual BOOL GetContextCaptionsMode(BOOL resolveAuto = TRUE) const;
    void SetContextCaptionsVisible(int mode) { m_nContextCaptionsVisible = mode; } // 0 no, 1 yes, 2 as there is room

    // --- Elements
    CZynBaseRibbonElement* FindByID(UINT id, BOOL visibleOnly = TRUE, BOOL skipQAT = FALSE, BOOL skipCustom = FALSE,
                                    BOOL skipHiddenInMode = FALSE) const;
    CZynBaseRibbonElement* FindOriginal(UINT id) const { return FindByID(id, FALSE, TRUE, TRUE); } // no copy of it
    void CollectByID(UINT id, Elements& elements, BOOL withPopups = FALSE) const; // also in those that are open
    void FindByText(const CString& text, Elements& elements) const;
    virtual void CollectVisible(Elements& elements);
    BOOL SetElementKeys(UINT id, LPCTSTR keys, LPCTSTR menuKeys = nullptr);
    BOOL GetCommandText(UINT id, CString& text) const;
    virtual BOOL SendElementCommand(CZynBaseRibbonElement* element);
    virtual CZynBaseRibbonElement* GetDroppedDown() const; // whose popup is open
    virtual CZynBaseRibbonElement* GetFocused() const;     // by the keyboard
    void CloseAllPopupMenus();
    void AddTabElement(CZynBaseRibbonElement* element, BOOL left = FALSE);          // beside the tabs; owned
    void RemoveTabElements();                                                       // before they are made anew
    void AddCaptionElement(CZynBaseRibbonElement* element, BOOL left, BOOL append); // owned
    void AddCaptionElement(CZynBaseRibbonElement* element, BOOL append = TRUE)
    {
        AddCaptionElement(element, FALSE, append);
    }
    void RemoveCaptionElements();
    void SetTabElementsImages(CZynImageStrip* images, CZynImageStrip* mediumImages = nullptr); // in a simplified ribbon
    // Some have gone, maybe while one of them handles the mouse. The press ends with that.
    void OnElementsChanged() { m_bElementsChanged = TRUE; }

    // --- Application button
    // Null: none. The caller keeps it, unless the bar is to own it.
    void SetMainButton(CZynRibbonMainButton* button, CSize size, BOOL owned = FALSE);
    CZynRibbonMainButton* GetMainButton() const { return m_pMainButton; }
    BOOL IsTabStyleMainButton() const;
    void SetTabStyleMainButton(BOOL on = TRUE, BOOL relayout = TRUE);
    virtual BOOL OnBeforeShowMainPanel();
    virtual BOOL OnBeforeShowBackstageView();
    void SetBackstageEnabled(BOOL on, BOOL itemsFlag = TRUE);
    BOOL IsBackstageEnabled() const { return m_bBackstageEnabled; }
    void SetBackstagePageCaptions(BOOL on = TRUE) { m_bBackstagePageCaptions = on; }
    BOOL HasBackstagePageCaptions() const { return m_bBackstagePageCaptions; }
    // From page to page, when they are clicked: an effect of CZynPageTransitionManager, in milliseconds.
    void SetBackstageTransition(int effect, int duration = 300);
    int GetBackstageTransitionEffect() const { return m_nBackstageEffect; }
    int GetBackstageTransitionDuration() const { return m_nBackstageDuration; }
    BOOL ShowBackstageView(int page = -1, int value = 0);
    BOOL ShowBackstagePage(CRuntimeClass* pageClass, int value = 0);
    BOOL ShowBackstagePrintPage();
    // A view of its own for the start of the program: it fills the frame, without the tabs.
    CZynRibbonCategory* AddStartBackstageCategory(LPCTSTR name, UINT smallImages = 0, CSize smallSize = CSize(16, 16));
    BOOL ShowStartBackstage();
    BOOL OpenBackstageView(CZynRibbonPanel& panel); // of one of these categories
    int GetBackstageNavigationWidth() const;
    // For the view: the page to begin with, by its place among them, and what it is to show; -1: any
    int GetBackstageStartPage() const
    {
        return m_nBackstageStartPage >= 0 ? m_nBackstageStartPage : m_nLastBackstagePage;
    }
    int GetBackstageStartValue() const { return m_nBackstageStartValue; }
    void SetLastBackstagePage(int page) { m_nLastBackstagePage = page; }
    void ScrollBackstage(int position);
    virtual void SetBackstageMode(BOOL open);
    virtual void OnBackstageClosed() {}
    BOOL IsBackstageMode() const { return m_bBackstageMode; }

    // --- Quick access toolbar
    CZynRibbonQuickAccessToolbar& GetQuickAccessToolbar() const { return *m_pQAT; }
    void SetQuickAccessDefaultState(const CZynRibbonQATDefaultState& state);
    void SetQuickAccessCommands(const Commands& commands, BOOL relayout = TRUE);
    void GetQuickAccessCommands(Commands& commands) const;
    void SetQuickAccessToolbarState(const Commands& commands, BOOL onTop);
    void ForgetAbsentQATCommands() { m_absentCommands.Forget(); }
    void SetQuickAccessToolbarOnTop(BOOL on = TRUE) { m_bQATOnTop = on; }
    void ShowQuickAccessToolbar(BOOL show = TRUE) { m_bQATVisible = show; }
    void ShowQuickAccessToolbarLabels(BOOL show = TRUE) { m_bQATLabels = show; }
    void SetQuickAccessToolbarEditFlags(int flags) { m_nQATEditFlags = flags; } // 1 show, 2 labels, 4 place
    int GetQuickAccessToolbarEditFlags() const { return m_nQATEditFlags; }
    BOOL IsQuickAccessToolbarOnTop() const { return m_bQATOnTop; }
    BOOL IsQuickAccessToolbarVisible() const { return m_bQATVisible; }
    BOOL HasQuickAccessToolbarLabels() const { return m_bQATLabels; }
    BOOL IsQuickAccessToolbarInCaption() const { return m_bReplaceFrameCaption && m_bQATOnTop && m_bQATVisible; }

    // --- Search for commands
    virtual BOOL EnableCommandSearch(BOOL enable, LPCTSTR prompt = nullptr, int width = 200, LPCTSTR keys = nullptr,
                                     LPCTSTR toolTip = nullptr, LPCTSTR description = nullptr, BOOL recalc = TRUE,
                                     CRuntimeClass* runtimeClass = nullptr);
    void SetCommandSearchOptions(const CZynRibbonSearchOptions& options);
    const CZynRibbonSearchOptions& GetCommandSearchOptions() const { return m_searchOptions; }
    CZynRibbonCommandsComboBox* GetSearchBox() const;
    BOOL IsSearchBoxInCaption() const { return m_pSearchBox != nullptr && m_searchOptions.m_nPlacement != 0; }
    virtual BOOL BuildSearchResults(const CStringArray& words, Elements& results, int maximum);
    virtual BOOL IsSearchResultAllowed(CZynBaseRibbonElement* element) { return TRUE; }

    // --- Display modes
    BOOL IsMinimized() const { return (m_nRibbonState & StateMinimized) != 0; }
    BOOL IsCollapsedToCaption() const { return (m_nRibbonState & StateCollapsed) != 0; } // the frame is too small
    int GetRibbonState() const { return m_nRibbonState; }
    void SetMinimizedState(BOOL minimized) { m_nRibbonState = minimized ? StateMinimized : 0; } // by its categories
    void ToggleMinimize();
    virtual BOOL CanMinimize() const { return !m_bInDialog && !m_bInDialogBar; }
    void SetAutoHideMode(BOOL on);
    BOOL IsAutoHideModeOn() const { return m_bAutoHideMode; }
    void EnableAutoHide(BOOL on) { m_bAutoHideEnabled = on; }
    BOOL IsAutoHideCollapsed() const; // only the thin caption shows
    void ShowAutoHidePopup(BOOL show);
    void OnFrameClick(CPoint screen); // a button goes down somewhere in the frame
    void SetSimplifiedMode(BOOL on);
    BOOL IsSimplifiedMode() const { return m_bSimplifiedMode; }
    void SetPrintPreviewMode(BOOL on);
    BOOL IsPrintPreviewMode() const { return m_bPrintPreviewMode; }
    CZynRibbonCategory* GetPrintPreviewCategory() const { return m_pPrintPreviewCategory; } // null: not made yet
    void EnablePrintPreview(BOOL on);
    virtual CZynRibbonCategory* AddPrintPreviewCategory();
    virtual void SetPrintPreviewKeys(CZynRibbonPanel* print, CZynRibbonPanel* zoom, CZynRibbonPanel* preview);

    virtual void ShowMinimizeButton(BOOL show = TRUE, BOOL recalc = TRUE);
    virtual BOOL CanShowMinimizeButton() const { return !m_bInDialog && m_bTabsShown; }
    virtual CZynRibbonMinimizeButton* CreateMinimizeButton();
    void SetMinimizeButtonPlacement(int placement, BOOL recalc = TRUE); // 0: beside the tabs, 1: on the category
    CZynRibbonMinimizeButton* GetMinimizeButton() const;
    void UpdateMinimizeButton(BOOL redraw = TRUE);
    BOOL IsMinimizeButtonShown() const { return m_bMinimizeButtonShown; }
    int GetMinimizeButtonPlacement() const { return m_nMinimizeButtonPlacement; }
    // Sections of the menu that chooses the display mode; with any, the minimize button opens it.
    void SetDisplayOptions(int sections) { m_nDisplayOptions = sections; } // 1: layout, 2: what is shown
    int GetDisplayOptions() const { return m_nDisplayOptions; }

    virtual void SetExtendedMargins(BOOL on); // room for fingers
    virtual void ApplyMargins();
    CSize GetMargins() const { return m_sizeMargins; }
    void SetSizeSpacing(int cx, int cy, BOOL recalc = TRUE);
    CSize GetSizeSpacing() const { return m_sizeSpacing; }
    void SetHideSingleTab(BOOL on) { m_bHideSingleTab = on; }
    virtual BOOL IsSingleTabHidden() const { return m_bHideSingleTab; }
    BOOL AreTabsShown() const { return m_bTabsShown; }
    void SetApplicationModes(UINT mask);
    UINT GetApplicationModes() const { return m_nApplicationModes; }

    // --- Menus
    BOOL OnShowControlBarMenu(CWnd* frame, CPoint point) override;
    virtual BOOL OnShowRibbonContextMenu(CWnd* window, int x, int y, CZynBaseRibbonElement* element);
    virtual BOOL OnShowQATCustomizeMenu(CWnd* window, int x, int y, CZynBaseRibbonElement* element);
    virtual BOOL OnShowDisplayOptionsMenu(CWnd* window, int x, int y, CZynBaseRibbonElement* element);
    virtual BOOL OnShowEditContextMenu(CWnd* edit, int x, int y);
    virtual void OnBeforeShowContextMenu(CMenu& menu) {}
    virtual void OnBeforeShowDisplayOptionsMenu(CMenu& menu) {}
    virtual BOOL OnBeforeShowPaletteContextMenu(const CZynBaseRibbonElement* element, CMenu& menu);
    BOOL DrawMenuItemImage(CDC* dc, UINT id, CRect rect, BOOL disabled, BOOL checked);

    // --- Caption and frame
    BOOL ReplacesFrameCaption() const { return m_bReplaceFrameCaption; }
    virtual BOOL IsFrameCaptionBar() const { return FALSE; }
    virtual BOOL IsFrameIconShown() const;
    void SetFrameIconMode(int mode, BOOL relayout = TRUE); // 0: none, 1: always, 2: as the theme has it
    void SetCaptionStyle(int style, BOOL redraw = TRUE);
    int GetCaptionStyle() const { return m_nCaptionStyle; }
    void SetCustomButtonFrame(BOOL on, BOOL redraw = TRUE);
    BOOL HasCustomButtonFrame() const { return m_bCustomButtonFrame; }
    virtual void ApplyCaptionStyle();
    virtual int GetFrameBorderHeight() const;
    virtual CSize GetSmallIconSize() const;
    CRect DrawFrameIcon(CDC* dc); // in the caption; the rectangle is empty without one
    virtual void DrawIcon(CDC* dc, HICON icon, CRect rect, BOOL scaled = FALSE);
    virtual void ShowSystemMenu(CPoint screen);
    virtual void SetMDIChildSystemButtons(BOOL maximized, CWnd* child);
    void SetCaptionButtonsWindow(CWnd* child);
    void EnableCaptionMDITabs(BOOL enable, const CZynMDITabsParams* params = nullptr);
    BOOL HasCaptionMDITabs() const { return m_pCaptionMDITabs != nullptr; }
    CZynBaseRibbonElement* GetCaptionMDITabs() const { return m_pCaptionMDITabs; }
    int CopyCaptionElementsFrom(const CZynRibbonBar& source);
    CFrameWnd* GetFrame() const; // null in a dialog
    BOOL IsFrameMaximized() const;
    BOOL IsOnGlass() const { return m_bVMDrawsCaption; }
    BOOL AreTabsOnGlass() const { return m_bTabsOnGlass; }
    CRect GetCaptionRect() const { return m_rectCaption; }
    CRect GetCaptionTextRect() const { return m_rectCaptionText; }
    CRect GetFrameIconRect() const { return m_rectFrameIcon; }
    CRect GetCaptionButtonsRect() const { return m_rectCaptionButtons; }
    void ApplyThemeLook(const CZynThemeLook& look);

    // --- Layout and painting
    int GetCaptionHeight() const override { return m_nCaptionHeight; }
    int GetTabsHeight() const { return m_nTabsHeight; }
    int GetCategoryHeight() const { return m_nCategoryHeight; }
    int GetTextRowHeight() const { return m_nTextRowHeight; }
    int GetTabsShrinkPercent() const { return m_nTabsShrinkPercent; }
    CRect GetTabsAreaRect() const { return m_rectTabsArea; }
    void AdjustLayout() override;
    CSize CalcFixedLayout(BOOL stretch, BOOL horz) override;
    void ForceRecalcLayout(BOOL redrawFrame = TRUE, BOOL refreshFonts = FALSE);
    void PostRecalcLayout(); // once, however often it is asked for
    virtual void RecalcFrameLayout(BOOL redraw = FALSE);
    virtual void OnFrameSizeChanged(int cx, int cy);
    virtual void OnFillBackground(CDC* dc, CRect rect);
    void DoPaint(CDC* dc) override;
    void RedrawElement(CZynBaseRibbonElement* element);
    void UpdateTabsGroup();

    virtual CFont* GetFont() const;
    CFont* GetBoldFont() const;
    CFont* GetUnderlineFont() const;
    virtual void OnFontChanged();
    virtual CWnd* GetOwnerWindow() const;

    // --- Mouse
    virtual CZynBaseRibbonElement* HitTest(CPoint point, BOOL forTooltip = FALSE, BOOL checkCategory = FALSE);
    CZynBaseRibbonElement* GetHighlightedElement() const { return m_pHighlighted; }
    CZynBaseRibbonElement* GetPressedElement() const { return m_pPressed; }
    void ResetMouseState();
    void OnCancelModeRibbon();
    void AnimateNextSwitch() { m_bAnimateNextSwitch = TRUE; } // the mark glides to the next tab
    BOOL AreAnimationsAllowed() const;
    BOOL GetTabAnimationRect(CRect& rect) const; // where the gliding mark is now; FALSE: it rests

    // --- Tooltips
    void SetToolTipOptions(BOOL enabled, BOOL descriptions = TRUE);
    void SetToolTipFooter(BOOL enabled, LPCTSTR text, const Commands* commands = nullptr); // none: of every button
    void OnPrepareToolTip(CToolTipCtrl* toolTip, CZynBaseRibbonElement* element, CPoint position = CPoint(-1, -1));
    void SetToolTipFooterCommand(CZynBaseRibbonElement* element);
    void UpdateToolTipRects();
    void HideToolTip();
    BOOL AreToolTipsEnabled() const { return m_bToolTips; }

    // --- Key tips and keyboard
    void SetKeyTipOptions(BOOL enabled, int delay = 200);
    BOOL AreKeyTipsEnabled() const { return m_bKeyTips; }
    // Of a category, panel or element; null: all.
    void ShowKeyTips(CZynBaseAccessibleObject* owner = nullptr, BOOL setFocus = FALSE);
    void HideKeyTips(BOOL focusFrame = FALSE);
    void ForgetKeyTipOwner(const CZynBaseAccessibleObject* owner,
                           BOOL goBack); // it is about to go; or back to where they came from
    BOOL ProcessKeyTipKey(UINT key);
    BOOL OnNavigateKey(UINT key);
    static BOOL CanTakeFocus(const CZynBaseRibbonElement* element); // of the keyboard
    // scroll: 1 and -1 scroll the category right and left, 2 and -2 go to its last and first element.
    static CZynBaseRibbonElement* FindNextFocusElement(UINT key, const Elements& elements, CRect bounds,
                                                       CZynBaseRibbonElement* current, BOOL leftScroll,
                                                       BOOL rightScroll, int& scroll, BOOL wrap);
    virtual BOOL OnProcessKey(UINT key);
    BOOL OnSysKeyDown(CFrameWnd* frame, UINT key, LPARAM keyFlags);
    BOOL OnSysKeyUp(CFrameWnd* frame, UINT key);
    virtual UINT TranslateKey(UINT key);
    virtual void HideKeyTipsAndToolTip();
    void SkipKeyTipsOnFocus() { m_bNoKeyTipsOnFocus = TRUE; } // the next time that the bar gets it
    int GetKeyTipLevel() const { return m_nKeyTipLevel; }
    BOOL IsCollectingKeyTips() const { return m_bCollectingKeyTips; } // a gallery has one, not each of its icons

    // --- State
    BOOL LoadState(LPCTSTR profileName = nullptr, int index = -1, UINT id = UINT(-1)) override;
    BOOL SaveState(LPCTSTR profileName = nullptr, int index = -1, UINT id = UINT(-1)) override;
    virtual CString GetRegistrySection() const;

    // --- Customization
    void EnableCustomization(BOOL on = TRUE) { m_bCustomization = on; }
    BOOL IsCustomizationEnabled() const { return m_bCustomization; }
    CZynRibbonUserChanges& GetCustomization() const { return *m_pCustomization; }
    virtual BOOL CanLoadCustomization(const CZynRibbonCustomizationInfo& data) { return TRUE; }
    virtual BOOL LoadCustomization(const CString& text); // FALSE: it is no such text, nothing changed
    virtual BOOL LoadCustomizationFromFile(LPCTSTR path);
    virtual BOOL SaveCustomizationToFile(LPCTSTR path);
    virtual void ApplyCustomization(const CZynRibbonUserChanges& changes);
    virtual void AddCustomCategory(CZynRibbonCategory* category, int pending = 2); // 2: as it is
    void ResetCustomCategories(BOOL keep); // ends customization; FALSE: the ribbon is as it was before
    void RecomputeNextKeys(BOOL categories, BOOL panels);
    CZynRibbonPanel* FindPanelByKey(int categoryKey, int panelKey) const; // any category with -1
    BOOL IsPanelInRibbon(const CZynRibbonDefaultPanelButton* button) const;
    int CollectElements(Elements& elements, BOOL commandsOnly = FALSE, BOOL withPreview = FALSE,
                        BOOL withHidden = FALSE) const;
    static CString FormatCustomKeyTip(const CString& prefix, int number);
    virtual BOOL IsCommandHidden(UINT id) const;
    int AllocCustomKey() const; // for a category or panel of the user's
    int AllocCategoryKey() { return m_nNextCategoryKey++; }
    int AllocPanelKey() { return m_nNextPanelKey++; }
    void SetVersionStamp(int version) { m_nVersionStamp = version; }
    int GetVersionStamp() const { return m_nVersionStamp; }

    // --- Images
    virtual double GetImagesLuminosity() const { return m_dLuminosityApplied; } // 1: as they are
    enum GalleryIconsLook { OwnLook, LookOfImages, Inverted, Monochrome };      // on a dark ribbon
    void SetImagesLuminosity(double factor, int galleryIconsLook = OwnLook);
    double GetGalleryLuminosity() const;
    virtual void ApplyLuminosity(CZynImageStrip& images, double factor);
    virtual void ApplyImagesLuminosity(double factor, int galleryIconsLook);
    virtual void UpdateImagesLuminosity(BOOL force = FALSE);
    CZynImageStrip& GetPanelImages() { return m_panelImages; } // of collapsed panels
    // Images in white, by the place of their elements
    enum ImagePlace { OnToolbar, InCaption, InTabRow, InBackstage, OnStatusBar, OnCollapsedPanel, ImagePlaces };
    enum LightImages { ThemeDecides, NormalImages, WhiteImages };
    LightImages m_lightImages[ImagePlaces] = {};
    BOOL m_bSimplifiedLaunchButtons = FALSE; // panels show theirs in the simplified ribbon, too
    void SetImagesScale(double factor, BOOL flag = FALSE);
    CZynImageStrip
        m_captionImages[2]; // a picture behind the caption: beside the backstage view, and as usual; one will do
    virtual BOOL UsesGrayDisabledImages() const { return FALSE; }
    virtual BOOL DrawCommandImage(CDC* dc, CZynBaseRibbonElement* element, CRect rect, BOOL small = TRUE);
    virtual CSize GetCommandImageSize(CZynBaseRibbonElement* element, BOOL small = TRUE);
    virtual void AppendCustomSuffix(CString& name) const { name += m_strCustomSuffix; }

    // --- Notifications
    virtual void OnVisualManagerChanged();
    void OnChangeRTL(BOOL rtl) override;
    virtual void OpenPinnedFile(LPCTSTR path); // by the application, once the bar is idle
    void OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHandler) override;

    // --- As other bars do
    BOOL HideWithFrameBars() const override { return FALSE; }
    BOOL AllowShowOnBarMenu() const override { return FALSE; }
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    using CZynControlBar::SetWindowPos;
    HDWP SetWindowPos(const CWnd* insertAfter, int x, int y, int cx, int cy, UINT flags, HDWP hdwp) override;
    BOOL PreTranslateMessage(MSG* msg) override;

    // --- Screen readers
    void SetFlatAccessibility(BOOL on) { m_bFlatAccessibility = on; }
    virtual BOOL IsFlatAccessibility() const { return m_bFlatAccessibility; } // all elements in one list
    LONG GetAccChildCount() override;
    virtual CZynBaseAccessibleObject* GetAccChildElement(int index); // from 1
    virtual CZynBaseAccessibleObject* AccHitTestElement(CPoint point);
    void NotifyAccFocus(CZynBaseRibbonElement* element);
    BOOL OnSetAccData(long child) override;
    HRESULT get_accChild(VARIANT child, IDispatch** object) override;
    HRESULT get_accName(VARIANT child, BSTR* name) override;
    HRESULT get_accRole(VARIANT child, VARIANT* role) override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT accNavigate(LONG direction, VARIANT start, VARIANT* end) override;
    HRESULT HitTestAccChild(CPoint point, VARIANT* child) override;
    HRESULT accDoDefaultAction(VARIANT child) override;

    CZynRibbonTabsGroup& GetTabsGroup() const { return *m_pTabs; }
    CZynRibbonButtonsGroup& GetTabElements() const { return *m_pTabElements; }         // left of the tabs
    CZynRibbonButtonsGroup& GetCaptionElements() const { return *m_pCaptionElements; } // right of them
    const Elements& GetExtraElements() const { return m_arExtraElements; }             // in the caption
    CZynRibbonCaptionButton& GetCaptionButton(int index) const;                        // minimize, maximize, close

    int m_nRepeatDelay = 100; // in milliseconds, of elements that are held down
    BOOL m_bPaletteScrollButtons = TRUE;
    BOOL m_bRemoveFrameMenu = TRUE; // when the bar is made
    Arrangement m_arrangement;

    // --- What users find where they customize the ribbon
    std::vector<CZynRibbonCustomGroup> m_customGroups; // commands under names of the program's own
    CZynImageStrip m_customImages;                     // small ones to choose from for commands of their groups
    CZynImageStrip m_customLargeImages;                // the same ones, large; without them buttons stay small
    CString m_strNewTab = u"New Tab";
    CString m_strNewGroup = u"New Group";
    CString m_strCustomizationExtension = u"ZynRibbonUI"; // of files; empty: there is no import and export
    CString m_strCustomizationFileKind = u"Exported Ribbon UI file";
    CString m_strCustomizationFolder;

protected:
    enum : int { StateMinimized = 1, StateCollapsed = 2 };

    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    afx_msg int OnCreate(LPCREATESTRUCT cs);
    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnSizing(UINT side, LPRECT rect);
    afx_msg void OnPaint();
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg BOOL OnMouseWheel(UINT flags, short delta, CPoint point);
    afx_msg LRESULT OnMouseLeave(WPARAM wParam, LPARAM lParam);
    afx_msg void OnCancelMode();
    afx_msg void OnTimer(UINT_PTR id);
    afx_msg void OnSetFocus(CWnd* oldWindow);
    afx_msg void OnKillFocus(CWnd* newWindow);
    afx_msg void OnSysCommand(UINT id, LPARAM lParam);
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnShowWindow(BOOL show, UINT status);
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg void OnSysColorChange();
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetToolTipImageSize(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDrawToolTipImage(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPostRecalcLayout(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateQATItems(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnOpenPinnedFile(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEraseChildControlBackground(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnAfterChangeUILanguage(WPARAM wParam, LPARAM lParam);
    afx_msg BOOL OnToolTipNeedText(UINT id, NMHDR* header, LRESULT* result);
    DECLARE_MESSAGE_MAP()

    // --- Keyboard
    BOOL PreTranslateKey(MSG* msg); // WM_KEYDOWN; TRUE: it ends here
    void OnKeyTipTimer();
    void DestroyKeyTips();
    void UpdateKeyTipWindows();
    BOOL LeaveKeyTips(); // FALSE: there were none
    void AddTopKeyTips();
    void AddCategoryKeyTips(CZynRibbonCategory* category);
    void LeaveKeyboardMode();
    void MoveFocus(CZynBaseRibbonElement* from, CZynBaseRibbonElement* to);

    // Screen readers may hold an element beyond the life of its owner.
    struct Release {
        template <class Element>
        void operator()(Element* element) const
        {
            ribbon::Discard(element);
        }
    };
    template <class Element>
    using Owned = std::unique_ptr<Element, Release>;

    static constexpr UINT_PTR RepeatTimer = 1;
    static constexpr UINT_PTR KeyTipTimer = 2;

    // Where it lives
    BOOL m_bInDialogBar = FALSE;
    BOOL m_bReplaceFrameCaption;
    BOOL m_bWasZoomed = FALSE;
    UINT m_nDpi = 0; // for which everything on it was measured

    // Sizes, computed by CalcFixedLayout, and places, by AdjustLayout
    int m_nBarHeight = 0;
    int m_nTabsHeight = 0;
    int m_nCategoryHeight = 0;
    int m_nCaptionHeight = 0;
    int m_nTextRowHeight = 0;
    int m_nTabsShrinkPercent = 0;
    int m_nLeftExtraElements = 0; // that had room
    int m_nMDITabsLineY = -1;
    BOOL m_bRecalcCategoryHeight = TRUE;
    BOOL m_bLayoutPosted = FALSE;
    BOOL m_bTabsShown = FALSE;
    BOOL m_bFullRedraw = FALSE; // after the next layout
    CRect m_rectCaption{0, 0, 0, 0};
    CRect m_rectCaptionText{0, 0, 0, 0};
    CRect m_rectCaptionButtons{0, 0, 0, 0}; // those that the system draws
    CRect m_rectFrameIcon{0, 0, 0, 0};
    CRect m_rectTabsArea{0, 0, 0, 0};
    CRect m_rectBackstageClose{0, 0, 0, 0};

    HFONT m_hUserFont = nullptr; // whoever gave it keeps it
    mutable CFont m_fontBold;
    mutable CFont m_fontUnderline;

    // Categories
    CZynRibbonCategory* m_pActiveCategory = nullptr;
    int m_nSavedPage = -1;       // the place that it had when the state was saved
    BOOL m_bBuiltAgain = FALSE;  // none of the categories of then is left
    BOOL m_bStaysOnPage = FALSE; // while changes are loaded
    CZynRibbonCategory* m_pCategoryBeforePreview = nullptr;
    CZynRibbonCategory* m_pMainCategory = nullptr; // owned, like the next two
    CZynRibbonCategory* m_pBackstageCategory = nullptr;
    CZynRibbonCategory* m_pStartBackstageCategory = nullptr; // fills the frame at the start
    CZynRibbonCategory* m_pPrintPreviewCategory = nullptr;   // one of the categories
    Categories m_arCategories;                               // owned
    std::vector<Owned<CZynRibbonContextCaption>> m_contextCaptions;
    int m_nNextCategoryKey = 1;
    int m_nNextPanelKey = 1;
    BOOL m_bNoActiveCategory = FALSE;
    int m_nContextCaptionsVisible = 2;
    UINT m_nApplicationModes = UINT(-1);

    // What stands on it
    CZynRibbonMainButton* m_pMainButton = nullptr;
    BOOL m_bOwnsMainButton = FALSE;
    CSize m_sizeMainButton{0, 0}; // at 96 DPI
    BOOL m_bTabStyleSet = FALSE;
    BOOL m_bTabStyle = FALSE;
    Owned<CZynRibbonQuickAccessToolbar> m_pQAT;
    Owned<CZynRibbonTabsGroup> m_pTabs;
    Owned<CZynRibbonButtonsGroup> m_pTabElements;
    Owned<CZynRibbonButtonsGroup> m_pCaptionElements;
    Owned<CZynRibbonCaptionButton> m_captionButtons[3];
    Owned<CZynRibbonAutoHideButton> m_pAutoHideButton;
    Owned<CZynRibbonBackstageCloseButton> m_pBackstageCloseButton;
    Elements m_arExtraElements; // owned
    Elements m_arLeftExtraElements;
    CZynBaseRibbonElement* m_pSearchBox = nullptr;      // owned
    CZynBaseRibbonElement* m_pCaptionMDITabs = nullptr; // owned
    CZynRibbonSearchOptions m_searchOptions;

    // Quick access toolbar
    BOOL m_bQATOnTop = TRUE;
    BOOL m_bQATVisible = TRUE;
    BOOL m_bQATLabels = FALSE;
    int m_nQATEditFlags = 4;
    BOOL m_bQATMenuMode = FALSE;
    std::vector<UINT> m_pendingQATCommands; // handed over, still to be applied
    AbsentCommands m_absentCommands;        // of the same toolbar

    // Modes
    int m_nRibbonState = 0;
    BOOL m_bAutoHideMode = FALSE;
    BOOL m_bAutoHideEnabled = TRUE;
    BOOL m_bAutoHideShown = FALSE; // the hidden ribbon lies over the view for a while
    BOOL m_bSimplifiedMode = FALSE;
    BOOL m_bPrintPreview = TRUE;
    BOOL m_bPrintPreviewMode = FALSE;
    BOOL m_bMinimizeButtonShown = FALSE;
    int m_nMinimizeButtonPlacement = 1;
    int m_nDisplayOptions = 0;
    BOOL m_bHideSingleTab = FALSE;
    BOOL m_bExtendedMargins = FALSE; // outside the simplified ribbon, which has its own
    CSize m_sizeMargins{0, 0};
    CSize m_sizeSpacing{0, 0};

    // Backstage
    BOOL m_bBackstageEnabled = FALSE;
    BOOL m_bBackstageMode = FALSE;
    BOOL m_bStartBackstageMode = FALSE;
    BOOL m_bBackstageItemsFlag = TRUE;
    BOOL m_bBackstagePageCaptions = FALSE;
    int m_nBackstageStartPage = -1;
    int m_nBackstageStartValue = 0;
    int m_nLastBackstagePage = -1;
    int m_nBackstageScroll = 0;
    int m_nBackstageEffect = 0;
    int m_nBackstageDuration = 300;

    // Caption
    BOOL m_bVMDrawsCaption = FALSE; // on the frame's glass
    BOOL m_bTabsOnGlass = FALSE;
    int m_nFrameIconMode = 2;
    int m_nCaptionStyle = 2;
    BOOL m_bCustomButtonFrame = TRUE;
    HWND m_hwndMDIChild = nullptr; // maximized, its buttons stand beside the tabs
    int m_nMDIChildButtons = 0;

    // Mouse
    WeakRef<CZynBaseRibbonElement> m_pHighlighted;
    WeakRef<CZynBaseRibbonElement> m_pPressed;
    WeakRef<CZynBaseRibbonElement> m_pClicked; // by the last single click, on the caption or beside the tabs
    BOOL m_bElementClicked = FALSE;            // it hit one, which may be gone
    BOOL m_bStrayClick = FALSE;                // the second click hits what the first one has brought there
    BOOL m_bTracked = FALSE;
    BOOL m_bElementsChanged = FALSE;
    BOOL m_bRepeating = FALSE;
    BOOL m_bAnimateNextSwitch = FALSE;
    std::unique_ptr<CZynAnimationController> m_pTabAnimation;
    CRect m_rectTabAnimationFrom{0, 0, 0, 0};
    CRect m_rectTabAnimation{0, 0, 0, 0};

    // Tooltips
    CToolTipCtrl* m_pToolTip = nullptr;
    const void* m_pToolTipElement = nullptr; // that the mouse was over; only to be compared
    BOOL m_bToolTips = TRUE;
    BOOL m_bToolTipDescriptions = TRUE;
    BOOL m_bToolTipFooter = FALSE;
    CString m_strToolTipFooter;
    std::vector<UINT> m_toolTipFooterCommands; // none: every button
    UINT m_nToolTipFooterCommand = 0;

    // Keyboard
    BOOL m_bKeyTips = TRUE;
    int m_nKeyTipsDelay = 200;
    int m_nKeyTipLevel = -1; // 0: all, 1: those of m_pKeyTipOwner
    WeakRef<CZynBaseAccessibleObject> m_pKeyTipOwner;
    WeakRef<CZynBaseAccessibleObject> m_pKeyTipEscapeTarget;
    CString m_strKeyTipPrefix;
    CArray<CZynRibbonKeyTipWnd*, CZynRibbonKeyTipWnd*> m_arKeyTips; // owned
    BOOL m_bAltPressPending = FALSE;                                // Alt is held, and no other key was pressed
    BOOL m_bEditMenuShown = FALSE;
    BOOL m_bNoKeyTipsOnFocus = FALSE;
    BOOL m_bCollectingKeyTips = FALSE;

    // Customization
    BOOL m_bCustomization = FALSE;
    std::unique_ptr<CZynRibbonUserChanges> m_pCustomization;
    BOOL m_bUtf8CustomizationFiles = TRUE;
    CString m_strCustomizationSignature; // empty: the program's name
    CString m_strCustomSuffix = u" (Custom)";
    CString m_strCustomCategoryKeys = u"Y";
    CString m_strCustomPanelKeys = u"Z";
    int m_nVersionStamp = 0;

    // Images
    CZynImageStrip m_imagesBack;
    CZynImageStrip m_panelImages;
    double m_dLuminosityApplied = 1.0;
    double m_dLuminosity = 1.0;
    int m_nGalleryIconsLook = OwnLook;
    int m_nGalleryLookApplied = OwnLook;

    BOOL m_bFlatAccessibility = FALSE;
    CString m_strPinnedFile;

private:
    class TabAnimation;

    template <class Element>
    void RemoveElement(Element*& element) // that stands on the bar itself
    {
        OnElementsChanged();
        ribbon::Discard(std::exchange(element, nullptr));
    }

    // Everything that stands on the bar beside its categories.
    template <class Visit>
    void ForEachOwnElement(Visit visit) const;
    template <class Visit>
    void ForEachCategory(Visit visit) const; // with those of the application button

    // Layout
    std::vector<CZynBaseAccessibleObject*> GetAccChildren() const;
    int Scale(int value) const;
    BOOL IsTabsRowVisible() const;
    void PlaceCaptionButtons();
    void PlaceCaptionElements(CDC* dc);
    void PlaceMainButton(CDC* dc);
    void PlaceQAT(CDC* dc);
    void PlaceLeftCaptionElements(CDC* dc);
    void PlaceTabs(CDC* dc, CRect row);
    void PlaceContextCaptions(CDC* dc);
    void ExtendGlass();
    void RedrawAfterLayout();
    void UpdateCaptionButtonToolTips();
    void EmptyRects();

    // Painting
    void PaintCaption(CDC* dc, const CRect& tabs);
    void PaintCaptionImage(CDC* dc, const CRect& tabs);
    BOOL PaintBackstageClose(CDC* dc);
    void PaintQAT(CDC* dc);
    void PaintTabsRow(CDC* dc, const CRect& tabs);

    // Mouse
    CRect GetDragArea(BOOL startBackstage = TRUE) const;
    BOOL IsOnSystemMenuCorner(CPoint point) const;
    void StartRepeating();
    void StopRepeating();
    void ReleaseElements(); // highlighted and pressed
    void RestartToolTip(CPoint point);
    CZynRibbonButton* GetToolTipButton(); // with an image to show; null without one

    void CollectInPopups(UINT id, Elements& elements) const;
    CZynRibbonCategory* MakeCategory(LPCTSTR name, UINT smallImages, UINT largeImages, CSize smallSize, CSize largeSize,
                                     CRuntimeClass* runtimeClass, UINT mediumImages = 0,
                                     CSize mediumSize = CSize(20, 20));
    BOOL IsHiddenForPreview(const CZynRibbonCategory* category) const;
    CZynRibbonCategory* FindFirstUsableCategory() const; // neither hidden nor of a context
    void LoadCustomizationInPlace(const CString& text);
    int GetPlaceOfPage() const; // of the active category, as the user has arranged them; -1: there is none
    void ActivateCategory(CZynRibbonCategory* category);
    void NotifyCategoryChanged();
    BOOL ShowCategoryPopup(CZynRibbonCategory* category);
    BOOL StartTabAnimation(CZynRibbonCategory* from, CZynRibbonCategory* to);
    void SetMinimized(BOOL minimized);
    void RunMenuCommand(CWnd* window, int command, CZynBaseRibbonElement* element);
    void RefreshAfterQATChange(BOOL redrawChildren);
    CString GetSignature() const;
    void SetCustomKeys();
    void UpdateMargins();
    void LoadBackImage();
};
