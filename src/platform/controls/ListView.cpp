// The items of list views.
#include "platform/controls/ListView.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "platform/base/Geometry.h"
#include "platform/base/String.h"
#include "platform/com/Accessibility.h"
#include "platform/gdi/ImageLists.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"
#include "platform/user/Dialogs.h"

namespace platform
{

LRESULT ListView::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_NCCREATE: // the header isn't painted over
        SetWindowLongPtrW(m_window, GWL_STYLE, LONG_PTR(Style() | WS_CLIPCHILDREN));
        break;
    case WM_CREATE:
        Measure();
        if (IsReport())
            MakeHeader();
        return 0;
    case WM_DESTROY:
        m_labelEdit.End(false);
        Clear();
        if (m_ownsChecks)
            ImageList_Destroy(std::exchange(m_images[LVSIL_STATE], nullptr));
        return 0;
    case WM_NCPAINT: {
        LRESULT answer = Control::Handle(message, wParam, lParam);
        PaintFieldFrame();
        return answer;
    }
    case WM_SIZE: LayOut(); return 0;
    case WM_STYLECHANGED:
        if (wParam == WPARAM(GWL_STYLE)) {
            auto* styles = reinterpret_cast<const STYLESTRUCT*>(lParam);
            if ((styles->styleOld ^ styles->styleNew) & ~(WS_HSCROLL | WS_VSCROLL)) {
                if ((styles->styleOld ^ styles->styleNew) & LVS_TYPEMASK)
                    m_isTiled = false;
                if (IsReport())
                    MakeHeader();
                Changed();
            }
        }
        return 0;
    case WM_SYSCOLORCHANGE:
    case WM_DPICHANGED_AFTERPARENT: FollowResolution(); return 0;
    case WM_SETFONT:
        m_font = wParam ? reinterpret_cast<HFONT>(wParam) : IconTitleFont();
        m_listWidth = 0; // the names have another width
        if (m_header)
            SendMessageW(m_header, WM_SETFONT, reinterpret_cast<WPARAM>(m_font), lParam);
        Changed();
        return 0;
    case WM_SETREDRAW: {
        LRESULT answer = Control::Handle(message, wParam, lParam);
        m_isFrozen = !wParam;
        if (wParam)
            Changed();
        return answer;
    }
    case WM_PAINT:
        if (!wParam)
            EraseUpdate();
        break;
    case WM_ERASEBKGND: Erase(reinterpret_cast<HDC>(wParam)); return TRUE;
    case WM_PRINTCLIENT:
        if (lParam & PRF_ERASEBKGND)
            SendMessageW(m_window, WM_ERASEBKGND, wParam, 0);
        break;
    case WM_GETDLGCODE: return DLGC_WANTARROWS | DLGC_WANTCHARS;
    case WM_NOTIFY:
        if (auto* note = reinterpret_cast<const NMHDR*>(lParam); m_header && note->hwndFrom == m_header)
            return HandleHeader(*reinterpret_cast<const NMHEADER*>(note));
        return 0;
    case LabelEdit::EndMessage: m_labelEdit.End(wParam, lParam); return 0;
    case LabelEdit::GoOnMessage:
        if (const auto typing = m_labelEdit.TakeInterrupted(m_window);
            typing && IsItem(m_focused) && TextOf(m_focused, 0) == typing->text) {
            EditLabel(m_focused);
            if (IsAlive())
                m_labelEdit.GoOn(*typing);
        }
        return 0;
    }
    if (message >= LVM_FIRST && message < LVM_FIRST + 0x100)
        return HandleList(message, wParam, lParam);
    return HandleInput(message, wParam, lParam);
}

