// The strokes of which a chart is drawn. Axes, renderers and chart objects draw through these, so that a derived chart
// can change the look of one thing in one place.

#include <algorithm>
#include <cmath>

#include "charts/LabelGround.h"
#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/axes/ZynChartAxisX.h"
#include "charts/objects/ZynChartObject.h"
#include "charts/renderers/AnimationScope.h"
#include "charts/renderers/ZynBaseChartImpl.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "core/ZynCommonTools.h"
#include "graphics/ZynEngine3D.h"
#include "graphics/ZynShapeGeometry.h"
#include "visual/gauges/ReadableBrush.h"

// --- Fill and outline

static BOOL IsVisible(const CZynBrush* brush)
{
    // A null brush is allowed and means the same as an empty one: nothing is painted.
    return brush && !brush->IsFullyEmpty();
}

// A width of 0 takes the outline away.
static BOOL IsVisible(const CZynBrush* outline, double width)
{
    return width > 0 && IsVisible(outline);
}

// Boxes have sharp edges, and those that touch share them. What is thinner than two pixels stays as it is.
static CZynRect ToWholePixels(const CZynRect& rect)
{
    // Rounding could make a thin box vanish: one from 10.6 to 11.2 would begin and end at 11.
    if (std::abs(rect.Width()) < 2 || std::abs(rect.Height()) < 2)
        return rect;
    // Halves go up on both sides of zero, so an edge at 2.5 becomes 3 and one at -2.5 becomes -2.
    // Equal edges stay equal, which keeps neighbours without a gap or an overlap.
    const auto snap = [](double edge) { return std::floor(edge + 0.5); };
    return {snap(rect.left), snap(rect.right), snap(rect.top), snap(rect.bottom)};
}

void CZynChartVisualObject::OnFillDrawRect(CZynGraphicsManager* manager, const CZynRect& box, const CZynBrush* fill,
                                           const CZynBrush* outline, double width, const CZynStrokeStyle* style,
                                           BOOL noFill, BOOL noOutline)
{
    const CZynRect rect = ToWholePixels(box);
    // A bevel counts only if it is really filled; with noFill the outline keeps its own colour.
    const BOOL isFilled = !noFill && IsVisible(fill), isBevel = isFilled && fill->GetGradientType() == ZynGradientBevel;
    if (isFilled) {
        const double scale = (m_szScaleRatio.cx + m_szScaleRatio.cy) / 2;
        // The depth of a bevel is held in the brush, so a scaled chart needs a changed copy; the
        // caller's brush stays as it is. A negative depth means a fifteenth of the shorter side: 2
        // for a box of 90 by 30. Otherwise a depth of 4 at a scale of 1.5 becomes 6.
        if (isBevel && scale != 1) {
            CZynBrush scaled = *fill;
            const double depth =
                fill->GetBevelDepth() < 0 ? std::min(rect.Width(), rect.Height()) / 15 : fill->GetBevelDepth() * scale;
            scaled.SetBevelDepth(int(depth + 0.5));
            manager->FillRectangle(rect, scaled);
        } else {
            manager->FillRectangle(rect, *fill);
        }
        // With m_isFillOnly the outline is left out only behind a fill. A box without a fill goes
        // on and gets its outline.
        if (manager->m_isFillOnly)
            return;
    }
    if (noOutline || !IsVisible(outline, width))
        return;

    CZynBrush line = *outline;
    if (isBevel)
        line.MakeDarker(0.2);
    // The four single lines below carry neither a width nor a style, so they serve only for a
    // plain line of width 1. All else goes to DrawRectangle.
    if ((style && !IsDefaultStrokeStyle(*style)) || line.GetGradientType() != ZynGradientNone || width != 1) {
        manager->DrawRectangle(rect, line, width, style);
        return;
    }
    // Four lines of whole pixels; they meet in the corners.
    manager->DrawLineXY(rect.left, rect.top, rect.right, rect.top, line);
    manager->DrawLineXY(rect.right, rect.top, rect.right, rect.bottom, line);
    manager->DrawLineXY(rect.right, rect.bottom, rect.left, rect.bottom, line);
    manager->DrawLineXY(rect.left, rect.bottom, rect.left, rect.top, line);
}

// Returns whether the ellipse was filled, not whether anything was drawn: with an outline alone
// the result is FALSE.
BOOL CZynChartVisualObject::OnFillDrawEllipse(CZynGraphicsManager* manager, const CZynEllipse& ellipse,
                                              const CZynBrush* fill, const CZynBrush* outline, double width,
                                              const CZynStrokeStyle* style, BOOL noFill, BOOL noOutline)
{
    const BOOL isFilled = !noFill && IsVisible(fill);
    if (isFilled) {
        manager->FillEllipse(ellipse, *fill);
        if (manager->m_isFillOnly)
            return TRUE;
    }
    if (noOutline || !IsVisible(outline, width))
        return isFilled;
    // Where the manager can't draw without a seam, a second ellipse in the fill's brush follows,
    // one unit smaller in each radius. Both radii must be above 1, or it would shrink to nothing.
    manager->DrawEllipse(ellipse, *outline, width, style);
    // Closes the seam between the two.
    if (isFilled && !(manager->GetCapabilities() & ZynCanDrawSeamless) && ellipse.radiusX > 1 && ellipse.radiusY > 1)
        manager->DrawEllipse({ellipse.center, ellipse.radiusX - 1, ellipse.radiusY - 1}, *fill, width, style);
    return isFilled;
}

void CZynChartVisualObject::OnFillDrawGeometry(CZynGraphicsManager* manager, const CZynGeometry& geometry,
                                               const CZynBrush* fill, const CZynBrush* outline, double width,
                                               const CZynStrokeStyle* style, BOOL noFill, BOOL noOutline)
{
    // The same rules as for boxes, but without rounding to whole pixels: the geometry is passed on
    // as it comes.
    const BOOL isFilled = !noFill && IsVisible(fill);
    if (isFilled)
        manager->FillGeometry(geometry, *fill);
    if (!noOutline && IsVisible(outline, width) && !(isFilled && manager->m_isFillOnly))
        manager->DrawGeometry(geometry, *outline, width, style);
}

// --- Parts of the chart with a box of their own

