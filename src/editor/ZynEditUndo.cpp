/*
 * Copies undo records and keeps the status of changed lines. A line without an entry in the map is
 * unchanged, and ZynLineUnchanged itself is not stored there. SaveRange takes the statuses before
 * a change, and RestoreSnapshot puts them back by line number, so lines that came or went have to
 * be shifted first.
 */
#include "editor/ZynEditUndo.h"

CZynEditBlockAction* CZynEditBlockAction::Clone() const
{
    return new CZynEditBlockAction(*this);
}

std::unique_ptr<CZynEditUndoRecord> CZynEditUndoRecord::Clone() const
{
    auto record = std::make_unique<CZynEditUndoRecord>();
    record->m_nOffset = m_nOffset;
    record->m_nCaret = m_nCaret;
    record->m_nKind = m_nKind;
    record->m_strText = m_strText;
    record->m_strReplaced = m_strReplaced;
    record->m_softBreaks = m_softBreaks;
    record->m_lineEnds = m_lineEnds;
    // The virtual Clone keeps the type of a derived action, and the record owns the copy.
    record->m_pBlockAction.reset(m_pBlockAction ? m_pBlockAction->Clone() : nullptr);
    record->m_nFlags = m_nFlags;
    record->m_bGroup = m_bGroup;
    if (m_pStatuses)
        record->m_pStatuses = std::make_unique<CZynLineStatusSnapshot>(*m_pStatuses);
    return record;
}

int CZynLineStatusMap::Get(int line) const
{
    const auto it = m_statuses.find(line);
    return it == m_statuses.end() ? int(ZynLineUnchanged) : it->second;
}

void CZynLineStatusMap::Set(int line, int status)
{
    if (status == ZynLineUnchanged)
        m_statuses.erase(line);
    else
        m_statuses[line] = status;
}

void CZynLineStatusMap::MarkChanged(int firstLine, int count)
{
    for (int line = firstLine; line < firstLine + count; ++line)
        m_statuses[line] = ZynLineChanged;
}

void CZynLineStatusMap::ShiftLines(int line, int delta)
{
    if (delta == 0 || m_statuses.empty())
        return;
    std::map<int, int> moved;
    auto it = m_statuses.lower_bound(line);
    for (auto itMoved = it; itMoved != m_statuses.end(); ++itMoved)
        if (delta > 0 || itMoved->first >= line - delta)
            moved.emplace_hint(moved.end(), itMoved->first + delta, itMoved->second);
    m_statuses.erase(it, m_statuses.end());
    m_statuses.merge(moved);
}

void CZynLineStatusMap::SaveRange(CZynLineStatusSnapshot& snapshot, int firstLine, int lastLine) const
{
    snapshot.m_nFirstLine = firstLine;
    snapshot.m_statuses.clear();
    // The last line is included, and unchanged lines are stored too, so that restoring clears what
    // the change has marked.
    for (int line = firstLine; line <= lastLine; ++line)
        snapshot.m_statuses.push_back(Get(line));
}

void CZynLineStatusMap::RestoreSnapshot(const CZynLineStatusSnapshot& snapshot)
{
    int line = snapshot.m_nFirstLine;
    for (int status : snapshot.m_statuses)
        Set(line++, status);
}

void CZynLineStatusMap::MarkSaved()
{
    for (auto it = m_statuses.begin(); it != m_statuses.end();) {
        // A reverted line differed from the text saved before; now its content is what is saved.
        if (it->second == ZynLineReverted) {
            it = m_statuses.erase(it);
            continue;
        }
        it->second = ZynLineSaved;
        ++it;
    }
}
