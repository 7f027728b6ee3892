/*
 * Implements the WebView2 loader's entry points and the COM objects behind them on top of the
 * host's web engine. An environment makes a view with its page and window, and a controller is
 * handed out once that page reports that it has opened. Calls from the program go down through the
 * view to the page or its window. What happens in the browser comes back as news, which the view
 * stores and turns into events for the registered handlers. News and postponed answers are both
 * delivered through one hidden message window, so the thread that made it has to run a message
 * loop.
 */
#include "platform/com/WebView2.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/base/Geometry.h"
#include "platform/com/Stream.h"
#include "platform/com/WebView2Events.h"
#include "platform/com/WebViewWindow.h"
#include "platform/host/WebEngine.h"
#include "platform/system/Errors.h"
#include "platform/system/Modules.h"
#include "platform/system/Settings.h"

namespace platform
{

namespace
{

constexpr HRESULT Closed = HRESULT_FROM_WIN32(5023); // the object is in no state for it

// --- The message loop's part: news of the browser, and answers that come later

std::deque<std::function<void()>>& Answers()
{
    // The queue has no lock. It is filled by Later and emptied by NewsProcedure.
    static std::deque<std::function<void()>> answers;
    return answers;
}

// Later and the engine's hook post the same message, so one WM_APP may serve several answers as
// well as waiting news. A message that then finds the queue empty only asks the host for news.
LRESULT CALLBACK NewsProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message != WM_APP)
        return DefWindowProcW(window, message, wParam, lParam);
    while (!Answers().empty()) {
        // The answer leaves the queue before it runs. It may call Later or run a message loop of
        // its own that comes back here, and an answer still at the front would then run twice.
        auto answer = std::move(Answers().front());
        Answers().pop_front();
        answer();
    }
    host::DeliverWebNews();
    return 0;
}

// Made when the first page is wanted, and kept.
HWND NewsWindow()
{
    // A message-only window gets its messages on the thread that created it. Whoever calls this
    // first therefore decides on which thread answers and news arrive.
    static const HWND window = [] {
        WNDCLASS description{};
        description.lpfnWndProc = NewsProcedure;
        description.lpszClassName = u"WebViewNews";
        RegisterClassW(&description);
        return CreateWindowExW(0, description.lpszClassName, u"", 0, 0, 0, 0, 0, HWND_MESSAGE, nullptr, nullptr,
                               nullptr);
    }();
    return window;
}

// Puts a call off until the message loop comes round, so that the caller has returned by then. The
// answer is queued before the message is posted, so the message finds it there.
void Later(std::function<void()> answer)
{
    Answers().push_back(std::move(answer));
    PostMessageW(NewsWindow(), WM_APP, 0, 0);
}

// Without one it is no address, and the browser would say nothing at all.
bool HasScheme(std::u16string_view address)
{
    // With no colon, find gives npos, the whole address is taken as the scheme, and the comparison
    // below refuses it. "page.html" fails that way and ":x" fails as empty, while "about:blank"
    // passes with "about". Only the form is checked, so "localhost:80" passes too, with
    // "localhost" as its scheme.
    std::u16string_view scheme = address.substr(0, address.find(u':'));
    return !scheme.empty() && scheme != address && std::ranges::all_of(scheme, [](char16_t unit) {
        // Setting bit 32 turns capital letters into small ones: 'A' is 0x41 and becomes 0x61. No
        // unit other than a letter lands in the range from 'a' to 'z' this way.
        return ((unit | 32) >= 'a' && (unit | 32) <= 'z') || (unit >= '0' && unit <= '9') || unit == '+' ||
               unit == '-' || unit == '.';
    });
}

// --- Who is told

