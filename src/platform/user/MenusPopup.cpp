/*
 * Measures, shows, scrolls and paints one open pop-up menu in a window of its own. The constructor
 * lays all items out as cells before it creates the window, since the size comes from them; Show
 * then places the window and may cut its height, and from then on ClientRectOf turns stored cells
 * into visible places for painting, hit testing and scrolling alike. The menu itself stays outside
 * and is found again by handle, because its owner may change it at any message. Choosing and the
 * message loop are not done here: the window procedure only answers questions, paints, and ends
 * the menu when the mouse capture is lost.
 */
#include "platform/user/MenusPopup.h"

#include <algorithm>
#include <utility>

#include "platform/base/Geometry.h"
#include "platform/base/String.h"
#include "platform/gdi/DeviceContext.h"
#include "platform/gdi/Icon.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"
#include "platform/user/OwnerDraw.h"

namespace platform
{

namespace
{

// In pixels of 96 DPI.
constexpr int Border = 1;
// Between the frame and the cells. Scaled apart from Border wherever the two are added, so their
// rounding must stay the same in Measure, ClientRectOf and ScrollBy.
constexpr int Padding = 3;
constexpr int ItemHeight = 24;
constexpr int SeparatorHeight = 7;
constexpr int MarkWidth = 30; // the column of checks and pictures
constexpr int TextGap = 6;
constexpr int ShortcutGap = 28;
constexpr int ArrowWidth = 24;
constexpr int ColumnGap = 8;
constexpr int StripHeight = 18; // scrolls when the mouse is on it

// Characters of the symbol font Marlett, which shows pictures in their place. They must be drawn
// by PaintSign, which selects that font; in the menu font they would come out as letters and
// digits.
constexpr char16_t CheckSign = u'b';
constexpr char16_t BulletSign = u'h';
constexpr char16_t RightSign = u'8';
constexpr char16_t UpSign = u'5';
constexpr char16_t DownSign = u'6';

// Goes percent of the way from a to b in each colour channel: 200 and 100 with 25 give 175.
COLORREF Mix(COLORREF a, COLORREF b, int percent)
{
    auto mix = [=](int x, int y) { return x + (y - x) * percent / 100; };
    return RGB(mix(GetRValue(a), GetRValue(b)), mix(GetGValue(a), GetGValue(b)), mix(GetBValue(a), GetBValue(b)));
}

// "Open\tCtrl+O" splits into the label "Open" and the shortcut "Ctrl+O". Without a tab, find gives
// npos and the whole text is the label. The view points into the item, which must outlive it.
std::u16string_view Label(const MenuItem& item)
{
    return std::u16string_view(item.text).substr(0, item.text.find(u'\t'));
}

std::u16string_view Shortcut(const MenuItem& item)
{
    size_t tab = item.text.find(u'\t');
    // The test is needed because npos + 1 wraps to 0, and the whole label would come back as the
    // shortcut.
    return tab == std::u16string::npos ? std::u16string_view() : std::u16string_view(item.text).substr(tab + 1);
}

int WidthOf(HDC dc, std::u16string_view text)
{
    if (text.empty())
        return 0;
    RECT rect{};
    // Prefix handling stays on as in PaintText, so the & before a mnemonic adds no width.
    DrawTextW(dc, text.data(), int(text.size()), &rect, DT_SINGLELINE | DT_CALCRECT);
    return rect.right;
}

// Pictures of plain colours have no alpha, and all of them is there.
bool HasHoles(HBITMAP handle)
{
    auto bitmap = FindGdi<BitmapObject>(handle);
    // Only 32 bits per pixel have room for alpha; other bitmaps are copied whole.
    if (!bitmap || bitmap->format.bitsPixel != 32)
        return false;
    std::vector<std::uint32_t> pixels(size_t(bitmap->width) * size_t(bitmap->height));
    bitmap->Read({0, 0, bitmap->width, bitmap->height}, pixels.data(), bitmap->width);
    return HasAlpha(pixels);
}

}

SIZE SizeOfMenuBitmap(ULONG_PTR handle)
{
    // Zeroed first, so a handle that yields nothing measures 0 by 0.
    BITMAP bitmap{};
    GetObjectW(reinterpret_cast<HGDIOBJ>(handle), sizeof bitmap, &bitmap);
    return {bitmap.bmWidth, bitmap.bmHeight};
}

void DrawMenuBitmap(HDC dc, HBITMAP bitmap, const RECT& within)
{
    SIZE size = SizeOfMenuBitmap(reinterpret_cast<ULONG_PTR>(bitmap));
    HDC source = CreateCompatibleDC(dc);
    HGDIOBJ old = SelectObject(source, bitmap);
    // Centred: 16 pixels within 0 to 30 start at 7. A larger picture sticks out evenly on both
    // sides, since nothing is scaled or clipped here.
    int x = (within.left + within.right - size.cx) / 2, y = (within.top + within.bottom - size.cy) / 2;
    if (HasHoles(bitmap))
        AlphaBlend(dc, x, y, size.cx, size.cy, source, 0, 0, size.cx, size.cy, {AC_SRC_OVER, 0, 255, AC_SRC_ALPHA});
    else
        BitBlt(dc, x, y, size.cx, size.cy, source, 0, 0, SRCCOPY);
    SelectObject(source, old);
    DeleteDC(source);
}

char16_t LowerLetter(char16_t letter)
{
    CharLowerBuffW(&letter, 1);
    return letter;
}

char16_t Mnemonic(const std::u16string& text)
{
    // Returns the first letter marked with &, in lower case, or 0. "&File" gives f. The inner
    // ++index steps over the second sign of "&&", which stands for a plain &, so "A && &B" gives
    // b. The bound keeps a lone & at the end from reading past the text.
    for (size_t index = 0; index + 1 < text.size(); ++index)
        if (text[index] == u'&' && text[++index] != u'&')
            return LowerLetter(text[index]);
    return 0;
}

// Used by the bar as well, so that its lit item matches those of the menus.
COLORREF MenuHotColor()
{
    return Mix(GetSysColor(COLOR_MENU), GetSysColor(COLOR_MENUHILIGHT), 25);
}

// Fonts, colours and scale for one pop-up, read once when it is made, so measuring and painting
// agree even if the settings change meanwhile. The colours are initialized in the order of
// declaration: back and text must stay above line and frame, which mix them.
struct MenuPopup::Look {
    int dpi = int(GetDpiForSystem());
    HFONT font, boldFont, signs;
    COLORREF back = GetSysColor(COLOR_MENU);
    COLORREF text = GetSysColor(COLOR_MENUTEXT);
    COLORREF gray = GetSysColor(COLOR_GRAYTEXT);
    COLORREF hot = MenuHotColor();
    COLORREF line = Mix(back, text, 15);
    COLORREF frame = Mix(back, text, 30);

