#include "visual/gauges/ZynGaugeImpl.h"

IMPLEMENT_DYNAMIC(CZynGaugeImpl, CZynBaseVisualObject)

CZynGaugeImpl::CZynGaugeImpl() = default;

CZynGaugeImpl::~CZynGaugeImpl()
{
    for (CZynGaugeColoredRangeObject* range : m_ranges)
        delete range;
    for (CZynGaugeScaleObject* scale : m_scales)
        delete scale;
    for (CZynGaugeLevelBarObject* bar : m_levelBars)
        delete bar;
}

// --- Labels and pointers

CZynSize CZynGaugeImpl::GetLabelSize(CZynGraphicsManager* manager, const CString& text, const CZynTextFormat& format)
{
    return manager->GetTextSize(text, format);
}

void CZynGaugeImpl::DrawLabel(CZynGraphicsManager*, const CZynTextFormat&, const CZynRect&, const CString&, double, int,
                              const CZynBrush&)
{
}

void CZynGaugeImpl::DrawPointer(CZynGraphicsManager*, const CZynPointsArray&, const CZynPointsArray&, int,
                                const CZynBrush&, const CZynBrush&)
{
}

void CZynGaugeImpl::SetTextFormat(const CZynTextFormat& format)
{
    m_textFormat = format;
    SetDirty(TRUE);
}

// --- Scales

CZynGaugeScaleObject* CZynGaugeImpl::GetScale(int scale) const
{
    return scale >= 0 && scale < int(m_scales.size()) ? m_scales[scale] : nullptr;
}

BOOL CZynGaugeImpl::RemoveScale(int, BOOL)
{
    return FALSE;
}

void CZynGaugeImpl::SetScaleRange(double, double, int) {}

// --- Ranges and level bars

int CZynGaugeImpl::AddColoredRange(double, double, const CZynBrush&, const CZynBrush&, int, double, double, double,
                                   const CZynBrush&, const CZynBrush&, const CZynBrush&, BOOL)
{
    return -1;
}

int CZynGaugeImpl::AddLevelBar(const CZynBrush&, const CZynBrush&, const CZynBrush&, int, double, double, int, BOOL)
{
    return -1;
}

BOOL CZynGaugeImpl::SetLevelBarValue(double, int, UINT, BOOL)
{
    return FALSE;
}

// --- The rest

BOOL CZynGaugeImpl::NotifyOwner(UINT, double&, const CZynPoint&)
{
    return FALSE;
}

void CZynGaugeImpl::SetFrameSize(int size)
{
    m_nFrameSize = size;
    SetDirty(TRUE);
}

int CZynGaugeImpl::GetFrameSize() const
{
    return ScaleIntByDpi(this, m_nFrameSize);
}

void CZynGaugeImpl::SetCornerRadius(double radius, BOOL redraw)
{
    m_dblCornerRadius = radius;
    SetDirty(TRUE, redraw);
}

double CZynGaugeImpl::GetCornerRadius() const
{
    return ScaleDoubleByDpi(this, m_dblCornerRadius);
}

void CZynGaugeImpl::SetToolTip(LPCTSTR text, LPCTSTR description)
{
    m_strToolTip = text;
    m_strToolTipDescription = description;
}
