/*
 * Fits the panels of a category into its rectangle, scrolls them and places the scroll and
 * minimize buttons. RecalcLayout drives it: panels are measured, each is moved along its list of
 * widths until the sum fits, then they are placed, and the scroll buttons follow, as they depend
 * on what was cut off. Scrolling a horizontal category only changes the offset and places the
 * panels again, without choosing new widths. The last width and top, the minimum width and the
 * content height are cached, with -1 for unknown, so whatever changes the measures has to reset
 * them.
 */
#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "resources/bars/Ids.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonMinimizeButton.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "ribbon/ZynRibbonUserChanges.h"
#include "theme/ZynVisualManager.h"

namespace
{

// In pixels at 96 DPI
constexpr int ScrollWidth = 13;
constexpr int ScrollHeight = 16;
constexpr int MoreCommandsWidth = 40;
constexpr int MoreCommandsHeight = 30;
constexpr int VerticalCaptionHeight = 16; // for the caption of a panel that stands above others

constexpr int ScrollStep = 50; // in real pixels

const CRect Nowhere(0, 0, 0, 0);

// Taken as pixels, without scaling. FitsWidth and GetMinWidth must use the same gap as
// ReposPanels, or panels that were found to fit would not.
int GetPanelSpacing(CZynRibbonCategory& category)
{
    return Theme().GetRibbonTabStyle(&category.GetTab());
}

// Index 0 is the full width, and higher indexes are narrower. A panel not measured yet counts as
// 0.
int GetWidth(const CZynRibbonPanel& panel)
{
    return panel.m_arWidths.IsEmpty() ? 0 : panel.m_arWidths[panel.m_nWidthIndex];
}

// Four widths at index 1 leave 2 steps. An unmeasured panel gives -1, which is why callers test
// for more than 0.
int GetWidthSteps(const CZynRibbonPanel& panel) // that are left
{
    return int(panel.m_arWidths.GetSize()) - 1 - panel.m_nWidthIndex;
}

// In simplified mode a panel leaves out elements instead of collapsing.
BOOL CanCollapse(const CZynRibbonPanel& panel)
{
    return !panel.m_bNeverCollapse && !panel.m_bSimplified;
}

BOOL IsKeptCollapsed(const CZynRibbonPanel& panel)
{
    return panel.m_bAlwaysCollapsed && !panel.m_bSimplified;
}

// The font of the bar in a DC that measures for it.
class BarDC : public CClientDC
{
public:
    explicit BarDC(CZynRibbonBar* bar) : CClientDC(bar), m_before(SelectObject(bar->GetFont())) {}
    // The old font must be back before the base class releases the DC, and this body runs before
    // the base destructor.
    ~BarDC() { SelectObject(m_before); }

private:
    CFont* m_before;
};

} // namespace

int CZynRibbonCategory::Scale(int value) const
{
    return CZynCommonTools::ScaleByDpi(value, m_pRibbonBar);
}

void CZynRibbonCategory::ResetLayoutCaches()
{
    m_nLastWidth = m_nLastTop = m_nMinWidth = m_nContentHeight = -1;
}

// Right only after RecalcLayout has set m_nMinimizeWidth for the current rectangle.
CRect CZynRibbonCategory::GetContentRect() const
{
    CRect rect = m_rect;
    rect.right -= m_nMinimizeWidth; // the minimize button stands beside the panels
    return rect;
}

// With a horizontal margin of 2 at 96 DPI, 4 pixels go on the left and 4 on the right. A vertical
// category gets twice the space above and below.
CRect CZynRibbonCategory::GetPanelArea() const
{
    const int horz = 2 * Scale(SystemInfo().m_nRibbonHorzMargin);
    const int factor = m_bVertical ? 2 : 1;
    CRect rect = GetContentRect();
    rect.DeflateRect(horz, factor * Theme().GetRibbonTabsIndent(), horz,
                     factor * Scale(SystemInfo().m_nRibbonBottomMargin));
    return rect;
}

