// A tasks pane under mouse and keyboard, and groups that open and close.

#include <algorithm>

#include "app/ZynUserToolsManager.h"
#include "core/KeyAsShown.h"
#include "core/WindowNesting.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynWindowGuard.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynTasksPaneNavigation.h"

// Turns mouse, wheel, gesture and key messages into changes of a pane's hot, pressed and focused
// items, its scroll offset and the state of its groups. Hit tests find the item under the mouse,
// and a press takes effect when the button comes up over the same item. Keys go from
// PreTranslateMessage through ProcessNavigationKey to MoveFocus, ActivateFocusedItem or
// ToggleGroup, which changes the layout at once or animates the height first. TaskCmdUI brings the
// state of commands back into the tasks. Many calls can run code that destroys the window, so
// several methods check it before going on.
static constexpr LONG HotItem = 0x10000, FocusedItem = 0x20000; // children, for screen readers

// --- Under the mouse

CZynTaskGroup* CZynTasksPane::HitTestGroupCaption(CPoint point) const
{
    // Where groups cannot collapse, a caption does nothing when clicked, so it is never hit. The
    // test of m_rectTasks keeps captions that are scrolled out of view from being hit.
    if (!m_bCanCollapse || !m_rectTasks.PtInRect(point))
        return nullptr;
    for (CZynTaskGroup* group : GetActiveGroups())
        if (group->m_bVisible && group->m_rect.PtInRect(point))
            return group;
    return nullptr;
}

// Finds only tasks with a command, so separators and plain text without one are passed over. A
// disabled task is still returned: callers that need an enabled one must test m_bEnabled
// themselves.
CZynTaskItem* CZynTasksPane::HitTestTask(CPoint point) const
{
    if (!m_rectTasks.PtInRect(point))
        return nullptr;
    for (const CZynTaskGroup* group : GetActiveGroups())
        for (const auto& task : group->m_tasks)
            if (group->m_bVisible && task->m_bVisible && task->m_nCommand && task->m_rect.PtInRect(point))
                return task.get();
    return nullptr;
}

void CZynTasksPane::InvalidateItem(const CZynTaskItem* task, const CZynTaskGroup* group)
{
    if (task)
        InvalidateRect(task->m_rect, FALSE);
    if (group)
        InvalidateRect(group->m_rect, FALSE);
}

// The one place where the hot items change. Old items are invalidated before the pointers are
// overwritten and new ones after, so both get repainted. A mouse move within the same item returns
// at once, without a repaint or an event.
void CZynTasksPane::SetHotItems(CZynTaskItem* task, CZynTaskGroup* group)
{
    if (task == m_pHotTask && group == m_pHotGroup)
        return;
    // The handle is kept in a local because showing the prompt may destroy the pane, and members
    // must not be read after that.
    const HWND hwnd = m_hWnd;
    InvalidateItem(m_pHotTask, m_pHotGroup);
    const BOOL isTaskNew = task != m_pHotTask;
    m_pHotTask = task;
    m_pHotGroup = group;
    InvalidateItem(task, group);
    if (isTaskNew)
        ShowCommandPrompt(task ? task->m_nCommand : UINT(-1));
    if (!::IsWindow(hwnd))
        return;
    if (task || group)
        SystemInfo().NotifyWinEvent(EVENT_OBJECT_FOCUS, m_hWnd, OBJID_CLIENT, HotItem);
    // If task and group change together, only the task's notification is sent.
    isTaskNew ? OnHotTaskChanged() : OnHotGroupChanged();
}

// Also drops a press that has begun, so a button released later, after the mouse has left or the
// mode was cancelled, clicks nothing.
void CZynTasksPane::ReleaseHotItems()
{
    InvalidateItem(m_pPressedTask, m_pPressedGroup);
    m_pPressedTask = nullptr;
    m_pPressedGroup = nullptr;
    SetHotItems(nullptr, nullptr);
}

