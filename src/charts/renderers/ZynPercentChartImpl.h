/*
 * Declares the common base of renderers without axes that show each value as a piece of a whole.
 * Derived classes supply DrawDataPoint, which DrawSeries calls for each piece.
 */
#pragma once

#include "charts/renderers/ZynBaseChartImpl.h"

// Slices and segments.
class CZynPercentChartImpl : public CZynBaseChartImpl
{
    // DYNAMIC and not DYNCREATE, as a class with a pure virtual method cannot be instantiated.
    DECLARE_DYNAMIC(CZynPercentChartImpl)

public:
    explicit CZynPercentChartImpl(CZynChartVisualObject* chart = nullptr, BOOL is3D = FALSE);

    int HasAxes() const override { return NoAxes; }
    virtual BOOL Is3D() const { return m_b3D; }
    virtual void DrawDataPoint(CZynGraphicsManager* manager, CZynChartDataPoint* point, CZynChartSeries* series,
                               int index) = 0;

    BOOL m_b3D = FALSE;
    BOOL m_bInvertedOrder = FALSE; // the series' own order is turned round
    BOOL m_bFunnel = FALSE;

    void DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) override;
    BOOL HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index) override;
};
