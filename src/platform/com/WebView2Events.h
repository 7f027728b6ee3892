/*
 * Wraps one report about a web page, a host::WebNews or a failure kind, in the COM argument
 * objects that event handlers receive. The constructors keep what the getters will need, so an
 * object can answer after the report itself is gone. Most getters write through Give or GiveText.
 * Two classes also take an answer: a starting navigation keeps its cancel flag where the sender
 * can read it, and a request for a new window passes its result to a callback, once.
 */
#pragma once
// What the events of a web page hand to those who are told.

#include <functional>
#include <string>
#include <string_view>

#include "platform/com/WebView2.h"
#include "platform/host/WebEngine.h"

namespace platform
{

HRESULT GiveText(LPWSTR* target, std::u16string_view text);

template <class Target, class Value>
HRESULT Give(Target* target, Value value)
{
    // A null pointer ends in E_POINTER before anything is written, so the getters built on this
    // need no check of their own.
    if (!target)
        return E_POINTER;
    *target = Target(value);
    return S_OK;
}

// get_WebErrorStatus passes news.error as it stands, also when it is empty.
COREWEBVIEW2_WEB_ERROR_STATUS WebErrorOf(std::string_view name); // the browser's

class NavigationStartingArgs final : public ComObject<ICoreWebView2NavigationStartingEventArgs>
{
public:
    explicit NavigationStartingArgs(const host::WebNews& news) : m_news(news) {}

    HRESULT get_Uri(LPWSTR* uri) override { return GiveText(uri, m_news.address); }
    HRESULT get_IsUserInitiated(BOOL* value) override { return Give(value, m_news.userInitiated); }
    HRESULT get_IsRedirected(BOOL* value) override { return Give(value, m_news.redirected); }
    HRESULT get_Cancel(BOOL* cancel) override { return Give(cancel, isCancelled); }
    HRESULT put_Cancel(BOOL cancel) override
    {
        isCancelled = cancel;
        return S_OK;
    }
    // The same news.navigation number goes into the content, DOM and completed events, so a
    // handler can match them to this start.
    HRESULT get_NavigationId(std::uint64_t* id) override { return Give(id, m_news.navigation); }

    // Public so that whoever raised the event can read the answer after the handlers have run; it
    // stays FALSE if none of them calls put_Cancel.
    BOOL isCancelled = FALSE;

private:
    host::WebNews m_news;
};

class NavigationCompletedArgs final : public ComObject<ICoreWebView2NavigationCompletedEventArgs2>
{
public:
    explicit NavigationCompletedArgs(const host::WebNews& news) : m_news(news) {}

    // Both conditions must hold: an empty error with status 404 gives FALSE, an empty error with
    // status 200 gives TRUE.
    HRESULT get_IsSuccess(BOOL* value) override { return Give(value, m_news.error.empty() && m_news.status < 400); }
    HRESULT get_WebErrorStatus(COREWEBVIEW2_WEB_ERROR_STATUS* status) override
    {
        return Give(status, WebErrorOf(m_news.error));
    }
    HRESULT get_NavigationId(std::uint64_t* id) override { return Give(id, m_news.navigation); }
    HRESULT get_HttpStatusCode(int* status) override { return Give(status, m_news.status); }

private:
    host::WebNews m_news;
};

class ContentLoadingArgs final : public ComObject<ICoreWebView2ContentLoadingEventArgs>
{
public:
    explicit ContentLoadingArgs(const host::WebNews& news) : m_isErrorPage(news.errorPage), m_id(news.navigation) {}

    HRESULT get_IsErrorPage(BOOL* value) override { return Give(value, m_isErrorPage); }
    HRESULT get_NavigationId(std::uint64_t* id) override { return Give(id, m_id); }

private:
    bool m_isErrorPage;
    std::uint64_t m_id;
};

class SourceChangedArgs final : public ComObject<ICoreWebView2SourceChangedEventArgs>
{
public:
    explicit SourceChangedArgs(const host::WebNews& news) : m_isNew(news.newDocument) {}

