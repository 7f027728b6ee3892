// Divides the chart into title, legend, data table, plot area and axes area. The axes settle among themselves how much
// room their labels take: it depends on the ranges, and these on the room.

#include <algorithm>
#include <cmath>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/formulas/ZynChartBaseFormula.h"
#include "charts/objects/ZynChartObject.h"
#include "charts/renderers/ZynBarChartImpl.h"
#include "charts/renderers/ZynBoxPlotChartImpl.h"
#include "charts/series/ZynChartBarSeries.h"
#include "charts/series/ZynChartBoxPlotSeries.h"
#include "core/ZynMessages.h"

// --- Margins

static CZynSize Scale(const CZynSize& size, const CZynSize& ratio, BOOL scaled)
{
    return scaled ? CZynSize(size.cx * ratio.cx, size.cy * ratio.cy) : size;
}

// Thumbnails have no padding at all, whatever the margins say. Left and right grow with the
// horizontal ratio, top and bottom with the vertical one. The braces list left, right, top, bottom
// in that order, as everywhere in this file.
CZynRect CZynChartVisualObject::GetChartAreaPadding(BOOL scaled) const
{
    if (m_bThumbnail)
        return {};
    const CZynRect& margins = m_rectPlotMargins;
    if (!scaled)
        return margins;
    const auto [cx, cy] = std::pair(m_szScaleRatio.cx, m_szScaleRatio.cy);
    return {margins.left * cx, margins.right * cx, margins.top * cy, margins.bottom * cy};
}

// A thumbnail has a title margin only when its flags ask for the title. CalcTitleSize and
// PlaceTitle test the same condition, so the three must change together.
CZynSize CZynChartVisualObject::GetTitleMargin(BOOL scaled) const
{
    if (m_bThumbnail && !(m_dwThumbnailFlags & ZynThumbnailTitle))
        return {};
    return Scale(m_szTitleMargin, m_szScaleRatio, scaled);
}

CZynSize CZynChartVisualObject::GetLegendMargin(BOOL scaled) const
{
    return m_bThumbnail ? CZynSize() : Scale(m_szLegendMargin, m_szScaleRatio, scaled);
}

CZynSize CZynChartVisualObject::GetLegendInnerMargin(BOOL scaled) const
{
    return Scale(m_szLegendInnerMargin, m_szScaleRatio, scaled);
}

CZynSize CZynChartVisualObject::GetDataTableMargin(BOOL scaled) const
{
    return Scale(m_szDataTableMargin, m_szScaleRatio, scaled);
}

// --- What a derived chart may place itself

BOOL CZynChartVisualObject::OnCalcLegendRect(CZynGraphicsManager* manager, CZynRect& rect)
{
    // The three hooks below share one contract. The default hands back the current rectangle and
    // FALSE, which lets RecalcLayout place the part itself; an override that returns TRUE has its
    // rectangle taken as it is.
    rect = m_rectLegend;
    return FALSE;
}

BOOL CZynChartVisualObject::OnCalcTitleRect(CZynRect& rect)
{
    rect = m_rectTitle;
    return FALSE;
}

BOOL CZynChartVisualObject::OnCalcPlotArea(CZynRect& rect)
{
    rect = m_rectPlotArea;
    return FALSE;
}

// --- Measuring

CZynSize CZynChartVisualObject::OnGetTextSize(CZynGraphicsManager* manager, const CString& text,
                                              const CZynTextFormat& format, double maxWidth)
{
    return manager ? manager->GetTextSize(text, format, maxWidth) : CZynSize();
}

static double GetWrapWidth(const CZynChartTextElementFormat& format)
{
    // The largest text width belongs to the unscaled chart, so it grows with the larger of the two
    // ratios. A format without word wrap gives 0.
    return format.m_textFormat.IsWordWrap() ? format.m_dblMaxTextWidth * GetLargerRatio(format.m_szScaleRatio) : 0;
}

CZynSize CZynChartVisualObject::GetAxisLabelSize(CZynGraphicsManager* manager, const CZynChartAxis* axis, double value,
                                                 const CString& text, const CZynTextFormat& format)
{
    CZynSize size = OnGetTextSize(manager, text, format, axis ? GetWrapWidth(axis->labelStyle) : 0);
    // The outline is drawn around the glyphs, so its scaled width is added once to each dimension.
    // Without an axis there is neither a wrap width nor an outline, and the plain text size is
    // returned.
    if (axis && !axis->labelStyle.m_outlineFormat.m_brLine.IsFullyEmpty()) {
        const double outline = axis->labelStyle.m_outlineFormat.GetScaledWidth();
        size.cx += outline;
        size.cy += outline;
    }
    return size;
}

BOOL CZynChartVisualObject::OnCalcDataLabelSize(CZynGraphicsManager* manager, const CString& text,
                                                const CZynChartSeries* series, int index, CZynSize& size)
{
    size = {};
    return FALSE;
}

