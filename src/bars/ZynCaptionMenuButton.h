#pragma once
#include "bars/ZynCaptionButton.h"

// A caption button that opens a menu at its corner: of a floating frame, and of a tasks pane for its pages. Whoever
// owns the button runs the command that was chosen.
class CZynCaptionMenuButton : public CZynCaptionButton
{
    DECLARE_DYNAMIC(CZynCaptionMenuButton)

public:
    explicit CZynCaptionMenuButton(CWnd* pMiniFrame) : CZynCaptionButton(HitMenu, pMiniFrame) {}
    CZynCaptionMenuButton(UINT nHit, int nValue, CWnd* pPane) : CZynCaptionButton(nHit, pPane, nValue) {}

    void OnDraw(CDC* pDC, BOOL bActive, BOOL bHorz = TRUE, BOOL bMaximized = FALSE, BOOL bDisabled = FALSE) override;
    void ShowMenu(HMENU hMenu, CWnd* pOwner);

    UINT m_nChosenCommand = 0; // in the last menu; 0: none
    BOOL m_bSystemMenu = TRUE; // else the library's, where there are context menus
    BOOL m_bDroppedDown = FALSE;
};
