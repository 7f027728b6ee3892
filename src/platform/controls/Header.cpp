// "SysHeader32": the titles over the columns of a list. Their dividers can be dragged, with HDS_DRAGDROP also they.
#include <algorithm>
#include <cstdlib>
#include <string>
#include <utility>
#include <vector>

#include "platform/base/Geometry.h"
#include "platform/controls/CommonControls.h"
#include "platform/controls/Control.h"
#include "platform/gdi/Icons.h"
#include "platform/gdi/ImageLists.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"

namespace platform
{

namespace
{

constexpr int GripReach = 5; // beside a divider, at 96 DPI

class Header final : public Control
{
public:
    explicit Header(HWND window) : Control(window) { m_font = IconTitleFont(); }
    ~Header() override { UnhookWindowsHookEx(m_keys); }
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    struct Item {
        std::u16string text;
        int width = 0;
        int format = 0;
        int image = 0;
        HBITMAP bitmap = nullptr;
        LPARAM data = 0;
    };

    void Paint(HDC dc, const RECT& client) override;
    void PaintItem(HDC dc, int index, RECT rect);
    LRESULT HandleMouse(UINT message, WPARAM wParam, LPARAM lParam);
    bool IsItem(int index) const { return index >= 0 && index < int(m_items.size()); }
    int PlaceOf(int index) const { return int(std::ranges::find(m_order, index) - m_order.begin()); }
    bool Reorder(const std::vector<int>& order);
    RECT RectOf(int index) const;
    int HitTest(POINT point, UINT& flags) const;
    int Height() const;
    int Insert(int index, const HDITEM& given);
    bool Change(int index, const HDITEM& given);
    bool Describe(int index, HDITEM& wanted) const;
    static void Take(Item& item, const HDITEM& given);
    LRESULT NotifyItem(UINT code, int index, int button = 0, HDITEM* change = nullptr);
    void SetWidth(int index, int width);
    void SetHot(int index);
    void StopDrag(bool isDone);
    void BeginMove(POINT point);
    void Move(POINT point);
    void ShowMove(LONG distance);
    void EndMove(bool isDone);

