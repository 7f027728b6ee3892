/*
 * Collects drawing in an off-screen surface and shows it when the object is destroyed. Begin picks
 * either the system's paint buffer or a bitmap of its own, and the destructor tells the two apart
 * by m_hBufferedPaint. If neither could be set up, GetDC hands out the target itself, and nothing
 * is left to copy at the end.
 */
#include "drawing/ZynMemoryDC.h"

#include "core/ZynSystemInfo.h"

CZynMemoryDC::CZynMemoryDC(CDC& dc, CWnd* window, BYTE alpha, double scale)
    : m_pDC(&dc), m_nAlpha(alpha), m_dblScale(scale > 0 ? scale : 1.0)
{
    window->GetClientRect(m_rect);
    m_rect.right += window->GetScrollPos(SB_HORZ);
    m_rect.bottom += window->GetScrollPos(SB_VERT);
    if (m_bUseBufferedPaint && !SystemInfo().m_bBufferedPaintInit) {
        BufferedPaintInit();
        SystemInfo().m_bBufferedPaintInit = TRUE;
    }
    Begin();
}

CZynMemoryDC::CZynMemoryDC(CDC& dc, const CRect& rect, BYTE alpha, double scale)
    : m_pDC(&dc), m_rect(rect), m_nAlpha(alpha), m_dblScale(scale > 0 ? scale : 1.0)
{
    Begin();
}

void CZynMemoryDC::Begin()
{
    // The system's buffer is shown in its own size only, so scaled pictures need the own bitmap.
    if (!m_bUseBufferedPaint || m_dblScale != 1.0 || m_pDC->IsPrinting()) {
        m_bMemDC = m_bUseMemoryDC && BeginOwnBitmap();
        return;
    }
    HDC dc = nullptr;
    m_hBufferedPaint = BeginBufferedPaint(m_pDC->GetSafeHdc(), m_rect, BPBF_TOPDOWNDIB, nullptr, &dc);
    m_bMemDC = m_hBufferedPaint && dc && m_dc.Attach(dc);
}

BOOL CZynMemoryDC::BeginOwnBitmap()
{
    if (!m_dc.CreateCompatibleDC(m_pDC) || !m_bmp.CreateCompatibleBitmap(m_pDC, m_rect.Width(), m_rect.Height()))
        return FALSE;
    m_pOldBmp = m_dc.SelectObject(&m_bmp);
    // The caller draws with the target's coordinates, wherever the rectangle lies.
    m_dc.SetWindowOrg(m_rect.TopLeft());
    return TRUE;
}

CZynMemoryDC::~CZynMemoryDC()
{
    if (m_hBufferedPaint) {
        // EndBufferedPaint releases this DC, so m_dc must give it up first and not delete it.
        m_dc.Detach();
        if (m_nAlpha)
            BufferedPaintSetAlpha(m_hBufferedPaint, nullptr, m_nAlpha);
        EndBufferedPaint(m_hBufferedPaint, TRUE);
        return;
    }
    if (!m_bMemDC)
        return;
    // Drawing may have moved the origin, while the copying below reads with the target's
    // coordinates.
    m_dc.SetWindowOrg(m_rect.TopLeft());
    if (m_dblScale == 1.0)
        Present();
    else
        PresentScaled();
    // A bitmap can't be deleted while it is selected, and m_bmp is destroyed right after this.
    m_dc.SelectObject(m_pOldBmp);
}

void CZynMemoryDC::Present()
{
    CRect rect;
    int clip = m_pDC->GetClipBox(rect);
    if (clip == NULLREGION)
        return;
    if (clip != SIMPLEREGION)
        rect = m_rect;
    m_pDC->BitBlt(rect.left, rect.top, rect.Width(), rect.Height(), &m_dc, rect.left, rect.top, SRCCOPY);
}

void CZynMemoryDC::PresentScaled()
{
    // Adding 0.5 rounds to the nearest pixel. At a scale of 0.5 an area 201 wide is shown 101
    // wide, and the remaining 100 on the right are filled with the window colour.
    CSize size(int(m_rect.Width() * m_dblScale + 0.5), int(m_rect.Height() * m_dblScale + 0.5));
    if (m_dblScale < 1.0) {
        CRect rightRect(m_rect.left + size.cx, m_rect.top, m_rect.right, m_rect.bottom);
        CRect bottomRect(m_rect.left, m_rect.top + size.cy, m_rect.right, m_rect.bottom);
        m_pDC->FillRect(rightRect, &SystemInfo().m_brWindow);
        m_pDC->FillRect(bottomRect, &SystemInfo().m_brWindow);
    }
    m_pDC->SetStretchBltMode(HALFTONE);
    m_pDC->StretchBlt(m_rect.left, m_rect.top, size.cx, size.cy, &m_dc, m_rect.left, m_rect.top, m_rect.Width(),
                      m_rect.Height(), SRCCOPY);
}
