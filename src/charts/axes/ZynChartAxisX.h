#pragma once

#include "charts/axes/ZynChartAxis.h"

// Categories, which are numbered from 1, or values where a series has such.
class CZynChartAxisX : public CZynChartAxis
{
    DECLARE_DYNCREATE(CZynChartAxisX)

public:
    CZynChartAxisX();
    CZynChartAxisX(int id, int position, CZynChartVisualObject* chart);

    void UpdateValueMode(); // what the series have

    void CommonInit() override;
    void Reset() override;
    void ResetView() override;
    CZynChartAxis* GetPerpendicularAxis() override;
    CZynChartAxis* GetOppositeAxis() override;
    void GetPerpendicularAxes(CZynChartAxis*& primary, CZynChartAxis*& secondary) override;
    int GetComponentIndex() override { return ZYN_CHART_VALUE_X; }
    BOOL IsLogScale() override;
    BOOL CalcMinMaxValues() override;
    void CalcDisplayRange(CZynGraphicsManager* manager, int unitCount = -1) override;
    void CalcMaxLabelSize(CZynGraphicsManager* manager) override;
    void FormatAxisValue(double value, CString& text) override;
    BOOL IsDisplayDataBetweenTickMarks() override;
    BOOL CanDisplayDataBetweenTickMarks() override;
    int GetUnitCountToDisplay(int hint = -1) override;
    BOOL IsScaleNumeric() override;

    std::vector<CString> categoryTexts;
    int largestPointCount = 0;
    BOOL numericValues = FALSE;
    BOOL formulaSeriesOnly = FALSE;
    BOOL isTooDense = FALSE; // more categories than half the pixels

protected:
    static constexpr int Unlimited = 65534; // as a limit of units

    void MakeRoomFor(int units, BOOL isNumeric); // categories, or rows of series
};
