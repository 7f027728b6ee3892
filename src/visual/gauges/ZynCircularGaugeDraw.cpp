// One drawing of a dial. What stands still is kept as a picture; level bars, pointers and the cap are drawn anew.

#include <algorithm>
#include <cmath>
#include <numbers>
#include <tuple>

#include "core/ZynValueScope.h"
#include "graphics/GeometryMath.h"
#include "visual/gauges/DialBand.h"
#include "visual/gauges/GaugeOnPaper.h"
#include "visual/gauges/ReadableBrush.h"
#include "visual/gauges/ZynCircularGaugeImpl.h"

namespace
{

// Works on its own copy, so the caller's rectangle stays. A negative margin makes the result
// larger.
CZynRect Deflated(CZynRect rect, double margin)
{
    rect.DeflateRect(margin, margin);
    return rect;
}

// A scale outside the face stands on the paper itself, but the theme made it for the ground of its dialogs.
class ScaleOnPaper
{
public:
    // Both members refer to the brushes inside the colours, so drawing code sees the changed ones
    // without being told. Unless wanted, nothing is saved or changed.
    ScaleOnPaper(CZynGaugeColors& colors, BOOL isWanted)
        : m_text(colors.brushes[CZynGaugeColors::Text]), m_marks(colors.brushes[CZynGaugeColors::TickMarkOutline])
    {
        if (!isWanted)
            return;
        m_screen.emplace(m_text, m_marks);
        KeepReadable(m_text, CZynColor(1, 1, 1));
        // Marks make do with a contrast of 2, where the text above keeps to the default.
        KeepReadable(m_marks, CZynColor(1, 1, 1), 2);
    }
    ~ScaleOnPaper()
    {
        // The tied references assign into the colours themselves, not into local copies.
        if (m_screen)
            std::tie(m_text, m_marks) = *m_screen;
    }
    ScaleOnPaper(const ScaleOnPaper&) = delete;

private:
    CZynBrush &m_text, &m_marks;
    std::optional<std::pair<CZynBrush, CZynBrush>> m_screen;
};

}

void CZynCircularGaugeImpl::OnDraw(CZynGraphicsManager* manager, const CZynRect&, DWORD passes)
{
    if (!m_bVisible || m_rect.IsRectEmpty())
        return;
    // Order matters for this object and the next. They are undone in reverse: first the scale's
    // two brushes return to what they were after the inversion, then the whole set returns to the
    // screen's colours.
    const GaugeOnPaper paper(m_colors, m_pContainer, m_colors.brushes[CZynGaugeColors::Face]);
    const BOOL isPrinting = m_bPrinting || (m_pContainer && m_pContainer->m_bPrinting);
    const ScaleOnPaper scale(m_colors, isPrinting && m_bScaleOutsideFace && m_colors.fromVisualManager);
    // Both passes draw the inner gauges at their m_rect, so these have to be placed before either.
    LayoutSubGauges(manager);
    if (passes & ZynDrawStatic)
        DrawStaticPicture(manager);
    if (!(passes & ZynDrawDynamic))
        return;

    // Drawn before the pointers, so that the hands pass over the inner gauges.
    for (CZynGaugeImpl* gauge : m_subGauges)
        gauge->OnDraw(manager, gauge->m_rect, ZynDrawDynamic);
    const Dial dial = GetDial();
    DrawLevelBars(manager, dial, TRUE);
    for (int i = 0; i < int(m_arData.size()); ++i) {
        CZynPointsArray points, shadow;
        CreatePointerPoints(dial.pointerRadius, points, i, FALSE);
        CreatePointerPoints(dial.pointerRadius, shadow, i, TRUE);
        DrawPointer(manager, points, shadow, i, m_colors.brushes[CZynGaugeColors::PointerOutline],
                    m_colors.brushes[CZynGaugeColors::Pointer]);
    }
    // The cap comes last and covers the ends of the pointers. At a size of 2 or less there is
    // none, which IsUnderCap takes into account too.
    if (m_dblCapSize > 2) {
        const double size = GetCapSize() * GetScale();
        DrawCap(manager, CZynEllipse(dial.center, size, size).GetRect());
    }
}

