#include "platform/com/AccessibleItems.h"

#include <algorithm>
#include <vector>

#include "platform/base/Geometry.h"
#include "platform/base/String.h"
#include "platform/com/AccessibleTraits.h"
#include "platform/controls/CommonControls.h"
#include "platform/controls/TabControl.h"
#include "platform/user/Menus.h"
#include "platform/user/MenusInternal.h"
#include "platform/user/Messages.h"

namespace platform
{

int AccessibleItems::At(POINT point) const
{
    for (int item = Count(); item-- > 0;) {
        RECT place = Place(item);
        if (PtInRect(&place, point))
            return item;
    }
    return -1;
}

namespace
{

class ListBoxItems final : public AccessibleItems
{
public:
    using AccessibleItems::AccessibleItems;

    int Count() const override { return int(std::max<LRESULT>(Send(LB_GETCOUNT), 0)); }
    LONG Role() const override { return ROLE_SYSTEM_LISTITEM; }
    std::u16string Text(int item) const override
    {
        // Lists that hold pointers in place of texts are drawn by their owners, who answer for themselves.
        auto style = DWORD(GetWindowLongPtrW(m_window, GWL_STYLE));
        bool hasTexts = !(style & (LBS_OWNERDRAWFIXED | LBS_OWNERDRAWVARIABLE)) || style & LBS_HASSTRINGS;
        LRESULT length = Send(LB_GETTEXTLEN, WPARAM(item));
        if (length <= 0 || !hasTexts)
            return {};
        std::u16string text(size_t(length) + 1, 0);
        text.resize(size_t(std::max<LRESULT>(Send(LB_GETTEXT, WPARAM(item), LPARAM(text.data())), 0)));
        return text;
    }
    RECT Place(int item) const override
    {
        RECT rect{};
        Send(LB_GETITEMRECT, WPARAM(item), LPARAM(&rect));
        return rect;
    }
    LONG State(int item) const override
    {
        AccessibleTraits traits;
        Send(WM_GETTRAITS, WPARAM(item) + 1, LPARAM(&traits));
        return STATE_SYSTEM_SELECTABLE | traits.state |
               (Send(LB_GETSEL, WPARAM(item)) > 0 ? LONG(STATE_SYSTEM_SELECTED) : 0);
    }
    int Focused() const override { return int(Send(LB_GETCARETINDEX)); }
    int Selected() const override { return int(Send(LB_GETCURSEL)); }
    int At(POINT point) const override
    {
        LRESULT item = Send(LB_ITEMFROMPOINT, 0, MAKELPARAM(point.x, point.y));
        return HIWORD(item) ? -1 : LOWORD(item);
    }
    void Select(int item) override
    {
        Send(LB_SETCURSEL, WPARAM(item));
        SendMessageW(GetParent(m_window), WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(m_window), LBN_SELCHANGE),
                     LPARAM(m_window));
    }
};

class ListViewItems final : public AccessibleItems
{
public:
    using AccessibleItems::AccessibleItems;

    int Count() const override { return int(Send(LVM_GETITEMCOUNT)); }
    LONG Role() const override { return ROLE_SYSTEM_LISTITEM; }
    std::u16string Text(int item) const override
    {
        auto header = reinterpret_cast<HWND>(Send(LVM_GETHEADER));
        bool hasColumns = (GetWindowLongPtrW(m_window, GWL_STYLE) & LVS_TYPEMASK) == LVS_REPORT;
        int columns = hasColumns && header ? std::max(int(SendMessageW(header, HDM_GETITEMCOUNT, 0, 0)), 1) : 1;
        std::u16string text;
        for (int column = 0; column < columns; ++column) {
            WCHAR buffer[512]{};
            LVITEM part{};
            part.iSubItem = hasColumns && header ? int(SendMessageW(header, HDM_ORDERTOINDEX, WPARAM(column), 0)) : 0;
            part.pszText = buffer;
            part.cchTextMax = int(std::size(buffer));
            Send(LVM_GETITEMTEXTW, WPARAM(item), LPARAM(&part));
            if (buffer[0])
                text += (text.empty() ? u"" : u", ") + std::u16string(buffer);
        }
        return text;
    }
    RECT Place(int item) const override
    {
        RECT rect{LVIR_BOUNDS, 0, 0, 0};
        Send(LVM_GETITEMRECT, WPARAM(item), LPARAM(&rect));
        return rect;
    }
    LONG State(int item) const override
    {
        const bool hasChecks = Send(LVM_GETEXTENDEDLISTVIEWSTYLE) & LVS_EX_CHECKBOXES;
        const bool isChecked = hasChecks && Send(LVM_GETITEMSTATE, WPARAM(item), LVIS_STATEIMAGEMASK) >> 12 == 2;
        return STATE_SYSTEM_SELECTABLE | (isChecked ? LONG(STATE_SYSTEM_CHECKED) : 0) |
               (Send(LVM_GETITEMSTATE, WPARAM(item), LVIS_SELECTED) ? LONG(STATE_SYSTEM_SELECTED) : 0);
    }
    int Focused() const override { return int(Send(LVM_GETNEXTITEM, WPARAM(-1), LVNI_FOCUSED)); }
    int Selected() const override { return int(Send(LVM_GETNEXTITEM, WPARAM(-1), LVNI_SELECTED)); }
    void Select(int item) override
    {
        LVITEM state{};
        state.stateMask = LVIS_SELECTED;
        Send(LVM_SETITEMSTATE, WPARAM(-1), LPARAM(&state));
        state.stateMask = state.state = LVIS_SELECTED | LVIS_FOCUSED;
        Send(LVM_SETITEMSTATE, WPARAM(item), LPARAM(&state));
        Send(LVM_ENSUREVISIBLE, WPARAM(item), FALSE);
    }
};

// As the user sees it: the items of closed branches don't count.
class TreeItems final : public AccessibleItems
{
public:
    explicit TreeItems(HWND window) : AccessibleItems(window)
    {
        for (HTREEITEM item = Next(TVGN_ROOT, nullptr); item; item = Next(TVGN_NEXTVISIBLE, item))
            m_items.push_back(item);
    }

