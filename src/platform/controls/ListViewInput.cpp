// Mouse, wheel and keys in list views.
#include <algorithm>
#include <cstdlib>
#include <utility>

#include "platform/base/Geometry.h"
#include "platform/com/Accessibility.h"
#include "platform/controls/ListView.h"
#include "platform/system/Settings.h"
#include "platform/system/Time.h"

namespace platform
{

namespace
{

// Turns mouse, wheel, key, timer and focus messages into changes of selection, focused item and
// scroll position. A press decides what may follow and leaves it in fields such as m_pressed,
// m_selectsOnRelease and m_drawsFrame; moving and releasing read them, and ForgetMouse clears them
// once the capture is gone. Keys take a shorter way: a target index is worked out, then selected,
// focused and scrolled into view. State changes and notifications can end the list's life, so
// IsAlive is asked again before members are used after many of them.
enum : UINT_PTR { EditTimer = 1, FrameTimer };
constexpr UINT FrameInterval = 50;

}

LRESULT ListView::HandleInput(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Holds client coordinates for the button and move messages alone. Others leave it unread,
    // except the frame timer, which overwrites it.
    POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
    switch (message) {
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK: PressMouse(point, wParam, message == WM_LBUTTONDBLCLK); return 0;
    case WM_MOUSEMOVE: MoveMouse(point); return 0;
    case WM_LBUTTONUP: ReleaseMouse(point); return 0;
    case WM_RBUTTONDOWN: PressRight(point); return 0;
    case WM_RBUTTONUP:
        if (!NotifyMouse(NM_RCLICK, point))
            return 0;
        break; // and then WM_CONTEXTMENU
    case WM_CAPTURECHANGED: ForgetMouse(); return 0;
    case WM_TIMER:
        if (wParam == EditTimer) {
            // A window timer repeats until it is killed, and one slow click should open one edit.
            KillTimer(m_window, EditTimer);
            if (HasFocus())
                EditLabel(m_focused);
        } else if (wParam == FrameTimer && m_drawsFrame) {
            // WM_TIMER carries no position. A mouse resting beside the window sends no moves
            // either, so this tick is what keeps the list scrolling.
            GetCursorPos(&point);
            ScreenToClient(m_window, &point);
            StretchFrame(point);
        }
        return 0;

    case WM_KEYDOWN: {
        NMLVKEYDOWN note{};
        note.wVKey = WORD(wParam);
        // A nonzero answer from the owner keeps the key from having its usual effect.
        if (!SendNote(note.hdr, LVN_KEYDOWN) && IsAlive())
            PressKey(wParam);
        return 0;
    }
    case WM_CHAR: TypeCharacter(char16_t(wParam)); return 0;
    case WM_MOUSEWHEEL: {
        bool isList = View() == LV_VIEW_LIST;
        SIZE extent = Extent();
        RECT room = Room();
        // With Shift or Control held, or with nothing to scroll on this view's axis, the base
        // class gets the message.
        if (wParam & (MK_SHIFT | MK_CONTROL) ||
            (isList ? extent.cx <= room.right - room.left : extent.cy <= room.bottom - room.top))
            break;
        UINT lines = 3;
        SystemParametersInfoW(SPI_GETWHEELSCROLLLINES, 0, &lines, 0);
        int page = isList ? 1 : std::max(int(room.bottom - room.top) / m_rowHeight, 1);
        // WHEEL_PAGESCROLL is the largest UINT, so it has to be replaced by a page before the cast
        // to int. The list view moves one column a notch whatever the setting.
        int step = isList ? 1 : lines == WHEEL_PAGESCROLL ? page : int(lines);
        // Fine wheels send less than a notch at a time, and the rest is kept. With 3 lines, a
        // delta of 30 adds 90 and moves nothing; the next makes 180, which moves one row and
        // leaves 60.
        m_wheel += SHORT(HIWORD(DWORD_PTR(wParam))) * step;
        int moved = m_wheel / WHEEL_DELTA;
        m_wheel -= moved * WHEEL_DELTA;
        m_labelEdit.End(true);
        if (isList)
            ScrollTo(m_x - moved * int(CellSize().cx), m_y);
        else
            ScrollTo(m_x, m_y - moved * m_rowHeight);
        return 0;
    }
    case WM_HSCROLL: Scroll(SB_HORZ, LOWORD(DWORD_PTR(wParam))); return 0;
    case WM_VSCROLL: Scroll(SB_VERT, LOWORD(DWORD_PTR(wParam))); return 0;

    case WM_SETFOCUS: m_labelEdit.ParentHasFocus(m_window); [[fallthrough]];
    case WM_KILLFOCUS: {
        RedrawFrame();
        // Gives the keys a place to start from, without selecting the item.
        if (message == WM_SETFOCUS && !IsItem(m_focused) && Count())
            SetState(0, LVIS_FOCUSED, LVIS_FOCUSED);
        // An edit still waiting for its timer is dropped when the focus comes or goes.
        KillTimer(m_window, EditTimer);
        Redraw();
        NMHDR note{};
        SendNote(note, message == WM_SETFOCUS ? NM_SETFOCUS : NM_KILLFOCUS);
        return 0;
    }
    }
    return Control::Handle(message, wParam, lParam);
}

// --- Selection

void ListView::SelectOnly(int index)
{
    // The walk ends early once nothing is selected. An index of -1 matches no item and so clears
    // the whole selection.
    for (int other = 0; IsAlive() && other < Count() && m_selected > 0; ++other)
        if (other != index)
            SetState(other, 0, LVIS_SELECTED);
    if (IsItem(index))
        SetState(index, LVIS_SELECTED, LVIS_SELECTED);
}

// The ends may come in either order: 5 and 2 select items 2 to 5. With keeps, items outside the
// range stay as they are; otherwise they are deselected.
void ListView::SelectRange(int from, int to, bool keeps)
{
    for (int index = 0; index < Count(); ++index) {
        bool isInside = index >= std::min(from, to) && index <= std::max(from, to);
        if (isInside || !keeps)
            SetState(index, isInside ? LVIS_SELECTED : 0, LVIS_SELECTED);
    }
}

void ListView::SetFocused(int index)
{
    if (IsItem(index))
        SetState(index, LVIS_FOCUSED, LVIS_FOCUSED);
}

// The number of the state image is in bits 12 to 15: 1 is an empty box, 2 a ticked one. 2 becomes
// 1 and anything else becomes 2, so an item without an image gets ticked. The index must be valid.
// Accessibility counts children from 1, hence index + 1.
void ListView::ToggleCheck(int index)
{
    UINT image = At(index).state >> 12 & 15;
    const HWND window = m_window;
    SetState(index, (image == 2 ? 1U : 2U) << 12, LVIS_STATEIMAGEMASK);
    NotifyWinEvent(EVENT_OBJECT_STATECHANGE, window, OBJID_CLIENT, index + 1);
}

// The space bar ticks all that is selected, or clears it, with the focused item.
void ListView::ToggleSelectedChecks()
{
    // These are read before the focused item changes, since the others are compared with its old
    // check. If it was ticked, selected ticked items are cleared and selected empty ones stay, so
    // all end alike. If the focused item is not selected itself, it changes alone.
    const int focused = m_focused;
    const UINT check = At(focused).state & LVIS_STATEIMAGEMASK;
    const bool takesOthers = At(focused).state & LVIS_SELECTED;
    ToggleCheck(focused);
    for (int index = 0; takesOthers && IsAlive() && index < Count(); ++index) {
        if (index != focused && At(index).state & LVIS_SELECTED && (At(index).state & LVIS_STATEIMAGEMASK) == check)
            ToggleCheck(index);
    }
}

// --- Mouse

POINT ListView::ToContent(POINT point) const
{
    // Content coordinates stay with the items when the list scrolls. With a header 24 high and 60
    // pixels scrolled away, y = 100 becomes 136.
    return {point.x + m_x, point.y - Room().top + m_y};
}

void ListView::PressMouse(POINT point, WPARAM keys, bool isDouble)
{
    m_labelEdit.End(true);
    KillTimer(m_window, EditTimer);
    // A press that brings the focus counts as not having had it, so the click that activates the
    // list does not also begin an edit.
    bool hadFocus = HasFocus() && !m_labelEdit.HasPressBroughtFocus();
    if (!hadFocus && !TakeFocus(m_window))
        return;
    if (!IsAlive())
        return;
    UINT flags = 0;
    int index = ItemAt(point, flags);
    // A press on the check box neither selects nor takes the capture, so its release finds
    // m_isPressed unset and does nothing.
    if (IsItem(index) && flags == LVHT_ONITEMSTATEICON && HasEx(LVS_EX_CHECKBOXES)) {
        ToggleCheck(index);
        return;
    }
    bool withControl = keys & MK_CONTROL && !IsSingle(), withShift = keys & MK_SHIFT && !IsSingle();
    m_pressed = index;
    m_pressPoint = point;
    m_isDouble = isDouble;
    m_selectsOnRelease = m_editsOnRelease = false;
    if (IsItem(index)) {
        bool wasSelected = At(index).state & LVIS_SELECTED;
        // A label is edited by a plain click on the text of the sole selected item, which must
        // have had the focus before.
        m_editsOnRelease = hadFocus && wasSelected && m_focused == index && m_selected == 1 && Has(LVS_EDITLABELS) &&
                           !withControl && !withShift && !isDouble && flags == LVHT_ONITEMLABEL;
        if (withShift) {
            // The anchor stays where it is during Shift clicks, so each new range turns about the
            // same item. Without one, the focused item serves, or else the first.
            if (!IsItem(m_anchor))
                m_anchor = std::max(m_focused, 0);
            SelectRange(m_anchor, index, withControl);
        } else {
            m_anchor = index;
            if (withControl)
                SetState(index, wasSelected ? 0 : LVIS_SELECTED, LVIS_SELECTED);
            else if (wasSelected)
                m_selectsOnRelease = true; // the selection may be dragged
            else
                SelectOnly(index);
        }
        SetFocused(index);
    } else {
        if (!withControl && !withShift)
            SelectOnly(-1);
        // Frames need multiple selection and a start on empty space below the header.
        m_drawsFrame = !IsSingle() && point.y >= Room().top;
        POINT start = ToContent(point);
        m_frame = {start.x, start.y, start.x, start.y};
        // What was selected when the frame began. StretchFrame works from this at each step, so
        // items the frame leaves again get their old state back.
        m_beforeFrame.assign(m_items.size(), false);
        for (int other = 0; other < Count(); ++other)
            m_beforeFrame[size_t(other)] = At(other).state & LVIS_SELECTED;
    }
    if (!IsAlive())
        return;
    m_isPressed = true;
    // With the capture, moves and the release arrive even from outside the window.
    SetCapture(m_window);
    if (m_drawsFrame)
        SetTimer(m_window, FrameTimer, FrameInterval, nullptr);
}

void ListView::MoveMouse(POINT point)
{
    if (!m_isPressed)
        return;
    if (m_drawsFrame) {
        StretchFrame(point);
        return;
    }
    bool isFar = std::abs(point.x - m_pressPoint.x) > GetSystemMetrics(SM_CXDRAG) ||
                 std::abs(point.y - m_pressPoint.y) > GetSystemMetrics(SM_CYDRAG);
    if (!isFar || !IsItem(m_pressed))
        return;
    // Copied because ReleaseCapture sends WM_CAPTURECHANGED at once, and ForgetMouse sets
    // m_pressed to -1. It also clears m_isPressed, so one press reports one drag.
    int index = m_pressed;
    ReleaseCapture();
    NotifyItem(LVN_BEGINDRAG, index, 0, 0, 0, 0, m_pressPoint);
}

// Selects what the frame touches; beside the window the list scrolls.
void ListView::StretchFrame(POINT point)
{
    RECT room = Room();
    int x = point.x < room.left ? -Scaled(16) : point.x >= room.right ? Scaled(16) : 0;
    int y = point.y < room.top ? -m_rowHeight : point.y >= room.bottom ? m_rowHeight : 0;
    if (x || y)
        ScrollTo(m_x + x, m_y + y);
    // The end of the frame stays in the visible part. After scrolling, the same point has other
    // content coordinates, so the frame grows under a resting mouse.
    point.x = std::clamp(point.x, room.left, room.right - 1);
    point.y = std::clamp(point.y, room.top, room.bottom - 1);
    POINT end = ToContent(point);
    if (end.x == m_frame.right && end.y == m_frame.bottom)
        return;
    m_frame.right = end.x;
    m_frame.bottom = end.y;
    // m_frame keeps the start in left and top and the moving corner in right and bottom, so the
    // sides must be sorted. The added 1 takes in the last pixel and keeps a frame without extent
    // from being empty for IntersectRect.
    RECT frame{std::min(m_frame.left, m_frame.right) - m_x, std::min(m_frame.top, m_frame.bottom) - m_y + room.top,
               std::max(m_frame.left, m_frame.right) - m_x + 1,
               std::max(m_frame.top, m_frame.bottom) - m_y + room.top + 1};
    // Items added since the press count as not selected.
    m_beforeFrame.resize(m_items.size());
    bool toggles = IsKeyHeld(VK_CONTROL);
    for (int index = 0; index < Count(); ++index) {
        Place place = PlaceOf(index);
        RECT touched, item = place.label;
        if (HasEx(LVS_EX_FULLROWSELECT) && IsReport())
            item = place.bounds;
        bool isInside = IntersectRect(&touched, &frame, &item) || IntersectRect(&touched, &frame, &place.icon);
        bool before = m_beforeFrame[size_t(index)];
        // Without Control, what is inside gets selected; with it, what is inside is flipped
        // against its state before the frame.
        SetState(index, (isInside ? !toggles || !before : before) ? LVIS_SELECTED : 0, LVIS_SELECTED);
    }
    Redraw();
}

void ListView::ReleaseMouse(POINT point)
{
    if (!m_isPressed)
        return;
    // These too must be read before the capture goes.
    int index = m_pressed;
    bool selects = m_selectsOnRelease, edits = m_editsOnRelease;
    ReleaseCapture(); // and WM_CAPTURECHANGED forgets the rest
    if (selects)
        SelectOnly(index);
    // ForgetMouse leaves m_isDouble alone, so it is still valid here and is reset now.
    bool isDouble = std::exchange(m_isDouble, false);
    if (!IsAlive() || !NotifyMouse(isDouble ? NM_DBLCLK : NM_CLICK, point))
        return;
    // Editing waits for the double-click time, because a second press kills the timer and makes a
    // double click of it.
    if (isDouble && IsItem(index))
        NotifyItem(LVN_ITEMACTIVATE, index);
    else if (edits)
        SetTimer(m_window, EditTimer, GetDoubleClickTime(), nullptr);
}

// Also runs when another window takes the capture, so a broken-off press leaves no selecting or
// editing behind.
void ListView::ForgetMouse()
{
    if (std::exchange(m_drawsFrame, false)) {
        KillTimer(m_window, FrameTimer);
        Redraw();
    }
    m_isPressed = m_selectsOnRelease = m_editsOnRelease = false;
    m_pressed = -1;
}

void ListView::PressRight(POINT point)
{
    m_labelEdit.End(true);
    SetFocus(m_window);
    UINT flags = 0;
    int index = IsAlive() ? ItemAt(point, flags) : -1;
    if (!IsItem(index)) {
        if (IsAlive())
            SelectOnly(-1);
        return;
    }
    // A right click within a selection keeps all of it, so that a menu can apply to the whole.
    if (!(At(index).state & LVIS_SELECTED))
        SelectOnly(index);
    m_anchor = index;
    SetFocused(index);
}

// --- Keys

int ListView::TargetOf(WPARAM key)
{
    // Expects at least one item. Gives -1 for keys that do not move the focus.
    int last = Count() - 1, now = std::max(m_focused, 0);
    RECT room = Room();
    if (key == VK_HOME)
        return 0;
    if (key == VK_END)
        return last;
    if (IsReport()) {
        int page = std::max(int(room.bottom - room.top) / m_rowHeight, 1), top = m_y / m_rowHeight;
        switch (key) {
        case VK_UP: return std::max(now - 1, 0);
        case VK_DOWN: return std::min(now + 1, last);
        // The first press goes to the edge of what is visible, the next a page less one row
        // further. With 10 rows a page and row 20 on top, Page Up leads from 25 to 20, then to 11;
        // Page Down leads from 25 to 29, then to 38.
        case VK_PRIOR: return now > top ? top : std::max(now - page + 1, 0);
        case VK_NEXT: return now < top + page - 1 ? std::min(top + page - 1, last) : std::min(now + page - 1, last);
        default: return -1;
        }
    }
    int perLine = PerLine();
    bool isList = View() == LV_VIEW_LIST;
    SIZE cell = CellSize();
    int lines = std::max(int(isList ? (room.right - room.left) / cell.cx : (room.bottom - room.top) / cell.cy), 1);
    int step = 0;
    switch (key) {
    case VK_UP: step = isList ? -1 : -perLine; break;
    case VK_DOWN: step = isList ? 1 : perLine; break;
    case VK_LEFT: step = isList ? -perLine : -1; break;
    case VK_RIGHT: step = isList ? perLine : 1; break;
    case VK_PRIOR: step = -perLine * lines; break;
    case VK_NEXT: step = perLine * lines; break;
    default: return -1;
    }
    // With 4 items a line and 10 in all, down from 6 would be 10, which does not exist; the
    // shorter last line makes it 9. From 8, already in that line, it stays at 8.
    int target = now + step;
    if (key == VK_PRIOR || key == VK_NEXT)
        return std::clamp(target, 0, last);
    // Down from the last full line goes to the end of a shorter one.
    if (target > last && std::abs(step) == perLine && now / perLine < last / perLine)
        return last;
    return IsItem(target) ? target : now;
}

void ListView::PressKey(WPARAM key)
{
    bool withControl = IsKeyHeld(VK_CONTROL), withShift = IsKeyHeld(VK_SHIFT);
    // Comes before the test for items, so an empty list reports the key too.
    if (key == VK_RETURN) {
        NMHDR note{};
        SendNote(note, NM_RETURN);
        if (IsAlive() && IsItem(m_focused))
            NotifyItem(LVN_ITEMACTIVATE, m_focused);
        return;
    }
    if (!Count())
        return;
    if (key == VK_F2 && Has(LVS_EDITLABELS)) {
        EditLabel(m_focused);
        return;
    }
    if (key == 'A' && withControl && !IsSingle()) {
        SelectRange(0, Count() - 1, false);
        return;
    }
    if (key == VK_SPACE && IsItem(m_focused)) {
        if (HasEx(LVS_EX_CHECKBOXES))
            ToggleSelectedChecks();
        else if (withControl)
            SetState(m_focused, ~At(m_focused).state & LVIS_SELECTED, LVIS_SELECTED);
        else
            SetState(m_focused, LVIS_SELECTED, LVIS_SELECTED);
        m_anchor = m_focused;
        return;
    }
    if (IsReport() && (key == VK_LEFT || key == VK_RIGHT)) {
        Scroll(SB_HORZ, key == VK_LEFT ? SB_LINELEFT : SB_LINERIGHT);
        return;
    }
    // With no focused item, up and down begin at the first one instead of a step away from it.
    int target = m_focused < 0 && (key == VK_UP || key == VK_DOWN) ? 0 : TargetOf(key);
    if (!IsItem(target))
        return;
    // Shift stretches the selection from the anchor, and a plain key selects the target and moves
    // the anchor there. Control alone moves just the focus, unless the list is single-selection.
    if (withShift && !IsSingle()) {
        if (!IsItem(m_anchor))
            m_anchor = std::max(m_focused, 0);
        SelectRange(m_anchor, target, withControl);
    } else if (!withControl || IsSingle()) {
        SelectOnly(target);
        m_anchor = target;
    }
    if (!IsAlive())
        return;
    SetFocused(target);
    Show(target);
}

// Letters lead to the item that begins with them; the same letter again goes on to the next.
void ListView::TypeCharacter(char16_t character)
{
    constexpr DWORD Pause = 1000;
    // A space at the beginning belongs to the space bar's own action; later it is part of the name
    // being typed.
    if (character < u' ' || (character == u' ' && m_typed.empty()))
        return;
    DWORD now = GetTickCount();
    // The unsigned difference stays right when the tick count wraps to zero.
    if (now - m_typedAt > Pause)
        m_typed.clear();
    m_typedAt = now;
    m_typed += character;
    bool isRepeated = std::ranges::all_of(m_typed, [&](char16_t other) { return other == character; });
    std::u16string wanted = isRepeated ? std::u16string(1, character) : m_typed;
    LVFINDINFO find{LVFI_STRING | LVFI_PARTIAL | LVFI_WRAP, wanted.c_str(), 0, {}, 0};
    // One letter, or the same one repeated, searches behind the focused item and so moves on.
    // Different letters begin one earlier, so an item found by "a" can still match "ab".
    int found = Find(isRepeated ? m_focused : std::max(m_focused - 1, -1), find);
    if (!IsItem(found))
        return;
    SelectOnly(found);
    m_anchor = found;
    SetFocused(found);
    Show(found);
}

}
