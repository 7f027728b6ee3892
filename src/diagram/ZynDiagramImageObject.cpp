/*
 * Shows an image inside the item's rectangle. The setters only store a value and mark the item
 * dirty; nothing is placed until OnDraw, which asks GetImageSize for the size at the current
 * resolution and zoom, lets PlaceImage turn it into a rectangle and paints it clipped to the item.
 * GetDefaultSize reports the same size.
 */
#include "diagram/ZynDiagramImageObject.h"

#include <algorithm>

IMPLEMENT_DYNCREATE(CZynDiagramImageObject, CZynDiagramVisualObject)

CZynDiagramImageObject::CZynDiagramImageObject()
{
    m_brOutline = CZynBrush();
    m_brFill = CZynBrush();
}

void CZynDiagramImageObject::SetImage(const CZynImage& image, BOOL redraw)
{
    m_image = image;
    SetDirty(TRUE, redraw);
}

void CZynDiagramImageObject::SetOpacity(double opacity, BOOL redraw)
{
    m_dblImageOpacity = opacity;
    SetDirty(TRUE, redraw);
}

void CZynDiagramImageObject::SetAlignment(int horizontal, int vertical, BOOL lockAspectRatio, BOOL redraw)
{
    m_nHorzAlignment = horizontal;
    m_nVertAlignment = vertical;
    m_bLockAspectRatio = lockAspectRatio;
    SetDirty(TRUE, redraw);
}

CZynSize CZynDiagramImageObject::GetImageSize(CZynGraphicsManager* manager) const
{
    const CZynSize size = manager->GetImageSize(m_image);
    // Scaling the number 1 gives the bare resolution factor, which is then multiplied by the zoom.
    const double dpi = m_image.IsScaledToDpi() ? 1 : ScaleDoubleByDpi(this, 1); // some come at the right size
    return {size.cx * dpi * m_szScaleRatio.cx, size.cy * dpi * m_szScaleRatio.cy};
}

CZynSize CZynDiagramImageObject::GetDefaultSize(CZynGraphicsManager* manager, const CZynSize&)
{
    return GetImageSize(manager);
}

CZynRect CZynDiagramImageObject::PlaceImage(CZynSize size) const
{
    // A 100 by 50 image stretched both ways in a 200 by 200 item has the factors 2 and 4. Locked,
    // it takes the smaller one, becomes 200 by 100 and starts 50 below the top, since a stretched
    // direction is centred.
    const BOOL stretchesX = m_nHorzAlignment == AlignStretch, stretchesY = m_nVertAlignment == AlignStretch;
    const double fx = m_rect.Width() / size.cx, fy = m_rect.Height() / size.cy;
    if (m_bLockAspectRatio) {
        // If only one direction is stretched, it sets the factor alone, and the other may outgrow
        // the rectangle; the clip in OnDraw cuts that off.
        const double factor = stretchesX && stretchesY ? std::min(fx, fy) : stretchesX ? fx : stretchesY ? fy : 1;
        size = {size.cx * factor, size.cy * factor};
    } else {
        size = {stretchesX ? m_rect.Width() : size.cx, stretchesY ? m_rect.Height() : size.cy};
    }
    auto share = [](int alignment) { return alignment == AlignNear ? 0 : alignment == AlignFar ? 1 : 0.5; };
    return {{m_rect.left + (m_rect.Width() - size.cx) * share(m_nHorzAlignment),
             m_rect.top + (m_rect.Height() - size.cy) * share(m_nVertAlignment)},
            size};
}

void CZynDiagramImageObject::OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes)
{
    CZynDiagramVisualObject::OnDraw(manager, clip, passes);
    // Other passes and an empty rectangle get an empty size, so one test ends all these cases.
    const CZynSize size = passes & ZynDrawStatic && !m_rect.IsRectEmpty() ? GetImageSize(manager) : CZynSize();
    if (size.IsEmpty())
        return;
    const CZynRect place = PlaceImage(size);
    manager->SetClipRect(m_rect, RGN_AND);
    manager->DrawImage(m_image, place.TopLeft(), place.Size(), m_dblImageOpacity);
    manager->ReleaseClip();
}

void CZynDiagramImageObject::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynDiagramVisualObject::CopyFrom(other);
    const auto* picture = dynamic_cast<const CZynDiagramImageObject*>(&other);
    if (!picture || picture == this)
        return;
    m_image = picture->m_image;
    m_dblImageOpacity = picture->m_dblImageOpacity;
    m_nVertAlignment = picture->m_nVertAlignment;
    m_nHorzAlignment = picture->m_nHorzAlignment;
    m_bLockAspectRatio = picture->m_bLockAspectRatio;
}
