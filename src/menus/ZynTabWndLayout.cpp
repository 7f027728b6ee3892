// Where the tabs of a tab window lie.

#include <algorithm>
#include <numeric>

#include "bars/ZynBaseTabbedBar.h"
#include "core/ZynCommonTools.h"
#include "drawing/ZynGlyphImages.h"
#include "menus/ZynTabWnd.h"
#include "theme/ZynVisualManager.h"

// What all tabs share while they are laid out.
struct CZynTabWnd::TabSizes {
    int nTextMargin; // both scaled
    int nImageMargin;
    int nStripHeight;
    int nNewTabWidth; // of its button without a label
    BOOL bBold;
};

std::vector<int> CZynTabWnd::GetDisplayOrder() const
{
    if (!m_order.empty() && int(m_order.size()) == GetTabsNum())
        return m_order;
    std::vector<int> order(m_tabs.size());
    std::iota(order.begin(), order.end(), 0);
    return order;
}

int CZynTabWnd::GetTabGap() const
{
    if (!CZynVisualManager::GetInstance()->UseTabbedBarModernTabs(GetTabbedPane()))
        return 2;
    return m_location == Top || IsMDITabGroup() ? 0 : 1;
}

int CZynTabWnd::GetScrollStepWidth() const
{
    int nMargin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this);
    if (IsRoundedStyle())
        return m_nTabsHeight - 2 * nMargin - 1;
    return IsSlantedStyle() ? m_rectTabs.Height() - nMargin - 1 : 0;
}

// Flat tabs have no room for two kinds of them.
CZynTabWnd::CloseButtons CZynTabWnd::GetCloseMode() const
{
    if (IsDotsStyle())
        return NoTab;
    return IsFlatTab() && (m_closeButtons == ActiveAndHotTab || m_closeButtons == ActiveAndHotTabRoom) ? ActiveTab
                                                                                                       : m_closeButtons;
}

CSize CZynTabWnd::GetImageSizeOf(int nIndex) const
{
    return HasImage(nIndex) ? GetImageSize() : CSize(0, 0);
}

int CZynTabWnd::MeasureTab(CDC& dc, int nIndex, const TabSizes& sizes)
{
    CZynTabRecord& tab = *m_tabs[nIndex];
    BOOL bActive = nIndex == m_nActiveTab;
    int nOffset = bActive || IsDotsStyle() ? 0 : m_nTabOffset;
    CString strLabel = tab.m_bNewTab ? m_strNewTabLabel : CZynBaseTabWnd::GetTabLabel(nIndex);
    if (m_bCapitalLabels)
        strLabel.MakeUpper();
    CRect rectText(0, 0, 0, 0);
    dc.DrawText(strLabel, rectText, DT_CALCRECT | DT_SINGLELINE | (m_bNoPrefix ? UINT(DT_NOPREFIX) : 0));
    tab.m_nTextWidth = strLabel.IsEmpty() ? 0 : rectText.Width();

    if (tab.m_bNewTab) {
        if (IsDotsStyle())
            return 0;
        int nWidth = strLabel.IsEmpty() ? sizes.nNewTabWidth : tab.m_nTextWidth + 2 * sizes.nTextMargin;
        if (IsFlatTab())
            nWidth = std::max(nWidth, CZynCommonTools::ScaleByDpi(20, this));
        else if (IsRoundedStyle())
            nWidth += m_nTabsHeight - nOffset;
        else if (IsSlantedStyle())
            nWidth += sizes.nStripHeight + 2 * sizes.nTextMargin;
        return nWidth;
    }
    if (IsDotsStyle())
        return sizes.nStripHeight - nOffset;

    CSize sizeImage = GetImageSizeOf(nIndex);
    int nText = tab.m_bLabelHidden ? 0 : tab.m_nTextWidth, nWidth;
    if (IsImageBesideLabel() || sizeImage.cx == 0)
        nWidth = nText + 2 * sizes.nImageMargin + sizeImage.cx + sizes.nTextMargin;
    else if (tab.m_bLabelHidden)
        nWidth = 2 * sizes.nImageMargin + sizeImage.cx + sizes.nTextMargin;
    else
        nWidth = std::max(2 * sizes.nTextMargin +
                              std::max(nText + 2 * sizes.nImageMargin, int(sizeImage.cx) + 2 * sizes.nTextMargin),
                          sizes.nStripHeight - nOffset);
    if (IsRoundedStyle())
        nWidth += m_nTabsHeight - nOffset;
    else if (IsVS2005Style())
        nWidth += sizes.nStripHeight - nOffset;
    else if (IsSlantedStyle())
        nWidth += sizes.nStripHeight + 2 * sizes.nTextMargin - nOffset;
    else
        nWidth += 2 * int(CZynVisualManager::GetInstance()->GetTabPadding(this).cx);

    CloseButtons mode = GetCloseMode();
    if (mode == EveryTab || mode == ActiveAndHotTabRoom || (mode != NoTab && bActive)) {
        int nButton =
            IsImageBesideLabel() || sizeImage.cy == 0 ? sizes.nStripHeight : int(sizeImage.cy) + 2 * sizes.nTextMargin;
        nWidth += nButton + 2 - (IsFlatTab() ? 0 : 4);
    }
    if (m_bScrollButtons && m_nMaxTabWidth > 0)
        nWidth = std::min(nWidth, m_nMaxTabWidth);
    return std::max(nWidth, m_nMinTabWidth);
}

