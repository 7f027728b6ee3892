// Height of the bar, and the places of all that stands on it.
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynPaintDC.h"
#include "ribbon/RibbonBarParts.h"
#include "theme/ZynVisualManager.h"

namespace
{

// The anchor for the spacing in this file. It is unscaled, so it goes through Scale before it
// meets pixels: 2 at 96 DPI, 4 at 192.
constexpr int Gap = 2; // between neighbours, at 96 DPI

// The rectangle is stored first, so that OnRectChanged already finds the new one. Code that calls
// SetRect alone moves an element without this notice.
void Place(CZynBaseRibbonElement* element, const CRect& rect, CDC* dc)
{
    element->SetRect(rect);
    element->OnRectChanged(dc);
}

// Hidden means an empty rectangle, which later steps test with IsRectEmpty. Null is accepted
// because the main button and the search box are optional.
void HideElement(CZynBaseRibbonElement* element, CDC* dc)
{
    if (element)
        Place(element, CRect(0, 0, 0, 0), dc);
}

// Measures whichever font is selected in the DC, so callers select the bar's font first.
int FontHeight(CDC* dc)
{
    // Zeroed, so a failed GetTextMetrics yields a height of 0 and not a random one.
    TEXTMETRIC metrics{};
    dc->GetTextMetrics(&metrics);
    return metrics.tmHeight;
}

// Up to where the system's own frames stop growing them, the buttons follow the resolution by its curve.
int CaptionButtonWidth(const CWnd* window)
{
    if (!SystemInfo().m_bIsWindows10OrLater)
        return CZynCommonTools::GetCaptionButtonSize(window, SC_CLOSE).cx;
    // A cubic up to 1.76, a straight line from there on. Scale 1 gives 47, scale 1.5 gives 68.99
    // cut to 68, and scale 2 gives 94. The 1e-6 keeps a sum that comes out a hair below 47 from
    // being cut to 46.
    double s = CZynCommonTools::GetDpiScale(window);
    return int(s >= 1.76 ? 47 * s + 0.5 : -170.67 * s * s * s + 688 * s * s - 865.33 * s + 395 + 1e-6);
}

// An odd pixel goes below: 20 in an area 31 high starts 5 under its top. A size taller than the
// area sticks out of it, so callers that mind limit the height beforehand.
CRect CenterVertically(const CRect& area, int left, CSize size)
{
    int top = area.top + (area.Height() - size.cy) / 2;
    return CRect(left, top, left + size.cx, top + size.cy);
}

}

int CZynRibbonBar::Scale(int value) const
{
    return CZynCommonTools::ScaleByDpi(value, this);
}

// In auto-hide mode the bar is a mere strip until it is shown. The backstage counts as open, for
// it needs the full layout.
BOOL CZynRibbonBar::IsAutoHideCollapsed() const
{
    return m_bAutoHideMode && !m_bAutoHideShown && !m_bBackstageMode;
}

// Hiding a lone tab removes the row only if nothing else would stand on it. Whether the tabs
// themselves appear is decided apart from this, by m_bTabsShown in PlaceTabs.
BOOL CZynRibbonBar::IsTabsRowVisible() const
{
    return !IsSingleTabHidden() || m_pTabElements->GetCount() > 0 || m_pCaptionElements->GetCount() > 0 ||
           m_pMainButton || GetVisibleCategoryCount() > 1;
}

// --- Height