template <class Handler>
class Handlers
{
public:
    // Registers a handler under a new token. The same handler added twice has two entries and is
    // told twice, until each token is removed.
    HRESULT Add(Handler* handler, EventRegistrationToken* token)
    {
        if (!handler || !token)
            return E_POINTER;
        // The counter is shared by all lists for the same handler type, so a token from one view
        // matches nothing in another. Counting starts at 1, which leaves a zeroed token without a
        // match.
        static std::int64_t last = 0;
        token->value = ++last;
        m_handlers.emplace_back(last, handler);
        return S_OK;
    }
    HRESULT Remove(EventRegistrationToken token)
    {
        // erase_if returns how many entries went. An unknown token, or one removed before, gives 0
        // and so E_INVALIDARG.
        return std::erase_if(m_handlers, [&](auto& each) { return each.first == token.value; }) ? S_OK : E_INVALIDARG;
    }
    template <class Sender, class Args>
    void Tell(Sender* sender, Args* args)
    {
        // Goes through a copy, because a handler may add or remove handlers, or drop the whole
        // list, while it is being told. The copy also keeps the handlers alive for the round. One
        // removed meanwhile is still called this time, and one added waits for the next event.
        for (const auto& [token, handler] : std::vector(m_handlers))
            handler->Invoke(sender, args);
    }
    bool IsEmpty() const { return m_handlers.empty(); }
    void Clear() { m_handlers.clear(); }

private:
    std::vector<std::pair<std::int64_t, ComPtr<Handler>>> m_handlers;
};

// --- The page

#define EVENT(name)                                                                                                    \
    HRESULT add_##name(ICoreWebView2##name##EventHandler* handler, EventRegistrationToken* token) override             \
    {                                                                                                                  \
        return m_on##name.Add(handler, token);                                                                         \
    }                                                                                                                  \
    HRESULT remove_##name(EventRegistrationToken token) override                                                       \
    {                                                                                                                  \
        return m_on##name.Remove(token);                                                                               \
    }                                                                                                                  \
    Handlers<ICoreWebView2##name##EventHandler> m_on##name;

// Joins a page of the engine to the window that shows it, and is the object programs know as
// ICoreWebView2. Others may hold references to it long after it is closed. Page calls therefore go
// through Do and window calls through WithWindow, which return Closed once there is nothing left
// to act on.
class View final : public ComObject<ICoreWebView2_2>
{
public:
    View(std::shared_ptr<host::WebEngine> engine, HWND parent)
        : m_engine(std::move(engine)), m_window(std::make_unique<WebViewWindow>(parent))
    {
    }

    // Set onOpened first if the outcome matters, since the news of it comes through the listener
    // handed over here.
    void Open() { TakePage(m_engine->OpenPage(Listener())); }
    void Close();
    WebViewWindow* Window() const { return m_window.get(); }
    template <class Action>
    HRESULT WithWindow(Action action)
    {
        // The view can still have its window object when the system window behind it is gone, so
        // both are tested.
        return m_window && m_window->Handle() ? action(*m_window) : Closed;
    }
    bool IsClosed() const { return !m_page; }

    // Whoever sets this may capture a counted reference to the view, which makes a cycle. OnNews
    // breaks it by emptying the field before the call, and Close by clearing it.
    std::function<void(bool isThere)> onOpened; // once

    HRESULT get_Settings(ICoreWebView2Settings** settings) override;
    HRESULT get_Source(LPWSTR* uri) override { return GiveText(uri, m_address); }
    HRESULT get_DocumentTitle(LPWSTR* title) override { return GiveText(title, m_title); }
    HRESULT Navigate(LPCWSTR uri) override
    {
        if (!uri || !HasScheme(uri))
            return E_INVALIDARG;
        return Do([&] { m_page->Navigate(uri); });
    }
    HRESULT Reload() override
    {
        return Do([&] { m_page->Reload(); });
    }
    HRESULT Stop() override
    {
        return Do([&] { m_page->Stop(); });
    }
    HRESULT GoBack() override
    {
        return Do([&] { m_page->Go(-1); });
    }
    HRESULT GoForward() override
    {
        return Do([&] { m_page->Go(1); });
    }
    HRESULT get_CanGoBack(BOOL* can) override { return Give(can, m_canGoBack); }
    HRESULT get_CanGoForward(BOOL* can) override { return Give(can, m_canGoForward); }
    HRESULT ExecuteScript(LPCWSTR script, ICoreWebView2ExecuteScriptCompletedHandler* handler) override;

