/*
 * Holds rows in a vector with a movable gap, so that repeated inserting and removing near one
 * place shifts few pointers. Each row stores its own position, but only the first m_nNumbered of
 * these are valid. Find numbers further rows as needed, and changes cut that count back.
 */
#include "grid/ZynGridRowList.h"

#include <algorithm>

#include "grid/ZynGridRow.h"

CZynGridRow*& CZynGridRowList::At(int position) const
{
    // With the gap starting at 3 and 4 long, position 2 is at index 2 and position 3 at index 7.
    return m_rows[position < m_nGapStart ? position : position + m_nGap];
}

CZynGridRow* CZynGridRowList::GetAt(int position) const
{
    return position >= 0 && position < GetCount() ? At(position) : nullptr;
}

int CZynGridRowList::Find(const CZynGridRow* row) const
{
    if (!row)
        return -1;
    const int place = row->*m_place;
    // The stored place may be out of date, so it counts only within the numbered part and if the
    // row really stands there.
    if (place >= 0 && place < m_nNumbered && At(place) == row)
        return place;
    for (const int count = GetCount(); m_nNumbered < count;) {
        CZynGridRow* next = At(m_nNumbered);
        next->*m_place = m_nNumbered++;
        if (next == row)
            return m_nNumbered - 1;
    }
    return -1;
}

int CZynGridRowList::GetSubtreeEnd(int position) const
{
    const CZynGridRow* row = GetAt(position);
    return row ? std::min(position + 1 + row->GetSubItemsCount(TRUE), GetCount()) : position;
}

void CZynGridRowList::MoveGap(int position)
{
    // The ranges may overlap, so rows moving towards the end are copied from the back.
    if (position < m_nGapStart)
        std::move_backward(m_rows.begin() + position, m_rows.begin() + m_nGapStart,
                           m_rows.begin() + m_nGapStart + m_nGap);
    else
        std::move(m_rows.begin() + m_nGapStart + m_nGap, m_rows.begin() + position + m_nGap,
                  m_rows.begin() + m_nGapStart);
    m_nGapStart = position;
}

void CZynGridRowList::Insert(int position, CZynGridRow* row)
{
    const int count = GetCount();
    if (position < 0 || position > count)
        position = count;
    if (!m_nGap) {
        // Room grows with the list, so that most insertions need no new memory.
        const int room = std::max(16, count / 2);
        m_rows.insert(m_rows.begin() + m_nGapStart, size_t(room), nullptr);
        m_nGap = room;
    }
    MoveGap(position);
    m_rows[m_nGapStart++] = row;
    --m_nGap;
    row->*m_place = position;
    // Rows behind the new one have moved by one: with 10 numbered, inserting at 4 leaves 5 valid.
    m_nNumbered = m_nNumbered >= position ? position + 1 : m_nNumbered;
}

void CZynGridRowList::Remove(int position, int count)
{
    count = std::min(count, GetCount() - position);
    if (position < 0 || count <= 0)
        return;
    // This must come before MoveGap, while At still finds these rows.
    for (int i = position; i < position + count; ++i)
        At(i)->*m_place = -1;
    MoveGap(position);
    m_nGap += count;
    m_nNumbered = std::min(m_nNumbered, position);
}

void CZynGridRowList::Move(int position, int count, int to)
{
    std::vector<CZynGridRow*> rows;
    for (int i = 0; i < count; ++i)
        rows.push_back(GetAt(position + i));
    // The target position counts in the list without the moved rows.
    Remove(position, count);
    for (CZynGridRow* row : rows)
        Insert(to++, row);
}

void CZynGridRowList::Assign(std::vector<CZynGridRow*> rows)
{
    m_rows = std::move(rows);
    m_nGapStart = int(m_rows.size());
    m_nGap = 0;
    m_nNumbered = 0;
}
