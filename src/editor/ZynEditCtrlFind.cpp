// Find and replace.

#include <algorithm>

#include "editor/ZynEditCtrl.h"

BOOL CZynEditCtrl::FindText(int& nOffset, int& nLength, const CString& strFind, BOOL bForward, BOOL bMatchCase,
                            BOOL bWholeWord)
{
    const int nTextLength = m_text.GetLength();
    nLength = strFind.GetLength();
    if (nLength == 0 || nLength > nTextLength)
        return FALSE;
    const CZynEditRange sel = GetSelRange();
    const bool bSelected = sel.m_nStart != -1 && sel.m_nStart != sel.m_nEnd;
    const int nStart = bForward ? (bSelected ? sel.m_nEnd : m_nCaret) : (bSelected ? sel.m_nStart : m_nCaret) - 1;
    const auto find = [&](int nFrom, int nTo) {
        return FindString(m_text, strFind, nFrom, nTo, bMatchCase, bForward, bWholeWord, m_strWordDelimiters);
    };
    nOffset = find(nStart, -1);
    if (nOffset == -1) // once more from the other end
        nOffset = bForward ? find(0, std::min(nStart, nTextLength - 1)) : find(nTextLength - 1, std::max(nStart, 0));
    return nOffset != -1;
}

BOOL CZynEditCtrl::FindNext(const CString& strFind, BOOL bForward, BOOL bMatchCase, BOOL bWholeWord)
{
    int nOffset = -1, nLength = 0;
    if (!FindText(nOffset, nLength, strFind, bForward, bMatchCase, bWholeWord))
        return FALSE;
    if (FindCollapsedRange(nOffset) || FindCollapsedRange(nOffset + nLength - 1))
        ExpandRange(nOffset, nOffset + nLength - 1);
    SetSel(nOffset, nOffset + nLength, FALSE, TRUE);
    return TRUE;
}

BOOL CZynEditCtrl::Replace(const CString& strFind, const CString& strReplace, BOOL bForward, BOOL bMatchCase,
                           BOOL bWholeWord)
{
    if (m_bReadOnly)
        return FALSE;
    const CZynEditRange sel = GetSelRange();
    const int nLength = strFind.GetLength();
    const auto isBoundary = [&](int nOffset) {
        return nOffset < 0 || nOffset >= m_text.GetLength() || IsWordDelimiter(m_text[nOffset]);
    };
    const bool bFound = !m_bColumnSelection && sel.m_nStart != -1 && nLength > 0 &&
                        sel.m_nEnd - sel.m_nStart == nLength &&
                        CompareStrings(GetRange(sel.m_nStart, sel.m_nEnd), strFind, nLength, bMatchCase) &&
                        (!bWholeWord || (isBoundary(sel.m_nStart - 1) && isBoundary(sel.m_nEnd)));
    if (bFound) {
        BeginEdit(CZynLastEdit::Replace, strFind, sel.m_nStart);
        m_lastEdit.m_strText2 = strReplace;
        m_lastEdit.m_nSearchFlags = (bForward ? CZynLastEdit::Forward : 0) |
                                    (bWholeWord ? CZynLastEdit::WholeWord : 0) |
                                    (bMatchCase ? CZynLastEdit::MatchCase : 0);
        SetLastActionCode(ZynEditReplace);
        RemoveSelection(FALSE, TRUE, FALSE);
        if (DeleteText(sel.m_nStart, sel.m_nEnd, FALSE) && !strReplace.IsEmpty())
            InsertText(strReplace, sel.m_nStart, FALSE);
        if (!bForward)
            SetCaret(sel.m_nStart, FALSE, FALSE, TRUE);
        FinishEdit();
        if (!m_hWnd)
            return FALSE;
        Invalidate(FALSE);
    }
    return FindNext(strFind, bForward, bMatchCase, bWholeWord) || bFound;
}

int CZynEditCtrl::ReplaceAll(const CString& strFind, const CString& strReplace, BOOL bForward, BOOL bMatchCase,
                             BOOL bWholeWord)
{
    const int nLength = strFind.GetLength();
    if (m_bReadOnly || nLength == 0)
        return 0;
    CWaitCursor wait;
    CString strNew = strReplace;
    PrepareText(strNew);
    const CZynEditRange sel = GetSelRange();
    // The hits first, so that nothing is found in what a replacement brought in.
    std::vector<int> hits;
    for (int n = 0; (n = FindString(m_text, strFind, n, -1, bMatchCase, TRUE, bWholeWord, m_strWordDelimiters)) != -1;
         n += nLength)
        hits.push_back(n);
    if (hits.empty())
        return 0;

    BeginEdit(CZynLastEdit::ReplaceAll, strFind);
    m_lastEdit.m_strText2 = strNew;
    m_lastEdit.m_nSearchFlags = (bForward ? CZynLastEdit::Forward : 0) | (bWholeWord ? CZynLastEdit::WholeWord : 0) |
                                (bMatchCase ? CZynLastEdit::MatchCase : 0);
    SetLastActionCode(ZynEditReplace);
    int nCaret = m_nCaret;
    if (sel.m_nStart != -1)
        RemoveSelection(FALSE, TRUE, FALSE);
    BeginManyChanges();
    int nReplaced = 0, nDelta = 0, nLast = nCaret;
    for (int nHit : hits) {
        const int nOffset = nHit + nDelta;
        const int nLineLength = GetLineEnd(nOffset) - GetLineStart(nOffset);
        if (nLineLength - nLength + strNew.GetLength() > m_nMaxLineLength ||
            !CanDeleteText(nOffset, nOffset + nLength) || (!strNew.IsEmpty() && !CanInsertText(strNew, nOffset)))
            continue;
        AddUndoText(GetRange(nOffset, nOffset + nLength), CZynEditUndoRecord::Remove, nOffset);
        DeleteRaw(nOffset, nOffset + nLength);
        if (!strNew.IsEmpty()) {
            AddUndoText(strNew, CZynEditUndoRecord::Insert, nOffset);
            InsertRaw(nOffset, strNew);
        }
        nDelta += strNew.GetLength() - nLength;
        nLast = nOffset + strNew.GetLength();
        ++nReplaced;
    }
    EndManyChanges();
    TextChanged(0, TRUE, TRUE);
    ExpandRange(nLast, nLast);
    SetCaret(nLast, TRUE, TRUE, TRUE);
    FinishEdit();
    return nReplaced;
}
