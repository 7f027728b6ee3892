#pragma once
// One page of the browser: its commands and what it tells, in the browser's own terms.

#include <QJsonObject>
#include <deque>
#include <map>
#include <memory>
#include <set>

#include "platform/host/WebBrowser.h"

namespace platform::host
{

struct KeyCap;

class WebBrowserPage : public std::enable_shared_from_this<WebBrowserPage>
{
public:
    explicit WebBrowserPage(WebBrowser& browser) : m_browser(browser) {}

    void SetListener(WebPage::Listener listener) { m_listener = std::move(listener); }
    void Attach(const QString& target, const QString& session); // the browser has it now
    void Begin();                                               // it may run
    void SetWindow(int window);
    void Tell(const WebNews& news);
    void Tell(WebNewsType type) { Tell(WebNews{.type = type}); }
    void OnEvent(const QString& method, const QJsonObject& parameters);
    void OnTitle(const QString& title);
    void OnCrash();
    void OnDrawn(const RECT& area);
    void OnTextField(bool hasFocus);
    void CheckAnswer(); // called from time to time

    const QString& Target() const { return m_target; }
    const QString& Session() const { return m_session; }
    QString Title() const { return m_title; }
    int Window() const { return m_window; }
    bool HasFocus() const { return m_hasFocus; }
    int BrowserWindow() const { return m_browserWindow; } // the browser's own number for it
    void SetBrowserWindow(int number) { m_browserWindow = number; }
    void SetFirstAddress(const std::u16string& address) { m_firstAddress = address; }
    bool IsListenedTo() const { return bool(m_listener); }

    void Navigate(std::u16string_view address);
    void AnswerNavigation(std::uint64_t navigation, bool go);
    void Reload();
    void OpenDeveloperTools();
    void OnTargetGone(const QString& target);
    void Go(int steps);
    void Evaluate(std::u16string_view script, std::function<void(std::u16string json)> answer);
    void GetContent(const std::string& request, std::function<void(bool, std::vector<std::uint8_t>)> answer);
    void AnswerFiles(const std::vector<std::u16string>& paths);
    void SetSize(SIZE size, double scale, const RECT& room);
    void SetVisible(bool visible);
    void SetFocus(bool focus);
    void SendInput(const Event& event, int popup);
    void SendWaitingKeys();
    void Send(const char* method, const QJsonObject& parameters = {}, WebBrowser::Answer answer = nullptr);

private:
    struct Navigation {
        std::uint64_t id = 0; // 0: none is on its way
        QString loader;
        QString paused; // the request that waits for an answer
        int status = 0;
        QString error;
        bool isCommitted = false;
    };

    WebWindowFeatures ReadFeatures(const QJsonArray& told);
    void OnPaused(const QJsonObject& parameters);
    void OnNavigated(const QJsonObject& frame);
    void OnNetwork(const QString& method, const QJsonObject& parameters);
    void OnBinding(const QJsonObject& parameters);
    void StartNavigation(const QString& address, const QString& loader, bool redirected);
    void CompleteNavigation();
    void AskHistory();
    void FitWidth();
    void AwaitFirstFrame();
    bool KeysMustWait() const;
    void SendKey(const Event& event);
    void SendKeyToQuestion(const Event& event, const KeyCap* cap);
    void AskForLife();
    // The browser itself shows something to the user, and the page may wait for him.
    bool IsAsking() const { return m_hasDialog || m_asksForName || !m_tools.isEmpty() || m_browser.IsPrinting(); }

    WebBrowser& m_browser;
    WebPage::Listener m_listener;
    QString m_target, m_session;
    int m_window = 0;
    int m_browserWindow = 0;
    std::u16string m_firstAddress; // where it goes by itself

    Navigation m_navigation;
    std::uint64_t m_lastNavigation = 0;
    QString m_scriptedAddress; // where a script, not the user, sends the page
    QString m_address, m_title;
    bool m_needsHistory = false;
    bool m_hasBegun = false;              // with a page of its own
    std::map<QString, QString> m_methods; // of requests on their way
    std::map<std::string, std::function<void()>> m_contentAsked;
    bool m_opensFullWindow = false; // with bars, as a script opens one without saying more
    int m_context = 0;              // in which the page's own scripts run
    int m_fileField = 0;

    SIZE m_size{};
    double m_scale = 1;
    RECT m_room{};
    bool m_isNarrow = false;
    bool m_isVisible = true, m_hasFocus = false;
    RECT m_drawn{};

    bool m_hasDialog = false;
    bool m_asksForName = false; // and password
    QString m_tools;            // those for developers, while they are open
    bool m_hasFirstFrame = false, m_awaitsFrame = false;
    std::deque<Event> m_waitingKeys; // for a click or the focus before them, which go another way
    std::set<int> m_screenKeys;      // held down, and told to the browser by its screen
    std::chrono::steady_clock::time_point m_asked{};
    bool m_isAsked = false, m_isHung = false, m_isCrashed = false;
};

}
