// Not drawn yet: lines, ranges and texts can be made, and nobody sees them.

#include "charts/objects/ZynChartObject.h"

IMPLEMENT_DYNCREATE(CZynChartObject, CObject)
IMPLEMENT_DYNCREATE(CZynChartLineObject, CZynChartObject)
IMPLEMENT_DYNCREATE(CZynChartRangeObject, CZynChartObject)
IMPLEMENT_DYNCREATE(CZynChartTextObject, CZynChartObject)
IMPLEMENT_DYNCREATE(CZynChartAxisMarkObject, CZynChartObject)

CZynChartObject::CZynChartObject() = default;

CZynChartObject::~CZynChartObject() = default;

BOOL CZynChartObject::HitTest(const CZynPoint& point)
{
    return FALSE;
}

void CZynChartObject::OnCalcScreenPoints(CZynGraphicsManager* manager) {}

void CZynChartObject::OnDraw(CZynGraphicsManager* manager, const CZynRect& area) {}

void CZynChartObject::SetScaleRatio(const CZynSize& ratio, BOOL redraw) {}

BOOL CZynChartObject::GetToolTip(const CZynPoint& point, CString& text, CString& description)
{
    return FALSE;
}

CZynRect CZynChartObject::GetReferenceRect()
{
    return {};
}

CZynSize CZynChartObject::CalcTextSize(CZynGraphicsManager* manager)
{
    return {};
}

void CZynChartObject::OnDrawShape(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartObject::OnDrawText(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartObject::SetThumbnailMode(BOOL on, double fontScale) {}

BOOL CZynChartObject::HasCoordinates() const
{
    return FALSE;
}

BOOL CZynChartLineObject::HitTest(const CZynPoint& point)
{
    return FALSE;
}

void CZynChartLineObject::OnDrawShape(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartTextObject::OnDrawShape(CZynGraphicsManager* manager, const CZynRect& rect) {}
