// Changes of the text. Each operation describes itself between BeginEdit and FinishEdit; the outermost of them makes
// one step for Undo and one notification.

#include <algorithm>

#include "core/ZynWindowGuard.h"
#include "editor/ZynEditCtrl.h"
#include "editor/ZynOutlineParser.h"

// --- The text itself, with all that counts its characters and lines

static void Shift(int& offset, int start, int delta)
{
    // An insertion moves only offsets behind start; one exactly at start stays in front of the new
    // text, so callers move the caret themselves. With 5 characters deleted at 10, offset 16
    // becomes 11, while 12 and 15 both fall to 10.
    if (delta > 0 ? offset > start : offset > start - delta)
        offset += delta;
    else if (delta < 0 && offset > start)
        offset = start;
}

// After an insertion, before a deletion.
void CZynEditCtrl::NoteEdit(int offset, int inserted, int deleted)
{
    // One of the two counts is zero, and in either case the characters concerned stand in m_text
    // now, from offset to offset + count. That is why the call comes after InsertRaw has inserted
    // but before DeleteRaw deletes.
    const int count = inserted + deleted;
    // A few letters are no reason to look for blocks.
    for (int n = offset; n < offset + count && !m_bBlocksEdited && m_bAutoOutlining; ++n)
        m_bBlocksEdited = count > 100 || IsOutlineChar(m_text[n]);
    const auto isOutlineChar = [this](int n) { return n >= 0 && n < m_text.GetLength() && IsOutlineChar(m_text[n]); };
    // The neighbours on both sides are looked at, since an insertion has just separated them and a
    // deletion is about to bring them together.
    if (m_bAutoOutlining && isOutlineChar(offset - 1) && isOutlineChar(offset + count))
        m_bBlocksEdited = TRUE; // a comment's sign may have been parted, or joined
    m_bBlocksEdited |= inserted > 0 && IsBehindHeader(offset);
    // The plain range is cut a delimiter's length before the edit, because what changes here may
    // complete or break a delimiter that begins a little earlier. An edit in front of the range
    // gives it up altogether.
    m_rangePlain.m_nEnd =
        offset < m_rangePlain.m_nStart ? 0 : std::min(m_rangePlain.m_nEnd, offset - m_nMaxDelimiterLength);
    // The first edit starts an empty range, and later ones only widen or move it. Inserting 3
    // characters at 10 gives 10 to 13; deleting 2 at 11 afterwards leaves 10 to 11.
    if (!m_bEdited)
        m_rangeEdited = {offset, offset};
    Shift(m_rangeEdited.m_nEnd, offset, inserted - deleted);
    m_rangeEdited.m_nStart = std::min(m_rangeEdited.m_nStart, offset);
    // Shift doesn't move an end that lies exactly at offset, so the inserted length is brought in
    // here.
    m_rangeEdited.m_nEnd = std::max(m_rangeEdited.m_nEnd, offset + inserted);
    m_bEdited = TRUE;
    m_printRows.clear();
    if (m_pOutlineParser)
        m_pOutlineParser->OnTextChanged();
    if (m_bOutlineBehind) // it begins anew when the keys rest
        SetTimer(OutlineTimer, 500, nullptr);
}

// The bare change of the text and of each offset kept into it. It asks no permission, writes no
// undo record and draws nothing: callers do CanInsertText and AddUndo... before it and TextChanged
// after it. The softBreaks count from the start of the inserted text, not of the whole.
void CZynEditCtrl::InsertRaw(int offset, const CString& text, const std::vector<int>& softBreaks)
{
    const int count = text.GetLength();
    if (count == 0)
        return;
    // Must run while the text is still the old one, since it works out the line and whether offset
    // is at its start from the positions before the insertion.
    OnInsertTextUpdate(offset, text, TRUE);
    const int lineFeeds = CountChar(text, u'\n');
    // With more than one line feed there are whole lines in between, which the two UpdateLineWidth
    // calls at the end don't measure. With a single one it matters only when the line being split
    // is as wide as the longest.
    if (lineFeeds > 1 || (lineFeeds == 1 && OffsetToColumn(GetLineEnd(offset), FALSE) >= m_nLongestLine))
        m_bLongestLineDirty = TRUE; // it is broken
    m_bTextIsNews = TRUE;
    m_text.Insert(offset, std::u16string_view(LPCTSTR(text), size_t(count)));
    Shift(m_nCaret, offset, count);
    if (m_nSelStart != -1) {
        Shift(m_nSelStart, offset, count);
        Shift(m_nSelEnd, offset, count);
    }
    Shift(m_nFirstVisibleOffset, offset, count);
    for (CZynEditErrorWord& word : m_errorWords)
        Shift(word.m_nOffset, offset, count);
    for (CZynEditHyperlink& link : m_visibleLinks)
        Shift(link.m_nOffset, offset, count);
    // Unlike Shift, a break exactly at offset moves too, because its line feed is pushed along by
    // the new text. The list has to stay sorted for the binary searches: with breaks 5 and 20,
    // inserting 3 characters at 10 that bring a break at 1 gives 5, 11 and 23.
    const auto it = std::lower_bound(m_softBreaks.begin(), m_softBreaks.end(), offset);
    std::for_each(it, m_softBreaks.end(), [&](int& wrap) { wrap += count; });
    const auto added = m_softBreaks.insert(it, softBreaks.begin(), softBreaks.end());
    std::for_each(added, added + ptrdiff_t(softBreaks.size()), [&](int& wrap) { wrap += offset; });
    if (!m_collapsed.empty())
        OnCollapsedRangesChanged();
    NoteEdit(offset, count, 0);
    OnInsertTextRange(offset, offset + count);
    UpdateLineWidth(offset);
    UpdateLineWidth(offset + count);
}

