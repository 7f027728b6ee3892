// The shortcut bar's tab window as a navigation pane: the active page's name above the page, below it page buttons and
// a bar with icons of the other pages. A splitter changes how many buttons there are.

#include <algorithm>
#include <set>

#include "core/ZynCommonTools.h"
#include "drawing/ZynImageStrip.h"
#include "menus/ZynOutlookBar.h"
#include "menus/ZynOutlookBarToolBar.h"
#include "menus/ZynOutlookOptionsDlg.h"
#include "menus/ZynOutlookWnd.h"
#include "theme/ZynVisualManager.h"

BOOL CZynOutlookWnd::IsNavigationPane() const
{
    CZynOutlookBar* bar = GetBar();
    return bar && bar->IsNavigationPane();
}

BOOL CZynOutlookWnd::IsToolBarOnly() const
{
    CZynOutlookBar* bar = GetBar();
    return bar && bar->IsToolBarOnly();
}

// Makes or removes the bar at the bottom to match the look. If the bar can't be created the
// pointer stays null, and the layout then gives it no height.
void CZynOutlookWnd::UpdateNavigationPane()
{
    if (!IsNavigationPane()) {
        m_pToolBar.reset();
    } else if (!m_pToolBar) {
        m_pToolBar = std::make_unique<CZynOutlookBarToolBar>(*this);
        if (!m_pToolBar->CreateEx(this, TBSTYLE_FLAT, CZynOutlookBarPane::Style, CRect(0, 0, 0, 0), AFX_IDW_TOOLBAR)) {
            m_pToolBar.reset();
        } else {
            // As owner, this window receives the bar's commands.
            m_pToolBar->SetOwner(this);
            m_pToolBar->SetBarStyle(m_pToolBar->GetBarStyle() & ~(CBRS_BORDER_ANY | CBRS_GRIPPER));
        }
    }
    // OnLButtonDown tests the splitter in either look, so a rectangle left from the navigation
    // pane would still start a drag.
    m_rectCaption.SetRectEmpty();
    m_rectSplitter.SetRectEmpty();
    RecalcLayout();
}

