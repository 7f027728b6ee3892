#include "drawing/ZynImageStrip.h"

#include <algorithm>
#include <cstdlib>
#include <span>

#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "drawing/BitmapEffects.h"
#include "drawing/BitmapRecord.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynPngBitmap.h"
#include "drawing/ZynSelectors.h"
#include "svg/ZynSVG.h"
#include "svg/ZynSVGImageList.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr COLORREF NoColor = COLORREF(-1);

enum Format { AnyFormat, Svg, Png, Bitmap };

Format FormatOf(LPCTSTR lpszType)
{
    if (!lpszType)
        return AnyFormat;
    if (IS_INTRESOURCE(lpszType))
        return lpszType == RT_BITMAP ? Bitmap : AnyFormat;
    CString strType(lpszType);
    return !strType.CompareNoCase(u"svg")      ? Svg
           : !strType.CompareNoCase(u"png")    ? Png
           : !strType.CompareNoCase(u"bitmap") ? Bitmap
                                               : AnyFormat;
}

UINT LoadFlags(BOOL bMapTo3DColors)
{
    return LR_CREATEDIBSECTION | (bMapTo3DColors && !SystemInfo().m_bHighContrast ? UINT(LR_LOADMAP3DCOLORS) : 0);
}

HBITMAP LoadBitmapResource(LPCTSTR lpszName, HINSTANCE hInstance, BOOL bMapTo3DColors)
{
    if (!hInstance)
        hInstance = AfxFindResourceHandle(lpszName, RT_BITMAP);
    return HBITMAP(::LoadImageW(hInstance, lpszName, IMAGE_BITMAP, 0, 0, LoadFlags(bMapTo3DColors)));
}

}

CZynBitmapRef::CZynBitmapRef(HBITMAP hBitmap)
{
    if (hBitmap)
        m_pHandle = std::shared_ptr<HBITMAP>(new HBITMAP(hBitmap), [](HBITMAP* pHandle) {
            ::DeleteObject(*pHandle);
            delete pHandle;
        });
}

HBITMAP CZynBitmapRef::Detach()
{
    if (!m_pHandle)
        return nullptr;
    HBITMAP hBitmap = std::exchange(*m_pHandle, nullptr);
    m_pHandle = nullptr;
    return hBitmap;
}

CZynImageStrip::CZynImageStrip() : m_clrImageShadow(SystemInfo().m_clrBtnShadow) {}

CZynImageStrip::~CZynImageStrip() = default;

// --- Loading

BOOL CZynImageStrip::Load(UINT nId, HINSTANCE hInstance, BOOL bAdd, LPCTSTR lpszType)
{
    return Load(MAKEINTRESOURCEW(nId), hInstance, bAdd, lpszType);
}

BOOL CZynImageStrip::Load(LPCTSTR lpszName, HINSTANCE hInstance, BOOL bAdd, LPCTSTR lpszType)
{
    if (m_bShared || !lpszName)
        return FALSE;
    const UINT nId = IS_INTRESOURCE(lpszName) ? UINT(UINT_PTR(lpszName)) : 0;
    if (!bAdd) {
        SetWell(nullptr);
        ClearSVGItems();
        m_nBitsPerPixel = 0;
        m_bDarkConverted = FALSE;
        if (!m_bReloading)
            m_sources.clear();
    } else if (nId && !m_bReloading && std::ranges::find(m_sources, nId, &Source::nId) != m_sources.end()) {
        return TRUE;
    }

    const int nFirst = m_iCount;
    if (!LoadImage(lpszName, hInstance, bAdd, lpszType))
        return FALSE;
    if (bAdd && nId && !m_bReloading)
        m_sources.push_back({nId, hInstance ? hInstance : AfxGetInstanceHandle(), nFirst});
    return TRUE;
}