// The counterpart of InsertRaw, with the same duties left to the caller. An empty or reversed
// range does nothing.
void CZynEditCtrl::DeleteRaw(int start, int end)
{
    const int count = end - start;
    if (count <= 0)
        return;
    // These three calls need the characters and line numbers that are about to vanish, so they
    // come before the deletion.
    NoteEdit(start, 0, count);
    OnDeleteTextUpdate(start, end);
    OnDeleteTextRange(start, end);
    BOOL longest = FALSE;
    // Goes through each line that the range touches, until one is found that is as wide as the
    // longest. It has to be known now, since the lines can't be measured once they are gone. If
    // the width is in doubt already, the search is spared.
    for (int n = start; !longest && !m_bLongestLineDirty && n <= end; n = GetLineEnd(n) + 1)
        longest = OffsetToColumn(GetLineEnd(n), FALSE) >= m_nLongestLine;
    const int lineFeeds = m_text.GetLineFeedCount();
    m_bTextIsNews = TRUE;
    m_text.Delete(start, count);
    Shift(m_nCaret, start, -count);
    if (m_nSelStart != -1) {
        Shift(m_nSelStart, start, -count);
        Shift(m_nSelEnd, start, -count);
    }
    Shift(m_nFirstVisibleOffset, start, -count);
    for (CZynEditErrorWord& word : m_errorWords)
        Shift(word.m_nOffset, start, -count);
    for (CZynEditHyperlink& link : m_visibleLinks)
        Shift(link.m_nOffset, start, -count);
    // Breaks inside the range go with their line feeds, and those at or beyond its end move back.
    // With breaks 5, 12 and 20, deleting from 10 to 15 leaves 5 and 15.
    std::erase_if(m_softBreaks, [&](int wrap) { return wrap >= start && wrap < end; });
    for (int& wrap : m_softBreaks)
        wrap -= wrap >= end ? count : 0;
    if (!m_collapsed.empty())
        OnCollapsedRangesChanged();
    // The first visible row may have been joined to the one above, and then its offset would lie
    // in the middle of a row.
    m_nFirstVisibleOffset = GetLineStart(m_nFirstVisibleOffset, TRUE);
    // The longest line got shorter. That isn't worth a look at a large text for each key.
    if (longest && (m_text.GetLineFeedCount() != lineFeeds || m_text.GetLength() < 100000))
        m_bLongestLineDirty = TRUE;
    else
        UpdateLineWidth(start);
}

// Before a line break moves, markers and line statuses go with the line they belong to.
void CZynEditCtrl::OnInsertTextUpdate(int offset, const CString& text, BOOL)
{
    const int lineFeeds = CountChar(text, u'\n');
    const int line = m_text.LineFromOffset(offset);
    const bool atStart = offset == m_text.GetLineStart(line);
    if (lineFeeds > 0) {
        const int first = atStart ? line : line + 1;
        OnLinesShifted(first, lineFeeds);
        m_lineStatuses.ShiftLines(first, lineFeeds);
    }
    if (m_bChangeTracking && !m_bSettingText) {
        const bool wholeLines = atStart && text.Right(1) == u"\n";
        m_lineStatuses.MarkChanged(line, lineFeeds + (wholeLines ? 0 : 1));
    }
}

void CZynEditCtrl::OnDeleteTextUpdate(int start, int end, LPCTSTR)
{
    const int line = m_text.LineFromOffset(start);
    const int lineFeeds = m_text.LineFromOffset(end) - line;
    if (lineFeeds > 0) {
        const int first = start == m_text.GetLineStart(line) ? line : line + 1;
        OnLinesRemoved(first, first + lineFeeds - 1);
        OnLinesShifted(first + lineFeeds, -lineFeeds);
        m_lineStatuses.ShiftLines(first, -lineFeeds);
    }
    if (m_bChangeTracking)
        m_lineStatuses.MarkChanged(line, 1);
}

// Brings layout and window up to date after raw changes. With lines set, everything from the row
// of offset down is drawn again, otherwise that row alone. Without redraw the layout is still
// computed, so that positions are right for the caret that is set next.
void CZynEditCtrl::TextChanged(int offset, BOOL lines, BOOL redraw)
{
    // During an undo the single changes are passed over here, layout included.
    if (!m_hWnd || m_bUndoing)
        return;
    // A different number of lines may need a wider or narrower margin, which moves all of the text
    // sideways.
    if (lines && RecalcMarginWidth())
        Invalidate(FALSE);
    // Has to come before OffsetToPoint, which would otherwise answer from the layout of the old
    // text.
    RecalcLayout();
    if (!redraw)
        return;
    CRect rect;
    GetClientRect(&rect);
    const int top = OffsetToPoint(offset).y;
    // A block without an end reaches to the last line that isn't empty: it may have left that, or come there.
    rect.top = std::max(rect.top, LONG(top - (m_bOutlineMargin ? m_nLineHeight : 0)));
    if (!lines)
        rect.bottom = std::min(rect.bottom, LONG(top + m_nLineHeight));
    InvalidateRect(&rect, FALSE);
}

