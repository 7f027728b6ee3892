#include "ribbon/ZynRibbonPanelMenuBar.h"

#include "core/ZynCommonTools.h"
#include "drawing/ZynMemoryDC.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonPanelMenu.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonPanelMenuBar, CZynPopupMenuBar)

BEGIN_MESSAGE_MAP(CZynRibbonPanelMenuBar, CZynPopupMenuBar)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_TIMER()
ON_WM_MOUSEMOVE()
ON_MESSAGE(WM_MOUSELEAVE, &CZynRibbonPanelMenuBar::OnMouseLeave)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
END_MESSAGE_MAP()

namespace
{

constexpr int StillMouse = 10; // the popup may open under a mouse that hardly moves

}

CZynRibbonPanelMenuBar::CZynRibbonPanelMenuBar() : m_pPanel(new CZynRibbonPanel)
{
    m_pPanel->SetParentMenu(this);
}

CZynRibbonPanelMenuBar::CZynRibbonPanelMenuBar(CZynRibbonPanel* panel) : m_pSourcePanel(panel)
{
    m_pPanel = DYNAMIC_DOWNCAST(CZynRibbonPanel, panel->GetRuntimeClass()->CreateObject());
    if (!m_pPanel)
        m_pPanel = new CZynRibbonPanel;
    m_pPanel->CopyFrom(*panel);
    m_pPanel->SetParentMenu(this);
    m_pRibbonBar = panel->GetRibbonBar();
}

CZynRibbonPanelMenuBar::CZynRibbonPanelMenuBar(CZynRibbonBar* bar, const CZynRibbonElementArray& elements, int rowMode,
                                               BOOL fillTexts, BOOL simplified)
    : CZynRibbonPanelMenuBar()
{
    AddElements(bar, elements, rowMode, fillTexts, simplified);
}

CZynRibbonPanelMenuBar::CZynRibbonPanelMenuBar(CZynRibbonCategory* category, CSize size)
    : m_pCategory(DYNAMIC_DOWNCAST(CZynRibbonCategory, category->GetRuntimeClass()->CreateObject())),
      m_sizeCategory(size)
{
    m_pRibbonBar = category->GetRibbonBar();
    if (!m_pCategory)
        return;
    m_pCategory->CopyFrom(*category);
    m_pCategory->SetPopup(this);
    for (int i = 0; i < m_pCategory->GetPanelCount(); i++)
        m_pCategory->GetPanel(i)->SetParentMenu(this);
}

CZynRibbonPanelMenuBar::~CZynRibbonPanelMenuBar()
{
    delete std::exchange(m_pPanel, nullptr);
    delete std::exchange(m_pCategory, nullptr);
}

void CZynRibbonPanelMenuBar::AddElements(CZynRibbonBar* bar, const CZynRibbonElementArray& elements, int rowMode,
                                         BOOL fillTexts, BOOL simplified)
{
    m_bElementList = TRUE;
    m_pRibbonBar = bar;
    m_pPanel->m_nPopupRowMode = rowMode;
    m_pPanel->m_nHorzMargin = 2;
    m_pPanel->m_nVertMargin = rowMode ? CZynCommonTools::ScaleByDpi(4, bar) : 2;
    m_pPanel->RemoveAll();
    for (int i = 0; i < elements.GetSize(); i++) {
        CZynBaseRibbonElement* original = elements[i];
        CZynBaseRibbonElement* copy = original->CreateCopy();
        if (!copy)
            continue;
        copy->SetOriginal(original);
        copy->m_bDisabled = original->m_bDisabled;
        copy->m_bChecked = original->m_bChecked;
        copy->m_bCompact = TRUE;
        copy->SetHighlightSearchText(original->m_bHighlightSearchText);
        if (fillTexts) {
            if (copy->m_strText.IsEmpty())
                copy->SetText(copy->m_strToolTip.IsEmpty() ? CString(u" ") : copy->m_strToolTip);
            copy->m_bAlwaysLarge = FALSE;
        }
        // A panel gives its elements its own category; these come from many.
        CZynRibbonCategory* category = copy->m_pParentCategory;
        m_pPanel->Add(copy);
        copy->SetParentCategory(category);
        copy->SetParentMenu(this);
        copy->SetSimplifiedMode(simplified);
    }
}

CZynRibbonBar* CZynRibbonPanelMenuBar::GetRibbonBar() const
{
    return m_pRibbonBar;
}

