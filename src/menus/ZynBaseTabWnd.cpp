#include "menus/ZynBaseTabWnd.h"

#include <numeric>

#include "controls/ZynEdit.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynTooltipFactory.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynImageStrip.h"

CZynTabRecord::CZynTabRecord(CWnd* pWnd, LPCTSTR lpszLabel, int nImage, int nId, BOOL bDetachable)
    : m_strLabel(lpszLabel), m_nImage(nImage), m_nTabId(nId), m_bDetachable(bDetachable), m_pWnd(pWnd),
      m_hWnd(AfxGetSafeHwnd(pWnd))
{
    m_bListView = CZynCommonTools::IsWindowClass(pWnd, u"SysListView32");
}

CZynTabRecord::~CZynTabRecord()
{
    SetIcon(nullptr);
}

void CZynTabRecord::SetIcon(HICON hIcon)
{
    HICON hCopy = hIcon ? ::CopyIcon(hIcon) : nullptr;
    if (m_hIcon)
        ::DestroyIcon(m_hIcon);
    m_hIcon = hCopy;
}

IMPLEMENT_DYNAMIC(CZynBaseTabWnd, CZynWnd)

BEGIN_MESSAGE_MAP(CZynBaseTabWnd, CZynWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_MOUSEMOVE()
ON_WM_RBUTTONDOWN()
ON_WM_MBUTTONUP()
ON_WM_CANCELMODE()
ON_WM_SYSCOLORCHANGE()
ON_WM_WINDOWPOSCHANGED()
ON_MESSAGE(WM_SETFONT, &CZynBaseTabWnd::OnSetFont)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynBaseTabWnd::OnDpiChangedAfterParent)
ON_REGISTERED_MESSAGE(ZYLM_POSTDPICHANGED, &CZynBaseTabWnd::OnPostDpiChanged)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynBaseTabWnd::OnChangeVisualManager)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynBaseTabWnd::OnNeedTipText)
END_MESSAGE_MAP()

CZynBaseTabWnd::CZynBaseTabWnd()
{
    InitAutoColors();
}

CZynBaseTabWnd::~CZynBaseTabWnd() = default;

int CZynBaseTabWnd::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynWnd::OnCreate(lpCreateStruct) == -1)
        return -1;
    if (!GetParentFrame())
        m_bWrapWindows = FALSE; // there is nothing to dock to
    m_dropTarget.Register(this, this);
    return 0;
}

void CZynBaseTabWnd::OnDestroy()
{
    m_dropTarget.Revoke();
    OnDestroyTabs();
    CZynWnd::OnDestroy();
}

void CZynBaseTabWnd::OnDestroyTabs()
{
    EndRename();
    RemoveAllTabs();
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    CZynTooltipFactory::DeleteToolTip(m_pCloseToolTip);
    m_order.clear();
}

// --- Looking up

CZynTabRecord* CZynBaseTabWnd::GetTab(int nIndex) const
{
    return nIndex >= 0 && nIndex < GetTabsNum() ? m_tabs[nIndex].get() : nullptr;
}

BOOL CZynBaseTabWnd::IsNewTabPseudo(int nIndex) const
{
    const CZynTabRecord* pTab = GetTab(nIndex);
    return pTab && pTab->m_bNewTab;
}

CWnd* CZynBaseTabWnd::GetTabWndRaw(int nIndex) const
{
    const CZynTabRecord* pTab = GetTab(nIndex);
    return pTab ? pTab->GetWnd() : nullptr;
}

BOOL CZynBaseTabWnd::GetTabRect(int nIndex, CRect& rect) const
{
    rect.SetRectEmpty();
    const CZynTabRecord* pTab = GetTab(nIndex);
    if (!pTab || !pTab->m_bVisible)
        return FALSE;
    rect = pTab->m_rect;
    return TRUE;
}

int CZynBaseTabWnd::GetVisibleTabsNum() const
{
    return int(std::count_if(m_tabs.begin(), m_tabs.end(), [](const auto& pTab) { return pTab->m_bVisible; }));
}

BOOL CZynBaseTabWnd::IsTabVisible(int nIndex) const
{
    const CZynTabRecord* pTab = GetTab(nIndex);
    return pTab && pTab->m_bVisible;
}

