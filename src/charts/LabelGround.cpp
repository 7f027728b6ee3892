/*
 * Finds out which colour lies behind the text of a chart label and changes the text's brush where
 * it would be hard to read. The constructor collects the figures near the label, from the back to
 * the front. GetColorAt tests a place against them and blends their fills in that order;
 * MakeReadable samples three places at one X and adapts the brush to them. Fills and the last
 * brush are kept between the calls.
 */
#include "charts/LabelGround.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "charts/renderers/ZynAreaChartImpl.h"
#include "charts/series/ZynChartPieSeries.h"
#include "charts/series/ZynChartPolarSeries.h"
#include "visual/gauges/ReadableBrush.h"

// The first two in either order.
static BOOL Overlaps(double side, double other, double from, double to)
{
    // Touching isn't enough: 30 and 10 share 25 to 30 with a range from 25 to 40, while 25 and 10
    // share nothing with it.
    return std::max(std::min(side, other), from) < std::min(std::max(side, other), to);
}

LabelGround::LabelGround(const std::vector<CZynChartSeries*>& all, const CZynRect& label, int index,
                         const CZynColor& plot)
    : m_label(label), m_plot(plot)
{
    constexpr int Near = 20; // points that the label may have passed on its way, or that its text reaches
    for (CZynChartSeries* series : all) {
        const BOOL isArea = series->m_chartCategory == ZYN_CHART_AREA;
        if (isArea &&
            (series->GetCurveType() == ZynCurveNone || !series->GetRelatedAxis(0) || !series->GetRelatedAxis(1)))
            continue;
        if (const auto* polar = DYNAMIC_DOWNCAST(CZynChartPolarSeries, series);
            polar && polar->m_nPolarStyle != CZynChartPolarSeries::Sectors) {
            if (!polar->m_bFillClosedShape)
                continue;
            Figure& figure = m_figures.emplace_back(series, -1); // all of its points together
            for (int i = 0; i < series->GetDataPointCount(); ++i)
                figure.outline.Add(series->GetDataPointScreenPoint(i));
            continue;
        }
        const BOOL isShare = series->IsKindOf(RUNTIME_CLASS(CZynChartPercentSeries));
        auto* pie = DYNAMIC_DOWNCAST(CZynChartPieSeries, series);
        // The figure of an area's point reaches back to the point before it, so point 0 has none
        // and the loop starts at 1.
        const int first = std::max(index - Near, isArea ? 1 : 0);
        const int last = std::min(index + Near, series->GetDataPointCount() - 1);
        double from = 0, to = isArea ? series->GetDataPointScreenPoint(first - 1).x : 0;
        for (int i = first; i <= last; ++i) {
            // Shares keep the label's own rectangle, so the tests for overlap let them pass; for a
            // pie the distance decides instead.
            CZynRect place = label;
            if (isArea) { // however high it is
                from = std::exchange(to, series->GetDataPointScreenPoint(i).x);
                place.left = from;
                place.right = to;
            } else if (!isShare) {
                place = series->GetDataPointScreenRect(i);
            }
            if (!Overlaps(place.left, place.right, label.left, label.right) ||
                !Overlaps(place.top, place.bottom, label.top, label.bottom) ||
                (pie && pie->GetDistance(i, label) > 1) || series->IsDataPointScreenPointsEmpty(i) ||
                (isArea && series->IsDataPointScreenPointsEmpty(i - 1)))
                continue;
            // An area's outline gets points i - 1 and i of the upper edge, then the same two of
            // the lower one. IsAt relies on this order.
            Figure& figure = m_figures.emplace_back(series, i);
            if (isArea && series->m_chartType == ZYN_CHART_TYPE_SIMPLE)
                figure.base = CZynAreaChartImpl::GetBasePoint(*series, {0, -HUGE_VAL}).y;
            for (const int which : {0, 1})
                for (int end = i - 1; isArea && end <= i; ++end)
                    figure.outline.Add(series->GetDataPointScreenPoint(end, which));
        }
    }
}