CFont* CZynRibbonPanelMenuBar::SelectFont(CDC& dc) const
{
    CFont* font = AfxGetSafeHwnd(m_pRibbonBar) ? m_pRibbonBar->GetFont() : nullptr;
    return dc.SelectObject(font ? font : CZynCommonTools::GetRegularFont(this));
}

// --- Layout

void CZynRibbonPanelMenuBar::LayoutButtons()
{
    if (!m_hWnd)
        return;
    CZynDpiContextScope dpi(this);
    CRect client;
    GetClientRect(client);
    client.DeflateRect(m_nInnerMargin, m_nInnerMargin);
    CClientDC dc(this);
    CFont* before = SelectFont(dc);
    if (m_pCategory) {
        m_pCategory->SetRect(client);
        m_pCategory->RecalcLayout(&dc);
    } else if (m_pPanel) {
        if (m_pPanel->m_bMenuMode)
            m_pPanel->m_nScrollOffset = m_nFirstRow;
        m_pPanel->LayOutElements(&dc, client);
        m_pPanel->OnAfterChangeRect(&dc);
    }
    dc.SelectObject(before);
}

CSize CZynRibbonPanelMenuBar::GetPopupBarSize(BOOL)
{
    CSize size = m_sizeCategory;
    if (!m_pCategory) {
        CZynDpiContextScope dpi(this);
        CClientDC dc(AfxGetSafeHwnd(m_pRibbonBar) ? static_cast<CWnd*>(m_pRibbonBar) : this);
        CFont* before = SelectFont(dc);
        size = GetListSize(dc);
        dc.SelectObject(before);
    }
    return size + CSize(2 * m_nInnerMargin, 2 * m_nInnerMargin);
}

CSize CZynRibbonPanelMenuBar::GetListSize(CDC& dc)
{
    CZynRibbonPanel& panel = *m_pPanel;
    panel.m_bQATMenuLook = m_bQATMenuLook;
    if (m_bDropDown) {
        panel.m_bMenuMode = TRUE;
        panel.m_bLargeMenuItems = m_bAllItemsAreMenu;
        panel.m_nMinItemWidth = m_nMinItemWidth;
        panel.LayOutElements(&dc, CRect(0, 0, 0, 0));
        const CSize size = panel.GetRect().Size();
        return CSize(std::max(size.cx, m_sizePreferred.cx), m_sizePreferred.cy > 0 ? m_sizePreferred.cy : size.cy);
    }

    const int height = AfxGetSafeHwnd(m_pRibbonBar) && m_pRibbonBar->GetCategoryHeight() > 0
                           ? m_pRibbonBar->GetCategoryHeight()
                           : panel.GetCaptionSize(&dc).cy + panel.GetHeight(&dc);
    const BOOL asOnRibbon = panel.m_bAlignByColumn && !panel.m_nPopupRowMode && !panel.UsesMainPanelLook();
    if (panel.m_arWidths.IsEmpty())
        panel.RecalcWidths(&dc, asOnRibbon ? height : int(CZynRibbonPanel::OpenHeight));
    const int margin = panel.m_nHorzMargin, widths = int(panel.m_arWidths.GetSize());
    CRect rect(0, 0, 32767, height - 2 * panel.m_nVertMargin);
    if (m_bQATMenuLook)
        rect.SetRect(0, 0, panel.m_arWidths[0] + 2 * margin, CZynRibbonPanel::OpenHeight);
    else if (panel.m_nPopupRowMode)
        rect.SetRect(0, 0, panel.m_arWidths[widths > 2 ? 1 : 0] + 4 * margin, CZynRibbonPanel::OpenHeight);
    else if (!asOnRibbon)
        rect.SetRect(0, 0, panel.m_arWidths[0] + 4 * margin, height - 2 * panel.m_nVertMargin);
    panel.LayOutElements(&dc, rect);
    if (!m_bElementList || panel.GetCount() == 0 || m_bQATMenuLook)
        return panel.GetRect().Size();

    CRect all(0, 0, 0, 0);
    for (int i = 0; i < panel.GetCount(); i++)
        all.UnionRect(all, panel.GetElement(i)->m_rect);
    return CSize(all.Width() + 2 * margin, all.Height() + 2 * panel.m_nVertMargin);
}

