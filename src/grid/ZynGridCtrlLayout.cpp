// Where everything stands: areas from top to bottom, columns, scroll bars, rows.

#include <cmath>
#include <optional>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "drawing/ZynPaintDC.h"
#include "grid/ZynGridCtrl.h"

// Rounding up keeps scaled sizes from cutting their content: 17 at a scale of 1.5 is 25.5 and
// becomes 26.
static int Whole(double value)
{
    return int(std::ceil(value));
}

// It reads no member; it only compares the pointer with what MFC's permanent map holds for the
// handle. Callers must copy m_hWnd before a call that may destroy the grid, since it can't be read
// afterwards.
BOOL CZynGridCtrl::LivesAs(HWND hwnd) const
{
    return CWnd::FromHandlePermanent(hwnd) == this;
}

void CZynGridCtrl::AdjustLayout()
{
    // The steps below may ask for a layout again; the flag makes such a nested call return at
    // once.
    if (!m_hWnd || m_bInLayout)
        return;
    // Noted here because UpdateRows clears the flag, and the end of this method still needs it.
    const BOOL rowsChanged = m_bRowsDirty;
    {
        CZynValueScope running(m_bInLayout, TRUE);
        // The first row in view and the part of it that is scrolled away are taken from the old
        // layout before it is rebuilt. When the rows are dirty, an old place may mean another row,
        // so none is kept.
        const int oldHeight = m_nRowHeight, first = m_bRowsDirty ? -1 : m_layout.FindAt(m_scroll.vertPos);
        const LONGLONG cut = m_scroll.vertPos - m_layout.GetTop(std::max(first, 0));
        SetRowHeight();
        UpdateRows();
        if (rowsChanged && IsEditing()) // he goes on typing or choosing there
            SelectAgain();
        if (first >= 0 && oldHeight && m_nRowHeight != oldHeight) { // another font or scale: the same rows are seen
            const LONGLONG up = m_nRowHeight > oldHeight ? oldHeight - 1 : 0; // so that it comes back to the pixel
            // At height 20 and position 47, the first row is 2 with 7 pixels cut. At height 30
            // that is 60 + (7 * 30 + 19) / 20 = 71. Back at 20, row 2 has a cut of 11, and 40 + 11
            // * 20 / 30 gives 47 again.
            const LONGLONG vertPos = m_layout.GetTop(first) + (cut * m_nRowHeight + up) / oldHeight;
            // The exchange stores the new position before the call is entered and hands over the
            // old one.
            OnVScrollPosChanged(vertPos, std::exchange(m_scroll.vertPos, vertPos));
        }
        // The order matters: the areas need the heights measured above, and the rows in view, the
        // border, the editor and the filter fields need the areas.
        PlaceAreas();
        RepositionRows();
        m_rectSelBorder = GetSelectionBorderRect();
        RepositionInplaceEditor();
        RepositionFilterBar();
        Invalidate(FALSE);
    }
    m_bHeightsDirty = TRUE; // for the next call from outside
    // No owner acts inside a half-built grid.
    const HWND hwnd = m_hWnd;
    // A change of selection during the layout is only noted and told now. The owner may close the
    // grid in answer, so its life is checked before anything else is read.
    if (std::exchange(m_bSelChangedInLayout, FALSE))
        SendToOwner(ZYLM_GRID_SEL_CHANGED, 0, LPARAM(this));
    if (!LivesAs(hwnd) || !rowsChanged || !m_refs.editedItem)
        return;
    if (const CWnd* edit = m_refs.editedItem->GetInPlaceWnd(); edit && !(edit->GetStyle() & WS_VISIBLE))
        PauseEdit(0); // other rows have taken its place. His next letter brings it back
}

void CZynGridCtrl::AdjustAreas()
{
    // With the flag cleared, UpdateRows skips the measuring of all rows. Changed rows or a new row
    // height set it again on the way, so those cases are still measured.
    m_bHeightsDirty = FALSE;
    AdjustLayout();
    m_bHeightsDirty = TRUE;
}

void CZynGridCtrl::PostLayout(BOOL onlyAreas)
{
    if (!m_hWnd)
        return;
    // The cheap kind survives only while no full layout is waiting. A full request after a cheap
    // one, or a cheap one after a full one, ends as full. However many requests come, one message
    // is under way.
    m_bOnlyAreasPosted = onlyAreas && (m_bOnlyAreasPosted || !m_bLayoutPosted);
    if (!std::exchange(m_bLayoutPosted, TRUE))
        PostMessage(ZYLM_GRID_ADJUST_LAYOUT);
}

