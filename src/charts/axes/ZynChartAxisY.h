/*
 * Declares the value axis, which overrides the setters of fixed ends as well as the search for the
 * range, so that it can tell its own fixed ends from those of a host.
 */
#pragma once

#include "charts/axes/ZynChartAxis.h"

// Values; vertical unless bars lie.
class CZynChartAxisY : public CZynChartAxis
{
    DECLARE_DYNCREATE(CZynChartAxisY)

public:
    CZynChartAxisY();
    CZynChartAxisY(int id, int position, CZynChartVisualObject* chart);

    void CommonInit() override;
    CZynChartAxis* GetPerpendicularAxis() override;
    CZynChartAxis* GetOppositeAxis() override;
    void GetPerpendicularAxes(CZynChartAxis*& primary, CZynChartAxis*& secondary) override;
    BOOL CalcMinMaxValues() override;
    BOOL SetFixedDisplayRange(double minimum, double maximum, double unit = 0) override;
    BOOL SetFixedMinimum(double value, BOOL keepScrollRange = FALSE) override;
    BOOL SetFixedMaximum(double value, BOOL keepScrollRange = FALSE) override;
    void FormatAxisValue(double value, CString& text) override;
    // Values belong on the tick marks, never in the space between two of them.
    BOOL CanDisplayDataBetweenTickMarks() override { return FALSE; }
    int GetMaxUnitCount() override;
    int GetUnitCountToDisplay(int hint = -1) override;

    // Holds the bits of the enum below: 3 means that both ends are fixed, 0 that neither is.
    int fixedForShares = 0; // the ends that series of shares have fixed at 100 percent or 0

private:
    // Separate bits, so that one end can be freed while the other stays fixed.
    enum { FixedMinimum = 1, FixedMaximum = 2 };
};
