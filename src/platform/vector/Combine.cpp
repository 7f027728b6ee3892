/*
 * Combines two paths by union, intersection, xor or exclusion and sends the outline to a geometry
 * sink as closed figures of straight lines. The constructor flattens both paths into edges on an
 * integer grid. Run goes down the levels where edges start or end, keeps the edges active between
 * two of them and turns each strip into spans. These leave border segments in a shared list, while
 * the lower ends of a strip are held until the next level is closed. Chaining the segments into
 * loops comes last, as it keeps pointers into that list.
 */
#include <algorithm>
#include <cmath>
#include <map>
#include <vector>

#include "platform/vector/Objects.h"

// The plane is cut into level strips in which no two edges cross. In each strip it is easy to tell from left to right
// what is inside; the borders of that, put together again, are the result.

namespace platform::vector
{

namespace
{

// Coordinates on a fine grid, so that places where edges meet are equal and not only close.
struct Vertex {
    std::int64_t x, y;
    // Exact comparison, x before y; Write relies on it to find the segment that starts where
    // another one ends.
    auto operator<=>(const Vertex&) const = default;
};

struct Edge {
    // The top is strictly above the bottom, since Add leaves level edges out; At may therefore
    // divide by the difference.
    Vertex top, bottom;
    int turn;      // +1 where the figure runs downward
    bool isSecond; // of the second path

    double At(double y) const
    {
        // At its ends an edge gives the grid vertex itself, so edges that share a vertex get the
        // same x there.
        if (y <= double(top.y))
            return double(top.x);
        if (y >= double(bottom.y))
            return double(bottom.x);
        return top.x + (y - top.y) * double(bottom.x - top.x) / double(bottom.y - top.y);
    }
    std::int64_t GridAt(std::int64_t y) const { return std::llrint(At(double(y))); }
};

// What is inside within one strip; the numbers name edges.
struct Span {
    int left, right;
    std::int64_t topLeft, topRight, bottomLeft, bottomRight;
};

struct Segment {
    // Directed so that the inside lies to the right as seen on the screen: left borders run up,
    // right ones down, upper ones rightward and lower ones leftward. That way they chain into
    // loops.
    Vertex from, to;
    int edge; // -1 for level ones
    bool isUsed = false;
};

struct Interval {
    std::int64_t from, to;
};

class Combiner
{
public:
    // The tolerance must be above zero, as coordinates are divided by the grid step made from it.
    // With 0.25 the step is 1/512, and an x of 10 becomes 5120.
    Combiner(const Path& first, const Path& second, const Matrix& secondMatrix, D2D1_COMBINE_MODE mode,
             double tolerance)
        : m_mode(mode), m_grid(tolerance / 128), m_firstWinding(first.isWinding), m_secondWinding(second.isWinding)
    {
        Add(first, D2D1_IDENTITY_MATRIX, tolerance, false);
        Add(second, secondMatrix, tolerance, true);
    }

    void Run(ID2D1GeometrySink& sink)
    {
        std::sort(m_edges.begin(), m_edges.end(), [](const Edge& a, const Edge& b) { return a.top.y < b.top.y; });
        std::sort(m_levels.begin(), m_levels.end());
        m_levels.erase(std::unique(m_levels.begin(), m_levels.end()), m_levels.end());
        std::vector<int> active;
        size_t next = 0;
        for (size_t i = 0; i + 1 < m_levels.size(); ++i) {
            const std::int64_t top = m_levels[i];
            // Both ends of an edge are levels, so an active edge spans the whole strip down to the
            // next level. Edges that start at this level are taken in, those that end at it are
            // dropped.
            while (next < m_edges.size() && m_edges[next].top.y <= top)
                active.push_back(int(next++));
            std::erase_if(active, [&](int edge) { return m_edges[edge].bottom.y <= top; });
            AddStrips(active, top, m_levels[i + 1]);
        }
        // Nothing lies below the last level, so this gives the lower borders of the last strip.
        if (!m_levels.empty())
            CloseLevel(m_levels.back(), {});
        Write(sink);
    }

private:
    void Add(const Path& path, const Matrix& matrix, double tolerance, bool isSecond)
    {
        Polylines lines;
        path.Flatten(matrix, tolerance, lines);
        auto toGrid = [this](float value) {
            constexpr double Farthest = 4e6; // beyond every picture, and still exact
            return std::llrint(std::clamp(double(value), -Farthest, Farthest) / m_grid);
        };
        for (const Polylines::Figure& figure : lines.figures) {
            if (!figure.isFilled || figure.count < 3)
                continue;
            const Point* points = lines.PointsOf(figure);
            // Starting from the last point closes the figure, even if the path left it open.
            Vertex last{toGrid(points[figure.count - 1].x), toGrid(points[figure.count - 1].y)};
            for (size_t i = 0; i < figure.count; ++i) {
                const Vertex vertex{toGrid(points[i].x), toGrid(points[i].y)};
                // Level edges cross no strip and are left out; CloseLevel finds level borders
                // again from the spans on both sides.
                if (vertex.y != last.y) {
                    const bool isDown = last.y < vertex.y;
                    m_edges.push_back({isDown ? last : vertex, isDown ? vertex : last, isDown ? 1 : -1, isSecond});
                    m_levels.push_back(vertex.y);
                    m_levels.push_back(last.y);
                }
                last = vertex;
            }
        }
    }

