// What the user has made of the columns lasts over runs of the program.

#include <algorithm>

#include "app/ZynWorkspace.h"
#include "core/ZynRegistry.h"
#include "grid/ZynGridColumnChooser.h"
#include "grid/ZynGridCtrl.h"

// Gives an empty string when there is no workspace or its section path is empty, and both
// SaveState and LoadState then return FALSE without touching the registry. Nothing is put between
// the parts, so section and profile name must bring their own separators: "A\", "B\" and 2 give
// "A\B\ZynGrid-2".
CString CZynGridCtrl::GetRegistryKey(LPCTSTR profileName, int index)
{
    const CString section = GetWorkspace() ? GetWorkspace()->GetRegSectionPath(u"ZynGrids") : CString();
    CString key;
    if (!section.IsEmpty())
        key.Format(u"%sZynGrid-%d", (section + CString(profileName)).GetString(), index);
    return key;
}

// The widths are pixels; this tells of which screen.
static constexpr LPCWSTR ResolutionName = u"Resolution";

// The size is set first because the copy writes straight into the array's memory. An empty vector
// gives an empty array.
static void Assign(CArray<int, int>& array, const std::vector<int>& values)
{
    array.SetSize(INT_PTR(values.size()));
    std::ranges::copy(values, array.GetData());
}

// A grid without columns, as in a view whose document couldn't be opened, leaves what was stored of others.
BOOL CZynGridCtrl::SaveState(LPCTSTR profileName, int index)
{
    if (!m_columns.GetColumnCount())
        return FALSE;
    const CString key = GetRegistryKey(profileName, index);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    if (key.IsEmpty() || !registry.CreateKey(key))
        return FALSE;
    CArray<int, int> visible, widths, order, priority;
    CList<int, int> groups;
    CMap<int, int, int, int> sorted;
    // Entries stand at the column's own index, not at its place on the screen, and hidden columns
    // have theirs too. LoadState relies on this when it compares both sizes with the column count.
    for (const auto& column : m_columns.m_columns) {
        visible.Add(column->m_bVisible != FALSE);
        widths.Add(column->m_nWidth);
        // The width was just added, so its last index is this column's: after the third column the
        // size is 3 and the key 2. Unsorted columns are left out, which LoadState takes as state
        // 0.
        if (column->m_nSortState)
            sorted.SetAt(int(widths.GetSize()) - 1, column->m_nSortState);
    }
    // Without an order of the user's own the array stays empty but is written all the same, and
    // LoadState reads that as no own order.
    if (m_columns.m_bOwnOrder)
        Assign(order, m_columns.m_shown);
    Assign(priority, m_columns.m_sortPriority);
    for (const int column : m_columns.m_groupColumns)
        groups.AddTail(column);
    registry.Write(u"Columns", visible);
    registry.Write(u"ColumnWidth", widths);
    registry.Write(ResolutionName, ScaleByDpi(96));
    registry.Write(u"ColumnOrder", order);
    registry.Write(u"ColumnSortingPriority", priority);
    registry.Write(u"Groupping", groups);
    registry.Write(u"LastFieldChooserPos", m_chooser.rect);
    registry.Write(u"IsFieldChooserVisible", int(m_chooser.visible));
    registry.Write(u"IsFieldChooserThemed", int(m_chooser.themed));
    registry.Write(u"IsFieldChooserbResizable", int(m_chooser.resizable));
    registry.Write(u"SortColumns", sorted);
    return TRUE;
}

// Columns that there are, each once: what is stored may be damaged, or of another version of the program.
static std::vector<int> Sound(const std::vector<int>& columns, int count)
{
    // The first of several equal entries wins and the sequence is kept: with 3 columns, {2, 5, 2,
    // 0, -1} becomes {2, 0}.
    std::vector<int> sound;
    for (const int column : columns)
        if (column >= 0 && column < count && std::ranges::find(sound, column) == sound.end())
            sound.push_back(column);
    return sound;
}

static std::vector<int> ReadColumns(CZynRegistry& registry, LPCTSTR name, int count)
{
    CArray<int, int> columns;
    if (!registry.Read(name, columns))
        return {};
    return Sound({columns.GetData(), columns.GetData() + columns.GetSize()}, count);
}