// --- Rows of long lines

std::vector<int> CZynEditCtrl::BreakLongLines(CString& text) const
{
    std::vector<int> breaks;
    std::u16string rows;
    // A text that is no longer than one row may be can't contain a row that is too long, so the
    // usual short insertion is spared the work. Otherwise text is replaced by its broken form, and
    // the result tells where in it the added line feeds are.
    if (text.GetLength() > m_nMaxLineLength) {
        NormalizeText(std::u16string_view(LPCTSTR(text), size_t(text.GetLength())), rows, &breaks);
        text = CString(rows);
    }
    return breaks;
}

BOOL CZynEditCtrl::IsSoftBreak(int offset) const
{
    // Tells a line feed that only divides a long line into rows from one that belongs to the text.
    // For -1 the answer is FALSE, which lets callers ask about the character before a row without
    // checking for the start of the text.
    return std::binary_search(m_softBreaks.begin(), m_softBreaks.end(), offset);
}

CString CZynEditCtrl::GetFileText(int start, int end) const
{
    std::u16string text;
    // Copies the pieces between the soft breaks and steps over the line feed at each. For
    // "abc\ndef" with a soft break at 3, the range 0 to 7 gives "abcdef".
    for (auto it = std::lower_bound(m_softBreaks.begin(), m_softBreaks.end(), start);
         it != m_softBreaks.end() && *it < end; ++it) {
        text.append(m_text.View(start, *it - start));
        start = *it + 1;
    }
    return CString(text.append(m_text.View(start, end - start)));
}

int CZynEditCtrl::ToFileOffset(int offset) const
{
    // Takes off one for each soft break before offset. With a break at 3, offset 5 becomes 4,
    // while 3 and 4 both become 3, as the line feed between them isn't in the file.
    return offset - int(std::ranges::lower_bound(m_softBreaks, offset) - m_softBreaks.begin());
}

int CZynEditCtrl::FromFileOffset(int offset) const
{
    const int* first = m_softBreaks.data();
    // A break's offset less its index is its place in the file, and these places ascend, so the
    // search can halve them. The index comes from the element's address, which needs the vector's
    // elements themselves and not copies. With breaks at 3 and 7, the places are 3 and 6: file
    // offset 3 becomes 4, the start of the next row, and 6 becomes 8.
    const auto isBefore = [&](const int& wrap) { return wrap - (&wrap - first) <= offset; };
    return offset + int(std::ranges::partition_point(m_softBreaks, isBefore) - m_softBreaks.begin());
}

void CZynEditCtrl::GiveRoom(CString& insert, int offset, std::vector<int>& softBreaks) const
{
    // Adds soft breaks around the insertion where its first or last row would grow too long
    // together with what already stands in the row. Nothing is added on a side where the row is
    // empty, which would only make an empty row.
    const int before = offset - GetLineStart(offset);
    const int after = GetLineEnd(offset) - offset;
    const int first = insert.Find(u'\n');
    const int last = insert.GetLength() - insert.ReverseFind(u'\n') - 1;
    // With a limit of 100, 90 characters before and 20 inserted without a line feed, the text gets
    // one in front. The breaks already noted then lie one further on, and the new one goes to the
    // front at 0, which InsertText recognises.
    if (before > 0 && before + (first == -1 ? insert.GetLength() : first) > m_nMaxLineLength) {
        insert = u"\n" + insert;
        for (int& wrap : softBreaks)
            ++wrap;
        softBreaks.insert(softBreaks.begin(), 0);
    }
    // Without a line feed in the text, what stands before it shares the row as well. With a limit
    // of 100, 30 before, 40 inserted and 50 after make 120, so a line feed goes behind the text at
    // 40. Its place is noted before it is appended, when the length is still its offset.
    if (after > 0 && last + after + (first == -1 ? before : 0) > m_nMaxLineLength) {
        softBreaks.push_back(insert.GetLength());
        insert += u'\n';
    }
}

// The end of the row goes to one of its own, and only where the character comes last the character does.
void CZynEditCtrl::BreakFullRow(int& offset)
{
    // Breaking at three quarters leaves room in the row, so that not every further key breaks it
    // again. With a limit of 1000, typing at 200 breaks the row at 750, and typing at 900 breaks
    // it right there.
    int at = std::max(offset, GetLineStart(offset) + m_nMaxLineLength * 3 / 4);
    // Not between the two halves of a surrogate pair.
    if (at > offset && (m_text[at] & 0xFC00) == 0xDC00)
        --at;
    const CString lineFeed(u'\n');
    AddUndoInsertion(lineFeed, at, {0});
    InsertRaw(at, lineFeed, {0});
    // If the row was broken right at offset, the character belongs behind the line feed, at the
    // start of the new row.
    offset += at == offset;
}

// --- Text that comes in

BOOL CZynEditCtrl::PrepareText(CString& text) const
{
    std::u16string normal;
    NormalizeText(std::u16string_view(LPCTSTR(text), size_t(text.GetLength())), normal, nullptr);
    text = CString(normal);
    return TRUE;
}

