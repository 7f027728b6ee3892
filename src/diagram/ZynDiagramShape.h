#pragma once
// The usual item of a diagram: one of nine outlines with a shadow, and texts in it.

#include "diagram/ZynDiagramVisualObject.h"

class CZynDiagramShape : public CZynDiagramVisualObject
{
    DECLARE_DYNCREATE(CZynDiagramShape)

public:
    // The numbers are part of stored diagrams.
    enum ShapeKind : UINT {
        RoundedRectangle,
        Ellipse,
        Star,
        Capsule,
        Diamond,
        Rectangle,
        Parallelogram,
        Trapezoid,
        Cloud,
    };

    CZynDiagramShape();
    CZynDiagramShape(const CZynRect& rect, const CZynBrush& fill, const CZynBrush& outline,
                     UINT kind = RoundedRectangle, const CZynBrush& shadow = CZynBrush());

    void SetShapeKind(UINT kind);
    UINT GetShapeKind() const { return m_nShapeKind; }

    static BOOL m_bShadows;       // of all diagrams
    static BOOL m_bBlurredShadow; // FALSE: they have sharp edges

    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    void CopyFrom(const CZynBaseVisualObject& other) override;
    void RecalcAnchorPoints() override;
    CZynSize GetTextMargins(const CZynSize& text) override;

protected:
    using Figures = std::vector<std::unique_ptr<CZynGeometry>>;

    virtual void DrawText(CZynGraphicsManager* manager, const CZynRect& clip);
    virtual Figures CreateGeometry(BOOL forShadow); // none: only the texts are drawn
    virtual BOOL IsShadowEnabled() const { return m_bShadows; }
    virtual BOOL CanDrawShadow(const CZynGraphicsManager* manager) const;
    virtual CZynColor GetShadowColor() const;
    virtual double GetShadowOffset() const;

    void DrawShadow(CZynGraphicsManager* manager);
    void DrawFigures(CZynGraphicsManager* manager, const Figures& figures, const CZynBrush& fill,
                     const CZynBrush& outline);

private:
    UINT m_nShapeKind = RoundedRectangle;
};
