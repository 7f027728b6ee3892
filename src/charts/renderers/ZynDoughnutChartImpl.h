/*
 * Declares a pie renderer that tells the size of the hole and holds a flag for nested rings, off
 * by default.
 */
#pragma once

#include "charts/renderers/ZynPieChartImpl.h"

class CZynDoughnutChartImpl : public CZynPieChartImpl
{
    DECLARE_DYNCREATE(CZynDoughnutChartImpl)

public:
    explicit CZynDoughnutChartImpl(CZynChartVisualObject* chart = nullptr, BOOL is3D = FALSE, BOOL nested = FALSE);

    int GetHoleSize(CZynChartSeries* series) override;
    virtual BOOL IsNested() const { return m_bNested; } // each series is a ring around the next

    BOOL m_bNested = FALSE;
};
