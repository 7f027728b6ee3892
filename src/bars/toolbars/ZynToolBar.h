#pragma once
// The toolbar: a control bar that owns buttons, lays them out in rows or columns and runs their commands. Menu bars,
// popup menus, shortcut panes and the explorer toolbar are toolbars too and differ in what they override.

#include <array>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "bars/ZynBarNcHandler.h"
#include "bars/ZynControlBar.h"
#include "core/Arrangement.h"
#include "core/ZynDropTarget.h"
#include "drawing/NoColor.h"
#include "drawing/ZynImageStrip.h"

class CCustomizeButton;
class CZynRegistry;
class CZynToolbarButton;
class CZynToolbarMenuButton;
class CZynToolCmdUI;
class CZynXmlElement;

class CZynBaseToolBar : public CZynControlBar
{
    DECLARE_DYNCREATE(CZynBaseToolBar)

public:
    void OnAfterStretch(int delta) override;
};

// Resources of the images of a bar; 0: none.
struct CZynToolBarImageIds {
    UINT m_nCold = 0;
    UINT m_nImages = 0; // shown under the mouse, and always when there are no cold ones
    UINT m_nDisabled = 0;
    UINT m_nLargeCold = 0;
    UINT m_nLarge = 0;
    UINT m_nLargeDisabled = 0;
    UINT m_nMenu = 0;
    UINT m_nMenuDisabled = 0;
    HINSTANCE m_hInstance = nullptr;
};

// One image index finds the matching picture in each strip.
struct CZynToolBarImages {
    CZynToolBarImages();
    std::array<CZynImageStrip*, 8> All();

    CZynImageStrip m_images;
    CZynImageStrip m_cold;
    CZynImageStrip m_disabled;
    CZynImageStrip m_large;
    CZynImageStrip m_largeCold;
    CZynImageStrip m_largeDisabled;
    CZynImageStrip m_menu;
    CZynImageStrip m_menuDisabled;
};

struct CZynToolBarSizes {
    CSize m_button = CSize(23, 22);
    CSize m_image = CSize(16, 15);
    CSize m_largeButton = CSize(23, 22);
    CSize m_largeImage = CSize(16, 15);
    bool operator==(const CZynToolBarSizes&) const = default;
};

// What all toolbars have in common. An application sets it at its start, and its users some of it by customizing; a
// test can put it back as a whole.
struct CZynToolBarOptions {
    // --- Texts
    BOOL m_bShowTooltips = TRUE;
    BOOL m_bShowShortcutKeys = TRUE; // in tooltips
    COLORREF m_clrText = NoColor;    // -1: the colour of button texts
    COLORREF m_clrTextHot = NoColor; // -1: the text colour of buttons

    // --- Sizes; by SetSizes, SetMenuSizes and SetLargeIcons
    CSize m_sizeButton = CSize(23, 22);
    CSize m_sizeImage = CSize(16, 15);
    CSize m_sizeCurrentButton = CSize(23, 22); // doubled while icons are large
    CSize m_sizeCurrentImage = CSize(16, 15);
    CSize m_sizeMenuButton = CSize(-1, -1); // -1: as all buttons
    CSize m_sizeMenuImage = CSize(-1, -1);
    BOOL m_bLargeIcons = FALSE;
    BOOL m_bWantLargeMenuImages = FALSE;
    BOOL m_bSizesFrozen = FALSE; // resources no longer change the common sizes

    // --- Images
    BOOL m_bNoImageDpiScaling = FALSE;  // of the common images
    BOOL m_bGrayDisabledAnyway = FALSE; // disabled images are grayed, too
    BOOL m_bAutoDisabled = FALSE;       // disabled images are made from the others
    int m_nAutoColdPercentage = 0;      // 0: cold images aren't made

