/*
 * Gives access to a rectangle of a device context as pixels in a memory bitmap. Callers test the
 * object first, then fill the pixels themselves or with Take, and bring them back with Put or
 * Blend. FillSolid stands apart and draws directly.
 */
#include "drawing/PainterPixels.h"

#include <algorithm>

#include "drawing/ZynGdiPainter.h"

PainterPixels::PainterPixels(CDC& dc, const CRect& rect) : m_dc(dc), m_rect(rect)
{
    // An empty rectangle, like a failure below, leaves m_pixels null, so the object tests as
    // false.
    if (rect.Width() <= 0 || rect.Height() <= 0)
        return;
    void* bits = nullptr;
    m_bitmap = CZynGdiPainter::CreateDIB32(rect.Size(), &bits);
    // Plain, also for a mirrored target: the first pixel of a row is the one where x begins, and copying turns it over.
    m_memory = m_bitmap ? ::CreateCompatibleDC(nullptr) : nullptr;
    if (!m_memory)
        return;
    m_old = ::SelectObject(m_memory, m_bitmap);
    m_pixels = static_cast<DWORD*>(bits);
}

PainterPixels::~PainterPixels()
{
    if (m_memory) {
        ::SelectObject(m_memory, m_old);
        ::DeleteDC(m_memory);
    }
    ::DeleteObject(m_bitmap);
}

void PainterPixels::Take()
{
    ::BitBlt(m_memory, 0, 0, Width(), Height(), m_dc.GetSafeHdc(), m_rect.left, m_rect.top, SRCCOPY);
}

void PainterPixels::Put()
{
    m_dc.BitBlt(m_rect.left, m_rect.top, Width(), Height(), CDC::FromHandle(m_memory), 0, 0, SRCCOPY);
}

void PainterPixels::Blend(const CRect* clip)
{
    CRect rect = m_rect;
    if (clip && !rect.IntersectRect(m_rect, clip))
        return;
    CRect source = rect;
    // From the device context's coordinates to those of the bitmap, whose corner is (0, 0).
    source.OffsetRect(-m_rect.left, -m_rect.top);
    // Only plain copies are turned over by themselves.
    const bool isMirrored = m_dc.GetLayout() & LAYOUT_RTL;
    const auto turn = [this] {
        for (DWORD* row = m_pixels; row < m_pixels + Width() * Height(); row += Width())
            std::reverse(row, row + Width());
    };
    if (isMirrored) {
        turn();
        // The part to draw moves with the reversed rows: at a width of 100, columns 10 to 30 are
        // now at 70 to 90.
        source = CRect(Width() - source.right, source.top, Width() - source.left, source.bottom);
    }
    CZynGdiPainter::DrawAlpha(&m_dc, rect, CDC::FromHandle(m_memory), source);
    // Turn the rows back, so that the caller's pixels are in their usual order afterwards.
    if (isMirrored)
        turn();
}

void FillSolid(CDC& dc, const CRect& rect, COLORREF clr)
{
    HDC handle = dc.GetSafeHdc();
    COLORREF oldColor = ::SetDCBrushColor(handle, clr);
    ::FillRect(handle, rect, HBRUSH(::GetStockObject(DC_BRUSH)));
    ::SetDCBrushColor(handle, oldColor);
}
