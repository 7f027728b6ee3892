// Clicks on tabs: choosing, selecting, dragging and renaming them.

#include "controls/ZynEdit.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "menus/ZynBaseTabWnd.h"

void CZynBaseTabWnd::InvalidateTab(int nIndex, int dx, int dy)
{
    CRect rect;
    if (!GetSafeHwnd() || !GetTabRect(nIndex, rect) || rect.IsRectEmpty())
        return;
    rect.InflateRect(dx, dy);
    InvalidateRect(rect);
}

void CZynBaseTabWnd::SetTabActiveByUser(int nIndex)
{
    HWND hWnd = m_hWnd;
    m_nPreviousTab = m_nActiveTab;
    m_bChangeFired = FALSE;
    BOOL bDone;
    {
        CZynValueScope user(m_bUserActivation, TRUE);
        CZynValueScope click(m_bClickActivation, TRUE);
        bDone = SetActiveTab(nIndex);
        if (!::IsWindow(hWnd))
            return;
    }
    if (bDone && !m_bChangeFired)
        FireChangeActiveTab(m_nActiveTab);
}

// --- The left button

void CZynBaseTabWnd::OnLButtonDown(UINT nFlags, CPoint point)
{
    HWND hWnd = m_hWnd;
    CZynWnd::OnLButtonDown(nFlags, point);
    if (!::IsWindow(hWnd) || (GetTabsNum() == 1 && m_bIgnoreSingleTabMouse))
        return;
    int nTab = GetTabFromPoint(point);
    CZynTabRecord* pTab = GetTab(nTab);
    if (!pTab)
        return;
    if (pTab->m_rectClose.PtInRect(point)) {
        pTab->m_bClosePressed = TRUE;
        SetCapture();
        InvalidateRect(pTab->m_rectClose);
        return;
    }

    m_nPressedTab = nTab;
    if (IsMultipleSelectionActive() && !SelectWithKeys(nTab, nFlags))
        return;
    if (!::IsWindow(hWnd))
        return;

    if (IsActivateOnButtonUp()) {
        m_nUpTab = nTab;
        SetCapture();
        InvalidateTab(nTab);
        return;
    }

    m_bWndMoved = FALSE;
    if (nTab == m_nActiveTab) {
        ActivateTabWnd(GetActiveWnd());
    } else if (IsNewTabPseudo(nTab)) {
        FireNewTab();
        if (::IsWindow(hWnd))
            m_nPressedTab = -1;
        return;
    } else {
        SetTabActiveByUser(nTab);
    }
    if (!::IsWindow(hWnd))
        return;
    if (::GetCapture() == hWnd)
        ::ReleaseCapture();
    InvalidateTab(m_nActiveTab);
    if (nTab == m_nActiveTab && GetTabFromPoint(point) == nTab && !m_bWndMoved)
        StartTabDrag();
}

void CZynBaseTabWnd::OnLButtonUp(UINT nFlags, CPoint point)
{
    HWND hWnd = m_hWnd;
    for (const auto& pTab : m_tabs) {
        if (!pTab->m_bClosePressed)
            continue;
        pTab->m_bClosePressed = FALSE;
        CRect rectClose = pTab->m_rectClose;
        CWnd* pWnd = pTab->GetWnd();
        InvalidateRect(rectClose);
        ::ReleaseCapture();
        if (rectClose.PtInRect(point) && ::IsWindow(hWnd))
            CloseTabWnd(pWnd);
        return;
    }

    int nUpTab = std::exchange(m_nUpTab, -1), nPressed = std::exchange(m_nPressedTab, -1);
    int nFrom = std::exchange(m_nDragStartTab, -1);
    BOOL bDragged = std::exchange(m_bDragging, FALSE);
    if (::GetCapture() == hWnd)
        ::ReleaseCapture();
    if (!::IsWindow(hWnd))
        return;
    if (bDragged && nFrom != -1 && nFrom != m_nActiveTab) {
        ClearSelection();
        CWnd* pParent = GetParent();
        if (pParent)
            pParent->SendMessage(ZYLM_ON_MOVE_TAB, nFrom, m_nActiveTab);
        // Whoever made the pane of tabs listens at the frame.
        if (::IsWindow(hWnd) && IsOfClass(pParent, {"CZynBaseTabbedBar", "CZynMainClientAreaWnd"}))
            if (CFrameWnd* pFrame = pParent->GetParentFrame())
                pFrame->SendMessage(ZYLM_ON_MOVE_TAB, nFrom, m_nActiveTab);
    }
    if (nUpTab != -1) {
        InvalidateTab(nPressed);
        if (GetTabFromPoint(point) == nUpTab && nUpTab != m_nActiveTab) {
            InvalidateTab(m_nActiveTab);
            // Where the button went down still counts during the activation.
            m_nPressedTab = nUpTab;
            SetTabActiveByUser(nUpTab);
            if (!::IsWindow(hWnd))
                return;
            m_nPressedTab = -1;
            InvalidateTab(m_nActiveTab);
        }
    }
    if (IsOneNoteStyle())
        InvalidateRect(GetTabsRect());
    CZynWnd::OnLButtonUp(nFlags, point);
}