// What the scroll buttons leave free. A button that isn't shown has an empty rectangle and takes
// nothing away, so UpdateScrollButtons must have run before.
CRect CZynRibbonCategory::GetScrollArea() const
{
    CRect rect = GetContentRect();
    if (m_bVertical) {
        rect.top += m_btnScrollLeft.GetRect().Height();
        rect.bottom -= m_btnScrollRight.GetRect().Height();
    } else {
        rect.left += m_btnScrollLeft.GetRect().Width();
        rect.right -= m_btnScrollRight.GetRect().Width();
    }
    return rect;
}

// The rectangle of the button is the state: it is empty when there is nothing more on that side.
// In a vertical category, left means up.
BOOL CZynRibbonCategory::CanScroll(BOOL left) const
{
    return !(left ? m_btnScrollLeft : m_btnScrollRight).GetRect().IsRectEmpty();
}

int CZynRibbonCategory::GetMaxHeight(CDC* dc)
{
    int height = 0;
    for (int i = 0; i < GetPanelCount(); ++i)
        if (!IsPanelHidden(m_arPanels[i]))
            height = std::max(height, m_arPanels[i]->GetHeight(dc));
    return height + dc->GetTextExtent(GetDisplayName()).cy + Scale(SystemInfo().m_nRibbonBottomMargin) +
           Theme().GetRibbonTabsIndent();
}

void CZynRibbonCategory::RecalcPanelWidths(CDC* dc)
{
    int height = -1;
    for (int i = 0; i < GetPanelCount(); ++i) {
        m_arPanels[i]->EnsureMargins();
        if (!m_arPanels[i]->m_arWidths.IsEmpty())
            continue;
        // The height is worked out once, at the first panel that needs it. If every panel still
        // has its widths, it stays -1 and the caches survive, so that RecalcLayout can skip
        // placing.
        if (height < 0) {
            height = GetMaxHeight(dc);
            if (!m_bVertical) // as high as they will be
                height -= Theme().GetRibbonTabsIndent() + Scale(SystemInfo().m_nRibbonBottomMargin);
        }
        m_arPanels[i]->RecalcWidths(dc, height);
    }
    if (height >= 0)
        ResetLayoutCaches();
}

// Emptying the width lists is what makes RecalcPanelWidths measure again.
void CZynRibbonCategory::ResetPanelsLayout()
{
    for (int i = 0; i < GetPanelCount(); ++i) {
        CZynRibbonPanel& panel = *m_arPanels[i];
        panel.ResetCachedSizes();
        panel.m_bCollapseAtNextLayout = FALSE;
        panel.m_arWidths.RemoveAll();
        panel.m_nWidthIndex = 0;
        if (m_bSimplified)
            panel.GetDefaultButton().SetRect(Nowhere);
    }
    ResetLayoutCaches();
}

// Back to the full widths, which stay measured. The offset goes too, as it belonged to the old
// widths, so a resized category starts unscrolled.
void CZynRibbonCategory::ResetPanelsReduction()
{
    for (int i = 0; i < GetPanelCount(); ++i) {
        m_arPanels[i]->m_nWidthIndex = 0;
        m_arPanels[i]->m_bNoCaptionFit = FALSE;
    }
    m_nScrollOffset = 0;
}

// The width with every shown panel collapsed. With a margin of 4, a gap of 2 and three panels of
// 50, it is 4 + 3 * 52 = 160.
int CZynRibbonCategory::GetMinWidth(CDC* dc)
{
    int width = Scale(SystemInfo().m_nRibbonHorzMargin);
    for (int i = 0; i < GetPanelCount(); ++i)
        if (!IsPanelHidden(m_arPanels[i]))
            width += m_arPanels[i]->GetCollapsedWidth(dc) + GetPanelSpacing(*this);
    return width;
}

