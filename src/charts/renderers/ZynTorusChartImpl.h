/*
 * Turns the pie chart renderer into one that answers TRUE to IsTorus.
 */
#pragma once

#include "charts/renderers/ZynPieChartImpl.h"

class CZynTorusChartImpl : public CZynPieChartImpl
{
    DECLARE_DYNCREATE(CZynTorusChartImpl)

public:
    explicit CZynTorusChartImpl(CZynChartVisualObject* chart = nullptr);

    BOOL IsTorus() const override { return TRUE; }
};