    // Each of these lines makes a pair of methods and the list they share: SourceChanged gives
    // add_SourceChanged, remove_SourceChanged and m_onSourceChanged. OnNews and its helpers tell
    // the lists.
    EVENT(NavigationStarting)
    EVENT(NavigationCompleted)
    EVENT(DocumentTitleChanged)
    EVENT(ContentLoading)
    EVENT(SourceChanged)
    EVENT(HistoryChanged)
    EVENT(NewWindowRequested)
    EVENT(WindowCloseRequested)
    EVENT(WebMessageReceived)
    EVENT(ProcessFailed)
    EVENT(WebResourceResponseReceived)
    EVENT(DOMContentLoaded)

private:
    // Captures the view without counting a reference. The view owns the page, and a counted
    // reference held by the page would keep both alive for good.
    host::WebPage::Listener Listener()
    {
        return [this](const host::WebNews& news) { OnNews(news); };
    }
    template <class Action>
    HRESULT Do(Action action)
    {
        // S_OK means that the request was passed to the page, not that it succeeded. The outcome
        // of a navigation arrives later as news.
        return m_page ? (action(), S_OK) : Closed;
    }
    // The arguments live as long as somebody keeps them.
    template <class List, class Args>
    void Tell(List& list, Args* made)
    {
        // Pass only a freshly made object. Attach takes over the reference it was born with, and
        // that one is released on return, so the arguments then live on only if a handler took its
        // own.
        ComPtr<Args> args;
        args.Attach(made);
        list.Tell(this, made);
    }
    // Serves both the first page and one that another page asked to have opened, which then takes
    // the place of the page the view had.
    void TakePage(std::unique_ptr<host::WebPage> page)
    {
        m_page = std::move(page);
        if (m_window)
            m_window->SetPage(m_page.get());
    }
    void OnNews(const host::WebNews& news);
    void OnWindowRequested(const host::WebNews& news);
    void OnResponse(const host::WebNews& news);
    void Fail(COREWEBVIEW2_PROCESS_FAILED_KIND kind) { Tell(m_onProcessFailed, new ProcessFailedArgs(kind)); }

    std::shared_ptr<host::WebEngine> m_engine;
    std::unique_ptr<WebViewWindow> m_window;
    std::unique_ptr<host::WebPage> m_page; // null: closed
    // Copies of what the news last said, so the getters answer without asking the browser. Close
    // leaves them as they are, and a closed view still reports its last address and title.
    std::u16string m_address, m_title;
    bool m_canGoBack = false, m_canGoForward = false;
};

#undef EVENT

// Whose page it is; empty for those that have no site, as "about:blank". What follows there could be another's address.
std::u16string SiteOf(std::u16string_view address)
{
    // A blob address carries the address of the page that made it after the prefix, so the same
    // steps below find its site.
    if (address.starts_with(u"blob:"))
        address.remove_prefix(5);
    if (!address.starts_with(u"https://") && !address.starts_with(u"http://"))
        return {};
    std::u16string_view site = address.substr(address.find(u"://") + 3);
    // The path has to go before the '@' is looked for, or an '@' in the path would pass for the
    // end of a user name. From "me@host:81/a?b" this leaves "me@host:81", and the next step leaves
    // "host:81". Without an '@', rfind gives npos, adding 1 wraps to 0, and all of it is kept.
    site = site.substr(0, site.find_first_of(u"/?#"));
    return std::u16string(site.substr(site.rfind(u'@') + 1)); // a name before it could pose as another site
}

// A page for which nobody has a window gets one of its own, which lives until the user or the page closes it. It says
// whose page it is, or whose opened it.
void OpenOwnWindow(std::shared_ptr<host::WebEngine> engine, const host::WebNews& news, std::u16string site);

// Keeps nothing but the view: the values live in its window. All settings objects of one view
// therefore agree, and they return Closed once the view is closed.
class Settings final : public ComObject<ICoreWebView2Settings>
{
public:
    explicit Settings(View* view) : m_view(view) {}

    HRESULT get_IsStatusBarEnabled(BOOL* enabled) override
    {
        return m_view->WithWindow([&](WebViewWindow& window) { return Give(enabled, window.HasStatusBar()); });
    }
    HRESULT put_IsStatusBarEnabled(BOOL enabled) override
    {
        return m_view->WithWindow([&](WebViewWindow& window) { return window.SetStatusBar(enabled), S_OK; });
    }
    HRESULT get_AreDevToolsEnabled(BOOL* enabled) override
    {
        return m_view->WithWindow([&](WebViewWindow& window) { return Give(enabled, window.hasDeveloperTools); });
    }
    HRESULT put_AreDevToolsEnabled(BOOL enabled) override
    {
        return m_view->WithWindow([&](WebViewWindow& window) { return window.hasDeveloperTools = enabled, S_OK; });
    }

private:
    ComPtr<View> m_view;
};

