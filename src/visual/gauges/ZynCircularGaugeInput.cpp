// Where things lie on a dial, and what the mouse does there.

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/ZynSystemInfo.h"
#include "graphics/GeometryMath.h"
#include "visual/gauges/ZynCircularGaugeImpl.h"

namespace
{

// The angle is in degrees, counterclockwise from the right, because the difference in y is turned
// round: a point straight above the centre, which has the smaller y, gives 90. The result lies
// between -180 and 180, so a caller that measures a distance from it has to normalise it first.
double AngleOf(const CZynPoint& center, const CZynPoint& point)
{
    return std::atan2(center.y - point.y, point.x - center.x) * 180 / std::numbers::pi;
}

}

// --- The face

CZynRect CZynCircularGaugeImpl::GetGaugeRect() const
{
    auto* self = const_cast<CZynCircularGaugeImpl*>(this);
    // A blur is seen a little further than its size.
    const double effect = self->GetEffectSize(m_effect);
    // An effect of 3 gives 3 * 200 / 93 = 6.45, rounded to 6. A tiny effect still takes 1, and
    // without an effect half a unit stays free at the edge.
    double inset = effect > 0 ? std::max(1.0, std::round(effect * 200 / 93)) : 0.5;
    if (m_bScaleOutsideFace && GetTickMarkSize(TRUE) < inset)
        inset -= std::max(GetTickMarkSize(TRUE), 0.0);
    CZynRect rect = m_rect;
    rect.DeflateRect(inset, inset);
    // The longer side gives up its excess at both ends, which leaves a centred square: 200 by 100
    // has a spare of 50, taken off left and right. The other methods rely on the square when they
    // take half the width or half the height as the radius.
    const double spare = (rect.Width() - rect.Height()) / 2;
    rect.DeflateRect(std::max(spare, 0.0), std::max(-spare, 0.0));

    // The cast isn't checked, so m_scales may hold nothing but circular scales here.
    const BOOL hasRing = std::any_of(m_scales.begin(), m_scales.end(), [](const CZynGaugeScaleObject* scale) {
        return static_cast<const CZynCircularGaugeScale*>(scale)->m_bClosed;
    });
    if (!m_bShapeArea || !m_bShapeAreaBestFit || hasRing || m_scales.empty() || rect.IsRectEmpty())
        return rect;
    // The sector of the scales fills the square.
    const CZynPoint center = rect.CenterPoint();
    // The shape is first built in the plain square to learn its bounds, then the square is
    // enlarged and moved until those bounds are centred in it. For a square from 0 to 100 and a
    // shape that covers its upper half, the bounds are 100 by 50 around (50, 25): the factor is 1,
    // the centre moves to (50, 75), and the result reaches from 25 to 125 vertically. It may
    // therefore extend past m_rect, although the visible sector doesn't.
    CZynComplexGeometry shape;
    CreateShapeGeometry(center, rect.Width() / 2, shape, FALSE);
    const CZynRect bounds = shape.GetBoundingRect();
    const double side = std::max(bounds.Width(), bounds.Height());
    // Written this way round, the test also catches a side that is not a number, before it becomes
    // a divisor.
    if (!(side > 0))
        return rect;
    const double factor = rect.Width() / side, half = rect.Width() / 2 * factor;
    const CZynPoint moved = center + (center - bounds.CenterPoint()) * factor;
    return {moved.x - half, moved.x + half, moved.y - half, moved.y + half};
}

// Collects the measures that drawing and hit tests share, so that both see the same dial. Only the
// first scale decides the room for ticks and offset, and without a scale both count as zero.
CZynCircularGaugeImpl::Dial CZynCircularGaugeImpl::GetDial() const
{
    Dial dial;
    const double frame = GetFrameSize() * GetScale();
    dial.isShaped = m_bShapeArea && !m_scales.empty();
    // A single closed scale is enough to make the dial a full circle again.
    for (int i = 0; i < GetScalesCount(); ++i)
        dial.isShaped = dial.isShaped && !IsClosedScale(i);
    dial.face = GetGaugeRect();
    // The horizontal ratio is used for both directions on purpose: two different insets would
    // spoil the square from which the radius is taken.
    dial.face.DeflateRect(m_szScaleRatio.cx, m_szScaleRatio.cx);
    if (dial.isShaped)
        dial.face.DeflateRect(frame, frame);
    dial.center = dial.face.CenterPoint();
    const double outer = dial.face.Height() / 2;
    const CZynGaugeScaleObject* first = GetScale(0);
    const double ticks = first ? Scaled(first->m_dblMajorTickSize) : 0;
    const double offset = first ? Scaled(first->m_dblOffset) : 0;
    if (m_bScaleOutsideFace) {
        dial.radius = outer;
        dial.pointerRadius = outer - offset - 2 * frame - m_dblOuterScaleRadius;
    } else {
        dial.radius = outer - frame * (m_nFrameSize > 2 ? 2 : 1);
        auto* self = const_cast<CZynCircularGaugeImpl*>(this);
        dial.pointerRadius = outer - self->GetEffectSize(m_effect) - offset - ticks - frame;
    }
    return dial;
}

