/*
 * Copies selected cells or whole rows of a grid into blocks of bytes, and puts such blocks, or
 * plain text, into a grid by paste or drag. PrepareCopy makes entries of the selection, each with
 * a range relative to m_origin and an archive of its own; WriteToFile and ReadFromFile carry them
 * as one stream. The format must be set before copying or reading, as it decides how entries are
 * written and which are accepted. Pasting and dropping both go through Put, and a test takes the
 * same path but stops early. Entries count columns by position, m_source by column number.
 */
#include "grid/ZynGridSerializeManager.h"

#include <algorithm>

#include "core/ZynWindowGuard.h"
#include "grid/ZynGridCtrl.h"

// Indexed by m_nFormat - WholeRows: the first name belongs to WholeRows, the second to Cells, so
// the values of the two flags must follow each other in this order.
static const CString formatNames[] = {u"ZynGridCtrlFmt1", u"ZynGridCtrlFmt2"};

CZynGridSerializeManager::CZynGridSerializeManager(CZynGridCtrl* grid) : m_pGrid(grid) {}

CZynGridSerializeManager::~CZynGridSerializeManager()
{
    Clear();
}

BOOL CZynGridSerializeManager::SetFormat(UINT flags)
{
    // Without either flag the format stays what it was. With both, WholeRows wins.
    if (!(flags & (WholeRows | Cells)))
        return FALSE;
    m_nFormat = flags & WholeRows ? WholeRows : Cells;
    return TRUE;
}

UINT CZynGridSerializeManager::GetClipboardFormat()
{
    // Registered once and kept. Windows gives the same number to each program that registers the
    // same name, which lets two processes exchange the data.
    static const UINT formats[] = {::RegisterClipboardFormatW(formatNames[0]),
                                   ::RegisterClipboardFormatW(formatNames[1])};
    return formats[m_nFormat - WholeRows];
}

CString CZynGridSerializeManager::GetClipboardFormatName()
{
    return formatNames[m_nFormat - WholeRows];
}

// m_nFormat and m_source are left alone here; PrepareCopy empties the latter itself once it has
// found new ranges.
void CZynGridSerializeManager::Clear()
{
    m_entries.clear();
    m_strText.Empty();
    m_origin = {0, 0};
    m_bWholeRows = m_bWholeColumns = FALSE;
    ClearPendingRows();
}

// Rows wait here between being read and being inserted, and belong to the manager for that time.
// PasteRows takes them out of the list before the grid gets them, so they aren't released under
// it.
void CZynGridSerializeManager::ClearPendingRows()
{
    for (CZynGridRow* row : m_pendingRows)
        CZynBaseAccessibleObject::ReleaseAccessibleObject(row);
    m_pendingRows.clear();
}

int CZynGridSerializeManager::GetLastPosition() const
{
    return m_pGrid->GetColumnCount(TRUE) - 1;
}

int CZynGridSerializeManager::GetLastRow() const
{
    // Without rows this is -1, and loops that run up to it do nothing.
    return m_pGrid->GetDisplayRowCount() - 1;
}

// --- Collecting

// Rows of groups and captions have nothing that could stand in the cells of another grid.
std::vector<int> CZynGridSerializeManager::GetCopiedRows(int top, int bottom) const
{
    const BOOL filtered = m_pGrid->IsFilterActive();
    std::vector<int> rows;
    for (int place = std::max(0, top); place <= std::min(bottom, GetLastRow()); ++place) {
        // A place that the filter hides counts as no row at all. Rows that don't show items are
        // taken only when whole rows are copied, automatic groups in neither format.
        CZynGridRow* row = !filtered || m_pGrid->GetRowLayout().IsShown(place) ? m_pGrid->GetRowAt(place) : nullptr;
        if (row && !row->IsAutoGroup() && (row->ShowsItems() || m_nFormat == WholeRows))
            rows.push_back(place);
    }
    return rows;
}

BOOL CZynGridSerializeManager::PrepareCopy()
{
    Clear();
    // Whole rows can only be copied from a selection that consists of whole rows.
    if (m_nFormat == WholeRows && !m_pGrid->IsWholeRowSelection())
        return FALSE;
    std::vector<CZynGridRange> ranges; // by positions
    CZynGridRange range, positions;
    // Ranges are asked for by number until there are no more. One that can't be expressed in
    // positions is passed over, and only if none is left does the copy fail.
    for (int number = 0; m_pGrid->GetSelectionRange(number, range); ++number)
        if (RangeToPositions(range, positions))
            ranges.push_back(positions);
    if (ranges.empty())
        return FALSE;
    // Top and left are sought separately, so the origin needn't be a selected cell. Ranges that
    // begin at row 2, position 5 and at row 7, position 1 give the origin 2, 1; their entries then
    // start at 0, 4 and 5, 0.
    m_origin.m_nRow = std::max(0, std::ranges::min(ranges, {}, &CZynGridRange::m_nTop).m_nTop);
    m_origin.m_nColumn = std::max(0, std::ranges::min(ranges, {}, &CZynGridRange::m_nLeft).m_nLeft);
    m_source.clear();
    for (const CZynGridRange& source : ranges) {
        // Where rows are left out, the others close ranks. Those of a virtual grid may be gone before the next ones are
        // written, which an archive could take for the same objects.
        const std::vector<int> rows = GetCopiedRows(source.m_nTop, source.m_nBottom);
        const int left = source.m_nLeft - m_origin.m_nColumn;
        const int right = source.m_nRight - m_origin.m_nColumn;
        int to = source.m_nTop - m_origin.m_nRow;
        // A range becomes a single entry only if none of its rows is missing and the grid isn't
        // virtual. Otherwise each row gets an entry of its own, and GoesOn joins them again for
        // the selection after pasting.
        const BOOL whole = !m_pGrid->IsVirtualMode() && int(rows.size()) == source.m_nBottom - source.m_nTop + 1;
        for (size_t first = 0; first < rows.size();) {
            const size_t next = whole ? rows.size() : first + 1;
            const int count = int(next - first);
            const CZynGridRange piece(source.m_nLeft, rows[first], source.m_nRight, rows[next - 1]);
            // The range of the entry is where it lies within the block, the piece is where it
            // comes from. The piece is also kept by column numbers in m_source, for a move that
            // has to empty or remove it later.
            if (!AddEntry({left, to, right, to + count - 1}, piece) || !PositionsToRange(piece, range))
                return FALSE;
            m_source.push_back(range);
            to += count;
            first = next;
        }
    }
    UpdateWholeFlags();
    return !m_entries.empty();
}

