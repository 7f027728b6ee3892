#include "menus/ZynTabWnd.h"

#include "bars/ZynBaseTabbedBar.h"
#include "bars/docking/ZynDragHighlightWnd.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynTooltipFactory.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGlyphImages.h"
#include "resources/bars/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynTabButton, CZynButton)

void CZynTabButton::OnFillBackground(CDC* pDC, CRect rect)
{
    CZynVisualManager::GetInstance()->DrawTabButton(pDC, rect, this, &m_tabs);
}

void CZynTabButton::OnDrawBorder(CDC* pDC, CRect& rect, UINT nState)
{
    if (hot || IsPressed())
        CZynVisualManager::GetInstance()->DrawTabButtonBorder(pDC, rect, this, nState, &m_tabs);
}

IMPLEMENT_DYNCREATE(CZynTabWnd, CZynBaseTabWnd)

BEGIN_MESSAGE_MAP(CZynTabWnd, CZynBaseTabWnd)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_SETFOCUS()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_CANCELMODE()
ON_WM_MOUSEWHEEL()
ON_WM_SETCURSOR()
ON_WM_TIMER()
ON_WM_HSCROLL()
ON_MESSAGE(WM_PRINTCLIENT, &CZynTabWnd::OnPrintClient)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynTabWnd::OnDpiChangedAfterParent)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynTabWnd::OnUpdateToolTips)
END_MESSAGE_MAP()

CZynTabWnd::CZynTabWnd()
{
    m_bDestroyTabWnd = TRUE;
}

CZynTabWnd::~CZynTabWnd() = default;

BOOL CZynTabWnd::Create(Style style, const RECT& rect, CWnd* pParentWnd, UINT nID, Location location, BOOL bCloseButton)
{
    m_style = style;
    m_location = location;
    m_bCloseInStrip = bCloseButton;
    m_bScrollButtons = style != Tabs3D && style != Rounded && style != Dots;
    m_bHotTracking |= style == OneNote;
    return CZynBaseTabWnd::Create(SystemInfo().RegisterWindowClass(u"ZynTabWnd"), u"",
                                  WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN, rect, pParentWnd, nID);
}

int CZynTabWnd::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynBaseTabWnd::OnCreate(lpCreateStruct) == -1)
        return -1;
    CreateButtons();
    CreateToolTips();
    RecalcTabsHeight();
    return 0;
}

BOOL CZynTabWnd::ModifyTabStyle(Style style, BOOL bRecreateButtons)
{
    m_style = style;
    m_bHotTracking |= style == OneNote;
    if (!GetSafeHwnd())
        return TRUE;
    if (bRecreateButtons) {
        m_bScrollButtons = style != Tabs3D && style != Rounded && style != Dots && style != Underline;
        CreateButtons();
    }
    UpdateButtonGlyphs();
    RecalcTabsHeight();
    if (bRecreateButtons)
        RecalcLayout();
    return TRUE;
}

void CZynTabWnd::CreateToolTips()
{
    for (CToolTipCtrl** ppTips : {&m_pToolTip, &m_pCloseToolTip}) {
        if (ppTips == &m_pToolTip && IsFlatTab())
            continue;
        CZynTooltipFactory::CreateToolTip(*ppTips, this, CZynTooltipFactory::Tabs);
        if (!AfxGetSafeHwnd(*ppTips))
            continue;
        for (int i = 0; i < GetTabsNum(); i++) {
            CString strLabel = CZynBaseTabWnd::GetTabLabel(i);
            BOOL bAsk = ppTips == &m_pCloseToolTip || IsToolTipCallback();
            (*ppTips)->AddTool(this, bAsk ? LPSTR_TEXTCALLBACKW : LPCTSTR(strLabel), CRect(0, 0, 0, 0),
                               m_tabs[i]->m_nTabId);
        }
    }
}

void CZynTabWnd::OnDestroyTabs()
{
    KillTimer(ImageTimer);
    m_indicator.Stop();
    CZynBaseTabWnd::OnDestroyTabs();
}

// --- Settings

void CZynTabWnd::SetLocation(Location location)
{
    if (location != m_location)
        CZynBaseTabWnd::SetLocation(location);
}

void CZynTabWnd::SetSingleTabHidden(BOOL bHide)
{
    CZynBaseTabWnd::SetSingleTabHidden(bHide);
    SyncScrollBar();
}

void CZynTabWnd::EnableTabCloseButtons(CloseButtons mode)
{
    m_closeButtons = mode;
    RecalcLayout();
    EnsureVisible(m_nActiveTab);
}

void CZynTabWnd::EnableTabListMenu(BOOL bEnable, int nGlyphStyle)
{
    if (IsFlatTab() && !m_bScrollButtons)
        return;
    m_bTabList = bEnable;
    m_nTabListGlyph = nGlyphStyle;
    m_nScrollOffset = m_nFirstShown = 0;
    if (!GetSafeHwnd())
        return;
    UpdateButtonGlyphs();
    RecalcLayout();
    EnsureVisible(m_nActiveTab);
}

void CZynTabWnd::AutoHideScrollButtons(BOOL bHide)
{
    m_bAutoHideButtons = bHide;
    for (int nRole : {Left, Right})
        if (m_buttons[nRole])
            m_buttons[nRole]->ShowWindow(SW_SHOWNOACTIVATE);
    UpdateButtons();
    RecalcLayout();
}

void CZynTabWnd::SetButtonsVisible(BOOL bVisible)
{
    m_bButtonsVisible = bVisible;
    RecalcLayout();
}

