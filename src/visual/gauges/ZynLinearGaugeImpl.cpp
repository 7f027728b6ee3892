/*
 * Places the parts of a straight gauge and turns points back into values. GetAxisPoint maps a
 * share from 0 to 1 to a point on a scale's line; ValueToPoint and ValueFromPoint both rest on it,
 * and the pointer hit test on the former, so drawing and mouse agree. The axis depends on the
 * label size and end rooms measured while the static picture is drawn, so until then it runs
 * closer to the edges. Changes of orientation or theme mark the gauge as dirty, since its drawing
 * is cached.
 */
#include "visual/gauges/ZynLinearGaugeImpl.h"

#include <algorithm>
#include <cmath>

#include "core/ZynSystemInfo.h"
#include "visual/ZynVisualContainer.h"

IMPLEMENT_DYNCREATE(CZynLinearGaugePointer, CZynGaugeDataObject)
IMPLEMENT_DYNCREATE(CZynLinearGaugeImpl, CZynGaugeImpl)

void CZynLinearGaugePointer::CopyFrom(const CZynVisualDataObject& other)
{
    // An object of another class still hands over the base's part; the rest stays as it is.
    CZynGaugeDataObject::CopyFrom(other);
    auto* source = dynamic_cast<const CZynLinearGaugePointer*>(&other);
    if (!source)
        return;
    m_dblSize = source->m_dblSize;
    m_dblWidth = source->m_dblWidth;
    m_nStyle = source->m_nStyle;
    m_nPosition = source->m_nPosition;
}

CZynLinearGaugeImpl::CZynLinearGaugeImpl(CZynVisualContainer* container)
{
    m_nFrameSize = 2;
    m_bCacheDrawing = TRUE;
    m_nRtlMode = Mirrored;
    m_nAnimationType = CZynAnimationController::AccelerateDecelerate;
    m_effect.m_bVertical = TRUE;
    m_colors.SetTheme(0);
    // One scale exists from the beginning, so the default index 0 of AddPointer is valid.
    AddScale();
    if (container)
        container->AddObject(this);
}

void CZynLinearGaugeImpl::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynGaugeImpl::CopyFrom(other);
    auto* source = dynamic_cast<const CZynLinearGaugeImpl*>(&other);
    if (!source || source == this)
        return;
    m_bVertical = source->m_bVertical;
    m_colors = source->m_colors;
    // Only the looks are taken: the states object was built on this gauge's own m_colors and stays
    // tied to it.
    m_colorStates.looks = source->m_colorStates.looks;
}

int CZynLinearGaugeImpl::AddScale()
{
    return AdoptScale(new CZynGaugeScaleObject);
}

int CZynLinearGaugeImpl::AddPointer(const CZynLinearGaugePointer& pointer, int scale, BOOL redraw)
{
    // Checked before anything is created, so a wrong index leaves no pointer behind. The caller
    // keeps its own object, as a copy is adopted.
    if (!GetScale(scale))
        return -1;
    auto* copy = new CZynLinearGaugePointer;
    copy->CopyFrom(pointer);
    return AdoptPointer(copy, scale, redraw);
}

void CZynLinearGaugeImpl::SetVerticalOrientation(BOOL vertical)
{
    m_bVertical = vertical;
    SetDirty(TRUE);
}

void CZynLinearGaugeImpl::EnableVisualManagerColors(BOOL enable, BOOL)
{
    // Theme 5 is the one that OnChangeVisualManager loads again.
    m_colors.SetTheme(enable ? 5 : 4);
    SetDirty(TRUE);
}

void CZynLinearGaugeImpl::OnChangeVisualManager()
{
    // Colours that didn't come from the visual manager survive its change.
    if (!m_colors.fromVisualManager)
        return;
    m_colors.SetTheme(5);
    SetDirty(TRUE, TRUE);
}

BOOL CZynLinearGaugeImpl::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynGaugeImpl::SetAccData(parent, data);
    // Set after the base's call, so that its role doesn't replace this one.
    data.m_nRole = ROLE_SYSTEM_PANE;
    return TRUE;
}

// --- Where things lie

