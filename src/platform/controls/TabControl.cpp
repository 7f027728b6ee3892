/*
 * Shows a strip of tabs along one side of a page and tells the parent when the user picks another.
 * Messages change the list of tabs, the selection or the measures, and then Layout() computes the
 * rectangles that painting, hit testing and the page's size rely on. A strip in one row that is
 * too long scrolls by whole tabs, with an up-down control as its arrows. User input goes through
 * Select(), which asks the parent first, while TCM_SETCURSEL changes the selection without telling
 * it. The pages themselves belong to the owner, who gets their place from TCM_ADJUSTRECT.
 */
#include "platform/controls/TabControl.h"

#include <algorithm>
#include <vector>

#include "platform/base/Geometry.h"
#include "platform/com/Accessibility.h"
#include "platform/controls/Control.h"
#include "platform/controls/RangeControls.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"
#include "platform/user/Dialogs.h"
#include "platform/user/OwnerDraw.h"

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
        DWORD state = 0;
        // In client coordinates, written by Layout(). Tabs scrolled out of sight lie before the
        // start of the strip.
        RECT rect{};
    };

    void Paint(HDC dc, const RECT& client) override;
    void DrawTab(HDC dc, int index) const;
    void DrawLabel(HDC dc, const Tab& tab) const;

    int Count() const { return int(m_tabs.size()); }
    // Takes the full width of a message parameter, so that a huge index is refused and not cut
    // down to a valid one.
    bool Exists(LONG_PTR index) const { return index >= 0 && index < Count(); }
    bool IsVertical() const { return Has(TCS_VERTICAL); }
    bool IsFarSide() const { return Has(TCS_BOTTOM); }
    // Vertical tabs wrap even without TCS_MULTILINE, so the arrows serve horizontal strips alone.
    bool HasRows() const { return Style() & (TCS_MULTILINE | TCS_VERTICAL); }
    void Change(Tab& tab, const TCITEM& item) const;
    int MeasureTab(HDC dc, const Tab& tab) const;
    void Layout();
    void RedrawTabs();
    void UpdateArrows(int length, int needed);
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
    // Layout() compares it with the new height to see whether the page has moved.
    int m_strip = 0; // its height when it was laid out
    SIZE m_tabSize{};
    DWORD m_extendedStyle = 0;
    HIMAGELIST m_images = nullptr;
    // Created when the tabs first lack room; afterwards it is hidden and shown again, not
    // destroyed.
    HWND m_arrows = nullptr; // scroll one row of tabs that has no room for all
    int m_first = 0;         // the first tab in sight there
};

int TabControl::TabHeight() const
{
    if (m_tabSize.cy > 0)
        return m_tabSize.cy;
    const TEXTMETRIC metrics = FontMetrics();
    int imageWidth = 0, imageHeight = 0;
    if (m_images)
        ImageList_GetIconSize(m_images, &imageWidth, &imageHeight);
    // The larger of text and image counts. Unscaled, a text 16 high and an image 20 high give 20 +
    // 7 = 27. A height set with TCM_SETITEMSIZE replaces this.
    return std::max(int(metrics.tmHeight), imageHeight) + Scaled(7);
}

// The length along the strip, whichever way that runs. A fixed width needs both the style and a
// size above 0. Otherwise a text of 40 with an image of 16 takes, unscaled, 40 + 14 + 16 + 6 = 76.
int TabControl::MeasureTab(HDC dc, const Tab& tab) const
{
    if (Has(TCS_FIXEDWIDTH) && m_tabSize.cx > 0)
        return m_tabSize.cx;
    RECT measured{};
    DrawTextW(dc, tab.text.c_str(), int(tab.text.size()), &measured, DT_CALCRECT | DT_SINGLELINE);
    int length = measured.right + Scaled(14);
    if (int width = 0, height = 0; m_images && tab.image >= 0) {
        ImageList_GetIconSize(m_images, &width, &height);
        // On a vertical strip the text is turned but the image is not, so the image takes up its
        // height there.
        length += (IsVertical() ? height : width) + Scaled(6);
    }
    return length;
}

