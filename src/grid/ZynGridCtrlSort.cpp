// The order in which rows are shown. The grid's own list keeps the order in which they came.

#include <algorithm>
#include <optional>
#include <unordered_set>

#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridMergedRange.h"

// --- State

void CZynGridCtrl::SetSortColumn(int column, BOOL ascending, BOOL add)
{
    // The cursor exists only when wanted and lasts until the method returns, so it also covers the
    // layout at the end.
    std::optional<CWaitCursor> waiting;
    if (m_bWaitCursor && m_hWnd)
        waiting.emplace();
    // The handle is kept from before the calls below so that LivesAs can tell afterwards whether
    // this is still the same window. A grid that had no window skips that test and is sorted all
    // the same.
    const HWND hwnd = m_hWnd;
    // When PauseEdit refuses, the sort columns stay as they were.
    if (!PauseEdit(0))
        return;
    if (m_virtual.on) // what was selected will stand elsewhere, and nobody tells where
        SetCurSel(CZynGridItemID(), 0, FALSE);
    if (hwnd && !LivesAs(hwnd))
        return;
    m_columns.SetSortColumn(column, ascending, add);
    // SortRows makes a new order only while this flag is set, so it has to be set before the
    // layout is adjusted.
    m_bRowsDirty = TRUE;
    AdjustLayout();
}

void CZynGridCtrl::SetSortColumnNoRedraw(int column, BOOL ascending, BOOL add)
{
    // Neither the edit nor the selection is touched here and no layout follows; the rows are only
    // marked, and the caller has to see to AdjustLayout.
    m_columns.SetSortColumn(column, ascending, add);
    m_bRowsDirty = TRUE;
}

BOOL CZynGridCtrl::RemoveSortColumn(int column)
{
    m_bRowsDirty = TRUE;
    return m_columns.RemoveSortColumn(column);
}

void CZynGridCtrl::ToggleSortColumn(int column)
{
    if (!(m_nHeaderFlags & ZynGridHeaderSort))
        return;
    // The state is negative for descending, 0 for unsorted and positive for ascending. With
    // multiple sort a column goes from unsorted to ascending to descending and then out of the
    // sort; without it, descending turns back to ascending.
    const int state = m_columns.GetColumnSortState(column);
    if (state < 0 && IsMultipleSort()) {
        RemoveSortColumn(column);
        AdjustLayout();
        return;
    }
    SetSortColumn(column, state <= 0, IsMultipleSort());
}

void CZynGridCtrl::EnableMultipleSort(BOOL enable)
{
    // Negating both sides compares them as truth values, since a BOOL may hold any nonzero number
    // for TRUE.
    if (!m_columns.m_bMultipleSort == !enable)
        return;
    int column = -1;
    if (!enable && m_columns.GetSortColumnCount() > 1) { // the most important one is left
        // Group columns come first in the array and sort columns follow by importance. With 2
        // group and 3 sort columns it has 5 entries, and keys[2] is the sort column that stays.
        std::vector<int> keys(size_t(m_columns.GetGroupColumnCount() + m_columns.GetSortColumnCount()));
        m_columns.GetSortAndGroupColumns(keys.data());
        column = keys[size_t(m_columns.GetGroupColumnCount())];
    }
    m_columns.m_bMultipleSort = enable;
    // The remaining column keeps its direction; FALSE for add makes it replace the others.
    if (column >= 0)
        m_columns.SetSortColumn(column, m_columns.GetColumnSortState(column) >= 0, FALSE);
    m_bRowsDirty = TRUE;
    AdjustLayout();
}

void CZynGridCtrl::SetSortColumns(const int* columns, int count, int groupCount)
{
    // The array is borrowed, not copied. SortRows passes a local vector, so the pointer has to be
    // cleared before that vector goes. The first groupCount entries are the group columns.
    m_pSortColumns = columns;
    m_nSortColumns = count;
    m_nSortGroups = groupCount;
}

BOOL CZynGridCtrl::GetSortColumns(const int*& columns, int& count, int& groupCount) const
{
    // The result is FALSE outside a sorting pass, and the array may be read only as long as the
    // pass lasts.
    columns = m_pSortColumns;
    count = m_nSortColumns;
    groupCount = m_nSortGroups;
    return columns != nullptr;
}