void CZynTasksPane::OnMouseMove(UINT flags, CPoint point)
{
    const CZynWindowGuard guard(this);
    CZynDockingControlBar::OnMouseMove(flags, point);
    if (!guard.IsAlive())
        return;
    // Leave tracking is asked for once and then holds until OnMouseLeave clears the flag.
    if (!m_bTrackingLeave)
        m_bTrackingLeave = CZynCommonTools::TrackMouseLeave(this);
    const int direction = m_rectUp.PtInRect(point) ? -1 : m_rectDown.PtInRect(point) ? 1 : 0;
    if (m_bScrollAreas && direction != 0) {
        // The timer starts only when the direction changes. Restarting it with each mouse move
        // would put off the next tick for as long as the mouse keeps moving.
        if (m_nScrollDirection != direction) {
            m_nScrollDirection = direction;
            InvalidateRect(direction < 0 ? m_rectUp : m_rectDown, FALSE);
            SetTimer(ScrollTimer, 80, nullptr);
        }
        return;
    }
    CZynTaskItem* const task = HitTestTask(point);
    SetHotItems(task && task->m_bEnabled ? task : nullptr, HitTestGroupCaption(point));
}

void CZynTasksPane::OnMouseLeave()
{
    m_bTrackingLeave = FALSE;
    const CZynWindowGuard guard(this);
    ReleaseHotItems();
    if (guard.IsAlive())
        Default();
}

void CZynTasksPane::OnCancelMode()
{
    CZynDockingControlBar::OnCancelMode();
    ReleaseHotItems();
}

void CZynTasksPane::OnLButtonDown(UINT flags, CPoint point)
{
    if (!m_rectTasks.PtInRect(point)) {
        CZynDockingControlBar::OnLButtonDown(flags, point);
        return;
    }
    // The pressed items are only noted here and compared again in OnLButtonUp. A disabled task
    // counts as no task, and a press on neither a task nor a caption moves the focus to the first
    // item.
    m_pPressedGroup = HitTestGroupCaption(point);
    CZynTaskItem* const task = HitTestTask(point);
    m_pPressedTask = task && task->m_bEnabled ? task : nullptr;
    const CZynWindowGuard guard(this);
    SetHotItems(m_pPressedTask, m_pPressedGroup);
    if (!guard.IsAlive() || !TakeFocus(this) || IsToolBoxStyle())
        return;
    if (m_pPressedTask || m_pPressedGroup)
        SetFocusedItem(m_pPressedTask, m_pPressedGroup);
    else
        FocusFirstItem();
}

void CZynTasksPane::OnLButtonUp(UINT flags, CPoint point)
{
    const HWND hwnd = m_hWnd;
    CZynDockingControlBar::OnLButtonUp(flags, point);
    if (!::IsWindow(hwnd))
        return;
    // Both pointers are cleared before anything is toggled or clicked, so code that runs from
    // there finds no press pending.
    CZynTaskItem* const task = std::exchange(m_pPressedTask, nullptr);
    CZynTaskGroup* const group = std::exchange(m_pPressedGroup, nullptr);
    if (group && group == HitTestGroupCaption(point)) {
        ToggleGroup(group, FALSE);
        return;
    }
    int groupIndex, index;
    // The pressed task is compared by address with the one now under the mouse before it is read,
    // so a task removed in the meantime is not touched. Releasing over another task does nothing.
    if (task && task == HitTestTask(point) && GetTaskLocation(task, groupIndex, index)) {
        InvalidateItem(task, nullptr);
        OnClickTask(groupIndex, index, task->m_nCommand, task->m_dwData);
    }
}

// A caption floats by it, but not what is clicked twice in a hurry here.
void CZynTasksPane::OnLButtonDblClk(UINT flags, CPoint point)
{
    CRect client;
    GetClientRect(client);
    if (!client.PtInRect(point))
        CZynDockingControlBar::OnLButtonDblClk(flags, point);
}

BOOL CZynTasksPane::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    const CZynTaskItem* const task = HitTestTask(point);
    // The hand appears only where a click would act: over an enabled task or a caption that can
    // collapse.
    if (IsToolBoxStyle() || hitTest != HTCLIENT || !((task && task->m_bEnabled) || HitTestGroupCaption(point)))
        return CZynDockingControlBar::OnSetCursor(window, hitTest, message);
    ::SetCursor(::LoadCursorW(nullptr, IDC_HAND));
    return TRUE;
}

// --- Scrolling

BOOL CZynTasksPane::OnMouseWheel(UINT flags, short zDelta, CPoint pt)
{
    if (CZynPopupMenu::GetActiveMenu())
        return TRUE;
    if (!CanScroll())
        return CZynDockingControlBar::OnMouseWheel(flags, zDelta, pt);
    // Rounds up to whole notches, so that fine wheels move too: with a WHEEL_DELTA of 120, a delta
    // of 30 gives 149 / 120 = 1 row, and 240 gives 359 / 120 = 2.
    const int steps = (std::abs(zDelta) + WHEEL_DELTA - 1) / WHEEL_DELTA;
    ScrollTo(m_nOffset + (zDelta > 0 ? -steps : steps));
    return TRUE;
}