HRESULT View::get_Settings(ICoreWebView2Settings** settings)
{
    // Makes a new object on each call and hands its first reference to the caller, who has to
    // release it.
    return settings ? (*settings = new Settings(this), S_OK) : E_POINTER;
}

// The window has only a bare pointer to the page and must forget it before the page is destroyed.
// Running this again does no harm, which matters because a controller closes the view on Close and
// once more when it is destroyed.
void View::Close()
{
    if (m_window)
        m_window->SetPage(nullptr);
    m_page.reset();
    m_window.reset();
    onOpened = nullptr;
}

HRESULT View::ExecuteScript(LPCWSTR script, ICoreWebView2ExecuteScriptCompletedHandler* handler)
{
    if (!script)
        return E_INVALIDARG;
    std::function<void(std::u16string)> answer;
    // The handler is kept by a counted reference until the result arrives. Without a handler the
    // page gets an empty function and the script still runs.
    if (handler)
        answer = [handler = ComPtr(handler)](const std::u16string& json) { handler->Invoke(S_OK, json.c_str()); };
    return Do([&] { m_page->Evaluate(script, answer); });
}

// Receives everything the page reports. Stored values are updated before the handlers are told, so
// a handler that calls get_Source or get_CanGoBack sees the new state.
void View::OnNews(const host::WebNews& news)
{
    using enum host::WebNewsType;
    ComPtr<View> keep(this); // whoever is told may close it
    switch (news.type) {
    case Opened:
        // Emptied before the call, so that it runs once even if it leads back here or closes the
        // view.
        if (auto opened = std::exchange(onOpened, nullptr))
            opened(true);
        return;
    case NavigationStarting: {
        ComPtr<NavigationStartingArgs> args;
        // Does not use the Tell helper, because the arguments are read again after the handlers
        // have had their say on cancelling.
        args.Attach(new NavigationStartingArgs(news));
        m_onNavigationStarting.Tell(this, args.p);
        // A handler may have closed the view while it was told, and then there is no page left to
        // answer.
        if (m_page)
            m_page->AnswerNavigation(news.navigation, !args->isCancelled);
        return;
    }
    case SourceChanged: m_address = news.address; return Tell(m_onSourceChanged, new SourceChangedArgs(news));
    case ContentLoading: return Tell(m_onContentLoading, new ContentLoadingArgs(news));
    case HistoryChanged:
        m_canGoBack = news.canGoBack;
        m_canGoForward = news.canGoForward;
        if (m_window)
            m_window->OnNews(news);
        // The event has no arguments, but the template needs a pointer type to work with, and a
        // bare nullptr would give it none.
        return m_onHistoryChanged.Tell(this, static_cast<IUnknown*>(nullptr));
    case DomContentLoaded: return Tell(m_onDOMContentLoaded, new DomContentLoadedArgs(news));
    case NavigationCompleted:
        if (m_window)
            m_window->OnNews(news);
        return Tell(m_onNavigationCompleted, new NavigationCompletedArgs(news));
    case TitleChanged:
        m_title = news.text;
        if (m_window)
            SetWindowTextW(m_window->Handle(), m_title.c_str()); // as it is read out
        return m_onDocumentTitleChanged.Tell(this, static_cast<IUnknown*>(nullptr));
    case WindowRequested: return OnWindowRequested(news);
    case CloseRequested: return m_onWindowCloseRequested.Tell(this, static_cast<IUnknown*>(nullptr));
    case Message: return Tell(m_onWebMessageReceived, new WebMessageReceivedArgs(news));
    case Response: return OnResponse(news);
    case Hung: return Fail(COREWEBVIEW2_PROCESS_FAILED_KIND_RENDER_PROCESS_UNRESPONSIVE);
    case Answered: return Fail(COREWEBVIEW2_PROCESS_FAILED_KIND_RENDER_PROCESS_RESPONSIVE);
    case Crashed: return Fail(COREWEBVIEW2_PROCESS_FAILED_KIND_RENDER_PROCESS_EXITED);
    case Gone:
        // If the browser goes before the page has opened, whoever waits for the page is told so
        // and no event is raised.
        if (auto opened = std::exchange(onOpened, nullptr))
            return opened(false);
        // Closed first, so that handlers of the failure already find the view closed. The event
        // lists survive Close, so they can still be told.
        Close();
        return Fail(COREWEBVIEW2_PROCESS_FAILED_KIND_BROWSER_PROCESS_EXITED);
    default:
        if (m_window)
            m_window->OnNews(news);
    }
}

