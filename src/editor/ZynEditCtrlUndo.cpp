// Taking changes back, repeating them, in this editor and in others of the same document.

#include <algorithm>

#include "editor/ZynEditCtrl.h"

// --- The list: the first m_nUndoPos records are in effect, the others were taken back

void CZynEditCtrl::EmptyUndoList()
{
    for (const auto& pRecord : m_undo)
        OnRemoveUndoRecord(pRecord.get());
    m_undo.clear();
    m_nUndoPos = m_nSavePoint = 0;
    m_chPrevTyped = char16_t(-1);
}

void CZynEditCtrl::AddUndoRecord(CZynEditUndoRecord* pNewRecord)
{
    std::unique_ptr<CZynEditUndoRecord> pRecord(pNewRecord);
    pRecord->m_nKind |= m_nActionCode;
    pRecord->m_nCaret = m_nSelEnd != -1 ? m_nSelEnd : m_nCaret;
    if (!OnBeforeAddUndoRecord(pRecord.get()))
        return;
    while (int(m_undo.size()) > m_nUndoPos) {
        OnRemoveUndoRecord(m_undo.back().get());
        m_undo.pop_back();
    }
    if (m_nSavePoint > m_nUndoPos)
        m_nSavePoint = -1; // nothing leads back there
    if (m_nEditDepth > 0)
        pRecord->m_bGroup = TRUE;
    if (m_bChangeTracking)
        SaveLineStatuses(pRecord.get());
    m_undo.push_back(std::move(pRecord));
    ++m_nUndoPos;
    if (m_nEditDepth == 0)
        TrimUndoList();
    SetModified(TRUE);
}

void CZynEditCtrl::TrimUndoList()
{
    // Steps of several records go as a whole; the last step stays whatever its size.
    size_t nRemove = 0, nSteps = 0;
    for (const auto& pRecord : m_undo)
        nSteps += pRecord->m_bGroup ? 0 : 1;
    while (nSteps > size_t(m_nUndoLimit) && nRemove < m_undo.size())
        if (!m_undo[nRemove++]->m_bGroup)
            --nSteps;
    if (nRemove == 0)
        return;
    for (size_t n = 0; n < nRemove; ++n)
        OnRemoveUndoRecord(m_undo[n].get());
    m_undo.erase(m_undo.begin(), m_undo.begin() + ptrdiff_t(nRemove));
    m_nUndoPos -= int(nRemove);
    m_nSavePoint = m_nSavePoint < int(nRemove) ? -1 : m_nSavePoint - int(nRemove);
}

void CZynEditCtrl::AddUndoText(const CString& strText, int nKind, int nOffset, BOOL bInserted, BOOL bGroup)
{
    auto* pRecord = new CZynEditUndoRecord;
    pRecord->m_strText = strText;
    pRecord->m_nKind = nKind;
    pRecord->m_nOffset = nOffset;
    pRecord->m_bGroup = bGroup;
    if (!bInserted) {
        pRecord->m_nFlags |= CZynEditUndoRecord::Overwrite;
        pRecord->m_strReplaced = GetRange(nOffset, nOffset + strText.GetLength());
    }
    AddUndoRecord(pRecord);
}

void CZynEditCtrl::AddUndoCharacter(char16_t ch, int nKind, int nOffset, BOOL bInserted)
{
    const char16_t chPrev = std::exchange(m_chPrevTyped, ch);
    CZynEditUndoRecord* pLast = !m_undo.empty() && m_nUndoPos == int(m_undo.size()) ? m_undo.back().get() : nullptr;
    // Words grow in one record, what stands between them has its own.
    if (pLast && bInserted && ch != u'\n' && nKind == CZynEditUndoRecord::Insert && (chPrev == u' ' || chPrev > 47) &&
        IsWordDelimiter(chPrev) == IsWordDelimiter(ch) && pLast->m_nKind == (nKind | m_nActionCode) &&
        !(pLast->m_nFlags & CZynEditUndoRecord::Overwrite) && !pLast->m_bGroup && m_nSavePoint != m_nUndoPos &&
        pLast->m_nOffset + pLast->GetTextLength() == nOffset) {
        pLast->m_strText += ch;
        SetModified(TRUE);
        return;
    }
    AddUndoText(CString(ch), nKind, nOffset, bInserted);
}

