#include "graphics/ZynGraphicsManagerGDI.h"

#include "drawing/ZynGdiPainter.h"

IMPLEMENT_DYNCREATE(CZynGraphicsManagerGDI, CZynGraphicsManager)

CZynGraphicsManagerGDI::CZynGraphicsManagerGDI(CDC* dc, BOOL doubleBuffer, const CZynGraphicsManagerParams*)
{
    m_kind = ZynGraphicsGDI;
    BindDC(dc, doubleBuffer);
    if (dc)
        BeginDraw();
}

CZynGraphicsManagerGDI::CZynGraphicsManagerGDI(const CZynRect& rect, CZynImage* image) : CZynTargetManager(rect, image)
{
    m_kind = ZynGraphicsGDI;
}

CZynGraphicsManagerGDI::CZynGraphicsManagerGDI(const CZynRect& rect, CBitmap* bitmap) : CZynTargetManager(rect, bitmap)
{
    m_kind = ZynGraphicsGDI;
}

CZynGraphicsManagerGDI::~CZynGraphicsManagerGDI()
{
    EndDraw();
}

void CZynGraphicsManagerGDI::BindDC(CDC* dc, BOOL)
{
    if (!IsOffscreen())
        m_dc = dc;
}

BOOL CZynGraphicsManagerGDI::BeginDraw()
{
    if (GetTarget())
        return FALSE;
    CDC* dc = m_dc;
    CRect area(0, 0, 32767, 32767);
    if (IsOffscreen()) {
        const CSize size(int(m_targetRect.Width()), int(m_targetRect.Height()));
        if (size.cx <= 0 || size.cy <= 0)
            return FALSE;
        m_memoryDC.CreateCompatibleDC(nullptr);
        m_memoryBitmap.Attach(CZynGdiPainter::CreateDIB32(m_targetBitmap ? CSize(size.cx, -size.cy) : size));
        m_oldBitmap = ::SelectObject(m_memoryDC, m_memoryBitmap);
        m_memoryDC.PatBlt(0, 0, size.cx, size.cy, WHITENESS);
        if (auto* parent = static_cast<CZynGraphicsManagerGDI*>(m_parent);
            parent && parent->GetTarget() && !m_noBackground) {
            CDC* from = parent->IsOffscreen() ? &parent->m_memoryDC : parent->m_dc;
            const CZynPoint corner = m_targetRect.TopLeft() - parent->GetOrigin();
            m_memoryDC.BitBlt(0, 0, size.cx, size.cy, from, int(corner.x), int(corner.y), SRCCOPY);
        }
        dc = &m_memoryDC;
        area = CRect(CPoint(), size);
    } else if (dc) {
        dc->GetClipBox(area);
    }
    if (!dc)
        return FALSE;

    // The origin stays that of the device context, whatever part of it may be drawn.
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

void CZynGraphicsManagerGDI::EndDraw()
{
    if (!GetTarget())
        return;
    EndPass();
    if (!m_oldBitmap)
        return;
    ::SelectObject(m_memoryDC, std::exchange(m_oldBitmap, nullptr));
    m_memoryDC.DeleteDC();
    if (m_targetBitmap) {
        m_targetBitmap->DeleteObject();
        m_targetBitmap->Attach(m_memoryBitmap.Detach());
        return;
    }
    const CZynImage drawn(HBITMAP(m_memoryBitmap.GetSafeHandle()), TRUE);
    CopyImageRect(drawn, *m_targetImage);
    m_memoryBitmap.DeleteObject();
}

CZynGraphicsManager* CZynGraphicsManagerGDI::BeginOffscreen(CZynGraphicsManagerGDI* manager, BOOL noBackground)
{
    std::unique_ptr<CZynGraphicsManagerGDI> owned(manager);
    manager->CopySettingsFrom(this, noBackground);
    return manager->BeginDraw() ? owned.release() : nullptr;
}

CZynGraphicsManager* CZynGraphicsManagerGDI::CreateOffscreenManager(const CZynRect& rect, CZynImage* image)
{
    if (!image || rect.left == rect.right || rect.top == rect.bottom)
        return nullptr;
    return BeginOffscreen(new CZynGraphicsManagerGDI(rect, image), FALSE);
}

CZynGraphicsManager* CZynGraphicsManagerGDI::CreateOffscreenManagerEx(const CZynRect& rect, CBitmap* bitmap,
                                                                      BOOL noBackground)
{
    if (!bitmap || rect.left == rect.right || rect.top == rect.bottom)
        return nullptr;
    return BeginOffscreen(new CZynGraphicsManagerGDI(rect, bitmap), noBackground);
}