// In several rows, the one with the selected tab is next to the page.
void TabControl::Layout()
{
    const RECT client = Client();
    const int length = IsVertical() ? client.bottom : client.right,
              breadth = IsVertical() ? client.right : client.bottom;
    const int height = TabHeight(), margin = Scaled(2), gap = Has(TCS_BUTTONS) ? Scaled(3) : 0;
    HDC dc = GetDC(m_window);
    HGDIOBJ old = m_font ? SelectObject(dc, m_font) : nullptr;
    int place = margin, row = 0;
    std::vector<int> rows;
    for (Tab& tab : m_tabs) {
        const int size = MeasureTab(dc, tab);
        // The first tab of a row stays there even if it is too long, since a new row would give it
        // no more room and leave an empty one behind.
        if (HasRows() && place > margin && place + size > length - margin) {
            place = margin;
            ++row;
        }
        rows.push_back(row);
        tab.rect = {place, 0, place + size, 0};
        place += size + gap;
    }
    if (old)
        SelectObject(dc, old);
    ReleaseDC(m_window, dc);

    m_rows = row + 1;
    // This has to stand between the passes: it reads the unscrolled places and may correct
    // m_first, from which the shift below is taken.
    UpdateArrows(length, place);
    const int front = Exists(m_selected) ? rows[size_t(m_selected)] : row;
    const int shift = Exists(m_first) ? m_tabs[size_t(m_first)].rect.left - margin : 0;
    for (size_t i = 0; i < m_tabs.size(); ++i) {
        RECT& rect = m_tabs[i].rect;
        // The rows are rotated, not swapped, and the highest place is next to the page. With three
        // rows and the selected tab in row 0, row 0 gets place (0 + 2 - 0) % 3 = 2, row 1 gets 0
        // and row 2 gets 1. Without a selection the rows keep their order.
        int top = margin + (rows[i] + row - front) % m_rows * height;
        if (IsFarSide())
            top = breadth - top - height;
        rect = {rect.left - shift, top, rect.right - shift, top + height};
        // Up to here all was computed as for a horizontal strip; exchanging x and y makes it
        // vertical.
        if (IsVertical())
            rect = {rect.top, rect.left, rect.bottom, rect.right};
    }
    // Another strip height moves the page's outline, so the whole control must be drawn. Otherwise
    // the tabs will do.
    if (const int strip = StripHeight(); std::exchange(m_strip, strip) != strip)
        Redraw();
    else
        RedrawTabs();
}

// The page stays as it is: controls of the dialog may lie there, which are no children.
void TabControl::RedrawTabs()
{
    RECT tabs = Client(), page = tabs;
    // Gives the inside of the page. The area from the strip's outer edge up to there also covers
    // the border line that the selected tab interrupts.
    Adjust(false, page);
    if (IsVertical())
        (IsFarSide() ? tabs.left : tabs.right) = IsFarSide() ? page.right : page.left;
    else
        (IsFarSide() ? tabs.top : tabs.bottom) = IsFarSide() ? page.bottom : page.top;
    Redraw(&tabs);
}

void TabControl::UpdateArrows(int length, int needed)
{
    // With room for all tabs nothing may stay scrolled out, so m_first returns to 0.
    if (HasRows() || needed <= length) {
        m_first = 0;
        if (m_arrows)
            ShowWindow(m_arrows, SW_HIDE);
        return;
    }
    const int thickness = GetSystemMetrics(SM_CXVSCROLL), height = std::min(TabHeight(), thickness + Scaled(4));
    const int room = length - 2 * thickness - Scaled(4), margin = Scaled(2);
    // The last one that needs to be first for the end to be in sight.
    int last = std::max(Count() - 1, 0);
    // Steps back from the last tab as long as the rest still fits beside the arrows. With length
    // 300, thickness 17 and no scaling, the room is 300 - 34 - 4 = 262. If the tabs need 400, the
    // first tab that starts at 140 or later is the furthest one to scroll to.
    while (last > 0 && needed - m_tabs[size_t(last - 1)].rect.left + margin <= room)
        --last;
    // Deleted tabs or a wider window can leave m_first beyond that point.
    m_first = std::clamp(m_first, 0, last);
    const int top = IsFarSide() ? Client().bottom - margin - height : margin;
    if (!m_arrows)
        m_arrows = CreateWindowExW(0, UPDOWN_CLASSW, nullptr, WS_CHILD | UDS_HORZ, 0, 0, 0, 0, m_window,
                                   reinterpret_cast<HMENU>(1), nullptr, nullptr);
    // The range goes first, because the up-down control fits a position into the range it has at
    // that time.
    SendMessageW(m_arrows, UDM_SETRANGE32, 0, last);
    SendMessageW(m_arrows, UDM_SETPOS32, 0, m_first);
    SetWindowPos(m_arrows, nullptr, length - 2 * thickness, top, 2 * thickness, height,
                 SWP_NOZORDER | SWP_NOACTIVATE | SWP_SHOWWINDOW);
}

