// How the tiles are drawn, from the background up to the tile that is being dragged.

#include <cmath>

#include "core/ZynValueScope.h"
#include "visual/ZynBaseVisualCtrl.h"
#include "visual/ZynVisualContainer.h"
#include "visual/tiles/ZynWinUITiles.h"

// The theme's were chosen to go with them.
static BOOL HasOwnColors(const CZynWinUITile& tile)
{
    // One of the three is enough: OnDraw then leaves the theme's colours unturned for this tile,
    // even on paper.
    return !tile.m_textColor.IsEmpty() || !tile.GetFillBrush().IsFullyEmpty() || !tile.GetImage().IsEmpty();
}

DWORD CZynWinUITiles::GetLook(const CZynWinUIBaseObject* element) const
{
    // Paper shows no mouse and no focus.
    if (m_bPrinting)
        return 0;
    const auto* host = dynamic_cast<CZynBaseVisualCtrl*>(m_pOwnerWnd);
    DWORD look = 0;
    // Pressed needs Hot: when the mouse slides off a pressed element, OnMouseMove clears m_pHot,
    // and the element looks released until the mouse comes back.
    if (element == m_pHot)
        look |= element == m_pPressed ? CZynWinUIBaseObject::Hot | CZynWinUIBaseObject::Pressed
                                      : DWORD(CZynWinUIBaseObject::Hot);
    // A host control is asked whether it has the focus; with another kind of owner the current
    // element shows its focus regardless.
    if (element == m_pCurrent && (!host || host->m_bHasFocus))
        look |= CZynWinUIBaseObject::Focused;
    return look;
}

void CZynWinUITiles::OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes)
{
    if (!(passes & ZynDrawDynamic))
        return;
    // UpdateLayout leaves the flag set, so that places are worked out again here with the manager
    // that really paints.
    if (m_bLayoutDirty)
        RecalcLayout(manager);
    const CZynValueScope printing(m_bPrinting, m_bPrinting || (m_pContainer && m_pContainer->m_bPrinting));
    // Paper is white, and what has the theme's colours is dark on it.
    const BOOL isOnPaper = m_bPrinting && m_bVisualManagerColors, isTurned = isOnPaper && m_brFill.GetColor().IsDark();
    // Takes a copy, brush or colour, and gives it back unchanged where nothing has to be turned.
    const auto turned = [isTurned](auto color) {
        if (isTurned)
            color.InvertLightness();
        return color;
    };
    // isTurned was read from m_brFill before it becomes white here; afterwards the test for a dark
    // ground would fail. A light theme gets the white too, but keeps its frame and text.
    const CZynValueScope ground(m_brFill, isOnPaper ? CZynBrush(CZynColor(1, 1, 1)) : m_brFill),
        frame(m_brFrame, turned(m_brFrame)), captionText(m_brCaptionText, turned(m_brCaptionText));
    manager->FillRectangle(m_rect, m_brFill);

    const auto isSeen = [&clip](const CZynRect& rect) {
        CZynRect seen = rect;
        return !rect.IsRectEmpty() && seen.IntersectRect(clip);
    };
    CZynRect below = m_rect; // nothing is scrolled over the caption
    below.top = std::max(m_rect.top, m_rectCaption.bottom);
    manager->SetClipRect(below, RGN_AND);
    const CZynSize margins = GetMargins();
    for (const auto& caption : m_groupCaptions) {
        CZynRect group = caption->m_rectGroup;
        group.InflateRect(margins.cx, margins.cy);
        // The inflated rectangle of an empty group would not be empty, so m_rectGroup itself is
        // tested.
        if (!caption->m_rectGroup.IsRectEmpty() && isSeen(group))
            DrawGroupBackground(manager, group, *caption);
    }
    for (CZynWinUITile* tile : m_shown) {
        if (tile == m_pDragged || !IsShown(tile) || !isSeen(tile->m_rect))
            continue;
        if (!isTurned || HasOwnColors(*tile)) {
            DrawElement(manager, *tile);
            continue;
        }
        // For this one tile: the scopes end with the loop's pass, and the next tile may need the
        // colours as they were.
        const CZynValueScope fill(m_brTile, turned(m_brTile));
        const CZynValueScope border(m_borderColor, turned(m_borderColor)),
            text(m_tileTextColor, turned(m_tileTextColor));
        DrawElement(manager, *tile);
    }
    for (const auto& caption : m_groupCaptions) {
        if (IsShown(caption.get()) && isSeen(caption->m_rect))
            DrawElement(manager, *caption);
    }
    manager->ReleaseClip();

    manager->SetClipRect(m_rect, RGN_AND); // which may be lower than the caption
    if (isSeen(m_rectCaption)) {
        CString caption = GetShownCaption();
        GetUILanguageManager()->TranslateString(caption, CZynWinUIBaseObject::CaptionText, this);
        if (!caption.IsEmpty() && !m_rectCaptionText.IsRectEmpty())
            DrawCaption(manager, m_rectCaptionText, caption);
        for (const auto& button : m_buttons) {
            if (IsShown(button.get()) && isSeen(button->m_rect))
                DrawElement(manager, *button);
        }
    }
    if (!m_bPrinting) {
        m_scrollBar.OnDraw(manager);
        m_splitBoxes.Draw(manager);
    }
    manager->ReleaseClip();
    if (m_pDragged) {
        // The tile's own rectangle is changed for the drawing alone; HitTestElement and Drop go on
        // using its real place. Drawn last and without the clips above, it lies over the other
        // tiles and the caption.
        const CZynValueScope<CZynRect> place(m_pDragged->m_rect, GetDragRect());
        m_pDragged->OnDraw(this, manager,
                           CZynWinUIBaseObject::Hot | CZynWinUIBaseObject::Pressed | CZynWinUIBaseObject::Focused);
    }
}