// Gives the size with padding, or an empty size when there is no title to show. PlaceTitle then
// makes an empty rectangle of it, so the title's height counts as 0 in the later sums.
CZynSize CZynChartVisualObject::CalcTitleSize(CZynGraphicsManager* manager)
{
    if (!m_bShowTitle || !manager || (m_bThumbnail && !(m_dwThumbnailFlags & ZynThumbnailTitle)))
        return {};
    const CZynTextFormat& format = m_titleFormat.m_textFormat;
    const CZynSize padding = m_titleFormat.GetContentPadding();
    CZynSize size = OnGetTextSize(manager, m_strChartTitle, format, GetWrapWidth(m_titleFormat));

    // A long title takes more lines, not more than the chart.
    const double widest = m_rect.Width() - 2 * (m_chartAreaFormat.GetContentPadding().cx + GetTitleMargin().cx);
    // With a chart 400 wide, padding 5 and margin 10 on each side, the widest title is 370. A text
    // of 500 with a title padding of 10 is measured again at 360 and comes out 370 wide. The last
    // condition keeps the wrap width positive in very narrow charts.
    if (!format.IsWordWrap() && size.cx + padding.cx > widest && widest > 2 * padding.cx) {
        CZynTextFormat wrapped = format;
        wrapped.SetWordWrap(TRUE);
        size = OnGetTextSize(manager, m_strChartTitle, wrapped, widest - padding.cx);
        size.cx = widest - padding.cx;
    }
    return {size.cx + padding.cx, size.cy + padding.cy};
}

// Reads m_rectDataTable and m_rectPlotArea, so both must be set before the names are measured. A
// horizontal axis has no name while a data table is shown, because the table lies directly below
// its labels.
CZynSize CZynChartVisualObject::CalcAxisNameSize(CZynGraphicsManager* manager, const CZynChartAxis* axis)
{
    if (!manager || !axis || !axis->titleShown ||
        (axis->thumbnailMode && !(m_dwThumbnailFlags & ZynThumbnailAxisNames)) ||
        (!axis->IsVertical() && !m_rectDataTable.IsRectEmpty()))
        return {};
    const CZynTextFormat& format = axis->titleStyle.m_textFormat;
    // Only the name of a horizontal axis wraps, at the width of the plot area. That of a vertical
    // axis is measured with 0 as its width.
    const double maxWidth = format.IsWordWrap() && !axis->IsVertical() ? m_rectPlotArea.Width() : 0;
    const CZynSize size = OnGetTextSize(manager, axis->titleText, format, maxWidth);
    const CZynSize padding = axis->titleStyle.GetContentPadding();
    return {size.cx + 2 * padding.cx, size.cy + 2 * padding.cy};
}

BOOL CZynChartVisualObject::GetAxisNameRect(const CZynChartAxis* axis, CZynRect& rect)
{
    rect = axis ? axis->titleRect : CZynRect();
    return FALSE;
}

// Looks at the primary axes only; secondary and custom ones don't count. Axes the chart doesn't
// have are skipped, and without any of them the result is 0.
double CZynChartVisualObject::GetMaxAxisThickness()
{
    double thickness = 0;
    for (int id : {ZynAxisY, ZynAxisX, ZynAxisZ})
        if (const CZynChartAxis* axis = GetChartAxis(id))
            thickness = std::max(thickness, axis->GetAxisThickness());
    return thickness;
}

// Finds one height for all rows and one width for the column of names. The outputs are cleared
// first, so they are valid even when FALSE is returned, which happens without a manager or when no
// series is in the legend. Three series with a row height of 18 give a total of 54.
BOOL CZynChartVisualObject::CalcDataTableSize(CZynGraphicsManager* manager, double& header, double& total, double& row,
                                              double& key)
{
    header = total = row = key = 0;
    if (!manager)
        return FALSE;
    const CZynSize padding = m_dataTableFormat.m_textFormat.GetContentPadding();
    int rows = 0;
    BOOL hasNames = FALSE;
    for (CZynChartSeries* series : GetAllSeries()) {
        if (!series->IsInLegend())
            continue;
        ++rows;
        const CZynTextFormat& own = m_dataTableFormat.m_textFormat.m_textFormat;
        // A font set for the table wins; while it is the default one, each series is measured in
        // its own auxiliary font. The rows may thus differ in height, and the tallest decides for
        // all.
        const CZynTextFormat& format = own.IsDefaultFont() ? series->m_format.m_auxTextFormat.m_textFormat : own;
        CString name;
        series->GetName(name);
        double width = 0, height = 0;
        if (!name.IsEmpty()) {
            const CZynSize size = OnGetTextSize(manager, name, format);
            width = size.cx + 2 * padding.cx;
            height = size.cy;
            hasNames = TRUE;
        }
        // The key stands beside the name with one padding between them, so it widens the header
        // but only raises the row if it is higher than the text.
        if (m_dataTableFormat.m_bLegendKeys) {
            const CZynSize size = GetLegendKeySize(series, -1);
            key = std::max(key, size.cx);
            height = std::max(height, size.cy);
            width += size.cx + padding.cx;
        }
        header = std::max(header, width);
        // The sample text keeps a row at least one padded line high, even for a series without a
        // name.
        row = std::max({row, height, OnGetTextSize(manager, u"XYZ", format).cy + 2 * padding.cy});
    }
    total = rows * row;
    // Long names get at most a quarter of the chart's width. Without names and keys there is no
    // header column at all.
    header = hasNames || m_dataTableFormat.m_bLegendKeys ? std::min(header, m_rect.Width() / 4) : 0;
    return rows > 0;
}

