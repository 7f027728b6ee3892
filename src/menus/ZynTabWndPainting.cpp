// How a tab window paints its strip and the frame around the page. The tabs themselves are drawn by the theme.

#include "core/ZynCommonTools.h"
#include "drawing/ZynMemoryDC.h"
#include "menus/ZynTabWnd.h"
#include "theme/ZynVisualManager.h"

void CZynTabWnd::OnPaint()
{
    CPaintDC dcPaint(this);
    CZynMemoryDC dcMemory(dcPaint, this);
    DrawTabs(&dcMemory.GetDC());
}

LRESULT CZynTabWnd::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (lParam & PRF_CLIENT)
        DrawTabs(CDC::FromHandle(HDC(wParam)));
    return 0;
}

BOOL CZynTabWnd::OnEraseBkgnd(CDC* pDC)
{
    if (AfxGetSafeHwnd(GetActiveWnd()))
        return TRUE;
    CRect rect;
    GetClientRect(rect);
    pDC->FillRect(rect, &SystemInfo().m_brBarFace);
    return TRUE;
}

void CZynTabWnd::RedrawTabStrip()
{
    if (!GetSafeHwnd())
        return;
    CRect rect;
    GetClientRect(rect);
    if (m_location == Top)
        rect.bottom = m_rectPage.top;
    else
        rect.top = m_rectPage.bottom;
    InvalidateRect(rect);
}

CRect CZynTabWnd::GetIndicatorRect() const
{
    if (!GetTab(m_nActiveTab) || m_tabs[m_nActiveTab]->m_rect.IsRectEmpty())
        return CRect(0, 0, 0, 0);
    CRect rect = IsUnderlineStyle() ? GetLabelArea(m_nActiveTab) : m_tabs[m_nActiveTab]->m_rect;
    return m_indicator.m_rectStart.IsRectEmpty()
               ? rect
               : CZynCommonTools::InterpolateRect(m_indicator.m_rectStart, rect, m_indicator.GetValue());
}

void CZynTabWnd::DrawTabs(CDC* pDC)
{
    CZynVisualManager* pTheme = CZynVisualManager::GetInstance();
    COLORREF clrFace, clrShadow, clrText, clrHighlight, clrDkShadow, clrLight;
    CBrush *pFace = nullptr, *pActive = nullptr;
    if (m_bScrollButtons && m_nButtonVariant != GetButtonGlyphState(nullptr))
        UpdateButtonGlyphs(); // another theme has made the strip dark or light
    pTheme->GetTabColors(this, clrShadow, clrText, clrHighlight, clrFace, clrDkShadow, clrLight, pFace, pActive);
    CPen penHighlight(PS_SOLID, 1, clrHighlight), penDark(PS_SOLID, 1, clrDkShadow);

    int nSaved = pDC->SaveDC();
    CRect rectClient;
    GetClientRect(rectClient);
    if (m_resizeBar == ResizeBarRight)
        rectClient.right = m_rectResizeBar.left;
    else if (m_resizeBar == ResizeBarBelow)
        rectClient.bottom = m_rectResizeBar.top;
    if (AfxGetSafeHwnd(GetActiveWnd()))
        pDC->ExcludeClipRect(m_rectPage);

    BOOL bTop = m_location == Top, bIndicator = IsSlidingBoxStyle() || IsUnderlineStyle();
    int nIndicator = GetIndicatorHeight();
    CRect rectStrip(rectClient.left, m_rectTabs.top, rectClient.right, m_rectTabs.bottom);
    (bTop ? rectStrip.bottom : rectStrip.top) += bTop ? nIndicator : -nIndicator;
    if (!pTheme->FillTabAreaWithTabColor(pDC, rectClient, this))
        pDC->FillRect(rectClient, pFace);
    if (GetTabsHeight() > 0)
        pTheme->DrawTabAreaBackground(pDC, rectStrip, this);

    CRect rectMark = GetIndicatorRect();
    int yMark = bTop ? rectStrip.bottom - nIndicator / 2 : rectStrip.top + nIndicator / 2;
    if (IsSlidingBoxStyle() && nIndicator > 0) {
        CRect rectEdge = rectStrip;
        (bTop ? rectEdge.top : rectEdge.bottom) = bTop ? m_rectTabs.bottom : m_rectTabs.top;
        pTheme->DrawTabClientEdge(pDC, this, rectEdge, nIndicator, rectMark);
    } else if (IsUnderlineStyle() && nIndicator > 0) {
        pDC->FillSolidRect(m_rectTabs.left, yMark, m_rectTabs.Width(), 1, pTheme->GetTabFrameColor(this));
    } else if (!bIndicator && !IsDotsStyle()) {
        DrawPageFrame(pDC, rectClient, pFace, bTop ? penHighlight : penDark, clrFace);
    }

    pDC->SetBkMode(TRANSPARENT);
    pDC->SetTextColor(SystemInfo().m_clrBtnText);
    pDC->SelectObject(GetTabFont());
    if (m_rectTabs.Width() > 5 && m_rectTabs.Height() > 5 && GetTabsHeight() > 0)
        DrawAllTabs(pDC);
    if (IsUnderlineStyle() && nIndicator > 0 && !rectMark.IsRectEmpty()) {
        rectMark.top = yMark - 1;
        rectMark.bottom = yMark + 2;
        rectMark.right = std::min(rectMark.right, m_rectTabs.right);
        pTheme->DrawActiveTabIndicator(pDC, this, rectMark);
    }
    if (!m_rectSplitter.IsRectEmpty())
        pTheme->DrawTabScrollBoxFrame(pDC, this, m_rectSplitter);
    if (!m_rectResizeBar.IsRectEmpty())
        pTheme->DrawTabStripBorder(pDC, this, m_resizeBar == ResizeBarRight, m_rectResizeBar, pFace, &penDark);
    pDC->RestoreDC(nSaved);
}

