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
    explicit CZynBitmapRef(HBITMAP hBitmap);

    operator HBITMAP() const { return m_pHandle ? *m_pHandle : nullptr; }
    HBITMAP& InPlace() { return *m_pHandle; } // for changes that may put a new bitmap in place; not when there is none
    HBITMAP Detach();                         // to the caller; the other owners are left without

private:
    std::shared_ptr<HBITMAP> m_pHandle;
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
    BOOL Load(UINT nId, HINSTANCE hInstance = nullptr, BOOL bAdd = FALSE, LPCTSTR lpszType = nullptr);
    BOOL Load(LPCTSTR lpszName, HINSTANCE hInstance = nullptr, BOOL bAdd = FALSE, LPCTSTR lpszType = nullptr);
    BOOL LoadFromFile(LPCTSTR lpszPath); // a bare name stands beside the program
    // Reads what was loaded again, for the colours and the theme of now. Images that a user edited stay.
    BOOL Reload();
    BOOL NeedsThemeReload();
    BOOL IsDarkLook(BOOL bAskVisualManager);

    // --- Adding: the index of the last new image, or -1. Nothing is taken over, and the caller's pictures stay as
    // they are.
    int AddImage(HBITMAP hBitmap, BOOL bSetBitsPerPixel = FALSE, BOOL bCenter = FALSE, BOOL bPreMultiply = FALSE);
    int AddImageFrom(const CZynImageStrip& src, int nIndex);
    int AddIcon(HICON hIcon, BOOL bAlpha = FALSE);
    int AddSVGList(CZynSVGImageList& list);
    BOOL CreateFromImageList(CImageList& list);

    // --- Changing single images; the first two only in strips from a file
    BOOL UpdateImage(int nIndex, HBITMAP hBitmap, BOOL bCenter = FALSE, BOOL bPreMultiply = FALSE);
    BOOL DeleteImage(int nIndex);
    BOOL SetSVG(int nIndex, CZynSVGImage* pImage); // takes the picture over
    CZynSVGImage* GetSVG(int nIndex) const;        // null for an image without one

    // --- The whole strip
    BOOL SetBitmap(HBITMAP hBitmap, CSize size = CSize(0, 0)); // takes the bitmap over; only into an empty strip
    HBITMAP DetachBitmap();                                    // the caller deletes it
    void SetSingleImage(BOOL bUpdateStateImages = FALSE);      // all of the bitmap is one image
    void Clear();
    void ClearSVGItems();
    BOOL CopyTo(CZynImageStrip& dest) const;
    void ShareTo(CZynImageStrip& dest); // the same images, which the other strip can't change
    void UpdateCount();
    int GetCount() const { return m_iCount; }
    BOOL IsAllSVG() const { return m_iCount > 0 && m_iCount == m_nSVGCount; }
    // With bDest the size at which images appear: that of the pass, or as scaled for the window.
    CSize GetImageSize(BOOL bDest = FALSE, CWnd* pWnd = nullptr) const;

    // --- Drawing. A pass draws many images in one look and size.
    BOOL PrepareDraw(CZynImageDrawState& ds, CSize sizeImageDest = CSize(0, 0), BOOL bFadeInactive = FALSE,
                     BOOL bUseScaled = FALSE);
    BOOL Draw(CDC* pDC, int x, int y, int nIndex, BOOL bHilite = FALSE, BOOL bDisabled = FALSE,
              BOOL bIndeterminate = FALSE, BOOL bShadow = FALSE, BOOL bInactive = FALSE, BYTE alpha = 255,
              BOOL bIgnoreAlpha = FALSE, int nSvgMode = SvgAsIs);
    void EndDraw(CZynImageDrawState& ds);
    // One image, or a part of it, aligned in a rectangle or stretched over it; needs no pass.
    BOOL DrawEx(CDC* pDC, CRect rect, int nIndex, int nHorzAlign = AlignNear, int nVertAlign = AlignNear,
                CRect rectSrc = CRect(0, 0, 0, 0), BYTE alpha = 255, BOOL bIgnoreAlpha = FALSE, int nSvgMode = SvgAsIs);
    BOOL CreateStateImages(int nType);
    BOOL PrepareScaledImages(CSize size);
    void RenderSVGIntoWell();
    static void FillDitheredRect(CDC* pDC, const CRect& rect);

    // --- Size and colours
    BOOL Scale(double dRatio, BOOL bCheckAutoScale = TRUE);
    BOOL Resize(CSize sizeNew, BOOL bCheckAutoScale = TRUE);
    BOOL AdaptColors(COLORREF clrBase, COLORREF clrTone, BOOL bExtra = FALSE);
    BOOL MapTo3DColors(BOOL bRGBQuad = FALSE, COLORREF clrSrc = COLORREF(-1), COLORREF clrDest = COLORREF(-1));
    BOOL InvertColors();
    BOOL InvertLightness();
    BOOL ConvertToGrayScale(double dLightness = 1.0, BOOL bRemember = FALSE);
    BOOL MakeLighter(double dRatio = 0.25);
    BOOL AdjustLightness(double dFactor);
    BOOL SetGrayLightness(int nPercentage);
    BOOL ConvertToMonochrome(); // white, for dark backgrounds
    BOOL ConvertTo32Bits(COLORREF clrTransparent = COLORREF(-1));
    BOOL Mirror();
    BOOL MirrorVert();

    // --- Out of the strip. The caller owns what it gets.
    HICON ExtractIcon(int nIndex, CSize size = CSize(0, 0), BOOL bNoResize = FALSE);
    HBITMAP ExtractBitmap(int nIndex, CSize size = CSize(0, 0));
    HICON ExtractMonochromeIcon(int nIndex, CSize size = CSize(0, 0));
    static HICON CreateMonochromeIcon(HICON hIcon, BOOL bSmall);
    BOOL ExportToImageList(CImageList& list, BOOL bForceMask = FALSE);
    BOOL CopyToClipboard(int nIndex);
    BOOL Save(LPCTSTR lpszPath = nullptr); // SVG, PNG or BMP, by the name; without one, where it came from

    // --- Bitmaps
    BOOL PreMultiplyAlpha(HBITMAP hBitmap);
    static BOOL UnPreMultiplyAlpha(HBITMAP hBitmap);
    static BOOL MirrorBitmap(HBITMAP& hBitmap, int cxImage);
    static BOOL MirrorBitmapVert(HBITMAP& hBitmap, int cyImage);
    static HBITMAP CopyBitmap(HBITMAP hBitmap);
    static HRGN CreateRegion(HBITMAP hBitmap, COLORREF clrTransparent, CSize sizeExtra = CSize(0, 0));
    static HGLOBAL CreateDIBFromBitmap(HBITMAP hBitmap, int nCompression = 0);
    static BOOL WriteBMPFile(LPCTSTR lpszPath, HGLOBAL hDib);

    // --- Settings. The first two count for an empty strip only.
    void SetKeepSVGSource(BOOL bKeep = TRUE); // needed to save SVG pictures
    void EnableAutoScale(BOOL bEnable = TRUE);
    void EnableRTLMirror(BOOL bEnable = TRUE) { m_bRTLMirror = bEnable; }
    void SetMirrorTransparent(BOOL bMirror = TRUE) { m_bMirrorTransparent = bMirror; }
    static void SetRTL(BOOL bRTL = TRUE) { m_bRTL = bRTL; }
    static BOOL IsRTL() { return m_bRTL; }
    static BOOL IsAlphaBlendSupported();

    static inline BOOL m_bMultiThreaded = FALSE; // one thread at a time draws strips
    static inline BOOL m_bAlwaysShadows = FALSE; // shadows are ready even where the theme shows none
    static inline int m_nDarkLookSuspended = 0;  // above 0, new images keep their colours

    // --- Owners set these before they load
    CSize m_sizeImage = CSize(16, 15);
    COLORREF m_clrTransparent = COLORREF(-1);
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
    COLORREF m_clrTransparentSaved = COLORREF(-1);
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

    BOOL LoadImage(LPCTSTR lpszName, HINSTANCE hInstance, BOOL bAdd, LPCTSTR lpszType);
    HBITMAP TakePictures(CZynSVGImageList& list, Pictures& pictures);
    void PlacePictures(int nFirst, Pictures pictures);
    void SetWell(HBITMAP hBitmap);
    void OnWellChanged();
    void OnPicturesChanged();
    BOOL IncreaseDepth(int nBitsPerPixel);
    HBITMAP CopyCell(int nIndex) const;
    BOOL Append(HBITMAP hBitmap, BOOL bCenter);
    void PutIntoCell(HBITMAP hWell, int x, HBITMAP hBitmap, BOOL bCenter) const;
    void InvertForDarkLook(HBITMAP hBitmap);
    COLORREF GetKeyColor() const; // also of a strip that has given it up for alpha
    COLORREF GetBackColor() const;
    BOOL IsMirroredWhenDrawn() const;
    BOOL ScalesWhenDrawn() const;
    void KeepAddedImages(CZynImageStrip& before);

    BOOL DrawPicture(CDC* pDC, CRect rect, CZynSVGImage& picture, BOOL bDisabled, BYTE alpha, int nSvgMode) const;
    void DrawClassicState(CDC* pDC, const CRect& rect, const CRect& rectSrc, HBITMAP hSource, BOOL bChecked,
                          BOOL bDisabled, BOOL bIndeterminate, BOOL bShadow) const;
    void DrawGrayed(CDC* pDC, const CRect& rect, const CRect& rectSrc, HBITMAP hSource) const;
    void CreateMask(const CRect& rectSrc, HBITMAP hSource, BOOL bHilite, BOOL bHiliteShadow) const;
    BOOL Blit(CDC* pDC, const CRect& rect, const CRect& rectSrc, HBITMAP hSource, int nDepth, BYTE alpha,
              BOOL bIgnoreAlpha) const;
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
