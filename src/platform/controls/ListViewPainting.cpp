// What list views look like.
#include <algorithm>

#include "platform/base/Geometry.h"
#include "platform/controls/ListView.h"
#include "platform/gdi/ImageLists.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"

namespace platform
{

// Paints a list view from the back forwards: ground, items, grid lines, then the selection frame
// being dragged. Paint goes through the visible items, PaintItem through an item's cells,
// PaintPart fills and draws one cell, and PaintLabel writes its text. AskOwner tells the owner of
// each stage by NM_CUSTOMDRAW; the answers decide what is drawn here and which further stages are
// told, and colours the owner changes in the struct are the ones used. An owner may delete items
// or the window while it answers, so both are checked again after asking.
void ListView::Erase(HDC dc)
{
    COLORREF color = m_hasBackColor ? m_backColor : GetSysColor(COLOR_WINDOW);
    if (color == CLR_NONE)
        return EraseAsParent(dc);
    RECT client = Client();
    HBRUSH brush = CreateSolidBrush(color);
    FillRect(dc, &client, brush);
    DeleteObject(brush);
}

DWORD ListView::AskOwner(HDC dc, DWORD stage, int index, int column, const RECT& rect, NMLVCUSTOMDRAW& look)
{
    // Colours and item state stay as the caller set them, and whatever the owner writes there goes
    // back through look. The prepaint stage passes index 0 even for an empty list, hence the test
    // before At.
    look.nmcd.dwDrawStage = stage;
    look.nmcd.hdc = dc;
    look.nmcd.rc = rect;
    look.nmcd.dwItemSpec = DWORD_PTR(index);
    look.nmcd.lItemlParam = IsItem(index) ? At(index).data : 0;
    look.iSubItem = column;
    return DWORD(SendNote(look.nmcd.hdr, NM_CUSTOMDRAW));
}

void ListView::Paint(HDC dc, const RECT& client)
{
    RECT room = Room(), clip{};
    // Once the clip is narrowed to the room, GetClipBox gives just the part that needs painting;
    // items and cells outside it are skipped.
    IntersectClipRect(dc, room.left, room.top, room.right, room.bottom);
    GetClipBox(dc, &clip);
    NMLVCUSTOMDRAW look{};
    look.clrText = IsEnabled() ? COLORREF(HandleList(LVM_GETTEXTCOLOR, 0, 0)) : GetSysColor(COLOR_GRAYTEXT);
    look.clrTextBk = m_hasTextBack ? m_textBack : CLR_NONE;
    DWORD flags = AskOwner(dc, CDDS_PREPAINT, 0, 0, client, look);
    if (!IsAlive() || flags & CDRF_SKIPDEFAULT)
        return;
    SetBkMode(dc, TRANSPARENT);
    auto [first, last] = VisibleItems();
    // An owner's answer to one item can shorten the list, so the index is tested at each turn and
    // not only against the range taken before.
    for (int index = first; index < last && IsItem(index); ++index)
        PaintItem(dc, index, clip, flags);
    if (!IsAlive())
        return;
    if (HasEx(LVS_EX_GRIDLINES) && IsReport())
        PaintGridLines(dc);
    if (m_drawsFrame) {
        // The corners may lie either way round, depending on where the drag went, so they are
        // sorted first. The 1 is added because a RECT leaves out its right and bottom edges: left
        // 50, right 20 and m_x 10 give a frame from 10 to 41.
        RECT frame{std::min(m_frame.left, m_frame.right) - m_x, std::min(m_frame.top, m_frame.bottom) - m_y + room.top,
                   std::max(m_frame.left, m_frame.right) - m_x + 1,
                   std::max(m_frame.top, m_frame.bottom) - m_y + room.top + 1};
        Outline(dc, frame, GetSysColor(COLOR_HIGHLIGHT), LineWidth());
    }
    if (flags & CDRF_NOTIFYPOSTPAINT)
        AskOwner(dc, CDDS_POSTPAINT, 0, 0, client, look);
}

void ListView::PaintItem(HDC dc, int index, const RECT& clip, DWORD flags)
{
    Place place = PlaceOf(index);
    RECT common;
    // A report row is not dropped here, as its cells are tested sideways one by one below; for it
    // only the vertical test that follows counts.
    if (!IntersectRect(&common, &place.bounds, &clip) && !IsReport())
        return;
    if (place.bounds.bottom <= clip.top || place.bounds.top >= clip.bottom)
        return;
    UINT state = At(index).state;
    // A selection shows without focus while a label is edited or when the style asks for it. The
    // drop highlight does not depend on this.
    bool isSeen = HasFocus() || m_labelEdit.IsOpen() || Has(LVS_SHOWSELALWAYS);
    // Built anew for each item, so colours an owner sets for one item don't run on into the next.
    NMLVCUSTOMDRAW look{};
    look.clrText = COLORREF(HandleList(LVM_GETTEXTCOLOR, 0, 0));
    look.clrTextBk = m_hasTextBack ? m_textBack : CLR_NONE;
    look.nmcd.uItemState = (state & LVIS_SELECTED && isSeen ? CDIS_SELECTED : 0) |
                           (state & LVIS_FOCUSED && HasFocus() ? CDIS_FOCUS : 0) |
                           (state & LVIS_DROPHILITED ? CDIS_DROPHILITED : 0) | (IsEnabled() ? 0 : CDIS_DISABLED);
    // A font or other setting the owner selects for the item holds for all its cells and is undone
    // after the item's last stage.
    int saved = SaveDC(dc);
    DWORD answer = CDRF_DODEFAULT;
    if (flags & CDRF_NOTIFYITEMDRAW)
        answer = AskOwner(dc, CDDS_ITEMPREPAINT, index, 0, place.bounds, look);
    if (!IsAlive() || !IsItem(index))
        return;
    bool asksForParts = IsReport() && answer & CDRF_NOTIFYSUBITEMDRAW;
    // A report without columns still gets one pass, for column 0. CDRF_SKIPDEFAULT leaves out all
    // the cells, but not the item's postpaint stage.
    for (int column = 0; column < (IsReport() ? std::max(Columns(), 1) : 1) && !(answer & CDRF_SKIPDEFAULT); ++column) {
        // Each cell starts from the item's look, so a change made for one cell ends with it.
        NMLVCUSTOMDRAW part = look;
        DWORD partAnswer = CDRF_DODEFAULT;
        RECT cell = IsReport() ? CellRect(index, column) : place.bounds;
        if (IsReport() && (cell.right <= clip.left || cell.left >= clip.right))
            continue;
        int savedPart = SaveDC(dc);
        if (asksForParts)
            partAnswer = AskOwner(dc, CDDS_ITEMPREPAINT | CDDS_SUBITEM, index, column, cell, part);
        if (!IsAlive() || !IsItem(index))
            return;
        if (!(partAnswer & CDRF_SKIPDEFAULT))
            PaintPart(dc, index, column, place, part);
        if (partAnswer & CDRF_NOTIFYPOSTPAINT)
            AskOwner(dc, CDDS_ITEMPOSTPAINT | CDDS_SUBITEM, index, column, cell, part);
        if (!IsAlive() || !IsItem(index))
            return;
        RestoreDC(dc, savedPart);
    }
    if (answer & CDRF_NOTIFYPOSTPAINT)
        AskOwner(dc, CDDS_ITEMPOSTPAINT, index, 0, place.bounds, look);
    RestoreDC(dc, saved);
    // The state is read from look and not from the item, so an owner that clears CDIS_FOCUS gets
    // no focus rectangle.
    if (IsAlive() && look.nmcd.uItemState & CDIS_FOCUS && !(HiddenCues() & UISF_HIDEFOCUS)) {
        bool isRow = IsReport() && HasEx(LVS_EX_FULLROWSELECT);
        DrawFocus(dc, isRow ? place.bounds : place.label);
    }
}

void ListView::PaintPart(HDC dc, int index, int column, const Place& place, const NMLVCUSTOMDRAW& given)
{
    // A copy, so the selection's colours set below don't reach the struct the owner sees again at
    // postpaint.
    NMLVCUSTOMDRAW look = given;
    bool isRow = IsReport() && HasEx(LVS_EX_FULLROWSELECT);
    RECT cell = IsReport() ? CellRect(index, column) : place.bounds;
    RECT label = column == 0 ? place.label : cell;
    if (IsReport() && column == 0)
        label.right = cell.right;
    // The last column's colour goes no further than the column; a row's selection has the same bounds.
    RECT back = isRow ? cell : label;
    // Without full row selection the mark hugs the text but stays in the column: a label at 20
    // with a text 50 wide and 8 to spare ends at 78, or at the cell's edge if that comes sooner.
    if (IsReport() && column == 0 && !isRow)
        back.right = std::min(back.right, back.left + TextWidth(TextOf(index, 0)) + Scaled(8));
    bool isSelected = look.nmcd.uItemState & (CDIS_SELECTED | CDIS_DROPHILITED) && (column == 0 || isRow);
    if (isSelected) {
        bool isActive = HasFocus() || look.nmcd.uItemState & CDIS_DROPHILITED;
        // Without focus a selection turns to the face colour; a drop target keeps the highlight. A
        // disabled list keeps the text colour it was given.
        look.clrTextBk = GetSysColor(isActive ? COLOR_HIGHLIGHT : COLOR_3DFACE);
        if (IsEnabled())
            look.clrText = GetSysColor(isActive ? COLOR_HIGHLIGHTTEXT : COLOR_BTNTEXT);
    } else if (IsReport()) {
        // An unselected cell has its colour over its whole width, not only behind the text.
        back = cell;
    }
    if (look.clrTextBk != CLR_NONE && look.clrTextBk != CLR_DEFAULT) {
        HBRUSH brush = CreateSolidBrush(look.clrTextBk);
        FillRect(dc, &back, brush);
        DeleteObject(brush);
    }
    const Item& item = At(index);
    if (column == 0) {
        // Bits 12 to 15 hold the state image counted from one, zero being none: 0x2000 gives 2 and
        // so draws image 1.
        if (HIMAGELIST images = m_images[LVSIL_STATE]; images && item.state & LVIS_STATEIMAGEMASK)
            ImageList_Draw(images, int(item.state >> 12 & 15) - 1, dc, place.stateIcon.left, place.stateIcon.top,
                           ILD_TRANSPARENT);
        bool isLarge = View() == LV_VIEW_ICON || View() == LV_VIEW_TILE;
        HIMAGELIST images = m_images[isLarge ? LVSIL_NORMAL : LVSIL_SMALL];
        // I_IMAGENONE is negative, so the one test below covers a missing image list too.
        int image = images ? ImageOf(index, 0) : I_IMAGENONE;
        if (image >= 0 && IsAlive()) {
            // The overlay bits of an item's state lie where the image list's style expects them
            // and need no shift. A cut item is blended with what lies beneath it.
            UINT style =
                ILD_TRANSPARENT | (item.state & LVIS_OVERLAYMASK) | (item.state & LVIS_CUT ? UINT(ILD_BLEND50) : 0);
            int saved = SaveDC(dc);
            // Keeps an image larger than the icon's place from running over its neighbours.
            IntersectClipRect(dc, place.icon.left, place.icon.top, place.icon.right, place.icon.bottom);
            ImageList_DrawEx(images, image, dc, place.icon.left, place.icon.top, 0, 0, CLR_NONE,
                             item.state & LVIS_CUT ? CLR_NONE : CLR_DEFAULT, style);
            RestoreDC(dc, saved);
        }
    }
    // The first column's text is left out while it is being edited; the item's other columns are
    // still written.
    if (index != m_editing || column)
        PaintLabel(dc, TextOf(index, column), label, look, column);
}

void ListView::PaintLabel(HDC dc, const std::u16string& text, RECT rect, const NMLVCUSTOMDRAW& look, int column)
{
    SetTextColor(dc, look.clrText == CLR_DEFAULT ? GetSysColor(COLOR_WINDOWTEXT) : look.clrText);
    UINT format = DT_NOPREFIX | DT_END_ELLIPSIS;
    if (View() == LV_VIEW_ICON) {
        InflateRect(&rect, -Scaled(2), -Scaled(1));
        // With DT_EDITCONTROL a last line that would fit only in part is not drawn.
        format |= DT_CENTER | (Has(LVS_NOLABELWRAP) ? UINT(DT_SINGLELINE) : UINT(DT_WORDBREAK | DT_EDITCONTROL));
    } else {
        InflateRect(&rect, -Scaled(column ? 6 : 2), 0);
        format |= DT_SINGLELINE | DT_VCENTER;
        if (IsReport() && m_header) {
            HDITEM item{};
            item.mask = HDI_FORMAT;
            SendMessageW(m_header, HDM_GETITEMW, WPARAM(column), reinterpret_cast<LPARAM>(&item));
            int align = item.fmt & HDF_JUSTIFYMASK;
            // The alignment is the header's, asked for with each cell, but column 0 is always on
            // the left. If the header gives no answer, fmt stays zero, which is left as well.
            format |= column && align == HDF_RIGHT ? DT_RIGHT : column && align == HDF_CENTER ? DT_CENTER : DT_LEFT;
        }
    }
    // The margins can turn a narrow cell inside out: with margins of 6, one from 0 to 10 becomes 6
    // to 4 and gets no text.
    if (rect.left < rect.right)
        DrawTextW(dc, text.c_str(), int(text.size()), &rect, format);
}

void ListView::PaintGridLines(HDC dc)
{
    RECT room = Room();
    const COLORREF back = COLORREF(HandleList(LVM_GETBKCOLOR, 0, 0));
    const bool ownBack = back != CLR_NONE && back != GetSysColor(COLOR_WINDOW); // the system's lines may glare on it
    HBRUSH brush = CreateSolidBrush(ownBack ? Mix(back, COLORREF(HandleList(LVM_GETTEXTCOLOR, 0, 0)), 10)
                                            : GetSysColor(COLOR_3DFACE));
    // Lines take the last pixel of each row and go on to the room's foot, items or not: a top of
    // 20 and rows of 18 give 37, 55 and so on.
    for (int y = room.top + m_rowHeight - 1; y < room.bottom; y += m_rowHeight) {
        RECT line{room.left, y, room.right, y + 1};
        FillRect(dc, &line, brush);
    }
    for (int column = 0; column < Columns(); ++column) {
        // Only the right edge of the cell counts. Item 0 is asked for even in an empty list, so
        // CellRect must not need the item to exist.
        RECT cell = CellRect(0, column), line{cell.right - 1, room.top, cell.right, room.bottom};
        FillRect(dc, &line, brush);
    }
    DeleteObject(brush);
}

}