void CZynEditCtrl::AddUndoBlockAction(CZynEditBlockAction* pAction, int nKind, BOOL bGroup)
{
    auto* pRecord = new CZynEditUndoRecord;
    pRecord->m_pBlockAction.reset(pAction);
    pRecord->m_nKind = nKind;
    pRecord->m_bGroup = bGroup;
    AddUndoRecord(pRecord);
}

// --- Steps

BOOL CZynEditCtrl::CanUndo() const
{
    return !m_bReadOnly && m_nUndoPos > 0;
}

BOOL CZynEditCtrl::CanRedo() const
{
    return !m_bReadOnly && m_nUndoPos < int(m_undo.size());
}

BOOL CZynEditCtrl::ApplyUndoRecord(CZynEditUndoRecord* pRecord, BOOL bUndo, BOOL)
{
    const int nLength = pRecord->GetTextLength();
    if (pRecord->m_pBlockAction) {
        const CZynEditBlockAction& action = *pRecord->m_pBlockAction;
        ApplyBlockAction(action, !action.m_bInsert == !!bUndo);
        const int nLast = LineToOffset(action.m_nFirstLine + int(action.m_texts.size()) - 1);
        m_nCaret = bUndo ? std::max(0, LineToOffset(action.m_nFirstLine)) : GetLineEnd(std::max(0, nLast));
    } else if (pRecord->m_nFlags & CZynEditUndoRecord::Overwrite) {
        const CString& strOld = bUndo ? pRecord->m_strText : pRecord->m_strReplaced;
        const CString& strNew = bUndo ? pRecord->m_strReplaced : pRecord->m_strText;
        DeleteRaw(pRecord->m_nOffset, pRecord->m_nOffset + strOld.GetLength());
        InsertRaw(pRecord->m_nOffset, strNew);
        m_nCaret = pRecord->m_nOffset + (bUndo ? 0 : strNew.GetLength());
    } else if (!(pRecord->m_nKind & CZynEditUndoRecord::Insert) == !bUndo) {
        DeleteRaw(pRecord->m_nOffset, pRecord->m_nOffset + nLength);
        m_nCaret = pRecord->m_nOffset;
    } else {
        InsertRaw(pRecord->m_nOffset, pRecord->m_strText);
        m_nCaret = pRecord->m_nOffset + nLength;
    }
    return TRUE;
}

void CZynEditCtrl::FinishUndoStep(int nFirst, BOOL bMoveCaret, BOOL bRedraw, int nOldCaret)
{
    m_bUndoing = FALSE;
    EndManyChanges();
    SetModified(m_nUndoPos != m_nSavePoint);
    m_chPrevTyped = char16_t(-1);
    m_nSelStart = m_nSelEnd = -1;
    const int nCaret = bMoveCaret ? m_nCaret : std::min(nOldCaret, m_text.GetLength());
    if (bMoveCaret)
        ExpandRange(nCaret, nCaret);
    TextChanged(std::min(nFirst, m_text.GetLength()), TRUE, bRedraw);
    SetCaret(nCaret, bMoveCaret, bRedraw, TRUE);
    m_nPreferredColumn = m_nCaretColumn;
    if (bRedraw && m_hWnd)
        Invalidate(FALSE);
    FinishEdit();
}

BOOL CZynEditCtrl::Undo(BOOL bMoveCaret, BOOL bRedraw)
{
    if (!CanUndo()) {
        OnOperationFailed(ZynEditNoUndo);
        return FALSE;
    }
    CloseIntelliSense();
    BeginEdit(CZynLastEdit::Undo);
    const int nOldCaret = m_nCaret;
    m_bUndoing = TRUE;
    BeginManyChanges();
    do {
        CZynEditUndoRecord* pRecord = m_undo[size_t(--m_nUndoPos)].get();
        ApplyUndoRecord(pRecord, TRUE, bMoveCaret);
        RestoreLineStatuses(pRecord, TRUE, m_nUndoPos == m_nSavePoint);
    } while (m_nUndoPos > 0 && m_undo[size_t(m_nUndoPos - 1)]->m_bGroup);
    FinishUndoStep(m_nCaret, bMoveCaret, bRedraw, nOldCaret);
    return TRUE;
}

