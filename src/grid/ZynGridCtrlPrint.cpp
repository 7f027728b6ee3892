// The grid on paper: rows are cut into pages by their height, each of these by its columns. While IsPrinting() holds,
// the layout answers in the printer's units.

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "drawing/ZynGlyphImages.h"
#include "grid/ZynGridCtrl.h"

// --- Around a print-out

void CZynGridCtrl::SetPrintDC(CDC* dc, const CRect& area)
{
    m_print.dc = dc;
    m_print.area = area;
    // Without a dc the old resolution stays. ToPrinterX and ToPrinterY look at m_print.dpi alone,
    // so they go on converting with the last printer's value after the dc is taken away.
    if (dc)
        m_print.dpi = CSize(dc->GetDeviceCaps(LOGPIXELSX), dc->GetDeviceCaps(LOGPIXELSY));
    ItemsMoved();
}

// Scales by the ratio of the two resolutions, and MulDiv rounds to the nearest unit: 20 pixels at
// 96 dpi become 20 * 600 / 96 = 125 at 600 dpi. The sign survives, which the font height needs. If
// either resolution is 0, the value comes back as it is.
int CZynGridCtrl::ToPrinterX(int screenPixels) const
{
    const int dpi = m_nDpi ? m_nDpi : int(CZynCommonTools::GetDpiForWindow(this));
    return m_print.dpi.cx && dpi ? MulDiv(screenPixels, m_print.dpi.cx, dpi) : screenPixels;
}

int CZynGridCtrl::ToPrinterY(int screenPixels) const
{
    const int dpi = m_nDpi ? m_nDpi : int(CZynCommonTools::GetDpiForWindow(this));
    return m_print.dpi.cy && dpi ? MulDiv(screenPixels, m_print.dpi.cy, dpi) : screenPixels;
}

// Clears what the last print-out left; PreparePrinting fills the pages later. The two rows may
// come in either order, so (7, 3) gives 3 to 7. A negative first row becomes 0, while the last one
// is held to the row count only in Paginate.
int CZynGridCtrl::BeginPrinting(CPrintInfo*, int firstRow, int lastRow)
{
    m_print.pages.clear();
    m_print.cache.Clear();
    m_print.page = {};
    m_print.number = 0;
    m_print.firstRow = std::max(0, std::min(firstRow, lastRow));
    m_print.lastRow = std::max(firstRow, lastRow);
    return -1;
}

COLORREF CZynGridCtrl::InitPrintColors()
{
    const PrintingState defaults;
    m_print.headerLine = defaults.headerLine;
    m_print.headerFill = defaults.headerFill;
    m_print.groupLine = defaults.groupLine;
    m_print.indentFill = defaults.indentFill;
    m_print.groupFill = defaults.groupFill;
    m_print.cellLine = defaults.cellLine;
    m_print.text = defaults.text;
    return RGB(255, 255, 255);
}

COLORREF CZynGridCtrl::CreatePrintFonts(CDC*, CPrintInfo*)
{
    // A height of -12 at 96 dpi becomes -75 at 600 dpi. It stays negative, by which GDI measures
    // the characters and not the cell. A width of 0 stays 0, so GDI still picks a matching one.
    LOGFONT logFont{};
    ::GetObjectW(GetGridFont(), sizeof(logFont), &logFont);
    logFont.lfHeight = ToPrinterY(logFont.lfHeight);
    logFont.lfWidth = ToPrinterX(logFont.lfWidth);
    const auto create = [&logFont](CFont& font) {
        // A font that exists is kept. For a printer with another resolution ReleasePrintFonts has
        // to run first, or the old size stays.
        if (!font.GetSafeHandle())
            font.CreateFontIndirect(&logFont);
    };
    create(m_print.font);
    logFont.lfWeight = FW_BOLD;
    create(m_print.boldFont);
    return InitPrintColors();
}

void CZynGridCtrl::ReleasePrintFonts(CDC*, CPrintInfo*)
{
    m_print.font.DeleteObject();
    m_print.boldFont.DeleteObject();
    m_print.layout.Clear();
    m_print.cache.Clear();
}

CRect CZynGridCtrl::GetPrintPageMetrics(CDC* dc, CPrintInfo*)
{
    // Half an inch on each side, 300 units at 600 dpi. The CRect carries four margins here, not a
    // rectangle.
    const int horz = dc->GetDeviceCaps(LOGPIXELSX) / 2, vert = dc->GetDeviceCaps(LOGPIXELSY) / 2;
    return CRect(horz, vert, horz, vert);
}

// --- Pages

