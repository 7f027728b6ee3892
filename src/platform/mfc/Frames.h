/*
 * Ties an application's data to the windows that show it. A template names the classes of a
 * document, a frame and a view; the creation context carries that choice into window creation. The
 * frame tracks one active view, the document lists all its views, and each view points back to its
 * document. Commands travel between them through the OnCmdMsg overrides, while layout can be asked
 * for at once or put off until idle time. Frames and views delete themselves after their window is
 * gone, so other objects' pointers to them must be cleared by then.
 */
#pragma once
// Frames, the documents they show and the views that show them.

#include "platform/mfc/App.h"

class CDocTemplate;
class CDocument;
class CSplitterWnd;
class CView;
class CPreviewView;
struct CPrintInfo;

// How a frame or view comes to be: who made it and for what document.
struct CCreateContext {
    // A runtime class instead of an object, so a frame or splitter can make the view without
    // knowing its C++ type. Every member starts null and a context may be filled in part, so test
    // each before use.
    CRuntimeClass* m_pNewViewClass = nullptr;
    CDocument* m_pCurrentDoc = nullptr;
    CDocTemplate* m_pNewDocTemplate = nullptr;
    CView* m_pLastView = nullptr;
    CFrameWnd* m_pCurrentFrame = nullptr;
};

// Styles of frames
constexpr DWORD FWS_ADDTOTITLE = 0x00008000;  // the document's name stands in the title
constexpr DWORD FWS_PREFIXTITLE = 0x00004000; // before the application's name
constexpr DWORD FWS_SNAPTOBARS = 0x00002000;

// Styles of bars
constexpr DWORD CBRS_ALIGN_LEFT = 0x1000;
constexpr DWORD CBRS_ALIGN_TOP = 0x2000;
constexpr DWORD CBRS_ALIGN_RIGHT = 0x4000;
constexpr DWORD CBRS_ALIGN_BOTTOM = 0x8000;
constexpr DWORD CBRS_ALIGN_ANY = 0xF000;
constexpr DWORD CBRS_BORDER_LEFT = 0x0100;
constexpr DWORD CBRS_BORDER_TOP = 0x0200;
constexpr DWORD CBRS_BORDER_RIGHT = 0x0400;
constexpr DWORD CBRS_BORDER_BOTTOM = 0x0800;
constexpr DWORD CBRS_BORDER_ANY = 0x0F00;

// Styles of a status bar's panes
constexpr UINT SBPS_NOBORDERS = 0x0100;
constexpr UINT SBPS_POPOUT = 0x0200;
constexpr UINT SBPS_DISABLED = 0x04000000;
constexpr UINT SBPS_STRETCH = 0x08000000;

constexpr DWORD CBRS_TOOLTIPS = 0x0010;
constexpr DWORD CBRS_FLYBY = 0x0020;
constexpr DWORD CBRS_FLOAT_MULTI = 0x0040;
constexpr DWORD CBRS_BORDER_3D = 0x0080;
constexpr DWORD CBRS_HIDE_INPLACE = 0x0008;
constexpr DWORD CBRS_SIZE_DYNAMIC = 0x0004;
constexpr DWORD CBRS_SIZE_FIXED = 0x0002;
constexpr DWORD CBRS_FLOATING = 0x0001;
constexpr DWORD CBRS_GRIPPER = 0x00400000;
// A bar at the top or bottom runs horizontally: 0x2000 | 0x8000 is 0xA000. The vertical pair gives
// 0x5000, and both together 0xF000, the same as CBRS_ALIGN_ANY.
constexpr DWORD CBRS_ORIENT_HORZ = CBRS_ALIGN_TOP | CBRS_ALIGN_BOTTOM;
constexpr DWORD CBRS_ORIENT_VERT = CBRS_ALIGN_LEFT | CBRS_ALIGN_RIGHT;
constexpr DWORD CBRS_ORIENT_ANY = CBRS_ORIENT_HORZ | CBRS_ORIENT_VERT;
// The low sixteen bits are all taken by the styles above, and the gripper adds 0x00400000. A new
// bar style outside them has to be added to this mask, too.
constexpr DWORD CBRS_ALL = 0x0040FFFF;
// The border goes on the edge that faces the middle of the frame, so a bar at the left has its
// line at the right: 0x1000 | 0x0400 is 0x1400.
constexpr DWORD CBRS_LEFT = CBRS_ALIGN_LEFT | CBRS_BORDER_RIGHT;
constexpr DWORD CBRS_TOP = CBRS_ALIGN_TOP | CBRS_BORDER_BOTTOM;
constexpr DWORD CBRS_RIGHT = CBRS_ALIGN_RIGHT | CBRS_BORDER_LEFT;
constexpr DWORD CBRS_BOTTOM = CBRS_ALIGN_BOTTOM | CBRS_BORDER_TOP;

// What a frame looked like before it gave its room to a print preview.
struct CPrintPreviewState {
    // CreateView uses the same id by default, so an unchanged state stands for a frame's ordinary
    // main view.
    UINT nIDMainPane = AFX_IDW_PANE_FIRST;
    HMENU hMenu = nullptr;
    // The bar with the id AFX_IDW_CONTROLBAR_FIRST + 3 has bit 1 << 3, or 8. A DWORD holds 32
    // bits, so there is no room for ids more than 31 past the first.
    DWORD dwStates = 0; // the visible bars, a bit for each id from AFX_IDW_CONTROLBAR_FIRST; to be shown again
    CView* pViewActiveOld = nullptr;
    // Has the type of the frame's m_lpfnCloseProc, so the frame's own can wait here while the
    // preview has another in place.
    BOOL (*lpfnCloseProc)(CFrameWnd* frameWnd) = nullptr;
    HACCEL hAccelTable = nullptr;
};

