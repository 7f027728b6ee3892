// Data labels that make way for each other, for the points and for the bars.

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/renderers/ZynBaseChartImpl.h"
#include "charts/series/ZynChartSeries.h"

namespace
{

constexpr int Gap = 4; // between two labels, and between a label and a point

CRect ToWholeRect(CZynRect rect)
{
    rect.NormalizeRect();
    return {ClampToInt(std::floor(rect.left)), ClampToInt(std::floor(rect.top)), ClampToInt(std::ceil(rect.right)),
            ClampToInt(std::ceil(rect.bottom))};
}

BOOL HasBars(const CZynChartSeries& series)
{
    switch (series.m_chartCategory) {
    case ZYN_CHART_COLUMN:
    case ZYN_CHART_BAR:
    case ZYN_CHART_BAR_ALT:
    case ZYN_CHART_BOX_PLOT: return TRUE;
    }
    return FALSE;
}

const CZynChartDataLabelFormat& GetLabelFormat(CZynChartSeries& series, int index)
{
    return series.GetDataPointFormatOrDefault(index)->m_dataLabelFormat;
}

template <class Function>
void ForEachPoint(const std::vector<CZynChartSeries*>& all, Function function)
{
    for (CZynChartSeries* series : all)
        for (int i = series->GetFirstDrawnPoint(), last = series->GetLastDrawnPoint(); i <= last; ++i)
            if (series->GetDataPointAt(i) && !series->IsDataPointScreenPointsEmpty(i))
                function(*series, i);
}

// The series whose labels can move; none when one of them keeps its labels to itself.
std::vector<CZynChartSeries*> FindArrangedSeries(const CZynChartVisualObject& chart)
{
    const std::vector<CZynChartSeries*> all = chart.GetAllSeries(TRUE);
    for (CZynChartSeries* series : all) {
        if (series->IsValueArrayMode() || !series->GetChartImpl() || !series->GetChartImpl()->HasAxes())
            return {};
        if (!HasBars(*series))
            return all;
    }
    return {};
}

// Where the marker or the bubble of a point is.
CRect GetOccupiedRect(CZynChartSeries& series, int index)
{
    CZynRect rect = series.GetDataPointScreenRect(index);
    rect.NormalizeRect();
    const CZynChartMarkerFormat& marker = series.GetDataPointFormatOrDefault(index)->m_markerFormat;
    const double size = series.m_chartCategory == ZYN_CHART_BUBBLE ? 0 : marker.m_nMarkerSize / 2.0;
    rect.InflateRect(size * marker.m_szScaleRatio.cx + Gap, size * marker.m_szScaleRatio.cy + Gap);
    return ToWholeRect(rect);
}

// Turns the label around its point, then moves it away, until nothing is in its way.
template <class IsFree>
BOOL PlaceFreeLabel(CZynChartVisualObject& chart, CZynGraphicsManager* manager, CZynChartSeries& series, int index,
                    IsFree isFree)
{
    CZynChartDataPoint* point = series.GetDataPointAt(index);
    const CZynChartDataLabelOptions& options = GetLabelFormat(series, index).m_options;
    const double ratio = GetLargerRatio(options.m_szScaleRatio);
    const int firstAngle = int(options.m_dblAngle), firstDistance = int(series.GetDataPointLabelDistance(index));
    const int farthest = chart.m_bDataLabelVaryDistance
                             ? firstDistance * std::clamp(chart.m_nDataLabelMaxDistance, 100, 1000) / 100
                             : firstDistance;
    const int range = chart.m_bDataLabelVaryAngle ? std::clamp(chart.m_nDataLabelAngleRange, 0, 360) : 0;
    const int distanceStep = std::max((farthest - firstDistance) / 10, 1), angleStep = std::max(range / 20, 1);
    const CZynRect current = series.GetDataPointLabelRect(index);
    const CSize size(ClampToInt(current.Width()), ClampToInt(current.Height()));
    const CZynPoint anchor = series.GetChartImpl()->GetDataLabelAnchor(point, &series, index);
    const BOOL isBubble = series.m_chartCategory == ZYN_CHART_BUBBLE; // its distances are parts of the radius
    const CZynChartMarkerFormat& marker = series.GetDataPointFormatOrDefault(index)->m_markerFormat;
    const int half = ClampToInt(marker.m_nMarkerSize * GetLargerRatio(marker.m_szScaleRatio) / 2);

    for (int distance = firstDistance; distance <= farthest; distance += distanceStep)
        for (int angle = firstAngle; angle <= firstAngle + range; angle += angleStep) {
            if (!isBubble && !isFree(chart.CalcLabelRect(anchor, size, angle, distance + half)))
                continue;
            point->m_nLabelAngle = angle < 0 ? angle + 360 : angle;
            point->m_dblLabelDistance = ratio > 0 ? distance / ratio : distance;
            series.GetChartImpl()->CalcDataLabelRect(manager, point, chart.m_rectAxesArea, &series, index);
            // The renderer keeps labels near the plot.
            const CZynRect label = series.GetDataPointLabelRect(index);
            if (!label.IsRectEmpty() && isFree(ToWholeRect(label)))
                return TRUE;
        }
    point->m_nLabelAngle = -1;
    point->m_dblLabelDistance = ZynUnset;
    return FALSE;
}

}

