/*
 * Drives one web page over the browser's DevTools protocol: commands leave through Send in the
 * page's session, the protocol's events come in through OnEvent, and what they mean is told to one
 * listener as WebNews. Attach has to come first, for Send drops what it gets without a session;
 * Begin then switches the events on and tells Opened. One Navigation record lives at a time, from
 * StartNavigation through AnswerNavigation and OnNavigated to CompleteNavigation. Mouse input goes
 * to the screen, while keys pass through a queue until the page or a question of the browser can
 * take them. Answers arrive later, so callbacks that touch the page hold it by shared_from_this.
 */
#include "platform/host/WebBrowserPage.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QUrl>
#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/base/Geometry.h"
#include "platform/base/String.h"
#include "platform/host/Desktop.h"
#include "platform/host/WebKeys.h"
#include "platform/user/Messages.h"

namespace platform::host
{

namespace
{

using namespace std::chrono_literals;
using namespace Qt::StringLiterals;

// How long the question of AskForLife may stay unanswered before CheckAnswer calls the page hung.
constexpr auto HungAfter = 6s;

// The length goes along because a view need not end in a zero, which fromUtf16 would otherwise
// look for.
QString ToText(std::u16string_view text)
{
    return QString::fromUtf16(text.data(), qsizetype(text.size()));
}

// A QJsonDocument takes an array or an object at its top, not a bare value. So the value is
// wrapped in an array and the two brackets are cut off again: the number 5 becomes [5] and then 5,
// and a string keeps its quotes.
QByteArray ToJson(const QJsonValue& value)
{
    QByteArray list = QJsonDocument(QJsonArray{value}).toJson(QJsonDocument::Compact);
    return list.mid(1, list.size() - 2);
}

// What pages find beside the browser's own: a way to post messages, and closing that asks us. Windows always open
// apart: a tab could not leave its window and keep the page that opened it. The name by which the script reaches us is
// gone when the page's own scripts begin.
const QLatin1StringView PageScript(R"((() => {
    const tell = window.panoplyTell;
    delete window.panoplyTell;
    if (!tell)
        return;
    const open = window.open, json = JSON.stringify;
    window.open = (address, name, features) => {
        const wanted = String(features ?? '');
        tell(wanted.replace(/noopener|noreferrer|[\s,]/g, '') ? 'p' : 'w');
        return open.call(window, address, name, wanted + ',popup');
    };
    if (window !== window.top)
        return;
    window.chrome = window.chrome || {};
    window.chrome.webview = { postMessage: message => tell('m' + (json(message) ?? 'null')) };
    window.close = () => tell('c');
})())");

// In a world of its own, which pages can't reach: a right click that the page has no menu for, and the link under the
// mouse. Only what the user does counts: pages can make up events.
const QLatin1StringView WatchScript(R"((() => {
    const tell = message => panoplyWatch(JSON.stringify(message));
    const around = (event, what) => event.target instanceof Element ? event.target.closest(what) : null;
    let last = '';
    const hover = link => link !== last && tell({ link: last = link });
    addEventListener('contextmenu', event => {
        if (!event.isTrusted || event.defaultPrevented)
            return;
        event.preventDefault();
        const field = around(event, 'input, textarea, [contenteditable]');
        const selected = String(getSelection()) !== '' ||
            !!field && field.selectionStart !== undefined && field.selectionStart !== field.selectionEnd;
        let x = event.clientX, y = event.clientY;
        for (let at = window, frame; (frame = at.frameElement); at = at.parent) {
            const place = frame.getBoundingClientRect();
            x += place.left + frame.clientLeft;
            y += place.top + frame.clientTop;
        }
        tell({ x, y, field: !!field, selected });
    });
    addEventListener('mouseover',
        event => event.isTrusted && hover(around(event, 'a[href], area[href]')?.href ?? ''));
    document.addEventListener('mouseleave', event => event.isTrusted && hover(''));
})())");

// Keys by which the browser does something that only a whole browser should: other windows, its settings, full screen.
bool IsBrowserCommand(const Event& event)
{
    // The codes from F1 to F24 follow one another, so a range is enough.
    bool isFunction = event.virtualKey >= VK_F1 && event.virtualKey <= VK_F24;
    bool isErasing = event.virtualKey == VK_DELETE && event.held & HeldShift;
    // With Control or Alt, a key that NameOfVirtualKey has no name for counts as a command, and a
    // named one stays with the page. Delete is the exception: with Shift and Control it is a
    // command whatever its name, but with Shift alone it is not.
    return isFunction || (event.held & (HeldControl | HeldAlt) && (!NameOfVirtualKey(event.virtualKey) || isErasing));
}

// What a key with Control does in fields, and to the selection; null: nothing.
const char* CommandOfKey(const Event& event)
{
    struct Command {
        int key, held;
        const char* name;
    };
    // What is held has to match exactly, not just contain the wanted keys: Control+Shift+V finds
    // pasteAndMatchStyle and not paste, and Control+Alt+V finds nothing. The letters are the
    // virtual key codes themselves, which equal the capitals.
    static constexpr Command commands[] = {{'A', HeldControl, "selectAll"},
                                           {'C', HeldControl, "copy"},
                                           {'X', HeldControl, "cut"},
                                           {'V', HeldControl, "paste"},
                                           {'V', HeldControl | HeldShift, "pasteAndMatchStyle"},
                                           {'Z', HeldControl, "undo"},
                                           {'Z', HeldControl | HeldShift, "redo"},
                                           {'Y', HeldControl, "redo"},
                                           {'B', HeldControl, "toggleBold"},
                                           {'I', HeldControl, "toggleItalic"},
                                           {'U', HeldControl, "toggleUnderline"}};
    auto found = std::ranges::find_if(commands, [&](const Command& command) {
        return command.key == event.virtualKey && command.held == event.held;
    });
    return found == std::end(commands) ? nullptr : found->name;
}

}

