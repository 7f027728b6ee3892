// Which rows are hidden: by what is typed in the filter bar, and by the owner.

#include <algorithm>

#include "controls/ZynHyperlinkText.h"
#include "core/TranslatedText.h"
#include "core/ZynMessages.h"
#include "drawing/NoColor.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridFilterBar.h"
#include "grid/ZynGridFilterMenu.h"
#include "resources/grid/Ids.h"

// --- The bar

void CZynGridCtrl::EnableFilterBar(BOOL enable, LPCTSTR prompt, BOOL caseSensitive, const CList<int, int>* columns,
                                   BOOL recalcLayout, COLORREF highlightColor, COLORREF highlightTextColor,
                                   const COLORREF* colors, BOOL filterSubRows, BOOL expandGroups)
{
    // The options are built anew and replace the old ones as a whole, so filters typed so far go,
    // as do the old fields in MakeFilterBar.
    m_bFilterBar = enable;
    CZynGridFilterOptions options;
    options.m_strPrompt = prompt;
    options.m_bOwnPrompt = prompt != nullptr;
    // A null list gives a field to every column, while an empty list gives it to none.
    options.m_bOnlyColumns = columns != nullptr;
    for (POSITION position = columns ? columns->GetHeadPosition() : nullptr; position;)
        options.m_columns.push_back(columns->GetNext(position));
    options.m_bIgnoreCase = !caseSensitive;
    options.m_clrHighlight = highlightColor;
    options.m_clrHighlightText = highlightTextColor;
    // Copies as many entries as the options hold, so the caller's array must have at least that
    // many.
    if (colors)
        std::copy_n(colors, std::size(options.m_colors), options.m_colors);
    options.m_bFilterSubRows = filterSubRows;
    options.m_bExpandGroups = expandGroups;
    *m_pFilterOptions = options;
    m_nFilterFocusColumn = -1;
    MakeFilterBar();
    if (recalcLayout)
        AdjustLayout();
    // This places the fields too, so they are in position even if the caller wanted no new layout.
    UpdateFilterBarColors();
}

// Fields and button, as far as the options have them. They need the window, which may come later.
void CZynGridCtrl::MakeFilterBar()
{
    if (!m_hWnd)
        return;
    if (m_bFilterBar) {
        // The button is made once. When the bar is switched off it is hidden, and it is used again
        // later.
        if (!m_pClearFilters || !m_pClearFilters->m_hWnd) {
            m_pClearFilters = std::make_unique<CZynGridClearFiltersButton>();
            m_pClearFilters->Create(LoadTranslatedText(IDS_GRID_CLEAR_FILTERS), WS_CHILD, CRect(0, 0, 0, 0), this,
                                    ClearFiltersId);
        }
        // Keeps the grid from painting over the fields and the button, which are its child
        // windows.
        ModifyStyle(0, WS_CLIPSIBLINGS | WS_CLIPCHILDREN);
    } else if (m_pClearFilters && m_pClearFilters->m_hWnd) {
        m_pClearFilters->ShowWindow(SW_HIDE);
    }
    const CZynGridFilterOptions& options = *m_pFilterOptions;
    const auto hasField = [&](int column) {
        return !options.m_bOnlyColumns || std::ranges::find(options.m_columns, column) != options.m_columns.end();
    };
    // Goes through all columns, also those that get no field, since that is how fields from
    // earlier options are removed.
    for (int column = 0; column < m_columns.GetColumnCount(); ++column)
        SetColumnFilterEdit(m_bFilterBar && hasField(column), column, options.GetPrompt());
}

BOOL CZynGridCtrl::SetColumnFilterEdit(BOOL show, int column, LPCTSTR prompt)
{
    if (!m_hWnd || (show && !m_bFilterBar) || !m_columns.GetColumn(column))
        return FALSE;
    CWnd* edit = show ? CreateFilterEdit(column, prompt) : nullptr;
    // The column gets its new field before the old one is destroyed. Destroying a window sends
    // messages, and whoever asks for the column's field meanwhile must not find the dying one. The
    // column's field belongs to the grid, which deletes it here.
    CWnd* oldEdit = m_columns.GetColumnFilterEdit(column);
    m_columns.SetColumnFilterEdit(column, edit);
    if (oldEdit) {
        oldEdit->DestroyWindow();
        delete oldEdit;
    }
    return TRUE;
}