void CZynCircularGaugeImpl::DrawStatic(CZynGraphicsManager* manager)
{
    // Measures the room that a scale outside the face needs: the largest label plus the longest
    // major mark or widest range. The face, ranges, bands and level bars all move in by it, so it
    // must be known before any of them is drawn.
    if (m_bScaleOutsideFace) {
        // With an index, GetScale returns a scale of the gauge or null; without one it returns the
        // factor by which sizes are multiplied.
        double room = GetScale(0) ? ScaleDoubleByDpi(this, GetScale(0)->m_dblMajorTickSize) : 0;
        for (const CZynGaugeColoredRangeObject* range : m_ranges)
            room = std::max(room, ScaleDoubleByDpi(this, std::max(range->m_dblStartWidth, range->m_dblFinishWidth)));
        m_dblOuterScaleRadius = GetMaxLabelSize(manager, 0) + room * GetScale();
    }
    // Later layers cover earlier ones: face, ranges, scales, the tracks of the level bars and the
    // inner gauges.
    const Dial dial = GetDial();
    DrawFace(manager, dial);
    for (const CZynGaugeColoredRangeObject* range : m_ranges)
        DrawRange(manager, *range, dial);
    for (int i = 0; i < GetScalesCount(); ++i)
        DrawScale(manager, i, dial);
    DrawLevelBars(manager, dial, FALSE);
    for (CZynGaugeImpl* gauge : m_subGauges)
        gauge->OnDraw(manager, gauge->m_rect, ZynDrawStatic);
}

// --- Frame and face

void CZynCircularGaugeImpl::DrawFace(CZynGraphicsManager* manager, const Dial& dial)
{
    const auto& brushes = m_colors.brushes;
    const double ratio = GetScale(), frame = GetFrameSize() * ratio;
    // A frame of 2 or less isn't drawn; the face's brush then fills the whole shape, and the
    // drawing ends after the outline.
    const BOOL hasFrame = m_nFrameSize > 2;
    const CZynBrush &back = brushes[hasFrame ? CZynGaugeColors::Frame : CZynGaugeColors::Face],
                    &line = brushes[CZynGaugeColors::FrameOutline], &face = brushes[CZynGaugeColors::Face];
    const CZynColor shadow = GetShadowColorEx(m_effect.m_nType, back, line);
    if (dial.isShaped) {
        // The radius gives way to the effect, which would otherwise reach beyond the dial's
        // rectangle.
        const double radius = dial.face.Height() / 2 - GetEffectSize(m_effect);
        CZynComplexGeometry outer, inner;
        CreateShapeGeometry(dial.center, radius, outer, FALSE);
        DrawWithEffect(manager, m_effect, outer.GetBoundingRect(), shadow,
                       [&](CZynGraphicsManager* target) { target->FillGeometry(outer, back); });
        manager->DrawGeometry(outer, line, ratio);
        if (!hasFrame)
            return;
        CreateShapeGeometry(dial.center, radius, inner, TRUE);
        manager->FillGeometry(inner, face);
        manager->DrawGeometry(inner, line, ratio);
        return;
    }

    CZynRect round = dial.face;
    // The scale keeps the outer room, and the face shrinks to what is left inside it.
    if (m_bScaleOutsideFace)
        round = Deflated(round, Scaled(10) + m_dblOuterScaleRadius);
    DrawWithEffect(manager, m_effect, round, shadow,
                   [&](CZynGraphicsManager* target) { target->FillEllipse(round, back); });
    manager->DrawEllipse(round, line, ratio);
    if (!hasFrame)
        return;
    // The frame's inner slope lies in the other light.
    round = Deflated(round, frame);
    manager->FillEllipse(round, brushes[CZynGaugeColors::FrameInverted]);
    // Each slope is one frame wide. With a frame of 6 at factor 1, the inner slope begins 6 inside
    // the edge and the face 12 inside.
    round = Deflated(round, frame);
    manager->FillEllipse(round, face);
    manager->DrawEllipse(round, line, ratio);
}

