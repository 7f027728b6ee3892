/*
 * Puts a CZynEditCtrl into a document view and joins it to the document, printing, the edit
 * commands and the find dialog. OnCreate makes the control and OnDestroy deletes it, so the
 * pointer can be null in between messages. A change in the control arrives at OnEditChange, which
 * updates the document's other views; in OnUpdate a synchronized view takes it over with
 * m_bSynchronizing set, so that it isn't passed on again. Search text and options are static and
 * shared by the views, while a dialog belongs to the view that opened it.
 */
#include "editor/ZynEditView.h"

#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynFindReplaceDialog.h"
#include "frames/ZynPrintPreviewView.h"
#include "frames/ZynPrintSettings.h"
#include "platform/mfc/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynEditView, CView)

static const UINT findReplaceMessage = ::RegisterWindowMessageW(u"commdlg_FindReplace");

BEGIN_MESSAGE_MAP(CZynEditView, CView)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_ERASEBKGND()
ON_WM_SETFOCUS()
ON_WM_DESTROY()
ON_WM_NCPAINT()
ON_COMMAND(ID_FILE_PRINT, &CZynEditView::OnFilePrint)
ON_COMMAND(ID_FILE_PRINT_DIRECT, &CZynEditView::OnFilePrint)
ON_COMMAND(ID_FILE_PRINT_PREVIEW, &CZynEditView::OnFilePrintPreview)
ON_COMMAND_RANGE(ID_EDIT_CLEAR, ID_EDIT_REDO, &CZynEditView::OnEditCommand)
ON_UPDATE_COMMAND_UI_RANGE(ID_EDIT_CLEAR, ID_EDIT_REDO, &CZynEditView::OnUpdateEditCommand)
ON_REGISTERED_MESSAGE(findReplaceMessage, &CZynEditView::OnFindReplace)
ON_REGISTERED_MESSAGE(ZYLM_PRECLOSEFINDREPLACEDLG, &CZynEditView::OnPreCloseFindDialog)
ON_REGISTERED_MESSAGE(ZYLM_CLOSEFINDREPLACEDLG, &CZynEditView::OnCloseFindDialog)
ON_REGISTERED_MESSAGE(ZYLM_MDI_TOP_LEVEL_FRAME_CHANGED, &CZynEditView::OnTopLevelFrameChanged)
ON_REGISTERED_MESSAGE(ZYLM_ON_EDITCHANGE, &CZynEditView::OnEditChange)
ON_REGISTERED_MESSAGE(ZYLM_ON_MODIFIEDCHANGE, &CZynEditView::OnModifiedChange)
ON_REGISTERED_MESSAGE(ZYLM_ON_EDITSCALECHANGED, &CZynEditView::OnEditScaleChanged)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynEditView::OnChangeVisualManager)
END_MESSAGE_MAP()

CString CZynEditView::m_strFind;
CString CZynEditView::m_strReplace;
DWORD CZynEditView::m_dwFindFlags = CZynFindReplaceDialog::Down;
BOOL CZynEditView::m_bFindSelection = TRUE;
static CZynEditView* lastFinder = nullptr; // the view that opened a dialog last

CZynEditView::~CZynEditView()
{
    delete m_pEditCtrl; // only when the view's window was never made whole
}

BOOL CZynEditView::PreCreateWindow(CREATESTRUCT& cs)
{
    cs.style |= WS_CLIPCHILDREN;
    return CView::PreCreateWindow(cs);
}

// The document's other editors of the same text. Those that aren't synchronized have one of their own.
static std::vector<CZynEditView*> GetSynchronizedViews(const CView* view)
{
    std::vector<CZynEditView*> others;
    CDocument* document = view->GetDocument();
    for (POSITION pos = document ? document->GetFirstViewPosition() : nullptr; pos;) {
        auto* other = dynamic_cast<CZynEditView*>(document->GetNextView(pos));
        // Views whose control isn't made yet or is already gone are left out, so callers use
        // GetEditCtrl() unchecked.
        if (other && other != view && other->m_bSynchronizeViews && other->GetEditCtrl())
            others.push_back(other);
    }
    return others;
}

// The flag of a document of which nothing but text has changed; panes and programs set TRUE.
static constexpr BOOL TextModified = 2;

