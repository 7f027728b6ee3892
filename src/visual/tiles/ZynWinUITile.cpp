/*
 * Keeps the contents of a tile and paints them. OnDraw fills the shape, lets DrawContent arrange
 * and paint the picture, texts and badge, then adds the border and the focus frame. DrawContent
 * works out all places first, PlaceImage may then move the header and text, and only after that do
 * the separate Draw methods run. Sizes, fonts and default colours come from the owner, so
 * measuring and painting need the tile to be on a surface, while the setters also work before
 * that.
 */
#include "visual/tiles/ZynWinUITile.h"

#include <algorithm>
#include <cmath>

#include "visual/gauges/ReadableBrush.h"
#include "visual/tiles/ZynWinUITiles.h"

IMPLEMENT_DYNCREATE(CZynWinUITile, CZynWinUIBaseObject)

CZynWinUITile::CZynWinUITile(LPCTSTR name, int kind, const CZynColor& textColor, const CZynBrush& fill,
                             const CZynColor& border)
    : m_nKind(kind), m_brFill(fill)
{
    m_strName = name;
    m_textColor = textColor;
    // Goes through the setter because the colour of the focus frame is derived there.
    SetBorderColor(border);
}

void CZynWinUITile::SetBadgeNumber(int number)
{
    // Zero is a real number and is shown. A negative one only removes the number and leaves a
    // glyph in place; the two glyph setters below follow the same rule.
    m_nBadgeNumber = number;
    if (number >= 0)
        m_nBadgeGlyph = m_nCustomBadgeGlyph = -1;
}

void CZynWinUITile::SetBadgeGlyph(int glyph)
{
    m_nBadgeGlyph = glyph;
    if (glyph >= 0)
        m_nBadgeNumber = m_nCustomBadgeGlyph = -1;
}

void CZynWinUITile::SetCustomBadgeGlyph(int glyph)
{
    m_nCustomBadgeGlyph = glyph;
    if (glyph >= 0)
        m_nBadgeNumber = m_nBadgeGlyph = -1;
}

void CZynWinUITile::SetGroup(int group, BOOL redraw)
{
    if (group == m_nGroup)
        return;
    m_nGroup = group;
    // Told after the change, so the owner finds the new group in the tile, no longer the old one.
    if (m_pOwner)
        m_pOwner->OnChangeGroup(this, redraw);
}

void CZynWinUITile::SetFillBrush(const CZynBrush& brush)
{
    m_brFill = brush;
    // These are shades of the former fill; once emptied, GetBrush makes them anew when next
    // needed.
    for (CZynBrush& darker : m_brDarker)
        darker.Empty();
}

void CZynWinUITile::SetBorderColor(const CZynColor& color)
{
    // The focus frame runs just inside the border, so it needs a contrasting shade: darker beside
    // a light border, nearly white beside a dark one.
    m_borderColor = m_focusColor = color;
    if (color.IsLight())
        m_focusColor.MakeDarker(0.5);
    else
        m_focusColor.SetLuminance(0.97);
}

// --- The picture, which may fade in

void CZynWinUITile::SetImage(const CZynImage& image, BOOL animate, int milliseconds, BOOL stretch)
{
    constexpr int Shortest = 50;
    // A fade still running would go on changing the opacity of the new picture.
    Stop();
    m_image = image;
    m_bStretchImage = stretch;
    m_dblImageOpacity = 1;
    // Without an owner the picture appears at once. A fade asked to last 20 ms is stretched to 50,
    // passed on as 0.05 seconds.
    if (animate && milliseconds > 0 && m_pOwner) {
        m_dblImageOpacity = 0;
        // If the fade can't start, nothing would raise the opacity from 0, so the picture is made
        // opaque at once.
        if (!Start(0, 1, std::max(milliseconds, Shortest) / 1000.0, SmoothStop))
            m_dblImageOpacity = 1;
    }
    Redraw();
}

void CZynWinUITile::OnAnimationValueChanged(double, double newValue)
{
    m_dblImageOpacity = std::clamp(newValue, 0.0, 1.0);
    Redraw();
}

// --- Sizes

CZynSize CZynWinUITile::GetSize() const
{
    if (!m_pOwner)
        return {};
    const CZynSize square = m_pOwner->GetSquareSize();
    // With squares of 120 by 120, a wide tile takes 240 by 120. A large one takes 240 by 240, or
    // 240 by 120 if the owner has no large tiles.
    return {square.cx * (IsWide() ? 2 : 1), square.cy * (IsLarge() && m_pOwner->HasLargeTiles() ? 2 : 1)};
}

