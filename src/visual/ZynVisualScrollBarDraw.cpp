// How a visual scroll bar looks, in its own styles and in the theme's.

#include <algorithm>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "drawing/NoColor.h"
#include "drawing/ZynGdiPainter.h"
#include "theme/ZynVisualManager.h"
#include "visual/ZynBaseVisualObject.h"
#include "visual/ZynVisualContainer.h"
#include "visual/ZynVisualScrollBar.h"

namespace
{

// Moves a brush away from its own end of the scale, so that the shade can be told apart: dark ones
// get lighter, others darker. It works on a copy; the caller's brush stays as it is.
CZynBrush Shifted(CZynBrush brush, double lighter, double darker)
{
    if (brush.GetColor().IsDark())
        brush.MakeLighter(lighter);
    else
        brush.MakeDarker(darker);
    return brush;
}

}

// --- Colours

CZynVisualScrollBarColors::CZynVisualScrollBarColors(const CZynColor& color, BOOL systemColors)
{
    // CollapsedTrack and the flat roles stay empty here: GetBackgroundBrush then asks the owner,
    // and DrawOwn makes the flat brushes from track and face.
    auto set = [this](const CZynColor& track, const CZynColor& outline, const CZynColor& face, const CZynColor& pressed,
                      const CZynColor& hot, const CZynColor& collapsed) {
        brushes[Track] = CZynBrush(track);
        brushes[Outline] = CZynBrush(outline);
        brushes[Face] = CZynBrush(face);
        brushes[FacePressed] = CZynBrush(pressed);
        brushes[FaceHot] = CZynBrush(hot);
        brushes[CollapsedThumb] = CZynBrush(collapsed);
    };
    const CZynSystemInfo& info = SystemInfo();
    if (color.IsEmpty() && systemColors) {
        const CZynColor face(info.m_clrBtnFace);
        set(info.m_bHighContrast ? info.m_clrBtnShadow : info.m_clrBtnLight, info.m_clrBtnDkShadow, face, face, face,
            info.m_clrBtnShadow);
    } else if (color.IsEmpty()) {
        // The more active, the darker: 220 for the face, 192 under the mouse, 169 when pressed,
        // all on a track of 245.
        const CZynColor pressed(RGB(169, 169, 169));
        set(RGB(245, 245, 245), RGB(128, 128, 128), RGB(220, 220, 220), pressed, RGB(192, 192, 192), pressed);
    } else if (color.IsVeryLight()) {
        // Nearly white leaves no room upwards, so the shades go down. Hot, at 0.02, lies between
        // track and face; pressed, at 0.3, is the outline's own shade.
        const CZynColor outline = Darker(color, 0.3);
        set(color, outline, Darker(color, 0.05), outline, Darker(color, 0.02), outline);
    } else if (color.IsDark()) {
        const auto whiter = [&color](double share) { // a lighter shade of a very dark colour can't be told from it
            CZynColor mixed = color;
            mixed.Blend(CZynColor(1, 1, 1), 1 - share);
            return mixed;
        };
        set(color, whiter(0.4), whiter(0.2), whiter(0.3), whiter(0.25), whiter(0.3));
    } else {
        const CZynColor pressed = Darker(color, 0.1);
        set(Lighter(color, 0.15), Darker(color, 0.2), Lighter(color, 0.03), pressed, Lighter(color, 0.1), pressed);
    }
}

void CZynVisualScrollBarColors::Complete()
{
    const CZynBrush& face = brushes[Face];
    // A brush somebody chose is kept. Without a face there is nothing to derive from, and the role
    // stays empty.
    if (brushes[FacePressed].IsFullyEmpty() && !face.IsFullyEmpty())
        brushes[FacePressed] = Shifted(face, 0.1, 0.1);
    if (brushes[FaceHot].IsFullyEmpty() && !face.IsFullyEmpty())
        brushes[FaceHot] = Shifted(face, 0.2, 0.2);
    // DrawOwn fills these only while they are empty, so emptying them here is what makes a changed
    // track or face show in the flat styles.
    for (int role : {FlatTrack, FlatFace, FlatFacePressed, FlatFaceHot})
        brushes[role].Empty(); // made when they are drawn
}

BOOL CZynVisualScrollBar::CanDrawThemed() const
{
    return m_nStyle == Themed && !SystemInfo().IsHighContrastMode();
}