// --- The layout

static CZynRect Truncate(const CZynRect& rect)
{
    // Drops the fractions so that the areas have whole coordinates. For positive ones this moves
    // every edge towards the left or the top.
    return {std::trunc(rect.left), std::trunc(rect.right), std::trunc(rect.top), std::trunc(rect.bottom)};
}

// Where there is room.
static void MoveInside(CZynRect& rect, CZynRect area, const CZynSize& margin)
{
    // The area is a copy, so shrinking it doesn't touch the caller's. An area from 100 to 300 with
    // a margin of 10 leaves 110 to 290, and a rectangle 50 wide at 280 moves to 240.
    area.DeflateRect(margin.cx, margin.cy);
    // A rectangle that doesn't fit stays where it is. The test also protects std::clamp, which
    // needs a lower bound that is not above the upper one.
    if (rect.IsRectEmpty() || rect.Width() > area.Width() || rect.Height() > area.Height())
        return;
    rect.OffsetRect(std::clamp(rect.left, area.left, area.right - rect.Width()) - rect.left,
                    std::clamp(rect.top, area.top, area.bottom - rect.Height()) - rect.top);
}

// A box has one axis in each direction. What the series of others have stands on its scale.
static void ShareAxes3D(CZynChartVisualObject& chart)
{
    for (CZynChartAxis* axis : chart.GetAxes()) {
        // Only secondary and custom axes take over a scale; the primary X, Y and Z axes keep their
        // own.
        if (axis->axisId != ZynAxisSecondaryX && axis->axisId != ZynAxisSecondaryY && axis->axisId < ZynAxisFirstCustom)
            continue;
        // Axes that carry X values follow the X axis, and the others follow Y. Range, units and
        // scene position are copied together, since a value is only placed correctly when all of
        // them belong to the same scale.
        const CZynChartAxis* shown =
            chart.GetChartAxis(axis->GetComponentIndex() == ZYN_CHART_VALUE_X ? ZynAxisX : ZynAxisY);
        if (!shown)
            continue;
        axis->shownMin = shown->shownMin;
        axis->shownMax = shown->shownMax;
        axis->majorUnit = shown->majorUnit;
        axis->minorUnit = shown->minorUnit;
        axis->shownUnitCount = shown->shownUnitCount;
        axis->sceneStart = shown->sceneStart;
        axis->sceneEnd = shown->sceneEnd;
        axis->sceneLength = shown->sceneLength;
        axis->lineStart = shown->lineStart;
        axis->lineEnd = shown->lineEnd;
    }
}