void CZynBaseTabWnd::OnLButtonDblClk(UINT nFlags, CPoint point)
{
    int nTab = GetTabFromPoint(point);
    if (nTab == -1)
        return;
    if (IsRenameEnabled()) {
        if (nTab == m_nActiveTab)
            StartRenameTab(nTab);
        return;
    }
    if (!DetachTab(ByDoubleClick))
        OnLButtonDown(nFlags, point); // a quick second click counts like the first
}

void CZynBaseTabWnd::OnRButtonDown(UINT nFlags, CPoint point)
{
    HWND hWnd = m_hWnd;
    int nTab = GetTabFromPoint(point);
    if (m_bActivateOnRightButton && nTab != -1 && !IsNewTabPseudo(nTab)) {
        CZynValueScope keep(m_bKeepSelection, TRUE);
        if (nTab == m_nActiveTab)
            ActivateTabWnd(GetActiveWnd());
        else
            SetTabActiveByUser(nTab);
        if (!::IsWindow(hWnd))
            return;
    }
    CZynWnd::OnRButtonDown(nFlags, point);
}

void CZynBaseTabWnd::OnMButtonUp(UINT nFlags, CPoint point)
{
    int nTab = GetTabFromPoint(point);
    if (IsMDITabGroup() && m_bCloseOnMiddleClick && nTab != -1 && !IsNewTabPseudo(nTab))
        CloseTabWnd(GetTabWndRaw(nTab));
    else
        CZynWnd::OnMButtonUp(nFlags, point);
}

void CZynBaseTabWnd::ReleasePressedTab()
{
    int nPressed = std::exchange(m_nPressedTab, -1);
    m_nUpTab = -1;
    if (::GetCapture() == m_hWnd)
        ::ReleaseCapture();
    if (nPressed != -1) {
        OnHotTabChanged(nPressed);
        InvalidateTab(nPressed);
    }
}

void CZynBaseTabWnd::OnCancelMode()
{
    CZynWnd::OnCancelMode();
    for (const auto& pTab : m_tabs)
        pTab->m_bClosePressed = FALSE;
    m_bDragging = FALSE;
    m_nDragStartTab = -1;
    if (m_nHotTab != -1) {
        InvalidateTab(m_nHotTab);
        m_nHotTab = -1;
    }
    ReleasePressedTab();
    EndRename();
}

void CZynBaseTabWnd::OnWindowPosChanged(WINDOWPOS* pPos)
{
    CZynWnd::OnWindowPosChanged(pPos);
    m_bWndMoved = TRUE;
}

// --- Moves of the mouse

void CZynBaseTabWnd::OnMouseMove(UINT nFlags, CPoint point)
{
    CZynWnd::OnMouseMove(nFlags, point);
    if (m_bWarped) {
        if (GetTabFromPoint(point) != m_nActiveTab)
            return;
        m_bWarped = FALSE;
    }
    if (GetTabsNum() == 1 && m_bIgnoreSingleTabMouse)
        return;
    TrackCloseButtons(point);
    if (m_bDragging) {
        DragOver(point);
        return;
    }
    if (m_nPressedTab != -1 && !IsActivateOnButtonUp()) {
        CPoint ptScreen = point;
        ClientToScreen(&ptScreen);
        if (::WindowFromPoint(ptScreen) != m_hWnd)
            ReleasePressedTab();
    }
    TrackHotTab(point);
}