BOOL CZynEditCtrl::InsertText(const CString& text, int offset, BOOL redraw, BOOL clearUndo, BOOL group, BOOL forceWrap,
                              BOOL noNewLine)
{
    // An offset of -1 stands for the caret; others are brought into the text. The result is FALSE
    // only if the insertion is refused: a text that is empty after normalizing counts as done.
    offset = offset == -1 ? m_nCaret : std::clamp(offset, 0, m_text.GetLength());
    CString insert = text;
    PrepareText(insert);
    // Normalized first, then broken into rows, then fitted to the row it goes to: each step relies
    // on the lengths the one before has left. The permission is asked for the final text, line
    // feeds included.
    std::vector<int> softBreaks = BreakLongLines(insert);
    GiveRoom(insert, offset, softBreaks);
    if (!noNewLine && !softBreaks.empty() && softBreaks.front() == 0)
        OnOperationFailed(ZynEditMovedToNewLine);
    if (insert.IsEmpty())
        return TRUE;
    if (!CanInsertText(insert, offset))
        return FALSE;

    BeginEdit(CZynLastEdit::SetText, insert, offset);
    const BOOL lines = insert.Find(u'\n') != -1;
    if (!clearUndo)
        AddUndoInsertion(insert, offset, softBreaks, forceWrap);
    // Asked before and again after the insertion: the new text may part a delimiter that was there
    // or complete one that wasn't, and both change the look of the rows below.
    const BOOL near = lines || IsNearBlockDelimiter(offset);
    InsertRaw(offset, insert, softBreaks);
    if (clearUndo) {
        EmptyUndoList();
        SetModified(TRUE);
    }
    TextChanged(offset, near || IsNearBlockDelimiter(offset, offset + insert.GetLength()), redraw);
    SetCaret(offset + insert.GetLength(), TRUE, redraw, FALSE);
    FinishEdit();
    return TRUE;
}

BOOL CZynEditCtrl::InsertColumnText(const CString& text, int offset, BOOL redraw, BOOL clearUndo, BOOL group,
                                    BOOL forceWrap, BOOL noNewLine)
{
    offset = offset == -1 ? m_nCaret : std::clamp(offset, 0, m_text.GetLength());
    // In a row of fewer than two characters there is no column worth keeping, so the text goes in
    // as usual.
    if (GetLineEnd(offset) - GetLineStart(offset) < 2)
        return InsertText(text, offset, redraw, clearUndo, group, forceWrap, noNewLine);
    CString parts = text;
    PrepareText(parts);
    if (parts.IsEmpty())
        return TRUE;
    BeginEdit(CZynLastEdit::Paste);
    const int column = OffsetToColumn(offset, FALSE);
    int line = OffsetToLine(offset);
    int caret = offset;
    // The comparison includes the length itself, so n line feeds give n + 1 parts, the last of
    // which may be empty.
    for (int start = 0; start <= parts.GetLength(); ++line) {
        int end = parts.Find(u'\n', start);
        if (end == -1)
            end = parts.GetLength();
        CString part = parts.Mid(start, end - start);
        start = end + 1;
        // Looked up anew for each part, since the insertions above have moved the lines below.
        int at = LineToOffset(line);
        if (at == -1) { // below the last line there are new ones
            at = m_text.GetLength();
            part = u"\n" + part;
        } else {
            at = ColumnToOffset(column, at);
        }
        // A part that is empty or refused is left out, and the others still go to their own lines.
        if (part.IsEmpty() || !CanInsertText(part, at))
            continue;
        AddUndoText(part, CZynEditUndoRecord::Insert, at);
        InsertRaw(at, part);
        caret = at + part.GetLength();
    }
    if (clearUndo)
        EmptyUndoList();
    TextChanged(offset, TRUE, redraw);
    SetCaret(caret, TRUE, redraw, FALSE);
    FinishEdit();
    return TRUE;
}

// --- Typing

BOOL CZynEditCtrl::InsertChar(char16_t ch, BOOL redraw, int offset, BOOL updateCaret)
{
    // Unlike InsertText, -1 isn't the caret here but is refused.
    if (offset < 0 || offset > m_text.GetLength() || !CanInsertText(CString(ch), offset))
        return FALSE;
    if (ch == u'\n') {
        if (!m_bOverwrite)
            return InsertNewLine(redraw, FALSE, offset, updateCaret);
        // When overwriting, Enter breaks no line: the caret only goes to the start of the next
        // one.
        if (updateCaret && Down(redraw))
            MoveCaret(GetCurrLineStart(), redraw);
        return TRUE;
    }
    const BOOL isSecondHalf = (ch & 0xFC00) == 0xDC00; // of a character, which takes the place of one
    // At the end of a line or of the text, overwriting inserts, so that the line feed isn't eaten.
    const BOOL replace = m_bOverwrite && !isSecondHalf && offset < m_text.GetLength() && m_text[offset] != u'\n';
    if (replace && !CanDeleteText(offset, offset + 1))
        return FALSE;
    BeginEdit(CZynLastEdit::Typing, CString(ch), offset);
    // The character to be replaced may be a pair. Its second half goes first, with a record of its
    // own, while the first half still holds the place at offset that the new character takes.
    if (replace && (m_text[offset] & 0xFC00) == 0xD800 && offset + 1 < m_text.GetLength()) {
        AddUndoText(GetRange(offset + 1, offset + 2), CZynEditUndoRecord::Remove, offset + 1);
        DeleteRaw(offset + 1, offset + 2);
    }
    if (isSecondHalf && m_bOverwrite && m_nUndoPos > 0)
        m_undo[size_t(m_nUndoPos - 1)]->m_bGroup = TRUE; // taken back as one
    // Replacing doesn't lengthen the row, so only a true insertion needs room. BreakFullRow may
    // move offset, which is why first is kept before it.
    const BOOL isFull = !replace && GetLineEnd(offset) - GetLineStart(offset) >= m_nMaxLineLength - 1;
    const int first = offset; // of what looks different now, which is a row above where that one breaks
    if (isFull)
        BreakFullRow(offset);
    const BOOL near = IsNearBlockDelimiter(offset);
    // The record is made while the character to be replaced is still in the text.
    AddUndoCharacter(ch, CZynEditUndoRecord::Insert, offset, !replace);
    if (replace)
        DeleteRaw(offset, offset + 1);
    InsertRaw(offset, CString(ch));
    TextChanged(first, isFull || near || IsNearBlockDelimiter(offset), redraw);
    if (updateCaret)
        MoveCaret(offset + 1, redraw);
    FinishEdit();
    return TRUE;
}

