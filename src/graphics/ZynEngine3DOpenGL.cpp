/*
 * Turns the figures of a chart into polygons and lines with a depth, gathers them in a scene and
 * paints that into a bitmap when the pass ends. AttachManager works out the scale, Fill and Stroke
 * place their points with ToScene and take their paint from StyleOf, and DetachManager draws the
 * bitmap through the manager. ToScene and DetachManager have to agree on the rounded corner and
 * the scale, or the picture would be shifted.
 */
#include "graphics/ZynEngine3DOpenGL.h"

#include <algorithm>
#include <cmath>

#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "graphics/ZynTargetManager.h"
#include "platform/vector/Objects.h"

using platform::vector::DepthPoint;
using platform::vector::DepthStyle;
using platform::vector::Paint;
using platform::vector::StrokeStyle;
using platform::vector::ToPixel;

IMPLEMENT_DYNCREATE(CZynEngine3DOpenGL, CZynEngine3D)

BOOL CZynEngine3DOpenGL::Initialize(int mode)
{
    m_mode = mode;
    return CZynEngine3D::Initialize(mode);
}

void CZynEngine3DOpenGL::Release()
{
    // The base class then clears m_isInitialized, so CanDraw refuses all figures until Initialize
    // is called again.
    m_scene = {};
    CZynEngine3D::Release();
}

// --- The pass

void CZynEngine3DOpenGL::SetTargetRect(const CZynRect& rect, double nearDepth, double farDepth)
{
    CZynEngine3D::SetTargetRect(rect, nearDepth, farDepth);
    // ToScene divides by this. Equal depths give 1e-6 instead of 0, and near and far may come in
    // either order.
    m_depthRange = std::max(std::abs(farDepth - nearDepth), 1e-6);
}

void CZynEngine3DOpenGL::AttachManager(CZynGraphicsManager* manager)
{
    CZynEngine3D::AttachManager(manager);
    // Figures left over from a pass that ended without a picture must not show up in this one.
    m_scene.Clear();
    CZynMatrix transform;
    if (manager)
        manager->GetTransformMatrix(transform);
    // The determinant is the factor by which areas grow, so its root is a mean scale for lengths.
    // Scales of 2 and 2 give 4 and thus 2 pixels per unit; 1 and 4 give 2 as well. A matrix that
    // is empty or flattens everything counts as 1.
    const double area = std::abs(transform.m11 * transform.m22 - transform.m12 * transform.m21);
    m_pixelsPerUnit = transform.IsEmpty() || area == 0 ? 1 : std::sqrt(area);
}

void CZynEngine3DOpenGL::DetachManager(const CZynRect& rect, CZynGraphicsManager* manager)
{
    // Has to be read before the base class call, which sets m_manager to null.
    CZynGraphicsManager* target = manager ? manager : m_manager;
    CZynEngine3D::DetachManager(rect, manager);
    const CZynRect& area = m_targetRect;
    if (!target || area.Size().IsEmpty())
        return;

    // From the corner of a pixel on, so that the picture's pixels are the target's.
    const CZynPoint corner(std::floor(area.left), std::floor(area.top));
    // Counted from the rounded corner and rounded up, so that pixels covered in part are included.
    // From left 10.4 to right 20.2 at scale 1 it is 20.2 - 10 = 10.2, which makes 11 pixels.
    const CSize size(int(std::ceil((area.right - corner.x) * m_pixelsPerUnit)),
                     int(std::ceil((area.bottom - corner.y) * m_pixelsPerUnit)));
    void* bits = nullptr;
    // In a Windows DIB a negative height means that the rows run from the top down.
    HBITMAP bitmap = CZynGdiPainter::CreateDIB32(CSize(size.cx, -size.cy), &bits);
    if (!bits)
        return;
    const CZynColor& ground = m_clearColor;
    m_scene.Draw(ToPixel({FLOAT(ground.r), FLOAT(ground.g), FLOAT(ground.b), FLOAT(ground.a)}),
                 static_cast<std::uint32_t*>(bits), size.cx, size.cx, size.cy);
    m_scene.Clear();

    // The caller's rectangle may differ in size from the target area, so the picture is stretched
    // by these ratios. Its place moves back by the part cut off at the corner: with left 10.4 and
    // a ratio of 1 it starts 0.4 before rect.left.
    const double x = rect.Width() / area.Width(), y = rect.Height() / area.Height();
    const CZynPoint place(rect.left - (area.left - corner.x) * x, rect.top - (area.top - corner.y) * y);
    CZynValueScope factor(target->m_opacityFactor, -1.0); // the colours have it
    // It was drawn as the window runs, unlike pictures from elsewhere.
    CZynValueScope direction(target->m_isRightToLeft, FALSE);
    target->DrawImage(CZynImage(bitmap, FALSE, TRUE), place,
                      CZynSize(size.cx * x / m_pixelsPerUnit, size.cy * y / m_pixelsPerUnit));
}

