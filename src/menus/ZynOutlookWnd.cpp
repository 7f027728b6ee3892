#include "menus/ZynOutlookWnd.h"

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynTooltipFactory.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynMemoryDC.h"
#include "menus/ZynOutlookBar.h"
#include "menus/ZynOutlookBarToolBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynOutlookSrcrollButton, CZynButton)

void CZynOutlookSrcrollButton::OnFillBackground(CDC* pDC, CRect rect)
{
    pDC->FillRect(rect, &SystemInfo().m_brBtnFace);
    COLORREF color = COLORREF(-1);
    CZynVisualManager::GetInstance()->DrawShortcutBarScrollButton(pDC, rect, hot, IsPressed(), color);
    if (color != COLORREF(-1))
        pDC->SetTextColor(color);
}

void CZynOutlookSrcrollButton::OnDrawBorder(CDC* pDC, CRect& rect, UINT)
{
    CZynVisualManager::GetInstance()->DrawShortcutBarScrollButtonBorder(pDC, rect, hot, IsPressed());
}

IMPLEMENT_DYNCREATE(CZynOutlookWnd, CZynBaseTabWnd)

BEGIN_MESSAGE_MAP(CZynOutlookWnd, CZynBaseTabWnd)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_SETCURSOR()
ON_MESSAGE(WM_PRINTCLIENT, &CZynOutlookWnd::OnPrintClient)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynOutlookWnd::OnDpiChangedAfterParent)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynOutlookWnd::OnUpdateToolTips)
END_MESSAGE_MAP()

CZynOutlookWnd::CZynOutlookWnd()
{
    m_bActivateOnButtonUp = TRUE;
    m_bHotTracking = TRUE;
    m_bVisualManagerStyle = TRUE;
    EnableTabSwap(FALSE);
}

CZynOutlookWnd::~CZynOutlookWnd() = default;

BOOL CZynOutlookWnd::Create(const RECT& rect, CWnd* pParentWnd, UINT nID)
{
    if (!CZynBaseTabWnd::Create(nullptr, u"", WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN, rect,
                                pParentWnd, nID))
        return FALSE;
    RecalcTabsHeight();
    return TRUE;
}

int CZynOutlookWnd::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynBaseTabWnd::OnCreate(lpCreateStruct) == -1)
        return -1;
    CString strText;
    GetWindowText(strText);
    if (strText.IsEmpty())
        SetWindowText(u"ShortcutsContainer");

    if (!m_btnUp.Create(u"", WS_CHILD, CRect(0, 0, 0, 0), this, UINT(-1)) ||
        !m_btnDown.Create(u"", WS_CHILD, CRect(0, 0, 0, 0), this, UINT(-1)))
        return -1;
    m_btnUp.SetStdImage(CZynGlyphImages::LargeUp);
    m_btnDown.SetStdImage(CZynGlyphImages::LargeDown);
    for (CZynButton* pButton : {&m_btnUp, &m_btnDown}) {
        pButton->SetAutoRepeatMode(100);
        pButton->drawFocus = FALSE;
    }
    CreateToolTip();
    return 0;
}

void CZynOutlookWnd::CreateToolTip()
{
    CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Tabs);
    if (!AfxGetSafeHwnd(m_pToolTip))
        return;
    for (int i = 0; i < GetTabsNum(); i++)
        m_pToolTip->AddTool(this, GetPageLabel(i), CRect(0, 0, 0, 0), GetTab(i)->m_nTabId);
}

CZynOutlookBar* CZynOutlookWnd::GetBar() const
{
    return GetSafeHwnd() ? DYNAMIC_DOWNCAST(CZynOutlookBar, GetParent()) : nullptr;
}

// --- Labels

int CZynOutlookWnd::GetLabelCategory() const
{
    CZynOutlookBar* pBar = GetBar();
    return pBar && pBar->UsesCommandLabels() ? CZynUILanguageManager::ToolBoxPage
                                             : CZynUILanguageManager::OutlookBarPage;
}

CString CZynOutlookWnd::GetPageLabel(int nIndex) const
{
    CString strLabel = CZynBaseTabWnd::GetTabLabel(nIndex);
    GetUILanguageManager()->TranslateString(strLabel, GetLabelCategory());
    return strLabel;
}

BOOL CZynOutlookWnd::OnRenameTab(int nIndex, CString& strText)
{
    return strText != GetPageLabel(nIndex);
}

