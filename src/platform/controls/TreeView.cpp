// The items of tree views.
#include "platform/controls/TreeView.h"

#include <algorithm>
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

// First stage of the dispatch: housekeeping of the window is done here, TVM_ messages go to
// HandleTree, and the rest goes to HandleInput. A case that ends in break has done just its
// preparation and goes on to HandleInput as well.
LRESULT TreeView::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE:
        MakeChecks();
        Measure();
        return 0;
    case WM_DESTROY:
        // An open label edit is dropped before its item goes. DeleteChildren then sends
        // TVN_DELETEITEM for the items, the owner's chance to free what it keeps in their data.
        // State images are destroyed here only if MakeChecks made them; a list set by the owner
        // stays the owner's.
        m_labelEdit.End(false);
        DeleteChildren(m_root);
        if (m_ownsChecks)
            ImageList_Destroy(std::exchange(m_stateImages, nullptr));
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
            // Scroll bars that come or go flip these two bits themselves, which is no reason to
            // measure and lay out again.
            if ((styles->styleOld ^ styles->styleNew) & ~(WS_HSCROLL | WS_VSCROLL)) {
                MakeChecks();
                Measure();
                Changed();
            }
        }
        return 0;
    case WM_SYSCOLORCHANGE:
    case WM_DPICHANGED_AFTERPARENT:
        // The new images are made before the old list is destroyed, as the exchange hands back the
        // old one last. An owner's list is left alone.
        if (m_ownsChecks)
            ImageList_Destroy(std::exchange(m_stateImages, CreateCheckImages(1)));
        TakeNewTitleFont(m_window, m_font);
        Measure();
        Changed();
        return 0;
    case WM_SETFONT:
        m_font = wParam ? reinterpret_cast<HFONT>(wParam) : IconTitleFont();
        Measure();
        Changed();
        return 0;
    case WM_SETREDRAW: {
        LRESULT answer = Control::Handle(message, wParam, lParam);
        m_isFrozen = !wParam;
        if (!wParam)
            return answer;
        Changed();
        // An item that couldn't be shown while redrawing was off waits in m_toShow. Refresh has to
        // run first, because the row numbers may be out of date after changes made meanwhile.
        if (Item* item = std::exchange(m_toShow, nullptr)) {
            Refresh();
            if (item->row >= 0) // else what it is in has been closed since
                Show(item);
        }
        return answer;
    }
    case WM_PAINT:
        if (!wParam)
            EraseUpdate();
        break;
    case WM_ERASEBKGND: {
        RECT client = Client();
        HBRUSH brush = CreateSolidBrush(BackColor());
        FillRect(reinterpret_cast<HDC>(wParam), &client, brush);
        DeleteObject(brush);
        return TRUE;
    }
    case WM_PRINTCLIENT:
        if (lParam & PRF_ERASEBKGND)
            SendMessageW(m_window, WM_ERASEBKGND, wParam, 0);
        break;
    case WM_GETDLGCODE: return DLGC_WANTARROWS | DLGC_WANTCHARS;
    case LabelEdit::EndMessage: m_labelEdit.End(wParam, lParam); return 0;
    case LabelEdit::GoOnMessage:
        // An interrupted edit is taken up again only if the selected item still has the text that
        // was being edited. EditLabel asks the owner, who may destroy the window, hence the check
        // before the typing is restored.
        if (const auto typing = m_labelEdit.TakeInterrupted(m_window);
            typing && m_selected && TextOf(*m_selected) == typing->text) {
            EditLabel(m_selected);
            if (IsAlive())
                m_labelEdit.GoOn(*typing);
        }
        return 0;
    case LayOutMessage: Refresh(); return 0;
    }
    if (message >= TV_FIRST && message < TV_FIRST + 0x100)
        return HandleTree(message, wParam, lParam);
    return HandleInput(message, wParam, lParam);
}

// The style may come before the items or after them.
void TreeView::MakeChecks()
{
    // State images that are already there, made here or given by the owner, are kept; this also
    // makes repeated calls harmless to the list.
    if (!Has(TVS_CHECKBOXES) || m_stateImages)
        return;
    m_stateImages = CreateCheckImages(1);
    m_ownsChecks = true;
    // Bits 12 to 15 of the state hold the number of the state image, counted from 1 with 0 for
    // none, so 1 << 12 selects the first image. Items inserted later get it in Insert.
    for (const Item* item : m_known)
        const_cast<Item*>(item)->state |= 1 << 12;
}

