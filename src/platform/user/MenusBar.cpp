/*
 * Draws a window's menu bar into its frame and runs it for mouse and keyboard. Nothing of the
 * layout is kept: painting, hit testing and ItemRects' other callers compute the rectangles afresh
 * from the menu, the font and the frame's edges, in frame coordinates, and convert to or from the
 * screen at the border. A click or a key picks an item, and Follow then opens one menu after
 * another for as long as the user moves along the bar. The lit item is a single state shared by
 * all windows, which SetHot changes and PaintMenuBar reads.
 */
#include "platform/user/MenusBar.h"

#include <string>
#include <vector>

#include "platform/base/Geometry.h"
#include "platform/controls/Control.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Icons.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"
#include "platform/user/Keys.h"
#include "platform/user/Mdi.h"
#include "platform/user/MenusPopup.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

constexpr int Padding = 8; // beside each text, in pixels of 96 DPI

// No window and -1 mean that nothing is lit.
struct HotItem {
    HWND window = nullptr;
    int item = -1;
};

// One for all bars: lighting an item in one window forgets the one in another, without repainting
// that other window.
HotItem& Hot()
{
    static HotItem hot;
    return hot;
}

// The caller owns the font and must delete it, after selecting it out of its device context.
HFONT MenuFont()
{
    NONCLIENTMETRICS metrics{};
    metrics.cbSize = sizeof metrics;
    SystemParametersInfoW(SPI_GETNONCLIENTMETRICS, sizeof metrics, &metrics, 0);
    return CreateFontIndirectW(&metrics.lfMenuFont);
}

RECT BarRect(HWND window) // relative to the window's corner, as its frame runs
{
    // The screen rectangle is used only for the width. A window from 100 to 500 with a border of 4
    // gives a bar from 4 to 396.
    RECT whole{};
    GetWindowRect(window, &whole);
    FrameEdges edges = FrameEdgesOf(DWORD(GetWindowLongPtrW(window, GWL_STYLE)),
                                    DWORD(GetWindowLongPtrW(window, GWL_EXSTYLE)), GetDpiForWindow(window));
    const int top = edges.border + edges.caption; // the sunken edge lies below the bar
    return {edges.border, top, whole.right - whole.left - edges.border, top + GetSystemMetrics(SM_CYMENU)};
}

// Of a maximized document: its icon before the items, and its buttons at the other end.
struct DocumentPart {
    RECT rect;
    UINT command; // 0: the icon
    char16_t sign;
};

std::vector<DocumentPart> DocumentParts(HWND window)
{
    if (!MaximizedDocumentOf(window))
        return {};
    // Each part is a square as high as the bar. With the bar ending at 400 and 20 high, the
    // buttons start at 340, 360 and 380. The result is empty without a maximized document, so
    // painting and clicking need no test of their own.
    RECT bar = BarRect(window);
    LONG side = bar.bottom - bar.top;
    return {{{bar.left, bar.top, bar.left + side, bar.bottom}, 0, 0},
            {{bar.right - 3 * side, bar.top, bar.right - 2 * side, bar.bottom}, SC_MINIMIZE, u'0'},
            {{bar.right - 2 * side, bar.top, bar.right - side, bar.bottom}, SC_RESTORE, u'2'},
            {{bar.right - side, bar.top, bar.right, bar.bottom}, SC_CLOSE, u'r'}};
}

void PaintDocumentParts(HWND window, HDC dc)
{
    for (const DocumentPart& part : DocumentParts(window)) {
        RECT rect = part.rect;
        if (part.command) {
            DrawSign(dc, rect, part.sign, int(rect.bottom - rect.top) / 2, GetSysColor(COLOR_MENUTEXT));
            continue;
        }
        HWND document = MaximizedDocumentOf(window);
        auto icon = reinterpret_cast<HICON>(SendMessageW(document, WM_GETICON, ICON_SMALL, 0));
        // The document's own small icon goes first, then that of its class, then the standard
        // application icon, so the place is never left blank.
        if (!icon)
            icon = reinterpret_cast<HICON>(GetClassLongPtrW(document, GCLP_HICON));
        int size = GetSystemMetrics(SM_CXSMICON);
        DrawIconEx(dc, int(rect.left + rect.right - size) / 2, int(rect.top + rect.bottom - size) / 2,
                   icon ? icon : LoadIconW(nullptr, IDI_APPLICATION), size, size, 0, nullptr, DI_NORMAL | DI_NOMIRROR);
    }
}