    std::vector<Item> m_items;
    std::vector<int> m_order; // their indexes from left to right
    HIMAGELIST m_images = nullptr;
    int m_hot = -1;
    int m_pressed = -1;  // an item whose click has begun
    int m_dragged = -1;  // the item whose right edge is being moved
    int m_dragStart = 0; // the mouse's distance from that edge
    int m_oldWidth = 0;
    bool m_mayMove = false; // the pressed item, once the mouse goes on
    POINT m_pressPoint{};
    int m_moved = -1;       // the item on its way to another place
    int m_place = -1;       // where it would land
    HHOOK m_keys = nullptr; // for Escape, as the focus stays elsewhere
};

LRESULT Header::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    int index = int(wParam);
    switch (message) {
    case HDM_GETITEMCOUNT: return LRESULT(m_items.size());
    case HDM_INSERTITEMW: return Insert(index, *reinterpret_cast<const HDITEM*>(lParam));
    case HDM_DELETEITEM:
        EndMove(false);
        if (!IsItem(index))
            return FALSE;
        m_items.erase(m_items.begin() + index);
        std::erase(m_order, index);
        for (int& other : m_order)
            other -= other > index;
        StopDrag(false);
        m_hot = -1;
        if (m_pressed >= 0)
            ReleaseCapture(); // and WM_CAPTURECHANGED forgets the rest
        Redraw();
        return TRUE;
    case HDM_GETITEMW: return Describe(index, *reinterpret_cast<HDITEM*>(lParam));
    case HDM_SETITEMW: return Change(index, *reinterpret_cast<const HDITEM*>(lParam));
    case HDM_ORDERTOINDEX: return IsItem(index) ? m_order[size_t(index)] : index;
    case HDM_GETORDERARRAY:
        std::copy_n(m_order.begin(), std::clamp(index, 0, int(m_order.size())), reinterpret_cast<int*>(lParam));
        return TRUE;
    case HDM_SETORDERARRAY: {
        const auto* order = reinterpret_cast<const int*>(lParam);
        return order && index == int(m_order.size()) && Reorder({order, order + index});
    }
    case HDM_GETITEMRECT:
        if (!IsItem(index))
            return FALSE;
        *reinterpret_cast<RECT*>(lParam) = RectOf(index);
        return TRUE;
    case HDM_HITTEST: {
        auto& hit = *reinterpret_cast<HDHITTESTINFO*>(lParam);
        return hit.iItem = HitTest(hit.pt, hit.flags);
    }
    case HDM_SETIMAGELIST: {
        auto old = reinterpret_cast<LRESULT>(m_images);
        m_images = reinterpret_cast<HIMAGELIST>(lParam);
        Redraw();
        return old;
    }
    case HDM_GETIMAGELIST: return reinterpret_cast<LRESULT>(m_images);
    case HDM_LAYOUT: {
        auto& layout = *reinterpret_cast<HDLAYOUT*>(lParam);
        int height = Has(HDS_HIDDEN) ? 0 : Height();
        *layout.pwpos = {m_window,
                         nullptr,
                         int(layout.prc->left),
                         int(layout.prc->top),
                         int(layout.prc->right - layout.prc->left),
                         height,
                         SWP_NOZORDER | SWP_NOACTIVATE};
        layout.prc->top += height;
        return TRUE;
    }
    case WM_NCHITTEST: return HTCLIENT;
    case WM_SETCURSOR: {
        POINT point{};
        GetCursorPos(&point);
        ScreenToClient(m_window, &point);
        UINT flags = 0;
        HitTest(point, flags);
        if (m_dragged >= 0 || flags & (HHT_ONDIVIDER | HHT_ONDIVOPEN)) {
            SetCursor(LoadCursorW(nullptr, IDC_SIZEWE));
            return TRUE;
        }
        break;
    }
    }
    return HandleMouse(message, wParam, lParam);
}

int Header::Height() const
{
    const TEXTMETRIC metrics = FontMetrics();
    return metrics.tmHeight + Scaled(8);
}

RECT Header::RectOf(int index) const
{
    LONG left = 0;
    for (size_t place = 0; m_order[place] != index; ++place)
        left += m_items[size_t(m_order[place])].width;
    return {left, 0, left + m_items[size_t(index)].width, Client().bottom};
}

// Near a divider the mouse means the column to its left.
int Header::HitTest(POINT point, UINT& flags) const
{
    RECT client = Client();
    flags = (point.x < 0               ? HHT_TOLEFT
             : point.x >= client.right ? HHT_TORIGHT
                                       : 0) |
            (point.y < 0                ? HHT_ABOVE
             : point.y >= client.bottom ? HHT_BELOW
                                        : 0);
    if (flags)
        return -1;
    LONG reach = Has(HDS_NOSIZING) ? 0 : Scaled(GripReach), right = 0;
    int found = -1, divider = -1;
    for (int i : m_order) {
        LONG left = right;
        right += m_items[size_t(i)].width;
        bool isFixed = m_items[size_t(i)].format & HDF_FIXEDWIDTH;
        // Narrow columns keep a part that can be clicked.
        LONG inside = std::min(reach, (right - left) / 4);
        if (!isFixed && reach && point.x >= right - inside && point.x < right + reach)
            divider = i;
        if (found < 0 && point.x >= left && point.x < right)
            found = i;
    }
    if (divider >= 0) {
        flags = m_items[size_t(divider)].width ? HHT_ONDIVIDER : HHT_ONDIVOPEN;
        return divider;
    }
    flags = found >= 0 ? HHT_ONHEADER : HHT_NOWHERE;
    return found;
}

// --- Items

void Header::Take(Item& item, const HDITEM& given)
{
    if (given.mask & HDI_TEXT)
        item.text = given.pszText ? given.pszText : u"";
    if (given.mask & HDI_WIDTH)
        item.width = std::max(given.cxy, 0);
    if (given.mask & HDI_FORMAT)
        item.format = given.fmt;
    if (given.mask & HDI_IMAGE)
        item.image = given.iImage;
    if (given.mask & HDI_BITMAP)
        item.bitmap = given.hbm;
    if (given.mask & HDI_LPARAM)
        item.data = given.lParam;
}

int Header::Insert(int index, const HDITEM& given)
{
    if (index < 0)
        return -1;
    EndMove(false);
    index = std::min(index, int(m_items.size()));
    Item item;
    Take(item, given);
    if (given.mask & HDI_TEXT)
        item.format |= HDF_STRING;
    m_items.insert(m_items.begin() + index, std::move(item));
    for (int& other : m_order)
        other += other >= index;
    const int place = given.mask & HDI_ORDER ? std::clamp(given.iOrder, 0, int(m_order.size())) : index;
    m_order.insert(m_order.begin() + place, index);
    Redraw();
    return index;
}

bool Header::Change(int index, const HDITEM& given)
{
    if (!IsItem(index))
        return false;
    HDITEM change = given;
    if (NotifyItem(HDN_ITEMCHANGING, index, 0, &change) || !IsItem(index))
        return false;
    Take(m_items[size_t(index)], change);
    if (change.mask & HDI_ORDER) {
        std::erase(m_order, index);
        m_order.insert(m_order.begin() + std::clamp(change.iOrder, 0, int(m_order.size())), index);
    }
    Redraw();
    NotifyItem(HDN_ITEMCHANGED, index, 0, &change);
    return true;
}

bool Header::Describe(int index, HDITEM& wanted) const
{
    if (!IsItem(index))
        return false;
    const Item& item = m_items[size_t(index)];
    if (wanted.mask & HDI_TEXT && wanted.pszText && wanted.cchTextMax > 0)
        wanted.pszText[item.text.copy(wanted.pszText, size_t(wanted.cchTextMax - 1))] = 0;
    wanted.cxy = item.width;
    wanted.fmt = item.format;
    wanted.iImage = item.image;
    wanted.hbm = item.bitmap;
    wanted.lParam = item.data;
    wanted.iOrder = PlaceOf(index);
    return true;
}

bool Header::Reorder(const std::vector<int>& order)
{
    if (!std::ranges::is_permutation(order, m_order))
        return false;
    if (order == m_order)
        return true;
    EndMove(false);
    m_order = order;
    Redraw();
    HDITEM change{};
    change.mask = HDI_ORDER;
    change.iOrder = PlaceOf(0);
    NotifyItem(HDN_ITEMCHANGED, 0, 0, &change);
    return true;
}

LRESULT Header::NotifyItem(UINT code, int index, int button, HDITEM* change)
{
    NMHEADER note{{m_window, UINT_PTR(GetDlgCtrlID(m_window)), UINT(code)}, index, button, change};
    return SendMessageW(Parent(), WM_NOTIFY, note.hdr.idFrom, reinterpret_cast<LPARAM>(&note));
}

// --- Mouse

void Header::SetHot(int index)
{
    if (m_hot == index)
        return;
    m_hot = index;
    Redraw();
}

void Header::SetWidth(int index, int width)
{
    HDITEM change{};
    change.mask = HDI_WIDTH;
    change.cxy = std::max(width, 0);
    if (IsItem(index) && m_items[size_t(index)].width != change.cxy)
        Change(index, change);
}

void Header::StopDrag(bool isDone)
{
    int index = std::exchange(m_dragged, -1);
    if (index < 0)
        return;
    if (GetCapture() == m_window)
        ReleaseCapture();
    if (!isDone)
        SetWidth(index, m_oldWidth);
    HDITEM change{};
    change.mask = HDI_WIDTH;
    change.cxy = IsItem(index) ? m_items[size_t(index)].width : 0;
    NotifyItem(HDN_ENDTRACK, index, 0, &change);
}

// --- Moving an item

void Header::BeginMove(POINT point)
{
    m_mayMove = false; // it is asked once; where it has to stay, this is a click
    const int index = m_pressed;
    HDITEM change{};
    change.mask = HDI_ORDER;
    change.iOrder = PlaceOf(index);
    if (NotifyItem(HDN_BEGINDRAG, index, 0, &change) || !IsAlive() || m_pressed != index)
        return;
    m_moved = std::exchange(m_pressed, -1);
    m_keys = SetWindowsHookExW(
        WH_KEYBOARD,
        [](int code, WPARAM key, LPARAM flags) -> LRESULT {
            if (code != HC_ACTION || key != VK_ESCAPE)
                return CallNextHookEx(nullptr, code, key, flags);
            PostMessageW(GetCapture(), WM_CANCELMODE, 0, 0);
            return TRUE;
        },
        nullptr, 0);
    Move(point);
}

// It lands before the first one whose middle lies behind the mouse, and nowhere far above or below the header.
void Header::Move(POINT point)
{
    const LONG height = Client().bottom;
    m_place = point.y < -height || point.y >= 2 * height ? -1 : 0;
    for (int index : m_order) {
        const RECT rect = RectOf(index);
        if (m_place >= 0 && index != m_moved && point.x >= (rect.left + rect.right) / 2)
            ++m_place;
    }
    ShowMove(point.x - m_pressPoint.x);
}

// A picture of the item goes with the mouse, whoever draws this header, and a line marks the place.
void Header::ShowMove(LONG distance)
{
    RedrawWindow(m_window, nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
    if (m_place < 0 || !IsItem(m_moved))
        return;
    const RECT item = RectOf(m_moved), there = RectOf(m_order[size_t(m_place)]);
    HDC dc = GetDC(m_window);
    const int saved = SaveDC(dc);
    OffsetViewportOrgEx(dc, int(distance), 0, nullptr);
    IntersectClipRect(dc, item.left, item.top, item.right, item.bottom);
    SendMessageW(m_window, WM_PRINTCLIENT, reinterpret_cast<WPARAM>(dc), PRF_CLIENT);
    Outline(dc, item, GetSysColor(COLOR_3DSHADOW), LineWidth());
    RestoreDC(dc, saved);
    if (const int now = PlaceOf(m_moved); m_place != now) {
        const LONG x = m_place > now ? there.right : there.left;
        const RECT line{x - Scaled(2), there.top, x + Scaled(2), there.bottom};
        HBRUSH brush = CreateSolidBrush(GetSysColor(COLOR_HIGHLIGHT));
        FillRect(dc, &line, brush);
        DeleteObject(brush);
    }
    ReleaseDC(m_window, dc);
}

void Header::EndMove(bool isDone)
{
    const int index = std::exchange(m_moved, -1);
    if (index < 0)
        return;
    UnhookWindowsHookEx(std::exchange(m_keys, nullptr));
    if (GetCapture() == m_window)
        ReleaseCapture();
    Redraw();
    HDITEM change{};
    change.mask = HDI_ORDER;
    change.iOrder = isDone ? m_place : -1;
    const int place = change.iOrder;
    if (!NotifyItem(HDN_ENDDRAG, index, 0, &change) && place >= 0 && IsItem(index) && place != PlaceOf(index))
        Change(index, change);
}

LRESULT Header::HandleMouse(UINT message, WPARAM wParam, LPARAM lParam)
{
    POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
    UINT flags = 0;
    switch (message) {
    case WM_LBUTTONDOWN: {
        int index = HitTest(point, flags);
        if (!IsItem(index))
            return 0;
        if (flags == HHT_ONHEADER) {
            m_mayMove = Has(HDS_DRAGDROP);
            if (!Has(HDS_BUTTONS) && !m_mayMove)
                return 0;
            m_pressed = index;
            m_pressPoint = point;
            SetCapture(m_window);
            Redraw();
            return 0;
        }
        HDITEM change{};
        change.mask = HDI_WIDTH;
        change.cxy = m_oldWidth = m_items[size_t(index)].width;
        m_dragStart = point.x - RectOf(index).right;
        if (NotifyItem(HDN_BEGINTRACK, index, 0, &change) || !IsAlive() || !IsItem(index))
            return 0;
        m_dragged = index;
        SetCapture(m_window);
        return 0;
    }
    case WM_LBUTTONDBLCLK: {
        int index = HitTest(point, flags);
        if (IsItem(index))
            NotifyItem(flags == HHT_ONHEADER ? HDN_ITEMDBLCLICK : HDN_DIVIDERDBLCLICK, index);
        return 0;
    }
    case WM_MOUSEMOVE: {
        if (m_dragged >= 0) {
            SetWidth(m_dragged, point.x - m_dragStart - RectOf(m_dragged).left);
            UpdateWindow(Parent());
            return 0;
        }
        if (m_moved >= 0) {
            Move(point);
            return 0;
        }
        if (m_mayMove && m_pressed >= 0 &&
            (std::abs(point.x - m_pressPoint.x) > GetSystemMetrics(SM_CXDRAG) ||
             std::abs(point.y - m_pressPoint.y) > GetSystemMetrics(SM_CYDRAG))) {
            BeginMove(point);
            return 0;
        }
        int index = HitTest(point, flags);
        if (m_pressed < 0) {
            TRACKMOUSEEVENT leaving{sizeof(TRACKMOUSEEVENT), TME_LEAVE, m_window, 0};
            TrackMouseEvent(&leaving);
        }
        SetHot(flags == HHT_ONHEADER ? index : -1);
        return 0;
    }
    case WM_MOUSELEAVE: SetHot(-1); return 0;
    case WM_LBUTTONUP: {
        if (m_dragged >= 0) {
            StopDrag(true);
            return 0;
        }
        if (m_moved >= 0) {
            EndMove(true);
            return 0;
        }
        int pressed = std::exchange(m_pressed, -1);
        if (pressed < 0)
            return 0;
        ReleaseCapture();
        Redraw();
        if (HitTest(point, flags) == pressed && flags == HHT_ONHEADER && Has(HDS_BUTTONS))
            NotifyItem(HDN_ITEMCLICK, pressed);
        return 0;
    }
    case WM_CAPTURECHANGED:
    case WM_CANCELMODE:
        if (reinterpret_cast<HWND>(lParam) != m_window) {
            m_pressed = -1;
            StopDrag(message == WM_CAPTURECHANGED);
            EndMove(false);
            Redraw();
        }
        return 0;
    default: return Control::Handle(message, wParam, lParam);
    }
}

// --- Painting

void Header::Paint(HDC dc, const RECT& client)
{
    SetBkMode(dc, TRANSPARENT);
    HBRUSH back = CreateSolidBrush(Mix(GetSysColor(COLOR_3DFACE), GetSysColor(COLOR_WINDOW), 50));
    FillRect(dc, &client, back);
    DeleteObject(back);
    for (int i = 0; IsItem(i); ++i)
        PaintItem(dc, i, RectOf(i));
    HBRUSH line = CreateSolidBrush(Mix(GetSysColor(COLOR_3DFACE), GetSysColor(COLOR_3DSHADOW), 45));
    RECT bottom{0, client.bottom - LineWidth(), client.right, client.bottom};
    FillRect(dc, &bottom, line);
    DeleteObject(line);
}

void Header::PaintItem(HDC dc, int index, RECT rect)
{
    const Item& item = m_items[size_t(index)];
    const bool isPressed = index == m_pressed && Has(HDS_BUTTONS);
    if (index == m_hot || isPressed) {
        HBRUSH face = CreateSolidBrush(ButtonColors(isPressed ? Mood::Pressed : Mood::Hot, false, false).face);
        FillRect(dc, &rect, face);
        DeleteObject(face);
    }
    RECT divider{rect.right - LineWidth(), rect.top + Scaled(4), rect.right, rect.bottom - Scaled(4)};
    HBRUSH line = CreateSolidBrush(Mix(GetSysColor(COLOR_3DFACE), GetSysColor(COLOR_3DSHADOW), 60));
    FillRect(dc, &divider, line);
    DeleteObject(line);
    InflateRect(&rect, -Scaled(6), 0);
    if (item.format & (HDF_SORTUP | HDF_SORTDOWN)) {
        RECT arrow{rect.right - Scaled(8), rect.top, rect.right, rect.bottom};
        DrawSign(dc, arrow, item.format & HDF_SORTUP ? u'5' : u'6', Scaled(10), GetSysColor(COLOR_BTNTEXT));
        rect.right = arrow.left - Scaled(4);
    }
    if (item.format & HDF_IMAGE && m_images) {
        int width = 0, height = 0;
        ImageList_GetIconSize(m_images, &width, &height);
        ImageList_Draw(m_images, item.image, dc, rect.left, (rect.top + rect.bottom - height) / 2, ILD_TRANSPARENT);
        rect.left += width + Scaled(4);
    }
    if (rect.left >= rect.right)
        return;
    UINT align = (item.format & HDF_JUSTIFYMASK) == HDF_RIGHT    ? DT_RIGHT
                 : (item.format & HDF_JUSTIFYMASK) == HDF_CENTER ? DT_CENTER
                                                                 : DT_LEFT;
    SetTextColor(dc, GetSysColor(IsEnabled() ? COLOR_BTNTEXT : COLOR_GRAYTEXT));
    DrawTextW(dc, item.text.c_str(), int(item.text.size()), &rect,
              align | DT_VCENTER | DT_SINGLELINE | DT_END_ELLIPSIS | DT_NOPREFIX);
}

}

const SystemClass g_header(WC_HEADERW, ControlProcedure<Header>, CS_DBLCLKS | CS_VREDRAW, sizeof(void*));

}