CSize CZynRibbonBar::CalcFixedLayout(BOOL, BOOL)
{
    constexpr int unlimited = 32767;
    // Without a window there is neither a DC nor a DPI to measure with, so the bar claims no
    // height yet.
    if (!GetSafeHwnd())
        return CSize(unlimited, 0);
    CZynDpiContextScope dpi(this);
    CZynClientDC dc(this);
    // The heights found here are kept in m_nCaptionHeight, m_nTabsHeight and m_nCategoryHeight,
    // and AdjustLayout places everything by them. So this has to run before AdjustLayout whenever
    // one of them may have changed.
    CFont* oldFont = dc.SelectObject(GetFont());
    int fontHeight = FontHeight(&dc);
    int margin = m_bSimplifiedMode ? 0 : m_sizeMargins.cy;
    BOOL collapsed = IsAutoHideCollapsed();

    // Both start from zero because the branches below set them only where they apply. A tabs
    // height left at 0 later makes PlaceTabs hide the whole row.
    m_nCaptionHeight = m_nTabsHeight = 0;
    if (m_bReplaceFrameCaption) {
        if (collapsed) {
            m_nCaptionHeight = margin + CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYMENUSIZE);
        } else {
            // The largest part wins, and the extras are added around it. With a system caption of
            // 23 and buttons of 30, an ordinary bar gets 30 + 1 = 31; an icon of 16 or a search
            // box of 24 doesn't change that. The frame border and the margin come on top.
            int button = CZynCommonTools::GetCaptionButtonSize(GetParent(), SC_CLOSE).cy;
            int height = std::max(CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYCAPTION), button);
            height += IsFrameCaptionBar() ? -1 : 1;
            if (IsFrameIconShown())
                height = std::max<int>(height, GetSmallIconSize().cy);
            if (IsSearchBoxInCaption()) {
                int box = m_pSearchBox->GetSize(&dc).cy;
                height = std::max(height, box + (IsFrameCaptionBar() ? Scale(12) : 0));
            }
            if (Theme().IsDwmCompositionUsed())
                height += GetFrameBorderHeight();
            m_nCaptionHeight = height + margin;
        }
    }

    int height = m_nCaptionHeight;
    // A bar that serves only as the frame's caption has no tabs row, category or main button to
    // add. Only MDI tabs in the caption can make it higher.
    if (IsFrameCaptionBar()) {
        if (m_pCaptionMDITabs)
            height = std::max<int>(height, m_pCaptionMDITabs->GetSize(&dc).cy);
    } else if (!collapsed) {
        // A main button in tab style stands within the tabs row and needs no height of its own.
        // The other kind spans caption and tabs, so it enters the maximum further down.
        int mainButton = IsTabStyleMainButton() || !m_pMainButton ? 0 : Scale(m_sizeMainButton.cy) + Scale(Gap);
        if (!m_bInDialogBar && IsTabsRowVisible())
            m_nTabsHeight = fontHeight + 2 * Theme().GetRibbonCaptionMargins().cy + margin;
        // Measuring all categories is costly, so the result is kept until ForceRecalcLayout sets
        // the flag again. The highest category counts, not the active one, and the bar keeps its
        // height when the user changes tabs.
        if (m_bRecalcCategoryHeight) {
            m_bRecalcCategoryHeight = FALSE;
            m_nCategoryHeight = 0;
            for (int i = 0; i < GetCategoryCount(); ++i)
                m_nCategoryHeight = std::max(m_nCategoryHeight, m_arCategories[i]->GetMaxHeight(&dc));
            // The four members of this rectangle are used as margins on each side, not as
            // coordinates.
            CRect area = Theme().GetRibbonModernAreaRect(this);
            // The tabs reach into the page; panels leave one line for them.
            m_nCategoryHeight += area.top + area.bottom + Theme().GetRibbonCaptionSpacing() - 1;
        }

        // In the caption, the toolbar can only raise the caption height. Below the ribbon it adds
        // a row of its own, except in the backstage, where PlaceQAT gives it an empty rectangle,
        // too.
        int toolbarRow = 0;
        if (m_bQATVisible && !m_bInDialog && !m_bInDialogBar) {
            m_pQAT->MeasureText(&dc);
            int toolbar = m_pQAT->GetLargeSize(&dc).cy;
            if (IsQuickAccessToolbarInCaption())
                m_nCaptionHeight =
                    std::max(m_nCaptionHeight, toolbar + margin + (IsTabStyleMainButton() ? 0 : 2 * Scale(Gap)));
            else if (!m_bBackstageMode)
                toolbarRow = toolbar;
        }

        // A frame too small for the ribbon leaves just the caption. The flat backstage is excepted
        // and goes through the full sum.
        if (IsCollapsedToCaption() && !(m_bBackstageMode && Theme().IsRibbonFlat())) {
            height = m_nCaptionHeight;
        } else {
            // Example: category 92, caption 31, tabs 24 and a main button of 42 give 92 + max(55,
            // 42) = 147. Minimized, the category counts 0 and 55 remain.
            int category = m_nCategoryHeight;
            if (m_bBackstageMode)
                category = m_bStartBackstageMode ? 0 : Theme().GetRibbonCaptionSpacing();
            else if (IsMinimized() || m_bNoActiveCategory || (!m_pActiveCategory && !m_bPrintPreviewMode))
                category = 0;
            int tabs = m_bStartBackstageMode ? 0 : m_nTabsHeight;
            height = category + std::max(m_nCaptionHeight + tabs, mainButton) + toolbarRow;
        }
    }
    // The bar's font must be out of the DC before the DC is released.
    dc.SelectObject(oldFont);
    // The real height is kept here, since the value returned may be smaller. While an auto-hidden
    // bar is shown, the frame is told only the height of the collapsed strip, by the same sum as
    // for the collapsed caption above.
    m_nBarHeight = height;
    if (m_bAutoHideShown) // over the view, which keeps its place
        height = (m_bSimplifiedMode ? 0 : m_sizeMargins.cy) +
                 CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYMENUSIZE);
    return CSize(unlimited, height);
}

// --- Places

void CZynRibbonBar::EmptyRects()
{
    // Whatever a later step skips for lack of room, or because it doesn't apply, stays hidden
    // through this reset. Plain SetRect is enough, as the elements that do get a place are set
    // again in the same pass.
    for (CRect* rect : {&m_rectCaption, &m_rectCaptionText, &m_rectCaptionButtons, &m_rectFrameIcon, &m_rectTabsArea,
                        &m_rectBackstageClose})
        rect->SetRectEmpty();
    for (auto& button : m_captionButtons)
        button->SetRect(CRect(0, 0, 0, 0));
    m_pAutoHideButton->SetRect(CRect(0, 0, 0, 0));
    m_pBackstageCloseButton->SetRect(CRect(0, 0, 0, 0));
    for (INT_PTR i = 0; i < m_arExtraElements.GetSize(); ++i)
        m_arExtraElements[i]->SetRect(CRect(0, 0, 0, 0));
}

