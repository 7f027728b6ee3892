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

    // A series for the results, made and added to the chart.
    virtual CZynChartSeries* CreateFormulaSeries(CZynChartVisualObject* chart, const CString& name,
                                                 CZynChartSeries* source, CZynChartAxis* yAxis = nullptr,
                                                 CZynChartAxis* xAxis = nullptr);
    virtual void Update(int count = -1); // the newest points; -1: all
    virtual CZynChartValue CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second) = 0;
    virtual int GetOutputCategory() { return m_nOutputCategory; }
    virtual int GetOutputType() { return m_nOutputType; }
    virtual CZynChartValue GetSourceValue(CZynChartSeries* series, int index, int valueIndex);
    void SetPeriod(int period, BOOL recalculate = FALSE);

    void Recalculate() override;
    void CopyFrom(const CZynChartBaseFormula& other) override;

    BOOL m_bInPlace = TRUE; // results go to the index of their source
    int m_nPeriod = 14;
    double m_dblSmoothing = 2 / 15.0;
    BOOL m_bWarmUp = FALSE; // nothing before the first full window
    int m_nOutputCategory = ZYN_CHART_LINE;
    int m_nOutputType = ZYN_CHART_TYPE_SIMPLE;
};
