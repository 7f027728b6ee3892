#include "frames/ZynFrameSupport.h"
BOOL CZynFrameSupport::PreTranslateMessage(MSG* pMsg, BOOL& bContinue)
{
    RelayCaptionToolTip(pMsg);
    bContinue = TRUE;
    CPoint point(GET_X_LPARAM(pMsg->lParam), GET_Y_LPARAM(pMsg->lParam));
    return (pMsg->message == WM_NCLBUTTONDOWN || pMsg->message == WM_NCLBUTTONUP) && pMsg->hwnd == m_pFrame->m_hWnd &&
           OnNcButton(point, pMsg->message == WM_NCLBUTTONUP);
}
BOOL CZynFrameSupport::ProcessKeyboard(UINT, BOOL*) { return FALSE; }
BOOL CZynFrameSupport::TranslateMenuChar(UINT) { return FALSE; }
void CZynFrameSupport::OnDeactivateFrame() {}
BOOL CZynFrameSupport::OnShowPopupMenu(CZynPopupMenu*) { return TRUE; }
BOOL CZynFrameSupport::GetCommandPrompt(UINT, CString&) { return FALSE; }
