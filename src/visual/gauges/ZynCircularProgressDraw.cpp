// The ring of a progress indicator in its shapes.

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/ZynValueScope.h"
#include "visual/gauges/DialBand.h"
#include "visual/gauges/GaugeOnPaper.h"
#include "visual/gauges/ZynCircularProgressIndicatorImpl.h"

namespace
{

// Both ends are absolute positions, not shares of the painted shape. The colours therefore keep
// their place on the ring while an arc grows or shrinks.
CZynBrush GradientBetween(const CZynPoint& from, const CZynColor& first, const CZynPoint& to, const CZynColor& second,
                          double opacity)
{
    constexpr int Absolute = CZynGradientPoint::AbsoluteX | CZynGradientPoint::AbsoluteY;
    CZynBrush brush;
    brush.SetLinearGradient({{first, 0}, {second, 1}}, {from.x, from.y, Absolute}, {to.x, to.y, Absolute});
    brush.SetOpacity(opacity);
    return brush;
}

}

void CZynCircularProgressIndicatorImpl::OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes)
{
    CZynBrush track = m_ringColors.trackFill;
    if (m_colors.fromVisualManager && LosesDarkGround(m_pContainer, m_ringColors.fill))
        track.InvertLightness();
    // The drawing code below the base class reads the track colour from m_ringColors, so the
    // adapted brush is put there for the time of this call. The named variable must live until the
    // end of the method, or the stored colour would be back before the ring is drawn.
    const CZynValueScope shownTrack(m_ringColors.trackFill, track);
    CZynCircularGaugeImpl::OnDraw(manager, clip, passes);
    // The dashed focus circle belongs to the dynamic pass and is drawn last, over the ring. A
    // gauge that can't be operated doesn't show it.
    if (!(passes & ZynDrawDynamic) || !m_bVisible || !m_bInteractive || !m_bEnabled || !HasFocus())
        return;
    static const CZynStrokeStyle dashes(ZynCapFlat, ZynCapFlat, ZynCapFlat, ZynJoinMiter, 10, ZynDashDash);
    // One unit less than half the side keeps the line inside the rectangle.
    const double radius = std::min(m_rect.Width(), m_rect.Height()) / 2 - 1;
    manager->DrawEllipse(DialBand::Circle(m_rect.CenterPoint(), radius), m_ringColors.progressFill, Scaled(1), &dashes);
}

void CZynCircularProgressIndicatorImpl::DrawFace(CZynGraphicsManager* manager, const Dial& dial)
{
    CZynBrush fill = m_colors.brushes[CZynGaugeColors::Face];
    // The empty brush is tested first because it has no colour to shift, and gets a half
    // transparent grey instead. Otherwise a dark face turns lighter and a light one darker, so the
    // press is visible on both.
    if (m_bPressed && fill.IsFullyEmpty())
        fill = CZynBrush(CZynColor(RGB(211, 211, 211)), 0.5);
    else if (m_bPressed && fill.GetColor().IsDark())
        fill.MakeLighter(0.1);
    else if (m_bPressed)
        fill.MakeDarker(0.05);
    CZynValueScope face(m_colors.brushes[CZynGaugeColors::Face], fill);
    CZynCircularGaugeImpl::DrawFace(manager, dial);
}

