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

    void OnPrepareScreenPoints(CZynGraphicsManager* manager, const CZynRect& area) override;
    CZynRect GetAxesRect() override; // the cell
    CZynRect GetExtraRect() override;
    using CZynChartSeries::CopyFrom;
    void CopyFrom(const CZynChartSeries& source) override;
    int AddDataPoints(const std::vector<double>& y, const std::vector<double>* x = nullptr,
                      const std::vector<double>* y1 = nullptr, BOOL recalc = TRUE) override;
    CZynChartValue GetDataPointValue(int index, int valueIndex) override;
    BOOL GetDataPointTooltip(int index, CString& title, CString& text) override;
    BOOL GetDataPointLabelText(int index, DWORD flags, CString& text) override;
    CString GetDataPointCategoryName(int index) override;
    int GetLegendEntryCount() override;
    BOOL IsDataPointVisible(int index) override;
    BOOL HitTestDataPoint(const CZynPoint& point, CZynChartHitInfo* hit) override;
    void SetColorEachPoint(BOOL set, BOOL redraw = FALSE) override;
    void OnDataChanged(int change) override;
    void PrepareForCategoryChange() override;
    int GetDefaultLabelContent() override { return ZYN_LABEL_CATEGORY; }
    BOOL StartsNewColorGroup() override { return TRUE; }
    BOOL IsNegativeValueHidden() override { return m_bHideNegativeValues; }

    // To a series of another kind that takes its place: what that had before.
    void ReturnColors(CZynChartSeries& successor);

    // The points that have a piece of the whole, in the order of the pieces.
    std::vector<int> GetPieces(BOOL inverted);
    double GetPiecePercent(int index);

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

protected:
    // What the labels around a figure need.
    struct LabelRoom {
        BOOL isOutside = FALSE;
        BOOL atLeft = FALSE;
        BOOL atRight = FALSE;
        double distance = 0; // the largest
        double padding = 0;
    };
    void MeasureCaption(CZynGraphicsManager* manager); // in the cell, once that has its place
    // Also keeps the size of the largest label.
    LabelRoom MeasureLabels(CZynGraphicsManager* manager);

private:
    BOOL IsCounted(const CZynChartDataPoint* point);
    BOOL IsSmall(const CZynChartDataPoint& point) const;
    BOOL IsOthers(int index) const;
    CString GetOthersText() const;
    BOOL HasCaption();
    CZynRect GetCell();

    CZynChartSeriesFormat m_otherKind; // its colours, while each piece has its own
};
