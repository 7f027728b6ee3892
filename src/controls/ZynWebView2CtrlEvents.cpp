// What the browser tells the control, and the control its view.
#include "controls/ZynWebView2Browser.h"
#include "controls/ZynWebView2View.h"

// Pairs each event with the method that takes it back, so that RemoveEventHandlers can undo what
// succeeded here. A second call without RemoveEventHandlers in between would raise the hooks twice
// for one event.
void CZynWebView2Ctrl::AddEventHandlers()
{
    ICoreWebView2* page = GetPage();
    if (!page)
        return;
    auto add = [this]<class Source, class Handler>(Source* source,
                                                   HRESULT (Source::*addTo)(Handler*, EventRegistrationToken*),
                                                   HRESULT (Source::*removeFrom)(EventRegistrationToken), auto raise) {
        // The handler holds m_link and not the control itself, because the browser may keep it
        // longer than the control lives. The browser gets S_OK whatever the hook did, as hooks
        // return nothing.
        auto handler =
            MakeWebViewHandler(&Handler::Invoke, m_link, [raise](CZynWebView2Ctrl& control, auto* sender, auto* args) {
                raise(control, sender, args);
                return S_OK;
            });
        EventRegistrationToken token;
        // Only a registration that succeeded has a token to give back, so a failed one leaves no
        // entry. The entry holds its own reference to the source, which therefore lives until the
        // removal.
        if (Check((source->*addTo)(handler, &token)))
            m_pBrowser->registrations.push_back(
                [source = CComPtr<Source>(source), removeFrom, token] { (source->*removeFrom)(token); });
    };
    using Control = CZynWebView2Ctrl;

    add(page, &ICoreWebView2::add_NavigationStarting, &ICoreWebView2::remove_NavigationStarting,
        [](Control& control, auto* sender, auto* args) { control.RaiseNavigationStarting(sender, args); });
    add(page, &ICoreWebView2::add_NavigationCompleted, &ICoreWebView2::remove_NavigationCompleted,
        [](Control& control, auto* sender, auto* args) { control.RaiseNavigationCompleted(sender, args); });
    add(page, &ICoreWebView2::add_DocumentTitleChanged, &ICoreWebView2::remove_DocumentTitleChanged,
        [](Control& control, auto*, auto*) { control.OnDocumentTitleChanged(); });
    add(page, &ICoreWebView2::add_ContentLoading, &ICoreWebView2::remove_ContentLoading,
        [](Control& control, auto* sender, auto* args) {
            CZynWebView2ContentLoading event{{sender, args}};
            control.Read(args, &ICoreWebView2ContentLoadingEventArgs::get_IsErrorPage, event.m_bErrorPage);
            control.Read(args, &ICoreWebView2ContentLoadingEventArgs::get_NavigationId, event.m_nNavigationId);
            control.OnContentLoading(event);
        });
    add(page, &ICoreWebView2::add_SourceChanged, &ICoreWebView2::remove_SourceChanged,
        [](Control& control, auto* sender, auto* args) {
            // Stored before the hook runs, so that whoever is called from it finds the new address
            // here.
            control.m_strLastAddress = control.ReadText(sender, &ICoreWebView2::get_Source);
            CZynWebView2SourceChanged event{{sender, args}};
            control.Read(args, &ICoreWebView2SourceChangedEventArgs::get_IsNewDocument, event.m_bNewDocument);
            control.OnSourceChanged(event);
        });
    add(page, &ICoreWebView2::add_HistoryChanged, &ICoreWebView2::remove_HistoryChanged,
        [](Control& control, auto*, auto*) { control.OnHistoryChanged(); });
    add(page, &ICoreWebView2::add_ProcessFailed, &ICoreWebView2::remove_ProcessFailed,
        [](Control& control, auto*, auto* args) {
            int kind = 0;
            control.Read(args, &ICoreWebView2ProcessFailedEventArgs::get_ProcessFailedKind, kind);
            control.OnProcessFailed(kind);
        });
    add(page, &ICoreWebView2::add_NewWindowRequested, &ICoreWebView2::remove_NewWindowRequested,
        [](Control& control, auto* sender, auto* args) { control.RaiseNewWindowRequested(sender, args); });
    add(page, &ICoreWebView2::add_WindowCloseRequested, &ICoreWebView2::remove_WindowCloseRequested,
        [](Control& control, auto*, auto*) { control.OnWindowCloseRequested(); });
    add(page, &ICoreWebView2::add_WebMessageReceived, &ICoreWebView2::remove_WebMessageReceived,
        [](Control& control, auto* sender, auto* args) { control.RaiseWebMessageReceived(sender, args); });
    add(GetController(), &ICoreWebView2Controller::add_ZoomFactorChanged,
        &ICoreWebView2Controller::remove_ZoomFactorChanged,
        [](Control& control, auto*, auto*) { control.OnZoomFactorChanged(); });

    // Older browser runtimes lack this interface. The events above work without it;
    // OnWebResourceResponseReceived and OnDOMContentLoaded then stay silent.
    CComQIPtr<ICoreWebView2_2> newer(page);
    if (!newer)
        return;
    add(newer.p, &ICoreWebView2_2::add_WebResourceResponseReceived,
        &ICoreWebView2_2::remove_WebResourceResponseReceived,
        [](Control& control, auto* sender, auto* args) { control.RaiseResponseReceived(sender, args); });
    add(newer.p, &ICoreWebView2_2::add_DOMContentLoaded, &ICoreWebView2_2::remove_DOMContentLoaded,
        [](Control& control, auto* sender, auto* args) {
            CZynWebView2DOMContentLoaded event{{sender, args}};
            control.Read(args, &ICoreWebView2DOMContentLoadedEventArgs::get_NavigationId, event.m_nNavigationId);
            control.OnDOMContentLoaded(event);
        });
}