int TabControl::TabAt(POINT point) const
{
    // Tabs before m_first are out of sight and can't be hit.
    for (int i = m_first; i < Count(); ++i)
        if (PtInRect(&m_tabs[size_t(i)].rect, point))
            return i;
    return -1;
}

// Turns the control's rectangle into the page's, or back with toWindow, by the same amounts with
// the opposite sign. With a strip of 29 at the top and an edge of 4, (0, 0, 200, 100) becomes (4,
// 33, 196, 96).
void TabControl::Adjust(bool toWindow, RECT& rect) const
{
    const int edge = Scaled(4), sign = toWindow ? -1 : 1;
    rect.left += sign * edge;
    rect.top += sign * edge;
    rect.right -= sign * edge;
    rect.bottom -= sign * edge;
    const int strip = sign * StripHeight();
    if (IsVertical())
        (IsFarSide() ? rect.right : rect.left) += IsFarSide() ? -strip : strip;
    else
        (IsFarSide() ? rect.bottom : rect.top) += IsFarSide() ? -strip : strip;
}

LRESULT TabControl::Tell(UINT code)
{
    NMHDR header{m_window, UINT_PTR(GetDlgCtrlID(m_window)), code};
    return SendMessageW(Parent(), WM_NOTIFY, header.idFrom, reinterpret_cast<LPARAM>(&header));
}

void TabControl::Select(int index)
{
    // A nonzero answer to TCN_SELCHANGING forbids the change. While answering, the owner may also
    // destroy the control or delete tabs, so both are checked again afterwards.
    if (!Exists(index) || index == m_selected || Tell(TCN_SELCHANGING) || !IsAlive() || !Exists(index))
        return;
    // TCM_SETCURSEL does the work and sends no notification itself, so the owner hears of the
    // change once it is complete.
    SendMessageW(m_window, TCM_SETCURSEL, WPARAM(index), 0);
    TellReaders(EVENT_OBJECT_FOCUS);
    if (IsAlive())
        Tell(TCN_SELCHANGE);
}

void TabControl::Change(Tab& tab, const TCITEM& item) const
{
    // What the mask doesn't name stays as it was, and so does the text if the pointer is null.
    if (item.mask & TCIF_TEXT && item.pszText)
        tab.text = item.pszText;
    if (item.mask & TCIF_IMAGE)
        tab.image = item.iImage;
    if (item.mask & TCIF_PARAM)
        tab.parameter = item.lParam;
    // Bits outside the state mask survive: state 1 with mask 2 and new state 2 gives 3.
    if (item.mask & TCIF_STATE)
        tab.state = (tab.state & ~item.dwStateMask) | (item.dwState & item.dwStateMask);
}