    int Count() const override { return int(m_items.size()); }
    LONG Role() const override { return ROLE_SYSTEM_OUTLINEITEM; }
    std::u16string Text(int item) const override
    {
        WCHAR buffer[512]{};
        TVITEM record = Ask(item, TVIF_TEXT, buffer, int(std::size(buffer)));
        return record.pszText ? record.pszText : u"";
    }
    RECT Place(int item) const override
    {
        RECT rect{};
        *reinterpret_cast<HTREEITEM*>(&rect) = m_items[size_t(item)];
        return Send(TVM_GETITEMRECT, TRUE, LPARAM(&rect)) ? rect : RECT{};
    }
    LONG State(int item) const override
    {
        TVITEM record = Ask(item, TVIF_STATE | TVIF_CHILDREN, nullptr, 0);
        LONG state = STATE_SYSTEM_SELECTABLE;
        if (record.state & TVIS_SELECTED)
            state |= STATE_SYSTEM_SELECTED;
        if (record.cChildren)
            state |= record.state & TVIS_EXPANDED ? STATE_SYSTEM_EXPANDED : STATE_SYSTEM_COLLAPSED;
        return state;
    }
    int Focused() const override
    {
        auto found = std::ranges::find(m_items, Next(TVGN_CARET, nullptr));
        return found == m_items.end() ? -1 : int(found - m_items.begin());
    }
    void Select(int item) override { Send(TVM_SELECTITEM, TVGN_CARET, LPARAM(m_items[size_t(item)])); }

private:
    HTREEITEM Next(UINT which, HTREEITEM item) const
    {
        return reinterpret_cast<HTREEITEM>(Send(TVM_GETNEXTITEM, which, LPARAM(item)));
    }
    TVITEM Ask(int item, UINT mask, LPWSTR buffer, int size) const
    {
        TVITEM record{};
        record.mask = mask | TVIF_HANDLE;
        record.hItem = m_items[size_t(item)];
        record.stateMask = UINT(-1);
        record.pszText = buffer;
        record.cchTextMax = size;
        Send(TVM_GETITEMW, 0, LPARAM(&record));
        return record;
    }

    std::vector<HTREEITEM> m_items;
};

// From left to right, as the user has ordered them.
class HeaderItems final : public AccessibleItems
{
public:
    using AccessibleItems::AccessibleItems;

    int Count() const override { return int(std::max<LRESULT>(Send(HDM_GETITEMCOUNT), 0)); }
    LONG Role() const override { return ROLE_SYSTEM_COLUMNHEADER; }
    std::u16string Text(int item) const override
    {
        WCHAR buffer[256]{};
        HDITEM record{};
        record.mask = HDI_TEXT;
        record.pszText = buffer;
        record.cchTextMax = int(std::size(buffer));
        Send(HDM_GETITEMW, IndexOf(item), LPARAM(&record));
        return record.pszText ? record.pszText : u"";
    }
    RECT Place(int item) const override
    {
        RECT rect{};
        Send(HDM_GETITEMRECT, IndexOf(item), LPARAM(&rect));
        return rect;
    }
    LONG State(int) const override { return 0; }
    int Focused() const override { return -1; }
    void Select(int) override {}

private:
    WPARAM IndexOf(int place) const { return WPARAM(Send(HDM_ORDERTOINDEX, WPARAM(place))); }
};

class TabItems final : public AccessibleItems
{
public:
    using AccessibleItems::AccessibleItems;