// Places everything from the heights that CalcFixedLayout left. The caption is shared out by
// narrowing m_rectCaptionText: buttons and right-hand elements take from its right, then icon,
// main button, toolbar and left-hand elements from its left, and the title gets the rest. Tabs
// follow, then the context captions above them, then the category. Each step reads rectangles of
// the earlier ones, so the order matters.
void CZynRibbonBar::AdjustLayout()
{
    // A minimized frame has no useful client area; the old places stay until it is restored.
    if (!GetSafeHwnd() || IsIconic())
        return;
    // The frame changes its size and look before the bar hears of the new scale. Its groups would have no room in
    // between, and fields would lose the focus.
    if (m_nDpi != CZynCommonTools::GetDpiForWindow(this))
        return;
    CZynDpiContextScope dpi(this);
    CZynClientDC dc(this);
    CFont* oldFont = dc.SelectObject(GetFont());
    CRect client;
    GetClientRect(client);

    // In a dialog bar the active category fills the whole client area, with no caption, tabs or
    // toolbar around it.
    if (m_bInDialogBar) {
        if (m_pActiveCategory) {
            m_pActiveCategory->SetRect(client);
            m_pActiveCategory->RecalcLayout(&dc);
        }
        dc.SelectObject(oldFont);
        return;
    }

    // ExtendGlass decides this anew near the end of the pass. If it returns early, the flag stays
    // FALSE and the bar's own buttons get their tooltips.
    m_bVMDrawsCaption = FALSE;
    // Created at the first layout that needs it and kept in the member, so later passes don't add
    // another.
    if (m_bPrintPreview && !m_pPrintPreviewCategory && !IsFrameCaptionBar() && !m_bInDialog && GetCategoryCount() > 0)
        m_pPrintPreviewCategory = AddPrintPreviewCategory();
    EmptyRects();
    int fontHeight = FontHeight(&dc);
    // Small fonts get 2 pixels of air, larger ones 5: a height of 13 makes rows of 15, a height of
    // 16 makes rows of 21.
    m_nTextRowHeight = fontHeight + (fontHeight < 15 ? 2 : 5);

    if (m_bReplaceFrameCaption) {
        m_rectCaption = client;
        m_rectCaption.bottom = client.top + m_nCaptionHeight;
        // From here on this is the free rest of the caption. Every step that places something in
        // the caption must cut its share off, or the next one would overlap it.
        m_rectCaptionText = m_rectCaption;
        if (IsFrameIconShown() && !IsAutoHideCollapsed()) {
            int left = m_rectCaption.left + Scale(Gap) + m_sizeMargins.cx / 2 + Theme().GetRibbonQatOffset(this);
            m_rectFrameIcon = CenterVertically(m_rectCaption, left, GetSmallIconSize());
            m_rectCaptionText.left = m_rectFrameIcon.right + 1;
        }
        if (Theme().IsDwmCompositionUsed())
            m_rectCaptionText.top += GetFrameBorderHeight() / 2;
        PlaceCaptionButtons();
        PlaceCaptionElements(&dc);
    }
    // The main button goes before the toolbar because it pushes the free left edge, and before the
    // tabs because they start at its right side.
    PlaceMainButton(&dc);
    PlaceQAT(&dc);
    PlaceLeftCaptionElements(&dc);
    // These tabs take all that is left of the caption, or nothing if that is narrower than 16
    // pixels at 96 DPI. A line position of -1 stands for no tabs.
    if (m_pCaptionMDITabs) {
        BOOL room = !m_bBackstageMode && IsFrameCaptionBar() && m_rectCaptionText.Width() >= Scale(16);
        Place(m_pCaptionMDITabs, room ? m_rectCaptionText : CRect(0, 0, 0, 0), &dc);
        m_nMDITabsLineY = room ? m_rectCaptionText.bottom - 1 : -1;
    }

    CRect row = client;
    row.top = m_rectCaption.IsRectEmpty() ? client.top : m_rectCaption.bottom;
    const CRect& toolbar = m_pQAT->GetRect();
    // A toolbar below the ribbon occupies the bottom of the client area. Cutting it off here keeps
    // the category and the tabs row above it.
    if (!toolbar.IsRectEmpty() && !IsQuickAccessToolbarInCaption())
        client.bottom = toolbar.top;
    BOOL hasCategory = m_pActiveCategory && !m_bNoActiveCategory && !IsMinimized() && !m_bBackstageMode;
    // The row ends where the category begins, reckoned from the bottom. With a client bottom of
    // 147, a category of 92 and a caption of 31, it runs from 31 to 55. The maximum prevents a
    // negative height while the window is still too low.
    row.bottom = hasCategory ? std::max(row.top, client.bottom - m_nCategoryHeight) : client.bottom;
    // A row without height is the signal for PlaceTabs to hide the tabs and what stands beside
    // them.
    if (IsCollapsedToCaption() || IsAutoHideCollapsed() || IsFrameCaptionBar())
        row.bottom = row.top;
    else if (!m_bStartBackstageMode && hasCategory)
        row.bottom += Theme().GetRibbonCaptionSpacing();
    // Context captions are derived from the rectangles of their tabs, so the tabs must be in place
    // first.
    PlaceTabs(&dc, row);
    PlaceContextCaptions(&dc);

    CRect category(0, 0, 0, 0);
    // If the condition fails the rectangle stays empty, and the category is laid out in it all the
    // same, which hides its contents.
    if (hasCategory && !IsAutoHideCollapsed() && !IsCollapsedToCaption()) {
        CRect area = Theme().GetRibbonModernAreaRect(this);
        category = CRect(client.left + area.left, row.bottom + area.top, client.right - area.right,
                         client.bottom - area.bottom);
    }
    // A category that is open in a popup is not touched, or this pass would take away the place it
    // has there.
    if (m_pActiveCategory && !m_pActiveCategory->GetPopup()) {
        m_pActiveCategory->SetRect(category);
        // What lies over it, or in its place, hides the windows of its edits, too.
        CZynValueScope reset(m_pActiveCategory->m_bResetPanelsOnHide,
                             m_bBackstageMode || IsAutoHideCollapsed() || IsCollapsedToCaption());
        m_pActiveCategory->RecalcLayout(&dc);
    }

    if (m_bBackstageMode && Theme().IsRibbonFlat()) {
        // Their elements keep their places, but aren't drawn.
        for (CZynRibbonButtonsGroup* group :
             {static_cast<CZynRibbonButtonsGroup*>(m_pQAT.get()), m_pTabElements.get(), m_pCaptionElements.get()})
            group->ShowChildWindows(FALSE);
        // The back button's area covers caption and tabs row over the width of the navigation. The
        // arrow is set from the bottom up; at 96 DPI its left inset is 21 or 36, plus half the
        // margin.
        m_rectBackstageClose =
            CRect(m_rectCaption.left, m_rectCaption.top, m_rectCaption.left + GetBackstageNavigationWidth(),
                  m_rectCaption.bottom + m_nTabsHeight + Scale(Gap));
        CSize image = m_imagesBack.GetImageSize(TRUE, this);
        int left = m_rectBackstageClose.left + Scale(m_bBackstageItemsFlag ? 15 : 30) + Scale(6) + m_sizeMargins.cx / 2;
        int bottom = m_rectBackstageClose.bottom - Scale(Gap);
        m_pBackstageCloseButton->SetRect(CRect(left, bottom - image.cy, left + image.cx, bottom));
    }

    // This must precede the tooltips, because it settles whether the system draws the caption
    // buttons.
    ExtendGlass();
    dc.SelectObject(oldFont);
    if (m_bReplaceFrameCaption && !m_bVMDrawsCaption)
        UpdateCaptionButtonToolTips();
    UpdateToolTipRects();
    UpdateTabsGroup();
    RedrawAfterLayout();
}

