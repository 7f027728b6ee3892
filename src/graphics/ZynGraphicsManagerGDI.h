#pragma once
// The back end that always works: for printers, and where Direct2D can't be used. It knows no layers and no
// transforms.

#include "graphics/ZynTargetManager.h"

class CZynGraphicsManagerGDI : public CZynTargetManager
{
    DECLARE_DYNCREATE(CZynGraphicsManagerGDI)

public:
    // With a device context the manager is bound to it and has begun drawing.
    CZynGraphicsManagerGDI(CDC* dc = nullptr, BOOL doubleBuffer = TRUE,
                           const CZynGraphicsManagerParams* params = nullptr);
    ~CZynGraphicsManagerGDI() override;

    // Begins with what the parent has drawn in the rectangle, or with white.
    CZynGraphicsManager* CreateOffscreenManagerEx(const CZynRect& rect, CBitmap* bitmap,
                                                  BOOL noBackground = FALSE) override;
    CZynGraphicsManager* CreateOffscreenManager(const CZynRect& rect, CZynImage* image) override;
    BOOL IsValid() const override { return TRUE; }
    void BindDCAndRect(CDC* dc, const CRect& rect) override { BindDC(dc, TRUE); }
    void BindDC(CDC* dc, BOOL doubleBuffer = TRUE) override;
    BOOL BeginDraw() override;
    void EndDraw() override;

    void PushLayer(const CZynGeometry&, double, const CZynMatrix&) override {}
    void PushOpacityMaskLayer(const CZynGeometry&, const CZynBrush&, const CZynMatrix&) override {}
    void PopLayer() override {}

    // Translucent brushes need no switch any more; charts still set it.
    static void SetTransparency(BOOL) {}

private:
    CZynGraphicsManagerGDI(const CZynRect& rect, CZynImage* image);
    CZynGraphicsManagerGDI(const CZynRect& rect, CBitmap* bitmap);
    CZynGraphicsManager* BeginOffscreen(CZynGraphicsManagerGDI* manager, BOOL noBackground);

    CDC* m_dc = nullptr; // what was bound
    CDC m_memoryDC;      // of an offscreen manager
    CBitmap m_memoryBitmap;
    HGDIOBJ m_oldBitmap = nullptr;
};
