/*
 * Implements a gauge that is clicked like a button and shows an optional icon next to its text.
 * The current look selects the brushes, and a look without a brush of its own borrows from the
 * next weaker one. OnDrawText lays out icon and text as one block and leaves the text itself to
 * the base class. The space and Enter keys and the default action of accessibility clients all end
 * in OnClick, provided that IsPressable agrees.
 */
#include "visual/gauges/ZynPushButtonGaugeImpl.h"

#include "core/ZynSystemInfo.h"
#include "visual/ZynVisualContainer.h"

IMPLEMENT_DYNCREATE(CZynPushButtonGaugeImpl, CZynTextGaugeImpl)

CZynPushButtonGaugeImpl::CZynPushButtonGaugeImpl(UINT id, LPCTSTR text, CZynVisualContainer* container)
    : CZynTextGaugeImpl(text)
{
    m_nId = int(id);
    m_bInteractive = TRUE;
    m_bTrackHover = TRUE;
    // Only the regular look gets brushes here. As long as those of the other looks are empty,
    // GetCurrentBrush falls back to these.
    SetLookFillBrush(Regular, CZynColor(RGB(220, 220, 220)));
    SetLookOutlineBrush(Regular, CZynColor(RGB(128, 128, 128)));
    // Comes last, so the container receives a button whose id, flags and brushes are already set.
    if (container)
        container->AddObject(this);
}

void CZynPushButtonGaugeImpl::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynTextGaugeImpl::CopyFrom(other);
    // If the source is another kind of object, just the base class part is copied and the icon
    // stays as it was.
    if (auto* source = dynamic_cast<const CZynPushButtonGaugeImpl*>(&other)) {
        m_icon = source->m_icon;
        m_nIconLocation = source->m_nIconLocation;
    }
}

// --- Looks

void CZynPushButtonGaugeImpl::SetLookFillBrush(int look, const CZynBrush& brush)
{
    // Regular returns through the base setter and skips the UpdateLook below. An unknown look
    // changes no brush but still reaches it.
    switch (look) {
    case Regular: return SetFillBrush(brush);
    case Highlighted: m_colors.fillHighlighted = brush; break;
    case Pressed: m_colors.fillPressed = brush; break;
    }
    UpdateLook(FALSE);
}

void CZynPushButtonGaugeImpl::SetLookOutlineBrush(int look, const CZynBrush& brush)
{
    switch (look) {
    case Regular: return SetOutlineBrush(brush);
    case Highlighted: m_colors.outlineHighlighted = brush; break;
    case Pressed: m_colors.outlinePressed = brush; break;
    }
    UpdateLook(FALSE);
}

CZynBrush CZynPushButtonGaugeImpl::GetDefaultBrush(int part) const
{
    const CZynSystemInfo& info = SystemInfo();
    // A part that is neither text nor fill gets the shadow colour, which serves the outline.
    return CZynColor(part == TextPart ? info.m_clrBarText : part == FillPart ? info.m_clrBarFace : info.m_clrBarShadow);
}

CZynBrush CZynPushButtonGaugeImpl::GetCurrentBrush(int part) const
{
    const CZynTextGaugeColors& c = m_colors;
    // The part selects the row and the look the column, so the order here must match the values of
    // both enumerations.
    const CZynBrush* const brushes[][LooksCount] = {{&c.text, &c.textHighlighted, &c.textPressed},
                                                    {&c.fill, &c.fillHighlighted, &c.fillPressed},
                                                    {&c.outline, &c.outlineHighlighted, &c.outlinePressed}};
    // Goes down from the current look: a pressed button without a pressed fill takes the
    // highlighted fill, and if that is empty too, the regular one. The regular brush isn't tested,
    // so it is returned even when empty.
    for (int look = GetLook(); look > Regular; --look) {
        if (!brushes[part][look]->IsFullyEmpty())
            return *brushes[part][look];
    }
    return *brushes[part][Regular];
}

// --- The icon

