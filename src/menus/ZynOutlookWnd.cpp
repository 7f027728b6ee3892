#include "menus/ZynOutlookWnd.h"

#include "controls/ZynTooltipFactory.h"
#include "core/WindowNesting.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynMemoryDC.h"
#include "menus/ZynOutlookBar.h"
#include "menus/ZynOutlookBarToolBar.h"
#include "menus/ZynOutlookPopupWnd.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynOutlookSrcrollButton, CZynButton)

void CZynOutlookSrcrollButton::OnFillBackground(CDC* dc, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brBtnFace);
    COLORREF color = NoColor;
    Theme().DrawShortcutBarScrollButton(dc, rect, hot, IsPressed(), color);
    if (color != NoColor)
        dc->SetTextColor(color);
}

void CZynOutlookSrcrollButton::OnDrawBorder(CDC* dc, CRect& rect, UINT)
{
    Theme().DrawShortcutBarScrollButtonBorder(dc, rect, hot, IsPressed());
}

IMPLEMENT_DYNCREATE(CZynOutlookWnd, CZynBaseTabWnd)

BEGIN_MESSAGE_MAP(CZynOutlookWnd, CZynBaseTabWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_MOUSELEAVE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_CANCELMODE()
ON_WM_SIZE()
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_SETCURSOR()
ON_MESSAGE(WM_PRINTCLIENT, &CZynOutlookWnd::OnPrintClient)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynOutlookWnd::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_AFTER_CHANGE_UI_LANGUAGE, &CZynOutlookWnd::OnChangeVisualManager) // the labels, too
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynOutlookWnd::OnDpiChangedAfterParent)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynOutlookWnd::OnUpdateToolTips)
ON_UPDATE_COMMAND_UI_RANGE(CZynOutlookBarToolBar::ShowMoreCommand, CZynOutlookBarToolBar::FirstPageCommand + 999,
                           &CZynOutlookWnd::OnUpdateMenuCommand)
END_MESSAGE_MAP()

CZynOutlookWnd::CZynOutlookWnd()
{
    m_bActivateOnButtonUp = TRUE;
    m_bHotTracking = TRUE;
    m_bVisualManagerStyle = TRUE;
    EnableTabSwap(FALSE);
}

CZynOutlookWnd::~CZynOutlookWnd() = default;

BOOL CZynOutlookWnd::Create(const RECT& rect, CWnd* parentWnd, UINT id)
{
    if (!CZynBaseTabWnd::Create(nullptr, u"", WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN, rect,
                                parentWnd, id))
        return FALSE;
    RecalcTabsHeight();
    return TRUE;
}

int CZynOutlookWnd::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynBaseTabWnd::OnCreate(createStruct) == -1)
        return -1;
    CString text;
    GetWindowText(text);
    if (text.IsEmpty())
        SetWindowText(u"ShortcutsContainer");
    ModifyStyleEx(0, WS_EX_CONTROLPARENT); // in a dialog, the Tab key finds its pages

    if (!m_btnUp.Create(u"", WS_CHILD, CRect(0, 0, 0, 0), this, UINT(-1)) ||
        !m_btnDown.Create(u"", WS_CHILD, CRect(0, 0, 0, 0), this, UINT(-1)))
        return -1;
    m_btnUp.SetStdImage(CZynGlyphImages::LargeUp);
    m_btnDown.SetStdImage(CZynGlyphImages::LargeDown);
    for (CZynButton* button : {&m_btnUp, &m_btnDown}) {
        button->SetAutoRepeatMode(100);
        button->drawFocus = FALSE;
        button->useTheme = FALSE; // as a push button; it has a look of its own
    }
    m_nExpandedWidth = createStruct->cx;
    CreateToolTip();
    return 0;
}

void CZynOutlookWnd::OnDestroy()
{
    ClosePagePopup();
    CZynBaseTabWnd::OnDestroy();
}

void CZynOutlookWnd::CreateToolTip()
{
    CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Tabs);
    if (!AfxGetSafeHwnd(m_pToolTip))
        return;
    for (const auto& tab : m_tabs)
        m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, CRect(0, 0, 0, 0), tab->m_nTabId);
    m_pToolTip->AddTool(this, u"", CRect(0, 0, 0, 0), MinimizeToolId);
}

