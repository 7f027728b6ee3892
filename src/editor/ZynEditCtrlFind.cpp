// Find and replace.

#include <algorithm>

#include "core/ZynWindowGuard.h"
#include "editor/ZynEditCtrl.h"

namespace
{

// What is searched: words aren't parted by the rows in which a long line is shown.
struct WholeLines {
    // Given file text, it is searched in a copy without soft breaks; given none, the rows
    // themselves are searched without copying. text refers to rows or to joined, so the object
    // must not outlive the rows, and a copy of it would refer to the first one's joined.
    WholeLines(const CZynEditText& rows, const CString& fileText) : text(fileText.IsEmpty() ? rows : joined)
    {
        joined.Insert(0, std::u16string_view(LPCTSTR(fileText), size_t(fileText.GetLength())));
    }
    CZynEditText joined;
    const CZynEditText& text;
};

}

// Searches from the selection or the caret to the end of the text, then once more from the other
// end. The search runs in file offsets; offset and length come back as offsets in m_text. They
// mean nothing when the result is FALSE.
BOOL CZynEditCtrl::FindText(int& offset, int& length, const CString& wanted, BOOL forward, BOOL matchCase,
                            BOOL wholeWord)
{
    const int textLength = m_text.GetLength();
    length = wanted.GetLength();
    if (length == 0 || length > textLength)
        return FALSE;
    const CZynEditRange sel = GetSelRange();
    const bool selected = sel.m_nStart != -1 && sel.m_nStart != sel.m_nEnd;
    // Going on behind the selection, or before it when searching backward, keeps the hit just
    // selected from being found again.
    const int from = selected ? (forward ? sel.m_nEnd : sel.m_nStart) : m_nCaret;
    // FindString also tries the place it starts at, so backward it must start one to the left. In
    // "abab" with the second "ab" selected that is 1, and the hit is at 0. With the caret at 0 it
    // is -1, which finds nothing and leads to the second search.
    const int start = ToFileOffset(from) - (forward ? 0 : 1);
    const WholeLines lines(m_text, m_softBreaks.empty() ? CString() : GetFileText(0, textLength));
    const auto find = [&](int first, int to) {
        return FindString(lines.text, wanted, first, to, matchCase, forward, wholeWord, m_strWordDelimiters);
    };
    offset = find(start, -1);
    if (offset == -1) { // once more from the other end
        const int last = lines.text.GetLength() - 1;
        // The second search stops where the first began. Start is limited to the text because the
        // caret may stand behind the last character, or backward give -1.
        offset = forward ? find(0, std::min(start, last)) : find(last, std::max(start, 0));
    }
    if (offset == -1)
        return FALSE;
    // The last character is mapped, not the place behind it, so that a soft break right after the
    // hit stays out. One inside the hit is counted, and length can then exceed that of wanted.
    const int end = FromFileOffset(offset + length - 1) + 1;
    offset = FromFileOffset(offset);
    length = end - offset;
    return TRUE;
}

BOOL CZynEditCtrl::FindNext(const CString& find, BOOL forward, BOOL matchCase, BOOL wholeWord)
{
    int offset = -1, length = 0;
    if (!FindText(offset, length, find, forward, matchCase, wholeWord))
        return FALSE;
    // A hit that begins or ends in a collapsed block is opened before it is selected, so that the
    // selection can be seen.
    if (FindCollapsedRange(offset) || FindCollapsedRange(offset + length - 1))
        ExpandRange(offset, offset + length - 1);
    SetSel(offset, offset + length, FALSE, TRUE);
    return TRUE;
}