    HRESULT get_IsNewDocument(BOOL* value) override { return Give(value, m_isNew); }

private:
    bool m_isNew;
};

class DomContentLoadedArgs final : public ComObject<ICoreWebView2DOMContentLoadedEventArgs>
{
public:
    explicit DomContentLoadedArgs(const host::WebNews& news) : m_id(news.navigation) {}

    HRESULT get_NavigationId(std::uint64_t* id) override { return Give(id, m_id); }

private:
    std::uint64_t m_id;
};

class ProcessFailedArgs final : public ComObject<ICoreWebView2ProcessFailedEventArgs>
{
public:
    // The kind comes ready from the caller; no news is involved here.
    explicit ProcessFailedArgs(COREWEBVIEW2_PROCESS_FAILED_KIND kind) : m_kind(kind) {}

    HRESULT get_ProcessFailedKind(COREWEBVIEW2_PROCESS_FAILED_KIND* kind) override { return Give(kind, m_kind); }

private:
    COREWEBVIEW2_PROCESS_FAILED_KIND m_kind;
};

class WebMessageReceivedArgs final : public ComObject<ICoreWebView2WebMessageReceivedEventArgs>
{
public:
    // The text of the news is handed out unchanged as JSON, so it must already be JSON when it
    // arrives.
    explicit WebMessageReceivedArgs(const host::WebNews& news) : m_source(news.address), m_json(news.text) {}

    HRESULT get_Source(LPWSTR* source) override { return GiveText(source, m_source); }
    HRESULT get_WebMessageAsJson(LPWSTR* json) override { return GiveText(json, m_json); }
    HRESULT TryGetWebMessageAsString(LPWSTR* text) override;

private:
    std::u16string m_source, m_json;
};

// A window that a page wants to open. Whoever defers the decision keeps this object until it is made.
class NewWindowRequestedArgs final : public ComObject<ICoreWebView2NewWindowRequestedEventArgs>
{
public:
    using Decision = std::function<void(ICoreWebView2* window, bool isHandled)>;

    NewWindowRequestedArgs(const host::WebNews& news, Decision decide) : m_news(news), m_decide(std::move(decide)) {}
    // Decides at the latest when the object goes, with what has been put by then: no window and
    // false if no handler touched it.
    ~NewWindowRequestedArgs() override { Decide(); }

    void Decide()
    {
        // The callback is taken out before it is called, so it runs at most once: after an
        // explicit Decide the destructor finds nothing left to call.
        if (auto decide = std::exchange(m_decide, nullptr))
            decide(m_window, m_isHandled);
    }

    HRESULT get_Uri(LPWSTR* uri) override { return GiveText(uri, m_news.address); }
    HRESULT put_NewWindow(ICoreWebView2* window) override
    {
        // Counts only until Decide has run; what is put later reaches the getter but no longer the
        // callback.
        m_window = window;
        return S_OK;
    }
    HRESULT get_NewWindow(ICoreWebView2** window) override { return m_window.CopyTo(window); }
    HRESULT put_Handled(BOOL handled) override
    {
        m_isHandled = handled;
        return S_OK;
    }
    HRESULT get_Handled(BOOL* handled) override { return Give(handled, m_isHandled); }
    HRESULT get_IsUserInitiated(BOOL* value) override { return Give(value, m_news.userInitiated); }
    HRESULT GetDeferral(ICoreWebView2Deferral** deferral) override;
    HRESULT get_WindowFeatures(ICoreWebView2WindowFeatures** features) override;

private:
    host::WebNews m_news;
    Decision m_decide;
    ComPtr<ICoreWebView2> m_window;
    bool m_isHandled = false;
};

class ResponseReceivedArgs final : public ComObject<ICoreWebView2WebResourceResponseReceivedEventArgs>
{
public:
    using Content = std::function<void(ICoreWebView2WebResourceResponseViewGetContentCompletedHandler* handler)>;

    // The content is no value here but a function that is given the handler to be called on
    // completion.
    ResponseReceivedArgs(const host::WebNews& news, Content content) : m_news(news), m_content(std::move(content)) {}

    HRESULT get_Request(ICoreWebView2WebResourceRequest** request) override;
    HRESULT get_Response(ICoreWebView2WebResourceResponseView** response) override;

private:
    host::WebNews m_news;
    Content m_content;
};

}