    // --- Commands
    BOOL m_bAllowAltCustomization = FALSE; // buttons are dragged with Alt, outside customize mode
    BOOL m_bAllowNonPermittedCommands = FALSE;
    BOOL m_bHideCommands = FALSE;
    int m_nRareUsePercentage = 5; // what menus hide at first
    int m_nMinCommandUsage = 0;
    BOOL m_bContentDialogs = FALSE;
    DWORD m_dwContentOptions = 0;
};

class CZynToolBar : public CZynBaseToolBar, public CZynDropHandler
{
    DECLARE_SERIAL(CZynToolBar)

public:
    CZynToolBar();
    ~CZynToolBar() override;

    // --- Making and filling
    using CZynBaseToolBar::Create;
    using CZynBaseToolBar::CreateEx;
    virtual BOOL Create(CWnd* parent, DWORD style = WS_CHILD | WS_VISIBLE | CBRS_TOP, UINT id = AFX_IDW_TOOLBAR);
    virtual BOOL CreateEx(CWnd* parent, DWORD controlStyle = TBSTYLE_FLAT,
                          DWORD style = WS_CHILD | WS_VISIBLE | CBRS_ALIGN_TOP, CRect borders = CRect(1, 1, 1, 1),
                          UINT id = AFX_IDW_TOOLBAR);
    virtual BOOL LoadBitmap(UINT id, UINT coldId = 0, UINT menuId = 0, BOOL locked = FALSE, UINT disabledId = 0,
                            UINT menuDisabledId = 0);
    virtual BOOL LoadToolBar(UINT id, UINT coldId = 0, UINT menuId = 0, BOOL locked = FALSE, UINT disabledId = 0,
                             UINT menuDisabledId = 0, UINT hotId = 0);
    virtual BOOL LoadBitmapEx(const CZynToolBarImageIds& ids, BOOL locked = FALSE);
    virtual BOOL LoadToolBarEx(UINT id, const CZynToolBarImageIds& ids, BOOL locked = FALSE);
    virtual BOOL SetButtons(const UINT* ids, int count, BOOL remapImages = TRUE); // 0: a separator
    virtual void OnReset() {} // the buttons are those of the resource again

    // --- Buttons. The bar owns them; positions count separators, and -1 means the end.
    virtual int InsertButtonObject(CZynToolbarButton* button, int index = -1); // -1: refused, still the caller's
    virtual int InsertButton(const CZynToolbarButton& button, int index = -1); // a copy
    virtual int InsertSeparator(int index = -1);
    virtual BOOL RemoveButton(int index);
    virtual void RemoveAllButtons();
    int ReplaceButton(UINT command, const CZynToolbarButton& button, BOOL all = FALSE); // how many
    int GetCount() const { return int(m_Buttons.GetCount()); }
    CZynToolbarButton* GetButton(int index) const;
    CZynToolbarButton* FindButton(UINT command) const;
    int CommandToIndex(UINT command, int start = 0) const;
    int ButtonToIndex(const CZynToolbarButton* button) const;
    UINT GetItemID(int index) const;
    UINT GetButtonStyle(int index) const;
    virtual void SetButtonStyle(int index, UINT style);
    CString GetButtonText(int index) const;
    BOOL SetButtonText(int index, LPCTSTR text);
    BOOL SetButtonTextOrStyle(int index, LPCTSTR text, BOOL showText, BOOL showImage); // null: the command's text
    virtual BOOL SetDefaultButtonText(CZynToolbarButton* button);
    BOOL GetCommandTip(UINT command, CString& text) const; // without a mnemonic

