#include "charts/series/ZynChartLongSeries.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartErrorBarsSeries.h"

IMPLEMENT_DYNCREATE(CZynChartLongSeries, CZynChartSeries)

CZynChartLongSeries::CZynChartLongSeries() = default;

CZynChartLongSeries::CZynChartLongSeries(CZynChartVisualObject* chart, int initialSize, int)
    : CZynChartSeries(chart, ZYN_CHART_LONG_DATA, ZYN_CHART_TYPE_DEFAULT), m_bAggregatePoints(FALSE)
{
    m_arDataX.reserve(std::max(initialSize, 0));
    m_arDataY.reserve(std::max(initialSize, 0));
}

void CZynChartLongSeries::CopyFrom(const CZynChartSeries& source)
{
    CZynChartSeries::CopyFrom(source);
    const auto* data = DYNAMIC_DOWNCAST(CZynChartLongSeries, &source);
    if (!data || data == this)
        return;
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

void CZynChartLongSeries::SetScaleRatio(const CZynSize& ratio)
{
    m_format.SetScaleRatio(ratio);
}

// --- Points

void CZynChartLongSeries::SetDataPoint(double y, double x, int index)
{
    if (index < 0)
        return;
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
    for (size_t i = 0; i < y.size(); ++i)
        SetDataPoint(y[i], x && i < x->size() ? (*x)[i] : m_nDataCount, m_nDataCount);
    MarkChartDirty();
    return int(y.size());
}

int CZynChartLongSeries::AddDataPointObjects(const std::vector<double>& y, const std::vector<double>* x,
                                             const std::vector<double>* y1, BOOL recalc)
{
    return AddDataPoints(y, x, y1, recalc);
}

CZynChartDataPoint* CZynChartLongSeries::GetDataPointAt(int index)
{
    if (index < 0 || index >= m_nDataCount)
        return nullptr;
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
    m_nDataCount = std::max(m_nDataCount, index + 1);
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
    count = std::min(count, m_nDataCount - start);
    for (std::vector<double>* values : {&m_arDataX, &m_arDataY})
        values->erase(values->begin() + start, values->begin() + start + count);
    m_nDataCount -= count;
    RecalcMinMaxValues();
    MarkChartDirty();
    return count;
}

void CZynChartLongSeries::RemoveAllDataPoints()
{
    m_arDataX = {};
    m_arDataY = {};
    m_nDataCount = 0;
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
        const std::vector<double> moved(values->begin() + from, values->begin() + from + count);
        values->resize(m_nDataCount);
        std::copy(moved.begin(), moved.end(), values->begin() + to);
    }
    MarkChartDirty();
}

// --- Ranges

void CZynChartLongSeries::RecalcMinMaxValues()
{
    ResetMinMaxValues();
    FindVisiblePoints();
    for (int valueIndex : {ZYN_CHART_VALUE_X, ZYN_CHART_VALUE_Y}) {
        const std::vector<double>& values = valueIndex == ZYN_CHART_VALUE_X ? m_arDataX : m_arDataY;
        double low = DBL_MAX, high = -DBL_MAX;
        for (int i = m_nFirstVisiblePoint; i <= m_nLastVisiblePoint; ++i)
            if (std::isfinite(values[i])) {
                low = std::min(low, values[i]);
                high = std::max(high, values[i]);
            }
        if (low > high)
            continue;
        UpdateMinMaxValues(low, valueIndex, m_nFirstVisiblePoint);
        UpdateMinMaxValues(high, valueIndex, m_nLastVisiblePoint);
    }
}

// Those that the axis shows, and one more at each side, so that the line runs out of the plot.
void CZynChartLongSeries::FindVisiblePoints()
{
    m_nFirstVisiblePoint = 0;
    m_nLastVisiblePoint = m_nDataCount - 1;
    if (!m_pXAxis || !m_pXAxis->IsFixedDisplayRange() || !std::is_sorted(m_arDataX.begin(), m_arDataX.end()))
        return;
    const auto first = std::lower_bound(m_arDataX.begin(), m_arDataX.end(), m_pXAxis->shownMin);
    const auto last = std::upper_bound(first, m_arDataX.end(), m_pXAxis->shownMax);
    m_nFirstVisiblePoint = std::max(int(first - m_arDataX.begin()) - 1, 0);
    m_nLastVisiblePoint = std::min(int(last - m_arDataX.begin()), m_nDataCount - 1);
}

