/*
 * Turns a moving average of true ranges into a band around prices. GetSourceValue feeds the true
 * range to the inherited average, CalculateValue adjusts the height of the band, and PlaceResult
 * moves the band to the prices of the same index. m_nSource selects those prices. For an input
 * that GetStock turns down, Recalculate and Update do nothing.
 */
#include "charts/formulas/ZynChartStockATRBandsFormula.h"

#include "charts/series/ZynChartStockSeries.h"

IMPLEMENT_DYNCREATE(CZynChartStockATRBandsFormula, CZynChartMAENVFormula)

CZynChartStockATRBandsFormula::CZynChartStockATRBandsFormula(int source, int period, double multiplier,
                                                             double bandValue)
    : CZynChartMAENVFormula(ZYN_MA_SMOOTHED, period, multiplier * 100, bandValue), m_nSource(source)
{
}

// Null where the series has no highs, lows and closes.
static CZynChartStockSeries* GetStock(CZynChartSeries* series)
{
    auto* stock = DYNAMIC_DOWNCAST(CZynChartStockSeries, series);
    return stock && stock->GetChildStockSeries(0) ? stock : nullptr;
}

void CZynChartStockATRBandsFormula::Recalculate()
{
    // This call leaves earlier results as they are when the input doesn't qualify.
    if (GetStock(GetInputSeries(0)))
        CZynChartMAENVFormula::Recalculate();
}

void CZynChartStockATRBandsFormula::Update(int count)
{
    if (GetStock(GetInputSeries(0)))
        CZynChartMAENVFormula::Update(count);
}

CZynChartValue CZynChartStockATRBandsFormula::GetSourceValue(CZynChartSeries* series, int index, int valueIndex)
{
    // Only the Y value is replaced by the true range; X and the rest still come from the series.
    CZynChartStockSeries* stock = GetStock(series);
    return stock && valueIndex == ZYN_CHART_VALUE_Y ? stock->GetTrueRange(index)
                                                    : CZynChartMAENVFormula::GetSourceValue(series, index, valueIndex);
}

CZynChartValue CZynChartStockATRBandsFormula::CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second)
{
    const CZynChartValue average = CZynChartMAENVFormula::CalculateValue(index, source, second);
    // PlaceResult puts this halved height on each side as a whole, while for the other sources it
    // does the halving itself.
    if (m_nSource == FromHighAndLow)
        second.m_dblValue /= 2;
    return average;
}

// The band lies around the prices, not around the average range. Around highs and lows it has the height on each side.
void CZynChartStockATRBandsFormula::PlaceResult(int index, CZynChartSeries* source, CZynChartValue& value,
                                                CZynChartValue& second)
{
    CZynChartStockSeries* stock = GetStock(source);
    if (!stock || value.IsEmpty())
        return;
    const auto getPrice = [&](int child) {
        CZynChartSeries* series = stock->GetChildStockSeries(child);
        return series ? series->GetDataPointValue(index, ZYN_CHART_VALUE_Y) : CZynChartValue();
    };
    const BOOL isRange = m_nSource == FromHighAndLow;
    // Taking FromHigh off the source gives the child: 0 for highs, 1 for lows, 2 for closes.
    const CZynChartValue low = isRange                  ? getPrice(1)
                               : m_nSource > FromSeries ? getPrice(m_nSource - FromHigh)
                                                        : stock->GetDataPointValue(index, ZYN_CHART_VALUE_Y);
    const CZynChartValue high = isRange ? getPrice(0) : low;
    // Without a price the band has no place, so both its parts are emptied.
    if (low.IsEmpty() || high.IsEmpty()) {
        value.SetEmpty();
        second.SetEmpty();
        return;
    }
    // The value becomes the lower edge and second the height. With a low of 90, a high of 100 and
    // 4 in second, the band begins at 86 and is 18 high, so it ends at 104.
    const double side = isRange ? second.m_dblValue : second.m_dblValue / 2;
    value = low.m_dblValue - side;
    second = high.m_dblValue - low.m_dblValue + 2 * side;
}

void CZynChartStockATRBandsFormula::CopyFrom(const CZynChartBaseFormula& other)
{
    const auto* bands = DYNAMIC_DOWNCAST(CZynChartStockATRBandsFormula, &other);
    if (!bands || bands == this)
        return;
    CZynChartMAENVFormula::CopyFrom(other);
    m_nSource = bands->m_nSource;
}
