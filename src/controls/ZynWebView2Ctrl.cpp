/*
 * Shows web pages in a window through WebView2, and a message with a link in their place when
 * there is no page to show. Creation runs in steps: CreateWebView asks for an environment,
 * OnEnvironment asks it for a controller, and OnController stores controller, page and settings
 * and opens the address that waited. The later steps arrive as callbacks that find the control
 * through m_link, which Close cuts, so late answers reach nobody. A filled m_strCaption means that
 * the message is showing; painting, focus, mouse and keys all depend on it. Keys typed before a
 * page is visible are held in m_arKeys and handed over once the page takes the focus.
 */
#include "controls/ZynWebView2Ctrl.h"

#include <cstring>
#include <utility>

#include "app/MenuKey.h"
#include "app/ZynKeyboardManager.h"
#include "app/ZynShellServices.h"
#include "controls/ZynWebView2Browser.h"
#include "controls/ZynWebView2View.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ZynMemoryDC.h"
#include "menus/ZynPopupMenu.h"
#include "platform/com/ShellPlaces.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr HRESULT NotFound = HRESULT_FROM_WIN32(ERROR_FILE_NOT_FOUND);
constexpr HRESULT NotSupported = HRESULT_FROM_WIN32(50);
constexpr UINT PostedKeys = WM_USER + 101;

// The loader's library and its two functions, once for the program.
struct Loader {
    HMODULE module = nullptr;
    // TRUE after the first attempt, whether or not it succeeded.
    BOOL isTried = FALSE;
    decltype(&CreateCoreWebView2EnvironmentWithOptions) create = nullptr;
    decltype(&GetAvailableCoreWebView2BrowserVersionString) getVersion = nullptr;
};

Loader& TheLoader()
{
    static Loader loader;
    return loader;
}

// The record is reset along with the library, since its function pointers lead into the module.
// With isTried cleared as well, a later control loads the library anew.
void FreeLoader()
{
    if (TheLoader().module)
        ::FreeLibrary(TheLoader().module);
    TheLoader() = {};
}

const CZynRecordListener cleanUp(CZynRecordListener::CleanUp, &FreeLoader);

// Leaves create null if either the library or the function is missing; CreateEnvironment takes
// both as NotFound. A missing getVersion is tolerated: the control then makes no options of its
// own.
void LoadFunctions(LPCTSTR name)
{
    Loader& loader = TheLoader();
    // Set before loading, so that a failed attempt counts too.
    loader.isTried = TRUE;
    loader.module = ::LoadLibraryW(name);
    if (!loader.module)
        return;
    loader.create = reinterpret_cast<decltype(loader.create)>(
        ::GetProcAddress(loader.module, "CreateCoreWebView2EnvironmentWithOptions"));
    loader.getVersion = reinterpret_cast<decltype(loader.getVersion)>(
        ::GetProcAddress(loader.module, "GetAvailableCoreWebView2BrowserVersionString"));
}

