// Ranges of cells as a table in HTML or as plain text.

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "drawing/ZynGdiPainter.h"
#include "grid/ZynGridCtrl.h"

namespace
{

const CString LineEnd = u"\r\n";

// Escape the text before it comes here: the entity would lose its meaning if EscapeHTML ran over
// it afterwards.
CString OrBlank(const CString& text)
{
    return text.IsEmpty() ? CString(u"&nbsp;") : text;
}

// Rows that the grid shows as one piece: captions and those that it groups by.
BOOL IsWholeRow(const CZynGridRow& row)
{
    return row.IsAutoGroup() || !row.GetItemCount();
}

// What both formats share: which cells are written, and where the text goes. The walk calls
// OnBeginRow, OnItem and OnEndRow, and the results are appended to the caller's string, which is
// held by reference and must outlive the walk.
struct Export : CZynGridCtrl::RangeWalk {
    Export(CZynGridCtrl& grid, CString& text, UINT flags) : grid(grid), text(text), flags(flags) {}

    BOOL IsSkipped(int column) const { return std::ranges::find(grid.m_exportSkip, column) != grid.m_exportSkip.end(); }
    // A block of merged cells stands where its first row is that isn't filtered out.
    BOOL IsExported(CZynGridItem& item, const CZynGridRow& row, int column) const
    {
        CZynGridRange block;
        if (IsSkipped(column) || row.IsAutoGroup())
            return FALSE;
        // With rows 3 to 5 merged and row 3 hidden, GetNextVisibleRow(2) gives 4, so the block is
        // written at row 4 in its leftmost column. An item whose merged range can't be had counts
        // as a plain cell.
        return !item.GetMergedMainItem() || !item.GetMergedCellRange(block) ||
               (column == block.m_nLeft && grid.GetNextVisibleRow(block.m_nTop - 1) == row.GetIndex());
    }
    CString GetRowHeader(const CZynGridRow& row) const
    {
        // Without header texts this is empty, but the callers still write the field, so that the
        // columns stay in line.
        return grid.m_bRowHeaderText ? grid.GetRowHeaderText(row.GetIndex()) : CString();
    }

    CZynGridCtrl& grid;
    CString& text;
    UINT flags;
};

// Gathers the cells of a row first and writes the row at its end, since only then is it known
// whether there is anything to write.
struct HtmlExport final : Export {
    using Export::Export;

    void OnBeginRow(CZynGridRow* row) override
    {
        // One object serves all rows, so what the last one left must go first.
        cells.Empty();
        isCovered = FALSE;
        if (flags & ZynGridExportRowHeader) {
            CString header = GetRowHeader(*row);
            grid.EscapeHTML(header);
            cells += u"  <TD>" + OrBlank(header) + u"</TD>" + LineEnd;
        }
        if (IsWholeRow(*row)) {
            CString name = row->GetRowName();
            grid.EscapeHTML(name);
            cells += u"<TD" + Span(u"colspan", grid.GetColumnsInfo()->GetColumnCount(TRUE)) + u">" + OrBlank(name) +
                     u"</TD>" + LineEnd;
        }
    }
    void OnItem(CZynGridItem* item, CZynGridRow* row, int column) override
    {
        if (!IsExported(*item, *row, column)) {
            // Remembers that a merged cell was passed by, for OnEndRow to keep the row even if it
            // has no cells of its own.
            isCovered = isCovered || item->GetMergedMainItem();
            return;
        }
        cells += u"  <TD";
        if (CZynGridRange merged; item->GetMergedMainItem() && item->GetMergedCellRange(merged)) {
            item = item->GetMergedMainItem(); // the block looks as this one, though it may be hidden
            // Skipped columns don't count: a block over columns 2 to 4 of which 3 is skipped gets
            // a colspan of 2. Counting all three would push the cells after it to the right.
            const auto columns = grid.GetColumnsInRange(merged);
            cells += Span(u"colspan", int(std::ranges::count_if(columns, [this](int c) { return !IsSkipped(c); }))) +
                     Span(u"rowspan", grid.CountRowsBetween(merged.m_nTop, merged.m_nBottom + 1, TRUE));
        }
        if (const CString style = GetStyle(*item); !style.IsEmpty())
            cells += u" style=\"" + style + u"\"";
        if (flags & ZynGridExportAlign)
            cells += GetAlign(item->GetItemFlags() & CZynGridItem::HorzAlignMask);
        cells += u">" + item->FormatHTML() + u"</TD>" + LineEnd;
    }
    void OnEndRow(CZynGridRow*) override
    {
        // If a covered row were left out, the rowspan of the block would reach into the rows below
        // and shift their cells.
        if (!cells.IsEmpty() || isCovered) // the rows of a block count, though it covers them
            text += u" <TR>" + LineEnd + cells + u" </TR>" + LineEnd;
    }

