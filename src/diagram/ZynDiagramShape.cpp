/*
 * Turns a shape kind and the item's rectangle into geometry and paints it in the static pass: the
 * shadow first, so that it lies beneath, then fill and outline, then the texts. CreateGeometry
 * builds new figures for each call, which lets DrawShadow move its own without touching those of
 * the body. The kind also decides which anchors exist and how much room a text needs, so a new
 * kind has to be handled in CreateGeometry, RecalcAnchorPoints and GetTextMargins together.
 */
#include "diagram/ZynDiagramShape.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "visual/ZynVisualContainer.h"

IMPLEMENT_DYNCREATE(CZynDiagramShape, CZynDiagramVisualObject)

BOOL CZynDiagramShape::m_bShadows = TRUE;
BOOL CZynDiagramShape::m_bBlurredShadow = TRUE;

namespace
{

using std::numbers::pi;

constexpr double CornerRadius = 5;
constexpr double ShadowDistance = 3;

// Angles run against the clock from three o'clock.
CZynPoint OnEllipse(const CZynPoint& center, double radiusX, double radiusY, double angle)
{
    // The sine is subtracted because y grows downwards.
    return {center.x + radiusX * std::cos(angle), center.y - radiusY * std::sin(angle)};
}

CZynPointsArray MakeStar(const CZynRect& rect)
{
    // Outer and inner points alternate. The first tip is at 90 degrees, the top, and the first
    // inner point at 126, half way to the next tip at 162. The inner radii are half the outer
    // ones.
    const CZynPoint center = rect.CenterPoint();
    CZynPointsArray points;
    for (int i = 0; i < 5; ++i) {
        const double turn = i * 2 * pi / 5;
        points.Add(OnEllipse(center, rect.Width() / 2, rect.Height() / 2, pi / 2 + turn));
        points.Add(OnEllipse(center, rect.Width() / 4, rect.Height() / 4, 7 * pi / 10 + turn));
    }
    return points;
}

// Eight bulges of different length, once around.
std::unique_ptr<CZynGeometry> MakeCloud(const CZynRect& rect)
{
    const CZynPoint center = rect.CenterPoint();
    const double outerX = rect.Width() / 2, outerY = rect.Height() / 2;
    const double innerX = outerX * 5 / 7, innerY = outerY * 5 / 7;
    double angle = 5 * pi / 8;
    auto cloud = std::make_unique<CZynComplexGeometry>(OnEllipse(center, innerX, innerY, angle));
    for (int i = 0; i < 8; ++i) {
        // The steps must add up to one full turn, or the outline wouldn't close: six of 37.5
        // degrees and two of 67.5, for i = 1 and 5, make 360.
        const double next = angle + pi / 4 + (i % 4 == 1 ? pi / 8 : -pi / 24);
        // The bulges meet on the inner ellipse, and their control points lie on the outer one. A
        // Bezier curve stays within the hull of its points, so the cloud never leaves the
        // rectangle.
        cloud->AddBezier(OnEllipse(center, outerX, outerY, angle + pi / 32),
                         OnEllipse(center, outerX, outerY, next - pi / 32), OnEllipse(center, innerX, innerY, next));
        angle = next;
    }
    return cloud;
}

}

CZynDiagramShape::CZynDiagramShape()
{
    m_szRedrawMargin = {16, 16}; // the shadow, also at 300 percent
}

CZynDiagramShape::CZynDiagramShape(const CZynRect& rect, const CZynBrush& fill, const CZynBrush& outline, UINT kind,
                                   const CZynBrush& shadow)
    : CZynDiagramShape()
{
    m_brFill = fill;
    m_brOutline = outline;
    m_brShadow = shadow;
    m_nShapeKind = kind;
    SetRect(rect);
}

void CZynDiagramShape::SetShapeKind(UINT kind)
{
    // The order counts: old anchors go first, as the new kind may have fewer, and connectors are
    // told only when the new ones are in place.
    m_nShapeKind = kind;
    m_anchors.clear();
    RecalcAnchorPoints();
    NotifyConnectors(FALSE);
    SetDirty(TRUE);
    Invalidate();
}