// The control's own, where the program has none.
class EnvironmentOptions final : public platform::ComObject<ICoreWebView2EnvironmentOptions>
{
public:
    HRESULT get_AdditionalBrowserArguments(LPWSTR* value) override { return Copy(m_arguments, value); }
    HRESULT put_AdditionalBrowserArguments(LPCWSTR value) override { return Store(m_arguments, value); }
    HRESULT get_Language(LPWSTR* value) override { return Copy(m_language, value); }
    HRESULT put_Language(LPCWSTR value) override { return Store(m_language, value); }
    HRESULT get_TargetCompatibleBrowserVersion(LPWSTR* value) override { return Copy(m_version, value); }
    HRESULT put_TargetCompatibleBrowserVersion(LPCWSTR value) override { return Store(m_version, value); }
    HRESULT get_AllowSingleSignOnUsingOSPrimaryAccount(BOOL* allow) override
    {
        return allow ? (*allow = m_singleSignOn, S_OK) : E_POINTER;
    }
    HRESULT put_AllowSingleSignOnUsingOSPrimaryAccount(BOOL allow) override
    {
        m_singleSignOn = allow;
        return S_OK;
    }

private:
    // The text goes out in memory from CoTaskMemAlloc, which the caller must free with
    // CoTaskMemFree. A text never set comes back as an empty string, not as null.
    static HRESULT Copy(const CString& text, LPWSTR* value)
    {
        if (!value)
            return E_POINTER;
        // Room for the closing zero is included: "abc" takes (3 + 1) * 2 = 8 bytes.
        const size_t bytes = (size_t(text.GetLength()) + 1) * sizeof(WCHAR);
        *value = static_cast<LPWSTR>(::CoTaskMemAlloc(bytes));
        if (!*value)
            return HRESULT_FROM_WIN32(::GetLastError());
        memcpy(*value, LPCTSTR(text), bytes);
        return S_OK;
    }
    static HRESULT Store(CString& text, LPCWSTR value)
    {
        text = value;
        return S_OK;
    }

    CString m_arguments, m_language, m_version;
    BOOL m_singleSignOn = FALSE;
};

}

IMPLEMENT_DYNCREATE(CZynWebView2Ctrl, CWnd)

BEGIN_MESSAGE_MAP(CZynWebView2Ctrl, CWnd)
ON_WM_SIZE()
ON_WM_ERASEBKGND()
ON_WM_PAINT()
ON_WM_NCPAINT()
ON_WM_MOVE()
ON_WM_MOVING()
ON_WM_SETFOCUS()
ON_WM_DESTROY()
ON_WM_SETCURSOR()
ON_WM_LBUTTONUP()
ON_WM_KEYDOWN()
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynWebView2Ctrl::OnSetControlVisualManagerMode)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynWebView2Ctrl::OnChangeVisualManager)
END_MESSAGE_MAP()

CZynWebView2Ctrl::CZynWebView2Ctrl()
    : m_bVisualManagerMode(SystemInfo().m_bControlsVisualManagerStyle),
      m_link(std::make_shared<CZynWebView2Ctrl*>(this))
{
}

// Close puts a fresh link in place of the old one, so the fresh one has to be cleared afterwards
// as well. The qualified call makes plain that no override of a derived class runs here.
CZynWebView2Ctrl::~CZynWebView2Ctrl()
{
    CZynWebView2Ctrl::Close();
    *m_link = nullptr;
}

// One record for all controls, made at the first call. The getters read it each time, so a change
// counts at once for controls whose own value is empty.
CZynWebView2Settings& CZynWebView2Ctrl::Defaults()
{
    static CZynWebView2Settings defaults{u"WebView2Loader.dll", CString(), u"http", u"about:blank", CString(), nullptr};
    return defaults;
}

ICoreWebView2EnvironmentOptions* CZynWebView2Ctrl::GetEnvironmentOptions() const
{
    return m_pOptions ? m_pOptions : Defaults().m_pOptions;
}

// The control's own folder or the common one comes first. Otherwise it is built below the user's
// local application data: with the registry key "A\B" and the profile name "Demo" it ends in A, B,
// Demo, each a folder of its own. Without a profile name, the file name of the program takes the
// last place. An empty result reaches the browser as null.
CString CZynWebView2Ctrl::GetUserDataFolder() const
{
    CString folder = Own(m_strUserDataFolder, Defaults().m_strUserDataFolder);
    if (!folder.IsEmpty())
        return folder;
    WCHAR path[MAX_PATH] = {};
    LPITEMIDLIST place = nullptr;
    if (SUCCEEDED(::SHGetSpecialFolderLocation(nullptr, CSIDL_LOCAL_APPDATA, &place)))
        ::SHGetPathFromIDListW(CZynItemPtr(place).get(), path);
    // The browser makes itself a private one then. The system's folder for temporary files is everybody's.
    if (!path[0])
        return folder;
    // Null and empty names are skipped, so a program without a registry key adds no part for it.
    auto join = [&](LPCTSTR name) {
        if (name && *name)
            folder = platform::paths::Join(LPCTSTR(folder), name).c_str();
    };
    folder = path;
    const CWinApp* app = AfxGetApp();
    CString key(app ? app->m_pszRegistryKey : nullptr);
    key.Replace('\\', platform::paths::Separator); // of several parts
    join(key);
    if (app && app->m_pszProfileName && *app->m_pszProfileName) {
        join(app->m_pszProfileName);
    } else {
        ::GetModuleFileNameW(nullptr, path, MAX_PATH);
        join(platform::paths::NameOf(path).c_str());
    }
    return folder;
}

