#include "menus/ZynBaseTabWnd.h"

#include <numeric>

#include "bars/ZynBaseControlBar.h"
#include "controls/ZynEdit.h"
#include "controls/ZynTooltipFactory.h"
#include "core/WindowNesting.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ZynImageStrip.h"
#include "frames/ZynMDIFrameWnd.h"

CZynTabRecord::CZynTabRecord(CWnd* window, LPCTSTR label, int image, int id, BOOL detachable)
    : m_strLabel(label), m_nImage(image), m_nTabId(id), m_bDetachable(detachable), m_pWnd(window),
      m_hWnd(AfxGetSafeHwnd(window))
{
}

CZynTabRecord::~CZynTabRecord()
{
    SetIcon(nullptr);
}

void CZynTabRecord::SetIcon(HICON icon)
{
    HICON copy = icon ? ::CopyIcon(icon) : nullptr;
    if (m_hIcon)
        ::DestroyIcon(m_hIcon);
    m_hIcon = copy;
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
ON_CONTROL(EN_SETFOCUS, EditId, &CZynBaseTabWnd::OnEditSetFocus)
ON_CONTROL(EN_KILLFOCUS, EditId, &CZynBaseTabWnd::OnEditKillFocus)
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

int CZynBaseTabWnd::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynWnd::OnCreate(createStruct) == -1)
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

CZynTabRecord* CZynBaseTabWnd::GetTab(int index) const
{
    return index >= 0 && index < GetTabsNum() ? m_tabs[index].get() : nullptr;
}

BOOL CZynBaseTabWnd::IsNewTabPseudo(int index) const
{
    const CZynTabRecord* tab = GetTab(index);
    return tab && tab->m_bNewTab;
}

CWnd* CZynBaseTabWnd::GetTabWndRaw(int index) const
{
    const CZynTabRecord* tab = GetTab(index);
    return tab ? tab->GetWnd() : nullptr;
}

BOOL CZynBaseTabWnd::GetTabRect(int index, CRect& rect) const
{
    rect.SetRectEmpty();
    const CZynTabRecord* tab = GetTab(index);
    if (!tab || !tab->m_bVisible)
        return FALSE;
    rect = tab->m_rect;
    return TRUE;
}

int CZynBaseTabWnd::GetVisibleTabsNum() const
{
    return int(std::count_if(m_tabs.begin(), m_tabs.end(), [](const auto& tab) { return tab->m_bVisible; }));
}

BOOL CZynBaseTabWnd::IsTabVisible(int index) const
{
    const CZynTabRecord* tab = GetTab(index);
    return tab && tab->m_bVisible;
}

int CZynBaseTabWnd::GetTabFromPoint(CPoint point) const
{
    for (int i = 0; i < GetTabsNum(); i++)
        if (m_tabs[i]->m_bVisible && m_tabs[i]->m_rect.PtInRect(point))
            return i;
    return -1;
}

int CZynBaseTabWnd::GetTabByID(int tabId) const
{
    for (int i = 0; i < GetTabsNum(); i++)
        if (m_tabs[i]->m_nTabId == tabId)
            return i;
    return -1;
}

int CZynBaseTabWnd::GetTabByCtrlID(int ctrlId, CZynTabRecord*& tab) const
{
    for (int i = 0; i < GetTabsNum(); i++) {
        CWnd* window = m_tabs[i]->GetWnd();
        if (AfxGetSafeHwnd(window) && window->GetDlgCtrlID() == ctrlId) {
            tab = m_tabs[i].get();
            return i;
        }
    }
    tab = nullptr;
    return 0;
}

CWnd* CZynBaseTabWnd::GetFirstVisibleTab(int start, int& index) const
{
    for (index = std::max(start, 0); index < GetTabsNum(); index++)
        if (m_tabs[index]->m_bVisible && !m_tabs[index]->m_bNewTab)
            return m_tabs[index]->GetWnd();
    index = -1;
    return nullptr;
}

CWnd* CZynBaseTabWnd::GetFirstVisibleTab(int& index) const
{
    return GetFirstVisibleTab(0, index);
}

