// Columns are dragged by their headers: to another place, into and out of the group-by box, off the header, to and from
// the column chooser. A header that is pressed and let go is clicked.

#include <algorithm>
#include <optional>

#include "core/ZynCommonTools.h"
#include "drawing/ZynPaintDC.h"
#include "grid/ZynGridColumnChooser.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridHeaderDrag.h"
#include "theme/ZynVisualManager.h"

// Notes a pressed header; whether this becomes a drag or a click is settled by MoveColumnDrag and
// EndColumnDrag. Where columns can't be moved, a press is still taken up if it is on the header
// itself and a click there would sort.
BOOL CZynGridCtrl::BeginColumnDrag(int column, CRect rect, BOOL fromGroupBox, BOOL fromChooser)
{
    const BOOL fromHeader = !fromGroupBox && !fromChooser;
    if (column < 0 || !IsMouseHeld() ||
        (!(m_nHeaderFlags & ZynGridHeaderMove) && !(fromHeader && (m_nHeaderFlags & ZynGridHeaderSort))))
        return FALSE;
    m_columnDrag.column = m_mouse.pressedColumn = column;
    m_columnDrag.fromGroupBox = fromGroupBox;
    m_columnDrag.fromChooser = fromChooser;
    m_columnDrag.scrolling = FALSE;
    m_columnDrag.moved = FALSE;
    // The rectangle is in client coordinates and is turned into screen ones, except for a column
    // from the chooser, whose rectangle is kept as it is given.
    m_columnDrag.screenRect = rect;
    if (!fromChooser)
        ClientToScreen(&m_columnDrag.screenRect);
    InvalidateRect(&rect, FALSE);
    // With the capture, the mouse is still heard of outside the window; EndColumnDrag gives it
    // back.
    SetCapture();
    return TRUE;
}

// Within the system's distance it may still be a click.
BOOL CZynGridCtrl::IsColumnDragged(CPoint point)
{
    // At least 2 pixels, whatever the system says. With a distance of 4 and a press at x = 100,
    // 104 may still be a click and 105 is a drag.
    const CSize distance(std::max(2, CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXDRAG)),
                         std::max(2, CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYDRAG)));
    const CPoint& start = m_columnDrag.start;
    // Once set, it stays set until the next press, so going back to the start doesn't turn a drag
    // into a click again. A column from the chooser counts as dragged at once.
    m_columnDrag.moved = m_columnDrag.moved || m_columnDrag.fromChooser || std::abs(point.x - start.x) > distance.cx ||
                         std::abs(point.y - start.y) > distance.cy;
    return m_columnDrag.moved;
}

// Where columns can't be moved, a click may stray.
BOOL CZynGridCtrl::IsOverPressedHeader(CPoint point)
{
    const int column = m_columnDrag.fromGroupBox ? m_columns.GetGroupColumn(HitTestGroupByBox(point))
                                                 : m_columns.HitTestColumn(point, FALSE, 0);
    return column == m_columnDrag.column;
}

void CZynGridCtrl::DrawDraggedHeader(CDC* dc, int column, CRect rect)
{
    // The flag must be on only during this call, as the same DrawColumn also serves when no drag
    // image is drawn.
    m_columns.m_bDrawingDragImage = TRUE;
    m_columns.DrawColumn(dc, column, rect, ScaleByDpi(5), ScaleByDpi(5), FALSE, FALSE, TRUE);
    m_columns.m_bDrawingDragImage = FALSE;
}

// The grid scrolls while a column waits at the header's end.
BOOL CZynGridCtrl::ScrollForColumnDrag(CPoint point)
{
    const CRect& header = m_areas.header;
    // Columns that fit themselves to the grid's width leave nothing to scroll to.
    if (m_columns.m_bAutoSize)
        return FALSE;
    // The zone at each end is as wide as a row is high: with a height of 20 and a header that ends
    // at 500, scrolling starts beyond x = 480.
    const int step = m_nRowHeight;
    m_columnDrag.scrolling = TRUE;
    const int before = m_scroll.horzPos;
    if (point.x > header.right - step)
        OnHScroll(SB_LINERIGHT, 0, nullptr);
    else if (point.x < header.left + step)
        OnHScroll(SB_LINELEFT, 0, nullptr);
    // Already TRUE during OnHScroll, the flag then tells whether the position really changed. At
    // the end of the scroll range it is FALSE, and a drop is possible there again.
    m_columnDrag.scrolling = before != m_scroll.horzPos;
    return m_columnDrag.scrolling;
}