// Divides the window from top to bottom: caption, page, splitter, page buttons, bar. The lower
// parts are measured from the bottom upwards, and the page gets what remains.
void CZynOutlookWnd::LayoutNavigationPane(CRect clientRect)
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    int toolBar = m_pToolBar ? int(m_pToolBar->CalcCellSize().cy) : 0;
    int visible = IsToolBarOnly() ? 0 : GetVisibleTabsNum();
    // Dividing by twice a button's height leaves about half of the room to the page. With a height
    // of 600, buttons of 30 and a bar of 30, (600 - 30 - 30) / 60 = 9 would fit; with five visible
    // pages it is 5.
    m_nFittingPageButtons =
        std::clamp((clientRect.Height() - m_nTabsHeight - toolBar) / (2 * m_nTabsHeight), 0, visible);
    // The wish itself isn't changed when there is too little room, so the buttons come back when
    // the window grows.
    int shown =
        m_nWantedPageButtons == -1 ? m_nFittingPageButtons : std::min(m_nFittingPageButtons, m_nWantedPageButtons);

    BOOL large = theme->UseLargeCaptionFont();
    int text = large ? CZynCommonTools::GetMediumTextHeight(this) : CZynCommonTools::GetTextHeight(this);
    m_rectCaption = clientRect;
    const int top = clientRect.top;
    if (theme->HasShortcutBarBorders(this))
        m_rectCaption.top += CZynCommonTools::ScaleByDpi(4, this) - 1;
    m_rectCaption.bottom = m_rectCaption.top + text + CZynCommonTools::ScaleByDpi(large ? 5 : 7, this);
    // Without a caption only the strip for the theme's border is left of it, perhaps with no
    // height. The rectangle is still needed, as the page starts at its bottom.
    if (!m_bCaption)
        m_rectCaption = CRect(clientRect.left, top, clientRect.right, m_rectCaption.top);

    int toolBarTop = clientRect.bottom - toolBar;
    m_rectSplitter.SetRectEmpty();
    m_rectPage.top = m_rectCaption.bottom;
    m_rectPage.bottom = toolBarTop - 1;
    // With only the bar there are no buttons to share out, so the splitter stays empty and can't
    // be grabbed.
    if (!IsToolBarOnly()) {
        m_rectSplitter = clientRect;
        m_rectSplitter.bottom = toolBarTop - shown * m_nTabsHeight;
        m_rectSplitter.top =
            m_rectSplitter.bottom - CZynCommonTools::ScaleByDpi(theme->GetShortcutBarButtonMargin(), this);
        m_rectPage.bottom = m_rectSplitter.top;
    }
    // In a very low window the parts at the bottom may reach above the caption; the page then has
    // no height instead of a negative one.
    m_rectPage.bottom = std::max(m_rectPage.top, m_rectPage.bottom);

    // The splitter's bottom was chosen so that exactly the wanted number fits above the bar.
    // Further pages keep an empty rectangle, by which GetVisiblePageButtonsNum knows that they
    // have no button.
    int y = m_rectSplitter.bottom;
    for (const auto& tab : m_tabs) {
        tab->m_rect.SetRectEmpty();
        if (!tab->m_bVisible || IsToolBarOnly() || y + m_nTabsHeight > toolBarTop)
            continue;
        tab->m_rect = CRect(clientRect.left, y, clientRect.right + 1, y + m_nTabsHeight);
        y += m_nTabsHeight;
    }
    // Needs the final caption and page rectangles, so it can't come earlier.
    LayoutCaptionParts();
    if (m_pToolBar) {
        ::SetWindowPos(m_pToolBar->m_hWnd, HWND_TOP, clientRect.left, toolBarTop, clientRect.Width(), toolBar,
                       SWP_NOACTIVATE | SWP_SHOWWINDOW);
        m_pToolBar->Fill();
    }
}

void CZynOutlookWnd::DrawNavigationPane(CDC* dc)
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    if (m_bCaption && !m_bCollapsed) {
        COLORREF color = SystemInfo().m_clrBarText;
        theme->DrawShortcutBarCaption(dc, m_rectCaption, color);
        CRect textRect = m_rectCaption;
        textRect.DeflateRect(CZynCommonTools::ScaleByDpi(4, this), 0);
        // A long name ends in an ellipsis before the button instead of running under it.
        if (m_bMinimizeButton)
            textRect.right = std::min(textRect.right, m_parts[MinimizeButton].left);
        CFont* oldFont = dc->SelectObject(theme->UseLargeCaptionFont() ? CZynCommonTools::GetMediumFont(this)
                                                                       : CZynCommonTools::GetRegularFont(this));
        COLORREF oldColor = dc->SetTextColor(color);
        int oldMode = dc->SetBkMode(TRANSPARENT);
        dc->DrawText(GetPageLabel(m_nActiveTab), textRect, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS);
        dc->SetBkMode(oldMode);
        dc->SetTextColor(oldColor);
        dc->SelectObject(oldFont);
    }
    if (m_bSeparatorLine && !m_bCollapsed) {
        CRect rect;
        GetClientRect(rect);
        rect.top = m_rectCaption.bottom;
        // The clip region is restored afterwards, or the splitter and what follows it would be cut
        // off at the page's bottom.
        int saved = dc->SaveDC();
        dc->IntersectClipRect(rect.left, rect.top, rect.right, m_rectPage.bottom); // the buttons have their own
        theme->DrawShortcutBarSeparatorLine(dc, rect);
        dc->RestoreDC(saved);
    }
    if (!m_rectSplitter.IsRectEmpty())
        theme->DrawShortcutBarFrame(dc, m_rectSplitter);
    // Drawn last, because the caption's background would cover the button.
    DrawCaptionParts(dc);
}