BOOL CZynEditCtrl::TypeChar(char16_t ch, BOOL redraw)
{
    if (!InsertChar(ch, redraw, m_nCaret, TRUE))
        return FALSE;
    CString replacement;
    // The flag keeps a character that is typed from within the replacing from being replaced in
    // its turn.
    if (m_bAutoReplacing || !OnAutoReplaceText(m_nCaret, ch, replacement))
        return TRUE;
    m_bAutoReplacing = TRUE;
    UpdateWindow(); // what was typed is seen for a moment
    ::Sleep(100);
    // The caret is behind the typed character. Deleting puts it back to where that one stood, and
    // there the replacement goes, by way of the -1.
    DeleteCharRange(GetPrevOffset(m_nCaret), m_nCaret, redraw);
    if (!replacement.IsEmpty())
        InsertText(replacement, -1, redraw);
    m_bAutoReplacing = FALSE;
    return TRUE;
}

CString CZynEditCtrl::GetNewLineText(int offset) const
{
    CString text(u'\n');
    if (m_bAutoIndent) {
        int start = GetLineStart(offset);
        // A row that only continues a long line has no indent of its own, so the search goes back
        // to the row where the line begins.
        while (IsSoftBreak(start - 1))
            start = GetLineStart(start - 1);
        // Not beyond offset: with 8 blanks in front and the caret after 3, the new line gets 3, as
        // the other 5 move down with the rest of the line.
        text += GetRange(start, std::min(SkipBlanks(start), offset));
    }
    return text;
}

// Only the change itself; InsertNewLine puts the edit around it, renews the layout and then moves
// the caret to the place noted here.
BOOL CZynEditCtrl::InsertNewLineText(BOOL, int offset, BOOL updateCaret)
{
    const CString text = GetNewLineText(offset);
    if (!CanInsertText(text, offset))
        return FALSE;
    AddUndoText(text, CZynEditUndoRecord::Insert, offset);
    InsertRaw(offset, text);
    if (updateCaret)
        m_nCaret = offset + text.GetLength(); // seen when the layout is right again
    return TRUE;
}

BOOL CZynEditCtrl::InsertNewLine(BOOL redraw, BOOL force, int offset, BOOL updateCaret)
{
    offset = offset == -1 ? m_nCaret : std::clamp(offset, 0, m_text.GetLength());
    BeginEdit(CZynLastEdit::NewLine, CString(u'\n'), offset);
    const BOOL inserted = InsertNewLineText(force, offset, updateCaret);
    if (inserted) {
        TextChanged(offset, TRUE, redraw);
        if (updateCaret)
            MoveCaret(m_nCaret, redraw);
    }
    // Also when the insertion was refused, since each BeginEdit needs its FinishEdit.
    FinishEdit();
    return inserted;
}

CString CZynEditCtrl::GetIndentString(int column) const
{
    // The next multiple of the indent size, and a full step if column is at one already. With
    // indent 4 and tabs of 8, column 4 leads to 8 and takes one tab, while column 0 leads to 4,
    // where no tab fits, and takes 4 blanks.
    const int target = column + m_nIndentSize - column % m_nIndentSize;
    CString text;
    // With tabs: as far as they fit.
    while (m_bKeepTabs && column + m_nTabSize - column % m_nTabSize <= target) {
        text += u'\t';
        column += m_nTabSize - column % m_nTabSize;
    }
    return text + CString(u' ', target - column);
}

BOOL CZynEditCtrl::InsertTab(BOOL redraw, int offset, BOOL updateCaret)
{
    if (offset < 0 || offset > m_text.GetLength())
        return FALSE;
    const int column = OffsetToColumn(offset);
    const CString text = GetIndentString(column);
    if (GetLineEnd(offset) - GetLineStart(offset) + text.GetLength() > m_nMaxLineLength - 1) {
        OnOperationFailed(ZynEditTabTooLong);
        return FALSE;
    }
    // When overwriting, the key changes no text and only moves the caret to the next stop.
    if (m_bOverwrite) {
        if (updateCaret)
            MoveCaret(ColumnToOffset(column + m_nIndentSize - column % m_nIndentSize, offset), redraw);
        return TRUE;
    }
    if (!CanInsertText(text, offset))
        return FALSE;
    BeginEdit(CZynLastEdit::Tab, text, offset);
    const BOOL near = IsNearBlockDelimiter(offset);
    AddUndoText(text, CZynEditUndoRecord::Insert, offset);
    InsertRaw(offset, text);
    TextChanged(offset, near, redraw);
    if (updateCaret)
        MoveCaret(offset + text.GetLength(), redraw);
    FinishEdit();
    return TRUE;
}