void CZynTabWnd::SetActiveTabBoldFont(BOOL bBold)
{
    m_bBoldActive = bBold && !IsFlatTab();
    RecalcLayout();
}

void CZynTabWnd::HideNoTabs(BOOL bHide)
{
    m_bHideNoTabs = bHide;
    RecalcLayout();
}

void CZynTabWnd::SetTabOffset(int nPixels)
{
    m_nTabOffset = nPixels;
    RefreshLayout();
}

void CZynTabWnd::SetExtendLastTab(ExtendLast mode)
{
    m_extendLast = mode;
    m_nExtendedTab = -1;
    RecalcLayout();
}

void CZynTabWnd::SetResizeMode(ResizeBar mode)
{
    m_resizeBar = mode;
    RecalcLayout();
}

void CZynTabWnd::SetImagePlace(ImagePlace place)
{
    m_imagePlace = place;
    RefreshLayout();
}

void CZynTabWnd::SetTabWidthLimits(int nMin, int nMax)
{
    m_nMinTabWidth = nMin;
    m_nMaxTabWidth = nMax;
    RecalcLayout();
}

void CZynTabWnd::SetDocumentAreaFocused(BOOL bFocused)
{
    m_bDocumentAreaFocused = bFocused;
    if (GetSafeHwnd() && (bFocused || ClearSelection() == 0))
        RedrawTabStrip();
}

BOOL CZynTabWnd::SetImageList(UINT nResourceId, int cx, COLORREF clrTransparent)
{
    return !IsFlatTab() && CZynBaseTabWnd::SetImageList(nResourceId, cx, clrTransparent);
}

void CZynTabWnd::EnableNewTab(BOOL bEnable)
{
    if (!bEnable == !m_bNewTab)
        return;
    if (bEnable) {
        auto pTab = std::make_unique<CZynTabRecord>(nullptr, m_strNewTabLabel, -1, TakeTabId(), FALSE);
        pTab->m_bNewTab = TRUE;
        AddRecord(std::move(pTab), -1);
        m_bNewTab = TRUE;
    } else {
        m_bRemoveNewTab = TRUE;
        RemoveTab(GetTabsNum() - 1, FALSE);
        m_bRemoveNewTab = FALSE;
        m_bNewTab = FALSE;
    }
    RecalcLayout();
}

void CZynTabWnd::SetStripCloseButton(BOOL bShow)
{
    if (!m_bCloseInStrip == !bShow)
        return;
    m_bCloseInStrip = bShow;
    RecalcLayout();
}

void CZynTabWnd::SetExtraTabHeight(int nPixels)
{
    if (std::exchange(m_nExtraTabHeight, nPixels) == nPixels)
        return;
    RecalcTabsHeight();
    RecalcLayout();
}

void CZynTabWnd::SetNewTabLabel(const CString& strLabel)
{
    if (strLabel == m_strNewTabLabel)
        return;
    m_strNewTabLabel = strLabel;
    if (m_bNewTab)
        m_tabs.back()->m_strLabel = strLabel;
    RecalcLayout();
}

void CZynTabWnd::SwapTabs(int nFirst, int nSecond)
{
    CZynBaseTabWnd::SwapTabs(nFirst, nSecond);
    ResetScrolling();
}

void CZynTabWnd::MoveTab(int nFrom, int nTo)
{
    ResetScrolling();
    CZynBaseTabWnd::MoveTab(nFrom, nTo);
}

// --- Activation

void CZynTabWnd::ActivateTabWnd(CWnd* pWnd)
{
    if (SystemInfo().m_bTabsFocusPages)
        CZynBaseTabWnd::ActivateTabWnd(pWnd);
}

BOOL CZynTabWnd::SetActiveTab(int nIndex)
{
    if (!GetTab(nIndex))
        return FALSE;
    if (nIndex == m_nActiveTab) {
        ActivateMDITab(nIndex);
        return TRUE;
    }
    m_indicator.Stop();
    m_indicator.m_rectStart.SetRectEmpty();
    if (IsNewTabPseudo(nIndex)) {
        if (GetTabsNum() < 2)
            return FALSE;
        if (--nIndex == m_nActiveTab)
            return TRUE;
    }
    CWnd* pNewPage = GetTabWndRaw(nIndex);
    if (!AfxGetSafeHwnd(pNewPage))
        return FALSE;
    HWND hWnd = m_hWnd;
    if (FireChangingActiveTab(nIndex) || !::IsWindow(hWnd) || !GetTab(nIndex))
        return FALSE;

    int nOldTab = m_nActiveTab;
    CWnd* pOldPage = GetActiveWnd();
    m_nActiveTab = nIndex;
    ShowActivePage(pOldPage, pNewPage);
    if (!::IsWindow(hWnd))
        return FALSE;
    if (m_bBoldActive || IsTabCloseButton() || m_nTabOffset > 0)
        RecalcLayout();
    EnsureVisible(nIndex);
    SyncScrollBar();
    OnActiveLabelChanged();
    StartIndicator(nOldTab);
    RedrawWindow();

    if (nOldTab != -1) {
        CFrameWnd* pFrame =
            pNewPage->IsKindOf(RUNTIME_CLASS(CView)) && !m_bFocusViewsDirectly ? pNewPage->GetParentFrame() : nullptr;
        if (pFrame)
            pFrame->SetActiveView(static_cast<CView*>(pNewPage));
        else
            ActivateTabWnd(pNewPage);
        if (!::IsWindow(hWnd))
            return FALSE;
    }
    if (m_bCloseInStrip && m_buttons[Close]) {
        CMenu* pMenu = pNewPage->GetSystemMenu(FALSE);
        UINT nState = pMenu ? pMenu->GetMenuState(SC_CLOSE, MF_BYCOMMAND) : 0;
        m_buttons[Close]->EnableWindow(nState == UINT(-1) || !(nState & (MF_DISABLED | MF_GRAYED)));
    }
    FireChangeActiveTab(m_nActiveTab);
    return ::IsWindow(hWnd);
}