// The display position that the dragged column would take there; where its edge would be. -1: the header has no column.
int CZynGridCtrl::GetColumnDropPos(CPoint point, int& edge)
{
    const int target = m_columns.HitTestColumn(point, FALSE, 0);
    const int dragged = m_columns.GetColumnPosition(m_columnDrag.column);
    const BOOL fromHeader = !m_columnDrag.fromGroupBox && !m_columnDrag.fromChooser;
    if (target < 0) { // behind the last column
        const int count = m_columns.GetColumnCount(TRUE);
        CRect rest(0, 0, 0, 0);
        m_columns.GetColumnRect(m_columns.GetColumnCount(), rest);
        edge = rest.left;
        // A column from the header leaves its own place, so with 5 shown columns the last position
        // is 4. One from elsewhere is taken as an addition and gets 5.
        return fromHeader && dragged >= 0 ? count - 1 : count;
    }
    const int position = m_columns.GetColumnPosition(target);
    CRect rect(0, 0, 0, 0);
    m_columns.GetColumnRect(target, rect);
    const BOOL rightHalf = point.x > (rect.left + rect.right) / 2;
    // A column moved right lands behind the target, one moved left before it: from 1 onto 3 the
    // right edge is marked, from 3 onto 1 the left one. The result is the target's position both
    // times. A hidden column goes by the half that is under the mouse: the right half of position
    // 2 gives 3.
    const BOOL behind = dragged >= 0 && position != dragged ? dragged < position : rightHalf;
    edge = behind ? rect.right : rect.left;
    if (dragged >= 0)
        return position;
    return position + behind;
}

BOOL CZynGridCtrl::CanDropIntoGroupBox(int position)
{
    const int column = m_columnDrag.column;
    const int now = m_columns.GetGroupColumnPos(column);
    // A grouped column can be moved only by its box in the group-by box. Inserting it before or
    // right behind itself would change nothing, so for one at position 1 both 1 and 2 are refused.
    return position >= 0 && (m_columnDrag.fromGroupBox || now < 0) && CanGroupByColumn(column) &&
           (now < 0 || (position != now && position != now + 1));
}

BOOL CZynGridCtrl::MoveColumnDrag(CPoint screenPoint)
{
    if (m_columnDrag.column < 0)
        return FALSE;
    CPoint point = screenPoint;
    ScreenToClient(&point);
    // IsColumnDragged has to come first, because it also records the movement, even in a grid
    // whose columns can't be moved. TRUE tells that the mouse still belongs to the pressed header.
    if (!IsColumnDragged(point) || !m_columnDrag.enabled || !(m_nHeaderFlags & ZynGridHeaderMove)) {
        ::SetCursor(::LoadCursorW(nullptr, IDC_ARROW));
        return TRUE;
    }
    if (!m_columnDrag.image) {
        m_columnDrag.image = new CZynGridHeaderDragWnd;
        // Without its image the drag is given up: the failed object is deleted and the pointer
        // cleared first, so that EndColumnDrag finds no window to destroy. It then releases the
        // capture and drops nothing.
        if (!m_columnDrag.image->Create(this, m_columnDrag.column)) {
            delete std::exchange(m_columnDrag.image, nullptr);
            EndColumnDrag(point, FALSE);
            return FALSE;
        }
    }

    // This pair means that no arrows are shown.
    CPoint arrows(-1, -1);
    BOOL allowed = FALSE;
    const CRect groupBox = GetGroupByBoxArea();
    // The chooser is a window of its own that may cover the header, so it is asked first.
    if (IsOverColumnChooser(screenPoint)) {
        allowed = CanHideColumnInChooser(m_columnDrag.column);
    } else if (m_areas.header.PtInRect(point)) {
        int edge = 0;
        const int position = GetColumnDropPos(point, edge);
        const int now = m_columns.GetColumnPosition(m_columnDrag.column);
        // The position was worked out before scrolling and no longer fits afterwards, so nothing
        // can be dropped in a step that scrolled.
        const BOOL scrolled = ScrollForColumnDrag(point);
        allowed = !scrolled && (position == now || CanMoveColumn(position, now));
        // On its own place a column gets no arrows, unless it comes from the group-by box: dropped
        // there, it is no longer grouped.
        if (allowed && (position != now || m_columnDrag.fromGroupBox))
            arrows = CPoint(edge, (m_areas.header.top + m_areas.header.bottom) / 2);
    } else if (m_bGroupByBox && groupBox.PtInRect(point)) {
        CPoint arrowPoint;
        // The whole box allows the drop, even where it would change nothing; only the arrows tell
        // that there is a place for the column.
        allowed = TRUE;
        if (CanDropIntoGroupBox(GetGroupByInsertPos(point, &arrowPoint)))
            arrows = arrowPoint;
    }
    if (arrows.x >= 0)
        ClientToScreen(&arrows);
    ShowDropArrows(arrows);

    CRect image;
    m_columnDrag.image->GetWindowRect(&image);
    m_columnDrag.image->SetDropAllowed(allowed);
    // Centred on the mouse, with the lower edge 6 pixels below it. For a mouse at (300, 200) and
    // an image of 80 by 20, the left edge is at 260 and the top at 186.
    m_columnDrag.image->SetWindowPos(&CWnd::wndTopMost, screenPoint.x - image.Width() / 2,
                                     screenPoint.y + 6 - image.Height(), 0, 0,
                                     SWP_NOACTIVATE | SWP_NOSIZE | SWP_SHOWWINDOW);
    ::SetCursor(GetColumnDragCursor(point, allowed, arrows.x < 0));
    return TRUE;
}

