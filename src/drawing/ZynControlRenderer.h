#pragma once
// Skins: a picture in nine parts, of which the corners keep their size while the sides and the interior stretch. The
// states of a control stand side by side, or one below the other in a single image.

#include "drawing/NoColor.h"
#include "drawing/ZynImageStrip.h"

// Where a skin comes from and how it is cut. Corners and sides are widths: left, top, right, bottom.
struct CZynRendererSpec {
    CZynRendererSpec() = default;
    CZynRendererSpec(UINT resID, CRect imageRect, CRect cornersRect, CRect sidesRect = CRect(0, 0, 0, 0),
                     CRect interRect = CRect(0, 0, 0, 0));
    CZynRendererSpec(LPCTSTR resource, CRect imageRect, CRect cornersRect, CRect sidesRect = CRect(0, 0, 0, 0),
                     CRect interRect = CRect(0, 0, 0, 0));
    CZynRendererSpec(HBITMAP bitmap, COLORREF transparentColor, CRect imageRect, CRect cornersRect,
                     CRect sidesRect = CRect(0, 0, 0, 0), CRect interRect = CRect(0, 0, 0, 0),
                     BOOL preMultiplyCheck = TRUE);

    void Reset() { *this = CZynRendererSpec(); }
    void SetResourceID(LPCTSTR resource); // a number or a name
    LPCTSTR GetResourceID() const;
    HBITMAP GetBitmap() const { return hBitmap; }
    void SetColorAdaptation(COLORREF base, COLORREF tone);
    void Rotate(BOOL clockwise = TRUE);

    LPCTSTR lpszResourceID = nullptr; // a number; a name stands in strResourceName and comes first
    CString strResourceName;
    HBITMAP hBitmap = nullptr; // the caller's, in place of a resource
    CRect rectImage;           // of one state
    CRect rectCorners;
    CRect rectSides; // all zero: as the corners
    CRect rectInter; // in the image; all zero: what the corners leave
    COLORREF clrTransparent = CLR_DEFAULT;
    BOOL bPreMultiplyCheck = TRUE;
    BOOL bMapTo3DColors = FALSE;
    COLORREF clrBase = NoColor; // the picture is moved from this colour...
    COLORREF clrTone = NoColor; // ...to this one
};

class CZynControlRenderer : public CObject
{
    DECLARE_DYNCREATE(CZynControlRenderer)

public:
    enum FrameParts { FrameLeft = 1, FrameRight = 2, FrameTop = 4, FrameBottom = 8, FrameAll = 15 };

    CZynControlRenderer() = default;
    ~CZynControlRenderer() override = default;

    // FALSE when there was a picture to load and it couldn't be.
    virtual BOOL Create(const CZynRendererSpec& params, BOOL flipVert = FALSE);
    virtual void Draw(CDC* dc, CRect rect, UINT index = 0, BYTE alpha = 255);
    virtual void DrawFrame(CDC* dc, CRect rect, UINT index = 0, BYTE alpha = 255);
    // Alignments as in CZynImageStrip.
    virtual void FillInteriorEx(CDC* dc, CRect rect, int horzAlign, int vertAlign, UINT index = 0, BYTE alpha = 255);
    virtual void FillInterior(CDC* dc, CRect rect, UINT index = 0, BYTE alpha = 255);
    virtual void ReloadImages(); // after a change of theme
    virtual BOOL Mirror();
    // A program that runs from left to right may still have a mirrored window, such as a question in another language.
    void FollowLayout(const CDC& dc);
    virtual void Rotate(BOOL clockwise = TRUE);
    virtual void CleanUp();
    virtual BOOL CopyTo(CZynControlRenderer& dest) const;

    BOOL Scale(double ratio); // only upwards
    BOOL IsEmpty() const { return !m_Images.m_hbmImageWell; }
    const CZynRendererSpec& GetParams() const { return m_Params; }

    CZynImageStrip m_Images;
    CZynRendererSpec m_Params;
    BOOL m_bMirror = FALSE;
    BOOL m_bScaled = FALSE;
    int m_nFrameParts = FrameAll;
};