    Look()
    {
        NONCLIENTMETRICS metrics{};
        metrics.cbSize = sizeof metrics;
        SystemParametersInfoW(SPI_GETNONCLIENTMETRICS, sizeof metrics, &metrics, 0);
        font = CreateFontIndirectW(&metrics.lfMenuFont);
        metrics.lfMenuFont.lfWeight = FW_BOLD;
        boldFont = CreateFontIndirectW(&metrics.lfMenuFont);
        LOGFONT symbol{};
        // Negative, so it sets the height of the characters without the leading. At 144 DPI, 13
        // becomes 19.5 and is rounded to 20.
        symbol.lfHeight = -Scale(13);
        symbol.lfCharSet = SYMBOL_CHARSET;
        // copy adds no terminator; the zeroed structure supplies it, and the limit leaves its
        // place free.
        std::u16string_view(u"Marlett").copy(symbol.lfFaceName, LF_FACESIZE - 1);
        signs = CreateFontIndirectW(&symbol);
    }
    ~Look()
    {
        DeleteObject(font);
        DeleteObject(boldFont);
        DeleteObject(signs);
    }
    int Scale(int pixels) const { return MulDiv(pixels, dpi, 96); }
};

MenuPopup::MenuPopup(HMENU menu, HWND owner, bool isMirrored)
    : m_menu(menu), m_owner(owner), m_look(std::make_unique<Look>())
{
    // Registered once, with the first pop-up; later ones reuse the atom.
    static const ATOM windowClass = [] {
        WNDCLASS description{};
        description.style = CS_SAVEBITS;
        description.lpfnWndProc = Procedure;
        description.lpszClassName = u"#32768";
        return RegisterClassW(&description);
    }();
    // Has to come before the window is created, which takes its size from m_size. The window stays
    // hidden at 0, 0 until Show.
    Measure();
    const DWORD layout = isMirrored ? WS_EX_LAYOUTRTL : 0;
    m_window =
        CreateWindowExW(WS_EX_TOPMOST | WS_EX_TOOLWINDOW | WS_EX_NOACTIVATE | layout, MAKEINTRESOURCEW(windowClass),
                        u"", WS_POPUP, 0, 0, m_size.cx, m_size.cy, owner, nullptr, nullptr, this);
}

MenuPopup::~MenuPopup()
{
    // The owner may have taken the window down already. If not, the pointer is cleared first, so
    // that the messages of DestroyWindow find no object: otherwise WM_DESTROY would post to the
    // loop, and a lost capture would end the whole menu.
    HWND window = std::exchange(m_window, nullptr);
    if (IsWindow(window)) {
        SetWindowLongPtrW(window, GWLP_USERDATA, 0);
        DestroyWindow(window);
    }
}

bool MenuPopup::IsPopup(HWND window)
{
    // Recognized by the procedure instead of the class name, which a window of another origin
    // could share.
    return window && reinterpret_cast<WNDPROC>(GetWindowLongPtrW(window, GWLP_WNDPROC)) == Procedure;
}

const MenuItem* MenuPopup::Item(int index) const
{
    Menu* menu = FindMenu(m_menu);
    // Bounded by the smaller of both counts: the menu may have grown or shrunk since it was
    // measured, and an index has to fit the items and the cells.
    return menu && index >= 0 && size_t(index) < std::min(menu->items.size(), m_cells.size())
               ? &menu->items[size_t(index)]
               : nullptr;
}

// The width returned is that of an owner-drawn item. Other kinds return 0 there and report text
// and shortcut apart, so that Measure can line both up over a column.
SIZE MenuPopup::MeasureItem(const MenuItem& item, HDC dc, int& textWidth, int& shortcutWidth) const
{
    textWidth = shortcutWidth = 0;
    if (item.IsOwnerDrawn()) {
        // The owner fills in the size during the call, and the width of a check mark is added to
        // its answer.
        MEASUREITEMSTRUCT measure{ODT_MENU, 0, item.id, 0, 0, item.data};
        SendMessageW(m_owner, WM_MEASUREITEM, 0, LPARAM(&measure));
        return {LONG(measure.itemWidth) + GetSystemMetrics(SM_CXMENUCHECK), LONG(measure.itemHeight)};
    }
    if (item.IsSeparator())
        return {0, m_look->Scale(SeparatorHeight)};
    if (item.type & MFT_BITMAP) {
        SIZE size = SizeOfMenuBitmap(item.typeData);
        textWidth = size.cx;
        return {0, std::max<LONG>(m_look->Scale(ItemHeight), size.cy + 4)};
    }
    // The label of a default item is measured in bold and its shortcut in the normal font, just as
    // PaintText draws them; otherwise bold labels could run into the shortcuts.
    HGDIOBJ old = SelectObject(dc, item.state & MFS_DEFAULT ? m_look->boldFont : m_look->font);
    textWidth = WidthOf(dc, Label(item));
    SelectObject(dc, m_look->font);
    shortcutWidth = WidthOf(dc, Shortcut(item));
    TEXTMETRIC metrics{};
    GetTextMetricsW(dc, &metrics);
    SelectObject(dc, old);
    // The item grows with the font: at 96 DPI a text height of 16 still gives 24, while 20 gives
    // 26.
    return {0, std::max<LONG>(m_look->Scale(ItemHeight), metrics.tmHeight + m_look->Scale(6))};
}

// Works in two steps: top and bottom are known as soon as an item is measured, but left and right
// only when its column ends, because the widest item decides them.
void MenuPopup::Measure()
{
    const Look& look = *m_look;
    HDC dc = CreateCompatibleDC(nullptr);
    int edge = look.Scale(Border) + look.Scale(Padding);
    int x = edge, y = edge, bottom = edge;
    size_t columnStart = 0;
    int textWidth = 0, shortcutWidth = 0, ownWidth = 0;

    auto closeColumn = [&] {
        // At 96 DPI, a text of 80 and a shortcut of 40 give 30 + 6 + 80 + 24 + 28 + 40 = 208.
        // Shortcuts then start at x + 144, which is 28 past the end of the widest label at 116.
        int before = look.Scale(MarkWidth) + look.Scale(TextGap);
        int width = before + textWidth + look.Scale(ArrowWidth);
        if (shortcutWidth)
            width += look.Scale(ShortcutGap) + shortcutWidth;
        width = std::max(width, ownWidth);
        for (size_t index = columnStart; index < m_cells.size(); ++index) {
            m_cells[index].rect.left = x;
            m_cells[index].rect.right = x + width;
            m_cells[index].shortcutX = x + width - look.Scale(ArrowWidth) - shortcutWidth;
        }
        x += width;
        // The next column begins with the cell still to come, and its widths are counted from 0
        // again.
        columnStart = m_cells.size();
        textWidth = shortcutWidth = ownWidth = 0;
    };

    // The owner may change the menu while it measures.
    for (size_t index = 0;; ++index) {
        Menu* menu = FindMenu(m_menu);
        if (!menu || index >= menu->items.size())
            break;
        // A copy, and the menu is looked up in every round: MeasureItem sends to the owner, and a
        // pointer into the vector could dangle afterwards.
        MenuItem item = menu->items[index];
        // A break on the first item is ignored, as there is no column to end yet.
        if (index && (item.type & (MFT_MENUBREAK | MFT_MENUBARBREAK))) {
            closeColumn();
            x += look.Scale(ColumnGap);
            y = edge;
        }
        int text = 0, shortcut = 0;
        SIZE size = MeasureItem(item, dc, text, shortcut);
        textWidth = std::max(textWidth, text);
        shortcutWidth = std::max(shortcutWidth, shortcut);
        ownWidth = std::max<int>(ownWidth, size.cx);
        // The zeros for left, right and shortcutX are filled in by closeColumn.
        m_cells.push_back({{0, y, 0, y + size.cy}, 0});
        y += size.cy;
        bottom = std::max(bottom, y);
    }
    closeColumn();
    DeleteDC(dc);
    // The tallest column sets the height. m_size keeps the full height, while m_height is what the
    // window really shows.
    m_size = {x + edge, bottom + edge};
    m_height = m_size.cy;
}

void MenuPopup::Show(POINT position, int room)
{
    // room is the height available; a longer menu is cut to it.
    m_height = std::min<int>(m_size.cy, room);
    SetWindowPos(m_window, HWND_TOPMOST, position.x, position.y, m_size.cx, m_height, SWP_NOACTIVATE | SWP_SHOWWINDOW);
    // SetWindowPos sends messages, and one of them may have destroyed the window.
    if (IsWindow(m_window))
        UpdateWindow(m_window);
}

RECT MenuPopup::ItemArea() const
{
    // A menu that scrolls gives up a strip at the top and bottom. At 96 DPI and a height of 300,
    // the items get 19 to 281 instead of 1 to 299.
    int edge = m_look->Scale(Border) + (Scrolls() ? m_look->Scale(StripHeight) : 0);
    return {m_look->Scale(Border), edge, m_size.cx - m_look->Scale(Border), m_height - edge};
}

RECT MenuPopup::ClientRectOf(int index) const
{
    RECT rect = m_cells[size_t(index)].rect;
    // Cells are stored as if nothing scrolled, the first at 4 at 96 DPI. With the strip the offset
    // is 19 - 1 - 3 = 15 less m_scrolled, which puts the first cell at 19, right under the strip.
    // The index isn't checked here, so callers must do it.
    int offset = Scrolls() ? ItemArea().top - m_look->Scale(Border) - m_look->Scale(Padding) - m_scrolled : 0;
    rect.top += offset;
    rect.bottom += offset;
    return rect;
}

RECT MenuPopup::ItemRect(int index) const
{
    RECT rect{};
    // The cast makes -1 a huge number, so one comparison rejects negative indexes too, and the
    // result is an empty rectangle.
    if (size_t(index) < m_cells.size()) {
        rect = ClientRectOf(index);
        MapWindowPoints(m_window, nullptr, reinterpret_cast<POINT*>(&rect), 2);
    }
    return rect;
}

bool MenuPopup::Contains(POINT screen) const
{
    RECT rect{};
    GetWindowRect(m_window, &rect);
    return screen.x >= rect.left && screen.x < rect.right && screen.y >= rect.top && screen.y < rect.bottom;
}

int MenuPopup::ItemAt(POINT point) const
{
    // Both tests want the point on the screen, so they come before the conversion. Items that lie
    // hidden under a scroll strip can't be hit.
    if (!Contains(point) || ScrollDirection(point))
        return -1;
    ScreenToClient(m_window, &point);
    for (size_t index = 0; index < m_cells.size(); ++index) {
        RECT rect = ClientRectOf(int(index));
        if (point.x >= rect.left && point.x < rect.right && point.y >= rect.top && point.y < rect.bottom)
            return int(index);
    }
    return -1;
}

// For a point on the screen: -1 over the upper strip, 1 over the lower one, otherwise 0.
int MenuPopup::ScrollDirection(POINT point) const
{
    if (!Scrolls() || !Contains(point))
        return 0;
    ScreenToClient(m_window, &point);
    RECT area = ItemArea();
    return point.y < area.top ? -1 : point.y >= area.bottom ? 1 : 0;
}

void MenuPopup::ScrollBy(int items)
{
    if (!Scrolls())
        return;
    RECT area = ItemArea();
    // The height of all cells without the edges, less the visible part. A full height of 608 with
    // edges of 4 and an area of 262 allows 338, and then the last cell ends exactly at the lower
    // strip.
    int most = m_size.cy - 2 * (m_look->Scale(Border) + m_look->Scale(Padding)) - (area.bottom - area.top);
    int scrolled = std::clamp(m_scrolled + items * m_look->Scale(ItemHeight), 0, std::max(0, most));
    // Repaints only if the place has changed, so scrolling on at either end costs nothing.
    if (std::exchange(m_scrolled, scrolled) != scrolled)
        InvalidateRect(m_window, nullptr, FALSE);
}

void MenuPopup::MakeVisible(int index)
{
    if (!Scrolls() || size_t(index) >= m_cells.size())
        return;
    RECT area = ItemArea(), rect = ClientRectOf(index);
    int step = m_look->Scale(ItemHeight);
    // Rounded up to whole steps, so the item comes fully into view: 30 hidden pixels at a step of
    // 24 give (30 + 23) / 24 = 2. The minus applies before the division, which cuts towards zero
    // and gives -2 the same way.
    if (rect.top < area.top)
        ScrollBy(-(area.top - rect.top + step - 1) / step);
    else if (rect.bottom > area.bottom)
        ScrollBy((rect.bottom - area.bottom + step - 1) / step);
}

void MenuPopup::InvalidateItem(int index)
{
    // Accepts -1, so Select can pass the old and the new selection without asking whether there is
    // one.
    if (index >= 0 && size_t(index) < m_cells.size()) {
        RECT rect = ClientRectOf(index);
        InvalidateRect(m_window, &rect, FALSE);
    }
}

void MenuPopup::Select(int index)
{
    // Separators and places outside the menu count as no selection. Disabled items can be
    // selected, and PaintItem shows them fainter.
    const MenuItem* item = Item(index);
    if (!item || item->IsSeparator())
        index = -1;
    if (index == m_selected)
        return;
    InvalidateItem(std::exchange(m_selected, index));
    InvalidateItem(index);
    if (index < 0)
        return;
    MakeVisible(index);
}

void MenuPopup::SelectNext(int from, int step)
{
    int count = int(m_cells.size());
    // Wraps at both ends and skips separators: of 5 items, 4 with step 1 leads to 0, and so does
    // -1. Each place is tried at most once, so a menu of separators alone keeps its selection
    // instead of looping forever.
    for (int tried = 0, index = from; tried < count; ++tried) {
        index = (index + step + count) % count;
        if (const MenuItem* item = Item(index); item && !item->IsSeparator())
            return Select(index);
    }
}

LRESULT MenuPopup::Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    // The constructor's this arrives here. Messages before this one, or after the destructor has
    // cleared the pointer, find null, so each case below has to allow for it.
    if (message == WM_NCCREATE)
        SetWindowLongPtrW(window, GWLP_USERDATA, LONG_PTR(reinterpret_cast<CREATESTRUCT*>(lParam)->lpCreateParams));
    auto* popup = reinterpret_cast<MenuPopup*>(GetWindowLongPtrW(window, GWLP_USERDATA));
    switch (message) {
    case MN_GETHMENU: return popup ? LRESULT(popup->m_menu) : 0;
    case MN_GETSELECTED: return popup ? popup->m_selected : -1;
    // Clicking on the menu must not take the activation from the owner's window.
    case WM_MOUSEACTIVATE: return MA_NOACTIVATE;
    // Paint covers the whole window, so erasing first would only flicker.
    case WM_ERASEBKGND: return 1;
    case WM_PAINT:
        if (popup) {
            PAINTSTRUCT paint;
            HDC dc = BeginPaint(window, &paint);
            popup->Paint(dc);
            EndPaint(window, &paint);
            return 0;
        }
        // Leaves it to DefWindowProcW to validate the window; otherwise WM_PAINT would keep
        // coming.
        break;
    case WM_PRINTCLIENT:
        if (popup)
            popup->Paint(reinterpret_cast<HDC>(wParam));
        return 0;
    case WM_DESTROY:
        if (popup)
            PostMessageW(nullptr, WM_NULL, 0, 0); // gone with its owner; the loop may be waiting
        return 0;
    case WM_CAPTURECHANGED: // somebody else wants the mouse; a menu opened from this one gives it back
        if (popup && !IsPopup(reinterpret_cast<HWND>(lParam)))
            EndMenu();
        return 0;
    }
    return DefWindowProcW(window, message, wParam, lParam);
}