void CZynBaseTabWnd::TrackCloseButtons(CPoint point)
{
    for (const auto& pTab : m_tabs) {
        BOOL bHot = pTab->m_bVisible && pTab->m_rectClose.PtInRect(point);
        if (!bHot == !pTab->m_bCloseHot)
            continue;
        pTab->m_bCloseHot = bHot;
        InvalidateRect(pTab->m_rectClose);
    }
}

void CZynBaseTabWnd::TrackHotTab(CPoint point)
{
    if (!m_bHotTracking && !IsTabCloseButton())
        return;
    CPoint ptScreen = point;
    ClientToScreen(&ptScreen);
    int nTab = ::WindowFromPoint(ptScreen) == m_hWnd ? GetTabFromPoint(point) : -1;
    if (nTab == m_nHotTab)
        return;
    int nPrevious = std::exchange(m_nHotTab, nTab);
    // The capture tells when the mouse leaves.
    if (nTab != -1)
        SetCapture();
    else if (m_nPressedTab == -1 && ::GetCapture() == m_hWnd)
        ::ReleaseCapture();
    OnHotTabChanged(nPrevious);
    int dx = CZynCommonTools::ScaleByDpi(2, this), dy = CZynCommonTools::ScaleByDpi(4, this);
    InvalidateTab(nPrevious, dx, dy);
    InvalidateTab(nTab, dx, dy);
}

void CZynBaseTabWnd::StartTabDrag()
{
    m_bDragging = TRUE;
    SetCapture();
    ::GetCursorPos(&m_ptDragStart);
    m_nDragStartTab = m_nActiveTab;
    CPoint point = m_ptDragStart;
    ScreenToClient(&point);
    CRect rect;
    GetTabRect(m_nActiveTab, rect);
    m_nDragOffset = point.x - rect.left;
}

void CZynBaseTabWnd::DragOver(CPoint point)
{
    if (!IsPtInTabArea(point)) {
        int nTabs = GetTabsNum();
        HWND hWnd = m_hWnd;
        if (DetachTab(ByDrag) && ::IsWindow(hWnd) && nTabs > 2)
            m_bDragging = FALSE;
        return;
    }
    int nTab = GetTabFromPoint(point);
    if (GetTabsNum() < 2 || !m_bTabSwap || nTab == -1 || nTab == m_nActiveTab || IsNewTabPseudo(nTab))
        return;
    HWND hWnd = m_hWnd;
    SwapTabs(m_nActiveTab, nTab);
    if (!::IsWindow(hWnd) || !m_bSwapAccepted)
        return;
    // The dragged tab is active and stays it, at its new place.
    m_nActiveTab = nTab;
    RecalcLayout();
    FireChangeActiveTab(nTab);
    if (!::IsWindow(hWnd) || GetTabFromPoint(point) == m_nActiveTab)
        return;
    // Between tabs of different widths the mouse would be over another one now, which would be swapped back.
    CRect rect;
    GetTabRect(m_nActiveTab, rect);
    CPoint ptNew(rect.left + m_nDragOffset, point.y);
    if (!rect.PtInRect(ptNew))
        ptNew.x = rect.CenterPoint().x;
    m_bWarped = TRUE;
    ClientToScreen(&ptNew);
    ::SetCursorPos(ptNew.x, ptNew.y);
}

// --- Selecting several tabs

BOOL CZynBaseTabWnd::IsMultipleSelectionActive() const
{
    return m_bMultipleSelection && (IsStandardStyle() || IsFlatTab() || IsDotsStyle()) &&
           !(IsFlatTab() && HasTabColors());
}

void CZynBaseTabWnd::EnableMultipleSelection(BOOL bEnable)
{
    m_bMultipleSelection = bEnable;
    if (!bEnable)
        ClearSelection();
}