void CZynTabWnd::ShowActivePage(CWnd* pOldPage, CWnd* pNewPage)
{
    if (AfxGetSafeHwnd(pOldPage) && m_bHideInactiveWnd)
        pOldPage->ShowWindow(SW_HIDE);
    HWND hPage = pNewPage->m_hWnd;
    ::ShowWindow(hPage, SW_SHOW);
    if (!m_bHideInactiveWnd)
        ::BringWindowToTop(hPage);
    // Pages of documents lie beside this window.
    CRect rect = m_rectPage;
    ::MapWindowPoints(m_hWnd, ::GetParent(hPage), reinterpret_cast<POINT*>(&rect), 2);
    // A change of its size makes it lay out what it holds.
    for (int nMore : {1, 0})
        ::SetWindowPos(hPage, nullptr, rect.left, rect.top, rect.Width() + nMore, rect.Height(),
                       SWP_NOACTIVATE | SWP_NOZORDER);
}

void CZynTabWnd::StartIndicator(int nOldTab)
{
    constexpr double Duration = 0.2;
    if (!m_bAnimateIndicator || !m_bClickActivation || IsMDITabGroup() || !GetTab(nOldTab) ||
        !(IsSlidingBoxStyle() || IsUnderlineStyle()) || m_tabs[nOldTab]->m_rect.IsRectEmpty() ||
        m_tabs[m_nActiveTab]->m_rect.IsRectEmpty())
        return;
    m_indicator.m_rectStart = IsUnderlineStyle() ? GetLabelArea(nOldTab) : m_tabs[nOldTab]->m_rect;
    m_indicator.Start(0, 1, Duration, CZynAnimationController::AccelerateDecelerate);
}

void CZynTabWnd::ActivateNeighbour(BOOL bForward)
{
    int nTab = m_nActiveTab, nTabs = GetTabsNum();
    do
        nTab = (nTab + (bForward ? 1 : nTabs - 1)) % nTabs;
    while (nTab != m_nActiveTab && (!m_tabs[nTab]->m_bVisible || m_tabs[nTab]->m_bNewTab));
    if (nTab == m_nActiveTab)
        return;
    HWND hWnd = m_hWnd;
    CZynValueScope user(m_bUserActivation, TRUE);
    if (SetActiveTab(nTab) && ::IsWindow(hWnd) && AfxGetSafeHwnd(GetActiveWnd()))
        GetActiveWnd()->SetFocus();
}

BOOL CZynTabWnd::PreTranslateMessage(MSG* pMsg)
{
    if (pMsg->message == WM_KEYDOWN && m_nActiveTab != -1 && ::GetKeyState(VK_CONTROL) < 0 &&
        (pMsg->wParam == VK_PRIOR || pMsg->wParam == VK_NEXT)) {
        ActivateNeighbour(pMsg->wParam == VK_NEXT);
        return TRUE;
    }
    for (CToolTipCtrl* pTips : {m_pToolTip, m_pCloseToolTip})
        if (AfxGetSafeHwnd(pTips))
            pTips->RelayEvent(pMsg);
    if (pMsg->message == WM_LBUTTONDBLCLK && m_buttons[Close] && pMsg->hwnd == m_buttons[Close]->m_hWnd)
        return TRUE; // the second click would close another tab
    return CZynBaseTabWnd::PreTranslateMessage(pMsg);
}

BOOL CZynTabWnd::OnMouseWheel(UINT nFlags, short zDelta, CPoint pt)
{
    ScreenToClient(&pt);
    if (!m_bWheelSwitches || !m_rectTabs.PtInRect(pt) || IsMultipleSelectionActive() || m_pEdit ||
        CZynCommonTools::IsPrimaryMouseButtonDown())
        return CZynBaseTabWnd::OnMouseWheel(nFlags, zDelta, pt);
    if (std::abs(zDelta) >= WHEEL_DELTA && GetRealTabsNum() > 1 && m_nActiveTab != -1)
        ActivateNeighbour(zDelta < 0);
    return TRUE;
}

// --- Buttons

void CZynTabWnd::CreateButtons()
{
    for (auto& pButton : m_buttons)
        pButton.reset();
    if (m_scrollBar.GetSafeHwnd())
        m_scrollBar.DestroyWindow();
    if (!m_bScrollButtons)
        return;
    for (int nRole = First; nRole < ButtonCount; nRole++) {
        if (!IsFlatTab() && (nRole == First || nRole == Last))
            continue;
        m_buttons[nRole] = std::make_unique<CZynTabButton>(*this);
        m_buttons[nRole]->drawFocus = FALSE;
        m_buttons[nRole]->Create(u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 0, 0), this, UINT(-1));
    }
    if (!IsFlatTab()) {
        constexpr std::pair<int, UINT> Tips[] = {
            {Left, IDS_ZYN_SCROLL_LEFT}, {Right, IDS_ZYN_SCROLL_RIGHT}, {Close, IDS_ZYN_CLOSE}};
        for (auto [nRole, nId] : Tips) {
            CString strTip;
            strTip.LoadString(nId);
            m_buttons[nRole]->SetTooltip(strTip);
        }
    }
    UpdateButtonGlyphs();
    if (m_style == FlatSharedScrollBar)
        m_scrollBar.Create(WS_CHILD | WS_VISIBLE | SBS_HORZ, CRect(0, 0, 0, 0), this, UINT(-1));
}

