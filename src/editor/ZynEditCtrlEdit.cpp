// Changes of the text. Each operation describes itself between BeginEdit and FinishEdit; the outermost of them makes
// one step for Undo and one notification.

#include <algorithm>

#include "editor/ZynEditCtrl.h"

// --- The text itself, with all that counts its characters and lines

static void Shift(int& nOffset, int nStart, int nDelta)
{
    if (nDelta > 0 ? nOffset > nStart : nOffset > nStart - nDelta)
        nOffset += nDelta;
    else if (nDelta < 0 && nOffset > nStart)
        nOffset = nStart;
}

// After an insertion, before a deletion.
void CZynEditCtrl::NoteEdit(int nOffset, int nInserted, int nDeleted)
{
    const int nCount = nInserted + nDeleted;
    // A few letters are no reason to look for blocks.
    for (int n = nOffset; n < nOffset + nCount && !m_bBlocksEdited && m_bAutoOutlining; ++n)
        m_bBlocksEdited = nCount > 100 || IsOutlineChar(m_text[n]);
    m_rangePlain.m_nEnd =
        nOffset < m_rangePlain.m_nStart ? 0 : std::min(m_rangePlain.m_nEnd, nOffset - m_nMaxDelimiterLength);
    if (!m_bEdited)
        m_rangeEdited = {nOffset, nOffset};
    Shift(m_rangeEdited.m_nEnd, nOffset, nInserted - nDeleted);
    m_rangeEdited.m_nStart = std::min(m_rangeEdited.m_nStart, nOffset);
    m_rangeEdited.m_nEnd = std::max(m_rangeEdited.m_nEnd, nOffset + nInserted);
    m_bEdited = TRUE;
}

void CZynEditCtrl::InsertRaw(int nOffset, const CString& strText)
{
    const int nCount = strText.GetLength();
    if (nCount == 0)
        return;
    OnInsertTextUpdate(nOffset, strText, TRUE);
    m_text.Insert(nOffset, std::u16string_view(LPCTSTR(strText), size_t(nCount)));
    Shift(m_nCaret, nOffset, nCount);
    if (m_nSelStart != -1) {
        Shift(m_nSelStart, nOffset, nCount);
        Shift(m_nSelEnd, nOffset, nCount);
    }
    Shift(m_nFirstVisibleOffset, nOffset, nCount);
    const auto it = std::lower_bound(m_softBreaks.begin(), m_softBreaks.end(), nOffset);
    std::for_each(it, m_softBreaks.end(), [&](int& nBreak) { nBreak += nCount; });
    if (!m_collapsed.empty())
        OnCollapsedRangesChanged();
    NoteEdit(nOffset, nCount, 0);
    OnInsertTextRange(nOffset, nOffset + nCount);
    if (CountChar(strText, u'\n') > 1)
        m_bLongestLineDirty = TRUE;
    UpdateLineWidth(nOffset);
    UpdateLineWidth(nOffset + nCount);
}

void CZynEditCtrl::DeleteRaw(int nStart, int nEnd)
{
    const int nCount = nEnd - nStart;
    if (nCount <= 0)
        return;
    NoteEdit(nStart, 0, nCount);
    OnDeleteTextUpdate(nStart, nEnd);
    OnDeleteTextRange(nStart, nEnd);
    BOOL bLongest = FALSE;
    for (int n = nStart; !bLongest && !m_bLongestLineDirty && n <= nEnd; n = GetLineEnd(n) + 1)
        bLongest = OffsetToColumn(GetLineEnd(n), FALSE) >= m_nLongestLine;
    const int nLineFeeds = m_text.GetLineFeedCount();
    m_text.Delete(nStart, nCount);
    Shift(m_nCaret, nStart, -nCount);
    if (m_nSelStart != -1) {
        Shift(m_nSelStart, nStart, -nCount);
        Shift(m_nSelEnd, nStart, -nCount);
    }
    Shift(m_nFirstVisibleOffset, nStart, -nCount);
    std::erase_if(m_softBreaks, [&](int nBreak) { return nBreak >= nStart && nBreak < nEnd; });
    for (int& nBreak : m_softBreaks)
        nBreak -= nBreak >= nEnd ? nCount : 0;
    if (!m_collapsed.empty())
        OnCollapsedRangesChanged();
    m_nFirstVisibleOffset = GetLineStart(m_nFirstVisibleOffset, TRUE);
    // The longest line got shorter. That isn't worth a look at a large text for each key.
    if (bLongest && (m_text.GetLineFeedCount() != nLineFeeds || m_text.GetLength() < 100000))
        m_bLongestLineDirty = TRUE;
    else
        UpdateLineWidth(nStart);
}