// --- Places on the screen

namespace
{

// Values to points, without asking the axis for each of a million.
class AxisMap
{
public:
    explicit AxisMap(CZynChartAxis& axis)
        : m_axis(axis), m_isLinear(!axis.IsLogScale() && !axis.HasScaleBreaks() && axis.shownMax > axis.shownMin)
    {
        m_low = axis.shownMin;
        m_start = axis.ValueToPoint(m_low);
        if (m_isLinear)
            m_step = (axis.ValueToPoint(axis.shownMax) - m_start) / (axis.shownMax - m_low);
    }
    double operator()(double value) const
    {
        return m_isLinear ? m_start + (value - m_low) * m_step : m_axis.ValueToPoint(value);
    }

private:
    CZynChartAxis& m_axis;
    BOOL m_isLinear;
    double m_low, m_start, m_step = 0;
};

// What falls into one column of pixels: its first extreme and the other one.
struct Column {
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
    int count = 0;
    double first = 0, second = 0, sumAcross = 0, sumAlong = 0;
};

}

void CZynChartLongSeries::OnCalcScreenPoints(CZynGraphicsManager*, const CZynRect& area)
{
    m_arScreenPoints.RemoveAll();
    if (!m_pXAxis || !m_pYAxis || !m_pChart || m_nDataCount == 0)
        return;
    FindVisiblePoints();
    const BOOL isVertical = m_pXAxis->IsVertical();
    const double from = isVertical ? m_pXAxis->lineStart.y : m_pXAxis->lineStart.x;
    const double to = isVertical ? m_pXAxis->lineEnd.y : m_pXAxis->lineEnd.x;
    const double start = std::trunc(std::min(from, to));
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
    const BOOL inRuns = !m_bGroupByPixel && HasXValues();
    size_t current = 0;
    for (int i = m_nFirstVisiblePoint; i <= m_nLastVisiblePoint; ++i) {
        const double along = xMap(m_arDataX[i]), across = yMap(m_arDataY[i]);
        if (!std::isfinite(along) || !std::isfinite(across))
            continue;
        if (inRuns) {
            const Column& run = columns[current];
            const BOOL isNear = run.count == 0 || std::abs(run.sumAlong / run.count - along) < 1;
            if (!isNear && current + 1 < columns.size())
                ++current;
        } else {
            current = size_t(std::clamp(std::floor(along) - start + 1, 0.0, columnCount + 1.0));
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
            if (std::trunc(column.first) != std::trunc(column.second))
                add(column.second);
            continue;
        }
        const auto [low, high] = std::minmax(column.first, column.second);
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
    for (int i = 0; i < m_nDataCount; ++i) {
        const double along = xMap(m_arDataX[i]), across = yMap(m_arDataY[i]);
        if (!area.PtInRect(isVertical ? CZynPoint(across, along) : CZynPoint(along, across)))
            continue;
        Marks& marks = columns[size_t(std::clamp(std::trunc(along) - start, 0.0, columnCount - 1.0))];
        const auto next = std::lower_bound(marks.kept.begin(), marks.kept.end(), across);
        if ((next != marks.kept.end() && isCovered(*next, across)) ||
            (next != marks.kept.begin() && isCovered(next[-1], across)))
            continue;
        marks.kept.insert(next, across);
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
        if (m_bScatterMode)
            return place.DistanceTo(point);
        return std::abs(isVertical ? place.y - point.y : place.x - point.x);
    };
    found = *std::min_element(m_arScreenPoints.begin(), m_arScreenPoints.end(),
                              [&](const CZynPoint& a, const CZynPoint& b) { return getDistance(a) < getDistance(b); });
    x = m_pXAxis->PointToValue(found);
    y = m_pYAxis->PointToValue(found);
    return TRUE;
}