CZynOutlookBar* CZynOutlookWnd::GetBar() const
{
    return GetSafeHwnd() ? DYNAMIC_DOWNCAST(CZynOutlookBar, GetParent()) : nullptr;
}

// --- Labels

int CZynOutlookWnd::GetLabelCategory() const
{
    CZynOutlookBar* bar = GetBar();
    return bar && bar->UsesCommandLabels() ? CZynUILanguageManager::ToolBoxPage : CZynUILanguageManager::OutlookBarPage;
}

CString CZynOutlookWnd::GetPageLabel(int index) const
{
    const CZynTabRecord* tab = GetTab(index);
    return tab && !tab->m_bLabelHidden ? TranslateLabel(*tab) : CString();
}

CString CZynOutlookWnd::TranslateLabel(const CZynTabRecord& tab) const
{
    CString label = tab.m_strLabel;
    GetUILanguageManager()->TranslateString(label, GetLabelCategory());
    return label;
}

BOOL CZynOutlookWnd::OnRenameTab(int index, CString& text)
{
    return text != m_strNameBefore;
}

void CZynOutlookWnd::OnBeforeRename(int index, CString& text)
{
    text = GetPageLabel(index);
}

void CZynOutlookWnd::CalcEditRect(CRect& rect) const
{
    if (m_bCollapsed)
        rect.SetRectEmpty(); // there is room for the icon only
    else
        rect.DeflateRect(1, 1);
}

// --- Settings

void CZynOutlookWnd::SetLabelAlignment(LabelAlignment alignment)
{
    m_labelAlignment = alignment;
    if (GetSafeHwnd())
        Invalidate();
}

void CZynOutlookWnd::SetBorderWidth(int width)
{
    m_nBorderWidth = width;
    RecalcLayout();
}

void CZynOutlookWnd::SetBottomLine(BOOL line)
{
    m_bBottomLine = line;
    if (GetSafeHwnd())
        Invalidate();
}

void CZynOutlookWnd::EnableScrollButtons(BOOL enable, BOOL up, BOOL down)
{
    BOOL changed = !m_bScrollButtons != !enable;
    m_bScrollButtons = enable;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    auto update = [&](CZynButton& button, BOOL enabled, int glyph) {
        if (enable) {
            button.EnableWindow(enabled);
            button.SetStdImage(glyph, theme->GetButtonGlyphState(&button, !enabled));
        }
        button.ShowWindow(enable ? SW_SHOWNOACTIVATE : SW_HIDE);
        button.RedrawWindow();
    };
    update(m_btnUp, up, CZynGlyphImages::LargeUp);
    update(m_btnDown, down, CZynGlyphImages::LargeDown);
    if (changed)
        RecalcLayout();
}

// --- Layout

void CZynOutlookWnd::RecalcTabsHeight()
{
    int offset = 0;
    int text = GetTextHeight(offset) - offset;
    m_nTabsHeight =
        std::max(text + CZynCommonTools::ScaleByDpi(9, this), m_sizeImage.cy > 0 ? int(m_sizeImage.cy) + 9 : 0);
}

void CZynOutlookWnd::RecalcLayout()
{
    if (!GetSafeHwnd() || m_nTabsHeight == 0 || m_pSlide)
        return;
    for (CZynButton* button : {&m_btnUp, &m_btnDown})
        if (AfxGetSafeHwnd(button))
            button->SendMessage(WM_CANCELMODE); // it moves away under the mouse
    m_parts.fill(CRect(0, 0, 0, 0));

    CRect clientRect;
    GetClientRect(clientRect);
    m_rectPage = clientRect;
    m_rectPage.DeflateRect(m_nBorderWidth + 1, m_nBorderWidth + 1);
    if (IsNavigationPane()) {
        LayoutNavigationPane(clientRect);
    } else if (ArePageButtonsShown()) {
        m_rectPage.DeflateRect(0, 1);
        PlacePageButtons(clientRect);
    } else {
        for (const auto& tab : m_tabs)
            tab->m_rect.SetRectEmpty();
    }
    if (m_bScrollButtons && !IsNavigationPane())
        PlaceScrollButtons(clientRect);
    if (AfxGetSafeHwnd(m_pToolTip))
        for (const auto& tab : m_tabs)
            m_pToolTip->SetToolRect(this, tab->m_nTabId, tab->m_rect);

    PlacePages();
    PlaceEdit();
    if (GetVisibleTabsNum() > 0 || IsNavigationPane()) {
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN | RDW_ERASE);
    } else {
        ShowWindow(SW_HIDE);
        if (CWnd* parent = GetParent())
            parent->Invalidate();
    }
}

