// The table below the plot: a row for each series, a column for each category.

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartSeries.h"
#include "graphics/ZynGraphicsManager.h"

namespace
{

// Draws the data table and finds the cell under a point. GetColumns turns the axis scale into
// column edges each time it is asked, so drawing and hit testing work from the same geometry. Rows
// belong to the series that pass IsInLegend, stacked at m_dblTableRowHeight in the order of
// GetAllSeries. OnDrawDataTable paints fill, stripes, row headers and cells first and the lines
// last, so that no stripe covers a line. Row height, header width and key width have to be set by
// the layout before.
struct Column {
    double left, right;
    int index; // of the data point
};

// Each category has the place between its marks on the axis, from left to right, where its middle is in view.
std::vector<Column> GetColumns(CZynChartAxis& axis)
{
    // With a scale shown from 1 to 4, a step of 1 and an axis that is not indexed, the values 1, 2
    // and 3 give the data points 0, 1 and 2. Value 4 is left out, as its middle, 4.5, is past the
    // end. If the scale began at 1.6, value 1 would be skipped too, because 1.5 is out of view.
    std::vector<Column> columns;
    const int step = std::max(ClampToInt(axis.majorUnit), 1), origin = axis.IsIndexedMode() ? 0 : 1;
    const double start = std::min(axis.lineStart.x, axis.lineEnd.x), end = std::max(axis.lineStart.x, axis.lineEnd.x);
    for (int value = ClampToInt(std::floor(axis.shownMin)); value + step / 2.0 <= axis.shownMax; value += step) {
        if (value + step / 2.0 < axis.shownMin)
            continue;
        // The order of the two points depends on the direction of the axis, so they are sorted.
        // The braces make minmax return copies; with two plain arguments it would return
        // references to temporaries.
        const auto [left, right] = std::minmax({axis.ValueToPoint(value, TRUE), axis.ValueToPoint(value + step, TRUE)});
        // One column that is too narrow drops them all: the table then keeps its row headers and
        // row lines, but has no values and no vertical lines.
        if (right - left < 1) // no room for a number
            return {};
        columns.push_back({std::max(left, start), std::min(right, end), value - origin});
    }
    // A reversed axis yields the columns from right to left. OnDrawDataTable relies on the last
    // one being the rightmost when it draws the closing edge.
    if (axis.isReversed)
        std::reverse(columns.begin(), columns.end());
    return columns;
}

}

