/*
 * Gives a gauge's scales, coloured ranges, level bars and pointers their copying and their colours
 * for each state, and works out a scale's tick marks. The state methods hand over to shared
 * templates that need only m_colors, m_states and m_nCurrentState, so pointers can use them
 * although they have another base class. A gauge and its parts must agree on the current state
 * number, and resizing takes it from the owner. Copying creates an object of the same runtime
 * class and then fills it field by field, so a new field must be added to CopyFrom as well.
 */
#include "visual/gauges/ZynGaugeParts.h"

#include <algorithm>
#include <cmath>

#include "visual/gauges/ZynGaugeImpl.h"

// The base is only known by type, while the others can also be created at run time, which
// CreateCopy relies on.
IMPLEMENT_DYNAMIC(CZynGaugePart, CObject)
IMPLEMENT_DYNCREATE(CZynGaugeScaleObject, CZynGaugePart)
IMPLEMENT_DYNCREATE(CZynGaugeColoredRangeObject, CZynGaugePart)
IMPLEMENT_DYNCREATE(CZynGaugeLevelBarObject, CZynGaugePart)
IMPLEMENT_DYNCREATE(CZynGaugeDataObject, CZynVisualDataObject)

namespace
{

// Every part keeps its colours in m_colors, those of the other states in m_states.

const CZynBaseVisualObject* OwnerOf(const CZynGaugePart& part)
{
    // These two overloads hide from the templates that parts and pointers keep their owner in
    // different members.
    return part.m_pGauge;
}

const CZynBaseVisualObject* OwnerOf(const CZynGaugeDataObject& pointer)
{
    return pointer.m_pOwner;
}

template <class Part>
BOOL SelectState(Part& part, int state)
{
    const CZynBaseVisualObject* owner = OwnerOf(part);
    // Select still needs the old state number along with the colours in use, so m_nCurrentState
    // changes only after it has succeeded. A part without an owner counts as not being edited.
    if (!part.m_states.Select(state, part.m_nCurrentState, part.m_colors, owner && owner->IsEditMode()))
        return FALSE;
    part.m_nCurrentState = state;
    return TRUE;
}

template <class Part>
BOOL DropState(Part& part, int state)
{
    if (!part.m_states.Remove(state, part.m_nCurrentState))
        return FALSE;
    // The states behind the removed one move down. With state 2 current, removing 1 makes it state
    // 1 with the same look, while removing 3 changes nothing.
    if (state < part.m_nCurrentState)
        part.m_nCurrentState--;
    return TRUE;
}

template <class Part>
void ResizeStates(Part& part, int count)
{
    if (count <= 0 || count == int(part.m_states.looks.size()))
        return;
    part.m_states.SetCount(count, part.m_colors);
    // The owner's number is taken as it is, so the owner has to settle its own current state
    // before it resizes its parts. A part without an owner keeps its number.
    if (const CZynBaseVisualObject* owner = OwnerOf(part))
        part.m_nCurrentState = owner->m_nCurrentState;
}

}

// --- What all parts have

void CZynGaugePart::CopyBase(const CZynGaugePart& other)
{
    // The copy refers to the source's gauge until someone sets another one.
    m_pGauge = other.m_pGauge;
    m_nCurrentState = other.m_nCurrentState;
    m_dblOffset = other.m_dblOffset;
}

// --- Scale

CZynGaugeScaleObject* CZynGaugeScaleObject::CreateCopy() const
{
    // The runtime class is that of the actual object, not of this method's class. The new object
    // belongs to the caller.
    auto* copy = static_cast<CZynGaugeScaleObject*>(GetRuntimeClass()->CreateObject());
    copy->CopyFrom(*this);
    return copy;
}

void CZynGaugeScaleObject::CopyFrom(const CZynGaugePart& other)
{
    // The kind is checked before the cast below; a part of another kind leaves this one unchanged.
    if (&other == this || !other.IsKindOf(RUNTIME_CLASS(CZynGaugeScaleObject)))
        return;
    CopyBase(other);
    auto& source = static_cast<const CZynGaugeScaleObject&>(other);
    m_dblStart = source.m_dblStart;
    m_dblFinish = source.m_dblFinish;
    m_dblStep = source.m_dblStep;
    m_dblMinorTickSize = source.m_dblMinorTickSize;
    m_dblMajorTickSize = source.m_dblMajorTickSize;
    m_dblMajorTickStep = source.m_dblMajorTickStep;
    m_strLabelFormat = source.m_strLabelFormat;
    m_nMinorTickStyle = source.m_nMinorTickStyle;
    m_nMajorTickStyle = source.m_nMajorTickStyle;
    m_nMinorTickPosition = source.m_nMinorTickPosition;
    m_colors = source.m_colors;
    m_states = source.m_states;
}