CWnd* CZynBaseTabWnd::GetLastVisibleTab(int& index) const
{
    for (index = GetTabsNum() - 1; index >= 0; index--)
        if (m_tabs[index]->m_bVisible && !m_tabs[index]->m_bNewTab)
            return m_tabs[index]->GetWnd();
    return nullptr;
}

int CZynBaseTabWnd::GetVisibleTab(int n) const
{
    for (int i = 0; i < GetTabsNum(); i++)
        if (m_tabs[i]->m_bVisible && --n == 0)
            return i;
    return -1;
}

int CZynBaseTabWnd::FindFollower(int index) const
{
    int found = -1;
    GetFirstVisibleTab(index, found);
    for (int i = std::min(index, GetTabsNum()) - 1; found < 0 && i >= 0; i--)
        if (m_tabs[i]->m_bVisible && !m_tabs[i]->m_bNewTab)
            found = i;
    return found;
}

BOOL CZynBaseTabWnd::IsFirstTab(int index) const
{
    return index == (int(m_order.size()) == GetTabsNum() && !m_order.empty() ? m_order.front() : 0);
}

int CZynBaseTabWnd::GetTabFullWidth(int index) const
{
    const CZynTabRecord* tab = GetTab(index);
    return tab ? tab->m_nFullWidth : -1;
}

BOOL CZynBaseTabWnd::GetTabCloseButton(int index, CRect& rect, BOOL& hot, BOOL& pressed) const
{
    const CZynTabRecord* tab = GetTab(index);
    if (!tab)
        return FALSE;
    rect = tab->m_rectClose;
    hot = tab->m_bCloseHot;
    pressed = tab->m_bClosePressed;
    return TRUE;
}

// --- Adding and removing

int CZynBaseTabWnd::AddTab(CWnd* window, LPCTSTR label, int image, BOOL detachable)
{
    if (AfxGetSafeHwnd(window) && window->GetDlgCtrlID() == -1)
        return -1; // it couldn't be found again
    int position = -1;
    if (m_insertPosition == AtStart)
        position = 0;
    else if (m_insertPosition == AfterActive)
        position = m_nActiveTab + 1;
    else if (m_insertPosition == AtActive)
        position = std::max(m_nActiveTab, 0);
    return InsertTab(window, label, position, image, detachable);
}

int CZynBaseTabWnd::AddTab(CWnd* window, UINT labelId, int image, BOOL detachable)
{
    CString label;
    label.LoadString(labelId);
    return AddTab(window, LPCTSTR(label), image, detachable);
}

int CZynBaseTabWnd::InsertTab(CWnd* window, UINT labelId, int position, int image, BOOL detachable)
{
    CString label;
    label.LoadString(labelId);
    return InsertTab(window, LPCTSTR(label), position, image, detachable);
}

int CZynBaseTabWnd::InsertTab(CWnd* window, LPCTSTR label, int position, int image, BOOL detachable)
{
    CWnd* page = CreateWrapper(window, label, detachable);
    if (GetSafeHwnd() && !(GetStyle() & WS_VISIBLE) && !m_bKeepHidden)
        ShowWindow(SW_SHOWNORMAL);

    BOOL canDetach = detachable && IsOfClass(page, "CZynDockingControlBar");
    if (!m_bHideInactiveWnd && AfxGetSafeHwnd(page))
        page->ModifyStyle(0, WS_CLIPSIBLINGS); // or it paints over the one on top
    CWnd* activeWnd = GetActiveWnd();
    CRect activeRect;
    const BOOL isActiveSeen = GetTabRect(m_nActiveTab, activeRect) && IsPtInTabArea(activeRect.CenterPoint());
    int index = AddRecord(std::make_unique<CZynTabRecord>(page, label, image, m_nNextTabId++, canDetach), position);

    m_nActiveTab += index <= m_nActiveTab ? 1 : 0; // the same one: somebody may be writing on its page
    m_nLastInserted = index;
    m_order.clear();
    ClearSelection();
    OnChangeTabs();
    RecalcLayout();

    if (GetRealTabsNum() == 1 && !IsMDITabGroup()) {
        const CZynWindowGuard tabs(this);
        SetActiveTab(index);
        if (tabs.IsGone()) // an owner was told of it, and has closed all
            return -1;
    } else {
        m_nPreviousTab = m_nActiveTab;
        if (m_bHideInactiveWnd && AfxGetSafeHwnd(page))
            page->ShowWindow(SW_HIDE);
        if (isActiveSeen && !IsTabListMenu()) // which would change the order
            EnsureVisible(m_nActiveTab);
    }
    if (!m_bHideInactiveWnd && !IsMDITabGroup() && AfxGetSafeHwnd(activeWnd) && IsWindowVisible())
        activeWnd->BringWindowToTop();
    return GetTab(index) ? index : -1;
}

