/*
 * Runs Chromium as a child process that draws on a Wayland screen of this program's and takes
 * DevTools commands over a socket, and hands out its pages as WebPage handles. A watcher thread
 * only notices that the screen's event loop has something and calls the news hook; the program
 * must then call DeliverWebNews, which dispatches the loop and runs the queued news on the calling
 * thread. Commands leave through Send; answers and events return through Read, the queue and
 * OnMessage. Pages arrive over the socket and windows over the screen, so both are paired here.
 * StartWebEngine shares running browsers by data folder.
 */
#include "platform/host/WebBrowser.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QUrl>
#include <algorithm>
#include <csignal>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <poll.h>
#include <spawn.h>
#include <sstream>
#include <sys/eventfd.h>
#include <sys/file.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>
#include <utility>

#include "platform/base/String.h"
#include "platform/host/WebBrowserPage.h"

extern char** environ;

namespace platform::host
{

namespace
{

using namespace std::chrono_literals;
using namespace Qt::StringLiterals;

// How long the browser stays for the next page, and how long it may take to end.
constexpr auto Patience = 30s;
// Counted in End from the request to close; a browser that still runs after that is killed.
constexpr auto TimeToEnd = 2s;

// The function is kept inside another one so that it exists at its first use, whatever order the
// program's globals are built in. The reference lets SetWebEngineHook replace it.
std::function<std::shared_ptr<WebEngine>(const WebEngineOptions&)>& EngineHook()
{
    static std::function<std::shared_ptr<WebEngine>(const WebEngineOptions&)> hook;
    return hook;
}

std::function<void()>& NewsHook()
{
    static std::function<void()> hook;
    return hook;
}

// Those that end write their data down first, while the program goes on.
struct BrowserList {
    std::vector<std::shared_ptr<WebBrowser>> running;
    // Each thread owns one browser and destroys it. Clearing the list joins the threads, and so
    // waits until those browsers have ended.
    std::vector<std::jthread> ending;
};

BrowserList& Browsers()
{
    static BrowserList browsers;
    return browsers;
}

// Each page as its owner has it; the browser may still have news for it when that has let go.
class Handle final : public WebPage
{
public:
    Handle(std::shared_ptr<WebBrowser> browser, std::shared_ptr<WebBrowserPage> page)
        : m_browser(std::move(browser)), m_page(std::move(page))
    {
    }
    // The page object may outlive its handle, as queued news and answers hold it too. Close takes
    // the listener away first, so that late news reach nobody.
    ~Handle() override { m_browser->Close(*m_page); }

