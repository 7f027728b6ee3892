/*
 * Ties together start-up, themes, application state and recent files for programs built on MFC.
 * InitInstance creates the shared managers and then puts on the theme that was only noted until
 * then. SetVisualTheme is the path for theme changes: menu commands, a switch of the desktop
 * between light and dark, and a stored choice lead to it, and it hands a look to each frame
 * concerned. LoadState and PreSaveState keep the theme between runs through the registry values of
 * CZynWorkspace, so they depend on the registry base being set first. Names must be there before
 * SetThemeSelector, because themes without one get no command.
 */
#include "app/ZynWinApp.h"

#include <utility>

#include "app/ThemeFamily.h"
#include "app/ZynDocManager.h"
#include "app/ZynShellServices.h"
#include "app/ZynUserToolsManager.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "controls/ZynThemeSelectorComboBox.h"
#include "controls/ZynToolTipCtrl.h"
#include "controls/ZynTooltipFactory.h"
#include "core/WindowLists.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/ZynFileDialogEx.h"
#include "dialogs/ZynMessageBox.h"
#include "dialogs/customize/ZynToolbarCustomize.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynMenuBar.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynTearOffIds.h"
#include "platform/gdi/Printers.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynWinApp, CWinApp)

CZynWinApp::CZynWinApp(BOOL resourceSmartUpdate) : CZynWorkspace(resourceSmartUpdate)
{
    // The hook captures nothing and asks for the application at each call. It gives null when
    // there is no application or one of another class.
    SystemInfo().m_pfnLoadLibrary = [](LPCWSTR name) -> HMODULE {
        auto* app = dynamic_cast<CZynWinApp*>(AfxGetApp());
        return app ? app->OnAppHook(name) : nullptr;
    };
}

CZynWinApp::~CZynWinApp() = default;

namespace
{

// The desktop went from light to dark or back.
BOOL FollowSystemMode()
{
    // FALSE tells the caller that the theme is a fixed one, which a change of the desktop leaves
    // alone.
    auto* app = DYNAMIC_DOWNCAST(CZynWinApp, AfxGetApp());
    if (!app || app->m_nVisualTheme != CZynWinApp::SystemModeTheme)
        return FALSE;
    // The number stays the same, so this doesn't count as a choice of the user, but the light or
    // dark theme behind it is determined anew.
    app->SetVisualTheme(CZynWinApp::SystemModeTheme);
    return TRUE;
}

// The path is both suggestion and result: its old value is the file name the dialog starts with,
// and it keeps that value when the user cancels.
bool AskForPrintedFile(HWND owner, LPCTSTR filter, std::u16string& path)
{
    CZynFileDialogEx dialog(FALSE, u"pdf", path.c_str(), OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT | OFN_PATHMUSTEXIST,
                            filter, CWnd::FromHandle(owner));
    if (dialog.DoModal() != IDOK)
        return false;
    path = dialog.GetPathName().GetString();
    return true;
}

}

BOOL CZynWinApp::InitApplication()
{
    // MFC makes its plain document manager with the first document template if there is none by
    // then. This runs before InitInstance, where programs add their templates, and a manager set
    // earlier is kept.
    if (!m_pDocManager)
        m_pDocManager = new CZynDocManager;
    return CWinApp::InitApplication();
}