HCURSOR CZynGridCtrl::GetColumnDragCursor(CPoint point, BOOL allowed, BOOL nowhere)
{
    const BOOL fromHeader = !m_columnDrag.fromGroupBox && !m_columnDrag.fromChooser;
    const BOOL outside = !m_areas.header.PtInRect(point);
    const BOOL inGroupBox = m_bGroupByBox && GetGroupByBoxArea().PtInRect(point);
    // Only outside the header, where no drop is allowed, does the cursor announce a removal. A
    // column from the chooser never gets this cursor.
    if (!allowed && outside && !m_columnDrag.fromChooser && CanRemoveColumnByDrag(m_columnDrag.column))
        return m_columnDrag.image->GetRemoveCursor();
    const BOOL useless = nowhere && (m_columnDrag.fromChooser || (fromHeader && inGroupBox));
    // While the header scrolls, the arrow cursor stays although the drop isn't allowed for the
    // moment, so it doesn't flicker at each step.
    const BOOL drops = m_columnDrag.scrolling || (allowed && !useless);
    return ::LoadCursorW(nullptr, drops ? IDC_ARROW : IDC_NO);
}

void CZynGridCtrl::ShowDropArrows(CPoint screenPoint)
{
    // Both values are compared, because screen coordinates are negative on a monitor to the left
    // of or above the main one.
    if (screenPoint.x == -1 && screenPoint.y == -1) {
        if (m_columnDrag.arrows)
            m_columnDrag.arrows->Hide();
        return;
    }
    if (!m_columnDrag.arrows) {
        m_columnDrag.arrows = new CZynGridDropArrowsWnd;
        // If the arrows can't be created, the drag goes on without them, and the next call tries
        // again.
        if (!m_columnDrag.arrows->Create(this, m_areas.header.Height())) {
            delete std::exchange(m_columnDrag.arrows, nullptr);
            return;
        }
    }
    m_columnDrag.arrows->ShowAt(screenPoint);
}

// --- The drop