// What is typed stands where the cells have their text.
static void FitFilterEdit(CZynGridCtrl& grid, CWnd& edit)
{
    edit.SendMessage(WM_SETFONT, WPARAM(grid.GetGridFont()), FALSE);
    const int margin = grid.GetScaledTextMarginX();
    const CRect& own = grid.GetEditMargins();
    // The field already keeps some room of its own, so just the rest is set: a text margin of 6
    // with 2 of its own leaves 4. The left margin goes in the low word and the right in the high
    // word, and neither may be negative.
    edit.SendMessage(EM_SETMARGINS, EC_LEFTMARGIN | EC_RIGHTMARGIN,
                     MAKELPARAM(std::max(0, margin - int(own.left)), std::max(0, margin - int(own.right))));
}

CEdit* CZynGridCtrl::CreateFilterEdit(int column, LPCTSTR prompt)
{
    // Held by the pointer until the window exists, then handed to the caller. It starts hidden and
    // without size; PlaceFilterEdit shows it.
    auto edit = std::make_unique<CZynGridFilterEdit>(this, column);
    if (!edit->Create(WS_CHILD | ES_AUTOHSCROLL, CRect(0, 0, 0, 0), this, UINT(-1)))
        return nullptr;
    edit->EnableSearchMode(TRUE, prompt, NoColor, FALSE);
    constexpr int centered = 6;
    edit->SetVerticalAlignment(centered);
    FitFilterEdit(*this, *edit);
    ColorFilterEdit(*edit);
    return edit.release();
}

void CZynGridCtrl::ColorFilterEdit(CWnd& edit)
{
    const COLORREF* colors = m_pFilterOptions->m_colors;
    // A field of another class has no colour theme and gets just the message below.
    if (auto* ownEdit = dynamic_cast<CZynEdit*>(&edit))
        ownEdit->SetColorTheme({colors[0], colors[1], colors[2], colors[3], colors[4], colors[5]}, FALSE);
    edit.SendMessage(ZYLM_ONSETCONTROLVMMODE, WPARAM(m_bVisualManagerStyle));
}

void CZynGridCtrl::UpdateFilterBarFonts()
{
    for (int column = 0; column < m_columns.GetColumnCount(); ++column)
        if (CWnd* edit = m_columns.GetColumnFilterEdit(column); edit && edit->m_hWnd)
            FitFilterEdit(*this, *edit);
}

void CZynGridCtrl::UpdateFilterBarColors()
{
    if (!m_bFilterBar || !m_hWnd)
        return;
    RepositionFilterBar();
    for (int column = 0; column < m_columns.GetColumnCount(); ++column)
        if (CWnd* edit = m_columns.GetColumnFilterEdit(column); edit && edit->m_hWnd)
            ColorFilterEdit(*edit);
}

void CZynGridCtrl::PlaceFilterEdit(CWnd& edit, int column, const CRect& rect)
{
    // Too narrow to type in: with a base row height of 18, anything under 36 is hidden.
    // RepositionFilterBar hides a field on purpose by passing an empty rectangle.
    if (rect.Width() < 2 * m_nBaseRowHeight || rect.Height() <= 0) {
        edit.ShowWindow(SW_HIDE); // a column that is scrolled away keeps what was typed
        return;
    }
    CRect before;
    edit.GetWindowRect(&before);
    ScreenToClient(&before);
    // Asks for the field's own style, as IsWindowVisible would also say no while the grid itself
    // is hidden.
    const BOOL wasHidden = !(edit.GetStyle() & WS_VISIBLE);
    if (before != rect)
        edit.SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                          SWP_FRAMECHANGED | SWP_NOACTIVATE | SWP_NOZORDER | SWP_NOCOPYBITS);
    if (wasHidden)
        edit.ShowWindow(SW_SHOWNOACTIVATE);
    // SetFilterBarFocus leaves the focus with the grid while the field is hidden, and here the
    // field takes it over. This is done just when the field appears and the grid has the focus, so
    // that a layout doesn't take it from another window.
    if (wasHidden && column == m_nFilterFocusColumn && ::GetFocus() == m_hWnd)
        edit.SetFocus();
}

