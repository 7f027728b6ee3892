#pragma once
// What all frames of the library share. Each frame owns one of these and hands it what happens: keys and clicks that
// belong to open menus, its caption and borders where the theme draws them, its bars and its place between two runs.

#include <memory>
#include <vector>

#include "bars/ZynCaptionButtonRow.h"
#include "drawing/ZynImageStrip.h"

class CZynBaseControlBar;
class CZynBaseToolBar;
class CZynDockManager;
class CZynFrameShadow;
class CZynFullScreenMode;
class CZynLibraryFrame;
class CZynMenuBar;
class CZynPopupMenu;
class CZynRibbonBackstageView;
class CZynRibbonBar;
class CZynTitleBarAccessibleObject;
class CZynToolBar;
class CZynToolbarButton;

// One of the two lists of the windows navigator.
struct CZynNavigatorListOptions {
    CString strCaption; // empty: the usual one
    BOOL bIcons = TRUE;
    BOOL bPathEllipsis = FALSE; // long names lose their middle, not their end
};

struct CZynNavigatorOptions {
    CZynNavigatorListOptions panes, documents;
};

class CZynFrameSupport
{
public:
    explicit CZynFrameSupport(CFrameWnd* frame);
    virtual ~CZynFrameSupport();
    CZynFrameSupport(const CZynFrameSupport&) = delete;

    static CZynFrameSupport* Of(CWnd* frameWnd); // null for windows that are no frames of the library

    CFrameWnd* GetFrame() const { return m_pFrame; }
    CZynDockManager* GetDockManager() const;
    UINT GetResourceId() const { return m_nResourceId; }

    // --- All frames of the program
    static void AddFrame(CFrameWnd* frame);
    static void RemoveFrame(CFrameWnd* frame);
    static std::vector<CFrameWnd*> GetFrames();
    // Nothing while there is only one. Disabling spares the given frame.
    static void EnableFrames(CFrameWnd* except, BOOL enable);
    static void ClosePrintPreviewInAllFrames();

    // --- Life of the frame
    void RestorePosition(CREATESTRUCT& cs); // where it stood the last time
    void StoreWindowPlacement();
    void LoadToolbarParameters();
    void OnLoadFrame();
    void OnCloseFrame();
    void OnDestroyFrame();
    BOOL IsStateSaveEnabled() const { return !m_bSecondaryFrame && m_bSaveState; }
    BOOL IsPrintPreview() const;

    // The workspace calls these once the frame's own state is read, and before it is written.
    void LoadBars(LPCTSTR profileName);
    void SaveBars(LPCTSTR profileName);
    void SaveDockState(LPCTSTR profileName);
    BOOL LoadDockState(LPCTSTR profileName);
    void ApplyDockState();

    // --- Bars
    void SetMenuBar(CZynMenuBar* menuBar); // which takes the frame's menu over
    CZynMenuBar* GetMenuBar() const { return m_pMenuBar; }
    void CreateMenuBarFromMenu(); // nothing where there is one, or no menu
    void SetDefaultMenu(HMENU menu) { m_hDefaultMenu = menu; }
    HMENU GetDefaultMenu() const { return m_hDefaultMenu; }
    void SetRibbonBar(CZynRibbonBar* ribbonBar) { m_pRibbonBar = ribbonBar; }
    CZynRibbonBar* GetRibbonBar() const { return m_pRibbonBar; }
    BOOL IsHiddenInRibbonMode(UINT command) const; // of all its elements, and it has some
    BOOL HasMenuInBar() const;                     // and none of the system's: a menu bar or a ribbon stands for it
    CZynRibbonBar* GetRibbonCaption() const;       // the ribbon that is seen in place of the caption; null without one
    void SetInputMode(int mode); // 0: by mouse; else by touch, with room around what stands on the ribbon
    int GetInputMode() const { return m_nInputMode; }

    // Toolbars that the user makes, with ids from a range.
    void InitUserToolbars(LPCTSTR profile, UINT first, UINT last);
    void LoadUserToolbars();
    void SaveUserToolbars(BOOL onlyThisFrame = FALSE);
    BOOL IsUserToolbar(const CZynBaseControlBar* bar) const;
    UINT GetFreeUserToolbarId() const; // 0: none left
    CZynToolBar* CreateNewToolbar(LPCTSTR name);
    BOOL DeleteToolbar(CZynToolBar* bar);
    void SetToolbarClass(CRuntimeClass* runtimeClass) { m_pToolbarClass = runtimeClass; }

    // Toolbars that the user tore off a menu.
    void AddTearOffBar(CZynToolBar* bar);
    void RemoveTearOffBar(CZynToolBar* bar);
    void LoadTearOffBars();
    void SaveTearOffBars(BOOL onlyThisFrame = FALSE);

    BOOL SaveBarsState(LPCTSTR profile, UINT what); // 2: the toolbars
    BOOL SyncBarsWithOtherFrames(LPCTSTR profile = nullptr, const std::vector<CFrameWnd*>& exclude = {});

