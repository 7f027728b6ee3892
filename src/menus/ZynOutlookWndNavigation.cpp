// The shortcut bar's tab window as a navigation pane: the active page's name above the page, below it page buttons and
// a bar with icons of the other pages. A splitter changes how many buttons there are.

#include "core/ZynCommonTools.h"
#include "menus/ZynOutlookBar.h"
#include "menus/ZynOutlookBarToolBar.h"
#include "menus/ZynOutlookWnd.h"
#include "theme/ZynVisualManager.h"

BOOL CZynOutlookWnd::IsNavigationPane() const
{
    CZynOutlookBar* pBar = GetBar();
    return pBar && pBar->IsNavigationPane();
}

BOOL CZynOutlookWnd::IsToolBarOnly() const
{
    CZynOutlookBar* pBar = GetBar();
    return pBar && pBar->IsToolBarOnly();
}

void CZynOutlookWnd::UpdateNavigationPane()
{
    if (!IsNavigationPane()) {
        m_pToolBar.reset();
    } else if (!m_pToolBar) {
        m_pToolBar = std::make_unique<CZynOutlookBarToolBar>(*this);
        if (!m_pToolBar->CreateEx(this, TBSTYLE_FLAT, CZynOutlookBarPane::Style, CRect(0, 0, 0, 0), AFX_IDW_TOOLBAR)) {
            m_pToolBar.reset();
        } else {
            m_pToolBar->SetOwner(this);
            m_pToolBar->SetBarStyle(m_pToolBar->GetBarStyle() & ~(CBRS_BORDER_ANY | CBRS_GRIPPER));
        }
    }
    m_rectCaption.SetRectEmpty();
    m_rectSplitter.SetRectEmpty();
    RecalcLayout();
}

void CZynOutlookWnd::LayoutNavigationPane(CRect rectClient)
{
    CZynVisualManager* pTheme = CZynVisualManager::GetInstance();
    int nToolBar = m_pToolBar ? int(m_pToolBar->CalcCellSize().cy) : 0;
    int nVisible = IsToolBarOnly() ? 0 : GetVisibleTabsNum();
    if (m_nWantedPageButtons == -1 || m_nWantedPageButtons > nVisible)
        m_nWantedPageButtons = nVisible;
    m_nFittingPageButtons =
        std::clamp((rectClient.Height() - m_nTabsHeight - nToolBar) / (2 * m_nTabsHeight), 0, nVisible);
    int nShown = std::min(m_nFittingPageButtons, m_nWantedPageButtons);

    BOOL bLarge = pTheme->UseLargeCaptionFont();
    int nText = bLarge ? CZynCommonTools::GetMediumTextHeight(this) : CZynCommonTools::GetTextHeight(this);
    m_rectCaption = rectClient;
    if (pTheme->HasShortcutBarBorders(this))
        m_rectCaption.top += CZynCommonTools::ScaleByDpi(4, this) - 1;
    m_rectCaption.bottom = m_rectCaption.top + nText + CZynCommonTools::ScaleByDpi(bLarge ? 5 : 7, this);

    int nToolBarTop = rectClient.bottom - nToolBar;
    m_rectSplitter.SetRectEmpty();
    m_rectPage.top = m_rectCaption.bottom;
    m_rectPage.bottom = nToolBarTop - 1;
    if (!IsToolBarOnly()) {
        m_rectSplitter = rectClient;
        m_rectSplitter.bottom = nToolBarTop - nShown * m_nTabsHeight;
        m_rectSplitter.top =
            m_rectSplitter.bottom - CZynCommonTools::ScaleByDpi(pTheme->GetShortcutBarButtonMargin(), this);
        m_rectPage.bottom = m_rectSplitter.top;
    }
    m_rectPage.bottom = std::max(m_rectPage.top, m_rectPage.bottom);

    int y = m_rectSplitter.bottom;
    for (const auto& pTab : m_tabs) {
        pTab->m_rect.SetRectEmpty();
        if (!pTab->m_bVisible || IsToolBarOnly() || y + m_nTabsHeight > nToolBarTop)
            continue;
        pTab->m_rect = CRect(rectClient.left, y, rectClient.right + 1, y + m_nTabsHeight);
        y += m_nTabsHeight;
    }
    if (m_pToolBar) {
        ::SetWindowPos(m_pToolBar->m_hWnd, HWND_TOP, rectClient.left, nToolBarTop, rectClient.Width(), nToolBar,
                       SWP_NOACTIVATE | SWP_SHOWWINDOW);
        m_pToolBar->Fill();
    }
}

