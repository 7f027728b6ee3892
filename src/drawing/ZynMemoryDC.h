#pragma once
// Painting without flicker: what is drawn between construction and destruction appears at once.
//     CPaintDC dcPaint(this);
//     CZynMemoryDC dcMemory(dcPaint, this);
//     CDC* pDC = &dcMemory.GetDC();

#include "platform/platform.h"

class CZynMemoryDC
{
public:
    // Buffers the window's client area and what is scrolled out of it. A scale other than 1 shrinks or enlarges the
    // finished picture. With an alpha the whole area gets it, for surfaces that show theirs.
    CZynMemoryDC(CDC& dc, CWnd* window, BYTE alpha = 0, double scale = 1.0);
    CZynMemoryDC(CDC& dc, const CRect& rect, BYTE alpha = 0, double scale = 1.0); // logical coordinates
    virtual ~CZynMemoryDC();
    CZynMemoryDC(const CZynMemoryDC&) = delete;

    CDC& GetDC() { return m_bMemDC ? m_dc : *m_pDC; }
    BOOL IsMemDC() const { return m_bMemDC; }

    static inline BOOL m_bUseMemoryDC = TRUE;
    static inline BOOL m_bUseBufferedPaint = TRUE; // the system's buffers where it can, ours for scaled pictures

private:
    void Begin();
    BOOL BeginOwnBitmap();
    void Present();
    void PresentScaled();

    CDC* m_pDC; // the caller's
    BOOL m_bMemDC = FALSE;
    HPAINTBUFFER m_hBufferedPaint = nullptr;
    CDC m_dc;
    CBitmap m_bmp;
    CBitmap* m_pOldBmp = nullptr;
    CRect m_rect;
    BYTE m_nAlpha;
    double m_dblScale;
};
