#include <algorithm>

#include "core/ZynCommonTools.h"
#include "drawing/BitmapEffects.h"
#include "drawing/BitmapRecord.h"
#include "drawing/PainterPixels.h"
#include "drawing/ZynDibBits.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynImageStrip.h"
#include "drawing/ZynSelectors.h"
#include "svg/ZynSVGImage.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr COLORREF NoColor = COLORREF(-1);
constexpr COLORREF Ground = RGB(1, 254, 3); // stands for "nothing here" where states are pieced together

// Brush where the mask is black or where it is white; the other half stays.
constexpr DWORD BrushWhereBlack = 0x00B8074A;
constexpr DWORD BrushWhereWhite = 0x00E20746;

constexpr BYTE DisabledAlpha = 127;
constexpr BYTE InactiveAlpha = 150;
constexpr BYTE DisabledPictureAlpha = 100;

CCriticalSection& Lock()
{
    static auto* pLock = new CCriticalSection; // as long as the program
    return *pLock;
}

class ThreadScope
{
public:
    ThreadScope() : m_bLocked(CZynImageStrip::m_bMultiThreaded)
    {
        if (m_bLocked)
            Lock().Lock();
    }
    ~ThreadScope()
    {
        if (m_bLocked)
            Lock().Unlock();
    }
    ThreadScope(const ThreadScope&) = delete;

private:
    BOOL m_bLocked;
};

// One device context for all strips, since images are small and many.
CDC& SourceDC()
{
    static auto* pDC = [] {
        auto* pNew = new CDC; // as long as the program
        pNew->CreateCompatibleDC(nullptr);
        return pNew;
    }();
    return *pDC;
}

// Gives what it held before. Within a pass most images come from the same bitmap.
HGDIOBJ SelectSource(HGDIOBJ hBitmap)
{
    static HGDIOBJ hSelected = ::GetCurrentObject(SourceDC(), OBJ_BITMAP);
    const HGDIOBJ hBefore = hSelected;
    if (hBitmap != hSelected && ::SelectObject(SourceDC(), hBitmap))
        hSelected = hBitmap;
    return hBefore;
}

class SourceScope
{
public:
    explicit SourceScope(HBITMAP hBitmap) : m_hBefore(SelectSource(hBitmap)) {}
    ~SourceScope() { SelectSource(m_hBefore); }
    SourceScope(const SourceScope&) = delete;

private:
    HGDIOBJ m_hBefore;
};

// Room to piece an image together; it grows to what was needed.
class Workbench
{
public:
    explicit Workbench(BOOL bMask) : m_bMask(bMask) { m_dc.CreateCompatibleDC(nullptr); }

    CDC& Reserve(CSize size)
    {
        if (size.cx > m_size.cx || size.cy > m_size.cy) {
            m_size = CSize(std::max(size.cx, m_size.cx), std::max(size.cy, m_size.cy));
            HBITMAP hNew =
                m_bMask ? ::CreateBitmap(m_size.cx, m_size.cy, 1, 1, nullptr) : CZynGdiPainter::CreateDIB32(m_size);
            ::SelectObject(m_dc, hNew);
            m_bitmap = CZynBitmapRef(hNew);
        }
        return m_dc;
    }

    // Lays the corner of that size over the rectangle, without pixels of the key colour.
    BOOL BlendOnto(CDC* pDC, const CRect& rect, CSize size, COLORREF clrKey, BYTE alpha)
    {
        CZynDibBits bits;
        bits.Attach(m_bitmap);
        for (int y = 0; y < size.cy; ++y)
            for (DWORD& pixel : std::span(reinterpret_cast<DWORD*>(bits.Row(y)), size_t(size.cx)))
                pixel = clrKey != NoColor && (pixel & 0xFFFFFF) == ColorToPixel(clrKey) ? 0 : pixel | 0xFF000000;
        return ::AlphaBlend(*pDC, rect.left, rect.top, rect.Width(), rect.Height(), m_dc, 0, 0, size.cx, size.cy,
                            {AC_SRC_OVER, 0, alpha, AC_SRC_ALPHA});
    }

private:
    const BOOL m_bMask;
    CDC m_dc;
    CZynBitmapRef m_bitmap;
    CSize m_size;
};

Workbench& ColorBench()
{
    static auto* pBench = new Workbench(FALSE);
    return *pBench;
}

