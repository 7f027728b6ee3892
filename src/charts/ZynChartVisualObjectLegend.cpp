// The legend that is part of the chart, its order, and what a separate legend asks of the chart.

#include <algorithm>
#include <cmath>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/legend/ZynChartLegendCell.h"
#include "charts/renderers/ZynBarChartImpl.h"
#include "charts/series/ZynChartSurfaceSeries.h"

// --- Order

BOOL CZynChartVisualObject::IsReversedBarOrder()
{
    // With a single series there is nothing to reverse, so the renderers are asked only from two
    // series on.
    if ((m_nChartCategory != ZYN_CHART_BAR_ALT && m_nChartCategory != ZYN_CHART_BAR_ALT_3D) || GetSeriesCount() < 2)
        return FALSE;
    // All series must agree. One that isn't drawn by a CZynBarChartImpl, or whose renderer denies
    // the reversed order, makes the answer FALSE for the whole chart.
    for (CZynChartSeries* series : GetAllSeries(TRUE)) {
        auto* renderer = DYNAMIC_DOWNCAST(CZynBarChartImpl, series->GetChartImpl());
        if (!renderer || !renderer->IsReversedOrder(series))
            return FALSE;
    }
    return TRUE;
}

// Mode 1 turns the order of the bars round, mode 2 does so only for stacked columns over an X axis
// that isn't vertical, and other values follow the bars. Stacked columns in mode 2, for example,
// get FALSE from IsReversedBarOrder because they are no bars, and so TRUE here: the legend then
// runs from the last series to the first.
BOOL CZynChartVisualObject::IsLegendReversed()
{
    const BOOL isReversed = IsReversedBarOrder();
    if (m_nLegendOrderMode == 1)
        return !isReversed;
    if (m_nLegendOrderMode != 2)
        return isReversed;
    const BOOL isColumn = m_nChartCategory == ZYN_CHART_COLUMN || m_nChartCategory == ZYN_CHART_COLUMN_3D;
    const BOOL isStacked = IsStackedType(m_nChartType);
    const CZynChartAxis* axis = GetChartAxis(ZynAxisX);
    return isColumn && isStacked && axis && !axis->IsVertical() ? !isReversed : isReversed;
}

BOOL CZynChartVisualObject::IsLegendHorizontal() const
{
    // The comparison relies on the order of the enumeration: each value from
    // ZynLegendTopAlignRight on is laid out in rows, so a position added behind it becomes
    // horizontal as well.
    return m_nLegendPosition == ZynLegendTop || m_nLegendPosition == ZynLegendBottom ||
           m_nLegendPosition >= ZynLegendTopAlignRight;
}

// --- Entries