BOOL CZynWinApp::InitInstance()
{
    if (!CWinApp::InitInstance())
        return FALSE;
    if (m_bDPIAware)
        SystemInfo().SetDPIAware();
    if (m_bAccessibility)
        SystemInfo().EnableAccessibilitySupport(TRUE);
    if (m_bKeyboardManager)
        InitKeyboardManager();
    if (m_bContextMenuManager)
        InitContextMenuManager();
    if (m_bShellServices)
        InitShellServices();
    // Depends on the shell services, so it must come after their creation above. Without them, or
    // with the option off, printing to a file gets no dialog from here.
    platform::AskForPrinters().fileDialog = m_bLibraryFileDialog && GetShellServices() ? &AskForPrintedFile : nullptr;
    if (m_bTooltipManager) {
        // If a factory exists already, this call makes no second one, and the parameters below go
        // to the existing one.
        InitTooltipManager();
        CZynToolTipParams params;
        params.m_bVisualManagerLook = TRUE;
        params.m_bScaleByDpi = m_bTooltipThemed;
        GetTooltipFactory()->SetTooltipParams(CZynTooltipFactory::AllKinds, RUNTIME_CLASS(CZynToolTipCtrl), &params);
    }
    // Must be set before the call of SetVisualTheme below, which would otherwise only note the
    // theme once more and return. As that call repeats the number already noted, it doesn't mark
    // the theme as chosen.
    m_bStarted = TRUE;
    SystemInfo().m_pfnReapplySystemTheme = FollowSystemMode;
    SetVisualTheme(m_nVisualTheme, m_pFirstThemeClass);
    return TRUE;
}

int CZynWinApp::ExitInstance()
{
    // Stores the theme even if no SaveState has run. It has to precede the clearing of the
    // commands, because RemembersTheme counts them and would then say no.
    PreSaveState();
    m_mapCommands.clear();
    CZynVisualManager::DestroyInstance(TRUE);
    SystemInfo().CleanUp();
    return CWinApp::ExitInstance();
}

// Themes

static constexpr LPCTSTR DefaultThemeSuffix = u"Default"; // for the value with the theme of who hasn't chosen one

// The look is passed by value, so what the application changes in it for one frame doesn't carry
// over to the next. The hook comes first, for the frame gets the changed look.
static void Dress(CZynWinApp& app, CFrameWnd& frame, CZynThemeLook look)
{
    app.OnApplyThemeLook(look, &frame);
    if (CZynLibraryFrame* own = CZynLibraryFrame::Of(&frame))
        own->ApplyThemeLook(look);
}

std::vector<HWND> CZynWinApp::GetThemeFrames() const
{
    // Handles rather than pointers, so that a caller can still test with IsWindow whether a frame
    // has survived the calls made in between.
    std::vector<HWND> frames;
    // A target window that has been destroyed gives way to the main window.
    CWnd* target = m_pThemeTargetWnd && ::IsWindow(m_pThemeTargetWnd->GetSafeHwnd()) ? m_pThemeTargetWnd : m_pMainWnd;
    if (target && target->GetSafeHwnd())
        frames.push_back(target->GetSafeHwnd());
    if (m_bAllFramesTheme) {
        for (HWND frame : WindowLists::Frames()) {
            // Child frames are left out, since they are dressed with the frame around them, if at
            // all. The target is first in the list already and must not come twice.
            if (!(::GetWindowLongPtrW(frame, GWL_STYLE) & WS_CHILD) && (frames.empty() || frame != frames[0]))
                frames.push_back(frame);
        }
    }
    return frames;
}