    bool IsInside(int first, int second) const
    {
        const bool a = m_firstWinding ? first != 0 : first & 1;
        const bool b = m_secondWinding ? second != 0 : second & 1;
        switch (m_mode) {
        case D2D1_COMBINE_MODE_INTERSECT: return a && b;
        case D2D1_COMBINE_MODE_XOR: return a != b;
        case D2D1_COMBINE_MODE_EXCLUDE: return a && !b;
        default: return a || b;
        }
    }

    // Cuts once more wherever edges cross between the two levels.
    void AddStrips(const std::vector<int>& active, std::int64_t top, std::int64_t bottom)
    {
        std::vector<std::int64_t> levels{top, bottom};
        for (size_t i = 0; i < active.size(); ++i) {
            for (size_t j = i + 1; j < active.size(); ++j) {
                const Edge& a = m_edges[active[i]];
                const Edge& b = m_edges[active[j]];
                // Edges cross where their distance changes its sign. With -30 at level 0 and 10 at
                // level 100, the cut is at 100 * (-30 / -40) = 75. A distance of zero means that
                // they meet on a level that already exists.
                const double before = a.At(double(top)) - b.At(double(top));
                const double after = a.At(double(bottom)) - b.At(double(bottom));
                if ((before < 0) == (after < 0) || before == 0 || after == 0)
                    continue;
                const std::int64_t crossing = std::llrint(top + (bottom - top) * (before / (before - after)));
                if (crossing > top && crossing < bottom)
                    levels.push_back(crossing);
            }
        }
        std::sort(levels.begin(), levels.end());
        levels.erase(std::unique(levels.begin(), levels.end()), levels.end());
        for (size_t i = 0; i + 1 < levels.size(); ++i)
            AddStrip(active, levels[i], levels[i + 1]);
    }

    void AddStrip(const std::vector<int>& active, std::int64_t top, std::int64_t bottom)
    {
        // Edges may meet at an end of the strip and have the same x there; in the middle their
        // order shows.
        const double middle = (double(top) + double(bottom)) / 2;
        std::vector<std::pair<double, int>> order;
        for (int edge : active)
            order.push_back({m_edges[edge].At(middle), edge});
        std::sort(order.begin(), order.end());

        std::vector<Span> spans;
        int first = 0, second = 0;
        bool isInside = false;
        for (const auto& [x, edge] : order) {
            (m_edges[edge].isSecond ? second : first) += m_edges[edge].turn;
            if (IsInside(first, second) == isInside)
                continue;
            isInside = !isInside;
            std::int64_t upper = m_edges[edge].GridAt(top);
            std::int64_t lower = m_edges[edge].GridAt(bottom);
            if (!spans.empty()) {
                // On the grid, edges that cross close by may have changed places at an end of the strip.
                const Span& last = spans.back();
                // No border may lie left of the one before it. If that one is at 40 and this one
                // rounds to 39, it moves to 40, so spans neither overlap nor turn inside out.
                upper = std::max(upper, isInside ? last.topRight : last.topLeft);
                lower = std::max(lower, isInside ? last.bottomRight : last.bottomLeft);
            }
            if (!isInside) {
                spans.back().right = edge;
                spans.back().topRight = upper;
                spans.back().bottomRight = lower;
                if (spans.back().topLeft >= upper && spans.back().bottomLeft >= lower)
                    spans.pop_back();
            } else if (!spans.empty() && spans.back().topRight >= upper && spans.back().bottomRight >= lower) {
                // Both lie against one another: no border between them.
            } else {
                spans.push_back({edge, -1, upper, upper, lower, lower});
            }
        }
        // Has to come before this strip's lower ends go into m_above, which still holds those of
        // the strip above and is emptied by the call.
        CloseLevel(top, spans);
        for (const Span& span : spans) {
            m_segments.push_back({{span.bottomLeft, bottom}, {span.topLeft, top}, span.left});
            m_segments.push_back({{span.topRight, top}, {span.bottomRight, bottom}, span.right});
            m_above.push_back({span.bottomLeft, span.bottomRight});
        }
    }

