// How a menu button looks as an item of a popup menu: the column of images, the text, the shortcut, the arrow.
#include "bars/toolbars/ZynToolbarMenuButton.h"

#include "controls/ZynBreadcrumb.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemOptions.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynImageStrip.h"
#include "drawing/ZynSelectors.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynDropDownList.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Commands that never show their image in menus
constexpr UINT commandBack = 17020, commandForward = 17021;

int GlyphOf(UINT systemCommand)
{
    switch (systemCommand) {
    case SC_MINIMIZE: return CZynGlyphImages::Minimize;
    case SC_MAXIMIZE: return CZynGlyphImages::Maximize;
    case SC_CLOSE: return CZynGlyphImages::Close;
    case SC_RESTORE: return CZynGlyphImages::Restore;
    default: return -1;
    }
}

}

CFont* CZynToolbarMenuButton::GetMenuFont() const
{
    auto* pMenuBar = DYNAMIC_DOWNCAST(CZynPopupMenuBar, m_pWndParent);
    CZynPopupMenu* pMenu = pMenuBar ? pMenuBar->GetPopupMenu() : nullptr;
    CFont* pFont = pMenu ? pMenu->GetMenuBoldFont() : nullptr;
    return pFont && pFont->GetSafeHandle() ? pFont : CZynCommonTools::GetBoldFont(m_pWndParent);
}

CSize CZynToolbarMenuButton::GetArrowAreaSize() const
{
    if (!IsSubMenu() && !m_bDrawArrow && !m_bMenuOnly)
        return CSize(0, 0);
    return CZynGlyphImages::GetSize() + CSize(CZynCommonTools::ScalePointByDpi(10, 4, m_pWndParent));
}

void CZynToolbarMenuButton::GetMenuItemOffsets(const CWnd* pWnd, int& nText, int& nGlyph)
{
    CZynDpiContextScope scope(pWnd);
    nText = CZynCommonTools::ScaleByDpi(3, pWnd) + CZynToolBar::GetMenuImageSize(pWnd).cx / 2;
    nGlyph = CZynGlyphImages::GetSize().cx;
}

