/*
 * Turns the cells of an image strip into icons, bitmaps, image lists, regions, clipboard contents
 * and files. A cell is either pixels in the common bitmap m_hbmImageWell or an SVG picture found
 * by GetSVG, and the extracting methods ask for the picture first, so that it can be drawn in the
 * wanted size. Changes to pixels are made on a temporary strip or on the copy from RenderedWell,
 * which leaves the strip's own bitmap as it was. Raster icons go by way of ExportToImageList, BMP
 * files through CreateDIBFromBitmap and then WriteBMPFile.
 */
#include <algorithm>

#include "core/TranslatedText.h"
#include "core/ZynClipboard.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceData.h"
#include "core/ZynValueScope.h"
#include "drawing/BitmapEffects.h"
#include "drawing/BitmapRecord.h"
#include "drawing/ZynDibBits.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynImageStrip.h"
#include "drawing/ZynPngBitmap.h"
#include "drawing/ZynSelectors.h"
#include "resources/drawing/Ids.h"
#include "svg/ZynSVG.h"
#include "svg/ZynSVGImageList.h"

namespace
{

// Transparent pixels pass, and for the others the darkest of the three channels decides:
// 0xFFFFFFC8 has only 200 in blue and makes the icon not white, while 222 in all three still
// counts as white. A wholly transparent icon is white too.
bool IsWhite(HICON icon)
{
    constexpr std::uint32_t Paper = 222; // as ConvertToMonochrome has it
    const platform::IconPixels image = platform::PixelsOfIcon(icon);
    return std::all_of(image.pixels, image.pixels + image.width * image.height, [](std::uint32_t pixel) {
        return pixel >> 24 == 0 || std::min({pixel >> 16 & 255, pixel >> 8 & 255, pixel & 255}) >= Paper;
    });
}

}

// --- Icons and bitmaps of one image

HICON CZynImageStrip::ExtractIcon(int index, CSize size, BOOL noResize)
{
    if (index < 0 || index >= m_iCount)
        return nullptr;
    if (size == CSize(0, 0))
        size = m_sizeImage;
    if (CZynSVGImage* picture = GetSVG(index)) {
        if (!IsRTL() || !m_bRTLMirror)
            return picture->ExtractIcon(size);
        CZynSVGImage mirrored(*picture);
        mirrored.Mirror();
        return mirrored.ExtractIcon(size);
    }
    // Only strips of 24 bits and more are resized; with fewer bits, or with noResize, a raster
    // icon keeps the cell's own size whatever was asked for. The inner call names no size, so it
    // takes that of the resized strip and goes on to the image list below instead of coming back
    // in here.
    if (!noResize && size != m_sizeImage && m_nBitsPerPixel >= 24) {
        CZynImageStrip image;
        image.AddImageFrom(*this, index);
        return image.Resize(size, FALSE) ? image.ExtractIcon(0) : nullptr;
    }
    CZynImageStrip image;
    CImageList list;
    return image.AddImageFrom(*this, index) == 0 && image.ExportToImageList(list) ? list.ExtractIcon(0) : nullptr;
}

HBITMAP CZynImageStrip::ExtractBitmap(int index, CSize size)
{
    if (index < 0 || index >= m_iCount)
        return nullptr;
    // SVG pictures are drawn in the asked size, where (0, 0) stands for the cell size. A raster
    // cell is copied as it is, and size has no effect on it.
    if (CZynSVGImage* picture = GetSVG(index)) {
        HBITMAP bitmap = picture->ExportToBitmapAtSize(size == CSize(0, 0) ? m_sizeImage : size);
        if (bitmap && IsRTL() && m_bRTLMirror)
            MirrorBitmap(bitmap, DescribeBitmap(bitmap).bmWidth);
        return bitmap;
    }
    return CopyCell(index);
}

HICON CZynImageStrip::ExtractMonochromeIcon(int index, CSize size)
{
    if (const CZynSVGImage* picture = GetSVG(index)) {
        CZynSVGImage converted(*picture);
        converted.ConvertToMonochrome();
        if (size == CSize(0, 0))
            size = m_sizeImage;
        return converted.ExtractIcon(CSize(CZynCommonTools::ScalePointByDpi(size.cx, size.cy, &CWnd::wndTop)));
    }
    if (m_nBitsPerPixel < 32 || index < 0 || index >= m_iCount)
        return nullptr;
    CZynImageStrip image;
    image.AddImageFrom(*this, index);
    image.ConvertToMonochrome();
    return image.ExtractIcon(0, size);
}

