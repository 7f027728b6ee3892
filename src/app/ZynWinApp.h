#pragma once
// The application that a program derives its own from: it makes the process aware of resolutions, creates the shared
// managers, and knows themes by number. It is the workspace too, which brings the user's windows back.

#include <map>
#include <vector>

#include "app/ZynThemeList.h"
#include "app/ZynThemeLook.h"
#include "app/ZynWorkspace.h"

class CZynFileDialogEx;
class CZynToolbarCustomize;

// How users may arrange the bars of every frame. Set before the first one is loaded.
struct CZynFrameOptions {
    BOOL m_bApply = FALSE;        // toolbars get a button with a menu for it
    UINT m_nCustomizeCommand = 0; // opens the customization dialog
    CString m_strCustomizeText = u"Customize...";
    BOOL m_bAddOrRemoveButtons = TRUE; // that menu hides and shows single buttons, too
    int m_nCustomizeLook = -1;         // of the button; -1: as the theme has it
    UINT m_nPanesMenuCommand = 0;      // a menu with it shows a list of all panes and bars, and nothing else
    BOOL m_bPanesMenuOfPanesOnly = FALSE;
    UINT m_nUserToolbarFirst = 0; // ids for toolbars that users make; 0: they can't
    UINT m_nUserToolbarLast = 0;
    CString m_strUserImages;                                    // an existing file with images for buttons, best a PNG
    UINT m_nCustomizeFlags = 10;                                // CZynToolbarCustomize::Flags
    CList<CRuntimeClass*, CRuntimeClass*> m_CustomizePages{10}; // further pages of the dialog
};

class CZynWinApp : public CWinApp, public CZynWorkspace
{
    DECLARE_DYNAMIC(CZynWinApp)

public:
    enum Theme { NativeTheme = 0, BaseTheme = 1, XPTheme = 2, SystemModeTheme = 10000 };

    // With it, what the program has changed in its menus, toolbars and keys takes the place of what is stored.
    explicit CZynWinApp(BOOL resourceSmartUpdate = TRUE);
    ~CZynWinApp() override;

    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo) override;
    BOOL InitApplication() override;
    BOOL InitInstance() override;
    int ExitInstance() override;
    int ShowMessageBox(HWND wndOwner, LPCTSTR prompt, UINT type) override;

    virtual int GetMRUCount() const;
    virtual CString GetMRUFileName(int index) const;
    virtual BOOL GetMRUDisplayName(CString& name, int index, LPCTSTR curDir, int curDirLength,
                                   BOOL atLeastName = TRUE) const;
    virtual HMODULE OnAppHook(LPCTSTR library) { return nullptr; } // may load a library its own way
    // For files to open and to save, when m_bLibraryFileDialog is on; null: the usual dialog.
    virtual CZynFileDialogEx* CreateFileDialog(BOOL openFileDialog, DWORD flags, CWnd* parentWnd);
    // May change what the theme wants of the frame, before the frame gets it.
    virtual void OnApplyThemeLook(CZynThemeLook& look, CFrameWnd* frame) {}
    virtual void OnThemeFrameRefreshed(CFrameWnd* frame) {}

    // A class given here takes the place of the theme's own. Before InitInstance the choice is only noted.
    void SetVisualTheme(int theme, CRuntimeClass* runtimeClass = nullptr);
    // The pair between which SystemModeTheme chooses.
    void SetSystemModeThemes(int light, int dark, CRuntimeClass* lightClass = nullptr,
                             CRuntimeClass* darkClass = nullptr);
    int GetSystemModeTheme() const;
    void SetThemeName(int theme, LPCTSTR text); // description, a line feed, the text in menus
    void LoadThemeName(int theme, UINT stringId);
    void LoadDefaultThemeNames();
    CString GetThemeMenuText(int theme) const;
    CString GetThemeDescription(int theme) const;
    int GetThemeFromCommand(UINT command) const; // -1: no theme's command
    void SetThemeCommand(UINT command, int theme) { m_mapCommands[command] = theme; }
    // A submenu with this command shows a list of themes, and nothing else; the items have the commands after it.
    void SetThemeSelector(UINT command, DWORD groups = CZynThemeList::AllThemes);
    BOOL IsThemeSelectorCommand(UINT command) const;
    void BuildThemeMenu(CMenu& menu) const; // an item for each theme that has a command
    virtual BOOL ShowCustomizeDialog();     // FALSE: there is no frame to arrange
    virtual void OnPreShowCustomizeDialog(CZynToolbarCustomize* dialog) {}
    void SetThemeClass(int theme, CRuntimeClass* runtimeClass) { m_mapClasses[theme] = runtimeClass; }

    BOOL LoadState(LPCTSTR profileName, CZynFrameSupport* frameImpl = nullptr) override;
    void OnSecondaryFrameLoaded(CFrameWnd* frame) override;
    void PreSaveState() override;

    BOOL m_bDPIAware = TRUE;
    BOOL m_bAccessibility = TRUE;
    BOOL m_bLibraryMessageBox = TRUE; // messages appear in the library's own box
    BOOL m_bKeyboardManager = TRUE;
    BOOL m_bContextMenuManager = TRUE;
    BOOL m_bTooltipManager = TRUE;
    BOOL m_bShellServices = TRUE;
    BOOL m_bTooltipThemed = FALSE;     // tooltips grow with the resolution
    BOOL m_bLibraryFileDialog = FALSE; // CreateFileDialog makes the dialogs for files
    int m_nVisualTheme = NativeTheme;
    CWnd* m_pThemeTargetWnd = nullptr; // null: the main window
    BOOL m_bRememberTheme = TRUE;
    CString m_strThemeValueName = u"RecentVisualTheme";
    CZynFrameOptions m_FrameOptions;

private:
    CString GetThemeName(int theme) const;
    BOOL IsTheme(int theme) const;
    BOOL RemembersTheme() const { return m_bRememberTheme && m_mapCommands.size() > 1; } // the user can choose
    std::vector<HWND> GetThemeFrames() const;
    void LoadUserImages();
    void ApplyFrameOptions(CZynFrameSupport& frame);

    void DressNewFrame(CFrameWnd& frame);

    class ThemeCommands;

    UINT m_nThemeSelectorCmd = 0;
    int m_nThemeSelectorItems = 0;
    BOOL m_bStarted = FALSE;
    int m_nDefaultTheme = -1; // the program's own, known once the state is loaded
    BOOL m_bThemeChosen = FALSE;
    CRuntimeClass* m_pFirstThemeClass = nullptr;
    int m_nLightTheme = 38;
    int m_nDarkTheme = 39;
    CRuntimeClass* m_pLightThemeClass = nullptr;
    CRuntimeClass* m_pDarkThemeClass = nullptr;
    std::map<UINT, int> m_mapCommands;
    std::map<int, CRuntimeClass*> m_mapClasses;
    std::map<int, CString> m_mapNames;
};

// For controls that show recent files, whatever the application is derived from.
int GetRecentFileCount();
CString GetRecentFileName(int index);
BOOL GetRecentFileDisplayName(CString& name, int index, LPCTSTR curDir, int curDirLength, BOOL atLeastName = TRUE);