namespace
{

// One entry of the legend: a series, one of its points, or one level of a surface.
struct Entry {
    CZynChartSeries* series;
    int index; // -1: the series
    // Empty for a level of a squeezed surface legend that goes without its number.
    CZynSize label;
    // Relative to the inner corner of the legend; the drawing adds GetLegendOrigin. Both stay
    // empty for an entry that found no room.
    CZynRect keyRect, labelRect;
};

// Whether this finds a series decides, in the layout and in the drawing alike, if the entries are
// levels of a surface or series and points. Both must ask here, or they would disagree about what
// an index means. With several surfaces the first one stands for all.
CZynChartSurfaceSeries* FindColorScale(const CZynChartVisualObject& chart)
{
    if (!chart.m_bLegendColorScale || chart.m_nChartCategory != ZYN_CHART_SURFACE_3D)
        return nullptr;
    for (CZynChartSeries* series : chart.GetAllSeries(TRUE))
        if (auto* surface = DYNAMIC_DOWNCAST(CZynChartSurfaceSeries, series))
            return surface;
    return nullptr;
}

// Both CalcLegendSize and OnDrawChartLegend build their list here, so an entry that is measured is
// also the one that is drawn. Levels of a surface return before the reversal and keep their rising
// order whatever the legend order mode is.
std::vector<Entry> CollectEntries(CZynChartVisualObject& chart)
{
    std::vector<Entry> entries;
    if (CZynChartSurfaceSeries* surface = FindColorScale(chart)) {
        for (int level = 0; level < surface->m_nLevels; ++level)
            entries.push_back({surface, level, {}, {}, {}});
        return entries;
    }
    // This is a copy, so reversing it leaves the chart's own order of series alone.
    std::vector<CZynChartSeries*> all = chart.GetAllSeries();
    if (chart.IsLegendReversed())
        std::reverse(all.begin(), all.end());
    for (CZynChartSeries* series : all) {
        if (!series->IsInLegend())
            continue;
        // The series stands for itself with index -1, which the helpers below take as the sign to
        // use its name and format instead of a point's.
        if (!series->m_bLegendPerPoint) {
            entries.push_back({series, -1, {}, {}, {}});
            continue;
        }
        // A hidden point is left out but the others keep their own index: of three points with the
        // middle one hidden, the entries carry 0 and 2.
        for (int i = 0, count = series->GetLegendEntryCount(); i < count; ++i)
            if (series->IsDataPointVisible(i))
                entries.push_back({series, i, {}, {}, {}});
    }
    return entries;
}

CString GetEntryText(CZynChartSeries* series, int index)
{
    CString text;
    if (index >= 0)
        series->GetDataPointDisplayName(index, text);
    else
        series->GetName(text);
    return text;
}

// A point without a format of its own takes the text format of its series. The result refers into
// the format that was found and mustn't outlive it.
const CZynChartTextElementFormat& GetEntryFormat(CZynChartSeries* series, int index)
{
    const CZynChartSeriesFormat* format = index >= 0 ? series->GetDataPointFormat(index) : nullptr;
    return format ? format->m_auxTextFormat : series->m_format.m_auxTextFormat;
}

// Long names take more lines.
CZynTextFormat GetWrappedFormat(const CZynTextFormat& format)
{
    // Wrapping is set on a copy; the format of the series still says that it doesn't wrap, which
    // OnDrawLegendLabel has to make up for.
    CZynTextFormat wrapped = format;
    wrapped.SetWordWrap(TRUE);
    wrapped.SetTextAlignment(ZynTextLeading);
    return wrapped;
}

CZynSize GetWrappedSize(CZynChartVisualObject& chart, CZynGraphicsManager* manager, CZynChartSeries* series, int index,
                        double width)
{
    return chart.OnGetTextSize(manager, GetEntryText(series, index),
                               GetWrappedFormat(GetEntryFormat(series, index).m_textFormat), width);
}

}

// Without a colour scale the pair stays at 0 and 0.
std::pair<double, double> CZynChartVisualObject::GetLegendLevels() const
{
    std::pair<double, double> range;
    if (CZynChartSurfaceSeries* surface = FindColorScale(*this))
        surface->GetLevelRange(range.first, range.second);
    return range;
}

CZynSize CZynChartVisualObject::GetLegendKeySize(const CZynChartSeries* series, int index)
{
    CZynBaseChartImpl* renderer = series ? const_cast<CZynChartSeries*>(series)->GetChartImpl() : nullptr;
    return renderer ? renderer->GetLegendKeySize(series, index) : CZynSize();
}

// Measures the label as its format asks. CalcLegendSize may measure it again with wrapping when it
// turns out too wide for the legend.
CZynSize CZynChartVisualObject::GetLegendLabelSize(CZynGraphicsManager* manager, const CZynChartSeries* constSeries,
                                                   int index)
{
    if (!manager || !constSeries || m_bThumbnail)
        return {};
    auto* series = const_cast<CZynChartSeries*>(constSeries);
    const CZynChartTextElementFormat& format = GetEntryFormat(series, index);
    // The maximum width counts only with word wrap and grows with the scale: 100 at a ratio of 1.5
    // gives 150. Otherwise 0 is passed.
    const double maxWidth =
        format.m_textFormat.IsWordWrap() ? format.m_dblMaxTextWidth * GetLargerRatio(format.m_szScaleRatio) : 0;
    return OnGetTextSize(manager, GetEntryText(series, index), format.m_textFormat, maxWidth);
}