// The sector that the scales cover, with room for the cap below its corner.
void CZynCircularGaugeImpl::CreateShapeGeometry(const CZynPoint& center, double radius, CZynComplexGeometry& shape,
                                                BOOL inner) const
{
    // Without scales these values stay, and their huge span ends in the full circle below.
    double start = -1e9, finish = 1e9;
    for (int i = 0; i < GetScalesCount(); ++i) {
        // For clockwise scales, which start at the higher angle, this spans all of them: 210 to
        // -30 and 180 to 0 give 210 to -30.
        start = std::max(start, GetScaleStartAngle(i));
        finish = std::min(finish, GetScaleFinishAngle(i));
    }
    const double high = std::max(start, finish), low = std::min(start, finish);
    const double frame = GetFrameSize() * GetScale();
    const double room = GetCapSize() * GetScale() + frame / 2;
    constexpr double Degrees = 180 / std::numbers::pi;
    // The room is turned into the angle that it takes up on the arc: 10 at a radius of 100 is
    // about 5.7 degrees.
    double margin = room / radius * Degrees, corner = room, edge = radius;
    // The outer shape lies one frame's width beyond the inner one, at the arc as well as at the
    // sides and the corner.
    if (!inner) {
        margin += frame / radius * Degrees;
        corner += frame;
        edge += frame;
    }
    const double from = low - margin, to = high + margin;
    shape.Clear();
    if (to - from >= 360) { // nothing is left to cut off
        shape.SetStart(DialBand::At(center, edge, 0));
        shape.AddArc(DialBand::At(center, edge, 180), {edge, edge}, FALSE);
        shape.AddArc(DialBand::At(center, edge, 0), {edge, edge}, FALSE);
        return;
    }
    // From half a turn on, the ends of the arc are joined by a straight line. Only narrower
    // sectors get a corner.
    const BOOL isLarge = to - from >= 180;
    shape.SetStart(DialBand::At(center, edge, from));
    shape.AddArc(DialBand::At(center, edge, to), {edge, edge}, FALSE, isLarge);
    // The corner lies behind the centre, so far that the sides pass the centre at about the wanted
    // distance. A quarter turn with 10 needs 10 / sin 45°, about 14.1.
    if (!isLarge)
        shape.AddLine(DialBand::At(center, corner / std::sin((high - low) / 2 / Degrees), (high + low) / 2 + 180));
}

// --- Ranges and level bars

void CZynCircularGaugeImpl::DrawRange(CZynGraphicsManager* manager, const CZynGaugeColoredRangeObject& range,
                                      const Dial& dial)
{
    const CZynCircularGaugeScale* scale = GetScale(range.m_nScale);
    double start = 0, finish = 0;
    // A range is left out if its scale is missing or either end has no angle on it.
    if (!scale || !ValueToAngle(range.m_dblStart, start, range.m_nScale) ||
        !ValueToAngle(range.m_dblFinish, finish, range.m_nScale))
        return;
    // A width of 0 means the default: at the start as deep as the major marks with their offset,
    // at the finish the same as at the start.
    const double startWidth =
        range.m_dblStartWidth != 0 ? range.m_dblStartWidth : scale->m_dblMajorTickSize + scale->m_dblOffset;
    const double finishWidth = range.m_dblFinishWidth != 0 ? range.m_dblFinishWidth : startWidth;
    const double outer =
        dial.radius - (m_bScaleOutsideFace ? m_dblOuterScaleRadius : 0) - Scaled(range.m_dblOffset + 1);
    const double least = GetCapSize() * GetScale() + 0.5; // never into the cap
    // Different widths make a band that grows: with an outer radius of 100, widths of 10 and 20
    // give inner radii of 90 and 80.
    const DialBand band{
        dial.center, outer, std::max(outer - Scaled(startWidth), least), std::max(outer - Scaled(finishWidth), least),
        start,       finish};
    band.Draw(*manager, range.m_colors.fill, range.m_colors.outline, GetScale());
}

// Called twice for each picture of the dial. Without values it draws the full tracks, which are
// kept with the static part; with them, the bars up to the shown values, which change.
void CZynCircularGaugeImpl::DrawLevelBars(CZynGraphicsManager* manager, const Dial& dial, BOOL values)
{
    for (const CZynGaugeLevelBarObject* bar : m_levelBars) {
        const CZynCircularGaugeScale* scale = GetScale(bar->m_nScale);
        if (!scale)
            continue;
        // A bar without a width is as wide as the longer kind of tick mark.
        const double width =
            bar->m_dblWidth != 0 ? bar->m_dblWidth : std::max(scale->m_dblMinorTickSize, scale->m_dblMajorTickSize);
        const double outer =
            dial.radius - (m_bScaleOutsideFace ? m_dblOuterScaleRadius : 0) - Scaled(bar->m_dblOffset + 1);
        const double inner = std::max(outer - Scaled(width), GetCapSize() * GetScale());
        const double finish = values ? scale->GetAngle(bar->GetShownValue()) : scale->GetFinishAngle();
        const DialBand band{dial.center, outer, inner, inner, scale->GetStartAngle(), finish};
        if (values)
            band.Draw(*manager, Pick(bar->m_colors.value, m_colors.brushes[CZynGaugeColors::Text]), {});
        else
            band.Draw(*manager, bar->m_colors.fill, bar->m_colors.outline, GetScale());
    }
}