// Not a mere question: it also marks the panels that are to collapse at the next layout. It stops
// at the first panel that is too much, so only a call that returns TRUE has marked all the shown
// ones. For a width of 300, panels of 120 with margins of 2 and a gap of 2 take 126 each: two fit,
// a third makes 378.
BOOL CZynRibbonCategory::FitsWidth(int width)
{
    const int spacing = GetPanelSpacing(*this);
    int sum = 0;
    for (int i = 0; i < GetPanelCount(); ++i) {
        CZynRibbonPanel& panel = *m_arPanels[i];
        if (IsPanelHidden(&panel))
            continue;
        // The last of several widths stands for the collapsed panel. A single width is just the
        // panel itself.
        panel.m_bCollapseAtNextLayout =
            IsKeptCollapsed(panel) ||
            (GetWidthSteps(panel) == 0 && panel.m_arWidths.GetSize() > 1 && CanCollapse(panel));
        sum += GetWidth(panel) + 2 * panel.m_nHorzMargin + spacing;
        if (width < sum)
            return FALSE;
    }
    return TRUE;
}

// The order lists panel indexes, and a -1 after one collapses that panel at once. With 2, 0, -1,
// 2, panel 2 gives up a step, panel 0 collapses, then panel 2 gives up another step. Forgetting
// the last width makes the next layout choose anew.
void CZynRibbonCategory::SetCollapseOrder(const CArray<int, int>& order)
{
    m_arCollapseOrder.Copy(order);
    m_nLastWidth = -1;
}

// FALSE: the order ends before the panels fit.
BOOL CZynRibbonCategory::ReduceInOrder(int width)
{
    const int count = int(m_arCollapseOrder.GetSize());
    for (int i = 0;; ++i) {
        // Asked before each entry, so no panel shrinks more than needed.
        if (FitsWidth(width))
            return TRUE;
        CZynRibbonPanel* panel = i < count ? GetPanel(m_arCollapseOrder[i]) : nullptr;
        if (!panel)
            return FALSE;
        if (i + 1 < count && m_arCollapseOrder[i + 1] == -1) {
            panel->ForceCollapse();
            // Passes over the -1, which is no index of a panel.
            ++i;
        } else if (GetWidthSteps(*panel) > 0)
            ++panel->m_nWidthIndex;
    }
}

// The one that can still give up most; of equal ones the last. FALSE: none can.
BOOL CZynRibbonCategory::ReduceWidestPanel()
{
    // Counted in steps, not pixels. With 2, 3 and 3 steps left, the third panel shrinks, so equal
    // panels give way from the right.
    CZynRibbonPanel* chosen = nullptr;
    for (int i = 0; i < GetPanelCount(); ++i)
        if (!IsPanelHidden(m_arPanels[i]) && GetWidthSteps(*m_arPanels[i]) > 0 &&
            (!chosen || GetWidthSteps(*m_arPanels[i]) >= GetWidthSteps(*chosen)))
            chosen = m_arPanels[i];
    if (!chosen)
        return FALSE;
    ++chosen->m_nWidthIndex;
    return TRUE;
}

void CZynRibbonCategory::ReducePanels(CDC* dc)
{
    // Always starts from the full widths, so that panels grow again when there is more room.
    ResetPanelsReduction();
    const int width = GetPanelArea().Width();
    // Not even the collapsed panels leave room to spare, so trying single steps is pointless.
    if (width <= m_nMinWidth) {
        for (int i = 0; i < GetPanelCount(); ++i)
            m_arPanels[i]->ForceCollapse();
        return;
    }
    if (!m_arCollapseOrder.IsEmpty()) {
        if (ReduceInOrder(width))
            return;
        // The order wasn't enough. Its steps are undone, and the general way starts from the full
        // widths.
        ResetPanelsReduction();
    }
    // Ends when the panels fit or none has a step left. What is still too wide has to be scrolled.
    while (!FitsWidth(width) && ReduceWidestPanel())
        ;
}

void CZynRibbonCategory::HidePanel(CDC* dc, CZynRibbonPanel* panel)
{
    panel->LayOutElements(dc, Nowhere);
    panel->ShowChildWindows(FALSE);
}

