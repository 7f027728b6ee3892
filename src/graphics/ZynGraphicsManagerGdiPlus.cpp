/*
 * Runs drawing passes on one surface per manager, but opens them only while a flag shared by all
 * managers of this kind is set. The public constructor tries to set that flag, then binds the
 * context and begins drawing if it got one; the destructor ends the pass.
 */
#include "graphics/ZynGraphicsManagerGdiPlus.h"

IMPLEMENT_DYNCREATE(CZynGraphicsManagerGdiPlus, CZynGraphicsManager)

static BOOL isStarted = FALSE;

BOOL CZynGraphicsManagerGdiPlus::StartupGdiPlus(BOOL)
{
    // A failed start leaves the flag FALSE, so the next call tries again.
    if (!isStarted)
        isStarted = SystemFactories().d2d != nullptr;
    return isStarted;
}

void CZynGraphicsManagerGdiPlus::ShutdownGdiPlus()
{
    isStarted = FALSE;
}

BOOL CZynGraphicsManagerGdiPlus::IsValid() const
{
    return isStarted;
}

CZynGraphicsManagerGdiPlus::CZynGraphicsManagerGdiPlus(CDC* dc, BOOL doubleBuffer, const CZynGraphicsManagerParams*)
{
    m_kind = ZynGraphicsGdiPlus;
    m_capabilities = ZynCanDrawEverything;
    StartupGdiPlus();
    BindDC(dc, doubleBuffer);
    if (dc)
        BeginDraw();
}

CZynGraphicsManagerGdiPlus::CZynGraphicsManagerGdiPlus(const Offscreen& target) : CZynTransformManager(target)
{
    m_kind = ZynGraphicsGdiPlus;
    m_capabilities = ZynCanDrawEverything;
}

CZynGraphicsManagerGdiPlus::~CZynGraphicsManagerGdiPlus()
{
    EndDraw();
}

void CZynGraphicsManagerGdiPlus::BindDC(CDC* dc, BOOL)
{
    if (!IsOffscreen())
        m_surface.dc = dc;
}

BOOL CZynGraphicsManagerGdiPlus::BeginDraw()
{
    auto* parent = static_cast<CZynGraphicsManagerGdiPlus*>(m_parent);
    // The parent's surface is passed on only for an image target, and not when m_noBackground is
    // set.
    return isStarted &&
           BeginSurfacePass(m_surface, parent && m_targetImage && !m_noBackground ? &parent->m_surface : nullptr,
                            FALSE);
}

void CZynGraphicsManagerGdiPlus::EndDraw()
{
    EndSurfacePass(m_surface);
}
