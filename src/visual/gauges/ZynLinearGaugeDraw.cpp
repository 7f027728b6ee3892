// One drawing of a straight gauge. Level bars up to their value, and pointers, are drawn anew each time.

#include <algorithm>
#include <cmath>

#include "visual/gauges/GaugeLabels.h"
#include "visual/gauges/GaugeOnPaper.h"
#include "visual/gauges/ZynLinearGaugeImpl.h"

namespace
{

// The middle of a pixel, so that a thin line fills one column.
double Crisp(double position)
{
    // 10.0 and 10.9 both become 10.5, so a mark moves by half a pixel at most.
    return std::floor(position) + 0.5;
}

}

// The passes are bits and may come together or alone. The static one goes through
// DrawStaticPicture; the dynamic one puts the bars' values and then the pointers on top, so a new
// value needs no new frame, scales or labels.
void CZynLinearGaugeImpl::OnDraw(CZynGraphicsManager* manager, const CZynRect&, DWORD passes)
{
    if (!m_bVisible || m_rect.IsRectEmpty())
        return;
    // A named local, so that it lives until the function returns and spans both passes.
    const GaugeOnPaper paper(m_colors, m_pContainer, m_colors.brushes[CZynLinearGaugeColors::Face]);
    if (passes & ZynDrawStatic)
        DrawStaticPicture(manager);
    if (!(passes & ZynDrawDynamic))
        return;
    // Values come before pointers, so a pointer that shares the place with a bar stays visible.
    for (const CZynGaugeLevelBarObject* bar : m_levelBars)
        DrawLevelValue(manager, *bar);
    for (int i = 0; i < int(m_arData.size()); ++i) {
        // Both arrays start empty for each pointer. CreatePointerPoints leaves them so when the
        // value is off its scale, and DrawPointer is then called with no points.
        CZynPointsArray points, shadow;
        CreatePointerPoints(points, i, FALSE);
        CreatePointerPoints(shadow, i, TRUE);
        DrawPointer(manager, points, shadow, i, m_colors.brushes[CZynLinearGaugeColors::PointerOutline],
                    m_colors.brushes[CZynLinearGaugeColors::Pointer]);
    }
}

// The order here is the stacking order: frame, coloured ranges, scales with marks and labels, then
// the bodies of the level bars.
void CZynLinearGaugeImpl::DrawStatic(CZynGraphicsManager* manager)
{
    // This has to come first. GetAxisPoint reads the label size and the rooms at both ends, so all
    // that is placed before this call would use the former ones.
    MeasureLabels(manager);
    DrawFrame(manager);
    for (const CZynGaugeColoredRangeObject* range : m_ranges)
        DrawBand(manager, range->m_nScale, range->m_dblStart, range->m_dblFinish, range->m_dblStartWidth,
                 range->m_dblFinishWidth, range->m_dblOffset, range->m_colors.fill, range->m_colors.outline);
    for (int i = 0; i < GetScalesCount(); ++i)
        DrawScale(manager, i);
    // Just the empty body is drawn here; DrawLevelValue later lays the filled part over the same
    // shape.
    for (const CZynGaugeLevelBarObject* bar : m_levelBars) {
        CZynComplexGeometry shape;
        if (!CreateLevelBar(*bar, shape))
            continue;
        manager->FillGeometry(shape, bar->m_colors.fill);
        manager->DrawGeometry(shape, bar->m_colors.outline, GetScale());
    }
}

// --- Frame

void CZynLinearGaugeImpl::DrawFrame(CZynGraphicsManager* manager)
{
    // A frame size of up to 2 gives one box filled with the face. Above that the first box is the
    // frame, and the face is a second box inside it.
    const auto& brushes = m_colors.brushes;
    const BOOL hasFrame = m_nFrameSize > 2;
    const CZynBrush &back = brushes[hasFrame ? CZynLinearGaugeColors::Frame : CZynLinearGaugeColors::Face],
                    &line = brushes[CZynLinearGaugeColors::FrameOutline];
    const double ratio = GetScale(), frame = GetFrameSize() * ratio, radius = GetCornerRadius() * ratio;
    CZynRect rect = GetGaugeRect();
    // The lambda may be run for another target than the manager, and the outline is then left out,
    // so that it is drawn just on the gauge itself.
    DrawWithEffect(manager, m_effect, rect, GetShadowColorEx(m_effect.m_nType, back, line),
                   [&](CZynGraphicsManager* target) {
                       DrawBox(target, rect, radius, back, target == manager ? line : CZynBrush(), ratio);
                   });
    if (!hasFrame)
        return;
    rect.DeflateRect(frame, frame);
    // The inner corners are tighter by half the frame: radius 10 with a frame of 6 gives 7. Radius
    // 2 with the same frame stays 2, since subtracting would make it negative.
    DrawBox(manager, rect, radius > frame / 2 ? radius - frame / 2 : radius, brushes[CZynLinearGaugeColors::Face], line,
            ratio);
}