void CZynChartVisualObject::OnDrawDataTable(CZynGraphicsManager* manager, const CZynRect& rect, double headerWidth)
{
    CZynChartAxis* axis = GetChartAxis(ZynAxisX);
    if (!axis)
        return;
    CZynChartDataTableFormat& format = m_dataTableFormat;
    // Without a brush of its own, the stripe is a shade of the table's fill, or of the chart area
    // if there is none: a light color gets darker and a dark one lighter, so it stands out from
    // either.
    if (format.m_bAlternateRows && format.m_brAlternate.IsFullyEmpty()) {
        format.m_brAlternate = format.m_brFill.IsFullyEmpty() ? m_theme.GetBrush(ZynBrushChartArea) : format.m_brFill;
        if (format.m_brAlternate.GetColor().IsLight())
            format.m_brAlternate.MakeDarker(0.02);
        else
            format.m_brAlternate.MakeLighter(0.1);
    }
    if (!format.m_brFill.IsFullyEmpty())
        manager->FillRectangle(rect, format.m_brFill);

    const std::vector<Column> columns = GetColumns(*axis);
    CZynRect row(rect.left, rect.right, rect.top, rect.top + m_dblTableRowHeight);
    std::vector<double> rowEnds;
    for (CZynChartSeries* series : GetAllSeries()) {
        if (!series->IsInLegend())
            continue;
        // Counts rows, not series, so a series that is not in the legend does not upset the change
        // of stripes. Rows 0, 2, 4 and so on are striped.
        const int number = int(rowEnds.size());
        if (format.m_bAlternateRows && number % 2 == 0)
            manager->FillRectangle(row, format.m_brAlternate);
        // Each cell has its own clip, released at once, so long text cannot run into its neighbor.
        const auto drawClipped = [&](const CZynRect& cell, auto draw) {
            manager->SetClipRect(cell);
            draw(cell);
            manager->ReleaseClip();
        };
        if (headerWidth > 0)
            drawClipped({row.left, row.left + headerWidth, row.top, row.bottom},
                        [&](const CZynRect& header) { OnDrawDataTableRowHeader(manager, header, series, number); });
        for (const Column& column : columns)
            if (column.index >= 0 && column.index < series->GetDataPointCount())
                drawClipped({column.left, column.right, row.top, row.bottom}, [&](const CZynRect& cell) {
                    OnDrawDataTableCell(manager, cell, series, column.index, number);
                });
        rowEnds.push_back(row.bottom);
        row.OffsetRect(0, m_dblTableRowHeight);
    }
    if (rowEnds.empty())
        return;

    const auto drawLine = [&](double x1, double y1, double x2, double y2, const CZynChartLineFormat& line,
                              int themeBrush) {
        const CZynBrush& brush = line.m_brLine.IsFullyEmpty() ? m_theme.GetBrush(themeBrush) : line.m_brLine;
        manager->DrawLineXY(x1, y1, x2, y2, brush, line.GetScaledWidth(), &line.m_strokeStyle);
    };
    const double bottom = rowEnds.back();
    // The line under the last row is left to the outline if there is one: three rows get two lines
    // with an outline and three without. Adding to i, not subtracting from size(), keeps the
    // unsigned arithmetic from wrapping.
    if (format.m_bHorizontalLines)
        for (size_t i = 0; i + (format.m_bOutline ? 1 : 0) < rowEnds.size(); ++i)
            drawLine(rect.left, rowEnds[i], rect.right, rowEnds[i], format.m_rowLineFormat, ZynBrushMajorGrid);
    // They begin at the axis and part its labels too.
    const double top = m_rectAxesArea.bottom;
    const auto [start, end] = std::minmax({axis->lineStart.x, axis->lineEnd.x});
    if (format.m_bVerticalLines)
        for (const Column& column : columns)
            for (double x : {column.left, column.right})
                if (x > start && x < end && (x == column.left || &column == &columns.back()))
                    drawLine(x, top, x, bottom, format.m_columnLineFormat, ZynBrushMajorGrid);
    if (!format.m_bOutline)
        return;
    if (!columns.empty())
        for (double x : {start, end})
            drawLine(x, top, x, bottom, format.m_outlineFormat, ZynBrushAxisLine);
    drawLine(rect.left, rect.top, rect.right, rect.top, format.m_outlineFormat, ZynBrushAxisLine);
    drawLine(rect.left, rect.top, rect.left, bottom, format.m_outlineFormat, ZynBrushAxisLine);
    drawLine(rect.left, bottom, rect.right, bottom, format.m_outlineFormat, ZynBrushAxisLine);
}

// The table itself counts as hit even if no row or cell is found; the two indexes are set only as
// far as a series and a column match.
BOOL CZynChartVisualObject::HitTestDataTable(const CZynPoint& point, CZynChartHitInfo& hit)
{
    hit.m_nHitKind = ZynChartHitDataTable;
    CZynChartAxis* axis = GetChartAxis(ZynAxisX);
    if (m_dblTableRowHeight <= 0 || !axis)
        return TRUE;
    int row = int((point.y - m_rectDataTable.top) / m_dblTableRowHeight);
    for (CZynChartSeries* series : GetAllSeries()) {
        // The countdown skips series that are not in the legend, since the || stops before row--.
        // With rows of 20 and a point 45 below the top, row is 2, and the third series in the
        // legend is taken.
        if (!series->IsInLegend() || row-- != 0)
            continue;
        hit.m_nIndex1 = FindSeriesIndex(series);
        // The left edge belongs to the column and the right one does not, so a point on a shared
        // edge hits just one of them.
        for (const Column& column : GetColumns(*axis))
            if (point.x >= column.left && point.x < column.right && column.index < series->GetDataPointCount())
                hit.m_nIndex2 = column.index;
        break;
    }
    return TRUE;
}