    // Level borders are where there is something on one side only.
    void CloseLevel(std::int64_t y, const std::vector<Span>& below)
    {
        // Counts intervals that begin and end at each x, those above in the first number, those
        // below in the second. With 0 to 10 above and 4 to 16 below, 0 to 4 becomes a lower
        // border, 4 to 10 none and 10 to 16 an upper border.
        std::map<std::int64_t, std::pair<int, int>> changes;
        for (const Interval& interval : m_above) {
            ++changes[interval.from].first;
            --changes[interval.to].first;
        }
        for (const Span& span : below) {
            ++changes[span.topLeft].second;
            --changes[span.topRight].second;
        }
        m_above.clear();
        int upper = 0, lower = 0;
        std::int64_t from = 0;
        for (const auto& [x, change] : changes) {
            // The counts still describe the stretch that ends at x, so its border is written
            // before the changes at x are added.
            if ((upper > 0) != (lower > 0)) {
                if (lower > 0)
                    m_segments.push_back({{from, y}, {x, y}, -1});
                else
                    m_segments.push_back({{x, y}, {from, y}, -1});
            }
            upper += change.first;
            lower += change.second;
            from = x;
        }
    }

    void Write(ID2D1GeometrySink& sink)
    {
        std::erase_if(m_segments, [](const Segment& segment) { return segment.from == segment.to; });
        // Points into m_segments, which must not grow from here on. Several segments may start in
        // one vertex where loops touch.
        std::multimap<Vertex, Segment*> starts;
        for (Segment& segment : m_segments)
            starts.emplace(segment.from, &segment);
        for (Segment& start : m_segments) {
            if (start.isUsed)
                continue;
            std::vector<Segment*> loop;
            for (Segment* segment = &start; segment;) {
                segment->isUsed = true;
                loop.push_back(segment);
                // As many segments start in a vertex as end in it, so the walk runs out of unused
                // ones only back at its start.
                auto [first, last] = starts.equal_range(segment->to);
                auto next = std::find_if(first, last, [](const auto& entry) { return !entry.second->isUsed; });
                segment = next == last ? nullptr : next->second;
            }
            WriteLoop(loop, sink);
        }
    }

    void WriteLoop(const std::vector<Segment*>& loop, ID2D1GeometrySink& sink)
    {
        // Pieces of one edge become one line again.
        std::vector<D2D1_POINT_2F> points;
        // Beginning with the last segment avoids a needless corner where the loop happened to
        // start in the middle of an edge.
        const Segment* before = loop.back();
        for (const Segment* segment : loop) {
            // All level pieces share the number -1, so for them the direction has to agree as
            // well.
            const bool goesOn =
                before->edge == segment->edge &&
                (segment->edge >= 0 || (before->from.x < before->to.x) == (segment->from.x < segment->to.x));
            if (!goesOn)
                points.push_back({float(segment->from.x * m_grid), float(segment->from.y * m_grid)});
            before = segment;
        }
        if (points.size() < 3)
            return;
        sink.BeginFigure(points[0], D2D1_FIGURE_BEGIN_FILLED);
        for (size_t i = 1; i < points.size(); ++i)
            sink.AddLine(points[i]);
        sink.EndFigure(D2D1_FIGURE_END_CLOSED);
    }

    const D2D1_COMBINE_MODE m_mode;
    const double m_grid;
    const bool m_firstWinding;
    const bool m_secondWinding;
    std::vector<Edge> m_edges;
    std::vector<std::int64_t> m_levels;
    std::vector<Interval> m_above; // what ends at the level that comes next
    std::vector<Segment> m_segments;
};

}

// Only figures are written; setting the sink's fill mode and closing it are left to the caller.
// Holes run the other way round than outer borders, so either fill mode gives the same result.
void Combine(const Path& first, const Path& second, const Matrix& secondMatrix, D2D1_COMBINE_MODE mode,
             double tolerance, ID2D1GeometrySink& sink)
{
    Combiner(first, second, secondMatrix, mode, tolerance).Run(sink);
}

}
