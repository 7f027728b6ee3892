/*
 * Keeps a row of equally large images in one bitmap, the well, with an optional SVG picture beside
 * each cell. Loading and adding bring the pixels to the strip's depth, colours and look, then hand
 * them to SetWell, Append or PlacePictures. SetWell ends in OnWellChanged, which drops the bitmaps
 * derived from the old well and counts the images again. That count relies on the pictures, so
 * their slots have to fit before the well changes. Reload builds the strip anew from the resources
 * or the file it remembers, and a shared strip refuses to load or add images.
 */
#include "drawing/ZynImageStrip.h"

#include <algorithm>
#include <cstdlib>
#include <span>

#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynThemeAnswers.h"
#include "core/ZynValueScope.h"
#include "drawing/BitmapEffects.h"
#include "drawing/BitmapRecord.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynPngBitmap.h"
#include "drawing/ZynSelectors.h"
#include "svg/ZynSVG.h"
#include "svg/ZynSVGImageList.h"

namespace
{

enum Format { AnyFormat, Svg, Png, Bitmap };

// An unknown type gives AnyFormat, with which LoadImage tries SVG, PNG and bitmap in turn. Numeric
// types have to be sorted out first, since such a pointer holds a number and can't be read as
// text.
Format FormatOf(LPCTSTR type)
{
    if (!type)
        return AnyFormat;
    if (IS_INTRESOURCE(type))
        return type == RT_BITMAP ? Bitmap : AnyFormat;
    CString typeName(type);
    return !typeName.CompareNoCase(u"svg")      ? Svg
           : !typeName.CompareNoCase(u"png")    ? Png
           : !typeName.CompareNoCase(u"bitmap") ? Bitmap
                                                : AnyFormat;
}

UINT LoadFlags(BOOL mapTo3DColors)
{
    return LR_CREATEDIBSECTION | (mapTo3DColors && !SystemInfo().m_bHighContrast ? UINT(LR_LOADMAP3DCOLORS) : 0);
}

HBITMAP LoadBitmapResource(LPCTSTR name, HINSTANCE instance, BOOL mapTo3DColors)
{
    if (!instance)
        instance = AfxFindResourceHandle(name, RT_BITMAP);
    return HBITMAP(::LoadImageW(instance, name, IMAGE_BITMAP, 0, 0, LoadFlags(mapTo3DColors)));
}

}

// Copies share one handle through the pointer, and the last of them deletes the bitmap. The handle
// must have no other owner, or it would be deleted twice.
CZynBitmapRef::CZynBitmapRef(HBITMAP bitmap)
{
    if (bitmap)
        m_pHandle = std::shared_ptr<HBITMAP>(new HBITMAP(bitmap), [](HBITMAP* handle) {
            ::DeleteObject(*handle);
            delete handle;
        });
}

HBITMAP CZynBitmapRef::Detach()
{
    if (!m_pHandle)
        return nullptr;
    // The shared handle is emptied, so every copy of this reference sees null from here on and
    // none deletes the bitmap, which now belongs to the caller.
    HBITMAP bitmap = std::exchange(*m_pHandle, nullptr);
    m_pHandle = nullptr;
    return bitmap;
}

CZynImageStrip::CZynImageStrip() : m_clrImageShadow(SystemInfo().m_clrBtnShadow) {}

CZynImageStrip::~CZynImageStrip() = default;

// --- Loading

BOOL CZynImageStrip::Load(UINT id, HINSTANCE instance, BOOL add, LPCTSTR type)
{
    return Load(MAKEINTRESOURCEW(id), instance, add, type);
}