// Without a session the command is dropped and its answer is never called, so nobody may count on
// the answer before Attach.
void WebBrowserPage::Send(const char* method, const QJsonObject& parameters, WebBrowser::Answer answer)
{
    if (!m_session.isEmpty())
        m_browser.Send(m_session, method, parameters, std::move(answer));
}

// Whoever listens may close the page in the call.
void WebBrowserPage::Tell(const WebNews& news)
{
    // The copy keeps the called function alive even if the call replaces or clears m_listener.
    if (auto listener = m_listener)
        listener(news);
}

// The target's id is also the id of its main frame: OnEvent and OnPaused compare frame ids with it
// to tell the page from the frames within.
void WebBrowserPage::Attach(const QString& target, const QString& session)
{
    m_target = target;
    m_session = session;
}

void WebBrowserPage::Begin()
{
    // A page that waits for its debugger runs nothing until runIfWaitingForDebugger below. The
    // events, bindings and scripts are therefore asked for before that, or the first document
    // could start without them.
    Send("Page.enable");
    Send("Page.setLifecycleEventsEnabled", {{"enabled"_L1, true}});
    Send("Runtime.enable");
    Send("Network.enable");
    // Each document is held until it is answered by continueRequest or failRequest: OnPaused does
    // so at once for inner frames, AnswerNavigation for the page itself. Other kinds of requests
    // match no pattern and aren't held.
    Send("Fetch.enable", {{"patterns"_L1, QJsonArray{QJsonObject{{"resourceType"_L1, "Document"_L1}}}},
                          {"handleAuthRequests"_L1, true}});
    // In place of showing its own dialog the browser then sends Page.fileChooserOpened, and
    // AnswerFiles fills the field.
    Send("Page.setInterceptFileChooserDialog", {{"enabled"_L1, true}});
    // PageScript gives up at once if it doesn't find this binding, so it has to exist by the time
    // the script runs.
    Send("Runtime.addBinding", {{"name"_L1, "panoplyTell"_L1}});
    // Naming the context keeps this binding within the world that WatchScript runs in; the page's
    // own scripts don't see it.
    Send("Runtime.addBinding", {{"name"_L1, "panoplyWatch"_L1}, {"executionContextName"_L1, "panoply"_L1}});
    Send("Page.addScriptToEvaluateOnNewDocument", {{"source"_L1, PageScript}});
    Send("Page.addScriptToEvaluateOnNewDocument", {{"source"_L1, WatchScript}, {"worldName"_L1, "panoply"_L1}});
    Send("Runtime.runIfWaitingForDebugger"); // it answers only now
    // Before the page has answered a script, the events of a navigation get lost.
    Send("Runtime.evaluate", {{"expression"_L1, "1"_L1}}, [page = shared_from_this()](const QJsonObject&) {
        // A size may have been set before there was a session, when FitWidth's command was
        // dropped, so it is sent again. A width of zero means that no size is known yet, and would
        // pass for a narrow one.
        if (page->m_size.cx)
            page->FitWidth();
        page->Tell(WebNewsType::Opened);
        if (!page->m_firstAddress.empty())
            page->Navigate(std::exchange(page->m_firstAddress, {}));
    });
}

// Size, visibility and focus may have been set while there was no window and were only remembered
// then; here the window catches up. Focus is passed on only if the page has it.
void WebBrowserPage::SetWindow(int window)
{
    m_window = window;
    if (m_size.cx)
        m_browser.Screen().SetSize(window, m_size, m_scale, m_room);
    m_browser.Screen().SetVisible(window, m_isVisible);
    if (m_hasFocus)
        m_browser.Screen().SetFocus(window, true);
}

// Gathers what is drawn into one piece of news: the first area asks for a note, and those that
// come before the note runs only widen the rectangle. (0, 0, 10, 10) and then (20, 20, 30, 30) are
// told once, as (0, 0, 30, 30).
void WebBrowserPage::OnDrawn(const RECT& area)
{
    // An area already waiting means that a note is underway.
    bool isTold = !IsRectEmpty(&m_drawn);
    UnionRect(&m_drawn, &m_drawn, &area);
    if (!isTold)
        m_browser.Note([page = shared_from_this()] {
            // m_drawn is emptied before the listener runs, so that whatever is drawn during the
            // call asks for a note of its own.
            page->Tell({.type = WebNewsType::Picture, .rect = std::exchange(page->m_drawn, {})});
        });
}

// --- Navigation