void CZynDiagramShape::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynDiagramVisualObject::CopyFrom(other);
    if (const auto* shape = dynamic_cast<const CZynDiagramShape*>(&other))
        m_nShapeKind = shape->m_nShapeKind;
}

// --- Outline

CZynDiagramShape::Figures CZynDiagramShape::CreateGeometry(BOOL)
{
    const CZynRect& r = m_rect;
    const double width = r.Width(), height = r.Height();
    const CZynPoint center = r.CenterPoint();
    Figures figures;
    // Without an area there are no figures, so neither a body nor a shadow is drawn.
    if (width <= 0 || height <= 0)
        return figures;
    auto polygon = [&figures](const CZynPointsArray& points) {
        figures.push_back(std::make_unique<CZynPolygonGeometry>(points));
    };
    auto rounded = [&](double radiusX, double radiusY) {
        figures.push_back(std::make_unique<CZynRoundedRectangleGeometry>(CZynRoundedRect(r, radiusX, radiusY)));
    };
    switch (m_nShapeKind) {
    case RoundedRectangle: {
        // The radius follows resolution and zoom: at twice the resolution and a zoom of 1.5 it is
        // 5 * 2 * 1.5 = 15.
        const double radius = ScaleDoubleByDpi(this, CornerRadius);
        rounded(radius * m_szScaleRatio.cx, radius * m_szScaleRatio.cy);
        break;
    }
    case Ellipse: figures.push_back(std::make_unique<CZynEllipseGeometry>(CZynEllipse(r))); break;
    case Star: polygon(MakeStar(r)); break;
    // Half the shorter side makes the ends half circles: 100 by 40 gives a radius of 20.
    case Capsule: rounded(std::min(width, height) / 2, std::min(width, height) / 2); break;
    case Diamond: polygon({{r.left, center.y}, {center.x, r.top}, {r.right, center.y}, {center.x, r.bottom}}); break;
    case Rectangle: figures.push_back(std::make_unique<CZynRectangleGeometry>(r)); break;
    case Parallelogram: {
        // The limit keeps the upper left corner from passing the right edge. An item of 100 by 40
        // leans by 20.
        const double lean = std::min(height / 2, width);
        polygon({{r.left + lean, r.top}, {r.right, r.top}, {r.right - lean, r.bottom}, {r.left, r.bottom}});
        break;
    }
    case Trapezoid: {
        // At most a quarter of the width goes on each side, so the top edge keeps at least half of
        // it.
        const double lean = std::min(height / 2, width / 4);
        polygon({{r.left + lean, r.top}, {r.right - lean, r.top}, {r.right, r.bottom}, {r.left, r.bottom}});
        break;
    }
    case Cloud: figures.push_back(MakeCloud(r)); break;
    // An unknown number yields no figures, and the item shows only its texts.
    default: break;
    }
    return figures;
}

void CZynDiagramShape::RecalcAnchorPoints()
{
    CZynDiagramVisualObject::RecalcAnchorPoints();
    if (m_nShapeKind != Diamond)
        return;
    // A diamond touches its rectangle only in the middle of each side; connectors at the corners
    // would end in empty space.
    for (const UINT corner : {ZynHitTopLeft, ZynHitTopRight, ZynHitBottomLeft, ZynHitBottomRight})
        m_anchors.erase(corner);
}

CZynSize CZynDiagramShape::GetTextMargins(const CZynSize& text)
{
    // For most kinds the room grows with the text: one of 40 by 20 gives 20 by 10 in an ellipse
    // and 10 by 10 in a capsule. Rounded corners have a fixed size, so only their radius counts.
    switch (m_nShapeKind) {
    case RoundedRectangle: {
        const double radius = ScaleDoubleByDpi(this, CornerRadius) * GetScale();
        return {radius, radius};
    }
    case Ellipse: return {text.cx / 2, text.cy / 2};
    case Star: return {text.cx * 1.25, text.cy * 1.5};
    case Capsule: return {std::min(text.cx, text.cy) / 2, std::min(text.cx, text.cy) / 2};
    case Diamond:
    case Cloud: return text;
    case Parallelogram:
    case Trapezoid: return {text.cy, text.cy / 2};
    default: return {};
    }
}

