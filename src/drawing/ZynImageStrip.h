#pragma once
// Images of one size side by side in one bitmap, each perhaps with an SVG picture that is drawn in its place: the
// images of toolbars, menus, tabs and most controls, in every state and at every resolution.
//
//     CZynImageDrawState ds;
//     if (strip.PrepareDraw(ds)) {
//         strip.Draw(&dc, x, y, index);
//         strip.EndDraw(ds);
//     }

#include <memory>
#include <vector>

#include "drawing/NoColor.h"
#include "platform/platform.h"

class CZynSVGImage;
class CZynSVGImageList;

// What holds for one drawing pass.
struct CZynImageDrawState {
    BOOL m_bGray = FALSE;        // set it before the pass to draw grey images
    HGDIOBJ m_hBefore = nullptr; // what passes draw from; to be put back
};

// A bitmap that lives as long as one of its owners.
class CZynBitmapRef
{
public:
    CZynBitmapRef() = default;
    explicit CZynBitmapRef(HBITMAP bitmap);

    operator HBITMAP() const { return m_pHandle ? *m_pHandle : nullptr; }
    HBITMAP& InPlace() { return *m_pHandle; } // for changes that may put a new bitmap in place; not when there is none
    HBITMAP Detach();                         // to the caller; the other owners are left without

private:
    std::shared_ptr<HBITMAP> m_pHandle;
};

// How a pass draws one image. What isn't said is as usual.
struct CZynImageLook {
    BOOL hilite = FALSE;
    BOOL disabled = FALSE;
    BOOL indeterminate = FALSE;
    BOOL shadow = FALSE; // of the image, without itself
    BOOL inactive = FALSE;
    BYTE alpha = 255;
    BOOL ignoreAlpha = FALSE;
    int svgMode = 0; // CZynImageStrip::SvgMode
};

class CZynImageStrip : public CObject
{
public:
    enum StateImages { StateFaded, StateShadow, StateGray };
    enum Align { AlignNear, AlignCenter, AlignFar, AlignStretch };
    enum SvgMode { SvgAsIs, SvgMonochrome, SvgInverted };

    CZynImageStrip();
    ~CZynImageStrip() override;

    // --- Loading. The types are "svg", "png" and "bitmap"; with any other, each is tried. Adding a resource that the
    // strip has already changes nothing.
    BOOL Load(UINT id, HINSTANCE instance = nullptr, BOOL add = FALSE, LPCTSTR type = nullptr);
    BOOL Load(LPCTSTR name, HINSTANCE instance = nullptr, BOOL add = FALSE, LPCTSTR type = nullptr);
    BOOL LoadFromFile(LPCTSTR path); // a bare name stands beside the program
    // Reads what was loaded again, for the colours and the theme of now. Images that a user edited stay.
    BOOL Reload();
    BOOL NeedsThemeReload();
    BOOL IsDarkLook(BOOL askVisualManager);

    // --- Adding: the index of the last new image, or -1. Nothing is taken over, and the caller's pictures stay as
    // they are.
    int AddImage(HBITMAP bitmap, BOOL setBitsPerPixel = FALSE, BOOL center = FALSE, BOOL preMultiply = FALSE);
    int AddImageFrom(const CZynImageStrip& src, int index);
    int AddIcon(HICON iconHandle, BOOL alpha = FALSE);
    int AddSVGList(CZynSVGImageList& list);
    BOOL CreateFromImageList(CImageList& list);

    // --- Changing single images; the first two only in strips from a file
    BOOL UpdateImage(int index, HBITMAP bitmap, BOOL center = FALSE, BOOL preMultiply = FALSE);
    BOOL DeleteImage(int index);
    BOOL SetSVG(int index, CZynSVGImage* image); // takes the picture over
    CZynSVGImage* GetSVG(int index) const;       // null for an image without one

    // --- The whole strip
    BOOL SetBitmap(HBITMAP bitmap, CSize size = CSize(0, 0)); // takes the bitmap over; only into an empty strip
    HBITMAP DetachBitmap();                                   // the caller deletes it
    void SetSingleImage(BOOL updateStateImages = FALSE);      // all of the bitmap is one image
    void Clear();
    void ClearSVGItems();
    BOOL CopyTo(CZynImageStrip& dest) const;
    void ShareTo(CZynImageStrip& dest) const; // the same images, which the other strip can't change
    void UpdateCount();
    int GetCount() const { return m_iCount; }
    BOOL IsAllSVG() const { return m_iCount > 0 && m_iCount == m_nSVGCount; }
    // With dest the size at which images appear: that of the pass, or as scaled for the window.
    CSize GetImageSize(BOOL dest = FALSE, CWnd* window = nullptr) const;