// What others have changed is still to be saved when this text is as it was.
static BOOL MayHaveOtherChanges(const CZynEditView* view)
{
    CDocument* document = view->GetDocument();
    // Compared, not just tested: TextModified is 2 and leaves the question to the loop below.
    if (document->IsModified() == TRUE)
        return TRUE;
    for (POSITION pos = document->GetFirstViewPosition(); pos;) {
        CView* other = document->GetNextView(pos);
        auto* editView = dynamic_cast<CZynEditView*>(other);
        const CZynEditCtrl* editor = editView ? editView->GetEditCtrl() : nullptr;
        const bool sameText =
            editView == view || (editView && view->m_bSynchronizeViews && editView->m_bSynchronizeViews);
        // A view of another kind can't be asked, so it counts as changed. An editor of the same
        // text has no changes of its own and is passed over.
        if (!editView || (!sameText && editor && editor->IsModified()))
            return TRUE;
    }
    return FALSE;
}

int CZynEditView::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CView::OnCreate(createStruct) == -1)
        return -1;
    m_pEditCtrl = CreateEditControl();
    if (!m_pEditCtrl)
        return -1;
    if (m_bDefaultFont)
        m_pEditCtrl->SetEditorFont(TRUE, 10);
    if (!m_pEditCtrl->Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 0, 0), this, 1))
        return -1;
    m_pEditCtrl->m_splitBoxes.AttachToPane(this);
    if (m_bSynchronizeViews) {
        // Taking over a text may make the control report a change; with the flag set, OnEditChange
        // doesn't send it back to the others. One of them is enough as a source, since they share
        // the text.
        CZynValueScope synchronizing(m_bSynchronizing, TRUE);
        if (const auto others = GetSynchronizedViews(this); !others.empty())
            m_pEditCtrl->SynchronizeWith(others.front()->GetEditCtrl());
    }
    return 0;
}

void CZynEditView::OnDestroy()
{
    // The static pointer would outlast the view, and OpenFindDialog reads through it.
    if (lastFinder == this)
        lastFinder = nullptr;
    // The dialog goes while the control and this window still exist, as OnCloseFindDialog uses
    // both.
    if (m_pFindDialog)
        m_pFindDialog->DestroyWindow();
    if (m_pEditCtrl) {
        m_pEditCtrl->DestroyWindow();
        delete m_pEditCtrl;
        m_pEditCtrl = nullptr;
    }
    CView::OnDestroy();
}

void CZynEditView::OnSize(UINT type, int cx, int cy)
{
    CView::OnSize(type, cx, cy);
    if (AfxGetSafeHwnd(m_pEditCtrl))
        m_pEditCtrl->SetWindowPos(nullptr, 0, 0, cx, cy, SWP_NOMOVE | SWP_NOACTIVATE | SWP_NOZORDER);
}

BOOL CZynEditView::OnEraseBkgnd(CDC*)
{
    // The control covers the client area, so erasing beneath it would just flicker.
    return TRUE;
}

void CZynEditView::OnSetFocus(CWnd* oldWnd)
{
    CView::OnSetFocus(oldWnd);
    if (AfxGetSafeHwnd(m_pEditCtrl))
        m_pEditCtrl->SetFocus();
}

void CZynEditView::OnNcPaint()
{
    if (!Theme().DrawViewBorder(this))
        Default();
}

void CZynEditView::OnUpdate(CView* sender, LPARAM hint, CObject* hintObject)
{
    CView::OnUpdate(sender, hint, hintObject);
    auto* other = dynamic_cast<CZynEditView*>(sender);
    // A null sender, as from UpdateAllViews(nullptr), fails the cast and is ignored, and so is a
    // view with a text of its own.
    if (!m_bSynchronizeViews || !other || !other->m_bSynchronizeViews || other == this || !other->m_pEditCtrl ||
        !m_pEditCtrl)
        return;
    CZynValueScope synchronizing(m_bSynchronizing, TRUE);
    m_pEditCtrl->SynchronizeWith(other->m_pEditCtrl);
}

// --- Printing

void CZynEditView::OnFilePrintPreview()
{
    if (m_pFindDialog)
        m_pFindDialog->DestroyWindow();
    RunPrintPreview(this);
}

void CZynEditView::OnPrepareDC(CDC* dc, CPrintInfo* info)
{
    if (!dc->IsPrinting()) // the control ends its pages
        CView::OnPrepareDC(dc, info);
}

BOOL CZynEditView::OnPreparePrinting(CPrintInfo* info)
{
    return m_pEditCtrl && PrepareViewPrinting(this, info);
}

void CZynEditView::OnBeginPrinting(CDC* dc, CPrintInfo* info)
{
    if (!m_pEditCtrl)
        return;
    m_pEditCtrl->BeginPrinting(dc);
    // The printable area in device units. The page count that follows from it tells the framework
    // where to end its page loop.
    const CRect page(0, 0, dc->GetDeviceCaps(HORZRES), dc->GetDeviceCaps(VERTRES));
    info->SetMaxPage(UINT(m_pEditCtrl->GetPrintPageCount(dc, page)));
}

