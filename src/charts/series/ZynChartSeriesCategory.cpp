#include "charts/series/ZynChartSeries.h"

#include "charts/renderers/ZynAreaChart3DImpl.h"
#include "charts/renderers/ZynBarChart3DImpl.h"
#include "charts/renderers/ZynBoxPlotChartImpl.h"
#include "charts/renderers/ZynBubbleChartImpl.h"
#include "charts/renderers/ZynDoughnutChartImpl.h"
#include "charts/renderers/ZynFunnelChartImpl.h"
#include "charts/renderers/ZynHistogramChartImpl.h"
#include "charts/renderers/ZynLineChart3DImpl.h"
#include "charts/renderers/ZynLongDataChartImpl.h"
#include "charts/renderers/ZynPolarChartImpl.h"
#include "charts/renderers/ZynSurfaceChart3DImpl.h"
#include "charts/renderers/ZynTorusChartImpl.h"

CZynBaseChartImpl* CZynChartSeries::GetChartImpl()
{
    if (!m_pChartImpl)
        CreateChartImpl(m_chartCategory);
    return m_pChartImpl.get();
}

static CZynBaseChartImpl* MakeChartImpl(int category, CZynChartVisualObject* chart)
{
    switch (category) {
    case ZYN_CHART_PIE:
    case ZYN_CHART_PIE_3D: return new CZynPieChartImpl(chart, category == ZYN_CHART_PIE_3D);
    case ZYN_CHART_PYRAMID:
    case ZYN_CHART_PYRAMID_3D: return new CZynPyramidChartImpl(chart, category == ZYN_CHART_PYRAMID_3D);
    case ZYN_CHART_FUNNEL:
    case ZYN_CHART_FUNNEL_3D: return new CZynFunnelChartImpl(chart, category == ZYN_CHART_FUNNEL_3D);
    case ZYN_CHART_COLUMN:
    case ZYN_CHART_BAR:
    case ZYN_CHART_BAR_ALT: return new CZynBarChartImpl(chart);
    case ZYN_CHART_HISTOGRAM: return new CZynHistogramChartImpl(chart);
    case ZYN_CHART_AREA: return new CZynAreaChartImpl(chart);
    case ZYN_CHART_BUBBLE: return new CZynBubbleChartImpl(chart);
    case ZYN_CHART_LONG_DATA:
    case ZYN_CHART_HISTORICAL_LINE: return new CZynLongDataChartImpl(chart);
    case ZYN_CHART_POLAR: return new CZynPolarChartImpl(chart);
    case ZYN_CHART_DOUGHNUT:
    case ZYN_CHART_DOUGHNUT_3D:
    case ZYN_CHART_DOUGHNUT_ALT:
        return new CZynDoughnutChartImpl(chart, category == ZYN_CHART_DOUGHNUT_3D, category == ZYN_CHART_DOUGHNUT_ALT);
    case ZYN_CHART_TORUS_3D: return new CZynTorusChartImpl(chart);
    case ZYN_CHART_COLUMN_3D:
    case ZYN_CHART_BAR_3D:
    case ZYN_CHART_BAR_ALT_3D: return new CZynBarChart3DImpl(chart);
    case ZYN_CHART_LINE_3D: return new CZynLineChart3DImpl(chart);
    case ZYN_CHART_AREA_3D: return new CZynAreaChart3DImpl(chart);
    case ZYN_CHART_SURFACE_3D: return new CZynSurfaceChart3DImpl(chart);
    case ZYN_CHART_BOX_PLOT: return new CZynBoxPlotChartImpl(chart);
    }
    return new CZynLineChartImpl(chart);
}

CZynBaseChartImpl* CZynChartSeries::CreateChartImpl(int category)
{
    m_pChartImpl.reset(MakeChartImpl(category, m_pChart));
    return m_pChartImpl.get();
}

BOOL CZynChartSeries::CanChangeCategory(ZynChartCategory category)
{
    return FALSE;
}

CZynChartSeries* CZynChartSeries::ChangeCategory(ZynChartCategory category, ZynChartType type, BOOL recalc, BOOL redraw)
{
    return this;
}
