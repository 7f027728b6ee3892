/*
 * Copies a part of the target into a bitmap of its own, lets the caller draw there, and blends it
 * back with one opacity on destruction. The target's handle is used again at that point, so the
 * target must outlive this object. If no bitmap could be made, m_hBitmap stays null and the
 * destructor leaves the target alone.
 */
#include "drawing/ZynAlphaDC.h"

#include <algorithm>

#include "drawing/ZynGdiPainter.h"

// The picture begins as a copy of the target, so that whatever is drawn blends with what will really lie under it:
// smoothed text, images with alpha, inverted pixels. Mixing it back leaves every pixel alone that did not change.
CZynAlphaDC::CZynAlphaDC(CDC& targetDC, const CRect& rect, double opacity)
    : m_hTargetDC(targetDC.GetSafeHdc()), m_rect(rect), m_nAlpha(BYTE(std::clamp(opacity, 0.0, 1.0) * 255))
{
    CreateCompatibleDC(&targetDC);
    CRect deviceRect(m_rect);
    ::LPtoDP(m_hTargetDC, reinterpret_cast<POINT*>(&deviceRect), 2);
    // A mapping with an axis upside down yields top below bottom, and the bitmap needs positive
    // sizes.
    deviceRect.NormalizeRect();
    m_hBitmap = CZynGdiPainter::CreateDIB32(CSize(std::max(1, deviceRect.Width()), std::max(1, deviceRect.Height())));
    if (!m_hBitmap)
        return;
    m_hOldBitmap = HBITMAP(::SelectObject(m_hDC, m_hBitmap));
    // Has to come before the copy, which uses the same logical coordinates on both sides.
    TakeMapping(deviceRect);
    ::BitBlt(m_hDC, m_rect.left, m_rect.top, m_rect.Width(), m_rect.Height(), m_hTargetDC, m_rect.left, m_rect.top,
             SRCCOPY);
    platform::SetPlainAlpha(m_hBitmap, true);
}

void CZynAlphaDC::TakeMapping(const CRect& deviceRect)
{
    // The mode is set before the extents, which the fixed modes ignore. The viewport origin is
    // shifted so that the rectangle begins at pixel 0, 0: what the target shows at device x 300
    // lands at 0 if deviceRect.left is 300.
    CSize windowSize, viewportSize;
    CPoint windowPoint, viewportPoint;
    ::GetWindowExtEx(m_hTargetDC, &windowSize);
    ::GetViewportExtEx(m_hTargetDC, &viewportSize);
    ::GetWindowOrgEx(m_hTargetDC, &windowPoint);
    ::GetViewportOrgEx(m_hTargetDC, &viewportPoint);
    ::SetMapMode(m_hDC, ::GetMapMode(m_hTargetDC));
    ::SetWindowExtEx(m_hDC, windowSize.cx, windowSize.cy, nullptr);
    ::SetViewportExtEx(m_hDC, viewportSize.cx, viewportSize.cy, nullptr);
    ::SetWindowOrgEx(m_hDC, windowPoint.x, windowPoint.y, nullptr);
    ::SetViewportOrgEx(m_hDC, viewportPoint.x - deviceRect.left, viewportPoint.y - deviceRect.top, nullptr);
}

void CZynAlphaDC::SetOpaque()
{
    m_bOpaque = TRUE;
    ::PatBlt(m_hDC, m_rect.left, m_rect.top, m_rect.Width(), m_rect.Height(), BLACKNESS);
}

CZynAlphaDC::~CZynAlphaDC()
{
    // Below, the old bitmap is selected back first, since GDI does not delete a bitmap that is
    // still selected.
    if (!m_hBitmap)
        return;
    if (!m_rect.IsRectEmpty() && m_nAlpha) {
        if (m_bOpaque)
            CZynGdiPainter(*this).FillAlpha(m_rect);
        ::AlphaBlend(m_hTargetDC, m_rect.left, m_rect.top, m_rect.Width(), m_rect.Height(), m_hDC, m_rect.left,
                     m_rect.top, m_rect.Width(), m_rect.Height(), {AC_SRC_OVER, 0, m_nAlpha, 0});
    }
    ::SelectObject(m_hDC, m_hOldBitmap);
    ::DeleteObject(m_hBitmap);
}