LRESULT ListView::HandleList(UINT message, WPARAM wParam, LPARAM lParam)
{
    int index = int(wParam);
    auto setColor = [&](COLORREF& color, bool& isSet) {
        color = COLORREF(lParam);
        isSet = true;
        Redraw();
        return TRUE;
    };
    switch (message) {
    case LVM_GETBKCOLOR: return LRESULT(m_hasBackColor ? m_backColor : GetSysColor(COLOR_WINDOW));
    case LVM_SETBKCOLOR: return setColor(m_backColor, m_hasBackColor);
    case LVM_GETTEXTCOLOR: return LRESULT(m_hasTextColor ? m_textColor : GetSysColor(COLOR_WINDOWTEXT));
    case LVM_SETTEXTCOLOR: return setColor(m_textColor, m_hasTextColor);
    case LVM_GETTEXTBKCOLOR: return LRESULT(m_hasTextBack ? m_textBack : GetSysColor(COLOR_WINDOW));
    case LVM_SETTEXTBKCOLOR: return setColor(m_textBack, m_hasTextBack);
    case LVM_GETIMAGELIST: return index >= 0 && index < 3 ? reinterpret_cast<LRESULT>(m_images[index]) : 0;
    case LVM_SETIMAGELIST: return SetImages(index, reinterpret_cast<HIMAGELIST>(lParam));
    case LVM_GETEXTENDEDLISTVIEWSTYLE: return LRESULT(m_exStyle);
    case LVM_SETEXTENDEDLISTVIEWSTYLE: {
        DWORD old = m_exStyle, mask = wParam ? DWORD(wParam) : ~DWORD(0);
        SetExStyle((old & ~mask) | (DWORD(lParam) & mask));
        return LRESULT(old);
    }
    case LVM_GETVIEW: return LRESULT(View());
    case LVM_SETVIEW: SetView(DWORD(wParam)); return 1;

    case LVM_GETITEMCOUNT: return Count();
    case LVM_INSERTITEMW: return Insert(*reinterpret_cast<const LVITEM*>(lParam));
    case LVM_SETITEMW: return Change(*reinterpret_cast<const LVITEM*>(lParam));
    case LVM_GETITEMW: return Describe(*reinterpret_cast<LVITEM*>(lParam));
    case LVM_GETITEMTEXTW: {
        auto& item = *reinterpret_cast<LVITEM*>(lParam);
        if (!IsItem(index) || !item.pszText || item.cchTextMax <= 0)
            return 0;
        std::u16string text = TextOf(index, item.iSubItem);
        size_t length = text.copy(item.pszText, size_t(item.cchTextMax - 1));
        item.pszText[length] = 0;
        return LRESULT(length);
    }
    case LVM_SETITEMTEXTW: {
        LVITEM item = *reinterpret_cast<const LVITEM*>(lParam);
        item.mask = LVIF_TEXT;
        item.iItem = index;
        return Change(item);
    }
    case LVM_DELETEITEM: return Delete(index);
    case LVM_DELETEALLITEMS: Clear(); return TRUE;
    case LVM_SETITEMSTATE: {
        const auto& item = *reinterpret_cast<const LVITEM*>(lParam);
        if (index != -1)
            return IsItem(index) && SetState(index, item.state, item.stateMask);
        for (int i = 0; i < Count(); ++i)
            SetState(i, item.state, item.stateMask);
        return TRUE;
    }
    case LVM_GETITEMSTATE: return IsItem(index) ? LRESULT(At(index).state & UINT(lParam)) : 0;
    case LVM_GETNEXTITEM: return NextItem(index, LOWORD(DWORD_PTR(lParam)));
    case LVM_GETSELECTEDCOUNT: return CountSelected();
    case LVM_FINDITEMW: return Find(index, *reinterpret_cast<const LVFINDINFO*>(lParam));
    case LVM_SORTITEMS:
    case LVM_SORTITEMSEX:
        Sort(reinterpret_cast<PFNLVCOMPARE>(lParam), LPARAM(wParam), message == LVM_SORTITEMSEX);
        return TRUE;
    case LVM_UPDATE: RedrawItem(index); return TRUE;
    case LVM_REDRAWITEMS:
        for (int i = std::max(index, 0); i <= int(lParam) && i < Count(); ++i)
            RedrawItem(i);
        return TRUE;
    case LVM_ARRANGE: Changed(); return TRUE;

    case LVM_GETITEMRECT: {
        if (!IsItem(index))
            return FALSE;
        auto& rect = *reinterpret_cast<RECT*>(lParam);
        int part = int(rect.left);
        Place place = PlaceOf(index);
        rect = part == LVIR_ICON ? place.icon : part == LVIR_LABEL ? place.label : place.bounds;
        if (part == LVIR_SELECTBOUNDS && IsReport() && !HasEx(LVS_EX_FULLROWSELECT)) {
            rect = place.label;
            rect.left = place.icon.left;
        }
        return TRUE;
    }
    case LVM_GETSUBITEMRECT: {
        auto& rect = *reinterpret_cast<RECT*>(lParam);
        int part = int(rect.left), column = int(rect.top);
        if (!IsItem(index) || !IsReport() || column >= Columns())
            return FALSE;
        if (column == 0)
            rect = part == LVIR_ICON    ? PlaceOf(index).icon
                   : part == LVIR_LABEL ? PlaceOf(index).label
                                        : CellRect(index, 0);
        else
            rect = CellRect(index, column);
        return TRUE;
    }
    case LVM_GETITEMPOSITION:
        if (!IsItem(index))
            return FALSE;
        *reinterpret_cast<POINT*>(lParam) = {PlaceOf(index).icon.left, PlaceOf(index).icon.top};
        return TRUE;
    case LVM_HITTEST:
    case LVM_SUBITEMHITTEST: {
        auto& hit = *reinterpret_cast<LVHITTESTINFO*>(lParam);
        hit.iSubItem = 0;
        hit.iItem = ItemAt(hit.pt, hit.flags, message == LVM_SUBITEMHITTEST ? &hit.iSubItem : nullptr);
        return hit.iItem;
    }
    case LVM_ENSUREVISIBLE:
        if (!IsItem(index))
            return FALSE;
        Show(index, lParam != 0);
        return TRUE;
    case LVM_SCROLL: ScrollTo(m_x + index, m_y + int(lParam)); return TRUE;
    case LVM_GETTOPINDEX: return IsGrid() ? 0 : VisibleItems().first;
    case LVM_GETCOUNTPERPAGE: {
        RECT room = Room();
        int rows = std::max(int(room.bottom - room.top) / m_rowHeight, 1);
        if (IsReport())
            return rows;
        return IsGrid() ? Count() : std::max(int(room.right - room.left) / int(CellSize().cx), 1) * PerLine();
    }
    case LVM_GETSTRINGWIDTHW: return TextWidth(reinterpret_cast<LPCWSTR>(lParam));
    case LVM_EDITLABELW: {
        HWND edit = nullptr;
        SetFocus(m_window);
        EditLabel(index, &edit);
        return reinterpret_cast<LRESULT>(edit);
    }
    case LVM_GETEDITCONTROL: return reinterpret_cast<LRESULT>(m_labelEdit.Window());
    case LVM_CANCELEDITLABEL: m_labelEdit.End(false); return 0;
    default: return HandleColumns(message, wParam, lParam);
    }
}