// Before a line break moves, markers and line statuses go with the line they belong to.
void CZynEditCtrl::OnInsertTextUpdate(int nOffset, const CString& strText, BOOL)
{
    const int nLineFeeds = CountChar(strText, u'\n');
    const int nLine = m_text.LineFromOffset(nOffset);
    const bool bAtStart = nOffset == m_text.GetLineStart(nLine);
    if (nLineFeeds > 0) {
        const int nFirst = bAtStart ? nLine : nLine + 1;
        OnLinesShifted(nFirst, nLineFeeds);
        m_lineStatuses.ShiftLines(nFirst, nLineFeeds);
    }
    if (m_bChangeTracking && !m_bSettingText) {
        const bool bWholeLines = bAtStart && strText.Right(1) == u"\n";
        m_lineStatuses.MarkChanged(nLine, nLineFeeds + (bWholeLines ? 0 : 1));
    }
}

void CZynEditCtrl::OnDeleteTextUpdate(int nStart, int nEnd, LPCTSTR)
{
    const int nLine = m_text.LineFromOffset(nStart);
    const int nLineFeeds = m_text.LineFromOffset(nEnd) - nLine;
    if (nLineFeeds > 0) {
        const int nFirst = nStart == m_text.GetLineStart(nLine) ? nLine : nLine + 1;
        OnLinesRemoved(nFirst, nFirst + nLineFeeds - 1);
        OnLinesShifted(nFirst + nLineFeeds, -nLineFeeds);
        m_lineStatuses.ShiftLines(nFirst, -nLineFeeds);
    }
    if (m_bChangeTracking)
        m_lineStatuses.MarkChanged(nLine, 1);
}

void CZynEditCtrl::TextChanged(int nOffset, BOOL bLines, BOOL bRedraw)
{
    if (!m_hWnd || m_bUndoing)
        return;
    if (bLines && RecalcMarginWidth())
        Invalidate(FALSE);
    RecalcLayout();
    if (!bRedraw)
        return;
    CRect rect;
    GetClientRect(&rect);
    const int nTop = OffsetToPoint(nOffset).y;
    rect.top = std::max(rect.top, LONG(nTop));
    if (!bLines)
        rect.bottom = std::min(rect.bottom, LONG(nTop + m_nLineHeight));
    InvalidateRect(&rect, FALSE);
}

// --- Text that comes in

BOOL CZynEditCtrl::PrepareText(CString& strText) const
{
    std::u16string strNormal;
    NormalizeText(std::u16string_view(LPCTSTR(strText), size_t(strText.GetLength())), strNormal, nullptr);
    strText = CString(strNormal);
    return TRUE;
}

BOOL CZynEditCtrl::InsertText(const CString& strText, int nOffset, BOOL bRedraw, BOOL bClearUndo, BOOL bGroup,
                              BOOL bForceWrap, BOOL bNoNewLine)
{
    nOffset = nOffset == -1 ? m_nCaret : std::clamp(nOffset, 0, m_text.GetLength());
    CString strInsert = strText;
    PrepareText(strInsert);
    // Where a line would get too long, the text gets lines of its own.
    const int nBefore = nOffset - GetLineStart(nOffset);
    const int nAfter = GetLineEnd(nOffset) - nOffset;
    const int nFirst = strInsert.Find(u'\n');
    const int nLast = strInsert.GetLength() - strInsert.ReverseFind(u'\n') - 1;
    if (nBefore > 0 && nBefore + (nFirst == -1 ? strInsert.GetLength() : nFirst) > m_nMaxLineLength) {
        strInsert = u"\n" + strInsert;
        if (!bNoNewLine)
            OnOperationFailed(ZynEditMovedToNewLine);
    }
    if (nAfter > 0 && nLast + nAfter + (nFirst == -1 ? nBefore : 0) > m_nMaxLineLength)
        strInsert += u'\n';
    if (strInsert.IsEmpty())
        return TRUE;
    if (!CanInsertText(strInsert, nOffset))
        return FALSE;

    BeginEdit(CZynLastEdit::SetText, strInsert, nOffset);
    const BOOL bLines = strInsert.Find(u'\n') != -1;
    if (!bClearUndo)
        AddUndoText(strInsert, CZynEditUndoRecord::Insert, nOffset, TRUE, bForceWrap);
    const BOOL bNear = bLines || IsNearBlockDelimiter(nOffset);
    InsertRaw(nOffset, strInsert);
    if (bClearUndo) {
        EmptyUndoList();
        SetModified(TRUE);
    }
    TextChanged(nOffset, bLines || bNear || IsNearBlockDelimiter(nOffset + strInsert.GetLength()), bRedraw);
    SetCaret(nOffset + strInsert.GetLength(), TRUE, bRedraw, FALSE);
    m_nPreferredColumn = m_nCaretColumn;
    FinishEdit();
    return TRUE;
}

