/*
 * Holds one SVG document and turns it into pixels: drawn on a device context, exported as a bitmap
 * or made into an icon. Loading goes through LoadFromBuffer, which empties the object before it
 * parses. Drawing and exporting end in Render, which paints the document into a fresh 32-bit
 * bitmap; Draw keeps that bitmap in m_cache and blends it from there. Whatever alters the document
 * has to drop m_cache, or Draw goes on showing the old picture. Recolouring works on the document
 * itself and also settles m_isMonochrome, which makes transparent exports come out as masks.
 */
#include "svg/ZynSVGImage.h"

#include <algorithm>
#include <cmath>

#include "core/ZynResourceData.h"
#include "core/ZynValueScope.h"
#include "core/ZynXmlDocument.h"
#include "drawing/BitmapEffects.h"
#include "drawing/ZynDibBits.h"
#include "drawing/ZynGdiPainter.h"
#include "graphics/ZynGraphicsManager.h"
#include "svg/ZynSVG.h"
#include "svg/ZynSVGText.h"

BOOL CZynSVGImage::m_bClearErrorsOnLoad = TRUE;

// The picture as it was drawn last.
struct CZynSVGImage::Cache {
    // Stays selected, since drawing a small picture takes less time than selecting it.
    struct Picture {
        explicit Picture(HBITMAP handle)
        {
            bitmap.Attach(handle);
            BITMAP record{};
            bitmap.GetBitmap(&record);
            size = {record.bmWidth, std::abs(record.bmHeight)};
            dc.CreateCompatibleDC(nullptr);
            ::SelectObject(dc, handle);
        }

        CBitmap bitmap;
        CSize size;
        // Declared after the bitmap so that it is destroyed first: GDI doesn't delete a bitmap
        // that is still selected into a device context.
        CDC dc;
    };

    // The size asked for, not that of the picture; without fitToRect the two can differ.
    CSize size;
    int options;
    Picture picture;
    std::unique_ptr<Picture> gray; // made when it is first asked for
};

CZynSVGImage::CZynSVGImage() : m_document(std::make_unique<CZynSVG>()) {}

CZynSVGImage::CZynSVGImage(const CZynSVGImage& other) : CZynSVGImage()
{
    CopyFrom(other);
}

CZynSVGImage& CZynSVGImage::operator=(const CZynSVGImage& other)
{
    if (this != &other)
        CopyFrom(other);
    return *this;
}

CZynSVGImage::~CZynSVGImage() = default;

void CZynSVGImage::CopyFrom(const CZynSVGImage& other)
{
    // The copy starts without a cached picture and renders one at its first Draw.
    m_cache = nullptr;
    m_isMonochrome = other.m_isMonochrome;
    m_document->CopyFrom(*other.m_document);
}

CZynSVG& CZynSVGImage::GetDocument()
{
    m_cache = nullptr;
    return *m_document;
}

double CZynSVGImage::GetWidth() const
{
    return m_document->GetWidth();
}

double CZynSVGImage::GetHeight() const
{
    return m_document->GetHeight();
}

WCHAR CZynSVGImage::GetGlyphIconChar() const
{
    const CZynSVGText* text = m_document->GetGlyphIconText();
    return text && !text->GetText().IsEmpty() ? text->GetText()[0] : 0;
}

// --- Loading

BOOL CZynSVGImage::Load(LPCTSTR resource, HINSTANCE module)
{
    const CZynResourceData data(resource, u"SVG", module);
    return data.GetSize() && LoadFromBuffer(data.GetData(), data.GetSize());
}

BOOL CZynSVGImage::LoadFromFile(const CString& path)
{
    CStringArray& errors = m_document->m_errors;
    errors.RemoveAll();
    try {
        const std::string data = platform::ReadWholeFile(path);
        CZynValueScope keepMessages(m_bClearErrorsOnLoad, FALSE);
        return LoadFromBuffer(data.data(), UINT(data.size()));
    } catch (CException* exception) {
        constexpr UINT MaxReason = 512;
        TCHAR reason[MaxReason];
        CString message = u"CZynSVGImage: Cannot open " + path + u" file.";
        if (exception->GetErrorMessage(reason, MaxReason))
            message += CString(u" Reason: ") + reason;
        exception->Delete();
        errors.Add(message);
        return FALSE;
    }
}