// --- Notifications

LRESULT ListView::SendNote(NMHDR& note, UINT code)
{
    note = {m_window, UINT_PTR(GetDlgCtrlID(m_window)), UINT(code)};
    return SendMessageW(Parent(), WM_NOTIFY, note.idFrom, reinterpret_cast<LPARAM>(&note));
}

LRESULT ListView::NotifyItem(UINT code, int index, int column, UINT newState, UINT oldState, UINT changed, POINT point)
{
    NMLISTVIEW note{};
    note.iItem = index;
    note.iSubItem = column;
    note.uNewState = newState;
    note.uOldState = oldState;
    note.uChanged = changed;
    note.ptAction = point;
    note.lParam = IsItem(index) ? At(index).data : 0;
    return SendNote(note.hdr, code);
}

// True while the control is still there.
bool ListView::NotifyMouse(UINT code, POINT point)
{
    NMITEMACTIVATE note{};
    UINT flags = 0;
    note.iItem = ItemAt(point, flags, &note.iSubItem);
    note.ptAction = point;
    note.lParam = IsItem(note.iItem) ? At(note.iItem).data : 0;
    SendNote(note.hdr, code);
    return IsAlive();
}

// --- Items

int ListView::SortedPlace(const std::u16string& text) const
{
    bool isDescending = Has(LVS_SORTDESCENDING);
    auto place = std::ranges::upper_bound(
        m_items, text,
        [&](const std::u16string& a, const std::u16string& b) {
            int order = lstrcmpiW(a.c_str(), b.c_str());
            return isDescending ? order > 0 : order < 0;
        },
        [](const auto& item) -> const std::u16string& { return item->cells[0].text; });
    return int(place - m_items.begin());
}

