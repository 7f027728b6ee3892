#include "bars/docking/ZynAutoHideButton.h"

#include <algorithm>

#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynAutoHideToolBar.h"
#include "bars/docking/ZynDockBarRow.h"
#include "core/ZynAccessible.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynAutoHideButton, CObject)

BOOL CZynAutoHideButton::Create(CZynAutoHideToolBar* pToolBar, CZynDockingControlBar* pPane, DWORD dwAlignment)
{
    m_pToolBar = pToolBar;
    m_pPane = pPane;
    m_dwAlignment = dwAlignment;
    if (pPane)
        pPane->SetAutoHideButton(this, pToolBar);
    m_rect = CRect(CPoint(0, 0), CalcSize(FALSE));
    m_bVisible = TRUE;
    return TRUE;
}

BOOL CZynAutoHideButton::IsFlat()
{
    return m_bOverlappedButtons || CZynVisualManager::GetInstance()->IsAutoHideButtonFlat();
}

// --- Size

CString CZynAutoHideButton::GetText() const
{
    CString strText;
    if (!m_pPane || !m_pPane->GetSafeHwnd())
        return strText;
    m_pPane->GetWindowTextEx(strText, 0);
    GetUILanguageManager()->TranslateString(strText, CZynUILanguageManager::ControlBar,
                                            reinterpret_cast<void*>(INT_PTR(m_pPane->GetDlgCtrlID())));
    return strText;
}

CString CZynAutoHideButton::GetDrawnText() const
{
    CString strText = GetText();
    if (CZynVisualManager::GetInstance()->IsCaptionTextUpperCase())
        strText.MakeUpper();
    return strText;
}

CFont* CZynAutoHideButton::GetFont() const
{
    return IsHorizontal() ? CZynCommonTools::GetRegularFont(m_pToolBar) : CZynCommonTools::GetVertFont(m_pToolBar);
}

CSize CZynAutoHideButton::GetTextSize()
{
    CSize size(0, 0);
    if (!m_pPane || !m_pToolBar)
        return size;
    if (const CString strText = GetDrawnText(); !strText.IsEmpty()) {
        CWindowDC dc(m_pToolBar);
        CFont* pOldFont = dc.SelectObject(GetFont());
        const CSize sizeText = dc.GetTextExtent(strText);
        dc.SelectObject(pOldFont);
        size = IsHorizontal() ? sizeText : CSize(sizeText.cy, sizeText.cx);
        size += CSize(m_nMargin, m_nMargin);
    }
    if (m_bOverlappedButtons && !m_pToolBar->m_bGroupActive)
        (IsHorizontal() ? size.cx : size.cy) = 0;
    return size;
}

CSize CZynAutoHideButton::GetIconSize(HICON hIcon) const
{
    if (!hIcon && !IsFlat())
        return CSize(0, 0);
    const CSize sizeSmall = CZynCommonTools::GetSmallIconSize(m_pPane);
    const CSize sizeIcon = hIcon ? CZynCommonTools::GetIconSize(hIcon) : CSize(0, 0);
    return CSize(std::max(sizeIcon.cx, sizeSmall.cx), std::max(sizeIcon.cy, sizeSmall.cy));
}

CSize CZynAutoHideButton::CalcSize(BOOL bIgnoreRow)
{
    const int nBorders = m_nMargin + 2 * m_nBorderSize;
    CSize size(nBorders, nBorders);
    if (!m_pPane)
        return size;
    const BOOL bFlat = IsFlat(), bHorz = IsHorizontal();
    const HICON hIcon = m_pPane->GetBarIcon(FALSE);
    const CSize sizeIcon = GetIconSize(hIcon), sizeText = GetTextSize();
    const int nText = bHorz ? sizeText.cx : sizeText.cy, nIcon = bHorz ? sizeIcon.cx : sizeIcon.cy;
    int nSpacing = m_nMargin + (hIcon ? 1 : m_nNoIconSpacing);
    if (nText > 0 && (hIcon || bFlat))
        nSpacing = nIcon + (bFlat ? m_nFlatTextOffset : m_nTextOffset);
    const int nAcross =
        (bHorz ? std::max(sizeIcon.cy, sizeText.cy) : std::max(sizeIcon.cx, sizeText.cx)) +
        CZynCommonTools::ScaleByDpi(CZynVisualManager::GetInstance()->GetAutoHideButtonMargin(), m_pPane);
    const int nAlong = (bFlat ? nIcon : 0) + nText + nSpacing;
    size += bHorz ? CSize(nAlong, nAcross) : CSize(nAcross, nAlong);
    if (CZynDockBarRow* pRow = bIgnoreRow || !m_pToolBar ? nullptr : m_pToolBar->GetDockBarRow()) {
        int& nThickness = bHorz ? size.cy : size.cx;
        nThickness = std::max(nThickness, pRow->GetMaxBarThickness(TRUE) - pRow->GetExtraSize());
    }
    return size;
}

// --- Painting

void CZynAutoHideButton::OnFillBackground(CDC* pDC, CRect rect)
{
    CZynVisualManager::GetInstance()->DrawAutoHideButtonBackground(pDC, rect, this);
}

void CZynAutoHideButton::OnDrawBorder(CDC* pDC, CRect rect, CRect rectBorderWidths)
{
    CZynVisualManager::GetInstance()->DrawAutoHideButtonBorder(pDC, rect, rectBorderWidths, this);
}