// --- Scales

double CZynCircularGaugeImpl::GetMaxLabelSize(CZynGraphicsManager* manager, int index)
{
    const CZynGaugeScaleObject* scale = GetScale(index);
    double most = 0;
    // A major step that rounds to 0 gives nothing to measure, so no room is kept for labels.
    if (!scale || std::lround(scale->m_dblMajorTickStep) == 0)
        return most;
    for (const CZynGaugeTick& tick : scale->GetTicks()) {
        if (!tick.isMajor)
            continue;
        CString text;
        FormatLabel(text, scale->m_strLabelFormat, tick.value, index);
        if (text.IsEmpty())
            continue;
        const CZynSize size = GetLabelSize(manager, text, m_textFormat);
        // Labels stand on all sides of the dial, so the greater of width and height counts.
        most = std::max({most, size.cx, size.cy});
    }
    return most;
}

void CZynCircularGaugeImpl::DrawScale(CZynGraphicsManager* manager, int index, const Dial& dial)
{
    const CZynCircularGaugeScale* scale = GetScale(index);
    if (!scale)
        return;
    const auto& brushes = m_colors.brushes;
    const double major = Scaled(scale->m_dblMajorTickSize), minor = Scaled(scale->m_dblMinorTickSize);
    double radius = dial.radius - Scaled(scale->m_dblOffset + 1);
    // With the scale outside the face, the band moves in to the face while the marks stay at the
    // outer radius.
    const double bandRadius = radius - (m_bScaleOutsideFace ? m_dblOuterScaleRadius : 0);
    const double bandInner = std::max(bandRadius - major, GetCapSize() * GetScale() + 0.5);
    const DialBand band{dial.center, bandRadius, bandInner, bandInner, scale->GetStartAngle(), scale->GetFinishAngle()};
    band.Draw(*manager, Pick(scale->m_colors.fill, brushes[CZynGaugeColors::Scale]),
              Pick(scale->m_colors.outline, brushes[CZynGaugeColors::ScaleOutline]), GetScale());

    // Measuring means formatting each major label, so it is done only where one common distance is
    // needed.
    const BOOL needsExtent = m_bLabelsOutside || scale->m_bEquidistantLabels || scale->m_bRotateLabels;
    const double extent = needsExtent ? GetMaxLabelSize(manager, index) : 0;
    // Labels outside the marks need room between them and the rim, so the marks move in by the
    // largest label and a gap.
    if (m_bLabelsOutside)
        radius -= (GetFrameSize() + 1) * GetScale() + extent;

    // Shorter marks stand at the outer ends of the major ones, in their middle or at the inner ends.
    const double shorter = std::max(major - minor, 0.0);
    const double shares[] = {0, 0.5, 1};
    const double share = shares[std::clamp(scale->m_nMinorTickPosition, 0, 2)];
    // With major marks of 10 and minor ones of 4, the middle position moves the minor ones in by
    // 3. Outside the face, inner and outer ends change places.
    const double minorRadius = radius - shorter * (m_bScaleOutsideFace ? 1 - share : share);

    const std::vector<CZynGaugeTick> ticks = scale->GetTicks();
    // All round the circle the last mark may stand where the first one does.
    const double turn = std::abs(scale->m_dblFinishAngle - scale->m_dblStartAngle);
    // The marks meet only if the scale makes a full turn and its last mark falls on the finish
    // value. A scale from 0 to 10 in steps of 3 ends at 9 and leaves a gap.
    const BOOL meet = std::abs(turn - 360) < 1e-6 && ticks.size() > 1 &&
                      std::abs(ticks.back().value - scale->m_dblFinish) < std::abs(scale->m_dblStep) * 1e-6;
    std::vector<GaugeLabel> labels;
    int order = 0;
    for (size_t i = 0; i < ticks.size(); ++i) {
        // Counted before the skip below, so a mark that is left out still uses up its number and
        // the others keep theirs.
        order += i > 0 && ticks[i].isMajor;
        // One of the two marks at the same point is dropped: the first if the last is to be drawn,
        // otherwise the last.
        if (meet && i == (scale->m_bDrawLastTickMark ? 0 : ticks.size() - 1))
            continue;
        const CZynGaugeTick& tick = ticks[i];
        const double angle = scale->GetAngle(tick.value);
        const double from = tick.isMajor ? radius : minorRadius;
        const CZynPoint outer = DialBand::At(dial.center, from, angle);
        const CZynPoint inner = DialBand::At(dial.center, from - (tick.isMajor ? major : minor), angle);
        DrawTickMark(manager, outer, inner, tick, index, brushes[CZynGaugeColors::TickMark],
                     brushes[CZynGaugeColors::TickMarkOutline]);
        if (!tick.isMajor)
            continue;
        GaugeLabel label = PlaceLabel(manager, index, tick, outer, inner, angle, extent);
        label.order = order;
        if (!label.text.IsEmpty() && !IsUnderCap(label, dial.center))
            labels.push_back(label);
    }
    // Labels wait until all are placed, because only then can it be told which of them have room.
    for (const GaugeLabel& label : LeaveOutCrowded(labels, meet))
        DrawLabel(manager, label.format, label.rect, label.text, label.value, index,
                  Pick(scale->m_colors.text, brushes[CZynGaugeColors::Text]));
}

