// The items of list boxes and their selection.
#include "platform/controls/ListBox.h"

#include <algorithm>
#include <utility>

#include "platform/base/String.h"
#include "platform/com/Accessibility.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"
#include "platform/user/Dialogs.h"
#include "platform/user/OwnerDraw.h"
#include "platform/user/Resolution.h"

namespace platform
{

// List box messages go to HandleItems first; when that has no answer, HandleSelection gets them
// and refuses what it doesn't know either. Everything else that isn't answered here goes to
// HandleInput.
LRESULT ListBox::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_NCCREATE: {
        auto* create = reinterpret_cast<const CREATESTRUCT*>(lParam);
        if (Has(LBS_COMBOBOX))
            m_combo = static_cast<HWND>(create->lpCreateParams);
        m_bars[SB_HORZ] = Has(WS_HSCROLL);
        m_bars[SB_VERT] = Has(WS_VSCROLL);
        break;
    }
    case WM_CREATE:
        Measure(-1);
        UpdateBars();
        return 0;
    // The items go while the window still exists, so the owner can be sent WM_DELETEITEM for them.
    case WM_DESTROY: Reset(); return 0;
    case WM_NCPAINT: {
        LRESULT answer = Control::Handle(message, wParam, lParam);
        PaintFieldFrame();
        return answer;
    }
    case WM_SIZE:
        FitHeight();
        RestoreTop();
        UpdateBars();
        Changed();
        return 0;
    case WM_STYLECHANGED:
        // A bar that hides for want of anything to scroll is still wanted: only what somebody has changed counts.
        if (wParam == WPARAM(GWL_STYLE) && !m_isUpdatingBars) {
            auto* styles = reinterpret_cast<const STYLESTRUCT*>(lParam);
            DWORD changed = styles->styleOld ^ styles->styleNew;
            if (changed & WS_HSCROLL)
                m_bars[SB_HORZ] = Has(WS_HSCROLL);
            if (changed & WS_VSCROLL)
                m_bars[SB_VERT] = Has(WS_VSCROLL);
        }
        return 0;
    case WM_SETFONT:
        m_font = reinterpret_cast<HFONT>(wParam);
        // Owner-drawn lists keep the height that the owner gave; a new font doesn't ask again.
        if (!IsOwnerDrawn())
            Measure(-1);
        FitHeight();
        RestoreTop();
        UpdateBars();
        if (LOWORD(DWORD_PTR(lParam)))
            Changed();
        return 0;
    case WM_ERASEBKGND: Erase(reinterpret_cast<HDC>(wParam)); return TRUE;
    case WM_PRINTCLIENT:
        if (lParam & PRF_ERASEBKGND)
            SendMessageW(m_window, WM_ERASEBKGND, wParam, 0);
        break;
    case WM_GIVENPLACE: return GivePlace(*reinterpret_cast<RECT*>(lParam));
    case WM_GETDLGCODE: return DLGC_WANTARROWS | DLGC_WANTCHARS;
    }
    if (message >= LB_ADDSTRING && message <= LB_GETLISTBOXINFO) {
        std::optional<LRESULT> answer = HandleItems(message, wParam, lParam);
        return answer ? *answer : HandleSelection(message, wParam, lParam);
    }
    return HandleInput(message, wParam, lParam);
}

void ListBox::Changed()
{
    InvalidateRect(m_window, nullptr, TRUE);
}

// --- Items