// --- Creation

BOOL CZynWebView2Ctrl::Create(const RECT& rect, CWnd* parentWnd, UINT id, DWORD style,
                              const CZynWebView2Settings* settings, CCreateContext* context)
{
    // The settings must be in place before CreateWebView, which reads them through the getters.
    // Empty texts fall back on the common values. The options are only pointed to: they must live
    // as long as the control may create a browser, which includes a later try.
    if (settings) {
        m_strLoader = settings->m_strLoader;
        m_strUserDataFolder = settings->m_strUserDataFolder;
        m_strDefaultScheme = settings->m_strDefaultScheme;
        m_strStartAddress = settings->m_strStartAddress;
        m_strBrowserFolder = settings->m_strBrowserFolder;
        m_pOptions = settings->m_pOptions;
    }
    if (!CWnd::Create(SystemInfo().RegisterWindowClass(u"ZynWebView2Ctrl"), u"",
                      style | WS_CLIPSIBLINGS | WS_CLIPCHILDREN, rect, parentWnd, id, context))
        return FALSE;
    // Create succeeds even if the browser can't be started; the window is there then and shows the
    // message.
    m_bCreationStarted = CreateWebView();
    return TRUE;
}

CWnd* CZynWebView2Ctrl::CreateHostedWindow(const CRect& rect, CWnd* parentWnd, UINT id, DWORD style)
{
    return Create(rect, parentWnd, id, style) ? this : nullptr;
}

BOOL CZynWebView2Ctrl::Check(HRESULT result)
{
    if (SUCCEEDED(result))
        return TRUE;
    OnError(result);
    return FALSE;
}

// May be called again at any time: Close first drops the old browser and cuts off answers still on
// their way. TRUE means only that the request was accepted; the page exists once OnController has
// run. An address that waits in m_strPendingAddress survives this.
BOOL CZynWebView2Ctrl::CreateWebView()
{
    Close();
    if (!m_pBrowser)
        m_pBrowser = std::make_unique<Browser>();
    HideMessage();
    // The handler holds the link and not the control, so it may outlive the control.
    auto handler = MakeWebViewHandler(&ICoreWebView2CreateCoreWebView2EnvironmentCompletedHandler::Invoke, m_link,
                                      [](CZynWebView2Ctrl& control, HRESULT result, ICoreWebView2Environment* made) {
                                          return control.OnEnvironment(result, made);
                                      });
    const HRESULT result = CreateEnvironment(GetEnvironmentOptions(), handler);
    if (SUCCEEDED(result))
        return TRUE;
    OnError(result);
    if (result == NotFound)
        ShowMessage(u"No web pages yet",
                    u"They need the browser Chromium, which isn't installed here. It is the package \"chromium\"; this "
                    u"command installs it:\r\n\r\nsudo apt install chromium",
                    u"Try again");
    else
        ShowMessage(u"Browser doesn't start", u"Web pages can't be shown without it. All else goes on working.",
                    u"Try again");
    return FALSE;
}

