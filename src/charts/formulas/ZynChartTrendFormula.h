#pragma once

#include "charts/formulas/ZynChartBaseFormula.h"

#include "graphics/ZynPointsArray.h"

enum ZynTrendType {
    ZYN_TREND_NONE = -1,
    ZYN_TREND_LINEAR = 0,
    ZYN_TREND_EXPONENTIAL = 1,
    ZYN_TREND_LOGARITHMIC = 2,
    ZYN_TREND_POLYNOMIAL = 3,
    ZYN_TREND_POWER = 4,
};

// A curve that fits the points of a series.
class CZynChartTrendFormula : public CZynChartBaseFormula
{
    DECLARE_DYNCREATE(CZynChartTrendFormula)

public:
    CZynChartTrendFormula();

    virtual CString GetEquationText();
    virtual BOOL OnCalculateValue(double x, CZynChartValue& value) { return FALSE; }
    virtual void CalculateCoefficients();
    virtual void CalculateLinear();
    virtual void CalculateLogarithmic();
    virtual void CalculateExponential();
    virtual void CalculatePower();
    virtual void CalculatePolynomial();
    virtual CZynChartValue GetValueAt(double x);
    const CZynPointsArray& GetScreenPoints() const { return m_arScreenPoints; }
    void ClearCoefficients() { m_arCoefficients.clear(); }

    void Recalculate() override;
    BOOL IsContinuous() const override { return TRUE; }
    void CopyFrom(const CZynChartBaseFormula& other) override;

    int m_nTrendType = ZYN_TREND_NONE;
    CZynPointsArray m_arScreenPoints;
    std::vector<double> m_arCoefficients; // the highest power first
    double m_dblFrom = 0;                 // where both differ: only this range
    double m_dblTo = 0;
    int m_nPolynomialOrder = 2;
};