void CZynEditView::OnPrint(CDC* dc, CPrintInfo* info)
{
    if (m_pEditCtrl)
        m_pEditCtrl->PrintPage(dc, info);
}

void CZynEditView::OnEndPrinting(CDC*, CPrintInfo*)
{
    if (m_pEditCtrl)
        m_pEditCtrl->EndPrinting();
}

// --- Commands

void CZynEditView::OnEditCommand(UINT id)
{
    if (!m_pEditCtrl)
        return;
    switch (id) {
    case ID_EDIT_CUT: m_pEditCtrl->Cut(); break;
    case ID_EDIT_COPY: m_pEditCtrl->Copy(); break;
    case ID_EDIT_PASTE: m_pEditCtrl->Paste(-1); break;
    case ID_EDIT_SELECT_ALL: m_pEditCtrl->MakeSelection(CZynEditCtrl::SelectAllText); break;
    case ID_EDIT_UNDO: m_pEditCtrl->Undo(TRUE, TRUE); break;
    case ID_EDIT_REDO: m_pEditCtrl->Redo(TRUE, TRUE); break;
    case ID_EDIT_FIND: OpenFindDialog(TRUE); break;
    case ID_EDIT_REPLACE: OpenFindDialog(FALSE); break;
    case ID_EDIT_REPEAT:
        // With nothing to search for yet, the user is asked. Otherwise the search goes down, and
        // Down stays set in the shared options for the next dialog.
        if (m_strFind.IsEmpty()) {
            OpenFindDialog(TRUE);
        } else {
            m_dwFindFlags |= CZynFindReplaceDialog::Down;
            FindAgain();
        }
        break;
    }
}

void CZynEditView::OnUpdateEditCommand(CCmdUI* cmdUI)
{
    if (!m_pEditCtrl)
        return;
    switch (cmdUI->m_nID) {
    case ID_EDIT_CUT: cmdUI->Enable(m_pEditCtrl->CanCut()); break;
    case ID_EDIT_COPY: cmdUI->Enable(m_pEditCtrl->CanCopy()); break;
    case ID_EDIT_PASTE: cmdUI->Enable(m_pEditCtrl->CanPaste()); break;
    case ID_EDIT_UNDO: cmdUI->Enable(m_pEditCtrl->CanUndo()); break;
    case ID_EDIT_REDO: cmdUI->Enable(m_pEditCtrl->CanRedo()); break;
    case ID_EDIT_FIND:
    case ID_EDIT_REPLACE:
    case ID_EDIT_REPEAT:
    case ID_EDIT_SELECT_ALL: cmdUI->Enable(m_pEditCtrl->GetLength() > 0); break;
    // The message map's range also brings commands without a case here, such as ID_EDIT_CLEAR;
    // OnEditCommand has none for them either.
    default: cmdUI->Enable(FALSE); break;
    }
}

// --- Find and replace

CZynFindReplaceDialog* CZynEditView::CreateFindDialog()
{
    return new CZynFindReplaceDialog;
}

// The text comes in as the last one searched for and is replaced by the selection or, without one,
// by the word at the caret. A selection with a line feed, an empty result or m_bFindSelection
// switched off leaves it as it was.
void CZynEditView::GetFindText(CString& text)
{
    if (!m_bFindSelection || !m_pEditCtrl)
        return;
    CString found;
    if (m_pEditCtrl->HasSelection()) {
        m_pEditCtrl->GetSelectedText(found);
        if (found.Find(u'\n') >= 0)
            return;
    } else {
        int start = 0, end = 0;
        if (m_pEditCtrl->GetWordBounds(m_pEditCtrl->GetCaretOffset(), start, end))
            found = m_pEditCtrl->GetRange(start, end);
    }
    if (!found.IsEmpty())
        text = found;
}

void CZynEditView::OpenFindDialog(BOOL findOnly)
{
    if (m_pFindDialog) {
        // Both sides are negated because a BOOL can be true with different values. A dialog of the
        // wanted kind is just activated; one of the other kind is destroyed and made anew.
        if (!m_pFindDialog->IsFindOnly() == !findOnly) {
            m_pFindDialog->Activate();
            return;
        }
        m_pFindDialog->DestroyWindow();
    }
    if (lastFinder && lastFinder->m_pFindDialog && !lastFinder->m_bDisableMainWindowForFind)
        lastFinder->m_pFindDialog->DestroyWindow(); // one is enough for all documents
    lastFinder = this;
    GetFindText(m_strFind);
    m_pFindDialog = CreateFindDialog();
    if (!m_pFindDialog)
        return;
    // Before there is a dialog: a frame disables its pop-ups with it, and this one would lose the focus.
    EnableMainWindow(FALSE);
    // A find-only dialog gets no replacement text, and m_strReplace keeps the last one for the
    // next replace dialog.
    if (!m_pFindDialog->Create(findOnly, m_strFind, findOnly ? CString() : m_strReplace, m_dwFindFlags, this)) {
        // Takes back the disabling above, as there is no dialog whose closing would do it.
        m_pFindDialog = nullptr;
        EnableMainWindow(TRUE);
        SetFocus();
    }
}