    void Navigate(std::u16string_view address) override { m_page->Navigate(address); }
    void AnswerNavigation(std::uint64_t navigation, bool go) override { m_page->AnswerNavigation(navigation, go); }
    void Reload() override { m_page->Reload(); }
    void Stop() override { m_page->Send("Page.stopLoading"); }
    void Go(int steps) override { m_page->Go(steps); }
    void Evaluate(std::u16string_view script, std::function<void(std::u16string)> answer) override
    {
        m_page->Evaluate(script, std::move(answer));
    }
    void GetContent(const std::string& request, std::function<void(bool, std::vector<std::uint8_t>)> answer) override
    {
        m_page->GetContent(request, std::move(answer));
    }
    void AnswerFiles(const std::vector<std::u16string>& paths) override { m_page->AnswerFiles(paths); }
    void AnswerOffer(const std::string& request, const std::u16string& path) override
    {
        m_browser->SaveOffered(request, path);
    }
    void OpenDeveloperTools() override { m_page->OpenDeveloperTools(); }
    void SetSize(SIZE size, double scale, const RECT& room) override { m_page->SetSize(size, scale, room); }
    void SetVisible(bool visible) override { m_page->SetVisible(visible); }
    void SetFocus(bool focus) override { m_page->SetFocus(focus); }
    void SendInput(const Event& event, int popup) override { m_page->SendInput(event, popup); }
    void ClosePopups() override { m_browser->Screen().ClosePopups(m_page->Window()); }
    // Popup 0 means the page's own window.
    Pixels Picture(int popup) override { return m_browser->Screen().Picture(popup ? popup : m_page->Window()); }
    Pixels CursorPicture(POINT& hotSpot) override { return m_browser->Screen().CursorPicture(hotSpot); }

private:
    // Also keeps the browser running: DeliverWebNews ends none that somebody besides its own list
    // still holds.
    std::shared_ptr<WebBrowser> m_browser;
    std::shared_ptr<WebBrowserPage> m_page;
};

// What a browser leaves behind that had to end at once: marks in its folder, which the next one takes for a browser
// that still runs, on another computer perhaps; and a socket elsewhere.
void ClearMarks(const std::filesystem::path& folder)
{
    // Call this only with the folder's lock held and before the browser starts, or the marks of a
    // running one would go. Errors land in this variable and are passed over, since most often
    // there is nothing to remove.
    std::error_code error;
    std::filesystem::path socket = read_symlink(folder / "SingletonSocket", error);
    // The order matters: remove deletes a directory only when it is empty, so the socket and the
    // cookie go before the folder that holds them.
    if (!error && is_socket(status(socket, error))) // whatever else the link leads to isn't the browser's
        for (const auto& rest : {socket, socket.parent_path() / "SingletonCookie", socket.parent_path()})
            remove(rest, error);
    for (const char* mark : {"SingletonLock", "SingletonCookie", "SingletonSocket"})
        remove(folder / mark, error);
}

// The child gets its sockets under the fixed numbers 3, 4 and 5, copied one after the other. A
// socket that happened to be number 3 here would be overwritten by the pipe before it was copied
// to 5; from 10 upwards none is in the way. The old descriptor is closed, so the caller must use
// the returned one.
int AwayFromTheFirst(int descriptor)
{
    int moved = fcntl(descriptor, F_DUPFD_CLOEXEC, 10);
    close(descriptor);
    return moved;
}

}

// --- The process

WebBrowser::WebBrowser(const WebEngineOptions& options) : m_wantedFolder(options.userDataFolder), m_tellNews(NewsHook())
{
    // The constructor can't report a failure. Without a program or a folder no process is started,
    // and StartWebEngine asks IsRunning before it hands the object out. The program is looked for
    // first, so that no folder is made in vain.
    std::string program = ToUtf8(FindBrowser(options.browserFolder));
    if (!program.empty() && LockFolder(options))
        Start(program, options);
}

// A browser refuses data that another one uses; a second run of the program gets a folder beside the first one's.
bool WebBrowser::LockFolder(const WebEngineOptions& options)
{
    std::error_code error;
    std::string wanted = ToUtf8(options.userDataFolder);
    if (wanted.empty()) {
        // mkdtemp replaces the six X in place, so afterwards the string holds the real name. Only
        // a folder made here is deleted by the destructor.
        wanted = (std::filesystem::temp_directory_path(error) / "panoply-web-XXXXXX").string();
        m_isTemporary = mkdtemp(wanted.data()) != nullptr;
        if (!m_isTemporary)
            return false;
    }
    // For a folder "data" this tries "data", then "data 2", and so on to "data 99", and keeps the
    // first whose lock is free.
    for (int number = 1; number < 100; ++number) {
        m_folder = number == 1 ? wanted : wanted + " " + std::to_string(number);
        // What pages leave there is the user's own; a folder that was there before may be shared on purpose.
        if (std::filesystem::create_directories(m_folder, error))
            std::filesystem::permissions(m_folder, std::filesystem::perms::owner_all, error);
        // The lock belongs to this open file and goes when the process ends, even after a crash,
        // so the lock file itself may stay. O_CLOEXEC keeps the descriptor from the browser, which
        // would otherwise go on holding the lock after this program has ended.
        m_lock = open((m_folder + "/Panoply lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
        if (m_lock < 0)
            return false;
        if (flock(m_lock, LOCK_EX | LOCK_NB) == 0)
            return true;
        close(m_lock);
    }
    // The last number tried is closed already. Left in place, the destructor would close it again,
    // and by then it might belong to some other file.
    m_lock = -1;
    return false;
}

void WebBrowser::Start(const std::string& program, const WebEngineOptions& options)
{
    int screen[2], pipe[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, screen) != 0)
        return;
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, pipe) != 0) {
        close(screen[0]);
        close(screen[1]);
        return;
    }
    std::error_code error;
    std::filesystem::remove_all(DownloadFolder(), error); // what an earlier run of the program left unfinished
    ClearMarks(m_folder);
    // Both are closed on exec, but the copies that the file actions below make under 3, 4 and 5
    // are not, so the browser inherits just those.
    int theirScreen = AwayFromTheFirst(screen[1]), theirPipe = AwayFromTheFirst(pipe[1]);

    std::vector<std::string> arguments{
        program, "--ozone-platform=wayland", "--disable-gpu", "--remote-debugging-pipe", "--no-startup-window",
        "--user-data-dir=" + m_folder, "--no-first-run", "--no-default-browser-check", "--disable-extensions",
        "--disable-sync", "--disable-component-update",
        // Pages kept for the way back tell nothing when they come, and its own popups are pages that nobody sees.
        "--disable-features=BackForwardCache,WebUIOmniboxPopup,WebUIOmniboxAimPopup,"
        "WebUIOmniboxFullPopup",
        // Its questions about the user's place, camera and the like can't be seen: it is to answer no.
        "--deny-permission-prompts", "--disable-renderer-backgrounding", "--password-store=basic",
        "--hide-crash-restore-bubble", "--noerrdialogs"};
    if (getuid() == 0) // its sandbox needs a user who may do less
        arguments.insert(arguments.end(), {"--no-sandbox", "--test-type"});
    if (!options.language.empty())
        arguments.push_back("--accept-lang=" + ToUtf8(options.language));
    // Split at white space alone; quotation marks mean nothing here. "--a --b=c d" gives three
    // arguments.
    std::istringstream more(ToUtf8(options.arguments));
    for (std::string argument; more >> argument;)
        arguments.push_back(argument);
    // These point into the strings above, so nothing may be added to or changed in that list until
    // posix_spawn has returned. The null at the end marks where the arguments stop. The
    // environment below is built in the same way.
    std::vector<char*> argv;
    for (std::string& argument : arguments)
        argv.push_back(argument.data());
    argv.push_back(nullptr);

