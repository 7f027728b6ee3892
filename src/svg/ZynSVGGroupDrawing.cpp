// How a group draws its children: each with its transform, clip path, mask and filter.

#include <algorithm>

#include "graphics/ZynOperationLayer.h"
#include "svg/ZynSVG.h"
#include "svg/ZynSVGClipPath.h"
#include "svg/ZynSVGFilter.h"

// A group of definitions draws none of its children and still reports success.
BOOL CZynSVGGroup::Draw(CZynGraphicsManager* manager)
{
    for (const auto& child : m_children) {
        if (!m_isDefinition && child->IsVisible())
            DrawChild(*manager, *child);
    }
    return TRUE;
}

namespace
{

// A mask lets through as much as it is light. Layers know that of plain colours, and of gradients only the opacity.
CZynBrush ToMaskBrush(const CZynSVGPaint& paint)
{
    // Works on a copy, so the gradient that others use stays as it is. Plain colours have no stops
    // and are returned unchanged.
    std::vector<CZynGradientStop> stops = paint.GetGradientStops();
    if (stops.empty())
        return paint;
    // A stop with opacity 0.8 and lightness 0.5 becomes white with opacity 0.4. There must be a
    // lightness for each stop, as ResolveReferences stores them.
    for (size_t i = 0; i < stops.size(); ++i)
        stops[i].color = CZynColor(1, 1, 1, stops[i].color.a * paint.m_lightness[i]);
    CZynBrush brush(paint);
    // For a radial gradient the start is the centre and the end is the focus, matching the order
    // in which CZynSVGRadialGradient passes them.
    if (paint.GetGradientType() == ZynGradientRadialCenter)
        brush.SetRadialGradient(stops, paint.GetGradientStart(), paint.GetGradientRadius(), paint.GetGradientEnd(),
                                paint.GetTransforms(), paint.GetSpreadMode());
    else
        brush.SetLinearGradient(stops, paint.GetGradientStart(), paint.GetGradientEnd(), paint.GetTransforms(),
                                paint.GetSpreadMode());
    return brush;
}

}

void CZynSVGGroup::DrawChild(CZynGraphicsManager& manager, CZynSVGBase& child)
{
    // Each child costs one unit of the document's budget. Both early returns come before anything
    // is pushed, so there is nothing to undo.
    if (CZynSVG* document = GetDocument(); document && !document->Spend(1))
        return;
    const CZynSVGBase::Properties& own = child.GetOwn();
    if (own.opacity == 0)
        return; // whatever those in it say
    // The number of transforms pushed is kept, since exactly as many have to be popped at the end.
    const int transforms = child.ApplyTransform(&manager);

    std::unique_ptr<CZynGeometry> clip;
    if (const auto* path = FindElement<CZynSVGClipPath>(own.clipPath)) {
        // The clip path's own transforms apply on top of the child's, and only until the clip is
        // set.
        const int clipTransforms = path->ApplyTransform(&manager);
        clip = path->CreateGeometry();
        CZynRect bounds;
        if (clip && !path->IsUserSpace())
            manager.GetGeometryBoundingRect(*clip, bounds);
        // The bounds stay empty for a path in user space, and then its geometry clips. Otherwise
        // the rectangle around the geometry does.
        if (clip && bounds.Size().IsEmpty())
            manager.SetClipGeometry(*clip, RGN_AND);
        else if (clip)
            manager.SetClipRect(bounds, RGN_AND);
        for (int i = 0; i < clipTransforms; ++i)
            manager.PopTransform();
    }

    // The first shape of the mask is what the element shines through.
    std::unique_ptr<CZynGeometry> mask;
    // The count is checked first because GetChild does not check its index. A shape without a
    // geometry leaves the child unmasked.
    if (const auto* element = FindElement<CZynSVGMask>(own.mask); element && element->GetChildCount()) {
        const CZynSVGBase& shape = *element->GetChild(0);
        mask = shape.CreateGeometry();
        if (mask)
            manager.PushOpacityMaskLayer(*mask, ToMaskBrush(shape.GetPaint(TRUE)));
    }

    if (!DrawFiltered(manager, child))
        child.Draw(&manager);

    // Undone in reverse order: layer, clip, transforms. The pointers tell whether a layer or clip
    // was set at all.
    if (mask)
        manager.PopLayer();
    if (clip)
        manager.ReleaseClip();
    for (int i = 0; i < transforms; ++i)
        manager.PopTransform();
}

