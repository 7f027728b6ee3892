// A panel as a menu in a popup, and as one row of a simplified ribbon.

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynCommonTools.h"
#include "drawing/ZynGlyphImages.h"
#include "ribbon/ElementLoop.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "theme/ZynVisualManager.h"

// An empty rect asks only for measuring: the items get their natural sizes and m_rect the size
// needed. Otherwise they are stretched to the rect and overflow is noted.
void CZynRibbonPanel::LayOutAsMenu(CDC* dc, const CRect& rect)
{
    CZynDpiContextScope dpi(GetParentWnd());
    m_bOverflow = FALSE;
    m_nHorzMargin = 0;
    const BOOL measuring = rect.IsRectEmpty();
    const CZynRibbonBar* bar = m_pParentMenu ? m_pParentMenu->GetRibbonBar() : GetRibbonBar();
    const BOOL isSimplified = m_bSimplified || (bar && bar->IsSimplifiedMode());
    const int imageWidth = isSimplified ? Scale(20) : int(CZynToolBar::GetMenuImageSize(GetParentWnd()).cx);
    int y = 0, scrolled = 0, width = 0;
    for (int i = 0; i < GetCount(); i++) {
        CZynBaseRibbonElement* item = m_arElements[i];
        // The scroll offset counts items, not pixels. With items 22 high and an offset of 2,
        // scrolled becomes 44, and the third item moves to the top.
        if (i == m_nScrollOffset)
            scrolled = y;
        item->MeasureText(dc);
        item->SetCompactMode(FALSE);
        item->SetTextOnRight(TRUE);
        CSize size = item->GetSize(dc);
        // An item without a size takes no room. Its empty rectangle makes the loops below pass
        // over it.
        if (size == CSize(0, 0)) {
            item->m_rect.SetRectEmpty();
            continue;
        }
        if (!measuring || m_nMinItemWidth > 0) {
            // The minimum wins over a narrower rect: 200 wide with a minimum of 240 gives 240.
            // When measuring, an item's own width may exceed both.
            size.cx = std::max(measuring ? int(size.cx) : rect.Width(), m_nMinItemWidth);
            if (m_bLargeMenuItems)
                item->m_nMenuImageWidth = imageWidth;
        }
        item->m_rect = CRect(CPoint(rect.left, rect.top + m_nVertMargin + y), size);
        width = std::max(width, int(size.cx));
        y += size.cy;
    }
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (!item->m_rect.IsRectEmpty()) {
            // Shifted only now, because the offset in pixels is not known until the loop above has
            // reached the first item to show.
            item->m_rect.OffsetRect(0, -scrolled);
            m_bOverflow |= !measuring && item->m_rect.bottom > rect.bottom;
        }
    // Room for the column of images: a width of 150 with images of 20 and margins of 3 gives 176.
    if (m_bLargeMenuItems && measuring)
        width += imageWidth + 2 * Theme().GetMenuImageMargin();
    m_nContentWidth = width;

    if (measuring) {
        BOOL standard = FALSE;
        const int indent =
            m_pParentCategory ? int(m_pParentCategory->GetImageSize(TRUE, GetParentWnd(), standard).cx) : 0;
        for (CZynBaseRibbonElement* item : Each(m_arElements)) {
            if (!item->m_rect.IsRectEmpty()) {
                // The final width is known only after all items are measured, so they are made
                // equally wide here. Separators then start after the category's image width, if
                // that leaves any line to draw.
                item->m_rect.right = item->m_rect.left + width;
                if (item->IsSeparator() && indent < width)
                    item->m_rect.left += indent;
            }
            item->OnRectChanged(dc);
        }
    }
    // The height is that of the whole content, not reduced by scrolling or by the bottom of the
    // rect.
    m_rect = CRect(rect.TopLeft(), CSize(width, 2 * m_nVertMargin + y));
}