BOOL CZynImageStrip::Load(LPCTSTR name, HINSTANCE instance, BOOL add, LPCTSTR type)
{
    if (m_bShared || !name)
        return FALSE;
    const UINT id = IS_INTRESOURCE(name) ? UINT(UINT_PTR(name)) : 0;
    if (!add) {
        SetWell(nullptr);
        ClearSVGItems();
        m_nBitsPerPixel = 0;
        m_bDarkConverted = FALSE;
        if (!m_bReloading)
            m_sources.clear();
    } else if (id && !m_bReloading && std::ranges::find(m_sources, id, &Source::nId) != m_sources.end()) {
        // A resource that is there already isn't added twice, which counts as success. During a
        // reload it has to be loaded although its id is in the list.
        return TRUE;
    }

    // The index of the first new image is what lets KeepAddedImages put a source back in its old
    // place.
    const int first = m_iCount;
    if (!LoadImage(name, instance, add, type))
        return FALSE;
    if (add && id && !m_bReloading)
        m_sources.push_back({id, instance ? instance : AfxGetInstanceHandle(), first});
    return TRUE;
}

BOOL CZynImageStrip::LoadImage(LPCTSTR name, HINSTANCE instance, BOOL add, LPCTSTR type)
{
    const Format format = FormatOf(type);
    if (format == Svg || format == AnyFormat) {
        CZynValueScope keepSource(CZynSVG::m_bKeepSourceText, m_bKeepSVGSource || CZynSVG::m_bKeepSourceText);
        CZynSVGImageList list;
        if (list.Load(name, instance) && !list.IsEmpty()) {
            Pictures pictures;
            CZynBitmapRef well(TakePictures(list, pictures));
            if (!well)
                return FALSE;
            const int first = add ? m_iCount : 0;
            if (!add) {
                SetWell(well.Detach());
                m_nBitsPerPixel = 32;
            } else if (!IncreaseDepth(32) || !Append(well, FALSE)) {
                return FALSE;
            }
            PlacePictures(first, std::move(pictures));
            return TRUE;
        }
    }

    CZynBitmapRef bitmap;
    if (format == Png || format == AnyFormat) {
        CZynPngBitmap png;
        if (png.Load(name, instance))
            bitmap = CZynBitmapRef(HBITMAP(png.Detach()));
    }
    if (!bitmap && (format == Bitmap || format == AnyFormat))
        bitmap = CZynBitmapRef(LoadBitmapResource(name, instance, m_bMapTo3DColors));
    if (!bitmap)
        return FALSE;

    // Images with alpha are only premultiplied. Mapping is for shallower ones: bitmap resources of
    // up to 8 bits can be mapped while they are loaded, so here they are mapped only in high
    // contrast, where LoadFlags leaves it out.
    const int depth = DepthOf(DescribeBitmap(bitmap));
    if (depth >= 32)
        PreMultiplyAlpha(bitmap);
    else if (((depth > 8 && m_bMapTo3DColors) || SystemInfo().m_bHighContrast) && !m_bDontMapColors)
        MapStandardColors(bitmap);

    // AddImage does the change for the dark look itself; doing it here too would turn the colours
    // back.
    if (add)
        return AddImage(bitmap) >= 0;
    m_nBitsPerPixel = depth;
    if (IsDarkLook(TRUE))
        InvertForDarkLook(bitmap);
    SetWell(bitmap.Detach());
    return TRUE;
}

