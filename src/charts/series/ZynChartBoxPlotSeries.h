#pragma once

#include "charts/series/ZynBaseChartMultiSeries.h"

// The medians; the other numbers of each box are in the children.
class CZynChartBoxPlotSeries : public CZynBaseChartMultiSeries
{
    DECLARE_DYNCREATE(CZynChartBoxPlotSeries)

public:
    enum Child { Whiskers = 0, Box = 1, Mean = 2, Notch = 3 };

    CZynChartBoxPlotSeries();
    explicit CZynChartBoxPlotSeries(CZynChartVisualObject* chart);

    virtual void CalcColumnCount();
    int GetDefaultShadowAngle() override;
    int GetDefaultLabelContent() override { return ZYN_LABEL_CATEGORY; }

    BOOL m_bCustomBoxWidth = FALSE;
    int m_nCustomBoxWidthPercent = 50;
    BOOL m_bCustomBoxOffset = FALSE;
    int m_nCustomBoxOffsetPercent = 0;
    int m_nWhiskerCapPercent = 50;
    int m_nNotchPercent = 25;
    int m_nColumnCount = 0;

private:
    void CommonInit();
};
