// What screen readers hear of a tasks pane: its groups, in them the tasks.

#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "menus/ZynTasksPaneNavigation.h"

// Answers accessibility queries for a tasks pane at three levels: the pane offers its visible
// fixed windows and then its groups, a group offers its tasks, and a task has no children here.
// The SetAccData methods fill a record with name, role and state, while the get_accChild methods
// hand out either a window's own object or the item's. Default actions lead back into the pane as
// a group toggle or a task click. OnSetAccData describes the hot or the focused item when asked
// for one of two special child numbers.
IMPLEMENT_DYNAMIC(CZynTaskGroup, CZynBaseAccessibleObject)
IMPLEMENT_DYNAMIC(CZynTaskItem, CZynBaseAccessibleObject)

static constexpr long HotItem = 0x10000, FocusedItem = 0x20000;

// Takes the text by value, so that translating it and dropping its ampersands leaves the item's
// own name as it was.
static CString Translated(CString text, int category)
{
    GetUILanguageManager()->TranslateString(text, category);
    CZynCommonTools::RemoveAmpersands(text);
    return text;
}

static HRESULT WindowObject(HWND window, IDispatch** object)
{
    return ::AccessibleObjectFromWindow(window, DWORD(OBJID_CLIENT), IID_IDispatch, reinterpret_cast<void**>(object));
}

// Takes rect in client coordinates and stores it in screen coordinates, as long as window is there
// to convert it. An empty rect marks the item invisible and offscreen. These flags are added to
// m_nState, so the caller must have set its state before.
static void SetPlace(CZynAccessibilityData& data, CWnd* window, const CRect& rect)
{
    data.m_rect = rect;
    if (AfxGetSafeHwnd(window))
        window->ClientToScreen(data.m_rect);
    if (rect.IsRectEmpty())
        data.m_nState |= STATE_SYSTEM_INVISIBLE | STATE_SYSTEM_OFFSCREEN;
}

CWnd* CZynTaskPage::GetParentWnd() const
{
    return m_pPane;
}

BOOL CZynTaskPage::SetAccData(CWnd*, CZynAccessibilityData& data)
{
    data = {};
    data.m_strName = Translated(m_strName, CZynUILanguageManager::TaskGroup);
    data.m_nRole = ROLE_SYSTEM_PAGETAB;
    // Without a pane, active is -1, so the page counts as invisible and m_pPane is not touched
    // again. The match with the active page goes by the untranslated name.
    const int active = m_pPane ? m_pPane->GetActivePage() : -1;
    data.m_nState =
        active >= 0 && m_pPane->GetPageName(active) == m_strName ? STATE_SYSTEM_DEFAULT : STATE_SYSTEM_INVISIBLE;
    return TRUE;
}

// --- Groups

CWnd* CZynTaskGroup::GetParentWnd() const
{
    return m_pPane;
}

BOOL CZynTaskGroup::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    data = {};
    data.m_strName = Translated(m_strName, CZynUILanguageManager::TaskGroup);
    data.m_nRole = ROLE_SYSTEM_GROUPING;
    data.m_nState = STATE_SYSTEM_FOCUSABLE | (m_bCollapsed ? STATE_SYSTEM_COLLAPSED : STATE_SYSTEM_EXPANDED);
    if (m_pPane && m_pPane->GetFocusedGroup() == this)
        data.m_nState |= STATE_SYSTEM_FOCUSED;
    if (m_pPane && m_pPane->m_bCanCollapse)
        data.m_strDefaultAction = m_bCollapsed ? u"Expand" : u"Collapse";
    CRect all;
    // UnionRect passes over an empty rectangle, so a group without a tasks area is only as large
    // as its caption. If both are empty, SetPlace marks the group invisible.
    all.UnionRect(m_rect, m_rectTasks);
    SetPlace(data, parent, all);
    return TRUE;
}

LONG CZynTaskGroup::GetAccChildCount()
{
    return LONG(m_tasks.size());
}

HRESULT CZynTaskGroup::get_accChild(VARIANT child, IDispatch** childObject)
{
    if (!childObject)
        return E_INVALIDARG;
    *childObject = nullptr;
    // Children are numbered from 1, so number 3 is m_tasks[2]. CHILDID_SELF, which is 0, is
    // refused here.
    if (child.vt != VT_I4 || child.lVal < 1 || child.lVal > LONG(m_tasks.size()))
        return E_INVALIDARG;
    CZynTaskItem& task = *m_tasks[child.lVal - 1];
    // A task with a window of its own hands out that window's object, so that a reader can go on
    // into the controls there.
    if (::IsWindow(task.m_hWnd))
        return WindowObject(task.m_hWnd, childObject);
    *childObject = task.GetIDispatch(TRUE);
    return *childObject ? S_OK : S_FALSE;
}

HRESULT CZynTaskGroup::accDoDefaultAction(VARIANT)
{
    // TRUE asks for the toggle without animation. S_FALSE also covers a refusal by ToggleGroup.
    return m_pPane && m_pPane->m_bCanCollapse && m_pPane->ToggleGroup(this, TRUE) ? S_OK : S_FALSE;
}

// --- Tasks

CWnd* CZynTaskItem::GetParentWnd() const
{
    return m_pGroup ? m_pGroup->m_pPane : nullptr;
}

