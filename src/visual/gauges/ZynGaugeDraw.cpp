// What all gauges draw alike: labels, tick marks, pointers, and the static picture that they keep.

#include <algorithm>
#include <cmath>

#include "visual/ZynVisualContainer.h"
#include "visual/gauges/ZynGaugeImpl.h"

namespace
{

// The tip of a thin needle would stand out far.
const CZynStrokeStyle& RoundJoins()
{
    // Built on the first call and shared by all later ones.
    static const CZynStrokeStyle style(ZynCapFlat, ZynCapFlat, ZynCapFlat, ZynJoinRound);
    return style;
}

// An ellipse travels in the same array as a polygon: points[0] is its centre and points[1] holds
// the two radii. Centre (50, 50) with radii (4, 4) gives a box from 46 to 54 both ways.
CZynRect BoundsOf(const CZynPointsArray& points, BOOL isEllipse)
{
    return isEllipse ? CZynEllipse(points[0], points[1].x, points[1].y).GetRect() : CZynPolygon(points).GetBoundsRect();
}

// Three kinds of shape come through here: an ellipse, a line of two points, and a polygon of more.
// The flag is tested first, because an ellipse has two points as well.
void DrawShape(CZynGraphicsManager& manager, const CZynPointsArray& points, BOOL isEllipse, const CZynBrush& fill,
               const CZynBrush& outline, double lineWidth)
{
    if (isEllipse) {
        const CZynEllipse ellipse(points[0], points[1].x, points[1].y);
        manager.FillEllipse(ellipse, fill);
        manager.DrawEllipse(ellipse, outline, lineWidth);
    } else if (points.GetSize() == 2) {
        // A line has no inside to fill, so without an outline it is drawn in the fill brush;
        // otherwise it would vanish.
        manager.DrawLine(points[0], points[1], outline.IsFullyEmpty() ? fill : outline, lineWidth);
    } else {
        const CZynPolygonGeometry shape(points);
        manager.FillGeometry(shape, fill);
        manager.DrawGeometry(shape, outline, lineWidth, &RoundJoins());
    }
}

}

// The line lies inside, and fills whole pixels.
void CZynGaugeImpl::DrawBox(CZynGraphicsManager* manager, const CZynRect& place, double radius, const CZynBrush& fill,
                            const CZynBrush& outline, double lineWidth, const CZynStrokeStyle* style)
{
    const CZynRect rect(std::round(place.left), std::round(place.right), std::round(place.top),
                        std::round(place.bottom));
    // Widths of 1 or less stay as they are, since rounding would turn 0.4 into 0.
    const double width = lineWidth > 1 ? std::round(lineWidth) : lineWidth;
    CZynRect line = rect;
    // A line is drawn to both sides of its path, so the path moves in by half the width. With a
    // box from 0 to 100 and a width of 3 it runs from 1.5 to 98.5, and the line's outer edge meets
    // the box.
    line.DeflateRect(width / 2, width / 2);
    if (radius > 0) {
        // Keeps the line's corners concentric with those of the fill: radius 8 and width 4 give 6.
        // A line wider than twice the radius would make it negative, hence the lower limit.
        const double inner = std::max(radius - width / 2, 0.0);
        manager->FillRoundedRectangle({rect, radius, radius}, fill);
        manager->DrawRoundedRectangle({line, inner, inner}, outline, width, style);
    } else {
        manager->FillRectangle(rect, fill);
        manager->DrawRectangle(line, outline, width, style);
    }
}

// --- The static part

// With its shadow, and in whole pixels, so that the picture is as sharp as what it shows.
void CZynGaugeImpl::DrawStaticPicture(CZynGraphicsManager* manager)
{
    // The picture is bypassed when caching is off, when the target is itself offscreen, and in
    // print, where the shapes are drawn directly instead of a bitmap.
    if (!m_bCacheDrawing || manager->IsOffscreen() || (m_pContainer && m_pContainer->m_bPrinting))
        return DrawStatic(manager);
    const CZynRect reach = GetRedrawArea(m_rect);
    // Rounded outwards, so that nothing at the edge is cut off: 10.3 to 50.2 becomes 10 to 51.
    const CZynRect area(std::floor(reach.left), std::ceil(reach.right), std::floor(reach.top), std::ceil(reach.bottom));
    // m_bDirty is not cleared here. Until SetDirty(FALSE) is called, each drawing makes the
    // picture anew.
    if (m_bDirty || m_image.IsNull()) {
        m_image.Destroy();
        const std::unique_ptr<CZynGraphicsManager> offscreen(manager->CreateOffscreenManager(area, &m_image));
        // Without an offscreen manager the static part is still shown, only not kept.
        if (!offscreen)
            return DrawStatic(manager);
        // Moves the area's corner to the corner of the image, so DrawStatic can use the same
        // coordinates as on the screen. The offscreen manager is destroyed at the end of this
        // block, before the image is drawn.
        offscreen->SetOrigin(area.TopLeft());
        DrawStatic(offscreen.get());
    }
    manager->DrawImage(m_image, area.TopLeft());
}