LRESULT TabControl::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Signed, so that -1 can be told from a large index. The point below is signed, too, since
    // coordinates left of or above the origin are negative; it has a meaning for mouse messages
    // only.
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
        // -1 is allowed and clears the selection.
        if (index != -1 && !Exists(index))
            return -1;
        m_selected = int(index);
        Layout();
        // It comes into sight.
        if (m_selected >= 0 && m_selected < m_first) {
            m_first = m_selected;
            Layout();
        } else if (m_arrows && m_selected >= 0) {
            const int end = int(Client().right) - 2 * GetSystemMetrics(SM_CXVSCROLL) - Scaled(4);
            // Scrolls on by one tab at a time until the selected one ends before the arrows.
            // Layout() moves the rectangles at each step, and it may hide the arrows.
            while (m_first < m_selected && m_tabs[size_t(m_selected)].rect.right > end &&
                   GetWindowLongPtrW(m_arrows, GWL_STYLE) & WS_VISIBLE) {
                const int before = m_first++;
                Layout();
                // Layout() has pushed m_first back to its limit, so further steps would change
                // nothing and the loop would not end.
                if (m_first == before)
                    break;
            }
        }
        return old;
    }
    case TCM_INSERTITEMW: {
        if (index < 0)
            return -1;
        // An index past the end appends the tab.
        const int place = int(std::min<LONG_PTR>(index, Count()));
        Tab tab;
        Change(tab, *reinterpret_cast<const TCITEM*>(lParam));
        m_tabs.insert(m_tabs.begin() + place, std::move(tab));
        // The selection follows its tab: with tab 1 selected, inserting at 0 or 1 makes it 2.
        // While nothing is selected, the new tab becomes the selected one.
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
        // Deleting the selected tab leaves none selected, and the parent isn't told. Choosing
        // another is left to the owner.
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
            // One place is kept for the closing zero: a buffer of 5 gets at most 4 characters.
            const size_t length = std::min(tab.text.size(), size_t(item.cchTextMax) - 1);
            std::copy_n(tab.text.data(), length, item.pszText);
            item.pszText[length] = 0;
        }
        // Image and parameter are filled in whatever the mask says; text and state need their
        // bits.
        item.iImage = tab.image;
        item.lParam = tab.parameter;
        if (item.mask & TCIF_STATE)
            item.dwState = tab.state & item.dwStateMask;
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
    case TCM_SETITEMSIZE: {
        // Zero in either half returns that measure to the automatic one. The width has an effect
        // only together with TCS_FIXEDWIDTH.
        const SIZE old = std::exchange(m_tabSize, SIZE{LOWORD(lParam), HIWORD(lParam)});
        Layout();
        return MAKELONG(old.cx, old.cy);
    }
    case TCM_HIGHLIGHTITEM:
        if (!Exists(index))
            return FALSE;
        m_tabs[wParam].state =
            lParam ? m_tabs[wParam].state | TCIS_HIGHLIGHTED : m_tabs[wParam].state & ~TCIS_HIGHLIGHTED;
        RedrawTabs();
        return TRUE;
    case TCM_GETEXTENDEDSTYLE: return m_extendedStyle;
    case TCM_SETEXTENDEDSTYLE: {
        // A mask of 0 means that the new value replaces the whole style.
        const DWORD mask = wParam ? DWORD(wParam) : ~DWORD(0), old = m_extendedStyle;
        m_extendedStyle = (old & ~mask) | (DWORD(lParam) & mask);
        Redraw();
        return old;
    }

    case WM_DPICHANGED_AFTERPARENT:
    case WM_STYLECHANGED:
    case WM_SIZE:
        Layout();
        // Layout() may have asked for the tabs alone, but the page's outline depends on the size
        // as well.
        Redraw();
        return 0;
    case WM_NCHITTEST: {
        POINT place = point;
        ScreenToClient(m_window, &place);
        // Outside the tabs the mouse goes to what lies beneath, so controls placed on the page get
        // their clicks even if they are siblings of this window.
        return TabAt(place) < 0 ? HTTRANSPARENT : HTCLIENT;
    }
    case WM_SETFONT: {
        // The base class goes first, because Layout() measures the texts with m_font.
        const LRESULT answer = Control::Handle(message, wParam, lParam);
        Layout();
        return answer;
    }
    case WM_HSCROLL: // from the arrows
        if (LOWORD(wParam) == SB_THUMBPOSITION) {
            // A rough limit for the moment; UpdateArrows() narrows it to the last useful tab
            // during the layout.
            m_first = std::clamp<int>(SHORT(HIWORD(wParam)), 0, std::max(Count() - 1, 0));
            Layout();
        }
        return 0;
    case WM_GETDLGCODE: return DLGC_WANTARROWS;
    case WM_SETFOCUS:
    case WM_KILLFOCUS: RedrawTabs(); return 0;
    case WM_LBUTTONDOWN:
        // A first click selects a tab, and a click on the selected one gives it the focus. Beside
        // the tabs the index is -1, which Select() ignores.
        if (const int tab = TabAt(point); tab == m_selected && tab >= 0)
            SetFocus(m_window);
        else
            Select(tab);
        return 0;
    case WM_MOUSEMOVE: {
        // The request for WM_MOUSELEAVE is used up once the mouse has left, so it is renewed at
        // each move. Otherwise the last hot tab would stay lit.
        TRACKMOUSEEVENT track{sizeof track, TME_LEAVE, m_window, 0};
        TrackMouseEvent(&track);
        if (const int tab = TabAt(point); std::exchange(m_hot, tab) != tab)
            RedrawTabs();
        return 0;
    }
    case WM_MOUSELEAVE:
        m_hot = -1;
        RedrawTabs();
        return 0;
    case WM_KEYDOWN:
        switch (wParam) {
        case VK_UP:
        // Stepping beyond either end gives an index that Select() refuses, so the keys stop there
        // and don't wrap around.
        case VK_LEFT: Select(m_selected - 1); return 0;
        case VK_DOWN:
        case VK_RIGHT: Select(m_selected + 1); return 0;
        case VK_HOME: Select(0); return 0;
        case VK_END: Select(Count() - 1); return 0;
        }
        break;
    }
    return Control::Handle(message, wParam, lParam);
}

