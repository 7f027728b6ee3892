// Where the tabs of a tab window lie.

#include <algorithm>
#include <numeric>
#include <utility>

#include "bars/ZynBaseTabbedBar.h"
#include "core/ZynCommonTools.h"
#include "drawing/ZynGlyphImages.h"
#include "menus/ZynTabWnd.h"
#include "theme/ZynVisualManager.h"

// What all tabs share while they are laid out.
struct CZynTabWnd::TabSizes {
    int nTextMargin; // both scaled
    int nImageMargin;
    // Height of m_rectTabs, from which the square parts and slopes of tabs are derived.
    int nStripHeight;
    int nNewTabWidth; // of its button without a label
    // Whether AdjustTabs switches to the bold font while it measures.
    BOOL bBold;
};

// The position in the result is the place on the strip, the value is the index in m_tabs. A stored
// order whose length doesn't match the number of tabs is ignored, and the tabs then lie as 0, 1, 2
// and so on.
std::vector<int> CZynTabWnd::GetDisplayOrder() const
{
    if (!m_order.empty() && int(m_order.size()) == GetTabsNum())
        return m_order;
    std::vector<int> order(m_tabs.size());
    std::iota(order.begin(), order.end(), 0);
    return order;
}

// Pixels left free on the side of the tabs that is away from the page; AdjustTabs shifts the tabs
// down by them if the strip is at the top.
int CZynTabWnd::GetTabGap() const
{
    if (!Theme().UseTabbedBarModernTabs(GetTabbedPane()))
        return 2;
    return m_location == Top || IsMDITabGroup() ? 0 : 1;
}

// The layout also takes this as the width by which neighbours overlap. Rounded tabs 24 high with a
// margin of 3 give 24 - 6 - 1 = 17; styles without slopes give 0.
int CZynTabWnd::GetScrollStepWidth() const
{
    int margin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this);
    if (IsRoundedStyle())
        return m_nTabsHeight - 2 * margin - 1;
    return IsSlantedStyle() ? m_rectTabs.Height() - margin - 1 : 0;
}

// Flat tabs have no room for two kinds of them.
CZynTabWnd::CloseButtons CZynTabWnd::GetCloseMode() const
{
    if (IsDotsStyle())
        return NoTab;
    return IsFlatTab() && (m_closeButtons == ActiveAndHotTab || m_closeButtons == ActiveAndHotTabRoom) ? ActiveTab
                                                                                                       : m_closeButtons;
}

CSize CZynTabWnd::GetImageSizeOf(int index) const
{
    return HasImage(index) ? GetImageSize() : CSize(0, 0);
}