// --- Effects

CZynColor CZynGaugeImpl::GetShadowColor(int effectType, const CZynBrush& first, const CZynBrush& second)
{
    // A shadow is half-transparent black whatever casts it; other effects take their colour from
    // the brushes.
    return effectType == CZynVisualEffect::Shadow ? CZynColor(0, 0, 0, 0.5) : Pick(first, second).GetColor();
}

// Light surfaces have lighter shadows.
CZynColor CZynGaugeImpl::GetShadowColorEx(int effectType, const CZynBrush& first, const CZynBrush& second)
{
    // The brushes are passed in the reverse order of GetShadowColor, so the second one comes first
    // here.
    if (effectType != CZynVisualEffect::Shadow)
        return Pick(second, first).GetColor();
    constexpr double Grey = 128 / 255.0;
    return first.GetColor().IsDark() ? CZynColor(0, 0, 0, 0.5) : CZynColor(Grey, Grey, Grey, 0.25);
}

// --- Labels

void CZynGaugeImpl::FormatLabel(CString& text, const CString& format, double value, int)
{
    // A format without a percent sign is the label itself, and the value plays no part.
    if (format.Find(u'%') < 0) {
        text = format;
        return;
    }
    // Format trusts its format string to match the arguments, so one that isn't made for a single
    // real number is replaced before use.
    const LPCTSTR safe = platform::IsNumberFormat(format, platform::NumberFormat::Real) ? LPCTSTR(format) : u"%.0f";
    // Small negative values can round to a zero with a minus sign. With "%.1f", -0.04 gives
    // "-0.0", which equals the text of -0.0, so the label is formatted again from 0.0 and reads
    // "0.0".
    CString negativeZero;
    negativeZero.Format(safe, -0.0);
    text.Format(safe, value);
    if (text == negativeZero)
        text.Format(safe, 0.0);
}

CZynSize CZynGaugeImpl::GetLabelSize(CZynGraphicsManager* manager, const CString& text, const CZynTextFormat& format)
{
    return manager->GetTextSize(text, format);
}

void CZynGaugeImpl::DrawLabel(CZynGraphicsManager* manager, const CZynTextFormat& format, const CZynRect& rect,
                              const CString& text, double value, int scale, const CZynBrush& brush)
{
    // The text brush of a coloured range replaces the caller's outright; if the brush chosen is
    // empty, no label is drawn.
    const CZynGaugeColoredRangeObject* range = FindColoredRange(value, scale, RangeWithText);
    const CZynBrush& color = range ? range->m_colors.text : brush;
    if (color.IsFullyEmpty())
        return;
    // The drawing is passed as a function of its target, so the same text can go to another
    // manager than the one given.
    DrawWithEffect(manager, m_effects.label, rect, GetShadowColor(m_effects.label.m_nType, {}, color),
                   [&](CZynGraphicsManager* target) { target->DrawText(text, rect, format, color); });
}

// --- Tick marks