// How high the entries may be together where the legend stands beside the plot.
double CZynChartVisualObject::GetLegendRoom(CZynGraphicsManager* manager)
{
    const CZynRect margins = GetChartAreaPadding();
    // The paddings count twice, for top and bottom. A chart 400 high with paddings of 5 and 3 and
    // margins of 10 above and below leaves 400 - 16 - 20 = 364. The result can fall below zero in
    // a tiny chart, so callers mustn't divide by it as it is.
    double room = m_rect.Height() -
                  2 * (m_chartAreaFormat.GetContentPadding().cy + m_legendFormat.GetContentPadding().cy) - margins.top -
                  margins.bottom;
    // A title that overlaps the plot takes no height away. One 20 high with a margin of 4 takes
    // 28.
    if (m_bShowTitle && !m_bTitleOverlap)
        room -= CalcTitleSize(manager).cy + 2 * GetTitleMargin().cy;
    return room;
}

// Measures the entries, places them in rows or columns, and stores their rectangles in the points,
// the series or the surface, from where the drawing reads them. It therefore has to run before
// OnDrawChartLegend, and again after a change to the entries. The size returned includes the
// padding; an empty one means that no legend is shown.
CZynSize CZynChartVisualObject::CalcLegendSize(CZynGraphicsManager* manager)
{
    if (m_nLegendPosition == ZynLegendNone || !manager || m_bThumbnail)
        return {};
    std::vector<Entry> entries = CollectEntries(*this);
    if (entries.empty())
        return {};

    CZynChartSurfaceSeries* surface = FindColorScale(*this);
    CZynSize key;
    for (Entry& entry : entries) {
        const CZynSize own = GetLegendKeySize(entry.series, entry.index); // all become as large as the largest
        key.cx = std::max(key.cx, own.cx);
        key.cy = std::max(key.cy, own.cy);
        // Level labels are measured without a maximum width, and the loop below doesn't wrap them
        // either.
        if (surface) {
            CString text;
            surface->GetLevelLabel(entry.index, text);
            entry.label = OnGetTextSize(manager, text, surface->m_format.m_auxTextFormat.m_textFormat);
        } else {
            entry.label = GetLegendLabelSize(manager, entry.series, entry.index);
        }
    }

    const BOOL isHorizontal = IsLegendHorizontal();
    const CZynSize padding = m_legendFormat.GetContentPadding();
    CZynSize spacing = GetLegendInnerMargin();
    const CZynSize chartPadding = m_chartAreaFormat.GetContentPadding(), margin = GetLegendMargin();
    // Rows may use the full width of the chart less the paddings and margins on both sides.
    const double widest = m_rect.Width() - 2 * (padding.cx + chartPadding.cx + margin.cx);
    // Beside the chart a legend may take half of it.
    const double room = isHorizontal ? widest : m_rect.Width() / 2 - chartPadding.cx - 2 * padding.cx;
    // The 0 is not read for a horizontal legend; the tests against this height apply beside the
    // plot only.
    const double tallest = isHorizontal ? 0 : GetLegendRoom(manager);
    // A surface's colours stay one bar. Where that is too high it is squeezed, and some levels go without a number.
    double pitch = 0;
    // There is one gap fewer than there are levels, so one spacing is added on the right side too.
    // Ten levels 12 high with a spacing of 4 need 156: 160 > 156 + 4 is false, and they just fit.
    if (surface && !isHorizontal &&
        (std::max(key.cy, entries[0].label.cy) + spacing.cy) * double(entries.size()) > tallest + spacing.cy) {
        // From here on a pitch above 0 means squeezed. The room is at least 1, so that the pitch
        // can't become zero or negative and the division below holds.
        pitch = std::max(tallest, 1.0) / double(entries.size());
        key.cy = std::min(key.cy, pitch);
        // Every so many levels one number fits. At a pitch of 10 and labels 12 high, 12 / 10
        // rounds up to 2, and only every second level keeps its label.
        const int step = int(std::ceil(entries[0].label.cy / pitch));
        // Labels are centred on their level, so one close to the end would stick out and is
        // dropped too. With nine levels and a step of 2 the labels at 0, 2, 4 and 6 stay, while 8
        // goes because 8 + 1 reaches 9. The first is exempt from that test.
        for (size_t i = 0; i < entries.size(); ++i)
            if (i % step != 0 || (i > 0 && i + step / 2 >= entries.size()))
                entries[i].label = {};
    }

    CZynSize size;
    double x = 0, y = 0, rowHeight = 0, columnWidth = 0;
    // The index moves on only at the end of the body, since the loop may start over from the first
    // entry.
    for (size_t i = 0; i < entries.size();) {
        Entry& entry = entries[i];
        // The scaled m_nRendererOption is the gap between key and label, so it takes width away
        // from the text.
        const double offset = entry.series->m_nRendererOption * m_szScaleRatio.cx, most = room - key.cx - offset;
        // Wrapping has to leave a width of more than three label heights. With 175 left, a label
        // of 240 by 14 is wrapped as 175 > 42; with 35 left it stays on one line and is too wide.
        if (!surface && entry.label.cx > most && most > 3 * entry.label.cy)
            entry.label = GetWrappedSize(*this, manager, entry.series, entry.index, most);
        const double width = key.cx + offset + entry.label.cx,
                     height = pitch > 0 ? pitch : std::max(key.cy, entry.label.cy);
        // Entries that don't fit beside each other go on in another row.
        if (isHorizontal && x > 0 && x + width > widest) {
            x = 0;
            y += rowHeight + spacing.cy;
            rowHeight = 0;
        }
        // Nor do those below each other: they begin another column.
        if (!isHorizontal && pitch == 0 && y > 0 && y + height > tallest) {
            x += columnWidth + spacing.cx;
            y = columnWidth = 0;
        }
        // Without room for all they stand closer, and then there are the first ones; fewer than half of them would say
        // little.
        if (!isHorizontal && !surface && !m_bLegendOverlap && x > 0 && x + width > room) {
            // The first time, all is laid out anew without vertical spacing. As the spacing is
            // then 0, this can't happen twice, and the next overflow ends the loop.
            if (spacing.cy > 0) {
                spacing.cy = x = y = columnWidth = 0;
                size = {};
                i = 0;
                continue;
            }
            // At this point i entries have found a place. Of ten, four are too few (8 < 10) and
            // the legend is dropped; five are kept.
            if (i * 2 < entries.size())
                return {};
            break;
        }
        // Key and label are both centred in the height of the entry, so a small key stands at the
        // middle of a label with several lines.
        const CZynPoint labelCorner(x + key.cx + offset, y + (height - entry.label.cy) / 2);
        entry.keyRect = CZynRect(CZynPoint(x, y + (height - key.cy) / 2), key);
        entry.labelRect = CZynRect(labelCorner, entry.label);
        // Measured to the far edge of each entry, so no spacing is counted behind the last one.
        size.cx = std::max(size.cx, x + width);
        size.cy = std::max(size.cy, y + height);
        if (isHorizontal) {
            x += width + spacing.cx;
            rowHeight = std::max(rowHeight, height);
        } else {
            // The pitch already shares out the whole height. Spacing on top of it would tear the
            // colour bar apart and overrun the room.
            y += height + (pitch > 0 ? 0 : spacing.cy);
            columnWidth = std::max(columnWidth, width);
        }
        ++i;
    }

    // Entries are appended below, so the old ones must go first or each layout would add another
    // set.
    if (surface)
        surface->ClearLegendEntries();
    // This runs over all entries, also those that were not placed. Their empty rectangles
    // overwrite what an earlier layout had stored.
    for (const Entry& entry : entries) {
        if (surface) {
            CString text;
            if (!entry.label.IsEmpty())
                surface->GetLevelLabel(entry.index, text);
            surface->AddLegendEntry(entry.keyRect, entry.labelRect, text);
        } else if (CZynChartDataPoint* point = entry.index >= 0 ? entry.series->GetDataPointAt(entry.index) : nullptr) {
            point->m_rectAux1 = entry.keyRect;
            point->m_rectAux2 = entry.labelRect;
            // OnDrawChartLegendEntry falls back on the rectangles of the series when a point has
            // none. They must be empty here, or a point without room would be drawn at the place
            // of an older series entry.
            entry.series->m_rectLegendKey = entry.series->m_rectLegendLabel = {};
        } else {
            entry.series->m_rectLegendKey = entry.keyRect;
            entry.series->m_rectLegendLabel = entry.labelRect;
        }
    }
    // Only the direction in which the entries run is limited. The rectangles stay as they are;
    // OnDrawChartLegendEntry clips them instead.
    if (m_bClipLegendEntries && !m_rect.IsRectEmpty()) {
        if (isHorizontal)
            size.cx = std::min(size.cx, m_rect.Width() - 2 * padding.cx);
        else
            size.cy = std::min(size.cy, m_rect.Height() - 2 * padding.cy);
    }
    return {size.cx + 2 * padding.cx, size.cy + 2 * padding.cy};
}