BOOL CZynGridSerializeManager::AddEntry(const CZynGridRange& range, const CZynGridRange& source)
{
    CMemFile file;
    {
        // The inner scope matters: the archive writes out its buffer when it is destroyed, and
        // only then does the file have its full length.
        CArchive archive(&file, CArchive::store);
        if (!(m_nFormat == WholeRows ? WriteRows(archive, source) : WriteCells(archive, source))) {
            // Closes the archive without writing out the rest, as the entry is given up anyway.
            archive.Abort();
            return FALSE;
        }
    }
    Entry entry{range, std::vector<BYTE>(size_t(file.GetLength()))};
    file.SeekToBegin();
    // An entry without bytes is refused here, just as ReadEntries refuses a size below 1.
    if (entry.m_data.empty() || file.Read(entry.m_data.data(), UINT(entry.m_data.size())) != entry.m_data.size())
        return FALSE;
    m_entries.push_back(std::move(entry));
    return TRUE;
}

BOOL CZynGridSerializeManager::WriteCells(CArchive& archive, const CZynGridRange& source) const
{
    for (int place = source.m_nTop; place <= source.m_nBottom; ++place) {
        CZynGridRow* row = m_pGrid->GetRowAt(place);
        if (!row)
            return FALSE;
        // A row may hold fewer items than the range is wide, so each row is preceded by its own
        // count. PutCells relies on this order and refuses a count wider than the block.
        const int count = std::min(source.m_nRight - source.m_nLeft + 1, row->GetItemCount());
        archive << count;
        for (int position = source.m_nLeft; position < source.m_nLeft + count; ++position) {
            // Ranges run over positions, while the items of a row are found by column number.
            CZynGridItem* item = row->GetItem(m_pGrid->GetColumnsInfo()->GetColumnAtPosition(position));
            if (!item)
                return FALSE;
            archive.WriteObject(item);
        }
    }
    return TRUE;
}

// Only the rows of the range matter: all items of a row are written, in the order of column
// numbers, whatever its left and right say. ReadRows expects the same sequence of row, count and
// items.
BOOL CZynGridSerializeManager::WriteRows(CArchive& archive, const CZynGridRange& source) const
{
    for (int place = source.m_nTop; place <= source.m_nBottom; ++place) {
        CZynGridRow* row = m_pGrid->GetRowAt(place);
        if (!row)
            return FALSE;
        const int count = std::min(row->GetItemCount(), m_pGrid->GetColumnCount());
        archive.WriteObject(row);
        archive << count;
        for (int column = 0; column < count; ++column)
            archive.WriteObject(row->GetItem(column));
    }
    return TRUE;
}

// One entry that spans the grid is enough to set a flag, and ComputeOffset then keeps the block
// from moving in that direction. The comparison is with the grid of this manager, so for data that
// was read it is the receiving grid that counts.
void CZynGridSerializeManager::UpdateWholeFlags()
{
    for (const Entry& entry : m_entries) {
        const CZynGridRange& range = entry.m_range;
        m_bWholeColumns |= range.m_nTop == 0 && range.m_nBottom == GetLastRow();
        m_bWholeRows |= range.m_nLeft == 0 && range.m_nRight == GetLastPosition();
    }
}

// --- As one block of bytes

BOOL CZynGridSerializeManager::WriteToFile(CFile* file)
{
    if (m_entries.empty())
        return FALSE;
    // With bNoFlushOnDelete the destructor doesn't write out the buffer. Close does so at the end,
    // once each range has passed its check.
    CArchive archive(file, CArchive::store | CArchive::bNoFlushOnDelete);
    // The head holds format, origin and number of entries. Each entry follows as top, left, number
    // of rows, number of columns, size and bytes; ReadEntries must keep to the same order.
    archive << m_nFormat << m_origin.m_nRow << m_origin.m_nColumn << int(m_entries.size());
    for (const Entry& entry : m_entries) {
        const CZynGridRange& range = entry.m_range;
        if (range.m_nTop < 0 || range.m_nLeft < 0 || range.m_nBottom < range.m_nTop || range.m_nRight < range.m_nLeft)
            return FALSE;
        archive << range.m_nTop << range.m_nLeft << range.m_nBottom - range.m_nTop + 1
                << range.m_nRight - range.m_nLeft + 1 << int(entry.m_data.size());
        archive.Write(entry.m_data.data(), UINT(entry.m_data.size()));
    }
    archive.Close();
    return TRUE;
}