void CZynWinApp::SetVisualTheme(int theme, CRuntimeClass* runtimeClass)
{
    // Stores the new number and compares it with the old one in one step. Going from 0 to 5 marks
    // the theme as chosen, while setting 5 again leaves the mark as it is. LoadState corrects the
    // mark where the change wasn't the user's.
    if (theme != std::exchange(m_nVisualTheme, theme))
        m_bThemeChosen = TRUE;
    // Before InitInstance there may be no window to dress. With several early calls the last one
    // counts, and its class replaces the earlier one even if it is null.
    if (!m_bStarted) {
        m_pFirstThemeClass = runtimeClass;
        return;
    }
    CWaitCursor wait;
    // From here on the local number is that of a real theme, while m_nVisualTheme keeps
    // SystemModeTheme. That is how FollowSystemMode knows later that it has to act, and how menus
    // mark the right item. A class given by the caller is replaced by the one of the pair.
    if (theme == SystemModeTheme) {
        theme = GetSystemModeTheme();
        runtimeClass = SystemInfo().IsDarkAppMode() ? m_pDarkThemeClass : m_pLightThemeClass;
    }
    std::vector<HWND> frames = GetThemeFrames();
    for (HWND frame : frames)
        ::LockWindowUpdate(frame);

    // The class is looked for in a fixed order: the one given, or that of the light and dark pair,
    // then the one from SetThemeClass, then the registry's for this number, and at last the
    // registry's best.
    if (!runtimeClass) {
        auto own = m_mapClasses.find(theme);
        runtimeClass = own == m_mapClasses.end() ? nullptr : own->second;
    }
    // Called even if the class is known by now, because its result also tells below whether the
    // number is a built-in theme.
    CRuntimeClass* builtIn = ThemeRegistry::Prepare(theme);
    if (!runtimeClass)
        runtimeClass = builtIn ? builtIn : ThemeRegistry::Best();
    if (runtimeClass && (builtIn || IsTheme(theme))) // an unknown number only refreshes the frames
        CZynVisualManager::SetManagerClass(runtimeClass);

    // A number outside the families, such as one the application has registered itself, gets smart
    // docking.
    const ThemeFamily* family = ThemeFamily::Of(theme);
    CZynDockManager::SetDockingMode(!family || family->smartDocking ? ZYN_DOCKING_SMART : ZYN_DOCKING_OUTLINE);
    // All frames get their look before the first is laid out and drawn below. Only windows that
    // already have a permanent MFC object count, so no temporary one is made for a foreign handle.
    for (HWND handle : frames)
        if (auto* frame = DYNAMIC_DOWNCAST(CFrameWnd, CWnd::FromHandlePermanent(handle)))
            Dress(*this, *frame, CZynThemeLook::Of(theme));
    ::LockWindowUpdate(nullptr);
    for (HWND handle : frames) {
        CWnd* window = CWnd::FromHandlePermanent(handle);
        auto* frame = DYNAMIC_DOWNCAST(CFrameWnd, window);
        if (frame)
            OnThemeFrameRefreshed(frame);
        // The hook just called may have closed the window. The frame pointer must not be used
        // before this test.
        if (!::IsWindow(handle))
            continue;
        if (frame)
            frame->RecalcLayout();
        ::RedrawWindow(handle, nullptr, nullptr,
                       RDW_FRAME | RDW_ALLCHILDREN | RDW_ERASE | RDW_INVALIDATE | RDW_UPDATENOW);
    }
    CZynPopupMenu::UpdateAllShadows(nullptr); // what they fall on is drawn only now
    CZynThemeSelectorComboBox::SyncThemeSelectors(*this);
}

void CZynWinApp::SetSystemModeThemes(int light, int dark, CRuntimeClass* lightClass, CRuntimeClass* darkClass)
{
    // Without a real change nothing is drawn again, so a program may repeat the call freely.
    if (light == m_nLightTheme && dark == m_nDarkTheme && lightClass == m_pLightThemeClass &&
        darkClass == m_pDarkThemeClass)
        return;
    m_nLightTheme = light;
    m_nDarkTheme = dark;
    m_pLightThemeClass = lightClass;
    m_pDarkThemeClass = darkClass;
    // With another theme on, the pair is only kept for the time when SystemModeTheme is set.
    if (m_nVisualTheme == SystemModeTheme)
        SetVisualTheme(SystemModeTheme);
}

int CZynWinApp::GetSystemModeTheme() const
{
    return SystemInfo().IsDarkAppMode() ? m_nDarkTheme : m_nLightTheme;
}

// Turns ranges of themes into menu commands that directly follow the selector's own, and keeps the
// application's count of them in step.
class CZynWinApp::ThemeCommands : public CZynThemeList
{
public:
    explicit ThemeCommands(CZynWinApp& app) : m_app(app) {}