int ListView::Insert(const LVITEM& given)
{
    if (given.iSubItem || given.iItem < 0)
        return -1;
    auto item = std::make_unique<Item>();
    Cell& cell = item->cells[0];
    if (given.mask & LVIF_TEXT) {
        cell.isAsked = given.pszText == LPSTR_TEXTCALLBACKW;
        if (!cell.isAsked && given.pszText)
            cell.text = given.pszText;
    }
    cell.image = given.mask & LVIF_IMAGE ? given.iImage : 0;
    item->data = given.mask & LVIF_PARAM ? given.lParam : 0;
    item->indent = given.mask & LVIF_INDENT ? given.iIndent : 0;
    if (HasEx(LVS_EX_CHECKBOXES))
        item->state = 1 << 12;
    int index = std::min(given.iItem, Count());
    if (Style() & (LVS_SORTASCENDING | LVS_SORTDESCENDING) && !cell.isAsked)
        index = SortedPlace(cell.text);
    m_items.insert(m_items.begin() + index, std::move(item));
    for (int* place : {&m_focused, &m_anchor, &m_editing, &m_pressed})
        if (*place >= index)
            ++*place;
    if (m_listWidth) // only the new one can be wider
        m_listWidth = std::max(m_listWidth, TextWidth(At(index).cells[0].text));
    NotifyItem(LVN_INSERTITEM, index);
    if (!IsAlive())
        return -1;
    if (given.mask & LVIF_STATE)
        SetState(index, given.state, given.stateMask ? given.stateMask : given.state);
    Changed();
    return index;
}

bool ListView::Change(const LVITEM& given)
{
    if (!IsItem(given.iItem) || given.iSubItem < 0)
        return false;
    Item& item = At(given.iItem);
    auto column = size_t(given.iSubItem);
    if (column >= item.cells.size())
        item.cells.resize(column + 1);
    Cell& cell = item.cells[column];
    UINT changed = 0;
    if (given.mask & LVIF_TEXT) {
        cell.isAsked = given.pszText == LPSTR_TEXTCALLBACKW;
        cell.text = cell.isAsked || !given.pszText ? u"" : given.pszText;
        changed |= LVIF_TEXT;
        if (const int width = column || !m_listWidth ? 0 : TextWidth(cell.text); width > m_listWidth) {
            m_listWidth = width;
            Changed();
        }
    }
    if (given.mask & LVIF_IMAGE && cell.image != given.iImage) {
        cell.image = given.iImage;
        changed |= LVIF_IMAGE;
    }
    if (given.mask & LVIF_PARAM && item.data != given.lParam) {
        item.data = given.lParam;
        changed |= LVIF_PARAM;
    }
    if (given.mask & LVIF_INDENT)
        item.indent = given.iIndent;
    if (changed)
        RedrawItem(given.iItem);
    if (changed)
        NotifyItem(LVN_ITEMCHANGED, given.iItem, given.iSubItem, 0, 0, changed);
    if (given.mask & LVIF_STATE && IsAlive() && IsItem(given.iItem))
        SetState(given.iItem, given.state, given.stateMask);
    return true;
}

