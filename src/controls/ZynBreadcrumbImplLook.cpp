// Where the crumbs are, and what they look like.
#include <algorithm>

#include "controls/ZynBreadcrumb.h"
#include "controls/ZynBreadcrumbImpl.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynMemoryDC.h"
#include "theme/ZynVisualManager.h"

namespace
{

// At 96 DPI
constexpr int TextSpace = 10, ArrowWidth = 13, OverflowWidth = 15, SmallestText = 12, IconSpace = 2, RoomForText = 50;

}

void CZynBreadcrumbImpl::LayOutLater()
{
    m_bLayoutPending = TRUE;
    if (AfxGetSafeHwnd(m_pOwner))
        m_pOwner->Invalidate();
}

CFont* CZynBreadcrumbImpl::GetFont()
{
    if (CZynCommonTools::ValidateFont(m_hFont) && m_hFont)
        return CFont::FromHandle(m_hFont);
    return m_pOwner->GetOwnFont();
}

CSize CZynBreadcrumbImpl::GetImageSize() const
{
    int cx = 0, cy = 0;
    if (m_hImages)
        ::ImageList_GetIconSize(m_hImages, &cx, &cy);
    return CSize(cx, cy);
}

int CZynBreadcrumbImpl::GetRightMargin() const
{
    CRect rect;
    m_pOwner->GetClientRect(rect);
    int nNeeded = CZynCommonTools::ScaleByDpi(RoomForText, m_pOwner) + (m_hImages ? int(GetImageSize().cx) + 2 : 0);
    return std::clamp(m_nRightMargin, 0, std::max(0, rect.Width() - nNeeded));
}

void CZynBreadcrumbImpl::RecalcLayout()
{
    if (m_bInLayout || !m_bLayoutPending)
        return;
    CZynValueScope running(m_bInLayout, TRUE);
    m_bLayoutPending = FALSE;
    CancelMenu();
    RemoveTools();
    m_nHot = HotNone;
    m_nHotPart = BRCHT_CLIENT;
    m_bOverflowPressed = FALSE;
    m_crumbs.clear();
    m_rectIcon.SetRectEmpty();
    m_rectOverflow.SetRectEmpty();

    CRect rect;
    m_pOwner->GetClientRect(rect);
    if (m_pOwner->GetStyle() & BRCS_NOMARGIN)
        rect.left--;
    else
        rect.DeflateRect(0, 1, 1, 1);
    if (rect.Width() < 2 || rect.Height() < 2)
        return;
    if (m_hImages) {
        CSize size = GetImageSize();
        int nSpace = CZynCommonTools::ScaleByDpi(IconSpace, m_pOwner);
        m_rectIcon =
            CRect(CPoint(rect.left + nSpace, rect.top + std::max(0, (rect.Height() - int(size.cy)) / 2)), size);
        rect.left = m_rectIcon.right + nSpace;
    }
    if (!ValidateSelection())
        NotifySelection();
    PlaceCrumbs(rect, rect.Width() - GetRightMargin());
    AddTools();
}

// From the selected item up, as long as there is room: the first items give way.
void CZynBreadcrumbImpl::PlaceCrumbs(CRect rect, int nSpace)
{
    auto scaled = [this](int nValue) { return CZynCommonTools::ScaleByDpi(nValue, m_pOwner); };
    CClientDC dc(m_pOwner);
    CFont* pOldFont = dc.SelectObject(GetFont());
    CZynBreadcrumbItem* pItem = m_pSelected;
    for (; pItem && nSpace > 0; pItem = pItem->m_pParent) {
        Crumb crumb{pItem, CRect(0, 0, 0, 0), CRect(0, 0, 0, 0)};
        if ((pItem->m_pParent || IsRootShown()) && !pItem->m_strText.IsEmpty())
            crumb.m_rectText.right = dc.GetTextExtent(pItem->m_strText).cx + scaled(TextSpace);
        RequestChildren(pItem);
        if (!ChildrenOf(pItem).empty())
            crumb.m_rectArrow.right = scaled(ArrowWidth);
        int nWidth = crumb.m_rectText.right + crumb.m_rectArrow.right;
        if (!nWidth)
            continue;
        nSpace -= nWidth;
        if (nSpace < 0 && !m_crumbs.empty())
            break;
        m_crumbs.insert(m_crumbs.begin(), crumb);
    }
    dc.SelectObject(pOldFont);
    int x = rect.left;
    if (!m_crumbs.empty() && m_crumbs.front().m_pItem->m_pParent) {
        m_rectOverflow = CRect(x, rect.top, x + scaled(OverflowWidth), rect.bottom);
        x = m_rectOverflow.right;
    }
    for (Crumb& crumb : m_crumbs) {
        int nText = crumb.m_rectText.right, nArrow = crumb.m_rectArrow.right;
        if (nText && x + nText + nArrow > rect.right)
            nText = std::max(int(rect.right) - x - nArrow, scaled(SmallestText));
        BOOL bFits = x < rect.right;
        crumb.m_rectText = bFits && nText ? CRect(x, rect.top, x + nText, rect.bottom) : CRect(0, 0, 0, 0);
        x += nText;
        crumb.m_rectArrow = bFits && nArrow ? CRect(x, rect.top, x + nArrow, rect.bottom) : CRect(0, 0, 0, 0);
        x += nArrow;
    }
}

