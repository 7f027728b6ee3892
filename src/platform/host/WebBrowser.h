#pragma once
// The browser's process: its start and end, the pipe for commands, and which page shows in which window.

#include <QJsonObject>
#include <atomic>
#include <chrono>
#include <deque>
#include <functional>
#include <memory>
#include <semaphore>
#include <thread>

#include "platform/host/WebEngine.h"
#include "platform/host/WebScreen.h"

namespace platform::host
{

class WebBrowserPage;

class WebBrowser final : public WebEngine, public std::enable_shared_from_this<WebBrowser>, public WebScreen::Listener
{
public:
    using Answer = std::function<void(const QJsonObject& result)>; // empty when the command failed

    explicit WebBrowser(const WebEngineOptions& options);
    ~WebBrowser() override;

    bool IsRunning() const { return m_process > 0 && m_pipe >= 0; }
    const std::u16string& DataFolder() const { return m_wantedFolder; }

    std::unique_ptr<WebPage> OpenPage(WebPage::Listener listener) override;
    std::unique_ptr<WebPage> AcceptWindow(std::uint64_t window, WebPage::Listener listener) override;
    void RefuseWindow(std::uint64_t window) override;

    // Takes what the browser has told, and hands it on.
    void Deliver();
    void WakeIn(std::chrono::milliseconds time); // for another delivery
    bool IsIdle();                               // for so long that nobody seems to need it any more

    // For the pages.
    WebScreen& Screen() { return *m_screen; }
    bool IsPrinting() const { return !m_preview.isEmpty(); } // a preview lies over the page
    void Send(const QString& session, const char* method, const QJsonObject& parameters = {}, Answer answer = nullptr);
    void Note(std::function<void()> news);
    void Close(WebBrowserPage& page);
    void WindowOpenedBy(WebBrowserPage& page, const WebNews& news);
    void SaveOffered(const std::string& file, const std::u16string& path);

private:
    struct WindowWish {
        std::weak_ptr<WebBrowserPage> opener;
        WebNews news;
        bool holdsOpener = false; // until it is decided
    };
    struct WindowRequest {
        std::shared_ptr<WebBrowserPage> page;
        WindowWish wish;
        bool isTab = false;
    };
    // A file on its way to the user's disk. It waits among the browser's data until both it and its place are there.
    struct Download {
        std::weak_ptr<WebBrowserPage> page;
        std::u16string name;
        std::string path;
        bool isComplete = false;
    };

    bool LockFolder(const WebEngineOptions& options);
    void Start(const std::string& program, const WebEngineOptions& options);
    void Watch();
    void Read();
    void Write();
    void End();

    void OnMessage(const QJsonObject& message);
    void OnEvent(const QString& method, const QJsonObject& parameters);
    void OnAttached(const QJsonObject& parameters);
    std::shared_ptr<WebBrowserPage> PageOfFrame(const QString& frame) const;
    void Offer(const std::string& file, Download download);
    void OnDownload(const QString& method, const QJsonObject& parameters);
    void Save(const std::string& file);
    void WatchPreview();
    void OfferPreview();
    std::string DownloadFolder() const { return m_folder + "/Panoply downloads"; }
    void SortAttached();
    WindowWish TakeWish(const QString& openerTarget);
    void MatchWindows();
    void RequestWindow(const std::shared_ptr<WebBrowserPage>& page, const WindowWish& wish, int browserWindow);
    void CloseRequested(const WindowRequest& request);
    void Close(WebBrowserPage& page, const QString& waitingSession);
    std::shared_ptr<WebBrowserPage> FindPage(int window) const;

    void WindowOpened(int window) override;
    void WindowClosed(int window) override;
    void WindowRenamed(int window) override;
    void Drawn(int window, const RECT& area) override;
    void PopupOpened(int popup, int window, const RECT& rect) override;
    void PopupClosed(int popup) override;
    void CursorChanged(int standardCursor) override;
    void TextFieldChanged(int window, bool hasFocus) override;
    void InputArrived() override;

    std::u16string m_wantedFolder;
    std::string m_folder;
    bool m_isTemporary = false;
    int m_lock = -1;
    int m_process = 0;
    int m_pipe = -1;
    std::unique_ptr<WebScreen> m_screen;
    wl_event_source* m_pipeSource = nullptr;
    wl_event_source* m_clock = nullptr;
    std::chrono::steady_clock::time_point m_idleSince{};
    std::string m_input, m_output;
    int m_lastCommand = 0;
    std::map<int, std::pair<QString, Answer>> m_answers; // with the session that owes them

    std::deque<std::function<void()>> m_news;
    std::vector<std::shared_ptr<WebBrowserPage>> m_pages;
    std::deque<std::shared_ptr<WebBrowserPage>> m_pagesWithoutWindow;
    std::deque<int> m_windowsWithoutPage;
    std::map<int, std::shared_ptr<WebBrowserPage>> m_popups;
    QString m_preview, m_previewSession;
    int m_opening = 0; // targets that were asked for and have no number yet
    std::map<QString, std::shared_ptr<WebBrowserPage>> m_opened;
    std::vector<QJsonObject> m_attached;
    std::vector<WindowWish> m_windowWishes;
    std::map<std::uint64_t, WindowRequest> m_requested;
    std::uint64_t m_lastRequest = 0;
    std::map<std::string, Download> m_downloads; // by the browser's name for the file

    std::thread m_watcher;
    int m_stop = -1; // wakes the watcher for the last time
    std::counting_semaphore<> m_delivered{0};
    std::atomic<bool> m_isWaiting = false;  // the watcher, until what it has seen is delivered
    const std::function<void()> m_tellNews; // for the watcher
};

}