int CZynBaseTabWnd::GetTabFromPoint(CPoint point) const
{
    for (int i = 0; i < GetTabsNum(); i++)
        if (m_tabs[i]->m_bVisible && m_tabs[i]->m_rect.PtInRect(point))
            return i;
    return -1;
}

int CZynBaseTabWnd::GetTabByID(int nTabId) const
{
    for (int i = 0; i < GetTabsNum(); i++)
        if (m_tabs[i]->m_nTabId == nTabId)
            return i;
    return -1;
}

int CZynBaseTabWnd::GetTabByCtrlID(int nCtrlId, CZynTabRecord*& pTab) const
{
    for (int i = 0; i < GetTabsNum(); i++) {
        CWnd* pWnd = m_tabs[i]->GetWnd();
        if (AfxGetSafeHwnd(pWnd) && pWnd->GetDlgCtrlID() == nCtrlId) {
            pTab = m_tabs[i].get();
            return i;
        }
    }
    pTab = nullptr;
    return 0;
}

CWnd* CZynBaseTabWnd::GetFirstVisibleTab(int nStart, int& nIndex) const
{
    for (nIndex = std::max(nStart, 0); nIndex < GetTabsNum(); nIndex++)
        if (m_tabs[nIndex]->m_bVisible && !m_tabs[nIndex]->m_bNewTab)
            return m_tabs[nIndex]->GetWnd();
    nIndex = -1;
    return nullptr;
}

CWnd* CZynBaseTabWnd::GetFirstVisibleTab(int& nIndex) const
{
    return GetFirstVisibleTab(0, nIndex);
}

CWnd* CZynBaseTabWnd::GetLastVisibleTab(int& nIndex) const
{
    for (nIndex = GetTabsNum() - 1; nIndex >= 0; nIndex--)
        if (m_tabs[nIndex]->m_bVisible && !m_tabs[nIndex]->m_bNewTab)
            return m_tabs[nIndex]->GetWnd();
    return nullptr;
}

int CZynBaseTabWnd::GetVisibleTab(int n) const
{
    for (int i = 0; i < GetTabsNum(); i++)
        if (m_tabs[i]->m_bVisible && --n == 0)
            return i;
    return -1;
}

int CZynBaseTabWnd::FindFollower(int nIndex) const
{
    int nFound = -1;
    GetFirstVisibleTab(nIndex, nFound);
    for (int i = std::min(nIndex, GetTabsNum()) - 1; nFound < 0 && i >= 0; i--)
        if (m_tabs[i]->m_bVisible && !m_tabs[i]->m_bNewTab)
            nFound = i;
    return nFound;
}

BOOL CZynBaseTabWnd::IsFirstTab(int nIndex) const
{
    return nIndex == (int(m_order.size()) == GetTabsNum() && !m_order.empty() ? m_order.front() : 0);
}

int CZynBaseTabWnd::GetTabFullWidth(int nIndex) const
{
    const CZynTabRecord* pTab = GetTab(nIndex);
    return pTab ? pTab->m_nFullWidth : -1;
}

BOOL CZynBaseTabWnd::GetTabCloseButton(int nIndex, CRect& rect, BOOL& bHot, BOOL& bPressed) const
{
    const CZynTabRecord* pTab = GetTab(nIndex);
    if (!pTab)
        return FALSE;
    rect = pTab->m_rectClose;
    bHot = pTab->m_bCloseHot;
    bPressed = pTab->m_bClosePressed;
    return TRUE;
}

// --- Adding and removing

int CZynBaseTabWnd::AddTab(CWnd* pWnd, LPCTSTR lpszLabel, int nImage, BOOL bDetachable)
{
    if (AfxGetSafeHwnd(pWnd) && pWnd->GetDlgCtrlID() == -1)
        return -1; // it couldn't be found again
    int nPosition = -1;
    if (m_insertPosition == AtStart)
        nPosition = 0;
    else if (m_insertPosition == AfterActive)
        nPosition = m_nActiveTab + 1;
    else if (m_insertPosition == AtActive)
        nPosition = std::max(m_nActiveTab, 0);
    return InsertTab(pWnd, lpszLabel, nPosition, nImage, bDetachable);
}

