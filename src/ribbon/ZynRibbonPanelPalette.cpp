// The popup of a gallery: its icons in rows under the captions of their groups, menu items above and below them. What
// doesn't fit between those is scrolled.

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "ribbon/ElementLoop.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonLabel.h"
#include "ribbon/ZynRibbonPaletteButton.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "theme/ZynVisualManager.h"

namespace
{

// DYNAMIC_DOWNCAST gives null for an element of another class and for null, so the callers use
// this both as a test and as a cast.
CZynRibbonPaletteIcon* AsIcon(CZynBaseRibbonElement* element)
{
    return DYNAMIC_DOWNCAST(CZynRibbonPaletteIcon, element);
}

// Neither an icon nor the caption of a group.
BOOL IsMenuItem(CZynBaseRibbonElement* element)
{
    // Elements fall into three kinds here: icons, group captions, and the rest. A label that is no
    // group caption counts as a menu item, so it stays in place while the icons scroll.
    const auto* label = DYNAMIC_DOWNCAST(CZynRibbonLabel, element);
    return !AsIcon(element) && !(label && label->m_bIsPaletteGroup);
}

}

// Menu items stand below each other, all as high as the highest. Their height together
int CZynRibbonPanel::PlacePaletteItems(CDC* dc, const CRect& rect, BOOL onTop, int& width)
{
    // The column for images at the left, with a margin on either side. Each item's width has to
    // include it.
    const int image = CZynToolBar::GetMenuImageSize(GetParentWnd()).cx + 2 * Theme().GetMenuImageMargin();
    int height = 0, y = rect.top;
    // The first pass measures, the second places. One pass can't do both, as the common height is
    // known only after the last item. Items of 20 and 24 with a separator of 3 give 24 + 24 + 3 =
    // 51.
    for (int pass = 0; pass < 2; pass++)
        for (CZynBaseRibbonElement* item : Each(m_arElements)) {
            if (!IsMenuItem(item) || item->m_bOnTop != onTop)
                continue;
            if (pass == 0) {
                item->MeasureText(dc);
                item->m_bCompact = FALSE;
                item->m_bIntermediate = TRUE;
                item->SetTextOnRight(TRUE);
                const CSize size = item->GetSize(dc);
                // Separators keep their own height and don't raise that of the others, but their
                // width does count.
                height = std::max(height, item->IsSeparator() ? 0 : int(size.cy));
                // Only ever raised, never reset, so a caller that passes the same variable for the
                // top and the bottom items gets the widest of both.
                width = std::max(width, int(size.cx) + image + 2 * Scale(3));
                continue;
            }
            const int own = item->IsSeparator() ? int(item->GetSize(dc).cy) : height;
            item->m_nMenuImageWidth = image;
            // Items run downwards from rect.top and rect.bottom is never read. A caller may
            // therefore pass a rectangle without height just to learn the result.
            item->m_rect = CRect(rect.left, y, rect.right, y + own);
            y += own;
        }
    return y - rect.top;
}