void CZynPushButtonGaugeImpl::SetIcon(const CZynImage& icon, BOOL redraw)
{
    m_icon = icon;
    UpdateLook(redraw);
}

void CZynPushButtonGaugeImpl::SetIconLocation(int location, BOOL redraw)
{
    m_nIconLocation = location;
    UpdateLook(redraw);
}

void CZynPushButtonGaugeImpl::OnDrawText(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush& brush,
                                         const CZynTextFormat& format)
{
    CZynSize size = m_icon.IsEmpty() ? CZynSize() : manager->GetImageSize(m_icon);
    // Without an icon, or with one that has no area, the text gets the whole rectangle as in the
    // base class.
    if (size.IsEmpty())
        return CZynTextGaugeImpl::OnDrawText(manager, rect, brush, format);
    size = {Scaled(size.cx), Scaled(size.cy)};
    const CString shown = GetShownText();
    const CZynSize text = shown.IsEmpty() ? CZynSize() : manager->GetTextSize(shown, format);
    // Without text there is no gap either, so the icon alone sits exactly in the middle.
    const double gap = shown.IsEmpty() ? 0 : Scaled(2);
    // Icon and text are centred as one block.
    const CZynPoint center = rect.CenterPoint();
    // Centred in both directions at first; each branch below then moves it along one axis only.
    CZynPoint icon = center - CZynPoint(size.cx / 2, size.cy / 2);
    CZynRect place = rect;
    if (m_nIconLocation == IconLeft || m_nIconLocation == IconRight) {
        // With an icon 16 wide, a gap of 2 and text 40 wide, the block is 58 and half of it 29.
        // Around a centre of 100, a left icon starts at 71 and the text runs from 89 to 129; a
        // right icon starts at 113 and the text runs from 71 to 111.
        const double half = (size.cx + gap + text.cx) / 2;
        const BOOL isLeft = m_nIconLocation == IconLeft;
        icon.x = isLeft ? center.x - half : center.x + half - size.cx;
        place.left = center.x - half + (isLeft ? size.cx + gap : 0);
        place.right = center.x + half - (isLeft ? 0 : size.cx + gap);
    } else {
        const double half = (size.cy + gap + text.cy) / 2;
        // Any location that is not left, right or above is treated as below.
        const BOOL isAbove = m_nIconLocation == IconAbove;
        icon.y = isAbove ? center.y - half : center.y + half - size.cy;
        place.top = center.y - half + (isAbove ? size.cy + gap : 0);
        place.bottom = center.y + half - (isAbove ? 0 : size.cy + gap);
    }
    // The icon fades to a fifth of its opacity in one of the two flash phases.
    manager->DrawImage(m_icon, icon, size, m_bFlashPhase ? 0.2 : 1);
    if (!shown.IsEmpty())
        CZynTextGaugeImpl::OnDrawText(manager, place, brush, format);
}

// --- Clicks without the mouse

BOOL CZynPushButtonGaugeImpl::OnKeyboardDown(UINT key, UINT, UINT)
{
    if (!IsPressable() || (key != VK_SPACE && key != VK_RETURN))
        return FALSE;
    // There is no mouse position for a key, so OnClick gets -1, -1 instead of a point.
    OnClick({-1, -1});
    return TRUE;
}

BOOL CZynPushButtonGaugeImpl::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynTextGaugeImpl::SetAccData(parent, data);
    // A name that the base class has supplied takes precedence over this general one.
    if (data.m_strName.IsEmpty())
        data.m_strName = u"PushButtonGauge";
    data.m_nRole = ROLE_SYSTEM_PUSHBUTTON;
    data.m_strDefaultAction = u"Click";
    return TRUE;
}

HRESULT CZynPushButtonGaugeImpl::accDoDefaultAction(VARIANT child)
{
    if (child.vt != VT_I4)
        return E_INVALIDARG;
    // The button has no child elements, so an id other than its own has nothing to act on.
    if (child.lVal != CHILDID_SELF)
        return S_FALSE;
    if (IsPressable())
        OnClick({-1, -1});
    return S_OK;
}