void CZynGaugeImpl::DrawTickMark(CZynGraphicsManager* manager, const CZynPoint& outer, const CZynPoint& inner,
                                 const CZynGaugeTick& tick, int scale, const CZynBrush& defaultFill,
                                 const CZynBrush& defaultOutline)
{
    const CZynGaugeScaleObject* object = GetScale(scale);
    // The length is a divisor below, so marks without length end here; written this way, the test
    // also stops NaN.
    const double length = outer.DistanceTo(inner);
    if (!object || !(length > 0))
        return;
    const BOOL isMajor = tick.isMajor;
    const CZynGaugeScaleColors& own = object->m_colors;
    // The brushes are settled from the general to the special: the caller's default, the scale's
    // own for major or minor marks, then those of a coloured range around the value.
    const CZynBrush *fill = &Pick(isMajor ? own.majorTick : own.minorTick, defaultFill),
                    *outline = &Pick(isMajor ? own.majorTickOutline : own.minorTickOutline, defaultOutline);
    if (const CZynGaugeColoredRangeObject* range = FindColoredRange(tick.value, scale, RangeWithTicks)) {
        fill = &Pick(range->m_colors.tick, *fill);
        outline = &Pick(range->m_colors.tickOutline, *outline);
    }

    // Widths follow the major tick marks.
    double size = Scaled(object->m_dblMajorTickSize);
    // A scale may have minor marks only; their size then serves as the measure.
    if (!(size > 0))
        size = Scaled(object->m_dblMinorTickSize);
    const double lineWidth = Scaled(GetTickMarkLineWidth(isMajor));
    // along is the unit vector from the outer end to the inner one, and across is that vector
    // turned by a right angle: (0, 1) gives (-1, 0).
    const CZynPoint along = (inner - outer) / length, across(-along.y, along.x);
    CZynPointsArray points;
    BOOL isEllipse = FALSE;
    const int style = isMajor ? object->m_nMajorTickStyle : object->m_nMinorTickStyle;
    // Half the width of the mark. At size 12 it is 1.5 for a bar, 4 for a major triangle and 3 for
    // a minor one.
    const double half = style == TickBar ? size / 8 : isMajor ? size / 3 : size / 4;
    switch (style) {
    // Two points make DrawShape draw a line.
    case TickLine: points = {outer, inner}; break;
    case TickTriangleInward: points = {inner, outer - across * half, outer + across * half}; break;
    case TickBar:
        // The corners go round the bar in order; with two neighbours swapped, its sides would
        // cross.
        points = {inner + across * half, inner - across * half, outer - across * half, outer + across * half};
        break;
    case TickCircle: {
        // Measured by size, not by the distance between the ends, which only sets the centre. At
        // size 12 the radius is 6 for a major mark and 3 for a minor one.
        const double radius = isMajor ? size / 2 : size / 4;
        points = {(outer + inner) / 2, {radius, radius}};
        isEllipse = TRUE;
        break;
    }
    case TickTriangleOutward: points = {inner - across * half, inner + across * half, outer}; break;
    // A style without a shape draws nothing.
    default: return;
    }
    DrawWithEffect(manager, m_effects.tickMark, BoundsOf(points, isEllipse),
                   GetShadowColor(m_effects.tickMark.m_nType, *fill, *outline), [&](CZynGraphicsManager* target) {
                       DrawShape(*target, points, isEllipse, *fill, *outline, lineWidth);
                   });
}

// --- Pointers

void CZynGaugeImpl::DrawPointer(CZynGraphicsManager* manager, const CZynPointsArray& points,
                                const CZynPointsArray& shadow, int pointer, const CZynBrush& defaultOutline,
                                const CZynBrush& defaultFill)
{
    // An unknown pointer, or one with fewer than two points, is skipped; even the ellipse form
    // needs two.
    const CZynGaugeDataObject* data = GetPointer(pointer);
    if (!data || points.GetSize() < 2)
        return;
    const CZynBrush& outline = Pick(data->m_colors.outline, defaultOutline);
    const CZynBrush& fill = Pick(data->m_colors.fill, defaultFill);
    if (outline.IsFullyEmpty() && fill.IsFullyEmpty())
        return;
    const BOOL isEllipse = data->IsEllipseShape();
    // The outline grows with the gauge's scale.
    const double lineWidth = GetScale();

    const CZynVisualEffect& effect = m_effects.pointer;
    const BOOL hasShadow = shadow.GetSize() >= 2;
    if (m_bDrawEffects && effect.IsVisible(manager)) {
        // A shadow uses its own points where the caller gives them, while other effects follow the
        // pointer's own shape.
        const CZynPointsArray& below = effect.m_nType == CZynVisualEffect::Shadow && hasShadow ? shadow : points;
        CZynVisualEffect look = effect.GetForState(m_nCurrentState);
        // This copy already has the look for the current state, so it needs no saved ones.
        look.m_states.looks.clear();
        // An effect without a colour of its own takes one from the pointer's brushes.
        if (look.m_color.IsEmpty())
            look.m_color = GetShadowColor(look.m_nType, fill, outline);
        if (CZynGraphicsManager* layer =
                manager->AddOffscreenLayer(CreateEffectLayer(look, BoundsOf(below, isEllipse))))
            DrawShape(*layer, below, isEllipse, fill, outline, lineWidth);
        // Flushed before the pointer is drawn below, so that the pointer lies on top of its
        // effect.
        manager->FlushOffscreenLayers();
    } else if (effect.m_nType != 1 && hasShadow && (manager->GetCapabilities() & ZynCanDrawEffects)) {
        // Without an effect layer the shadow is a plain shape in its own brush, with an empty
        // outline.
        DrawShape(*manager, shadow, isEllipse, m_brPointerShadow, {}, lineWidth);
    }
    DrawShape(*manager, points, isEllipse, fill, outline, lineWidth);
}