Workbench& MaskBench()
{
    static auto* pBench = new Workbench(TRUE);
    return *pBench;
}

// Pictures in another size are averaged, not thinned out.
class SmoothScope
{
public:
    SmoothScope(CDC* pDC, BOOL bStretch) : m_pDC(bStretch ? pDC : nullptr)
    {
        if (m_pDC)
            m_nOld = m_pDC->SetStretchBltMode(HALFTONE);
    }
    ~SmoothScope()
    {
        if (m_pDC)
            m_pDC->SetStretchBltMode(m_nOld);
    }
    SmoothScope(const SmoothScope&) = delete;

private:
    CDC* m_pDC;
    int m_nOld = 0;
};

// Places the source along one direction of the target, and cuts from both what doesn't fit.
void AlignAlong(LONG& from, LONG& to, LONG& srcFrom, LONG& srcTo, int nAlign)
{
    const LONG nFirst = from, nEnd = to, nLength = srcTo - srcFrom;
    if (nAlign == CZynImageStrip::AlignNear)
        to = from + nLength;
    else if (nAlign == CZynImageStrip::AlignFar)
        from = to - nLength;
    else if (nAlign == CZynImageStrip::AlignCenter)
        to = (from += (to - from - nLength) / 2) + nLength;
    else
        return;
    srcFrom += std::max(nFirst - from, 0);
    from = std::max(from, nFirst);
    to = std::min(to, nEnd);
    srcTo = srcFrom + (to - from);
}

}

// --- Passes

BOOL CZynImageStrip::PrepareDraw(CZynImageDrawState& ds, CSize sizeImageDest, BOOL bFadeInactive, BOOL bUseScaled)
{
    if (!m_hbmImageWell)
        return FALSE;
    if (m_bMultiThreaded)
        Lock().Lock();
    bUseScaled = bUseScaled && ScalesWhenDrawn() && m_nBitsPerPixel >= 24;
    if (sizeImageDest.cx > 0 && sizeImageDest.cy > 0)
        m_sizeImageDest = sizeImageDest;
    else if ((bUseScaled || IsAllSVG()) && ScalesWhenDrawn())
        m_sizeImageDest = CSize(CZynCommonTools::ScalePointByDpi(m_sizeImage.cx, m_sizeImage.cy, &CWnd::wndTop));
    else
        m_sizeImageDest = m_sizeImage;
    m_bGray = ds.m_bGray;
    m_bFadeActive = m_bDrawScaled = FALSE;
    if (IsAllSVG())
        return TRUE;

    m_bDrawScaled = bUseScaled && m_sizeImageDest != m_sizeImage && PrepareScaledImages(m_sizeImageDest);
    if (m_bDrawScaled) {
        ds.m_hBefore = SelectSource(HBITMAP(m_hbmScaled));
        return TRUE;
    }
    if (bFadeInactive && m_nBitsPerPixel < 32 && !m_hbmImageLight)
        CreateStateImages(StateFaded);
    if (m_bGray && !m_hbmImageGray)
        CreateStateImages(StateGray);
    if (!m_hbmImageShadow && !SystemInfo().m_bHighContrast && !SystemInfo().m_bHighContrastLight)
        CreateStateImages(StateShadow);
    m_bFadeActive = bFadeInactive && m_hbmImageLight && (m_nBitsPerPixel <= 4 || m_bFadeAnyDepth);
    ds.m_hBefore = SelectSource(HBITMAP(m_hbmImageWell));
    return TRUE;
}

void CZynImageStrip::EndDraw(CZynImageDrawState& ds)
{
    if (ds.m_hBefore)
        SelectSource(std::exchange(ds.m_hBefore, nullptr));
    m_sizeImageDest = CSize(0, 0);
    m_rectLastDraw.SetRectEmpty();
    m_bGray = m_bFadeActive = m_bDrawScaled = FALSE;
    if (m_bMultiThreaded)
        Lock().Unlock();
}