BOOL CZynEditCtrl::Redo(BOOL bMoveCaret, BOOL bRedraw)
{
    if (!CanRedo()) {
        OnOperationFailed(ZynEditNoRedo);
        return FALSE;
    }
    CloseIntelliSense();
    BeginEdit(CZynLastEdit::Redo);
    const int nOldCaret = m_nCaret;
    m_bUndoing = TRUE;
    BeginManyChanges();
    CZynEditUndoRecord* pRecord = nullptr;
    do {
        pRecord = m_undo[size_t(m_nUndoPos++)].get();
        ApplyUndoRecord(pRecord, FALSE, bMoveCaret);
        RestoreLineStatuses(pRecord, FALSE, m_nUndoPos == m_nSavePoint);
    } while (pRecord->m_bGroup && m_nUndoPos < int(m_undo.size()));
    FinishUndoStep(m_nCaret, bMoveCaret, bRedraw, nOldCaret);
    return TRUE;
}

// --- Changed lines

void CZynEditCtrl::EnableChangeTracking(BOOL bEnable)
{
    if (!m_bChangeTracking == !bEnable)
        return;
    m_bChangeTracking = bEnable;
    m_lineStatuses.RemoveAll();
    RefreshLayout();
}

void CZynEditCtrl::SaveLineStatuses(CZynEditUndoRecord* pRecord)
{
    if (pRecord->m_pStatuses)
        return;
    int nFirst = 0, nLast = 0;
    if (const CZynEditBlockAction* pAction = pRecord->m_pBlockAction.get()) {
        nFirst = pAction->m_nFirstLine;
        nLast = nFirst + int(pAction->m_texts.size()) - 1;
    } else {
        nFirst = nLast = OffsetToLine(pRecord->m_nOffset);
        if (pRecord->m_nKind & CZynEditUndoRecord::Remove)
            nLast += CountChar(pRecord->m_strText, u'\n');
    }
    pRecord->m_pStatuses = std::make_unique<CZynLineStatusSnapshot>();
    m_lineStatuses.SaveRange(*pRecord->m_pStatuses, nFirst, nLast);
}

void CZynEditCtrl::RestoreLineStatuses(CZynEditUndoRecord* pRecord, BOOL bUndo, BOOL bSavePoint)
{
    if (!m_bChangeTracking)
        return;
    // Redoing has marked its lines like any other change.
    if (bUndo && pRecord->m_pStatuses)
        m_lineStatuses.RestoreSnapshot(*pRecord->m_pStatuses);
    if (bSavePoint)
        m_lineStatuses.MarkSaved();
}

int CZynEditCtrl::CombineLineStatus(int nFirst, int nSecond)
{
    for (int nStatus : {ZynLineChanged, ZynLineReverted, ZynLineSaved})
        if (nFirst == nStatus || nSecond == nStatus)
            return nStatus;
    return ZynLineUnchanged;
}

void CZynEditCtrl::SetSavePoint()
{
    m_nSavePoint = m_nUndoPos;
    // Seen from the saved text, what lies before it differs, and what lies behind it starts from saved lines.
    for (int n = 0; n < int(m_undo.size()); ++n) {
        if (!m_undo[size_t(n)]->m_pStatuses)
            continue;
        for (int& nStatus : m_undo[size_t(n)]->m_pStatuses->m_statuses) {
            if (n >= m_nSavePoint)
                nStatus = nStatus == ZynLineReverted ? int(ZynLineUnchanged) : nStatus;
            else if (nStatus == ZynLineUnchanged)
                nStatus = ZynLineReverted;
            else if (nStatus == ZynLineSaved)
                nStatus = ZynLineChanged;
        }
    }
    m_lineStatuses.MarkSaved();
    SetModified(FALSE);
}

// --- Several editors of one document

BOOL CZynEditCtrl::IsOutOfSync(const CZynEditCtrl* pFirst, const CZynEditCtrl* pSecond)
{
    const int nCaret = pSecond->m_nCaret;
    return pFirst->GetLength() != pSecond->GetLength() || pFirst->m_undo.size() != pSecond->m_undo.size() ||
           pFirst->m_nUndoPos != pSecond->m_nUndoPos ||
           (nCaret < pSecond->GetLength() && pFirst->m_text[nCaret] != pSecond->m_text[nCaret]);
}