    static CString Span(LPCTSTR name, int count)
    {
        CString span;
        // A span of 1 is what HTML assumes anyway, so the attribute is left out.
        if (count > 1)
            span.Format(u" %s=\"%d\"", name, count);
        return span;
    }
    static CString GetAlign(DWORD align)
    {
        switch (align) {
        // No alignment bits means left, the same as AlignLeft.
        case 0:
        case CZynGridItem::AlignLeft: return u" align=\"left\"";
        case CZynGridItem::AlignCenter: return u" align=\"center\"";
        case CZynGridItem::AlignRight: return u" align=\"right\"";
        default: return {};
        }
    }
    CString GetStyle(CZynGridItem& item) const
    {
        COLORREF color = item.GetItemTextColor(), back = item.GetItemBackColor(), scale = NoColor;
        // A background that the item reports here goes before its own back colour. The text colour
        // is then replaced by a gray that can be read on it, unless ContrastingGray gives NoColor.
        if (item.GetBackgroundColor(scale) && scale != NoColor) {
            back = scale;
            if (const COLORREF readable = CZynGdiPainter::ContrastingGray(back, color); readable != NoColor)
                color = readable;
        }
        CString style;
        if (color != NoColor && flags & ZynGridExportTextColor)
            style += u"color:#" + CZynCommonTools::ColorToHexString(color) + u";";
        if (back != NoColor && flags & ZynGridExportBackColor)
            style += u"background-color:#" + CZynCommonTools::ColorToHexString(back) + u";";
        return style;
    }

    CString cells; // of the present row
    BOOL isCovered = FALSE;
};

// Writes straight into the text. Unlike the HTML, each row gets its line, even if it has no
// fields.
struct TextExport final : Export {
    using Export::Export;

    void Add(const CString& field)
    {
        // The separator goes before a field and not after it, so a line doesn't end with one. With
        // tabs, the fields a, nothing and b give a, two tabs and b.
        if (!isFirst)
            text += grid.GetTextSeparator(flags);
        isFirst = FALSE;
        text += field;
    }
    // Takes a copy, because QuoteTextField changes the field in place.
    void AddQuoted(CString field)
    {
        grid.QuoteTextField(field, flags);
        Add(field);
    }
    void EndLine()
    {
        text += LineEnd;
        isFirst = TRUE;
    }
    void OnBeginRow(CZynGridRow* row) override
    {
        if (flags & ZynGridExportRowHeader)
            AddQuoted(GetRowHeader(*row));
        if (IsWholeRow(*row))
            AddQuoted(row->GetRowName());
    }
    void OnItem(CZynGridItem* item, CZynGridRow* row, int column) override
    {
        if (IsExported(*item, *row, column))
            AddQuoted(item->FormatText());
        else if (!IsSkipped(column) && !row->IsAutoGroup())
            Add({}); // covered by a block: what follows stays in its column
    }
    void OnEndRow(CZynGridRow*) override { EndLine(); }

    BOOL isFirst = TRUE; // of the line
};

}

// Rows that have just come are exported as well.
CZynGridRange CZynGridCtrl::GetWholeRange()
{
    if (m_bRowsDirty)
        AdjustLayout();
    // Without rows the bottom is -1, which lies above the top, and ForEachExportedItem passes such
    // a range by.
    return {m_columns.GetFirstVisibleColumn(), 0, m_columns.GetLastVisibleColumn(), GetDisplayRowCount() - 1};
}

void CZynGridCtrl::ForEachExportedItem(const CZynGridRange& range, UINT flags, RangeWalk& walk)
{
    std::vector<CZynGridRange> blocks = {range};
    // With this flag the rows come from the selection and the range just gives the columns.
    // Selected blocks of another width are dropped, as their cells wouldn't fit under the same
    // headers.
    if (flags & ZynGridExportSelected) {
        blocks = m_selection.GetRanges();
        std::erase_if(blocks, [&](const CZynGridRange& block) {
            return block.m_nLeft != range.m_nLeft || block.m_nRight != range.m_nRight;
        });
        // The loop below needs the blocks from top to bottom, or cutting off shared rows would
        // lose some.
        std::ranges::sort(blocks, {}, &CZynGridRange::m_nTop);
    }
    int next = 0; // blocks may share rows
    for (CZynGridRange& block : blocks) {
        // For the blocks 0-4, 1-2 and 3-6: the first is walked whole, the second would start at 5
        // and is passed by, the third is cut to 5-6. So no row is written twice.
        block.m_nTop = std::max(block.m_nTop, next);
        if (block.m_nTop > block.m_nBottom)
            continue;
        ForEachItemInRange(block, walk);
        next = block.m_nBottom + 1;
    }
}