void CZynRibbonCategory::UpdateMinimizeButton()
{
    const BOOL wanted = m_pRibbonBar && m_pRibbonBar->IsMinimizeButtonShown() &&
                        m_pRibbonBar->GetMinimizeButtonPlacement() == 1 && m_pRibbonBar->CanShowMinimizeButton();
    if (!wanted) {
        if (m_pMinimizeButton) {
            m_pRibbonBar->OnElementsChanged();
            // The member is null before the button is discarded, so nothing that runs meanwhile
            // finds it through the category.
            ribbon::Discard(std::exchange(m_pMinimizeButton, nullptr));
        }
        return;
    }
    if (!m_pMinimizeButton)
        m_pMinimizeButton = m_pRibbonBar->CreateMinimizeButton();
    // Creation can yield nothing. The parents are set each time, since the popup may be another
    // one by now.
    if (m_pMinimizeButton) {
        m_pMinimizeButton->SetParentCategory(this);
        m_pMinimizeButton->SetParentMenu(m_pPopup);
    }
}

// Puts the button in the lower right corner and reserves all from its left edge to the right edge
// of the category. With the edge at 800, 1 pixel of offset and a width of 20, it lies from 779 to
// 799 and 21 pixels are reserved.
void CZynRibbonCategory::PlaceMinimizeButton()
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    const CSize spacing = theme->GetRibbonCategorySpacing();
    const CSize size(Scale(spacing.cx), Scale(spacing.cy));
    const CSize offset = theme->GetRibbonCategoryMargins(CSize(1, 1));
    const CRect modern = theme->GetRibbonModernAreaRect(m_pRibbonBar);
    const CPoint corner(m_rect.right - offset.cx - modern.right, m_rect.bottom - offset.cy - modern.bottom);
    m_pMinimizeButton->SetRect(CRect(corner.x - size.cx, corner.y - size.cy, corner.x, corner.y));
    m_nMinimizeWidth = m_rect.right - m_pMinimizeButton->GetRect().left;
}

void CZynRibbonCategory::RecalcLayout(CDC* dc)
{
    // Without a button nothing may be reserved, so the old value goes before anyone asks for the
    // content rectangle.
    m_nMinimizeWidth = 0;
    UpdateMinimizeButton();
    if (m_rect.IsRectEmpty()) {
        if (m_bResetPanelsOnHide) {
            for (int i = 0; i < GetPanelCount(); ++i)
                HidePanel(dc, m_arPanels[i]);
            // Otherwise the hidden panels would not be placed when the category comes back with
            // the same width.
            m_nLastWidth = -1;
        }
        if (m_pMinimizeButton)
            m_pMinimizeButton->SetRect(Nowhere);
        return;
    }
    if (m_pPopup)
        ResetPanelsLayout();
    if (m_pMinimizeButton)
        PlaceMinimizeButton();

    // Must come before the minimum width is read, because measuring any panel resets it to -1.
    RecalcPanelWidths(dc);
    if (m_arPanels.IsEmpty())
        return;

    BOOL changed = FALSE;
    if (m_bVertical) {
        ResetPanelsReduction();
        ReposPanelsVertical(dc);
        changed = TRUE;
    } else {
        if (m_nMinWidth == -1)
            m_nMinWidth = GetMinWidth(dc);
        if (!IsShownOnRibbon()) {
            for (int i = 0; i < GetPanelCount(); ++i)
                HidePanel(dc, m_arPanels[i]);
            // The top counts as well as the width: panels have absolute rectangles, so they must
            // be placed again when the category only moves down.
            m_nLastWidth = m_nMinWidth = -1;
        } else if (const int width = GetContentRect().Width(); m_nLastWidth != width || m_nLastTop != m_rect.top) {
            m_nLastWidth = width;
            m_nLastTop = m_rect.top;
            ReducePanels(dc);
            ReposPanels(dc);
            changed = TRUE;
        }
    }
    // Needs m_bMoreContent and m_nContentRight from the placing. It also runs when no panel moved,
    // as the popup or the scroll button setting can have changed.
    UpdateScrollButtons();
    if (changed && m_pRibbonBar && m_pRibbonBar->GetSafeHwnd() && !m_pPopup)
        m_pRibbonBar->InvalidateRect(m_rect);
}

// In a popup the panels are shown even while the bar is minimized.
BOOL CZynRibbonCategory::IsShownOnRibbon() const
{
    return m_pPopup || !m_pRibbonBar || !(m_pRibbonBar->IsMinimized() || m_pRibbonBar->IsCollapsedToCaption());
}

