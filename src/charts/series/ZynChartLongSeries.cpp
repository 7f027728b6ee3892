/*
 * Holds very many points as two plain arrays of X and Y instead of an object for each, and reduces
 * them to about what the pixels can show. Changes go to the arrays, to the value ranges and to
 * m_groups, which finds the extremes and sums of a run of points without visiting each one here.
 * The layout first finds the visible points, then gathers them by columns of pixels along the X
 * axis, as a line or as scattered marks. The arrays must stay equally long, with m_nDataCount as
 * their length.
 */
#include "charts/series/ZynChartLongSeries.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/AxisMap.h"
#include "charts/series/ZynChartErrorBarsSeries.h"

IMPLEMENT_DYNCREATE(CZynChartLongSeries, CZynChartSeries)

CZynChartLongSeries::CZynChartLongSeries() = default;

CZynChartLongSeries::CZynChartLongSeries(CZynChartVisualObject* chart, int initialSize, int)
    : CZynChartSeries(chart, ZYN_CHART_LONG_DATA, ZYN_CHART_TYPE_DEFAULT), m_bAggregatePoints(FALSE)
{
    // Only room is made: the series still has no points, and a negative size counts as 0.
    m_arDataX.reserve(std::max(initialSize, 0));
    m_arDataY.reserve(std::max(initialSize, 0));
}

void CZynChartLongSeries::CopyFrom(const CZynChartSeries& source)
{
    CZynChartSeries::CopyFrom(source);
    const auto* data = DYNAMIC_DOWNCAST(CZynChartLongSeries, &source);
    if (data == this)
        return;
    // The source is of another kind, so the base class has copied point objects, which are now
    // turned into arrays.
    if (!data) {
        TakeValues();
        return;
    }
    m_arDataPoints.clear();
    m_arDataX = data->m_arDataX;
    m_arDataY = data->m_arDataY;
    m_nDataCount = data->m_nDataCount;
    m_bAggregatePoints = data->m_bAggregatePoints;
    m_bGroupByPixel = data->m_bGroupByPixel;
    m_bScatterMode = data->m_bScatterMode;
    m_dblMinPointDistance = data->m_dblMinPointDistance;
    m_nAggregationMode = data->m_nAggregationMode;
}

// Out of the points of another kind.
void CZynChartLongSeries::TakeValues()
{
    std::vector<double> x, y;
    // The base versions are named outright because the overrides here read the arrays, not the
    // point objects.
    for (int i = 0, count = CZynChartSeries::GetDataPointCount(); i < count; ++i) {
        const CZynChartDataPoint* point = CZynChartSeries::GetDataPointAt(i);
        const CZynChartValue value = point ? point->GetValue(ZYN_CHART_VALUE_Y) : CZynChartValue();
        if (value.IsEmpty())
            continue;
        const CZynChartValue place = point->GetValue(ZYN_CHART_VALUE_X);
        // Without an X the point gets its number among those kept: 5, empty, 7 ends up at 0 and 1.
        x.push_back(place.IsEmpty() ? double(x.size()) : place.m_dblValue);
        y.push_back(value.m_dblValue);
    }
    m_arDataPoints.clear();
    m_arXValues.clear();
    m_arYValues.clear();
    m_arY1Values.clear();
    // Virtual, so a derived series may keep only a part of them.
    ReplaceValues(std::move(x), std::move(y));
}

// Both arrays must have the same length, since the count is taken from Y alone.
void CZynChartLongSeries::ReplaceValues(std::vector<double> x, std::vector<double> y)
{
    m_arDataX = std::move(x);
    m_arDataY = std::move(y);
    m_nDataCount = int(m_arDataY.size());
    m_groups.Forget();
}

void CZynChartLongSeries::SetScaleRatio(const CZynSize& ratio)
{
    m_format.SetScaleRatio(ratio);
}

// --- Points

void CZynChartLongSeries::SetDataPoint(double y, double x, int index)
{
    if (index < 0)
        return;
    if (index < m_nDataCount) {
        // The old values must be reported before they are overwritten: one of them may be the end
        // of a range.
        LoseRange(m_arDataX[index], ZYN_CHART_VALUE_X);
        LoseRange(m_arDataY[index], ZYN_CHART_VALUE_Y);
        m_groups.Touch(index);
    }
    // An index past the end leaves a gap of zeros: with 3 points, setting index 5 makes 6, of
    // which 3 and 4 lie at (0, 0).
    m_nDataCount = std::max(m_nDataCount, index + 1);
    m_arDataX.resize(m_nDataCount);
    m_arDataY.resize(m_nDataCount);
    m_arDataX[index] = x;
    m_arDataY[index] = y;
    UpdateMinMaxValues(x, ZYN_CHART_VALUE_X, index);
    UpdateMinMaxValues(y, ZYN_CHART_VALUE_Y, index);
}

