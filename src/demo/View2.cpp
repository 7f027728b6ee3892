/*
 * Fills an editable grid with numbers, coloured blocks, a chart and a text with a link, and passes
 * the edit commands on to it. OnInitialUpdate adds columns and rows, merges two ranges and loads
 * the saved state, which OnDestroy stores again. The ranges are kept at full width, while the
 * cells really merged are worked out from the present order of the columns. They are split while a
 * filter is on, and merged again when it ends or the columns change. Commands go to an open text
 * field first, otherwise to the grid.
 */
#include "demo/View2.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "demo/GridItems.h"
#include "grid/ZynGridCtrl.h"
#include "menus/ZynPopupMenu.h"
#include "platform/mfc/Ids.h"
#include "resources/demo/Ids.h"

IMPLEMENT_DYNCREATE(CView2, CZynGridView)

BEGIN_MESSAGE_MAP(CView2, CZynGridView)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CView2::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_GRID_ITEM_LINK_CLICK, &CView2::OnGridItemLinkClick)
ON_REGISTERED_MESSAGE(ZYLM_GRID_FILTERBAR_CHANGED, &CView2::OnFilterBarChanged)
ON_REGISTERED_MESSAGE(ZYLM_GRID_HEADER_CHANGED, &CView2::OnHeaderChanged)
ON_REGISTERED_MESSAGE(ZYLM_GRID_FIND_RESULT, &CView2::OnFindResult)
ON_WM_DESTROY()
ON_WM_CONTEXTMENU()
ON_COMMAND_RANGE(ID_EDIT_CLEAR, ID_EDIT_REDO, &CView2::OnEditCommand)
ON_UPDATE_COMMAND_UI_RANGE(ID_EDIT_CLEAR, ID_EDIT_REDO, &CView2::OnUpdateEditCommand)
ON_COMMAND(ID_COLUMN_CHOOSER, &CView2::OnColumnChooser)
ON_UPDATE_COMMAND_UI(ID_COLUMN_CHOOSER, &CView2::OnUpdateColumnChooser)
END_MESSAGE_MAP()

namespace
{

constexpr int Columns = 10, Rows = 50;
constexpr int StateIndex = 2; // of this view's grid among the program's

// Rows and columns count from 0, and the last ones belong to the block. A COLORREF has blue in its
// high byte: 0x59BB9B is red 9B, green BB, blue 59.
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
    // A second initial update would add columns and rows again.
    if (m_bFilled || !m_pGrid)
        return;
    m_bFilled = TRUE;
    // The order is left, top, right, bottom: the chart covers columns 2 to 4 in rows 17 to 25, the
    // text columns 6 to 8 in rows 19 to 21. The first column and row of the chart are repeated
    // below for its item.
    m_rangeChart = CZynGridRange(2, 17, 4, 25);
    m_rangeText = CZynGridRange(6, 19, 8, 21);
    m_nChartRow = 17;
    m_nChartColumn = 2;

    CZynGridCtrl& grid = *m_pGrid;
    grid.SetVisualManagerColorTheme(TRUE);
    // A click selects the column; merged cells would come apart in sorted rows.
    grid.EnableHeader(TRUE, ZynGridHeaderSelect | ZynGridHeaderMove);
    grid.EnableRowHeader(TRUE);
    grid.SetSelItemTint(TRUE, 0.2);
    grid.SetSelectionAnimationDuration(250);
    grid.m_bEditOnFirstClick = FALSE; // it selects; the next one edits
    grid.m_bBestFitOnDblClick = TRUE;
    grid.m_bClearResetsItem = FALSE; // cells keep their colours
    // The headers run from A to J. The first column is wider, as it holds the progress items.
    for (int column = 0; column < Columns; ++column)
        grid.InsertColumn(column, CString(WCHAR(u'A' + column)), CZynCommonTools::ScaleByDpi(column ? 70 : 120, this));
    AddRows();
    MergeRanges(FALSE);
    grid.EnableFilterBar(TRUE, u"Search", FALSE, nullptr, FALSE);
    grid.SetNoMatchText(u"No items match your search.");
    grid.EnableFindOptions(TRUE, FALSE, FALSE, FALSE);
    grid.AdjustLayout();
    // Loaded last, when the columns that the state is about exist.
    grid.LoadState(u"", StateIndex);
}

