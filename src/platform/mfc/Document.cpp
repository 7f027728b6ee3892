/*
 * Runs a document's life: its names, its list of views, loading and saving, and closing. Loading
 * and saving go through Serialize with an archive, and errors end in ReportSaveLoadException. The
 * modified flag carries state between these steps: it decides whether SaveModified asks, and after
 * a failed load it tells the template that the old contents are gone. Views and document point at
 * each other, so they are joined and parted through AddView and RemoveView. Unless m_bAutoDelete
 * is off, losing the last view closes and deletes the document, so callers can't count on it
 * afterwards.
 */
#include "platform/base/Archive.h"
#include "platform/base/Exceptions.h"
#include "platform/base/File.h"
#include "platform/mfc/DocumentMessages.h"
#include "platform/mfc/FileDialog.h"
#include "platform/mfc/State.h"
#include "platform/system/Paths.h"

IMPLEMENT_DYNAMIC(CDocument, CCmdTarget)

BEGIN_MESSAGE_MAP(CDocument, CCmdTarget)
ON_COMMAND(ID_FILE_CLOSE, &CDocument::OnFileClose)
ON_COMMAND(ID_FILE_SAVE, &CDocument::OnFileSave)
ON_COMMAND(ID_FILE_SAVE_AS, &CDocument::OnFileSaveAs)
END_MESSAGE_MAP()

CDocument::~CDocument()
{
    // Clears the views' pointers directly instead of through RemoveView, which would call
    // OnChangedViewList and could start closing a document that is already being destroyed.
    DisconnectViews();
    if (m_pDocTemplate)
        m_pDocTemplate->RemoveDocument(this);
}

BOOL CDocument::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo)
{
    // Commands that the document doesn't handle go on to its template.
    return CCmdTarget::OnCmdMsg(id, code, extra, handlerInfo) ||
           (m_pDocTemplate && m_pDocTemplate->OnCmdMsg(id, code, extra, handlerInfo));
}

// --- Names

void CDocument::SetTitle(LPCTSTR title)
{
    m_strTitle = title;
    UpdateFrameCounts();
}

void CDocument::SetPathName(LPCTSTR pathName, BOOL addToMRU)
{
    // The canonical form is stored, and the title is taken from its last part, so this replaces a
    // title set before.
    m_strPathName = platform::paths::Canonical(pathName).c_str();
    SetTitle(platform::paths::NameOf(m_strPathName.GetString()).c_str());
    CWinApp* app = AfxGetApp();
    if (addToMRU && app)
        app->AddToRecentFileList(m_strPathName);
}

// --- Views

void CDocument::AddView(CView* view)
{
    m_viewList.AddTail(view);
    view->m_pDocument = this;
    OnChangedViewList();
}

void CDocument::RemoveView(CView* view)
{
    if (POSITION position = m_viewList.Find(view))
        m_viewList.RemoveAt(position);
    // Cleared before OnChangedViewList, after which neither the document nor its members may be
    // used.
    view->m_pDocument = nullptr;
    OnChangedViewList(); // may delete this
}

CView* CDocument::GetNextView(POSITION& rPosition) const
{
    return rPosition ? static_cast<CView*>(m_viewList.GetNext(rPosition)) : nullptr;
}

void CDocument::DisconnectViews()
{
    while (!m_viewList.IsEmpty())
        static_cast<CView*>(m_viewList.RemoveHead())->m_pDocument = nullptr;
}

void CDocument::OnChangedViewList()
{
    // With m_bAutoDelete off an empty list is allowed; OnCloseDocument and the template's
    // CreateDocumentInFrame rely on that.
    if (m_viewList.IsEmpty() && m_bAutoDelete)
        OnCloseDocument();
    else
        UpdateFrameCounts();
}

void CDocument::UpdateAllViews(CView* sender, LPARAM hint, CObject* hintObject)
{
    POSITION position = GetFirstViewPosition();
    while (position) {
        CView* view = GetNextView(position);
        // The sender made the change and shows it already. A null sender updates all views.
        if (view != sender)
            view->OnUpdate(sender, hint, hintObject);
    }
}

void CDocument::SendInitialUpdate()
{
    POSITION position = GetFirstViewPosition();
    while (position)
        GetNextView(position)->OnInitialUpdate();
}

// Several frames of one document have numbers behind their titles.
void CDocument::UpdateFrameCounts()
{
    std::vector<CFrameWnd*> frames;
    POSITION position = GetFirstViewPosition();
    while (position) {
        CView* view = GetNextView(position);
        CFrameWnd* frame = view->m_hWnd ? view->GetParentFrame() : nullptr; // whose view a print preview may hide
        // Two views in one splitter frame count as one frame, hence the search for duplicates.
        if (frame && frame->IsWindowVisible() && std::find(frames.begin(), frames.end(), frame) == frames.end())
            frames.push_back(frame);
    }
    for (size_t i = 0; i < frames.size(); ++i) {
        // One frame gets 0, for no number; two frames get 1 and 2.
        frames[i]->m_nWindow = frames.size() == 1 ? 0 : int(i) + 1;
        frames[i]->OnUpdateFrameTitle(TRUE);
    }
}