// May come from anywhere: nothing that it says is taken for granted.
BOOL CZynGridSerializeManager::ReadEntries(CArchive& archive)
{
    // Also keeps the sums below within an int: the greatest start plus the greatest width, less
    // one, is 33554431.
    constexpr int most = 1 << 24; // rows or columns of one block
    int format = 0, count = 0;
    archive >> format >> m_origin.m_nRow >> m_origin.m_nColumn >> count;
    // Data of the other format is refused, even if it is sound in itself.
    if (format != m_nFormat || count <= 0 || m_origin.m_nRow < 0 || m_origin.m_nColumn < 0)
        return FALSE;
    for (; count > 0; --count) {
        int top = 0, left = 0, rows = 0, columns = 0, size = 0;
        archive >> top >> left >> rows >> columns >> size;
        // The size is compared with what the archive still holds before memory is taken for it, so
        // a false number can't ask for more than there is.
        if (top < 0 || top > most || left < 0 || left > most || rows < 1 || rows > most || columns < 1 ||
            columns > most || size < 1 || ULONGLONG(size) > archive.GetBytesLeft())
            return FALSE;
        // Counts become inclusive ends: top 2 with 3 rows gives bottom 4.
        Entry entry{{left, top, left + columns - 1, top + rows - 1}, std::vector<BYTE>(size_t(size))};
        archive.ReadExactly(entry.m_data.data(), entry.m_data.size());
        m_entries.push_back(std::move(entry));
    }
    UpdateWholeFlags();
    return TRUE;
}

BOOL CZynGridSerializeManager::ReadFromFile(CFile* file, UINT format, TCHAR separator)
{
    Clear();
    try {
        if (format == CF_UNICODETEXT) {
            // Has to be set before ReadText, which splits the text to find out how large the block
            // is.
            m_chSeparator = separator;
            return ReadText(file);
        }
        CArchive archive(file, CArchive::load | CArchive::bNoFlushOnDelete);
        if (ReadEntries(archive))
            return TRUE;
    } catch (CException* exception) {
        // MFC throws exceptions as pointers, and whoever catches one has to delete it.
        exception->Delete();
    }
    // Some entries may have been added before the failure. They go as well, so that half a block
    // can't be pasted.
    Clear();
    return FALSE;
}

// --- Where it comes to stand

BOOL CZynGridSerializeManager::RangeToPositions(const CZynGridRange& range, CZynGridRange& positions) const
{
    int first = 0, last = 0;
    if (!m_pGrid->RangeToPositions(range, first, last))
        return FALSE;
    // The ends of a range may come in either order, and its top may lie before the first row: 7
    // and 3 become 3 to 7, -1 and 5 become 0 to 5. Only the grid can translate the columns, so it
    // supplies those.
    positions = {first, std::max(0, std::min(range.m_nTop, range.m_nBottom)), last,
                 std::max(range.m_nTop, range.m_nBottom)};
    return TRUE;
}

BOOL CZynGridSerializeManager::PositionsToRange(const CZynGridRange& positions, CZynGridRange& range) const
{
    const CZynGridColumnsInfo& columns = *m_pGrid->GetColumnsInfo();
    range = {columns.GetColumnAtPosition(positions.m_nLeft), positions.m_nTop,
             columns.GetColumnAtPosition(positions.m_nRight), positions.m_nBottom};
    // Serves as the test of whether a block fits, too: one that reaches below the last row has no
    // range.
    return range.IsValid() && positions.m_nBottom <= GetLastRow();
}

BOOL CZynGridSerializeManager::IdToPosition(CZynGridItemID id, CZynGridItemID& position) const
{
    position = {id.m_nRow, m_pGrid->GetColumnsInfo()->GetColumnPosition(id.m_nColumn)};
    // A column without a position fails, and position then holds a negative column that mustn't be
    // used.
    return position.m_nColumn >= 0;
}

// Rows that a filter hides aren't there: a block goes on with the next one that is seen.
int CZynGridSerializeManager::StepRow(int place, int count) const
{
    // Without a filter the result isn't limited to existing rows; callers find out through
    // GetRowAt or PositionsToRange.
    if (!m_pGrid->IsFilterActive())
        return place + count;
    const CZynGridRowLayout& layout = m_pGrid->GetRowLayout();
    // The place is turned into a number among the shown rows, moved by count, and turned back.
    // With the rows 0, 3, 4 and 9 shown and a shown count of 1 for place 3, a step of 2 leads to
    // number 3, which is row 9. Steps above the first shown row stop there; steps past the last
    // give a row just behind the grid, which later checks refuse.
    const int row = layout.GetShown(std::max(0, layout.GetShownCount(0, place) + count));
    return row < 0 ? GetLastRow() + 1 : row;
}

CZynGridRange CZynGridSerializeManager::Moved(CZynGridRange range, CZynGridItemID offset) const
{
    range.m_nTop = StepRow(offset.m_nRow, range.m_nTop);
    range.m_nBottom = StepRow(offset.m_nRow, range.m_nBottom);
    range.m_nLeft += offset.m_nColumn;
    range.m_nRight += offset.m_nColumn;
    return range;
}

BOOL CZynGridSerializeManager::GetBoundingRange(CZynGridRange& range, CZynGridItemID offset)
{
    if (m_entries.empty())
        return FALSE;
    CZynGridRange all = m_entries.front().m_range;
    for (const Entry& entry : m_entries) {
        all.m_nLeft = std::min(all.m_nLeft, entry.m_range.m_nLeft);
        all.m_nTop = std::min(all.m_nTop, entry.m_range.m_nTop);
        all.m_nRight = std::max(all.m_nRight, entry.m_range.m_nRight);
        all.m_nBottom = std::max(all.m_nBottom, entry.m_range.m_nBottom);
    }
    // An offset with -1 in either part means that the block isn't moved: its bounds are taken as
    // they lie relative to the origin.
    if (offset.m_nRow != -1 && offset.m_nColumn != -1)
        all = Moved(all, offset);
    return PositionsToRange(all, range);
}