BOOL CZynEditCtrl::InsertColumnText(const CString& strText, int nOffset, BOOL bRedraw, BOOL bClearUndo, BOOL bGroup,
                                    BOOL bForceWrap, BOOL bNoNewLine)
{
    nOffset = nOffset == -1 ? m_nCaret : std::clamp(nOffset, 0, m_text.GetLength());
    if (GetLineEnd(nOffset) - GetLineStart(nOffset) < 2)
        return InsertText(strText, nOffset, bRedraw, bClearUndo, bGroup, bForceWrap, bNoNewLine);
    CString strParts = strText;
    PrepareText(strParts);
    if (strParts.IsEmpty())
        return TRUE;
    BeginEdit(CZynLastEdit::Other);
    const int nColumn = OffsetToColumn(nOffset, FALSE);
    int nLine = OffsetToLine(nOffset);
    int nCaret = nOffset;
    for (int nStart = 0; nStart <= strParts.GetLength(); ++nLine) {
        int nEnd = strParts.Find(u'\n', nStart);
        if (nEnd == -1)
            nEnd = strParts.GetLength();
        CString strPart = strParts.Mid(nStart, nEnd - nStart);
        nStart = nEnd + 1;
        int nAt = LineToOffset(nLine);
        if (nAt == -1) { // below the last line there are new ones
            nAt = m_text.GetLength();
            strPart = u"\n" + strPart;
        } else {
            nAt = ColumnToOffset(nColumn, nAt);
        }
        if (strPart.IsEmpty() || !CanInsertText(strPart, nAt))
            continue;
        AddUndoText(strPart, CZynEditUndoRecord::Insert, nAt);
        InsertRaw(nAt, strPart);
        nCaret = nAt + strPart.GetLength();
    }
    if (bClearUndo)
        EmptyUndoList();
    TextChanged(nOffset, TRUE, bRedraw);
    SetCaret(nCaret, TRUE, bRedraw, FALSE);
    m_nPreferredColumn = m_nCaretColumn;
    FinishEdit();
    return TRUE;
}

// --- Typing

BOOL CZynEditCtrl::InsertChar(char16_t ch, BOOL bRedraw, int nOffset, BOOL bUpdateCaret)
{
    if (nOffset < 0 || nOffset > m_text.GetLength() || !CanInsertText(CString(ch), nOffset))
        return FALSE;
    if (ch == u'\n') {
        if (!m_bOverwrite)
            return InsertNewLine(bRedraw, FALSE, nOffset, bUpdateCaret);
        if (bUpdateCaret && Down(bRedraw))
            MoveCaret(GetCurrLineStart(), bRedraw);
        return TRUE;
    }
    BeginEdit(CZynLastEdit::Typing, CString(ch), nOffset);
    if (GetLineEnd(nOffset) - GetLineStart(nOffset) >= m_nMaxLineLength - 1) {
        const int nLength = m_text.GetLength();
        InsertNewLine(bRedraw, FALSE, nOffset, FALSE);
        nOffset += m_text.GetLength() - nLength;
    }
    const BOOL bReplace = m_bOverwrite && nOffset < m_text.GetLength() && m_text[nOffset] != u'\n';
    const BOOL bNear = IsNearBlockDelimiter(nOffset);
    AddUndoCharacter(ch, CZynEditUndoRecord::Insert, nOffset, !bReplace);
    if (bReplace)
        DeleteRaw(nOffset, nOffset + 1);
    InsertRaw(nOffset, CString(ch));
    TextChanged(nOffset, bNear || IsNearBlockDelimiter(nOffset), bRedraw);
    if (bUpdateCaret)
        MoveCaret(nOffset + 1, bRedraw);
    FinishEdit();
    return TRUE;
}

