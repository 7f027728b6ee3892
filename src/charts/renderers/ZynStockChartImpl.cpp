/*
 * Draws stock prices as bars or candles by joining four series, the one of the opens and its three
 * children, into one item for each index. DrawSeries collects the screen points, DrawStockItem
 * chooses the colours and stores the rectangle of the item, and two methods draw the shapes. The
 * legend uses these same two with an item made to fit the key. A stock series that shows only a
 * line goes to the base renderer. Rectangles of items are known only after drawing, because the
 * position pass leaves them out.
 */
#include "charts/renderers/ZynStockChartImpl.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/legend/ZynChartLegendCell.h"
#include "charts/renderers/AnimationScope.h"
#include "charts/series/ZynChartStockSeries.h"
#include "graphics/ZynGraphicsManager.h"

IMPLEMENT_DYNCREATE(CZynStockChartImpl, CZynLineChartImpl)

CZynStockChartImpl::CZynStockChartImpl(CZynChartVisualObject* chart) : CZynLineChartImpl(chart) {}

namespace
{

// The series of the opens, when it shows all prices and not a line through one.
CZynChartStockSeries* FindItemSeries(const CZynChartSeries* series)
{
    // The cast lets the const legend methods share this with the drawing, which needs a series it
    // can change. Null comes back for a null series too.
    auto* stock = DYNAMIC_DOWNCAST(CZynChartStockSeries, const_cast<CZynChartSeries*>(series));
    const BOOL hasItems =
        stock && (stock->m_stockChartType == ZYN_STOCK_BAR || stock->m_stockChartType == ZYN_STOCK_CANDLE ||
                  stock->m_stockChartType == ZYN_STOCK_BAR_CLOSE);
    return hasItems ? stock : nullptr;
}

// Level and upright lines of whole pixels.
class CrispScope
{
public:
    // The old state is read before the body turns antialiasing off.
    explicit CrispScope(CZynGraphicsManager* manager) : m_manager(manager), m_antialiasing(manager->IsAntialiasing())
    {
        manager->SetAntialiasing(FALSE);
    }
    // Gives back the former state rather than TRUE, also when the function is left early.
    ~CrispScope() { m_manager->SetAntialiasing(m_antialiasing); }
    // A copy would set the state back a second time, maybe while another scope still needs it off.
    CrispScope(const CrispScope&) = delete;

private:
    CZynGraphicsManager* m_manager;
    BOOL m_antialiasing;
};

}

// --- Drawing

void CZynStockChartImpl::CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area,
                                                     CZynChartSeries* series, int index)
{
    // The drawing knows how large items are.
    if (DYNAMIC_DOWNCAST(CZynChartStockSeries, series) && !FindItemSeries(series))
        CZynLineChartImpl::CalcDataPointScreenPosition(point, area, series, index);
}

// The percentage is of the full width, hence 200 for one side: a unit of 20 with 75 percent gives
// 7.5, cut to 7 whole pixels. On a date axis the unit first becomes 10 and the result 3. The axis
// must exist, which DrawSeries checks.
static double GetHalfWidth(CZynChartStockSeries& series, double unit)
{
    const CZynChartAxis* axis = series.GetRelatedAxis(0);
    if (!axis->intervalMode && axis->dateValues && !series.IsIndexedX())
        unit /= 2; // days without trade lie between
    return std::floor(unit * series.m_nBarWidthPercent / 200);
}

void CZynStockChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series)
{
    CZynChartStockSeries* stock = FindItemSeries(series);
    if (!stock) {
        // A series of another class is not drawn at all.
        if (DYNAMIC_DOWNCAST(CZynChartStockSeries, series))
            CZynLineChartImpl::DrawSeries(manager, area, series);
        return;
    }
    if (!m_pChart || !series->GetRelatedAxis(0))
        return;
    // The scopes end in reverse order, so antialiasing is back before the animation scope closes.
    const AnimationScope animation(manager, *series, area, m_clipRect);
    const CrispScope crisp(manager);
    const double half = std::max(GetHalfWidth(*stock, GetPointWidth(series)), 0.0);
    // On a vertical axis the items lie on their side and the half width goes into cy. The drawing
    // methods tell the direction from cy being above 0.
    const BOOL isVertical = series->GetRelatedAxis(0)->IsVertical();
    // In the order of the members of Item: open, high, low, close.
    CZynChartSeries* const prices[] = {stock, stock->GetChildStockSeries(0), stock->GetChildStockSeries(1),
                                       stock->GetChildStockSeries(2)};
    for (int i = series->GetFirstDrawnPoint(), last = series->GetLastDrawnPoint(); i <= last; ++i) {
        // One missing price leaves out the whole item, and the code below can then use all four
        // without checks.
        if (std::any_of(std::begin(prices), std::end(prices), [i](CZynChartSeries* price) {
                return !price || !price->GetDataPointAt(i) || price->IsDataPointScreenPointsEmpty(i);
            }))
            continue;
        // Rising is decided by the values and not by places on the screen, so a reversed axis does
        // not change it. Equal prices count as falling.
        Item item{prices[0]->GetDataPointScreenPoint(i),
                  prices[1]->GetDataPointScreenPoint(i),
                  prices[2]->GetDataPointScreenPoint(i),
                  prices[3]->GetDataPointScreenPoint(i),
                  isVertical ? CZynSize(0, half) : CZynSize(half, 0),
                  stock->GetDataPointScreenValue(i, ZYN_CHART_VALUE_Y).m_dblValue <
                      prices[3]->GetDataPointScreenValue(i, ZYN_CHART_VALUE_Y).m_dblValue};
        // Has to follow the comparison above: the colour still depends on the real open, while
        // both ticks now stand at the close.
        if (stock->m_stockChartType == ZYN_STOCK_BAR_CLOSE)
            item.open = item.close;
        DrawStockItem(manager, stock, i, item);
    }
}