std::u16string ListView::TextOf(int index, int column)
{
    const Item& item = At(index);
    if (column < 0 || size_t(column) >= item.cells.size())
        return {};
    if (!item.cells[size_t(column)].isAsked)
        return item.cells[size_t(column)].text;
    WCHAR text[260]{};
    NMLVDISPINFO note{};
    note.item.mask = LVIF_TEXT;
    note.item.iItem = index;
    note.item.iSubItem = column;
    note.item.pszText = text;
    note.item.cchTextMax = 260;
    note.item.lParam = item.data;
    SendNote(note.hdr, LVN_GETDISPINFO);
    return note.item.pszText ? note.item.pszText : u"";
}

int ListView::ImageOf(int index, int column)
{
    const Item& item = At(index);
    if (size_t(column) >= item.cells.size())
        return I_IMAGENONE;
    int image = item.cells[size_t(column)].image;
    if (image != I_IMAGECALLBACK)
        return image;
    NMLVDISPINFO note{};
    note.item.mask = LVIF_IMAGE;
    note.item.iItem = index;
    note.item.iSubItem = column;
    note.item.lParam = item.data;
    note.item.iImage = I_IMAGENONE;
    SendNote(note.hdr, LVN_GETDISPINFO);
    return note.item.iImage;
}

bool ListView::Describe(LVITEM& wanted)
{
    if (!IsItem(wanted.iItem))
        return false;
    const Item& item = At(wanted.iItem);
    if (wanted.mask & LVIF_TEXT && wanted.pszText && wanted.cchTextMax > 0) {
        std::u16string text = TextOf(wanted.iItem, wanted.iSubItem);
        wanted.pszText[text.copy(wanted.pszText, size_t(wanted.cchTextMax - 1))] = 0;
    }
    if (wanted.mask & LVIF_IMAGE)
        wanted.iImage =
            size_t(wanted.iSubItem) < item.cells.size() ? item.cells[size_t(wanted.iSubItem)].image : I_IMAGENONE;
    if (wanted.mask & LVIF_PARAM)
        wanted.lParam = item.data;
    if (wanted.mask & LVIF_STATE)
        wanted.state = item.state & wanted.stateMask;
    if (wanted.mask & LVIF_INDENT)
        wanted.iIndent = item.indent;
    return true;
}

bool ListView::Delete(int index)
{
    if (!IsItem(index))
        return false;
    m_labelEdit.End(false);
    NotifyItem(LVN_DELETEITEM, index);
    if (!IsAlive() || !IsItem(index))
        return true;
    if (At(index).state & LVIS_SELECTED)
        --m_selected;
    auto isWidest = [&](const auto& item) { return TextWidth(item->cells[0].text) >= m_listWidth; };
    const bool hadWidest = m_listWidth && isWidest(m_items[size_t(index)]);
    m_items.erase(m_items.begin() + index);
    if (hadWidest && std::ranges::none_of(m_items, isWidest))
        m_listWidth = 0;
    for (int* place : {&m_focused, &m_anchor}) {
        if (*place > index || *place == Count())
            --*place;
    }
    if (IsItem(m_focused))
        At(m_focused).state |= LVIS_FOCUSED;
    m_pressed = -1;
    Changed();
    return true;
}

void ListView::Clear()
{
    m_labelEdit.End(false);
    if (m_items.empty())
        return;
    bool isQuiet = NotifyItem(LVN_DELETEALLITEMS, -1) != 0;
    for (int index = Count() - 1; index >= 0 && !isQuiet; --index)
        if (IsItem(index))
            NotifyItem(LVN_DELETEITEM, index);
    m_items.clear();
    m_focused = m_anchor = m_pressed = -1;
    m_selected = m_x = m_y = m_wantedTop = m_listWidth = 0;
    if (IsAlive())
        Changed();
}