void View::OnWindowRequested(const host::WebNews& news)
{
    // Everything needed is copied in, since the arguments that hold this function may outlive both
    // the news and the view. The site is taken now, because the opener may have moved on before
    // the decision falls.
    auto decide = [engine = m_engine, news, site = SiteOf(m_address)](ICoreWebView2* window, bool isHandled) {
        // An open view of our own takes over the new page. A closed view, another kind of object,
        // or a request marked as handled without a window means refusal. With neither a window nor
        // that mark, the page gets a window of its own.
        if (auto* view = dynamic_cast<View*>(window); view && !view->IsClosed())
            view->TakePage(engine->AcceptWindow(news.window, view->Listener()));
        else if (isHandled || window)
            engine->RefuseWindow(news.window);
        else
            OpenOwnWindow(engine, news, site);
    };
    Tell(m_onNewWindowRequested, new NewWindowRequestedArgs(news, decide));
}

void View::OnResponse(const host::WebNews& news)
{
    // Spares building arguments for each response when nobody listens.
    if (m_onWebResourceResponseReceived.IsEmpty())
        return;
    // Holds the view itself and not its page, because the content may be asked for after the view
    // was closed. The page is looked up at that moment.
    auto content = [view = ComPtr(this),
                    request = news.request](ICoreWebView2WebResourceResponseViewGetContentCompletedHandler* handler) {
        auto answer = [handler = ComPtr(handler)](bool isThere, const std::vector<std::uint8_t>& bytes) {
            ComPtr<IStream> stream;
            // SHCreateMemStream copies the bytes, so the stream may outlive the vector. When there
            // is no content, the handler gets E_FAIL and a null stream.
            if (isThere)
                stream.Attach(SHCreateMemStream(bytes.data(), UINT(bytes.size())));
            handler->Invoke(isThere ? S_OK : E_FAIL, stream);
        };
        if (view->m_page)
            view->m_page->GetContent(request, answer);
    };
    Tell(m_onWebResourceResponseReceived, new ResponseReceivedArgs(news, content));
}

// --- The controller

class Controller final : public ComObject<ICoreWebView2Controller>
{
public:
    // The view must still have its window here; the environment checks that before it makes a
    // controller.
    explicit Controller(ComPtr<View> view) : m_view(std::move(view))
    {
        // The window's callback holds the controller uncounted, which works because the destructor
        // closes the view and its window with it. During the call a counted reference keeps the
        // controller alive, as a handler may release the last one.
        m_view->Window()->onZoom = [this] {
            ComPtr<Controller> keep(this);
            m_onZoomFactorChanged.Tell(this, static_cast<IUnknown*>(nullptr));
        };
    }
    // Releasing the last reference to the controller closes the page, even if the program still
    // holds the view.
    ~Controller() override { Close(); }