void CZynChartVisualObject::GetElementColors(const CZynChartElementFormat& format, int element, const CZynBrush*& fill,
                                             const CZynBrush*& outline) const
{
    // The place in this table is the element's number, so the order must match the ZynElement
    // constants. The outline's brush is looked up as the fill's number plus 1, so in the theme
    // each of these fills must be followed directly by its line.
    static constexpr int ThemeFills[] = {ZynBrushChartArea, ZynBrushPlotArea, ZynBrushTitle,    ZynBrushLegend,
                                         ZynBrushSelection, ZynBrushAxisName, ZynBrushAxisLabel};
    // The results point into the format or into the theme and are never null. They are good only
    // as long as both of these live unchanged.
    fill = &format.m_brFill;
    outline = &format.m_outlineFormat.m_brLine;
    // Taken before the table, because the theme holds these two brushes as members and not under a
    // number.
    if (element == ZynElementLegendLabel) {
        if (fill->IsFullyEmpty())
            fill = &m_theme.m_brLegendEntry;
        if (outline->IsFullyEmpty())
            outline = &m_theme.m_brLegendEntryLine;
        return;
    }
    // An element outside the table has no brushes in the theme. If its format is empty as well,
    // the brushes stay empty and nothing is painted.
    if (element < 0 || element >= int(std::size(ThemeFills)))
        return;
    if (fill->IsFullyEmpty())
        fill = &m_theme.GetBrush(ThemeFills[element]);
    if (outline->IsFullyEmpty())
        outline = &m_theme.GetBrush(ThemeFills[element] + 1);
}

void CZynChartVisualObject::OnDrawElementRect(CZynGraphicsManager* manager, const CZynRect& rect,
                                              const CZynChartElementFormat& format, int element, BOOL noFill,
                                              BOOL noOutline)
{
    const CZynBrush *fill, *outline;
    GetElementColors(format, element, fill, outline);
    // Goes through the virtual-looking common stroke rather than straight to the manager, so boxes
    // of elements, series and markers share its rounding and bevels.
    OnFillDrawRect(manager, rect, fill, outline, format.m_outlineFormat.GetScaledWidth(),
                   &format.m_outlineFormat.m_strokeStyle, noFill, noOutline);
}

void CZynChartVisualObject::OnDrawElementEllipse(CZynGraphicsManager* manager, const CZynEllipse& ellipse,
                                                 const CZynChartElementFormat& format, int element, BOOL noFill,
                                                 BOOL noOutline)
{
    const CZynBrush *fill, *outline;
    GetElementColors(format, element, fill, outline);
    OnFillDrawEllipse(manager, ellipse, fill, outline, format.m_outlineFormat.GetScaledWidth(),
                      &format.m_outlineFormat.m_strokeStyle, noFill, noOutline);
}

void CZynChartVisualObject::OnDrawElementGeometry(CZynGraphicsManager* manager, const CZynGeometry& geometry,
                                                  const CZynChartElementFormat& format, int element, BOOL noFill,
                                                  BOOL noOutline)
{
    const CZynBrush *fill, *outline;
    GetElementColors(format, element, fill, outline);
    OnFillDrawGeometry(manager, geometry, fill, outline, format.m_outlineFormat.GetScaledWidth(),
                       &format.m_outlineFormat.m_strokeStyle, noFill, noOutline);
}

const CZynBrush& CZynChartVisualObject::GetTextBrush(const CZynChartTextElementFormat& format, int themeBrush) const
{
    // Returns a reference to one of the two, not a copy; whoever wants to change the colour must
    // copy it first, as OnDrawDataLabel does with its brush.
    return format.m_brText.IsFullyEmpty() ? m_theme.GetBrush(themeBrush) : format.m_brText;
}

// --- Axes

static void DrawAxisStroke(CZynChartVisualObject& chart, CZynGraphicsManager* manager, const CZynPoint& from,
                           const CZynPoint& to, const CZynChartLineFormat& format, int themeBrush)
{
    const CZynBrush& brush = format.m_brLine.IsFullyEmpty() ? chart.m_theme.GetBrush(themeBrush) : format.m_brLine;
    const double width = format.GetScaledWidth();
    // In 3D the points belong to the engine of the diagram, which draws the line itself. Without a
    // diagram or an engine nothing is drawn, rather than a flat line in the wrong place.
    if (!chart.IsChart3D()) {
        manager->DrawLine(from, to, brush, width, &format.m_strokeStyle);
        return;
    }
    CZynChartDiagram3D* diagram = chart.GetDiagram3D();
    if (CZynEngine3D* engine = diagram ? diagram->GetEngine3D() : nullptr)
        engine->DrawLine(from, to, brush, width, &format.m_strokeStyle);
}

void CZynChartVisualObject::OnDrawTickMark(CZynGraphicsManager* manager, const CZynPoint& from, const CZynPoint& to,
                                           const CZynChartLineFormat& format, double value, BOOL major)
{
    // The value and the rank of the mark don't change the stroke here; they tell an override which
    // mark it is.
    DrawAxisStroke(*this, manager, from, to, format, ZynBrushAxisLine);
}

void CZynChartVisualObject::OnDrawGridLine(CZynGraphicsManager* manager, const CZynPoint& from, const CZynPoint& to,
                                           const CZynChartAxis* axis, double value, const CZynChartLineFormat& format,
                                           BOOL major)
{
    DrawAxisStroke(*this, manager, from, to, format, major ? ZynBrushMajorGrid : ZynBrushMinorGrid);
}

void CZynChartVisualObject::OnDrawGridEllipse(CZynGraphicsManager* manager, const CZynEllipse& ellipse,
                                              const CZynChartAxis* axis, double value,
                                              const CZynChartLineFormat& format, BOOL major)
{
    // Rings fall back to the same theme brushes as straight grid lines, so both kinds of grid look
    // alike.
    const CZynBrush& brush = format.m_brLine.IsFullyEmpty()
                                 ? m_theme.GetBrush(major ? ZynBrushMajorGrid : ZynBrushMinorGrid)
                                 : format.m_brLine;
    manager->DrawEllipse(ellipse, brush, format.GetScaledWidth(), &format.m_strokeStyle);
}

void CZynChartVisualObject::OnFillAxisInterlaceRect(CZynGraphicsManager* manager, const CZynRect& rect,
                                                    const CZynBrush& brush)
{
    manager->FillRectangle(rect, brush);
}

void CZynChartVisualObject::OnFillAxisInterlace(CZynGraphicsManager* manager, const CZynGeometry& geometry,
                                                const CZynBrush& brush)
{
    if (!IsChart3D())
        manager->FillGeometry(geometry, brush);
    else if (CZynEngine3D* engine = m_pDiagram3D ? m_pDiagram3D->GetEngine3D() : nullptr)
        engine->FillGeometry(geometry, brush);
}