    // Small icons of docking panes, taken from a strip by each pane's image index.
    void SetDockingBarsIcons(UINT bitmapId, CSize size = CSize(16, 16), COLORREF transparentColor = RGB(255, 0, 255),
                             BOOL scale = TRUE, BOOL adaptToDark = FALSE);
    BOOL LoadBarIcons(CWnd* window);
    void SetBarIcon(int dpi, CZynBaseControlBar* bar);

    // --- Input, before it goes to its window. TRUE: it ends here.
    BOOL PreTranslateMessage(MSG* msg, BOOL& isContinue); // isContinue FALSE: not to the base class either
    BOOL ProcessKeyboard(UINT virtKey, BOOL* continues = nullptr);
    BOOL ProcessSysKeyUp(UINT virtKey, LPARAM lParam);
    BOOL ProcessMouseClick(UINT message, CPoint screenPoint, HWND window);
    BOOL ProcessMouseMove(CPoint screenPoint);
    BOOL ProcessMouseWheel(WPARAM wParam, LPARAM lParam);
    BOOL TranslateMenuChar(UINT character);
    void CancelToolbarsMode();
    void OnDeactivateFrame();
    BOOL IsKeyboardNavigationActive() const; // the menu bar has the keys
    void OnClosePopupMenu(CZynPopupMenu* menu);
    static BOOL IsF1Key(const MSG* msg);

    // --- The backstage view of the ribbon, while it covers the frame
    void SetBackstageView(CZynRibbonBackstageView* view); // null: it has gone
    CZynRibbonBackstageView* GetBackstageView() const { return m_pBackstageView; }
    BOOL CloseBackstageView(BOOL post = FALSE); // FALSE: there is none
    void FocusBackstageView();
    void AdjustBackstageView(); // the frame has another size

    // --- Popup menus
    BOOL OnShowPopupMenu(CZynPopupMenu* menu);
    void SetPanesMenu(UINT command, int option); // a menu with this command becomes the list of panes
    void SetThemeMenu(UINT command) { m_nThemeMenuCommand = command; }

    // --- Commands and helpers
    BOOL CyclePanes(BOOL previous);
    void EnableWindowsNavigator(BOOL enable = TRUE) { m_bNavigator = enable; } // by Ctrl+Tab
    CZynNavigatorOptions m_navigatorOptions;
    BOOL ShowWindowsNavigator(BOOL backwards);
    void SendMessageToViews(UINT message, WPARAM wParam = 0, LPARAM lParam = 0);
    BOOL GetCommandPrompt(UINT command, CString& text);
    void OnDpiChanged(int dpi, const CRect& suggestedRect);

    // --- Caption and borders
    BOOL IsNcOwned() const; // the theme draws them
    BOOL IsMenuBarInCaption() const;
    void EnableFrameDrawing(BOOL enable);
    CRect GetCaptionRect() const; // in window coordinates
    void UpdateCaption();
    void RedrawCaption();
    const CZynCaptionButtonRow& GetCaptionButtons() const { return m_Buttons; }
    // A button of the application's own, left of the system's; it sends the command. FALSE: there are five already.
    // The system's own captions don't show it, nor does a ribbon in the caption's place.
    BOOL AddCustomCaptionButton(UINT command, HICON icon, UINT stringId = 0, BOOL ownsIcon = FALSE);

    BOOL OnNcCalcSize(BOOL calcRects, NCCALCSIZE_PARAMS* params); // FALSE: as usual
    UINT OnNcHitTest(CPoint screenPoint);                         // 0: as usual
    BOOL OnNcPaint();
    BOOL OnNcActivate(BOOL active);
    BOOL OnNcMouseMove(UINT hitTest, CPoint screenPoint); // TRUE: not to the system as well
    BOOL OnNcButton(CPoint screenPoint, BOOL up);
    void OnNcMouseLeave() { m_Buttons.Leave(); }
    void OnActivateApp(BOOL active);
    void OnGetMinMaxInfo(MINMAXINFO* info);
    void AdjustMaxSize(WINDOWPOS* pos);
    void OnFramePosChanged(const WINDOWPOS* pos);
    BOOL OnStyleChanging(int type, STYLESTRUCT* styles);
    BOOL OnStyleChanged(int type, const STYLESTRUCT* styles);
    void OnSysCommand(UINT id);
    void OnChangeVisualManager();
    void RememberStyles(); // once the frame's window exists
    LRESULT OnGetObject(WPARAM wParam, LPARAM objectId);
    void RelayCaptionToolTip(MSG* msg) { m_Buttons.RelayToolTip(msg); }
    void UpdateShadowActive(BOOL isActive);
    CZynFrameShadow* GetFrameShadow() const { return m_pShadow.get(); }