void WebBrowserPage::OnEvent(const QString& method, const QJsonObject& parameters)
{
    auto isMain = [&](const QString& frame) { return frame == m_target; };
    if (method.startsWith("Network."_L1))
        return OnNetwork(method, parameters);
    if (method == "Fetch.requestPaused"_L1)
        return OnPaused(parameters);
    if (method == "Runtime.bindingCalled"_L1)
        return OnBinding(parameters);
    // "Default" leaves the question for name and password to the browser. The flag stands until
    // the next document is paused.
    if (method == "Fetch.authRequired"_L1) {
        m_asksForName = true;
        return Send("Fetch.continueWithAuth",
                    {{"requestId"_L1, parameters["requestId"_L1]},
                     {"authChallengeResponse"_L1, QJsonObject{{"response"_L1, "Default"_L1}}}});
    }
    if (method == "Runtime.executionContextCreated"_L1) {
        QJsonObject context = parameters["context"_L1].toObject(), about = context["auxData"_L1].toObject();
        // OnBinding compares with this id to tell the page's own scripts from those of inner
        // frames. A new document gets a new context, so it is taken anew each time.
        if (about["isDefault"_L1].toBool() && isMain(about["frameId"_L1].toString()))
            m_context = context["id"_L1].toInt();
    } else if (method == "Page.frameRequestedNavigation"_L1) {
        // Both newTab and newWindow begin with "new". Otherwise an address that the page's script
        // asked for is remembered, and StartNavigation then tells it as not initiated by the user;
        // clicked links and sent forms are left out and count as the user's.
        if (parameters["disposition"_L1].toString().startsWith("new"_L1)) // Ctrl or Shift, and a link
            m_browser.WindowOpenedBy(
                *this, {.address = parameters["url"_L1].toString().toStdU16String(), .userInitiated = true});
        else if (isMain(parameters["frameId"_L1].toString()) && parameters["reason"_L1] != "anchorClick"_L1 &&
                 !parameters["reason"_L1].toString().startsWith("formSubmission"_L1))
            m_scriptedAddress = parameters["url"_L1].toString();
    } else if (method == "Page.frameStartedNavigating"_L1) {
        // Pages that no request fetches only announce themselves.
        QString address = parameters["url"_L1].toString();
        QString scheme = QUrl(address).scheme();
        // Addresses of other schemes, such as https, come by way of OnPaused; taking them here too
        // would start the same navigation twice.
        if (isMain(parameters["frameId"_L1].toString()) &&
            (scheme == "about"_L1 || scheme == "data"_L1 || scheme == "blob"_L1))
            StartNavigation(address, parameters["loaderId"_L1].toString(), false);
    } else if (method == "Page.frameNavigated"_L1) {
        OnNavigated(parameters["frame"_L1].toObject());
    } else if (method == "Page.navigatedWithinDocument"_L1) {
        if (!isMain(parameters["frameId"_L1].toString()))
            return;
        // A jump to an anchor or a pushState changes address and history but starts no navigation,
        // so m_navigation stays as it is and the news isn't marked as a new document.
        m_address = parameters["url"_L1].toString();
        Tell({.type = WebNewsType::SourceChanged, .address = m_address.toStdU16String()});
        AskHistory();
    } else if (method == "Page.domContentEventFired"_L1) {
        // AskHistory got an empty answer earlier; by now the new document is there to be asked
        // about.
        if (m_needsHistory)
            AskHistory();
        Tell({.type = WebNewsType::DomContentLoaded, .navigation = m_navigation.id});
    } else if (method == "Page.lifecycleEvent"_L1) {
        if (parameters["name"_L1] == "firstContentfulPaint"_L1 && isMain(parameters["frameId"_L1].toString())) {
            AwaitFirstFrame();
            Tell(WebNewsType::Painted);
        }
    } else if (method == "Page.loadEventFired"_L1) {
        // Before the commit, a load event still belongs to the page that is being left and must
        // not complete the new navigation.
        if (m_navigation.isCommitted)
            CompleteNavigation();
    } else if (method == "Page.windowOpen"_L1) {
        m_browser.WindowOpenedBy(*this, {.address = parameters["url"_L1].toString().toStdU16String(),
                                         .features = ReadFeatures(parameters["windowFeatures"_L1].toArray()),
                                         .userInitiated = parameters["userGesture"_L1].toBool()});
    } else if (method == "Page.javascriptDialogOpening"_L1) {
        m_hasDialog = true;
    } else if (method == "Page.javascriptDialogClosed"_L1) {
        m_hasDialog = false;
    } else if (method == "Page.fileChooserOpened"_L1) {
        // The field is kept for AnswerFiles; zero means that no field is waiting.
        m_fileField = parameters["backendNodeId"_L1].toInt();
        Tell({.type = WebNewsType::FilesRequested, .multiple = parameters["mode"_L1] == "selectMultiple"_L1});
    } else if (method == "Inspector.targetCrashed"_L1) {
        OnCrash();
    }
}

WebWindowFeatures WebBrowserPage::ReadFeatures(const QJsonArray& told)
{
    // PageScript adds "popup" to whatever the page wanted, so the told features no longer show
    // that it asked for nothing special. The letter 'w', sent just before, does: such a window
    // gets all bars. The exchange makes it count for one window.
    bool isFull = std::exchange(m_opensFullWindow, false);
    auto has = [&](QLatin1StringView bar) { return isFull || told.contains(QJsonValue(bar)); };
    WebWindowFeatures features{.menuBar = has("menubar"_L1),
                               .statusBar = has("status"_L1),
                               .toolBar = has("toolbar"_L1),
                               .scrollBars = has("scrollbars"_L1)};
    std::pair<QLatin1StringView, int*> numbers[] = {{"left"_L1, &features.left},
                                                    {"top"_L1, &features.top},
                                                    {"width"_L1, &features.width},
                                                    {"height"_L1, &features.height}};
    for (const QJsonValue& value : told) {
        QString feature = value.toString();
        // "width=300" is split at the equals sign: the name picks the number to set, here width to
        // 300, and the address of that number picks the flag, here hasSize. "left=10" sets
        // hasPosition. A bare "menubar" matches none of the names.
        for (auto [name, number] : numbers) {
            if (feature.section(u'=', 0, 0) != name)
                continue;
            *number = feature.section(u'=', 1).toInt();
            (number == &features.left || number == &features.top ? features.hasPosition : features.hasSize) = true;
        }
    }
    return features;
}