void CZynRibbonPanel::LayOutSimplified(CDC* dc, const CRect& rect)
{
    CZynDpiContextScope dpi(GetParentWnd());
    m_bOverflow = FALSE;
    m_nContentWidth = 0;
    m_btnLaunch.m_rect.SetRectEmpty();
    m_rect = rect;
    CZynRibbonElementArray items;
    // Elements not shown in the row lose their old rectangles. With an empty rect this applies to
    // all, and nothing is laid out.
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (rect.IsRectEmpty() || !item->CollectForCustomize(items, CZynBaseRibbonElement::ShownInRow))
            item->m_rect.SetRectEmpty();
    if (rect.IsRectEmpty())
        return;

    int x = m_nHorzMargin, placed = 0;
    for (int i = 0; i < items.GetSize(); i++) {
        CZynBaseRibbonElement* item = items[i];
        item->MeasureText(dc);
        const BOOL wantsText = item->m_nSimplifiedType == CZynBaseRibbonElement::SimplifiedText;
        // Text is shown where it is wanted or where the element cannot be small. Medium and
        // compact exclude each other.
        const BOOL medium = item->CanBeMedium() && (wantsText || !item->CanBeSmall());
        item->m_bIntermediate = medium;
        item->m_bCompact = !medium && item->CanBeSmall();
        const CSize size = item->GetSize(dc);
        // Emptied before the checks, because GetHiddenSimplifiedItems recognizes by this what did
        // not fit.
        item->m_rect.SetRectEmpty();
        if (item->IsSeparator() || size == CSize(0, 0))
            continue;
        const int before = item->GetLayoutWidth();
        // Reaching the right edge already counts as too wide: at x 60 of 100, an item of 40 is
        // left out and one of 39 fits. The loop goes on, so a narrower item further on may still
        // be placed. A fixed width skips this check.
        if (!m_bFixedWidth && rect.left + x + before + size.cx >= rect.right)
            continue; // it goes to the menu of the rest
        // Centred vertically: 24 in a height of 40 starts 8 below the top. A taller item starts at
        // the top.
        item->m_rect =
            CRect(CPoint(rect.left + x + before, rect.top + std::max(0, (rect.Height() - int(size.cy)) / 2)), size);
        x += before + size.cx + item->GetLayoutWidthCompact();
        m_nContentWidth = x;
        placed++;
    }

    const CSize glyph = CZynGlyphImages::GetSize();
    const int launchWidth = Scale(2) + glyph.cx;
    // The launch button needs at least one placed item and enough room; otherwise its rectangle
    // stays empty and it is offered among the hidden items.
    if (placed > 0 && HasLaunchButton() && rect.left + x + launchWidth <= rect.right) {
        const int bottom = rect.bottom - m_nVertMargin;
        m_btnLaunch.m_rect.SetRect(rect.left + x, bottom - glyph.cy - Scale(2), rect.left + x + launchWidth, bottom);
        m_nContentWidth += launchWidth;
    }
    // The content width already includes the left margin, as x started with it, so only the right
    // one is added. With nothing placed, the panel shrinks to no width.
    if (!m_bFixedWidth)
        m_rect.right = rect.left + m_nContentWidth + (m_nContentWidth > 0 ? m_nHorzMargin : 0);
    SetKeyboardOrder();
}

// Relies on the rectangles left by LayOutSimplified, so it must run after that. The result is the
// sum of what the elements report for the overflow, with separators left out.
int CZynRibbonPanel::GetHiddenSimplifiedItems(CZynRibbonElementArray& elements)
{
    if (!m_bSimplified)
        return 0;
    int count = 0;
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (item->m_rect.IsRectEmpty() && !item->IsSeparator())
            count += item->CollectForCustomize(elements, CZynBaseRibbonElement::InOverflow);
    if (HasLaunchButton() && m_btnLaunch.m_rect.IsRectEmpty())
        count += m_btnLaunch.CollectForCustomize(elements, CZynBaseRibbonElement::InOverflow);
    return count;
}