void CZynOutlookWnd::SetCaptionShown(BOOL show)
{
    m_bCaption = show;
    RecalcLayout();
}

void CZynOutlookWnd::SetSeparatorLine(BOOL line)
{
    // LayoutNavigationPane sets no room aside for the line, so painting again is enough.
    m_bSeparatorLine = line;
    if (GetSafeHwnd())
        Invalidate();
}

// --- The images of the bar at the bottom

BOOL CZynOutlookWnd::SetToolbarImageList(UINT resourceId, int cx, COLORREF transparentColor, BOOL remember)
{
    if (!IsNavigationPane())
        return FALSE;
    // Kept in case the new images can't be loaded; a later reload then still refers to the earlier
    // resource.
    const auto previous = m_toolBarResource;
    m_toolBarResource = {resourceId, cx, transparentColor,
                         AfxFindResourceHandle(MAKEINTRESOURCEW(resourceId), RT_BITMAP)};
    const BOOL loaded = LoadToolBarImages();
    // An id of 0 means that nothing is to be loaded again: LoadToolBarImages then returns at once
    // and leaves the present images as they are.
    if (!loaded)
        m_toolBarResource = previous;
    else if (!remember)
        m_toolBarResource.id = 0;
    RecalcLayout();
    return loaded;
}

BOOL CZynOutlookWnd::LoadToolBarImages()
{
    if (m_toolBarResource.id == 0)
        return FALSE;
    CZynImageStrip strip;
    strip.EnableRTLMirror(FALSE);
    // The images are square, so the one width given describes them fully.
    strip.m_sizeImage = CSize(m_toolBarResource.cx, m_toolBarResource.cx);
    strip.m_clrTransparent = m_toolBarResource.transparentColor;
    strip.m_nThemeKind = 1; // always, as for toolbars
    if (!strip.Load(m_toolBarResource.id, m_toolBarResource.instance))
        return FALSE;
    strip.Scale(CZynCommonTools::GetDpiScale(this), FALSE);
    m_toolBarImages.DeleteImageList();
    if (!strip.ExportToImageList(m_toolBarImages))
        return FALSE;
    // Taken after scaling, so that GetToolbarImageSize gives pixels of the present resolution.
    m_sizeToolBarImage = strip.GetImageSize();
    return TRUE;
}

CImageList* CZynOutlookWnd::GetToolbarImageList()
{
    return m_toolBarImages.GetSafeHandle() ? &m_toolBarImages : nullptr;
}

// --- The pages as the user wants them

void CZynOutlookWnd::ShowOptionsDialog()
{
    std::vector<int> defaultOrder;
    for (const auto& tab : m_tabs)
        defaultOrder.push_back(tab->m_nTabId);
    std::ranges::sort(defaultOrder); // as the program has added them
    CZynOutlookOptionsDlg dialog(*this, GetBar() ? defaultOrder : std::vector<int>());
    // The dialog runs its own message loop, in which this window can be destroyed. The handle is a
    // local copy, so it can be tested without touching the object.
    const HWND window = m_hWnd;
    if (dialog.DoModal() != IDOK || !::IsWindow(window))
        return;

    std::vector<int> order;
    std::set<int> taken;
    // The dialog speaks of ids, because indices may have changed while it was open; they are
    // translated back here.
    for (const auto& [id, visible] : dialog.GetPages()) {
        const int tab = GetTabByID(id);
        if (tab == -1)
            continue; // gone meanwhile
        order.push_back(tab);
        taken.insert(tab);
        if (!IsTabVisible(tab) != !visible)
            ShowTab(tab, visible, FALSE);
    }
    // Pages that the dialog didn't know go to the end, so the order names every page once. If it
    // gave 2, 0, 1 and a page 3 has been added, the result is 2, 0, 1, 3.
    for (int i = 0; i < GetTabsNum(); i++)
        if (!taken.contains(i))
            order.push_back(i);
    SetTabsOrder(order);
}