void CZynOutlookWnd::PlacePageButtons(CRect clientRect)
{
    int below = 0; // visible pages after the active one
    for (int i = m_nActiveTab + 1; m_nActiveTab != -1 && i < GetTabsNum(); i++)
        below += m_tabs[i]->m_bVisible ? 1 : 0;
    int y = clientRect.top;
    for (int i = 0; i < GetTabsNum(); i++) {
        CZynTabRecord& tab = *m_tabs[i];
        if (!tab.m_bVisible) {
            tab.m_rect.SetRectEmpty();
            continue;
        }
        if (m_nActiveTab != -1 && i > m_nActiveTab && y < clientRect.bottom - below * m_nTabsHeight) {
            y = clientRect.bottom - below * m_nTabsHeight;
            m_rectPage.bottom = y - 1;
        }
        // The right edge of its border lies outside.
        tab.m_rect = CRect(clientRect.left, y, clientRect.right + 1, y + m_nTabsHeight);
        y = tab.m_rect.bottom;
        if (i <= m_nActiveTab || m_nActiveTab == -1)
            m_rectPage.top = y;
    }
    m_rectPage.bottom = std::max(m_rectPage.bottom, m_rectPage.top);
}

void CZynOutlookWnd::PlaceScrollButtons(CRect clientRect)
{
    CRect upRect(0, 0, 0, 0), downRect(0, 0, 0, 0);
    auto take = [this](CZynTabRecord& tab) {
        tab.m_rect.right -= m_nTabsHeight;
        return CRect(tab.m_rect.right, tab.m_rect.top, tab.m_rect.right + m_nTabsHeight - 1, tab.m_rect.bottom);
    };
    if (CZynTabRecord* active = GetTab(m_nActiveTab); active && !active->m_rect.IsRectEmpty())
        upRect = take(*active);
    int next = -1;
    if (m_nActiveTab != -1 && GetFirstVisibleTab(m_nActiveTab + 1, next) && !m_tabs[next]->m_rect.IsRectEmpty()) {
        downRect = take(*m_tabs[next]);
    } else {
        m_rectPage.bottom = std::max(m_rectPage.top, m_rectPage.bottom - m_nTabsHeight);
        downRect = CRect(clientRect.right - m_nTabsHeight + 1, clientRect.bottom - m_nTabsHeight, clientRect.right,
                         clientRect.bottom);
    }
    m_btnUp.SetWindowPos(&wndTop, upRect.left, upRect.top, upRect.Width(), upRect.Height(), SWP_NOACTIVATE);
    m_btnDown.SetWindowPos(&wndTop, downRect.left, downRect.top, downRect.Width(), downRect.Height(), SWP_NOACTIVATE);
}

void CZynOutlookWnd::PlacePages()
{
    for (int i = 0; i < GetTabsNum(); i++) {
        CWnd* page = m_tabs[i]->m_bVisible ? GetTabWndRaw(i) : nullptr;
        if (!AfxGetSafeHwnd(page) || page->GetParent() != this)
            continue; // it may be shown beside a collapsed pane
        if (m_bCollapsed)
            page->ShowWindow(SW_HIDE);
        else
            ::SetWindowPos(page->m_hWnd, nullptr, m_rectPage.left, m_rectPage.top, m_rectPage.Width(),
                           m_rectPage.Height(), SWP_NOACTIVATE | SWP_NOZORDER);
    }
}

