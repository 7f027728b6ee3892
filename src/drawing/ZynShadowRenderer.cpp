#include "drawing/ZynShadowRenderer.h"

#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"

IMPLEMENT_DYNCREATE(CZynShadowRenderer, CZynControlRenderer)

BOOL CZynShadowRenderer::CreateShadow(int nDepth, COLORREF clrBase, int iMinBrightness, int iMaxBrightness, BOOL bRTL,
                                      double dSharpness, double dColorFactor)
{
    if (!IsEmpty() && nDepth == m_nDepth && clrBase == m_clrBase && iMinBrightness == m_iMinBrightness &&
        iMaxBrightness == m_iMaxBrightness)
        return TRUE;
    CleanUp();
    if (nDepth <= 0 || iMaxBrightness == 0)
        return FALSE;
    m_nDepth = nDepth;
    m_clrBase = clrBase;
    m_iMinBrightness = iMinBrightness;
    m_iMaxBrightness = iMaxBrightness;

    CZynBitmapRef picture(
        CZynGdiPainter::CreateShadowBitmap(nDepth, clrBase == COLORREF(-1) ? SystemInfo().m_clrBarFace : clrBase,
                                           iMinBrightness, iMaxBrightness, dSharpness, dColorFactor));
    if (!picture)
        return FALSE;
    const int d = nDepth;
    m_Params.rectImage = CRect(0, 0, 2 * d + 1, 2 * d + 1);
    m_Params.rectCorners = m_Params.rectSides = CRect(d, d, d, d);
    m_Params.rectInter = CRect(d, d, d + 1, d + 1);
    m_Images.EnableRTLMirror(FALSE);
    m_Images.SetBitmap(picture.Detach(), m_Params.rectImage.Size());
    if (bRTL && CZynImageStrip::IsRTL())
        Mirror();
    return m_Images.GetCount() == 1;
}

void CZynShadowRenderer::Draw(CDC* pDC, CRect rect, UINT nIndex, BYTE nAlpha)
{
    // The corners of the ground, where two sides of the shadow meet.
    if (nAlpha >= 128) {
        const CRect& sides = m_Params.rectSides;
        const auto has = [&](int nParts) { return (m_nFrameParts & nParts) == nParts; };
        const int left = rect.left + sides.left, right = rect.right - 2 * sides.right;
        const auto fill = [&](int x, int y, int cx, int cy) {
            FillInterior(pDC, CRect(CPoint(x, y), CSize(cx, cy)), nIndex, nAlpha);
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
    DrawFrame(pDC, rect, nIndex, nAlpha);
}

void CZynShadowRenderer::DrawFrame(CDC* pDC, CRect rect, UINT nIndex, BYTE nAlpha)
{
    int nParts = m_nFrameParts;
    if (CZynImageStrip::IsRTL() && !m_bMirror)
        nParts = (nParts & (FrameTop | FrameBottom)) | (nParts & FrameLeft ? FrameRight : 0) |
                 (nParts & FrameRight ? FrameLeft : 0);
    CZynValueScope parts(m_nFrameParts, nParts);
    CZynControlRenderer::DrawFrame(pDC, rect, nIndex, nAlpha);
}

BOOL CZynShadowRenderer::CopyTo(CZynControlRenderer& dest) const
{
    auto* pShadow = dynamic_cast<CZynShadowRenderer*>(&dest);
    if (!pShadow || !CZynControlRenderer::CopyTo(dest))
        return FALSE;
    pShadow->m_nDepth = m_nDepth;
    pShadow->m_clrBase = m_clrBase;
    pShadow->m_iMinBrightness = m_iMinBrightness;
    pShadow->m_iMaxBrightness = m_iMaxBrightness;
    return TRUE;
}