// The order matters: title and legend size come first, then the data table, the plot area, the
// ranges and finally the axes, each step using what the earlier ones have left. Without a manager
// nothing is changed, as no text could be measured.
void CZynChartVisualObject::RecalcLayout(CZynGraphicsManager* manager)
{
    if (!manager)
        return;
    for (CZynChartSeries* series : GetAllSeries(TRUE)) // the order of the legend depends on it
        if (auto* bars = DYNAMIC_DOWNCAST(CZynChartBarSeries, series))
            bars->CalcColumnCount();
        else if (auto* boxes = DYNAMIC_DOWNCAST(CZynChartBoxPlotSeries, series))
            boxes->CalcColumnCount();

    CZynRect content = m_rect;
    const CZynSize padding = m_chartAreaFormat.GetContentPadding();
    content.DeflateRect(padding.cx, padding.cy);

    CZynSize legend;
    m_bLegendPlaced = FALSE;
    if (!m_bThumbnail) {
        m_bLegendPlaced = OnCalcLegendRect(manager, m_rectLegend);
        // In a content area 200 high, a horizontal legend of 110 is dropped because 220 is more
        // than 200. A vertical one is dropped when it is wider than half the area or higher than
        // all of it. Legends that overlap the plot or are placed by a derived chart are kept.
        legend = m_bLegendPlaced ? m_rectLegend.Size() : CalcLegendSize(manager);
        // A legend that would take most of a small chart is left out.
        if (!m_bLegendPlaced && !m_bLegendOverlap &&
            (IsLegendHorizontal() ? legend.cy * 2 > content.Height()
                                  : legend.cx * 2 > content.Width() || legend.cy > content.Height()))
            legend = {};
    }
    // Must come before the plot area and the legend, since both start from the bottom of the
    // title.
    PlaceTitle(manager, content);

    m_rectDataTable = m_rectAxesArea = {};
    m_dblTableHeaderWidth = m_dblTableRowHeight = m_dblTableKeyWidth = 0;
    double tableHeight = 0;
    // Taken back first, because the last layout may have had a table that this one doesn't.
    if (CZynChartAxis* axis = GetChartAxis(ZynAxisX))
        axis->labelsForcedLow = FALSE;
    // CalcDataTableSize fills tableHeight and the members within the condition, so it must stand
    // before the comparisons. With a content height of 300, a title of 30, a legend of 40 and
    // three rows of 20, 170 is left, which is more than 60, and the table is shown. The members
    // keep their values even if it is refused, so later code asks m_rectDataTable whether there is
    // a table.
    if (m_bShowDataTable && IsDataTableAvailable() &&
        CalcDataTableSize(manager, m_dblTableHeaderWidth, tableHeight, m_dblTableRowHeight, m_dblTableKeyWidth) &&
        tableHeight * 3 < content.Height() * 2 && // else nothing would be left of the plot
        content.Height() - m_rectTitle.Height() - (IsLegendHorizontal() ? legend.cy : 0) - tableHeight >
            3 * m_dblTableRowHeight) {
        // A provisional place. It marks the table as shown for the steps that follow; PlaceAxes
        // moves it below the X axis once that is settled.
        m_rectDataTable = {content.left, content.right, content.bottom - tableHeight, content.bottom};
        if (CZynChartAxis* axis = GetChartAxis(ZynAxisX))
            axis->labelsForcedLow = TRUE;
    }

    CZynRect plotArea = content;
    const BOOL isPlotAreaPlaced = OnCalcPlotArea(plotArea);
    // The axes take their ranges from the series, so these must be valid before any
    // CalcMinMaxValues.
    for (CZynChartSeries* series : GetAllSeries(TRUE)) {
        series->EnsureRangeValid();
        series->OnPrepareScreenPoints(manager, content);
    }

    // Points of a fixed width decide which values are in view, so their axis goes before the others.
    const std::vector<CZynChartAxis*> axes = GetAxes();
    const auto isFirst = [](CZynChartAxis* axis) { return axis->intervalMode || axis->IsIndexedMode(); };
    const BOOL hasFirst = !IsChart3D() && std::any_of(axes.begin(), axes.end(), isFirst);
    for (CZynChartAxis* axis : axes)
        axis->largestLabelSize = {}; // those of another size or scale would ask for other units
    // If some axes go first, this waits for the loop below, where each axis gets its values after
    // the leading ones have their display range.
    if (!hasFirst)
        for (CZynChartAxis* axis : axes)
            axis->CalcMinMaxValues();

    // The room around the plot area that labels and names may use. It stays the whole content when
    // a derived chart has placed the plot area itself.
    CZynRect free = content;
    m_rectPlotArea = isPlotAreaPlaced ? plotArea : PlacePlotArea(content, legend, free);
    if (!m_bLegendPlaced)
        PlaceLegend(content, legend);

    // In 3D the names take their room first, and the diagram is then fitted into the plot area.
    // ShareAxes3D comes last because it copies the scales that the primary axes have by then.
    if (IsChart3D()) {
        for (int id : {ZynAxisX, ZynAxisY, ZynAxisZ})
            if (CZynChartAxis* axis = GetChartAxis(id))
                axis->CalcTitleRect(manager, m_rectPlotArea, free, FALSE);
        m_rectAxesArea = m_rectPlotArea;
        if (m_pDiagram3D)
            m_pDiagram3D->AdjustLayout(manager, m_rectAxesArea);
        ShareAxes3D(*this);
    } else if (m_nChartCategory == ZYN_CHART_TERNARY) {
        PlaceTernaryAxes(manager, free);
    } else {
        for (CZynChartAxis* axis : axes)
            axis->CalcAxisPos(m_rectPlotArea, TRUE);
        for (const bool first : {true, false})
            for (CZynChartAxis* axis : axes) {
                // With leading axes, the first pass takes those and the second the rest. Without
                // them, the first pass takes all axes and the second none, so each axis is handled
                // exactly once either way.
                if (hasFirst ? isFirst(axis) != first : !first)
                    continue;
                if (hasFirst)
                    axis->CalcMinMaxValues();
                // The sizes were cleared above, so an empty one means that the range was found
                // without knowing the labels. They are measured with those units, and the range is
                // then found again with their size.
                const BOOL isNew = axis->largestLabelSize.IsEmpty();
                axis->CalcDisplayRange(manager);
                if (isNew) { // how many units there are depends on the labels
                    axis->CalcMaxLabelSize(manager);
                    axis->CalcDisplayRange(manager);
                }
            }
        // Charts without axis series have no labels or names to make room for, so the axes area is
        // the whole plot area.
        if (HasAxisSeries())
            PlaceAxes(manager, free, tableHeight);
        else
            m_rectAxesArea = m_rectPlotArea;
    }
    // Over the chart, but not over its labels.
    if (m_bLegendOverlap && !m_bLegendPlaced)
        MoveInside(m_rectLegend, m_rectAxesArea, GetLegendMargin());
    OnAfterRecalcLayout(manager);
}