    // Reports of crashes would lie in the user's home.
    std::vector<std::string> variables{"WAYLAND_SOCKET=5", "BREAKPAD_DUMP_LOCATION=" + m_folder + "/Crashes"};
    // The program's own WAYLAND_ variables are left out, as they would name the user's real
    // screen. WAYLAND_SOCKET tells the browser's Wayland library to use the inherited descriptor 5
    // instead of connecting by name.
    for (char** variable = environ; *variable; ++variable)
        if (std::strncmp(*variable, "WAYLAND_", 8) != 0)
            variables.push_back(*variable);
    std::vector<char*> environment;
    for (std::string& variable : variables)
        environment.push_back(variable.data());
    environment.push_back(nullptr);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_addopen(&files, 0, "/dev/null", O_RDONLY, 0);
    posix_spawn_file_actions_addopen(&files, 1, "/dev/null", O_WRONLY, 0);
    posix_spawn_file_actions_addopen(&files, 2, "/dev/null", O_WRONLY, 0);
    // The browser reads commands from 3 and writes answers to 4. A socket goes both ways, so one
    // end serves as both.
    posix_spawn_file_actions_adddup2(&files, theirPipe, 3);
    posix_spawn_file_actions_adddup2(&files, theirPipe, 4);
    posix_spawn_file_actions_adddup2(&files, theirScreen, 5);
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    // A group of its own, so that Ctrl+C in a terminal ends this program, and this program the browser.
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETPGROUP);
    // On failure the process number is undefined, so it is set to 0, which here and in End means
    // that there is no process.
    if (posix_spawn(&m_process, program.c_str(), &files, &attributes, argv.data(), environment.data()) != 0)
        m_process = 0;
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&files);
    // The browser has its own copies now. If these stayed open, Read would never see the end of
    // the stream when the browser is gone.
    close(theirScreen);
    close(theirPipe);
    if (!m_process) {
        close(screen[0]);
        close(pipe[0]);
        return;
    }

    m_screen = std::make_unique<WebScreen>(*this, screen[0]);
    m_pipe = pipe[0];
    // Read takes all there is until it would have to wait, and Write stops when the socket is
    // full. Both would otherwise block the program's thread.
    fcntl(m_pipe, F_SETFL, fcntl(m_pipe, F_GETFL) | O_NONBLOCK);
    m_pipeSource = wl_event_loop_add_fd(
        m_screen->Loop(), m_pipe, WL_EVENT_READABLE,
        [](int, std::uint32_t mask, void* data) {
            auto* browser = static_cast<WebBrowser*>(data);
            if (mask & WL_EVENT_WRITABLE)
                browser->Write();
            // An error or a hang-up has other bits than these two and comes here as well; recv
            // then reports the end and Read clears up.
            if (mask & ~std::uint32_t(WL_EVENT_WRITABLE))
                browser->Read();
            return 0;
        },
        this);
    // When the time is up the loop's descriptor becomes ready, the watcher calls the hook, and
    // DeliverWebNews gets to ask IsIdle again. That is the whole use of it.
    m_clock = wl_event_loop_add_timer(
        m_screen->Loop(), [](void*) { return 0; }, nullptr); // it only wakes
    m_stop = eventfd(0, EFD_CLOEXEC);
    // Started only when the screen and m_stop exist, because the thread uses both from its first
    // step.
    m_watcher = std::thread([this] { Watch(); });

    Send({}, "Target.setDiscoverTargets", {{"discover"_L1, true}});
    // Only pages wait for us. The preview of a printed page would stay white.
    QJsonArray pages{QJsonObject{{"type"_L1, "page"_L1}}};
    // A new page stands still until it is sent Runtime.runIfWaitingForDebugger, which leaves time
    // to find out whose it is. With flatten, messages of all sessions share this pipe and carry a
    // sessionId, by which OnMessage finds the page.
    Send({}, "Target.setAutoAttach",
         {{"autoAttach"_L1, true}, {"waitForDebuggerOnStart"_L1, true}, {"flatten"_L1, true}, {"filter"_L1, pages}});
    Send({}, "Browser.setDownloadBehavior",
         {{"behavior"_L1, "allowAndName"_L1},
          {"downloadPath"_L1, QString::fromStdString(DownloadFolder())},
          {"eventsEnabled"_L1, true}});
}

