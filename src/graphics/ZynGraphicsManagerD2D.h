#pragma once
// The usual back end: transforms, layers, real transparency.

#include "graphics/ZynTargetManager.h"

class CZynGraphicsManagerD2D : public CZynTargetManager
{
    DECLARE_DYNCREATE(CZynGraphicsManagerD2D)

public:
    // With a device context the manager is bound to it and has begun drawing.
    CZynGraphicsManagerD2D(CDC* dc = nullptr, BOOL doubleBuffer = TRUE,
                           const CZynGraphicsManagerParams* params = nullptr);
    ~CZynGraphicsManagerD2D() override;

    // Finds the system's libraries, once, and sees whether they draw right. One that doesn't is never used.
    static BOOL Startup();
    static void ReleaseFactories();

    CZynGraphicsManager* CreateOffscreenManagerEx(const CZynRect& rect, CBitmap* bitmap,
                                                  BOOL noBackground = FALSE) override;
    CZynGraphicsManager* CreateOffscreenManager(const CZynRect& rect, CZynImage* image) override;
    BOOL IsDirect2D() const override { return TRUE; }
    BOOL IsValid() const override { return Startup(); }
    // Takes any device context; BindDC only those of windows and printers, whose size is known.
    void BindDCAndRect(CDC* dc, const CRect& rect) override;
    void BindDC(CDC* dc, BOOL doubleBuffer = TRUE) override;
    BOOL BeginDraw() override;
    void EndDraw() override;
    BOOL HasBindError() const override { return m_bindFailed; }
    BOOL SupportsTransparency() const override { return TRUE; }

    void PushLayer(const CZynGeometry& mask, double opacity = 1, const CZynMatrix& maskTransform = {}) override;
    void PushOpacityMaskLayer(const CZynGeometry& mask, const CZynBrush& brush,
                              const CZynMatrix& maskTransform = {}) override;
    void PopLayer() override { PopCut(Cut::Layer); }

    void PushTransform() override;
    BOOL PopTransform() override;
    void ResetTransform() override;
    void RotateTransform(double angle, const CZynPoint& center = NoCenter()) override;
    void ScaleTransform(const CZynSize& factors, const CZynPoint& center = NoCenter()) override;
    void TranslateTransform(const CZynSize& offset) override;
    void SetTransformMatrix(const CZynMatrix& matrix) override;
    void GetTransformMatrix(CZynMatrix& matrix) const override;
    void TransformPoint(CZynPoint& point) const override;
    BOOL MirrorTransform(const CZynRect& rect) override;

    // For code that draws on the target itself; null outside a pass.
    ID2D1RenderTarget* GetRenderTarget() const { return GetTarget(); }

private:
    CZynGraphicsManagerD2D(const CZynRect& rect, CZynImage* image);
    CZynGraphicsManagerD2D(const CZynRect& rect, CBitmap* bitmap);
    static Factories& BoundFactories();
    const Factories& GetFactories() const override { return BoundFactories(); }
    CZynGraphicsManager* BeginOffscreen(CZynGraphicsManagerD2D* manager, BOOL noBackground);
    void Transform(const CZynMatrix& matrix);
    void PushMask(const CZynGeometry& mask, const CZynMatrix& maskTransform, double opacity, ID2D1Brush* opacityBrush);
    static bool DrawsRight();

    CComPtr<ID2D1DCRenderTarget> m_dcTarget;
    CDC* m_dc = nullptr;
    BOOL m_bindFailed = FALSE;
    std::vector<D2D1_MATRIX_3X2_F> m_transforms;

    CComPtr<ID2D1BitmapRenderTarget> m_imageTarget; // of an offscreen manager for an image
    CComPtr<IWICBitmap> m_pixels;                   // of one for a bitmap
};