int CZynGridCtrl::GetShownColumnWidth(int column)
{
    const int width = m_columns.GetColumnWidth(column);
    return (IsPrinting() ? ToPrinterX(width) : width) + GetLeftOffset(column);
}

void CZynGridCtrl::MeasurePrint(CDC* dc)
{
    const HFONT oldFont = SelectGridFont(dc);
    TEXTMETRIC metrics{};
    dc->GetTextMetrics(&metrics);
    dc->SelectObject(CFont::FromHandle(oldFont));
    // Held to 1 at least: on a printer coarser than the screen a pixel could round to 0, and the
    // lines filled with that width would vanish.
    const auto pixels = [this](int x, int y) { return CSize(std::max(1, ToPrinterX(x)), std::max(1, ToPrinterY(y))); };
    m_print.pixel = pixels(1, 1);
    // The text height was read with the grid's font selected, so it is in the dc's units already.
    // The margin is in screen pixels and still has to be scaled.
    m_print.baseRowHeight = metrics.tmHeight + 2 * ToPrinterY(GetScaledTextMarginY());
    m_print.rowHeight = m_nCustomRowHeight > 0 ? ToPrinterY(m_nRowHeight) : m_print.baseRowHeight;
    m_print.largeRowHeight = m_nCustomLargeRowHeight > 0 ? ToPrinterY(m_nLargeRowHeight) : m_print.baseRowHeight;
    m_print.checkBoxSize = std::min(int(metrics.tmHeight) + ToPrinterY(4), m_print.baseRowHeight);
}

// Works from the outside in: measures, takes the bands of the print header and footer off the
// paper, lays out the areas in what is left, then finds the row heights and cuts the pages.
// Returns their number.
int CZynGridCtrl::PreparePrinting(CDC* dc, CPrintInfo* info)
{
    if (!IsPrinting())
        return 0;
    MeasurePrint(dc);
    CRect page = m_print.area;
    CRect band(0, 0, 0, 0);
    if (GetPrintHeaderRect(dc, info, band))
        page.top += band.Height();
    if (GetPrintFooterRect(dc, info, band))
        page.bottom -= band.Height();
    GridAreas& areas = m_print.areas;
    areas = {};
    areas.groupByHeight = std::max(0, GetGroupByBoxRect(dc, page).Height());
    areas.header = GetHeaderRect(dc, page);
    areas.rowHeader = GetRowHeaderRect(dc, page);
    areas.selectAll = GetSelectAllRect(dc, page);
    areas.rows = GetRowsRect(dc, page);

    if (m_virtual.on) {
        m_print.layout.BuildUniform(m_virtual.rows, m_print.rowHeight);
    } else {
        std::vector<int> heights(size_t(GetRowListInUse().GetCount()));
        for (int place = 0; place < int(heights.size()); ++place) {
            CZynGridRow* row = GetRowAt(place);
            // A hidden row keeps its entry, with height 0. Places in the layout and in the row
            // list stay the same that way, and PrintRows relies on it when it passes a place from
            // the page to GetRowAt.
            heights[size_t(place)] = row->IsVisible() ? CalcRowHeight(row) : 0;
        }
        m_print.layout.Build(heights);
    }
    ItemsMoved();
    return Paginate(dc, info);
}

// As many whole rows as there is room for; a row that no page can hold is cut and goes on.
int CZynGridCtrl::Paginate(CDC*, CPrintInfo*)
{
    m_print.pages.clear();
    const CZynGridRowLayout& layout = m_print.layout;
    const int room = m_print.areas.rows.Height();
    const int last = std::min(m_print.lastRow, layout.GetCount() - 1);
    const LONGLONG end = layout.GetTop(last + 1);
    LONGLONG top = layout.GetTop(m_print.firstRow);
    if (room <= 0 || m_print.areas.rows.Width() <= 0)
        return 0;
    // Runs once even without rows, so that the column headers still get a page. Five rows of 30 in
    // a room of 100: the first page takes three and is 90 high, the second starts at 90 and takes
    // the other two, 60 high.
    do {
        CZynGridPrintPage page;
        page.m_nTop = top;
        page.m_nFirstRow = layout.FindAt(top);
        int behind = top + room < end ? layout.FindAt(top + room) : last + 1; // the first row that isn't whole
        // The row at the bottom edge began at or above the top of this page, so it is taller than
        // the room. It is counted in, or the height would be 0 or less and the loop would not end.
        // A row of 250 in a room of 100 gives pages of 100, 100 and 50.
        if (layout.GetTop(behind) <= top)
            ++behind;
        page.m_nHeight = int(std::min({LONGLONG(room), layout.GetTop(behind) - top, end - top}));
        page.m_nRowCount = std::max(0, behind - page.m_nFirstRow);
        AddPrintPages(page, m_print.areas.rows);
        top += page.m_nHeight;
    } while (top < end);
    return GetPrintPageCount();
}