    int Count() const override { return int(std::max<LRESULT>(Send(TCM_GETITEMCOUNT), 0)); }
    LONG Role() const override { return ROLE_SYSTEM_PAGETAB; }
    std::u16string Text(int item) const override
    {
        WCHAR buffer[256]{};
        TCITEM record{};
        record.mask = TCIF_TEXT;
        record.pszText = buffer;
        record.cchTextMax = int(std::size(buffer));
        Send(TCM_GETITEMW, WPARAM(item), LPARAM(&record));
        return record.pszText ? record.pszText : u"";
    }
    RECT Place(int item) const override
    {
        RECT rect{};
        Send(TCM_GETITEMRECT, WPARAM(item), LPARAM(&rect));
        return rect;
    }
    LONG State(int item) const override
    {
        return STATE_SYSTEM_SELECTABLE | (Selected() == item ? LONG(STATE_SYSTEM_SELECTED) : 0);
    }
    int Focused() const override { return Selected(); }
    int Selected() const override { return int(Send(TCM_GETCURSEL)); }
    // As a click does it, so that the owner hears of it.
    void Select(int item) override
    {
        RECT rect = Place(item);
        LPARAM middle = MAKELPARAM((rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2);
        PostMessageW(m_window, WM_LBUTTONDOWN, MK_LBUTTON, middle);
        PostMessageW(m_window, WM_LBUTTONUP, 0, middle);
    }
};

class MenuItems final : public AccessibleItems
{
public:
    explicit MenuItems(HWND window) : AccessibleItems(window), m_menu(reinterpret_cast<HMENU>(Send(MN_GETHMENU))) {}

    int Count() const override { return std::max(GetMenuItemCount(m_menu), 0); }
    LONG Role() const override { return ROLE_SYSTEM_MENUITEM; }
    std::u16string Text(int item) const override
    {
        std::u16string text = Whole(item);
        return text.substr(0, text.find(u'\t'));
    }
    std::u16string Shortcut(int item) const override
    {
        std::u16string text = Whole(item);
        size_t tab = text.find(u'\t');
        return tab == text.npos ? std::u16string() : text.substr(tab + 1);
    }
    RECT Place(int item) const override
    {
        RECT rect{};
        GetMenuItemRect(nullptr, m_menu, UINT(item), &rect);
        return rect;
    }
    LONG State(int item) const override
    {
        UINT state = GetMenuState(m_menu, UINT(item), MF_BYPOSITION);
        return (state & (MF_GRAYED | MF_DISABLED) ? LONG(STATE_SYSTEM_UNAVAILABLE) : 0) |
               (state & MF_CHECKED ? LONG(STATE_SYSTEM_CHECKED) : 0) |
               (GetSubMenu(m_menu, item) ? LONG(STATE_SYSTEM_HASPOPUP) : 0);
    }
    int Focused() const override { return int(Send(MN_GETSELECTED)); }
    int At(POINT point) const override
    {
        ClientToScreen(m_window, &point);
        return AccessibleItems::At(point);
    }
    void Select(int item) override { PostMessageW(m_window, MN_CHOOSE, WPARAM(item), 0); }

private:
    std::u16string Whole(int item) const
    {
        WCHAR text[256]{};
        GetMenuStringW(m_menu, UINT(item), text, int(std::size(text)), MF_BYPOSITION);
        return text;
    }

    HMENU m_menu;
};

template <class Items>
std::unique_ptr<AccessibleItems> Make(HWND window)
{
    return std::make_unique<Items>(window);
}

constexpr struct {
    LPCWSTR name;
    std::unique_ptr<AccessibleItems> (*make)(HWND window);
} Classes[] = {
    {u"ListBox", Make<ListBoxItems>},    {u"ComboLBox", Make<ListBoxItems>},  {u"SysListView32", Make<ListViewItems>},
    {u"SysTreeView32", Make<TreeItems>}, {u"SysHeader32", Make<HeaderItems>}, {u"SysTabControl32", Make<TabItems>},
    {u"#32768", Make<MenuItems>},
};

}

std::unique_ptr<AccessibleItems> ItemsOf(HWND window)
{
    WCHAR name[64] = {};
    GetClassNameW(window, name, int(std::size(name)));
    for (const auto& known : Classes) {
        if (lstrcmpiW(name, known.name) == 0)
            return known.make(window);
    }
    return nullptr;
}

}