int CZynTabWnd::GetButtonGlyphState(CZynButton*) const
{
    auto* pThis = const_cast<CZynTabWnd*>(this);
    if (IsInPropertySheet())
        return CZynGlyphImages::Own2;
    int nState = CZynVisualManager::GetInstance()->GetTabIconEffect(pThis, -1);
    if (nState != -1)
        return nState;
    return IsStandardStyle() ? CZynGlyphImages::DarkGray : CZynGlyphImages::Base;
}

void CZynTabWnd::UpdateButtonGlyphs()
{
    if (!m_bScrollButtons)
        return;
    int nVariant = GetButtonGlyphState(nullptr);
    m_nButtonVariant = nVariant;
    auto set = [&](int nRole, int nGlyph, int nDisabled = -1) {
        if (m_buttons[nRole])
            m_buttons[nRole]->SetStdImage(nGlyph, nVariant, nDisabled);
    };
    BOOL bFlat = IsFlatTab();
    set(First, CZynGlyphImages::First);
    set(Left, bFlat ? CZynGlyphImages::LargeLeft : CZynGlyphImages::PreviousTab,
        bFlat ? -1 : int(CZynGlyphImages::PreviousTabDisabled));
    if (m_bTabList) {
        int nStyle =
            m_nTabListGlyph != -1 ? m_nTabListGlyph : CZynVisualManager::GetInstance()->GetTabCloseButtonStyle(this);
        set(Right, nStyle == 1   ? CZynGlyphImages::Dots
                   : nStyle == 2 ? CZynGlyphImages::Menu
                   : m_bOverflow ? CZynGlyphImages::HiddenTabs
                                 : CZynGlyphImages::LargeDown);
    } else {
        set(Right, bFlat ? CZynGlyphImages::LargeRight : CZynGlyphImages::NextTab,
            bFlat ? -1 : int(CZynGlyphImages::NextTabDisabled));
    }
    set(Last, CZynGlyphImages::Last);
    set(Close, CZynGlyphImages::Close);
    int nRepeat = m_bTabList || ScrollsByTabs() ? 0 : 50;
    for (int nRole : {Left, Right})
        if (m_buttons[nRole])
            m_buttons[nRole]->SetAutoRepeatMode(nRepeat);
}

void CZynTabWnd::UpdateButtons()
{
    if (!m_bScrollButtons || IsFlatTab())
        return;
    BOOL bLeft = m_nScrollOffset > 0, bRight = m_nScrollOffset < m_nMaxScrollOffset || m_bTabList;
    if (ScrollsByTabs()) {
        int nLast = -1;
        GetLastVisibleTab(nLast);
        bLeft = m_nFirstShown > 0;
        bRight = m_bTabList || (nLast != -1 && m_tabs[nLast]->m_rect.right > m_rectTabs.right && m_nFirstShown < nLast);
    }
    if (m_tabs.empty())
        bLeft = bRight = FALSE;
    BOOL bShow = !m_bAutoHideButtons || bLeft || bRight;
    for (auto [nRole, bEnable] : {std::pair(Left, bLeft), std::pair(Right, bRight)}) {
        CZynTabButton& button = *m_buttons[nRole];
        if (!bEnable && button.IsPressed())
            button.SendMessage(WM_CANCELMODE);
        button.EnableWindow(bEnable);
        button.ShowWindow(bShow ? SW_SHOWNOACTIVATE : SW_HIDE);
    }
    if (m_bTabList)
        UpdateButtonGlyphs();
}

void CZynTabWnd::Scroll(int nOffset)
{
    nOffset = std::max(nOffset, 0);
    if (!ScrollsByTabs())
        nOffset = std::min(nOffset, m_nMaxScrollOffset);
    if (nOffset == m_nScrollOffset)
        return;
    m_nScrollOffset = nOffset;
    AdjustTabs();
    UpdateButtons();
    RedrawTabStrip();
}

void CZynTabWnd::ScrollByTab(BOOL bForward)
{
    std::vector<int> order = GetDisplayOrder();
    int nFirst = m_nFirstShown + (bForward ? 1 : -1);
    while (nFirst > 0 && nFirst < int(order.size()) && !m_tabs[order[nFirst]]->m_bVisible)
        nFirst += bForward ? 1 : -1;
    if (nFirst < 0 || nFirst >= int(order.size()))
        return;
    m_nFirstShown = nFirst;
    int nOffset = m_nScrollOffset + m_tabs[order[nFirst]]->m_rect.left - m_rectTabs.left;
    Scroll(nOffset);
}

BOOL CZynTabWnd::OnCommand(WPARAM wParam, LPARAM lParam)
{
    int nRole = 0;
    while (nRole < ButtonCount && !(m_buttons[nRole] && m_buttons[nRole]->m_hWnd == HWND(lParam)))
        nRole++;
    int nStep = CZynCommonTools::ScaleByDpi(20, this);
    switch (lParam ? nRole : int(ButtonCount)) {
    case First: Scroll(0); return TRUE;
    case Last: Scroll(m_nMaxScrollOffset); return TRUE;
    case Left: ScrollsByTabs() ? ScrollByTab(FALSE) : Scroll(m_nScrollOffset - nStep); return TRUE;
    case Right: {
        if (!m_bTabList) {
            ScrollsByTabs() ? ScrollByTab(TRUE) : Scroll(m_nScrollOffset + nStep);
            return TRUE;
        }
        CRect rect;
        m_buttons[Right]->GetWindowRect(rect);
        m_buttons[Right]->SendMessage(WM_CANCELMODE);
        ShowTabsMenu(rect.left, rect.bottom + 2);
        return TRUE;
    }
    case Close: CloseTabWnd(GetActiveWnd()); return TRUE;
    }
    return CZynBaseTabWnd::OnCommand(wParam, lParam);
}