void CZynWinUITiles::DrawElement(CZynGraphicsManager* manager, CZynWinUIBaseObject& element)
{
    // Room for the focus frame, which may lie outside m_rect; without it the clip would cut the
    // frame off.
    CZynRect whole = element.m_rect;
    whole.InflateRect(GetFocusMargin(), GetFocusMargin());
    manager->SetClipRect(whole, RGN_AND);
    element.OnDraw(this, manager, GetLook(&element));
    manager->ReleaseClip();
}

void CZynWinUITiles::DrawCaption(CZynGraphicsManager* manager, const CZynRect& rect, const CString& caption)
{
    manager->DrawText(caption, rect, GetTextFormat(CaptionFormat), m_brCaptionText);
}

void CZynWinUITiles::DrawGroupBackground(CZynGraphicsManager* manager, const CZynRect& rect,
                                         const CZynWinUITilesGroupCaption& caption)
{
    if (!caption.m_brBack.IsFullyEmpty())
        FillShape(manager, GetShape(rect), caption.m_brBack);
    if (!caption.m_brBorder.IsFullyEmpty())
        DrawShape(manager, GetShape(rect), caption.m_brBorder, Scale(1));
}

void CZynWinUITiles::DrawFocus(CZynGraphicsManager* manager, CZynRect rect)
{
    // Half a pixel inwards a line of 1 fills whole pixels: 10 to 50 becomes 10.5 to 49.5, covering
    // 10 to 11 and 49 to 50.
    rect.DeflateRect(0.5, 0.5);
    manager->DrawRectangle(rect, m_brFocus, 1, &m_strokeFocus);
}

BOOL CZynWinUITiles::DrawCaptionButton(CZynGraphicsManager* manager, const CZynRect& rect)
{
    CRect whole = rect;
    if (manager->GetKind() != ZynGraphicsGDI)
        whole.DeflateRect(0, 0, 1, 1);
    manager->FillRectangle(whole, m_brFill);
    // FALSE says that there was no frame; the ground has been painted all the same.
    if (m_brFrame.IsFullyEmpty())
        return FALSE;
    manager->DrawRectangle(whole, m_brFrame, 1);
    return TRUE;
}

// --- Shapes, round where the tiles are

CZynRoundedRect CZynWinUITiles::GetShape(const CZynRect& rect) const
{
    // Scaled here, so both radii are kept unscaled; m_bRounded chooses the surface's own over the
    // theme's.
    const double radius = Scale(m_bRounded ? m_dblRadius : m_dblThemeRadius);
    return {rect, radius, radius};
}

void CZynWinUITiles::FillShape(CZynGraphicsManager* manager, const CZynRoundedRect& shape, const CZynBrush& brush)
{
    // A radius of 0 takes the plain rectangle.
    if (shape.radiusX > 0)
        manager->FillRoundedRectangle(shape, brush);
    else
        manager->FillRectangle(shape.rect, brush);
}

void CZynWinUITiles::DrawShape(CZynGraphicsManager* manager, const CZynRoundedRect& shape, const CZynBrush& brush,
                               double width)
{
    if (shape.radiusX > 0)
        manager->DrawRoundedRectangle(shape, brush, width);
    else
        manager->DrawRectangle(shape.rect, brush, width);
}
