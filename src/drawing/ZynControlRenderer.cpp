/*
 * Cuts a skin picture into corners, sides and interior and draws them to fit a rectangle of
 * another size. Create loads the picture and completes the rectangles in m_Params, which later
 * calls turn or scale together with the pixels, so that both keep matching. Mirroring is the
 * exception: it changes the pixels and m_bMirror, and the source rectangles are turned while
 * drawing. Drawing works out the source of a state from its index, then leaves the painting to the
 * strip.
 */
#include "drawing/ZynControlRenderer.h"

#include <utility>

#include "drawing/BitmapEffects.h"

IMPLEMENT_DYNCREATE(CZynControlRenderer, CObject)

namespace
{

// The same widths at the sides where they come to lie.
CRect TurnWidths(const CRect& widths, BOOL clockwise)
{
    // Widths of 1, 2, 3, 4 become 4, 1, 2, 3 clockwise: what was at the bottom comes to the left.
    // The other way they become 2, 3, 4, 1.
    return clockwise ? CRect(widths.bottom, widths.left, widths.top, widths.right)
                     : CRect(widths.top, widths.right, widths.bottom, widths.left);
}

CRect ScaleRect(const CRect& rect, double ratio)
{
    const auto scale = [&](int n) { return int(n * ratio + 0.5); };
    // The size is rounded by itself, so that it doesn't depend on the position. At a ratio of 1.5,
    // left 1 and width 3 give left 2 and width 5, where rounding the right edge, 4, would give 6
    // and a width of 4.
    return {CPoint(scale(rect.left), scale(rect.top)), CSize(scale(rect.Width()), scale(rect.Height()))};
}

CRect ScaleWidths(const CRect& widths, double ratio)
{
    const auto scale = [&](int n) { return int(n * ratio + 0.5); };
    return {scale(widths.left), scale(widths.top), scale(widths.right), scale(widths.bottom)};
}

}

CZynRendererSpec::CZynRendererSpec(UINT resID, CRect imageRect, CRect cornersRect, CRect sidesRect, CRect interRect)
    : CZynRendererSpec(MAKEINTRESOURCEW(resID), imageRect, cornersRect, sidesRect, interRect)
{
}

CZynRendererSpec::CZynRendererSpec(LPCTSTR resource, CRect imageRect, CRect cornersRect, CRect sidesRect,
                                   CRect interRect)
    : rectImage(imageRect), rectCorners(cornersRect), rectSides(sidesRect), rectInter(interRect)
{
    SetResourceID(resource);
}

CZynRendererSpec::CZynRendererSpec(HBITMAP bitmap, COLORREF transparentColor, CRect imageRect, CRect cornersRect,
                                   CRect sidesRect, CRect interRect, BOOL preMultiplyCheck)
    : hBitmap(bitmap), rectImage(imageRect), rectCorners(cornersRect), rectSides(sidesRect), rectInter(interRect),
      clrTransparent(transparentColor), bPreMultiplyCheck(preMultiplyCheck)
{
}

void CZynRendererSpec::SetResourceID(LPCTSTR resource)
{
    lpszResourceID = nullptr;
    strResourceName.Empty();
    // A number is held in the pointer itself and can't be read as text. A null pointer counts as a
    // number too, and so clears both.
    if (IS_INTRESOURCE(resource))
        lpszResourceID = resource;
    else
        strResourceName = resource;
}

LPCTSTR CZynRendererSpec::GetResourceID() const
{
    return strResourceName.IsEmpty() ? lpszResourceID : LPCTSTR(strResourceName);
}

void CZynRendererSpec::SetColorAdaptation(COLORREF base, COLORREF tone)
{
    clrBase = base;
    clrTone = tone;
}

void CZynRendererSpec::Rotate(BOOL clockwise)
{
    // Taken before rectImage changes, because the interior is turned within the old size.
    // Clockwise in 10 by 20, an interior of (1, 2, 8, 15) becomes (5, 1, 18, 8) in 20 by 10.
    const CSize size = rectImage.Size();
    const CRect inter = rectInter;
    rectImage = CRect(rectImage.top, rectImage.left, rectImage.bottom, rectImage.right);
    rectInter = clockwise ? CRect(size.cy - inter.bottom, inter.left, size.cy - inter.top, inter.right)
                          : CRect(inter.top, size.cx - inter.right, inter.bottom, size.cx - inter.left);
    rectCorners = TurnWidths(rectCorners, clockwise);
    rectSides = TurnWidths(rectSides, clockwise);
}

// --- Loading

