// Drawing on device contexts, and offscreen for them.

#include <algorithm>

#include "drawing/ZynGdiPainter.h"
#include "graphics/ZynTargetManager.h"

// --- Offscreen managers

CZynTargetManager::CZynTargetManager(const Offscreen& target)
{
    m_targetRect = target.rect;
    m_targetImage = target.image;
    m_targetBitmap = target.bitmap;
}

// The caller owns the manager that comes back. When BeginDraw fails, the unique_ptr deletes it and
// the result is null, as it is for a target with neither image nor bitmap, an invalid manager, or
// a rectangle without width or height.
CZynGraphicsManager* CZynTargetManager::BeginOffscreen(const Offscreen& target, BOOL noBackground)
{
    const CZynRect& rect = target.rect;
    if ((!target.image && !target.bitmap) || !IsValid() || rect.left == rect.right || rect.top == rect.bottom)
        return nullptr;
    std::unique_ptr<CZynTargetManager> manager(MakeOffscreenManager(target));
    manager->CopySettingsFrom(this, noBackground);
    return manager->BeginDraw() ? manager.release() : nullptr;
}

CZynGraphicsManager* CZynTargetManager::CreateOffscreenManager(const CZynRect& rect, CZynImage* image)
{
    return BeginOffscreen({rect, image, nullptr}, FALSE);
}

CZynGraphicsManager* CZynTargetManager::CreateOffscreenManagerEx(const CZynRect& rect, CBitmap* bitmap,
                                                                 BOOL noBackground)
{
    return BeginOffscreen({rect, nullptr, bitmap}, noBackground);
}

// --- Device contexts

BOOL CZynTargetManager::CreatePicture(Surface& surface, Surface* below, BOOL isWhite)
{
    const CSize size(int(m_targetRect.Width()), int(m_targetRect.Height()));
    if (size.cx <= 0 || size.cy <= 0)
        return FALSE;
    // For a bitmap target the height is negated, so 100 by 50 is requested as 100 by -50; in DIB
    // terms a negative height means rows stored top-down.
    HBITMAP picture = CZynGdiPainter::CreateDIB32(m_targetBitmap ? CSize(size.cx, -size.cy) : size);
    if (!picture)
        return FALSE;
    surface.picture.Attach(picture);
    surface.memoryDC.CreateCompatibleDC(nullptr);
    // The replaced bitmap is kept so that EndSurfacePass can put it back, and its presence there
    // also tells that an offscreen picture exists.
    surface.oldBitmap = ::SelectObject(surface.memoryDC, picture);
    surface.isOpaque = below || isWhite;
    if (isWhite)
        surface.memoryDC.PatBlt(0, 0, size.cx, size.cy, WHITENESS);
    if (below) {
        // A target rectangle at (110, 70) with a parent origin of (100, 50) reads from (10, 20) of
        // the lower surface. m_parent is set here, because BeginSurfacePass passes a lower surface
        // on only while the parent is drawing.
        const CZynPoint corner = m_targetRect.TopLeft() - m_parent->GetOrigin();
        surface.memoryDC.BitBlt(0, 0, size.cx, size.cy, below->GetDC(), int(corner.x), int(corner.y), SRCCOPY);
    }
    return TRUE;
}

BOOL CZynTargetManager::BeginSurfacePass(Surface& surface, Surface* below, BOOL isWhite)
{
    if (m_target)
        return FALSE;
    const bool isParentDrawing = m_parent && static_cast<CZynTargetManager*>(m_parent)->m_target;
    if (IsOffscreen() && !CreatePicture(surface, isParentDrawing ? below : nullptr, isWhite))
        return FALSE;
    CDC* dc = surface.GetDC();
    if (!dc)
        return FALSE;

    // The origin stays that of the device context, whatever part of it may be drawn.
    CRect area(0, 0, 32767, 32767);
    dc->GetClipBox(area);
    // A clip box of (20, 30, 200, 100) grows to (0, 0, 200, 100), while a negative left or top is
    // kept and reaches BeginPass as the corner.
    area.left = std::min<LONG>(area.left, 0);
    area.top = std::min<LONG>(area.top, 0);
    D2D1_RENDER_TARGET_PROPERTIES properties{};
    properties.pixelFormat = {DXGI_FORMAT_B8G8R8A8_UNORM, D2D1_ALPHA_MODE_PREMULTIPLIED};
    CComPtr<ID2D1DCRenderTarget> target;
    if (FAILED(GetFactories().d2d->CreateDCRenderTarget(properties, &target)) || FAILED(target->BindDC(*dc, area)))
        return FALSE;
    BeginPass(target, CZynPoint(area.left, area.top));
    return TRUE;
}

void CZynTargetManager::EndSurfacePass(Surface& surface)
{
    if (!m_target)
        return;
    EndPass();
    // Without an old bitmap the drawing went straight to the device context and nothing has to be
    // handed over. Otherwise the picture must be deselected first, since GDI does not let a bitmap
    // be in two contexts at once.
    if (!surface.oldBitmap)
        return;
    ::SelectObject(surface.memoryDC, std::exchange(surface.oldBitmap, nullptr));
    surface.memoryDC.DeleteDC();
    if (m_targetBitmap) {
        m_targetBitmap->DeleteObject();
        // Detach moves ownership of the handle to the caller's bitmap, whose former handle has
        // just been deleted.
        m_targetBitmap->Attach(surface.picture.Detach());
        return;
    }
    const CZynImage drawn(HBITMAP(surface.picture.GetSafeHandle()), surface.isOpaque);
    CopyImageRect(drawn, *m_targetImage);
    surface.picture.DeleteObject();
}
