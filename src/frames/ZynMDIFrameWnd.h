#pragma once
// The main frame of a program with many documents. Beside what every frame of the library does it lists the open
// documents in its window menu, lets them be torn off into frames of their own, and keeps them from run to run.

#include <map>
#include <memory>

#include "drawing/ZynImageStrip.h"
#include "frames/ZynFrameBase.h"
#include "frames/ZynMdiTabSettings.h"

class CZynDockingControlBar;
class CZynMainClientAreaWnd;
class CZynMDIChildWnd;
class CZynRibbonBackstageView;
class CZynTabWnd;

class CZynMDIFrameWnd : public CZynFrameBase<CMDIFrameWnd>
{
    DECLARE_DYNCREATE(CZynMDIFrameWnd)

public:
    CZynMDIFrameWnd();
    ~CZynMDIFrameWnd() override;

    // --- How the documents are shown: framed, unless one of these is on
    void EnableMDITabs(BOOL enable = TRUE, const CZynMdiTabSettings& settings = CZynMdiTabSettings());
    void EnableMDITabbedGroups(BOOL enable = TRUE, const CZynMdiTabSettings& settings = CZynMdiTabSettings());
    CZynMainClientAreaWnd& GetClientArea() { return *m_pClientArea; }
    BOOL AreMDITabs() const;                 // tabs of any kind
    void OnChildChanged();                   // another one is active, or it became or was maximized
    virtual CZynTabWnd* CreateTabGroupWnd(); // the object only
    // With the tab's group as the user sees it. TRUE: a menu was shown.
    virtual BOOL OnShowMDITabContextMenu(CPoint point, DWORD allowedItems, BOOL tabDrop);
    virtual void OnSizeMDIClient(const CRect& oldRect, const CRect& newRect) {}
    virtual BOOL OnEraseMDIClientBackground(CDC* dc) { return FALSE; } // TRUE: done
    // Of the documents' tabs in a ribbon's caption, when these ask for it. FALSE: the name, where it is cut.
    virtual BOOL GetTabToolTip(CMDIChildWnd* child, int tab, CString& text, CString& description) { return FALSE; }

    // --- Documents
    void ActivateChild(CMDIChildWnd* childWnd);
    virtual BOOL CreateNewDocument();
    // For a stored state: the document's window, null where it can't be opened.
    virtual CMDIChildWnd* CreateNewWindow(LPCTSTR name, CObject* object);
    virtual CMDIChildWnd* OpenDocumentWindow(LPCTSTR name, CObject* object); // one more of the same document
    void ShowWindowsDialog();
    // The item that opens it, at the end of the window menu; shown when not all documents fit, or always.
    void EnableWindowsDialog(UINT command, LPCTSTR text, BOOL always = FALSE);
    UINT GetWindowsDialogCommand() const { return m_nWindowsDialogCommand; } // 0: none
    const CString& GetWindowsDialogText() const { return m_strWindowsDialog; }
    void GetWindowList(std::vector<CZynWindowListEntry>& list) override;
    void ActivateListedWindow(HWND window) override;
    CFrameWnd* GetActiveMDIChild() override { return MDIGetActive(); }
    BOOL SearchCommands(const CStringArray& words, CZynRibbonElementArray& results, int maximum) override;

    // --- Documents in frames of their own
    void EnableDetach(BOOL enable = TRUE, CRuntimeClass* frameClass = nullptr); // by dragging their tabs out
    virtual CZynMDIFrameWnd* DetachChild(CMDIChildWnd* child, CRect rect);      // without a child: an empty frame
    virtual BOOL AttachChild(CMDIChildWnd* childWnd);                           // from another frame
    BOOL IsDetachedFrame() const { return m_bDetached; }
    static std::vector<CZynMDIFrameWnd*> GetDetachedFrames();
    static CZynMDIFrameWnd* GetLastActiveDetachedFrame();
    static CZynMDIFrameWnd* GetDetachedFrameJustLeft(); // for the main one, by the click that is being handled