// --- Scales

void CZynLinearGaugeImpl::MeasureLabels(CZynGraphicsManager* manager)
{
    // A smallest size keeps some room at the ends even where no scale has labels.
    m_szLabel = {5, 5};
    for (int i = 0; i < GetScalesCount(); ++i) {
        const CZynGaugeScaleObject& scale = *GetScale(i);
        for (const CZynGaugeTick& tick : scale.GetTicks()) {
            if (!tick.isMajor)
                continue;
            CString text;
            FormatLabel(text, scale.m_strLabelFormat, tick.value, i);
            const CZynSize size = text.IsEmpty() ? CZynSize() : GetLabelSize(manager, text, m_textFormat);
            // Width and height are compared apart, so the result may be no real label's size: 30 x
            // 10 and 20 x 14 give 30 x 14.
            m_szLabel = {std::max(m_szLabel.cx, size.cx), std::max(m_szLabel.cy, size.cy)};
        }
    }
    // A quarter of a label goes here and GetAxisPoint adds half of one: labels 40 wide leave 10 +
    // 20 = 30 at each end, besides the frame.
    m_dblStartRoom = m_dblFinishRoom = (m_bVertical ? m_szLabel.cy : m_szLabel.cx) / 4;
    for (const CZynGaugeLevelBarObject* bar : m_levelBars) {
        const CZynGaugeScaleObject* scale = GetScale(bar->m_nScale);
        const double width = bar->m_dblWidth != 0 ? Scaled(bar->m_dblWidth) : scale ? GetTicksLength(*scale) : 0;
        if (bar->m_nStyle == PlainBar)
            continue;
        // The bulb's radius is the bar's whole width, so a thermometer 10 wide asks for 20 at the
        // start, but just 5 for the round end at the finish. The greatest wish of all bars counts,
        // as the scales share these rooms.
        m_dblStartRoom = std::max(m_dblStartRoom, bar->m_nStyle == ThermometerBar ? 2 * width : width / 2);
        m_dblFinishRoom = std::max(m_dblFinishRoom, width / 2);
    }
}

// Draws a four-sided strip beside the scale's line, for ranges and for the scale's own body. It
// isn't cut to the scale: on one from 0 to 100, a range from 50 to 120 isn't drawn at all, because
// ValueToPoint refuses its finish.
void CZynLinearGaugeImpl::DrawBand(CZynGraphicsManager* manager, int index, double start, double finish,
                                   double startWidth, double finishWidth, double offset, const CZynBrush& fill,
                                   const CZynBrush& outline)
{
    const CZynGaugeScaleObject* scale = GetScale(index);
    CZynPoint from, to;
    if ((fill.IsFullyEmpty() && outline.IsFullyEmpty()) || !scale || !ValueToPoint(start, from, index) ||
        !ValueToPoint(finish, to, index))
        return;
    // A start width of 0 means the length of the tick marks, and a finish width of 0 means the
    // same as at the start. So 5 and 0 make an even strip, not one that runs to a point.
    const double first = startWidth != 0 ? Scaled(startWidth) : GetTicksLength(*scale);
    const double second = finishWidth != 0 ? Scaled(finishWidth) : first;
    from += Across() * Scaled(offset);
    to += Across() * Scaled(offset);
    // The corners go round the shape; with the last two swapped its sides would cross.
    const CZynPolygonGeometry shape(CZynPointsArray{from, to, to + Across() * second, from + Across() * first});
    manager->FillGeometry(shape, fill);
    manager->DrawGeometry(shape, outline, GetScale());
}

