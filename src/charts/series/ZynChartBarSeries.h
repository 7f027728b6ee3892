/*
 * Declares bars and columns that share the room of a category. m_nColumnCount is a result of
 * CalcColumnCount, 0 until that has run with a chart and an X axis, and bars of custom width or
 * offset are left out of it.
 */
#pragma once

#include "charts/series/ZynChartSeries.h"

class CZynChartBarSeries : public CZynChartSeries
{
    DECLARE_DYNCREATE(CZynChartBarSeries)

public:
    // The numeric order matters: within a stack GetEffectiveBarShape takes the largest value
    // found.
    enum Shape { Rectangles = 0, Pyramids = 1, PyramidOverCategory = 2 };

    CZynChartBarSeries();
    CZynChartBarSeries(CZynChartVisualObject* chart, int category, int type);

    virtual void CalcColumnCount();
    // With `inherit` a stack has one shape for all its series.
    int GetEffectiveBarShape(BOOL inherit);

    void CopyFrom(const CZynChartSeries& source) override;
    using CZynChartSeries::CopyFrom;
    void SetRelatedAxis(CZynChartAxis* axis, int which) override;
    int GetDefaultShadowAngle() override;
    int GetDefaultLabelContent() override { return ZYN_LABEL_CATEGORY; }
    int GetDefaultThemeColorKind() override;
    int GetDefaultAnimatedValueIndex(int style) override;

    BOOL m_bCustomBarWidth = FALSE; // of its own, outside the columns
    int m_nCustomBarWidthPercent = 50;
    BOOL m_bCustomBarOffset = FALSE;
    int m_nCustomBarOffsetPercent = 0;
    int m_nColumnCount = 0;
    int m_nBarShape = Rectangles;

private:
    void CommonInit();
};
