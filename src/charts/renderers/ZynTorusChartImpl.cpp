/*
 * A pie chart renderer whose constructor hands TRUE to CZynPieChartImpl.
 */
#include "charts/renderers/ZynTorusChartImpl.h"

IMPLEMENT_DYNCREATE(CZynTorusChartImpl, CZynPieChartImpl)

CZynTorusChartImpl::CZynTorusChartImpl(CZynChartVisualObject* chart) : CZynPieChartImpl(chart, TRUE) {}