BOOL CZynGaugeScaleObject::SetCurrentState(int state)
{
    return SelectState(*this, state);
}

int CZynGaugeScaleObject::AddState(int from)
{
    return m_states.Add(from, m_colors);
}

BOOL CZynGaugeScaleObject::RemoveState(int state)
{
    return DropState(*this, state);
}

void CZynGaugeScaleObject::SaveCurrentState()
{
    m_states.Save(m_nCurrentState, m_colors);
}

void CZynGaugeScaleObject::SetStatesCount(int count)
{
    ResizeStates(*this, count);
}

double CZynGaugeScaleObject::Clamp(double value) const
{
    // A scale may run downwards, and std::clamp needs the lower bound first, so start and finish
    // cannot be passed directly. From 100 to 0, a value of 120 becomes 100.
    return std::clamp(value, GetLowest(), GetHighest());
}

// Counted, not added up: the last one would be lost, and a tiny step must end somewhere.
std::vector<CZynGaugeTick> CZynGaugeScaleObject::GetTicks() const
{
    constexpr double Most = 5000;
    const double span = m_dblFinish - m_dblStart, step = std::abs(m_dblStep);
    std::vector<CZynGaugeTick> ticks;
    // Written this way round, the test also catches a step that is not a number. Such a step, a
    // zero one or an infinite count gives no marks.
    if (!(step > 0) || !std::isfinite(span / step))
        return ticks;
    // Saved with six decimals, a step may have grown a little; the last mark stays.
    const double steps = std::abs(span) / step, most = std::abs(span) / std::max(step - 5e-7, step * 0.999);
    // From 0 to 1, a sixth saved as 0.166667 fits only 5.99999 times; the slightly smaller step
    // makes it 6.000006, so mark 6 stays and Clamp brings it back to 1. From 0 to 10 by 4, the
    // floor gives 2 where rounding alone would give 3. Rounding in turn keeps the slack from
    // adding marks when there are very many.
    const int last = int(std::min({std::floor(most + 1e-6), std::round(steps), Most}));
    // Counted in whole tick marks, so 0.4 becomes 0, which leaves only the marks at the ends major
    // and avoids a division by zero below.
    const long majorStep = std::lround(std::clamp(m_dblMajorTickStep, 0.0, Most));
    for (int i = 0; i <= last; ++i) {
        double value = Clamp(m_dblStart + (span < 0 ? -i : i) * step);
        if (std::abs(value) < step * 1e-6)
            value = 0; // not "-0"
        // From 0 to 100 by 10 with every fourth major, these are 0, 40, 80 and 100. From 100 to 0
        // they are 100, 60 and 20, as the last mark gets no special treatment there.
        const BOOL isMajor = i == 0 || (i == last && span > 0) || (majorStep && i % majorStep == 0);
        ticks.push_back({value, isMajor});
    }
    return ticks;
}

// --- Coloured range

CZynGaugeColoredRangeObject* CZynGaugeColoredRangeObject::CreateCopy() const
{
    auto* copy = static_cast<CZynGaugeColoredRangeObject*>(GetRuntimeClass()->CreateObject());
    copy->CopyFrom(*this);
    return copy;
}

void CZynGaugeColoredRangeObject::CopyFrom(const CZynGaugePart& other)
{
    if (&other == this || !other.IsKindOf(RUNTIME_CLASS(CZynGaugeColoredRangeObject)))
        return;
    CopyBase(other);
    auto& source = static_cast<const CZynGaugeColoredRangeObject&>(other);
    // Copied as an index: in another gauge it means whichever scale has that place.
    m_nScale = source.m_nScale;
    m_dblStart = source.m_dblStart;
    m_dblFinish = source.m_dblFinish;
    m_dblStartWidth = source.m_dblStartWidth;
    m_dblFinishWidth = source.m_dblFinishWidth;
    m_colors = source.m_colors;
    m_states = source.m_states;
}