bool ListView::SetState(int index, UINT state, UINT mask)
{
    if (!IsItem(index))
        return false;
    UINT old = At(index).state, changed = (old & ~mask) | (state & mask);
    if (old == changed)
        return true;
    if (NotifyItem(LVN_ITEMCHANGING, index, 0, changed, old, LVIF_STATE) || !IsAlive() || !IsItem(index))
        return false;
    // One item has the focus; in lists with one selection one is selected.
    if (changed & ~old & LVIS_FOCUSED) {
        int before = std::exchange(m_focused, index);
        if (IsItem(before) && before != index)
            SetState(before, 0, LVIS_FOCUSED);
    }
    if (changed & ~old & LVIS_SELECTED && IsSingle()) {
        for (int i = 0; m_selected && i < Count(); ++i)
            if (i != index && At(i).state & LVIS_SELECTED)
                SetState(i, 0, LVIS_SELECTED);
    }
    if (!IsAlive() || !IsItem(index))
        return false;
    if (old & ~changed & LVIS_FOCUSED && m_focused == index)
        m_focused = -1;
    m_selected += int((changed & LVIS_SELECTED) != 0) - int((old & LVIS_SELECTED) != 0);
    At(index).state = changed;
    RedrawItem(index);
    if (changed & ~old & LVIS_FOCUSED)
        TellReaders(EVENT_OBJECT_FOCUS);
    NotifyItem(LVN_ITEMCHANGED, index, 0, changed, old, LVIF_STATE);
    return true;
}

int ListView::NextItem(int after, UINT flags) const
{
    UINT state = flags & (LVNI_FOCUSED | LVNI_SELECTED | LVNI_CUT | LVNI_DROPHILITED);
    for (int index = after + 1; IsItem(index); ++index)
        if ((At(index).state & state) == state)
            return index;
    return -1;
}

int ListView::Find(int after, const LVFINDINFO& wanted)
{
    std::u16string start = wanted.flags & (LVFI_STRING | LVFI_PARTIAL) && wanted.psz ? wanted.psz : u"";
    auto matches = [&](int index) {
        if (wanted.flags & LVFI_PARAM)
            return At(index).data == wanted.lParam;
        std::u16string text = TextOf(index, 0);
        if (wanted.flags & LVFI_PARTIAL)
            text.resize(std::min(text.size(), start.size()));
        return lstrcmpiW(text.c_str(), start.c_str()) == 0;
    };
    int count = Count(), steps = wanted.flags & LVFI_WRAP ? count : count - 1 - after;
    for (int step = 1; step <= steps && Count() == count; ++step)
        if (int index = (after + step) % count; matches(index))
            return index;
    return -1;
}

// The items stay where they are until the order is known: the comparison may ask about them.
void ListView::Sort(PFNLVCOMPARE compare, LPARAM parameter, bool byIndex)
{
    if (!compare || m_items.empty())
        return;
    m_labelEdit.End(false);
    std::vector<int> order(m_items.size());
    std::iota(order.begin(), order.end(), 0);
    auto keyOf = [&](int index) { return byIndex ? LPARAM(index) : IsItem(index) ? At(index).data : 0; };
    std::ranges::stable_sort(order, [&](int a, int b) { return compare(keyOf(a), keyOf(b), parameter) < 0; });
    if (!IsAlive() || order.size() != m_items.size())
        return;
    std::vector<std::unique_ptr<Item>> sorted;
    sorted.reserve(order.size());
    int focused = -1, anchor = -1;
    for (int index : order) {
        if (index == m_focused)
            focused = int(sorted.size());
        if (index == m_anchor)
            anchor = int(sorted.size());
        sorted.push_back(std::move(m_items[size_t(index)]));
    }
    m_items = std::move(sorted);
    m_focused = focused;
    m_anchor = anchor;
    Redraw();
}

// --- Looks

LRESULT ListView::SetImages(int which, HIMAGELIST images)
{
    if (which < 0 || which > 2)
        return 0;
    HIMAGELIST old = std::exchange(m_images[which], images);
    if (which == LVSIL_STATE)
        m_ownsChecks = false;
    Changed();
    return reinterpret_cast<LRESULT>(old);
}

