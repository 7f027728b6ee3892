/*
 * Computes an output series from a source series, point by point, and offers the moving averages
 * for it. CreateFormulaSeries makes or converts the output series and attaches a copy of the
 * formula; Recalculate empties that series and Update fills it. For each index Update asks
 * CalculateValue for the result, lets PlaceResult adjust it and stores it either in arrays or as a
 * data point. Averages that build on their predecessor keep it in an auxiliary array of the output
 * series, so indexes have to be computed in ascending order.
 */
#include "charts/formulas/ZynChartAdvancedFormula.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/series/ZynChartSeries.h"

IMPLEMENT_DYNAMIC(CZynChartAdvancedFormula, CZynChartBaseFormula)

CZynChartAdvancedFormula::CZynChartAdvancedFormula() = default;

void CZynChartAdvancedFormula::SetPeriod(int period, BOOL recalculate)
{
    period = std::max(period, 1);
    // Set before the period, because a recalculation started by SetFormulaValue needs both. A
    // period of 9 gives 2 / 10 = 0.2.
    m_dblSmoothing = 2.0 / (period + 1);
    SetFormulaValue(*this, m_nPeriod, period, recalculate);
}

void CZynChartAdvancedFormula::CopyFrom(const CZynChartBaseFormula& other)
{
    const auto* advanced = DYNAMIC_DOWNCAST(CZynChartAdvancedFormula, &other);
    if (!advanced || advanced == this)
        return;
    CZynChartBaseFormula::CopyFrom(other);
    // Through the setter, so that the smoothing factor follows the period.
    SetPeriod(advanced->m_nPeriod);
    m_bWarmUp = advanced->m_bWarmUp;
    m_bInPlace = advanced->m_bInPlace;
    m_nOutputCategory = advanced->m_nOutputCategory;
    m_nOutputType = advanced->m_nOutputType;
}

// --- The output series

CZynChartSeries* CZynChartAdvancedFormula::CreateFormulaSeries(CZynChartVisualObject* chart, const CString& name,
                                                               CZynChartSeries* source, CZynChartAxis* yAxis,
                                                               CZynChartAxis* xAxis)
{
    // This formula may belong to the series that is changed here, and go with it.
    const std::unique_ptr<CZynChartBaseFormula> copy = CreateCopy();
    if (!copy)
        return nullptr;
    if (source)
        copy->SetInputSeries(source);
    // Held in a local variable, because from ChangeCategory on no member of this formula may be
    // used.
    CZynChartSeries* series = m_pSeries;
    if (series) {
        series->RemoveAllDataPoints();
        series =
            series->ChangeCategory(ZynChartCategory(GetOutputCategory()), ZynChartType(GetOutputType()), FALSE, FALSE);
        if (series && !name.IsEmpty())
            series->m_strName = name;
    } else if (chart) {
        series = chart->CreateAndAddSeries(name, CZynColor(), GetOutputType(), GetOutputCategory());
    }
    if (!series)
        return nullptr;

    // Before it has values: arrays of them give an axis steps of a fixed width, and this one belongs to the source.
    if (yAxis)
        series->SetRelatedAxis(yAxis, 1);
    if (xAxis)
        series->SetRelatedAxis(xAxis, 0);
    series->SetIgnoreEmptyValues(ZynEmptyPointsBridge, FALSE);
    // Comes last, when the axes and the handling of empty values are settled.
    series->SetFormula(*copy);
    return series;
}

// --- Computing

void CZynChartAdvancedFormula::Recalculate()
{
    if (!m_pSeries)
        return;
    m_pSeries->RemoveAllDataPoints();
    m_pSeries->m_dblEmptyValue = ZynUnset; // 0 is a result like others
    // With the output empty, -1 stands for the whole source.
    Update(-1);
}