void WebBrowserPage::OnPaused(const QJsonObject& parameters)
{
    QString request = parameters["requestId"_L1].toString();
    m_asksForName = false; // it was answered, one way or the other
    // Documents of inner frames go on without the listener being asked.
    if (parameters["frameId"_L1].toString() != m_target)
        return Send("Fetch.continueRequest", {{"requestId"_L1, request}});
    bool isRedirected = !parameters["redirectedRequestId"_L1].toString().isEmpty();
    // The Network events carry the same id as their requestId, by which OnNetwork recognizes the
    // page's own document.
    QString loader = parameters["networkId"_L1].toString();
    m_navigation.paused = request;
    StartNavigation(parameters["request"_L1].toObject()["url"_L1].toString(), loader, isRedirected);
}

void WebBrowserPage::StartNavigation(const QString& address, const QString& loader, bool redirected)
{
    // Taken out first, because CompleteNavigation empties m_navigation, and the id of the request
    // that waits for an answer would go with it.
    QString paused = std::exchange(m_navigation.paused, {});
    // A redirect keeps the number of its navigation, and anything else begins a new one. If 3 is
    // underway and another address is started, 3 completes as aborted and the new one is 4; when
    // the server redirects that, it is told again as 4, with redirected set.
    if (!redirected || !m_navigation.id) {
        if (m_navigation.id) {
            m_navigation.error = "net::ERR_ABORTED"_L1;
            CompleteNavigation();
        }
        m_navigation = {.id = ++m_lastNavigation, .loader = loader, .paused = paused};
    }
    m_navigation.paused = paused;
    // The remembered address counts once, and only if it is the one that starts now; it is
    // forgotten even when it differs, so it can't mark a later navigation.
    bool isScripted = !m_scriptedAddress.isEmpty() && std::exchange(m_scriptedAddress, {}) == address;
    // Told last, when the record is complete, so that the listener can call AnswerNavigation
    // within the call.
    Tell({.type = WebNewsType::NavigationStarting,
          .navigation = m_navigation.id,
          .address = address.toStdU16String(),
          .userInitiated = !isScripted,
          .redirected = redirected});
}

void WebBrowserPage::AnswerNavigation(std::uint64_t navigation, bool go)
{
    // An answer for a navigation that has been completed or replaced meanwhile must not touch the
    // current one.
    if (navigation != m_navigation.id)
        return;
    // Taking the id out keeps a second answer from continuing or failing the same request again.
    QString paused = std::exchange(m_navigation.paused, {});
    if (go && !paused.isEmpty())
        Send("Fetch.continueRequest", {{"requestId"_L1, paused}});
    if (go)
        return;
    // Navigations to about, data or blob addresses have no paused request: letting them go needs
    // no command, and refusing them means to stop the loading.
    if (paused.isEmpty())
        Send("Page.stopLoading");
    else
        Send("Fetch.failRequest", {{"requestId"_L1, paused}, {"errorReason"_L1, "Aborted"_L1}});
    // Completed at once, without waiting for the browser. The record is empty afterwards, so the
    // loadingFailed for this request no longer counts as the page's and nothing is told twice.
    m_navigation.error = "net::ERR_ABORTED"_L1;
    CompleteNavigation();
}

void WebBrowserPage::OnNavigated(const QJsonObject& frame)
{
    // Only frames within the page have a parent.
    if (!frame["parentId"_L1].toString().isEmpty())
        return;
    // When loading failed, the browser shows a page of its own. The address told is the one that
    // couldn't be reached, not that of the error page.
    bool isErrorPage = !frame["unreachableUrl"_L1].toString().isEmpty();
    m_address = isErrorPage ? frame["unreachableUrl"_L1].toString()
                            : frame["url"_L1].toString() + frame["urlFragment"_L1].toString();
    // From here on a load event completes the navigation, and a late error from Navigate is
    // ignored.
    m_navigation.isCommitted = true;
    m_isCrashed = false;
    Tell(WebNewsType::LinkHovered); // it went with its page
    // Copied before telling, for the listener may start or end a navigation in the call.
    std::uint64_t navigation = m_navigation.id;
    Tell({.type = WebNewsType::SourceChanged, .address = m_address.toStdU16String(), .newDocument = true});
    Tell({.type = WebNewsType::ContentLoading, .navigation = navigation, .errorPage = isErrorPage});
    AskHistory();
}

