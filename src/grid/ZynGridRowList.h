#pragma once
// Rows in their order; a parent stands right before its subtree. The list doesn't own them.

#include <vector>

#include "platform/platform.h"

class CZynGridRow;

class CZynGridRowList
{
public:
    // Each row remembers its place in that member of its own.
    explicit CZynGridRowList(int CZynGridRow::*place) : m_place(place) {}

    int GetCount() const { return int(m_rows.size()) - m_nGap; }
    BOOL IsEmpty() const { return GetCount() == 0; }
    CZynGridRow* GetAt(int position) const;      // null outside
    int Find(const CZynGridRow* row) const;      // -1; constant time, but for the first call after a change
    int GetSubtreeEnd(int position) const;       // by the rows' own counts of descendants
    void Insert(int position, CZynGridRow* row); // behind the last: appended
    void Remove(int position, int count = 1);    // doesn't delete
    void Move(int position, int count, int to);  // `to` counts as if they were out already
    void Assign(std::vector<CZynGridRow*> rows);
    void RemoveAll() { Assign({}); }

private:
    CZynGridRow*& At(int position) const;
    void MoveGap(int position);

    // The free room stands where rows were inserted last, so that a tree can be filled anywhere, row by row.
    mutable std::vector<CZynGridRow*> m_rows;
    int m_nGapStart = 0;
    int m_nGap = 0;
    mutable int m_nNumbered = 0; // so many rows from the first know their place
    int CZynGridRow::*m_place;
};
