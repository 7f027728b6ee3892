#pragma once
// The usual back end: transforms, layers, real transparency.

#include "graphics/ZynTransformManager.h"

class CZynGraphicsManagerD2D : public CZynTransformManager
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

    BOOL IsDirect2D() const override { return TRUE; }
    BOOL IsValid() const override { return Startup(); }
    // Takes any device context; BindDC only those of windows and printers, whose size is known.
    void BindDCAndRect(CDC* dc, const CRect& rect) override;
    void BindDC(CDC* dc, BOOL doubleBuffer = TRUE) override;
    BOOL BeginDraw() override;
    void EndDraw() override;
    BOOL HasBindError() const override { return m_bindFailed; }

    // For code that draws on the target itself; null outside a pass.
    ID2D1RenderTarget* GetRenderTarget() const { return GetTarget(); }

private:
    explicit CZynGraphicsManagerD2D(const Offscreen& target);
    CZynTargetManager* MakeOffscreenManager(const Offscreen& target) const override
    {
        return new CZynGraphicsManagerD2D(target);
    }
    static Factories& BoundFactories();
    const Factories& GetFactories() const override;
    static bool DrawsRight();

    CComPtr<ID2D1DCRenderTarget> m_dcTarget;
    CDC* m_dc = nullptr;
    BOOL m_bindFailed = FALSE;

    CComPtr<ID2D1BitmapRenderTarget> m_imageTarget; // of an offscreen manager for an image
    CComPtr<IWICBitmap> m_pixels;                   // of one for a bitmap
};