BOOL CZynControlRenderer::Create(const CZynRendererSpec& params, BOOL flipVert)
{
    const CZynRendererSpec spec = params; // perhaps a reference to what CleanUp empties
    CleanUp();
    m_Params = spec;
    // Nothing to load counts as success and leaves the renderer empty.
    if (!m_Params.hBitmap && !m_Params.GetResourceID())
        return TRUE;

    m_Images.m_sizeImage = m_Params.rectImage.Size();
    m_Images.m_bCheckPreMultiplied = m_Params.bPreMultiplyCheck;
    m_Images.m_bMapTo3DColors = m_Params.bMapTo3DColors;
    m_Images.EnableRTLMirror(FALSE); // the parts are mirrored with the picture, see below
    if (m_Params.hBitmap ? m_Images.AddImage(m_Params.hBitmap, TRUE, FALSE, TRUE) < 0
                         : !m_Images.Load(m_Params.GetResourceID()))
        return FALSE;

    if (flipVert)
        m_Images.MirrorVert();
    if (m_Params.clrTransparent != CLR_DEFAULT && m_Params.clrTransparent != m_Images.m_clrTransparent) {
        m_Images.m_clrTransparent = m_Params.clrTransparent;
        m_Images.CreateStateImages(CZynImageStrip::StateFaded);
        m_Images.CreateStateImages(CZynImageStrip::StateShadow);
    }
    if (m_Params.clrBase != NoColor && m_Params.clrTone != NoColor)
        m_Images.AdaptColors(m_Params.clrBase, m_Params.clrTone, TRUE);
    if (CZynImageStrip::IsRTL() && m_Params.clrTransparent == CLR_DEFAULT && m_Images.m_nBitsPerPixel >= 32)
        Mirror();

    CRect& corners = m_Params.rectCorners;
    CRect& inter = m_Params.rectInter;
    const CSize size = m_Params.rectImage.Size();
    // Filled in before the flip below, so that given and derived rectangles are in the same
    // coordinates when they are turned over.
    if (m_Params.rectSides.IsRectNull())
        m_Params.rectSides = corners;
    if (inter.IsRectNull())
        inter = CRect(corners.left, corners.top, size.cx - corners.right, size.cy - corners.bottom);
    if (flipVert) {
        std::swap(corners.top, corners.bottom);
        std::swap(m_Params.rectSides.top, m_Params.rectSides.bottom);
        inter = CRect(inter.left, size.cy - inter.bottom, inter.right, size.cy - inter.top);
    }
    return TRUE;
}

// m_nFrameParts is left alone, so a choice of frame parts outlives a new Create.
void CZynControlRenderer::CleanUp()
{
    m_Images.Clear();
    m_Images.m_clrTransparent = NoColor;
    m_Params.Reset();
    m_bMirror = m_bScaled = FALSE;
}

void CZynControlRenderer::ReloadImages()
{
    if (!IsEmpty())
        m_Images.Reload();
}

BOOL CZynControlRenderer::CopyTo(CZynControlRenderer& dest) const
{
    // CleanUp on dest would otherwise empty the source.
    if (&dest == this)
        return FALSE;
    dest.CleanUp();
    if (!m_Images.CopyTo(dest.m_Images))
        return FALSE;
    dest.m_Images.EnableRTLMirror(m_Images.m_bRTLMirror);
    dest.m_Params = m_Params;
    dest.m_bMirror = m_bMirror;
    dest.m_bScaled = m_bScaled;
    dest.m_nFrameParts = m_nFrameParts;
    return TRUE;
}

// The rectangles in m_Params stay those of the unmirrored picture; DrawFrame and FillInteriorEx
// turn them when m_bMirror is set.
BOOL CZynControlRenderer::Mirror()
{
    if (!m_Images.Mirror())
        return FALSE;
    m_bMirror = !m_bMirror;
    return TRUE;
}

void CZynControlRenderer::FollowLayout(const CDC& dc)
{
    const BOOL isMirrored = (dc.GetLayout() & LAYOUT_RTL) != 0;
    // Both sides of the comparison are 0 or 1, so a second call with the same layout changes
    // nothing. A right-to-left program gets its mirroring in Create instead.
    if (!CZynImageStrip::IsRTL() && m_Images.m_nBitsPerPixel >= 32 && m_bMirror != isMirrored)
        Mirror();
}

void CZynControlRenderer::Rotate(BOOL clockwise)
{
    if (IsEmpty())
        return;
    m_Images.RenderSVGIntoWell();
    CZynBitmapRef turned(RotateBitmap(m_Images.m_hbmImageWell, clockwise));
    if (!turned)
        return;
    // Only now, when there is a turned bitmap to match, and before SetBitmap, which takes the new
    // size of a state.
    m_Params.Rotate(clockwise);
    const COLORREF transparentColor = m_Images.m_clrTransparent;
    m_Images.Clear();
    m_Images.m_clrTransparent = transparentColor;
    m_Images.SetBitmap(turned.Detach(), m_Params.rectImage.Size());
}

BOOL CZynControlRenderer::Scale(double ratio)
{
    // Written so that NaN is refused as well. The rectangles follow only when the strip has been
    // scaled, and a second call multiplies what the first one left.
    if (!(ratio > 1) || !m_Images.Scale(ratio, TRUE))
        return FALSE;
    m_Params.rectImage = ScaleRect(m_Params.rectImage, ratio);
    m_Params.rectInter = ScaleRect(m_Params.rectInter, ratio);
    m_Params.rectCorners = ScaleWidths(m_Params.rectCorners, ratio);
    m_Params.rectSides = ScaleWidths(m_Params.rectSides, ratio);
    m_bScaled = TRUE;
    return TRUE;
}