BOOL CZynGridCtrl::LoadState(LPCTSTR profileName, int index)
{
    const CString key = GetRegistryKey(profileName, index);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    // The state only fits a grid with as many columns as were saved. Up to this return nothing in
    // the grid has changed, so a caller that gets FALSE still has its own columns as they were.
    const int count = m_columns.GetColumnCount();
    CArray<int, int> visible, widths;
    if (key.IsEmpty() || !registry.Open(key) || !registry.Read(u"Columns", visible) ||
        !registry.Read(u"ColumnWidth", widths) || visible.GetSize() != count || widths.GetSize() != count)
        return FALSE;

    // They are pixels of the screen that the grid was last seen on.
    if (int before = 0; registry.Read(ResolutionName, before) && before >= 96 && before <= 960)
        for (int column = 0; column < count; ++column)
            widths[column] = ::MulDiv(widths[column], ScaleByDpi(96), before);

    // Bounds the column widths and, further down, the size of the column chooser.
    constexpr int widest = 10000;
    const int* shown = visible.GetData();
    // If all flags are 0, the columns keep their present visibility, as otherwise the grid would
    // come up with none to see.
    const BOOL anyShown = std::any_of(shown, shown + count, [](int flag) { return flag != 0; });
    for (int column = 0; column < count; ++column) {
        CZynGridColumnInfo& info = *m_columns.m_columns[size_t(column)];
        if (anyShown)
            info.m_bVisible = visible[column] != 0;
        // A width out of range leaves the present one, and so does the -1 that MulDiv gives on
        // overflow. Zero stays zero, but any other is raised to the minimum: with a minimum of 20,
        // 5 becomes 20.
        if (widths[column] >= 0 && widths[column] <= widest)
            info.m_nWidth = widths[column] ? std::max(widths[column], GetColumnMinWidth(column)) : 0;
        // Cleared for every column here; the stored sorting is put on top below.
        info.m_nSortState = 0;
    }

    // Columns that the stored order lacks are put at its end by index, so that none gets lost:
    // with 4 columns, {2, 0} becomes {2, 0, 1, 3}. An empty order isn't filled, as it means that
    // the user has made none.
    std::vector<int> order = ReadColumns(registry, u"ColumnOrder", count);
    m_columns.m_bOwnOrder = !order.empty();
    for (int column = 0; column < count && !order.empty(); ++column)
        if (std::ranges::find(order, column) == order.end())
            order.push_back(column);
    m_columns.m_shown = order;
    m_columns.UpdateShown();
    m_columns.m_sortPriority = ReadColumns(registry, u"ColumnSortingPriority", count);

    // Cleared before reading, so that groups from before don't outlast a value that is missing.
    m_columns.m_groupColumns.clear();
    if (CList<int, int> groups; registry.Read(u"Groupping", groups)) {
        std::vector<int> columns;
        for (POSITION position = groups.GetHeadPosition(); position;)
            columns.push_back(groups.GetNext(position));
        m_columns.m_groupColumns = Sound(columns, count);
    }
    m_columns.m_nSorted = 0;
    if (CMap<int, int, int, int> sorted; registry.Read(u"SortColumns", sorted))
        for (POSITION position = sorted.GetStartPosition(); position;) {
            // GetNextAssoc moves the position on before the checks, so continue can't get stuck on
            // a bad entry. A map has no order of its own: where only one sorted column is allowed,
            // the first sound one that it yields is taken.
            int column = -1, state = 0;
            sorted.GetNextAssoc(position, column, state);
            if ((state != 1 && state != -1) || column < 0 || column >= count ||
                (m_columns.m_nSorted && !m_columns.m_bMultipleSort))
                continue;
            m_columns.m_columns[size_t(column)]->m_nSortState = state;
            ++m_columns.m_nSorted;
        }

    if (CRect rect; registry.Read(u"LastFieldChooserPos", rect)) {
        // A rectangle with its sides swapped has a negative width and would pass the limit below:
        // from 300 to 100 is -200, but 200 once normalized.
        rect.NormalizeRect();
        if (rect.Width() <= widest && rect.Height() <= widest)
            m_chooser.rect = rect;
    }
    // A flag that isn't stored keeps its present value.
    const auto readFlag = [&](LPCTSTR name, BOOL& flag) {
        if (int stored = 0; registry.Read(name, stored))
            flag = stored != 0;
    };
    readFlag(u"IsFieldChooserVisible", m_chooser.visible);
    readFlag(u"IsFieldChooserThemed", m_chooser.themed);
    readFlag(u"IsFieldChooserbResizable", m_chooser.resizable);

    // Layout comes last, when widths, order, groups and sorting are all in place.
    m_bRowsDirty = TRUE;
    m_columns.OnColumnsChanged();
    AdjustLayout();
    if (m_chooser.window) // else it opens when the grid is first seen
        ShowColumnChooser(m_chooser.visible, m_chooser.themed, m_chooser.resizable);
    return TRUE;
}