int CZynChartLongSeries::AddDataPoint(CZynChartDataPoint* added)
{
    // Takes ownership; the point is deleted on return, also when it is refused for having no Y.
    const std::unique_ptr<CZynChartDataPoint> point(added);
    const CZynChartValue y = point ? point->GetValue(ZYN_CHART_VALUE_Y) : CZynChartValue();
    if (y.IsEmpty())
        return -1;
    const CZynChartValue x = point->GetValue(ZYN_CHART_VALUE_X);
    const int index = m_nDataCount;
    SetDataPoint(y.m_dblValue, x.IsEmpty() ? index : x.m_dblValue, index);
    MarkChartDirty();
    return index;
}

int CZynChartLongSeries::AddDataPoints(const std::vector<double>& y, const std::vector<double>* x,
                                       const std::vector<double>*, BOOL)
{
    m_arDataX.reserve(m_arDataX.size() + y.size());
    m_arDataY.reserve(m_arDataY.size() + y.size());
    // Where x is missing or too short, the place in the series stands in for it.
    for (size_t i = 0; i < y.size(); ++i)
        SetDataPoint(y[i], x && i < x->size() ? (*x)[i] : m_nDataCount, m_nDataCount);
    MarkChartDirty();
    return int(y.size());
}

int CZynChartLongSeries::AddDataPointObjects(const std::vector<double>& y, const std::vector<double>* x,
                                             const std::vector<double>* y1, BOOL recalc)
{
    // No objects are made here, whatever the name says: the values go into the arrays.
    return AddDataPoints(y, x, y1, recalc);
}

CZynChartDataPoint* CZynChartLongSeries::GetDataPointAt(int index)
{
    if (index < 0 || index >= m_nDataCount)
        return nullptr;
    // One point serves all calls, so a pointer is good only until the next call, and changes made
    // through it don't reach the arrays.
    m_currentPoint.SetValue(m_arDataY[index], ZYN_CHART_VALUE_Y);
    m_currentPoint.SetValue(m_arDataX[index], ZYN_CHART_VALUE_X);
    return &m_currentPoint;
}

CZynChartValue CZynChartLongSeries::GetDataPointValue(int index, int valueIndex)
{
    if (index < 0 || index >= m_nDataCount || (valueIndex != ZYN_CHART_VALUE_Y && valueIndex != ZYN_CHART_VALUE_X))
        return {};
    return valueIndex == ZYN_CHART_VALUE_Y ? m_arDataY[index] : m_arDataX[index];
}

BOOL CZynChartLongSeries::SetDataPointValue(int index, double value, int valueIndex)
{
    if (index < 0 || (valueIndex != ZYN_CHART_VALUE_Y && valueIndex != ZYN_CHART_VALUE_X))
        return FALSE;
    // For an index past the end the old value is empty.
    LoseRange(GetDataPointValue(index, valueIndex), valueIndex);
    m_groups.Touch(index);
    m_nDataCount = std::max(m_nDataCount, index + 1);
    // Growing for one value makes the other one 0 until it is set too.
    m_arDataX.resize(m_nDataCount);
    m_arDataY.resize(m_nDataCount);
    (valueIndex == ZYN_CHART_VALUE_Y ? m_arDataY : m_arDataX)[index] = value;
    UpdateMinMaxValues(value, valueIndex, index);
    MarkChartDirty();
    return TRUE;
}

int CZynChartLongSeries::RemoveDataPoints(int start, int count, BOOL)
{
    if (start < 0 || start >= m_nDataCount || count <= 0)
        return 0;
    // Asking for 5 from index 8 of 10 removes 2.
    count = std::min(count, m_nDataCount - start);
    for (std::vector<double>* values : {&m_arDataX, &m_arDataY})
        values->erase(values->begin() + start, values->begin() + start + count);
    m_nDataCount -= count;
    // Points before start keep their index, so their groups can stay.
    m_groups.Forget(start);
    UpdateRanges();
    MarkChartDirty();
    return count;
}

void CZynChartLongSeries::RemoveAllDataPoints()
{
    m_arDataX = {};
    m_arDataY = {};
    m_nDataCount = 0;
    m_groups.Forget();
    ResetMinMaxValues();
    MarkChartDirty();
}