void CZynOutlookWnd::OnBeforeRename(int nIndex, CString& strText)
{
    strText = GetPageLabel(nIndex);
}

void CZynOutlookWnd::CalcEditRect(CRect& rect) const
{
    rect.DeflateRect(1, 1);
}

// --- Settings

void CZynOutlookWnd::SetLabelAlignment(LabelAlignment alignment)
{
    m_labelAlignment = alignment;
    if (GetSafeHwnd())
        Invalidate();
}

void CZynOutlookWnd::SetBorderWidth(int nWidth)
{
    m_nBorderWidth = nWidth;
    RecalcLayout();
}

void CZynOutlookWnd::EnableScrollButtons(BOOL bEnable, BOOL bUp, BOOL bDown)
{
    BOOL bChanged = !m_bScrollButtons != !bEnable;
    m_bScrollButtons = bEnable;
    CZynVisualManager* pTheme = CZynVisualManager::GetInstance();
    auto update = [&](CZynButton& button, BOOL bEnabled, int nGlyph) {
        if (bEnable) {
            button.EnableWindow(bEnabled);
            button.SetStdImage(nGlyph, pTheme->GetButtonGlyphState(&button, bEnabled));
        }
        button.ShowWindow(bEnable ? SW_SHOWNOACTIVATE : SW_HIDE);
        button.RedrawWindow();
    };
    update(m_btnUp, bUp, CZynGlyphImages::LargeUp);
    update(m_btnDown, bDown, CZynGlyphImages::LargeDown);
    if (bChanged)
        RecalcLayout();
}

// --- Layout

void CZynOutlookWnd::RecalcTabsHeight()
{
    int nOffset = 0;
    int nText = GetTextHeight(nOffset) - nOffset;
    m_nTabsHeight =
        std::max(nText + CZynCommonTools::ScaleByDpi(9, this), m_sizeImage.cy > 0 ? int(m_sizeImage.cy) + 9 : 0);
}

void CZynOutlookWnd::RecalcLayout()
{
    if (!GetSafeHwnd() || m_nTabsHeight == 0 || m_pSlide)
        return;
    for (CZynButton* pButton : {&m_btnUp, &m_btnDown})
        if (AfxGetSafeHwnd(pButton))
            pButton->SendMessage(WM_CANCELMODE); // it moves away under the mouse

    CRect rectClient;
    GetClientRect(rectClient);
    m_rectPage = rectClient;
    m_rectPage.DeflateRect(m_nBorderWidth + 1, m_nBorderWidth + 1);
    if (IsNavigationPane()) {
        LayoutNavigationPane(rectClient);
    } else if (ArePageButtonsShown()) {
        m_rectPage.DeflateRect(0, 1);
        PlacePageButtons(rectClient);
    } else {
        for (const auto& pTab : m_tabs)
            pTab->m_rect.SetRectEmpty();
    }
    if (m_bScrollButtons && !IsNavigationPane())
        PlaceScrollButtons(rectClient);
    if (AfxGetSafeHwnd(m_pToolTip))
        for (const auto& pTab : m_tabs)
            m_pToolTip->SetToolRect(this, pTab->m_nTabId, pTab->m_rect);

    PlacePages();
    if (GetVisibleTabsNum() > 0) {
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN | RDW_ERASE);
    } else {
        ShowWindow(SW_HIDE);
        if (CWnd* pParent = GetParent())
            pParent->Invalidate();
    }
}

void CZynOutlookWnd::PlacePageButtons(CRect rectClient)
{
    int nBelow = 0; // visible pages after the active one
    for (int i = m_nActiveTab + 1; m_nActiveTab != -1 && i < GetTabsNum(); i++)
        nBelow += m_tabs[i]->m_bVisible ? 1 : 0;
    int y = rectClient.top;
    for (int i = 0; i < GetTabsNum(); i++) {
        CZynTabRecord& tab = *m_tabs[i];
        if (!tab.m_bVisible) {
            tab.m_rect.SetRectEmpty();
            continue;
        }
        if (m_nActiveTab != -1 && i > m_nActiveTab && y < rectClient.bottom - nBelow * m_nTabsHeight) {
            y = rectClient.bottom - nBelow * m_nTabsHeight;
            m_rectPage.bottom = y - 1;
        }
        // The right edge of its border lies outside.
        tab.m_rect = CRect(rectClient.left, y, rectClient.right + 1, y + m_nTabsHeight);
        y = tab.m_rect.bottom;
        if (i <= m_nActiveTab || m_nActiveTab == -1)
            m_rectPage.top = y;
    }
    m_rectPage.bottom = std::max(m_rectPage.bottom, m_rectPage.top);
}