void CZynRibbonPanelMenuBar::DoPaint(CDC* target)
{
    CZynDpiContextScope dpi(this);
    CRect client, clip;
    GetClientRect(client);
    target->GetClipBox(clip);
    CZynMemoryDC buffer(*target, this);
    CDC* dc = &buffer.GetDC();
    CFont* before = SelectFont(*dc);
    dc->SetBkMode(TRANSPARENT);
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    CRect back = client;
    back.InflateRect(3, 3);
    if (m_pCategory) {
        look->DrawRibbonCategoryBackground(dc, m_pCategory, back);
        m_pCategory->OnDraw(dc);
    } else if (m_pPanel) {
        if (m_pPanel->GetParentCategory())
            look->DrawRibbonPanelMenuBackground(dc, m_pPanel->GetParentCategory(), back);
        else if (m_bQATMenuLook)
            look->FillRibbonPanelMenuBar(dc, client);
        else
            look->DrawBarBackground(dc, this, client, clip, FALSE);
        m_pPanel->DoPaint(dc);
    }
    dc->SelectObject(before);
}

// --- Elements

CZynBaseRibbonElement* CZynRibbonPanelMenuBar::HitTestElement(CPoint point) const
{
    return m_pCategory ? m_pCategory->HitTest(point) : m_pPanel ? m_pPanel->HitTest(point) : nullptr;
}

CZynBaseRibbonElement* CZynRibbonPanelMenuBar::FindByOriginal(const CZynBaseRibbonElement* element) const
{
    return m_pPanel ? m_pPanel->FindByOriginal(element) : nullptr;
}

void CZynRibbonPanelMenuBar::GetVisibleElements(CZynRibbonElementArray& elements) const
{
    if (m_pCategory)
        m_pCategory->GetVisibleElements(elements);
    else if (m_pPanel)
        m_pPanel->CollectVisible(elements);
}

int CZynRibbonPanelMenuBar::GetVisibleElementCount() const
{
    CZynRibbonElementArray elements;
    GetVisibleElements(elements);
    return int(elements.GetSize());
}

CZynRibbonButton* CZynRibbonPanelMenuBar::GetDroppedDown() const
{
    return DYNAMIC_DOWNCAST(CZynRibbonButton, m_pCategory ? m_pCategory->GetDroppedDown()
                                              : m_pPanel  ? m_pPanel->GetDroppedDown()
                                                          : nullptr);
}

void CZynRibbonPanelMenuBar::OnClickButton(CZynRibbonButton* button, CPoint)
{
    const HWND hwnd = m_hWnd;
    CZynPopupMenu* popup = GetPopupMenu();
    CZynPopupMenu::KeepAlive keep(popup);
    const BOOL stays = button->DoesNotCloseParentPopup() && !button->m_bHighlightSearchText;
    button->m_bHighlighted = button->m_bPressed = FALSE;
    button->Redraw();
    const BOOL sent = button->SendCommand(TRUE);
    if (!IsWindow(hwnd) || stays || !popup || popup->IsFloaty())
        return;
    if (sent)
        if (auto* parent = dynamic_cast<CZynRibbonPanelMenu*>(popup->GetParentPopupMenu()))
            parent->m_bCloseWithSubMenu = TRUE;
    popup->DestroyWindow();
}

BOOL CZynRibbonPanelMenuBar::ClosesByOwnerClick() const
{
    return !m_bDropDown && !IsMainPanel();
}

void CZynRibbonPanelMenuBar::PopTooltip()
{
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->SendMessage(TTM_POP);
}

// --- Submenus open and close when the mouse rests, so that it may cross other items on its way.

BOOL CZynRibbonPanelMenuBar::IsUnderCursor(const CRect& rect) const
{
    CPoint point;
    GetCursorPos(&point);
    ScreenToClient(&point);
    return rect.PtInRect(point);
}

void CZynRibbonPanelMenuBar::KillOpenTimer()
{
    if (std::exchange(m_pWaitingToOpen, nullptr))
        KillTimer(TimerOpen);
}