void CZynChartLongSeries::MoveDataPoints(int from, int to, int count)
{
    if (from < 0 || from >= m_nDataCount || to < 0 || count <= 0)
        return;
    count = std::min(count, m_nDataCount - from);
    m_nDataCount = std::max(m_nDataCount, to + count);
    for (std::vector<double>* values : {&m_arDataX, &m_arDataY}) {
        // The copy is needed because the two places may overlap and resizing may move the memory.
        // The source keeps its values where nothing is written over it: 1, 2, 3, 4 with two moved
        // from 0 to 1 gives 1, 1, 2, 4.
        const std::vector<double> moved(values->begin() + from, values->begin() + from + count);
        values->resize(m_nDataCount);
        std::copy(moved.begin(), moved.end(), values->begin() + to);
    }
    // Nothing before the lower of the two places has changed.
    m_groups.Forget(std::min(from, to));
    MarkChartDirty();
}

// --- Ranges

PointGroups::Point CZynChartLongSeries::ReadPoint(int index) const
{
    const double x = m_arDataX[index], y = m_arDataY[index];
    // A point with a NaN or an infinity in either value counts as absent, so it can't become an
    // extreme.
    return {.x = x, .y = y, .hasX = true, .isThere = std::isfinite(x) && std::isfinite(y)};
}

void CZynChartLongSeries::RecalcMinMaxValues()
{
    // Groups may be kept only if each change since then was reported to them.
    if (!m_bChangesKnown)
        m_groups.Forget();
    m_bRangeLost = FALSE;
    ResetMinMaxValues();
    FindVisiblePoints();
    // Also the case without points, where the last index is -1.
    if (m_nLastVisiblePoint < m_nFirstVisiblePoint)
        return;
    // The indices handed on are those of the visible ends, not of the points where the extremes
    // were found.
    const auto update = [this](int valueIndex, double low, double high) {
        UpdateMinMaxValues(low, valueIndex, m_nFirstVisiblePoint);
        UpdateMinMaxValues(high, valueIndex, m_nLastVisiblePoint);
    };
    if (const PointGroups::Run run = m_groups.Find(m_nFirstVisiblePoint, m_nLastVisiblePoint); run.low >= 0)
        update(ZYN_CHART_VALUE_Y, run.lowest, run.highest);
    // With rising X the first and last visible points are the extremes, and no search is needed.
    if (m_groups.IsRising()) {
        update(ZYN_CHART_VALUE_X, m_arDataX[m_nFirstVisiblePoint], m_arDataX[m_nLastVisiblePoint]);
        return;
    }
    double low = DBL_MAX, high = -DBL_MAX;
    for (int i = m_nFirstVisiblePoint; i <= m_nLastVisiblePoint; ++i)
        if (std::isfinite(m_arDataX[i])) {
            low = std::min(low, m_arDataX[i]);
            high = std::max(high, m_arDataX[i]);
        }
    // Still the wrong way round if there was no finite X; then the range stays as reset.
    if (low <= high)
        update(ZYN_CHART_VALUE_X, low, high);
}

// Those that the axis shows, and one more at each side, so that the line runs out of the plot.
void CZynChartLongSeries::FindVisiblePoints()
{
    m_nFirstVisiblePoint = 0;
    m_nLastVisiblePoint = m_nDataCount - 1;
    // Must come before IsRising is asked, so that the answer covers the present points.
    m_groups.Update(m_nDataCount);
    if (!m_pXAxis || !m_pXAxis->IsFixedDisplayRange() || !m_groups.IsRising())
        return;
    // Binary search needs rising X. With X from 0 to 99 and 10 to 20 shown, it finds 10 and 21,
    // and the visible points become 9 to 21.
    const auto first = std::lower_bound(m_arDataX.begin(), m_arDataX.end(), m_pXAxis->shownMin);
    const auto last = std::upper_bound(first, m_arDataX.end(), m_pXAxis->shownMax);
    m_nFirstVisiblePoint = std::max(int(first - m_arDataX.begin()) - 1, 0);
    m_nLastVisiblePoint = std::min(int(last - m_arDataX.begin()), m_nDataCount - 1);
}

// --- Places on the screen

