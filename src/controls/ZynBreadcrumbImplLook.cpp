// Where the crumbs are, and what they look like.
#include <algorithm>

#include "controls/ZynBreadcrumb.h"
#include "controls/ZynBreadcrumbImpl.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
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
    int needed = CZynCommonTools::ScaleByDpi(RoomForText, m_pOwner) + (m_hImages ? int(GetImageSize().cx) + 2 : 0);
    return std::clamp(m_nRightMargin, 0, std::max(0, rect.Width() - needed));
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
        int space = CZynCommonTools::ScaleByDpi(IconSpace, m_pOwner);
        m_rectIcon = CRect(CPoint(rect.left + space, rect.top + std::max(0, (rect.Height() - int(size.cy)) / 2)), size);
        rect.left = m_rectIcon.right + space;
    }
    if (!ValidateSelection()) {
        const CZynWindowGuard guard(m_pOwner);
        NotifySelection();
        if (!guard.IsAlive())
            return;
    }
    PlaceCrumbs(rect, rect.Width() - GetRightMargin());
    AddTools();
}

// From the selected item up, as long as there is room: the first items give way.
void CZynBreadcrumbImpl::PlaceCrumbs(CRect rect, int space)
{
    auto scaled = [this](int value) { return CZynCommonTools::ScaleByDpi(value, m_pOwner); };
    CClientDC dc(m_pOwner);
    CFont* oldFont = dc.SelectObject(GetFont());
    CZynBreadcrumbItem* item = m_pSelected;
    for (; item && space > 0; item = item->m_pParent) {
        Crumb crumb{item, CRect(0, 0, 0, 0), CRect(0, 0, 0, 0)};
        if ((item->m_pParent || IsRootShown()) && !item->m_strText.IsEmpty())
            crumb.m_rectText.right = dc.GetTextExtent(item->m_strText).cx + scaled(TextSpace);
        RequestChildren(item);
        if (!ChildrenOf(item).empty())
            crumb.m_rectArrow.right = scaled(ArrowWidth);
        int width = crumb.m_rectText.right + crumb.m_rectArrow.right;
        if (!width)
            continue;
        space -= width;
        if (space < 0 && !m_crumbs.empty())
            break;
        m_crumbs.insert(m_crumbs.begin(), crumb);
    }
    dc.SelectObject(oldFont);
    int x = rect.left;
    if (!m_crumbs.empty() && m_crumbs.front().m_pItem->m_pParent) {
        m_rectOverflow = CRect(x, rect.top, x + scaled(OverflowWidth), rect.bottom);
        x = m_rectOverflow.right;
    }
    for (Crumb& crumb : m_crumbs) {
        int text = crumb.m_rectText.right, arrow = crumb.m_rectArrow.right;
        if (text && x + text + arrow > rect.right)
            text = std::max(int(rect.right) - x - arrow, scaled(SmallestText));
        BOOL fits = x < rect.right;
        crumb.m_rectText = fits && text ? CRect(x, rect.top, x + text, rect.bottom) : CRect(0, 0, 0, 0);
        x += text;
        crumb.m_rectArrow = fits && arrow ? CRect(x, rect.top, x + arrow, rect.bottom) : CRect(0, 0, 0, 0);
        x += arrow;
    }
}

