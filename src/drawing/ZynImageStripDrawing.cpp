#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynThemeAnswers.h"
#include "drawing/BitmapEffects.h"
#include "drawing/BitmapRecord.h"
#include "drawing/PainterPixels.h"
#include "drawing/ZynDibBits.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynImageStrip.h"
#include "drawing/ZynSelectors.h"
#include "svg/ZynSVGImage.h"

namespace
{

constexpr COLORREF Ground = RGB(1, 254, 3); // stands for "nothing here" where states are pieced together

// Brush where the mask is black or where it is white; the other half stays.
constexpr DWORD BrushWhereBlack = 0x00B8074A;
constexpr DWORD BrushWhereWhite = 0x00E20746;

constexpr BYTE DisabledAlpha = 127;
constexpr BYTE InactiveAlpha = 150;
constexpr BYTE DisabledPictureAlpha = 100;

CCriticalSection& Lock()
{
    static auto* lock = new CCriticalSection; // as long as the program
    return *lock;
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
    static auto* dc = [] {
        auto* fresh = new CDC; // as long as the program
        fresh->CreateCompatibleDC(nullptr);
        return fresh;
    }();
    return *dc;
}

// Gives what it held before. Within a pass most images come from the same bitmap.
HGDIOBJ SelectSource(HGDIOBJ bitmap)
{
    static HGDIOBJ selected = ::GetCurrentObject(SourceDC(), OBJ_BITMAP);
    const HGDIOBJ before = selected;
    if (bitmap != selected && ::SelectObject(SourceDC(), bitmap))
        selected = bitmap;
    return before;
}

class SourceScope
{
public:
    explicit SourceScope(HBITMAP bitmap) : m_hBefore(SelectSource(bitmap)) {}
    ~SourceScope() { SelectSource(m_hBefore); }
    SourceScope(const SourceScope&) = delete;

private:
    HGDIOBJ m_hBefore;
};

// Room to piece an image together; it grows to what was needed.
class Workbench
{
public:
    explicit Workbench(BOOL mask) : m_bMask(mask) { m_dc.CreateCompatibleDC(nullptr); }

    CDC& Reserve(CSize size)
    {
        if (size.cx > m_size.cx || size.cy > m_size.cy) {
            m_size = CSize(std::max(size.cx, m_size.cx), std::max(size.cy, m_size.cy));
            HBITMAP fresh =
                m_bMask ? ::CreateBitmap(m_size.cx, m_size.cy, 1, 1, nullptr) : CZynGdiPainter::CreateDIB32(m_size);
            ::SelectObject(m_dc, fresh);
            m_bitmap = CZynBitmapRef(fresh);
        }
        return m_dc;
    }

