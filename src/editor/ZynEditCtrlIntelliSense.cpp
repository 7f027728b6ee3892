// Completion of words, and symbols: sequences of characters that are shown as images.

#include "editor/ZynEditCtrl.h"
#include "editor/ZynIntelliSenseWnd.h"

static void DeleteAll(CObList& list)
{
    while (!list.IsEmpty())
        delete list.RemoveHead();
}

BOOL CZynEditCtrl::FillIntelliSenseList(int& nOffset, CObList& list)
{
    CString strWord;
    if (!GetIntelliSenseWord(nOffset, strWord))
        return FALSE;
    OnFillIntelliSenseList(list, strWord);
    return !list.IsEmpty();
}

BOOL CZynEditCtrl::InvokeIntelliSense()
{
    int nOffset = m_nCaret;
    CObList list;
    if (m_bReadOnly || !FillIntelliSenseList(nOffset, list)) {
        DeleteAll(list);
        OnOperationFailed(ZynEditNothingToOffer);
        return FALSE;
    }
    CPoint point = m_ptCaret;
    if (!m_rectText.PtInRect(point)) {
        DeleteAll(list);
        return FALSE;
    }
    ClientToScreen(&point);
    return ShowIntelliSenseWnd(list, point.x, point.y);
}

BOOL CZynEditCtrl::OpenList(CObList& list, int x, int y, CImageList* pImages, CRuntimeClass* pListClass)
{
    if (list.IsEmpty())
        return FALSE;
    CloseIntelliSense();
    auto* pWnd = static_cast<CZynIntelliSenseWnd*>(RUNTIME_CLASS(CZynIntelliSenseWnd)->CreateObject());
    const DWORD dwStyle = WS_POPUP | WS_VISIBLE | MFS_SYNCACTIVE | MFS_4THICKFRAME;
    if (!pWnd->Create(list, dwStyle, x, y, this, pImages, m_pIntelliSenseFont, pListClass)) {
        DeleteAll(list);
        if (pWnd->GetSafeHwnd())
            pWnd->DestroyWindow();
        else
            delete pWnd;
        return FALSE;
    }
    m_pIntelliSenseWnd = pWnd;
    CZynBaseIntelliSenseLB* pList = pWnd->GetList();
    pList->m_bCloseOnShift = m_bCloseIntelliSenseOnShift;
    pWnd->ShowWindow(SW_SHOW);
    if (m_pIntelliSenseWnd != pWnd)
        return FALSE;
    pList->SetFocus();
    if (m_pIntelliSenseWnd == pWnd)
        pList->SyncSelection();
    return TRUE;
}

BOOL CZynEditCtrl::ShowIntelliSenseWnd(CObList& list, int x, int y)
{
    return OpenList(list, x, y, m_pIntelliSenseImages, RUNTIME_CLASS(CZynIntelliSenseLB));
}

void CZynEditCtrl::CloseIntelliSense()
{
    if (CZynIntelliSenseWnd* pWnd = m_pIntelliSenseWnd)
        pWnd->DestroyWindow(); // it tells when it is gone
}

BOOL CZynEditCtrl::ForwardWheelToIntelliSense(UINT nFlags, short zDelta)
{
    if (!m_pIntelliSenseWnd)
        return FALSE;
    m_pIntelliSenseWnd->GetList()->SendMessage(WM_MOUSEWHEEL, MAKEWPARAM(nFlags, WORD(zDelta)));
    return TRUE;
}

BOOL CZynEditCtrl::InsertIntelliSenseText(int nIndex, CObject* pEntry, const CString& strText, int nStart, int nEnd,
                                          int)
{
    if (m_bReadOnly || !CanInsertIntelliSenseText(nIndex, pEntry, strText))
        return FALSE;
    BeginEdit(CZynLastEdit::Other);
    RemoveSelection(FALSE, TRUE, FALSE);
    if (nEnd > nStart)
        DeleteText(nStart, nEnd, FALSE);
    const BOOL bInserted = InsertText(strText, nStart, TRUE);
    FinishEdit();
    return bInserted;
}

// --- Symbols

BOOL CZynEditCtrl::FillSymbolList(CObList& list)
{
    for (const CZynEditSymbol& symbol : m_symbols) {
        auto* pEntry = new CZynIntelliSenseEntry(symbol.m_strName, symbol.m_nImage);
        pEntry->m_strText = symbol.m_strSequence;
        pEntry->m_ch = symbol.m_ch;
        list.AddTail(pEntry);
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

const CZynEditSymbol* CZynEditCtrl::FindSymbol(int nOffset, BOOL bForward, int& nLength) const
{
    nLength = 0;
    if (nOffset < 0 || nOffset >= m_text.GetLength())
        return nullptr;
    const char16_t ch = m_text[nOffset];
    for (const CZynEditSymbol& symbol : m_symbols)
        if (symbol.m_ch && symbol.m_ch == ch)
            return &symbol;
    for (const CZynEditSymbol& symbol : m_symbols) {
        const int nCount = symbol.m_strSequence.GetLength();
        const int nStart = bForward ? nOffset : nOffset + 1 - nCount;
        if (nCount == 0 || nStart < 0 || nStart + nCount > m_text.GetLength() ||
            GetRange(nStart, nStart + nCount) != symbol.m_strSequence)
            continue;
        nLength = nCount - 1;
        return &symbol;
    }
    return nullptr;
}

int CZynEditCtrl::GetSymbolLength(int nOffset, BOOL bForward) const
{
    int nLength = 0;
    return FindSymbol(nOffset, bForward, nLength) ? nLength : 0;
}
