/*
 * Keeps extremes, sums and X order of points in a tree of groups, so that questions about a run
 * needn't read each point. Touch and Forget only note what has changed; Update rebuilds those
 * groups and must run before the questions. Level 0 of m_levels groups the points read through
 * m_read, each higher level groups the one below, and the last holds a single group.
 */
#include "charts/series/PointGroups.h"

#include <algorithm>
#include <cmath>
#include <utility>

void PointGroups::Run::Add(const Run& other)
{
    // Without the test for -1 the initial 0 in lowest would count as a value. On a tie the point
    // already here stays.
    if (other.low >= 0 && (low < 0 || other.lowest < lowest)) {
        low = other.low;
        lowest = other.lowest;
    }
    if (other.high >= 0 && (high < 0 || other.highest > highest)) {
        high = other.high;
        highest = other.highest;
    }
    count += other.count;
    withX += other.withX;
    sumX += other.sumX;
    sumY += other.sumY;
    isWhole = isWhole && other.isWhole;
    isPlain = isPlain && other.isPlain;
}

void PointGroups::Group::Append(const Group& next)
{
    if (next.isEmpty)
        return;
    // The X of an empty group is no place; joining it would spoil isRising and minStep.
    if (isEmpty) {
        *this = next;
        return;
    }
    Add(next);
    isRising = isRising && next.isRising && lastX <= next.firstX;
    // Points at the same X give no step, so they don't make the least one 0.
    const double step = std::abs(next.firstX - lastX);
    minStep = std::min({minStep, next.minStep, step > 0 ? step : ZynUnset});
    lastX = next.lastX;
}

PointGroups::Group PointGroups::MakeGroup(int index) const
{
    const Point point = m_read(index);
    Group group;
    group.isEmpty = false;
    // A gap has a place too: it counts for the X order and withX, but not for count, sums or
    // extremes.
    group.firstX = group.lastX = point.x;
    group.isWhole = point.isThere;
    group.isPlain = point.isPlain;
    group.withX = point.hasX;
    if (point.isThere) {
        group.low = group.high = index;
        group.lowest = group.highest = point.y;
        group.count = 1;
        group.sumX = point.x;
        group.sumY = point.y;
    }
    return group;
}

void PointGroups::Touch(int index)
{
    const int group = index / Size;
    if (index >= m_count || (!m_touched.empty() && m_touched.back() == group))
        return;
    m_touched.push_back(group);
    // With 1000 points the limit is 31 + 32 = 63 entries; the 64th makes Update read all again.
    if (m_touched.size() > size_t(m_count / Size + Size)) // more than to read all again
        Forget();
}

void PointGroups::Update(int count)
{
    if (count == m_count && m_touched.empty())
        return;
    std::vector<int> touched = std::exchange(m_touched, {});
    std::sort(touched.begin(), touched.end());
    // Groups from here on are rebuilt: growing from 100 to 110 gives 100 / 32 = 3, as group 3 was
    // only partly filled. With an equal count, only touched groups are due at this level.
    int changed = count == m_count ? (count + Size - 1) / Size : std::min(count, m_count) / Size;
    m_count = count;
    size_t level = 0;
    for (int size = count; size > 1 || level == 0; ++level) {
        const int groups = (size + Size - 1) / Size;
        if (level == m_levels.size())
            m_levels.emplace_back();
        m_levels[level].resize(groups);
        const auto build = [&](int index) {
            Group group;
            for (int i = index * Size, end = std::min(size, i + Size); i < end; ++i)
                group.Append(level == 0 ? MakeGroup(i) : m_levels[level - 1][i]);
            m_levels[level][index] = group;
        };
        touched.erase(std::unique(touched.begin(), touched.end()), touched.end());
        for (int& index : touched) {
            if (index < std::min(changed, groups))
                build(index);
            index /= Size;
        }
        for (int i = changed; i < groups; ++i)
            build(i);
        changed /= Size;
        size = groups;
    }
    m_levels.resize(level);
}

PointGroups::Run PointGroups::Find(int first, int last) const
{
    Run found;
    int end = last + 1;
    for (size_t level = 0; first < end; ++level) {
        const auto add = [&](int index) {
            if (level == 0)
                found.Add(MakeGroup(index));
            else
                found.Add(m_levels[level - 1][index]);
        };
        const bool isTop = level == m_levels.size();
        // Single entries are taken at both ends until whole groups remain, then it goes a level
        // up. Find(30, 100) reads points 30, 31 and 96 to 100, then groups 1 and 2.
        while (first < end && (isTop || first % Size != 0))
            add(first++);
        while (first < end && end % Size != 0)
            add(--end);
        first /= Size;
        end /= Size;
    }
    return found;
}

int PointGroups::FindNext(int first, int last, bool isThere) const
{
    while (first <= last) {
        // Whole groups without any are passed over, the largest first.
        int passed = 0;
        for (int level = 0, size = Size; level < int(m_levels.size()); ++level, size *= Size) {
            // A group reaching behind last can't be used, since what it knows may lie outside.
            // Larger groups contain this one, so the climb ends.
            if (first % size != 0 || last - first + 1 < size)
                break;
            const Group& group = m_levels[level][first / size];
            if (isThere ? group.count > 0 : !group.isWhole)
                break;
            passed = size;
        }
        if (passed == 0) {
            if (m_read(first).isThere == isThere)
                return first;
            passed = 1;
        }
        first += passed;
    }
    return last + 1;
}

int PointGroups::FindX(double x) const
{
    int first = 0;
    for (int count = m_count; count > 0;) {
        // With X at 1, 2, 2, 5, FindX(2) gives 1, the first of the equals, and FindX(6) gives 4,
        // the count.
        const int half = count / 2;
        if (m_read(first + half).x < x) {
            first += half + 1;
            count -= half + 1;
        } else {
            count = half;
        }
    }
    return first;
}

const PointGroups::Run& PointGroups::GetAll() const
{
    static const Run none;
    return m_count > 0 ? m_levels.back()[0] : none;
}

bool PointGroups::IsRising() const
{
    return m_count == 0 || m_levels.back()[0].isRising;
}

double PointGroups::GetMinXStep() const
{
    return m_count == 0 ? ZynUnset : m_levels.back()[0].minStep;
}
