/*
 * Serves the points of one stock price series from a table of records that a family of series can
 * share. The point queries first ask HasStockData: with records a point is worked out on demand,
 * m_stockValue choosing the price and the date serving as X, and without them the base class
 * answers. A record without usable prices becomes an empty value and has no screen point.
 */
#include "charts/series/ZynBaseChartStockSeries.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/renderers/ZynStockChartImpl.h"
#include "charts/series/ZynChartErrorBarsSeries.h"

IMPLEMENT_DYNCREATE(CZynBaseChartStockSeries, CZynBaseChartMultiSeries)

CZynBaseChartStockSeries::CZynBaseChartStockSeries()
{
    m_pChartImpl = std::make_unique<CZynStockChartImpl>();
}

CZynBaseChartStockSeries::CZynBaseChartStockSeries(CZynChartVisualObject* chart, int stockChartType)
    : CZynBaseChartMultiSeries(chart, ZYN_CHART_STOCK, ZYN_CHART_TYPE_DEFAULT), m_stockChartType(stockChartType)
{
    m_pChartImpl = std::make_unique<CZynStockChartImpl>(chart);
}

void CZynBaseChartStockSeries::CopyFrom(const CZynChartSeries& source)
{
    CZynBaseChartMultiSeries::CopyFrom(source);
    const auto* stock = DYNAMIC_DOWNCAST(CZynBaseChartStockSeries, &source);
    if (!stock)
        return;
    m_stockChartType = stock->m_stockChartType;
    m_stockValue = stock->m_stockValue;
    // These are the records the source holds itself; m_pMainStockSeries and m_bMainStockSeries
    // keep the target's own values, so family links are not copied.
    m_arStockData = stock->m_arStockData;
}

// Series of other kinds know no records.
void CZynBaseChartStockSeries::PrepareForCategoryChange()
{
    CZynBaseChartMultiSeries::PrepareForCategoryChange();
    if (!HasStockData())
        return;
    // With records the point queries bypass these arrays, so clearing them loses nothing the loop
    // reads. A record without prices still adds an entry to both, which keeps index i on the same
    // record.
    m_arXValues.clear();
    m_arYValues.clear();
    for (int i = 0; i < GetDataPointCount(); ++i) {
        m_arXValues.push_back(GetDataPointValue(i, ZYN_CHART_VALUE_X).m_dblValue);
        m_arYValues.push_back(GetDataPointValue(i, ZYN_CHART_VALUE_Y).m_dblValue);
    }
}

// --- Records

std::vector<CZynChartStockData>& CZynBaseChartStockSeries::GetStockDataArray()
{
    // A linked series answers with the array of its main series even if it holds records itself.
    // The call repeats there, so the links must end at a series flagged as main or without a link;
    // a ring would recurse without end.
    return m_bMainStockSeries || !m_pMainStockSeries ? m_arStockData : m_pMainStockSeries->GetStockDataArray();
}

BOOL CZynBaseChartStockSeries::HasStockData()
{
    return !GetStockDataArray().empty();
}

CZynChartStockData CZynBaseChartStockSeries::GetStockData(int index)
{
    const std::vector<CZynChartStockData>& records = GetStockDataArray();
    // An index outside the table gives a default record, whose four zero prices count as empty, so
    // GetPrice and GetTrueRange need no range check.
    return index >= 0 && index < int(records.size()) ? records[index] : CZynChartStockData();
}

static BOOL IsEmpty(const CZynChartStockData& record)
{
    const double prices[] = {record.m_dblOpen, record.m_dblHigh, record.m_dblLow, record.m_dblClose};
    // A single zero is still a price: 0, 5, 0, 3 is a usable record, while four zeros are not. One
    // NaN or infinite price spoils the whole record, even if the price asked for is finite.
    return std::all_of(std::begin(prices), std::end(prices), [](double price) { return price == 0; }) ||
           !std::all_of(std::begin(prices), std::end(prices), [](double price) { return std::isfinite(price); });
}

