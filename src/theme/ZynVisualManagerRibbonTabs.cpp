// The classic look of the ribbon: categories and their tabs, panes of the status bar, documents in the caption.
#include "theme/ZynVisualManager.h"

void CZynVisualManager::DrawRibbonCategoryBackground(CDC* dc, CZynRibbonCategory* category, CRect rect) {}

void CZynVisualManager::DrawRibbonPanelMenuBackground(CDC* dc, CZynRibbonCategory* category, CRect rect) {}

void CZynVisualManager::DrawRibbonCategoryScroll(CDC* dc, CZynRibbonCategoryScroll* scroll) {}

void CZynVisualManager::DrawRibbonCategoryScrollArrow(CDC* dc, CZynBaseRibbonElement* element) {}

COLORREF CZynVisualManager::DrawRibbonCategoryTab(CDC* dc, CZynRibbonTab* tab, BOOL active)
{
    return COLORREF(-1);
}

COLORREF CZynVisualManager::DrawRibbonStatusBarPane(CDC* dc, CZynRibbonStatusBar* bar, CZynRibbonStatusBarPane* pane)
{
    return COLORREF(-1);
}

void CZynVisualManager::DrawRibbonMdiTab(CDC* dc, CZynRibbonCaptionMDITab* tab) {}

COLORREF CZynVisualManager::FillRibbonMdiTab(CDC* dc, CZynRibbonCaptionMDITab* tab)
{
    return COLORREF(-1);
}

void CZynVisualManager::DrawRibbonMdiTabCloseGlyph(CDC* dc, CZynRibbonCaptionMDITab* tab, CRect rect) {}

void CZynVisualManager::DrawRibbonMdiDocumentsGlyph(CDC* dc, CZynBaseRibbonElement* button, CRect rect) {}

COLORREF CZynVisualManager::GetRibbonMdiTabBorderColor(CZynRibbonCaptionMDITab* tab)
{
    return COLORREF(-1);
}

COLORREF CZynVisualManager::GetRibbonMdiTabColor(CZynRibbonCaptionMDITab* tab)
{
    return COLORREF(-1);
}

COLORREF CZynVisualManager::GetRibbonMdiTabTextColor(CZynRibbonCaptionMDITab* tab)
{
    return COLORREF(-1);
}

BOOL CZynVisualManager::IsRibbonMdiTabHighlighted(CZynRibbonCaptionMDITab* tab)
{
    return FALSE;
}

BOOL CZynVisualManager::IsRibbonMdiTabFlat()
{
    return FALSE;
}

void CZynVisualManager::PrepareRibbonSearchIcon(CZynRibbonBar* bar, CZynBaseRibbonElement* search) {}