void CZynRibbonPanelMenuBar::OnChangeHighlighted(CZynBaseRibbonElement* element)
{
    if (!m_hWnd || !m_pPanel || !m_pPanel->m_bMenuMode)
        return;
    auto* next = DYNAMIC_DOWNCAST(CZynRibbonButton, element);
    CZynRibbonButton* dropped = GetDroppedDown();
    if (dropped && !next)
        return;
    const BOOL onCommand = next && next->m_rectCommand.IsRectEmpty() == FALSE && IsUnderCursor(next->m_rectCommand);
    if (next && next == dropped && !onCommand) {
        if (m_pWaitingToClose == next)
            RestoreDelayedSubMenu();
        return;
    }
    const UINT delay = UINT(std::max(m_nSubMenuDelay, 1));
    if (dropped) {
        m_pWaitingToClose = dropped;
        SetTimer(TimerClose, std::max(delay, 2u) - 1, nullptr);
    }
    KillOpenTimer();
    if (next && next->HasMenu() && !next->IsDisabled() && !onCommand) {
        m_pWaitingToOpen = next;
        SetTimer(TimerOpen, delay, nullptr);
    }
    if (CZynPopupMenu* popup = GetPopupMenu()) {
        // The way into this popup led over other items of its parent.
        CZynPopupMenu* parent = popup->GetParentPopupMenu();
        auto* parentBar = parent ? DYNAMIC_DOWNCAST(CZynRibbonPanelMenuBar, parent->GetMenuBar()) : nullptr;
        if (parentBar && parentBar->m_pWaitingToClose == popup->GetParentRibbonElement())
            parentBar->RestoreDelayedSubMenu();
        if (CZynBaseRibbonElement* owner = popup->GetParentRibbonElement())
            owner->OnHighlightMenuItem(this, next);
    }
}

void CZynRibbonPanelMenuBar::CloseDelayedSubMenu()
{
    if (!m_pWaitingToClose)
        return;
    KillTimer(TimerClose);
    std::exchange(m_pWaitingToClose, nullptr)->ClosePopupMenu();
}

void CZynRibbonPanelMenuBar::RestoreDelayedSubMenu()
{
    CZynRibbonButton* kept = std::exchange(m_pWaitingToClose, nullptr);
    if (!kept)
        return;
    KillTimer(TimerClose);
    if (m_pPanel && m_pPanel->GetHighlighted() != kept)
        m_pPanel->Highlight(TRUE, kept->m_rect.TopLeft());
    Invalidate();
    UpdateWindow();
}

void CZynRibbonPanelMenuBar::OnTimer(UINT_PTR idEvent)
{
    switch (idEvent) {
    case TimerOpen: {
        KillTimer(TimerOpen);
        const WeakRef<CZynRibbonButton> next = std::exchange(m_pWaitingToOpen, nullptr);
        if (m_pWaitingToClose && m_pWaitingToClose != next && IsUnderCursor(m_pWaitingToClose->m_rect))
            return;
        CloseDelayedSubMenu();
        if (next && next->IsHighlighted() && !next->IsDroppedDown())
            next->ShowPopupMenu();
        return;
    }
    case TimerClose:
        KillTimer(TimerClose);
        if (m_pWaitingToClose && !IsUnderCursor(m_pWaitingToClose->m_rect))
            CloseDelayedSubMenu();
        m_pWaitingToClose = nullptr;
        return;
    case TimerKeyTips:
        if (m_pRibbonBar->GetKeyTipLevel() >= 0)
            m_pRibbonBar->ShowKeyTips(GetShownPart());
        return;
    case TimerRepeat:
        if (!m_pRepeating || (IsUnderCursor(m_pRepeating->m_rect) && !m_pRepeating->OnRepeatTick())) {
            KillTimer(TimerRepeat);
            m_pRepeating = nullptr;
        }
        return;
    }
    CZynPopupMenuBar::OnTimer(idEvent);
}

CZynBaseAccessibleObject* CZynRibbonPanelMenuBar::GetShownPart() const
{
    return m_pCategory ? static_cast<CZynBaseAccessibleObject*>(m_pCategory) : m_pPanel;
}

// --- Mouse and keyboard

int CZynRibbonPanelMenuBar::OnCreate(LPCREATESTRUCT cs)
{
    if (CZynPopupMenuBar::OnCreate(cs) == -1)
        return -1;
    GetCursorPos(&m_ptOpened);
    if (m_pRibbonBar && m_pRibbonBar->GetKeyTipLevel() >= 0)
        PostMessage(WM_TIMER, TimerKeyTips); // once everything has its place, and before the next key
    return 0;
}