void CView2::OnDestroy()
{
    // The state has to be read from the grid before the base class handles the destruction. An
    // unfilled grid would store an empty state.
    if (m_bFilled && AfxGetSafeHwnd(m_pGrid))
        m_pGrid->SaveState(u"", StateIndex);
    CZynGridView::OnDestroy();
}

void CView2::AddRows()
{
    for (int i = 0; i < Rows; ++i) {
        CZynGridRow* row = m_pGrid->CreateRow(Columns);
        for (int column = 0; column < Columns; ++column) {
            CString number;
            // A multiplication table: column 2 of row 4 shows 3 * 5 = 15.
            number.Format(u"%d", (column + 1) * (i + 1));
            row->GetItem(column)->SetValue(COleVariant(number), FALSE);
        }
        auto* progress = new CProgressGridItem;
        // Falls from 50 in the first row to 1 in the last.
        progress->SetValue(COleVariant(LONG(Rows - i)), FALSE);
        row->ReplaceItem(0, progress, FALSE);
        // The test for the row is part of the inner loop's condition, so a block that doesn't
        // reach this row colours nothing. Row 12 is coloured in columns 2, 3, 6 and 7, by three
        // blocks.
        for (const ColoredBlock& block : Blocks) {
            for (int column = block.firstColumn;
                 i >= block.firstRow && i <= block.lastRow && column <= block.lastColumn; ++column) {
                row->GetItem(column)->SetBackgroundColor(block.background, FALSE);
                row->GetItem(column)->SetTextColor(block.text, FALSE);
            }
        }
        if (i == m_nChartRow)
            row->ReplaceItem(m_nChartColumn, new CChartGridItem, FALSE);
        // The top left cell of the text's range, whose long sentence needs several lines.
        if (i == 19)
            row->GetItem(6)->SetItemFlags(CZynGridItem::MultiLine | CZynGridItem::WordWrap);
        m_pGrid->AddRow(row, FALSE);
    }
    // Rows are added without a layout of their own; this one serves all 50.
    m_pGrid->AdjustLayout();
}

// --- Merged cells come apart while rows are filtered

// A block covers those of its columns that stand beside its first one. What the user puts between them stays free.
CZynGridRange CView2::GetBlock(const CZynGridRange& whole) const
{
    const CZynGridColumnsInfo& columns = *m_pGrid->GetColumnsInfo();
    // Columns keep their numbers when they are moved, so neighbours have to be found by position.
    // A negative position means that the first column isn't shown, and the result is an empty
    // range.
    int position = columns.GetColumnPosition(whole.m_nLeft);
    if (position < 0)
        return {};
    CZynGridRange block = whole;
    // Goes right from the first column as long as the numbers belong to the range. For columns 2
    // to 4 shown as 2, 3, 7, 4 it stops at 7, and the block ends with 3. Shown as 2, 4, 3, all
    // belong to it, and the right end is 3, the last one seen.
    for (int column = whole.m_nLeft; column >= whole.m_nLeft && column <= whole.m_nRight;
         column = columns.GetColumnAtPosition(++position))
        block.m_nRight = column;
    return block;
}

void CView2::MergeRanges(BOOL redraw)
{
    m_pGrid->MergeRange(GetBlock(m_rangeChart), redraw);
    CZynGridItem* text = m_pGrid->MergeRange(GetBlock(m_rangeText), redraw);
    // Nothing was merged, so there is no cell for the text.
    if (!text)
        return;
    text->EnableHyperlinks(TRUE, nullptr, FALSE);
    text->SetValue(
        COleVariant(CString(u"The quick brown fox jumps over the lazy dog. You can read the full story about "
                            u"this <a href=\"#1\">here</a>.")),
        redraw);
}