BOOL CZynEditCtrl::TypeChar(char16_t ch, BOOL bRedraw)
{
    if (!InsertChar(ch, bRedraw, m_nCaret, TRUE))
        return FALSE;
    CString strReplacement;
    if (m_bAutoReplacing || !OnAutoReplaceText(m_nCaret, ch, strReplacement))
        return TRUE;
    m_bAutoReplacing = TRUE;
    UpdateWindow(); // what was typed is seen for a moment
    ::Sleep(100);
    DeleteCharRange(GetPrevOffset(m_nCaret), m_nCaret, bRedraw);
    if (!strReplacement.IsEmpty())
        InsertText(strReplacement, -1, bRedraw);
    m_bAutoReplacing = FALSE;
    return TRUE;
}

CString CZynEditCtrl::GetNewLineText(int nOffset) const
{
    CString strText(u'\n');
    if (m_bAutoIndent) {
        const int nStart = GetLineStart(nOffset);
        strText += GetRange(nStart, std::min(SkipBlanks(nStart), nOffset));
    }
    return strText;
}

BOOL CZynEditCtrl::InsertNewLineText(BOOL, int nOffset, BOOL bUpdateCaret)
{
    const CString strText = GetNewLineText(nOffset);
    if (!CanInsertText(strText, nOffset))
        return FALSE;
    AddUndoText(strText, CZynEditUndoRecord::Insert, nOffset);
    InsertRaw(nOffset, strText);
    if (bUpdateCaret)
        m_nCaret = nOffset + strText.GetLength(); // seen when the layout is right again
    return TRUE;
}

BOOL CZynEditCtrl::InsertNewLine(BOOL bRedraw, BOOL bForce, int nOffset, BOOL bUpdateCaret)
{
    nOffset = nOffset == -1 ? m_nCaret : std::clamp(nOffset, 0, m_text.GetLength());
    BeginEdit(CZynLastEdit::NewLine, CString(u'\n'), nOffset);
    const BOOL bInserted = InsertNewLineText(bForce, nOffset, bUpdateCaret);
    if (bInserted) {
        TextChanged(nOffset, TRUE, bRedraw);
        if (bUpdateCaret)
            MoveCaret(m_nCaret, bRedraw);
    }
    FinishEdit();
    return bInserted;
}

CString CZynEditCtrl::GetIndentString(int nColumn) const
{
    const int nTarget = nColumn + m_nIndentSize - nColumn % m_nIndentSize;
    CString strText;
    // With tabs: as far as they fit.
    while (m_bKeepTabs && nColumn + m_nTabSize - nColumn % m_nTabSize <= nTarget) {
        strText += u'\t';
        nColumn += m_nTabSize - nColumn % m_nTabSize;
    }
    return strText + CString(u' ', nTarget - nColumn);
}

BOOL CZynEditCtrl::InsertTab(BOOL bRedraw, int nOffset, BOOL bUpdateCaret)
{
    if (nOffset < 0 || nOffset > m_text.GetLength())
        return FALSE;
    const int nColumn = OffsetToColumn(nOffset);
    const CString strText = GetIndentString(nColumn);
    if (GetLineEnd(nOffset) - GetLineStart(nOffset) + strText.GetLength() > m_nMaxLineLength - 1) {
        OnOperationFailed(ZynEditTabTooLong);
        return FALSE;
    }
    if (m_bOverwrite) {
        if (bUpdateCaret)
            MoveCaret(ColumnToOffset(nColumn + m_nIndentSize - nColumn % m_nIndentSize, nOffset), bRedraw);
        return TRUE;
    }
    if (!CanInsertText(strText, nOffset))
        return FALSE;
    BeginEdit(CZynLastEdit::Tab, strText, nOffset);
    AddUndoText(strText, CZynEditUndoRecord::Insert, nOffset);
    InsertRaw(nOffset, strText);
    TextChanged(nOffset, FALSE, bRedraw);
    if (bUpdateCaret)
        MoveCaret(nOffset + strText.GetLength(), bRedraw);
    FinishEdit();
    return TRUE;
}

BOOL CZynEditCtrl::InsertTabAtCaret(BOOL bRedraw)
{
    return InsertTab(bRedraw, m_nCaret, TRUE);
}

// --- Deleting

