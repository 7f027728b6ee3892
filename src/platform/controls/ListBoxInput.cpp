// Mouse, keys and wheel in list boxes.
#include <algorithm>
#include <cstdlib>
#include <utility>

#include "platform/base/Geometry.h"
#include "platform/controls/ListBox.h"
#include "platform/system/Settings.h"
#include "platform/system/Time.h"

namespace platform
{

namespace
{

// Runs from PressMouse to StopDrag, so that a list goes on scrolling while the mouse rests beside
// it and sends no moves.
constexpr UINT_PTR DRAG_TIMER = 1;
constexpr UINT DRAG_INTERVAL = 50;

}

LRESULT ListBox::HandleInput(UINT message, WPARAM wParam, LPARAM lParam)
{
    POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
    switch (message) {
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK: PressMouse(point, wParam, message == WM_LBUTTONDBLCLK); return 0;
    case WM_MOUSEMOVE: DragMouse(point); return 0;
    case WM_LBUTTONUP: ReleaseMouse(point); return 0;
    case WM_CAPTURECHANGED:
        // Losing the mouse to another window closes the choice of an open list. A press on its own
        // scroll bar takes the capture too, and m_isScrolling keeps that from counting as a
        // cancel.
        if (IsDropList() && !m_isScrolling && reinterpret_cast<HWND>(lParam) != m_window)
            Report(LBN_SELCANCEL);
        StopDrag();
        return 0;
    case WM_TIMER:
        if (wParam == DRAG_TIMER)
            ScrollWhileDragging();
        return 0;
    // The list of a combo box opens with its real selection marked, not with what the mouse last
    // passed over.
    case WM_SHOWWINDOW: SetHot(-1); break;
    case WM_MOUSEACTIVATE:
        if (IsDropList())
            return MA_NOACTIVATE;
        break;

    case WM_KEYDOWN:
        // The owner may destroy the list while it answers, so IsAlive() is asked before the key is
        // used.
        if (!AskOwnerForKey(WM_VKEYTOITEM, wParam) && IsAlive())
            PressKey(wParam);
        return 0;
    case WM_CHAR:
        if (HasStrings())
            TypeCharacter(char16_t(wParam));
        else
            AskOwnerForKey(WM_CHARTOITEM, wParam);
        return 0;
    case WM_MOUSEWHEEL:
        // With Shift or Ctrl held, or with nothing to scroll, the message goes on to
        // Control::Handle.
        if (!(wParam & (MK_SHIFT | MK_CONTROL)) && TurnWheel(SHORT(HIWORD(DWORD_PTR(wParam)))))
            return 0;
        break;
    case WM_HSCROLL: Scroll(SB_HORZ, LOWORD(DWORD_PTR(wParam)), HIWORD(DWORD_PTR(wParam))); return 0;
    case WM_VSCROLL: Scroll(SB_VERT, LOWORD(DWORD_PTR(wParam)), HIWORD(DWORD_PTR(wParam))); return 0;

    case WM_SETFOCUS:
        RedrawFrame();
        Report(LBN_SETFOCUS);
        return 0;
    case WM_KILLFOCUS:
        StopDrag();
        RedrawFrame();
        Report(LBN_KILLFOCUS);
        return 0;
    }
    return Control::Handle(message, wParam, lParam);
}

void ListBox::Report(int code)
{
    // A combo box needs the reports to do its work, so its list sends them without LBS_NOTIFY.
    if (m_combo || Has(LBS_NOTIFY))
        Notify(code);
}

// --- Mouse

// An item that is partly in sight stays in its place: another one would come under the mouse, and get the second click.

// The open list of a combo box has the mouse: true for a press that isn't on its items.
bool ListBox::PressBesideOpenList(POINT point)
{
    // While the list has the capture, presses on its scroll bar or border arrive as client
    // messages too. A press outside the window cancels; one on the frame is handed to the system
    // by hand, with the hit test that the capture left out.
    RECT client = Client(), window{};
    if (PtInRect(&client, point))
        return false;
    GetWindowRect(m_window, &window);
    ClientToScreen(m_window, &point);
    if (!PtInRect(&window, point)) {
        Report(LBN_SELCANCEL);
        return true;
    }
    LPARAM place = MAKELPARAM(point.x, point.y);
    LRESULT hit = SendMessageW(m_window, WM_NCHITTEST, 0, place);
    m_isScrolling = true;
    SendMessageW(m_window, WM_NCLBUTTONDOWN, WPARAM(hit), place);
    // The bar's own tracking ends with the capture released. An open list takes it back, or it
    // would miss the next press outside; one that was hidden meanwhile must not.
    if (IsWindowVisible(m_window))
        SetCapture(m_window);
    m_isScrolling = false;
    return true;
}

// Starts a choice that DragMouse extends and ReleaseMouse reports. An open list only moves its hot
// item, and m_current waits for the release. In other lists the selection changes at once, but the
// owner hears of it when the button goes up.
void ListBox::PressMouse(POINT point, WPARAM keys, bool isDouble)
{
    bool isOpenList = IsDropList();
    if (isOpenList && PressBesideOpenList(point))
        return;
    if (!isOpenList && !TakeFocus(m_combo ? m_combo : m_window))
        return;
    bool isOutside = false;
    int index = ItemAt(point, isOutside);
    // Taking the focus sends messages to other windows, whose handlers may destroy this one.
    if (isOutside || !IsItem(index) || !IsAlive())
        return;
    m_isDragging = true;
    m_isDouble = isDouble;
    if (!isOpenList) {
        SetCapture(m_window);
        SetTimer(m_window, DRAG_TIMER, DRAG_INTERVAL, nullptr);
    }
    if (!IsMultiple()) {
        isOpenList ? SetHot(index) : SetCurrent(index, false);
        return;
    }
    bool isExtended = Has(LBS_EXTENDEDSEL);
    // Ctrl in an extended list acts like a plain click in a multiple one. A press on a selected
    // item then makes m_dragSelects false, so that dragging on clears items. With Shift, the
    // anchor and m_dragSelects stay as the earlier press left them.
    bool toggles = !isExtended || keys & MK_CONTROL;
    bool extends = isExtended && keys & MK_SHIFT && IsItem(m_anchor);
    if (!extends) {
        m_anchor = index;
        m_dragSelects = !toggles || !IsSelected(index);
    }
    // All false without toggling, so whatever is outside the range gets cleared. With Ctrl it
    // holds the old selection: if 0 and 5 are selected, a press on 2 and a drag to 3 give 0, 2, 3
    // and 5, and going back to 2 clears 3 again.
    m_beforeDrag.assign(size_t(Count()), false);
    for (int other = 0; toggles && other < Count(); ++other)
        m_beforeDrag[size_t(other)] = IsSelected(other);
    SetCaret(index, false);
    for (int other = 0; other < Count(); ++other) {
        bool isInRange = other >= std::min(m_anchor, index) && other <= std::max(m_anchor, index);
        Select(other, isInRange ? m_dragSelects : m_beforeDrag[size_t(other)]);
    }
}

void ListBox::SetHot(int index)
{
    // The item that looked selected until now is the hot one or, without one, the current one.
    // Passing -1 gives the highlight back to m_current. RedrawItem ignores -1, so a list without a
    // selection needs no check here.
    int old = m_hot >= 0 ? m_hot : m_current;
    m_hot = index;
    if (old == index)
        return;
    RedrawItem(old);
    RedrawItem(index >= 0 ? index : m_current);
}

void ListBox::DragMouse(POINT point)
{
    bool isOutside = false;
    int index = ItemAt(point, isOutside);
    if (IsDropList()) {
        // An open list follows the mouse with no button held. Beside the items the last hot one
        // stays marked.
        if (!isOutside && !m_isScrolling && IsItem(index))
            SetHot(index);
        return;
    }
    if (!m_isDragging || isOutside || !IsItem(index) || index == m_caret)
        return;
    if (!IsMultiple()) {
        SetCurrent(index, false);
        return;
    }
    if (!Has(LBS_EXTENDEDSEL))
        return;
    SetCaret(index, false);
    // The owner may add or delete items during the drag; the loop below needs one entry for each
    // item there is now.
    m_beforeDrag.resize(size_t(Count()));
    for (int other = 0; other < Count(); ++other) {
        bool isInRange = other >= std::min(m_anchor, index) && other <= std::max(m_anchor, index);
        Select(other, isInRange ? m_dragSelects : m_beforeDrag[size_t(other)]);
    }
}

void ListBox::ScrollWhileDragging()
{
    POINT point{};
    GetCursorPos(&point);
    ScreenToClient(m_window, &point);
    SIZE client = ClientSize();
    bool isColumns = Has(LBS_MULTICOLUMN);
    // Only the direction in which the list scrolls counts: sideways with columns, else up and
    // down.
    int place = isColumns ? point.x : point.y, size = isColumns ? client.cx : client.cy;
    if (place >= 0 && place < size)
        return;
    int step = isColumns ? Rows() : 1;
    SetTop(m_top + (place < 0 ? -step : step));
    // DragMouse ignores points outside, so the point is moved to the nearest edge. In a client
    // area of 200 by 100, a mouse at (50, 130) scrolls one line down and drags to (50, 99), the
    // lowest item in sight.
    DragMouse({std::clamp<LONG>(point.x, 0, client.cx - 1), std::clamp<LONG>(point.y, 0, client.cy - 1)});
}

bool ListBox::StopDrag()
{
    // The flag is cleared first because ReleaseCapture sends WM_CAPTURECHANGED, which calls this
    // again; the inner call then returns false at once. The answer tells ReleaseMouse whether a
    // press on an item came before.
    if (!std::exchange(m_isDragging, false))
        return false;
    KillTimer(m_window, DRAG_TIMER);
    // An open list keeps the mouse until it is closed.
    if (GetCapture() == m_window && !IsDropList())
        ReleaseCapture();
    return true;
}

void ListBox::ReleaseMouse(POINT point)
{
    if (IsDropList()) {
        // Also the end of a press on the combo box's arrow.
        bool isOutside = false;
        int index = ItemAt(point, isOutside);
        m_isDragging = false;
        // A release beside the items leaves the list open and the selection as it was.
        if (isOutside || !IsItem(index))
            return;
        m_hot = -1;
        SetCurrent(index);
        Report(LBN_SELCHANGE);
        return;
    }
    if (!StopDrag())
        return;
    Report(LBN_SELCHANGE);
    // The first report may have made the owner destroy the list.
    if (m_isDouble && IsAlive())
        Report(LBN_DBLCLK);
}

bool ListBox::TurnWheel(int delta)
{
    if (LastTop() == 0)
        return false;
    UINT lines = 3;
    SystemParametersInfoW(SPI_GETWHEELSCROLLLINES, 0, &lines, 0);
    int step = lines == WHEEL_PAGESCROLL ? PageFrom(m_top) : int(lines);
    // Fine wheels send parts of a notch, and the rest is kept for the next message. With three
    // lines a notch, a delta of 30 gives 90 and moves nothing; another 30 makes 180, which moves
    // one line and leaves 60.
    m_wheel += delta * step;
    int moved = m_wheel / WHEEL_DELTA;
    m_wheel -= moved * WHEEL_DELTA;
    SetTop(m_top - moved * (Has(LBS_MULTICOLUMN) ? Rows() : 1));
    return true;
}

// --- Keys

// Answers whether the owner has done what the key is for.
bool ListBox::AskOwnerForKey(UINT message, WPARAM key)
{
    if (!Has(LBS_WANTKEYBOARDINPUT))
        return false;
    // The owner answers -1 to leave the key to the list, -2 when it has done everything itself, or
    // the index of an item to move to.
    auto answer = int(SendMessageW(Parent(), message, MAKEWPARAM(key, m_caret), reinterpret_cast<LPARAM>(m_window)));
    if (answer >= 0)
        MoveTo(answer);
    return answer != -1;
}

int ListBox::TargetOf(WPARAM key) const
{
    int last = Count() - 1, rows = Has(LBS_MULTICOLUMN) ? Rows() : 1, page = PageFrom(m_top);
    switch (key) {
    case VK_UP: return std::max(m_caret - 1, 0);
    case VK_DOWN: return std::min(m_caret + 1, last);
    // A step of one column, or none if no item stands there. With 5 rows, 12 items and the caret
    // on 8, Left leads to 3 and Right stays on 8, as 13 is past the end.
    case VK_LEFT: return m_caret - rows >= 0 ? m_caret - rows : m_caret;
    case VK_RIGHT: return m_caret + rows <= last ? m_caret + rows : m_caret;
    case VK_HOME: return 0;
    case VK_END: return last;
    // The first press goes to the edge of what is in sight, later ones a page less one item. With
    // the top at 10 and a page of 8, Page Down leads from 12 to 17 and then to 24.
    case VK_PRIOR: return m_caret > m_top ? m_top : std::max(m_caret - std::max(page - 1, 1), 0);
    case VK_NEXT: {
        int lowest = std::min(m_top + page - 1, last);
        return m_caret < lowest ? lowest : std::min(m_caret + std::max(page - 1, 1), last);
    }
    default: return -1;
    }
}

void ListBox::PressKey(WPARAM key)
{
    if (!Count())
        return;
    if (key == VK_SPACE) {
        PressSpace(IsKeyHeld(VK_CONTROL));
        return;
    }
    bool isSideways = key == VK_LEFT || key == VK_RIGHT;
    // In a list that is too wide these keys scroll the text. Otherwise they move by one item, like
    // Up and Down.
    if (isSideways && !Has(LBS_MULTICOLUMN) && m_bars[SB_HORZ] && m_extent > ClientSize().cx) {
        Scroll(SB_HORZ, key == VK_LEFT ? SB_LINELEFT : SB_LINERIGHT);
        return;
    }
    int target = TargetOf(key);
    if (target < 0)
        return;
    if (!IsMultiple() && m_current < 0 && (key == VK_DOWN || key == VK_UP))
        target = m_caret; // the first press takes the marked item
    MoveTo(target);
}

// As an arrow key does it, with Shift and Ctrl.
void ListBox::MoveTo(int index)
{
    if (!IsItem(index))
        return;
    SetHot(-1);
    if (Has(LBS_NOSEL)) {
        SetTop(index);
        return;
    }
    if (!IsMultiple()) {
        if (m_current == index)
            return;
        SetCurrent(index);
        Report(LBN_SELCHANGE);
        return;
    }
    bool extends = IsKeyHeld(VK_SHIFT), keeps = IsKeyHeld(VK_CONTROL);
    SetCaret(index, true);
    // Here only the caret moves, and PressSpace does the selecting.
    if (!Has(LBS_EXTENDEDSEL) || (keeps && !extends))
        return;
    if (!extends || !IsItem(m_anchor))
        m_anchor = index;
    for (int other = 0; other < Count(); ++other) {
        bool isInRange = other >= std::min(m_anchor, index) && other <= std::max(m_anchor, index);
        // Shift alone replaces the selection by the range; Shift with Ctrl adds the range to it.
        // With the anchor on 2, moving to 5 selects 2 to 5, and a selected 8 survives only with
        // Ctrl.
        if (isInRange || !keeps)
            Select(other, isInRange);
    }
    Report(LBN_SELCHANGE);
}

void ListBox::PressSpace(bool withControl)
{
    if (!IsItem(m_caret) || Has(LBS_NOSEL))
        return;
    if (!IsMultiple()) {
        MoveTo(m_caret);
        return;
    }
    bool toggles = withControl || !Has(LBS_EXTENDEDSEL);
    if (toggles)
        Select(m_caret, !IsSelected(m_caret));
    else
        SelectOnly(m_caret);
    m_anchor = m_caret;
    Report(LBN_SELCHANGE);
}

// Letters lead to the item that begins with them; the same letter again goes on to the next.
void ListBox::TypeCharacter(char16_t character)
{
    constexpr DWORD PAUSE = 1000;
    if (character < u' ')
        m_typed.clear(); // Tab or Enter end the word
    if (character < u' ' || (character == u' ' && m_typed.empty()))
        return;
    DWORD now = GetTickCount();
    // The unsigned difference stays right when the tick count wraps around to zero.
    if (now - m_typedAt > PAUSE)
        m_typed.clear();
    m_typedAt = now;
    m_typed += character;
    bool isRepeated = std::ranges::all_of(m_typed, [&](char16_t other) { return other == character; });
    std::u16string wanted = isRepeated ? std::u16string(1, character) : m_typed;
    // A word that grows may still fit the item at the caret, so the search begins one before it. A
    // single or repeated letter begins after the caret, unless a list with one selection has none
    // yet.
    int start = isRepeated && (m_current >= 0 || IsMultiple()) ? m_caret : m_caret - 1;
    int found = Find(start < 0 ? Count() - 1 : start, reinterpret_cast<LPARAM>(wanted.c_str()), false);
    if (found >= 0)
        MoveTo(found);
}

}