// The theme's own drawing needs no colours but for the thin line and the corner between two bars.
void CZynVisualScrollBar::SetStyle(int style)
{
    m_nStyle = style;
    m_picture.Clear();
    if (CanDrawThemed()) {
        const COLORREF face = SystemInfo().m_clrBarFace;
        const CZynColor track(CZynGdiPainter::IsVeryLightColor(face) ? CZynGdiPainter::DarkerColor(face, 0.1)
                                                                     : CZynGdiPainter::LighterColor(face, 0.1));
        using Colors = CZynVisualScrollBarColors;
        m_colors.brushes[Colors::Track] = m_colors.brushes[Colors::FaceHot] = CZynBrush(track);
        m_colors.brushes[Colors::Outline] = m_colors.brushes[Colors::FacePressed] =
            CZynBrush(SystemInfo().m_clrBarShadow);
        m_colors.brushes[Colors::Face] = CZynBrush(face);
    }
    RedrawRect();
}

// --- Drawing

void CZynVisualScrollBar::OnDraw(CZynGraphicsManager* manager)
{
    if (!IsShown())
        return;
    // Mouse handling and accessibility use this too, so both follow the direction of the last
    // drawing.
    m_bMirrored = manager->m_isRightToLeft;
    // A change of the global setting is picked up at the next drawing. EnableAutoHide has cleared
    // m_bFollowGlobal for a bar with its own choice, which is left alone.
    if (m_bFollowGlobal && m_bAutoHide != SystemInfo().m_bAutoHideScrollBars) {
        m_bAutoHide = SystemInfo().m_bAutoHideScrollBars;
        SetCollapsed(IsAutoHideActive());
    }
    // The constructor collapses the bar by the global setting alone, without asking whether the
    // theme supports compact scroll bars; that is put right here.
    if (m_bCollapsed && !IsAutoHideActive())
        SetCollapsed(FALSE);

    if (m_bCollapsed)
        return DrawCollapsed(manager);
    // If no bitmap can be made the bar falls through to DrawOwn, where Themed is neither flat nor
    // rounded and so comes out squared, in the colours that SetStyle set.
    if (CanDrawThemed() && DrawThemed(manager))
        return;
    if (SystemInfo().IsHighContrastMode()) {
        CZynVisualScrollBarColors system({}, TRUE);
        return DrawOwn(manager, Squared, system);
    }
    DrawOwn(manager, m_nStyle, m_colors);
}

CZynBrush CZynVisualScrollBar::GetBackgroundBrush() const
{
    // The first brush that isn't empty wins: the bar's own, the container's, the object's, then
    // the theme's face or white.
    if (const CZynBrush& brush = m_colors.brushes[CZynVisualScrollBarColors::CollapsedTrack]; !brush.IsFullyEmpty())
        return brush;
    if (m_pOwnerContainer && !m_pOwnerContainer->m_brOutline.IsFullyEmpty())
        return m_pOwnerContainer->m_brOutline;
    if (m_pOwnerObject && !m_pOwnerObject->m_brFill.IsFullyEmpty())
        return m_pOwnerObject->m_brFill;
    return CZynBrush(CanDrawThemed() ? CZynColor(SystemInfo().m_clrBarFace) : CZynColor(1, 1, 1));
}

void CZynVisualScrollBar::DrawCollapsed(CZynGraphicsManager* manager)
{
    CZynBrush ground = GetBackgroundBrush();
    if (m_bPaintBackground) {
        // A gradient or a picture runs on from the owner's ground beside the bar.
        CZynRect area = m_rect;
        const CZynRect owner = m_pOwnerContainer ? m_pOwnerContainer->m_rect
                               : m_pOwnerObject  ? m_pOwnerObject->m_rect
                                                 : CZynRect();
        // For a horizontal bar with its top at 183 in an owner 200 high the area starts at -17, so
        // the gradient spans the owner's height too instead of beginning anew in the bar.
        if (!owner.IsRectEmpty() && (ground.GetGradientType() != ZynGradientNone || ground.GetImage()))
            (m_bHorizontal ? area.top : area.left) -= m_bHorizontal ? owner.Height() : owner.Width();
        // Nothing lies below the bar here, so a translucent brush would let old pixels through.
        ground.SetOpacity(1);
        manager->FillRectangle(area, ground);
        manager->DrawRectangle(area, ground);
    }
    if (m_rectThumb.IsRectEmpty())
        return;
    CZynRect line = MirrorRect(m_rectThumb);
    const double thickness = m_bHorizontal ? line.Height() : line.Width();
    // One unit stays free at the outer edge, so the line is at most the thickness less 1. A thumb
    // ending at 199.5 gives a line from 196.5 to 198.5 at a scale of 1.
    const double width = std::min(CZynCommonTools::ScaleDoubleByDpi(2, GetOwnerWnd()), thickness - 1);
    if (m_bHorizontal) {
        line.bottom -= 1;
        line.top = line.bottom - width;
    } else {
        line.right -= 1;
        line.left = line.right - width;
    }
    CZynBrush brush = m_colors.brushes[CZynVisualScrollBarColors::CollapsedThumb];
    if (brush.IsFullyEmpty())
        brush = CZynBrush(CZynGdiPainter::ContrastingGray(ground.GetColor().ToCOLORREF(), NoColor, 0.4));
    manager->FillRectangle(line, brush);
}