// --- New, open, save

BOOL CDocument::OnNewDocument()
{
    DeleteContents();
    m_strPathName.Empty();
    SetModifiedFlag(FALSE);
    return TRUE;
}

BOOL CDocument::OnOpenDocument(LPCTSTR pathName)
{
    CFile file;
    CFileException error(CFileException::none);
    // Until the file is open nothing has been changed, so a failure here keeps the old contents
    // and the flag.
    if (!file.Open(pathName, CFile::modeRead | CFile::shareDenyWrite, &error)) {
        ReportSaveLoadException(pathName, &error, FALSE, AFX_IDP_FAILED_TO_OPEN_DOC);
        return FALSE;
    }
    DeleteContents();
    SetModifiedFlag(); // while only a part is there
    // Drops what was read so far before the message appears, so views painted behind it don't show
    // half a file. The modified flag stays set for the caller to see.
    const auto fail = [&](CException& exception) {
        DeleteContents();
        ReportSaveLoadException(pathName, &exception, FALSE, AFX_IDP_FAILED_TO_OPEN_DOC);
        return FALSE;
    };
    try {
        CWaitCursor wait;
        CArchive archive(&file, CArchive::load | CArchive::bNoFlushOnDelete);
        archive.m_pDocument = this;
        // An empty file has nothing to read and leaves the document as DeleteContents made it.
        if (file.GetLength() != 0)
            Serialize(archive);
        // Closed explicitly because bNoFlushOnDelete keeps the archive's destructor from doing the
        // work after an exception.
        archive.Close();
    } catch (CException* exception) {
        fail(*exception);
        exception->Delete();
        return FALSE;
    } catch (const std::exception&) { // in a damaged file a number of things may be larger than any list
        CArchiveException exception(CArchiveException::badIndex, pathName);
        return fail(exception);
    }
    SetModifiedFlag(FALSE);
    return TRUE;
}

BOOL CDocument::OnSaveDocument(LPCTSTR pathName)
{
    if (!::GetForegroundWindow())
        platform::StoreWritten(*this); // the user, in another program, may have left a text half written
    // Remembered now, since Serialize may clear the flag before the file is complete.
    const BOOL modified = IsModified();
    try {
        CWaitCursor wait;
        // The old file stays until the new one is complete.
        platform::ReplaceFile(pathName, [this](CFile& file) {
            CArchive archive(&file, CArchive::store | CArchive::bNoFlushOnDelete);
            archive.m_pDocument = this;
            Serialize(archive);
            // Flushes the buffer while errors can still reach the catch below, and before the new
            // file takes the old one's place.
            archive.Close();
        });
    } catch (CException* exception) {
        if (modified)
            SetModifiedFlag(); // a view that had written its part called it saved
        ReportSaveLoadException(pathName, exception, TRUE, AFX_IDP_FAILED_TO_SAVE_DOC);
        exception->Delete();
        return FALSE;
    }
    SetModifiedFlag(FALSE);
    return TRUE;
}

void CDocument::ReportSaveLoadException(LPCTSTR pathName, CException* e, BOOL saving, UINT idpDefault)
{
    if (e->IsKindOf(RUNTIME_CLASS(CUserException)))
        return; // the user knows already
    CString text;
    TCHAR reason[512];
    // The exception's own words come first; the general message with the path is used if it has
    // none.
    if (e->GetErrorMessage(reason, UINT(std::size(reason))) && reason[0])
        text = reason;
    else
        AfxFormatString1(text, idpDefault, pathName);
    AfxMessageBox(text, MB_ICONEXCLAMATION, idpDefault);
}

// A name for the file from the document's title, which may hold what a name can't.
static CString SuggestedName(const CDocument& document)
{
    CString name = document.GetTitle();
    // A title of "May/June" gives "May", to which the template's extension is added.
    int bad = name.FindOneOf(u"/\n");
    if (bad >= 0)
        name = name.Left(bad);
    CString extension;
    CDocTemplate* documentTemplate = document.GetDocTemplate();
    if (documentTemplate && documentTemplate->GetDocString(extension, CDocTemplate::filterExt))
        name += extension;
    return name;
}

// Two documents of one file would take each other's changes.
static BOOL IsOpenElsewhere(const CDocument& document, const CString& path)
{
    // Goes through the documents of all templates the manager knows, and compares paths as files
    // instead of as text.
    CDocManager* manager = AfxGetApp()->m_pDocManager;
    POSITION position = manager ? manager->GetFirstDocTemplatePosition() : nullptr;
    while (position) {
        const CDocTemplate* documentTemplate = manager->GetNextDocTemplate(position);
        POSITION next = documentTemplate->GetFirstDocPosition();
        while (next) {
            const CDocument* other = documentTemplate->GetNextDoc(next);
            if (other != &document && !other->GetPathName().IsEmpty() &&
                platform::paths::IsSame(other->GetPathName().GetString(), path.GetString()))
                return TRUE;
        }
    }
    return FALSE;
}

