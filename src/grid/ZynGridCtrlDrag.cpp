// The selection is dragged to another place, to another grid, or from there. What is dragged is read, and tried, before
// anything changes.

#include "core/ZynCommonTools.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridSerializeManager.h"

// Made once and then kept. Until it exists, GetDropFormat finds no format, and so the grid accepts
// no drop.
BOOL CZynGridCtrl::CreateSerializeManager()
{
    if (!m_pSerializeManager)
        m_pSerializeManager = std::make_unique<CZynGridSerializeManager>(this);
    return TRUE;
}

// --- The source

BOOL CZynGridCtrl::ArmSelectionDrag(CPoint point)
{
    // A press only notes its place. StartSelectionDrag goes by this point and not by the one it is
    // given, as the mouse has moved on by then.
    m_rangeDrag = {};
    m_rangeDrag.start = point;
    m_rangeDrag.pending = TRUE;
    return TRUE;
}

void CZynGridCtrl::CancelSelectionDrag()
{
    // The indicators are cleared first: SetDropIndicator needs their old rectangles to repaint
    // those places, and the reset below forgets them.
    SetDropIndicator(m_rangeDrag.targetRect, CRect(0, 0, 0, 0));
    SetDropIndicator(m_rangeDrag.insertLine, CRect(0, 0, 0, 0));
    m_rangeDrag = {};
}

BOOL CZynGridCtrl::StartSelectionDrag(CPoint)
{
    if (m_rangeDrag.running)
        return FALSE;
    const CPoint start = m_rangeDrag.start;
    CZynGridItemID source;
    CZynGridItem* item = nullptr;
    // A press on a row header stands for the row, with 0 as its column. The flag makes CanDropData
    // look for row headers as targets too.
    if (CZynGridRow* row = HitTestRowHeader(start)) {
        source = {row->GetIndex(), 0};
        m_rangeDrag.rowHeader = TRUE;
    } else {
        HitTest(start, source, item);
    }
    if (source.IsNull())
        return FALSE;
    const HWND hwnd = m_hWnd;
    // The owner may drag in its own way and says so with TRUE; the grid's drag is then dropped.
    // The window may also be gone after the call.
    const BOOL isOwners = OnBeginDrag(start);
    if (!LivesAs(hwnd))
        return TRUE;
    if (isOwners) { // who hears of it once
        CancelSelectionDrag();
        return TRUE;
    }
    const HGLOBAL data = MakeRangeData();
    if (!data)
        return FALSE;
    m_rangeDrag.source = source;
    // DoDragDrop returns only when the drag is over, and the target methods below are called from
    // within it. They tell by this flag, and by the source, that the data is the grid's own.
    m_rangeDrag.running = TRUE;
    COleDataSource dataSource;
    // The data source takes over the memory and frees it.
    dataSource.CacheGlobalData(CLIPFORMAT(m_pSerializeManager->GetClipboardFormat()), data);
    // A read-only grid lets its cells be copied but not taken away.
    const DROPEFFECT allowed = m_bReadOnly ? DROPEFFECT_COPY : DROPEFFECT_COPY | DROPEFFECT_MOVE;
    const DROPEFFECT effect = dataSource.DoDragDrop(allowed);
    if (!LivesAs(hwnd))
        return TRUE;
    // What was moved within the grid has left its place already.
    if (effect == DROPEFFECT_MOVE && !m_rangeDrag.droppedHere)
        m_pSerializeManager->RemoveSource();
    if (!LivesAs(hwnd))
        return TRUE;
    CancelSelectionDrag();
    m_pSerializeManager->Clear();
    return TRUE;
}

// --- Objects from archives. They may come from another program: only rows and cells are made of them.

CZynGridRow* CZynGridCtrl::ReadRowFromArchive(CArchive& archive, int rowIndex)
{
    auto* row = static_cast<CZynGridRow*>(archive.ReadObject(RUNTIME_CLASS(CZynGridRow)));
    // An archive may yield nothing, or refer again to an object that it has already given. IsNew
    // sorts such results out before the row is touched.
    if (!m_pSerializeManager->IsNew(row))
        return nullptr;
    // The row may have been written under another index and by another grid, so its place and
    // owner are set here.
    row->m_nFlags &= ~int(CZynGridRow::AutoGroup);
    row->m_nIndex = rowIndex;
    row->SetOwnerGrid(this);
    return row;
}

