// The search for a text. It begins behind the current item and ends with the last one.

#include <algorithm>
#include <optional>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "dialogs/ZynFindReplaceDialog.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridFindDialog.h"
#include "grid/ZynGridMergedRange.h"

namespace
{

using Dialog = CZynFindReplaceDialog;

// These bits travel in the options, apart from the dialog's flags. GetFindParams copies whatever
// lies under FindScope straight into m_dwScope, so a new scope bit must lie under that mask and a
// new option of another kind outside it.
enum FindOption : DWORD {
    FindByColumns = 0x01,
    FindExact = 0x02,
    FindInItems = CZynGridFindParams::Items,
    FindInDescriptions = CZynGridFindParams::Descriptions,
    FindInNames = CZynGridFindParams::Names,
    FindScope = 0xF0,
    FindCollapsed = 0x100
};

// What was searched last goes on with the next dialog, in whichever grid.
struct {
    CString text;
    DWORD flags = Dialog::Down;
    DWORD options = FindInItems;
    HWND grid = nullptr; // that opened the dialog
} lastSearch;

// Places outside the text count as word ends, so MatchText can ask about the one before the first
// letter and the one behind the last. For "cat" in "cat." it asks about -1, which is outside, and
// 3, which is the full stop.
BOOL IsWordEnd(const CString& text, int position)
{
    static const CString delimiters = u" \t\n,./?<>;:\"'{[}]~`%^&*()-+=!";
    return position < 0 || position >= text.GetLength() || delimiters.Find(text[position]) >= 0;
}

BOOL MatchText(CString text, const CZynGridFindParams& params) // the text to find is in upper case unless case counts
{
    // The text came as a copy, so the caller's label stays as it is.
    if (!params.m_bMatchCase)
        text.MakeUpper();
    const CString& wanted = params.m_strText;
    // Exact goes before the other two options, and the start of the text before whole words.
    if (params.m_bExact)
        return text == wanted;
    int position = text.Find(wanted);
    if (params.m_bStartsWith || !params.m_bWholeWord)
        return params.m_bStartsWith ? position == 0 : position >= 0;
    // Goes from hit to hit until one has a word end on both sides. In "concat cat" the hit at 3
    // has an "n" before it; the search goes on at 6 and takes the hit at 7. The wanted text must
    // not be empty, or the position wouldn't move; SearchItem turns an empty one away.
    while (position >= 0 && !(IsWordEnd(text, position - 1) && IsWordEnd(text, position + wanted.GetLength())))
        position = text.Find(wanted, position + wanted.GetLength());
    return position >= 0;
}

}

// --- The dialog

void CZynGridCtrl::EnableFindOptions(BOOL themedDialog, BOOL modal, BOOL expandToShow, BOOL rowNames)
{
    m_bThemedFindDialog = themedDialog;
    m_bModalFindDialog = modal;
    m_bFindExpands = expandToShow;
    m_bFindRowNames = rowNames;
}

CZynGridFindDialog* CZynGridCtrl::CreateFindDialog()
{
    return CZynGridFindDialog::Make(m_bThemedFindDialog);
}