BOOL CZynEditCtrl::InsertTabAtCaret(BOOL redraw)
{
    return InsertTab(redraw, m_nCaret, TRUE);
}

// --- Deleting

// Between two rows of one line there is no character: the one beyond is meant. The rows join where they fit.
void CZynEditCtrl::LookBeyondSoftBreak(int& start, int& end) const
{
    if (end - start != 1 || !IsSoftBreak(start))
        return;
    const int wrap = start;
    // The line feed is counted in: rows of 60 and 30 give 91, which joins them with a limit of
    // 100.
    const BOOL joins = GetLineEnd(wrap + 1) - GetLineStart(wrap) <= m_nMaxLineLength;
    // A caret at or before the break means deleting forward, otherwise backward. If the rows join,
    // the range takes in the line feed and the character beyond; if not, it leaves out the line
    // feed and that character goes alone.
    if (m_nCaret <= wrap) {
        end = GetNextOffset(wrap + 1);
        start += joins ? 0 : 1;
    } else if (wrap > 0) {
        start = GetPrevOffset(wrap);
        end -= joins ? 0 : 1;
    }
}

BOOL CZynEditCtrl::DeleteCharRange(int start, int end, BOOL redraw)
{
    LookBeyondSoftBreak(start, end);
    // A true line feed isn't deleted if the joined line would leave no room; the user is told
    // instead. This is asked only for a single character, not for a longer range.
    if (end - start == 1 && m_text[start] == u'\n' &&
        start - GetLineStart(start) + GetLineEnd(end) - end > m_nMaxLineLength - 2) {
        OnOperationFailed(ZynEditJoinTooLong);
        return FALSE;
    }
    if (const CZynEditRange* collapsed = FindCollapsedRange(start)) {
        // What isn't seen isn't deleted by one key: the block opens first.
        const CZynEditRange range = *collapsed;
        ExpandRange(range.m_nStart, range.m_nEnd);
        if (m_nCaret >= end) // Backspace
            start = GetPrevOffset(end);
        else
            end = GetNextOffset(start);
    }
    return DeleteText(start, end, redraw);
}

BOOL CZynEditCtrl::DeleteChar(BOOL redraw, BOOL group)
{
    if (HasSelection())
        return DeleteSelectedText(redraw, FALSE, group);
    if (m_nCaret >= m_text.GetLength()) {
        OnOperationFailed(ZynEditDeleteAtEnd);
        return FALSE;
    }
    return DeleteCharRange(m_nCaret, GetNextOffset(m_nCaret), redraw);
}

BOOL CZynEditCtrl::DeleteText(int start, int end, BOOL redraw)
{
    if (start > end)
        std::swap(start, end);
    start = std::clamp(start, 0, m_text.GetLength());
    end = std::clamp(end, 0, m_text.GetLength());
    // FALSE also for an empty range, so callers can tell whether any text went.
    if (start == end || !CanDeleteText(start, end))
        return FALSE;
    const CString text = GetRange(start, end);
    BeginEdit(CZynLastEdit::Delete, text, start);
    // Only the outermost edit notes its range, and not while edits are repeated, which would
    // overwrite what is being repeated.
    if (m_nEditDepth == 1 && !m_bReplaying) {
        m_lastEdit.m_nSelStart = start;
        m_lastEdit.m_nSelEnd = end;
    }
    const BOOL near = text.Find(u'\n') != -1 || IsNearBlockDelimiter(start, end);
    const int lineFeeds = m_text.GetLineFeedCount();
    AddUndoText(text, CZynEditUndoRecord::Remove, start);
    DeleteRaw(start, end);
    const BOOL lines = m_text.GetLineFeedCount() != lineFeeds;
    TextChanged(start, lines || near || IsNearBlockDelimiter(start), redraw);
    SetCaret(start, TRUE, redraw, FALSE);
    FinishEdit();
    return TRUE;
}

BOOL CZynEditCtrl::DeleteSelectedText(BOOL redraw, BOOL copy, BOOL group)
{
    if (!HasSelection() && !m_bColumnSelection) {
        OnOperationFailed(ZynEditNoSelection);
        return FALSE;
    }
    if (copy) {
        CString text;
        GetSelectedText(text);
        if (!CopyTextToClipboard(text, text.GetLength())) {
            OnOperationFailed(ZynEditCopyFailed);
            return FALSE; // it would be gone for good
        }
    }
    // Puts one edit around the deletions of all rows, so that a column goes and comes back in one
    // step.
    BeginEdit(CZynLastEdit::Delete);
    BOOL deleted = FALSE;
    if (m_bColumnSelection && m_ptColumnStart.x != -1) {
        // The ranges first: each deletion moves what is below it.
        std::vector<CZynEditRange> ranges;
        const CRect rect = GetColumnSelectionRect();
        // Each row is hit in its middle, which keeps clear of the borders between rows.
        for (int y = rect.top + m_nLineHeight / 2; y < rect.bottom; y += m_nLineHeight) {
            CPoint leftPoint(rect.left, y), rightPoint(rect.right, y);
            ranges.push_back({HitTest(leftPoint, FALSE, TRUE), HitTest(rightPoint, FALSE, TRUE)});
        }
        // Only after the rectangle has been turned into offsets, as it comes from the selection
        // that is removed here.
        RemoveSelection(FALSE, TRUE, FALSE);
        // From the bottom up, so that the offsets of the ranges still to come stay right.
        for (auto it = ranges.rbegin(); it != ranges.rend(); ++it)
            deleted |= DeleteText(it->m_nStart, it->m_nEnd, redraw);
    } else {
        const CZynEditRange range = GetSelRange();
        deleted = DeleteText(range.m_nStart, range.m_nEnd, redraw);
        if (deleted) {
            m_nSelStart = m_nSelEnd = -1;
            if (m_hWnd && m_bHighlightCurrentLine)
                Invalidate(FALSE);
        }
    }
    // The notification from FinishEdit may lead the host to destroy the window; after that no
    // member may be touched.
    const CZynWindowGuard window(this);
    FinishEdit();
    if (window.IsGone())
        return deleted;
    if (deleted && group && m_nEditDepth == 0 && m_nUndoPos > 0)
        m_undo[size_t(m_nUndoPos - 1)]->m_bGroup = TRUE; // taken back with what comes next
    return deleted;
}

