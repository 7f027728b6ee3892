#pragma once

#include "charts/axes/ZynChartAxisX.h"

// The depth of a chart in three dimensions: a row for each series, or values. Tests for an X axis don't take it for
// one.
class CZynChartAxisZ : public CZynChartAxisX
{
    DECLARE_DYNCREATE(CZynChartAxisZ)

public:
    CZynChartAxisZ();
    CZynChartAxisZ(int id, int position, CZynChartVisualObject* chart);

    void CommonInit() override;
    void Reset() override {}
    BOOL IsAxisVisible() override;
    CZynChartAxis* GetPerpendicularAxis() override;
    CZynChartAxis* GetOppositeAxis() override { return nullptr; }
    int GetComponentIndex() override { return ZYN_CHART_VALUE_Z; }
    BOOL CalcMinMaxValues() override;
    void CalcMaxLabelSize(CZynGraphicsManager* manager) override;
    void FormatAxisValue(double value, CString& text) override;
    BOOL CanDisplayScaleBreaks() override { return FALSE; }

    BOOL seriesNameLabels = TRUE;
};