// --- Comparing

template <class Value>
static int Order(Value first, Value second)
{
    // Comparing instead of subtracting can't overflow for large numbers. The second comparison
    // yields 1 or 0, so the result is -1, 0 or 1.
    return first < second ? -1 : second < first;
}

static int CompareTexts(CZynGridItem* item1, CZynGridItem* item2)
{
    const CString& text1 = item1->GetLabel();
    const CString& text2 = item2->GetLabel();
    // Items that both lack a text are told apart by their image numbers; if only one lacks it, the
    // texts decide.
    if (text1.IsEmpty() && text2.IsEmpty())
        return Order(item1->GetImage(), item2->GetImage());
    return Order(text1.Compare(text2), 0);
}

int CZynGridCtrl::CompareItems(CZynGridItem* item1, CZynGridItem* item2)
{
    const VARIANT& value1 = item1->GetValue();
    const VARIANT& value2 = item2->GetValue();
    // Values are compared as such only when both have the same type; otherwise the labels decide.
    if (value1.vt != value2.vt)
        return CompareTexts(item1, item2);
    switch (value1.vt) {
    case VT_I1: return Order(value1.cVal, value2.cVal);
    case VT_UI1: return Order(value1.bVal, value2.bVal);
    case VT_I2: return Order(value1.iVal, value2.iVal);
    case VT_UI2: return Order(value1.uiVal, value2.uiVal);
    case VT_I4:
    case VT_INT: return Order(value1.lVal, value2.lVal);
    case VT_UI4:
    case VT_UINT: return Order(value1.ulVal, value2.ulVal);
    case VT_I8: return Order(value1.llVal, value2.llVal);
    case VT_UI8: return Order(value1.ullVal, value2.ullVal);
    case VT_R4: return Order(value1.fltVal, value2.fltVal);
    case VT_R8: return Order(value1.dblVal, value2.dblVal);
    case VT_DATE: return Order(value1.date, value2.date);
    // VARIANT_TRUE is -1, so comparing the raw numbers would put true before false. As truth
    // values, false comes first.
    case VT_BOOL: return Order(value1.boolVal != VARIANT_FALSE, value2.boolVal != VARIANT_FALSE);
    // A currency value is a whole number scaled by 10000, so comparing the integers is exact.
    case VT_CY: return Order(value1.cyVal.int64, value2.cyVal.int64);
    case VT_DECIMAL: {
        VARIANT number1{}, number2{};
        // Two decimals may differ only in digits that a double can't hold. When the doubles are
        // equal, or a conversion fails, the labels decide.
        if (SUCCEEDED(VariantChangeType(&number1, &value1, 0, VT_R8)) &&
            SUCCEEDED(VariantChangeType(&number2, &value2, 0, VT_R8)) && number1.dblVal != number2.dblVal)
            return Order(number1.dblVal, number2.dblVal);
        return CompareTexts(item1, item2);
    }
    case VT_BSTR:
        switch (VarBstrCmp(value1.bstrVal, value2.bstrVal, LOCALE_USER_DEFAULT, 0)) {
        case VARCMP_LT: return -1;
        case VARCMP_EQ: return 0;
        default: return 1;
        }
    default: return CompareTexts(item1, item2);
    }
}

int CZynGridCtrl::CompareRowsByColumn(CZynGridRow* row1, CZynGridRow* row2, int column, BOOL ascending, BOOL tieByIndex)
{
    CZynGridItem* item1 = row1->GetItem(column);
    CZynGridItem* item2 = row2->GetItem(column);
    // A row without an item in this column counts as equal to any other.
    int result = item1 && item2 ? CompareItems(item1, item2) : 0;
    if (!result && tieByIndex)
        result = Order(m_rows.Find(row1), m_rows.Find(row2));
    // The tie by index is negated as well: in descending order, of two equal rows the one further
    // down the grid's list comes first.
    return ascending ? result : -result;
}

