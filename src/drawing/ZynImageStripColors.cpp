#include <algorithm>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "drawing/BitmapEffects.h"
#include "drawing/BitmapRecord.h"
#include "drawing/ZynDibBits.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynImageStrip.h"
#include "drawing/ZynResampleContributions.h"
#include "drawing/ZynSelectors.h"
#include "svg/ZynSVGImage.h"

namespace
{

constexpr COLORREF NoColor = COLORREF(-1);

using Pictures = std::vector<std::shared_ptr<CZynSVGImage>>;

template <class Change>
void ChangePictures(const Pictures& pictures, Change change)
{
    for (const auto& picture : pictures) {
        if (picture)
            change(*picture);
    }
}

// Each pixel of a 32-bit bitmap as blue, green, red and alpha. FALSE for any other.
template <class Change>
BOOL ChangePixels(HBITMAP hBitmap, Change change)
{
    CZynDibBits bits;
    if (!bits.Attach(hBitmap) || bits.m_nBytesPerPixel != 4)
        return FALSE;
    for (int y = 0; y < bits.m_nHeight; ++y) {
        BYTE* pPixel = bits.Row(y);
        for (int x = 0; x < bits.Width(); ++x, pPixel += 4)
            change(pPixel);
    }
    return TRUE;
}

// The bitmap's colours where it has a table of them, else those of its pixels.
template <class Change>
void ChangeColors(HBITMAP hBitmap, Change change)
{
    const BITMAP record = DescribeBitmap(hBitmap);
    if (!record.bmWidth)
        return;
    CZynBitmapDC dc(hBitmap);
    if (record.bmBits && record.bmBitsPixel <= 8) {
        RGBQUAD table[256];
        const UINT nCount = ::GetDIBColorTable(dc, 0, 256, table);
        for (RGBQUAD& entry : std::span(table, nCount)) {
            const COLORREF clr = change(RGB(entry.rgbRed, entry.rgbGreen, entry.rgbBlue));
            entry = {GetBValue(clr), GetGValue(clr), GetRValue(clr), 0};
        }
        ::SetDIBColorTable(dc, 0, nCount, table);
        return;
    }
    for (int y = 0; y < record.bmHeight; ++y)
        for (int x = 0; x < record.bmWidth; ++x) {
            const COLORREF clr = dc.GetPixel(x, y), clrNew = change(clr);
            if (clrNew != clr)
                dc.SetPixel(x, y, clrNew);
        }
}

}

// --- Colours of the scheme

std::array<std::pair<COLORREF, COLORREF>, 4> GetStandardColors()
{
    const CZynSystemInfo& info = SystemInfo();
    return {{{RGB(0, 0, 0), info.m_clrBtnText},
             {RGB(128, 128, 128), info.m_clrBtnShadow},
             {RGB(192, 192, 192), info.m_clrBtnFace},
             {RGB(255, 255, 255), info.m_clrBtnHilite}}};
}

void MapStandardColors(HBITMAP hBitmap, BOOL bBack)
{
    const auto colors = GetStandardColors();
    ChangeColors(hBitmap, [&](COLORREF clr) {
        for (const auto& [clrStandard, clrSystem] : colors) {
            if (clr == (bBack ? clrSystem : clrStandard))
                return bBack ? clrStandard : clrSystem;
        }
        return clr;
    });
}

BOOL CZynImageStrip::MapTo3DColors(BOOL bRGBQuad, COLORREF clrSrc, COLORREF clrDest)
{
    if (IsAllSVG())
        return TRUE;
    if (!m_hbmImageWell)
        return FALSE;
    if (clrSrc != NoColor && clrDest != NoColor) {
        if (bRGBQuad)
            clrDest = RGB(GetBValue(clrDest), GetGValue(clrDest), GetRValue(clrDest));
        ChangeColors(m_hbmImageWell, [&](COLORREF clr) { return clr == clrSrc ? clrDest : clr; });
    } else {
        MapStandardColors(m_hbmImageWell);
    }
    OnWellChanged();
    return TRUE;
}

