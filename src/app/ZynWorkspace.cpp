/*
 * Stores and restores the user's arrangement in the registry and owns the managers that take part
 * in it. The registry base, usually set by the profile name, decides where everything goes; both
 * LoadState and SaveState set it before they touch a key. LoadState reads the stored version and
 * resolution first, because what follows is interpreted by them, then the bars, then the managers.
 * The managers must have been created by then, as absent ones are skipped. StoreChanges writes
 * between those calls, but only while the base is the one that was last loaded or saved with a
 * frame.
 */
#include "app/ZynWorkspace.h"

#include <algorithm>

#include "app/ZynContextMenuManager.h"
#include "app/ZynKeyboardManager.h"
#include "app/ZynMouseManager.h"
#include "app/ZynShellServices.h"
#include "app/ZynUserToolsManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynRegistry.h"
#include "core/ZynStoredData.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynFullScreenMode.h"
#include "frames/ZynLibraryFrame.h"

namespace
{

// The workspace constructed last. The global functions and the hook in SystemInfo reach it through
// this pointer.
CZynWorkspace* theWorkspace = nullptr;

// What is written now. Whoever serializes compares the version of what is read.
constexpr int CurrentMajor = 37;
constexpr int CurrentMinor = 70;

// Ignores case, as Windows does in file names, so a path can't be pinned twice in two spellings.
// Gives -1 if it isn't there.
int Find(const CStringArray& paths, LPCTSTR path)
{
    for (int i = 0; i < paths.GetSize(); i++) {
        if (paths[i].CompareNoCase(path) == 0)
            return i;
    }
    return -1;
}

// CleanState deletes these one by one. A kind of bar that stores under a further section of its
// own needs an entry here, or its state survives the cleaning.
constexpr LPCTSTR BarSections[] = {
    ZYN_CONTROL_BARS_SECTION, u"ZynBaseControlBars", u"ZynDockManagers", u"ZylMenuBar",
    u"ZynTasksPanes",         u"ZynOutlookBars",     u"ZynRibbons",      u"ZynRibbonStatusBars"};

// Bars take a profile for a whole path. Where none is named, they have sections of their own.
LPCTSTR GetBarsPath(LPCTSTR profileName, const CString& path)
{
    // An empty profile name counts like none. Loading, saving and cleaning must all decide it
    // here, or bars would be written in one place and looked for in another.
    return profileName && *profileName ? LPCTSTR(path) : nullptr;
}

void LoadManagers(const CZynWorkspace& workspace, LPCTSTR path, CFrameWnd* frame)
{
    if (GetMouseManager())
        GetMouseManager()->LoadState(path);
    if (GetContextMenuManager())
        GetContextMenuManager()->LoadState(path);
    // Only the keyboard can be left out by an option; shortcuts then stay as the program defines
    // them.
    if (GetKeyboardManager() && workspace.m_bLoadKeyboardState)
        GetKeyboardManager()->LoadState(path, frame);
    if (GetUserToolsManager())
        GetUserToolsManager()->LoadState(path);
}

}

CZynWorkspace* GetWorkspace()
{
    return theWorkspace;
}

CZynWorkspace::CZynWorkspace(BOOL resourceSmartUpdate)
    : m_bResourceSmartUpdate(resourceSmartUpdate), m_nVersionMajor(CurrentMajor), m_nVersionMinor(CurrentMinor)
{
    theWorkspace = this;
    // The hook stays in place after the workspace has gone, so it has to test the pointer at each
    // call.
    SystemInfo().m_pfnIsWorkspaceLoading = []() -> BOOL { return theWorkspace && IsLoading(); };
}

CZynWorkspace::~CZynWorkspace()
{
    // A workspace constructed later may have taken over; its pointer must survive the end of this
    // one.
    if (theWorkspace == this)
        theWorkspace = nullptr;
}

CString CZynWorkspace::SetRegistryBase(LPCTSTR section)
{
    // Null becomes an empty base, so later code needn't test for it.
    return m_strRegistryBase = section ? section : u"";
}

CString CZynWorkspace::GetRegSectionPath(LPCTSTR section)
{
    CString path = GetRegistryPath(m_strRegistryBase);
    // An empty path means that the application has no key. It stays empty, because a section alone
    // would name a key outside the application's own.
    if (!path.IsEmpty() && section && *section)
        path += CString(section) + u"\\";
    return path;
}