BOOL CZynImageStrip::Draw(CDC* pDC, int x, int y, int nIndex, BOOL bHilite, BOOL bDisabled, BOOL bIndeterminate,
                          BOOL bShadow, BOOL bInactive, BYTE alpha, BOOL bIgnoreAlpha, int nSvgMode)
{
    if (!pDC || nIndex < 0 || nIndex >= m_iCount)
        return FALSE;
    const CSize sizeDest = m_sizeImageDest.cx > 0 ? m_sizeImageDest : m_sizeImage;
    m_rectLastDraw = CRect(CPoint(x, y), sizeDest);
    if (bShadow && SystemInfo().m_nBitsPerPixel <= 8)
        return TRUE;
    if (CZynSVGImage* pPicture = GetSVG(nIndex))
        return bShadow || DrawPicture(pDC, m_rectLastDraw, *pPicture, bDisabled || m_bGray,
                                      bDisabled ? DisabledPictureAlpha : 255, nSvgMode);

    const CRect rectCell(CPoint(nIndex * m_sizeImage.cx, 0), m_sizeImage);
    if (m_bDrawScaled && !bShadow) {
        const CRect rectScaled(CPoint(nIndex * sizeDest.cx, 0), sizeDest);
        return Blit(pDC, m_rectLastDraw, rectScaled, m_hbmScaled, 32, bDisabled ? DisabledAlpha : alpha, bIgnoreAlpha);
    }
    if (bShadow && m_hbmImageShadow)
        return Blit(pDC, m_rectLastDraw, rectCell, m_hbmImageShadow, 32, alpha, FALSE);

    HBITMAP hSource = m_hbmImageWell;
    if (m_bGray && m_hbmImageGray)
        hSource = m_hbmImageGray;
    else if (m_bFadeActive && bInactive && !bDisabled && m_nBitsPerPixel < 32)
        hSource = m_hbmImageLight;
    if (sizeDest != m_sizeImage)
        bHilite = bIndeterminate = FALSE;
    // Images of many colours show their states by alpha and leave the ground to the theme.
    if (bShadow || ((bHilite || bDisabled) && m_nBitsPerPixel < 24)) {
        DrawClassicState(pDC, m_rectLastDraw, rectCell, hSource, bHilite, bDisabled, bIndeterminate, bShadow);
        if (bShadow || bDisabled)
            return TRUE;
    }
    if (bDisabled && m_nBitsPerPixel < 32 && !CZynGdiPainter::m_bAlphaCorrect) {
        DrawGrayed(pDC, m_rectLastDraw, rectCell, hSource);
        return TRUE;
    }
    if (bDisabled)
        alpha = DisabledAlpha;
    else if (bInactive && m_bFadeActive && m_nBitsPerPixel >= 32)
        alpha = InactiveAlpha;
    return Blit(pDC, m_rectLastDraw, rectCell, hSource, m_nBitsPerPixel, alpha, bIgnoreAlpha);
}

// --- Into a rectangle

BOOL CZynImageStrip::DrawEx(CDC* pDC, CRect rect, int nIndex, int nHorzAlign, int nVertAlign, CRect rectSrc, BYTE alpha,
                            BOOL bIgnoreAlpha, int nSvgMode)
{
    if (!pDC || nIndex < 0 || nIndex >= m_iCount)
        return FALSE;
    const CSize sizeCell = ScalesWhenDrawn()
                               ? CSize(CZynCommonTools::ScalePointByDpi(m_sizeImage.cx, m_sizeImage.cy, &CWnd::wndTop))
                               : m_sizeImage;
    if (rectSrc.IsRectEmpty()) {
        rectSrc = CRect(CPoint(0, 0), sizeCell);
    } else if (sizeCell != m_sizeImage) {
        const auto scale = [](LONG& from, LONG& to, int nUnscaled, int nScaled) {
            const auto scaleOne = [&](LONG n) {
                return n % nUnscaled ? LONG(CZynCommonTools::ScaleByDpi(n, &CWnd::wndTop)) : n / nUnscaled * nScaled;
            };
            const bool isWhole = to == from + nUnscaled;
            from = scaleOne(from);
            to = isWhole ? from + nScaled : scaleOne(to);
        };
        scale(rectSrc.left, rectSrc.right, m_sizeImage.cx, sizeCell.cx);
        scale(rectSrc.top, rectSrc.bottom, m_sizeImage.cy, sizeCell.cy);
    }
    AlignAlong(rect.left, rect.right, rectSrc.left, rectSrc.right, nHorzAlign);
    AlignAlong(rect.top, rect.bottom, rectSrc.top, rectSrc.bottom, nVertAlign);
    if (rectSrc.IsRectEmpty() || rect.IsRectEmpty())
        return FALSE;

    // Parts of pictures, which skins stretch, come from the bitmap.
    CZynSVGImage* pPicture = GetSVG(nIndex);
    if (pPicture && rectSrc == CRect(CPoint(0, 0), sizeCell))
        return DrawPicture(pDC, rect, *pPicture, alpha <= 128, alpha, nSvgMode);
    if (pPicture && !m_bRendered)
        RenderSVGIntoWell();

    const ThreadScope scope;
    if (sizeCell.cx > m_sizeImage.cx && PrepareScaledImages(sizeCell)) {
        rectSrc.OffsetRect(nIndex * sizeCell.cx, 0);
        return Blit(pDC, rect, rectSrc, m_hbmScaled, 32, alpha, bIgnoreAlpha);
    }
    rectSrc.OffsetRect(nIndex * m_sizeImage.cx, 0);
    return Blit(pDC, rect, rectSrc, m_hbmImageWell, m_nBitsPerPixel, alpha, bIgnoreAlpha);
}

