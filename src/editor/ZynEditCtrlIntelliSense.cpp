// Completion of words, and symbols: sequences of characters that are shown as images.

#include "editor/ZynEditCtrl.h"
#include "editor/ZynIntelliSenseWnd.h"

// A CObList doesn't delete the objects it points to, so lists that don't reach a window are
// emptied here.
static void DeleteAll(CObList& list)
{
    while (!list.IsEmpty())
        delete list.RemoveHead();
}

// FALSE both when there is no word to complete and when nothing was offered for it. The entries
// belong to the caller.
BOOL CZynEditCtrl::FillIntelliSenseList(int& offset, CObList& list)
{
    CString word;
    if (!GetIntelliSenseWord(offset, word))
        return FALSE;
    OnFillIntelliSenseList(list, word);
    return !list.IsEmpty();
}

BOOL CZynEditCtrl::InvokeIntelliSense()
{
    int offset = m_nCaret;
    CObList list;
    if (m_bReadOnly || !FillIntelliSenseList(offset, list)) {
        DeleteAll(list);
        OnOperationFailed(ZynEditNothingToOffer);
        return FALSE;
    }
    CPoint point = m_ptCaret;
    // With the caret scrolled out of the text area there is no place for the list. This isn't
    // announced as a failed operation.
    if (!m_rectText.PtInRect(point)) {
        DeleteAll(list);
        return FALSE;
    }
    ClientToScreen(&point);
    return ShowIntelliSenseWnd(list, point.x, point.y);
}

// Opens either kind of list; listClass and images make the difference. The entries are deleted
// here if the window can't be created, so the callers needn't do it after handing over a filled
// list.
BOOL CZynEditCtrl::OpenList(CObList& list, int x, int y, CImageList* images, CRuntimeClass* listClass)
{
    if (list.IsEmpty())
        return FALSE;
    // Only one list is open at a time, and m_pIntelliSenseWnd has room for one.
    CloseIntelliSense();
    auto* wnd = static_cast<CZynIntelliSenseWnd*>(RUNTIME_CLASS(CZynIntelliSenseWnd)->CreateObject());
    const DWORD style = WS_POPUP | WS_VISIBLE | MFS_SYNCACTIVE | MFS_4THICKFRAME;
    if (!wnd->Create(list, style, x, y, this, images, m_pIntelliSenseFont, listClass)) {
        DeleteAll(list);
        // A window that got its handle is taken down through it; without a handle only the object
        // itself is left to delete.
        if (wnd->GetSafeHwnd())
            wnd->DestroyWindow();
        else
            delete wnd;
        return FALSE;
    }
    // Set before the window is shown, because the checks below tell by this member whether it is
    // still open.
    m_pIntelliSenseWnd = wnd;
    CZynBaseIntelliSenseLB* listBox = wnd->GetList();
    listBox->m_bCloseOnShift = m_bCloseIntelliSenseOnShift;
    wnd->ShowWindow(SW_SHOW);
    // Showing the window sends messages that may close it again. The member then no longer equals
    // wnd, and wnd must not be used.
    if (m_pIntelliSenseWnd != wnd)
        return FALSE;
    listBox->SetFocus();
    // The change of focus can close the list as well, so the same check is needed again.
    if (m_pIntelliSenseWnd == wnd) {
        listBox->SyncSelection();
        wnd->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME); // the border shows the focus
    }
    return TRUE;
}

BOOL CZynEditCtrl::ShowIntelliSenseWnd(CObList& list, int x, int y)
{
    return OpenList(list, x, y, m_pIntelliSenseImages, RUNTIME_CLASS(CZynIntelliSenseLB));
}

// The member isn't cleared here, and without an open window nothing happens. SendMessage returns
// only after the message was handled.
void CZynEditCtrl::CloseIntelliSense()
{
    if (CZynIntelliSenseWnd* wnd = m_pIntelliSenseWnd)
        wnd->SendMessage(WM_CLOSE); // it tells when it is gone
}

// FALSE means that no list is open and the wheel is left to the caller.
BOOL CZynEditCtrl::ForwardWheelToIntelliSense(UINT flags, short zDelta)
{
    if (!m_pIntelliSenseWnd)
        return FALSE;
    m_pIntelliSenseWnd->GetList()->SendMessage(WM_MOUSEWHEEL, MAKEWPARAM(flags, WORD(zDelta)));
    return TRUE;
}

// Puts text in place of the characters from start up to, not including, end; if both are equal it
// only inserts. Permission is asked before BeginEdit, so a refusal leaves no edit begun.
BOOL CZynEditCtrl::InsertIntelliSenseText(int index, CObject* entry, const CString& text, int start, int end, int)
{
    if (m_bReadOnly || !CanInsertIntelliSenseText(index, entry, text))
        return FALSE;
    BeginEdit(CZynLastEdit::ReplaceRange);
    RemoveSelection(FALSE, TRUE, FALSE);
    if (end > start)
        DeleteText(start, end, FALSE);
    const BOOL inserted = InsertText(text, start, TRUE);
    FinishEdit();
    return inserted;
}

// --- Symbols

BOOL CZynEditCtrl::FillSymbolList(CObList& list)
{
    // The entries are allocated here and pass to the caller, who must delete them or hand them to
    // a window.
    for (const CZynEditSymbol& symbol : m_symbols) {
        auto* entry = new CZynIntelliSenseEntry(symbol.m_strName, symbol.m_nImage);
        entry->m_strText = symbol.m_strSequence;
        entry->m_ch = symbol.m_ch;
        list.AddTail(entry);
    }
    return !list.IsEmpty();
}

BOOL CZynEditCtrl::InvokeSymbolList()
{
    CObList list;
    if (m_bReadOnly || !FillSymbolList(list)) {
        DeleteAll(list);
        OnOperationFailed(ZynEditNothingToOffer);
        return FALSE;
    }
    CPoint point = m_ptCaret;
    ClientToScreen(&point);
    return ShowSymbolListWnd(list, point.x, point.y);
}

BOOL CZynEditCtrl::ShowSymbolListWnd(CObList& list, int x, int y)
{
    return OpenList(list, x, y, m_pSymbolImages, RUNTIME_CLASS(CZynSymImagesLB));
}

// Symbols of a single character go first, then sequences in the order of m_symbols, where the
// first that fits wins. length is the number of characters beyond the one at offset, so a single
// character gives 0.
const CZynEditSymbol* CZynEditCtrl::FindSymbol(int offset, BOOL forward, int& length) const
{
    length = 0;
    if (offset < 0 || offset >= m_text.GetLength())
        return nullptr;
    const char16_t ch = m_text[offset];
    for (const CZynEditSymbol& symbol : m_symbols)
        if (symbol.m_ch && symbol.m_ch == ch)
            return &symbol;
    for (const CZynEditSymbol& symbol : m_symbols) {
        const int count = symbol.m_strSequence.GetLength();
        // Backward, offset is the last character of the sequence. For ":-)" at 4 to 6, forward
        // from 4 and backward from 6 both give start 4 and length 2.
        const int start = forward ? offset : offset + 1 - count;
        if (count == 0 || start < 0 || start + count > m_text.GetLength() ||
            GetRange(start, start + count) != symbol.m_strSequence)
            continue;
        length = count - 1;
        return &symbol;
    }
    return nullptr;
}

// 0 stands for no symbol as well as for one of a single character; who must tell them apart needs
// FindSymbol.
int CZynEditCtrl::GetSymbolLength(int offset, BOOL forward) const
{
    int length = 0;
    return FindSymbol(offset, forward, length) ? length : 0;
}