// --- Drawing

void CZynControlRenderer::Draw(CDC* dc, CRect rect, UINT index, BYTE alpha)
{
    CRect insideRect = rect;
    insideRect.DeflateRect(m_Params.rectSides);
    // The interior goes first and reaches to the sides, not the corners, so the frame is painted
    // over it where corners are wider than sides.
    FillInterior(dc, insideRect, index, alpha);
    DrawFrame(dc, rect, index, alpha);
}

void CZynControlRenderer::DrawFrame(CDC* dc, CRect rect, UINT index, BYTE alpha)
{
    using enum CZynImageStrip::Align;
    const CRect &corners = m_Params.rectCorners, &sides = m_Params.rectSides;
    CRect image = m_Params.rectImage;
    if (m_Images.GetCount() == 1) { // the states stand one below the other
        image.OffsetRect(0, int(index) * image.Height());
        index = 0;
    }
    const CRect inside(rect.left + corners.left, rect.top + corners.top, rect.right - corners.right,
                       rect.bottom - corners.bottom);
    // Nothing is drawn, corners included, when the corners use up both directions. With room in
    // one direction only, the corners and the sides along it are drawn.
    if (inside.Width() < 1 && inside.Height() < 1)
        return;

    const auto draw = [&](const CRect& target, int horzAlign, int vertAlign, CRect source) {
        // Turned about the middle of the image: in an image from 10 to 30, a source from 10 to 14
        // becomes 26 to 30. The target stays where it is.
        if (m_bMirror)
            source = CRect(image.left + image.right - source.right, source.top, image.left + image.right - source.left,
                           source.bottom);
        if (!source.IsRectEmpty())
            m_Images.DrawEx(dc, target, int(index), horzAlign, vertAlign, source, alpha);
    };
    const bool isLeft = m_nFrameParts & FrameLeft, isRight = m_nFrameParts & FrameRight,
               isTop = m_nFrameParts & FrameTop, isBottom = m_nFrameParts & FrameBottom;
    const int top = image.top + corners.top, bottom = image.bottom - corners.bottom;
    const int left = image.left + corners.left, right = image.right - corners.right;
    if (inside.Height() >= 1) {
        if (isLeft)
            draw(CRect(rect.left, inside.top, rect.left + sides.left, inside.bottom), AlignNear, AlignStretch,
                 CRect(image.left, top, image.left + sides.left, bottom));
        if (isRight)
            draw(CRect(rect.right - sides.right, inside.top, rect.right, inside.bottom), AlignFar, AlignStretch,
                 CRect(image.right - sides.right, top, image.right, bottom));
    }
    if (inside.Width() >= 1) {
        if (isTop)
            draw(CRect(inside.left, rect.top, inside.right, rect.top + sides.top), AlignStretch, AlignNear,
                 CRect(left, image.top, right, image.top + sides.top));
        if (isBottom)
            draw(CRect(inside.left, rect.bottom - sides.bottom, inside.right, rect.bottom), AlignStretch, AlignFar,
                 CRect(left, image.bottom - sides.bottom, right, image.bottom));
    }
    // A corner belongs to both sides that meet there and is drawn if either is wanted. Its target
    // is the whole rectangle, and the alignment puts it in place at its own size.
    if (isLeft || isTop)
        draw(rect, AlignNear, AlignNear, CRect(image.left, image.top, left, top));
    if (isRight || isTop)
        draw(rect, AlignFar, AlignNear, CRect(right, image.top, image.right, top));
    if (isLeft || isBottom)
        draw(rect, AlignNear, AlignFar, CRect(image.left, bottom, left, image.bottom));
    if (isRight || isBottom)
        draw(rect, AlignFar, AlignFar, CRect(right, bottom, image.right, image.bottom));
}

void CZynControlRenderer::FillInteriorEx(CDC* dc, CRect rect, int horzAlign, int vertAlign, UINT index, BYTE alpha)
{
    CRect source = m_Params.rectInter;
    if (source.IsRectEmpty())
        return;
    // rectInter counts from the image's own corner, so it is mirrored within the width before
    // being moved to where the image lies. In a width of 20, 3 to 15 becomes 5 to 17.
    if (m_bMirror)
        source = CRect(m_Params.rectImage.Width() - source.right, source.top, m_Params.rectImage.Width() - source.left,
                       source.bottom);
    source.OffsetRect(m_Params.rectImage.TopLeft());
    if (m_Images.GetCount() == 1) {
        source.OffsetRect(0, int(index) * m_Params.rectImage.Height());
        index = 0;
    }
    m_Images.DrawEx(dc, rect, int(index), horzAlign, vertAlign, source, alpha);
}

void CZynControlRenderer::FillInterior(CDC* dc, CRect rect, UINT index, BYTE alpha)
{
    FillInteriorEx(dc, rect, CZynImageStrip::AlignStretch, CZynImageStrip::AlignStretch, index, alpha);
}