// Axes that aren't at right angles come near each other, and so do their texts; parts of an axis meet. What has no room
// is left out.
BOOL CZynChartVisualObject::TakeAxisPlace(const CZynRect& text, BOOL isPart)
{
    // Other charts let whole axes write freely, and their texts aren't even noted down. Only parts
    // of an axis have to find room there, and only among each other.
    const BOOL isCrowded = IsChart3D() || m_nChartCategory == ZYN_CHART_TERNARY || m_nChartCategory == ZYN_CHART_POLAR;
    if (!isCrowded && !isPart)
        return TRUE;
    // In a crowded chart a text that leaves the chart's box on any side is dropped whole.
    if (isCrowded &&
        (text.left < m_rect.left || text.right > m_rect.right || text.top < m_rect.top || text.bottom > m_rect.bottom))
        return FALSE;
    // Only this copy is compared; the caller's box stays as it is. In 3D a text of height 12 is
    // made 3 wider on each side, since a negative value enlarges, and 2 lower at top and bottom.
    CZynRect letters = text;
    // Rows behind each other are nearer than lines, but not than letters; beside each other there is a space.
    if (IsChart3D())
        letters.DeflateRect(-text.Height() / 4, text.Height() / 6);
    // Who comes first keeps the place, so the order in which the axes are drawn decides which
    // texts are left out.
    for (const CZynRect& other : m_axisPlaces)
        if (CZynRect().IntersectRect(letters, other))
            return FALSE;
    // Noted with its true left and right edges, as the next text brings its own space along.
    // Storing the widened box would count the space twice. The lowered top and bottom are kept, so
    // rows may come closer from both sides.
    m_axisPlaces.push_back({text.left, text.right, letters.top, letters.bottom});
    return TRUE;
}

// A text that would be cut at the edge of a box is moved a little; FALSE: that isn't enough.
static BOOL MoveIntoView(CZynRect& text, const CZynRect& area)
{
    const CZynSize size = text.Size();
    // This must come first: std::clamp needs a lower bound that isn't above the upper one, and a
    // text larger than the area would turn them round.
    if (size.cx > area.Width() || size.cy > area.Height())
        return FALSE;
    // In an area from 0 to 100 a text from 90 to 110 moves by -10, just half its width, and is
    // accepted. One from 95 to 115 would need -15 and is refused. The box has been moved even
    // then, so the caller must drop it.
    const double dx = std::clamp(text.left, area.left, area.right - size.cx) - text.left;
    const double dy = std::clamp(text.top, area.top, area.bottom - size.cy) - text.top;
    text.OffsetRect(dx, dy);
    return std::abs(dx) <= size.cx / 2 && std::abs(dy) <= size.cy / 2;
}

void CZynChartVisualObject::OnDrawAxisLabel(CZynGraphicsManager* manager, double value, const CString& text,
                                            const CZynChartAxis* axis, const CZynRect& rect, const CZynRect& labelsRect)
{
    if (!axis)
        return;
    const CZynChartTextElementFormat& format = axis->labelStyle;
    const CZynSize padding = format.GetContentPadding();
    CZynRect textRect = rect;
    // The padding is taken off only along the axis; across it the text keeps the full box.
    if (axis->IsVertical())
        textRect.DeflateRect(0, padding.cy);
    else
        textRect.DeflateRect(padding.cx, 0);
    const BOOL isUpright = axis->IsVertical() && format.m_textFormat.GetDrawingAngle() == 0;
    if (isUpright && !IsChart3D() && format.m_textFormat.GetTextAlignment() == ZynTextLeading)
        textRect.left += padding.cx; // close behind its mark 10 would be read as -10
    // Taken before the box is cut below; in 3D a smaller width afterwards is the sign that the
    // text has to be shortened.
    const double width = textRect.Width();
    // Names stand beside the box, but numbers stay whole.
    const auto* named = dynamic_cast<const CZynChartAxisX*>(axis);
    if (IsChart3D() && isUpright && named && !named->numericValues) {
        textRect.left = std::max(textRect.left, m_rectPlotArea.left);
        textRect.right = std::min(textRect.right, m_rectPlotArea.right);
    }
    // Comes before TakeAxisPlace, so that a label that isn't drawn doesn't hold a place against
    // others.
    if (IsChart3D() && !MoveIntoView(textRect, m_rectPlotArea))
        return;
    // An axis with an offset at its start or end covers only a part of the length and meets its
    // neighbour there.
    if (!TakeAxisPlace(textRect, axis->startOffsetPercent != 0 || axis->endOffsetPercent != 0))
        return;
    // The ground fills the box as it was given, not the one reduced by padding or moved into view.
    OnDrawElementRect(manager, rect, format, ZynElementAxisLabel);
    const CZynBrush& brush = GetTextBrush(format, ZynBrushAxisLabelText);
    // The gap to the legend is there for texts that need a little more.
    const BOOL isTrailing = format.m_textFormat.GetTextAlignment() == ZynTextTrailing;
    // A trailing text ends at the right edge, so its box may stick out while the letters don't;
    // then the measured width decides. With the plot area at 100, a margin of 8 and the right edge
    // at 130, a text of 35 begins at 95 and passes, one of 40 begins at 90 and is cut.
    const BOOL isLeftCut = textRect.left < m_rectPlotArea.left &&
                           (!isTrailing || textRect.right - OnGetTextSize(manager, text, format.m_textFormat).cx <
                                               m_rectPlotArea.left - GetLegendMargin().cx);
    const BOOL isRightCut = textRect.right > m_rectPlotArea.right;
    // A flat chart shortens a label only if its box is also wider than half the plot area. In one
    // of 400, a label of 150 is drawn whole even where it reaches over the edge.
    const BOOL isTooLong = IsChart3D() ? textRect.Width() < width
                                       : isUpright && (isLeftCut || isRightCut) && width * 2 > m_rectPlotArea.Width();
    if (!isTooLong && axis->IsVertical() && !isUpright && !IsChart3D()) {
        CZynTextFormat turned = format.m_textFormat; // it ends above or below the mark, not at the axis
        turned.SetTextAlignment(ZynTextCenter);
        manager->DrawText(text, textRect, turned, brush);
        return;
    }
    if (!isTooLong) {
        manager->DrawText(text, textRect, format.m_textFormat, brush);
        return;
    }
    // What has no room shows its beginning.
    textRect.left = std::max(textRect.left, m_rectPlotArea.left);
    textRect.right = std::min(textRect.right, m_rectPlotArea.right);
    CZynTextFormat shown = format.m_textFormat;
    // Above zero it tells how much the text is wider than its room. Up to 3 the end is simply
    // clipped; above that dots are shown.
    const double missing = OnGetTextSize(manager, text, shown).cx - textRect.Width();
    shown.SetTrimming(missing > 3); // dots would take more
    // With another alignment the clip would take away the beginning. A text cut only on the left
    // that still fits keeps its alignment.
    if (isRightCut || missing > 0)
        shown.SetTextAlignment(ZynTextLeading);
    manager->SetClipRect(textRect);
    manager->DrawText(text, textRect, shown, brush);
    manager->ReleaseClip();
}