int CZynWorkspace::GetDataVersion() const
{
    // -1 means unknown: LoadState sets both parts to it before reading, so one missing value is
    // enough.
    if (m_nVersionMajor == -1 || m_nVersionMinor == -1)
        return -1;
    // A single digit is taken as the minor number itself: 29 and 1 give 0x1D0100.
    if (m_nVersionMinor < 10)
        return m_nVersionMajor << 16 | m_nVersionMinor << 8;
    // Of two digits the tens are the minor number and the units the step below it. 37 and 70 give
    // 0x250700, 37 and 75 would give 0x250750. So 29 with 10 equals 29 with 1, and versions can be
    // compared as plain numbers.
    return m_nVersionMajor << 16 | (m_nVersionMinor / 10) << 8 | (m_nVersionMinor % 10) << 4;
}

BOOL CZynWorkspace::LoadState(LPCTSTR profileName, CZynFrameSupport* frameImpl)
{
    if (frameImpl && frameImpl->IsFullScreen()) // with the old bars hidden, and an old way back
        frameImpl->GetFullScreenMode().RestoreState(frameImpl->GetFrame());
    // Covers the whole load, including the hooks for derived classes. IsLoading is what others ask
    // meanwhile.
    CZynValueScope<BOOL> loading(m_bLoading, TRUE);
    if (profileName)
        m_strRegistryBase = profileName;
    // The base is set by now, so a derived class can already read its own values here.
    PreLoadState();
    CFrameWnd* frame = frameImpl ? frameImpl->GetFrame() : nullptr;
    const BOOL isWhole = !m_bReloadingFullScreen; // only its bars go back; what else has changed meanwhile stays
    if (frame && m_bReloadPlacementBeforeLoad)
        ReloadWindowPlacement(frame);

    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    // If the key or a value is missing, the version must not look like the current one, which the
    // members hold otherwise.
    m_nVersionMajor = m_nVersionMinor = -1;
    if (registry.Open(GetRegSectionPath(u"QuorvelVersion"))) {
        registry.Read(u"Major", m_nVersionMajor);
        registry.Read(u"Minor", m_nVersionMinor);
    }
    // Stays in force to the end of the function, since the sizes read further down were stored at
    // that resolution.
    CZynValueScope resolution(storedDpi, ReadStoredDpi(registry));
    CZynRegistryHolder pinnedHolder;
    CZynRegistry& pinned = pinnedHolder.GetRegistry(FALSE, TRUE);
    int version = GetDataVersion();
    // 0x1D0100 stands for 29 with minor 1 or 10. Pinned paths are read from data newer than that,
    // or without any version.
    if (isWhole && (version == -1 || version > 0x1D0100) && pinned.Open(GetRegSectionPath(u"Pinned"))) {
        pinned.Read(u"PinnedFiles", m_arPinnedFiles);
        pinned.Read(u"PinnedFolders", m_arPinnedFolders);
    }
    CZynRegistryHolder dialogHolder;
    CZynRegistry& dialog = dialogHolder.GetRegistry(FALSE, TRUE);
    if (isWhole && dialog.Open(GetRegSectionPath(u"FileDialog"))) {
        dialog.Read(u"RecentFolder", m_strRecentFolder);
        // Converted only if it was read; the value the member has otherwise doesn't come from
        // storage.
        if (dialog.Read(u"SplitterOffset", m_nSplitterOffset))
            m_nSplitterOffset = FromStoredDpi(m_nSplitterOffset);
    }

    // The managers get the workspace's own path, so that all of it can be found and cleaned in one place.
    CString path = GetRegSectionPath();
    // Belongs to the application as a whole, so a reload after a full screen, which only brings
    // bars back, leaves it alone.
    if (isWhole) {
        CZynToolBar::LoadParameters(path);
        GetCommandManager()->LoadState(path);
    }
    {
        // Stored buttons may have the images of an older version.
        CZynValueScope<BOOL> recording(CZynToolbarButton::m_bRecordCommandImages, !m_bResourceSmartUpdate);
        if (frameImpl)
            frameImpl->LoadBars(GetBarsPath(profileName, path));
        // Once more after the bars, for programs that ask for it; both options may be on.
        if (frame && m_bReloadPlacementAfterLoad)
            ReloadWindowPlacement(frame);
        if (isWhole)
            LoadManagers(*this, path, frame);
    }
    LoadCustomState();
    // Only a load with a frame counts here, because StoreChanges relies on it to know that the
    // user's state is really in use.
    if (frameImpl)
        m_strBaseInUse = m_strRegistryBase;
    // Up to here the members held the version of the stored data, which LoadCustomState could
    // still ask for. What is written from now on is in the current format.
    m_nVersionMajor = CurrentMajor;
    m_nVersionMinor = CurrentMinor;
    // The frame and its children are drawn anew, as a maximized window may keep its size through
    // all this and so get no reason to repaint.
    if (frame && frame->GetSafeHwnd() && frame->IsZoomed())
        frame->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_ALLCHILDREN);
    return TRUE;
}