void CZynTabWnd::AdjustTabs()
{
    EndRename();
    m_bOverflow = FALSE;
    int nVisible = GetVisibleTabsNum();
    if (!GetSafeHwnd() || nVisible == 0 || m_nTabsHeight == 0)
        return;
    m_nTotalWidth = 0;
    m_nExtendedTab = -1;
    if (IsSingleTabHidden() && nVisible <= 1) {
        for (const auto& pTab : m_tabs)
            pTab->m_rect.SetRectEmpty();
        UpdateToolRects();
        return;
    }

    TabSizes sizes;
    sizes.nTextMargin = sizes.nImageMargin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this);
    sizes.nStripHeight = m_rectTabs.Height();
    sizes.nNewTabWidth = m_bNewTab ? sizes.nStripHeight - 2 * sizes.nTextMargin : 0;
    sizes.bBold = m_bBoldActive && !m_hFont;

    CClientDC dc(this);
    CFont* pFont = GetTabFont();
    CFont* pBold = CZynCommonTools::GetBoldFont(this);
    CFont* pOldFont = dc.SelectObject(pFont);
    int nGap = GetTabGap(), nOverlap = GetScrollStepWidth();
    int x = m_rectTabs.left - m_nScrollOffset;
    BOOL bFirst = TRUE;
    for (int i : GetDisplayOrder()) {
        CZynTabRecord& tab = *m_tabs[i];
        tab.m_rectClose.SetRectEmpty();
        if (!tab.m_bVisible) {
            tab.m_rect.SetRectEmpty();
            continue;
        }
        if (sizes.bBold)
            dc.SelectObject(i == m_nActiveTab || IsOneNoteStyle() || IsVS2005Style() ? pBold : pFont);
        int nWidth = MeasureTab(dc, i, sizes);
        tab.m_nFullWidth = nWidth;

        if (m_bTabList && !tab.m_bNewTab && x + nWidth > m_rectTabs.right - sizes.nNewTabWidth) {
            // The first one, if it is active, is cut; others are found in the list.
            int nLeft = m_rectTabs.right - sizes.nNewTabWidth - x;
            m_bOverflow = TRUE;
            if (!bFirst || i != m_nActiveTab || nLeft < nOverlap + 2 * sizes.nImageMargin) {
                tab.m_rect.SetRectEmpty();
                tab.m_nFullWidth = 0;
                continue;
            }
            nWidth = nLeft;
        }
        CRect rect(x, m_rectTabs.top, x + nWidth, m_rectTabs.bottom - nGap);
        if (m_location == Top)
            rect.OffsetRect(0, nGap);
        if (i != m_nActiveTab && !IsDotsStyle())
            (m_location == Top ? rect.top += m_nTabOffset : rect.bottom -= m_nTabOffset);
        x += nWidth - nOverlap + 1;
        m_nTotalWidth += nWidth + 1 - (bFirst ? 0 : nOverlap);
        if (IsFlatTab())
            rect.right += m_nTabsHeight / 2; // the slopes of neighbours cross
        tab.m_rect = rect;
        bFirst = FALSE;
    }
    dc.SelectObject(pOldFont);

    BOOL bFit = x + nOverlap <= m_rectTabs.right;
    if (m_bScrollButtons || bFit)
        m_nTotalWidth += m_nTabsHeight / 2;
    else if (!IsDotsStyle())
        ShrinkTabs(sizes);
    if (IsDotsStyle())
        CenterDots();
    PlaceCloseButtons();
    UpdateToolRects();
}