void CZynOutlookWnd::OnSize(UINT type, int cx, int cy)
{
    CZynBaseTabWnd::OnSize(type, cx, cy);
    const UINT dpi = CZynCommonTools::GetDpiForWindow(this), before = std::exchange(m_nDpi, dpi);
    if (before && before != dpi) { // another scale neither collapses nor expands it; its new size comes later
        m_nExpandedWidth = CZynCommonTools::ScaleByDpiRatio(m_nExpandedWidth, before, dpi);
        return RecalcLayout();
    }
    if (m_bMinimizeButton && IsNavigationPane()) {
        const BOOL collapsed = cx <= GetCollapsedWidth() + 10;
        if (!collapsed)
            m_nExpandedWidth = cx;
        if (collapsed != m_bCollapsed) {
            ClosePagePopup();
            const BOOL hadFocus = HasFocusWithin(m_hWnd);
            m_bCollapsed = collapsed;
            RecalcLayout();
            if (CWnd* page = GetActiveWnd(); !collapsed && AfxGetSafeHwnd(page))
                ShowPage(page);
            CWnd* next = !hadFocus ? nullptr : collapsed ? static_cast<CWnd*>(GetParentFrame()) : GetBar();
            if (next)
                next->SetFocus(); // from the page one goes on in the document, from the strip on the page
            return;
        }
    }
    RecalcLayout();
}

BOOL CZynOutlookWnd::IsPtInTabArea(CPoint point) const
{
    CRect topRect, bottomRect;
    GetTabArea(topRect, bottomRect);
    ClientToScreen(&point);
    return topRect.PtInRect(point) || bottomRect.PtInRect(point);
}

void CZynOutlookWnd::GetTabArea(CRect& topRect, CRect& bottomRect) const
{
    topRect.SetRectEmpty();
    bottomRect.SetRectEmpty();
    for (const auto& tab : m_tabs) {
        if (tab->m_rect.IsRectEmpty())
            continue;
        CRect& rect = tab->m_rect.top < m_rectPage.top || m_rectPage.IsRectEmpty() ? topRect : bottomRect;
        rect.UnionRect(rect, tab->m_rect);
    }
    for (CRect* area : {&topRect, &bottomRect})
        if (!area->IsRectEmpty())
            ClientToScreen(*area);
}

CWnd* CZynOutlookWnd::FindTargetWnd(CPoint point)
{
    return GetTabFromPoint(point) != -1 ? nullptr : GetParent();
}

int CZynOutlookWnd::ResolveTabIndex(int index) const
{
    return index == -1 ? m_nPressedTab : index;
}

// --- Activation

BOOL CZynOutlookWnd::SetActiveTab(int index)
{
    CWnd* page = GetTabWndRaw(index);
    if (!GetTab(index))
        return FALSE;
    if (index == m_nActiveTab)
        return TRUE;
    const HWND window = GetSafeHwnd(), pageWindow = AfxGetSafeHwnd(page);
    if (!pageWindow || FireChangingActiveTab(index) || !::IsWindow(window) || GetTabWndRaw(index) != page)
        return FALSE;

    CWnd* oldPage = GetActiveWnd();
    BOOL first = m_nActiveTab == -1;
    CZynOutlookBar* bar = GetBar();
    if (!first && m_bAnimation && m_bClickActivation && !IsNavigationPane() && AfxGetSafeHwnd(oldPage) &&
        IsWindowVisible() && !(bar && !bar->CanAnimatePage(index)) && !::GetSystemMetrics(SM_REMOTESESSION))
        SlideTo(index, oldPage);
    if (!::IsWindow(window) || !::IsWindow(pageWindow))
        return FALSE;
    m_nActiveTab = index;
    if (AfxGetSafeHwnd(oldPage))
        oldPage->ShowWindow(SW_HIDE);
    ClosePagePopup();
    RecalcLayout();
    if (!m_bCollapsed)
        ShowPage(page);
    if (!::IsWindow(window))
        return FALSE;

    if (bar) {
        bar->OnPageActivated();
        if (!::IsWindow(window))
            return FALSE;
    }
    if (!::IsWindow(pageWindow))
        return FALSE;
    OnActiveLabelChanged();
    RedrawWindow();
    if (!first && !m_bCollapsed) {
        CFrameWnd* frame = page->IsKindOf(RUNTIME_CLASS(CView)) ? GetParentFrame() : nullptr;
        if (frame)
            frame->SetActiveView(static_cast<CView*>(page));
        else
            ActivateTabWnd(page);
    }
    return ::IsWindow(window);
}