// --- Values and angles

BOOL CZynCircularGaugeImpl::ValueToAngle(double value, double& angle, int index) const
{
    // On failure the caller's angle stays as it was, both for a missing scale and for a value
    // outside its range.
    const CZynCircularGaugeScale* scale = GetScale(index);
    if (!scale || !scale->Contains(value))
        return FALSE;
    angle = scale->GetAngle(value);
    return TRUE;
}

// The inverse of ValueToAngle, by straight proportion. A scale of 0 to 100 that runs from 225 to
// -45 has a turn of -270, so the angle 90 gives 100 / -270 * (90 - 225) = 50. The angle isn't
// normalised here: on an open scale an angle that is a whole turn off fails, on a closed one it
// gives a value beyond the range.
BOOL CZynCircularGaugeImpl::AngleToValue(double angle, double& value, int index) const
{
    const CZynCircularGaugeScale* scale = GetScale(index);
    const double turn = scale ? scale->GetFinishAngle() - scale->GetStartAngle() : 0;
    // Covers a missing scale as well as one whose ends coincide, and keeps the division below from
    // dividing by zero.
    if (turn == 0)
        return FALSE;
    const double found =
        scale->m_dblStart + (scale->m_dblFinish - scale->m_dblStart) / turn * (angle - scale->GetStartAngle());
    if (!scale->m_bClosed && !scale->Contains(found))
        return FALSE;
    value = found;
    return TRUE;
}

// In the part of the circle that the scale leaves free its nearer end counts.
BOOL CZynCircularGaugeImpl::ValueFromPoint(const CZynPoint& point, double& value, int index, BOOL isPress)
{
    const CZynCircularGaugeScale* scale = GetScale(index);
    const CZynRect face = GetGaugeRect();
    const CZynPoint center = face.CenterPoint();
    // Only a press has to lie within the circle. A drag may leave it and still yields a value from
    // its direction.
    if (!scale || (isPress && center.DistanceTo(point) > face.Width() / 2))
        return FALSE;
    const double start = scale->GetStartAngle(), finish = scale->GetFinishAngle();
    const double span = std::abs(finish - start);
    if (span == 0)
        return FALSE;
    // When the pointer was taken by the end that points away from its value, the mouse is opposite
    // to that value, and half a turn corrects this.
    const double angle = AngleOf(center, point) + (m_bDragReversed ? 180 : 0);
    // Travel is the way from the start in the scale's own direction, so one formula serves both
    // directions. On a scale of 0 to 100 from 225 to -45, a point straight above has travelled 225
    // - 90 = 135 of 270 degrees, which is 50.
    double travel = NormalizeAngleDeg(finish < start ? start - angle : angle - start);
    // With a span of 270 the gap is 90 wide. A travel of 300 is 30 past the finish, less than half
    // the gap, and becomes the finish; 320 is 50 past it and becomes the start.
    if (travel > span)
        travel = travel - span < (360 - span) / 2 ? span : 0;
    value = scale->Clamp(scale->m_dblStart + travel * (scale->m_dblFinish - scale->m_dblStart) / span);
    return TRUE;
}

// --- Hits

int CZynCircularGaugeImpl::HitTestPointer(const CZynPoint& point, int scale, BOOL* onPointer)
{
    double value = 0;
    // Outside the circle there is no hit at all, so the part of a pointer that sticks out can't be
    // taken.
    if (!ValueFromPoint(point, value, scale, TRUE))
        return -1;
    int nearest = -1;
    // The candidate of last resort is the pointer on this scale whose value is nearest to the one
    // under the mouse. At equal distance the lower index stays, since a later one has to be
    // strictly nearer.
    for (int i = 0; i < int(m_arData.size()); ++i) {
        const CZynGaugeDataObject* pointer = GetPointer(i);
        if (pointer && pointer->m_nScale == scale &&
            (nearest < 0 || std::abs(GetDataValue(i) - value) < std::abs(GetDataValue(nearest) - value)))
            nearest = i;
    }
    // A pointer that is pointed at itself counts before one that is only nearer to the value there.
    auto isOn = [&](int index) {
        CZynPointsArray points;
        CreatePointerPoints(GetDial().pointerRadius, points, index, FALSE);
        if (points.GetSize() < 2)
            return FALSE;
        // For an ellipse the second point is no position: its x and y are the sizes that go with
        // the centre in the first.
        if (GetPointer(index)->IsEllipseShape())
            return CZynEllipse(points[0], points[1].x, points[1].y).PtInEllipse(point);
        const CZynPolygon shape(points);
        // Two points make a line without an inside, so only closeness to the line counts, and the
        // outline isn't closed.
        return BOOL((points.GetSize() > 2 && shape.PtInPolygon(point)) ||
                    shape.PtNearOutline(point, Scaled(2), points.GetSize() > 2));
    };
    if (onPointer)
        *onPointer = FALSE;
    // Runs from the last pointer to the first, so that the higher index wins where two overlap. A
    // caller that passes no onPointer skips this and gets the nearest by value.
    for (int i = int(m_arData.size()) - 1; i >= 0 && onPointer; --i) {
        const CZynGaugeDataObject* pointer = GetPointer(i);
        if (pointer && pointer->m_nScale == scale && isOn(i)) {
            *onPointer = TRUE;
            return i;
        }
    }
    return nearest;
}