void ListView::SetExStyle(DWORD style)
{
    DWORD added = style & ~m_exStyle, removed = m_exStyle & ~style;
    m_exStyle = style;
    if (removed & LVS_EX_CHECKBOXES) {
        HIMAGELIST checks = std::exchange(m_images[LVSIL_STATE], nullptr);
        if (std::exchange(m_ownsChecks, false))
            ImageList_Destroy(checks);
    }
    if (m_header && (added | removed) & LVS_EX_HEADERDRAGDROP)
        SetWindowLongPtrW(m_header, GWL_STYLE,
                          (GetWindowLongPtrW(m_header, GWL_STYLE) & ~LONG_PTR(HDS_DRAGDROP)) |
                              (added & LVS_EX_HEADERDRAGDROP ? LONG_PTR(HDS_DRAGDROP) : 0));
    if (added & LVS_EX_CHECKBOXES) {
        if (!m_images[LVSIL_STATE]) {
            m_images[LVSIL_STATE] = CreateCheckImages(0);
            m_ownsChecks = true;
        }
        for (const auto& item : m_items)
            if (!(item->state & LVIS_STATEIMAGEMASK))
                item->state |= 1 << 12;
    }
    Changed();
}

void ListView::SetView(DWORD view)
{
    if (view > LV_VIEW_TILE || view == View())
        return;
    m_isTiled = view == LV_VIEW_TILE;
    DWORD type = m_isTiled ? DWORD(LVS_ICON) : view;
    bool isTiled = m_isTiled;
    SetWindowLongPtrW(m_window, GWL_STYLE, LONG_PTR((Style() & ~LVS_TYPEMASK) | type));
    m_isTiled = isTiled;
    Changed();
}

// --- Editing

void ListView::EditLabel(int index, HWND* edit)
{
    if (!Has(LVS_EDITLABELS) || !IsItem(index) || !IsAlive())
        return;
    m_labelEdit.End(true);
    if (!IsAlive() || !IsItem(index))
        return;
    Show(index);
    RECT rect = PlaceOf(index).label;
    // The names may have been moved out of sight.
    if (IsReport() && SendMessageW(m_header, HDM_ORDERTOINDEX, 0, 0) != 0 &&
        (rect.left < 0 || rect.right > Room().right)) {
        ScrollTo(m_x + int(std::min(rect.left, std::max<LONG>(rect.right - Room().right, 0))), m_y);
        rect = PlaceOf(index).label;
    }
    std::u16string text = TextOf(index, 0);
    rect.right = std::max(rect.right, rect.left + TextWidth(text) + Scaled(16));
    if (IsReport())
        rect.right = std::min(rect.right, Room().right);
    if (rect.bottom - rect.top < m_textHeight + Scaled(4))
        rect.bottom = rect.top + m_textHeight + Scaled(4);
    HWND field = m_labelEdit.Open(m_window, rect, text, m_font);
    NMLVDISPINFO note{};
    note.item.iItem = index;
    note.item.lParam = At(index).data;
    note.item.pszText = text.data();
    if (SendNote(note.hdr, LVN_BEGINLABELEDIT) || !IsAlive() || !IsItem(index)) {
        m_labelEdit.End(false);
        return;
    }
    m_editing = index;
    m_labelEdit.Start([this](const std::u16string* text) { FinishEdit(std::exchange(m_editing, -1), text); });
    if (edit)
        *edit = field;
}

void ListView::FinishEdit(int index, const std::u16string* text)
{
    if (!IsItem(index))
        return;
    std::u16string copy = text ? *text : u"";
    NMLVDISPINFO note{};
    note.item.mask = text ? LVIF_TEXT : 0;
    note.item.iItem = index;
    note.item.lParam = At(index).data;
    note.item.pszText = text ? copy.data() : nullptr;
    note.item.cchTextMax = int(copy.size()) + 1;
    if (!SendNote(note.hdr, LVN_ENDLABELEDIT) || !text || !IsAlive() || !IsItem(index))
        return;
    LVITEM change{};
    change.mask = LVIF_TEXT;
    change.iItem = index;
    change.pszText = copy.data();
    Change(change);
}

const SystemClass g_listView(WC_LISTVIEWW, ControlProcedure<ListView>, CS_DBLCLKS, sizeof(void*));

}