    // --- Drawing. A pass draws many images in one look and size.
    BOOL PrepareDraw(CZynImageDrawState& ds, CSize imageDestSize = CSize(0, 0), BOOL fadeInactive = FALSE,
                     BOOL useScaled = FALSE);
    // strip.Draw(dc, point, index, {.disabled = TRUE});
    BOOL Draw(CDC* dc, CPoint point, int index, const CZynImageLook& look);
    BOOL Draw(CDC* dc, int x, int y, int index, BOOL hilite = FALSE, BOOL disabled = FALSE, BOOL indeterminate = FALSE,
              BOOL shadow = FALSE, BOOL inactive = FALSE, BYTE alpha = 255, BOOL ignoreAlpha = FALSE,
              int svgMode = SvgAsIs);
    void EndDraw(CZynImageDrawState& ds);
    // One image, or a part of it, aligned in a rectangle or stretched over it; needs no pass.
    BOOL DrawEx(CDC* dc, CRect rect, int index, int horzAlign = AlignNear, int vertAlign = AlignNear,
                CRect srcRect = CRect(0, 0, 0, 0), BYTE alpha = 255, BOOL ignoreAlpha = FALSE, int svgMode = SvgAsIs);
    BOOL CreateStateImages(int type);
    BOOL PrepareScaledImages(CSize size);
    void RenderSVGIntoWell();
    static void FillDitheredRect(CDC* dc, const CRect& rect);

    // --- Size and colours
    BOOL Scale(double ratio, BOOL checkAutoScale = TRUE);
    BOOL Resize(CSize newSize, BOOL checkAutoScale = TRUE);
    BOOL AdaptColors(COLORREF baseColor, COLORREF toneColor, BOOL extra = FALSE);
    BOOL MapTo3DColors(BOOL rgbQuad = FALSE, COLORREF srcColor = NoColor, COLORREF destColor = NoColor);
    BOOL InvertColors();
    BOOL InvertLightness();
    BOOL ConvertToGrayScale(double lightness = 1.0, BOOL remember = FALSE);
    BOOL MakeLighter(double ratio = 0.25);
    BOOL AdjustLightness(double factor);
    BOOL SetGrayLightness(int percentage);
    BOOL ConvertToMonochrome(); // white, for dark backgrounds
    BOOL ConvertTo32Bits(COLORREF transparentColor = NoColor);
    BOOL Mirror();
    BOOL MirrorVert();

    // --- Out of the strip. The caller owns what it gets.
    HICON ExtractIcon(int index, CSize size = CSize(0, 0), BOOL noResize = FALSE);
    HBITMAP ExtractBitmap(int index, CSize size = CSize(0, 0));
    HICON ExtractMonochromeIcon(int index, CSize size = CSize(0, 0));
    static HICON CreateMonochromeIcon(HICON icon, BOOL small);
    BOOL ExportToImageList(CImageList& list, BOOL forceMask = FALSE);
    BOOL CopyToClipboard(int index);
    BOOL Save(LPCTSTR path = nullptr); // SVG, PNG or BMP, by the name; without one, where it came from

    // --- Bitmaps
    BOOL PreMultiplyAlpha(HBITMAP bitmap);
    static BOOL UnPreMultiplyAlpha(HBITMAP bitmap);
    static BOOL MirrorBitmap(HBITMAP& bitmap, int imageWidth);
    static BOOL MirrorBitmapVert(HBITMAP& bitmap, int imageHeight);
    static HBITMAP CopyBitmap(HBITMAP bitmap);
    static HRGN CreateRegion(HBITMAP bitmap, COLORREF transparentColor, CSize extraSize = CSize(0, 0));
    static HGLOBAL CreateDIBFromBitmap(HBITMAP bitmap, int compression = 0);
    static BOOL WriteBMPFile(LPCTSTR path, HGLOBAL dib);

    // --- Settings. The first two count for an empty strip only.
    void SetKeepSVGSource(BOOL keep = TRUE); // needed to save SVG pictures
    void EnableAutoScale(BOOL enable = TRUE);
    void EnableRTLMirror(BOOL enable = TRUE) { m_bRTLMirror = enable; }
    void SetMirrorTransparent(BOOL mirror = TRUE) { m_bMirrorTransparent = mirror; }
    static void SetRTL(BOOL rtl = TRUE) { m_bRTL = rtl; }
    static BOOL IsRTL() { return m_bRTL; }
    static BOOL IsAlphaBlendSupported();

    static inline BOOL m_bMultiThreaded = FALSE; // one thread at a time draws strips
    static inline BOOL m_bAlwaysShadows = FALSE; // shadows are ready even where the theme shows none

