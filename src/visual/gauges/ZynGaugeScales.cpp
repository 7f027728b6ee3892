// The settings of a gauge's scales, ranges and level bars.

#include <cmath>

#include "visual/gauges/ZynGaugeImpl.h"

namespace
{

// An index below 0 or past the end gives null, and the getters and setters below rest on that:
// with 2 parts, 1 gives the second and 2 gives null.
template <class Part>
Part* At(const std::vector<Part*>& parts, int index)
{
    return index >= 0 && index < int(parts.size()) ? parts[index] : nullptr;
}

// Writes one field, picked by a pointer to member, and marks the gauge dirty; an index without a
// scale does neither. Owner is a parameter of its own because the type of &Scale::m_dblOffset
// names the base class CZynGaugePart, where that field is declared.
template <class Value, class Owner>
void Set(CZynGaugeImpl& gauge, int scale, Value Owner::*member, const Value& value)
{
    if (CZynGaugeScaleObject* object = gauge.GetScale(scale)) {
        object->*member = value;
        gauge.SetDirty(TRUE);
    }
}

// Value is deduced from the member and from the fallback alike, so the two types must agree
// exactly: 0.0 or -1.0 for a double field, -1 for an int one.
template <class Value, class Owner>
Value Get(const CZynGaugeImpl& gauge, int scale, Value Owner::*member, const Value& none)
{
    const CZynGaugeScaleObject* object = gauge.GetScale(scale);
    return object ? object->*member : none;
}

// Brushes sit one level deeper, in m_colors. The template above would match such a call too, but
// an ordinary function wins over a template that fits equally well.
void Set(CZynGaugeImpl& gauge, int scale, CZynBrush CZynGaugeScaleColors::*member, const CZynBrush& brush)
{
    if (CZynGaugeScaleObject* object = gauge.GetScale(scale)) {
        object->m_colors.*member = brush;
        gauge.SetDirty(TRUE);
    }
}

// A missing scale gives a default brush, which looks the same as a brush that was never set.
CZynBrush Get(const CZynGaugeImpl& gauge, int scale, CZynBrush CZynGaugeScaleColors::*member)
{
    const CZynGaugeScaleObject* object = gauge.GetScale(scale);
    return object ? object->m_colors.*member : CZynBrush();
}

using Scale = CZynGaugeScaleObject;
}

// --- Scales

CZynGaugeScaleObject* CZynGaugeImpl::GetScale(int scale) const
{
    return At(m_scales, scale);
}

// Takes ownership: RemoveScale and RemoveAllScales delete what is stored here, so the scale must
// come from new and belong to no other gauge. Its states are brought to the gauge's count before
// it joins the list. Returns its index.
int CZynGaugeImpl::AdoptScale(CZynGaugeScaleObject* scale)
{
    scale->m_pGauge = this;
    scale->SetStatesCount(GetStatesCount());
    m_scales.push_back(scale);
    SetDirty(TRUE);
    return GetScalesCount() - 1;
}

BOOL CZynGaugeImpl::RemoveScale(int scale, BOOL redraw)
{
    CZynGaugeScaleObject* object = GetScale(scale);
    if (!object)
        return FALSE;
    // Taken out before it is deleted, so the list holds no dead pointer. Scales behind it move
    // down by one: after removing 0 of 3, the old 1 is the new 0.
    m_scales.erase(m_scales.begin() + scale);
    delete object;
    SetDirty(TRUE, redraw);
    return TRUE;
}

void CZynGaugeImpl::RemoveAllScales(BOOL redraw)
{
    // The member is emptied first and the loop runs over the old list, so code that runs during a
    // deletion finds no scales.
    for (CZynGaugeScaleObject* scale : std::exchange(m_scales, {}))
        delete scale;
    SetDirty(TRUE, redraw);
}

void CZynGaugeImpl::SetScaleRange(double start, double finish, int scale)
{
    CZynGaugeScaleObject* object = GetScale(scale);
    if (!object)
        return;
    object->m_dblStart = start;
    object->m_dblFinish = finish;
    // Both ends are stored by now, so Clamp works with the new range. Pointers on other scales
    // keep their values, and GetPointer may give null.
    for (int i = 0; i < int(m_arData.size()); ++i) {
        CZynGaugeDataObject* pointer = GetPointer(i);
        if (pointer && pointer->m_nScale == scale)
            pointer->m_dblValue = object->Clamp(pointer->m_dblValue);
    }
    SetDirty(TRUE);
}

