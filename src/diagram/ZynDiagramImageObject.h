/*
 * Keeps an image with its opacity and alignment, and works out its place anew at each drawing from
 * the item's rectangle, so no placement is stored that could go stale.
 */
#pragma once
// A picture in a diagram.

#include "diagram/ZynDiagramVisualObject.h"
#include "graphics/ZynImage.h"

class CZynDiagramImageObject : public CZynDiagramVisualObject
{
    DECLARE_DYNCREATE(CZynDiagramImageObject)

public:
    // Set for each direction on its own. AlignStretch changes the size, the others only the
    // position.
    enum Alignment { AlignNear = 0, AlignCenter = 1, AlignFar = 2, AlignStretch = 3 };

    CZynDiagramImageObject();

    void SetImage(const CZynImage& image, BOOL redraw = FALSE);
    const CZynImage& GetImage() const { return m_image; }
    void SetOpacity(double opacity, BOOL redraw = FALSE);
    double GetOpacity() const { return m_dblImageOpacity; }
    void SetAlignment(int horizontal, int vertical, BOOL lockAspectRatio = TRUE, BOOL redraw = FALSE);
    int GetHorzAlignment() const { return m_nHorzAlignment; }
    int GetVertAlignment() const { return m_nVertAlignment; }
    BOOL IsAspectRatioLocked() const { return m_bLockAspectRatio; }

    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    CZynSize GetDefaultSize(CZynGraphicsManager* manager, const CZynSize& margins) override;
    void CopyFrom(const CZynBaseVisualObject& other) override;

private:
    CZynSize GetImageSize(CZynGraphicsManager* manager) const;
    CZynRect PlaceImage(CZynSize size) const;

    CZynImage m_image;
    double m_dblImageOpacity = 1;
    int m_nVertAlignment = AlignNear;
    int m_nHorzAlignment = AlignNear;
    // Matters only while a direction is stretched: otherwise the image keeps its own size either
    // way.
    BOOL m_bLockAspectRatio = TRUE;
};
