#pragma once
// Which rows are shown and where, as distances from the top of the first one. Knows no window; a row is its place in
// the list.

#include <span>
#include <vector>

#include "platform/platform.h"

class CZynGridRowLayout
{
public:
    void Build(std::span<const int> heights); // 0: not shown
    void BuildUniform(int rows, int height);  // keeps nothing for each row
    void Clear() { BuildUniform(0, 0); }

    int GetCount() const { return m_nRows; }
    int GetShownCount() const { return GetShownCount(0, m_nRows); }
    int GetShownCount(int from, int to) const; // in [from, to)
    LONGLONG GetTotalHeight() const { return GetTop(m_nRows); }
    LONGLONG GetTop(int position) const;
    int GetHeight(int position) const;
    BOOL IsShown(int position) const { return GetHeight(position) > 0; }
    int FindAt(LONGLONG y) const;   // the shown row there; -1 outside
    int GetShown(int number) const; // the shown row with that many shown ones before it; -1: there is none
    // That many shown rows on. A hidden row counts as standing between its shown neighbours; where rows end, the last
    // shown one on the way is the answer, or the row itself.
    int Step(int position, int count, BOOL forward) const;

private:
    struct Sum { // of all rows before
        LONGLONG height;
        int shown;
    };
    std::vector<Sum> m_sums; // one more than rows; empty when all are alike
    int m_nRows = 0;
    int m_nHeight = 0;
};