// Returns the outer width of a tab, overlap included, and stores the width of its label in the
// record on the way. The font that the label will have must already be selected into the DC.
int CZynTabWnd::MeasureTab(CDC& dc, int index, const TabSizes& sizes)
{
    CZynTabRecord& tab = *m_tabs[index];
    BOOL active = index == m_nActiveTab;
    // Inactive tabs are lower by this offset, so the parts of the width that follow from the
    // height shrink with it.
    int offset = active || IsDotsStyle() ? 0 : m_nTabOffset;
    CString label = tab.m_bNewTab ? m_strNewTabLabel : CZynBaseTabWnd::GetTabLabel(index);
    if (m_bCapitalLabels)
        label.MakeUpper();
    CRect textRect(0, 0, 0, 0);
    // DT_CALCRECT only measures. Without DT_NOPREFIX an ampersand marks a mnemonic and takes no
    // width, so the flag has to follow m_bNoPrefix.
    dc.DrawText(label, textRect, DT_CALCRECT | DT_SINGLELINE | (m_bNoPrefix ? UINT(DT_NOPREFIX) : 0));
    tab.m_nTextWidth = label.IsEmpty() ? 0 : textRect.Width();

    if (tab.m_bNewTab) {
        if (IsDotsStyle())
            return 0;
        int width = label.IsEmpty() ? sizes.nNewTabWidth : tab.m_nTextWidth + 2 * sizes.nTextMargin;
        if (IsFlatTab())
            width = std::max(width, CZynCommonTools::ScaleByDpi(20, this));
        else if (IsRoundedStyle())
            width += m_nTabsHeight - offset;
        else if (IsSlantedStyle())
            width += sizes.nStripHeight + 2 * sizes.nTextMargin;
        else if (!label.IsEmpty())
            width += 2 * int(Theme().GetTabPadding(this).cx); // or the label is cut off
        return width;
    }
    if (IsDotsStyle())
        return sizes.nStripHeight - offset;

    CSize imageSize = GetImageSizeOf(index);
    int text = tab.m_bLabelHidden ? 0 : tab.m_nTextWidth, width;
    // With a label of 60, margins of 4 and an image of 16 this is 60 + 8 + 16 + 4 = 88. An image
    // above or below the label shares its width instead, so there the wider of the two counts.
    if (IsImageBesideLabel() || imageSize.cx == 0)
        width = text + 2 * sizes.nImageMargin + imageSize.cx + sizes.nTextMargin;
    else if (tab.m_bLabelHidden)
        width = 2 * sizes.nImageMargin + imageSize.cx + sizes.nTextMargin;
    else
        width = std::max(2 * sizes.nTextMargin +
                             std::max(text + 2 * sizes.nImageMargin, int(imageSize.cx) + 2 * sizes.nTextMargin),
                         sizes.nStripHeight - offset);
    if (IsRoundedStyle())
        width += m_nTabsHeight - offset;
    else if (IsVS2005Style())
        width += sizes.nStripHeight - offset;
    else if (IsSlantedStyle())
        width += sizes.nStripHeight + 2 * sizes.nTextMargin - offset;
    else
        width += 2 * int(Theme().GetTabPadding(this).cx);

    CloseButtons mode = GetCloseMode();
    // ActiveAndHotTabRoom reserves the room on every tab, so hovering needs no new widths. With
    // ActiveAndHotTab only the active tab has room, and the button of a hot one takes its place
    // from the label.
    if (mode == EveryTab || mode == ActiveAndHotTabRoom || (mode != NoTab && active)) {
        int button =
            IsImageBesideLabel() || imageSize.cy == 0 ? sizes.nStripHeight : int(imageSize.cy) + 2 * sizes.nTextMargin;
        width += button + 2 - (IsFlatTab() ? 0 : 4);
    }
    // The maximum holds only while the strip can scroll. The minimum is applied last and therefore
    // wins if the two contradict each other.
    if (m_bScrollButtons && m_nMaxTabWidth > 0)
        width = std::min(width, m_nMaxTabWidth);
    return std::max(width, m_nMinTabWidth);
}

