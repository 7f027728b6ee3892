#include "charts/legend/ZynChartLegendEntry.h"

IMPLEMENT_DYNCREATE(CZynChartLegendEntry, CObject)

CZynChartLegendEntry::CZynChartLegendEntry() = default;

CZynChartLegendEntry::~CZynChartLegendEntry() = default;

void CZynChartLegendEntry::AddCell(CZynChartLegendCell* cell) {}

void CZynChartLegendEntry::SetScaleRatio(const CZynSize& ratio) {}

void CZynChartLegendEntry::OnDraw(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartLegendEntry::OnDrawGridLines(CZynGraphicsManager* manager, const CZynRect& rect) {}

CZynSize CZynChartLegendEntry::CalcSize(CZynGraphicsManager* manager)
{
    return {};
}

double CZynChartLegendEntry::GetCellWidth(int index) const
{
    return 0;
}

void CZynChartLegendEntry::AdjustCells() {}

CZynChartLegendCell* CZynChartLegendEntry::FindCell(const CZynPoint& point) const
{
    return nullptr;
}