LRESULT TreeView::HandleTree(UINT message, WPARAM wParam, LPARAM lParam)
{
    auto* item = reinterpret_cast<Item*>(lParam);
    auto setColor = [&](COLORREF& color) {
        COLORREF old = std::exchange(color, COLORREF(lParam));
        InvalidateRect(m_window, nullptr, TRUE);
        return LRESULT(old);
    };
    switch (message) {
    case TVM_INSERTITEMW: return reinterpret_cast<LRESULT>(Insert(*reinterpret_cast<const TVINSERTSTRUCT*>(lParam)));
    case TVM_DELETEITEM:
        // A null handle and TVI_ROOT both mean the whole tree. TVI_ROOT is a marker value, so it
        // must be caught before anything treats it as an item.
        if (!item || item == TVI_ROOT) {
            DeleteChildren(m_root);
            Changed();
            return TRUE;
        }
        return Delete(item);
    case TVM_SETITEMW: {
        const auto& given = *reinterpret_cast<const TVITEM*>(lParam);
        if (!IsKnown(given.hItem))
            return FALSE;
        Take(*given.hItem, given);
        // Take sets the width to -1 when text or boldness changed. For an item that has a row,
        // this can alter the total width, so a new layout is needed, as it is after a change of
        // the expanded state. Otherwise redrawing the one item is enough.
        const bool hasOtherWidth = given.hItem->width < 0 && given.hItem->row >= 0; // the scroll bar may come or go
        if (hasOtherWidth || (given.mask & TVIF_STATE && given.stateMask & TVIS_EXPANDED))
            Changed();
        else
            RedrawItem(given.hItem);
        return TRUE;
    }
    case TVM_GETITEMW: return Describe(*reinterpret_cast<TVITEM*>(lParam));
    case TVM_GETITEMSTATE: {
        auto* asked = reinterpret_cast<Item*>(wParam);
        return IsKnown(asked) ? LRESULT(asked->state & UINT(lParam)) : 0;
    }
    case TVM_GETCOUNT: return LRESULT(m_known.size());
    case TVM_GETNEXTITEM: return reinterpret_cast<LRESULT>(Next(item, UINT(wParam)));
    case TVM_SELECTITEM:
        // Null passes, since it is how a caller clears the selection or the drop target; other
        // handles must be known.
        if (item && !IsKnown(item))
            return FALSE;
        if (wParam == TVGN_CARET)
            return Select(item, TVC_UNKNOWN);
        if (wParam == TVGN_DROPHILITE) {
            // The list is filled from left to right: the exchange yields the old target and stores
            // the new one before the loop starts. Comparing with m_dropTarget therefore takes the
            // highlight from the old item and gives it to the new.
            for (Item* changed : {std::exchange(m_dropTarget, item), item}) {
                if (!changed)
                    continue;
                changed->state =
                    changed == m_dropTarget ? changed->state | TVIS_DROPHILITED : changed->state & ~TVIS_DROPHILITED;
                RedrawItem(changed);
            }
            return TRUE;
        }
        if (wParam == TVGN_FIRSTVISIBLE && item) {
            Show(item);
            ScrollTo(m_x, item->row);
        }
        return TRUE;
    case TVM_EXPAND: return Expand(item, UINT(wParam));
    case TVM_ENSUREVISIBLE: return IsKnown(item) && Show(item);
    case TVM_GETITEMRECT: {
        auto& rect = *reinterpret_cast<RECT*>(lParam);
        Item* asked = nullptr;
        // The caller puts the item handle into the first bytes of the rectangle that is to receive
        // the answer. It is copied out bytewise, because a RECT isn't a pointer object, and before
        // the answer overwrites it.
        std::copy_n(reinterpret_cast<const std::byte*>(&rect), sizeof asked, reinterpret_cast<std::byte*>(&asked));
        // Row numbers are only good after a refresh. A negative row means that the item isn't
        // among the displayed rows, so it has no rectangle.
        Refresh();
        if (!IsKnown(asked) || asked->row < 0)
            return FALSE;
        Place place = PlaceOf(*asked);
        rect = wParam ? place.label : place.row;
        return TRUE;
    }
    case TVM_HITTEST: {
        auto& hit = *reinterpret_cast<TVHITTESTINFO*>(lParam);
        return reinterpret_cast<LRESULT>(hit.hItem = ItemAt(hit.pt, hit.flags));
    }
    case TVM_GETINDENT: return Indent();
    case TVM_SETINDENT:
        m_indent = int(wParam);
        Changed();
        return 0;
    case TVM_SETITEMHEIGHT: {
        int old = m_rowHeight;
        // A height of -1, the request for the default, is stored as 0, as are other negative
        // numbers.
        m_givenHeight = std::max(SHORT(wParam), SHORT(0));
        Measure();
        Changed();
        return old;
    }
    case TVM_GETITEMHEIGHT: return m_rowHeight;
    case TVM_GETVISIBLECOUNT: return PageRows();
    case TVM_GETIMAGELIST: return reinterpret_cast<LRESULT>(wParam == TVSIL_STATE ? m_stateImages : m_images);
    case TVM_SETIMAGELIST: {
        auto images = reinterpret_cast<HIMAGELIST>(lParam);
        // From here on the state images are the owner's, so WM_DESTROY must not destroy them. The
        // old list goes back to the caller, even one that was made here.
        if (wParam == TVSIL_STATE)
            m_ownsChecks = false;
        HIMAGELIST old = std::exchange(wParam == TVSIL_STATE ? m_stateImages : m_images, images);
        Measure();
        Changed();
        return reinterpret_cast<LRESULT>(old);
    }
    case TVM_SETTOOLTIPS: return reinterpret_cast<LRESULT>(std::exchange(m_tips, reinterpret_cast<HWND>(wParam)));
    case TVM_GETTOOLTIPS: return reinterpret_cast<LRESULT>(m_tips);
    case TVM_SETBKCOLOR: return setColor(m_backColor);
    case TVM_SETTEXTCOLOR: return setColor(m_textColor);
    case TVM_SETLINECOLOR: return setColor(m_lineColor);
    case TVM_GETBKCOLOR: return LRESULT(m_backColor);
    case TVM_GETTEXTCOLOR: return LRESULT(m_textColor);
    case TVM_GETLINECOLOR: return LRESULT(m_lineColor);
    case TVM_SETEXTENDEDSTYLE: {
        // A mask of 0 means that the whole style is replaced. Otherwise bits outside the mask
        // stay: with a style of 5, a mask of 1 and a value of 0, the result is 4.
        DWORD mask = wParam ? DWORD(wParam) : ~DWORD(0);
        return LRESULT(std::exchange(m_exStyle, (m_exStyle & ~mask) | (DWORD(lParam) & mask)));
    }
    case TVM_GETEXTENDEDSTYLE: return LRESULT(m_exStyle);
    case TVM_SORTCHILDREN:
    case TVM_SORTCHILDRENCB: {
        bool isOwners = message == TVM_SORTCHILDRENCB;
        auto* how = isOwners ? reinterpret_cast<const TVSORTCB*>(lParam) : nullptr;
        Item* parent = Resolve(how ? how->hParent : item);
        if (!parent)
            return FALSE;
        Sort(*parent, how ? how->lpfnCompare : nullptr, how ? how->lParam : 0);
        return TRUE;
    }
    case TVM_EDITLABELW: {
        HWND edit = nullptr;
        SetFocus(m_window);
        EditLabel(item, &edit);
        return reinterpret_cast<LRESULT>(edit);
    }
    case TVM_GETEDITCONTROL: return reinterpret_cast<LRESULT>(m_labelEdit.Window());
    // The parameter says whether to cancel, while End takes whether to keep the text, hence the
    // negation.
    case TVM_ENDEDITLABELNOW: m_labelEdit.End(!wParam); return TRUE;
    default: return 0;
    }
}

