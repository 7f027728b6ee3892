// How a tab window paints its strip and the frame around the page. The tabs themselves are drawn by the theme.

#include "core/ZynCommonTools.h"
#include "drawing/ZynMemoryDC.h"
#include "menus/ZynTabWnd.h"
#include "theme/ZynVisualManager.h"

void CZynTabWnd::OnPaint()
{
    CPaintDC paintDC(this);
    CZynMemoryDC memoryDC(paintDC, this);
    DrawTabs(&memoryDC.GetDC());
}

// WM_PRINTCLIENT passes a DC in wParam. It gets the same drawing as OnPaint, but only when the
// client area is asked for.
LRESULT CZynTabWnd::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (lParam & PRF_CLIENT)
        DrawTabs(CDC::FromHandle(HDC(wParam)));
    return 0;
}

// With a page window nothing is erased here, as DrawTabs fills the background itself and erasing
// first would flicker.
BOOL CZynTabWnd::OnEraseBkgnd(CDC* dc)
{
    if (AfxGetSafeHwnd(GetActiveWnd()))
        return TRUE;
    CRect rect;
    GetClientRect(rect);
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    return TRUE;
}

// Covers everything from the edge of the window to the page, so the band of the indicator is
// repainted along with the tabs.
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

// While m_rectStart holds a rectangle, the result lies between it and the place of the active tab,
// according to the current animation value. An empty start means no movement; without a placed
// active tab the result is empty.
CRect CZynTabWnd::GetIndicatorRect() const
{
    if (!GetTab(m_nActiveTab) || m_tabs[m_nActiveTab]->m_rect.IsRectEmpty())
        return CRect(0, 0, 0, 0);
    CRect rect = IsUnderlineStyle() ? GetLabelArea(m_nActiveTab) : m_tabs[m_nActiveTab]->m_rect;
    return m_indicator.m_rectStart.IsRectEmpty()
               ? rect
               : CZynCommonTools::InterpolateRect(m_indicator.m_rectStart, rect, m_indicator.GetValue());
}

// Paints from back to front: background, edge or frame, tabs, underline, and finally the splitter
// and the resize bar. The order must stay, as later parts cover earlier ones.
void CZynTabWnd::DrawTabs(CDC* dc)
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    COLORREF faceColor, shadowColor, textColor, highlightColor, dkShadowColor, lightColor;
    CBrush *face = nullptr, *active = nullptr;
    if (m_bScrollButtons && m_nButtonVariant != GetButtonGlyphState(nullptr))
        UpdateButtonGlyphs(); // another theme has made the strip dark or light
    theme->GetTabColors(this, shadowColor, textColor, highlightColor, faceColor, dkShadowColor, lightColor, face,
                        active);
    // Both pens are created before SaveDC and outlive RestoreDC, which takes them out of the DC
    // before they are deleted.
    CPen penHighlight(PS_SOLID, 1, highlightColor), penDark(PS_SOLID, 1, dkShadowColor);

    int saved = dc->SaveDC();
    CRect clientRect;
    GetClientRect(clientRect);
    // The resize bar is cut off from the area of strip and frame; it is painted on its own near
    // the end.
    if (m_resizeBar == ResizeBarRight)
        clientRect.right = m_rectResizeBar.left;
    else if (m_resizeBar == ResizeBarBelow)
        clientRect.bottom = m_rectResizeBar.top;
    // A page that isn't shown yet leaves its place to be filled: a message may come as the last one loses the focus.
    if (const CWnd* page = GetActiveWnd(); AfxGetSafeHwnd(page) && (page->GetStyle() & WS_VISIBLE))
        dc->ExcludeClipRect(m_rectPage);

    BOOL top = m_location == Top, indicator = IsSlidingBoxStyle() || IsUnderlineStyle();
    int indicatorHeight = GetIndicatorHeight();
    CRect stripRect(clientRect.left, m_rectTabs.top, clientRect.right, m_rectTabs.bottom);
    (top ? stripRect.bottom : stripRect.top) += top ? indicatorHeight : -indicatorHeight;
    if (!theme->FillTabAreaWithTabColor(dc, clientRect, this))
        dc->FillRect(clientRect, face);
    if (GetTabsHeight() > 0)
        theme->DrawTabAreaBackground(dc, stripRect, this);

    CRect markRect = GetIndicatorRect();
    int yMark = top ? stripRect.bottom - indicatorHeight / 2 : stripRect.top + indicatorHeight / 2;
    // The sliding box is drawn in that band alone. The underline style puts a thin line through
    // its middle here and adds the mark after the tabs, so they can't cover it.
    if (IsSlidingBoxStyle() && indicatorHeight > 0) {
        CRect edgeRect = stripRect;
        (top ? edgeRect.top : edgeRect.bottom) = top ? m_rectTabs.bottom : m_rectTabs.top;
        theme->DrawTabClientEdge(dc, this, edgeRect, indicatorHeight, markRect);
    } else if (IsUnderlineStyle() && indicatorHeight > 0) {
        dc->FillSolidRect(m_rectTabs.left, yMark, m_rectTabs.Width(), 1, theme->GetTabFrameColor(this));
    } else if (!indicator && !IsDotsStyle()) {
        DrawPageFrame(dc, clientRect, face, top ? penHighlight : penDark, faceColor);
    }
    if (m_bTopLine && top && GetTabsHeight() > 0 && (!IsMDITabGroup() || theme->IsTabFrame3D())) {
        // Runs up the left side, along the top and down the right side, and leaves the side
        // towards the page open.
        const CPoint line[] = {{stripRect.left, stripRect.bottom},
                               {stripRect.left, clientRect.top},
                               {stripRect.right - 1, clientRect.top},
                               {stripRect.right - 1, stripRect.bottom}};
        dc->SelectObject(&penHighlight);
        dc->Polyline(line, int(std::size(line)));
    }

    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(theme->GetDialogTextColor(this));
    dc->SelectObject(GetTabFont());
    if (m_rectTabs.Width() > 5 && m_rectTabs.Height() > 5 && GetTabsHeight() > 0)
        DrawAllTabs(dc);
    if (IsUnderlineStyle() && indicatorHeight > 0 && !markRect.IsRectEmpty()) {
        // From yMark - 1 up to but not including yMark + 2 is a mark three pixels high, centred on
        // the thin line drawn at yMark before. Its right end is held within the strip.
        markRect.top = yMark - 1;
        markRect.bottom = yMark + 2;
        markRect.right = std::min(markRect.right, m_rectTabs.right);
        theme->DrawActiveTabIndicator(dc, this, markRect);
    }
    if (!m_rectSplitter.IsRectEmpty())
        theme->DrawTabScrollBoxFrame(dc, this, m_rectSplitter);
    if (!m_rectResizeBar.IsRectEmpty())
        theme->DrawTabStripBorder(dc, this, m_resizeBar == ResizeBarRight, m_rectResizeBar, face, &penDark);
    // Also removes the clipping of the page, so the caller gets the DC back as it was.
    dc->RestoreDC(saved);
}