void CZynGridCtrl::RepositionFilterBar()
{
    if (!m_bFilterBar || !m_hWnd)
        return;
    const CRect& bar = m_areas.filterBar;
    const int rowHeader = m_areas.rowHeader.Width();
    const BOOL besideHeader = IsScrollBarBesideHeader();
    const int right = bar.right;

    if (m_pClearFilters && m_pClearFilters->m_hWnd) {
        const int width = std::min(rowHeader, bar.Width()) - 1;
        // The button stands in the corner above the row headers, if that is at least a base row
        // height wide and there is something to clear.
        const BOOL show = !bar.IsRectEmpty() && width >= m_nBaseRowHeight && !m_pFilterOptions->m_filters.empty();
        if (show)
            m_pClearFilters->SetWindowPos(nullptr, bar.left, bar.top, width, bar.Height() - 1,
                                          SWP_NOACTIVATE | SWP_NOZORDER);
        if (show != m_pClearFilters->IsWindowVisible())
            m_pClearFilters->ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
    }
    const int last = m_columns.GetLastVisibleColumn();
    for (int column = 0; column < m_columns.GetColumnCount(); ++column) {
        CWnd* edit = m_columns.GetColumnFilterEdit(column);
        if (!edit || !edit->m_hWnd)
            continue;
        CRect rect(0, 0, 0, 0);
        if (m_columns.IsColumnVisible(column) && !bar.IsRectEmpty()) {
            m_columns.GetColumnRect(column, rect);
            // Columns that scroll must not slide under the row header or the frozen columns. With
            // the bar at 0, a row header of 30 and frozen columns of 100, the limit is 131. A
            // column from 90 to 190 then gets a field from 131 to 189.
            const int left =
                int(bar.left) + rowHeader + 1 + (m_columns.IsFrozenColumn(column) ? 0 : m_columns.GetFrozenWidth());
            // The last column's field runs to the end of the bar, unless the scroll bar stands
            // beside the header.
            const int end = column == last && !besideHeader ? right : std::min(int(rect.right) - 1, right);
            rect.SetRect(std::max(int(rect.left), left), bar.top, end, bar.bottom - 1);
        }
        PlaceFilterEdit(*edit, column, rect);
    }
}

// --- Moving through the bar

void CZynGridCtrl::SetFilterBarFocusColumn(int column)
{
    // -1 stands for no column. A column that doesn't exist leaves the focus column as it was.
    if (column == -1 || m_columns.GetColumn(column))
        m_nFilterFocusColumn = column;
}

void CZynGridCtrl::MoveFilterBarFocus(BOOL previous)
{
    // Steps go by position on the screen, which may differ from the column's number.
    int position = m_columns.GetColumnPosition(m_nFilterFocusColumn);
    const int count = m_columns.GetColumnCount(TRUE);
    do { // columns without a field are passed by
        position += previous ? -1 : 1;
    } while (position >= 0 && position < count &&
             !m_columns.GetColumnFilterEdit(m_columns.GetColumnAtPosition(position)));
    const int column = m_columns.GetColumnAtPosition(position);
    // If there is no further field on that side, the focus stays where it is. With fields at
    // positions 0 and 3 of four, a step forward from 0 leads to 3, and the next one stays there.
    SetFilterBarFocus(column >= 0 ? column : m_nFilterFocusColumn);
}

void CZynGridCtrl::SetFilterBarFocus(int column)
{
    if (!m_bFilterBar || !m_hWnd || !m_columns.GetColumn(column))
        return;
    // Must be set before the column is scrolled into view, since PlaceFilterEdit compares with it
    // when the field appears.
    m_nFilterFocusColumn = column;
    EnsureColumnVisible(column);
    CWnd* edit = m_columns.GetColumnFilterEdit(column);
    if (!edit || !edit->IsWindowVisible()) {
        // The grid holds the focus in the meantime, until PlaceFilterEdit can pass it on to the
        // field.
        SetFocus();
        return;
    }
    // The handle is kept, because handlers that run on the change of focus may destroy the field.
    // A message to a stale handle just fails, while using the pointer would not.
    const HWND hwnd = edit->m_hWnd;
    edit->SetFocus();
    ::SendMessageW(hwnd, EM_SETSEL, 0, -1); // the next search takes the place of the last one
}