// Measures the visible tabs and places them from left to right in display order, then shrinks or
// centres them if the style asks for it. Everything that is derived from the tab rectangles
// follows at the end, so this has to run again after any change of labels, fonts, sizes or scroll
// offset.
void CZynTabWnd::AdjustTabs()
{
    m_bOverflow = FALSE;
    int visible = GetVisibleTabsNum();
    // With nothing to lay out the old rectangles stay as they are; only a running rename ends.
    if (!GetSafeHwnd() || visible == 0 || m_nTabsHeight == 0)
        return EndRename();
    m_nTotalWidth = 0;
    m_nExtendedTab = -1;
    // A single tab that isn't shown gets an empty rectangle, which the painting and hit testing
    // code takes as absent. The tips must be updated too, or they would keep their old areas.
    if (IsSingleTabHidden() && visible <= 1) {
        for (const auto& tabRecord : m_tabs)
            tabRecord->m_rect.SetRectEmpty();
        UpdateToolRects();
        return EndRename();
    }

    TabSizes sizes;
    sizes.nTextMargin = sizes.nImageMargin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this);
    sizes.nStripHeight = m_rectTabs.Height();
    sizes.nNewTabWidth = m_bNewTab ? sizes.nStripHeight - 2 * sizes.nTextMargin : 0;
    // A font set from outside, the medium font and the sliding box style all rule out bold labels;
    // DrawAllTabs tests the same conditions, so measured and drawn widths agree.
    sizes.bBold = m_bBoldActive && !m_hFont && !m_bMediumFont && !IsSlidingBoxStyle();

    CClientDC dc(this);
    CFont* font = GetTabFont();
    CFont* bold = CZynCommonTools::GetBoldFont(this);
    CFont* oldFont = dc.SelectObject(font);
    int gap = GetTabGap(), overlap = GetScrollStepWidth();
    // The tab for new documents is the last record. It is measured ahead of the others because
    // they have to leave room for it when the strip has a tab list.
    const int newTab = m_bNewTab ? MeasureTab(dc, GetTabsNum() - 1, sizes) : 0;
    // Scrolling is nothing but a shifted start: an offset of 50 puts the first tab 50 pixels left
    // of the strip.
    int x = m_rectTabs.left - m_nScrollOffset;
    BOOL first = TRUE;
    for (int i : GetDisplayOrder()) {
        CZynTabRecord& tab = *m_tabs[i];
        tab.m_rectClose.SetRectEmpty();
        if (!tab.m_bVisible) {
            tab.m_rect.SetRectEmpty();
            continue;
        }
        // OneNote and VS2005 tabs are all measured bold, so their widths stay the same when
        // another one becomes active.
        if (sizes.bBold)
            dc.SelectObject(i == m_nActiveTab || IsOneNoteStyle() || IsVS2005Style() ? bold : font);
        int width = MeasureTab(dc, i, sizes);
        tab.m_nFullWidth = width;

        // With the strip ending at 300, a new tab button of 20 and x at 200, a tab of 100 would
        // reach 300, beyond the limit of 280, and so doesn't fit.
        if (m_bTabList && m_bScrollButtons && !tab.m_bNewTab && x + width > m_rectTabs.right - newTab) {
            // The first one, if it is active, is cut; others are found in the list.
            int left = m_rectTabs.right - newTab - x;
            m_bOverflow = TRUE;
            // Being skipped doesn't advance x, so a narrower tab later in the order may still take
            // the room. The cut tab must keep at least its overlap and two margins.
            if (!first || i != m_nActiveTab || left < overlap + 2 * sizes.nImageMargin) {
                tab.m_rect.SetRectEmpty();
                tab.m_nFullWidth = 0;
                continue;
            }
            width = left;
        }
        CRect rect(x, m_rectTabs.top, x + width, m_rectTabs.bottom - gap);
        if (m_location == Top)
            rect.OffsetRect(0, gap);
        // Inactive tabs give up the offset on the side away from the page, so all of them still
        // meet the page edge.
        if (i != m_nActiveTab && !IsDotsStyle())
            (m_location == Top ? rect.top += m_nTabOffset : rect.bottom -= m_nTabOffset);
        // A tab of 100 with an overlap of 17 moves x by 84. The total counts 101 for the first tab
        // and 84 for each further one of that size.
        x += width - overlap + 1;
        m_nTotalWidth += width + 1 - (first ? 0 : overlap);
        // Done after x has moved on, so the extra width only covers the neighbour and doesn't push
        // it away.
        if (IsFlatTab())
            rect.right += m_nTabsHeight / 2; // the slopes of neighbours cross
        tab.m_rect = rect;
        first = FALSE;
    }
    dc.SelectObject(oldFont);

    // Adding the overlap back gives the right edge of the last placed tab plus one.
    BOOL fit = x + overlap <= m_rectTabs.right;
    // A strip with scroll buttons keeps full widths and scrolls instead; only one without them
    // squeezes its tabs.
    if (m_bScrollButtons || fit)
        m_nTotalWidth += m_nTabsHeight / 2;
    else if (!IsDotsStyle())
        ShrinkTabs(sizes);
    if (IsDotsStyle())
        CenterDots();
    // The order matters: close buttons need the final tab rectangles, and the tips need the close
    // buttons to end before them.
    PlaceCloseButtons();
    UpdateToolRects();
    PlaceEdit();
}