// --- Painting

void TabControl::DrawLabel(HDC dc, const Tab& tab) const
{
    RECT text = tab.rect;
    InflateRect(&text, IsVertical() ? 0 : -Scaled(7), IsVertical() ? -Scaled(7) : 0);
    if (int width = 0, height = 0; m_images && tab.image >= 0) {
        ImageList_GetIconSize(m_images, &width, &height);
        if (IsVertical()) {
            const int x = (text.left + text.right - width) / 2;
            // The image stands where the text begins. Tabs on the left are read upwards, from the
            // bottom, and those on the right downwards, from the top.
            ImageList_Draw(m_images, tab.image, dc, x, IsFarSide() ? text.top : text.bottom - height, ILD_TRANSPARENT);
            (IsFarSide() ? text.top : text.bottom) += IsFarSide() ? height + Scaled(6) : -height - Scaled(6);
        } else {
            ImageList_Draw(m_images, tab.image, dc, text.left, (text.top + text.bottom - height) / 2, ILD_TRANSPARENT);
            text.left += width + Scaled(6);
        }
    }
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, GetSysColor(IsEnabled() ? COLOR_BTNTEXT : COLOR_GRAYTEXT));
    if (!IsVertical()) {
        DrawTextW(dc, tab.text.c_str(), int(tab.text.size()), &text,
                  DT_SINGLELINE | DT_VCENTER | (HiddenCues() & UISF_HIDEACCEL ? UINT(DT_HIDEPREFIX) : 0));
        return;
    }
    LOGFONT turned{};
    TEXTMETRIC metrics{};
    GetObjectW(GetCurrentObject(dc, OBJ_FONT), sizeof turned, &turned);
    GetTextMetricsW(dc, &metrics);
    // In tenths of a degree, anticlockwise: 900 runs upwards and 2700 downwards.
    turned.lfEscapement = turned.lfOrientation = IsFarSide() ? 2700 : 900;
    HFONT font = CreateFontIndirectW(&turned);
    HGDIOBJ old = SelectObject(dc, font);
    // Centres the line across the tab: 27 wide with a text height of 16 leaves 5. The letters'
    // tops face right when the text runs downwards, so that side measures from the right edge.
    const int half = (text.right - text.left - metrics.tmHeight) / 2;
    if (IsFarSide())
        ExtTextOutW(dc, text.right - half, text.top, 0, nullptr, tab.text.c_str(), UINT(tab.text.size()), nullptr);
    else
        ExtTextOutW(dc, text.left + half, text.bottom, 0, nullptr, tab.text.c_str(), UINT(tab.text.size()), nullptr);
    // A font must not be deleted while it is selected.
    SelectObject(dc, old);
    DeleteObject(font);
}