void CView2::UnmergeRange(const CZynGridRange& whole, BOOL redraw)
{
    // The merged width may be less than that of the whole range, or date from an earlier column
    // order. So the block starts as the first column alone, and the cell itself tells how far it
    // extends.
    CZynGridRange block(whole.m_nLeft, whole.m_nTop, whole.m_nLeft, whole.m_nBottom);
    if (CZynGridItem* item = m_pGrid->GetItemByID({whole.m_nTop, whole.m_nLeft}))
        item->GetMergedCellRange(block); // as far as it goes at present
    m_pGrid->UnmergeRange(block, redraw);
}

void CView2::UnmergeRanges()
{
    // Just the second call redraws, once for both.
    UnmergeRange(m_rangeChart, FALSE);
    UnmergeRange(m_rangeText, TRUE);
}

// Columns have been moved, hidden or shown.
LRESULT CView2::OnHeaderChanged(WPARAM, LPARAM)
{
    // While a filter is on the cells are split already; OnFilterBarChanged merges them in the new
    // order when it ends.
    if (!AfxGetSafeHwnd(m_pGrid) || m_pGrid->IsFilterActive())
        return 0;
    m_pGrid->AdjustLayout();
    // The old blocks must go first, as new ones may have another width.
    UnmergeRanges();
    MergeRanges(TRUE);
    return 0;
}

LRESULT CView2::OnFilterBarChanged(WPARAM, LPARAM)
{
    if (m_pGrid->IsFilterActive())
        UnmergeRanges();
    else
        MergeRanges(TRUE);
    return 0;
}

// --- Commands

void CView2::OnEditCommand(UINT command)
{
    if (!AfxGetSafeHwnd(m_pGrid))
        return;
    CWnd* focus = GetFocus();
    // Find and repeat concern the whole grid, so they go there even while a field in it has the
    // focus.
    if (focus && focus != m_pGrid && m_pGrid->IsChild(focus) && command != ID_EDIT_FIND && command != ID_EDIT_REPEAT) {
        const UINT message = command == ID_EDIT_CUT     ? WM_CUT
                             : command == ID_EDIT_COPY  ? WM_COPY
                             : command == ID_EDIT_PASTE ? WM_PASTE
                             : command == ID_EDIT_UNDO  ? WM_UNDO
                                                        : 0;
        focus->SendMessage(message); // an open editor, or the filter bar
        return;
    }
    BOOL done = TRUE;
    switch (command) {
    case ID_EDIT_CUT: done = m_pGrid->Cut(); break;
    case ID_EDIT_COPY: done = m_pGrid->Copy(); break;
    case ID_EDIT_PASTE: done = m_pGrid->Paste(); break;
    case ID_EDIT_CLEAR: done = m_pGrid->Clear(FALSE); break;
    case ID_EDIT_SELECT_ALL: m_pGrid->SelectAll(); break;
    case ID_EDIT_FIND: m_pGrid->OpenFindDialog(); break;
    // The name of the message that the system's find dialog sends to its owner.
    case ID_EDIT_REPEAT: m_pGrid->SendMessage(::RegisterWindowMessageW(u"commdlg_FindReplace")); break;
    }
    if (!done)
        MessageBeep(MB_OK);
}

// The program has no key for this command: fields need theirs.
BOOL CView2::PreTranslateMessage(MSG* msg)
{
    // GetKeyState is negative while a key is down, so Shift+Del and Ctrl+Del pass through. The
    // window test leaves Delete to an open editor, which has its own handle.
    if (msg->message == WM_KEYDOWN && msg->wParam == VK_DELETE && AfxGetSafeHwnd(m_pGrid) &&
        msg->hwnd == m_pGrid->m_hWnd && ::GetKeyState(VK_SHIFT) >= 0 && ::GetKeyState(VK_CONTROL) >= 0) {
        OnEditCommand(ID_EDIT_CLEAR);
        return TRUE;
    }
    return CZynGridView::PreTranslateMessage(msg);
}