void CZynTabWnd::DrawPageFrame(CDC* pDC, CRect rectClient, CBrush* pFace, CPen& pen, COLORREF clrFace)
{
    CZynVisualManager* pTheme = CZynVisualManager::GetInstance();
    CRect rect = rectClient;
    if (GetTabsHeight() > 0)
        (m_location == Top ? rect.top : rect.bottom) = m_location == Top ? m_rectTabs.bottom : m_rectTabs.top;
    pDC->FillRect(rect, pFace);
    if (!m_bPageFrame)
        return;
    if (GetTabsHeight() == 0) {
        pDC->Draw3dRect(rect, pTheme->GetTabFrameColor(this), pTheme->GetTabFrameColor(this));
        return;
    }
    COLORREF clrSeparator = IsMDITabGroup() && (IsStandardStyle() || IsOneNoteStyle())
                                ? pTheme->GetTabSeparatorColor(this, m_bActiveGroup && m_bDocumentAreaFocused)
                                : COLORREF(-1);
    CPen penSeparator(PS_SOLID, 1, clrSeparator);
    BOOL bOwn = clrSeparator != COLORREF(-1);
    pTheme->DrawTabFrame(pDC, this, rect, bOwn ? clrSeparator : pTheme->GetTabFrameColor(this),
                         bOwn ? penSeparator : pen);
}

void CZynTabWnd::DrawAllTabs(CDC* pDC)
{
    const CZynSystemInfo& info = SystemInfo();
    int nSaved = pDC->SaveDC();
    CRect rectClip = m_rectTabs;
    rectClip.InflateRect(1, std::max(GetIndicatorHeight(), 2));
    pDC->IntersectClipRect(rectClip);
    CPen pen(PS_SOLID, 1, info.m_clrBarDkShadow);
    pDC->SelectObject(&pen);
    pDC->SelectObject(&SystemInfo().m_brBarFace);

    // Later tabs lie below earlier ones, the active one on top.
    std::vector<int> order = GetDisplayOrder();
    for (auto it = order.rbegin(); it != order.rend(); ++it) {
        int i = *it;
        if (!m_tabs[i]->m_bVisible)
            continue;
        if (IsDotsStyle()) {
            DrawDot(pDC, i, i == m_nActiveTab || IsTabSelected(i));
        } else if (i != m_nActiveTab) {
            IsFlatTab() ? DrawFlatTab(pDC, i, FALSE) : DrawTab(pDC, i, FALSE);
        }
    }
    if (!IsDotsStyle() && IsTabVisible(m_nActiveTab)) {
        pDC->SetTextColor(GetActiveTabTextColor());
        if (IsFlatTab()) {
            CBrush brush(GetActiveTabColor());
            pDC->SelectObject(&brush);
            if (!m_hFont)
                pDC->SelectObject(&m_fontFlatBold);
            DrawFlatTab(pDC, m_nActiveTab, TRUE);
            // Open towards the page
            const CRect& rect = m_tabs[m_nActiveTab]->m_rect;
            int x = std::max(rect.left + 1, m_rectTabs.left + 1);
            int y = m_location == Top ? rect.bottom : rect.top;
            pDC->FillSolidRect(x, y, std::min(rect.right, m_rectTabs.right) - x, 1, GetActiveTabColor());
            pDC->SelectStockObject(WHITE_BRUSH);
        } else {
            // Of several groups only the one that the user works in shows its label bold; room is there in all.
            if (m_bBoldActive && !m_hFont && (!IsMDITabGroup() || m_bActiveGroup))
                pDC->SelectObject(CZynCommonTools::GetBoldFont(this));
            DrawTab(pDC, m_nActiveTab, TRUE);
        }
    }
    pDC->RestoreDC(nSaved);
}

void CZynTabWnd::DrawTab(CDC* pDC, int nIndex, BOOL bActive)
{
    const CZynTabRecord& tab = *m_tabs[nIndex];
    if (!tab.m_bVisible || tab.m_rect.IsRectEmpty() || !pDC->RectVisible(tab.m_rect))
        return;
    if ((IsSlantedStyle() || IsRoundedStyle()) && tab.m_rect.left < m_rectTabs.left)
        return;
    if (IsTabSelected(nIndex) && !IsAutoColor() && !HasTabColors())
        bActive = TRUE;
    CZynVisualManager::GetInstance()->DrawTab(pDC, tab.m_rect, nIndex, bActive, this);
}

void CZynTabWnd::DrawFlatTab(CDC* pDC, int nIndex, BOOL bActive)
{
    const CZynTabRecord& tab = *m_tabs[nIndex];
    if (tab.m_bVisible && !tab.m_rect.IsRectEmpty())
        CZynVisualManager::GetInstance()->DrawTab(pDC, tab.m_rect, nIndex, bActive, this);
}

void CZynTabWnd::DrawDot(CDC* pDC, int nIndex, BOOL bActive)
{
    const CZynTabRecord& tab = *m_tabs[nIndex];
    if (!tab.m_bVisible || tab.m_bNewTab || tab.m_rect.IsRectEmpty())
        return;
    int nSide = tab.m_rect.Height(), nMargin = CZynCommonTools::ScaleByDpi(2, this);
    CRect rect = CZynCommonTools::AlignRect(tab.m_rect, CSize(nSide, nSide), CZynCommonTools::AlignCenter,
                                            CZynCommonTools::AlignCenter);
    rect.DeflateRect(nMargin, nMargin);
    CZynVisualManager::GetInstance()->DrawTabActiveMarker(pDC, this, m_nDotStyle, rect, nIndex, nIndex == m_nHotTab,
                                                          bActive);
}
