#pragma once

#include "charts/series/ZynBaseChartMultiSeries.h"

// The numbers of one box. Without a mean there is no mark for it, without the ends of a notch no notch.
struct CZynChartBoxPlotData {
    double m_dblLowest = 0; // ends of the whiskers
    double m_dblLowerQuartile = 0;
    double m_dblMedian = 0;
    double m_dblUpperQuartile = 0;
    double m_dblHighest = 0;
    CZynChartValue m_mean;
    CZynChartValue m_notchLow;
    CZynChartValue m_notchHigh;
};

// The medians; the other numbers of each box are in the children.
class CZynChartBoxPlotSeries : public CZynBaseChartMultiSeries
{
    DECLARE_DYNCREATE(CZynChartBoxPlotSeries)

public:
    enum Child { Whiskers = 0, Box = 1, Mean = 2, Notch = 3 };

    // Made by name it has no children.
    CZynChartBoxPlotSeries();
    explicit CZynChartBoxPlotSeries(CZynChartVisualObject* chart);

    int AddBox(const CZynChartBoxPlotData& box, const CString& category = CString());
    virtual void CalcColumnCount();

    using CZynBaseChartMultiSeries::CopyFrom;
    void CopyFrom(const CZynChartSeries& source) override;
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