HRESULT CZynWebView2Ctrl::CreateEnvironment(ICoreWebView2EnvironmentOptions* options,
                                            ICoreWebView2CreateCoreWebView2EnvironmentCompletedHandler* handler)
{
    if (!SystemInfo().m_bIsWindows7OrLater) {
        OnError(NotSupported);
        return NotSupported;
    }
    // The library is loaded once for all controls, so the loader name of the control that comes
    // first counts for the program.
    if (!TheLoader().create) {
        if (TheLoader().isTried)
            return NotFound;
        LoadFunctions(GetLoader());
        if (!TheLoader().create) {
            OnError(NotFound);
            return NotFound;
        }
    }
    const CString browser = GetBrowserFolder(), data = GetUserDataFolder();
    // Holds the control's own options until the call below has returned; options is only a plain
    // pointer to them.
    CComPtr<ICoreWebView2EnvironmentOptions> own;
    LPWSTR version = nullptr;
    // Own options are made only if the caller gave none and an installed browser reports its
    // version, which they then name as the target.
    if (!options && TheLoader().getVersion && SUCCEEDED(TheLoader().getVersion(browser, &version)) && version &&
        *version) {
        // Attach adds no reference, so the one the object was created with is released by own.
        own.Attach(new EnvironmentOptions);
        own->put_AdditionalBrowserArguments(u"--enable-features=msWebView2BrowserHitTransparent");
        own->put_TargetCompatibleBrowserVersion(version);
        options = own;
    }
    ::CoTaskMemFree(version);
    // The version text was only needed for the options, which keep a copy. Empty folders go out as
    // null, which leaves the choice to the loader.
    return TheLoader().create(browser.IsEmpty() ? nullptr : LPCTSTR(browser), data.IsEmpty() ? nullptr : LPCTSTR(data),
                              options, handler);
}

HRESULT CZynWebView2Ctrl::OnEnvironment(HRESULT result, ICoreWebView2Environment* environment)
{
    // The control may have been closed since the request, so the record is checked before anything
    // is stored in it.
    if (!Check(result) || !environment || !m_pBrowser)
        return E_FAIL;
    m_pBrowser->environment = environment;
    auto handler = MakeWebViewHandler(&ICoreWebView2CreateCoreWebView2ControllerCompletedHandler::Invoke, m_link,
                                      [](CZynWebView2Ctrl& control, HRESULT result, ICoreWebView2Controller* made) {
                                          return control.OnController(result, made);
                                      });
    return environment->CreateCoreWebView2Controller(m_hWnd, handler);
}

HRESULT CZynWebView2Ctrl::OnController(HRESULT result, ICoreWebView2Controller* controller)
{
    CComPtr<ICoreWebView2> page;
    CComPtr<ICoreWebView2Settings> settings;
    // The control was closed meanwhile, or it has another browser by now.
    if (SUCCEEDED(result) && (!m_pBrowser || !m_pBrowser->environment || m_pBrowser->controller)) {
        // The new controller is closed here because nothing will hold it; one that was stored
        // earlier stays untouched.
        controller->Close();
        return E_FAIL;
    }
    if (!Check(result) || !controller || !Check(controller->get_CoreWebView2(&page)) ||
        !Check(page->get_Settings(&settings))) {
        OnProcessFailed(COREWEBVIEW2_PROCESS_FAILED_KIND_BROWSER_PROCESS_EXITED);
        return E_FAIL;
    }
    // All three are stored before the calls below, since EnableDevTools, EnableStatusBar and
    // UpdateBounds look them up there and do nothing without them.
    m_pBrowser->controller = controller;
    m_pBrowser->page = page;
    m_pBrowser->settings = settings;
    // Both are switched off before OnWebViewCreated, so an override of that can switch them on
    // again.
    EnableDevTools(FALSE);
    EnableStatusBar(FALSE);
    AddEventHandlers();
    Check(controller->put_ParentWindow(m_hWnd));
    Check(controller->put_IsVisible(TRUE));
    UpdateBounds();
    // OnWebViewCreated is open to derived classes and may close or even destroy the control. This
    // copy keeps the link readable; if it is null afterwards, no member may be touched, which is
    // why it is tested first.
    const Link link = m_link;
    OnWebViewCreated();
    if (!*link || m_strPendingAddress.IsEmpty())
        return S_OK;
    // Copied because the member is emptied before the address is used. Emptied it must be, or the
    // next browser would open the same address again.
    const CString address = m_strPendingAddress;
    m_strPendingAddress.Empty();
    Navigate(address);
    return S_OK;
}