BOOL CZynImageStrip::LoadImage(LPCTSTR lpszName, HINSTANCE hInstance, BOOL bAdd, LPCTSTR lpszType)
{
    const Format format = FormatOf(lpszType);
    if (format == Svg || format == AnyFormat) {
        CZynValueScope keepSource(CZynSVG::m_bKeepSourceText, m_bKeepSVGSource || CZynSVG::m_bKeepSourceText);
        CZynSVGImageList list;
        if (list.Load(lpszName, hInstance) && !list.IsEmpty()) {
            Pictures pictures;
            CZynBitmapRef well(TakePictures(list, pictures));
            if (!well)
                return FALSE;
            const int nFirst = bAdd ? m_iCount : 0;
            if (!bAdd) {
                SetWell(well.Detach());
                m_nBitsPerPixel = 32;
            } else if (!IncreaseDepth(32) || !Append(well, FALSE)) {
                return FALSE;
            }
            PlacePictures(nFirst, std::move(pictures));
            return TRUE;
        }
    }

    CZynBitmapRef bitmap;
    if (format == Png || format == AnyFormat) {
        CZynPngBitmap png;
        if (png.Load(lpszName, hInstance))
            bitmap = CZynBitmapRef(HBITMAP(png.Detach()));
    }
    if (!bitmap && (format == Bitmap || format == AnyFormat))
        bitmap = CZynBitmapRef(LoadBitmapResource(lpszName, hInstance, m_bMapTo3DColors));
    if (!bitmap)
        return FALSE;

    const int nDepth = DepthOf(DescribeBitmap(bitmap));
    if (nDepth >= 32)
        PreMultiplyAlpha(bitmap);
    else if (((nDepth > 8 && m_bMapTo3DColors) || SystemInfo().m_bHighContrast) && !m_bDontMapColors)
        MapStandardColors(bitmap);

    if (bAdd)
        return AddImage(bitmap) >= 0;
    m_nBitsPerPixel = nDepth;
    if (IsDarkLook(TRUE))
        InvertForDarkLook(bitmap);
    SetWell(bitmap.Detach());
    return TRUE;
}

BOOL CZynImageStrip::LoadFromFile(LPCTSTR lpszPath)
{
    if (m_bShared || !lpszPath || !*lpszPath)
        return FALSE;
    m_bDarkConverted = FALSE;
    SetWell(nullptr);
    ClearSVGItems();

    CString strPath(lpszPath);
    if (strPath.FindOneOf(u"/\\:") < 0)
        strPath = platform::paths::Join(platform::paths::ProgramFolder(), lpszPath).c_str();
    CString strExtension = strPath.Mid(std::max(strPath.ReverseFind(u'.'), 0));

    Pictures pictures;
    CZynBitmapRef bitmap;
    if (!strExtension.CompareNoCase(u".svg")) {
        CZynValueScope keepSource(CZynSVG::m_bKeepSourceText, m_bKeepSVGSource || CZynSVG::m_bKeepSourceText);
        CZynSVGImageList list;
        if (list.LoadFromFile(strPath))
            bitmap = CZynBitmapRef(TakePictures(list, pictures));
    } else if (!strExtension.CompareNoCase(u".png")) {
        CZynPngBitmap png;
        if (png.LoadFromFile(strPath))
            bitmap = CZynBitmapRef(HBITMAP(png.Detach()));
    } else {
        bitmap = CZynBitmapRef(
            HBITMAP(::LoadImageW(nullptr, strPath, IMAGE_BITMAP, 0, 0, LoadFlags(m_bMapTo3DColors) | LR_LOADFROMFILE)));
    }
    const BITMAP record = DescribeBitmap(bitmap);
    if (!record.bmWidth)
        return FALSE;

    m_bUserImagesList = TRUE;
    m_strUDLPath = strPath;
    const DWORD dwAttributes = ::GetFileAttributesW(strPath);
    m_bReadOnly = dwAttributes != INVALID_FILE_ATTRIBUTES && (dwAttributes & FILE_ATTRIBUTE_READONLY);
    m_nBitsPerPixel = DepthOf(record);
    if (pictures.empty()) {
        if (m_nBitsPerPixel >= 32)
            PreMultiplyAlpha(bitmap);
        else if (m_nBitsPerPixel > 8 && m_bMapTo3DColors)
            MapStandardColors(bitmap);
        if (IsDarkLook(TRUE))
            InvertForDarkLook(bitmap);
    }
    SetWell(bitmap.Detach());
    PlacePictures(0, std::move(pictures));
    m_bModified = FALSE;
    return TRUE;
}