void CZynBreadcrumbImpl::AddTools()
{
    for (size_t i = 0; ::IsWindow(m_hwndToolTips) && i < m_crumbs.size(); i++) {
        const Crumb& crumb = m_crumbs[i];
        CString strText = crumb.m_pItem->m_strToolTip;
        if (strText.IsEmpty())
            continue;
        TOOLINFO tool{};
        tool.cbSize = sizeof tool;
        tool.uFlags = TTF_SUBCLASS | TTF_TRANSPARENT;
        tool.hwnd = m_pOwner->m_hWnd;
        tool.uId = i + 1;
        tool.rect = crumb.m_rectText;
        tool.rect.right = std::max(crumb.m_rectText.right, crumb.m_rectArrow.right);
        tool.lpszText = strText.GetBuffer();
        ::SendMessageW(m_hwndToolTips, TTM_ADDTOOLW, 0, LPARAM(&tool));
    }
}

void CZynBreadcrumbImpl::RemoveTools()
{
    for (size_t i = 0; ::IsWindow(m_hwndToolTips) && i < m_crumbs.size(); i++) {
        TOOLINFO tool{};
        tool.cbSize = sizeof tool;
        tool.hwnd = m_pOwner->m_hWnd;
        tool.uId = i + 1;
        ::SendMessageW(m_hwndToolTips, TTM_DELTOOLW, 0, LPARAM(&tool));
    }
}

int CZynBreadcrumbImpl::HitTest(CPoint point, int& nIndex) const
{
    nIndex = HotNone;
    CRect rect;
    m_pOwner->GetClientRect(rect);
    if (!rect.PtInRect(point))
        return BRCHT_NOWHERE;
    CWnd* pChild = m_pOwner->GetWindow(GW_CHILD);
    if (pChild && pChild->IsWindowVisible())
        return BRCHT_CLIENT;
    if (m_rectIcon.PtInRect(point))
        return BRCHT_IMAGE;
    if (m_rectOverflow.PtInRect(point)) {
        nIndex = HotOverflow;
        return BRCHT_OVERFLOW;
    }
    for (size_t i = 0; i < m_crumbs.size(); i++) {
        BOOL bText = m_crumbs[i].m_rectText.PtInRect(point);
        if (!bText && !m_crumbs[i].m_rectArrow.PtInRect(point))
            continue;
        nIndex = int(i);
        return bText ? BRCHT_ITEMTEXT : BRCHT_ITEMARROW;
    }
    return m_pOwner->GetStyle() & BRCS_EDITABLE ? BRCHT_EDITAREA : BRCHT_CLIENT;
}

// --- Painting