void CZynAutoHideButton::OnDraw(CDC* pDC)
{
    CZynVisualManager* pVM = CZynVisualManager::GetInstance();
    const BOOL bFlat = IsFlat(), bHorz = IsHorizontal();
    const CRect rect(CPoint(0, 0), CalcSize(FALSE));
    // The side towards the frame's edge stays open.
    CRect rectWidths(m_nBorderSize, m_nBorderSize, m_nBorderSize, m_nBorderSize);
    CRect rectEdge(0, 0, 0, 0); // 1 at that side
    switch (m_dwAlignment & CBRS_ALIGN_ANY) {
    case CBRS_ALIGN_LEFT:
        rectWidths.left = 0;
        rectEdge.left = 1;
        break;
    case CBRS_ALIGN_RIGHT:
        rectWidths.right = 0;
        rectEdge.right = 1;
        break;
    case CBRS_ALIGN_BOTTOM:
        rectWidths.bottom = 0;
        rectEdge.bottom = 1;
        break;
    default: rectWidths.top = 0; rectEdge.top = 1;
    }
    if (bFlat && m_pToolBar && !m_pToolBar->m_bGroupStart) {
        // The end of the button before this one, which this one overlaps.
        CRect rectBefore = rect;
        bHorz ? rectBefore.OffsetRect(-(rect.Width() - rect.Height() / 2), 0)
              : rectBefore.OffsetRect(0, -(rect.Height() - rect.Width() / 2));
        OnFillBackground(pDC, rectBefore);
        OnDrawBorder(pDC, rectBefore, rectWidths);
    }
    OnFillBackground(pDC, rect);
    OnDrawBorder(pDC, rect, rectWidths);
    if (!m_pPane)
        return;

    CRect rectContent = rect;
    if (!bFlat)
        rectContent.DeflateRect(rectWidths);
    rectContent.DeflateRect(m_nMargin, m_nMargin);
    if (const int nMargin = CZynCommonTools::ScaleByDpi(pVM->GetAutoHideButtonMargin(), m_pPane); nMargin > 0)
        rectContent.DeflateRect(rectEdge.left * nMargin, rectEdge.top * nMargin, rectEdge.right * nMargin,
                                rectEdge.bottom * nMargin);

    const HICON hIcon = m_pPane->GetBarIcon(FALSE);
    if (hIcon || bFlat) {
        const CSize sizeIcon = GetIconSize(hIcon);
        CPoint point = rectContent.TopLeft();
        (bHorz ? point.y : point.x) +=
            bHorz ? (rectContent.Height() - sizeIcon.cy) / 2 : (rectContent.Width() - sizeIcon.cx) / 2;
        if (bFlat && !m_bOverlappedButtons)
            (bHorz ? point.x : point.y) += (bHorz ? rectContent.Height() : rectContent.Width()) / 2 + 1;
        if (hIcon)
            DrawIconEx(pDC->GetSafeHdc(), point.x, point.y, hIcon, sizeIcon.cx, sizeIcon.cy, 0, nullptr,
                       CZynCommonTools::GetDrawIconFlags(m_pPane));
        else
            pVM->DrawDropTriangle(pDC, CRect(point, sizeIcon), FALSE);
        const int nTextOffset = !bFlat ? m_nTextOffset : bHorz ? 5 : 7;
        if (bHorz)
            rectContent.left = point.x + sizeIcon.cx + nTextOffset;
        else
            rectContent.top = point.y + sizeIcon.cy + nTextOffset;
    } else
        (bHorz ? rectContent.left : rectContent.top) += m_nMargin;

    const CString strText = GetDrawnText();
    if (strText.IsEmpty() || (m_bOverlappedButtons && m_pToolBar && !m_pToolBar->m_bGroupActive))
        return;
    CFont* pOldFont = pDC->SelectObject(GetFont());
    const COLORREF clrOld = pDC->SetTextColor(pVM->GetAutoHideButtonTextColor(this));
    const int nOldMode = pDC->SetBkMode(TRANSPARENT);
    if (bHorz)
        pDC->DrawText(strText, rectContent, DT_SINGLELINE | DT_VCENTER | DT_CENTER);
    else {
        // The font runs downwards: its lines begin at the upper right corner.
        TEXTMETRIC metrics;
        pDC->GetTextMetrics(&metrics);
        rectContent.left = rectContent.right - (rectContent.Width() - metrics.tmHeight + 1) / 2;
        pDC->DrawText(strText, rectContent, DT_SINGLELINE | DT_NOCLIP);
    }
    pDC->SetBkMode(nOldMode);
    pDC->SetTextColor(clrOld);
    pDC->SelectObject(pOldFont);
}

// --- The pane

void CZynAutoHideButton::UnpinPane(CZynDockingControlBar* pLeader)
{
    if (m_pPane)
        m_pPane->CancelAutoHideMode(pLeader);
}

void CZynAutoHideButton::ShowPane(BOOL bShow)
{
    if (!m_pPane || !m_pPane->GetSafeHwnd())
        return;
    if (((m_pPane->GetStyle() & WS_VISIBLE) != 0) != (bShow != FALSE))
        m_pPane->Slide(bShow);
    if (m_pToolBar)
        m_pToolBar->SetGroupFlag(bShow);
}

BOOL CZynAutoHideButton::GetAccessibilityData(long, CZynAccessibilityData& data)
{
    data = CZynAccessibilityData();
    if (!m_pPane || !m_pPane->GetSafeHwnd())
        return TRUE;
    data.m_strName = GetText();
    data.m_strDefaultAction = u"Press";
    data.m_nRole = ROLE_SYSTEM_PUSHBUTTON;
    data.m_nState = !m_bVisible ? STATE_SYSTEM_INVISIBLE : m_bHighlighted ? STATE_SYSTEM_HOTTRACKED : 0;
    if (m_pToolBar && m_pToolBar->GetSafeHwnd()) {
        data.m_rect = m_rect;
        m_pToolBar->ClientToScreen(data.m_rect);
    }
    return TRUE;
}