BOOL CZynEditCtrl::DeleteCharRange(int nStart, int nEnd, BOOL bRedraw)
{
    if (nEnd - nStart == 1 && m_text[nStart] == u'\n' &&
        nStart - GetLineStart(nStart) + GetLineEnd(nEnd) - nEnd > m_nMaxLineLength - 2) {
        OnOperationFailed(ZynEditJoinTooLong);
        return FALSE;
    }
    if (const CZynEditRange* pRange = FindCollapsedRange(nStart)) {
        // What isn't seen isn't deleted by one key: the block opens first.
        const CZynEditRange range = *pRange;
        ExpandRange(range.m_nStart, range.m_nEnd);
        if (nEnd > range.m_nEnd)
            nStart = nEnd - 1;
        else
            nEnd = nStart + 1;
    }
    return DeleteText(nStart, nEnd, bRedraw);
}

BOOL CZynEditCtrl::DeleteChar(BOOL bRedraw, BOOL bGroup)
{
    if (HasSelection())
        return DeleteSelectedText(bRedraw, FALSE, bGroup);
    if (m_nCaret >= m_text.GetLength()) {
        OnOperationFailed(ZynEditDeleteAtEnd);
        return FALSE;
    }
    return DeleteCharRange(m_nCaret, GetNextOffset(m_nCaret), bRedraw);
}

BOOL CZynEditCtrl::DeleteText(int nStart, int nEnd, BOOL bRedraw)
{
    if (nStart > nEnd)
        std::swap(nStart, nEnd);
    nStart = std::clamp(nStart, 0, m_text.GetLength());
    nEnd = std::clamp(nEnd, 0, m_text.GetLength());
    if (nStart == nEnd || !CanDeleteText(nStart, nEnd))
        return FALSE;
    const CString strText = GetRange(nStart, nEnd);
    BeginEdit(CZynLastEdit::Delete, strText, nStart);
    if (m_nEditDepth == 1 && !m_bReplaying) {
        m_lastEdit.m_nSelStart = nStart;
        m_lastEdit.m_nSelEnd = nEnd;
    }
    const BOOL bNear = IsNearBlockDelimiter(nStart) || IsNearBlockDelimiter(nEnd);
    const int nLineFeeds = m_text.GetLineFeedCount();
    AddUndoText(strText, CZynEditUndoRecord::Remove, nStart);
    DeleteRaw(nStart, nEnd);
    const BOOL bLines = m_text.GetLineFeedCount() != nLineFeeds;
    TextChanged(nStart, bLines || bNear || IsNearBlockDelimiter(nStart), bRedraw);
    SetCaret(nStart, TRUE, bRedraw, FALSE);
    m_nPreferredColumn = m_nCaretColumn;
    FinishEdit();
    return TRUE;
}

BOOL CZynEditCtrl::DeleteSelectedText(BOOL bRedraw, BOOL bCopy, BOOL)
{
    if (!HasSelection() && !m_bColumnSelection) {
        OnOperationFailed(ZynEditNoSelection);
        return FALSE;
    }
    if (bCopy) {
        CString strText;
        GetSelectedText(strText);
        if (!CopyTextToClipboard(strText, strText.GetLength())) {
            OnOperationFailed(ZynEditCopyFailed);
            return FALSE; // it would be gone for good
        }
    }
    BeginEdit(CZynLastEdit::Delete);
    BOOL bDeleted = FALSE;
    if (m_bColumnSelection && m_ptColumnStart.x != -1) {
        // The ranges first: each deletion moves what is below it.
        std::vector<CZynEditRange> ranges;
        const CRect rect = GetColumnSelectionRect();
        for (int y = rect.top + m_nLineHeight / 2; y < rect.bottom; y += m_nLineHeight) {
            CPoint ptLeft(rect.left, y), ptRight(rect.right, y);
            ranges.push_back({HitTest(ptLeft, FALSE, TRUE), HitTest(ptRight, FALSE, TRUE)});
        }
        RemoveSelection(FALSE, TRUE, FALSE);
        for (auto it = ranges.rbegin(); it != ranges.rend(); ++it)
            bDeleted |= DeleteText(it->m_nStart, it->m_nEnd, bRedraw);
    } else {
        const CZynEditRange range = GetSelRange();
        bDeleted = DeleteText(range.m_nStart, range.m_nEnd, bRedraw);
        if (bDeleted) {
            m_nSelStart = m_nSelEnd = -1;
            if (m_hWnd && m_bHighlightCurrentLine)
                Invalidate(FALSE);
        }
    }
    FinishEdit();
    return bDeleted;
}