namespace
{

// The rectangle around what a rectangle becomes.
template <class Transform>
CZynRect Around(const CZynRect& rect, Transform transform)
{
    CZynPoint corners[] = {rect.TopLeft(), {rect.right, rect.top}, {rect.left, rect.bottom}, rect.BottomRight()};
    for (CZynPoint& corner : corners)
        transform(corner);
    // A turn can make any corner the outermost, so all four count. A quarter turn that takes (x,
    // y) to (-y, x) moves a rectangle 10 wide and 20 high at the origin to x from -20 to 0 and y
    // from 0 to 10.
    const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    const auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    return {left, right, top, bottom};
}

}

CZynRect CZynSVGGroup::ToDevice(const CZynGraphicsManager& manager, const CZynRect& rect)
{
    return Around(rect, [&](CZynPoint& point) { manager.TransformPoint(point); });
}

CZynRect CZynSVGGroup::GetPaintedRect(CZynGraphicsManager& manager) const
{
    CZynRect all;
    for (const auto& child : m_children) {
        if (m_isDefinition || !child->IsVisible())
            continue;
        // A child reports its painted area in its own coordinates; its transform brings that into
        // the group's before the areas are joined.
        const CZynMatrix transform = child->GetTransform();
        const CZynRect rect = child->GetPaintedRect(manager);
        if (!rect.IsRectEmpty())
            all.UnionRect(all, Around(rect, [&](CZynPoint& point) { transform.TransformPoint(point); }));
    }
    return all;
}

// FALSE when the child is to be drawn as it is.
BOOL CZynSVGGroup::DrawFiltered(CZynGraphicsManager& manager, CZynSVGBase& child)
{
    // Each filter step draws the child anew into a layer of its own; steps do not take the result
    // of the one before. DrawChild has already pushed the child's transform, which ToDevice needs.
    const auto* filter = FindElement<CZynSVGFilter>(child.GetOwn().filter);
    if (!filter)
        return FALSE;
    const CZynRect bounds = child.GetPaintedRect(manager);
    const CZynRect device = ToDevice(manager, bounds);
    CZynSVG* document = GetDocument();
    int layers = 0;
    BOOL keepsSource = FALSE;
    for (int i = 0; i < filter->GetChildCount(); ++i) {
        auto* step = dynamic_cast<CZynSVGFilterBase*>(filter->GetChild(i));
        if (!step)
            continue;
        // Noted before the step can be skipped, so a step that makes no layer still counts.
        keepsSource = keepsSource || step->KeepsSourceGraphic();
        step->SetBounds(bounds, device);
        CZynRect region = device;
        step->AdjustRegion(region);
        const CZynPoint offset = region.TopLeft() - device.TopLeft();
        // What lies far outside the picture never reaches it.
        CZynRect seen = document ? document->GetCanvas() : device;
        // With a canvas of 100 by 100 at the origin this covers -100 to 200 both ways. If the step
        // moves its result by (4, 3), the area is shifted back to x from -104 to 196 and y from
        // -103 to 197, where the source of visible pixels lies.
        seen.InflateRect(seen.Width(), seen.Height());
        seen.OffsetRect(CZynPoint() - offset);
        region.IntersectRect(device, seen);
        auto effect = region.IsRectEmpty() ? nullptr : step->CreateEffect(region, offset);
        constexpr double PixelsPerElement = 40; // that take as long
        // The cost follows the area: a result of 200 by 100 pixels costs 500 units, as much as 500
        // children. A step that the budget refuses is skipped.
        if (!effect ||
            (document && !document->Spend(effect->rcResult.Width() * effect->rcResult.Height() / PixelsPerElement)))
            continue;
        if (step->IsSourceAlpha())
            effect->nMode = CZynBitmapOperation::AlphaOnly;
        // The effect is moved away here, so its size and mode have to be dealt with before.
        CZynGraphicsManager* layer = manager.AddOffscreenLayer(new CZynOperationLayer(std::move(effect)));
        if (!layer)
            continue;
        child.Draw(layer);
        ++layers;
    }
    // If no step made a layer, the child is drawn plainly and does not vanish.
    if (!layers)
        return FALSE;
    manager.FlushOffscreenLayers(layers);
    // When a step keeps the source graphic, FALSE makes DrawChild draw the child itself after the
    // flushed layers.
    return !keepsSource;
}
