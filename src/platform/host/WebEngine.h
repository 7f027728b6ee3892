#pragma once
// Web pages, drawn by a browser that runs as a process of its own: nothing of it is linked or loaded, and when it dies,
// it only says so. It is started with the first page and ends some time after the last one.
//
// What the browser tells waits until DeliverWebNews() is called. The functions given to the hook and the engine's are
// called from there only, so that they may run loops, and open and close pages.

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/host/Host.h"

namespace platform::host
{

enum class WebNewsType {
    Opened,             // the page is there
    Picture,            // `rect` of it was drawn again
    NavigationStarting, // waits for AnswerNavigation
    SourceChanged,      // another address: newDocument, or another place in the same one
    ContentLoading,     // errorPage: the browser's own, that says why there is none
    HistoryChanged,
    DomContentLoaded,
    Painted,             // for the first time: until then there is an empty page
    NavigationCompleted, // status, and error where it failed
    TitleChanged,
    WindowRequested, // waits for WebEngine::AcceptWindow or RefuseWindow
    CloseRequested,  // by the page's script
    Message,         // that its script posted, as JSON in `text`
    Response,        // any resource; `request` gets its content
    MenuRequested,   // a right click that the page left to us, at `rect`; inField, hasSelection
    LinkHovered,     // `address` is under the mouse; empty: none any more
    FilesRequested,  // `multiple`: several may be chosen; waits for AnswerFiles
    FileOffered,     // to be saved, by the name in `text`; `request` waits for AnswerOffer
    FileLost,        // it was to be saved, and didn't arrive whole
    Cursor,          // `cursor` is the IDC_ number, 0: CursorPicture
    Caret,           // where text is typed; an empty rectangle: nowhere
    PopupOpened,     // a list, say, at `rect` of the page
    PopupPicture,
    PopupClosed,
    Hung,     // no answer for a long time
    Answered, // it goes on
    Crashed,  // the page's own process is gone; Reload starts it again
    Gone,     // the page is, perhaps with the whole browser
};

struct WebWindowFeatures {
    bool hasPosition = false, hasSize = false;
    int left = 0, top = 0, width = 0, height = 0;
    bool menuBar = true, statusBar = true, toolBar = true, scrollBars = true;
};

struct WebNews {
    WebNewsType type{};
    std::uint64_t navigation = 0;
    std::u16string address;
    std::u16string text;
    std::string error; // the browser's name for it, as "net::ERR_NAME_NOT_RESOLVED"
    std::string request;
    std::string method;
    int status = 0; // of HTTP; 0: none
    int popup = 0;
    int cursor = 0;
    std::uint64_t window = 0; // that a page wants to open
    RECT rect{};
    WebWindowFeatures features;
    bool userInitiated = false;
    bool redirected = false;
    bool newDocument = false;
    bool errorPage = false;
    bool multiple = false;
    bool inField = false, hasSelection = false;
    bool canGoBack = false, canGoForward = false;
};

class WebPage
{
public:
    using Listener = std::function<void(const WebNews& news)>;

    virtual ~WebPage() = default; // closes it

    virtual void Navigate(std::u16string_view address) = 0;
    virtual void AnswerNavigation(std::uint64_t navigation, bool go) = 0;
    virtual void Reload() = 0;
    virtual void Stop() = 0;
    virtual void Go(int steps) = 0; // through its history; negative: back
    virtual void Evaluate(std::u16string_view script, std::function<void(std::u16string json)> answer) = 0;
    // The content of a resource that was told with Response; empty with false when there is none.
    virtual void GetContent(const std::string& request,
                            std::function<void(bool there, std::vector<std::uint8_t> content)> answer) = 0;
    virtual void AnswerFiles(const std::vector<std::u16string>& paths) = 0;
    virtual void AnswerOffer(const std::string& request, const std::u16string& path) = 0; // empty: not wanted

    virtual void OpenDeveloperTools() = 0;

    // In pixels; `scale` is that of the screen times that of the page, `room` the screen's part around it for popups.
    virtual void SetSize(SIZE size, double scale, const RECT& room) = 0;
    virtual void SetVisible(bool visible) = 0; // what nobody sees isn't drawn
    virtual void SetFocus(bool focus) = 0;
    // Mouse, wheel, keys and text; positions from the picture's corner, popup 0 being the page itself.
    virtual void SendInput(const Event& event, int popup = 0) = 0;
    virtual void ClosePopups() = 0;

    virtual Pixels Picture(int popup = 0) = 0; // good until the next news
    virtual Pixels CursorPicture(POINT& hotSpot) = 0;
};

struct WebEngineOptions {
    std::u16string browserFolder;  // empty: that of the system
    std::u16string userDataFolder; // empty: one that is thrown away
    std::u16string language;
    std::u16string arguments; // parted by blanks
};

class WebEngine
{
public:
    virtual ~WebEngine() = default;

    virtual std::unique_ptr<WebPage> OpenPage(WebPage::Listener listener) = 0;
    virtual std::unique_ptr<WebPage> AcceptWindow(std::uint64_t window, WebPage::Listener listener) = 0;
    virtual void RefuseWindow(std::uint64_t window) = 0;
};

// The browser's program, empty where none is installed, and its version, empty where nobody knows it.
std::u16string FindBrowser(std::u16string_view folder);
std::u16string BrowserVersion(std::u16string_view folder);

// Starts the browser, or takes the one that runs with the same user data. Null: it can't be started.
std::shared_ptr<WebEngine> StartWebEngine(const WebEngineOptions& options);
// Another engine in its place: tests script one. Null brings the real one back.
void SetWebEngineHook(std::function<std::shared_ptr<WebEngine>(const WebEngineOptions& options)> hook);

// Called from another thread when there are news; DeliverWebNews is due then.
void SetWebNewsHook(std::function<void()> hook);
void DeliverWebNews();

}