// TRUE means that a dialog is open, be it a new one or the one that was there already and just
// gets the focus.
BOOL CZynGridCtrl::OpenFindDialog(BOOL findOnly)
{
    const HWND hwnd = m_hWnd;
    SetEndEditReason(ZynGridEndByFocus);
    if (!EndEditItem(TRUE)) { // its editor would take the keys from the dialog
        ::MessageBeep(UINT(-1));
        return FALSE;
    }
    if (hwnd && !LivesAs(hwnd))
        return FALSE;
    if (m_pFindDialog) {
        m_pFindDialog->SetFocus();
        return TRUE;
    }
    CZynGridFindDialog* dialog = m_hWnd ? CreateFindDialog() : nullptr;
    if (!dialog)
        return FALSE;
    GetFindStartText(lastSearch.text);
    // The handle may be stale or belong to another window by now. FromHandlePermanent makes no
    // temporary object for it, and the cast lets nothing but a grid through.
    auto* last = dynamic_cast<CZynGridCtrl*>(CWnd::FromHandlePermanent(lastSearch.grid));
    if (last && !last->m_bModalFindDialog)
        last->CloseFindDialog(); // of two, nobody would know which grid each one searches
    lastSearch.grid = m_hWnd;
    m_pFindDialog = dialog;
    if (!dialog->Create(findOnly, lastSearch.text, nullptr, lastSearch.flags, this)) {
        // The pointer was stored before Create, so it has to be taken back after a failure, but a
        // grid that is gone must not be touched any more.
        if (LivesAs(hwnd))
            delete std::exchange(m_pFindDialog, nullptr);
        return FALSE;
    }
    // Modal here means that the main window is disabled while this method returns as usual. The
    // two handlers for closing enable it again.
    if (m_bModalFindDialog) {
        CZynCommonTools::EnableMainWindow(this, FALSE);
        ::EnableWindow(dialog->GetSafeHwnd(), TRUE);
    }
    return TRUE;
}

// The dialog object is deleted in OnCloseFindDialog, so a caller must not do it.
void CZynGridCtrl::CloseFindDialog()
{
    if (m_pFindDialog)
        m_pFindDialog->Close();
}

LRESULT CZynGridCtrl::OnFindReplace(WPARAM, LPARAM)
{
    // With a dialog, its text and flags are taken over for this search and the later ones. Without
    // one, the last search is repeated, even if it was made in another grid.
    const HWND hwnd = m_hWnd;
    const BOOL fromDialog = m_pFindDialog != nullptr; // else it is the same search once more
    DWORD flags = lastSearch.flags;
    if (fromDialog) {
        if (m_pFindDialog->IsTerminating())
            return 0;
        lastSearch.text = m_pFindDialog->GetFindString();
        flags = m_pFindDialog->GetFlags();
        lastSearch.flags = flags & Dialog::Lasting; // a later search must not replace anything
        // Changes one bit and leaves the others, so FindByColumns and FindExact stay as they were.
        const auto option = [](DWORD bit, BOOL on) {
            lastSearch.options = on ? lastSearch.options | bit : lastSearch.options & ~bit;
        };
        option(FindInDescriptions, IsFindInRowDescriptions());
        option(FindCollapsed, m_bFindExpands);
        option(FindInNames, m_bFindRowNames);
    }
    const CString text = lastSearch.text; // the owner may begin the next one
    const BOOL found = Find(text, flags, lastSearch.options);
    if (!found && LivesAs(hwnd))
        OnTextNotFound(text);
    // Asked even after a hit: Find also returns TRUE if the owner destroyed the grid while the
    // result was being shown.
    if (!LivesAs(hwnd))
        return 0;
    if (found)
        m_nFilterFocusColumn = -1; // what is typed afterwards belongs there, not into the filter
    // Tested anew, since the owner may have closed the dialog in between. If it has gone that way,
    // the focus is left where it is.
    if (m_pFindDialog) {
        CZynGridItem* item = found ? GetCurSelItem() : nullptr;
        if (CRect rect = item ? item->GetRect() : CRect(0, 0, 0, 0); !rect.IsRectEmpty()) {
            ClientToScreen(&rect);
            m_pFindDialog->KeepClear(rect);
        }
        m_pFindDialog->SetFocus();
    } else if (!fromDialog) {
        SetFocus();
    }
    return 0;
}

LRESULT CZynGridCtrl::OnCloseFindDialog(WPARAM, LPARAM)
{
    // The member is emptied before the destructor runs, so whatever is called from there finds no
    // dialog to use.
    delete std::exchange(m_pFindDialog, nullptr);
    if (m_bModalFindDialog) {
        CZynCommonTools::EnableMainWindow(this, TRUE); // it may have gone without a word
        SetFocus();
    }
    return 0;
}

