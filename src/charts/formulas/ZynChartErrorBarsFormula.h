#pragma once

#include "charts/formulas/ZynChartBaseFormula.h"

enum ZynErrorBarsType {
    ZYN_ERROR_BARS_SAMPLE_ERROR = 0,
    ZYN_ERROR_BARS_POPULATION_ERROR = 1,
    ZYN_ERROR_BARS_SAMPLE_DEVIATION = 2,
    ZYN_ERROR_BARS_POPULATION_DEVIATION = 3,
    ZYN_ERROR_BARS_FIXED = 4,
    ZYN_ERROR_BARS_PERCENT = 5,
    ZYN_ERROR_BARS_CHANGE = 6, // from the previous point
    ZYN_ERROR_BARS_CUSTOM = 7,
};

// The ends of error bars.
class CZynChartErrorBarsFormula : public CZynChartBaseFormula
{
    DECLARE_DYNCREATE(CZynChartErrorBarsFormula)

public:
    CZynChartErrorBarsFormula();

    using Callback = BOOL (*)(int index, CZynChartSeries* source, int userData, double& center, double& minus,
                              double& plus);

    void Recalculate() override;
    void FollowSource(); // recalculates when its points have moved
    void CopyFrom(const CZynChartBaseFormula& other) override;

    int m_nErrorBarsType = ZYN_ERROR_BARS_SAMPLE_DEVIATION;
    Callback m_pfnCallback = nullptr;
    BOOL m_bNoZeroEnds = FALSE;
    double m_dblFixedValue = 1;
    double m_dblPercent = 5;
    double m_dblCount = 0; // of the last calculation
    double m_dblSum = 0;
    double m_dblAbsoluteDeviations = 0;
    double m_dblSquaredDeviations = 0;

private:
    std::vector<double> FindPositions();
    std::vector<double> m_positions; // of the last calculation
    void CalculateStatistics(const std::vector<double>& positions);
    double GetCommonAmount() const;
    BOOL GetAmounts(int index, CZynChartSeries* source, const CZynChartValue& previous, double& center, double& minus,
                    double& plus) const;
};
