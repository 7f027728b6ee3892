#pragma once
// Soft shadows along the edges of a rectangle; by default on the right and below, and in right-to-left layout on the
// left and below.

#include "drawing/ZynControlRenderer.h"

class CZynShadowRenderer : public CZynControlRenderer
{
    DECLARE_DYNCREATE(CZynShadowRenderer)

public:
    CZynShadowRenderer() { m_nFrameParts = FrameRight | FrameBottom; }

    // Brightness in percent. Costs nothing while the first four values stay the same. A colour of -1 is that of bars.
    virtual BOOL CreateShadow(int depth, COLORREF baseColor = NoColor, int minBrightness = 0, int maxBrightness = 100,
                              BOOL rtl = FALSE, double sharpness = 1.0, double colorFactor = 0.25);

    BOOL Create(const CZynRendererSpec&, BOOL = FALSE) override { return FALSE; } // its picture is drawn, not loaded
    void Draw(CDC* dc, CRect rect, UINT index = 0, BYTE alpha = 255) override;
    void DrawFrame(CDC* dc, CRect rect, UINT index = 0, BYTE alpha = 255) override;
    void ReloadImages() override {}
    BOOL CopyTo(CZynControlRenderer& dest) const override;

    int m_nDepth = 0;
    COLORREF m_clrBase = 0;
    int m_iMinBrightness = 0;
    int m_iMaxBrightness = 100;
};
