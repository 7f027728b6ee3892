/*
 * Turns row heights into running sums, so that places, heights and counts of shown rows come from
 * subtraction and rows are found by binary search. Rows of one height need no sums and are
 * calculated directly. Build or BuildUniform must run again whenever heights change.
 */
#include "grid/ZynGridRowLayout.h"

#include <algorithm>

void CZynGridRowLayout::Build(std::span<const int> heights)
{
    m_nRows = int(heights.size());
    m_nHeight = 0;
    // Heights of 20, 0 and 30 give the sums 0, 20, 20, 50 and the shown counts 0, 1, 1, 2.
    m_sums.resize(heights.size() + 1);
    Sum sum{};
    for (size_t i = 0; i < heights.size(); ++i) {
        m_sums[i] = sum;
        sum.height += heights[i];
        sum.shown += heights[i] > 0;
    }
    m_sums.back() = sum;
}

void CZynGridRowLayout::BuildUniform(int rows, int height)
{
    m_sums.clear();
    // A height of zero or less counts as no rows, which also keeps FindAt from dividing by zero.
    m_nRows = height > 0 ? std::max(rows, 0) : 0;
    m_nHeight = height;
}

int CZynGridRowLayout::GetShownCount(int from, int to) const
{
    from = std::clamp(from, 0, m_nRows);
    to = std::clamp(to, from, m_nRows);
    return m_sums.empty() ? to - from : m_sums[to].shown - m_sums[from].shown;
}

LONGLONG CZynGridRowLayout::GetTop(int position) const
{
    position = std::clamp(position, 0, m_nRows);
    return m_sums.empty() ? LONGLONG(position) * m_nHeight : m_sums[position].height;
}

int CZynGridRowLayout::GetHeight(int position) const
{
    if (position < 0 || position >= m_nRows)
        return 0;
    return m_sums.empty() ? m_nHeight : int(m_sums[position + 1].height - m_sums[position].height);
}

int CZynGridRowLayout::FindAt(LONGLONG y) const
{
    if (y < 0 || y >= GetTotalHeight())
        return -1;
    if (m_sums.empty())
        return int(y / m_nHeight);
    // The first sum above y ends the row that holds it. With heights 20, 0 and 30, y = 20 finds
    // the last sum and gives row 2, passing the hidden row 1.
    const auto behind =
        std::upper_bound(m_sums.begin(), m_sums.end(), y, [](LONGLONG at, const Sum& sum) { return at < sum.height; });
    return int(behind - m_sums.begin()) - 1;
}

int CZynGridRowLayout::GetShown(int number) const
{
    if (number < 0 || number >= GetShownCount())
        return -1;
    if (m_sums.empty())
        return number;
    const auto behind =
        std::upper_bound(m_sums.begin(), m_sums.end(), number, [](int at, const Sum& sum) { return at < sum.shown; });
    return int(behind - m_sums.begin()) - 1;
}

int CZynGridRowLayout::Step(int position, int count, BOOL forward) const
{
    if (count <= 0 || position < 0 || position >= m_nRows)
        return position;
    const int before = GetShownCount(0, position);
    const int shown = GetShownCount();
    int number;
    // A hidden start has its next shown row at number before, a shown one at before + 1.
    if (forward)
        number = std::min(before + count - (IsShown(position) ? 0 : 1), shown - 1);
    else
        number = std::max(before - count, 0);
    const int found = GetShown(number);
    // Behind the last shown row a step forward would lead back, so the row stays where it is.
    if (found < 0 || (forward ? found < position : found > position))
        return position;
    return found;
}