// --- Notifications

LRESULT TreeView::SendNote(NMHDR& note, UINT code)
{
    // The header lies at the start of the larger notification records, so its address gives the
    // receiver the whole record. SendMessageW returns after the owner has run, and the owner may
    // have deleted items or the window by then: callers must ask IsAlive and IsKnown again before
    // they touch either.
    note = {m_window, UINT_PTR(GetDlgCtrlID(m_window)), UINT(code)};
    return SendMessageW(Parent(), WM_NOTIFY, note.idFrom, reinterpret_cast<LPARAM>(&note));
}

TVITEM TreeView::RecordOf(Item* item) const
{
    TVITEM record{};
    // A null or unknown item gives a record with an empty mask, so notifications can pass null for
    // the side that doesn't apply.
    if (!IsKnown(item))
        return record;
    record.mask = TVIF_HANDLE | TVIF_PARAM | TVIF_STATE | TVIF_IMAGE | TVIF_SELECTEDIMAGE;
    record.hItem = item;
    record.state = item->state;
    record.stateMask = UINT(-1);
    record.iImage = item->image;
    record.iSelectedImage = item->selectedImage;
    record.lParam = item->data;
    return record;
}

LRESULT TreeView::NotifyTree(int code, UINT action, Item* old, Item* changed, POINT point)
{
    NMTREEVIEW note{};
    note.action = action;
    note.itemOld = RecordOf(old);
    note.itemNew = RecordOf(changed);
    note.ptDrag = point;
    return SendNote(note.hdr, code);
}