// Nothing for messages that are about the selection.
std::optional<LRESULT> ListBox::HandleItems(UINT message, WPARAM wParam, LPARAM lParam)
{
    int index = int(wParam);
    bool isItem = IsItem(index);
    switch (message) {
    case LB_GETCOUNT: return Count();
    case LB_ADDSTRING: return Insert(IsSorted() ? PlaceFor(lParam) : Count(), lParam);
    case LB_INSERTSTRING:
        // -1 appends. Unlike LB_ADDSTRING, this message doesn't look at the sorting.
        if (index == -1)
            index = Count();
        return index >= 0 && index <= Count() ? Insert(index, lParam) : LB_ERR;
    case LB_DELETESTRING:
        if (!isItem)
            return LB_ERR;
        Delete(index);
        return Count();
    case LB_RESETCONTENT:
        Reset();
        UpdateBars();
        Changed();
        return 0;
    case LB_INITSTORAGE:
        // The number is for items to come, so it is added to those already there.
        m_items.reserve(m_items.size() + size_t(std::max(index, 0)));
        return LRESULT(m_items.capacity());
    case LB_SETCOUNT:
        if (!Has(LBS_NODATA) || index < 0)
            return LB_ERR;
        SetCount(index);
        return 0;

    case LB_GETTEXTLEN:
        // Without strings, CopyText writes the item's data into the buffer, and the length is the
        // size of that.
        return !isItem ? LB_ERR : HasStrings() ? LRESULT(m_items[wParam].text.size()) : LRESULT(sizeof(ULONG_PTR));
    case LB_GETTEXT: return isItem ? CopyText(index, reinterpret_cast<LPWSTR>(lParam)) : LB_ERR;
    case LB_GETITEMDATA: return isItem ? LRESULT(m_items[wParam].data) : LB_ERR;
    case LB_SETITEMDATA:
        if (!isItem)
            return LB_ERR;
        m_items[wParam].data = ULONG_PTR(lParam);
        return LB_OKAY;
    case LB_FINDSTRING: return Find(index, lParam, false);
    case LB_FINDSTRINGEXACT: return Find(index, lParam, true);
    case LB_GETLOCALE: return m_locale;
    case LB_SETLOCALE: return std::exchange(m_locale, DWORD(wParam));

    // With heights of their own the index must be an item's; otherwise one height holds for all
    // and the index is ignored.
    case LB_GETITEMHEIGHT: return HasHeights() ? isItem ? HeightOf(index) : LB_ERR : m_itemHeight;
    case LB_SETITEMHEIGHT:
        if (lParam <= 0 || (HasHeights() && !isItem))
            return LB_ERR;
        (HasHeights() ? m_items[wParam].height : m_itemHeight) = int(lParam);
        FitHeight();
        RestoreTop();
        UpdateBars();
        Changed();
        return 0;
    case LB_GETITEMRECT: {
        // An empty list answers for the item that it doesn't have yet.
        if (!isItem && (index || Count()))
            return LB_ERR;
        *reinterpret_cast<RECT*>(lParam) = isItem ? RectOf(index) : RECT{0, 0, ClientSize().cx, m_itemHeight};
        return 0;
    }
    case LB_ITEMFROMPOINT: {
        bool isOutside = false;
        int found = ItemAt({GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)}, isOutside);
        // The low word is the item, the high word 1 if the point lies outside.
        return LRESULT(DWORD(MAKELONG(found, isOutside)));
    }
    case LB_GETTOPINDEX: return m_top;
    case LB_SETTOPINDEX:
        if (!isItem)
            return LB_ERR;
        SetTop(index);
        return 0;
    case LB_GETHORIZONTALEXTENT: return m_extent;
    case LB_SETHORIZONTALEXTENT:
        m_extent = std::max(index, 0);
        SetLeft(m_left);
        UpdateBars();
        return 0;
    case LB_SETCOLUMNWIDTH:
        m_columnWidth = std::max(index, 1);
        RestoreTop();
        UpdateBars();
        Changed();
        return 0;
    case LB_SETTABSTOPS: {
        auto* stops = reinterpret_cast<const int*>(lParam);
        // Null stops give an empty range, which clears the list of tabs without reading anything.
        m_tabs.assign(stops, stops ? stops + index : stops);
        Changed();
        return Has(LBS_USETABSTOPS);
    }
    case LB_GETLISTBOXINFO: return Has(LBS_MULTICOLUMN) ? Rows() : Count();
    default: return std::nullopt;
    }
}

int ListBox::Insert(int index, LPARAM textOrData)
{
    Item item;
    if (HasStrings())
        item.text = textOrData ? reinterpret_cast<LPCWSTR>(textOrData) : u"";
    else
        item.data = ULONG_PTR(textOrData);
    item.height = m_itemHeight;
    index = std::min(index, Count()); // comparing may have changed the list
    m_items.insert(m_items.begin() + index, std::move(item));
    // A mark on the place of insertion moves too, since its item now stands one further: with the
    // current item at 2, inserting at 2 makes it 3, inserting at 3 leaves it. A mark of -1 never
    // moves.
    for (int* place : {&m_current, &m_anchor})
        if (*place >= index && Count() > 1)
            ++*place;
    // As long as nobody was in the list, the first key finds its first item, however it is sorted.
    if (m_caret >= index && Count() > 1 && (m_caret > 0 || m_current >= 0 || HasFocus()))
        ++m_caret;
    if (HasHeights()) {
        // The item is already in the list here, because Measure passes its data to the owner. The
        // owner may end the window while it answers.
        Measure(index);
        if (!IsAlive())
            return LB_ERR;
    }
    m_wantedTop = m_top; // the bar that may come now moves nothing
    UpdateBars();
    Changed();
    return index;
}