// Must be made with new, because PostNcDestroy deletes it; end it with DestroyWindow and don't
// touch the pointer afterwards.
class CFrameWnd : public CWnd
{
    DECLARE_DYNCREATE(CFrameWnd)

public:
    CFrameWnd();
    ~CFrameWnd() override;

    static const CRect rectDefault;

    // These are plain numbers, one for each call of NegotiateBorderSpace, and not bits to be
    // combined.
    enum BorderCmd { borderGet = 1, borderRequest = 2, borderSet = 3 };
    // Powers of two, because several kinds of work may wait in m_nIdleFlags at the same time.
    enum IdleFlags { idleMenu = 1, idleTitle = 2, idleNotify = 4, idleLayout = 8 };

    using CWnd::Create;
    // The using declaration above is needed because this overload would otherwise hide the ones
    // inherited from CWnd.
    virtual BOOL Create(LPCTSTR className, LPCTSTR windowName, DWORD style = WS_OVERLAPPEDWINDOW,
                        const RECT& rect = rectDefault, CWnd* parentWnd = nullptr, LPCTSTR menuName = nullptr,
                        DWORD exStyle = 0, CCreateContext* context = nullptr);
    // Menu, accelerators, icon and title all bear the same id.
    virtual BOOL LoadFrame(UINT idResource, DWORD defaultStyle = WS_OVERLAPPEDWINDOW | FWS_ADDTOTITLE,
                           CWnd* parentWnd = nullptr, CCreateContext* context = nullptr);
    BOOL LoadAccelTable(LPCTSTR resourceName);
    // The default id is also that of a splitter and of its pane at row 0, column 0, so a frame's
    // layout can treat a single view and a splitter alike.
    CWnd* CreateView(CCreateContext* context, UINT id = AFX_IDW_PANE_FIRST);

    virtual CDocument* GetActiveDocument();
    CView* GetActiveView() const { return m_pViewActive; }
    // The frame keeps a bare pointer, so it has to be changed or set to null before the active
    // view deletes itself.
    void SetActiveView(CView* viewNew, BOOL notify = TRUE);
    virtual CFrameWnd* GetActiveFrame() { return this; }
    // The show commands of Windows start at 0, so -1 can mean that the caller leaves the choice to
    // the frame.
    virtual void ActivateFrame(int cmdShow = -1);
    void InitialUpdateFrame(CDocument* doc, BOOL makeVisible);

    // Stores the text only. The caption on the screen stays as it is until the title is next
    // updated.
    void SetTitle(LPCTSTR title) { m_strTitle = title; }
    CString GetTitle() const { return m_strTitle; }
    virtual void OnUpdateFrameTitle(BOOL addToTitle);
    void UpdateFrameTitleForDocument(LPCTSTR docName);
    virtual void OnUpdateFrameMenu(HMENU menuAlt);
    virtual void DelayUpdateFrameMenu(HMENU menuAlt);
    virtual HACCEL GetDefaultAccelerator() { return m_hAccelTable; }

    // Lets the bars take their parts of the client area and gives the rest to the view.
    virtual void RecalcLayout(BOOL notify = TRUE);
    // Only sets bits, so many requests before the next idle time cost one layout. A wish to notify
    // isn't taken back: TRUE leaves 8 | 4 = 12, and a later FALSE still leaves 12.
    void DelayRecalcLayout(BOOL notify = TRUE) { m_nIdleFlags |= idleLayout | (notify ? idleNotify : 0); }
    virtual BOOL NegotiateBorderSpace(UINT borderCmd, LPRECT borderRect);

    virtual void GetMessageString(UINT id, CString& rMessage) const;
    // Looked up at each call and not kept, so it follows a bar that is made or destroyed later.
    // The result is null when no such bar exists. TRUE limits the search to windows that have a
    // permanent object.
    virtual CWnd* GetMessageBar() { return GetDescendantWindow(AFX_IDW_STATUS_BAR, TRUE); }
    // Sent and not posted, so the text has to live only until the call returns. A text goes in
    // lParam and an id in wParam; OnSetMessageString tells the two apart by that.
    void SetMessageText(LPCTSTR text) { SendMessage(WM_SETMESSAGESTRING, 0, LPARAM(text)); }
    void SetMessageText(UINT id) { SendMessage(WM_SETMESSAGESTRING, id); }