// Pictures for a new row of cells, which stay empty.
HBITMAP CZynImageStrip::TakePictures(CZynSVGImageList& list, Pictures& pictures)
{
    const BOOL bDark = IsDarkLook(TRUE);
    for (INT_PTR i = 0; i < list.GetSize(); ++i) {
        pictures.emplace_back(std::exchange(list[i], nullptr));
        if (bDark && pictures.back())
            pictures.back()->InvertLightness();
    }
    m_bDarkConverted |= bDark;
    return CZynGdiPainter::CreateDIB32(CSize(int(pictures.size()) * m_sizeImage.cx, m_sizeImage.cy));
}

void CZynImageStrip::PlacePictures(int nFirst, Pictures pictures)
{
    if (m_arSVGItems.size() < size_t(nFirst) + pictures.size())
        m_arSVGItems.resize(size_t(nFirst) + pictures.size());
    std::ranges::move(pictures, m_arSVGItems.begin() + nFirst);
    OnPicturesChanged();
}

BOOL CZynImageStrip::NeedsThemeReload()
{
    return IsDarkLook(FALSE) && IsDarkLook(TRUE) != m_bDarkConverted;
}

BOOL CZynImageStrip::IsDarkLook(BOOL bAskVisualManager)
{
    if (!CZynVisualManager::IsInstalled())
        return FALSE;
    int nKind = m_nThemeKind;
    if (m_pOwner)
        nKind = nKind ? nKind : 1;
    else if (m_nDarkLookSuspended > 0 || (nKind != 1 && !(DWORD(nKind) & SystemInfo().m_dwDarkLookKinds)))
        return FALSE;
    return !bAskVisualManager || CZynVisualManager::GetInstance()->IsSystemLookFor(nKind);
}

BOOL CZynImageStrip::Reload()
{
    if (m_bShared || !m_hbmImageWell || SystemInfo().m_bNoImageReload)
        return TRUE;
    if (!NeedsThemeReload() && (IsAllSVG() || m_nBitsPerPixel > 24))
        return TRUE;
    // What the user changed stands nowhere but here.
    if (m_bUserImagesList ? m_bModified : m_sources.empty())
        return TRUE;

    CZynImageStrip before;
    before.m_bRTLMirror = m_bRTLMirror;
    CopyTo(before);
    if (m_sizeImageUnscaled != CSize(0, 0)) {
        m_sizeImage = m_sizeImageUnscaled;
        m_sizeImageUnscaled = m_sizeImageDest = CSize(0, 0);
        m_dScale = 1.0;
    }
    m_clrTransparent = GetKeyColor();
    m_clrTransparentSaved = NoColor;

    BOOL bResult = TRUE;
    if (m_bUserImagesList) {
        bResult = LoadFromFile(CString(m_strUDLPath));
    } else {
        CZynValueScope reloading(m_bReloading, TRUE);
        SetWell(nullptr);
        ClearSVGItems();
        m_nBitsPerPixel = 0;
        m_bDarkConverted = FALSE;
        KeepAddedImages(before);
    }
    if (!m_hbmImageWell) { // the source is gone; old colours are better than no images
        before.CopyTo(*this);
        return FALSE;
    }

    if (m_bGrayScaleSet)
        ConvertToGrayScale(m_dGrayScaleLightness, TRUE);
    if (IsRTL() && m_bRTLMirror && !IsMirroredWhenDrawn())
        MirrorBitmap(m_hbmImageWell.InPlace(), m_sizeImage.cx);
    if (m_bGrayLightnessSet)
        SetGrayLightness(m_nGrayLightness);
    m_clrImageShadow = SystemInfo().m_clrBtnShadow;
    return bResult;
}

// Loads the resources again, each at its old place; images that were added one by one come from the strip as it was.
void CZynImageStrip::KeepAddedImages(CZynImageStrip& before)
{
    if (before.m_sizeImage != m_sizeImage)
        before.Resize(m_sizeImage, FALSE);
    if (IsRTL() && m_bRTLMirror && !before.IsMirroredWhenDrawn()) // as it comes from the resources
        MirrorBitmap(before.m_hbmImageWell.InPlace(), m_sizeImage.cx);
    const auto keepUpTo = [&](int nCount) {
        for (int i = m_iCount; i < nCount; ++i)
            AddImageFrom(before, i);
    };
    for (const Source& source : m_sources) {
        keepUpTo(source.nFirstImage);
        Load(source.nId, source.hInstance, TRUE);
    }
    keepUpTo(before.m_iCount);
}

