// A gauge's values, looks and sizes.

#include "visual/gauges/ZynGaugeImpl.h"

#include <cmath>

#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"

IMPLEMENT_DYNAMIC(CZynGaugeImpl, CZynBaseVisualObject)

namespace
{

// The list is emptied before the first delete, so anything that looks at it meanwhile finds no
// pointers to deleted parts.
template <class Part>
void DeleteAll(std::vector<Part*>& parts)
{
    for (Part* part : std::exchange(parts, {}))
        delete part;
}

// Must equal the number of entries in GetEffect's array, since the loops over the effects run up
// to it.
constexpr int EffectsCount = 4;

}

CZynGaugeImpl::CZynGaugeImpl()
{
    // Named with its class because a constructor can't reach an override in a derived class
    // anyway.
    CZynGaugeImpl::ResetTextFormat();
}

CZynGaugeImpl::~CZynGaugeImpl()
{
    // The gauge owns these three lists. The data objects in m_arData are not deleted here.
    DeleteAll(m_ranges);
    DeleteAll(m_scales);
    DeleteAll(m_levelBars);
}

const std::vector<CZynGaugeImpl*>& CZynGaugeImpl::GetSubGauges() const
{
    // Static, so that the reference returned stays valid after the call.
    static const std::vector<CZynGaugeImpl*> none;
    return none;
}

// What a host gauge keeps of this one's picture is out of date with it.
void CZynGaugeImpl::SetDirty(BOOL dirty, BOOL redraw)
{
    // SetValue sets this flag while it works. A new value moves only the pointer, so calls that
    // come in meanwhile neither discard the static picture nor mark it as up to date.
    if (m_bSettingValue)
        return;
    m_bDirty = dirty;
    if (dirty) {
        m_image.Destroy();
        // Being dirty spreads up to the host gauge, and only from a gauge with a static part;
        // being clean spreads down to the sub-gauges.
        if (m_pParentGauge && HasStaticPart())
            m_pParentGauge->SetDirty(TRUE);
    } else {
        for (CZynGaugeImpl* gauge : GetSubGauges())
            gauge->SetDirty(FALSE);
    }
    if (dirty && redraw)
        Invalidate();
}

// --- Values

CZynGaugeDataObject* CZynGaugeImpl::GetPointer(int pointer) const
{
    // Null stands for an index out of range as well as for data that is no gauge pointer, so
    // callers test the result once.
    return pointer >= 0 && pointer < int(m_arData.size()) ? dynamic_cast<CZynGaugeDataObject*>(m_arData[pointer])
                                                          : nullptr;
}

// Returns the index that AddData gave the pointer.
int CZynGaugeImpl::AdoptPointer(CZynGaugeDataObject* pointer, int scale, BOOL redraw)
{
    const int added = AddData(pointer);
    // The new pointer gets as many colour states as the gauge has, and the same current one, so
    // that later state changes find the same index in both.
    pointer->SetStatesCount(GetStatesCount());
    pointer->m_nCurrentState = m_nCurrentState;
    pointer->m_nScale = scale;
    // A new pointer rests at the start of its scale, which need not be 0.
    pointer->m_dblValue = GetScaleStart(scale);
    if (redraw)
        Invalidate();
    return added;
}

BOOL CZynGaugeImpl::SetValue(double value, int pointer, UINT animationTime, BOOL redraw)
{
    const CZynGaugeDataObject* data = GetPointer(pointer);
    const CZynGaugeScaleObject* scale = data ? GetScale(data->m_nScale) : nullptr;
    // A value off the scale is refused, not moved to the nearest end.
    if (!scale || !scale->Contains(value))
        return FALSE;
    // The shown value is compared too. If a pointer is on its way to 50 and shows 30, setting 50
    // again is not skipped, so a call without animation can still take effect.
    if (value == data->m_dblValue && value == data->GetShownValue() && !m_bDirty)
        return TRUE;
    // Makes SetDirty do nothing until this method returns, which keeps the static picture.
    CZynValueScope setting(m_bSettingValue, TRUE);
    // Told not to redraw, since the redraw follows here once the value is set.
    const BOOL done = CZynBaseVisualObject::SetValue(value, pointer, animationTime, FALSE);
    if (redraw)
        Invalidate();
    return done;
}

double CZynGaugeImpl::GetValueSpan(int pointer)
{
    const CZynGaugeDataObject* data = GetPointer(pointer);
    const CZynGaugeScaleObject* scale = data ? GetScale(data->m_nScale) : nullptr;
    // Zero if the pointer or its scale is missing.
    return scale ? std::abs(scale->m_dblFinish - scale->m_dblStart) : 0; // it may run downwards
}