void WebBrowserPage::AskHistory()
{
    Send("Page.getNavigationHistory", {}, [page = shared_from_this()](const QJsonObject& history) {
        page->m_needsHistory = history.isEmpty(); // between two processes nobody knows it
        if (page->m_needsHistory)
            return;
        const int current = history["currentIndex"_L1].toInt();
        // On the first real page the entries are about:blank and that page, and the current index
        // is 1. m_hasBegun is set the first time the index is 1, so a later visit to that place
        // counts as one that can go back.
        const QJsonArray entries = history["entries"_L1].toArray();
        // The empty page that a window begins with is none to go back to.
        const bool isFirst =
            current == 1 && !std::exchange(page->m_hasBegun, true) && entries[0]["url"_L1] == "about:blank"_L1;
        // The answer in hand was given before this reset and still has the index 1, so canGoBack
        // has to leave the first page out by itself. For going forward, an index of 1 among 3
        // entries gives 2 < 3, hence true.
        if (isFirst)
            page->Send("Page.resetNavigationHistory");
        page->Tell({.type = WebNewsType::HistoryChanged,
                    .canGoBack = current > 0 && !isFirst,
                    .canGoForward = current + 1 < entries.size()});
    });
}

void WebBrowserPage::CompleteNavigation()
{
    // The record is emptied before anything is told: a navigation that the listener starts in the
    // call is not wiped out, and a second call finds the id 0 and tells nothing.
    Navigation done = std::exchange(m_navigation, {});
    if (!done.id)
        return;
    // This or the first paint, whichever comes first, starts the wait for a frame; the other finds
    // it started.
    AwaitFirstFrame();
    Tell({.type = WebNewsType::NavigationCompleted,
          .navigation = done.id,
          .error = done.error.toStdString(),
          .status = done.status});
}

void WebBrowserPage::OnTitle(const QString& title)
{
    // The exchange yields the former title, so the same title reported twice is told once.
    if (std::exchange(m_title, title) != title)
        Tell({.type = WebNewsType::TitleChanged, .text = title.toStdU16String()});
}

void WebBrowserPage::Navigate(std::u16string_view address)
{
    Send("Page.navigate", {{"url"_L1, ToText(address)}}, [page = shared_from_this()](const QJsonObject& result) {
        // What is aborted, or was no address at all, shows no page that could complete it.
        QString error = result["errorText"_L1].toString();
        if (error.isEmpty() || !page->m_navigation.id || page->m_navigation.isCommitted)
            return;
        // Errors other than an abort, such as net::ERR_NAME_NOT_RESOLVED, are kept until the load
        // event of the browser's error page completes the navigation with them.
        page->m_navigation.error = error;
        if (error == "net::ERR_ABORTED"_L1)
            page->CompleteNavigation();
    });
}

// They lie beside the page in its window.
void WebBrowserPage::OpenDeveloperTools()
{
    // Sent without the page's session: the command is for the browser and names the page by its
    // target. The id of the tools is kept so that OnTargetGone can tell when they are closed.
    m_browser.Send(
        {}, "Target.openDevTools", {{"targetId"_L1, m_target}},
        [page = shared_from_this()](const QJsonObject& result) { page->m_tools = result["targetId"_L1].toString(); });
}

void WebBrowserPage::OnTargetGone(const QString& target)
{
    if (target == m_tools)
        m_tools.clear();
}

void WebBrowserPage::Reload()
{
    // A script that never ends would let nothing else happen.
    if (std::exchange(m_isHung, false))
        Send("Runtime.terminateExecution");
    // If a question of AskForLife is still unanswered, the page gets the full time again before
    // CheckAnswer calls it hung.
    m_asked = std::chrono::steady_clock::now();
    Send("Page.reload");
}

void WebBrowserPage::Go(int steps)
{
    // Entries are visited by their id and not by their place, so the list has to be fetched first.
    // A step beyond either end does nothing: from index 0, -1 gives -1 and fails the check. An
    // empty answer has no entries and does nothing either.
    Send("Page.getNavigationHistory", {}, [page = shared_from_this(), steps](const QJsonObject& history) {
        QJsonArray entries = history["entries"_L1].toArray();
        int wanted = history["currentIndex"_L1].toInt() + steps;
        if (wanted >= 0 && wanted < entries.size())
            page->Send("Page.navigateToHistoryEntry", {{"entryId"_L1, entries[wanted].toObject()["id"_L1]}});
    });
}

// --- Scripts, messages, content

void WebBrowserPage::Evaluate(std::u16string_view script, std::function<void(std::u16string)> answer)
{
    // returnByValue brings the result itself rather than a handle to an object, and userGesture
    // lets the script do what browsers allow only after a user's action.
    QJsonObject parameters{{"expression"_L1, ToText(script)}, {"returnByValue"_L1, true}, {"userGesture"_L1, true}};
    if (!answer)
        return Send("Runtime.evaluate", parameters);
    Send("Runtime.evaluate", parameters, [answer = std::move(answer)](const QJsonObject& result) {
        QJsonValue value = result["result"_L1].toObject()["value"_L1];
        // The answer is JSON text in each case. A string comes with its quotes and 1 + 1 as 2; an
        // exception, undefined, or a number that JSON can't hold, such as NaN, comes as null.
        bool failed = result.contains("exceptionDetails"_L1) || value.isUndefined();
        answer(failed ? u"null" : FromUtf8(ToJson(value).toStdString()));
    });
}