    BOOL AddThemeRange(int first, int last) override
    {
        // Themes without a name are passed over and leave no gap. With the selector 100 and names
        // for 3 and 5 only, the range 3 to 5 gives 101 for theme 3 and 102 for theme 5.
        for (int theme = first; theme <= last; ++theme)
            if (m_app.m_mapNames.contains(theme))
                m_app.SetThemeCommand(m_app.m_nThemeSelectorCmd + UINT(++m_app.m_nThemeSelectorItems), theme);
        return TRUE;
    }
    void ClearThemes() override
    {
        // Goes backwards from the last item, so that the count is 0 at the end. Commands outside
        // this run, set with SetThemeCommand, stay.
        for (; m_app.m_nThemeSelectorItems > 0; --m_app.m_nThemeSelectorItems)
            m_app.m_mapCommands.erase(m_app.m_nThemeSelectorCmd + UINT(m_app.m_nThemeSelectorItems));
    }

private:
    CZynWinApp& m_app;
};

void CZynWinApp::SetThemeSelector(UINT command, DWORD groups)
{
    ThemeCommands commands(*this);
    commands.ClearThemes(); // those of the command before
    // The clearing above finds the old items by the old command, so the new one may be stored only
    // now.
    m_nThemeSelectorCmd = command;
    // Command 0 switches the selector off: no group is asked for.
    commands.m_dwThemeGroups = command ? groups : 0;
    commands.FillThemeList();
}

BOOL CZynWinApp::IsThemeSelectorCommand(UINT command) const
{
    // The selector's own command belongs to the range. With 100 and two items, 100 to 102 are its
    // commands; without a selector none are.
    return m_nThemeSelectorCmd && command >= m_nThemeSelectorCmd &&
           command <= m_nThemeSelectorCmd + UINT(m_nThemeSelectorItems);
}

void CZynWinApp::BuildThemeMenu(CMenu& menu) const
{
    // The items come in ascending order of their commands, as the map sorts them. While the
    // desktop's mode is followed, the mark is at the item of SystemModeTheme and not at the theme
    // it stands for.
    for (const auto& [command, theme] : m_mapCommands)
        menu.AppendMenu(MF_STRING | (theme == m_nVisualTheme ? UINT(MF_CHECKED) : 0), command, GetThemeMenuText(theme));
}

int CZynWinApp::GetThemeFromCommand(UINT command) const
{
    auto found = m_mapCommands.find(command);
    return found == m_mapCommands.end() ? -1 : found->second;
}

BOOL CZynWinApp::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo)
{
    // With handlerInfo MFC only wants to know who would handle the command, and nothing may be
    // carried out. Such questions go on to the base class.
    int theme = id == 0 || handlerInfo ? -1 : GetThemeFromCommand(id);
    if (theme != -1 && code == CN_UPDATE_COMMAND_UI) {
        auto* ui = static_cast<CCmdUI*>(extra);
        ui->Enable(TRUE);
        ui->SetRadio(theme == m_nVisualTheme);
        return TRUE;
    }
    // Comes before a theme's command is carried out. Other codes than the two below fall through
    // to the base class.
    if (id != 0 && id == m_FrameOptions.m_nCustomizeCommand && !handlerInfo) {
        const CZynFrameSupport* frame = CZynFrameSupport::Of(AfxGetMainWnd());
        const BOOL isFullScreen = frame && frame->IsFullScreen();
        if (code == CN_UPDATE_COMMAND_UI) {
            static_cast<CCmdUI*>(extra)->Enable(!isFullScreen);
            return TRUE;
        }
        if (code == CN_COMMAND) {
            ShowCustomizeDialog();
            return TRUE;
        }
    }
    if (theme != -1 && code == CN_COMMAND) {
        SetVisualTheme(theme);
        return TRUE;
    }
    // The user's tools get a command only after the application's own message map has declined it.
    return CWinApp::OnCmdMsg(id, code, extra, handlerInfo) ||
           CZynUserToolsManager::RouteCommand(id, code, extra, handlerInfo);
}

// Names of themes

void CZynWinApp::SetThemeName(int theme, LPCTSTR text)
{
    m_mapNames[theme] = text;
}