BOOL CZynWorkspace::SaveState(LPCTSTR profileName, CZynFrameSupport* frameImpl)
{
    // Nothing at all is written then, not even the version, and the base stays as it was.
    if (!m_bSaveEnabled)
        return FALSE;
    // A full screen hides the bars. Their layout was stored as it began, but not under another name.
    if (frameImpl && frameImpl->IsFullScreen() && profileName && m_strRegistryBase != profileName)
        frameImpl->GetFullScreenMode().RestoreState(frameImpl->GetFrame());
    // Judged after the possible return from full screen above. In a full screen the bars are
    // stored only if it keeps a state of its own; otherwise its reduced layout would replace the
    // normal one.
    const BOOL hasLayout = frameImpl && (!frameImpl->IsFullScreen() || CZynFullScreenMode::m_bSeparateState);
    if (profileName)
        m_strRegistryBase = profileName;
    // Follows the setting of the base, because derived classes write below it here, as the
    // application does with its theme.
    PreSaveState();

    BOOL saved = TRUE;
    // Each section gets a registry object of its own. The earlier result comes last in the
    // condition, so after one failure the other sections are still written, and the result stays
    // FALSE.
    auto write = [&](LPCTSTR section, auto values) {
        CZynRegistryHolder holder;
        CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
        saved = registry.CreateKey(GetRegSectionPath(section)) && values(registry) && saved;
    };
    // The resolution is stored beside the version, and LoadState reads it there. The splitter
    // offset below is written unconverted and relies on it.
    write(u"QuorvelVersion", [](CZynRegistry& registry) {
        return registry.Write(u"Major", CurrentMajor) && registry.Write(u"Minor", CurrentMinor) &&
               WriteStoredDpi(registry);
    });
    write(u"Pinned", [this](CZynRegistry& registry) {
        return registry.Write(u"PinnedFiles", m_arPinnedFiles) && registry.Write(u"PinnedFolders", m_arPinnedFolders);
    });
    write(u"FileDialog", [this](CZynRegistry& registry) {
        return registry.Write(u"RecentFolder", LPCTSTR(m_strRecentFolder)) &&
               registry.Write(u"SplitterOffset", m_nSplitterOffset);
    });
    CString path = GetRegSectionPath();
    CZynToolBar::SaveParameters(path);
    GetCommandManager()->SaveState(path);
    if (hasLayout) {
        frameImpl->SaveBars(GetBarsPath(profileName, path));
        frameImpl->StoreWindowPlacement();
    }
    if (GetMouseManager())
        GetMouseManager()->SaveState(path);
    if (GetContextMenuManager())
        GetContextMenuManager()->SaveState(path);
    if (GetKeyboardManager())
        GetKeyboardManager()->SaveState(path, frameImpl ? frameImpl->GetFrame() : nullptr);
    if (GetUserToolsManager())
        GetUserToolsManager()->SaveState(path);
    // Toolbars just stored which of them they show.
    CZynImageStrip* images = CZynToolBar::GetUserImages();
    // Only a strip that was changed and has a file to go to is written. A failure here makes the
    // whole result FALSE.
    if (images && images->m_bModified && !images->m_strUDLPath.IsEmpty())
        saved = images->Save() && saved;
    SaveCustomState();
    // From now on StoreChanges may write to this base.
    if (frameImpl)
        m_strBaseInUse = m_strRegistryBase;
    // Speaks for the three sections above and the image file.
    return saved;
}

void CZynWorkspace::StoreChanges()
{
    // Writes only with a living main window and an unchanged base, so that changes don't end up
    // under a profile the user's state didn't come from. SaveState gets no frame here and
    // therefore leaves the layout and placement of windows alone.
    if (!AfxGetApp() || !AfxGetSafeHwnd(AfxGetApp()->m_pMainWnd) || m_strBaseInUse.IsEmpty() ||
        m_strBaseInUse != m_strRegistryBase || !SaveState(nullptr))
        return;
    CZynLibraryFrame* frame = HasSeveralMainFrames() ? CZynLibraryFrame::GetActive() : nullptr;
    CZynFrameSupport* active = frame ? frame->GetFrameSupport() : nullptr;
    // Bars in a full screen aren't the user's usual ones, so they are kept from becoming the model
    // for new windows.
    if (active && active->IsStateSaveEnabled() && !active->IsFullScreen())
        active->SaveBars(nullptr); // the next window begins with the same ones
}