// Tells the program's own loop that there is something to do, and waits until it is done.
void WebBrowser::Watch()
{
    // Runs on the watcher's thread and never dispatches the loop, which is left to Deliver. The
    // descriptor stays ready until that has happened, so without the wait at the end this would
    // call the hook over and over. m_isWaiting is set before the hook is called, because Deliver
    // may run on the other thread before the hook returns.
    pollfd ready[] = {{wl_event_loop_get_fd(m_screen->Loop()), POLLIN, 0}, {m_stop, POLLIN, 0}};
    while (true) {
        if (poll(ready, 2, -1) < 0)
            continue;
        if (ready[1].revents)
            return;
        m_isWaiting = true;
        if (m_tellNews)
            m_tellNews();
        m_delivered.acquire();
    }
}

WebBrowser::~WebBrowser()
{
    if (m_watcher.joinable()) {
        // The watcher may be asleep in poll or in acquire: the first call wakes it from the one,
        // the second from the other, and in both cases it then finds m_stop ready. It must be
        // joined before End, which dispatches and destroys the loop it looks at.
        eventfd_write(m_stop, 1);
        m_delivered.release();
        m_watcher.join();
        close(m_stop);
    }
    End();
    // Closing the file gives the lock back. This comes after End, so that no other run takes the
    // folder while the browser still writes to it.
    if (m_lock >= 0)
        close(m_lock);
    std::error_code error;
    if (m_isTemporary)
        std::filesystem::remove_all(m_folder, error);
}

// The browser writes its data down first, if it still can.
void WebBrowser::End()
{
    if (m_process <= 0)
        return;
    // Nothing is delivered from here on. What the dispatching below still adds to the queue is
    // dropped with it.
    m_news.clear();
    Send({}, "Browser.close");
    auto end = std::chrono::steady_clock::now() + TimeToEnd;
    bool isGone = false;
    // The loop has to go on meanwhile: the command to close may still lie in m_output, and the
    // browser may need its screen to finish. Each round waits 10 ms at most.
    while (!isGone && std::chrono::steady_clock::now() < end) {
        wl_event_loop_dispatch(m_screen->Loop(), 10);
        m_screen->Dispatch();
        // Both the process number, when it has ended, and -1, when there is no such child, count
        // as gone; 0 means that it still runs.
        isGone = waitpid(m_process, nullptr, WNOHANG) != 0;
    }
    if (!isGone) {
        // The minus sign means the whole process group, which has the browser's number since it
        // was started with one of its own. The browser's helper processes in it go too.
        kill(-m_process, SIGKILL);
        waitpid(m_process, nullptr, 0);
    }
    m_process = 0;
    // Read has already removed the source if it saw the end first. The sources belong to the
    // screen's loop, so they go before the screen does.
    if (m_pipeSource)
        wl_event_source_remove(std::exchange(m_pipeSource, nullptr));
    wl_event_source_remove(m_clock);
    if (m_pipe >= 0)
        close(std::exchange(m_pipe, -1));
    m_screen.reset();
}

// --- The pipe

void WebBrowser::Send(const QString& session, const char* method, const QJsonObject& parameters, Answer answer)
{
    // Once the browser has gone commands are dropped, and their answers are never called.
    if (m_pipe < 0)
        return;
    QJsonObject command{
        {"id"_L1, ++m_lastCommand}, {"method"_L1, QString::fromLatin1(method)}, {"params"_L1, parameters}};
    if (!session.isEmpty())
        command["sessionId"_L1] = session;
    // The session is kept beside the answer so that Close can drop those of a page nobody wants
    // any more.
    if (answer)
        m_answers[m_lastCommand] = {session, std::move(answer)};
    m_output += QJsonDocument(command).toJson(QJsonDocument::Compact).toStdString();
    // A zero byte ends each message in both directions. JSON text escapes that character, so it
    // can't occur inside one.
    m_output += '\0';
    Write();
}

void WebBrowser::Write()
{
    while (!m_output.empty() && m_pipe >= 0) {
        // MSG_NOSIGNAL makes a broken connection an error here instead of a signal that would end
        // the program. What isn't taken stays in m_output for the next time.
        ssize_t count = send(m_pipe, m_output.data(), m_output.size(), MSG_NOSIGNAL);
        if (count < 0)
            break;
        m_output.erase(0, size_t(count));
    }
    // Asked for only while something is left over. A socket with room is always writable, and the
    // loop would never come to rest.
    if (m_pipeSource)
        wl_event_source_fd_update(m_pipeSource, WL_EVENT_READABLE | (m_output.empty() ? 0 : WL_EVENT_WRITABLE));
}

