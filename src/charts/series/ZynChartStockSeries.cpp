/*
 * Holds the prices of a stock chart and keeps its ranges, axis settings, screen points and
 * tooltips in step with them. This main series stands for the open price and its three children
 * for high, low and close. Prices are either records in m_arStockData or y values spread over
 * these four series, and HasStockData chooses the path. A new record widens the ranges and then,
 * in buffer mode, updates the buffer. Attaching an axis sets it up for trading days or for prices.
 */
#include "charts/series/ZynChartStockSeries.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "core/TranslatedText.h"
#include "core/ZynValueScope.h"
#include "resources/charts/Ids.h"

IMPLEMENT_DYNCREATE(CZynChartStockSeries, CZynBaseChartStockSeries)

CZynChartStockSeries::CZynChartStockSeries()
{
    CommonInit();
}

CZynChartStockSeries::CZynChartStockSeries(CZynChartVisualObject* chart, int stockChartType)
    : CZynBaseChartStockSeries(chart, stockChartType)
{
    CommonInit();
    // The order fixes the child indexes: 0 is high, 1 low and 2 close. GetStockData and
    // GetDataPointScreenPoint depend on it.
    for (int value : {ZYN_STOCK_VALUE_HIGH, ZYN_STOCK_VALUE_LOW, ZYN_STOCK_VALUE_CLOSE}) {
        auto* child = new CZynBaseChartStockSeries(chart, stockChartType);
        child->m_stockValue = value;
        child->m_pMainStockSeries = this;
        AddChildSeries(child);
    }
    SetIgnoreEmptyValues(TRUE);
}

// Without prices the values of an axis begin at 0 again: columns may stay, or come next.
static void AnchorAgain(const CZynChartStockSeries& leaving)
{
    if (!leaving.m_pYAxis || !leaving.m_pChart)
        return;
    const std::vector<CZynChartSeries*> all = leaving.m_pChart->GetAllSeries();
    // The flag stays up while another main stock series uses the same axis. The one leaving is
    // excluded because it is still in the chart's list or on the axis when this runs.
    leaving.m_pYAxis->unanchoredRange = std::any_of(all.begin(), all.end(), [&](const CZynChartSeries* series) {
        return series != &leaving && series->m_pYAxis == leaving.m_pYAxis &&
               series->IsKindOf(RUNTIME_CLASS(CZynChartStockSeries));
    });
}

CZynChartStockSeries::~CZynChartStockSeries()
{
    // This has to happen in the destructor body, while the axis and chart pointers of the base are
    // still there to read.
    AnchorAgain(*this);
}

void CZynChartStockSeries::CommonInit()
{
    m_bMainSeries = m_bMainStockSeries = TRUE;
    m_stockValue = ZYN_STOCK_VALUE_OPEN;
    // SetRelatedAxis hands these to the x axis: 16 serves as both the interval width and the
    // shift.
    m_nValueArrayXOption1 = 16;
    m_nValueArrayXFlag1 = 1;
    m_nBufferVisibleCount = 2;
}

void CZynChartStockSeries::CopyFrom(const CZynChartSeries& source)
{
    CZynBaseChartStockSeries::CopyFrom(source);
    // The children have to refer to this series and not to the source, which may be deleted
    // earlier.
    for (const auto& child : m_arChildSeries)
        if (auto* stock = DYNAMIC_DOWNCAST(CZynBaseChartStockSeries, child.get()))
            stock->m_pMainStockSeries = this;
    // A source of another class gives only what the base copies; the settings below exist in this
    // class alone.
    const auto* stock = DYNAMIC_DOWNCAST(CZynChartStockSeries, &source);
    if (!stock)
        return;
    m_nBarWidthPercent = stock->m_nBarWidthPercent;
    m_downCandleFormat = stock->m_downCandleFormat;
    m_downBarLineFormat = stock->m_downBarLineFormat;
    m_pfnCustomValue = stock->m_pfnCustomValue;
}

CZynBaseChartStockSeries* CZynChartStockSeries::GetChildStockSeries(int index) const
{
    return DYNAMIC_DOWNCAST(CZynBaseChartStockSeries, GetChildSeries(index));
}

// --- Prices