void CZynTabWnd::ShowTabsMenu(int x, int y)
{
    std::vector<std::pair<CString, int>> items;
    for (int i = 0; i < GetTabsNum(); i++) {
        if (!m_tabs[i]->m_bVisible || m_tabs[i]->m_bNewTab || !IsTabInMenu(i))
            continue;
        CString strLabel = CZynBaseTabWnd::GetTabLabel(i);
        strLabel.Replace(u"&&", u"&");
        strLabel.Replace(u"&", u"&&");
        items.emplace_back(strLabel, i);
    }
    std::stable_sort(items.begin(), items.end(),
                     [](const auto& a, const auto& b) { return a.first.CompareNoCase(b.first) < 0; });
    CMenu menu;
    menu.CreatePopupMenu();
    for (const auto& [strLabel, nTab] : items)
        menu.AppendMenu(MF_STRING | (IsTabMenuItemDisabled(nTab) ? UINT(MF_GRAYED) : 0) |
                            (nTab == m_nActiveTab ? UINT(MF_CHECKED) : 0),
                        UINT_PTR(nTab + 1), strLabel);
    HWND hWnd = m_hWnd;
    int nChosen = menu.TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY, x, y, this);
    if (nChosen > 0 && ::IsWindow(hWnd)) {
        CZynValueScope user(m_bUserActivation, TRUE);
        SetActiveTab(nChosen - 1);
    }
}

// --- Height and layout

CFont* CZynTabWnd::GetTabFont() const
{
    return IsFlatTab() && !m_hFont && m_fontFlat.GetSafeHandle() ? const_cast<CFont*>(&m_fontFlat)
                                                                 : CZynBaseTabWnd::GetTabFont();
}

// As high as a scroll bar, in letters that fit.
void CZynTabWnd::MakeFlatFonts()
{
    LOGFONT lf;
    CZynCommonTools::GetRegularFont(this)->GetLogFont(&lf);
    int nRoom = m_nTabsHeight - CZynCommonTools::ScaleByDpi(m_nTabMargin, this) / 2;
    CClientDC dc(this);
    for (int nSign = lf.lfHeight < 0 ? 1 : -1; lf.lfHeight != 0; lf.lfHeight += nSign) {
        m_fontFlat.DeleteObject();
        m_fontFlat.CreateFontIndirect(&lf);
        CFont* pOld = dc.SelectObject(&m_fontFlat);
        TEXTMETRIC tm;
        dc.GetTextMetrics(&tm);
        dc.SelectObject(pOld);
        if (tm.tmHeight <= nRoom)
            break;
    }
    lf.lfWeight = FW_BOLD;
    m_fontFlatBold.DeleteObject();
    m_fontFlatBold.CreateFontIndirect(&lf);
}

void CZynTabWnd::RecalcTabsHeight()
{
    if (!GetSafeHwnd())
        return;
    int nMargin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this), nOffset = 0;
    int nText = GetTextHeight(nOffset), nImage = GetImageSize().cy;
    if (IsDotsStyle()) {
        m_nTabsHeight = nText + 2 * CZynCommonTools::GetTextMargin(this);
        return;
    }
    int nExtra = CZynVisualManager::GetInstance()->GetTabsExtraHeight(this);
    if (IsFlatTab() && !m_hFont) {
        m_nTabsHeight = nMargin / 2 + CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYHSCROLL) + nExtra;
        MakeFlatFonts();
    } else if (!IsImageBesideLabel() && nImage > 0) {
        m_nTabsHeight = nText + nMargin + nImage + nExtra;
    } else if (IsVS2005Style() || IsSlidingBoxStyle()) {
        m_nTabsHeight = std::max(nImage > 0 ? nImage + 7 : 0, nExtra + nText - nOffset + 6);
    } else {
        CZynBaseTabWnd::RecalcTabsHeight();
        m_nTabsHeight += nExtra;
    }
    m_nTabsHeight += m_nTabOffset + m_nExtraTabHeight;
}

BOOL CZynTabWnd::IsStripHidden() const
{
    if (m_style == FlatSharedScrollBar)
        return FALSE;
    int nVisible = GetVisibleTabsNum() - (m_bNewTab ? 1 : 0);
    return (IsSingleTabHidden() && nVisible < 2) || (m_bHideNoTabs && nVisible == 0);
}

int CZynTabWnd::GetTabsHeight() const
{
    return IsStripHidden() ? 0 : m_nTabsHeight;
}

int CZynTabWnd::GetIndicatorHeight() const
{
    if (GetVisibleTabsNum() == 0 || IsStripHidden())
        return 0;
    if (IsSlidingBoxStyle())
        return CZynCommonTools::GetTextHeight(this);
    return IsUnderlineStyle() ? CZynCommonTools::ScaleByDpi(6, this) : 0;
}