    // --- Owners set these before they load
    CSize m_sizeImage = CSize(16, 15);
    COLORREF m_clrTransparent = NoColor;
    int m_nThemeKind = 0; // what the images belong to (CZynImageKind); decides the dark look
    BOOL m_bAutoScale = FALSE;
    BOOL m_bMapTo3DColors = TRUE;
    BOOL m_bDontMapColors = FALSE;
    BOOL m_bFadeAnyDepth = FALSE;
    BOOL m_bCheckPreMultiplied = FALSE;
    const CObject* m_pOwner = nullptr; // with one, the dark look depends on the theme alone

    // --- State; to be read
    CSize m_sizeImageUnscaled;
    CSize m_sizeImageDest; // of the pass under way
    CZynBitmapRef m_hbmImageWell;
    CZynBitmapRef m_hbmImageLight;
    CZynBitmapRef m_hbmImageShadow;
    CZynBitmapRef m_hbmImageGray;
    CZynBitmapRef m_hbmScaled;
    BOOL m_bUserImagesList = FALSE;
    CString m_strUDLPath;
    BOOL m_bModified = FALSE;
    int m_iCount = 0;
    std::vector<std::shared_ptr<CZynSVGImage>> m_arSVGItems; // one for each image, null where it has none
    int m_nSVGCount = 0;
    BOOL m_bSVGDrawOption1 = TRUE; // SVG pictures keep their proportions
    BOOL m_bSVGDrawOption2 = TRUE; // and are drawn at the size needed, not stretched to it
    COLORREF m_clrTransparentSaved = NoColor;
    BOOL m_bReadOnly = FALSE;
    BOOL m_bShared = FALSE;
    COLORREF m_clrImageShadow;
    int m_nBitsPerPixel = 0;
    int m_nFadePercentage = 130;
    double m_dScale = 1.0;
    BOOL m_bDarkConverted = FALSE;
    CRect m_rectLastDraw;
    BOOL m_bRTLMirror = TRUE;
    BOOL m_bMirrorTransparent = FALSE;
    BOOL m_bKeepSVGSource = FALSE;

private:
    struct Source {
        UINT nId;
        HINSTANCE hInstance;
        int nFirstImage;
    };
    using Pictures = std::vector<std::shared_ptr<CZynSVGImage>>;

    BOOL LoadImage(LPCTSTR name, HINSTANCE instance, BOOL add, LPCTSTR type);
    HBITMAP TakePictures(CZynSVGImageList& list, Pictures& pictures);
    void PlacePictures(int first, Pictures pictures);
    void SetWell(HBITMAP bitmap);
    void OnWellChanged();
    void OnPicturesChanged();
    BOOL IncreaseDepth(int bitsPerPixel);
    HBITMAP CopyCell(int index) const;
    BOOL Append(HBITMAP bitmap, BOOL center);
    void PutIntoCell(HBITMAP well, int x, HBITMAP bitmap, BOOL center) const;
    void InvertForDarkLook(HBITMAP bitmap);
    COLORREF GetKeyColor() const; // also of a strip that has given it up for alpha
    COLORREF GetBackColor() const;
    BOOL IsMirroredWhenDrawn() const;
    BOOL ScalesWhenDrawn() const;
    void KeepAddedImages(CZynImageStrip& before);

    BOOL DrawPicture(CDC* dc, CRect rect, CZynSVGImage& picture, BOOL disabled, BYTE alpha, int svgMode) const;
    void DrawClassicState(CDC* paintDC, const CRect& rect, const CRect& srcRect, HBITMAP source, BOOL checked,
                          BOOL disabled, BOOL indeterminate, BOOL shadow) const;
    void DrawGrayed(CDC* paintDC, const CRect& rect, const CRect& srcRect, HBITMAP sourceBitmap) const;
    void CreateMask(const CRect& srcRect, HBITMAP sourceBitmap, BOOL hilite, BOOL hiliteShadow) const;
    BOOL Blit(CDC* dc, const CRect& rect, const CRect& srcRect, HBITMAP sourceBitmap, int depth, BYTE alpha,
              BOOL ignoreAlpha) const;
    HBITMAP RenderedWell();

    static inline BOOL m_bRTL = FALSE;

    std::vector<Source> m_sources; // what was added, in that order
    BOOL m_bRendered = FALSE;      // the bitmap shows the SVG pictures, too
    BOOL m_bGray = FALSE;          // of the pass under way
    BOOL m_bFadeActive = FALSE;
    BOOL m_bDrawScaled = FALSE;
    BOOL m_bGrayLightnessSet = FALSE; // conversions that a reload does again
    int m_nGrayLightness = 0;
    BOOL m_bGrayScaleSet = FALSE;
    double m_dGrayScaleLightness = 1.0;
    BOOL m_bReloading = FALSE;
};