void CZynVisualScrollBar::DrawCorner(CZynGraphicsManager* manager, const CZynRect& rect)
{
    if (m_bCollapsed)
        return manager->FillRectangle(rect, GetBackgroundBrush());
    if (!CanDrawThemed())
        return manager->FillRectangle(rect, m_colors.brushes[CZynVisualScrollBarColors::Track]);
    // Kept until SetRect or OnChangeVisualManager clears it. Sizes are rounded up, 16.5 to 17, so
    // no strip stays open at the edge.
    if (m_corner.IsEmpty()) {
        const CRect area(0, 0, int(std::ceil(rect.Width())), int(std::ceil(rect.Height())));
        CDC dc;
        HBITMAP bitmap = CZynGdiPainter::CreateDIB32(area.Size());
        if (!bitmap || !dc.CreateCompatibleDC(nullptr))
            return;
        HGDIOBJ old = ::SelectObject(dc, bitmap);
        Theme().DrawScrollBarSizeBox(&dc, area, FALSE);
        ::SelectObject(dc, old);
        m_corner = CZynImage(bitmap, TRUE, TRUE);
    }
    manager->DrawImage(m_corner, rect.TopLeft());
}

// The picture is kept until something about the bar has changed.
BOOL CZynVisualScrollBar::DrawThemed(CZynGraphicsManager* manager)
{
    const CPoint corner(int(m_rect.left), int(m_rect.top));
    if (m_picture.IsEmpty()) {
        // Adds back what SetRect took off: a bar from 0.5 to 99.5 fills 100 pixels.
        const CSize size(int(m_rect.Width() + 1), int(m_rect.Height() + 1));
        CDC dc;
        HBITMAP bitmap = CZynGdiPainter::CreateDIB32(size);
        if (!bitmap || !dc.CreateCompatibleDC(nullptr))
            return FALSE;
        // Turns bar coordinates into pixels of the bitmap. The left edge is cut and the right one
        // rounded up: with the bar at 10.5, a button from 10.5 to 26.5 covers 0 to 17.
        auto place = [&](const CZynRect& rect) {
            CRect pixels(int(rect.left), int(rect.top), int(rect.right + 0.5), int(rect.bottom + 0.5));
            pixels.OffsetRect(-corner.x, -corner.y);
            return pixels;
        };
        HGDIOBJ old = ::SelectObject(dc, bitmap);
        CWnd* owner = GetOwnerWnd();
        CZynVisualManager* theme = CZynVisualManager::GetInstance();
        theme->DrawScrollBarTrack(&dc, owner, CRect(CPoint(), size), m_bHorizontal, FALSE, FALSE, TRUE, FALSE);
        for (Part part : {Previous, Next}) {
            // In a mirrored bar the previous button stands at the right, where the theme has to
            // draw the arrow of the other end.
            const BOOL isFirst = (part == Previous) != (m_bMirrored && !m_bRtlOwner && m_bHorizontal);
            // A held arrow looks pressed only while the mouse is on it; the thumb below stays
            // pressed wherever a drag leads the mouse.
            theme->DrawScrollBarArrow(&dc, owner, place(GetPartRect(part)), m_bHorizontal, m_hot == part,
                                      m_pressed == part && m_hot == part, isFirst, GetMaxPos() <= 0);
        }
        if (!m_rectThumb.IsRectEmpty())
            theme->DrawScrollBarThumb(&dc, owner, place(GetPartRect(Thumb)), m_bHorizontal, m_hot == Thumb,
                                      m_pressed == Thumb, FALSE);
        ::SelectObject(dc, old);
        m_picture = CZynImage(bitmap, TRUE, TRUE);
    }
    manager->DrawImage(m_picture, CZynPoint(corner));
    return TRUE;
}