HICON CZynImageStrip::CreateMonochromeIcon(HICON icon, BOOL small)
{
    const CSize size =
        small ? CSize(CZynCommonTools::ScalePointByDpi(16, 16, &CWnd::wndTop)) : CZynCommonTools::GetIconSize(icon);
    if (IsWhite(icon)) // nothing of it would be left
        return HICON(::CopyImage(icon, IMAGE_ICON, size.cx, size.cy, 0));
    CZynImageStrip image;
    image.m_bRTLMirror = FALSE;
    image.m_sizeImage = size;
    image.AddIcon(icon, TRUE);
    image.ConvertToMonochrome();
    return image.ExtractIcon(0);
}

// --- Image lists, bitmaps, regions

BOOL CZynImageStrip::ExportToImageList(CImageList& list, BOOL forceMask)
{
    list.DeleteImageList();
    if (!m_hbmImageWell)
        return FALSE;
    // For these depths the ILC_COLOR flag has the same value as the number of bits, as ILC_COLOR24
    // is 24. Others, such as 1 or 4, become ILC_COLOR4.
    const bool isKnownDepth = m_nBitsPerPixel == 8 || m_nBitsPerPixel == 16 || m_nBitsPerPixel >= 24;
    UINT flags = isKnownDepth ? UINT(m_nBitsPerPixel) : UINT(ILC_COLOR4);
    if (m_nBitsPerPixel < 32 || forceMask)
        flags |= ILC_MASK;
    if (SystemInfo().m_bRTL && !m_bRTLMirror)
        flags |= ILC_MIRROR | ILC_PERITEMMIRROR;
    // Both ways of adding below change the bitmap they are given: one takes the alpha out of the
    // colours, the other turns the masked colour black. So they get a copy, never the well.
    CZynBitmapRef images(RenderedWell());
    if (!images || !list.Create(m_sizeImage.cx, m_sizeImage.cy, flags, 0, 0))
        return FALSE;
    if (m_nBitsPerPixel >= 32) {
        UnPreMultiplyAlpha(images);
        return ::ImageList_Add(list, images, nullptr) >= 0;
    }
    return ::ImageList_AddMasked(list, images, GetBackColor()) >= 0;
}

// A copy of the bitmap that also shows the SVG pictures.
HBITMAP CZynImageStrip::RenderedWell()
{
    // With SVG pictures, a temporary strip is drawn into and then gives up its bitmap. Either way
    // the caller owns the result, which is null if the copy failed.
    if (m_nSVGCount == 0)
        return CopyBitmap(m_hbmImageWell);
    CZynImageStrip rendered;
    rendered.m_bRTLMirror = m_bRTLMirror;
    CopyTo(rendered);
    rendered.RenderSVGIntoWell();
    return rendered.DetachBitmap();
}

HBITMAP CZynImageStrip::CopyBitmap(HBITMAP bitmap)
{
    const BITMAP record = DescribeBitmap(bitmap);
    if (!record.bmWidth)
        return nullptr;
    CZynBitmapDC fromDC(bitmap);
    // The DC must already hold the source here, because the new bitmap takes its depth from what
    // is selected; an empty memory DC would yield a monochrome one.
    HBITMAP copy = ::CreateCompatibleBitmap(fromDC, record.bmWidth, record.bmHeight);
    CZynBitmapDC toDC(copy);
    toDC.BitBlt(0, 0, record.bmWidth, record.bmHeight, &fromDC, 0, 0, SRCCOPY);
    return copy;
}