// Negative when the new entry belongs before the item, 0 when they are equal. Without strings the
// owner decides, so this may run code that changes the list; callers check the count again
// afterwards.
int ListBox::Compare(LPARAM textOrData, int index)
{
    const Item& item = m_items[size_t(index)];
    if (HasStrings())
        return lstrcmpiW(textOrData ? reinterpret_cast<LPCWSTR>(textOrData) : u"", item.text.c_str());
    COMPAREITEMSTRUCT pair{};
    pair.CtlType = ODT_LISTBOX;
    pair.CtlID = UINT(GetDlgCtrlID(m_window));
    pair.hwndItem = m_window;
    pair.itemID1 = UINT(-1); // not in the list yet
    pair.itemData1 = ULONG_PTR(textOrData);
    pair.itemID2 = UINT(index);
    pair.itemData2 = item.data;
    pair.dwLocaleId = m_locale;
    return int(SendMessageW(Parent(), WM_COMPAREITEM, pair.CtlID, reinterpret_cast<LPARAM>(&pair)));
}

// Behind those that are equal.
int ListBox::PlaceFor(LPARAM textOrData)
{
    int first = 0, last = Count();
    // The second condition ends the search if the owner has removed items while comparing, so that
    // middle stays an item. Placing "b" into a, b, b, c: middle 2 is equal, first becomes 3;
    // middle 3 is greater, last becomes 3; the place is 3.
    while (first < last && last <= Count()) {
        int middle = (first + last) / 2;
        if (Compare(textOrData, middle) < 0)
            last = middle;
        else
            first = middle + 1;
    }
    return first;
}

// The owner frees what the data stands for, once. The item can still be asked about meanwhile.
void ListBox::GiveDataBack(int index)
{
    Item& item = m_items[size_t(index)];
    // Items without data aren't reported. The mark is set before the message, so an owner that
    // deletes the item again in its handler isn't told a second time.
    if (!item.data || std::exchange(item.isLeaving, true))
        return;
    DELETEITEMSTRUCT gone{};
    gone.CtlType = ODT_LISTBOX;
    gone.CtlID = UINT(GetDlgCtrlID(m_window));
    gone.itemID = UINT(index);
    gone.hwndItem = m_window;
    gone.itemData = item.data;
    SendMessageW(Parent(), WM_DELETEITEM, gone.CtlID, reinterpret_cast<LPARAM>(&gone));
}

void ListBox::Delete(int index)
{
    GiveDataBack(index);
    // The owner may have emptied or shortened the list while it was told.
    if (!IsItem(index))
        return;
    m_items.erase(m_items.begin() + index);
    // The current item isn't passed on to a neighbour; the list has no selection then.
    if (m_current == index)
        m_current = -1;
    // Marks behind the item step back with theirs. One that stood on the last item, now removed,
    // goes to the new last one: of three items, deleting 2 takes the caret from 2 to 1. A caret at
    // 0 stays there even when the list becomes empty.
    for (int* place : {&m_current, &m_anchor, &m_caret})
        if (*place > index || (*place == Count() && *place > 0))
            --*place;
    SetTop(m_top);
    UpdateBars();
    Changed();
}

void ListBox::Reset()
{
    // From the back, with a check each time, as the owner may remove items meanwhile. The items
    // stay in the list until all have been reported. Redrawing is left to the caller, since
    // WM_DESTROY has no use for it.
    for (int index = Count() - 1; index >= 0; --index)
        if (IsItem(index))
            GiveDataBack(index);
    m_items.clear();
    m_current = m_anchor = -1;
    m_caret = m_top = m_wantedTop = m_left = 0;
}

void ListBox::SetCount(int count)
{
    // Items that fall away aren't reported to the owner; LB_SETCOUNT is accepted only for lists
    // without data.
    m_items.resize(size_t(count));
    if (m_current >= count)
        m_current = -1;
    // The inner maximum keeps the range valid for a count of 0, where the caret goes to 0.
    m_caret = std::clamp(m_caret, 0, std::max(count - 1, 0));
    SetTop(m_top);
    UpdateBars();
    Changed();
}

