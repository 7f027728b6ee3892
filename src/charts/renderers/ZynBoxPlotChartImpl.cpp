/*
 * Lays out and draws box plots, whose box, whiskers, notch and mean come from child series while
 * the series' own point gives the median. The layout stores one rectangle per point, reaching
 * across the column and along the values, and the drawing takes its width from there, so layout
 * has to run first. An empty rectangle marks a point that isn't drawn. Drawing and legend key both
 * go through Frame, which lets the same code serve standing and lying boxes.
 */
#include "charts/renderers/ZynBoxPlotChartImpl.h"

#include <algorithm>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/renderers/AnimationScope.h"
#include "charts/renderers/ColumnPlace.h"
#include "charts/series/ZynChartBoxPlotSeries.h"
#include "graphics/ZynGeometry.h"

IMPLEMENT_DYNCREATE(CZynBoxPlotChartImpl, CZynBaseChartImpl)

CZynBoxPlotChartImpl::CZynBoxPlotChartImpl(CZynChartVisualObject* chart) : CZynBaseChartImpl(chart) {}

namespace
{

// A box is described along the values and across them; the axis says which is which on the screen.
class Frame
{
public:
    // Keeps references to the chart and the series, so it mustn't outlive the drawing of one
    // point. Boxes lie when the axis of the arguments is vertical; without that axis they stand.
    Frame(CZynChartVisualObject& chart, CZynGraphicsManager* manager, const CZynChartSeries& series, int index)
        : m_chart(chart), m_manager(manager), m_series(series), m_index(index),
          m_isLying(series.GetRelatedAxis(0) && series.GetRelatedAxis(0)->IsVertical())
    {
    }
    double Along(const CZynPoint& point) const { return m_isLying ? point.x : point.y; }
    // The reverse of Along: 30 along and 7 across is the point (30, 7) in a lying box and (7, 30)
    // in a standing one.
    CZynPoint At(double along, double across) const
    {
        return m_isLying ? CZynPoint(along, across) : CZynPoint(across, along);
    }
    void DrawLine(double along1, double across1, double along2, double across2) const
    {
        m_chart.OnDrawSeriesLine(m_manager, At(along1, across1), At(along2, across2), &m_series, m_index);
    }
    void DrawBox(double along1, double across1, double along2, double across2) const
    {
        const CZynPoint a = At(along1, across1), b = At(along2, across2);
        // The rectangle takes left, right, top, bottom. In a standing box the low value has the
        // greater y, so the edges arrive swapped and have to be put in order.
        CZynRect rect(a.x, b.x, a.y, b.y);
        rect.NormalizeRect();
        m_chart.OnDrawSeriesRect(m_manager, rect, &m_series, m_index);
    }

private:
    CZynChartVisualObject& m_chart;
    CZynGraphicsManager* m_manager;
    const CZynChartSeries& m_series;
    int m_index;
    BOOL m_isLying;
};

// Gives the child only if it has values and a screen position at this index, so callers can read
// its screen points without further checks. Null means that this part of the plot is left out.
CZynChartSeries* FindChild(CZynChartBoxPlotSeries& series, int which, int index)
{
    CZynChartSeries* child = series.GetChildSeries(which);
    const CZynChartDataPoint* point = child ? child->GetDataPointAt(index) : nullptr;
    return point && point->HasValues() && !child->IsDataPointScreenPointsEmpty(index) ? child : nullptr;
}

}