CZynSize CZynWinUITile::GetContentInset() const
{
    // An inset of -1, -1 in the owner means that there is no common one and the tile's own
    // applies. Either is scaled afterwards, so both are kept unscaled.
    const CZynSize& common = m_pOwner->m_szContentInset;
    return m_pOwner->Scale(common != CZynSize(-1, -1) ? common : m_szContentInset);
}

CZynSize CZynWinUITile::GetNameSize(CZynGraphicsManager* manager)
{
    return manager->GetTextSize(Translate(m_strName, NameText), m_pOwner->GetTextFormat(CZynWinUITiles::NameFormat));
}

CZynSize CZynWinUITile::GetHeaderSize(CZynGraphicsManager* manager)
{
    return manager->GetTextSize(Translate(m_strHeader, HeaderText),
                                m_pOwner->GetTextFormat(CZynWinUITiles::HeaderFormat));
}

CZynSize CZynWinUITile::GetBadgeSize(CZynGraphicsManager* manager)
{
    // Measures the same string that DrawBadge draws. An empty size tells DrawContent that there is
    // no badge.
    if (m_nBadgeNumber >= 0)
        return manager->GetTextSize(GetAccValue(), m_pOwner->GetTextFormat(CZynWinUITiles::BadgeFormat));
    constexpr double GlyphSide = 15;
    return m_nBadgeGlyph >= 0 || m_nCustomBadgeGlyph >= 0 ? m_pOwner->Scale({GlyphSide, GlyphSide}) : CZynSize();
}

CZynSize CZynWinUITile::GetImageSize(CZynGraphicsManager* manager)
{
    // A stretched picture is as large as the tile, which makes PlaceImage treat it as covering.
    return m_bStretchImage ? m_rect.Size() : m_pOwner->GetImageSize(manager, m_image);
}

// --- Drawing

const CZynBrush& CZynWinUITile::GetBrush(DWORD look)
{
    const BOOL pressed = (look & Pressed) != 0;
    // Pressed wins over the other bits; with any other bit set, Focused included, the hot brush is
    // taken.
    const CZynBrush& own = pressed ? m_brPressed : look ? m_brHot : m_brFill;
    if (!own.IsFullyEmpty())
        return own;
    if (m_brFill.IsFullyEmpty())
        return m_pOwner->GetTileBrush(look);
    // Reached only with a look other than 0, since a filled m_brFill was already returned for
    // that. Index 0 holds the hot shade and 1 the pressed one, each made once and kept until the
    // fill changes.
    CZynBrush& darker = m_brDarker[pressed];
    if (darker.IsFullyEmpty()) {
        darker = m_brFill;
        darker.MakeDarker(pressed ? 0.18 : 0.1);
    }
    return darker;
}

void CZynWinUITile::OnDraw(CZynWinUITiles* tiles, CZynGraphicsManager* manager, DWORD look)
{
    if (m_rect.IsRectEmpty())
        return;
    // Rounded to whole pixels; under the visual manager's colours the border is 1 wide before
    // scaling, whatever the tile asks for.
    const double width = std::round(tiles->Scale(tiles->HasVisualManagerColors() ? 1 : m_dblBorderWidth));
    CZynRoundedRect shape = tiles->GetShape(m_rect);
    tiles->FillShape(manager, shape, GetBrush(look));
    const BOOL isCovered = DrawContent(manager, width, shape);

    const CZynColor border = m_borderColor.IsEmpty() ? tiles->GetTileBorderColor(look) : m_borderColor;
    // Without a border there is no focus frame either.
    if (border.IsEmpty() || width <= 0)
        return;
    // Takes the same amount off the sides and the radii, so inner outlines keep parallel corners;
    // a radius stops at 0.
    const auto deflate = [&shape](double by) {
        shape.rect.DeflateRect(by, by);
        shape.radiusX = std::max(0.0, shape.radiusX - by);
        shape.radiusY = std::max(0.0, shape.radiusY - by);
    };
    // Half the width inwards, so that a line centred on the outline stays within the tile. With a
    // width of 2 the border runs 1 from the edge and the focus frame 3.
    deflate(width / 2);
    // A covering picture takes the border's place, but the focus frame is still drawn over it.
    if (!isCovered)
        tiles->DrawShape(manager, shape, border, width);
    if (!(look & Focused))
        return;
    deflate(width);
    tiles->DrawShape(manager, shape, m_borderColor.IsEmpty() ? tiles->GetTileFocusColor() : m_focusColor, width);
}