void CZynStockChartImpl::DrawStockItem(CZynGraphicsManager* manager, CZynChartStockSeries* series, int index,
                                       const Item& item)
{
    CZynChartSeriesBrushes brushes;
    // Fills the brushes that the references below point to. Without a format nothing is drawn and
    // the stored rectangle stays as it was.
    const CZynChartSeriesFormat* format = series->GetColors(brushes, index);
    if (!format)
        return;
    // A falling format without colours shows the rising ones.
    const auto choose = [&](const CZynBrush& falling, int rising) -> const CZynBrush& {
        return item.isRising || falling.IsFullyEmpty() ? brushes[rising] : falling;
    };
    const CZynChartLineFormat& up = format->m_seriesFormat.m_outlineFormat;
    if (series->m_stockChartType == ZYN_STOCK_CANDLE) {
        const CZynChartElementFormat& down = series->m_downCandleFormat;
        // Only the brushes can fall back to the rising ones; the width and stroke of a falling
        // item still come from its own format.
        DrawStockCandle(manager, item, choose(down.m_brFill, ZynSeriesFill),
                        choose(down.m_outlineFormat.m_brLine, ZynSeriesLine),
                        item.isRising ? up : down.m_outlineFormat);
    } else {
        const CZynChartLineFormat& down = series->m_downBarLineFormat;
        DrawStockBar(manager, item, choose(down.m_brLine, ZynSeriesLine), item.isRising ? up : down);
    }
    // Spans the whole item, not only the body: with the open at x 100, a half width of 7, and high
    // and low at 40 and 120, it is 93 to 107 by 40 to 120.
    CZynRect rect(item.open.x - item.half.cx, item.open.x + item.half.cx, item.high.y, item.low.y);
    if (item.half.cy > 0)
        rect = {item.low.x, item.high.x, item.open.y - item.half.cy, item.open.y + item.half.cy};
    // On a reversed axis the high lies beyond the low and the edges come out swapped.
    rect.NormalizeRect();
    series->SetDataPointScreenRect(index, rect);
}

void CZynStockChartImpl::DrawStockBar(CZynGraphicsManager* manager, const Item& item, const CZynBrush& line,
                                      const CZynChartLineFormat& format)
{
    // One part of the half width is 0, so the same sums give ticks to the left and right, or above
    // and below when the axis is vertical.
    const CZynPoint half(item.half.cx, item.half.cy);
    const double width = format.GetScaledWidth();
    manager->DrawLine(item.high, item.low, line, width, &format.m_strokeStyle);
    manager->DrawLine(item.open - half, item.open, line, width, &format.m_strokeStyle);
    manager->DrawLine(item.close, item.close + half, line, width, &format.m_strokeStyle);
}

