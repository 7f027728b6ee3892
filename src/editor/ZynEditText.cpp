/*
 * Stores a text in one buffer with a movable gap, together with the places of its line feeds.
 * Insert and Delete bring the gap to their offset with MoveGap and then work at its edge. The
 * gap's size is capacity less length, so a change of m_nLength changes it too. Feeds before the
 * gap are kept by offset and those behind it by distance from the end, so a change at the gap
 * leaves the remaining entries valid.
 */
#include "editor/ZynEditText.h"

#include <algorithm>
#include <cstring>

CString CZynEditText::Mid(int offset, int count) const
{
    offset = std::clamp(offset, 0, m_nLength);
    count = std::clamp(count, 0, m_nLength - offset);
    CString text;
    if (count > 0) {
        Copy(offset, count, text.GetBuffer(count));
        text.ReleaseBuffer(count);
    }
    return text;
}

void CZynEditText::Copy(int offset, int count, char16_t* target) const
{
    // With the gap at 5, four characters from 3 on come as two from before the gap and two from
    // behind it.
    const int before = std::clamp(m_nGap - offset, 0, count);
    if (before > 0)
        memcpy(target, &m_pBuffer[offset], size_t(before) * sizeof(char16_t));
    if (count > before)
        memcpy(target + before, &m_pBuffer[offset + before + GapSize()], size_t(count - before) * sizeof(char16_t));
}

std::u16string_view CZynEditText::View(int offset, int count) const
{
    if (count <= 0)
        return {};
    if (offset < m_nGap && offset + count > m_nGap) {
        // To the nearer end of the range.
        MoveGap(m_nGap - offset < offset + count - m_nGap ? offset : offset + count);
    }
    return {&m_pBuffer[offset < m_nGap ? offset : offset + GapSize()], size_t(count)};
}

void CZynEditText::MoveGap(int offset) const
{
    if (offset == m_nGap)
        return;
    const int gapSize = GapSize();
    char16_t* buffer = m_pBuffer.get();
    if (offset < m_nGap)
        memmove(buffer + offset + gapSize, buffer + offset, size_t(m_nGap - offset) * sizeof(char16_t));
    else
        memmove(buffer + m_nGap, buffer + m_nGap + gapSize, size_t(offset - m_nGap) * sizeof(char16_t));
    m_nGap = offset;
    // A feed that the gap passes changes lists, from offset to distance or back: in a text of 10,
    // a feed at 7 has the distance 3. Both lists have the feed nearest to the gap at their back.
    while (!m_before.empty() && m_before.back().m_nPlace >= offset) {
        m_after.push_back({m_nLength - m_before.back().m_nPlace, m_before.back().m_fileEnd});
        m_before.pop_back();
    }
    while (!m_after.empty() && m_nLength - m_after.back().m_nPlace < offset) {
        m_before.push_back({m_nLength - m_after.back().m_nPlace, m_after.back().m_fileEnd});
        m_after.pop_back();
    }
}

void CZynEditText::Grow(int count)
{
    if (GapSize() >= count)
        return;
    // An eighth of the new length, at least 1024, is spare room, so that a run of insertions
    // seldom copies the buffer: 80000 and 8000 more give 99000.
    const int capacity = m_nLength + count + std::max(1024, (m_nLength + count) / 8);
    // Not a vector: it would clear what is about to be written.
    std::unique_ptr<char16_t[]> buffer(new char16_t[size_t(capacity)]);
    const int after = m_nLength - m_nGap;
    if (m_nGap > 0)
        memcpy(buffer.get(), m_pBuffer.get(), size_t(m_nGap) * sizeof(char16_t));
    if (after > 0)
        memcpy(buffer.get() + capacity - after, m_pBuffer.get() + m_nCapacity - after,
               size_t(after) * sizeof(char16_t));
    m_pBuffer = std::move(buffer);
    m_nCapacity = capacity;
}

void CZynEditText::Reserve(int length)
{
    Grow(length - m_nLength);
}

void CZynEditText::Insert(int offset, std::u16string_view text)
{
    const int count = int(text.size());
    if (count == 0)
        return;
    // The inserted text must not lie in this buffer, as both calls can shift or replace it.
    MoveGap(offset);
    Grow(count);
    memcpy(&m_pBuffer[m_nGap], text.data(), text.size() * sizeof(char16_t));
    const FileLineEnd fileEnd = m_after.empty() ? Usual : m_after.back().m_fileEnd;
    for (size_t n = text.find(u'\n'); n != text.npos; n = text.find(u'\n', n + 1))
        m_before.push_back({offset + int(n), fileEnd});
    m_nGap += count;
    m_nLength += count;
}

void CZynEditText::Delete(int offset, int count)
{
    if (count <= 0)
        return;
    MoveGap(offset);
    // With 10 characters, removing 3 from offset 4 gives 3 here: the feed at 6, distance 4, goes,
    // and the one at 7, distance 3, stays.
    const int fromEnd = m_nLength - offset - count;
    while (!m_after.empty() && m_after.back().m_nPlace > fromEnd)
        m_after.pop_back();
    m_nLength -= count;
}

void CZynEditText::SetAt(int offset, char16_t ch)
{
    m_pBuffer[offset < m_nGap ? offset : offset + GapSize()] = ch;
}

void CZynEditText::Empty()
{
    *this = CZynEditText();
}

int CZynEditText::GetLineFeed(int index) const
{
    const int place = AtFeed(index).m_nPlace;
    return size_t(index) < m_before.size() ? place : m_nLength - place;
}

int CZynEditText::LineFromOffset(int offset) const
{
    if (offset <= m_nGap)
        return int(std::ranges::lower_bound(m_before, offset, {}, &Feed::m_nPlace) - m_before.begin());
    // Of those behind the gap, which get nearer to the end: how many are farther from it than the offset.
    const int fromEnd = m_nLength - offset;
    const auto it = std::ranges::upper_bound(m_after, fromEnd, {}, &Feed::m_nPlace);
    return int(m_before.size()) + int(m_after.end() - it);
}