int CZynChartStockSeries::AddStockData(const CZynChartStockData& record)
{
    // Room is made before the new record goes in. With a size of 100 and 100 records, one is
    // dropped; with 120 records, 21 are. The oldest stand at the front.
    if (const int full = int(m_arStockData.size()) + 1 - m_nBufferSize; m_bBufferMode && full > 0) {
        m_arStockData.erase(m_arStockData.begin(), m_arStockData.begin() + full);
        m_bRangeLost = TRUE; // the next layout finds the ranges of what is left
    }
    // Taken after the removal, so it is the final index of the record. Indexes handed out earlier
    // shift down whenever old records are dropped.
    const int index = int(m_arStockData.size());
    m_arStockData.push_back(record);
    // Where the axis shows others, the ranges are theirs.
    const BOOL isShown = !m_pXAxis || m_pXAxis->shownMin == m_pXAxis->shownMax || index <= m_pXAxis->shownMax + 1;
    // The first two records need the full pass, which also finds the x step between them. From the
    // third on, folding in the one record is enough and the cost does not grow with the history.
    if (index < 2)
        RecalcMinMaxValues();
    else if (isShown)
        FoldPrices(index);
    if (isShown)
        for (int valueIndex : {ZYN_CHART_VALUE_X, ZYN_CHART_VALUE_Y})
            UpdateMinMaxValues(GetDataPointValue(index, valueIndex), valueIndex, index);
    if (m_bBufferMode) {
        // The buffer is as long as there are records, so that they begin at the left.
        const CZynValueScope size(m_nBufferSize, index + 1);
        // Both overrides are meant for OnBufferValueAdded alone. The real size must be back
        // afterwards, as the next call counts surplus records with it.
        const CZynValueScope wraps(m_bBufferWraps, FALSE);
        OnBufferValueAdded();
    }
    MarkChartDirty();
    return index;
}

int CZynChartStockSeries::AddEmptyDataPoint(double x, DWORD_PTR, const CZynChartSeriesFormat*)
{
    if (!HasStockData())
        return CZynBaseChartStockSeries::AddEmptyDataPoint(x, 0, nullptr);
    CZynChartStockData record;
    // Only the date is set; the prices keep the record's defaults.
    record.m_dateTime = COleDateTime(x);
    return AddStockData(record);
}

void CZynChartStockSeries::SetDataPointCount(int count)
{
    // A negative count empties the list, and a larger one appends default records.
    if (HasStockData())
        m_arStockData.resize(std::max(count, 0));
    else
        CZynBaseChartStockSeries::SetDataPointCount(count);
}

void CZynChartStockSeries::RemoveAllDataPoints()
{
    // Both stores are cleared, whichever is in use.
    m_arStockData.clear();
    CZynBaseChartStockSeries::RemoveAllDataPoints();
}

CZynChartStockData CZynChartStockSeries::GetStockData(int index)
{
    // Records, and indexes outside the range, are left to the base. Otherwise the record is put
    // together from the y values of this series and its children, with 0 for a child that does not
    // exist.
    if (HasStockData() || index < 0 || index >= GetDataPointCount())
        return CZynBaseChartStockSeries::GetStockData(index);
    const auto getPrice = [&](int child) {
        CZynChartSeries* series = GetChildSeries(child);
        return series ? series->GetDataPointValue(index, ZYN_CHART_VALUE_Y).m_dblValue : 0;
    };
    return {GetDataPointValue(index, ZYN_CHART_VALUE_Y).m_dblValue, getPrice(0), getPrice(1), getPrice(2),
            COleDateTime(GetDataPointValue(index, ZYN_CHART_VALUE_X).m_dblValue)};
}

CZynChartValue CZynChartStockSeries::GetCustomValue(int index)
{
    // Without a callback the value is empty, and GetDataPointScreenPoint then returns a default
    // point.
    return m_pfnCustomValue ? m_pfnCustomValue(index, this) : CZynChartValue();
}

void CZynChartStockSeries::FoldPrices(int index)
{
    const CZynChartStockData record = GetStockData(index);
    // Low and high are enough, since open and close lie between them. A zero counts as no price
    // while empty values are ignored, so a blank day does not drag the range down to 0. NaN and
    // infinity would spoil it for good.
    for (double price : {record.m_dblLow, record.m_dblHigh})
        if (std::isfinite(price) && (price != 0 || !m_bIgnoreEmptyValues))
            WidenRange(price, ZYN_CHART_VALUE_Y, index);
}

