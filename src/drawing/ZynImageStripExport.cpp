#include <algorithm>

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

// --- Icons and bitmaps of one image

HICON CZynImageStrip::ExtractIcon(int nIndex, CSize size, BOOL bNoResize)
{
    if (nIndex < 0 || nIndex >= m_iCount)
        return nullptr;
    if (size == CSize(0, 0))
        size = m_sizeImage;
    if (CZynSVGImage* pPicture = GetSVG(nIndex)) {
        if (!IsRTL() || !m_bRTLMirror)
            return pPicture->ExtractIcon(size);
        CZynSVGImage mirrored(*pPicture);
        mirrored.Mirror();
        return mirrored.ExtractIcon(size);
    }
    if (!bNoResize && size != m_sizeImage && m_nBitsPerPixel >= 24) {
        CZynImageStrip image;
        image.AddImageFrom(*this, nIndex);
        return image.Resize(size, FALSE) ? image.ExtractIcon(0) : nullptr;
    }
    CZynImageStrip image;
    CImageList list;
    return image.AddImageFrom(*this, nIndex) == 0 && image.ExportToImageList(list) ? list.ExtractIcon(0) : nullptr;
}

HBITMAP CZynImageStrip::ExtractBitmap(int nIndex, CSize size)
{
    if (nIndex < 0 || nIndex >= m_iCount)
        return nullptr;
    if (CZynSVGImage* pPicture = GetSVG(nIndex)) {
        HBITMAP hBitmap = pPicture->ExportToBitmapAtSize(size == CSize(0, 0) ? m_sizeImage : size);
        if (hBitmap && IsRTL() && m_bRTLMirror)
            MirrorBitmap(hBitmap, DescribeBitmap(hBitmap).bmWidth);
        return hBitmap;
    }
    return CopyCell(nIndex);
}

HICON CZynImageStrip::ExtractMonochromeIcon(int nIndex, CSize size)
{
    if (const CZynSVGImage* pPicture = GetSVG(nIndex)) {
        CZynSVGImage converted(*pPicture);
        converted.ConvertToMonochrome();
        if (size == CSize(0, 0))
            size = m_sizeImage;
        return converted.ExtractIcon(CSize(CZynCommonTools::ScalePointByDpi(size.cx, size.cy, &CWnd::wndTop)));
    }
    if (m_nBitsPerPixel < 32 || nIndex < 0 || nIndex >= m_iCount)
        return nullptr;
    CZynImageStrip image;
    image.AddImageFrom(*this, nIndex);
    image.ConvertToMonochrome();
    return image.ExtractIcon(0, size);
}

HICON CZynImageStrip::CreateMonochromeIcon(HICON hIcon, BOOL bSmall)
{
    CZynImageStrip image;
    image.m_bRTLMirror = FALSE;
    image.m_sizeImage =
        bSmall ? CSize(CZynCommonTools::ScalePointByDpi(16, 16, &CWnd::wndTop)) : CZynCommonTools::GetIconSize(hIcon);
    image.AddIcon(hIcon, TRUE);
    image.ConvertToMonochrome();
    return image.ExtractIcon(0);
}

// --- Image lists, bitmaps, regions

BOOL CZynImageStrip::ExportToImageList(CImageList& list, BOOL bForceMask)
{
    list.DeleteImageList();
    if (!m_hbmImageWell)
        return FALSE;
    const bool isKnownDepth = m_nBitsPerPixel == 8 || m_nBitsPerPixel == 16 || m_nBitsPerPixel >= 24;
    UINT nFlags = isKnownDepth ? UINT(m_nBitsPerPixel) : UINT(ILC_COLOR4);
    if (m_nBitsPerPixel < 32 || bForceMask)
        nFlags |= ILC_MASK;
    if (SystemInfo().m_bRTL && !m_bRTLMirror)
        nFlags |= ILC_MIRROR | ILC_PERITEMMIRROR;
    CZynBitmapRef images(RenderedWell());
    if (!images || !list.Create(m_sizeImage.cx, m_sizeImage.cy, nFlags, 0, 0))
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
    if (m_nSVGCount == 0)
        return CopyBitmap(m_hbmImageWell);
    CZynImageStrip rendered;
    rendered.m_bRTLMirror = m_bRTLMirror;
    CopyTo(rendered);
    rendered.RenderSVGIntoWell();
    return rendered.DetachBitmap();
}