BOOL CZynGaugeImpl::SetLevelBarValue(double value, int index, UINT animationTime, BOOL redraw)
{
    CZynGaugeLevelBarObject* bar = GetLevelBar(index);
    const CZynGaugeScaleObject* scale = bar ? GetScale(bar->m_nScale) : nullptr;
    if (!scale || !scale->Contains(value))
        return FALSE;
    // Read before the animation stops, so that a new one goes on from where the bar is seen now.
    const double shown = bar->GetShownValue();
    bar->GetAnimation().Stop();
    bar->m_dblValue = value;
    // animationTime counts milliseconds for every ten units of the scale: 100 over a span of 100
    // gives 100 * 100 * 0.0001 = 1 second. The whole span counts, not the way to go, so short
    // moves take as long as long ones.
    const double seconds = std::abs(scale->m_dblFinish - scale->m_dblStart) * animationTime * 0.0001;
    // Without a duration the bar jumps, as its value is already set.
    if (seconds > 0)
        bar->GetAnimation().Start(shown, value, seconds, CZynAnimationController::AccelerateDecelerate);
    if (redraw)
        Invalidate();
    return TRUE;
}

void CZynGaugeImpl::StopAnimation()
{
    CZynBaseVisualObject::StopAnimation();
    for (CZynGaugeLevelBarObject* bar : m_levelBars)
        bar->GetAnimation().Stop();
    // Sub-gauges do the same for their own, to any depth.
    for (CZynGaugeImpl* gauge : GetSubGauges())
        gauge->StopAnimation();
}

// --- Copies

CZynBaseVisualObject* CZynGaugeImpl::CreateCopy() const
{
    // Goes by the runtime class, so the copy has the type of the object itself. A class declared
    // without dynamic creation gives null, and so does this method. The caller owns the result.
    CObject* object = GetRuntimeClass()->CreateObject();
    auto* copy = dynamic_cast<CZynGaugeImpl*>(object);
    if (copy)
        copy->CopyFrom(*this);
    else
        delete object;
    return copy;
}

void CZynGaugeImpl::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynBaseVisualObject::CopyFrom(other);
    auto* source = dynamic_cast<const CZynGaugeImpl*>(&other);
    // Leaves before the lists are emptied: a gauge copied onto itself would delete the very parts
    // it is to copy. From an object that is no gauge, only the base part is taken.
    if (!source || source == this)
        return;
    RemoveAllColoredRanges();
    RemoveAllLevelBars();
    RemoveAllScales();
    // The parts are copied, not shared, because each gauge deletes its own; each copy must then
    // point back to this gauge instead of the source.
    auto take = [this](auto& parts, const auto& sources) {
        for (const auto* part : sources) {
            parts.push_back(part->CreateCopy());
            parts.back()->m_pGauge = this;
        }
    };
    take(m_scales, source->m_scales);
    take(m_ranges, source->m_ranges);
    take(m_levelBars, source->m_levelBars);
    m_brFill = source->m_brFill;
    m_effect = source->m_effect;
    m_effects = source->m_effects;
    m_textFormat = source->m_textFormat;
    m_bTextFormatFromOwner = source->m_bTextFormatFromOwner;
    m_bKeepFontSize = source->m_bKeepFontSize;
    m_brPointerShadow = source->m_brPointerShadow;
    m_nSubGaugePosition = source->m_nSubGaugePosition;
    m_szSubGauge = source->m_szSubGauge;
    m_ptSubGaugeOffset = source->m_ptSubGaugeOffset;
    m_nFrameSize = source->m_nFrameSize;
    m_dblCornerRadius = source->m_dblCornerRadius;
    m_strToolTip = source->m_strToolTip;
    m_strToolTipDescription = source->m_strToolTipDescription;
}

// --- Font, zoom, resolution

void CZynGaugeImpl::SetTextFormat(const CZynTextFormat& format)
{
    m_textFormat = format;
    // From now on OnValueChanged leaves the font alone.
    m_bTextFormatFromOwner = FALSE;
    SetDirty(TRUE);
}

void CZynGaugeImpl::ResetTextFormat()
{
    LOGFONT bold{};
    CZynCommonTools::GetBoldFont(m_pOwnerWnd)->GetLogFont(&bold);
    m_textFormat.CreateFromLogFont(bold);
    m_textFormat.SetParagraphAlignment(ZynParagraphCenter);
    // The owner's font size follows the gauge's scale unless the size is to be kept.
    if (!m_bKeepFontSize)
        m_textFormat.ScaleFontSize(GetScale());
}

void CZynGaugeImpl::OnValueChanged()
{
    // Reads no value: it rebuilds a text format that still comes from the owner, and passes the
    // call on to the sub-gauges.
    if (m_bTextFormatFromOwner) {
        ResetTextFormat();
        SetDirty(TRUE);
    }
    for (CZynGaugeImpl* gauge : GetSubGauges())
        gauge->OnValueChanged();
}

void CZynGaugeImpl::SetScaleRatio(const CZynSize&)
{
    // The ratio passed in is not used; the font follows GetScale.
    if (!m_bKeepFontSize)
        m_textFormat.ScaleFontSize(GetScale());
    SetDirty(TRUE);
}

void CZynGaugeImpl::OnChangeDPI(UINT dpi)
{
    CZynBaseVisualObject::OnChangeDPI(dpi);
    if (!m_bKeepFontSize && m_nDpi) {
        m_textFormat.SetFontSize(m_textFormat.GetUnscaledFontSize() * float(dpi) / float(m_nDpi));
        m_textFormat.ScaleFontSize(GetScale());
    }
    SetDirty(TRUE);
}