void CZynChartAdvancedFormula::Update(int count)
{
    CZynChartSeries* source = GetInputSeries(0);
    if (!m_pSeries || !source)
        return;
    const int sourceCount = source->GetDataPointCount(), present = m_pSeries->GetDataPointCount();
    // -1 asks only for the points that the source has and the output lacks.
    if (count == -1)
        count = sourceCount - present;
    if (count <= 0)
        return;
    // What is missing before them is computed too, for the results follow from each other.
    const int first = std::max(0, std::min(sourceCount - count, present));
    // The arrays grow once before the loop, so StoreInPlace can write to each index.
    if (m_bInPlace && sourceCount > present)
        m_pSeries->SetValueArraySize(sourceCount - present, TRUE, ZYN_CHART_VALUE_Y);
    // With 100 source points, 90 results and a count of 3, this starts at 90 and not at 97. A
    // count of 15 starts at 85 and computes the last five existing results again.
    for (int index = first; index < sourceCount; ++index) {
        CZynChartValue second;
        CZynChartValue value = CalculateValue(index, source, second);
        PlaceResult(index, source, value, second);
        const CZynChartValue x = source->GetDataPointValue(index, ZYN_CHART_VALUE_X);
        if (m_bInPlace)
            StoreInPlace(index, value, x, second);
        else
            StoreAsPoint(index, value, x, second);
    }
    if (m_pSeries->m_pChart)
        m_pSeries->m_pChart->SetDirty(TRUE);
}

void CZynChartAdvancedFormula::StoreInPlace(int index, const CZynChartValue& value, const CZynChartValue& x,
                                            const CZynChartValue& second)
{
    // A missing result is written as the series' empty value, so that its place in the array is
    // still filled.
    m_pSeries->SetDataPointValue(index, value.IsEmpty() ? m_pSeries->GetEmptyValue() : value.m_dblValue,
                                 ZYN_CHART_VALUE_Y);
    if (!x.IsEmpty())
        m_pSeries->SetDataPointValue(index, x.m_dblValue, ZYN_CHART_VALUE_X);
    if (!second.IsEmpty())
        m_pSeries->SetDataPointValue(index, second.m_dblValue, ZYN_CHART_VALUE_Y1);
    // Arrays of values don't widen the ranges themselves; a height counts from the value that stands there now.
    m_pSeries->UpdateMinMaxValues(value, ZYN_CHART_VALUE_Y, index);
    if (!x.IsEmpty())
        m_pSeries->UpdateMinMaxValues(x, ZYN_CHART_VALUE_X, index);
    if (!second.IsEmpty())
        m_pSeries->UpdateMinMaxValues(second, ZYN_CHART_VALUE_Y1, index);
}

void CZynChartAdvancedFormula::StoreAsPoint(int index, const CZynChartValue& value, const CZynChartValue& x,
                                            const CZynChartValue& second)
{
    // A new index gets a point even if its result is empty, which keeps the indexes of output and
    // source in step.
    if (index >= m_pSeries->GetDataPointCount()) {
        auto point = std::make_unique<CZynChartDataPoint>();
        point->SetValue(value.m_dblValue, ZYN_CHART_VALUE_Y);
        if (!x.IsEmpty())
            point->SetValue(x, ZYN_CHART_VALUE_X);
        // Ownership passes to the series.
        m_pSeries->AddDataPoint(point.release());
    } else {
        if (!x.IsEmpty())
            m_pSeries->SetDataPointValue(index, x.m_dblValue, ZYN_CHART_VALUE_X);
        // An empty result leaves an existing value as it was.
        if (!value.IsEmpty())
            m_pSeries->SetDataPointValue(index, value.m_dblValue, ZYN_CHART_VALUE_Y);
    }
    // Done last, when the point exists in both cases.
    if (!second.IsEmpty())
        m_pSeries->SetDataPointValue(index, second.m_dblValue, ZYN_CHART_VALUE_Y1);
}

// --- Values of the source, and what is remembered of them

CZynChartValue CZynChartAdvancedFormula::GetSourceValue(CZynChartSeries* series, int index, int valueIndex)
{
    return series ? series->GetDataPointValue(index, valueIndex) : CZynChartValue();
}

double CZynChartAdvancedFormula::GetSourceNumber(CZynChartSeries* series, int index)
{
    const double value = GetSourceValue(series, index, ZYN_CHART_VALUE_Y).m_dblValue;
    return std::isfinite(value) ? value : 0; // else an average would never be a number again
}