static const CZynTextFormat& GetTextFormat(const CZynChartDataTableFormat& format, const CZynChartSeries& series)
{
    // A font set for the table wins; otherwise each row follows the data label font of its series.
    // The result refers into one of the two arguments and must not outlive it.
    const CZynTextFormat& own = format.m_textFormat.m_textFormat;
    return own.IsDefaultFont() ? series.m_format.m_dataLabelFormat.m_textFormat : own;
}

void CZynChartVisualObject::OnDrawDataTableRowHeader(CZynGraphicsManager* manager, const CZynRect& rect,
                                                     CZynChartSeries* series, int)
{
    const CZynChartDataTableFormat& format = m_dataTableFormat;
    const double inset = format.m_szCellInset.cx * format.m_szScaleRatio.cx;
    CZynRect textRect = rect;
    textRect.DeflateRect(inset, 0);
    if (format.m_bLegendKeys) {
        const CZynSize key = GetLegendKeySize(series, -1);
        if (key.cx > 0 && key.cy > 0) {
            // Centers the key in the row, but never above its top: in a row of 20 a key of 12
            // starts 4 lower, and one of 30 starts at the top.
            const double top = rect.top + std::max((rect.Height() - key.cy) / 2, 0.0);
            OnDrawLegendKey(manager, {CZynPoint(textRect.left, top), {m_dblTableKeyWidth, key.cy}}, series->m_format,
                            series, -1);
            // Moves by the common key width, not by this key's own, so that the names line up
            // across rows.
            textRect.left += m_dblTableKeyWidth + inset;
        }
    }
    CString name;
    series->GetName(name);
    CZynTextFormat text = GetTextFormat(format, *series);
    text.SetTextAlignment(ZynTextLeading);
    text.SetTrimming(TRUE);
    manager->DrawText(name, textRect, text, GetTextBrush(format.m_textFormat, ZynBrushAxisLabelText));
}

void CZynChartVisualObject::OnDrawDataTableCell(CZynGraphicsManager* manager, const CZynRect& rect,
                                                CZynChartSeries* series, int index, int)
{
    const CZynChartDataTableFormat& format = m_dataTableFormat;
    CZynRect textRect = rect;
    textRect.DeflateRect(format.m_szCellInset.cx * format.m_szScaleRatio.cx,
                         format.m_szCellInset.cy * format.m_szScaleRatio.cy);
    const CZynTextFormat& textFormat = GetTextFormat(format, *series);
    CString text;
    if (!series->GetDataPointTableText(index, text) || text.IsEmpty())
        return;
    // Measures whatever text holds at the time of the call, so it can be asked again after each
    // change.
    const auto fits = [&] { return OnGetTextSize(manager, text, textFormat).cx <= textRect.Width(); };
    BOOL isWhole = fits();
    // The full text is tried first, then 5 decimals down to 0, stopping at the first that fits. If
    // none does, the text without decimals is left for the trimmed drawing below.
    for (int decimals = 5; format.m_bShrinkValues && !isWhole && decimals >= 0; --decimals) {
        text.Empty();
        series->GetDataPointTableText(index, text, decimals);
        isWhole = fits();
    }
    const CZynBrush& brush = GetTextBrush(format.m_textFormat, ZynBrushAxisLabelText);
    if (isWhole) {
        manager->DrawText(text, textRect, textFormat, brush);
        return;
    }
    // The first digits count most; dots tell that there are more.
    CZynTextFormat leading = textFormat;
    leading.SetTextAlignment(ZynTextLeading);
    leading.SetTrimming(TRUE);
    manager->DrawText(text, textRect, leading, brush);
}