void CZynOutlookWnd::ShowPage(CWnd* page)
{
    HWND pageWindow = AfxGetSafeHwnd(page);
    ::ShowWindow(pageWindow, SW_SHOWNORMAL);
    ::BringWindowToTop(pageWindow);
    // A change of its size makes it lay out what it holds.
    for (int more : {1, 0})
        ::SetWindowPos(pageWindow, nullptr, m_rectPage.left, m_rectPage.top, m_rectPage.Width() + more,
                       m_rectPage.Height(), SWP_NOACTIVATE | SWP_NOZORDER);
}

// Moves the page buttons between the two pages to their new places, and the old page with them. What is seen of the
// page is its picture, so that it needn't paint itself at every step.
void CZynOutlookWnd::SlideTo(int index, CWnd* oldPage)
{
    constexpr int StepHeight = 30;
    constexpr DWORD StepTime = 10;

    auto slide = std::make_unique<Slide>();
    slide->rect = m_rectPage;
    if (!CZynCommonTools::CaptureWindowBitmap(slide->picture, oldPage))
        return;
    BOOL scrollButtons = m_bScrollButtons;
    if (scrollButtons) {
        for (const auto& tab : m_tabs)
            if (!tab->m_rect.IsRectEmpty())
                tab->m_rect.right = std::max(tab->m_rect.right, LONG(m_rectPage.right + m_nBorderWidth + 2));
        m_btnUp.ShowWindow(SW_HIDE);
        m_btnDown.ShowWindow(SW_HIDE);
    }
    oldPage->ShowWindow(SW_HIDE);

    BOOL up = index > m_nActiveTab;
    int first = up ? m_nActiveTab + 1 : index + 1, last = up ? index : m_nActiveTab;
    m_pSlide = std::move(slide);
    HWND window = m_hWnd;
    for (int left = m_rectPage.Height(); left > 0 && ::IsWindow(window); left -= StepHeight) {
        int dy = std::min(left, StepHeight) * (up ? -1 : 1);
        for (int i = first; i <= last; i++)
            if (!m_tabs[i]->m_rect.IsRectEmpty())
                m_tabs[i]->m_rect.OffsetRect(0, dy);
        m_pSlide->rect.OffsetRect(0, dy);
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
        ::Sleep(StepTime);
    }
    if (!::IsWindow(window))
        return;
    m_pSlide.reset();
    if (scrollButtons) {
        m_btnUp.ShowWindow(SW_SHOWNOACTIVATE);
        m_btnDown.ShowWindow(SW_SHOWNOACTIVATE);
    }
}

void CZynOutlookWnd::RestoreActiveTab()
{
    // Activated again, it shows again.
    if (m_nActiveTab != -1)
        if (CWnd* active = GetActiveWnd(); AfxGetSafeHwnd(active))
            active->ShowWindow(SW_HIDE);
    m_nActiveTab = -1;
    CZynBaseTabWnd::RestoreActiveTab();
}

// --- Painting

void CZynOutlookWnd::OnPaint()
{
    CPaintDC paintDC(this);
    CZynMemoryDC memoryDC(paintDC, this);
    DrawAll(&memoryDC.GetDC());
}

LRESULT CZynOutlookWnd::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (lParam & PRF_CLIENT)
        DrawAll(CDC::FromHandle(HDC(wParam)));
    return 0;
}

void CZynOutlookWnd::FillBarBackground(CDC* dc, CRect clientRect)
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    CZynOutlookBar* bar = GetBar();
    if (!bar) {
        dc->FillRect(clientRect, m_bVisualManagerStyle ? &SystemInfo().m_brBarFace : &SystemInfo().m_brBtnFace);
    } else if (m_bVisualManagerStyle) {
        theme->DrawBarBackground(dc, bar, clientRect, clientRect);
    } else {
        theme->CZynVisualManager::DrawBarBackground(dc, bar, clientRect, clientRect);
    }
}