// Sets m_bTitlePlaced, which PlacePlotArea and PlaceLegend read to decide whether the title takes
// room. In a thumbnail without a title, the old rectangle and flag are left as they are.
void CZynChartVisualObject::PlaceTitle(CZynGraphicsManager* manager, const CZynRect& content)
{
    if (m_bThumbnail && !(m_dwThumbnailFlags & ZynThumbnailTitle))
        return;
    m_bTitlePlaced = OnCalcTitleRect(m_rectTitle);
    if (m_bTitlePlaced)
        return;
    const CZynSize margin = GetTitleMargin(), size = CalcTitleSize(manager);
    const int alignment = m_titleFormat.m_textFormat.GetTextAlignment();
    // Any alignment other than leading or trailing centers the title: in a content area from 0 to
    // 400, a title 100 wide starts at 150. The margin counts only for the two others.
    const double left = alignment == ZynTextLeading    ? content.left + margin.cx
                        : alignment == ZynTextTrailing ? content.right - margin.cx - size.cx
                                                       : content.CenterPoint().x - size.cx / 2;
    m_rectTitle = CZynRect(CZynPoint(left, content.top + margin.cy), size);
}

enum LegendSide { AtTop, AtBottom, AtLeft, AtRight };

static LegendSide GetLegendSide(int position)
{
    // Corner positions such as top left belong to the left or right side, so they take width from
    // the plot. The aligned ones belong to the top or bottom and take height. All top positions,
    // and any unknown value, fall through to AtTop.
    switch (position) {
    case ZynLegendBottom:
    case ZynLegendBottomAlignRight:
    case ZynLegendBottomAlignLeft: return AtBottom;
    case ZynLegendLeft:
    case ZynLegendTopLeft:
    case ZynLegendBottomLeft: return AtLeft;
    case ZynLegendRight:
    case ZynLegendTopRight:
    case ZynLegendBottomRight: return AtRight;
    }
    return AtTop;
}

// Returns the plot area without its padding and sets free to the same area with it. The difference
// is room in which labels and names may still lie.
CZynRect CZynChartVisualObject::PlacePlotArea(const CZynRect& content, const CZynSize& legend, CZynRect& free)
{
    CZynRect plotArea = content;
    const BOOL hasTitle = m_bShowTitle && !m_bTitlePlaced && !m_bTitleOverlap &&
                          (!m_bThumbnail || (m_dwThumbnailFlags & ZynThumbnailTitle));
    if (hasTitle)
        plotArea.top = m_rectTitle.bottom + GetTitleMargin().cy;

    CZynRect padding = GetChartAreaPadding();
    // Beside a legend the padding is dropped, as the legend's two margins already keep the
    // distance. A legend at the bottom, 30 high with a margin of 5, lifts the plot by 40. At the
    // top only one margin is taken and the padding stays.
    if (!m_bLegendOverlap && !m_bLegendPlaced && !legend.IsEmpty() && !GetAllSeries(TRUE).empty()) {
        const CZynSize margin = GetLegendMargin();
        switch (GetLegendSide(m_nLegendPosition)) {
        case AtTop: plotArea.top += margin.cy + legend.cy; break;
        case AtBottom:
            plotArea.bottom -= 2 * margin.cy + legend.cy;
            padding.bottom = 0;
            break;
        case AtLeft:
            plotArea.left += 2 * margin.cx + legend.cx;
            if (m_rectDataTable.IsRectEmpty()) // the names of its rows reach as far
                padding.left = 0;
            break;
        case AtRight:
            plotArea.right -= 2 * margin.cx + legend.cx;
            padding.right = 0;
            break;
        }
    }
    free = plotArea;
    return {plotArea.left + padding.left, plotArea.right - padding.right, plotArea.top + padding.top,
            plotArea.bottom - padding.bottom};
}

// Needs the final m_rectPlotArea, since legends at the sides are aligned with it. An empty size or
// a position out of range leaves an empty rectangle.
void CZynChartVisualObject::PlaceLegend(const CZynRect& content, const CZynSize& legend)
{
    m_rectLegend = {};
    if (legend.IsEmpty() || m_nLegendPosition < ZynLegendTop || m_nLegendPosition > ZynLegendBottomAlignLeft)
        return;
    const CZynSize margin = GetLegendMargin();
    CZynPoint corner;
    // The side fixes one coordinate of the corner and the switch below the other, so each position
    // must be handled in both.
    switch (GetLegendSide(m_nLegendPosition)) {
    case AtTop: corner.y = (m_bShowTitle && !m_bTitlePlaced ? m_rectTitle.bottom : content.top) + margin.cy; break;
    case AtBottom: corner.y = content.bottom - margin.cy - legend.cy; break;
    case AtLeft: corner.x = content.left + margin.cx; break;
    case AtRight: corner.x = content.right - margin.cx - legend.cx; break;
    }
    switch (m_nLegendPosition) {
    case ZynLegendLeft:
    case ZynLegendRight: corner.y = m_rectPlotArea.CenterPoint().y - legend.cy / 2; break;
    case ZynLegendTopLeft:
    case ZynLegendTopRight: corner.y = m_rectPlotArea.top; break;
    case ZynLegendBottomLeft:
    case ZynLegendBottomRight: corner.y = m_rectPlotArea.bottom - legend.cy; break;
    case ZynLegendTopAlignLeft:
    case ZynLegendBottomAlignLeft: corner.x = content.left + margin.cx; break;
    case ZynLegendTopAlignRight:
    case ZynLegendBottomAlignRight: corner.x = content.right - margin.cx - legend.cx; break;
    // Plain top and bottom positions are centered: a legend 200 wide in a content area from 0 to
    // 600 starts at 200.
    default: corner.x = content.CenterPoint().x - legend.cx / 2; break;
    }
    m_rectLegend = CZynRect(corner, legend);
}