void CZynChartStockSeries::RecalcMinMaxValues()
{
    // This calls the general series version directly, passing over the stock base class; the
    // prices are then folded in for the visible points only.
    CZynChartSeries::RecalcMinMaxValues();
    for (int i = m_nFirstVisiblePoint; i <= m_nLastVisiblePoint; ++i)
        FoldPrices(i);
    // The distance between the first two points is taken as the step: dates 45000 and 45001 give
    // 1.
    if (GetDataPointCount() > 1)
        m_dblMinXStep =
            GetDataPointValue(1, ZYN_CHART_VALUE_X).m_dblValue - GetDataPointValue(0, ZYN_CHART_VALUE_X).m_dblValue;
}

void CZynChartStockSeries::SetIgnoreEmptyValues(int mode, BOOL)
{
    CZynBaseChartStockSeries::SetIgnoreEmptyValues(mode, FALSE);
}

// --- Places

BOOL CZynChartStockSeries::CalcLineScreenPoints()
{
    if (!HasStockData())
        OnCalcScreenPoints(nullptr, {});
    return TRUE;
}

CZynPoint CZynChartStockSeries::GetDataPointScreenPoint(int index, int which)
{
    // The three line types must stay consecutive in the order high, low, close, because the
    // difference is used as the child index: the low line gives 1.
    if (m_stockChartType >= ZYN_STOCK_LINE_HIGH && m_stockChartType <= ZYN_STOCK_LINE_CLOSE) {
        CZynChartSeries* child = GetChildSeries(m_stockChartType - ZYN_STOCK_LINE_HIGH);
        return child ? child->GetDataPointScreenPoint(index) : CZynPoint();
    }
    if (m_stockChartType == ZYN_STOCK_LINE_CUSTOM) {
        const CZynChartValue value = GetCustomValue(index);
        if (value.IsEmpty())
            return {};
        return GetScreenPointForValues({value, GetDataPointValue(index, ZYN_CHART_VALUE_X)}, index);
    }
    return CZynBaseChartStockSeries::GetDataPointScreenPoint(index, which);
}

void CZynChartStockSeries::SetScaleRatio(const CZynSize& ratio)
{
    CZynBaseChartStockSeries::SetScaleRatio(ratio);
    m_downCandleFormat.SetScaleRatio(ratio);
    m_downBarLineFormat.m_szScaleRatio = ratio;
}

void CZynChartStockSeries::EnableBuffer(BOOL enable, int size, BOOL wraps, BOOL, double)
{
    // The last two arguments of the caller are not used; the base gets FALSE and 0.
    CZynBaseChartStockSeries::EnableBuffer(enable, size, wraps, FALSE, 0);
}

void CZynChartStockSeries::SetRelatedAxis(CZynChartAxis* axis, int which)
{
    // This must come before the base call, which replaces the axis: AnchorAgain works on the old
    // one. Setting the same axis again leaves it alone.
    if (which == 1 && axis != m_pYAxis)
        AnchorAgain(*this);
    CZynBaseChartStockSeries::SetRelatedAxis(axis, which);
    if (axis && which == 0) {
        // One place for each day of trade, whatever lies between them.
        SetIndexedX(TRUE);
        axis->SetFixedIntervalWidth(m_nValueArrayXOption1, m_nValueArrayXFlag1);
        axis->intervalShift = m_nValueArrayXOption1; // the newest one is whole
        axis->dateValues = TRUE;
    } else if (axis && which == 1) {
        axis->unanchoredRange = TRUE; // prices are far from 0
    }
}

BOOL CZynChartStockSeries::GetDataPointTooltip(int index, CString& title, CString& text)
{
    if (!m_pXAxis || !m_pChart)
        return TRUE;
    if (!m_pChart->OnGetDataPointTooltipTitle(title, this, index)) {
        GetName(title);
        if (title.IsEmpty())
            title = m_strDefaultName;
    }
    if (index < 0)
        return !title.IsEmpty();
    CString time;
    // An indexed axis is given the position, any other the date value itself.
    m_pXAxis->FormatAxisValue(IsIndexedX() ? index : GetDataPointValue(index, ZYN_CHART_VALUE_X).m_dblValue, time);
    const CZynChartStockData record = GetStockData(index);
    // The prices go in as plain numbers in the order open, high, low, close, so every translation
    // of the string has to keep that order.
    text.Format(LoadTranslatedText(IDS_ZYN_CHART_TIP_STOCK), LPCTSTR(time), record.m_dblOpen, record.m_dblHigh,
                record.m_dblLow, record.m_dblClose);
    return TRUE;
}