// The first scale whose sector and radius contain the point wins. Index 0 is also the answer when
// none does or when there are no scales, so a caller still has to check that the scale exists.
int CZynCircularGaugeImpl::HitTestScale(const CZynPoint& point)
{
    const Dial dial = GetDial();
    const double distance = dial.center.DistanceTo(point), angle = AngleOf(dial.center, point);
    for (int i = 0; i < GetScalesCount(); ++i) {
        const CZynCircularGaugeScale* scale = GetScale(i);
        const double start = scale->GetStartAngle(), finish = scale->GetFinishAngle();
        const double travel = NormalizeAngleDeg(finish < start ? start - angle : angle - start);
        if (travel <= std::abs(finish - start) && distance <= dial.radius - Scaled(scale->m_dblOffset + 1))
            return i;
    }
    return 0;
}

// A pointer at one end doesn't jump to the other when the mouse crosses the gap between them.
BOOL CZynCircularGaugeImpl::CanSetValue(double value, int index)
{
    const CZynCircularGaugeScale* scale = GetScale(index);
    if (!scale || scale->m_bClosed)
        return scale != nullptr;
    // The tracked pointer may be negative, and then pointer 0 is compared.
    const double present = GetDataValue(std::max(m_tracking.pointer, 0));
    const double half = std::abs(scale->m_dblFinish - scale->m_dblStart) / 2;
    // On a scale of 0 to 100 with the pointer at 0, a value of 60 is refused because it is less
    // than 50 away from the other end, while 40 is accepted. The rule holds only for a pointer
    // exactly at an end; from values in between nothing is refused.
    return !(present == scale->m_dblStart && std::abs(value - scale->m_dblFinish) < half) &&
           !(present == scale->m_dblFinish && std::abs(value - scale->m_dblStart) < half);
}

BOOL CZynCircularGaugeImpl::SetValue(double value, int pointer, UINT animationTime, BOOL redraw)
{
    CZynGaugeDataObject* data = GetPointer(pointer);
    const CZynCircularGaugeScale* scale = data ? GetScale(data->m_nScale) : nullptr;
    if (!scale || !scale->Contains(value))
        return FALSE;
    // On from the start, as a clock's hand does.
    const double shown = data->GetShownValue();
    // On a closed scale of 0 to 12 a hand at 11 that is sent to 1 would run back over 10 hours.
    // Its value is first set to 11 - 12 = -1, the same place on the dial, from which 1 lies ahead.
    // Both the shown value and the present target must lie beyond the new one.
    if (animationTime > 0 && scale->m_bClosed && scale->m_bAnimationThroughStart &&
        std::min(shown, data->m_dblValue) > value) {
        // The shown value was read before this, and the animation has to stop before the value
        // beneath it is replaced.
        data->GetAnimation().Stop();
        data->m_dblValue = shown - std::abs(scale->m_dblFinish - scale->m_dblStart);
    }
    return CZynGaugeImpl::SetValue(value, pointer, animationTime, redraw);
}

// --- The mouse: inner gauges first

CZynGaugeImpl* CZynCircularGaugeImpl::GetTrackingSubGauge() const
{
    for (CZynGaugeImpl* gauge : m_subGauges) {
        if (gauge->m_bInteractive && gauge->IsTracking())
            return gauge;
    }
    return nullptr;
}

BOOL CZynCircularGaugeImpl::IsTracking() const
{
    // A drag in an inner gauge counts as a drag of this one.
    return GetTrackingSubGauge() || CZynGaugeImpl::IsTracking();
}