// The range is relative to m_origin and in positions, not where the block lies in the grid.
BOOL CZynGridSerializeManager::GetEntryRange(int entry, CZynGridRange& range)
{
    if (entry < 0 || entry >= int(m_entries.size()))
        return FALSE;
    range = m_entries[size_t(entry)].m_range;
    return TRUE;
}

// Pasted, the block begins at the target; dragged, it moves as far as the mouse did.
BOOL CZynGridSerializeManager::ComputeOffset(CZynGridItemID source, CZynGridItemID target, CZynGridItemID& offset)
{
    CZynGridItemID from, to;
    // No source means a paste. A target without a usable row or column falls back to the first
    // one.
    if (source.IsNull()) {
        offset = {std::max(0, target.m_nRow), IdToPosition(target, to) ? to.m_nColumn : 0};
        return TRUE;
    }
    // from and to are filled in only as far as this condition is evaluated, so they may be used
    // further down only if sideways is true.
    const BOOL sideways = !m_bWholeRows && IdToPosition(source, from) && IdToPosition(target, to);
    const BOOL upOrDown = !m_bWholeColumns && source.m_nRow != -1 && target.m_nRow != -1;
    int rows = upOrDown ? target.m_nRow - source.m_nRow : 0;
    // Under a filter the distance counts in shown rows, and the plain difference only lends its
    // sign. That sign is 0 if the block mustn't move up or down, which keeps the product 0 as
    // well.
    if (m_pGrid->IsFilterActive())
        rows = m_pGrid->CountRowsBetween(source.m_nRow, target.m_nRow, TRUE) * (rows < 0 ? -1 : rows > 0);
    // It is the origin that moves, not the cell under the mouse. With the origin at 4, 1 and a
    // drag from row 5, position 2 to row 8, position 1, the offset without a filter is 7, 0.
    offset = {std::max(0, rows ? StepRow(m_origin.m_nRow, rows) : m_origin.m_nRow),
              std::max(0, m_origin.m_nColumn + (sideways ? to.m_nColumn - from.m_nColumn : 0))};
    return TRUE;
}

void CZynGridSerializeManager::RedrawRanges(CZynGridItemID offset)
{
    CZynGridRange range;
    // Nothing is drawn if there is no window or the moved block doesn't fit into the grid.
    if (!m_pGrid->m_hWnd || !GetBoundingRange(range, offset))
        return;
    CRect rect = m_pGrid->GetRangeRect(range);
    rect.InflateRect(2, 1, 2, 2);
    if (m_pGrid->IsWholeRowSelection()) {
        rect.left = m_pGrid->GetRowsArea().left;
        rect.right = m_pGrid->GetRowsArea().right;
    }
    m_pGrid->InvalidateRect(&rect);
}

BOOL CZynGridSerializeManager::CheckTarget(int rowOffset, int columnOffset, BOOL confirm)
{
    // A silent pass over all entries comes first, so a refusal of the last one shows before the
    // first question. In the second pass one flag is shared by the checks of all entries.
    if (confirm && !CheckTarget(rowOffset, columnOffset, FALSE))
        return FALSE; // nobody is asked for nothing
    BOOL asked = FALSE;
    return std::ranges::all_of(m_entries, [&](const Entry& entry) {
        CZynGridRange range;
        return PositionsToRange(Moved(entry.m_range, {rowOffset, columnOffset}), range) &&
               m_pGrid->CheckRangeForReplace(range, confirm, &asked, TRUE);
    });
}

// What was dragged away. All of it can be emptied, or nothing is.
BOOL CZynGridSerializeManager::ClearSourceRanges(BOOL confirm)
{
    BOOL asked = FALSE;
    // The second loop starts only when the first has accepted each range. Without source ranges
    // both succeed at once.
    return std::ranges::all_of(m_source,
                               [&](const CZynGridRange& range) {
                                   return m_pGrid->CheckRangeForReplace(range, confirm, &asked, FALSE);
                               }) &&
           std::ranges::all_of(
               m_source, [&](const CZynGridRange& range) { return m_pGrid->ClearRange(range, TRUE, FALSE, nullptr); });
}

std::vector<CZynGridRow*> CZynGridSerializeManager::GetSourceRows() const
{
    // The pointers are looked up by place, so they have to be fetched before inserting or removing
    // shifts the rows.
    std::vector<CZynGridRow*> rows;
    for (const CZynGridRange& range : m_source)
        for (int place = range.m_nTop; place <= range.m_nBottom; ++place)
            if (CZynGridRow* row = m_pGrid->GetRowAt(place))
                rows.push_back(row);
    return rows;
}

// A row takes those under it along when it goes, but only those that were dragged arrive.
BOOL CZynGridSerializeManager::CanRemoveSource() const
{
    // Cells are merely emptied, so no rows below them can be lost.
    if (m_nFormat != WholeRows)
        return TRUE;
    const std::vector<CZynGridRow*> rows = GetSourceRows();
    const std::unordered_set<const CZynGridRow*> going(rows.begin(), rows.end());
    // If a row with the two sub rows A and B is dragged together with A only, B isn't among those
    // going, and the removal is refused.
    return std::ranges::all_of(rows, [&](const CZynGridRow* row) {
        return std::ranges::all_of(row->GetSubRows(), [&](CZynGridRow* subRow) { return going.contains(subRow); });
    });
}

// What is put beside such a row would go with the source. A filter may hide rows between that aren't dragged.
BOOL CZynGridSerializeManager::IsUnderSource(const CZynGridRow* row) const
{
    const std::vector<CZynGridRow*> rows = GetSourceRows();
    // Begins with the parent: standing beside a dragged row is allowed, standing beneath one
    // isn't. No row, as behind the last one, is under nothing.
    for (const CZynGridRow* parent = row ? row->m_pParent : nullptr; parent; parent = parent->m_pParent)
        if (std::ranges::find(rows, parent) != rows.end())
            return TRUE;
    return FALSE;
}