void CZynChartVisualObject::PlaceTernaryAxes(CZynGraphicsManager* manager, const CZynRect& free)
{
    std::vector<CZynChartAxis*> axes;
    for (int id : {ZynAxisTernaryA, ZynAxisTernaryB, ZynAxisTernaryC}) {
        axes.push_back(GetChartAxis(id));
        // A triangle needs all three axes. If one is missing, nothing is placed and the axes area
        // stays empty, as RecalcLayout has cleared it.
        if (!axes.back())
            return;
    }
    // The labels of all three decide where the one triangle lies.
    const auto place = [&] {
        for (CZynChartAxis* axis : axes)
            axis->CalcMaxLabelSize(manager);
        for (CZynChartAxis* axis : axes)
            axis->CalcAxisPos(m_rectPlotArea, FALSE);
    };
    CZynRect bounds = Truncate(free);
    for (CZynChartAxis* axis : axes)
        axis->CalcTitleRect(manager, m_rectPlotArea, bounds, FALSE);
    // Placed twice, because the display range needs a position and the labels, which decide the
    // position, change with the range. The names get their final place only after the second time.
    place();
    for (CZynChartAxis* axis : axes)
        axis->CalcDisplayRange(manager);
    place();
    for (CZynChartAxis* axis : axes)
        axis->CalcTitleRect(manager, m_rectPlotArea, bounds, TRUE);
    m_rectAxesArea = m_rectPlotArea;
}

// Half of the last label stands out beyond the end of its axis.
void CZynChartVisualObject::MakeRoomForEndLabels(CZynRect& area, const CZynRect& free, double& tableHeader) const
{
    // Needed only to look up the axes; the chart itself isn't changed here, just the area and
    // header passed in.
    auto* chart = const_cast<CZynChartVisualObject*>(this);
    for (const auto& [id, secondaryId] :
         {std::pair(ZynAxisX, ZynAxisSecondaryX), std::pair(ZynAxisY, ZynAxisSecondaryY)}) {
        CZynChartAxis *axis = chart->GetChartAxis(id), *secondary = chart->GetChartAxis(secondaryId);
        if (!axis || !axis->IsAxisVisible())
            continue;
        // The secondary axis runs in the same direction, so the larger label of the two decides
        // for both.
        CZynSize label = axis->largestLabelSize;
        if (secondary) {
            label.cx = std::max(label.cx, secondary->largestLabelSize.cx);
            label.cy = std::max(label.cy, secondary->largestLabelSize.cy);
        }
        // A quarter is enough as a rule; it is more where nothing else lies beyond the end.
        if (axis->IsVertical()) {
            const double most = area.Height() / 4; // turned names are high
            // With a label 20 high and 3 free above the area, the top moves by 7, the larger of 5
            // and 10 - 3. With 8 free it moves by 5, so a quarter is the least. Small areas lose
            // at most a quarter of their height at each end.
            area.top += std::min(std::max(label.cy / 4, label.cy / 2 - (area.top - free.top)), most);
            area.bottom -= std::min(std::max(label.cy / 4, label.cy / 2 - (free.bottom - area.bottom)), most);
        } else if (!axis->IsDisplayDataBetweenTickMarks()) {
            const double most = area.Width() / 4;
            const double left = std::min(std::max(label.cx / 4, label.cx / 2 - (area.left - free.left)), most);
            area.left += left;
            area.right -= std::min(std::max(label.cx / 4, label.cx / 2 - (free.right - area.right)), most);
            // The area has moved right by this much, so that part of the row names already has its
            // room. A header of 80 with 12 added at the left needs only 68 more.
            if (tableHeader > left)
                tableHeader -= left;
        }
    }
}