// With DWM composition the system's buttons are used and only their room is reserved. Otherwise
// the bar places its own, from right to left. Either way the free part of the caption ends at the
// leftmost button.
void CZynRibbonBar::PlaceCaptionButtons()
{
    CWnd* frame = GetParent();
    DWORD style = frame->GetStyle();
    BOOL collapsed = IsAutoHideCollapsed();
    BOOL maximize = (style & WS_MAXIMIZEBOX) && !collapsed, minimize = (style & WS_MINIMIZEBOX) && !collapsed;
    if (Theme().IsDwmCompositionUsed()) {
        // Example: three buttons of 46 at 96 DPI reserve 138 + 10 = 148 pixels. Boxes missing from
        // the frame's style reserve nothing.
        int width = CZynCommonTools::GetCaptionButtonSize(frame, SC_CLOSE).cx + Scale(10);
        width += maximize ? CZynCommonTools::GetCaptionButtonSize(frame, SC_MAXIMIZE).cx : 0;
        width += minimize ? CZynCommonTools::GetCaptionButtonSize(frame, SC_MINIMIZE).cx : 0;
        m_rectCaptionButtons = m_rectCaption;
        m_rectCaptionButtons.left = m_rectCaption.right - width;
        m_rectCaptionText.right = m_rectCaptionButtons.left;
        return;
    }

    int width = CaptionButtonWidth(this), right = m_rectCaption.right;
    // Each call takes the next slot to the left. With a width of 47 and a right edge of 1000,
    // close gets 953 to 1000, maximize 906 to 953 and minimize 859 to 906. Without a maximize box,
    // minimize moves up into its slot.
    auto place = [&](int index) {
        m_captionButtons[index]->SetRect(
            CRect(right - width, m_rectCaption.top, right, m_rectCaption.top + m_nCaptionHeight - 1));
        right -= width;
    };
    // The collapsed strip has a single button, the one for auto-hide; the other three keep their
    // empty rectangles.
    if (collapsed) {
        m_pAutoHideButton->SetRect(CRect(right - width, m_rectCaption.top, right, m_rectCaption.bottom - 1));
        m_rectCaptionText.right = right - width;
        return;
    }
    place(2);
    if (maximize)
        place(1);
    if (minimize)
        place(0);
    if (!frame->IsIconic()) // it may come back as large as it was
        m_captionButtons[1]->SetID(frame->IsZoomed() ? SC_RESTORE : SC_MAXIMIZE);
    CMenu* menu = frame->GetSystemMenu(FALSE);
    UINT state = menu ? menu->GetMenuState(SC_CLOSE, MF_BYCOMMAND) : 0;
    // GetMenuState returns -1 for an item that doesn't exist. That value has all bits set and
    // would pass for grayed, so it is ruled out first. Without a system menu the state is 0 and
    // the button stays enabled.
    m_captionButtons[2]->m_bDisabled = state != UINT(-1) && (state & (MF_GRAYED | MF_DISABLED)) != 0;
    m_rectCaptionText.right = right;
}

