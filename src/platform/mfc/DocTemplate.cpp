/*
 * Binds a resource ID to the classes of a document, its frame and its view, and builds matching
 * sets of them. OpenDocumentFile is the main path: it gets a document with a frame, fills it
 * through OnNewDocument or OnOpenDocument, then has the frame show it. The single-document
 * template keeps one document and refills it, while the multi-document one makes a new pair for
 * each call and keeps a list. Documents point back to their template through AddDocument and
 * RemoveDocument, so whichever goes first has to tell the other.
 */
#include "platform/mfc/State.h"
#include "platform/system/Modules.h"
#include "platform/system/Paths.h"

IMPLEMENT_DYNAMIC(CDocTemplate, CCmdTarget)
IMPLEMENT_DYNAMIC(CSingleDocTemplate, CDocTemplate)
IMPLEMENT_DYNAMIC(CMultiDocTemplate, CDocTemplate)

CDocTemplate::CDocTemplate(UINT idResource, CRuntimeClass* docClass, CRuntimeClass* frameClass,
                           CRuntimeClass* viewClass)
    : m_nIDResource(idResource), m_pDocClass(docClass), m_pFrameClass(frameClass), m_pViewClass(viewClass)
{
}

void CDocTemplate::LoadTemplate()
{
    // Text that is already there isn't loaded again, so CreateNewFrame can call this before each
    // window.
    if (m_strDocStrings.IsEmpty())
        m_strDocStrings.LoadString(m_nIDResource);
}

BOOL CDocTemplate::GetDocString(CString& rString, DocStringIndex index) const
{
    // The strings stand in one resource text, parted by line feeds, and index counts from 0.
    return AfxExtractSubString(rString, m_strDocStrings, int(index));
}

// Gives back both a document and its frame, or null for both after a message to the user.
CDocument* CDocTemplate::CreateDocumentInFrame(CFrameWnd*& frame)
{
    CDocument* document = CreateNewDocument();
    frame = nullptr;
    if (document) {
        BOOL autoDelete = std::exchange(document->m_bAutoDelete, FALSE); // a failing frame leaves it to us
        frame = CreateNewFrame(document, nullptr);
        // Restored once the frame is made or has failed, so that the loss of the last view closes
        // the document again.
        document->m_bAutoDelete = autoDelete;
    }
    if (frame)
        return document;
    AfxMessageBox(AFX_IDP_FAILED_TO_CREATE_DOC);
    // Null if the class couldn't be created, which delete allows. Otherwise the destructor calls
    // RemoveDocument, so the template forgets the document as well.
    delete document;
    return nullptr;
}

void CDocTemplate::AddDocument(CDocument* doc)
{
    doc->m_pDocTemplate = this;
}

void CDocTemplate::RemoveDocument(CDocument* doc)
{
    doc->m_pDocTemplate = nullptr;
}

// An open document of the same file wins over a matching extension, and it alone is handed out in
// rpDocMatch.
CDocTemplate::Confidence CDocTemplate::MatchDocType(LPCTSTR pathName, CDocument*& rpDocMatch)
{
    rpDocMatch = nullptr;
    POSITION position = GetFirstDocPosition();
    while (position) {
        CDocument* document = GetNextDoc(position);
        const CString& open = document->GetPathName();
        // Documents without a path have no file yet and can't match.
        if (!open.IsEmpty() && platform::paths::IsSame(open.GetString(), pathName)) {
            rpDocMatch = document;
            return yesAlreadyOpen;
        }
    }
    // Extensions of one kind stand behind each other, parted by ";". Case doesn't count in them.
    CString extensions;
    GetDocString(extensions, filterExt);
    std::u16string name = platform::paths::NameOf(pathName);
    // Only the last dot counts: "a.tar.gz" gives ".gz". Without a dot own stays empty, the loop
    // below doesn't run and the answer is yesAttemptForeign.
    size_t dot = name.rfind(u'.');
    CString extension, own(dot == name.npos ? u"" : name.c_str() + dot);
    // With ".htm;.html" part 0 is ".htm" and part 1 ".html"; asking for part 2 fails and ends the
    // loop.
    for (int i = 0; !own.IsEmpty() && AfxExtractSubString(extension, extensions, i, u';'); ++i)
        if (extension.CompareNoCase(own) == 0)
            return yesAttemptNative;
    return yesAttemptForeign;
}

CDocument* CDocTemplate::CreateNewDocument()
{
    // The cast is unchecked, so the class given to the constructor has to derive from CDocument.
    auto* document = static_cast<CDocument*>(m_pDocClass ? m_pDocClass->CreateObject() : nullptr);
    // Virtual, so a derived template enters the document in its own record too.
    if (document)
        AddDocument(document);
    return document;
}