void CZynWinApp::LoadThemeName(int theme, UINT stringId)
{
    CString text;
    // If the string is missing, a name set earlier stays.
    if (text.LoadString(stringId))
        m_mapNames[theme] = text;
}

void CZynWinApp::LoadDefaultThemeNames()
{
    // The string ids of a family run parallel to its themes. With first 20 and names 500, theme 22
    // has the string 502. Families without names are skipped.
    for (const ThemeFamily& family : ThemeFamilies)
        for (int theme = family.first; family.names && theme <= family.last; theme++)
            if (!m_mapNames.contains(theme)) // the application's own name stays
                LoadThemeName(theme, family.names + UINT(theme - family.first));
}

BOOL CZynWinApp::IsTheme(int theme) const
{
    return ThemeFamily::Of(theme) || m_mapClasses.contains(theme);
}

CString CZynWinApp::GetThemeName(int theme) const
{
    auto found = m_mapNames.find(theme);
    return found == m_mapNames.end() ? CString() : found->second;
}

CString CZynWinApp::GetThemeMenuText(int theme) const
{
    CString name = GetThemeName(theme);
    // From "Blue and calm\nBlue" the menu gets "Blue". Without a line feed Find gives -1, so the
    // text begins at 0 and is the whole name.
    return name.Mid(name.Find(u'\n') + 1);
}

CString CZynWinApp::GetThemeDescription(int theme) const
{
    CString name = GetThemeName(theme);
    // The part before the line feed. Without one, -1 is raised to 0 and the description is empty.
    return name.Left(std::max(name.Find(u'\n'), 0));
}

// Messages

int CZynWinApp::ShowMessageBox(HWND wndOwner, LPCTSTR prompt, UINT type)
{
    return m_bLibraryMessageBox ? ::ShowMessageBox(wndOwner, prompt, AfxGetAppName(), type)
                                : CWinApp::ShowMessageBox(wndOwner, prompt, type);
}

// State

BOOL CZynWinApp::LoadState(LPCTSTR profileName, CZynFrameSupport* frameImpl)
{
    // Must come first, because the stored theme is read below the base, before the workspace sets
    // it for itself.
    if (profileName)
        SetRegistryBase(profileName);
    // Going back from a full screen reloads the bars only, so the theme then stays as it is.
    if (!m_bReloadingFullScreen && RemembersTheme()) {
        // On the first load the current theme is still the program's own. It is kept here before a
        // stored one replaces it, and what the program did to set it doesn't count as the user's
        // choice.
        if (m_nDefaultTheme < 0) {
            m_nDefaultTheme = m_nVisualTheme;
            m_bThemeChosen = FALSE;
        }
        // Who has never chosen one has the default, which may be another one in the program's next version.
        const int stored = GetInt(m_strThemeValueName, -1);
        // Compares the two values from PreSaveState. With 5 and 5 the theme was just the default,
        // so the present default is taken. With 5 and -1 the user chose it, and 5 comes back. With
        // nothing stored, the current theme and its mark stay.
        const BOOL isChosen =
            stored < 0 ? m_bThemeChosen : stored != GetInt(m_strThemeValueName + DefaultThemeSuffix, -1);
        const int theme = stored < 0 ? m_nVisualTheme : isChosen ? stored : m_nDefaultTheme;
        BOOL isDressed = FALSE;
        if (theme != m_nVisualTheme && IsTheme(theme)) {
            SetVisualTheme(theme);
            // Views hear of it from their frame, which has no active one yet.
            if (frameImpl && !frameImpl->GetFrame()->GetActiveView())
                frameImpl->GetFrame()->PostMessage(ZYLM_CHANGEVISUALMANAGER);
            // The frame of a program's only document isn't the main window yet.
            const std::vector<HWND> frames = GetThemeFrames();
            isDressed = frameImpl && std::ranges::find(frames, frameImpl->GetFrame()->m_hWnd) != frames.end();
        }
        // SetVisualTheme above has marked the theme as chosen. Without this line, a default would
        // be saved as the user's choice.
        m_bThemeChosen = isChosen;
        if (frameImpl && !isDressed) // it was made after its theme
            DressNewFrame(*frameImpl->GetFrame());
    }
    const CZynFrameOptions& options = m_FrameOptions;
    if (frameImpl && options.m_nPanesMenuCommand)
        frameImpl->SetPanesMenu(options.m_nPanesMenuCommand, options.m_bPanesMenuOfPanesOnly);
    if (frameImpl && options.m_nUserToolbarFirst && options.m_nUserToolbarLast)
        frameImpl->InitUserToolbars(profileName, options.m_nUserToolbarFirst, options.m_nUserToolbarLast);
    if (!options.m_strUserImages.IsEmpty())
        LoadUserImages();
    if (frameImpl && options.m_bApply)
        ApplyFrameOptions(*frameImpl); // first, so that stored bars find the button
    if (!CZynWorkspace::LoadState(profileName, frameImpl))
        return FALSE;
    if (frameImpl && options.m_bApply)
        ApplyFrameOptions(*frameImpl); // the users' own toolbars have come by now
    if (frameImpl && m_nThemeSelectorCmd)
        frameImpl->SetThemeMenu(m_nThemeSelectorCmd);
    return TRUE;
}