// The rows of icons; their height together
int CZynRibbonPanel::PlacePaletteIcons(CDC* dc, CPoint corner, int width)
{
    CZynRibbonPaletteButton& gallery = *m_pGallery;
    const int right = corner.x + width;
    int x = corner.x, y = corner.y, rowHeight = 0;
    BOOL first = TRUE;
    // Ends the row that is being filled. The exchange sets the row's height to zero, so a second
    // call without an icon in between adds nothing. That lets the captions and the end of the list
    // call it freely.
    auto newLine = [&] {
        y += std::exchange(rowHeight, 0);
        x = corner.x;
    };
    for (CZynBaseRibbonElement* item : Each(m_arElements)) {
        if (IsMenuItem(item))
            continue;
        if (CZynRibbonPaletteIcon* icon = AsIcon(item)) {
            icon->m_bCompact = icon->m_bIntermediate = FALSE;
            CSize size = icon->GetLargeSize(dc);
            // With texts, or with a single column over the full width, each icon takes a row of
            // its own.
            if (gallery.HasTextItems() || (gallery.m_bFullWidthColumn && gallery.m_nIconsInMenuRow == 1))
                size.cx = width;
            // In a width of 100, icons of 40 stand at 0 and 40; the third would end at 120 and
            // starts the next row. An icon wider than the room is still placed, at the start of a
            // row.
            if (x > corner.x && x + size.cx > right)
                newLine();
            icon->m_rect = CRect(CPoint(x, y), size);
            x += size.cx;
            rowHeight = std::max(rowHeight, int(size.cy));
        } else {
            newLine();
            item->MeasureText(dc);
            // A caption without text gets an empty rectangle, which the scrolling and drawing code
            // skip.
            const int height = item->m_strText.IsEmpty() ? 0 : int(item->GetMediumSize(dc).cy);
            item->m_rect = height ? CRect(corner.x, y, right, y + height) : CRect(0, 0, 0, 0);
            y += height;
            // Even a group without a caption is set off from the one before it. Only at the very
            // top is the gap left out, so that the icons begin at the edge.
            if (height || !first)
                y += gallery.GetMenuGroupGap();
        }
        first = FALSE;
    }
    newLine();
    return y - corner.y;
}