// --- Whole lines: indenting and commenting

BOOL CZynEditCtrl::CanIndentSelection(BOOL bIndent) const
{
    const CZynEditRange range = GetSelRange();
    if (m_bColumnSelection || !HasSelection())
        return FALSE;
    const int nFirst = OffsetToLine(range.m_nStart);
    const int nLast = OffsetToLine(range.m_nEnd - 1);
    if (bIndent)
        return nLast > nFirst || range.m_nEnd == m_text.GetLength() || m_text[range.m_nEnd - 1] == u'\n';
    for (int nLine = nFirst; nLine <= nLast; ++nLine) {
        const int nStart = LineToOffset(nLine);
        if (nStart < m_text.GetLength() && m_strIndentChars.Find(m_text[nStart]) >= 0)
            return TRUE;
    }
    return FALSE;
}

BOOL CZynEditCtrl::ApplyBlockAction(const CZynEditBlockAction& action, BOOL bInsert)
{
    for (size_t n = 0; n < action.m_texts.size(); ++n) {
        const int nLine = action.m_nFirstLine + int(n);
        const int nStart = LineToOffset(nLine);
        if (nStart == -1 || action.m_texts[n].IsEmpty())
            continue;
        const int nOffset = nStart + action.m_columns[n];
        if (bInsert)
            InsertRaw(nOffset, action.m_texts[n]);
        else
            DeleteRaw(nOffset, std::min(nOffset + action.m_texts[n].GetLength(), m_text.GetLength()));
    }
    return TRUE;
}

BOOL CZynEditCtrl::RunBlockAction(std::unique_ptr<CZynEditBlockAction> pAction, int nKind, int nType, BOOL bMoveCaret,
                                  BOOL bRedraw)
{
    if (std::all_of(pAction->m_texts.begin(), pAction->m_texts.end(), [](const CString& str) { return str.IsEmpty(); }))
        return FALSE;
    const BOOL bInsert = pAction->m_bInsert;
    const int nFirst = pAction->m_nFirstLine;
    const int nLast = nFirst + int(pAction->m_texts.size()) - 1;
    const int nStart = LineToOffset(nFirst);
    CString strType; // what tells the direction to whoever repeats it
    if (bInsert)
        strType = nKind == CZynEditUndoRecord::Indent ? u"\t" : u"*";
    BeginEdit(nType, strType, nStart);
    if (m_nEditDepth == 1 && !m_bReplaying) {
        m_lastEdit.m_nSelStart = nStart;
        m_lastEdit.m_nSelEnd = GetLineEnd(LineToOffset(nLast));
    }
    const CZynEditBlockAction* pRun = pAction.get();
    AddUndoBlockAction(pAction.release(), nKind); // may refuse the record, and with it the action
    if (m_undo.empty() || m_undo.back()->m_pBlockAction.get() != pRun) {
        FinishEdit();
        return FALSE;
    }
    ApplyBlockAction(*pRun, bInsert);
    const int nLength = m_text.GetLength();
    TextChanged(nStart, TRUE, bRedraw);
    if (bMoveCaret)
        SetSel(nStart, std::min(GetLineEnd(LineToOffset(nLast)) + 1, nLength), FALSE, bRedraw);
    FinishEdit();
    return TRUE;
}

// The first and the last line that the range touches; one that it only reaches isn't among them.
static std::pair<int, int> GetLines(const CZynEditCtrl& wndEdit, int nStart, int nEnd)
{
    if (nStart > nEnd)
        std::swap(nStart, nEnd);
    const int nFirst = wndEdit.OffsetToLine(nStart);
    return {nFirst, std::max(nFirst, wndEdit.OffsetToLine(nEnd > nStart ? nEnd - 1 : nEnd))};
}