BOOL CZynImageStrip::AdaptColors(COLORREF clrBase, COLORREF clrTone, BOOL bExtra)
{
    ChangePictures(m_arSVGItems, [&](CZynSVGImage& picture) { picture.AdaptColors(clrBase, clrTone, bExtra); });
    OnPicturesChanged();
    if (IsAllSVG())
        return TRUE;
    if (!m_hbmImageWell)
        return FALSE;
    const BOOL bResult = CZynGdiPainter::AdaptBitmapColors(m_hbmImageWell.InPlace(), clrBase, clrTone, bExtra,
                                                           m_clrTransparent, m_nBitsPerPixel);
    OnWellChanged();
    return bResult;
}

BOOL CZynImageStrip::InvertColors()
{
    ChangePictures(m_arSVGItems, [](CZynSVGImage& picture) { picture.InvertColors(); });
    const BOOL bResult = IsAllSVG() || InvertBitmapColors(m_hbmImageWell, GetBackColor());
    OnWellChanged();
    return bResult;
}

BOOL CZynImageStrip::InvertLightness()
{
    ChangePictures(m_arSVGItems, [](CZynSVGImage& picture) { picture.InvertLightness(); });
    const BOOL bResult = IsAllSVG() || InvertBitmapColors(m_hbmImageWell, GetBackColor(), TRUE);
    OnWellChanged();
    return bResult;
}

void CZynImageStrip::InvertForDarkLook(HBITMAP hBitmap)
{
    InvertBitmapColors(hBitmap, GetBackColor(), TRUE);
    m_bDarkConverted = IsDarkLook(TRUE);
}

BOOL CZynImageStrip::ConvertToGrayScale(double dLightness, BOOL bRemember)
{
    if (!m_hbmImageWell)
        return FALSE;
    ChangePictures(m_arSVGItems, [&](CZynSVGImage& picture) { picture.ConvertToGrayScale(dLightness); });
    m_bGrayScaleSet = bRemember;
    m_dGrayScaleLightness = dLightness;
    const BOOL bResult = IsAllSVG() || GrayScaleBitmap(m_hbmImageWell, GetBackColor(), FALSE, dLightness);
    OnWellChanged();
    return bResult;
}

BOOL CZynImageStrip::MakeLighter(double dRatio)
{
    ChangePictures(m_arSVGItems, [&](CZynSVGImage& picture) { picture.MakeLighter(dRatio); });
    const BOOL bResult = IsAllSVG() || AdjustBitmapLightness(m_hbmImageWell, GetBackColor(), 1 + dRatio);
    OnWellChanged();
    return bResult;
}

BOOL CZynImageStrip::AdjustLightness(double dFactor)
{
    ChangePictures(m_arSVGItems, [&](CZynSVGImage& picture) {
        if (dFactor > 1)
            picture.MakeLighter(dFactor - 1);
        else if (dFactor < 1)
            picture.MakeDarker(dFactor);
    });
    const BOOL bResult = IsAllSVG() || AdjustBitmapLightness(m_hbmImageWell, GetBackColor(), dFactor);
    OnWellChanged();
    return bResult;
}

BOOL CZynImageStrip::SetGrayLightness(int nPercentage)
{
    m_bGrayLightnessSet = TRUE;
    m_nGrayLightness = nPercentage;
    if (!m_hbmImageWell || SystemInfo().m_nBitsPerPixel <= 8)
        return TRUE;
    const double dLightness = (nPercentage > 0 ? nPercentage : 130) * 0.01;
    ChangePictures(m_arSVGItems, [&](CZynSVGImage& picture) { picture.ConvertToGrayScale(dLightness); });
    const BOOL bResult = IsAllSVG() || GrayScaleByLightness(m_hbmImageWell, GetBackColor(), dLightness);
    OnWellChanged();
    return bResult;
}

BOOL CZynImageStrip::ConvertToMonochrome()
{
    if (m_nBitsPerPixel < 32 || SystemInfo().m_nBitsPerPixel <= 8)
        return TRUE;
    ChangePictures(m_arSVGItems, [](CZynSVGImage& picture) { picture.ConvertToMonochrome(); });
    OnPicturesChanged();
    if (IsAllSVG())
        return TRUE;
    // What is nearly white is paper, and the rest is drawn on it.
    constexpr double Paper = 0.87;
    const BOOL bResult = ChangePixels(m_hbmImageWell, [](BYTE* pPixel) {
        const BYTE alpha = pPixel[3];
        const int nLightness =
            std::max({pPixel[0], pPixel[1], pPixel[2]}) + std::min({pPixel[0], pPixel[1], pPixel[2]});
        std::fill_n(pPixel, 4, nLightness >= 2 * alpha * Paper ? 0 : alpha);
    });
    OnWellChanged();
    return bResult;
}