void CZynOutlookWnd::DrawNavigationPane(CDC* pDC)
{
    CZynVisualManager* pTheme = CZynVisualManager::GetInstance();
    COLORREF color = SystemInfo().m_clrBarText;
    pTheme->DrawShortcutBarCaption(pDC, m_rectCaption, color);
    CRect rectText = m_rectCaption;
    rectText.DeflateRect(CZynCommonTools::ScaleByDpi(4, this), 0);
    CFont* pOldFont = pDC->SelectObject(pTheme->UseLargeCaptionFont() ? CZynCommonTools::GetMediumFont(this)
                                                                      : CZynCommonTools::GetRegularFont(this));
    COLORREF clrOld = pDC->SetTextColor(color);
    int nOldMode = pDC->SetBkMode(TRANSPARENT);
    pDC->DrawText(GetPageLabel(m_nActiveTab), rectText, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS);
    pDC->SetBkMode(nOldMode);
    pDC->SetTextColor(clrOld);
    pDC->SelectObject(pOldFont);
    if (!m_rectSplitter.IsRectEmpty())
        pTheme->DrawShortcutBarFrame(pDC, m_rectSplitter);
}

// --- How many page buttons there are

void CZynOutlookWnd::SetWantedPageButtons(int nCount)
{
    m_nWantedPageButtons = std::max(nCount, -1);
    RecalcLayout();
}

BOOL CZynOutlookWnd::CanShowMorePageButtons() const
{
    return m_nWantedPageButtons < m_nFittingPageButtons;
}

BOOL CZynOutlookWnd::CanShowFewerPageButtons() const
{
    return m_nWantedPageButtons > 0;
}

void CZynOutlookWnd::OnChangeTabs()
{
    m_nWantedPageButtons = -1;
}

void CZynOutlookWnd::OnLButtonDown(UINT nFlags, CPoint point)
{
    if (!m_rectSplitter.PtInRect(point)) {
        CZynBaseTabWnd::OnLButtonDown(nFlags, point);
        return;
    }
    m_bSplitterDrag = TRUE;
    SetCapture();
}

void CZynOutlookWnd::OnMouseMove(UINT nFlags, CPoint point)
{
    if (!m_bSplitterDrag) {
        CZynBaseTabWnd::OnMouseMove(nFlags, point);
        return;
    }
    // A button more or fewer for each one's height between splitter and mouse.
    int nShown = std::min(m_nWantedPageButtons, m_nFittingPageButtons);
    int nCount =
        std::clamp(nShown + int(m_rectSplitter.CenterPoint().y - point.y) / m_nTabsHeight, 0, GetVisibleTabsNum());
    if (nCount != m_nWantedPageButtons && nCount != nShown)
        SetWantedPageButtons(nCount);
}

void CZynOutlookWnd::OnLButtonUp(UINT nFlags, CPoint point)
{
    if (!m_bSplitterDrag) {
        CZynBaseTabWnd::OnLButtonUp(nFlags, point);
        return;
    }
    m_bSplitterDrag = FALSE;
    ::ReleaseCapture();
}

void CZynOutlookWnd::OnCancelMode()
{
    m_bSplitterDrag = FALSE;
    CZynBaseTabWnd::OnCancelMode();
}