    // True only while the status bar explains a command. Zero, the help mode prompt and the idle
    // text don't count, although the last two are texts in the bar as well.
    BOOL IsTracking() const
    {
        return m_nIDTracking != 0 && m_nIDTracking != AFX_IDS_HELPMODEMESSAGE && m_nIDTracking != AFX_IDS_IDLEMESSAGE;
    }
    // Calls may nest. m_cModalStack counts them, so each needs its EndModalState, and InModalState
    // stays true until the count is back at 0.
    void BeginModalState() override;
    void EndModalState() override;
    BOOL InModalState() const { return m_cModalStack != 0; }
    void ShowOwnedWindows(BOOL show);
    void NotifyFloatingWindows(DWORD flags);
    BOOL PreTranslateMessage(MSG* msg) override;
    // Follows the usual MFC route: the active view with its document first, then the frame itself,
    // then the application. A handler in the view therefore comes before one for the same id in
    // the frame.
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo) override;
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

    BOOL m_bAutoMenuEnable = TRUE; // commands without a handler are grey
    BOOL m_bHelpMode = FALSE;
    // Moving the bars and the view sends size messages that may ask for a layout again; this flag
    // marks that one is already running.
    BOOL m_bInRecalcLayout = FALSE;
    // The link is in the frame itself, so a frame can be in only one such list at a time.
    CFrameWnd* m_pNextFrameWnd = nullptr;
    CRect m_rectBorder;
    HACCEL m_hAccelTable = nullptr; // read at every key
    HMENU m_hMenuDefault = nullptr;
    HMENU m_hMenuAlt = nullptr;
    CString m_strTitle;
    DWORD m_dwPromptContext = 0;
    UINT m_nIDHelp = 0;
    UINT m_nIDTracking = 0; // the command whose text the status bar shows
    UINT m_nIDLastMessage = 0;
    CView* m_pViewActive = nullptr;
    UINT m_cModalStack = 0;
    // Holds IdleFlags bits that wait for OnIdleUpdate; 0 means nothing is pending.
    UINT m_nIdleFlags = 0;
    int m_nWindow = -1; // the number behind the title when a document has several frames
    int m_nShowDelay = -1;
    // When set, it is asked before the frame closes, and FALSE keeps the frame open. A preview
    // uses this to end itself instead of the whole frame.
    BOOL (*m_lpfnCloseProc)(CFrameWnd* frameWnd) = nullptr;

    afx_msg void OnHelp();
    afx_msg void OnContextHelp();
    afx_msg void OnUpdateKeyIndicator(CCmdUI* cmdUI);
    virtual BOOL CanEnterHelpMode() { return TRUE; }
    // Leaving the preview needs the same state object that was passed on entering, since it holds
    // what is to be restored.
    virtual void OnSetPreviewMode(BOOL preview, CPrintPreviewState* state);