// --- Whole lines: indenting and commenting

BOOL CZynEditCtrl::CanIndentSelection(BOOL indent) const
{
    const CZynEditRange range = GetSelRange();
    if (m_bColumnSelection || !HasSelection())
        return FALSE;
    const int first = OffsetToLine(range.m_nStart);
    // The last selected character counts, so a selection that ends at the start of a line doesn't
    // include that line.
    const int last = OffsetToLine(range.m_nEnd - 1);
    // Within a single line it needs the line's end in the selection; otherwise Tab would indent
    // where a part of the line is to be replaced.
    if (indent)
        return last > first || range.m_nEnd == m_text.GetLength() || m_text[range.m_nEnd - 1] == u'\n';
    // To take an indent away, one line that begins with an indent character is enough.
    for (int line = first; line <= last; ++line) {
        const int start = LineToOffset(line);
        if (start < m_text.GetLength() && m_strIndentChars.Find(m_text[start]) >= 0)
            return TRUE;
    }
    return FALSE;
}

BOOL CZynEditCtrl::ApplyBlockAction(const CZynEditBlockAction& action, BOOL insert)
{
    // The texts hold no line feeds, so line numbers stay valid throughout, while offsets are
    // looked up for each line. The direction comes as a parameter and not from the action, so the
    // same action can be run either way.
    for (size_t n = 0; n < action.m_texts.size(); ++n) {
        const int line = action.m_nFirstLine + int(n);
        const int start = LineToOffset(line);
        if (start == -1 || action.m_texts[n].IsEmpty())
            continue;
        const int offset = start + action.m_columns[n];
        if (insert)
            InsertRaw(offset, action.m_texts[n]);
        else
            DeleteRaw(offset, std::min(offset + action.m_texts[n].GetLength(), m_text.GetLength()));
    }
    return TRUE;
}

BOOL CZynEditCtrl::RunBlockAction(std::unique_ptr<CZynEditBlockAction> action, int kind, int type, BOOL moveCaret,
                                  BOOL redraw)
{
    const BOOL insert = action->m_bInsert;
    const int first = action->m_nFirstLine;
    for (size_t n = 0; n < action->m_texts.size(); ++n) { // lines that the host keeps are left alone
        CString& text = action->m_texts[n];
        const int offset = text.IsEmpty() ? 0 : LineToOffset(first + int(n)) + action->m_columns[n];
        // A refused text is emptied and not removed, because a text's index tells its line.
        if (!text.IsEmpty() &&
            !(insert ? CanInsertText(text, offset) : CanDeleteText(offset, offset + text.GetLength())))
            text.Empty();
    }
    // True as well for an action without any texts, so CommentRange can hand one over when there
    // is no mark to look for.
    if (std::all_of(action->m_texts.begin(), action->m_texts.end(), [](const CString& str) { return str.IsEmpty(); }))
        return FALSE;
    const int last = first + int(action->m_texts.size()) - 1;
    const int start = LineToOffset(first);
    CString typeName; // what tells the direction to whoever repeats it
    if (insert)
        typeName = kind == CZynEditUndoRecord::Indent ? u"\t" : u"*";
    BeginEdit(type, typeName, start);
    if (m_nEditDepth == 1 && !m_bReplaying) {
        m_lastEdit.m_nSelStart = start;
        m_lastEdit.m_nSelEnd = GetLineEnd(LineToOffset(last));
    }
    // After release the undo list owns the action, or it may be gone already. The bare pointer is
    // only compared until the last record is seen to hold it, and used after that.
    const CZynEditBlockAction* run = action.get();
    AddUndoBlockAction(action.release(), kind); // may refuse the record, and with it the action
    if (m_undo.empty() || m_undo.back()->m_pBlockAction.get() != run) {
        FinishEdit();
        return FALSE;
    }
    BeginManyChanges();
    ApplyBlockAction(*run, insert);
    EndManyChanges();
    const int length = m_text.GetLength();
    TextChanged(start, TRUE, redraw);
    if (moveCaret)
        SetSel(start, std::min(GetLineEnd(LineToOffset(last)) + 1, length), FALSE, redraw);
    FinishEdit();
    return TRUE;
}

// The first and the last line that the range touches; one that it only reaches isn't among them.
static std::pair<int, int> GetLines(const CZynEditCtrl& wndEdit, int start, int end)
{
    if (start > end)
        std::swap(start, end);
    const int first = wndEdit.OffsetToLine(start);
    return {first, std::max(first, wndEdit.OffsetToLine(end > start ? end - 1 : end))};
}