BOOL CZynGaugeColoredRangeObject::SetCurrentState(int state)
{
    return SelectState(*this, state);
}

int CZynGaugeColoredRangeObject::AddState(int from)
{
    return m_states.Add(from, m_colors);
}

BOOL CZynGaugeColoredRangeObject::RemoveState(int state)
{
    return DropState(*this, state);
}

void CZynGaugeColoredRangeObject::SaveCurrentState()
{
    m_states.Save(m_nCurrentState, m_colors);
}

void CZynGaugeColoredRangeObject::SetStatesCount(int count)
{
    ResizeStates(*this, count);
}

// --- Level bar

CZynGaugeLevelBarObject* CZynGaugeLevelBarObject::CreateCopy() const
{
    auto* copy = static_cast<CZynGaugeLevelBarObject*>(GetRuntimeClass()->CreateObject());
    copy->CopyFrom(*this);
    return copy;
}

void CZynGaugeLevelBarObject::CopyFrom(const CZynGaugePart& other)
{
    if (&other == this || !other.IsKindOf(RUNTIME_CLASS(CZynGaugeLevelBarObject)))
        return;
    CopyBase(other);
    auto& source = static_cast<const CZynGaugeLevelBarObject&>(other);
    m_nScale = source.m_nScale;
    m_nStyle = source.m_nStyle;
    // A running animation is not copied, so the copy shows this value at once.
    m_dblValue = source.m_dblValue;
    m_dblWidth = source.m_dblWidth;
    m_colors = source.m_colors;
    m_states = source.m_states;
}

BOOL CZynGaugeLevelBarObject::SetCurrentState(int state)
{
    return SelectState(*this, state);
}

int CZynGaugeLevelBarObject::AddState(int from)
{
    return m_states.Add(from, m_colors);
}

BOOL CZynGaugeLevelBarObject::RemoveState(int state)
{
    return DropState(*this, state);
}

void CZynGaugeLevelBarObject::SaveCurrentState()
{
    m_states.Save(m_nCurrentState, m_colors);
}

void CZynGaugeLevelBarObject::SetStatesCount(int count)
{
    ResizeStates(*this, count);
}

// --- Pointer

CZynGaugeDataObject* CZynGaugeDataObject::CreateCopy() const
{
    auto* copy = static_cast<CZynGaugeDataObject*>(GetRuntimeClass()->CreateObject());
    copy->CopyFrom(*this);
    return copy;
}

void CZynGaugeDataObject::CopyFrom(const CZynVisualDataObject& other)
{
    if (&other == this || !other.IsKindOf(RUNTIME_CLASS(CZynGaugeDataObject)))
        return;
    // The base class copies its own data first. The state number follows by hand, because CopyBase
    // serves only the parts derived from CZynGaugePart.
    CZynVisualDataObject::CopyFrom(other);
    auto& source = static_cast<const CZynGaugeDataObject&>(other);
    m_nScale = source.m_nScale;
    m_nCurrentState = source.m_nCurrentState;
    m_colors = source.m_colors;
    m_states = source.m_states;
}

BOOL CZynGaugeDataObject::SetCurrentState(int state)
{
    return SelectState(*this, state);
}

int CZynGaugeDataObject::AddState(int from)
{
    return m_states.Add(from, m_colors);
}

BOOL CZynGaugeDataObject::RemoveState(int state)
{
    return DropState(*this, state);
}

void CZynGaugeDataObject::SaveCurrentState()
{
    m_states.Save(m_nCurrentState, m_colors);
}

void CZynGaugeDataObject::SetStatesCount(int count)
{
    ResizeStates(*this, count);
}

// While the bar is moving, this is the value on the way rather than the stored one.
double CZynGaugeLevelBarObject::GetShownValue() const
{
    return m_animation.IsRunning() ? m_animation.GetValue() : m_dblValue;
}

void CZynGaugeLevelBarObject::Animation::OnAnimationValueChanged(double, double)
{
    // The new values are not needed here: redrawing is enough, since GetShownValue asks the
    // animation itself. A bar without a gauge has nothing to redraw.
    if (m_bar.m_pGauge)
        m_bar.m_pGauge->Invalidate();
}