// On to the first row that was found
void CZynGridCtrl::OnFilterBarEnter()
{
    if (m_virtual.on || IsGridEmpty())
        return;
    int place = m_layout.GetShown(0);
    // If sub rows aren't filtered by their groups, a group is shown merely because something in it
    // matches, so it is not a find itself.
    while (place >= 0 && GetRowAt(place)->IsGroup() && !m_pFilterOptions->m_bFilterSubRows)
        place = GetNextVisibleRow(place);
    if (place < 0)
        return;
    // Read before the focus column is reset. Without a field in focus, the selection stays in its
    // present column.
    const int column = m_nFilterFocusColumn >= 0 ? m_nFilterFocusColumn : GetCurSelItemID().m_nColumn;
    m_nFilterFocusColumn = -1;
    const HWND hwnd = m_hWnd;
    // Puts the row right below the frozen ones: with rows 20 high, 2 of them frozen, row 7 needs
    // 140 - 40 = 100. Scrolling and focus changes can run handlers that destroy the window, so it
    // is checked after each.
    SetVScrollPos(m_layout.GetTop(place) - m_layout.GetTop(m_nFrozenRows));
    if (LivesAs(hwnd))
        SetFocus();
    if (LivesAs(hwnd))
        SetCurSel(place, column, SM_SINGLE | SM_SELECT | SM_BY_USER);
}

// --- What is typed

static auto FindFilter(std::vector<CZynGridColumnFilter>& filters, int column)
{
    // SetFilterBarText keeps one filter per column at most, so the first hit is the one. The
    // iterator is void once the list changes.
    return std::ranges::find(filters, column, &CZynGridColumnFilter::m_nColumn);
}

CString CZynGridCtrl::GetColumnFilterText(int column) const
{
    const auto filter = FindFilter(m_pFilterOptions->m_filters, column);
    // This is the text as stored: in lower case if case is ignored, not as it was typed.
    return filter == m_pFilterOptions->m_filters.end() ? CString() : filter->m_strFilter;
}

void CZynGridCtrl::SetFilterBarText(int column, const CString& text)
{
    if (!m_hWnd || !m_columns.GetColumn(column))
        return;
    std::vector<CZynGridColumnFilter>& filters = m_pFilterOptions->m_filters;
    // Lowered once here, as FindLower lowers just the text it searches and takes the filter as it
    // is.
    CString wanted = text;
    if (m_pFilterOptions->m_bIgnoreCase)
        wanted.MakeLower();
    const auto filter = FindFilter(filters, column);
    // Besides saving work, this keeps the erase below valid: an empty text for a column without a
    // filter ends here, so there the iterator points to a filter.
    if (wanted == (filter == filters.end() ? CString() : filter->m_strFilter))
        return;
    if (wanted.IsEmpty())
        filters.erase(filter);
    else if (filter == filters.end())
        filters.push_back({column, wanted});
    else
        filter->m_strFilter = wanted;
    const HWND hwnd = m_hWnd;
    ApplyFilter(column);
    // The owner hears of it after the rows are laid out, and also while ApplyFilter is locked.
    if (LivesAs(hwnd))
        SendToOwner(ZYLM_GRID_FILTERBAR_CHANGED, WPARAM(column), LPARAM(this));
}

void CZynGridCtrl::ClearAllFilters()
{
    if (m_hWnd && EmptyFilterBar())
        SetFocus();
}

BOOL CZynGridCtrl::EmptyFilterBar()
{
    const HWND hwnd = m_hWnd;
    // While this is set ApplyFilter returns at once, so the rows are filtered once at the end and
    // not for each column that is emptied.
    m_bApplyLocked = TRUE;
    for (int column = 0; column < m_columns.GetColumnCount(); ++column) {
        CWnd* edit = m_columns.GetColumnFilterEdit(column);
        if (edit && edit->GetWindowTextLength() > 0)
            edit->SetWindowText(u"");
        else
            SetFilterBarText(column, CString()); // of a host, without a field
        // A handler has destroyed the window, so nothing more is done with it.
        if (!LivesAs(hwnd))
            return FALSE;
    }
    m_bApplyLocked = FALSE;
    m_nFilterFocusColumn = -1;
    ApplyFilter(-1);
    return LivesAs(hwnd);
}

void CZynGridCtrl::OnClearAllFilters()
{
    ClearAllFilters();
}