CZynSize CZynLinearGaugeImpl::GetDefaultSize(CZynGraphicsManager*, CZynGaugeImpl*)
{
    // The ratios are applied before the sides are swapped: with ratios 2 and 1, 200 x 20 turns
    // into 20 x 200 when vertical.
    const CZynSize size(100 * m_szScaleRatio.cx, 20 * m_szScaleRatio.cy);
    return m_bVertical ? CZynSize(size.cy, size.cx) : size;
}

// A flat bar has a smaller shadow than a dial.
double CZynLinearGaugeImpl::GetEffectSize(const CZynVisualEffect& effect)
{
    // This holds just while the current state has no positive size of its own; otherwise the base
    // decides.
    if (effect.m_nType == CZynVisualEffect::Shadow && effect.m_bVertical &&
        !(effect.GetForState(m_nCurrentState).m_dblSize > 0))
        return ScaleDoubleByDpi(this, 2.5) * std::max(m_szScaleRatio.cx, m_szScaleRatio.cy);
    return CZynGaugeImpl::GetEffectSize(effect);
}

CZynRect CZynLinearGaugeImpl::GetGaugeRect() const
{
    auto* self = const_cast<CZynLinearGaugeImpl*>(this);
    const double effect = self->GetEffectSize(m_effect);
    // An effect of 2.5 gives 5.376, rounded to 5, and so an inset of 5.5. The half puts the
    // outline on the middle of a pixel.
    const double inset = effect > 0 ? std::max(1.0, std::round(effect * 200 / 93)) + 0.5 : 0.5;
    const CZynPoint offset = self->GetEffectOffset(m_effect);
    CZynRect rect = m_rect;
    rect.DeflateRect(inset, inset);
    // Moves the gauge against the effect's offset, which leaves room on the side where the shadow
    // falls.
    rect.OffsetRect(-std::round(offset.x), -std::round(offset.y));
    return rect;
}

double CZynLinearGaugeImpl::GetTicksLength(const CZynGaugeScaleObject& scale) const
{
    return Scaled(std::max(scale.m_dblMinorTickSize, scale.m_dblMajorTickSize));
}

// The one axis of drawing, hits and drags.
CZynPoint CZynLinearGaugeImpl::GetAxisPoint(double part, const CZynGaugeScaleObject& scale) const
{
    const CZynRect rect = GetGaugeRect();
    const double frame = GetFrameSize() * GetScale(), line = Scaled(scale.m_dblOffset) + frame;
    // A width of 200, frame 2, ratio 1, labels 40 wide and rooms of 10 give a margin of 23 and 33
    // at each end. The axis is then 134 long, and its middle lies at 33 + 67 = 100.
    const double margin = frame + GetScale() + (m_bVertical ? m_szLabel.cy : m_szLabel.cx) / 2;
    const double start = margin + m_dblStartRoom, finish = margin + m_dblFinishRoom;
    if (m_bVertical)
        return {rect.left + line, rect.bottom - start - (rect.Height() - start - finish) * part};
    return {rect.left + start + (rect.Width() - start - finish) * part, rect.top + line};
}

BOOL CZynLinearGaugeImpl::ValueToPoint(double value, CZynPoint& point, int index) const
{
    const CZynGaugeScaleObject* scale = GetScale(index);
    // Equal ends would divide by zero below. On failure the point isn't touched.
    if (!scale || scale->m_dblStart == scale->m_dblFinish)
        return FALSE;
    const double part = (value - scale->m_dblStart) / (scale->m_dblFinish - scale->m_dblStart);
    constexpr double Tolerance = 1e-9;
    // Ticks reached by adding steps may end a hair beyond the finish, and the tolerance lets them
    // in. Written as a negation, the test also refuses a value that isn't a number.
    if (!(part >= -Tolerance && part <= 1 + Tolerance))
        return FALSE;
    point = GetAxisPoint(part, *scale);
    return TRUE;
}