// Can be called repeatedly. The order matters: handlers are removed while the page is still known,
// then the link is cut, then the record is emptied, and the controller is closed last. Whatever
// runs during that last call already finds no controller or page.
void CZynWebView2Ctrl::Close()
{
    if (!m_pBrowser)
        return;
    RemoveEventHandlers();
    // Whoever is still to answer answers nobody.
    *m_link = nullptr;
    // The next browser needs a link of its own: handlers that share the old one would come back to
    // life if it were filled again.
    m_link = std::make_shared<CZynWebView2Ctrl*>(this);
    // Held here, as emptying the record gives up its references. The Browser object itself stays,
    // so OnController tests for its environment and not just for the object.
    const CComPtr<ICoreWebView2Controller> controller = m_pBrowser->controller;
    *m_pBrowser = {};
    if (controller)
        controller->Close();
}

// --- What callers ask of it

ICoreWebView2Controller* CZynWebView2Ctrl::GetController() const
{
    // No reference is added for the caller, so the pointer is good only until Close. The same goes
    // for GetPage.
    return m_pBrowser ? m_pBrowser->controller.p : nullptr;
}

BOOL CZynWebView2Ctrl::IsWaiting() const
{
    // The browser puts its window inside this one, so a visible child means that there is a page
    // to be seen.
    const HWND page = ::GetWindow(m_hWnd, GW_CHILD);
    return m_strCaption.IsEmpty() && !(page && ::IsWindowVisible(page));
}

ICoreWebView2* CZynWebView2Ctrl::GetPage() const
{
    return m_pBrowser ? m_pBrowser->page.p : nullptr;
}

void CZynWebView2Ctrl::Navigate(LPCTSTR address)
{
    CString complete(address);
    // Only the latest address waits: a second call replaces the first, and an empty one takes it
    // back. It is kept as given and completed when OnController passes it in again.
    if (!GetPage()) {
        m_strPendingAddress = complete;
        return;
    }
    if (complete.IsEmpty())
        return;
    // Addresses with "about:" or "://" are left as they are. Others count as a file path if they
    // start with the separator or have a colon in second place, as drive letters do; the rest get
    // the default scheme.
    if (complete.Left(6) != u"about:" && complete.Find(u"://") < 0) {
        const BOOL isPath = complete[0] == platform::paths::Separator || complete.Mid(1, 1) == u":";
        // The percent sign must come first, because the other replacements bring in new ones.
        // "/a#1%" becomes "/a%231%25"; with # before %, it would end up as "/a%25231%25".
        for (const auto& [sign, escaped] : {std::pair(u"%", u"%25"), {u"#", u"%23"}, {u"?", u"%3F"}})
            if (isPath) // in which they mean nothing
                complete.Replace(sign, escaped);
        complete = (isPath ? CString(u"file") : GetDefaultScheme()) + u"://" + complete;
    }
    NavigateRaw(complete);
}

void CZynWebView2Ctrl::NavigateRaw(LPCTSTR address)
{
    if (GetPage() && address && *address)
        Check(GetPage()->Navigate(address));
}

void CZynWebView2Ctrl::ExecuteScript(LPCTSTR script, BOOL wantResult)
{
    if (!GetPage() || !script || !*script)
        return;
    // Stays null when no result is wanted; the script then runs without OnExecuteScriptCompleted
    // being called.
    CComPtr<ICoreWebView2ExecuteScriptCompletedHandler> handler;
    if (wantResult)
        handler = MakeWebViewHandler(&ICoreWebView2ExecuteScriptCompletedHandler::Invoke, m_link,
                                     [](CZynWebView2Ctrl& control, HRESULT result, LPCWSTR json) {
                                         CZynWebView2ScriptCompleted event{result, json};
                                         control.OnExecuteScriptCompleted(event);
                                         return S_OK;
                                     });
    Check(GetPage()->ExecuteScript(script, handler));
}