int CZynBaseTabWnd::AddTab(CWnd* pWnd, UINT nLabelId, int nImage, BOOL bDetachable)
{
    CString strLabel;
    strLabel.LoadString(nLabelId);
    return AddTab(pWnd, LPCTSTR(strLabel), nImage, bDetachable);
}

int CZynBaseTabWnd::InsertTab(CWnd* pWnd, UINT nLabelId, int nPosition, int nImage, BOOL bDetachable)
{
    CString strLabel;
    strLabel.LoadString(nLabelId);
    return InsertTab(pWnd, LPCTSTR(strLabel), nPosition, nImage, bDetachable);
}

int CZynBaseTabWnd::InsertTab(CWnd* pWnd, LPCTSTR lpszLabel, int nPosition, int nImage, BOOL bDetachable)
{
    CWnd* pPage = CreateWrapper(pWnd, lpszLabel, bDetachable);
    if (GetSafeHwnd() && !(GetStyle() & WS_VISIBLE) && !m_bKeepHidden)
        ShowWindow(SW_SHOWNORMAL);

    BOOL bCanDetach = bDetachable && IsOfClass(pPage, "CZynDockingControlBar");
    int nActive = m_nActiveTab;
    CWnd* pActive = GetActiveWnd();
    int nIndex =
        AddRecord(std::make_unique<CZynTabRecord>(pPage, lpszLabel, nImage, m_nNextTabId++, bCanDetach), nPosition);

    // The active tab stays active, unless the new one takes its place.
    if (nActive >= 0 && nIndex < nActive)
        m_nActiveTab++;
    m_nLastInserted = nIndex;
    m_order.clear();
    ClearSelection();
    OnChangeTabs();
    RecalcLayout();

    if (GetRealTabsNum() == 1 && !IsMDITabGroup()) {
        SetActiveTab(nIndex);
    } else {
        m_nPreviousTab = m_nActiveTab;
        if (nIndex == m_nActiveTab) {
            if (AfxGetSafeHwnd(pPage))
                pPage->ShowWindow(SW_SHOWNORMAL);
            if (m_bHideInactiveWnd && AfxGetSafeHwnd(pActive))
                pActive->ShowWindow(SW_HIDE);
        } else if (m_bHideInactiveWnd && AfxGetSafeHwnd(pPage)) {
            pPage->ShowWindow(SW_HIDE);
        }
    }
    if (!m_bHideInactiveWnd && !IsMDITabGroup() && AfxGetSafeHwnd(pActive) && IsWindowVisible())
        pActive->BringWindowToTop();
    return GetTab(nIndex) ? nIndex : -1;
}

int CZynBaseTabWnd::AddRecord(std::unique_ptr<CZynTabRecord> pTab, int nPosition)
{
    if (nPosition < 0 || nPosition > GetTabsNum())
        nPosition = GetTabsNum();
    if (HasNewTab() && nPosition == GetTabsNum() && !pTab->m_bNewTab)
        nPosition--; // the button for a new tab stays the last one
    const CZynTabRecord& tab = **m_tabs.insert(m_tabs.begin() + nPosition, std::move(pTab));
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->AddTool(this, m_bToolTipCallback ? LPSTR_TEXTCALLBACKW : LPCTSTR(tab.m_strLabel), CRect(0, 0, 0, 0),
                            tab.m_nTabId);
    if (AfxGetSafeHwnd(m_pCloseToolTip))
        m_pCloseToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, CRect(0, 0, 0, 0), tab.m_nTabId);
    return nPosition;
}

void CZynBaseTabWnd::DeleteTools(const CZynTabRecord& tab)
{
    for (CToolTipCtrl* pTips : {m_pToolTip, m_pCloseToolTip})
        if (AfxGetSafeHwnd(pTips))
            pTips->DelTool(this, tab.m_nTabId);
}

void CZynBaseTabWnd::DestroyWindowOf(CZynTabRecord& tab)
{
    CWnd* pWnd = tab.GetWnd();
    if (!pWnd || !m_bDestroyTabWnd)
        return;
    if (m_bDeleteTabWnd) {
        pWnd->DestroyWindow();
        delete pWnd;
    } else {
        pWnd->DestroyWindow();
    }
}