void CZynChartVisualObject::OnDrawAxisName(CZynGraphicsManager* manager, CZynChartAxis* axis)
{
    // A data table takes the place below the plot area, so a horizontal axis shows no name while
    // there is one. In a thumbnail names need their own flag.
    if (!axis || !axis->titleShown || !HasAxisSeries() || !axis->IsAxisVisible() ||
        (axis->thumbnailMode && !(m_dwThumbnailFlags & ZynThumbnailAxisNames)) ||
        (!axis->IsVertical() && !m_rectDataTable.IsRectEmpty()))
        return;
    if (IsChart3D()) {
        axis->OnDrawAxisName3D(manager);
        return;
    }
    // A copy, as GetAxisNameRect may change it; the axis keeps its box. The name then has to find
    // its place among the texts that TakeAxisPlace has noted.
    CZynRect rect = axis->titleRect;
    GetAxisNameRect(axis, rect);
    if (rect.IsRectEmpty() || !TakeAxisPlace(rect))
        return;
    OnDrawElementRect(manager, rect, axis->titleStyle, ZynElementAxisName);
    manager->DrawText(axis->titleText, rect, axis->titleStyle.m_textFormat,
                      GetTextBrush(axis->titleStyle, ZynBrushAxisNameText));
}

// --- Series

void CZynChartVisualObject::OnDrawSeriesLine(CZynGraphicsManager* manager, const CZynPoint& from, const CZynPoint& to,
                                             const CZynChartSeries* constSeries, int index)
{
    if (!constSeries)
        return;
    auto* series = const_cast<CZynChartSeries*>(constSeries);
    CZynChartSeriesBrushes brushes;
    // The index counts only if the series has its line option set. Otherwise -1 is asked for each
    // piece, so the whole line has one look.
    const CZynChartSeriesFormat* format = series->GetColors(brushes, series->GetLineOption() ? index : -1);
    if (!format || format->m_nShowLine == ZynCurveNone)
        return;
    const CZynChartLineFormat& line = format->m_seriesFormat.m_outlineFormat;
    // The width is held between 1 and 7 times the scale: at a scale of 1, 0.4 becomes 1 and 12
    // becomes 7. So unlike an outline, a line of width 0 is still drawn; only ZynCurveNone takes
    // it away. The upper limit is applied last and wins if the scale makes it less than 1.
    double width = IsChart3D() ? format->m_dblLine3DWidth : line.GetScaledWidth();
    width = std::min(std::max(width, 1.0), 7 * GetLargerRatio(m_szScaleRatio));
    const CZynBrush& brush = line.m_brLine.IsFullyEmpty() ? brushes[ZynSeriesLine] : line.m_brLine;
    manager->DrawLine(from, to, brush, width, &line.m_strokeStyle);
}

// Calls `draw` with the brushes and the line of the series' body or markers.
template <class Draw>
static void DrawSeriesShape(const CZynChartSeries* constSeries, int index, int element, Draw draw)
{
    if (!constSeries)
        return;
    // The brushes live on this stack frame, and `draw` gets pointers to them; it must use them at
    // once and not keep them.
    CZynChartSeriesBrushes brushes;
    const CZynChartSeriesFormat* format = const_cast<CZynChartSeries*>(constSeries)->GetColors(brushes, index);
    if (!format)
        return;
    // Whatever isn't the body takes the look of the markers, with their own line width and style.
    const BOOL isBody = element == SeriesBody;
    const CZynChartLineFormat& line =
        isBody ? format->m_seriesFormat.m_outlineFormat : format->m_markerFormat.m_outlineFormat;
    draw(&brushes[isBody ? ZynSeriesFill : ZynSeriesMarker], &brushes[isBody ? ZynSeriesLine : ZynSeriesMarkerLine],
         line.GetScaledWidth(), &line.m_strokeStyle);
}

void CZynChartVisualObject::OnDrawSeriesRect(CZynGraphicsManager* manager, const CZynRect& rect,
                                             const CZynChartSeries* series, int index, int element, BOOL noFill,
                                             BOOL noOutline)
{
    // `look` stands for fill, outline, width and style, in just the order in which the OnFillDraw
    // methods take them. Changing the order in DrawSeriesShape or in one of these methods breaks
    // the others.
    DrawSeriesShape(series, index, element,
                    [&](auto... look) { OnFillDrawRect(manager, rect, look..., noFill, noOutline); });
}

void CZynChartVisualObject::OnDrawSeriesEllipse(CZynGraphicsManager* manager, const CZynEllipse& ellipse,
                                                const CZynChartSeries* series, int index, int element, BOOL noFill,
                                                BOOL noOutline)
{
    DrawSeriesShape(series, index, element,
                    [&](auto... look) { OnFillDrawEllipse(manager, ellipse, look..., noFill, noOutline); });
}

void CZynChartVisualObject::OnDrawSeriesGeometry(CZynGraphicsManager* manager, const CZynGeometry& geometry,
                                                 const CZynChartSeries* series, int index, int element, BOOL noFill,
                                                 BOOL noOutline)
{
    DrawSeriesShape(series, index, element,
                    [&](auto... look) { OnFillDrawGeometry(manager, geometry, look..., noFill, noOutline); });
}

// --- Markers