LRESULT CZynGridCtrl::OnAdjustLayoutMessage(WPARAM, LPARAM)
{
    m_bLayoutPosted = FALSE; // an owner who hears of this one may ask for the next
    if (std::exchange(m_bOnlyAreasPosted, FALSE))
        AdjustAreas();
    else
        AdjustLayout();
    return 0;
}

// A cell that was selected before the grid had its size stands in the corner now. What is before it is seen as well, as
// far as there is room.
static void ShowWhatIsBefore(CZynGridCtrl& grid, int horzPos, LONGLONG vertPos)
{
    CZynGridRow* row = grid.GetCurSelRow();
    if (!row)
        return;
    const CRect& area = grid.GetRowsArea();
    const int selected = grid.GetCurSelItemID().m_nColumn;
    CRect column(0, 0, 0, 0);
    grid.GetColumnsInfo()->GetColumnRect(selected, column);
    // This is the scroll position at which the column would stand exactly at the left of the
    // scrolled part. If it equals the position before the resize, the column was scrolled into the
    // corner.
    const int left = column.left + grid.GetHScrollPos() - std::max(int(area.left), grid.GetFrozenAreaRight());
    if (horzPos > 0 && horzPos == left && !column.IsRectEmpty()) {
        // Going to 0 first and then asking for the column scrolls back only as far as the column
        // needs.
        grid.SetHScrollPos(0);
        grid.EnsureColumnVisible(selected);
    }
    const CRect rect = row->GetRect();
    const LONGLONG top = rect.top + grid.GetVScrollPos() - area.top - grid.GetFrozenRowsArea().Height();
    const int border = 2; // of the selection
    // The two pixels allow for the border: with the row at 300, positions 298 to 300 count as
    // standing in the corner, 297 doesn't.
    if (vertPos > 0 && vertPos >= top - border && vertPos <= top && !rect.IsRectEmpty()) {
        grid.SetVScrollPos(0);
        grid.EnsureVisible(row);
    }
}

void CZynGridCtrl::OnSize(UINT type, int cx, int cy)
{
    CZynWnd::OnSize(type, cx, cy);
    SetEndEditReason(ZynGridEndByLayout);
    const HWND hwnd = m_hWnd;
    // What is being typed must be read before the edit ends, and it is handed back only if the
    // grid has outlived that.
    const auto typing = GetTyping();
    EndEditItem(TRUE);
    if (!LivesAs(hwnd))
        return;
    GoOnWhenBack(typing);
    // The layout may shorten the scroll positions to fit the new size, so they are noted before it
    // runs.
    const LONGLONG vertPos = m_scroll.vertPos;
    const int horzPos = m_scroll.horzPos, rowHeight = m_nRowHeight;
    const BOOL hadRoom = !m_areas.rows.IsRectEmpty();
    AdjustAreas();
    if (LivesAs(hwnd) && !hadRoom && (horzPos > 0 || vertPos > 0))
        ShowWhatIsBefore(*this, horzPos, vertPos);
    // A scale that differs from the window's means that the grid hasn't followed the new DPI yet.
    // The scroll positions cut for the halfway state are put back.
    if (!LivesAs(hwnd) || int(CZynCommonTools::GetDpiForWindow(this)) == m_nDpi)
        return;
    // If the row height has changed already, AdjustLayout has converted the position, and the old
    // pixels would point to another row.
    if (m_nRowHeight == rowHeight)
        m_scroll.vertPos = vertPos; // the window grows before its rows do
    m_scroll.horzPos = horzPos;
}

// --- Heights