void CZynBoxPlotChartImpl::CalcDataPointScreenPosition(CZynChartDataPoint*, const CZynRect&, CZynChartSeries* series,
                                                       int index)
{
    // Cleared first, so that every early return leaves the point marked as not drawn and no
    // rectangle of an earlier layout survives.
    series->SetDataPointScreenRect(index, {});
    auto* boxes = DYNAMIC_DOWNCAST(CZynChartBoxPlotSeries, series);
    if (!m_pChart || !boxes || !series->GetRelatedAxis(0) || series->IsDataPointScreenPointsEmpty(index))
        return;
    const ColumnOptions options{boxes->m_bCustomBoxWidth,  boxes->m_nCustomBoxWidthPercent,
                                boxes->m_bCustomBoxOffset, boxes->m_nCustomBoxOffsetPercent,
                                boxes->m_nColumnCount,     m_pChart->IsChart3D() && !m_pChart->IsSingleRow3D()};
    const ColumnPlace column(*series, GetPointWidth(series), options, FALSE);
    const BOOL isLying = series->GetRelatedAxis(0)->IsVertical();

    // From the lowest to the highest value; a box alone is as high as its quartiles.
    CZynPoint low = series->GetDataPointScreenPoint(index), high = low;
    for (int which : {CZynChartBoxPlotSeries::Whiskers, CZynChartBoxPlotSeries::Box})
        if (CZynChartSeries* child = FindChild(*boxes, which, index)) {
            low = child->GetDataPointScreenPoint(index, 0);
            high = child->GetDataPointScreenPoint(index, 1);
            break;
        }
    const CZynPoint place = series->GetDataPointScreenPoint(index);
    // The columns are centred on the point. With three columns of 20 around 200, the first starts
    // at 200 + 0 - 30 = 170 and the last at 200 + 40 - 30 = 210.
    const double start = (isLying ? place.y : place.x) + column.index * column.width - column.count * column.width / 2;
    // The offsets move each edge by itself: 2 and -2 turn 170 to 190 into 172 to 188.
    const double from = start + column.startOffset, to = start + column.width + column.endOffset;
    CZynRect box = isLying ? CZynRect(low.x, high.x, from, to) : CZynRect(from, to, high.y, low.y);
    box.NormalizeRect();
    series->SetDataPointScreenRect(index, box);
}

void CZynBoxPlotChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series)
{
    auto* boxes = DYNAMIC_DOWNCAST(CZynChartBoxPlotSeries, series);
    if (!m_pChart || !boxes || !series->GetRelatedAxis(0))
        return;
    // It needs a name to live until the loop is done; a temporary would end with this statement.
    const AnimationScope animation(manager, *series, area, m_clipRect);
    for (int i = series->GetFirstDrawnPoint(), last = series->GetLastDrawnPoint(); i <= last; ++i)
        if (series->GetDataPointScreenRect(i) != CZynRect())
            DrawBoxPlot(manager, *boxes, i);
}