// --- Items

void TreeView::Take(Item& item, const TVITEM& given)
{
    if (given.mask & TVIF_TEXT) {
        // With the callback marker no text is stored; TextOf asks the owner each time instead. A
        // width of -1 means that the item has to be measured again.
        item.asksText = given.pszText == LPSTR_TEXTCALLBACKW;
        item.text = item.asksText || !given.pszText ? u"" : given.pszText;
        item.width = -1;
    }
    if (given.mask & TVIF_IMAGE)
        item.image = given.iImage;
    if (given.mask & TVIF_SELECTEDIMAGE)
        item.selectedImage = given.iSelectedImage;
    if (given.mask & TVIF_CHILDREN) {
        item.children = given.cChildren;
        // From now on HasButton goes by the given number rather than by the items that are really
        // there, so an item can show a button before its children are inserted.
        item.isChildrenSet = true;
    }
    if (given.mask & TVIF_PARAM)
        item.data = given.lParam;
    if (given.mask & TVIF_STATE) {
        const UINT before =
            std::exchange(item.state, (item.state & ~given.stateMask) | (given.state & given.stateMask));
        if ((item.state ^ before) & TVIS_BOLD)
            item.width = -1;
    }
}

HTREEITEM TreeView::Insert(const TVINSERTSTRUCT& given)
{
    Item* parent = Resolve(given.hParent);
    if (!parent)
        return nullptr;
    auto made = std::make_unique<Item>();
    Item* item = made.get();
    if (Has(TVS_CHECKBOXES))
        item->state = 1 << 12;
    TVITEM record = given.item;
    // A state given without a mask would change nothing in Take, so the state serves as its own
    // mask and its bits get set.
    if (record.mask & TVIF_STATE && !record.stateMask)
        record.stateMask = record.state;
    Take(*item, record);
    item->parent = parent;
    item->level = parent == &m_root ? 0 : parent->level + 1;
    auto& siblings = parent->items;
    // The end is also the answer for TVI_LAST, for an unknown neighbour and for one under another
    // parent. TVI_SORT expects siblings already in order and puts the new item after equal ones;
    // items whose text comes from the owner compare as empty.
    auto place = siblings.end();
    if (given.hInsertAfter == TVI_FIRST)
        place = siblings.begin();
    else if (given.hInsertAfter == TVI_SORT)
        place = std::ranges::upper_bound(
            siblings, item->text, [](const auto& a, const auto& b) { return lstrcmpiW(a.c_str(), b.c_str()) < 0; },
            [](const auto& other) -> const std::u16string& { return other->text; });
    else if (IsKnown(given.hInsertAfter) && given.hInsertAfter->parent == parent)
        place = std::ranges::find(siblings, given.hInsertAfter, &std::unique_ptr<Item>::get) + 1;
    // The list moves the owning pointers, not the items, so handles given out earlier stay valid.
    siblings.insert(place, std::move(made));
    m_known.insert(item);
    Changed();
    return item;
}

std::u16string TreeView::TextOf(Item& item)
{
    if (!item.asksText)
        return item.text;
    // The owner may write into this buffer or point pszText at a string of its own; both are
    // copied into the result before the buffer goes out of scope. A null pointer counts as empty
    // text.
    WCHAR text[260]{};
    NMTVDISPINFO note{};
    note.item = RecordOf(&item);
    note.item.mask = TVIF_TEXT;
    note.item.pszText = text;
    note.item.cchTextMax = 260;
    SendNote(note.hdr, TVN_GETDISPINFO);
    return note.item.pszText ? note.item.pszText : u"";
}