CZynGridItem* CZynGridCtrl::ReadItemFromArchive(CArchive& archive, int rowIndex, int column)
{
    auto* item = static_cast<CZynGridItem*>(archive.ReadObject(RUNTIME_CLASS(CZynGridItem)));
    if (!m_pSerializeManager->IsNew(item))
        return nullptr;
    if (item->CanAccept(rowIndex, column))
        return item;
    // A refused cell goes back to the manager, so a caller that gets null has nothing to clean up.
    m_pSerializeManager->Drop(item);
    return nullptr;
}

// A text is broken as the one that it replaces, or as it was where there is room for it.
static void FitToPlace(CZynGridItem& item, DWORD replacedFlags, BOOL hasRoom)
{
    // A text counts as broken only if all three flags are set; the calls below set them together
    // and remove AlignMiddle, or the other way round.
    constexpr DWORD broken = CZynGridItem::AlignTop | CZynGridItem::MultiLine | CZynGridItem::WordWrap;
    if ((replacedFlags & broken) == broken)
        item.SetItemFlags(broken, CZynGridItem::AlignMiddle);
    else if (!hasRoom && (item.GetItemFlags() & broken) == broken)
        item.SetItemFlags(CZynGridItem::AlignMiddle, broken);
}

BOOL CZynGridCtrl::PasteItemFromArchive(CArchive& archive, CZynGridRow* row, int column, BOOL testOnly)
{
    // The cell is read in a test as well, since the archive has to move on to the next one.
    CZynGridItem* item = ReadItemFromArchive(archive, row->GetIndex(), column);
    if (!item)
        return FALSE;
    if (m_virtual.on && !testOnly) { // whose rows may go before all is read
        // The copy takes the place of the cell from the archive, which the manager gets back at
        // once.
        auto* copy = static_cast<CZynGridItem*>(item->GetRuntimeClass()->CreateObject());
        copy->CopyFrom(*item);
        m_pSerializeManager->Drop(std::exchange(item, copy));
    }
    const BOOL fits = row->CanReplaceItem(column, item) && CanDoItemOperation(row->GetIndex(), column, item);
    if (const CZynGridItem* replaced = fits && !testOnly ? row->GetItem(column) : nullptr) {
        // What isn't copied belongs to the place: a total stays one, and the grid goes on supplying its text.
        item->SetReadOnly(replaced->IsReadOnly());
        const BOOL isText = item->GetRuntimeClass() == RUNTIME_CLASS(CZynGridItem) && item->GetValue().vt != VT_BOOL;
        if (replaced->GetAllowEdit() && isText) // ticks are never typed in
            item->AllowEdit(TRUE);
        if (replaced->GetExtras().labelCallback || replaced->GetExtras().imageCallbacks)
            item->SetCallbacks(replaced->GetExtras().labelCallback, replaced->GetExtras().imageCallbacks);
    }
    // Read before ReplaceItem, after which the former cell may no longer exist.
    const DWORD replacedFlags = row->GetItem(column) ? row->GetItem(column)->GetItemFlags() : 0;
    // Until the row has accepted the cell, it is the manager's to remove. A test ends here too and
    // tells only whether the cell would fit.
    if (testOnly || !fits || !row->ReplaceItem(column, item, FALSE)) {
        m_pSerializeManager->Drop(item);
        return testOnly && fits;
    }
    // Two lines of text have to fit: with a text height of 16, the row must be at least 32 high
    // for the text to stay broken.
    FitToPlace(*item, replacedFlags, CalcRowHeight(row) >= 2 * m_nTextHeight);
    item->OnPasted();
    item->Redraw();
    return TRUE;
}

BOOL CZynGridCtrl::AppendItemFromArchive(CArchive& archive, CZynGridRow* row, int column)
{
    CZynGridItem* item = ReadItemFromArchive(archive, row->GetIndex(), column);
    if (!item)
        return FALSE;
    // Cells are only added at the end, so they must come in the order of the columns. For a row
    // with 3 cells, only column 3 is accepted.
    if (column != row->GetItemCount()) {
        m_pSerializeManager->Drop(item);
        return FALSE;
    }
    row->AddItem(item);
    return TRUE;
}

// --- The target

UINT CZynGridCtrl::GetDropFormat(COleDataObject* data)
{
    if (!m_pSerializeManager)
        return 0;
    const UINT own = m_pSerializeManager->GetClipboardFormat();
    // The grid's own format goes before text, which is the choice for data from other programs.
    return data->IsDataAvailable(CLIPFORMAT(own)) ? own : GetPasteTextFormat(data);
}