// Gives every tab its share of the strip. What narrow ones leave over goes to the wide ones.
void CZynTabWnd::ShrinkTabs(const TabSizes& sizes)
{
    // AdjustTabs returns early if no tab is visible, which the division by this count relies on.
    int visible = GetVisibleTabsNum(), area = m_rectTabs.Width() - sizes.nNewTabWidth;
    int overlap = GetScrollStepWidth(); // of each tab with the next one
    // Four tabs in an area of 400 without overlap get 400 / 4 - 1 = 99 each. If one needs only 59,
    // its spare 40 is split among the three wide ones, which raises the target by 13 to 112.
    int target = (area - overlap) / visible - 1, spare = 0, wide = 0;
    for (const auto& tabRecord : m_tabs) {
        if (!tabRecord->m_bVisible)
            continue;
        if (tabRecord->m_nFullWidth - overlap < target)
            spare += target - (tabRecord->m_nFullWidth - overlap);
        else
            wide++;
    }
    if (wide > 0)
        target += spare / wide;

    int x = m_rectTabs.left, last = -1;
    for (int i : GetDisplayOrder()) {
        CZynTabRecord& tab = *m_tabs[i];
        if (!tab.m_bVisible)
            continue;
        int image = GetImageSizeOf(i).cx, width = std::min(target, tab.m_nFullWidth - overlap);
        // Once the target can't even hold the image and a margin, all tabs get an equal part of
        // the strip. Otherwise a tab that shows only its image needs no more than that and its
        // margins.
        if (target < image + sizes.nTextMargin)
            width = (m_rectTabs.Width() + 2 * m_nBorderSize) / visible;
        else if (image > 0 && (tab.m_bLabelHidden || tab.m_strLabel.IsEmpty()))
            width = image + 2 * sizes.nImageMargin;
        // Only the horizontal edges change; top and bottom stay as AdjustTabs set them.
        tab.m_rect.left = x;
        tab.m_rect.right = x + width + overlap;
        x += width + (spare > 0 ? 1 : 0);
        if (!tab.m_rect.IsRectEmpty())
            last = i;
    }

    // The last tab with a rectangle is stretched to the end of the strip, and its index is kept in
    // m_nExtendedTab. AdjustTabs resets that to -1 on each layout.
    BOOL extend =
        m_extendLast == ExtendLastTab || (m_extendLast == ExtendAsThemed && Theme().MarkActiveTabWithLine(this));
    if (extend && last != -1 && IsStandardStyle()) {
        m_tabs[last]->m_rect.right = m_rectTabs.right;
        m_nExtendedTab = last;
    }
}

void CZynTabWnd::CenterDots()
{
    int margin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this);
    // Dots that take 100 of a strip of 300 move right by 100. If they fill the strip they stay
    // where they are and keep their full height.
    int dx = m_nTotalWidth < m_rectTabs.Width() ? (m_rectTabs.Width() - m_nTotalWidth) / 2 : 0;
    for (const auto& tab : m_tabs) {
        if (tab->m_rect.IsRectEmpty())
            continue;
        tab->m_rect.OffsetRect(dx, 0);
        if (dx > 0)
            tab->m_rect.DeflateRect(0, margin);
    }
}

// Recomputes the rectangle of each tab, so a tab that is no longer hot or active loses its button
// here.
void CZynTabWnd::PlaceCloseButtons()
{
    CloseButtons mode = GetCloseMode();
    const BOOL hot = mode == ActiveAndHotTab || mode == ActiveAndHotTabRoom;
    for (int i = 0; i < GetTabsNum(); i++)
        m_tabs[i]->m_rectClose = mode == EveryTab || (mode != NoTab && i == m_nActiveTab) || (hot && i == m_nHotTab)
                                     ? CalcCloseButtonRect(i)
                                     : CRect(0, 0, 0, 0);
}

// Hovering changes no tab width, so it is enough to place the buttons and tips again instead of
// calling AdjustTabs.
void CZynTabWnd::OnHotTabChanged(int previous)
{
    CZynBaseTabWnd::OnHotTabChanged(previous);
    const CloseButtons mode = GetCloseMode();
    if (mode != ActiveAndHotTab && mode != ActiveAndHotTabRoom)
        return;
    PlaceCloseButtons();
    UpdateToolRects();
}

// The result is empty when the tab has no place, is the one for new documents, is too narrow, or
// when the button would pass the right end of the strip. Callers take an empty rectangle as no
// button.
CRect CZynTabWnd::CalcCloseButtonRect(int index) const
{
    const CRect noneRect(0, 0, 0, 0);
    const CZynTabRecord& tab = *m_tabs[index];
    if (tab.m_rect.IsRectEmpty() || tab.m_bNewTab)
        return noneRect;
    auto* self = const_cast<CZynTabWnd*>(this);
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    int padding = theme->GetTabPadding(self).cx, textMargin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this);
    CRect rect = tab.m_rect;
    rect.DeflateRect(padding, 0);
    BOOL beside = IsImageBesideLabel() || GetImageSizeOf(index).cy == 0;
    // In a tab 20 high, the width left after padding must be at least 20, or 30 if the theme has
    // no padding; below that the button would crowd out the label.
    if (beside && rect.Width() < (padding > 0 ? rect.Height() : rect.Height() * 3 / 2))
        return noneRect;

    int side = beside ? rect.Height() : int(GetImageSize().cy) + 2 * textMargin;
    CZynDpiContextScope scope(this);
    int button = CZynGlyphImages::GetSize().cy + 2 * CZynCommonTools::ScaleByDpi(3, this);
    // Cuts off an area at the right end, a square if image and label lie side by side, and centres
    // the button in it.
    rect.left = rect.right - side;
    rect = CZynCommonTools::AlignRect(rect, CSize(button, button), CZynCommonTools::AlignCenter,
                                      CZynCommonTools::AlignCenter);
    // Tabs with a slope at their right end need the button moved left by half the strip height to
    // stay off that slope.
    rect.OffsetRect(IsFlatTab() || IsRoundedStyle() ? -m_nTabsHeight / 2 : 0, theme->GetTabTextOffset(self));
    // The mark of a tab with its own colour takes some of the outer edge, so the button gets lower
    // on that side by at least 3 scaled pixels.
    if (theme->UseTabOwnColor(self, index)) {
        int mark = std::max(CZynCommonTools::ScaleByDpi(3, this), rect.Height() / 6);
        (m_location == Top ? rect.top : rect.bottom) += m_location == Top ? mark : -mark;
    }
    return rect.right > m_rectTabs.right ? noneRect : rect;
}