// --- Drawing

// The entries are placed from here.
CZynPoint CZynChartVisualObject::GetLegendOrigin(const CZynRect& rect) const
{
    // Rounding the common origin instead of each rectangle puts the legend on whole units and
    // keeps the distances between its entries.
    const CZynSize padding = m_legendFormat.GetContentPadding();
    return {std::round(rect.left + padding.cx), std::round(rect.top + padding.cy)};
}

// Draws what CalcLegendSize has stored and places nothing itself. Levels are drawn here from the
// surface's own list; series and points go through OnDrawChartLegendEntry.
void CZynChartVisualObject::OnDrawChartLegend(CZynGraphicsManager* manager, const CZynRect& rect,
                                              const CZynChartElementFormat& format)
{
    if (rect.Width() < 2 || rect.Height() < 2 || m_nLegendPosition == ZynLegendNone || m_bThumbnail)
        return;
    const std::vector<Entry> entries = CollectEntries(*this);
    if (entries.empty())
        return;
    if (m_bLegendBackground)
        OnDrawElementRect(manager, rect, format, ZynElementLegend);

    const CZynPoint origin = GetLegendOrigin(rect);
    CZynChartSurfaceSeries* surface = FindColorScale(*this);
    for (const Entry& entry : entries) {
        if (!surface) {
            CZynChartDataPoint* point = entry.index >= 0 ? entry.series->GetDataPointAt(entry.index) : nullptr;
            OnDrawChartLegendEntry(manager, origin, entry.series, point, entry.index);
            continue;
        }
        CZynRect key, label;
        // The layout added one entry for each level, starting with 0, so the level serves as the
        // index into that list.
        surface->GetLegendEntryRects(entry.index, key, label);
        key.OffsetRect(origin);
        label.OffsetRect(origin);
        CString text;
        surface->GetLegendLabel(entry.index, text);
        OnDrawLegendKey(manager, key, surface->m_format, surface, entry.index);
        OnDrawLegendLabel(manager, text, label, surface->m_format.m_auxTextFormat);
    }
}