// From the item after `after`, round to it. Without strings the owner compares, or the data must be equal.
int ListBox::Find(int after, LPARAM textOrData, bool exact)
{
    std::u16string wanted;
    if (HasStrings()) {
        if (!textOrData)
            return LB_ERR;
        wanted = reinterpret_cast<LPCWSTR>(textOrData);
        if (wanted.empty() && !exact) // every item begins with it; an empty field of a dialog would get the first one
            return LB_ERR;
        CharLowerBuffW(wanted.data(), DWORD(wanted.size()));
    }
    auto matches = [&](int index) {
        // In a sorted list the owner decides what is equal; in an unsorted one the data itself
        // must match.
        if (!HasStrings())
            return IsSorted() ? Compare(textOrData, index) == 0 : m_items[size_t(index)].data == ULONG_PTR(textOrData);
        const std::u16string& text = m_items[size_t(index)].text;
        // The text has to be as long as the wanted one, or at least as long for a beginning. Both
        // sides are in lower case, so case doesn't count.
        if (exact ? text.size() != wanted.size() : text.size() < wanted.size())
            return false;
        std::u16string start = text.substr(0, wanted.size());
        CharLowerBuffW(start.data(), DWORD(start.size()));
        return start == wanted;
    };
    // With five items and 3 as the start, the order is 4, 0, 1, 2, 3: the given item comes last.
    // -1 or any other index outside the list begins at 0.
    int first = IsItem(after) ? after + 1 : 0;
    // The owner may change the list while comparing. The search then ends with LB_ERR, as the
    // indices no longer fit.
    for (int step = 0, count = Count(); step < count && Count() == count; ++step)
        if (int index = (first + step) % count; matches(index))
            return index;
    return LB_ERR;
}

LRESULT ListBox::CopyText(int index, LPWSTR buffer) const
{
    const Item& item = m_items[size_t(index)];
    if (!buffer)
        return LB_ERR;
    if (!HasStrings()) {
        *reinterpret_cast<ULONG_PTR*>(buffer) = item.data;
        return sizeof(ULONG_PTR);
    }
    // copy returns the number of characters written, which is the place for the final zero. The
    // caller's buffer needs one character more than LB_GETTEXTLEN answers.
    buffer[item.text.copy(buffer, item.text.size())] = 0;
    return LRESULT(item.text.size());
}

// With -1 it sets the height common to all items, otherwise that of one item.
void ListBox::Measure(int index)
{
    const TEXTMETRIC metrics = FontMetrics();
    // Set once from the font; a width that exists already, from LB_SETCOLUMNWIDTH or an earlier
    // font, is kept.
    if (index < 0 && !m_columnWidth)
        m_columnWidth = 15 * metrics.tmAveCharWidth;
    int height = metrics.tmHeight;
    bool isOwners = index >= 0 || Has(LBS_OWNERDRAWFIXED);
    // The list of a combo box is as high as the combo box says.
    if (isOwners && !(m_combo && index < 0)) {
        MEASUREITEMSTRUCT item{};
        item.CtlType = ODT_LISTBOX;
        item.CtlID = UINT(GetDlgCtrlID(m_window));
        item.itemID = UINT(std::max(index, 0));
        item.itemWidth = UINT(ClientSize().cx);
        item.itemHeight = UINT(m_font ? height : Scaled(height)); // a dialog's font comes later, and is scaled, too
        item.itemData = IsItem(index) ? m_items[size_t(index)].data : 0;
        SendMessageW(Parent(), WM_MEASUREITEM, item.CtlID, reinterpret_cast<LPARAM>(&item));
        // Whatever the owner answers, an item is at least one pixel high.
        height = std::clamp(int(item.itemHeight), 1, 0x7FFF);
    }
    // Looked up again, because the owner may have changed the list while it was asked.
    if (IsItem(index))
        m_items[size_t(index)].height = height;
    else if (index < 0)
        m_itemHeight = height;
}

// --- Selection