void CZynVisualScrollBar::DrawOwn(CZynGraphicsManager* manager, int style, CZynVisualScrollBarColors& colors)
{
    using Colors = CZynVisualScrollBarColors;
    auto& brushes = colors.brushes;
    const BOOL isFlat = style == Flat || style == FlatRounded;
    const BOOL isRounded = style == Rounded || style == FlatRounded;
    if (isFlat) {
        // Works on the caller's colours, so with m_colors the flat brushes are made once and last
        // until Complete empties them.
        auto fill = [&](int role, const CZynBrush& brush) {
            if (brushes[role].IsFullyEmpty())
                brushes[role] = brush;
        };
        const CZynColor track = brushes[Colors::Track].GetColor();
        const CZynColor edge = track.IsDark() ? Lighter(track, 0.1) : Darker(track, 0.1);
        fill(Colors::FlatTrack, m_bHorizontal ? CZynBrush(edge, track, ZynGradientVertical)
                                              : CZynBrush(track, edge, ZynGradientHorizontal));
        CZynColor light = brushes[Colors::Face].GetColor();
        light.SetLuminance(0.97);
        fill(Colors::FlatFace, CZynBrush(Darker(brushes[Colors::Face].GetColor(), 0.1), light,
                                         m_bHorizontal ? ZynGradientPipeVertical : ZynGradientPipeHorizontal));
        fill(Colors::FlatFacePressed, Shifted(brushes[Colors::FlatFace], 0.1, 0.07));
        fill(Colors::FlatFaceHot, Shifted(brushes[Colors::FlatFace], 0.07, 0.05));
    }
    auto faceOf = [&](Part part) -> const CZynBrush& {
        const BOOL isHot = m_hot == part;
        const BOOL isPressed = m_pressed == part && (isHot || part == Thumb);
        return brushes[isPressed ? (isFlat ? Colors::FlatFacePressed : Colors::FacePressed)
                       : isHot   ? (isFlat ? Colors::FlatFaceHot : Colors::FaceHot)
                       : isFlat  ? Colors::FlatFace
                                 : Colors::Face];
    };
    const CZynBrush& outline = brushes[Colors::Outline];
    manager->FillRectangle(m_rect, brushes[isFlat ? Colors::FlatTrack : Colors::Track]);
    manager->DrawRectangle(m_rect, outline);

    if (CZynRect thumb = GetPartRect(Thumb); !thumb.IsRectEmpty() && isRounded) {
        // A bar 18 thick gives a radius of 6 and 3 off each side, so the thumb is 12 thick.
        const double radius = std::min(m_rect.Width(), m_rect.Height()) / 3;
        thumb.DeflateRect(radius / 2, radius / 2);
        manager->FillRoundedRectangle({thumb, radius, radius}, faceOf(Thumb));
        manager->DrawRoundedRectangle({thumb, radius, radius}, outline);
    } else if (!thumb.IsRectEmpty()) {
        const double inset = CZynCommonTools::ScaleDoubleByDpi(2, GetOwnerWnd());
        thumb.DeflateRect(inset, inset);
        manager->FillRectangle(thumb, faceOf(Thumb));
        manager->DrawRectangle(thumb, outline);
    }
    for (Part part : {Previous, Next}) {
        const CZynRect button = GetPartRect(part);
        manager->FillRectangle(button, faceOf(part));
        manager->DrawRectangle(button, outline);
        // The pressed face can have the very colour of the outline, as for very light bars, and an
        // arrow drawn in it would vanish, so it takes the track's colour.
        const BOOL isDown = m_pressed == part && m_hot == part && !isFlat;
        DrawArrow(manager, part == Next, isDown ? brushes[Colors::Track] : outline);
    }
}

void CZynVisualScrollBar::DrawArrow(CZynGraphicsManager* manager, BOOL next, const CZynBrush& brush)
{
    CZynRect rect = GetPartRect(next ? Next : Previous);
    const double scale = CZynCommonTools::ScaleDoubleByDpi(1, GetOwnerWnd());
    const CZynPoint center = rect.CenterPoint();
    // Half the arrow's breadth: at a scale of 1 a button of 16 leaves 8 - 4 = 4, so the arrow is 8
    // broad and 4 deep. At 8 or less nothing is left and none is drawn.
    const double across = std::min(rect.Width(), rect.Height()) / 2 - 4 * scale;
    const double along = across / 2;
    if (across <= 0)
        return;
    double direction = next ? 1 : -1;
    // GetPartRect has moved the button to the other end, but its arrow must be turned as well.
    if (m_bMirrored && !m_bRtlOwner && m_bHorizontal)
        direction = -direction;
    CZynPointsArray points;
    for (double side : {-1.0, 0.0, 1.0}) {
        // The middle point leads and the outer ones trail: for the next button of a vertical bar,
        // 16 wide, (-4, -2), (0, 2), (4, -2) from the centre, pointing down.
        const double tip = (side == 0 ? along : -along) * direction;
        points.Add(m_bHorizontal ? center + CZynPoint(tip, side * across) : center + CZynPoint(side * across, tip));
    }
    manager->DrawGeometry(CZynPolygonGeometry(points, FALSE), brush, 1.5 * scale);
}