// Where the picture goes, and the texts that make way for it. TRUE: it covers the tile.
BOOL CZynWinUITile::PlaceImage(CZynGraphicsManager* manager, Places& places, CZynRect& image)
{
    const CZynRect& content = places.content;
    const CZynSize size = GetImageSize(manager), gap = GetContentInset();
    const double bottom = places.text.bottom;
    // A picture as wide as the content, or as high as the room above the name, gets the whole
    // tile, and the texts keep their places on top of it.
    if (size.cx >= content.Width() || size.cy >= bottom - content.top) {
        image = m_rect;
        return TRUE;
    }
    // With neither header nor text the picture has all the room above the name, and DrawImage
    // places it in there.
    image = {content.left, content.right, content.top, places.name.top};
    const BOOL hasHeader = !m_strHeader.IsEmpty();
    if (!hasHeader && m_strText.IsEmpty())
        return FALSE;
    // Otherwise the texts move to its right: with the content at 15, a picture 32 wide and a gap
    // of 15, the picture ends at 47 and the texts start at 62.
    image.right = content.left + size.cx;
    places.header.left = places.text.left = image.right + gap.cx;
    // The header stays beside the picture if the owner insists or if it fits. A text without a
    // header is never moved below.
    if (m_pOwner->m_bKeepTextBesideImage || !hasHeader ||
        places.header.left + GetHeaderSize(manager).cx <= content.right)
        return FALSE;
    const double headerHeight = places.header.Height();
    // Stacks picture, header and text over the full width. From a content top of 5, with a gap of
    // 5, a picture 32 high and a header 20 high, the picture takes 10 to 42, the header 47 to 67,
    // and the text follows.
    image.top = content.top + gap.cy;
    image.bottom = image.top + size.cy;
    places.header = {content.left, content.right, image.bottom + gap.cy, image.bottom + gap.cy + headerHeight};
    places.text = {content.left, content.right, places.header.bottom, bottom};
    if (!CZynWinUITiles::m_bLargeHeaderFont)
        places.text.top += gap.cy;
    return FALSE;
}

BOOL CZynWinUITile::DrawContent(CZynGraphicsManager* manager, double borderWidth, const CZynRoundedRect& shape)
{
    const CZynSize inset = GetContentInset();
    Places places;
    // A reference into places, so the deflation below shrinks the content and leaves m_rect alone.
    CZynRect& content = places.content = m_rect;
    content.DeflateRect(inset.cx, inset.cy);
    // The sides of a CZynRect are listed as left, right, top, bottom, here and in the places
    // below.
    places.name = {content.left, content.right, content.bottom - GetNameSize(manager).cy, content.bottom};
    const CZynSize badge = GetBadgeSize(manager);
    const CZynPoint corner = content.BottomRight() - CZynPoint(borderWidth / 2, borderWidth / 2);
    places.badge = {corner.x - badge.cx, corner.x, corner.y - badge.cy, corner.y};
    // The name gives way to the badge and ends 5 scaled units before it.
    if (!badge.IsEmpty())
        places.name.right = places.badge.left - m_pOwner->Scale(5);

    const double bottom = std::min(places.name.top, places.badge.bottom);
    const double headerHeight = GetHeaderSize(manager).cy;
    places.header = {content.left, content.right, content.top, content.top + headerHeight};
    // Without a header the text starts two vertical insets below the content's top, 10 for an
    // inset of 5.
    places.text = {content.left, content.right, content.top + (headerHeight > 0 ? headerHeight : 2 * inset.cy), bottom};

    BOOL isCovered = FALSE;
    if (!m_image.IsEmpty()) {
        CZynRect image;
        isCovered = PlaceImage(manager, places, image);
        // Only a covering picture reaches the rounded corners and has to be cut to them. The clip
        // is released before the texts are drawn.
        if (isCovered)
            manager->SetClipRoundedRect(shape, RGN_AND);
        DrawImage(manager, image);
        if (isCovered)
            manager->ReleaseClip();
    }

    CZynBrush brush(m_textColor.IsEmpty() ? m_pOwner->GetTileTextColor() : m_textColor);
    // Only a text colour taken from the owner is adapted to the fill; one set on the tile stays as
    // it is. Under a covering picture the fill isn't seen, so it doesn't count.
    if (m_textColor.IsEmpty() && m_pOwner->HasVisualManagerColors() && !isCovered)
        SuitGround(brush, m_brFill);
    DrawName(manager, places.name, brush);
    DrawHeader(manager, places.header, brush);
    DrawText(manager, places.text, brush);
    if (badge.IsEmpty())
        return isCovered;
    if (isCovered) { // else the picture hides it
        CZynRect back = places.badge;
        back.InflateRect(m_pOwner->Scale(4), m_pOwner->Scale(3));
        // Look 0 keeps the patch behind the badge in the regular brush, even while the tile is hot
        // or pressed.
        manager->FillRectangle(back, GetBrush(0));
    }
    DrawBadge(manager, places.badge, brush);
    return isCovered;
}