void CZynOutlookWnd::PlaceScrollButtons(CRect rectClient)
{
    CRect rectUp(0, 0, 0, 0), rectDown(0, 0, 0, 0);
    auto take = [this](CZynTabRecord& tab) {
        tab.m_rect.right -= m_nTabsHeight;
        return CRect(tab.m_rect.right, tab.m_rect.top, tab.m_rect.right + m_nTabsHeight - 1, tab.m_rect.bottom);
    };
    if (CZynTabRecord* pActive = GetTab(m_nActiveTab); pActive && !pActive->m_rect.IsRectEmpty())
        rectUp = take(*pActive);
    int nNext = -1;
    if (m_nActiveTab != -1 && GetFirstVisibleTab(m_nActiveTab + 1, nNext) && !m_tabs[nNext]->m_rect.IsRectEmpty()) {
        rectDown = take(*m_tabs[nNext]);
    } else {
        m_rectPage.bottom = std::max(m_rectPage.top, m_rectPage.bottom - m_nTabsHeight);
        rectDown = CRect(rectClient.right - m_nTabsHeight + 1, rectClient.bottom - m_nTabsHeight, rectClient.right,
                         rectClient.bottom);
    }
    m_btnUp.SetWindowPos(&wndTop, rectUp.left, rectUp.top, rectUp.Width(), rectUp.Height(), SWP_NOACTIVATE);
    m_btnDown.SetWindowPos(&wndTop, rectDown.left, rectDown.top, rectDown.Width(), rectDown.Height(), SWP_NOACTIVATE);
}

void CZynOutlookWnd::PlacePages()
{
    for (int i = 0; i < GetTabsNum(); i++) {
        CWnd* pPage = m_tabs[i]->m_bVisible ? GetTabWndRaw(i) : nullptr;
        if (AfxGetSafeHwnd(pPage))
            ::SetWindowPos(pPage->m_hWnd, nullptr, m_rectPage.left, m_rectPage.top, m_rectPage.Width(),
                           m_rectPage.Height(), SWP_NOACTIVATE | SWP_NOZORDER);
    }
}

void CZynOutlookWnd::OnSize(UINT nType, int cx, int cy)
{
    CZynBaseTabWnd::OnSize(nType, cx, cy);
    RecalcLayout();
}

BOOL CZynOutlookWnd::IsPtInTabArea(CPoint point) const
{
    CRect rectTop, rectBottom;
    GetTabArea(rectTop, rectBottom);
    ClientToScreen(&point);
    return rectTop.PtInRect(point) || rectBottom.PtInRect(point);
}

void CZynOutlookWnd::GetTabArea(CRect& rectTop, CRect& rectBottom) const
{
    rectTop.SetRectEmpty();
    rectBottom.SetRectEmpty();
    for (const auto& pTab : m_tabs) {
        if (pTab->m_rect.IsRectEmpty())
            continue;
        CRect& rect = pTab->m_rect.top < m_rectPage.top || m_rectPage.IsRectEmpty() ? rectTop : rectBottom;
        rect.UnionRect(rect, pTab->m_rect);
    }
    for (CRect* pRect : {&rectTop, &rectBottom})
        if (!pRect->IsRectEmpty())
            ClientToScreen(*pRect);
}

CWnd* CZynOutlookWnd::FindTargetWnd(CPoint point)
{
    return GetTabFromPoint(point) != -1 ? nullptr : GetParent();
}

int CZynOutlookWnd::ResolveTabIndex(int nIndex) const
{
    return nIndex == -1 ? m_nPressedTab : nIndex;
}

// --- Activation