LRESULT CZynGridCtrl::OnPreCloseFindDialog(WPARAM, LPARAM)
{
    // This has to happen while the dialog is still there: if its owner were disabled when it goes,
    // Windows could bring another program to the front.
    if (m_bModalFindDialog)
        CZynCommonTools::EnableMainWindow(this, TRUE);
    const HWND dialog = m_pFindDialog ? m_pFindDialog->GetSafeHwnd() : nullptr;
    if (dialog && ::IsChild(dialog, ::GetFocus()))
        SetFocus(); // the frame would give the keys to its view, though the grid may stand in a pane
    return 0;
}

// --- Results

static void TellResult(CZynGridCtrl& grid, LPCTSTR text, int rowIndex, int column)
{
    // The record and the text are valid only while the message is handled; an owner who wants them
    // later must copy them. A row and column of -1 mean that nothing was found.
    CZynGridNotifyRecord record{nullptr, rowIndex, column, DWORD_PTR(text)};
    grid.SendToOwner(ZYLM_GRID_FIND_RESULT, WPARAM(grid.GetDlgCtrlID()), LPARAM(&record));
}

void CZynGridCtrl::OnTextNotFound(LPCTSTR text)
{
    TellResult(*this, text, -1, -1);
}

void CZynGridCtrl::OnTextFound(LPCTSTR text, int rowIndex, int column)
{
    const HWND hwnd = m_hWnd;
    if (CZynGridRow* row = m_bFindExpands ? GetRow(rowIndex) : nullptr) { // a hidden row can't be selected
        EnsureVisible(row, TRUE);
        if (hwnd && !LivesAs(hwnd))
            return;
    }
    SetCurSel(rowIndex, column, SM_SINGLE | SM_SELECT);
    if (hwnd && !LivesAs(hwnd))
        return;
    if (CZynGridRow* row = GetCurSelRow())
        EnsureVisible(row, m_bFindExpands);
    if (column >= 0)
        EnsureColumnVisible(column);
    // Stored before the owner is told, since the owner may start the next search from there, and
    // SearchItem goes on from this place. The column is -1 if a name or description matched.
    m_lastFound = {rowIndex, column};
    if (!hwnd || LivesAs(hwnd))
        TellResult(*this, text, rowIndex, column);
}

// --- The search

void CZynGridCtrl::GetFindParams(DWORD flags, DWORD options, CZynGridFindParams& params)
{
    // Fields not set here, such as m_nColumn and m_bStartAtItem, keep what the caller's params
    // hold.
    params.m_bForward = (flags & Dialog::Down) != 0;
    params.m_bWholeWord = (flags & Dialog::WholeWord) != 0;
    params.m_bMatchCase = (flags & Dialog::MatchCase) != 0;
    params.m_bExact = (options & FindExact) != 0;
    params.m_bByColumns = (options & FindByColumns) != 0;
    params.m_dwScope = options & FindScope;
    params.m_bCollapsed = (options & FindCollapsed) != 0;
}

BOOL CZynGridCtrl::Find(LPCTSTR text, DWORD flags, DWORD options)
{
    // Replacing is refused here, and OnFindReplace then treats it like a text that wasn't found.
    if (m_virtual.on || (flags & (Dialog::Replace | Dialog::ReplaceAll)))
        return FALSE;
    if (m_bRowsDirty)
        AdjustLayout(); // rows that have just come are searched as well
    CZynGridFindParams params;
    params.m_strText = text;
    GetFindParams(flags, options, params);
    std::optional<CWaitCursor> waiting;
    if (m_bWaitCursor)
        waiting.emplace();
    CZynGridItemID found;
    // -1, -1 lets SearchItem begin at the current selection.
    if (!SearchItem(found, -1, -1, params))
        return FALSE;
    // The wait cursor ends before OnTextFound, so the owner's handlers don't run under it.
    waiting.reset();
    OnTextFound(text, found.m_nRow, found.m_nColumn);
    return TRUE;
}