// --- Figures

DepthPoint CZynEngine3DOpenGL::ToScene(const CZynPoint& point) const
{
    // Pixels from the rounded corner of the target. With left 10.4 and scale 2, x = 15 lands on
    // (15 - 10) * 2 = 10.
    return {(point.x - std::floor(m_targetRect.left)) * m_pixelsPerUnit,
            (point.y - std::floor(m_targetRect.top)) * m_pixelsPerUnit, point.z / m_depthRange};
}

DepthStyle CZynEngine3DOpenGL::StyleOf(const CZynBrush& brush, const CZynPoint* points, int count, BOOL isOpaque) const
{
    DepthStyle style;
    style.antialias = m_isAntialiasing;
    CZynRect shape;
    // The bounds are worked out just for gradients and images; for a plain colour the shape stays
    // empty.
    if (brush.GetGradientType() != ZynGradientNone || brush.GetImage())
        shape = CZynPolygon(CZynPointsArray(points, count)).GetBoundsRect();
    auto* manager = dynamic_cast<CZynTargetManager*>(m_manager);
    if (ID2D1Brush* native = manager && !isOpaque ? manager->PrepareBrush(brush, shape) : nullptr) {
        // The place of the logical zero point in the scene. With the scale it makes the matrix
        // that takes the brush from logical units to scene pixels, so a gradient stays fixed to
        // its figure.
        const DepthPoint origin = ToScene({});
        const FLOAT scale = FLOAT(m_pixelsPerUnit);
        style.paint = native->Source().PaintFor({scale, 0, 0, scale, FLOAT(origin.x), FLOAT(origin.y)});
        return style;
    }
    // Reached when opaque paint is asked for, when the manager is of another kind or when it has
    // no brush to give. A gradient then becomes the brush's single colour.
    const CZynColor& color = brush.GetColor();
    const double opacity = isOpaque ? 1 : brush.GetOpacity();
    style.paint =
        Paint::Solid(ToPixel({FLOAT(color.r), FLOAT(color.g), FLOAT(color.b), FLOAT(color.a)}, FLOAT(opacity)));
    return style;
}

void CZynEngine3DOpenGL::Fill(const CZynPoint* points, int count, const CZynBrush& brush, double lineWidth)
{
    DepthStyle style = StyleOf(brush, points, count, m_isOpaque);
    // What one sees through hides nothing. A surface does, or its back would show in front of its face.
    style.isFlat = (!style.paint.IsOpaque() || m_isDrawingWall) && !m_isDrawingSurface;
    // Half the outline in pixels and half a pixel more, but at least 1: a width of 3 at scale 2
    // gives 3.5.
    style.setBack = std::max(1.0, lineWidth * m_pixelsPerUnit / 2 + 0.5);
    std::vector<DepthPoint> placed(count);
    std::transform(points, points + count, placed.begin(), [this](const CZynPoint& point) { return ToScene(point); });
    m_scene.AddPolygon(placed.data(), placed.size(), style);
}

