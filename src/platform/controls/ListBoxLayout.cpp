// Where the items of a list box stand, its scroll bars and its picture.
#include <algorithm>

#include "platform/base/Geometry.h"
#include "platform/controls/ListBox.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"
#include "platform/user/Dialogs.h"
#include "platform/user/OwnerDraw.h"
#include "platform/user/TrackedPosition.h"

namespace platform
{

SIZE ListBox::ClientSize() const
{
    RECT client = Client();
    return {client.right, client.bottom};
}

int ListBox::HeightOf(int index) const
{
    // At least 1, as callers divide by it. An index without an item gets the common height, so
    // HeightOf(0) works in an empty list.
    return HasHeights() && IsItem(index) ? std::max(m_items[size_t(index)].height, 1) : std::max(m_itemHeight, 1);
}

int ListBox::Rows() const
{
    return std::max(int(ClientSize().cy) / HeightOf(0), 1);
}

int ListBox::ColumnWidth() const
{
    return std::max(m_columnWidth, 1);
}

// With columns this counts whole columns times rows. With heights of their own, items are added
// until one no longer fits: heights of 20, 30 and 40 in 60 pixels give 2. One item taller than the
// window still counts as a page of 1, so paging moves on.
int ListBox::PageFrom(int top) const
{
    SIZE client = ClientSize();
    if (Has(LBS_MULTICOLUMN))
        return Rows() * std::max(int(client.cx) / ColumnWidth(), 1);
    if (!HasHeights())
        return Rows();
    int count = 0;
    for (int height = 0; top + count < Count(); ++count)
        if ((height += HeightOf(top + count)) > client.cy)
            break;
    return std::max(count, 1);
}

// The highest index that can stand at the top while the last item is in sight.
int ListBox::LastTop() const
{
    int count = Count();
    if (Has(LBS_MULTICOLUMN)) {
        // Columns are rounded up, and the result is the first item of one. 23 items in 5 rows make
        // 5 columns; if 3 fit, the last top is (5 - 3) * 5 = 10.
        int rows = Rows(), columns = (count + rows - 1) / rows;
        return std::max(columns - PageFrom(0) / rows, 0) * rows;
    }
    if (!HasHeights())
        return std::max(count - Rows(), 0);
    // Goes back from the end while whole items fit. If not even the last one fits, the clamp makes
    // it the top item itself.
    int top = count, height = ClientSize().cy;
    while (top > 0 && (height -= HeightOf(top - 1)) >= 0)
        --top;
    return std::clamp(top, 0, std::max(count - 1, 0));
}

RECT ListBox::RectOf(int index) const
{
    SIZE client = ClientSize();
    if (Has(LBS_MULTICOLUMN)) {
        int rows = Rows(), place = index - m_top;
        // Items before the top have a negative place, and C++ division rounds towards zero, so
        // this rounds down by hand. With 5 rows, place -1 gives column -1 and row 4, the bottom of
        // the column to the left.
        int column = place >= 0 ? place / rows : (place - rows + 1) / rows;
        int row = place - column * rows;
        int x = column * ColumnWidth(), y = row * m_itemHeight;
        return {x, y, x + ColumnWidth(), y + m_itemHeight};
    }
    int y = 0;
    if (!HasHeights())
        y = (index - m_top) * m_itemHeight;
    // Heights are added up between the top and the item, downwards here and upwards in the next
    // loop. Just one of the two runs, or neither for the top item.
    for (int other = m_top; HasHeights() && other < index; ++other)
        y += HeightOf(other);
    for (int other = index; HasHeights() && other < m_top; ++other)
        y -= HeightOf(other);
    // At least as wide as the window, so that a highlight reaches its right edge also when the
    // texts are short.
    return {-m_left, y, std::max<int>(client.cx, m_extent - m_left), y + HeightOf(index)};
}

// The nearest item when the point is beside all.
int ListBox::ItemAt(POINT point, bool& isOutside) const
{
    SIZE client = ClientSize();
    isOutside = point.x < 0 || point.y < 0 || point.x >= client.cx || point.y >= client.cy;
    int count = Count(), index;
    if (Has(LBS_MULTICOLUMN)) {
        int column = std::max<int>(point.x, 0) / ColumnWidth();
        index = m_top + column * Rows() + std::clamp(int(point.y) / m_itemHeight, 0, Rows() - 1);
    } else if (!HasHeights()) {
        index = m_top + std::clamp<int>(point.y, 0, client.cy) / m_itemHeight;
    } else {
        index = m_top;
        for (int y = HeightOf(index); y <= point.y && index < count; y += HeightOf(index))
            ++index;
    }
    // Empty room after the last item counts as outside, though the last item is the answer. An
    // empty list answers 0 with isOutside set, so callers check IsItem as well.
    if (index >= count) {
        isOutside = true;
        index = count - 1;
    }
    return std::max(index, 0);
}

// --- Scrolling

void ListBox::SetTop(int index)
{
    int top = std::clamp(index, 0, LastTop());
    // Columns scroll whole: the top is the first item of a column.
    if (Has(LBS_MULTICOLUMN))
        top -= top % Rows();
    // Noted even if the top doesn't move, so that RestoreTop goes by the latest scrolling.
    m_wantedTop = top;
    if (top == m_top)
        return;
    // Must be set before UpdateBars, which puts the bar where m_top says.
    m_top = top;
    UpdateBars();
    Changed();
}

void ListBox::RestoreTop()
{
    // SetTop overwrites the wish with what was possible, so it is put back. If 40 is wanted and
    // only 30 can be reached for now, the list stands at 30, and a later call with less room
    // returns to 40.
    const int wanted = m_wantedTop;
    SetTop(wanted);
    m_wantedTop = wanted;
}

void ListBox::SetLeft(int left)
{
    // When everything fits, the upper limit is 0 and the list goes back to its left edge.
    left = std::clamp(left, 0, std::max(m_extent - int(ClientSize().cx), 0));
    if (left == m_left)
        return;
    m_left = left;
    UpdateBars();
    Changed();
}

void ListBox::ShowItem(int index)
{
    if (!IsItem(index))
        return;
    if (index < m_top) {
        SetTop(index);
        return;
    }
    int page = PageFrom(m_top);
    if (index < m_top + page)
        return;
    if (Has(LBS_MULTICOLUMN)) {
        // The item's column becomes the last whole one in sight. With 5 rows and a page of 15,
        // item 17 gives (3 + 1) * 5 - 15 = 5, which shows items 5 to 19.
        SetTop((index / Rows() + 1) * Rows() - page);
        return;
    }
    // The item becomes the last one that is wholly in sight.
    int top = index, height = ClientSize().cy - HeightOf(index);
    // In 100 pixels with lines of 20, item 9 leaves 80, room for four more, so the top becomes 5.
    while (top > 0 && (height -= HeightOf(top - 1)) >= 0)
        --top;
    SetTop(top);
}

void ListBox::UpdateBars()
{
    // Showing or hiding a bar changes the client area, and the size message for that can lead back
    // here.
    if (m_isUpdatingBars)
        return;
    m_isUpdatingBars = true;
    const bool isColumns = Has(LBS_MULTICOLUMN), isKept = Has(LBS_DISABLENOSCROLL);
    // Bars that are only there because they take room themselves go.
    if (const RECT room = ClientWithoutBars(); !isKept && Style() & (WS_HSCROLL | WS_VSCROLL)) {
        // Counted from the room without bars, which Rows() can't tell. Five lines of 20 pixels
        // with an extent of 95 fit into 100 by 100, yet either bar would take so much room that
        // the other one is needed too.
        const int rows = std::max(int(room.bottom) / HeightOf(0), 1);
        int height = 0;
        for (int index = 0; !isColumns && index < Count() && height <= room.bottom; ++index)
            height += HeightOf(index);
        const bool fits = isColumns ? (Count() + rows - 1) / rows <= std::max(int(room.right) / ColumnWidth(), 1)
                                    : m_extent <= room.right && height <= room.bottom;
        if (fits)
            ShowScrollBar(m_window, SB_BOTH, FALSE);
    }
    // Each bar takes room from the other, and from the columns.
    for (int pass = 0; pass < 2; ++pass) {
        SCROLLINFO info{sizeof(info), SIF_ALL & ~UINT(SIF_TRACKPOS), 0, 0, 0, 0, 0};
        info.fMask |= isKept ? UINT(SIF_DISABLENOSCROLL) : 0;
        // Measured anew in each pass, since the calls below may have just shown or hidden a bar.
        const int rows = Rows();
        info.nMax = std::max(isColumns ? (Count() - 1) / rows : m_extent - 1, 0);
        info.nPage = UINT(isColumns ? PageFrom(0) / rows : ClientSize().cx);
        info.nPos = isColumns ? m_top / rows : m_left;
        if (m_bars[SB_HORZ])
            SetScrollInfo(m_window, SB_HORZ, &info, TRUE);
        if (!m_bars[SB_VERT] || isColumns)
            continue;
        info.nMax = std::max(Count() - 1, 0);
        // The system lets a bar go up to nMax - nPage + 1, and this page makes that LastTop()
        // whatever the heights are. With 50 items and a last top of 42, the page is 8 and the end
        // 49 - 8 + 1 = 42.
        info.nPage = UINT(std::max(Count() - LastTop(), 1));
        info.nPos = m_top;
        SetScrollInfo(m_window, SB_VERT, &info, TRUE);
    }
    m_isUpdatingBars = false;
}

void ListBox::Scroll(int bar, int code, int position)
{
    bool isColumns = Has(LBS_MULTICOLUMN);
    bool isSideways = bar == SB_HORZ && !isColumns;
    // Sideways scrolling counts pixels, the rest counts items; with columns, one step is a whole
    // column of them. The left and right codes have the values of the up and down ones, so one
    // switch serves both bars.
    int unit = isSideways ? Scaled(16) : isColumns ? Rows() : 1;
    // A page leaves one line of the old view in sight, except with columns.
    int page = isSideways ? int(ClientSize().cx) : std::max(PageFrom(m_top) - (isColumns ? 0 : 1), 1);
    int now = isSideways ? m_left : m_top;
    SCROLLINFO info{sizeof(info), SIF_TRACKPOS, 0, 0, 0, 0, 0};
    switch (code) {
    case SB_LINEUP: now -= unit; break;
    case SB_LINEDOWN: now += unit; break;
    case SB_PAGEUP: now -= page; break;
    case SB_PAGEDOWN: now += page; break;
    case SB_TOP: now = 0; break;
    // Past any end; SetTop and SetLeft bring it back into range.
    case SB_BOTTOM: now = 0x3FFFFFFF; break;
    case SB_THUMBTRACK:
    case SB_THUMBPOSITION:
        GetScrollInfo(m_window, bar, &info);
        // The message carries only 16 bits of the position, so the bar is asked too. With columns
        // it counts columns, while m_top counts items.
        now = TrackedPosition(info, position) * (isColumns ? unit : 1);
        break;
    default: return;
    }
    isSideways ? SetLeft(now) : SetTop(now);
    // Paints at once, so that the items keep up with the thumb while it is dragged.
    UpdateWindow(m_window);
}

// Lists show whole lines, unless they are told to keep their height. Other lines are fitted into the height that was
// given, not into what was left of it.
void ListBox::FitHeight()
{
    if (Has(LBS_NOINTEGRALHEIGHT) || HasHeights() || m_combo)
        return;
    RECT window{};
    GetWindowRect(m_window, &window);
    const int height = window.bottom - window.top;
    // A height that wasn't fitted here came from outside and is the new wish. Without this check,
    // each fitting would start from the last one and the list would shrink step by step.
    if (height != m_fittedHeight)
        m_givenHeight = height;
    const int edges = height - ClientSize().cy, room = m_givenHeight - edges;
    // The edges are all that isn't client area, a horizontal bar included. Given 110 with edges of
    // 4 and lines of 20, the room is 106 and the window becomes 104. If not one line fits, the
    // given height stays.
    m_fittedHeight = room < HeightOf(0) ? m_givenHeight : m_givenHeight - room % HeightOf(0);
    if (m_fittedHeight != height)
        SetWindowPos(m_window, nullptr, 0, 0, window.right - window.left, m_fittedHeight,
                     SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

bool ListBox::GivePlace(RECT& place) const
{
    GetWindowRect(m_window, &place);
    // True only while the window still has its fitted height; then the place has the height that
    // was given, so that a caller who scales it doesn't start from the shortened one.
    if (place.bottom - place.top != m_fittedHeight)
        return false;
    place.bottom = place.top + m_givenHeight;
    return true;
}

// --- Painting

void ListBox::Erase(HDC dc)
{
    int saved = SaveDC(dc);
    HBRUSH background = AskColors(dc, WM_CTLCOLORLISTBOX);
    RECT client = Client();
    FillRect(dc, &client, background);
    RestoreDC(dc, saved);
}

void ListBox::RedrawItem(int index)
{
    if (!IsItem(index))
        return;
    RECT rect = RectOf(index);
    // Without erasing, to avoid flicker: Paint fills the whole rectangle of an item that it draws
    // itself.
    InvalidateRect(m_window, &rect, FALSE);
}

void ListBox::AskOwner(HDC dc, int index, const RECT& rect)
{
    const Item& item = m_items[size_t(index)];
    UINT cues = HiddenCues();
    DRAWITEMSTRUCT draw{};
    draw.CtlType = ODT_LISTBOX;
    draw.CtlID = UINT(GetDlgCtrlID(m_window));
    draw.itemID = UINT(index);
    draw.itemAction = ODA_DRAWENTIRE;
    // The item under the mouse in an open list counts here, not only the real selection.
    if (LooksSelected(index))
        draw.itemState |= ODS_SELECTED;
    if (index == m_caret && HasFocus())
        draw.itemState |= ODS_FOCUS;
    if (!IsEnabled())
        draw.itemState |= ODS_DISABLED;
    if (cues & UISF_HIDEFOCUS)
        draw.itemState |= ODS_NOFOCUSRECT;
    draw.hwndItem = m_window;
    draw.hDC = dc;
    draw.rcItem = rect;
    draw.itemData = item.data;
    // Fonts and colours that the owner selects must not stay for the next item.
    int saved = SaveDC(dc);
    SendMessageW(Parent(), WM_DRAWITEM, draw.CtlID, reinterpret_cast<LPARAM>(&draw));
    RestoreDC(dc, saved);
}

void ListBox::DrawLabel(HDC dc, const Item& item, const RECT& rect) const
{
    int x = rect.left + Scaled(3);
    TEXTMETRIC metrics{};
    GetTextMetricsW(dc, &metrics);
    int y = rect.top + (rect.bottom - rect.top - metrics.tmHeight) / 2;
    if (!Has(LBS_USETABSTOPS)) {
        ExtTextOutW(dc, x, y, ETO_CLIPPED, &rect, item.text.c_str(), UINT(item.text.size()), nullptr);
        return;
    }
    std::vector<int> stops;
    // A dialog unit is a quarter of the average character width: 32 units at a width of 6 are 48
    // pixels.
    for (int units : m_tabs)
        stops.push_back(MulDiv(units, metrics.tmAveCharWidth, 4));
    // A single stop repeats at its distance, here every eight average characters.
    if (stops.empty())
        stops.push_back(8 * metrics.tmAveCharWidth);
    // Tabs are counted from the start of the text, so its columns move along when the list scrolls
    // sideways.
    TabbedTextOutW(dc, x, y, item.text.c_str(), int(item.text.size()), int(stops.size()), stops.data(), x);
}

void ListBox::Paint(HDC dc, const RECT& client)
{
    HBRUSH background = AskColors(dc, WM_CTLCOLORLISTBOX);
    // Read after AskColors, which lets the owner set the text colour in the DC.
    COLORREF text = IsEnabled() ? GetTextColor(dc) : GetSysColor(COLOR_GRAYTEXT);
    bool showsFocus = HasFocus() && !(HiddenCues() & UISF_HIDEFOCUS);
    // WM_DRAWITEM runs the owner's code, which may destroy the list or delete items, so both
    // conditions are checked for each item.
    for (int index = m_top; IsAlive() && index < Count(); ++index) {
        RECT rect = RectOf(index);
        // Items follow each other downwards, or column by column to the right, so the first one
        // past the edge ends the loop.
        if (rect.top >= client.bottom || rect.left >= client.right)
            break;
        if (!RectVisible(dc, &rect))
            continue;
        if (IsOwnerDrawn()) {
            AskOwner(dc, index, rect);
            continue;
        }
        bool isSelected = LooksSelected(index) && !Has(LBS_NOSEL);
        if (isSelected)
            Fill(dc, rect, GetSysColor(COLOR_HIGHLIGHT));
        else
            FillRect(dc, &rect, background);
        SetTextColor(dc, isSelected ? GetSysColor(COLOR_HIGHLIGHTTEXT) : text);
        SetBkMode(dc, TRANSPARENT);
        DrawLabel(dc, m_items[size_t(index)], rect);
        if (showsFocus && index == m_caret)
            DrawFocus(dc, rect);
    }
}

}
