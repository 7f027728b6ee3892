#pragma once

// Answers where the lowest and the highest of any run of points lie, without going over them: thirty-two points make a
// group that knows its own, thirty-two groups the next one. So a million points are drawn, zoomed and added to as
// quickly as a thousand.

#include <algorithm>
#include <functional>
#include <vector>

#include "charts/ZynChartTypes.h"

class PointGroups
{
public:
    struct Point {
        double x = 0, y = 0;
        bool hasX = false;   // else it lies where its number says
        bool isThere = true; // FALSE: a gap
        bool isPlain = true; // it looks like the series, and is no more than a place
    };
    struct Run {
        // The points with the least and the greatest value; -1: none is there.
        int low = -1, high = -1;
        double lowest = 0, highest = 0;
        int count = 0; // of those that are there, as the sums
        double sumX = 0, sumY = 0;
        int withX = 0;
        bool isWhole = true; // without gaps
        bool isPlain = true;

        void Add(const Run& other);
    };

    explicit PointGroups(std::function<Point(int)> read) : m_read(std::move(read)) {}

    // A point has changed, or may be changed by whoever asked for it.
    void Touch(int index);
    void Forget(int first = 0) { m_count = std::min(m_count, first); } // all from there on have changed
    // Before questions: reads what is new.
    void Update(int count);

    int GetCount() const { return m_count; }
    Point Read(int index) const { return m_read(index); }
    Run Find(int first, int last) const;
    // The first point from `first` on that is there, or isn't; behind `last` when there is none.
    int FindNext(int first, int last, bool isThere) const;
    int FindX(double x) const; // the first point that doesn't lie before it; all must be rising

    const Run& GetAll() const;
    bool IsRising() const; // X never falls back
    double GetMinXStep() const;

    static constexpr int Size = 32;

private:
    struct Group : Run {
        double firstX = 0, lastX = 0;
        double minStep = ZynUnset; // between neighbours in different places
        bool isRising = true;
        bool isEmpty = true;

        void Append(const Group& next);
    };
    Group MakeGroup(int index) const; // of a single point

    std::function<Point(int)> m_read;
    int m_count = 0;
    std::vector<std::vector<Group>> m_levels;
    std::vector<int> m_touched; // groups of the lowest level
};

// The end of a run that begins at `first`: behind the last of the points that are the same, which all lie together.
// Most runs are as long as the one before, and that is the guess.
template <class IsSame>
int FindRunEnd(int first, int last, int guess, IsSame isSame)
{
    int inside = first, end = last + 1;
    for (int step = std::max(guess, 1); inside + step < end; step *= 2) {
        if (!isSame(inside + step)) {
            end = inside + step;
            break;
        }
        inside += step;
    }
    while (end - inside > 1) {
        const int middle = inside + (end - inside) / 2;
        (isSame(middle) ? inside : end) = middle;
    }
    return end;
}