    HRESULT get_CoreWebView2(ICoreWebView2** view) override { return ComPtr<ICoreWebView2>(m_view).CopyTo(view); }
    HRESULT get_IsVisible(BOOL* visible) override
    {
        return m_view->WithWindow([&](WebViewWindow& window) { return Give(visible, window.IsVisible()); });
    }
    HRESULT put_IsVisible(BOOL visible) override
    {
        return m_view->WithWindow([&](WebViewWindow& window) { return window.SetVisible(visible), S_OK; });
    }
    HRESULT get_Bounds(RECT* bounds) override
    {
        return m_view->WithWindow([&](WebViewWindow& window) { return Give(bounds, window.Bounds()); });
    }
    HRESULT put_Bounds(RECT bounds) override
    {
        return m_view->WithWindow([&](WebViewWindow& window) { return window.SetBounds(bounds), S_OK; });
    }
    HRESULT get_ZoomFactor(double* factor) override
    {
        return m_view->WithWindow([&](WebViewWindow& window) { return Give(factor, window.Zoom()); });
    }
    HRESULT put_ZoomFactor(double factor) override
    {
        // Written this way round so that NaN is refused along with zero and negative numbers,
        // since comparisons with NaN are false.
        if (!(factor > 0))
            return E_INVALIDARG;
        return m_view->WithWindow([&](WebViewWindow& window) { return window.SetZoom(factor), S_OK; });
    }
    HRESULT add_ZoomFactorChanged(ICoreWebView2ZoomFactorChangedEventHandler* handler,
                                  EventRegistrationToken* token) override
    {
        return m_onZoomFactorChanged.Add(handler, token);
    }
    HRESULT remove_ZoomFactorChanged(EventRegistrationToken token) override
    {
        return m_onZoomFactorChanged.Remove(token);
    }
    HRESULT MoveFocus(COREWEBVIEW2_MOVE_FOCUS_REASON) override
    {
        return m_view->WithWindow([&](WebViewWindow& window) {
            // Reads the window's own visible bit, which does not depend on whether its parents are
            // shown.
            if (GetWindowLongW(window.Handle(), GWL_STYLE) & WS_VISIBLE)
                SetFocus(window.Handle()); // else it takes the focus when there is something to see
            return S_OK;
        });
    }
    HRESULT get_ParentWindow(HWND* window) override
    {
        return m_view->WithWindow([&](WebViewWindow& own) { return Give(window, GetParent(own.Handle())); });
    }
    HRESULT put_ParentWindow(HWND window) override
    {
        return m_view->WithWindow([&](WebViewWindow& own) {
            if (GetParent(own.Handle()) != window)
                SetParent(own.Handle(), window);
            return S_OK;
        });
    }
    HRESULT NotifyParentWindowPositionChanged() override
    {
        return m_view->WithWindow([&](WebViewWindow& window) { return window.Moved(), S_OK; });
    }
    HRESULT Close() override
    {
        // Cleared first, so that nobody is told of a zoom change while the window is being taken
        // down.
        m_onZoomFactorChanged.Clear();
        m_view->Close();
        return S_OK;
    }

private:
    ComPtr<View> m_view;
    Handlers<ICoreWebView2ZoomFactorChangedEventHandler> m_onZoomFactorChanged;
};

// --- Windows that pages open for themselves