void CZynStockChartImpl::DrawStockCandle(CZynGraphicsManager* manager, const Item& item, const CZynBrush& fill,
                                         const CZynBrush& line, const CZynChartLineFormat& format)
{
    const double width = format.GetScaledWidth();
    // The wick is at least 1 wide, so it remains when the outline has no width. It is drawn first,
    // and the body is laid over it.
    manager->DrawLine(item.high, item.low, line, std::max(width, 1.0), &format.m_strokeStyle);
    const BOOL isVertical = item.half.cy > 0;
    // Across the wick the body reaches the half width to both sides; along it, from open to close.
    // An open at y 80 and a close at 50 give a top of 80, which is why the edges are put in order
    // next.
    CZynRect body(item.open.x - item.half.cx, (isVertical ? item.close.x : item.open.x) + item.half.cx,
                  item.open.y - item.half.cy, (isVertical ? item.open.y : item.close.y) + item.half.cy);
    body.NormalizeRect();
    // Measured across the wick: a body of 1 or less would be no wider than the wick, which is then
    // enough.
    if ((isVertical ? body.Height() : body.Width()) <= 1)
        return;
    // Brings the edges to whole pixels, as antialiasing is off in all the callers here.
    for (double* edge : {&body.left, &body.right, &body.top, &body.bottom})
        *edge = std::floor(*edge);
    // The outline ends one pixel further on: without one the body does. The wick stands in the middle, and equal prices
    // leave a line.
    if (width <= 0) {
        body.right += 1;
        body.bottom += 1;
    }
    // Needs the chart, so DrawSeries and both legend methods make sure of it before they come
    // here.
    m_pChart->OnFillDrawRect(manager, body, &fill, &line, width, &format.m_strokeStyle);
}

// --- Legend

CZynSize CZynStockChartImpl::GetLegendKeySize(const CZynChartSeries* series, int index)
{
    if (!FindItemSeries(series))
        return CZynLineChartImpl::GetLegendKeySize(series, index);
    // Without a chart the size is unscaled; a ratio of 1.5 makes the key 30 by 30.
    const CZynSize ratio = m_pChart ? m_pChart->m_szScaleRatio : CZynSize(1, 1);
    return {20 * ratio.cx, 20 * ratio.cy};
}

CZynSize CZynStockChartImpl::GetLegendCellKeySize(const CZynChartLegendCellFormat& format,
                                                  const CZynChartSeries* series)
{
    if (!FindItemSeries(series))
        return CZynLineChartImpl::GetLegendCellKeySize(format, series);
    // Here the scale comes from the format of the cell, so no chart is needed.
    return {20 * format.m_szScaleRatio.cx, 20 * format.m_szScaleRatio.cy};
}

// One that fills the key.
CZynStockChartImpl::Item CZynStockChartImpl::GetKeyItem(const CZynRect& rect, int stockChartType)
{
    // A key of 20 by 20 at the origin gives an x of 10 and quarters of 5: the high at 0, one tick
    // at 5, the other at 15, the low at 20, and a half width of 5.
    const double x = std::floor(rect.CenterPoint().x), quarter = std::floor(rect.Height() / 4);
    Item item{{x, rect.top + quarter}, {x, rect.top}, {x, rect.bottom}, {x, rect.bottom - quarter}, {}, TRUE};
    item.half.cx = std::floor(rect.Width() / 4);
    if (stockChartType == ZYN_STOCK_BAR_CLOSE)
        item.open = item.close;
    return item;
}

void CZynStockChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                       const CZynChartSeriesFormat& format, CZynChartSeries* series, int index)
{
    const CZynChartStockSeries* stock = FindItemSeries(series);
    CZynChartSeriesBrushes brushes;
    // A missing chart leads to the base too, because the candle draws its body through it.
    if (!stock || !m_pChart) {
        CZynLineChartImpl::DrawLegendKey(manager, rect, format, series, index);
        return;
    }
    if (!series->GetColors(brushes, index))
        return;
    const CrispScope crisp(manager);
    const Item item = GetKeyItem(rect, stock->m_stockChartType);
    const CZynChartLineFormat& line = format.m_seriesFormat.m_outlineFormat;
    // The brushes of the series are used directly; the falling formats have no part in the key.
    if (stock->m_stockChartType == ZYN_STOCK_CANDLE)
        DrawStockCandle(manager, item, brushes[ZynSeriesFill], brushes[ZynSeriesLine], line);
    else
        DrawStockBar(manager, item, brushes[ZynSeriesLine], line);
}

void CZynStockChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                           const CZynChartLegendCellFormat& format, CZynChartSeries* series)
{
    const CZynChartStockSeries* stock = FindItemSeries(series);
    if (!stock || !m_pChart) {
        CZynLineChartImpl::DrawLegendCellKey(manager, rect, format, series);
        return;
    }
    const CrispScope crisp(manager);
    const Item item = GetKeyItem(rect, stock->m_stockChartType);
    // The series decides only between candle and bar. Colours and line come from the format of the
    // cell, so GetColors is not asked.
    if (stock->m_stockChartType == ZYN_STOCK_CANDLE)
        DrawStockCandle(manager, item, format.m_brKey, format.m_keyLineFormat.m_brLine, format.m_keyLineFormat);
    else
        DrawStockBar(manager, item, format.m_keyLineFormat.m_brLine, format.m_keyLineFormat);
}