// Replaces the selection if it is a hit itself, then selects the next hit. With another selection
// or none it only searches, so a first call usually just finds.
BOOL CZynEditCtrl::Replace(const CString& find, const CString& replace, BOOL forward, BOOL matchCase, BOOL wholeWord)
{
    if (m_bReadOnly)
        return FALSE;
    const CZynEditRange sel = GetSelRange();
    const int length = find.GetLength();
    const auto isBoundary = [&](int offset, int step) {
        // A soft break isn't the border of a word: if one is the neighbour, the character beyond
        // it decides. Places outside the text count as borders.
        offset += IsSoftBreak(offset) ? step : 0;
        return offset < 0 || offset >= m_text.GetLength() || IsWordDelimiter(m_text[offset]);
    };
    const CString selected =
        !m_bColumnSelection && sel.m_nStart != -1 ? GetFileText(sel.m_nStart, sel.m_nEnd) : CString();
    // The lengths must be compared first, as CompareStrings reads length characters from both
    // strings without checking.
    const bool found = length > 0 && selected.GetLength() == length &&
                       CompareStrings(selected, find, length, matchCase) &&
                       (!wholeWord || (isBoundary(sel.m_nStart - 1, -1) && isBoundary(sel.m_nEnd, 1)));
    if (found) {
        BeginEdit(CZynLastEdit::Replace, find, sel.m_nStart);
        m_lastEdit.m_strText2 = replace;
        m_lastEdit.m_nSearchFlags = (forward ? CZynLastEdit::Forward : 0) | (wholeWord ? CZynLastEdit::WholeWord : 0) |
                                    (matchCase ? CZynLastEdit::MatchCase : 0);
        SetLastActionCode(ZynEditReplace);
        RemoveSelection(FALSE, TRUE, FALSE);
        if (DeleteText(sel.m_nStart, sel.m_nEnd, FALSE) && !replace.IsEmpty())
            InsertText(replace, sel.m_nStart, FALSE);
        // With nothing selected FindText starts at the caret. In front of the replacement, a
        // backward search goes on to its left and doesn't look into it.
        if (!forward)
            SetCaret(sel.m_nStart, FALSE, FALSE, TRUE);
        // FinishEdit may end with this window destroyed, so no member may be touched before the
        // guard has been asked.
        const CZynWindowGuard window(this);
        FinishEdit();
        if (!window.IsAlive())
            return FALSE;
        Invalidate(FALSE);
    }
    // FindNext runs in either case; found only keeps the result TRUE when the last hit was
    // replaced and no other is left.
    return FindNext(find, forward, matchCase, wholeWord) || found;
}

// Collects the hits, then replaces them from first to last and returns how many were changed. The
// direction is only stored with the last edit; the search goes forward regardless.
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
    std::vector<CZynEditRange> hits;
    const WholeLines lines(m_text, m_softBreaks.empty() ? CString() : GetFileText(0, m_text.GetLength()));
    // Stepping by the whole length keeps hits apart: "aa" is found in "aaaa" at 0 and 2, not at 1.
    for (int n = 0; (n = FindString(lines.text, find, n, -1, matchCase, TRUE, wholeWord, m_strWordDelimiters)) != -1;
         n += length)
        hits.push_back({FromFileOffset(n), FromFileOffset(n + length - 1) + 1});
    // Nothing has been begun yet, so a search without hits leaves no edit behind.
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
    for (const CZynEditRange& hit : hits) {
        // The hits hold offsets of the old text; delta is what the replacements so far have added
        // or taken. With "ab" replaced by "xyz", a hit at 5 after one replacement is now at 6.
        const int offset = hit.m_nStart + delta, end = hit.m_nEnd + delta;
        // A hit that may not be changed is passed over: delta stays as it is, and the hit isn't
        // counted.
        if (!CanDeleteText(offset, end) || (!fresh.IsEmpty() && !CanInsertText(fresh, offset)))
            continue;
        // The old text must be taken for undo before DeleteRaw removes it.
        AddUndoText(GetRange(offset, end), CZynEditUndoRecord::Remove, offset);
        DeleteRaw(offset, end);
        // Copies, because GiveRoom may change text and breaks for this place, while the next hit
        // needs them as they were.
        CString insert = fresh;
        std::vector<int> breaks = softBreaks;
        GiveRoom(insert, offset, breaks);
        if (!insert.IsEmpty()) {
            AddUndoInsertion(insert, offset, breaks);
            InsertRaw(offset, insert, breaks);
        }
        // Reckoned with what was really inserted, which may differ from fresh after GiveRoom.
        delta += insert.GetLength() - (end - offset);
        last = offset + insert.GetLength();
        ++replaced;
    }
    EndManyChanges();
    TextChanged(0, TRUE, TRUE);
    // If all hits were passed over, last is still the old caret.
    ExpandRange(last, last);
    SetCaret(last);
    FinishEdit();
    return replaced;
}