class OwnWindow
{
public:
    // Builds the frame, then the page's window inside it, then accepts the page the browser is
    // waiting to place. The object belongs to its frame: Procedure finds it through the window's
    // user data and has it deleted once the frame is destroyed.
    OwnWindow(std::shared_ptr<host::WebEngine> engine, const host::WebNews& wish, std::u16string site)
        : m_site(std::move(site))
    {
        const host::WebWindowFeatures& features = wish.features;
        static const ATOM windowClass = [] {
            WNDCLASS description{};
            description.lpfnWndProc = Procedure;
            description.lpszClassName = u"WebViewFrame";
            return RegisterClassW(&description);
        }();
        // A page may ask for any place; it gets one on the screen.
        constexpr int Least = 100;
        MONITORINFO monitor{.cbSize = sizeof monitor};
        GetMonitorInfoW(MonitorFromWindow(nullptr, MONITOR_DEFAULTTOPRIMARY), &monitor);
        const RECT& room = monitor.rcWork;
        // With a work area 1920 wide that starts at 0, a wish for 5000 becomes 1920 and one for 20
        // becomes 100. A left edge of 3000 becomes 1820, which keeps 100 pixels on the screen.
        // These are sizes of the content, and the frame is added afterwards.
        RECT rect{0, 0, std::clamp<int>(features.width, Least, room.right - room.left),
                  std::clamp<int>(features.height, Least, room.bottom - room.top)};
        AdjustWindowRectEx(&rect, WS_OVERLAPPEDWINDOW, FALSE, 0);
        // Passes the object along for WM_NCCREATE. Messages sent during this call arrive while
        // m_page is still null, which is why Procedure tests it. Where CW_USEDEFAULT stands for
        // the left edge or the width, Windows chooses the top or the height as well.
        HWND window = CreateWindowExW(
            0, MAKEINTRESOURCEW(windowClass), m_site.c_str(), WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN,
            features.hasPosition ? std::clamp<int>(features.left, room.left, room.right - Least) : CW_USEDEFAULT,
            std::clamp<int>(features.top, room.top, room.bottom - Least),
            features.hasSize ? rect.right - rect.left : CW_USEDEFAULT, rect.bottom - rect.top, nullptr, nullptr,
            nullptr, this);
        m_page = std::make_unique<WebViewWindow>(window);
        // The listener keeps a share of the engine, which OnNews needs for refusing further
        // windows.
        m_content = engine->AcceptWindow(
            wish.window, [this, window, engine](const host::WebNews& news) { OnNews(window, *engine, news); });
        m_page->SetPage(m_content.get());
        // Shown last, because Procedure passes size and focus on only when the page's window
        // exists.
        ShowWindow(window, SW_SHOW);
    }

private:
    static LRESULT CALLBACK Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
    {
        // Some messages come before WM_NCCREATE and find no object yet; they go to the default
        // procedure.
        if (message == WM_NCCREATE)
            SetWindowLongPtrW(window, GWLP_USERDATA, LONG_PTR(reinterpret_cast<CREATESTRUCT*>(lParam)->lpCreateParams));
        auto* self = reinterpret_cast<OwnWindow*>(GetWindowLongPtrW(window, GWLP_USERDATA));
        if (self && self->m_page && message == WM_SIZE)
            self->m_page->SetBounds({0, 0, LOWORD(lParam), HIWORD(lParam)});
        if (self && self->m_page && message == WM_SETFOCUS && self->m_page->Handle())
            SetFocus(self->m_page->Handle());
        if (self && self->m_page && message == WM_MOVE)
            self->m_page->Moved();
        if (message == WM_NCDESTROY) {
            SetWindowLongPtrW(window, GWLP_USERDATA, 0);
            // WM_NCDESTROY is the last message the window gets, but a call further up the stack
            // may still be using the object. Deletion therefore waits for the message loop.
            Later([self] { delete self; });
        }
        return DefWindowProcW(window, message, wParam, lParam);
    }
    void OnNews(HWND window, host::WebEngine& engine, const host::WebNews& news)
    {
        using enum host::WebNewsType;
        switch (news.type) {
        case NavigationStarting: return m_content->AnswerNavigation(news.navigation, true);
        case SourceChanged:
            // An address without a site leaves the former one in the title. A window opened by a
            // page of "host" that shows "about:blank" is still labelled "host".
            if (std::u16string site = SiteOf(news.address); !site.empty())
                m_site = site;
            return ShowTitle(window);
        case TitleChanged: m_title = news.text; return ShowTitle(window);
        // A page in such a window cannot open further ones.
        case WindowRequested: return engine.RefuseWindow(news.window);
        case Crashed:
        case Gone:
        // Posted rather than sent, so the window is not destroyed while its page is still
        // delivering this news. A crash ends the window in the same way as the page's own wish to
        // close.
        case CloseRequested: PostMessageW(window, WM_CLOSE, 0, 0); return;
        default: m_page->OnNews(news);
        }
    }

    // The title is the page's own, which could be that of the program.
    void ShowTitle(HWND window)
    {
        // Site "host" and title "Cart" give "host - Cart". If either is empty the dash is left
        // out.
        const std::u16string between = m_site.empty() || m_title.empty() ? u"" : u" - ";
        SetWindowTextW(window, (m_site + between + m_title).c_str());
    }

    std::u16string m_site, m_title;
    // Here m_content is the page and m_page the window showing it. Members are destroyed in
    // reverse order, so the window goes first, while the page it points to still exists.
    std::unique_ptr<host::WebPage> m_content;
    std::unique_ptr<WebViewWindow> m_page;
};

void OpenOwnWindow(std::shared_ptr<host::WebEngine> engine, const host::WebNews& news, std::u16string site)
{
    new OwnWindow(std::move(engine), news, std::move(site)); // it goes with its window
}

// --- The environment

class Environment final : public ComObject<ICoreWebView2Environment>
{
public:
    Environment(std::shared_ptr<host::WebEngine> engine, std::u16string version)
        : m_engine(std::move(engine)), m_version(std::move(version))
    {
    }