    // --- Sizes
    static void SetSizes(CSize button, CSize image);
    void SetLockedSizes(CSize button, CSize image, BOOL noDpiScaling = FALSE);
    static void SetMenuSizes(CSize button, CSize image);
    virtual CSize CalcCellSize();
    virtual int GetRowHeight() { return CalcCellSize().cy; }
    virtual int GetColumnWidth() { return CalcCellSize().cx; }
    CSize GetButtonOrImageSize(BOOL large = TRUE) const;
    void ScaleSizeByDpi(CSize& size) const;
    int ScaleWidthByDpi(int width) const;
    static CSize GetMenuImageSize(const CWnd* window = nullptr);
    static CSize GetMenuButtonSize();
    static void SetLargeIcons(BOOL large);
    static BOOL IsLargeIcons() { return m_Options.m_bLargeIcons; }
    virtual void OnLargeIconsChanged() {}
    void SetHasImages(BOOL hasImages) { m_bHasImages = hasImages; }
    void SetIgnoreMenuButtonSize(BOOL ignore) { m_bIgnoreMenuButtonSize = ignore; }
    virtual BOOL WantsExtraButtonPadding() const { return TRUE; }
    virtual int GetMaxButtonHeight();

    // --- Layout
    enum LayoutMode : DWORD {
        Stretch = 0x1,
        Horizontal = 0x2,
        RememberedLength = 0x4,
        HorizontalDock = 0x8,
        VerticalDock = 0x10,
        LengthIsHeight = 0x20,
        Commit = 0x40,
    };
    int WrapToolBar(int width, int height = 0x7FFF, CDC* dc = nullptr, int buttonWidth = -1, int buttonHeight = -1);
    void SizeToolBar(int length, BOOL lengthIsHeight = FALSE);
    CSize GetPopupBarSize(BOOL vertical) override;
    virtual CSize CalcLayout(DWORD mode, int length = -1);
    CSize CalcFixedLayout(BOOL stretch, BOOL horz) override;
    CSize CalcSize(int length, BOOL lengthIsHeight);
    CSize CalcSize(BOOL vertical) override { return GetPopupBarSize(vertical); }
    virtual void LayoutButtons();
    void AdjustSizeImmediate(BOOL recalc = TRUE) override;
    void FitToFixedLayout(BOOL recalc = TRUE) override;
    BOOL HasVisibleCustomizeButton() const;
    BOOL IsFloating() const override { return m_bInMiniFrame; }
    BOOL IsHiddenCommandButton(const CZynToolbarButton* button) const; // takes no room now
    void UpdateWindowRegion();
    virtual CSize GetRoundedCornerSize() const { return CSize(4, 4); }

    // --- Drawing and hits
    void DoPaint(CDC* dc) override;
    virtual BOOL DrawButton(CDC* dc, CZynToolbarButton* button, CZynImageStrip* images, BOOL highlight,
                            BOOL disabledImages);
    virtual void DrawSeparator(CDC* dc, const CRect& rect, BOOL horz);
    void GetSeparatorRect(const CZynToolbarButton* button, CRect& rect, BOOL horz) const;
    virtual void OnFillBackground(CDC* dc) {}
    virtual void OnBeforeDrawButtonImages(CZynToolbarButton* button, CZynImageDrawState& state) {}
    virtual void GetTooltipImages(CZynToolbarButton* button, CZynImageStrip*& images) {}
    virtual BOOL IsButtonHighlighted(int index) const;
    virtual int HitTest(CPoint point) const; // -1 on separators, too
    virtual void GetItemRect(int index, CRect& rect) const;
    virtual void GetInvalidateItemRect(int index, CRect& rect) const;
    virtual CZynToolbarButton* InvalidateButton(int index);
    void InvalidateCustomizeButton();
    CFont* SelectDefaultFont(CDC* dc) override;
    virtual void OnChangeVisualManager();
    void ReloadImages();
    void NotifyButtons(); // the fonts are others
    static void RedrawMnemonicButtons();

    // --- Tooltips and prompts
    virtual void UpdateTooltips(BOOL recreate = TRUE);
    INT_PTR OnToolHitTest(CPoint point, TOOLINFO* info) const override;
    virtual BOOL GetMessageString(UINT id, CString& text) const;
    virtual BOOL GetButtonTooltipFromFrame(CZynToolbarButton* button, CString& text) const;
    virtual BOOL GetButtonShortcutText(CZynToolbarButton* button, CString& text) const;
    virtual void ShowCommandMessageString(UINT id);