void CZynRibbonBar::PlaceCaptionElements(CDC* dc)
{
    // A reference: narrowing it narrows m_rectCaptionText itself.
    CRect& free = m_rectCaptionText;
    // Going backwards from the right edge puts the last element of the array rightmost, so on
    // screen they read in array order.
    for (INT_PTR i = m_arExtraElements.GetSize() - 1; i >= 0; --i) {
        CZynBaseRibbonElement* element = m_arExtraElements[i];
        BOOL isLeft = FALSE;
        for (INT_PTR k = 0; k < m_arLeftExtraElements.GetSize(); ++k)
            isLeft |= m_arLeftExtraElements[k] == element;
        // These wait for PlaceLeftCaptionElements, as their start is known only after the toolbar
        // has its place.
        if (isLeft)
            continue;
        if (element->IsHiddenByCustomization() || IsAutoHideCollapsed()) {
            HideElement(element, dc);
            continue;
        }
        element->MeasureText(dc);
        int left = free.right - element->GetSize(dc).cx;
        // An element that doesn't fit keeps the empty rectangle from EmptyRects. The loop goes on,
        // since a narrower one may still fit.
        if (left < free.left)
            continue;
        Place(element, CRect(left, free.top + 1, free.right, free.bottom - 1), dc);
        free.right = left - Scale(Gap);
    }
    if (!IsSearchBoxInCaption())
        return;
    m_pSearchBox->MeasureText(dc);
    CSize size = m_pSearchBox->GetSize(dc);
    size.cy = std::min<int>(size.cy, m_nCaptionHeight - Scale(8));
    // Centered in the full caption, not in the free rest, whose top may have been lowered for the
    // frame border.
    CRect rect = CenterVertically(m_rectCaption, free.right - Scale(Gap) - size.cx, size);
    if (m_bVMDrawsCaption && IsFrameMaximized())
        rect.OffsetRect(0, std::max(0, int(m_rectCaption.top + Scale(4) - rect.top)));
    // Here the box is hidden if its full width doesn't fit; in the tabs row it may be narrowed
    // instead.
    if (rect.left < free.left || IsAutoHideCollapsed() || m_bBackstageMode) {
        HideElement(m_pSearchBox, dc);
        return;
    }
    Place(m_pSearchBox, rect, dc);
    free.right = rect.left - Scale(Gap);
}

void CZynRibbonBar::PlaceMainButton(CDC* dc)
{
    if (!m_pMainButton)
        return;
    if (IsAutoHideCollapsed() || IsCollapsedToCaption() || IsFrameCaptionBar() || m_bStartBackstageMode) {
        HideElement(m_pMainButton, dc);
        return;
    }
    m_pMainButton->MeasureText(dc);
    CSize content = m_pMainButton->GetImageSize(FALSE);
    const int margins = IsTabStyleMainButton() ? 2 * Theme().GetRibbonCaptionMargins().cx : 0;
    int width = std::max<int>(Scale(m_sizeMainButton.cx), content.cx + margins);
    CRect client;
    GetClientRect(client);
    // In tab style the button is the first thing in the tabs row and takes its height, so it
    // leaves the caption text alone.
    if (IsTabStyleMainButton()) {
        int top = m_rectCaption.IsRectEmpty() ? client.top : m_rectCaption.bottom;
        Place(m_pMainButton, CRect(client.left, top, client.left + width, top + m_nTabsHeight), dc);
        return;
    }
    // The other style starts near the top of the window and reaches across caption and tabs. It is
    // never narrower than high, and the caption's free part begins to its right.
    int height = std::max<int>(content.cy, Scale(m_sizeMainButton.cy));
    int top = client.top + m_sizeMargins.cy + Scale(Gap);
    Place(m_pMainButton, CRect(client.left, top, client.left + std::max(width, height), top + height), dc);
    if (!m_rectCaption.IsRectEmpty())
        m_rectCaptionText.left = std::max<int>(m_rectCaptionText.left, m_pMainButton->GetRect().right + Scale(Gap));
}

// Must follow PlaceMainButton, whose right edge is the starting point, and precede
// PlaceLeftCaptionElements, which continue from the toolbar's end.
void CZynRibbonBar::PlaceQAT(CDC* dc)
{
    if (!m_bQATVisible || m_bStartBackstageMode || m_bInDialog || IsAutoHideCollapsed() ||
        (IsCollapsedToCaption() && !IsQuickAccessToolbarInCaption())) {
        HideElement(m_pQAT.get(), dc);
        return;
    }
    m_pQAT->MeasureText(dc);
    CSize size = m_pQAT->GetLargeSize(dc);
    if (!IsQuickAccessToolbarInCaption()) {
        CRect rect;
        GetClientRect(rect);
        CRect area = Theme().GetRibbonModernAreaRect(this);
        // Below the ribbon the toolbar is a strip along the bottom edge. AdjustLayout takes its
        // top as the lower limit for the category.
        rect.top = rect.bottom - size.cy;
        rect.DeflateRect(area.left, 0, area.right, 0);
        if (!IsMinimized())
            rect.OffsetRect(0, -2 * area.top);
        Place(m_pQAT.get(), m_bBackstageMode ? CRect(0, 0, 0, 0) : rect, dc);
        return;
    }

    // In plain pixels, not scaled: the width kept free for the title before the toolbar may grow
    // further.
    constexpr int titleRoom = 50;
    CRect& free = m_rectCaptionText;
    int left = free.left + (IsFrameCaptionBar() ? 2 * Scale(Gap) : m_sizeMargins.cx / 2 + 4 * Scale(Gap));
    CRect rect = CenterVertically(m_rectCaption, left, size);
    if (m_bVMDrawsCaption)
        rect.OffsetRect(0, Scale(Gap));
    // Example: a toolbar wanting 210 to 280 with the free part ending at 300 is cut at 250, which
    // leaves 50 for the title. If nothing remains, it is hidden.
    rect.right = std::min<int>(rect.right + Scale(Gap), free.right - titleRoom);
    if (rect.right <= rect.left || size.cx == 0) {
        HideElement(m_pQAT.get(), dc);
        return;
    }
    Place(m_pQAT.get(), rect, dc);
    // The toolbar is first placed in all the room it may have, and then asked how much its
    // commands take. In 210 to 250 with commands 24 wide it shrinks to 236, using SetRect alone so
    // as not to start the placing again.
    rect.right = std::min<int>(rect.right, rect.left + m_pQAT->GetCommandsWidth() + Scale(Gap));
    m_pQAT->SetRect(rect);
    free.left = rect.right + (IsTabStyleMainButton() ? 3 * Scale(Gap) : Theme().GetQatExtraOffset());
}