// An empty pathName asks the user for one. With replace the document takes the new name
// afterwards; without it a copy is written and the document keeps its own.
BOOL CDocument::DoSave(LPCTSTR pathName, BOOL replace)
{
    CString path(pathName);
    if (path.IsEmpty()) {
        path = replace && !m_strPathName.IsEmpty() ? m_strPathName : SuggestedName(*this);
        UINT title = replace ? AFX_IDS_SAVEFILE : AFX_IDS_SAVEFILECOPY;
        if (!AfxGetApp()->DoPromptFileName(path, title, OFN_HIDEREADONLY | OFN_PATHMUSTEXIST, FALSE, m_pDocTemplate))
            return FALSE;
    }
    // The document's own path needs no search, so a plain save skips it.
    if (path != m_strPathName && IsOpenElsewhere(*this, path)) {
        CString text;
        AfxFormatString1(text, AFX_IDS_FILE_OPEN, platform::paths::NameOf(path.GetString()).c_str());
        AfxMessageBox(text, MB_ICONEXCLAMATION);
        return FALSE;
    }
    CWaitCursor wait;
    if (!OnSaveDocument(path))
        return FALSE;
    if (replace)
        SetPathName(path);
    return TRUE;
}

BOOL CDocument::DoFileSave()
{
    // A file that is gone or may not be written asks for another name.
    bool canWrite = !m_strPathName.IsEmpty() && ::_waccess(m_strPathName, 2) == 0;
    // A null path makes DoSave ask.
    return DoSave(canWrite ? m_strPathName.GetString() : nullptr);
}

void platform::StoreWritten(const CDocument& document, const CFrameWnd* frame)
{
    // The handles are collected first, for a view that stores its text may change the list or
    // destroy other views. Each one is tested again before it gets the message.
    std::vector<HWND> views;
    for (POSITION position = document.GetFirstViewPosition(); position;) {
        CView* view = document.GetNextView(position);
        if (!frame || view->GetParentFrame() == frame)
            views.push_back(view->GetSafeHwnd());
    }
    for (HWND view : views)
        if (::IsWindow(view))
            ::SendMessageW(view, WM_STOREWRITTEN, 0, 0);
}

BOOL CDocument::SaveModified()
{
    platform::StoreWritten(*this); // it may be the only change
    // Tested after the views have stored their text, which may have set the flag.
    if (!IsModified())
        return TRUE;
    CString name = m_strPathName.IsEmpty() ? m_strTitle : CString(platform::paths::NameOf(m_strPathName.GetString()));
    if (name.IsEmpty())
        name.LoadString(AFX_IDS_UNTITLED);
    CString prompt;
    AfxFormatString1(prompt, AFX_IDP_ASK_TO_SAVE, name);
    switch (AfxMessageBox(prompt, MB_YESNOCANCEL, AFX_IDP_ASK_TO_SAVE)) {
    // A save that fails or is cancelled counts as a refusal, so the caller doesn't throw the
    // changes away.
    case IDYES: return DoFileSave();
    case IDNO: return TRUE;
    default: return FALSE;
    }
}

void CDocument::OnFileSave()
{
    DoFileSave();
}

void CDocument::OnFileSaveAs()
{
    DoSave(nullptr);
}

// --- Closing

BOOL CDocument::CanCloseFrame(CFrameWnd* frame)
{
    // Only the last frame asks.
    POSITION position = GetFirstViewPosition();
    while (position) {
        CFrameWnd* other = GetNextView(position)->GetParentFrame();
        // Another frame still shows the document, so nothing is lost with this one except text
        // being written in its views, which is stored first.
        if (other && other != frame) {
            platform::StoreWritten(*this, frame);
            return TRUE;
        }
    }
    return SaveModified();
}

void CDocument::OnFileClose()
{
    if (SaveModified())
        OnCloseDocument();
}

void CDocument::OnCloseDocument()
{
    // The views go with their frames; the last one must not close the document a second time.
    BOOL autoDelete = std::exchange(m_bAutoDelete, FALSE);
    // The list is read anew in each round, because destroying one frame can remove several views.
    while (!m_viewList.IsEmpty()) {
        auto* view = static_cast<CView*>(m_viewList.GetHead());
        CFrameWnd* frame = view->GetParentFrame();
        if (!frame) {
            // Without a frame no window destruction would take the view off the list, and the loop
            // wouldn't end.
            RemoveView(view);
            continue;
        }
        PreCloseFrame(frame);
        frame->DestroyWindow();
    }
    // The caller's setting is put back for a document that stays alive and may get views again.
    m_bAutoDelete = autoDelete;
    DeleteContents();
    if (autoDelete)
        delete this;
}
