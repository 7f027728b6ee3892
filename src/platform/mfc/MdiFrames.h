#pragma once
// A frame for many documents, each in a window of its own inside.

#include "platform/mfc/Frames.h"
#include "platform/user/Mdi.h"

class CMDIChildWnd;

class CMDIFrameWnd : public CFrameWnd
{
    DECLARE_DYNCREATE(CMDIFrameWnd)

public:
    void MDIActivate(CWnd* pWndActivate)
    {
        ::SendMessageW(m_hWndMDIClient, WM_MDIACTIVATE, WPARAM(pWndActivate->m_hWnd), 0);
    }
    CMDIChildWnd* MDIGetActive(BOOL* pbMaximized = nullptr) const;
    void MDIMaximize(CWnd* pWnd) { ::SendMessageW(m_hWndMDIClient, WM_MDIMAXIMIZE, WPARAM(pWnd->m_hWnd), 0); }
    void MDIRestore(CWnd* pWnd) { ::SendMessageW(m_hWndMDIClient, WM_MDIRESTORE, WPARAM(pWnd->m_hWnd), 0); }
    void MDINext() { ::SendMessageW(m_hWndMDIClient, WM_MDINEXT, 0, 0); }
    void MDIPrev() { ::SendMessageW(m_hWndMDIClient, WM_MDINEXT, 0, 1); }
    void MDIIconArrange() { ::SendMessageW(m_hWndMDIClient, WM_MDIICONARRANGE, 0, 0); }
    void MDICascade(int nType = 0) { ::SendMessageW(m_hWndMDIClient, WM_MDICASCADE, WPARAM(nType), 0); }
    void MDITile(int nType = MDITILE_HORIZONTAL) { ::SendMessageW(m_hWndMDIClient, WM_MDITILE, WPARAM(nType), 0); }
    CMenu* MDISetMenu(CMenu* pFrameMenu, CMenu* pWindowMenu);

    virtual BOOL CreateClient(LPCREATESTRUCT lpCreateStruct, CMenu* pWindowMenu);
    HMENU GetMenuToShow(HMENU hMenuAlt = nullptr); // the active document's, or the frame's own
    // The popup that lists the documents: the one with the commands to arrange them.
    virtual HMENU GetWindowMenuPopup(HMENU hMenuBar);

    BOOL PreTranslateMessage(MSG* pMsg) override;
    BOOL OnCmdMsg(UINT nID, int nCode, void* pExtra, AFX_CMDHANDLERINFO* pHandlerInfo) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    CFrameWnd* GetActiveFrame() override;
    void OnUpdateFrameTitle(BOOL bAddToTitle) override;
    void OnUpdateFrameMenu(HMENU hMenuAlt) override;
    LRESULT DefWindowProc(UINT nMsg, WPARAM wParam, LPARAM lParam) override;

    HWND m_hWndMDIClient = nullptr;

protected:
    BOOL OnCreateClient(LPCREATESTRUCT lpcs, CCreateContext* pContext) override;

    afx_msg void OnSetFocus(CWnd* pOldWnd);
    afx_msg BOOL OnEraseBkgnd(CDC* pDC) { return TRUE; } // the client covers it
    afx_msg void OnUpdateMDIWindowCmd(CCmdUI* pCmdUI);
    afx_msg BOOL OnMDIWindowCmd(UINT nID);
    afx_msg void OnWindowNew();
    DECLARE_MESSAGE_MAP()
};

class CMDIChildWnd : public CFrameWnd
{
    DECLARE_DYNCREATE(CMDIChildWnd)

public:
    using CFrameWnd::Create;
    // Without a parent it comes into the program's main frame.
    virtual BOOL Create(LPCTSTR lpszClassName, LPCTSTR lpszWindowName,
                        DWORD dwStyle = WS_CHILD | WS_VISIBLE | WS_OVERLAPPEDWINDOW, const RECT& rect = rectDefault,
                        CMDIFrameWnd* pParentWnd = nullptr, CCreateContext* pContext = nullptr);
    BOOL LoadFrame(UINT nIDResource, DWORD dwDefaultStyle = WS_OVERLAPPEDWINDOW | FWS_ADDTOTITLE,
                   CWnd* pParentWnd = nullptr, CCreateContext* pContext = nullptr) override;

    void MDIActivate() { GetMDIFrame()->MDIActivate(this); }
    void MDIMaximize() { GetMDIFrame()->MDIMaximize(this); }
    void MDIRestore() { GetMDIFrame()->MDIRestore(this); }
    void MDIDestroy() { GetParent()->SendMessage(WM_MDIDESTROY, WPARAM(m_hWnd)); }
    CMDIFrameWnd* GetMDIFrame() const;
    // Shared with the other documents of their kind; the frame shows them while this one is active.
    void SetHandles(HMENU hMenu, HACCEL hAccel);

    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    BOOL PreTranslateMessage(MSG* pMsg) override;
    BOOL DestroyWindow() override;
    void ActivateFrame(int nCmdShow = -1) override;
    void OnUpdateFrameTitle(BOOL bAddToTitle) override;
    CWnd* GetMessageBar() override;
    HACCEL GetDefaultAccelerator() override { return m_hAccelTable ? m_hAccelTable : m_hAccelShared; }
    LRESULT DefWindowProc(UINT nMsg, WPARAM wParam, LPARAM lParam) override;

    HMENU m_hMenuShared = nullptr;
    HACCEL m_hAccelShared = nullptr;

protected:
    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg int OnMouseActivate(CWnd* pDesktopWnd, UINT nHitTest, UINT message);
    virtual void OnMDIActivate(BOOL bActivate, CWnd* pActivateWnd, CWnd* pDeactivateWnd);
    DECLARE_MESSAGE_MAP()

private:
    LRESULT OnMDIActivateMessage(WPARAM wParam, LPARAM lParam);
};
