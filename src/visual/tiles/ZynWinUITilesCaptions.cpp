/*
 * Measures and draws what stands round the tiles: the captions of groups, the buttons beside the
 * main caption and the round Back button. The layout calls GetSize with a graphics manager, and a
 * caption button keeps the heights of its lines there, which its OnDraw needs to centre them; so
 * GetSize has to come before OnDraw. The tile surface sets m_rect, and the look passed in says
 * whether an element is hot, pressed or focused.
 */
#include "visual/tiles/ZynWinUITilesCaptions.h"

#include <algorithm>
#include <cmath>

#include "visual/gauges/ReadableBrush.h"
#include "visual/tiles/ZynWinUITiles.h"

IMPLEMENT_DYNCREATE(CZynWinUITilesGroupCaption, CZynWinUIBaseObject)
IMPLEMENT_DYNCREATE(CZynWinUITilesCaptionButton, CZynWinUIBaseObject)
IMPLEMENT_DYNCREATE(CZynWinUITilesNavigationButton, CZynWinUITilesCaptionButton)

namespace
{

// A colour of the element's own wins over that of the surface; either gets lighter by 0.1 under
// the mouse or when pressed.
CZynBrush GetCaptionBrush(const CZynWinUITiles& tiles, const CZynColor& own, DWORD look)
{
    CZynColor color = own.IsEmpty() ? tiles.GetCaptionTextColor() : own;
    if (look & (CZynWinUIBaseObject::Hot | CZynWinUIBaseObject::Pressed))
        color.MakeLighter(0.1);
    return color;
}

}

// --- A group's caption

void CZynWinUITilesGroupCaption::OnDraw(CZynWinUITiles* tiles, CZynGraphicsManager* manager, DWORD look)
{
    CZynBrush brush = GetCaptionBrush(*tiles, m_textColor, look);
    // Only the theme's colour is fitted to the group's background; one set for this caption isn't
    // adapted.
    if (m_textColor.IsEmpty() && tiles->HasVisualManagerColors())
        SuitGround(brush, m_brBack);
    manager->DrawText(Translate(m_strName, NameText), m_rect, tiles->GetTextFormat(CZynWinUITiles::GroupFormat), brush);
    if (!(look & Focused))
        return;
    CZynRect frame = m_rect;
    // Wider but not higher: DrawElement clips to m_rect and this same margin, so the frame still
    // fits.
    frame.InflateRect(tiles->GetFocusMargin(), 0);
    tiles->DrawFocus(manager, frame);
}

int CZynWinUITilesGroupCaption::GetAccRole() const
{
    return ROLE_SYSTEM_GROUPING;
}

// --- A button

CZynSize CZynWinUITilesCaptionButton::GetSize(CZynGraphicsManager* manager)
{
    const CZynSize margins = m_pOwner->GetMargins();
    const CZynSize image = m_pOwner->GetImageSize(manager, m_image);
    const CZynSize name =
        manager->GetTextSize(Translate(m_strName, NameText), m_pOwner->GetTextFormat(CZynWinUITiles::ButtonFormat));
    CZynSize description = manager->GetTextSize(Translate(m_strDescription, DescriptionText),
                                                m_pOwner->GetTextFormat(CZynWinUITiles::NameFormat));
    // A quarter of the margin is the gap between two lines: heights of 20 and 12 with a margin of
    // 8 make m_textHeight 34.
    if (!name.IsEmpty() && !description.IsEmpty())
        description.cy += margins.cy / 4;
    m_nameHeight = name.cy;
    m_textHeight = name.cy + description.cy;
    const double width = std::max(name.cx, description.cx);
    // With a margin of 8, an image of 16 and text of 60 this is 96 wide: OnDraw starts the text at
    // 8 + 16 + 4 = 28 and ends it at 92.
    if (width > 0 && !image.IsEmpty())
        return {width + image.cx + 2.5 * margins.cx, std::max(m_textHeight, image.cy) + 2 * margins.cy};
    if (!image.IsEmpty())
        return {image.cx + 1.5 * margins.cx, image.cy + 1.5 * margins.cy};
    // With neither image nor text the size is empty, and PlaceCaptionRow gives such a button no
    // place.
    return width > 0 ? CZynSize(width + margins.cx, m_textHeight + margins.cy) : CZynSize();
}