// Unlike the right-hand elements, these stop at the first that doesn't fit, so none jumps ahead of
// an earlier one. PlaceContextCaptions needs their count to know whether the title may move left
// into the toolbar's former room.
void CZynRibbonBar::PlaceLeftCaptionElements(CDC* dc)
{
    m_nLeftExtraElements = 0;
    CRect& free = m_rectCaptionText;
    for (INT_PTR i = 0; i < m_arLeftExtraElements.GetSize() && !IsAutoHideCollapsed(); ++i) {
        CZynBaseRibbonElement* element = m_arLeftExtraElements[i];
        if (element->IsHiddenByCustomization())
            continue;
        element->MeasureText(dc);
        int right = free.left + element->GetSize(dc).cx;
        if (right > free.right)
            break;
        Place(element, CRect(free.left, free.top + 1, right, free.bottom - 1), dc);
        free.left = right + Scale(Gap);
        ++m_nLeftExtraElements;
    }
}

void CZynRibbonBar::PlaceTabs(CDC* dc, CRect row)
{
    // Emptied for all categories, shown or not. PlaceContextCaptions skips tabs with an empty
    // rectangle, so an old one would stretch a caption over a tab that is gone.
    for (int i = 0; i < GetCategoryCount(); ++i)
        m_arCategories[i]->GetTab().SetRect(CRect(0, 0, 0, 0));
    int visible = GetVisibleCategoryCount();
    m_bTabsShown = visible > 1 || !IsSingleTabHidden();
    m_nTabsShrinkPercent = 0;
    m_pTabs->SetRect(CRect(0, 0, 0, 0));
    if (m_bStartBackstageMode || m_nTabsHeight == 0 || row.Height() <= 0) {
        HideElement(m_pTabElements.get(), dc);
        HideElement(m_pCaptionElements.get(), dc);
        if (!IsSearchBoxInCaption())
            HideElement(m_pSearchBox, dc);
        return;
    }

    // Beside the tabs
    int left = row.left + Scale(4);
    if (m_pMainButton && !m_pMainButton->GetRect().IsRectEmpty())
        left = m_pMainButton->GetRect().right + Scale(1);
    int right = row.right;
    // The right-hand group is placed first and always gets its width; the group at the left has to
    // fit into what remains, or is hidden.
    m_pCaptionElements->MeasureText(dc);
    CSize size = m_pCaptionElements->GetSize(dc);
    size.cy = std::min<int>(size.cy, row.Height());
    Place(m_pCaptionElements.get(), CenterVertically(row, right - size.cx, size), dc);
    right -= size.cx;
    m_pTabElements->MeasureText(dc);
    size = m_pTabElements->GetSize(dc);
    size.cy = std::min<int>(size.cy, row.Height());
    if (left + size.cx > right || size.cx == 0) {
        HideElement(m_pTabElements.get(), dc);
    } else {
        Place(m_pTabElements.get(), CenterVertically(row, left, size), dc);
        left += size.cx + Scale(1);
    }

    // The maximum keeps the width from going negative when the groups on both sides meet.
    m_rectTabsArea = CRect(left, row.top, std::max(left, right - Scale(Gap)), row.bottom);
    int end = m_rectTabsArea.left;
    if (m_bTabsShown && visible > 0) {
        CSize margins = Theme().GetRibbonCaptionMargins();
        Categories list;
        GetCategoriesInOrder(list);
        // Two passes are needed: whether a tab must be cut depends on the sum of all full widths.
        int wanted = 0;
        for (INT_PTR i = 0; i < list.GetSize(); ++i) {
            if (!IsCategoryShown(list[i]))
                continue;
            CRect text(0, 0, 0, 0);
            // With DT_CALCRECT nothing is drawn; the text size is written into the rectangle.
            dc->DrawText(list[i]->GetDisplayName(TRUE), text, DT_CALCRECT | DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
            // Long names get one more pixel on each side per 40 pixels of text. Text of 80, a bar
            // margin of 4 and caption margins of 10 make 80 + 4 + 2 * (2 + 10) = 108.
            int width = text.Width() + m_sizeMargins.cx + 2 * (text.Width() / 40 + margins.cx);
            const CZynRibbonContextCaption* context = list[i]->m_pContextCaption;
            // A lone tab of a context must also carry the context's title above it, so it is at
            // least as wide as that title.
            if (context && context->GetVisibleTabCount() == 1 && GetContextCaptionsMode())
                width = std::max<int>(width, dc->GetTextExtent(context->GetText()).cx + 2 * margins.cx);
            list[i]->GetTab().m_nFullWidth = width;
            wanted += width;
        }
        // The share of each tab if all were equal. For an area of 300 and widths of 60, 100 and
        // 180, the sum of 340 is too much and the share is 100. Only the third tab is cut, to 100,
        // and the shrink percentage becomes 100 - 55 = 45. Room that the narrow tabs leave over
        // isn't given out again.
        int available = m_rectTabsArea.Width() / visible;
        BOOL tooWide = wanted > m_rectTabsArea.Width();
        for (INT_PTR i = 0; i < list.GetSize(); ++i) {
            if (!IsCategoryShown(list[i]))
                continue;
            CZynRibbonTab& tab = list[i]->GetTab();
            int width = tab.m_nFullWidth;
            tab.m_bTruncated = tooWide && width > available;
            if (tab.m_bTruncated) {
                m_nTabsShrinkPercent = std::max(m_nTabsShrinkPercent, 100 - available * 100 / width);
                width = available;
            }
            Place(&tab, CRect(end, m_rectTabsArea.top, end + width, m_rectTabsArea.bottom), dc);
            end += width;
        }
        m_pTabs->SetRect(CRect(m_rectTabsArea.left, m_rectTabsArea.top, end, m_rectTabsArea.bottom));
    }

    if (m_pSearchBox && !IsSearchBoxInCaption()) {
        m_pSearchBox->MeasureText(dc);
        size = m_pSearchBox->GetSize(dc);
        // The box gets what the tabs leave. At 96 DPI, a box of 200 in a room of 120 is narrowed
        // to 120; with less than 50 it disappears.
        int room = m_rectTabsArea.right - end - Scale(Gap);
        CRect free = row; // without the line on which the page begins
        free.bottom -= Theme().GetRibbonCaptionSpacing();
        size = CSize(std::min<int>(size.cx, room), std::min<int>(size.cy, free.Height()));
        Place(m_pSearchBox,
              room >= Scale(50) && !m_bBackstageMode ? CenterVertically(free, end + Scale(Gap), size)
                                                     : CRect(0, 0, 0, 0),
              dc);
    }
}

void CZynRibbonBar::PlaceContextCaptions(CDC* dc)
{
    for (const auto& caption : m_contextCaptions) {
        caption->SetRect(CRect(0, 0, 0, 0));
        // -1 means that there is no right edge to use. It also stays so when one of the caption's
        // tabs is truncated.
        caption->m_nLastTabRight = -1;
    }
    if (m_rectCaption.IsRectEmpty() || !GetContextCaptionsMode() || m_bBackstageMode)
        return;
    // Collects the rightmost end of the captions, behind which the title may begin.
    int end = 0; // of the captions
    BOOL shortened = FALSE;
    for (const auto& caption : m_contextCaptions) {
        CRect rect(0, 0, 0, 0);
        BOOL narrowed = FALSE;
        Elements tabs;
        caption->CollectTabs(tabs);
        for (INT_PTR i = 0; i < tabs.GetSize(); ++i) {
            const CRect& tab = tabs[i]->GetRect();
            if (tab.IsRectEmpty())
                continue;
            // The first visible tab sets the left edge and each further one moves the right edge,
            // so the tabs are taken from left to right.
            rect = rect.IsRectEmpty() ? CRect(tab.left, m_rectCaption.top, tab.right, m_rectCaption.bottom)
                                      : CRect(rect.left, rect.top, tab.right, rect.bottom);
            narrowed |= static_cast<CZynRibbonTab*>(tabs[i])->m_bTruncated;
        }
        // A caption stands where there is room: what is left of it beside the buttons.
        rect.right = std::min<int>(rect.right, m_rectCaptionText.right);
        if (rect.right <= rect.left)
            continue;
        CRect toolbar = m_pQAT->GetRect();
        // A caption must stand above its tabs, so the toolbar gives way. If it runs from 210 to
        // 280 and the caption starts at 250, it ends at 250; if the caption starts at 200, nothing
        // is left and it is hidden.
        if (IsQuickAccessToolbarInCaption() && toolbar.right > rect.left) {
            toolbar.right = std::max(toolbar.left, rect.left);
            Place(m_pQAT.get(), toolbar.Width() > 0 ? toolbar : CRect(0, 0, 0, 0), dc);
            shortened = TRUE;
        }
        caption->SetRect(rect);
        caption->m_nLastTabRight = narrowed ? -1 : rect.right;
        end = std::max<int>(end, rect.right + Scale(Gap));
    }
    // The title takes the room that the toolbar had.
    m_rectCaptionText.left = shortened && m_nLeftExtraElements == 0 ? end : std::max<int>(m_rectCaptionText.left, end);
}

void CZynRibbonBar::ExtendGlass()
{
    CWnd* frame = GetParent();
    if (!m_bReplaceFrameCaption || !Theme().IsDwmCompositionUsed() || !IsWindowVisible())
        return;
    frame->ModifyStyleEx(0, WS_EX_WINDOWEDGE);
    BOOL zoomed = frame->IsZoomed();
    m_bTabsOnGlass = !Theme().IsCaptionAreaDraggable() && !IsCollapsedToCaption() && !IsFrameCaptionBar() &&
                     (!zoomed || SystemInfo().m_bIsWindows7OrLater);
    // The glass covers the caption, plus the tabs row if the tabs lie on it and title bars have no
    // accent color: 31 + 24 = 55 pixels from the top.
    int bottom = m_rectCaption.bottom;
    if (m_bTabsOnGlass && !SystemInfo().IsAccentColorOnTitleBars())
        bottom += m_nTabsHeight;
    // The rectangle carries margins, of which only the top one is used. If the call reports
    // success, the system draws the caption and auto-hide is switched off; otherwise the margins
    // are set back to zero.
    m_bVMDrawsCaption = SystemInfo().ExtendFrameIntoClientArea(frame->m_hWnd, CRect(0, bottom, 0, 0));
    if (m_bVMDrawsCaption)
        m_bAutoHideMode = FALSE;
    else
        SystemInfo().ExtendFrameIntoClientArea(frame->m_hWnd, CRect(0, 0, 0, 0));
}

void CZynRibbonBar::RedrawAfterLayout()
{
    // The flag is good for one layout: it is read and cleared in one step. Without it the bar is
    // repainted later and without erasing, which avoids flicker.
    if (std::exchange(m_bFullRedraw, FALSE))
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_ALLCHILDREN);
    else
        Invalidate(FALSE);
}