void CZynGridCtrl::SetRowHeight()
{
    if (!m_hWnd)
        return;
    // The height follows from the font in use, measured in the window's own DC. The old font goes
    // back before the DC is released.
    CZynClientDC dc(this);
    const HFONT oldFont = SelectGridFont(&dc);
    TEXTMETRIC metrics{};
    dc.GetTextMetrics(&metrics);
    ::SelectObject(dc.m_hDC, oldFont);

    const CSize before(m_nRowHeight, m_nLargeRowHeight);
    m_nTextHeight = metrics.tmHeight;
    m_nBaseRowHeight = metrics.tmHeight + 2 * GetScaledTextMarginY();
    // Heights set from outside are unscaled and win over the font: 20 at a scale of 1.25 becomes
    // 25. With 0 or less, the text height plus two margins is used.
    m_nRowHeight = m_nCustomRowHeight > 0 ? Whole(m_nCustomRowHeight * m_dScale) : m_nBaseRowHeight;
    m_nLargeRowHeight = m_nCustomLargeRowHeight > 0 ? Whole(m_nCustomLargeRowHeight * m_dScale) : m_nBaseRowHeight;
    m_nButtonWidth = m_bButtonFitsRow ? m_nBaseRowHeight : metrics.tmHeight + GetScaledTextMarginX();
    if (m_bRowsFitImages) {
        m_nRowHeight = std::max(m_nRowHeight, int(GetImageSize().cy) + 1); // cells end above the row's line
        m_nRowHeight = std::max(m_nRowHeight, int(GetStateImageSize().cy));
    }
    // Only a real change calls for new measuring. This is what makes AdjustAreas measure after all
    // when the font or scale is new.
    if (before != CSize(m_nRowHeight, m_nLargeRowHeight))
        m_bHeightsDirty = TRUE;
}

// While printing, this and the next two getters give the heights kept for paper, so code shared by
// screen and printer needs no case of its own.
int CZynGridCtrl::GetBaseRowHeight() const
{
    return IsPrinting() ? m_print.baseRowHeight : m_nBaseRowHeight;
}

int CZynGridCtrl::GetRowHeight() const
{
    return IsPrinting() ? m_print.rowHeight : m_nRowHeight;
}

int CZynGridCtrl::GetLargeRowHeight() const
{
    return IsPrinting() ? m_print.largeRowHeight : m_nLargeRowHeight;
}

int CZynGridCtrl::CalcRowHeight(CZynGridRow* row)
{
    int height = row->IsGroup() ? GetLargeRowHeight() : GetRowHeight();
    if (row->GetLines() > 1) {
        const int margin = IsPrinting() ? ToPrinterY(GetScaledTextMarginY()) : GetScaledTextMarginY();
        // The margins count once, however many lines there are: with a height of 24, margins of 4
        // and 3 lines, the result is 24 + 16 * 2 = 56.
        height += (height - 2 * margin) * (row->GetLines() - 1);
    }
    CRect rect(0, 0, m_columns.GetTotalWidth(), height);
    // The row may change the rectangle as it likes; a negative height becomes 0, which the layout
    // treats as hidden.
    row->OnAdjustRowRect(&rect);
    return std::max(0, rect.Height());
}

// --- Rows

void CZynGridCtrl::UpdateRows()
{
    // Rows of a virtual grid have one common height and aren't measured, sorted or followed, so
    // the work doesn't grow with each row object.
    if (m_virtual.on) {
        m_bRowsDirty = FALSE;
        m_layout.BuildUniform(m_virtual.rows, m_nRowHeight);
        return;
    }
    // The copy is taken before the selection is put aside; FollowRows needs it to find the same
    // rows at their new places.
    const CZynGridSelection selection = m_selection;
    const BOOL wasChanged = m_bSelChangedInLayout;
    std::vector<int> places;
    std::vector<LONGLONG> tops; // of the rows in view
    if (m_bRowsDirty) {
        PutSelectionAside();
        // Old group rows are set aside before the list is emptied and dropped only after the
        // sorting, so they still exist while new groups are built.
        DropGroupRows(PutGroupsAside);
        m_display.RemoveAll();
        if (IsSortActive() || IsGroupActive())
            SortRows();
        DropGroupRows(DropOldGroups);
        // One entry for each row of the last layout, -1 until MeasureRows finds it again; what
        // stays at -1 is gone. It is built only when there is a selection or a scroll position to
        // keep.
        if (std::exchange(m_bOnlyRowsChanged, FALSE) && (!selection.GetRanges().empty() || m_scroll.vertPos > 0)) {
            places.assign(m_heights.size(), -1);
            // These tops must be read now, because measuring rebuilds m_layout.
            for (int place = std::max(0, m_nFirstVisible); m_scroll.vertPos > 0 && place <= m_nLastVisible; ++place)
                tops.push_back(m_layout.GetTop(place));
        }
        m_bRowsDirty = FALSE;
        m_bHeightsDirty = TRUE;
    }
    if (m_bHeightsDirty)
        MeasureRows(places);
    KeepRowsInView(tops, places);
    // If the selection could follow its rows, they are the same ones under new numbers, so the
    // note for the owner goes back to what it was.
    if (!places.empty() && !selection.GetRanges().empty() && FollowRows(selection, places))
        m_bSelChangedInLayout = wasChanged;
}

