#pragma once
// The application's memory between runs: where its windows stood, its bars, keys and menus, its pinned files. All of it
// lies under one key of the registry. There is one workspace in a program: its application object.

#include <memory>

#include "platform/platform.h"

class CZynContextMenuManager;
class CZynFrameSupport;
class CZynKeyboardManager;
class CZynMouseManager;
class CZynShellServices;
class CZynTooltipFactory;
class CZynUserToolsManager;

class CZynWorkspace
{
public:
    explicit CZynWorkspace(BOOL resourceSmartUpdate = FALSE);
    virtual ~CZynWorkspace();
    CZynWorkspace(const CZynWorkspace&) = delete;

    virtual void OnWorkspaceHook(int) {}
    // A given profile name becomes the section of all state.
    virtual BOOL LoadState(LPCTSTR profileName, CZynFrameSupport* frameImpl = nullptr);
    virtual BOOL CleanState(LPCTSTR profileName = nullptr);
    virtual BOOL SaveState(LPCTSTR profileName, CZynFrameSupport* frameImpl = nullptr);
    virtual CString GetRegSectionPath(LPCTSTR section = u"");
    // Runs the command that the user bound to a double click in the view; beeps when there is none.
    virtual BOOL OnViewDoubleClick(CWnd* window, int viewId);
    // One of the application's context menus; FALSE when there is none of that id.
    virtual BOOL ShowPopupMenu(UINT menuResId, const CPoint& point, CWnd* window);
    virtual BOOL OnShowEditContextMenu(CWnd* edit, CPoint screenPoint) { return FALSE; } // TRUE: instead of its own
    virtual void OnAppContextHelp(CWnd* window, const DWORD helpIDArray[]);
    // What the user has changed since the state was loaded, before a further main frame loads it
    void StoreChanges();
    virtual BOOL OnClosingMainFrame(CZynFrameSupport* frameImpl) { return SaveState(nullptr, frameImpl); }
    virtual void OnSecondaryFrameLoaded(CFrameWnd* frame) {}
    virtual void PreLoadState() {}
    virtual void LoadCustomState() {}
    virtual void PreSaveState() {}
    virtual void SaveCustomState() {}
    virtual BOOL LoadWindowPlacement(CRect& rect, int& flags, int& showCmd);
    virtual BOOL StoreWindowPlacement(const CRect& rect, int flags, int showCmd);
    virtual BOOL ReloadWindowPlacement(CFrameWnd* frame);

    CString SetRegistryBase(LPCTSTR section); // a named SaveState or LoadState does it, too
    const CString& GetRegistryBase() const { return m_strRegistryBase; }
    // Of the state that was loaded, as serializers compare it: 37.70 is 0x250700; -1 unknown.
    int GetDataVersion() const;
    CStringArray& GetPinnedPaths(BOOL files) { return files ? m_arPinnedFiles : m_arPinnedFolders; }
    BOOL IsPinned(BOOL files, LPCTSTR path);
    void SetPinned(BOOL files, LPCTSTR path, BOOL pin);
    int GetInt(LPCTSTR name, int fallback = 0);
    BOOL WriteInt(LPCTSTR name, int value);

    // Made here when there is none yet; FALSE: there was one.
    BOOL InitKeyboardManager();
    BOOL InitMouseManager();
    BOOL InitTooltipManager();
    BOOL InitContextMenuManager();
    BOOL InitShellServices();
    // The tools get the commands of a range; the entry is the command that stands for them all in menus. The rest as in
    // the manager's constructor.
    BOOL InitUserToolsManager(UINT cmdToolsEntry, UINT cmdFirst, UINT cmdLast, CRuntimeClass* toolRTC = nullptr,
                              UINT argumentsMenuId = 0, UINT initialDirMenuId = 0, LPCTSTR filter = nullptr,
                              LPCTSTR defExt = nullptr);

    BOOL m_bUseCurrentWindowRect = FALSE; // store where the window is, not where it goes back to
    BOOL m_bFullScreenLocked = FALSE;
    BOOL m_bReloadingFullScreen = FALSE;
    UINT m_nMultiFrameCommand = 0; // not 0: the application has several main frames
    BOOL m_bSaveEnabled = TRUE;
    BOOL m_bResourceSmartUpdate;
    BOOL m_bReloadPlacementAfterLoad = TRUE;
    BOOL m_bReloadPlacementBeforeLoad = FALSE;
    BOOL m_bLoadKeyboardState = TRUE;
    BOOL m_bLoadTearOffBars = TRUE;
    BOOL m_bUseDockState = TRUE;        // the class library's own dock state is kept too
    BOOL m_bForceDockingLayout = FALSE; // bars are placed as saved although that state is missing
    BOOL m_bPerFrameBars = FALSE;       // a frame's state is that of its own toolbars only
    BOOL m_bForceBarLayout = FALSE;     // toolbars and frame are laid out anew when their state is loaded
    BOOL m_bWheelUnderCursor = FALSE;   // the wheel turns what lies under the mouse
    BOOL m_bAutoMenuBar = FALSE;        // frames with a menu get a menu bar made from it
    BOOL m_bAllFramesTheme = FALSE;     // a new theme dresses every frame, not only the main one
    int m_nSplitterOffset = -1;         // of the file dialog
    CString m_strRecentFolder;          // of the file dialog

    static BOOL IsLoading() { return m_bLoading; }
    bool HasSeveralMainFrames() const { return m_nMultiFrameCommand || m_bPerFrameBars; }

private:
    CString m_strRegistryBase = u"ZylWorkspace";
    CString m_strBaseInUse; // whose state a frame has; empty: none yet
    int m_nVersionMajor;
    int m_nVersionMinor;
    CStringArray m_arPinnedFiles;
    CStringArray m_arPinnedFolders;
    std::unique_ptr<CZynKeyboardManager> m_pKeyboardManager;
    std::unique_ptr<CZynMouseManager> m_pMouseManager;
    std::unique_ptr<CZynTooltipFactory> m_pTooltipFactory;
    std::unique_ptr<CZynContextMenuManager> m_pContextMenuManager;
    std::unique_ptr<CZynShellServices> m_pShellServices;
    std::unique_ptr<CZynUserToolsManager> m_pUserToolsManager;

    static inline BOOL m_bLoading = FALSE;
};

CZynWorkspace* GetWorkspace(); // null before one is made and after it is gone
