// The frames of the program, their life and their place between two runs.

#include "frames/ZynFrameSupport.h"

#include "core/ZynCommonTools.h"
#include "core/ZynWorkspace.h"
#include "frames/ZynFrameShadow.h"
#include "frames/ZynLibraryFrame.h"
#include "theme/WindowLists.h"

CZynFrameSupport::CZynFrameSupport(CFrameWnd* pFrame) : m_pFrame(pFrame) {}

CZynFrameSupport::~CZynFrameSupport() = default;

CZynFrameSupport* CZynFrameSupport::Of(CWnd* pFrame)
{
    CZynLibraryFrame* frame = CZynLibraryFrame::Of(pFrame);
    return frame ? frame->GetFrameSupport() : nullptr;
}

void CZynFrameSupport::LoadBars(LPCTSTR) {}

void CZynFrameSupport::SaveBars(LPCTSTR) {}

BOOL CZynFrameSupport::OnShowPopupMenu(CZynPopupMenu*)
{
    return TRUE;
}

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