void WebBrowser::Read()
{
    char part[65536];
    ssize_t count = 0;
    while ((count = recv(m_pipe, part, sizeof part, 0)) > 0) {
        // A message may come in several parts, and what was searched before isn't searched again.
        // With 100 bytes of an unfinished message kept and 50 new ones, the search starts at 100;
        // a zero at 120 ends the message of bytes 0 to 119, and the 29 bytes from 121 on stay for
        // the next part.
        size_t searched = m_input.size();
        m_input.append(part, size_t(count));
        size_t start = 0;
        for (size_t end; (end = m_input.find('\0', std::max(start, searched))) != std::string::npos; start = end + 1) {
            // Refers to m_input without a copy, so it has to be parsed before the erase below.
            // Only the finished object goes into the queue.
            auto text = QByteArray::fromRawData(m_input.data() + start, qsizetype(end - start));
            QJsonObject message = QJsonDocument::fromJson(text).object();
            m_news.push_back([this, message] { OnMessage(message); });
        }
        m_input.erase(0, start);
    }
    if (count < 0 && (errno == EAGAIN || errno == EINTR))
        return;
    // The browser has ended, whoever wanted it.
    wl_event_source_remove(std::exchange(m_pipeSource, nullptr));
    // With m_pipe at -1 Send and Write do nothing any more. The pages hear of the end through the
    // queue, after all messages that came before it.
    close(std::exchange(m_pipe, -1));
    m_news.push_back([this] {
        for (const auto& page : std::vector(m_pages))
            page->Tell(WebNewsType::Gone);
    });
}

void WebBrowser::Note(std::function<void()> news)
{
    m_news.push_back(std::move(news));
}

void WebBrowser::Deliver()
{
    if (!m_screen)
        return;
    // Dispatching comes before the watcher is released, or it would find the same descriptor still
    // ready. The exchange gives one release for each wait, so calls that nobody asked for don't
    // pile any up.
    m_screen->Dispatch();
    // News may run loops of their own, in which there are more.
    if (m_isWaiting.exchange(false))
        m_delivered.release();
    while (!m_news.empty()) {
        // Taken out of the queue before it runs, because it may add news or come back into Deliver
        // through a loop of its own. It would otherwise be run twice.
        auto news = std::move(m_news.front());
        m_news.pop_front();
        news();
    }
    for (const auto& page : std::vector(m_pages))
        page->CheckAnswer();
}

void WebBrowser::WakeIn(std::chrono::milliseconds time)
{
    // There is one clock, so a later call replaces an earlier time. Zero would switch it off
    // instead of waking at once.
    if (m_screen)
        wl_event_source_timer_update(m_clock, int(time.count()));
}

bool WebBrowser::IsIdle()
{
    auto now = std::chrono::steady_clock::now();
    if (!IsRunning())
        return true;
    if (!m_pages.empty() || !m_downloads.empty()) {
        m_idleSince = {};
        return false;
    }
    // The default time stands for not idle. If the last page goes and this is first asked at 0 s,
    // the time is noted and the clock set; asked at 12 s it is still false, and when the clock
    // wakes the program at 30 s it becomes true. A page or download in between starts it afresh.
    if (m_idleSince == std::chrono::steady_clock::time_point()) {
        m_idleSince = now;
        WakeIn(Patience);
    }
    return now - m_idleSince >= Patience;
}

void WebBrowser::OnMessage(const QJsonObject& message)
{
    // Taken out before it is called, so an answer runs once and may send commands itself. A
    // command that failed has no result and gives an empty object, which OpenPage takes as
    // failure.
    if (auto answer = m_answers.extract(message["id"_L1].toInt())) {
        answer.mapped().second(message["result"_L1].toObject());
        return;
    }
    QString method = message["method"_L1].toString();
    if (method.isEmpty())
        return;
    QJsonObject parameters = message["params"_L1].toObject();
    QString session = message["sessionId"_L1].toString();
    if (session.isEmpty())
        return OnEvent(method, parameters);
    if (session == m_previewSession && method == "Runtime.bindingCalled"_L1)
        return OfferPreview();
    for (const auto& page : std::vector(m_pages))
        if (page->Session() == session)
            page->OnEvent(method, parameters);
}

void WebBrowser::OnEvent(const QString& method, const QJsonObject& parameters)
{
    if (method == "Target.attachedToTarget"_L1)
        return OnAttached(parameters);
    if (method.startsWith("Browser.download"_L1))
        return OnDownload(method, parameters);
    QJsonObject info = parameters["targetInfo"_L1].toObject();
    QString target = info.isEmpty() ? parameters["targetId"_L1].toString() : info["targetId"_L1].toString();
    // Information about one target comes again and again. The exchange remembers the target, so
    // that WatchPreview runs only when it is a new one.
    if (info["url"_L1].toString().startsWith("chrome://print"_L1) && std::exchange(m_preview, target) != target)
        WatchPreview();
    else if (method == "Target.targetDestroyed"_L1 && target == m_preview)
        m_preview.clear();
    // Goes through a copy, since pages are taken out of the list on the way and listeners may open
    // or close others.
    for (const auto& page : std::vector(m_pages)) {
        if (page->Target() != target || target.isEmpty())
            continue;
        if (method == "Target.targetCrashed"_L1) {
            page->OnCrash();
        } else if (method == "Target.targetDestroyed"_L1) { // not by us: then it would be forgotten by now
            std::erase(m_pages, page);
            page->Tell(WebNewsType::CloseRequested); // another page closed it
            page->Tell(WebNewsType::Gone);           // for whoever keeps its window
        }
    }
    if (method == "Target.targetDestroyed"_L1)
        for (const auto& page : m_pages)
            page->OnTargetGone(target);
}

