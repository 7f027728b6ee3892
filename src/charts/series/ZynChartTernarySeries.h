/*
 * Declares a line series whose points are placed by three amounts instead of by a category and a
 * value. The overrides supply range, position, label and tooltip for such points.
 */
#pragma once

#include "charts/series/ZynChartLineSeries.h"

// Points with three components that make a whole: values Y, Y1 and Y2.
class CZynChartTernarySeries : public CZynChartLineSeries
{
    DECLARE_DYNCREATE(CZynChartTernarySeries)

public:
    CZynChartTernarySeries();
    explicit CZynChartTernarySeries(CZynChartVisualObject* chart);

    using CZynChartLineSeries::CopyFrom;
    // Overriding one overload hides the others of that name in the base class, which is why the
    // using line above is needed.
    void CopyFrom(const CZynChartSeries& source) override;

    int AddComponents(double a, double b, double c, const CString& name = CString());
    // Returns 0 to 100, taking valueIndex as one of the three component indices.
    double GetComponentPercent(int index, int valueIndex);

    void UpdateMinMaxValues(const CZynChartValue& value, int valueIndex, int index) override;
    void OnCalcScreenPoints(CZynGraphicsManager* manager, const CZynRect& area) override;
    CZynPoint GetScreenPointForValues(const CZynChartValueArray& values, int index) override;
    BOOL GetDataPointLabelText(int index, DWORD flags, CString& text) override;
    BOOL GetDataPointTooltip(int index, CString& title, CString& text) override;
    int GetDefaultLabelContent() override;
    void BindDefaultAxes(BOOL primary) override;

    // TRUE shows shares in the tooltip, FALSE the stored amounts in the series' number format.
    BOOL m_bPercentTooltip = TRUE;

private:
    void CommonInit();
};