BOOL CZynImageStrip::LoadFromFile(LPCTSTR path)
{
    if (m_bShared || !path || !*path)
        return FALSE;
    m_bDarkConverted = FALSE;
    SetWell(nullptr);
    ClearSVGItems();

    CString fullPath(path);
    if (fullPath.FindOneOf(u"/\\:") < 0)
        fullPath = platform::paths::Join(platform::paths::ProgramFolder(), path).c_str();
    // Without a dot ReverseFind gives -1, so the whole path is compared, matches no extension and
    // is loaded as a bitmap.
    CString extension = fullPath.Mid(std::max(fullPath.ReverseFind(u'.'), 0));

    Pictures pictures;
    CZynBitmapRef bitmap;
    if (!extension.CompareNoCase(u".svg")) {
        CZynValueScope keepSource(CZynSVG::m_bKeepSourceText, m_bKeepSVGSource || CZynSVG::m_bKeepSourceText);
        CZynSVGImageList list;
        if (list.LoadFromFile(fullPath))
            bitmap = CZynBitmapRef(TakePictures(list, pictures));
    } else if (!extension.CompareNoCase(u".png")) {
        CZynPngBitmap png;
        if (png.LoadFromFile(fullPath))
            bitmap = CZynBitmapRef(HBITMAP(png.Detach()));
    } else {
        bitmap = CZynBitmapRef(HBITMAP(
            ::LoadImageW(nullptr, fullPath, IMAGE_BITMAP, 0, 0, LoadFlags(m_bMapTo3DColors) | LR_LOADFROMFILE)));
    }
    const BITMAP record = DescribeBitmap(bitmap);
    if (!record.bmWidth)
        return FALSE;

    m_bUserImagesList = TRUE;
    m_strUDLPath = fullPath;
    const DWORD attributes = ::GetFileAttributesW(fullPath);
    m_bReadOnly = attributes != INVALID_FILE_ATTRIBUTES && (attributes & FILE_ATTRIBUTE_READONLY);
    m_nBitsPerPixel = DepthOf(record);
    // TakePictures has already inverted SVG pictures where needed, and their cells are still
    // empty, so there are no pixels to change.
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
    const BOOL dark = IsDarkLook(TRUE);
    for (INT_PTR i = 0; i < list.GetSize(); ++i) {
        // The pointer is taken out of the list, so that only the strip deletes the picture. Empty
        // entries stay as null, which keeps the pictures in step with their cells.
        pictures.emplace_back(std::exchange(list[i], nullptr));
        if (dark && pictures.back())
            pictures.back()->InvertLightness();
    }
    m_bDarkConverted |= dark;
    return CZynGdiPainter::CreateDIB32(CSize(int(pictures.size()) * m_sizeImage.cx, m_sizeImage.cy));
}

void CZynImageStrip::PlacePictures(int first, Pictures pictures)
{
    if (m_arSVGItems.size() < size_t(first) + pictures.size())
        m_arSVGItems.resize(size_t(first) + pictures.size());
    std::ranges::move(pictures, m_arSVGItems.begin() + first);
    OnPicturesChanged();
}

// The first question is whether the strip follows the theme at all; only then does a difference
// between the present look and the one it was converted for count.
BOOL CZynImageStrip::NeedsThemeReload()
{
    return IsDarkLook(FALSE) && IsDarkLook(TRUE) != m_bDarkConverted;
}

BOOL CZynImageStrip::IsDarkLook(BOOL askVisualManager)
{
    if (!CZynThemeAnswers::IsInstalled())
        return FALSE;
    // An owned strip without a kind counts as kind 1. Without an owner, any kind but 1 needs a bit
    // in common with the system's mask: kind 4 with mask 6 passes, kind 0 never does.
    int kind = m_nThemeKind;
    if (m_pOwner)
        kind = kind ? kind : 1;
    else if (CZynResourceScope::IsOpen())
        return FALSE;
    else if (kind != 1 && !(DWORD(kind) & SystemInfo().m_dwDarkLookKinds))
        return FALSE;
    return !askVisualManager || CZynThemeAnswers::Current().IsSystemLookFor(kind);
}