BOOL CZynEditCtrl::IndentRange(int nStart, int nEnd, BOOL bIndent, BOOL bMoveCaret, BOOL bRedraw)
{
    const auto [nFirst, nLast] = GetLines(*this, nStart, nEnd);
    auto pAction = std::make_unique<CZynEditBlockAction>();
    pAction->m_nFirstLine = nFirst;
    pAction->m_bInsert = bIndent;
    for (int nLine = nFirst; nLine <= nLast; ++nLine) {
        const int nLineStart = LineToOffset(nLine);
        CString strText;
        if (bIndent) {
            if (GetLineEnd(nLineStart) - nLineStart < m_nMaxLineLength - m_nTabSize)
                strText = m_bKeepTabs ? CString(u'\t') : CString(u' ', m_nTabSize);
        } else {
            int nBlanks = 0;
            while (nBlanks < m_nTabSize && nLineStart + nBlanks < m_text.GetLength() &&
                   m_text[nLineStart + nBlanks] == u' ')
                ++nBlanks;
            if (nBlanks < m_nTabSize && nLineStart + nBlanks < m_text.GetLength() &&
                m_text[nLineStart + nBlanks] == u'\t')
                ++nBlanks;
            strText = GetRange(nLineStart, nLineStart + nBlanks);
        }
        pAction->m_texts.push_back(strText);
        pAction->m_columns.push_back(0);
    }
    SetLastActionCode(bIndent ? ZynEditIndent : ZynEditOutdent);
    if (RunBlockAction(std::move(pAction), CZynEditUndoRecord::Indent, CZynLastEdit::Indent, bMoveCaret, bRedraw))
        return TRUE;
    OnOperationFailed(ZynEditCantIndent);
    return FALSE;
}

BOOL CZynEditCtrl::IndentSelection(BOOL bIndent)
{
    if (m_bReadOnly || !CanIndentSelection(bIndent))
        return FALSE;
    const CZynEditRange range = GetSelRange();
    return IndentRange(range.m_nStart, range.m_nEnd, bIndent, TRUE, TRUE);
}

BOOL CZynEditCtrl::CommentRange(int nStart, int nEnd, BOOL bComment, BOOL bMoveCaret, BOOL bRedraw)
{
    const auto [nFirst, nLast] = GetLines(*this, nStart, nEnd);
    CString strMark = m_strComment;
    strMark.TrimRight();
    auto pAction = std::make_unique<CZynEditBlockAction>();
    pAction->m_nFirstLine = nFirst;
    pAction->m_bInsert = bComment;
    for (int nLine = nFirst; nLine <= nLast && !strMark.IsEmpty(); ++nLine) {
        const int nLineStart = LineToOffset(nLine);
        int nColumn = 0;
        CString strText;
        if (bComment) {
            strText = m_strComment;
        } else {
            const int nText = SkipBlanks(nLineStart);
            if (GetRange(nText, nText + strMark.GetLength()) == strMark) {
                nColumn = nText - nLineStart;
                const int nAfter = nText + strMark.GetLength();
                const bool bSpace =
                    m_strComment.Right(1) == u" " && nAfter < m_text.GetLength() && m_text[nAfter] == u' ';
                strText = GetRange(nText, nAfter + (bSpace ? 1 : 0));
            }
        }
        pAction->m_texts.push_back(strText);
        pAction->m_columns.push_back(nColumn);
    }
    SetLastActionCode(bComment ? ZynEditComment : ZynEditUncomment);
    if (RunBlockAction(std::move(pAction), CZynEditUndoRecord::Comment, CZynLastEdit::Comment, bMoveCaret, bRedraw))
        return TRUE;
    OnOperationFailed(ZynEditCantComment);
    return FALSE;
}

BOOL CZynEditCtrl::CommentSelection(BOOL bComment)
{
    if (m_bReadOnly || !HasCommentString()) {
        OnOperationFailed(ZynEditCantComment);
        return FALSE;
    }
    const CZynEditRange range = HasSelection() ? GetSelRange() : CZynEditRange{m_nCaret, m_nCaret};
    return CommentRange(range.m_nStart, range.m_nEnd, bComment, HasSelection(), TRUE);
}

BOOL CZynEditCtrl::ToggleCommentByChar(char16_t ch)
{
    if (m_strComment.IsEmpty() || ch != m_strComment[0] || !HasSelection())
        return FALSE;
    const CZynEditRange range = GetSelRange();
    const auto [nFirst, nLast] = GetLines(*this, range.m_nStart, range.m_nEnd);
    if (nFirst == nLast)
        return FALSE;
    bool bCommented = true;
    for (int nLine = nFirst; nLine <= nLast && bCommented; ++nLine) {
        const int nStart = LineToOffset(nLine);
        bCommented = nStart < m_text.GetLength() && m_text[nStart] == ch;
    }
    CommentSelection(!bCommented);
    return TRUE;
}