LRESULT ListBox::HandleSelection(UINT message, WPARAM wParam, LPARAM lParam)
{
    int index = int(wParam);
    switch (message) {
    // With multiple selection there is no current item, and the caret's item is the answer.
    case LB_GETCURSEL: return !IsMultiple() ? m_current : Count() ? m_caret : LB_ERR;
    case LB_SETCURSEL:
        if (IsMultiple() || (index != -1 && !IsItem(index)))
            return LB_ERR;
        SetCurrent(index);
        // Taking the selection away with -1 also answers -1, the same value as LB_ERR, though it
        // has succeeded.
        return index;
    case LB_SELECTSTRING: {
        int found = Find(index, lParam, false);
        if (found >= 0)
            SetCurrent(found);
        return found;
    }
    case LB_GETSEL: return IsItem(index) ? IsSelected(index) : LB_ERR;
    case LB_SETSEL: {
        // Here wParam says on or off and lParam names the item; -1 stands for all of them and
        // leaves caret and anchor alone.
        int item = int(lParam);
        if (!IsMultiple() || (item != -1 && !IsItem(item)))
            return LB_ERR;
        if (item == -1) {
            SelectRange(0, Count() - 1, wParam);
        } else {
            Select(item, wParam);
            if (wParam) { // a list that is filled item by item stays at its beginning
                SetCaret(item, true);
                m_anchor = item;
            }
        }
        return LB_OKAY;
    }
    case LB_SELITEMRANGE:
        if (!IsMultiple())
            return LB_ERR;
        SelectRange(LOWORD(DWORD_PTR(lParam)), HIWORD(DWORD_PTR(lParam)), wParam);
        return LB_OKAY;
    case LB_SELITEMRANGEEX: {
        if (!IsMultiple())
            return LB_ERR;
        int other = int(lParam);
        // The order of the two tells what to do: 2 and 5 selects 2 to 5, while 5 and 2 takes the
        // selection from the same items.
        SelectRange(std::min(index, other), std::max(index, other), index <= other);
        return LB_OKAY;
    }
    case LB_GETSELCOUNT: return IsMultiple() ? CountSelected() : LB_ERR;
    case LB_GETSELITEMS: {
        if (!IsMultiple())
            return LB_ERR;
        auto* found = reinterpret_cast<int*>(lParam);
        int count = 0;
        // wParam is the room in the caller's array. The indices come in ascending order, and what
        // doesn't fit is left out.
        for (int item = 0; item < Count() && count < index; ++item)
            if (IsSelected(item))
                found[count++] = item;
        return count;
    }
    case LB_GETANCHORINDEX: return m_anchor;
    case LB_SETANCHORINDEX: m_anchor = index; return 0;
    case LB_GETCARETINDEX: return m_caret;
    case LB_SETCARETINDEX:
        // 0 is accepted even in an empty list, where the caret rests at 0.
        if (!IsItem(index) && index != 0)
            return LB_ERR;
        // Zero in the low word brings the item into view; any other value moves the caret without
        // scrolling.
        SetCaret(index, !LOWORD(DWORD_PTR(lParam)));
        return LB_OKAY;
    default: return LB_ERR;
    }
}

int ListBox::CountSelected() const
{
    return int(std::ranges::count_if(m_items, &Item::isSelected));
}

void ListBox::Select(int index, bool on)
{
    // Nothing is redrawn without a change, so SelectOnly can run through the whole list and
    // repaint just the items that differ.
    if (m_items[size_t(index)].isSelected == on)
        return;
    m_items[size_t(index)].isSelected = on;
    RedrawItem(index);
}

void ListBox::SelectRange(int first, int last, bool on)
{
    // Both ends are cut to the list. An empty one gives a last index of -1 and nothing happens.
    for (int index = std::max(first, 0); index <= last && index < Count(); ++index)
        Select(index, on);
}

void ListBox::SelectOnly(int index)
{
    for (int other = 0; other < Count(); ++other)
        Select(other, other == index);
}

// Of a list with one selection; -1 takes it away.
void ListBox::SetCurrent(int index, bool scrolls)
{
    // The new value is stored before the redraws, so both items are drawn by it. With -1 the
    // anchor goes as well, but the caret stays where it was.
    int old = std::exchange(m_current, index);
    if (old != index) {
        RedrawItem(old);
        RedrawItem(index);
    }
    m_anchor = index;
    if (index >= 0)
        SetCaret(index, scrolls);
}

void ListBox::SetCaret(int index, bool scrolls)
{
    int old = std::exchange(m_caret, index);
    if (old != index) {
        RedrawItem(old);
        RedrawItem(index);
    }
    // This happens even when the caret hasn't moved: selecting the current item again brings it
    // back into view.
    if (scrolls)
        ShowItem(index);
    if (old != index)
        TellReaders(EVENT_OBJECT_FOCUS);
}

const SystemClass g_listBox(u"ListBox", ControlProcedure<ListBox>, CS_DBLCLKS, sizeof(void*));
// The list that a combo box drops down is the same control; it differs in class styles and in the
// combo box window passed at creation.
const SystemClass g_comboList(u"ComboLBox", ControlProcedure<ListBox>, CS_DBLCLKS | CS_SAVEBITS | CS_DROPSHADOW,
                              sizeof(void*));

}