void CZynChartVisualObject::OnDrawChartLegendEntry(CZynGraphicsManager* manager, const CZynPoint& origin,
                                                   CZynChartSeries* series, CZynChartDataPoint* point, int index)
{
    // A point counts as placed as soon as one of its two rectangles differs from the empty one;
    // otherwise those of the series are used.
    const BOOL isOwn = point && (point->m_rectAux1 != CZynRect() || point->m_rectAux2 != CZynRect());
    CZynRect key = isOwn ? point->m_rectAux1 : series->m_rectLegendKey;
    CZynRect label = isOwn ? point->m_rectAux2 : series->m_rectLegendLabel;
    if (key == CZynRect() && label == CZynRect())
        return; // there was no room
    key.OffsetRect(origin);
    label.OffsetRect(origin);

    // Each entry is clipped to itself and to the legend as a whole, so a long label can't run into
    // its neighbour. The clip must be released below, before the next entry sets its own.
    if (m_bClipLegendEntries) {
        CZynRect entry;
        entry.UnionRect(key, label);
        entry.IntersectRect(m_rectLegend);
        manager->SetClipRect(entry);
    }
    // A point without a format gets no key, but its label is still drawn in the text format of the
    // series.
    const CZynChartSeriesFormat* format = index >= 0 ? series->GetDataPointFormat(index) : &series->m_format;
    if (format)
        OnDrawLegendKey(manager, key, *format, series, index);
    OnDrawLegendLabel(manager, GetEntryText(series, index), label, GetEntryFormat(series, index));
    if (m_bClipLegendEntries)
        manager->ReleaseClip();
}

