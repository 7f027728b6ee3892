#pragma once
// Stands in where Direct2D can't be used. It draws on device contexts as GDI's does, with transforms, layers and real
// transparency. Images drawn offscreen begin with what is there, bitmaps transparent.

#include "graphics/ZynTransformManager.h"

class CZynGraphicsManagerGdiPlus : public CZynTransformManager
{
    DECLARE_DYNCREATE(CZynGraphicsManagerGdiPlus)

public:
    // With a device context the manager is bound to it and has begun drawing.
    CZynGraphicsManagerGdiPlus(CDC* dc = nullptr, BOOL doubleBuffer = TRUE,
                               const CZynGraphicsManagerParams* params = nullptr);
    ~CZynGraphicsManagerGdiPlus() override;

    // For all managers of this kind; the first one starts it by itself.
    static BOOL StartupGdiPlus(BOOL suppressBackgroundThread = FALSE);
    static void ShutdownGdiPlus();

    BOOL IsValid() const override;
    void BindDCAndRect(CDC* dc, const CRect& rect) override { BindDC(dc, TRUE); }
    void BindDC(CDC* dc, BOOL doubleBuffer = TRUE) override;
    BOOL BeginDraw() override;
    void EndDraw() override;

private:
    explicit CZynGraphicsManagerGdiPlus(const Offscreen& target);
    CZynTargetManager* MakeOffscreenManager(const Offscreen& target) const override
    {
        return new CZynGraphicsManagerGdiPlus(target);
    }

    Surface m_surface;
};
