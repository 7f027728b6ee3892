#include "charts/LabelGround.h"

#include <algorithm>

#include "charts/renderers/ZynAreaChartImpl.h"
#include "charts/series/ZynChartPercentSeries.h"
#include "charts/series/ZynChartPolarSeries.h"
#include "visual/gauges/ReadableBrush.h"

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
            if (polar->m_bFillClosedShape)
                m_figures.push_back({series, -1, {}}); // all of its points together
            continue;
        }
        const BOOL isShare = series->IsKindOf(RUNTIME_CLASS(CZynChartPercentSeries));
        const int last = std::min(index + Near, series->GetDataPointCount() - 1);
        for (int i = std::max(index - Near, isArea ? 1 : 0); i <= last; ++i) {
            if (series->IsDataPointScreenPointsEmpty(i) || (isArea && series->IsDataPointScreenPointsEmpty(i - 1)))
                continue;
            CZynRect place = isShare ? label : series->GetDataPointScreenRect(i);
            if (isArea) // however high it is
                place = {series->GetDataPointScreenPoint(i - 1).x, series->GetDataPointScreenPoint(i).x, label.top,
                         label.bottom};
            place.NormalizeRect();
            if (CZynRect().IntersectRect(place, label))
                m_figures.push_back({series, i, {}});
        }
    }
}

// Curves are taken for lines.
BOOL LabelGround::Figure::IsAt(const CZynPoint& place) const
{
    if (index < 0) {
        CZynPolygon figure;
        for (int i = 0; i < series->GetDataPointCount(); ++i)
            figure.Add(series->GetDataPointScreenPoint(i));
        return figure.PtInPolygon(place);
    }
    if (series->m_chartCategory != ZYN_CHART_AREA)
        return series->GetChartImpl()->HitTestDataPoint(place, series, index);
    const double first = series->GetDataPointScreenPoint(index - 1).x, last = series->GetDataPointScreenPoint(index).x;
    double part = first == last ? 0 : (place.x - first) / (last - first);
    if (part <= 0 || part > 1)
        return FALSE;
    if (const int curve = series->GetCurveType(); curve == ZynCurveStep || curve == ZynCurveReversedStep)
        part = curve == ZynCurveReversedStep;
    const auto isBelowEdge = [&](int which) {
        const double from = series->GetDataPointScreenPoint(index - 1, which).y;
        return place.y >= from + part * (series->GetDataPointScreenPoint(index, which).y - from);
    };
    const BOOL hasLowerEdge = series->m_chartType != ZYN_CHART_TYPE_SIMPLE;
    return isBelowEdge(0) !=
           (hasLowerEdge ? isBelowEdge(1) : place.y >= CZynAreaChartImpl::GetBasePoint(*series, place).y);
}

CZynColor LabelGround::GetColorAt(const CZynPoint& place)
{
    CZynColor color;
    for (Figure& figure : m_figures) {
        if (!figure.IsAt(place))
            continue;
        CZynChartSeriesBrushes brushes;
        const int point = figure.series->m_chartCategory == ZYN_CHART_AREA ? -1 : figure.index;
        if (figure.fill.IsFullyEmpty() && figure.series->GetColors(brushes, point))
            figure.fill = brushes[ZynSeriesFill];
        if (figure.fill.IsFullyEmpty())
            continue;
        const CZynColor below = color.IsEmpty() ? m_plot : color;
        color = figure.fill.GetColor();
        color.Blend(below, figure.fill.GetOpacity() * color.a);
    }
    return color;
}

CZynBrush LabelGround::MakeReadable(const CZynBrush& text, double x)
{
    const CZynPoint middle(x, m_label.CenterPoint().y);
    const CZynColor ground = GetColorAt(middle);
    CZynBrush readable = text;
    KeepReadable(readable, ground);
    // An edge may run through the letters: what can be read on both sides of it is better.
    const COLORREF below = (ground.IsEmpty() ? m_plot : ground).ToCOLORREF();
    for (const double side : {m_label.top, m_label.bottom}) {
        const CZynColor beside = GetColorAt({x, (middle.y + side) / 2});
        if (beside == ground)
            continue;
        CZynBrush both = readable;
        KeepReadable(both, beside);
        if (GetContrast(both.GetColor().ToCOLORREF(), below) >= ReadableContrast)
            readable = both;
    }
    return readable;
}