void CZynWinUITile::DrawName(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush& brush)
{
    manager->DrawText(Translate(m_strName, NameText), rect, m_pOwner->GetTextFormat(CZynWinUITiles::NameFormat), brush);
}

void CZynWinUITile::DrawHeader(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush& brush)
{
    manager->DrawText(Translate(m_strHeader, HeaderText), rect, m_pOwner->GetTextFormat(CZynWinUITiles::HeaderFormat),
                      brush);
}

// As many lines as there is room for.
void CZynWinUITile::DrawText(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush& brush)
{
    if (m_strText.IsEmpty())
        return;
    const CZynTextFormat& format = m_pOwner->GetTextFormat(CZynWinUITiles::BodyFormat);
    CZynRect whole = rect;
    // One letter gives the height of a line, and the room is cut to whole lines so that none is
    // sliced. With lines of 16, a height of 50 gives 3 lines, or 48; the added 1 lets 47.5 hold 3
    // as well.
    const double line = manager->GetTextSize(u"X", format, rect.Width()).cy;
    if (line > 0)
        whole.bottom = whole.top + std::floor((rect.Height() + 1) / line) * line;
    // Room for less than one line leaves an empty rectangle, and nothing is drawn.
    if (!whole.IsRectEmpty())
        manager->DrawText(Translate(m_strText, DescriptionText), whole, format, brush);
}

void CZynWinUITile::DrawBadge(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush& brush)
{
    if (m_nBadgeNumber >= 0) {
        constexpr double Descent = 0.2; // of a line: the number stands on that of the name
        CZynRect line = rect;
        // A number 40 high beside a name 20 high moves down by 4; one lower than the name isn't
        // moved.
        line.OffsetRect(0, std::round(Descent * std::max(0.0, rect.Height() - GetNameSize(manager).cy)));
        return manager->DrawText(GetAccValue(), line, m_pOwner->GetTextFormat(CZynWinUITiles::BadgeFormat), brush);
    }
    const BOOL isCustom = m_nCustomBadgeGlyph >= 0;
    const CZynImage& strip = m_pOwner->GetBadgeGlyphs(isCustom);
    const CZynSize size = manager->GetImageSize(strip);
    if (size.IsEmpty())
        return;
    // The strip's signs are square, but for what the strip's own sides were rounded.
    const double width = size.cx / std::max(1.0, std::round(size.cx / size.cy));
    // A strip of 152 by 15 counts as 10 signs of 15.2 each, so sign 3 starts at 45.6.
    const double left = width * (isCustom ? m_nCustomBadgeGlyph : m_nBadgeGlyph);
    manager->DrawImage(strip, {std::round(rect.left), std::round(rect.top)}, rect.Size(), 1, 1,
                       {left, left + width, 0, size.cy});
}

void CZynWinUITile::DrawImage(CZynGraphicsManager* manager, const CZynRect& rect)
{
    const CZynSize size = GetImageSize(manager);
    // With 60 of height and a picture of 40, the picture starts 0, 10 or 20 down for top, centre
    // or bottom. One higher than its place starts at the top.
    const double free = std::max(0.0, rect.Height() - size.cy);
    const double down = m_nImageAlign == ImageTop ? 0 : m_nImageAlign == ImageBottom ? free : free / 2;
    manager->DrawImage(
        m_image, {std::round(rect.left + std::max(0.0, (rect.Width() - size.cx) / 2)), std::round(rect.top + down)},
        size, m_dblImageOpacity);
}

// --- What screen readers are told

CString CZynWinUITile::GetAccName()
{
    // The header stands in only for a missing name; with neither, the base class falls back to the
    // tooltip.
    return m_strName.IsEmpty() && !m_strHeader.IsEmpty() ? Translate(m_strHeader, HeaderText, TRUE)
                                                         : CZynWinUIBaseObject::GetAccName();
}

CString CZynWinUITile::GetAccValue()
{
    // Stays empty without a number: a glyph isn't told here. The badge is also measured and drawn
    // from this string, so a change of format shows on the tile too.
    CString value;
    if (m_nBadgeNumber >= 0)
        value.Format(u"%d", m_nBadgeNumber);
    return value;
}

CString CZynWinUITile::GetAccDescription()
{
    return Translate(m_strText, DescriptionText, TRUE);
}