CRect CZynChartVisualObject::CalcLabelRect(const CZynPoint& anchor, const CSize& size, int angle, int distance,
                                           BOOL horizontalOnly)
{
    const double radians = angle * 0.017453292519943295, sine = std::sin(radians), cosine = std::cos(radians);
    CZynPoint center(anchor.x + (angle > 0 ? distance : -distance), anchor.y);
    if (!horizontalOnly)
        center = {anchor.x + sine * (distance + size.cx / 2), anchor.y - cosine * (distance + size.cy / 2)};
    const CPoint corner(ClampToInt(center.x - size.cx / 2), ClampToInt(center.y - size.cy / 2));
    return {corner, size};
}

void CZynChartVisualObject::ArrangeDataLabels(CZynGraphicsManager* manager)
{
    const std::vector<CZynChartSeries*> all = FindArrangedSeries(*this);
    BOOL hasLabels = FALSE;
    ForEachPoint(all, [&](CZynChartSeries& series, int i) {
        hasLabels = hasLabels || (!HasBars(series) && GetLabelFormat(series, i).m_options.m_bShown);
    });
    // Without any freedom they stay where the renderers have put them.
    if (!hasLabels || (!m_bDataLabelVaryAngle && !m_bDataLabelVaryDistance))
        return;

    std::vector<CRect> occupied;
    // To its own point a label may be nearer than to others.
    CRect own;
    const auto isFree = [&](const CRect& rect) {
        CRect ownInner = own;
        ownInner.DeflateRect(Gap, Gap);
        return !CRect().IntersectRect(rect, ownInner) &&
               std::none_of(occupied.begin(), occupied.end(),
                            [&](const CRect& other) { return other != own && CRect().IntersectRect(rect, other); });
    };
    const auto occupy = [&](const CZynRect& label) {
        if (label.IsRectEmpty())
            return;
        occupied.push_back(ToWholeRect(label));
        occupied.back().InflateRect(Gap, Gap);
    };
    ForEachPoint(all, [&](CZynChartSeries& series, int i) {
        occupied.push_back(GetOccupiedRect(series, i));
        if (HasBars(series))
            occupy(series.GetDataPointLabelRect(i));
    });

    ForEachPoint(all, [&](CZynChartSeries& series, int i) {
        const CZynChartDataLabelOptions& options = GetLabelFormat(series, i).m_options;
        const CZynRect label = series.GetDataPointLabelRect(i);
        if (HasBars(series) || !options.m_bShown || label.IsRectEmpty())
            return;
        own = GetOccupiedRect(series, i);
        if (options.m_nPosition != CZynChartDataLabelOptions::Center &&
            !PlaceFreeLabel(*this, manager, series, i, isFree)) {
            series.SetDataPointLabelRect(i, {});
            series.GetDataPointAt(i)->m_bLabelEnabled = FALSE;
            return;
        }
        occupy(series.GetDataPointLabelRect(i));
    });
}
