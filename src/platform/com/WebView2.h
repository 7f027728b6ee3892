/*
 * Declares the COM interfaces through which a program shows web pages and steers them. Calls that
 * start longer work take a completion handler, whose Invoke gets an HRESULT and then the result;
 * events go to handlers whose Invoke gets the sender and an arguments object. An add_ call joins
 * an event handler and writes a token, and the remove_ call of the same event takes that token
 * back. A program comes from the environment to a controller for its parent window, and from there
 * through get_CoreWebView2 to the page. Further calls sit in derived interfaces whose names end in
 * 2 and are reached with QueryInterface.
 */
#pragma once
// Web pages in a window, as programs for Windows use them: an environment is made, it makes a controller for a window,
// and the controller has the page. All of it answers later, through the message loop; so do the events.
//
// The pages are drawn by a browser that runs as a process of its own (platform/host/WebEngine.h). Texts that a getter
// hands out are the caller's, who frees them with CoTaskMemFree.

#include "platform/com/Unknown.h"
#include "platform/user/Windows.h"

// The receipt for one add_ call, to be kept with the object that gave it and handed to the remove_
// call of the same event. The remove_ calls take it by value and can't reset it, so a program that
// tests value for 0 has to clear it itself after removing.
struct EventRegistrationToken {
    std::int64_t value = 0; // 0: not registered
};

// The values count up from 0 in the order of the lines, so UNKNOWN is 0 and UNEXPECTED_ERROR is
// 16. A new name in the middle would shift the numbers below it, and code built with the former
// order would misread them. Zero doesn't mean success here; get_IsSuccess tells that.
enum COREWEBVIEW2_WEB_ERROR_STATUS {
    COREWEBVIEW2_WEB_ERROR_STATUS_UNKNOWN,
    COREWEBVIEW2_WEB_ERROR_STATUS_CERTIFICATE_COMMON_NAME_IS_INCORRECT,
    COREWEBVIEW2_WEB_ERROR_STATUS_CERTIFICATE_EXPIRED,
    COREWEBVIEW2_WEB_ERROR_STATUS_CLIENT_CERTIFICATE_CONTAINS_ERRORS,
    COREWEBVIEW2_WEB_ERROR_STATUS_CERTIFICATE_REVOKED,
    COREWEBVIEW2_WEB_ERROR_STATUS_CERTIFICATE_IS_INVALID,
    COREWEBVIEW2_WEB_ERROR_STATUS_SERVER_UNREACHABLE,
    COREWEBVIEW2_WEB_ERROR_STATUS_TIMEOUT,
    COREWEBVIEW2_WEB_ERROR_STATUS_ERROR_HTTP_INVALID_SERVER_RESPONSE,
    COREWEBVIEW2_WEB_ERROR_STATUS_CONNECTION_ABORTED,
    COREWEBVIEW2_WEB_ERROR_STATUS_CONNECTION_RESET,
    COREWEBVIEW2_WEB_ERROR_STATUS_DISCONNECTED,
    COREWEBVIEW2_WEB_ERROR_STATUS_CANNOT_CONNECT,
    COREWEBVIEW2_WEB_ERROR_STATUS_HOST_NAME_NOT_RESOLVED,
    COREWEBVIEW2_WEB_ERROR_STATUS_OPERATION_CANCELED,
    COREWEBVIEW2_WEB_ERROR_STATUS_REDIRECT_FAILED,
    COREWEBVIEW2_WEB_ERROR_STATUS_UNEXPECTED_ERROR,
};

// The kinds call for different answers. After BROWSER_PROCESS_EXITED the old controller is of no
// more use and a new one has to be made, while the loss of a render process leaves the controller
// in place.
enum COREWEBVIEW2_PROCESS_FAILED_KIND {
    COREWEBVIEW2_PROCESS_FAILED_KIND_BROWSER_PROCESS_EXITED,      // every page is gone, and the controllers are closed
    COREWEBVIEW2_PROCESS_FAILED_KIND_RENDER_PROCESS_EXITED,       // Reload starts it again
    COREWEBVIEW2_PROCESS_FAILED_KIND_RENDER_PROCESS_UNRESPONSIVE, // it may still go on,
    COREWEBVIEW2_PROCESS_FAILED_KIND_RENDER_PROCESS_RESPONSIVE,   // and does
};