// One band of rows gives as many pages as its columns need, from left to right and next to each
// other in the list. Three columns of 300 in a width of 700: two go on the first page, the third
// opens another with m_nOffset 600.
int CZynGridCtrl::AddPrintPages(const CZynGridPrintPage& rows, CRect rect)
{
    const size_t before = m_print.pages.size();
    CZynGridPrintPage page = rows;
    page.m_nFirstColumn = 0;
    const int count = m_columns.GetColumnCount(TRUE);
    for (int position = 0; position < count; ++position) {
        const int width = GetShownColumnWidth(m_columns.GetColumnAtPosition(position));
        // An empty page takes its first column whatever the width, so a very wide one leaves no
        // blank page before it. GetPrintRowsRect cuts it at the right edge.
        if (page.m_nWidth && page.m_nWidth + width > rect.Width()) {
            m_print.pages.push_back(page);
            page.m_nOffset += page.m_nWidth;
            page.m_nWidth = 0;
            page.m_nFirstColumn = position;
        }
        page.m_nWidth += width;
        page.m_nLastColumn = position;
    }
    m_print.pages.push_back(page);
    return int(m_print.pages.size() - before);
}

CRect CZynGridCtrl::GetPrintRowsRect()
{
    if (!IsPrinting())
        return CRect(0, 0, 0, 0);
    CRect rect = m_print.areas.rows;
    rect.bottom = std::min(rect.bottom, rect.top + LONG(m_print.page.m_nHeight));
    rect.right = std::min(rect.right, rect.left + LONG(m_print.page.m_nWidth));
    return rect;
}

// --- One page

void CZynGridCtrl::PreparePage(CDC*, CPrintInfo*)
{
    // The column header, the rows and the check boxes read page and pageRect, so this comes before
    // they are drawn. PrintPage has checked the number.
    m_print.page = m_print.pages[size_t(m_print.number)];
    m_print.pageRect = GetPrintRowsRect();
    ItemsMoved();
}

void CZynGridCtrl::PrintPage(CDC* dc, CPrintInfo* info)
{
    if (!IsPrinting() || m_print.number < 0 || m_print.number >= GetPrintPageCount())
        return;
    const int saved = dc->SaveDC();
    SelectGridFont(dc);
    dc->SetTextColor(m_print.text);
    dc->SetBkMode(TRANSPARENT);
    PreparePage(dc, info);
    AdjustPrintTop(dc, info);
    AdjustPrintBottom(dc, info);
    if (m_print.areas.groupByHeight) {
        CRect box = m_print.area;
        box.bottom = box.top + m_print.areas.groupByHeight;
        PrintGroupByBox(dc, box);
    }
    PrintColumnHeader(dc, info);
    PrintSelectAllBox(dc, info);
    PrintRows(dc, info);
    dc->RestoreDC(saved);
}

// A frame that stays visible however fine the printer is
static void Frame(CDC* dc, const CRect& rect, int width, COLORREF color)
{
    dc->FillSolidRect(rect.left, rect.top, rect.Width(), width, color);
    dc->FillSolidRect(rect.left, rect.bottom - width, rect.Width(), width, color);
    dc->FillSolidRect(rect.left, rect.top, width, rect.Height(), color);
    dc->FillSolidRect(rect.right - width, rect.top, width, rect.Height(), color);
}

