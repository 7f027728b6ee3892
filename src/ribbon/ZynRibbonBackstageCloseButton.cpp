#include "ribbon/ZynRibbonBackstageCloseButton.h"

#include "drawing/ZynGdiPainter.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ZynRibbonBar.h"
#include "theme/ZynVisualManager.h"

CZynRibbonBackstageCloseButton::CZynRibbonBackstageCloseButton(CZynImageStrip* image) : m_pImage(image)
{
    m_nID = UINT(-1);
    m_bLoadToolTip = FALSE;
}

CZynImageStrip& CZynRibbonBackstageCloseButton::GetDarkImage()
{
    if (m_darkImage.GetCount() == 0 && m_pImage->CopyTo(m_darkImage))
        m_darkImage.MapTo3DColors(FALSE, RGB(255, 255, 255), RGB(127, 127, 127));
    return m_darkImage;
}

void CZynRibbonBackstageCloseButton::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    BYTE alpha = IsHighlighted() ? 127 : 255;
    if (CZynGdiPainter::IsDarkColor(CZynVisualManager::GetInstance()->GetRibbonPanelTextColor())) {
        GetDarkImage().DrawEx(dc, m_rect, 0, CZynImageStrip::AlignNear, CZynImageStrip::AlignNear, CRect(0, 0, 0, 0),
                              alpha);
        return;
    }
    auto drawPart = [&](CZynImageStrip& strip, const CRect& part) {
        CRect common;
        if (!common.IntersectRect(part, m_rect))
            return;
        int saved = dc->SaveDC();
        dc->IntersectClipRect(common);
        strip.DrawEx(dc, m_rect, 0, CZynImageStrip::AlignNear, CZynImageStrip::AlignNear, CRect(0, 0, 0, 0), alpha);
        dc->RestoreDC(saved);
    };
    if (m_rectClip.IsRectEmpty()) {
        drawPart(*m_pImage, m_rect);
        return;
    }
    drawPart(*m_pImage, m_rectClip);
    drawPart(GetDarkImage(), CRect(m_rectClip.right, m_rect.top, m_rect.right, m_rect.bottom));
}

void CZynRibbonBackstageCloseButton::OnClick(CPoint)
{
    CZynPopupMenu::CloseAllMenus();
}