void CZynGridCtrl::ExportRangeToHTML(CString& text, const CZynGridRange& range, UINT flags)
{
    if (m_bRowsDirty)
        AdjustLayout();
    HtmlExport table(*this, text, flags);
    text += u"<TABLE BORDER=1>" + LineEnd + u" <TR>" + LineEnd;
    // An empty corner, above the column of row headers that OnBeginRow writes under the same flag.
    if (flags & ZynGridExportRowHeader)
        text += u"  <TH>&nbsp;</TH>" + LineEnd;
    for (const int column : GetColumnsInRange(range))
        if (!table.IsSkipped(column)) {
            CString name = m_columns.GetColumnName(column);
            EscapeHTML(name);
            text += u"  <TH>" + name + u"</TH>" + LineEnd;
        }
    text += u"</TR>" + LineEnd;
    ForEachExportedItem(range, flags, table);
    text += u"</TABLE>" + LineEnd;
}

void CZynGridCtrl::ExportToHTML(CString& text, UINT flags)
{
    ExportRangeToHTML(text, GetWholeRange(), flags);
}

void CZynGridCtrl::ExportRowToHTML(CZynGridRow* row, CString& text, UINT flags)
{
    CString cells;
    // A null row adds nothing. This goes through the items directly, so merged blocks and skipped
    // columns get no special treatment here.
    for (int column = 0; row && column < row->GetItemCount(); ++column)
        if (CZynGridItem* item = row->GetItem(column))
            cells += u"  <TD>" + item->FormatHTML() + u"</TD>" + LineEnd;
    if (!cells.IsEmpty())
        text += u" <TR>" + LineEnd + cells + u" </TR>" + LineEnd;
}

void CZynGridCtrl::EscapeHTML(CString& text)
{
    // The ampersand must come first. Otherwise the one in the entity for "<" would be escaped
    // again and the reader would see the entity itself.
    text.Replace(u"&", u"&amp;");
    text.Replace(u"<", u"&lt;");
    text.Replace(u">", u"&gt;");
}

void CZynGridCtrl::ExportToText(CString& text, UINT flags)
{
    ExportRangeToText(text, GetWholeRange(), flags);
}

void CZynGridCtrl::ExportRangeToText(CString& text, const CZynGridRange& range, UINT flags)
{
    if (m_bRowsDirty)
        AdjustLayout();
    TextExport lines(*this, text, flags);
    if (flags & ZynGridExportHeader) {
        // Keeps the column names above their cells, as the lines below begin with a row header.
        if (flags & ZynGridExportRowHeader)
            lines.Add({});
        for (const int column : GetColumnsInRange(range))
            if (!lines.IsSkipped(column))
                lines.AddQuoted(m_columns.GetColumnName(column));
        lines.EndLine();
    }
    ForEachExportedItem(range, flags, lines);
}

// What a field holds must not end it. With tabs only those fields are quoted that couldn't be read otherwise.
void CZynGridCtrl::QuoteTextField(CString& field, UINT flags)
{
    // If both flags are set, quoting has precedence over tabs, as in GetTextSeparator. With
    // neither, the field stays as it is.
    const BOOL quotes = (flags & ZynGridExportQuoted) != 0;
    if (!quotes && !(flags & ZynGridExportTabs))
        return;
    // The text a"b is quoted in the first mode, but not with tabs, where a quote matters just at
    // the start of a field.
    const BOOL quoted = quotes ? field.FindOneOf(u";,\"\r\n") >= 0 ||
                                     (!m_strTextSeparator.IsEmpty() && field.Find(m_strTextSeparator) >= 0)
                               : field.FindOneOf(u"\t\r\n") >= 0 || field.Left(1) == u"\"";
    if (!quoted)
        return;
    // Inner quotes are doubled before the outer ones are added, or those would be doubled too: a"b
    // becomes "a""b".
    field.Replace(u"\"", u"\"\"");
    field = u"\"" + field + u"\"";
}

CString CZynGridCtrl::GetTextSeparator(UINT flags)
{
    // Without either flag there is no separator and the fields run together.
    return flags & ZynGridExportQuoted ? m_strTextSeparator : flags & ZynGridExportTabs ? CString(u"\t") : CString();
}