bool TreeView::HasButton(Item& item)
{
    // Without a given number the real children decide. A given number is believed as it is, and
    // with I_CHILDRENCALLBACK the owner is asked on each call.
    if (!item.isChildrenSet)
        return !item.items.empty();
    if (item.children != I_CHILDRENCALLBACK)
        return item.children != 0;
    NMTVDISPINFO note{};
    note.item = RecordOf(&item);
    note.item.mask = TVIF_CHILDREN;
    SendNote(note.hdr, TVN_GETDISPINFO);
    return note.item.cChildren != 0;
}

bool TreeView::Describe(TVITEM& wanted)
{
    if (!IsKnown(wanted.hItem))
        return false;
    Item& item = *wanted.hItem;
    if (wanted.mask & TVIF_TEXT && wanted.pszText && wanted.cchTextMax > 0) {
        std::u16string text = TextOf(item);
        // The copy returns how many characters it wrote, which is where the closing zero belongs.
        // With room for 5, "Folder" becomes "Fold" and a zero.
        wanted.pszText[text.copy(wanted.pszText, size_t(wanted.cchTextMax - 1))] = 0;
    }
    if (wanted.mask & TVIF_CHILDREN)
        wanted.cChildren = HasButton(item);
    // Images, data and state are filled in whatever the mask says. The state is narrowed to
    // stateMask only if the caller asked for the state and gave a mask.
    wanted.iImage = item.image;
    wanted.iSelectedImage = item.selectedImage;
    wanted.lParam = item.data;
    wanted.state = wanted.mask & TVIF_STATE && wanted.stateMask ? item.state & wanted.stateMask : item.state;
    return true;
}

void TreeView::DeleteChildren(Item& parent)
{
    // Works from the back and goes down first, so the owner hears of children before their parent.
    // The list is read anew in each round, as the notification runs the owner's code.
    while (!parent.items.empty()) {
        Item* item = parent.items.back().get();
        DeleteChildren(*item);
        NotifyTree(TVN_DELETEITEM, 0, item, nullptr);
        // These members are plain pointers to items; they are cleared before the item is freed so
        // that none of them is left pointing at it.
        for (Item** place : {&m_selected, &m_dropTarget, &m_pressed, &m_editing, &m_toShow})
            if (*place == item)
                *place = nullptr;
        m_known.erase(item);
        if (!parent.items.empty() && parent.items.back().get() == item)
            parent.items.pop_back();
    }
    // The rows point at items too, so they are emptied at once. Only the stale mark is set here;
    // the callers ask for the new layout.
    m_rows.clear();
    m_isStale = true;
}

bool TreeView::Delete(Item* item)
{
    if (!IsKnown(item))
        return false;
    m_labelEdit.End(false);
    // The selection goes to a neighbour, or to the parent.
    const int top = m_top;
    Item* heir = nullptr;
    // Walks up from the selected item to learn whether it is the one to be deleted or lies below
    // it. Of the siblings A, B and C, deleting B selects C and deleting C selects B; an only child
    // passes the selection to its parent, and an only root leaves none.
    for (Item* up = m_selected; up; up = up->parent) {
        if (up != item)
            continue;
        heir = Next(item, TVGN_NEXT);
        if (!heir)
            heir = Next(item, TVGN_PREVIOUS);
        if (!heir && item->parent != &m_root)
            heir = item->parent;
        Select(heir, TVC_UNKNOWN);
        break;
    }
    // Select has told the owner, who may have deleted the item itself. After the notification
    // below the same can hold, but there the answer is true, as the item is gone as wanted.
    if (!IsKnown(item))
        return false;
    DeleteChildren(*item);
    NotifyTree(TVN_DELETEITEM, 0, item, nullptr);
    if (!IsKnown(item))
        return true;
    for (Item** place : {&m_selected, &m_dropTarget, &m_pressed, &m_editing, &m_toShow})
        if (*place == item)
            *place = nullptr;
    m_known.erase(item);
    std::erase_if(item->parent->items, [item](const auto& other) { return other.get() == item; });
    m_rows.clear();
    Changed();
    // Select may have been refused, so the heir counts only if it really has the selection. Going
    // back to the old top first undoes scrolling done while the deleted rows still lay between.
    if (heir && heir == m_selected) { // the rows between have gone
        ScrollTo(m_x, top);
        if (!m_isFrozen)
            Show(heir);
    }
    return true;
}