// Tells how the focus comes into the page. NEXT fits a Tab from the control before the page and
// PREVIOUS a Shift+Tab from the control after it, so that the page can begin at its first or its
// last element.
enum COREWEBVIEW2_MOVE_FOCUS_REASON {
    COREWEBVIEW2_MOVE_FOCUS_REASON_PROGRAMMATIC,
    COREWEBVIEW2_MOVE_FOCUS_REASON_NEXT,
    COREWEBVIEW2_MOVE_FOCUS_REASON_PREVIOUS,
};

// Declared ahead because the handlers below take pointers to these types, which are defined
// further down. A pointer needs no complete type, but a call through it does.
struct ICoreWebView2;
struct ICoreWebView2Controller;
struct ICoreWebView2Environment;

// Goes into CreateCoreWebView2EnvironmentWithOptions, so the values have to be set before that
// call: ICoreWebView2Environment has no setter to change them afterwards.
struct ICoreWebView2EnvironmentOptions : IUnknown {
    // The getter writes a new pointer into the caller's variable, while the setter borrows a
    // constant text that stays the property of whoever passed it.
    virtual HRESULT get_AdditionalBrowserArguments(LPWSTR* value) = 0;
    virtual HRESULT put_AdditionalBrowserArguments(LPCWSTR value) = 0;
    virtual HRESULT get_Language(LPWSTR* value) = 0;
    virtual HRESULT put_Language(LPCWSTR value) = 0;
    virtual HRESULT get_TargetCompatibleBrowserVersion(LPWSTR* value) = 0;
    virtual HRESULT put_TargetCompatibleBrowserVersion(LPCWSTR value) = 0;
    // BOOL is an int, not a bool, so the variable for the answer has to be a BOOL too. The address
    // of a bool doesn't compile here, and a cast would let four bytes be written over one.
    virtual HRESULT get_AllowSingleSignOnUsingOSPrimaryAccount(BOOL* allow) = 0;
    virtual HRESULT put_AllowSingleSignOnUsingOSPrimaryAccount(BOOL allow) = 0;
};
// Ties the interface to the id that QueryInterface is asked with, and names its base. Two
// interfaces must not share an id, or a query for one could be answered with the function table of
// the other.
INTERFACE_ID(ICoreWebView2EnvironmentOptions, IUnknown, "f67c4cf7-c8ac-49ea-968c-5fdcd5d7e0f6")

// The status bar tells where the link under the mouse leads; the tools for developers open with F12.
struct ICoreWebView2Settings : IUnknown {
    // The settings are reached through get_Settings of a page, so a program with several pages
    // asks each of them for its own.
    virtual HRESULT get_IsStatusBarEnabled(BOOL* enabled) = 0;
    virtual HRESULT put_IsStatusBarEnabled(BOOL enabled) = 0;
    virtual HRESULT get_AreDevToolsEnabled(BOOL* enabled) = 0;
    virtual HRESULT put_AreDevToolsEnabled(BOOL enabled) = 0;
};
INTERFACE_ID(ICoreWebView2Settings, IUnknown, "a7dc01f0-3f2b-4ac9-896c-0e96cd4109e1")

// --- What events tell

struct ICoreWebView2NavigationStartingEventArgs : IUnknown {
    virtual HRESULT get_Uri(LPWSTR* uri) = 0;
    virtual HRESULT get_IsUserInitiated(BOOL* value) = 0;
    virtual HRESULT get_IsRedirected(BOOL* value) = 0;
    virtual HRESULT get_Cancel(BOOL* cancel) = 0;
    // Has to be called while Invoke of the handler still runs. Unlike the arguments for a new
    // window, these offer no deferral, so a decision made later comes too late.
    virtual HRESULT put_Cancel(BOOL cancel) = 0;
    // The same id stands in the arguments for loading content, for DOMContentLoaded and for
    // completion. Comparing it tells which navigation an event belongs to when a second one begins
    // before the first has ended.
    virtual HRESULT get_NavigationId(std::uint64_t* id) = 0;
};
INTERFACE_ID(ICoreWebView2NavigationStartingEventArgs, IUnknown, "01e924fa-c1b4-4f53-ab8e-998a7c0b0ecd")