// The one source of the ring's geometry: drawing uses it, and so does ValueFromPoint, which keeps
// the mouse in step with what is shown.
CZynCircularProgressIndicatorImpl::Ring CZynCircularProgressIndicatorImpl::GetRing() const
{
    Ring ring;
    ring.center = m_rect.CenterPoint();
    ring.width = GetRingWidth();
    // The radius runs along the middle of the ring, so half the width lies on either side. A side
    // of 100 and a width of 10 give 45, and the outer edge touches the rectangle at 50.
    ring.radius = (std::min(m_rect.Width(), m_rect.Height()) - ring.width) / 2;
    // Shapes made of pieces stay a little further inside: 5% of the radius, at most 5 units scaled
    // by DPI. A radius of 45 becomes 42.75 when the limit isn't reached.
    if (m_options.shape != Options::Arc && m_options.shape != Options::GradientRing)
        ring.radius -= std::min(0.05 * ring.radius, ScaleDoubleByDpi(this, 5));
    // A sweep of zero, a negative one or one of 360 and more means the whole circle, so ring.sweep
    // is never zero and can be divided by.
    ring.isWhole = m_options.marquee || !(m_options.sweepAngle > 0 && m_options.sweepAngle < 360);
    // Angles grow counterclockwise, so a clockwise ring has a negative sweep.
    const double direction = m_options.clockwise ? -1 : 1;
    ring.sweep = direction * (ring.isWhole ? 360 : m_options.sweepAngle);
    // A start angle of more than a full turn either way is replaced by 90, the top.
    ring.start = std::abs(m_options.startAngle) <= 360 ? m_options.startAngle : 90;
    if (m_options.marquee) {
        // In a marquee the start itself goes round with the animation, from 0 to 1 for one turn.
        // There is no value to show, so the method ends before the finished part is worked out.
        ring.start = 90 + direction * 360 * m_marquee.GetValue();
        return ring;
    }
    const CZynGaugeLevelBarObject* bar = GetLevelBar(0);
    const double start = GetScaleStart(), span = GetScaleFinish() - start;
    // Uses the shown value, which moves during an animation, not the target. Dividing by the
    // signed span also serves a range that runs down: from 100 to 0, the value 75 gives -25 / -100
    // = 0.25.
    ring.done = bar && span != 0 ? std::clamp((bar->GetShownValue() - start) / span, 0.0, 1.0) : 0;
    return ring;
}

void CZynCircularProgressIndicatorImpl::DrawLevelBars(CZynGraphicsManager* manager, const Dial&, BOOL values)
{
    // A marquee that isn't running leaves the ring empty.
    if (!values || (m_options.marquee && !m_bMarqueeRunning))
        return;
    const Ring ring = GetRing();
    if (!(ring.radius > 0) || !(ring.width > 0))
        return;
    // The gradient ring and the running dots exist only as marquees; with a value they draw
    // nothing.
    switch (m_options.shape) {
    case Options::Dots:
    case Options::Ticks:
    case Options::Segments: return DrawSegments(*manager, ring);
    case Options::GradientRing: return m_options.marquee ? DrawGradientRing(*manager, ring) : void();
    case Options::RunningDots: return m_options.marquee ? DrawRunningDots(*manager, ring) : void();
    default: return DrawArc(*manager, ring);
    }
}

// --- Continuous rings

void CZynCircularProgressIndicatorImpl::DrawArc(CZynGraphicsManager& manager, const Ring& ring) const
{
    const Colors& colors = m_ringColors;
    // A marquee's arc leaves 5% open, 18 degrees, since a closed ring of one colour wouldn't be
    // seen to turn. Otherwise the two bands meet at the middle angle: from 90 with a sweep of -360
    // and a quarter done, the done part runs from 90 to 0 and the rest from 0 to -270.
    const double part = m_options.marquee ? 0.95 : ring.done, middle = ring.start + part * ring.sweep;
    const double outer = ring.radius + ring.width / 2, inner = ring.radius - ring.width / 2;
    const DialBand rest{ring.center, outer, inner, inner, middle, ring.start + ring.sweep};
    const DialBand done{ring.center, outer, inner, inner, ring.start, middle};
    // The track lies under the rest alone, so it doesn't shine through a translucent progress
    // colour.
    if (!m_options.marquee)
        rest.Draw(manager, colors.trackFill, colors.trackOutline);
    CZynBrush fill = colors.progressFill;
    if (!colors.progressFillGradient.GetColor().IsEmpty()) {
        // A vector from the origin to the ring's start. The gradient runs straight across the ring
        // along it: the plain progress colour lies opposite the start, the gradient colour at the
        // start.
        const CZynPoint across = DialBand::At({}, ring.radius, ring.start);
        fill = GradientBetween(ring.center - across, fill.GetColor(), ring.center + across,
                               colors.progressFillGradient.GetColor(), fill.GetOpacity());
    }
    done.Draw(manager, fill, colors.progressOutline);
}

