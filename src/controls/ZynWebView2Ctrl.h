#pragma once
// A window with a web page in it. The browser is a program of its own, found when the first page is wanted; where it is
// missing or has ended, the control says so and offers to try again.

#include <memory>
#include <vector>

#include "controls/ZynInfoBoxImpl.h"
#include "controls/ZynWebView2Events.h"
#include "core/ZynHostedWindow.h"

class CZynWebView2View;

struct CZynWebView2Settings {
    CString m_strLoader;
    CString m_strUserDataFolder;
    CString m_strDefaultScheme;
    CString m_strStartAddress;
    CString m_strBrowserFolder;
    ICoreWebView2EnvironmentOptions* m_pOptions = nullptr;
};

class CZynWebView2Ctrl : public CWnd, public CZynHostedWindow, public CZynWebView2Hooks
{
    DECLARE_DYNCREATE(CZynWebView2Ctrl)

public:
    CZynWebView2Ctrl();
    ~CZynWebView2Ctrl() override;

    virtual BOOL Create(const RECT& rect, CWnd* parentWnd, UINT id, DWORD style = WS_CHILD | WS_VISIBLE,
                        const CZynWebView2Settings* settings = nullptr, CCreateContext* context = nullptr);
    virtual void OnError(HRESULT result) {} // every call to the browser that fails
    virtual void Close();
    virtual void AddEventHandlers();
    virtual void RemoveEventHandlers();
    virtual void OnWebViewCreated() {} // the browser is ready

    // Each passes its record on to the view around the control.
    void OnNavigationStarting(CZynWebView2NavigationStarting& event) override;
    void OnNavigationCompleted(CZynWebView2NavigationCompleted& event) override;
    void OnDocumentTitleChanged() override;
    void OnContentLoading(CZynWebView2ContentLoading& event) override;
    void OnSourceChanged(CZynWebView2SourceChanged& event) override;
    void OnHistoryChanged() override;
    void OnProcessFailed(int kind) override;
    void OnNewWindowRequested(CZynWebView2NewWindowRequested& event) override;
    void OnWindowCloseRequested() override;
    void OnZoomFactorChanged() override;
    void OnExecuteScriptCompleted(CZynWebView2ScriptCompleted& event) override;
    void OnGetResponseContentCompleted(CZynWebView2ResponseContent& event) override;
    void OnWebResourceResponseReceived(CZynWebView2ResponseReceived& event) override;
    void OnDOMContentLoaded(CZynWebView2DOMContentLoaded& event) override;
    void OnWebMessageReceived(CZynWebView2WebMessageReceived& event) override;

    CWnd* CreateHostedWindow(const CRect& rect, CWnd* parentWnd, UINT id, DWORD style) override;

    BOOL CreateWebView(); // again, too; the browser arrives later
    HRESULT CreateEnvironment(ICoreWebView2EnvironmentOptions* options,
                              ICoreWebView2CreateCoreWebView2EnvironmentCompletedHandler* handler);

    void Navigate(LPCTSTR address); // completes it with a scheme; waits for the browser where it isn't there yet
    void NavigateRaw(LPCTSTR address);
    void ExecuteScript(LPCTSTR script, BOOL wantResult = FALSE);
    CString GetDocumentTitle();
    void EnableStatusBar(BOOL enable);
    void EnableDevTools(BOOL enable);

    BOOL IsWaiting() const; // there is neither a page to be seen yet, nor a reason for that
    ICoreWebView2Controller* GetController() const;
    void SetBounds(const RECT& bounds);
    CRect GetBounds();
    void UpdateBounds();

    // The control's own, or what counts for all controls that have none.
    CString GetLoader() const { return Own(m_strLoader, Defaults().m_strLoader); }
    CString GetUserDataFolder() const;
    CString GetDefaultScheme() const { return Own(m_strDefaultScheme, Defaults().m_strDefaultScheme); }
    CString GetStartAddress() const { return Own(m_strStartAddress, Defaults().m_strStartAddress); }
    CString GetBrowserFolder() const { return Own(m_strBrowserFolder, Defaults().m_strBrowserFolder); }
    ICoreWebView2EnvironmentOptions* GetEnvironmentOptions() const;
    static CZynWebView2Settings& Defaults();

    CString m_strLoader;
    CString m_strUserDataFolder;
    CString m_strDefaultScheme;
    CString m_strStartAddress;
    CString m_strBrowserFolder;
    ICoreWebView2EnvironmentOptions* m_pOptions = nullptr; // the caller's
    BOOL m_bAllowNewWindows = FALSE;
    BOOL m_bVisualManagerMode;

protected:
    BOOL PreTranslateMessage(MSG* msg) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnPaint();
    afx_msg void OnNcPaint();
    afx_msg void OnMove(int x, int y);
    afx_msg void OnMoving(UINT side, LPRECT rect);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnDestroy();
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg LRESULT OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    struct Browser;
    // Handlers find the control through it, as long as it wants to be found.
    using Link = std::shared_ptr<CZynWebView2Ctrl*>;

    static CString Own(const CString& own, const CString& common) { return own.IsEmpty() ? common : own; }
    CZynWebView2View* GetView() const;
    ICoreWebView2* GetPage() const;
    BOOL Check(HRESULT result); // FALSE: it failed, and OnError knows
    template <class Args>
    CString ReadText(Args* args, HRESULT (Args::*getter)(LPWSTR*));
    template <class Args, class Value, class Target>
    void Read(Args* args, HRESULT (Args::*getter)(Value*), Target& target);
    HRESULT OnEnvironment(HRESULT result, ICoreWebView2Environment* environment);
    HRESULT OnController(HRESULT result, ICoreWebView2Controller* controller);
    void RaiseNavigationStarting(ICoreWebView2* page, ICoreWebView2NavigationStartingEventArgs* args);
    void RaiseNavigationCompleted(ICoreWebView2* page, ICoreWebView2NavigationCompletedEventArgs* args);
    void RaiseNewWindowRequested(ICoreWebView2* page, ICoreWebView2NewWindowRequestedEventArgs* args);
    void RaiseWebMessageReceived(ICoreWebView2* page, ICoreWebView2WebMessageReceivedEventArgs* args);
    void RaiseResponseReceived(ICoreWebView2* page, ICoreWebView2WebResourceResponseReceivedEventArgs* args);

    void ShowMessage(LPCTSTR caption, LPCTSTR body, LPCTSTR link);
    void HideMessage();
    void TryAgain();
    void KeepKey(UINT message, WPARAM wParam, LPARAM lParam);
    void PassKeysOn();

    std::unique_ptr<Browser> m_pBrowser;
    Link m_link;
    CString m_strPendingAddress;
    CString m_strLastAddress;
    std::vector<MSG> m_arKeys; // pressed for the page before there was one to be seen
    BOOL m_bCreationStarted = FALSE;

    CZynInfoBoxImpl m_Message{this};
    CString m_strCaption; // empty: there is no message
    CString m_strBody;
};