void CZynGridCtrl::PrintGroupByBox(CDC* dc, CRect rect)
{
    int x = rect.left + ToPrinterX(ScaleByDpi(9)), y = rect.top + ToPrinterY(ScaleByDpi(7));
    for (int position = 0; position < m_columns.GetGroupColumnCount(); ++position) {
        const CString name = m_columns.GetColumnName(m_columns.GetGroupColumn(position));
        const int margin = ToPrinterX(ScaleByDpi(5));
        CRect box(x, y, x + dc->GetTextExtent(name).cx + 2 * margin, y + m_print.baseRowHeight + ToPrinterY(3));
        Frame(dc, box, m_print.pixel.cy, m_print.headerLine);
        x = box.right + ToPrinterX(ScaleByDpi(4));
        y += ToPrinterY(ScaleByDpi(10));
        box.DeflateRect(margin, 0);
        dc->DrawText(name, &box, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
    }
}

void CZynGridCtrl::PrintColumnHeader(CDC* dc, CPrintInfo*)
{
    CRect header = m_print.areas.header;
    header.right = std::min(header.right, header.left + LONG(m_print.page.m_nWidth));
    if (header.IsRectEmpty())
        return;
    dc->FillSolidRect(&header, m_print.headerFill);
    CPen pen(PS_SOLID, m_print.pixel.cx, m_print.headerLine);
    CPen* oldPen = dc->SelectObject(&pen);
    int x = header.left;
    // The page keeps positions in the shown order, which are turned into columns first. The widths
    // have to come from GetShownColumnWidth, as in AddPrintPages, or the headers would not end
    // where the page does.
    for (int position = m_print.page.m_nFirstColumn; position <= m_print.page.m_nLastColumn; ++position) {
        const int column = m_columns.GetColumnAtPosition(position);
        const int width = GetShownColumnWidth(column);
        CRect seen;
        const CRect rect(x, header.top, x + width, header.bottom);
        if (seen.IntersectRect(rect, header))
            OnPrintHeaderItem(dc, column, rect, seen);
        x += width;
    }
    dc->SelectObject(oldPen);
    Frame(dc, header, m_print.pixel.cy, m_print.headerLine);
}

void CZynGridCtrl::OnPrintHeaderItem(CDC* dc, int column, CRect rect, CRect clipRect)
{
    m_columns.PrintColumn(dc, column, rect, clipRect);
}

void CZynGridCtrl::PrintSelectAllBox(CDC* dc, CPrintInfo*)
{
    const CRect& rect = m_print.areas.selectAll;
    if (rect.IsRectEmpty())
        return;
    dc->FillSolidRect(&rect, m_print.headerFill);
    Frame(dc, rect, m_print.pixel.cy, m_print.headerLine);
}

void CZynGridCtrl::PrintRows(CDC* dc, CPrintInfo* info)
{
    const CRect rows = m_print.pageRect;
    if (rows.IsRectEmpty())
        return;
    CPen pen(PS_SOLID, m_print.pixel.cx, m_print.cellLine);
    const int saved = dc->SaveDC();
    CRect clip = rows; // with the headers and the lines around them
    clip.left = std::min(rows.left, m_print.areas.rowHeader.IsRectEmpty() ? rows.left : m_print.areas.rowHeader.left);
    clip.InflateRect(0, 0, m_print.pixel.cx, m_print.pixel.cy);
    dc->IntersectClipRect(&clip);
    dc->SelectObject(&pen);
    // The count includes hidden rows, so left goes down for these, too. A first row below 0 is
    // read as 0.
    for (int place = std::max(0, m_print.page.m_nFirstRow), left = m_print.page.m_nRowCount; left > 0;
         ++place, --left) {
        CZynGridRow* row = m_print.layout.IsShown(place) ? GetRowAt(place) : nullptr;
        if (!row)
            continue;
        m_refs.drawnRow = row;
        if (!PrintRow(dc, info, row))
            break;
        PrintRowHeader(dc, info, row);
    }
    m_refs.drawnRow = nullptr;
    // Comes after the rows, so that merged cells lie on top of what these have drawn.
    OnDrawMergedItems(dc);
    dc->RestoreDC(saved);
}

// FALSE means that the row starts below the page, and ends the loop in PrintRows. A row that is
// empty or lies above the page answers TRUE, so that the loop goes on to the next one.
BOOL CZynGridCtrl::PrintRow(CDC* dc, CPrintInfo*, CZynGridRow* row)
{
    const CRect rowRect = GetRowRect(row);
    if (rowRect.IsRectEmpty())
        return TRUE;
    if (rowRect.top >= m_print.pageRect.bottom)
        return FALSE;
    if (rowRect.bottom <= m_print.pageRect.top)
        return TRUE;
    const BOOL cells = row->ShowsItems() && !row->IsAutoGroup();
    const int indent = GetRowIndent(row);
    CRect left = row->GetRowHeaderRect(indent);
    if (left.Width() > 0 && left.IntersectRect(left, m_print.pageRect) &&
        (!cells || (IsGroupActive() && !m_bVisualManagerStyle))) // themes leave it white on the screen, too
        dc->FillSolidRect(&left, cells ? m_print.indentFill : m_print.groupFill);
    if (!cells) {
        CRect line(m_print.pageRect.left, rowRect.bottom - m_print.pixel.cy, m_print.pageRect.right, rowRect.bottom);
        dc->FillSolidRect(&line, m_print.groupLine);
        CRect caption = row->GetCaptionRect(indent);
        row->OnPrintName(dc, caption);
    } else {
        row->OnPrintItems(dc, m_print.pageRect);
    }
    if (row->HasExpandBox())
        row->OnDrawExpandBox(dc, row->GetExpandBoxRect(indent));
    if (m_bRowCheckBoxes && row->HasCheckBox())
        PrintRowCheckBox(dc, row, left.right);
    return TRUE;
}

void CZynGridCtrl::PrintRowCheckBox(CDC* dc, CZynGridRow* row, int x)
{
    const CRect rowRect = GetRowRect(row);
    const int side = m_print.checkBoxSize;
    // Centred on the whole row, not on the part that this page shows. A row cut across pages has
    // its box where its middle lies.
    CRect box(CPoint(x, (rowRect.top + rowRect.bottom - side) / 2), CSize(side, side));
    // Two pixels go off each side here for the gap around the frame, and two more below for the
    // gap between frame and mark. With a side of 100 and a pixel of 6, the frame is 76 wide and
    // the mark 52.
    box.DeflateRect(2 * m_print.pixel.cx, 2 * m_print.pixel.cy);
    CRect seen;
    if (!seen.IntersectRect(box, m_print.pageRect))
        return;
    Frame(dc, box, m_print.pixel.cy, m_print.text);
    box.DeflateRect(2 * m_print.pixel.cx, 2 * m_print.pixel.cy);
    if (row->GetCheck() == 2)
        dc->FillRect(&box, CDC::GetHalftoneBrush());
    else if (row->GetCheck())
        CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::GetCheckGlyph(), box,
                                      CZynGlyphImages::VariantForText(m_print.text), box.Size());
}