// --- Pages and their windows

std::unique_ptr<WebPage> WebBrowser::OpenPage(WebPage::Listener listener)
{
    auto page = std::make_shared<WebBrowserPage>(*this);
    page->SetListener(std::move(listener));
    m_pages.push_back(page);
    m_pagesWithoutWindow.push_back(page);
    // Counts the commands not yet answered. While there are any, SortAttached can't tell a page
    // asked for here from one that a page opened.
    ++m_opening;
    // The handle is returned before the page exists. A window for each page is needed, as
    // MatchWindows gives every waiting page one.
    Send({}, "Target.createTarget",
         {{"url"_L1, "about:blank"_L1}, {"newWindow"_L1, true}, {"windowState"_L1, "fullscreen"_L1}},
         [this, page](const QJsonObject& result) {
             --m_opening;
             if (result.isEmpty()) {
                 std::erase(m_pagesWithoutWindow, page);
                 std::erase(m_pages, page);
                 page->Tell(WebNewsType::Gone);
             } else {
                 m_opened[result["targetId"_L1].toString()] = page;
             }
             SortAttached();
         });
    return std::make_unique<Handle>(shared_from_this(), page);
}

void WebBrowser::OnAttached(const QJsonObject& parameters)
{
    if (!parameters["waitingForDebugger"_L1].toBool()) // we asked for it
        return;
    m_attached.push_back(parameters);
    SortAttached();
}

// A page's number comes after the page itself; what nobody here has asked for is a window that a page opens.
void WebBrowser::SortAttached()
{
    // The list is emptied first, so that those pushed back below wait for the next call. If a page
    // is attached before its number is known, m_opening is 1 and it is kept; the answer then notes
    // the number in m_opened, lowers the count to 0 and sorts again, and now it is found.
    for (const QJsonObject& attached : std::exchange(m_attached, {})) {
        QString session = attached["sessionId"_L1].toString();
        QString target = attached["targetInfo"_L1].toObject()["targetId"_L1].toString();
        if (auto opened = m_opened.extract(target)) {
            opened.mapped()->Attach(target, session);
            Send({}, "Browser.getWindowForTarget", {{"targetId"_L1, target}},
                 [page = opened.mapped()](const QJsonObject& result) {
                     page->SetBrowserWindow(result["windowId"_L1].toInt());
                 });
            // If the handle was dropped in the meantime, Close could only take the listener away,
            // as there was no target yet. The closing is made up for here.
            if (opened.mapped()->IsListenedTo())
                opened.mapped()->Begin();
            else
                Close(*opened.mapped());
            continue;
        }
        if (m_opening) {
            m_attached.push_back(attached);
            continue;
        }
        auto page = std::make_shared<WebBrowserPage>(*this);
        page->Attach(target, session);
        m_pages.push_back(page);
        QJsonObject info = attached["targetInfo"_L1].toObject();
        WindowWish wish = TakeWish(info["openerId"_L1].toString());
        wish.holdsOpener = info["canAccessOpener"_L1].toBool();
        Send({}, "Browser.getWindowForTarget", {{"targetId"_L1, target}},
             [this, page, wish](const QJsonObject& result) {
                 RequestWindow(page, wish, result["windowId"_L1].toInt());
             });
    }
    MatchWindows();
}

// Those that the browser refuses by itself stay behind: the last one counts.
WebBrowser::WindowWish WebBrowser::TakeWish(const QString& openerTarget)
{
    WindowWish wish;
    std::shared_ptr<WebBrowserPage> opener;
    // Without a break, the latest wish that fits wins, and an empty opener fits them all. Of
    // wishes by A, B and A again the second of A is returned, both of A are removed and that of B
    // stays. If none fits the wish has no opener, and RequestWindow refuses it.
    for (const WindowWish& each : m_windowWishes)
        if (auto page = each.opener.lock(); page && (openerTarget.isEmpty() || page->Target() == openerTarget)) {
            wish = each;
            opener = page;
        }
    std::erase_if(m_windowWishes, [&](auto& each) { return each.opener.expired() || each.opener.lock() == opener; });
    return wish;
}

// Some pages come in a window of their own, others as a tab of that which opened them.
void WebBrowser::RequestWindow(const std::shared_ptr<WebBrowserPage>& page, const WindowWish& wish, int browserWindow)
{
    // A window number that another page already has means that this one is a tab in it. A tab gets
    // no window on the screen and must not wait for one.
    bool isTab = std::ranges::any_of(
        m_pages, [&](auto& other) { return other != page && other->BrowserWindow() == browserWindow; });
    if (!isTab) {
        page->SetBrowserWindow(browserWindow);
        m_pagesWithoutWindow.push_back(page);
        MatchWindows();
    }
    WebNews news = wish.news;
    news.type = WebNewsType::WindowRequested;
    news.window = ++m_lastRequest;
    // Stored before the opener hears of it, because its listener may accept or refuse at once.
    m_requested[news.window] = {page, wish, isTab};
    if (auto opener = wish.opener.lock(); opener && opener->IsListenedTo())
        opener->Tell(news);
    else
        RefuseWindow(news.window);
}