BOOL CZynWorkspace::CleanState(LPCTSTR profileName)
{
    // Keeps StoreChanges from writing the state back right after it was deleted, until the next
    // load or save with a frame.
    m_strBaseInUse.Empty();
    if (profileName)
        m_strRegistryBase = profileName;
    CString path = GetRegSectionPath();
    // Before the application has a key there is no path, and nothing of its own to delete.
    if (path.IsEmpty())
        return FALSE;
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    // Without a profile name the bars' sections lie outside the path deleted below, so they need
    // deleting separately. Their results are ignored, as a program needn't have all of these bars.
    if (!GetBarsPath(profileName, path))
        for (LPCTSTR section : BarSections)
            registry.DeleteKey(GetRegistryPath(section));
    return registry.DeleteKey(path);
}

void CZynWorkspace::OnAppContextHelp(CWnd* window, const DWORD helpIDArray[])
{
    if (CWinApp* app = AfxGetApp())
        app->WinHelp(DWORD_PTR(helpIDArray), HELP_CONTEXTMENU);
}

// The manager belongs to the workspace and ends with it. As with the other Init methods, FALSE
// means that one exists already and is kept, so pointers to it remain valid.
BOOL CZynWorkspace::InitKeyboardManager()
{
    if (GetKeyboardManager())
        return FALSE;
    m_pKeyboardManager = std::make_unique<CZynKeyboardManager>();
    return TRUE;
}

BOOL CZynWorkspace::InitMouseManager()
{
    if (GetMouseManager())
        return FALSE;
    m_pMouseManager = std::make_unique<CZynMouseManager>();
    return TRUE;
}

BOOL CZynWorkspace::InitTooltipManager()
{
    if (GetTooltipFactory())
        return FALSE;
    m_pTooltipFactory = std::make_unique<CZynTooltipFactory>();
    return TRUE;
}

BOOL CZynWorkspace::InitContextMenuManager()
{
    if (GetContextMenuManager())
        return FALSE;
    m_pContextMenuManager = std::make_unique<CZynContextMenuManager>();
    return TRUE;
}

BOOL CZynWorkspace::InitShellServices()
{
    if (GetShellServices())
        return FALSE;
    m_pShellServices = std::make_unique<CZynShellServices>();
    return TRUE;
}

BOOL CZynWorkspace::InitUserToolsManager(UINT cmdToolsEntry, UINT cmdFirst, UINT cmdLast, CRuntimeClass* toolRTC,
                                         UINT argumentsMenuId, UINT initialDirMenuId, LPCTSTR filter, LPCTSTR defExt)
{
    // The arguments of a second call have no effect: the first manager keeps its commands and
    // menus.
    if (GetUserToolsManager())
        return FALSE;
    m_pUserToolsManager = std::make_unique<CZynUserToolsManager>(cmdToolsEntry, cmdFirst, cmdLast, toolRTC,
                                                                 argumentsMenuId, initialDirMenuId, filter, defExt);
    return TRUE;
}

BOOL CZynWorkspace::ShowPopupMenu(UINT menuResId, const CPoint& point, CWnd* window)
{
    CZynContextMenuManager* menus = GetContextMenuManager();
    // FALSE also when there is no manager, so a caller can show a menu of its own instead.
    return menus && menus->ShowPopupMenu(menuResId, point.x, point.y, window);
}

BOOL CZynWorkspace::OnViewDoubleClick(CWnd* window, int viewId)
{
    CZynMouseManager* mouse = GetMouseManager();
    UINT command = mouse ? mouse->GetViewDblClickCommand(viewId) : 0;
    if (!mouse)
        return FALSE;
    // Nothing is assigned to this view. The user hears that the double click was noticed, and the
    // caller learns that it wasn't used.
    if (command == 0 || command == UINT(-1)) {
        ::MessageBeep(UINT(-1));
        return FALSE;
    }
    // Tools are tried first, since they are started by the manager itself and need no frame to
    // receive the command.
    if (GetUserToolsManager() && GetUserToolsManager()->InvokeTool(command))
        return TRUE;
    CWnd* frame = window ? window->GetTopLevelFrame() : AfxGetMainWnd();
    if (!frame)
        return FALSE;
    // Sent and not posted, so the command has run when this returns, and the window that was
    // clicked may be closed by then.
    frame->SendMessage(WM_COMMAND, command);
    return TRUE;
}