void CZynEngine3DOpenGL::Stroke(const CZynPoint* points, int count, BOOL closed, const CZynBrush& brush,
                                double lineWidth, const CZynStrokeStyle* style, BOOL isOpaque)
{
    const DepthStyle look = StyleOf(brush, points, count, isOpaque);
    // m_manager is used without a test, because the callers ask CanDraw first. Without a native
    // style the default stroke is taken.
    auto* native = style && !IsDefaultStrokeStyle(*style)
                       ? static_cast<ID2D1StrokeStyle*>(m_manager->CreateStrokeStyle(*style))
                       : nullptr;
    StrokeStyle stroke = native ? native->Style() : StrokeStyle();
    // Four points make three lines, or four when closed; the modulo below then leads the last line
    // back to the first point. With no points the loop does not run.
    const int lines = closed ? count : count - 1;
    for (int i = 0; i < lines; ++i) {
        // Round ends make the corners. Where one sees through, they would show.
        StrokeStyle line = stroke;
        // In an open run of three lines the caller's caps stay at the two outer ends and the inner
        // ends become round. A closed run has round ends throughout.
        if (stroke.dashes.empty() && look.paint.IsOpaque()) {
            line.startCap = closed || i > 0 ? D2D1_CAP_STYLE_ROUND : stroke.startCap;
            line.endCap = closed || i < lines - 1 ? D2D1_CAP_STYLE_ROUND : stroke.endCap;
        }
        m_scene.AddLine(ToScene(points[i]), ToScene(points[(i + 1) % count]), lineWidth * m_pixelsPerUnit, line, look);
    }
}

void CZynEngine3DOpenGL::DrawLine(const CZynPoint& from, const CZynPoint& to, const CZynBrush& brush, double lineWidth,
                                  const CZynStrokeStyle* style)
{
    const CZynPoint points[] = {from, to};
    if (CanDraw(brush))
        Stroke(points, 2, FALSE, brush, lineWidth, style, m_isOpaque);
}

void CZynEngine3DOpenGL::DrawLines(const CZynPointsArray& points, const CZynBrush& brush, double lineWidth,
                                   const CZynStrokeStyle* style)
{
    if (CanDraw(brush))
        Stroke(points.GetData(), points.GetSize(), FALSE, brush, lineWidth, style, m_isOpaque);
}

void CZynEngine3DOpenGL::DrawLinesDefault(const CZynPointsArray& points, const CZynBrush& brush, double lineWidth)
{
    if (CanDraw(brush))
        Stroke(points.GetData(), points.GetSize(), TRUE, brush, lineWidth, nullptr, m_isOpaque);
}

void CZynEngine3DOpenGL::FillGeometry(const CZynGeometry& geometry, const CZynBrush& brush)
{
    if (auto* polygon = dynamic_cast<const CZynPolygonGeometry*>(&geometry))
        FillPolygon(polygon->GetPoints(), brush);
}

void CZynEngine3DOpenGL::FillPolygon(const CZynPolygon& polygon, const CZynBrush& brush)
{
    if (CanDraw(brush))
        Fill(polygon.GetData(), polygon.GetSize(), brush, 1);
}

void CZynEngine3DOpenGL::DrawQuadrangle(const CZynPoint& p1, const CZynPoint& p2, const CZynPoint& p3,
                                        const CZynPoint& p4, const CZynBrush& fill, const CZynBrush& line,
                                        double lineWidth, BOOL drawFill, BOOL drawLine)
{
    const CZynPoint points[] = {p1, p2, p3, p4};
    // The fill gets the width of the outline, as its set-back depends on it.
    if (drawFill && CanDraw(fill))
        Fill(points, 4, fill, lineWidth);
    // The outline keeps the opacity of its brush even while m_isOpaque is set; the fill obeys that
    // flag.
    if (drawLine && CanDraw(line))
        Stroke(points, 4, TRUE, line, lineWidth, nullptr, FALSE);
}