BOOL CZynBaseTabWnd::RemoveTab(int nIndex, BOOL bRecalcLayout)
{
    if (!GetTab(nIndex))
        return FALSE;
    StopTabAnimation(nIndex, FALSE);
    if (IsNewTabPseudo(nIndex) && !m_bRemoveNewTab)
        return FALSE;
    if (GetRealTabsNum() == 1 && !IsNewTabPseudo(nIndex)) {
        RemoveAllTabs();
        return TRUE;
    }

    std::unique_ptr<CZynTabRecord> pTab = std::move(m_tabs[nIndex]);
    m_tabs.erase(m_tabs.begin() + nIndex);
    m_order.clear();
    BOOL bWasActive = nIndex == m_nActiveTab;
    BOOL bMoved = nIndex < m_nActiveTab;
    if (bWasActive)
        m_nActiveTab = -1;
    else if (bMoved)
        m_nActiveTab--;
    if (m_nPreviousTab == nIndex)
        m_nPreviousTab = -1;
    else if (nIndex < m_nPreviousTab)
        m_nPreviousTab--;
    m_nHotTab = m_nPressedTab = m_nUpTab = -1;

    HWND hWnd = GetSafeHwnd();
    DeleteTools(*pTab);
    DestroyWindowOf(*pTab);
    pTab.reset();
    if (hWnd && !::IsWindow(hWnd))
        return TRUE;

    ClearSelection();
    OnChangeTabs();
    if (!bRecalcLayout)
        return TRUE;
    RecalcLayout();
    if (!bWasActive) {
        if (bMoved || m_bActivatePrevious)
            FireChangeActiveTab(m_nActiveTab);
        return TRUE;
    }
    int nFollower = FindFollower(nIndex);
    if (m_bActivatePrevious && IsTabVisible(m_nPreviousTab))
        nFollower = m_nPreviousTab;
    else if (m_bActivateLastVisible)
        GetLastVisibleTab(nFollower);
    if (nFollower < 0)
        return TRUE;
    m_bChangeFired = FALSE;
    SetActiveTab(nFollower);
    if (!m_bChangeFired)
        FireChangeActiveTab(m_nActiveTab);
    return TRUE;
}

void CZynBaseTabWnd::RemoveAllTabs()
{
    m_nActiveTab = m_nPreviousTab = m_nLastInserted = -1;
    m_nHotTab = m_nPressedTab = m_nUpTab = -1;
    m_order.clear();
    std::unique_ptr<CZynTabRecord> pNewTab;
    HWND hWnd = GetSafeHwnd();
    for (int i = GetTabsNum() - 1; i >= 0; i--)
        StopTabAnimation(i, FALSE);
    std::vector<std::unique_ptr<CZynTabRecord>> tabs;
    tabs.swap(m_tabs);
    while (!tabs.empty()) {
        std::unique_ptr<CZynTabRecord> pTab = std::move(tabs.back());
        tabs.pop_back();
        if (pTab->m_bNewTab && !m_bRemoveNewTab) {
            pNewTab = std::move(pTab);
            continue;
        }
        DeleteTools(*pTab);
        DestroyWindowOf(*pTab);
        if (hWnd && !::IsWindow(hWnd))
            return;
    }
    m_nNextTabId = 1;
    if (pNewTab) {
        m_nNextTabId = pNewTab->m_nTabId + 1; // its tooltip is still there
        m_tabs.push_back(std::move(pNewTab));
    }
    m_nNextColor = 0;
    if (!hWnd)
        return;
    RecalcLayout();
    FireChangeActiveTab(-1);
}