HBITMAP CZynImageStrip::CopyBitmap(HBITMAP hBitmap)
{
    const BITMAP record = DescribeBitmap(hBitmap);
    if (!record.bmWidth)
        return nullptr;
    CZynBitmapDC dcFrom(hBitmap);
    HBITMAP hCopy = ::CreateCompatibleBitmap(dcFrom, record.bmWidth, record.bmHeight);
    CZynBitmapDC dcTo(hCopy);
    dcTo.BitBlt(0, 0, record.bmWidth, record.bmHeight, &dcFrom, 0, 0, SRCCOPY);
    return hCopy;
}

HRGN CZynImageStrip::CreateRegion(HBITMAP hBitmap, COLORREF clrTransparent, CSize sizeExtra)
{
    const BITMAP record = DescribeBitmap(hBitmap);
    HRGN hRegion = ::CreateRectRgn(0, 0, record.bmWidth + sizeExtra.cx, record.bmHeight + sizeExtra.cy);
    HRGN hGap = ::CreateRectRgn(0, 0, 0, 0);
    CZynDibBits bits;
    const BOOL bAlpha = bits.Attach(hBitmap) && bits.m_nBytesPerPixel == 4;
    CZynBitmapDC dc(hBitmap);
    const auto isTransparent = [&](int x, int y) {
        return bAlpha ? bits.Row(y)[x * 4 + 3] == 0 : dc.GetPixel(x, y) == clrTransparent;
    };
    for (int y = 0; y < record.bmHeight; ++y)
        for (int x = 0; x < record.bmWidth; ++x) {
            const int nStart = x;
            while (x < record.bmWidth && isTransparent(x, y))
                ++x;
            if (x == nStart)
                continue;
            ::SetRectRgn(hGap, nStart, y, x, y + 1);
            ::CombineRgn(hRegion, hRegion, hGap, RGN_DIFF);
        }
    ::DeleteObject(hGap);
    return hRegion;
}

BOOL CZynImageStrip::CopyToClipboard(int nIndex)
{
    if (nIndex < 0 || nIndex >= m_iCount)
        return FALSE;
    const CSize size = GetSVG(nIndex) && m_sizeImageUnscaled != CSize(0, 0) ? m_sizeImageUnscaled : m_sizeImage;
    CClientDC dcScreen(nullptr);
    // Drawing would lose the alpha.
    const BOOL bAlpha = m_nBitsPerPixel >= 32;
    CZynBitmapRef picture(bAlpha ? ExtractBitmap(nIndex, size) : ::CreateCompatibleBitmap(dcScreen, size.cx, size.cy));
    if (!bAlpha) {
        CZynBitmapDC dc(picture);
        dc.FillSolidRect(CRect(CPoint(0, 0), size), SystemInfo().m_clrBtnFace);
        CZynImageDrawState state;
        if (!PrepareDraw(state, size))
            return FALSE;
        Draw(&dc, 0, 0, nIndex);
        EndDraw(state);
    }
    BOOL bCopied = FALSE;
    if (::OpenClipboard(AfxGetSafeHwnd(AfxGetMainWnd()))) {
        bCopied = ::EmptyClipboard() && ::SetClipboardData(CF_BITMAP, picture);
        if (bCopied)
            picture.Detach();
        ::CloseClipboard();
    }
    if (!bCopied)
        AfxMessageBox(IDS_CANNOT_COPY_IMAGE);
    return bCopied;
}

// --- Files