// Starts with the full rectangle, extraSize included, and cuts the transparent pixels out of it,
// so the extra margin stays in the region. In bitmaps of 32 bits only an alpha of 0 is cut out and
// transparentColor is ignored. The caller owns the region.
HRGN CZynImageStrip::CreateRegion(HBITMAP bitmap, COLORREF transparentColor, CSize extraSize)
{
    const BITMAP record = DescribeBitmap(bitmap);
    HRGN region = ::CreateRectRgn(0, 0, record.bmWidth + extraSize.cx, record.bmHeight + extraSize.cy);
    HRGN gap = ::CreateRectRgn(0, 0, 0, 0);
    CZynDibBits bits;
    const BOOL alpha = bits.Attach(bitmap) && bits.m_nBytesPerPixel == 4;
    CZynBitmapDC dc(bitmap);
    const auto isTransparent = [&](int x, int y) {
        return alpha ? bits.Row(y)[x * 4 + 3] == 0 : dc.GetPixel(x, y) == transparentColor;
    };
    for (int y = 0; y < record.bmHeight; ++y)
        for (int x = 0; x < record.bmWidth; ++x) {
            // Whole runs are cut at once, which saves a region operation for each pixel. In a row
            // of five whose pixels 0, 1 and 4 are transparent, the gaps are 0 to 2 and 4 to 5. The
            // pixel that ends a run is known to be opaque, so the loop's own step may pass over
            // it.
            const int start = x;
            while (x < record.bmWidth && isTransparent(x, y))
                ++x;
            if (x == start)
                continue;
            ::SetRectRgn(gap, start, y, x, y + 1);
            ::CombineRgn(region, region, gap, RGN_DIFF);
        }
    ::DeleteObject(gap);
    return region;
}

BOOL CZynImageStrip::CopyToClipboard(int index)
{
    if (index < 0 || index >= m_iCount)
        return FALSE;
    const CSize size = GetSVG(index) && m_sizeImageUnscaled != CSize(0, 0) ? m_sizeImageUnscaled : m_sizeImage;
    CClientDC screenDC(nullptr);
    // Drawing would lose the alpha.
    const BOOL alpha = m_nBitsPerPixel >= 32;
    CZynBitmapRef picture(alpha ? ExtractBitmap(index, size) : ::CreateCompatibleBitmap(screenDC, size.cx, size.cy));
    if (!alpha) {
        CZynBitmapDC dc(picture);
        dc.FillSolidRect(CRect(CPoint(0, 0), size), SystemInfo().m_clrBtnFace);
        CZynImageDrawState state;
        if (!PrepareDraw(state, size))
            return FALSE;
        Draw(&dc, 0, 0, index);
        EndDraw(state);
    }
    // After success the clipboard owns the bitmap, so picture has to let go of it; after a failure
    // picture still deletes it.
    const BOOL copied = CZynClipboard(AfxGetSafeHwnd(AfxGetMainWnd())).PutBitmap(picture);
    if (copied)
        picture.Detach();
    else
        AfxMessageBox(LoadTranslatedText(IDS_CANNOT_COPY_IMAGE));
    return copied;
}

// --- Files

BOOL CZynImageStrip::Save(LPCTSTR path)
{
    if (!m_hbmImageWell || m_bReadOnly)
        return FALSE;
    const CString fullPath = path ? CString(path) : m_strUDLPath;
    if (fullPath.IsEmpty())
        return FALSE;
    // An unchanged strip isn't written again to its own path. One with SVG pictures is written
    // regardless of m_bModified.
    if (!m_bModified && fullPath == m_strUDLPath && m_nSVGCount == 0)
        return TRUE;

    // Without a dot ReverseFind gives -1, which becomes 0, so the whole path is compared. It
    // matches neither .svg nor .png, and the strip is written as a BMP.
    const CString extension = fullPath.Mid(std::max(fullPath.ReverseFind(u'.'), 0));
    if (!extension.CompareNoCase(u".svg")) {
        // Pictures without their source, and bitmaps, can't be written as SVG.
        if (!m_bKeepSVGSource || !IsAllSVG())
            return FALSE;
        CZynSVGImageList list;
        for (const auto& picture : m_arSVGItems)
            list.Add(new CZynSVGImage(*picture));
        CZynValueScope keepSource(CZynSVG::m_bKeepSourceText, TRUE);
        if (!list.Save(fullPath))
            return FALSE;
        m_bModified = FALSE;
        return TRUE;
    }

    CZynBitmapRef images(RenderedWell());
    BOOL saved = FALSE;
    if (!extension.CompareNoCase(u".png")) {
        // PreparePngRows refuses bitmaps of fewer than three bytes per pixel, so shallower strips
        // are brought to 24 bits before they are saved as PNG.
        if (m_nBitsPerPixel < 24) {
            CZynImageStrip deeper;
            deeper.SetBitmap(images.Detach(), m_sizeImage);
            MapStandardColors(deeper.m_hbmImageWell, TRUE);
            deeper.IncreaseDepth(24);
            images = deeper.m_hbmImageWell;
        }
        CZynPngBitmap png;
        png.Attach(images.Detach());
        saved = png.SaveToFile(fullPath);
    } else {
        UnPreMultiplyAlpha(images); // as every program expects it, also this one
        if (HGLOBAL dib = CreateDIBFromBitmap(images)) {
            saved = WriteBMPFile(fullPath, dib);
            ::GlobalFree(dib);
        }
    }
    if (saved)
        m_bModified = FALSE;
    return saved;
}