void CZynChartVisualObject::PlaceAxes(CZynGraphicsManager* manager, const CZynRect& free, double tableHeight)
{
    const std::vector<CZynChartAxis*> axes = GetAxes();
    CZynChartAxis* xAxis = GetChartAxis(ZynAxisX);
    const CZynRect bounds = Truncate(free);
    for (CZynChartAxis* axis : axes) {
        axis->CalcTitleRect(manager, m_rectPlotArea, bounds, FALSE);
        axis->CalcMaxLabelSize(manager);
        // Segments have the same circle as whole axes: the ranges give the labels, and the label
        // sizes give better ranges, hence the second call.
        if (axis->CanDisplayScaleBreaks()) {
            axis->BuildSegments();
            axis->CalcSegmentRanges(manager);
            axis->CalcSegmentLabelSizes(manager);
            axis->CalcSegmentRanges(manager);
        }
    }

    CZynRect area = m_rectPlotArea;
    const BOOL hasTable = !m_rectDataTable.IsRectEmpty();
    double header = m_dblTableHeaderWidth;
    // The plot gives up the table's height and the header's width in advance. With a bottom at
    // 300, a table of 60, padding 5, label gap 3 and labels 14 high, the area ends at 300 - 60 -
    // 25 = 215.
    if (hasTable && xAxis) {
        area.bottom -= tableHeight;
        area.left += header;
        if (xAxis->largestLabelSize.IsEmpty())
            xAxis->CalcMaxLabelSize(manager);
        area.bottom -= GetChartAreaPadding(FALSE).bottom + 2 * xAxis->labelGap + xAxis->largestLabelSize.cy;
    }

    const CZynRect start = Truncate(area);
    // Both rounds begin with the same area, or the second would take the room for the labels
    // twice. What it gains is the ranges and label sizes that the first has left in the axes.
    for (int rounds = m_bTwoPassLayout ? 2 : 1; rounds > 0; --rounds) {
        area = start;
        header = m_dblTableHeaderWidth;
        for (CZynChartAxis* axis : axes)
            axis->UpdateAxisPos(m_rectPlotArea); // not where the first round has left it
        // Each axis takes its room from the same area in turn, so the ranges can only be brought
        // up to date after all of them have done so.
        for (CZynChartAxis* axis : axes)
            axis->AdjustPlotArea(area, m_rectPlotArea);
        for (CZynChartAxis* axis : axes)
            axis->CalcDisplayRange(manager);
        MakeRoomForEndLabels(area, free, header);

        // The names of the table's rows may stand below the name of an axis at the left.
        if (hasTable && header > 0)
            for (CZynChartAxis* axis : axes) {
                const double width = axis->titleRect.Width();
                // Only a primary vertical axis with a name no wider than the header qualifies, and
                // only the first one found. Its name's width is taken off the header and given
                // back to the area, as both can use the same strip.
                if (!axis->IsVertical() || axis->isSecondary || axis->titleRect.IsRectEmpty() || axis->intervalMode ||
                    axis->IsIndexedMode() || width > header)
                    continue;
                header -= width;
                area.left -= width;
                for (CZynChartAxis* each : axes) // the labels still have their room
                    each->AdjustPlotArea(area, m_rectPlotArea);
                break;
            }

        area = Truncate(area);
        // Where labels take more than there is, the area shrinks to nothing instead of getting a
        // negative size.
        area.right = std::max(area.right, area.left);
        area.bottom = std::max(area.bottom, area.top);
        // All axes get their position before any visible one finds its range again. Labels and
        // then names follow, since their places depend on the final ranges.
        for (CZynChartAxis* axis : axes) {
            axis->CalcAxisPos(area, FALSE);
            if (axis->CanDisplayScaleBreaks())
                axis->CalcSegmentRanges(manager);
        }
        for (CZynChartAxis* axis : axes) {
            axis->CalcAxisPos(area, FALSE);
            if (axis->IsAxisVisible())
                axis->CalcDisplayRange(manager);
        }
        for (CZynChartAxis* axis : axes)
            axis->CalcLabelsRect(area);
        for (CZynChartAxis* axis : axes) {
            axis->CalcTitleRect(manager, area, area, TRUE);
            if (axis->CanDisplayScaleBreaks())
                axis->CalcSegmentRanges(manager);
        }
    }
    m_rectAxesArea = area;

    if (!hasTable || !xAxis)
        return;
    // The row names fill the strip from the free area's left edge to the axes area, so the header
    // gets its final width here: edges at 10 and 110 make it 100. Without a header the table
    // starts with the axes area.
    m_rectDataTable.left = header > 0 ? free.left : area.left; // beside the legend
    if (header > 0)
        m_dblTableHeaderWidth = area.left - m_rectDataTable.left;
    m_rectDataTable.right = area.right;
    // The table hangs directly below the X axis, so that axis must have its final bounds by now.
    m_rectDataTable.top = xAxis->GetBounds(TRUE, FALSE, FALSE).bottom;
    m_rectDataTable.bottom = m_rectDataTable.top + tableHeight;
}

void CZynChartVisualObject::OnAfterRecalcLayout(CZynGraphicsManager* manager)
{
    // Attached objects are told only when the chart was dirty, the chart's own objects after every
    // layout. The flag may therefore be cleared only after this test, and the owner is notified
    // last, when everything is in place.
    if (m_bDirty)
        for (const auto& object : m_lstAttachedObjects)
            object->OnAfterLayout(manager);
    for (const auto& object : m_lstChartObjects)
        object->OnCalcScreenPoints(manager);
    SetDirty(FALSE);
    NotifyOwner(ZYLM_ON_CHART_AFTER_RECALC_LAYOUT, 0);
}

// --- Series

static BOOL HasColumns(CZynChartSeries* series)
{
    CObject* renderer = series->GetChartImpl();
    return renderer && (renderer->IsKindOf(RUNTIME_CLASS(CZynBarChartImpl)) ||
                        renderer->IsKindOf(RUNTIME_CLASS(CZynBoxPlotChartImpl)));
}

