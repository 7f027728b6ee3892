#include "platform/controls/TabControl.h"

#include <algorithm>
#include <vector>

#include "platform/base/Geometry.h"
#include "platform/controls/Control.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"
#include "platform/user/Dialogs.h"

namespace platform
{

namespace
{

class TabControl final : public Control
{
public:
    using Control::Control;
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    struct Tab {
        std::u16string text;
        int image = -1;
        LPARAM parameter = 0;
        RECT rect{};
    };

    void Paint(HDC dc, const RECT& client) override;
    void DrawTab(HDC dc, int index) const;

    int Count() const { return int(m_tabs.size()); }
    bool Exists(LONG_PTR index) const { return index >= 0 && index < Count(); }
    void Change(Tab& tab, const TCITEM& item) const;
    void Layout();
    int TabHeight() const;
    int StripHeight() const { return m_rows * TabHeight() + Scaled(2); }
    int TabAt(POINT point) const;
    void Select(int index); // as the user does
    void Adjust(bool toWindow, RECT& rect) const;
    LRESULT Tell(UINT code);

    std::vector<Tab> m_tabs;
    int m_selected = -1;
    int m_hot = -1;
    int m_rows = 1;
    HIMAGELIST m_images = nullptr;
};

int TabControl::TabHeight() const
{
    HDC dc = GetDC(m_window);
    HGDIOBJ old = m_font ? SelectObject(dc, m_font) : nullptr;
    TEXTMETRIC metrics{};
    GetTextMetricsW(dc, &metrics);
    if (old)
        SelectObject(dc, old);
    ReleaseDC(m_window, dc);
    int imageWidth = 0, imageHeight = 0;
    if (m_images)
        ImageList_GetIconSize(m_images, &imageWidth, &imageHeight);
    return std::max(int(metrics.tmHeight), imageHeight) + Scaled(7);
}

// In several rows, the one with the selected tab is next to the page. In one row the tabs move until it is in sight.
void TabControl::Layout()
{
    const int width = Client().right, height = TabHeight(), margin = Scaled(2);
    HDC dc = GetDC(m_window);
    HGDIOBJ old = m_font ? SelectObject(dc, m_font) : nullptr;
    int x = margin, row = 0;
    std::vector<int> rows;
    for (Tab& tab : m_tabs) {
        SIZE size{};
        RECT measured{};
        DrawTextW(dc, tab.text.c_str(), int(tab.text.size()), &measured, DT_CALCRECT | DT_SINGLELINE);
        size.cx = measured.right + Scaled(14);
        if (int imageWidth = 0, imageHeight = 0; m_images && tab.image >= 0) {
            ImageList_GetIconSize(m_images, &imageWidth, &imageHeight);
            size.cx += imageWidth + Scaled(4);
        }
        if (Has(TCS_MULTILINE) && x > margin && x + size.cx > width - margin) {
            x = margin;
            ++row;
        }
        rows.push_back(row);
        tab.rect = {x, 0, x + size.cx, 0};
        x += size.cx;
    }
    if (old)
        SelectObject(dc, old);
    ReleaseDC(m_window, dc);

    m_rows = row + 1;
    const int front = Exists(m_selected) ? rows[size_t(m_selected)] : row;
    int shift = 0;
    if (!Has(TCS_MULTILINE) && Exists(m_selected))
        shift = std::max(0, int(m_tabs[size_t(m_selected)].rect.right) - width + margin);
    for (size_t i = 0; i < m_tabs.size(); ++i) {
        const int place = (rows[i] + row - front) % m_rows;
        RECT& rect = m_tabs[i].rect;
        rect = {rect.left - shift, margin + place * height, rect.right - shift, margin + (place + 1) * height};
    }
    Redraw();
}

int TabControl::TabAt(POINT point) const
{
    for (int i = 0; i < Count(); ++i)
        if (PtInRect(&m_tabs[size_t(i)].rect, point))
            return i;
    return -1;
}

void TabControl::Adjust(bool toWindow, RECT& rect) const
{
    const int edge = Scaled(4), sign = toWindow ? -1 : 1;
    rect.left += sign * edge;
    rect.top += sign * (StripHeight() + edge);
    rect.right -= sign * edge;
    rect.bottom -= sign * edge;
}

LRESULT TabControl::Tell(UINT code)
{
    NMHDR header{m_window, UINT_PTR(GetDlgCtrlID(m_window)), code};
    return SendMessageW(Parent(), WM_NOTIFY, header.idFrom, reinterpret_cast<LPARAM>(&header));
}

void TabControl::Select(int index)
{
    if (!Exists(index) || index == m_selected || Tell(TCN_SELCHANGING) || !IsAlive() || !Exists(index))
        return;
    m_selected = index;
    Layout();
    Tell(TCN_SELCHANGE);
}

void TabControl::Change(Tab& tab, const TCITEM& item) const
{
    if (item.mask & TCIF_TEXT && item.pszText)
        tab.text = item.pszText;
    if (item.mask & TCIF_IMAGE)
        tab.image = item.iImage;
    if (item.mask & TCIF_PARAM)
        tab.parameter = item.lParam;
}

LRESULT TabControl::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    const auto index = LONG_PTR(wParam);
    const POINT point{short(LOWORD(DWORD(lParam))), short(HIWORD(DWORD(lParam)))};
    switch (message) {
    case TCM_GETITEMCOUNT: return Count();
    case TCM_GETCURSEL: return m_selected;
    case TCM_GETROWCOUNT: return m_rows;
    case TCM_GETIMAGELIST: return reinterpret_cast<LRESULT>(m_images);
    case TCM_SETIMAGELIST: {
        HIMAGELIST old = std::exchange(m_images, reinterpret_cast<HIMAGELIST>(lParam));
        Layout();
        return reinterpret_cast<LRESULT>(old);
    }
    case TCM_SETCURSEL: {
        const int old = m_selected;
        if (index != -1 && !Exists(index))
            return -1;
        m_selected = int(index);
        Layout();
        return old;
    }
    case TCM_INSERTITEMW: {
        if (index < 0)
            return -1;
        const int place = int(std::min<LONG_PTR>(index, Count()));
        Tab tab;
        Change(tab, *reinterpret_cast<const TCITEM*>(lParam));
        m_tabs.insert(m_tabs.begin() + place, std::move(tab));
        if (m_selected >= place)
            ++m_selected;
        else if (m_selected < 0)
            m_selected = place;
        Layout();
        return place;
    }
    case TCM_DELETEITEM:
        if (!Exists(index))
            return FALSE;
        m_tabs.erase(m_tabs.begin() + index);
        if (m_selected == index)
            m_selected = -1;
        else if (m_selected > index)
            --m_selected;
        Layout();
        return TRUE;
    case TCM_DELETEALLITEMS:
        m_tabs.clear();
        m_selected = -1;
        Layout();
        return TRUE;
    case TCM_SETITEMW:
        if (!Exists(index))
            return FALSE;
        Change(m_tabs[wParam], *reinterpret_cast<const TCITEM*>(lParam));
        Layout();
        return TRUE;
    case TCM_GETITEMW: {
        if (!Exists(index))
            return FALSE;
        const Tab& tab = m_tabs[wParam];
        auto& item = *reinterpret_cast<TCITEM*>(lParam);
        if (item.mask & TCIF_TEXT && item.pszText && item.cchTextMax > 0) {
            const size_t length = std::min(tab.text.size(), size_t(item.cchTextMax) - 1);
            std::copy_n(tab.text.data(), length, item.pszText);
            item.pszText[length] = 0;
        }
        item.iImage = tab.image;
        item.lParam = tab.parameter;
        return TRUE;
    }
    case TCM_GETITEMRECT:
        if (!Exists(index))
            return FALSE;
        *reinterpret_cast<RECT*>(lParam) = m_tabs[wParam].rect;
        return TRUE;
    case TCM_HITTEST: {
        auto& hit = *reinterpret_cast<TCHITTESTINFO*>(lParam);
        const int tab = TabAt(hit.pt);
        hit.flags = tab < 0 ? TCHT_NOWHERE : TCHT_ONITEM;
        return tab;
    }
    case TCM_ADJUSTRECT: Adjust(wParam != 0, *reinterpret_cast<RECT*>(lParam)); return 0;

    case WM_SIZE: Layout(); return 0;
    case WM_SETFONT: {
        const LRESULT answer = Control::Handle(message, wParam, lParam);
        Layout();
        return answer;
    }
    case WM_GETDLGCODE: return DLGC_WANTARROWS;
    case WM_SETFOCUS:
    case WM_KILLFOCUS: Redraw(); return 0;
    case WM_LBUTTONDOWN:
        if (const int tab = TabAt(point); tab == m_selected && tab >= 0)
            SetFocus(m_window);
        else
            Select(tab);
        return 0;
    case WM_MOUSEMOVE: {
        TRACKMOUSEEVENT track{sizeof track, TME_LEAVE, m_window, 0};
        TrackMouseEvent(&track);
        if (const int tab = TabAt(point); std::exchange(m_hot, tab) != tab)
            Redraw();
        return 0;
    }
    case WM_MOUSELEAVE:
        m_hot = -1;
        Redraw();
        return 0;
    case WM_KEYDOWN:
        switch (wParam) {
        case VK_LEFT: Select(m_selected - 1); return 0;
        case VK_RIGHT: Select(m_selected + 1); return 0;
        case VK_HOME: Select(0); return 0;
        case VK_END: Select(Count() - 1); return 0;
        }
        break;
    }
    return Control::Handle(message, wParam, lParam);
}

void TabControl::DrawTab(HDC dc, int index) const
{
    const Tab& tab = m_tabs[size_t(index)];
    const bool isSelected = index == m_selected;
    const COLORREF face = GetSysColor(COLOR_3DFACE), shadow = GetSysColor(COLOR_3DSHADOW), line = Mix(face, shadow, 60);
    RECT rect = tab.rect;
    if (isSelected)
        InflateRect(&rect, Scaled(2), 0), rect.top -= Scaled(2), rect.bottom += LineWidth();
    Fill(dc, rect, isSelected || index == m_hot ? face : Mix(face, shadow, 12));
    RECT frame = rect;
    frame.bottom += LineWidth(); // open towards the page
    const int saved = SaveDC(dc);
    IntersectClipRect(dc, rect.left, rect.top, rect.right, rect.bottom);
    Outline(dc, frame, line, LineWidth());
    RestoreDC(dc, saved);

    RECT text = tab.rect;
    InflateRect(&text, -Scaled(7), 0);
    if (int width = 0, height = 0; m_images && tab.image >= 0) {
        ImageList_GetIconSize(m_images, &width, &height);
        ImageList_Draw(m_images, tab.image, dc, text.left, (text.top + text.bottom - height) / 2, ILD_TRANSPARENT);
        text.left += width + Scaled(4);
    }
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, GetSysColor(IsEnabled() ? COLOR_BTNTEXT : COLOR_GRAYTEXT));
    DrawTextW(dc, tab.text.c_str(), int(tab.text.size()), &text,
              DT_SINGLELINE | DT_VCENTER | (HiddenCues() & UISF_HIDEACCEL ? DT_HIDEPREFIX : 0));
    if (isSelected && HasFocus() && !(HiddenCues() & UISF_HIDEFOCUS)) {
        InflateRect(&rect, -Scaled(3), -Scaled(3));
        DrawFocus(dc, rect);
    }
}

void TabControl::Paint(HDC dc, const RECT& client)
{
    const COLORREF face = GetSysColor(COLOR_3DFACE);
    Fill(dc, client, face);
    RECT page = client;
    page.top += StripHeight();
    Outline(dc, page, Mix(face, GetSysColor(COLOR_3DSHADOW), 60), LineWidth());
    for (int i = 0; i < Count(); ++i)
        if (i != m_selected)
            DrawTab(dc, i);
    if (Exists(m_selected))
        DrawTab(dc, m_selected);
}

const SystemClass g_tabControl(WC_TABCONTROLW, ControlProcedure<TabControl>, CS_DBLCLKS, sizeof(void*));

}

}