// Builds one movable memory block of header, colour table and pixel rows, the last ones first.
// BI_BITFIELDS is refused, as no room is made for its colour masks. The caller frees the block
// with GlobalFree; null means that nothing is left to free.
HGLOBAL CZynImageStrip::CreateDIBFromBitmap(HBITMAP bitmap, int compression)
{
    const BITMAP record = DescribeBitmap(bitmap);
    if (!record.bmWidth || compression == BI_BITFIELDS)
        return nullptr;
    BITMAPINFOHEADER header{};
    header.biSize = sizeof header;
    header.biWidth = record.bmWidth;
    header.biHeight = record.bmHeight;
    header.biPlanes = 1;
    header.biBitCount = WORD(record.bmPlanes * record.bmBitsPixel);
    header.biCompression = DWORD(compression);
    // Rows are padded to a multiple of four bytes: five pixels of 24 bits are 120 bits, (120 + 31)
    // / 32 gives 4, and the row takes 16 bytes.
    const SIZE_T row = (SIZE_T(header.biBitCount) * SIZE_T(record.bmWidth) + 31) / 32 * 4;
    header.biSizeImage = DWORD(row * SIZE_T(record.bmHeight));
    const SIZE_T colorCount = header.biBitCount <= 8 ? SIZE_T(1) << header.biBitCount : 0;
    const SIZE_T headerSize = sizeof header + colorCount * sizeof(RGBQUAD);

    HGLOBAL dib = ::GlobalAlloc(GHND, headerSize + header.biSizeImage);
    auto* info = static_cast<BITMAPINFO*>(::GlobalLock(dib));
    if (!info)
        return nullptr;
    info->bmiHeader = header;
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    const bool isRead = ::GetDIBits(dc, bitmap, 0, UINT(record.bmHeight), reinterpret_cast<BYTE*>(info) + headerSize,
                                    info, DIB_RGB_COLORS) != 0;
    // Files hold the standard colours, which loading turns into those of the scheme.
    const auto colors = GetStandardColors();
    // BITMAPINFO declares a single colour, but the block was allocated for colorCount of them.
    // Above 8 bits that is 0 and the loop does nothing.
    for (RGBQUAD& entry : std::span(info->bmiColors, colorCount)) {
        for (const auto& [clrStandard, clrSystem] : colors) {
            if (RGB(entry.rgbRed, entry.rgbGreen, entry.rgbBlue) == clrSystem) {
                entry = {GetBValue(clrStandard), GetGValue(clrStandard), GetRValue(clrStandard), 0};
                break;
            }
        }
    }
    ::GlobalUnlock(dib);
    if (isRead)
        return dib;
    ::GlobalFree(dib);
    return nullptr;
}

BOOL CZynImageStrip::WriteBMPFile(LPCTSTR path, HGLOBAL dib)
{
    const auto* header = static_cast<const BITMAPINFOHEADER*>(::GlobalLock(dib));
    if (!header)
        return FALSE;
    const SIZE_T size = ::GlobalSize(dib);
    const DWORD colors = header->biBitCount <= 8 ? 1u << header->biBitCount : 0;
    BITMAPFILEHEADER file{};
    file.bfType = 0x4D42; // "BM"
    file.bfSize = DWORD(sizeof file + size);
    // The pixels follow both headers and the colour table: at 14 + 40 + 256 * 4 = 1078 with 8
    // bits, at 54 with 24. The colour count must agree with the one CreateDIBFromBitmap made room
    // for.
    file.bfOffBits = DWORD(sizeof file + header->biSize + colors * sizeof(RGBQUAD));
    BOOL written = TRUE;
    try {
        platform::ReplaceFile(path, [&](CFile& target) {
            target.Write(&file, sizeof file);
            target.Write(header, UINT(size));
        });
    } catch (CException* exception) {
        exception->Delete();
        written = FALSE;
    }
    ::GlobalUnlock(dib);
    return written;
}