BOOL CZynBaseTabWnd::IsTabSelected(int nIndex) const
{
    const CZynTabRecord* pTab = GetTab(nIndex);
    if (!pTab || !IsMultipleSelectionActive())
        return FALSE;
    std::vector<int> selected;
    return pTab->m_bSelected || (nIndex == m_nActiveTab && GetSelectedTabs(selected) > 1);
}

int CZynBaseTabWnd::GetSelectedTabs(std::vector<int>& tabs) const
{
    tabs.clear();
    if (!IsMultipleSelectionActive())
        return 0;
    for (int i = 0; i < GetTabsNum(); i++)
        if (m_tabs[i]->m_bSelected || i == m_nActiveTab)
            tabs.push_back(i);
    if (tabs.size() == 1 && tabs.front() == m_nActiveTab)
        tabs.clear();
    return int(tabs.size());
}

int CZynBaseTabWnd::ClearSelection()
{
    if (m_bKeepSelection)
        return 0;
    int nCleared = 0;
    for (const auto& pTab : m_tabs)
        nCleared += std::exchange(pTab->m_bSelected, FALSE) ? 1 : 0;
    if (nCleared && GetSafeHwnd())
        RedrawWindow();
    return nCleared;
}

// FALSE: that was all the click was for.
BOOL CZynBaseTabWnd::SelectWithKeys(int nTab, UINT nFlags)
{
    HWND hWnd = m_hWnd;
    CZynTabRecord& tab = *m_tabs[nTab];
    if (!(nFlags & (MK_CONTROL | MK_SHIFT))) {
        if (!tab.m_bSelected) {
            if (ClearSelection())
                FireChangeTabSelection();
            return TRUE;
        }
        CZynValueScope keep(m_bKeepSelection, TRUE);
        if (nTab != m_nActiveTab)
            SetTabActiveByUser(nTab);
        if (::IsWindow(hWnd))
            StartTabDrag();
        return FALSE;
    }
    if (tab.m_bNewTab)
        return TRUE;

    if (nFlags & MK_SHIFT) {
        std::vector<int> selected;
        GetSelectedTabs(selected);
        if (selected.empty() && m_nActiveTab != -1)
            selected.push_back(m_nActiveTab);
        int nFirst = nTab, nLast = nTab;
        if (!selected.empty() && selected.front() < nTab)
            nFirst = selected.front();
        else if (!selected.empty())
            nLast = std::max(nTab, selected.back());
        for (int i = 0; i < GetTabsNum(); i++)
            m_tabs[i]->m_bSelected = i >= nFirst && i <= nLast && !m_tabs[i]->m_bNewTab && m_tabs[i]->m_bVisible;
    } else {
        CZynValueScope keep(m_bKeepSelection, TRUE);
        if (nTab != m_nActiveTab) {
            tab.m_bSelected = !tab.m_bSelected;
            if (tab.m_bSelected) {
                if (CZynTabRecord* pActive = GetTab(m_nActiveTab))
                    pActive->m_bSelected = TRUE;
                SetTabActiveByUser(nTab);
            }
        } else {
            tab.m_bSelected = FALSE;
            for (int i = 0; i < GetTabsNum(); i++) {
                if (i == nTab || !m_tabs[i]->m_bSelected)
                    continue;
                SetTabActiveByUser(i);
                break;
            }
        }
    }
    if (!::IsWindow(hWnd))
        return FALSE;
    RedrawWindow();
    FireChangeTabSelection();
    m_nPressedTab = -1;
    return FALSE;
}

// --- Renaming

BOOL CZynBaseTabWnd::StartRenameTab(int nIndex)
{
    CRect rect;
    if (!IsRenameEnabled() || !GetTabRect(nIndex, rect) || rect.IsRectEmpty() || !GetSafeHwnd())
        return FALSE;
    EndRename();
    CalcEditRect(rect);
    if (rect.IsRectEmpty())
        return FALSE;
    CString strText = GetTabLabel(nIndex);
    OnBeforeRename(nIndex, strText);
    auto pEdit = std::make_unique<CZynEdit>();
    DWORD dwStyle = WS_CHILD | WS_VISIBLE | ES_AUTOHSCROLL | (IsImageBesideLabel() ? 0 : ES_CENTER);
    if (!pEdit->Create(dwStyle, rect, this, 1))
        return FALSE;
    m_pEdit = std::move(pEdit);
    m_nEditedTab = nIndex;
    m_pEdit->SetFont(GetTabFont());
    m_pEdit->SetWindowText(strText);
    m_pEdit->SetSel(0, -1);
    m_pEdit->SetFocus();
    if (!m_pEdit)
        return FALSE; // whoever lost the focus has ended it
    ::SetCursor(::LoadCursorW(nullptr, IDC_ARROW));
    SetCapture();
    return TRUE;
}