BOOL CZynEditCtrl::SynchronizeWith(CZynEditCtrl* pOther, int nMode, LPARAM)
{
    if (!m_hWnd || !pOther || !pOther->m_hWnd || pOther == this)
        return FALSE;
    if (nMode != 1 && !m_text.IsEmpty() && !pOther->m_text.IsEmpty() &&
        pOther->m_lastEdit.m_nType != CZynLastEdit::Other) {
        if (!pOther->m_lastEdit.m_bRecorded)
            return FALSE;
        const BOOL bReplayed = ReplayEdit(pOther->m_lastEdit, pOther);
        m_chPrevTyped = pOther->m_chPrevTyped;
        if (bReplayed && !IsOutOfSync(this, pOther))
            return TRUE;
    }
    m_bReplaying = TRUE;
    const int nCaret = m_nCaret;
    const int nFirstLine = m_nFirstVisibleLine;
    ReplaceWholeText(pOther->m_text.View(0, pOther->m_text.GetLength()));
    m_softBreaks = pOther->m_softBreaks;
    for (const auto& pRecord : pOther->m_undo)
        m_undo.push_back(pRecord->Clone());
    m_nUndoPos = pOther->m_nUndoPos;
    m_nSavePoint = pOther->m_nSavePoint;
    m_lineStatuses.CopyFrom(pOther->m_lineStatuses);
    CopyMarkersFrom(pOther, FALSE);
    SetModified(pOther->m_bModified);
    Scroll(VertBar, SB_THUMBPOSITION, nFirstLine, TRUE);
    SetCaret(nCaret, FALSE, TRUE, TRUE);
    m_bReplaying = FALSE;
    return TRUE;
}

BOOL CZynEditCtrl::ReplayEdit(const CZynLastEdit& edit, CZynEditCtrl* pOther)
{
    if (!edit.m_bRecorded || edit.m_nType >= CZynLastEdit::Other)
        return FALSE;
    static constexpr int codes[] = {ZynEditTyping, ZynEditEnter, ZynEditTab, ZynEditDelete, ZynEditBackspace};
    const bool bSelected = edit.m_nSelStart != -1 && edit.m_nSelEnd > edit.m_nSelStart;
    const int nCaret = m_nCaret;
    BOOL bDone = FALSE;
    m_bReplaying = TRUE;
    BeginEdit(edit.m_nType);
    switch (edit.m_nType) {
    case CZynLastEdit::Delete:
    case CZynLastEdit::Backspace:
        SetLastActionCode(codes[edit.m_nType]);
        bDone = bSelected && DeleteText(edit.m_nSelStart, edit.m_nSelEnd);
        break;
    case CZynLastEdit::Typing:
        if (bSelected) {
            SetLastActionCode(ZynEditTyping);
            DeleteText(edit.m_nSelStart, edit.m_nSelEnd, FALSE);
        }
        SetLastActionCode(ZynEditTyping);
        bDone = InsertChar(edit.m_strText[0], TRUE, bSelected ? edit.m_nSelStart : edit.m_nOffset, FALSE);
        break;
    case CZynLastEdit::SetText: bDone = InsertText(edit.m_strText, edit.m_nOffset); break;
    case CZynLastEdit::Indent:
        bDone = bSelected && IndentRange(edit.m_nSelStart, edit.m_nSelEnd, edit.m_strText == u"\t", FALSE);
        break;
    case CZynLastEdit::Comment:
        bDone = bSelected && CommentRange(edit.m_nSelStart, edit.m_nSelEnd, edit.m_strText == u"*", FALSE);
        break;
    case CZynLastEdit::Undo: bDone = Undo(FALSE, TRUE); break;
    case CZynLastEdit::Redo: bDone = Redo(FALSE, TRUE); break;
    case CZynLastEdit::Markers: bDone = CopyMarkersFrom(pOther, TRUE); break;
    default: break; // the texts are compared by whoever asked, and copied
    }
    FinishEdit();
    SetCaret(std::min(nCaret, m_text.GetLength()), FALSE, TRUE, FALSE);
    m_bReplaying = FALSE;
    return bDone;
}