void CZynToolbarMenuButton::DrawMenuItem(CDC* pDC, const CRect& rect, CZynImageStrip* pImages, BOOL bCustomize,
                                         BOOL bHighlight, BOOL bGrayDisabled, BOOL bContentOnly)
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const CZynSystemInfo& info = SystemInfo();
    const int nGap = CZynCommonTools::ScaleByDpi(3, m_pWndParent);
    auto* pMenuBar = DYNAMIC_DOWNCAST(CZynPopupMenuBar, m_pWndParent);

    if (m_nID == GroupCaption) {
        CRect rectCaption = rect;
        rectCaption.DeflateRect(pManager->GetMenuItemHorzMargin(), 0);
        CZynTextColorSelector color(*pDC, pManager->DrawMenuLabelEx(pDC, rectCaption, this));
        CZynFontSelector font(*pDC, GetMenuFont());
        rectCaption.left += nGap;
        rectCaption.bottom -= 2;
        pDC->DrawText(m_strText, rectCaption, DT_SINGLELINE | DT_VCENTER);
        return;
    }

    const BOOL bDisabled = bCustomize ? !CanBeCustomized() : IsDisabled();
    if (m_pPopupMenu && !m_bOpenNotHighlighted)
        bHighlight = TRUE;
    COLORREF clrText = pManager->GetMenuItemTextColor(this, bHighlight, bDisabled);

    if (auto* pList = pMenuBar ? DYNAMIC_DOWNCAST(CZynDropDownList, pMenuBar->GetPopupMenu()) : nullptr) {
        CRect rectClient;
        pMenuBar->GetClientRect(rectClient);
        if (!rectClient.IntersectRect(rectClient, rect))
            return;
        if (bHighlight)
            pManager->DrawMenuItemHighlight(pDC, this, rect, clrText);
        CZynTextColorSelector color(*pDC, clrText);
        pList->DrawItem(pDC, this, bHighlight);
        return;
    }

    const BOOL bFullWidth = pManager->IsMenuHighlightFullWidth();
    if (bHighlight && !bContentOnly && bFullWidth)
        pManager->DrawMenuItemHighlight(pDC, this, rect, clrText);

    // The column of images, and what is filled or framed around an image.
    const int nMargin = pManager->GetMenuImageMargin();
    const CSize sizeImage = pMenuBar ? pMenuBar->GetItemImageSize() : CZynToolBar::GetMenuImageSize(m_pWndParent);
    const BOOL bColumn = !pMenuBar || !pMenuBar->m_bNoImageColumn;
    CRect rectColumn(rect.left + nMargin, rect.top, rect.left + 2 * nMargin + sizeImage.cx, rect.bottom);
    if (!bColumn)
        rectColumn.right = rectColumn.left = rect.left;
    CRect rectBack = rectColumn;
    if (bFullWidth) {
        CRect rectPadding = pManager->GetMenuItemPadding();
        rectBack.DeflateRect(rectPadding.left, rectPadding.top, 0, rectPadding.bottom);
    } else {
        rectBack.right++;
        rectBack.bottom--;
    }
    const BOOL bHighContrast = info.IsHighContrastMode();
    if (bColumn && !bContentOnly && !bHighContrast &&
        (!bFullWidth || (IsChecked() && !pManager->IsMenuCheckAreaSkinned())))
        FillBackground(pDC, rectBack, bHighlight);

    // The image
    BOOL bImageDrawn = FALSE;
    const int nImage = GetImage();
    const BOOL bWantsImage = bColumn && m_nID != commandBack && m_nID != commandForward &&
                             !GetCommandManager()->IsMenuItemWithoutImage(m_nID);
    if (bWantsImage && pImages && nImage >= 0 && nImage < pImages->GetCount()) {
        CPoint ptImage(rectColumn.left + (rectColumn.Width() - sizeImage.cx + 1) / 2,
                       rectColumn.top + (rectColumn.Height() - sizeImage.cy) / 2);
        const BOOL bFaded = !bHighlight && pManager->m_bFadeInactiveImage;
        const BOOL bGray = bDisabled && bGrayDisabled;
        const BOOL bShadow = bHighlight && !bCustomize && pManager->m_bShadowHighlightedImage && !bHighContrast &&
                             !IsChecked() && !bDisabled;
        const int nEffect = pManager->GetToolbarImageEffect(this, bHighlight);
        if (bShadow) {
            pImages->Draw(pDC, ptImage.x + 1, ptImage.y + 1, nImage, FALSE, FALSE, FALSE, TRUE);
            ptImage -= CPoint(1, 1);
        }
        pImages->Draw(pDC, ptImage.x, ptImage.y, nImage, FALSE, bGray, FALSE, FALSE, bFaded, 255, FALSE, nEffect);
        bImageDrawn = TRUE;
    }
    if (!bImageDrawn && bColumn)
        if (CZynLibraryFrame* pFrame = CZynLibraryFrame::Around(m_pWndParent))
            bImageDrawn = pFrame->OnDrawMenuImage(pDC, this, rectColumn);

    if (!bImageDrawn && bColumn && pMenuBar && pMenuBar->GetPopupMenu()) {
        CWnd* pRequester = CWnd::FromHandlePermanent(pMenuBar->GetPopupMenu()->m_hwndRequester);
        if (auto* pBreadcrumb = DYNAMIC_DOWNCAST(CZynBreadcrumb, pRequester))
            bImageDrawn = pBreadcrumb->DrawMenuItemImage(pDC, m_nID, rectColumn);
    }

    // Frames and marks
    if (IsChecked() && bColumn) {
        pManager->DrawMenuImageBorder(pDC, this, rectBack, Marked);
        if (!bImageDrawn)
            pManager->DrawMenuCheckMark(pDC, this, rectBack, bHighlight, m_bRadio);
    } else if (bHighlight && bImageDrawn && !bContentOnly && !bFullWidth) {
        pManager->DrawMenuImageBorder(pDC, this, rectBack, Hot);
    }
    BOOL bGlyphDrawn = FALSE;
    if (int nGlyph = GlyphOf(m_nID); nGlyph >= 0 && !bImageDrawn && bColumn) {
        CRect rectGlyph = rectColumn;
        rectGlyph.DeflateRect(nMargin, 0);
        // In themes that highlight the text alone it lies on the menu's ground.
        COLORREF clrGlyph = bFullWidth ? clrText : pManager->GetMenuItemTextColor(this, FALSE, bDisabled);
        CZynGlyphImages::DrawCentered(pDC, nGlyph, rectGlyph,
                                      bDisabled ? CZynGlyphImages::Gray
                                                : CZynGlyphImages::VariantForBackground(clrGlyph, TRUE));
        bGlyphDrawn = TRUE;
    }

    // The text
    CRect rectText(rectColumn.right + nMargin + 2 + nGap, rect.top, rect.right, rect.bottom);
    if (!bColumn)
        rectText.left = rect.left + 2 * nGap;
    if (m_nTextRightInset > 0)
        rectText.right -= m_nTextRightInset;
    if (bHighlight && bContentOnly) {
        clrText = pManager->GetHighlightedMenuTextColor(this);
    } else if (bHighlight && !bFullWidth) {
        CRect rectFill(rectText.left - nGap - 1, rect.top, rect.right - 1, rect.bottom);
        if (!IsChecked() && !bImageDrawn && !bGlyphDrawn)
            rectFill.left = rectBack.left;
        pManager->DrawMenuItemHighlight(pDC, this, rectFill, clrText);
    }

    CString strLabel = m_strText, strShortcut;
    if (int nTab = strLabel.Find(u'\t'); nTab >= 0) {
        strShortcut = strLabel.Mid(nTab + 1);
        strLabel = strLabel.Left(nTab);
    }
    const BOOL bDots = m_bEllipsis && strLabel.Right(3) == u"...";
    if (bDots)
        strLabel = strLabel.Left(strLabel.GetLength() - 3);
    GetUILanguageManager()->TranslateString(strLabel, CZynUILanguageManager::CommandLabel);
    if (bDots)
        strLabel += u"...";

    const BOOL bDefault =
        pMenuBar && pMenuBar->m_nDefaultItem && HasCommand() && m_nID == pMenuBar->m_nDefaultItem && !m_bMenuOnly;
    CZynFontSelector font(*pDC, bDefault ? GetMenuFont() : pDC->GetCurrentFont());
    if (!m_bWholeText && pDC->GetTextExtent(strLabel).cx > rectText.Width()) {
        while (!strLabel.IsEmpty() && pDC->GetTextExtent(strLabel + u"...").cx > rectText.Width())
            strLabel = strLabel.Left(strLabel.GetLength() - 1);
        strLabel += u"...";
    }
    if (!info.m_bShowKeyboardCues && !bCustomize)
        CZynCommonTools::RemoveAmpersands(strLabel, FALSE);

    CSize sizeArrow = GetArrowAreaSize();
    CRect rectShortcut = rectText;
    rectShortcut.right -= nGap + CZynGlyphImages::GetSize().cx + sizeArrow.cx;
    auto drawTexts = [&](COLORREF clr, int nOffset) {
        CZynTextColorSelector color(*pDC, clr);
        CRect rectLabel = rectText, rectKeys = rectShortcut;
        rectLabel.OffsetRect(nOffset, nOffset);
        rectKeys.OffsetRect(nOffset, nOffset);
        CZynPopupMenu::DrawTextWithHighlight(pDC, strLabel, rectLabel, DT_SINGLELINE | DT_VCENTER);
        if (!strShortcut.IsEmpty())
            pDC->DrawText(strShortcut, rectKeys, DT_RIGHT | DT_SINGLELINE | DT_VCENTER);
    };
    if (bDisabled && !bHighlight && pManager->m_bEmbossDisabledImage && !CZynPopupMenu::HasHighlightWords())
        drawTexts(info.m_clrBtnHilite, 1);
    drawTexts(clrText, 0);

    // The arrow
    if (sizeArrow.cx) {
        CRect rectArrow = rect;
        rectArrow.left = rectArrow.right - sizeArrow.cx;
        if (HasSplitInPopup()) {
            m_rectSplit = rectArrow;
            pManager->DrawMenuSplitSeparator(pDC, this, rectArrow, FALSE, bHighlight ? Hot : Normal);
        }
        int nGlyph = m_bDropDownGlyph ? pManager->GetDropArrowGlyph(TRUE) : pManager->GetExpandArrowGlyph();
        CZynGlyphImages::DrawCentered(pDC, nGlyph, rectArrow,
                                      bDisabled ? CZynGlyphImages::Gray
                                                : CZynGlyphImages::VariantForBackground(clrText, TRUE));
    }
}