CZynChartValue CZynBaseChartStockSeries::GetPrice(int index)
{
    const CZynChartStockData record = GetStockData(index);
    if (IsEmpty(record))
        return {};
    switch (m_stockValue) {
    case ZYN_STOCK_VALUE_OPEN: return record.m_dblOpen;
    case ZYN_STOCK_VALUE_HIGH: return record.m_dblHigh;
    case ZYN_STOCK_VALUE_LOW: return record.m_dblLow;
    case ZYN_STOCK_VALUE_CLOSE: return record.m_dblClose;
    }
    return {};
}

CZynChartValue CZynBaseChartStockSeries::GetTrueRange(int index)
{
    const CZynChartStockData record = GetStockData(index), previous = GetStockData(index - 1);
    if (IsEmpty(record) || (index > 0 && IsEmpty(previous)))
        return {};
    const double range = record.m_dblHigh - record.m_dblLow;
    if (index == 0)
        return range;
    // The previous close brings in a gap between records. With high 12, low 10 and a previous
    // close of 7 the candidates are 2, 5 and 3, so the result is 5.
    return std::max(
        {range, std::abs(record.m_dblHigh - previous.m_dblClose), std::abs(record.m_dblLow - previous.m_dblClose)});
}

// --- The points come from the records, if there are any

BOOL CZynBaseChartStockSeries::IsValueArrayMode()
{
    return HasStockData();
}

int CZynBaseChartStockSeries::GetDataPointCount()
{
    return HasStockData() ? int(GetStockDataArray().size()) : CZynBaseChartMultiSeries::GetDataPointCount();
}

CZynChartValue CZynBaseChartStockSeries::GetDataPointValue(int index, int valueIndex)
{
    if (!HasStockData())
        return CZynBaseChartMultiSeries::GetDataPointValue(index, valueIndex);
    if (index < 0 || index >= GetDataPointCount())
        return {};
    return valueIndex == ZYN_CHART_VALUE_X ? CZynChartValue(GetStockData(index).m_dateTime.m_dt) : GetPrice(index);
}

CZynChartDataPoint* CZynBaseChartStockSeries::GetDataPointAt(int index)
{
    if (!HasStockData())
        return CZynBaseChartMultiSeries::GetDataPointAt(index);
    if (index < 0 || index >= GetDataPointCount())
        return nullptr;
    // The same object serves the next call too, so a caller must read it before asking for another
    // point, and changes made to it do not reach the records.
    m_virtualPoint.SetValue(GetPrice(index), ZYN_CHART_VALUE_Y);
    m_virtualPoint.SetValue(GetStockData(index).m_dateTime.m_dt, ZYN_CHART_VALUE_X);
    return &m_virtualPoint;
}

BOOL CZynBaseChartStockSeries::IsDataPointScreenPointsEmpty(int index)
{
    if (!HasStockData())
        return CZynBaseChartMultiSeries::IsDataPointScreenPointsEmpty(index);
    return index < 0 || index >= GetDataPointCount() || GetPrice(index).IsEmpty();
}

int CZynBaseChartStockSeries::GetDataPointScreenPointCount(int index)
{
    return HasStockData() ? !IsDataPointScreenPointsEmpty(index)
                          : CZynBaseChartMultiSeries::GetDataPointScreenPointCount(index);
}

CZynPoint CZynBaseChartStockSeries::GetDataPointScreenPoint(int index, int which)
{
    if (!HasStockData())
        return CZynBaseChartMultiSeries::GetDataPointScreenPoint(index, which);
    const CZynChartDataPoint* point = GetDataPointAt(index);
    // The position is computed anew at each call, and the argument which plays no part, because a
    // record has one screen point at most.
    return point ? GetScreenPointForValues(CZynChartValueArray(point->m_arValues), index) : CZynPoint();
}

// --- Animation

int CZynBaseChartStockSeries::GetDefaultAnimationStyle()
{
    return HasDefaultAnimation() ? ZynAnimationFromLeft : ZynAnimationNone;
}

int CZynBaseChartStockSeries::GetDefaultAnimatedValueIndex(int style)
{
    const BOOL isWiped = style == ZynAnimationFromLeft || style == ZynAnimationFromRight;
    return isWiped ? ZYN_CHART_VALUE_X : ZYN_CHART_VALUE_Y;
}