CString CZynWebView2Ctrl::GetDocumentTitle()
{
    return GetPage() ? ReadText(GetPage(), &ICoreWebView2::get_DocumentTitle) : CString();
}

void CZynWebView2Ctrl::EnableStatusBar(BOOL enable)
{
    if (m_pBrowser && m_pBrowser->settings)
        Check(m_pBrowser->settings->put_IsStatusBarEnabled(enable));
}

void CZynWebView2Ctrl::EnableDevTools(BOOL enable)
{
    if (m_pBrowser && m_pBrowser->settings)
        Check(m_pBrowser->settings->put_AreDevToolsEnabled(enable));
}

void CZynWebView2Ctrl::SetBounds(const RECT& bounds)
{
    if (GetController())
        Check(GetController()->put_Bounds(bounds));
}

CRect CZynWebView2Ctrl::GetBounds()
{
    CRect bounds(0, 0, 0, 0);
    if (GetController())
        Check(GetController()->get_Bounds(&bounds));
    return bounds;
}

void CZynWebView2Ctrl::UpdateBounds()
{
    CRect client;
    GetClientRect(client);
    SetBounds(client);
}

// --- The window

void CZynWebView2Ctrl::OnSize(UINT type, int cx, int cy)
{
    CWnd::OnSize(type, cx, cy);
    // A minimised window has no size; the page keeps its last bounds then.
    if (cx > 0 && cy > 0)
        UpdateBounds();
    // The message is laid out by the client area, so all of it must be drawn anew.
    if (!m_strCaption.IsEmpty())
        Invalidate();
}

BOOL CZynWebView2Ctrl::OnEraseBkgnd(CDC*)
{
    return TRUE; // the page, or OnPaint, covers all of it
}

void CZynWebView2Ctrl::OnPaint()
{
    CPaintDC paint(this);
    CRect client;
    GetClientRect(client);
    CZynMemoryDC buffer(paint, client);
    CDC* dc = &buffer.GetDC();
    dc->FillSolidRect(client, Theme().GetViewBackColor(this));
    if (m_strCaption.IsEmpty())
        return;
    CRect box;
    // Shrinks only the left and right sides, after the ground has been filled to the edges.
    client.DeflateRect(CZynCommonTools::ScaleByDpi(20, this), 0);
    m_Message.DoDraw(box, dc, client, m_strBody, m_strCaption);
}

void CZynWebView2Ctrl::OnNcPaint()
{
    if (m_bVisualManagerMode && CZynCommonTools::GetBorderType(this) > 0)
        Theme().DrawControlNcBorder(this);
    else
        Default();
}

void CZynWebView2Ctrl::OnMove(int x, int y)
{
    CWnd::OnMove(x, y);
    // The page can't see its parent move, and would otherwise open its own popups at the old
    // place.
    if (GetController())
        GetController()->NotifyParentWindowPositionChanged();
}

void CZynWebView2Ctrl::OnMoving(UINT side, LPRECT rect)
{
    CWnd::OnMoving(side, rect);
    if (GetController())
        GetController()->NotifyParentWindowPositionChanged();
}

void CZynWebView2Ctrl::OnSetFocus(CWnd* oldWnd)
{
    CWnd::OnSetFocus(oldWnd);
    // While a message shows, the focus stays here, so that OnKeyDown gets the keys that try again.
    if (GetController() && m_strCaption.IsEmpty())
        GetController()->MoveFocus(COREWEBVIEW2_MOVE_FOCUS_REASON_PROGRAMMATIC);
}