BOOL CZynSVGImage::LoadFromBuffer(const void* data, UINT size)
{
    if (m_bClearErrorsOnLoad)
        m_document->m_errors.RemoveAll();
    // Emptied before parsing, so a failed parse leaves an empty picture. A resource or file that
    // can't be read never gets this far, and the earlier picture stays.
    Clear();
    CZynXmlDocument document;
    if (!svg::LoadDocument(document, data, size)) {
        m_document->m_errors.Add(document.GetParseError().GetReason());
        return FALSE;
    }
    m_document->ReadViewBox(document.GetDocumentElement(), TRUE);
    return TRUE;
}

void CZynSVGImage::Clear()
{
    OnChanged();
    m_document->CopyFrom(CZynSVG());
}

// --- Drawing

namespace
{

// Works in place on one DWORD per pixel, so the bitmap must have 32 bits. Flipping swaps rows from
// both ends and stops halfway: of 5 rows, 0 and 1 trade places with 4 and 3, and row 2 stays.
// Running on to the end would swap everything back.
void Turn(HBITMAP picture, bool isMirrored, bool isFlipped)
{
    CZynDibBits bits;
    if (!bits.Attach(picture))
        return;
    auto row = [&](int y) { return reinterpret_cast<DWORD*>(bits.Row(y)); };
    for (int y = 0; isMirrored && y < bits.m_nHeight; ++y)
        std::reverse(row(y), row(y) + bits.Width());
    for (int y = 0; isFlipped && y < bits.m_nHeight / 2; ++y)
        std::swap_ranges(row(y), row(y) + bits.Width(), row(bits.m_nHeight - 1 - y));
}

}

// Renders only when the cached picture doesn't fit the request, then blends it onto dc. Position,
// alpha and the disabled look are not compared: the first two matter only to AlphaBlend, and the
// gray picture is kept beside the normal one. So a picture can move, fade or be disabled without a
// new rendering.
BOOL CZynSVGImage::Draw(CDC* dc, const CRect& rect, BOOL disabled, BYTE alpha, BOOL keepCache, BOOL keepProportions,
                        BOOL useViewBoxScale, BOOL fitToRect)
{
    CRect target = rect;
    target.NormalizeRect();
    const bool isMirrored = rect.right < rect.left;
    const bool isFlipped = rect.bottom < rect.top;
    // One bit per option, so that one comparison covers them all. Mirrored, with keepProportions
    // and fitToRect, gives 1 | 4 | 16 = 21.
    const int options =
        isMirrored | isFlipped << 1 | !!keepProportions << 2 | !!useViewBoxScale << 3 | !!fitToRect << 4;
    if (!dc || target.IsRectEmpty())
        return FALSE;
    if (!m_cache || m_cache->size != target.Size() || m_cache->options != options) {
        HBITMAP picture = fitToRect ? ExportToBitmapAtSize(target.Size(), NoColor, keepProportions, useViewBoxScale)
                                    : ExportToBitmap(1);
        m_cache = nullptr;
        if (!picture)
            return FALSE;
        Turn(picture, isMirrored, isFlipped);
        m_cache.reset(new Cache{target.Size(), options, Cache::Picture(picture), nullptr});
    }
    if (disabled && !m_cache->gray) {
        const CSize size = m_cache->picture.size;
        m_cache->gray = std::make_unique<Cache::Picture>(CZynGdiPainter::CreateDIB32(size));
        m_cache->gray->dc.BitBlt(0, 0, size.cx, size.cy, &m_cache->picture.dc, 0, 0, SRCCOPY);
        GrayScaleBitmap(m_cache->gray->bitmap);
    }
    Cache::Picture& picture = disabled ? *m_cache->gray : m_cache->picture;
    // AC_SRC_ALPHA expects colours premultiplied with alpha, which is how Render draws them; the
    // constant alpha fades the whole picture on top of that.
    const BLENDFUNCTION blend{AC_SRC_OVER, 0, alpha, AC_SRC_ALPHA};
    const BOOL isDrawn = ::AlphaBlend(*dc, target.left, target.top, target.Width(), target.Height(), picture.dc, 0, 0,
                                      picture.size.cx, picture.size.cy, blend);
    if (!keepCache)
        m_cache = nullptr;
    return isDrawn;
}

// --- Export