double CZynGaugeImpl::GetScaleStart(int scale) const
{
    return Get(*this, scale, &Scale::m_dblStart, 0.0);
}

double CZynGaugeImpl::GetScaleFinish(int scale) const
{
    return Get(*this, scale, &Scale::m_dblFinish, 0.0);
}

void CZynGaugeImpl::SetScaleStep(double step, int scale)
{
    // The sign is dropped, so -5 is stored as 5; start and finish alone set the direction.
    Set(*this, scale, &Scale::m_dblStep, std::abs(step));
}

double CZynGaugeImpl::GetScaleStep(int scale) const
{
    return Get(*this, scale, &Scale::m_dblStep, 0.0);
}

void CZynGaugeImpl::SetLabelFormat(const CString& format, int scale)
{
    Set(*this, scale, &Scale::m_strLabelFormat, format);
}

CString CZynGaugeImpl::GetLabelFormat(int scale) const
{
    return Get(*this, scale, &Scale::m_strLabelFormat, CString());
}

void CZynGaugeImpl::SetTickMarkSize(double size, BOOL major, int scale)
{
    Set(*this, scale, major ? &Scale::m_dblMajorTickSize : &Scale::m_dblMinorTickSize, size);
}

double CZynGaugeImpl::GetTickMarkSize(BOOL major, int scale) const
{
    // Sizes, styles, the major step and the minor position give -1 without a scale; start, finish,
    // step and offset give 0, which a real scale may hold too.
    return Get(*this, scale, major ? &Scale::m_dblMajorTickSize : &Scale::m_dblMinorTickSize, -1.0);
}

void CZynGaugeImpl::SetMajorTickMarkStep(double step, int scale)
{
    Set(*this, scale, &Scale::m_dblMajorTickStep, step);
}

double CZynGaugeImpl::GetMajorTickMarkStep(int scale) const
{
    return Get(*this, scale, &Scale::m_dblMajorTickStep, -1.0);
}

void CZynGaugeImpl::SetTickMarkStyle(int style, BOOL major, double size, int scale)
{
    Set(*this, scale, major ? &Scale::m_nMajorTickStyle : &Scale::m_nMinorTickStyle, style);
    // A negative size keeps the stored one, so that the style can change alone; 0 is a size and is
    // stored.
    if (size >= 0)
        SetTickMarkSize(size, major, scale);
}

int CZynGaugeImpl::GetTickMarkStyle(BOOL major, int scale) const
{
    return Get(*this, scale, major ? &Scale::m_nMajorTickStyle : &Scale::m_nMinorTickStyle, -1);
}

void CZynGaugeImpl::SetMinorTickMarkPosition(int position, int scale)
{
    Set(*this, scale, &Scale::m_nMinorTickPosition, position);
}

int CZynGaugeImpl::GetMinorTickMarkPosition(int scale) const
{
    return Get(*this, scale, &Scale::m_nMinorTickPosition, -1);
}

void CZynGaugeImpl::SetScaleOffsetFromFrame(double offset, int scale)
{
    Set(*this, scale, &Scale::m_dblOffset, offset);
}

double CZynGaugeImpl::GetScaleOffsetFromFrame(int scale) const
{
    return Get(*this, scale, &Scale::m_dblOffset, 0.0);
}

void CZynGaugeImpl::SetScaleFillBrush(const CZynBrush& brush, int scale)
{
    Set(*this, scale, &CZynGaugeScaleColors::fill, brush);
}

CZynBrush CZynGaugeImpl::GetScaleFillBrush(int scale) const
{
    return Get(*this, scale, &CZynGaugeScaleColors::fill);
}

void CZynGaugeImpl::SetScaleOutlineBrush(const CZynBrush& brush, int scale)
{
    Set(*this, scale, &CZynGaugeScaleColors::outline, brush);
}

CZynBrush CZynGaugeImpl::GetScaleOutlineBrush(int scale) const
{
    return Get(*this, scale, &CZynGaugeScaleColors::outline);
}

void CZynGaugeImpl::SetScaleTextBrush(const CZynBrush& brush, int scale)
{
    Set(*this, scale, &CZynGaugeScaleColors::text, brush);
}

CZynBrush CZynGaugeImpl::GetScaleTextBrush(int scale) const
{
    return Get(*this, scale, &CZynGaugeScaleColors::text);
}