// --- Adding

int CZynImageStrip::AddImage(HBITMAP hBitmap, BOOL, BOOL bCenter, BOOL bPreMultiply)
{
    const BITMAP record = DescribeBitmap(hBitmap);
    if (m_bShared || !record.bmWidth)
        return -1;
    // The strip is as deep as its deepest image, so that none loses its alpha.
    if (!IncreaseDepth(DepthOf(record)))
        return -1;

    CZynBitmapRef image(m_nBitsPerPixel >= 32 ? CZynGdiPainter::BitmapTo32bpp(hBitmap, GetKeyColor())
                                              : CopyBitmap(hBitmap));
    if (!image)
        return -1;
    if (DepthOf(record) >= 32 && bPreMultiply)
        PreMultiplyAlpha(image);
    if (IsDarkLook(TRUE))
        InvertForDarkLook(image);
    if (IsRTL() && m_bRTLMirror && !m_bReloading && !IsMirroredWhenDrawn())
        MirrorBitmap(image.InPlace(), bCenter ? record.bmWidth : m_sizeImage.cx);

    if (m_dScale != 1.0 && record.bmHeight != m_sizeImage.cy) {
        // Images come in the size that they had when the strip was made.
        CZynImageStrip unscaled;
        unscaled.m_clrTransparent = GetKeyColor();
        unscaled.SetBitmap(image.Detach(), m_sizeImageUnscaled);
        unscaled.Resize(m_sizeImage, FALSE);
        image = unscaled.m_hbmImageWell;
    }
    return Append(image, bCenter) ? m_iCount - 1 : -1;
}

BOOL CZynImageStrip::Append(HBITMAP hBitmap, BOOL bCenter)
{
    const BITMAP well = DescribeBitmap(m_hbmImageWell), image = DescribeBitmap(hBitmap);
    const CSize size(well.bmWidth + (bCenter ? m_sizeImage.cx : image.bmWidth), m_hbmImageWell ? well.bmHeight
                                                                                : bCenter      ? m_sizeImage.cy
                                                                                               : image.bmHeight);
    HBITMAP hNew;
    if (m_nBitsPerPixel >= 32) {
        hNew = CZynGdiPainter::CreateDIB32(size);
    } else if (m_nBitsPerPixel == 24) {
        hNew = CZynGdiPainter::CreateDIB24(size);
    } else {
        CZynBitmapDC dc(m_hbmImageWell ? HBITMAP(m_hbmImageWell) : hBitmap);
        hNew = ::CreateCompatibleBitmap(dc, size.cx, size.cy);
    }
    if (!hNew)
        return FALSE;
    if (m_hbmImageWell) {
        CZynBitmapDC dcOld(m_hbmImageWell), dcNew(hNew);
        dcNew.BitBlt(0, 0, well.bmWidth, well.bmHeight, &dcOld, 0, 0, SRCCOPY);
    }
    PutIntoCell(hNew, well.bmWidth, hBitmap, bCenter);
    m_arSVGItems.resize(size_t(m_iCount) + size_t(bCenter ? 1 : image.bmWidth / std::max<LONG>(m_sizeImage.cx, 1)));
    SetWell(hNew);
    m_bModified = TRUE;
    return TRUE;
}

void CZynImageStrip::PutIntoCell(HBITMAP hWell, int x, HBITMAP hBitmap, BOOL bCenter) const
{
    const BITMAP image = DescribeBitmap(hBitmap);
    CSize size(image.bmWidth, image.bmHeight), offset;
    if (bCenter) {
        size = CSize(std::min(size.cx, m_sizeImage.cx), std::min(size.cy, m_sizeImage.cy));
        offset = CSize((m_sizeImage.cx - size.cx) / 2, (m_sizeImage.cy - size.cy) / 2);
    }
    CZynBitmapDC dcWell(hWell), dcImage(hBitmap);
    dcWell.FillSolidRect(CRect(CPoint(x, 0), m_sizeImage), m_nBitsPerPixel >= 32 ? 0 : GetBackColor());
    dcWell.BitBlt(x + offset.cx, offset.cy, size.cx, size.cy, &dcImage, 0, 0, SRCCOPY);
}