struct ICoreWebView2NavigationCompletedEventArgs : IUnknown {
    // To be read before the status, which names a cause when this is FALSE.
    virtual HRESULT get_IsSuccess(BOOL* value) = 0;
    virtual HRESULT get_WebErrorStatus(COREWEBVIEW2_WEB_ERROR_STATUS* status) = 0;
    virtual HRESULT get_NavigationId(std::uint64_t* id) = 0;
};
INTERFACE_ID(ICoreWebView2NavigationCompletedEventArgs, IUnknown, "d67f9461-5a86-4bbd-bb5e-2044d0a12cad")

struct ICoreWebView2NavigationCompletedEventArgs2 : ICoreWebView2NavigationCompletedEventArgs {
    // The handler gets its arguments as the base interface, so it has to ask them for this one
    // with QueryInterface and do without the HTTP status if that fails. An answer such as 404
    // shows up here and not in get_WebErrorStatus, whose values have no place for it.
    virtual HRESULT get_HttpStatusCode(int* status) = 0;
};
INTERFACE_ID(ICoreWebView2NavigationCompletedEventArgs2, ICoreWebView2NavigationCompletedEventArgs,
             "7d07aba1-4219-4a24-9cf7-400c9e76648a")

struct ICoreWebView2ContentLoadingEventArgs : IUnknown {
    // TRUE when the browser's own page about a failure is loading. A title or a script result read
    // then belongs to that page and not to the address that was asked for.
    virtual HRESULT get_IsErrorPage(BOOL* value) = 0;
    virtual HRESULT get_NavigationId(std::uint64_t* id) = 0;
};
INTERFACE_ID(ICoreWebView2ContentLoadingEventArgs, IUnknown, "73e25541-3baf-4b61-ac8f-ad677ab64b09")

struct ICoreWebView2SourceChangedEventArgs : IUnknown {
    // FALSE for a move within one document, such as from page.html to page.html#part: the address
    // changes, while the document and its scripts stay.
    virtual HRESULT get_IsNewDocument(BOOL* value) = 0;
};
INTERFACE_ID(ICoreWebView2SourceChangedEventArgs, IUnknown, "76575923-99f5-4cf1-bc4a-7b09c1583a3d")

struct ICoreWebView2DOMContentLoadedEventArgs : IUnknown {
    virtual HRESULT get_NavigationId(std::uint64_t* id) = 0;
};
INTERFACE_ID(ICoreWebView2DOMContentLoadedEventArgs, IUnknown, "1fb98f71-27dc-4b16-ac34-5c533f86182b")

struct ICoreWebView2ProcessFailedEventArgs : IUnknown {
    virtual HRESULT get_ProcessFailedKind(COREWEBVIEW2_PROCESS_FAILED_KIND* kind) = 0;
};
INTERFACE_ID(ICoreWebView2ProcessFailedEventArgs, IUnknown, "88b63d1f-e81c-4456-8e00-c2bed54a6d62")

// A message that is no text answers E_INVALIDARG for it.
struct ICoreWebView2WebMessageReceivedEventArgs : IUnknown {
    // The address of the document that posted the message. The page can have navigated since the
    // handler was joined, so a program that acts on messages compares this with the addresses it
    // expects.
    virtual HRESULT get_Source(LPWSTR* source) = 0;
    // Gives a posted text as JSON as well: the text hi comes with its quotes as "hi" here, and as
    // plain hi from TryGetWebMessageAsString.
    virtual HRESULT get_WebMessageAsJson(LPWSTR* json) = 0;
    virtual HRESULT TryGetWebMessageAsString(LPWSTR* text) = 0;
};
INTERFACE_ID(ICoreWebView2WebMessageReceivedEventArgs, IUnknown, "d6e21a60-ddb7-4913-8e4f-2013ef23fd54")

