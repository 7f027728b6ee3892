// The buttons of shortcut panes.

#include "core/ZynAccessible.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ZynGdiPainter.h"
#include "menus/ZynOutlookBarPane.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynOutlookButton, CZynToolbarButton, 1)

namespace
{

constexpr int Margin = 5; // around image and label

UINT PrefixFormat()
{
    return CZynCommonTools::m_bStripMnemonics ? 0 : UINT(DT_NOPREFIX);
}

}

BOOL CZynOutlookButton::CanBeDropped(CZynToolBar* pTarget) const
{
    return pTarget && pTarget->IsKindOf(RUNTIME_CLASS(CZynOutlookBarPane));
}

void CZynOutlookButton::OnChangeParentWnd(CWnd* pWndParent)
{
    CZynToolbarButton::OnChangeParentWnd(pWndParent);
    m_pPane = DYNAMIC_DOWNCAST(CZynOutlookBarPane, pWndParent);
}

int CZynOutlookButton::GetPaneDrawOption() const
{
    return m_pPane && m_pPane->IsFlatMode() ? 1 : 0;
}

BOOL CZynOutlookButton::IsPaneDrawnByVisualManager() const
{
    return !m_pPane || m_pPane->m_bVisualManagerStyle;
}

BOOL CZynOutlookButton::IsPaneCustomDrawBackground() const
{
    return m_pPane && m_pPane->IsCustomDrawBackground();
}

DWORD CZynOutlookButton::GetOwnerBarStyle() const
{
    for (CWnd* pWnd = m_pPane; AfxGetSafeHwnd(pWnd); pWnd = pWnd->GetParent())
        if (IsOfClass(pWnd, "CZynOutlookBar"))
            return static_cast<CZynBaseControlBar*>(pWnd)->GetBarStyle() & (CBRS_ALIGN_ANY | CBRS_BORDER_ANY);
    return 0;
}

CString CZynOutlookButton::GetLabel() const
{
    CString strLabel = m_strText;
    GetUILanguageManager()->TranslateString(strLabel, 19, reinterpret_cast<void*>(UINT_PTR(m_nID)));
    return strLabel;
}

CSize CZynOutlookButton::OnCalculateSize(CDC* pDC, const CSize& sizeDefault, BOOL bHorz)
{
    CString strLabel = GetLabel();
    CSize sizeText(0, 0);
    m_bLabelFits = TRUE;
    if (bHorz) {
        // As wide as it must be to be as low as the image.
        CRect rect(0, 0, 0, 0);
        CSize sizeLine = pDC->GetTextExtent(strLabel);
        if (m_bText && !strLabel.IsEmpty()) {
            for (int cx = 1; cx <= sizeLine.cx; cx++) {
                rect = CRect(0, 0, cx, 0);
                pDC->DrawText(strLabel, rect, DT_CALCRECT | DT_WORDBREAK | PrefixFormat());
                if (rect.Height() <= std::max(sizeDefault.cy, sizeLine.cy))
                    break;
            }
        }
        return CSize(sizeDefault.cx + rect.Width() + 2 * Margin,
                     std::max(m_sizeImage.cy, std::min(sizeDefault.cy, LONG(rect.Height()))));
    }
    int nMargin = GetPaneDrawOption() ? CZynCommonTools::ScaleByDpi(Margin, m_pPane) : 0;
    if (m_bText && !strLabel.IsEmpty()) {
        CRect rect(nMargin, 0, sizeDefault.cx - pDC->GetTextExtent(u"   ", 3).cx, 0);
        pDC->DrawText(strLabel, rect, DT_CALCRECT | DT_WORDBREAK | PrefixFormat());
        sizeText = rect.Size();
        m_bLabelFits = sizeDefault.cx - nMargin >= sizeText.cx;
    }
    return CSize(std::max(std::min(sizeDefault.cx, sizeText.cx), m_sizeImage.cx + 4),
                 sizeDefault.cy + sizeText.cy + 2 * Margin);
}

CRect CZynOutlookButton::GetImageAreaRect() const
{
    CRect rect = m_rect;
    rect.top += 2;
    rect = CZynCommonTools::AlignRect(rect, m_sizeImage, CZynCommonTools::AlignCenter, CZynCommonTools::AlignNear);
    rect.InflateRect(2, 0);
    return rect;
}

CRect CZynOutlookButton::GetImageRect() const
{
    if (m_sizeImage.cx <= 0 || m_sizeImage.cy <= 0)
        return CRect(0, 0, 0, 0);
    BOOL bWhole = !GetPaneDrawOption() && m_bText && !m_strText.IsEmpty();
    return CZynCommonTools::AlignRect(bWhole ? m_rect : GetImageAreaRect(), m_sizeImage, CZynCommonTools::AlignCenter,
                                      CZynCommonTools::AlignCenter);
}

