#pragma once
#include "core/ZynWindowGuard.h"
#include "planner/ZynPlannerManagerCtrl.h"

// A cut, paste, drag or drop, from the host's consent to its end, whichever way out is taken.
class ChangeOperationScope
{
public:
    ChangeOperationScope(CZynPlannerManagerCtrl& control, int operation)
        : m_control(control), m_window(&control), m_isStarted(control.SetChangeOperation(operation))
    {
    }
    ~ChangeOperationScope()
    {
        if (m_isStarted && m_window.IsAlive())
            m_control.SetChangeOperation(CZynPlannerManagerCtrl::OperationNone, m_hasChanged);
    }
    ChangeOperationScope(const ChangeOperationScope&) = delete;

    BOOL IsStarted() const { return m_isStarted; }
    BOOL IsAlive() const { return m_window.IsAlive(); } // the planner's window
    void SetChanged(BOOL changed) { m_hasChanged = changed; }

private:
    CZynPlannerManagerCtrl& m_control;
    CZynWindowGuard m_window;
    BOOL m_isStarted;
    BOOL m_hasChanged = FALSE;
};