BOOL CZynOutlookWnd::SetActiveTab(int nIndex)
{
    CWnd* pPage = GetTabWndRaw(nIndex);
    if (!GetTab(nIndex))
        return FALSE;
    if (nIndex == m_nActiveTab)
        return TRUE;
    HWND hWnd = GetSafeHwnd();
    if (!AfxGetSafeHwnd(pPage) || FireChangingActiveTab(nIndex) || !::IsWindow(hWnd))
        return FALSE;

    CWnd* pOldPage = GetActiveWnd();
    BOOL bFirst = m_nActiveTab == -1;
    CZynOutlookBar* pBar = GetBar();
    if (!bFirst && m_bAnimation && m_bClickActivation && !IsNavigationPane() && AfxGetSafeHwnd(pOldPage) &&
        IsWindowVisible() && !(pBar && !pBar->CanAnimatePage(nIndex)) && !::GetSystemMetrics(SM_REMOTESESSION))
        SlideTo(nIndex, pOldPage);
    if (!::IsWindow(hWnd))
        return FALSE;
    m_nActiveTab = nIndex;
    if (AfxGetSafeHwnd(pOldPage))
        pOldPage->ShowWindow(SW_HIDE);
    RecalcLayout();
    ShowPage(pPage);
    if (!::IsWindow(hWnd))
        return FALSE;

    if (pBar) {
        pBar->OnPageActivated();
        if (!::IsWindow(hWnd))
            return FALSE;
    }
    RedrawWindow();
    if (!bFirst && AfxGetSafeHwnd(pPage)) {
        CFrameWnd* pFrame = pPage->IsKindOf(RUNTIME_CLASS(CView)) ? GetParentFrame() : nullptr;
        if (pFrame)
            pFrame->SetActiveView(static_cast<CView*>(pPage));
        else
            pPage->SetFocus();
    }
    return ::IsWindow(hWnd);
}

void CZynOutlookWnd::ShowPage(CWnd* pPage)
{
    HWND hPage = AfxGetSafeHwnd(pPage);
    ::ShowWindow(hPage, SW_SHOWNORMAL);
    ::BringWindowToTop(hPage);
    // A change of its size makes it lay out what it holds.
    for (int nMore : {1, 0})
        ::SetWindowPos(hPage, nullptr, m_rectPage.left, m_rectPage.top, m_rectPage.Width() + nMore, m_rectPage.Height(),
                       SWP_NOACTIVATE | SWP_NOZORDER);
}

// Moves the page buttons between the two pages to their new places, and the old page with them. What is seen of the
// page is its picture, so that it needn't paint itself at every step.
void CZynOutlookWnd::SlideTo(int nIndex, CWnd* pOldPage)
{
    constexpr int StepHeight = 30;
    constexpr DWORD StepTime = 10;

    auto pSlide = std::make_unique<Slide>();
    pSlide->rect = m_rectPage;
    if (!CZynCommonTools::CaptureWindowBitmap(pSlide->picture, pOldPage))
        return;
    BOOL bScrollButtons = m_bScrollButtons;
    if (bScrollButtons) {
        for (const auto& pTab : m_tabs)
            if (!pTab->m_rect.IsRectEmpty())
                pTab->m_rect.right = std::max(pTab->m_rect.right, LONG(m_rectPage.right + m_nBorderWidth + 2));
        m_btnUp.ShowWindow(SW_HIDE);
        m_btnDown.ShowWindow(SW_HIDE);
    }
    pOldPage->ShowWindow(SW_HIDE);

    BOOL bUp = nIndex > m_nActiveTab;
    int nFirst = bUp ? m_nActiveTab + 1 : nIndex + 1, nLast = bUp ? nIndex : m_nActiveTab;
    m_pSlide = std::move(pSlide);
    HWND hWnd = m_hWnd;
    for (int nLeft = m_rectPage.Height(); nLeft > 0 && ::IsWindow(hWnd); nLeft -= StepHeight) {
        int dy = std::min(nLeft, StepHeight) * (bUp ? -1 : 1);
        for (int i = nFirst; i <= nLast; i++)
            if (!m_tabs[i]->m_rect.IsRectEmpty())
                m_tabs[i]->m_rect.OffsetRect(0, dy);
        m_pSlide->rect.OffsetRect(0, dy);
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
        ::Sleep(StepTime);
    }
    if (!::IsWindow(hWnd))
        return;
    m_pSlide.reset();
    if (bScrollButtons) {
        m_btnUp.ShowWindow(SW_SHOWNOACTIVATE);
        m_btnDown.ShowWindow(SW_SHOWNOACTIVATE);
    }
}

void CZynOutlookWnd::RestoreActiveTab()
{
    // Activated again, it shows again.
    if (m_nActiveTab != -1)
        if (CWnd* pActive = GetActiveWnd(); AfxGetSafeHwnd(pActive))
            pActive->ShowWindow(SW_HIDE);
    m_nActiveTab = -1;
    CZynBaseTabWnd::RestoreActiveTab();
}