void CZynTasksPane::OnVScroll(UINT code, UINT position, CScrollBar* scrollBar)
{
    if (AfxGetSafeHwnd(m_pTaskToolTip))
        m_pTaskToolTip->Pop();
    // Offsets are counted in rows and not limited here: a line up from offset 0 asks ScrollTo for
    // -1, and SB_BOTTOM asks for the full number of rows.
    switch (code) {
    case SB_LINEUP: ScrollTo(m_nOffset - 1); break;
    case SB_LINEDOWN: ScrollTo(m_nOffset + 1); break;
    case SB_PAGEUP: ScrollTo(m_nOffset - m_nRowsPerPage); break;
    case SB_PAGEDOWN: ScrollTo(m_nOffset + m_nRowsPerPage); break;
    case SB_THUMBPOSITION:
    case SB_THUMBTRACK: ScrollTo(int(position)); break;
    case SB_TOP: ScrollTo(0); break;
    case SB_BOTTOM: ScrollTo(m_nRows); break;
    default: break;
    }
}

void CZynTasksPane::OnTimer(UINT_PTR id)
{
    if (id == ScrollTimer)
        ScrollByArea();
    else
        CZynDockingControlBar::OnTimer(id);
}

// A row for each tick, as long as the mouse rests on the area.
void CZynTasksPane::ScrollByArea()
{
    CPoint point;
    ::GetCursorPos(&point);
    // Being inside the area is not enough: another window may lie over it. The pane's child
    // windows count as the pane.
    const BOOL isOverPane = ::WindowFromPoint(point) == m_hWnd || ::IsChild(m_hWnd, ::WindowFromPoint(point));
    ScreenToClient(&point);
    if (isOverPane && (m_nScrollDirection < 0 ? m_rectUp : m_rectDown).PtInRect(point)) {
        ScrollTo(m_nOffset + m_nScrollDirection);
        return;
    }
    KillTimer(ScrollTimer);
    // Direction 0 lets OnMouseMove start the timer again when the mouse comes back to the same
    // area.
    m_nScrollDirection = 0;
    InvalidateRect(m_rectUp, FALSE);
    InvalidateRect(m_rectDown, FALSE);
    PositionScrollButtons();
}

BOOL CZynTasksPane::OnGesturePan(const CPoint& from, const CPoint& to, CSize& overPanSize)
{
    // A finger moving up gives a positive distance and scrolls towards later rows.
    const int distance = from.y - to.y, before = m_nOffset;
    if (m_nRowHeight == 0 || std::abs(distance) * 2 < m_nRowHeight)
        return FALSE;
    // Rounds to the nearest row. With rows 20 high, a distance of 9 was turned away above, 10 to
    // 29 gives one row, and 30 gives (30 + 10) / 20 = 2.
    ScrollTo(m_nOffset + (std::abs(distance) + m_nRowHeight / 2) / m_nRowHeight * (distance > 0 ? 1 : -1));
    // The offset stayed put, so the pan has met an end and its whole distance is reported as
    // overpan.
    if (m_nOffset == before)
        overPanSize.cy = -distance;
    return TRUE;
}

// --- The keyboard

BOOL CZynTasksPane::PreTranslateMessage(MSG* message)
{
    const BOOL isKey = message->message == WM_KEYDOWN || message->message == WM_SYSKEYDOWN;
    const BOOL isMouse = (message->message >= WM_MOUSEFIRST && message->message <= WM_MOUSELAST) ||
                         (message->message >= WM_NCLBUTTONDOWN && message->message <= WM_NCMBUTTONDBLCLK);
    // The tooltip gets the message first, since a navigation key returns below without reaching
    // the base class.
    if (AfxGetSafeHwnd(m_pTaskToolTip) && (isKey || isMouse))
        m_pTaskToolTip->RelayEvent(message);
    // Windows among the tasks have their keys, but Tab leads on.
    if (message->message == WM_KEYDOWN && (message->wParam == VK_TAB || !IsHostedWindow(message->hwnd)) &&
        !CZynPopupMenu::GetActiveMenu() && ProcessNavigationKey(UINT(message->wParam)))
        return TRUE;
    return CZynDockingControlBar::PreTranslateMessage(message);
}