void CZynChartVisualObject::CalcMarkerGeometry(CZynGraphicsManager* manager, const CZynPoint& center, double size,
                                               double lineWidth, CZynPoint& markerCenter, double& markerSize) const
{
    // In a thumbnail each marker shrinks to a dot of one scaled unit. Bubbles keep their size,
    // because it shows a value.
    if (m_bThumbnail && m_nChartCategory != ZYN_CHART_BUBBLE)
        size = CZynCommonTools::ScaleFloatByDpi(1, m_pOwnerWnd);
    // Rounded up to an even number: 7 with a line of 1 stays 8, while 7.2 with the same line gives
    // 9 and then 10. Half of it is then whole, which the centre below relies on.
    markerSize = std::ceil(size + lineWidth);
    if (std::fmod(markerSize, 2) != 0)
        ++markerSize;
    markerCenter = center;
    // Except with GDI, the centre goes to the middle of its pixel: 12.8 becomes 12.5. With a size
    // of 8 the edges are then at 8.5 and 16.5, where a line of width 1 covers whole pixels. A null
    // manager, as in hit testing, is treated in the same way.
    if (!manager || manager->GetKind() != ZynGraphicsGDI)
        markerCenter = {std::trunc(center.x) + 0.5, std::trunc(center.y) + 0.5};
}

BOOL CZynChartVisualObject::BuildMarkerPolygon(const CZynPoint& center, double size, int shape,
                                               CZynPointsArray& points) const
{
    using Marker = CZynChartMarkerFormat;
    // SetSize gets the radius for both directions, not the full extent. The points count only if
    // this returns TRUE.
    const auto build = [&](CZynShapeGeometry& geometry, double radius) {
        geometry.SetCenter(center);
        geometry.SetSize({radius, radius});
        return geometry.BuildShape() && geometry.GetPoints(points);
    };

    if (shape == Marker::Rhombus || shape == Marker::Cross) {
        CZynShapeBasicGeometry geometry;
        geometry.SetShapeType(shape == Marker::Rhombus ? CZynShapeBasicGeometry::Diamond
                                                       : CZynShapeBasicGeometry::Cross);
        if (shape == Marker::Cross) {
            geometry.SetPercentage(100.0 / 3);
            geometry.SetAngle(45);
        }
        return build(geometry, size / 2);
    }

    struct Corners {
        int shape, count, startAngle;
    };
    static constexpr Corners Table[] = {
        {Marker::Triangle, 3, 360},     {Marker::TriangleLeft, 3, 270}, {Marker::TriangleDown, 3, 180},
        {Marker::TriangleRight, 3, 90}, {Marker::Pentagon, 5, 0},       {Marker::Hexagon, 6, 0},
        {Marker::Star, 5, 0},
    };
    // With an odd number of corners the radius grows until the shape is as wide as its box. For a
    // triangle of size 10 it is 5 / cos(30°), about 5.77, and the width of the triangle is then 10
    // again; a pentagon divides by cos(18°). A hexagon reaches both sides with a radius of 5.
    for (const Corners& corners : Table) {
        if (corners.shape != shape)
            continue;
        // An odd number of corners leaves room in the box.
        const double radius = corners.count % 2 == 0 ? size / 2 : size / 2 / std::cos(std::acos(0.0) / corners.count);
        if (shape == Marker::Star) {
            CZynShapeStarGeometry star;
            star.SetSides(corners.count);
            star.SetDepth(50);
            return build(star, radius);
        }
        CZynShapePolygonGeometry polygon;
        polygon.SetSides(corners.count);
        polygon.SetStartAngle(corners.startAngle);
        return build(polygon, radius);
    }
    // Circles, squares and unknown shapes end here. The callers treat the first two themselves;
    // for any other shape they draw nothing, and hit testing finds nothing.
    return FALSE;
}

void CZynChartVisualObject::OnDrawMarker(CZynGraphicsManager* manager, const CZynPoint& center,
                                         const CZynChartMarkerFormat& format, const CZynChartSeries* series, int index,
                                         BOOL useSeriesColors)
{
    CZynPoint middle;
    double size;
    CalcMarkerGeometry(manager, center, format.m_nMarkerSize * format.m_szScaleRatio.cy,
                       format.m_outlineFormat.GetScaledWidth(), middle, size);
    // With the colours of the series the body's outline is drawn too, but the size above is still
    // reckoned with the line width of the marker.
    const int element = useSeriesColors ? SeriesBody : SeriesMarker;
    if (format.m_nMarkerShape == CZynChartMarkerFormat::Circle) {
        OnDrawSeriesEllipse(manager, {middle, size / 2, size / 2}, series, index, element);
    } else if (format.m_nMarkerShape == CZynChartMarkerFormat::Square) {
        const CZynPoint corner = middle - CZynPoint(size / 2, size / 2);
        OnDrawSeriesRect(manager, CZynRect(corner, {size, size}), series, index, element);
    } else if (CZynPointsArray points; BuildMarkerPolygon(middle, size, format.m_nMarkerShape, points)) {
        OnDrawSeriesGeometry(manager, CZynPolygonGeometry(points), series, index, element);
    }
}

void CZynChartVisualObject::OnDrawMarkerEx(CZynGraphicsManager* manager, const CZynPoint& center, const CZynSize& size,
                                           const CZynBrush& fill, const CZynChartLineFormat& outline, int shape)
{
    CZynPoint middle;
    double extent;
    const double width = outline.GetScaledWidth();
    // For markers without a series, such as those with a brush of their own. Only the height of
    // `size` counts, so the marker is as wide as it is high.
    CalcMarkerGeometry(manager, center, size.cy, width, middle, extent);
    if (shape == CZynChartMarkerFormat::Circle) {
        OnFillDrawEllipse(manager, {middle, extent / 2, extent / 2}, &fill, &outline.m_brLine, width,
                          &outline.m_strokeStyle);
    } else if (shape == CZynChartMarkerFormat::Square) {
        const CZynPoint corner = middle - CZynPoint(extent / 2, extent / 2);
        OnFillDrawRect(manager, CZynRect(corner, {extent, extent}), &fill, &outline.m_brLine, width,
                       &outline.m_strokeStyle);
    } else if (CZynPointsArray points; BuildMarkerPolygon(middle, extent, shape, points)) {
        OnFillDrawGeometry(manager, CZynPolygonGeometry(points), &fill, &outline.m_brLine, width,
                           &outline.m_strokeStyle);
    }
}

// --- Data labels

