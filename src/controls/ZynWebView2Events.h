#pragma once
// What a web page tells, as records for the hooks of the control and its view. The interfaces in them are good for the
// time of the call.

#include "platform/com/WebView2.h"
#include "platform/platform.h"

template <class Args>
struct CZynWebView2Event {
    ICoreWebView2* m_pSender = nullptr;
    Args* m_pArgs = nullptr;
};

struct CZynWebView2NavigationStarting : CZynWebView2Event<ICoreWebView2NavigationStartingEventArgs> {
    CString m_strUri;
    BOOL m_bUserInitiated = FALSE;
    BOOL m_bRedirected = FALSE;
    BOOL m_bCancel = FALSE; // the hook may set it
    std::uint64_t m_nNavigationId = 0;
};

struct CZynWebView2NavigationCompleted : CZynWebView2Event<ICoreWebView2NavigationCompletedEventArgs> {
    BOOL m_bSuccess = FALSE;
    COREWEBVIEW2_WEB_ERROR_STATUS m_WebErrorStatus = COREWEBVIEW2_WEB_ERROR_STATUS_UNKNOWN;
    std::uint64_t m_nNavigationId = 0;
    int m_nHttpStatusCode = 0;
};

struct CZynWebView2ContentLoading : CZynWebView2Event<ICoreWebView2ContentLoadingEventArgs> {
    BOOL m_bErrorPage = FALSE;
    std::uint64_t m_nNavigationId = 0;
};

struct CZynWebView2SourceChanged : CZynWebView2Event<ICoreWebView2SourceChangedEventArgs> {
    BOOL m_bNewDocument = FALSE;
};

struct CZynWebView2NewWindowRequested : CZynWebView2Event<ICoreWebView2NewWindowRequestedEventArgs> {
    CString m_strUri;
    BOOL m_bUserInitiated = FALSE;
    // The hook may set these two: no window opens, or the page shows in this one.
    BOOL m_bHandled = FALSE;
    ICoreWebView2* m_pNewWindow = nullptr;
    struct Features {
        BOOL m_bHasPosition = FALSE;
        BOOL m_bHasSize = FALSE;
        UINT m_nLeft = 0, m_nTop = 0, m_nHeight = 0, m_nWidth = 0;
        BOOL m_bMenuBar = FALSE, m_bStatusBar = FALSE, m_bToolbar = FALSE, m_bScrollBars = FALSE;
    } m_Features;
};

struct CZynWebView2WebMessageReceived : CZynWebView2Event<ICoreWebView2WebMessageReceivedEventArgs> {
    CString m_strSource;
    CString m_strJson;
    CString m_strText; // empty when the message is no text
};

struct CZynWebView2ResponseReceived : CZynWebView2Event<ICoreWebView2WebResourceResponseReceivedEventArgs> {
    CString m_strUri;
    CString m_strMethod;
    int m_nStatusCode = 0;
    CString m_strReason;
    BOOL m_bGetContent = FALSE; // the hook may set it; OnGetResponseContentCompleted gets it later
};

struct CZynWebView2DOMContentLoaded : CZynWebView2Event<ICoreWebView2DOMContentLoadedEventArgs> {
    std::uint64_t m_nNavigationId = 0;
};

struct CZynWebView2ScriptCompleted {
    HRESULT m_hResult = S_OK;
    CString m_strJson;
};

struct CZynWebView2ResponseContent {
    HRESULT m_hResult = S_OK;
    IStream* m_pContent = nullptr;
};

// The hooks, which the control has and passes on to its view.
class CZynWebView2Hooks
{
public:
    virtual void OnNavigationStarting(CZynWebView2NavigationStarting& event) {}
    virtual void OnNavigationCompleted(CZynWebView2NavigationCompleted& event) {}
    virtual void OnDocumentTitleChanged() {}
    virtual void OnContentLoading(CZynWebView2ContentLoading& event) {}
    virtual void OnSourceChanged(CZynWebView2SourceChanged& event) {}
    virtual void OnHistoryChanged() {}
    virtual void OnProcessFailed(int kind) {} // COREWEBVIEW2_PROCESS_FAILED_KIND
    virtual void OnNewWindowRequested(CZynWebView2NewWindowRequested& event) {}
    virtual void OnWindowCloseRequested() {}
    virtual void OnZoomFactorChanged() {}
    virtual void OnExecuteScriptCompleted(CZynWebView2ScriptCompleted& event) {}
    virtual void OnGetResponseContentCompleted(CZynWebView2ResponseContent& event) {}
    virtual void OnWebResourceResponseReceived(CZynWebView2ResponseReceived& event) {}
    virtual void OnDOMContentLoaded(CZynWebView2DOMContentLoaded& event) {}
    virtual void OnWebMessageReceived(CZynWebView2WebMessageReceived& event) {}

protected:
    ~CZynWebView2Hooks() = default;
};
