#include "visual/gauges/ZynCircularGaugeImpl.h"

#include "visual/ZynVisualContainer.h"

IMPLEMENT_DYNCREATE(CZynCircularGaugeScale, CZynGaugeScaleObject)
IMPLEMENT_DYNCREATE(CZynCircularGaugePointer, CZynGaugeDataObject)
IMPLEMENT_DYNCREATE(CZynCircularGaugeImpl, CZynGaugeImpl)

CZynCircularGaugeImpl::CZynCircularGaugeImpl(CZynVisualContainer* container)
{
    if (container)
        container->AddObject(this);
}

CZynCircularGaugeImpl::~CZynCircularGaugeImpl() = default;

void CZynCircularGaugeImpl::OnDraw(CZynGraphicsManager*, const CZynRect&, DWORD) {}

CZynSize CZynCircularGaugeImpl::GetDefaultSize(CZynGraphicsManager*, CZynGaugeImpl*)
{
    return {};
}

// --- Scales and pointers

CZynCircularGaugeScale* CZynCircularGaugeImpl::GetScale(int scale) const
{
    return static_cast<CZynCircularGaugeScale*>(CZynGaugeImpl::GetScale(scale));
}

int CZynCircularGaugeImpl::AddScale()
{
    return -1;
}

int CZynCircularGaugeImpl::AddPointer(const CZynCircularGaugePointer&, int, BOOL)
{
    return -1;
}

BOOL CZynCircularGaugeImpl::ModifyPointer(int, const CZynCircularGaugePointer&, BOOL)
{
    return FALSE;
}

BOOL CZynCircularGaugeImpl::RemovePointer(int, BOOL)
{
    return FALSE;
}

// --- Gauges inside it

void CZynCircularGaugeImpl::AddSubGauge(CZynGaugeImpl*, int, const CZynSize&, const CZynPoint&, BOOL) {}

void CZynCircularGaugeImpl::RemoveAllSubGauges() {}

CZynGaugeImpl* CZynCircularGaugeImpl::GetSubGauge(int index) const
{
    return index >= 0 && index < GetSubGaugesCount() ? m_subGauges[index] : nullptr;
}

void CZynCircularGaugeImpl::ResetGeometries() {}

// --- Overridden by other dials

void CZynCircularGaugeImpl::SetScaleRangeEx(double, double, double, BOOL, BOOL, int) {}

void CZynCircularGaugeImpl::DrawGeometryPart(CZynGraphicsManager*, const CZynComplexGeometry&, const CZynBrush&,
                                             const CZynBrush&, double, BOOL)
{
}

BOOL CZynCircularGaugeImpl::CreateLevelBarGeometry(const CZynPoint&, double, BOOL, CZynComplexGeometry&, double, double,
                                                   int, double)
{
    return FALSE;
}