struct ICoreWebView2Deferral : IUnknown {
    // Belongs at the end of the decision: put_NewWindow and put_Handled come first, because this
    // call closes the time for deciding.
    virtual HRESULT Complete() = 0;
};
INTERFACE_ID(ICoreWebView2Deferral, IUnknown, "623d05ea-33dc-4d26-bbc5-da2674fd7f56")

struct ICoreWebView2WindowFeatures : IUnknown {
    // The flags say whether the numbers mean something: HasPosition goes with left and top,
    // HasSize with height and width. The numbers are handed out without regard to the flags, so a
    // caller that doesn't ask can't tell a 0 that the page wanted from one that stands for
    // nothing.
    virtual HRESULT get_HasPosition(BOOL* value) = 0;
    virtual HRESULT get_HasSize(BOOL* value) = 0;
    virtual HRESULT get_Left(UINT* value) = 0;
    virtual HRESULT get_Top(UINT* value) = 0;
    virtual HRESULT get_Height(UINT* value) = 0;
    virtual HRESULT get_Width(UINT* value) = 0;
    virtual HRESULT get_ShouldDisplayMenuBar(BOOL* value) = 0;
    virtual HRESULT get_ShouldDisplayStatus(BOOL* value) = 0;
    virtual HRESULT get_ShouldDisplayToolbar(BOOL* value) = 0;
    virtual HRESULT get_ShouldDisplayScrollBars(BOOL* value) = 0;
};
INTERFACE_ID(ICoreWebView2WindowFeatures, IUnknown, "27be5bfb-d47e-419b-ace1-b7fd80f9fb7e")

// The page that opens it stands still until this is decided.
struct ICoreWebView2NewWindowRequestedEventArgs : IUnknown {
    virtual HRESULT get_Uri(LPWSTR* uri) = 0;
    // Names the page that is to show the address. A new page needs a controller, which arrives in
    // a completion handler, so a program with no page at hand takes a deferral first, calls this
    // from that handler and then completes the deferral.
    virtual HRESULT put_NewWindow(ICoreWebView2* window) = 0;
    virtual HRESULT get_NewWindow(ICoreWebView2** window) = 0;
    // TRUE says that the program has dealt with the request itself. Set without a page from
    // put_NewWindow, it is the way to refuse the window.
    virtual HRESULT put_Handled(BOOL handled) = 0;
    virtual HRESULT get_Handled(BOOL* handled) = 0;
    virtual HRESULT get_IsUserInitiated(BOOL* value) = 0;
    // To be asked for while Invoke still runs; the deferral then keeps the decision open after
    // Invoke has returned. The caller has to Release it besides calling Complete.
    virtual HRESULT GetDeferral(ICoreWebView2Deferral** deferral) = 0;
    virtual HRESULT get_WindowFeatures(ICoreWebView2WindowFeatures** features) = 0;
};
INTERFACE_ID(ICoreWebView2NewWindowRequestedEventArgs, IUnknown, "8c37fc22-9860-41ea-812c-41100df8f8d5")

struct ICoreWebView2WebResourceRequest : IUnknown {
    virtual HRESULT get_Uri(LPWSTR* uri) = 0;
    virtual HRESULT get_Method(LPWSTR* method) = 0;
};
INTERFACE_ID(ICoreWebView2WebResourceRequest, IUnknown, "174697c8-34f3-45d5-b6f9-57305218eba3")

struct ICoreWebView2WebResourceResponseViewGetContentCompletedHandler : IUnknown {
    // Look at result before touching content, which is of no use after a failure. The stream is
    // lent for the call, so a handler that wants to read it later has to AddRef it now and Release
    // it then.
    virtual HRESULT Invoke(HRESULT result, IStream* content) = 0;
};
INTERFACE_ID(ICoreWebView2WebResourceResponseViewGetContentCompletedHandler, IUnknown,
             "b1b6e9e3-dab7-4385-be13-a380be56b174")

