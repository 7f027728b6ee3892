#pragma once
// The window of one document: framed in its parent, or filled into it while a tab stands for it. A docking pane can be
// the document.

#include "frames/ZynFrameBase.h"

class CZynDockingControlBar;
class CZynMDIFrameWnd;
class CZynTabContainer;
class CZynTabWnd;

class CZynMDIChildWnd : public CZynFrameBase<CMDIChildWnd>
{
    DECLARE_DYNCREATE(CZynMDIChildWnd)

public:
    CZynMDIChildWnd();

    // --- On tabs and in lists
    virtual CString GetFrameText() const;
    virtual HICON GetFrameIcon() const;                                // small; stays the window's
    virtual COLORREF GetTabBackgroundColor() const { return NoColor; } // -1: as the theme has it
    virtual COLORREF GetTabTextColor() const { return NoColor; }
    virtual BOOL CanTearOff() const { return TRUE; }
    virtual BOOL CanShowOnMDITabs() const { return TRUE; }
    virtual BOOL CanShowOnWindowsList() const { return TRUE; }
    // What finds the document again in the next run. The caller deletes the extra object.
    virtual CString GetDocumentName(CObject** extra = nullptr);
    virtual void GetDocumentInfo(CZynWindowListEntry& entry); // fills title, path and icon

    // --- As a tab it has neither caption nor border; its place among the framed windows is kept for later.
    void ShowAsTab(BOOL tab);
    BOOL IsTab() const { return !(GetStyle() & WS_SYSMENU); }
    CZynTabWnd* GetTabGroup() const { return m_pTabGroup; }
    void SetTabGroup(CZynTabWnd* group) { m_pTabGroup = group; }
    void StartTabAnimation(int interval = -1); // in milliseconds; -1: as the last time
    BOOL IsTabAnimating();

    // --- A docking pane as its document
    void HostPane(CZynDockingControlBar* pane);
    CZynDockingControlBar* GetHostedPane() const; // null once it is gone
    void UpdatePaneTitle();
    void ReleasePane(); // to the frame it came from, hidden

    CZynMDIFrameWnd* GetOwnerFrame() const;
    virtual void OnChangeTopLevelFrame(CFrameWnd* frame);
    BOOL IsClosing() const { return m_bDestroying; }

    // A picture of what the document shows, in its proportions; the caller deletes it. Null where there is nothing.
    virtual CWnd* GetPreviewWnd();
    HBITMAP RenderPreview(int cx, int cy);

    BOOL m_bOpenInActiveFrame = TRUE; // a detached frame, when the user worked there last

    BOOL LoadFrame(UINT idResource, DWORD defaultStyle = WS_OVERLAPPEDWINDOW | FWS_ADDTOTITLE,
                   CWnd* parentWnd = nullptr, CCreateContext* context = nullptr) override;
    void AdjustClientArea() override;
    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override { return CMDIChildWnd::OnCommand(wParam, lParam); }
    void SetSharedMenu(HMENU menu, HACCEL accelTable) override { SetHandles(menu, accelTable); }

protected:
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    void OnMDIActivate(BOOL activate, CWnd* activateWnd, CWnd* deactivateWnd) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnStyleChanged(int styleType, LPSTYLESTRUCT styleStruct);
    afx_msg void OnWindowPosChanged(WINDOWPOS* lpwndpos);
    afx_msg void OnNcPaint();
    afx_msg BOOL OnNcActivate(BOOL active);
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg void OnNcRButtonUp(UINT hitTest, CPoint point);
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetIcon(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnAfterChangeUILanguage(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    CZynTabContainer* GetTabs(int& tab) const;                  // which show this document
    BOOL DrawsFrame() const { return !IsTab() && !IsZoomed(); } // one that is seen
    void RefreshTabs();

    CZynTabWnd* m_pTabGroup = nullptr;
    HWND m_hwndPane = nullptr;
    CRect m_rectNormal{0, 0, 0, 0}; // among the framed windows
    int m_nAnimationInterval = 150;
    BOOL m_bChangingLook = FALSE;
    BOOL m_bDestroying = FALSE;
};
