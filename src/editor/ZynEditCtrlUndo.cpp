// Taking changes back, repeating them, in this editor and in others of the same document.

#include <algorithm>

#include "core/ZynWindowGuard.h"
#include "editor/ZynEditCtrl.h"

// --- The list: the first m_nUndoPos records are in effect, the others were taken back

void CZynEditCtrl::EmptyUndoList()
{
    // The hook sees each record while it still exists, so this loop has to run before the list is
    // cleared.
    for (const auto& record : m_undo)
        OnRemoveUndoRecord(record.get());
    m_undo.clear();
    m_nUndoPos = 0;
    // With the list gone, position 0 is the present text. It is the saved one only if nothing was
    // modified, and -1 stands for a save point that no step reaches.
    m_nSavePoint = m_bModified ? -1 : 0;
    m_chPrevTyped = char16_t(-1);
}

// Takes ownership of the record, and deletes it if OnBeforeAddUndoRecord refuses it. It is to be
// called before the text changes, because the line statuses saved here must be those from before
// the change.
void CZynEditCtrl::AddUndoRecord(CZynEditUndoRecord* newRecord)
{
    std::unique_ptr<CZynEditUndoRecord> record(newRecord);
    record->m_nKind |= m_nActionCode;
    record->m_nCaret = m_nSelEnd != -1 ? m_nSelEnd : m_nCaret;
    if (!OnBeforeAddUndoRecord(record.get()))
        return;
    // A new change cuts off what could have been redone. Those records are dropped from the end,
    // each one announced first.
    while (int(m_undo.size()) > m_nUndoPos) {
        OnRemoveUndoRecord(m_undo.back().get());
        m_undo.pop_back();
    }
    if (m_nSavePoint > m_nUndoPos)
        m_nSavePoint = -1; // nothing leads back there
    // A set m_bGroup means that the next record belongs to the same step, so the last record of a
    // step must not have it.
    if (m_nEditDepth > 0)
        record->m_bGroup = TRUE;
    if (m_bChangeTracking)
        SaveLineStatuses(record.get());
    m_undo.push_back(std::move(record));
    ++m_nUndoPos;
    // The count tells other editors how many records to repeat. Records made while repeating
    // aren't counted.
    if (!m_bReplaying)
        ++m_lastEdit.m_nRecords;
    // Not inside an edit, where the step is still growing and its end isn't known.
    if (m_nEditDepth == 0)
        TrimUndoList();
    SetModified(TRUE);
}

void CZynEditCtrl::TrimUndoList()
{
    // Steps of several records go as a whole; the last step stays whatever its size.
    size_t remove = 0, steps = 0;
    for (const auto& record : m_undo)
        steps += record->m_bGroup ? 0 : 1;
    // Only a record without m_bGroup ends a step. With a limit of 2 and steps of two, one and one
    // records, the first two records go: the first is grouped and doesn't count, the second brings
    // the steps down to 2.
    while (steps > size_t(m_nUndoLimit) && remove < m_undo.size())
        if (!m_undo[remove++]->m_bGroup)
            --steps;
    if (remove == 0)
        return;
    for (size_t n = 0; n < remove; ++n)
        OnRemoveUndoRecord(m_undo[n].get());
    m_undo.erase(m_undo.begin(), m_undo.begin() + ptrdiff_t(remove));
    m_nUndoPos -= int(remove);
    // Positions move down with the list. After removing 2 records a save point of 3 becomes 1,
    // while one of 1 lay in the removed part and can't be reached any more.
    m_nSavePoint = m_nSavePoint < int(remove) ? -1 : m_nSavePoint - int(remove);
}

// Records text that is about to be inserted, removed or written over other text. Replaced text,
// soft breaks and line ends are read from the document here, so the call has to come before the
// change.
void CZynEditCtrl::AddUndoText(const CString& text, int kind, int offset, BOOL inserted, BOOL group)
{
    auto* record = new CZynEditUndoRecord;
    record->m_strText = text;
    record->m_nKind = kind;
    record->m_nOffset = offset;
    record->m_bGroup = group;
    if (!inserted) {
        record->m_nFlags |= CZynEditUndoRecord::Overwrite;
        // Overwriting replaces as many characters as it writes, so the old text is read over the
        // same length.
        record->m_strReplaced = GetRange(offset, offset + text.GetLength());
    }
    // Removed soft breaks are stored relative to the start of the text, which is how InsertRaw
    // gets them back. A break at 25 in text removed from 20 on is kept as 5.
    if (kind & CZynEditUndoRecord::Remove)
        for (auto it = std::lower_bound(m_softBreaks.begin(), m_softBreaks.end(), offset);
             it != m_softBreaks.end() && *it < offset + text.GetLength(); ++it)
            record->m_softBreaks.push_back(*it - offset);
    // Plain text holds only line feeds, so in a file with mixed line ends the original end of each
    // removed line has to be kept beside it.
    if (m_bMixedLineEnds && kind & CZynEditUndoRecord::Remove)
        for (int line = OffsetToLine(offset), last = OffsetToLine(offset + text.GetLength()); line < last; ++line)
            record->m_lineEnds.push_back(m_text.GetFileLineEnd(line));
    AddUndoRecord(record);
}

