#pragma once
// How a view prints the grid that it shows: the view's four calls for printing end here.

#include "platform/platform.h"

class CZynGridCtrl;

BOOL PrepareGridPrinting(CView* view, CZynGridCtrl* grid, CPrintInfo* info);
void BeginGridPrinting(CZynGridCtrl* grid, CDC* dc, CPrintInfo* info);
void PrintGridPage(CZynGridCtrl* grid, CDC* dc, CPrintInfo* info);
void EndGridPrinting(CZynGridCtrl* grid, CDC* dc, CPrintInfo* info);