void CZynWebView2Ctrl::RemoveEventHandlers()
{
    if (!m_pBrowser)
        return;
    // The list is emptied before the first entry runs, so a second call finds nothing to take back
    // and no token is used twice.
    for (const auto& takeBack : std::exchange(m_pBrowser->registrations, {}))
        takeBack();
}

// --- Events with more in them. A hook may close the control: after it, only the browser's own objects count.

void CZynWebView2Ctrl::RaiseNavigationStarting(ICoreWebView2* page, ICoreWebView2NavigationStartingEventArgs* args)
{
    using Args = ICoreWebView2NavigationStartingEventArgs;
    CZynWebView2NavigationStarting event{{page, args}};
    event.m_strUri = ReadText(args, &Args::get_Uri);
    Read(args, &Args::get_IsUserInitiated, event.m_bUserInitiated);
    Read(args, &Args::get_IsRedirected, event.m_bRedirected);
    Read(args, &Args::get_Cancel, event.m_bCancel);
    Read(args, &Args::get_NavigationId, event.m_nNavigationId);
    OnNavigationStarting(event);
    // Only TRUE is written back: a hook that sets the flag to FALSE doesn't revive a navigation
    // that was cancelled before.
    if (event.m_bCancel)
        args->put_Cancel(TRUE);
}

void CZynWebView2Ctrl::RaiseNavigationCompleted(ICoreWebView2* page, ICoreWebView2NavigationCompletedEventArgs* args)
{
    using Args = ICoreWebView2NavigationCompletedEventArgs;
    CZynWebView2NavigationCompleted event{{page, args}};
    Read(args, &Args::get_IsSuccess, event.m_bSuccess);
    Read(args, &Args::get_WebErrorStatus, event.m_WebErrorStatus);
    Read(args, &Args::get_NavigationId, event.m_nNavigationId);
    // The HTTP status comes with a later interface. Where the runtime lacks it, m_nHttpStatusCode
    // stays 0, which a hook should read as unknown and not as an answer of the server.
    if (CComQIPtr<ICoreWebView2NavigationCompletedEventArgs2> newer(args); newer)
        Read(newer.p, &ICoreWebView2NavigationCompletedEventArgs2::get_HttpStatusCode, event.m_nHttpStatusCode);
    OnNavigationCompleted(event);
}