void CZynOutlookButton::OnDraw(CDC* pDC, const CRect& rect, CZynImageStrip* pImages, BOOL bHorz, BOOL bCustomizeMode,
                               BOOL bHighlight, BOOL, BOOL)
{
    CZynVisualManager* pTheme = CZynVisualManager::GetInstance();
    BOOL bThemed = IsPaneDrawnByVisualManager(), bFlat = GetPaneDrawOption();
    BOOL bBackImage = m_pPane && m_pPane->HasBackImage();
    BOOL bPressed = IsPressed(), bChecked = IsChecked();
    BOOL bMarked = !bCustomizeMode && (bHighlight || bChecked || bPressed);
    int nExtra = m_bExtraPadding ? int(pTheme->GetButtonExtraPadding().cx) : 0;

    CRect rectImage(0, 0, 0, 0), rectText = rect;
    CSize sizeImage = m_nImage >= 0 ? m_sizeImage : CSize(0, 0);
    if (bHorz) {
        rectImage = CRect(CPoint(rect.left + Margin, rect.top + (rect.Height() - sizeImage.cy) / 2), sizeImage);
        rectText.left += sizeImage.cx + 2 * Margin + nExtra;
    } else {
        rectImage =
            CRect(CPoint(rect.left + (rect.Width() - sizeImage.cx) / 2, rect.top + Margin + nExtra / 2), sizeImage);
        rectText.top += Margin + sizeImage.cy + 2 + nExtra;
    }

    CRect rectFrame = bFlat ? rect : rectImage;
    if (!bFlat)
        rectFrame.InflateRect(2 + nExtra / 2, 2 + nExtra / 2);
    m_bHighlighted = bHighlight;
    if (!bBackImage && bThemed) {
        FillBackground(pDC, rectFrame, bHighlight);
    } else if (bMarked) {
        CZynGdiPainter(*pDC).HighlightRect(rectFrame, (bPressed && bHighlight) || bChecked ? 80 : 85);
    }

    CPoint ptImage = rectImage.TopLeft();
    if (!bCustomizeMode && bHighlight && bPressed && pTheme->ShiftPressedButtonContent())
        ptImage.Offset(1, 1);
    if (sizeImage.cx > 0 && pImages && !(m_pPane && m_pPane->OnDrawButtonImage(pDC, this, CRect(ptImage, sizeImage)))) {
        int nEffect = bThemed ? pTheme->GetToolbarImageEffect(this, bHighlight) : 0;
        pImages->Draw(pDC, ptImage.x, ptImage.y, m_nImage, FALSE, IsDisabled(), FALSE, FALSE, FALSE, 255, FALSE,
                      nEffect);
    }
    if (bThemed && bMarked)
        pTheme->DrawButtonBorder(pDC, this, rectFrame, (bPressed && bHighlight) || bChecked ? 1 : 2);

    CString strLabel = GetLabel();
    if (m_bText && !strLabel.IsEmpty())
        DrawLabel(pDC, rectText, strLabel, bHighlight, bHorz);
    if (!(m_pPane && m_pPane->OnDrawButtonBadge(pDC, this, rectImage)) && HasBadge())
        DrawBadge(pDC);
    m_bHighlighted = FALSE;
}

void CZynOutlookButton::DrawLabel(CDC* pDC, CRect rect, const CString& strLabel, BOOL bHighlight, BOOL bHorz)
{
    const CZynSystemInfo& info = SystemInfo();
    BOOL bBackImage = m_pPane && m_pPane->HasBackImage();
    COLORREF color = m_pPane && !IsDisabled() ? m_pPane->m_clrLabels : COLORREF(-1);
    if (color == COLORREF(-1) && bBackImage)
        color = IsDisabled() ? info.m_clrGrayText : info.m_clrWindowText;
    if (color == COLORREF(-1))
        color =
            CZynVisualManager::GetInstance()->GetToolbarButtonTextColor(this, bHighlight                   ? Hot
                                                                              : IsChecked() || IsPressed() ? Marked
                                                                                                           : Normal);

    if (GetPaneDrawOption()) {
        int nMargin = CZynCommonTools::ScaleByDpi(Margin, m_pPane);
        rect.DeflateRect(nMargin, 0);
    }
    UINT nFormat = DT_WORDBREAK | PrefixFormat() | (m_bLabelFits ? DT_CENTER : DT_END_ELLIPSIS);
    if (bHorz) {
        CRect rectLabel = rect;
        pDC->DrawText(strLabel, rectLabel, nFormat | DT_CALCRECT);
        rect.top += std::max(0, (rect.Height() - rectLabel.Height()) / 2);
    }
    COLORREF clrOld = pDC->SetTextColor(color);
    pDC->DrawText(strLabel, rect, nFormat);
    pDC->SetTextColor(clrOld);
}

BOOL CZynOutlookButton::FillAccessibilityData(CWnd* pWnd, CZynAccessibilityData& data)
{
    BOOL bFilled = CZynToolbarButton::FillAccessibilityData(pWnd, data);
    CRect rectClient, rectBoth;
    if (AfxGetSafeHwnd(m_pPane)) {
        m_pPane->GetClientRect(rectClient);
        if (!rectBoth.IntersectRect(m_rect, rectClient))
            data.m_nState |= STATE_SYSTEM_INVISIBLE;
    }
    return bFilled;
}