void CZynGaugeImpl::SetFrameSize(int size)
{
    // Kept unscaled, while GetFrameSize returns it scaled for the resolution. Passing the getter's
    // result back in would scale it twice. The corner radius works the same way.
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

// --- The looks of the container's colour themes

template <class Act>
void CZynGaugeImpl::ForEachPart(Act act)
{
    // The action meets five types, sub-gauges among them, so it must be a generic lambda that
    // calls only what they all have. Data that is no gauge pointer is skipped.
    for (int i = 0; i < int(m_arData.size()); ++i) {
        if (CZynGaugeDataObject* pointer = GetPointer(i))
            act(*pointer);
    }
    for (CZynGaugeColoredRangeObject* range : m_ranges)
        act(*range);
    for (CZynGaugeScaleObject* scale : m_scales)
        act(*scale);
    for (CZynGaugeLevelBarObject* bar : m_levelBars)
        act(*bar);
    for (CZynGaugeImpl* gauge : GetSubGauges())
        act(*gauge);
}

CZynVisualEffect* CZynGaugeImpl::GetEffect(int index)
{
    CZynVisualEffect* effects[EffectsCount] = {&m_effects.pointer, &m_effects.label, &m_effects.tickMark,
                                               &m_effects.cap};
    // The index is not checked; callers stay below EffectsCount.
    return effects[index];
}

int CZynGaugeImpl::GetStatesCount() const
{
    // GetColorStates is not const, but the list is only read here. A gauge without one counts as
    // having no states.
    const CZynGaugeColorStates* colors = const_cast<CZynGaugeImpl*>(this)->GetColorStates();
    return colors ? colors->GetCount() : 0;
}

BOOL CZynGaugeImpl::SetCurrentState(int state, BOOL redraw)
{
    // Without colour states the count is 0, so any state is refused.
    if (state < 0 || state >= GetStatesCount())
        return FALSE;
    if (state != m_nCurrentState) {
        // The colours and effects need the old state as well as the new one, so m_nCurrentState
        // changes only after them.
        GetColorStates()->SelectState(state, m_nCurrentState, IsEditMode());
        for (int i = 0; i < EffectsCount; ++i)
            GetEffect(i)->SetCurrentState(state, m_nCurrentState, IsEditMode());
        CZynBaseVisualObject::SetCurrentState(state);
        m_nCurrentState = state;
        OnColorsChanged();
    }
    // Done even if the gauge is already in this state, which brings along parts that are not.
    ForEachPart([state](auto& part) { part.SetCurrentState(state); });
    SetDirty(TRUE, redraw);
    return TRUE;
}

int CZynGaugeImpl::AddState(int from)
{
    CZynGaugeColorStates* colors = GetColorStates();
    // -1 tells the caller that this gauge keeps no states.
    if (!colors)
        return -1;
    CZynBaseVisualObject::AddState(from);
    for (int i = 0; i < EffectsCount; ++i)
        GetEffect(i)->AddState(from);
    ForEachPart([from](auto& part) { part.AddState(from); });
    return colors->AddState(from);
}

BOOL CZynGaugeImpl::RemoveState(int state)
{
    // The state in use can't be removed; another must be selected first.
    if (state < 0 || state >= GetStatesCount() || state == m_nCurrentState)
        return FALSE;
    GetColorStates()->RemoveState(state, m_nCurrentState);
    CZynBaseVisualObject::RemoveState(state);
    for (int i = 0; i < EffectsCount; ++i)
        GetEffect(i)->RemoveState(state, m_nCurrentState);
    ForEachPart([state](auto& part) { part.RemoveState(state); });
    // The states behind the removed one move down: with state 3 in use, removing 1 makes it state
    // 2. This comes last, as the calls above need the old index.
    if (state < m_nCurrentState)
        m_nCurrentState--;
    return TRUE;
}

void CZynGaugeImpl::SaveCurrentState()
{
    // Stores the present looks under the current index in all places that keep states: the base,
    // the colours, the effects and the parts.
    CZynBaseVisualObject::SaveCurrentState();
    if (CZynGaugeColorStates* colors = GetColorStates())
        colors->SaveState(m_nCurrentState);
    for (int i = 0; i < EffectsCount; ++i)
        GetEffect(i)->SaveState(m_nCurrentState);
    ForEachPart([](auto& part) { part.SaveCurrentState(); });
}

void CZynGaugeImpl::SetStatesCount(int count)
{
    CZynGaugeColorStates* colors = GetColorStates();
    // A gauge must keep at least one state, so 0 and less are ignored.
    if (!colors || count <= 0 || count == colors->GetCount())
        return;
    CZynBaseVisualObject::SetStatesCount(count);
    colors->SetStatesCount(count);
    for (int i = 0; i < EffectsCount; ++i)
        GetEffect(i)->SetStatesCount(count);
    ForEachPart([count](auto& part) { part.SetStatesCount(count); });
}