BOOL CZynTabWnd::IsButtonShown(int nRole) const
{
    if (!m_buttons[nRole] || !m_bButtonsVisible || IsStripHidden())
        return FALSE;
    if (nRole == Close)
        return m_bCloseInStrip && !IsTabCloseButton();
    if (m_bTabList && nRole == Left)
        return FALSE;
    return nRole == First || nRole == Last || !m_bAutoHideButtons || m_buttons[Left]->IsWindowEnabled() ||
           m_buttons[Right]->IsWindowEnabled();
}

int CZynTabWnd::GetButtonSize() const
{
    CZynDpiContextScope scope(this);
    int nSize = CZynVisualManager::GetInstance()->GetButtonExtraPadding().cx + CZynGlyphImages::GetSize().cx + 4;
    if (IsSlantedStyle())
        nSize = std::min(nSize + 2, m_nTabsHeight - 4);
    return nSize;
}

void CZynTabWnd::RecalcLayout()
{
    if (!GetSafeHwnd())
        return;
    int nHeight = GetTabsHeight(), nBorder = GetTabBorderSize(), nIndicator = GetIndicatorHeight();
    BOOL bTop = m_location == Top;
    CRect rectClient;
    GetClientRect(rectClient);
    int nResize = CZynCommonTools::ScaleByDpi(4, this);
    m_rectResizeBar = CRect(0, 0, 0, 0);
    if (m_resizeBar == ResizeBarRight) {
        m_rectResizeBar = CRect(rectClient.right - nResize, rectClient.top, rectClient.right, rectClient.bottom);
        rectClient.right -= nResize;
    } else if (m_resizeBar == ResizeBarBelow) {
        m_rectResizeBar = CRect(rectClient.left, rectClient.bottom - nResize, rectClient.right, rectClient.bottom);
        rectClient.bottom -= nResize;
    } else if (IsMDITabGroup() && !bTop) {
        rectClient.bottom--;
    }

    int nSpacing = CZynCommonTools::ScaleByDpi(3, this), nButton = GetButtonSize(), nButtons = 0;
    for (int nRole = First; nRole < ButtonCount; nRole++)
        nButtons += IsButtonShown(nRole) ? nButton + nSpacing : 0;

    m_rectTabs = rectClient;
    m_rectTabs.DeflateRect(CZynVisualManager::GetInstance()->GetTabsAreaHorzMargin(this), 0);
    (bTop ? m_rectTabs.bottom : m_rectTabs.top) = bTop ? m_rectTabs.top + nHeight : m_rectTabs.bottom - nHeight;
    CRect rectButtons = m_rectTabs;
    if (IsFlatTab()) {
        m_rectTabs.OffsetRect(0, (bTop ? 1 : -1) * std::max(nBorder - 1, 0));
        rectButtons = CRect(m_rectTabs.left, m_rectTabs.top, m_rectTabs.left + nButtons, m_rectTabs.bottom);
        m_rectTabs.left += nButtons + 1;
        m_rectTabs.right--;
        if (rectClient.Height() < nHeight + nBorder)
            m_rectTabs.SetRectEmpty();
        m_rectTabs.right = std::max(m_rectTabs.left, m_rectTabs.right);
    } else if (m_bScrollButtons) {
        m_rectTabs.right = std::max(m_rectTabs.left, m_rectTabs.right - nButtons);
        // Sloping tabs start behind the button that scrolls back.
        if (ScrollsByTabs() && !m_bTabList && IsButtonShown(Left))
            m_rectTabs.OffsetRect(nButton + nSpacing, 0);
    }
    PositionButtons(rectButtons);

    m_rectPage = rectClient;
    m_rectPage.DeflateRect(nBorder + 1, nBorder + 1);
    if (nHeight > 0) {
        int nGap = IsFlatTab() ? (nBorder > 0 ? 0 : 1) : nBorder + nIndicator;
        (bTop ? m_rectPage.top : m_rectPage.bottom) = bTop ? m_rectTabs.bottom + nGap : m_rectTabs.top - nGap;
    }
    m_rectPage.right = std::max(m_rectPage.left, m_rectPage.right);
    m_rectPage.bottom = std::max(m_rectPage.top, m_rectPage.bottom);
    for (const auto& pTab : m_tabs) {
        CWnd* pPage = pTab->GetWnd();
        if (AfxGetSafeHwnd(pPage) && pTab->m_bVisible)
            ::SetWindowPos(pPage->m_hWnd, nullptr, m_rectPage.left, m_rectPage.top, m_rectPage.Width(),
                           m_rectPage.Height(), SWP_NOACTIVATE | SWP_NOZORDER);
    }
    PositionScrollBar();
    AdjustTabs();
    if (!m_bOverflow && !m_order.empty()) {
        m_order.clear();
        AdjustTabs();
    }
    UpdateScrollRange();
    Invalidate();
}

void CZynTabWnd::PositionButtons(CRect rect)
{
    int nSize = GetButtonSize(), nSpacing = CZynCommonTools::ScaleByDpi(3, this);
    int nHeight = std::min(nSize, rect.Height()), y = rect.top + (rect.Height() - nHeight) / 2;
    BOOL bLeftFirst = ScrollsByTabs() && !m_bTabList && IsButtonShown(Left);
    int x = rect.left;
    if (!IsFlatTab()) {
        x = rect.right;
        for (int nRole = First; nRole < ButtonCount; nRole++)
            if (IsButtonShown(nRole) && !(bLeftFirst && nRole == Left))
                x -= nSize + nSpacing;
        x += nSpacing;
    }
    for (int nRole = First; nRole < ButtonCount; nRole++) {
        if (!m_buttons[nRole])
            continue;
        CRect rectButton(0, 0, 0, 0);
        if (IsButtonShown(nRole)) {
            if (bLeftFirst && nRole == Left) {
                rectButton = CRect(CPoint(rect.left, y), CSize(nSize, nHeight));
            } else {
                rectButton = CRect(CPoint(x, y), CSize(nSize, nHeight));
                x += nSize + nSpacing;
            }
        }
        m_buttons[nRole]->MoveWindow(rectButton);
    }
}