    // --- Full screen
    void EnableFullScreenMode(UINT command); // of the button that leaves it; its handler calls ShowFullScreen
    void ShowFullScreen();                   // or back
    BOOL IsFullScreen() const;
    CZynFullScreenMode& GetFullScreenMode() { return *m_pFullScreen; }
    void HideCaptionAndBorder(BOOL restore);

    BOOL m_bSecondaryFrame = FALSE; // not the program's main frame: its state isn't kept
    BOOL m_bSaveState = TRUE;
    BOOL m_bLoadDockState = TRUE;
    BOOL m_bLoadingFrame = FALSE;
    BOOL m_bCaptionToolTips = TRUE;
    UINT m_nResourceId = 0;        // the key of the docking state
    UINT m_nNextWindowCommand = 0; // their keys open the navigator, too, and go on in it
    UINT m_nPreviousWindowCommand = 0;

private:
    CZynLibraryFrame* GetHost() const;
    BOOL KeepsSystemBorders() const;
    BOOL HasWindowsMenu() const;
    CSize GetBorderSize() const;
    CRect GetMaximizedWorkArea() const;
    BOOL ShowSystemMenu(CPoint screenPoint);
    void ApplyWindowRegion(CSize size);
    void UpdateFrameShadow();
    void ApplyFrameStyle();
    void WatchAltKey(const MSG& msg);
    BOOL ProcessKeyDown(UINT virtKey, BOOL& isContinue);
    BOOL ProcessAltKey(UINT virtKey);
    BOOL ProcessRibbonCaptionClick(CPoint screenPoint, HWND window);
    BOOL ProcessBackstageClick(CPoint screenPoint, HWND window);
    BOOL LeaveMenuKeys(HWND window, BOOL isRelease); // by a click beside them. FALSE: that has closed what was clicked
    BOOL ProcessMenuClick(CZynPopupMenu* menu, UINT message, CPoint screenPoint, HWND window);
    void FillPlaceholders(CZynPopupMenu* popupMenu);
    CZynToolBar* CreateToolbar(CObject* object, UINT id); // takes the object over
    CZynToolBar* MakeUserToolbar(UINT id);
    void LoadToolbarStates(LPCTSTR profileName);
    void SaveToolbarStates(LPCTSTR profileName);
    void DeleteOwnToolbars();
    std::vector<CZynToolBar*> GetToolBars() const; // of this frame
    void ForEachToolBarWithState(const std::function<void(CZynToolBar&)>& call) const;

    CFrameWnd* m_pFrame;
    UINT m_nUserToolbarFirst = UINT(-1);
    UINT m_nUserToolbarLast = UINT(-1);
    std::vector<CZynToolBar*> m_arUserToolbars; // owned
    std::vector<CZynToolBar*> m_arTearOffBars;  // owned
    CString m_strToolbarProfile;
    CRuntimeClass* m_pToolbarClass = nullptr; // null: CZynToolBar
    CZynMenuBar* m_pMenuBar = nullptr;
    std::unique_ptr<CZynMenuBar> m_pOwnMenuBar; // made from the frame's menu
    HMENU m_hDefaultMenu = nullptr;
    BOOL m_bAltAlone = FALSE;    // Alt or F10 went down, and nothing else since
    BOOL m_bAltConsumed = FALSE; // it has closed a menu
    std::unique_ptr<CZynFullScreenMode> m_pFullScreen;
    CZynRibbonBar* m_pRibbonBar = nullptr;
    CZynRibbonBackstageView* m_pBackstageView = nullptr;
    int m_nInputMode = 0;
    BOOL m_bNavigator = FALSE;
    HWND m_hwndNavigator = nullptr;
    UINT m_nPanesMenuCommand = 0;
    int m_nPanesMenuOption = 0;
    UINT m_nThemeMenuCommand = 0;

    CZynCaptionButtonRow m_Buttons;
    CRect m_rectCaption{0, 0, 0, 0};
    CZynTitleBarAccessibleObject* m_pAccessible = nullptr;
    std::unique_ptr<CZynFrameShadow> m_pShadow;

    BOOL m_bHadBorder = FALSE; // when the frame was made
    BOOL m_bHadCaption = FALSE;
    BOOL m_bHasRegion = FALSE;
    BOOL m_bWasMaximized = FALSE;
    BOOL m_bRoundedCorners = FALSE;
    BOOL m_bNoFrameDrawing = FALSE;
    BOOL m_bInRegionUpdate = FALSE;
    BOOL m_bInThemeChange = FALSE;
    BOOL m_bCaptionHidden = FALSE;
    DWORD m_nSavedStyles = 0;
    DWORD m_nSavedExStyles = 0;
    CRect m_rectWorkArea{0, 0, 0, 0};

    CZynImageStrip m_BarIcons;
    int m_nBarIconsDpi = 0;
    CSize m_sizeBarIcon{16, 16};
    UINT m_nBarIconsId = 0;
    COLORREF m_clrBarIconsTransparent = RGB(255, 0, 255);
    BOOL m_bScaleBarIcons = TRUE;
    BOOL m_bAdaptBarIcons = FALSE;
};