BOOL CZynGridSerializeManager::RemoveSource()
{
    if (m_nFormat != WholeRows)
        return ClearSourceRanges(FALSE);
    // Success means that at least one row went, after the check that none would take along a row
    // that wasn't dragged.
    return m_pGrid->IsEditEnabled() && CanRemoveSource() && m_pGrid->RemoveRows(GetSourceRows()) > 0;
}

// --- Putting it in

BOOL CZynGridSerializeManager::CanDropAt(int row, int column, int sourceRow, int sourceColumn, BOOL move, BOOL after)
{
    // The test and the real drop differ in the last argument only, so both answer by the same
    // rules.
    return Put({row, column}, {sourceRow, sourceColumn}, move, after, TRUE);
}

BOOL CZynGridSerializeManager::DropAt(int row, int column, int sourceRow, int sourceColumn, BOOL move, BOOL after)
{
    return Put({row, column}, {sourceRow, sourceColumn}, move, after, FALSE);
}

BOOL CZynGridSerializeManager::CanPasteAt(int row, int column, BOOL move)
{
    // The empty source tells ComputeOffset and PasteRows that nothing was dragged.
    return Put({row, column}, {}, move, FALSE, TRUE);
}

BOOL CZynGridSerializeManager::PasteAt(int row, int column, BOOL move)
{
    return Put({row, column}, {}, move, FALSE, FALSE);
}

BOOL CZynGridSerializeManager::Put(CZynGridItemID target, CZynGridItemID source, BOOL move, BOOL after, BOOL testOnly)
{
    // Text has to be looked at first: ReadText leaves an entry too, but one without bytes, which
    // the other ways couldn't read.
    if (!m_strText.IsEmpty())
        return PasteText(target, testOnly);
    if (m_entries.empty())
        return FALSE;
    return m_nFormat == WholeRows ? PasteRows(target, source, move, after, testOnly)
                                  : PasteCells(target, source, move, testOnly);
}

// What is read lives until all of its archive has been read: later parts may refer to it.
BOOL CZynGridSerializeManager::ReadEntry(const Entry& entry, const std::function<BOOL(CArchive& archive)>& read)
{
    BOOL done = FALSE;
    try {
        // CMemFile wants a buffer that it may write to, but the archive only loads from it, so the
        // entry stays as it is and can be read again for the real paste.
        CMemFile file(const_cast<BYTE*>(entry.m_data.data()), UINT(entry.m_data.size()));
        CArchive archive(&file, CArchive::load | CArchive::bNoFlushOnDelete);
        done = read(archive);
    } catch (CException* exception) {
        exception->Delete();
        done = FALSE;
    }
    // Reached after a failure as well. Both lists hold for one archive only: once objects are
    // released, their addresses may return for others, which IsNew would take for known.
    for (CZynBaseAccessibleObject* object : m_dropped)
        CZynBaseAccessibleObject::ReleaseAccessibleObject(object);
    m_dropped.clear();
    m_read.clear();
    return done;
}

BOOL CZynGridSerializeManager::IsNew(const CObject* object)
{
    // Asking also marks the object as seen, so the answer is true once per object and archive. An
    // archive stores a repeated object as a reference, and reading can thus yield the same pointer
    // again.
    return object && m_read.insert(object).second;
}

// Found before users are asked: the program may sort its rows while they think, and they mean those that they saw.
CZynGridSerializeManager::TargetRows CZynGridSerializeManager::FindTargetRows(int place) const
{
    TargetRows rows;
    if (m_pGrid->IsVirtualMode()) // whose rows don't last
        return rows;
    int lines = 0;
    // Lines count from the offset, not from the top of an entry: entries with the bottoms 1 and 4
    // need 5 rows, so that a line can serve as index into the result.
    for (const Entry& entry : m_entries)
        lines = std::max(lines, entry.m_range.m_nBottom + 1);
    for (int line = 0; line < lines; ++line) {
        CZynGridRow* row = m_pGrid->GetRowAt(StepRow(place, line));
        if (!row)
            break;
        rows.emplace_back(row);
    }
    return rows;
}

CZynGridRow* CZynGridSerializeManager::GetTargetRow(const TargetRows& rows, int place, int line) const
{
    // An empty list, as for a virtual grid, means looking the row up by its present place.
    // Otherwise a row that was removed meanwhile yields null, and no other takes its place.
    if (rows.empty())
        return m_pGrid->GetRowAt(StepRow(place, line));
    return line < int(rows.size()) ? rows[size_t(line)].Get() : nullptr;
}

void CZynGridSerializeManager::FollowTargetRow(const TargetRows& rows, CZynGridItemID& offset) const
{
    // If sorting has moved the first target row, selecting and redrawing go where it stands now.
    // If it is gone or there is no list, the offset stays.
    if (const int place = rows.empty() ? -1 : m_pGrid->GetRowPosition(rows.front().Get()); place >= 0)
        offset.m_nRow = place;
}