HTREEITEM TreeView::Next(Item* item, UINT which)
{
    // Relies on the numeric order of the TVGN_ codes: those from TVGN_FIRSTVISIBLE on depend on
    // the rows, apart from the caret and the drop target, which are plain members and need no
    // refresh.
    if (which >= TVGN_FIRSTVISIBLE && which != TVGN_CARET && which != TVGN_DROPHILITE)
        Refresh();
    auto row = [&](int index) { return index >= 0 && index < Rows() ? m_rows[size_t(index)] : nullptr; };
    // Answers what needs no known item. The codes that start from one follow after the check
    // below, where an unknown handle gives null.
    switch (which) {
    case TVGN_ROOT: return m_root.items.empty() ? nullptr : m_root.items.front().get();
    case TVGN_CARET: return m_selected;
    case TVGN_DROPHILITE: return m_dropTarget;
    case TVGN_FIRSTVISIBLE: return row(m_top);
    // The last row of the whole expanded tree, not the last one that fits into the window.
    case TVGN_LASTVISIBLE: return row(Rows() - 1);
    case TVGN_CHILD: {
        Item* parent = Resolve(item);
        return parent && !parent->items.empty() ? parent->items.front().get() : nullptr;
    }
    }
    if (!IsKnown(item))
        return nullptr;
    auto& siblings = item->parent->items;
    switch (which) {
    case TVGN_PARENT: return item->parent == &m_root ? nullptr : item->parent;
    case TVGN_NEXT: {
        auto place = std::ranges::find(siblings, item, &std::unique_ptr<Item>::get) + 1;
        return place == siblings.end() ? nullptr : place->get();
    }
    case TVGN_PREVIOUS: {
        auto place = std::ranges::find(siblings, item, &std::unique_ptr<Item>::get);
        return place == siblings.begin() ? nullptr : std::prev(place)->get();
    }
    case TVGN_NEXTVISIBLE: return item->row < 0 ? nullptr : row(item->row + 1);
    case TVGN_PREVIOUSVISIBLE: return item->row < 0 ? nullptr : row(item->row - 1);
    default: return nullptr;
    }
}

bool TreeView::Expand(Item* item, UINT how)
{
    if (!IsKnown(item))
        return false;
    bool isOpen = item->state & TVIS_EXPANDED;
    // TVE_TOGGLE consists of the bits of TVE_COLLAPSE and TVE_EXPAND together, so it must be
    // compared as a whole; testing for a single bit would take a plain expand for a toggle.
    bool opens = (how & TVE_TOGGLE) == TVE_TOGGLE ? !isOpen : (how & TVE_TOGGLE) == TVE_EXPAND;
    // Resetting applies only when closing, and goes ahead even if the item is closed already, as
    // its children still have to go.
    bool resets = how & TVE_COLLAPSERESET && !opens;
    if (opens == isOpen && !resets)
        return false;
    UINT action = opens ? TVE_EXPAND : TVE_COLLAPSE;
    // An item that was open before doesn't ask again, until it is reset.
    bool asks = !opens || !(item->state & TVIS_EXPANDEDONCE);
    // A nonzero answer forbids the change. On opening, the owner may insert the children during
    // this call, which is why the test for an empty item comes after it.
    if (asks && NotifyTree(TVN_ITEMEXPANDING, action, nullptr, item))
        return false;
    if (!IsAlive() || !IsKnown(item))
        return false;
    if (opens && item->items.empty()) { // there are none after all
        RedrawItem(item);
        return false;
    }
    item->state = opens ? item->state | TVIS_EXPANDED | TVIS_EXPANDEDONCE : item->state & ~TVIS_EXPANDED;
    // A selection that vanishes goes to what hides it.
    if (!opens)
        for (Item* up = m_selected ? m_selected->parent : nullptr; up; up = up->parent)
            if (up == item) {
                Select(item, TVC_UNKNOWN);
                break;
            }
    if (!IsAlive() || !IsKnown(item))
        return false;
    // With TVIS_EXPANDEDONCE cleared, the next opening asks the owner again, who can then fill the
    // item anew.
    if (resets) {
        DeleteChildren(*item);
        item->state &= ~TVIS_EXPANDEDONCE;
    }
    Changed();
    if (asks)
        NotifyTree(TVN_ITEMEXPANDED, action, nullptr, item);
    return true;
}