BOOL CZynTasksPane::ProcessNavigationKey(UINT key)
{
    if (::GetKeyState(VK_CONTROL) < 0)
        return FALSE;
    // Folding to the state the group already has returns FALSE, so the key is not swallowed and
    // goes on to the base class. It also needs a focused caption: with a task focused,
    // m_pFocusedGroup is null.
    const auto fold = [this](BOOL collapse) {
        if (!m_bCanCollapse || !m_pFocusedGroup || m_pFocusedGroup->m_bCollapsed == collapse)
            return FALSE;
        return ToggleGroup(m_pFocusedGroup, TRUE);
    };
    switch (KeyAsShown(*this, key)) {
    case VK_TAB: return ::GetKeyState(VK_SHIFT) < 0 ? FocusPrevItem() : FocusNextItem();
    case VK_DOWN: return FocusNextItem();
    case VK_UP: return FocusPrevItem();
    case VK_RETURN: return ActivateFocusedItem();
    case VK_LEFT:
    case VK_SUBTRACT: return fold(TRUE);
    case VK_RIGHT:
    case VK_ADD: return fold(FALSE);
    default: return FALSE;
    }
}

BOOL CZynTasksPane::FocusFirstItem()
{
    m_pFocusedTask = nullptr;
    m_pFocusedGroup = nullptr;
    return FocusNextItem();
}

BOOL CZynTasksPane::FocusNextItem()
{
    return MoveFocus(TRUE);
}

BOOL CZynTasksPane::FocusPrevItem()
{
    return MoveFocus(FALSE);
}

// Captions and open groups' tasks in the order in which they stand; after the last one comes the footer.
BOOL CZynTasksPane::MoveFocus(BOOL forward)
{
    struct Stop {
        CZynTaskItem* task;
        CZynTaskGroup* group;
    };
    std::vector<Stop> stops;
    for (CZynTaskGroup* group : GetActiveGroups()) {
        if (!group->m_bVisible)
            continue;
        const BOOL hasCaption = !group->m_rect.IsRectEmpty();
        if (hasCaption)
            stops.push_back({nullptr, group});
        // A collapsed group without a caption still offers its tasks, because there is no caption
        // on which the user could open it.
        if (!m_bCanCollapse || !group->m_bCollapsed || !hasCaption)
            for (const auto& task : group->m_tasks)
                if (task->CanFocus()) {
                    stops.push_back({task.get(), nullptr});
                    if (HasFocusWithin(task->m_hWnd)) {
                        m_pFocusedTask = task.get(); // it may have been clicked
                        m_pFocusedGroup = nullptr;
                    }
                }
    }
    const auto isHere = [this](const Stop& stop) {
        // The test of m_pFocusedGroup is needed: with nothing focused, a plain comparison would
        // match the null group of the first task's stop.
        return m_pFocusedTask ? stop.task == m_pFocusedTask : m_pFocusedGroup && stop.group == m_pFocusedGroup;
    };
    const int count = int(stops.size()), here = int(std::ranges::find_if(stops, isHere) - stops.begin());
    // If nothing is focused, here equals count. With three stops, forward then gives 0 and
    // backward 2, the last one. From stop 2 forward gives 3 and from stop 0 backward gives -1,
    // which both lead out of the list.
    const int next = forward ? (here == count ? 0 : here + 1) : here - 1;
    if (next >= 0 && next < count) {
        SetFocusedItem(stops[next].task, stops[next].group);
        return TRUE;
    }
    const HWND beyond = forward ? m_hwndFooter : m_hwndHeader;
    // This must come before the focus moves on, since SetFocusedItem may itself give the focus to
    // the pane.
    SetFocusedItem(nullptr, nullptr); // from here it begins anew
    if (::IsWindow(beyond))
        ::SetFocus(beyond);
    return count > 0 || ::IsWindow(beyond);
}

void CZynTasksPane::SetFocusedItem(CZynTaskItem* task, CZynTaskGroup* group)
{
    if (IsToolBoxStyle() || (task == m_pFocusedTask && group == m_pFocusedGroup))
        return;
    m_pFocusedTask = task;
    // A task and a group are not focused together; the task wins.
    m_pFocusedGroup = task ? nullptr : group;
    m_nAwaitedTask = -1;
    EnsureVisible();
    const CZynWindowGuard guard(this);
    const HWND focus = ::GetFocus();
    // The task's own window gets the focus only if the focus is already inside the pane. Otherwise
    // the pane itself takes it.
    if (task && ::IsWindow(task->m_hWnd) && IsWithin(m_hWnd, focus))
        ::SetFocus(task->m_hWnd);
    else if (focus != m_hWnd)
        SetFocus();
    // Moving the focus sends messages whose handlers may destroy the pane.
    if (!guard.IsAlive())
        return;
    Invalidate(FALSE);
    SystemInfo().NotifyWinEvent(EVENT_OBJECT_FOCUS, m_hWnd, OBJID_CLIENT, FocusedItem);
}