// --- Alpha

BOOL CZynImageStrip::PreMultiplyAlpha(HBITMAP hBitmap)
{
    BOOL bHasAlpha = FALSE, bMultiplied = TRUE;
    if (!ChangePixels(hBitmap, [&](const BYTE* pPixel) {
            bHasAlpha |= pPixel[3] != 0;
            bMultiplied &= std::max({pPixel[0], pPixel[1], pPixel[2]}) <= pPixel[3];
        }))
        return FALSE;
    if (m_bCheckPreMultiplied && bMultiplied)
        return TRUE;
    if (!bHasAlpha) { // many programs write 32 bits and mean 24
        const COLORREF clrKey = GetKeyColor();
        return ChangePixels(hBitmap, [&](BYTE* pPixel) {
            if (RGB(pPixel[2], pPixel[1], pPixel[0]) == clrKey)
                std::fill_n(pPixel, 4, BYTE(0));
            else
                pPixel[3] = 255;
        });
    }
    return ChangePixels(hBitmap, [](BYTE* pPixel) {
        for (BYTE& channel : std::span(pPixel, 3))
            channel = BYTE((channel * pPixel[3] * 2 + 255) / 510);
    });
}

BOOL CZynImageStrip::UnPreMultiplyAlpha(HBITMAP hBitmap)
{
    return ChangePixels(hBitmap, [](BYTE* pPixel) {
        const int alpha = pPixel[3];
        if (alpha == 0 || alpha == 255)
            return;
        for (BYTE& channel : std::span(pPixel, 3))
            channel = BYTE(std::min((channel * 510 + alpha) / (2 * alpha), 255));
    });
}

BOOL CZynImageStrip::IsAlphaBlendSupported()
{
    return SystemInfo().m_bAlphaSupported;
}

BOOL CZynImageStrip::ConvertTo32Bits(COLORREF clrTransparent)
{
    if (!m_hbmImageWell)
        return FALSE;
    if (m_nBitsPerPixel >= 32)
        return TRUE;
    HBITMAP hNew =
        CZynGdiPainter::BitmapTo32bpp(m_hbmImageWell, clrTransparent != NoColor ? clrTransparent : m_clrTransparent);
    if (!hNew)
        return FALSE;
    if (IsMirroredWhenDrawn()) // which ends with the 24 bits
        MirrorBitmap(hNew, m_sizeImage.cx);
    if (m_clrTransparent != NoColor)
        m_clrTransparentSaved = m_clrTransparent;
    m_clrTransparent = NoColor;
    m_nBitsPerPixel = 32;
    SetWell(hNew);
    return TRUE;
}

BOOL CZynImageStrip::IncreaseDepth(int nBitsPerPixel)
{
    if (!m_hbmImageWell)
        m_nBitsPerPixel = std::max(m_nBitsPerPixel, nBitsPerPixel);
    if (nBitsPerPixel <= m_nBitsPerPixel)
        return TRUE;
    if (nBitsPerPixel >= 32)
        return ConvertTo32Bits();
    const BITMAP well = DescribeBitmap(m_hbmImageWell);
    HBITMAP hNew = CZynGdiPainter::CreateDIB24(CSize(well.bmWidth, well.bmHeight));
    if (!hNew)
        return FALSE;
    {
        CZynBitmapDC dcOld(m_hbmImageWell), dcNew(hNew);
        dcNew.BitBlt(0, 0, well.bmWidth, well.bmHeight, &dcOld, 0, 0, SRCCOPY);
    }
    m_nBitsPerPixel = 24;
    SetWell(hNew);
    return TRUE;
}

// --- Size

BOOL CZynImageStrip::Scale(double dRatio, BOOL bCheckAutoScale)
{
    if ((bCheckAutoScale && ScalesWhenDrawn()) || !m_hbmImageWell || m_nBitsPerPixel < 24 || !(dRatio > 0))
        return FALSE;
    if (dRatio == 1.0)
        return TRUE;
    if (!Resize(CSize(int(m_sizeImage.cx * dRatio + 0.5), int(m_sizeImage.cy * dRatio + 0.5)), bCheckAutoScale))
        return FALSE;
    m_dScale *= dRatio;
    return TRUE;
}