BOOL CZynBaseTabWnd::ShowTab(int nIndex, BOOL bShow, BOOL bRecalcLayout, BOOL bActivate)
{
    CZynTabRecord* pTab = GetTab(nIndex);
    if (!pTab)
        return FALSE;
    if (!pTab->m_bVisible == !bShow)
        return TRUE;

    BOOL bNoneVisible = GetVisibleTabsNum() == 0;
    BOOL bWasActive = nIndex == m_nActiveTab;
    pTab->m_bVisible = bShow;
    int nNext = nIndex;
    if (!bShow) {
        CWnd* pWnd = pTab->GetWnd();
        if (m_bHideInactiveWnd && AfxGetSafeHwnd(pWnd))
            pWnd->ShowWindow(SW_HIDE);
        nNext = m_nActiveTab;
        if (bWasActive) {
            nNext = FindFollower(nIndex);
            m_nActiveTab = -1;
        }
    } else if (!bNoneVisible && !bActivate) {
        nNext = m_nActiveTab;
    }
    if (bRecalcLayout)
        RecalcLayout();
    if (nNext >= 0 && (bShow ? bActivate || bNoneVisible : bWasActive)) {
        SetActiveTab(nNext);
        FireChangeActiveTab(nNext);
    }
    return TRUE;
}

// --- Order

void CZynBaseTabWnd::SwapTabs(int nFirst, int nSecond)
{
    if (!GetTab(nFirst) || !GetTab(nSecond) || IsNewTabPseudo(nFirst) || IsNewTabPseudo(nSecond))
        return;
    m_bSwapAccepted = TRUE;
    CWnd* pParent = GetSafeHwnd() ? GetParent() : nullptr;
    if (pParent && pParent->SendMessage(ZYLM_ON_SWAP_TABS, MAKEWPARAM(nFirst, nSecond), LPARAM(this))) {
        m_bSwapAccepted = FALSE;
        return;
    }
    if (GetTab(nFirst) && GetTab(nSecond))
        std::swap(m_tabs[nFirst], m_tabs[nSecond]);
}

void CZynBaseTabWnd::MoveTab(int nFrom, int nTo)
{
    if (!GetTab(nFrom) || (nFrom == nTo && !IsMDITabGroup()) || IsNewTabPseudo(nFrom))
        return;
    if (nTo == -1)
        nTo = GetTabsNum() - 1;
    if (!GetTab(nTo))
        return;
    if (IsNewTabPseudo(nTo))
        nTo--;

    if (IsMDITabGroup()) {
        if (int(m_order.size()) != GetTabsNum()) {
            m_order.resize(m_tabs.size());
            std::iota(m_order.begin(), m_order.end(), 0);
        }
        std::erase(m_order, nFrom);
        m_order.insert(m_order.begin() + nTo, nFrom);
        RecalcLayout();
        return;
    }

    const CZynTabRecord* pActive = GetTab(m_nActiveTab);
    std::unique_ptr<CZynTabRecord> pTab = std::move(m_tabs[nFrom]);
    m_tabs.erase(m_tabs.begin() + nFrom);
    m_tabs.insert(m_tabs.begin() + nTo, std::move(pTab));
    for (int i = 0; i < GetTabsNum(); i++) {
        if (m_tabs[i].get() != pActive || i == m_nActiveTab)
            continue;
        m_nActiveTab = i;
        FireChangeActiveTab(i);
        break;
    }
    RecalcLayout();
}

BOOL CZynBaseTabWnd::SetTabsOrder(const std::vector<int>& order)
{
    if (order.size() != m_tabs.size())
        return FALSE;
    std::vector<int> sorted = order;
    std::sort(sorted.begin(), sorted.end());
    for (size_t i = 0; i < sorted.size(); i++)
        if (sorted[i] != int(i))
            return FALSE; // every tab once

    std::vector<std::unique_ptr<CZynTabRecord>> tabs;
    int nActive = -1;
    for (int nFrom : order) {
        if (nFrom == m_nActiveTab)
            nActive = int(tabs.size());
        tabs.push_back(std::move(m_tabs[nFrom]));
    }
    m_tabs.swap(tabs);
    m_nActiveTab = nActive;
    return TRUE;
}

// --- Windows of tabs

void CZynBaseTabWnd::ActivateTabWnd(CWnd* pWnd)
{
    HWND hFocus = ::GetFocus();
    if (AfxGetSafeHwnd(pWnd) && hFocus != pWnd->m_hWnd && !::IsChild(pWnd->m_hWnd, hFocus))
        pWnd->SetFocus();
}

void CZynBaseTabWnd::CloseTabWnd(CWnd* pWnd)
{
    if (AfxGetSafeHwnd(pWnd))
        pWnd->SendMessage(WM_CLOSE);
}