protected:
    // The place to build something other than one view: an override can create a splitter here and
    // fill its panes. FALSE makes the creation of the frame fail.
    virtual BOOL OnCreateClient(LPCREATESTRUCT lpcs, CCreateContext* context);
    // Takes the context as an argument of its own, beside the structure that is all OnCreate
    // receives.
    int OnCreateHelper(LPCREATESTRUCT lpcs, CCreateContext* context);
    // Runs after the window's last message. Nothing may use the object after this, and a frame
    // that is a member or a local variable would be freed wrongly.
    void PostNcDestroy() override { delete this; }
    // A class like the frame's own, with the icon of that id.
    LPCTSTR GetIconWndClass(DWORD defaultStyle, UINT idResource);
    virtual void ExitHelpMode();

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnClose();
    afx_msg void OnInitMenu(CMenu* menu);
    afx_msg void OnInitMenuPopup(CMenu* popupMenu, UINT index, BOOL sysMenu);
    afx_msg void OnMenuSelect(UINT itemID, UINT flags, HMENU sysMenu);
    afx_msg LRESULT OnPopMessageString(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetMessageString(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnHelpPromptAddr(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnExitHelpMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnIdleUpdate(WPARAM wParam, LPARAM lParam);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnActivate(UINT state, CWnd* wndOther, BOOL minimized);
    afx_msg LRESULT OnActivateTopLevel(WPARAM wParam, LPARAM lParam);
    afx_msg BOOL OnNcActivate(BOOL active);
    afx_msg void OnSysCommand(UINT id, LPARAM lParam);
    afx_msg BOOL OnQueryEndSession();
    // Windows also sends this with FALSE, when the session goes on after all. Nothing may be
    // thrown away unless ending is TRUE.
    afx_msg void OnEndSession(BOOL ending);
    afx_msg void OnEnable(BOOL enable);
    afx_msg void OnHScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg void OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg LRESULT OnCommandHelp(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnHelpHitTest(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    void ProcessHelpMessage(MSG& message);

    // Lists just the windows that were disabled here, so that one which was already disabled for
    // another reason isn't enabled by the end of the modal state.
    std::vector<HWND> m_disabledWindows; // by BeginModalState
};

// Styles of small frames
constexpr DWORD MFS_SYNCACTIVE = 0x00000100; // looks active as long as its owner does
constexpr DWORD MFS_SYNCACTIVATE = MFS_SYNCACTIVE;
constexpr DWORD MFS_4THICKFRAME = 0x00000200;
constexpr DWORD MFS_THICKFRAME = 0x00000400;
constexpr DWORD MFS_MOVEFRAME = 0x00000800; // a press on an edge moves
constexpr DWORD MFS_BLOCKSYSMENU = 0x00001000;

// The small frame of things that float above their owner.
class CMiniFrameWnd : public CFrameWnd
{
    DECLARE_DYNCREATE(CMiniFrameWnd)

public:
    CMiniFrameWnd() = default;
    ~CMiniFrameWnd() override;

    using CFrameWnd::Create;
    // The sixth argument is a window id where the frame's is a menu name, so this is an overload
    // beside the inherited Create and not an override.
    virtual BOOL Create(LPCTSTR className, LPCTSTR windowName, DWORD style, const RECT& rect, CWnd* parentWnd = nullptr,
                        UINT id = 0);
    BOOL CreateEx(DWORD exStyle, LPCTSTR className, LPCTSTR windowName, DWORD style, const RECT& rect,
                  CWnd* parentWnd = nullptr, UINT id = 0);
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    void CalcWindowRect(LPRECT clientRect, UINT adjustType = adjustBorder) override;

    BOOL m_bActive = FALSE;
    CString m_strCaption;

protected:
    afx_msg BOOL OnNcActivate(BOOL active);
    afx_msg LRESULT OnFloatStatus(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnQueryCenterWnd(WPARAM wParam, LPARAM lParam);
    afx_msg void OnGetMinMaxInfo(MINMAXINFO* mmi);
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg void OnNcLButtonDown(UINT hitTest, CPoint point);
    afx_msg void OnSysCommand(UINT id, LPARAM lParam);
    DECLARE_MESSAGE_MAP()
};

// --- Documents

class CDocument : public CCmdTarget
{
    DECLARE_DYNAMIC(CDocument)

public:
    CDocument() = default;
    ~CDocument() override;

    const CString& GetTitle() const { return m_strTitle; }
    virtual void SetTitle(LPCTSTR title);
    const CString& GetPathName() const { return m_strPathName; }
    virtual void SetPathName(LPCTSTR pathName, BOOL addToMRU = TRUE);
    CDocTemplate* GetDocTemplate() const { return m_pDocTemplate; }
    // Virtual, so that a document whose data live in a control can ask the control instead of the
    // flag.
    virtual BOOL IsModified() { return m_bModified; }
    virtual void SetModifiedFlag(BOOL modified = TRUE) { m_bModified = modified; }

    // Keeps both sides in step: the view enters m_viewList and gets this document as its
    // m_pDocument. Don't change one side alone.
    void AddView(CView* view);
    // Taking out the last view can delete the document by way of OnChangedViewList when
    // m_bAutoDelete is set, so don't use the document afterwards without care.
    void RemoveView(CView* view);
    virtual POSITION GetFirstViewPosition() const { return m_viewList.GetHeadPosition(); }
    // Moves the position on before it returns, so the loop must test the position and not the
    // view. The view just returned may then be removed without losing the place.
    virtual CView* GetNextView(POSITION& rPosition) const;
    // The sender is left out, as it has already shown its own change; null reaches every view.
    // Without a hint, views must assume that anything may have changed.
    void UpdateAllViews(CView* sender, LPARAM hint = 0, CObject* hintObject = nullptr);
    void SendInitialUpdate();

    virtual void OnChangedViewList();
    // A document object can be used again for the next file, so the constructor isn't enough to
    // start clean. An override must leave the object usable and stand being called when it is
    // already empty.
    virtual void DeleteContents() {}
    virtual BOOL OnNewDocument();
    virtual BOOL OnOpenDocument(LPCTSTR pathName);
    virtual BOOL OnSaveDocument(LPCTSTR pathName);
    virtual void OnCloseDocument();
    virtual void ReportSaveLoadException(LPCTSTR pathName, CException* e, BOOL saving, UINT idpDefault);

    // Closing one of several frames loses nothing, so the question whether to save belongs to the
    // last frame that shows the document.
    virtual BOOL CanCloseFrame(CFrameWnd* frame);
    virtual BOOL SaveModified(); // asks; FALSE when the user wants to go on
    virtual void PreCloseFrame(CFrameWnd* frame) {}
    // A null path makes it ask for a name. With replace FALSE a copy is written and the document
    // keeps its old path.
    virtual BOOL DoSave(LPCTSTR pathName, BOOL replace = TRUE);
    virtual BOOL DoFileSave();
    virtual void UpdateFrameCounts();
    virtual HMENU GetDefaultMenu() { return nullptr; }
    virtual HACCEL GetDefaultAccelerator() { return nullptr; }
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo) override;

    afx_msg void OnFileClose();
    afx_msg void OnFileSave();
    afx_msg void OnFileSaveAs();

    CString m_strTitle;
    CString m_strPathName;
    CDocTemplate* m_pDocTemplate = nullptr;
    // Holds the views without owning them; each view deletes itself.
    CPtrList m_viewList;
    BOOL m_bModified = FALSE;
    // TRUE lets the document delete itself with its last view. It has to be FALSE while a frame is
    // being made, or a failure that destroys the view would delete the document under the caller.
    BOOL m_bAutoDelete = TRUE;
    BOOL m_bEmbedded = FALSE;

protected:
    void DisconnectViews();
    DECLARE_MESSAGE_MAP()
};

// Which frame and view go with a class of documents.
class CDocTemplate : public CCmdTarget
{
    DECLARE_DYNAMIC(CDocTemplate)

public:
    // The values are line numbers in m_strDocStrings, counted from 0: filterExt is 4, the fifth
    // line. Changing the order would misread existing string resources.
    enum DocStringIndex { windowTitle, docName, fileNewName, filterName, filterExt, regFileTypeId, regFileTypeName };
    // Ordered from worst to best, so that templates can be compared with a plain greater-than; a
    // document that is already open beats every other answer.
    enum Confidence {
        noAttempt,
        maybeAttemptForeign,
        maybeAttemptNative,
        yesAttemptForeign,
        yesAttemptNative,
        yesAlreadyOpen
    };

    virtual void LoadTemplate();
    virtual void AddDocument(CDocument* doc);
    virtual void RemoveDocument(CDocument* doc);
    virtual POSITION GetFirstDocPosition() const = 0;
    virtual CDocument* GetNextDoc(POSITION& rPos) const = 0;
    virtual BOOL GetDocString(CString& rString, DocStringIndex index) const;

    // rpDocMatch has a meaning only together with yesAlreadyOpen.
    virtual Confidence MatchDocType(LPCTSTR pathName, CDocument*& rpDocMatch);
    virtual CDocument* CreateNewDocument();
    virtual CFrameWnd* CreateNewFrame(CDocument* doc, CFrameWnd* other);
    virtual void InitialUpdateFrame(CFrameWnd* frame, CDocument* doc, BOOL makeVisible = TRUE);
    // Stops at the first document whose SaveModified gives FALSE; those before it may already have
    // been saved.
    virtual BOOL SaveAllModified();
    virtual void CloseAllDocuments(BOOL endSession);
    virtual CDocument* OpenDocumentFile(LPCTSTR pathName, BOOL makeVisible = TRUE) = 0;
    // Mind the second argument: with two arguments TRUE means makeVisible, with three it means
    // addToMRU. OpenDocumentFile(path, FALSE) opens hidden and says nothing about the list of
    // recent files.
    virtual CDocument* OpenDocumentFile(LPCTSTR pathName, BOOL addToMRU, BOOL makeVisible) = 0;
    virtual void SetDefaultTitle(CDocument* document) = 0;

    // This and the three classes have no default values; the protected constructor takes all four.
    UINT m_nIDResource;
    CRuntimeClass* m_pDocClass;
    CRuntimeClass* m_pFrameClass;
    CRuntimeClass* m_pViewClass;
    CString m_strDocStrings; // the seven texts, one a line
    BOOL m_bAutoDelete = TRUE;

protected:
    CDocTemplate(UINT idResource, CRuntimeClass* docClass, CRuntimeClass* frameClass, CRuntimeClass* viewClass);

    // Null when one of them can't be made, which is said.
    CDocument* CreateDocumentInFrame(CFrameWnd*& frame);
};

// Keeps at most one document, so opening another file uses the same object again after its
// contents are cleared.
class CSingleDocTemplate : public CDocTemplate
{
    DECLARE_DYNAMIC(CSingleDocTemplate)

public:
    CSingleDocTemplate(UINT idResource, CRuntimeClass* docClass, CRuntimeClass* frameClass, CRuntimeClass* viewClass);
    ~CSingleDocTemplate() override;

    void AddDocument(CDocument* doc) override;
    void RemoveDocument(CDocument* doc) override;
    POSITION GetFirstDocPosition() const override;
    // There is no list to walk here, so the position only tells whether the one document is still
    // to come.
    CDocument* GetNextDoc(POSITION& rPos) const override;
    CDocument* OpenDocumentFile(LPCTSTR pathName, BOOL makeVisible = TRUE) override;
    CDocument* OpenDocumentFile(LPCTSTR pathName, BOOL addToMRU, BOOL makeVisible) override;
    void SetDefaultTitle(CDocument* document) override;

    CDocument* m_pOnlyDoc = nullptr;
};

// Every document opens beside the others, in a frame of its own.
class CMultiDocTemplate : public CDocTemplate
{
    DECLARE_DYNAMIC(CMultiDocTemplate)

public:
    CMultiDocTemplate(UINT idResource, CRuntimeClass* docClass, CRuntimeClass* frameClass, CRuntimeClass* viewClass);
    ~CMultiDocTemplate() override;

    void LoadTemplate() override;
    void AddDocument(CDocument* doc) override;
    void RemoveDocument(CDocument* doc) override;
    POSITION GetFirstDocPosition() const override { return m_docList.GetHeadPosition(); }
    // The list holds void pointers, so AddDocument must put in exactly a CDocument pointer for
    // this cast to be right.
    CDocument* GetNextDoc(POSITION& rPos) const override { return static_cast<CDocument*>(m_docList.GetNext(rPos)); }
    CDocument* OpenDocumentFile(LPCTSTR pathName, BOOL makeVisible = TRUE) override;
    CDocument* OpenDocumentFile(LPCTSTR pathName, BOOL addToMRU, BOOL makeVisible) override;
    void SetDefaultTitle(CDocument* document) override;

    // Shared by the frames of all its documents.
    HMENU m_hMenuShared = nullptr;
    HACCEL m_hAccelTable = nullptr;

protected:
    CPtrList m_docList;
    // Numbers the default titles. It only goes up and isn't the number of open documents, so a
    // title isn't given twice.
    UINT m_nUntitledCount = 0;
};

// --- Views

class CView : public CWnd
{
    DECLARE_DYNAMIC(CView)

public:
    // Null while no document is attached, and again after the document has let go of its views.
    CDocument* GetDocument() const { return m_pDocument; }

    // Comes once the document has its data. The default calls OnUpdate with no sender and no hint,
    // so an override of OnUpdate must handle that case.
    virtual void OnInitialUpdate();
    virtual void OnUpdate(CView* sender, LPARAM hint, CObject* hintObject);
    // Both views can be the same one, when the frame itself becomes active again without a change
    // of view.
    virtual void OnActivateView(BOOL activate, CView* activateView, CView* deactiveView);
    virtual void OnActivateFrame(UINT state, CFrameWnd* frameWnd) {}
    // Before each page, too: there it may clear the info's m_bContinuePrinting to end the document.
    virtual void OnPrepareDC(CDC* dc, CPrintInfo* info = nullptr);
    // Also draws printed pages, through the default OnPrint. It should therefore rely on the given
    // device context and not on the size of the window.
    virtual void OnDraw(CDC* dc) = 0;

    // Printing and its preview, in this order. Most views say how many pages there are in the first (or the second,
    // which has the printer's device context), end it with DoPreparePrinting, and draw a page in OnPrint.
    virtual BOOL OnPreparePrinting(CPrintInfo* info) { return TRUE; }
    virtual void OnBeginPrinting(CDC* dc, CPrintInfo* info) {}
    virtual void OnPrint(CDC* dc, CPrintInfo* info) { OnDraw(dc); }
    // The counterpart of OnBeginPrinting: fonts and other objects made there are released here.
    virtual void OnEndPrinting(CDC* dc, CPrintInfo* info) {}
    virtual void OnEndPrintPreview(CDC* dc, CPrintInfo* info, POINT point, CPreviewView* view);
    // Asks the user, or takes the default printer for previews; FALSE: don't print.
    BOOL DoPreparePrinting(CPrintInfo* info);
    // Puts a view of that class in this one's place. The state is the caller's until it answers TRUE.
    BOOL DoPrintPreview(UINT idResource, CView* printView, CRuntimeClass* previewViewClass, CPrintPreviewState* state);
    afx_msg void OnFilePrint();
    afx_msg void OnFilePrintPreview();

    // FALSE means nothing was scrolled, and a plain view can't scroll. With doScroll FALSE the
    // caller only asks whether it would be possible.
    virtual BOOL OnScroll(UINT scrollCode, UINT pos, BOOL doScroll = TRUE) { return FALSE; }
    virtual BOOL OnScrollBy(CSize scrollSize, BOOL doScroll = TRUE) { return FALSE; }
    static CSplitterWnd* GetParentSplitter(const CWnd* window, BOOL anyState);
    // Inside a splitter the bars can belong to the splitter and serve several panes, so the view
    // has to look there for them.
    CScrollBar* GetScrollBarCtrl(int bar) const override;
    void CalcWindowRect(LPRECT clientRect, UINT adjustType = adjustBorder) override;
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo) override;

    CDocument* m_pDocument = nullptr;

protected:
    CView() = default;
    ~CView() override;
    // A failed creation of the window ends here, too, so after that the pointer must not be used
    // or deleted again.
    void PostNcDestroy() override { delete this; }

    afx_msg int OnCreate(LPCREATESTRUCT lpcs);
    afx_msg void OnDestroy();
    afx_msg void OnPaint();
    afx_msg LRESULT OnInitialUpdateMessage(WPARAM wParam, LPARAM lParam);
    afx_msg int OnMouseActivate(CWnd* desktopWnd, UINT hitTest, UINT message);
    afx_msg void OnUpdateSplitCmd(CCmdUI* cmdUI);
    afx_msg BOOL OnSplitCmd(UINT id);
    afx_msg void OnUpdateNextPaneMenu(CCmdUI* cmdUI);
    afx_msg BOOL OnNextPaneCmd(UINT id);
    DECLARE_MESSAGE_MAP()
};

class CScrollView : public CView
{
    DECLARE_DYNAMIC(CScrollView)

public:
    static const SIZE sizeDefault;

    // Needed before the first drawing, usually in OnInitialUpdate, because m_nMapMode 0 means that
    // the sizes aren't known yet.
    void SetScrollSizes(int mapMode, SIZE totalSize, const SIZE& pageSize = sizeDefault,
                        const SIZE& lineSize = sizeDefault);
    void SetScaleToFitSize(SIZE totalSize);

    CPoint GetScrollPosition() const; // in logical units
    CSize GetTotalSize() const { return m_totalLog; }
    void GetDeviceScrollSizes(int& mapMode, SIZE& totalSize, SIZE& pageSize, SIZE& lineSize) const;
    // Equals the logical position only in MM_TEXT. In modes such as MM_LOMETRIC y grows upwards,
    // so a view scrolled down has a negative logical y and a positive one here.
    CPoint GetDeviceScrollPosition() const;
    void ScrollToPosition(POINT pt);
    void FillOutsideRect(CDC* dc, CBrush* brush);
    void ResizeParentToFit(BOOL shrinkOnly = TRUE);

    // Sets the mapping and moves the origin by the scroll position, so OnDraw can ignore
    // scrolling. Mouse points need the same preparation before they are turned into logical units.
    void OnPrepareDC(CDC* dc, CPrintInfo* info = nullptr) override;
    BOOL OnScroll(UINT scrollCode, UINT pos, BOOL doScroll = TRUE) override;
    BOOL OnScrollBy(CSize scrollSize, BOOL doScroll = TRUE) override;
    void CalcWindowRect(LPRECT clientRect, UINT adjustType = adjustBorder) override;

protected:
    CScrollView() = default;

    void OnDraw(CDC* dc) override = 0;
    void UpdateBars();
    void CenterOnPoint(CPoint centerPoint);
    void ScrollToDevicePosition(POINT devPoint);
    BOOL GetTrueClientSize(CSize& size, CSize& sbSize);
    virtual void GetScrollBarSizes(CSize& sbSize);
    // The bars depend on each other. In a client area of 100 by 100, contents of 95 by 200 need a
    // vertical bar; if that takes 17, only 83 remain for the width of 95, so a horizontal bar is
    // needed as well.
    void GetScrollBarState(CSize clientSize, CSize& needSb, CSize& rangeSize, CPoint& movePoint, BOOL insideClient);

    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnHScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg void OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint pt);
    DECLARE_MESSAGE_MAP()

    int m_nMapMode = 0; // 0 until the sizes are set
    CSize m_totalLog;
    CSize m_totalDev;
    CSize m_pageDev;
    CSize m_lineDev;
    BOOL m_bCenter = FALSE;
    // Showing or hiding a bar changes the client area, which sends WM_SIZE and asks for the bars
    // again; the flag breaks that circle.
    BOOL m_bInsideUpdate = FALSE;
};

// A view made of controls, from a dialog template.
class CFormView : public CScrollView
{
    DECLARE_DYNAMIC(CFormView)

public:
    BOOL Create(LPCTSTR className, LPCTSTR windowName, DWORD requestedStyle, const RECT& rect, CWnd* parentWnd, UINT id,
                CCreateContext* context = nullptr) override;
    BOOL PreTranslateMessage(MSG* msg) override;
    void OnInitialUpdate() override;
    // The controls paint themselves. Since the default OnPrint calls this, a form prints empty
    // pages unless OnPrint is overridden.
    void OnDraw(CDC* dc) override {}

protected:
    explicit CFormView(LPCTSTR templateName) : m_lpszTemplateName(templateName) {}
    explicit CFormView(UINT idTemplate) : m_lpszTemplateName(MAKEINTRESOURCEW(idTemplate)) {}

    void OnActivateView(BOOL activate, CView* activateView, CView* deactiveView) override;
    void OnActivateFrame(UINT state, CFrameWnd* frameWnd) override;
    BOOL SaveFocusControl();

    afx_msg int OnCreate(LPCREATESTRUCT lpcs);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg LRESULT HandleInitDialog(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    LPCTSTR m_lpszTemplateName;
    // Creating a dialog doesn't carry the context along, so it waits here for OnCreate. It is the
    // caller's and valid only during Create.
    CCreateContext* m_pCreateContext = nullptr;
    HWND m_hWndFocus = nullptr; // which control had the focus when the view last lost it
};

// --- Splitter

class CSplitterWnd : public CWnd
{
    DECLARE_DYNCREATE(CSplitterWnd)

public:
    CSplitterWnd() = default;
    ~CSplitterWnd() override;

    // Panes that the user opens and closes by splitting.
    BOOL Create(CWnd* parentWnd, int maxRows, int maxCols, SIZE minSize, CCreateContext* context,
                DWORD style = WS_CHILD | WS_VISIBLE | WS_HSCROLL | WS_VSCROLL | SPLS_DYNAMIC_SPLIT,
                UINT id = AFX_IDW_PANE_FIRST);
    // A fixed number of panes, each made by CreateView before the first layout.
    virtual BOOL CreateStatic(CWnd* parentWnd, int rows, int cols, DWORD style = WS_CHILD | WS_VISIBLE,
                              UINT id = AFX_IDW_PANE_FIRST);
    virtual BOOL CreateView(int row, int col, CRuntimeClass* viewClass, SIZE initSize, CCreateContext* createContext);

    int GetRowCount() const { return m_nRows; }
    int GetColumnCount() const { return m_nCols; }
    void GetRowInfo(int row, int& curHeight, int& minHeight) const;
    // Only notes the sizes; the panes move at the next RecalcLayout.
    void SetRowInfo(int row, int idealHeight, int minHeight);
    void GetColumnInfo(int col, int& curWidth, int& minWidth) const;
    void SetColumnInfo(int col, int idealWidth, int minWidth);
    CWnd* GetPane(int row, int col) const;
    BOOL IsChildPane(CWnd* window, int* row, int* col);
    // Row 2, column 3 gives an offset of 2 * 16 + 3 = 35, and 35 / 16 and 35 % 16 give the pair
    // back. Columns must stay below 16: row 0, column 16 would have the id of row 1, column 0.
    int IdFromRowCol(int row, int col) const { return AFX_IDW_PANE_FIRST + row * 16 + col; }
    DWORD GetScrollStyle() const;
    void SetScrollStyle(DWORD style);
    BOOL IsTracking() const { return m_bTracking; }
    // Helpers with split boxes of their own drag the bars, too.
    virtual void StartTracking(int ht);
    // With accept FALSE the drag is dropped and the sizes stay as they were.
    virtual void StopTracking(BOOL accept);
    virtual void SetSplitCursor(int ht);

    virtual CWnd* GetActivePane(int* row = nullptr, int* col = nullptr);
    virtual void SetActivePane(int row, int col, CWnd* window = nullptr);
    virtual BOOL CanActivateNext(BOOL prev = FALSE);
    virtual void ActivateNext(BOOL prev = FALSE);
    virtual BOOL DoKeyboardSplit();
    virtual BOOL SplitRow(int beforeHeight);
    virtual BOOL SplitColumn(int beforeWidth);
    // The rows behind the deleted one move up and get new ids, so don't keep a pane's row or id
    // across this call.
    virtual void DeleteRow(int rowDelete);
    virtual void DeleteColumn(int colDelete);
    virtual void DeleteView(int row, int col);
    virtual void RecalcLayout();
    virtual BOOL DoScroll(CView* viewFrom, UINT scrollCode, BOOL doScroll = TRUE);
    virtual BOOL DoScrollBy(CView* viewFrom, CSize scrollSize, BOOL doScroll = TRUE);

    enum { SPLS_DYNAMIC_SPLIT = 0x0001, SPLS_INVERT_TRACKER = 0x0002 };

    int m_nMaxRows = 0, m_nMaxCols = 0;

protected:
    enum ESplitType { splitBox, splitBar, splitIntersection, splitBorder };
    // Box codes are bits: 1 | 2 is 3. Sixteen panes have at most 15 bars between them, hence 101
    // to 115 and 201 to 215. Crossings number 15 * 15 = 225, which gives 301 to 525.
    enum HitTestValue {
        noHit = 0,
        vSplitterBox = 1,
        hSplitterBox = 2,
        bothSplitterBox = 3,
        vSplitterBar1 = 101,
        vSplitterBar15 = 115,
        hSplitterBar1 = 201,
        hSplitterBar15 = 215,
        splitterIntersection1 = 301,
        splitterIntersection225 = 525,
    };
    // The current size is worked out anew at each layout from the ideal one. Keeping them apart
    // lets a row that was squeezed by a small window get its chosen size back later.
    struct CRowColInfo {
        int nMinSize;
        int nIdealSize; // the size the user chose
        int nCurSize;
    };

    // Without a device context the part is only marked for painting.
    virtual void OnDrawSplitter(CDC* dc, ESplitType type, const CRect& rect);
    // Inverting the same rectangle twice restores the screen, so the tracker has to be inverted at
    // its old place before it is drawn at a new one.
    virtual void OnInvertTracker(const CRect& rect);
    virtual BOOL CreateScrollBarCtrl(DWORD style, UINT id);
    virtual int HitTest(CPoint pt) const;
    virtual void GetInsideRect(CRect& rect) const;
    virtual void GetHitRect(int ht, CRect& rect);
    virtual void TrackRowSize(int y, int row);
    virtual void TrackColumnSize(int x, int col);
    virtual void DrawAllSplitBars(CDC* dc, int insideWidth, int insideHeight);
    CWnd* GetSizingParent();
    BOOL CreateCommon(CWnd* parentWnd, SIZE minSize, DWORD style, UINT id);
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;

    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnMouseMove(UINT flags, CPoint pt);
    afx_msg void OnPaint();
    afx_msg void OnLButtonDown(UINT flags, CPoint pt);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint pt);
    afx_msg void OnLButtonUp(UINT flags, CPoint pt);
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg void OnCancelMode();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnHScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg void OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg BOOL OnNcCreate(LPCREATESTRUCT lpcs);
    DECLARE_MESSAGE_MAP()

    CRuntimeClass* m_pDynamicViewClass = nullptr;
    int m_nRows = 0, m_nCols = 0;
    int m_cxSplitter = 7, m_cySplitter = 7;       // the boxes that split
    int m_cxSplitterGap = 7, m_cySplitterGap = 7; // between two panes
    int m_cxBorder = 2, m_cyBorder = 2;           // around each pane
    BOOL m_bHasHScroll = FALSE, m_bHasVScroll = FALSE;
    std::vector<CRowColInfo> m_pColInfo, m_pRowInfo;
    BOOL m_bTracking = FALSE, m_bTracking2 = FALSE; // the second: of both directions at a crossing
    // The distance from the pointer to the bar at the press, so that the bar doesn't jump when the
    // drag begins.
    CPoint m_ptTrackOffset;
    CRect m_rectLimit;
    CRect m_rectTracker, m_rectTracker2;
    int m_htTrack = noHit;

private:
    int BarPosition(const std::vector<CRowColInfo>& info, int count, int index, int border, int gap) const;
    void MoveTracker(CPoint point);
    void ScrollPanes(int bar, UINT message, UINT code, UINT position, CScrollBar* control);
};

// Where the bars of the class library stood. Bars of other kinds keep their own records.
class CDockState : public CObject
{
    DECLARE_SERIAL(CDockState)

public:
    void SaveState(LPCTSTR profileName);
    void LoadState(LPCTSTR profileName);
    void Clear() {}
    DWORD GetVersion() const { return 2; }
    // Serves both reading and writing, so both directions must go through the data in the same
    // order.
    void Serialize(CArchive& ar) override;
    CSize GetScreenSize() const { return m_sizeDevice; }
    void SetScreenSize(CSize size) { m_sizeDevice = size; }

private:
    // Positions are measured against a screen of this size, so they may need to be adjusted on
    // another.
    CSize m_sizeDevice;
};