// What comes or goes above them doesn't move what the user reads. At the first row he sees new ones come, at the end of
// a log whose oldest rows go, too.
void CZynGridCtrl::KeepRowsInView(const std::vector<LONGLONG>& tops, const std::vector<int>& places)
{
    std::optional<LONGLONG> shift; // of all; single ones may have been sorted elsewhere
    for (size_t i = 0, old = size_t(std::max(0, m_nFirstVisible)); i < tops.size() && old < places.size(); ++i, ++old)
        if (const int place = places[old]; place >= 0 && m_layout.IsShown(place)) {
            // The smallest move among the rows that were in view counts. Three new rows of 20
            // above them shift all by 60; if one of them was also sorted 500 further down, the
            // view still moves by 60.
            const LONGLONG moved = m_layout.GetTop(place) - tops[i];
            shift = !shift || std::abs(moved) < std::abs(*shift) ? moved : *shift;
        }
    if (!shift || !*shift || (*shift < 0 && m_scroll.vertPos >= GetMaxVScrollPos()))
        return;
    // At scroll position 0 no tops were collected, so new first rows come into view there instead
    // of pushing the view down.
    const LONGLONG vertPos = std::max(LONGLONG(0), m_scroll.vertPos + *shift);
    OnVScrollPosChanged(vertPos, std::exchange(m_scroll.vertPos, vertPos));
}

// Numbers them anew, too, and notes where those of the last layout stand now.
void CZynGridCtrl::MeasureRows(std::vector<int>& places)
{
    m_bHeightsDirty = FALSE;
    ++m_nFilterPass;
    const CZynGridRowList& rows = GetRowListInUse();
    const int count = rows.GetCount();
    // A filter may look at rows further on, and they at their numbers.
    const BOOL filtered = IsFilterActive();
    const auto number = [&](CZynGridRow* row, int place) {
        // The row's place in the last layout is the index here: a row that was at 5 and is now at
        // 8 writes places[5] = 8. New rows have no old place within the range and write nothing.
        if (const int old = row->m_nLaidOut; old >= 0 && old < int(places.size()))
            places[size_t(old)] = place;
        row->m_nIndex = row->m_nLaidOut = place;
    };
    // With a filter all rows are numbered in a pass of their own, before the first IsVisible below
    // runs. Without one, numbering and measuring share a pass.
    for (int place = 0; place < count && filtered; ++place)
        number(rows.GetAt(place), place);
    m_heights.resize(size_t(count));
    m_bExpandBoxes = FALSE;
    for (int place = 0; place < count; ++place) {
        CZynGridRow* row = rows.GetAt(place);
        if (!filtered)
            number(row, place);
        if (!m_bExpandBoxes && row->IsGroup())
            m_bExpandBoxes = row->ShowsItems() && row->HasExpandBox();
        // A hidden row keeps its entry with height 0, so that a place is the same index in the row
        // list, the heights and the layout.
        m_heights[size_t(place)] = row->IsVisible() ? CalcRowHeight(row) : 0;
    }
    m_layout.Build(m_heights);
    m_bNothingToShow = count > 0 && !m_layout.GetShownCount() && IsFilterActive();
}

void CZynGridCtrl::RepositionRows()
{
    if (!m_hWnd)
        return;
    // Within AdjustLayout the rows are already up to date. A call from elsewhere brings them up to
    // date itself and sets the flag, so that no full layout starts meanwhile.
    if (!m_bInLayout) { // a host has changed rows and goes on with them
        CZynValueScope running(m_bInLayout, TRUE);
        UpdateRows();
        m_bHeightsDirty = TRUE; // a filter may change before the next layout
        UpdateScrollBars();
    }
    ItemsMoved();
    ClearHotItem(FALSE);
    UpdateVisibleRows();
    UpdateMergedRanges();
}