void CZynGaugeImpl::SetTickMarkBrush(const CZynBrush& brush, BOOL major, int scale)
{
    Set(*this, scale, major ? &CZynGaugeScaleColors::majorTick : &CZynGaugeScaleColors::minorTick, brush);
}

CZynBrush CZynGaugeImpl::GetTickMarkBrush(BOOL major, int scale) const
{
    return Get(*this, scale, major ? &CZynGaugeScaleColors::majorTick : &CZynGaugeScaleColors::minorTick);
}

void CZynGaugeImpl::SetTickMarkOutlineBrush(const CZynBrush& brush, BOOL major, int scale)
{
    Set(*this, scale, major ? &CZynGaugeScaleColors::majorTickOutline : &CZynGaugeScaleColors::minorTickOutline, brush);
}

CZynBrush CZynGaugeImpl::GetTickMarkOutlineBrush(BOOL major, int scale) const
{
    return Get(*this, scale, major ? &CZynGaugeScaleColors::majorTickOutline : &CZynGaugeScaleColors::minorTickOutline);
}

// --- Ranges

int CZynGaugeImpl::AddColoredRange(double start, double finish, const CZynBrush& fill, const CZynBrush& outline,
                                   int scale, double startWidth, double finishWidth, double offset,
                                   const CZynBrush& text, const CZynBrush& tickOutline, const CZynBrush& tick,
                                   BOOL redraw)
{
    auto* range = new CZynGaugeColoredRangeObject;
    range->m_pGauge = this;
    range->m_nScale = scale;
    range->m_dblStart = start;
    range->m_dblFinish = finish;
    range->m_dblStartWidth = startWidth;
    range->m_dblFinishWidth = finishWidth;
    range->m_dblOffset = offset;
    // In the order of the struct, not of the parameters, where text comes before tickOutline and
    // tick.
    range->m_colors = {fill, outline, tick, tickOutline, text};
    range->SetStatesCount(GetStatesCount());
    m_ranges.push_back(range);
    SetDirty(TRUE, redraw);
    return int(m_ranges.size()) - 1;
}

void CZynGaugeImpl::RemoveAllColoredRanges(BOOL redraw)
{
    for (CZynGaugeColoredRangeObject* range : std::exchange(m_ranges, {}))
        delete range;
    SetDirty(TRUE, redraw);
}

// Returns the first match in the order of adding, so the earlier of two overlapping ranges wins:
// with 0 to 50 and then 50 to 100, the value 50 finds the first, as both ends count. The bits in
// with leave out ranges that lack the brushes asked for; 0 leaves out none. Null means no match.
CZynGaugeColoredRangeObject* CZynGaugeImpl::FindColoredRange(double value, int scale, DWORD with) const
{
    for (CZynGaugeColoredRangeObject* range : m_ranges) {
        const CZynGaugeColoredRangeColors& colors = range->m_colors;
        if ((with & RangeWithText) && colors.text.IsFullyEmpty())
            continue;
        // One of the two tick brushes is enough to keep a range in.
        if ((with & RangeWithTicks) && colors.tick.IsFullyEmpty() && colors.tickOutline.IsFullyEmpty())
            continue;
        if (range->m_nScale == scale && value >= std::min(range->m_dblStart, range->m_dblFinish) &&
            value <= std::max(range->m_dblStart, range->m_dblFinish))
            return range;
    }
    return nullptr;
}

// --- Level bars

int CZynGaugeImpl::AddLevelBar(const CZynBrush& fill, const CZynBrush& outline, const CZynBrush& value, int scale,
                               double width, double offset, int style, BOOL redraw)
{
    // The parameter named value is a brush; the number the bar shows stays at its initial 0 here.
    auto* bar = new CZynGaugeLevelBarObject;
    bar->m_pGauge = this;
    bar->m_nScale = scale;
    bar->m_nStyle = style;
    bar->m_dblWidth = width;
    bar->m_dblOffset = offset;
    bar->m_colors = {fill, value, outline};
    bar->SetStatesCount(GetStatesCount());
    m_levelBars.push_back(bar);
    SetDirty(TRUE, redraw);
    return int(m_levelBars.size()) - 1;
}

void CZynGaugeImpl::RemoveAllLevelBars(BOOL redraw)
{
    for (CZynGaugeLevelBarObject* bar : std::exchange(m_levelBars, {}))
        delete bar;
    SetDirty(TRUE, redraw);
}

CZynGaugeLevelBarObject* CZynGaugeImpl::GetLevelBar(int bar) const
{
    return At(m_levelBars, bar);
}