void WebBrowserPage::OnBinding(const QJsonObject& parameters)
{
    QString text = parameters["payload"_L1].toString();
    if (parameters["name"_L1] == "panoplyWatch"_L1) {
        QJsonObject seen = QJsonDocument::fromJson(text.toUtf8()).object();
        if (seen.contains("link"_L1))
            return Tell({.type = WebNewsType::LinkHovered, .address = seen["link"_L1].toString().toStdU16String()});
        // Pages count in their own units, the listener in pixels: at a scale of 1.5, x = 100
        // becomes 150.
        auto toPixels = [&](const QJsonValue& units) { return int(std::lround(units.toDouble() * m_scale)); };
        int x = toPixels(seen["x"_L1]), y = toPixels(seen["y"_L1]);
        // The rectangle has no extent: its corners are both the point that was clicked.
        return Tell({.type = WebNewsType::MenuRequested,
                     .rect = {x, y, x, y},
                     .inField = seen["field"_L1].toBool(),
                     .hasSelection = seen["selected"_L1].toBool()});
    }
    // Looked at before the context is checked, because an inner frame can open windows too, and
    // ReadFeatures needs the letter for those as well.
    if (text == "w"_L1 || text == "p"_L1)
        m_opensFullWindow = text == "w"_L1;
    // Frames within the page have no other voice: they may come from elsewhere.
    if (parameters["executionContextId"_L1].toInt() != m_context)
        return;
    // Messages have the letter 'm' before their JSON: m{"a":1} is told as {"a":1}.
    if (text == "c"_L1)
        Tell(WebNewsType::CloseRequested);
    else if (text.startsWith(u'm'))
        Tell({.type = WebNewsType::Message,
              .address = m_address.toStdU16String(),
              .text = text.mid(1).toStdU16String()});
}

void WebBrowserPage::OnNetwork(const QString& method, const QJsonObject& parameters)
{
    QString request = parameters["requestId"_L1].toString();
    // The request for a page's document has the id of its loader. Without a loader no request is
    // the page's.
    bool isPage = !m_navigation.loader.isEmpty() && request == m_navigation.loader;
    if (method == "Network.requestWillBeSent"_L1) {
        // The event for the response doesn't name the method, so it is kept until the loading
        // ends. A redirect comes with the same id and overwrites it.
        m_methods[request] = parameters["request"_L1].toObject()["method"_L1].toString();
    } else if (method == "Network.responseReceived"_L1) {
        QJsonObject response = parameters["response"_L1].toObject();
        if (isPage)
            m_navigation.status = response["status"_L1].toInt();
        // An empty entry says that the body is still arriving. It has to be there before the
        // response is told, since the listener may call GetContent within that call.
        m_contentAsked[request.toStdString()] = nullptr;
        Tell({.type = WebNewsType::Response,
              .address = response["url"_L1].toString().toStdU16String(),
              .text = response["statusText"_L1].toString().toStdU16String(),
              .request = request.toStdString(),
              .method = m_methods[request].toStdString(),
              .status = response["status"_L1].toInt()});
    } else if (method == "Network.loadingFinished"_L1 || method == "Network.loadingFailed"_L1) {
        if (isPage && method == "Network.loadingFailed"_L1) {
            m_navigation.error = parameters["errorText"_L1].toString();
            // A canceled load brings no error page whose load event could complete the navigation,
            // so that happens here. Other failures keep their error and wait for that page.
            if (parameters["canceled"_L1].toBool() && !m_navigation.isCommitted)
                CompleteNavigation();
        }
        m_methods.erase(request);
        // The entry leaves the map before its function is called, so a GetContent made during that
        // call asks at once instead of waiting for an end that has passed. It is called after a
        // failure too, or the asker would hear nothing.
        if (auto asked = m_contentAsked.extract(request.toStdString()); asked && asked.mapped())
            asked.mapped()();
    }
}

void WebBrowserPage::GetContent(const std::string& request, std::function<void(bool, std::vector<std::uint8_t>)> answer)
{
    // While the body is underway this is stored in m_contentAsked for OnNetwork to call at the
    // end, in place of an earlier one for the same request. Otherwise it is called at once.
    auto ask = [this, request, answer = std::move(answer)] {
        Send("Network.getResponseBody", {{"requestId"_L1, QString::fromStdString(request)}},
             [answer](const QJsonObject& result) {
                 QByteArray body = result["body"_L1].toString().toUtf8();
                 // Binary bodies come as base64, since JSON can't carry arbitrary bytes; text
                 // comes as it is.
                 if (result["base64Encoded"_L1].toBool())
                     body = QByteArray::fromBase64(body);
                 // Without a body, as when the command failed, the answer is false and no bytes.
                 answer(result.contains("body"_L1), {body.begin(), body.end()});
             });
    };
    // It is there when all of it has arrived.
    if (auto underway = m_contentAsked.find(request); underway != m_contentAsked.end())
        underway->second = ask;
    else
        ask();
}

void WebBrowserPage::AnswerFiles(const std::vector<std::u16string>& paths)
{
    QJsonArray files;
    for (const std::u16string& path : paths)
        files.append(ToText(path));
    // The field is forgotten even if no file was chosen: it is left as it was then, and a second
    // answer does nothing.
    if (int field = std::exchange(m_fileField, 0); field && !files.isEmpty())
        Send("DOM.setFileInputFiles", {{"files"_L1, files}, {"backendNodeId"_L1, field}});
}

// --- Window and input

void WebBrowserPage::SetSize(SIZE size, double scale, const RECT& room)
{
    // Kept even when there is no window yet, for SetWindow and Begin to pass on.
    m_size = size;
    m_scale = scale;
    m_room = room;
    if (m_window)
        m_browser.Screen().SetSize(m_window, size, scale, room);
    FitWidth();
}