void CZynChartVisualObject::OnDrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                            const CZynChartSeriesFormat& format, CZynChartSeries* series, int index)
{
    if (CZynBaseChartImpl* renderer = series ? series->GetChartImpl() : nullptr)
        renderer->DrawLegendKey(manager, rect, format, series, index);
}

void CZynChartVisualObject::OnDrawLegendLabel(CZynGraphicsManager* manager, const CString& text, const CZynRect& rect,
                                              const CZynChartTextElementFormat& format)
{
    OnDrawElementRect(manager, rect, format, ZynElementLegendLabel);
    // A rectangle narrower than its text shows that CalcLegendSize wrapped a label whose format
    // doesn't wrap: 175 for a text of 240. It must then be drawn wrapped, too. The half unit
    // absorbs rounding, so 100 for a text of 100.3 stays on one line.
    const BOOL isLong =
        !format.m_textFormat.IsWordWrap() && rect.Width() + 0.5 < manager->GetTextSize(text, format.m_textFormat).cx;
    manager->DrawText(text, rect, isLong ? GetWrappedFormat(format.m_textFormat) : format.m_textFormat,
                      GetTextBrush(format, ZynBrushLegendText));
}

// --- For a legend of its own

CZynSize CZynChartVisualObject::GetLegendKeySizeEx(const CZynChartLegendCellFormat& format,
                                                   const CZynChartSeries* series)
{
    // Without a series or a renderer the cell has no key and the size is empty.
    CZynBaseChartImpl* renderer = series ? const_cast<CZynChartSeries*>(series)->GetChartImpl() : nullptr;
    return renderer ? renderer->GetLegendCellKeySize(format, series) : CZynSize();
}

CZynSize CZynChartVisualObject::GetLegendCellLabelSize(CZynGraphicsManager* manager, const CString& text,
                                                       const CZynChartLegendCell& cell)
{
    const CZynChartLegendCellFormat& format = cell.m_format;
    // Same rule as in GetLegendLabelSize, but with the format of the cell instead of that of a
    // series.
    const double maxWidth =
        format.m_textFormat.IsWordWrap() ? format.m_dblMaxTextWidth * GetLargerRatio(format.m_szScaleRatio) : 0;
    return OnGetTextSize(manager, text, format.m_textFormat, maxWidth);
}

void CZynChartVisualObject::OnDrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                                const CZynChartLegendCell& cell)
{
    if (CZynBaseChartImpl* renderer = cell.m_pSeries ? cell.m_pSeries->GetChartImpl() : nullptr)
        renderer->DrawLegendCellKey(manager, rect, cell.m_format, cell.m_pSeries);
}

void CZynChartVisualObject::OnDrawLegendCellText(CZynGraphicsManager* manager, const CString& text,
                                                 const CZynRect& rect, const CZynChartLegendCell& cell)
{
    // The text takes the cell's own brush; the chart's legend text brush plays no part here.
    manager->DrawText(text, rect, cell.m_format.m_textFormat, cell.m_format.m_brText);
}

// --- A drag that a series may take for itself

BOOL CZynChartVisualObject::OnSeriesMouseDrag(CZynChartRotationRecord& drag)
{
    // With one series the drag goes to it without a hit test. With several, a series is asked only
    // if the drag began on one of its points, and the first that accepts ends the search.
    const BOOL isOnly = GetSeriesCount() == 1;
    for (CZynChartSeries* series : GetAllSeries(TRUE)) {
        CZynChartHitInfo hit;
        // A chart that has changed since doesn't know yet where its points are.
        if ((isOnly || (!m_bDirty && series->HitTestDataPoint(drag.start, &hit))) && series->OnDataLabelMouse(drag)) {
            SetDirty(TRUE, TRUE);
            return TRUE;
        }
    }
    return FALSE;
}