    // --- Mouse, keyboard and menus
    BOOL PreTranslateMessage(MSG* msg) override;
    virtual void Deactivate();
    virtual void RestoreFocus();
    virtual BOOL SetHighlightedButton(int index);
    BOOL OpenPrevMenu() { return OpenNeighbourMenu(-1); }
    BOOL OpenNextMenu() { return OpenNeighbourMenu(1); }
    CZynToolbarButton* GetHotButton() const { return GetButton(m_nHot); }
    CZynToolbarMenuButton* GetDroppedDownMenu(int* index = nullptr) const;
    BOOL HighlightButtonObject(CZynToolbarButton* button);
    virtual BOOL DropDownMenu(CZynToolbarButton* button);
    virtual BOOL InvokeCommand(CZynToolbarButton* button);
    virtual BOOL TranslateChar(UINT character);
    virtual BOOL OnKey(UINT key) { return FALSE; }
    virtual void UpdateMnemonics();
    UINT GetMnemonic(const CZynToolbarButton* button) const; // 0: none
    virtual BOOL OnButtonClicked(CZynToolbarButton* button); // TRUE: its command isn't to run
    virtual BOOL NotifyControlCommand(CZynToolbarButton* button, BOOL keyboard, int code, WPARAM wParam, LPARAM lParam);
    virtual BOOL AllowAltCustomization() const { return TRUE; }
    virtual BOOL AllowsDisabledHighlight() const { return FALSE; }
    virtual BOOL KeepsHotOnMouseLeave() const { return FALSE; }
    static void InstallHelpModeHook(BOOL install);
    static BOOL IsHelpMode() { return m_hHelpModeHook != nullptr; }