void CZynBreadcrumbImpl::Draw(CDC* pDCPaint)
{
    RecalcLayout();
    CZynDpiContextScope dpi(m_pOwner);
    CRect rect;
    m_pOwner->GetClientRect(rect);
    if (rect.IsRectEmpty())
        return;
    CZynMemoryDC dcMemory(*pDCPaint, m_pOwner);
    CDC* pDC = &dcMemory.GetDC();
    CZynVisualManager* pTheme = CZynVisualManager::GetInstance();
    m_clrTheme = pTheme->FillBreadcrumbBackground(pDC, m_pOwner, rect);
    if (m_nProgress > 0) {
        CRect rectProgress = rect;
        rectProgress.right = rect.left + rect.Width() * std::min(m_nProgress, 100) / 100;
        pTheme->DrawBreadcrumbEditBack(pDC, m_pOwner, rectProgress, 1);
    }
    if (!m_rectIcon.IsRectEmpty() && m_pSelected)
        ::ImageList_Draw(m_hImages, m_pSelected->m_nImage, pDC->GetSafeHdc(), m_rectIcon.left, m_rectIcon.top,
                         ILD_TRANSPARENT);
    if (!m_rectOverflow.IsRectEmpty()) {
        UINT nState = m_bOverflowPressed ? 1 : m_nHotPart == BRCHT_OVERFLOW ? 64 : 32;
        pTheme->DrawBreadcrumbButtonBack(pDC, GetRoot(), m_rectOverflow, nState, m_clrHighlight);
        pTheme->DrawBreadcrumbButtonGlyph(pDC, GetRoot(), m_rectOverflow, nState);
    }
    CFont* pOldFont = pDC->SelectObject(GetFont());
    pDC->SetBkMode(TRANSPARENT);
    for (int i = 0; i < int(m_crumbs.size()); i++)
        DrawCrumb(pDC, i);
    pDC->SelectObject(pOldFont);
}

void CZynBreadcrumbImpl::DrawCrumb(CDC* pDC, int nIndex)
{
    constexpr UINT Normal = 32, Pressed = 1, Hot = 64, Near = 2048;
    const Crumb& crumb = m_crumbs[size_t(nIndex)];
    UINT nText = Normal, nArrow = Normal;
    if (crumb.m_pItem == m_pPressed && (m_bMenuOpen || nIndex == m_nHot)) {
        nText = nArrow = Pressed;
    } else if (nIndex == m_nHot) {
        BOOL bOnArrow = m_nHotPart == BRCHT_ITEMARROW || crumb.m_rectText.IsRectEmpty();
        nText = bOnArrow ? Near : Hot;
        nArrow = bOnArrow ? Hot : Near;
    }
    CZynVisualManager* pTheme = CZynVisualManager::GetInstance();
    if (!crumb.m_rectText.IsRectEmpty()) {
        COLORREF clr = nText != Normal ? m_clrHighlightText : m_clrText != COLORREF(-1) ? m_clrText : m_clrTheme;
        pTheme->DrawBreadcrumbItemBack(pDC, crumb.m_pItem, crumb.m_rectText, nText, m_clrHighlight);
        pTheme->DrawBreadcrumbItemText(pDC, m_pOwner, crumb.m_pItem->m_strText, crumb.m_rectText, nText, clr);
    }
    if (!crumb.m_rectArrow.IsRectEmpty()) {
        CRect rect = crumb.m_rectArrow;
        if (!crumb.m_rectText.IsRectEmpty())
            rect.left--; // the two frames share a line
        pTheme->DrawBreadcrumbArrowBack(pDC, crumb.m_pItem, rect, nArrow, m_clrHighlight);
        pTheme->DrawBreadcrumbArrowGlyph(pDC, crumb.m_pItem, rect, nArrow);
    }
}

void CZynBreadcrumbImpl::DrawBorder(CDC* pDC)
{
    if (CZynCommonTools::GetBorderType(m_pOwner) <= 0)
        return;
    CRect rect;
    m_pOwner->GetWindowRect(rect);
    rect.OffsetRect(-rect.TopLeft());
    if (m_pOwner->m_bVisualManagerStyle)
        CZynVisualManager::GetInstance()->DrawControlBorder(pDC, rect, m_pOwner, m_pOwner->m_bOnGlass);
    else
        CZynVisualManager::GetInstance()->DrawThemedControlBorder(pDC, rect, m_pOwner, m_pOwner->m_bOnGlass);
}

void CZynBreadcrumbImpl::InvalidateIndex(int nIndex)
{
    CRect rect = m_rectOverflow;
    if (nIndex >= 0 && nIndex < int(m_crumbs.size()))
        rect.UnionRect(m_crumbs[size_t(nIndex)].m_rectText, m_crumbs[size_t(nIndex)].m_rectArrow);
    else if (nIndex != HotOverflow)
        return;
    rect.InflateRect(1, 1);
    m_pOwner->InvalidateRect(rect);
}