// Curves are taken for lines.
BOOL LabelGround::Figure::IsAt(const CZynPoint& place) const
{
    if (index < 0)
        return outline.PtInPolygon(place);
    if (series->m_chartCategory != ZYN_CHART_AREA)
        return series->GetChartImpl()->HitTestDataPoint(place, series, index);
    const double first = outline[0].x, last = outline[1].x;
    // How far the place is between the two points: from 40 to 60, an X of 45 gives 0.25. The left
    // end is left to the figure before, so neighbours don't both claim it, and two points at the
    // same X cover nothing.
    double part = first == last ? 0 : (place.x - first) / (last - first);
    if (part <= 0 || part > 1)
        return FALSE;
    // Steps run level, at the height of the first point or, if reversed, of the second.
    if (const int curve = series->GetCurveType(); curve == ZynCurveStep || curve == ZynCurveReversedStep)
        part = curve == ZynCurveReversedStep;
    const auto isBelowEdge = [&](int which) {
        const double from = outline[2 * which].y, to = outline[2 * which + 1].y;
        return place.y >= from + part * (to - from);
    };
    const BOOL hasLowerEdge = series->m_chartType != ZYN_CHART_TYPE_SIMPLE;
    // Y grows downwards, and a place is inside if it is below exactly one of the edges. With the
    // upper edge at 100 and the base at 200, 150 is inside and 250 isn't. With the edge at 260,
    // beyond the base, 230 is inside as well.
    return isBelowEdge(0) != (hasLowerEdge ? isBelowEdge(1) : place.y >= base);
}

CZynColor LabelGround::GetColorAt(const CZynPoint& place)
{
    CZynColor color;
    for (Figure& figure : m_figures) {
        if (!figure.IsAt(place))
            continue;
        // Marked before the answer is known, so a series that gives no colours isn't asked again.
        if (!std::exchange(figure.hasFill, TRUE)) {
            const int point = figure.series->m_chartCategory == ZYN_CHART_AREA ? -1 : figure.index;
            if (CZynChartSeriesBrushes brushes; figure.series->GetColors(brushes, point))
                figure.fill = brushes[ZynSeriesFill];
        }
        if (figure.fill.IsFullyEmpty())
            continue;
        // The lowest figure is mixed with the plot's colour, each later one with the mixture so
        // far.
        const CZynColor below = color.IsEmpty() ? m_plot : color;
        color = figure.fill.GetColor();
        color.Blend(below, figure.fill.GetOpacity() * color.a);
    }
    return color;
}

const CZynBrush& LabelGround::MakeReadable(const CZynBrush& text, double x)
{
    const double middle = m_label.CenterPoint().y;
    // A label from 100 to 120 is sampled at 110, 105 and 115.
    const std::array<CZynColor, 3> grounds = {GetColorAt({x, middle}), GetColorAt({x, (middle + m_label.top) / 2}),
                                              GetColorAt({x, (middle + m_label.bottom) / 2})};
    // Only the three grounds are compared here; the text brush takes no part in it.
    if (m_isMade && grounds == m_grounds)
        return m_readable; // as beside it
    m_isMade = TRUE;
    m_grounds = grounds;
    const CZynColor& ground = grounds[0];
    m_readable = text;
    KeepReadable(m_readable, ground);
    // An edge may run through the letters: what can be read on both sides of it is better.
    const COLORREF below = (ground.IsEmpty() ? m_plot : ground).ToCOLORREF();
    for (const CZynColor& beside : {grounds[1], grounds[2]}) {
        if (beside == ground)
            continue;
        CZynBrush both = m_readable;
        KeepReadable(both, beside);
        // A brush made for the ground above or below is taken only if it keeps enough contrast
        // with the middle too.
        if (GetContrast(both.GetColor().ToCOLORREF(), below) >= ReadableContrast)
            m_readable = both;
    }
    return m_readable;
}
