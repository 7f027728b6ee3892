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
    // Of the polynomial through the points, the highest power first; none where they don't determine one.
    static std::vector<double> FitPolynomial(const std::vector<double>& x, const std::vector<double>& y, int order);

    void Recalculate() override;
    BOOL IsContinuous() const override { return TRUE; }
    void CopyFrom(const CZynChartBaseFormula& other) override;

    int m_nTrendType = ZYN_TREND_NONE;
    CZynPointsArray m_arScreenPoints;
    std::vector<double> m_arCoefficients; // the highest power first
    double m_dblFrom = 0;                 // where both differ: only this range
    double m_dblTo = 0;
    int m_nPolynomialOrder = 2;

private:
    struct Sample {
        double x, y;
    };
    // What the points have in common, around the middle of their X values: far from it, as with dates, the equation's
    // own numbers are much too large or too small to compute with.
    struct Fit {
        std::vector<double> equation;     // what m_arCoefficients were made of it
        std::vector<double> coefficients; // of a polynomial, the highest power first
        double middle = 0;
        double half = 1; // of the range
    };
    static Fit FitAroundMiddle(const std::vector<Sample>& samples, int order);
    std::vector<Sample> CollectSamples() const;
    void FitCurve(int order);
    BOOL HasLogX() const { return m_nTrendType == ZYN_TREND_LOGARITHMIC || m_nTrendType == ZYN_TREND_POWER; }
    BOOL HasLogY() const { return m_nTrendType == ZYN_TREND_EXPONENTIAL || m_nTrendType == ZYN_TREND_POWER; }
    BOOL CountsByNumber() const;
    BOOL GetSamplingRange(CZynChartAxis& axis, double& from, double& to, double& step) const;
    void AddCurvePoint(double x);

    Fit m_fit;
};
