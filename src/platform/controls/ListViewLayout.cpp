// Where the items of a list view are, its header and its scroll bars.
#include <algorithm>

#include "platform/base/Geometry.h"
#include "platform/controls/ListView.h"
#include "platform/gdi/ImageLists.h"
#include "platform/gdi/Text.h"

namespace platform
{

namespace
{

// At 96 DPI
constexpr int Padding = 4;
constexpr int RowSpace = 6; // above and below a row's text together
// The most lines an icon's label gets; CellSize leaves room for as many.
constexpr int LabelLines = 2;
constexpr int TileWidth = 220;
// A longer name does not widen the cells of the list any further.
constexpr int WidestInList = 320;
// For columns inserted without a width, and for cells whose text has not been measured.
constexpr int DefaultColumn = 50;

}

// The header is what keeps the columns, so their number is asked of it. Before the first column is
// inserted there is no header, and the answer is 0.
int ListView::Columns() const
{
    return m_header ? int(SendMessageW(m_header, HDM_GETITEMCOUNT, 0, 0)) : 0;
}

// --- Header

void ListView::MakeHeader()
{
    if (m_header || !IsAlive())
        return;
    // Created hidden and without a size; LayOut places it and shows it in the report view. A
    // second call does nothing, so each inserted column may ask for the header.
    DWORD style = WS_CHILD | HDS_HORZ | HDS_FULLDRAG | HDS_HOTTRACK | (Has(LVS_NOSORTHEADER) ? 0 : HDS_BUTTONS) |
                  (HasEx(LVS_EX_HEADERDRAGDROP) ? HDS_DRAGDROP : 0);
    m_header = CreateWindowExW(0, WC_HEADERW, nullptr, style, 0, 0, 0, 0, m_window, nullptr, nullptr, nullptr);
    SendMessageW(m_header, WM_SETFONT, reinterpret_cast<WPARAM>(m_font), 0);
    LayOut();
}

LRESULT ListView::HandleHeader(const NMHEADER& note)
{
    switch (note.hdr.code) {
    // The header also sends this after HDM_SETITEM, which is why SetColumnWidth and LVM_SETCOLUMNW
    // do not call Changed themselves.
    case HDN_ITEMCHANGED: Changed(); return 0;
    case HDN_ITEMCLICK:
        m_labelEdit.End(true); // sorting would lose what was written
        if (IsAlive())
            NotifyItem(LVN_COLUMNCLICK, -1, note.iItem);
        return 0;
    case HDN_DIVIDERDBLCLICK: SetColumnWidth(note.iItem, LVSCW_AUTOSIZE); return 0;
    // These leave the switch without returning, so that the parent's answer below can refuse the
    // drag. Notification codes run downwards, which is why that range goes from HDN_BEGINDRAG down
    // to HDN_TRACK.
    case HDN_BEGINDRAG:
    case HDN_BEGINTRACK: m_labelEdit.End(true); break;
    }
    // What the header asks about, the list's parent may know.
    if (const UINT code = note.hdr.code; code <= HDN_BEGINDRAG && code >= HDN_TRACK)
        return SendMessageW(Parent(), WM_NOTIFY, note.hdr.idFrom, reinterpret_cast<LPARAM>(&note));
    return 0;
}

// Measures the text of every item, so it takes longer the longer the list is. At 96 DPI a widest
// text of 80 in column 1 needs 80 + 12 = 92; a title of 90 with 20 beside it makes that 110.
int ListView::FittingWidth(int column, bool withTitle)
{
    int width = 0;
    for (int index = 0; index < Count(); ++index)
        width = std::max(width, TextWidth(TextOf(index, column)));
    width += 2 * Scaled(6); // as much as is left free beside it
    // The first column also holds the pictures.
    if (column == 0)
        width += int(IconSize().cx + StateSize().cx) + Scaled(Padding);
    if (withTitle) {
        WCHAR title[260]{};
        HDITEM item{};
        item.mask = HDI_TEXT;
        item.pszText = title;
        item.cchTextMax = 260;
        SendMessageW(m_header, HDM_GETITEMW, WPARAM(column), reinterpret_cast<LPARAM>(&item));
        width = std::max(width, TextWidth(title) + Scaled(5 * Padding));
    }
    return width;
}

void ListView::SetColumnWidth(int column, int width)
{
    // Also covers a list without a header, whose number of columns is 0.
    if (column < 0 || column >= Columns())
        return;
    HDITEM item{};
    item.mask = HDI_WIDTH;
    // Negative widths are requests to fit the column to its texts, with LVSCW_AUTOSIZE_USEHEADER
    // to its title as well.
    item.cxy = width >= 0 ? width : FittingWidth(column, width == LVSCW_AUTOSIZE_USEHEADER);
    SendMessageW(m_header, HDM_SETITEMW, WPARAM(column), reinterpret_cast<LPARAM>(&item));
}

LRESULT ListView::HandleColumns(UINT message, WPARAM wParam, LPARAM lParam)
{
    int column = int(wParam);
    // The two structures mark their valid fields with different bits, so each is translated by
    // itself. The alignment bits are the same in both, and HDF_STRING is added to make the title
    // appear.
    auto toHeader = [](const LVCOLUMN& given) {
        HDITEM item{};
        item.mask = (given.mask & LVCF_FMT ? HDI_FORMAT : 0) | (given.mask & LVCF_WIDTH ? HDI_WIDTH : 0) |
                    (given.mask & LVCF_TEXT ? HDI_TEXT : 0) | (given.mask & LVCF_IMAGE ? HDI_IMAGE : 0) |
                    (given.mask & LVCF_ORDER ? HDI_ORDER : 0);
        item.fmt = (given.fmt & (LVCFMT_JUSTIFYMASK | HDF_IMAGE | HDF_BITMAP_ON_RIGHT)) | HDF_STRING;
        item.cxy = given.cx;
        item.pszText = given.pszText;
        item.cchTextMax = given.cchTextMax;
        item.iImage = given.iImage;
        item.iOrder = given.iOrder;
        return item;
    };
    switch (message) {
    case LVM_GETHEADER: return reinterpret_cast<LRESULT>(m_header);
    case LVM_INSERTCOLUMNW: {
        const auto& given = *reinterpret_cast<const LVCOLUMN*>(lParam);
        MakeHeader();
        HDITEM item = toHeader(given);
        if (!(item.mask & HDI_WIDTH))
            item.cxy = Scaled(DefaultColumn);
        // The width is marked valid even when it was not given, so the default takes effect.
        item.mask |= HDI_WIDTH | HDI_FORMAT;
        // The header decides the real index, for instance when the wanted one lies beyond the end,
        // and the cells must follow that.
        column = int(SendMessageW(m_header, HDM_INSERTITEMW, wParam, reinterpret_cast<LPARAM>(&item)));
        // Cells are stored by column, so those at and behind the new one move up. A row with 2
        // cells gets an empty one between them for column 1, and needs nothing for column 2. Cells
        // of column 0 stay in place.
        for (const auto& row : m_items)
            if (column > 0 && size_t(column) < row->cells.size())
                row->cells.insert(row->cells.begin() + column, Cell());
        Changed();
        return column;
    }
    case LVM_DELETECOLUMN:
        if (!m_header || !SendMessageW(m_header, HDM_DELETEITEM, wParam, 0))
            return FALSE;
        // The counterpart of inserting: later cells move down, and those of column 0 stay with
        // their items.
        for (const auto& row : m_items)
            if (column > 0 && size_t(column) < row->cells.size())
                row->cells.erase(row->cells.begin() + column);
        Changed();
        return TRUE;
    case LVM_SETCOLUMNW: {
        HDITEM item = toHeader(*reinterpret_cast<const LVCOLUMN*>(lParam));
        return m_header && SendMessageW(m_header, HDM_SETITEMW, wParam, reinterpret_cast<LPARAM>(&item));
    }
    case LVM_GETCOLUMNW: {
        auto& wanted = *reinterpret_cast<LVCOLUMN*>(lParam);
        // The caller's text buffer is handed on to the header, so the title needs no copying back.
        HDITEM item = toHeader(wanted);
        if (!m_header || !SendMessageW(m_header, HDM_GETITEMW, wParam, reinterpret_cast<LPARAM>(&item)))
            return FALSE;
        wanted.fmt = item.fmt & LVCFMT_JUSTIFYMASK;
        wanted.cx = item.cxy;
        wanted.iSubItem = column;
        wanted.iOrder = item.iOrder;
        wanted.iImage = item.iImage;
        return TRUE;
    }
    case LVM_GETCOLUMNORDERARRAY: return m_header && SendMessageW(m_header, HDM_GETORDERARRAY, wParam, lParam);
    case LVM_SETCOLUMNORDERARRAY: return m_header && SendMessageW(m_header, HDM_SETORDERARRAY, wParam, lParam);
    case LVM_GETCOLUMNWIDTH: {
        HDITEM item{};
        item.mask = HDI_WIDTH;
        // Outside the report view all items share one cell width, given as that of column 0.
        if (!IsReport())
            return column == 0 ? CellSize().cx : 0;
        return SendMessageW(m_header, HDM_GETITEMW, wParam, reinterpret_cast<LPARAM>(&item)) ? item.cxy : 0;
    }
    case LVM_SETCOLUMNWIDTH: {
        // The width is the signed low word, so that LVSCW_AUTOSIZE and its like arrive as negative
        // numbers.
        int width = SHORT(LOWORD(DWORD_PTR(lParam)));
        if (!IsReport()) {
            // A negative or zero width becomes 0, which makes LayOut measure the names anew in the
            // views that use it.
            m_listWidth = std::max(width, 0);
            Changed();
            return TRUE;
        }
        SetColumnWidth(column, width);
        return TRUE;
    }
    default: return 0;
    }
}

void ListView::FollowResolution()
{
    const int dpi = int(GetDpiForWindow(m_window)), before = std::exchange(m_dpi, dpi);
    TakeNewTitleFont(m_window, m_font);
    // The new check images are in place before the old ones are destroyed. Images that came from
    // the owner are left alone.
    if (m_ownsChecks)
        ImageList_Destroy(std::exchange(m_images[LVSIL_STATE], CreateCheckImages(0)));
    // Widths are converted just when the scale differs. In the report view a column of 100 pixels
    // at 96 DPI becomes 150 at 144.
    const int columns = m_header && before != dpi ? int(SendMessageW(m_header, HDM_GETITEMCOUNT, 0, 0)) : 0;
    for (int column = 0; column < columns; ++column)
        SetColumnWidth(column, MulDiv(int(HandleColumns(LVM_GETCOLUMNWIDTH, WPARAM(column), 0)), dpi, before));
}

// --- Sizes

int ListView::TextWidth(const std::u16string& text) const
{
    // The old font goes back before the context is released. Without a font of its own the list
    // measures with the one the context has.
    HDC dc = GetDC(m_window);
    HGDIOBJ old = m_font ? SelectObject(dc, m_font) : nullptr;
    SIZE size{};
    GetTextExtentPoint32W(dc, text.c_str(), int(text.size()), &size);
    if (old)
        SelectObject(dc, old);
    ReleaseDC(m_window, dc);
    return size.cx;
}

// Without an image list the large views keep room for a system icon, while the small ones get
// zero, which callers take as no icon at all.
SIZE ListView::IconSize() const
{
    bool isLarge = View() == LV_VIEW_ICON || View() == LV_VIEW_TILE;
    int width = 0, height = 0;
    if (HIMAGELIST images = m_images[isLarge ? LVSIL_NORMAL : LVSIL_SMALL])
        ImageList_GetIconSize(images, &width, &height);
    else if (isLarge)
        width = height = GetSystemMetrics(SM_CXICON);
    return {width, height};
}

SIZE ListView::StateSize() const
{
    int width = 0, height = 0;
    if (m_images[LVSIL_STATE])
        ImageList_GetIconSize(m_images[LVSIL_STATE], &width, &height);
    return {width, height};
}

// Row height is a divisor throughout the layout, so it must be up to date before LayOut and is at
// least 1. The tallest of text, icon and state image decides: at 96 DPI, text 15 high and icons of
// 16 give the larger of 21 and 18.
void ListView::Measure()
{
    const TEXTMETRIC metrics = FontMetrics();
    m_textHeight = std::max(int(metrics.tmHeight), 1);
    int image = m_images[LVSIL_SMALL] ? int(IconSize().cy) : 0;
    m_rowHeight = std::max({m_textHeight + Scaled(RowSpace), image + Scaled(2), int(StateSize().cy) + Scaled(2)});
}

SIZE ListView::CellSize() const
{
    SIZE icon = IconSize();
    int state = int(StateSize().cx);
    switch (View()) {
    case LV_VIEW_ICON: {
        // The free space around an icon is what the system leaves around its own. With a spacing
        // of 75 and system icons of 32, an icon 48 wide gets 48 + 43 = 91 pixels, and the state
        // image comes on top.
        int side = GetSystemMetrics(SM_CXICONSPACING) - GetSystemMetrics(SM_CXICON);
        return {icon.cx + side + state, icon.cy + LabelLines * m_textHeight + Scaled(3 * Padding)};
    }
    case LV_VIEW_TILE: return {Scaled(TileWidth), std::max(int(icon.cy), 2 * m_textHeight) + Scaled(2 * Padding)};
    default: {
        // A name 400 pixels wide at 96 DPI counts as 320 in the cell.
        int text = m_listWidth ? m_listWidth : Scaled(DefaultColumn);
        return {std::min(text, Scaled(WidestInList)) + icon.cx + state + Scaled(5 * Padding), m_rowHeight};
    }
    }
}

// While the flag is set, Room answers with the client area without bars, and through it PerLine
// and Extent do too. It must be off again before anything is placed.
bool ListView::FitsWithoutBars()
{
    m_isWithoutBars = true;
    const SIZE extent = Extent();
    const RECT room = Room();
    m_isWithoutBars = false;
    // In the list view a single column wider than the window counts as fitting, because scrolling
    // goes by whole columns and could not show more of it.
    const LONG width = std::max<LONG>(room.right - room.left, View() == LV_VIEW_LIST ? UnitOf(SB_HORZ) : 0);
    return extent.cx <= width && extent.cy <= room.bottom - room.top;
}

RECT ListView::Room() const
{
    RECT room = m_isWithoutBars ? ClientWithoutBars() : Client();
    // Asks the header's own style bit, which is set even while the list itself is hidden. The top
    // is held at the bottom edge, so a very low window has no room rather than a negative one.
    if (IsReport() && m_header && GetWindowLongPtrW(m_header, GWL_STYLE) & WS_VISIBLE) {
        RECT header{};
        GetWindowRect(m_header, &header);
        room.top = std::min(room.top + header.bottom - header.top, room.bottom);
    }
    return room;
}

int ListView::PerLine() const
{
    RECT room = Room();
    SIZE cell = CellSize();
    int size =
        View() == LV_VIEW_LIST ? int((room.bottom - room.top) / cell.cy) : int((room.right - room.left) / cell.cx);
    // At least 1, since others divide by it and a window may be narrower than one cell.
    return std::max(size, 1);
}

SIZE ListView::Extent() const
{
    if (IsReport()) {
        int width = 0;
        RECT last{};
        if (int columns = Columns()) {
            // Columns can be dragged into another order, so the width ends with the one shown
            // last, not the one with the highest index.
            const LRESULT column = SendMessageW(m_header, HDM_ORDERTOINDEX, WPARAM(columns - 1), 0);
            if (SendMessageW(m_header, HDM_GETITEMRECT, WPARAM(column), reinterpret_cast<LPARAM>(&last)))
                width = last.right;
        }
        return {width, Count() * m_rowHeight};
    }
    SIZE cell = CellSize();
    // Rounded up: 10 items at 4 a line need 3 lines, and an empty list needs none.
    int perLine = PerLine(), lines = (Count() + perLine - 1) / perLine;
    if (View() == LV_VIEW_LIST)
        return {lines * cell.cx, std::min(perLine, Count()) * cell.cy};
    return {std::min(perLine, Count()) * cell.cx, lines * cell.cy};
}

// How many pixels one position of a scroll bar stands for: a row in reports, a column in the list
// view, otherwise one pixel. LayOut holds m_x and m_y at multiples of it.
int ListView::UnitOf(int bar) const
{
    if (bar == SB_VERT)
        return IsReport() ? m_rowHeight : 1;
    return View() == LV_VIEW_LIST ? int(CellSize().cx) : 1;
}

void ListView::Changed()
{
    if (m_isFrozen || !IsAlive())
        return;
    // Rows are placed with the measured height, so measuring comes first.
    Measure();
    LayOut();
    InvalidateRect(m_window, nullptr, TRUE);
}

void ListView::LayOut()
{
    // Changing bars and header can bring messages while the layout is half done; the flag turns
    // away calls that would start it again.
    if (m_isLayingOut || m_isFrozen)
        return;
    m_isLayingOut = true;
    // Measured once over all names and kept until the width is set back to 0.
    if (!m_listWidth && (View() == LV_VIEW_LIST || View() == LV_VIEW_SMALLICON))
        for (int index = 0; index < Count(); ++index)
            m_listWidth = std::max(m_listWidth, TextWidth(TextOf(index, 0)));
    // When items come or go, the row now on top is the one to keep.
    if (std::exchange(m_laidOut, Count()) != Count())
        m_wantedTop = m_y / m_rowHeight;
    // Counted in rows, so the same row stays on top when their height changes: row 5 goes from 100
    // to 150 as rows grow from 20 to 30. The clamping below does not touch m_wantedTop, so a row
    // out of reach now can be returned to later.
    if (IsReport())
        m_y = m_wantedTop * m_rowHeight;
    // Bars that are only there because they take room themselves go.
    if (Style() & (WS_HSCROLL | WS_VSCROLL) && FitsWithoutBars())
        ShowScrollBar(m_window, SB_BOTH, FALSE);
    // Each bar takes room from the other; the second one may come with the second pass.
    for (int pass = 0; pass < 3 && !Has(LVS_NOSCROLL); ++pass) {
        // Asked anew in each pass, as the bars set before may have changed both.
        SIZE extent = Extent();
        RECT room = Room();
        for (int bar : {SB_HORZ, SB_VERT}) {
            bool isSideways = bar == SB_HORZ;
            int unit = UnitOf(bar), size = isSideways ? extent.cx : extent.cy;
            int page = isSideways ? room.right - room.left : room.bottom - room.top;
            // A list scrolls on one axis only.
            bool isNeeded = !(IsGrid() && isSideways) && !(View() == LV_VIEW_LIST && !isSideways);
            int& position = isSideways ? m_x : m_y;
            // The end is rounded up to a whole unit so that the last row fits completely. With
            // 1000 pixels of rows, a page of 330 and rows of 20, 670 becomes 680.
            int last = isNeeded ? std::max((size - page + unit - 1) / unit * unit, 0) : 0;
            position = std::clamp(position / unit * unit, 0, last);
            SCROLLINFO info{sizeof(info), SIF_RANGE | SIF_PAGE | SIF_POS, 0, 0, 0, 0, 0};
            // The bar counts in units. The same 50 rows give a maximum of 49 and a page of 16, so
            // the thumb ends at 34, which is 680 pixels. A page larger than the maximum hides the
            // bar.
            info.nMax = isNeeded ? std::max(size / unit - 1, 0) : 0;
            info.nPage = UINT(std::max(page / unit, 1));
            info.nPos = position / unit;
            SetScrollInfo(m_window, bar, &info, TRUE);
        }
    }
    if (m_header) {
        bool isShown = IsReport() && !Has(LVS_NOCOLUMNHEADER), isResized = false;
        if (isShown) {
            RECT before{}, after{};
            GetWindowRect(m_header, &before);
            RECT client = Client();
            WINDOWPOS place{};
            HDLAYOUT layout{&client, &place};
            // The header is made wider by what is scrolled away and then moved left by as much, so
            // its columns stay above their cells and it still reaches the right edge.
            client.right += m_x;
            SendMessageW(m_header, HDM_LAYOUT, 0, reinterpret_cast<LPARAM>(&layout));
            SetWindowPos(m_header, nullptr, -m_x, place.y, place.cx, place.cy, SWP_NOZORDER | SWP_NOACTIVATE);
            GetWindowRect(m_header, &after);
            isResized = after.bottom - after.top != before.bottom - before.top;
        }
        auto isVisible = [this] { return (GetWindowLongPtrW(m_header, GWL_STYLE) & WS_VISIBLE) != 0; };
        if (isShown != isVisible()) {
            ShowWindow(m_header, isShown ? SW_SHOWNA : SW_HIDE);
            isResized = isShown == isVisible(); // not while the list is being destroyed
        }
        if (isResized && IsAlive()) {
            // Cleared so that the nested call is not turned away. The calls end once the header
            // keeps its height and visibility.
            m_isLayingOut = false;
            LayOut(); // the header takes room from the rows
        }
    }
    m_isLayingOut = false;
}

// --- Places

RECT ListView::CellRect(int index, int column) const
{
    // Left and right come from the header, so cells follow the widths and order of the columns.
    // With a header of 24, rows of 20 and 100 scrolled away, row 12 begins at 24 + 240 - 100 =
    // 164.
    RECT cell{}, room = Room();
    if (m_header)
        SendMessageW(m_header, HDM_GETITEMRECT, WPARAM(column), reinterpret_cast<LPARAM>(&cell));
    OffsetRect(&cell, -m_x, 0);
    cell.top = room.top + index * m_rowHeight - m_y;
    cell.bottom = cell.top + m_rowHeight;
    return cell;
}

// Needs a valid index. Items that are scrolled away get places outside the room, which Show relies
// on to tell how far to scroll.
ListView::Place ListView::PlaceOf(int index)
{
    Place place;
    SIZE icon = IconSize(), state = StateSize();
    RECT room = Room();
    bool isReport = IsReport();
    RECT cell;
    if (isReport) {
        cell = CellRect(index, 0);
        place.bounds = {-m_x, cell.top, std::max(cell.right, Extent().cx - m_x), cell.bottom}; // all columns
        // Comes after the bounds are taken, so the indent moves the first column's parts but not
        // the row.
        cell.left += At(index).indent * icon.cx;
    } else {
        SIZE size = CellSize();
        int perLine = PerLine(), line = index / perLine, inLine = index % perLine;
        bool isList = View() == LV_VIEW_LIST;
        cell.left = room.left - m_x + (isList ? line : inLine) * size.cx;
        cell.top = room.top - m_y + (isList ? inLine : line) * size.cy;
        cell.right = cell.left + size.cx;
        cell.bottom = cell.top + size.cy;
        place.bounds = cell;
    }
    auto middle = [&](int height) { return (cell.top + cell.bottom - height) / 2; };
    if (View() == LV_VIEW_ICON) {
        int left = (cell.left + cell.right - icon.cx) / 2, top = cell.top + Scaled(Padding);
        place.icon = {left, top, left + icon.cx, top + icon.cy};
        place.stateIcon = {left - state.cx, top + icon.cy - state.cy, left, top + icon.cy};
        RECT text{cell.left + Scaled(2), 0, cell.right - Scaled(2), 0};
        std::u16string label = TextOf(index, 0);
        HDC dc = GetDC(m_window);
        HGDIOBJ old = m_font ? SelectObject(dc, m_font) : nullptr;
        // The label is measured as it would wrap, slightly narrower than the cell, to learn its
        // real width and height.
        RECT needed{0, 0, text.right - text.left - 2 * Scaled(2), 0};
        UINT wraps = Has(LVS_NOLABELWRAP) ? UINT(DT_SINGLELINE) : UINT(DT_WORDBREAK);
        DrawTextW(dc, label.c_str(), int(label.size()), &needed, DT_CALCRECT | DT_NOPREFIX | wraps);
        if (old)
            SelectObject(dc, old);
        ReleaseDC(m_window, dc);
        int width = std::min(int(needed.right) + 2 * Scaled(3), int(text.right - text.left));
        // An empty label stays one line high, and a long one stops at two.
        int height = std::clamp(int(needed.bottom), m_textHeight, LabelLines * m_textHeight);
        left = (cell.left + cell.right - width) / 2;
        top = place.icon.bottom + Scaled(Padding);
        place.label = {left, top, left + width, top + height + 2 * Scaled(1)};
        return place;
    }
    // From here on state image, icon and label stand side by side, each beginning where the one
    // before ends; a missing picture takes no space.
    LONG left = cell.left + Scaled(isReport ? 4 : Padding);
    if (state.cx) {
        place.stateIcon = {left, middle(state.cy), left + state.cx, middle(state.cy) + state.cy};
        left = place.stateIcon.right + Scaled(2);
    }
    place.icon = {left, middle(icon.cy), left + icon.cx, middle(icon.cy) + icon.cy};
    if (icon.cx)
        left = place.icon.right + Scaled(2);
    // In a column too narrow for its pictures the label is empty instead of reversed.
    place.label = {left, cell.top, std::max(cell.right, left), cell.bottom};
    // The label ends with its text, so the rest of the cell is free for starting a frame. Tiles
    // keep the full width.
    if (!isReport) {
        int width = std::min(TextWidth(TextOf(index, 0)) + Scaled(2 * Padding), int(cell.right - left));
        if (View() != LV_VIEW_TILE)
            place.label.right = left + width;
    } else if (place.icon.right > cell.right) {
        // Keeps the icon out of the next column when the first one is very narrow.
        place.icon.right = std::max(cell.right, place.icon.left);
    }
    return place;
}

int ListView::ItemAt(POINT point, UINT& flags, int* column)
{
    RECT room = Room();
    if (column)
        *column = 0;
    // Points outside the room get a side for each axis, so a corner has two flags, and no item.
    flags = (point.x < 0             ? LVHT_TOLEFT
             : point.x >= room.right ? LVHT_TORIGHT
                                     : 0) |
            (point.y < room.top       ? LVHT_ABOVE
             : point.y >= room.bottom ? LVHT_BELOW
                                      : 0);
    if (flags)
        return -1;
    flags = LVHT_NOWHERE;
    int x = point.x + m_x, y = point.y - room.top + m_y, index = -1;
    if (IsReport()) {
        index = y / m_rowHeight;
    } else {
        SIZE cell = CellSize();
        int perLine = PerLine(), inLine = View() == LV_VIEW_LIST ? y / cell.cy : x / cell.cx;
        int line = View() == LV_VIEW_LIST ? x / cell.cx : y / cell.cy;
        index = inLine < perLine ? line * perLine + inLine : -1;
    }
    if (!IsItem(index))
        return -1;
    Place place = PlaceOf(index);
    // Other columns are looked at just for callers that ask for one; for the rest, a point there
    // counts only with full-row selection.
    if (IsReport() && column) {
        for (int i = 1; i < Columns(); ++i) {
            RECT cell = CellRect(index, i);
            if (PtInRect(&cell, point)) {
                *column = i;
                flags = LVHT_ONITEMLABEL;
                return index;
            }
        }
    }
    // In a report the label reaches across the column, but without full-row selection only its
    // text is met.
    RECT label = place.label;
    if (IsReport() && !HasEx(LVS_EX_FULLROWSELECT))
        label.right = std::min(label.right, label.left + TextWidth(TextOf(index, 0)) + Scaled(2 * Padding));
    // Pictures are met up to what stands beside them, and in the whole height of the row.
    if (View() == LV_VIEW_ICON) {
        place.icon.bottom = std::max(place.icon.bottom, label.top);
    } else {
        // The areas are widened without gaps, so the order of the tests below matters: the state
        // image comes before the icon, and the icon before the label.
        if (StateSize().cx)
            place.stateIcon = {place.stateIcon.left, label.top, place.icon.left, label.bottom};
        if (IconSize().cx)
            place.icon = {place.icon.left, label.top, place.icon.right + Scaled(2), label.bottom};
    }
    if (PtInRect(&place.stateIcon, point))
        flags = LVHT_ONITEMSTATEICON;
    else if (PtInRect(&place.icon, point))
        flags = LVHT_ONITEMICON;
    else if (PtInRect(&label, point))
        flags = LVHT_ONITEMLABEL;
    else if (HasEx(LVS_EX_FULLROWSELECT) && IsReport() && PtInRect(&place.bounds, point))
        flags = LVHT_ONITEM;
    else
        return -1;
    return index;
}

// The second number is one past the end. Partly visible rows are included: with rows of 20, 40
// scrolled away and 110 of room, the result is 2 and 8, for rows 2 to 7.
std::pair<int, int> ListView::VisibleItems() const
{
    RECT room = Room();
    int first = 0, last = Count();
    if (IsReport()) {
        first = m_y / m_rowHeight;
        last = first + (room.bottom - room.top) / m_rowHeight + 1;
    } else {
        SIZE cell = CellSize();
        int perLine = PerLine();
        bool isList = View() == LV_VIEW_LIST;
        int offset = isList ? m_x : m_y, size = isList ? cell.cx : cell.cy;
        int page = isList ? room.right - room.left : room.bottom - room.top;
        first = offset / size * perLine;
        last = ((offset + page) / size + 1) * perLine;
    }
    return {std::min(first, Count()), std::min(last, Count())};
}

void ListView::RedrawItem(int index)
{
    if (!IsItem(index) || m_isFrozen)
        return;
    auto [first, last] = VisibleItems();
    if (index < first || index >= last)
        return;
    RECT rect = PlaceOf(index).bounds;
    // In a report the space right of the last column is painted anew too.
    rect.right = IsReport() ? Client().right : rect.right;
    InvalidateRect(m_window, &rect, TRUE);
}

// --- Scrolling

void ListView::ScrollTo(int x, int y)
{
    if (Has(LVS_NOSCROLL))
        return;
    int oldX = m_x, oldY = m_y;
    // Just the lower limit is kept here; LayOut sets the upper one and rounds to whole units.
    m_x = std::max(x, 0);
    m_y = std::max(y, 0);
    // LayOut takes a report's position from m_wantedTop, so without this it would go back to the
    // old row. Afterwards the row really reached is stored.
    m_wantedTop = m_y / m_rowHeight;
    LayOut();
    m_wantedTop = m_y / m_rowHeight;
    if (m_x != oldX || m_y != oldY)
        InvalidateRect(m_window, nullptr, TRUE);
}

void ListView::Scroll(int bar, int code)
{
    RECT room = Room();
    bool isSideways = bar == SB_HORZ;
    int unit = UnitOf(bar), page = isSideways ? room.right - room.left : room.bottom - room.top;
    // Where a unit is a single pixel, a line is a larger step: 16 pixels at 96 DPI sideways, a
    // third of a cell downwards.
    int line = unit > 1 ? unit : isSideways ? Scaled(16) : std::max(int(CellSize().cy) / 3, 1);
    int place = isSideways ? m_x : m_y;
    SCROLLINFO info{sizeof(info), SIF_TRACKPOS, 0, 0, 0, 0, 0};
    switch (code) {
    case SB_LINEUP: place -= line; break;
    case SB_LINEDOWN: place += line; break;
    // One line stays in view as a link to the page before: a page of 200 with lines of 20 moves by
    // 180.
    case SB_PAGEUP: place -= std::max(page - line, line); break;
    case SB_PAGEDOWN: place += std::max(page - line, line); break;
    case SB_TOP: place = 0; break;
    // Further than possible; LayOut brings it back to the last position.
    case SB_BOTTOM: place = isSideways ? Extent().cx : Extent().cy; break;
    case SB_THUMBTRACK:
    case SB_THUMBPOSITION:
        // The position in the message has just 16 bits, so the full one is read from the bar. It
        // counts in units.
        GetScrollInfo(m_window, bar, &info);
        place = info.nTrackPos * unit;
        break;
    default: return;
    }
    // The edit is finished before the items move away under it.
    m_labelEdit.End(true);
    isSideways ? ScrollTo(place, m_y) : ScrollTo(m_x, place);
}

void ListView::Show(int index, bool partly)
{
    if (!IsItem(index))
        return;
    RECT room = Room(), item = PlaceOf(index).bounds;
    int x = m_x, y = m_y;
    // Reports are not moved sideways, as a row may be much wider than the window.
    if (!IsReport()) {
        if (item.left < room.left)
            x += item.left - room.left;
        else if (item.right > room.right)
            x += std::min(item.right - room.right, item.left - room.left);
    }
    // An item taller than the room is shown from its top: the smaller distance keeps the scrolling
    // from passing its beginning. With partly, one visible edge is enough.
    if (item.top < room.top && !(partly && item.bottom > room.top))
        y += item.top - room.top;
    else if (item.bottom > room.bottom && !(partly && item.top < room.bottom))
        y += std::min(item.bottom - room.bottom, item.top - room.top);
    int unit = UnitOf(SB_VERT);
    // LayOut rounds down, which would leave the item cut off at the bottom. With rows of 20, 105
    // is made 120 here instead of 100 there. Upwards, rounding down does no harm.
    if (y > m_y)
        y = (y + unit - 1) / unit * unit;
    unit = UnitOf(SB_HORZ);
    if (x > m_x)
        x = (x + unit - 1) / unit * unit;
    if (x != m_x || y != m_y)
        ScrollTo(x, y);
}

}