// --- The ways to draw

BOOL CZynImageStrip::DrawPicture(CDC* pDC, CRect rect, CZynSVGImage& picture, BOOL bDisabled, BYTE alpha,
                                 int nSvgMode) const
{
    if (IsRTL() && m_bRTLMirror)
        std::swap(rect.left, rect.right);
    if (nSvgMode == SvgAsIs || bDisabled || !SystemInfo().m_bConvertSvgLooks)
        return picture.Draw(pDC, rect, bDisabled, alpha, TRUE, m_bSVGDrawOption1, FALSE, m_bSVGDrawOption2);
    CZynSVGImage converted(picture);
    if (nSvgMode == SvgInverted)
        converted.InvertLightness();
    else
        converted.ConvertToMonochrome();
    return converted.Draw(pDC, rect, FALSE, alpha, FALSE, m_bSVGDrawOption1, FALSE, m_bSVGDrawOption2);
}

BOOL CZynImageStrip::Blit(CDC* pDC, const CRect& rect, const CRect& rectSrc, HBITMAP hSource, int nDepth, BYTE alpha,
                          BOOL bIgnoreAlpha) const
{
    const SmoothScope smooth(pDC, rect.Size() != rectSrc.Size());
    const SourceScope source(hSource);
    CDC& dcSource = SourceDC();
    if (nDepth >= 32)
        return ::AlphaBlend(*pDC, rect.left, rect.top, rect.Width(), rect.Height(), dcSource, rectSrc.left, rectSrc.top,
                            rectSrc.Width(), rectSrc.Height(),
                            {AC_SRC_OVER, 0, alpha, BYTE(bIgnoreAlpha ? 0 : AC_SRC_ALPHA)});

    const BOOL bMirror = IsMirroredWhenDrawn();
    const auto copyTo = [&](CDC* pTarget, const CRect& rectTarget) {
        return pTarget->StretchBlt(bMirror ? rectTarget.right - 1 : rectTarget.left, rectTarget.top,
                                   bMirror ? -rectTarget.Width() : rectTarget.Width(), rectTarget.Height(), &dcSource,
                                   rectSrc.left, rectSrc.top, rectSrc.Width(), rectSrc.Height(), SRCCOPY);
    };
    if (m_clrTransparent == NoColor && alpha == 255 && !CZynGdiPainter::m_bAlphaCorrect)
        return copyTo(pDC, rect);
    copyTo(&ColorBench().Reserve(rectSrc.Size()), CRect(CPoint(0, 0), rectSrc.Size()));
    return ColorBench().BlendOnto(pDC, rect, rectSrc.Size(), m_clrTransparent, alpha);
}

// Disabled images of many colours without alpha.
void CZynImageStrip::DrawGrayed(CDC* pDC, const CRect& rect, const CRect& rectSrc, HBITMAP hSource) const
{
    const SmoothScope smooth(pDC, rect.Size() != rectSrc.Size());
    const CRect rectBench(CPoint(0, 0), rectSrc.Size());
    CDC& dc = ColorBench().Reserve(rectSrc.Size());
    {
        const SourceScope source(hSource);
        dc.BitBlt(0, 0, rectBench.right, rectBench.bottom, &SourceDC(), rectSrc.left, rectSrc.top, SRCCOPY);
    }
    if (IsMirroredWhenDrawn())
        CZynGdiPainter(dc).MirrorRect(rectBench);
    CZynGdiPainter(dc).GrayRect(rectBench, -1, GetBackColor(),
                                CZynVisualManager::GetInstance()->GetImageBackgroundColor());
    ColorBench().BlendOnto(pDC, rect, rectSrc.Size(), m_clrTransparent, 255);
}