int CZynBaseTabWnd::AddRecord(std::unique_ptr<CZynTabRecord> tabRecord, int position)
{
    if (position < 0 || position > GetTabsNum())
        position = GetTabsNum();
    if (HasNewTab() && position == GetTabsNum() && !tabRecord->m_bNewTab)
        position--; // the button for a new tab stays the last one
    const CZynTabRecord& tab = **m_tabs.insert(m_tabs.begin() + position, std::move(tabRecord));
    m_nDragStartTab += position <= m_nDragStartTab ? 1 : 0;
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, CRect(0, 0, 0, 0), tab.m_nTabId);
    if (AfxGetSafeHwnd(m_pCloseToolTip))
        m_pCloseToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, CRect(0, 0, 0, 0), tab.m_nTabId);
    return position;
}

void CZynBaseTabWnd::DeleteTools(const CZynTabRecord& tab)
{
    for (CToolTipCtrl* tips : {m_pToolTip, m_pCloseToolTip})
        if (AfxGetSafeHwnd(tips))
            tips->DelTool(this, tab.m_nTabId);
}

void CZynBaseTabWnd::DestroyWindowOf(CZynTabRecord& tab)
{
    CWnd* window = tab.GetWnd();
    if (!window)
        return;
    if (!m_bDestroyTabWnd) {
        if (m_bHideInactiveWnd && AfxGetSafeHwnd(window) && ::GetParent(window->m_hWnd) == m_hWnd)
            window->ShowWindow(SW_HIDE); // or it would lie over the next page
    } else if (m_bDeleteTabWnd) {
        window->DestroyWindow();
        delete window;
    } else {
        window->DestroyWindow();
    }
}

BOOL CZynBaseTabWnd::RemoveTab(int index, BOOL recalcLayout)
{
    if (!GetTab(index))
        return FALSE;
    StopTabAnimation(index, FALSE);
    if (IsNewTabPseudo(index) && !m_bRemoveNewTab)
        return FALSE;
    if (GetRealTabsNum() == 1 && !IsNewTabPseudo(index)) {
        RemoveAllTabs();
        return TRUE;
    }

    std::unique_ptr<CZynTabRecord> tab = std::move(m_tabs[index]);
    m_tabs.erase(m_tabs.begin() + index);
    std::erase(m_order, index); // the active tab may stand before others that have no room
    for (int& other : m_order)
        other -= other > index ? 1 : 0;
    BOOL wasActive = index == m_nActiveTab;
    BOOL moved = index < m_nActiveTab;
    if (wasActive)
        m_nActiveTab = -1;
    else if (moved)
        m_nActiveTab--;
    if (m_nPreviousTab == index)
        m_nPreviousTab = -1;
    else if (index < m_nPreviousTab)
        m_nPreviousTab--;
    if (index < m_nDragStartTab ||
        (index == m_nDragStartTab && m_nActiveTab < index)) // it stood before the dragged one
        m_nDragStartTab--;
    if (m_nHotTab != -1 && !m_bDragging && ::GetCapture() == m_hWnd)
        ::ReleaseCapture(); // where no tab comes under the mouse, the next click would be lost
    m_nHotTab = m_nPressedTab = m_nUpTab = -1;

    HWND window = GetSafeHwnd();
    DeleteTools(*tab);
    DestroyWindowOf(*tab);
    tab.reset();
    if (window && !::IsWindow(window))
        return TRUE;

    ClearSelection();
    OnChangeTabs();
    if (!recalcLayout)
        return TRUE;
    RecalcLayout();
    if (!wasActive) {
        if (moved || m_bActivatePrevious)
            FireChangeActiveTab(m_nActiveTab);
        return TRUE;
    }
    int follower = FindFollower(index);
    if (m_bActivatePrevious && IsTabVisible(m_nPreviousTab))
        follower = m_nPreviousTab;
    else if (m_bActivateLastVisible)
        GetLastVisibleTab(follower);
    if (follower < 0)
        return TRUE;
    MoveActivation(follower);
    return TRUE;
}