// Moves id one cell on in the direction of the search. FALSE means that it went past the last cell
// and now stands at the opposite end. An id without a column is left alone and gives TRUE, so its
// row is searched from the beginning.
BOOL CZynGridCtrl::GetNextSearchPosition(CZynGridItemID& id, const CZynGridFindParams& params) const
{
    const int rows = GetDisplayRowCount(), columns = m_columns.GetColumnCount(TRUE);
    int position = m_columns.GetColumnPosition(id.m_nColumn);
    if (id.m_nColumn < 0 || position < 0 || rows < 1)
        return TRUE;
    // One of the two counts at each step, the other when that one is through.
    int& inner = params.m_bByColumns ? id.m_nRow : position;
    // Both are references: a change of the row goes straight into id, while the position is turned
    // back into a column at the end, as columns can stand in another order than their numbers.
    int& outer = params.m_bByColumns ? position : id.m_nRow;
    const int innerCount = params.m_bByColumns ? rows : columns;
    const int outerCount = params.m_bByColumns ? columns : rows;
    const int step = params.m_bForward ? 1 : -1;
    BOOL wrapped = FALSE;
    // With 3 columns and 5 rows, forward by rows, position 2 of row 1 leads to position 0 of row
    // 2. From position 2 of row 4 the row would be 5, so it becomes 0 and the result is FALSE.
    inner += step;
    if (inner < 0 || inner >= innerCount) {
        inner = params.m_bForward ? 0 : innerCount - 1;
        outer += step;
        wrapped = outer < 0 || outer >= outerCount;
        if (wrapped)
            outer = params.m_bForward ? 0 : outerCount - 1;
    }
    id.m_nColumn = m_columns.GetColumnAtPosition(position);
    return !wrapped;
}

// Finds where to begin, then goes through the cells row by row or column by column up to the last
// one, without starting over. found is written only on success.
BOOL CZynGridCtrl::SearchItem(CZynGridItemID& found, int startRow, int startColumn, const CZynGridFindParams& wanted)
{
    if (wanted.m_strText.IsEmpty() || m_virtual.on || IsGridEmpty())
        return FALSE;
    CZynGridFindParams params = wanted;
    if (!params.m_bMatchCase)
        params.m_strText.MakeUpper();
    const int step = params.m_bForward ? 1 : -1;
    const int rows = GetDisplayRowCount();
    const int firstRow = params.m_bForward ? 0 : rows - 1;
    const int firstColumn = params.m_bForward ? m_columns.GetFirstVisibleColumn() : m_columns.GetLastVisibleColumn();

    CZynGridItemID id(startRow, startColumn);
    if (startRow < 0 && startColumn < 0) {
        id = GetCurSelItemID();
        // If whole rows are selected, the selection no longer tells which cell matched. After a
        // hit at row 4, column 2 it says row 4, column -1; with m_lastFound the search goes on
        // behind column 2 instead of finding the same cell again.
        if (id.IsWholeRow() && id.m_nRow == m_lastFound.m_nRow)
            id = m_lastFound;
    }
    // Without a valid start, the search begins with the first cell, or the last one if it goes
    // backward, and that cell is searched too.
    if (id.m_nRow < 0 || id.m_nRow >= rows) {
        id = {firstRow, firstColumn};
    } else if (!params.m_bStartAtItem) {
        // The last hit was a name or description, which come after the cells of a row, so that row
        // is done. If this leads past the last row, the loop over the rows below ends at once.
        if (id.IsWholeRow() && id == m_lastFound)
            id.m_nRow += step; // its name was found
        else if (!GetNextSearchPosition(id, params))
            return FALSE;
    }

    if (params.m_bByColumns) {
        // Names and descriptions belong to no column, so this order can find nothing but cells.
        if (!(params.m_dwScope & CZynGridFindParams::Items))
            return FALSE;
        // A column that isn't shown may have no position; the search then begins at position 0.
        const int start = std::max(0, m_columns.GetColumnPosition(id.m_nColumn < 0 ? firstColumn : id.m_nColumn));
        int row = id.m_nRow;
        for (int position = start; position >= 0 && position < m_columns.GetColumnCount(TRUE); position += step) {
            const int column = m_columns.GetColumnAtPosition(position);
            int foundRow = -1;
            if ((params.m_nColumn < 0 || column == params.m_nColumn) && FindInColumn(column, foundRow, row, params)) {
                found = {foundRow, column};
                return TRUE;
            }
            // The start row holds for the first column alone. Going forward from row 7 of one
            // column, the next one is searched from row 0.
            row = firstRow;
        }
        return FALSE;
    }
    int column = id.m_nColumn < 0 ? firstColumn : id.m_nColumn;
    // Likewise the start column holds for the first row alone; each step sets it back to
    // firstColumn.
    for (int place = id.m_nRow; place >= 0 && place < rows; place += step, column = firstColumn) {
        if (!IsSearched(place, params))
            continue;
        CZynGridRow* row = GetRowAt(place);
        int foundColumn = -1;
        if ((params.m_dwScope & CZynGridFindParams::Items) && FindInRowItems(row, foundColumn, column, params)) {
            found = {place, foundColumn};
            return TRUE;
        }
        // Looked at after the cells of the row, in both directions. Column -1 in the result tells
        // the next search to leave this row.
        if (((params.m_dwScope & CZynGridFindParams::Descriptions) && MatchRowDescription(row, params)) ||
            ((params.m_dwScope & CZynGridFindParams::Names) && MatchRowName(row, params))) {
            found = {place, -1};
            return TRUE;
        }
    }
    return FALSE;
}