BOOL CZynTasksPane::ActivateFocusedItem()
{
    int group, index;
    if (m_pFocusedTask && m_pFocusedTask->m_nCommand && GetTaskLocation(m_pFocusedTask, group, index)) {
        OnClickTask(group, index, m_pFocusedTask->m_nCommand, m_pFocusedTask->m_dwData);
        return TRUE;
    }
    return m_pFocusedGroup && m_bCanCollapse && ToggleGroup(m_pFocusedGroup, TRUE);
}

// Marks the group and scrolls to it, but unlike SetFocusedItem neither takes the keyboard focus
// nor tells screen readers.
void CZynTasksPane::SetFocusedGroup(CZynTaskGroup* group)
{
    m_pFocusedTask = nullptr;
    m_pFocusedGroup = group;
    EnsureVisible();
    Invalidate(FALSE);
}

// A dialog among the tasks has the focus: its buttons are meant, not the pane.
static void SendToHost(HWND pane, UINT command)
{
    if (const HWND child = ChildAround(::GetFocus(), pane))
        ::SendMessageW(child, WM_COMMAND, command, 0);
}

void CZynTasksPane::OnOK()
{
    if (!IsToolBoxStyle())
        SendToHost(m_hWnd, IDOK);
}

void CZynTasksPane::OnCancel()
{
    if (IsToolBoxStyle())
        return;
    const HWND hwnd = m_hWnd;
    SendToHost(hwnd, IDCANCEL);
    // Cancelling may have destroyed the pane, so its own frame is looked up only if the window
    // still exists.
    CFrameWnd* const frame = SystemInfo().m_pActiveFrame ? SystemInfo().m_pActiveFrame
                             : ::IsWindow(hwnd)          ? GetTopLevelFrame()
                                                         : nullptr;
    if (frame)
        frame->SetFocus();
}

void CZynTasksPane::RedrawFocusedItem()
{
    InvalidateItem(m_pFocusedTask, m_pFocusedGroup);
}

void CZynTasksPane::OnSetFocus(CWnd* oldWnd)
{
    CZynDockingControlBar::OnSetFocus(oldWnd);
    RedrawFocusedItem();
}

void CZynTasksPane::OnKillFocus(CWnd* newWnd)
{
    CZynDockingControlBar::OnKillFocus(newWnd);
    RedrawFocusedItem();
}

// --- Groups that open and close

void CZynTasksPane::SetGroupCollapsed(CZynTaskGroup* group, BOOL collapsed)
{
    if (group && group->m_bCollapsed != collapsed) {
        group->m_bCollapsed = collapsed;
        UpdateLayout(TRUE, TRUE);
    }
}

BOOL CZynTasksPane::ToggleGroup(CZynTaskGroup* group, BOOL immediately)
{
    // OnBeforeCollapseGroup gets the state the group is about to take and can refuse it. A group
    // still in motion cannot be toggled again until its animation is over.
    if (!group || (group == m_pAnimatedGroup && m_animation.IsRunning()) ||
        !OnBeforeCollapseGroup(group, !group->m_bCollapsed))
        return FALSE;
    const int height = GetGroupFullHeight(group);
    const double duration = GetAnimationDuration(group, height);
    group->m_bCollapsed = !group->m_bCollapsed;
    // Only one animation runs at a time: a second group toggled meanwhile changes at once.
    const BOOL isAnimated = m_bAnimate && !immediately && !m_animation.IsRunning() && !SystemInfo().m_bRemoteSession &&
                            duration > 0 && height > 0;
    if (isAnimated) {
        m_pAnimatedGroup = group;
        // The group and its first height are set before Start and taken back if it fails, in which
        // case the layout below changes at once.
        m_nAnimatedHeight = group->m_bCollapsed ? height : 1;
        if (m_animation.Start(group->m_bCollapsed ? height : 0, group->m_bCollapsed ? 0 : height, duration,
                              CZynAnimationController::SmoothStop))
            return TRUE;
        m_pAnimatedGroup = nullptr;
        m_nAnimatedHeight = 0;
    }
    UpdateLayout(TRUE, TRUE);
    return TRUE;
}