void CZynBreadcrumbImpl::AddTools()
{
    for (size_t i = 0; ::IsWindow(m_hwndToolTips) && i < m_crumbs.size(); i++) {
        const Crumb& crumb = m_crumbs[i];
        CString text = crumb.m_pItem->m_strToolTip;
        if (text.IsEmpty())
            continue;
        TOOLINFO tool{};
        tool.cbSize = sizeof tool;
        tool.uFlags = TTF_SUBCLASS | TTF_TRANSPARENT;
        tool.hwnd = m_pOwner->m_hWnd;
        tool.uId = i + 1;
        tool.rect = crumb.m_rectText;
        tool.rect.right = std::max(crumb.m_rectText.right, crumb.m_rectArrow.right);
        tool.lpszText = text.GetBuffer();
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

int CZynBreadcrumbImpl::HitTest(CPoint point, int& index) const
{
    index = HotNone;
    CRect rect;
    m_pOwner->GetClientRect(rect);
    if (!rect.PtInRect(point))
        return BRCHT_NOWHERE;
    CWnd* child = m_pOwner->GetWindow(GW_CHILD);
    if (child && child->IsWindowVisible())
        return BRCHT_CLIENT;
    if (m_rectIcon.PtInRect(point))
        return BRCHT_IMAGE;
    if (m_rectOverflow.PtInRect(point)) {
        index = HotOverflow;
        return BRCHT_OVERFLOW;
    }
    for (size_t i = 0; i < m_crumbs.size(); i++) {
        BOOL text = m_crumbs[i].m_rectText.PtInRect(point);
        if (!text && !m_crumbs[i].m_rectArrow.PtInRect(point))
            continue;
        index = int(i);
        return text ? BRCHT_ITEMTEXT : BRCHT_ITEMARROW;
    }
    return m_pOwner->GetStyle() & BRCS_EDITABLE ? BRCHT_EDITAREA : BRCHT_CLIENT;
}

// --- Painting

void CZynBreadcrumbImpl::Draw(CDC* paintDC)
{
    RecalcLayout();
    CZynDpiContextScope dpi(m_pOwner);
    CRect rect;
    m_pOwner->GetClientRect(rect);
    if (rect.IsRectEmpty())
        return;
    CZynMemoryDC memoryDC(*paintDC, m_pOwner);
    CDC* dc = &memoryDC.GetDC();
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    m_clrTheme = theme->FillBreadcrumbBackground(dc, m_pOwner, rect);
    if (m_nProgress > 0) {
        CRect progressRect = rect;
        progressRect.right = rect.left + rect.Width() * std::min(m_nProgress, 100) / 100;
        theme->DrawBreadcrumbEditBack(dc, m_pOwner, progressRect, 1);
    }
    if (!m_rectIcon.IsRectEmpty() && m_pSelected)
        ::ImageList_Draw(m_hImages, m_pSelected->m_nImage, dc->GetSafeHdc(), m_rectIcon.left, m_rectIcon.top,
                         ILD_TRANSPARENT);
    if (!m_rectOverflow.IsRectEmpty()) {
        UINT state = m_bOverflowPressed ? 1 : m_nHotPart == BRCHT_OVERFLOW ? 64 : 32;
        theme->DrawBreadcrumbButtonBack(dc, GetRoot(), m_rectOverflow, state, m_clrHighlight);
        theme->DrawBreadcrumbButtonGlyph(dc, GetRoot(), m_rectOverflow, state);
    }
    CFont* oldFont = dc->SelectObject(GetFont());
    dc->SetBkMode(TRANSPARENT);
    for (int i = 0; i < int(m_crumbs.size()); i++)
        DrawCrumb(dc, i);
    dc->SelectObject(oldFont);
}

void CZynBreadcrumbImpl::DrawCrumb(CDC* dc, int index)
{
    constexpr UINT Normal = 32, Pressed = 1, Hot = 64, Near = 2048;
    const Crumb& crumb = m_crumbs[size_t(index)];
    UINT text = Normal, arrow = Normal;
    if (crumb.m_pItem == m_pPressed && (m_bMenuOpen || index == m_nHot)) {
        text = arrow = Pressed;
    } else if (index == m_nHot) {
        BOOL onArrow = m_nHotPart == BRCHT_ITEMARROW || crumb.m_rectText.IsRectEmpty();
        text = onArrow ? Near : Hot;
        arrow = onArrow ? Hot : Near;
    }
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    if (!crumb.m_rectText.IsRectEmpty()) {
        COLORREF clr = text != Normal ? m_clrHighlightText : m_clrText != NoColor ? m_clrText : m_clrTheme;
        theme->DrawBreadcrumbItemBack(dc, crumb.m_pItem, crumb.m_rectText, text, m_clrHighlight);
        theme->DrawBreadcrumbItemText(dc, m_pOwner, crumb.m_pItem->m_strText, crumb.m_rectText, text, clr);
    }
    if (!crumb.m_rectArrow.IsRectEmpty()) {
        CRect rect = crumb.m_rectArrow;
        if (!crumb.m_rectText.IsRectEmpty())
            rect.left--; // the two frames share a line
        theme->DrawBreadcrumbArrowBack(dc, crumb.m_pItem, rect, arrow, m_clrHighlight);
        theme->DrawBreadcrumbArrowGlyph(dc, crumb.m_pItem, rect, arrow);
    }
}

void CZynBreadcrumbImpl::DrawBorder(CDC* dc)
{
    if (CZynCommonTools::GetBorderType(m_pOwner) <= 0)
        return;
    CRect rect;
    m_pOwner->GetWindowRect(rect);
    rect.OffsetRect(-rect.TopLeft());
    if (m_pOwner->m_bVisualManagerStyle)
        Theme().DrawControlBorder(dc, rect, m_pOwner, m_pOwner->m_bOnGlass);
    else
        Theme().DrawThemedControlBorder(dc, rect, m_pOwner, m_pOwner->m_bOnGlass);
}

void CZynBreadcrumbImpl::InvalidateIndex(int index)
{
    CRect rect = m_rectOverflow;
    if (index >= 0 && index < int(m_crumbs.size()))
        rect.UnionRect(m_crumbs[size_t(index)].m_rectText, m_crumbs[size_t(index)].m_rectArrow);
    else if (index != HotOverflow)
        return;
    rect.InflateRect(1, 1);
    m_pOwner->InvalidateRect(rect);
}