void CZynTabWnd::GetTabArea(CRect& rectTop, CRect& rectBottom) const
{
    rectTop.SetRectEmpty();
    rectBottom.SetRectEmpty();
    CRect& rect = m_location == Top ? rectTop : rectBottom;
    rect = m_rectTabs;
    ClientToScreen(rect);
}

CWnd* CZynTabWnd::FindTargetWnd(CPoint point)
{
    return point.y > GetTabsHeight() || GetTabFromPoint(point) != -1 ? nullptr : GetParent();
}

void CZynTabWnd::OnSize(UINT nType, int cx, int cy)
{
    CZynBaseTabWnd::OnSize(nType, cx, cy);
    int nArrow = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXHSCROLL);
    int nRoom = cx - 2 * GetTabBorderSize() - 4 * CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    m_nScrollBarWidth = 2 * nArrow >= nRoom ? 0 : 2 * nArrow < nRoom / 2 ? nRoom / 2 : nRoom;
    ResetScrolling();
    RecalcLayout();
    EnsureVisible(m_nActiveTab);
    SyncScrollBar();
}

// --- The scroll bar beside the tabs, which is that of the active page

void CZynTabWnd::PositionScrollBar()
{
    m_rectSplitter.SetRectEmpty();
    if (!m_scrollBar.GetSafeHwnd())
        return;
    CRect rect(0, 0, 0, 0);
    if (m_nScrollBarWidth >= 2 * CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXHSCROLL)) {
        int nRight = m_rectTabs.right - CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
        rect = CRect(nRight - m_nScrollBarWidth, m_rectTabs.top + 1, nRight, m_rectTabs.bottom - 2);
        m_rectSplitter = rect;
        m_rectSplitter.right = rect.left;
        m_rectSplitter.left = rect.left - CZynCommonTools::ScaleByDpi(5, this);
        m_rectTabs.right = std::max(m_rectTabs.left, m_rectSplitter.left);
    }
    m_scrollBar.MoveWindow(rect);
}

void CZynTabWnd::SyncScrollBar()
{
    CWnd* pPage = GetActiveWnd();
    if (!m_scrollBar.GetSafeHwnd() || !AfxGetSafeHwnd(pPage))
        return;
    SCROLLINFO info{};
    info.cbSize = sizeof(info);
    info.fMask = SIF_ALL;
    BOOL bScrolls =
        pPage->GetScrollInfo(SB_HORZ, &info, SIF_ALL) && info.nMax - info.nMin >= int(std::max(info.nPage, 1u));
    if (bScrolls)
        m_scrollBar.SetScrollInfo(&info);
    m_scrollBar.EnableWindow(bScrolls);
    pPage->ModifyStyle(WS_HSCROLL, 0, SWP_FRAMECHANGED);
}

void CZynTabWnd::OnHScroll(UINT nCode, UINT nPos, CScrollBar* pScrollBar)
{
    CWnd* pPage = GetActiveWnd();
    if (pScrollBar != &m_scrollBar || !AfxGetSafeHwnd(pPage) || m_bInHScroll) {
        CZynBaseTabWnd::OnHScroll(nCode, nPos, pScrollBar);
        return;
    }
    CZynValueScope scrolling(m_bInHScroll, TRUE);
    HWND hWnd = m_hWnd;
    pPage->SendMessage(WM_HSCROLL, MAKEWPARAM(nCode, nPos), 0);
    if (!::IsWindow(hWnd))
        return;
    SyncScrollBar();
    if (CWnd* pParent = GetParent())
        pParent->SendMessage(ZYLM_ON_HSCROLL, MAKEWPARAM(nCode, nPos));
}

// --- Moving images

BOOL CZynTabWnd::StartTabAnimation(int nIndex, BOOL bRedraw)
{
    CZynTabRecord* pTab = GetTab(nIndex);
    if (!pTab || pTab->m_nFrame != -1 || GetAnimationImageCount() == 0)
        return FALSE;
    pTab->m_nFrame = 0;
    if (m_nAnimatedTabs++ == 0)
        SetTimer(ImageTimer, UINT(m_nAnimationInterval), nullptr);
    if (bRedraw)
        InvalidateTab(nIndex);
    return TRUE;
}

BOOL CZynTabWnd::StopTabAnimation(int nIndex, BOOL bRedraw)
{
    CZynTabRecord* pTab = GetTab(nIndex);
    if (!pTab || pTab->m_nFrame == -1)
        return FALSE;
    pTab->m_nFrame = -1;
    if (--m_nAnimatedTabs == 0)
        KillTimer(ImageTimer);
    if (bRedraw)
        InvalidateTab(nIndex);
    return TRUE;
}

BOOL CZynTabWnd::IsTabAnimating(int nIndex) const
{
    const CZynTabRecord* pTab = GetTab(nIndex);
    return pTab && pTab->m_nFrame != -1;
}