void TabControl::DrawTab(HDC dc, int index) const
{
    const Tab& tab = m_tabs[size_t(index)];
    const bool isSelected = index == m_selected;
    RECT rect = tab.rect;
    // The owner gets the plain rectangle, without the enlargement that a selected tab has below,
    // and finds the tab's parameter in itemData.
    if (Has(TCS_OWNERDRAWFIXED)) {
        DRAWITEMSTRUCT item{};
        item.CtlType = ODT_TAB;
        item.CtlID = UINT(GetDlgCtrlID(m_window));
        item.itemID = UINT(index);
        item.itemAction = ODA_DRAWENTIRE;
        item.itemState = isSelected ? UINT(ODS_SELECTED) : 0;
        item.hwndItem = m_window;
        item.hDC = dc;
        item.rcItem = rect;
        item.itemData = ULONG_PTR(tab.parameter);
        SendMessageW(Parent(), WM_DRAWITEM, item.CtlID, reinterpret_cast<LPARAM>(&item));
        return;
    }
    if (Has(TCS_BUTTONS)) {
        const FaceColors colors = ButtonColors(!IsEnabled()     ? Mood::Disabled
                                               : index == m_hot ? Mood::Hot
                                                                : Mood::Normal,
                                               false, isSelected || tab.state & TCIS_BUTTONPRESSED);
        Fill(dc, rect, colors.face);
        Outline(dc, rect, colors.border, LineWidth());
        DrawLabel(dc, tab);
        return;
    }
    const COLORREF face = GetSysColor(COLOR_3DFACE), shadow = GetSysColor(COLOR_3DSHADOW), line = Mix(face, shadow, 60);
    // The selected tab is larger, and open towards the page like all others.
    if (isSelected)
        InflateRect(&rect, Scaled(2), Scaled(2));
    RECT frame = rect;
    // The edge towards the page, wherever the page lies; sign points in its direction.
    LONG& inner = IsVertical() ? (IsFarSide() ? frame.left : frame.right) : (IsFarSide() ? frame.top : frame.bottom);
    const int sign = IsFarSide() ? -1 : 1;
    // The enlarged tab is drawn back until it covers just the page's border line. With no scaling
    // and a line of 1, a tab from 2 to 29 grows to 31 and comes back to 30, and the border lies
    // from 29 to 30.
    if (isSelected)
        inner += sign * (LineWidth() - Scaled(2));
    rect = frame;
    inner += sign * LineWidth();
    Fill(dc, rect, isSelected || index == m_hot ? face : Mix(face, shadow, 12));
    const int saved = SaveDC(dc);
    // The frame reaches one line further than the filled area. Clipping cuts off that side, which
    // leaves the tab open towards the page.
    IntersectClipRect(dc, rect.left, rect.top, rect.right, rect.bottom);
    Outline(dc, frame, line, LineWidth());
    RestoreDC(dc, saved);

    // The label uses the tab's own rectangle, so the text doesn't move when the tab is selected.
    DrawLabel(dc, tab);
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
    if (IsVertical())
        (IsFarSide() ? page.right : page.left) += IsFarSide() ? -StripHeight() : StripHeight();
    else
        (IsFarSide() ? page.bottom : page.top) += IsFarSide() ? -StripHeight() : StripHeight();
    if (!Has(TCS_BUTTONS))
        Outline(dc, page, Mix(face, GetSysColor(COLOR_3DSHADOW), 60), LineWidth());
    // The selected tab comes last, because it overlaps its neighbours and the page's border. It is
    // left out if it is scrolled out of sight.
    for (int i = m_first; i < Count(); ++i)
        if (i != m_selected)
            DrawTab(dc, i);
    if (Exists(m_selected) && m_selected >= m_first)
        DrawTab(dc, m_selected);
}

const SystemClass g_tabControl(WC_TABCONTROLW, ControlProcedure<TabControl>, CS_DBLCLKS, sizeof(void*));

}

}
