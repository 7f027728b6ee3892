/*
 * Gives an effect a color and size for each state and tells whether it can be drawn.
 */
#include "visual/ZynVisualEffect.h"

BOOL CZynVisualEffect::IsVisible(const CZynGraphicsManager* manager) const
{
    return IsOn() && manager && (manager->GetCapabilities() & ZynCanDrawEffects);
}

CZynVisualEffect CZynVisualEffect::GetForState(int state) const
{
    CZynVisualEffect effect = *this;
    // A state without a look of its own keeps the present color and size.
    if (m_states.Has(state)) {
        effect.m_color = m_states.looks[state].color;
        effect.m_dblSize = m_states.looks[state].size;
    }
    return effect;
}

BOOL CZynVisualEffect::SetCurrentState(int state, int current, BOOL saveFirst)
{
    // Goes in as the present look and comes back as the chosen one.
    CZynVisualEffectState look = GetLook();
    if (!m_states.Select(state, current, look, saveFirst))
        return FALSE;
    m_color = look.color;
    m_dblSize = look.size;
    return TRUE;
}