// Gives every tab its share of the strip. What narrow ones leave over goes to the wide ones.
void CZynTabWnd::ShrinkTabs(const TabSizes& sizes)
{
    int nVisible = GetVisibleTabsNum(), nArea = m_rectTabs.Width() - sizes.nNewTabWidth;
    int nOverlap = GetScrollStepWidth(); // of each tab with the next one
    int nTarget = (nArea - nOverlap) / nVisible - 1, nSpare = 0, nWide = 0;
    for (const auto& pTab : m_tabs) {
        if (!pTab->m_bVisible)
            continue;
        if (pTab->m_nFullWidth - nOverlap < nTarget)
            nSpare += nTarget - (pTab->m_nFullWidth - nOverlap);
        else
            nWide++;
    }
    if (nWide > 0)
        nTarget += nSpare / nWide;

    int x = m_rectTabs.left, nLast = -1;
    for (int i : GetDisplayOrder()) {
        CZynTabRecord& tab = *m_tabs[i];
        if (!tab.m_bVisible)
            continue;
        int nImage = GetImageSizeOf(i).cx, nWidth = std::min(nTarget, tab.m_nFullWidth - nOverlap);
        if (nTarget < nImage + sizes.nTextMargin)
            nWidth = (m_rectTabs.Width() + 2 * m_nBorderSize) / nVisible;
        else if (nImage > 0 && (tab.m_bLabelHidden || tab.m_strLabel.IsEmpty()))
            nWidth = nImage + 2 * sizes.nImageMargin;
        tab.m_rect.left = x;
        tab.m_rect.right = x + nWidth + nOverlap;
        x += nWidth + (nSpare > 0 ? 1 : 0);
        if (!tab.m_rect.IsRectEmpty())
            nLast = i;
    }

    BOOL bExtend = m_extendLast == ExtendLastTab ||
                   (m_extendLast == ExtendAsThemed && CZynVisualManager::GetInstance()->MarkActiveTabWithLine(this));
    if (bExtend && nLast != -1 && IsStandardStyle()) {
        m_tabs[nLast]->m_rect.right = m_rectTabs.right;
        m_nExtendedTab = nLast;
    }
}

void CZynTabWnd::CenterDots()
{
    int nMargin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this);
    int dx = m_nTotalWidth < m_rectTabs.Width() ? (m_rectTabs.Width() - m_nTotalWidth) / 2 : 0;
    for (const auto& pTab : m_tabs) {
        if (pTab->m_rect.IsRectEmpty())
            continue;
        pTab->m_rect.OffsetRect(dx, 0);
        if (dx > 0)
            pTab->m_rect.DeflateRect(0, nMargin);
    }
}

void CZynTabWnd::PlaceCloseButtons()
{
    CloseButtons mode = GetCloseMode();
    for (int i = 0; i < GetTabsNum(); i++)
        if (mode == EveryTab || (mode != NoTab && i == m_nActiveTab))
            m_tabs[i]->m_rectClose = CalcCloseButtonRect(i);
}

CRect CZynTabWnd::CalcCloseButtonRect(int nIndex) const
{
    const CRect rectNone(0, 0, 0, 0);
    const CZynTabRecord& tab = *m_tabs[nIndex];
    if (tab.m_rect.IsRectEmpty() || tab.m_bNewTab)
        return rectNone;
    auto* pThis = const_cast<CZynTabWnd*>(this);
    CZynVisualManager* pTheme = CZynVisualManager::GetInstance();
    int nPadding = pTheme->GetTabPadding(pThis).cx, nTextMargin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this);
    CRect rect = tab.m_rect;
    rect.DeflateRect(nPadding, 0);
    BOOL bBeside = IsImageBesideLabel() || GetImageSizeOf(nIndex).cy == 0;
    if (bBeside && rect.Width() < (nPadding > 0 ? rect.Height() : rect.Height() * 3 / 2))
        return rectNone;

    int nSide = bBeside ? rect.Height() : int(GetImageSize().cy) + 2 * nTextMargin;
    CZynDpiContextScope scope(this);
    int nButton = CZynGlyphImages::GetSize().cy + 2 * CZynCommonTools::ScaleByDpi(3, this);
    rect.left = rect.right - nSide;
    rect = CZynCommonTools::AlignRect(rect, CSize(nButton, nButton), CZynCommonTools::AlignCenter,
                                      CZynCommonTools::AlignCenter);
    rect.OffsetRect(IsFlatTab() || IsRoundedStyle() ? -m_nTabsHeight / 2 : 0, pTheme->GetTabTextOffset(pThis));
    if (pTheme->UseTabOwnColor(pThis, nIndex)) {
        int nMark = std::max(CZynCommonTools::ScaleByDpi(3, this), rect.Height() / 6);
        (m_location == Top ? rect.top : rect.bottom) += m_location == Top ? nMark : -nMark;
    }
    return rect.right > m_rectTabs.right ? rectNone : rect;
}