struct ICoreWebView2WebResourceResponseView : IUnknown {
    virtual HRESULT get_StatusCode(int* status) = 0;
    virtual HRESULT get_ReasonPhrase(LPWSTR* reason) = 0;
    // S_OK says that the request for the body was taken, not that the body could be had; that
    // comes as result in Invoke of the handler.
    virtual HRESULT GetContent(ICoreWebView2WebResourceResponseViewGetContentCompletedHandler* handler) = 0;
};
INTERFACE_ID(ICoreWebView2WebResourceResponseView, IUnknown, "ea4544fb-aaed-4dc3-aaa8-1846f4791936")

struct ICoreWebView2WebResourceResponseReceivedEventArgs : IUnknown {
    // Request and response come as objects of their own, each with a reference that the caller has
    // to Release.
    virtual HRESULT get_Request(ICoreWebView2WebResourceRequest** request) = 0;
    virtual HRESULT get_Response(ICoreWebView2WebResourceResponseView** response) = 0;
};
INTERFACE_ID(ICoreWebView2WebResourceResponseReceivedEventArgs, IUnknown, "752120a2-cd78-499e-aa15-c85aa6b66280")

// --- Who is told

struct ICoreWebView2NavigationStartingEventHandler : IUnknown {
    // The program implements this and the page calls it. As sender is the page concerned, one
    // handler object can serve several pages. Both pointers are lent for the call, so AddRef
    // whichever is to be kept.
    virtual HRESULT Invoke(ICoreWebView2* sender, ICoreWebView2NavigationStartingEventArgs* args) = 0;
};
INTERFACE_ID(ICoreWebView2NavigationStartingEventHandler, IUnknown, "6e5687bd-c3a8-4620-a4cb-8c952c56ec49")

struct ICoreWebView2NavigationCompletedEventHandler : IUnknown {
    virtual HRESULT Invoke(ICoreWebView2* sender, ICoreWebView2NavigationCompletedEventArgs* args) = 0;
};
INTERFACE_ID(ICoreWebView2NavigationCompletedEventHandler, IUnknown, "999e14ed-bb5a-490b-9dde-aa6a1945930a")

struct ICoreWebView2ContentLoadingEventHandler : IUnknown {
    virtual HRESULT Invoke(ICoreWebView2* sender, ICoreWebView2ContentLoadingEventArgs* args) = 0;
};
INTERFACE_ID(ICoreWebView2ContentLoadingEventHandler, IUnknown, "b98f4e8d-27fb-4326-92bc-b5d853290bf7")

struct ICoreWebView2SourceChangedEventHandler : IUnknown {
    virtual HRESULT Invoke(ICoreWebView2* sender, ICoreWebView2SourceChangedEventArgs* args) = 0;
};
INTERFACE_ID(ICoreWebView2SourceChangedEventHandler, IUnknown, "b24d6ca9-490d-410c-b53f-f9d682842442")

struct ICoreWebView2NewWindowRequestedEventHandler : IUnknown {
    virtual HRESULT Invoke(ICoreWebView2* sender, ICoreWebView2NewWindowRequestedEventArgs* args) = 0;
};
INTERFACE_ID(ICoreWebView2NewWindowRequestedEventHandler, IUnknown, "eb833b7e-94ad-47ef-a9fc-d1ef829fde62")

struct ICoreWebView2WebMessageReceivedEventHandler : IUnknown {
    virtual HRESULT Invoke(ICoreWebView2* sender, ICoreWebView2WebMessageReceivedEventArgs* args) = 0;
};
INTERFACE_ID(ICoreWebView2WebMessageReceivedEventHandler, IUnknown, "1b83786f-cc52-44dd-a30c-f01f7c1ea826")

struct ICoreWebView2WebResourceResponseReceivedEventHandler : IUnknown {
    // Although sender comes as ICoreWebView2, this handler is joined and removed through
    // ICoreWebView2_2, and so is the one for DOMContentLoaded.
    virtual HRESULT Invoke(ICoreWebView2* sender, ICoreWebView2WebResourceResponseReceivedEventArgs* args) = 0;
};
INTERFACE_ID(ICoreWebView2WebResourceResponseReceivedEventHandler, IUnknown, "6ed2a15b-ef9c-4e09-af30-6254428c36cd")

