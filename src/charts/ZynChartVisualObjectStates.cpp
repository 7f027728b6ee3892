// Sets of colours that a chart can change between, and those of the application's theme.

#include "charts/ZynChartVisualObject.h"

// --- The application's colours

// The chart's own theme has those that the application's leaves open.
static void TakeVisualManagerColors(CZynChartTheme& theme)
{
    // Built in a theme of its own, so that only the brushes are carried over and the other
    // settings of the given theme stay.
    CZynChartTheme whole;
    whole.m_bVisualManagerColors = TRUE;
    whole.SetBaseColors({}, {}, {}, {}, {}, 0.04, FALSE);
    whole.Build(theme.m_nThemeKind);
    theme.m_brushes = whole.m_brushes;
}

void CZynChartVisualObject::EnableVisualManagerColors(BOOL enable, BOOL)
{
    m_theme.m_bVisualManagerColors = enable;
    if (enable)
        TakeVisualManagerColors(m_theme);
    OnAfterLayoutUpdate();
}

void CZynChartVisualObject::OnChangeVisualManager()
{
    // A chart that does not follow the application keeps its colours and is not redrawn.
    if (!m_theme.m_bVisualManagerColors)
        return;
    TakeVisualManagerColors(m_theme);
    OnAfterLayoutUpdate();
    Redraw();
}

void CZynChartVisualObject::OnSysColorChange()
{
    OnChangeVisualManager();
}

// --- States

BOOL CZynChartVisualObject::SetCurrentState(int state, BOOL redraw)
{
    if (state < 0 || state >= GetStatesCount())
        return FALSE;
    if (state != m_nCurrentState) {
        // While editing, the colours in the theme may have been changed by hand. They have to go
        // back into the old state before Build replaces them.
        if (IsEditMode())
            SaveCurrentState();
        CZynBaseVisualObject::SetCurrentState(state);
        // Starts again from the plain theme, so that a colour which the new state leaves open does
        // not remain from the old one.
        m_theme.Build(m_theme.m_nThemeKind);
        m_theme.SetOpacity(m_theme.m_dblOpacity);
        m_nCurrentState = state;
        OnAfterLayoutUpdate(); // lays the state's colours over the theme's
    }
    if (redraw)
        Redraw();
    return TRUE;
}

int CZynChartVisualObject::AddState(int from)
{
    CZynBaseVisualObject::AddState(from);
    // The first call on a chart without states makes two: state 0 without colours and the new one
    // copied from it, so the result is 1.
    if (m_arStates.empty())
        m_arStates.emplace_back();
    // A number out of range copies state 0.
    const CZynChartColors copy = m_arStates[from >= 0 && from < GetStatesCount() ? from : 0];
    m_arStates.push_back(copy);
    return GetStatesCount() - 1;
}

BOOL CZynChartVisualObject::RemoveState(int state)
{
    // The current state can't be removed; switch to another one first.
    if (state < 0 || state >= GetStatesCount() || state == m_nCurrentState)
        return FALSE;
    CZynBaseVisualObject::RemoveState(state);
    m_arStates.erase(m_arStates.begin() + state);
    // The comparison counts as 1 or 0. If state 0 goes while 2 is current, the same colours are
    // now at 1; if a later state goes, the number stays.
    m_nCurrentState -= state < m_nCurrentState;
    return TRUE;
}

// Only what the state has colours for.
void CZynChartVisualObject::SaveCurrentState()
{
    CZynBaseVisualObject::SaveCurrentState();
    if (m_nCurrentState >= 0 && m_nCurrentState < GetStatesCount())
        CZynChartColors::CopyColors(m_arStates[m_nCurrentState], m_theme, FALSE, TRUE);
}

void CZynChartVisualObject::SetStatesCount(int count)
{
    CZynBaseVisualObject::SetStatesCount(count);
    if (count > 0)
        m_arStates.resize(count);
}

int CZynChartVisualObject::GetStatesCount() const
{
    return int(m_arStates.size());
}
