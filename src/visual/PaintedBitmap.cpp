/*
 * Runs a caller's drawing function through a graphics manager, either onto a new 32-bit bitmap or
 * into a rectangle of a page. Both functions bind the manager to the target, draw only if
 * BeginDraw succeeds, and unbind it before they return.
 */
#include "visual/PaintedBitmap.h"

#include "drawing/ZynGdiPainter.h"

HBITMAP PaintBitmap(CZynGraphicsManager* manager, CSize size, const std::function<void()>& draw)
{
    const CRect area(CPoint(), size);
    CDC dc;
    if (!manager || area.IsRectEmpty() || !dc.CreateCompatibleDC(nullptr))
        return nullptr;
    HBITMAP bitmap = CZynGdiPainter::CreateDIB32(size);
    if (!bitmap)
        return nullptr;
    HGDIOBJ old = ::SelectObject(dc, bitmap);
    manager->BindDCAndRect(&dc, area);
    const BOOL drawn = manager->BeginDraw();
    if (drawn) {
        draw();
        manager->EndDraw();
    }
    // dc is a local, so the manager must not stay bound to it after the return.
    manager->BindDC(nullptr);
    ::SelectObject(dc, old);
    if (!drawn) {
        ::DeleteObject(bitmap);
        return nullptr;
    }
    CZynGdiPainter::FillBitmapAlpha(area, bitmap, 255);
    return bitmap;
}

BOOL PaintPage(CZynGraphicsManager* manager, CDC* dc, const CRect& place, double scale,
               const std::function<void()>& draw)
{
    manager->m_printRect = place;
    manager->BindDC(dc, FALSE);
    const BOOL isDrawn = manager->BeginDraw();
    if (isDrawn) {
        manager->PushTransform();
        manager->ScaleTransform({scale, scale});
        draw();
        manager->PopTransform();
        manager->EndDraw();
    }
    manager->BindDC(nullptr);
    manager->m_printRect.SetRectEmpty();
    return isDrawn;
}