BOOL CZynWorkspace::LoadWindowPlacement(CRect& rect, int& flags, int& showCmd)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    // All three values are needed. On failure some arguments may have been filled already, so the
    // caller must not use them.
    if (!registry.Open(GetRegSectionPath(u"WindowPlacement")) || !registry.Read(u"MainWindowRect", rect) ||
        !registry.Read(u"Flags", flags) || !registry.Read(u"ShowCmd", showCmd))
        return FALSE;
    // The placement has a resolution stored in its own key, as it is written separately from the
    // rest of the state and perhaps at another one.
    CZynValueScope resolution(storedDpi, ReadStoredDpi(registry));
    rect = FromStoredDpi(rect);
    return TRUE;
}

BOOL CZynWorkspace::StoreWindowPlacement(const CRect& rect, int flags, int showCmd)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    CRect copy = rect;
    // Stops at the first failure. The resolution goes into the same key, where LoadWindowPlacement
    // looks for it.
    return registry.CreateKey(GetRegSectionPath(u"WindowPlacement")) && registry.Write(u"MainWindowRect", copy) &&
           registry.Write(u"Flags", flags) && registry.Write(u"ShowCmd", showCmd) && WriteStoredDpi(registry);
}

BOOL CZynWorkspace::ReloadWindowPlacement(CFrameWnd* frame)
{
    CRect rect;
    int flags = 0, showCmd = SW_SHOWNORMAL;
    WINDOWPLACEMENT placement{};
    placement.length = sizeof(placement);
    // The window's present placement fills the structure first, so the members not set below, such
    // as the maximized position, keep valid values.
    if (!LoadWindowPlacement(rect, flags, showCmd) || !frame->GetWindowPlacement(&placement))
        return FALSE;
    // A monitor may be gone since: the window comes back where it can be seen.
    CRect workArea = CZynCommonTools::GetMonitorRectFromRect(rect), common;
    // Only a window entirely outside the work area is moved to its corner, with its size kept.
    // From 2000,100 to 2800,700 beside an area of 1920 by 1040 at 0,0 it becomes 0,0 to 800,600.
    // The call after it treats those that stick out partly.
    if (!common.IntersectRect(rect, workArea))
        rect = CRect(workArea.TopLeft(), rect.Size());
    CZynCommonTools::AdjustRectToWorkArea(rect, TRUE);
    placement.showCmd = UINT(showCmd);
    placement.rcNormalPosition = rect;
    const HWND focus =
        frame->IsWindowVisible() ? ::GetFocus() : nullptr; // perhaps in another window, or a floating pane
    const BOOL isPlaced = frame->SetWindowPlacement(&placement);
    // Placing the window can activate it and so take the focus. It goes back only to a window that
    // is still visible.
    if (focus && ::GetFocus() != focus && ::IsWindowVisible(focus))
        ::SetFocus(focus);
    return isPlaced;
}

BOOL CZynWorkspace::IsPinned(BOOL files, LPCTSTR path)
{
    return path && Find(GetPinnedPaths(files), path) >= 0;
}

void CZynWorkspace::SetPinned(BOOL files, LPCTSTR path, BOOL pin)
{
    if (!path || !*path)
        return;
    CStringArray& paths = GetPinnedPaths(files);
    int index = Find(paths, path);
    // Pinning twice or releasing what isn't pinned changes nothing. The list lives in memory until
    // SaveState writes it.
    if (pin && index < 0)
        paths.Add(path);
    else if (!pin && index >= 0)
        paths.RemoveAt(index);
}

int CZynWorkspace::GetInt(LPCTSTR name, int fallback)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    int value = fallback;
    // A missing key and a missing value both give the fallback, so a caller that must tell them
    // from stored data passes a number that is never stored, such as -1.
    return registry.Open(GetRegSectionPath()) && registry.Read(name, value) ? value : fallback;
}

BOOL CZynWorkspace::WriteInt(LPCTSTR name, int value)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    // Goes directly below the base and is written at once, independent of SaveState. The key is
    // made if it isn't there yet.
    return registry.CreateKey(GetRegSectionPath()) && registry.Write(name, value);
}