void CZynRibbonCategory::ReposPanels(CDC* dc)
{
    m_bMoreContent = FALSE;
    m_nContentRight = 0;
    CRect area = GetPanelArea();
    // Keeps room for the button with the remaining commands.
    if (m_bSimplified)
        area.right -= Scale(MoreCommandsWidth);
    // Asked again here, because scrolling places the panels without ReducePanels.
    const BOOL allCollapsed = m_nMinWidth >= area.Width();
    const int spacing = GetPanelSpacing(*this);

    Panels panels;
    GetPanelsInOrder(panels);
    int x = area.left - m_nScrollOffset;
    for (int i = 0; i < panels.GetSize(); ++i) {
        CZynRibbonPanel& panel = *panels[i];
        if (IsPanelHidden(&panel)) {
            panel.LayOutElements(dc, Nowhere);
            panel.OnAfterChangeRect(dc);
            continue;
        }
        const BOOL collapsed = allCollapsed || IsKeptCollapsed(panel);
        if (collapsed)
            panel.ForceCollapse();

        const int margins = 2 * panel.m_nHorzMargin;
        CRect rect(x, area.top, x + GetWidth(panel) + margins, area.bottom);
        if (m_bSimplified) {
            panel.m_bFixedWidth = FALSE; // elements without room are left out
            rect.right = std::min(rect.right, area.right);
        }
        panel.LayOutElements(dc, rect);
        panel.m_bFixedWidth = TRUE;

        CZynRibbonElementArray hidden;
        // A panel may stick out by its margins without counting as cut off, since no element is
        // lost.
        if (area.right < panel.GetRect().right - margins || panel.GetHiddenSimplifiedItems(hidden) > 0)
            m_bMoreContent = TRUE;
        // Goes by where the layout really ended, which may differ from the rectangle asked for.
        x = panel.GetRect().right + spacing;
        m_nContentRight = std::max(m_nContentRight, int(panel.GetRect().right));
        // A panel wholly outside gets an empty rectangle. This must come after its right edge was
        // used, or the panels behind it would move up.
        if (x <= area.left || rect.left >= area.right || (m_bSimplified && panel.m_nContentWidth == 0))
            panel.LayOutElements(dc, Nowhere);

        if (collapsed && CanCollapse(panel))
            panel.m_bCollapseAtNextLayout = TRUE;
        panel.GetDefaultButton().SetText(panel.GetDisplayName());
        panel.GetDefaultButton().MeasureText(dc); // finds where the name goes on in the second line
        panel.OnAfterChangeRect(dc);
    }
    // Adding the offset makes this the same at any scroll position. With the area at 10, an offset
    // of 50 and the last panel ending at 560, the content is 600 wide.
    m_nContentWidth = x - spacing + m_nScrollOffset - area.left;
}

void CZynRibbonCategory::ReposPanelsVertical(CDC* dc)
{
    m_bMoreContent = FALSE;
    const int bottomReserve = m_bScrollButtons ? Scale(ScrollHeight) : 0;
    // The upper button exists only once something is scrolled out, so only then does it need room.
    const int topReserve = m_nScrollOffset > 0 ? bottomReserve : 0;
    const CRect area = GetPanelArea();
    const int topMargin = Theme().GetRibbonTabsIndent();
    const int bottomMargin = Scale(SystemInfo().m_nRibbonBottomMargin);

    int y = area.top - m_nScrollOffset;
    for (int i = 0; i < GetPanelCount(); ++i) {
        CZynRibbonPanel& panel = *m_arPanels[i];
        if (panel.IsHiddenInAppMode()) {
            panel.LayOutElements(dc, Nowhere);
            panel.OnAfterChangeRect(dc);
            continue;
        }
        while (GetWidthSteps(panel) > 0 && area.Width() < GetWidth(panel) + 2 * panel.m_nHorzMargin)
            ++panel.m_nWidthIndex;
        // Panels don't collapse here. One that would need the last step returns to its full width.
        if (GetWidthSteps(panel) == 0)
            panel.m_nWidthIndex = 0; // the last step is the collapsed panel

        const CRect rect(area.left, y, area.right, y + Scale(VerticalCaptionHeight) + panel.GetHeight(dc));
        panel.LayOutElements(dc, rect);
        // Windows can't be cut off by the scroll buttons.
        for (int k = 0; k < panel.GetCount(); ++k) {
            CZynBaseRibbonElement& element = *panel.GetElement(k);
            if (!element.CanUsePanelCompactLayout() && (element.GetRect().top < area.top + topReserve ||
                                                        element.GetRect().bottom > area.bottom - bottomReserve))
                element.SetRect(Nowhere);
        }
        panel.StretchTo(area.right);

        y = panel.GetRect().bottom;
        if (rect.bottom >= area.bottom)
            m_bMoreContent = TRUE;
        // A panel of which hardly more than its margin would show is put away. Its bottom was read
        // before, so the next panel keeps its place.
        if (rect.bottom <= area.top + 2 * topMargin || rect.top >= area.bottom - 2 * bottomMargin)
            panel.LayOutElements(dc, Nowhere);
        panel.OnAfterChangeRect(dc);
        y += 2 * bottomMargin;
    }
    // Measured at the first placing and kept until the caches are reset; scrolling doesn't change
    // it.
    if (m_nContentHeight == -1)
        m_nContentHeight = y + m_nScrollOffset + bottomReserve - area.top;
}