void CZynWebView2Ctrl::OnDestroy()
{
    // The controller has this window as its parent, so it is closed while the window still exists.
    Close();
    CWnd::OnDestroy();
}

static bool IsKeyOfFrame(const CWnd& control, UINT key)
{
    CFrameWnd* frame = control.GetTopLevelFrame();
    const BYTE modifiers = GetPressedModifiers();
    return frame && IsMenuKey(key, modifiers, CZynKeyboardManager::FindCommandByKey(WORD(key), modifiers, frame));
}

// While the page has the focus, keys are its own; but for those of the menus around it, and those that lead out of it.
BOOL CZynWebView2Ctrl::PreTranslateMessage(MSG* msg)
{
    // Keys meant for a window inside the control are dispatched right here, before accelerators
    // around it can take them. Alt+Left and Alt+Right go the same way. The base class gets F6,
    // Ctrl+Tab, Ctrl+F4, key presses that IsKeyOfFrame claims, and everything while a popup menu
    // is open.
    const BOOL isKey = msg->message == WM_KEYDOWN || msg->message == WM_KEYUP || msg->message == WM_CHAR;
    const BOOL isWay = msg->message == WM_SYSKEYDOWN && (msg->wParam == VK_LEFT || msg->wParam == VK_RIGHT);
    const BOOL leadsOut = isKey && (msg->wParam == VK_F6 ||
                                    ((msg->wParam == VK_TAB || msg->wParam == VK_F4) && ::GetKeyState(VK_CONTROL) < 0));
    const BOOL isOwn = msg->hwnd != m_hWnd && ::IsChild(m_hWnd, msg->hwnd) && !CZynPopupMenu::GetActiveMenu();
    if (!isOwn || leadsOut || !(isKey || isWay) ||
        (msg->message == WM_KEYDOWN && IsKeyOfFrame(*this, UINT(msg->wParam))))
        return CWnd::PreTranslateMessage(msg);
    ::TranslateMessage(msg);
    ::DispatchMessageW(msg);
    // The message has been delivered already; FALSE would have it dispatched a second time.
    return TRUE;
}

// The page takes the focus from the control as soon as it is seen, and then gets what was typed for it.
LRESULT CZynWebView2Ctrl::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Kept keys still go on to the base class, so OnKeyDown sees them too. On WM_KILLFOCUS, wParam
    // is the window that gets the focus: if it is inside the control, the page has taken over and
    // the keys follow. Otherwise the user went elsewhere and they are dropped.
    switch (message) {
    case WM_KEYDOWN:
    case WM_KEYUP:
    case WM_CHAR: KeepKey(message, wParam, lParam); break;
    case WM_KILLFOCUS:
        // Posted and not called, because the focus is still changing at this moment and PassKeysOn
        // asks for its new owner.
        if (::IsChild(m_hWnd, reinterpret_cast<HWND>(wParam)))
            PostMessage(PostedKeys); // before all keys that are still to come
        else
            m_arKeys.clear();
        break;
    case PostedKeys: PassKeysOn(); return 0;
    }
    return CWnd::WindowProc(message, wParam, lParam);
}

void CZynWebView2Ctrl::KeepKey(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Ctrl+C is a command and isn't kept, whereas Ctrl with Alt, which is what AltGr sends, types
    // a character and is.
    const BOOL isCommand = ::GetKeyState(VK_CONTROL) < 0 && ::GetKeyState(VK_MENU) >= 0; // both together type
    if (IsWaiting() && !isCommand)
        m_arKeys.push_back({.hwnd = m_hWnd, .message = message, .wParam = wParam, .lParam = lParam});
}

void CZynWebView2Ctrl::PassKeysOn()
{
    // If the focus has left the control by now, the keys are lost on purpose: they must not land
    // in another window.
    const HWND page = ::GetFocus();
    // The list is emptied before the first key is sent, so keys that arrive meanwhile go to a new
    // list and don't disturb this loop.
    for (const MSG& key : std::exchange(m_arKeys, {}))
        if (::IsChild(m_hWnd, page))
            ::SendMessageW(page, key.message, key.wParam, key.lParam);
}