// The hook has to decide before it returns: its results go back to the browser right after it, and
// the event ends with this call.
void CZynWebView2Ctrl::RaiseNewWindowRequested(ICoreWebView2* page, ICoreWebView2NewWindowRequestedEventArgs* args)
{
    using Args = ICoreWebView2NewWindowRequestedEventArgs;
    using Wanted = ICoreWebView2WindowFeatures;
    CZynWebView2NewWindowRequested event{{page, args}};
    event.m_strUri = ReadText(args, &Args::get_Uri);
    Read(args, &Args::get_IsUserInitiated, event.m_bUserInitiated);
    Read(args, &Args::get_Handled, event.m_bHandled);
    CComPtr<ICoreWebView2WindowFeatures> features;
    if (Check(args->get_WindowFeatures(&features)) && features) {
        auto& wanted = event.m_Features;
        Read(features.p, &Wanted::get_HasPosition, wanted.m_bHasPosition);
        Read(features.p, &Wanted::get_HasSize, wanted.m_bHasSize);
        Read(features.p, &Wanted::get_Left, wanted.m_nLeft);
        Read(features.p, &Wanted::get_Top, wanted.m_nTop);
        Read(features.p, &Wanted::get_Height, wanted.m_nHeight);
        Read(features.p, &Wanted::get_Width, wanted.m_nWidth);
        Read(features.p, &Wanted::get_ShouldDisplayMenuBar, wanted.m_bMenuBar);
        Read(features.p, &Wanted::get_ShouldDisplayStatus, wanted.m_bStatusBar);
        Read(features.p, &Wanted::get_ShouldDisplayToolbar, wanted.m_bToolbar);
        Read(features.p, &Wanted::get_ShouldDisplayScrollBars, wanted.m_bScrollBars);
    }
    // Taken before the hook, which may run a message loop, for instance to create a window; the
    // browser waits with its decision until Complete.
    CComPtr<ICoreWebView2Deferral> deferral;
    Check(args->GetDeferral(&deferral));
    OnNewWindowRequested(event);
    if (event.m_pNewWindow)
        args->put_NewWindow(event.m_pNewWindow);
    // A window from the hook settles the request even if it left m_bHandled FALSE. With neither
    // set, put_Handled isn't called and the browser goes on by its own default, a window of its
    // own.
    if (event.m_pNewWindow || event.m_bHandled)
        args->put_Handled(TRUE);
    if (deferral)
        deferral->Complete();
}

void CZynWebView2Ctrl::RaiseWebMessageReceived(ICoreWebView2* page, ICoreWebView2WebMessageReceivedEventArgs* args)
{
    using Args = ICoreWebView2WebMessageReceivedEventArgs;
    CZynWebView2WebMessageReceived event{{page, args}};
    event.m_strSource = ReadText(args, &Args::get_Source);
    event.m_strJson = ReadText(args, &Args::get_WebMessageAsJson);
    LPWSTR text = nullptr;
    // E_INVALIDARG is the browser's way to say that the message is no string, so it isn't checked
    // as a failure. A page that posts the object {"a":1} fills m_strJson with it and leaves
    // m_strText empty.
    if (const HRESULT result = args->TryGetWebMessageAsString(&text); result != E_INVALIDARG)
        Check(result);
    // CString copies the characters, so the browser's buffer can be freed at once. Both steps
    // accept null, which is what a message without text leaves.
    event.m_strText = text;
    ::CoTaskMemFree(text);
    OnWebMessageReceived(event);
}

// Runs in two stages: the hook sees request and status now, and the body is fetched only if it
// sets m_bGetContent. The body then comes later, through OnGetResponseContentCompleted.
void CZynWebView2Ctrl::RaiseResponseReceived(ICoreWebView2* page,
                                             ICoreWebView2WebResourceResponseReceivedEventArgs* args)
{
    CZynWebView2ResponseReceived event{{page, args}};
    CComPtr<ICoreWebView2WebResourceRequest> request;
    CComPtr<ICoreWebView2WebResourceResponseView> response;
    if (Check(args->get_Request(&request)) && request) {
        event.m_strUri = ReadText(request.p, &ICoreWebView2WebResourceRequest::get_Uri);
        event.m_strMethod = ReadText(request.p, &ICoreWebView2WebResourceRequest::get_Method);
    }
    if (Check(args->get_Response(&response)) && response) {
        Read(response.p, &ICoreWebView2WebResourceResponseView::get_StatusCode, event.m_nStatusCode);
        event.m_strReason = ReadText(response.p, &ICoreWebView2WebResourceResponseView::get_ReasonPhrase);
    }
    // A copy on the stack, because the hook may destroy the control and m_link with it. The shared
    // pointer inside stays readable and holds null once the control is gone.
    const Link link = m_link;
    OnWebResourceResponseReceived(event);
    // The link is tested before Check and m_link are used below, as both belong to the control.
    if (!*link || !event.m_bGetContent || !response)
        return;
    // The handler checks the link again when the content comes, since the control may have gone in
    // between. A failed result reaches the hook too, so it must look at m_hResult before it uses
    // the stream.
    Check(response->GetContent(
        MakeWebViewHandler(&ICoreWebView2WebResourceResponseViewGetContentCompletedHandler::Invoke, m_link,
                           [](CZynWebView2Ctrl& control, HRESULT result, IStream* content) {
                               CZynWebView2ResponseContent event{result, content};
                               control.OnGetResponseContentCompleted(event);
                               return S_OK;
                           })));
}

// --- The hooks

CZynWebView2View* CZynWebView2Ctrl::GetView() const
{
    // GetParent needs a window, so a control without one has no view. A parent of another class,
    // such as a dialog, gives null too.
    return GetSafeHwnd() ? DYNAMIC_DOWNCAST(CZynWebView2View, GetParent()) : nullptr;
}

