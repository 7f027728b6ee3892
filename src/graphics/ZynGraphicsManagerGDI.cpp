/*
 * Draws on a device context through one surface: a pass opens in BeginDraw, at once when the
 * constructor gets a context, and closes in EndDraw or at destruction.
 */
#include "graphics/ZynGraphicsManagerGDI.h"

IMPLEMENT_DYNCREATE(CZynGraphicsManagerGDI, CZynGraphicsManager)

CZynGraphicsManagerGDI::CZynGraphicsManagerGDI(CDC* dc, BOOL doubleBuffer, const CZynGraphicsManagerParams*)
{
    m_kind = ZynGraphicsGDI;
    BindDC(dc, doubleBuffer);
    if (dc)
        BeginDraw();
}

CZynGraphicsManagerGDI::CZynGraphicsManagerGDI(const Offscreen& target) : CZynTargetManager(target)
{
    m_kind = ZynGraphicsGDI;
}

CZynGraphicsManagerGDI::~CZynGraphicsManagerGDI()
{
    EndDraw();
}

void CZynGraphicsManagerGDI::BindDC(CDC* dc, BOOL)
{
    // An offscreen manager ignores the bind, so its surface's context stays as it was.
    if (!IsOffscreen())
        m_surface.dc = dc;
}

BOOL CZynGraphicsManagerGDI::BeginDraw()
{
    auto* parent = static_cast<CZynGraphicsManagerGDI*>(m_parent);
    return BeginSurfacePass(m_surface, parent && !m_noBackground ? &parent->m_surface : nullptr, TRUE);
}

void CZynGraphicsManagerGDI::EndDraw()
{
    EndSurfacePass(m_surface);
}
