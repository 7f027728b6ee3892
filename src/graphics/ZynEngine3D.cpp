/*
 * Forwards the drawing calls of a 3D chart to the graphics manager of the current pass, and drops
 * them while none is attached. Attaching swaps the engine's opacity factor into the manager and
 * detaching puts the manager's own back, so the two calls belong in pairs. The factory at the end
 * hands out one of the two engines and falls back to this plain one.
 */
#include "graphics/ZynEngine3D.h"

#include "graphics/ZynEngine3DOpenGL.h"

IMPLEMENT_DYNCREATE(CZynEngine3D, CObject)

BOOL CZynEngine3D::Initialize(int mode)
{
    m_isInitialized = TRUE;
    return TRUE;
}

void CZynEngine3D::AttachManager(CZynGraphicsManager* manager)
{
    m_manager = manager;
    if (!manager)
        return;
    // Remembered even when no factor is handed over below, so that DetachManager can write it back
    // without a condition.
    m_managerFactor = manager->m_opacityFactor;
    if (m_opacityFactor >= 0)
        manager->m_opacityFactor = m_opacityFactor;
}

void CZynEngine3D::DetachManager(const CZynRect& rect, CZynGraphicsManager* manager)
{
    // The factor goes back to the manager that was attached, not to the one passed in. A second
    // call finds null and changes nothing.
    if (m_manager)
        m_manager->m_opacityFactor = m_managerFactor;
    m_manager = nullptr;
}

BOOL CZynEngine3D::SetAntialiasing(BOOL on)
{
    if (!m_manager)
        return FALSE;
    const BOOL previous = m_manager->IsAntialiasing();
    m_manager->SetAntialiasing(on);
    return previous;
}

void CZynEngine3D::DrawLine(const CZynPoint& from, const CZynPoint& to, const CZynBrush& brush, double lineWidth,
                            const CZynStrokeStyle* style)
{
    if (m_manager)
        m_manager->DrawLine(from, to, brush, lineWidth, style);
}

void CZynEngine3D::DrawLines(const CZynPointsArray& points, const CZynBrush& brush, double lineWidth,
                             const CZynStrokeStyle* style)
{
    if (m_manager && !points.IsEmpty())
        m_manager->DrawLines(points, brush, lineWidth, style);
}

void CZynEngine3D::DrawLinesDefault(const CZynPointsArray& points, const CZynBrush& brush, double lineWidth)
{
    DrawLines(points, brush, lineWidth, nullptr);
}

void CZynEngine3D::FillGeometry(const CZynGeometry& geometry, const CZynBrush& brush)
{
    if (m_manager)
        m_manager->FillGeometry(geometry, brush);
}

// The managers draw neighbouring figures without a seam, so smooth edges do no harm here.
void CZynEngine3D::FillPolygon(const CZynPolygon& polygon, const CZynBrush& brush)
{
    if (m_manager && !polygon.IsEmpty())
        m_manager->FillGeometry(CZynPolygonGeometry(polygon), brush);
}

void CZynEngine3D::DrawQuadrangle(const CZynPoint& p1, const CZynPoint& p2, const CZynPoint& p3, const CZynPoint& p4,
                                  const CZynBrush& fill, const CZynBrush& line, double lineWidth, BOOL drawFill,
                                  BOOL drawLine)
{
    // An unwanted part goes in as a default brush, so one call serves fill, outline, both or
    // neither.
    if (m_manager)
        m_manager->DrawQuadrangle(p1, p2, p3, p4, drawFill ? fill : CZynBrush(), drawLine ? line : CZynBrush(),
                                  lineWidth);
}

CZynEngine3D* CreateEngine3D(int kind, int mode)
{
    if (kind == ZynEngine3DOpenGL) {
        auto engine = std::make_unique<CZynEngine3DOpenGL>();
        // Ownership leaves the unique_ptr only after success. If Initialize fails, the engine is
        // deleted and the plain one is made instead.
        if (engine->Initialize(mode))
            return engine.release();
    }
    auto engine = std::make_unique<CZynEngine3D>();
    engine->Initialize(mode);
    return engine.release();
}