void CZynTabWnd::OnTimer(UINT_PTR nIDEvent)
{
    if (nIDEvent != ImageTimer) {
        CZynBaseTabWnd::OnTimer(nIDEvent);
        return;
    }
    int nImages = std::max(GetAnimationImageCount(), 1);
    for (int i = 0; i < GetTabsNum(); i++) {
        if (m_tabs[i]->m_nFrame == -1)
            continue;
        m_tabs[i]->m_nFrame = (m_tabs[i]->m_nFrame + 1) % nImages;
        InvalidateTab(i, 0, 0);
    }
}

// --- Other messages

void CZynTabWnd::OnSetFocus(CWnd* pOldWnd)
{
    CZynBaseTabWnd::OnSetFocus(pOldWnd);
    if (AfxGetSafeHwnd(GetActiveWnd()))
        GetActiveWnd()->SetFocus();
}

void CZynTabWnd::OnLButtonDown(UINT nFlags, CPoint point)
{
    if (m_rectSplitter.PtInRect(point)) {
        m_bSplitterDrag = TRUE;
        SetCapture();
        return;
    }
    if (m_rectResizeBar.PtInRect(point)) {
        StartResize(point);
        return;
    }
    HWND hWnd = m_hWnd;
    if (IsMDITabGroup() && m_nActiveTab != -1 && GetTabFromPoint(point) == m_nActiveTab) {
        ActivateMDITab(-1); // another group may have been in use
        if (!::IsWindow(hWnd))
            return;
    }
    CZynBaseTabWnd::OnLButtonDown(nFlags, point);
    if (!::IsWindow(hWnd) || m_bDragging || GetTabFromPoint(point) != -1)
        return;
    if (CWnd* pTarget = FindTargetWnd(point)) { // the empty strip belongs to the pane
        MapWindowPoints(pTarget, &point, 1);
        pTarget->SendMessage(WM_LBUTTONDOWN, nFlags, MAKELPARAM(point.x, point.y));
    }
}

void CZynTabWnd::OnMouseMove(UINT nFlags, CPoint point)
{
    if (m_bResizeDrag) {
        DragResizeBar();
        return;
    }
    if (!m_bSplitterDrag) {
        // The parent moves tabs from group to group.
        if (IsMDITabGroup() && m_bDragging && ::GetCapture() == m_hWnd &&
            (!IsGroupDrag() ||
             GetParent()->SendMessage(ZYLM_ON_TABGROUPMOUSEMOVE, nFlags, MAKELPARAM(point.x, point.y))))
            return;
        CZynBaseTabWnd::OnMouseMove(nFlags, point);
        return;
    }
    int nArrow = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXHSCROLL);
    CRect rect;
    m_scrollBar.GetWindowRect(rect);
    ScreenToClient(rect);
    int nMax = rect.right - m_rectTabs.left - m_rectSplitter.Width();
    m_nScrollBarWidth = std::clamp(int(rect.right - point.x), 2 * nArrow, std::max(nMax, 2 * nArrow));
    RecalcLayout();
}

void CZynTabWnd::OnLButtonUp(UINT nFlags, CPoint point)
{
    if (m_bResizeDrag) {
        EndResize(TRUE);
        return;
    }
    if (!m_bSplitterDrag) {
        HWND hWnd = m_hWnd;
        if (IsMDITabGroup()) {
            if (m_bDragging && ::GetCapture() == m_hWnd && IsGroupDrag()) {
                ::ReleaseCapture();
                if (IsPtInTabArea(point))
                    GetParent()->SendMessage(ZYLM_ON_CANCELTABMOVE);
                else
                    GetParent()->SendMessage(ZYLM_ON_MOVETABCOMPLETE, WPARAM(this), MAKELPARAM(point.x, point.y));
            } else {
                ActivateMDITab(-1);
            }
        }
        if (::IsWindow(hWnd))
            CZynBaseTabWnd::OnLButtonUp(nFlags, point);
        return;
    }
    m_bSplitterDrag = FALSE;
    ::ReleaseCapture();
    EnsureVisible(m_nActiveTab);
}

void CZynTabWnd::OnCancelMode()
{
    m_bSplitterDrag = FALSE;
    if (m_bResizeDrag)
        EndResize(FALSE);
    HWND hWnd = m_hWnd;
    if (IsMDITabGroup() && ::GetCapture() == hWnd)
        GetParent()->SendMessage(ZYLM_ON_CANCELTABMOVE);
    if (::IsWindow(hWnd))
        CZynBaseTabWnd::OnCancelMode();
}

BOOL CZynTabWnd::OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT nMessage)
{
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    HCURSOR hCursor = nullptr;
    if (m_rectSplitter.PtInRect(point) || (m_resizeBar == ResizeBarRight && m_rectResizeBar.PtInRect(point)))
        hCursor = CZynCommonTools::GetSizingCursor(TRUE, this);
    else if (m_rectResizeBar.PtInRect(point))
        hCursor = CZynCommonTools::GetSizingCursor(FALSE, this);
    else if (m_bHandCursor && GetTabFromPoint(point) != -1)
        hCursor = CZynCommonTools::GetDpiMetrics(this)->GetHandCursor();
    if (!hCursor || nHitTest != HTCLIENT)
        return CZynBaseTabWnd::OnSetCursor(pWnd, nHitTest, nMessage);
    ::SetCursor(hCursor);
    return TRUE;
}

LRESULT CZynTabWnd::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    if (wParam & CZynTooltipFactory::Tabs) {
        CreateToolTips();
        RecalcLayout();
    }
    return 0;
}

LRESULT CZynTabWnd::OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam)
{
    CZynBaseTabWnd::OnDpiChangedAfterParent(wParam, lParam);
    UpdateButtonGlyphs();
    RefreshLayout();
    SyncScrollBar();
    return 0;
}