int CZynImageStrip::AddImageFrom(const CZynImageStrip& src, int nIndex)
{
    if (m_bShared || nIndex < 0 || nIndex >= src.m_iCount)
        return -1;
    if (!m_hbmImageWell && m_sizeImageUnscaled == CSize(0, 0)) {
        m_sizeImage = src.m_sizeImage;
        m_clrTransparent = src.m_clrTransparent;
        m_clrImageShadow = src.m_clrImageShadow;
    }
    if (!IncreaseDepth(src.m_nBitsPerPixel))
        return -1;

    CZynImageStrip image;
    image.m_clrTransparent = src.m_clrTransparent;
    image.SetBitmap(src.CopyCell(nIndex), src.m_sizeImage);
    if (image.m_sizeImage != m_sizeImage) {
        image.ConvertTo32Bits();
        if (!IncreaseDepth(32) || !image.Resize(m_sizeImage, FALSE))
            return -1;
    } else if (m_nBitsPerPixel >= 32) {
        image.ConvertTo32Bits();
    }
    const BOOL bInvert = !src.m_bDarkConverted != !IsDarkLook(TRUE);
    if (bInvert)
        InvertForDarkLook(image.m_hbmImageWell);
    if (!image.m_hbmImageWell || !Append(image.m_hbmImageWell, FALSE))
        return -1;

    if (const CZynSVGImage* pPicture = src.GetSVG(nIndex)) {
        auto picture = std::make_shared<CZynSVGImage>(*pPicture);
        if (bInvert)
            picture->InvertLightness();
        PlacePictures(m_iCount - 1, {picture});
    }
    return m_iCount - 1;
}

int CZynImageStrip::AddIcon(HICON hIcon, BOOL bAlpha)
{
    if (m_bShared || !hIcon)
        return -1;
    const platform::IconPixels icon = platform::PixelsOfIcon(hIcon);
    CSize size(icon.width, icon.height);
    if (bAlpha || m_nBitsPerPixel >= 32) {
        HICON hFitting =
            size == m_sizeImage
                ? nullptr
                : HICON(::CopyImage(hIcon, IMAGE_ICON, m_sizeImage.cx, m_sizeImage.cy, LR_COPYFROMRESOURCE));
        CZynBitmapRef image(IconToBitmap32(hFitting ? hFitting : hIcon));
        if (hFitting)
            ::DestroyIcon(hFitting);
        return AddImage(image, TRUE, TRUE);
    }

    CZynBitmapRef image(CZynGdiPainter::CreateDIB24(m_sizeImage));
    if (!image)
        return -1;
    {
        CZynBitmapDC dc(image);
        dc.FillSolidRect(CRect(CPoint(0, 0), m_sizeImage), GetBackColor());
        if (size.cx > m_sizeImage.cx || size.cy > m_sizeImage.cy)
            size = m_sizeImage;
        ::DrawIconEx(dc, 0, 0, hIcon, size.cx, size.cy, 0, nullptr, DI_NORMAL);
    }
    return AddImage(image);
}

int CZynImageStrip::AddSVGList(CZynSVGImageList& list)
{
    if (m_bShared || list.IsEmpty())
        return -1;
    CZynSVGImageList copies;
    for (INT_PTR i = 0; i < list.GetSize(); ++i)
        copies.Add(list[i] ? new CZynSVGImage(*list[i]) : nullptr);
    Pictures pictures;
    CZynBitmapRef cells(TakePictures(copies, pictures));
    const int nFirst = m_iCount;
    if (!cells || !IncreaseDepth(32) || !Append(cells, FALSE))
        return -1;
    PlacePictures(nFirst, std::move(pictures));
    return m_iCount - 1;
}

