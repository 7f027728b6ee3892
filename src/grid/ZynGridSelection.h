#pragma once
// What is selected: ranges, the active item, from which a selection is extended, and the last one, its other end. Knows
// no window; what it must know of rows, columns and merged cells it asks.

#include <vector>

#include "grid/ZynGridTypes.h"

class CZynGridSelection
{
public:
    struct Space {
        virtual int GetRowCount() const = 0;
        virtual int GetColumnCount() const = 0;              // that are shown
        virtual int GetColumnPosition(int column) const = 0; // where it is displayed; -1: hidden
        virtual int GetColumnAtPosition(int position) const = 0;
        virtual void GrowOverMergedCells(CZynGridRange& range) const = 0;

    protected:
        ~Space() = default;
    };
    struct Change {
        std::vector<CZynGridRange> gone; // what has to be told about, also where it is selected again
        BOOL changed = FALSE;
    };

    Change Apply(const Space& space, CZynGridItemID id, DWORD flags, BOOL wholeRows);
    BOOL Contains(const Space& space, CZynGridItemID id) const;
    void SetRanges(std::vector<CZynGridRange> ranges);
    void Clear();
    void OnInsertColumn(int column); // those behind it have new numbers
    // Rows came or went. Where each old one stands now; -1: gone. FALSE: a selected one is, or they are scattered.
    BOOL FollowRows(const std::vector<int>& places, int count);
    void OnHideColumn(const Space& space, int column); // while it is still shown: its neighbours take over

    static BOOL GetPositions(const Space& space, const CZynGridRange& range, int& first, int& last); // FALSE: hidden
    static BOOL IsInRange(const Space& space, const CZynGridRange& range, CZynGridItemID id);

    const std::vector<CZynGridRange>& GetRanges() const { return m_ranges; }
    CZynGridItemID GetActive() const { return m_active; }
    CZynGridItemID GetLast() const { return m_last; }

private:
    void Add(const Space& space, CZynGridItemID id, DWORD flags, BOOL wholeRows);
    void Extend(const Space& space, CZynGridItemID id, DWORD flags, BOOL wholeRows);
    void Remove(const Space& space, CZynGridItemID id, DWORD flags, BOOL wholeRows);

    std::vector<CZynGridRange> m_ranges;
    size_t m_pieces = 1; // ranges at the end that were one before others came between its rows
    CZynGridItemID m_active;
    CZynGridItemID m_last;
};
