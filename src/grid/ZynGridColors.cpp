#include "grid/ZynGridColors.h"

#include "drawing/ZynGdiPainter.h"

BOOL CZynGridColorData::Draw(CDC* dc, const CRect& rect, BOOL withBorder) const
{
    if (m_clrBack == COLORREF(-1))
        return FALSE;
    if (m_clrGradient == COLORREF(-1))
        dc->FillSolidRect(&rect, m_clrBack);
    else
        CZynGdiPainter(*dc).FillAngleGradient(rect, m_clrBack, m_clrGradient, m_nGradientAngle);
    if (withBorder && m_clrBorder != COLORREF(-1))
        dc->Draw3dRect(&rect, m_clrBorder, m_clrBorder);
    return TRUE;
}