// Works in two ways. A rectangle without height asks for the size: its width is that for the
// icons, and the answer is left in m_rect. Otherwise the parts are placed in the rectangle, what
// doesn't fit is made scrollable, and neighbours, keyboard order and scroll bar follow from the
// result.
void CZynRibbonPanel::LayOutPalette(CDC* dc, const CRect& rect)
{
    if (!m_pGallery || rect.Width() <= 0)
        return;
    CZynDpiContextScope dpi(GetParentWnd());
    m_nHorzMargin = m_nVertMargin = 0;
    m_bOverflow = FALSE;
    const BOOL measuring = rect.bottom <= rect.top;
    const int gap = Scale(4), barWidth = CZynCommonTools::GetSystemMetricsForWindow(GetParentWnd(), SM_CXVSCROLL);
    // Where the bar's room is reserved, it is kept free even if everything fits, so the rows don't
    // break anew when the bar appears.
    const BOOL barReserved = m_pGallery->m_bMenuResize || m_pGallery->m_bMenuResizeVertical || m_bScrollBarRoom;

    int itemWidth = 0;
    const int topHeight = PlacePaletteItems(dc, rect, TRUE, itemWidth);
    // Only the height counts here; these rectangles start at the top of the popup. The real place
    // depends on that height, so the items are placed again further down.
    const int bottomHeight = PlacePaletteItems(dc, rect, FALSE, itemWidth);
    CRect area = rect; // of the icons
    if (topHeight > 0)
        area.top += topHeight + gap;
    if (measuring) {
        const int height = PlacePaletteIcons(dc, area.TopLeft(), rect.Width());
        // The bar's room is added outside the given width, and the final layout takes it off
        // again, so the rows break alike. For icons in 200 and a bar of 17 the popup becomes 217
        // wide, or 240 if a menu item needs that.
        area.right = std::max<int>(rect.left + itemWidth, rect.right + (barReserved ? barWidth : 0));
        area.bottom = area.top + height;
        m_rect = CRect(rect.left, rect.top, area.right, area.bottom + (bottomHeight > 0 ? gap + bottomHeight : 0));
        m_nContentWidth = m_rect.Width();
        return;
    }

    // In a very low popup the area of the icons shrinks to nothing, but never gets a negative
    // height.
    if (bottomHeight > 0)
        area.bottom = std::max<int>(area.top, rect.bottom - bottomHeight - gap);
    m_rect = rect;
    m_nContentWidth = rect.Width();
    if (topHeight > 0)
        m_rectTopPart = CRect(rect.left, rect.top, rect.right, rect.top + topHeight);
    if (bottomHeight > 0) {
        m_rectBottomPart = CRect(rect.left, area.bottom + gap, rect.right, area.bottom + gap + bottomHeight);
        PlacePaletteItems(dc, m_rectBottomPart, FALSE, itemWidth);
    }
    int content = PlacePaletteIcons(dc, area.TopLeft(), rect.Width() - (barReserved ? barWidth : 0));
    const BOOL scrolls = content > area.Height();
    if (scrolls && !barReserved) {
        m_bOverflow = TRUE; // the popup can make room for the bar
        // Narrower rows can need more height, so the content is taken anew before the scroll range
        // is derived from it.
        content = PlacePaletteIcons(dc, area.TopLeft(), rect.Width() - barWidth);
    }
    // The offset outlives a new layout but is limited to the new content: 300 in an area of 120
    // allows 0 to 180.
    m_nScrollOffset = scrolls ? std::clamp<int>(m_nScrollOffset, 0, content - area.Height()) : 0;
    // The icons have just been placed as if nothing were scrolled, so the whole offset is applied,
    // not a difference.
    if (m_nScrollOffset > 0)
        MovePaletteIcons(-m_nScrollOffset);
    FindPaletteNeighbours();
    // Keys go through the popup from top to bottom, whatever the order in m_arElements: top items,
    // then captions and icons, then bottom items. The plus signs turn the lambdas into function
    // pointers, as the list needs a single type.
    for (const auto belongs : {+[](CZynBaseRibbonElement* item) { return IsMenuItem(item) && item->m_bOnTop; },
                               +[](CZynBaseRibbonElement* item) { return !IsMenuItem(item); },
                               +[](CZynBaseRibbonElement* item) { return IsMenuItem(item) && !item->m_bOnTop; }})
        for (CZynBaseRibbonElement* item : Each(m_arElements))
            if (belongs(item))
                m_arKeyboardOrder.Add(item);
    if (AfxGetSafeHwnd(m_pScrollBar)) {
        const int top = area.top, bottom = area.bottom;
        m_pScrollBar->SetWindowPos(nullptr, rect.right - barWidth, top, barWidth, bottom - top,
                                   SWP_NOACTIVATE | SWP_NOZORDER | (scrolls ? SWP_SHOWWINDOW : SWP_HIDEWINDOW));
        SCROLLINFO info{};
        info.cbSize = sizeof info;
        info.fMask = SIF_POS | SIF_PAGE | SIF_RANGE;
        // Windows counts the last position as nMax - nPage + 1. With 300 of content and a page of
        // 120 that is 299 - 120 + 1 = 180, the same limit as for m_nScrollOffset.
        info.nMax = std::max(content - 1, 0);
        info.nPage = UINT(std::max<int>(area.Height(), 0));
        info.nPos = m_nScrollOffset;
        m_pScrollBar->SetScrollInfo(&info);
    }
}

// Shifts captions and icons alike; menu items stay where they are. It leaves m_nScrollOffset
// alone, which is up to the caller.
void CZynRibbonPanel::MovePaletteIcons(int distance)
{
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (!IsMenuItem(item) && !item->m_rect.IsRectEmpty()) {
            item->m_rect.OffsetRect(0, distance);
            if (AsIcon(item))
                item->OnRectChanged(nullptr); // its check box
        }
}

