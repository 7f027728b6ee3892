/*
 * Draws the button that leaves the backstage view as a picture, clipped to part of its area and
 * fainter while highlighted, and on a click has the ribbon's frame close the view.
 */
#include "ribbon/ZynRibbonBackstageCloseButton.h"

#include "drawing/ZynGdiPainter.h"
#include "frames/ZynFrameSupport.h"
#include "ribbon/ZynRibbonBar.h"
#include "theme/ZynVisualManager.h"

CZynRibbonBackstageCloseButton::CZynRibbonBackstageCloseButton(CZynImageStrip* image) : m_pImage(image)
{
    m_nID = UINT(-1);
    m_bLoadToolTip = FALSE;
}

void CZynRibbonBackstageCloseButton::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    const BYTE alpha = IsHighlighted() ? 127 : 255;
    // Dark text means a light ground, on which the picture has to be inverted to stand out;
    // otherwise it is drawn as it is.
    const BOOL onLight = CZynGdiPainter::IsDarkColor(Theme().GetRibbonPanelTextColor());
    const int saved = dc->SaveDC();
    if (!m_rectClip.IsRectEmpty())
        dc->IntersectClipRect(m_rectClip);
    m_pImage->DrawEx(dc, m_rect, 0, CZynImageStrip::AlignNear, CZynImageStrip::AlignNear, CRect(0, 0, 0, 0), alpha,
                     FALSE, onLight ? CZynImageStrip::SvgInverted : CZynImageStrip::SvgAsIs);
    dc->RestoreDC(saved);
}

void CZynRibbonBackstageCloseButton::OnClick(CPoint)
{
    if (CZynFrameSupport* frame = CZynFrameSupport::Of(GetOwnerRibbonBar()->GetFrame()))
        frame->CloseBackstageView(TRUE);
}