// Each part of the line stands out from what is below it: the ends of a long one may lie beside a column or a slice.
static void DrawTextOnSeries(CZynGraphicsManager* manager, const CString& text, const CZynRect& rect,
                             const CZynRect& line, const CZynTextFormat& format, const CZynBrush& brush,
                             LabelGround ground)
{
    // `rect` holds the whole text and `line` the strip of it to be painted now. If they are
    // equally high, there are no other lines to be kept out by a clip.
    const BOOL isOnlyLine = line.Height() == rect.Height();
    if (ground.IsPlain() && isOnlyLine) {
        manager->DrawText(text, rect, format, brush);
        return;
    }
    // A brush holds from its start to the start of the next part, so the parts lie side by side
    // without gaps.
    struct Part {
        double start;
        CZynBrush brush;
    };
    constexpr int Steps = 6; // narrower figures don't count
    std::vector<Part> parts{{rect.left, ground.MakeReadable(brush, rect.left)}};
    for (int i = 1; i <= Steps; ++i) {
        // The brush is tested at the right end of each sixth and compared with that of the last
        // part. A change that goes back within one sixth isn't noticed.
        double from = rect.left + rect.Width() * (i - 1) / Steps, to = rect.left + rect.Width() * i / Steps;
        const CZynBrush& found = ground.MakeReadable(brush, to);
        if (found.GetColor() == parts.back().brush.GetColor())
            continue;
        // Copied before MakeReadable is asked again, so the comparison doesn't depend on what a
        // later call does with its result.
        const CZynBrush next = found;
        // Halves the step until the border is known to half a unit: `to` has the new colour all
        // the time, `from` doesn't. A step of 10 takes five rounds and ends at about 0.3.
        while (to - from > 0.5) {
            const double middle = (from + to) / 2;
            (ground.MakeReadable(brush, middle).GetColor() == next.GetColor() ? to : from) = middle;
        }
        parts.push_back({to, next});
    }
    if (parts.size() == 1 && isOnlyLine) {
        manager->DrawText(text, rect, format, parts[0].brush);
        return;
    }
    // The whole text is drawn once for each part and the clip lets through only that part's strip,
    // so letters can change their colour in the middle and still fit together.
    for (size_t i = 0; i < parts.size(); ++i) {
        CZynRect part = line;
        part.left = i > 0 ? parts[i].start : rect.left - rect.Width(); // letters may reach over the ends
        part.right = i + 1 < parts.size() ? parts[i + 1].start : rect.right + rect.Width();
        // RGN_AND keeps the clip that is already set, such as that of the series; replacing it
        // would let labels run out of the plot area.
        manager->SetClipRect(part, RGN_AND);
        manager->DrawText(text, rect, format, parts[i].brush);
        manager->ReleaseClip();
    }
}

void CZynChartVisualObject::OnDrawDataLabel(CZynGraphicsManager* manager, const CZynRect& rect, const CString& text,
                                            const CZynChartSeries* constSeries, int index)
{
    if (m_bThumbnail || !constSeries)
        return;
    auto* series = const_cast<CZynChartSeries*>(constSeries);
    CZynChartSeriesBrushes brushes;
    const CZynChartSeriesFormat* seriesFormat = series->GetColors(brushes, index);
    if (!seriesFormat || index < 0 || index >= series->GetDataPointCount())
        return;
    // If the series has a mode for empty points, a point without a Y value gets no label, although
    // it still counts as a point.
    if (series->GetEmptyPointMode() && series->GetDataPointValue(index, ZYN_CHART_VALUE_Y).IsEmpty())
        return;

    const CZynChartDataLabelFormat& format = seriesFormat->m_dataLabelFormat;
    const CZynChartDataLabelOptions& options = format.m_options;
    const CZynBrush& line = brushes[ZynSeriesLabelLine];
    const double width = format.m_outlineFormat.GetScaledWidth();
    const CZynStrokeStyle* style = &format.m_outlineFormat.m_strokeStyle;

    CZynPoint start, anchor, end;
    // An anchor or start at the origin means that no connector was found, so no line is drawn from
    // there.
    if (!IsChart3D() && (options.m_bConnector || options.m_bUnderline) && IsVisible(&line) &&
        series->GetDataPointLabelConnector(index, start, anchor, end) && start != CZynPoint() &&
        anchor != CZynPoint()) {
        // A frame replaces the underline. An underline without a connector still draws the piece
        // from start to anchor, so that it is joined to its point.
        const BOOL isUnderlined = options.m_bUnderline && !options.m_bFrame;
        if (options.m_bConnector || isUnderlined)
            manager->DrawLine(start, anchor, line, width, style);
        if (isUnderlined)
            manager->DrawLine(start, end, line, width, style);
    }
    if (options.m_bFrame && IsVisible(&brushes[ZynSeriesLabel]) && IsVisible(&line))
        OnFillDrawRect(manager, rect, &brushes[ZynSeriesLabel], &line, width, style);

    const CZynSize padding = format.GetContentPadding();
    CZynRect textRect = rect;
    textRect.DeflateRect(padding.cx, padding.cy);
    // The key stands at the left, centred in height, and the text gives way to it: a key of 8 with
    // a gap of 3 at a scale of 1 moves the text's left edge by 11.
    if (options.m_bLegendKey) {
        const CZynSize key = GetLegendKeySize(series, index);
        const double top = textRect.CenterPoint().y - key.cy / 2;
        OnDrawLegendKey(manager, CZynRect(CZynPoint(textRect.left, top), key), *seriesFormat, series, index);
        textRect.left += key.cx + options.m_nKeyGap * GetLargerRatio(options.m_szScaleRatio);
    }
    CZynBrush textBrush = brushes[ZynSeriesLabelText];
    // Only the text is left out; connector, frame and key have been drawn by now.
    if (!IsVisible(&textBrush))
        return;
    // The theme's colour, or that of the series' lines, may be meant for the ground of the chart, not for a box or for
    // the bar that the text lies in. One that the host has chosen for the text stays.
    const BOOL isOwnText = IsVisible(&format.m_brText);
    // A text in the colour of the series' line counts as taken over from there, not as chosen, and
    // may therefore be adjusted.
    const BOOL isChosen =
        isOwnText && format.m_brText.GetColor() != seriesFormat->m_seriesFormat.m_outlineFormat.m_brLine.GetColor();
    if (options.m_bFrame && isOwnText && !isChosen)
        KeepReadable(textBrush, brushes[ZynSeriesLabel].GetColor());

    CZynTextFormat textFormat = format.m_textFormat;
    if (series->IsDataPointLabelWrapped(index))
        textFormat.SetWordWrap(TRUE);
    // These don't need a look at what lies below: a frame brings its own ground, a chosen colour
    // stays, and in 3D the ground isn't examined.
    if (options.m_bFrame || isChosen || IsChart3D()) {
        manager->DrawText(text, textRect, textFormat, textBrush);
        return;
    }
    // The two passes one after the other give the order of painting. GetSeriesOfPass(0) wouldn't,
    // as it mixes those that are drawn first with the others.
    std::vector<CZynChartSeries*> all = GetSeriesOfPass(1), front = GetSeriesOfPass(2);
    all.insert(all.end(), front.begin(), front.end());
    const BOOL hasPlot = IsAxisBased();
    // The ground where no series lies: the plot area if there are axes, otherwise the chart area,
    // each with its own fill before that of the theme.
    const CZynBrush& own = hasPlot ? m_plotAreaFormat.m_brFill : m_chartAreaFormat.m_brFill;
    const CZynBrush& usual = m_theme.GetBrush(hasPlot ? ZynBrushPlotArea : ZynBrushChartArea);
    const CZynColor& ground = (IsVisible(&own) ? own : usual).GetColor();
    constexpr double GroundContrast = 3; // low, as the series is known by its colour
    KeepReadable(textBrush, ground, GroundContrast);
    const LabelGround below(all, textRect, index, ground);
    // At least 1, as the height of the text is divided by it below.
    const double lineHeight = std::max(OnGetTextSize(manager, u"X", format.m_textFormat).cy, 1.0);
    const BOOL isWrapped = series->IsDataPointLabelWrapped(index) && !below.IsPlain();
    // A wrapped text 36 high with letters of 12 makes three lines. If the ground is plain, one
    // pass is enough however many lines there are.
    const int lines = isWrapped ? std::max(int(std::lround(textRect.Height() / lineHeight)), 1) : 1;
    // Each edge is reckoned from the full height, so one line ends exactly where the next begins
    // and no row of pixels is lost or painted twice.
    const auto getTop = [&](int line) { return textRect.top + textRect.Height() * line / lines; };
    for (int i = 0; i < lines; ++i) { // each may lie on something else
        const CZynRect line(textRect.left, textRect.right, getTop(i), getTop(i + 1));
        DrawTextOnSeries(manager, text, textRect, line, textFormat, textBrush,
                         lines == 1 ? below : LabelGround(all, line, index, ground));
    }
}