BOOL CZynBaseTabWnd::RenameTab()
{
    if (!m_pEdit)
        return FALSE;
    CString strText;
    m_pEdit->GetWindowText(strText);
    int nIndex = m_nEditedTab;
    if (strText.IsEmpty() || !OnRenameTab(nIndex, strText))
        return FALSE;
    HWND hWnd = m_hWnd;
    CWnd* pParent = GetParent();
    BOOL bDone = pParent && pParent->SendMessage(ZYLM_ON_RENAME_TAB, nIndex, LPARAM(LPCTSTR(strText)));
    if (!::IsWindow(hWnd))
        return TRUE;
    if (!bDone)
        SetTabLabel(nIndex, strText);
    EndRename();
    return TRUE;
}

void CZynBaseTabWnd::EndRename()
{
    if (!m_pEdit)
        return;
    std::unique_ptr<CZynEdit> pEdit = std::move(m_pEdit);
    m_nEditedTab = -1;
    if (::GetCapture() == m_hWnd)
        ::ReleaseCapture();
    pEdit->DestroyWindow();
}

BOOL CZynBaseTabWnd::PreTranslateMessage(MSG* pMsg)
{
    if (!m_pEdit || !m_pEdit->GetSafeHwnd())
        return CZynWnd::PreTranslateMessage(pMsg);

    auto commit = [this] {
        if (!RenameTab())
            ::MessageBeep(UINT(-1));
    };
    switch (pMsg->message) {
    case WM_SYSKEYUP: EndRename(); return TRUE;
    case WM_KEYDOWN:
        if (pMsg->wParam == VK_RETURN || pMsg->wParam == VK_TAB) {
            commit();
            return TRUE;
        }
        if (pMsg->wParam == VK_ESCAPE) {
            EndRename();
            return TRUE;
        }
        [[fallthrough]];
    case WM_KEYUP:
    case WM_CHAR:
        if (pMsg->hwnd == m_pEdit->m_hWnd)
            return FALSE; // the queue brings it there, after it was translated
        m_pEdit->SendMessage(pMsg->message, pMsg->wParam, pMsg->lParam);
        return TRUE;
    case WM_LBUTTONDOWN:
    case WM_LBUTTONUP:
    case WM_LBUTTONDBLCLK:
    case WM_RBUTTONDOWN:
    case WM_MBUTTONDOWN:
    case WM_NCLBUTTONDOWN:
    case WM_NCRBUTTONDOWN:
    case WM_MOUSEMOVE: {
        BOOL bClient = pMsg->message != WM_NCLBUTTONDOWN && pMsg->message != WM_NCRBUTTONDOWN;
        CPoint point(short(LOWORD(pMsg->lParam)), short(HIWORD(pMsg->lParam)));
        if (bClient)
            ::ClientToScreen(pMsg->hwnd, &point);
        m_pEdit->ScreenToClient(&point);
        CRect rect;
        m_pEdit->GetClientRect(rect);
        if (rect.PtInRect(point) || pMsg->message == WM_MOUSEMOVE || pMsg->message == WM_LBUTTONUP) {
            m_pEdit->SendMessage(pMsg->message, pMsg->wParam, MAKELPARAM(point.x, point.y));
            if (m_pEdit && ::GetCapture() != m_hWnd && ::GetCapture() != m_pEdit->m_hWnd)
                SetCapture(); // the edit has given it away
            return TRUE;
        }
        commit();
        return TRUE;
    }
    }
    return CZynWnd::PreTranslateMessage(pMsg);
}