void CZynWinApp::DressNewFrame(CFrameWnd& frame)
{
    // A look belongs to a real theme, so SystemModeTheme is first replaced by the light or dark
    // one.
    Dress(*this, frame, CZynThemeLook::Of(m_nVisualTheme == SystemModeTheme ? GetSystemModeTheme() : m_nVisualTheme));
}

void CZynWinApp::OnSecondaryFrameLoaded(CFrameWnd* frame)
{
    if (m_bAllFramesTheme && RemembersTheme() && !(frame->GetStyle() & WS_CHILD))
        DressNewFrame(*frame);
}

void CZynWinApp::LoadUserImages()
{
    // The strip is never deleted, and each load fills the same object again, so the pointer that
    // toolbars hold stays valid.
    static auto& images = *new CZynImageStrip; // toolbars go on using it
    images.Clear();
    images.EnableRTLMirror(FALSE);
    images.m_sizeImage = CZynToolBar::GetMenuImageSize();
    if (images.LoadFromFile(m_FrameOptions.m_strUserImages))
        CZynToolBar::SetUserImages(&images, TRUE);
}

void CZynWinApp::ApplyFrameOptions(CZynFrameSupport& frame)
{
    // LoadState calls this twice, so it must be harmless for bars that have the button already.
    // Bars of other frames, menus and locked bars are passed over.
    const CZynFrameOptions& options = m_FrameOptions;
    CZynTearOffIds* tornOff = GetTearOffIds(); // menus have no such button
    CZynToolBar::ForEachToolBar([&](CZynToolBar& bar) {
        const BOOL isMenu = bar.m_bMenuMode || DYNAMIC_DOWNCAST(CZynMenuBar, &bar);
        if (bar.GetTopLevelFrame() == frame.GetFrame() && !isMenu && !bar.m_bLocked)
            bar.EnableCustomizeButton(!tornOff || !tornOff->Contains(UINT(bar.GetDlgCtrlID())),
                                      int(options.m_nCustomizeCommand), options.m_strCustomizeText,
                                      options.m_bAddOrRemoveButtons, options.m_nCustomizeLook);
    });
}

