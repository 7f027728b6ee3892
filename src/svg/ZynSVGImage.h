#pragma once
// A picture read from SVG: drawn at any size, recoloured for themes, exported as bitmap or icon.

#include <functional>
#include <memory>

#include "drawing/NoColor.h"
#include "platform/platform.h"

class CZynSVG;
class CZynSize;

class CZynSVGImage
{
public:
    CZynSVGImage();
    CZynSVGImage(const CZynSVGImage& other);
    CZynSVGImage& operator=(const CZynSVGImage& other);
    virtual ~CZynSVGImage();
    void CopyFrom(const CZynSVGImage& other);

    // Of the resource type "SVG"; without a module, the one that has the resource.
    BOOL Load(LPCTSTR resource, HINSTANCE module = nullptr);
    BOOL LoadById(UINT id, HINSTANCE module = nullptr) { return Load(MAKEINTRESOURCEW(id), module); }
    BOOL LoadFromFile(const CString& path);
    BOOL LoadFromBuffer(const void* data, UINT size);
    void Clear();

    // What reading and drawing had to say goes to the document's GetErrorLog().
    CZynSVG& GetDocument(); // whoever changes it asks anew before each change, for the last picture drawn is kept
    const CZynSVG& GetDocument() const { return *m_document; }
    double GetWidth() const; // as the document gives them; 0: not at all
    double GetHeight() const;

    // A rectangle given from right to left or from bottom to top mirrors the picture. The last picture drawn is kept,
    // so that drawing it again costs no more than copying it. Without fitToRect it is drawn at its own size and
    // stretched.
    BOOL Draw(CDC* dc, const CRect& rect, BOOL disabled = FALSE, BYTE alpha = 255, BOOL keepCache = TRUE,
              BOOL keepProportions = TRUE, BOOL useViewBoxScale = FALSE, BOOL fitToRect = TRUE);

    // New bitmaps, which the caller deletes; null when there is nothing to show. Transparent ones (background -1) have
    // 32 bits with premultiplied alpha, others 24. A vertical scale of 0 is the horizontal one.
    HBITMAP ExportToBitmap(double scale = 1, COLORREF background = NoColor, double scaleY = 0,
                           BOOL useViewBoxScale = FALSE);
    HBITMAP ExportToBitmapAtSize(CSize size, COLORREF background = NoColor, BOOL keepProportions = TRUE,
                                 BOOL useViewBoxScale = FALSE);
    HICON ExtractIcon(CSize size); // the caller destroys it

    // For themes, dark looks and disabled states. To undo a change, load the picture again.
    void AdaptColors(COLORREF baseColor, COLORREF toneColor, BOOL keepLightness = FALSE);
    void ReplaceColor(COLORREF from, COLORREF to);
    void ChangeColors(const std::function<COLORREF(COLORREF)>& change);
    void InvertColors();
    void InvertLightness();
    void ConvertToGrayScale(double lightness = 1);
    void MakeLighter(double ratio = 0.25);
    void MakeDarker(double ratio = 0.25);
    void ConvertToMonochrome();
    void Mirror(); // and back

    // The character that a glyph icon shows; 0 for every other picture.
    WCHAR GetGlyphIconChar() const;

    static BOOL m_bClearErrorsOnLoad;

private:
    struct Cache;

    CZynSize GetExportSize(BOOL useViewBoxScale) const;
    HBITMAP Render(const CZynSize& size, const CZynSize& offset, const CZynSize& scale, COLORREF background);
    void OnChanged(BOOL isMonochrome = FALSE);

    std::unique_ptr<CZynSVG> m_document;
    std::unique_ptr<Cache> m_cache;
    BOOL m_isMonochrome = FALSE;
};
