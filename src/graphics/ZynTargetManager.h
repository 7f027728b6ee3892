#pragma once
// What the back ends draw alike: everything, on a Direct2D render target. They differ in where they draw, and GDI's
// knows neither transforms nor layers (see ZynTransformManager.h).

#include "graphics/ZynGraphicsManager.h"

class CZynTargetManager : public CZynGraphicsManager
{
public:
    ~CZynTargetManager() override;

    CZynGraphicsManager* CreateOffscreenManagerEx(const CZynRect& rect, CBitmap* bitmap,
                                                  BOOL noBackground = FALSE) override;
    CZynGraphicsManager* CreateOffscreenManager(const CZynRect& rect, CZynImage* image) override;

    void Clear(const CZynColor& color = CZynColor()) override;
    void SetOrigin(const CZynPoint& origin) override;
    void SetAntialiasing(BOOL on) override;
    BOOL IsAntialiasing() const override { return m_isAntialiasing; }

    void DrawLine(const CZynPoint& from, const CZynPoint& to, const CZynBrush& brush, double lineWidth = 1,
                  const CZynStrokeStyle* style = nullptr) override;
    void DrawLines(const CZynPointsArray& points, const CZynBrush& brush, double lineWidth = 1,
                   const CZynStrokeStyle* style = nullptr) override;
    void DrawScatter(const CZynPointsArray& points, const CZynBrush& brush, double pointSize) override;
    void DrawRectangle(const CZynRect& rect, const CZynBrush& brush, double lineWidth = 1,
                       const CZynStrokeStyle* style = nullptr) override;
    void FillRectangle(const CZynRect& rect, const CZynBrush& brush) override;
    void DrawRoundedRectangle(const CZynRoundedRect& rect, const CZynBrush& brush, double lineWidth = 1,
                              const CZynStrokeStyle* style = nullptr) override;
    void FillRoundedRectangle(const CZynRoundedRect& rect, const CZynBrush& brush) override;
    void DrawEllipse(const CZynEllipse& ellipse, const CZynBrush& brush, double lineWidth = 1,
                     const CZynStrokeStyle* style = nullptr) override;
    void FillEllipse(const CZynEllipse& ellipse, const CZynBrush& brush) override;
    void DrawArcBetweenPoints(const CZynPoint& from, const CZynPoint& to, const CZynSize& radii, BOOL clockwise,
                              BOOL largeArc, const CZynBrush& brush, double lineWidth = 1,
                              const CZynStrokeStyle* style = nullptr) override;
    void DrawArc(const CZynEllipse& ellipse, double startAngle, double finishAngle, BOOL clockwise,
                 const CZynBrush& brush, double lineWidth = 1, const CZynStrokeStyle* style = nullptr) override;
    void DrawGeometry(const CZynGeometry& geometry, const CZynBrush& brush, double lineWidth = 1,
                      const CZynStrokeStyle* style = nullptr) override;
    void FillGeometry(const CZynGeometry& geometry, const CZynBrush& brush) override;
    void DrawImage(const CZynImage& image, const CZynPoint& topLeft, const CZynSize& size = CZynSize(),
                   double opacity = 1, int interpolation = 1, const CZynRect& source = CZynRect()) override;
    void DrawText(const CString& text, const CZynRect& rect, const CZynTextFormat& format,
                  const CZynBrush& brush) override;
    CZynSize GetTextSize(const CString& text, const CZynTextFormat& format, double maxWidth = 0,
                         BOOL ignoreAngle = FALSE) override;
    double GetTextBaseline(const CZynTextFormat& format) override;

    void SetClipRect(const CZynRect& rect, int mode = RGN_COPY) override;
    void SetClipGeometry(const CZynGeometry& geometry, int mode = RGN_COPY) override;
    void ReleaseClip() override;

    BOOL CombineGeometry(CZynGeometry& result, const CZynGeometry& first, const CZynGeometry& second,
                         int mode) override;
    void GetGeometryBoundingRect(const CZynGeometry& geometry, CZynRect& rect) override;
    BOOL IsPointInGeometry(const CZynGeometry& geometry, const CZynPoint& point) override;

    void* CreateGeometry(const CZynGeometry& geometry) override;
    void* CreateTextFormat(const CZynTextFormat& format) override;
    void* CreateBrush(const CZynBrush& brush) override;
    void* CreateImage(const CZynImage& image) override;
    void* CreateStrokeStyle(const CZynStrokeStyle& style) override;
    BOOL SetBrushOpacity(const CZynBrush& brush) override;
    CZynSize GetImageSize(const CZynImage& image) override;
    BOOL CopyImageRect(const CZynImage& source, CZynImage& target, const CZynRect& part = CZynRect()) override;
    HBITMAP ExportImageToBitmap(const CZynImage& image) override;