// The full colour is its head, the other one its tail.
void CZynCircularProgressIndicatorImpl::DrawGradientRing(CZynGraphicsManager& manager, const Ring& ring) const
{
    const Colors& colors = m_ringColors;
    CZynColor head = colors.progressFill.GetColor(), tail = colors.progressFillGradient.GetColor();
    // Without a second colour the tail is a very light version of the first. It has to be copied
    // before the head is darkened.
    if (tail.IsEmpty()) {
        tail = head;
        tail.SetLuminance(0.97);
        head.MakeDarker(0.2);
    }
    // The band below is always a full circle. What moves is this axis, because ring.start advances
    // with the marquee.
    const CZynPoint across = DialBand::At({}, ring.radius, ring.start);
    const CZynBrush fill =
        GradientBetween(ring.center - across, tail, ring.center + across, head, colors.progressFill.GetOpacity());
    const double outer = ring.radius + ring.width / 2, inner = ring.radius - ring.width / 2;
    DialBand{ring.center, outer, inner, inner, 0, 360}.Draw(manager, fill, colors.progressOutline);
}

// --- Rings of pieces

CZynBrush CZynCircularProgressIndicatorImpl::GetSegmentBrush(const CZynBrush& own, const CZynBrush& gradient,
                                                             double part) const
{
    CZynBrush brush = own;
    if (!gradient.IsFullyEmpty())
        brush.Blend(gradient, part);
    // Pieces fade towards the beginning but keep at least 0.15. A full brush at part 0.5 gets 0.5
    // * 0.85 + 0.15 = 0.575, and at part 1 it stays at 1.
    if (m_options.fadeColor)
        brush.SetOpacity(std::min(1.0, brush.GetOpacity() * part * 0.85 + 0.15));
    return brush;
}

void CZynCircularProgressIndicatorImpl::DrawSegments(CZynGraphicsManager& manager, const Ring& ring) const
{
    constexpr double Most = 720, Gap = 1.8; // pieces; degrees between segments
    const Colors& colors = m_ringColors;
    const BOOL isMarquee = m_options.marquee, isCompact = IsCompact();
    // The length of the arc along the middle of the ring, from which the number of pieces follows.
    const double turn = std::abs(ring.sweep) / 360, length = 2 * std::numbers::pi * ring.radius * turn;
    const double unit = ScaleDoubleByDpi(this, isCompact ? 1 : 3);
    double wanted = 0;
    switch (m_options.shape) {
    // One dot per one and a half widths: a length of 283 and a width of 10 give 18.9, so 19 dots.
    case Options::Dots: wanted = length / (1.5 * ring.width); break;
    // With a value a full turn has 50 places, of which the even ones get a line, so 25 are seen.
    case Options::Ticks: wanted = isMarquee ? length / (2 * unit) - 0.5 : turn * 50; break;
    default: wanted = std::max(0.05 * length, 4.0);
    }
    // The limit is applied before rounding, so a huge ring or a very thin one can't ask for an
    // endless number of pieces.
    int count = int(std::lround(std::clamp(wanted, 0.0, Most)));
    if (m_options.shape == Options::Ticks && ring.isWhole)
        count -= count % 2; // each second one is drawn, also where the ends meet
    if (count < (ring.isWhole ? 4 : 2))
        return;

    const BOOL hasTrack = !isMarquee && !(colors.trackFill.IsFullyEmpty() && colors.trackOutline.IsFullyEmpty());
    // The small addition makes up for rounding: 50 * 0.58 comes out slightly below 29 and would
    // lose a finished piece. Pieces after the finished ones are visited only if there is a track
    // to draw.
    const int filled = isMarquee ? count : int(count * ring.done + 1e-6), last = hasTrack ? count : filled;
    const double step = ring.sweep / count;
    // A marquee of segments that fade in size starts at 1. The smallest segment is left out, which
    // opens a gap between the tail and the head.
    for (int i = isMarquee && m_options.shape == Options::Segments && m_options.fadeSize; i < last; ++i) {
        const double part = (i + 1.0) / count, angle = ring.start + i * step;
        const BOOL isDone = i < filled;
        const CZynBrush fill =
            isDone ? GetSegmentBrush(colors.progressFill, colors.progressFillGradient, part) : colors.trackFill;
        const CZynBrush line = isDone ? GetSegmentBrush(colors.progressOutline, colors.progressOutlineGradient, part)
                                      : colors.trackOutline;
        // Half the thickness of a piece, from about 30% near the beginning to the full half width
        // for the last, whose part is exactly 1.
        const double size = (m_options.fadeSize ? 0.3 + 0.7 * part : 1) * ring.width / 2;
        if (m_options.shape == Options::Dots) {
            const CZynEllipse dot = DialBand::Circle(DialBand::At(ring.center, ring.radius, angle), size);
            manager.FillEllipse(dot, fill);
            manager.DrawEllipse(dot, line);
        } else if (m_options.shape == Options::Segments) {
            // The gap is taken off the end against the direction of travel. A step of -10 ends at
            // -8.2 from the segment's start; for a step of 3 the gap shrinks to 1.5, so at least
            // half of each segment remains.
            const double end = angle + step - std::copysign(std::min(Gap, std::abs(step) / 2), step);
            DialBand{ring.center, ring.radius + size, ring.radius - size, ring.radius - size, angle, end}.Draw(
                manager, fill, line);
        } else if (i % 2 == 0) {
            // In a compact ring the lines begin 3 scaled units from the centre and become spokes,
            // as a short tick would hardly be seen.
            const double from = isCompact ? ScaleDoubleByDpi(this, 3) : ring.radius - size;
            manager.DrawLine(DialBand::At(ring.center, from, angle),
                             DialBand::At(ring.center, ring.radius + size, angle), fill, unit);
        }
    }
}