BOOL CZynImageStrip::Save(LPCTSTR lpszPath)
{
    if (!m_hbmImageWell || m_bReadOnly)
        return FALSE;
    const CString strPath = lpszPath ? CString(lpszPath) : m_strUDLPath;
    if (strPath.IsEmpty())
        return FALSE;
    if (!m_bModified && strPath == m_strUDLPath && m_nSVGCount == 0)
        return TRUE;

    const CString strExtension = strPath.Mid(std::max(strPath.ReverseFind(u'.'), 0));
    if (!strExtension.CompareNoCase(u".svg")) {
        // Pictures without their source, and bitmaps, can't be written as SVG.
        if (!m_bKeepSVGSource || !IsAllSVG())
            return FALSE;
        CZynSVGImageList list;
        for (const auto& picture : m_arSVGItems)
            list.Add(new CZynSVGImage(*picture));
        CZynValueScope keepSource(CZynSVG::m_bKeepSourceText, TRUE);
        if (!list.Save(strPath))
            return FALSE;
        m_bModified = FALSE;
        return TRUE;
    }

    CZynBitmapRef images(RenderedWell());
    BOOL bSaved = FALSE;
    if (!strExtension.CompareNoCase(u".png")) {
        if (m_nBitsPerPixel < 24) {
            CZynImageStrip deeper;
            deeper.SetBitmap(images.Detach(), m_sizeImage);
            MapStandardColors(deeper.m_hbmImageWell, TRUE);
            deeper.IncreaseDepth(24);
            images = deeper.m_hbmImageWell;
        }
        CZynPngBitmap png;
        png.Attach(images.Detach());
        bSaved = png.SaveToFile(strPath);
    } else {
        UnPreMultiplyAlpha(images); // as every program expects it, also this one
        if (HGLOBAL hDib = CreateDIBFromBitmap(images)) {
            bSaved = WriteBMPFile(strPath, hDib);
            ::GlobalFree(hDib);
        }
    }
    if (bSaved)
        m_bModified = FALSE;
    return bSaved;
}

HGLOBAL CZynImageStrip::CreateDIBFromBitmap(HBITMAP hBitmap, int nCompression)
{
    const BITMAP record = DescribeBitmap(hBitmap);
    if (!record.bmWidth || nCompression == BI_BITFIELDS)
        return nullptr;
    BITMAPINFOHEADER header{};
    header.biSize = sizeof header;
    header.biWidth = record.bmWidth;
    header.biHeight = record.bmHeight;
    header.biPlanes = 1;
    header.biBitCount = WORD(record.bmPlanes * record.bmBitsPixel);
    header.biCompression = DWORD(nCompression);
    const SIZE_T nRow = (SIZE_T(header.biBitCount) * SIZE_T(record.bmWidth) + 31) / 32 * 4;
    header.biSizeImage = DWORD(nRow * SIZE_T(record.bmHeight));
    const SIZE_T nColors = header.biBitCount <= 8 ? SIZE_T(1) << header.biBitCount : 0;
    const SIZE_T nHeader = sizeof header + nColors * sizeof(RGBQUAD);

    HGLOBAL hDib = ::GlobalAlloc(GHND, nHeader + header.biSizeImage);
    auto* pInfo = static_cast<BITMAPINFO*>(::GlobalLock(hDib));
    if (!pInfo)
        return nullptr;
    pInfo->bmiHeader = header;
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    const bool isRead = ::GetDIBits(dc, hBitmap, 0, UINT(record.bmHeight), reinterpret_cast<BYTE*>(pInfo) + nHeader,
                                    pInfo, DIB_RGB_COLORS) != 0;
    // Files hold the standard colours, which loading turns into those of the scheme.
    const auto colors = GetStandardColors();
    for (RGBQUAD& entry : std::span(pInfo->bmiColors, nColors)) {
        for (const auto& [clrStandard, clrSystem] : colors) {
            if (RGB(entry.rgbRed, entry.rgbGreen, entry.rgbBlue) == clrSystem) {
                entry = {GetBValue(clrStandard), GetGValue(clrStandard), GetRValue(clrStandard), 0};
                break;
            }
        }
    }
    ::GlobalUnlock(hDib);
    if (isRead)
        return hDib;
    ::GlobalFree(hDib);
    return nullptr;
}

BOOL CZynImageStrip::WriteBMPFile(LPCTSTR lpszPath, HGLOBAL hDib)
{
    const auto* pHeader = static_cast<const BITMAPINFOHEADER*>(::GlobalLock(hDib));
    if (!pHeader)
        return FALSE;
    const SIZE_T nSize = ::GlobalSize(hDib);
    const DWORD nColors = pHeader->biBitCount <= 8 ? 1u << pHeader->biBitCount : 0;
    BITMAPFILEHEADER file{};
    file.bfType = 0x4D42; // "BM"
    file.bfSize = DWORD(sizeof file + nSize);
    file.bfOffBits = DWORD(sizeof file + pHeader->biSize + nColors * sizeof(RGBQUAD));
    BOOL bWritten = TRUE;
    try {
        platform::ReplaceFile(lpszPath, [&](CFile& target) {
            target.Write(&file, sizeof file);
            target.Write(pHeader, UINT(nSize));
        });
    } catch (CException* pException) {
        pException->Delete();
        bWritten = FALSE;
    }
    ::GlobalUnlock(hDib);
    return bWritten;
}