void CZynEditView::EnableMainWindow(BOOL enable)
{
    CWnd* mainWnd = AfxGetMainWnd();
    // Enabling twice does no harm, as EnableWindow doesn't count its calls.
    if (m_bDisableMainWindowForFind && mainWnd && !dynamic_cast<CDialog*>(GetParent()))
        mainWnd->EnableWindow(enable);
}

// Replaces once, replaces all or just searches, as the flags ask, and returns whether the control
// had success. The replacement comes from m_strReplace, so a caller that replaces has to set that
// first.
BOOL CZynEditView::FindText(const CString& text, DWORD flags)
{
    if (!m_pEditCtrl)
        return FALSE;
    m_strFind = text; // F3 goes on with what a program's own field has looked for, too
    m_dwFindFlags = flags & CZynFindReplaceDialog::Lasting;
    const BOOL forward = (flags & CZynFindReplaceDialog::Down) != 0;
    const BOOL matchCase = (flags & CZynFindReplaceDialog::MatchCase) != 0;
    const BOOL wholeWord = (flags & CZynFindReplaceDialog::WholeWord) != 0;
    if (flags & CZynFindReplaceDialog::Replace)
        return m_pEditCtrl->Replace(text, m_strReplace, forward, matchCase, wholeWord);
    if (flags & CZynFindReplaceDialog::ReplaceAll)
        return m_pEditCtrl->ReplaceAll(text, m_strReplace, forward, matchCase, wholeWord) > 0;
    return m_pEditCtrl->FindNext(text, forward, matchCase, wholeWord);
}

void CZynEditView::FindAgain()
{
    if (!FindText(m_strFind, m_dwFindFlags))
        OnTextNotFound(m_strFind);
    SetFocus();
}

// While the main window is enabled, the user may have gone on to another document: that one is searched, not one that
// isn't seen any more.
static CZynEditView* GetSearchedView(CZynEditView* owner)
{
    if (!dynamic_cast<CMDIChildWnd*>(owner->GetParentFrame()))
        return owner;
    // In an MDI frame this is the active child. If its active view is no editor with a control,
    // the dialog's owner is searched.
    CFrameWnd* frame = owner->GetTopLevelFrame()->GetActiveFrame();
    auto* active = frame ? dynamic_cast<CZynEditView*>(frame->GetActiveView()) : nullptr;
    return active && active->GetEditCtrl() ? active : owner;
}

LRESULT CZynEditView::OnFindReplace(WPARAM, LPARAM)
{
    if (!m_pFindDialog) {
        FindAgain();
        return 0;
    }
    // The common dialog's message also announces its end, and then there is nothing to search.
    if (m_pFindDialog->IsTerminating())
        return 0;
    m_strFind = m_pFindDialog->GetFindString();
    if (!m_pFindDialog->IsFindOnly())
        m_strReplace = m_pFindDialog->GetReplaceString();
    // Only how to search is kept: a later search must not replace anything.
    m_dwFindFlags = m_pFindDialog->GetFlags() & CZynFindReplaceDialog::Lasting;
    CZynEditView* view = GetSearchedView(this);
    // Over a document without a text the last one goes on, and is seen again: it may be changed.
    auto* child = dynamic_cast<CMDIChildWnd*>(view->GetParentFrame());
    if (child && child->GetMDIFrame()->MDIGetActive() != child)
        child->MDIActivate();
    // Activating a frame runs other handlers, and if one of them closes the dialog,
    // OnCloseFindDialog clears the pointer. The same can happen during the search and its message
    // below.
    if (!m_pFindDialog)
        return 0;
    if (!view->FindText(m_strFind, m_pFindDialog->GetFlags()))
        view->OnTextNotFound(m_strFind);
    if (!m_pFindDialog)
        return 0;
    // Asked for again, as another view may have become active during the search.
    view = GetSearchedView(this);
    if (CZynEditCtrl* edit = view->GetEditCtrl(); edit && edit->HasSelection()) {
        CRect found, middle, last;
        edit->GetSelectionRects(found, middle, last);
        // The dialog needs screen coordinates, while the control gives its own. Of the selection's
        // three rectangles just the first is passed on.
        edit->ClientToScreen(&found);
        m_pFindDialog->KeepClear(found);
        edit->m_bShowsFound = TRUE; // some themes hardly show a selection that hasn't the focus
        edit->Invalidate(FALSE);
    }
    m_pFindDialog->Activate();
    return 0;
}