// It would be cut, or not be seen at all.
BOOL CZynCircularGaugeImpl::IsUnderCap(const GaugeLabel& label, const CZynPoint& center) const
{
    // A fifth of the height above and below holds no letters and may lie under the cap. The point
    // of the rest that is nearest to the centre decides: 4 away from it under a cap of radius 5,
    // the label goes.
    const double radius = GetCapSize() * GetScale(), letters = label.rect.Height() / 5;
    const CZynPoint nearest(std::clamp(center.x, label.rect.left, label.rect.right),
                            std::clamp(center.y, label.rect.top + letters, label.rect.bottom - letters));
    return m_dblCapSize > 2 && nearest.DistanceTo(center) < radius;
}

GaugeLabel CZynCircularGaugeImpl::PlaceLabel(CZynGraphicsManager* manager, int index, const CZynGaugeTick& tick,
                                             const CZynPoint& outer, const CZynPoint& inner, double angle,
                                             double extent)
{
    // DrawScale has already returned if there is no such scale, so the pointer can be used
    // unchecked.
    const CZynCircularGaugeScale& scale = *GetScale(index);
    CString text;
    FormatLabel(text, scale.m_strLabelFormat, tick.value, index);
    if (text.IsEmpty())
        return {};
    // A copy, so that the angle of one label doesn't stay in the gauge's own format.
    CZynTextFormat format = m_textFormat;
    format.SetTextAlignment(ZynTextCenter);
    format.SetParagraphAlignment(ZynParagraphCenter);
    // A label at the top, at 90 degrees, stays upright; one at three o'clock is turned by -90.
    if (scale.m_bRotateLabels)
        format.SetDrawingAngle(angle - 90);
    const CZynSize size = GetLabelSize(manager, text, format);

    // All at one distance, or each with the same gap between its box and its mark.
    const CZynPoint direction = DialBand::At({}, 1, angle);
    // Half of the reserved room and gap, so the centres of all labels lie on one circle.
    double distance = ((GetFrameSize() + 1) * GetScale() + extent) / 2;
    if (!scale.m_bRotateLabels && !scale.m_bEquidistantLabels && m_bScaleOutsideFace == m_bLabelsOutside) {
        // Finds how far the box reaches from its centre towards the mark. A label of 30 by 12
        // reaches 15 at three o'clock and 6 at the top; the gap of 5 is added to that.
        const double toSide = direction.x ? size.cx / 2 / std::abs(direction.x) : 1e9;
        const double toTop = direction.y ? size.cy / 2 / std::abs(direction.y) : 1e9;
        distance = std::min(toSide, toTop) + 5 * GetScale();
    }
    // Outside labels are measured from the outer end of the mark and away from the centre, others
    // from the inner end towards it.
    const CZynPoint center = m_bLabelsOutside ? outer + direction * distance : inner - direction * distance;
    const CZynRect rect(center.x - size.cx / 2, center.x + size.cx / 2, center.y - size.cy / 2, center.y + size.cy / 2);
    return {text, format, rect, tick.value};
}

// --- Pointers and cap

