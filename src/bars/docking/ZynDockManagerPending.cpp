/*
 * Gives these members of CZynDockManager bodies that neither read their arguments nor change the
 * manager. The void ones return at once, and the others return a value-initialised result, so a
 * caller gets FALSE, an empty string or an empty vector and nothing is shown, hidden, stored or
 * read.
 */
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynSmartDockingManager.h"
void CZynDockManager::SetPrintPreviewMode(BOOL bPreview, CPrintPreviewState* pState) {}
BOOL CZynDockManager::HideBarsForInPlace(BOOL bHide)
{
    // The empty braces value-initialise the return type, which for BOOL is 0, the same as FALSE.
    return {};
}
void CZynDockManager::HideMiniFramesOnDeactivate(BOOL bShow) {}
void CZynDockManager::HideMiniFrames(BOOL bShow) {}
void CZynDockManager::AddMDITabbedPane(CZynBaseControlBar* pPane) {}
void CZynDockManager::RemoveMDITabbedPane(CZynBaseControlBar* pPane) {}
void CZynDockManager::EnableBarsMenu(BOOL bEnable, UINT nCustomizeID, const CString& strCustomize,
                                     BOOL bWithoutToolbars, BOOL bWithRebarBands)
{
}
void CZynDockManager::BuildBarsMenu(CMenu& menu, BOOL bWithoutToolbars) {}
BOOL CZynDockManager::ShowBarsMenu(CPoint point)
{
    return {};
}
BOOL CZynDockManager::OnBarsMenuCommand(UINT nID, int nCode, CCmdUI* pCmdUI)
{
    return {};
}
BOOL CZynDockManager::SaveState(LPCTSTR lpszProfileName, UINT nFrameID)
{
    return {};
}
BOOL CZynDockManager::LoadState(LPCTSTR lpszProfileName, UINT nFrameID)
{
    return {};
}
BOOL CZynDockManager::ApplyLoadedLayout()
{
    return {};
}
void CZynDockManager::Serialize(CArchive& ar) {}
void CZynDockManager::ListInBarsMenu(CMenu& menu, CZynBaseControlBar* pBar, BOOL& bSeparator) {}
void CZynDockManager::HideForPreview(CObList& lstBars, BOOL bPanesStay) {}
CString CZynDockManager::GetStateKey(LPCTSTR lpszProfileName, UINT nFrameID) const
{
    return {};
}
std::vector<CZynBaseControlBar*> CZynDockManager::GetBarsWithState()
{
    // An empty vector, so a loop over the result runs no times and needs no check of its own.
    return {};
}
void CZynDockManager::StoreLayout(CArchive& ar) {}
void CZynDockManager::ReadLayout(CArchive& ar) {}
void CZynDockManager::DropLoaded() {}