void CZynTabWnd::UpdateToolRects()
{
    for (int i = 0; i < GetTabsNum(); i++) {
        const CZynTabRecord& tab = *m_tabs[i];
        // A tip says what the tab doesn't show.
        BOOL bCut = tab.m_rect.left < m_rectTabs.left || tab.m_rect.right > m_rectTabs.right ||
                    tab.m_rect.Width() < tab.m_nFullWidth ||
                    (m_nMaxTabWidth > 0 && tab.m_nTextWidth > tab.m_rect.Width());
        CRect rect(0, 0, 0, 0);
        if (!tab.m_bNewTab && (tab.m_pLabelData || IsToolTipCallback() || IsDotsStyle() || bCut))
            rect.IntersectRect(tab.m_rect, m_rectTabs);
        if (!tab.m_rectClose.IsRectEmpty() && !rect.IsRectEmpty())
            rect.right = tab.m_rectClose.left - 1;
        if (AfxGetSafeHwnd(m_pToolTip))
            m_pToolTip->SetToolRect(this, tab.m_nTabId, rect);
        if (AfxGetSafeHwnd(m_pCloseToolTip))
            m_pCloseToolTip->SetToolRect(this, tab.m_nTabId, tab.m_rectClose);
    }
}

// --- Scrolling

BOOL CZynTabWnd::EnsureVisible(int nIndex)
{
    const CZynTabRecord* pTab = GetTab(nIndex);
    if (!pTab)
        return FALSE;
    if (m_bTabList) {
        if (pTab->m_rect.IsRectEmpty() || pTab->m_rect.right > m_rectTabs.right)
            MoveTab(nIndex, 0);
        return TRUE;
    }
    if (!m_bScrollButtons || m_rectTabs.IsRectEmpty() || !pTab->m_bVisible)
        return TRUE;
    CRect rect = pTab->m_rect;
    if (rect.left >= m_rectTabs.left && rect.right <= m_rectTabs.right)
        return TRUE;

    if (ScrollsByTabs()) {
        // From the tab backwards, as many as there is room for.
        std::vector<int> order = GetDisplayOrder();
        int nOverlap = GetScrollStepWidth(),
            nPlace = int(std::find(order.begin(), order.end(), nIndex) - order.begin());
        int nFirst = nPlace, nRoom = m_rectTabs.Width() - rect.Width();
        while (nFirst > 0) {
            const CZynTabRecord& before = *m_tabs[order[nFirst - 1]];
            if (before.m_bVisible && (nRoom -= before.m_rect.Width() - nOverlap + 1) < 0)
                break;
            nFirst--;
        }
        m_nFirstShown = nFirst;
        m_nScrollOffset = 0;
        for (int i = 0; i < nFirst; i++)
            if (m_tabs[order[i]]->m_bVisible)
                m_nScrollOffset += m_tabs[order[i]]->m_rect.Width() - nOverlap + 1;
    } else if (rect.left < m_rectTabs.left || rect.Width() > m_rectTabs.Width()) {
        m_nScrollOffset = std::max(0, m_nScrollOffset + int(rect.left - m_rectTabs.left));
    } else {
        m_nScrollOffset += rect.right - m_rectTabs.right;
    }
    AdjustTabs();
    UpdateScrollRange();
    RedrawTabStrip();
    return TRUE;
}

void CZynTabWnd::UpdateScrollRange()
{
    if (!m_bScrollButtons || m_tabs.empty()) {
        m_nScrollOffset = m_nFirstShown = m_nMaxScrollOffset = 0;
        return;
    }
    m_nMaxScrollOffset = std::max(0, m_nTotalWidth - m_rectTabs.Width());
    int nOffset = std::max(0, m_nScrollOffset);
    if (!ScrollsByTabs())
        nOffset = std::min(nOffset, m_nMaxScrollOffset);
    if (nOffset != m_nScrollOffset) {
        m_nScrollOffset = nOffset;
        AdjustTabs();
        RedrawTabStrip();
    }
    UpdateButtons();
}

void CZynTabWnd::ResetScrolling()
{
    if (ScrollsByTabs())
        m_nScrollOffset = m_nFirstShown = 0;
}

// --- What lies where in a tab

