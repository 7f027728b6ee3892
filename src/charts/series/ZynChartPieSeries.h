#pragma once

#include "charts/series/ZynChartPercentSeries.h"

class CZynChartPieSeries : public CZynChartPercentSeries
{
    DECLARE_DYNCREATE(CZynChartPieSeries)

public:
    CZynChartPieSeries();
    CZynChartPieSeries(CZynChartVisualObject* chart, int category);

    virtual double GetExplodeOffset() { return m_dblExplodeOffset; }
    virtual double GetDataPointExplodeOffset(int index);
    virtual int GetHoleSizePercent() { return 0; }
    virtual void AdjustRingRadii(double& radiusX, double& radiusY) {}
    virtual void GetPieRect(CZynRect& rect, const CZynRect& cell, BOOL outsideLabels, double labelRoom);

    int GetDefaultThemeColorKind() override { return ZynGradientDiagonalDown; }
    int GetDefaultAnimationStyle() override { return 4; }

    double m_dblExplodeOffset = 0;
    int m_nStartAngle = 0; // degrees clockwise from twelve o'clock
    double m_dblAngle3D = 45;
    int m_nHeightPercent = 100;
    BOOL m_bFitRect = FALSE; // an ellipse instead of a tilted circle

private:
    void CommonInit();
};