void CZynCircularGaugeImpl::CreatePointerPoints(double radius, CZynPointsArray& points, int index, BOOL shadow)
{
    using Pointer = CZynCircularGaugePointer;
    const auto* pointer = dynamic_cast<const Pointer*>(GetPointer(index));
    const CZynCircularGaugeScale* scale = pointer ? GetScale(pointer->m_nScale) : nullptr;
    // The points stay as they were, empty when called from OnDraw.
    if (!scale || !(radius > 0))
        return;
    const double ratio = GetScale();
    // A size is a share of the radius, held between 0.5 and 1, so 0.2 draws like 0.5. Without one
    // the pointer ends where the minor marks begin.
    double length = pointer->m_dblSize > 0 ? radius * std::clamp(pointer->m_dblSize, 0.5, 1.0)
                                           : radius - Scaled(scale->m_dblMinorTickSize + scale->m_dblOffset);
    length = std::max(length, 0.0);
    // The part behind the centre is one and a half caps long, but at most half the pointer: with a
    // cap of 10 and a length of 80 it is 15.
    const double tail = !pointer->m_bExtraLength ? 0
                        : m_dblCapSize > 0       ? std::min(1.5 * GetCapSize() * ratio, length / 2)
                                                 : length / 4;

    double angle = NormalizeAngleDeg(scale->GetAngle(pointer->GetShownValue()));
    constexpr double Turn = 0.05 * 180 / std::numbers::pi; // the shadow lies a little below, on either side
    // Right of the centre down means a lower angle, on the left a higher one. Upright pointers
    // have no lower side, so their shadow isn't turned.
    if (shadow && angle != 90 && angle != 270)
        angle += angle > 90 && angle < 270 ? Turn : -Turn;
    // The second direction is a quarter turn clockwise from the pointer; all outlines below are
    // built from these two.
    const CZynPoint along = DialBand::At({}, 1, angle), across = DialBand::At({}, 1, angle - 90);
    const CZynPoint hub = GetDial().center - along * tail;
    // The hub has moved back by the tail, so the length grows by as much and the tip stays in its
    // place.
    length += tail;
    const CZynPoint tip = hub + along * length;

    const double own = pointer->m_dblWidth != 0 ? pointer->m_dblWidth : pointer->m_nStyle == Pointer::Needle ? 9 : 5;
    // No pointer is wider than a tenth of the radius: on a dial of radius 60, a needle of 9 at
    // factor 1 shrinks to 6.
    const double width = std::clamp(Scaled(own), 0.0, radius / 10), half = width / 2;
    const CZynPoint side = across * half;
    // Bars and arrows this thin become two points, a line instead of an area.
    const BOOL isLine = half < ratio;
    switch (pointer->m_nStyle) {
    case Pointer::Needle: points = {hub + side, hub - side, tip}; break;
    case Pointer::Bar:
        points = isLine ? CZynPointsArray{hub, tip} : CZynPointsArray{hub + side, hub - side, tip - side, tip + side};
        break;
    case Pointer::Arrow:
    case Pointer::BarbedArrow: {
        if (isLine) {
            points = {hub, tip};
            break;
        }
        // The head is as long as the pointer is wide, but not shorter than 10 before scaling, so
        // thin arrows still show one.
        const CZynPoint neck = tip - along * std::max(width, Scaled(10));
        if (pointer->m_nStyle == Pointer::Arrow)
            points = {hub + side, hub - side, neck - side, tip, neck + side};
        else
            points = {hub + side, hub - side, neck - side, neck - side * 2, tip, neck + side * 2, neck + side};
        break;
    }
    case Pointer::TriangleMarker:
        // The triangle points to the centre: its first corner lies inside the tip, the other two
        // beyond it.
        points = {tip - along * width, tip + along * width + across * width, tip + along * width - across * width};
        break;
    case Pointer::SquareMarker:
        points = {tip - along * width - across * width, tip - along * width + across * width,
                  tip + along * width + across * width, tip + along * width - across * width};
        break;
    // The second entry isn't a position but holds the width twice, so these points can't be read
    // as an outline.
    case Pointer::Dot: points = {tip - along * (2 * ratio), {width, width}}; break;
    case Pointer::DiamondMarker:
        points = {tip - along * width, tip - across * width, tip + along * width, tip + across * width};
        break;
    }
}

void CZynCircularGaugeImpl::DrawCap(CZynGraphicsManager* manager, const CZynRect& rect)
{
    const CZynBrush &fill = m_colors.brushes[CZynGaugeColors::Cap],
                    &outline = m_colors.brushes[CZynGaugeColors::CapOutline];
    // The negative margin enlarges the effect's area, since half of the outline's width lies
    // outside the cap's edge.
    DrawWithEffect(
        manager, m_effects.cap, Deflated(rect, -Scaled(1)), GetShadowColor(m_effects.cap.m_nType, outline, fill),
        [&](CZynGraphicsManager* target) {
            target->FillEllipse(rect, fill);
            target->DrawEllipse(rect, outline, GetScale());
        },
        TRUE);
}
