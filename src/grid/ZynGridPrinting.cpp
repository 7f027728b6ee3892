#include "grid/ZynGridPrinting.h"

#include <algorithm>

#include "frames/ZynPrintSettings.h"
#include "grid/ZynGridCtrl.h"

static int LastRow(CZynGridCtrl* grid)
{
    return std::max(0, grid->GetDisplayRowCount() - 1);
}

BOOL PrepareGridPrinting(CView* view, CZynGridCtrl* grid, CPrintInfo* info)
{
    if (grid) {
        if (info->m_bPreview)
            grid->CloseFindDialog();
        grid->BeginPrinting(info, 0, LastRow(grid));
    }
    return PrepareViewPrinting(view, info);
}

void BeginGridPrinting(CZynGridCtrl* grid, CDC* dc, CPrintInfo* info)
{
    if (!grid)
        return;
    grid->BeginPrinting(info, 0, LastRow(grid));
    info->m_rectDraw.SetRect(0, 0, dc->GetDeviceCaps(HORZRES), dc->GetDeviceCaps(VERTRES));
    info->m_rectDraw.DeflateRect(grid->GetPrintPageMetrics(dc, info));
    grid->SetPrintDC(dc, info->m_rectDraw);
    grid->CreatePrintFonts(dc, info);
    if (const int pages = grid->PreparePrinting(dc, info); pages > 0)
        info->SetMaxPage(UINT(pages));
}

void PrintGridPage(CZynGridCtrl* grid, CDC* dc, CPrintInfo* info)
{
    if (!grid || !grid->IsPrinting())
        return;
    grid->SetPrintPage(int(info->m_nCurPage - info->GetMinPage()));
    grid->PrintPage(dc, info);
}

void EndGridPrinting(CZynGridCtrl* grid, CDC* dc, CPrintInfo* info)
{
    if (!grid)
        return;
    grid->ReleasePrintFonts(dc, info);
    grid->SetPrintDC(nullptr);
    grid->AdjustLayout();
}