void CZynBaseTabWnd::RemoveAllTabs()
{
    // The tab under the mouse holds it. Without tabs this window may be hidden, and the next click would be lost.
    if (!m_bDragging && ::GetCapture() == m_hWnd)
        ::ReleaseCapture();
    m_nActiveTab = m_nPreviousTab = m_nLastInserted = m_nDraggedTabId = -1;
    m_nHotTab = m_nPressedTab = m_nUpTab = -1;
    m_order.clear();
    std::unique_ptr<CZynTabRecord> newTab;
    HWND window = GetSafeHwnd();
    for (int i = GetTabsNum() - 1; i >= 0; i--)
        StopTabAnimation(i, FALSE);
    std::vector<std::unique_ptr<CZynTabRecord>> tabs;
    tabs.swap(m_tabs);
    while (!tabs.empty()) {
        std::unique_ptr<CZynTabRecord> tab = std::move(tabs.back());
        tabs.pop_back();
        if (tab->m_bNewTab && !m_bRemoveNewTab) {
            newTab = std::move(tab);
            continue;
        }
        DeleteTools(*tab);
        DestroyWindowOf(*tab);
        if (window && !::IsWindow(window))
            return;
    }
    m_nNextTabId = 1;
    if (newTab) {
        m_nNextTabId = newTab->m_nTabId + 1; // its tooltip is still there
        m_tabs.push_back(std::move(newTab));
    }
    m_nNextColor = 0;
    if (!window)
        return;
    RecalcLayout();
    FireChangeActiveTab(-1);
}

BOOL CZynBaseTabWnd::ShowTab(int index, BOOL show, BOOL recalcLayout, BOOL activate)
{
    CZynTabRecord* tab = GetTab(index);
    if (!tab)
        return FALSE;
    if (!tab->m_bVisible == !show)
        return TRUE;

    BOOL noneVisible = GetVisibleTabsNum() == 0;
    BOOL wasActive = index == m_nActiveTab;
    tab->m_bVisible = show;
    int next = index;
    if (!show) {
        CWnd* window = tab->GetWnd();
        next = m_nActiveTab;
        if (wasActive) {
            next = FindFollower(index);
            m_nActiveTab = -1; // the window would get back the focus that it loses
        }
        if (m_bHideInactiveWnd && AfxGetSafeHwnd(window))
            window->ShowWindow(SW_HIDE);
    } else if (!noneVisible && !activate) {
        next = m_nActiveTab;
    }
    if (recalcLayout)
        RecalcLayout();
    if (next >= 0 && show && (activate || noneVisible))
        SetActiveTab(next);
    else if (next >= 0 && wasActive)
        MoveActivation(next);
    return TRUE;
}

// The active tab has gone. That is told even when its follower mustn't become active.
void CZynBaseTabWnd::MoveActivation(int follower)
{
    const HWND window = GetSafeHwnd();
    m_bChangeFired = FALSE;
    SetActiveTab(follower);
    if ((!window || ::IsWindow(window)) && !m_bChangeFired)
        FireChangeActiveTab(m_nActiveTab);
    if (!::IsWindow(window))
        return;
    const BOOL hadFocus = ::GetFocus() == window; // its page
    auto* view = DYNAMIC_DOWNCAST(CView, GetActiveWnd());
    CFrameWnd* frame = view && !m_bFocusViewsDirectly ? view->GetParentFrame() : nullptr;
    // Without an active view the frame's document couldn't be saved, and its name isn't in the title.
    if (frame && (hadFocus || (!frame->GetActiveView() && frame->IsWindowVisible()))) {
        frame->SetActiveView(view);
        if (::IsWindow(window))
            frame->OnUpdateFrameTitle(TRUE);
    } else if (hadFocus) {
        ActivateTabWnd(GetActiveWnd());
    }
}