LRESULT CZynEditView::OnPreCloseFindDialog(WPARAM, LPARAM)
{
    // This has to happen while the dialog still stands: if it went with the main window disabled,
    // Windows would activate some other window, perhaps another program's.
    EnableMainWindow(TRUE);
    return 0;
}

LRESULT CZynEditView::OnCloseFindDialog(WPARAM, LPARAM lParam)
{
    // A dialog that has been replaced may report late and must not clear the pointer to its
    // successor.
    if (reinterpret_cast<CZynFindReplaceDialog*>(lParam) != m_pFindDialog)
        return 0;
    m_pFindDialog = nullptr;
    OnPreCloseFindDialog(0, 0); // it may have gone without a word
    // The focus goes to the view, and OnSetFocus hands it on to the control.
    if (m_bDisableMainWindowForFind && m_pEditCtrl)
        SetFocus();
    return 0;
}

LRESULT CZynEditView::OnTopLevelFrameChanged(WPARAM, LPARAM)
{
    if (m_pFindDialog)
        m_pFindDialog->DestroyWindow();
    return 0;
}

// --- What the control tells

LRESULT CZynEditView::OnEditChange(WPARAM, LPARAM)
{
    // A document that has saved the text by itself has changed again. The editor, which doesn't know, would not tell,
    // or call the text saved that Undo brings back.
    CDocument* document = m_pEditCtrl ? GetDocument() : nullptr;
    if (document && !document->IsModified() && (m_pEditCtrl->IsModified() || m_pEditCtrl->IsUndone())) {
        if (!m_pEditCtrl->IsModified())
            m_pEditCtrl->SetModified(TRUE);
        // Without a save point, no undo makes this text count as saved again. Editors of the same
        // text have to forget theirs as well.
        m_pEditCtrl->ForgetSavePoint();
        if (m_bSynchronizeViews)
            for (CZynEditView* other : GetSynchronizedViews(this))
                other->GetEditCtrl()->ForgetSavePoint();
        document->SetModifiedFlag(TextModified);
    }
    // UpdateAllViews leaves out this view and calls OnUpdate in the others. These set their own
    // m_bSynchronizing, so what they report in turn ends here. Changes from before m_bInitialized
    // is set aren't passed on.
    if (m_bSynchronizeViews && !m_bSynchronizing && m_pEditCtrl && m_pEditCtrl->m_bInitialized && GetDocument())
        GetDocument()->UpdateAllViews(this);
    return 0;
}

LRESULT CZynEditView::OnModifiedChange(WPARAM wParam, LPARAM)
{
    CDocument* document = GetDocument();
    if (!document)
        return 0;
    // A flag that is set keeps its value: 1 stays 1, as 2 would hide that something besides text
    // has changed, and 0 becomes 2. When the text counts as saved, the flag is cleared at once,
    // but after an undo just if MayHaveOtherChanges finds nothing else to save.
    if (wParam)
        document->SetModifiedFlag(document->IsModified() ? document->IsModified() : TextModified);
    else if (!m_pEditCtrl || !m_pEditCtrl->IsUndone() || !MayHaveOtherChanges(this))
        document->SetModifiedFlag(FALSE);
    // From here on the text counts as saved. A state taken over from another view isn't passed on
    // again.
    if (wParam || !m_bSynchronizeViews || m_bSynchronizing || !m_pEditCtrl)
        return 0;
    // What one editor has saved is saved for all. Those that still have to repeat an undo find their way themselves.
    for (CZynEditView* other : GetSynchronizedViews(this))
        if (!CZynEditCtrl::IsOutOfSync(m_pEditCtrl, other->GetEditCtrl()))
            other->GetEditCtrl()->SetSavePoint();
    return 0;
}

LRESULT CZynEditView::OnEditScaleChanged(WPARAM, LPARAM)
{
    if (m_pEditCtrl)
        OnScaleChanged(m_pEditCtrl->m_dblScale);
    return 0;
}

// The control doesn't get it by itself.
LRESULT CZynEditView::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    return AfxGetSafeHwnd(m_pEditCtrl) ? m_pEditCtrl->SendMessage(ZYLM_CHANGEVISUALMANAGER, wParam, lParam) : 0;
}
