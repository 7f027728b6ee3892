/*
 * Keeps one small picture of a shadow and draws it as a frame around a rectangle of any size.
 * CreateShadow has the picture made and sets the measures that cut it into corners, sides and a
 * middle. Draw fills the inner corners and then calls DrawFrame, which swaps left and right where
 * the layout asks for it and leaves the drawing to the base class.
 */
#include "drawing/ZynShadowRenderer.h"

#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"

IMPLEMENT_DYNCREATE(CZynShadowRenderer, CZynControlRenderer)

BOOL CZynShadowRenderer::CreateShadow(int depth, COLORREF baseColor, int minBrightness, int maxBrightness, BOOL rtl,
                                      double sharpness, double colorFactor)
{
    // Resolved before the comparison, so a new bar colour leads to a new picture.
    if (baseColor == NoColor)
        baseColor = SystemInfo().m_clrBarFace;
    if (!IsEmpty() && depth == m_nDepth && baseColor == m_clrBase && minBrightness == m_iMinBrightness &&
        maxBrightness == m_iMaxBrightness)
        return TRUE;
    CleanUp();
    if (depth <= 0 || maxBrightness == 0)
        return FALSE;
    m_nDepth = depth;
    m_clrBase = baseColor;
    m_iMinBrightness = minBrightness;
    m_iMaxBrightness = maxBrightness;

    CZynBitmapRef picture(
        CZynGdiPainter::CreateShadowBitmap(depth, baseColor, minBrightness, maxBrightness, sharpness, colorFactor));
    if (!picture)
        return FALSE;
    const int d = depth;
    // With a depth of 4 the picture is 9 by 9: corners of 4 pixels and a middle of a single one,
    // from 4 to 5. The corner and side rectangles hold four widths, not positions.
    m_Params.rectImage = CRect(0, 0, 2 * d + 1, 2 * d + 1);
    m_Params.rectCorners = m_Params.rectSides = CRect(d, d, d, d);
    m_Params.rectInter = CRect(d, d, d + 1, d + 1);
    m_Images.EnableRTLMirror(FALSE);
    // Detach hands the bitmap over, so picture no longer frees it.
    m_Images.SetBitmap(picture.Detach(), m_Params.rectImage.Size());
    if (rtl && CZynImageStrip::IsRTL())
        Mirror();
    return m_Images.GetCount() == 1;
}

void CZynShadowRenderer::Draw(CDC* dc, CRect rect, UINT index, BYTE alpha)
{
    // The corners of the ground, where two sides of the shadow meet.
    if (alpha >= 128) {
        // A corner is filled only if both of its sides are drawn. With sides of 4 and a rectangle
        // of 100 by 50, the lower right fill covers 92 to 96 across and 42 to 46 down, just inside
        // the frame's own corner.
        const CRect& sides = m_Params.rectSides;
        const auto has = [&](int parts) { return (m_nFrameParts & parts) == parts; };
        const int left = rect.left + sides.left, right = rect.right - 2 * sides.right;
        const auto fill = [&](int x, int y, int cx, int cy) {
            FillInterior(dc, CRect(CPoint(x, y), CSize(cx, cy)), index, alpha);
        };
        const int x = CZynImageStrip::IsRTL() ? left : right;
        if (has(FrameLeft | FrameTop))
            fill(left, rect.top + sides.top, sides.right, sides.top);
        if (has(FrameRight | FrameTop))
            fill(x, rect.top + sides.top, sides.right, sides.top);
        if (has(FrameLeft | FrameBottom))
            fill(left, rect.bottom - 2 * sides.bottom, sides.right, sides.bottom);
        if (has(FrameRight | FrameBottom))
            fill(x, rect.bottom - 2 * sides.bottom, sides.right, sides.bottom);
    }
    DrawFrame(dc, rect, index, alpha);
}

void CZynShadowRenderer::DrawFrame(CDC* dc, CRect rect, UINT index, BYTE alpha)
{
    int frameParts = m_nFrameParts;
    // Right and below becomes left and below; top and bottom stay. The base class takes no parts
    // as a parameter, so the swapped ones go through m_nFrameParts.
    if (CZynImageStrip::IsRTL() && !m_bMirror)
        frameParts = (frameParts & (FrameTop | FrameBottom)) | (frameParts & FrameLeft ? FrameRight : 0) |
                     (frameParts & FrameRight ? FrameLeft : 0);
    CZynValueScope parts(m_nFrameParts, frameParts);
    CZynControlRenderer::DrawFrame(dc, rect, index, alpha);
}

// Fails for a target of another class. The four values go along so that CreateShadow on the copy
// recognises its picture and does not draw it again.
BOOL CZynShadowRenderer::CopyTo(CZynControlRenderer& dest) const
{
    auto* shadow = dynamic_cast<CZynShadowRenderer*>(&dest);
    if (!shadow || !CZynControlRenderer::CopyTo(dest))
        return FALSE;
    shadow->m_nDepth = m_nDepth;
    shadow->m_clrBase = m_clrBase;
    shadow->m_iMinBrightness = m_iMinBrightness;
    shadow->m_iMaxBrightness = m_iMaxBrightness;
    return TRUE;
}