// Without a list for pasted items this is the trial run, which reads the same archive and passes
// that on to the grid. With one, the cells are filled and noted there for the notifications to
// come.
BOOL CZynGridSerializeManager::PutCells(const Entry& entry, CZynGridItemID offset, const TargetRows& rows,
                                        PastedItems* pasted)
{
    const CZynGridRange range = Moved(entry.m_range, offset);
    const CZynGridColumnsInfo& columns = *m_pGrid->GetColumnsInfo();
    if (range.m_nBottom > GetLastRow() || range.m_nRight > GetLastPosition())
        return FALSE;
    return ReadEntry(entry, [&](CArchive& archive) {
        for (int line = entry.m_range.m_nTop; line <= entry.m_range.m_nBottom; ++line) {
            CZynGridRow* row = GetTargetRow(rows, offset.m_nRow, line);
            int count = 0;
            archive >> count;
            // The count comes from the data and is checked before it drives the loop. Where it is
            // smaller than the block, the remaining cells of the row keep their contents.
            if (!row || count < 0 || count > range.m_nRight - range.m_nLeft + 1)
                return FALSE;
            for (int position = range.m_nLeft; position < range.m_nLeft + count; ++position) {
                const int column = columns.GetColumnAtPosition(position);
                if (!row->GetItem(column) || !m_pGrid->PasteItemFromArchive(archive, row, column, !pasted))
                    return FALSE;
                // Place and value are noted beside the item, as GetPastedItem needs them to build
                // it again.
                if (pasted)
                    pasted->push_back(
                        {row->GetItem(column), {row->GetIndex(), column}, row->GetItem(column)->GetValue()});
            }
        }
        return TRUE;
    });
}

static BOOL GoesOn(const CZynGridRange& block, const CZynGridRange& next)
{
    return next.m_nLeft == block.m_nLeft && next.m_nRight == block.m_nRight && next.m_nTop == block.m_nBottom + 1;
}

// A virtual grid keeps few rows: the first ones of a long block are gone before their owner could hear of them.
CZynGridItem* CZynGridSerializeManager::GetPastedItem(const PastedItem& pasted) const
{
    // Outside a virtual grid an item that has gone stays gone, and its notification is dropped.
    if (pasted.item || !m_pGrid->IsVirtualMode())
        return pasted.item.Get();
    CZynGridRow* row = m_pGrid->GetVirtualRow(pasted.id.m_nRow);
    CZynGridItem* item = row ? m_pGrid->CreateItem(pasted.id.m_nRow, pasted.id.m_nColumn) : nullptr;
    if (!item)
        return nullptr;
    // The fresh item gets the noted value before it goes into the row. If the row doesn't take it,
    // it still belongs to this method and is released.
    item->SetValue(pasted.value, FALSE);
    if (row->ReplaceItem(pasted.id.m_nColumn, item, FALSE))
        return item;
    CZynBaseAccessibleObject::ReleaseAccessibleObject(item);
    return nullptr;
}

BOOL CZynGridSerializeManager::PasteCells(CZynGridItemID target, CZynGridItemID source, BOOL move, BOOL testOnly)
{
    CZynGridItemID offset;
    ComputeOffset(source, target, offset);
    const TargetRows rows = FindTargetRows(offset.m_nRow);
    const auto putAll = [&](PastedItems* pasted) {
        return std::ranges::all_of(m_entries,
                                   [&](const Entry& entry) { return PutCells(entry, offset, rows, pasted); });
    };
    // All entries are tried before the first one is stored, so that a bad one at the end doesn't
    // leave the others pasted.
    if (!putAll(nullptr))
        return FALSE;
    if (testOnly)
        return TRUE;
    const CZynWindowGuard guard(m_pGrid); // users are asked, owners told
    // The order counts: ask, then empty the source, then write. If rows 2 and 3 move down by one,
    // row 3 is both source and target, and emptying it after writing would wipe out what was just
    // pasted. The window is checked again after each step that may run foreign code.
    if (!CheckTarget(offset.m_nRow, offset.m_nColumn, TRUE) || guard.IsGone() || (move && !ClearSourceRanges(FALSE)) ||
        guard.IsGone())
        return FALSE;
    PastedItems items;
    const BOOL done = putAll(&items);
    // Owners are told only when all values are in place, and also of those stored before a
    // failure. Each call may close the grid, hence the check before each item.
    for (const PastedItem& pasted : items)
        if (CZynGridItem* item = guard.IsGone() ? nullptr : GetPastedItem(pasted))
            item->OnItemChanged();
    if (!done || guard.IsGone())
        return FALSE;
    FollowTargetRow(rows, offset);
    // The entries are relative to the origin, so this offset gives the area that they were copied
    // from.
    RedrawRanges(m_origin);
    DWORD mode = SM_SINGLE;
    for (size_t next = 0; next < m_entries.size();) {
        CZynGridRange range, block = m_entries[next].m_range;
        while (++next < m_entries.size() && GoesOn(block, m_entries[next].m_range))
            block.m_nBottom = m_entries[next].m_range.m_nBottom;
        // The first block that fits replaces the selection, the others are added; one that doesn't
        // fit leaves the mode unused. If the grid is gone after selecting, the paste has still
        // succeeded, but nothing more may be touched.
        if (PositionsToRange(Moved(block, offset), range) && !SelectBlock(range, std::exchange(mode, DWORD(SM_ADD))))
            return TRUE;
    }
    RedrawRanges(offset);
    return TRUE;
}

BOOL CZynGridSerializeManager::SelectBlock(const CZynGridRange& range, DWORD mode)
{
    CZynGridCtrl& grid = *m_pGrid;
    const CZynWindowGuard guard(&grid);
    // Selects one corner first, then extends from it to the opposite one. A single cell needs only
    // the first call, and the second must not happen if the first has cost the window.
    grid.SetCurSel(range.m_nTop, range.m_nLeft, mode | SM_BY_USER | SM_SELECT, FALSE);
    if (!guard.IsGone() && (range.m_nTop != range.m_nBottom || range.m_nLeft != range.m_nRight))
        grid.SetCurSel(range.m_nBottom, range.m_nRight, SM_EXTEND | SM_EXTEND_FROM_ANCHOR | SM_SELECT, FALSE);
    return !guard.IsGone();
}