// --- Drawing

void CZynDiagramShape::OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes)
{
    if (!(passes & ZynDrawStatic))
        return;
    DrawShadow(manager);
    DrawFigures(manager, CreateGeometry(FALSE), m_brFill, m_brOutline);
    DrawText(manager, clip);
}

void CZynDiagramShape::DrawFigures(CZynGraphicsManager* manager, const Figures& figures, const CZynBrush& fill,
                                   const CZynBrush& outline)
{
    for (const auto& figure : figures) {
        // The fill comes first, since it would cover the inner half of the outline. An empty brush
        // skips its step; the table shape uses this to paint its band between the two.
        if (!fill.IsFullyEmpty())
            manager->FillGeometry(*figure, fill);
        if (!outline.IsFullyEmpty())
            manager->DrawGeometry(*figure, outline, GetDrawnLineWidth(), &m_strokeStyle);
    }
}

BOOL CZynDiagramShape::CanDrawShadow(const CZynGraphicsManager* manager) const
{
    return m_bBlurredShadow && m_bDrawEffects && (manager->GetCapabilities() & ZynCanDrawEffects);
}

CZynColor CZynDiagramShape::GetShadowColor() const
{
    CZynColor color = m_brShadow.GetColor();
    // The effect takes a colour and no brush, so the brush's opacity has to travel in the colour's
    // alpha. An opacity of 1 leaves the alpha as it is.
    if (!color.IsEmpty() && m_brShadow.GetOpacity() != 1)
        color.a = m_brShadow.GetOpacity();
    return color;
}

double CZynDiagramShape::GetShadowOffset() const
{
    // Zero also means no shadow at all, as when shadows are off, the brush is empty or the
    // container is printing. The zoom isn't included; DrawShadow applies it.
    return IsShadowEnabled() && !m_brShadow.IsFullyEmpty() && !(m_pContainer && m_pContainer->m_bPrinting)
               ? ScaleDoubleByDpi(this, ShadowDistance)
               : 0;
}

void CZynDiagramShape::DrawShadow(CZynGraphicsManager* manager)
{
    const double offset = GetShadowOffset();
    if (offset <= 0)
        return;
    const Figures figures = CreateGeometry(TRUE);
    if (CanDrawShadow(manager)) {
        CZynVisualEffect effect;
        effect.m_nType = CZynVisualEffect::Shadow;
        effect.m_color = GetShadowColor();
        effect.m_dblSize = ShadowDistance;
        // If no layer is to be had, control falls through to the sharp shadow below.
        if (CZynGraphicsManager* layer = manager->AddOffscreenLayer(CreateEffectLayer(effect, m_rect))) {
            DrawFigures(layer, figures, m_brFill, m_brOutline);
            return manager->FlushOffscreenLayers(1);
        }
    }
    for (const auto& figure : figures)
        figure->Offset({offset * m_szScaleRatio.cx, offset * m_szScaleRatio.cy});
    DrawFigures(manager, figures, m_brShadow, m_brShadow);
}

void CZynDiagramShape::DrawText(CZynGraphicsManager* manager, const CZynRect&)
{
    CZynRect rect = m_rect;
    rect.DeflateRect(GetTextInset(this), GetTextInset(this));
    if (rect.IsRectEmpty())
        return;
    // The texts aren't stacked: each gets the same rectangle, and only its own alignment sets it
    // apart. The layout fields are refreshed at every drawing.
    for (int i = 0; i < int(m_arData.size()); ++i) {
        CZynDiagramTextDataObject* text = GetTextDataAt(i);
        if (!text)
            continue;
        text->m_ptLayout = rect.TopLeft();
        text->m_szLayout = text->GetTextSize(manager, this);
        text->Draw(manager, rect);
    }
}