    // --- Docking panes as documents
    void EnablePanesAsDocuments(BOOL enable = TRUE) { m_bPanesToDocuments = enable; }
    virtual BOOL CanConvertPanesToTabbedDocuments() const { return m_bPanesToDocuments; }
    virtual CZynMDIChildWnd* CreateTabbedDocumentChild(CZynDockingControlBar* pane);
    // That a loaded docking layout shows as documents. The user goes on where he was.
    void ShowTabbedPanes(HWND focus);
    virtual BOOL TabbedDocumentToControlBar(CZynMDIChildWnd* childWnd);

    // --- The open documents from run to run. Loading closes those that are open, also what the command line has asked
    // for, and so only the program itself does it.
    virtual BOOL LoadMDIState(LPCTSTR profileName = nullptr);
    virtual BOOL SaveMDIState(LPCTSTR profileName = nullptr);
    BOOL m_bSaveDocuments = FALSE; // when the frame closes; the program opens them again by LoadMDIState
    CRuntimeClass* m_pDocumentExtraClass = nullptr; // of what documents add to it; other objects aren't read

    CZynImageStrip& GetTabAnimationImages() { return m_TabAnimation; }

    // Other frames wait until it has gone.
    void SetBackstageView(CZynRibbonBackstageView* view);

    void ApplyThemeLook(const CZynThemeLook& look) override;
    void AdjustClientArea() override;
    BOOL OnShowPopupMenu(CZynPopupMenu* menu) override;
    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo) override;
    void OnUpdateFrameMenu(HMENU menuAlt) override;
    void OnSetPreviewMode(BOOL preview, CPrintPreviewState* state) override;

protected:
    BOOL OnCreateClient(LPCREATESTRUCT lpcs, CCreateContext* context) override;

    afx_msg void OnClose();
    afx_msg void OnEndSession(BOOL ending);
    afx_msg void OnDestroy();
    afx_msg BOOL OnNcActivate(BOOL active);
    afx_msg void OnActivate(UINT state, CWnd* wndOther, BOOL minimized);
    afx_msg void OnEnable(BOOL enable);
    afx_msg void OnWindowPosChanged(WINDOWPOS* lpwndpos);
    afx_msg void OnWindowNew();
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSyncFrameOptions(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetTabToolTip(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnReactivateDetachedFrame(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnResetDetachedFrame(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPostActivateTearOff(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnIdleUpdateCmdUI(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    struct ListedWindow {
        HWND frame;
        HWND child;
    };

    void EnableOtherFrames(BOOL enable);
    void AddWindowList(CZynPopupMenu& menu);
    std::vector<ListedWindow> GetListedWindows();
    BOOL ActivateFromMenu(UINT command);
    void AttachEverything();
    void TidyAfterDetach();
    void SyncDetachedFrames();
    CZynMDIFrameWnd* GetCommandFrame() const; // the detached frame that the user works in
    void OnPressBeforeActivation(const MSG& press);
    HMENU GetMenuOfCommandFrame();               // null: it has the same as this one
    CZynLibraryFrame* GetMainOfDetached() const; // whom a detached frame asks; null for others

    std::unique_ptr<CZynMainClientAreaWnd> m_pClientArea;
    std::map<UINT, ListedWindow> m_WindowCommands; // of the window menu that is open
    UINT m_nWindowsDialogCommand = 0;
    CString m_strWindowsDialog;
    BOOL m_bAlwaysWindowsDialog = FALSE;
    BOOL m_bPanesToDocuments = FALSE;
    BOOL m_bDetached = FALSE;
    BOOL m_bNoEnableSync = FALSE;
    CRuntimeClass* m_pDetachedClass = nullptr;
    CZynImageStrip m_TabAnimation;

    friend class CZynMainClientAreaWnd;
};