// --- Rows

BOOL CZynGridSerializeManager::ReadRows(const Entry& entry, int place)
{
    return ReadEntry(entry, [&](CArchive& archive) {
        for (int left = entry.m_range.m_nBottom - entry.m_range.m_nTop; left >= 0; --left) {
            CZynGridRow* row = m_pGrid->ReadRowFromArchive(archive, place);
            if (!row)
                return FALSE;
            // Listed at once, before its items are read, so that ClearPendingRows finds it if the
            // rest fails.
            m_pendingRows.push_back(row);
            int count = 0;
            archive >> count;
            if (count < 0 || count > m_pGrid->GetColumnCount())
                return FALSE;
            for (int column = 0; column < count; ++column)
                if (!m_pGrid->AppendItemFromArchive(archive, row, column))
                    return FALSE;
            // With 3 items read and 5 columns here, the columns 3 and 4 get new ones.
            for (int column = count; column < m_pGrid->GetColumnCount() && row->ShowsItems(); ++column)
                row->AddItem(m_pGrid->CreateItem(place, column)); // of a narrower grid
        }
        return TRUE;
    });
}

BOOL CZynGridSerializeManager::PasteRows(CZynGridItemID target, CZynGridItemID source, BOOL move, BOOL after,
                                         BOOL testOnly)
{
    // One row past the last is a valid target: rows put there are appended.
    if (target.m_nRow > GetLastRow() + 1)
        return FALSE;
    const int place = std::max(0, target.m_nRow) + (after ? 1 : 0);
    // Only a drag removes its source here. A paste with move set leaves the source rows where they
    // are.
    const BOOL removes = move && !source.IsNull();
    const auto isAround = [place](const CZynGridRange& range) {
        // Place is the row that the new ones go in front of. For a source range of rows 3 to 5,
        // the places 4 and 5 are inside and refused, while 3 and 6 lie at its edges and pass.
        return range.m_nTop < place && place <= range.m_nBottom;
    };
    if (!source.IsNull() && std::ranges::any_of(m_source, isAround)) // into themselves
        return FALSE;
    if (removes && (!CanRemoveSource() || IsUnderSource(m_pGrid->GetRowAt(place))))
        return FALSE;

    ClearPendingRows();
    // All rows are read before the grid changes. A test ends here too and releases what it has
    // read.
    const BOOL read = std::ranges::all_of(m_entries, [&](const Entry& entry) { return ReadRows(entry, place); }) &&
                      !m_pendingRows.empty();
    if (!read || testOnly) {
        ClearPendingRows();
        return read;
    }

    // The owner hears of it first, and may close or empty the grid.
    const CZynWindowGuard guard(m_pGrid);
    m_pGrid->SetCurSel(CZynGridItemID(), 0, FALSE);
    if (guard.IsGone())
        return FALSE;
    const std::vector<CZynGridRow*> sourceRows = removes ? GetSourceRows() : std::vector<CZynGridRow*>();
    CZynGridRow* before = m_pGrid->GetRowAt(place);
    // Empties the list of pending rows as they are handed over, so a later ClearPendingRows can't
    // release rows that belong to the grid.
    const std::vector<CZynGridRow*> rows = std::exchange(m_pendingRows, {});
    const std::vector<WeakRef<CZynGridRow>> pasted(rows.begin(), rows.end()); // the owner hears of each
    // Each row goes directly in front of the same one, which keeps their order: A before X, then B
    // before X, gives A, B, X.
    for (CZynGridRow* row : rows)
        InsertRow(row, before);
    // Comes after inserting because the row in front of which they were put may itself be among
    // those dragged. Pointers are used, as the places have shifted by now.
    if (!sourceRows.empty())
        m_pGrid->RemoveRows(sourceRows, FALSE);
    m_pGrid->AdjustLayout();

    DWORD mode = SM_SINGLE;
    for (const WeakRef<CZynGridRow>& row : pasted) // sorted, they may stand apart
        if (row && m_pGrid->GetRowPosition(row.Get()) >= 0)
            m_pGrid->SetCurSel(row->GetIndex(), -1, std::exchange(mode, DWORD(SM_ADD)) | SM_BY_USER | SM_SELECT);
    return TRUE;
}

// Beside the row that stands there, under the same parent.
void CZynGridSerializeManager::InsertRow(CZynGridRow* row, CZynGridRow* before)
{
    // An automatic group is no place for a row, so the first real row below it stands in for it.
    while (before && before->IsAutoGroup())
        before = before->GetSubItem(0);
    CZynGridRow* parent = before ? before->m_pParent : nullptr;
    if (!parent) {
        // No row to go before means the end of the top level.
        const int place = before ? m_pGrid->m_rows.Find(before) : m_pGrid->m_rows.GetCount();
        m_pGrid->InsertRowAt(place, row, FALSE);
        return;
    }
    const std::vector<CZynGridRow*>& siblings = parent->GetSubRows();
    const auto next = std::ranges::find(siblings, before);
    // The other branch needs a sibling in front of it, which the first one doesn't have.
    if (next == siblings.begin())
        parent->AddSubItemFirst(row, FALSE);
    else
        parent->InsertSubItemAfter(row, *(next - 1), FALSE);
}

// --- Text of other programs