BOOL CZynImageStrip::Reload()
{
    if (m_bShared || !m_hbmImageWell || SystemInfo().m_bNoImageReload)
        return TRUE;
    // Loading maps only images below 32 bits to system colours, so strips of SVG pictures or with
    // more than 24 bits become stale only through a change of look.
    if (!NeedsThemeReload() && (IsAllSVG() || m_nBitsPerPixel > 24))
        return TRUE;
    // What the user changed stands nowhere but here.
    if (m_bUserImagesList ? m_bModified : m_sources.empty())
        return TRUE;

    // The copy serves twice: it supplies images that no source can bring back, and it restores the
    // strip if loading fails. CopyTo leaves m_bRTLMirror out, so it is set by hand for the
    // questions about mirroring.
    CZynImageStrip before;
    before.m_bRTLMirror = m_bRTLMirror;
    CopyTo(before);
    // Sources come in the original size, so the strip goes back to it and stays unscaled after a
    // successful reload.
    if (m_sizeImageUnscaled != CSize(0, 0)) {
        m_sizeImage = m_sizeImageUnscaled;
        m_sizeImageUnscaled = m_sizeImageDest = CSize(0, 0);
        m_dScale = 1.0;
    }
    m_clrTransparent = GetKeyColor();
    m_clrTransparentSaved = NoColor;

    BOOL result = TRUE;
    if (m_bUserImagesList) {
        result = LoadFromFile(CString(m_strUDLPath));
    } else {
        // With this set, Load accepts ids that are in the list already and doesn't record them
        // again, and AddImage leaves mirroring to the step below that does the whole strip at
        // once.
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
    return result;
}

// Loads the resources again, each at its old place; images that were added one by one come from the strip as it was.
void CZynImageStrip::KeepAddedImages(CZynImageStrip& before)
{
    if (before.m_sizeImage != m_sizeImage)
        before.Resize(m_sizeImage, FALSE);
    // The copy is asked and not this strip, whose depth is zero until something is loaded.
    // Mirroring the copy a second time undoes the first, and Reload then mirrors the whole strip
    // once.
    if (IsRTL() && m_bRTLMirror && !before.IsMirroredWhenDrawn()) // as it comes from the resources
        MirrorBitmap(before.m_hbmImageWell.InPlace(), m_sizeImage.cx);
    const auto keepUpTo = [&](int count) {
        for (int i = m_iCount; i < count; ++i)
            AddImageFrom(before, i);
    };
    // With sources at 0 (three images) and 5, the first load fills 0 to 2, images 3 and 4 come
    // from the copy and the second source starts at 5 again. If a source can't be loaded, its
    // images are taken from the copy too.
    for (const Source& source : m_sources) {
        keepUpTo(source.nFirstImage);
        Load(source.nId, source.hInstance, TRUE);
    }
    keepUpTo(before.m_iCount);
}

// --- Adding

int CZynImageStrip::AddImage(HBITMAP bitmap, BOOL, BOOL center, BOOL preMultiply)
{
    // The result is the index of the last image added, or -1: three cells added to five give 7.
    // The caller keeps its bitmap, since the work is done on a copy.
    const BITMAP record = DescribeBitmap(bitmap);
    if (m_bShared || !record.bmWidth)
        return -1;
    // The strip is as deep as its deepest image, so that none loses its alpha.
    if (!IncreaseDepth(DepthOf(record)))
        return -1;

    CZynBitmapRef image(m_nBitsPerPixel >= 32 ? CZynGdiPainter::BitmapTo32bpp(bitmap, GetKeyColor())
                                              : CopyBitmap(bitmap));
    if (!image)
        return -1;
    if (DepthOf(record) >= 32 && preMultiply)
        PreMultiplyAlpha(image);
    if (IsDarkLook(TRUE))
        InvertForDarkLook(image);
    if (IsRTL() && m_bRTLMirror && !m_bReloading && !IsMirroredWhenDrawn())
        MirrorBitmap(image.InPlace(), center ? record.bmWidth : m_sizeImage.cx);

    // The height tells whether an image needs scaling: in a strip scaled from 16 to 24, one 16
    // high is enlarged and one 24 high is taken as it is.
    if (m_dScale != 1.0 && record.bmHeight != m_sizeImage.cy) {
        // Images come in the size that they had when the strip was made.
        CZynImageStrip unscaled;
        unscaled.m_clrTransparent = GetKeyColor();
        unscaled.SetBitmap(image.Detach(), m_sizeImageUnscaled);
        unscaled.Resize(m_sizeImage, FALSE);
        image = unscaled.m_hbmImageWell;
    }
    return Append(image, center) ? m_iCount - 1 : -1;
}

BOOL CZynImageStrip::Append(HBITMAP bitmap, BOOL center)
{
    const BITMAP well = DescribeBitmap(m_hbmImageWell), image = DescribeBitmap(bitmap);
    const CSize size(well.bmWidth + (center ? m_sizeImage.cx : image.bmWidth), m_hbmImageWell ? well.bmHeight
                                                                               : center       ? m_sizeImage.cy
                                                                                              : image.bmHeight);
    HBITMAP fresh;
    if (m_nBitsPerPixel >= 32) {
        fresh = CZynGdiPainter::CreateDIB32(size);
    } else if (m_nBitsPerPixel == 24) {
        fresh = CZynGdiPainter::CreateDIB24(size);
    } else {
        // A compatible bitmap takes its format from the bitmap selected into the context, so one
        // has to be selected; a bare memory context would give a monochrome one.
        CZynBitmapDC dc(m_hbmImageWell ? HBITMAP(m_hbmImageWell) : bitmap);
        fresh = ::CreateCompatibleBitmap(dc, size.cx, size.cy);
    }
    if (!fresh)
        return FALSE;
    if (m_hbmImageWell) {
        // The contexts end with this block, because PutIntoCell selects the new bitmap again and
        // GDI lets a bitmap be selected into only one context at a time.
        CZynBitmapDC oldDC(m_hbmImageWell), newDC(fresh);
        newDC.BitBlt(0, 0, well.bmWidth, well.bmHeight, &oldDC, 0, 0, SRCCOPY);
    }
    PutIntoCell(fresh, well.bmWidth, bitmap, center);
    // New cells need empty slots before SetWell counts. With four SVG pictures and one plain image
    // added, four of five slots are filled, so the width decides and gives 5; without the new slot
    // the count would stay at 4.
    m_arSVGItems.resize(size_t(m_iCount) + size_t(center ? 1 : image.bmWidth / std::max<LONG>(m_sizeImage.cx, 1)));
    SetWell(fresh);
    m_bModified = TRUE;
    return TRUE;
}

void CZynImageStrip::PutIntoCell(HBITMAP well, int x, HBITMAP bitmap, BOOL center) const
{
    const BITMAP image = DescribeBitmap(bitmap);
    CSize size(image.bmWidth, image.bmHeight), offset;
    // An image larger than the cell is cropped at its right and bottom, and a smaller one gets a
    // margin: 12 pixels in a cell of 16 start at 2. Without center the bitmap may cover several
    // cells.
    if (center) {
        size = CSize(std::min(size.cx, m_sizeImage.cx), std::min(size.cy, m_sizeImage.cy));
        offset = CSize((m_sizeImage.cx - size.cx) / 2, (m_sizeImage.cy - size.cy) / 2);
    }
    CZynBitmapDC wellDC(well), imageDC(bitmap);
    wellDC.FillSolidRect(CRect(CPoint(x, 0), m_sizeImage), m_nBitsPerPixel >= 32 ? 0 : GetBackColor());
    wellDC.BitBlt(x + offset.cx, offset.cy, size.cx, size.cy, &imageDC, 0, 0, SRCCOPY);
}

int CZynImageStrip::AddImageFrom(const CZynImageStrip& src, int index)
{
    if (m_bShared || index < 0 || index >= src.m_iCount)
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
    image.SetBitmap(src.CopyCell(index), src.m_sizeImage);
    if (image.m_sizeImage != m_sizeImage) {
        image.ConvertTo32Bits();
        if (!IncreaseDepth(32) || !image.Resize(m_sizeImage, FALSE))
            return -1;
    } else if (m_nBitsPerPixel >= 32) {
        image.ConvertTo32Bits();
    }
    // Both sides are reduced to true or false before they are compared, so the image is inverted
    // exactly when one strip is dark and the other isn't.
    const BOOL invert = !src.m_bDarkConverted != !IsDarkLook(TRUE);
    if (invert)
        InvertForDarkLook(image.m_hbmImageWell);
    if (!image.m_hbmImageWell || !Append(image.m_hbmImageWell, FALSE))
        return -1;

    if (const CZynSVGImage* svg = src.GetSVG(index)) {
        // The picture is copied, since inverting a shared one would change the source strip too.
        // Append has to come first, because it makes the cell that the picture is placed in.
        auto picture = std::make_shared<CZynSVGImage>(*svg);
        if (invert)
            picture->InvertLightness();
        PlacePictures(m_iCount - 1, {picture});
    }
    return m_iCount - 1;
}

int CZynImageStrip::AddIcon(HICON iconHandle, BOOL alpha)
{
    if (m_bShared || !iconHandle)
        return -1;
    const platform::IconPixels icon = platform::PixelsOfIcon(iconHandle);
    CSize size(icon.width, icon.height);
    if (alpha || m_nBitsPerPixel >= 32) {
        // LR_COPYFROMRESOURCE lets Windows load the icon from its resource in a fitting size
        // instead of stretching the pixels of the handle. If no copy is made, the icon goes in as
        // it is and AddImage centres or crops it.
        HICON fitting =
            size == m_sizeImage
                ? nullptr
                : HICON(::CopyImage(iconHandle, IMAGE_ICON, m_sizeImage.cx, m_sizeImage.cy, LR_COPYFROMRESOURCE));
        CZynBitmapRef image(IconToBitmap32(fitting ? fitting : iconHandle));
        if (fitting)
            ::DestroyIcon(fitting);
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
        ::DrawIconEx(dc, 0, 0, iconHandle, size.cx, size.cy, 0, nullptr, DI_NORMAL);
    }
    return AddImage(image);
}

int CZynImageStrip::AddSVGList(CZynSVGImageList& list)
{
    if (m_bShared || list.IsEmpty())
        return -1;
    // TakePictures empties the list that it gets, so it works on copies and the caller's list
    // stays whole.
    CZynSVGImageList copies;
    for (INT_PTR i = 0; i < list.GetSize(); ++i)
        copies.Add(list[i] ? new CZynSVGImage(*list[i]) : nullptr);
    Pictures pictures;
    CZynBitmapRef cells(TakePictures(copies, pictures));
    const int first = m_iCount;
    if (!cells || !IncreaseDepth(32) || !Append(cells, FALSE))
        return -1;
    PlacePictures(first, std::move(pictures));
    return m_iCount - 1;
}

BOOL CZynImageStrip::CreateFromImageList(CImageList& list)
{
    Clear();
    int cx = 0, cy = 0;
    if (m_bShared || !list.GetImageCount() || !::ImageList_GetIconSize(list, &cx, &cy))
        return FALSE;
    m_sizeImage = CSize(cx, cy);
    DWORD flags = 0;
    ::ImageList_GetFlags(list, &flags);
    const BOOL alpha = (flags & ILC_COLOR32) == ILC_COLOR32;
    for (int i = 0; i < list.GetImageCount(); ++i) {
        HICON icon = list.ExtractIcon(i);
        AddIcon(icon, alpha);
        ::DestroyIcon(icon);
    }
    return m_iCount == list.GetImageCount();
}

// --- Single images

BOOL CZynImageStrip::UpdateImage(int index, HBITMAP bitmap, BOOL center, BOOL preMultiply)
{
    const BITMAP record = DescribeBitmap(bitmap);
    if (!m_bUserImagesList || m_bShared || index < 0 || index >= m_iCount || !record.bmWidth)
        return FALSE;
    if (!IncreaseDepth(DepthOf(record)))
        return FALSE;
    CZynBitmapRef image(m_nBitsPerPixel >= 32 ? CZynGdiPainter::BitmapTo32bpp(bitmap, GetKeyColor())
                                              : CopyBitmap(bitmap));
    if (DepthOf(record) >= 32 && preMultiply)
        PreMultiplyAlpha(image);

    // Only the first image of a wider bitmap goes in.
    CZynImageStrip cell;
    cell.m_clrTransparent = GetKeyColor();
    cell.SetBitmap(image.Detach(), CSize(std::min<int>(record.bmWidth, m_sizeImage.cx),
                                         std::min<int>(record.bmHeight, m_sizeImage.cy)));
    CZynBitmapRef first(cell.CopyCell(0));
    PutIntoCell(m_hbmImageWell, index * m_sizeImage.cx, first, center);
    m_arSVGItems[size_t(index)] = nullptr;
    m_bModified = TRUE;
    OnPicturesChanged();
    OnWellChanged();
    return TRUE;
}

BOOL CZynImageStrip::DeleteImage(int index)
{
    if (!m_bUserImagesList || m_bShared || index < 0 || index >= m_iCount)
        return FALSE;
    const BITMAP well = DescribeBitmap(m_hbmImageWell);
    const int cx = m_sizeImage.cx, width = well.bmWidth - cx, after = (index + 1) * cx;
    HBITMAP fresh = nullptr;
    if (width > 0) {
        CZynBitmapDC oldDC(m_hbmImageWell);
        fresh = ::CreateCompatibleBitmap(oldDC, width, well.bmHeight);
        if (!fresh)
            return FALSE;
        CZynBitmapDC newDC(fresh);
        newDC.BitBlt(0, 0, index * cx, well.bmHeight, &oldDC, 0, 0, SRCCOPY);
        // Deleting image 1 of five with cells of 16: columns 0 to 15 stay, and the 48 columns from
        // 32 on move to 16.
        newDC.BitBlt(index * cx, 0, well.bmWidth - after, well.bmHeight, &oldDC, after, 0, SRCCOPY);
    }
    // The slot has to go before SetWell counts; with five SVG pictures the old slots would still
    // give 5.
    m_arSVGItems.erase(m_arSVGItems.begin() + index);
    OnPicturesChanged();
    SetWell(fresh);
    m_bModified = TRUE;
    return TRUE;
}

BOOL CZynImageStrip::SetSVG(int index, CZynSVGImage* image)
{
    // The strip owns the picture from here on, even when the index is out of range; it is deleted
    // then.
    std::shared_ptr<CZynSVGImage> picture(image);
    if (index < 0 || size_t(index) >= m_arSVGItems.size())
        return FALSE;
    m_arSVGItems[size_t(index)] = std::move(picture);
    OnPicturesChanged();
    return TRUE;
}

CZynSVGImage* CZynImageStrip::GetSVG(int index) const
{
    return index >= 0 && size_t(index) < m_arSVGItems.size() ? m_arSVGItems[size_t(index)].get() : nullptr;
}

HBITMAP CZynImageStrip::CopyCell(int index) const
{
    CZynBitmapDC wellDC(m_hbmImageWell);
    HBITMAP cell = ::CreateCompatibleBitmap(wellDC, m_sizeImage.cx, m_sizeImage.cy);
    CZynBitmapDC cellDC(cell);
    cellDC.BitBlt(0, 0, m_sizeImage.cx, m_sizeImage.cy, &wellDC, index * m_sizeImage.cx, 0, SRCCOPY);
    return cell;
}

// --- The whole strip

BOOL CZynImageStrip::SetBitmap(HBITMAP bitmap, CSize size)
{
    // Only an empty strip takes a bitmap. After TRUE the strip owns it; after FALSE it still
    // belongs to the caller.
    if (m_hbmImageWell || !bitmap)
        return FALSE;
    if (size != CSize(0, 0))
        m_sizeImage = size;
    m_nBitsPerPixel = DepthOf(DescribeBitmap(bitmap));
    SetWell(bitmap);
    return TRUE;
}

HBITMAP CZynImageStrip::DetachBitmap()
{
    HBITMAP bitmap = m_hbmImageWell.Detach();
    OnWellChanged();
    return bitmap;
}

void CZynImageStrip::SetSingleImage(BOOL updateStateImages)
{
    const CZynSVGImage* picture = m_iCount == 1 ? GetSVG(0) : nullptr;
    if (picture) {
        const CSize size(int(picture->GetWidth()), int(picture->GetHeight()));
        if (size == m_sizeImage || size.cx <= 0 || size.cy <= 0)
            return;
        m_sizeImage = size;
        SetWell(CZynGdiPainter::CreateDIB32(size));
        return;
    }
    const BITMAP well = DescribeBitmap(m_hbmImageWell);
    if (well.bmWidth <= 0)
        return;
    // The whole bitmap becomes one cell, so a well of 80 x 16 counts as one image where it had
    // been five.
    m_sizeImage = CSize(well.bmWidth, well.bmHeight);
    m_arSVGItems.clear();
    OnWellChanged();
    if (updateStateImages) {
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
    // Pictures are copied one by one, so that neither strip sees changes in the other's. They have
    // to be in place before SetWell, since the count depends on them.
    for (const auto& picture : m_arSVGItems)
        dest.m_arSVGItems.push_back(picture ? std::make_shared<CZynSVGImage>(*picture) : nullptr);
    dest.OnPicturesChanged();
    dest.SetWell(m_hbmImageWell ? CopyBitmap(m_hbmImageWell) : nullptr);
    return !m_hbmImageWell || dest.m_hbmImageWell;
}

void CZynImageStrip::ShareTo(CZynImageStrip& dest) const
{
    if (&dest == this)
        return;
    // Clear does nothing on a shared strip, so the mark has to be lifted first.
    dest.m_bShared = FALSE;
    dest.Clear();
    dest.m_sizeImage = m_sizeImage;
    dest.m_sizeImageDest = m_sizeImageDest;
    dest.m_clrTransparent = m_clrTransparent;
    dest.m_bUserImagesList = m_bUserImagesList;
    dest.m_nBitsPerPixel = m_nBitsPerPixel;
    // The reference is assigned directly, because SetWell would make a second owner for the same
    // handle. What OnWellChanged would drop is already gone after Clear, so only the count has to
    // be brought up to date.
    dest.m_hbmImageWell = m_hbmImageWell;
    dest.m_arSVGItems = m_arSVGItems;
    dest.OnPicturesChanged();
    dest.UpdateCount();
    dest.m_bShared = dest.m_bReadOnly = TRUE;
}

// Takes over the bitmap and lets go of the old one, which is deleted unless another strip shares
// it. The handle of the present well must not be passed, as it would be deleted while in use.
void CZynImageStrip::SetWell(HBITMAP bitmap)
{
    m_hbmImageWell = CZynBitmapRef(bitmap);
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

// If every slot holds a picture, their number is the count; otherwise it is the width in whole
// cells, so 70 pixels in cells of 16 give 4. Slots are added until each cell has one, but surplus
// ones stay.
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

CSize CZynImageStrip::GetImageSize(BOOL dest, CWnd* window) const
{
    if (!dest)
        return m_sizeImage;
    if (m_sizeImageDest.cx > 0 && m_sizeImageDest.cy > 0)
        return m_sizeImageDest;
    return ScalesWhenDrawn() ? CSize(CZynCommonTools::ScalePointByDpi(m_sizeImage.cx, m_sizeImage.cy, window))
                             : m_sizeImage;
}

BOOL CZynImageStrip::ScalesWhenDrawn() const
{
    return m_bAutoScale && CZynSystemInfo::IsPerMonitorDpiAwareV2();
}

void CZynImageStrip::SetKeepSVGSource(BOOL keep)
{
    if (!m_hbmImageWell)
        m_bKeepSVGSource = keep;
}

void CZynImageStrip::EnableAutoScale(BOOL enable)
{
    if (!m_hbmImageWell)
        m_bAutoScale = enable;
}

COLORREF CZynImageStrip::GetKeyColor() const
{
    return m_clrTransparent != NoColor ? m_clrTransparent : m_clrTransparentSaved;
}

// Unlike GetKeyColor this leaves the saved colour out and gives the button face, so that there is
// a colour to fill with when no key is active.
COLORREF CZynImageStrip::GetBackColor() const
{
    return m_clrTransparent != NoColor ? m_clrTransparent : SystemInfo().m_clrBtnFace;
}

// In right-to-left layout images are mirrored once: either while they are drawn or in the strip.
BOOL CZynImageStrip::IsMirroredWhenDrawn() const
{
    // The answer depends on depth and key colour, so it holds only once the strip has its images;
    // Reload therefore has to ask after loading.
    return IsRTL() && m_bRTLMirror && m_nBitsPerPixel == 24 && (m_clrTransparent == NoColor || m_bMirrorTransparent);
}