    // --- Commands and their state
    void OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHandler) override;
    void UpdateButton(int index);
    virtual CCmdTarget* GetUpdateTarget() const;
    // The pane, form or dialog that the bar stands in, if it handles the command. Null: the frame has it.
    virtual CWnd* GetOwnHandler(UINT command, int code = CN_COMMAND) const;
    BOOL SendButtonCommand(UINT command, BOOL post, int code = 0, LPARAM lParam = 0);

    // --- Screen readers
    LONG GetAccChildCount() override; // of visible buttons
    CZynToolbarButton* GetAccChildButton(int child) const;
    int GetAccChildId(int index) const; // 0: none
    void NotifyAccFocus(int index);
    BOOL OnSetAccData(long child) override;

    // --- All toolbars
    static const CObList& GetAllToolbars() { return m_lstAllToolbars; }
    // Calls for each that has a window; the callee may destroy any of them.
    static void ForEachToolBar(const std::function<void(CZynToolBar&)>& call);
    static int GetCommandButtons(UINT command, CObList& buttons);
    static BOOL SetCustomizeMode(BOOL on);
    static CZynToolBarImages& GetImages(); // of all bars that aren't locked
    static CZynImageStrip* GetUserImages() { return m_pUserImages; }
    static CZynImageStrip& GetScaledUserImages();
    static BOOL SetUserImages(CZynImageStrip* images, BOOL adjustSize = FALSE); // the application keeps the strip
    static void SetAutoDisabledImages(BOOL on) { m_Options.m_bAutoDisabled = on; }
    static void SetAutoColdImages(BOOL on, int percentage = 30);
    static COLORREF GetButtonTextColor();
    static void CleanUpImages();

    // --- Parameters and use of commands
    static BOOL SaveParameters(LPCTSTR profile = nullptr);
    static BOOL LoadParameters(LPCTSTR profile = nullptr);
    static BOOL LoadLargeIconsParameter(LPCTSTR profile = nullptr);
    static void AddCommandUsage(UINT command);
    static BOOL IsCommandRarelyUsed(UINT command);
    static BOOL HasCommandUsage(); // enough of it to tell rare commands from others
    static void AddBasicCommand(UINT command);
    static void SetHiddenCommands(const CList<UINT, UINT>& commands, BOOL on = TRUE, BOOL skipWhenSame = FALSE);
    static BOOL IsHiddenCommand(UINT command);
    static void SetNonPermittedCommands(const CList<UINT, UINT>& commands, BOOL redraw = TRUE, BOOL merge = FALSE);
    enum ContentOption : DWORD { AlwaysOwnContent = 1, SharedContentOnly = 2 };
    static void EnableButtonContentDialogs(BOOL on, DWORD options = 0, const CList<UINT, UINT>* excluded = nullptr);

    // --- State
    void Serialize(CArchive& archive) override;
    BOOL SaveState(LPCTSTR profile = nullptr, int index = -1, UINT id = UINT(-1)) override;
    BOOL LoadState(LPCTSTR profile = nullptr, int index = -1, UINT id = UINT(-1)) override;
    virtual BOOL RemoveStateFromRegistry(LPCTSTR profile = nullptr, int index = -1, UINT id = UINT(-1));
    virtual BOOL CanReset() const { return m_nResourceId != 0 || !m_ProgramButtons.IsEmpty(); }
    virtual BOOL RestoreOriginalState();
    virtual BOOL SaveOriginalState(CZynRegistry& registry);
    virtual BOOL LoadLastOriginalState(CZynRegistry& registry);
    virtual BOOL MergeWithOriginalButtons(const CObList& stored);
    BOOL IsMergeChanged() const { return m_bMergeChanged; }
    void SaveResetState(CZynRegistry& registry);
    BOOL LoadResetState(CZynRegistry& registry);
    const CObList& GetDefinedButtons() const { return m_OrigButtons.IsEmpty() ? m_ProgramButtons : m_OrigButtons; }
    int InsertResetItem(const CZynToolbarButton& button, int index = -1);
    BOOL RemoveResetItem(UINT command);
    virtual BOOL ResetAllImages();
    void ReplaceButtons(CObList& buttons);
    void NotifyFrameOfChange();
    void OnArranged(); // by the user

    BOOL LoadFromXMLResource(LPCTSTR name);
    BOOL LoadOriginalXml(UINT id = 0);
    BOOL LoadFromXMLBuffer(const void* data, UINT length);
    virtual CZynToolbarButton* LoadButtonFromXML(const CZynXmlElement& element);

    // --- Customization by the user
    BOOL IsCustomizeMode() const { return m_bCustomizeMode || m_bPermanentCustomization; }
    virtual void OnCustomizeMode(BOOL on);
    virtual BOOL EnableContextMenuItems(CZynToolbarButton* button, CMenu* menu);
    virtual BOOL IsMenuModeBar(const CZynToolbarButton* button) const { return m_bMenuMode; }
    virtual CZynToolbarButton* CreateDroppedButton(COleDataObject* data);
    void ChangeGroupByDrag(CZynToolbarButton* button, CPoint start, CPoint drop);
    virtual BOOL CanRemoveDraggedButton(CZynToolbarButton* button, DROPEFFECT effect) { return TRUE; }
    BOOL EnableCustomizeButton(BOOL on, int command, const CString& text, BOOL addOrRemove = TRUE, int look = -1);
    BOOL EnableCustomizeButton(BOOL on, int command, UINT textId, BOOL addOrRemove = TRUE, int look = -1);
    void EnableTextLabels(BOOL on = TRUE);
    virtual BOOL AllowShowTextLabels() const { return TRUE; }
    virtual BOOL AllowShowOnList() const { return TRUE; } // on the customization dialog's page of toolbars
    virtual BOOL IsHiddenByDesign() const { return FALSE; }
    BOOL IsUserDefinedToolbar() const;
    BOOL IsInPartnerRow() const;
    BOOL IsPartnerOnSameDockBar() const;
    void JoinPartnerRow();
    void SplitPartnerRow();

    DROPEFFECT OnDragEnter(COleDataObject* data, DWORD keyState, CPoint point) override;
    void OnDragLeave() override;
    DROPEFFECT OnDragOver(COleDataObject* data, DWORD keyState, CPoint point) override;
    BOOL OnDrop(COleDataObject* data, DROPEFFECT effect, CPoint point) override;
    virtual int FindDropIndex(CPoint point, CRect& rect) const;
    virtual void DrawDropIndicator(CDC* dc);
    virtual CRect GetDropIndicatorArea() const;
    virtual int GetTrailingButtonCount() const { return 0; } // that always stay last

    // --- Bar operations that toolbars answer in their own way
    void EnableDocking(DWORD alignment) override;
    void OnBeforeChangeParent(CWnd* parent, BOOL delay = FALSE) override;
    void OnAfterDock(CZynBaseControlBar* target, LPCRECT rect, int method) override;
    void OnAfterFloat() override;
    BOOL CanFocus() const override { return FALSE; }
    CSize GetExtraBorderSize(int& mode) const override;

    // --- For all toolbars
    static inline CZynToolBarOptions m_Options;
    static inline BOOL m_bCustomizeMode = FALSE;
    static inline BOOL m_bAltDrag = FALSE;                   // a button is dragged with Alt, outside customize mode
    static inline CZynToolBar* m_pSelectedToolBar = nullptr; // holds the button that is being customized
    static inline CWnd* m_pCustomizeSheet = nullptr;
    static inline CString m_strPendingDescription;                               // for the next dropped button
    static inline CMap<UINT, UINT, int, int> m_mapDefaultImages{10};             // by command
    static inline CMap<UINT, UINT, CString, LPCTSTR> m_mapCommandCategories{10}; // by command
    static inline CList<UINT, UINT> m_lstNonPermittedCommands{10};
    static inline CList<UINT, UINT> m_lstNonCustomizableCommands{10};
    static inline CList<UINT, UINT> m_lstBasicCommands{10}; // menus always show them
    static inline CList<UINT, UINT> m_lstHiddenCommands{10};
    static inline CList<UINT, UINT> m_lstContentCommands{10}; // have a content dialog
    static inline CList<UINT, UINT> m_lstNoContentCommands{10};

    // --- State; derived bars read and write it
    CObList m_Buttons;
    CObList m_OrigButtons;      // as the resource defines them
    CObList m_OrigResetButtons; // as they stood after the last reset
    CObList m_ProgramButtons;   // as the program had made them when the user's came
    // Those that it leaves out this time, and where the user had them; -1: nowhere.
    std::vector<std::pair<int, std::unique_ptr<CZynToolbarButton>>> m_AbsentButtons;
    Arrangement m_arrangement;
    CCustomizeButton* m_pCustomizeButton = nullptr; // the last of the list, or none
    int m_nPressed = -1;
    BOOL m_bButtonClicked = FALSE; // by the last click; it may have gone since
    int m_nHot = -1;               // under the mouse
    int m_nHighlighted = -1;       // by the keyboard or an open menu
    int m_nSelected = -1;          // to be customized
    BOOL m_bLocked = FALSE;        // draws its own images, isn't customized
    CZynToolBarImages m_LockedImages;
    CZynToolBarSizes m_LockedSizes;
    BOOL m_bLockedNoDpiScaling = FALSE;
    UINT m_nResourceId = 0;
    BOOL m_bLacksResource = FALSE;
    int m_nImageOffset = 0; // of its first image among the common ones
    BOOL m_bTextLabels = FALSE;
    BOOL m_bMenuMode = FALSE; // behaves as a menu
    BOOL m_bHasImages = TRUE;
    BOOL m_bIgnoreMenuButtonSize = FALSE;
    BOOL m_bLargeMenuItems = FALSE;
    BOOL m_bHideEmpty = FALSE; // buttons that answer CanBeHidden take no room
    BOOL m_bDrawBorders = TRUE;
    BOOL m_bGrayDisabled = TRUE;
    BOOL m_bAlwaysOperate = FALSE; // also in customize mode; takes no dropped buttons
    BOOL m_bPermanentCustomization = FALSE;
    BOOL m_bIgnoreUpdateText = FALSE;
    BOOL m_bDisableControls = TRUE; // controls without handlers are disabled
    BOOL m_bTaskPane = FALSE;
    BOOL m_bSuppressLayout = FALSE;
    BOOL m_bRefitAfterCustomizing = FALSE;
    BOOL m_bRememberFocus = TRUE;
    int m_nHitMargin = 0;     // widens buttons for hits
    int m_nResourceScope = 0; // 1: texts are the library's; 2: or the application's
    int m_nFirstRowEnd = -1;  // right edge of the first row's last button
    BOOL m_bAddOrRemoveButtons = FALSE;
    int m_nCustomizeLook = -1;         // -1: as the theme has it
    CZynToolBar* m_pPartner = nullptr; // for two rows
    BOOL m_bPartnerJoins = TRUE;
    BOOL m_bDropTarget = TRUE;

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

    HRESULT get_accChild(VARIANT child, IDispatch** result) override;
    HRESULT get_accRole(VARIANT child, VARIANT* role) override;
    HRESULT get_accState(VARIANT child, VARIANT* state) override;
    HRESULT accNavigate(LONG direction, VARIANT start, VARIANT* end) override;
    HRESULT HitTestAccChild(CPoint point, VARIANT* child) override;
    HRESULT accDoDefaultAction(VARIANT child) override;

    afx_msg int OnCreate(LPCREATESTRUCT create);
    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnShowWindow(BOOL show, UINT status);
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* params);
    afx_msg void OnNcPaint();
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg void OnWindowPosChanged(WINDOWPOS* position);
    afx_msg void OnWindowPosChanging(WINDOWPOS* position);
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg void OnSysColorChange();
    afx_msg HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT color);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnRButtonDown(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg LRESULT OnMouseLeave(WPARAM, LPARAM);
    afx_msg void OnCancelMode();
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hit, UINT message);
    afx_msg void OnSetFocus(CWnd* old);
    afx_msg void OnKillFocus(CWnd* next);
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    afx_msg void OnCustomizeCommand(UINT command);
    afx_msg LRESULT OnHelpHitTest(WPARAM, LPARAM lParam);
    afx_msg BOOL OnNeedTipText(UINT id, NMHDR* header, LRESULT* result);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM);
    afx_msg LRESULT OnSetControlAero(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedBeforeParent(WPARAM, LPARAM);
    afx_msg LRESULT OnDPIChangedAfterParent(WPARAM, LPARAM);
    afx_msg LRESULT OnPostDPIChanged(WPARAM, LPARAM);
    afx_msg LRESULT OnAfterChangeUILanguage(WPARAM, LPARAM);
    afx_msg LRESULT OnPromptReset(WPARAM, LPARAM);
    afx_msg LRESULT OnGetButtonCount(WPARAM, LPARAM);
    afx_msg LRESULT OnGetItemRect(WPARAM index, LPARAM rect);
    afx_msg LRESULT OnGetButton(WPARAM index, LPARAM button);
    afx_msg LRESULT OnGetButtonText(WPARAM command, LPARAM buffer);
    DECLARE_MESSAGE_MAP()

    // --- The customizing half of the mouse. TRUE: done.
    BOOL BeginCustomizingButton(int hit, UINT flags, CPoint point);
    BOOL IsChangingWidth() const { return m_bChangingWidth; }
    void TrackWidthChange(CPoint point);
    void EndWidthChange(CPoint point);
    void CancelWidthChange();
    BOOL IsOverWidthEdge(CPoint point) const;

    CWnd* GetCommandTarget() const; // the owner, or the parent

    CZynBarNcHandler m_NcHandler{this};
    CZynDropTarget m_DropTarget;
    CToolTipCtrl* m_pToolTip = nullptr;
    int m_nTooltipCount = 0;
    CMap<UINT, UINT, CZynToolbarButton*, CZynToolbarButton*> m_mapMnemonics;
    HWND m_hwndLastCapture = nullptr;
    HWND m_hwndLastFocus = nullptr;
    CPoint m_ptLastMouse = CPoint(-1, -1);
    BOOL m_bTracking = FALSE; // the mouse's leaving will be told
    BOOL m_bOverGripper = FALSE;
    int m_nHoverIndex = -10;
    BOOL m_bInMiniFrame = FALSE;
    BOOL m_bUniformHeight = FALSE;
    int m_nUniformHeight = 0;
    BOOL m_bRoundedCorners = FALSE;
    UINT m_nDpi = 0;
    // What a bar outside of dock bars is as long as. Its owner may have given it more or less room than its buttons
    // need, and it stays so when theme or resolution change; known only meanwhile.
    enum class Length { Any, Parent, Buttons, Given } m_length = Length::Any;
    virtual Length FindLength() const;
    CSize m_sizeLast = CSize(0, 0);
    BOOL m_bMergeChanged = FALSE;

    // A drag of buttons
    int m_nDropIndex = -1;
    CRect m_rectDrop = CRect(0, 0, 0, 0);
    CZynToolbarButton* m_pDragButton = nullptr;
    CPoint m_ptStartDrag = CPoint(-1, -1);
    BOOL m_bDragCopy = FALSE;
    BOOL m_bChangingWidth = FALSE;
    CRect m_rectTrack = CRect(0, 0, 0, 0);

    static constexpr UINT_PTR HoverTimer = 20;
    static constexpr LPCTSTR XmlResourceType = u"ZYN_TOOLBAR_XML";
    static inline HHOOK m_hHelpModeHook = nullptr;
    static inline HWND m_hwndLastHelpBar = nullptr;

private:
    BOOL OpenNeighbourMenu(int step);
    std::unique_ptr<CCustomizeButton> CopyCustomizeButton() const;
    void RestoreCustomizeButton(std::unique_ptr<CCustomizeButton> button);
    void ForgetHiddenButton(const CZynToolbarButton* button);
    static void UpdateScaledUserImages();
    CSize GetDrawnImageSize(double scale) const;
    void DrawCustomization(CDC* dc);
    void ResetButton(CZynToolbarButton& button);
    static BOOL StillHas(HWND hwnd, const CZynToolbarButton* button);
    void PressButton(int hit);
    void GiveCaptureBack();
    void TrackLeave();
    void StartHover(int index, UINT delay);
    void ShowIdleMessage();
    void SetSelectedToolBar(CZynToolBar* bar);
    static bool IsMenuButton(const CZynToolbarButton* button);
    static LRESULT CALLBACK HelpModeMouseProc(int code, WPARAM message, LPARAM lParam);
    static void UpdateCurrentSizes();
    bool UpdateLockedSizes(); // true: they are others

    static inline CObList m_lstAllToolbars;
    static inline CMap<UINT, UINT, int, int> m_mapImageOffsets{10}; // by resource, in the common images
    static inline CZynImageStrip* m_pUserImages = nullptr;
};

// Updates the buttons of a bar by the command's handlers; m_nIndex is the button's.
class CZynToolCmdUI : public CCmdUI
{
public:
    void Enable(BOOL on = TRUE) override;
    void SetCheck(int check = 1) override;
    void SetRadio(BOOL on = TRUE) override;
    void SetText(LPCTSTR text) override;
};