    // The native brush, its gradient or picture fitted to what is painted next.
    ID2D1Brush* PrepareBrush(const CZynBrush& brush, const CZynRect& shape);

protected:
    struct Factories {
        CComPtr<ID2D1Factory> d2d;
        CComPtr<IDWriteFactory> write;       // without it there is no text
        CComPtr<IWICImagingFactory> imaging; // without it there are no pictures
    };
    // What the system has, whoever asked for it.
    static const Factories& SystemFactories();

    CZynTargetManager() = default;
    // For something offscreen: one of the two is its target.
    struct Offscreen {
        CZynRect rect;
        CZynImage* image;
        CBitmap* bitmap;
    };
    explicit CZynTargetManager(const Offscreen& target);
    virtual CZynTargetManager* MakeOffscreenManager(const Offscreen& target) const = 0;

    virtual const Factories& GetFactories() const { return SystemFactories(); }

    // A pass on a target of the back end's choice.
    // `corner` is what the target's first pixel shows.
    void BeginPass(ID2D1RenderTarget* target, const CZynPoint& corner = CZynPoint());
    virtual void EndPass();

    // What managers for device contexts draw on: the bound one, or offscreen a picture of their own.
    struct Surface {
        CDC* dc = nullptr;
        CDC memoryDC;
        CBitmap picture;
        HGDIOBJ oldBitmap = nullptr;
        BOOL isOpaque = FALSE;

        CDC* GetDC() { return oldBitmap ? &memoryDC : dc; }
    };
    // The picture begins with what `below`, the parent's, shows there. Without it, it is white or transparent.
    BOOL BeginSurfacePass(Surface& surface, Surface* below, BOOL isWhite);
    void EndSurfacePass(Surface& surface);                    // hands the picture over
    ID2D1RenderTarget* GetTarget() const { return m_target; } // null outside a pass

    // Clips and layers in the order they were set. The latest of a kind is taken off without touching the others.
    struct Cut {
        enum Kind { Clip, Layer } kind;
        D2D1_MATRIX_3X2_F transform; // when it was set
        CComPtr<ID2D1Geometry> mask; // null: the rectangle
        D2D1_RECT_F rect{};
        float opacity = 1;
        CComPtr<ID2D1Brush> opacityBrush;
        std::vector<Cut> replaced; // clips that don't count while this one does
    };
    void PushCut(Cut cut, int mode = RGN_AND); // RGN_COPY: it alone counts, of the clips in the latest layer
    BOOL PopCut(int kind);

    ID2D1Brush* PrepareBrushForLine(const CZynBrush& brush, const CZynPoint& from, const CZynPoint& to);

    // The callers' transform; the target's has the origin in it.
    const D2D1_MATRIX_3X2_F& GetWorld() const { return m_world; }
    void SetWorld(const D2D1_MATRIX_3X2_F& world);
    D2D1_MATRIX_3X2_F GetTargetTransform() const;
    static D2D1_MATRIX_3X2_F ToMatrix(const CZynMatrix& matrix, const CZynSize& size = CZynSize());

    void OnShadowChanged() override;

private:
    CZynGraphicsManager* BeginOffscreen(const Offscreen& target, BOOL noBackground);
    BOOL CreatePicture(Surface& surface, Surface* below, BOOL isWhite);
    void Apply(const Cut& cut);
    void Undo(const Cut& cut);
    CComPtr<ID2D1Geometry> MakeGeometry(const CZynGeometry& geometry);
    CComPtr<ID2D1Bitmap> MakeBitmap(const CZynImage& image);
    ID2D1RenderTarget* GetMaker();
    static int DashCapOf(const CZynStrokeStyle& style);
    ID2D1StrokeStyle* StyleFor(const CZynStrokeStyle* style);
    ID2D1Brush* Fit(const CZynBrush& brush, const CZynRect& shape, const CZynRect& area);
    bool CanPaint(const CZynBrush& brush) const;
    CZynRect ToOutline(const CZynRect& rect) const;
    CZynRect BrushAreaOf(const CZynGeometry& geometry, const CZynBrush& brush);

    CComPtr<ID2D1RenderTarget> m_target;
    CComPtr<ID2D1DCRenderTarget> m_maker; // makes brushes and bitmaps outside a pass
    D2D1_MATRIX_3X2_F m_world = D2D1_IDENTITY_MATRIX;
    CZynPoint m_corner;
    BOOL m_isAntialiasing = TRUE;
    std::vector<Cut> m_cuts;
};