void CZynGridCtrl::OffsetRows(int dx, int dy)
{
    ItemsMoved();
    if (m_wndInplaceToolTip.GetSafeHwnd())
        m_wndInplaceToolTip.Deactivate();
    // Scrolling sideways leaves the same rows in view, so only a vertical move has to find them
    // again.
    if (dy)
        UpdateVisibleRows();
}

void CZynGridCtrl::UpdateVisibleRows()
{
    m_nFirstVisible = m_nLastVisible = -1;
    const int height = m_areas.rows.Height() - m_areas.frozenRows.Height();
    // Rows of 20, two of them frozen, an area of 200 and a scroll position of 100: the view starts
    // at 140 and ends at 299, so rows 7 to 14 are seen.
    const LONGLONG top = m_layout.GetTop(m_nFrozenRows) + m_scroll.vertPos;
    if (height > 0)
        m_nFirstVisible = m_layout.FindAt(top);
    if (m_nFirstVisible >= 0)
        m_nLastVisible = m_layout.FindAt(top + height - 1);
    // The rows end above the bottom of the area, so the last shown one closes the range.
    if (m_nFirstVisible >= 0 && m_nLastVisible < 0)
        m_nLastVisible = m_layout.GetShown(m_layout.GetShownCount() - 1);
    m_mouse.hasCommandButtons = FALSE;
    if (m_bTrackLinks && !m_virtual.on)
        ForEachSeenRow([this](CZynGridRow* row) {
            m_mouse.hasCommandButtons = m_mouse.hasCommandButtons || row->HasCommandButtonItems();
        });
}

BOOL CZynGridCtrl::IsRangeVisible(const CZynGridRange& range) const
{
    // Frozen rows aren't part of the range from m_nFirstVisible to m_nLastVisible, so a range that
    // touches them is answered first.
    if (m_nFrozenRows > 0 && range.m_nTop < m_nFrozenRows)
        return TRUE;
    return m_nFirstVisible >= 0 && range.m_nBottom >= m_nFirstVisible && range.m_nTop <= m_nLastVisible;
}

CRect CZynGridCtrl::GetRowRectAt(int place) const
{
    const CZynGridRowLayout& layout = IsPrinting() ? m_print.layout : m_layout;
    const int height = layout.GetHeight(place);
    // Height 0 marks a hidden row, and callers get an empty rectangle for it.
    if (!height)
        return CRect(0, 0, 0, 0);
    const CRect& area = GetAreas().rows;
    LONGLONG top = layout.GetTop(place);
    int left = area.left;
    int width = m_columns.GetTotalWidth();
    if (IsPrinting()) {
        top -= m_print.page.m_nTop;
        left -= m_print.page.m_nOffset;
        width = ToPrinterX(width);
    } else {
        left -= m_scroll.horzPos;
        // Frozen rows ignore the vertical scroll position but move sideways with the columns.
        if (place >= m_nFrozenRows)
            top -= m_scroll.vertPos;
    }
    constexpr LONGLONG far = 1 << 29; // a rectangle has 32 bits
    // Tops are reckoned in 64 bits, and far-off ones are cut to about 537 million, which leaves
    // room to add the area's top and the height without overflow.
    const int y = area.top + int(std::clamp(top, -far, far));
    return CRect(left, y, left + width, y + height);
}

CRect CZynGridCtrl::GetRowRect(const CZynGridRow* row) const
{
    // The place in the last layout is used, as that is what the heights and tops are indexed by.
    return row ? GetRowRectAt(row->m_nLaidOut) : CRect(0, 0, 0, 0);
}

// --- Areas

static int BandHeight(const CRect& rect)
{
    return std::max(0, rect.Height());
}

CRect CZynGridCtrl::GetGroupByBoxRect(CDC* dc, const CRect& clientRect)
{
    const int groups = m_columns.GetGroupColumnCount();
    // A DC stands for paper, nullptr for the screen. On paper a box without groups is left out; on
    // the screen it stays, so that columns can be dropped there.
    if (!m_bGroupByBox || (dc && !groups))
        return CRect(0, 0, 0, 0);
    // Added to the base row height at a scale of 1: 16 for at most one group on the screen, and 3
    // + 14 + 20 = 37 for three groups, whose boxes go down in steps of 10.
    const auto scaled = [&](int pixels) { return dc ? ToPrinterY(ScaleByDpi(pixels)) : ScaleByDpi(pixels); };
    // One box, or the boxes of several columns, each lower than the one before
    const int height = !dc && groups <= 1 ? scaled(16) : scaled(3) + 2 * scaled(7) + scaled(10) * (groups - 1);
    CRect rect = clientRect;
    rect.bottom = std::min(clientRect.bottom, rect.top + GetBaseRowHeight() + height);
    return rect;
}