// The index must be that of an existing scale, since GetScale is used without a check.
void CZynLinearGaugeImpl::DrawScale(CZynGraphicsManager* manager, int index)
{
    const CZynGaugeScaleObject& scale = *GetScale(index);
    const auto& brushes = m_colors.brushes;
    DrawBand(manager, index, scale.m_dblStart, scale.m_dblFinish, scale.m_dblMajorTickSize, scale.m_dblMajorTickSize, 0,
             Pick(scale.m_colors.fill, brushes[CZynLinearGaugeColors::Scale]),
             Pick(scale.m_colors.outline, brushes[CZynLinearGaugeColors::ScaleOutline]));

    const double major = Scaled(scale.m_dblMajorTickSize), minor = Scaled(scale.m_dblMinorTickSize);
    const double shares[] = {0, 0.5, 1};
    // Position 0, 1 or 2 puts short marks at the line, in the middle or at the far end of the long
    // ones: with lengths 10 and 4 they move by 0, 3 or 6. Minor marks longer than the major ones
    // aren't moved.
    const double minorOffset = std::max(major - minor, 0.0) * shares[std::clamp(scale.m_nMinorTickPosition, 0, 2)];
    double rangeWidth = 0; // where there are no marks, labels stand below the ranges
    for (const CZynGaugeColoredRangeObject* range : m_ranges) {
        if (major == 0)
            rangeWidth = std::max(rangeWidth, Scaled(std::max(range->m_dblStartWidth, range->m_dblFinishWidth)));
    }
    // Labels are gathered first and drawn after the loop, because LeaveOutCrowded needs them all
    // to choose. A label left out still keeps its tick mark.
    std::vector<GaugeLabel> labels;
    int order = -1;
    for (const CZynGaugeTick& tick : scale.GetTicks()) {
        // Numbers the major marks from 0. It counts before a mark can be skipped, so the others
        // keep their numbers.
        order += tick.isMajor;
        CZynPoint line;
        if (!ValueToPoint(tick.value, line, index))
            continue;
        // Only the coordinate along the axis is moved to a pixel's middle; the label below is
        // placed from the same point and follows its mark.
        double& along = m_bVertical ? line.y : line.x;
        along = Crisp(along);
        const CZynPoint from = line + Across() * (tick.isMajor ? 0 : minorOffset);
        const CZynPoint to = from + Across() * (tick.isMajor ? major : minor);
        DrawTickMark(manager, from, to, tick, index, brushes[CZynLinearGaugeColors::TickMark],
                     brushes[CZynLinearGaugeColors::TickMarkOutline]);
        CString text;
        if (tick.isMajor)
            FormatLabel(text, scale.m_strLabelFormat, tick.value, index);
        if (text.IsEmpty())
            continue;
        const CZynSize size = GetLabelSize(manager, text, m_textFormat);
        // A vertical scale has its labels to the right of the marks, centred on their height; a
        // horizontal one has them centred beneath.
        const CZynPoint corner = m_bVertical ? CZynPoint(to.x + rangeWidth + Scaled(4), to.y - size.cy / 2)
                                             : CZynPoint(to.x - size.cx / 2, to.y + rangeWidth);
        labels.push_back({text, m_textFormat, {corner, size}, tick.value, order});
    }
    for (const GaugeLabel& label : LeaveOutCrowded(labels))
        DrawLabel(manager, label.format, label.rect, label.text, label.value, index,
                  Pick(scale.m_colors.text, brushes[CZynLinearGaugeColors::Text]));
}

// --- Level bars. Round ends lie beyond the scale's, so that the value's edge is where the scale says.

BOOL CZynLinearGaugeImpl::CreateLevelBar(const CZynGaugeLevelBarObject& bar, CZynComplexGeometry& shape) const
{
    const CZynGaugeScaleObject* scale = GetScale(bar.m_nScale);
    if (!scale)
        return FALSE;
    const double width = bar.m_dblWidth != 0 ? Scaled(bar.m_dblWidth) : GetTicksLength(*scale);
    const CZynPoint offset = Across() * Scaled(bar.m_dblOffset), side = Across() * width;
    const CZynPoint start = GetAxisPoint(0, *scale) + offset, finish = GetAxisPoint(1, *scale) + offset;
    // Between the two sides of a bar, a radius of half the width gives exactly a half circle. The
    // bulb's radius is twice that, so it swells out wider than the bar.
    const CZynSize round(width / 2, width / 2), bulb(width, width);
    shape.SetStart(start);
    if (bar.m_nStyle == ThermometerBar)
        shape.AddArc(start + side, bulb, FALSE, TRUE);
    else if (bar.m_nStyle == RoundedBar)
        shape.AddArc(start + side, round, FALSE);
    else
        shape.AddLine(start + side);
    shape.AddLine(finish + side);
    if (bar.m_nStyle == PlainBar)
        shape.AddLine(finish);
    else
        shape.AddArc(finish, round, FALSE);
    return TRUE;
}