// The browser's windows aren't narrower than this, in its units; the page in them may be.
void WebBrowserPage::FitWidth()
{
    constexpr int NarrowestWindow = 500;
    auto toUnits = [&](int pixels) { return int(std::lround(pixels / m_scale)); };
    // 700 pixels at a scale of 1.5 are 467 units, so the page is told its true width by an
    // override. 900 pixels are 600 units and need none.
    bool isNarrow = toUnits(m_size.cx) < NarrowestWindow;
    // Sent again at each change of size while the page is narrow, because the override fixes the
    // height as well. A scale factor of 0 leaves the real one in force.
    if (isNarrow)
        Send("Emulation.setDeviceMetricsOverride", {{"width"_L1, toUnits(m_size.cx)},
                                                    {"height"_L1, toUnits(m_size.cy)},
                                                    {"deviceScaleFactor"_L1, 0},
                                                    {"mobile"_L1, false}});
    else if (m_isNarrow)
        Send("Emulation.clearDeviceMetricsOverride");
    // Remembered so that the override is cleared once, when the page gets wide enough again, and
    // not at each change of size.
    m_isNarrow = isNarrow;
}

void WebBrowserPage::SetVisible(bool visible)
{
    m_isVisible = visible;
    if (m_window)
        m_browser.Screen().SetVisible(m_window, visible);
}

void WebBrowserPage::SetFocus(bool focus)
{
    m_hasFocus = focus;
    if (m_window)
        m_browser.Screen().SetFocus(m_window, focus);
}

// Input methods show what is being composed below the field: where in it the caret stands, only the browser knows.
void WebBrowserPage::OnTextField(bool hasFocus)
{
    // Caret news without a rectangle says that there is no caret to show anything at.
    if (!hasFocus)
        return Tell(WebNewsType::Caret);
    // The lower left corner of the focused element, in the units of the page.
    const char16_t* const place = u"(() => { const field = document.activeElement.getBoundingClientRect();"
                                  u"return [field.left, field.bottom]; })()";
    Send("Runtime.evaluate", {{"expression"_L1, ToText(place)}, {"returnByValue"_L1, true}},
         [page = shared_from_this()](const QJsonObject& result) {
             QJsonArray corner = result["result"_L1].toObject()["value"_L1].toArray();
             if (corner.isEmpty()) // another page by now
                 return;
             int x = int(std::lround(corner.at(0).toDouble() * page->m_scale));
             int y = int(std::lround(corner.at(1).toDouble() * page->m_scale));
             // One pixel wide and high, and so not empty.
             page->Tell({.type = WebNewsType::Caret, .rect = {x, y, x + 1, y + 1}});
         });
}

void WebBrowserPage::SendInput(const Event& event, int popup)
{
    if (event.type == EventType::KeyDown)
        m_browser.Screen().ForgetClick();
    bool isKey = event.type == EventType::KeyDown || event.type == EventType::KeyUp || event.type == EventType::Text;
    if (isKey) {
        // Keys go through the queue even when nothing holds them up, or a new one could overtake
        // those still waiting.
        m_waitingKeys.push_back(event);
        SendWaitingKeys();
    } else if (m_window) {
        m_browser.Screen().SendMouse(popup ? popup : m_window, event);
    }
    // Asked after the input has gone out: if the page's script never finishes with it, this
    // question stays unanswered and shows that.
    if (event.type == EventType::MouseDown || event.type == EventType::KeyDown)
        AskForLife();
}

// Until it has drawn something the browser throws keys away, and whoever waited for the page types at once.
void WebBrowserPage::AwaitFirstFrame()
{
    // Done once for a page, not for each document.
    if (std::exchange(m_hasFirstFrame, true))
        return;
    // The first callback runs before a frame is drawn and the second after it, with 20 ms more to
    // let it appear. The timer of 300 ms ends the wait where no frames come, as in a hidden page.
    const QLatin1StringView frames(
        "new Promise(done => { setTimeout(done, 300);"
        "requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(done, 20))); })");
    m_awaitsFrame = true;
    Send("Runtime.evaluate", {{"expression"_L1, frames}, {"awaitPromise"_L1, true}},
         [page = shared_from_this()](const QJsonObject&) {
             page->m_awaitsFrame = false;
             page->SendWaitingKeys();
         });
}

bool WebBrowserPage::KeysMustWait() const
{
    // Keys reach the browser by two ways, the screen and the protocol. While input is underway on
    // the screen, a key sent now could arrive before it. The wait for the first frame matters only
    // to keys for the page, so a question of the browser gets its keys regardless.
    return m_browser.Screen().IsInputUnderway() || (m_awaitsFrame && !IsAsking());
}

void WebBrowserPage::SendWaitingKeys()
{
    // Asked anew before each key, since sending one to the screen can itself put input underway.
    while (!m_waitingKeys.empty() && !KeysMustWait()) {
        // Copied and removed before it is sent, so that it can't be sent twice if sending leads
        // back here.
        const Event key = m_waitingKeys.front();
        m_waitingKeys.pop_front();
        SendKey(key);
    }
}