int CZynGridCtrl::CompareRows(CZynGridRow* row1, CZynGridRow* row2, int column)
{
    // Without groups, rows of different parents and rows with sub-rows aren't compared by value,
    // since that would tear the tree apart; their places in the grid's list decide.
    const BOOL grouped = IsGroupActive();
    if (!grouped && (row1->m_pParent != row2->m_pParent || row1->IsGroup() || row2->IsGroup()))
        return CompareRowsByHierarchy(row1, row2);
    if (!row1->ShowsItems() || !row2->ShowsItems())
        return 0;
    const int state = m_columns.GetColumnSortState(column);
    // A column that isn't sorted matters only if the rows are grouped by it, and then it counts as
    // ascending.
    if (!state && !(grouped && m_columns.IsGroupColumn(column)))
        return 0;
    return CompareRowsByColumn(row1, row2, column, state >= 0, FALSE);
}

// As the grid's own list has them, where every parent stands before its sub-rows.
int CZynGridCtrl::CompareRowsByHierarchy(CZynGridRow* row1, CZynGridRow* row2)
{
    return m_rows.Find(row1) - m_rows.Find(row2);
}

int CZynGridCtrl::CompareRowsByKey(CZynGridRow* row1, CZynGridRow* row2, int key)
{
    // A key is an index into the array set by SetSortColumns, so this works only during a pass.
    // Keys below m_nSortGroups compare groups, the later ones single rows.
    const int column = m_pSortColumns[key];
    return key < m_nSortGroups ? CompareGroups(row1, row2, column) : CompareRows(row1, row2, column);
}

int CZynGridCtrl::CompareRowsByKeys(CZynGridRow* row1, CZynGridRow* row2, int firstKey)
{
    // The first key that tells the rows apart decides. Callers pass a later firstKey when the rows
    // are already known to be equal in the earlier ones.
    for (int key = firstKey; key < m_nSortColumns; ++key)
        if (const int result = CompareRowsByKey(row1, row2, key))
            return result;
    return 0;
}

// --- The pass

// Where a column has few different values, rows are dealt to them, which takes far fewer comparisons than a sort; each
// share then goes by the columns that follow. FALSE: there are too many values, and nothing has changed.
BOOL CZynGridCtrl::DealRowsByValue(std::span<CZynGridRow*> rows, int key)
{
    constexpr size_t fewRows = 64, mostValues = 128;
    if (rows.size() < fewRows || key >= m_nSortColumns)
        return FALSE;
    std::vector<std::vector<CZynGridRow*>> shares; // in order; the first row of each stands for its value
    size_t last = 0;
    // A binary search finds the share of each row, beginning with the share of the row before, as
    // neighbours often have the same value. With shares A, C, E and a row D, starting at A: from
    // becomes 1, then E sets to to 2, then C sets from to 2, and D gets a new share between C and
    // E.
    for (CZynGridRow* row : rows) {
        size_t from = 0, to = shares.size(), middle = std::min(last, to);
        while (from < to) {
            if (middle >= to)
                middle = (from + to) / 2;
            const int result = CompareRowsByKey(row, shares[middle].front(), key);
            if (!result)
                break;
            (result < 0 ? to : from) = result < 0 ? middle : middle + 1;
            middle = (from + to) / 2;
        }
        // A match leaves the loop while from is still below to; if they have met, the value is new
        // and from is the place for it.
        if (from == to) {
            // Only the shares have been filled so far and rows is untouched, so the caller can go
            // on to another way of sorting.
            if (shares.size() == mostValues)
                return FALSE;
            shares.emplace(shares.begin() + INT_PTR(from));
            middle = from;
        }
        // Appending keeps rows with the same value in the order in which they came, as a stable
        // sort would.
        shares[middle].push_back(row);
        last = middle;
    }
    auto next = rows.begin();
    for (const std::vector<CZynGridRow*>& share : shares) {
        const std::span<CZynGridRow*> part(next, share.size());
        if (key < m_nSortGroups && !m_groupLevels.empty()) { // grouping needn't compare them once more
            // The offset of the part within m_pGroupedRows is also its place in m_groupLevels, so
            // while groups are made rows has to lie inside that array.
            int* level = m_groupLevels.data() + (part.data() - m_pGroupedRows);
            // A level is the first group key in which a row differs from the one before it. The
            // first share is left out: its first row begins the whole span, and the call for the
            // key before has seen to it.
            if (next != rows.begin())
                *level = key;
            // After the last group key the rest of a share belongs to one group. With two group
            // columns and 100 rows each of (A,x), (A,y) and (B,x), row 200 gets 0, row 100 gets 1,
            // and the others except row 0 get 2.
            if (key == m_nSortGroups - 1)
                std::fill(level + 1, level + share.size(), m_nSortGroups);
        }
        // The share has to be copied into its part before the part is sorted by the next key.
        next = std::ranges::copy(share, next).out;
        SortByKeys(part, key + 1);
    }
    return TRUE;
}