double CZynChartAdvancedFormula::GetStored(int list, int index) const
{
    const CArray<double, double>* values = m_pSeries ? m_pSeries->GetAuxArray(list) : nullptr;
    // 0 stands for nothing stored, which ExponentialStep takes as no predecessor.
    return values && index >= 0 && index < values->GetSize() ? values->GetAt(index) : 0;
}

void CZynChartAdvancedFormula::Store(int list, int index, double value)
{
    if (CArray<double, double>* values = m_pSeries ? m_pSeries->GetAuxArray(list) : nullptr)
        values->SetAtGrow(index, value);
}

int CZynChartAdvancedFormula::SumValues(int index, int count, CZynChartSeries* series, double& sum)
{
    // Near the start there are fewer values than asked for: index 2 with a count of 5 uses 3. The
    // return value is the number to divide by.
    const int used = std::max(0, std::min(count, index + 1));
    sum = 0;
    for (int i = 0; i < used; ++i)
        sum += GetSourceNumber(series, index - i);
    return used;
}

// --- Moving averages

double CZynChartAdvancedFormula::ExponentialStep(double value, double previous, double alpha)
{
    // Without a usable predecessor the value itself starts the average. From 10, a value of 20 at
    // 0.2 leads to 8 + 4 = 12.
    return previous == 0 || std::isnan(previous) || alpha == 0 ? value : previous * (1 - alpha) + value * alpha;
}

// The newest value weighs as much as there are values in the window, the oldest one 1.
double CZynChartAdvancedFormula::GetWeightedAverage(int index, CZynChartSeries* series)
{
    double sum = 0, weights = 0;
    for (int i = 0; i < m_nPeriod && i <= index; ++i) {
        // With a period of 3 the values 10, 20, 30 give (90 + 40 + 10) / 6, about 23.3. Near the
        // start only the weights in use are summed, so the divisor still fits.
        const double weight = m_nPeriod - i;
        sum += weight * GetSourceNumber(series, index - i);
        weights += weight;
    }
    return sum / weights;
}

double CZynChartAdvancedFormula::GetMovingAverage(int index, CZynChartSeries* series, int kind)
{
    // Not the output's own values: bands put theirs elsewhere, and some are left out at the start.
    enum { Averages = 0 };
    // The predecessor must have been stored by the call for index - 1, with the same kind of
    // average.
    const double current = GetSourceNumber(series, index), previous = GetStored(Averages, index - 1);
    const auto getSimple = [&] {
        double sum;
        const int count = SumValues(index, m_nPeriod, series, sum);
        return sum / std::max(count, 1);
    };
    double average = 0;
    // The first value is its own average, and so is each one with a period of 1, except for the
    // cumulative kind, which ignores the period.
    if (index == 0 || (m_nPeriod == 1 && kind != ZYN_MA_CUMULATIVE)) {
        average = current;
    } else if (kind == ZYN_MA_SIMPLE) {
        average = getSimple();
    } else if (kind == ZYN_MA_EXPONENTIAL) {
        // Until the window has filled, the simple average stands in for the predecessor. With a
        // period of 3 and the values 10, 20, 30, index 2 blends 20 and 30 at 0.5 into 25.
        average = ExponentialStep(current, index < m_nPeriod ? getSimple() : previous, m_dblSmoothing);
    } else if (kind == ZYN_MA_SMOOTHED) {
        // The divisor grows up to the period: with 4, a predecessor of 10 and a value of 14 give
        // (30 + 14) / 4 = 11.
        const int count = std::min(index + 1, m_nPeriod);
        average = m_bWarmUp && index == m_nPeriod - 1 ? getSimple() : (previous * (count - 1) + current) / count;
    } else if (kind == ZYN_MA_WEIGHTED) {
        average = GetWeightedAverage(index, series);
    } else if (kind == ZYN_MA_CUMULATIVE) {
        // The same as dividing the sum of the values so far by their number, without adding them
        // up again.
        average = previous + (current - previous) / (index + 1);
    }
    // Stored for each kind, so that the next index finds its predecessor.
    Store(Averages, index, average);
    return average;
}
