#include "editor/ZynTextShifts.h"

#include <algorithm>

bool CZynTextShifts::Add(int nOffset, int nInserted, int nRemoved)
{
    if (m_shifts.empty() || nOffset + nRemoved <= m_shifts.front().nOffset) {
        m_shifts.push_front({nOffset, nInserted, nRemoved, 0});
    } else {
        const Shift& last = m_shifts.back();
        const int nOriginal = nOffset - m_nTotal;
        if (nOriginal < last.nOffset + last.nRemoved)
            return false;
        m_shifts.push_back({nOriginal, nInserted, nRemoved, 0});
    }
    m_nTotal += nInserted - nRemoved;
    m_bSummed = false;
    return true;
}

int CZynTextShifts::ShiftStart(int nOffset) const
{
    const auto it = std::upper_bound(m_shifts.begin(), m_shifts.end(), nOffset,
                                     [](int nValue, const Shift& shift) { return nValue < shift.nOffset; });
    return Apply(size_t(it - m_shifts.begin()), nOffset);
}

int CZynTextShifts::ShiftEnd(int nOffset) const
{
    const auto it = std::lower_bound(m_shifts.begin(), m_shifts.end(), nOffset,
                                     [](const Shift& shift, int nValue) { return shift.nOffset < nValue; });
    return Apply(size_t(it - m_shifts.begin()), nOffset);
}

int CZynTextShifts::Apply(size_t nCount, int nOffset) const
{
    if (nCount == 0)
        return nOffset;
    if (!m_bSummed) {
        int nSum = 0;
        for (const Shift& shift : m_shifts) {
            shift.nBefore = nSum;
            nSum += shift.nInserted - shift.nRemoved;
        }
        m_bSummed = true;
    }
    const Shift& last = m_shifts[nCount - 1];
    // Within what was removed there is only its beginning left.
    return nOffset + last.nBefore + last.nInserted - std::min(last.nRemoved, nOffset - last.nOffset);
}