void CZynOutlookWnd::DrawAll(CDC* dc)
{
    CRect clientRect;
    GetClientRect(clientRect);
    FillBarBackground(dc, clientRect);
    if (m_nBorderWidth > 0) {
        CRect innerRect = clientRect;
        innerRect.DeflateRect(m_nBorderWidth, m_nBorderWidth);
        int saved = dc->SaveDC();
        dc->ExcludeClipRect(innerRect);
        dc->FillRect(clientRect, &SystemInfo().m_brBarFace);
        dc->RestoreDC(saved);
    }
    if (m_bBottomLine)
        dc->FillSolidRect(m_rectPage.left, m_rectPage.bottom, m_rectPage.Width(), 1, SystemInfo().m_clrBarShadow);
    if (m_pSlide) {
        CDC pictureDC;
        pictureDC.CreateCompatibleDC(dc);
        CBitmap* old = pictureDC.SelectObject(&m_pSlide->picture);
        CRect rect = m_pSlide->rect;
        dc->BitBlt(rect.left, rect.top, rect.Width(), rect.Height(), &pictureDC, 0, 0, SRCCOPY);
        pictureDC.SelectObject(old);
    }
    if (!IsNavigationPane() && !ArePageButtonsShown() && !m_pSlide)
        return;

    CFont* oldFont = dc->SelectObject(GetTabFont());
    int oldMode = dc->SetBkMode(TRANSPARENT);
    for (int i = 0; i < GetTabsNum(); i++)
        DrawPageButton(dc, i);
    dc->SetBkMode(oldMode);
    dc->SelectObject(oldFont);
    if (IsNavigationPane())
        DrawNavigationPane(dc);
}

void CZynOutlookWnd::DrawPageButton(CDC* dc, int index)
{
    const CZynTabRecord& tab = *m_tabs[index];
    CRect rect = tab.m_rect;
    if (!tab.m_bVisible || rect.IsRectEmpty())
        return;
    CRect clientRect;
    GetClientRect(clientRect);
    rect.right = std::min(rect.right, clientRect.right); // buttons reach a pixel further than the window
    BOOL hot = index == m_nHotTab, pressed = hot && index == m_nPressedTab && !m_pSlide;
    BOOL navigation = IsNavigationPane();
    if (navigation && index == m_nActiveTab)
        hot = pressed = TRUE;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    COLORREF color = SystemInfo().m_clrBarText;
    if (GetVisibleTabsNum() > 1 || !IsSingleTabHidden() || theme->IsShortcutBarSkinned()) {
        theme->DrawShortcutBarScrollButton(dc, rect, hot, pressed, color);
        theme->DrawShortcutBarScrollButtonBorder(dc, rect, hot, pressed);
    }

    int margin = CZynCommonTools::ScaleByDpi(4, this);
    CSize imageSize = HasImage(index) ? m_sizeImage : CSize(0, 0);
    if (imageSize.cx > 0 && rect.Width() >= imageSize.cx + margin) {
        CPoint point(rect.left + margin, rect.top + (rect.Height() - imageSize.cy) / 2);
        if (HICON icon = GetTabHicon(index))
            ::DrawIconEx(dc->GetSafeHdc(), point.x, point.y, icon, imageSize.cx, imageSize.cy, 0, nullptr,
                         CZynCommonTools::GetDrawIconFlags(this));
        else if (CImageList* images = GetImageList())
            images->Draw(dc, tab.m_nImage, point, ILD_TRANSPARENT);
    }

    if (m_bCollapsed)
        return; // there is room for the icon only
    CRect textRect = rect;
    textRect.left += imageSize.cx + 2 * margin;
    textRect.right -= 2 * margin + (tab.m_bDetachable ? 3 : 0);
    UINT align = navigation || m_labelAlignment == AlignLeft ? DT_LEFT
                 : m_labelAlignment == AlignRight            ? DT_RIGHT
                                                             : DT_CENTER;
    COLORREF oldColor = dc->SetTextColor(tab.m_clrText != NoColor ? tab.m_clrText : color);
    dc->DrawText(GetPageLabel(index), textRect, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | align);
    dc->SetTextColor(oldColor);

    if (tab.m_bDetachable && !navigation) {
        CRect gripperRect(rect.right - 2 * margin - 3, rect.top, rect.right, rect.bottom);
        gripperRect.DeflateRect(margin, 2);
        theme->DrawBarGripper(dc, gripperRect, TRUE, GetBar());
    }
}

