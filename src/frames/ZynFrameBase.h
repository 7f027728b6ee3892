#pragma once
// What the library adds to a frame of any kind: its bars can be docked, its menu, caption and borders follow the theme.

#include <memory>

#include "frames/LeftField.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynLibraryFrame.h"
#include "platform/platform.h"

template <class Frame>
class CZynFrameBase : public Frame, public CZynLibraryFrame
{
public:
    // Names of a base that depends on the parameter.
    using Frame::borderGet;
    using Frame::borderSet;
    using Frame::CanEnterHelpMode;
    using Frame::Default;
    using Frame::FromHandlePermanent;
    using Frame::GetActiveDocument;
    using Frame::GetActiveView;
    using Frame::GetDlgItem;
    using Frame::GetExStyle;
    using Frame::GetMenu;
    using Frame::GetSafeHwnd;
    using Frame::GetStyle;
    using Frame::GetWindowRect;
    using Frame::GetWindowText;
    using Frame::idleLayout;
    using Frame::idleNotify;
    using Frame::IsIconic;
    using Frame::IsWindowVisible;
    using Frame::m_bHelpMode;
    using Frame::m_bInRecalcLayout;
    using Frame::m_hAccelTable;
    using Frame::m_hWnd;
    using Frame::m_nIdleFlags;
    using Frame::m_rectBorder;
    using Frame::PostMessage;
    using Frame::SetMenu;
    using Frame::UpdateWindow;

    CZynFrameBase();
    ~CZynFrameBase() override;

    CFrameWnd* GetFrameWnd() override { return this; }
    CZynFrameSupport* GetFrameSupport() override { return &m_Support; }
    CZynDockManager* GetDockManager() override { return m_pDockManager.get(); }

    void AdjustDockingLayout(HDWP hdwp = nullptr) override;
    void RememberFocus(HWND focus) override;
    virtual void AdjustClientArea(); // gives the view what the bars leave
    virtual void ShowControlBars(BOOL show);
    virtual void SyncBarsWithOtherFrames();

    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo) override;
    BOOL LoadFrame(UINT idResource, DWORD defaultStyle = WS_OVERLAPPEDWINDOW | FWS_ADDTOTITLE,
                   CWnd* parentWnd = nullptr, CCreateContext* context = nullptr) override;
    void WinHelp(DWORD_PTR data, UINT cmd = HELP_CONTEXT) override;
    void GetMessageString(UINT id, CString& rMessage) const override;
    void RecalcLayout(BOOL notify = TRUE) override;
    void ActivateFrame(int cmdShow = -1) override;
    void OnSetPreviewMode(BOOL preview, CPrintPreviewState* state) override;
    BOOL NegotiateBorderSpace(UINT borderCmd, LPRECT borderRect) override;
    void OnUpdateFrameTitle(BOOL addToTitle) override;
    void OnUpdateFrameMenu(HMENU menuAlt) override;
    void DelayUpdateFrameMenu(HMENU menuAlt) override;

    BOOL IsClosing() const { return m_bClosing; }
    BOOL IsMinimized() const { return m_bMinimized; }

    BOOL m_bPaneCycling = TRUE;          // ID_NEXT_PANE and ID_PREV_PANE move the focus through views and panes
    BOOL m_bHighlightFocusedView = TRUE; // where the theme marks the view that has the focus
    BOOL m_bActiveViewFocused = FALSE;

protected:
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    void EnterContextHelp();

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnClose();
    afx_msg void OnEndSession(BOOL ending);
    afx_msg void OnDestroy();
    afx_msg int OnMouseActivate(CWnd* desktopWnd, UINT hitTest, UINT message);
    afx_msg void OnActivate(UINT state, CWnd* wndOther, BOOL minimized);
    afx_msg void OnActivateApp(BOOL active, DWORD threadID);
    afx_msg LRESULT OnMenuChar(UINT character, UINT flags, CMenu* menu);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnSizing(UINT fwSide, LPRECT rect);
    afx_msg LRESULT OnExitSizeMove(WPARAM wParam, LPARAM lParam);
    afx_msg void OnGetMinMaxInfo(MINMAXINFO* mmi);
    afx_msg void OnWindowPosChanging(WINDOWPOS* lpwndpos);
    afx_msg void OnWindowPosChanged(WINDOWPOS* lpwndpos);
    afx_msg void OnNcPaint();
    afx_msg BOOL OnNcActivate(BOOL active);
    afx_msg void OnNcMouseMove(UINT hitTest, CPoint point);
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp);
    afx_msg void OnStyleChanging(int styleType, LPSTYLESTRUCT styleStruct);
    afx_msg void OnStyleChanged(int styleType, LPSTYLESTRUCT styleStruct);
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnCompositionChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnMouseLeave(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetObject(WPARAM wParam, LPARAM lParam);
    afx_msg void OnSysCommand(UINT id, LPARAM lParam);
    afx_msg void OnEnable(BOOL enable);
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg void OnSysColorChange();
    afx_msg LRESULT OnIdleUpdateCmdUI(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnThemeChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnAfterChangeUILanguage(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnControlBarDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnCreateToolbar(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnToolbarPopupMenu(WPARAM, LPARAM) { return TRUE; } // the menu of bars may come
    afx_msg LRESULT OnDeleteToolbar(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnBackstageListEntered(WPARAM wParam, LPARAM lParam);
    afx_msg void OnUpdateControlBarMenu(CCmdUI* cmdUI);
    afx_msg BOOL OnBarCheck(UINT id);
    DECLARE_MESSAGE_MAP()

    LRESULT ApplyTheme();
    BOOL IsPrintPreview() const;
    void OnLeft(CWnd* wndOther); // for that window
    void OnEntered(UINT state, CWnd* wndOther, BOOL minimized, const LeftField& before);

    CZynFrameSupport m_Support;
    BOOL m_bInDestroy = FALSE;

private:
    std::unique_ptr<CZynDockManager> m_pDockManager; // gone before the support
    LeftField m_leftField;
    BOOL m_bContextHelp = FALSE;
    BOOL m_bMinimized = FALSE;
    BOOL m_bMaximized = FALSE;
    BOOL m_bClosing = FALSE;
    BOOL m_bInPosChanging = FALSE;
    BOOL m_bKeepsViewSize = FALSE; // its bars go for a preview and come back
};

extern template class CZynFrameBase<CFrameWnd>;
extern template class CZynFrameBase<CMDIFrameWnd>;
extern template class CZynFrameBase<CMDIChildWnd>;
