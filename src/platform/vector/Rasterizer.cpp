/*
 * Collects edges as signed changes of area in a grid of cells, then adds the changes up along each
 * row to get coverage for a SpanSink. AddLine cuts an edge to the box and hands it to AddExact,
 * AddCenters or AddLevel, which write cells and mark the blocks they touch. Sweep visits only
 * marked blocks, sends the stretches between them as runs of one coverage, and zeroes what it
 * reads. The next Begin relies on those zeros, so the order is Begin, edges, Sweep.
 */
#include "platform/vector/Rasterizer.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

namespace platform::vector
{

namespace
{

// Positions have 8 bits below the pixel. A cell holds twice the area that the edges left of it or in it add or take
// away, so a covered pixel counts 2 * 256 * 256.
constexpr int One = 256;
constexpr int FullShift = 17;
constexpr int Full = 1 << FullShift;

// Opposite directions land four bits apart, which lets Opposite just swap the halves: (3, 1) gives
// bit 0 and (-3, -1) gives bit 4.
Sides DirectionOf(double dx, double dy)
{
    int turn = 0;
    if (dy < 0 || (dy == 0 && dx < 0)) {
        turn = 4;
        dx = -dx;
        dy = -dy;
    }
    int octant = dx > 0 ? (dx > dy ? 0 : 1) : (-dx < dy ? 2 : 3);
    return Sides(1 << (turn + octant));
}

// How much of its height an edge passes for each step to the side, with 32 more bits.
std::int64_t RisePerUnit(int dx, int dy, int sign)
{
    return dx ? std::int64_t(double(dy) * sign / std::abs(dx) * 4294967296.0) : 0;
}

int Coverage(int sum, bool winding)
{
    int area = std::abs(sum);
    if (!winding) {
        // Even-odd coverage rises and falls with a period of 2 * Full, a power of two, so a mask
        // does the division. An area of 1.5 * Full folds back to half and gives 128.
        area &= 2 * Full - 1;
        if (area > Full)
            area = 2 * Full - area;
    } else if (area > Full) {
        area = Full;
    }
    return (area * 255 + Full / 2) >> FullShift;
}

}

// A row's cells and marks, at hand for the edges that run through many rows.
struct Rasterizer::Row {
    int* cells;
    std::uint64_t* marks;
    Sides* sides; // null: they aren't kept
    Sides side;

