// The loop of an open pop-up menu: mouse, keys and messages to its owner.
#include <algorithm>
#include <cstdlib>

#include "platform/com/Accessibility.h"
#include "platform/gdi/Icons.h"
#include "platform/system/Settings.h"
#include "platform/system/Sound.h"
#include "platform/system/Time.h"
#include "platform/user/Keys.h"
#include "platform/user/MenuLook.h"
#include "platform/user/MenusBar.h"
#include "platform/user/MenusPopup.h"

namespace platform
{

namespace
{

// Runs a modal loop over the thread's message queue while a chain of pop-up menus is open. Track
// opens the first menu, Run takes messages one by one, and Handle turns mouse, keys and timers
// into selecting, opening, closing and choosing. The open menus stand in one list, the first at
// the front and the deepest submenu at the back. Messages to the owner can run code that ends the
// menu, so many steps ask IsAlive again before they touch that list. The result leaves through
// Answer, or through the bar's link when another menu of the bar is to follow.
constexpr UINT_PTR SubmenuTimer = 1;
constexpr UINT_PTR ScrollTimer = 2;
constexpr UINT ScrollMilliseconds = 60;

bool IsMirroredWindow(HWND window)
{
    return GetWindowLongPtrW(window, GWL_EXSTYLE) & WS_EX_LAYOUTRTL;
}

// Asked before any tracker starts, if set. An empty result leaves the menu to the tracker.
PopupMenuLook popupMenuLook = nullptr;

// What the caller gets to know; else the window is told by a message.
int Answer(HWND owner, UINT flags, bool isSystemMenu, std::optional<UINT> chosen)
{
    // 0 stands for no choice, so an item whose id is 0 looks the same to the caller. Nothing is
    // posted in this case.
    if (flags & TPM_RETURNCMD)
        return int(chosen.value_or(0));
    // Posted rather than sent, so the owner handles the command after the menu is gone. WM_COMMAND
    // has 0 in its high word for menus, hence the mask: id 0x12345 arrives as 0x2345.
    if (chosen && !(flags & TPM_NONOTIFY) && IsWindow(owner))
        PostMessageW(owner, isSystemMenu ? WM_SYSCOMMAND : WM_COMMAND, isSystemMenu ? *chosen : *chosen & 0xFFFF, 0);
    return TRUE;
}

// One run of a menu with its submenus, living on the stack of the call that shows it. Trackers
// nest: each remembers the one before it and puts it back when destroyed, so they must end in the
// reverse order of their start.
class MenuTracker
{
public:
    MenuTracker(HWND owner, UINT flags, MenuBarLink* bar = nullptr)
        : m_owner(owner), m_flags(flags), m_isMirrored(flags & TPM_LAYOUTRTL || IsMirroredWindow(owner)), m_bar(bar),
          m_outer(s_current)
    {
        s_current = this;
    }
    ~MenuTracker() { s_current = m_outer; }
    static MenuTracker* Current() { return s_current; }

    int Track(HMENU menu, POINT position, const RECT* exclude);
    void Cancel();
    const MenuPopup* Find(HMENU menu) const;

private:
    MenuPopup* Deepest() { return m_levels.empty() ? nullptr : m_levels.back().get(); }
    bool Notifies() const { return !(m_flags & TPM_NONOTIFY) && IsWindow(m_owner); }
    bool IsAlive() const
    {
        // The order matters: the list must be known to have a first level before its window is
        // asked for. Losing the owner or the first menu's window ends the loop just as m_done
        // does.
        return !m_done && IsWindow(m_owner) && !m_levels.empty() && IsWindow(m_levels[0]->Window());
    }
    void Tell(UINT message, WPARAM wParam, LPARAM lParam);
    bool Open(HMENU menu, int place, POINT position, RECT beside, bool isFirst);
    void OpenSubmenu(bool selectFirst);
    void SelectFirst();
    void CloseDownTo(size_t levels);
    void Select(size_t level, int index);
    void Choose();
    void ChooseIn(HWND window, int index);

    void Run();
    bool IsPressOutside(const MSG& message) const;
    void Handle(MSG& message);
    void HandleMouse(const MSG& message);
    void PointerAt(POINT point);
    void KeepPathTo(size_t level);
    void HandleKey(const MSG& message);
    void HandleCharacter(char16_t character);
    void HandleTimer(UINT_PTR timer);
    size_t LevelAt(POINT point) const; // the number of levels where none is
    bool MoveToColumn(int step);
    void MoveAlongBar(int step);

    // The innermost tracker, null while none exists. EndMenu and the lookups by menu handle start
    // from here.
    static inline MenuTracker* s_current = nullptr;