CSize CZynBaseTabWnd::GetMaxWindowSize() const
{
    CSize size(0, 0);
    for (const auto& pTab : m_tabs) {
        CWnd* pWnd = pTab->GetWnd();
        if (!AfxGetSafeHwnd(pWnd))
            continue;
        CRect rect;
        pWnd->GetWindowRect(rect);
        size.cx = std::max(size.cx, rect.Width());
        size.cy = std::max(size.cy, rect.Height());
    }
    return size;
}

BOOL CZynBaseTabWnd::IsTabDetachable(int nIndex) const
{
    const CZynTabRecord* pTab = GetTab(nIndex);
    return pTab && pTab->m_bDetachable;
}

BOOL CZynBaseTabWnd::EnableTabDetach(int nIndex, BOOL bEnable)
{
    CZynTabRecord* pTab = GetTab(nIndex);
    if (!pTab || !IsOfClass(pTab->GetWnd(), "CZynDockingControlBar"))
        return FALSE; // nothing else can float
    pTab->m_bDetachable = bEnable;
    return TRUE;
}

// --- What is told

CWnd* CZynBaseTabWnd::GetNotifyFrame() const
{
    CFrameWnd* pFrame = SystemInfo().m_pActiveFrame;
    return pFrame ? pFrame : GetTopLevelFrame();
}

void CZynBaseTabWnd::FireChangeActiveTab(int nIndex)
{
    m_bChangeFired = TRUE;
    HWND hWnd = GetSafeHwnd();
    if (!hWnd)
        return;
    CWnd* pParent = GetParent();
    if (pParent)
        pParent->SendMessage(ZYLM_ONCHANGE_ACTIVE_TAB, nIndex, LPARAM(this));
    if (!::IsWindow(hWnd))
        return;
    CWnd* pFrame = GetNotifyFrame();
    if (pFrame && pFrame != pParent)
        pFrame->SendMessage(ZYLM_ONCHANGE_ACTIVE_TAB, nIndex, LPARAM(this));
    if (::IsWindow(hWnd) && nIndex >= 0)
        ::NotifyWinEvent(EVENT_OBJECT_SELECTION, hWnd, OBJID_CLIENT, CountVisibleBefore(nIndex) + 1);
}

BOOL CZynBaseTabWnd::FireChangingActiveTab(int nIndex)
{
    HWND hWnd = GetSafeHwnd();
    if (!hWnd)
        return FALSE;
    CWnd* pParent = GetParent();
    if (pParent && pParent->SendMessage(ZYLM_ON_CHANGING_ACTIVE_TAB, nIndex, LPARAM(this)))
        return TRUE;
    if (!::IsWindow(hWnd))
        return TRUE;
    CWnd* pFrame = GetNotifyFrame();
    return pFrame && pFrame != pParent && pFrame->SendMessage(ZYLM_ON_CHANGING_ACTIVE_TAB, nIndex, LPARAM(this));
}

BOOL CZynBaseTabWnd::FireNewTab()
{
    HWND hWnd = GetSafeHwnd();
    if (!hWnd)
        return FALSE;
    CWnd* pParent = GetParent();
    if (pParent && pParent->SendMessage(ZYLM_NEW_TAB, 0, LPARAM(this)))
        return TRUE;
    CWnd* pFrame = ::IsWindow(hWnd) ? GetNotifyFrame() : nullptr;
    return pFrame && pFrame != pParent && pFrame->SendMessage(ZYLM_NEW_TAB, 0, LPARAM(this));
}

void CZynBaseTabWnd::FireChangeTabSelection()
{
    HWND hWnd = GetSafeHwnd();
    if (!hWnd)
        return;
    CWnd* pParent = GetParent();
    if (pParent)
        pParent->SendMessage(ZYLM_CHANGE_TAB_SELECTION, 0, LPARAM(this));
    CWnd* pFrame = ::IsWindow(hWnd) ? GetNotifyFrame() : nullptr;
    if (pFrame && pFrame != pParent)
        pFrame->SendMessage(ZYLM_CHANGE_TAB_SELECTION, 0, LPARAM(this));
}
