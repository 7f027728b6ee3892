#include "editor/ZynEditText.h"

#include <algorithm>
#include <cstring>

CString CZynEditText::Mid(int nOffset, int nCount) const
{
    nOffset = std::clamp(nOffset, 0, m_nLength);
    nCount = std::clamp(nCount, 0, m_nLength - nOffset);
    CString strText;
    if (nCount > 0) {
        Copy(nOffset, nCount, strText.GetBuffer(nCount));
        strText.ReleaseBuffer(nCount);
    }
    return strText;
}

void CZynEditText::Copy(int nOffset, int nCount, char16_t* pTarget) const
{
    const int nBefore = std::clamp(m_nGap - nOffset, 0, nCount);
    if (nBefore > 0)
        memcpy(pTarget, &m_pBuffer[nOffset], size_t(nBefore) * sizeof(char16_t));
    if (nCount > nBefore)
        memcpy(pTarget + nBefore, &m_pBuffer[nOffset + nBefore + GapSize()],
               size_t(nCount - nBefore) * sizeof(char16_t));
}

std::u16string_view CZynEditText::View(int nOffset, int nCount) const
{
    if (nCount <= 0)
        return {};
    if (nOffset < m_nGap && nOffset + nCount > m_nGap) {
        // To the nearer end of the range.
        MoveGap(m_nGap - nOffset < nOffset + nCount - m_nGap ? nOffset : nOffset + nCount);
    }
    return {&m_pBuffer[nOffset < m_nGap ? nOffset : nOffset + GapSize()], size_t(nCount)};
}

void CZynEditText::MoveGap(int nOffset) const
{
    if (nOffset == m_nGap)
        return;
    const int nGapSize = GapSize();
    char16_t* pBuffer = m_pBuffer.get();
    if (nOffset < m_nGap)
        memmove(pBuffer + nOffset + nGapSize, pBuffer + nOffset, size_t(m_nGap - nOffset) * sizeof(char16_t));
    else
        memmove(pBuffer + m_nGap, pBuffer + m_nGap + nGapSize, size_t(nOffset - m_nGap) * sizeof(char16_t));
    m_nGap = nOffset;
    while (!m_before.empty() && m_before.back() >= nOffset) {
        m_after.push_back(m_nLength - m_before.back());
        m_before.pop_back();
    }
    while (!m_after.empty() && m_nLength - m_after.back() < nOffset) {
        m_before.push_back(m_nLength - m_after.back());
        m_after.pop_back();
    }
}

void CZynEditText::Grow(int nCount)
{
    if (GapSize() >= nCount)
        return;
    const int nCapacity = m_nLength + nCount + std::max(1024, (m_nLength + nCount) / 8);
    // Not a vector: it would clear what is about to be written.
    std::unique_ptr<char16_t[]> pBuffer(new char16_t[size_t(nCapacity)]);
    const int nAfter = m_nLength - m_nGap;
    if (m_nGap > 0)
        memcpy(pBuffer.get(), m_pBuffer.get(), size_t(m_nGap) * sizeof(char16_t));
    if (nAfter > 0)
        memcpy(pBuffer.get() + nCapacity - nAfter, m_pBuffer.get() + m_nCapacity - nAfter,
               size_t(nAfter) * sizeof(char16_t));
    m_pBuffer = std::move(pBuffer);
    m_nCapacity = nCapacity;
}

void CZynEditText::Reserve(int nLength)
{
    Grow(nLength - m_nLength);
}

void CZynEditText::Insert(int nOffset, std::u16string_view text)
{
    const int nCount = int(text.size());
    if (nCount == 0)
        return;
    MoveGap(nOffset);
    Grow(nCount);
    memcpy(&m_pBuffer[m_nGap], text.data(), text.size() * sizeof(char16_t));
    for (size_t n = text.find(u'\n'); n != text.npos; n = text.find(u'\n', n + 1))
        m_before.push_back(nOffset + int(n));
    m_nGap += nCount;
    m_nLength += nCount;
}

void CZynEditText::Delete(int nOffset, int nCount)
{
    if (nCount <= 0)
        return;
    MoveGap(nOffset);
    const int nFromEnd = m_nLength - nOffset - nCount;
    while (!m_after.empty() && m_after.back() > nFromEnd)
        m_after.pop_back();
    m_nLength -= nCount;
}

void CZynEditText::SetAt(int nOffset, char16_t ch)
{
    m_pBuffer[nOffset < m_nGap ? nOffset : nOffset + GapSize()] = ch;
}

void CZynEditText::Empty()
{
    *this = CZynEditText();
}

int CZynEditText::GetLineFeed(int nIndex) const
{
    const int nBefore = int(m_before.size());
    if (nIndex < nBefore)
        return m_before[nIndex];
    return m_nLength - m_after[m_after.size() - 1 - size_t(nIndex - nBefore)];
}

int CZynEditText::LineFromOffset(int nOffset) const
{
    if (nOffset <= m_nGap)
        return int(std::lower_bound(m_before.begin(), m_before.end(), nOffset) - m_before.begin());
    // Of those behind the gap, which get nearer to the end: how many are farther from it than the offset.
    const int nFromEnd = m_nLength - nOffset;
    const auto it = std::upper_bound(m_after.begin(), m_after.end(), nFromEnd);
    return int(m_before.size()) + int(m_after.end() - it);
}