// Brings the rows in line with the filters. The column is the one whose filter changed; a negative
// one means all.
void CZynGridCtrl::ApplyFilter(int column)
{
    if (m_bApplyLocked || !m_hWnd)
        return;
    const HWND hwnd = m_hWnd;
    const BOOL highlights = m_pFilterOptions->m_clrHighlight != NoColor;
    if (!m_virtual.on && (highlights || m_pFilterOptions->m_bExpandGroups)) {
        const CZynGridRowList& rows = GetRowListInUse();
        // The layout counts as running, so expanding groups doesn't start one each time. The scope
        // must end before AdjustLayout below does the real work.
        CZynValueScope oneLayout(m_bInLayout, TRUE); // for all that are expanded
        for (int place = 0; place < rows.GetCount(); ++place) {
            CZynGridRow* row = rows.GetAt(place);
            for (CZynGridItem* item : row->m_items)
                if (column < 0 || item->GetColumn() == column)
                    item->m_dwHighlight = 0;
            if (m_pFilterOptions->m_bExpandGroups && row->IsGroup() && !row->IsExpanded() &&
                !row->IsWaitingForSubItems())
                row->Expand(TRUE);
        }
    }
    // If the edit can't be paused the selection stays, but the rows are laid out all the same,
    // provided the window is still there.
    if (PauseEdit(0))
        PutSelectionAside();
    if (LivesAs(hwnd))
        AdjustLayout();
}

// A column that comes between the others takes their filters along.
void CZynGridCtrl::ShiftFilters(int insertedColumn)
{
    // The comparison adds 0 or 1. When column 3 is inserted, a filter on 2 stays there and one on
    // 4 moves to 5.
    for (CZynGridColumnFilter& filter : m_pFilterOptions->m_filters)
        filter.m_nColumn += filter.m_nColumn >= insertedColumn;
    for (int& column : m_pFilterOptions->m_columns)
        column += column >= insertedColumn;
    if (m_pFilterParams)
        m_pFilterParams->m_map.ShiftColumns(insertedColumn);
    // A value of -1, for no column, isn't touched.
    m_nFilterFocusColumn += m_nFilterFocusColumn >= insertedColumn;
    // Needs the new column to be in place already, as each field is given the number its column
    // has now.
    for (int column = insertedColumn; column < m_columns.GetColumnCount(); ++column)
        if (auto* edit = dynamic_cast<CZynGridFilterEdit*>(m_columns.GetColumnFilterEdit(column)))
            edit->SetColumn(column);
}

// --- Rows

BOOL CZynGridCtrl::IsFilterActive() const
{
    if (m_bFilterBar && !m_pFilterOptions->m_filters.empty())
        return TRUE;
    // An owner's filter function counts as active as long as it is set, whether or not it hides a
    // row.
    if (!m_bFilter || m_pfnFilter)
        return m_bFilter;
    return m_pFilterParams && std::ranges::any_of(m_pFilterParams->m_map.GetAll(), [](const auto& params) {
               // A menu has an effect if not all values are chosen or if it has a text to look
               // for.
               return !params.second->m_bAll || !params.second->m_strFilter.IsEmpty();
           });
}

void CZynGridCtrl::EnableFilter(BOOL enable, ZYNGRIDFILTERPROC filter, LPARAM lParam)
{
    m_bFilter = enable || m_bFilterMenu; // what is chosen in the headers lasts
    // Switching off always drops the owner's function, but the menus go on filtering if they are
    // enabled.
    m_pfnFilter = enable ? filter : nullptr;
    m_lFilterParam = lParam;
    if (m_bFilter && !m_filterImages.GetCount())
        LoadFilterButtonImages();
    AdjustLayout();
}

BOOL CZynGridCtrl::IsRowFilteredOut(CZynGridRow* row)
{
    // A row is hidden if the bar, the owner or a menu rejects it. The bar comes first because it
    // works without m_bFilter, and the owner isn't asked about rows that it hides.
    if (IsRowFilteredByFilterBar(row))
        return TRUE;
    if (!m_bFilter)
        return FALSE;
    return (m_pfnFilter && m_pfnFilter(row, m_lFilterParam)) || IsRowFilteredByMenus(row);
}

BOOL CZynGridCtrl::IsRowFilteredByFilterBar(CZynGridRow* row)
{
    const CZynGridFilterOptions& options = *m_pFilterOptions;
    if (!m_bFilterBar || options.m_filters.empty())
        return FALSE;
    // A match in a group brings everything below it along. If "fruit" is typed and a group has
    // that text, its sub row "apple" is shown too, though it doesn't match.
    BOOL ancestorMatches = FALSE;
    if (options.m_bFilterSubRows) {
        for (CZynGridRow* parent = row->GetParentRow(); parent && !ancestorMatches; parent = parent->GetParentRow())
            ancestorMatches = !IsRowRejectedByColumnFilters(parent);
        // With highlighting the search goes on although the row is sure to be shown, so that its
        // own matches are marked.
        if (ancestorMatches && options.m_clrHighlight == NoColor)
            return FALSE;
    }
    if (row->IsGroup() && !row->IsWaitingForSubItems()) {
        const BOOL visible = row->HasUnfilteredSubItems();
        // Without that option the group's own text has no say: it is shown exactly if some sub row
        // is.
        if (!options.m_bFilterSubRows)
            return !visible;
        if (visible)
            return FALSE;
    }
    // The order matters: the left side also sets the marks and must run even if an ancestor
    // matches.
    return IsRowRejectedByColumnFilters(row) && !ancestorMatches;
}