double CZynTasksPane::GetAnimationDuration(CZynTaskGroup*, int height) const
{
    if (m_dblAnimationDuration > 0)
        return m_dblAnimationDuration;
    // Allows 0.05 for each full row, at least one row and at most 0.5 in all. A height of 60 with
    // rows of 20 gives 0.15, and 12 rows are cut from 0.6 to 0.5. A duration set on the pane goes
    // before this.
    return std::min(0.05 * (m_nRowHeight > 0 ? std::max(height / m_nRowHeight, 1) : 1), 0.5);
}

void CZynTasksPane::OnAnimationStep(int height)
{
    // The height stays at 1 or more while the group moves; 0 is the value set when no animation is
    // left.
    m_nAnimatedHeight = std::max(height, 1);
    LayoutTasks(FALSE);
    InvalidateRect(m_rectTasks, FALSE);
    UpdateWindow();
}

void CZynTasksPane::OnAnimationEnd()
{
    // The pointer is cleared first, so that OnGroupAnimationDone and the final layout no longer
    // find an animated group.
    CZynTaskGroup* const group = std::exchange(m_pAnimatedGroup, nullptr);
    m_nAnimatedHeight = 0;
    if (!group)
        return;
    OnGroupAnimationDone(group);
    UpdateLayout(TRUE, TRUE);
}

// --- The state of commands

namespace
{

class TaskCmdUI : public CCmdUI
{
public:
    TaskCmdUI(CZynTasksPane& pane, CZynTaskItem& task, int group, int index)
        : m_pane(pane), m_task(task), m_nGroup(group), m_nTask(index)
    {
        m_nID = task.m_nCommand;
        // The base class reaches the command's window through m_pOther, which here is the whole
        // pane, as a task need not have a window.
        m_pOther = &pane;
    }

    void Enable(BOOL on) override
    {
        // Must be set even if the state stays the same. DoUpdate reads it to see that a handler
        // has decided, and would otherwise set the state by itself.
        m_bEnableChanged = TRUE;
        on = on && m_pane.CanEnableTask(m_nGroup, m_nTask, m_task.m_nCommand, m_task.m_dwData);
        if (m_task.m_bEnabled == on)
            return;
        m_task.m_bEnabled = on;
        if (::IsWindow(m_task.m_hWnd))
            ::EnableWindow(m_task.m_hWnd, on);
        m_pane.InvalidateRect(m_task.m_rect, FALSE);
    }
    // Empty, so that the base versions don't try to set a check mark on the pane.
    void SetCheck(int) override {}
    void SetRadio(BOOL) override {}
    void SetText(LPCTSTR text) override
    {
        CString label = text;
        // Cuts off the shortcut that menu texts carry after a tab: "Open\tCtrl+O" becomes "Open".
        if (const int tab = label.Find(u'\t'); tab >= 0)
            label = label.Left(tab);
        if (label == m_task.m_strName)
            return;
        m_task.m_strName = label;
        m_pane.InvalidateRect(m_task.m_rect, FALSE);
    }

private:
    CZynTasksPane& m_pane;
    CZynTaskItem& m_task;
    int m_nGroup, m_nTask;
};

}

void CZynTasksPane::OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHandler)
{
    for (int group = 0; group < int(m_groups.size()); ++group) {
        for (int i = 0; i < int(m_groups[group]->m_tasks.size()); ++i) {
            CZynTaskItem& task = *m_groups[group]->m_tasks[i];
            if (task.m_nCommand == 0 || IsReservedCommand(task.m_nCommand))
                continue;
            TaskCmdUI state(*this, task, group, i);
            const CZynUserToolsManager* const tools = GetUserToolsManager();
            // Commands of user tools, both ends of the range included, are not disabled for want
            // of a handler.
            const BOOL isTool =
                tools && task.m_nCommand >= tools->m_uiCmdFirst && task.m_nCommand <= tools->m_uiCmdLast;
            state.DoUpdate(target, disableIfNoHandler && !isTool);
        }
    }
    // Read before the base class runs, as that may change it; the focused item is then redrawn
    // only on a real change.
    const BOOL wasActive = IsActive();
    CZynDockingControlBar::OnUpdateCmdUI(target, disableIfNoHandler);
    if (IsActive() != wasActive)
        RedrawFocusedItem();
}
