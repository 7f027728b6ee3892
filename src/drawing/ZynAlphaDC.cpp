#include "drawing/ZynAlphaDC.h"

#include <algorithm>

#include "drawing/ZynGdiPainter.h"

// The picture begins as a copy of the target, so that whatever is drawn blends with what will really lie under it:
// smoothed text, images with alpha, inverted pixels. Mixing it back leaves every pixel alone that did not change.
CZynAlphaDC::CZynAlphaDC(CDC& dcTarget, const CRect& rect, double dblOpacity)
    : m_hTargetDC(dcTarget.GetSafeHdc()), m_rect(rect), m_nAlpha(BYTE(std::clamp(dblOpacity, 0.0, 1.0) * 255))
{
    CreateCompatibleDC(&dcTarget);
    CRect rectDevice(m_rect);
    ::LPtoDP(m_hTargetDC, reinterpret_cast<POINT*>(&rectDevice), 2);
    rectDevice.NormalizeRect();
    m_hBitmap = CZynGdiPainter::CreateDIB32(CSize(std::max(1, rectDevice.Width()), std::max(1, rectDevice.Height())));
    if (!m_hBitmap)
        return;
    m_hOldBitmap = HBITMAP(::SelectObject(m_hDC, m_hBitmap));
    TakeMapping(rectDevice);
    ::BitBlt(m_hDC, m_rect.left, m_rect.top, m_rect.Width(), m_rect.Height(), m_hTargetDC, m_rect.left, m_rect.top,
             SRCCOPY);
    platform::SetPlainAlpha(m_hBitmap, true);
}

void CZynAlphaDC::TakeMapping(const CRect& rectDevice)
{
    CSize sizeWindow, sizeViewport;
    CPoint ptWindow, ptViewport;
    ::GetWindowExtEx(m_hTargetDC, &sizeWindow);
    ::GetViewportExtEx(m_hTargetDC, &sizeViewport);
    ::GetWindowOrgEx(m_hTargetDC, &ptWindow);
    ::GetViewportOrgEx(m_hTargetDC, &ptViewport);
    ::SetMapMode(m_hDC, ::GetMapMode(m_hTargetDC));
    ::SetWindowExtEx(m_hDC, sizeWindow.cx, sizeWindow.cy, nullptr);
    ::SetViewportExtEx(m_hDC, sizeViewport.cx, sizeViewport.cy, nullptr);
    ::SetWindowOrgEx(m_hDC, ptWindow.x, ptWindow.y, nullptr);
    ::SetViewportOrgEx(m_hDC, ptViewport.x - rectDevice.left, ptViewport.y - rectDevice.top, nullptr);
}

void CZynAlphaDC::SetOpaque()
{
    m_bOpaque = TRUE;
    ::PatBlt(m_hDC, m_rect.left, m_rect.top, m_rect.Width(), m_rect.Height(), BLACKNESS);
}

CZynAlphaDC::~CZynAlphaDC()
{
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