// An empty rectangle turns a tip off, as no point lies in it. Tools are found by tab id and not by
// index, so records may change places.
void CZynTabWnd::UpdateToolRects()
{
    for (int i = 0; i < GetTabsNum(); i++) {
        const CZynTabRecord& tab = *m_tabs[i];
        // A tip says what the tab doesn't show.
        BOOL cut = tab.m_rect.left < m_rectTabs.left || tab.m_rect.right > m_rectTabs.right ||
                   tab.m_rect.Width() < tab.m_nFullWidth ||
                   (m_nMaxTabWidth > 0 && tab.m_nTextWidth > tab.m_rect.Width());
        CRect rect(0, 0, 0, 0);
        if (!tab.m_bNewTab && (tab.m_pLabelData || IsToolTipCallback() || IsDotsStyle() || cut))
            rect.IntersectRect(tab.m_rect, m_rectTabs);
        // The tip of the tab ends just before the button, which has a tip of its own.
        if (!tab.m_rectClose.IsRectEmpty() && !rect.IsRectEmpty())
            rect.right = tab.m_rectClose.left - 1;
        if (AfxGetSafeHwnd(m_pToolTip))
            m_pToolTip->SetToolRect(this, tab.m_nTabId, rect);
        if (AfxGetSafeHwnd(m_pCloseToolTip))
            m_pCloseToolTip->SetToolRect(this, tab.m_nTabId, tab.m_rectClose);
    }
}

// --- Scrolling

// The first of those that have room beside each other up to this one.
int CZynTabWnd::FindFirstBefore(const std::vector<int>& order, int place) const
{
    // Takes and returns places in the display order. With a strip of 300, tabs of 100 and no
    // overlap, place 3 leaves 200; tab 2 reduces that to 99 and tab 1 would make it -2, so the
    // result is 2. Hidden tabs cost no room.
    int room = m_rectTabs.Width() - m_tabs[order[place]]->m_rect.Width();
    for (; place > 0; place--) {
        const CZynTabRecord& before = *m_tabs[order[place - 1]];
        if (before.m_bVisible && (room -= before.m_rect.Width() - GetScrollStepWidth() + 1) < 0)
            break;
    }
    return place;
}

// Makes the tab at a place the first one shown by adding up the steps of the visible tabs before
// it: two of 100 without overlap give 202. It only sets the offset; the caller must run AdjustTabs
// for the tabs to move.
void CZynTabWnd::ScrollToTab(const std::vector<int>& order, int place)
{
    m_nFirstShown = place;
    m_nScrollOffset = 0;
    for (int i = 0; i < place; i++)
        if (const CZynTabRecord& before = *m_tabs[order[i]]; before.m_bVisible)
            m_nScrollOffset += before.m_rect.Width() - GetScrollStepWidth() + 1;
}