// The look of the first toolbars: disabled images embossed, checked ones on a lighter ground. Only the shape of the
// image counts.
void CZynImageStrip::DrawClassicState(CDC* pDC, const CRect& rect, const CRect& rectSrc, HBITMAP hSource, BOOL bChecked,
                                      BOOL bDisabled, BOOL bIndeterminate, BOOL bShadow) const
{
    const SmoothScope smooth(pDC, rect.Size() != rectSrc.Size());
    const CSize size = rectSrc.Size();
    CDC& dc = ColorBench().Reserve(size + CSize(2, 2));
    FillSolid(dc, CRect(CPoint(0, 0), size + CSize(2, 2)), Ground);
    dc.SetTextColor(RGB(0, 0, 0));
    dc.SetBkColor(RGB(255, 255, 255));
    const auto apply = [&](HBRUSH hBrush, int nOffset, DWORD dwRop) {
        HGDIOBJ hOld = ::SelectObject(dc, hBrush);
        dc.BitBlt(nOffset, nOffset, size.cx, size.cy, &MaskBench().Reserve(size), 0, 0, dwRop);
        ::SelectObject(dc, hOld);
    };
    CZynSystemInfo& info = SystemInfo();
    if (bDisabled || bIndeterminate || bShadow) {
        CreateMask(rectSrc, hSource, TRUE, FALSE);
        if (bDisabled && CZynVisualManager::GetInstance()->m_bEmbossDisabledImage)
            apply(info.m_hbrBtnHilite, 1, BrushWhereBlack);
        apply(info.m_hbrBtnShadow, 0, BrushWhereBlack);
    }
    if (bChecked || bIndeterminate) {
        CreateMask(rectSrc, hSource, !bIndeterminate, bDisabled);
        apply(info.m_brLight, 0, BrushWhereWhite);
    }
    ColorBench().BlendOnto(pDC, rect, size, Ground, 255);
}

// Black where the image is, white around it.
void CZynImageStrip::CreateMask(const CRect& rectSrc, HBITMAP hSource, BOOL bHilite, BOOL bHiliteShadow) const
{
    const CSize size = rectSrc.Size();
    CDC& dcMask = MaskBench().Reserve(size + CSize(2, 2));
    dcMask.PatBlt(0, 0, size.cx + 2, size.cy + 2, WHITENESS);

    // The colours of the background become white. Images with alpha need a background first.
    static auto* pGround = new Workbench(FALSE);
    CDC& dc = pGround->Reserve(size);
    const COLORREF clrBack = GetBackColor();
    FillSolid(dc, CRect(CPoint(0, 0), size), clrBack);
    {
        const SourceScope source(hSource);
        CDC& dcSource = SourceDC();
        if (m_nBitsPerPixel >= 32)
            ::AlphaBlend(dc, 0, 0, size.cx, size.cy, dcSource, rectSrc.left, rectSrc.top, size.cx, size.cy,
                         {AC_SRC_OVER, 0, 255, AC_SRC_ALPHA});
        else
            dc.BitBlt(0, 0, size.cx, size.cy, &dcSource, rectSrc.left, rectSrc.top, SRCCOPY);
    }
    dc.SetBkColor(clrBack);
    dcMask.BitBlt(0, 0, size.cx, size.cy, &dc, 0, 0, SRCCOPY);
    if (bHilite) {
        dc.SetBkColor(SystemInfo().m_clrBtnHilite);
        dcMask.BitBlt(0, 0, size.cx, size.cy, &dc, 0, 0, SRCPAINT);
        if (bHiliteShadow)
            dcMask.BitBlt(1, 1, size.cx + 1, size.cy + 1, &dcMask, 0, 0, SRCAND);
    }
}

void CZynImageStrip::FillDitheredRect(CDC* pDC, const CRect& rect)
{
    CBrush& brush = SystemInfo().m_brLight;
    if (!CZynGdiPainter::m_bAlphaCorrect) {
        pDC->FillRect(rect, &brush);
        return;
    }
    LOGBRUSH record{};
    brush.GetLogBrush(&record);
    CZynGdiPainter(*pDC).DrawRect(rect, record.lbColor, NoColor);
}

// --- Images for states and sizes

