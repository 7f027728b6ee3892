/*
 * Thins out a line with very many points to what can be told apart on screen. The drawn points are
 * first split into pieces at gaps, unless gaps are bridged, and each piece is then walked in
 * columns of half a pixel along the category axis. Sparse columns keep their points, while crowded
 * ones are reduced to their extremes, which the point groups look up.
 */
#include "charts/renderers/LineOutline.h"

#include <algorithm>
#include <cmath>

#include "charts/axes/AxisMap.h"
#include "charts/series/ZynChartSeries.h"

namespace
{

class OutlineMaker
{
public:
    OutlineMaker(const CZynChartSeries& series, const PointGroups& groups)
        : m_groups(groups), m_xMap(*series.GetRelatedAxis(0)), m_yMap(*series.GetRelatedAxis(1)),
          m_isIndexed(series.GetRelatedAxis(0)->IsIndexedMode()), m_hasX(groups.GetAll().withX > 0),
          m_isVertical(series.GetRelatedAxis(0)->IsVertical())
    {
    }

    CZynPolygon Make(int first, int last) const
    {
        constexpr int Few = 4;
        CZynPolygon outline;
        int width = 1;
        for (int i = first; i <= last; i += width) {
            // The width of the previous column serves as the guess for this one, as neighbouring
            // columns tend to hold similar numbers of points.
            width = FindColumnEnd(i, last, width) - i;
            if (width <= Few) {
                for (int k = i; k < i + width; ++k)
                    if (const PointGroups::Point point = m_groups.Read(k); point.isThere)
                        Add(outline, k, point.y);
                continue;
            }
            const PointGroups::Run run = m_groups.Find(i, i + width - 1);
            // A negative index means that the column holds no point at all, as can happen within a
            // bridged gap.
            if (run.low < 0)
                continue;
            // The two extremes are added in the order of their indexes, so the outline doesn't run
            // backwards. With the lowest at 12 and the highest at 40 the line rises; the other way
            // round it falls.
            const BOOL isRising = run.low < run.high;
            Add(outline, std::min(run.low, run.high), isRising ? run.lowest : run.highest);
            if (run.low != run.high)
                Add(outline, std::max(run.low, run.high), isRising ? run.highest : run.lowest);
        }
        return outline;
    }

private:
    double GetAlong(int index) const
    {
        // Without X values the points count from 1, so index 0 stands at 1.
        return m_xMap(m_isIndexed ? index : m_hasX ? m_groups.Read(index).x : index + 1);
    }
    double GetColumn(int index) const { return std::floor(2 * GetAlong(index)); }

    void Add(CZynPolygon& outline, int index, double value) const
    {
        const double along = GetAlong(index), across = m_yMap(value);
        outline.Add(m_isVertical ? CZynPoint(across, along) : CZynPoint(along, across));
    }

    int FindColumnEnd(int first, int last, int guess) const
    {
        const double column = GetColumn(first);
        const int end = FindRunEnd(first, last, guess, [&](int index) { return GetColumn(index) == column; });
        // Of so many a few more or less aren't seen, and whole groups needn't be read.
        constexpr int Many = 8 * PointGroups::Size;
        // Rounding down can't bring the end back to `first`, since more than eight groups lie
        // between them, so the loop in Make still advances. The points cut off go to the next
        // column.
        return end <= last && end - first > Many ? end - end % PointGroups::Size : end;
    }

    // Held by reference: the groups must outlive the maker.
    const PointGroups& m_groups;
    const AxisMap m_xMap, m_yMap;
    const BOOL m_isIndexed, m_hasX, m_isVertical;
};

}

std::vector<CZynPolygon> GetSeenOutlines(CZynChartSeries& series, const PointGroups& groups)
{
    const OutlineMaker maker(series, groups);
    const BOOL isBridged = series.GetEmptyPointMode() == ZynEmptyPointsBridge;
    std::vector<CZynPolygon> outlines;
    int i = series.GetFirstDrawnPoint();
    for (const int last = series.GetLastDrawnPoint(); (i = groups.FindNext(i, last, TRUE)) <= last;) {
        // When bridged, one piece reaches to the last point, and Make passes over the gaps in it.
        const int end = isBridged ? last + 1 : groups.FindNext(i, last, FALSE);
        // A single point between gaps makes no line and is dropped.
        if (end - i > 1)
            outlines.push_back(maker.Make(i, end - 1));
        i = end;
    }
    return outlines;
}
