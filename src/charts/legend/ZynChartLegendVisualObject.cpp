// Not drawn yet: the legend is empty and has no size.

#include "charts/legend/ZynChartLegendVisualObject.h"

IMPLEMENT_DYNCREATE(CZynChartLegendVisualObject, CZynBaseVisualObject)

void CZynChartLegendFormat::SetScaleRatio(const CZynSize& ratio) {}

void CZynChartLegendScrollButton::OnDraw(CZynGraphicsManager* manager, const CZynChartLegendFormat& format,
                                         BOOL vertical)
{
}

CZynChartLegendVisualObject::CZynChartLegendVisualObject(CZynVisualContainer* container) {}

CZynChartLegendVisualObject::~CZynChartLegendVisualObject() = default;

BOOL CZynChartLegendVisualObject::AddChart(CZynChartVisualObject* chart, BOOL redraw)
{
    return FALSE;
}

BOOL CZynChartLegendVisualObject::RemoveChart(CZynChartVisualObject* chart, BOOL redraw)
{
    return FALSE;
}

CZynChartVisualObject* CZynChartLegendVisualObject::GetChart(int index) const
{
    return nullptr;
}

void CZynChartLegendVisualObject::OnChartChanged(BOOL redraw) {}

void CZynChartLegendVisualObject::UpdateColorsFromChart(BOOL force, CZynChartVisualObject* chart) {}

void CZynChartLegendVisualObject::CreateContent() {}

CZynChartLegendCell* CZynChartLegendVisualObject::CreateCell(CZynChartVisualObject* chart, CZynChartSeries* series,
                                                             int dataPoint, int kind)
{
    return nullptr;
}

CZynChartLegendEntry* CZynChartLegendVisualObject::CreateEntry()
{
    return nullptr;
}

CZynChartLegendEntry* CZynChartLegendVisualObject::AddEntry(CZynChartVisualObject* chart, CZynChartSeries* series,
                                                            int dataPoint)
{
    return nullptr;
}

void CZynChartLegendVisualObject::RemoveAllEntries() {}

void CZynChartLegendVisualObject::OnContentCreated() {}

CZynSize CZynChartLegendVisualObject::GetLegendSize(BOOL withPadding, CZynGraphicsManager* manager)
{
    return {};
}

void CZynChartLegendVisualObject::RecalcLayout(CZynGraphicsManager* manager) {}

CZynSize CZynChartLegendVisualObject::CalcContentSize(CZynGraphicsManager* manager)
{
    return {};
}

CZynSize CZynChartLegendVisualObject::CalcTitleSize(CZynGraphicsManager* manager)
{
    return {};
}

void CZynChartLegendVisualObject::InvalidateLayout(BOOL redraw) {}

double CZynChartLegendVisualObject::GetColumnWidth(int index) const
{
    return 0;
}

BOOL CZynChartLegendVisualObject::HitTest(const CZynPoint& point, CZynChartLegendHitInfo* hit)
{
    return FALSE;
}

CZynChartLegendCell* CZynChartLegendVisualObject::FindCell(const CZynPoint& point) const
{
    return nullptr;
}

BOOL CZynChartLegendVisualObject::NotifyParent(UINT message, int button, const CZynPoint& point, BOOL useStoredHit)
{
    return FALSE;
}

BOOL CZynChartLegendVisualObject::ScrollByButton(const CZynPoint& point)
{
    return FALSE;
}

double CZynChartLegendVisualObject::GetScrollStep()
{
    return 0;
}

void CZynChartLegendVisualObject::OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) {}

void CZynChartLegendVisualObject::OnDrawBackground(CZynGraphicsManager* manager) {}

void CZynChartLegendVisualObject::OnFillBox(CZynGraphicsManager* manager) {}

void CZynChartLegendVisualObject::OnDrawTitle(CZynGraphicsManager* manager) {}

void CZynChartLegendVisualObject::OnDrawBorder(CZynGraphicsManager* manager) {}

void CZynChartLegendVisualObject::OnDrawEntries(CZynGraphicsManager* manager) {}

void CZynChartLegendVisualObject::OnDrawTitleSeparator(CZynGraphicsManager* manager) {}

void CZynChartLegendVisualObject::OnDrawGridLines(CZynGraphicsManager* manager) {}

void CZynChartLegendVisualObject::OnAfterDraw(CZynGraphicsManager* manager, DWORD passes) {}

void CZynChartLegendVisualObject::SetRect(const CZynRect& rect, BOOL redraw)
{
    CZynBaseVisualObject::SetRect(rect, redraw);
}

void CZynChartLegendVisualObject::SetScaleRatio(const CZynSize& previous) {}

BOOL CZynChartLegendVisualObject::OnMouseDown(int button, const CZynPoint& point)
{
    return FALSE;
}

void CZynChartLegendVisualObject::OnMouseUp(int button, const CZynPoint& point) {}

void CZynChartLegendVisualObject::OnMouseLeave() {}

void CZynChartLegendVisualObject::IsScrollPoint(int timerId, const CZynPoint& point) {}

HRESULT CZynChartLegendVisualObject::get_accName(VARIANT child, BSTR* name)
{
    return S_FALSE;
}