LRESULT CZynWebView2Ctrl::OnSetControlVisualManagerMode(WPARAM wParam, LPARAM)
{
    m_bVisualManagerMode = BOOL(wParam);
    return 0;
}

LRESULT CZynWebView2Ctrl::OnChangeVisualManager(WPARAM, LPARAM)
{
    m_Message.ResetFonts();
    Invalidate();
    // Another size and back makes the browser paint all again.
    CRect bounds = GetBounds();
    // One pixel goes from each side, so 3 by 3 becomes 1 by 1; anything less would leave nothing.
    if (GetController() && bounds.Width() >= 3 && bounds.Height() >= 3) {
        CRect smaller = bounds;
        smaller.DeflateRect(1, 1);
        SetBounds(smaller);
        SetBounds(bounds);
    }
    return 0;
}

// --- What stands in the place of a page that can't be shown

void CZynWebView2Ctrl::ShowMessage(LPCTSTR caption, LPCTSTR body, LPCTSTR link)
{
    // The kept keys are dropped first, as the page they were typed for isn't coming. Caption, body
    // and link are stored even before the window exists; only the steps after the test need one.
    constexpr int Warning = 5;
    m_arKeys.clear();
    m_strCaption = caption;
    m_strBody = body;
    m_Message.m_strLink = link;
    m_Message.m_bThemeColors = TRUE;
    m_Message.m_nImage = Warning;
    if (!GetSafeHwnd())
        return;
    SetWindowText(m_strCaption + u". " + m_strBody); // as it is read out
    if (GetController()) {
        // Asked before hiding, since a hidden page no longer holds the focus. The control then
        // takes it, and Enter, Space or F5 can try again.
        const BOOL hadFocus = ::IsChild(m_hWnd, ::GetFocus());
        GetController()->put_IsVisible(FALSE);
        if (hadFocus)
            SetFocus();
    }
    Invalidate();
}

void CZynWebView2Ctrl::HideMessage()
{
    // Without a message nothing is touched, neither the page's visibility nor the focus.
    if (m_strCaption.IsEmpty())
        return;
    m_strCaption.Empty();
    SetWindowText(u"");
    if (GetController())
        GetController()->put_IsVisible(TRUE);
    // Comes after the page is visible again, because a hidden one can't take the focus. It moves
    // only if the control itself had it, so no other window loses it.
    if (::GetFocus() == m_hWnd && GetController())
        GetController()->MoveFocus(COREWEBVIEW2_MOVE_FOCUS_REASON_PROGRAMMATIC);
    Invalidate();
}

void CZynWebView2Ctrl::TryAgain()
{
    // With a page still there, a reload is enough. Otherwise a new browser is made, and
    // OnController opens the waiting address; the last one stands in only if none waits.
    if (GetPage()) {
        HideMessage();
        Check(GetPage()->Reload());
        return;
    }
    if (m_strPendingAddress.IsEmpty())
        m_strPendingAddress = m_strLastAddress;
    CreateWebView();
}

BOOL CZynWebView2Ctrl::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    if (!m_strCaption.IsEmpty() && window == this && m_Message.OnSetCursor())
        return TRUE;
    return CWnd::OnSetCursor(window, hitTest, message);
}

void CZynWebView2Ctrl::OnLButtonUp(UINT flags, CPoint point)
{
    // Only a click on the link tries again; the rest of the message doesn't react.
    if (!m_strCaption.IsEmpty() && m_Message.GetLinkRect().PtInRect(point))
        TryAgain();
    else
        CWnd::OnLButtonUp(flags, point);
}

void CZynWebView2Ctrl::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    if (!m_strCaption.IsEmpty() && (character == VK_RETURN || character == VK_SPACE || character == VK_F5))
        TryAgain();
    else
        CWnd::OnKeyDown(character, repCnt, flags);
}
