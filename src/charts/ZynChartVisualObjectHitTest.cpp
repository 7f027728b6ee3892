#include "charts/ZynChartVisualObject.h"

BOOL CZynChartVisualObject::HitTest(const CZynPoint& point, CZynChartHitInfo* hit)
{
    return FALSE;
}

BOOL CZynChartVisualObject::HitTestWithMask(const CZynPoint& point, CZynChartHitInfo* hit, DWORD mask)
{
    return FALSE;
}

BOOL CZynChartVisualObject::HitTestDataPointMarker(const CZynPoint& point, const CZynPoint& center,
                                                   const CZynChartMarkerFormat& format, BOOL ignoreLineWidth)
{
    return FALSE;
}

CZynSize CZynChartVisualObject::GetHitTolerance(BOOL scaled) const
{
    if (!scaled)
        return m_szHitTolerance;
    return {m_szHitTolerance.cx * m_szScaleRatio.cx, m_szHitTolerance.cy * m_szScaleRatio.cy};
}