void CZynRibbonPanelMenuBar::OnDestroy()
{
    if (m_pRibbonBar)
        m_pRibbonBar->ForgetKeyTipOwner(GetShownPart(), m_bBackToKeyTips);
    CZynRibbonElementArray elements;
    if (m_pCategory)
        m_pCategory->GetElements(elements);
    else if (m_pPanel)
        m_pPanel->GetElements(elements, TRUE);
    for (int i = 0; i < elements.GetSize(); i++)
        elements[i]->OnRemoveFromPopup(this);
    CZynPopupMenuBar::OnDestroy();
}

void CZynRibbonPanelMenuBar::OnMouseMove(UINT, CPoint point)
{
    CPoint screen = point;
    ClientToScreen(&screen);
    if (m_ptOpened.x != -1 && std::abs(screen.x - m_ptOpened.x) < StillMouse &&
        std::abs(screen.y - m_ptOpened.y) < StillMouse)
        return;
    m_ptOpened = CPoint(-1, -1);
    if (!m_bTracking)
        m_bTracking = CZynCommonTools::TrackMouseLeave(this);
    if (m_pCategory) {
        if (!m_pCategory->GetDroppedDown())
            m_pCategory->OnMouseMove(point);
    } else if (m_pPanel && (m_pPanel->m_bMenuMode || !m_pPanel->GetDroppedDown())) {
        m_pPanel->Highlight(TRUE, point);
    }
}

LRESULT CZynRibbonPanelMenuBar::OnMouseLeave(WPARAM, LPARAM)
{
    m_bTracking = FALSE;
    if (m_pCategory)
        m_pCategory->OnMouseMove(CPoint(-1, -1));
    else if (m_pPanel && !m_pPanel->GetDroppedDown())
        m_pPanel->Highlight(FALSE, CPoint(-1, -1));
    return 0;
}

void CZynRibbonPanelMenuBar::OnLButtonDown(UINT, CPoint point)
{
    const HWND hwnd = m_hWnd;
    m_ptOpened = CPoint(-1, -1);
    CZynBaseRibbonElement* under = HitTestElement(point);
    if (CZynRibbonButton* dropped = GetDroppedDown(); dropped && dropped != under)
        dropped->ClosePopupMenu();
    if (!IsWindow(hwnd))
        return;
    CZynBaseRibbonElement* pressed = nullptr;
    if (m_pCategory) {
        m_pCategory->OnMouseMove(point);
        pressed = m_pCategory->OnLButtonDown(point);
    } else if (m_pPanel) {
        m_pPanel->Highlight(TRUE, point);
        pressed = m_pPanel->MouseButtonDown(point);
    }
    if (!IsWindow(hwnd) || !pressed)
        return;
    // A submenu opens without waiting.
    auto* button = DYNAMIC_DOWNCAST(CZynRibbonButton, pressed);
    if (button && m_pPanel && m_pPanel->m_bMenuMode && button->HasMenu() && !button->IsDisabled() &&
        !button->IsDroppedDown() && !button->m_rectCommand.PtInRect(point)) {
        KillOpenTimer();
        button->ShowPopupMenu();
    } else if (pressed->IsRepeatButton()) {
        m_pRepeating = pressed;
        SetTimer(TimerRepeat, 100, nullptr);
    }
}

void CZynRibbonPanelMenuBar::OnLButtonUp(UINT, CPoint point)
{
    const HWND hwnd = m_hWnd;
    KillTimer(TimerRepeat);
    m_pRepeating = nullptr;
    if (m_ptOpened.x != -1)
        return; // of the click that has opened the popup
    if (m_pCategory)
        m_pCategory->OnLButtonUp(point);
    else if (m_pPanel)
        m_pPanel->MouseButtonUp(point);
    if (IsWindow(hwnd))
        Invalidate();
}

void CZynRibbonPanelMenuBar::OnLButtonDblClk(UINT flags, CPoint point)
{
    OnLButtonDown(flags, point);
}

BOOL CZynRibbonPanelMenuBar::OnKey(UINT key)
{
    m_bBackToKeyTips = key == VK_ESCAPE;
    if (m_pRibbonBar && m_pRibbonBar->GetKeyTipLevel() >= 0 && m_pRibbonBar->ProcessKeyTipKey(key))
        return TRUE;
    if (m_pCategory)
        return m_pCategory->OnKey(key);
    return m_pPanel && m_pPanel->OnKey(key);
}