BOOL CZynGridCtrl::ReadDropData(COleDataObject* data, UINT format)
{
    // GetFileData gives a new object that the caller has to delete, or null.
    const std::unique_ptr<CFile> file(data->GetFileData(CLIPFORMAT(format)));
    return file && m_pSerializeManager->ReadFromFile(file.get(), format, m_chPasteSeparator);
}

int CZynGridCtrl::GetDropSide(CPoint point, CZynGridRow* row) const
{
    // 2 means onto a cell, 0 above the row and 1 below it. The last two exist only for whole rows:
    // in a row from 100 to 120, y = 110 gives 0 and 111 gives 1.
    if (!m_pSerializeManager || m_pSerializeManager->GetFormat() != CZynGridSerializeManager::WholeRows)
        return 2;
    return point.y > row->GetRect().CenterPoint().y;
}

int CZynGridCtrl::CanDropData(COleDataObject* data, DWORD keyState, CPoint point)
{
    // Format 0 refuses everything: a read-only grid takes no data, and neither does one in virtual
    // mode.
    const UINT format = m_bReadOnly || m_virtual.on ? 0 : GetDropFormat(data);
    if (!format)
        return DROPEFFECT_NONE;
    CZynGridItemID target;
    CZynGridItem* item = nullptr;
    CZynGridRow* row = m_rangeDrag.rowHeader ? HitTestRowHeader(point) : HitTest(point, target, item);
    if (!row)
        return DROPEFFECT_NONE;
    // With whole rows the column under the mouse doesn't matter, so the first visible one stands
    // for it.
    target.m_nRow = row->GetIndex();
    if (m_rangeDrag.rowHeader || m_bWholeRowSelection)
        target.m_nColumn = m_columns.GetFirstVisibleColumn();
    const int side = GetDropSide(point, row);
    const DWORD keys = keyState & MK_CONTROL;
    // This is asked at each movement of the mouse, and the data would be read and tried each time.
    // As long as cell, side and Ctrl key are the same, the former answer holds; -1 means there is
    // none.
    if (target == m_rangeDrag.target && side == m_rangeDrag.side && keys == m_rangeDrag.keys && m_rangeDrag.answer >= 0)
        return m_rangeDrag.answer;
    m_rangeDrag.target = target;
    m_rangeDrag.side = side;
    m_rangeDrag.keys = keys;
    const CZynGridItemID source = m_rangeDrag.running ? m_rangeDrag.source : CZynGridItemID();
    // Within the grid a drag without Ctrl moves, and the manager has to know this for its test.
    // Data from elsewhere is only inserted here; removing it is left to its source.
    const BOOL fits = ReadDropData(data, format) &&
                      m_pSerializeManager->CanDropAt(target.m_nRow, target.m_nColumn, source.m_nRow, source.m_nColumn,
                                                     m_rangeDrag.running && !keys, side == 1);
    return m_rangeDrag.answer = !fits ? DROPEFFECT_NONE : keys ? DROPEFFECT_COPY : DROPEFFECT_MOVE;
}

BOOL CZynGridCtrl::DropData(COleDataObject* data, DROPEFFECT effect)
{
    const UINT format = m_bReadOnly || m_virtual.on ? 0 : GetDropFormat(data);
    if (!format || (effect != DROPEFFECT_COPY && effect != DROPEFFECT_MOVE))
        return FALSE;
    const HWND hwnd = m_hWnd;
    // The places of the old selection are marked for painting while its ranges are still known.
    for (const CZynGridRange& range : m_selection.GetRanges())
        InvalidateRange(range);
    const CZynGridItemID source = m_rangeDrag.running ? m_rangeDrag.source : CZynGridItemID();
    const BOOL move = m_rangeDrag.running && effect == DROPEFFECT_MOVE;
    // The target and the side are those that CanDropData last noted, so the drop goes where the
    // indicators were.
    const BOOL dropped = ReadDropData(data, format) &&
                         m_pSerializeManager->DropAt(m_rangeDrag.target.m_nRow, m_rangeDrag.target.m_nColumn,
                                                     source.m_nRow, source.m_nColumn, move, m_rangeDrag.side == 1);
    // In a drag of its own the grid still needs the manager's data; StartSelectionDrag clears it
    // at the end.
    if (LivesAs(hwnd) && !m_rangeDrag.running)
        m_pSerializeManager->Clear();
    return dropped;
}