void CZynRibbonPanel::FindPaletteNeighbours()
{
    // Probes for the icon at a point. Captions and menu items aren't found, so an icon next to one
    // of them has no neighbour on that side.
    auto at = [this](int x, int y) -> CZynRibbonPaletteIcon* {
        for (CZynBaseRibbonElement* item : Each(m_arElements))
            if (CZynRibbonPaletteIcon* icon = AsIcon(item); icon && icon->m_rect.PtInRect(CPoint(x, y)))
                return icon;
        return nullptr;
    };
    if (!m_pGallery->m_bCalcIconPositions)
        return;
    for (CZynBaseRibbonElement* item : Each(m_arElements)) {
        CZynRibbonPaletteIcon* icon = AsIcon(item);
        if (!icon || icon->m_rect.IsRectEmpty())
            continue;
        const CRect& rect = icon->m_rect;
        const CPoint center = rect.CenterPoint();
        // Points two pixels beyond the middle of each side. For an icon from (0, 0) to (40, 40)
        // they are (-2, 20), (42, 20), (20, -2) and (20, 42). The order left, right, top, bottom
        // is also that of m_neighbours and m_edges.
        CZynRibbonPaletteIcon* found[] = {at(rect.left - 2, center.y), at(rect.right + 2, center.y),
                                          at(center.x, rect.top - 2), at(center.x, rect.bottom + 2)};
        for (int side = 0; side < 4; side++) {
            icon->m_neighbours[side] = found[side];
            icon->m_edges[side] = !found[side];
        }
    }
}

// The least size of the popup: one icon cell high plus the menu items, and wide enough for an icon
// or caption beside the scroll bar. Without a gallery or a window to measure with it is (-1, -1).
// With an icon of 40 by 30, captions of 90, a bar of 17 and items of 100 by 50 it is 107 by 80.
CSize CZynRibbonPanel::GetPaletteMenuSize()
{
    if (!m_pGallery)
        return CSize(-1, -1);
    CZynRibbonBar* bar = GetRibbonBar();
    CWnd* window = AfxGetSafeHwnd(bar) ? bar : GetParentWnd();
    if (!AfxGetSafeHwnd(window))
        return CSize(-1, -1);
    CZynDpiContextScope dpi(GetParentWnd());
    CClientDC dc(window);
    CFont* before = dc.SelectObject(bar ? bar->GetFont() : CZynCommonTools::GetWindowFont(window));
    const CSize icon = m_pGallery->GetIconCellSize(&dc, m_pGallery->GetIcon(0));
    int items = 0, labels = 0;
    // This also overwrites the rectangles of the items with ones that have no width, so
    // LayOutPalette has to run before they are drawn again.
    const int height = PlacePaletteItems(&dc, CRect(0, 0, 0, 0), TRUE, items) +
                       PlacePaletteItems(&dc, CRect(0, 0, 0, 0), FALSE, items);
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (!IsMenuItem(item) && !AsIcon(item))
            labels = std::max<int>(labels, item->GetMediumSize(&dc).cx);
    // The font isn't the device context's own and must be out of it before that is released.
    dc.SelectObject(before);
    const int bar2 = CZynCommonTools::GetSystemMetricsForWindow(GetParentWnd(), SM_CXVSCROLL);
    return CSize(std::max<int>(items, std::max<int>(icon.cx, labels) + bar2), icon.cy + height);
}

CRect CZynRibbonPanel::GetPaletteClientRect() const
{
    CRect rect = m_rect;
    if (!m_rectTopPart.IsRectEmpty())
        rect.top = m_rectTopPart.bottom;
    if (!m_rectBottomPart.IsRectEmpty())
        rect.bottom = m_rectBottomPart.top;
    return rect;
}

// A relative value is the distance the icons move, so a positive one moves them down and lowers
// the offset: 20 turns an offset of 50 into 30. An absolute value is the new offset: 80 instead of
// 50 moves them up by 30. Neither is limited here, and redrawing is left to the caller.
void CZynRibbonPanel::ScrollPalette(int value, BOOL relative)
{
    const int distance = relative ? value : m_nScrollOffset - value;
    if (!distance)
        return;
    m_nScrollOffset -= distance;
    MovePaletteIcons(distance);
}