// The background is filled even if no frame is wanted. Without a strip a plain rectangle surrounds
// the whole area, since there is no active tab to leave an opening for.
void CZynTabWnd::DrawPageFrame(CDC* dc, CRect clientRect, CBrush* face, CPen& pen, COLORREF faceColor)
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    CRect rect = clientRect;
    if (GetTabsHeight() > 0)
        (m_location == Top ? rect.top : rect.bottom) = m_location == Top ? m_rectTabs.bottom : m_rectTabs.top;
    dc->FillRect(rect, face);
    if (!m_bPageFrame)
        return;
    if (GetTabsHeight() == 0) {
        dc->Draw3dRect(rect, theme->GetTabFrameColor(this), theme->GetTabFrameColor(this));
        return;
    }
    // NoColor means that the theme's frame colour and the pen passed in are used. Only standard
    // and OneNote tabs of a document group get the separator colour, which also depends on whether
    // the group is active and the document area has the focus.
    COLORREF separatorColor = IsMDITabGroup() && (IsStandardStyle() || IsOneNoteStyle())
                                  ? theme->GetTabSeparatorColor(this, m_bActiveGroup && m_bDocumentAreaFocused)
                                  : NoColor;
    CPen penSeparator(PS_SOLID, 1, separatorColor);
    BOOL own = separatorColor != NoColor;
    theme->DrawTabFrame(dc, this, rect, own ? separatorColor : theme->GetTabFrameColor(this), own ? penSeparator : pen);
}