// --- Order

void CZynBaseTabWnd::SwapTabs(int first, int second)
{
    if (!GetTab(first) || !GetTab(second) || IsNewTabPseudo(first) || IsNewTabPseudo(second))
        return;
    m_bSwapAccepted = TRUE;
    CWnd* parent = GetSafeHwnd() ? GetParent() : nullptr;
    const CZynWindowGuard guard(this);
    const BOOL refused = parent && parent->SendMessage(ZYLM_ON_SWAP_TABS, MAKEWPARAM(first, second), LPARAM(this));
    if (guard.IsGone())
        return;
    m_bSwapAccepted = !refused;
    if (!refused && GetTab(first) && GetTab(second))
        std::swap(m_tabs[first], m_tabs[second]);
}

void CZynBaseTabWnd::MoveTab(int from, int to)
{
    if (!GetTab(from) || (from == to && !IsMDITabGroup()) || IsNewTabPseudo(from))
        return;
    if (to == -1)
        to = GetTabsNum() - 1;
    if (!GetTab(to))
        return;
    if (IsNewTabPseudo(to))
        to--;

    if (IsMDITabGroup()) {
        if (int(m_order.size()) != GetTabsNum()) {
            m_order.resize(m_tabs.size());
            std::iota(m_order.begin(), m_order.end(), 0);
        }
        std::erase(m_order, from);
        m_order.insert(m_order.begin() + to, from);
        RecalcLayout();
        return;
    }

    const CZynTabRecord* active = GetTab(m_nActiveTab);
    std::unique_ptr<CZynTabRecord> tab = std::move(m_tabs[from]);
    m_tabs.erase(m_tabs.begin() + from);
    m_tabs.insert(m_tabs.begin() + to, std::move(tab));
    for (int i = 0; i < GetTabsNum(); i++) {
        if (m_tabs[i].get() != active || i == m_nActiveTab)
            continue;
        m_nActiveTab = i;
        RecalcLayout();
        FireChangeActiveTab(i);
        return;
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
    int active = -1;
    for (int from : order) {
        if (from == m_nActiveTab)
            active = int(tabs.size());
        tabs.push_back(std::move(m_tabs[from]));
    }
    m_tabs.swap(tabs);
    m_nActiveTab = active;
    RecalcLayout();
    return TRUE;
}

// --- Windows of tabs

void CZynBaseTabWnd::ActivateTabWnd(CWnd* window)
{
    const HWND focus = ::GetFocus();
    if (!AfxGetSafeHwnd(window) || IsWithin(*window, focus))
        return;
    if (const auto* bar = dynamic_cast<CZynBaseControlBar*>(window); bar && !bar->CanFocus()) {
        CFrameWnd* frame = focus == m_hWnd ? GetParentFrame() : nullptr; // the last page had it
        if (frame)
            frame->SetFocus();
        return; // buttons take no keys
    }
    if (window->IsWindowVisible() || !::IsWindowVisible(focus)) // nobody types where he sees nothing
        window->SetFocus();
}

void CZynBaseTabWnd::CloseTabWnd(CWnd* window)
{
    const HWND tabs = m_hWnd;
    const CZynTabRecord* tab = GetTab(GetTabFromHwnd(AfxGetSafeHwnd(window)));
    if (!tab)
        return;
    const int tabId = tab->m_nTabId;
    const HWND page = window->m_hWnd;
    window->SendMessage(WM_CLOSE);
    for (MSG cancel; ::IsWindow(page) && ::PeekMessageW(&cancel, page, WM_COMMAND, WM_COMMAND, PM_REMOVE);)
        ::DispatchMessageW(&cancel); // by which a dialog closes
    if (!::IsWindow(tabs))
        return;
    if (const int index = GetTabByID(tabId); index >= 0 && !GetTabWndRaw(index))
        RemoveTab(index, TRUE); // a page that knew nothing of its tab
}

CSize CZynBaseTabWnd::GetMaxWindowSize() const
{
    CSize size(0, 0);
    for (const auto& tab : m_tabs) {
        CWnd* window = tab->GetWnd();
        if (!AfxGetSafeHwnd(window))
            continue;
        CRect rect;
        window->GetWindowRect(rect);
        size.cx = std::max(size.cx, rect.Width());
        size.cy = std::max(size.cy, rect.Height());
    }
    return size;
}

BOOL CZynBaseTabWnd::IsTabDetachable(int index) const
{
    const CZynTabRecord* tab = GetTab(index);
    return tab && tab->m_bDetachable;
}

BOOL CZynBaseTabWnd::EnableTabDetach(int index, BOOL enable)
{
    CZynTabRecord* tab = GetTab(index);
    if (!tab || !IsOfClass(tab->GetWnd(), "CZynDockingControlBar"))
        return FALSE; // nothing else can float
    tab->m_bDetachable = enable;
    return TRUE;
}

// --- What is told

CWnd* CZynBaseTabWnd::GetNotifyFrame() const
{
    CFrameWnd* frame = SystemInfo().m_pActiveFrame ? SystemInfo().m_pActiveFrame : GetTopLevelFrame();
    // Frames of detached documents leave the work to the main one.
    auto* const documents = dynamic_cast<CZynMDIFrameWnd*>(frame);
    auto* const main =
        documents && documents->IsDetachedFrame() ? DYNAMIC_DOWNCAST(CFrameWnd, AfxGetMainWnd()) : nullptr;
    return main ? main : frame;
}

void CZynBaseTabWnd::FireChangeActiveTab(int index)
{
    m_bChangeFired = TRUE;
    HWND window = GetSafeHwnd();
    if (!window)
        return;
    CWnd* parent = GetParent();
    if (parent)
        parent->SendMessage(ZYLM_ONCHANGE_ACTIVE_TAB, index, LPARAM(this));
    if (!::IsWindow(window))
        return;
    CWnd* frame = GetNotifyFrame();
    if (frame && frame != parent)
        frame->SendMessage(ZYLM_ONCHANGE_ACTIVE_TAB, index, LPARAM(this));
    if (::IsWindow(window) && index >= 0)
        ::NotifyWinEvent(EVENT_OBJECT_SELECTION, window, OBJID_CLIENT, CountVisibleBefore(index) + 1);
}

BOOL CZynBaseTabWnd::FireChangingActiveTab(int index)
{
    HWND window = GetSafeHwnd();
    if (!window)
        return FALSE;
    CWnd* parent = GetParent();
    if (parent && parent->SendMessage(ZYLM_ON_CHANGING_ACTIVE_TAB, index, LPARAM(this)))
        return TRUE;
    if (!::IsWindow(window))
        return TRUE;
    CWnd* frame = GetNotifyFrame();
    return frame && frame != parent && frame->SendMessage(ZYLM_ON_CHANGING_ACTIVE_TAB, index, LPARAM(this));
}

BOOL CZynBaseTabWnd::FireNewTab()
{
    HWND window = GetSafeHwnd();
    if (!window)
        return FALSE;
    if (IsMDITabGroup()) {
        ActivateMDITab(-1); // the new document comes beside it
        auto* frame = ::IsWindow(window) ? dynamic_cast<CZynMDIFrameWnd*>(GetTopLevelFrame()) : nullptr;
        if (!::IsWindow(window) || (frame && frame->CreateNewDocument()) || !::IsWindow(window))
            return TRUE;
    }
    CWnd* parent = GetParent();
    if (parent && parent->SendMessage(ZYLM_NEW_TAB, 0, LPARAM(this)))
        return TRUE;
    CWnd* frame = ::IsWindow(window) ? GetNotifyFrame() : nullptr;
    return frame && frame != parent && frame->SendMessage(ZYLM_NEW_TAB, 0, LPARAM(this));
}

void CZynBaseTabWnd::FireChangeTabSelection()
{
    HWND window = GetSafeHwnd();
    if (!window)
        return;
    CWnd* parent = GetParent();
    if (parent)
        parent->SendMessage(ZYLM_CHANGE_TAB_SELECTION, 0, LPARAM(this));
    CWnd* frame = ::IsWindow(window) ? GetNotifyFrame() : nullptr;
    if (frame && frame != parent)
        frame->SendMessage(ZYLM_CHANGE_TAB_SELECTION, 0, LPARAM(this));
}