CZynRect CZynLinearGaugeImpl::GetScaleRect(int index) const
{
    const CZynGaugeScaleObject& scale = *GetScale(index);
    CZynRect rect = GetGaugeRect();
    // A single scale takes hits on the whole gauge.
    if (m_scales.size() < 2)
        return rect;
    // Among several, each has a strip from its line over its marks or widest range, plus one
    // label. Only the edges across the axis are set, so the strip is as long as the gauge.
    double width = GetTicksLength(scale);
    for (const CZynGaugeColoredRangeObject* range : m_ranges) {
        if (range->m_nScale == index)
            width = std::max(width, Scaled(std::max(range->m_dblStartWidth, range->m_dblFinishWidth)));
    }
    const CZynPoint line = GetAxisPoint(0, scale);
    if (m_bVertical) {
        rect.left = line.x;
        rect.right = line.x + width + m_szLabel.cx;
    } else {
        rect.top = line.y;
        rect.bottom = line.y + width + m_szLabel.cy;
    }
    return rect;
}

// --- Hits

BOOL CZynLinearGaugeImpl::ValueFromPoint(const CZynPoint& point, double& value, int index, BOOL isPress)
{
    const CZynGaugeScaleObject* scale = GetScale(index);
    // A press must begin inside the scale's strip. A drag may leave it, and the value then stops
    // at the nearer end.
    if (!scale || (isPress && !GetScaleRect(index).PtInRect(point)))
        return FALSE;
    const CZynPoint start = GetAxisPoint(0, *scale), finish = GetAxisPoint(1, *scale);
    const double length = m_bVertical ? finish.y - start.y : finish.x - start.x;
    if (length == 0)
        return FALSE;
    // On a vertical scale both differences are negative and the signs cancel: from 180 up to 20, a
    // point at 140 gives -40 / -160 = 0.25, which is 25 on a scale from 0 to 100.
    const double part = (m_bVertical ? point.y - start.y : point.x - start.x) / length;
    value = scale->m_dblStart + (scale->m_dblFinish - scale->m_dblStart) * std::clamp(part, 0.0, 1.0);
    return TRUE;
}

int CZynLinearGaugeImpl::HitTestScale(const CZynPoint& point)
{
    for (int i = 0; i < GetScalesCount(); ++i) {
        if (GetScaleRect(i).PtInRect(point))
            return i;
    }
    // A point outside all strips counts for the first scale; where strips overlap, the lower index
    // wins.
    return 0;
}

int CZynLinearGaugeImpl::HitTestPointer(const CZynPoint& point, int scale, BOOL* onPointer)
{
    int nearest = -1;
    double least = 0;
    for (int i = 0; i < int(m_arData.size()); ++i) {
        const CZynGaugeDataObject* pointer = GetPointer(i);
        CZynPoint place;
        if (!pointer || pointer->m_nScale != scale || !ValueToPoint(pointer->m_dblValue, place, scale))
            continue;
        // Distance is measured to the pointer's place on the scale's line, not to its shape; of
        // two equally near, the earlier one stays.
        const double distance = place.DistanceTo(point);
        if (nearest < 0 || distance < least) {
            nearest = i;
            least = distance;
        }
    }
    // Without a pointer on this scale onPointer isn't written, so the caller has to set it
    // beforehand.
    if (nearest < 0 || !onPointer)
        return nearest;
    CZynPointsArray points;
    CreatePointerPoints(points, nearest, FALSE);
    CZynRect bounds;
    // Two entries are a centre and radii, see CreatePointerPoints. The test uses the surrounding
    // rectangle, so the empty corners beside a triangle count as well.
    if (points.GetSize() == 2)
        bounds = CZynEllipse(points[0], points[1].x, points[1].y).GetRect();
    else if (points.GetSize() > 2)
        bounds = CZynPolygon(points).GetBoundsRect();
    *onPointer = !bounds.IsRectEmpty() && bounds.PtInRect(point);
    return nearest;
}

BOOL CZynLinearGaugeImpl::OnSetCursor(const CZynPoint& point)
{
    if (!m_bInteractive || !m_bEnabled || IsEditMode() || !GetGaugeRect().PtInRect(point))
        return CZynGaugeImpl::OnSetCursor(point);
    ::SetCursor(SystemInfo().GetHandCursor());
    return TRUE;
}