BOOL CZynGridCtrl::IsRowRejectedByColumnFilters(CZynGridRow* row)
{
    BOOL missing = FALSE;
    // All filters must match; the first miss rejects the row.
    for (const CZynGridColumnFilter& filter : m_pFilterOptions->m_filters) {
        CZynGridItem* item = row->GetItem(filter.m_nColumn);
        if (!item) {
            missing = TRUE;
            continue;
        }
        item->m_dwHighlight = 0;
        if (FilterItem(item, filter.m_nColumn, filter.m_strFilter))
            return TRUE;
    }
    // A group without a cell in a filtered column counts as a miss. Otherwise it would pass as a
    // match and, as an ancestor, bring all its sub rows along. Other rows aren't rejected for a
    // missing cell.
    return missing && m_pFilterOptions->m_bFilterSubRows && row->IsGroup();
}

// Where the text has the filter, which is in lower case; -1: nowhere. A hundred thousand texts are searched at each
// letter that is typed: none of them is copied.
static int FindLower(const CString& text, const CString& filter)
{
    const auto lower = [](WCHAR c) {
        // Plain letters are lowered by arithmetic, which spares a system call. For the others
        // CharLowerW takes a single character in place of a pointer, if the high part is zero, and
        // returns it in the same way.
        return c < 0x80 ? WCHAR(c >= 'A' && c <= 'Z' ? c + 32 : c) : WCHAR(UINT_PTR(::CharLowerW(LPWSTR(UINT_PTR(c)))));
    };
    const LPCWSTR from = text.GetString();
    const LPCWSTR wanted = filter.GetString();
    const int length = filter.GetLength();
    // In "Cable" the filter "ab" fails at 0 and is found at 1. A filter longer than the text never
    // enters the loop.
    for (int start = 0; start + length <= text.GetLength(); ++start) {
        int same = 0;
        while (same < length && lower(from[start + same]) == wanted[same])
            ++same;
        if (same == length)
            return start;
    }
    return -1;
}

// Returns TRUE if the text doesn't have the filter, that is, if the item speaks for hiding its
// row. A match is marked on the way if a highlight colour is set.
BOOL CZynGridCtrl::FilterItem(CZynGridItem* item, int, const CString& filter)
{
    CZynGridItem* main = item->GetMergedMainItem();
    const CZynHyperlinkText* links = (main ? main : item)->GetHyperlinkText();
    // A text with links is searched in its plain form, as the reader sees it.
    const CString text = links ? links->GetPlainText() : item->GetLabel();
    const int start = m_pFilterOptions->m_bIgnoreCase ? FindLower(text, filter) : text.Find(filter);
    if (start < 0)
        return TRUE;
    if (m_pFilterOptions->m_clrHighlight != NoColor)
        item->m_dwHighlight = DWORD(MAKELONG(start, filter.GetLength()));
    return FALSE;
}

// Renews the mark of a single item. What FilterItem returns is ignored, so whether the row is
// shown doesn't change here.
void CZynGridCtrl::MarkFilterMatch(CZynGridItem* item)
{
    if (!m_bFilterBar)
        return;
    item->m_dwHighlight = 0;
    for (const CZynGridColumnFilter& filter : m_pFilterOptions->m_filters)
        if (filter.m_nColumn == item->GetColumn())
            FilterItem(item, filter.m_nColumn, filter.m_strFilter);
}

void CZynGridCtrl::SetNoMatchText(LPCTSTR text)
{
    // Kept even without a window, for when there is one.
    m_strNoMatch = text;
    if (!m_hWnd)
        return;
    InvalidateRect(&m_areas.rows, FALSE);
    // Inside a mouse handler the painting waits for the usual paint message.
    if (!m_mouse.inHandler)
        UpdateWindow();
}