namespace
{

// Copies three of every four bytes: pixel 5 goes from bytes 20 to 22 of its row to bytes 15 to 17.
// Alpha can be dropped because Render has filled the bitmap with the background before drawing.
HBITMAP WithoutAlpha(HBITMAP picture)
{
    CZynDibBits from, to;
    from.Attach(picture);
    HBITMAP result = CZynGdiPainter::CreateDIB24({from.Width(), from.m_nHeight});
    if (!to.Attach(result))
        return nullptr;
    for (int y = 0; y < from.m_nHeight; ++y) {
        for (int x = 0; x < from.Width(); ++x)
            std::copy_n(from.Row(y) + x * 4, 3, to.Row(y) + x * 3);
    }
    return result;
}

// All channels say how much of a pixel dark paints cover, which are white by now; light ones let the ground through. A
// pixel is never quite 0, which would mean something else.
void MakeMask(HBITMAP picture)
{
    CZynDibBits bits;
    bits.Attach(picture);
    for (int y = 0; y < bits.m_nHeight; ++y) {
        BYTE* pixel = bits.Row(y);
        for (int x = 0; x < bits.Width(); ++x, pixel += 4)
            std::fill_n(pixel, 4, std::max<BYTE>(pixel[0], 1));
    }
}

}

CZynSize CZynSVGImage::GetExportSize(BOOL useViewBoxScale) const
{
    CZynSize size(m_document->GetWidth(), m_document->GetHeight());
    if (size.cx <= 0 || size.cy <= 0)
        size = m_document->GetBoundingRect().Size();
    if (useViewBoxScale) {
        const CZynSize& scale = m_document->GetViewBoxScale();
        size = {size.cx * scale.cx, size.cy * scale.cy};
    }
    return size;
}

HBITMAP CZynSVGImage::ExportToBitmap(double scale, COLORREF background, double scaleY, BOOL useViewBoxScale)
{
    const CZynSize size = GetExportSize(useViewBoxScale);
    // The bitmap is rounded up to whole pixels while the factors stay exact: a width of 10.5 at
    // scale 1.5 is drawn 15.75 wide into 16 pixels.
    const CZynSize factors(scale, scaleY > 0 ? scaleY : scale);
    return Render({std::ceil(size.cx * factors.cx), std::ceil(size.cy * factors.cy)}, CZynSize(), factors, background);
}

HBITMAP CZynSVGImage::ExportToBitmapAtSize(CSize target, COLORREF background, BOOL keepProportions,
                                           BOOL useViewBoxScale)
{
    const CZynSize size = GetExportSize(useViewBoxScale);
    // A 20 x 10 picture in 32 x 32 has the factors 1.6 and 3.2. Keeping proportions takes 1.6 for
    // both, the picture becomes 32 x 16, and an offset of 8 centres it vertically.
    CZynSize factors(target.cx / size.cx, target.cy / size.cy);
    if (keepProportions)
        factors.cx = factors.cy = std::min(factors.cx, factors.cy);
    const CZynSize offset(std::max(0.0, (target.cx - size.cx * factors.cx) / 2),
                          std::max(0.0, (target.cy - size.cy * factors.cy) / 2));
    // A picture without a size has divided by zero above. The empty size makes Render refuse it
    // before those factors are used.
    return Render(size.IsEmpty() ? CZynSize() : CZynSize(target), offset, factors, background);
}

HBITMAP CZynSVGImage::Render(const CZynSize& size, const CZynSize& offset, const CZynSize& scale, COLORREF background)
{
    constexpr double MaxSide = 32767, MaxPixels = 1 << 28;
    // Written as a negation so that NaN, which fails both comparisons, is refused too.
    if (!(size.cx >= 1 && size.cy >= 1)) {
        m_document->m_errors.Add(u"CZynSVGImage::ExportToBitmap: SVG size is not specified.");
        return nullptr;
    }
    // The sides alone don't tell enough: 20000 x 20000 keeps within MaxSide but has 400 million
    // pixels, more than 2^28 = 268435456.
    if (size.cx > MaxSide || size.cy > MaxSide || size.cx * size.cy > MaxPixels) {
        m_document->m_errors.Add(u"CZynSVGImage::ExportToBitmap: SVG size is too large.");
        return nullptr;
    }
    CBitmap bitmap;
    if (!bitmap.Attach(CZynGdiPainter::CreateDIB32({int(size.cx), int(size.cy)})))
        return nullptr;
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    HGDIOBJ before = ::SelectObject(dc, bitmap);
    {
        // Pictures need transforms and real transparency, whatever the rest of the program draws with.
        CZynGraphicsManagerParams params;
        params.premultipliedAlpha = TRUE;
        // The manager is bound to dc, so the enclosing block destroys it before the bitmap is
        // selected out.
        std::unique_ptr<CZynGraphicsManager> manager(
            CZynGraphicsManager::CreateManager(ZynGraphicsD2D, FALSE, &params));
        if (!manager)
            return nullptr;
        manager->BindDCAndRect(&dc, CRect(0, 0, int(size.cx), int(size.cy)));
        manager->BeginDraw();
        if (background != NoColor)
            manager->Clear(CZynColor(background));
        m_document->PrepareLayout(manager.get());
        CZynValueScope scaled(m_document->m_scale, scale);
        manager->TranslateTransform(offset);
        m_document->Draw(manager.get());
        manager->EndDraw();
    }
    ::SelectObject(dc, before);
    if (background != NoColor)
        return WithoutAlpha(bitmap);
    if (m_isMonochrome)
        MakeMask(bitmap);
    // Detached, or CBitmap would delete the bitmap on return.
    return HBITMAP(bitmap.Detach());
}