// True means that the click hit one of the parts and is used up, even if the user then closes the
// icon's menu without choosing.
bool ClickDocumentPart(HWND window, POINT screen)
{
    HWND document = MaximizedDocumentOf(window);
    const POINT point = ScreenToFrame(*WindowOf(window), screen);
    for (const DocumentPart& part : DocumentParts(window)) {
        if (!PtInRect(&part.rect, point))
            continue;
        UINT command = part.command;
        if (!command) {
            const RECT icon = FrameToScreen(*WindowOf(window), part.rect);
            // The menu hangs below the icon from its leading edge, which on the screen is the
            // right one in a mirrored window. The command comes back as the result, and 0 leaves
            // nothing to post.
            command = UINT(TrackPopupMenu(GetSystemMenu(document, FALSE), TPM_RETURNCMD,
                                          IsMirrored(*WindowOf(window)) ? icon.right : icon.left, icon.bottom, 0,
                                          window, nullptr));
        }
        // Posted rather than sent, so the document closes or restores only after this click has
        // been dealt with.
        if (command)
            PostMessageW(document, WM_SYSCOMMAND, command, 0);
        return true;
    }
    return false;
}

// Gives one rectangle for each item in the menu's order, so an index here is the item's position.
// The menu font must already be selected into dc, because the text is measured with it.
std::vector<RECT> ItemRects(HWND window, HDC dc)
{
    std::vector<RECT> rects;
    Menu* menu = FindMenu(GetMenu(window));
    if (!menu)
        return rects;
    RECT bar = BarRect(window);
    // The document's icon takes the first square of the bar, and the items start behind it.
    if (MaximizedDocumentOf(window))
        bar.left += bar.bottom - bar.top;
    int padding = MulDiv(Padding, int(GetDpiForWindow(window)), 96);
    for (const MenuItem& item : menu->items) {
        RECT text{};
        if (item.type & MFT_BITMAP)
            text.right = SizeOfMenuBitmap(item.typeData).cx;
        else
            DrawTextW(dc, item.text.c_str(), int(item.text.size()), &text, DT_SINGLELINE | DT_CALCRECT);
        // The rectangle moves along as a cursor. From a left edge of 4, a text 30 wide with a
        // padding of 8 fills 4 to 50, and the next item starts at 50.
        bar.right = bar.left + text.right + 2 * padding;
        rects.push_back(bar);
        bar.left = bar.right;
    }
    return rects;
}

// For callers that have no device context at hand; a memory one is enough for measuring.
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
    // Stored before painting, since PaintMenuBar looks here for the item to light. The window may
    // have died while a menu was open, so it is checked before it is drawn on.
    Hot() = {window, item};
    if (!IsWindow(window))
        return;
    HDC dc = GetWindowDC(window);
    PaintMenuBar(window, dc);
    ReleaseDC(window, dc);
}

// Null for an index outside the menu or a window without one, which callers use to end their
// loops. The pointer goes into the menu's vector, so it must not be kept across anything that may
// change the items.
const MenuItem* ItemOf(HWND window, int index)
{
    Menu* menu = FindMenu(GetMenu(window));
    return menu && index >= 0 && size_t(index) < menu->items.size() ? &menu->items[size_t(index)] : nullptr;
}

