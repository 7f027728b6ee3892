#pragma once
// Lets plain drawing appear translucent: draw into it with the target's coordinates, and at the end of the scope
// the result lies over the target at the given opacity. What nobody drew on stays as it was.

#include "platform/platform.h"

class CZynAlphaDC : public CDC
{
public:
    CZynAlphaDC(CDC& targetDC, const CRect& rect, double opacity); // 0 to 1
    ~CZynAlphaDC() override;

    // To be called before drawing: what nobody draws on comes out black.
    void SetOpaque();

private:
    void TakeMapping(const CRect& deviceRect);

    HDC m_hTargetDC; // the caller's
    CRect m_rect;    // logical coordinates of the target
    HBITMAP m_hBitmap = nullptr;
    HBITMAP m_hOldBitmap = nullptr;
    BYTE m_nAlpha;
    BOOL m_bOpaque = FALSE;
};
