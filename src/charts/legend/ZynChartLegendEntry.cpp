/*
 * Lays out and draws one legend row from the cells it owns. CalcSize measures the cells and sums
 * them up; the legend then settles the row's height, and AdjustCells gives the cells their final
 * widths and that height. OnDraw walks along those widths and leaves in the cells the rectangles
 * that FindCell searches, so a hit reflects the last drawing.
 */
#include "charts/legend/ZynChartLegendEntry.h"

#include <algorithm>

#include "charts/legend/ZynChartLegendVisualObject.h"

IMPLEMENT_DYNCREATE(CZynChartLegendEntry, CObject)

CZynChartLegendEntry::CZynChartLegendEntry() = default;

CZynChartLegendEntry::~CZynChartLegendEntry() = default;

void CZynChartLegendEntry::AddCell(CZynChartLegendCell* cell)
{
    m_cells.emplace_back(cell);
    // Needed before UpdateFormat, since a custom cell reaches its chart through the row.
    cell->m_pEntry = this;
    // The others know their series and have its look already.
    if (cell->m_nKind == ZynLegendCellCustom)
        cell->UpdateFormat();
}

void CZynChartLegendEntry::SetScaleRatio(const CZynSize& ratio)
{
    for (const auto& cell : m_cells)
        cell->SetScaleRatio(ratio);
}

// --- Size

CZynSize CZynChartLegendEntry::CalcSize(CZynGraphicsManager* manager)
{
    m_szRow = {};
    if (!manager)
        return m_szRow;
    for (const auto& cell : m_cells) {
        const CZynSize size = cell->CalcSize(manager);
        m_szRow.cx += size.cx;
        m_szRow.cy = std::max(m_szRow.cy, size.cy);
    }
    return m_szRow;
}

double CZynChartLegendEntry::GetCellWidth(int index) const
{
    return index >= 0 && index < int(m_cells.size()) ? m_cells[index]->m_szCell.cx : 0;
}

void CZynChartLegendEntry::AdjustCells()
{
    if (!m_pLegend)
        return;
    // The height is left alone, as the legend may have set it to that of the tallest row.
    m_szRow.cx = 0;
    const int columns = int(m_pLegend->m_columnWidths.size()), count = int(m_cells.size());
    for (int i = 0; i < count; ++i) {
        double width = m_cells[i]->m_szCell.cx;
        if (m_pLegend->m_bVertical) {
            // With columns of 20, 50 and 80, the second and last cell of a row gets 50 + 80 = 130.
            width = m_pLegend->GetColumnWidth(i);
            // The last cell of a short row goes on to the end.
            for (int next = i + 1; i == count - 1 && next < columns; ++next)
                width += m_pLegend->GetColumnWidth(next);
        }
        m_cells[i]->m_szCell = {width, m_szRow.cy};
        m_szRow.cx += width;
    }
}

CZynChartLegendCell* CZynChartLegendEntry::FindCell(const CZynPoint& point) const
{
    for (const auto& cell : m_cells)
        if (!cell->m_rect.IsRectEmpty() && cell->m_rect.PtInRect(point))
            return cell.get();
    return nullptr;
}

// --- Drawing

void CZynChartLegendEntry::OnDraw(CZynGraphicsManager* manager, const CZynRect& rect)
{
    if (!manager || !m_pLegend)
        return;
    double x = rect.left;
    for (const auto& cell : m_cells) {
        // In a narrow box names stand in the part of their column that can be seen.
        const double end = x + cell->m_szCell.cx, boxEnd = m_pLegend->m_rectBox.right;
        // With the box ending at 100, a cell from 60 to 140 is drawn from 60 to 100, yet x still
        // moves on to 140.
        const BOOL isCut = m_pLegend->m_bVertical && x < boxEnd && boxEnd < end;
        cell->OnDraw(manager, {x, isCut ? boxEnd : end, rect.top, rect.bottom});
        x += cell->m_szCell.cx;
    }
}

void CZynChartLegendEntry::OnDrawGridLines(CZynGraphicsManager* manager, const CZynRect& rect)
{
    if (!manager || !m_pLegend)
        return;
    const CZynChartLegendFormat& format = m_pLegend->m_format;
    const CZynChartLineFormat& line = format.m_outlineFormat;
    const auto draw = [&](double x1, double y1, double x2, double y2) {
        manager->DrawLineXY(x1, y1, x2, y2, line.m_brLine, line.GetScaledWidth(), &line.m_strokeStyle);
    };
    // Side by side, a row gets one line at its right end and none between its cells.
    if (!m_pLegend->m_bVertical) {
        if (format.m_bVerticalLines)
            draw(rect.right, rect.top, rect.right, rect.bottom);
        return;
    }
    double x = rect.left;
    // The last cell gets no line, for the row ends there.
    for (size_t i = 0; format.m_bVerticalLines && i + 1 < m_cells.size(); ++i) {
        x += m_cells[i]->m_szCell.cx;
        draw(x, rect.top, x, rect.bottom);
    }
    if (format.m_bHorizontalLines)
        draw(rect.left, rect.bottom, rect.right, rect.bottom);
}
