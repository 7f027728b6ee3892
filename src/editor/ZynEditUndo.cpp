#include "editor/ZynEditUndo.h"

CZynEditBlockAction* CZynEditBlockAction::Clone() const
{
    return new CZynEditBlockAction(*this);
}

std::unique_ptr<CZynEditUndoRecord> CZynEditUndoRecord::Clone() const
{
    auto pRecord = std::make_unique<CZynEditUndoRecord>();
    pRecord->m_nOffset = m_nOffset;
    pRecord->m_nCaret = m_nCaret;
    pRecord->m_nKind = m_nKind;
    pRecord->m_strText = m_strText;
    pRecord->m_strReplaced = m_strReplaced;
    pRecord->m_pBlockAction.reset(m_pBlockAction ? m_pBlockAction->Clone() : nullptr);
    pRecord->m_nFlags = m_nFlags;
    pRecord->m_bGroup = m_bGroup;
    if (m_pStatuses)
        pRecord->m_pStatuses = std::make_unique<CZynLineStatusSnapshot>(*m_pStatuses);
    return pRecord;
}

int CZynLineStatusMap::Get(int nLine) const
{
    const auto it = m_statuses.find(nLine);
    return it == m_statuses.end() ? int(ZynLineUnchanged) : it->second;
}

void CZynLineStatusMap::Set(int nLine, int nStatus)
{
    if (nStatus == ZynLineUnchanged)
        m_statuses.erase(nLine);
    else
        m_statuses[nLine] = nStatus;
}

void CZynLineStatusMap::MarkChanged(int nFirstLine, int nCount)
{
    for (int nLine = nFirstLine; nLine < nFirstLine + nCount; ++nLine)
        m_statuses[nLine] = ZynLineChanged;
}

void CZynLineStatusMap::ShiftLines(int nLine, int nDelta)
{
    if (nDelta == 0 || m_statuses.empty())
        return;
    std::map<int, int> moved;
    auto it = m_statuses.lower_bound(nLine);
    for (auto itMoved = it; itMoved != m_statuses.end(); ++itMoved)
        if (nDelta > 0 || itMoved->first >= nLine - nDelta)
            moved.emplace_hint(moved.end(), itMoved->first + nDelta, itMoved->second);
    m_statuses.erase(it, m_statuses.end());
    m_statuses.merge(moved);
}

void CZynLineStatusMap::SaveRange(CZynLineStatusSnapshot& snapshot, int nFirstLine, int nLastLine) const
{
    snapshot.m_nFirstLine = nFirstLine;
    snapshot.m_statuses.clear();
    for (int nLine = nFirstLine; nLine <= nLastLine; ++nLine)
        snapshot.m_statuses.push_back(Get(nLine));
}

void CZynLineStatusMap::RestoreSnapshot(const CZynLineStatusSnapshot& snapshot)
{
    int nLine = snapshot.m_nFirstLine;
    for (int nStatus : snapshot.m_statuses)
        Set(nLine++, nStatus);
}

void CZynLineStatusMap::MarkSaved()
{
    for (auto it = m_statuses.begin(); it != m_statuses.end();) {
        if (it->second == ZynLineReverted) {
            it = m_statuses.erase(it);
            continue;
        }
        it->second = ZynLineSaved;
        ++it;
    }
}