void CZynRibbonBar::UpdateCaptionButtonToolTips()
{
    // The texts come from the system menu, looked up by command ID, and so match the user's
    // language. An entry such as "&Close\tAlt+F4" becomes "Close". PlaceCaptionButtons must have
    // set the maximize button's ID to restore or maximize before.
    CMenu* menu = GetParent()->GetSystemMenu(FALSE);
    for (auto& button : m_captionButtons) {
        CString text;
        if (menu)
            menu->GetMenuString(button->GetID(), text, MF_BYCOMMAND);
        int tab = text.Find(u'\t');
        if (tab >= 0)
            text = text.Left(tab);
        text.Remove(u'&');
        button->SetToolTipText(text);
    }
}

// --- When it is computed anew

void CZynRibbonBar::RecalcFrameLayout(BOOL redraw)
{
    if (!GetSafeHwnd())
        return;
    CFrameWnd* frame = GetFrame();
    // Without a frame window, as in a dialog, nobody else lays out the bar, so it sizes itself to
    // its parent's width.
    if (!frame) {
        CRect client;
        GetParent()->GetClientRect(client);
        int height = CalcFixedLayout(FALSE, TRUE).cy;
        if (!m_bInDialogBar)
            SetWindowPos(nullptr, 0, 0, client.Width(), height, SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOMOVE);
        return;
    }
    if (CZynCommonTools::IsWorkspaceLoadingState())
        return; // the frame does so when all is read
    // The handle is taken beforehand because the layout can run foreign code that destroys the
    // frame; after that the pointer must not be used.
    HWND window = frame->m_hWnd;
    frame->RecalcLayout();
    if (redraw && ::IsWindow(window))
        ::RedrawWindow(window, nullptr, nullptr,
                       RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_FRAME | RDW_ALLCHILDREN);
}

