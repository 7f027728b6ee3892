// Mouse, wheel and keys in tree views.
#include <algorithm>
#include <cstdlib>
#include <utility>

#include "platform/base/Geometry.h"
#include "platform/base/String.h"
#include "platform/controls/TreeView.h"
#include "platform/system/Settings.h"
#include "platform/system/Time.h"

namespace platform
{

namespace
{
// Runs from the release of a click on the selected label until the double-click time is over, so
// that a second click can still count as a double click.
constexpr UINT_PTR EditTimer = 1;
}

// A case that returns has dealt with the message, one that breaks leaves it to Control::Handle.
// The owner may destroy the window while it answers a note, hence IsAlive() before the tree is
// used further.
LRESULT TreeView::HandleInput(UINT message, WPARAM wParam, LPARAM lParam)
{
    POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
    NMHDR note{};
    switch (message) {
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK: PressMouse(point, message == WM_LBUTTONDBLCLK); return 0;
    case WM_MOUSEMOVE:
        if (m_pressed && (std::abs(point.x - m_pressPoint.x) > GetSystemMetrics(SM_CXDRAG) ||
                          std::abs(point.y - m_pressPoint.y) > GetSystemMetrics(SM_CYDRAG))) {
            // Kept in a local because ReleaseCapture sends WM_CAPTURECHANGED at once, and that
            // case sets m_pressed to null.
            Item* item = m_pressed;
            ReleaseCapture();
            if (!Has(TVS_DISABLEDRAGDROP))
                NotifyTree(TVN_BEGINDRAG, 0, nullptr, item, m_pressPoint);
        }
        return 0;
    case WM_LBUTTONUP:
        if (m_isPressed) {
            // Read before ReleaseCapture, which clears both values by way of WM_CAPTURECHANGED.
            bool edits = m_editsOnRelease && m_pressed;
            ReleaseCapture();
            SendNote(note, NM_CLICK);
            if (edits && IsAlive())
                SetTimer(m_window, EditTimer, GetDoubleClickTime(), nullptr);
        }
        return 0;
    // The one place where a press ends, whether the tree lets go of the mouse itself or another
    // window takes it.
    case WM_CAPTURECHANGED:
        m_pressed = nullptr;
        m_isPressed = m_editsOnRelease = false;
        return 0;
    case WM_RBUTTONDOWN:
        m_labelEdit.End(true);
        SetFocus(m_window);
        return 0;
    case WM_RBUTTONUP:
        if (SendNote(note, NM_RCLICK) || !IsAlive())
            return 0;
        break; // and then WM_CONTEXTMENU
    case WM_TIMER:
        if (wParam == EditTimer) {
            // Windows timers repeat, so it is stopped at its first tick. If the focus has gone
            // meanwhile, no edit starts.
            KillTimer(m_window, EditTimer);
            if (HasFocus())
                EditLabel(m_selected);
        }
        return 0;

    case WM_KEYDOWN: {
        NMTVKEYDOWN key{};
        key.wVKey = WORD(wParam);
        SendNote(key.hdr, TVN_KEYDOWN);
        if (IsAlive())
            PressKey(wParam);
        return 0;
    }
    case WM_CHAR: TypeCharacter(char16_t(wParam)); return 0;
    case WM_MOUSEWHEEL: {
        if (wParam & (MK_SHIFT | MK_CONTROL) || Rows() <= PageRows())
            break;
        // Stays 3 if the system does not answer.
        UINT lines = 3;
        SystemParametersInfoW(SPI_GETWHEELSCROLLLINES, 0, &lines, 0);
        // Small turns add up until they make a row. With 3 lines, a turn of 30 gives 90 and moves
        // nothing; the next 30 makes 180, which moves one row and leaves 60. A full notch of 120
        // moves three.
        m_wheel += SHORT(HIWORD(DWORD_PTR(wParam))) * (lines == WHEEL_PAGESCROLL ? PageRows() : int(lines));
        int moved = m_wheel / WHEEL_DELTA;
        m_wheel -= moved * WHEEL_DELTA;
        m_labelEdit.End(true);
        ScrollTo(m_x, m_top - moved);
        return 0;
    }
    case WM_HSCROLL: Scroll(SB_HORZ, LOWORD(DWORD_PTR(wParam))); return 0;
    case WM_VSCROLL: Scroll(SB_VERT, LOWORD(DWORD_PTR(wParam))); return 0;

    case WM_SETFOCUS: m_labelEdit.ParentHasFocus(m_window); [[fallthrough]];
    case WM_KILLFOCUS:
        // Gaining or losing the focus drops an edit that is still waiting for its timer.
        KillTimer(m_window, EditTimer);
        RedrawFrame();
        if (message == WM_SETFOCUS && !m_selected && !m_root.items.empty())
            Select(m_root.items.front().get(), TVC_UNKNOWN);
        if (IsAlive())
            RedrawItem(m_selected);
        SendNote(note, message == WM_SETFOCUS ? NM_SETFOCUS : NM_KILLFOCUS);
        return 0;
    }
    return Control::Handle(message, wParam, lParam);
}

void TreeView::ToggleCheck(Item* item)
{
    // The picture number lies in bits 12 to 15. 2 becomes 1 and whatever else becomes 2, so an
    // item without a picture (0) is checked by the first toggle. The other state bits stay.
    UINT image = item->state >> 12 & 15;
    item->state = (item->state & ~TVIS_STATEIMAGEMASK) | (image == 2 ? 1U : 2U) << 12;
    RedrawItem(item);
}

void TreeView::PressMouse(POINT point, bool isDouble)
{
    m_labelEdit.End(true);
    KillTimer(m_window, EditTimer);
    // Must be read before TakeFocus, after which the tree has the focus in any case. Only a click
    // into a tree that already had it may start an edit.
    bool hadFocus = HasFocus() && !m_labelEdit.HasPressBroughtFocus();
    if (!TakeFocus(m_window))
        return;
    UINT flags = 0;
    Item* item = IsAlive() ? ItemAt(point, flags) : nullptr;
    if (!item) {
        NMHDR note{};
        // Sent on the press, since nothing is captured here and the release will send nothing. For
        // a pressed item NM_CLICK waits for the release.
        SendNote(note, isDouble ? NM_DBLCLK : NM_CLICK);
        return;
    }
    // Comes before the test for a double click, so two quick presses on the button toggle twice.
    // The item is not selected by it.
    if (flags == TVHT_ONITEMBUTTON) {
        Expand(item, TVE_TOGGLE);
        return;
    }
    if (flags == TVHT_ONITEMSTATEICON && Has(TVS_CHECKBOXES)) {
        ToggleCheck(item);
        return;
    }
    if (!(flags & TVHT_ONITEM) && !Has(TVS_FULLROWSELECT))
        return;
    if (isDouble) {
        NMHDR note{};
        // An owner that answers with nonzero keeps the item from toggling. It may also have
        // deleted the item, so IsKnown() looks up the pointer without reading through it.
        if (!SendNote(note, NM_DBLCLK) && IsAlive() && IsKnown(item))
            Expand(item, TVE_TOGGLE);
        return;
    }
    // Worked out before Select, which would make each pressed item the selected one.
    bool edits = hadFocus && item == m_selected && Has(TVS_EDITLABELS) && flags == TVHT_ONITEMLABEL;
    Select(item, TVC_BYMOUSE);
    if (!IsAlive() || !IsKnown(item))
        return;
    if (Has(TVS_SINGLEEXPAND))
        Expand(item, TVE_TOGGLE);
    m_pressed = item;
    m_pressPoint = point;
    m_isPressed = true;
    // With the capture the release arrives even when it happens outside of the window.
    SetCapture(m_window);
    m_editsOnRelease = edits;
}

void TreeView::PressKey(WPARAM key)
{
    if (key == VK_RETURN) {
        NMHDR note{};
        SendNote(note, NM_RETURN);
        return;
    }
    // The row numbers used below are only right after a layout.
    Refresh();
    Item* item = m_selected;
    if (!item) {
        if (Rows() && (key == VK_DOWN || key == VK_UP || key == VK_HOME))
            Select(m_rows.front(), TVC_BYKEYBOARD);
        return;
    }
    // One row less than fits, so that a row of the old page stays in view: with 10 rows, VK_NEXT
    // goes from row 3 to row 12. A target of -1 selects nothing.
    int page = std::max(PageRows() - 1, 1), target = -1;
    if (GetKeyState(VK_CONTROL) < 0) { // the view moves alone
        if (key == VK_UP || key == VK_DOWN)
            ScrollTo(m_x, m_top + (key == VK_UP ? -1 : 1));
        else if (key == VK_LEFT || key == VK_RIGHT)
            Scroll(SB_HORZ, key == VK_LEFT ? SB_LINELEFT : SB_LINERIGHT);
        return;
    }
    switch (key) {
    // On the first row this gives -1, and VK_DOWN on the last gives Rows(). The range test at the
    // end drops both, so the selection stays.
    case VK_UP: target = item->row - 1; break;
    case VK_DOWN: target = item->row + 1; break;
    case VK_HOME: target = 0; break;
    case VK_END: target = Rows() - 1; break;
    case VK_PRIOR: target = std::max(item->row - page, 0); break;
    case VK_NEXT: target = std::min(item->row + page, Rows() - 1); break;
    // The first press closes an open item, the next goes to its parent. Items at the top stop
    // here, as m_root is no item to select.
    case VK_LEFT:
        if (item->state & TVIS_EXPANDED && !item->items.empty())
            Expand(item, TVE_COLLAPSE);
        else if (item->parent != &m_root)
            Select(item->parent, TVC_BYKEYBOARD);
        return;
    case VK_RIGHT:
        if (!(item->state & TVIS_EXPANDED))
            Expand(item, TVE_EXPAND);
        else if (!item->items.empty())
            Select(item->items.front().get(), TVC_BYKEYBOARD);
        return;
    case VK_ADD: Expand(item, TVE_EXPAND); return;
    case VK_SUBTRACT: Expand(item, TVE_COLLAPSE); return;
    case VK_MULTIPLY: ExpandAll(item); return;
    case VK_BACK:
        if (item->parent != &m_root)
            Select(item->parent, TVC_BYKEYBOARD);
        return;
    case VK_SPACE:
        if (Has(TVS_CHECKBOXES))
            ToggleCheck(item);
        return;
    case VK_F2: EditLabel(item); return;
    }
    if (target >= 0 && target < Rows())
        Select(m_rows[size_t(target)], TVC_BYKEYBOARD);
}

// With all that lies in it. What an owner adds only when its parent opens stays closed: folders may have no end.
void TreeView::ExpandAll(Item* item)
{
    std::vector<Item*> waiting{item}; // the next one last
    while (!waiting.empty()) {
        // Children are pushed in reverse, so the first is taken next: for B and C, C goes in
        // before B. Expand lets the owner delete items that still wait, so each pointer is looked
        // up before it is read.
        Item* next = waiting.back();
        waiting.pop_back();
        if (!IsKnown(next) || (next != item && next->items.empty()))
            continue;
        Expand(next, TVE_EXPAND);
        if (!IsAlive())
            return;
        if (IsKnown(next) && next->state & TVIS_EXPANDED)
            for (size_t i = next->items.size(); i > 0; --i)
                waiting.push_back(next->items[i - 1].get());
    }
}

void TreeView::TypeCharacter(char16_t character)
{
    constexpr DWORD Pause = 1000;
    Refresh();
    DWORD now = GetTickCount();
    // The unsigned difference stays right when the tick count wraps around to zero.
    if (now - m_typedAt > Pause)
        m_typed.clear();
    // A space cannot start a search, but may stand inside of one, as in "my f".
    if (character < u' ' || (character == u' ' && m_typed.empty()) || !Rows())
        return;
    m_typedAt = now;
    m_typed += character;
    // The same letter again and again steps through the items that begin with it, so "bb" looks
    // for "b" from the row after the selected one. With "be" the search starts on the selected
    // row, which may stay if it still fits.
    bool isRepeated = std::ranges::all_of(m_typed, [&](char16_t other) { return other == character; });
    std::u16string wanted = isRepeated ? std::u16string(1, character) : m_typed;
    int start = (m_selected ? m_selected->row : -1) + (isRepeated ? 1 : 0);
    for (int step = 0; step < Rows(); ++step) {
        // Goes once around all rows: with 10 rows and a start of 8 it tries 8, 9, 0 and so on to
        // 7.
        Item* item = m_rows[size_t((std::max(start, 0) + step) % Rows())];
        std::u16string text = TextOf(*item).substr(0, wanted.size());
        // Only as many characters as were typed are compared, without regard to case.
        if (lstrcmpiW(text.c_str(), wanted.c_str()) == 0) {
            Select(item, TVC_BYKEYBOARD);
            return;
        }
    }
}

}