void CZynLinearGaugeImpl::DrawLevelValue(CZynGraphicsManager* manager, const CZynGaugeLevelBarObject& bar)
{
    const CZynGaugeScaleObject* scale = GetScale(bar.m_nScale);
    const double value = bar.GetShownValue();
    CZynPoint point;
    CZynComplexGeometry shape;
    // ValueToPoint comes first because it fails without a scale, which the last condition reads.
    // At the scale's start nothing is filled, or the round end before it would show a value; a
    // thermometer keeps its bulb filled.
    if (!ValueToPoint(value, point, bar.m_nScale) || !CreateLevelBar(bar, shape) ||
        (value == scale->m_dblStart && bar.m_nStyle != ThermometerBar))
        return;
    // A full bar isn't clipped, as its round end lies beyond the finish and would be cut off.
    const BOOL isFull = value == scale->m_dblFinish;
    if (!isFull) {
        // Only the edge towards the finish moves, so the start's round end or bulb stays inside.
        // At 40 of 100 a horizontal bar keeps all to the left of 40, a vertical one all below it.
        CZynRect part = m_rect;
        (m_bVertical ? part.top : part.right) = m_bVertical ? point.y : point.x;
        manager->SetClipRect(part, RGN_AND);
    }
    manager->FillGeometry(shape, Pick(bar.m_colors.value, m_colors.brushes[CZynLinearGaugeColors::Text]));
    manager->DrawGeometry(shape, bar.m_colors.outline, GetScale());
    if (!isFull)
        manager->ReleaseClip();
}

// --- Pointers

void CZynLinearGaugeImpl::CreatePointerPoints(CZynPointsArray& points, int index, BOOL shadow) const
{
    using Pointer = CZynLinearGaugePointer;
    // The points stay as they were for an object of another class, a scale that doesn't exist or a
    // value off the scale.
    const auto* pointer = dynamic_cast<const Pointer*>(GetPointer(index));
    const CZynGaugeScaleObject* scale = pointer ? GetScale(pointer->m_nScale) : nullptr;
    CZynPoint base;
    if (!scale || !ValueToPoint(pointer->GetShownValue(), base, pointer->m_nScale))
        return;
    // Minor marks count double: 3 and 5 give 6, 2 and 10 give 10. Without any marks the pointer is
    // 8 long.
    const double room = Scaled(std::max(2 * scale->m_dblMinorTickSize, scale->m_dblMajorTickSize));
    double length = room > 0 ? room : Scaled(8);
    // A size of 0.5 makes 5 out of 10; more than 1 counts as 1, and the result is at least 2.
    if (pointer->m_dblSize > 0)
        length = std::max(length * std::min(pointer->m_dblSize, 1.0), 2.0);
    // With room for 10 and a length of 6, position 1 moves the pointer by 2 and position 2 by 4.
    if (length < room && pointer->m_nPosition)
        base += Across() * ((room - length) / (pointer->m_nPosition == 1 ? 2 : 1));
    if (shadow)
        base += CZynPoint(2 * m_szScaleRatio.cx, 2 * m_szScaleRatio.cy);

    const double half = (pointer->m_dblWidth != 0 ? Scaled(pointer->m_dblWidth) : length) / 2;
    const CZynPoint side = Along() * half, tip = base + Across() * length, middle = base + Across() * (length / 2);
    switch (pointer->m_nStyle) {
    case Pointer::TriangleAway: points = {base + side, base - side, tip}; break;
    case Pointer::Box: points = {tip + side, tip - side, base - side, base + side}; break;
    // Two entries, the centre and both radii, stand for an ellipse, and HitTestPointer tells it by
    // that count. The other styles give three or four corners.
    case Pointer::Circle:
        points = {middle, m_bVertical ? CZynPoint(length / 2, half) : CZynPoint(half, length / 2)};
        break;
    case Pointer::Diamond: points = {tip, middle - side, base, middle + side}; break;
    case Pointer::TriangleToScale: points = {tip + side, tip - side, base}; break;
    }
}