// Drops all that was measured and builds the layout anew. Caches are cleared even without a
// window, so that the first layout starts fresh. Then come fonts, the choice of a usable category,
// the frame's layout and the bar's own, each relying on the one before.
void CZynRibbonBar::ForceRecalcLayout(BOOL redrawFrame, BOOL refreshFonts)
{
    m_bRecalcCategoryHeight = TRUE;
    m_bLayoutPosted = FALSE;
    m_nTextRowHeight = 0;
    ForEachCategory([](CZynRibbonCategory* category) { category->ResetPanelsLayout(); });
    ForEachOwnElement([](CZynBaseRibbonElement* element) { element->ResetCachedSizes(); });
    if (!GetSafeHwnd())
        return;
    if (refreshFonts) {
        SystemInfo().UpdateFonts(); // a font that the bar was given stays
        OnFontChanged();
    }
    // Customization may have hidden the active category; another has to take its place before
    // heights and places are computed.
    if (m_pActiveCategory && m_pCustomization->IsCategoryHidden(m_pActiveCategory))
        ActivateCategory(FindFirstUsableCategory());

    // The frame's layout can end in the destruction of the bar. The guard notices that, and no
    // member may be touched afterwards.
    CZynWindowGuard window(this);
    RecalcFrameLayout();
    if (!window.IsAlive())
        return;
    // Set only now, because the frame's layout may resize the bar, and OnSize would then use up
    // the flag. AdjustLayout is called outright as no size message comes when the size stays the
    // same.
    m_bFullRedraw = TRUE;
    AdjustLayout();
    CFrameWnd* frame = GetFrame();
    if (redrawFrame && frame)
        frame->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
}

void CZynRibbonBar::OnFrameSizeChanged(int cx, int cy)
{
    if (IsFrameCaptionBar() || !GetSafeHwnd())
        return;
    // The limits grow with the DPI: 250 by 300 at 96 DPI, 375 by 450 at 144.
    BOOL collapsed = cy < Scale(250) || cx < Scale(300);
    if (collapsed == IsCollapsedToCaption())
        return;
    m_nRibbonState = collapsed ? m_nRibbonState | StateCollapsed : m_nRibbonState & ~StateCollapsed;
    if (collapsed && m_pMainButton)
        m_pMainButton->SetRect(CRect(0, 0, 0, 0));
    // Posted, not done at once, so that the frame can finish its own resizing first. The main
    // button is emptied above because the old rectangle would otherwise remain until the message
    // arrives.
    PostMessage(ZYLM_POSTRECALCLAYOUT);
}

void CZynRibbonBar::OnSize(UINT type, int cx, int cy)
{
    CZynControlBar::OnSize(type, cx, cy);
    BOOL zoomed = IsFrameMaximized();
    // The exchange stands first in the condition on purpose: further right it could be skipped,
    // and m_bWasZoomed would go stale.
    if (std::exchange(m_bWasZoomed, zoomed) != zoomed || m_bVMDrawsCaption ||
        (!IsQuickAccessToolbarInCaption() && !IsMinimized()))
        m_bFullRedraw = TRUE;
    CWnd* frame = GetParent();
    // Auto-hide belongs to a maximized frame and ends when the frame is restored. Minimized or
    // hidden frames are left out, since they may come back maximized.
    if (m_bAutoHideMode && !zoomed && !frame->IsIconic() && frame->IsWindowVisible())
        SetAutoHideMode(FALSE);
    AdjustLayout();
}

void CZynRibbonBar::OnSizing(UINT side, LPRECT rect)
{
    // Open popups hang at positions that the resizing makes wrong, so they are closed first.
    CloseAllPopupMenus();
    CZynControlBar::OnSizing(side, rect);
}
