// What a renderer keeps with each point. Points in value arrays have no object of their own: theirs lies in maps.

#include "charts/ZynChartVisualObject.h"
#include "charts/series/ZynChartSeries.h"
#include "charts/shapes3d/ZynChartShape3D.h"

namespace
{

// A missing index gives a default value, and the map stays as it was, where operator[] would add
// an entry with each question.
template <class Value>
Value Find(const std::map<int, Value>& map, int index)
{
    const auto found = map.find(index);
    return found == map.end() ? Value() : found->second;
}

}

// Places are tried from the surest to the poorest: the rectangle kept with the point, the one in
// the map, and last a rectangle without size at the point itself. A point at 40, 25 then gives 40,
// 40, 25, 25. A point without a place gives an empty rectangle.
CZynRect CZynChartSeries::GetDataPointScreenRect(int index)
{
    if (KeepsPlaces()) {
        const CZynChartDataPoint* point = GetDataPointAt(index);
        return point ? point->m_rectScreen : CZynRect();
    }
    if (const auto found = m_mapScreenRects.find(index); found != m_mapScreenRects.end())
        return found->second;
    if (!GetDataPointAt(index) || IsDataPointScreenPointsEmpty(index))
        return {};
    const CZynPoint place = GetDataPointScreenPoint(index);
    return {place.x, place.x, place.y, place.y};
}

void CZynChartSeries::SetDataPointScreenRect(int index, const CZynRect& rect)
{
    if (IsValueArrayMode())
        m_mapScreenRects[index] = rect;
    else if (CZynChartDataPoint* point = GetDataPointAt(index))
        point->m_rectScreen = rect;
}

// A point object whose label is switched off answers with an empty rectangle, though its stored
// one stays.
CZynRect CZynChartSeries::GetDataPointLabelRect(int index)
{
    if (IsValueArrayMode())
        return Find(m_mapLabelRects, index);
    const CZynChartDataPoint* point = GetDataPointAt(index);
    return point && point->m_bLabelEnabled ? point->m_rectLabel : CZynRect();
}

void CZynChartSeries::SetDataPointLabelRect(int index, const CZynRect& rect)
{
    // An empty rectangle takes the entry out, so the map holds only points with a label rectangle.
    if (IsValueArrayMode() && rect == CZynRect())
        m_mapLabelRects.erase(index);
    else if (IsValueArrayMode())
        m_mapLabelRects[index] = rect;
    else if (CZynChartDataPoint* point = GetDataPointAt(index))
        point->m_rectLabel = rect;
}

// The result tells whether there is a line to draw: a start equal to the anchor means none. Value
// arrays without an entry get equal default points and so give FALSE. With an unknown index the
// three places stay untouched.
BOOL CZynChartSeries::GetDataPointLabelConnector(int index, CZynPoint& start, CZynPoint& anchor, CZynPoint& end)
{
    if (IsValueArrayMode()) {
        std::tie(start, anchor) = Find(m_mapLabelConnectors, index);
        end = Find(m_mapLabelConnectorEnds, index);
    } else if (const CZynChartDataPoint* point = GetDataPointAt(index)) {
        start = point->m_ptLabelBend;
        anchor = point->m_ptLabelAnchor;
        end = point->m_ptLabelEnd;
    } else {
        return FALSE;
    }
    return start != anchor;
}

void CZynChartSeries::SetDataPointLabelConnector(int index, const CZynPoint& start, const CZynPoint& anchor,
                                                 const CZynPoint& end)
{
    if (IsValueArrayMode()) {
        m_mapLabelConnectors[index] = {start, anchor};
        m_mapLabelConnectorEnds[index] = end;
    } else if (CZynChartDataPoint* point = GetDataPointAt(index)) {
        point->m_ptLabelBend = start;
        point->m_ptLabelAnchor = anchor;
        point->m_ptLabelEnd = end;
    }
}

// The point's own angle wins; -1 means that it has none and the format decides.
double CZynChartSeries::GetDataPointLabelAngle(int index)
{
    const CZynChartDataPoint* point = GetDataPointAt(index);
    if (!point)
        return 0;
    return point->m_nLabelAngle != -1 ? point->m_nLabelAngle
                                      : GetDataPointFormatOrDefault(index)->m_dataLabelFormat.m_options.m_dblAngle;
}

// The distance grows with the scale: 20 at a ratio of 2 in both directions gives 40.
double CZynChartSeries::GetDataPointLabelDistance(int index)
{
    const CZynChartDataPoint* point = GetDataPointAt(index);
    const CZynChartDataLabelOptions& options = GetDataPointFormatOrDefault(index)->m_dataLabelFormat.m_options;
    const BOOL own = point && point->m_dblLabelDistance != ZynUnset;
    return GetLargerRatio(options.m_szScaleRatio) * (own ? point->m_dblLabelDistance : options.m_dblDistance);
}

void CZynChartSeries::SetDataPointLabelWrapped(BOOL wrapped, int index)
{
    if (CZynChartDataPoint* point = GetDataPointAt(index))
        point->m_bLabelWrapped = wrapped;
}

BOOL CZynChartSeries::IsDataPointLabelWrapped(int index)
{
    const CZynChartDataPoint* point = GetDataPointAt(index);
    return point && point->IsLabelWrapped();
}

// --- Shapes in three dimensions

CZynChartShape3D* CZynChartSeries::GetDataPointShape3D(int index)
{
    CZynChartDataPoint* point = GetDataPointAt(index);
    return point ? point->GetShape3D() : nullptr;
}

// The series takes the shape over in any case: without a point at the index it is deleted here,
// and a shape that the point had before is deleted too.
void CZynChartSeries::SetDataPointShape3D(CZynChartShape3D* shape, int index)
{
    std::unique_ptr<CZynChartShape3D> owned(shape);
    if (CZynChartDataPoint* point = GetDataPointAt(index))
        point->m_pShape3D = std::move(owned);
}

// The copy is made through the runtime class, so it has the derived class of the original and not
// just the base.
BOOL CZynChartSeries::SetDataPointShape3D(const CZynChartShape3D& shape, int index)
{
    CZynChartDataPoint* point = GetDataPointAt(index);
    if (!point)
        return FALSE;
    CObject* made = shape.GetRuntimeClass()->CreateObject();
    std::unique_ptr<CZynChartShape3D> copy(DYNAMIC_DOWNCAST(CZynChartShape3D, made));
    // An object that isn't a shape never reached the unique_ptr and has to be deleted by hand. If
    // nothing was made at all, deleting null does no harm.
    if (!copy) {
        delete made;
        return FALSE;
    }
    copy->CopyFrom(shape);
    point->m_pShape3D = std::move(copy);
    return TRUE;
}

// Slots without a point or without a shape are passed over, and flat charts have nothing to reset.
void CZynChartSeries::ResetShapes3D()
{
    if (!m_pChart || !m_pChart->IsChart3D())
        return;
    for (const auto& point : m_arDataPoints)
        if (point && point->m_pShape3D)
            point->m_pShape3D->ResetSideColors();
}