BOOL CZynGridCtrl::EndColumnDrag(CPoint point, BOOL drop)
{
    if (m_columnDrag.column < 0)
        return FALSE;
    // A copy, since the members are reset below, before the click or the drop is carried out and
    // the owner's code may run.
    const ColumnDrag drag = m_columnDrag;
    // No image means that the columns couldn't be moved. A press on column 3 that strays 20 pixels
    // there and is let go over column 3 is still a click.
    const BOOL isClick =
        !m_columnDrag.fromChooser && (!IsColumnDragged(point) || (!m_columnDrag.image && IsOverPressedHeader(point)));
    if (auto* image = std::exchange(m_columnDrag.image, nullptr))
        image->DestroyWindow();
    if (auto* arrows = std::exchange(m_columnDrag.arrows, nullptr))
        arrows->DestroyWindow();
    // Reset before the capture is released: ReleaseCapture sends WM_CAPTURECHANGED at once, and a
    // call to this method from there then ends at its first test.
    m_columnDrag.column = m_mouse.pressedColumn = -1;
    m_columnDrag.scrolling = FALSE;
    InvalidateRect(&m_areas.header, FALSE);
    if (GetCapture() == this)
        ReleaseCapture();
    if (!drop)
        return TRUE;
    if (isClick) {
        ClickColumn(drag.column);
        return TRUE;
    }
    if (!drag.enabled || !(m_nHeaderFlags & ZynGridHeaderMove))
        return FALSE;
    std::optional<CWaitCursor> waiting;
    if (m_bWaitCursor)
        waiting.emplace();
    CPoint screenPoint = point;
    ClientToScreen(&screenPoint);
    m_columnDrag.fromChooser = drag.fromChooser; // what the questions below mean
    m_columnDrag.fromGroupBox = drag.fromGroupBox;
    // GetColumnDropPos and CanDropIntoGroupBox read the drag from the members, so it is put back
    // for them. All questions are answered before any column changes, and the column is taken out
    // again before the drop.
    m_columnDrag.column = drag.column;
    const BOOL overChooser = IsOverColumnChooser(screenPoint);
    const BOOL overHeader = !overChooser && m_areas.header.PtInRect(point);
    const int groupPosition = overChooser || overHeader ? -1 : GetGroupByInsertPos(point);
    int edge = 0;
    const int position = overHeader ? GetColumnDropPos(point, edge) : -1;
    const BOOL groups = CanDropIntoGroupBox(groupPosition);
    m_columnDrag.column = -1;

    if (overHeader)
        return DropColumnInHeader(drag, position);
    if (groupPosition >= 0) {
        if (groups)
            DropColumnInGroupBox(drag, groupPosition);
        // A drop into the box that changes nothing is still done with; it must not go on to the
        // removal below.
        return TRUE;
    }
    const BOOL removes = overChooser ? CanHideColumnInChooser(drag.column) : CanRemoveColumnByDrag(drag.column);
    // A column from the chooser that is let go over nothing stays where it was.
    if (drag.fromChooser || !removes)
        return overChooser;
    if (drag.fromGroupBox) {
        RemoveGroupByColumn(drag.column);
    } else {
        // The handle is noted first, so that LivesAs can tell afterwards whether the grid still
        // has this window. The other drops do the same after each step that may run the owner's
        // code.
        const HWND hwnd = m_hWnd;
        m_columns.SetColumnVisible(drag.column, FALSE);
        if (LivesAs(hwnd))
            AdjustLayout();
    }
    return TRUE;
}

void CZynGridCtrl::ClickColumn(int column)
{
    const HWND hwnd = m_hWnd;
    OnColumnClick(column);
    if (!LivesAs(hwnd))
        return;
    // Where headers both sort and select, a click sorts only.
    if (m_nHeaderFlags & ZynGridHeaderSort)
        ToggleSortColumn(column);
    else if (m_nHeaderFlags & ZynGridHeaderSelect)
        SetCurSel(-1, column, SM_SINGLE | SM_SELECT);
}

BOOL CZynGridCtrl::DropColumnInHeader(const ColumnDrag& drag, int position)
{
    const int now = m_columns.GetColumnPosition(drag.column);
    // Dropped on its own place, a column from the header stays as it is. One from the group-by box
    // goes on, as it has yet to be ungrouped.
    if (position == now && !drag.fromGroupBox && !drag.fromChooser)
        return TRUE;
    // Asked before anything is changed, so a refusal leaves the column grouped or hidden as it
    // was.
    if (!CanMoveColumn(position, now))
        return FALSE;
    const HWND hwnd = m_hWnd;
    if (drag.fromGroupBox)
        RemoveGroupByColumn(drag.column);
    // A hidden column has no position (now is -1) and must be shown before its order can be
    // changed.
    if (LivesAs(hwnd) && now < 0)
        m_columns.SetColumnVisible(drag.column, TRUE);
    if (!LivesAs(hwnd))
        return TRUE;
    // The selection is set anew from the active cell, or from a null ID if no single cell is
    // active, before the columns change places.
    const CZynGridItemID active = m_selection.GetActive();
    if (active.IsNull() || active.IsWholeGrid())
        SetCurSel(CZynGridItemID(), 0);
    else
        SetCurSel(active, SM_SINGLE | SM_SELECT);
    if (!LivesAs(hwnd))
        return TRUE;
    const int last = m_columns.GetColumnCount(TRUE) - 1;
    // GetColumnDropPos may count one place too many: a grouped column that is shown too, dropped
    // behind the last of 5 columns, gets 5, while the last position is 4.
    const BOOL moved = m_columns.ChangeColumnOrder(std::clamp(position, 0, last), drag.column);
    if (LivesAs(hwnd))
        AdjustLayout();
    return moved;
}