CFrameWnd* CDocTemplate::CreateNewFrame(CDocument* doc, CFrameWnd* other)
{
    LoadTemplate(); // one that only makes further windows was added nowhere
    // Lives on the stack, so whoever gets it through LoadFrame may use it during that call only.
    CCreateContext context;
    context.m_pCurrentFrame = other;
    context.m_pCurrentDoc = doc;
    context.m_pNewViewClass = m_pViewClass;
    context.m_pNewDocTemplate = this;
    auto* frame = static_cast<CFrameWnd*>(m_pFrameClass ? m_pFrameClass->CreateObject() : nullptr);
    if (!frame)
        return nullptr;
    // A frame without a window has deleted itself.
    return frame->LoadFrame(m_nIDResource, WS_OVERLAPPEDWINDOW | FWS_ADDTOTITLE, nullptr, &context) ? frame : nullptr;
}

void CDocTemplate::InitialUpdateFrame(CFrameWnd* frame, CDocument* doc, BOOL makeVisible)
{
    frame->InitialUpdateFrame(doc, makeVisible);
}

// Stops at the first document that refuses. Those before it may have been saved by then.
BOOL CDocTemplate::SaveAllModified()
{
    POSITION position = GetFirstDocPosition();
    while (position)
        if (!GetNextDoc(position)->SaveModified())
            return FALSE;
    return TRUE;
}

void CDocTemplate::CloseAllDocuments(BOOL endSession)
{
    POSITION position = GetFirstDocPosition();
    // GetNextDoc has moved position on before OnCloseDocument can delete the document it returned.
    while (position)
        GetNextDoc(position)->OnCloseDocument();
}

// --- One document at a time

CSingleDocTemplate::CSingleDocTemplate(UINT idResource, CRuntimeClass* docClass, CRuntimeClass* frameClass,
                                       CRuntimeClass* viewClass)
    : CDocTemplate(idResource, docClass, frameClass, viewClass)
{
}

CSingleDocTemplate::~CSingleDocTemplate()
{
    // A document that outlives the template would otherwise call RemoveDocument on it from its
    // destructor.
    if (m_pOnlyDoc)
        m_pOnlyDoc->m_pDocTemplate = nullptr;
}

void CSingleDocTemplate::AddDocument(CDocument* doc)
{
    CDocTemplate::AddDocument(doc);
    m_pOnlyDoc = doc;
}

void CSingleDocTemplate::RemoveDocument(CDocument* doc)
{
    CDocTemplate::RemoveDocument(doc);
    if (m_pOnlyDoc == doc)
        m_pOnlyDoc = nullptr;
}

POSITION CSingleDocTemplate::GetFirstDocPosition() const
{
    // The document's pointer serves as the position: not null while there is a document, which is
    // what callers test.
    return reinterpret_cast<POSITION>(m_pOnlyDoc);
}

CDocument* CSingleDocTemplate::GetNextDoc(POSITION& rPos) const
{
    // One step ends the walk, since there is no second document.
    rPos = nullptr;
    return m_pOnlyDoc;
}

void CSingleDocTemplate::SetDefaultTitle(CDocument* document)
{
    CString title;
    if (!GetDocString(title, docName) || title.IsEmpty())
        title.LoadString(AFX_IDS_UNTITLED);
    document->SetTitle(title);
}

CDocument* CSingleDocTemplate::OpenDocumentFile(LPCTSTR pathName, BOOL makeVisible)
{
    return OpenDocumentFile(pathName, TRUE, makeVisible);
}

// The document object and its frame are used again for every file; only the first one makes them.
CDocument* CSingleDocTemplate::OpenDocumentFile(LPCTSTR pathName, BOOL addToMRU, BOOL makeVisible)
{
    CDocument* document = m_pOnlyDoc;
    CFrameWnd* frame = nullptr;
    bool isNew = !document;
    if (isNew) {
        document = CreateDocumentInFrame(frame);
        if (!document)
            return nullptr;
    } else {
        // Asked before anything is changed, so a refusal leaves the old document and its frame as
        // they were.
        if (!document->SaveModified())
            return nullptr;
        POSITION first = document->GetFirstViewPosition();
        CView* view = document->GetNextView(first);
        frame = view ? view->GetParentFrame() : nullptr;
    }
    // The frame object may be deleted during the calls below. A handle can still be tested then,
    // or passed to DestroyWindow.
    const HWND window = AfxGetSafeHwnd(frame);

    if (!pathName) {
        SetDefaultTitle(document);
        if (!document->OnNewDocument()) {
            if (isNew)
                ::DestroyWindow(window);
            return nullptr;
        }
    } else {
        CWaitCursor wait;
        BOOL wasModified = document->IsModified();
        // Cleared so that the flag shows how far a failed open got: CDocument::OnOpenDocument sets
        // it just after it has thrown the old contents away.
        document->SetModifiedFlag(FALSE);
        if (!document->OnOpenDocument(pathName)) {
            if (isNew || !m_pOnlyDoc) {
                ::DestroyWindow(window);
            } else if (!document->IsModified()) {
                document->SetModifiedFlag(wasModified); // the old contents are still there
            } else {
                // Half a file is worse than none.
                SetDefaultTitle(document);
                if (document->OnNewDocument() && m_pOnlyDoc && frame)
                    InitialUpdateFrame(frame, document, makeVisible); // the views still show the old contents
            }
            return nullptr;
        }
        // The document may have been deleted while it loaded; m_pOnlyDoc tells without touching
        // it.
        if (m_pOnlyDoc)
            document->SetPathName(pathName, addToMRU);
    }
    if (!m_pOnlyDoc) // messages and questions let the user close it
        return nullptr;

    CWinThread* thread = AfxGetThread();
    if (isNew && thread && !thread->m_pMainWnd)
        thread->m_pMainWnd = frame;
    if (frame)
        InitialUpdateFrame(frame, document, makeVisible);
    return m_pOnlyDoc; // null if it has been closed meanwhile
}

