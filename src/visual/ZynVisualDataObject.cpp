/*
 * Keeps one value of a visual object and passes the steps and the end of its animation to the
 * owner. The owner is only invalidated, not painted at once; without one, the steps are dropped.
 */
#include "visual/ZynVisualDataObject.h"

#include "core/ZynCommonTools.h"
#include "visual/ZynBaseVisualObject.h"

IMPLEMENT_DYNAMIC(CZynVisualDataObject, CObject)

CZynVisualDataObject::CZynVisualDataObject() : m_nDpi(CZynCommonTools::GetSystemDpi()) {}

CZynVisualDataObject* CZynVisualDataObject::CreateCopy() const
{
    auto* copy = new CZynVisualDataObject;
    copy->CopyFrom(*this);
    return copy;
}

void CZynVisualDataObject::CopyFrom(const CZynVisualDataObject& other)
{
    // The animation isn't copied: a copy made during a move shows m_dblValue at once.
    m_dblValue = other.m_dblValue;
    m_pOwner = other.m_pOwner;
    m_nDpi = other.m_nDpi;
}

// Hundreds of values may move at the same time: they are painted together.
void CZynVisualDataObject::OnAnimationValueChanged(double)
{
    if (!m_pOwner)
        return;
    // The local stays valid even if the call clears m_pOwner.
    CZynBaseVisualObject* owner = m_pOwner;
    owner->OnAnimationValueChanged(this);
    owner->Invalidate();
}

void CZynVisualDataObject::OnAnimationFinished()
{
    if (!m_pOwner)
        return;
    CZynBaseVisualObject* owner = m_pOwner;
    owner->OnAnimationFinished(this);
    owner->Invalidate();
}

double CZynVisualDataObject::GetShownValue() const
{
    return m_animation.IsRunning() ? m_animation.GetValue() : m_dblValue;
}

double CZynVisualDataObject::ScaleByDpi(double value) const
{
    // Without an owner, 10 at 144 DPI gives 15.
    return m_pOwner ? CZynBaseVisualObject::ScaleDoubleByDpi(m_pOwner, value) : value * m_nDpi / 96;
}