void CZynEditCtrl::AddUndoInsertion(const CString& text, int offset, const std::vector<int>& softBreaks, BOOL group)
{
    if (softBreaks.empty()) {
        AddUndoText(text, CZynEditUndoRecord::Insert, offset, TRUE, group);
        return;
    }
    auto* record = new CZynEditUndoRecord;
    record->m_strText = text;
    record->m_nKind = CZynEditUndoRecord::Insert;
    record->m_nOffset = offset;
    record->m_bGroup = group;
    record->m_softBreaks = softBreaks;
    AddUndoRecord(record);
}

// Lets typed characters grow the last record instead of adding one for each key. That record must
// be the newest, in effect, of the same kind and end exactly at the offset: "ab" at 10 takes a
// character at 12. At the save point a new record is begun, since growing the old one would leave
// no position for the saved text.
void CZynEditCtrl::AddUndoCharacter(char16_t ch, int kind, int offset, BOOL inserted)
{
    const char16_t chPrev = std::exchange(m_chPrevTyped, ch);
    CZynEditUndoRecord* last = !m_undo.empty() && m_nUndoPos == int(m_undo.size()) ? m_undo.back().get() : nullptr;
    // Words grow in one record, what stands between them has its own.
    if (last && inserted && ch != u'\n' && kind == CZynEditUndoRecord::Insert && (chPrev == u' ' || chPrev > 47) &&
        IsWordDelimiter(chPrev) == IsWordDelimiter(ch) && last->m_nKind == (kind | m_nActionCode) &&
        !(last->m_nFlags & CZynEditUndoRecord::Overwrite) && !last->m_bGroup && m_nSavePoint != m_nUndoPos &&
        last->m_nOffset + last->GetTextLength() == offset) {
        last->m_strText += ch;
        SetModified(TRUE);
        return;
    }
    AddUndoText(CString(ch), kind, offset, inserted);
}