BOOL CZynEditCtrl::IndentRange(int start, int end, BOOL indent, BOOL moveCaret, BOOL redraw)
{
    const auto [nFirst, nLast] = GetLines(*this, start, end);
    auto action = std::make_unique<CZynEditBlockAction>();
    action->m_nFirstLine = nFirst;
    action->m_bInsert = indent;
    for (int line = nFirst; line <= nLast; ++line) {
        const int lineStart = LineToOffset(line);
        CString text;
        // Such a row gets an empty text, which keeps the index in step with the line numbers.
        if (IsSoftBreak(lineStart - 1)) {
            // the line goes on
        } else if (indent) {
            if (GetLineEnd(lineStart) - lineStart < m_nMaxLineLength - m_nTabSize)
                text = m_bKeepTabs ? CString(u'\t') : CString(u' ', m_nTabSize);
        } else {
            // Takes away at most one step: up to m_nTabSize blanks, or fewer and the tab that
            // follows them. With size 4, six blanks lose 4, and two blanks with a tab lose all
            // three characters.
            int blanks = 0;
            while (blanks < m_nTabSize && lineStart + blanks < m_text.GetLength() && m_text[lineStart + blanks] == u' ')
                ++blanks;
            if (blanks < m_nTabSize && lineStart + blanks < m_text.GetLength() && m_text[lineStart + blanks] == u'\t')
                ++blanks;
            text = GetRange(lineStart, lineStart + blanks);
        }
        action->m_texts.push_back(text);
        action->m_columns.push_back(0);
    }
    SetLastActionCode(indent ? ZynEditIndent : ZynEditOutdent);
    if (RunBlockAction(std::move(action), CZynEditUndoRecord::Indent, CZynLastEdit::Indent, moveCaret, redraw))
        return TRUE;
    OnOperationFailed(ZynEditCantIndent);
    return FALSE;
}

BOOL CZynEditCtrl::IndentSelection(BOOL indent)
{
    if (m_bReadOnly || !CanIndentSelection(indent))
        return FALSE;
    const CZynEditRange range = GetSelRange();
    return IndentRange(range.m_nStart, range.m_nEnd, indent, TRUE, TRUE);
}

BOOL CZynEditCtrl::CommentRange(int start, int end, BOOL comment, BOOL moveCaret, BOOL redraw)
{
    const auto [nFirst, nLast] = GetLines(*this, start, end);
    CString mark = m_strComment;
    // Without its trailing blanks, the mark is also found where the text follows it directly.
    mark.TrimRight();
    auto action = std::make_unique<CZynEditBlockAction>();
    action->m_nFirstLine = nFirst;
    action->m_bInsert = comment;
    for (int line = nFirst; line <= nLast && !mark.IsEmpty(); ++line) {
        const int lineStart = LineToOffset(line);
        int column = 0;
        CString text;
        if (comment) {
            text = m_strComment;
        } else {
            // The mark may stand behind an indent, so its column is kept with the text, and an
            // undo can put it back there.
            const int textStart = SkipBlanks(lineStart);
            if (GetRange(textStart, textStart + mark.GetLength()) == mark) {
                column = textStart - lineStart;
                const int after = textStart + mark.GetLength();
                // The blank after the mark goes only if the comment string ends with one. With "//
                // ", the line "  // x" loses "// " at column 2, and "  //x" loses just "//".
                const bool space = m_strComment.Right(1) == u" " && after < m_text.GetLength() && m_text[after] == u' ';
                text = GetRange(textStart, after + (space ? 1 : 0));
            }
        }
        action->m_texts.push_back(text);
        action->m_columns.push_back(column);
    }
    SetLastActionCode(comment ? ZynEditComment : ZynEditUncomment);
    if (RunBlockAction(std::move(action), CZynEditUndoRecord::Comment, CZynLastEdit::Comment, moveCaret, redraw))
        return TRUE;
    OnOperationFailed(ZynEditCantComment);
    return FALSE;
}

BOOL CZynEditCtrl::CommentSelection(BOOL comment)
{
    if (m_bReadOnly || !HasCommentString()) {
        OnOperationFailed(ZynEditCantComment);
        return FALSE;
    }
    // Without a selection the line of the caret is meant, and afterwards nothing is selected
    // either.
    const CZynEditRange range = HasSelection() ? GetSelRange() : CZynEditRange{m_nCaret, m_nCaret};
    return CommentRange(range.m_nStart, range.m_nEnd, comment, HasSelection(), TRUE);
}

BOOL CZynEditCtrl::ToggleCommentByChar(char16_t ch)
{
    if (m_strComment.IsEmpty() || ch != m_strComment[0] || !HasSelection())
        return FALSE;
    const CZynEditRange range = GetSelRange();
    const auto [nFirst, nLast] = GetLines(*this, range.m_nStart, range.m_nEnd);
    if (nFirst == nLast)
        return FALSE;
    // Only if each line begins with the character at its very start, where CommentRange puts the
    // mark, are the marks taken away. A single line without it makes all of them get one, so a
    // second use restores the mixture.
    bool commented = true;
    for (int line = nFirst; line <= nLast && commented; ++line) {
        const int start = LineToOffset(line);
        commented = start < m_text.GetLength() && m_text[start] == ch;
    }
    CommentSelection(!commented);
    return TRUE;
}