struct ICoreWebView2DOMContentLoadedEventHandler : IUnknown {
    virtual HRESULT Invoke(ICoreWebView2* sender, ICoreWebView2DOMContentLoadedEventArgs* args) = 0;
};
INTERFACE_ID(ICoreWebView2DOMContentLoadedEventHandler, IUnknown, "b833b03d-81de-4644-98bc-9cbf587fcc55")

struct ICoreWebView2ProcessFailedEventHandler : IUnknown {
    virtual HRESULT Invoke(ICoreWebView2* sender, ICoreWebView2ProcessFailedEventArgs* args) = 0;
};
INTERFACE_ID(ICoreWebView2ProcessFailedEventHandler, IUnknown, "122b5859-8870-47ee-be9c-958798b5e280")

struct ICoreWebView2DocumentTitleChangedEventHandler : IUnknown {
    // The arguments have no interface of their own to ask for the title. The handler reads it from
    // sender with get_DocumentTitle and frees that text.
    virtual HRESULT Invoke(ICoreWebView2* sender, IUnknown* args) = 0;
};
INTERFACE_ID(ICoreWebView2DocumentTitleChangedEventHandler, IUnknown, "58d5e66f-37fc-4e7d-be91-979d42dd23e7")

struct ICoreWebView2HistoryChangedEventHandler : IUnknown {
    // Tells that the list of visited pages changed, but not how. get_CanGoBack and
    // get_CanGoForward of sender give the new state, for instance for two buttons.
    virtual HRESULT Invoke(ICoreWebView2* sender, IUnknown* args) = 0;
};
INTERFACE_ID(ICoreWebView2HistoryChangedEventHandler, IUnknown, "c434d8e2-345f-4c05-a2db-0cd8f6c1c78a")

struct ICoreWebView2WindowCloseRequestedEventHandler : IUnknown {
    // Comes when a script calls window.close(). The parent window belongs to the program, so
    // closing it is up to the handler.
    virtual HRESULT Invoke(ICoreWebView2* sender, IUnknown* args) = 0;
};
INTERFACE_ID(ICoreWebView2WindowCloseRequestedEventHandler, IUnknown, "e89a24c5-41e6-47af-8af6-5de498dcf2c9")

struct ICoreWebView2ZoomFactorChangedEventHandler : IUnknown {
    // The sender is the controller and not the page, because the zoom belongs to the controller;
    // its get_ZoomFactor gives the new value.
    virtual HRESULT Invoke(ICoreWebView2Controller* sender, IUnknown* args) = 0;
};
INTERFACE_ID(ICoreWebView2ZoomFactorChangedEventHandler, IUnknown, "81690645-5d01-4156-b11a-c91f354f15d1")

struct ICoreWebView2ExecuteScriptCompletedHandler : IUnknown {
    // The value of the script comes as JSON: 1 + 1 gives 2, the text hi gives "hi" with its
    // quotes, and undefined gives null. The text is lent for the call, so copy it if it is needed
    // later, and don't free it.
    virtual HRESULT Invoke(HRESULT result, LPCWSTR json) = 0;
};
INTERFACE_ID(ICoreWebView2ExecuteScriptCompletedHandler, IUnknown, "af967536-f8f6-40d5-9708-1cc6823edc4a")

struct ICoreWebView2CreateCoreWebView2EnvironmentCompletedHandler : IUnknown {
    virtual HRESULT Invoke(HRESULT result, ICoreWebView2Environment* environment) = 0;
};
INTERFACE_ID(ICoreWebView2CreateCoreWebView2EnvironmentCompletedHandler, IUnknown,
             "a16bfe3f-32df-4486-9128-5941e2a63727")

struct ICoreWebView2CreateCoreWebView2ControllerCompletedHandler : IUnknown {
    // Check result first. A program has to AddRef the controller here to keep it, since the
    // pointer is lent for the call and the page goes away with its controller.
    virtual HRESULT Invoke(HRESULT result, ICoreWebView2Controller* controller) = 0;
};
INTERFACE_ID(ICoreWebView2CreateCoreWebView2ControllerCompletedHandler, IUnknown,
             "05c7ad4b-0cac-4168-818d-c13877e47882")

