/*
 * Translates offsets of a text as it was before a run of changes into offsets after them. Add
 * keeps the changes sorted by old offsets, since it takes only those in front of the first or
 * behind the last. A query finds the last change that counts by binary search; the running sums
 * are made anew at the first query that needs them after an Add.
 */
#include "editor/ZynTextShifts.h"

#include <algorithm>

bool CZynTextShifts::Add(int offset, int inserted, int removed)
{
    if (m_shifts.empty() || offset + removed <= m_shifts.front().nOffset) {
        m_shifts.push_front({offset, inserted, removed, 0});
    } else {
        const Shift& last = m_shifts.back();
        const int original = offset - m_nTotal;
        if (original < last.nOffset + last.nRemoved)
            return false;
        m_shifts.push_back({original, inserted, removed, 0});
    }
    m_nTotal += inserted - removed;
    m_bSummed = false;
    return true;
}

int CZynTextShifts::ShiftStart(int offset) const
{
    const auto it = std::upper_bound(m_shifts.begin(), m_shifts.end(), offset,
                                     [](int value, const Shift& shift) { return value < shift.nOffset; });
    return Apply(size_t(it - m_shifts.begin()), offset);
}

int CZynTextShifts::ShiftEnd(int offset) const
{
    const auto it = std::lower_bound(m_shifts.begin(), m_shifts.end(), offset,
                                     [](const Shift& shift, int value) { return shift.nOffset < value; });
    return Apply(size_t(it - m_shifts.begin()), offset);
}

int CZynTextShifts::Apply(size_t count, int offset) const
{
    if (count == 0)
        return offset;
    if (!m_bSummed) {
        int sum = 0;
        for (const Shift& shift : m_shifts) {
            shift.nBefore = sum;
            sum += shift.nInserted - shift.nRemoved;
        }
        m_bSummed = true;
    }
    // If 3 characters at 10 became 5, offset 12 gives 12 + 0 + 5 - 2 = 15, and 20 gives 22.
    const Shift& last = m_shifts[count - 1];
    // Within what was removed there is only its beginning left.
    return offset + last.nBefore + last.nInserted - std::min(last.nRemoved, offset - last.nOffset);
}