// --- Painting

void CZynOutlookWnd::OnPaint()
{
    CPaintDC dcPaint(this);
    CZynMemoryDC dcMemory(dcPaint, this);
    DrawAll(&dcMemory.GetDC());
}

LRESULT CZynOutlookWnd::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (lParam & PRF_CLIENT)
        DrawAll(CDC::FromHandle(HDC(wParam)));
    return 0;
}

void CZynOutlookWnd::FillBarBackground(CDC* pDC, CRect rectClient)
{
    CZynVisualManager* pTheme = CZynVisualManager::GetInstance();
    CZynOutlookBar* pBar = GetBar();
    if (!pBar) {
        pDC->FillRect(rectClient, m_bVisualManagerStyle ? &SystemInfo().m_brBarFace : &SystemInfo().m_brBtnFace);
    } else if (m_bVisualManagerStyle) {
        pTheme->DrawBarBackground(pDC, pBar, rectClient, rectClient);
    } else {
        pTheme->CZynVisualManager::DrawBarBackground(pDC, pBar, rectClient, rectClient);
    }
}

void CZynOutlookWnd::DrawAll(CDC* pDC)
{
    CRect rectClient;
    GetClientRect(rectClient);
    FillBarBackground(pDC, rectClient);
    if (m_nBorderWidth > 0) {
        CRect rectInner = rectClient;
        rectInner.DeflateRect(m_nBorderWidth, m_nBorderWidth);
        int nSaved = pDC->SaveDC();
        pDC->ExcludeClipRect(rectInner);
        pDC->FillRect(rectClient, &SystemInfo().m_brBarFace);
        pDC->RestoreDC(nSaved);
    }
    if (m_bBottomLine)
        pDC->FillSolidRect(m_rectPage.left, m_rectPage.bottom, m_rectPage.Width(), 1, SystemInfo().m_clrBarShadow);
    if (m_pSlide) {
        CDC dcPicture;
        dcPicture.CreateCompatibleDC(pDC);
        CBitmap* pOld = dcPicture.SelectObject(&m_pSlide->picture);
        CRect rect = m_pSlide->rect;
        pDC->BitBlt(rect.left, rect.top, rect.Width(), rect.Height(), &dcPicture, 0, 0, SRCCOPY);
        dcPicture.SelectObject(pOld);
    }
    if (IsNavigationPane())
        DrawNavigationPane(pDC);
    else if (!ArePageButtonsShown() && !m_pSlide)
        return;

    CZynOutlookBar* pBar = GetBar();
    CFont* pFont = pBar ? pBar->GetCaptionFont() : nullptr;
    CFont* pOldFont = pDC->SelectObject(pFont ? pFont : GetTabFont());
    int nOldMode = pDC->SetBkMode(TRANSPARENT);
    for (int i = 0; i < GetTabsNum(); i++)
        DrawPageButton(pDC, i);
    pDC->SetBkMode(nOldMode);
    pDC->SelectObject(pOldFont);
}