namespace
{

// What most rows are sorted by, side by side: rows and items are scattered over the memory, and going there for each
// comparison takes most of the time.
struct SortValue {
    CZynGridRow* row;
    // Which member holds the value isn't recorded here; Compare has to be given the type that both
    // values were read with.
    union {
        LONGLONG number;
        double real;
        BSTR text;
    };

    BOOL Read(const VARIANT& value)
    {
        switch (value.vt) {
        case VT_I4:
        case VT_INT: number = value.lVal; return TRUE;
        case VT_I8: number = value.llVal; return TRUE;
        case VT_R8:
        // VT_DATE is stored as a double too. NaN is the one value unequal to itself; it is refused
        // because it has no place in an order.
        case VT_DATE: real = value.dblVal; return real == real;
        case VT_BSTR: text = value.bstrVal; return TRUE;
        default: return FALSE;
        }
    }
    int Compare(const SortValue& other, VARTYPE type) const
    {
        switch (type) {
        case VT_R8:
        case VT_DATE: return Order(real, other.real);
        // VARCMP_LT, VARCMP_EQ and VARCMP_GT are 0, 1 and 2, so subtracting VARCMP_EQ gives -1, 0
        // and 1.
        case VT_BSTR: return int(VarBstrCmp(text, other.text, LOCALE_USER_DEFAULT, 0)) - VARCMP_EQ;
        default: return Order(number, other.number);
        }
    }
};

}

// FALSE: the values are of different or unusual kinds, or the grid compares them in a way of its own; nothing has
// changed.
BOOL CZynGridCtrl::SortRowsByValue(std::span<CZynGridRow*> rows, int key)
{
    constexpr size_t worthwhile = 1000;
    if (rows.size() < worthwhile)
        return FALSE;
    const int column = m_pSortColumns[key];
    const BOOL ascending = m_columns.GetColumnSortState(column) >= 0;
    std::vector<SortValue> values;
    values.reserve(rows.size());
    std::vector<COleVariant> texts; // copies, side by side, too
    const CZynGridItem* first = rows.front()->GetItem(column);
    const VARTYPE type = first ? first->GetValue().vt : VARTYPE(VT_EMPTY);
    for (CZynGridRow* row : rows) {
        const CZynGridItem* item = row->GetItem(column);
        // One missing item, one other type or one value that Read refuses ends the attempt, as all
        // the values have to be comparable by the single type of the first.
        if (!item || item->GetValue().vt != type || !values.emplace_back(SortValue{row, {}}).Read(item->GetValue()))
            return FALSE;
        if (type == VT_BSTR)
            values.back().text = texts.emplace_back(item->GetValue()).bstrVal;
    }
    std::stable_sort(values.begin(), values.end(), [=](const SortValue& value1, const SortValue& value2) {
        // Descending order swaps the operands instead of negating the result, so that equal values
        // still answer FALSE both ways and keep their order.
        return ascending ? value1.Compare(value2, type) < 0 : value2.Compare(value1, type) < 0;
    });
    std::vector<size_t> ends; // of rows with the same value
    for (size_t next = 1; next < values.size(); ++next) {
        // Each pair of neighbours is checked with the grid's own comparison, which a derived grid
        // may have changed. Equal values must give 0 and different ones less than 0, or the order
        // found here is dropped before rows is written.
        const int result = CompareRowsByKey(values[next - 1].row, values[next].row, key);
        const BOOL isSame = !values[next - 1].Compare(values[next], type);
        if (isSame ? result != 0 : result >= 0)
            return FALSE;
        // Each entry is the place just after a run: the values 5, 5, 7 give the ends 2 and 3. Only
        // the run of two then needs the next key.
        if (!isSame)
            ends.push_back(next);
    }
    ends.push_back(values.size());
    std::ranges::transform(values, rows.begin(), [](const SortValue& value) { return value.row; });
    size_t start = 0;
    for (const size_t end : ends) {
        if (end - start > 1)
            SortByKeys(rows.subspan(start, end - start), key + 1);
        start = end;
    }
    return TRUE;
}