BOOL CZynImageStrip::Resize(CSize sizeNew, BOOL bCheckAutoScale)
{
    if ((bCheckAutoScale && ScalesWhenDrawn()) || !m_hbmImageWell || m_nBitsPerPixel < 24)
        return FALSE;
    if (sizeNew == m_sizeImage || std::min(sizeNew.cx, sizeNew.cy) <= 0 || m_iCount == 0 ||
        std::min(m_sizeImage.cx, m_sizeImage.cy) <= 0)
        return TRUE;
    if (!ConvertTo32Bits())
        return FALSE;

    // A single image may hold its states one below the other.
    const BITMAP well = DescribeBitmap(m_hbmImageWell);
    const int nColumns = m_iCount;
    const int nRows = m_iCount == 1 ? std::max<int>(well.bmHeight / m_sizeImage.cy, 1) : 1;
    CZynBitmapRef resized(CZynGdiPainter::CreateDIB32(CSize(nColumns * sizeNew.cx, nRows * sizeNew.cy)));
    if (!resized)
        return FALSE;
    // Each by itself, so that none takes colour from its neighbour.
    for (int i = 0; !IsAllSVG() && i < nColumns * nRows; ++i) {
        const auto cell = [&](CSize size) {
            return CRect(CPoint(i % nColumns * size.cx, i / nColumns * size.cy), size);
        };
        if (!ResampleBitmap(resized, cell(sizeNew), m_hbmImageWell, cell(m_sizeImage)))
            return FALSE;
    }
    if (m_sizeImageUnscaled == CSize(0, 0))
        m_sizeImageUnscaled = m_sizeImage;
    m_sizeImage = sizeNew;
    SetWell(resized.Detach());
    return TRUE;
}

// --- Mirroring

BOOL CZynImageStrip::Mirror()
{
    ChangePictures(m_arSVGItems, [](CZynSVGImage& picture) { picture.Mirror(); });
    OnPicturesChanged();
    if (IsAllSVG())
        return TRUE;
    for (CZynBitmapRef* pBitmap : {&m_hbmImageWell, &m_hbmImageLight, &m_hbmImageShadow}) {
        if (*pBitmap && !MirrorBitmap(pBitmap->InPlace(), m_sizeImage.cx))
            return FALSE;
    }
    m_hbmImageGray = m_hbmScaled = CZynBitmapRef();
    return TRUE;
}

BOOL CZynImageStrip::MirrorVert()
{
    for (CZynBitmapRef* pBitmap : {&m_hbmImageWell, &m_hbmImageLight, &m_hbmImageShadow}) {
        if (*pBitmap && !MirrorBitmapVert(pBitmap->InPlace(), m_sizeImage.cy))
            return FALSE;
    }
    m_hbmImageGray = m_hbmScaled = CZynBitmapRef();
    return TRUE;
}

BOOL CZynImageStrip::MirrorBitmap(HBITMAP& hBitmap, int cxImage)
{
    if (cxImage <= 0 || !hBitmap)
        return TRUE;
    const BITMAP record = DescribeBitmap(hBitmap);
    CZynBitmapRef copy(CopyBitmap(hBitmap));
    CZynBitmapDC dcFrom(copy), dcTo(hBitmap);
    if (!dcFrom.IsValid() || !dcTo.IsValid())
        return FALSE;
    for (int x = 0; x + cxImage <= record.bmWidth; x += cxImage)
        dcTo.StretchBlt(x + cxImage - 1, 0, -cxImage, record.bmHeight, &dcFrom, x, 0, cxImage, record.bmHeight,
                        SRCCOPY);
    return TRUE;
}

BOOL CZynImageStrip::MirrorBitmapVert(HBITMAP& hBitmap, int cyImage)
{
    if (cyImage <= 0 || !hBitmap)
        return TRUE;
    const BITMAP record = DescribeBitmap(hBitmap);
    CZynBitmapRef copy(CopyBitmap(hBitmap));
    CZynBitmapDC dcFrom(copy), dcTo(hBitmap);
    if (!dcFrom.IsValid() || !dcTo.IsValid())
        return FALSE;
    for (int y = 0; y + cyImage <= record.bmHeight; y += cyImage)
        dcTo.StretchBlt(0, y + cyImage - 1, record.bmWidth, -cyImage, &dcFrom, 0, y, record.bmWidth, cyImage, SRCCOPY);
    return TRUE;
}
