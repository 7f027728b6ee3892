// The classic look of the ribbon: the bar, its caption and its application button.
#include "theme/ZynVisualManager.h"

COLORREF CZynVisualManager::DrawRibbonBottomLine(CDC* dc, CZynRibbonBar* bar, CRect rect)
{
    return COLORREF(-1);
}

void CZynVisualManager::DrawRibbonMainButton(CDC* dc, CZynRibbonButton* button) {}

void CZynVisualManager::DrawRibbonMainButtonText(CDC* dc, CZynRibbonButton* button, CRect rect) {}

int CZynVisualManager::GetRibbonQatOffset(CZynRibbonBar* bar)
{
    return 0;
}

void CZynVisualManager::DrawRibbonCaption(CDC* dc, CZynRibbonBar* bar, CRect rect) {}

int CZynVisualManager::GetRibbonCaptionStyle(CZynRibbonBar* bar)
{
    return 0;
}

COLORREF CZynVisualManager::GetRibbonCaptionTextColor(CZynRibbonBar* bar, BOOL active)
{
    return COLORREF(-1);
}

CSize CZynVisualManager::GetRibbonCaptionMargins()
{
    return CSize(0, 0);
}

void CZynVisualManager::DrawRibbonCaptionButton(CDC* dc, CZynRibbonCaptionButton* button) {}

COLORREF CZynVisualManager::DrawRibbonContextCaption(CDC* dc, CZynRibbonContextCaption* caption)
{
    return COLORREF(-1);
}

void CZynVisualManager::DrawRibbonContextCaptionText(CDC* dc, CZynRibbonContextCaption* caption, CRect rect,
                                                     const CString& text)
{
}

BOOL CZynVisualManager::IsRibbonBackgroundDark()
{
    return FALSE;
}

void CZynVisualManager::DrawRibbonMinimizeButton(CDC* dc, CZynRibbonButton* button, CRect rect) {}

void CZynVisualManager::DrawRibbonBarFrame(CDC* dc, CRect rect) {}

COLORREF CZynVisualManager::FillRibbonCaptionButton(CDC* dc, CZynBaseRibbonElement* button, CRect rect, COLORREF color)
{
    return COLORREF(-1);
}