void CZynRibbonCategory::UpdateScrollButtons()
{
    m_btnScrollLeft.SetParentMenu(m_pPopup);
    m_btnScrollRight.SetParentMenu(m_pPopup);
    // If the button disappears, its old place has to be painted over at the end.
    const CRect before = m_btnScrollRight.GetRect();
    m_btnScrollLeft.SetRect(Nowhere);
    m_btnScrollRight.SetRect(Nowhere);
    if (!m_bScrollButtons)
        return;

    const CRect content = GetContentRect();
    const int width = Scale(m_bSimplified ? MoreCommandsWidth : ScrollWidth);
    if (m_nScrollOffset > 0) {
        CRect rect = content;
        if (m_bVertical)
            rect.bottom = rect.top + Scale(ScrollHeight);
        else
            rect.right = rect.left + width;
        m_btnScrollLeft.SetRect(rect);
    }
    CString toolTip;
    if (m_bMoreContent) {
        CRect rect = content;
        if (m_bVertical)
            rect.top = rect.bottom - Scale(ScrollHeight);
        else
            rect.left = rect.right - width;
        // Here the right button offers the remaining commands. It follows the last panel, but
        // never passes the right edge of the content.
        if (m_bSimplified) {
            const int margin = Scale(SystemInfo().m_nRibbonHorzMargin);
            const int free = rect.Height() - Scale(MoreCommandsHeight) + 1;
            // Centers the button. In a height of 90 with a button of 30, free is 61, and 30 go
            // above and below. At least 1 pixel is always taken off.
            rect.DeflateRect(0, std::max(1, free / 2));
            rect.left = m_nContentRight == 0 ? m_rect.left + margin : m_nContentRight + margin / 2;
            if (m_pMinimizeButton && !m_pMinimizeButton->GetRect().IsRectEmpty())
                rect.left += margin;
            rect.left = std::min<int>(rect.left, content.right - width);
            rect.right = rect.left + width;
            GetUILanguageManager()->LoadString(IDS_ZYN_MORE_COMMANDS, toolTip, u"More commands");
        }
        m_btnScrollRight.SetRect(rect);
    }
    m_btnScrollRight.SetToolTipText(toolTip);

    // Child windows would cover the buttons, so those lying under one are hidden.
    for (const CZynRibbonCategoryScroll* button : {&m_btnScrollLeft, &m_btnScrollRight})
        for (int i = 0; !m_bSimplified && !button->GetRect().IsRectEmpty() && i < GetPanelCount(); ++i)
            if (CRect common;
                !m_arPanels[i]->IsCollapsed() && common.IntersectRect(m_arPanels[i]->GetRect(), button->GetRect()))
                m_arPanels[i]->HideChildWindowsInRect(button->GetRect());
    if (m_btnScrollRight.GetRect().IsRectEmpty() && !before.IsRectEmpty() && m_pRibbonBar &&
        m_pRibbonBar->GetSafeHwnd())
        m_pRibbonBar->InvalidateRect(before);
}