// --- Many documents

CMultiDocTemplate::CMultiDocTemplate(UINT idResource, CRuntimeClass* docClass, CRuntimeClass* frameClass,
                                     CRuntimeClass* viewClass)
    : CDocTemplate(idResource, docClass, frameClass, viewClass)
{
}

CMultiDocTemplate::~CMultiDocTemplate()
{
    // Documents still in the list must not call back into a template that is gone.
    POSITION position = GetFirstDocPosition();
    while (position)
        GetNextDoc(position)->m_pDocTemplate = nullptr;
    if (m_hMenuShared)
        ::DestroyMenu(m_hMenuShared);
    if (m_hAccelTable)
        ::DestroyAcceleratorTable(m_hAccelTable);
}

void CMultiDocTemplate::LoadTemplate()
{
    CDocTemplate::LoadTemplate();
    LPCTSTR name = MAKEINTRESOURCEW(m_nIDResource);
    // Menu and accelerators are loaded once and belong to the template, whose destructor frees
    // them.
    if (!m_hMenuShared)
        m_hMenuShared = ::LoadMenuW(AfxFindResourceHandle(name, RT_MENU), name);
    if (!m_hAccelTable)
        m_hAccelTable = ::LoadAcceleratorsW(AfxFindResourceHandle(name, RT_ACCELERATOR), name);
}

void CMultiDocTemplate::AddDocument(CDocument* doc)
{
    CDocTemplate::AddDocument(doc);
    m_docList.AddTail(doc);
}

void CMultiDocTemplate::RemoveDocument(CDocument* doc)
{
    CDocTemplate::RemoveDocument(doc);
    if (POSITION position = m_docList.Find(doc))
        m_docList.RemoveAt(position);
}

void CMultiDocTemplate::SetDefaultTitle(CDocument* document)
{
    CString title;
    if (GetDocString(title, docName) && !title.IsEmpty()) {
        CString number;
        // With the name "Text" and a count of 0 the title is "Text1". The count goes up only after
        // OnNewDocument succeeds, so a failed attempt leaves its number to the next one.
        number.Format(u"%d", int(m_nUntitledCount + 1));
        title += number;
    } else {
        title.LoadString(AFX_IDS_UNTITLED);
    }
    document->SetTitle(title);
}

CDocument* CMultiDocTemplate::OpenDocumentFile(LPCTSTR pathName, BOOL makeVisible)
{
    return OpenDocumentFile(pathName, TRUE, makeVisible);
}

CDocument* CMultiDocTemplate::OpenDocumentFile(LPCTSTR pathName, BOOL addToMRU, BOOL makeVisible)
{
    CFrameWnd* frame = nullptr;
    CDocument* document = CreateDocumentInFrame(frame);
    if (!document)
        return nullptr;
    const HWND window = frame->GetSafeHwnd();
    BOOL isOpen;
    if (!pathName) {
        SetDefaultTitle(document);
        isOpen = document->OnNewDocument();
        m_nUntitledCount += isOpen ? 1 : 0;
    } else {
        CWaitCursor wait;
        isOpen = document->OnOpenDocument(pathName);
        // The window stands for the document here: if it was closed during the load, the document
        // may be deleted and can't be asked itself.
        if (isOpen && ::IsWindow(window))
            document->SetPathName(pathName, addToMRU);
    }
    if (!isOpen)
        ::DestroyWindow(window); // and the document with it
    if (!::IsWindow(window))     // messages and questions let the user close it
        return nullptr;
    CWinThread* thread = AfxGetThread();
    if (thread && !thread->m_pMainWnd)
        thread->m_pMainWnd = frame;
    InitialUpdateFrame(frame, document, makeVisible);
    // Showing the frame runs code that may close it. The list is searched by pointer value, so a
    // deleted document isn't touched.
    return m_docList.Find(document) ? document : nullptr;
}
