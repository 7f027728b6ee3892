/*
 * Declares the funnel variant of the pyramid renderer. DrawDataPoint goes through the virtual
 * DrawFunnelSlice, which a derived class can replace; GetOutline has to describe the same shape.
 */
#pragma once

#include "charts/renderers/ZynPyramidChartImpl.h"

class CZynFunnelChartImpl : public CZynPyramidChartImpl
{
    DECLARE_DYNCREATE(CZynFunnelChartImpl)

public:
    explicit CZynFunnelChartImpl(CZynChartVisualObject* chart = nullptr, BOOL is3D = FALSE);

    void DrawDataPoint(CZynGraphicsManager* manager, CZynChartDataPoint* point, CZynChartSeries* series,
                       int index) override;
    virtual void DrawFunnelSlice(CZynGraphicsManager* manager, CZynChartSeries* series, int index);

protected:
    SectionOutline GetOutline(CZynChartPyramidSeries& series, int index) override;
};