BOOL CZynImageStrip::CreateFromImageList(CImageList& list)
{
    Clear();
    int cx = 0, cy = 0;
    if (m_bShared || !list.GetImageCount() || !::ImageList_GetIconSize(list, &cx, &cy))
        return FALSE;
    m_sizeImage = CSize(cx, cy);
    DWORD dwFlags = 0;
    ::ImageList_GetFlags(list, &dwFlags);
    const BOOL bAlpha = (dwFlags & ILC_COLOR32) == ILC_COLOR32;
    for (int i = 0; i < list.GetImageCount(); ++i) {
        HICON hIcon = list.ExtractIcon(i);
        AddIcon(hIcon, bAlpha);
        ::DestroyIcon(hIcon);
    }
    return m_iCount == list.GetImageCount();
}

// --- Single images

BOOL CZynImageStrip::UpdateImage(int nIndex, HBITMAP hBitmap, BOOL bCenter, BOOL bPreMultiply)
{
    const BITMAP record = DescribeBitmap(hBitmap);
    if (!m_bUserImagesList || m_bShared || nIndex < 0 || nIndex >= m_iCount || !record.bmWidth)
        return FALSE;
    if (!IncreaseDepth(DepthOf(record)))
        return FALSE;
    CZynBitmapRef image(m_nBitsPerPixel >= 32 ? CZynGdiPainter::BitmapTo32bpp(hBitmap, GetKeyColor())
                                              : CopyBitmap(hBitmap));
    if (DepthOf(record) >= 32 && bPreMultiply)
        PreMultiplyAlpha(image);

    // Only the first image of a wider bitmap goes in.
    CZynImageStrip cell;
    cell.m_clrTransparent = GetKeyColor();
    cell.SetBitmap(image.Detach(), CSize(std::min<int>(record.bmWidth, m_sizeImage.cx),
                                         std::min<int>(record.bmHeight, m_sizeImage.cy)));
    CZynBitmapRef first(cell.CopyCell(0));
    PutIntoCell(m_hbmImageWell, nIndex * m_sizeImage.cx, first, bCenter);
    m_arSVGItems[size_t(nIndex)] = nullptr;
    m_bModified = TRUE;
    OnPicturesChanged();
    OnWellChanged();
    return TRUE;
}

BOOL CZynImageStrip::DeleteImage(int nIndex)
{
    if (!m_bUserImagesList || m_bShared || nIndex < 0 || nIndex >= m_iCount)
        return FALSE;
    const BITMAP well = DescribeBitmap(m_hbmImageWell);
    const int cx = m_sizeImage.cx, width = well.bmWidth - cx, nAfter = (nIndex + 1) * cx;
    HBITMAP hNew = nullptr;
    if (width > 0) {
        CZynBitmapDC dcOld(m_hbmImageWell);
        hNew = ::CreateCompatibleBitmap(dcOld, width, well.bmHeight);
        if (!hNew)
            return FALSE;
        CZynBitmapDC dcNew(hNew);
        dcNew.BitBlt(0, 0, nIndex * cx, well.bmHeight, &dcOld, 0, 0, SRCCOPY);
        dcNew.BitBlt(nIndex * cx, 0, well.bmWidth - nAfter, well.bmHeight, &dcOld, nAfter, 0, SRCCOPY);
    }
    m_arSVGItems.erase(m_arSVGItems.begin() + nIndex);
    OnPicturesChanged();
    SetWell(hNew);
    m_bModified = TRUE;
    return TRUE;
}

BOOL CZynImageStrip::SetSVG(int nIndex, CZynSVGImage* pImage)
{
    std::shared_ptr<CZynSVGImage> picture(pImage);
    if (nIndex < 0 || size_t(nIndex) >= m_arSVGItems.size())
        return FALSE;
    m_arSVGItems[size_t(nIndex)] = std::move(picture);
    OnPicturesChanged();
    return TRUE;
}

CZynSVGImage* CZynImageStrip::GetSVG(int nIndex) const
{
    return nIndex >= 0 && size_t(nIndex) < m_arSVGItems.size() ? m_arSVGItems[size_t(nIndex)].get() : nullptr;
}