// Counts the pages with a button, not all visible ones: those without room have an empty
// rectangle.
int CZynOutlookWnd::GetVisiblePageButtonsNum() const
{
    int count = 0;
    for (const auto& tab : m_tabs)
        count += tab->m_bVisible && !tab->m_rect.IsRectEmpty();
    return count;
}

// --- How many page buttons there are

void CZynOutlookWnd::SetWantedPageButtons(int count)
{
    // Every negative number becomes -1, which stands for as many as fit.
    m_nWantedPageButtons = std::max(count, -1);
    RecalcLayout();
}

BOOL CZynOutlookWnd::CanShowMorePageButtons() const
{
    return GetVisiblePageButtonsNum() < m_nFittingPageButtons;
}

BOOL CZynOutlookWnd::CanShowFewerPageButtons() const
{
    return GetVisiblePageButtonsNum() > 0;
}

void CZynOutlookWnd::ChoosePageButtons(int count)
{
    // With four visible pages, a choice of 4 is kept as -1 and 3 stays 3. One fewer than no
    // buttons arrives as -1 and must become 0, since -1 would mean the opposite.
    SetWantedPageButtons(count < GetVisibleTabsNum() ? std::max(count, 0) : -1); // also those that are still to come
}

void CZynOutlookWnd::OnLButtonDown(UINT flags, CPoint point)
{
    if (const int part = HitTestPart(point); part != NoPart) {
        // The flag is taken back by whichever part is pressed, so it can swallow one press at
        // most.
        if (!std::exchange(m_bClosedByPress, FALSE) || part != CollapsedCaption)
            SetPressedPart(part);
        return;
    }
    if (!m_rectSplitter.PtInRect(point)) {
        m_SecondClick.Await(GetCurrentMessage()->pt);
        CZynBaseTabWnd::OnLButtonDown(flags, point);
        return;
    }
    m_bSplitterDrag = TRUE;
    // Captured, so that the drag goes on when the mouse leaves the window.
    SetCapture();
}

void CZynOutlookWnd::OnMouseMove(UINT flags, CPoint point)
{
    if (!m_bSplitterDrag) {
        SetHotPart(HitTestPart(point));
        if (m_nHotPart == NoPart)
            CZynBaseTabWnd::OnMouseMove(flags, point);
        return;
    }
    // A button more or fewer for each one's height between splitter and mouse.
    const int shown = GetVisiblePageButtonsNum();
    // With the splitter's centre at 400, the mouse at 335 and buttons of 30, 65 / 30 gives two
    // more. Less than a full height changes nothing. The new layout moves the splitter towards the
    // mouse, so the next move is measured from there.
    const int count =
        std::clamp(shown + int(m_rectSplitter.CenterPoint().y - point.y) / m_nTabsHeight, 0, m_nFittingPageButtons);
    if (count != shown)
        ChoosePageButtons(count);
}

void CZynOutlookWnd::OnLButtonUp(UINT flags, CPoint point)
{
    if (m_nPressedPart != NoPart) {
        const int part = m_nPressedPart;
        // Cleared before the part acts, as acting changes the layout or opens a window. A release
        // elsewhere only cancels the press.
        SetPressedPart(NoPart);
        if (HitTestPart(point) == part)
            PressPart(part);
        return;
    }
    if (!m_bSplitterDrag) {
        CZynBaseTabWnd::OnLButtonUp(flags, point);
        return;
    }
    m_bSplitterDrag = FALSE;
    ::ReleaseCapture();
}

// Windows sends this when something such as a dialog takes over the mouse. The release of the
// button may then never arrive, so drag and press end here.
void CZynOutlookWnd::OnCancelMode()
{
    m_bSplitterDrag = FALSE;
    SetHotPart(NoPart);
    SetPressedPart(NoPart);
    CZynBaseTabWnd::OnCancelMode();
}