void WebBrowser::WindowOpenedBy(WebBrowserPage& page, const WebNews& news)
{
    constexpr size_t Most = 20; // a script may wish without end
    if (m_windowWishes.size() == Most)
        m_windowWishes.erase(m_windowWishes.begin());
    m_windowWishes.push_back({page.weak_from_this(), news});
}

std::unique_ptr<WebPage> WebBrowser::AcceptWindow(std::uint64_t window, WebPage::Listener listener)
{
    // A request can be answered once. A number that is unknown or already used gives null.
    auto found = m_requested.extract(window);
    if (!found)
        return nullptr;
    const WindowRequest& request = found.mapped();
    if (!request.isTab) {
        request.page->SetListener(std::move(listener));
        request.page->Begin();
        return std::make_unique<Handle>(shared_from_this(), request.page);
    }
    // A tab can't leave its window: a new page goes where it was to go. But for pages that are their own address:
    // only the program may open these, and trusts them.
    CloseRequested(request);
    auto page = OpenPage(std::move(listener));
    // OpenPage has just put the new page at the end of the list, and nothing is delivered in
    // between.
    if (QUrl(QString::fromStdU16String(request.wish.news.address)).scheme() != "data"_L1)
        m_pages.back()->SetFirstAddress(request.wish.news.address);
    return page;
}

void WebBrowser::RefuseWindow(std::uint64_t window)
{
    if (auto request = m_requested.extract(window))
        CloseRequested(request.mapped());
}

// Its opener stands still until one of them is let go. The window may be gone before it hears that.
void WebBrowser::CloseRequested(const WindowRequest& request)
{
    auto opener = request.wish.opener.lock();
    bool isHeld = request.wish.holdsOpener && opener && opener->IsListenedTo();
    // The session given here is the one that Close lets run on.
    Close(*request.page, isHeld ? opener->Session() : request.page->Session());
}

void WebBrowser::Close(WebBrowserPage& page)
{
    Close(page, page.Session());
}

void WebBrowser::Close(WebBrowserPage& page, const QString& waitingSession)
{
    page.SetListener(nullptr);
    if (page.Target().isEmpty()) // it isn't there yet, and is closed as soon as it is
        return;
    std::erase_if(m_answers, [&](auto& each) { return each.second.first == page.Session(); });
    // Offers of this page that have no path yet are answered with an empty one, as nobody is left
    // to choose. The copy leaves SaveOffered free to change the list.
    for (const auto& [file, download] : std::map(m_downloads))
        if (download.path.empty() && download.page.lock().get() == &page)
            SaveOffered(file, u"");
    Send({}, "Target.closeTarget", {{"targetId"_L1, page.Target()}});
    // After one that was never begun somebody still waits, and would take no click any more.
    Send(waitingSession, "Runtime.runIfWaitingForDebugger");
    // This may drop the last hold but the caller's, who must keep the page alive through the call,
    // as the handle, SortAttached and the window requests do.
    std::erase_if(m_pages, [&](auto& each) { return each.get() == &page; });
}

void WebBrowser::MatchWindows()
{
    // Pages and windows are paired in the order they came, whichever side is first. With pages P
    // and Q waiting, a window 7 goes to P, and Q waits for the next.
    while (!m_pagesWithoutWindow.empty() && !m_windowsWithoutPage.empty()) {
        m_pagesWithoutWindow.front()->SetWindow(m_windowsWithoutPage.front());
        m_pagesWithoutWindow.pop_front();
        m_windowsWithoutPage.pop_front();
    }
}

std::shared_ptr<WebBrowserPage> WebBrowser::FindPage(int window) const
{
    if (auto popup = m_popups.find(window); popup != m_popups.end())
        return popup->second;
    auto found = std::ranges::find_if(m_pages, [&](auto& page) { return page->Window() == window; });
    return found == m_pages.end() ? nullptr : *found;
}

void WebBrowser::WindowOpened(int window)
{
    m_windowsWithoutPage.push_back(window);
    MatchWindows();
}

void WebBrowser::WindowClosed(int window)
{
    // Its page never got one, and doesn't wait any longer.
    if (std::erase(m_windowsWithoutPage, window) && !m_pagesWithoutWindow.empty())
        m_pagesWithoutWindow.pop_front();
}

// The window has the browser's name in its title, too; the page's own is asked for. News of pages alone come late.
void WebBrowser::WindowRenamed(int window)
{
    auto page = FindPage(window);
    if (!page || page->Target().isEmpty())
        return;
    Note([this, page] {
        Send({}, "Target.getTargetInfo", {{"targetId"_L1, page->Target()}}, [page](const QJsonObject& result) {
            page->OnTitle(result["targetInfo"_L1].toObject()["title"_L1].toString());
        });
    });
}

