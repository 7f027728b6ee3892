/*
 * Begins a drag if the left button is still down.
 */
#include "planner/ZynPlannerDropSource.h"

BOOL CZynPlannerDropSource::OnBeginDrag(CWnd*)
{
    m_dwButtonDrop = MK_LBUTTON;
    m_dwButtonCancel = MK_RBUTTON;
    m_bDragStarted = ::GetKeyState(VK_LBUTTON) < 0;
    return m_bDragStarted;
}
