/*
 * Fills a rectangle flat, or with a gradient if a second colour is set, and then frames it;
 * without a back colour it draws nothing, not even the border.
 */
#include "grid/ZynGridColors.h"

#include "drawing/NoColor.h"
#include "drawing/ZynGdiPainter.h"

BOOL CZynGridColorData::Draw(CDC* dc, const CRect& rect, BOOL withBorder) const
{
    if (m_clrBack == NoColor)
        return FALSE;
    if (m_clrGradient == NoColor)
        dc->FillSolidRect(&rect, m_clrBack);
    else
        CZynGdiPainter(*dc).FillAngleGradient(rect, m_clrBack, m_clrGradient, m_nGradientAngle);
    if (withBorder && m_clrBorder != NoColor)
        dc->Draw3dRect(&rect, m_clrBorder, m_clrBorder);
    return TRUE;
}