// Comparisons of derived grids needn't be consistent: a stable sort by merging keeps every row whatever they answer.
void CZynGridCtrl::SortByKeys(std::span<CZynGridRow*> rows, int key)
{
    // The test of the key comes first because SortRowsByValue reads the column at that index.
    // Either attempt, when it succeeds, has also sorted by all later keys; when it fails, it
    // leaves the rows as they were for the next one.
    if (key >= m_nSortColumns || DealRowsByValue(rows, key) || SortRowsByValue(rows, key))
        return;
    std::stable_sort(rows.begin(), rows.end(), [=, this](CZynGridRow* row1, CZynGridRow* row2) {
        return CompareRowsByKeys(row1, row2, key) < 0;
    });
}

// Rows with sub-rows and captions keep their places; the others are ordered among themselves, those below a caption
// apart from the rest.
void CZynGridCtrl::SortSiblings(std::vector<CZynGridRow*>& rows)
{
    const auto isCaption = [](CZynGridRow* row) { return !row->IsGroup() && !row->ShowsItems(); };
    std::vector<CZynGridRow*> moving;
    for (auto first = rows.begin(); first != rows.end();) {
        // From first to last is a stretch without captions, sorted on its own.
        const auto last = std::find_if(first, rows.end(), isCaption);
        moving.clear();
        std::copy_if(first, last, std::back_inserter(moving), [](CZynGridRow* row) { return !row->IsGroup(); });
        SortByKeys(moving, 0);
        // The sorted rows are put back into the places not held by a row with sub-rows. With G
        // such a row, c, G, a, b becomes a, G, b, c.
        for (auto next = moving.begin(); first != last; ++first)
            if (!(*first)->IsGroup())
                *first = *next++;
        first = std::find_if_not(last, rows.end(), isCaption);
    }
}

// The siblings are taken by value, so m_subRows itself keeps its order. Each row is added before
// its own sub-rows, which gives the tree from top to bottom.
void CZynGridCtrl::SortTree(std::vector<CZynGridRow*> siblings, std::vector<CZynGridRow*>& sorted)
{
    SortSiblings(siblings);
    for (CZynGridRow* row : siblings) {
        sorted.push_back(row);
        if (!row->m_subRows.empty())
            SortTree(row->m_subRows, sorted);
    }
}

void CZynGridCtrl::SortRows()
{
    const int groups = m_columns.GetGroupColumnCount();
    std::vector<int> keys(size_t(groups + m_columns.GetSortColumnCount()));
    if (keys.empty())
        return;
    if (!m_bRowsDirty) { // a program has changed values, and wants them in order again
        RowsChanged(FALSE);
        AdjustLayout();
        return;
    }
    m_columns.GetSortAndGroupColumns(keys.data(), int(keys.size()));
    for (CZynGridMergedRange* merged : m_mergedRanges)
        merged->m_bShown = FALSE; // each cell counts with its own value
    // Without sorting only the groups are made.
    SetSortColumns(keys.data(), m_bSortRows ? int(keys.size()) : groups, groups);
    m_rows.Find(m_rows.GetAt(m_rows.GetCount() - 1)); // all of them know their places now

    std::vector<CZynGridRow*> rows, sorted;
    rows.reserve(size_t(m_rows.GetCount()));
    // Groups are made from all rows in one flat list. Otherwise only rows without a parent are
    // gathered, and SortTree reaches the others through them.
    for (int place = 0; place < m_rows.GetCount(); ++place)
        if (CZynGridRow* row = m_rows.GetAt(place); groups || !row->m_pParent)
            rows.push_back(row);
    if (groups) {
        GroupRows(std::move(rows), sorted);
    } else {
        sorted.reserve(size_t(m_rows.GetCount()));
        SortTree(std::move(rows), sorted);
    }
    // Only the display order is replaced; m_rows isn't changed by the pass.
    m_display.Assign(std::move(sorted));
    // The keys are about to be destroyed with this method, so the borrowed pointer is cleared, and
    // GetSortColumns answers FALSE again.
    SetSortColumns(nullptr, 0, 0);
}