BOOL CZynCircularGaugeImpl::OnMouseDown(int button, const CZynPoint& point)
{
    // Must come before the hit test below: that reads a value through ValueFromPoint, which would
    // add half a turn if the flag were left over from an earlier drag.
    m_bDragReversed = FALSE;
    if (IsEditMode())
        return FALSE; // sub-gauges don't know the container
    // A handler that runs during an inner gauge's press may destroy this object. After each such
    // call that wasn't taken, the reference is tested before a member is touched again.
    const WeakRef<CZynCircularGaugeImpl> self(this);
    for (int i = 0; button == ZynMouseLeft && i < GetSubGaugesCount(); ++i) {
        CZynGaugeImpl* gauge = m_subGauges[i];
        if (gauge->m_bInteractive && gauge->m_bVisible && gauge->m_rect.PtInRect(point) &&
            gauge->OnMouseDown(button, point))
            return TRUE;
        if (!self)
            return TRUE;
    }
    BOOL onPointer = FALSE;
    const int scale = HitTestScale(point);
    const int pointer = m_bInteractive && GetScale(scale) ? HitTestPointer(point, scale, &onPointer) : -1;
    // For a pointer that shows 90 degrees, a press at -95 is 175 degrees away after normalising,
    // so its far end was taken and the drag is reversed. Without this the pointer would swing
    // round to the mouse. A press beside the pointers leaves the flag off.
    if (pointer >= 0 && onPointer) {
        const double direction = GetScale(scale)->GetAngle(GetDataValue(pointer));
        const double away = NormalizeAngleDeg(AngleOf(GetGaugeRect().CenterPoint(), point) - direction);
        m_bDragReversed = away > 90 && away < 270;
    }
    return CZynGaugeImpl::OnMouseDown(button, point);
}

void CZynCircularGaugeImpl::OnMouseUp(int button, const CZynPoint& point)
{
    if (CZynGaugeImpl* gauge = GetTrackingSubGauge())
        return gauge->OnMouseUp(button, point);
    // The flag is cleared after the base class has handled the release, so that a last value read
    // from the point is still corrected. By then a handler may have destroyed the object, hence
    // the check.
    const WeakRef<CZynCircularGaugeImpl> self(this);
    CZynGaugeImpl::OnMouseUp(button, point);
    if (self)
        m_bDragReversed = FALSE;
}

void CZynCircularGaugeImpl::OnMouseMove(const CZynPoint& point)
{
    // An inner gauge that is being dragged gets the moves even outside its rectangle, and nobody
    // else sees them.
    if (CZynGaugeImpl* gauge = GetTrackingSubGauge())
        return gauge->OnMouseMove(point);
    for (int i = 0; i < GetSubGaugesCount(); ++i) {
        CZynGaugeImpl* gauge = m_subGauges[i];
        const BOOL isBelow = gauge->m_bVisible && gauge->m_rect.PtInRect(point);
        // The exchange stores the new state and returns the old one. A gauge that has just been
        // left is cancelled once, and one under the mouse gets the move, whether it was just
        // entered or not.
        if (std::exchange(gauge->m_bHover, isBelow) && !isBelow)
            gauge->OnCancelMode();
        else if (isBelow)
            gauge->OnMouseMove(point);
    }
    CZynGaugeImpl::OnMouseMove(point);
}

void CZynCircularGaugeImpl::OnCancelMode()
{
    for (CZynGaugeImpl* gauge : m_subGauges) {
        // The flag is cleared before the call, so a nested cancel doesn't reach the same gauge
        // again.
        if (std::exchange(gauge->m_bHover, FALSE))
            gauge->OnCancelMode();
    }
}

void CZynCircularGaugeImpl::OnMouseLeave()
{
    const WeakRef<CZynCircularGaugeImpl> self(this);
    // The inner gauge hears of it first and may destroy this object in its handler, so the base
    // class is called only if the object still exists.
    if (CZynGaugeImpl* gauge = GetTrackingSubGauge())
        gauge->OnMouseLeave();
    if (self)
        CZynGaugeImpl::OnMouseLeave();
}

BOOL CZynCircularGaugeImpl::OnSetCursor(const CZynPoint& point)
{
    for (CZynGaugeImpl* gauge : m_subGauges) {
        if (gauge->m_bInteractive && gauge->m_bVisible && gauge->m_rect.PtInRect(point) && gauge->OnSetCursor(point))
            return TRUE;
    }
    const CZynRect face = GetGaugeRect();
    // The hand appears within the circle, not in the corners of the square. Inner gauges were
    // asked before, so their own cursor wins over it.
    const double radius = face.Height() / 2 - (HasCustomDraw() ? 0 : 1);
    if (!m_bInteractive || !m_bEnabled || IsEditMode() || face.CenterPoint().DistanceTo(point) > radius)
        return CZynGaugeImpl::OnSetCursor(point);
    ::SetCursor(SystemInfo().GetHandCursor());
    return TRUE;
}