// FALSE means only that there is no such tab. A hidden tab or a strip that doesn't scroll still
// gives TRUE.
BOOL CZynTabWnd::EnsureVisible(int index)
{
    const CZynTabRecord* tab = GetTab(index);
    if (!tab)
        return FALSE;
    if (!m_bScrollButtons || m_rectTabs.IsRectEmpty() || !tab->m_bVisible)
        return TRUE;
    // A strip with a tab list doesn't scroll: a tab that was left out or cut moves to the front,
    // where AdjustTabs places it first.
    if (m_bTabList) {
        if (tab->m_rect.IsRectEmpty() || tab->m_rect.right > m_rectTabs.right) {
            GetTabBkColor(index); // which a new one has from its place at the end
            MoveTab(index, 0);
        }
        return TRUE;
    }
    CRect rect = tab->m_rect;
    if (rect.left >= m_rectTabs.left && rect.right <= m_rectTabs.right)
        return TRUE;

    // The tab is brought in as the last of those that fit, so that as many as possible before it
    // stay in view.
    if (ScrollsByTabs()) {
        const std::vector<int> order = GetDisplayOrder();
        ScrollToTab(order, FindFirstBefore(order, int(std::ranges::find(order, index) - order.begin())));
    } else if (rect.left < m_rectTabs.left || rect.Width() > m_rectTabs.Width()) {
        // A tab wider than the strip shows its start. With the strip at 10, the tab at -30 and an
        // offset of 50, the new offset is 50 - 40 = 10.
        m_nScrollOffset = std::max(0, m_nScrollOffset + int(rect.left - m_rectTabs.left));
    } else {
        // Scrolls just far enough for the right edge: a tab that ends at 340 in a strip that ends
        // at 300 adds 40.
        m_nScrollOffset += rect.right - m_rectTabs.right;
    }
    m_nChosenOffset = m_nScrollOffset;
    // Has to come before UpdateScrollRange, which works with the total width that AdjustTabs
    // computes.
    AdjustTabs();
    UpdateScrollRange();
    RedrawTabStrip();
    return TRUE;
}

// Derives the largest offset from the last layout and pulls the current one back into range. The
// tabs are laid out again only if the offset changes.
void CZynTabWnd::UpdateScrollRange()
{
    if (!m_bScrollButtons || m_tabs.empty()) {
        m_nFirstShown = m_nMaxScrollOffset = 0;
        // The offset is zero before AdjustTabs runs, as that reads it for its starting point.
        if (std::exchange(m_nScrollOffset, 0) != 0) { // from a look that has such buttons
            AdjustTabs();
            RedrawTabStrip();
        }
        return;
    }
    // Tabs of 500 in a strip of 300 can scroll by 200; if they fit, the range is 0.
    m_nMaxScrollOffset = std::max(0, m_nTotalWidth - m_rectTabs.Width());
    const int before = m_nScrollOffset;
    if (ScrollsByTabs()) { // some may have gone or have other labels; those that are left fill the strip
        const std::vector<int> order = GetDisplayOrder();
        int last = GetTabsNum() - 1;
        // Hidden tabs at the end mustn't count as the last one, or the strip would scroll too far.
        while (last > 0 && !m_tabs[order[last]]->m_bVisible)
            last--;
        // The first shown tab may be no later than the place from which the last visible one just
        // fits.
        ScrollToTab(order, std::min(m_nFirstShown, FindFirstBefore(order, last)));
    } else {
        m_nScrollOffset = std::clamp(m_nScrollOffset, 0, m_nMaxScrollOffset);
    }
    if (before != m_nScrollOffset) {
        AdjustTabs();
        RedrawTabStrip();
    }
    UpdateButtons();
}

// Does no layout itself, and an offset in pixels is left alone.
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
    const CZynTabRecord* active = GetTab(m_nActiveTab);
    // The active tab is tested first because it is painted over its neighbours where they overlap.
    if (active && active->m_bVisible && active->m_rect.PtInRect(point)) {
        // Its slope leaves the corner to the tab before it.
        CRect rect = active->m_rect;
        int dx = point.x - rect.left, dy = point.y - (m_location == Top ? rect.top : rect.bottom),
            height = rect.Height();
        // In a tab 20 high, a point 5 from each side of the corner gives 2 * 50 = 100, below 400,
        // and goes to the tab before; at 12 from each side it is 576 and belongs to the active
        // tab.
        if (dx >= height || 2 * (dx * dx + dy * dy) >= height * height)
            return m_nActiveTab;
        auto it = std::find(order.begin(), order.end(), m_nActiveTab);
        // Hidden tabs are passed over. If no visible one comes before, the corner counts as part
        // of the active tab.
        while (it != order.begin())
            if (m_tabs[*--it]->m_bVisible)
                return *it;
        return m_nActiveTab;
    }
    // The first match in display order wins, as earlier tabs are painted over later ones.
    for (int i : order)
        if (m_tabs[i]->m_bVisible && m_tabs[i]->m_rect.PtInRect(point))
            return i;
    return -1;
}