int ItemWithLetter(HWND window, char16_t letter)
{
    for (int index = 0; const MenuItem* item = ItemOf(window, index); ++index)
        if (IsKeyFor(Mnemonic(item->text), letter))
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
        // Only looks at first: a press, WM_QUIT or a change of application ends the walk and must
        // stay in the queue for whoever handles it next.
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
        // These arise from the TranslateMessage below. A letter that no item has is swallowed and
        // the walk goes on.
        if (message.message == WM_CHAR || message.message == WM_SYSCHAR) {
            if (int found = ItemWithLetter(window, char16_t(message.wParam)); found >= 0)
                return found;
            continue;
        }
        // Other messages are dispatched so that windows go on painting; key releases, such as that
        // of Alt itself, are dropped.
        if (message.message != WM_KEYDOWN && message.message != WM_SYSKEYDOWN) {
            if (message.message != WM_KEYUP && message.message != WM_SYSKEYUP)
                DispatchMessageW(&message);
            continue;
        }
        switch (KeyInLayoutOf(window, message.wParam)) {
        // Adding count keeps the remainder from going negative: with 5 items, left from 0 gives 4,
        // and right from 4 gives 0.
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

void Follow(HWND window, int index, bool byKey)
{
    // The item is looked up anew in each round, because messages handled while a menu was open may
    // have changed the menu. An index of -1 ends the loop.
    while (const MenuItem* item = ItemOf(window, index)) {
        if (!item->subMenu) {
            // An item without a submenu acts at once. Only the low word of its id is sent, because
            // the high word of WM_COMMAND must be 0 for a menu.
            if (item->IsEnabled())
                PostMessageW(window, WM_COMMAND, item->id & 0xFFFF, 0);
            break;
        }
        SetHot(window, index);
        MenuBarLink link{window, index, byKey};
        TrackMenuOfBar(link);
        // Stays -1 unless the user went on to another item of the bar, whose menu is then opened
        // in the next round.
        index = link.next;
        byKey = link.byKey;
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
    // Measured with the same context and font that draw below, so the texts fit, and rects and
    // menu->items share their indexes.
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
        if (item.type & MFT_BITMAP)
            DrawMenuBitmap(dc, reinterpret_cast<HBITMAP>(item.typeData), rect);
        else
            DrawTextW(dc, item.text.c_str(), int(item.text.size()), &rect, DT_SINGLELINE | DT_CENTER | DT_VCENTER);
    }
    PaintDocumentParts(window, dc);
    // The font has to leave the context before it can be deleted.
    SelectObject(dc, old);
    DeleteObject(font);
}

RECT MenuBarItemRect(HWND window, int item)
{
    std::vector<RECT> rects = ItemRects(window);
    if (item < 0 || size_t(item) >= rects.size())
        return {};
    return FrameToScreen(*WindowOf(window), rects[size_t(item)]);
}

int MenuBarItemAt(HWND window, POINT screen)
{
    const POINT point = ScreenToFrame(*WindowOf(window), screen);
    std::vector<RECT> rects = ItemRects(window);
    // PtInRect leaves out the right and bottom edges, so a point on the line between two items
    // belongs to the second.
    for (size_t index = 0; index < rects.size(); ++index)
        if (PtInRect(&rects[index], point))
            return int(index);
    return -1;
}

void ClickMenuBar(HWND window, POINT screen)
{
    // The document's parts come first. A click beside all items gives -1, and Follow then merely
    // clears the light.
    if (!ClickDocumentPart(window, screen))
        Follow(window, MenuBarItemAt(window, screen), false);
}

bool OpenMenuBar(HWND window, char16_t letter)
{
    if (!ItemOf(window, 0))
        return false;
    int item = letter ? ItemWithLetter(window, letter) : WalkAlongBar(window, 0);
    // An unknown letter is reported, so the caller can use the key otherwise. Giving up the walk
    // isn't: -1 still goes to Follow, which puts out the item that the walk had lit, and the key
    // counts as handled.
    if (letter && item < 0)
        return false;
    Follow(window, item, true);
    return true;
}

}
