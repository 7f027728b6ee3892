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
    virtual BOOL CreateShadow(int nDepth, COLORREF clrBase = COLORREF(-1), int iMinBrightness = 0,
                              int iMaxBrightness = 100, BOOL bRTL = FALSE, double dSharpness = 1.0,
                              double dColorFactor = 0.25);

    BOOL Create(const CZynRendererSpec&, BOOL = FALSE) override { return FALSE; } // its picture is drawn, not loaded
    void Draw(CDC* pDC, CRect rect, UINT nIndex = 0, BYTE nAlpha = 255) override;
    void DrawFrame(CDC* pDC, CRect rect, UINT nIndex = 0, BYTE nAlpha = 255) override;
    void ReloadImages() override {}
    BOOL CopyTo(CZynControlRenderer& dest) const override;

    int m_nDepth = 0;
    COLORREF m_clrBase = 0;
    int m_iMinBrightness = 0;
    int m_iMaxBrightness = 100;
};