HBITMAP CZynImageStrip::CopyCell(int nIndex) const
{
    CZynBitmapDC dcWell(m_hbmImageWell);
    HBITMAP hCell = ::CreateCompatibleBitmap(dcWell, m_sizeImage.cx, m_sizeImage.cy);
    CZynBitmapDC dcCell(hCell);
    dcCell.BitBlt(0, 0, m_sizeImage.cx, m_sizeImage.cy, &dcWell, nIndex * m_sizeImage.cx, 0, SRCCOPY);
    return hCell;
}

// --- The whole strip

BOOL CZynImageStrip::SetBitmap(HBITMAP hBitmap, CSize size)
{
    if (m_hbmImageWell || !hBitmap)
        return FALSE;
    if (size != CSize(0, 0))
        m_sizeImage = size;
    m_nBitsPerPixel = DepthOf(DescribeBitmap(hBitmap));
    SetWell(hBitmap);
    return TRUE;
}

HBITMAP CZynImageStrip::DetachBitmap()
{
    HBITMAP hBitmap = m_hbmImageWell.Detach();
    OnWellChanged();
    return hBitmap;
}

void CZynImageStrip::SetSingleImage(BOOL bUpdateStateImages)
{
    const CZynSVGImage* pPicture = m_iCount == 1 ? GetSVG(0) : nullptr;
    if (pPicture) {
        const CSize size(int(pPicture->GetWidth()), int(pPicture->GetHeight()));
        if (size == m_sizeImage || size.cx <= 0 || size.cy <= 0)
            return;
        m_sizeImage = size;
        SetWell(CZynGdiPainter::CreateDIB32(size));
        return;
    }
    const BITMAP well = DescribeBitmap(m_hbmImageWell);
    m_sizeImage = CSize(well.bmWidth, well.bmHeight);
    m_arSVGItems.clear();
    OnWellChanged();
    if (bUpdateStateImages) {
        CreateStateImages(StateFaded);
        CreateStateImages(StateShadow);
    }
}

void CZynImageStrip::Clear()
{
    if (m_bShared)
        return;
    ClearSVGItems();
    SetWell(nullptr);
    m_sources.clear();
    m_strUDLPath.Empty();
    m_bUserImagesList = FALSE;
    m_bModified = FALSE;
    m_bReadOnly = FALSE;
    m_bDarkConverted = FALSE;
    m_bGrayLightnessSet = FALSE;
    m_nGrayLightness = 0;
    m_nBitsPerPixel = 0;
    if (m_sizeImageUnscaled != CSize(0, 0))
        m_sizeImage = m_sizeImageUnscaled;
    m_sizeImageUnscaled = CSize(0, 0);
    m_clrTransparent = GetKeyColor();
    m_clrTransparentSaved = NoColor;
    m_dScale = 1.0;
}

void CZynImageStrip::ClearSVGItems()
{
    m_arSVGItems.clear();
    OnPicturesChanged();
}

BOOL CZynImageStrip::CopyTo(CZynImageStrip& dest) const
{
    if (dest.m_bShared || &dest == this)
        return FALSE;
    dest.Clear();
    dest.m_sizeImage = m_sizeImage;
    dest.m_sizeImageDest = m_sizeImageDest;
    dest.m_sizeImageUnscaled = m_sizeImageUnscaled;
    dest.m_dScale = m_dScale;
    dest.m_bUserImagesList = m_bUserImagesList;
    dest.m_strUDLPath = m_strUDLPath;
    dest.m_bModified = m_bModified;
    dest.m_bReadOnly = m_bReadOnly;
    dest.m_clrTransparent = m_clrTransparent;
    dest.m_clrTransparentSaved = m_clrTransparentSaved;
    dest.m_clrImageShadow = m_clrImageShadow;
    dest.m_nBitsPerPixel = m_nBitsPerPixel;
    dest.m_bGrayScaleSet = m_bGrayScaleSet;
    dest.m_dGrayScaleLightness = m_dGrayScaleLightness;
    dest.m_bGrayLightnessSet = m_bGrayLightnessSet;
    dest.m_nGrayLightness = m_nGrayLightness;
    dest.m_bMirrorTransparent = m_bMirrorTransparent;
    dest.m_sources = m_sources;
    dest.m_bSVGDrawOption1 = m_bSVGDrawOption1;
    dest.m_bSVGDrawOption2 = m_bSVGDrawOption2;
    dest.m_bKeepSVGSource = m_bKeepSVGSource;
    dest.m_nThemeKind = m_nThemeKind;
    dest.m_bDarkConverted = m_bDarkConverted;
    for (const auto& picture : m_arSVGItems)
        dest.m_arSVGItems.push_back(picture ? std::make_shared<CZynSVGImage>(*picture) : nullptr);
    dest.OnPicturesChanged();
    dest.SetWell(m_hbmImageWell ? CopyBitmap(m_hbmImageWell) : nullptr);
    return !m_hbmImageWell || dest.m_hbmImageWell;
}

