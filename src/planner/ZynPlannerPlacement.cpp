/*
 * Finds the step of a day that a time falls in, and moves rectangles apart that would cover each
 * other. Both placements take their rectangles one at a time and give each the first line, a
 * column or a row, whose taken stretches leave it room.
 */
#include "planner/ZynPlannerPlacement.h"

#include <numeric>

#include "planner/ZynPlannerDates.h"

namespace
{

// Stretches of one line that don't overlap, by where they begin.
class Line
{
public:
    BOOL IsFree(int from, int to) const
    {
        // Stretches don't overlap, so only the neighbours on either side can be in the way. Ends
        // are exclusive: with 10 to 20 taken, 20 to 30 is free.
        const auto next = m_ends.lower_bound(from);
        if (next != m_ends.end() && next->first < to)
            return FALSE;
        return next == m_ends.begin() || std::prev(next)->second <= from;
    }
    void Take(int from, int to)
    {
        int& end = m_ends.try_emplace(from, to).first->second; // below 0 where it is scrolled out of sight
        end = std::max(to, end);
    }

private:
    std::map<int, int> m_ends;
};

}

COleDateTime CZynPlannerTimeScale::GetStepStart(const COleDateTime& time) const
{
    // Whole division drops the rest: with steps of 15 minutes, 10:37 is minute 637, which gives
    // 630, or 10:30.
    const int minute = CZynPlannerDates::GetMinutes(time) / minutes * minutes;
    return CZynPlannerDates::GetDay(time) + COleDateTimeSpan(0, 0, minute, 0);
}

COleDateTime CZynPlannerTimeScale::GetStepEnd(const COleDateTime& time) const
{
    return GetStepStart(time) + COleDateTimeSpan(0, 0, minutes - 1, 59);
}

void CZynPlannerPlacement::PlaceInColumns(std::span<CRect> rects, int left, int right, int gap)
{
    std::vector<size_t> order(rects.size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) { return rects[a].top < rects[b].top; });

    std::vector<Line> columns;
    std::vector<size_t> columnOf(rects.size());
    for (const size_t i : order) {
        size_t column = 0;
        while (column < columns.size() && !columns[column].IsFree(rects[i].top, rects[i].bottom))
            ++column;
        if (column == columns.size())
            columns.emplace_back();
        columns[column].Take(rects[i].top, rects[i].bottom);
        columnOf[i] = column;
    }
    // With one column nothing overlaps, and the rectangles keep the sides they came with.
    if (columns.size() < 2)
        return;

    const int width = (right - left) / int(columns.size());
    for (const size_t i : order) {
        CRect& rect = rects[i];
        rect.left = left + int(columnOf[i]) * width;
        // Three columns of 100 from 0, gap 2: a rectangle in the first, blocked only in the third,
        // ends at 198.
        for (size_t next = columnOf[i] + 1; next < columns.size(); ++next) {
            if (!columns[next].IsFree(rect.top, rect.bottom)) {
                rect.right = left + int(next) * width - gap;
                break;
            }
        }
    }
}

void CZynPlannerPlacement::PlaceInRows(std::span<CRect> rects, int rowStep)
{
    std::vector<Line> rows;
    for (CRect& rect : rects) {
        if (rect.IsRectEmpty())
            continue;
        size_t row = 0;
        while (row < rows.size() && !rows[row].IsFree(rect.left, rect.right))
            ++row;
        if (row == rows.size())
            rows.emplace_back();
        rows[row].Take(rect.left, rect.right);
        rect.OffsetRect(0, int(row) * rowStep);
    }
}