// They start together, run apart, each a little slower than the one before, and gather again.
void CZynCircularProgressIndicatorImpl::DrawRunningDots(CZynGraphicsManager& manager, const Ring& ring) const
{
    // One dot for every 20 scaled units of width: 200 give 10, with 4 and 12 as the limits.
    const int count = std::clamp(int(m_rect.Width() / ScaleDoubleByDpi(this, 20)), 4, 12);
    const double direction = m_options.clockwise ? -1 : 1, time = m_marquee.GetValue();
    // The speed is constant for the first fifth and then falls evenly to zero. At share 1 the
    // bracket is 1 - 0.64 / 1.6 = 0.6, and the factor 1 / 0.6 makes that exactly one turn.
    auto travelled = [](double share) { // fast at first, then slower and slower
        constexpr double Even = 0.2, Speed = 1 / 0.6;
        const double slowing = std::max(share - Even, 0.0);
        return Speed * (share - slowing * slowing / (2 * (1 - Even)));
    };
    for (int i = 0; i < count; ++i) {
        // Dot 0 needs the whole time. Of 4 dots the last has (6 - 3) / 6 = 0.5, so it arrives at
        // half time and waits there, held by the limit of 1 below.
        const double ownTime = (1.5 * count - i) / (1.5 * count); // of the slowest one's
        // The dots rest spread over a quarter circle that begins at the top. At time 1 each has
        // made a full turn to its own resting place, so the next turn joins without a jump.
        const double angle = 90 + direction * (i * 90.0 / count + 360 * travelled(std::min(time / ownTime, 1.0)));
        const double part = (i + 1.0) / count;
        const CZynEllipse dot = DialBand::Circle(DialBand::At(ring.center, ring.radius, angle),
                                                 (m_options.fadeSize ? 0.3 + 0.7 * part : 1) * ring.width / 2);
        manager.FillEllipse(dot, GetSegmentBrush(m_ringColors.progressFill, m_ringColors.progressFillGradient, part));
        manager.DrawEllipse(dot,
                            GetSegmentBrush(m_ringColors.progressOutline, m_ringColors.progressOutlineGradient, part));
    }
}