CRect CZynGridCtrl::GetHeaderRect(CDC* dc, const CRect& clientRect)
{
    if (!m_bHeader)
        return CRect(0, 0, 0, 0);
    const GridAreas& areas = dc ? m_print.areas : m_areas;
    int height = GetBaseRowHeight();
    // The header grows with the state images only when it shows a check box itself.
    if (!dc && m_pStateImages && m_columns.m_bCheckBox)
        height = std::max(height, int(GetStateImageSize().cy));
    height += dc ? ToPrinterY(ScaleByDpi(4)) : ScaleByDpi(4);
    CRect rect = clientRect;
    rect.top += areas.groupByHeight;
    // In a window too low for it the header is cut, but its bottom never rises above its top.
    rect.bottom = std::max(rect.top, std::min(clientRect.bottom, rect.top + height));
    rect.left = std::min(rect.right, rect.left + LONG(GetShownRowHeaderWidth()));
    return rect;
}

int CZynGridCtrl::GetShownRowHeaderWidth()
{
    if (!m_bRowHeader)
        return 0;
    // The screen scale doesn't apply while printing, where the width is taken as it is.
    return m_dScale == 1 || IsPrinting() ? GetRowHeaderWidth() : Whole(GetRowHeaderWidth() * m_dScale);
}

CRect CZynGridCtrl::GetFilterBarRect(CDC* dc, const CRect& clientRect)
{
    if (!m_bFilterBar || dc)
        return CRect(0, 0, 0, 0);
    CRect rect = clientRect;
    rect.top += m_areas.groupByHeight + BandHeight(m_areas.header);
    rect.bottom = rect.top + m_nBaseRowHeight + ScaleByDpi(2);
    // The filter bar is given up as a whole when it would reach into the bottom band; half a field
    // would be of no use.
    return rect.bottom > clientRect.bottom - m_nBottomBand ? CRect(0, 0, 0, 0) : rect;
}

// Between what stands above the rows and the band below them; at least one row stays where there is room for one.
CRect CZynGridCtrl::GetRowsBand(const CRect& clientRect) const
{
    const GridAreas& areas = GetAreas();
    CRect rect = clientRect;
    rect.top += m_nTopBand + areas.groupByHeight + BandHeight(areas.header) + BandHeight(areas.filterBar);
    rect.top = std::min(rect.top, rect.bottom);
    // With the rows starting at 60, a client bottom of 100, a band of 30 and a row height of 20,
    // the band alone would end the rows at 70. They get 80, and the band is left with the rest.
    if (m_nBottomBand && !IsPrinting())
        rect.bottom = std::max(rect.bottom - m_nBottomBand, std::min(rect.bottom, rect.top + LONG(GetRowHeight())));
    return rect;
}

CRect CZynGridCtrl::GetRowHeaderRect(CDC*, const CRect& clientRect)
{
    if (!m_bRowHeader)
        return CRect(0, 0, 0, 0);
    CRect rect = GetRowsBand(clientRect);
    rect.right = std::min(rect.right, rect.left + LONG(GetShownRowHeaderWidth()));
    return rect;
}

CRect CZynGridCtrl::GetSelectAllRect(CDC*, const CRect&)
{
    const GridAreas& areas = GetAreas();
    if (!m_bRowHeader || !m_bHeader)
        return CRect(0, 0, 0, 0);
    // It is the corner where the two headers meet, so both must have been placed before.
    return CRect(areas.rowHeader.left, areas.header.top, areas.rowHeader.right, areas.header.bottom);
}

CRect CZynGridCtrl::GetRowsRect(CDC*, const CRect& clientRect)
{
    CRect rect = GetRowsBand(clientRect);
    rect.left = std::min(rect.right, rect.left + LONG(GetShownRowHeaderWidth()));
    return rect;
}

