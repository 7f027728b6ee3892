/*
 * Declares the two window classes of a multiple-document interface: a main frame that owns an
 * MDICLIENT window, and the child frames that live in it. Most operations on the children are
 * messages to that client, which keeps their order and knows which one is active. A child reaches
 * its frame through the window hierarchy and stores no pointer to it, while the frame asks the
 * client for the active child whenever it needs it.
 */
#pragma once
// A frame for many documents, each in a window of its own inside.

#include "platform/mfc/Frames.h"
#include "platform/user/Mdi.h"

// Needed early, as MDIGetActive returns a pointer to it.
class CMDIChildWnd;

class CMDIFrameWnd : public CFrameWnd
{
    DECLARE_DYNCREATE(CMDIFrameWnd)

public:
    // wndActivate must not be null. The switch happens inside SendMessage, so the children's
    // OnMDIActivate has run when this returns.
    void MDIActivate(CWnd* wndActivate)
    {
        ::SendMessageW(m_hWndMDIClient, WM_MDIACTIVATE, WPARAM(wndActivate->m_hWnd), 0);
    }
    CMDIChildWnd* MDIGetActive(BOOL* maximized = nullptr) const;
    void MDIMaximize(CWnd* window) { ::SendMessageW(m_hWndMDIClient, WM_MDIMAXIMIZE, WPARAM(window->m_hWnd), 0); }
    void MDIRestore(CWnd* window) { ::SendMessageW(m_hWndMDIClient, WM_MDIRESTORE, WPARAM(window->m_hWnd), 0); }
    void MDINext() { ::SendMessageW(m_hWndMDIClient, WM_MDINEXT, 0, 0); }
    // The same message as MDINext; a nonzero lParam turns the direction round.
    void MDIPrev() { ::SendMessageW(m_hWndMDIClient, WM_MDINEXT, 0, 1); }
    void MDIIconArrange() { ::SendMessageW(m_hWndMDIClient, WM_MDIICONARRANGE, 0, 0); }
    void MDICascade(int type = 0) { ::SendMessageW(m_hWndMDIClient, WM_MDICASCADE, WPARAM(type), 0); }
    void MDITile(int type = MDITILE_HORIZONTAL) { ::SendMessageW(m_hWndMDIClient, WM_MDITILE, WPARAM(type), 0); }
    CMenu* MDISetMenu(CMenu* frameMenu, CMenu* windowMenu);

    // OnCreateClient calls this with the popup it found in the menu bar. A null windowMenu is
    // allowed.
    virtual BOOL CreateClient(LPCREATESTRUCT createStruct, CMenu* windowMenu);
    HMENU GetMenuToShow(HMENU menuAlt = nullptr); // the active document's, or the frame's own
    // The popup that lists the documents: the one with the commands to arrange them.
    virtual HMENU GetWindowMenuPopup(HMENU menuBar);

    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    CFrameWnd* GetActiveFrame() override;
    void OnUpdateFrameTitle(BOOL addToTitle) override;
    void OnUpdateFrameMenu(HMENU menuAlt) override;
    LRESULT DefWindowProc(UINT msg, WPARAM wParam, LPARAM lParam) override;

    // Null until CreateClient succeeds. CMDIChildWnd::Create refuses to open a document while it
    // is.
    HWND m_hWndMDIClient = nullptr;

protected:
    BOOL OnCreateClient(LPCREATESTRUCT lpcs, CCreateContext* context) override;

    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg BOOL OnEraseBkgnd(CDC* dc) { return TRUE; } // the client covers it
    afx_msg void OnUpdateMDIWindowCmd(CCmdUI* cmdUI);
    afx_msg BOOL OnMDIWindowCmd(UINT id);
    afx_msg void OnWindowNew();
    DECLARE_MESSAGE_MAP()
};

// One document's window. Its menu appears in the main frame, and its accelerators send their
// commands there.
class CMDIChildWnd : public CFrameWnd
{
    DECLARE_DYNCREATE(CMDIChildWnd)

public:
    using CFrameWnd::Create;
    // Without a parent it comes into the program's main frame.
    virtual BOOL Create(LPCTSTR className, LPCTSTR windowName,
                        DWORD style = WS_CHILD | WS_VISIBLE | WS_OVERLAPPEDWINDOW, const RECT& rect = rectDefault,
                        CMDIFrameWnd* parentWnd = nullptr, CCreateContext* context = nullptr);
    BOOL LoadFrame(UINT idResource, DWORD defaultStyle = WS_OVERLAPPEDWINDOW | FWS_ADDTOTITLE,
                   CWnd* parentWnd = nullptr, CCreateContext* context = nullptr) override;

    // This and the next two need a window inside an MDI frame, since GetMDIFrame gives null
    // elsewhere and the result isn't checked.
    void MDIActivate() { GetMDIFrame()->MDIActivate(this); }
    void MDIMaximize() { GetMDIFrame()->MDIMaximize(this); }
    void MDIRestore() { GetMDIFrame()->MDIRestore(this); }
    // An MDI child has to be destroyed by its client, which then activates another one. The object
    // may be gone when this returns.
    void MDIDestroy() { GetParent()->SendMessage(WM_MDIDESTROY, WPARAM(m_hWnd)); }
    CMDIFrameWnd* GetMDIFrame() const;
    // Shared with the other documents of their kind; the frame shows them while this one is active.
    void SetHandles(HMENU menu, HACCEL accel);

    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL DestroyWindow() override;
    void ActivateFrame(int cmdShow = -1) override;
    void OnUpdateFrameTitle(BOOL addToTitle) override;
    CWnd* GetMessageBar() override;
    // A table of the window's own hides the shared one.
    HACCEL GetDefaultAccelerator() override { return m_hAccelTable ? m_hAccelTable : m_hAccelShared; }
    LRESULT DefWindowProc(UINT msg, WPARAM wParam, LPARAM lParam) override;

    // Both are filled from the document template in OnCreate, before the view is made, and stay
    // null for a window without a CMultiDocTemplate.
    HMENU m_hMenuShared = nullptr;
    HACCEL m_hAccelShared = nullptr;

protected:
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg int OnMouseActivate(CWnd* desktopWnd, UINT hitTest, UINT message);
    // Called for the child that gains activation and for the one that loses it; activate tells
    // which.
    virtual void OnMDIActivate(BOOL activate, CWnd* activateWnd, CWnd* deactivateWnd);
    DECLARE_MESSAGE_MAP()

private:
    LRESULT OnMDIActivateMessage(WPARAM wParam, LPARAM lParam);
};
