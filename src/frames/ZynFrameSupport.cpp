#include "frames/ZynFrameSupport.h"

#include "core/ZynCommonTools.h"
#include "core/ZynWorkspace.h"

void CZynFrameSupport::StoreWindowPlacement()
{
    CZynWorkspace* workspace = GetWorkspace();
    WINDOWPLACEMENT placement{};
    placement.length = sizeof(placement);
    if (!workspace || !m_pFrame->GetSafeHwnd() || !m_pFrame->GetWindowPlacement(&placement))
        return;
    if (placement.showCmd != SW_SHOWMAXIMIZED)
        placement.showCmd = SW_SHOWNORMAL;
    CRect rect = placement.rcNormalPosition;
    if (workspace->m_bUseCurrentWindowRect && !m_pFrame->IsZoomed() && !m_pFrame->IsIconic())
        m_pFrame->GetWindowRect(rect);
    else
        CZynCommonTools::AdjustRectToWorkArea(rect, FALSE); // placements count from the work area's corner
    workspace->StoreWindowPlacement(rect, int(placement.flags), int(placement.showCmd));
}