// --- Mouse, drag and drop, tooltips

BOOL CZynOutlookWnd::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    if (hitTest == HTCLIENT && m_rectSplitter.PtInRect(point)) {
        ::SetCursor(CZynCommonTools::GetSizingCursor(FALSE, this));
        return TRUE;
    }
    if (hitTest == HTCLIENT && HitTestPart(point) != NoPart)
        return CZynBaseTabWnd::OnSetCursor(window, hitTest, message);
    if (hitTest == HTCLIENT && GetTabFromPoint(point) != -1 && !(GetTabsNum() == 1 && IsSingleTabMouseIgnored())) {
        ::SetCursor(CZynCommonTools::GetDpiMetrics(this)->GetHandCursor());
        return TRUE;
    }
    return CZynBaseTabWnd::OnSetCursor(window, hitTest, message);
}

void CZynOutlookWnd::OnUpdateMenuCommand(CCmdUI* cmdUI)
{
    cmdUI->Enable(cmdUI->m_nID == CZynOutlookBarToolBar::ShowMoreCommand    ? CanShowMorePageButtons()
                  : cmdUI->m_nID == CZynOutlookBarToolBar::ShowFewerCommand ? CanShowFewerPageButtons()
                                                                            : TRUE);
}

BOOL CZynOutlookWnd::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (!lParam && m_pToolBar && HIWORD(wParam) == 0) {
        switch (LOWORD(wParam)) {
        case CZynOutlookBarToolBar::ShowMoreCommand: ShowMorePageButtons(); return TRUE;
        case CZynOutlookBarToolBar::ShowFewerCommand: ShowFewerPageButtons(); return TRUE;
        case CZynOutlookBarToolBar::OptionsCommand: ShowOptionsDialog(); return TRUE;
        }
    }
    CZynOutlookBar* bar = GetBar();
    HWND button = HWND(lParam);
    if (!bar || !button || (button != m_btnUp.GetSafeHwnd() && button != m_btnDown.GetSafeHwnd()))
        return CZynBaseTabWnd::OnCommand(wParam, lParam);
    HWND window = m_hWnd;
    bar->OnScrollPage(button == m_btnDown.GetSafeHwnd());
    if (::IsWindow(window) && !::IsWindowEnabled(button) && (::GetFocus() == button || !::GetFocus()))
        SetFocus();
    return TRUE;
}

BOOL CZynOutlookWnd::PreTranslateMessage(MSG* msg)
{
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->RelayEvent(msg);
    return CZynBaseTabWnd::PreTranslateMessage(msg);
}

DROPEFFECT CZynOutlookWnd::OnDragOver(COleDataObject* data, DWORD keyState, CPoint point)
{
    std::unique_ptr<CZynToolbarButton> button(CZynToolbarButton::CreateFromOleData(data));
    if (!button || !button->IsKindOf(RUNTIME_CLASS(CZynOutlookButton)))
        return DROPEFFECT_NONE;
    int tab = GetTabFromPoint(point);
    if (tab != -1 && tab != m_nActiveTab)
        SetActiveTab(tab); // so that the button can be dropped there
    return keyState & MK_CONTROL ? DROPEFFECT_COPY : DROPEFFECT_MOVE;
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
    LoadToolBarImages();
    RecalcTabsHeight();
    RecalcLayout();
    return 0;
}

LRESULT CZynOutlookWnd::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    if (m_pPagePopup) // which isn't among the frame's windows
        m_pPagePopup->SendMessageToDescendants(GetCurrentMessage()->message, wParam, lParam);
    LoadToolBarImages(); // dark themes have others
    if (m_bScrollButtons)
        EnableScrollButtons(TRUE, m_btnUp.IsWindowEnabled(), m_btnDown.IsWindowEnabled());
    return CZynBaseTabWnd::OnChangeVisualManager(wParam, lParam);
}
