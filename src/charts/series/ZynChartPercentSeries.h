#pragma once

// Shares of a whole. Each series has a cell of the plot area for itself, with a caption.

#include "charts/series/ZynChartSeries.h"

// Values that such a series keeps with its points beside those of ZynChartValueIndex.
enum ZynPercentValueIndex {
    ZynValuePercent = 6,
    ZynValueOthersSum = 8, // of the small values together
    ZynValueOthersPercent = 9,
};

class CZynChartPercentSeries : public CZynChartSeries
{
    DECLARE_DYNAMIC(CZynChartPercentSeries)

public:
    enum CaptionPosition { NoCaption = 0, CaptionAbove = 1, CaptionBelow = 2 };

    CZynChartPercentSeries();
    CZynChartPercentSeries(CZynChartVisualObject* chart, int category);

    virtual int BuildSortedPoints(std::vector<CZynChartDataPoint*>* points = nullptr);
    virtual BOOL RecalcPercentages();
    virtual double GetSortValue(int index);
    void GetSortedPoints(std::vector<CZynChartDataPoint*>& points);

    int GetDefaultLabelContent() override { return ZYN_LABEL_CATEGORY; }
    BOOL StartsNewColorGroup() override { return TRUE; }
    BOOL IsNegativeValueHidden() override { return m_bHideNegativeValues; }

    int m_nCaptionPosition = CaptionAbove;
    CZynSize m_szCaption;
    BOOL m_bSortByValue = FALSE;
    BOOL m_bReverseOrder = FALSE;
    double m_dblTotal = 0;
    BOOL m_bGroupSmallValues = FALSE;
    BOOL m_bMergeSmallValues = FALSE; // the first small one stands for all
    double m_dblGroupThreshold = 0;   // percent
    CString m_strOthersLabel;
    CString m_strOthersLegend;
    int m_nOthersIndex = -1;
    double m_dblOthersSum = 0;
    BOOL m_bAlwaysShowCaption = FALSE;
    std::vector<CZynChartDataPoint*> m_arSortedPoints;
};