// The record takes over the action and deletes it with itself.
void CZynEditCtrl::AddUndoBlockAction(CZynEditBlockAction* action, int kind, BOOL group)
{
    auto* record = new CZynEditUndoRecord;
    record->m_pBlockAction.reset(action);
    record->m_nKind = kind;
    record->m_bGroup = group;
    AddUndoRecord(record);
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

// Applies one record in either direction without adding to the list or moving the position; Undo
// and Redo do that. In each branch undoing is the mirror image of redoing.
BOOL CZynEditCtrl::ApplyUndoRecord(CZynEditUndoRecord* record, BOOL undo, BOOL)
{
    const int length = record->GetTextLength();
    int caret;
    if (record->m_pBlockAction) {
        const CZynEditBlockAction& action = *record->m_pBlockAction;
        // True means that lines are put in. This is so when an insertion is redone or a removal is
        // undone, and the other two cases take them out.
        ApplyBlockAction(action, !action.m_bInsert == !!undo);
        const int last = LineToOffset(action.m_nFirstLine + int(action.m_texts.size()) - 1);
        caret = undo ? std::max(0, LineToOffset(action.m_nFirstLine)) : GetLineEnd(std::max(0, last));
    } else if (record->m_nFlags & CZynEditUndoRecord::Overwrite) {
        const CString& old = undo ? record->m_strText : record->m_strReplaced;
        const CString& fresh = undo ? record->m_strReplaced : record->m_strText;
        // The old text goes by its own length before the new one comes in at the same offset.
        DeleteRaw(record->m_nOffset, record->m_nOffset + old.GetLength());
        InsertRaw(record->m_nOffset, fresh);
        caret = record->m_nOffset + (undo ? 0 : fresh.GetLength());
    } else if (!(record->m_nKind & CZynEditUndoRecord::Insert) == !undo) {
        DeleteRaw(record->m_nOffset, record->m_nOffset + length);
        caret = record->m_nOffset;
    } else {
        InsertRaw(record->m_nOffset, record->m_strText, record->m_softBreaks);
        int line = OffsetToLine(record->m_nOffset);
        // The line ends can be set only once the text is back, because they belong to lines that
        // didn't exist before.
        for (const CZynEditText::FileLineEnd lineEnd : record->m_lineEnds)
            m_text.SetFileLineEnd(line++, lineEnd);
        caret = record->m_nOffset + length;
    }
    if (!m_bReplaying) // else it stays with the text around it
        m_nCaret = caret;
    return TRUE;
}

// Common end of Undo and Redo: closes the bundled changes, drops the selection, places the caret
// and reports the change.
void CZynEditCtrl::FinishUndoStep(int first, BOOL moveCaret, BOOL redraw, int oldCaret)
{
    m_bUndoing = FALSE;
    EndManyChanges();
    // The text counts as modified unless the step has led exactly to the save point, so undoing
    // back to the saved state clears the mark.
    SetModified(m_nUndoPos != m_nSavePoint);
    m_bUndone = TRUE;
    m_chPrevTyped = char16_t(-1);
    m_nSelStart = m_nSelEnd = -1;
    // If the caret isn't to follow the change, it returns to where it was, but no further than the
    // end of the text, which may have become shorter.
    const int caret = moveCaret || m_bReplaying ? m_nCaret : std::min(oldCaret, m_text.GetLength());
    if (moveCaret)
        ExpandRange(caret, caret);
    TextChanged(std::min(first, m_text.GetLength()), TRUE, redraw);
    SetCaret(caret, moveCaret, redraw, TRUE);
    if (redraw && m_hWnd)
        Invalidate(FALSE);
    FinishEdit();
}

BOOL CZynEditCtrl::Undo(BOOL moveCaret, BOOL redraw)
{
    if (!CanUndo()) {
        OnOperationFailed(ZynEditNoUndo);
        return FALSE;
    }
    CloseIntelliSense();
    BeginEdit(CZynLastEdit::Undo);
    const int oldCaret = m_nCaret;
    m_bUndoing = TRUE;
    BeginManyChanges();
    do {
        // The position moves down before the record is read, since the records in effect are those
        // below it.
        CZynEditUndoRecord* record = m_undo[size_t(--m_nUndoPos)].get();
        ApplyUndoRecord(record, TRUE, moveCaret);
        // Comes after the text is restored, because the snapshot refers to the lines as they were
        // before the change.
        RestoreLineStatuses(record, TRUE, m_nUndoPos == m_nSavePoint);
    } while (m_nUndoPos > 0 && m_undo[size_t(m_nUndoPos - 1)]->m_bGroup);
    FinishUndoStep(m_nCaret, moveCaret, redraw, oldCaret);
    return TRUE;
}

BOOL CZynEditCtrl::Redo(BOOL moveCaret, BOOL redraw)
{
    if (!CanRedo()) {
        OnOperationFailed(ZynEditNoRedo);
        return FALSE;
    }
    CloseIntelliSense();
    BeginEdit(CZynLastEdit::Redo);
    const int oldCaret = m_nCaret;
    m_bUndoing = TRUE;
    BeginManyChanges();
    CZynEditUndoRecord* record = nullptr;
    do {
        // Here the position moves up after the record is read, because the first record not in
        // effect stands exactly at it. The step goes on as long as the record just applied is
        // grouped.
        record = m_undo[size_t(m_nUndoPos++)].get();
        ApplyUndoRecord(record, FALSE, moveCaret);
        RestoreLineStatuses(record, FALSE, m_nUndoPos == m_nSavePoint);
    } while (record->m_bGroup && m_nUndoPos < int(m_undo.size()));
    FinishUndoStep(m_nCaret, moveCaret, redraw, oldCaret);
    return TRUE;
}

// --- Changed lines

void CZynEditCtrl::EnableChangeTracking(BOOL enable)
{
    // Both sides are negated to compare them as truth values, as any number but 0 means true in a
    // BOOL.
    if (!m_bChangeTracking == !enable)
        return;
    m_bChangeTracking = enable;
    if (!enable) // else they come from another view of the document
        m_lineStatuses.RemoveAll();
    RefreshLayout();
}

void CZynEditCtrl::SaveLineStatuses(CZynEditUndoRecord* record)
{
    // A copied record may bring its snapshot with it, and that one is kept.
    if (record->m_pStatuses)
        return;
    int first = 0, last = 0;
    if (const CZynEditBlockAction* action = record->m_pBlockAction.get()) {
        first = action->m_nFirstLine;
        last = first + int(action->m_texts.size()) - 1;
    } else {
        first = last = OffsetToLine(record->m_nOffset);
        if (record->m_nKind & CZynEditUndoRecord::Remove)
            last += CountChar(record->m_strText, u'\n');
    }
    record->m_pStatuses = std::make_unique<CZynLineStatusSnapshot>();
    m_lineStatuses.SaveRange(*record->m_pStatuses, first, last);
}

void CZynEditCtrl::RestoreLineStatuses(CZynEditUndoRecord* record, BOOL undo, BOOL savePoint)
{
    if (!m_bChangeTracking)
        return;
    // Redoing has marked its lines like any other change.
    if (undo && record->m_pStatuses)
        m_lineStatuses.RestoreSnapshot(*record->m_pStatuses);
    if (savePoint)
        m_lineStatuses.MarkSaved();
}

// Merges two statuses into one. The strongest wins, in the order of the list: changed, reverted,
// saved, and unchanged only if both are.
int CZynEditCtrl::CombineLineStatus(int first, int second)
{
    for (int status : {ZynLineChanged, ZynLineReverted, ZynLineSaved})
        if (first == status || second == status)
            return status;
    return ZynLineUnchanged;
}

void CZynEditCtrl::SetSavePoint()
{
    m_nSavePoint = m_nUndoPos;
    // Seen from the saved text, what lies before it differs, and what lies behind it starts from saved lines.
    for (int n = 0; n < int(m_undo.size()); ++n) {
        if (!m_undo[size_t(n)]->m_pStatuses)
            continue;
        // The snapshots show lines as they were before their record, so a new save point changes
        // what they mean. Before it, an unchanged line now differs from the saved text and becomes
        // reverted, and a saved one becomes changed.
        for (int& status : m_undo[size_t(n)]->m_pStatuses->m_statuses) {
            if (n >= m_nSavePoint)
                status = status == ZynLineReverted ? int(ZynLineUnchanged) : status;
            else if (status == ZynLineUnchanged)
                status = ZynLineReverted;
            else if (status == ZynLineSaved)
                status = ZynLineChanged;
        }
    }
    m_lineStatuses.MarkSaved();
    // The text itself stays as it is, so only the strip to its left is drawn again.
    if (m_bChangeTracking && m_hWnd) {
        CRect margins;
        GetClientRect(&margins);
        margins.right = m_rectText.left;
        InvalidateRect(&margins, FALSE);
    }
    SetModified(FALSE);
}

// The first change since the text was saved still leads back there.
void CZynEditCtrl::ForgetSavePoint()
{
    if (m_bToldModified)
        m_nSavePoint = -1;
}

// --- Several editors of one document

BOOL CZynEditCtrl::IsOutOfSync(const CZynEditCtrl* first, const CZynEditCtrl* second)
{
    const int caret = second->m_nCaret;
    return first->GetLength() != second->GetLength() || first->m_undo.size() != second->m_undo.size() ||
           first->m_nUndoPos != second->m_nUndoPos ||
           (caret < second->GetLength() && first->m_text[caret] != second->m_text[caret]);
}

BOOL CZynEditCtrl::SynchronizeWith(CZynEditCtrl* other, int mode, LPARAM)
{
    if (!m_hWnd || !other || !other->m_hWnd || other == this)
        return FALSE;
    // First tries to repeat only the last edit of the other editor. Mode 1, an empty text on
    // either side or an edit of type Other goes straight to the full copy below, and so does a
    // repetition that fails or leaves the two different.
    if (mode != 1 && !m_text.IsEmpty() && !other->m_text.IsEmpty() &&
        other->m_lastEdit.m_nType != CZynLastEdit::Other) {
        if (!other->m_lastEdit.m_bRecorded)
            return FALSE;
        const BOOL replayed = ReplayEdit(other->m_lastEdit, other);
        m_chPrevTyped = other->m_chPrevTyped;
        if (replayed && !IsOutOfSync(this, other))
            return TRUE;
    }
    m_bReplaying = TRUE;
    // Caret and first visible line belong to this view, not to the document, so they are kept and
    // set again after the copy.
    const int caret = m_nCaret;
    const int firstLine = m_nFirstVisibleLine;
    BeginEdit(CZynLastEdit::Other);
    ReplaceWholeText(other->m_text.View(0, other->m_text.GetLength()));
    m_softBreaks = other->m_softBreaks;
    // Either may be the one that saves it.
    m_bUnicodeFile = other->m_bUnicodeFile;
    m_nFileCodePage = other->m_nFileCodePage;
    m_bBigEndianFile = other->m_bBigEndianFile;
    m_bMarkUnicodeFile = other->m_bMarkUnicodeFile;
    m_bMarkUtf8File = other->m_bMarkUtf8File;
    m_strFileLineEnd = other->m_strFileLineEnd;
    m_bMixedLineEnds = other->m_bMixedLineEnds;
    for (int line = 0; m_bMixedLineEnds && line < m_text.GetLineFeedCount(); ++line)
        m_text.SetFileLineEnd(line, other->m_text.GetFileLineEnd(line));
    // The records are cloned because each editor owns its list and changes or deletes its records
    // on its own.
    for (const auto& record : other->m_undo)
        m_undo.push_back(record->Clone());
    m_nUndoPos = other->m_nUndoPos;
    m_nSavePoint = other->m_nSavePoint;
    m_lineStatuses.CopyFrom(other->m_lineStatuses);
    CopyMarkersFrom(other, FALSE);
    SetModified(other->m_bModified);
    Scroll(VertBar, SB_THUMBPOSITION, firstLine, TRUE);
    SetCaret(caret, FALSE, TRUE, TRUE);
    // FinishEdit may end with the window destroyed. The guard notices that, and then no member may
    // be touched.
    const CZynWindowGuard window(this);
    FinishEdit();
    if (!window.IsGone())
        m_bReplaying = FALSE;
    return TRUE;
}

// What the other editor did last stands at the end of its list.
BOOL CZynEditCtrl::RepeatRecords(const CZynEditCtrl& other, int count)
{
    // The newest records can be repeated only if there are enough of them and none has been taken
    // back.
    if (count > int(other.m_undo.size()) || other.m_nUndoPos != int(other.m_undo.size()))
        return FALSE;
    BeginManyChanges();
    int offset = m_text.GetLength();
    for (int n = other.m_nUndoPos - count; n < other.m_nUndoPos; ++n) {
        CZynEditUndoRecord* record = other.m_undo[size_t(n)].get();
        const int removed = record->m_nKind & CZynEditUndoRecord::Remove ? record->GetTextLength() : 0;
        if (record->m_nOffset + removed > m_text.GetLength())
            break; // the texts differed already, and will be compared
        // Whether the previous record runs on into this one is taken from the other list, so that
        // one Undo takes back the same records in both editors.
        if (n > 0 && m_nUndoPos > 0)
            m_undo[size_t(m_nUndoPos - 1)]->m_bGroup = other.m_undo[size_t(n - 1)]->m_bGroup;
        // The copy goes into the list before the text changes, so that it saves this editor's line
        // statuses from before. The other editor's record is only read.
        AddUndoRecord(record->Clone().release());
        ApplyUndoRecord(record, FALSE, FALSE);
        // Keeps the smallest offset touched, so that TextChanged covers all the repeated records
        // at once.
        offset = std::min(offset, record->m_pBlockAction ? LineToOffset(record->m_pBlockAction->m_nFirstLine)
                                                         : record->m_nOffset);
    }
    EndManyChanges();
    TextChanged(std::clamp(offset, 0, m_text.GetLength()), TRUE, TRUE);
    return TRUE;
}

// Does the last edit of the other editor again in this one. FALSE means that it couldn't be
// repeated, and SynchronizeWith then copies the whole text.
BOOL CZynEditCtrl::ReplayEdit(const CZynLastEdit& edit, CZynEditCtrl* other)
{
    if (!edit.m_bRecorded || edit.m_nType >= CZynLastEdit::Other)
        return FALSE;
    BOOL done = FALSE;
    // While this is set, new records aren't counted as an edit of this editor, and ApplyUndoRecord
    // leaves the caret alone.
    m_bReplaying = TRUE;
    BeginEdit(edit.m_nType);
    switch (edit.m_nType) {
    case CZynLastEdit::Undo: done = Undo(FALSE, TRUE); break;
    case CZynLastEdit::Redo: done = Redo(FALSE, TRUE); break;
    case CZynLastEdit::Markers: done = CopyMarkersFrom(other, TRUE); break;
    default:
        // Without a new record, a typed letter has only lengthened the last one in
        // AddUndoCharacter, so it is typed here again. Other edits without records leave done at
        // FALSE.
        if (edit.m_nRecords > 0) {
            done = RepeatRecords(*other, edit.m_nRecords);
        } else if (edit.m_nType == CZynLastEdit::Typing) { // a letter more for the last record
            SetLastActionCode(ZynEditTyping);
            done = InsertChar(edit.m_strText[0], TRUE, edit.m_nOffset, FALSE);
        }
    }
    const CZynWindowGuard window(this);
    FinishEdit();
    if (window.IsGone())
        return done;
    SetCaret(m_nCaret, FALSE, TRUE, FALSE);
    m_bReplaying = FALSE;
    return done;
}