    void Step(int pitch, int words)
    {
        cells += pitch;
        marks += words;
        if (sides)
            sides += pitch;
    }
    void Mark(int cell) const
    {
        // One bit stands for four cells: cell 300 is in block 75, so bit 11 of word 1. A changed
        // cell must be marked, or Sweep would neither count nor clear it.
        marks[cell >> 8] |= std::uint64_t(1) << (cell >> 2 & 63);
        if (sides)
            sides[cell] |= side;
    }
    // A height whose middle lies half of `offset` right of the cell's left edge.
    void Add(int cell, int height, int offset) const
    {
        // Both shares add up to height * 512, so a full height of 256 gives Full. With the edge in
        // the cell's middle, offset is 256: half counts in this cell, and the sum is complete from
        // the next one on.
        cells[cell] += height * (2 * One - offset);
        cells[cell + 1] += height * offset;
        Mark(cell);
        Mark(cell + 1);
    }
};

void Rasterizer::Begin(const RECT& box, bool antialias, bool keepSides)
{
    m_box = box;
    m_width = std::max(0, int(box.right - box.left));
    m_height = std::max(0, int(box.bottom - box.top));
    // An edge on the right border writes to cells m_width and m_width + 1, hence 2 more. Rounding
    // up to 8 keeps blocks of four whole: a width of 10 gives 16.
    m_pitch = (m_width + 2 + 7) & ~7;
    m_antialias = antialias;
    m_keepSides = keepSides && antialias;
    m_words = (m_pitch >> 8) + 1;
    // An empty range, so a Sweep without edges does nothing.
    m_firstRow = m_height;
    m_lastRow = -1;
    m_area = 0;

    size_t cells = size_t(m_pitch) * m_height;
    // Buffers only grow. New cells start at zero and Sweep has cleared the used ones, so the pitch
    // may change without wiping anything.
    if (m_cells.size() < cells)
        m_cells.resize(cells);
    if (m_marks.size() < size_t(m_words) * m_height)
        m_marks.resize(size_t(m_words) * m_height);
    if (m_keepSides && m_sides.size() < cells)
        m_sides.resize(cells);
    if (m_coverage.size() < size_t(m_pitch))
        m_coverage.resize(m_pitch);
    if (m_keepSides && m_spanSides.size() < size_t(m_pitch))
        m_spanSides.resize(m_pitch);
}

void Rasterizer::AddFigure(const Point* points, size_t count)
{
    if (count < 3)
        return;
    for (size_t i = 1; i < count; ++i)
        AddLine(points[i - 1], points[i]);
    AddLine(points[count - 1], points[0]);
}

void Rasterizer::AddLine(Point from, Point to)
{
    double x0 = double(from.x) - m_box.left;
    double y0 = double(from.y) - m_box.top;
    double x1 = double(to.x) - m_box.left;
    double y1 = double(to.y) - m_box.top;
    if (m_keepSides) {
        // Sums to twice the signed area once the figures are closed. It is taken before the
        // cutting, so parts outside the box count for IsReversed too.
        m_area += x0 * y1 - x1 * y0;
        m_side = DirectionOf(x1 - x0, y1 - y0);
    }

    // Always from the top downward: an edge that two figures share is then cut the same way for both.
    int sign = 1;
    if (y0 > y1) {
        std::swap(x0, x1);
        std::swap(y0, y1);
        sign = -1;
    }
    // Both ends round to the same height, where AddExact would drop the edge and its pixels would
    // get no side.
    if (m_keepSides && y1 - y0 < 1.0 / One && std::lrint(y0 * One) == std::lrint(y1 * One))
        return AddLevel(std::min(x0, x1), std::max(x0, x1), y0);
    const double width = m_width;
    const double height = m_height;
    if (!(y0 < height && y1 > 0 && y0 < y1))
        return;
    // What lies above or below the box can go, since a row's coverage depends only on edges within
    // that row.
    if (y0 < 0 || y1 > height) {
        double slope = (x1 - x0) / (y1 - y0);
        if (y1 > height) {
            x1 = x0 + (height - y0) * slope;
            y1 = height;
        }
        if (y0 < 0) {
            x0 -= y0 * slope;
            y0 = 0;
        }
    }
    if (!m_antialias) {
        AddCenters(x0, y0, x1, y1, sign);
        return;
    }

    auto fixed = [](double value) { return int(std::lrint(value * One)); };
    if (x0 >= 0 && x1 >= 0 && x0 <= width && x1 <= width) {
        AddExact(fixed(x0), fixed(y0), fixed(x1), fixed(y1), sign);
        return;
    }
    if (!(x0 < width || x1 < width)) // to the right of everything; also where there is no number
        return;
    // Still counts, as everything to its right in the row is affected; its height moves to the
    // left border.
    if (x0 <= 0 && x1 <= 0) {
        AddExact(0, fixed(y0), 0, fixed(y1), sign);
        return;
    }
    // What lies left of the box counts as running down its edge; what lies right of it doesn't count.
    const double slope = (y1 - y0) / (x1 - x0);
    // An edge from (-10, 0) to (10, 20) crosses the left border at height 10. It becomes a piece
    // down the border from 0 to 10 and one from (0, 10) to (10, 20). Clamping to the rounded ends
    // keeps the pieces in order, so their heights add up.
    const int atLeft = std::clamp(fixed(y0 - x0 * slope), fixed(y0), fixed(y1));
    const int atRight = std::clamp(fixed(y0 + (width - x0) * slope), fixed(y0), fixed(y1));
    auto cutX = [&](double x) { return fixed(std::clamp(x, 0.0, width)); };
    auto cutY = [&](double x, double y) { return x < 0 ? atLeft : x > width ? atRight : fixed(y); };
    const int top = cutY(x0, y0);
    const int bottom = cutY(x1, y1);
    if (x0 < 0)
        AddExact(0, fixed(y0), 0, top, sign);
    AddExact(cutX(x0), top, cutX(x1), bottom, sign);
    if (x1 < 0)
        AddExact(0, bottom, 0, fixed(y1), sign);
}

// An edge that runs along a row changes no coverage, but its pixels have a side.
void Rasterizer::AddLevel(double x0, double x1, double y)
{
    if (!(y > 0 && y < m_height && x0 < m_width && x1 > 0))
        return;
    const int place = int(std::lrint(y * One));
    // On the border between two rows the edge lies inside no pixel. This also catches a height
    // that rounds up to the bottom of the box.
    if (place % One == 0)
        return;
    const int y0 = place / One, end = int(std::ceil(std::min(x1, double(m_width))));
    m_firstRow = std::min(m_firstRow, y0);
    m_lastRow = std::max(m_lastRow, y0);
    const Row row = RowAt(y0);
    for (int cell = int(std::max(x0, 0.0)); cell < end; ++cell)
        row.Mark(cell);
}

// A pixel belongs to the figure when its middle does.
void Rasterizer::AddCenters(double x0, double y0, double x1, double y1, int sign)
{
    // A middle exactly at y0 counts and one at y1 doesn't, so edges that meet there share no row:
    // 0.5 to 2.5 gives rows 0 and 1.
    int first = int(std::ceil(y0 - 0.5));
    int end = std::min(m_height, int(std::ceil(y1 - 0.5)));
    if (first >= end)
        return;
    m_firstRow = std::min(m_firstRow, first);
    m_lastRow = std::max(m_lastRow, end - 1);
    double slope = (x1 - x0) / (y1 - y0);
    for (int row = first; row < end; ++row) {
        double x = x0 + (row + 0.5 - y0) * slope;
        // The first pixel whose middle isn't left of the edge. Beyond the box it is the spare cell
        // m_width, which is never shown.
        int cell = x <= 0.5 ? 0 : x > m_width ? m_width : int(std::ceil(x - 0.5));
        const Row there = RowAt(row);
        there.cells[cell] += sign * Full;
        there.Mark(cell);
    }
}

Rasterizer::Row Rasterizer::RowAt(int row)
{
    return {&m_cells[size_t(row) * m_pitch], &m_marks[size_t(row) * m_words],
            m_keepSides ? &m_sides[size_t(row) * m_pitch] : nullptr, m_side};
}

// One row's part of an edge; within the row its direction doesn't matter.
inline void Rasterizer::AddRow(const Row& row, int y, int x0, int x1, int height, std::int64_t rise)
{
    if (x0 >> 8 == x1 >> 8)
        row.Add(x0 >> 8, height, (x0 & 255) + (x1 & 255));
    else
        AddLongRow(y, std::min(x0, x1), std::max(x0, x1), height, rise);
}

void Rasterizer::AddExact(int x0, int y0, int x1, int y1, int sign)
{
    if (y0 >= y1)
        return;
    int y = y0 >> 8;
    // An edge that ends on a row's border doesn't enter the next row: y1 = 512 gives row 1.
    const int last = (y1 - 1) >> 8;
    m_firstRow = std::min(m_firstRow, y);
    m_lastRow = std::max(m_lastRow, last);
    Row row = RowAt(y);
    if (y == last)
        return AddRow(row, y, x0, x1, (y1 - y0) * sign, RisePerUnit(x1 - x0, y1 - y0, sign));
    const int pitch = m_pitch, words = m_words;
    if (x0 == x1) {
        const int cell = x0 >> 8;
        const int offset = (x0 & 255) * 2;
        int height = One - (y0 & 255);
        for (; y <= last; ++y, row.Step(pitch, words)) {
            if (y == last)
                height = y1 - (last << 8);
            row.Add(cell, height * sign, offset);
            height = One;
        }
        return;
    }
    const std::int64_t rise = RisePerUnit(x1 - x0, y1 - y0, sign);
    // 16 more bits carry the position from row to row.
    const double slope = double(x1 - x0) / (y1 - y0) * 65536;
    const std::int64_t step = std::llrint(slope * One);
    // The position at the bottom of the first row; 0x8000 is a half, so the shift by 16 rounds.
    std::int64_t x = (std::int64_t(x0) << 16) + 0x8000 + std::llrint(slope * (One - (y0 & 255)));
    int next = int(x >> 16);
    AddRow(row, y, x0, next, (One - (y0 & 255)) * sign, rise);
    // The step comes before the test, so after the loop row stands at the last row, which ends at
    // x1 itself.
    while (row.Step(pitch, words), ++y < last) {
        int from = next;
        x += step;
        next = int(x >> 16);
        AddRow(row, y, from, next, One * sign, rise);
    }
    AddRow(row, y, next, x1, (y1 - (last << 8)) * sign, rise);
}

void Rasterizer::AddLongRow(int y, int x0, int x1, int height, std::int64_t rise)
{
    const Row row = RowAt(y);
    int cell = x0 >> 8;
    const int lastCell = x1 >> 8;
    // The height is shared out so that the parts add up to it exactly.
    std::int64_t sum = rise * (One - (x0 & 255)) + (std::int64_t(1) << 31);
    int done = int(sum >> 32);
    // From x = 128 to 640 with a height of 256, the cells get 64, 128 and 64. Each part is the
    // difference of two rounded totals, so rounding errors don't pile up, and the last cell takes
    // the rest.
    row.Add(cell, done, (x0 & 255) + One);
    for (++cell; cell < lastCell; ++cell) {
        sum += rise * One;
        int part = int(sum >> 32) - done;
        done += part;
        row.Add(cell, part, One);
    }
    row.Add(cell, height - done, x1 & 255);
}

void Rasterizer::Sweep(bool winding, SpanSink& sink)
{
    for (int row = m_firstRow; row <= m_lastRow; ++row)
        SweepRow(row, winding, sink);
}

// Takes the changes and sides out of some cells and turns the changes into coverage. The count is a multiple of four.
inline int Rasterizer::Accumulate(size_t first, int count, int sum, bool winding)
{
    int* cells = &m_cells[first];
    std::uint8_t* coverage = m_coverage.data();
    using Four = int __attribute__((vector_size(16)));
    using Bytes = std::uint8_t __attribute__((vector_size(4)));
    const Four none{};
    Four sums = none + sum;
    for (int i = 0; i < count; i += 4) {
        Four area;
        std::memcpy(&area, cells + i, sizeof area);
        // Cleared as soon as read, which leaves the grid zero for the next Begin.
        std::memcpy(cells + i, &none, sizeof none);
        if (m_keepSides) {
            std::memcpy(&m_spanSides[i], &m_sides[first + i], BlockSize);
            std::memcpy(&m_sides[first + i], &none, BlockSize);
        }
        // Two shifted additions make running sums: 1, 2, 3, 4 becomes 1, 3, 5, 7 and then 1, 3, 6,
        // 10.
        area += __builtin_shufflevector(none, area, 0, 4, 5, 6);
        area += __builtin_shufflevector(none, area, 0, 1, 4, 5);
        area += sums;
        sums = __builtin_shufflevector(area, area, 3, 3, 3, 3);
        Four sign = area >> 31;
        area = (area ^ sign) - sign;
        if (!winding) {
            area &= 2 * Full - 1;
            area = area > Full ? 2 * Full - area : area;
        }
        area = area > Full ? none + Full : area;
        // Times 255 with the same rounding as in Coverage, so masks and runs agree on equal sums.
        area = ((area << 8) - area + Full / 2) >> FullShift;
        Bytes bytes = __builtin_convertvector(area, Bytes);
        std::memcpy(coverage + i, &bytes, sizeof bytes);
    }
    return sums[0];
}

void Rasterizer::SweepRow(int row, bool winding, SpanSink& sink)
{
    const int y = m_box.top + row;
    std::uint64_t* marks = &m_marks[size_t(row) * m_words];
    int sum = 0;
    int x = 0;
    for (int word = 0; word < m_words; ++word) {
        std::uint64_t bits = std::exchange(marks[word], 0);
        while (bits) {
            int first = __builtin_ctzll(bits);
            // Finds how many marked blocks follow each other. Bits 11100 give first = 2 and count
            // = 3, so cells 8 to 20. Zero means all 64 are set, and __builtin_ctzll has no result
            // for that.
            std::uint64_t from = ~(bits >> first);
            int count = from ? __builtin_ctzll(from) : 64;
            int start = (word * 64 + first) * BlockSize;
            int end = start + count * BlockSize;
            if (int level = Coverage(sum, winding); level && start > x)
                sink.Run(y, m_box.left + x, std::min(start, m_width) - x, std::uint8_t(level));
            sum = Accumulate(size_t(row) * m_pitch + start, end - start, sum, winding);
            // A block wholly right of the box was accumulated just to clear its cells.
            if (start < m_width)
                sink.Mask(y, m_box.left + start, std::min(end, m_width) - start, m_coverage.data(),
                          m_keepSides ? m_spanSides.data() : nullptr);
            x = end;
            // Shifting by 64 is undefined, so a group that reaches the word's end is handled
            // apart.
            bits = first + count >= 64 ? 0 : bits >> (first + count) << (first + count);
        }
    }
    // Edges right of the box were dropped, so a figure that goes on past it still has its sum here
    // and fills the rest of the row.
    if (int level = Coverage(sum, winding); level && x < m_width)
        sink.Run(y, m_box.left + x, m_width - x, std::uint8_t(level));
}

}