void WebBrowser::Drawn(int window, const RECT& area)
{
    auto page = FindPage(window);
    if (!page)
        return;
    if (m_popups.contains(window))
        Note([=] { page->Tell({.type = WebNewsType::PopupPicture, .popup = window, .rect = area}); });
    else
        page->OnDrawn(area);
}

void WebBrowser::PopupOpened(int popup, int window, const RECT& rect)
{
    // The window may itself be a popup: FindPage then gives the page of that one, so a submenu
    // belongs to the same page.
    if (auto page = FindPage(window)) {
        m_popups[popup] = page;
        Note([=] { page->Tell({.type = WebNewsType::PopupOpened, .popup = popup, .rect = rect}); });
    }
}

void WebBrowser::PopupClosed(int popup)
{
    // The popup is forgotten at once, but its news queue up behind those of its opening and
    // drawing, so the listener hears them in order.
    if (auto page = m_popups.extract(popup))
        Note([page = page.mapped(), popup] { page->Tell({.type = WebNewsType::PopupClosed, .popup = popup}); });
}

void WebBrowser::CursorChanged(int standardCursor)
{
    Note([this, standardCursor] {
        for (const auto& page : std::vector(m_pages))
            page->Tell({.type = WebNewsType::Cursor, .cursor = standardCursor});
    });
}

void WebBrowser::TextFieldChanged(int window, bool hasFocus)
{
    if (auto page = FindPage(window))
        Note([page, hasFocus] { page->OnTextField(hasFocus); });
}

void WebBrowser::InputArrived()
{
    for (const auto& page : m_pages)
        page->SendWaitingKeys();
}

// --- What everybody asks

std::u16string FindBrowser(std::u16string_view folder)
{
    std::vector<std::string> places{ToUtf8(folder)};
    if (folder.empty()) {
        const char* path = std::getenv("PATH");
        std::istringstream list(path ? path : "/usr/bin");
        places.clear();
        for (std::string place; std::getline(list, place, ':');)
            places.push_back(place);
    }
    // Only absolute places count, so an empty or relative entry in PATH never leads to the current
    // directory. "/opt/bin::/usr/bin" gives three places, of which the middle one is skipped. The
    // first program that may be run wins, and an empty result means that there is none.
    for (const std::string& place : places)
        if (std::string program = place + "/chromium"; place.starts_with('/') && access(program.c_str(), X_OK) == 0)
            return FromUtf8(program);
    return {};
}

std::u16string BrowserVersion(std::u16string_view folder)
{
    // To ask the program itself takes longer than a user should wait; the system's list of packages knows.
    if (FindBrowser(folder) != u"/usr/bin/chromium")
        return {};
    std::ifstream packages("/var/lib/dpkg/status");
    std::string line;
    while (std::getline(packages, line) && line != "Package: chromium") {
    }
    // An empty line ends the package's entry, so no other package's version is taken. From
    // "Version: 1.2.3-4" the dash is at 14, and the 5 characters from 9 on give "1.2.3".
    while (std::getline(packages, line) && !line.empty())
        if (line.starts_with("Version: "))
            return FromUtf8(line.substr(9, line.find('-') - 9));
    return {};
}

std::shared_ptr<WebEngine> StartWebEngine(const WebEngineOptions& options)
{
    if (auto hook = EngineHook()) // it may replace itself
        return hook(options);
    BrowserList& browsers = Browsers();
    std::erase_if(browsers.running, [](auto& browser) { return !browser->IsRunning(); });
    // The folder alone decides; the other options count only for the call that starts the browser.
    for (const auto& browser : browsers.running)
        if (browser->DataFolder() == options.userDataFolder)
            return browser;
    // Waits for the threads that end browsers. One of them might still hold the lock of this very
    // folder, and the new browser would move to a second folder without the user's data.
    browsers.ending.clear(); // what they have written down is to be read again
    auto browser = std::make_shared<WebBrowser>(options);
    if (!browser->IsRunning())
        return nullptr;
    browsers.running.push_back(browser);
    return browser;
}

void SetWebEngineHook(std::function<std::shared_ptr<WebEngine>(const WebEngineOptions&)> hook)
{
    EngineHook() = std::move(hook);
}

void SetWebNewsHook(std::function<void()> hook)
{
    NewsHook() = std::move(hook);
}

void DeliverWebNews()
{
    BrowserList& browsers = Browsers();
    // Goes through a copy, as news may start another browser. The copy is gone before the next
    // loop, where it would count as a user of each.
    for (const auto& browser : std::vector(browsers.running))
        browser->Deliver();
    // Backwards, so that erasing one moves only those already looked at.
    for (size_t i = browsers.running.size(); i-- > 0;) {
        if (browsers.running[i].use_count() > 1 || !browsers.running[i]->IsIdle())
            continue;
        auto idle = std::move(browsers.running[i]);
        browsers.running.erase(browsers.running.begin() + std::ptrdiff_t(i));
        // The destructor may wait for seconds, so it runs on a thread of its own. The list held
        // the last pointer, so nobody else uses the browser by then.
        browsers.ending.emplace_back([idle = std::move(idle)]() mutable { idle.reset(); });
    }
}

}