void CZynWinUITilesCaptionButton::OnDraw(CZynWinUITiles* tiles, CZynGraphicsManager* manager, DWORD look)
{
    const CZynSize margins = tiles->GetMargins();
    CZynRect text = m_rect;
    text.DeflateRect(margins.cx / 2, margins.cy / 2);
    const CZynSize image = tiles->GetImageSize(manager, m_image);
    if (!image.IsEmpty()) {
        const double left = m_textHeight > 0 ? text.left + margins.cx / 2 : m_rect.CenterPoint().x - image.cx / 2;
        manager->DrawImage(m_image, {std::round(left), std::round(m_rect.CenterPoint().y - image.cy / 2)}, image);
        text.left = left + image.cx + margins.cx / 2;
    }
    // Both lines are centred as one block, from the heights GetSize stored.
    text.top = m_rect.CenterPoint().y - m_textHeight / 2;
    text.bottom = text.top + m_nameHeight;
    const CZynBrush brush = GetCaptionBrush(*tiles, m_textColor, look);
    manager->DrawText(Translate(m_strName, NameText), text, tiles->GetTextFormat(CZynWinUITiles::ButtonFormat), brush);
    text.top = text.bottom + 1;
    text.bottom = m_rect.bottom;
    manager->DrawText(Translate(m_strDescription, DescriptionText), text,
                      tiles->GetTextFormat(CZynWinUITiles::NameFormat), brush);
    if (look & Focused)
        tiles->DrawFocus(manager, m_rect);
}

CString CZynWinUITilesCaptionButton::GetAccDescription()
{
    return Translate(m_strDescription, DescriptionText, TRUE);
}

// --- Back

CZynSize CZynWinUITilesNavigationButton::GetSize(CZynGraphicsManager*)
{
    return m_pOwner->Scale({34, 34});
}

// An arrow in a ring. Under the mouse the ring is full.
void CZynWinUITilesNavigationButton::OnDraw(CZynWinUITiles* tiles, CZynGraphicsManager* manager, DWORD look)
{
    if (m_rect.IsRectEmpty())
        return;
    const double unit = tiles->Scale(1);
    const CZynPoint middle = m_rect.CenterPoint();
    const CZynColor color = m_textColor.IsEmpty() ? tiles->GetCaptionTextColor() : m_textColor;
    const CZynEllipse ring(middle, 12 * unit, 12 * unit);
    if (look & (Hot | Pressed))
        manager->FillEllipse(ring, CZynBrush(color, look & Pressed ? 0.3 : 0.15));
    manager->DrawEllipse(ring, color, 1.5 * unit);

    CZynStrokeStyle stroke;
    stroke.SetStartCap(ZynCapRound);
    stroke.SetEndCap(ZynCapRound);
    stroke.SetLineJoin(ZynJoinRound);
    // Arrow points count from the ring's middle, y downwards: at a unit of 2, (-0.5, -5) is 1 to
    // the left and 10 up.
    const auto at = [&](double x, double y) { return middle + CZynPoint(x, y) * unit; };
    CZynPointsArray head;
    head.Add(at(-0.5, -5));
    head.Add(at(-5.5, 0));
    head.Add(at(-0.5, 5));
    manager->DrawLines(head, color, 1.5 * unit, &stroke);
    manager->DrawLine(at(-5, 0), at(5.5, 0), color, 1.5 * unit, &stroke);
    if (look & Focused)
        tiles->DrawFocus(manager, m_rect);
}