CRect CZynGridCtrl::GetFrozenRowsRect(CDC*, const CRect&)
{
    if (m_nFrozenRows <= 0 || IsPrinting())
        return CRect(0, 0, 0, 0);
    CRect rect = m_areas.rows;
    // The height of the frozen rows is the top of the first row after them. It is cut to the rows'
    // area, and the sum is made in 64 bits before it is narrowed.
    rect.bottom = LONG(std::min(LONGLONG(rect.bottom), rect.top + m_layout.GetTop(m_nFrozenRows)));
    return rect.Height() > 0 ? rect : CRect(0, 0, 0, 0);
}

CRect CZynGridCtrl::GetTopBandRect() const
{
    if (!m_nTopBand || !m_hWnd || IsPrinting())
        return CRect(0, 0, 0, 0);
    CRect rect;
    GetClientRect(&rect);
    const int bottom = rect.bottom;
    rect.top += m_areas.groupByHeight + BandHeight(m_areas.header) + BandHeight(m_areas.filterBar);
    rect.bottom = std::min(bottom, int(rect.top) + m_nTopBand);
    return rect;
}

CRect CZynGridCtrl::GetBottomBandRect() const
{
    if (!m_nBottomBand || !m_hWnd || IsPrinting())
        return CRect(0, 0, 0, 0);
    CRect rect;
    GetClientRect(&rect);
    if (m_wndHorzBar.GetSafeHwnd() && m_areas.horzBarShown)
        rect.bottom -= CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYHSCROLL);
    // The band starts where the rows really end, so it follows them when they keep room for one
    // row.
    rect.top = m_areas.rows.bottom;
    rect.bottom = std::max(rect.top, std::min(rect.bottom, rect.top + LONG(m_nBottomBand)));
    return rect;
}

int CZynGridCtrl::GetRowPointerWidth()
{
    const BOOL isElsewhere = m_bRowHeader || IsPrinting(); // paper has no current row
    // The width is 0 only when the row header or paper makes the pointer needless and neither
    // groups nor expand boxes need the space.
    return isElsewhere && !IsGroupActive() && !m_bExpandBoxes ? 0 : GetBaseRowHeight();
}

int CZynGridCtrl::GetHierarchyOffset()
{
    return m_columns.GetGroupColumnCount() * GetLevelOffset();
}

int CZynGridCtrl::GetExpandBoxWidth()
{
    return std::max(m_nButtonWidth, GetRowPointerWidth());
}

int CZynGridCtrl::GetFirstColumnExtraWidth(int column)
{
    const BOOL hasBoxes = column == m_columns.GetFirstVisibleColumn() && (m_bRowCheckBoxes || m_pStateImages);
    return GetBaseRowHeight() + (hasBoxes ? m_nButtonWidth : 0);
}

int CZynGridCtrl::GetRowIndent(CZynGridRow* row)
{
    const int level = row->GetHierarchyLevel();
    return (level ? level * GetLevelOffset() : 0) + (IsTreeLike() ? GetHierarchyOffset() : 0);
}

int CZynGridCtrl::GetFrozenColumnCount() const
{
    return std::max(m_columns.m_nFrozenCount, 0);
}

int CZynGridCtrl::GetFrozenAreaRight() const
{
    // Without frozen columns this is 0, not the left of the rows, so callers compare it with the
    // area's left.
    return GetFrozenColumnCount() ? m_areas.rows.left + m_columns.GetFrozenWidth() : 0;
}

BOOL CZynGridCtrl::IsScrollBarBesideHeader()
{
    // Only a single column that fills the width, without header and group box, gets a bar that
    // starts at the rows.
    return !m_columns.m_bAutoSize || m_bHeader || m_columns.GetColumnCount() > 1 || m_areas.groupByHeight > 0;
}