int CZynTabWnd::GetTabFromPoint(CPoint point) const
{
    if (!m_rectTabs.PtInRect(point))
        return -1;
    if (!IsSlantedStyle() && !IsRoundedStyle())
        return CZynBaseTabWnd::GetTabFromPoint(point);

    std::vector<int> order = GetDisplayOrder();
    const CZynTabRecord* pActive = GetTab(m_nActiveTab);
    if (pActive && pActive->m_bVisible && pActive->m_rect.PtInRect(point)) {
        // Its slope leaves the corner to the tab before it.
        CRect rect = pActive->m_rect;
        int dx = point.x - rect.left, dy = point.y - (m_location == Top ? rect.top : rect.bottom),
            nHeight = rect.Height();
        if (dx >= nHeight || 2 * (dx * dx + dy * dy) >= nHeight * nHeight)
            return m_nActiveTab;
        auto it = std::find(order.begin(), order.end(), m_nActiveTab);
        while (it != order.begin())
            if (m_tabs[*--it]->m_bVisible)
                return *it;
        return m_nActiveTab;
    }
    for (int i : order)
        if (m_tabs[i]->m_bVisible && m_tabs[i]->m_rect.PtInRect(point))
            return i;
    return -1;
}

void CZynTabWnd::CalcEditRect(CRect& rect) const
{
    if (IsDotsStyle()) {
        rect.SetRectEmpty();
        return;
    }
    int nMargin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this);
    rect.DeflateRect(CZynVisualManager::GetInstance()->GetTabPadding(const_cast<CZynTabWnd*>(this)).cx, 0);
    CSize sizeImage = GetImageSizeOf(m_nActiveTab);
    if (sizeImage.cx > 0) {
        switch (m_imagePlace) {
        case ImageLeft: rect.left += nMargin + sizeImage.cx; break;
        case ImageRight: rect.right -= nMargin + sizeImage.cx; break;
        case ImageAbove: rect.top += 1 + sizeImage.cy; break;
        case ImageBelow: rect.bottom -= 1 + sizeImage.cy; break;
        }
    }
    const CZynTabRecord* pActive = GetTab(m_nActiveTab);
    if (pActive && !pActive->m_rectClose.IsRectEmpty())
        rect.right = pActive->m_rectClose.left - nMargin;
    rect.DeflateRect(1, 2);
    if (IsFlatTab() || IsRoundedStyle())
        rect.left += m_nTabsHeight / 2 - 2;
    else if (IsSlantedStyle())
        rect.left += m_nTabsHeight;
}

CRect CZynTabWnd::GetTabImageRect(CRect rectTab, CSize sizeImage, BOOL bRightAligned) const
{
    int nMargin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this);
    int x = rectTab.left + (rectTab.Width() - sizeImage.cx) / 2;
    switch (m_imagePlace) {
    case ImageLeft: return CZynBaseTabWnd::GetTabImageRect(rectTab, sizeImage, bRightAligned);
    case ImageRight: return CZynBaseTabWnd::GetTabImageRect(rectTab, sizeImage, TRUE);
    case ImageAbove: return CRect(CPoint(x, rectTab.top + nMargin), sizeImage);
    default: return CRect(CPoint(x, rectTab.bottom - nMargin - sizeImage.cy), sizeImage);
    }
}

CRect CZynTabWnd::GetTabTextRect(CRect rectTab, CSize sizeImage) const
{
    if (sizeImage.cx <= 0)
        return CZynBaseTabWnd::GetTabTextRect(rectTab, sizeImage);
    int nMargin = CZynCommonTools::ScaleByDpi(3, this);
    CRect rect = rectTab;
    switch (m_imagePlace) {
    case ImageLeft:
        rect.left += sizeImage.cx + 2 * nMargin;
        if (rect.Width() < 2 * sizeImage.cx && !IsRoundedStyle())
            rect.left -= nMargin;
        break;
    case ImageRight:
        rect.left += nMargin;
        rect.right -= 2 * nMargin + sizeImage.cx;
        break;
    case ImageAbove: rect.top = GetTabImageRect(rectTab, sizeImage).bottom; break;
    case ImageBelow: rect.bottom = GetTabImageRect(rectTab, sizeImage).top; break;
    }
    return rect;
}

CRect CZynTabWnd::GetLabelArea(int nIndex) const
{
    const CZynTabRecord& tab = *m_tabs[nIndex];
    CRect rect = tab.m_rect;
    if (tab.m_nTextWidth > 0 && tab.m_nTextWidth < rect.Width() &&
        (tab.m_rectClose.IsRectEmpty() || !IsImageBesideLabel()))
        rect.DeflateRect((rect.Width() - tab.m_nTextWidth) / 2, 0);
    return rect;
}