void CView2::OnUpdateEditCommand(CCmdUI* cmdUI)
{
    if (!AfxGetSafeHwnd(m_pGrid))
        return;
    // A field with the focus gets cut, copy, paste and undo without the grid being asked. Clear is
    // the grid's alone, and undo the field's.
    const BOOL typing = GetFocus() != m_pGrid && m_pGrid->IsChild(GetFocus());
    switch (cmdUI->m_nID) {
    case ID_EDIT_CUT: cmdUI->Enable(typing || m_pGrid->CanCut()); break;
    case ID_EDIT_COPY: cmdUI->Enable(typing || m_pGrid->CanCopy()); break;
    case ID_EDIT_PASTE: cmdUI->Enable(typing || m_pGrid->CanPaste()); break;
    case ID_EDIT_CLEAR: cmdUI->Enable(!typing && m_pGrid->CanClear()); break;
    case ID_EDIT_UNDO: cmdUI->Enable(typing); break;
    case ID_EDIT_SELECT_ALL:
    case ID_EDIT_FIND:
    case ID_EDIT_REPEAT: cmdUI->Enable(); break;
    default: cmdUI->Enable(FALSE); break;
    }
}

void CView2::OnColumnChooser()
{
    m_pGrid->ShowColumnChooser(!m_pGrid->IsColumnChooserVisible());
}

void CView2::OnUpdateColumnChooser(CCmdUI* cmdUI)
{
    cmdUI->Enable();
    cmdUI->SetCheck(m_pGrid->IsColumnChooserVisible());
}

void CView2::OnContextMenu(CWnd*, CPoint point)
{
    const struct {
        UINT command;
        LPCTSTR text;
    } items[] = {{ID_EDIT_CUT, u"Cu&t\tCtrl+X"},
                 {ID_EDIT_COPY, u"&Copy\tCtrl+C"},
                 {ID_EDIT_PASTE, u"&Paste\tCtrl+V"},
                 {ID_EDIT_CLEAR, u"C&lear\tDel"},
                 {0, nullptr},
                 {ID_EDIT_FIND, u"&Find...\tCtrl+F"},
                 {ID_COLUMN_CHOOSER, u"Field C&hooser"}};
    CMenu menu;
    menu.CreatePopupMenu();
    for (const auto& item : items)
        menu.AppendMenu(item.command ? MF_STRING : MF_SEPARATOR, item.command, item.text);
    if (point == CPoint(-1, -1)) { // by the keyboard
        const CRect& area = m_pGrid->GetRowsArea();
        CZynGridItem* item = m_pGrid->GetCurSelItem();
        // Without a current cell the menu opens at the top left of the rows.
        const CRect cell = item ? item->GetRect() : CRect(area.TopLeft(), CSize(0, 0));
        // A cell scrolled out of sight would put the menu outside the grid: with rows from 20 to
        // 420, a cell ending at 600 gives 420.
        point = CPoint(std::clamp(cell.left, area.left, area.right), std::clamp(cell.bottom, area.top, area.bottom));
        m_pGrid->ClientToScreen(&point);
    }
    auto* popup = new CZynPopupMenu; // deletes itself
    // Detach gives the menu handle away; otherwise the CMenu would destroy it at the end of this
    // method, under the open popup.
    popup->Create(this, point.x, point.y, menu.Detach(), FALSE, TRUE);
}

LRESULT CView2::OnFindResult(WPARAM, LPARAM lParam)
{
    // A negative row means that nothing was found.
    if (reinterpret_cast<const CZynGridNotifyRecord*>(lParam)->m_nRow < 0)
        MessageBeep(MB_ICONINFORMATION);
    return 0;
}

LRESULT CView2::OnGridItemLinkClick(WPARAM, LPARAM lParam)
{
    const auto* record = reinterpret_cast<const CZynGridLinkClickRecord*>(lParam);
    CString text;
    text.Format(u"Clicked link \"%s\"", record->szUrl);
    AfxMessageBox(text, MB_OK | MB_ICONINFORMATION);
    return 0;
}

LRESULT CView2::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = CZynGridView::OnChangeVisualManager(wParam, lParam);
    CZynGridRow* row = m_pGrid && m_nChartRow >= 0 ? m_pGrid->GetRow(m_nChartRow) : nullptr;
    // The cast gives null if the cell holds another kind of item, and then nothing is recoloured.
    if (auto* chart = row ? DYNAMIC_DOWNCAST(CChartGridItem, row->GetItem(m_nChartColumn)) : nullptr)
        chart->UpdateColors();
    return result;
}
