// Find and replace.

#include <algorithm>

#include "core/ZynWindowGuard.h"
#include "editor/ZynEditCtrl.h"

BOOL CZynEditCtrl::FindText(int& offset, int& length, const CString& wanted, BOOL forward, BOOL matchCase,
                            BOOL wholeWord)
{
    const int textLength = m_text.GetLength();
    length = wanted.GetLength();
    if (length == 0 || length > textLength)
        return FALSE;
    const CZynEditRange sel = GetSelRange();
    const bool selected = sel.m_nStart != -1 && sel.m_nStart != sel.m_nEnd;
    const int start = forward ? (selected ? sel.m_nEnd : m_nCaret) : (selected ? sel.m_nStart : m_nCaret) - 1;
    const auto find = [&](int from, int to) {
        return FindString(m_text, wanted, from, to, matchCase, forward, wholeWord, m_strWordDelimiters);
    };
    offset = find(start, -1);
    if (offset == -1) // once more from the other end
        offset = forward ? find(0, std::min(start, textLength - 1)) : find(textLength - 1, std::max(start, 0));
    return offset != -1;
}

BOOL CZynEditCtrl::FindNext(const CString& find, BOOL forward, BOOL matchCase, BOOL wholeWord)
{
    int offset = -1, length = 0;
    if (!FindText(offset, length, find, forward, matchCase, wholeWord))
        return FALSE;
    if (FindCollapsedRange(offset) || FindCollapsedRange(offset + length - 1))
        ExpandRange(offset, offset + length - 1);
    SetSel(offset, offset + length, FALSE, TRUE);
    return TRUE;
}

BOOL CZynEditCtrl::Replace(const CString& find, const CString& replace, BOOL forward, BOOL matchCase, BOOL wholeWord)
{
    if (m_bReadOnly)
        return FALSE;
    const CZynEditRange sel = GetSelRange();
    const int length = find.GetLength();
    const auto isBoundary = [&](int offset) {
        return offset < 0 || offset >= m_text.GetLength() || IsWordDelimiter(m_text[offset]);
    };
    const bool found = !m_bColumnSelection && sel.m_nStart != -1 && length > 0 && sel.m_nEnd - sel.m_nStart == length &&
                       CompareStrings(GetRange(sel.m_nStart, sel.m_nEnd), find, length, matchCase) &&
                       (!wholeWord || (isBoundary(sel.m_nStart - 1) && isBoundary(sel.m_nEnd)));
    if (found) {
        BeginEdit(CZynLastEdit::Replace, find, sel.m_nStart);
        m_lastEdit.m_strText2 = replace;
        m_lastEdit.m_nSearchFlags = (forward ? CZynLastEdit::Forward : 0) | (wholeWord ? CZynLastEdit::WholeWord : 0) |
                                    (matchCase ? CZynLastEdit::MatchCase : 0);
        SetLastActionCode(ZynEditReplace);
        RemoveSelection(FALSE, TRUE, FALSE);
        if (DeleteText(sel.m_nStart, sel.m_nEnd, FALSE) && !replace.IsEmpty())
            InsertText(replace, sel.m_nStart, FALSE);
        if (!forward)
            SetCaret(sel.m_nStart, FALSE, FALSE, TRUE);
        const CZynWindowGuard window(this);
        FinishEdit();
        if (!window.IsAlive())
            return FALSE;
        Invalidate(FALSE);
    }
    return FindNext(find, forward, matchCase, wholeWord) || found;
}

int CZynEditCtrl::ReplaceAll(const CString& find, const CString& replace, BOOL forward, BOOL matchCase, BOOL wholeWord)
{
    const int length = find.GetLength();
    if (m_bReadOnly || length == 0)
        return 0;
    CWaitCursor wait;
    CString fresh = replace;
    PrepareText(fresh);
    const std::vector<int> softBreaks = BreakLongLines(fresh);
    const CZynEditRange sel = GetSelRange();
    // The hits first, so that nothing is found in what a replacement brought in.
    std::vector<int> hits;
    for (int n = 0; (n = FindString(m_text, find, n, -1, matchCase, TRUE, wholeWord, m_strWordDelimiters)) != -1;
         n += length)
        hits.push_back(n);
    if (hits.empty())
        return 0;

    BeginEdit(CZynLastEdit::ReplaceAll, find);
    m_lastEdit.m_strText2 = fresh;
    m_lastEdit.m_nSearchFlags = (forward ? CZynLastEdit::Forward : 0) | (wholeWord ? CZynLastEdit::WholeWord : 0) |
                                (matchCase ? CZynLastEdit::MatchCase : 0);
    SetLastActionCode(ZynEditReplace);
    int caret = m_nCaret;
    if (sel.m_nStart != -1)
        RemoveSelection(FALSE, TRUE, FALSE);
    BeginManyChanges();
    int replaced = 0, delta = 0, last = caret;
    for (int hit : hits) {
        const int offset = hit + delta;
        const int lineLength = GetLineEnd(offset) - GetLineStart(offset);
        if (lineLength - length + fresh.GetLength() > m_nMaxLineLength || !CanDeleteText(offset, offset + length) ||
            (!fresh.IsEmpty() && !CanInsertText(fresh, offset)))
            continue;
        AddUndoText(GetRange(offset, offset + length), CZynEditUndoRecord::Remove, offset);
        DeleteRaw(offset, offset + length);
        if (!fresh.IsEmpty()) {
            AddUndoInsertion(fresh, offset, softBreaks);
            InsertRaw(offset, fresh, softBreaks);
        }
        delta += fresh.GetLength() - length;
        last = offset + fresh.GetLength();
        ++replaced;
    }
    EndManyChanges();
    TextChanged(0, TRUE, TRUE);
    ExpandRange(last, last);
    SetCaret(last, TRUE, TRUE, TRUE);
    FinishEdit();
    return replaced;
}