BOOL CZynGridCtrl::IsSearched(int place, const CZynGridFindParams& params) const
{
    // With m_bCollapsed, rows that aren't shown are searched as well, except those that a filter
    // hides.
    return m_layout.IsShown(place) || (params.m_bCollapsed && !GetRowAt(place)->IsFilteredOut());
}

CZynGridItem* CZynGridCtrl::FindInRowItems(CZynGridRow* row, int& column, int startColumn,
                                           const CZynGridFindParams& params)
{
    // A group with one item holds just its caption, which would otherwise be matched like a cell
    // of a column.
    if (!row->ShowsItems() || (row->IsAutoGroup() && row->GetItemCount() == 1))
        return nullptr;
    const int step = params.m_bForward ? 1 : -1;
    for (int position = m_columns.GetColumnPosition(startColumn);
         position >= 0 && position < m_columns.GetColumnCount(TRUE); position += step) {
        const int tried = m_columns.GetColumnAtPosition(position);
        // A negative m_nColumn stands for all columns.
        CZynGridItem* item = params.m_nColumn < 0 || tried == params.m_nColumn ? row->GetItem(tried) : nullptr;
        if (item && MatchItem(item, params)) {
            column = tried;
            return item;
        }
    }
    return nullptr;
}

CZynGridItem* CZynGridCtrl::FindInColumn(int column, int& rowIndex, int startRow, const CZynGridFindParams& params)
{
    // Also keeps a column number that no longer exists from being looked up in the rows.
    if (!m_columns.GetColumn(column))
        return nullptr;
    const int step = params.m_bForward ? 1 : -1;
    for (int place = startRow; place >= 0 && place < GetDisplayRowCount(); place += step) {
        CZynGridItem* item = IsSearched(place, params) ? GetRowAt(place)->GetItem(column) : nullptr;
        if (item && MatchItem(item, params)) {
            rowIndex = place;
            return item;
        }
    }
    return nullptr;
}

BOOL CZynGridCtrl::MatchItem(CZynGridItem* item, const CZynGridFindParams& params)
{
    const CZynGridMergedRange* merged = item->GetMerged();
    // A merged range counts once, at its top left cell; otherwise each of its cells could be found
    // in turn.
    return (!merged || item->GetID() == merged->GetTopLeft()) && MatchText(item->GetLabel(), params);
}

BOOL CZynGridCtrl::MatchRowDescription(CZynGridRow* row, const CZynGridFindParams& params)
{
    CString text;
    row->GetExtraDescription(text);
    return MatchText(text, params);
}

BOOL CZynGridCtrl::MatchRowName(CZynGridRow* row, const CZynGridFindParams& params)
{
    return MatchText(row->GetRowName(), params);
}
