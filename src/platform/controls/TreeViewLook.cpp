// Where the rows of a tree view are, and what they look like.
#include <algorithm>

#include "platform/base/Geometry.h"
#include "platform/controls/TreeView.h"
#include "platform/gdi/ImageLists.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"

namespace platform
{

namespace
{

// At 96 DPI
constexpr int UsualIndent = 19;
// Added to the text height, above and below together.
constexpr int RowSpace = 4;
constexpr int TextSpace = 3; // beside the label
constexpr int ButtonSize = 9;

void FillSolid(HDC dc, const RECT& rect, COLORREF color)
{
    HBRUSH brush = CreateSolidBrush(color);
    FillRect(dc, &rect, brush);
    DeleteObject(brush);
}

}

// --- Layout

void TreeView::Changed()
{
    // Only the first change after a layout posts the message, so a thousand insertions in a row
    // cost one layout. Refresh may come before the message and do the work earlier.
    if (!m_isStale && IsAlive())
        PostMessageW(m_window, LayOutMessage, 0, 0);
    m_isStale = true;
    if (!m_isFrozen)
        InvalidateRect(m_window, nullptr, TRUE);
}

void TreeView::Measure()
{
    const TEXTMETRIC metrics = FontMetrics();
    m_textHeight = metrics.tmHeight;
    // The tallest of text and pictures decides. At 96 DPI, text of 16 and icons of 16 give max(20,
    // 18), so 20. The 1 at the end keeps the divisions by the row height from meeting a zero.
    m_rowHeight = std::max({m_textHeight + Scaled(RowSpace), int(SizeOf(m_images).cy) + Scaled(2),
                            int(SizeOf(m_stateImages).cy) + Scaled(2), 1});
    if (m_givenHeight)
        m_rowHeight = m_givenHeight;
    // The widths belong to the old font, and TextWidth measures them again when asked. The set
    // holds const pointers only for looking them up; the items themselves are not const.
    for (const Item* item : m_known)
        const_cast<Item*>(item)->width = -1;
}

// No list counts as 0 by 0, so callers can add the size without asking whether there is one.
SIZE TreeView::SizeOf(HIMAGELIST images) const
{
    int width = 0, height = 0;
    if (images)
        ImageList_GetIconSize(images, &width, &height);
    return {width, height};
}

int TreeView::Indent() const
{
    // Wide icons need a wider step: at 96 DPI, icons of 16 keep the usual 19, icons of 32 give 35.
    return m_indent ? m_indent : std::max(Scaled(UsualIndent), int(SizeOf(m_images).cx) + Scaled(3));
}

int TreeView::PageRows() const
{
    // Counts whole rows only: 110 pixels with rows of 20 make 5. It is at least 1, even in a
    // window lower than one row.
    return std::max(int(Client().bottom) / m_rowHeight, 1);
}

int TreeView::TextWidth(Item& item)
{
    // Text that the owner supplies on request may change unnoticed, so it is measured each time.
    if (item.width >= 0 && !item.asksText)
        return item.width;
    std::u16string text = TextOf(item);
    HDC dc = GetDC(m_window);
    HGDIOBJ old = m_font ? SelectObject(dc, m_font) : nullptr;
    SIZE size{};
    GetTextExtentPoint32W(dc, text.c_str(), int(text.size()), &size);
    if (old)
        SelectObject(dc, old);
    ReleaseDC(m_window, dc);
    // Measured in the normal font; bold text is taken to be a tenth wider, so 80 becomes 88.
    return item.width = size.cx + (item.state & TVIS_BOLD ? size.cx / 10 : 0);
}

LONG TreeView::LeftOf(const Item& item) const
{
    // Counted from the left edge of the whole tree, before m_x is taken off. With an indent of 19,
    // level 2 starts at 38, or at 57 when the root has lines.
    return (item.level + (Has(TVS_LINESATROOT) ? 1 : 0)) * Indent();
}

// Each item comes before what lies in it, so m_rows runs from top to bottom and item->row is its
// index there. Closed items are not entered, and what they hold keeps the -1 from LayOut.
void TreeView::Number(Item& parent)
{
    for (const auto& item : parent.items) {
        item->row = int(m_rows.size());
        m_rows.push_back(item.get());
        m_width = std::max(m_width, int(LeftOf(*item)) + TextWidth(*item));
        if (item->state & TVIS_EXPANDED)
            Number(*item);
    }
}

void TreeView::LayOut()
{
    // Showing or hiding a bar changes the client area, and the size message that follows may lead
    // back here; m_isLayingOut stops that. While frozen, m_isStale stays set for a later call.
    if (m_isLayingOut || m_isFrozen || !IsAlive())
        return;
    m_isLayingOut = true;
    if (m_isStale) {
        const size_t rows = m_rows.size();
        // Items that are no longer in an open parent must lose their old number, since Number only
        // visits those that are.
        for (Item* item : m_rows)
            item->row = -1;
        m_rows.clear();
        m_width = 0;
        Number(m_root);
        // Number took in only indent and text. Pictures and gaps are the same for each row and are
        // added once: two gaps of 2 and a TextSpace on both sides, as PlaceOf sets them.
        m_width += int(SizeOf(m_images).cx + SizeOf(m_stateImages).cx) + Scaled(2 * TextSpace + 4);
        m_isStale = false;
        // With other rows the remembered place means nothing any more, so the present one takes
        // over.
        if (rows != m_rows.size())
            m_wantedTop = m_top;
    }
    // Bars that are only there because each takes room from the other both go.
    if (const RECT room = ClientWithoutBars(); m_width <= room.right && Rows() * m_rowHeight <= room.bottom)
        ShowScrollBar(m_window, SB_BOTH, FALSE);
    // The second bar may come with the second pass and takes room from the first.
    for (int pass = 0; pass < 3 && !Has(TVS_NOSCROLL); ++pass) {
        RECT client = Client();
        SCROLLINFO info{sizeof(info), SIF_RANGE | SIF_PAGE | SIF_POS, 0, 0, 0, 0, 0};
        // m_wantedTop itself is not cut down. With 60 rows and a wanted top of 50, a window grown
        // to 20 rows shows from 40, and back at 10 rows it shows from 50 again.
        m_top = std::clamp(m_wantedTop, 0, std::max(Rows() - PageRows(), 0));
        // The end of a scroll range is inclusive: 10 rows are 0 to 9. A page of 10 then covers the
        // range, and Windows hides the bar.
        info.nMax = std::max(Rows() - 1, 0);
        info.nPage = UINT(PageRows());
        info.nPos = m_top;
        SetScrollInfo(m_window, SB_VERT, &info, TRUE);
        m_x = std::clamp(m_x, 0, std::max(m_width - int(client.right), 0));
        info.nMax = std::max(m_width - 1, 0);
        info.nPage = UINT(std::max(int(client.right), 1));
        info.nPos = m_x;
        SetScrollInfo(m_window, SB_HORZ, &info, TRUE);
    }
    m_isLayingOut = false;
}

// In client coordinates, so rows above the view get a negative top. It needs an up-to-date
// item->row, which callers get from a layout.
TreeView::Place TreeView::PlaceOf(Item& item)
{
    Place place;
    LONG top = (item.row - m_top) * m_rowHeight, bottom = top + m_rowHeight, left = LeftOf(item) - m_x;
    place.row = {0, top, Client().right, bottom};
    // Centres a picture in the row and moves `left` past it, so the calls must come in the order
    // in which things stand from left to right.
    auto inMiddle = [&](SIZE size) {
        LONG y = (top + bottom - size.cy) / 2;
        RECT rect{left, y, left + size.cx, y + size.cy};
        left += size.cx;
        return rect;
    };
    // Without a button its rectangle stays empty, and that is what ItemAt and PaintItem test.
    if (Has(TVS_HASBUTTONS) && (item.level > 0 || Has(TVS_LINESATROOT))) {
        // An odd size gives the plus sign a true middle. The button is centred in the indent
        // before the icons: with an indent of 19 and a size of 9 it starts 14 to the left of them.
        LONG size = Scaled(ButtonSize) | 1, x = left - (Indent() + size) / 2, y = (top + bottom - size) / 2;
        place.button = {x, y, x + size, y + size};
    }
    place.stateIcon = inMiddle(SizeOf(m_stateImages));
    if (m_stateImages)
        left += Scaled(2);
    place.icon = inMiddle(SizeOf(m_images));
    if (m_images)
        left += Scaled(2);
    place.label = {left, top, left + TextWidth(item) + 2 * Scaled(TextSpace), bottom};
    return place;
}

TREEITEM* TreeView::ItemAt(POINT point, UINT& flags)
{
    Refresh();
    RECT client = Client();
    // Outside of the client area two flags can meet, as in TVHT_TOLEFT with TVHT_ABOVE for a point
    // beyond the corner.
    flags = (point.x < 0               ? TVHT_TOLEFT
             : point.x >= client.right ? TVHT_TORIGHT
                                       : 0) |
            (point.y < 0                ? TVHT_ABOVE
             : point.y >= client.bottom ? TVHT_BELOW
                                        : 0);
    if (flags)
        return nullptr;
    flags = TVHT_NOWHERE;
    // With a top row of 10 and rows of 20 pixels, y = 45 falls in row 12.
    int row = m_top + point.y / m_rowHeight;
    if (row >= Rows())
        return nullptr;
    Item& item = *m_rows[size_t(row)];
    Place place = PlaceOf(item);
    RECT button = place.button;
    InflateRect(&button, Scaled(3), Scaled(3));
    // The empty rectangle must be ruled out by itself: after InflateRect it would cover a few
    // pixels around the client's corner.
    if (place.button.right > place.button.left && PtInRect(&button, point) && HasButton(item))
        flags = TVHT_ONITEMBUTTON;
    else // pictures are met in the whole height of the row, and up to what stands beside them
        flags = point.x < place.stateIcon.left ? TVHT_ONITEMINDENT
                : point.x < place.icon.left    ? TVHT_ONITEMSTATEICON
                : point.x < place.label.left   ? TVHT_ONITEMICON
                : point.x < place.label.right  ? TVHT_ONITEMLABEL
                                               : TVHT_ONITEMRIGHT;
    return &item;
}

void TreeView::ScrollTo(int x, int top)
{
    if (Has(TVS_NOSCROLL))
        return;
    int oldX = m_x, oldTop = m_top;
    m_x = std::max(x, 0);
    // Only the lower end is limited here. LayOut cuts off what lies too far, so Scroll can pass
    // Rows() to reach the bottom.
    m_top = m_wantedTop = std::max(top, 0);
    LayOut();
    // The cut value becomes the wanted one, or a scroll beyond the end would show up later when
    // the window gets smaller.
    m_wantedTop = m_top;
    if (m_x != oldX || m_top != oldTop)
        InvalidateRect(m_window, nullptr, TRUE);
}

void TreeView::Scroll(int bar, int code)
{
    bool isSideways = bar == SB_HORZ;
    int page = isSideways ? int(Client().right) : PageRows(), line = isSideways ? Scaled(16) : 1;
    int place = isSideways ? m_x : m_top;
    SCROLLINFO info{sizeof(info), SIF_TRACKPOS, 0, 0, 0, 0, 0};
    switch (code) {
    case SB_LINEUP: place -= line; break;
    case SB_LINEDOWN: place += line; break;
    // A page keeps one line of the old view: with 10 rows it moves 9.
    case SB_PAGEUP: place -= std::max(page - line, line); break;
    case SB_PAGEDOWN: place += std::max(page - line, line); break;
    case SB_TOP: place = 0; break;
    case SB_BOTTOM: place = isSideways ? m_width : Rows(); break;
    case SB_THUMBTRACK:
    case SB_THUMBPOSITION:
        GetScrollInfo(m_window, bar, &info);
        // Asked from the bar, because the message itself has only 16 bits for the position.
        place = info.nTrackPos;
        break;
    default: return;
    }
    m_labelEdit.End(true);
    isSideways ? ScrollTo(place, m_top) : ScrollTo(m_x, place);
}

// Opens what it is in. True when the view has scrolled.
bool TreeView::Show(Item* item)
{
    std::vector<Item*> closed;
    // Gathered from the inside out and opened from the back, so the outermost opens first.
    for (Item* up = item->parent; up && up != &m_root; up = up->parent)
        if (!(up->state & TVIS_EXPANDED))
            closed.push_back(up);
    for (; !closed.empty(); closed.pop_back())
        Expand(closed.back(), TVE_EXPAND);
    if (!IsAlive() || !IsKnown(item))
        return false;
    if (m_isFrozen) { // nobody knows yet where it will stand
        m_toShow = item;
        return false;
    }
    Refresh();
    // It can still be in a closed item, for instance when an item around it did not open.
    if (item->row < 0)
        return false;
    int top = m_top, x = m_x;
    if (item->row < top)
        top = item->row;
    else if (item->row >= top + PageRows())
        top = item->row - PageRows() + 1;
    RECT label = PlaceOf(*item).label;
    // Sideways the view moves only if the label starts left of the edge or has less than 32 scaled
    // pixels left to show. Then the item's icons come to stand one indent from the left.
    if (label.left < 0 || label.left > Client().right - Scaled(32))
        x = std::max(int(LeftOf(*item)) - Indent(), 0);
    if (top == m_top && x == m_x)
        return false;
    ScrollTo(x, top);
    return true;
}

void TreeView::RedrawItem(Item* item)
{
    // A stale tree has been invalidated by Changed already. The row just after the full page is
    // included, because part of it may be visible. Items in closed ones have row -1 and drop out.
    if (!item || m_isStale || item->row < m_top || item->row > m_top + PageRows())
        return;
    RECT row = PlaceOf(*item).row;
    InvalidateRect(m_window, &row, TRUE);
}

// --- Painting

COLORREF TreeView::LineColor() const
{
    // Both values stand for no colour of its own; the lines then take a mix of background and
    // text.
    return m_lineColor == 0xFF000000 || m_lineColor == CLR_NONE ? Mix(BackColor(), TextColor(), 35) : m_lineColor;
}

// The owner writes its colours into `look`, which PaintItem reads afterwards. The CDRF_ bits
// returned say what to skip and whether to ask again.
DWORD TreeView::AskOwner(HDC dc, DWORD stage, Item* item, const RECT& rect, NMTVCUSTOMDRAW& look)
{
    look.nmcd.dwDrawStage = stage;
    look.nmcd.hdc = dc;
    look.nmcd.rc = rect;
    look.nmcd.dwItemSpec = reinterpret_cast<DWORD_PTR>(item);
    look.nmcd.lItemlParam = item ? item->data : 0;
    look.iLevel = item ? item->level : 0;
    return DWORD(SendNote(look.nmcd.hdr, NM_CUSTOMDRAW));
}

void TreeView::Paint(HDC dc, const RECT& client)
{
    Refresh();
    SetBkMode(dc, TRANSPARENT);
    NMTVCUSTOMDRAW look{};
    DWORD flags = AskOwner(dc, CDDS_PREPAINT, nullptr, client, look);
    if (!IsAlive() || flags & CDRF_SKIPDEFAULT)
        return;
    // Runs until a row starts below the client area, so a row cut off at the bottom is painted
    // too.
    for (int row = m_top; row < Rows() && (row - m_top) * m_rowHeight < client.bottom; ++row)
        PaintItem(dc, *m_rows[size_t(row)], flags);
    if (IsAlive() && flags & CDRF_NOTIFYPOSTPAINT)
        AskOwner(dc, CDDS_POSTPAINT, nullptr, client, look);
}

void TreeView::PaintItem(HDC dc, Item& item, DWORD flags)
{
    Place place = PlaceOf(item);
    if (!RectVisible(dc, &place.row))
        return;
    bool isFocused = HasFocus() || m_labelEdit.IsOpen(), isTarget = item.state & TVIS_DROPHILITED;
    // While there is a drop target the selected item is not highlighted, so only the target stands
    // out. Without the focus the selection is shown only with TVS_SHOWSELALWAYS, and then in grey;
    // an open label edit counts as focus.
    bool isSelected = (&item == m_selected && (isFocused || Has(TVS_SHOWSELALWAYS)) && !m_dropTarget) || isTarget;
    NMTVCUSTOMDRAW look{};
    look.clrText = IsEnabled() ? TextColor() : GetSysColor(COLOR_GRAYTEXT);
    // CLR_NONE means that no background is filled, unless the owner puts a colour here.
    look.clrTextBk = CLR_NONE;
    if (isSelected) {
        look.clrTextBk = GetSysColor(isFocused || isTarget ? COLOR_HIGHLIGHT : COLOR_3DFACE);
        look.clrText = GetSysColor(isFocused || isTarget ? COLOR_HIGHLIGHTTEXT : COLOR_BTNTEXT);
    }
    look.nmcd.uItemState = (isSelected ? CDIS_SELECTED : 0) | (&item == m_selected && isFocused ? CDIS_FOCUS : 0);
    // Saved before the owner is asked, as it may select its own font and colours for this item
    // alone.
    int saved = SaveDC(dc);
    DWORD answer =
        flags & CDRF_NOTIFYITEMDRAW ? AskOwner(dc, CDDS_ITEMPREPAINT, &item, place.row, look) : DWORD(CDRF_DODEFAULT);
    if (!IsAlive() || !IsKnown(&item))
        return;
    if (!(answer & CDRF_SKIPDEFAULT)) {
        RECT back = Has(TVS_FULLROWSELECT) && !Has(TVS_HASLINES) ? place.row : place.label;
        if (look.clrTextBk != CLR_NONE)
            FillSolid(dc, back, look.clrTextBk);
        if (Has(TVS_HASLINES))
            PaintLines(dc, item, place);
        // If the highlight reaches under the button, the arrow is mixed from the highlight's
        // colours, otherwise from those of the tree.
        if (place.button.right > place.button.left && HasButton(item))
            PaintButton(dc, place.button, item.state & TVIS_EXPANDED,
                        look.clrTextBk != CLR_NONE && back.left <= place.button.left
                            ? Mix(look.clrTextBk, look.clrText, 70)
                            : Mix(BackColor(), TextColor(), 70));
        // Picture 0 means none, so the first one in the list is never drawn.
        if (m_stateImages && item.state & TVIS_STATEIMAGEMASK)
            ImageList_Draw(m_stateImages, int(item.state >> 12 & 15), dc, place.stateIcon.left, place.stateIcon.top,
                           ILD_TRANSPARENT);
        if (m_images) {
            int image = &item == m_selected ? item.selectedImage : item.image;
            // The owner is asked at each painting, and its answer is not kept in the item.
            if (image == I_IMAGECALLBACK) {
                NMTVDISPINFO note{};
                note.item = RecordOf(&item);
                note.item.mask = &item == m_selected ? TVIF_SELECTEDIMAGE : TVIF_IMAGE;
                SendNote(note.hdr, TVN_GETDISPINFO);
                image = &item == m_selected ? note.item.iSelectedImage : note.item.iImage;
            }
            ImageList_Draw(m_images, image, dc, place.icon.left, place.icon.top,
                           ILD_TRANSPARENT | (item.state & TVIS_OVERLAYMASK) |
                               (item.state & TVIS_CUT ? UINT(ILD_BLEND50) : 0));
        }
        HFONT bold = nullptr;
        if (item.state & TVIS_BOLD) {
            LOGFONT font{};
            // Made from the font now in the DC, so one that the owner has selected turns bold as
            // well.
            GetObjectW(GetCurrentObject(dc, OBJ_FONT), sizeof font, &font);
            font.lfWeight = FW_BOLD;
            SelectObject(dc, bold = CreateFontIndirectW(&font));
        }
        RECT text = place.label;
        InflateRect(&text, -Scaled(TextSpace), 0);
        SetTextColor(dc, look.clrText);
        std::u16string label = TextOf(item);
        if (&item != m_editing)
            DrawTextW(dc, label.c_str(), int(label.size()), &text,
                      DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_NOCLIP);
        if (&item == m_selected && HasFocus() && !(HiddenCues() & UISF_HIDEFOCUS))
            DrawFocus(dc, back);
        if (bold) {
            // A font cannot be deleted while it is selected. RestoreDC brings back the earlier one
            // afterwards.
            SelectObject(dc, GetStockObject(SYSTEM_FONT));
            DeleteObject(bold);
        }
    }
    if (answer & CDRF_NOTIFYPOSTPAINT)
        AskOwner(dc, CDDS_ITEMPOSTPAINT, &item, place.row, look);
    RestoreDC(dc, saved);
}

// From each item up to its parent, and down to the siblings that follow.
void TreeView::PaintLines(HDC dc, Item& item, const Place& place)
{
    if (item.level == 0 && !Has(TVS_LINESATROOT))
        return;
    COLORREF color = LineColor();
    LONG width = LineWidth(), middle = (place.row.top + place.row.bottom - width) / 2;
    // The middle of the indent before the icons, where the button is centred too.
    LONG x = LeftOf(item) - m_x - Indent() / 2 - (width + 1) / 2;
    // Only the very first item of the tree has nothing above it, so its line starts in the middle.
    // The first child of another item runs from the top of the row, to meet its parent.
    bool isFirst = item.parent == &m_root && item.parent->items.front().get() == &item;
    bool isLast = item.parent->items.back().get() == &item;
    FillSolid(dc, {x, isFirst ? middle : place.row.top, x + width, isLast ? middle + width : place.row.bottom}, color);
    FillSolid(dc, {x, middle, LeftOf(item) - m_x - Scaled(1), middle + width}, color);
    // One column to the left for each item around this one. A line passes through if that item has
    // a later sibling: when A is followed by B, the rows inside of A carry the line on to B.
    for (Item* up = item.parent; up && up != &m_root; up = up->parent) {
        x -= Indent();
        if (up->parent->items.back().get() != up && (up->level > 0 || Has(TVS_LINESATROOT)))
            FillSolid(dc, {x, place.row.top, x + width, place.row.bottom}, color);
    }
}

void TreeView::PaintButton(HDC dc, const RECT& rect, bool isOpen, COLORREF arrow)
{
    if (!Has(TVS_HASLINES)) {
        RECT around = rect;
        // The same margin as ItemAt uses, so the arrow fills the area that can be clicked.
        InflateRect(&around, Scaled(3), Scaled(3));
        DrawSign(dc, around, isOpen ? u'6' : u'4', Scaled(12), arrow);
        return;
    }
    // Covers the tree lines, which PaintItem draws first and which would run through the box.
    FillSolid(dc, rect, BackColor());
    Outline(dc, rect, LineColor(), LineWidth());
    LONG width = LineWidth(), gap = Scaled(2);
    LONG x = (rect.left + rect.right - width) / 2, y = (rect.top + rect.bottom - width) / 2;
    FillSolid(dc, {rect.left + gap, y, rect.right - gap, y + width}, TextColor());
    // The bar across is there in both cases; the upright one turns the minus of an open item into
    // the plus of a closed one.
    if (!isOpen)
        FillSolid(dc, {x, rect.top + gap, x + width, rect.bottom - gap}, TextColor());
}

}
