#include "platform/user/MenusBar.h"

#include <string>
#include <vector>

#include "platform/base/Geometry.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"
#include "platform/user/MenusPopup.h"

namespace platform
{

namespace
{

constexpr int Padding = 8; // beside each text, in pixels of 96 DPI

struct HotItem {
    HWND window = nullptr;
    int item = -1;
};

HotItem& Hot()
{
    static HotItem hot;
    return hot;
}

HFONT MenuFont()
{
    NONCLIENTMETRICS metrics{};
    metrics.cbSize = sizeof metrics;
    SystemParametersInfoW(SPI_GETNONCLIENTMETRICS, sizeof metrics, &metrics, 0);
    return CreateFontIndirectW(&metrics.lfMenuFont);
}

RECT BarRect(HWND window) // relative to the window's corner
{
    RECT whole{};
    GetWindowRect(window, &whole);
    FrameEdges edges = FrameEdgesOf(DWORD(GetWindowLongPtrW(window, GWL_STYLE)),
                                    DWORD(GetWindowLongPtrW(window, GWL_EXSTYLE)), GetDpiForWindow(window));
    return {edges.left, edges.top, whole.right - whole.left - edges.right, edges.top + GetSystemMetrics(SM_CYMENU)};
}

std::vector<RECT> ItemRects(HWND window, HDC dc)
{
    std::vector<RECT> rects;
    Menu* menu = FindMenu(GetMenu(window));
    if (!menu)
        return rects;
    RECT bar = BarRect(window);
    int padding = MulDiv(Padding, int(GetDpiForWindow(window)), 96);
    for (const MenuItem& item : menu->items) {
        RECT text{};
        DrawTextW(dc, item.text.c_str(), int(item.text.size()), &text, DT_SINGLELINE | DT_CALCRECT);
        bar.right = bar.left + text.right + 2 * padding;
        rects.push_back(bar);
        bar.left = bar.right;
    }
    return rects;
}

std::vector<RECT> ItemRects(HWND window)
{
    HDC dc = CreateCompatibleDC(nullptr);
    HFONT font = MenuFont();
    HGDIOBJ old = SelectObject(dc, font);
    std::vector<RECT> rects = ItemRects(window, dc);
    SelectObject(dc, old);
    DeleteObject(font);
    DeleteDC(dc);
    return rects;
}

void SetHot(HWND window, int item)
{
    Hot() = {window, item};
    if (!IsWindow(window))
        return;
    HDC dc = GetWindowDC(window);
    PaintMenuBar(window, dc);
    ReleaseDC(window, dc);
}

const MenuItem* ItemOf(HWND window, int index)
{
    Menu* menu = FindMenu(GetMenu(window));
    return menu && index >= 0 && size_t(index) < menu->items.size() ? &menu->items[size_t(index)] : nullptr;
}

int ItemWithLetter(HWND window, char16_t letter)
{
    for (int index = 0; const MenuItem* item = ItemOf(window, index); ++index)
        if (Mnemonic(item->text) == LowerLetter(letter))
            return index;
    return -1;
}

// After Alt alone: the arrows walk along the bar until a menu is opened. -1 when the user gave up.
int WalkAlongBar(HWND window, int item)
{
    MSG message;
    int count = GetMenuItemCount(GetMenu(window));
    while (IsWindow(window) && count > 0) {
        SetHot(window, item);
        if (!PeekMessageW(&message, nullptr, 0, 0, PM_NOREMOVE)) {
            WaitMessage();
            continue;
        }
        bool isPress = message.message == WM_LBUTTONDOWN || message.message == WM_NCLBUTTONDOWN ||
                       message.message == WM_RBUTTONDOWN || message.message == WM_NCRBUTTONDOWN;
        if (isPress || message.message == WM_QUIT || message.message == WM_ACTIVATEAPP || !GetActiveWindow())
            return -1;
        if (!PeekMessageW(&message, nullptr, 0, 0, PM_REMOVE))
            continue;
        if (message.message == WM_CHAR || message.message == WM_SYSCHAR) {
            if (int found = ItemWithLetter(window, char16_t(message.wParam)); found >= 0)
                return found;
            continue;
        }
        if (message.message != WM_KEYDOWN && message.message != WM_SYSKEYDOWN) {
            if (message.message != WM_KEYUP && message.message != WM_SYSKEYUP)
                DispatchMessageW(&message);
            continue;
        }
        switch (message.wParam) {
        case VK_LEFT: item = (item + count - 1) % count; break;
        case VK_RIGHT: item = (item + 1) % count; break;
        case VK_DOWN:
        case VK_UP:
        case VK_RETURN: return item;
        case VK_ESCAPE:
        case VK_MENU:
        case VK_F10: return -1;
        default: TranslateMessage(&message);
        }
    }
    return -1;
}

void Follow(HWND window, int index)
{
    while (const MenuItem* item = ItemOf(window, index)) {
        if (!item->subMenu) {
            if (item->IsEnabled())
                PostMessageW(window, WM_COMMAND, item->id & 0xFFFF, 0);
            break;
        }
        SetHot(window, index);
        MenuBarLink link{window, index};
        TrackMenuOfBar(link);
        index = link.next;
    }
    SetHot(window, -1);
}

}

void PaintMenuBar(HWND window, HDC dc)
{
    Menu* menu = FindMenu(GetMenu(window));
    if (!menu)
        return;
    RECT bar = BarRect(window);
    FillRect(dc, &bar, GetSysColorBrush(COLOR_MENUBAR));
    HFONT font = MenuFont();
    HGDIOBJ old = SelectObject(dc, font);
    SetBkMode(dc, TRANSPARENT);
    std::vector<RECT> rects = ItemRects(window, dc);
    for (size_t index = 0; index < rects.size(); ++index) {
        const MenuItem& item = menu->items[index];
        RECT rect = rects[index];
        if (Hot().window == window && Hot().item == int(index)) {
            HBRUSH brush = CreateSolidBrush(MenuHotColor());
            FillRect(dc, &rect, brush);
            DeleteObject(brush);
        }
        SetTextColor(dc, GetSysColor(item.IsEnabled() ? COLOR_MENUTEXT : COLOR_GRAYTEXT));
        DrawTextW(dc, item.text.c_str(), int(item.text.size()), &rect, DT_SINGLELINE | DT_CENTER | DT_VCENTER);
    }
    SelectObject(dc, old);
    DeleteObject(font);
}

RECT MenuBarItemRect(HWND window, int item)
{
    std::vector<RECT> rects = ItemRects(window);
    if (item < 0 || size_t(item) >= rects.size())
        return {};
    RECT whole{}, rect = rects[size_t(item)];
    GetWindowRect(window, &whole);
    OffsetRect(&rect, whole.left, whole.top);
    return rect;
}

int MenuBarItemAt(HWND window, POINT screen)
{
    RECT whole{};
    GetWindowRect(window, &whole);
    std::vector<RECT> rects = ItemRects(window);
    for (size_t index = 0; index < rects.size(); ++index)
        if (PtInRect(&rects[index], {screen.x - whole.left, screen.y - whole.top}))
            return int(index);
    return -1;
}

void ClickMenuBar(HWND window, POINT screen)
{
    Follow(window, MenuBarItemAt(window, screen));
}

bool OpenMenuBar(HWND window, char16_t letter)
{
    if (!ItemOf(window, 0))
        return false;
    int item = letter ? ItemWithLetter(window, letter) : WalkAlongBar(window, 0);
    if (letter && item < 0)
        return false;
    Follow(window, item);
    return true;
}

}