BOOL CZynWinApp::ShowCustomizeDialog()
{
    // There is one sheet at a time; a second call brings the focus to it and counts as success.
    if (CZynToolbarCustomize* open = CZynToolbarCustomize::GetOpenSheet()) {
        open->SetFocus();
        return TRUE;
    }
    const CZynFrameOptions& options = m_FrameOptions;
    UINT flags = options.m_nCustomizeFlags;
    auto* frame = DYNAMIC_DOWNCAST(CFrameWnd, AfxGetMainWnd());
    // With several main frames, the one the user is working in is customized, not the one MFC
    // calls the main window.
    if (CWnd* active = CWnd::GetActiveWindow(); active && HasSeveralMainFrames()) {
        frame = active->GetTopLevelFrame();
        flags |= CZynToolbarCustomize::DisableOtherFrames;
    }
    const CZynFrameSupport* support = CZynFrameSupport::Of(frame);
    // Also catches a null frame, when the main window isn't a frame window.
    if (!AfxGetSafeHwnd(frame) || (support && support->IsFullScreen()))
        return FALSE;
    auto* dialog = new CZynToolbarCustomize(frame, TRUE, flags,
                                            options.m_CustomizePages.IsEmpty() ? nullptr : &options.m_CustomizePages);
    if (options.m_nUserToolbarFirst && options.m_nUserToolbarLast)
        dialog->EnableUserDefinedToolbars();
    // The dialog has no window yet, so the application can still change how it is set up.
    OnPreShowCustomizeDialog(dialog);
    return dialog->Create();
}

void CZynWinApp::PreSaveState()
{
    // With fewer than two theme commands the user can't choose, and nothing is stored that could
    // override the program's theme.
    if (!RemembersTheme() || !m_bSaveEnabled)
        return;
    WriteInt(m_strThemeValueName, m_nVisualTheme);
    // Lets LoadState tell a choice from a default. Theme 5 is stored as 5 and -1 if the user chose
    // it, and as 5 and 5 if not.
    WriteInt(m_strThemeValueName + DefaultThemeSuffix, m_bThemeChosen ? -1 : m_nVisualTheme);
}

// Files

CZynFileDialogEx* CZynWinApp::CreateFileDialog(BOOL openFileDialog, DWORD flags, CWnd* parentWnd)
{
    return new CZynFileDialogEx(openFileDialog, nullptr, nullptr, flags, nullptr, parentWnd);
}

int CZynWinApp::GetMRUCount() const
{
    // MFC makes the list only when the program loads its standard profile settings; before that
    // the count is 0.
    return m_pRecentFileList ? m_pRecentFileList->GetSize() : 0;
}

CString CZynWinApp::GetMRUFileName(int index) const
{
    // The count is 0 without a list, so the range test also keeps a null list from being used.
    return index >= 0 && index < GetMRUCount() ? (*m_pRecentFileList)[index] : CString();
}

BOOL CZynWinApp::GetMRUDisplayName(CString& name, int index, LPCTSTR curDir, int curDirLength, BOOL atLeastName) const
{
    return m_pRecentFileList && m_pRecentFileList->GetDisplayName(name, index, curDir, curDirLength, atLeastName);
}

int GetRecentFileCount()
{
    CWinApp* app = AfxGetApp();
    // An application of this library is asked through its virtual methods, so that its overrides
    // take effect here too. Others have their MFC list read directly.
    if (auto* own = DYNAMIC_DOWNCAST(CZynWinApp, app))
        return own->GetMRUCount();
    return app && app->m_pRecentFileList ? app->m_pRecentFileList->GetSize() : 0;
}

CString GetRecentFileName(int index)
{
    CWinApp* app = AfxGetApp();
    if (auto* own = DYNAMIC_DOWNCAST(CZynWinApp, app))
        return own->GetMRUFileName(index);
    // The count is 0 without an application or a list, so neither is touched here when it is null.
    return index >= 0 && index < GetRecentFileCount() ? (*app->m_pRecentFileList)[index] : CString();
}

BOOL GetRecentFileDisplayName(CString& name, int index, LPCTSTR curDir, int curDirLength, BOOL atLeastName)
{
    CWinApp* app = AfxGetApp();
    if (auto* own = DYNAMIC_DOWNCAST(CZynWinApp, app))
        return own->GetMRUDisplayName(name, index, curDir, curDirLength, atLeastName);
    return app && app->m_pRecentFileList &&
           app->m_pRecentFileList->GetDisplayName(name, index, curDir, curDirLength, atLeastName);
}