namespace
{

// What falls into one column of pixels: its first extreme and the other one.
struct Column {
    // The first two values that differ settle the direction, and later ones only push the ends
    // apart: 5, 8, 3, 9 gives 3 and then 9, while 5, 2, 7 gives 7 and then 2.
    void Take(double along, double across)
    {
        if (count == 0)
            first = second = across;
        else if (first == second)
            second = across;
        else if (first < second) {
            first = std::min(first, across);
            second = std::max(second, across);
        } else {
            first = std::max(first, across);
            second = std::min(second, across);
        }
        ++count;
        sumAlong += along;
        sumAcross += across;
    }
    // Replaces what the column had, so the run must hold all of its points. The indices of the
    // extremes tell which came first. Mapping the mean and multiplying by the count equals the sum
    // of the mapped values only on linear axes.
    void Take(const PointGroups::Run& run, const AxisMap& x, const AxisMap& y)
    {
        if (run.count == 0)
            return;
        first = y(run.low <= run.high ? run.lowest : run.highest);
        second = y(run.low <= run.high ? run.highest : run.lowest);
        count = run.count;
        sumAlong = count * x(run.sumX / count);
        sumAcross = count * y(run.sumY / count);
    }
    int count = 0;
    double first = 0, second = 0, sumAcross = 0, sumAlong = 0;
};

}

void CZynChartLongSeries::OnCalcScreenPoints(CZynGraphicsManager*, const CZynRect& area)
{
    // Comes before the tests, so that no old places remain when an axis or the data is gone.
    m_arScreenPoints.RemoveAll();
    if (!m_pXAxis || !m_pYAxis || !m_pChart || m_nDataCount == 0)
        return;
    FindVisiblePoints();
    const BOOL isVertical = m_pXAxis->IsVertical();
    const double from = isVertical ? m_pXAxis->lineStart.y : m_pXAxis->lineStart.x;
    const double to = isVertical ? m_pXAxis->lineEnd.y : m_pXAxis->lineEnd.x;
    const double start = std::trunc(std::min(from, to));
    // An axis from 50.4 to 349.7 starts at 50 and has 300 columns. The limit keeps an extremely
    // long axis from asking for too much memory.
    const int columnCount = ClampToInt(std::min(std::trunc(std::max(from, to)) - start, 1e5)) + 1;
    if (m_bScatterMode)
        CalcScatter(start, columnCount, area);
    else
        CalcLine(start, columnCount);
}

void CZynChartLongSeries::CalcLine(double start, int columnCount)
{
    const AxisMap xMap(*m_pXAxis), yMap(*m_pYAxis);
    // Before the first column and after the last one there are those of the points outside.
    std::vector<Column> columns(columnCount + 2);
    // In this mode a column isn't a fixed pixel but a run of successive points, so a line that
    // goes back along X keeps its order.
    const BOOL inRuns = !m_bGroupByPixel && HasXValues();
    const auto getColumn = [&](double along) {
        return size_t(std::clamp(std::floor(along) - start + 1, 0.0, columnCount + 1.0));
    };
    size_t current = 0;
    int i = m_nFirstVisiblePoint;
    constexpr int Many = 8; // in each column: they are found together
    // The short way needs rising X, so that the points of a column follow each other, and linear
    // axes for the sums. It pays only with more than 8 points for each column.
    if (!inRuns && m_nLastVisiblePoint - i > Many * columnCount && m_groups.IsRising() && xMap.IsLinear() &&
        yMap.IsLinear())
        for (int width = Many; i <= m_nLastVisiblePoint; i += width) {
            current = getColumn(xMap(m_arDataX[i]));
            // The length of one run is handed on as the starting width for the next, as
            // neighbouring columns tend to hold similar numbers.
            width = FindRunEnd(i, m_nLastVisiblePoint, width,
                               [&](int index) { return getColumn(xMap(m_arDataX[index])) == current; }) -
                    i;
            columns[current].Take(m_groups.Find(i, i + width - 1), xMap, yMap);
        }
    // Does nothing after the short way, which has already moved i past the last point.
    for (; i <= m_nLastVisiblePoint; ++i) {
        const double along = xMap(m_arDataX[i]), across = yMap(m_arDataY[i]);
        if (!std::isfinite(along) || !std::isfinite(across))
            continue;
        if (inRuns) {
            const Column& run = columns[current];
            // Near means less than a pixel from the mean so far: 10.0 and 10.6 have the mean 10.3,
            // so 11.2 joins them, and 12.0 then starts a new run. When the columns run out, the
            // last one takes the rest.
            const BOOL isNear = run.count == 0 || std::abs(run.sumAlong / run.count - along) < 1;
            if (!isNear && current + 1 < columns.size())
                ++current;
        } else {
            current = getColumn(along);
        }
        columns[current].Take(along, across);
    }

    const BOOL isVertical = m_pXAxis->IsVertical();
    const BOOL hasOneEach = m_bAggregatePoints && columnCount < m_nLastVisiblePoint - m_nFirstVisiblePoint + 1;
    // Whether greater values have greater coordinates.
    const BOOL growsForward = isVertical != m_pYAxis->isReversed;
    for (const Column& column : columns) {
        if (column.count == 0)
            continue;
        const double along = column.sumAlong / column.count;
        const auto add = [&](double across) {
            m_arScreenPoints.Add(isVertical ? CZynPoint(across, along) : CZynPoint(along, across));
        };
        if (!hasOneEach) {
            add(column.first);
            // Extremes on the same pixel would only draw a line of no length.
            if (std::trunc(column.first) != std::trunc(column.second))
                add(column.second);
            continue;
        }
        const auto [low, high] = std::minmax(column.first, column.second);
        // Coordinates, not values, are compared here. On an upright, unreversed Y axis the lowest
        // value has the larger coordinate, so between 100 and 180 it is 180, and the default gives
        // 140.
        switch (m_nAggregationMode) {
        case LowestValue: add(growsForward ? low : high); break;
        case HighestValue: add(growsForward ? high : low); break;
        case AverageValue: add(column.sumAcross / column.count); break;
        default: add((low + high) / 2); break;
        }
    }
}