BOOL CZynTaskItem::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    data = {};
    data.m_strName = Translated(m_strName, CZynUILanguageManager::TaskItem);
    // The order matters: a separator stays one even if it has a command.
    data.m_nRole = m_bSeparator ? ROLE_SYSTEM_SEPARATOR : m_nCommand ? ROLE_SYSTEM_LINK : ROLE_SYSTEM_STATICTEXT;
    data.m_nState = m_bEnabled ? STATE_SYSTEM_FOCUSABLE : STATE_SYSTEM_UNAVAILABLE;
    data.m_strDescription = m_strDescription;
    if (m_nCommand)
        data.m_strDefaultAction = u"Press";
    if (m_pGroup && m_pGroup->m_pPane && m_pGroup->m_pPane->GetFocusedTask() == this)
        data.m_nState |= STATE_SYSTEM_FOCUSED;
    SetPlace(data, parent, m_rect);
    return TRUE;
}

HRESULT CZynTaskItem::accDoDefaultAction(VARIANT)
{
    CZynTasksPane* const pane = m_pGroup ? m_pGroup->m_pPane : nullptr;
    int group, index;
    // GetTaskLocation comes last because it fills group and index, which are read only once it has
    // succeeded.
    if (!pane || !m_nCommand || !m_bEnabled || !pane->GetTaskLocation(this, group, index))
        return S_FALSE;
    pane->OnClickTask(group, index, m_nCommand, m_dwData);
    return S_OK;
}

// --- The pane

// Their numbers come before those of the groups.
std::vector<HWND> CZynTasksPane::GetFixedChildren() const
{
    // A window that doesn't exist has a null handle and is not visible, so it drops out and the
    // numbers close up. With only the tool bar and the footer shown, these are 1 and 2, and the
    // first group is 3.
    std::vector<HWND> shown;
    for (const HWND window : {AfxGetSafeHwnd(m_pToolBar.get()), AfxGetSafeHwnd(m_pTabs.get()),
                              m_scrollBar.GetSafeHwnd(), AfxGetSafeHwnd(m_scrollButtons[0].get()),
                              AfxGetSafeHwnd(m_scrollButtons[1].get()), m_hwndHeader, m_hwndFooter})
        if (::IsWindowVisible(window))
            shown.push_back(window);
    return shown;
}

LONG CZynTasksPane::GetAccChildCount()
{
    return LONG(GetFixedChildren().size()) + GetGroupCount();
}

HRESULT CZynTasksPane::get_accChild(VARIANT child, IDispatch** childObject)
{
    if (!childObject)
        return E_INVALIDARG;
    *childObject = nullptr;
    const std::vector<HWND> windows = GetFixedChildren();
    const std::vector<CZynTaskGroup*> groups = GetActiveGroups();
    const size_t index = size_t(child.lVal) - 1;
    // Number 0 wraps round to the largest size_t and so fails the range test too.
    if (child.vt != VT_I4 || index >= windows.size() + groups.size())
        return S_FALSE;
    if (index < windows.size())
        return WindowObject(windows[index], childObject);
    *childObject = groups[index - windows.size()]->GetIDispatch(TRUE);
    return *childObject ? S_OK : S_FALSE;
}

HRESULT CZynTasksPane::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    CPoint point(x, y);
    ScreenToClient(&point);
    child->vt = VT_I4;
    child->lVal = CHILDID_SELF;
    const std::vector<HWND> windows = GetFixedChildren();
    // Fixed windows are tested first, in screen coordinates as GetWindowRect gives them, and a hit
    // returns an object. Groups are tested in client coordinates and return a number.
    for (const HWND window : windows) {
        CRect rect;
        if (!::GetWindowRect(window, rect) || !rect.PtInRect(CPoint(x, y)))
            continue;
        child->vt = VT_DISPATCH;
        return WindowObject(window, &child->pdispVal);
    }
    const std::vector<CZynTaskGroup*> groups = GetActiveGroups();
    for (size_t i = 0; i < groups.size(); ++i)
        if (m_rectTasks.PtInRect(point) &&
            (groups[i]->m_rect.PtInRect(point) || groups[i]->m_rectTasks.PtInRect(point)))
            child->lVal = LONG(windows.size() + i) + 1;
    return S_OK;
}

HRESULT CZynTasksPane::get_accFocus(VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    CZynBaseAccessibleObject* item = m_pFocusedTask;
    if (!item)
        item = m_pFocusedGroup;
    if (!item)
        return S_FALSE;
    child->vt = VT_DISPATCH;
    child->pdispVal = item->GetIDispatch(TRUE);
    return child->pdispVal ? S_OK : S_FALSE;
}

BOOL CZynTasksPane::OnSetAccData(long child)
{
    // SetHotItems and SetFocusedItem send these two numbers with their focus events. Other numbers
    // belong to the base class.
    const BOOL isHot = child == HotItem;
    if (!isHot && child != FocusedItem)
        return CZynDockingControlBar::OnSetAccData(child);
    CZynBaseAccessibleObject* item = isHot ? m_pHotTask : m_pFocusedTask;
    if (!item)
        item = isHot ? m_pHotGroup : m_pFocusedGroup;
    if (!item)
        return FALSE;
    item->SetAccData(this, m_accData);
    // A hot item is reported as focused as well, because it is announced by a focus event although
    // the keyboard focus may be elsewhere.
    m_accData.m_nState |= isHot ? STATE_SYSTEM_FOCUSED | STATE_SYSTEM_HOTTRACKED : STATE_SYSTEM_FOCUSED;
    return TRUE;
}