    HWND m_owner;
    UINT m_flags;
    bool m_isMirrored;  // menus open to the left, and their submenus beside them
    MenuBarLink* m_bar; // where the menu hangs from one
    MenuTracker* m_outer;
    std::vector<std::unique_ptr<MenuPopup>> m_levels; // each opened by the one before
    // Where the mouse was when tracking began. Releasing a button compares against it.
    POINT m_start{};
    // The last point PointerAt dealt with. A press sets it back to -1, -1 so that the same point
    // counts as new.
    POINT m_last{-1, -1};
    bool m_pressedInside = false;
    bool m_done = false;
    // Means something only with m_hasChosen, as 0 can be the id of a real item.
    UINT m_chosen = 0;
    bool m_hasChosen = false;
};

void MenuTracker::Tell(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (Notifies())
        SendMessageW(m_owner, message, wParam, lParam);
}

// Only marks the end and leaves the levels in place, so it can be called from inside a message to
// the owner while the tracker is still working on them. Track closes them afterwards.
void MenuTracker::Cancel()
{
    m_done = true;
    if (MenuPopup* popup = Deepest(); popup && IsWindow(popup->Window()))
        PostMessageW(popup->Window(), WM_NULL, 0, 0); // wakes the loop
}

// Goes on to the outer trackers, so the menus of a suspended run are found while a nested one is
// open.
const MenuPopup* MenuTracker::Find(HMENU menu) const
{
    for (const auto& popup : m_levels)
        if (popup->Handle() == menu)
            return popup.get();
    return m_outer ? m_outer->Find(menu) : nullptr;
}

// `beside` is what must stay visible: the item that opens a submenu, or the caller's button.
bool MenuTracker::Open(HMENU menu, int place, POINT position, RECT beside, bool isFirst)
{
    Menu* object = FindMenu(menu);
    if (!object)
        return false;
    // Copied now, because the owner may change or destroy the menu during the next message. The
    // object isn't used after it.
    bool isSystemMenu = object->isSystemMenu;
    // The owner can fill the menu here, so counting and measuring must come later. A menu that is
    // still empty afterwards doesn't open.
    Tell(WM_INITMENUPOPUP, WPARAM(menu), MAKELPARAM(place, isSystemMenu));
    if (m_done || !IsWindow(m_owner) || GetMenuItemCount(menu) <= 0)
        return false;
    auto popup = std::make_unique<MenuPopup>(menu, m_owner, m_isMirrored);
    if (!IsWindow(popup->Window()))
        return false;

    MONITORINFO monitor{};
    monitor.cbSize = sizeof monitor;
    GetMonitorInfoW(MonitorFromPoint(position, MONITOR_DEFAULTTONEAREST), &monitor);
    const RECT& work = monitor.rcWork;
    // Mirroring turns x into left + right - x, so the rules below need only one direction. With a
    // work area from 0 to 1920, x 300 becomes 1620, and a rectangle from 100 to 200 becomes 1720
    // to 1820, its edges changing places.
    const int sides = work.left + work.right;
    if (m_isMirrored) { // found as if the screen were turned over
        position.x = sides - position.x;
        beside = {sides - beside.right, beside.top, sides - beside.left, beside.bottom};
    }
    SIZE size = popup->Size();
    // A menu taller than the work area gets only that height and scrolls.
    int height = std::min<int>(size.cy, work.bottom - work.top);
    // The caller's alignment holds for the first menu only. Submenus start with their top left
    // corner at the given point.
    UINT flags = isFirst ? m_flags : 0;
    if (flags & TPM_RIGHTALIGN)
        position.x -= size.cx;
    else if (flags & TPM_CENTERALIGN)
        position.x -= size.cx / 2;
    if (flags & TPM_BOTTOMALIGN)
        position.y -= height;
    else if (flags & TPM_VCENTERALIGN)
        position.y -= height / 2;

    bool sideways = !isFirst; // submenus change to the other side, first menus go above
    // With a right edge of 1920 and a width of 200, a submenu beside an item from 1700 to 1880
    // would end at 2080, so it goes to 1700 - 200 = 1500. A first menu at 1800 is merely pushed
    // back to 1720.
    if (position.x + size.cx > work.right)
        position.x = sideways ? std::max<LONG>(beside.left - size.cx, work.left) : work.right - size.cx;
    if (position.y + height > work.bottom)
        position.y = !sideways && beside.top - height >= work.top ? beside.top - height : work.bottom - height;
    // Comes after the limits on the right and below, so that where both can't be met the left and
    // top edges win.
    position.x = std::max(position.x, work.left);
    position.y = std::max(position.y, work.top);
    // The caller's rectangle must not be covered.
    bool covers = isFirst && position.x < beside.right && position.x + size.cx > beside.left &&
                  position.y < beside.bottom && position.y + height > beside.top;
    // Tries right of the rectangle, then left, then below, then above. TPM_VERTICAL skips the
    // first two, so such a menu moves only up or down.
    if (covers && !(flags & TPM_VERTICAL) && beside.right + size.cx <= work.right)
        position.x = beside.right;
    else if (covers && !(flags & TPM_VERTICAL) && beside.left - size.cx >= work.left)
        position.x = beside.left - size.cx;
    else if (covers)
        position.y = beside.bottom + height <= work.bottom ? beside.bottom : std::max(work.top, beside.top - height);

    // Turns the result back. The width goes off as well, since the left edge found above is the
    // right edge on the real screen: 1620 with a width of 200 gives 1920 - 1620 - 200 = 100, so
    // the menu ends at 300.
    if (m_isMirrored)
        position.x = sides - position.x - size.cx;
    // Listed before it shows, so Find already knows the menu when its window appears.
    m_levels.push_back(std::move(popup));
    m_levels.back()->Show(position, height);
    if (IsAlive())
        NotifyWinEvent(EVENT_SYSTEM_MENUPOPUPSTART, m_levels.back()->Window(), OBJID_CLIENT, CHILDID_SELF);
    return IsAlive();
}

// Closes from the deepest level up until `levels` remain; with that many or fewer open it does
// nothing. The size is read anew on each round because the owner is told in between.
void MenuTracker::CloseDownTo(size_t levels)
{
    while (m_levels.size() > levels) {
        // Kept for the message below, which goes out when the popup no longer exists.
        HMENU menu = m_levels.back()->Handle();
        NotifyWinEvent(EVENT_SYSTEM_MENUPOPUPEND, m_levels.back()->Window(), OBJID_CLIENT, CHILDID_SELF);
        m_levels.pop_back();
        Tell(WM_UNINITMENUPOPUP, WPARAM(menu), 0);
    }
}

// Selecting through here tells the owner and accessibility clients; calling the popup's own Select
// does not. Choosing the item that is already selected sends nothing again.
void MenuTracker::Select(size_t level, int index)
{
    MenuPopup& popup = *m_levels[level];
    if (popup.Selected() == index)
        return;
    popup.Select(index);
    // Read back, so that what is announced is what the popup really has selected.
    index = popup.Selected();
    // Child ids count from 1, as 0 is the menu itself: index 0 is announced as 1.
    if (index >= 0)
        NotifyWinEvent(EVENT_OBJECT_FOCUS, popup.Window(), OBJID_CLIENT, index + 1);
    const MenuItem* item = popup.Item(index);
    // Also the way for index -1, so the owner learns that no item is selected any more.
    if (!item)
        return Tell(WM_MENUSELECT, MAKEWPARAM(0, MF_MOUSESELECT), LPARAM(popup.Handle()));
    UINT state = item->type | item->state | MF_HILITE | (item->subMenu ? UINT(MF_POPUP) : 0);
    if (FindMenu(popup.Handle())->isSystemMenu)
        state |= MF_SYSMENU;
    // An item with a submenu is named by its position, any other by its id, and MF_POPUP tells the
    // owner which one it got.
    Tell(WM_MENUSELECT, MAKEWPARAM(item->subMenu ? UINT(index) : item->id, state), LPARAM(popup.Handle()));
}

// Works on the selected item of the deepest level, so callers with a higher level in mind must
// close down to it first. Disabled items and items without a submenu open nothing.
void MenuTracker::OpenSubmenu(bool selectFirst)
{
    size_t level = m_levels.size() - 1;
    MenuPopup& popup = *m_levels[level];
    // A delay still running for this menu has nothing left to do once the submenu opens right
    // away.
    KillTimer(popup.Window(), SubmenuTimer);
    const MenuItem* item = popup.Item(popup.Selected());
    if (!item || !item->subMenu || !item->IsEnabled())
        return;
    RECT beside = popup.ItemRect(popup.Selected());
    // The first item comes to lie beside the one that opened the menu.
    if (Open(item->subMenu, popup.Selected(), {m_isMirrored ? beside.left : beside.right, beside.top - 4}, beside,
             false) &&
        selectFirst)
        SelectFirst();
}

// Skips separators only; a disabled item can become the first selected one.
void MenuTracker::SelectFirst()
{
    int first = 0;
    while (m_levels.back()->Item(first) && m_levels.back()->Item(first)->IsSeparator())
        ++first;
    Select(m_levels.size() - 1, first);
}

// Only notes the choice and lets the loop run out; Track reports it after the menus have closed.
// An item with a submenu opens that instead, and a disabled one leaves the menu open.
void MenuTracker::Choose()
{
    MenuPopup& popup = *Deepest();
    const MenuItem* item = popup.Item(popup.Selected());
    if (!item || !item->IsEnabled())
        return;
    if (item->subMenu)
        return OpenSubmenu(true);
    // The id is copied, since the owner may alter the menu before Track answers.
    m_chosen = item->id;
    m_hasChosen = true;
    m_done = true;
}

// Chooses an item of an open menu by its window, for MN_CHOOSE. Deeper menus close first, because
// Choose works on the deepest level. A window that isn't among the levels is ignored.
void MenuTracker::ChooseIn(HWND window, int index)
{
    for (size_t level = 0; level < m_levels.size(); ++level) {
        if (m_levels[level]->Window() != window)
            continue;
        CloseDownTo(level + 1);
        if (IsAlive())
            Select(level, index);
        if (IsAlive())
            Choose();
        return;
    }
}

size_t MenuTracker::LevelAt(POINT point) const
{
    // Deepest first, because a submenu may lie over the menus that led to it.
    for (size_t level = m_levels.size(); level-- > 0;)
        if (m_levels[level]->Contains(point))
            return level;
    return m_levels.size();
}

bool MenuTracker::IsPressOutside(const MSG& message) const
{
    // Double clicks count too, since the second of two quick presses can arrive as one. Moves and
    // releases outside don't end the menu.
    switch (message.message) {
    case WM_LBUTTONDOWN:
    case WM_RBUTTONDOWN:
    case WM_MBUTTONDOWN:
    case WM_XBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
    case WM_RBUTTONDBLCLK:
    case WM_MBUTTONDBLCLK:
    case WM_XBUTTONDBLCLK: return LevelAt(message.pt) == m_levels.size();
    }
    return false;
}

// The items that lead to an open submenu are selected again when the mouse arrives there.
void MenuTracker::KeepPathTo(size_t level)
{
    // Needs a level that is open, so that each parent has a successor in the list. Stopping the
    // parents' timers keeps a pending change there from closing the submenu the mouse has just
    // reached. The owner isn't told, as the popups are selected directly.
    for (size_t parent = 0; parent < level; ++parent) {
        KillTimer(m_levels[parent]->Window(), SubmenuTimer);
        for (int index = 0; const MenuItem* item = m_levels[parent]->Item(index); ++index)
            if (item->subMenu && item->subMenu == m_levels[parent + 1]->Handle())
                m_levels[parent]->Select(index);
    }
}

void MenuTracker::PointerAt(POINT point)
{
    // A menu that opens under the resting mouse, or keys that move the selection away from it, are left alone.
    if (point.x == m_last.x && point.y == m_last.y)
        return;
    m_last = point;
    size_t level = LevelAt(point);
    if (level == m_levels.size()) {
        // Outside all menus, the pointer may be on another item of the bar. Then this menu ends
        // and the link says which one comes next.
        int item = m_bar ? MenuBarItemAt(m_bar->window, point) : -1;
        if (item >= 0 && item != m_bar->item) {
            m_bar->next = item;
            m_bar->byKey = false;
            m_done = true;
        } else if (!m_levels.empty()) {
            // Only the deepest menu loses its selection; the items that lead to it stay selected.
            Select(m_levels.size() - 1, -1);
        }
        return;
    }
    KeepPathTo(level);
    MenuPopup& popup = *m_levels[level];
    if (popup.ScrollDirection(point)) {
        SetTimer(popup.Window(), ScrollTimer, ScrollMilliseconds, nullptr);
        return;
    }
    int index = popup.ItemAt(point);
    // On a border or other spot without an item, a menu keeps its selection while its submenu is
    // open. The deepest menu goes on to lose it.
    if (index == popup.Selected() || (index < 0 && level + 1 < m_levels.size()))
        return;
    Select(level, index);
    // Select has told the owner, who may have ended the menu by now.
    if (!IsAlive() || level >= m_levels.size())
        return;
    // Submenus open and close a little later, so that the mouse can cross other items on its way.
    UINT delay = 400;
    SystemParametersInfoW(SPI_GETMENUSHOWDELAY, 0, &delay, 0);
    // Setting the same timer again restarts it, so the delay counts from the last item the mouse
    // came to.
    SetTimer(m_levels[level]->Window(), SubmenuTimer, delay, nullptr);
}

void MenuTracker::HandleTimer(UINT_PTR timer)
{
    POINT point;
    // The pointer's place now is what counts, not where it was when the timer was set.
    GetCursorPos(&point);
    if (timer == ScrollTimer) {
        // Each tick moves a menu by one item while the pointer rests on its strip, and stops its
        // timer once the pointer has left.
        for (const auto& popup : m_levels)
            if (int direction = popup->ScrollDirection(point))
                popup->ScrollBy(direction);
            else
                KillTimer(popup->Window(), ScrollTimer);
        return;
    }
    size_t level = LevelAt(point);
    if (level == m_levels.size())
        return;
    KillTimer(m_levels[level]->Window(), SubmenuTimer);
    const MenuItem* item = m_levels[level]->Item(m_levels[level]->Selected());
    // False also for a selected item without a submenu while another one's submenu is open. That
    // one then closes below, and OpenSubmenu finds nothing to open.
    bool isOpen = item && level + 1 < m_levels.size() && m_levels[level + 1]->Handle() == item->subMenu;
    if (isOpen)
        return;
    CloseDownTo(level + 1);
    if (IsAlive() && level + 1 == m_levels.size())
        OpenSubmenu(false);
}

void MenuTracker::HandleMouse(const MSG& message)
{
    bool isRight =
        message.message == WM_RBUTTONDOWN || message.message == WM_RBUTTONUP || message.message == WM_RBUTTONDBLCLK;
    // Without TPM_RIGHTBUTTON the right button does nothing inside the menu.
    if (isRight && !(m_flags & TPM_RIGHTBUTTON))
        return;
    switch (message.message) {
    case WM_MOUSEMOVE: return PointerAt(message.pt);
    case WM_MOUSEWHEEL:
        // The menu under the pointer scrolls, even if it isn't the deepest. One notch away from
        // the user is 120, which gives -3: three items towards the top.
        if (size_t level = LevelAt(message.pt); level < m_levels.size())
            m_levels[level]->ScrollBy(-SHORT(HIWORD(message.wParam)) / WHEEL_DELTA * 3);
        return;
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
    case WM_RBUTTONDOWN:
    case WM_RBUTTONDBLCLK: {
        m_pressedInside = true;
        // Makes PointerAt select the item under the press even if the mouse hasn't moved since,
        // for instance after keys took the selection elsewhere.
        m_last = {-1, -1};
        PointerAt(message.pt);
        size_t level = LevelAt(message.pt);
        const MenuItem* item = level < m_levels.size() ? m_levels[level]->Item(m_levels[level]->Selected()) : nullptr;
        if (!item || !item->subMenu)
            return;
        // A press on the item whose submenu is already open keeps it open. Otherwise the submenu
        // opens at once, without the delay.
        if (level + 1 < m_levels.size() && m_levels[level + 1]->Handle() == item->subMenu)
            return;
        CloseDownTo(level + 1);
        if (IsAlive())
            OpenSubmenu(false);
        return;
    }
    case WM_LBUTTONUP:
    case WM_RBUTTONUP: {
        // The release of the press that opened the menu chooses nothing unless the mouse has come a way since.
        bool hasMoved = std::abs(message.pt.x - m_start.x) > GetSystemMetrics(SM_CXDRAG) ||
                        std::abs(message.pt.y - m_start.y) > GetSystemMetrics(SM_CYDRAG);
        size_t level = LevelAt(message.pt);
        // With a drag limit of 4, a menu opened by a press at x 100 ignores the release at 103 but
        // takes the one at 105. After a press inside the menu the distance no longer matters.
        if ((!m_pressedInside && !hasMoved) || level == m_levels.size())
            return;
        int index = m_levels[level]->ItemAt(message.pt);
        const MenuItem* item = m_levels[level]->Item(index);
        // Items with a submenu react to the press, so their release has nothing to do.
        if (!item || item->subMenu)
            return;
        CloseDownTo(level + 1);
        if (!IsAlive())
            return;
        Select(level, index);
        if (IsAlive())
            Choose();
        return;
    }
    }
}

// To the item that lies nearest in the column beside; false where there is none.
bool MenuTracker::MoveToColumn(int step)
{
    const MenuPopup& popup = *Deepest();
    if (popup.Selected() < 0)
        return false;
    std::vector<int> columns; // of each item
    // Items with a break flag begin a new column, the first item always being in column 0. Five
    // items with a break at index 3 give 0, 0, 0, 1, 1.
    for (int index = 0; const MenuItem* item = popup.Item(index); ++index)
        columns.push_back(index ? columns.back() + bool(item->type & (MFT_MENUBREAK | MFT_MENUBARBREAK)) : 0);
    const auto distance = [&, top = popup.ItemRect(popup.Selected()).top](int index) {
        return std::abs(popup.ItemRect(index).top - top);
    };
    // May be -1 or past the last column. No item matches then, and the caller goes on to its next
    // meaning of the key.
    const int target = columns[size_t(popup.Selected())] + step;
    int nearest = -1;
    // Between two items equally near, the earlier one stays, as only a smaller distance replaces
    // it.
    for (int index = 0; index < int(columns.size()); ++index)
        if (columns[size_t(index)] == target && !popup.Item(index)->IsSeparator() &&
            (nearest < 0 || distance(index) < distance(nearest)))
            nearest = index;
    if (nearest >= 0)
        Select(m_levels.size() - 1, nearest);
    return nearest >= 0;
}

void MenuTracker::MoveAlongBar(int step)
{
    if (!m_bar)
        return;
    int count = GetMenuItemCount(GetMenu(m_bar->window));
    // Wraps at both ends: with 3 items, one step left of item 0 is (0 - 1 + 3) % 3 = 2. The lower
    // limit of 1 keeps an empty bar from dividing by zero.
    m_bar->next = (m_bar->item + step + count) % std::max(1, count);
    // The next menu of the bar then opens with its first item selected, which it doesn't do when
    // the mouse leads there.
    m_bar->byKey = true;
    m_done = true;
}

void MenuTracker::HandleKey(const MSG& message)
{
    MenuPopup& popup = *Deepest();
    // Lets the popup find the next item, then puts the old selection back, because Select would
    // otherwise see no change and tell nobody.
    auto move = [&](int from, int step) {
        int before = popup.Selected();
        popup.SelectNext(from, step);
        int now = popup.Selected();
        if (now != before) { // through Select, so that the owner hears of it
            popup.Select(before);
            Select(m_levels.size() - 1, now);
        }
    };
    int count = GetMenuItemCount(popup.Handle());
    switch (KeyInLayoutOf(popup.Window(), message.wParam)) {
    // Starting points outside the list reach its ends: `count` with step -1 leads to the last
    // item, -1 with step 1 to the first. That also covers up and down while nothing is selected.
    case VK_UP: return move(popup.Selected() < 0 ? count : popup.Selected(), -1);
    case VK_DOWN: return move(popup.Selected(), 1);
    case VK_HOME: return move(-1, 1);
    case VK_END: return move(count, -1);
    // Tries the submenu first, then the next column, then the next menu of the bar. A disabled
    // item with a submenu stops at the first, as OpenSubmenu refuses it.
    case VK_RIGHT: {
        const MenuItem* item = popup.Item(popup.Selected());
        if (item && item->subMenu)
            OpenSubmenu(true);
        else if (!MoveToColumn(1))
            MoveAlongBar(1);
        return;
    }
    // Tries the column before, then closes one submenu, and only from the first menu moves along
    // the bar.
    case VK_LEFT:
        if (MoveToColumn(-1))
            return;
        if (m_levels.size() > 1)
            CloseDownTo(m_levels.size() - 1);
        else
            MoveAlongBar(-1);
        return;
    case VK_RETURN: return Choose();
    case VK_ESCAPE:
        if (m_levels.size() > 1)
            CloseDownTo(m_levels.size() - 1);
        else
            m_done = true;
        return;
    // Unlike Escape, these end the whole chain at once.
    case VK_MENU:
    case VK_F10: m_done = true; return;
    case VK_F1: return;
    }
    TranslateMessage(&message); // its character comes next
}

void MenuTracker::HandleCharacter(char16_t character)
{
    // Control characters, such as a tab, pick nothing.
    if (character < u' ')
        return;
    size_t level = m_levels.size() - 1;
    MenuPopup& popup = *m_levels[level];
    int count = GetMenuItemCount(popup.Handle());
    // The next item with this letter underlined; without any the next that begins with it.
    int found = -1, matches = 0;
    for (bool firstLetter : {false, true}) {
        for (int step = 1; step <= count; ++step) {
            // Begins after the selection and comes to the selected item last: from item 2 of 5 the
            // order is 3, 4, 0, 1, 2. With nothing selected, -1 + 1 begins at 0.
            int index = (popup.Selected() + step) % count;
            const MenuItem* item = popup.Item(index);
            if (!item || item->IsSeparator() || item->text.empty())
                continue;
            char16_t letter = Mnemonic(item->text);
            if (firstLetter)
                letter = letter ? 0 : LowerLetter(item->text[0]);
            if (!IsKeyFor(letter, character))
                continue;
            if (found < 0)
                found = index;
            // Counted beyond the first find, because only a letter that fits a single item chooses
            // at once. With several, each press moves on to the next of them.
            ++matches;
        }
        if (matches)
            break;
    }
    if (found >= 0) {
        Select(level, found);
        if (matches == 1 && IsAlive())
            Choose();
        return;
    }
    // Sent directly instead of through Tell because the answer is needed, so TPM_NONOTIFY doesn't
    // hold it back. The high word of the answer says what to do, the low word holds the item's
    // position.
    LRESULT answer = SendMessageW(m_owner, WM_MENUCHAR, MAKEWPARAM(character, MF_POPUP), LPARAM(popup.Handle()));
    if (!IsAlive())
        return;
    switch (HIWORD(DWORD_PTR(answer))) {
    case MNC_CLOSE: m_done = true; break;
    case MNC_EXECUTE:
    case MNC_SELECT:
        Select(m_levels.size() - 1, LOWORD(DWORD_PTR(answer)));
        if (IsAlive() && HIWORD(DWORD_PTR(answer)) == MNC_EXECUTE)
            Choose();
        break;
    default: MessageBeep(0); break;
    }
}

void MenuTracker::Handle(MSG& message)
{
    bool isInput = (message.message >= WM_MOUSEFIRST && message.message <= WM_MOUSELAST) ||
                   (message.message >= WM_KEYFIRST && message.message <= WM_KEYLAST);
    // Message hooks see input first; what they take for themselves goes no further.
    if (isInput && CallMsgFilterW(&message, MSGF_MENU))
        return;
    // The filter can run code that ends the menu, and the handlers below rely on an open level.
    if (!IsAlive())
        return;
    switch (message.message) {
    case WM_KEYDOWN:
    case WM_SYSKEYDOWN: return HandleKey(message);
    case WM_CHAR:
    case WM_SYSCHAR: return HandleCharacter(char16_t(message.wParam));
    // Swallowed, so that the window with the focus doesn't get releases of keys whose presses went
    // to the menu.
    case WM_KEYUP:
    case WM_SYSKEYUP:
    case WM_DEADCHAR:
    case WM_SYSDEADCHAR: return;
    case MN_CHOOSE:
        if (MenuPopup::IsPopup(message.hwnd))
            return ChooseIn(message.hwnd, int(message.wParam));
        break;
    case WM_TIMER:
        // Only the timers of these menus are handled here. Others are dispatched below, so the
        // program's own timers keep running meanwhile.
        for (const auto& popup : m_levels)
            if (popup->Window() == message.hwnd)
                return HandleTimer(message.wParam);
        break;
    }
    if (isInput)
        return HandleMouse(message);
    DispatchMessageW(&message);
}

void MenuTracker::Run()
{
    bool toldIdle = false;
    while (IsAlive()) {
        MSG message;
        // Looks without removing, so that a message that ends the menu can stay in the queue.
        if (!PeekMessageW(&message, nullptr, 0, 0, PM_NOREMOVE)) {
            if (!toldIdle)
                Tell(WM_ENTERIDLE, MSGF_MENU, LPARAM(Deepest()->Window()));
            toldIdle = true;
            // The owner may have ended the menu while being told. Waiting then could last until
            // some unrelated message arrives.
            if (IsAlive())
                WaitMessage();
            continue;
        }
        // What ends the menu from outside stays for whom it was meant.
        if (message.message == WM_QUIT || IsPressOutside(message)) {
            if (m_bar && MenuBarItemAt(m_bar->window, message.pt) == m_bar->item)
                PeekMessageW(&message, nullptr, 0, 0, PM_REMOVE); // a second click closes the menu, no more
            return;
        }
        // After painting or a timer the menu still counts as idle, so the owner isn't told again.
        // Any other message starts a new idle period.
        toldIdle = message.message == WM_PAINT || message.message == WM_TIMER;
        if (PeekMessageW(&message, nullptr, 0, 0, PM_REMOVE))
            Handle(message);
    }
}

int MenuTracker::Track(HMENU menu, POINT position, const RECT* exclude)
{
    m_start = m_last = position;
    // If the cursor can't be read, the menu's own position set above remains.
    GetCursorPos(&m_start);
    m_last = m_start;
    // Without a rectangle from the caller, an empty one at the given point takes its place.
    RECT beside = exclude ? *exclude : RECT{position.x, position.y, position.x, position.y};
    Tell(WM_ENTERMENULOOP, !m_bar, 0);
    // For a bar the owner hears of the whole bar here, and of the single menu in Open, along with
    // its position in the bar.
    Tell(WM_INITMENU, WPARAM(m_bar ? GetMenu(m_bar->window) : menu), 0);
    if (Open(menu, m_bar ? m_bar->item : 0, position, beside, true)) {
        HCURSOR cursor = SetCursor(LoadCursorW(nullptr, IDC_ARROW));
        HWND window = m_levels[0]->Window();
        // With the capture, the mouse reports to the menu outside its windows too, which is how
        // presses elsewhere are noticed.
        HWND outer = SetCapture(window);
        if (m_bar && m_bar->byKey)
            SelectFirst();
        Run();
        // Given back only if it is still held here, as the owner may have taken it. An outer menu
        // gets it again, any other window does not.
        if (GetCapture() == window)
            SetCapture(MenuPopup::IsPopup(outer) ? outer : nullptr);
        SetCursor(cursor);
    }
    // From here on IsAlive is false, whichever way the loop ended, while the owner hears of the
    // closing.
    m_done = true;
    // Asked before the closing messages. The owner may already have destroyed the menu, so it can
    // be missing.
    bool isSystemMenu = FindMenu(menu) && FindMenu(menu)->isSystemMenu;
    CloseDownTo(0);
    // 0xFFFF together with a null menu is the sign in WM_MENUSELECT that the menu has closed.
    Tell(WM_MENUSELECT, MAKEWPARAM(0, 0xFFFF), 0);
    Tell(WM_EXITMENULOOP, !m_bar, 0);
    return Answer(m_owner, m_flags, isSystemMenu, m_hasChosen ? std::optional(UINT(m_chosen)) : std::nullopt);
}

}

void SetPopupMenuLook(PopupMenuLook look)
{
    popupMenuLook = look;
}

// Shows one menu of the bar and returns when it ends; `link` then says whether and how another
// should follow. An item without a menu, or a tracker already running, leaves it unchanged.
// TPM_VERTICAL keeps the menu below or above its item, never beside it.
void TrackMenuOfBar(MenuBarLink& link)
{
    RECT item = MenuBarItemRect(link.window, link.item);
    HMENU menu = GetSubMenu(GetMenu(link.window), link.item);
    if (IsMenu(menu) && !MenuTracker::Current())
        MenuTracker(link.window, TPM_VERTICAL, &link)
            .Track(menu, {IsMirroredWindow(link.window) ? item.right : item.left, item.bottom}, &item);
}

}

