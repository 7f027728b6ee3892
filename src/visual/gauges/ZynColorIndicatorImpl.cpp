/*
 * Draws a lamp as an ellipse or a box and keeps two sets of colours for it, the normal ones and a
 * lighter set for the flash phase. OnDraw fits the lamp into the gauge's rectangle and passes
 * DrawShape to DrawWithEffect; m_bFlashPhase picks the set at each drawing. The lighter set is
 * derived, so UpdateFlashColors has to run after m_colors changes.
 */
#include "visual/gauges/ZynColorIndicatorImpl.h"

#include <algorithm>

#include "visual/ZynVisualContainer.h"

IMPLEMENT_DYNCREATE(CZynColorIndicatorImpl, CZynStaticGaugeImpl)

CZynColorIndicatorColors::CZynColorIndicatorColors()
    : fill(CZynColor(RGB(50, 205, 50)), CZynColor(1, 1, 1), ZynGradientRadialTopLeft),
      outline(CZynColor(RGB(50, 205, 50)))
{
    outline.MakeDarker(0.1);
}

CZynColorIndicatorImpl::CZynColorIndicatorImpl(CZynVisualContainer* container, BOOL scaledDefaultSize)
    : m_bScaledDefaultSize(scaledDefaultSize)
{
    // Both sets start from the same defaults, so without this call flashing would show no
    // difference.
    UpdateFlashColors();
    if (container)
        container->AddObject(this);
}

void CZynColorIndicatorImpl::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynStaticGaugeImpl::CopyFrom(other);
    auto* source = dynamic_cast<const CZynColorIndicatorImpl*>(&other);
    if (!source || source == this)
        return;
    m_colors = source->m_colors;
    // Only looks is taken from the states object, which was built on this lamp's own m_colors.
    m_colorStates.looks = source->m_colorStates.looks;
    m_nStyle = source->m_nStyle;
    m_bStretched = source->m_bStretched;
    m_bScaledDefaultSize = source->m_bScaledDefaultSize;
    UpdateFlashColors();
}

void CZynColorIndicatorImpl::UpdateFlashColors()
{
    // Starting from a fresh copy keeps repeated calls from lightening the colours further each
    // time.
    m_flashColors = m_colors;
    m_flashColors.fill.MakeLighter(0.3);
    m_flashColors.outline.MakeLighter(0.3);
}

void CZynColorIndicatorImpl::SetOpacity(double opacity, BOOL redraw)
{
    // Both sets are changed, so that the opacity is the same in either flash phase.
    for (CZynBrush* brush : {&m_colors.fill, &m_colors.outline, &m_flashColors.fill, &m_flashColors.outline})
        brush->SetOpacity(opacity);
    CZynStaticGaugeImpl::SetOpacity(opacity, redraw);
}

CZynSize CZynColorIndicatorImpl::GetDefaultSize(CZynGraphicsManager*, CZynGaugeImpl*)
{
    const double size = m_bScaledDefaultSize ? ScaleDoubleByDpi(this, 15) : 15;
    return {size * m_szScaleRatio.cx, size * m_szScaleRatio.cy};
}

BOOL CZynColorIndicatorImpl::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynStaticGaugeImpl::SetAccData(parent, data);
    data.m_strValue = m_colors.fill.GetColor().ToString();
    data.m_nRole = ROLE_SYSTEM_INDICATOR;
    return TRUE;
}

void CZynColorIndicatorImpl::OnDraw(CZynGraphicsManager* manager, const CZynRect&, DWORD passes)
{
    if (!IsDrawnIn(passes))
        return;
    manager->FillRectangle(m_rect, m_brFill);
    CZynRect lamp = m_rect;
    if (!m_bStretched) {
        // Half of the excess width, negative if the rectangle is taller than wide. At 40 by 20 it
        // is 10, which leaves 20 by 20 in the middle; at 20 by 40 it is -10, and the height
        // shrinks instead.
        const double spare = (lamp.Width() - lamp.Height()) / 2;
        lamp.DeflateRect(std::max(spare, 0.0), std::max(-spare, 0.0));
    }
    // Room for its line, and for the shadow or glow.
    const double room = GetScale() / 2 + (m_effect.IsVisible(manager) ? GetEffectSize(m_effect) : 0);
    lamp.DeflateRect(room, room);
    if (!lamp.IsRectEmpty()) {
        const CZynBrush& fill = m_bFlashPhase ? m_flashColors.fill : m_colors.fill;
        // The outline is drawn only if the callback gets the original manager; another target
        // receives the bare fill.
        DrawWithEffect(manager, m_effect, lamp, GetShadowColor(m_effect.m_nType, fill, {}),
                       [&](CZynGraphicsManager* target) { DrawShape(target, lamp, target == manager); });
    }
    manager->DrawRectangle(m_rect, m_brOutline, GetScale());
}

void CZynColorIndicatorImpl::DrawShape(CZynGraphicsManager* manager, const CZynRect& rect, BOOL withOutline)
{
    const CZynColorIndicatorColors& colors = m_bFlashPhase ? m_flashColors : m_colors;
    const CZynBrush outline = withOutline ? colors.outline : CZynBrush();
    if (m_nStyle != Ellipse)
        return DrawBox(manager, rect, GetCornerRadius() * GetScale(), colors.fill, outline, GetScale());
    manager->FillEllipse(rect, colors.fill);
    manager->DrawEllipse(rect, outline, GetScale());
}