void MenuPopup::Paint(HDC dc)
{
    const Look& look = *m_look;
    RECT client{0, 0, m_size.cx, m_height};
    // The frame is what remains of the first fill once the inside has been filled over it.
    Fill(dc, client, look.frame);
    int border = look.Scale(Border);
    InflateRect(&client, -border, -border);
    Fill(dc, client, look.back);
    SetBkMode(dc, TRANSPARENT);

    RECT area = ItemArea();
    int saved = SaveDC(dc);
    // Keeps items that are scrolled halfway out from painting over the strips and the frame.
    // RestoreDC lifts the clip before the strips are drawn.
    IntersectClipRect(dc, area.left, area.top, area.right, area.bottom);
    for (int index = 0; index < int(m_cells.size()); ++index) {
        RECT rect = ClientRectOf(index);
        if (rect.bottom > area.top && rect.top < area.bottom)
            PaintItem(dc, index, rect);
    }
    RestoreDC(dc, saved);
    if (Scrolls()) {
        PaintSign(dc, {client.left, client.top, client.right, area.top}, UpSign, m_scrolled ? look.text : look.gray);
        PaintSign(dc, {client.left, area.bottom, client.right, client.bottom}, DownSign, look.text);
    }
}

void MenuPopup::PaintItem(HDC dc, int index, const RECT& rect)
{
    const Look& look = *m_look;
    const MenuItem* found = Item(index);
    // The menu may have lost items since it was measured; their cells stay empty.
    if (!found)
        return;
    MenuItem item = *found; // the owner may change the menu while it draws
    bool isSelected = index == m_selected;
    if (item.IsOwnerDrawn())
        return PaintByOwner(dc, item, rect, isSelected);
    if (item.IsSeparator()) {
        // The line runs along the middle of the cell and leaves the mark column free.
        int middle = (rect.top + rect.bottom) / 2, thick = look.Scale(1);
        return Fill(dc, {rect.left + look.Scale(MarkWidth), middle, rect.right, middle + thick}, look.line);
    }
    if (isSelected && item.IsEnabled())
        Fill(dc, rect, look.hot);
    else if (isSelected)
        Fill(dc, rect, Mix(look.back, look.text, 6));
    COLORREF color = item.IsEnabled() ? look.text : look.gray;
    PaintMark(dc, item, {rect.left, rect.top, rect.left + look.Scale(MarkWidth), rect.bottom}, color);
    PaintText(dc, item, rect, m_cells[size_t(index)].shortcutX, color);
    if (item.subMenu)
        PaintSign(dc, {rect.right - look.Scale(ArrowWidth), rect.top, rect.right, rect.bottom}, RightSign, color);
}