HICON CZynSVGImage::ExtractIcon(CSize size)
{
    CBitmap bitmap;
    if (!bitmap.Attach(ExportToBitmapAtSize(size)))
        return nullptr;
    CZynDibBits bits;
    bits.Attach(bitmap);
    for (int y = 0; y < bits.m_nHeight; ++y) {
        BYTE* pixel = bits.Row(y);
        for (int x = 0; x < bits.Width(); ++x, pixel += 4) {
            // Undoes the premultiplication, rounded to the nearest: 64 at alpha 128 becomes (64 *
            // 255 + 64) / 128 = 128. Pixels with alpha 0 are left alone, which avoids dividing by
            // zero.
            for (int i = 0; i < 3 && pixel[3]; ++i)
                pixel[i] = BYTE(std::min(255, (pixel[i] * 255 + pixel[3] / 2) / pixel[3]));
        }
    }
    // The image list is only a way from a 32-bit bitmap to an icon. It copies the bitmap, and
    // ImageList_GetIcon creates a separate icon, so both list and bitmap can go afterwards.
    HIMAGELIST list = ImageList_Create(size.cx, size.cy, ILC_COLOR32, 1, 0);
    HICON icon = list && ImageList_Add(list, bitmap, nullptr) >= 0 ? ImageList_GetIcon(list, 0, ILD_NORMAL) : nullptr;
    if (list)
        ImageList_Destroy(list);
    return icon;
}

// --- Colours

void CZynSVGImage::AdaptColors(COLORREF baseColor, COLORREF toneColor, BOOL keepLightness)
{
    m_document->AdaptColors(baseColor, toneColor, keepLightness);
    OnChanged();
}

void CZynSVGImage::ReplaceColor(COLORREF from, COLORREF to)
{
    m_document->ReplaceColor(from, to);
    OnChanged();
}

void CZynSVGImage::ChangeColors(const std::function<COLORREF(COLORREF)>& change)
{
    // Recolor works on brushes, so the function for single colours is wrapped in one that passes
    // it to ReplaceColors.
    CZynSVGRecoloring recoloring{[&](CZynBrush& brush) { brush.ReplaceColors(change); }, nullptr, {}};
    m_document->Recolor(recoloring);
    OnChanged();
}

void CZynSVGImage::InvertColors()
{
    m_document->InvertColors();
    OnChanged();
}

void CZynSVGImage::InvertLightness()
{
    m_document->InvertLightness();
    OnChanged();
}

void CZynSVGImage::ConvertToGrayScale(double lightness)
{
    m_document->ConvertToGrayScale(lightness);
    OnChanged();
}

void CZynSVGImage::MakeLighter(double ratio)
{
    m_document->MakeLighter(ratio);
    OnChanged();
}

void CZynSVGImage::MakeDarker(double ratio)
{
    m_document->MakeDarker(ratio);
    OnChanged();
}

void CZynSVGImage::ConvertToMonochrome()
{
    m_document->ConvertToMonochrome();
    OnChanged(TRUE);
}

// Without an argument this also ends the monochrome state: recolouring after ConvertToMonochrome
// makes transparent exports normal pictures again instead of masks.
void CZynSVGImage::OnChanged(BOOL isMonochrome)
{
    m_cache = nullptr;
    m_isMonochrome = isMonochrome;
}

void CZynSVGImage::Mirror()
{
    m_document->m_isMirrored = !m_document->m_isMirrored;
    // Not OnChanged, since mirroring leaves the colours alone and a monochrome picture has to stay
    // one.
    m_cache = nullptr;
}
