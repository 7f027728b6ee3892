#pragma once

#include "charts/series/ZynChartPercentSeries.h"

class CZynChartPieSeries : public CZynChartPercentSeries
{
    DECLARE_DYNCREATE(CZynChartPieSeries)

public:
    CZynChartPieSeries();
    CZynChartPieSeries(CZynChartVisualObject* chart, int category);

    virtual double GetExplodeOffset() { return IsAltDoughnut() ? 0 : m_dblExplodeOffset; }
    virtual double GetDataPointExplodeOffset(int index);
    virtual int GetHoleSizePercent() { return 0; }
    virtual void AdjustRingRadii(double& radiusX, double& radiusY) {}
    virtual void GetPieRect(CZynRect& rect, const CZynRect& cell, BOOL outsideLabels, double labelRoom);

    using CZynChartPercentSeries::CopyFrom;
    void CopyFrom(const CZynChartSeries& source) override;
    double GetDistance(int index, const CZynRect& rect); // from the slice's centre; 1 is the rim's
    void OnCalcScreenPoints(CZynGraphicsManager* manager, const CZynRect& area) override;
    BOOL OnDataLabelMouse(CZynChartRotationRecord& drag) override; // turns and tilts
    void OnAnimationValueChanged(double value) override;
    int GetDefaultThemeColorKind() override { return ZynGradientDiagonalDown; }
    int GetDefaultAnimationStyle() override { return ZynAnimationFromLeft; }

    double m_dblExplodeOffset = 0;
    int m_nStartAngle = 0; // degrees clockwise from twelve o'clock
    double m_dblAngle3D = 45;
    int m_nHeightPercent = 100;
    BOOL m_bFitRect = FALSE; // an ellipse instead of a tilted circle

private:
    void CommonInit();
    void CalcSlices(const CZynPoint& center, double radiusX, double radiusY, double height);

    double m_turnRest = 0; // of a degree, while the mouse turns the pie
};
