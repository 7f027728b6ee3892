#pragma once
// The back end that always works, for printers and where no other can be used. It knows no layers and no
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
    explicit CZynGraphicsManagerGDI(const Offscreen& target);
    CZynTargetManager* MakeOffscreenManager(const Offscreen& target) const override
    {
        return new CZynGraphicsManagerGDI(target);
    }

    Surface m_surface;
};