void CZynGridCtrl::DropColumnInGroupBox(const ColumnDrag& drag, int position)
{
    const HWND hwnd = m_hWnd;
    if (!drag.fromGroupBox && CanHideGroupedColumn(drag.column))
        m_columns.SetColumnVisible(drag.column, FALSE);
    if (!LivesAs(hwnd))
        return;
    const int now = m_columns.GetGroupColumnPos(drag.column);
    if (now >= 0) {
        RemoveGroupByColumn(drag.column);
        if (!LivesAs(hwnd))
            return;
        // Taking the column out moves those behind it up. With A, B, C and A dropped before C,
        // position 2 becomes 1, and the order is B, A, C.
        position -= now < position;
    }
    InsertGroupByColumn(position, drag.column);
}

BOOL CZynGridCtrl::IsOverColumnChooser(CPoint screenPoint) const
{
    if (!IsColumnChooserVisible())
        return FALSE;
    // In screen coordinates, as is the point.
    CRect rect;
    m_chooser.window->GetWindowRect(&rect);
    return rect.PtInRect(screenPoint);
}

// --- The group-by box

int CZynGridCtrl::HitTestGroupByBox(CPoint point, CRect* rect)
{
    if (!m_bGroupByBox || !GetGroupByBoxArea().PtInRect(point))
        return -1;
    CZynClientDC dc(this);
    // The boxes are measured with the font in the device context, so the grid's font has to be in
    // it. The old one is put back before the context goes.
    const HFONT oldFont = SelectGridFont(&dc);
    int found = -1;
    for (int position = 0; position < m_columns.GetGroupColumnCount() && found < 0; ++position) {
        CRect box(0, 0, 0, 0);
        GetGroupByItemRect(position, box, &dc);
        if (!box.PtInRect(point))
            continue;
        found = position;
        if (rect)
            *rect = box;
    }
    ::SelectObject(dc.m_hDC, oldFont);
    return found;
}

int CZynGridCtrl::GetGroupByInsertPos(CPoint point, CPoint* arrowPoint)
{
    const CRect area = GetGroupByBoxArea();
    if (!m_bGroupByBox || !area.PtInRect(point))
        return -1;
    CZynClientDC dc(this);
    const HFONT oldFont = SelectGridFont(&dc);
    const int count = m_columns.GetGroupColumnCount();
    int position = 0;
    // Used as it is when no column is grouped yet: a little inside the left end, at half height.
    CPoint arrow(area.left + ScaleByDpi(9), (area.top + area.bottom) / 2);
    for (CRect box; position < count; ++position) {
        // The arrows stay at the height of the box before, so between two boxes they point at the
        // end of the left one. The first box has none before it and gives its own middle.
        const int middleBefore = arrow.y;
        GetGroupByItemRect(position, box, &dc);
        arrow = CPoint(box.left, position ? middleBefore : int(box.top + box.bottom) / 2);
        // The column goes before the first box whose middle isn't left of the mouse. With boxes at
        // 10 to 50 and 60 to 100, x = 30 gives 0, 40 gives 1 and 90 gives 2, behind them all.
        if ((box.left + box.right) / 2 >= point.x)
            break;
        arrow = CPoint(box.right, (box.top + box.bottom) / 2);
    }
    ::SelectObject(dc.m_hDC, oldFont);
    if (arrowPoint)
        *arrowPoint = arrow;
    return position;
}