// --- Attached objects and chart objects

static BOOL IsAnySeriesAnimating(const CZynChartVisualObject& chart)
{
    for (const CZynChartSeries* series : chart.GetAllSeries())
        if (series->IsAnimating())
            return TRUE;
    return FALSE;
}

void CZynChartVisualObject::OnBeforeDrawAttachedObjects(CZynGraphicsManager* manager)
{
    // OnDrawSeries calls this before OnDrawAttachedObjects, so the back parts of all objects lie
    // below the front parts of every one, not only below their own.
    for (const auto& object : m_lstAttachedObjects)
        object->OnDrawBack(manager);
}

void CZynChartVisualObject::OnDrawAttachedObjects(CZynGraphicsManager* manager)
{
    for (const auto& object : m_lstAttachedObjects)
        object->OnDraw(manager);
}

void CZynChartVisualObject::OnDrawChartObjects(CZynGraphicsManager* manager, BOOL foreground)
{
    if (m_bThumbnail && !(m_dwThumbnailFlags & ZynThumbnailObjects))
        return;
    // Objects in the foreground wait until the last series has stopped moving; those in the
    // background are drawn meanwhile.
    if (foreground && IsAnySeriesAnimating(*this))
        return;
    for (const auto& object : m_lstChartObjects) {
        // BOOL is an int, so the two are compared by truth: 2 and 1 both mean yes. An object with
        // an empty reference box is passed over, which also avoids clipping to nothing.
        if (!object->m_bForeground != !foreground || object->m_rectReference.IsRectEmpty())
            continue;
        manager->SetClipRect(object->m_rectReference);
        object->OnDraw(manager, m_rectAxesArea);
        manager->ReleaseClip();
    }
}

// --- The series, one after the other

namespace
{

// The manager's shadow, as the series wants it, while it lives.
class ShadowScope
{
public:
    ShadowScope(CZynGraphicsManager* manager, CZynChartSeries& series, BOOL onDark) : m_manager(manager)
    {
        const CZynChartElementEffect& shadow = series.m_format.m_shadow;
        const CZynSize& ratio = series.m_format.m_seriesFormat.m_szScaleRatio;
        // The distance grows with the mean of both scales: 4 at 1.5 and 2 gives 7.
        manager->SetShadow(TRUE, onDark ? shadow.m_colorOnDark : shadow.m_colorOnLight, series.GetShadowTransparency(),
                           series.GetShadowAngle(), int(shadow.m_nDistance * (ratio.cx + ratio.cy) / 2));
    }
    ~ShadowScope() { m_manager->EnableShadow(FALSE); }
    // The end of a copy would switch the shadow off while the first scope is still in use.
    ShadowScope(const ShadowScope&) = delete;

private:
    CZynGraphicsManager* m_manager;
};

}

// What a series may draw on: the area of its axes, a little larger for the halves of its lines.
CZynRect CZynChartVisualObject::GetSeriesClipRect(CZynChartSeries* series) const
{
    if (IsChart3D()) {
        CZynRect clip = m_rectPlotArea;
        clip.InflateRect(10, 10);
        return clip;
    }
    CZynRect clip = series->GetAxesRect();
    // The extra box makes the clip only higher, not wider. OnDrawSeries writes the name of a
    // colour group there, inside this clip.
    if (const CZynRect extra = series->GetExtraRect(); !extra.IsRectEmpty()) {
        clip.top = std::min(clip.top, extra.top);
        clip.bottom = std::max(clip.bottom, extra.bottom);
    }
    // The additional pixel is dropped as soon as one of the two axes asks for an exact clip; a
    // missing axis asks for nothing.
    const CZynChartAxis *x = series->GetRelatedAxis(0), *y = series->GetRelatedAxis(1);
    if (!(x && x->exactClip) && !(y && y->exactClip))
        clip.InflateRect(1, 1);
    return clip;
}

BOOL CZynChartVisualObject::HasShadowNow(CZynChartSeries* series, BOOL enabled) const
{
    // Only fading takes the shadow away; a series that is animated in another style keeps it.
    const BOOL isFading = series->IsAnimating() && series->GetAnimationStyle() == ZynAnimationFade;
    return enabled && !isFading && !m_bThumbnail && !IsChart3D();
}