// --- Scrolling

int CZynRibbonCategory::GetMaxScrollOffset() const
{
    // 0 when everything fits, so that ScrollTo then refuses to move.
    return m_bVertical ? std::max(0, m_nContentHeight - m_rect.Height())
                       : std::max(0, m_nContentWidth - GetPanelArea().Width());
}

void CZynRibbonCategory::RedrawArea()
{
    constexpr UINT now = RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE;
    if (m_pPopup && m_pPopup->GetSafeHwnd())
        m_pPopup->RedrawWindow(nullptr, nullptr, now);
    else
        m_pRibbonBar->RedrawWindow(m_rect, nullptr, now);
}

// Returns FALSE when nothing moves, which ends the loop in EnsureVisible. With a limit of 200, a
// step of 50 from 180 goes to 200, and the next one returns FALSE.
BOOL CZynRibbonCategory::ScrollTo(int offset)
{
    offset = std::clamp(offset, 0, GetMaxScrollOffset());
    if (offset == m_nScrollOffset || !m_pRibbonBar || !m_pRibbonBar->GetSafeHwnd())
        return FALSE;
    m_nScrollOffset = offset;
    {
        // The block gives the DC back before the window is redrawn.
        BarDC dc(m_pRibbonBar);
        if (m_bVertical)
            ReposPanelsVertical(&dc);
        else
            ReposPanels(&dc);
        UpdateScrollButtons();
    }
    RedrawArea();
    return TRUE;
}

// A step of 0 means the usual one. Simplified categories don't scroll; they offer the hidden
// commands through the button.
BOOL CZynRibbonCategory::ScrollHorizontally(BOOL left, int step)
{
    if (m_bVertical || !m_bScrollButtons || m_bSimplified)
        return FALSE;
    if (step == 0)
        step = ScrollStep;
    return ScrollTo(m_nScrollOffset + (left ? -step : step));
}

BOOL CZynRibbonCategory::ScrollVertically(BOOL up, int step)
{
    if (!m_bVertical || !m_bScrollButtons)
        return FALSE;
    if (step == 0)
        step = ScrollStep;
    return ScrollTo(m_nScrollOffset + (up ? -step : step));
}

void CZynRibbonCategory::EnsureVisible(CZynBaseRibbonElement* element)
{
    if (m_rect.IsRectEmpty() || !element)
        return;
    if (element->GetRect().IsRectEmpty()) {
        // Its panel is scrolled out. Once there is the panel, there is the element.
        CZynRibbonPanel* panel = element->GetParentPanel();
        if (!panel || IsPanelHidden(panel))
            return;
        Panels panels;
        // The order in which ReposPanels places them, so that comparing indexes tells which side a
        // panel is on.
        GetPanelsInOrder(panels);
        int index = -1, first = -1;
        for (int i = 0; i < panels.GetSize(); ++i) {
            if (panels[i] == panel)
                index = i;
            if (first < 0 && !panels[i]->GetRect().IsRectEmpty())
                first = i;
        }
        // If no panel is visible, first is -1 and the search goes to the right.
        const BOOL left = index < first;
        const CRect area = GetPanelArea();
        const auto isInArea = [&] {
            const CRect& rect = panel->GetRect();
            return !rect.IsRectEmpty() && (left ? rect.left >= area.left : rect.right <= area.right);
        };
        // Scrolls step by step until the edge on that side is in view. A panel too wide for the
        // area still ends the loop, when the limit is reached.
        while (index >= 0 && !isInArea() && ScrollHorizontally(left))
            ;
        return;
    }
    // Nor may it lie under a scroll button.
    CRect area = GetScrollArea();
    area.DeflateRect(Scale(SystemInfo().m_nRibbonHorzMargin), 0);
    // An element starting at 30 in an area from 45 scrolls by 15. If it sticks out on both sides,
    // its left edge wins.
    if (element->GetRect().left < area.left)
        ScrollHorizontally(TRUE, area.left - element->GetRect().left);
    else if (element->GetRect().right > area.right)
        ScrollHorizontally(FALSE, element->GetRect().right - area.right);
}