// Columns that have a width or a place of their own take none of the category's.
static BOOL StandsAlone(const CZynChartSeries* series)
{
    // A bar series is judged by its own two flags alone, a box plot series by its own. Any other
    // series never stands alone.
    if (const auto* bars = DYNAMIC_DOWNCAST(CZynChartBarSeries, series))
        return bars->m_bCustomBarWidth || bars->m_bCustomBarOffset;
    const auto* boxes = DYNAMIC_DOWNCAST(CZynChartBoxPlotSeries, series);
    return boxes && (boxes->m_bCustomBoxWidth || boxes->m_bCustomBoxOffset);
}

// Columns and boxes each count for themselves, on each axis anew.
void CZynChartVisualObject::AssignBarGroups()
{
    struct Group {
        std::vector<int> stacks;
        int count = 0;
    };
    // The key is the axis and whether the series is a box plot, so each pair counts from 0. The
    // map lives only for this call, which makes repeated calls give the same indexes for the same
    // series.
    std::map<std::pair<const CZynChartAxis*, BOOL>, Group> groups;
    for (CZynChartSeries* series : GetAllSeries(TRUE)) {
        const CZynChartAxis* axis = series->GetRelatedAxis(0);
        if (!axis || !HasColumns(series))
            continue;
        Group& group = groups[{axis, series->IsKindOf(RUNTIME_CLASS(CZynChartBoxPlotSeries))}];
        // Gets index 0 without raising the count, so the other columns keep their places as if it
        // weren't there.
        if (StandsAlone(series)) {
            series->m_nColumnIndex = 0;
        } else if (IsStackedType(series->m_chartType)) {
            // Series of one stack group share a column: groups 5, 7, 5 get the indexes 0, 1, 0.
            // The index of a new group is the length of the list, so it must be taken before
            // push_back, which also makes the iterator invalid.
            auto stack = std::find(group.stacks.begin(), group.stacks.end(), series->m_nStackGroup);
            series->m_nColumnIndex = int(stack - group.stacks.begin());
            if (stack == group.stacks.end())
                group.stacks.push_back(series->m_nStackGroup);
        } else {
            series->m_nColumnIndex = group.count++;
        }
    }
}

// Curves are found along the laid out X axis, so only then their heights are known. Small differences don't count: the
// points of a curve move with every pixel of the axis.
static BOOL HasOtherRange(CZynChartSeries& series, const CZynChartValue& low, const CZynChartValue& high)
{
    const CZynChartValue newLow = series.GetMinValue(ZYN_CHART_VALUE_Y),
                         newHigh = series.GetMaxValue(ZYN_CHART_VALUE_Y);
    // A series without values now has another range only if it had one before.
    if (newLow.IsEmpty() || newHigh.IsEmpty())
        return !low.IsEmpty();
    // One percent of the new span: for 0 to 200 a shift of 1 is ignored and one of 3 counts. If
    // all values are equal the tolerance is 0, and any change counts.
    const double tolerance = 0.01 * (newHigh.m_dblValue - newLow.m_dblValue);
    return low.IsEmpty() || high.IsEmpty() || std::abs(newLow.m_dblValue - low.m_dblValue) > tolerance ||
           std::abs(newHigh.m_dblValue - high.m_dblValue) > tolerance;
}

// Returns TRUE if the ranges of curves or the depth of the diagram have come out different from
// those the layout was made with. Without recalc nothing is touched and the answer is FALSE.
BOOL CZynChartVisualObject::OnCalcScreenPositions(CZynGraphicsManager* manager, BOOL recalc)
{
    const BOOL in3D = IsChart3D() && m_pDiagram3D;
    const double depth = in3D ? m_pDiagram3D->m_dblDepth : 0;
    if (in3D && recalc)
        m_pDiagram3D->m_dblDepth = 0; // the first renderer proposes one

    BOOL curvesMoved = FALSE;
    for (CZynChartSeries* series : GetAllSeries(TRUE)) {
        CZynBaseChartImpl* renderer = series->GetChartImpl();
        if (!recalc || !renderer)
            continue;
        // Rectangles and connectors of the last run must go first, or points that are no longer
        // drawn would keep theirs.
        series->m_mapScreenRects.clear();
        series->m_mapLabelRects.clear();
        series->m_mapLabelConnectors.clear();
        series->m_mapLabelConnectorEnds.clear();
        renderer->ForgetFaces();
        // Must be read before CalcScreenPositions, which finds the points of a continuous formula
        // anew. Other series keep their range, so only continuous formulas are compared.
        const CZynChartValue low = series->GetMinValue(ZYN_CHART_VALUE_Y),
                             high = series->GetMaxValue(ZYN_CHART_VALUE_Y);
        renderer->CalcScreenPositions(manager, m_rectAxesArea, series);
        if (series->m_pFormula && series->m_pFormula->IsContinuous())
            curvesMoved |= HasOtherRange(*series, low, high);
    }
    // If no renderer has proposed a depth, the old one is put back, and the comparison at the end
    // then finds no change.
    if (in3D && m_pDiagram3D->m_dblDepth == 0)
        m_pDiagram3D->m_dblDepth = depth;
    // Labels are arranged among all series, so this waits until each has been positioned.
    if (m_bArrangeDataLabels && recalc)
        ArrangeDataLabels(manager);
    return curvesMoved || (in3D && std::abs(m_pDiagram3D->m_dblDepth - depth) > 4.440892e-16);
}