void CZynGridCtrl::PlaceAreas()
{
    CRect clientRect;
    GetClientRect(&clientRect);
    // Each call reads areas set by the ones before it, so their order can't be changed freely: the
    // header needs the group box, the filter bar the header, the corner both headers.
    m_areas.groupByHeight = BandHeight(GetGroupByBoxRect(nullptr, clientRect));
    m_areas.header = GetHeaderRect(nullptr, clientRect);
    m_areas.filterBar = GetFilterBarRect(nullptr, clientRect);
    m_areas.rowHeader = GetRowHeaderRect(nullptr, clientRect);
    m_areas.selectAll = GetSelectAllRect(nullptr, clientRect);
    m_areas.rows = GetRowsRect(nullptr, clientRect);

    // Each bar takes room from what the other one shows.
    const int barWidth = m_bVertScrollBar ? CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL) : 0;
    const int barHeight = m_bHorzScrollBar ? CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYHSCROLL) : 0;
    const LONGLONG total = GetTotalRowsHeight();
    BOOL vert = barWidth && (total > m_areas.rows.Height() || m_splitBoxes.HasSplitBox(TRUE));
    // The columns are fitted to the width beside the vertical bar first, because the need for a
    // horizontal bar is judged by their total width.
    m_columns.RecalcColumnsWidth(m_areas.rows.Width() - (vert ? barWidth : 0));
    const BOOL horz =
        barHeight &&
        (m_bKeepHorzRoom || m_splitBoxes.HasSplitBox(FALSE) ||
         (!m_columns.m_bAutoSize && m_columns.GetTotalWidth() > m_areas.rows.Width() - (vert ? barWidth : 0)));
    // The horizontal bar can make the vertical one necessary: rows of 190 fit into 200, but not
    // into the 183 that a bar of 17 leaves. The columns then get less width and are fitted again.
    if (horz && !vert && barWidth && total > m_areas.rows.Height() - barHeight) {
        vert = TRUE;
        m_columns.RecalcColumnsWidth(m_areas.rows.Width() - barWidth);
    }
    PlaceScrollBars(clientRect, vert, horz);
    // Frozen rows are cut to the rows' area, so they come after the bars have taken their room
    // from it.
    m_areas.frozenRows = GetFrozenRowsRect(nullptr, clientRect);
    UpdateScrollBars();

    if (m_pToolTip && m_pToolTip->GetSafeHwnd()) {
        m_pToolTip->SetToolRect(this, HeaderTool, &m_areas.header);
        if (m_bRowsToolTip)
            m_pToolTip->SetToolRect(this, RowsTool, &m_areas.rows);
    }
}

void CZynGridCtrl::PlaceScrollBars(const CRect& clientRect, BOOL vert, BOOL horz)
{
    m_areas.vertBarShown = vert;
    m_areas.horzBarShown = horz;
    const int width = vert ? CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL) : 0;
    const int height = horz ? CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYHSCROLL) : 0;
    const int right = std::max(clientRect.left, clientRect.right - LONG(width));
    const int bottom = std::max(clientRect.top, clientRect.bottom - LONG(height));
    const BOOL besideHeader = IsScrollBarBesideHeader();
    const int top = besideHeader ? int(clientRect.top) : int(m_areas.rows.top) - m_nTopBand;
    const auto cut = [&](CRect& rect) {
        rect.right = std::max(rect.left, std::min(rect.right, LONG(right)));
        // The band gives way to the rows here too: with the bottom at 283, a band of 20, the rows'
        // top at 270 and a row height of 20, the rows end at 283 instead of 263.
        const int rowsBottom = std::max(bottom - m_nBottomBand, std::min(bottom, int(rect.top) + GetRowHeight()));
        rect.bottom = std::max(rect.top, std::min(rect.bottom, LONG(rowsBottom))); // the band stands above the bar
    };
    cut(m_areas.rows);
    cut(m_areas.rowHeader);
    // When the bar starts only at the rows, the header and filter bar keep the full width above
    // it.
    if (besideHeader) {
        m_areas.header.right = std::max(m_areas.header.left, std::min(m_areas.header.right, LONG(right)));
        m_areas.filterBar.right = std::max(m_areas.filterBar.left, std::min(m_areas.filterBar.right, LONG(right)));
    }
    const CRect emptyRect(0, 0, 0, 0);
    // Each bar ends where the other one begins, which leaves the corner between them free. The
    // split boxes are reckoned with these rectangles before the bars are placed.
    CRect vertRect = vert && bottom > top ? CRect(right, top, clientRect.right, bottom) : emptyRect;
    CRect horzRect = horz ? CRect(clientRect.left, bottom, right, clientRect.bottom) : emptyRect;
    m_splitBoxes.CalcSplitBox(TRUE, vertRect);
    m_splitBoxes.CalcSplitBox(FALSE, horzRect);
    m_wndVertBar.Place(vertRect);
    m_wndHorzBar.Place(horzRect);
}