// Tabs are drawn in reverse display order and the active one last, which is the overlap that
// GetTabFromPoint assumes.
void CZynTabWnd::DrawAllTabs(CDC* dc)
{
    const CZynSystemInfo& info = SystemInfo();
    int saved = dc->SaveDC();
    CRect clipRect = m_rectTabs;
    // The clipping is a little larger than the strip, so that tabs can draw their opening towards
    // the page.
    clipRect.InflateRect(1, std::max(GetIndicatorHeight(), 2));
    dc->IntersectClipRect(clipRect);
    CPen pen(PS_SOLID, 1, info.m_clrBarDkShadow);
    dc->SelectObject(&pen);
    dc->SelectObject(&SystemInfo().m_brBarFace);

    // Later tabs lie below earlier ones, the active one on top.
    std::vector<int> order = GetDisplayOrder();
    for (auto it = order.rbegin(); it != order.rend(); ++it) {
        int i = *it;
        if (!m_tabs[i]->m_bVisible)
            continue;
        if (IsDotsStyle()) {
            DrawDot(dc, i, i == m_nActiveTab || IsTabSelected(i));
        } else if (i != m_nActiveTab) {
            IsFlatTab() ? DrawFlatTab(dc, i, IsTabSelected(i)) : DrawTab(dc, i, FALSE);
        }
    }
    // Dots have been drawn completely in the loop, the active one included.
    if (!IsDotsStyle() && IsTabVisible(m_nActiveTab)) {
        dc->SetTextColor(GetActiveTabTextColor());
        if (IsFlatTab()) {
            CBrush brush(GetActiveTabColor());
            dc->SelectObject(&brush);
            if (!m_hFont)
                dc->SelectObject(&m_fontFlatBold);
            DrawFlatTab(dc, m_nActiveTab, TRUE);
            // Open towards the page
            const CRect& rect = m_tabs[m_nActiveTab]->m_rect;
            // The line starts one pixel inside the left border and ends at the strip, so a
            // scrolled tab doesn't paint beyond it.
            int x = std::max(rect.left + 1, m_rectTabs.left + 1);
            int y = m_location == Top ? rect.bottom : rect.top;
            dc->FillSolidRect(x, y, std::min(rect.right, m_rectTabs.right) - x, 1, GetActiveTabColor());
            // The local brush is destroyed at the end of this block while the DC is still in use,
            // so it must be deselected first.
            dc->SelectStockObject(WHITE_BRUSH);
        } else {
            // Of several groups only the one that the user works in shows its label bold; room is there in all.
            if (m_bBoldActive && !m_hFont && !m_bMediumFont && !IsSlidingBoxStyle() &&
                (!IsMDITabGroup() || m_bActiveGroup))
                dc->SelectObject(CZynCommonTools::GetBoldFont(this));
            DrawTab(dc, m_nActiveTab, TRUE);
        }
    }
    dc->RestoreDC(saved);
}

// Tabs outside the clipping region are skipped. The test uses an enlarged rectangle, or a tab of
// which only the opening needs repainting would be left out.
void CZynTabWnd::DrawTab(CDC* dc, int index, BOOL active)
{
    const CZynTabRecord& tab = *m_tabs[index];
    CRect drawn = tab.m_rect; // with its opening towards the page
    drawn.InflateRect(1, std::max(GetIndicatorHeight(), 2));
    if (!tab.m_bVisible || tab.m_rect.IsRectEmpty() || !dc->RectVisible(drawn))
        return;
    // A sloped or rounded tab that is scrolled partly off the left end isn't drawn at all, as its
    // slope would be cut through.
    if ((IsSlantedStyle() || IsRoundedStyle()) && tab.m_rect.left < m_rectTabs.left)
        return;
    // Other selected tabs look like the active one unless tabs have colours of their own.
    if (IsTabSelected(index) && !IsAutoColor() && !HasTabColors())
        active = TRUE;
    Theme().DrawTab(dc, tab.m_rect, index, active, this);
}

void CZynTabWnd::DrawFlatTab(CDC* dc, int index, BOOL active)
{
    const CZynTabRecord& tab = *m_tabs[index];
    if (tab.m_bVisible && !tab.m_rect.IsRectEmpty())
        Theme().DrawTab(dc, tab.m_rect, index, active, this);
}

// The tab for new documents has no dot. Others get a square as high as their tab, centred and then
// inset: a height of 20 and a scaled margin of 2 give a side of 16.
void CZynTabWnd::DrawDot(CDC* dc, int index, BOOL active)
{
    const CZynTabRecord& tab = *m_tabs[index];
    if (!tab.m_bVisible || tab.m_bNewTab || tab.m_rect.IsRectEmpty())
        return;
    int side = tab.m_rect.Height(), margin = CZynCommonTools::ScaleByDpi(2, this);
    CRect rect = CZynCommonTools::AlignRect(tab.m_rect, CSize(side, side), CZynCommonTools::AlignCenter,
                                            CZynCommonTools::AlignCenter);
    rect.DeflateRect(margin, margin);
    Theme().DrawTabActiveMarker(dc, this, m_nDotStyle, rect, index, index == m_nHotTab, active);
}