// Scrolls no further than needed. In an area from 20 to 120, an icon from 110 to 150 moves up by
// 30. Menu items never scroll and are ignored.
void CZynRibbonPanel::EnsurePaletteIconVisible(CZynBaseRibbonElement* element, BOOL updateScrollBar)
{
    if (!m_pGallery || !element || IsMenuItem(element) || element->m_rect.IsRectEmpty())
        return;
    const CRect area = GetPaletteClientRect();
    const int before = m_nScrollOffset;
    int first = 0;
    while (first < GetCount() && !AsIcon(m_arElements[first]))
        first++;
    if (first < GetCount() && element == m_arElements[first]) // with the caption above it
        ScrollPalette(0, FALSE);
    else if (element->m_rect.top < area.top)
        ScrollPalette(area.top - element->m_rect.top, TRUE);
    else if (element->m_rect.bottom > area.bottom)
        ScrollPalette(area.bottom - element->m_rect.bottom, TRUE);
    // Nothing moved, so the window needn't be painted at once.
    if (m_nScrollOffset == before)
        return;
    if (updateScrollBar && AfxGetSafeHwnd(m_pScrollBar))
        m_pScrollBar->SetScrollPos(m_nScrollOffset);
    if (CWnd* host = GetParentWnd(); AfxGetSafeHwnd(host))
        host->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

void CZynRibbonPanel::DrawPaletteParts(CDC* dc)
{
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    CRect clip = GetPaletteClientRect();
    for (const CRect* part : {&m_rectTopPart, &m_rectBottomPart}) {
        if (part->IsRectEmpty() || !m_pParentMenu)
            continue;
        CZynValueScope images(m_pParentMenu->m_bNoImageColumn, FALSE);
        look->DrawBarBackground(dc, m_pParentMenu, *part, *part, FALSE);
    }
    // The icons must not paint over the strip of a visible scroll bar.
    CRect right = clip;
    if (AfxGetSafeHwnd(m_pScrollBar) && m_pScrollBar->IsWindowVisible())
        right.right -= CZynCommonTools::GetSystemMetricsForWindow(GetParentWnd(), SM_CXVSCROLL);
    if (m_pGallery) {
        CRgn region;
        CPoint corner = right.TopLeft(), end = right.BottomRight();
        // Clip regions are in device units while the rectangles are logical, which differ as soon
        // as the device context has a shifted origin.
        dc->LPtoDP(&corner);
        dc->LPtoDP(&end);
        region.CreateRectRgn(corner.x, corner.y, end.x, end.y);
        const int saved = dc->SaveDC();
        // Combined with the clipping that the caller has set, which RestoreDC brings back.
        dc->SelectClipRgn(&region, RGN_AND);
        const CZynRibbonPaletteButton::DrawPass pass(*m_pGallery);
        CRect common;
        for (CZynBaseRibbonElement* item : Each(m_arElements))
            if (!IsMenuItem(item) && common.IntersectRect(item->m_rect, right))
                item->OnDraw(dc);
        dc->RestoreDC(saved);
    }
    // Drawn only after the clipping to the icons' area is undone, as these items lie outside it.
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (IsMenuItem(item)) {
            CZynValueScope inMenu(item->m_bInMenu, TRUE);
            item->OnDraw(dc);
        }
    if (!m_pParentMenu)
        return;
    CZynValueScope wholeWidth(m_pParentMenu->m_bNoImageColumn, TRUE);
    // Half the gap that LayOutPalette leaves, so the line runs through its middle. At 96 DPI, with
    // the bottom part starting at 200, it covers 197 to 198.
    const int half = Scale(2);
    if (!m_rectBottomPart.IsRectEmpty())
        look->DrawSeparator(
            dc, m_pParentMenu,
            CRect(m_rect.left, m_rectBottomPart.top - half - 1, m_rect.right, m_rectBottomPart.top - half), FALSE);
    if (!m_rectTopPart.IsRectEmpty())
        look->DrawSeparator(
            dc, m_pParentMenu,
            CRect(m_rect.left, m_rectTopPart.bottom + half - 1, m_rect.right, m_rectTopPart.bottom + half), FALSE);
}