// In the order in which they are drawn: `pass` 1 those that are drawn first, 2 the others, 0 all.
std::vector<CZynChartSeries*> CZynChartVisualObject::GetSeriesOfPass(int pass)
{
    std::vector<CZynChartSeries*> found;
    // Series without a renderer are left out here, so those who use this list may call
    // GetChartImpl() without a test for null.
    for (CZynChartSeries* series : GetAllSeries(TRUE))
        if (series->GetChartImpl() && (pass == 0 || !series->m_bDrawFirst == (pass != 1)))
            found.push_back(series);
    if (IsReversedBarOrder())
        std::reverse(found.begin(), found.end());
    return found;
}

void CZynChartVisualObject::OnDrawSeries(CZynGraphicsManager* manager, const CZynRect& clip)
{
    // While anything moves, the attached objects are held back and appear with the first drawing
    // after it.
    if (!IsAnySeriesAnimating(*this)) {
        OnBeforeDrawAttachedObjects(manager);
        OnDrawAttachedObjects(manager);
    }
    if (IsChart3D()) {
        // In 3D the first renderer draws all series in one call, which the null series stands for;
        // passes, clips and shadows don't apply.
        if (CZynBaseChartImpl* renderer = GetFirstChartImpl())
            renderer->DrawSeries(manager, clip, nullptr);
        return;
    }

    const BOOL onDark = m_theme.GetBrush(ZynBrushChartArea).GetColor().IsDark();
    // An m_nDiagramPass of 0 runs through both passes, 1 or 2 through that one only, so that a
    // caller can put something between them.
    const int firstPass = m_nDiagramPass ? m_nDiagramPass : 1, lastPass = m_nDiagramPass ? m_nDiagramPass : 2;
    for (int pass = firstPass; pass <= lastPass; ++pass) {
        for (CZynChartSeries* series : GetSeriesOfPass(pass)) {
            CZynBaseChartImpl* renderer = series->GetChartImpl();
            // An empty box means no clip. It is tested again after drawing, so that only a clip
            // that was set is released.
            const CZynRect seriesClip = m_bClipSeries ? GetSeriesClipRect(series) : CZynRect();
            if (!seriesClip.IsRectEmpty()) {
                manager->SetClipRect(seriesClip);
                renderer->SetClipRect(seriesClip);
            }
            // The series is drawn twice: with its shadow, and then without it. The scope must end
            // before the second time, so that the shapes lie on top of their shadows instead of
            // casting them again.
            if (HasShadowNow(series, series->IsShadowEnabled())) {
                ShadowScope shadow(manager, *series, onDark);
                renderer->DrawSeries(manager, clip, series);
            }
            renderer->DrawSeries(manager, clip, series);
            if (series->StartsNewColorGroup()) {
                CString name;
                series->GetName(name);
                OnDrawChartElementText(manager, name, series->GetExtraRect(), m_titleFormat);
            }
            // The renderer holds the box as well and has to forget it, or it would go on using the
            // clip of this series.
            if (!seriesClip.IsRectEmpty()) {
                manager->ReleaseClip();
                renderer->SetClipRect({});
            }
        }
    }
}

void CZynChartVisualObject::OnDrawSeriesErrorBars(CZynGraphicsManager* manager, const CZynRect& clip)
{
    if (IsAnySeriesAnimating(*this))
        return;
    const BOOL onDark = m_theme.GetBrush(ZynBrushChartArea).GetColor().IsDark();
    // Here 0 gives all series in one go, not first one pass and then the other as in OnDrawSeries.
    for (CZynChartSeries* series : GetSeriesOfPass(m_nDiagramPass)) {
        if (!series->GetErrorBarsSeries())
            continue;
        CZynBaseChartImpl* renderer = series->GetChartImpl();
        // One call serves all series in 3D, so the first one with error bars starts it and the
        // loop is finished; going on would draw them again.
        if (IsChart3D()) {
            renderer->DrawErrorBars(manager, clip, nullptr);
            return;
        }
        const CZynRect seriesClip = m_bClipSeries ? GetSeriesClipRect(series) : CZynRect();
        if (!seriesClip.IsRectEmpty())
            manager->SetClipRect(seriesClip);
        if (HasShadowNow(series, series->IsShadowEnabled())) {
            ShadowScope shadow(manager, *series, onDark);
            renderer->DrawErrorBars(manager, clip, series);
        }
        renderer->DrawErrorBars(manager, clip, series);
        if (!seriesClip.IsRectEmpty())
            manager->ReleaseClip();
    }
}

void CZynChartVisualObject::OnDrawSeriesMarkers(CZynGraphicsManager* manager, const CZynRect& area)
{
    const BOOL onDark = m_theme.GetBrush(ZynBrushChartArea).GetColor().IsDark();
    for (CZynChartSeries* series : GetSeriesOfPass(m_nDiagramPass)) {
        // Stays empty in an ordinary flat chart, so markers at the edge of the plot area are drawn
        // whole and not cut in half.
        CZynRect clip;
        if (IsChart3D() || series->UsesCustomAxes())
            clip = GetSeriesClipRect(series);
        CZynBaseChartImpl* renderer = series->GetChartImpl();
        if (!clip.IsRectEmpty())
            manager->SetClipRect(clip);
        {
            // The braces end the animation before the clip is released, in the reverse order of
            // their beginning. Both drawings of the markers, with and without the shadow, lie
            // inside it.
            const AnimationScope animation(manager, *series, area, clip);
            if (HasShadowNow(series, series->m_format.m_shadow.m_bShadow)) {
                ShadowScope shadow(manager, *series, onDark);
                renderer->DrawMarkers(manager, series, area);
            }
            renderer->DrawMarkers(manager, series, area);
        }
        if (!clip.IsRectEmpty())
            manager->ReleaseClip();
    }
}

void CZynChartVisualObject::OnDrawSeriesDataLabels(CZynGraphicsManager* manager)
{
    for (CZynChartSeries* series : GetSeriesOfPass(0)) {
        // Labels of a moving series would stand beside their points, so they wait. In a fade the
        // points are in place, and the labels appear along with them.
        if (series->IsAnimating()) {
            if (series->GetAnimationStyle() != ZynAnimationFade)
                continue;
            manager->m_opacityFactor = series->GetAnimationProgress();
        }
        const BOOL isClipped = !m_dataLabelOptions.m_bNoClip && (IsChart3D() || series->UsesCustomAxes());
        if (isClipped)
            manager->SetClipRect(GetSeriesClipRect(series));
        series->GetChartImpl()->DrawDataLabels(manager, series);
        if (isClipped)
            manager->ReleaseClip();
        // Set back after each series; otherwise the next one, which may not be animated, would be
        // drawn as faint as this one.
        manager->m_opacityFactor = -1;
    }
}