void CZynChartLongSeries::CalcScatter(double start, int columnCount, const CZynRect& area)
{
    struct Marks {
        std::vector<double> kept; // in ascending order
        double sumAlong = 0;
    };
    const AxisMap xMap(*m_pXAxis), yMap(*m_pYAxis);
    const BOOL isVertical = m_pXAxis->IsVertical();
    const double distance = m_dblMinPointDistance * GetLargerRatio(m_pChart->m_szScaleRatio);
    // Too near to be told apart: closer than the marks are large, or on the same pixel.
    const auto isCovered = [&](double a, double b) {
        return m_bAggregatePoints ? std::abs(a - b) < distance : std::trunc(a) == std::trunc(b);
    };
    std::vector<Marks> columns(columnCount);
    // Goes through all points, as a scatter needs no order; the area sorts out those that aren't
    // seen.
    for (int i = 0; i < m_nDataCount; ++i) {
        const double along = xMap(m_arDataX[i]), across = yMap(m_arDataY[i]);
        if (!area.PtInRect(isVertical ? CZynPoint(across, along) : CZynPoint(along, across)))
            continue;
        Marks& marks = columns[size_t(std::clamp(std::trunc(along) - start, 0.0, columnCount - 1.0))];
        const auto next = std::lower_bound(marks.kept.begin(), marks.kept.end(), across);
        // As the kept marks are sorted, only the two neighbours can be too near. With 100 and 110
        // kept and a distance of 5, 104 is dropped because of 100, while 105 would stay.
        if ((next != marks.kept.end() && isCovered(*next, across)) ||
            (next != marks.kept.begin() && isCovered(next[-1], across)))
            continue;
        marks.kept.insert(next, across);
        // Only kept marks are added, so dividing by their number below gives their mean place
        // along the axis.
        marks.sumAlong += along;
    }
    for (const Marks& marks : columns)
        for (double across : marks.kept) {
            const double along = marks.sumAlong / double(marks.kept.size());
            m_arScreenPoints.Add(isVertical ? CZynPoint(across, along) : CZynPoint(along, across));
        }
}

BOOL CZynChartLongSeries::FindNearestScreenPoint(const CZynPoint& point, CZynPoint& found, double& x, double& y)
{
    if (!m_pXAxis || !m_pYAxis || m_arScreenPoints.GetSize() < 2)
        return FALSE;
    const BOOL isVertical = m_pXAxis->IsVertical();
    const auto getDistance = [&](const CZynPoint& place) {
        // Scattered marks are compared in both directions, a line only along the X axis, so the
        // pointer may be far above or below it.
        if (m_bScatterMode)
            return place.DistanceTo(point);
        return std::abs(isVertical ? place.y - point.y : place.x - point.x);
    };
    found = *std::min_element(m_arScreenPoints.begin(), m_arScreenPoints.end(),
                              [&](const CZynPoint& a, const CZynPoint& b) { return getDistance(a) < getDistance(b); });
    // Read back from the place on the screen, so where a column joined several points the result
    // may be none of the stored values.
    x = m_pXAxis->PointToValue(found);
    y = m_pYAxis->PointToValue(found);
    return TRUE;
}