void CZynGridCtrl::PrintRowHeader(CDC* dc, CPrintInfo* info, CZynGridRow* row)
{
    const CRect& area = m_print.areas.rowHeader;
    const CRect rowRect = GetRowRect(row);
    CRect rect(area.left, rowRect.top, area.right, rowRect.bottom);
    if (!rect.IntersectRect(rect, CRect(area.left, m_print.pageRect.top, area.right, m_print.pageRect.bottom)))
        return;
    dc->FillSolidRect(&rect, m_print.headerFill);
    Frame(dc, CRect(rect.left, rect.top - m_print.pixel.cy, rect.right, rect.bottom), m_print.pixel.cy,
          m_print.headerLine); // one line between two of them
    if (m_bRowHeaderText)
        PrintRowNumber(dc, info, row, rect);
}

void CZynGridCtrl::PrintRowNumber(CDC* dc, CPrintInfo*, CZynGridRow* row, CRect rect)
{
    // rect is the part on this page, so a row cut across pages shows its number on each of them.
    // Text at the top needs the vertical margin; in a row of one line it is centred and keeps the
    // full height.
    rect.DeflateRect(ToPrinterX(GetScaledTextMarginX()), row->GetLines() > 1 ? ToPrinterY(GetScaledTextMarginY()) : 0);
    dc->DrawText(GetRowHeaderText(row->GetIndex()), &rect,
                 DT_CENTER | DT_NOPREFIX | DT_SINGLELINE | (row->GetLines() > 1 ? DT_TOP : DT_VCENTER));
}

// Draws a framed square with a minus, and an upright stroke makes it a plus while the box isn't
// expanded. With a pixel of 6 it is 54 wide, less in a small rect, and the strokes are 54 - 2 * 12
// = 30 long.
void CZynGridCtrl::PrintExpandBox(const CZynGridExpandBox& box)
{
    const CSize unit = m_print.pixel;
    const int side = std::min({9 * unit.cx, box.m_rect.Width(), box.m_rect.Height()});
    const CPoint corner((box.m_rect.left + box.m_rect.right - side) / 2,
                        (box.m_rect.top + box.m_rect.bottom - side) / 2);
    CRect rect(corner, CSize(side, side));
    CRect seen;
    if (side <= 0 || !seen.IntersectRect(rect, m_print.pageRect))
        return;
    Frame(box.m_pDC, rect, unit.cy, m_print.headerLine);
    const CPoint middle = rect.CenterPoint();
    rect.DeflateRect(2 * unit.cx, 2 * unit.cy);
    box.m_pDC->FillSolidRect(rect.left, middle.y - unit.cy / 2, rect.Width(), unit.cy, m_print.text);
    if (!box.m_bExpanded)
        box.m_pDC->FillSolidRect(middle.x - unit.cx / 2, rect.top, unit.cx, rect.Height(), m_print.text);
}
