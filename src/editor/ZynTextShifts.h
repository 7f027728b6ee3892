#pragma once
// How offsets moved through thousands of changes of a text, for what needn't know it after each of them.

#include <cstddef>
#include <deque>

class CZynTextShifts
{
public:
    bool IsEmpty() const { return m_shifts.empty(); }

    // A change at an offset of the text as it was just before it. FALSE: it lies among earlier ones, which must be made
    // use of first. Changes that go through the text in one direction, as replacing and undoing do, come together.
    bool Add(int offset, int inserted, int removed);

    int ShiftStart(int offset) const; // text put in right there comes before it
    int ShiftEnd(int offset) const;   // behind a last character: text put in there comes after it

private:
    struct Shift {
        int nOffset; // in the text before all changes
        int nInserted, nRemoved;
        mutable int nBefore; // the sum of all earlier ones
    };

    int Apply(size_t count, int offset) const;

    std::deque<Shift> m_shifts;
    int m_nTotal = 0;
    mutable bool m_bSummed = false;
};