// Draws from the bottom up: the box, the whiskers, then the median and the mean, which would
// vanish under a filled box if they came earlier. The point must have its rectangle, and the
// series its axis; DrawSeries checks both.
void CZynBoxPlotChartImpl::DrawBoxPlot(CZynGraphicsManager* manager, CZynChartBoxPlotSeries& series, int index)
{
    using Series = CZynChartBoxPlotSeries;
    const Frame frame(*m_pChart, manager, series, index);
    const CZynRect rect = series.GetDataPointScreenRect(index);
    const BOOL isLying = series.GetRelatedAxis(0)->IsVertical();
    // Left and right are meant across the values, so in a lying box they are the top and the
    // bottom.
    const double left = isLying ? rect.top : rect.left, right = isLying ? rect.bottom : rect.right;
    const double middle = (left + right) / 2, width = right - left;
    const double median = frame.Along(series.GetDataPointScreenPoint(index));
    // End 0 is the lower value and end 1 the upper one. The mean has just end 0.
    const auto getEnd = [&](CZynChartSeries* child, int end) {
        return frame.Along(child->GetDataPointScreenPoint(index, end));
    };

    // Stays zero without a notch, so that the median line spans the whole width.
    double medianInset = 0;
    if (CZynChartSeries* box = FindChild(series, Series::Box, index)) {
        const double low = getEnd(box, 0), high = getEnd(box, 1);
        CZynChartSeries* notch = series.m_nNotchPercent > 0 ? FindChild(series, Series::Notch, index) : nullptr;
        if (notch) {
            // The percentage is taken off on each side. At 25 percent of a width of 40 the inset
            // is 10, and the median line is 20 long.
            medianInset = series.m_nNotchPercent * width / 100;
            const double notchLow = getEnd(notch, 0), notchHigh = getEnd(notch, 1);
            // Runs down the right side from the high to the low end and back up the left one. The
            // order matters, as neighbours are joined: each side goes in to the waist at the
            // median and out again.
            const CZynPointsArray outline{frame.At(high, right),
                                          frame.At(notchHigh, right),
                                          frame.At(median, right - medianInset),
                                          frame.At(notchLow, right),
                                          frame.At(low, right),
                                          frame.At(low, left),
                                          frame.At(notchLow, left),
                                          frame.At(median, left + medianInset),
                                          frame.At(notchHigh, left),
                                          frame.At(high, left)};
            m_pChart->OnDrawSeriesGeometry(manager, CZynPolygonGeometry(outline), &series, index);
        } else {
            frame.DrawBox(low, left, high, right);
        }
        // Looked for only where there is a box, since the whiskers begin at its ends. They are two
        // lines, so that none crosses the box.
        if (CZynChartSeries* whiskers = FindChild(series, Series::Whiskers, index)) {
            const double lowest = getEnd(whiskers, 0), highest = getEnd(whiskers, 1);
            frame.DrawLine(lowest, middle, low, middle);
            frame.DrawLine(high, middle, highest, middle);
            // Half of the percentage, as the cap reaches out to both sides of the middle: 50
            // percent of a width of 40 gives 10 each way, 20 in all.
            const double cap = series.m_nWhiskerCapPercent * width / 200;
            if (cap > 0)
                for (double end : {lowest, highest})
                    frame.DrawLine(end, middle - cap, end, middle + cap);
        }
    }
    // Drawn even where there is no box, then over the full width of the rectangle.
    frame.DrawLine(median, left + medianInset, median, right - medianInset);
    if (CZynChartSeries* mean = FindChild(series, Series::Mean, index))
        m_pChart->OnDrawMarker(manager, frame.At(getEnd(mean, 0), middle),
                               series.GetDataPointFormatOrDefault(index)->m_markerFormat, &series, index);
}

CZynPoint CZynBoxPlotChartImpl::GetDataLabelAnchor(CZynChartDataPoint*, CZynChartSeries*, int)
{
    return {}; // there is no one point that a label could belong to
}

void CZynBoxPlotChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                         const CZynChartSeriesFormat&, CZynChartSeries* series, int index)
{
    auto* boxes = DYNAMIC_DOWNCAST(CZynChartBoxPlotSeries, series);
    // Without an axis there is no telling how the box lies, so the key is a plain box.
    if (!m_pChart || !boxes || !series->GetRelatedAxis(0)) {
        DrawLegendBox(manager, rect, series, index);
        return;
    }
    const Frame frame(*m_pChart, manager, *series, index);
    const BOOL isLying = series->GetRelatedAxis(0)->IsVertical();
    // In a standing key low is the bottom, so the quarter is negative and the same sums work for
    // both directions. From 16 at the bottom to 0 at the top the quarter is -4: the box goes from
    // 12 to 4, with whiskers from 16 to 12 and from 4 to 0.
    const double low = isLying ? rect.left : rect.bottom, high = isLying ? rect.right : rect.top;
    const double left = isLying ? rect.top : rect.left, right = isLying ? rect.bottom : rect.right;
    const double quarter = (high - low) / 4, middle = (left + right) / 2, median = (low + high) / 2;
    frame.DrawBox(low + quarter, left, high - quarter, right);
    frame.DrawLine(median, left, median, right);
    frame.DrawLine(low, middle, low + quarter, middle);
    frame.DrawLine(high - quarter, middle, high, middle);
    // The same share of the width as in the plot, so the key's caps match the drawn ones in
    // proportion.
    const double cap = boxes->m_nWhiskerCapPercent * (right - left) / 200;
    if (cap > 0)
        for (double end : {low, high})
            frame.DrawLine(end, middle - cap, end, middle + cap);
}

// The look comes from the cell's format alone, so the key is a plain box without whiskers or
// median.
void CZynBoxPlotChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                             const CZynChartLegendCellFormat& format, CZynChartSeries*)
{
    DrawLegendCellBox(manager, rect, format);
}