DROPEFFECT CZynGridCtrl::OnDragEnter(COleDataObject* data, DWORD keyState, CPoint point)
{
    m_rangeDrag.over = TRUE;
    // The data may be different from the last time, so an answer kept from then must not be used.
    m_rangeDrag.answer = -1;
    return OnDragOver(data, keyState, point);
}

DROPEFFECT CZynGridCtrl::OnDragOver(COleDataObject* data, DWORD keyState, CPoint point)
{
    m_rangeDrag.mode = CanDropData(data, keyState, point);
    UpdateDropIndicators();
    // Paints the indicators at once, so they keep up with the mouse.
    UpdateWindow();
    return DROPEFFECT(m_rangeDrag.mode);
}

void CZynGridCtrl::OnDragLeave()
{
    m_rangeDrag.over = FALSE;
    m_rangeDrag.mode = DROPEFFECT_NONE;
    UpdateDropIndicators();
}

BOOL CZynGridCtrl::OnDrop(COleDataObject* data, DROPEFFECT effect, CPoint)
{
    // Hides the indicators before the cells change. The noted target and side remain for DropData.
    OnDragLeave();
    const HWND hwnd = m_hWnd;
    const BOOL dropped = DropData(data, effect);
    if (!LivesAs(hwnd))
        return dropped;
    // Tells StartSelectionDrag, which is still waiting in DoDragDrop, not to remove the source
    // again. For data from elsewhere no one waits, so the state is reset here.
    if (m_rangeDrag.running)
        m_rangeDrag.droppedHere = TRUE;
    else
        CancelSelectionDrag();
    return dropped;
}

DROPEFFECT CZynGridCtrl::OnDragScroll(DWORD, CPoint point)
{
    if (AutoScroll(point)) {
        // After scrolling, other cells lie under the mouse, so the next answer is worked out
        // afresh.
        m_rangeDrag.answer = -1;
        UpdateDropIndicators();
    }
    return DROPEFFECT_NONE;
}

// --- Where it would come to stand

void CZynGridCtrl::SetDropIndicator(CRect& indicator, const CRect& rect)
{
    if (indicator == rect)
        return;
    for (CRect changed : {indicator, rect}) {
        // The frame is drawn somewhat beyond the rectangle, so its surroundings are repainted too.
        // An empty rectangle becomes 6 wide by this and is skipped.
        changed.InflateRect(3, 3);
        if (m_hWnd && changed.Width() > 6)
            InvalidateRect(&changed, FALSE);
    }
    indicator = rect;
}

void CZynGridCtrl::ClearDropRangeRect()
{
    // Only forgets the rectangle; unlike SetDropIndicator, it marks nothing for painting.
    m_rangeDrag.targetRect.SetRectEmpty();
}

void CZynGridCtrl::UpdateDropIndicators()
{
    CRect block(0, 0, 0, 0), line(0, 0, 0, 0);
    // Without an allowed drop the mode is 0 and no row is looked up. Both rectangles then stay
    // empty, which removes the indicators.
    CZynGridRow* row = m_rangeDrag.mode ? GetRow(m_rangeDrag.target.m_nRow) : nullptr;
    CZynGridItemID offset;
    CZynGridRange range;
    if (row && m_rangeDrag.side != 2) {
        line = m_areas.rows;
        line.left += m_bRowHeader ? 0 : GetRowPointerWidth();
        line.top = m_rangeDrag.side == 1 ? row->GetRect().bottom : row->GetRect().top;
        line.bottom = line.top + 1;
        // A bar 5 pixels high around the edge of the row: for an edge at 200 it reaches from 198
        // to 203.
        line.InflateRect(0, 2);
    } else if (row) {
        const CZynGridItemID source = m_rangeDrag.running ? m_rangeDrag.source : CZynGridItemID();
        // The offset from source to target shifts the bounds of the dragged cells, so the block
        // shows the place they would fill. Data from elsewhere has a null source.
        m_pSerializeManager->ComputeOffset(source, m_rangeDrag.target, offset);
        if (m_pSerializeManager->GetBoundingRange(range, offset))
            block = GetRangeRect(range);
    }
    SetDropIndicator(m_rangeDrag.targetRect, block);
    SetDropIndicator(m_rangeDrag.insertLine, line);
}
