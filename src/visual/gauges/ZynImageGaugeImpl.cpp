/*
 * Fills a rectangle, lays a picture in it and draws the outline on top. The setters store their
 * values and call UpdateLook; the placement is worked out afresh on each draw. It starts from the
 * default size, which is the picture's own size scaled for DPI and by the gauge's ratio, and then
 * stretches or aligns each direction separately.
 */
#include "visual/gauges/ZynImageGaugeImpl.h"

#include "visual/ZynVisualContainer.h"

IMPLEMENT_DYNCREATE(CZynImageGaugeImpl, CZynStaticGaugeImpl)

CZynImageGaugeImpl::CZynImageGaugeImpl(UINT resourceId, CZynVisualContainer* container, HINSTANCE module)
{
    m_dwDrawFlags = ZynDrawDynamic;
    // No redraw yet, as the object joins its container, if there is one, only afterwards.
    SetImage(resourceId, FALSE, module);
    if (container)
        container->AddObject(this);
}

void CZynImageGaugeImpl::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynStaticGaugeImpl::CopyFrom(other);
    // A source of another class gives just the shared part and leaves the picture as it is.
    if (auto* source = dynamic_cast<const CZynImageGaugeImpl*>(&other)) {
        m_picture = source->m_picture;
        m_nHorzAlign = source->m_nHorzAlign;
        m_nVertAlign = source->m_nVertAlign;
        m_bKeepAspectRatio = source->m_bKeepAspectRatio;
    }
}

void CZynImageGaugeImpl::SetImage(UINT resourceId, BOOL redraw, HINSTANCE module)
{
    m_picture.Clear();
    m_picture.SetResource(resourceId, nullptr, FALSE, module);
    UpdateLook(redraw);
}

void CZynImageGaugeImpl::SetImageAlign(int horizontal, int vertical, BOOL keepAspectRatio, BOOL redraw)
{
    m_nHorzAlign = horizontal;
    m_nVertAlign = vertical;
    m_bKeepAspectRatio = keepAspectRatio;
    UpdateLook(redraw);
}

CZynSize CZynImageGaugeImpl::GetDefaultSize(CZynGraphicsManager* manager, CZynGaugeImpl*)
{
    const CZynSize size = m_picture.GetSize(manager);
    return {ScaleDoubleByDpi(this, size.cx) * m_szScaleRatio.cx, ScaleDoubleByDpi(this, size.cy) * m_szScaleRatio.cy};
}

BOOL CZynImageGaugeImpl::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    // The base comes first, so the role set after it is the one that stays.
    CZynStaticGaugeImpl::SetAccData(parent, data);
    data.m_nRole = ROLE_SYSTEM_GRAPHIC;
    return TRUE;
}

void CZynImageGaugeImpl::OnDraw(CZynGraphicsManager* manager, const CZynRect&, DWORD passes)
{
    if (!IsDrawnIn(passes))
        return;
    manager->FillRectangle(m_rect, m_brFill);
    // In the flash phase the size stays empty, which skips the picture but not the fill and
    // outline.
    CZynSize size = m_picture.IsEmpty() || m_bFlashPhase ? CZynSize() : GetDefaultSize(manager, nullptr);
    if (!size.IsEmpty()) {
        const BOOL isWide = m_nHorzAlign == AlignStretch, isHigh = m_nVertAlign == AlignStretch;
        // A stretch in one direction zooms the other: a 100 by 50 picture stretched to a width of
        // 200 gets zoom 2 and so a height of 100. With both stretched, the rectangle sets both
        // lengths and the ratio is given up.
        const double zoom = !m_bKeepAspectRatio || isWide == isHigh ? 1
                            : isWide                                ? m_rect.Width() / size.cx
                                                                    : m_rect.Height() / size.cy;
        size = {isWide ? m_rect.Width() : size.cx * zoom, isHigh ? m_rect.Height() : size.cy * zoom};
        // With start 10, room 200 and length 100, AlignCenter gives 60 and AlignFar gives 110. A
        // stretched side fills the room and begins at start.
        auto place = [](int align, double start, double room, double length) {
            return align == AlignCenter ? start + (room - length) / 2
                   : align == AlignFar  ? start + room - length
                                        : start;
        };
        const CZynPoint corner(place(m_nHorzAlign, m_rect.left, m_rect.Width(), size.cx),
                               place(m_nVertAlign, m_rect.top, m_rect.Height(), size.cy));
        const CZynRect area(corner, size);
        const BOOL isCut = area.left < m_rect.left || area.right > m_rect.right || area.top < m_rect.top ||
                           area.bottom > m_rect.bottom;
        // Set only for a picture that sticks out, and released under the same test so that the two
        // calls stay paired.
        if (isCut)
            manager->SetClipRect(m_rect, RGN_AND);
        DrawWithEffect(manager, m_effect, area, GetShadowColor(m_effect.m_nType, m_brFill, m_brOutline),
                       [&](CZynGraphicsManager* target) { target->DrawImage(m_picture, corner, size, m_dblOpacity); });
        if (isCut)
            manager->ReleaseClip();
    }
    manager->DrawRectangle(m_rect, m_brOutline, GetScale());
}