    // Lays the corner of that size over the rectangle, without pixels of the key colour.
    BOOL BlendOnto(CDC* dc, const CRect& rect, CSize size, COLORREF keyColor, BYTE alpha)
    {
        CZynDibBits bits;
        bits.Attach(m_bitmap);
        for (int y = 0; y < size.cy; ++y)
            for (DWORD& pixel : std::span(reinterpret_cast<DWORD*>(bits.Row(y)), size_t(size.cx)))
                pixel = keyColor != NoColor && (pixel & 0xFFFFFF) == ColorToPixel(keyColor) ? 0 : pixel | 0xFF000000;
        return ::AlphaBlend(*dc, rect.left, rect.top, rect.Width(), rect.Height(), m_dc, 0, 0, size.cx, size.cy,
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
    static auto* bench = new Workbench(FALSE);
    return *bench;
}

Workbench& MaskBench()
{
    static auto* bench = new Workbench(TRUE);
    return *bench;
}

// Pictures in another size are averaged, not thinned out.
class SmoothScope
{
public:
    SmoothScope(CDC* dc, BOOL stretch) : m_pDC(stretch ? dc : nullptr)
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
void AlignAlong(LONG& from, LONG& to, LONG& srcFrom, LONG& srcTo, int align)
{
    const LONG first = from, end = to, length = srcTo - srcFrom;
    if (align == CZynImageStrip::AlignNear)
        to = from + length;
    else if (align == CZynImageStrip::AlignFar)
        from = to - length;
    else if (align == CZynImageStrip::AlignCenter)
        to = (from += (to - from - length) / 2) + length;
    else
        return;
    srcFrom += std::max(first - from, 0);
    from = std::max(from, first);
    to = std::min(to, end);
    srcTo = srcFrom + (to - from);
}

}

// --- Passes

BOOL CZynImageStrip::PrepareDraw(CZynImageDrawState& ds, CSize imageDestSize, BOOL fadeInactive, BOOL useScaled)
{
    if (!m_hbmImageWell)
        return FALSE;
    if (m_bMultiThreaded)
        Lock().Lock();
    useScaled = useScaled && ScalesWhenDrawn() && m_nBitsPerPixel >= 24;
    if (imageDestSize.cx > 0 && imageDestSize.cy > 0)
        m_sizeImageDest = imageDestSize;
    else if ((useScaled || IsAllSVG()) && ScalesWhenDrawn())
        m_sizeImageDest = CSize(CZynCommonTools::ScalePointByDpi(m_sizeImage.cx, m_sizeImage.cy, &CWnd::wndTop));
    else
        m_sizeImageDest = m_sizeImage;
    m_bGray = ds.m_bGray;
    m_bFadeActive = m_bDrawScaled = FALSE;
    if (IsAllSVG())
        return TRUE;

    m_bDrawScaled = useScaled && m_sizeImageDest != m_sizeImage && PrepareScaledImages(m_sizeImageDest);
    if (m_bDrawScaled) {
        ds.m_hBefore = SelectSource(HBITMAP(m_hbmScaled));
        return TRUE;
    }
    if (fadeInactive && m_nBitsPerPixel < 32 && !m_hbmImageLight)
        CreateStateImages(StateFaded);
    if (m_bGray && !m_hbmImageGray)
        CreateStateImages(StateGray);
    if (!m_hbmImageShadow && !SystemInfo().m_bHighContrast && !SystemInfo().m_bHighContrastLight)
        CreateStateImages(StateShadow);
    m_bFadeActive = fadeInactive && m_hbmImageLight && (m_nBitsPerPixel <= 4 || m_bFadeAnyDepth);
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

BOOL CZynImageStrip::Draw(CDC* dc, int x, int y, int index, BOOL hilite, BOOL disabled, BOOL indeterminate, BOOL shadow,
                          BOOL inactive, BYTE alpha, BOOL ignoreAlpha, int svgMode)
{
    return Draw(dc, CPoint(x, y), index,
                {hilite, disabled, indeterminate, shadow, inactive, alpha, ignoreAlpha, svgMode});
}

BOOL CZynImageStrip::Draw(CDC* dc, CPoint point, int index, const CZynImageLook& look)
{
    if (!dc || index < 0 || index >= m_iCount)
        return FALSE;
    const CSize destSize = m_sizeImageDest.cx > 0 ? m_sizeImageDest : m_sizeImage;
    m_rectLastDraw = CRect(point, destSize);
    if (look.shadow && SystemInfo().m_nBitsPerPixel <= 8)
        return TRUE;
    if (CZynSVGImage* picture = GetSVG(index))
        return look.shadow || DrawPicture(dc, m_rectLastDraw, *picture, look.disabled || m_bGray,
                                          look.disabled ? DisabledPictureAlpha : 255, look.svgMode);

    const CRect cellRect(CPoint(index * m_sizeImage.cx, 0), m_sizeImage);
    if (m_bDrawScaled && !look.shadow) {
        const CRect scaledRect(CPoint(index * destSize.cx, 0), destSize);
        return Blit(dc, m_rectLastDraw, scaledRect, m_hbmScaled, 32, look.disabled ? DisabledAlpha : look.alpha,
                    look.ignoreAlpha);
    }
    if (look.shadow && m_hbmImageShadow)
        return Blit(dc, m_rectLastDraw, cellRect, m_hbmImageShadow, 32, look.alpha, FALSE);

    HBITMAP source = m_hbmImageWell;
    if (m_bGray && m_hbmImageGray)
        source = m_hbmImageGray;
    else if (m_bFadeActive && look.inactive && !look.disabled && m_nBitsPerPixel < 32)
        source = m_hbmImageLight;
    const BOOL isScaled = destSize != m_sizeImage;
    const BOOL hilite = look.hilite && !isScaled, indeterminate = look.indeterminate && !isScaled;
    // Images of many colours show their states by alpha and leave the ground to the theme.
    if (look.shadow || ((hilite || look.disabled) && m_nBitsPerPixel < 24)) {
        DrawClassicState(dc, m_rectLastDraw, cellRect, source, hilite, look.disabled, indeterminate, look.shadow);
        if (look.shadow || look.disabled)
            return TRUE;
    }
    if (look.disabled && m_nBitsPerPixel < 32 && !CZynGdiPainter::m_bAlphaCorrect) {
        DrawGrayed(dc, m_rectLastDraw, cellRect, source);
        return TRUE;
    }
    BYTE alpha = look.alpha;
    if (look.disabled)
        alpha = DisabledAlpha;
    else if (look.inactive && m_bFadeActive && m_nBitsPerPixel >= 32)
        alpha = InactiveAlpha;
    return Blit(dc, m_rectLastDraw, cellRect, source, m_nBitsPerPixel, alpha, look.ignoreAlpha);
}

// --- Into a rectangle

BOOL CZynImageStrip::DrawEx(CDC* dc, CRect rect, int index, int horzAlign, int vertAlign, CRect srcRect, BYTE alpha,
                            BOOL ignoreAlpha, int svgMode)
{
    if (!dc || index < 0 || index >= m_iCount)
        return FALSE;
    const CSize cellSize = ScalesWhenDrawn()
                               ? CSize(CZynCommonTools::ScalePointByDpi(m_sizeImage.cx, m_sizeImage.cy, &CWnd::wndTop))
                               : m_sizeImage;
    if (srcRect.IsRectEmpty()) {
        srcRect = CRect(CPoint(0, 0), cellSize);
    } else if (cellSize != m_sizeImage) {
        const auto scale = [](LONG& from, LONG& to, int unscaled, int scaled) {
            const auto scaleOne = [&](LONG n) {
                return n % unscaled ? LONG(CZynCommonTools::ScaleByDpi(n, &CWnd::wndTop)) : n / unscaled * scaled;
            };
            const bool isWhole = to == from + unscaled;
            from = scaleOne(from);
            to = isWhole ? from + scaled : scaleOne(to);
        };
        scale(srcRect.left, srcRect.right, m_sizeImage.cx, cellSize.cx);
        scale(srcRect.top, srcRect.bottom, m_sizeImage.cy, cellSize.cy);
    }
    AlignAlong(rect.left, rect.right, srcRect.left, srcRect.right, horzAlign);
    AlignAlong(rect.top, rect.bottom, srcRect.top, srcRect.bottom, vertAlign);
    if (srcRect.IsRectEmpty() || rect.IsRectEmpty())
        return FALSE;

    // Parts of pictures, which skins stretch, come from the bitmap.
    CZynSVGImage* picture = GetSVG(index);
    if (picture && srcRect == CRect(CPoint(0, 0), cellSize))
        return DrawPicture(dc, rect, *picture, alpha <= 128, alpha, svgMode);
    if (picture && !m_bRendered)
        RenderSVGIntoWell();

    const ThreadScope scope;
    if (cellSize.cx > m_sizeImage.cx && PrepareScaledImages(cellSize)) {
        srcRect.OffsetRect(index * cellSize.cx, 0);
        return Blit(dc, rect, srcRect, m_hbmScaled, 32, alpha, ignoreAlpha);
    }
    srcRect.OffsetRect(index * m_sizeImage.cx, 0);
    return Blit(dc, rect, srcRect, m_hbmImageWell, m_nBitsPerPixel, alpha, ignoreAlpha);
}

// --- The ways to draw

BOOL CZynImageStrip::DrawPicture(CDC* dc, CRect rect, CZynSVGImage& picture, BOOL disabled, BYTE alpha,
                                 int svgMode) const
{
    if (IsRTL() && m_bRTLMirror)
        std::swap(rect.left, rect.right);
    if (svgMode == SvgAsIs || disabled || !SystemInfo().m_bConvertSvgLooks)
        return picture.Draw(dc, rect, disabled, alpha, TRUE, m_bSVGDrawOption1, FALSE, m_bSVGDrawOption2);
    CZynSVGImage converted(picture);
    if (svgMode == SvgInverted)
        converted.InvertLightness();
    else
        converted.ConvertToMonochrome();
    return converted.Draw(dc, rect, FALSE, alpha, FALSE, m_bSVGDrawOption1, FALSE, m_bSVGDrawOption2);
}

BOOL CZynImageStrip::Blit(CDC* dc, const CRect& rect, const CRect& srcRect, HBITMAP sourceBitmap, int depth, BYTE alpha,
                          BOOL ignoreAlpha) const
{
    const SmoothScope smooth(dc, rect.Size() != srcRect.Size());
    const SourceScope source(sourceBitmap);
    CDC& sourceDC = SourceDC();
    if (depth >= 32)
        return ::AlphaBlend(*dc, rect.left, rect.top, rect.Width(), rect.Height(), sourceDC, srcRect.left, srcRect.top,
                            srcRect.Width(), srcRect.Height(),
                            {AC_SRC_OVER, 0, alpha, BYTE(ignoreAlpha ? 0 : AC_SRC_ALPHA)});

    const BOOL mirror = IsMirroredWhenDrawn();
    const auto copyTo = [&](CDC* target, const CRect& targetRect) {
        return target->StretchBlt(mirror ? targetRect.right - 1 : targetRect.left, targetRect.top,
                                  mirror ? -targetRect.Width() : targetRect.Width(), targetRect.Height(), &sourceDC,
                                  srcRect.left, srcRect.top, srcRect.Width(), srcRect.Height(),
                                  SRCCOPY | NOMIRRORBITMAP);
    };
    if (m_clrTransparent == NoColor && alpha == 255 && !CZynGdiPainter::m_bAlphaCorrect)
        return copyTo(dc, rect);
    copyTo(&ColorBench().Reserve(srcRect.Size()), CRect(CPoint(0, 0), srcRect.Size()));
    return ColorBench().BlendOnto(dc, rect, srcRect.Size(), m_clrTransparent, alpha);
}

// Disabled images of many colours without alpha.
void CZynImageStrip::DrawGrayed(CDC* paintDC, const CRect& rect, const CRect& srcRect, HBITMAP sourceBitmap) const
{
    const SmoothScope smooth(paintDC, rect.Size() != srcRect.Size());
    const CRect benchRect(CPoint(0, 0), srcRect.Size());
    CDC& dc = ColorBench().Reserve(srcRect.Size());
    {
        const SourceScope source(sourceBitmap);
        dc.BitBlt(0, 0, benchRect.right, benchRect.bottom, &SourceDC(), srcRect.left, srcRect.top, SRCCOPY);
    }
    if (IsMirroredWhenDrawn())
        CZynGdiPainter(dc).MirrorRect(benchRect);
    CZynGdiPainter(dc).GrayRect(benchRect, -1, GetBackColor(), CZynThemeAnswers::Current().GetImageBackgroundColor());
    ColorBench().BlendOnto(paintDC, rect, srcRect.Size(), m_clrTransparent, 255);
}

// The look of the first toolbars: disabled images embossed, checked ones on a lighter ground. Only the shape of the
// image counts.
void CZynImageStrip::DrawClassicState(CDC* paintDC, const CRect& rect, const CRect& srcRect, HBITMAP source,
                                      BOOL checked, BOOL disabled, BOOL indeterminate, BOOL shadow) const
{
    const SmoothScope smooth(paintDC, rect.Size() != srcRect.Size());
    const CSize size = srcRect.Size();
    CDC& dc = ColorBench().Reserve(size + CSize(2, 2));
    FillSolid(dc, CRect(CPoint(0, 0), size + CSize(2, 2)), Ground);
    dc.SetTextColor(RGB(0, 0, 0));
    dc.SetBkColor(RGB(255, 255, 255));
    const auto apply = [&](HBRUSH brush, int offset, DWORD rop) {
        HGDIOBJ old = ::SelectObject(dc, brush);
        dc.BitBlt(offset, offset, size.cx, size.cy, &MaskBench().Reserve(size), 0, 0, rop);
        ::SelectObject(dc, old);
    };
    CZynSystemInfo& info = SystemInfo();
    if (disabled || indeterminate || shadow) {
        CreateMask(srcRect, source, TRUE, FALSE);
        if (disabled && CZynThemeAnswers::Current().m_bEmbossDisabledImage)
            apply(info.m_hbrBtnHilite, 1, BrushWhereBlack);
        apply(info.m_hbrBtnShadow, 0, BrushWhereBlack);
    }
    if (checked || indeterminate) {
        CreateMask(srcRect, source, !indeterminate, disabled);
        apply(info.m_brLight, 0, BrushWhereWhite);
    }
    ColorBench().BlendOnto(paintDC, rect, size, Ground, 255);
}

// Black where the image is, white around it.
void CZynImageStrip::CreateMask(const CRect& srcRect, HBITMAP sourceBitmap, BOOL hilite, BOOL hiliteShadow) const
{
    const CSize size = srcRect.Size();
    CDC& maskDC = MaskBench().Reserve(size + CSize(2, 2));
    maskDC.PatBlt(0, 0, size.cx + 2, size.cy + 2, WHITENESS);

    // The colours of the background become white. Images with alpha need a background first.
    static auto* ground = new Workbench(FALSE);
    CDC& dc = ground->Reserve(size);
    const COLORREF backColor = GetBackColor();
    FillSolid(dc, CRect(CPoint(0, 0), size), backColor);
    {
        const SourceScope source(sourceBitmap);
        CDC& sourceDC = SourceDC();
        if (m_nBitsPerPixel >= 32)
            ::AlphaBlend(dc, 0, 0, size.cx, size.cy, sourceDC, srcRect.left, srcRect.top, size.cx, size.cy,
                         {AC_SRC_OVER, 0, 255, AC_SRC_ALPHA});
        else
            dc.BitBlt(0, 0, size.cx, size.cy, &sourceDC, srcRect.left, srcRect.top, SRCCOPY);
    }
    dc.SetBkColor(backColor);
    maskDC.BitBlt(0, 0, size.cx, size.cy, &dc, 0, 0, SRCCOPY);
    if (hilite) {
        dc.SetBkColor(SystemInfo().m_clrBtnHilite);
        maskDC.BitBlt(0, 0, size.cx, size.cy, &dc, 0, 0, SRCPAINT);
        if (hiliteShadow)
            maskDC.BitBlt(1, 1, size.cx + 1, size.cy + 1, &maskDC, 0, 0, SRCAND);
    }
}

void CZynImageStrip::FillDitheredRect(CDC* dc, const CRect& rect)
{
    CBrush& brush = SystemInfo().m_brLight;
    if (!CZynGdiPainter::m_bAlphaCorrect) {
        dc->FillRect(rect, &brush);
        return;
    }
    LOGBRUSH record{};
    brush.GetLogBrush(&record);
    CZynGdiPainter(*dc).DrawRect(rect, record.lbColor, NoColor);
}

// --- Images for states and sizes

BOOL CZynImageStrip::CreateStateImages(int type)
{
    if (IsAllSVG())
        return TRUE;
    CZynThemeAnswers& theme = CZynThemeAnswers::Current();
    const COLORREF keyColor = GetBackColor();
    if (type == StateGray) {
        m_hbmImageGray = CZynBitmapRef(m_hbmImageWell ? CopyBitmap(m_hbmImageWell) : nullptr);
        GrayScaleBitmap(m_hbmImageGray, keyColor, FALSE, theme.GetImageFadeFactor());
        return TRUE;
    }

    if (type == StateFaded) {
        if (!theme.m_bFadeInactiveImage || m_nBitsPerPixel == 0 || (m_nBitsPerPixel > 4 && !m_bFadeAnyDepth))
            return FALSE;
        m_hbmImageLight = CZynBitmapRef();
        if (!m_hbmImageWell || SystemInfo().m_nBitsPerPixel <= 8)
            return TRUE;
        m_hbmImageLight = CZynBitmapRef(CZynGdiPainter::BitmapTo32bpp(m_hbmImageWell));
        const BITMAP well = DescribeBitmap(m_hbmImageWell);
        CZynBitmapDC dc(m_hbmImageLight);
        return CZynGdiPainter(dc).HighlightRect(CRect(0, 0, well.bmWidth, well.bmHeight), m_nFadePercentage, keyColor);
    }

    if (!theme.m_bShadowHighlightedImage && !m_bAlwaysShadows)
        return FALSE;
    m_hbmImageShadow = CZynBitmapRef();
    if (!m_hbmImageWell || SystemInfo().m_nBitsPerPixel <= 8)
        return TRUE;
    m_hbmImageShadow = CZynBitmapRef(CZynGdiPainter::BitmapTo32bpp(m_hbmImageWell, keyColor));
    const DWORD shadow =
        ColorToPixel(CZynGdiPainter::ScaleColorPercent(theme.GetDisabledImageBaseColor(), 67)) | 0xFF000000;
    CZynDibBits bits;
    if (!bits.Attach(m_hbmImageShadow))
        return FALSE;
    for (int y = 0; y < bits.m_nHeight; ++y)
        for (DWORD& pixel : std::span(reinterpret_cast<DWORD*>(bits.Row(y)), size_t(bits.Width()))) {
            const DWORD alpha = pixel >> 24;
            pixel = 0;
            for (int shift : {0, 8, 16, 24})
                pixel |= (shadow >> shift & 255) * alpha / 255 << shift;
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
    if (scaled.Resize(size, FALSE)) {
        scaled.RenderSVGIntoWell();
        m_hbmScaled = scaled.m_hbmImageWell;
    }
    return m_hbmScaled != nullptr;
}

void CZynImageStrip::RenderSVGIntoWell()
{
    if (m_nSVGCount == 0 || !m_hbmImageWell)
        return;
    m_bRendered = TRUE;
    CZynBitmapDC wellDC(m_hbmImageWell);
    for (int i = 0; i < m_iCount; ++i) {
        CZynSVGImage* svg = GetSVG(i);
        CZynBitmapRef picture(svg ? svg->ExportToBitmapAtSize(m_sizeImage) : nullptr);
        if (!picture)
            continue;
        if (IsRTL() && m_bRTLMirror)
            MirrorBitmap(picture.InPlace(), m_sizeImage.cx);
        CZynBitmapDC pictureDC(picture);
        wellDC.BitBlt(i * m_sizeImage.cx, 0, m_sizeImage.cx, m_sizeImage.cy, &pictureDC, 0, 0, SRCCOPY);
    }
}