using namespace platform;

BOOL TrackPopupMenu(HMENU menu, UINT flags, int x, int y, int, HWND window, const RECT*)
{
    return TrackPopupMenuEx(menu, flags, x, y, window, nullptr);
}

BOOL TrackPopupMenuEx(HMENU menu, UINT flags, int x, int y, HWND window, TPMPARAMS* parameters)
{
    // While a menu is open, a second one needs TPM_RECURSE.
    if (!IsMenu(menu) || !IsWindow(window) || (MenuTracker::Current() && !(flags & TPM_RECURSE)))
        return FALSE;
    const bool isSystemMenu = FindMenu(menu)->isSystemMenu;
    // The outer optional says whether the look has shown the menu at all. A command of 0 inside it
    // means that nothing was chosen, so no message is posted for it.
    if (const auto command = popupMenuLook ? popupMenuLook(menu, flags, {x, y}, window) : std::nullopt)
        return Answer(window, flags, isSystemMenu, *command ? command : std::nullopt);
    return MenuTracker(window, flags).Track(menu, {x, y}, parameters ? &parameters->rcExclude : nullptr);
}

// Ends only the innermost run, and returns TRUE even when no menu is open.
BOOL EndMenu()
{
    if (MenuTracker* tracker = MenuTracker::Current())
        tracker->Cancel();
    return TRUE;
}

BOOL GetMenuItemRect(HWND window, HMENU menu, UINT position, RECT* rect)
{
    if (window && rect && menu == GetMenu(window) && int(position) < GetMenuItemCount(menu)) {
        *rect = MenuBarItemRect(window, int(position));
        return TRUE;
    }
    // Besides the bar, only menus that are open have a place on the screen; for others the call
    // fails.
    const MenuPopup* popup = MenuTracker::Current() ? MenuTracker::Current()->Find(menu) : nullptr;
    if (!popup || !rect || !popup->Item(int(position)))
        return FALSE;
    *rect = popup->ItemRect(int(position));
    return TRUE;
}

int MenuItemFromPoint(HWND window, HMENU menu, POINT point)
{
    if (window && menu == GetMenu(window))
        return MenuBarItemAt(window, point);
    const MenuPopup* popup = MenuTracker::Current() ? MenuTracker::Current()->Find(menu) : nullptr;
    return popup ? popup->ItemAt(point) : -1;
}