    // Returns before there is a controller. The handler gets it later, when the news says whether
    // the page has opened.
    HRESULT CreateCoreWebView2Controller(HWND parentWindow,
                                         ICoreWebView2CreateCoreWebView2ControllerCompletedHandler* handler) override
    {
        if (!handler || !IsWindow(parentWindow))
            return !handler ? E_POINTER : E_INVALIDARG;
        ComPtr<View> view;
        // Attach takes over the first reference. After this method returns, the view is kept alive
        // by the reference inside its own onOpened.
        view.Attach(new View(m_engine, parentWindow));
        // The view waits for its page and goes with whoever takes it, or with this answer.
        view->onOpened = [view, handler = ComPtr(handler)](bool isThere) {
            // The window may have been destroyed while the page was opening. Then the view is
            // closed, and the handler gets E_ABORT with no controller.
            bool isWanted = isThere && view->Window()->Handle();
            ComPtr<Controller> controller;
            if (isWanted)
                controller.Attach(new Controller(view));
            else
                view->Close();
            // The handler has to take its own reference to the controller. Otherwise the last one
            // goes at the end of this function, and the destructor closes the view.
            handler->Invoke(isWanted ? S_OK : E_ABORT, controller);
        };
        view->Open();
        return S_OK;
    }
    HRESULT get_BrowserVersionString(LPWSTR* version) override { return GiveText(version, m_version); }

private:
    std::shared_ptr<host::WebEngine> m_engine;
    std::u16string m_version;
};

// Reads one text option and frees the string the getter allocated. Missing options, a failing
// getter and a null result all give an empty text, and CoTaskMemFree accepts the null that is left
// in those cases.
std::u16string Take(HRESULT (ICoreWebView2EnvironmentOptions::*getter)(LPWSTR*), ICoreWebView2EnvironmentOptions* from)
{
    LPWSTR text = nullptr;
    std::u16string copy = from && SUCCEEDED((from->*getter)(&text)) && text ? text : u"";
    CoTaskMemFree(text);
    return copy;
}

const ModuleFunctions
    functions(u"WebView2Loader.dll",
              {{"CreateCoreWebView2EnvironmentWithOptions", &CreateCoreWebView2EnvironmentWithOptions},
               {"GetAvailableCoreWebView2BrowserVersionString", &GetAvailableCoreWebView2BrowserVersionString}});

}

}

// Failures are returned directly and the handler is not called for them. On success it is called
// later, from the message loop.
HRESULT CreateCoreWebView2EnvironmentWithOptions(LPCWSTR browserFolder, LPCWSTR userDataFolder,
                                                 ICoreWebView2EnvironmentOptions* options,
                                                 ICoreWebView2CreateCoreWebView2EnvironmentCompletedHandler* handler)
{
    using namespace platform;
    if (!handler)
        return E_POINTER;
    std::u16string folder = browserFolder ? browserFolder : u"";
    // The hook is set before the engine starts, so that early news finds it. The window is made
    // here and only its handle is captured: whichever thread calls the hook, the news is delivered
    // on the thread that made the window.
    host::SetWebNewsHook([window = NewsWindow()] { PostMessageW(window, WM_APP, 0, 0); });
    auto engine = host::StartWebEngine(
        {.browserFolder = folder,
         .userDataFolder = userDataFolder ? userDataFolder : u"",
         .language = Take(&ICoreWebView2EnvironmentOptions::get_Language, options),
         .arguments = Take(&ICoreWebView2EnvironmentOptions::get_AdditionalBrowserArguments, options)});
    // Tells a browser that is not there from one that was found but did not start.
    if (!engine)
        return host::FindBrowser(folder).empty() ? HRESULT_FROM_WIN32(ERROR_FILE_NOT_FOUND) : E_FAIL;
    ComPtr<ICoreWebView2Environment> environment;
    environment.Attach(new Environment(engine, host::BrowserVersion(folder)));
    // Both the environment and the handler are held by the queued answer until it has run.
    Later([environment, handler = ComPtr(handler)] { handler->Invoke(S_OK, environment); });
    return S_OK;
}

HRESULT GetAvailableCoreWebView2BrowserVersionString(LPCWSTR browserFolder, LPWSTR* version)
{
    using namespace platform;
    std::u16string folder = browserFolder ? browserFolder : u"";
    if (!version)
        return E_POINTER;
    *version = nullptr;
    // The version is already null at this point, so a caller that gets this error has nothing to
    // free.
    if (host::FindBrowser(folder).empty())
        return HRESULT_FROM_WIN32(ERROR_FILE_NOT_FOUND);
    return GiveText(version, host::BrowserVersion(folder));
}