bool TreeView::Select(Item* item, UINT cause)
{
    if (item == m_selected)
        return true;
    m_labelEdit.End(true);
    // The checks after the notification count on this order: the owner may have refused, destroyed
    // the window or deleted the item, and the item may be touched only if none of this happened.
    if (NotifyTree(TVN_SELCHANGING, cause, m_selected, item) || !IsAlive() || (item && !IsKnown(item)))
        return false;
    // Read after the notification, not before: if the owner deleted the old selection meanwhile,
    // m_selected was cleared and there is no old item to touch.
    Item* old = std::exchange(m_selected, item);
    if (old) {
        old->state &= ~TVIS_SELECTED;
        RedrawItem(old);
    }
    if (item) {
        item->state |= TVIS_SELECTED;
        // Half a row at the bottom stays under the mouse: another one would get the second click.
        if (cause != TVC_BYMOUSE || item->row != m_top + PageRows())
            Show(item);
        RedrawItem(item);
        TellReaders(EVENT_OBJECT_FOCUS);
    }
    NotifyTree(TVN_SELCHANGED, cause, old, item);
    return true;
}

void TreeView::Sort(Item& parent, PFNTVCOMPARE compare, LPARAM parameter)
{
    // Sorts the direct children only, and equal ones keep their order. A caller's function gets
    // the data of two items, not their handles; without one the stored texts are compared
    // regardless of case.
    std::ranges::stable_sort(parent.items, [&](const auto& a, const auto& b) {
        return compare ? compare(a->data, b->data, parameter) < 0 : lstrcmpiW(a->text.c_str(), b->text.c_str()) < 0;
    });
    Changed();
}

// --- Editing

void TreeView::EditLabel(Item* item, HWND* edit)
{
    if (!Has(TVS_EDITLABELS) || !IsKnown(item))
        return;
    m_labelEdit.End(true);
    if (!IsAlive() || !IsKnown(item))
        return;
    Show(item);
    std::u16string text = TextOf(*item);
    RECT rect = PlaceOf(*item).label;
    rect.right += Scaled(12);
    // The field is opened before the owner is asked, so the owner can reach it with
    // TVM_GETEDITCONTROL during TVN_BEGINLABELEDIT. A nonzero answer forbids the edit and closes
    // it again.
    HWND field = m_labelEdit.Open(m_window, rect, text, m_font);
    NMTVDISPINFO note{};
    note.item = RecordOf(item);
    note.item.pszText = text.data();
    if (SendNote(note.hdr, TVN_BEGINLABELEDIT) || !IsAlive() || !IsKnown(item)) {
        m_labelEdit.End(false);
        return;
    }
    m_editing = item;
    // The item is read from m_editing when the edit ends, not captured now. Deleting the item
    // clears m_editing, so FinishEdit then gets null and does nothing.
    m_labelEdit.Start([this](const std::u16string* text) { FinishEdit(std::exchange(m_editing, nullptr), text); });
    if (edit)
        *edit = field;
}

// A null text means that the edit was cancelled; the owner is told of that too, with a null
// pszText. The new text is kept only if the owner answers nonzero and window and item are still
// there.
void TreeView::FinishEdit(Item* item, const std::u16string* text)
{
    if (!IsKnown(item))
        return;
    std::u16string copy = text ? *text : u"";
    NMTVDISPINFO note{};
    note.item = RecordOf(item);
    note.item.mask |= TVIF_TEXT;
    note.item.pszText = text ? copy.data() : nullptr;
    note.item.cchTextMax = int(copy.size()) + 1;
    if (!SendNote(note.hdr, TVN_ENDLABELEDIT) || !text || !IsAlive() || !IsKnown(item))
        return;
    item->text = copy;
    item->width = -1;
    // An item whose text came from the owner keeps the typed text from now on and no longer asks.
    item->asksText = false;
    Changed();
}

// Without CS_DBLCLKS the window would get a second button press instead of a double-click message.
const SystemClass g_treeView(WC_TREEVIEWW, ControlProcedure<TreeView>, CS_DBLCLKS, sizeof(void*));

}