BOOL CZynImageStrip::CreateStateImages(int nType)
{
    if (IsAllSVG())
        return TRUE;
    CZynVisualManager* pTheme = CZynVisualManager::GetInstance();
    const COLORREF clrKey = GetBackColor();
    if (nType == StateGray) {
        m_hbmImageGray = CZynBitmapRef(m_hbmImageWell ? CopyBitmap(m_hbmImageWell) : nullptr);
        GrayScaleBitmap(m_hbmImageGray, clrKey, FALSE, pTheme->GetImageFadeFactor());
        return TRUE;
    }

    if (nType == StateFaded) {
        if (!pTheme->m_bFadeInactiveImage || m_nBitsPerPixel == 0 || (m_nBitsPerPixel > 4 && !m_bFadeAnyDepth))
            return FALSE;
        m_hbmImageLight = CZynBitmapRef();
        if (!m_hbmImageWell || SystemInfo().m_nBitsPerPixel <= 8)
            return TRUE;
        m_hbmImageLight = CZynBitmapRef(CZynGdiPainter::BitmapTo32bpp(m_hbmImageWell));
        const BITMAP well = DescribeBitmap(m_hbmImageWell);
        CZynBitmapDC dc(m_hbmImageLight);
        return CZynGdiPainter(dc).HighlightRect(CRect(0, 0, well.bmWidth, well.bmHeight), m_nFadePercentage, clrKey);
    }

    if (!pTheme->m_bShadowHighlightedImage && !m_bAlwaysShadows)
        return FALSE;
    m_hbmImageShadow = CZynBitmapRef();
    if (!m_hbmImageWell || SystemInfo().m_nBitsPerPixel <= 8)
        return TRUE;
    m_hbmImageShadow = CZynBitmapRef(CZynGdiPainter::BitmapTo32bpp(m_hbmImageWell, clrKey));
    const DWORD dwShadow =
        ColorToPixel(CZynGdiPainter::ScaleColorPercent(pTheme->GetDisabledImageBaseColor(), 67)) | 0xFF000000;
    CZynDibBits bits;
    if (!bits.Attach(m_hbmImageShadow))
        return FALSE;
    for (int y = 0; y < bits.m_nHeight; ++y)
        for (DWORD& pixel : std::span(reinterpret_cast<DWORD*>(bits.Row(y)), size_t(bits.Width()))) {
            const DWORD alpha = pixel >> 24;
            pixel = 0;
            for (int shift : {0, 8, 16, 24})
                pixel |= (dwShadow >> shift & 255) * alpha / 255 << shift;
        }
    return TRUE;
}

BOOL CZynImageStrip::PrepareScaledImages(CSize size)
{
    if (!m_hbmImageWell || size.cx <= 0 || size.cy <= 0)
        return FALSE;
    if (m_hbmScaled && DescribeBitmap(m_hbmScaled).bmWidth == m_iCount * size.cx)
        return TRUE;
    m_hbmScaled = CZynBitmapRef();
    constexpr double WorthWhile = 1.1;
    if (std::max(double(size.cx) / m_sizeImage.cx, double(size.cy) / m_sizeImage.cy) <= WorthWhile)
        return FALSE;
    CZynImageStrip scaled;
    CopyTo(scaled);
    scaled.m_bRTLMirror = m_bRTLMirror;
    if (scaled.Resize(size, FALSE))
        m_hbmScaled = scaled.m_hbmImageWell;
    return m_hbmScaled != nullptr;
}

void CZynImageStrip::RenderSVGIntoWell()
{
    if (m_nSVGCount == 0 || !m_hbmImageWell)
        return;
    m_bRendered = TRUE;
    CZynBitmapDC dcWell(m_hbmImageWell);
    for (int i = 0; i < m_iCount; ++i) {
        CZynSVGImage* pPicture = GetSVG(i);
        CZynBitmapRef picture(pPicture ? pPicture->ExportToBitmapAtSize(m_sizeImage) : nullptr);
        if (!picture)
            continue;
        if (IsRTL() && m_bRTLMirror)
            MirrorBitmap(picture.InPlace(), m_sizeImage.cx);
        CZynBitmapDC dcPicture(picture);
        dcWell.BitBlt(i * m_sizeImage.cx, 0, m_sizeImage.cx, m_sizeImage.cy, &dcPicture, 0, 0, SRCCOPY);
    }
}