// Shrinks the rectangle it is given, leaving out image, close button and slopes, so the caller
// must pass the one of the tab. Dots have no label and yield an empty one.
void CZynTabWnd::CalcEditRect(CRect& rect) const
{
    if (IsDotsStyle()) {
        rect.SetRectEmpty();
        return;
    }
    int margin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this);
    rect.DeflateRect(Theme().GetTabPadding(const_cast<CZynTabWnd*>(this)).cx, 0);
    // The edited tab is looked up by its id, which stays right if tabs move; a negative id means
    // the active tab.
    const int edited = m_nEditedTabId >= 0 ? GetTabByID(m_nEditedTabId) : m_nActiveTab;
    CSize imageSize = GetImageSizeOf(edited);
    if (imageSize.cx > 0) {
        switch (m_imagePlace) {
        case ImageLeft: rect.left += margin + imageSize.cx; break;
        case ImageRight: rect.right -= margin + imageSize.cx; break;
        case ImageAbove: rect.top += 1 + imageSize.cy; break;
        case ImageBelow: rect.bottom -= 1 + imageSize.cy; break;
        }
    }
    const CZynTabRecord* tab = GetTab(edited);
    if (tab && !tab->m_rectClose.IsRectEmpty())
        rect.right = tab->m_rectClose.left - margin;
    rect.DeflateRect(1, 2);
    if (IsFlatTab() || IsRoundedStyle())
        rect.left += m_nTabsHeight / 2 - 2;
    else if (IsSlantedStyle())
        rect.left += m_nTabsHeight;
    rect.right = std::min(rect.right, m_rectTabs.right); // or its user writes where he sees nothing
}

// The base class handles images at the left and right. Above or below the label they are centred
// horizontally, one margin from the edge.
CRect CZynTabWnd::GetTabImageRect(CRect tabRect, CSize imageSize, BOOL rightAligned) const
{
    int margin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this);
    int x = tabRect.left + (tabRect.Width() - imageSize.cx) / 2;
    switch (m_imagePlace) {
    case ImageLeft: return CZynBaseTabWnd::GetTabImageRect(tabRect, imageSize, rightAligned);
    case ImageRight: return CZynBaseTabWnd::GetTabImageRect(tabRect, imageSize, TRUE);
    case ImageAbove: return CRect(CPoint(x, tabRect.top + margin), imageSize);
    default: return CRect(CPoint(x, tabRect.bottom - margin - imageSize.cy), imageSize);
    }
}

CRect CZynTabWnd::GetTabTextRect(CRect tabRect, CSize imageSize) const
{
    if (imageSize.cx <= 0)
        return CZynBaseTabWnd::GetTabTextRect(tabRect, imageSize);
    int margin = CZynCommonTools::ScaleByDpi(3, this);
    CRect rect = tabRect;
    switch (m_imagePlace) {
    case ImageLeft:
        rect.left += imageSize.cx + 2 * margin;
        // A narrow tab gives one margin back to its label: with an image of 16 and a margin of 3,
        // a tab of 50 leaves 28, less than 32, so the label starts 3 pixels earlier.
        if (rect.Width() < 2 * imageSize.cx && !IsRoundedStyle())
            rect.left -= margin;
        break;
    case ImageRight:
        rect.left += margin;
        rect.right -= 2 * margin + imageSize.cx;
        break;
    // The label takes what the image leaves, so both follow from the same image rectangle.
    case ImageAbove: rect.top = GetTabImageRect(tabRect, imageSize).bottom; break;
    case ImageBelow: rect.bottom = GetTabImageRect(tabRect, imageSize).top; break;
    }
    return rect;
}

// A tab 100 wide with a label of 60 loses 20 at each side. If a close button lies beside the
// label, or the label fills the tab, the whole rectangle is returned.
CRect CZynTabWnd::GetLabelArea(int index) const
{
    const CZynTabRecord& tab = *m_tabs[index];
    CRect rect = tab.m_rect;
    if (tab.m_nTextWidth > 0 && tab.m_nTextWidth < rect.Width() &&
        (tab.m_rectClose.IsRectEmpty() || !IsImageBesideLabel()))
        rect.DeflateRect((rect.Width() - tab.m_nTextWidth) / 2, 0);
    return rect;
}