void CZynImageStrip::ShareTo(CZynImageStrip& dest)
{
    if (&dest == this)
        return;
    dest.m_bShared = FALSE;
    dest.Clear();
    dest.m_sizeImage = m_sizeImage;
    dest.m_sizeImageDest = m_sizeImageDest;
    dest.m_clrTransparent = m_clrTransparent;
    dest.m_bUserImagesList = m_bUserImagesList;
    dest.m_nBitsPerPixel = m_nBitsPerPixel;
    dest.m_hbmImageWell = m_hbmImageWell;
    dest.m_arSVGItems = m_arSVGItems;
    dest.OnPicturesChanged();
    dest.UpdateCount();
    dest.m_bShared = dest.m_bReadOnly = TRUE;
}

void CZynImageStrip::SetWell(HBITMAP hBitmap)
{
    m_hbmImageWell = CZynBitmapRef(hBitmap);
    OnWellChanged();
}

void CZynImageStrip::OnWellChanged()
{
    m_bRendered = FALSE;
    m_hbmImageLight = m_hbmImageShadow = m_hbmImageGray = m_hbmScaled = CZynBitmapRef();
    UpdateCount();
}

void CZynImageStrip::OnPicturesChanged()
{
    m_bRendered = FALSE;
    m_nSVGCount = int(std::ranges::count_if(m_arSVGItems, [](const auto& picture) { return picture != nullptr; }));
}

void CZynImageStrip::UpdateCount()
{
    const BITMAP well = DescribeBitmap(m_hbmImageWell);
    if (!well.bmWidth || m_sizeImage.cx <= 0)
        m_iCount = 0;
    else if (m_nSVGCount > 0 && m_nSVGCount == int(m_arSVGItems.size()))
        m_iCount = m_nSVGCount;
    else
        m_iCount = well.bmWidth / m_sizeImage.cx;
    if (m_arSVGItems.size() < size_t(m_iCount))
        m_arSVGItems.resize(size_t(m_iCount));
}

CSize CZynImageStrip::GetImageSize(BOOL bDest, CWnd* pWnd) const
{
    if (!bDest)
        return m_sizeImage;
    if (m_sizeImageDest.cx > 0 && m_sizeImageDest.cy > 0)
        return m_sizeImageDest;
    return ScalesWhenDrawn() ? CSize(CZynCommonTools::ScalePointByDpi(m_sizeImage.cx, m_sizeImage.cy, pWnd))
                             : m_sizeImage;
}

BOOL CZynImageStrip::ScalesWhenDrawn() const
{
    return m_bAutoScale && CZynSystemInfo::IsPerMonitorDpiAwareV2();
}

void CZynImageStrip::SetKeepSVGSource(BOOL bKeep)
{
    if (!m_hbmImageWell)
        m_bKeepSVGSource = bKeep;
}

void CZynImageStrip::EnableAutoScale(BOOL bEnable)
{
    if (!m_hbmImageWell)
        m_bAutoScale = bEnable;
}

COLORREF CZynImageStrip::GetKeyColor() const
{
    return m_clrTransparent != NoColor ? m_clrTransparent : m_clrTransparentSaved;
}

COLORREF CZynImageStrip::GetBackColor() const
{
    return m_clrTransparent != NoColor ? m_clrTransparent : SystemInfo().m_clrBtnFace;
}

// In right-to-left layout images are mirrored once: either while they are drawn or in the strip.
BOOL CZynImageStrip::IsMirroredWhenDrawn() const
{
    return IsRTL() && m_bRTLMirror && m_nBitsPerPixel == 24 && (m_clrTransparent == NoColor || m_bMirrorTransparent);
}