void MenuPopup::PaintSign(HDC dc, const RECT& rect, char16_t sign, COLORREF color)
{
    HGDIOBJ old = SelectObject(dc, m_look->signs);
    SetTextColor(dc, color);
    // A copy, because DrawTextW takes a rectangle it may write to.
    RECT within = rect;
    sign = SignFor(dc, sign);
    DrawTextW(dc, &sign, 1, &within, DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX);
    SelectObject(dc, old);
}

void MenuPopup::PaintMark(HDC dc, const MenuItem& item, const RECT& rect, COLORREF color)
{
    bool isChecked = item.state & MFS_CHECKED;
    // The item's own bitmap for its state wins over the drawn sign. The item's picture appears
    // only if it is unchecked and has no bitmap for that state, as all of them share one column.
    if (HBITMAP mark = isChecked ? item.checkedBitmap : item.uncheckedBitmap)
        DrawMenuBitmap(dc, mark, rect);
    else if (isChecked)
        PaintSign(dc, rect, item.type & MFT_RADIOCHECK ? BulletSign : CheckSign, color);
    else if (item.bitmap)
        DrawMenuBitmap(dc, item.bitmap, rect);
}

void MenuPopup::PaintText(HDC dc, const MenuItem& item, const RECT& rect, int shortcutX, COLORREF color)
{
    const Look& look = *m_look;
    RECT text{rect.left + look.Scale(MarkWidth) + look.Scale(TextGap), rect.top, rect.right, rect.bottom};
    if (item.type & MFT_BITMAP) {
        // Narrowed to the picture's width, so that DrawMenuBitmap, which centres, places it at the
        // left where a label would start.
        text.right = text.left + SizeOfMenuBitmap(item.typeData).cx;
        return DrawMenuBitmap(dc, reinterpret_cast<HBITMAP>(item.typeData), text);
    }
    SetTextColor(dc, color);
    constexpr UINT Format = DT_VCENTER | DT_SINGLELINE;
    HGDIOBJ old = SelectObject(dc, item.state & MFS_DEFAULT ? look.boldFont : look.font);
    std::u16string_view label = Label(item), shortcut = Shortcut(item);
    DrawTextW(dc, label.data(), int(label.size()), &text, Format);
    SelectObject(dc, look.font);
    // The same start for the whole column, as computed by Measure, so the shortcuts line up on
    // their left.
    text.left = shortcutX;
    if (!shortcut.empty())
        DrawTextW(dc, shortcut.data(), int(shortcut.size()), &text, Format);
    SelectObject(dc, old);
}

void MenuPopup::PaintByOwner(HDC dc, const MenuItem& item, const RECT& rect, bool isSelected)
{
    DRAWITEMSTRUCT draw{};
    draw.CtlType = ODT_MENU;
    draw.itemID = item.id;
    draw.itemAction = ODA_DRAWENTIRE;
    draw.itemState = (isSelected ? UINT(ODS_SELECTED) : 0) | (item.state & MFS_CHECKED ? UINT(ODS_CHECKED) : 0) |
                     (item.state & MFS_DEFAULT ? UINT(ODS_DEFAULT) : 0) |
                     (item.IsEnabled() ? 0 : UINT(ODS_GRAYED | ODS_DISABLED));
    // For menus, WM_DRAWITEM carries the menu's handle in this window field.
    draw.hwndItem = reinterpret_cast<HWND>(m_menu);
    draw.hDC = dc;
    draw.rcItem = rect;
    draw.itemData = item.data;
    // The owner may leave its own fonts, colours or clipping in the context; restoring it keeps
    // them away from the items that follow.
    int saved = SaveDC(dc);
    SelectObject(dc, m_look->font);
    SendMessageW(m_owner, WM_DRAWITEM, 0, LPARAM(&draw));
    RestoreDC(dc, saved);
}

}