void CZynOutlookWnd::DrawPageButton(CDC* pDC, int nIndex)
{
    const CZynTabRecord& tab = *m_tabs[nIndex];
    CRect rect = tab.m_rect;
    if (!tab.m_bVisible || rect.IsRectEmpty())
        return;
    BOOL bHot = nIndex == m_nHotTab, bPressed = bHot && nIndex == m_nPressedTab && !m_pSlide;
    BOOL bNavigation = IsNavigationPane();
    if (bNavigation && nIndex == m_nActiveTab)
        bHot = bPressed = TRUE;
    CZynVisualManager* pTheme = CZynVisualManager::GetInstance();
    COLORREF color = SystemInfo().m_clrBarText;
    if (GetVisibleTabsNum() > 1 || !IsSingleTabHidden() || pTheme->IsShortcutBarSkinned()) {
        pTheme->DrawShortcutBarScrollButton(pDC, rect, bHot, bPressed, color);
        pTheme->DrawShortcutBarScrollButtonBorder(pDC, rect, bHot, bPressed);
    }

    int nMargin = CZynCommonTools::ScaleByDpi(4, this);
    CSize sizeImage = HasImage(nIndex) ? m_sizeImage : CSize(0, 0);
    if (sizeImage.cx > 0 && rect.Width() >= sizeImage.cx + nMargin) {
        CPoint point(rect.left + nMargin, rect.top + (rect.Height() - sizeImage.cy) / 2);
        if (HICON hIcon = GetTabHicon(nIndex))
            ::DrawIconEx(pDC->GetSafeHdc(), point.x, point.y, hIcon, sizeImage.cx, sizeImage.cy, 0, nullptr,
                         CZynCommonTools::GetDrawIconFlags(this));
        else if (CImageList* pImages = GetImageList())
            pImages->Draw(pDC, tab.m_nImage, point, ILD_TRANSPARENT);
    }

    CRect rectText = rect;
    rectText.left += sizeImage.cx + 2 * nMargin;
    rectText.right -= 2 * nMargin + (tab.m_bDetachable ? 3 : 0);
    UINT nAlign = bNavigation || m_labelAlignment == AlignLeft ? DT_LEFT
                  : m_labelAlignment == AlignRight             ? DT_RIGHT
                                                               : DT_CENTER;
    COLORREF clrOld = pDC->SetTextColor(tab.m_clrText != COLORREF(-1) ? tab.m_clrText : color);
    pDC->DrawText(GetPageLabel(nIndex), rectText, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | nAlign);
    pDC->SetTextColor(clrOld);

    if (tab.m_bDetachable && !bNavigation) {
        CRect rectGripper(rect.right - 2 * nMargin - 3, rect.top, rect.right, rect.bottom);
        rectGripper.DeflateRect(nMargin, 2);
        pTheme->DrawBarGripper(pDC, rectGripper, TRUE, GetBar());
    }
}

// --- Mouse, drag and drop, tooltips

BOOL CZynOutlookWnd::OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT nMessage)
{
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    if (nHitTest == HTCLIENT && m_rectSplitter.PtInRect(point)) {
        ::SetCursor(CZynCommonTools::GetSizingCursor(FALSE, this));
        return TRUE;
    }
    if (nHitTest == HTCLIENT && GetTabFromPoint(point) != -1 && !(GetTabsNum() == 1 && IsSingleTabMouseIgnored())) {
        ::SetCursor(CZynCommonTools::GetDpiMetrics(this)->GetHandCursor());
        return TRUE;
    }
    return CZynBaseTabWnd::OnSetCursor(pWnd, nHitTest, nMessage);
}

BOOL CZynOutlookWnd::OnCommand(WPARAM wParam, LPARAM lParam)
{
    CZynOutlookBar* pBar = GetBar();
    HWND hButton = HWND(lParam);
    if (!pBar || !hButton || (hButton != m_btnUp.GetSafeHwnd() && hButton != m_btnDown.GetSafeHwnd()))
        return CZynBaseTabWnd::OnCommand(wParam, lParam);
    HWND hWnd = m_hWnd;
    pBar->OnScrollPage(hButton == m_btnDown.GetSafeHwnd());
    if (::IsWindow(hWnd) && !::IsWindowEnabled(hButton) && (::GetFocus() == hButton || !::GetFocus()))
        SetFocus();
    return TRUE;
}

BOOL CZynOutlookWnd::PreTranslateMessage(MSG* pMsg)
{
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->RelayEvent(pMsg);
    return CZynBaseTabWnd::PreTranslateMessage(pMsg);
}

DROPEFFECT CZynOutlookWnd::OnDragOver(COleDataObject* pData, DWORD dwKeyState, CPoint point)
{
    std::unique_ptr<CZynToolbarButton> pButton(CZynToolbarButton::CreateFromOleData(pData));
    if (!pButton || !pButton->IsKindOf(RUNTIME_CLASS(CZynOutlookButton)))
        return DROPEFFECT_NONE;
    int nTab = GetTabFromPoint(point);
    if (nTab != -1 && nTab != m_nActiveTab)
        SetActiveTab(nTab); // so that the button can be dropped there
    return dwKeyState & MK_CONTROL ? DROPEFFECT_COPY : DROPEFFECT_MOVE;
}

LRESULT CZynOutlookWnd::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    if (wParam & CZynTooltipFactory::Tabs) {
        CreateToolTip();
        RecalcLayout();
    }
    return 0;
}

LRESULT CZynOutlookWnd::OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam)
{
    CZynBaseTabWnd::OnDpiChangedAfterParent(wParam, lParam);
    RecalcTabsHeight();
    RecalcLayout();
    return 0;
}