void WebBrowserPage::SendKey(const Event& event)
{
    const KeyCap* cap = TheDesktop().Keys().FindScanCode(event.scanCode, event.extended);
    // A key that was pressed for a question is released there, though that is gone by then.
    if (event.type == EventType::KeyUp && cap && m_screenKeys.erase(cap->code))
        return m_browser.Screen().SendKey(m_window, cap->code, false, event.held);
    // While the browser asks something, the page gets no keys.
    if (IsAsking())
        return SendKeyToQuestion(event, cap);
    bool isText = event.type == EventType::Text;
    if (!isText && !event.virtualKey) // after a key that it doesn't know the browser takes no text
        return;
    // The browser looks for its commands in raw keys only. The page does so too, and gets its own by name.
    auto type = isText                           ? "char"_L1
                : event.type == EventType::KeyUp ? "keyUp"_L1
                : IsBrowserCommand(event)        ? "keyDown"_L1
                                                 : "rawKeyDown"_L1;
    // The protocol's bits are 1 for Alt, 2 for Control and 8 for Shift: Control+Shift gives 10.
    int held = (event.held & HeldAlt ? 1 : 0) | (event.held & HeldControl ? 2 : 0) | (event.held & HeldShift ? 8 : 0);
    QJsonObject key{{"type"_L1, type}, {"modifiers"_L1, held}};
    if (isText) {
        // Only these events type something: the ones for keys going down carry no text, so a
        // character isn't entered twice.
        key["text"_L1] = ToText(event.text);
        key["unmodifiedText"_L1] = ToText(event.text);
    } else {
        const char* function = NameOfVirtualKey(event.virtualKey);
        key["windowsVirtualKeyCode"_L1] = event.virtualKey;
        key["nativeVirtualKeyCode"_L1] = event.virtualKey;
        key["code"_L1] = QString::fromLatin1(cap ? NameOfKeyCode(cap->code) : "");
        // The page expects the typed character here, or a name. Control characters, those below 32
        // and 127, are neither: Enter's 13 gives way to the name of its virtual key, and a key
        // without one becomes "Unidentified".
        key["key"_L1] = event.text.empty() || event.text[0] < 32 || event.text[0] == 127
                            ? QString::fromLatin1(function ? function : "Unidentified")
                            : ToText(event.text);
        // The codes from VK_NUMPAD0 to VK_DIVIDE follow one another: the ten digits and the signs
        // of the number pad.
        key["isKeypad"_L1] = event.virtualKey >= VK_NUMPAD0 && event.virtualKey <= VK_DIVIDE;
        key["autoRepeat"_L1] = event.delta != 0;
        // Only when the key goes down, or its release would paste a second time.
        if (const char* command = CommandOfKey(event); command && event.type == EventType::KeyDown)
            key["commands"_L1] = QJsonArray{QString::fromLatin1(command)};
    }
    Send("Input.dispatchKeyEvent", key);
}

// What the browser itself shows gets keys from its screen, but for those that would be its commands. Text goes to its
// fields as it is: the keys that typed it may mean others there.
void WebBrowserPage::SendKeyToQuestion(const Event& event, const KeyCap* cap)
{
    WebScreen& screen = m_browser.Screen();
    // A key that types something: no Control or Alt is held, and it has no name of its own.
    bool isTyping = !(event.held & (HeldControl | HeldAlt)) && !NameOfVirtualKey(event.virtualKey);
    // Where a field takes text, a typing key is held back, because its text follows as an event of
    // its own and would be entered twice. Where none does, it goes through as a key. Of the
    // others, editing commands such as Control+C pass, and the browser's own commands don't.
    bool isWelcome = isTyping ? !screen.TakesText() : CommandOfKey(event) || !IsBrowserCommand(event);
    // Text below 32, such as the 13 of Enter, isn't typed; the key itself does its work.
    if (event.type == EventType::Text && event.text[0] >= 32) {
        screen.SendText(ToUtf8(event.text));
    } else if (event.type == EventType::KeyDown && cap && isWelcome) {
        // SendKey looks here at the release and takes the code out again.
        m_screenKeys.insert(cap->code);
        screen.SendKey(m_window, cap->code, true, event.held);
    }
}

// A page whose script never ends takes no input, and nothing else tells so.
void WebBrowserPage::AskForLife()
{
    // One question at a time is enough. While the browser asks something the page's script may be
    // standing still for that, which is no sign of a hang.
    if (m_isAsked || IsAsking())
        return;
    m_isAsked = true;
    m_asked = std::chrono::steady_clock::now();
    // Slightly later than the limit, so that CheckAnswer finds it exceeded: 6.1 s against 6 s.
    m_browser.WakeIn(HungAfter + 100ms);
    // The simplest script is answered as soon as the page's running script ends. Answered is told
    // only if Hung was told before.
    Send("Runtime.evaluate", {{"expression"_L1, "1"_L1}}, [page = shared_from_this()](const QJsonObject&) {
        page->m_isAsked = false;
        if (std::exchange(page->m_isHung, false))
            page->Tell(WebNewsType::Answered);
    });
}

void WebBrowserPage::CheckAnswer()
{
    // Hung is told once; it takes an answer, a reload or a crash before it can be told again.
    if (!m_isAsked || m_isHung || IsAsking() || std::chrono::steady_clock::now() - m_asked < HungAfter)
        return;
    m_isHung = true;
    Tell(WebNewsType::Hung);
}

void WebBrowserPage::OnCrash()
{
    if (std::exchange(m_isCrashed, true)) // we hear of it twice
        return;
    // A crashed page no longer answers. If m_isAsked stayed set, AskForLife would never ask again
    // after the page is loaded anew.
    m_isAsked = m_isHung = false;
    // The navigation underway is dropped without NavigationCompleted; Crashed is the news that
    // ends it. OnNavigated clears m_isCrashed with the next document.
    m_navigation = {};
    Tell(WebNewsType::Crashed);
}

}
