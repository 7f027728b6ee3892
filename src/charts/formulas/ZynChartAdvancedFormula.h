#pragma once

#include "charts/formulas/ZynChartBaseFormula.h"

enum ZynMovingAverageKind {
    ZYN_MA_SIMPLE = 0,
    ZYN_MA_EXPONENTIAL = 1,
    ZYN_MA_SMOOTHED = 2,
    ZYN_MA_WEIGHTED = 3,
    ZYN_MA_CUMULATIVE = 4,
};

// One value for each point of the source.
class CZynChartAdvancedFormula : public CZynChartBaseFormula
{
    DECLARE_DYNAMIC(CZynChartAdvancedFormula)

public:
    CZynChartAdvancedFormula();

    // A series for the results, made and added to the chart; where the formula has one already, that one is used. It
    // gets a copy of the formula, which stays a template for others.
    virtual CZynChartSeries* CreateFormulaSeries(CZynChartVisualObject* chart, const CString& name,
                                                 CZynChartSeries* source, CZynChartAxis* yAxis = nullptr,
                                                 CZynChartAxis* xAxis = nullptr);
    virtual void Update(int count = -1); // the newest points of the source; -1: those that are missing
    virtual CZynChartValue CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second) = 0;
    virtual int GetOutputCategory() { return m_nOutputCategory; }
    virtual int GetOutputType() { return m_nOutputType; }
    virtual CZynChartValue GetSourceValue(CZynChartSeries* series, int index, int valueIndex);
    void SetPeriod(int period, BOOL recalculate = FALSE);

    void Recalculate() override;
    void CopyFrom(const CZynChartBaseFormula& other) override;

    // Of the values up to the index, which have to come in order: most kinds go on from the average before.
    double GetMovingAverage(int index, CZynChartSeries* series, int kind);

    BOOL m_bInPlace = TRUE; // results go to the index of their source
    int m_nPeriod = 14;
    double m_dblSmoothing = 2 / 15.0;
    BOOL m_bWarmUp = FALSE; // nothing before the first full window
    int m_nOutputCategory = ZYN_CHART_LINE;
    int m_nOutputType = ZYN_CHART_TYPE_SIMPLE;

protected:
    // Where a computed value lies on the chart, when that is not its own place.
    virtual void PlaceResult(int index, CZynChartSeries* source, CZynChartValue& value, CZynChartValue& second) {}
    // The newest values up to the index, at most so many; how many there were.
    int SumValues(int index, int count, CZynChartSeries* series, double& sum);
    double GetSourceNumber(CZynChartSeries* series, int index);
    BOOL IsWarmingUp(int index) const { return m_bWarmUp && index < m_nPeriod - 1; }
    // What a formula has to remember for each index: the lists belong to the output series. 0 where there is nothing.
    double GetStored(int list, int index) const;
    void Store(int list, int index, double value);
    static double ExponentialStep(double value, double previous, double alpha);

private:
    double GetWeightedAverage(int index, CZynChartSeries* series);
    void StoreInPlace(int index, const CZynChartValue& value, const CZynChartValue& x, const CZynChartValue& second);
    void StoreAsPoint(int index, const CZynChartValue& value, const CZynChartValue& x, const CZynChartValue& second);
};

// Changes a setting; with the flag the formula is computed again.
template <class Value>
void SetFormulaValue(CZynChartBaseFormula& formula, Value& setting, Value value, BOOL recalculate)
{
    if (setting == value)
        return;
    setting = value;
    if (recalculate)
        formula.Recalculate();
}