BOOL CZynGridSerializeManager::ReadText(CFile* file)
{
    // One character more than the file holds stays zero and ends the text: 10 bytes give 5
    // characters and the zero.
    std::vector<WCHAR> text(size_t(file->GetLength()) / sizeof(WCHAR) + 1);
    file->Read(text.data(), UINT((text.size() - 1) * sizeof(WCHAR)));
    m_strText = text.data();
    // Line ends of two characters become plain line feeds, the only ones that SplitText looks for.
    m_strText.Remove('\r');
    const std::vector<std::vector<CString>> lines = SplitText();
    size_t columns = 0;
    for (const auto& line : lines)
        columns = std::max(columns, line.size());
    if (!columns)
        return FALSE;
    // The block is as wide as its longest line and carries no bytes; PasteText takes the fields
    // from m_strText. With a tab as separator, two lines with two fields and one field give a
    // block of 2 by 2.
    m_entries.push_back({{0, 0, int(columns) - 1, int(lines.size()) - 1}, {}});
    return TRUE;
}

// Fields between separators, lines between line feeds. A field that holds one of them, or begins with a quotation
// mark, stands in quotation marks, with its own doubled: so do tables write text that others are to read.
std::vector<std::vector<CString>> CZynGridSerializeManager::SplitText() const
{
    std::vector<std::vector<CString>> lines;
    const LPCWSTR text = m_strText;
    const int length = m_strText.GetLength();
    const auto endsAt = [&](int at) { return at >= length || text[at] == m_chSeparator || text[at] == '\n'; };
    // Finds the mark that closes a field, skipping doubled ones. A single mark closes only if the
    // field ends right after it; else the whole field is plain text and keeps its marks. So "a""b"
    // is read as a"b, while "a" b stays as written.
    const auto findClosing = [&](int at) { // -1: the mark belongs to the text
        for (++at; at < length; ++at)
            if (text[at] == '"' && at + 1 < length && text[at + 1] == '"')
                ++at;
            else if (text[at] == '"')
                return endsAt(at + 1) ? at : -1;
        return -1;
    };
    // True after a separator, as another field must follow even if the text is over: a separator
    // at the very end yields one more, empty field. A line feed at the end opens no further line.
    BOOL lineOpen = FALSE;
    for (int at = 0; at < length || lineOpen;) {
        if (!lineOpen)
            lines.emplace_back();
        CString field;
        if (const int closing = at < length && text[at] == '"' ? findClosing(at) : -1; closing >= 0) {
            field = m_strText.Mid(at + 1, closing - at - 1);
            field.Replace(u"\"\"", u"\"");
            at = closing + 1;
        } else {
            const int start = at;
            while (!endsAt(at))
                ++at;
            field = m_strText.Mid(start, at - start);
        }
        lines.back().push_back(field);
        lineOpen = at < length && text[at] == m_chSeparator;
        ++at;
    }
    return lines;
}

BOOL CZynGridSerializeManager::SetItemText(CZynGridRow* row, int position, const CString& text, BOOL testOnly)
{
    CZynGridItem* item = row && m_pGrid->IsEditEnabled()
                             ? row->GetItem(m_pGrid->GetColumnsInfo()->GetColumnAtPosition(position))
                             : nullptr;
    if (!item || item->IsReadOnly() || !item->IsEnabled())
        return FALSE;
    // The trial ends before the text is converted, so a cell that passes it may still refuse the
    // text later. A text that the cell already shows counts as done, without a notification.
    if (testOnly || text == item->FormatItem())
        return TRUE;
    if (item->GetValue().vt == VT_EMPTY)
        m_pGrid->ClearItemValue(item); // becomes a text
    if (text.IsEmpty() && item->GetValue().vt == VT_DATE)
        return item->ResetValue(FALSE); // no text says that there is no date
    if (!item->TextToVar(text))
        return FALSE;
    item->OnItemChanged();
    return TRUE;
}

BOOL CZynGridSerializeManager::PasteText(CZynGridItemID target, BOOL testOnly)
{
    CZynGridItemID offset;
    // Stricter than for cells: a target without a row or without a column position is refused, not
    // replaced by the first one.
    if (m_entries.empty() || target.m_nRow < 0 || target.m_nRow > GetLastRow() || !IdToPosition(target, offset))
        return FALSE;
    CZynGridRange range;
    if (!PositionsToRange(Moved(m_entries.front().m_range, offset), range))
        return FALSE;
    const std::vector<std::vector<CString>> lines = SplitText();
    const CZynWindowGuard guard(m_pGrid);
    const TargetRows rows = FindTargetRows(offset.m_nRow); // the owner hears of each cell, and may remove some
    // The trial gives up at the first cell that can't be written. The real run goes on past a
    // refused cell and reports it at the end, but stops at once if the window is gone. Lines
    // shorter than the block leave the cells to their right alone.
    const auto store = [&](BOOL test) {
        BOOL all = TRUE;
        for (size_t line = 0; line < lines.size(); ++line)
            for (size_t field = 0; field < lines[line].size(); ++field) {
                CZynGridRow* row = GetTargetRow(rows, offset.m_nRow, int(line));
                all &= SetItemText(row, offset.m_nColumn + int(field), lines[line][field], test);
                if ((test && !all) || guard.IsGone())
                    return FALSE;
            }
        return all;
    };
    if (!store(TRUE))
        return FALSE;
    if (testOnly)
        return TRUE;
    if (!CheckTarget(offset.m_nRow, offset.m_nColumn, TRUE) || guard.IsGone())
        return FALSE;
    const BOOL all = store(FALSE);
    if (guard.IsGone())
        return FALSE;
    FollowTargetRow(rows, offset);
    // SelectBlock says no if the window went away while selecting, and then nothing is redrawn.
    if (PositionsToRange(Moved(m_entries.front().m_range, offset), range) && SelectBlock(range, SM_SINGLE))
        RedrawRanges(offset);
    if (!all)
        ::MessageBeep(UINT(-1)); // as for a text that is typed and refused
    return all;
}