// The event goes on by reference, so m_bCancel set in the view is what RaiseNavigationStarting
// reads afterwards. An override that doesn't call this one keeps the event from the view.
void CZynWebView2Ctrl::OnNavigationStarting(CZynWebView2NavigationStarting& event)
{
    if (CZynWebView2View* view = GetView())
        view->OnNavigationStarting(event);
}

void CZynWebView2Ctrl::OnNavigationCompleted(CZynWebView2NavigationCompleted& event)
{
    if (CZynWebView2View* view = GetView())
        view->OnNavigationCompleted(event);
}

void CZynWebView2Ctrl::OnDocumentTitleChanged()
{
    if (CZynWebView2View* view = GetView())
        view->OnDocumentTitleChanged();
}

void CZynWebView2Ctrl::OnContentLoading(CZynWebView2ContentLoading& event)
{
    if (CZynWebView2View* view = GetView())
        view->OnContentLoading(event);
}

void CZynWebView2Ctrl::OnSourceChanged(CZynWebView2SourceChanged& event)
{
    if (CZynWebView2View* view = GetView())
        view->OnSourceChanged(event);
}

void CZynWebView2Ctrl::OnHistoryChanged()
{
    if (CZynWebView2View* view = GetView())
        view->OnHistoryChanged();
}

// The control deals with its own message first and then tells the view. A page that hangs gets a
// message, which HideMessage takes away when the page answers again.
void CZynWebView2Ctrl::OnProcessFailed(int kind)
{
    switch (kind) {
    case COREWEBVIEW2_PROCESS_FAILED_KIND_RENDER_PROCESS_RESPONSIVE: HideMessage(); break;
    case COREWEBVIEW2_PROCESS_FAILED_KIND_RENDER_PROCESS_UNRESPONSIVE:
        ShowMessage(u"Page doesn't answer",
                    u"A script in it keeps it busy. It appears again as soon as the script is done; or load it anew.",
                    u"Load the page again");
        break;
    case COREWEBVIEW2_PROCESS_FAILED_KIND_RENDER_PROCESS_EXITED:
        ShowMessage(u"Page has ended", u"What was typed into it is lost. All else goes on working.",
                    u"Load the page again");
        break;
    default:
        Close();
        ShowMessage(u"Browser has ended", u"What was typed into its pages is lost. All else goes on working.",
                    u"Load the page again");
    }
    if (CZynWebView2View* view = GetView())
        view->OnProcessFailed(kind);
}

void CZynWebView2Ctrl::OnNewWindowRequested(CZynWebView2NewWindowRequested& event)
{
    // Set before the view is asked, so the view has the last word: it may set FALSE again, or give
    // m_pNewWindow, which RaiseNewWindowRequested honours in either case.
    if (!m_bAllowNewWindows)
        event.m_bHandled = TRUE;
    if (CZynWebView2View* view = GetView())
        view->OnNewWindowRequested(event);
}

void CZynWebView2Ctrl::OnWindowCloseRequested()
{
    if (CZynWebView2View* view = GetView())
        view->OnWindowCloseRequested();
}

void CZynWebView2Ctrl::OnZoomFactorChanged()
{
    if (CZynWebView2View* view = GetView())
        view->OnZoomFactorChanged();
}

void CZynWebView2Ctrl::OnExecuteScriptCompleted(CZynWebView2ScriptCompleted& event)
{
    if (CZynWebView2View* view = GetView())
        view->OnExecuteScriptCompleted(event);
}

// A hook that needs the stream after the call has to take its own reference.
void CZynWebView2Ctrl::OnGetResponseContentCompleted(CZynWebView2ResponseContent& event)
{
    if (CZynWebView2View* view = GetView())
        view->OnGetResponseContentCompleted(event);
}

// The view asks for the body by setting m_bGetContent in this same record; RaiseResponseReceived
// looks at it as soon as this returns.
void CZynWebView2Ctrl::OnWebResourceResponseReceived(CZynWebView2ResponseReceived& event)
{
    if (CZynWebView2View* view = GetView())
        view->OnWebResourceResponseReceived(event);
}

void CZynWebView2Ctrl::OnDOMContentLoaded(CZynWebView2DOMContentLoaded& event)
{
    if (CZynWebView2View* view = GetView())
        view->OnDOMContentLoaded(event);
}

void CZynWebView2Ctrl::OnWebMessageReceived(CZynWebView2WebMessageReceived& event)
{
    if (CZynWebView2View* view = GetView())
        view->OnWebMessageReceived(event);
}
