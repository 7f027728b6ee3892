#include "demo/View2.h"

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "demo/GridItems.h"
#include "grid/ZynGridCtrl.h"

IMPLEMENT_DYNCREATE(CView2, CZynGridView)

BEGIN_MESSAGE_MAP(CView2, CZynGridView)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CView2::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_GRID_ITEM_LINK_CLICK, &CView2::OnGridItemLinkClick)
ON_REGISTERED_MESSAGE(ZYLM_GRID_FILTERBAR_CHANGED, &CView2::OnFilterBarChanged)
END_MESSAGE_MAP()

namespace
{

constexpr int Columns = 10, Rows = 50;

struct ColoredBlock {
    int firstRow, lastRow, firstColumn, lastColumn;
    COLORREF background, text;
};
constexpr ColoredBlock Blocks[] = {
    {3, 12, 2, 2, 0x59BB9B, 0x336553}, {3, 12, 3, 3, 0x42A283, 0x336553},  {3, 6, 6, 7, 0x93D9FC, 0x3C3F95},
    {9, 11, 6, 7, 0xD7BFCB, 0x774C61}, {12, 12, 6, 7, 0xC5A0B1, 0x774C61},
};

}

void CView2::OnInitialUpdate()
{
    CZynGridView::OnInitialUpdate();
    if (m_bFilled || !m_pGrid)
        return;
    m_bFilled = TRUE;
    m_rangeChart = CZynGridRange(2, 17, 4, 25);
    m_rangeText = CZynGridRange(6, 19, 8, 21);
    m_nChartRow = 17;
    m_nChartColumn = 2;

    CZynGridCtrl& grid = *m_pGrid;
    grid.SetVisualManagerColorTheme(TRUE);
    grid.EnableFilterBar(TRUE, u"Search", FALSE, nullptr, FALSE);
    grid.SetNoMatchText(u"No items match your search.");
    grid.EnableRowHeader(TRUE);
    grid.SetSelItemTint(TRUE, 0.2);
    grid.SetSelectionAnimationDuration(250);
    for (int column = 0; column < Columns; ++column)
        grid.InsertColumn(column, CString(WCHAR(u'A' + column)), CZynCommonTools::ScaleByDpi(column ? 70 : 120, this));
    AddRows();
    MergeRanges(FALSE);
    grid.AdjustLayout();
}

void CView2::AddRows()
{
    for (int i = 0; i < Rows; ++i) {
        CZynGridRow* row = m_pGrid->CreateRow(Columns);
        for (int column = 0; column < Columns; ++column) {
            CString number;
            number.Format(u"%d", (column + 1) * (i + 1));
            row->GetItem(column)->SetValue(COleVariant(number), FALSE);
        }
        auto* progress = new CProgressGridItem;
        progress->SetValue(COleVariant(long(Rows - i)), FALSE);
        row->ReplaceItem(0, progress, FALSE);
        for (const ColoredBlock& block : Blocks) {
            for (int column = block.firstColumn;
                 i >= block.firstRow && i <= block.lastRow && column <= block.lastColumn; ++column) {
                row->GetItem(column)->SetBackgroundColor(block.background, FALSE);
                row->GetItem(column)->SetTextColor(block.text, FALSE);
            }
        }
        if (i == m_nChartRow)
            row->ReplaceItem(m_nChartColumn, new CChartGridItem, FALSE);
        if (i == 19)
            row->GetItem(6)->SetItemFlags(CZynGridItem::MultiLine | CZynGridItem::WordWrap);
        m_pGrid->AddRow(row, FALSE);
    }
    m_pGrid->AdjustLayout();
}

// --- Merged cells come apart while rows are filtered

void CView2::MergeRanges(BOOL redraw)
{
    m_pGrid->MergeRange(m_rangeChart, redraw);
    CZynGridItem* text = m_pGrid->MergeRange(m_rangeText, redraw);
    if (!text)
        return;
    text->EnableHyperlinks(TRUE, nullptr, FALSE);
    text->SetValue(
        COleVariant(CString(u"The quick brown fox jumps over the lazy dog. You can read the full story about "
                            u"this <a href=\"#1\">here</a>.")),
        redraw);
}

void CView2::UnmergeRanges()
{
    m_pGrid->UnmergeRange(m_rangeChart, FALSE);
    m_pGrid->UnmergeRange(m_rangeText, TRUE);
}

LRESULT CView2::OnFilterBarChanged(WPARAM, LPARAM)
{
    if (m_pGrid->IsFilterActive())
        UnmergeRanges();
    else
        MergeRanges(TRUE);
    return 0;
}

LRESULT CView2::OnGridItemLinkClick(WPARAM, LPARAM lParam)
{
    const auto* record = reinterpret_cast<const CZynGridLinkClickRecord*>(lParam);
    CString text;
    text.Format(u"Clicked link \"%s\"", record->szUrl);
    MessageBox(text, nullptr, MB_OK);
    return 0;
}

LRESULT CView2::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = CZynGridView::OnChangeVisualManager(wParam, lParam);
    CZynGridRow* row = m_pGrid && m_nChartRow >= 0 ? m_pGrid->GetRow(m_nChartRow) : nullptr;
    if (auto* chart = row ? DYNAMIC_DOWNCAST(CChartGridItem, row->GetItem(m_nChartColumn)) : nullptr)
        chart->UpdateColors();
    return result;
}