// --- One parent's rows, in the grid's own list

int CZynGridCtrl::SortSubItems(CZynGridRow* parent, ZYNGRIDCOMPAREPROC compare, LPARAM data, BOOL byData)
{
    // A null parent stands for the rows at the top level. A parent that isn't in the grid's list,
    // or a virtual grid, gives 0.
    if (!compare || m_virtual.on || (parent && m_rows.Find(parent) < 0))
        return 0;
    return SortSubItemsBy(parent, [=](CZynGridRow* row1, CZynGridRow* row2) {
        // The callback gets either what the rows carry as data or the row pointers themselves, and
        // data is handed on unchanged.
        return byData ? compare(LPARAM(row1->GetData()), LPARAM(row2->GetData()), data)
                      : compare(LPARAM(row1), LPARAM(row2), data);
    });
}

int CZynGridCtrl::SortSubItemsByColumn(CZynGridRow* parent, int column)
{
    if (m_virtual.on || (parent && m_rows.Find(parent) < 0))
        return 0;
    return SortSubItemsBy(parent, [=, this](CZynGridRow* row1, CZynGridRow* row2) {
        // The order is ascending whatever the column's sort state is, and ties are left to the
        // stable sort, which keeps them as they were.
        return CompareRowsByColumn(row1, row2, column, TRUE, FALSE);
    });
}

int CZynGridCtrl::SortSubItemsBy(CZynGridRow* parent,
                                 const std::function<int(CZynGridRow* row1, CZynGridRow* row2)>& compare)
{
    std::vector<CZynGridRow*> siblings;
    if (parent)
        siblings = parent->m_subRows;
    else
        for (int place = 0; place < m_rows.GetCount(); ++place)
            if (CZynGridRow* row = m_rows.GetAt(place); !row->m_pParent)
                siblings.push_back(row);
    if (siblings.empty())
        return 0;
    // The old order is kept for comparison: if sorting changes nothing, the list and the layout
    // are left alone. The result is the number of siblings in either case, not whether any moved.
    const std::vector<CZynGridRow*> before = siblings;
    std::stable_sort(siblings.begin(), siblings.end(),
                     [&](CZynGridRow* row1, CZynGridRow* row2) { return compare(row1, row2) < 0; });
    if (siblings == before)
        return int(siblings.size());

    std::vector<CZynGridRow*> rows;
    // Every sibling takes its descendants along, so whole branches move.
    for (CZynGridRow* row : siblings) {
        rows.push_back(row);
        const std::vector<CZynGridRow*> under = GetDescendants(*row);
        rows.insert(rows.end(), under.begin(), under.end());
    }
    // They share the places that they have: an owner may have put another row between a parent and its own.
    const std::unordered_set<const CZynGridRow*> moving(rows.begin(), rows.end());
    std::vector<CZynGridRow*> all;
    all.reserve(size_t(m_rows.GetCount()));
    // Places of rows that don't move are kept, and the others are filled in the new order. If P
    // has the sub-rows a and b and the list is P, a, X, b, then sorting b before a gives P, b, X,
    // a.
    for (auto next = rows.begin(); int(all.size()) < m_rows.GetCount();) {
        CZynGridRow* row = m_rows.GetAt(int(all.size()));
        all.push_back(moving.contains(row) ? *next++ : row);
    }
    m_rows.Assign(std::move(all));
    // The parent's own list has to match the grid's, since SortTree walks m_subRows. Top-level
    // rows have their order in m_rows alone.
    if (parent)
        parent->m_subRows = siblings;
    RowsChanged(FALSE);
    AdjustLayout();
    return int(siblings.size());
}