// --- The page, its window and the browser

struct ICoreWebView2 : IUnknown {
    virtual HRESULT get_Settings(ICoreWebView2Settings** settings) = 0;
    virtual HRESULT get_Source(LPWSTR* uri) = 0;
    virtual HRESULT get_DocumentTitle(LPWSTR* title) = 0;
    // S_OK means that the navigation was begun. Whether it reached its goal comes with
    // NavigationCompleted.
    virtual HRESULT Navigate(LPCWSTR uri) = 0;
    virtual HRESULT Reload() = 0;
    virtual HRESULT Stop() = 0;
    virtual HRESULT GoBack() = 0;
    virtual HRESULT GoForward() = 0;
    virtual HRESULT get_CanGoBack(BOOL* can) = 0;
    virtual HRESULT get_CanGoForward(BOOL* can) = 0;
    virtual HRESULT ExecuteScript(LPCWSTR script, ICoreWebView2ExecuteScriptCompletedHandler* handler) = 0;
    // Join before the first Navigate to see that navigation too. The page holds a reference to the
    // handler, so a handler that holds the page in turn forms a ring that keeps both alive until
    // the remove_ call breaks it.
    virtual HRESULT add_NavigationStarting(ICoreWebView2NavigationStartingEventHandler* handler,
                                           EventRegistrationToken* token) = 0;
    virtual HRESULT remove_NavigationStarting(EventRegistrationToken token) = 0;
    virtual HRESULT add_NavigationCompleted(ICoreWebView2NavigationCompletedEventHandler* handler,
                                            EventRegistrationToken* token) = 0;
    virtual HRESULT remove_NavigationCompleted(EventRegistrationToken token) = 0;
    virtual HRESULT add_DocumentTitleChanged(ICoreWebView2DocumentTitleChangedEventHandler* handler,
                                             EventRegistrationToken* token) = 0;
    virtual HRESULT remove_DocumentTitleChanged(EventRegistrationToken token) = 0;
    virtual HRESULT add_ContentLoading(ICoreWebView2ContentLoadingEventHandler* handler,
                                       EventRegistrationToken* token) = 0;
    virtual HRESULT remove_ContentLoading(EventRegistrationToken token) = 0;
    virtual HRESULT add_SourceChanged(ICoreWebView2SourceChangedEventHandler* handler,
                                      EventRegistrationToken* token) = 0;
    virtual HRESULT remove_SourceChanged(EventRegistrationToken token) = 0;
    virtual HRESULT add_HistoryChanged(ICoreWebView2HistoryChangedEventHandler* handler,
                                       EventRegistrationToken* token) = 0;
    virtual HRESULT remove_HistoryChanged(EventRegistrationToken token) = 0;
    virtual HRESULT add_NewWindowRequested(ICoreWebView2NewWindowRequestedEventHandler* handler,
                                           EventRegistrationToken* token) = 0;
    virtual HRESULT remove_NewWindowRequested(EventRegistrationToken token) = 0;
    virtual HRESULT add_WindowCloseRequested(ICoreWebView2WindowCloseRequestedEventHandler* handler,
                                             EventRegistrationToken* token) = 0;
    virtual HRESULT remove_WindowCloseRequested(EventRegistrationToken token) = 0;
    virtual HRESULT add_WebMessageReceived(ICoreWebView2WebMessageReceivedEventHandler* handler,
                                           EventRegistrationToken* token) = 0;
    virtual HRESULT remove_WebMessageReceived(EventRegistrationToken token) = 0;
    virtual HRESULT add_ProcessFailed(ICoreWebView2ProcessFailedEventHandler* handler,
                                      EventRegistrationToken* token) = 0;
    virtual HRESULT remove_ProcessFailed(EventRegistrationToken token) = 0;
};
INTERFACE_ID(ICoreWebView2, IUnknown, "3f44d819-901f-4c1e-84e5-a24c8cb352cc")

