/*
 * Keeps the list of document templates and passes the work on files and documents to them. To open
 * a file, each template is asked how well it fits, and the best one opens it unless a document
 * already has it open. Saving, closing and counting walk the same list in the order in which the
 * templates were added.
 */
#include "platform/base/Exceptions.h"
#include "platform/mfc/FileDialog.h"
#include "platform/mfc/State.h"
#include "platform/system/Paths.h"

IMPLEMENT_DYNAMIC(CDocManager, CObject)

CDocManager::~CDocManager()
{
    POSITION position = m_templateList.GetHeadPosition();
    while (position) {
        // GetNext moves the position on before the template is deleted. Those without
        // m_bAutoDelete belong to someone else.
        auto* documentTemplate = static_cast<CDocTemplate*>(m_templateList.GetNext(position));
        if (documentTemplate->m_bAutoDelete)
            delete documentTemplate;
    }
}

void CDocManager::AddDocTemplate(CDocTemplate* docTemplate)
{
    // Loaded before it joins the list, so that those who walk the list find it ready.
    docTemplate->LoadTemplate();
    m_templateList.AddTail(docTemplate);
}

CDocTemplate* CDocManager::GetNextDocTemplate(POSITION& pos) const
{
    return static_cast<CDocTemplate*>(m_templateList.GetNext(pos));
}

void CDocManager::OnFileNew()
{
    // The template that was added first decides what a new document is.
    POSITION first = GetFirstDocTemplatePosition();
    if (first)
        GetNextDocTemplate(first)->OpenDocumentFile(nullptr);
    else
        AfxMessageBox(AFX_IDP_FAILED_TO_CREATE_DOC);
}

void CDocManager::OnFileOpen()
{
    CString path;
    // A cancelled prompt does nothing.
    if (DoPromptFileName(path, AFX_IDS_OPENFILE, OFN_HIDEREADONLY | OFN_FILEMUSTEXIST, TRUE, nullptr))
        AfxGetApp()->OpenDocumentFile(path);
}

CDocument* CDocManager::OpenDocumentFile(LPCTSTR fileName)
{
    return OpenDocumentFile(fileName, TRUE);
}

CDocument* CDocManager::OpenDocumentFile(LPCTSTR fileName, BOOL addToMRU)
{
    // One form of the path for all, so that the same file written in two ways is still found to be
    // open.
    std::u16string path = platform::paths::Canonical(fileName);
    auto best = CDocTemplate::noAttempt;
    CDocTemplate* bestTemplate = nullptr;
    CDocument* open = nullptr;
    POSITION position = GetFirstDocTemplatePosition();
    // Ends early once a template reports a document that has the file open, since the best match
    // no longer matters.
    while (position && !open) {
        CDocTemplate* candidate = GetNextDocTemplate(position);
        CDocTemplate::Confidence match = candidate->MatchDocType(path.c_str(), open);
        // Strictly better, so the template added first wins a tie, and one that answers noAttempt
        // is never chosen.
        if (match > best) {
            best = match;
            bestTemplate = candidate;
        }
    }
    if (open) {
        // A file that is open already only comes to the front, with the frame that it stands in.
        POSITION first = open->GetFirstViewPosition();
        // A document may have no view and so no frame; it is returned all the same.
        CFrameWnd* frame = first ? open->GetNextView(first)->GetParentFrame() : nullptr;
        CFrameWnd* around = frame ? frame->GetParentFrame() : nullptr;
        if (frame)
            frame->ActivateFrame();
        if (around && around->IsWindowVisible())
            around->ActivateFrame();
        return open;
    }
    if (bestTemplate)
        return bestTemplate->OpenDocumentFile(path.c_str(), addToMRU, TRUE);
    AfxMessageBox(AFX_IDP_FAILED_TO_OPEN_DOC);
    return nullptr;
}

BOOL CDocManager::SaveAllModified()
{
    POSITION position = GetFirstDocTemplatePosition();
    // The first template that refuses ends it, and those behind it aren't asked.
    while (position)
        if (!GetNextDocTemplate(position)->SaveAllModified())
            return FALSE;
    return TRUE;
}

void CDocManager::CloseAllDocuments(BOOL endSession)
{
    POSITION position = GetFirstDocTemplatePosition();
    while (position)
        GetNextDocTemplate(position)->CloseAllDocuments(endSession);
}

int CDocManager::GetOpenDocumentCount()
{
    int count = 0;
    POSITION templatePosition = GetFirstDocTemplatePosition();
    while (templatePosition) {
        CDocTemplate* documentTemplate = GetNextDocTemplate(templatePosition);
        POSITION position = documentTemplate->GetFirstDocPosition();
        while (position) {
            // Called just to move the position on.
            documentTemplate->GetNextDoc(position);
            ++count;
        }
    }
    return count;
}