struct ICoreWebView2_2 : ICoreWebView2 {
    // get_CoreWebView2 hands out the base interface, so a program gets here by asking the page
    // with QueryInterface, and has to manage without these events when the answer is
    // E_NOINTERFACE.
    virtual HRESULT add_WebResourceResponseReceived(ICoreWebView2WebResourceResponseReceivedEventHandler* handler,
                                                    EventRegistrationToken* token) = 0;
    virtual HRESULT remove_WebResourceResponseReceived(EventRegistrationToken token) = 0;
    virtual HRESULT add_DOMContentLoaded(ICoreWebView2DOMContentLoadedEventHandler* handler,
                                         EventRegistrationToken* token) = 0;
    virtual HRESULT remove_DOMContentLoaded(EventRegistrationToken token) = 0;
};
INTERFACE_ID(ICoreWebView2_2, ICoreWebView2, "36858277-9bca-48e6-bd27-8dcf206d1934")

struct ICoreWebView2Controller : IUnknown {
    // Gives the caller a reference to the page, to be Released apart from the one to the
    // controller.
    virtual HRESULT get_CoreWebView2(ICoreWebView2** view) = 0;
    virtual HRESULT get_IsVisible(BOOL* visible) = 0;
    virtual HRESULT put_IsVisible(BOOL visible) = 0;
    virtual HRESULT get_Bounds(RECT* bounds) = 0;
    // A RECT holds edges and not a size, measured in the client area of the parent window: a page
    // 800 wide and 600 high at 10, 20 is {10, 20, 810, 620}. A program sets it again when the
    // parent changes its size.
    virtual HRESULT put_Bounds(RECT bounds) = 0;
    virtual HRESULT get_ZoomFactor(double* factor) = 0;
    // A factor and not a percentage: 1.0 is the natural size and 1.25 is 125 percent.
    virtual HRESULT put_ZoomFactor(double factor) = 0;
    virtual HRESULT add_ZoomFactorChanged(ICoreWebView2ZoomFactorChangedEventHandler* handler,
                                          EventRegistrationToken* token) = 0;
    virtual HRESULT remove_ZoomFactorChanged(EventRegistrationToken token) = 0;
    virtual HRESULT MoveFocus(COREWEBVIEW2_MOVE_FOCUS_REASON reason) = 0;
    virtual HRESULT get_ParentWindow(HWND* window) = 0;
    virtual HRESULT put_ParentWindow(HWND window) = 0;
    // To be called when the parent window moves, as on WM_MOVE. The bounds are relative to the
    // parent and stay the same then, but what the page opens on the screen, such as lists and
    // tooltips, needs the new place.
    virtual HRESULT NotifyParentWindowPositionChanged() = 0;
    // Ends the page now, without waiting for the last reference to go. References that the program
    // still holds have to be Released all the same.
    virtual HRESULT Close() = 0;
};
INTERFACE_ID(ICoreWebView2Controller, IUnknown, "6107abaf-7038-4fdf-8dc6-58827d476fb7")

struct ICoreWebView2Environment : IUnknown {
    // One environment can make several controllers, one call for each. The returned HRESULT tells
    // whether the work was begun, and the handler gets the outcome.
    virtual HRESULT
    CreateCoreWebView2Controller(HWND parentWindow,
                                 ICoreWebView2CreateCoreWebView2ControllerCompletedHandler* handler) = 0;
    virtual HRESULT get_BrowserVersionString(LPWSTR* version) = 0;
};
INTERFACE_ID(ICoreWebView2Environment, IUnknown, "94897b56-e23b-4130-83bb-7c36112048c5")

// The two entry points of "WebView2Loader.dll". An empty or missing folder of the browser means the one that the system
// has; without a browser both answer HRESULT_FROM_WIN32(ERROR_FILE_NOT_FOUND).
HRESULT CreateCoreWebView2EnvironmentWithOptions(LPCWSTR browserFolder, LPCWSTR userDataFolder,
                                                 ICoreWebView2EnvironmentOptions* options,
                                                 ICoreWebView2CreateCoreWebView2EnvironmentCompletedHandler* handler);
// S_OK with no text: there is one, and nobody knows its version.
HRESULT GetAvailableCoreWebView2BrowserVersionString(LPCWSTR browserFolder, LPWSTR* version);
